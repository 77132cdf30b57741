/*
 * Joins word lists into longer ones and keeps their text until the program ends, because the views
 * handed out own nothing.
 */
#include <deque>
#include <mutex>

#include "answers/vocabulary_internal.h"
#include "base/text.h"

namespace quillon::answers {

Vocabulary Vocabulary::more(const Vocabulary& others) const {
  // A list that is empty on one side is taken from the other without storing new text; `also`
  // stays as it is here.
  Vocabulary all = *this;
  for (const auto list :
       {&Vocabulary::guess, &Vocabulary::guessWith, &Vocabulary::guessUnless, &Vocabulary::around, &Vocabulary::own,
        &Vocabulary::names, &Vocabulary::turns, &Vocabulary::needs, &Vocabulary::alsoNeeds, &Vocabulary::other})
    if (!(others.*list).empty())
      all.*list = (this->*list).empty() ? others.*list : together({this->*list, others.*list});
  return all;
}

std::string_view keptForever(std::string words) {
  // Tables are made at their first use, on any thread.
  static std::mutex one;
  // A deque doesn't move its elements when it grows at the end, so earlier views stay valid.
  // Nothing may be erased from it.
  static std::deque<std::string> all;
  const std::lock_guard lock(one);
  return all.emplace_back(std::move(words));
}

std::string_view together(std::initializer_list<std::string_view> lists) {
  return keptForever(text::join(std::vector<std::string_view>(lists), " "));
}

std::string_view pairsOf(std::string_view before, std::string_view after) {
  std::string pairs;
  for (const std::string_view first : text::fields(before))
    for (const std::string_view second : text::fields(after)) pairs += fmt::format("{}_{} ", first, second);
  return keptForever(std::move(pairs));
}

}  // namespace quillon::answers
