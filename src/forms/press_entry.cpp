// Clicks the buttons with which a page takes his jobs and schools.
#include "base/text.h"
#include "forms/entries_internal.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

// The fields outside of the form, and the box that contains the new ones.
struct Beside {
  std::vector<std::string> Fields;
  std::string Root;
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("root", self.Root);
  }
};
Beside besideForm(const Filler& filler, const std::optional<std::vector<std::string>>& known = {}) {
  static const std::string script = browser::PageScript(scripts::entryDialog);
  return filler.Run.Tab.Call<Beside>(filler.Run.Life, script, filler.Spec.Root, known).value_or(Beside());
}

}  // namespace

Pressed press(Filler& filler, FillerState& state, const std::string& id) {
  constexpr Duration answer = 10s, closes = 3s;
  const Run& run = filler.Run;
  static const std::string pulse = browser::PageScript(scripts::formPulse);
  const auto look = [&] { return run.Tab.Call<std::string>(run.Life, pulse, filler.Spec.Root, true).value_or(""); };
  const auto element = filler.Element(id);
  if (!element) return Pressed::Nothing;
  const auto heldBack = [&] { return size_t(FormsHeldBack(run)) + (run.Guard ? run.Guard->Blocked().size() : 0); };
  const size_t held = heldBack(), begun = run.Activity ? run.Activity->Begun() : 0;
  const std::string before = look();
  const FormSigns signs = signsOf(filler, id);
  guard::Guard::Steps steps;
  std::optional<browser::Element> form;
  if (run.Guard && run.Permit) {
    steps = run.Guard->AddSteps({R"(^\w+ https?://)" + patternQuoted(PageHost(run)) + "[:/]"});
    form = run.Guard->AllowForm(run.Life, *element).value_or(std::nullopt);
  } else if (run.Guard) {
    (void)run.Guard->LetStep(run.Life, *element);
  }
  // A link without an address would reload the page if no script handles it.
  static const std::string stays = browser::PageScript(R"js(function () {
    if (this.matches('a[href=""], a[href="#"]')) this.addEventListener('click', event => event.preventDefault(), {once: true});
  })js");
  (void)element->Call(run.Life, stays);
  if (!Click(run.Life, *element) || !AwaitReaction(run, 300ms)) return Pressed::Nothing;
  if (run.Activity) (void)ComesTrue(run, answer, [&] { return !run.Activity->Awaits(begun); });
  if (form) run.Guard->RevokeForm(run.Life, *form);
  (void)ComesTrue(run, ChoiceShows, [&] { return look() != before; });
  (void)run.Tab.WaitLoad(run.Life.withTimeout(answer));
  if (signsOf(filler, id, signs).Again) return Pressed::CameAnew;
  // A dialog empties its fields when it closes, and the next entry may be written into the same ones. So this waits for
  // it.
  const Time end = run.Clock->now() + closes;
  for (Stillness still(run); !still.Shows(look()) && run.Clock->now() < end && still.Next();) continue;
  if (look() != before) return Pressed::Changed;
  state.History.HeldBack = !run.Permit && heldBack() > held;
  return Pressed::Nothing;
}

bool pressToOpen(Filler& filler, FillerState& state, const std::string& button) {
  const std::vector<std::string> before = besideForm(filler).Fields;
  const Pressed pressed = press(filler, state, button);
  if (pressed != Pressed::Changed) return pressed == Pressed::CameAnew;
  if (Beside now = besideForm(filler, before); !now.Root.empty())
    state.History.Form = std::exchange(filler.Spec.Root, std::move(now.Root));
  return true;
}

}  // namespace quillon::forms
