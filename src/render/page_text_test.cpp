#include <gtest/gtest.h>

#include <algorithm>

#include "base/text.h"
#include "render/page_text_internal.h"

namespace quillon::render {
namespace {

// A page drawn with letters. What is written in capitals is a heading. The words come in another order than they stand.
PageText pageOf(std::string_view drawing) {
  PageText page;
  double top = 0;
  for (const std::string_view line : text::split(drawing, "\n")) {
    top += 12;
    for (const std::string_view word : text::fields(line)) {
      // Counts the characters before the word, not the bytes, or whatever follows a dash would
      // slip to the right: in "2019 – 2024" the second year begins at byte 9 but at character 7,
      // and so at 35. The words must be views into the line for this subtraction.
      const double left = double(text::characters(line.substr(0, size_t(word.data() - line.data())))) * 5;
      // "WORK" is large; "2019" and "–" are not, since lower case leaves them as they are.
      const bool large = word.size() > 2 && text::upper(word) == word && text::lower(word) != word;
      page.Words.push_back({left, left + double(text::characters(word)) * 5, top, top + 10, large ? 14.0 : 13.0, large,
                            std::string(word)});
    }
  }
  // By the alphabet, so that the reading order has to be found again from the places.
  std::ranges::sort(page.Words, {}, &PageWord::text);
  return page;
}

TEST(PageText, ReadsWhatAPersonSeesAsOneBlockAsOne) {
  struct Case {
    std::string_view what, drawing, text;
  };
  // Spaces matter in these drawings: two in front of an item indent it by 10 units, and the
  // drawing holds no other sign of a list. A margin is read before the main column even where it
  // stands at the right, as in the case with the dates.
  const Case cases[] = {
      {"a column beside the main one, whose lines don't meet",
       "Ana Lima, who has looked after gardens for ten years\n"
       "SKILLS       WORK\n"
       "Pruning      Head Gardener        2019 – 2024\n"
       "Roses        Kew Estate, where I led four people\n"
       "LANGUAGES    Planted two hundred trees\n"
       "Welsh        Gardener             2015 – 2019\n"
       "Dutch        Leeds Parks, in the town's centre",
       "Ana Lima, who has looked after gardens for ten years\n"
       "# SKILLS\nPruning\nRoses\n# LANGUAGES\nWelsh\nDutch\n"
       "# WORK\nHead Gardener\t2019 – 2024\nKew Estate, where I led four people\nPlanted two hundred trees\n"
       "Gardener\t2015 – 2019\nLeeds Parks, in the town's centre"},
      {"a narrow column out of which an address stands, and whose lines are full without it",
       "CONTACT               WORK\n"
       "montgomery@example.org\n"
       "                      Gardener\n"
       "12 Kew Road, Leeds,   Led four people\n"
       "Yorkshire             Planted two hundred trees\n"
       "STUDIES\n"
       "University of York\n"
       "and Leeds",
       "# CONTACT\nmontgomery@example.org\n12 Kew Road, Leeds, Yorkshire\n# STUDIES\nUniversity of York and Leeds\n"
       "# WORK\nGardener\nLed four people\nPlanted two hundred trees"},
      {"dates between the main column and the one at its right",
       "WORK                                CONTACT\n"
       "Kew Estate            2019 – 2024   07700 900256\n"
       "Head Gardener                       Leeds\n"
       "\n"
       "Leeds Parks           2015 – 2019   SKILLS\n"
       "Gardener                            Pruning\n"
       "                                    Roses",
       "# CONTACT\n07700 900256\nLeeds\n# SKILLS\nPruning\nRoses\n"
       "# WORK\nKew Estate\t2019 – 2024\nHead Gardener\nLeeds Parks\t2015 – 2019\nGardener"},
      {"a table whose dates stand at half the height of their rows",
       "WORK\n"
       "Kew Estate\n"
       "Head Gardener       2019 – 2024\n"
       "Led four people\n"
       "Leeds Parks\n"
       "Gardener\n"
       "                    2015 – 2019\n"
       "Planted trees\n"
       "Mowed lawns\n"
       "STUDIES",
       "# WORK\nKew Estate\t2019 – 2024\nHead Gardener\nLed four people\n"
       "Leeds Parks\t2015 – 2019\nGardener\nPlanted trees\nMowed lawns\n# STUDIES"},
      {"a narrow cell that needs two lines",
       "Professional    Head Gardener at Kew Estate\n"
       "Experience      Led four people\n"
       "Languages       Welsh, Dutch",
       "Professional Experience\tHead Gardener at Kew Estate\nLed four people\nLanguages\tWelsh, Dutch"},
      {"items whose signs are pictures, and which need two lines",
       "WORK\n"
       "Kew Estate\n"
       "  Led four people who looked after\n"
       "  the roses and the old trees\n"
       "  Planted two hundred trees\n"
       "Leeds Parks",
       "# WORK\nKew Estate\n• Led four people who looked after the roses and the old trees\n"
       "• Planted two hundred trees\nLeeds Parks"},
      {"items further apart than their lines, which were broken early to keep words together",
       "WORK\n"
       "Kew Estate\n"
       "  Led four people who looked after the roses and\n"
       "  the Old Trees\n"
       "\n"
       "  Planted two hundred trees\n"
       "\n"
       "  Taught visitors how to prune apples and pears here\n",
       "# WORK\nKew Estate\n• Led four people who looked after the roses and the Old Trees\n"
       "• Planted two hundred trees\n• Taught visitors how to prune apples and pears here"},
      {"a list of years, of which one line is full",
       "WORK\n"
       "2019 – 2024: Head Gardener at Kew Estate\n"
       "2015 – 2019: Gardener at Leeds Parks",
       "# WORK\n2019 – 2024: Head Gardener at Kew Estate\n2015 – 2019: Gardener at Leeds Parks"},
  };
  for (const Case& one : cases) EXPECT_EQ(text::trim(TextOfPages({pageOf(one.drawing)})), one.text) << one.what;
}

// A margin's text is a whole of its own, though the other one goes on with the next page.
TEST(PageText, GoesOnWithTheNextPage) {
  // The second page has nothing in its margin and begins at the column of "WORK", so its first
  // line goes on with the main column.
  const PageText first = pageOf(
                     "SKILLS       WORK\n"
                     "Pruning      Head Gardener at Kew Estate\n"
                     "Roses        Led four people\n"
                     "Trees        Planted two hundred trees"),
                 second = pageOf("             and looked after them\n             STUDIES");
  // Squashed, since the order matters here and not where the lines break.
  EXPECT_EQ(text::squash(TextOfPages({first, second})),
            "# SKILLS Pruning Roses Trees # WORK Head Gardener at Kew Estate Led four people Planted two hundred trees "
            "and looked after them # STUDIES");
}

}  // namespace
}  // namespace quillon::render
