#pragma once
// The sections of a résumé and their lines.
#include <string>

namespace quillon::standins {

// `works`: what he has done beside his positions, like projects. `other` is no part of his work.
enum class Section { head, contact, summary, experience, education, skills, languages, certificates, works, other };

// What a form's label says of a line: "Empresa: Hospital Baía Mansa".
enum class Label { none, employer, role, dates, work, place, personal };

struct Line {
  std::string Text;
  int Depth = 0;  // of an item of a list, from 1; 0 is no item
  Label Named = Label::none;
  bool Heading = false;  // it looks like one
};

}  // namespace quillon::standins
