/*
 * Wraps RE2 so that a search returns offsets and views into the caller's text. Both ways to build
 * a pattern share one compile step and differ in how they report a bad expression. Replacing and
 * splitting are built on findAll, which calls find repeatedly, so its rules for empty matches
 * shape their results too.
 */
#include "base/pattern.h"

#include <re2/re2.h>

#include <stdexcept>

namespace quillon {
namespace {
re2::StringPiece piece(std::string_view text) { return {text.data(), text.size()}; }

std::unique_ptr<re2::RE2> compiled(std::string_view expression) {
  re2::RE2::Options options;
  options.set_log_errors(false);
  // Bounds the memory of a pattern in bytes (64 MiB); an expression that compiles to more than its
  // share fails like one with a syntax error.
  options.set_max_mem(64 << 20);
  return std::make_unique<re2::RE2>(piece(expression), options);
}
}  // namespace

Pattern::Pattern(std::string_view expression) : expression_(compiled(expression)) {
  if (!expression_->ok())
    throw std::logic_error("bad pattern " + std::string(expression) + ": " + expression_->error());
}
Pattern::Pattern(std::unique_ptr<re2::RE2> expression) : expression_(std::move(expression)) {}
Result<Pattern> Pattern::parse(std::string_view expression) {
  auto pattern = compiled(expression);
  if (!pattern->ok()) return fail("{}", pattern->error());
  return Pattern(std::move(pattern));
}
Pattern::~Pattern() = default;
Pattern::Pattern(Pattern&&) noexcept = default;
Pattern& Pattern::operator=(Pattern&&) noexcept = default;

bool Pattern::matches(std::string_view text) const {
  return expression_->Match(piece(text), 0, text.size(), re2::RE2::UNANCHORED, nullptr, 0);
}

std::optional<Match> Pattern::find(std::string_view text, size_t from) const {
  if (from > text.size()) return {};
  // A null data() marks a group that took no part, so the text needs a real pointer for an empty
  // match to count as found.
  if (text.data() == nullptr) text = "";
  const int count = 1 + expression_->NumberOfCapturingGroups();
  std::vector<re2::StringPiece> groups(static_cast<size_t>(count));
  // The whole text is passed along with the offset, not a substring, so ^ and \b still see what
  // stands before it.
  if (!expression_->Match(piece(text), from, text.size(), re2::RE2::UNANCHORED, groups.data(), count)) return {};
  Match match;
  match.start = size_t(groups[0].data() - text.data());
  match.end = match.start + groups[0].size();
  match.groups.reserve(groups.size());
  for (const auto& group : groups) match.groups.emplace_back(group.data(), group.size());
  return match;
}

std::vector<Match> Pattern::findAll(std::string_view text) const {
  std::vector<Match> out;
  size_t from = 0;
  // For a* on "baac" this yields 0-0, 1-3 and 4-4: the empty match at 3 touches the end of "aa"
  // and is dropped.
  while (auto match = find(text, from)) {
    const bool empty = match->start == match->end;
    from = match->end;
    // An empty match right behind the one before doesn't count.
    if (!empty || out.empty() || out.back().end != match->start) out.push_back(std::move(*match));
    if (empty) {
      if (from >= text.size()) break;
      // An empty match would be found again at the same place, so move on by one character, past
      // UTF-8 continuation bytes (10xxxxxx), never into the middle of one.
      do ++from;
      while (from < text.size() && (static_cast<unsigned char>(text[from]) & 0xc0) == 0x80);
    }
  }
  return out;
}

std::string Pattern::replaceAll(std::string_view text,
                                const std::function<std::string(const Match&)>& replacement) const {
  std::string out;
  size_t from = 0;
  // The matches are all found beforehand, so inserted text is not searched again.
  for (const Match& match : findAll(text)) {
    out.append(text, from, match.start - from);
    out += replacement(match);
    from = match.end;
  }
  return out.append(text, from);
}

std::string Pattern::replaceAll(std::string_view text, std::string_view replacement) const {
  return replaceAll(text, [&](const Match&) { return std::string(replacement); });
}

std::vector<std::string_view> Pattern::split(std::string_view text) const {
  std::vector<std::string_view> out;
  size_t from = 0;
  for (const Match& match : findAll(text)) {
    if (match.end == 0) continue;  // nothing stands before an empty match at the start
    // Nor does anything follow an empty match at the end: an empty pattern splits "abc" into a, b
    // and c. A separator that has length does leave an empty last piece, as "a," gives "a" and "".
    if (match.start == match.end && match.start == text.size()) continue;
    out.push_back(text.substr(from, match.start - from));
    from = match.end;
  }
  out.push_back(text.substr(from));
  return out;
}

std::string patternQuoted(std::string_view text) { return re2::RE2::QuoteMeta(piece(text)); }

}  // namespace quillon
