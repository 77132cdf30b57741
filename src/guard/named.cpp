#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstring>
#include <map>

#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "guard/named_internal.h"

namespace quillon::guard {
namespace {

constexpr size_t MostHeard = 64 << 20;  // bytes
constexpr size_t MostWords = 60;        // that a page may combine in new ways
constexpr size_t Unknown = 1000;        // the text contains a word that the page didn't know

bool isWordByte(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c & 0x80) != 0;
}

// Whether a text contains another one as whole words.
bool holds(std::string_view whole, std::string_view part) {
  const auto next = [&](size_t from) {  // memmem, because pages have megabytes of scripts
    const void* found =
        from < whole.size() ? ::memmem(&whole[from], whole.size() - from, &part[0], part.size()) : nullptr;
    return found ? size_t(static_cast<const char*>(found) - whole.data()) : whole.npos;
  };
  for (size_t at = next(0); at != whole.npos; at = next(at + 1)) {
    const bool begins = at == 0 || !isWordByte(whole[at - 1]) || !isWordByte(part.front());
    const size_t end = at + part.size();
    if (begins && (end == whole.size() || !isWordByte(whole[end]) || !isWordByte(part.back()))) return true;
  }
  return false;
}

// Whether a number is the present time. Pages add it to an address so that they don't get an old answer.
bool isNow(std::string_view word, Duration about = 10s) {
  const auto number = text::integer(word);
  if (!number || (word.size() != 10 && word.size() != 13)) return false;
  const Duration away = Time::now() - Time::fromUnix(word.size() == 13 ? *number / 1000 : *number);
  return away > -about && away < about;
}

std::string rawOf(const Url& address) { return address.RawPath + (address.HasQuery ? "?" + address.RawQuery : ""); }

// A letter can stand in an address as itself or as a code, and a page could reveal something by its choice. So letters
// and digits must stand as they are, and every other sign must always be written in the same way.
bool isOfOneWriting(std::string_view raw) {
  std::map<char, std::string_view> written;
  for (size_t at = 0; at < raw.size();) {
    const std::string_view piece = raw.substr(at, raw[at] == '%' ? 3 : 1);
    const auto byte = piece.size() == 3 ? text::fromHex(piece.substr(1)) : std::string(piece == "+" ? " " : piece);
    if (!byte || byte->size() != 1) return false;
    const char sign = byte->front();
    if (piece.size() == 3 && (std::isalnum(static_cast<unsigned char>(sign)) || piece != text::upper(piece)))
      return false;
    if (written.try_emplace(sign, piece).first->second != piece) return false;
    at += piece.size();
  }
  return true;
}

// The same for an address. Its path and its query are checked apart, because an answer's slash is written differently
// from the path's: "/towns?province=Castell%C3%B3n%2FCastell%C3%B3".
bool isWrittenPlainly(const Url& address) {
  static const Pattern between("[&=]");
  return isOfOneWriting(address.RawPath) && isOfOneWriting(between.replaceAll(address.RawQuery, ""));
}

// Turns codes of letters in scripts, data and pages into letters: "Castell\xF3n", "Castell\u00f3n", "Castell&#243;n".
std::string withLetters(std::string_view text) {
  static const Pattern numbered(R"((?i)\\(?:u([0-9a-f]{4})|x([0-9a-f]{2}))|&#(?:x([0-9a-f]{2,5})|(\d{2,6}));)");
  return numbered.replaceAll(text, [](const Match& match) {
    uint32_t letter = 0;
    for (const int part : {1, 2, 3, 4})
      if (match.has(part))
        std::from_chars(match[part].data(), match[part].data() + match[part].size(), letter, part == 4 ? 10 : 16);
    std::string written;
    text::append(written, char32_t(letter));
    return written;
  });
}

}  // namespace

void Named::Ask(const Url& address) {
  hosts_.insert(address.Host);
  asked_.insert(address.Host + rawOf(address));
  once_.insert(Timeless(address));
  Hear(address.text());
}

std::string Named::Timeless(const Url& address) {
  static const Pattern number(R"(\d+)");
  return address.Host + number.replaceAll(rawOf(address), [](const Match& match) {
    return isNow(match[0], 1h) ? std::string() : std::string(match[0]);
  });
}

void Named::Hear(std::string_view text) {
  if (heard_.size() + text.size() < MostHeard) heard_.append(withLetters(text)).append("\n");
}

void Named::Type(std::string_view text) {
  std::string small = text::lower(text), joined = small;
  std::erase_if(joined, [](char c) { return !isWordByte(c); });  // "01310-100", "3582 EX"
  if (!joined.empty()) typed_.insert({std::move(small), std::move(joined)});
}

// How many bytes of the text, from `at` on, he has typed into a search himself.
size_t Named::typedAt(const Writings& writings, std::string_view text, size_t at) {
  size_t longest = 0;
  for (const std::string& typed : writings)
    for (size_t start = 0; start < typed.size(); ++start) {
      if (start > 0 && isWordByte(typed[start - 1])) continue;
      const std::string_view rest = std::string_view(typed).substr(start), here = text.substr(at);
      const size_t same = size_t(std::ranges::mismatch(rest, here).in1 - rest.begin());
      if (same == here.size() || !isWordByte(here[same])) longest = std::max(longest, same);
    }
  return longest;
}

// Counts how many known pieces a text is made of; `Unknown` when a part of it is new. Single signs between the pieces
// don't count, and neither does the first thing that he searches for, nor the time. Further things that he searches for
// do count, because the page could reveal something by their order. `shape` gets the text without what doesn't count.
size_t Named::newWords(std::string_view text, std::string& shape) const {
  const std::string small = text::lower(text);
  size_t words = 0, signs = 0;
  std::string_view now;
  std::vector<std::string_view> typed;
  for (const Writings& one : typed_) {
    std::string_view longest;
    for (size_t at = 0; at < text.size() && small.size() == text.size(); ++at)
      if (isWordByte(text[at]) && (at == 0 || !isWordByte(text[at - 1])))
        if (const size_t same = typedAt(one, small, at); same > longest.size()) longest = text.substr(at, same);
    if (!longest.empty()) typed.push_back(longest);
  }
  std::string_view lookedUp;
  for (size_t at = 0; at < text.size();) {
    if (!isWordByte(text[at])) {
      if (++signs > 1) ++words;
      shape += text[at++];
      continue;
    }
    signs = 0;
    const auto wordEnd = [&](size_t from) {
      while (from < text.size() && !isWordByte(text[from])) ++from;
      while (from < text.size() && isWordByte(text[from])) ++from;
      return from;
    };
    size_t end = wordEnd(at);
    const std::string_view word = text.substr(at, end - at);
    const auto same = std::ranges::find_if(
        typed, [&](std::string_view one) { return text.substr(at).starts_with(one) && one.size() >= word.size(); });
    if (same != typed.end()) {
      end = at + same->size();
      if (lookedUp.empty()) lookedUp = *same;
      words += *same != lookedUp;
    } else if (isNow(word) && (now.empty() || now == word)) {
      now = word;
    } else {
      if (!holds(heard_, word)) return Unknown;
      ++words;
      for (size_t next = wordEnd(end); next > end && holds(heard_, text.substr(at, next - at)); next = wordEnd(end))
        end = next;
      shape.append(text.substr(at, end - at));
    }
    at = end;
  }
  return words;
}

// Whether the page may use such a text. Texts of several pieces count towards a limit, each only once.
bool Named::pays(std::string_view text, std::string shape) {
  const size_t words = newWords(text, shape);
  if (words == Unknown) return false;
  if (words < 2 || asked_.contains(shape)) return true;  // it was known as a whole, or has been counted already
  if (words_ + words > MostWords) return false;
  words_ += words;
  asked_.insert(std::move(shape));
  return true;
}

bool Named::SaysHost(const Url& address) const {
  return !address.HasUser && (hosts_.contains(address.Host) || holds(heard_, address.Host));
}

bool Named::SaysWith(std::string_view line) { return asked_.contains(line) || pays(line, ""); }

bool Named::Says(const Url& address) {
  const std::string raw = rawOf(address);
  if (!address.HasUser && asked_.contains(address.Host + raw)) return true;
  const auto said = pathUnescaped(text::replaceAll(raw, "+", " "));
  return SaysHost(address) && said && (isWrittenPlainly(address) || holds(heard_, raw)) &&
         pays(*said, address.Host + " ");
}

bool Named::LooksUp(const Url& address) {
  return std::ranges::any_of(address.query().items(), [&](const auto& item) {
    const std::string small = text::lower(item.second);
    const auto isAll = [&](const Writings& typed) { return typedAt(typed, small, 0) == small.size(); };
    return !small.empty() && std::ranges::any_of(typed_, isAll) && lookedUp_.insert(small).second;
  });
}

}  // namespace quillon::guard
