#pragma once
// The methods that the page can call. One table lists them:
//
//   Bindings bindings;
//   bindings.Bind("ListJobs", app, &App::ListJobs);
//
// gives the page's object its method, the number of its arguments and their conversion from and to JSON. Methods answer
// a Result<T>, a T, or nothing; arguments are any types with a JSON form.
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "base/json.h"
#include "window/shapes.h"

namespace quillon::window {

// How an argument is kept until the call: a text view has nothing behind it otherwise.
template <class T>
using Held =
    std::conditional_t<std::is_same_v<std::remove_cvref_t<T>, std::string_view>, std::string, std::remove_cvref_t<T>>;

// A call whose arguments can't be read: the page made it wrongly, and the method never ran.
struct WrongArguments {
  std::string Message;
  std::string text() const { return Message; }
};

class Bindings {
 public:
  struct Method {
    size_t Arguments = 0;
    std::function<Result<std::string>(std::string_view arguments)> Call;  // a JSON list in, a JSON value out
    std::vector<Shapes::Of> Takes;
    Shapes::Of Gives = nullptr;
  };
  struct Enumeration {
    std::string Name;
    std::vector<std::pair<std::string, std::string>> Values;  // {"DRY_RUN", "dry_run"}
  };

  template <class Object, class Answer, class... Arguments>
  void Bind(std::string name, Object& object, Answer (Object::*method)(Arguments...)) {
    Bind(std::move(name),
         std::function<Answer(Held<Arguments>...)>([&object, method](Held<Arguments>... values) -> Answer {
           return (object.*method)(std::move(values)...);
         }));
  }
  template <class Object, class Answer, class... Arguments>
  void Bind(std::string name, const Object& object, Answer (Object::*method)(Arguments...) const) {
    Bind(std::move(name),
         std::function<Answer(Held<Arguments>...)>([&object, method](Held<Arguments>... values) -> Answer {
           return (object.*method)(std::move(values)...);
         }));
  }
  // Any function; its arguments are taken by value.
  template <class Answer, class... Arguments>
  void Bind(std::string name, std::function<Answer(Arguments...)> function) {
    methods_[name] = {
        sizeof...(Arguments),
        [name, function = std::move(function)](std::string_view arguments) -> Result<std::string> {
          std::tuple<Arguments...> values{};
          TRY(readArguments(name, arguments, values, std::index_sequence_for<Arguments...>()));
          return std::apply(
              [&](auto&... value) { return answer<Answer>([&]() -> Answer { return function(std::move(value)...); }); },
              values);
        },
        {&Shapes::of<Arguments>...},
        &Shapes::of<typename Unwrapped<Answer>::Type>};
  }
  // An event that the program sends, with what it carries; `Payload` is void for {}.
  template <class Payload>
  void Announce(std::string event) {
    events_[std::move(event)] = &Shapes::of<Payload>;
  }
  void Enumerate(Enumeration enumeration) { enumerations_.push_back(std::move(enumeration)); }

  const Method* Find(std::string_view name) const;
  const std::map<std::string, Method, std::less<>>& Methods() const { return methods_; }
  const std::vector<Enumeration>& Enumerations() const { return enumerations_; }
  const std::map<std::string, Shapes::Of, std::less<>>& Events() const { return events_; }

 private:
  template <class Values, size_t... Index>
  static Result<void> readArguments(const std::string& name, std::string_view text, Values& values,
                                    std::index_sequence<Index...>) {
    const json::Operations* operations[] = {&json::operationsOf<std::tuple_element_t<Index, Values>>()..., nullptr};
    void* places[] = {&std::get<Index>(values)..., nullptr};
    return readList(name, text, operations, places, sizeof...(Index));
  }
  static Result<void> readList(const std::string& name, std::string_view text,
                               const json::Operations* const* operations, void* const* places, size_t count);

  template <class T>
  struct Unwrapped {
    using Type = T;
    static constexpr bool result = false;
  };
  template <class T>
  struct Unwrapped<Result<T>> {
    using Type = T;
    static constexpr bool result = true;
  };

  template <class Answer, class Call>
  static Result<std::string> answer(const Call& call) {
    using Value = typename Unwrapped<Answer>::Type;
    if constexpr (Unwrapped<Answer>::result) {
      auto result = call();
      if (!result) return std::unexpected(std::move(result).error());
      if constexpr (std::is_void_v<Value>)
        return "null";
      else
        return json::writeForPage(*result);
    } else if constexpr (std::is_void_v<Value>) {
      call();
      return "null";
    } else {
      return json::writeForPage(call());
    }
  }

  std::map<std::string, Method, std::less<>> methods_;
  std::vector<Enumeration> enumerations_;
  std::map<std::string, Shapes::Of, std::less<>> events_;
};

}  // namespace quillon::window
