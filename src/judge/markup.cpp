#include "judge/markup.h"

#include "base/phrases.h"
#include "base/text.h"
#include "judge/character_references_internal.h"

namespace quillon::judge {
namespace {

constexpr std::string_view bullet = "•";

bool isAsciiLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }
bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }
bool isAlphanumeric(char c) { return isAsciiLetter(c) || isAsciiDigit(c); }

// ---- tags ---------------------------------------------------------------------------------------------------------

enum class Tag { other, block, line, dropped, item, cell };

// The tag with this name. wordTail() turns a name in lower case into a number.
Tag tagOf(uint64_t tail, size_t size) {
  if (size > 8) return size == 10 && tail == wordTail("blockquote") ? Tag::block : Tag::other;
  switch (tail) {
    case wordTail("p"):
    case wordTail("div"):
    case wordTail("section"):
    case wordTail("article"):
    case wordTail("header"):
    case wordTail("footer"):
    case wordTail("h1"):
    case wordTail("h2"):
    case wordTail("h3"):
    case wordTail("h4"):
    case wordTail("h5"):
    case wordTail("h6"):
    case wordTail("ul"):
    case wordTail("ol"):
    case wordTail("dl"):
    case wordTail("table"):
    case wordTail("pre"):
    case wordTail("hr"): return Tag::block;
    case wordTail("br"):
    case wordTail("tr"):
    case wordTail("dt"):
    case wordTail("dd"): return Tag::line;
    case wordTail("script"):
    case wordTail("style"):
    case wordTail("head"):
    case wordTail("title"): return Tag::dropped;
    case wordTail("li"): return Tag::item;
    case wordTail("td"):
    case wordTail("th"): return Tag::cell;
    default: return Tag::other;
  }
}

// The position of an element's closing tag. `name` is in lower case.
size_t findClosingTag(std::string_view text, std::string_view name) {
  const auto isName = [&](size_t at) {
    for (size_t i = 0; i < name.size(); ++i)
      if ((text[at + i] | 0x20) != name[i]) return false;
    return at + name.size() == text.size() || !isAlphanumeric(text[at + name.size()]);
  };
  for (size_t at = 0; at + 2 + name.size() <= text.size(); ++at)
    if ((text[at + 2] | 0x20) == name[0] && text[at + 1] == '/' && text[at] == '<' && isName(at + 2)) return at;
  return text.npos;
}

// Writes the white space that a tag causes.
void separate(Tag tag, bool closing, std::string& out) {
  switch (tag) {
    case Tag::other:
    case Tag::dropped: break;
    case Tag::block:
      if (!out.ends_with("\n\n")) out += "\n\n";
      break;
    case Tag::line: out += '\n'; break;
    case Tag::cell: out += ' '; break;
    case Tag::item: out += closing ? "\n" : "\n• "; break;
  }
}

// The text without its tags, and with line breaks where tags cause them. If the end of a tag, a comment or a removed
// element is missing, it is searched for only once. So a megabyte of unclosed tags takes no longer than any other text.
std::string withoutTags(std::string_view html) {
  std::string out;
  out.reserve(html.size() + html.size() / 8);
  bool noCommentEnd = false;
  std::vector<std::string> unclosed;
  size_t at = 0;
  while (at < html.size()) {
    if (html[at] != '<') {
      const size_t open = std::min(html.find('<', at), html.size());
      out.append(html, at, open - at);
      at = open;
      continue;
    }
    const char next = at + 1 < html.size() ? html[at + 1] : ' ';
    if (!isAsciiLetter(next) && next != '/' && next != '!') {
      out += '<';
      ++at;
      continue;
    }
    if (next == '!' && html.substr(at, 4) == "<!--") {
      at += 4;
      if (noCommentEnd) continue;
      const size_t end = html.find("-->", at);
      if (end == html.npos)
        noCommentEnd = true;
      else
        at = end + 3;
      continue;
    }
    const size_t close = html.find('>', at);
    // Without a further ">" there can be no more tags, and no end of a comment.
    if (close == html.npos) return out += text::replaceAll(html.substr(at), "<!--", "");

    size_t letter = at + 1;
    const bool closing = next == '/';
    if (closing) ++letter;
    const size_t start = letter;
    uint64_t tail = 0;
    for (; isAlphanumeric(html[letter]); ++letter)
      tail = wordTail(tail, isAsciiDigit(html[letter]) ? html[letter] : char(html[letter] | 0x20));
    at = close + 1;
    const Tag tag = tagOf(tail, letter - start);
    separate(tag, closing, out);
    if (tag != Tag::dropped || closing) continue;
    const std::string name = text::lower(html.substr(start, letter - start));
    if (std::find(unclosed.begin(), unclosed.end(), name) != unclosed.end()) continue;
    const size_t end = findClosingTag(html.substr(at), name);
    if (end == html.npos)
      unclosed.push_back(name);
    else
      at += end;
  }
  return out;
}

// ---- character references -----------------------------------------------------------------------------------------

struct References {
  WordIndex names, bare;
  std::vector<std::string_view> bareTexts;
  References() {
    std::vector<std::string> all, some;
    for (const CharacterReference& reference : characterReferences) all.emplace_back(reference.name);
    names = WordIndex(std::move(all));
    for (const std::string_view name : bareCharacterReferences) {
      some.emplace_back(name);
      bareTexts.push_back(characterReferences[names.find(name)].text);
    }
    bare = WordIndex(std::move(some));
  }
};
constexpr size_t longestName = 31, longestBareName = 6;

// Decodes "#123;" or "#x7b;" behind a "&". Returns its length, or 0 if it is no such reference.
size_t appendNumeric(std::string_view text, std::string& out) {
  size_t at = 1;
  const bool hexadecimal = at < text.size() && (text[at] | 0x20) == 'x';
  if (hexadecimal) ++at;
  const size_t from = at;
  char32_t rune = 0;
  for (; at < text.size(); ++at) {
    const char c = text[at], small = char(c | 0x20);
    char32_t digit;
    if (isAsciiDigit(c))
      digit = char32_t(c - '0');
    else if (hexadecimal && small >= 'a' && small <= 'f')
      digit = char32_t(small - 'a' + 10);
    else
      break;
    if (rune <= 0x10ffff) rune = rune * (hexadecimal ? 16 : 10) + digit;
  }
  if (at == from) return 0;
  // Numbers of an old Windows character set are read as the characters that their authors saw.
  static constexpr char32_t windows[32] = {0x20ac, 0x81,   0x201a, 0x0192, 0x201e, 0x2026, 0x2020, 0x2021,
                                           0x02c6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8d,   0x017d, 0x8f,
                                           0x90,   0x2018, 0x2019, 0x201c, 0x201d, 0x2022, 0x2013, 0x2014,
                                           0x02dc, 0x2122, 0x0161, 0x203a, 0x0153, 0x9d,   0x017e, 0x0178};
  if (rune >= 0x80 && rune < 0xa0) rune = windows[rune - 0x80];
  text::append(out, rune == 0 ? 0xfffd : rune);
  return at < text.size() && text[at] == ';' ? at + 1 : at;
}

// Decodes "amp;" behind a "&". Some names are valid without the semicolon, even within a word; the longest one counts.
size_t appendNamed(std::string_view text, std::string& out) {
  static const References references;
  uint64_t tail = 0;
  size_t size = 0, bareSize = 0;
  int bare = -1;
  while (size < text.size() && size <= longestName && isAlphanumeric(text[size])) {
    tail = wordTail(tail, text[size++]);
    if (size > longestBareName) continue;
    if (const int found = references.bare.find(text.substr(0, size), tail); found >= 0) {
      bare = found;
      bareSize = size;
    }
  }
  if (size < text.size() && text[size] == ';') {
    if (const int i = references.names.find(text.substr(0, size), tail); i >= 0) {
      out += characterReferences[i].text;
      return size + 1;
    }
  }
  if (bare >= 0) out += references.bareTexts[size_t(bare)];
  return bareSize;
}

std::string withoutReferences(std::string text) {
  size_t reference = text.find('&');
  if (reference == text.npos) return text;
  std::string out;
  out.reserve(text.size() + 8);
  size_t at = 0;
  while (reference != text.npos) {
    out.append(text, at, reference - at);
    at = reference + 1;
    const std::string_view rest = std::string_view(text).substr(at);
    const size_t size = rest.empty()              ? 0
                        : rest[0] == '#'          ? appendNumeric(rest, out)
                        : isAlphanumeric(rest[0]) ? appendNamed(rest, out)
                                                  : 0;
    if (size == 0) out += '&';
    at += size;
    reference = at < text.size() && text[at] == '&' ? at : text.find('&', at);
  }
  return out.append(text, at);
}

// ---- lines --------------------------------------------------------------------------------------------------------

enum ByteKind : unsigned char { plain, blank, feed, carriageReturn, maybeBlank };
constexpr std::array<ByteKind, 256> byteKinds = [] {
  std::array<ByteKind, 256> kinds{};
  for (const char c : {' ', '\t', '\v', '\f'}) kinds[size_t(c)] = blank;
  kinds['\n'] = feed;
  kinds['\r'] = carriageReturn;
  // all blanks beyond ASCII begin with one of these bytes
  for (const int c : {0xc2, 0xe1, 0xe2, 0xe3}) kinds[size_t(c)] = maybeBlank;
  return kinds;
}();

// The size of the white space that a text begins with, 0 when it begins with something else.
size_t blankSize(std::string_view text) {
  switch (byteKinds[static_cast<unsigned char>(text[0])]) {
    case blank: return 1;
    case maybeBlank: break;
    default: return 0;
  }
  if (text[0] == '\xc2') return text.size() > 1 && (text[1] == '\x85' || text[1] == '\xa0') ? 2 : 0;
  return text.size() > 2 && text::isSpace(text::decode(text).rune) ? 3 : 0;
}

// Where the next white space begins, or the text ends. `size` becomes that of the white space, if it isn't ASCII.
size_t nextBlank(std::string_view text, size_t at, size_t& size) {
  for (; at < text.size(); ++at) {
    const ByteKind kind = byteKinds[static_cast<unsigned char>(text[at])];
    if (kind != plain && (kind != maybeBlank || (size = blankSize(text.substr(at))) != 0)) break;
  }
  return at;
}

}  // namespace

std::string Collapse(std::string_view text) {
  std::string out;
  out.reserve(text.size());
  bool emptyBefore = false;    // an empty line is due before the next one
  bool bulletPending = false;  // a bullet stood alone on its line and waits for its text
  bool itemBefore = false;     // the line written last is a list item
  size_t start = 0;            // of the line in `out`, behind its line feed
  bool inLine = false, wordDue = false;

  const auto endLine = [&] {
    const bool written = inLine;
    inLine = wordDue = false;
    if (!written) {
      if (!bulletPending && !out.empty()) emptyBefore = true;
      return;
    }
    const std::string_view line = std::string_view(out).substr(start);
    if (line == bullet) {
      out.resize(start);
      bulletPending = true;
      return;
    }
    const bool item = bulletPending || line.starts_with("• ");
    char before[8];
    size_t size = 0;
    if (start != 0) {
      before[size++] = '\n';
      if (emptyBefore && !(item && itemBefore)) before[size++] = '\n';
    }
    if (bulletPending) size += std::string_view("• ").copy(before + size, 4);
    out.insert(start, before, size);
    emptyBefore = bulletPending = false;
    itemBefore = item;
  };

  for (size_t at = 0; at < text.size();) {
    const size_t from = at;
    size_t blanks = 0;
    at = nextBlank(text, at, blanks);
    if (at > from) {
      if (!inLine) {
        start = out.size();
        inLine = true;
      } else if (wordDue) {
        out += ' ';
      }
      wordDue = false;
      out.append(text, from, at - from);
    }
    if (at == text.size()) break;
    if (text[at] == '\n')
      endLine();
    else if (text[at] != '\r')
      wordDue = inLine;  // a carriage return is no blank, it just goes
    at += std::max<size_t>(blanks, 1);
  }
  endLine();
  return out;
}

std::string DecodeReferences(std::string_view text) { return withoutReferences(std::string(text)); }

std::string HTMLToText(std::string_view html) { return Collapse(withoutReferences(withoutTags(html))); }

}  // namespace quillon::judge
