/*
 * Lists the résumé's lines that the told text covers by less than half of their distinct words,
 * without their bullets.
 */
#include "profile/import_review.h"
#include "profile/text_internal.h"

namespace quillon::profile {

std::vector<std::string> LeftOut(std::string_view resume, std::string_view told) {
  constexpr size_t fewest = 4;  // words: headings, dates and addresses have fewer
  const WordSet known = wordsOf(told).words;
  std::vector<std::string> lines;
  for (const std::string_view line : text::split(resume, "\n")) {
    const WordSet words = wordsOf(line).words;
    // Of 5 words, 2 known ones keep the line (4 < 5) and 3 drop it.
    if (words.size() < fewest || sharedWords(words, known) * 2 >= words.size()) continue;
    lines.emplace_back(text::trim(text::withoutPrefix(text::withoutPrefix(text::trim(line), "•"), "- ")));
  }
  return lines;
}

}  // namespace quillon::profile
