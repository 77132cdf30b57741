#pragma once
// Descriptions as readable plain text. Both functions take time in proportion to the text, however it was made.
#include <string>
#include <string_view>

namespace quillon::judge {

// The text of an HTML fragment or document: paragraphs apart by an empty line, list items as "• " lines, character
// references decoded.
std::string HTMLToText(std::string_view html);

// Plain text tidied the same way: words apart by single blanks, at most one empty line in a row, list items together.
std::string Collapse(std::string_view text);

// The text with its character references decoded once; markup stays. For sources that send markup escaped once more.
std::string DecodeReferences(std::string_view text);

}  // namespace quillon::judge
