#include "base/text.h"

#include <fmt/format.h>
#include <glib.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

namespace quillon::text {

Decoded decode(std::string_view text) {
  const auto* byte = reinterpret_cast<const unsigned char*>(text.data());
  const size_t left = text.size();
  const Decoded broken{0xfffd, 1, false};
  auto follows = [&](size_t i) { return i < left && (byte[i] & 0xc0) == 0x80; };
  if (byte[0] < 0x80) return {byte[0], 1, true};
  if (byte[0] < 0xc2) return broken;
  if (byte[0] < 0xe0) {
    if (!follows(1)) return broken;
    return {char32_t((byte[0] & 0x1f) << 6 | (byte[1] & 0x3f)), 2, true};
  }
  if (byte[0] < 0xf0) {
    if (!follows(1) || !follows(2)) return broken;
    const char32_t rune = char32_t((byte[0] & 0x0f) << 12 | (byte[1] & 0x3f) << 6 | (byte[2] & 0x3f));
    if (rune < 0x800 || (rune >= 0xd800 && rune < 0xe000)) return broken;
    return {rune, 3, true};
  }
  if (byte[0] > 0xf4 || !follows(1) || !follows(2) || !follows(3)) return broken;
  const char32_t rune =
      char32_t((byte[0] & 0x07) << 18 | (byte[1] & 0x3f) << 12 | (byte[2] & 0x3f) << 6 | (byte[3] & 0x3f));
  if (rune < 0x10000 || rune > 0x10ffff) return broken;
  return {rune, 4, true};
}

Decoded decodeLast(std::string_view text) {
  for (size_t size = 1; size <= 4 && size <= text.size(); ++size) {
    const auto byte = static_cast<unsigned char>(text[text.size() - size]);
    if ((byte & 0xc0) == 0x80) continue;
    const Decoded decoded = decode(text.substr(text.size() - size));
    if (decoded.valid && size_t(decoded.size) == size) return decoded;
    break;
  }
  return {0xfffd, 1, false};
}

void append(std::string& out, char32_t rune) {
  if (rune > 0x10ffff || (rune >= 0xd800 && rune < 0xe000)) rune = 0xfffd;
  if (rune < 0x80) {
    out += char(rune);
  } else if (rune < 0x800) {
    out += {char(0xc0 | rune >> 6), char(0x80 | (rune & 0x3f))};
  } else if (rune < 0x10000) {
    out += {char(0xe0 | rune >> 12), char(0x80 | (rune >> 6 & 0x3f)), char(0x80 | (rune & 0x3f))};
  } else {
    out += {char(0xf0 | rune >> 18), char(0x80 | (rune >> 12 & 0x3f)), char(0x80 | (rune >> 6 & 0x3f)),
            char(0x80 | (rune & 0x3f))};
  }
}

std::u32string runes(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  while (!text.empty()) {
    const Decoded decoded = decode(text);
    out += decoded.rune;
    text.remove_prefix(size_t(decoded.size));
  }
  return out;
}

std::string fromRunes(std::u32string_view runes) {
  std::string out;
  out.reserve(runes.size());
  for (char32_t rune : runes) append(out, rune);
  return out;
}

size_t characters(std::string_view text) {
  size_t count = 0;
  while (!text.empty()) {
    text.remove_prefix(size_t(decode(text).size));
    ++count;
  }
  return count;
}

std::string_view firstCharacters(std::string_view text, size_t most) {
  size_t at = 0;
  while (most-- > 0 && at < text.size()) at += size_t(decode(text.substr(at)).size);
  return text.substr(0, at);
}

std::string_view firstBytes(std::string_view text, size_t most) {
  if (text.size() <= most) return text;
  size_t end = most;
  while (end > 0 && most - end < 3 && (static_cast<unsigned char>(text[end]) & 0xc0) == 0x80) --end;
  // Broken text has no borders to respect.
  return text.substr(0, (static_cast<unsigned char>(text[end]) & 0xc0) == 0x80 ? most : end);
}

bool valid(std::string_view text) {
  size_t at = 0;
  while (at < text.size()) {
    while (text.size() - at >= 8) {
      uint64_t word;
      std::memcpy(&word, text.data() + at, 8);
      if (word & 0x8080808080808080u) break;
      at += 8;
    }
    if (at == text.size()) return true;
    const Decoded decoded = decode(text.substr(at));
    if (!decoded.valid) return false;
    at += size_t(decoded.size);
  }
  return true;
}

std::string repaired(std::string_view text) {
  std::string out;
  out.reserve(text.size());
  while (!text.empty()) {
    const Decoded decoded = decode(text);
    if (decoded.valid)
      out.append(text.substr(0, size_t(decoded.size)));
    else
      out += "\xef\xbf\xbd";
    text.remove_prefix(size_t(decoded.size));
  }
  return out;
}

bool isSpace(char32_t rune) {
  if (rune < 0x80) return rune == ' ' || (rune >= 9 && rune <= 13);
  switch (rune) {
    case 0x85:
    case 0xa0:
    case 0x1680:
    case 0x2028:
    case 0x2029:
    case 0x202f:
    case 0x205f:
    case 0x3000: return true;
    default: return rune >= 0x2000 && rune <= 0x200a;
  }
}

bool isLetter(char32_t rune) {
  if (rune < 0x80) return (rune | 0x20) >= 'a' && (rune | 0x20) <= 'z';
  return g_unichar_isalpha(rune);
}
bool isDigit(char32_t rune) {
  if (rune < 0x80) return rune >= '0' && rune <= '9';
  return g_unichar_type(rune) == G_UNICODE_DECIMAL_NUMBER;
}
bool isNumber(char32_t rune) {
  if (rune < 0x80) return rune >= '0' && rune <= '9';
  const auto type = g_unichar_type(rune);
  return type == G_UNICODE_DECIMAL_NUMBER || type == G_UNICODE_LETTER_NUMBER || type == G_UNICODE_OTHER_NUMBER;
}
bool isLower(char32_t rune) { return g_unichar_type(rune) == G_UNICODE_LOWERCASE_LETTER; }
bool isMark(char32_t rune) { return g_unichar_ismark(rune); }
bool isCurrency(char32_t rune) { return g_unichar_type(rune) == G_UNICODE_CURRENCY_SYMBOL; }
bool isPrintable(char32_t rune) {
  if (rune < 0x80) return rune >= 0x20 && rune != 0x7f;
  switch (g_unichar_type(rune)) {
    case G_UNICODE_CONTROL:
    case G_UNICODE_FORMAT:
    case G_UNICODE_UNASSIGNED:
    case G_UNICODE_PRIVATE_USE:
    case G_UNICODE_SURROGATE:
    case G_UNICODE_LINE_SEPARATOR:
    case G_UNICODE_PARAGRAPH_SEPARATOR:
    case G_UNICODE_SPACE_SEPARATOR: return false;
    default: return true;
  }
}

char32_t lower(char32_t rune) {
  if (rune < 0x80) return rune >= 'A' && rune <= 'Z' ? rune + 32 : rune;
  return g_unichar_tolower(rune);
}
char32_t upper(char32_t rune) {
  if (rune < 0x80) return rune >= 'a' && rune <= 'z' ? rune - 32 : rune;
  return g_unichar_toupper(rune);
}

namespace {
template <char32_t (*change)(char32_t), char first, char last>
std::string changeCase(std::string_view text) {
  unsigned char all = 0;
  for (const char c : text) all |= static_cast<unsigned char>(c);
  if (all < 0x80) {
    std::string out(text);
    for (char& c : out) c = char(c ^ (c >= first && c <= last ? 0x20 : 0));
    return out;
  }
  std::string out;
  out.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    const char c = text[at];
    if (static_cast<unsigned char>(c) < 0x80) {
      out += c >= first && c <= last ? char(c ^ 0x20) : c;
      ++at;
      continue;
    }
    const Decoded decoded = decode(text.substr(at));
    append(out, change(decoded.rune));
    at += size_t(decoded.size);
  }
  return out;
}
}  // namespace

std::string lower(std::string_view text) { return changeCase<lower, 'A', 'Z'>(text); }
std::string upper(std::string_view text) { return changeCase<upper, 'a', 'z'>(text); }

bool equalFold(std::string_view a, std::string_view b) {
  while (!a.empty() && !b.empty()) {
    const Decoded x = decode(a), y = decode(b);
    if (x.rune != y.rune && lower(x.rune) != lower(y.rune) && upper(x.rune) != upper(y.rune)) return false;
    a.remove_prefix(size_t(x.size));
    b.remove_prefix(size_t(y.size));
  }
  return a.empty() && b.empty();
}

std::string decomposed(std::string_view text) {
  std::string whole = valid(text) ? std::string(text) : repaired(text);
  char* normal = g_utf8_normalize(whole.data(), gssize(whole.size()), G_NORMALIZE_NFKD);
  if (!normal) return whole;
  std::string out(normal);
  g_free(normal);
  return out;
}

// Most texts have nothing to trim, which one byte tells.
static bool isInk(char byte) { return byte > ' ' && byte < 0x7f; }

std::string_view trimLeft(std::string_view text) {
  while (!text.empty() && !isInk(text.front())) {
    const Decoded decoded = decode(text);
    if (!isSpace(decoded.rune)) break;
    text.remove_prefix(size_t(decoded.size));
  }
  return text;
}
std::string_view trimRight(std::string_view text) {
  while (!text.empty() && !isInk(text.back())) {
    const Decoded decoded = decodeLast(text);
    if (!isSpace(decoded.rune)) break;
    text.remove_suffix(size_t(decoded.size));
  }
  return text;
}
std::string_view trim(std::string_view text) { return trimRight(trimLeft(text)); }
bool isBlank(std::string_view text) { return trimLeft(text).empty(); }

std::string_view trimLeftOf(std::string_view text, std::string_view characters) {
  text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
  return text;
}
std::string_view trimRightOf(std::string_view text, std::string_view characters) {
  return text.substr(0, text.find_last_not_of(characters) + 1);
}
std::string_view trimOf(std::string_view text, std::string_view characters) {
  return trimRightOf(trimLeftOf(text, characters), characters);
}
std::string_view withoutPrefix(std::string_view text, std::string_view prefix) {
  return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
}
std::string_view withoutSuffix(std::string_view text, std::string_view suffix) {
  return text.ends_with(suffix) ? text.substr(0, text.size() - suffix.size()) : text;
}

std::vector<std::string_view> splitWhere(std::string_view text, const std::function<bool(char32_t)>& separates) {
  std::vector<std::string_view> out;
  size_t from = 0, at = 0;
  while (at < text.size()) {
    const Decoded decoded = decode(text.substr(at));
    const size_t next = at + size_t(decoded.size);
    if (separates(decoded.rune)) {
      if (at > from) out.push_back(text.substr(from, at - from));
      from = next;
    }
    at = next;
  }
  if (at > from) out.push_back(text.substr(from, at - from));
  return out;
}

std::vector<std::string_view> fields(std::string_view text) { return splitWhere(text, isSpace); }

std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> out;
  for (size_t from = 0;;) {
    const size_t at = text.find(separator, from);
    if (at == text.npos) {
      out.push_back(text.substr(from));
      return out;
    }
    out.push_back(text.substr(from, at - from));
    from = at + separator.size();
  }
}

std::string squash(std::string_view text) { return join(fields(text), " "); }

Cut cut(std::string_view text, std::string_view separator) {
  const size_t at = text.find(separator);
  if (at == text.npos) return {text, {}, false};
  return {text.substr(0, at), text.substr(at + separator.size()), true};
}
Cut cutLast(std::string_view text, std::string_view separator) {
  const size_t at = text.rfind(separator);
  if (at == text.npos) return {text, {}, false};
  return {text.substr(0, at), text.substr(at + separator.size()), true};
}

std::string replaceAll(std::string_view text, std::string_view from, std::string_view to) {
  std::string out;
  for (size_t at = 0;;) {
    const size_t found = text.find(from, at);
    if (found == text.npos || from.empty()) return out.append(text.substr(at));
    out.append(text.substr(at, found - at)).append(to);
    at = found + from.size();
  }
}

std::string quoted(std::string_view text) {
  std::string out = "\"";
  while (!text.empty()) {
    const Decoded decoded = decode(text);
    const auto byte = static_cast<unsigned char>(text[0]);
    switch (decoded.valid ? decoded.rune : char32_t(0)) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\t': out += "\\t"; break;
      case '\r': out += "\\r"; break;
      case '\a': out += "\\a"; break;
      case '\b': out += "\\b"; break;
      case '\f': out += "\\f"; break;
      case '\v': out += "\\v"; break;
      default:
        if (!decoded.valid || byte < 0x20 || byte == 0x7f)
          out += fmt::format("\\x{:02x}", byte);
        else if (isPrintable(decoded.rune) || decoded.rune == ' ')
          append(out, decoded.rune);
        else if (decoded.rune < 0x10000)
          out += fmt::format("\\u{:04x}", uint32_t(decoded.rune));
        else
          out += fmt::format("\\U{:08x}", uint32_t(decoded.rune));
    }
    text.remove_prefix(size_t(decoded.size));
  }
  return out += '"';
}

std::optional<int64_t> integer(std::string_view text) {
  int64_t value = 0;
  const auto done = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || done.ec != std::errc() || done.ptr != text.data() + text.size()) return {};
  return value;
}

std::optional<double> number(std::string_view text) {
  double value = 0;
  const auto done = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || done.ec != std::errc() || done.ptr != text.data() + text.size()) return {};
  return value;
}

std::string numberText(double value) {
  char digits[400];
  const double size = std::fabs(value);
  const auto format =
      size != 0 && (size < 1e-6 || size >= 1e21) ? std::chars_format::scientific : std::chars_format::fixed;
  std::string out(digits, std::to_chars(digits, digits + sizeof digits, value, format).ptr);
  // 1e-07 reads 1e-7
  if (const size_t at = out.find("e-0"); at != out.npos) out.erase(at + 2, 1);
  return out;
}

std::string hex(std::string_view bytes) {
  static constexpr char digits[] = "0123456789abcdef";
  std::string out;
  out.reserve(bytes.size() * 2);
  for (const char c : bytes) {
    out += digits[static_cast<unsigned char>(c) >> 4];
    out += digits[c & 15];
  }
  return out;
}

std::optional<std::string> fromHex(std::string_view text) {
  if (text.size() % 2) return {};
  std::string out;
  for (size_t i = 0; i < text.size(); i += 2) {
    unsigned value = 0;
    const auto done = std::from_chars(text.data() + i, text.data() + i + 2, value, 16);
    if (done.ec != std::errc() || done.ptr != text.data() + i + 2) return {};
    out += char(value);
  }
  return out;
}

namespace {
std::string toBase64(std::string_view bytes, const char* alphabet, bool padded) {
  std::string out;
  out.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t group = 0;
    const size_t count = std::min<size_t>(3, bytes.size() - i);
    for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0u);
    for (size_t k = 0; k < 4; ++k) {
      if (k <= count)
        out += alphabet[group >> (18 - 6 * k) & 63];
      else if (padded)
        out += '=';
    }
  }
  return out;
}
constexpr char standardAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr char urlAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
}  // namespace

std::string base64(std::string_view bytes) { return toBase64(bytes, standardAlphabet, true); }
std::string base64Url(std::string_view bytes) { return toBase64(bytes, urlAlphabet, false); }

std::optional<std::string> fromBase64(std::string_view text) {
  const size_t written = text.size();
  while (!text.empty() && text.back() == '=' && written - text.size() < 2) text.remove_suffix(1);
  if (text.size() % 4 == 1) return {};
  std::string out;
  out.reserve(text.size() * 3 / 4);
  uint32_t group = 0;
  int bits = 0;
  for (const char c : text) {
    uint32_t value;
    if (c >= 'A' && c <= 'Z')
      value = uint32_t(c - 'A');
    else if (c >= 'a' && c <= 'z')
      value = uint32_t(c - 'a' + 26);
    else if (c >= '0' && c <= '9')
      value = uint32_t(c - '0' + 52);
    else if (c == '+' || c == '-')
      value = 62;
    else if (c == '/' || c == '_')
      value = 63;
    else
      return {};
    group = group << 6 | value;
    bits += 6;
    if (bits >= 8) {
      bits -= 8;
      out += char(group >> bits & 255);
    }
  }
  return out;
}

}  // namespace quillon::text
