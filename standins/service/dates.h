#pragma once
// The dates of a résumé, in English and Portuguese, as people write them.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::standins {

// The months of a line, and what it says beside them.
struct Span {
  std::string Start, End;  // "2020-03", "2020", or empty
  std::string Rest;
};
std::optional<Span> SpanOf(std::string_view line);
// The one date that a line names, as the end: "BA History, University of Leeds, May 2014".
std::optional<Span> DateIn(std::string_view line);
std::string MonthOf(std::string_view date);

}  // namespace quillon::standins
