#pragma once
// Documents from outside that decide what is installed and run: each has exactly one reading, or it is refused.
//
// Beyond what the codec asks for, keys must be spelled exactly as the record lists them, none may stand twice (letter
// case doesn't tell them apart, also inside values that the record doesn't describe), and nothing may follow the value.
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::adapters {

namespace detail {
// What may stand in a value, as far as its keys go. None: anything.
struct Schema {
  enum Kind { record, map, list } kind;
  struct Member {
    std::string_view key;
    const Schema* schema;
  };
  std::vector<Member> members;  // of a record
  const Schema* inner;          // of the values of a map or the entries of a list
};

template <class T>
const Schema* schemaOf() {
  using namespace json::detail;
  if constexpr (json::CustomJson<T>) {
    return nullptr;
  } else if constexpr (Record<T>) {
    static const Schema schema = [] {
      Schema made{Schema::record, {}, nullptr};
      T sample{};
      T::fields(sample, [&]<class M>(std::string_view key, M&, json::Option = json::always) {
        made.members.push_back({key, schemaOf<M>()});
      });
      return made;
    }();
    return &schema;
  } else if constexpr (IsVector<T>::value || IsList<T>::value) {
    static const Schema schema{Schema::list, {}, schemaOf<typename T::value_type>()};
    return &schema;
  } else if constexpr (IsMap<T>::value) {
    static const Schema schema{Schema::map, {}, schemaOf<typename T::mapped_type>()};
    return &schema;
  } else if constexpr (IsOptional<T>::value) {
    return schemaOf<typename T::value_type>();
  } else if constexpr (IsShared<T>::value) {
    return schemaOf<std::remove_const_t<typename T::element_type>>();
  } else {
    return nullptr;
  }
}

Result<void> checkStructure(std::string_view document, size_t most, const Schema* schema);
}  // namespace detail

// A document of at most so many bytes.
template <class T>
Result<T> DecodeStrictJSON(std::string_view document, size_t most) {
  TRY(detail::checkStructure(document, most, detail::schemaOf<T>()));
  return json::read<T>(document, json::Mode::strict);
}

}  // namespace quillon::adapters
