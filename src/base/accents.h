#pragma once
// Letters without their accents: "a" for 'ã', "ss" for 'ß'.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace quillon::text {

// Which letters lose their accents. Stored keys are compared with new ones, so what these fold never changes.
enum class Accents : uint8_t { ofQuestionKeys = 1, ofJobKeys = 2, all = 4 };

namespace accents {

inline constexpr uint8_t question = uint8_t(Accents::ofQuestionKeys), job = uint8_t(Accents::ofJobKeys);
struct Fold {
  std::string_view plain;
  std::u32string_view letters;
  uint8_t keys = 0;  // that fold them too
};
inline constexpr Fold folds[] = {
    {"a", U"àáâãäå", question | job},
    {"c", U"ç", question | job},
    {"e", U"èéêë", question | job},
    {"i", U"ìíîï", question | job},
    {"n", U"ñ", question | job},
    {"o", U"òóôõö", question | job},
    {"u", U"ùúûü", question | job},
    {"y", U"ýÿ", question},
    {"l", U"ł", job},
    {"o", U"ø", job},
    {"s", U"ś", job},
    {"ss", U"ß", job},
    {"z", U"źż", job},
    {"a", U"āăą"},
    {"ae", U"æ"},
    {"c", U"ćč"},
    {"d", U"ďđ"},
    {"e", U"ēėęě"},
    {"g", U"ğ"},
    {"i", U"īı"},
    {"n", U"ńň"},
    {"o", U"ōő"},
    {"oe", U"œ"},
    {"r", U"ř"},
    {"s", U"šşș"},
    {"t", U"ťţț"},
    {"th", U"þ"},
    {"u", U"ūůűų"},
    {"z", U"ž"},
};

// The row of each letter, behind one for all others.
inline constexpr char32_t from = 0xdf, to = 0x220;
inline constexpr auto rows = [] {
  std::array<uint8_t, to - from> table{};
  for (uint8_t row = 0; row < std::size(folds); ++row)
    for (const char32_t letter : folds[row].letters) table[letter - from] = uint8_t(row + 1);
  return table;
}();

}  // namespace accents

// Empty for a letter that stays as it is.
constexpr std::string_view withoutAccent(char32_t lowerCase, Accents folded = Accents::all) {
  if (lowerCase < accents::from || lowerCase >= accents::to) return {};
  const uint8_t row = accents::rows[lowerCase - accents::from];
  if (row == 0) return {};
  const accents::Fold& fold = accents::folds[row - 1];
  return folded == Accents::all || (fold.keys & uint8_t(folded)) ? fold.plain : std::string_view();
}

// The letters of a text in lower case folded ("são" is "sao"), everything else as it stands.
std::string withoutAccents(std::string_view lowerCase, Accents folded = Accents::all);

}  // namespace quillon::text
