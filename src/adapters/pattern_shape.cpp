/*
 * Reads a regular expression into a tree of shapes and counts how many letters and digits a match
 * must at least spell out. Parser goes down from choice() through sequence() to piece(), which
 * returns to choice() for brackets; they share one position and one flag for case. On the way up
 * sequenceOf() and choiceOf() simplify what was read, so the tree that MinLiteralRunes() walks is
 * already joined and factored. A pattern that doesn't compile raises no error here.
 */
#include "adapters/pattern_shape_internal.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

using Shape = PatternShape;
using Shapes = std::vector<Shape>;

Shape sequenceOf(Shapes parts);
// Declared ahead because factored() and choiceOf() call each other.
Shape choiceOf(Shapes branches);

// Keeps a sequence flat: inner sequences are taken apart and empty shapes dropped. Texts join only
// if they agree on case, so "a(?i)B" stays two literals, "a" and "b".
void append(Shapes& parts, Shape part) {
  if (part.kind == Shape::empty) return;
  if (part.kind == Shape::sequence) {
    for (Shape& inner : part.parts) append(parts, std::move(inner));
  } else if (part.kind == Shape::literal && !parts.empty() && parts.back().kind == Shape::literal &&
             parts.back().anyCase == part.anyCase) {
    parts.back().text += part.text;
  } else {
    parts.push_back(std::move(part));
  }
}

Shape sequenceOf(Shapes parts) {
  Shape whole{Shape::sequence};
  for (Shape& part : parts) append(whole.parts, std::move(part));
  if (whole.parts.empty()) return {};
  // One part stands for itself, so a sequence from here has at least two.
  if (whole.parts.size() == 1) return Shape(std::move(whole.parts.front()));
  return whole;
}

Shape* beginning(Shape& branch) {  // the text that it begins with, or null
  // front() needs no test, since neither sequenceOf() nor factored() makes a sequence without
  // parts. The pointer leads into the branch and is of no use once that is moved.
  Shape* first = branch.kind == Shape::sequence ? &branch.parts.front() : &branch;
  return first->kind == Shape::literal ? first : nullptr;
}

// What is left of the branch behind so many characters of its first text.
Shape without(Shape branch, size_t characters) {
  // Only for a branch that has a beginning at least this long: null isn't tested for.
  Shape* first = beginning(branch);
  first->text.erase(0, characters);
  if (!first->text.empty()) return branch;
  if (branch.kind == Shape::literal) return {};
  branch.parts.erase(branch.parts.begin());
  return sequenceOf(std::move(branch.parts));
}

// Neighbours that begin alike share their beginning.
Shapes factored(Shapes branches) {
  // The order of the branches is kept, and only neighbours are compared: "ab|x|ac" shares nothing.
  // The recursion through choiceOf() ends because each round takes at least one character off the
  // branches.
  Shapes out;
  for (size_t start = 0; start < branches.size();) {
    const Shape* first = beginning(branches[start]);
    size_t end = start + 1, common = first ? first->text.size() : 0;
    for (; first && end < branches.size(); ++end) {
      const Shape* next = beginning(branches[end]);
      if (!next || next->anyCase != first->anyCase) break;
      size_t same = 0;
      while (same < common && same < next->text.size() && next->text[same] == first->text[same]) ++same;
      if (same == 0) break;
      // Shrinks with each branch that joins: for "abcd|abce|abx" it goes from 4 to 3 to 2, and
      // "ab" is shared.
      common = same;
    }
    if (end == start + 1) {
      out.push_back(std::move(branches[start]));
    } else {
      // Copied before the loop below moves the branches away, as first points into one of them.
      Shape shared{Shape::literal, first->text.substr(0, common), first->anyCase};
      Shapes rests;
      for (size_t i = start; i < end; ++i) rests.push_back(without(std::move(branches[i]), common));
      Shapes parts;
      parts.push_back(std::move(shared));
      parts.push_back(choiceOf(std::move(rests)));
      Shape whole{Shape::sequence};  // the beginning and the rest stay apart
      whole.parts = std::move(parts);
      out.push_back(std::move(whole));
    }
    start = end;
  }
  return out;
}

Shape choiceOf(Shapes branches) {
  Shapes flat;
  // Inner choices are opened before factoring, so that their branches can share beginnings with
  // those outside. A captured one is a group and stays closed.
  for (Shape& branch : branches) {
    if (branch.kind == Shape::choice)
      for (Shape& inner : branch.parts) flat.push_back(std::move(inner));
    else
      flat.push_back(std::move(branch));
  }
  const auto single = [](const Shape& shape) {
    return shape.kind == Shape::oneOf || (shape.kind == Shape::literal && shape.text.size() == 1);
  };
  Shape whole{Shape::choice};
  for (Shape& branch : factored(std::move(flat))) {
    if (!whole.parts.empty()) {
      Shape& last = whole.parts.back();
      // Neighbouring single characters become one oneOf, which counts as 0. So "cat|car" becomes
      // "ca" and a oneOf, and its minimum is 2, not 3.
      if (single(last) && single(branch)) {
        last = Shape{Shape::oneOf};
        continue;
      }
      if (last.kind == Shape::empty && branch.kind == Shape::empty) continue;
    }
    whole.parts.push_back(std::move(branch));
  }
  if (whole.parts.size() == 1) return Shape(std::move(whole.parts.front()));
  return whole;
}

class Parser {
 public:
  explicit Parser(std::string_view pattern) : rest_(text::runes(pattern)) {}
  Shape parse() {
    Shape whole = choice();
    while (at_ < rest_.size()) {  // only a pattern that doesn't compile has a ")" too many
      ++at_;
      whole = {};
    }
    return whole;
  }

 private:
  // Gives 0 past the end, so comparisons with a character need no test of their own. Loops that
  // run until some character comes must still test the position.
  char32_t peek(size_t ahead = 0) const { return at_ + ahead < rest_.size() ? rest_[at_ + ahead] : 0; }
  bool skip(char32_t rune) {
    if (at_ >= rest_.size() || rest_[at_] != rune) return false;
    ++at_;
    return true;
  }

  Shape choice() {
    Shapes branches;
    // A branch may be empty: "a|" gives a choice of "a" and nothing, with a minimum of 0.
    do branches.push_back(sequence());
    while (skip('|'));
    return choiceOf(std::move(branches));
  }

  Shape sequence() {
    Shapes parts;
    // "|" and ")" are left unread for choice() and bracketed(), which called for this sequence.
    while (at_ < rest_.size() && peek() != '|' && peek() != ')') {
      if (peek() == '\\' && peek(1) == 'Q') {  // literal text up to \E
        at_ += 2;
        while (at_ < rest_.size() && !(peek() == '\\' && peek(1) == 'E')) parts.push_back(repeated(character()));
        if (at_ < rest_.size()) at_ += 2;
        continue;
      }
      parts.push_back(repeated(piece()));
    }
    return sequenceOf(std::move(parts));
  }

  Shape character() { return letter(rest_[at_++]); }
  Shape letter(char32_t rune) const {
    // Lowered here, before anything is compared, so that under "(?i)" the texts "Ab" and "aB"
    // share their beginning.
    return Shape{Shape::literal, std::u32string(1, anyCase_ ? text::lower(rune) : rune), anyCase_};
  }

  Shape piece() {
    switch (peek()) {
      case '(': return bracketed();
      case '[': return set();
      case '.': ++at_; return Shape{Shape::oneOf};
      case '^':
      case '$': ++at_; return Shape{Shape::anchor};
      case '\\': return escaped();
      default: return character();
    }
  }

  Shape bracketed() {
    ++at_;
    const bool outerCase = anyCase_;
    bool captured = true;
    if (peek() == '?') {
      ++at_;
      if (peek() == 'P' || peek() == '<') {  // a named group
        while (at_ < rest_.size() && rest_[at_] != '>') ++at_;
        ++at_;
      } else {
        captured = false;
        bool on = true;
        // Of the flags only "i" matters to the shapes: "(?i-s:" turns it on, "(?s-i:" turns it
        // off.
        for (; at_ < rest_.size() && peek() != ')' && peek() != ':'; ++at_) {
          if (peek() == '-') on = false;
          if (peek() == 'i') anyCase_ = on;
        }
        if (skip(')')) return {};  // holds until the group around it ends
        ++at_;
      }
    }
    Shape inner = choice();
    skip(')');
    // Undoes flags set for this bracket and also those set inside it, as in "(a(?i)b)c", where "c"
    // minds its case again.
    anyCase_ = outerCase;
    // Without a group around it the content can melt into its neighbours: "(?:ab)c" becomes the
    // one literal "abc", while "(ab)c" keeps two parts.
    if (!captured) return inner;
    Shape group{Shape::group};
    group.parts.push_back(std::move(inner));
    return group;
  }

  Shape set() {
    ++at_;
    skip('^');
    // A "]" in first place, also behind "^", belongs to the set: "[]a]" is one set. What a set
    // holds isn't kept, so "[a]" is a oneOf, too.
    for (bool first = true; at_ < rest_.size() && (first || peek() != ']'); first = false) {
      if (peek() == '[' && peek(1) == ':') {  // [:alpha:]
        size_t end = at_ + 2;
        while (end + 1 < rest_.size() && rest_[end] != ':' && rest_[end] != ']') ++end;
        if (end + 1 < rest_.size() && rest_[end] == ':' && rest_[end + 1] == ']') {
          at_ = end + 2;
          continue;
        }
      }
      // An escaped character is passed as a pair, or the "]" of "\]" would end the set.
      at_ += peek() == '\\' ? 2 : 1;
    }
    ++at_;
    return Shape{Shape::oneOf};
  }

  Shape escaped() {
    ++at_;
    const char32_t what = peek();
    ++at_;
    switch (what) {
      case 'd':
      case 'D':
      case 's':
      case 'S':
      case 'w':
      case 'W':
      case 'C': return Shape{Shape::oneOf};
      case 'p':
      case 'P':
        if (skip('{'))
          while (at_ < rest_.size() && rest_[at_++] != '}') {}
        else
          ++at_;
        return Shape{Shape::oneOf};
      case 'A':
      case 'z':
      case 'b':
      case 'B': return Shape{Shape::anchor};
      case 'a': return letter('\a');
      case 'f': return letter('\f');
      case 'n': return letter('\n');
      case 'r': return letter('\r');
      case 't': return letter('\t');
      case 'v': return letter('\v');
      case 'x': {
        std::string digits;
        if (skip('{')) {
          while (at_ < rest_.size() && peek() != '}') text::append(digits, rest_[at_++]);
          ++at_;
        } else {
          for (int i = 0; i < 2 && at_ < rest_.size(); ++i) text::append(digits, rest_[at_++]);
        }
        return letter(char32_t(std::strtoul(digits.c_str(), nullptr, 16)));
      }
      default: break;
    }
    // Up to three octal digits: "\101" gives 1, then 8, then 65, which is "A". Other escaped
    // characters stand for themselves, such as the dot in "\.".
    if (what < '0' || what > '7') return letter(what);
    char32_t value = what - '0';
    for (int i = 0; i < 2 && peek() >= '0' && peek() <= '7'; ++i) value = value * 8 + (rest_[at_++] - '0');
    return letter(value);
  }

  // The piece with the repetitions that follow it.
  Shape repeated(Shape piece) {
    for (;;) {
      Shape outer;
      if (skip('*')) {
        outer.kind = Shape::anyNumber;
      } else if (skip('+')) {
        outer.kind = Shape::some;
      } else if (skip('?')) {
        outer.kind = Shape::maybe;
      } else if (!counted(outer)) {
        return piece;
      }
      // Must be taken together with the repetition before it: otherwise "a+?" would be read as an
      // optional "a+", with a minimum of 0 instead of 1.
      skip('?');  // as few as possible
      outer.parts.push_back(std::move(piece));
      piece = std::move(outer);
    }
  }

  // The position moves only on success, so that the "{" of "a{x" is still there for sequence() to
  // read as text. The upper bound is passed over, and the lower one stops at 100000 however many
  // digits it has.
  bool counted(Shape& outer) {  // {2} {2,} {2,5}; anything else is text
    if (peek() != '{') return false;
    size_t at = at_ + 1, digits = 0;
    int64_t least = 0;
    for (; at < rest_.size() && rest_[at] >= '0' && rest_[at] <= '9'; ++at, ++digits)
      least = std::min<int64_t>(least * 10 + (rest_[at] - '0'), 100000);
    if (digits == 0) return false;
    if (at < rest_.size() && rest_[at] == ',')
      for (++at; at < rest_.size() && rest_[at] >= '0' && rest_[at] <= '9';) ++at;
    if (at >= rest_.size() || rest_[at] != '}') return false;
    at_ = at + 1;
    outer.kind = Shape::counted;
    outer.least = least;
    return true;
  }

  std::u32string rest_;
  size_t at_ = 0;
  bool anyCase_ = false;
};

}  // namespace

PatternShape ShapeOf(std::string_view pattern) { return Parser(pattern).parse(); }

int64_t MinLiteralRunes(const PatternShape& shape) {
  switch (shape.kind) {
    case Shape::literal:
      // Punctuation doesn't count: "a-1" gives 2.
      return std::ranges::count_if(shape.text, [](char32_t c) { return text::isLetter(c) || text::isDigit(c); });
    case Shape::group:
    case Shape::some: return MinLiteralRunes(shape.parts.front());
    // "ab{3}" gives 1 + 1 * 3 = 4, since the count belongs to "b" alone. The cap of 1048576 keeps
    // nested counts from multiplying beyond 64 bits.
    case Shape::counted: return std::min<int64_t>(MinLiteralRunes(shape.parts.front()) * shape.least, 1 << 20);
    case Shape::sequence: {
      int64_t sum = 0;
      for (const Shape& part : shape.parts) sum += MinLiteralRunes(part);
      return sum;
    }
    case Shape::choice: {
      // Surely replaced, because a choice has at least two branches.
      int64_t least = INT64_MAX;
      for (const Shape& part : shape.parts) least = std::min(least, MinLiteralRunes(part));
      return least;
    }
    // What may be absent or isn't a fixed text adds nothing: "a*", "a?", sets and anchors.
    default: return 0;
  }
}

}  // namespace quillon::adapters
