/*
 * Writes pages out as text with # before headings, • before items and tabs between cells. The
 * Reader's constructor goes over all pages first to learn which looks are usual and which are
 * headings, since every later decision rests on that. Then text() reads page by page: read()
 * splits the words into columns where columnsOf finds some and calls itself for each part, and
 * readLines() joins and marks the lines of what can't be split. A narrow column at the page's end
 * is collected apart over all pages and put in at last.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <string_view>
#include <utility>

#include "render/page_lines_internal.h"
#include "render/page_text_internal.h"

namespace quillon::render {
namespace {

bool isInCapitals(std::string_view text) {
  size_t letters = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (std::islower(uint8_t(text[i])) || std::isdigit(uint8_t(text[i])) || text[i] == ',' || text[i] == ':')
      return false;
    if (text[i] == '\xC3' && i + 1 < text.size() && uint8_t(text[i + 1]) >= 0xA0) return false;  // "é"
    letters += std::isupper(uint8_t(text[i])) != 0;
  }
  // Four capitals are needed, so "USA" is no heading and "SKILLS" is one.
  return letters > 3;
}

using Look = std::pair<int, bool>;  // half points, bold
Look lookOf(const Piece& piece) { return {int(std::lround(piece.size * 2)), piece.bold}; }

// Where the first line begins that starts with a mark.
size_t lineWith(const std::string& text, const std::string& mark) {
  // Gives the text's size if there is none: npos is cut to size - 1, and 1 is added. For "a\n# B"
  // the newline is at 1, so the result is 2. In an empty text size - 1 wraps around and the sum is
  // 0 again, which is its size.
  return text.starts_with(mark) ? 0 : std::min(text.find("\n" + mark), text.size() - 1) + 1;
}

// Keeps a reference to the pages, which must outlive it. `drawn_` changes with each page, while
// the looks and the pitch stay as the constructor left them.
class Reader {
 public:
  explicit Reader(const std::vector<PageText>& pages);
  std::string text();

 private:
  size_t headingDepth(const Piece& piece) const;  // 0: no heading
  bool isSection(const Piece& piece) const {
    return capitals_ ? isInCapitals(piece.text) : headingDepth(piece) > 0 && lookOf(piece) == section_;
  }

  // A look that isn't among the headings gets one # more than the last of them, a mark that no
  // heading is written with. Without a section look, searching for it therefore normally ends at
  // the text's end.
  std::string markOf(const Look& look) const {
    return std::string(size_t(std::ranges::find(headings_, look) - headings_.begin()) + 1, '#') + " ";
  }

  struct Columns {
    PageWords above, left, right, below;
  };
  std::optional<Columns> columnsOf(const PageWords& words) const;
  bool areColumns(const PageWords& left, const PageWords& right) const;
  void read(PageWords words, std::string& out, std::string* side) const;
  void readLines(PageWords words, std::string& out) const;

  const std::vector<PageText>& pages_;
  std::string drawn_;           // of the page that is being read
  std::vector<Look> headings_;  // from the largest: what is larger or bolder than most of the text
  Look usual_, section_;        // of most of the text, and of the headings that part a document
  bool capitals_ = false;       // part it where no look does
  Pitch pitch_;
};

Reader::Reader(const std::vector<PageText>& pages) : pages_(pages) {
  std::map<Look, size_t> letters, lines;
  for (const PageText& page : pages) {
    std::vector<Piece> pieces;
    const std::vector<PageWords> written = linesOf(page.Words);
    const Starts starts = startsOf(written);
    for (const PageWords& line : written) std::ranges::move(piecesOf(line, starts), std::back_inserter(pieces));
    for (const Piece& piece : pieces)
      if (piece.size > 0) letters[lookOf(piece)] += piece.text.size(), ++lines[lookOf(piece)];
    pitch_.read(pieces);
  }
  if (letters.empty()) return;
  usual_ = std::ranges::max_element(letters, {}, [](const auto& entry) { return entry.second; })->first;
  // Bold text counts as a heading even if it is half a point smaller than the usual one, but only
  // where the usual one isn't bold.
  for (const auto& [look, count] : letters)
    if (look.first > usual_.first || (look.second && !usual_.second && look.first + 1 >= usual_.first))
      headings_.push_back(look);
  std::ranges::reverse(headings_);
  // Three lines are asked for first, and two only if no look has three. With one line at 20
  // points, five at 14 and the rest at 11, the headings are 20 and 14 and the section look is 14:
  // the name gets "# " and sections "## ".
  for (const size_t least : {3, 2})  // the largest one is the name's
    for (const Look& look : headings_)
      if (section_ == Look() && lines[look] >= least) section_ = look;
  // A single heading look on two lines is too little to go by, so capitals decide then as well.
  capitals_ = section_ == Look() || (headings_.size() == 1 && lines[section_] < 3);
  if (capitals_) section_ = {};
}

size_t Reader::headingDepth(const Piece& piece) const {
  const auto look = std::ranges::find(headings_, lookOf(piece));
  return look == headings_.end() || look - headings_.begin() >= 6 || piece.text.size() >= 70 || hasYear(piece.text) ||
                 std::string_view(".,;:").contains(piece.text.back())
             ? 0
             : size_t(look - headings_.begin()) + 1;
}

// Two columns are texts of their own: each has headings, and they don't stand beside a line of the other one, as cells
// of a table do. Where there are none, a column was written in one go.
bool Reader::areColumns(const PageWords& left, const PageWords& right) const {
  std::vector<Line> sides[2];
  for (const PageWords& line : linesOf(left)) sides[0].push_back(piecesOf(line));
  for (const PageWords& line : linesOf(right)) sides[1].push_back(piecesOf(line));
  const auto beside = [&](const Line& line, const std::vector<Line>& others) {
    return std::ranges::find_if(others, [&](const Line& other) {
      return std::abs(other[0].top - line[0].top) < 1.2 || std::abs(other[0].bottom - line[0].bottom) < 1.2;
    });
  };
  // Headings and years alone belong to what stands beside them.
  for (const std::vector<Line>& side : sides)
    if (std::ranges::all_of(side, [&](const Line& line) { return headingDepth(line[0]) > 0 || hasYear(line[0].text); }))
      return false;
  // `alone` counts lines with nothing level on the other side, and `headings` the section headings
  // among them. `together` counts section headings level with one on the other side, which a
  // single pair is enough to prove.
  int alone[2] = {}, headings[2] = {}, together = 0;
  for (const int side : {0, 1})
    for (const Line& line : sides[side]) {
      const auto other = beside(line, sides[1 - side]);
      const bool free = other == sides[1 - side].end(), section = line.size() == 1 && isSection(line[0]);
      alone[side] += free;
      headings[side] += section && free;
      together += section && !free && isSection((*other)[0]);
    }
  if (together > 0 || (headings[0] > 0 && headings[1] > 0)) return true;
  // The side with fewer lines, not the smaller width; on a tie it's the right one.
  const int narrow = sides[0].size() < sides[1].size() ? 0 : 1;
  if (sides[narrow].size() < 3 ||
      std::ranges::any_of(sides[narrow], [](const Line& line) { return hasYear(line[0].text); }))
    return false;
  // Without headings on both sides, either most lines of the shorter side stand alone, or each
  // side's text is found in one run in `drawn_`, blanks aside.
  return alone[narrow] * 2 > int(sides[narrow].size()) || std::ranges::all_of(sides, [&](const auto& side) {
           std::string all;
           for (const Line& line : side)
             for (const Piece& piece : line) all += withoutBlanks(piece.text);
           return drawn_.contains(all);
         });
}

std::optional<Reader::Columns> Reader::columnsOf(const PageWords& words) const {
  constexpr size_t most = 4000;  // of a page that is no résumé's
  if (words.size() > most) return std::nullopt;
  const std::vector<PageWords> lines = linesOf(words);
  std::set<int> starts;
  for (const PageWord& word : words) starts.insert(int(word.left));
  std::optional<Columns> best;
  ptrdiff_t clearest = 0;  // how many lines of the right column begin at its edge
  for (const int start : starts) {
    // The look is in half points, so this is 0.8 of the font size: 8.8 points for 11. Other words
    // must end that far before the edge, while an address may reach as far beyond it.
    const double gap = usual_.first * 0.4;
    const auto crosses = [&](const PageWord& word) {
      return word.left < start && word.right > start - (isAddress(word.text) ? -gap : gap);
    };
    // Each turn takes a stretch of lines without a crossing word, then skips the line that ended
    // it.
    for (size_t from = 0; from < lines.size();) {
      size_t to = from;
      while (to < lines.size() && std::ranges::none_of(lines[to], crosses)) ++to;
      // The last heading leads to what stands below.
      size_t end = to;
      if (to < lines.size())
        for (size_t i = to; i-- > from;)
          if (const Line line = piecesOf(lines[i]); line.size() == 1 && isSection(line[0])) {
            end = i;
            break;
          }
      const auto begins = std::count_if(
          lines.begin() + ptrdiff_t(from), lines.begin() + ptrdiff_t(std::max(from, end)), [&](const PageWords& line) {
            return std::ranges::any_of(line,
                                       [&](const PageWord& word) { return std::abs(word.left - start - 0.5) < 1; });
          });
      // Regrouping the words is costly, so it's only tried for three lines or more and an edge
      // where more lines begin than at the best one so far.
      if (end >= from + 3 && begins > clearest) {
        Columns found;
        // Every word goes into one of the four parts, so none is lost.
        for (size_t i = 0; i < lines.size(); ++i)
          for (const PageWord& word : lines[i])
            (i < from            ? found.above
             : i >= end          ? found.below
             : word.left < start ? found.left
                                 : found.right)
                .push_back(word);
        if (!found.left.empty() && !found.right.empty() && areColumns(found.left, found.right)) {
          clearest = begins;
          best = std::move(found);
        }
      }
      from = to + 1;
    }
  }
  return best;
}

// The recursion ends because columnsOf only returns columns with words on both sides, so each part
// has fewer words than the whole.
void Reader::read(PageWords words, std::string& out, std::string* side) const {
  if (words.empty()) return;
  auto columns = columnsOf(words);
  if (!columns) return readLines(std::move(words), out);
  const auto widthOf = [](const PageWords& column) {
    return std::ranges::max(column, {}, &PageWord::right).right - std::ranges::min(column, {}, &PageWord::left).left;
  };
  // The widths must be taken before the words are moved away below. With 150 and 350 points, 350
  // is more than 150 * 1.3 = 195, so the left column goes to `side`. Parts read with nullptr can't
  // add to it.
  const double left = widthOf(columns->left), right = widthOf(columns->right);
  read(std::move(columns->above), out, nullptr);
  // What stands in a margin is a text beside the other one, which goes on with the next page.
  const bool margin = side && columns->below.empty() && std::max(left, right) > std::min(left, right) * 1.3;
  read(std::move(columns->left), margin && left < right ? *side : out, nullptr);
  read(std::move(columns->right), margin && left >= right ? *side : out, nullptr);
  read(std::move(columns->below), out, side);
}

void Reader::readLines(PageWords words, std::string& out) const {
  const std::vector<PageWords> written = linesOf(std::move(words));
  const Starts starts = startsOf(written);
  std::vector<Line> lines, section;
  const auto endSection = [&] {
    liftDates(section);
    std::ranges::move(section, std::back_inserter(lines));
    section.clear();
  };
  const double margin = std::ranges::min(written, {}, [](const PageWords& line) { return line[0].left; })[0].left;
  for (const PageWords& line : written) {
    Line pieces = piecesOf(line, starts);
    const bool heads = pieces.size() == 1 && isSection(pieces[0]) && pieces[0].left < margin + 2;
    // Ending the section before and after a heading leaves the heading alone in its own. liftDates
    // gives up if any line of a section doesn't fit, so it must not see several at once.
    if (heads) endSection();
    section.push_back(std::move(pieces));
    if (heads) endSection();
  }
  endSection();
  // Cells are joined before the Edge is built, as it measures the lines that are left.
  joinCells(lines, pitch_);
  const Edge edge(lines, pitch_);
  // Above the first heading lines stand in the middle, or wherever they look well.
  bool headed = lineWith(out, markOf(section_)) < out.size();
  std::vector<Line> whole;
  std::vector<bool> items;
  for (size_t i = 0; i < lines.size(); ++i) {
    const Line& line = lines[i];
    const bool title =  // a name
        !headings_.empty() && lookOf(line[0]) == headings_[0] && headings_[0] != section_ &&
        headings_[0].first > usual_.first;
    // The comparison uses lines[i - 1] as it stood on the page, not the joined text in `whole`,
    // because only the last line's place tells whether there was room.
    if (i > 0 && (edge.goesOn(lines[i - 1], line, items.back()) ||
                  (title && line.size() == 1 && lines[i - 1].size() == 1 && isAlike(line[0], lines[i - 1][0])))) {
      std::string& text = whole.back().back().text;
      text += (isParted(text, line[0].text) ? "" : " ") + line[0].text;
      continue;
    }
    // Both halves get an entry in `items`, which must stay as long as `whole`.
    if (title && line.size() > 1) {  // nothing beside it belongs to a name
      items.push_back(false);
      whole.push_back({line[0]});
      items.push_back(false);
      whole.push_back({line.begin() + 1, line.end()});
      continue;
    }
    headed |= isSection(line[0]);
    // The size of `whole` and `items` is equal here, since isItem looks up the answer for each
    // earlier line by its index.
    items.push_back(headed && line.size() == 1 && headingDepth(line[0]) == 0 &&
                    isItem(whole, items, line[0], edge.middle()));
    whole.push_back(line);
  }
  for (size_t i = 0; i < whole.size(); ++i) {
    const Line& line = whole[i];
    if (const size_t depth = line.size() == 1 ? headingDepth(line[0]) : 0; depth > 0)
      out += std::string(depth, '#') + " ";
    else if (items[i] && !startsWithSign(line[0]))
      out += "• ";
    for (const Piece& piece : line) out += (&piece == &line[0] ? "" : "\t") + piece.text;
    out += '\n';
  }
}

std::string Reader::text() {
  std::string main, side;
  for (const PageText& page : pages_) {
    // areColumns compares with `drawn_`, so it has to be set before the page is read.
    drawn_ = withoutBlanks(page.Drawn);
    read(page.Words, main, &side);
    main += "\n\n";
  }
  if (side.empty() || headings_.empty()) return side + main;
  // The name, larger than other headings, stands above all else.
  if (headings_[0] != section_ && lineWith(side, markOf(headings_[0])) < side.size()) return side + main;
  // The side text goes before the first section heading, after the name and what follows it. Both
  // texts are cut at the start of a line, and without such a heading the side text comes last.
  const size_t first = lineWith(main, markOf(section_));
  return main.substr(0, first) + side + main.substr(first);
}

}  // namespace

std::string TextOfPages(const std::vector<PageText>& pages) { return Reader(pages).text(); }

}  // namespace quillon::render
