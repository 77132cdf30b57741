#include "apply/leave_step.h"

#include "answers/wording.h"
#include "apply/page_internal.h"
#include "base/text.h"

namespace quillon::apply {

std::string SignatureOf(const forms::Run& run) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::pageSignature));
  return LookAt<std::string>(run, script).value_or("");
}

namespace {

using Asks = forms::Filler::Asks;
constexpr Duration sure = 1s;  // text that shows for a shorter time may only be said while the page goes on

class Departure {
 public:
  Departure(forms::Filler& filler, const StepErrors& before, const std::string& messages)
      : filler(filler), run(filler.Run), before(before), messages(messages) {}

  Result<Change> Leave(const std::string& control, Duration limit) {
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
    const StepErrors said = errors();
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

  // Whether the guard has held back something that the step would have told its site. Refused statistics don't matter.
  std::optional<Change> isBlocked() {
    std::vector<std::string> sends = blockedSends();
    if (sends.empty() && forms::FormsHeldBack(run) <= formsHeld) return std::nullopt;
    const Time time = run.Clock->now();
    if (!blockedFrom) blockedFrom = time;
    if (time - *blockedFrom <= sure) return std::nullopt;
    return Change{.kind = Change::Kind::blocked, .blocked = std::move(sends)};
  }
  std::vector<std::string> blockedSends() const {
    std::vector<std::string> sends;
    if (!run.Guard) return sends;
    const auto blocked = run.Guard->Blocked();
    for (size_t i = requestsHeld; i < blocked.size(); ++i) {
      const auto address = Url::parse(text::cut(blocked[i], " ").after);
      if (address && guard::SameSite(address->hostName(), host)) sends.push_back(blocked[i]);
    }
    return sends;
  }

  // Whether the page shows error messages, and still does after a moment.
  std::optional<Change> objects(bool late) {
    StepErrors said = errors();
    if (givesWay(said)) return Change{.kind = Change::Kind::moved};
    if (!anewSince && said.Page != before.Page && said.Page > 0) anewSince = run.Clock->now();
    // A message that stood there before only counts if nothing else comes.
    if (auto news = said.Since(before, late); !late || news.Any()) said = std::move(news);
    if (!said.Any()) {
      objectedSince.reset();
      return std::nullopt;
    }
    const Time time = run.Clock->now();
    if (!objectedSince) objectedSince = time;
    if (time - *objectedSince <= sure && !late) return std::nullopt;
    return Change{.kind = Change::Kind::invalid, .errors = std::move(said), .asks = filler.AsksNow()};
  }

  // Whether a step without questions was replaced by another one. A page that objects only adds text and doesn't remove
  // any.
  bool givesWay(const StepErrors& said) {
    StepErrors marked = said;
    marked.Lines.clear();
    const auto isGone = [&](const std::string& line) {
      return std::ranges::find(said.Lines, line) == said.Lines.end();
    };
    const bool gone = filler.Seen().empty() && !marked.Since(before).Any() && std::ranges::any_of(before.Lines, isGone);
    const Time time = run.Clock->now();
    if (!gone) goneSince.reset();
    if (gone && !goneSince) goneSince = time;
    return gone && time - *goneSince > sure;
  }

  StepErrors errors() const { return ErrorsOf(run, filler.Spec.Root, messages); }

  forms::Filler& filler;
  forms::Run& run;
  const StepErrors& before;
  const std::string& messages;
  const std::string host = forms::PageHost(run), first = SignatureOf(run);
  const size_t requestsHeld = run.Guard ? run.Guard->Blocked().size() : 0;
  const int formsHeld = forms::FormsHeldBack(run);
  std::string shown = first;
  forms::Stillness still{run, 300ms};
  // when each of these was first noticed; anewSince: the page was loaded again
  std::optional<Time> objectedSince, blockedFrom, goneSince, anewSince;
};

}  // namespace

Result<Change> LeaveStep(forms::Filler& filler, const std::string& control, const StepErrors& before,
                         const std::string& messages, Duration limit) {
  return Departure(filler, before, messages).Leave(control, limit);
}

}  // namespace quillon::apply
