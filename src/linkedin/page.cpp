/*
 * Drives one browser tab through LinkedIn's pages and tells whether LinkedIn stops the user there.
 * Going to a place only waits for the load; the caller then asks for the path or for a check,
 * which runs a script in the page and turns a warning into an error. Looking reads the address
 * before it runs its script: on another site there is no path, and so no warning. Apart from the
 * tab the object holds no state.
 */
#include "base/text.h"
#include "base/url.h"
#include "browser/page_script.h"
#include "linkedin/page_internal.h"
#include "linkedin/scripts_internal.h"

namespace quillon::linkedin {
namespace {
constexpr Duration loadLimit = 30s, checkLimit = 2s;

struct Counts {
  std::map<std::string, int64_t> Roles, Tags, Found;
  static void fields(auto& self, auto&& field) {
    field("Roles", self.Roles);
    field("Tags", self.Tags);
    field("Found", self.Found);
  }
};

}  // namespace

std::string PageScript(std::string_view function) {
  // The parenthesis opens on the line of the return, as JavaScript would otherwise end the
  // statement there and return nothing. It closes on a line of its own, so a line comment at the
  // end of the function can't swallow it.
  return browser::PageScript(fmt::format("function (...given) {{\n{}\n{}\nreturn ({}\n).apply(this, given);\n}}",
                                         scripts::marks, scripts::library, function));
}

Error LooksDifferent(std::string_view english, std::string_view portuguese) {
  return i18n::Errorf("LinkedIn looks different today: {}", "o LinkedIn está diferente hoje: {}",
                      i18n::T(english, portuguese))
      .error();
}

bool IsClosed(const Error& error) {
  if (error.is(browser::ErrTabClosed) || error.is(browser::ErrBrowserGone)) return true;
  // What the browser answers about a tab that closes at this very moment: no such session, no such target.
  const auto* answer = error.as<browser::ProtocolError>();
  return answer && (answer->Code == -32001 || (answer->Code == -32602 && answer->Method == "Target.getTargetInfo"));
}

Error NeedsUser(const Error& error) {
  const auto* warning = error.as<BlockedError>();
  // A warning of another kind stays the BlockedError that it was.
  for (const auto kind : {WarningCaptcha, WarningCheckpoint, WarningSignedOut})
    if (warning && warning->Kind == kind) return Error::of(NeedsYouError{warning->Kind, warning->Detail});
  return error;
}

Result<Url> Page::Address(const Context& context) const {
  const std::string address = TRY(tab_.Address(context));
  // An address that doesn't parse becomes an empty one, which Path then takes for another site.
  return Url::parse(address).value_or(Url());
}

Result<std::string> Page::Path(const Context& context) const {
  const Url address = TRY(Address(context));
  return address.Scheme == "https" && address.hostName() == places::Host ? address.Path : "";
}

Result<void> Page::Go(const Context& context, std::string_view place) const {
  const Context limit = context.withTimeout(loadLimit);
  const auto opened = tab_.Navigate(limit, fmt::format("{}{}", places::Site, place));
  if (!opened) {
    // Asked first, so that a caller who cancelled gets that as the answer, and not a message that
    // LinkedIn couldn't be opened.
    TRY(context.check());
    if (IsClosed(opened.error())) return opened;
    return i18n::Errorf("couldn't open LinkedIn: {}", "não foi possível abrir o LinkedIn: {}", opened.error());
  }
  // One picture that never comes keeps a page from being complete; what it says may all be there.
  if (const auto loaded = tab_.WaitLoad(limit); !loaded && !loaded.error().is(ErrDeadline)) return loaded;
  // The time limit of the load is forgiven above, the caller's own isn't.
  return context.check();
}

Result<linkedin::Look> Page::Look(const Context& context) const {
  static const std::string script = PageScript(scripts::look);
  // Of a security check the address tells first, and the page what it is about a moment later.
  for (const auto until = std::chrono::steady_clock::now() + checkLimit;;) {
    if (TRY(Path(context)).empty()) return linkedin::Look();
    auto look = TRY(Ask<linkedin::Look>(context, script));
    // While only the address tells of the check, the page is looked at again every 50 ms; after 2
    // s the vague answer is returned as it is.
    const bool vague = look.Warning == WarningCheckpoint && look.Mark == "address";
    if (!vague || std::chrono::steady_clock::now() >= until) return look;
    TRY(context.sleep(50ms));
  }
}

Result<void> Page::Check(const Context& context) const {
  const linkedin::Look look = TRY(Look(context));
  if (look.Warning.empty()) return {};
  return fail(Error::of(BlockedError{look.Warning, look.Mark, look.Weekly}));
}

Result<bool> Page::SignedIn(const Context& context) const {
  for (const browser::Cookie& cookie : TRY(tab_.Cookies(context, {std::string(places::Site)})))
    if (cookie.Name == places::SessionCookie && !cookie.Value.empty()) return true;
  return false;
}

Result<Diagnostic> Page::Describe(const Context& context, std::string_view what) const {
  static const std::string script = PageScript(scripts::describePage);
  const Counts counts = TRY(Ask<Counts>(context, script));
  return Diagnostic{std::string(what), Time::now(),  std::string(KindOfPage(TRY(Address(context)))),
                    counts.Found,      counts.Roles, counts.Tags};
}

}  // namespace quillon::linkedin
