/*
 * Turns the bytes of a site description into a shared, constant Recipe and answers which addresses
 * it serves and may act on. LoadRecipe checks the size, decodes, validates, compiles the success
 * patterns and hands out the object last, so a failure on the way leaves no half-filled Recipe
 * with the caller. The address questions read the stored document and compare hosts through
 * sites::IsHostOf.
 */
#include "adapters/recipe.h"

#include "adapters/application_sites.h"
#include "adapters/recipe_rules_internal.h"
#include "adapters/strict_json.h"
#include "base/digest.h"
#include "base/text.h"
#include "sites/hosts.h"

namespace quillon::adapters {

Result<std::shared_ptr<const Recipe>> LoadRecipe(std::string_view document) {
  if (document.empty()) return fail("{}: empty document", ErrInvalidRecipe);
  if (document.size() > MaxRecipeSize)
    return fail("{}: {} bytes exceeds {}", ErrInvalidRecipe, document.size(), MaxRecipeSize);
  auto decoded = DecodeStrictJSON<RecipeFile>(document, MaxRecipeSize);
  if (!decoded) return fail("{}: {}", ErrInvalidRecipe, decoded.error());
  TRY(ValidateRecipe(*decoded));

  std::shared_ptr<Recipe> recipe(new Recipe());
  // One entry goes in per variant, even when its text is empty, so places here match places in
  // Variants for SuccessText(size_t).
  for (const auto& variant : decoded->Variants)
    recipe->variantSuccessTexts_.push_back(
        TRY(CompileTextPattern("variants[" + variant.Name + "].submit.successText", variant.Submit.SuccessText)));
  recipe->successText_ = TRY(CompileTextPattern("submit.successText", decoded->Submit.SuccessText));
  recipe->raw_ = document;
  recipe->digest_ = sha256Hex(document);
  // Moves the document out, so it must stay after the last read of decoded.
  recipe->document_ = *std::move(decoded);
  return recipe;
}

RecipeInfo Recipe::Info() const { return {document_.Schema, ID(), Version(), Variant(), digest_, Source()}; }

std::vector<std::string> Recipe::Variants() const {
  if (!RequiresVariantRouting()) return {Variant()};
  std::vector<std::string> names;
  for (const auto& variant : document_.Variants) names.push_back(variant.Name);
  return names;
}

const Pattern* Recipe::SuccessText(size_t variant) const {
  // at() throws std::out_of_range for a place beyond the list, which includes 0 when there are no
  // variants.
  const auto& pattern = variantSuccessTexts_.at(variant);
  return pattern ? &*pattern : nullptr;
}

std::string_view Recipe::NativeCapability() const {
  const ApplicationSite* site = FindApplicationSite(ID());
  return site ? site->Capability : std::string_view();
}

bool Recipe::Match(const Url& address) const {
  const std::string host = address.hostName();
  const auto serves = [&](const std::string& domain) { return sites::IsHostOf(host, domain); };
  if (std::ranges::any_of(document_.Match.Hosts, serves)) return true;
  // On a foreign host a query marker is enough, but its value must not be empty.
  const Query query = address.query();
  return std::ranges::any_of(document_.Match.QueryParams,
                             [&](const std::string& marker) { return !query.get(marker).empty(); });
}

bool Recipe::Authorizes(const Url& address) const {
  return address.Scheme == "https" && !address.HasUser && AuthorizesHost(address.hostName());
}

// Wider than Match by the hosts of the application path, and narrower in that a query marker gives
// no right here.
bool Recipe::AuthorizesHost(std::string_view host) const {
  const auto covers = [&](const std::string& domain) { return sites::IsHostOf(host, domain); };
  return std::ranges::any_of(document_.Match.Hosts, covers) ||
         (document_.Navigation.ApplicationPath &&
          std::ranges::any_of(document_.Navigation.ApplicationPath->Hosts, covers));
}

}  // namespace quillon::adapters
