#pragma once
// How the scripts of this folder are called.
#include "apply/page.h"
#include "apply/scripts_internal.h"
#include "browser/page_script.h"

namespace quillon::apply {

inline constexpr Duration pageLimit = 5s;

// What the page answers; nothing when it doesn't.
template <class T, class... Args>
std::optional<T> ask(const forms::Run& run, std::string_view script, const Args&... args) {
  auto answer = run.Tab.Call<T>(run.Life.withTimeout(pageLimit), script, args...);
  if (!answer) return std::nullopt;
  return std::move(*answer);
}

// A wall is one kind of a missing form; the sentinel itself names none.
inline bool isPlain(const Error& error) { return error.is(adapters::ErrFormNotFound) && error.causes().empty(); }

}  // namespace quillon::apply
