/*
 * Finds the classes of job titles in memory, then in the database, then by asking the service.
 * `loadClasses` brings stored classes into memory, `ensureClasses` asks for the rest and saves it,
 * and `Class` answers from memory alone, so titles have to be ensured before jobs are judged.
 * Memory, database and requests share one key, the title cut to 300 bytes. `mutex_` guards the
 * known classes and `retryAt_`, and isn't held during calls to the database or the service.
 * `SuggestRoles` asks directly and leaves the book as it is.
 */
#include "pipeline/boards/titles.h"

#include <unordered_set>

#include "judge/titles.h"
#include "pipeline/boards/titles_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

constexpr size_t mostKnown = 200'000;
constexpr size_t mostAsked = 500;    // how many titles the service classifies in one request
constexpr size_t readAtOnce = 400;   // a small number, because others want to use the database meanwhile
constexpr size_t mostSuggested = 4;  // roles

// Titles are stored and asked for in this form.
std::string_view cut(std::string_view title) { return text::firstBytes(title, 300); }

// A classifier that knows no title, and only notes which ones it was asked for.
judge::ClassifierFunc noteInto(std::vector<std::string>& titles) {
  return judge::ClassifierFunc([&titles](std::string_view title) -> std::optional<judge::TitleClass> {
    titles.emplace_back(title);
    return std::nullopt;
  });
}

// Hands over the titles in order, the last portion being shorter: 900 titles with a size of 400
// make 400, 400 and 100. When `work` returns false, the remaining portions are skipped.
template <class Work>
void inPortions(const std::vector<std::string>& titles, size_t size, const Work& work) {
  for (size_t from = 0; from < titles.size(); from += size) {
    const auto begin = titles.begin() + ptrdiff_t(from);
    if (!work(std::vector<std::string>(begin, begin + ptrdiff_t(std::min(size, titles.size() - from))))) return;
  }
}

// Fails if the service hasn't returned one class for each title.
Result<tasks::ClassifyTitlesResponse> checked(Result<tasks::ClassifyTitlesResponse> answer,
                                              const std::vector<std::string>& titles) {
  if (answer && answer->Classes.size() != titles.size()) return fail("the server classified another number of titles");
  return answer;
}

}  // namespace

std::optional<judge::TitleClass> TitleBook::Class(std::string_view title) const {
  std::shared_lock lock(mutex_);
  const auto found = known_.find(cut(title));
  return found == known_.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> TitleBook::missing(const std::vector<std::string>& titles) const {
  std::vector<std::string> missing;
  // Holds views into `titles`, which outlives it. The result contains the cut form without blanks
  // and repeats, so callers can use it as keys directly.
  std::unordered_set<std::string_view> taken;
  std::shared_lock lock(mutex_);
  for (const std::string& title : titles) {
    const std::string_view key = cut(title);
    if (!known_.contains(key) && !text::isBlank(key) && taken.insert(key).second) missing.emplace_back(key);
  }
  return missing;
}

void TitleBook::add(Classes classes) {
  std::lock_guard lock(mutex_);
  // Memory is emptied as a whole instead of entry by entry. With 199,800 known titles, 400 more
  // pass the limit, and just those 400 remain; the others are loaded again when they are needed.
  if (known_.size() + classes.size() > mostKnown) known_.clear();
  for (auto& [title, known] : classes) known_.insert_or_assign(title, std::move(known));
}

std::vector<std::string> TitleBook::loadClasses(const std::vector<std::string>& titles) {
  std::vector<std::string> unknown = missing(titles);
  bool found = false;
  inPortions(unknown, readAtOnce, [&](const std::vector<std::string>& portion) {
    auto stored = common_.store.TitleClasses(portion);
    // A failed read isn't an error for the caller: the titles not loaded count as unknown and can
    // still be asked for.
    if (!stored) return false;
    found |= !stored->empty();
    add(*std::move(stored));
    return true;
  });
  return found ? missing(unknown) : unknown;
}

void TitleBook::ensureClasses(const Context& context, const std::vector<std::string>& titles, Duration limit) {
  const std::vector<std::string> unknown = loadClasses(titles);
  if (unknown.empty()) return;
  {
    std::shared_lock lock(mutex_);
    // A pause after a failure stops the requests but not the loading above, so stored classes stay
    // usable meanwhile.
    if (common_.now() < retryAt_) return;
  }
  // One limit for all batches together, not for each of them.
  const Context own = context.withTimeout(limit);
  bool answers = false;
  inPortions(unknown, mostAsked, [&](const std::vector<std::string>& batch) {
    if (own.ended()) return false;
    auto answer = checked(tasks_.ClassifyTitles(own, batch), batch);
    if (!answer) {
      // If the time was too short for many titles, the service isn't to blame. But if it never answers, it would delay
      // every board of a run by that time.
      if (context.ended() || (answers && own.ended()) || signedOut(answer.error())) return false;
      std::lock_guard lock(mutex_);
      // With 1200 titles, a timeout in the first batch leads here, but one in the second doesn't,
      // because the service has answered before. Being signed out sets no pause either, so asking
      // can go on right after a sign-in.
      retryAt_ = common_.now() + (tasks::Unsupported(answer.error()) ? 15min : 2min);
      return false;
    }
    answers = true;
    noteClassifierVersion(answer->Version);  // first, because it may delete the stored classes
    Classes classes;
    // `checked` has made sure that there is a class for each index, and the titles of a batch are
    // distinct, so none is lost in the map.
    for (size_t i = 0; i < batch.size(); ++i) classes.emplace(batch[i], std::move(answer->Classes[i]));
    // if this fails, they are asked for again another day
    (void)common_.store.SaveTitleClasses(classes, common_.now());
    add(std::move(classes));
    return true;
  });
}

void TitleBook::noteClassifierVersion(std::string_view version) {
  if (version.empty()) return;
  const auto stored = common_.store.ClassifierVersion();
  // Memory is cleared after the new version has been stored. If that fails, the old classes stay
  // in use and the next answer tries again.
  if (!stored || *stored == version || !common_.store.SetClassifierVersion(version)) return;
  std::lock_guard lock(mutex_);
  known_.clear();
}

void TitleBook::ensureProfileClasses(const Context& context, const profile::Profile& profile) {
  std::vector<std::string> titles = profile.Preferences.TargetRoles;
  // Runs the judging functions once just to learn which titles they look up; their results are
  // thrown away. The titles added below may repeat these, which `missing` sorts out.
  const judge::ClassifierFunc noting = noteInto(titles);
  (void)judge::ProfileRoles(&noting, profile);
  (void)judge::SuggestRoles(mostSuggested, &noting, profile);
  titles.push_back(profile.Basics.Headline);
  for (const profile::Experience& experience : profile.Experience) titles.push_back(experience.Title);
  ensureClasses(context, titles);
}

std::vector<std::string> SuggestRoles(
    const Context& context,
    const std::function<Result<tasks::ClassifyTitlesResponse>(const Context&, const std::vector<std::string>&)>&
        classify,
    const profile::Profile& profile) {
  std::vector<std::string> asked, titles;
  const judge::ClassifierFunc noting = noteInto(asked);
  (void)judge::SuggestRoles(mostSuggested, &noting, profile);
  // The views point into `asked`, which no longer changes, and not into `titles`, whose strings
  // may move as it grows.
  std::set<std::string_view> taken;
  for (const std::string& title : asked)
    if (titles.size() < mostAsked && taken.insert(cut(title)).second) titles.emplace_back(cut(title));
  if (titles.empty() || !classify) return {};
  const auto answer = checked(classify(context, titles), titles);
  if (!answer) return {};
  judge::TitleClasses classes;
  for (size_t i = 0; i < titles.size(); ++i) classes.emplace(titles[i], answer->Classes[i]);
  // The second run now gets real classes. It has to cut the title as well, or a long one wouldn't
  // match its key.
  const judge::ClassifierFunc known([&](std::string_view title) { return classes.Class(cut(title)); });
  return judge::SuggestRoles(mostSuggested, &known, profile);
}

}  // namespace quillon::pipeline
