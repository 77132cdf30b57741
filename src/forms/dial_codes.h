#pragma once
#include <string_view>

namespace quillon::forms {

// How forms call the code that is dialled before a number, as a pattern for any letter case: "the country code".
inline constexpr std::string_view DialCodeText =
    R"((the |your |a |an |any |o |el |der |die |l.)?((country|international|dial+ing|dial) (code|prefix)|(c[óo]digo|indicativo) (do|de|del) pa[íi]s|ddi\b|)"
    R"(prefijo (internacional|del? pa[íi]s)|l[äa]ndervorwahl|indicatif|landcode))";

}  // namespace quillon::forms
