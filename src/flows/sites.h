#pragma once
// The sites that the program knows by name, in the order in which they are asked for a posting. Those with a way of
// their own through the application name the function that goes it.
#include <span>

#include "adapters/recipe.h"
#include "forms/run.h"

namespace quillon::flows {

// Fills in the application of a site from the posting that the run's tab shows, and sends it when the run has a permit.
// A confined run never leaves the description's hosts.
using SiteFlow = forms::Outcome (*)(forms::Run& run, const adapters::Recipe& recipe, bool confined);

struct Site {
  std::string_view ID;                           // of its description: "firstparty.gupy"
  SiteFlow Flow = nullptr;                       // none: the description alone leads through
  Duration MinTimeout{};                         // that a run needs at least
  bool (*Serves)(const Url& address) = nullptr;  // none: all pages of its hosts, and those that embed its form
  std::string_view SendsTo;                      // where its pages send applications, when it isn't on its hosts
};
std::span<const Site> Sites();
const Site* SiteOf(std::string_view id);  // null for any other

}  // namespace quillon::flows
