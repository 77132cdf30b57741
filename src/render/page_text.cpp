#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <string_view>
#include <utility>

#include "render/page_text_internal.h"

namespace quillon::render {
namespace {

using Words = std::vector<PageWord>;

size_t lengthOf(std::string_view text) {  // in characters
  return size_t(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

std::string withoutBlanks(std::string_view text) {
  std::string out;
  std::ranges::copy_if(text, std::back_inserter(out), [](char c) { return c != ' ' && c != '\t' && c != '\n'; });
  return out;
}

bool hasYear(std::string_view text) {
  size_t digits = 0;
  for (const char c : text) {
    digits = c >= '0' && c <= '9' ? digits + 1 : 0;
    if (digits == 4) return true;
  }
  return false;
}

double middleOf(const PageWord& word) { return (word.top + word.bottom) / 2; }
double heightOf(const PageWord& word) { return word.bottom - word.top; }

// Words that stand together on a line, up to a tab, a margin or the next column.
struct Piece {
  std::string text;
  double left, right, top, bottom;
  double word;  // how wide the first one is
  double size;  // 0: of several looks
  bool bold;
};
using Line = std::vector<Piece>;

std::vector<Words> linesOf(Words words) {
  std::ranges::stable_sort(words, {}, middleOf);
  std::vector<Words> lines;
  for (PageWord& word : words) {
    if (lines.empty() || middleOf(word) - middleOf(lines.back().front()) > heightOf(lines.back().front()) * 0.4)
      lines.emplace_back();
    lines.back().push_back(std::move(word));
  }
  for (Words& line : lines) std::ranges::stable_sort(line, {}, &PageWord::left);
  return lines;
}

// Where a bold name is followed by another one that isn't, as a role by its employer: 0 when it's nowhere.
size_t changeOfLook(std::span<const PageWord> words) {
  size_t change = 0;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& text = words[i].text;
    if (text.size() > 3 && std::islower(uint8_t(text[0]))) return 0;  // a sentence
    if (i == 0 || words[i].bold == words[i - 1].bold) continue;
    if (change > 0 || words[i].bold || !std::isupper(uint8_t(text[0])) ||
        std::string_view(":,;|-/").contains(words[i - 1].text.back()))
      return 0;
    change = i;
  }
  return change;
}

Piece pieceOf(std::span<const PageWord> words) {
  // "E X P E R I E N C E": letters that somebody has spaced out. What stands further apart than they do are words.
  std::vector<double> gaps;
  size_t letters = 0;
  for (size_t i = 1; i < words.size(); ++i) gaps.push_back(words[i].left - words[i - 1].right);
  for (const PageWord& word : words) letters += lengthOf(word.text) == 1 && !std::isdigit(uint8_t(word.text[0]));
  double apart = 0;
  if (words.size() >= 4 && letters * 10 >= words.size() * 7) {
    std::ranges::nth_element(gaps, gaps.begin() + ptrdiff_t(gaps.size() / 2));
    apart = std::max(gaps[gaps.size() / 2], 0.0) * 1.5 + 0.5;
  }
  const PageWord& first = words.front();
  Piece piece{first.text, first.left, words.back().right, first.top, first.bottom, first.right - first.left,
              first.size, first.bold};
  const size_t change = changeOfLook(words);
  for (size_t i = 1; i < words.size(); ++i) {
    if (words[i].left - words[i - 1].right > apart) piece.text += i == change ? '\t' : ' ';
    piece.text += words[i].text;
    piece.top = std::min(piece.top, words[i].top), piece.bottom = std::max(piece.bottom, words[i].bottom);
    if (words[i].bold != piece.bold || std::abs(words[i].size - piece.size) > 0.3) piece.size = 0;
  }
  return piece;
}

// Where the columns of a table begin: there, a gap that is only a little wider than a blank parts its cells, too.
struct Starts {
  std::vector<double> at;
  double gap = 0;  // at least
};
Starts startsOf(const std::vector<Words>& lines) {
  std::vector<double> gaps;
  const auto eachGap = [&](auto take) {
    for (const Words& line : lines)
      for (size_t i = 1; i < line.size(); ++i) take(line[i].left - line[i - 1].right, line[i].left);
  };
  eachGap([&](double gap, double) { gaps.push_back(gap); });
  if (gaps.empty()) return {};
  std::ranges::nth_element(gaps, gaps.begin() + ptrdiff_t(gaps.size() / 2));
  Starts starts{{}, gaps[gaps.size() / 2] * 1.5};
  std::map<int, int> count;  // by half points
  eachGap([&](double gap, double left) { count[int(std::lround(left * 2))] += gap > starts.gap * 1.3; });
  for (const auto& [at, times] : count)
    if (times > 1) starts.at.push_back(at / 2.0);
  return starts;
}

Line piecesOf(const Words& line, const Starts& starts = {}) {
  Line pieces;
  for (size_t from = 0, to = 1; from < line.size(); ++to) {
    const double gap = to < line.size() ? line[to].left - line[to - 1].right : 1e9;
    const auto begins = [&](double at) { return std::abs(at - line[to].left) < 0.5; };
    if (gap <= heightOf(line[from]) * 1.2 && (gap < starts.gap || std::ranges::none_of(starts.at, begins))) continue;
    pieces.push_back(pieceOf(std::span(line).subspan(from, to - from)));
    from = to;
  }
  return pieces;
}

bool isAlike(const Piece& a, const Piece& b) {
  return std::abs(a.left - b.left) < 1 && a.size == b.size && a.bold == b.bold;
}

bool goesOnWith(std::string_view text) {
  if (text.substr(0, text.find(' ')).find_first_of("@./") != text.npos) return false;  // an address
  return std::islower(uint8_t(text[0])) || std::isdigit(uint8_t(text[0])) || text[0] == '(' ||
         (text.size() > 1 && text[0] == '\xC3' && uint8_t(text[1]) >= 0xA0);  // "é"
}

// With a little word that needs another one, but for the unit of a number.
bool endsOpen(std::string_view text) {
  const size_t blank = text.rfind(' ');
  return blank != text.npos && blank > 0 && text.size() - blank <= 3 && !std::isdigit(uint8_t(text[blank - 1])) &&
         std::ranges::all_of(text.substr(blank + 1), [](char c) { return std::islower(uint8_t(c)); });
}

bool startsWithSign(const Piece& piece) {  // of an item
  const auto word = std::string_view(piece.text).substr(0, piece.text.find(' '));
  return lengthOf(word) == 1 && !std::isalnum(uint8_t(word[0]));
}

// How far lines are apart that look alike, in sizes of their font: those of one paragraph, and others.
struct Pitch {
  double least = 1e9, most = 0;
  void read(const std::vector<Piece>& page) {
    for (const Piece& piece : page) {
      const Piece* next = nullptr;  // what stands directly below
      for (const Piece& other : page)
        if (other.top > piece.top + piece.size * 0.5 && other.left < piece.right && other.right > piece.left &&
            (!next || other.top < next->top))
          next = &other;
      if (!next || !isAlike(piece, *next) || next->top - piece.top > piece.size * 2) continue;
      least = std::min(least, (next->top - piece.top) / piece.size);
      most = std::max(most, (next->top - piece.top) / piece.size);
    }
  }
  bool isClose(double pitch) const { return pitch < least + 0.05 && most > least + 0.1; }
};

// The cells at the left of a table are narrow: "Professional" and "Experience" are one, which had no room on its line.
void joinCells(std::vector<Line>& lines, const Pitch& pitch) {
  // "June 2018 –" and "Present", at the right
  for (size_t i = 0; i + 1 < lines.size(); ++i)
    if (Piece& date = lines[i].back();
        lines[i].size() > 1 && hasYear(date.text) && (date.text.ends_with("–") || date.text.ends_with("-"))) {
      Piece& end = lines[i + 1].back();
      if (std::abs(end.right - date.right) > 1 && std::abs(end.left - date.left) > 1) continue;
      date.text += " " + end.text;
      lines[i + 1].pop_back();
      if (lines[i + 1].empty()) lines.erase(lines.begin() + ptrdiff_t(i) + 1);
    }
  double margin = 1e9;
  std::map<long, int> ends;
  for (const Line& line : lines) {
    margin = std::min(margin, line[0].left);
    ++ends[std::lround(line[0].right)];
  }
  for (size_t i = 0; i + 1 < lines.size(); ++i) {
    Piece &cell = lines[i][0], &below = lines[i + 1][0];
    const bool flushRight =
        std::abs(cell.right - below.right) < 1 && cell.size == below.size && ends[std::lround(cell.right)] > 3;
    if (!flushRight && (lines[i].size() < 2 || !isAlike(cell, below))) continue;
    const double column = lines[i].size() > 1 ? lines[i][1].left : cell.right + 1,
                 room = flushRight ? cell.left - margin : column - 1 - cell.right;
    if (below.right > column || cell.size * 0.25 + below.word < room ||
        below.top - cell.top > (pitch.least + 0.07) * cell.size ||
        (lines[i].size() > 1 && lines[i + 1].size() > 1 && std::abs(lines[i + 1][1].left - column) > 1))
      continue;
    cell.text += " " + below.text;
    cell.bottom = below.bottom;
    lines[i + 1].erase(lines[i + 1].begin());
    if (lines[i + 1].empty()) lines.erase(lines.begin() + ptrdiff_t(i) + 1);
    --i;
  }
}

// Dates in a table's cell stand at half the height of the others. They belong to the first line beside them. `lines`
// are those of one section.
void liftDates(std::vector<Line>& lines) {
  std::vector<Piece> dates;
  std::vector<Line> rest;
  for (const Line& line : lines) {
    Line others;
    for (const Piece& piece : line)
      (hasYear(piece.text) && piece.text.size() < 40 && (line.size() > 1 || dates.empty() || isAlike(piece, dates[0]))
           ? dates
           : others)
          .push_back(piece);
    if (!others.empty()) rest.push_back(std::move(others));
  }
  std::vector<size_t> rows;
  size_t from = 0;
  bool lifted = false;
  for (const Piece& date : dates) {
    if (from == rest.size()) return;
    const double half = (date.top + date.bottom) / 2, bottom = 2 * half - rest[from][0].top;
    size_t end = from;
    while (end < rest.size() && rest[end][0].bottom < bottom + date.size * 0.5) ++end;
    if (end == from || rest[end - 1][0].bottom < bottom - date.size * 0.5) return;
    for (size_t i = from; i < end; ++i)  // a cell stands beside the others
      if (date.left < rest[i].back().right && date.right > rest[i][0].left) return;
    lifted |= std::ranges::none_of(std::span(rest).subspan(from, end - from), [&](const Line& line) {
      return std::abs((line[0].top + line[0].bottom) / 2 - half) < date.size * 0.4;
    });
    rows.push_back(std::exchange(from, end));
  }
  if (!lifted || from != rest.size()) return;
  for (size_t i = 0; i < rows.size(); ++i) {
    Line& line = rest[rows[i]];
    line.insert(std::ranges::find_if(line, [&](const Piece& piece) { return piece.left > dates[i].left; }), dates[i]);
  }
  lines = std::move(rest);
}

// Where the lines of a column end, as far as words can tell.
class Edge {
 public:
  Edge(const std::vector<Line>& lines, const Pitch& pitch) : pitch_(pitch) {
    for (const Line& line : lines) left_ = std::min(left_, line[0].left), right_ = std::max(right_, line.back().right);
    for (const Line& line : lines)
      full_ += line.back().right > right_ - std::min(line.back().size * 4, (right_ - left_) * 0.15);
  }

  double middle() const { return (left_ + right_) / 2; }
  // Whether a line goes on in the next one because the next word had no room. A paragraph's lines stand closer than
  // paragraphs do.
  bool goesOn(const Line& line, const Line& next, bool item) const {
    const Piece &last = line.back(), &first = next[0];
    if (next.size() > 1 || !isAlike(last, first) || startsWithSign(first)) return false;
    const double pitch = first.top - last.top;
    if (pitch > (last.bottom - last.top) * 1.6 || last.right + last.size * 0.25 + first.word < right_) return false;
    return goesOnWith(first.text) || endsOpen(last.text) || (!item && full_ > 1 && pitch_.isClose(pitch / first.size));
  }

 private:
  double left_ = 1e9, right_ = 0;
  int full_ = 0;  // lines that come near it
  const Pitch& pitch_;
};

// An item of a list stands a little further in than what it belongs to.
bool isItem(const std::vector<Line>& above, const std::vector<bool>& items, const Piece& piece, double middle) {
  for (size_t i = above.size(); i-- > 0;)
    for (const Piece& other : above[i] | std::views::reverse) {
      if (other.left > piece.left + 1) continue;
      if (other.left > piece.left - piece.size * 0.5) return &other == &above[i][0] && items[i];
      const double half = (piece.left + piece.right) / 2;
      const bool centred = std::abs(half - middle) < 2 && std::abs(half - (other.left + other.right) / 2) < 2;
      return piece.left - other.left < piece.size * 4 && !centred;
    }
  return false;
}

// Whether a word was parted where its line ended: "double-" and "check", or an address.
bool isParted(std::string_view text, std::string_view rest) {
  const std::string_view last = text.substr(text.rfind(' ') + 1);
  return (text.ends_with('-') && text.size() > 1 && std::isalnum(uint8_t(text[text.size() - 2]))) ||
         std::string_view(".@").contains(rest[0]) ||
         (last.contains('@') && !rest.contains(' ') && (last.ends_with('.') || rest.contains('.')));
}

bool isInCapitals(std::string_view text) {
  size_t letters = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (std::islower(uint8_t(text[i])) || std::isdigit(uint8_t(text[i])) || text[i] == ',' || text[i] == ':')
      return false;
    if (text[i] == '\xC3' && i + 1 < text.size() && uint8_t(text[i + 1]) >= 0xA0) return false;  // "é"
    letters += std::isupper(uint8_t(text[i])) != 0;
  }
  return letters > 3;
}

using Look = std::pair<int, bool>;  // half points, bold
Look lookOf(const Piece& piece) { return {int(std::lround(piece.size * 2)), piece.bold}; }

// Where the first line begins that starts with a mark.
size_t lineWith(const std::string& text, const std::string& mark) {
  return text.starts_with(mark) ? 0 : std::min(text.find("\n" + mark), text.size() - 1) + 1;
}

class Reader {
 public:
  explicit Reader(const std::vector<PageText>& pages);
  std::string text();

 private:
  size_t headingDepth(const Piece& piece) const;  // 0: no heading
  bool isSection(const Piece& piece) const {
    return capitals_ ? isInCapitals(piece.text) : headingDepth(piece) > 0 && lookOf(piece) == section_;
  }

  std::string markOf(const Look& look) const {
    return std::string(size_t(std::ranges::find(headings_, look) - headings_.begin()) + 1, '#') + " ";
  }

  struct Columns {
    Words above, left, right, below;
  };
  std::optional<Columns> columnsOf(const Words& words) const;
  bool areColumns(const Words& left, const Words& right) const;
  void read(Words words, std::string& out, std::string* side) const;
  void readLines(Words words, std::string& out) const;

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
    const std::vector<Words> written = linesOf(page.Words);
    const Starts starts = startsOf(written);
    for (const Words& line : written) std::ranges::move(piecesOf(line, starts), std::back_inserter(pieces));
    for (const Piece& piece : pieces)
      if (piece.size > 0) letters[lookOf(piece)] += piece.text.size(), ++lines[lookOf(piece)];
    pitch_.read(pieces);
  }
  if (letters.empty()) return;
  usual_ = std::ranges::max_element(letters, {}, [](const auto& entry) { return entry.second; })->first;
  for (const auto& [look, count] : letters)
    if (look.first > usual_.first || (look.second && !usual_.second && look.first + 1 >= usual_.first))
      headings_.push_back(look);
  std::ranges::reverse(headings_);
  for (const size_t least : {3, 2})  // the largest one is the name's
    for (const Look& look : headings_)
      if (section_ == Look() && lines[look] >= least) section_ = look;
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
bool Reader::areColumns(const Words& left, const Words& right) const {
  std::vector<Line> sides[2];
  for (const Words& line : linesOf(left)) sides[0].push_back(piecesOf(line));
  for (const Words& line : linesOf(right)) sides[1].push_back(piecesOf(line));
  const auto beside = [&](const Line& line, const std::vector<Line>& others) {
    return std::ranges::find_if(others, [&](const Line& other) {
      return std::abs(other[0].top - line[0].top) < 1.2 || std::abs(other[0].bottom - line[0].bottom) < 1.2;
    });
  };
  // Headings and years alone belong to what stands beside them.
  for (const std::vector<Line>& side : sides)
    if (std::ranges::all_of(side, [&](const Line& line) { return headingDepth(line[0]) > 0 || hasYear(line[0].text); }))
      return false;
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
  const int narrow = sides[0].size() < sides[1].size() ? 0 : 1;
  if (sides[narrow].size() < 3 ||
      std::ranges::any_of(sides[narrow], [](const Line& line) { return hasYear(line[0].text); }))
    return false;
  return alone[narrow] * 2 > int(sides[narrow].size()) || std::ranges::all_of(sides, [&](const auto& side) {
           std::string all;
           for (const Line& line : side)
             for (const Piece& piece : line) all += withoutBlanks(piece.text);
           return drawn_.contains(all);
         });
}

std::optional<Reader::Columns> Reader::columnsOf(const Words& words) const {
  constexpr size_t most = 4000;  // of a page that is no résumé's
  if (words.size() > most) return std::nullopt;
  const std::vector<Words> lines = linesOf(words);
  std::set<int> starts;
  for (const PageWord& word : words) starts.insert(int(word.left));
  std::optional<Columns> best;
  ptrdiff_t clearest = 0;  // how many lines of the right column begin at its edge
  for (const int start : starts) {
    const double gap = usual_.first * 0.4;
    const auto crosses = [&](const PageWord& word) { return word.left < start && word.right > start - gap; };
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
          lines.begin() + ptrdiff_t(from), lines.begin() + ptrdiff_t(std::max(from, end)), [&](const Words& line) {
            return std::ranges::any_of(line,
                                       [&](const PageWord& word) { return std::abs(word.left - start - 0.5) < 1; });
          });
      if (end >= from + 3 && begins > clearest) {
        Columns found;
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

void Reader::read(Words words, std::string& out, std::string* side) const {
  if (words.empty()) return;
  auto columns = columnsOf(words);
  if (!columns) return readLines(std::move(words), out);
  const auto widthOf = [](const Words& column) {
    return std::ranges::max(column, {}, &PageWord::right).right - std::ranges::min(column, {}, &PageWord::left).left;
  };
  const double left = widthOf(columns->left), right = widthOf(columns->right);
  read(std::move(columns->above), out, nullptr);
  // What stands in a margin is a text beside the other one, which goes on with the next page.
  const bool margin = side && columns->below.empty() && std::max(left, right) > std::min(left, right) * 1.3;
  read(std::move(columns->left), margin && left < right ? *side : out, nullptr);
  read(std::move(columns->right), margin && left >= right ? *side : out, nullptr);
  read(std::move(columns->below), out, side);
}

void Reader::readLines(Words words, std::string& out) const {
  const std::vector<Words> written = linesOf(std::move(words));
  const Starts starts = startsOf(written);
  std::vector<Line> lines, section;
  const auto endSection = [&] {
    liftDates(section);
    std::ranges::move(section, std::back_inserter(lines));
    section.clear();
  };
  const double margin = std::ranges::min(written, {}, [](const Words& line) { return line[0].left; })[0].left;
  for (const Words& line : written) {
    Line pieces = piecesOf(line, starts);
    const bool heads = pieces.size() == 1 && isSection(pieces[0]) && pieces[0].left < margin + 2;
    if (heads) endSection();
    section.push_back(std::move(pieces));
    if (heads) endSection();
  }
  endSection();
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
    if (i > 0 && (edge.goesOn(lines[i - 1], line, items.back()) ||
                  (title && line.size() == 1 && lines[i - 1].size() == 1 && isAlike(line[0], lines[i - 1][0])))) {
      std::string& text = whole.back().back().text;
      text += (isParted(text, line[0].text) ? "" : " ") + line[0].text;
      continue;
    }
    if (title && line.size() > 1) {  // nothing beside it belongs to a name
      items.push_back(false);
      whole.push_back({line[0]});
      items.push_back(false);
      whole.push_back({line.begin() + 1, line.end()});
      continue;
    }
    headed |= isSection(line[0]);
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
    drawn_ = withoutBlanks(page.Drawn);
    read(page.Words, main, &side);
    main += "\n\n";
  }
  if (side.empty() || headings_.empty()) return side + main;
  // The name, larger than other headings, stands above all else.
  if (headings_[0] != section_ && lineWith(side, markOf(headings_[0])) < side.size()) return side + main;
  const size_t first = lineWith(main, markOf(section_));
  return main.substr(0, first) + side + main.substr(first);
}

}  // namespace

std::string TextOfPages(const std::vector<PageText>& pages) { return Reader(pages).text(); }

}  // namespace quillon::render
