#pragma once
// Every message that can reach the user exists in English and in Brazilian Portuguese. It is written at its point of
// use as a pair, and the current language chooses.
//
//   inline const Error ErrNotSignedIn = i18n::E("not signed in", "você não entrou");   // speaks when it is shown
//   return i18n::Errorf("job {}: {}", "vaga {}: {}", id, err);                        // speaks when it is made
//
// Both formats take the same arguments.
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon::i18n {

inline constexpr std::string_view English = "en";
inline constexpr std::string_view Portuguese = "pt-BR";

// "en" or "pt-BR" for any language tag: "pt", "pt-…", "pt_…" and "pt.…" are Portuguese, everything else English.
std::string_view Normalize(std::string_view tag);
void Set(std::string_view tag);
std::string_view Current();  // "en" until Set is called
bool IsPT();
// The language that the environment asks for (LC_ALL, LC_MESSAGES, LANG), or empty when it asks for none.
std::string_view FromEnv();

inline std::string T(std::string_view english, std::string_view portuguese) {
  return std::string(IsPT() ? portuguese : english);
}

// A sentinel with both texts; it speaks the language of the moment it is shown.
Error E(std::string english, std::string portuguese);

template <class... Args>
std::string Sprintf(fmt::format_string<const Args&...> english, fmt::format_string<const Args&...> portuguese,
                    const Args&... args) {
  return IsPT() ? fmt::format(portuguese, args...) : fmt::format(english, args...);
}

// A failed Result with a text in the language of this moment. Errors among the arguments become its causes.
template <class... Args>
std::unexpected<Error> Errorf(fmt::format_string<const Args&...> english, fmt::format_string<const Args&...> portuguese,
                              const Args&... args) {
  return IsPT() ? fail(portuguese, args...) : fail(english, args...);
}

}  // namespace quillon::i18n
