/*
 * Reads the site's pages through scripts run in the tab, and turns what they show into a GupyView
 * or a button to click. openGupy leads from the posting into the candidates' area, awaitGupy waits
 * for a step, findButton picks its button, and advance clicks and judges what came of it. No state
 * is kept between calls except the assembled scripts, so each decision rests on a fresh look. The
 * waits share one pattern: look, decide, compare with the limit, then sleep until the page
 * changes.
 */
#include "adapters/application_sites.h"
#include "base/text.h"
#include "browser/page_script.h"
#include "flows/gupy/gupy_internal.h"
#include "flows/scripts_internal.h"
#include "forms/filler.h"

namespace quillon::flows {

namespace {

constexpr Duration openLimit = 15s, reminderLimit = 5s, advanceLimit = 15s;

}  // namespace

// ---- what a page shows --------------------------------------------------------------------------------------------

GupyView lookAtGupy(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::gupyLook);
  // A page that doesn't answer, as between two loads, gives an empty view instead of an error, so
  // the loops simply look again.
  return LookAt<GupyView>(run, script, gupyRoot, gupyDone, gupyErrors, gupyReminder).value_or(GupyView());
}

// The paths must agree, and one shared question is enough: {A, B} and {B, C} are one step, but an
// empty list and {A} are not.
bool sameStep(const GupyView& one, const GupyView& other) {
  const auto pathOf = [](const GupyView& view) { return Url::parse(view.URL).value_or(Url()).Path; };
  if (pathOf(one) != pathOf(other)) return false;
  return (one.Asks.empty() && other.Asks.empty()) || std::ranges::any_of(one.Asks, [&](const std::string& question) {
           return std::ranges::find(other.Asks, question) != other.Asks.end();
         });
}

// "/steps/4/" gives 4. Without the closing slash, or with more than three digits, nothing matches
// and the result is 0.
int stepOf(const GupyView& view) {
  static const Pattern number(R"(/steps/(\d{1,3})/)");
  const auto found = number.find(view.URL);
  return found ? int(text::integer((*found)[1]).value_or(0)) : 0;
}

GupyView awaitGupy(const forms::Run& run, Duration limit) {
  Time until = run.Clock->now() + limit;
  SignedOut out;
  for (;;) {
    GupyView view = lookAtGupy(run);
    const Time now = run.Clock->now();
    // A reminder, a confirmation or a step of the candidate's own counts even while the page is
    // busy; an ordinary step only when it is at rest.
    const bool ready = !view.SignIn && (view.ContactReminder || !view.Done.empty() || !view.NeedsYou.empty() ||
                                        (view.App && !view.Busy));
    if (out.Stays(view.SignIn ? view.URL : "", now, until) || ready || now >= until || !run.AwaitChange()) return view;
  }
}

Result<void> openGupy(forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  Time until = run.Clock->now() + openLimit;
  SignedOut out;
  for (;;) {
    const GupyView view = lookAtGupy(run);
    const Time now = run.Clock->now();
    if (out.Stays(view.SignIn ? view.URL : "", now, until)) return fail(adapters::ErrGupySignIn);
    // Comes before the test for App: a posting's own link is followed first.
    if (!view.SignIn && !view.Apply.empty())
      return FollowLink(run, recipe, confined, view.Apply, "Gupy form destination");
    if (view.App) return {};
    if (now >= until) return fail(MissingForm(run));
    TRY(run.AwaitChange());
  }
}

Result<void> dismissReminder(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::gupyReminder);
  if (const auto later = TRY(run.Tab.CallElement(run.Life.withTimeout(PageLimit), script, gupyReminder))) {
    TRY(forms::Click(run.Life, *later));
    if (forms::ComesTrue(run, reminderLimit, [&] { return !lookAtGupy(run).ContactReminder; })) return {};
    // A run that has ended must report that, and not ask the candidate for something.
    TRY(run.Life.check());
  }
  return UserStep("confirm your contact information in Gupy");
}

// ---- buttons ------------------------------------------------------------------------------------------------------

namespace {

struct Found {
  std::string id;
  bool final = false, inDialog = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("final", self.final);
    field("inDialog", self.inDialog);
  }
};

}  // namespace

std::optional<GupyButton> findButton(const forms::Run& run, const GupyWords& words) {
  static const std::string find = browser::PageScript(scripts::gupyButton);
  const auto found = LookAt<Found>(run, find, words.Final, words.Advance, words.FinalSelectors, words.AdvanceSelectors);
  if (!found) return std::nullopt;
  // The script only names the element; if it can't be had any more, there is no button.
  auto element = apply::ElementOf(run, found->id);
  if (!element) return std::nullopt;
  return GupyButton{std::move(*element), found->final, found->inDialog};
}

std::optional<browser::Element> questionsIntro(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::gupyQuestions);
  if (!LookAt<bool>(run, script, gupyRoot).value_or(false)) return std::nullopt;
  // Final stays empty and fits nothing, so this can't return a button that ends the application.
  auto button = findButton(run, {.Advance = std::string(gupyAnswerNow)});
  if (!button) return std::nullopt;
  return std::move(button->Element);
}

namespace {

// What the guard held back of the site's own requests.
size_t blockedSaves(const forms::Run& run) {
  if (!run.Guard) return 0;
  const std::string base = fmt::format("{}/", adapters::FindApplicationSite("firstparty.gupy")->SendsTo);
  // An entry is a method, a space and the address; the part after the first space is compared.
  return std::ranges::count_if(run.Guard->Blocked(), [&](const std::string& request) {
    return text::cut(request, " ").after.starts_with(base);
  });
}

}  // namespace

Went advance(const forms::Run& run, const browser::Element& button) {
  // Both marks must be taken before the click. Older requests stay counted, so only a rise tells
  // that this click was held back.
  const size_t before = blockedSaves(run);
  const std::string step = lookAtGupy(run).Sig;  // an answer may have opened a further question
  if (!ClickOn(run, button)) return Went::Nowhere;
  const Time until = run.Clock->now() + advanceLimit;
  forms::Stillness still(run, 250ms);
  while (run.AwaitChange()) {
    const GupyView view = lookAtGupy(run);
    // A step that loads anew is blank for a moment, and then itself again.
    const bool stands = still.Shows(view.Sig);
    const bool another =
        (view.App && view.Sig != step && stands) || !view.Done.empty() || !view.NeedsYou.empty() || view.SignIn;
    // An unanswered look has an empty Sig, which differs from the old one too; the test of the URL
    // keeps it from passing as a new step.
    if (!view.URL.empty() && !view.Busy && another) return Went::On;
    if (blockedSaves(run) > before) {
      (void)forms::AwaitReaction(run, 500ms);  // the page says so
      return Went::Blocked;
    }
    if (run.Clock->now() >= until) break;
  }
  return Went::Nowhere;
}

}  // namespace quillon::flows
