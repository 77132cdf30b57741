#pragma once
// Errors are values. A function that can fail answers a Result<T>; TRY hands a failure on.
//
//   inline const Error ErrNotFound{"store: not found"};     // a sentinel, tested by identity, never by text
//
//   Result<JobRecord> Store::LoadJob(std::string_view id) {
//     auto row = TRY(first("SELECT json FROM jobs WHERE id = ?", id));
//     if (!row) return fail("job {}: {}", id, ErrNotFound);  // wraps: err.is(ErrNotFound) stays true
//     return json::read<JobRecord>(row->text(0));
//   }
#include <fmt/format.h>

#include <expected>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace quillon {

// A failure: a text and the failures that caused it. Copies are cheap and keep their identity.
class Error {
 public:
  // What an error is made of. Derive from it only for texts that are chosen when they are shown
  // (bilingual sentinels); everything else uses the constructors below.
  struct Node {
    virtual ~Node() = default;
    virtual std::string text() const = 0;
    virtual const void* detail(const void* type) const {
      (void)type;
      return nullptr;
    }
    std::vector<Error> causes;
  };

  // A new failure with its own identity.
  explicit Error(std::string text);
  explicit Error(const char* text) : Error(std::string(text)) {}
  Error(std::string text, std::vector<Error> causes);
  explicit Error(std::shared_ptr<const Node> node) : node_(std::move(node)) {}

  // A failure that carries a record, found again by as<Detail>(). The record has `std::string text() const`.
  template <class Detail>
  static Error of(Detail detail, std::vector<Error> causes = {});

  std::string text() const { return node_->text(); }
  // True when this failure, or anything it wraps, is `sentinel` itself.
  bool is(const Error& sentinel) const;
  // The first record of this type in the chain, or null. It lives as long as this error.
  template <class Detail>
  const Detail* as() const {
    return static_cast<const Detail*>(find(&typeKey<Detail>));
  }
  const std::vector<Error>& causes() const { return node_->causes; }

 private:
  template <class Detail>
  static inline constexpr char typeKey = 0;
  template <class Detail>
  struct DetailNode;
  const void* find(const void* type) const;
  std::shared_ptr<const Node> node_;
};

template <class Detail>
struct Error::DetailNode final : Error::Node {
  explicit DetailNode(Detail d) : value(std::move(d)) {}
  std::string text() const override { return value.text(); }
  const void* detail(const void* type) const override { return type == &typeKey<Detail> ? &value : nullptr; }
  Detail value;
};

template <class Detail>
Error Error::of(Detail detail, std::vector<Error> causes) {
  auto node = std::make_shared<DetailNode<Detail>>(std::move(detail));
  node->causes = std::move(causes);
  return Error(std::shared_ptr<const Node>(std::move(node)));
}

// A value, or the failure in its place. The compiler warns of a dropped one: write `(void)call();` only where its loss
// doesn't matter.
template <class T>
class [[nodiscard]] Result : public std::expected<T, Error> {
  using Base = std::expected<T, Error>;

 public:
  Result() = default;
  // Not inherited: g++ 12 forgets which constructors are explicit, and a failed Result<int> would become a Result<bool>
  // that says false.
  template <class From = T>
  explicit(!std::is_convertible_v<From, Base>)
      Result(From&& from) requires(!std::is_same_v<std::remove_cvref_t<From>, Result> &&
                                   std::is_constructible_v<Base, From>)
      : Base(std::forward<From>(from)) {}
};

namespace detail {
template <class T>
void collectCause(std::vector<Error>& causes, const T& argument) {
  if constexpr (std::is_same_v<T, Error>) causes.push_back(argument);
}
template <class T>
T take(Result<T>&& result) {
  if constexpr (!std::is_void_v<T>) return *std::move(result);
}
}  // namespace detail

// An error with a formatted text. Every argument that is an Error is shown as its text and becomes a cause.
template <class... Args>
Error errorf(fmt::format_string<const Args&...> format, const Args&... args) {
  std::vector<Error> causes;
  (detail::collectCause(causes, args), ...);
  return Error(fmt::format(format, args...), std::move(causes));
}

// The same as a failed Result: `return fail("open {}: {}", path, err);`
template <class... Args>
std::unexpected<Error> fail(fmt::format_string<const Args&...> format, const Args&... args) {
  return std::unexpected(errorf(format, args...));
}
inline std::unexpected<Error> fail(Error error) { return std::unexpected(std::move(error)); }

// Several failures as one, their texts on lines of their own; nothing when the list is empty.
Result<void> joined(std::vector<Error> errors);

}  // namespace quillon

// The value of a Result, or return its failure from the function around it. Works for void and move-only
// results. Never inside the braces of an aggregate or a list, nor in a lambda's capture: g++ 12 forgets to
// destroy what was already built there.
#define TRY(expression)                                                     \
  ({                                                                        \
    auto tryResult_ = (expression);                                         \
    if (!tryResult_) return std::unexpected(std::move(tryResult_).error()); \
    ::quillon::detail::take(std::move(tryResult_));                         \
  })

template <>
struct fmt::formatter<quillon::Error> : fmt::formatter<std::string> {
  auto format(const quillon::Error& error, fmt::format_context& context) const {
    return fmt::formatter<std::string>::format(error.text(), context);
  }
};
