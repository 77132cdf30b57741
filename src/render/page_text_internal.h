#pragma once
// The text of pages as a person reads it, from the places of their words alone: programs write them into a file in any
// order.
#include <string>
#include <vector>

#include "render/page_lines_internal.h"

namespace quillon::render {

struct PageText {
  std::vector<PageWord> Words;
  std::string Drawn;  // the text in the order in which the file holds it
};

// Columns one after the other, what stands apart on a line with a tab between, headings marked as in Markdown and the
// indented items of a list with "• ".
std::string TextOfPages(const std::vector<PageText>& pages);

}  // namespace quillon::render
