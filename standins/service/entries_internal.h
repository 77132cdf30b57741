#pragma once
// Positions and courses are entries alike: dates, what he was or learned there, and where that was. Some lines around
// the dates name it. Which ones is tried out: those that read best, and alike for all entries, because one person
// writes them alike.
#include <map>
#include <string>
#include <vector>

#include "service/dates.h"
#include "service/resume_parts.h"

namespace quillon::standins {

// What names the one and the other: a role and an employer, or a degree and a school.
struct Kind {
  int (*what)(const std::string&);  // how sure it is, from 0 to 3
  bool (*where)(std::string_view);
  bool hasField = false;  // "BSc, Physics"
};
extern const Kind work;

// In which line the one and the other stand, counted from that of the dates, and which of them first.
struct Order {
  int what = 0, where = 0;
  bool whatFirst = false;
  auto operator<=>(const Order&) const = default;
};

struct Heading {
  std::string what, where, place;
  Order order;
  bool absence = false;
  bool sure = false;  // both are named, and which is which is plain
  double quality = 0;
};

struct Entry {
  size_t line;  // of the dates
  Span span;
  size_t above = 0, below = 0;  // how many lines beside it name it: at most, and then how many they are
  Heading heading;
};
// Names all entries of a section.
void nameEntries(std::vector<Entry>& entries, const std::vector<Line>& lines, const Kind& kind);
Heading headingOf(const Line& line, const Kind& kind);  // of one without dates

bool isOwn(std::string_view text);                // "Freelance": he had no employer
bool isKindOfContract(const std::string& piece);  // or of workplace: "Full-time", "remote"

}  // namespace quillon::standins
