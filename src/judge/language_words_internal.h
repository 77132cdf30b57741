#pragma once
// The languages that the program knows by name, and the words for them.
#include <span>
#include <string_view>
#include <utility>

namespace quillon::judge {

struct LanguageName {
  std::string_view name, words;  // its words beside its own name
};
// In alphabetical order.
// clang-format off
inline constexpr LanguageName languages[] = {
    {"Albanian", ""}, {"Arabic", "arabe"}, {"Bengali", ""}, {"Bulgarian", ""},
    {"Chinese", "chines chino mandarin mandarim cantonese"}, {"Croatian", ""}, {"Czech", ""}, {"Danish", ""},
    {"Dutch", "nederlands holandes"}, {"English", "ingles"}, {"Estonian", ""}, {"Finnish", ""}, {"French", "frances francais"},
    {"German", "deutsch alemao aleman"}, {"Greek", ""}, {"Hebrew", "hebraico hebreo"}, {"Hindi", ""}, {"Hungarian", ""},
    {"Icelandic", ""}, {"Indonesian", ""}, {"Italian", "italiano"}, {"Japanese", "japones"}, {"Korean", "coreano"},
    {"Latvian", ""}, {"Lithuanian", ""}, {"Macedonian", ""}, {"Malay", ""}, {"Norwegian", ""},
    {"Polish", "polones polaco"}, {"Portuguese", "portugues"}, {"Romanian", ""}, {"Russian", "russo ruso"}, {"Serbian", ""},
    {"Slovak", ""}, {"Slovenian", ""}, {"Spanish", "espanol espanhol castellano"}, {"Swedish", ""}, {"Tagalog", ""},
    {"Thai", ""}, {"Turkish", "turco"}, {"Ukrainian", ""}, {"Urdu", ""}, {"Vietnamese", ""}};
// clang-format on
static_assert(std::size(languages) <= 64);

// Words for languages in English, Portuguese and Spanish, in NormText form, with the language each names.
std::span<const std::pair<std::string_view, int>> languageWords();

}  // namespace quillon::judge
