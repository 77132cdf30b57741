// What is read while the user does something else.
#include "base/text.h"
#include "linkedin/scripts_internal.h"
#include "linkedin/window_internal.h"

namespace quillon::linkedin {
namespace {

// The numbers that each page shows besides others; what one doesn't know the next one may.
struct NumbersPage {
  std::string_view place;
  std::vector<std::optional<int64_t> Stats::*> shows;
};

}  // namespace

// Runs `work` on a tab of its own. Errors are sorted out only after the tab, and a browser started
// here, are closed.
Result<void> Window::behind(const Context& context,
                            const std::function<Result<void>(const Context&, const Page&)>& work) {
  const Visit visit = TRY(enter(context, Use::background));
  const Context& own = visit.context;
  const auto done = [&]() -> Result<void> {
    const bool seen = showWindow_;
    const auto window = LiveBrowser();
    const auto browser = window ? window : TRY(launch(own, !seen));
    // Declared before the tab's guard and so run after it: the tab closes first, then the browser.
    // The user's own window is left open.
    const Finally end([&] {
      if (!window) browser->Close();  // at leisure, so that it keeps what LinkedIn gave it
    });
    const auto where = !window && seen ? browser::Opened::InFront : browser::Opened::Behind;
    const browser::Tab tab = TRY(browser->NewTab(own, where));
    const Finally close([&] { (void)tab.Close(own); });
    const Page page(tab);
    // Without a session LinkedIn needn't be asked.
    if (!TRY(page.SignedIn(own))) return fail(Error::of(BlockedError{std::string(WarningSignedOut), "cookie"}));
    return work(own, page);
  }();
  if (done) return done;
  // The order matters, since an ended context also makes page calls fail. The caller's own end is
  // reported first, then the shutdown or giving way to the user, and only what remains is taken
  // for a page that needs him.
  TRY(context.check());
  if (own.ended()) return fail(life_.ended() ? ErrCancelled : ErrGaveWay);
  return fail(NeedsUser(done.error()));  // nobody sits before it who could solve a captcha
}

StatsResult Window::Stats(const Context& context) {
  using S = linkedin::Stats;
  // A page is opened only if one of its numbers is still missing. Profile views have a second page
  // in case the dashboard lacks them; connections are listed for the last page only.
  static const std::vector<NumbersPage> pages{
      {places::Dashboard, {&S::ProfileViews, &S::SearchAppearances, &S::PostImpressions, &S::Followers}},
      {places::ProfileViews, {&S::ProfileViews}},
      {places::Connections, {&S::Connections}}};
  static const std::string script = PageScript(scripts::readNumbers);
  StatsResult result;
  S& stats = result.Report.Stats;

  const auto readPage = [&](const Context& own, const Page& page, const NumbersPage& from) -> Result<void> {
    const auto lacks = [&] { return std::ranges::any_of(from.shows, [&](auto number) { return !(stats.*number); }); };
    if (!lacks()) return {};
    TRY(page.Go(own, from.place));
    const auto until = std::chrono::steady_clock::now() + options_.FindTimeout;
    for (;;) {
      TRY(page.Check(own));
      const S found = TRY(page.Ask<S>(own, script));
      // Numbers may appear one after another, so each is kept from the first reading that has it.
      for (const auto number : from.shows)
        if (!(stats.*number)) stats.*number = found.*number;
      if (!lacks()) return {};
      if (std::chrono::steady_clock::now() >= until) break;
      TRY(own.sleep(options_.Poll));
    }
    // Running out of time is no error, so the next page still gets its turn. The first page that
    // lacked something is the one described.
    if (!result.Diagnostic) {
      auto seen = page.Describe(own, "stats");
      if (seen) result.Diagnostic = std::move(*seen);
    }
    return {};
  };

  const auto done = behind(context, [&](const Context& own, const Page& page) -> Result<void> {
    for (const NumbersPage& from : pages) TRY(readPage(own, page, from));
    return {};
  });
  const std::pair<std::string_view, std::optional<int64_t>> all[] = {{"profileViews", stats.ProfileViews},
                                                                     {"searchAppearances", stats.SearchAppearances},
                                                                     {"postImpressions", stats.PostImpressions},
                                                                     {"connections", stats.Connections},
                                                                     {"followers", stats.Followers}};
  for (const auto& [name, number] : all)
    if (!number) result.Report.Missing.emplace_back(name);
  // What was read before the error stays in the report.
  if (!done)
    result.Err = done.error();
  else if (result.Report.Missing.size() == std::size(all))
    result.Err = ErrNoNumbers;
  // A later page may have filled the gap that was described.
  if (result.Report.Missing.empty()) result.Diagnostic.reset();
  return result;
}

Result<NetworkPage> Window::Connections(const Context& context) {
  constexpr int screens = 6;  // the newest stand first, and only new ones are of interest
  static const std::string script = PageScript(scripts::readNetwork);
  NetworkPage network{"connections", {}};
  TRY(behind(context, [&](const Context& own, const Page& page) -> Result<void> {
    TRY(page.Go(own, places::Connections));
    const auto until = std::chrono::steady_clock::now() + options_.FindTimeout;
    // Counts readings from the first that finds a profile, so a slow page doesn't use them up.
    // With a poll of 500ms, six readings give the list about 3 seconds to grow. If none appears
    // before the time is up, the result is an empty list and no error.
    for (int more = 0; more < screens;) {
      TRY(page.Check(own));
      if (!TRY(page.Path(own)).starts_with(places::Connections)) return fail(ErrOtherPage);
      auto profiles = TRY(page.Ask<std::vector<std::string>>(own, script));
      // Only a longer list replaces the last one, so a reading that finds fewer loses nothing.
      const bool found = profiles.size() > network.Profiles.size();
      if (found) network.Profiles = std::move(profiles);
      if (!network.Profiles.empty()) ++more;
      if (std::chrono::steady_clock::now() >= until) break;
      TRY(own.sleep(options_.Poll));
    }
    return {};
  }));
  return network;
}

}  // namespace quillon::linkedin
