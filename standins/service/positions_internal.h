#pragma once
// What the lines around a position's dates name.
#include <map>
#include <string>
#include <vector>

#include "service/resume_text.h"

namespace quillon::standins {

// Where a position's title and employer stand: in which line, counted from that of its dates, and which of them first.
struct Order {
  int title = 0, company = 0;
  bool titleFirst = false;
  auto operator<=>(const Order&) const = default;
};
using Habits = std::map<Order, double>;  // how much speaks for it

struct Heading {
  std::string title, company, place;
  Order order;
  bool absence = false;
  bool sure = false;  // both are named, and which is which is plain
  double quality = 0;
};
// `dates` is the line among them that they stood in.
Heading headingOf(const std::vector<Line>& lines, size_t dates, const Habits& habits = {});

// How sure it is that a text names a role: 3 by a known word for who does it, 1 by the word's form alone.
int roleOf(const std::string& text);
bool isKindOfContract(const std::string& piece);  // or of workplace: "Full-time", "remote"

}  // namespace quillon::standins
