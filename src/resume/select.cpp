/*
 * Chooses achievements for a job text by counting words that both have. A Bank first cuts every
 * achievement into phrases and word beginnings; Select then indexes the job text once in a Job,
 * scores each achievement against it, drops weak ones, sorts the rest and copies out the best.
 * Both sides go through the same `tokens` and `stem`, and they match only as long as that stays
 * so.
 */
#include "resume/select.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "base/text.h"

namespace quillon::resume {
namespace {

using Set = std::unordered_set<std::string, text::Hash, std::equal_to<>>;

// One tech phrase (3) or one other phrase (2) reaches leastScore alone, while a single shared word
// (1) does not. Shared words add at most 6, as much as two tech phrases.
constexpr int techScore = 3, phraseScore = 2, mostShared = 6, leastScore = 2;
// "engineer" and "engineering" both become "engin", while "lakes" and "lake" stay different.
constexpr size_t stemLength = 5;

bool isStopWord(std::string_view word) {
  static const Set words = [] {
    Set set;
    for (const auto entry : text::fields("a an the and or of to in on at by for as is be it its our was are has had "
                                         "who all per via own new up we my me i "
                                         "you your with from that this into over their they were have which while "
                                         "across using through within more than "
                                         "based work team teams will can able also about what when where how role job "
                                         "company candidate experience years "
                                         "year strong great good help helped ensure etc"))
      set.emplace(entry);
    return set;
  }();
  return words.contains(word);
}

// "Node.js, C++ and SQL." has the words node.js, c++, and, sql.
std::vector<std::string> tokens(std::string_view text) {
  // Lowered on both sides, so later comparisons can be exact.
  const std::string lowered = text::lower(text);
  std::vector<std::string> words;
  for (const auto piece : text::splitWhere(lowered, [](char32_t rune) {
         return !(text::isLetter(rune) || text::isDigit(rune) || rune == '+' || rune == '#' || rune == '.');
       }))
    if (const auto word = text::trimOf(piece, "."); !word.empty()) words.emplace_back(word);
  return words;
}

// Callers copy the result into a string of their own, as it is only a view.
std::string_view stem(std::string_view token) { return text::firstCharacters(token, stemLength); }
bool isNumber(std::string_view token) { return text::trimOf(token, "0123456789.,%").empty(); }

// Compares trimmed and lowered, so "go" and "Go " count once; blank entries, such as an unset
// domain, drop out.
std::vector<std::string_view> dedupe(const std::vector<std::string_view>& list) {
  Set seen;
  std::vector<std::string_view> kept;
  for (const auto entry : list)
    if (std::string key = text::lower(text::trim(entry)); !key.empty() && seen.insert(std::move(key)).second)
      kept.push_back(entry);
  return kept;
}

// No phrase in the result is empty; Job::says relies on that when it takes the first word.
std::vector<std::vector<std::string>> phrases(const std::vector<std::string_view>& list) {
  std::vector<std::vector<std::string>> found;
  for (const auto entry : dedupe(list))
    if (auto words = tokens(entry); !words.empty()) found.push_back(std::move(words));
  return found;
}

// The job's words, and where each of them stands, so that a phrase is found without reading the text again.
struct Job {
  std::vector<std::string> words;
  // The keys are views into `words`, which must not change once the constructor has filled this.
  std::unordered_map<std::string_view, std::vector<size_t>> places;
  Set stems;

  explicit Job(std::string_view text) : words(tokens(text)) {
    for (size_t i = 0; i < words.size(); ++i) {
      places[words[i]].push_back(i);
      // Common words still get a place, so "team lead" can be found as a phrase, but they never
      // count as shared words.
      if (!isStopWord(words[i])) stems.emplace(stem(words[i]));
    }
  }
  bool says(const std::vector<std::string>& phrase) const {
    const auto found = places.find(phrase.front());
    if (found == places.end()) return false;
    return std::any_of(found->second.begin(), found->second.end(), [&](size_t place) {
      // The length is checked first, since std::equal would otherwise read past the last word.
      return place + phrase.size() <= words.size() &&
             std::equal(phrase.begin(), phrase.end(), words.begin() + ptrdiff_t(place));
    });
  }
};

}  // namespace

// Keeps words_[i] in step with achievements_[i]. Skills, role types and domain are deduplicated
// together, so a skill that equals the domain scores once; a tech that is also a skill scores in
// both groups, 3 + 2.
Bank::Bank(std::vector<profile::Achievement> achievements) : achievements_(std::move(achievements)) {
  for (const auto& entry : achievements_) {
    Words words;
    words.Tech = phrases({entry.Tech.begin(), entry.Tech.end()});
    std::vector<std::string_view> others(entry.Skills.begin(), entry.Skills.end());
    others.insert(others.end(), entry.RoleTypes.begin(), entry.RoleTypes.end());
    others.push_back(entry.Domain);
    words.Others = phrases(others);
    Set seen;
    for (const auto& token : tokens(text::join(
             std::vector<std::string_view>{entry.Title, entry.Situation, entry.Task, entry.Action, entry.Result}, " ")))
      if (!isStopWord(token) && !isNumber(token) && seen.emplace(stem(token)).second)
        words.Stems.emplace_back(stem(token));
    words_.push_back(std::move(words));
  }
}

std::vector<profile::Achievement> Bank::Select(std::string_view jobText, int most) const {
  if (most <= 0 || achievements_.empty()) return {};
  const Job job(jobText);
  struct Scored {
    // Points into achievements_, so only the entries that are finally returned get copied.
    const profile::Achievement* a;
    int score;
  };
  std::vector<Scored> chosen;
  for (size_t i = 0; i < achievements_.size(); ++i) {
    int score = 0, shared = 0;
    for (const auto& phrase : words_[i].Tech) score += job.says(phrase) ? techScore : 0;
    for (const auto& phrase : words_[i].Others) score += job.says(phrase) ? phraseScore : 0;
    for (const auto& word : words_[i].Stems) shared += job.stems.contains(word);
    score += std::min(shared, mostShared);
    if (score >= leastScore) chosen.push_back({&achievements_[i], score});
  }
  // Better score first, then entries with metrics, then the later date, then the later edit; what
  // is still equal keeps the order of the bank.
  std::stable_sort(chosen.begin(), chosen.end(), [](const Scored& one, const Scored& other) {
    if (one.score != other.score) return one.score > other.score;
    if (one.a->Metrics.empty() != other.a->Metrics.empty()) return other.a->Metrics.empty();
    const auto date = [](const profile::Achievement& entry) -> const std::string& {
      // An entry without an end is dated by its start. Dates are compared as text, which follows
      // time for forms such as "2021-05".
      return entry.End.empty() ? entry.Start : entry.End;
    };
    if (date(*one.a) != date(*other.a)) return date(*one.a) > date(*other.a);
    return one.a->UpdatedAt > other.a->UpdatedAt;
  });
  std::vector<profile::Achievement> result;
  for (size_t i = 0; i < std::min(chosen.size(), size_t(most)); ++i) result.push_back(*chosen[i].a);
  return result;
}

}  // namespace quillon::resume
