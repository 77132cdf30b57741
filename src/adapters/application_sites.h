#pragma once
// What the program knows of each site whose application forms it fills in, one row each: whoever wants to know
// something about a site asks here. Only the code of sites with a way of their own stands elsewhere
// (flows/recipe_flow.cpp).
#include <span>

#include "adapters/host_authority.h"
#include "adapters/recipe_file.h"
#include "base/time.h"
#include "base/url.h"

namespace quillon::adapters {

struct ApplicationSite {
  std::string_view ID;  // of its description: "firstparty.gupy"
  std::string_view Name;
  HostAuthority Authority;
  bool (*Serves)(const Url& address) = nullptr;  // none: all pages of its hosts, and those that embed its form
  std::string_view SendsTo;                      // where its pages send applications, when it isn't where they stand
  std::string_view SignIn;                       // the page on which candidates sign in, when the user must do it once
  Duration MinTimeout{};                         // that a run needs at least
  bool MakesAccounts = false;  // it wants an account before it shows its form, and the program makes it

  // Of a site that the program leads through in a way of its own: the ability on which its description depends, and
  // what each form in that description must keep to.
  std::string_view Capability;
  Result<void> (*CheckForm)(const RecipeFile& recipe, const RecipeForm& form) = nullptr;
};

std::span<const ApplicationSite> ApplicationSites();              // in the order in which they are asked for a posting
const ApplicationSite* FindApplicationSite(std::string_view id);  // or null

}  // namespace quillon::adapters
