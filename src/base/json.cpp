/*
 * Reads JSON text into typed values and writes such values back as text. A Reader moves one
 * pointer over the text; a syntax error sets that pointer to null, which stops all further
 * reading, while a wrong type is only noted and its value passed over. readWhole drives a complete
 * read: it looks at the first value, lets the type's Operations read it, checks that nothing
 * follows, and reports a syntax failure ahead of a type failure. Records are read and written
 * through tables of keys and offsets, so one routine serves them all. The Writer appends to a
 * single string, with a flag telling whether the next entry needs a comma.
 */
#include "base/json.h"

#include <charconv>
#include <cmath>
#include <cstring>

#if defined(__SSE2__)
#include <emmintrin.h>
#endif

#include "base/text.h"

namespace quillon::json {
namespace {

constexpr int maxDepth = 1000;  // no honest document nests deeper, and the stack must hold

// The first quote, backslash or control character; sets `high` when a byte above ASCII was passed.
const char* plainEnd(const char* at, const char* end, bool& high) {
#if defined(__SSE2__)
  const __m128i quote = _mm_set1_epi8('"'), slash = _mm_set1_epi8('\\'), control = _mm_set1_epi8(0x1f);
  // Sixteen bytes at a time, only while that many are left, so the load never reaches past the
  // end.
  while (end - at >= 16) {
    const __m128i bytes = _mm_loadu_si128(reinterpret_cast<const __m128i*>(at));
    // The minimum with 0x1f equals the byte itself just when the byte is at most 0x1f, unsigned.
    // SSE2's less-than compares signed bytes and would take those from 0x80 up for control
    // characters.
    const __m128i special = _mm_or_si128(_mm_or_si128(_mm_cmpeq_epi8(bytes, quote), _mm_cmpeq_epi8(bytes, slash)),
                                         _mm_cmpeq_epi8(_mm_min_epu8(bytes, control), bytes));
    // The mask collects the top bit of each byte: for the comparison that marks the hits, for the
    // bytes themselves it marks those above ASCII.
    const unsigned found = unsigned(_mm_movemask_epi8(special)), above = unsigned(_mm_movemask_epi8(bytes));
    if (found) {
      const int place = __builtin_ctz(found);
      // Only bytes ahead of the hit count. With the hit at place 3 the mask is 0b111, so what
      // stands behind the string's end can't set `high`.
      high |= (above & ((1u << place) - 1)) != 0;
      return at + place;
    }
    high |= above != 0;
    at += 16;
  }
#endif
  // Handles the last bytes that don't fill a block, or the whole text where SSE2 is absent.
  for (; at != end; ++at) {
    const auto byte = static_cast<unsigned char>(*at);
    if (byte == '"' || byte == '\\' || byte < 0x20) return at;
    high |= byte >= 0x80;
  }
  return at;
}

// Reads four bytes without a bounds check, so callers first make sure they are there. "00e9" gives
// 14 * 16 + 9 = 233.
int hexValue(const char* at) {  // of four digits, or -1
  int value = 0;
  for (int i = 0; i < 4; ++i) {
    const char c = at[i];
    int digit;
    if (c >= '0' && c <= '9')
      digit = c - '0';
    else if (c >= 'a' && c <= 'f')
      digit = c - 'a' + 10;
    else if (c >= 'A' && c <= 'F')
      digit = c - 'A' + 10;
    else
      return -1;
    value = value * 16 + digit;
  }
  return value;
}

bool sameKey(std::string_view a, std::string_view b) {  // ignoring ASCII letter case
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i) {
    // Setting bit 0x20 turns 'A' (0x41) into 'a' (0x61). The range check keeps it off other bytes,
    // so '@' and '`' stay different.
    auto fold = [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 0x20) : c; };
    if (fold(a[i]) != fold(b[i])) return false;
  }
  return true;
}

const char* numberEnd(const char* at, const char* end) {  // null when it is no JSON number
  auto digits = [&] {
    const char* from = at;
    while (at != end && *at >= '0' && *at <= '9') ++at;
    return at != from;
  };
  if (at != end && *at == '-') ++at;
  // A leading zero stands alone: in "012" the number ends behind the 0, and the caller then fails
  // on the 1 because no comma, bracket or end follows.
  if (at != end && *at == '0')
    ++at;
  else if (!digits())
    return nullptr;
  if (at != end && *at == '.') {
    ++at;
    if (!digits()) return nullptr;
  }
  if (at != end && (*at == 'e' || *at == 'E')) {
    ++at;
    if (at != end && (*at == '+' || *at == '-')) ++at;
    if (!digits()) return nullptr;
  }
  return at;
}

std::string_view kindName(Kind kind) {
  switch (kind) {
    case Kind::null: return "null";
    case Kind::boolean: return "a flag";
    case Kind::number: return "a number";
    case Kind::string: return "a text";
    case Kind::array: return "a list";
    case Kind::object: return "an object";
    case Kind::bad: break;
  }
  return "nothing";
}

}  // namespace

// ---- Reader -------------------------------------------------------------------------------------------------------

void Reader::syntaxError(std::string_view what) {
  // The first failure is kept. With the position at the end `what` is ignored, which is why
  // callers that run out of text set at_ to end_ and pass an empty one.
  if (failed()) return;
  if (at_ == end_)
    syntax_ = Error("unexpected end of JSON input");
  else
    syntax_ = errorf("invalid JSON at byte {}: {}", at_ - start_, what);
  // This null is what failed() tests. The position is gone afterwards, so the message must be
  // built before it.
  at_ = nullptr;
}

bool Reader::atEnd() {
  if (failed()) return false;
  space();
  return at_ == end_;
}

Kind Reader::kind() {
  if (failed()) return Kind::bad;
  space();
  if (at_ == end_) return Kind::bad;
  switch (*at_) {
    case 'n': return Kind::null;
    case 't':
    case 'f': return Kind::boolean;
    case '"': return Kind::string;
    case '[': return Kind::array;
    case '{': return Kind::object;
    case '-':
    case '0':
    case '1':
    case '2':
    case '3':
    case '4':
    case '5':
    case '6':
    case '7':
    case '8':
    case '9': return Kind::number;
    default: return Kind::bad;
  }
}

bool Reader::readNull() {
  // kind() judges by the first letter alone; skip() then checks the whole word, so "nul" still
  // becomes a syntax error although this answers true.
  if (kind() != Kind::null) return false;
  skip();
  return true;
}

// From behind the opening quote to behind the closing one; null after a syntax error.
const char* Reader::skipString(const char* from) {
  // Makes the same checks as readStringInto but builds no text, so a skipped string must be as
  // well formed as one that is read. `high` is needed only for the call; broken UTF-8 isn't looked
  // at here.
  bool high = false;
  for (;;) {
    from = plainEnd(from, end_, high);
    if (from == end_) {
      at_ = end_;
      syntaxError("");
      return nullptr;
    }
    if (*from == '"') return from + 1;
    if (*from != '\\') {
      at_ = from;
      syntaxError("control character in a text");
      return nullptr;
    }
    if (end_ - from < 2) {
      at_ = end_;
      syntaxError("");
      return nullptr;
    }
    switch (from[1]) {
      case '"':
      case '\\':
      case '/':
      case 'b':
      case 'f':
      case 'n':
      case 'r':
      case 't': from += 2; break;
      case 'u':
        if (end_ - from < 6) {
          at_ = end_;
          syntaxError("");
          return nullptr;
        }
        if (hexValue(from + 2) < 0) {
          at_ = from;
          syntaxError("bad \\u escape");
          return nullptr;
        }
        from += 6;
        break;
      default:
        at_ = from;
        syntaxError("bad escape");
        return nullptr;
    }
  }
}

// Keeps the open brackets in a string instead of recursing, so deep nesting costs no call stack.
// The answer is a view into the source text without surrounding white space; it is empty only
// after a failure, since a value has at least one character.
std::string_view Reader::skip() {
  if (failed()) return {};
  space();
  const char* begin = at_;
  std::string open;  // the brackets that are open, innermost last
  bool afterValue = false;
  do {
    space();
    if (at_ == end_) {
      syntaxError("");
      return {};
    }
    const char c = *at_;
    if (afterValue) {
      const bool object = open.back() == '{';
      if (c == (object ? '}' : ']')) {
        ++at_;
        open.pop_back();
        // Jumps to the loop's condition, which ends the walk once the outermost bracket is closed.
        // Otherwise afterValue stays true, because the closed list or object is itself a value of
        // the one around it.
        continue;
      }
      if (c != ',') {
        syntaxError("expected a comma");
        return {};
      }
      ++at_;
      space();
      // In an object the key and colon are consumed here, so the next round starts at a value in
      // either kind of bracket. For "[1,]" that round finds ']' and fails as a missing value.
      if (object && !skipKey()) return {};
      afterValue = false;
      continue;
    }
    switch (c) {
      case '"':
        at_ = skipString(at_ + 1);
        if (failed()) return {};
        afterValue = true;
        break;
      case '[':
      case '{':
        // Adds the levels opened by open() to those of this walk. At depth_ 999 one more bracket
        // passes and a second fails, the same limit that open() sets.
        if (depth_ + int(open.size()) >= maxDepth) {
          syntaxError("nested too deeply");
          return {};
        }
        open += c;
        ++at_;
        space();
        // An empty pair must be caught here, because after an opening bracket the loop otherwise
        // insists on a value, or on a key in an object.
        if (at_ != end_ && *at_ == (c == '{' ? '}' : ']')) {
          ++at_;
          open.pop_back();
          afterValue = true;
          break;
        }
        if (c == '{' && !skipKey()) return {};
        break;
      case 't':
      case 'f':
      case 'n': {
        const std::string_view word = c == 't' ? "true" : c == 'f' ? "false" : "null";
        if (std::string_view(at_, size_t(end_ - at_)).substr(0, word.size()) != word) {
          // A word cut off by the end, such as "tru", is reported as an unexpected end rather than
          // as an unknown word.
          if (size_t(end_ - at_) < word.size() && word.starts_with(std::string_view(at_, size_t(end_ - at_))))
            at_ = end_;
          syntaxError("unknown word");
          return {};
        }
        at_ += word.size();
        afterValue = true;
        break;
      }
      default: {
        const char* behind = numberEnd(at_, end_);
        if (!behind) {
          syntaxError("expected a value");
          return {};
        }
        at_ = behind;
        afterValue = true;
      }
    }
  } while (!open.empty());
  return {begin, size_t(at_ - begin)};
}

// Reads a string. When `plain` is given and the text needs no change, it answers a view and leaves `out` alone.
bool Reader::readStringInto(std::string& out, std::string_view* plain) {
  // The reader must stand on the opening quote; callers have checked that.
  const char* from = at_ + 1;
  bool high = false;
  const char* to = plainEnd(from, end_, high);
  // The quick way for a string without escapes: one scan, and no copy when a view will do. Broken
  // UTF-8 still has to be repaired in `out`, and the view then points there.
  if (to != end_ && *to == '"') {
    const std::string_view all(from, size_t(to - from));
    at_ = to + 1;
    if (high && !text::valid(all))
      out = text::repaired(all);
    else if (plain) {
      *plain = all;
      return true;
    } else
      out.assign(all);
    if (plain) *plain = out;
    return true;
  }
  // From here on the text is built in `out`: a plain run, one escape, the next plain run, until
  // the closing quote.
  out.assign(from, to);
  for (;;) {
    if (to == end_) {
      at_ = end_;
      syntaxError("");
      return false;
    }
    if (*to == '"') break;
    if (*to != '\\') {
      at_ = to;
      syntaxError("control character in a text");
      return false;
    }
    if (end_ - to < 2) {
      at_ = end_;
      syntaxError("");
      return false;
    }
    const char c = to[1];
    to += 2;
    switch (c) {
      case '"':
      case '\\':
      case '/': out += c; break;
      case 'b': out += '\b'; break;
      case 'f': out += '\f'; break;
      case 'n': out += '\n'; break;
      case 'r': out += '\r'; break;
      case 't': out += '\t'; break;
      case 'u': {
        if (end_ - to < 4) {
          at_ = end_;
          syntaxError("");
          return false;
        }
        const int unit = hexValue(to);
        if (unit < 0) {
          at_ = to;
          syntaxError("bad \\u escape");
          return false;
        }
        to += 4;
        char32_t rune = char32_t(unit);
        if (unit >= 0xd800 && unit < 0xdc00 && end_ - to >= 6 && to[0] == '\\' && to[1] == 'u') {
          const int second = hexValue(to + 2);
          if (second >= 0xdc00 && second < 0xe000) {
            rune = 0x10000 + (char32_t(unit - 0xd800) << 10) + char32_t(second - 0xdc00);
            to += 6;
          }
        }
        text::append(out, rune);  // half a pair becomes U+FFFD
        break;
      }
      default:
        at_ = to - 2;
        syntaxError("bad escape");
        return false;
    }
    from = to;
    to = plainEnd(from, end_, high);
    out.append(from, to);
  }
  at_ = to + 1;
  // `high` gathers over all the plain runs, so text whose raw bytes are pure ASCII skips the UTF-8
  // check.
  if (high && !text::valid(out)) out = text::repaired(out);
  if (plain) *plain = out;
  return true;
}

void Reader::readString(std::string& out) {
  if (kind() != Kind::string) return mismatch("a text");
  readStringInto(out, nullptr);
}

std::string_view Reader::readNumber() {
  if (kind() != Kind::number) {
    mismatch("a number");
    return {};
  }
  // skip() checks the number's grammar, so callers get either well-formed digits or an empty view
  // after a failure.
  return skip();
}

bool Reader::open(char bracket) {
  if (failed()) return false;
  space();
  if (at_ == end_ || *at_ != bracket) {
    // mismatch() also passes over the value, so the caller can simply go on behind it.
    mismatch(bracket == '[' ? "a list" : "an object");
    return false;
  }
  if (++depth_ > maxDepth) {
    syntaxError("nested too deeply");
    return false;
  }
  ++at_;
  // One flag serves all levels, because next() takes it back before any entry is read and so
  // before a deeper bracket can open.
  first_ = true;
  return true;
}

bool Reader::next(char bracket) {
  if (failed()) return false;
  space();
  if (at_ == end_) {
    syntaxError("");
    return false;
  }
  // Cleared even when the closing bracket follows at once. Otherwise in "[[] 1]" the empty inner
  // list would leave it set, and the outer list would accept the 1 without a comma.
  const bool first = std::exchange(first_, false);
  if (*at_ == bracket) {
    ++at_;
    --depth_;
    return false;
  }
  if (first) return true;
  if (*at_ != ',') {
    syntaxError("expected a comma");
    return false;
  }
  ++at_;
  space();
  if (at_ != end_ && *at_ == bracket) {
    syntaxError("a comma too many");
    return false;
  }
  return true;
}

bool Reader::nextKey(std::string_view& key, std::string& scratch) {
  if (!next('}')) return false;
  space();
  if (at_ == end_ || *at_ != '"') {
    syntaxError("expected a key");
    return false;
  }
  // `key` views the source text, or `scratch` when the key had escapes or needed repair; the next
  // key may overwrite the latter.
  if (!readStringInto(scratch, &key)) return false;
  return colon();
}

// The caller has already passed white space; colon() then leaves the reader just before the value.
bool Reader::skipKey() {
  if (at_ == end_ || *at_ != '"') {
    syntaxError("expected a key");
    return false;
  }
  at_ = skipString(at_ + 1);
  return !failed() && colon();
}

bool Reader::colon() {
  space();
  if (at_ == end_ || *at_ != ':') {
    syntaxError("expected a colon");
    return false;
  }
  ++at_;
  return true;
}

void Reader::mismatch(std::string_view expected) {
  const Kind found = kind();
  // Text that starts no value can't be passed over, so this becomes a syntax error and ends the
  // reading.
  if (found == Kind::bad) return syntaxError("expected a value");
  if (!type_) {
    if (key_.empty())
      type_ = errorf("expected {}, found {}", expected, kindName(found));
    else
      type_ = errorf("{}: expected {}, found {}", key_, expected, kindName(found));
  }
  // Must come after kind() and the message, as it moves the reader on. It also checks the skipped
  // value, so broken syntax inside it is still found.
  skip();
}

// Unlike mismatch() this doesn't move the reader: the value has been read already, and skipping
// would lose the next one.
void Reader::refuse(Error error) {
  if (!type_) type_ = key_.empty() ? std::move(error) : errorf("{}: {}", key_, error);
}

void Reader::readRecord(const Members& members, void* record) {
  if (readNull()) return;
  if (kind() != Kind::object) return mismatch("an object");
  size_t expected = 0;  // members mostly come in their listed order
  uint64_t seen = 0;
  readObject([&](std::string_view key) {
    size_t index = members.size();
    for (size_t i = 0; i < members.size(); ++i) {
      // Starts at the expected member and wraps around: with five members and 3 expected, the
      // order is 3, 4, 0, 1, 2. Keys in listed order are thus found at the first comparison.
      const size_t place = expected + i < members.size() ? expected + i : expected + i - members.size();
      if (members[place].key == key) {
        index = place;
        break;
      }
    }
    if (strict()) {
      if (index == members.size()) return syntaxError("unknown key");
      // One bit for each member already read. The bound on the index keeps the shift within the 64
      // bits of `seen`, as a wider one is undefined.
      if (index < 64 && (seen >> index & 1)) return syntaxError("a key stands twice");
      if (index < 64) seen |= uint64_t(1) << index;
    } else if (index == members.size()) {
      // A second pass, made only when no key matched exactly, so that an exact match wins over one
      // that differs in case.
      for (size_t i = 0; i < members.size(); ++i)
        if (sameKey(members[i].key, key)) {
          index = i;
          break;
        }
    }
    if (index == members.size()) {
      skip();
      return;
    }
    expected = index + 1 == members.size() ? 0 : index + 1;
    const Member& member = members[index];
    // Names the member for failure messages. Nested records replace it in turn, so the outer name
    // is put back afterwards. It views the member table, not `key`, whose storage may change.
    const auto outer = std::exchange(key_, member.key);
    // The offset was measured in the type that `members` was built from, so `record` must point to
    // an object of that very type.
    member.operations->read(*this, static_cast<char*>(record) + member.offset);
    key_ = outer;
  });
}

// ---- plain values -------------------------------------------------------------------------------------------------

namespace detail {

void readBool(Reader& reader, bool& value) {
  if (reader.readNull()) return;
  if (reader.kind() != Kind::boolean) return reader.mismatch("a flag");
  const auto word = reader.skip();
  // An empty word means skip() failed, for instance on "tru", and the old value stays.
  if (!word.empty()) value = word == "true";
}

void readDouble(Reader& reader, double& value) {
  if (reader.readNull()) return;
  const auto digits = reader.readNumber();
  if (digits.empty()) return;
  double number = 0;
  // The digits have passed the JSON grammar, so forms such as "inf" that from_chars would take
  // never get here. A number like 1e999 is refused and leaves the old value.
  const auto done = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  if (done.ec == std::errc::result_out_of_range)
    return reader.refuse(errorf("{} is out of range", text::firstBytes(digits, 40)));
  value = number;
}

void readSigned(Reader& reader, int64_t& value, int64_t least, int64_t most) {
  if (reader.readNull()) return;
  const auto digits = reader.readNumber();
  if (digits.empty()) return;
  const auto number = text::integer(digits);
  // The limits come from the member's own type: for an int32_t 2147483648 is refused and the old
  // value stays, so the later narrowing can't change a number.
  if (!number || *number < least || *number > most)
    return reader.refuse(errorf("{} is not a whole number in range", text::firstBytes(digits, 40)));
  value = *number;
}

void readUnsigned(Reader& reader, uint64_t& value, uint64_t most) {
  if (reader.readNull()) return;
  const auto digits = reader.readNumber();
  if (digits.empty()) return;
  uint64_t number = 0;
  const auto done = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // from_chars stops at the first byte that is no digit, so the end must be compared as well:
  // "1.5" and "1e3" would otherwise read as 1. A minus sign is refused too, even in "-0".
  if (done.ec != std::errc() || done.ptr != digits.data() + digits.size() || number > most)
    return reader.refuse(errorf("{} is not a whole number in range", text::firstBytes(digits, 40)));
  value = number;
}

void readText(Reader& reader, std::string& value) {
  if (reader.readNull()) return;
  reader.readString(value);
}

void readTime(Reader& reader, Time& value) {
  if (reader.readNull()) return;
  if (reader.kind() != Kind::string) return reader.mismatch("a time");
  std::string text;
  reader.readString(text);
  // After a syntax error `text` may hold only part of the string, so it mustn't be judged as a
  // time.
  if (reader.failed()) return;
  if (text.empty() && !reader.strict())
    value = Time();  // an input that was left empty
  else if (auto time = Time::parse(text))
    value = *time;
  else if (text.size() >= 19 && text.find_first_not_of("0123456789-+:.TZ") == text.npos)
    value = Time();  // a date that can't be
  else
    reader.refuse(errorf("{} is not a time", text::quoted(text::firstBytes(text, 60))));
}

Result<void> readWhole(std::string_view text, Mode mode, void* value, const Operations& operations,
                       bool* syntaxFailed) {
  // A default string_view has a null pointer, which the Reader would take for an earlier failure
  // with no error recorded. With "" it reports an unexpected end.
  if (text.data() == nullptr) text = "";
  Reader reader(text, mode);
  if (reader.kind() == Kind::bad)
    reader.syntaxError("expected a value");
  else
    operations.read(reader, value);
  // Also runs after a wrong type, since the reader has passed over that value and can still check
  // the rest.
  if (!reader.failed() && !reader.atEnd()) reader.syntaxError("something follows the value");
  // Syntax goes first because it cut the reading short; with only a type failure, the other
  // members have been filled in. The flag is only ever set to true, so the caller must start it at
  // false.
  if (reader.syntaxFailure()) {
    if (syntaxFailed) *syntaxFailed = true;
    return fail(*reader.syntaxFailure());
  }
  if (reader.typeFailure()) return fail(*reader.typeFailure());
  return {};
}

// Needs well-formed JSON: the search for a closing quote and the look behind an opening bracket
// aren't checked against the end. White space outside strings is dropped and laid out anew.
std::string indented(std::string_view json, std::string_view indent) {
  std::string out;
  int depth = 0;
  auto line = [&] {
    out += '\n';
    for (int i = 0; i < depth; ++i) out += indent;
  };
  for (size_t i = 0; i < json.size(); ++i) {
    const char c = json[i];
    if (c == '"') {
      // Strings are copied whole, so brackets and commas in them cause no line breaks. An escape
      // counts as two bytes, which keeps \" from ending the string.
      const size_t from = i++;
      while (json[i] != '"') i += json[i] == '\\' ? 2 : 1;
      out.append(json, from, i - from + 1);
    } else if (c == '{' || c == '[') {
      out += c;
      // An empty pair stays together as {} or [], without a change of depth.
      if (json[i + 1] == '}' || json[i + 1] == ']') {
        out += json[++i];
        continue;
      }
      ++depth;
      line();
    } else if (c == '}' || c == ']') {
      // Lowered before the line break, so that the closing bracket lines up with the line that
      // opened it.
      --depth;
      line();
      out += c;
    } else if (c == ',') {
      out += c;
      line();
    } else if (c == ':') {
      out += ": ";
    } else if (c != ' ' && c != '\n' && c != '\r' && c != '\t') {
      out += c;
    }
  }
  return out;
}

}  // namespace detail

// ---- Writer -------------------------------------------------------------------------------------------------------

void Writer::number(int64_t value) {
  // The longest 64-bit numbers take 20 characters, sign included, so to_chars can't run out of
  // room.
  char digits[24];
  out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}
void Writer::number(uint64_t value) {
  char digits[24];
  out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}
void Writer::number(double value) {
  // JSON has no form for infinity or NaN.
  if (!std::isfinite(value)) return null();
  out += text::numberText(value);
}

void Writer::string(std::string_view value) {
  static constexpr char digits[] = "0123456789abcdef";
  out += '"';
  // Bytes from `plain` up to `i` need no change and wait to be copied in one piece. Each
  // replacement flushes them first and then moves `plain` behind the bytes it replaced.
  size_t plain = 0, i = 0;
  auto flush = [&] { out.append(value, plain, i - plain); };
  while (i < value.size()) {
    const auto byte = static_cast<unsigned char>(value[i]);
    if (byte >= 0x80) {
      const auto decoded = text::decode(value.substr(i));
      if (!decoded.valid) {
        flush();
        out += "\xef\xbf\xbd";  // itself, not its escape: reading and writing again must give the same bytes
        // Moves on by a single byte, so each byte that starts no valid sequence gives a
        // replacement character of its own.
        plain = ++i;
      } else if (decoded.rune == 0x2028 || decoded.rune == 0x2029) {
        flush();
        out += decoded.rune == 0x2028 ? "\\u2028" : "\\u2029";
        plain = i += size_t(decoded.size);
      } else {
        i += size_t(decoded.size);
      }
      continue;
    }
    if (byte >= 0x20 && byte != '"' && byte != '\\' && byte != '<' && byte != '>' && byte != '&') {
      ++i;
      continue;
    }
    flush();
    switch (byte) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\r': out += "\\r"; break;
      case '\t': out += "\\t"; break;
      case '\b': out += "\\b"; break;
      case '\f': out += "\\f"; break;
      default:
        out += "\\u00";
        out += digits[byte >> 4];
        out += digits[byte & 15];
    }
    plain = ++i;
  }
  flush();
  out += '"';
}

void Writer::writeRecord(const Members& members, const void* record) {
  open('{');
  for (const Member& member : members) {
    const void* value = static_cast<const char*>(record) + member.offset;
    // Must be decided before key(), which already writes the comma and the name.
    if (member.option == omitEmpty && member.operations->empty(value)) continue;
    key(member.key);
    member.operations->write(*this, value);
  }
  close('}');
}

// ---- Raw, Value ---------------------------------------------------------------------------------------------------

void Raw::readJson(Reader& reader, Raw& value) { value.text = std::string(reader.skip()); }
// The text goes out unchecked, so it must be one JSON value. Null stands in for an empty one,
// because nothing at all behind a key would break the document.
void Raw::writeJson(Writer& writer, const Raw& value) {
  if (value.text.empty())
    writer.null();
  else
    writer.raw(value.text);
}

const Value& Value::operator[](std::string_view key) const {
  static const Value none;
  // Searching from the back lets the last of several equal keys win. A value that is no object has
  // no keys and gives the shared null, so lookups can be chained without checks.
  for (size_t i = keys_.size(); i-- > 0;)
    if (keys_[i] == key) return items_[i];
  return none;
}

const Value& Value::operator[](size_t index) const {
  static const Value none;
  return index < items_.size() ? items_[index] : none;
}

void Value::readJson(Reader& reader, Value& value) {
  // Clears what was there, so a Value is replaced as a whole, unlike a record, which keeps the
  // members the text lacks.
  value = Value();
  value.kind_ = reader.kind();
  switch (value.kind_) {
    case Kind::string: reader.readString(value.text_); break;
    // The recursion is bounded by the depth limit in open(). Each call adds only to its own
    // value's vectors, so the reference from emplace_back stays good while the entry is being
    // read.
    case Kind::array: reader.readArray([&] { readJson(reader, value.items_.emplace_back()); }); break;
    case Kind::object:
      reader.readObject([&](std::string_view key) {
        // Key and value are added together, so keys_[i] always belongs to items_[i]. The key is
        // copied because its view doesn't outlive the call.
        value.keys_.emplace_back(key);
        readJson(reader, value.items_.emplace_back());
      });
      break;
    case Kind::bad:
      // Put back to null so that no Value is left with the kind `bad`.
      value.kind_ = Kind::null;
      reader.syntaxError("expected a value");
      break;
    // Null, flags and numbers keep their source text, so 1.0 or 1e2 is written back just as it
    // stood.
    default: value.text_ = std::string(reader.skip());
  }
}

void Value::writeJson(Writer& writer, const Value& value) {
  switch (value.kind_) {
    case Kind::string: writer.string(value.text_); break;
    case Kind::array:
      writer.open('[');
      for (const Value& item : value.items_) {
        writer.item();
        writeJson(writer, item);
      }
      writer.close(']');
      break;
    case Kind::object:
      writer.open('{');
      // Goes by position, so repeated keys are all written, in the order they were read.
      for (size_t i = 0; i < value.items_.size(); ++i) {
        writer.key(value.keys_[i]);
        writeJson(writer, value.items_[i]);
      }
      writer.close('}');
      break;
    // A Value that was never read has no text, and so is written as null.
    default: writer.raw(value.text_.empty() ? "null" : std::string_view(value.text_));
  }
}

std::string quoted(std::string_view text) {
  Writer writer;
  writer.string(text);
  // The move is spelled out because a member of a local object isn't moved on return by itself.
  return std::move(writer.out);
}

}  // namespace quillon::json
