/*
 * Pairs the entries of two lists, such as roles, courses or highlights, that tell of the same
 * thing. The list matchers score possible pairs, let Pairing settle them greedily from the best
 * score down, and return its partners. Roles and courses then get a second chance when just one
 * possible pair is left, and texts have a first pass for equal ones. MatchLinkedInRole stands
 * apart: it looks for one role and reports when several could be it.
 */
#include "jobs/companies.h"
#include "profile/matching_internal.h"
#include "profile/role_matching.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

// Two lists being paired.
class Pairing {
 public:
  // The two vectors look from opposite sides: `partners` has an entry for each of the second list,
  // `taken` for each of the first.
  Pairing(size_t first, size_t second) : partners(second, -1), taken(first) {}

  // Only collects; nothing is paired before settle(). pair() takes effect at once and checks
  // nothing, so its callers make sure that both sides are free.
  void propose(size_t first, size_t second, double score) { proposals_.push_back({first, second, score}); }
  void pair(size_t first, size_t second) {
    partners[second] = int(first);
    taken[first] = true;
  }
  // The best proposals first; of equal ones, those that come first in the second list.
  void settle() {
    std::stable_sort(proposals_.begin(), proposals_.end(), [](const Proposal& a, const Proposal& b) {
      if (a.score != b.score) return a.score > b.score;
      return a.second != b.second ? a.second < b.second : a.first < b.first;
    });
    // Greedy, so an entry can lose its best partner to a higher score: with A-X 5, A-Y 4 and B-X
    // 4, A gets X, and both Y and B stay alone.
    for (const Proposal& proposal : proposals_)
      if (partners[proposal.second] < 0 && !taken[proposal.first]) pair(proposal.first, proposal.second);
  }

  std::vector<int> partners;
  std::vector<bool> taken;  // of the first list

 private:
  struct Proposal {
    size_t first, second;
    double score;
  };
  std::vector<Proposal> proposals_;
};

// The words of a title in a comparable form: abbreviations written out, stop words left out, and
// each cut to five characters, so that "engineer" and "engineering" are both "engin". "Sr. SWE"
// thus equals "Senior Software Engineer".
WordSet titleWords(std::string_view title) {
  static const std::map<std::string_view, std::vector<std::string_view>> abbreviations{
      {"sr", {"senior"}},    {"snr", {"senior"}},    {"jr", {"junior"}},
      {"eng", {"engineer"}}, {"engr", {"engineer"}}, {"dev", {"developer"}},
      {"mgr", {"manager"}},  {"sw", {"software"}},   {"swe", {"software", "engineer"}}};
  WordSet words;
  const auto add = [&](std::string_view word) {
    if (!isStopWord(word) && word != "at") words.emplace(text::firstCharacters(word, 5));
  };
  const std::string folded = foldQuestion(title);
  for (const std::string_view word : text::fields(folded)) {
    const auto known = abbreviations.find(word);
    if (known == abbreviations.end())
      add(word);
    else
      for (const std::string_view expanded : known->second) add(expanded);
  }
  return words;
}

// The same start as far as both tell it: a bare year agrees with every month of it.
bool sameStart(const Experience& a, const Experience& b) {
  const std::string_view first = text::trim(a.Start), second = text::trim(b.Start);
  // A missing start agrees with nothing, not even with another missing one. "2020" agrees with
  // "2020-05", but "2020-05" doesn't with "2020-06".
  if (first.size() < 4 || second.size() < 4 || first.substr(0, 4) != second.substr(0, 4)) return false;
  return first.size() == 4 || second.size() == 4 || first == second;
}

// From 0 to 1.
double companySimilarity(std::string_view x, std::string_view y) {
  const std::string a = jobs::BareCompany(x), b = jobs::BareCompany(y);
  if (a.empty() || b.empty()) return 0;
  if (text::replaceAll(a, " ", "") == text::replaceAll(b, " ", "")) return 1;
  // 0.8 is just what plausible() and roleScore() ask for, so a name that begins with the other
  // counts as the same employer there.
  if (jobs::BeginsWithOther(a, b) || jobs::BeginsWithOther(x, y)) return 0.8;
  const auto wordsIn = [](std::string_view name) {
    const auto words = text::fields(name);
    return WordSet(words.begin(), words.end());
  };
  return jaccard(wordsIn(a), wordsIn(b));
}

// An id missing on either side contradicts nothing.
bool bothDiffer(const std::string& a, const std::string& b) { return !a.empty() && !b.empty() && a != b; }

bool plausible(const Experience& a, const Experience& b) {
  return !bothDiffer(a.ID, b.ID) && !bothDiffer(a.CompanyID, b.CompanyID) &&
         companySimilarity(a.Company, b.Company) >= 0.8 && periodsOverlap(a, b);
}

// periodsOverlap() takes roles, so the dates are carried over into two otherwise empty ones.
bool educationOverlaps(const Education& a, const Education& b) {
  Experience first, second;
  first.Start = a.Start;
  first.End = a.End;
  second.Start = b.Start;
  second.End = b.End;
  return periodsOverlap(first, second);
}

}  // namespace

double titleSimilarity(std::string_view x, std::string_view y) { return jaccard(titleWords(x), titleWords(y)); }

// Two ids decide alone, and their 10 beats any other score, as those reach 5 at most (2 + 1 + 1 +
// 1). A pair at one employer gets at least 3, one that rests on title and start alone at most 2,
// so settle() prefers the employer.
double roleScore(const Experience& a, const Experience& b) {
  if (!a.ID.empty() && !b.ID.empty()) return a.ID == b.ID ? 10 : 0;
  if (bothDiffer(a.CompanyID, b.CompanyID) || !periodsOverlap(a, b)) return 0;
  const double company = companySimilarity(a.Company, b.Company), title = titleSimilarity(a.Title, b.Title);
  const bool start = sameStart(a, b);
  if (company >= 0.8 && (title >= 0.2 || start)) return 2 + company + title + (start ? 1 : 0);
  return title >= 0.6 && start ? 1 + title : 0;
}

// The leftover step must come after settle(), as it looks only at roles that found no partner by
// score.
std::vector<int> MatchRoles(const std::vector<Experience>& first, const std::vector<Experience>& second) {
  Pairing pairing(first.size(), second.size());
  for (size_t i = 0; i < first.size(); ++i)
    for (size_t j = 0; j < second.size(); ++j)
      if (const double score = roleScore(first[i], second[j]); score > 0) pairing.propose(i, j, score);
  pairing.settle();

  // What is left at the same employer in the same time is the same role when there is just one on each side.
  for (size_t j = 0; j < second.size(); ++j) {
    if (pairing.partners[j] >= 0) continue;
    size_t candidates = 0, candidate = 0, rivals = 0;
    for (size_t i = 0; i < first.size(); ++i)
      if (!pairing.taken[i] && plausible(first[i], second[j])) {
        ++candidates;
        candidate = i;
      }
    if (candidates != 1) continue;
    // The count includes entry j itself, so 1 means that no other free entry could be the
    // candidate. With two, neither is paired.
    for (size_t other = 0; other < second.size(); ++other)
      if (pairing.partners[other] < 0 && plausible(first[candidate], second[other])) ++rivals;
    if (rivals == 1) pairing.pair(candidate, j);
  }
  // A member isn't moved on return by itself; without std::move the vector would be copied.
  return std::move(pairing.partners);
}

// An equal key scores 10 or 11, above the 3 that similar names can reach (1 + 1 + 1), so a loose
// match never displaces an exact one.
std::vector<int> matchEducation(const std::vector<Education>& first, const std::vector<Education>& second) {
  Pairing pairing(first.size(), second.size());
  for (size_t j = 0; j < second.size(); ++j)
    for (size_t i = 0; i < first.size(); ++i) {
      if (educationKey(first[i]) == educationKey(second[j]) && !text::isBlank(second[j].School)) {
        // Of several degrees of one school the same field decides.
        pairing.propose(i, j, norm(first[i].Field) == norm(second[j].Field) ? 11 : 10);
        continue;
      }
      const double school = titleSimilarity(first[i].School, second[j].School);
      if (school >= 0.6 && educationOverlaps(first[i], second[j]))
        pairing.propose(i, j, 1 + school + titleSimilarity(first[i].Degree, second[j].Degree));
    }
  pairing.settle();

  if (std::count(pairing.taken.begin(), pairing.taken.end(), false) == 1 &&
      std::count(pairing.partners.begin(), pairing.partners.end(), -1) == 1) {
    const size_t i = size_t(std::find(pairing.taken.begin(), pairing.taken.end(), false) - pairing.taken.begin());
    const size_t j = size_t(std::find(pairing.partners.begin(), pairing.partners.end(), -1) - pairing.partners.begin());
    // Both starts must be readable here. The names gave no match, so the dates are the only
    // evidence.
    if (parseMonth(first[i].Start) && parseMonth(second[j].Start) && educationOverlaps(first[i], second[j]))
      pairing.pair(i, j);
  }
  return std::move(pairing.partners);
}

// Equal texts are paired first, in list order, so that repeats go one to one and a merely similar
// text can't take their partner. The score of similar ones is the shared part of the smaller word
// set: 3 shared words of 4 and 5 give 0.75.
std::vector<int> matchTexts(const std::vector<std::string>& first, const std::vector<std::string>& second) {
  Pairing pairing(first.size(), second.size());
  for (size_t j = 0; j < second.size(); ++j) {
    const std::string wanted = norm(second[j]);
    for (size_t i = 0; i < first.size() && !wanted.empty(); ++i)
      if (!pairing.taken[i] && norm(first[i]) == wanted) {
        pairing.pair(i, j);
        break;
      }
  }
  for (size_t j = 0; j < second.size(); ++j) {
    if (pairing.partners[j] >= 0) continue;
    const HighlightWords wanted = wordsOf(second[j]);
    for (size_t i = 0; i < first.size(); ++i) {
      if (pairing.taken[i]) continue;
      if (const HighlightWords words = wordsOf(first[i]); similarHighlight(words, wanted))
        pairing.propose(
            i, j,
            double(sharedWords(words.words, wanted.words)) / double(std::min(words.words.size(), wanted.words.size())));
    }
  }
  pairing.settle();
  return std::move(pairing.partners);
}

// The result tells two failures apart: {-1, false} when no role fits the company and time, {-1,
// true} when several do and none can be chosen. A single candidate is taken whatever its title.
// Among several, exactly one must have the same title and its period must contain the LinkedIn
// one.
RoleMatch MatchLinkedInRole(const std::vector<Experience>& roles, const Experience& linkedIn) {
  std::vector<size_t> candidates, sameTitle;
  for (size_t i = 0; i < roles.size(); ++i) {
    if (!jobs::BeginsWithOther(roles[i].Company, linkedIn.Company) || !periodsOverlap(roles[i], linkedIn)) continue;
    candidates.push_back(i);
    if (norm(roles[i].Title) == norm(linkedIn.Title)) sameTitle.push_back(i);
  }
  if (candidates.empty()) return {};
  if (candidates.size() == 1) return {int(candidates.front()), false};
  if (sameTitle.size() != 1 || !periodWithin(linkedIn, roles[sameTitle.front()])) return {-1, true};
  return {int(sameTitle.front()), false};
}

}  // namespace quillon::profile
