#include "answers/spans.h"

#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"

namespace quillon::answers {

std::optional<std::pair<std::string, std::string>> SpanIn(std::string_view text) {
  static const Pattern ends(words::fromAndTo), between(words::betweenBoth), numbers(R"(^(\d{1,2})-(\d{1,2})$)");
  const std::string plain = text::squash(text);
  for (const Pattern* const pattern : {&between, &ends, &numbers})
    if (const auto found = pattern->find(plain)) {
      const std::string first((*found)[1]), second((*found)[2]);
      if (ends.matches(second)) return std::nullopt;
      return std::pair(first, second);
    }
  return std::nullopt;
}

std::optional<std::pair<Date, Date>> DaysIn(std::string_view text, const Time& now, bool dayFirst) {
  const auto span = SpanIn(text);
  if (!span) return std::nullopt;
  const auto last = ReadDate(span->second, now, dayFirst);
  auto first = ReadDate(span->first, now, dayFirst);
  if (!last || last->Day == 0) return std::nullopt;
  static const Pattern number(R"(^\D{0,3}(\d{1,2})\D{0,3}$)"), year(R"(\b(?:19|20)\d\d\b)");
  if (const auto day = number.find(span->first))
    first = Date{last->Year, last->Month, int(text::integer((*day)[1]).value_or(0))};
  else if (!year.matches(span->first))
    first = ReadDate(fmt::format("{} {}", span->first, last->Year), now, dayFirst);
  if (!first || first->Day == 0 ||
      std::tie(first->Year, first->Month, first->Day) > std::tie(last->Year, last->Month, last->Day))
    return std::nullopt;
  return std::pair(*first, *last);
}

}  // namespace quillon::answers
