// The user signs in himself, in a window that closes afterwards; and his own profile, which is read there.
#include "base/text.h"
#include "linkedin/people.h"
#include "linkedin/scripts_internal.h"
#include "linkedin/window_internal.h"

namespace quillon::linkedin {
namespace {

// One section as the page script answers it. Scrape finds sections by Kind, so the script must
// spell it like the words in Scrape's list, such as "skills".
struct Section {
  std::string Kind, Text;
  static void fields(auto& self, auto&& field) {
    field("Kind", self.Kind);
    field("Text", self.Text);
  }
};

// The sections of a profile page. LinkedIn fills in what lies below only when somebody gets there.
Result<std::vector<Section>> sectionsOf(const Context& context, const Page& page, Duration poll, Duration limit) {
  static const std::string script = PageScript(scripts::readProfile), scroll = PageScript(scripts::scrollOn);
  const auto until = std::chrono::steady_clock::now() + limit;
  std::vector<Section> sections;
  for (;;) {
    TRY(page.Check(context));
    // Scrolls before reading, so that each round can catch what the last scrolling brought in.
    const bool more = TRY(page.Ask<bool>(context, scroll));
    auto found = TRY(page.Ask<std::vector<Section>>(context, script));
    const auto size = [](const std::vector<Section>& all) {
      size_t sum = 0;
      for (const Section& section : all) sum += section.Text.size();
      return sum;
    };
    // A reading replaces the kept one only when its texts are longer in total. After 900 bytes,
    // one of 700 is ignored and one of 1200 taken, so a page that drops parts while scrolling
    // loses nothing already read.
    const bool grown = size(found) > size(sections);
    if (grown) sections = std::move(found);
    // Done once the end is reached, nothing new came and something was found. At the time limit it
    // returns whatever there is, possibly nothing, so callers must expect an empty list.
    if ((!more && !grown && !sections.empty()) || std::chrono::steady_clock::now() >= until) return sections;
    TRY(context.sleep(poll));
  }
}

}  // namespace

// Polls until the user is signed in. A restricted account fails at once, since waiting won't help;
// a sign-in page, captcha or checkpoint is his to deal with, so the loop goes on.
Result<void> AwaitSignIn(const Context& context, const Page& page, Duration limit, Duration poll) {
  const auto until = std::chrono::steady_clock::now() + limit;
  for (;;) {
    const Look look = TRY(page.Look(context));
    if (look.Warning == WarningRestricted) return fail(Error::of(BlockedError{look.Warning, look.Mark}));
    const bool his =
        look.Warning == WarningSignedOut || look.Warning == WarningCaptcha || look.Warning == WarningCheckpoint;
    if (!his && !TRY(page.Path(context)).empty() && TRY(page.SignedIn(context))) return {};
    // Tested after the look at the page, so even a limit of zero notices a user who is already
    // signed in.
    if (std::chrono::steady_clock::now() >= until) return fail(ErrLoginTimeout);
    TRY(context.sleep(poll));
  }
}

// Answers a page with a signed-in user and leaves its window open: closing it, also after a
// failure, is up to the caller.
Result<Page> Window::signIn(const Context& context, Duration limit, const Status& status) {
  status("launching");
  CloseWindow();
  const Page page = TRY(show(context));
  TRY(page.Go(context, places::Home));
  // A session that still holds skips the wait, and the status "waiting_for_login" is never
  // reported.
  if (TRY(page.Look(context)).Warning.empty() && TRY(page.SignedIn(context))) return page;
  status("waiting_for_login");
  TRY(AwaitSignIn(context, page, limit, options_.Poll));
  return page;
}

Result<void> Window::SignIn(const Context& context, Duration loginTimeout, const Status& status) {
  const Visit visit = TRY(enter(context, Use::user));
  // Kept as a result instead of returned on failure, so that the window is closed either way.
  const auto page = signIn(visit.context, loginTimeout, status);
  CloseWindow();
  awaitClosed();
  // Comes before the page's own error: when the visit was called off, that is the reason to
  // report, not the closed window that may follow from it.
  TRY(visit.context.check());
  if (!page) return fail(IsClosed(page.error()) ? ErrWindowClosed : NeedsUser(page.error()));
  return {};
}

Result<ProfileText> Window::Scrape(const Context& context, Duration loginTimeout, const Status& status) {
  const Visit visit = TRY(enter(context, Use::user));
  // All the reading happens in this lambda, so that an early return inside it still reaches the
  // closing of the window below.
  const auto read = [&]() -> Result<ProfileText> {
    const Context& own = visit.context;
    const Page page = TRY(signIn(own, loginTimeout, status));
    status("reading_profile");
    TRY(page.Go(own, places::Own));
    auto sections = TRY(sectionsOf(own, page, options_.Poll, options_.FindTimeout));
    // Asked after the sections were read, when /in/me/ should have led to the real name. A slug
    // that is still "me" can't be used for the pages below, nor as the profile's address.
    const std::string path = TRY(page.Path(own)), slug = SlugFromURL(path);
    if (slug.empty() || slug == "me" || sections.empty())
      return i18n::Errorf("couldn't find your profile on LinkedIn", "não encontramos seu perfil no LinkedIn");

    // The profile's first page shows only the beginning of these.
    for (const std::string_view kind : {"experience", "education", "skills", "languages", "projects"}) {
      TRY(page.Go(own, fmt::format("{}details/{}/", places::Person(slug), kind)));
      // Not passed on at once, because an unavailable page here means just a missing section;
      // other errors end the whole reading.
      auto whole = sectionsOf(own, page, options_.Poll, options_.FindTimeout);
      if (!whole) {
        const auto* warning = whole.error().as<BlockedError>();
        if (warning && warning->Kind == WarningUnavailable) continue;  // he has none
        return fail(whole.error());
      }
      const auto found = std::ranges::find(*whole, kind, &Section::Kind);
      // Without a section of this kind on its own page, the beginning from the first page is kept.
      if (found == whole->end()) continue;
      // The full text takes the place of the shortened one, which keeps the profile's order; a
      // section that the first page didn't have goes to the end.
      const auto part = std::ranges::find(sections, kind, &Section::Kind);
      if (part == sections.end())
        sections.push_back(*found);
      else
        *part = *found;
    }
    ProfileText profile;
    for (const Section& section : sections) profile.Text += section.Text + "\n\n";
    profile.Text = text::trim(profile.Text);
    profile.ProfileURL = fmt::format("{}{}", places::Site, text::withoutSuffix(places::Person(slug), "/"));
    return profile;
  }();
  CloseWindow();
  awaitClosed();
  TRY(visit.context.check());
  if (!read) return fail(IsClosed(read.error()) ? ErrWindowClosed : NeedsUser(read.error()));
  return read;
}

}  // namespace quillon::linkedin
