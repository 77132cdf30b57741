#include <algorithm>
#include <cstring>

#include "base/text.h"
#include "base/written.h"
#include "guard/named_internal.h"

namespace quillon::guard {
namespace {

constexpr size_t MostHeard = 64 << 20;  // bytes
constexpr size_t MostWords = 60;        // that a page may put together in a way of its own
constexpr size_t Unknown = 1000;        // a word that nobody has said

bool isWordByte(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c & 0x80) != 0;
}

// Whether a text stands in the other one, and nothing that belongs to its words goes on before or after it.
bool holds(std::string_view whole, std::string_view part) {
  const auto next = [&](size_t from) {  // pages have megabytes of scripts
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

// What keeps an answer from being an old one.
bool isNow(std::string_view word) {
  const auto number = text::integer(word);
  if (!number || (word.size() != 10 && word.size() != 13)) return false;
  const Duration away = Time::now() - Time::fromUnix(word.size() == 13 ? *number / 1000 : *number);
  return away > -10s && away < 10s;
}

}  // namespace

void Named::Ask(const Url& address) {
  hosts_.insert(address.hostName());
  asked_.insert(address.text());
  Hear(address.text());
}

void Named::Hear(std::string_view text) {
  if (heard_.size() + text.size() < MostHeard) heard_.append(text).append("\n");
}

void Named::Type(std::string_view text) {
  typed_.insert(text::lower(text));
  if (std::string digits = text::digitsOf(text); !digits.empty()) typed_.insert(std::move(digits));  // "01310-100"
}

bool Named::isTyped(std::string_view word) const {
  const std::string small = text::lower(word);
  return std::ranges::any_of(typed_, [&](const std::string& text) {
    for (size_t at = text.find(small); at != text.npos; at = text.find(small, at + 1))
      if (at == 0 || !isWordByte(text[at - 1])) return true;  // it is asked for while he types
    return false;
  });
}

// The text is taken apart into the longest pieces that were heard. Its shape is the same without what he looks up.
size_t Named::newWords(std::string_view text, std::string& shape) const {
  size_t words = 0;
  for (size_t at = 0; at < text.size();) {
    if (!isWordByte(text[at])) {
      ++at;
      continue;
    }
    const auto wordEnd = [&](size_t from) {
      while (from < text.size() && !isWordByte(text[from])) ++from;
      while (from < text.size() && isWordByte(text[from])) ++from;
      return from;
    };
    size_t end = wordEnd(at);
    const std::string_view word = text.substr(at, end - at);
    if (!isTyped(word) && !isNow(word)) {
      if (!holds(heard_, word)) return Unknown;
      ++words;
      for (size_t next = wordEnd(end); next > end && holds(heard_, text.substr(at, next - at)); next = wordEnd(end))
        end = next;
      shape.append(text.substr(at, end - at)).append(" ");
    }
    at = end;
  }
  return words;
}

bool Named::LooksUp(const Url& address) const {
  return std::ranges::any_of(address.query().items(), [&](const auto& item) {
    return !item.second.empty() && isTyped(text::cut(item.second, " ").before);
  });
}

bool Named::Says(const Url& address) {
  if (asked_.contains(address.text())) return true;
  const std::string host = address.hostName();
  if (!hosts_.contains(host) && !holds(heard_, host)) return false;
  const std::string query = text::replaceAll(address.RawQuery, "+", " ");
  const std::string said = pathUnescaped(address.Path + "?" + query).value_or(address.Path + "?" + query);
  std::string shape = host + " ";
  const size_t words = newWords(said, shape);
  if (words == Unknown) return false;
  if (words < 2 || asked_.contains(shape)) return true;  // it stands there as a whole, or was counted
  if (words_ + words > MostWords) return false;
  words_ += words;
  asked_.insert(std::move(shape));
  return true;
}

}  // namespace quillon::guard
