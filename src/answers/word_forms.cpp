#include <fmt/format.h>

#include "answers/word_forms_internal.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

constexpr size_t shortest = 4;  // "casa" and "caso" have only three letters in common

std::string_view without(std::string_view word, std::string_view ending) {
  return word.size() >= ending.size() + shortest && word.ends_with(ending) ? word.substr(0, word.size() - ending.size())
                                                                           : std::string_view();
}

std::string english(std::string_view word) {
  if (word.ends_with("ed") || word.ends_with("ss") || word.ends_with("us") || word.ends_with("is"))
    return std::string(word);
  if (const std::string_view many = without(word, "ies"); !many.empty()) return std::string(many) + "y";
  std::string stem(word);
  if (word.ends_with('s') && word.size() > shortest) stem.pop_back();
  return stem;
}

std::string romance(std::string_view word) {
  // Longest first.
  static constexpr std::string_view endings[]{
      "ariamos", "eriamos", "iriamos", "assemos", "essemos", "issemos", "aremos", "eremos", "iremos", "ariam", "eriam",
      "iriam",   "arias",   "erias",   "irias",   "armos",   "ermos",   "irmos",  "assem",  "essem",  "issem", "iendo",
      "aria",    "eria",    "iria",    "arao",    "erao",    "irao",    "asse",   "esse",   "isse",   "ando",  "endo",
      "indo",    "amos",    "emos",    "imos",    "aras",    "eras",    "iras",   "arem",   "erem",   "irem",  "ara",
      "era",     "ira",     "ares",    "eres",    "ires",    "ar",      "er",     "ir",     "am",     "em",    "an",
      "en",      "as",      "es",      "os",      "a",       "e",       "o"};
  if (word.ends_with("oes")) return fmt::format("{}ao", word.substr(0, word.size() - 3));
  for (const std::string_view ending : endings)
    if (const std::string_view stem = without(word, ending); !stem.empty()) return std::string(stem);
  return std::string(word);
}

}  // namespace

std::string stemOf(std::string_view word, Tongue tongue) {
  if (word.size() < shortest) return "";
  return tongue == Tongue::English ? english(word) : romance(word);
}

}  // namespace quillon::answers
