#pragma once
// Site descriptions, called recipes: which postings they serve, how their application form is reached, filled, walked
// through and sent, and what proves that it was received. A recipe is JSON from outside. It describes and never runs:
// what it may touch at most stands in authority.h.
//
//   auto recipe = TRY(LoadRecipe(bytes));
//   recipe->Document().Form.Roots
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/recipe_file.h"
#include "base/pattern.h"
#include "base/url.h"

namespace quillon::adapters {

inline constexpr size_t MaxRecipeSize = 262144;  // bytes

struct RecipeInfo {
  int64_t Schema = 0;
  std::string ID, Version, Variant, Digest, Source;
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("id", self.ID);
    field("version", self.Version);
    field("variant", self.Variant);
    field("digest", self.Digest);
    field("source", self.Source);
  }
  bool operator==(const RecipeInfo&) const = default;
};

// Never changes, so everybody shares one, from any thread.
class Recipe {
 public:
  const RecipeFile& Document() const { return document_; }
  const std::string& Raw() const { return raw_; }        // exactly the bytes that were loaded
  const std::string& Digest() const { return digest_; }  // SHA-256 of them, 64 small hexadecimal digits
  const std::string& ID() const { return document_.ID; }
  const std::string& Version() const { return document_.Version; }
  const std::string& Variant() const { return document_.Variant; }
  const std::string& Source() const { return document_.Source; }
  bool AutoReady() const { return document_.AutoReady; }
  RecipeInfo Info() const;

  // Whether only the page tells which form it shows.
  bool RequiresVariantRouting() const { return document_.Variants.present(); }
  std::vector<std::string> Variants() const;  // their names in order; without a list, the one variant
  // The compiled SuccessText of the only form, or of the variant at this place in the list; null when there is none.
  const Pattern* SuccessText() const { return successText_ ? &*successText_ : nullptr; }
  const Pattern* SuccessText(size_t variant) const;

  // The ability of the program on which a recipe of a site with a flow of its own depends ("browser.recipe.gupy").
  std::string_view NativeCapability() const;

  bool Match(const Url& address) const;              // whether it serves this posting
  bool Authorizes(const Url& address) const;         // https, on its hosts, without a login
  bool AuthorizesHost(std::string_view host) const;  // without port

 private:
  friend Result<std::shared_ptr<const Recipe>> LoadRecipe(std::string_view document);
  Recipe() = default;
  std::string raw_, digest_;
  RecipeFile document_;
  std::optional<Pattern> successText_;
  std::vector<std::optional<Pattern>> variantSuccessTexts_;
};

// Every failure is an ErrInvalidRecipe that says what is wrong.
Result<std::shared_ptr<const Recipe>> LoadRecipe(std::string_view document);

}  // namespace quillon::adapters
