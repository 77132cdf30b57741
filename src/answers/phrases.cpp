#include <algorithm>
#include <map>
#include <set>

#include "answers/phrases_internal.h"
#include "answers/wording.h"

namespace quillon::answers {

PhraseList phraseList(std::string_view words) {
  return text::replaceAll(text::join(text::fields(words), ", "), "_", " ");
}

PhraseLists::PhraseLists(const std::vector<PhraseList>& lists) {
  std::map<std::string_view, Use> uses;
  for (size_t list = 0; list < lists.size(); ++list)
    for (const std::string_view phrase : text::split(lists[list], ", ")) {
      if (phrase.empty()) continue;
      const auto [first, rest, sum] = text::cut(phrase, "+");
      if (phrase.starts_with('='))
        whole_[std::string(phrase.substr(1))].set(list);
      else if (sum)
        uses[first].sums.push_back({std::string(rest), list});
      else
        uses[phrase].lists.set(list);
    }
  std::vector<std::string> phrases;
  for (auto& [phrase, use] : uses) {
    phrases.emplace_back(phrase);
    uses_.push_back(std::move(use));
  }
  index_ = PhraseIndex(std::move(phrases));
}

PhraseLists::Found PhraseLists::in(std::string_view normal) const {
  Found found;
  if (const auto whole = whole_.find(normal); whole != whole_.end()) found = whole->second;
  eachWord(normal, [&](size_t from, size_t to) {
    index_.endingAt(normal, from, to, [&](uint32_t phrase) {
      const Use& use = uses_[phrase];
      found |= use.lists;
      for (const Sum& sum : use.sums)
        if (!found.test(sum.list) && HasPhrase(normal, sum.rest)) found.set(sum.list);
    });
  });
  return found;
}

WordIndex wordList(std::string_view words) {
  const auto list = text::fields(words);
  const std::set<std::string> distinct(list.begin(), list.end());
  return WordIndex({distinct.begin(), distinct.end()});
}

std::vector<Row> rowsOf(std::string_view table) {
  std::vector<Row> rows;
  for (const std::string_view line : text::split(table, "\n"))
    if (!text::isBlank(line))
      for (const std::string_view cell : (rows.emplace_back(), text::split(line, "|")))
        rows.back().push_back(text::trim(cell));
  return rows;
}

}  // namespace quillon::answers
