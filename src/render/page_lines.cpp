/*
 * Groups the placed words of a page into lines and cuts lines into pieces, then finds out from
 * distances and first words which lines belong together. Words go through linesOf, and piecesOf
 * cuts each line at wide gaps and at the columns that startsOf has found. joinCells and liftDates
 * change such lines in place, and an Edge built from the outcome tells whether a line goes on in
 * the next one. Pitch has to be read before its distances are used. Many functions take a first or
 * last element unchecked, so texts and lines must not be empty.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <span>
#include <utility>

#include "render/page_lines_internal.h"

namespace quillon::render {
namespace {

size_t lengthOf(std::string_view text) {  // in characters
  return size_t(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

double middleOf(const PageWord& word) { return (word.top + word.bottom) / 2; }
double heightOf(const PageWord& word) { return word.bottom - word.top; }

// Where a bold name is followed by another one that isn't, as a role by its employer: 0 when it's nowhere.
size_t changeOfLook(std::span<const PageWord> words) {
  size_t change = 0;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& text = words[i].text;
    if (text.size() > 3 && std::islower(uint8_t(text[0]))) return 0;  // a sentence
    if (i == 0 || words[i].bold == words[i - 1].bold) continue;
    // Just one change counts, from bold to regular with a capital after it: "Senior Engineer" in
    // bold and "City Library" behind it give 2. Position 0 can stand for none because the first
    // word has nothing before it.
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
  // Letters 2 points apart give 2 * 1.5 + 0.5 = 3.5: gaps up to that vanish, and one of 6 becomes
  // a blank. In other text `apart` stays 0, so only words that touch or overlap are glued
  // together.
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

bool goesOnWith(std::string_view text) {
  if (text.substr(0, text.find(' ')).find_first_of("@./") != text.npos) return false;  // an address
  return std::islower(uint8_t(text[0])) || std::isdigit(uint8_t(text[0])) || text[0] == '(' ||
         (text.size() > 1 && text[0] == '\xC3' && uint8_t(text[1]) >= 0xA0);  // "é"
}

bool startsWithYear(std::string_view text) { return hasYear(text.substr(0, text.find(' '))); }

// With a little word that needs another one, but for the unit of a number.
bool endsOpen(std::string_view text) {
  const size_t blank = text.rfind(' ');
  // The difference counts the blank too, so the last word has two bytes at most: "worked at" is
  // open, "10 km" isn't.
  return blank != text.npos && blank > 0 && text.size() - blank <= 3 && !std::isdigit(uint8_t(text[blank - 1])) &&
         std::ranges::all_of(text.substr(blank + 1), [](char c) { return std::islower(uint8_t(c)); });
}

}  // namespace

std::string withoutBlanks(std::string_view text) {
  std::string out;
  std::ranges::copy_if(text, std::back_inserter(out), [](char c) { return c != ' ' && c != '\t' && c != '\n'; });
  return out;
}

bool isAddress(std::string_view text) { return !text.contains(' ') && text.find_first_of("@/") != text.npos; }

bool hasYear(std::string_view text) {
  size_t digits = 0;
  for (const char c : text) {
    digits = c >= '0' && c <= '9' ? digits + 1 : 0;
    if (digits == 4) return true;
  }
  return false;
}

std::vector<PageWords> linesOf(PageWords words) {
  std::ranges::stable_sort(words, {}, middleOf);
  std::vector<PageWords> lines;
  for (PageWord& word : words) {
    // Words are measured against the first one of the line, not the one before, so that a line
    // can't drift downwards. If that one is 10 high with its middle at 100, words down to 104 join
    // it.
    if (lines.empty() || middleOf(word) - middleOf(lines.back().front()) > heightOf(lines.back().front()) * 0.4)
      lines.emplace_back();
    lines.back().push_back(std::move(word));
  }
  // This has to wait until all lines are complete, because front() must stay the topmost word
  // while a line grows.
  for (PageWords& line : lines) std::ranges::stable_sort(line, {}, &PageWord::left);
  return lines;
}

Starts startsOf(const std::vector<PageWords>& lines) {
  std::vector<double> gaps;
  const auto eachGap = [&](auto take) {
    for (const PageWords& line : lines)
      for (size_t i = 1; i < line.size(); ++i) take(line[i].left - line[i - 1].right, line[i].left);
  };
  eachGap([&](double gap, double) { gaps.push_back(gap); });
  if (gaps.empty()) return {};
  std::ranges::nth_element(gaps, gaps.begin() + ptrdiff_t(gaps.size() / 2));
  Starts starts{{}, gaps[gaps.size() / 2] * 1.5};
  std::map<int, int> count;  // by half points
  // With a median gap of 3, `gap` is 4.5 and only words after more than 5.85 count. A left edge at
  // 200.2 has the key 400, which becomes 200 again below. It takes two such words to make a
  // column.
  eachGap([&](double gap, double left) { count[int(std::lround(left * 2))] += gap > starts.gap * 1.3; });
  for (const auto& [at, times] : count)
    if (times > 1) starts.at.push_back(at / 2.0);
  return starts;
}

Line piecesOf(const PageWords& line, const Starts& starts) {
  Line pieces;
  for (size_t from = 0, to = 1; from < line.size(); ++to) {
    // The huge gap after the last word closes the last piece, and it ends the test below before
    // `begins` can read line[to], which doesn't exist there.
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

bool startsWithSign(const Piece& piece) {
  const auto word = std::string_view(piece.text).substr(0, piece.text.find(' '));
  return lengthOf(word) == 1 && !std::isalnum(uint8_t(word[0]));
}

void joinCells(std::vector<Line>& lines, const Pitch& pitch) {
  // "June 2018 –" and "Present", at the right
  for (size_t i = 0; i + 1 < lines.size(); ++i)
    if (Piece& date = lines[i].back();
        lines[i].size() > 1 && hasYear(date.text) && (date.text.ends_with("–") || date.text.ends_with("-"))) {
      Piece& end = lines[i + 1].back();
      if (std::abs(end.right - date.right) > 1 && std::abs(end.left - date.left) > 1) continue;
      date.text += " " + end.text;
      lines[i + 1].pop_back();
      // No line may stay empty, since the code below reads line[0] of each.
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
    // If the first word below would have fitted into the room, the line was ended on purpose. With
    // size 10, a cell up to 90 and the next column at 130, the room is 39: a word 45 wide needs
    // 47.5 and is joined, one of 30 needs 32.5 and stays.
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

void liftDates(std::vector<Line>& lines) {
  // `lines` is only replaced at the very end, so a single date that doesn't fit leaves the whole
  // section as it was.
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
    // A date in the middle of its cell has as much below it as above. With its middle at 120 and
    // the first line's top at 100, the lines beside it must end near 140, give or take half its
    // size.
    const double half = (date.top + date.bottom) / 2, bottom = 2 * half - rest[from][0].top;
    size_t end = from;
    while (end < rest.size() && rest[end][0].bottom < bottom + date.size * 0.5) ++end;
    if (end == from || rest[end - 1][0].bottom < bottom - date.size * 0.5) return;
    for (size_t i = from; i < end; ++i)  // a cell stands beside the others
      if (date.left < rest[i].back().right && date.right > rest[i][0].left) return;
    // At least one date must stand between lines instead of level with one, or nothing is moved.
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

bool isItem(const std::vector<Line>& above, const std::vector<bool>& items, const Piece& piece, double middle) {
  for (size_t i = above.size(); i-- > 0;)
    for (const Piece& other : above[i] | std::views::reverse) {
      if (other.left > piece.left + 1) continue;
      // A piece at the same left edge as an earlier one shares its answer, but only if that one
      // begins its line. Otherwise the nearest piece further left decides: at size 10, a step of
      // 12 makes an item, one of 40 doesn't, nor does a centred line.
      if (other.left > piece.left - piece.size * 0.5) return &other == &above[i][0] && items[i];
      const double half = (piece.left + piece.right) / 2;
      const bool centred = std::abs(half - middle) < 2 && std::abs(half - (other.left + other.right) / 2) < 2;
      return piece.left - other.left < piece.size * 4 && !centred;
    }
  return false;
}

bool isParted(std::string_view text, std::string_view rest) {
  const std::string_view last = text.substr(text.rfind(' ') + 1);
  // A dash after a blank parts nothing, only one after a letter or digit does. The last case is an
  // address cut behind its "@", with "com" or the like alone on the next line.
  return (text.ends_with('-') && text.size() > 1 && std::isalnum(uint8_t(text[text.size() - 2]))) ||
         std::string_view(".@").contains(rest[0]) ||
         (last.contains('@') && !rest.contains(' ') && (last.ends_with('.') || rest.contains('.')));
}

void Pitch::read(const std::vector<Piece>& page) {
  for (const Piece& piece : page) {
    const Piece* next = nullptr;  // what stands directly below
    for (const Piece& other : page)
      if (other.top > piece.top + piece.size * 0.5 && other.left < piece.right && other.right > piece.left &&
          (!next || other.top < next->top))
        next = &other;
    // Pieces of several looks have size 0 and always leave here, as `next` is lower than they are.
    // So the division below never meets a 0.
    if (!next || !isAlike(piece, *next) || next->top - piece.top > piece.size * 2) continue;
    const double pitch = (next->top - piece.top) / piece.size;
    least = std::min(least, pitch);
    most = std::max(most, pitch);
    double& here = mostAt[int(std::lround(piece.left))];
    here = std::max(here, pitch);
  }
}

bool Pitch::isOneItem(double pitch, double left) const {
  const auto here = mostAt.find(int(std::lround(left)));
  // Browsers put lines on whole pixels: those of one item may be a pixel further apart than others.
  return here != mostAt.end() && pitch < least + 0.09 && here->second > least + 0.12;
}

Edge::Edge(const std::vector<Line>& lines, const Pitch& pitch) : pitch_(pitch) {
  const bool all = std::ranges::all_of(lines, [](const Line& line) { return isAddress(line.back().text); });
  for (const Line& line : lines) {
    left_ = std::min(left_, line[0].left);
    // Addresses may stick out, so they don't set the right edge unless every line ends with one.
    if (all || !isAddress(line.back().text)) right_ = std::max(right_, line.back().right);
  }
  for (const Line& line : lines)
    full_ += line.back().right > right_ - std::min(line.back().size * 4, (right_ - left_) * 0.15);
}

bool Edge::goesOn(const Line& line, const Line& next, bool item) const {
  const Piece &last = line.back(), &first = next[0];
  if (next.size() > 1 || !isAlike(last, first) || startsWithSign(first)) return false;
  if (startsWithYear(line[0].text) && startsWithYear(first.text)) return false;  // a list of years
  if (isAddress(last.text) && !isParted(last.text, first.text)) return false;
  const double pitch = first.top - last.top;
  if (pitch > (last.bottom - last.top) * 1.6) return false;
  // Some programs break a line a little early, so that its last word isn't left alone on the next one.
  const bool rest = item ? pitch_.isOneItem(pitch / first.size, first.left) : full_ > 1 && goesOnWith(first.text);
  // A line only goes on if the next word had no room. Between 50 and 550, a line up to 500 with
  // size 10 and a word 30 wide comes to 532.5: that would have fitted, so the line ends here. With
  // `rest` the edge is 475 and it goes on.
  const double edge = right_ - (rest ? (right_ - left_) * 0.15 : 0);
  if (last.right + last.size * 0.25 + first.word < edge) return false;
  return rest || goesOnWith(first.text) || endsOpen(last.text) || last.text.ends_with(',') ||
         (!item && full_ > 1 && pitch_.isClose(pitch / first.size));
}

}  // namespace quillon::render
