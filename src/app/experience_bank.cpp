/*
 * Keeps the candidate's stories in the store and tells when another interview is due. Stories
 * written by the user and those drafted by an interview take the same path: they get their source,
 * then save normalizes them, fills in a missing title and merges them. One that comes back without
 * an id was deleted before, and its caller gets an error. Saves and deletions then kick the sync,
 * which isn't waited for.
 */
#include "app/experience_bank.h"

#include "base/log.h"
#include "base/text.h"

namespace quillon::app {
namespace {

constexpr int64_t daysBetweenInterviews = 90;
constexpr size_t longestTitle = 80, shortestCutTitle = 40;  // characters, bytes

// Where the first sentence or line ends. A point within a number ends nothing: "cut costs by 1.5 million" would become
// a false claim.
size_t sentenceEnd(std::string_view text) {
  const auto digitAt = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
  // The point in "1.5" has digits on both sides and is passed over; the one in "v2. 5 teams" is
  // followed by a blank and ends the sentence. A mark at the very start gives 0, which TitleFrom
  // treats as no end.
  for (size_t i = text.find_first_of(".!?\n\r"); i != text.npos; i = text.find_first_of(".!?\n\r", i + 1))
    if (text[i] != '.' || i == 0 || !digitAt(i - 1) || !digitAt(i + 1)) return i;
  return text.npos;
}

// A new story would take the place of one that the bank holds under the same name. The same one may come twice.
Result<void> checkName(store::Store& store, profile::Achievement entry) {
  const auto bank = TRY(store.Achievements());
  entry.ID.clear();
  const int at = profile::FindAchievement(bank, entry);
  if (at < 0) return {};
  const profile::Achievement& known = bank[size_t(at)];
  // With these fields made equal, the comparison is about the story alone. The same story sent
  // again after a lost answer passes, while other content under the same name is refused.
  entry.ID = known.ID;
  entry.Source = known.Source;
  entry.CreatedAt = known.CreatedAt;
  entry.UpdatedAt = known.UpdatedAt;
  if (entry == known) return {};
  return i18n::Errorf("you already have a story called \"{}\": change that one, or give this one another title",
                      "você já tem uma história chamada \"{}\": altere-a ou dê outro título a esta", known.Title);
}

// The entry as it is stored now; one without an id when the user had deleted this story.
Result<profile::Achievement> save(store::Store& store, profile::Achievement entry) {
  // Must be read before the entry is normalized: what came without an id is a new story, even when
  // it has one further down.
  const bool unnamed = text::isBlank(entry.ID);
  profile::NormalizeAchievement(entry);
  if (entry.Title.empty()) {
    if (entry.Action.empty() && entry.Result.empty())
      return i18n::Errorf("write at least a title, what you did or what came of it",
                          "escreva pelo menos um título, o que você fez ou o resultado");
    entry.Title = TitleFrom({entry.Result, entry.Action});
    // The id is built from the title, which was still empty when the entry was normalized.
    if (unnamed) entry.ID = profile::AchievementID(entry);
  }
  // An entry with an id is a change to a known story and may keep its name. Drafts of an interview
  // skip this check as well.
  if (unnamed && entry.Source == profile::SourceUser) TRY(checkName(store, entry));
  // A renamed entry keeps the id of its first title: a new one with that title must not take its place.
  if (unnamed)
    for (auto other = store.Achievement(entry.ID);
         other && profile::AchievementKey(*other) != profile::AchievementKey(entry);
         other = store.Achievement(entry.ID))
      entry.ID += "-2";
  auto saved = store.MergeAchievements({std::move(entry)}, Time::now());
  if (!saved) return fail("save experience bank entry: {}", saved.error());
  return std::move(saved->front());
}

}  // namespace

// Blank texts are passed over, and the first one with content decides. Callers put the text they
// prefer in front: save gives the result before the action.
std::string TitleFrom(std::initializer_list<std::string_view> texts) {
  for (std::string_view text : texts) {
    text = text::trim(text);
    if (text.empty()) continue;
    // An end of 0 means that the text begins with a mark, as ".NET services" does. Cutting there
    // would leave nothing, so the whole text stays.
    if (const size_t end = sentenceEnd(text); end != 0) text = text.substr(0, end);
    if (text::characters(text) > longestTitle) {
      text = text::firstCharacters(text, longestTitle);
      // The cut goes back to the last blank, so that no word is broken. If that blank isn't beyond
      // byte 40, the word is broken after all, because too little of the title would remain.
      if (const size_t blank = text.rfind(' '); blank != text.npos && blank > shortestCutTitle)
        text = text.substr(0, blank);
    }
    return std::string(text::trim(text));
  }
  return {};
}

void NoteInterview(store::Store& store) {
  if (const auto noted = store.SetLastInterview(Time::now()); !noted)
    log::error("record last interview: {}", noted.error());
}

Result<std::vector<profile::Achievement>> ExperienceBank::ListAchievements() {
  return core_.Enter([](store::Store& store) { return store.Achievements(); });
}

Result<profile::Achievement> ExperienceBank::SaveAchievement(profile::Achievement entry) {
  return core_.Enter([&](store::Store& store) -> Result<profile::Achievement> {
    entry.Source = profile::SourceUser;
    auto saved = TRY(save(store, std::move(entry)));
    core_.KickSync();
    if (saved.ID.empty()) return i18n::Errorf("the entry was not saved", "a entrada não foi salva");
    return saved;
  });
}

Result<profile::Achievement> ExperienceBank::ConfirmAchievement(profile::Achievement entry) {
  return core_.Enter([&](store::Store& store) -> Result<profile::Achievement> {
    entry.Source = profile::SourceInterview;
    auto saved = TRY(save(store, std::move(entry)));
    if (saved.ID.empty())
      return i18n::Errorf(
          "you deleted this story from your bank before; add it again with \"Add entry\" to keep it",
          "você já excluiu esta história do seu banco; adicione de novo com \"Adicionar\" para mantê-la");
    // Comes after the check for an id: a refused draft must not start the 90 days anew.
    NoteInterview(store);
    core_.KickSync();
    return saved;
  });
}

Result<void> ExperienceBank::DeleteAchievement(std::string id) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    auto deleted = store.DeleteAchievement(id);
    // Just this error gets the id added; others go out as the store gave them.
    if (!deleted && deleted.error().is(store::ErrNoBankEntry))
      return fail("delete experience bank entry {}: {}", text::quoted(id), deleted.error());
    if (deleted) core_.KickSync();
    return deleted;
  });
}

Result<BankStatus> ExperienceBank::GetBankStatus() {
  return core_.Enter([](store::Store& store) -> Result<BankStatus> {
    BankStatus status;
    status.Count = int64_t(TRY(store.Achievements()).size());
    const Time last = TRY(store.LastInterview());
    // The defaults stand then: -1 days and due, so a first interview is suggested at once.
    if (last.isZero()) return status;
    // The way through whole seconds drops the fraction from the text.
    status.LastInterviewAt = Time::fromUnix(last.unixSeconds()).rfc3339();
    // Only full days count: 89 days and 23 hours give 89, which isn't due yet. If the clock was
    // set back, the last interview may lie ahead; 50 hours ahead would give -2, and 0 keeps it
    // apart from the -1 for none.
    status.DaysSince = std::max<int64_t>(0, (Time::now() - last) / 24h);
    status.Due = status.DaysSince >= daysBetweenInterviews;
    return status;
  });
}

}  // namespace quillon::app
