#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/words/education_internal.h"
#include "answers/words/levels_internal.h"

namespace quillon::answers {

std::string claimed(std::string_view text) { return replaced<words::behindADenial>(text, ""); }

Bound boundOf(std::string_view text) {
  // "Advanced or Higher Certificate": a name of its own
  static const Pattern names(R"(\bhigher (?:certificate|diploma|national)\b)");
  const std::string normal = names.replaceAll(Normalize(text), "certificate");
  return mentions<words::lessThan>(normal)                              ? Bound::Less
         : mentions<words::orMore>(normal) || text::contains(text, "+") ? Bound::More
                                                                        : Bound::None;
}

std::set<int> withBounds(std::string_view text, const std::set<int>& ranks, std::initializer_list<int> scale) {
  const Bound bound = boundOf(text);
  if (ranks.empty() || bound == Bound::None) return ranks;
  std::set<int> covered;
  for (const int rank : scale)
    if (bound == Bound::Less ? rank < *ranks.begin() : rank >= *ranks.begin()) covered.insert(rank);
  return covered;
}

int chooseRank(int wanted, std::set<int> (*ranksOf)(std::string_view), const OptionTexts& options) {
  int found = -1, below = -1, highest = 0;
  size_t others = 0;
  bool sure = true, alone = true;  // "University of applied sciences; Technical university": it may be either
  for (size_t i = 0; i < options.size(); ++i) {
    const std::set<int> ranks = ranksOf(options[i]);
    if (ranks.contains(wanted) && (found < 0 || ranks.size() < others)) {
      found = int(i);
      others = ranks.size();
    }
    sure &= ranks.empty() ? PolarityOf(Normalize(options[i])) == Polarity::No : *ranks.begin() < wanted;
    for (const int rank : ranks) {
      if (rank >= highest) alone = rank > highest;
      if (rank > highest) {
        highest = rank;
        below = int(i);
      }
    }
  }
  if (found >= 0 || !sure || !alone || below < 0) return found;
  // An option that names a bound or denies something may leave out the very level that he has.
  const std::string& nearest = options[size_t(below)];
  return boundOf(nearest) != Bound::Less && claimed(nearest) == nearest ? below : -1;
}

}  // namespace quillon::answers
