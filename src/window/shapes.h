#pragma once
// What the values look like that pass between the program and the page: "text", "number", "flag", "any", "nothing",
// [what a list holds], {"*": what a map holds}, or the name of a record. Both sides' tests are held against it.
#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <string>
#include <typeinfo>

#include "base/json.h"

namespace quillon::window {

class Shapes {
 public:
  using Of = std::string (*)(Shapes&);  // JSON

  template <class T>
  static std::string of(Shapes& shapes) {
    namespace detail = json::detail;
    if constexpr (std::is_void_v<T>)
      return R"("nothing")";
    else if constexpr (json::CustomJson<T>)
      return R"("any")";
    else if constexpr (detail::Record<T>)
      return shapes.record<T>();
    else if constexpr (std::is_same_v<T, bool>)
      return R"("flag")";
    else if constexpr (std::is_arithmetic_v<T>)
      return R"("number")";
    else if constexpr (std::is_convertible_v<T, std::string_view> || std::is_same_v<T, Time>)
      return R"("text")";
    else if constexpr (detail::IsVector<T>::value || detail::IsList<T>::value)
      return "[" + of<typename T::value_type>(shapes) + "]";
    else if constexpr (detail::IsMap<T>::value)
      return R"({"*":)" + of<typename T::mapped_type>(shapes) + "}";
    else  // optional or shared
      return of<std::remove_cvref_t<decltype(*std::declval<T&>())>>(shapes);
  }

  // The members of every record met so far, by its name.
  const std::map<std::string, json::Raw>& records() const { return records_; }

 private:
  template <class T>
  std::string record() {
    char* readable = abi::__cxa_demangle(typeid(T).name(), nullptr, nullptr, nullptr);
    std::string name = readable;
    std::free(readable);
    if (name.starts_with("quillon::")) name.erase(0, 9);
    if (records_.try_emplace(name).second) {
      static T sample{};
      std::string members;
      T::fields(sample, [&]<class M>(std::string_view key, M&, json::Option = json::always) {
        members += (members.empty() ? "" : ",") + json::quoted(key) + ":" + of<M>(*this);
      });
      records_[name].text = "{" + members + "}";
    }
    return json::quoted(name);
  }

  std::map<std::string, json::Raw> records_;
};

}  // namespace quillon::window
