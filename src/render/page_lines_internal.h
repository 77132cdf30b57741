#pragma once
// The lines of a page: which words stand together, and which lines are one that had no room.
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::render {

struct PageWord {
  double left, right, top, bottom, size;  // in points, from the upper left corner
  bool bold;
  std::string text;
};
using PageWords = std::vector<PageWord>;

// Words that stand together on a line, up to a tab, a margin or the next column.
struct Piece {
  std::string text;
  double left, right, top, bottom;
  double word;  // how wide the first one is
  double size;  // 0: of several looks
  bool bold;
};
using Line = std::vector<Piece>;

// Where the columns of a table begin: there, a gap that is only a little wider than a blank parts its cells, too.
struct Starts {
  std::vector<double> at;
  double gap = 0;  // at least
};
Starts startsOf(const std::vector<PageWords>& lines);

std::vector<PageWords> linesOf(PageWords words);
Line piecesOf(const PageWords& line, const Starts& starts = {});
bool isAlike(const Piece& a, const Piece& b);  // in look and place
bool startsWithSign(const Piece& piece);       // of an item

bool hasYear(std::string_view text);
// An e-mail address or a link. It has no blank where a line could be broken, so a long one stands out of its column.
bool isAddress(std::string_view text);
std::string withoutBlanks(std::string_view text);
// Whether a word was parted where its line ended: "double-" and "check", or an address.
bool isParted(std::string_view text, std::string_view rest);

// How far lines are apart that look alike, in sizes of their font: those of one paragraph, and others.
struct Pitch {
  double least = 1e9, most = 0;
  std::map<int, double> mostAt;  // by where the lines begin
  void read(const std::vector<Piece>& page);
  bool isClose(double pitch) const { return pitch < least + 0.05 && most > least + 0.1; }
  // Whether lines so close are one item of a list whose items stand further apart.
  bool isOneItem(double pitch, double left) const;
};

// The cells at the left of a table are narrow: "Professional" and "Experience" are one, which had no room on its line.
void joinCells(std::vector<Line>& lines, const Pitch& pitch);
// Dates in a table's cell stand at half the height of the others. They belong to the first line beside them. `lines`
// are those of one section.
void liftDates(std::vector<Line>& lines);

// Where the lines of a column end, as far as words can tell.
class Edge {
 public:
  Edge(const std::vector<Line>& lines, const Pitch& pitch);
  double middle() const { return (left_ + right_) / 2; }
  // Whether a line goes on in the next one because the next word had no room. A paragraph's lines stand closer than
  // paragraphs do.
  bool goesOn(const Line& line, const Line& next, bool item) const;

 private:
  double left_ = 1e9, right_ = 0;
  int full_ = 0;  // lines that come near it
  const Pitch& pitch_;
};

// An item of a list stands a little further in than what it belongs to.
bool isItem(const std::vector<Line>& above, const std::vector<bool>& items, const Piece& piece, double middle);

}  // namespace quillon::render
