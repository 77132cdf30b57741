#pragma once
// Names that stand for characters in HTML: "amp" in "&amp;".
#include <string_view>

namespace quillon::judge {

struct CharacterReference {
  std::string_view name, text;
};
inline constexpr size_t characterReferenceCount = 2125;
extern const CharacterReference characterReferences[characterReferenceCount];

// Those that also count without the semicolon behind them.
inline constexpr size_t bareCharacterReferenceCount = 106;
extern const std::string_view bareCharacterReferences[bareCharacterReferenceCount];

}  // namespace quillon::judge
