#pragma once
// What a site description may touch. The program itself says so for the sites that it knows (application_sites.h); a
// description of any other site may touch that site alone. Nothing drives a browser before it is bound here.
//
//   BoundRecipe bound = TRY(BindRecipe(recipe, Origin::Verified));
#include <memory>
#include <string>
#include <string_view>

#include "adapters/host_authority.h"
#include "adapters/outcomes.h"
#include "adapters/recipe.h"

namespace quillon::adapters {

// Of a site that the program knows, by the id of its description ("firstparty.lever"); null for any other.
const HostAuthority* FirstPartyAuthority(std::string_view id);

// The permission policy: "1:" and a digest of all that the authority grants.
std::string RecipePolicy(const HostAuthority& authority);

// Where a description came from. Only a bundled one is trusted like the program's own code; the others are confined to
// their hosts.
enum class Origin {
  Bundled,     // pinned by this build
  Verified,    // from the signed catalog
  Downloaded,  // bytes that are still being judged
};
std::string_view OriginText(Origin origin);  // "bundled", "verified", "downloaded"

struct BoundRecipe {
  std::shared_ptr<const adapters::Recipe> Recipe;
  HostAuthority Authority;
  adapters::Origin Origin;

  bool Confined() const { return Origin != adapters::Origin::Bundled; }
  bool AutoSubmit() const { return Recipe->AutoReady() && Authority.AutoSubmit; }
};

// Refuses, with ErrRecipeNotAuthorized, a recipe that asks for more than it may have.
Result<BoundRecipe> BindRecipe(std::shared_ptr<const Recipe> recipe, Origin origin);

}  // namespace quillon::adapters
