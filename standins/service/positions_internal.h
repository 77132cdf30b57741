#pragma once
// What the lines around a position's dates name.
#include <string>
#include <vector>

#include "service/resume_text.h"

namespace quillon::standins {

struct Heading {
  std::string title, company, place;
  bool absence = false;
  bool titleFirst = false, sure = false;  // both are named, and which is which is plain
  double quality = 0;
};
Heading headingOf(const std::vector<Line>& lines);

// How sure it is that a text names a role: 3 by a known word for who does it, 1 by the word's form alone.
int roleOf(const std::string& text);
bool isKindOfContract(const std::string& piece);  // or of workplace: "Full-time", "remote"

}  // namespace quillon::standins
