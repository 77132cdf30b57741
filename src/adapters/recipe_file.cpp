/*
 * Reads recipe versions strictly and orders them as versions where both can be read.
 */
#include "adapters/recipe_file.h"

#include "base/text.h"

namespace quillon::adapters {

Result<adapters::Version> ParseRecipeVersion(std::string_view text) {
  // Cut to 128 bytes so that an overlong text can't flood the message.
  const std::string shown = text::quoted(text::firstBytes(text, 128));
  if (text.empty() || text.size() > 128) return fail("{}: version {} is invalid", ErrInvalidRecipe, shown);
  auto version = ParseVersion(text);
  if (!version || version->HasBuild())
    return fail("{}: version {} must be strict SemVer without build metadata", ErrInvalidRecipe, shown);
  return version;
}

int CompareRecipeVersions(std::string_view a, std::string_view b) {
  const auto versionA = ParseRecipeVersion(a), versionB = ParseRecipeVersion(b);
  // As versions 1.9.0 comes before 1.10.0; as bytes it comes after.
  return versionA && versionB ? versionA->Compare(*versionB) : a.compare(b);
}

}  // namespace quillon::adapters
