#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "base/digest.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

Result<void> CheckDestination(const Run& run) {
  if (!run.MayTouch) return {};
  if (run.MayTouch(TRY(run.Tab.Address(run.Life)))) return {};
  return fail(adapters::ErrRecipeNotAuthorized);
}

Result<void> Click(const Context& context, const browser::Element& element) {
  auto clicked = element.Click(context);
  if (clicked || context.ended()) return clicked;
  return element.ClickByScript(context);
}

Result<void> Pause(const Run& run, Duration least, Duration most) {
  const auto span = most > least ? static_cast<uint64_t>((most - least).count()) : 0;
  const Duration pause = least + Duration(span ? randomBelow(span) : 0);
  if (pause <= 0s) return run.Life.check();
  return run.Sleep(pause);
}

bool ComesTrue(const Run& run, Duration limit, const std::function<bool()>& test, Duration every) {
  const Time end = run.Clock->now() + limit;
  for (;;) {
    if (test()) return true;
    if (run.Clock->now() >= end || !run.Sleep(every)) return false;
  }
}

Result<std::vector<Control>> Filler::Discover() {
  static const std::string script = browser::PageScript(scripts::discover);
  TRY(CheckDestination(Run));
  if (!Spec.Prepare.empty()) (void)Run.Tab.Call(Run.Life, Spec.Prepare);
  auto found = Run.Tab.Call<std::vector<Control>>(Run.Life, script, Spec.Root, Spec.ChoiceButtons);
  if (!found) return fail("apply: discover fields: {}", found.error());
  state_->LastNameApart = std::ranges::any_of(*found, [](const Control& control) {
    return control.Kind == "text" && answers::Classify("text", {control.Label}) == answers::IntentLastName;
  });
  return Spec.Widgets ? Spec.Widgets->Controls(*this, std::move(*found)) : std::move(*found);
}

Result<browser::Element> Filler::Element(std::string_view id) {
  static const std::string script = browser::PageScript("id => byId(id)");
  TRY(CheckDestination(Run));
  auto found = TRY(Run.Tab.CallElement(Run.Life, script, id));
  if (!found) return fail("field disappeared from the page");
  return std::move(*found);
}

Result<void> Filler::Click(std::string_view id) { return forms::Click(Run.Life, TRY(Element(id))); }

bool Filler::Checked(std::string_view id) {
  static const std::string script = browser::PageScript(scripts::isChecked);
  return Run.Tab.Call<bool>(Run.Life, script, id).value_or(false);
}

std::string Filler::Read(const Control& control) {
  static const std::string script = browser::PageScript("(id, kind) => shownIn(byId(id), kind)");
  return Run.Tab.Call<std::string>(Run.Life, script, control.ID, control.Kind).value_or("");
}

std::vector<Option> Filler::WaitOptions(std::string_view id, std::string_view selector, Duration limit) {
  static const std::string script = browser::PageScript(scripts::listOptions);
  const Time end = Run.Clock->now() + limit;
  for (;;) {
    const bool last = Run.Clock->now() >= end;
    auto options = Run.Tab.Call<std::vector<Option>>(Run.Life, script, id, selector);
    if (options && !options->empty()) return std::move(*options);
    if (last || !Run.Sleep(100ms)) return {};
  }
}

std::vector<Option> Filler::OpenCombo(const browser::Element& element, const Control& control) {
  if (!forms::Click(Run.Life, element)) (void)element.Focus(Run.Life);
  auto options = WaitOptions(control.ID, "", 700ms);
  if (!options.empty()) return options;
  (void)Run.Tab.Press(Run.Life, browser::ArrowDown);
  return WaitOptions(control.ID, "", 400ms);
}

}  // namespace quillon::forms
