#pragma once
// The steps of reading a résumé's text: its lines, and the sections that headings name.
#include <string>
#include <string_view>
#include <vector>

#include "service/resume_parts.h"

namespace quillon::standins {

struct RawLine {
  std::string text;
  int depth = 0, heading = 0;
  bool marked = false;  // an item of a list
  Label label = Label::none;
};
std::vector<RawLine> linesOf(std::string_view whole);
bool namesColumn(std::string_view cell);
bool namesColumns(std::string_view line);  // the head of a table of skills or languages: "Idioma | Leitura | Fala"

Section sectionNamed(std::string_view line);  // `head` when it is no heading
// What looks like a heading is one already when its first known word names a section: "Education and professional
// bodies".
Section sectionHinted(std::string_view line);
// A heading that names nothing, "Others": the lines below it may be headings, however they look.
bool saysNothing(std::string_view heading);

}  // namespace quillon::standins
