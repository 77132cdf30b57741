#pragma once
// What a regular expression is made of, to ask how much a text must say to match it.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::adapters {

struct PatternShape {
  enum Kind {
    empty,
    literal,
    oneOf,  // any character of a set
    anchor,
    group,  // one that is captured
    sequence,
    choice,
    anyNumber,  // x*
    some,       // x+
    maybe,      // x?
    counted,    // x{2,5}
  } kind = empty;
  std::u32string text;  // of a literal
  bool anyCase = false;
  int64_t least = 0;  // of a counted repetition
  std::vector<PatternShape> parts;
};

// Of a pattern that compiles. Choices are written as short as they go: "sent|send" is "sen" and one of "dt".
PatternShape ShapeOf(std::string_view pattern);

// How many letters and digits every matching text spells out at least.
int64_t MinLiteralRunes(const PatternShape& shape);

}  // namespace quillon::adapters
