#pragma once
// Regular expressions with RE2 syntax: linear time on text from outside. Offsets and groups are views into the
// text that was searched.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace re2 {
class RE2;
}

namespace quillon {

struct Match {
  size_t start = 0, end = 0;             // of the whole match, in bytes
  std::vector<std::string_view> groups;  // 0 is the whole match; a group that took no part has a null data()
  std::string_view operator[](size_t group) const { return groups[group]; }
  bool has(size_t group) const { return groups[group].data() != nullptr; }
};

// A pattern that doesn't parse is a fault of the program and throws. Compile once (a function's static or a
// namespace constant), use from any thread. `^` and `$` are the ends of the text unless (?m) is given.
class Pattern {
 public:
  explicit Pattern(std::string_view expression);
  static Result<Pattern> parse(std::string_view expression);  // of one that comes from outside
  ~Pattern();
  Pattern(Pattern&&) noexcept;
  Pattern& operator=(Pattern&&) noexcept;

  bool matches(std::string_view text) const;                                // anywhere in the text
  std::optional<Match> find(std::string_view text, size_t from = 0) const;  // `^` still means the text's start
  std::vector<Match> findAll(std::string_view text) const;                  // not overlapping, from left to right
  // Matches are parts of the text, which must outlive them.
  template <std::same_as<std::string> Temporary>
  std::optional<Match> find(Temporary&& text, size_t from = 0) const = delete;
  template <std::same_as<std::string> Temporary>
  std::vector<Match> findAll(Temporary&& text) const = delete;
  std::string replaceAll(std::string_view text, const std::function<std::string(const Match&)>& replacement) const;
  std::string replaceAll(std::string_view text, std::string_view replacement) const;  // as it stands, no \1
  std::vector<std::string_view> split(std::string_view text) const;                   // the pieces between the matches

 private:
  explicit Pattern(std::unique_ptr<re2::RE2> expression);
  std::unique_ptr<re2::RE2> expression_;
};

// The text with every character that means something to a pattern escaped.
std::string patternQuoted(std::string_view text);

}  // namespace quillon
