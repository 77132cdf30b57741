#include "apply/step_change.h"

#include "answers/wording.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "base/text.h"

namespace quillon::apply {

std::string SignatureOf(const forms::Run& run) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::pageSignature));
  return LookAt<std::string>(run, script).value_or("");
}

namespace {

using Asks = forms::Filler::Asks;
constexpr Duration sure = 1s;  // text that shows for a shorter time may only be said while the page goes on

class StepClick {
 public:
  StepClick(forms::Filler& filler, const StepText& before, const std::string& messages)
      : filler(filler), run(filler.Run), before(before), messages(messages) {}

  Result<Change> Click(const std::string& control, Duration limit) {
    const auto element = filler.Element(control);
    if (!element) return Change{};
    if (run.Guard) (void)run.Guard->LetStep(run.Life.withTimeout(PageLimit), *element);
    if (!forms::Click(run.Life, *element)) return Change{};
    const Time until = run.Clock->now() + limit;
    for (;;) {
      TRY(run.AwaitChange());
      const std::string now = SignatureOf(run);
      if (!now.empty() && now != shown) {  // it waits until the page stands still, however long that takes
        if (!still.Shows(now)) continue;
        WaitLoad(run);
        if (auto change = another()) return *std::move(change);
        shown = now;  // only its error messages are new
      }
      // By then the site's new page also shows its error messages.
      const Time time = run.Clock->now();
      const bool late = time >= until || (anewSince && time - *anewSince > 3 * sure);
      if (auto held = isBlocked()) return *std::move(held);
      if (auto refused = objects(late)) return *std::move(refused);
      if (late && shown != first) return Change{.kind = Change::Kind::moved};
      if (late) return Change{.kind = anewSince ? Change::Kind::again : Change::Kind::unchanged};
    }
  }

 private:
  // What has taken the step's place; nothing if it is still the same step.
  std::optional<Change> another() {
    const Asks asks = filler.AsksNow();
    const StepText said = look();
    StepErrors news = said.Since(before);
    const bool reloaded = said.Page != before.Page;
    // Old sites refuse a step by showing it again with error messages.
    const bool same = asks == Asks::TheSame && (!news.Fields.empty() || !said.GivenBackSince(before).empty());
    if (reloaded && news.Any() && (same || (asks == Asks::Again && !news.Fields.empty() && isAboutThese(news))))
      return Change{.kind = Change::Kind::invalid, .errors = std::move(news), .asks = asks};
    if (std::vector<std::string> lines = SentBack(filler, before, said); !lines.empty())
      return Change{.kind = Change::Kind::sentBack, .errors = {.General = std::move(lines)}};
    // Steps that only list earlier answers differ only by their headings.
    if (asks != Asks::TheSame || reloaded || (filler.Seen().empty() && !news.Any()))
      return Change{.kind = Change::Kind::moved};
    return std::nullopt;
  }

  // Whether the messages of a page that has emptied the step are about answers of this step. Questions that are blank
  // now may just be asked again.
  bool isAboutThese(const StepErrors& news) const {
    return std::ranges::all_of(news.Fields, [&](const StepErrors::Field& field) {
      const std::string label = answers::Normalize(answers::CleanLabel(field.Label));
      return !field.Missing && std::ranges::any_of(filler.Seen(), [&](const answers::Control& asked) {
        return answers::Normalize(answers::CleanLabel(asked.Label)) == label;
      });
    });
  }

  // Whether the guard has held back something that the step would have told its site.
  std::optional<Change> isBlocked() {
    std::vector<std::string> sends = StepsHeldBackSince(run, requestsHeld);
    const bool held = !sends.empty() || forms::FormsHeldBack(run) > formsHeld;
    if (!blocked.For(sure, held, run.Clock->now())) return std::nullopt;
    return Change{.kind = Change::Kind::blocked, .blocked = std::move(sends)};
  }

  // Whether the page shows error messages, and still does after a moment.
  std::optional<Change> objects(bool late) {
    const StepText said = look();
    if (givesWay(said)) return Change{.kind = Change::Kind::moved};
    if (!anewSince && said.Page != before.Page && said.Page > 0) anewSince = run.Clock->now();
    StepErrors errors = said.Since(before, late);
    // A message that stood there before only counts if nothing else comes.
    if (late && !errors.Any()) errors = said.Errors;
    if (!objected.For(sure, errors.Any(), run.Clock->now()) && !(late && errors.Any())) return std::nullopt;
    return Change{.kind = Change::Kind::invalid, .errors = std::move(errors), .asks = filler.AsksNow()};
  }

  // Whether a step without questions was replaced by another one. A page that objects only adds text and doesn't remove
  // any.
  bool givesWay(const StepText& said) {
    const auto isGone = [&](const std::string& line) {
      return std::ranges::find(said.Lines, line) == said.Lines.end();
    };
    const bool isOther =
        filler.Seen().empty() && !said.MarkedSince(before).Any() && std::ranges::any_of(before.Lines, isGone);
    return gone.For(sure, isOther, run.Clock->now());
  }

  StepText look() const { return TextOf(run, filler.Spec.Root, messages); }

  forms::Filler& filler;
  forms::Run& run;
  const StepText& before;
  const std::string& messages;
  const std::string first = SignatureOf(run);
  const size_t requestsHeld = HeldBackSoFar(run);
  const int formsHeld = forms::FormsHeldBack(run);
  std::string shown = first;
  forms::Stillness still{run, 300ms};
  Lasting objected, blocked, gone;
  std::optional<Time> anewSince;  // when it was noticed that the page was loaded again
};

}  // namespace

Result<Change> ClickAndSee(forms::Filler& filler, const std::string& control, const StepText& before,
                           const std::string& messages, Duration limit) {
  return StepClick(filler, before, messages).Click(control, limit);
}

}  // namespace quillon::apply
