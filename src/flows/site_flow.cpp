/*
 * Moves the tab between pages for the sites' flows and turns what stops them into errors. An
 * address that a page named is made whole by Destination, checked by FollowLink and opened by Go,
 * which checks nothing itself. Short browser calls get PageLimit out of run.Life, while navigating
 * and clicking have run.Life itself.
 */
#include "flows/site_flow.h"

#include "base/text.h"
#include "forms/breakage.h"
#include "forms/filler.h"

namespace quillon::flows {

Result<Url> Destination(const forms::Run& run, const std::string& named) {
  auto address = Url::parse(named);
  if (!address)
    return fail("{}: navigation URL {}: {}", adapters::ErrInvalidRecipe, text::quoted(named), address.error());
  if (!address->Scheme.empty()) return address;
  // Only an address without a scheme needs the page: "/jobs/7?x=1" gets the scheme and host of the
  // one that shows.
  const auto page = run.Tab.Address(run.Life.withTimeout(PageLimit));
  if (!page) return fail("apply: read page URL: {}", page.error());
  return Url::parse(*page).value_or(Url()).resolve(*address);
}

Result<void> Go(const forms::Run& run, const Url& address) {
  TRY(run.Tab.Navigate(run.Life, address.text()));
  apply::WaitLoad(run);
  return {};
}

Result<void> FollowLink(const forms::Run& run, const adapters::Recipe& recipe, bool confined, const std::string& named,
                        std::string_view what) {
  const Url address = TRY(Destination(run, named));
  // Holds for an unconfined run as well, so "javascript:" is refused there too.
  const bool web = address.Scheme == "https" || address.Scheme == "http";
  if (!web || (confined && !recipe.Authorizes(address))) return fail("{}: {}", adapters::ErrRecipeNotAuthorized, what);
  return Go(run, address);
}

Result<void> ClickOn(const forms::Run& run, const browser::Element& button) {
  std::optional<browser::Element> form;
  if (run.Guard)
    if (auto allowed = run.Guard->AllowForm(run.Life.withTimeout(PageLimit), button)) form = std::move(*allowed);
  // Clicks even when no form was allowed. The allowance is withdrawn whether or not the click
  // worked, so it covers this click alone.
  auto clicked = forms::Click(run.Life, button);
  if (form) run.Guard->RevokeForm(run.Life.withTimeout(PageLimit), *form);
  return clicked;
}

Result<std::string> PathOf(const forms::Run& run) {
  return Url::parse(TRY(run.Tab.Address(run.Life.withTimeout(PageLimit)))).value_or(Url()).Path;
}

Error MissingForm(forms::Run& run, std::string_view marks) {
  // A cause that is already known goes back as it is; only an unexplained absence is reported as a
  // changed site.
  if (Error why = apply::WhyNoForm(run); !why.causes().empty()) return why;
  forms::Report(run, {.Host = forms::PageHost(run),
                      .Step = run.Step,
                      .What = "application form",
                      .Tried = std::string(marks),
                      .Fallback = "none",
                      .Outline = forms::OutlineOf(run, "")});
  return adapters::ErrSiteChanged;
}

std::unexpected<Error> UserStep(std::string_view why) { return fail("{}: {}", adapters::ErrUserStep, why); }

}  // namespace quillon::flows
