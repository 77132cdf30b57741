// Handles pages that send their form to get the next questions.
#include <ranges>

#include "base/pattern.h"
#include "forms/form_maps.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

constexpr Duration Reload = 30s;

// Whether the page has sent the form of this control, and that contains nothing by which the employer could answer him.
bool saysLittle(const Run& run, const browser::Element& element) {
  static const std::string script = browser::PageScript(R"js(function () {
    const form = this.form || nearest(this, 'form');
    const written = form ? deepAll(form, 'input, textarea').filter(field => field.files ? field.files.length :
      !/^(hidden|checkbox|radio|submit|button|reset|image)$/.test(field.type) && field.value.trim()) : [];
    // Each option may be sent with its number: "shift$0".
    const own = form ? [this, ...deepAll(form, `[data-ql-of="${idOf(this)}"]`)].map(field => field.name).filter(Boolean) : [];
    const isOwn = (/** @type {string} */ told) =>
      own.some(name => told === name || (told.startsWith(name) && /^[$:_.[-]\d+\]?$/.test(told.slice(name.length))));
    const isChange = (/** @type {string} */ told) => isOwn(told) || /^\W*(re-?load|re-?fresh|(on)?change|recarregar|recargar|neu ?laden)/i.test(told);
    const named = form && own.length && !this.files && deepAll(form, 'input[type=hidden]').some(field => isChange(field.value));
    return !!form && form.ownerDocument.defaultView.__qlHeldForm === form && (named || !written.some(field => field.files || field.value.includes('@')));
  })js");
  return element.Call<bool>(run.Life, script).value_or(false);
}

}  // namespace

bool letReload(const Filler& filler, FillerState& state) {
  const Run& run = filler.Run;
  if (!run.Guard || !filler.Spec.ByLooks) return false;
  const int held = FormsHeldBack(run);
  if (held <= std::exchange(state.HeldBack, held)) return false;
  state.WaitsForSite = !run.Permit;
  if (!run.Permit) return false;
  // On a busy computer, the page sends it only when the next question is answered already.
  std::optional<browser::Element> element;
  std::string answered;
  for (const std::string& id : state.Touched | std::views::reverse)
    if (auto found = filler.Element(id); found && saysLittle(run, *found)) {
      element = std::move(*found), answered = id;
      break;
    }
  if (!element) return false;
  std::string action = element->FormAction(run.Life).value_or("");
  // without an address, the form is sent to the page's own
  if (action.empty()) action = run.Tab.Address(run.Life).value_or("");
  if (action.empty()) return false;
  const std::string_view address = std::string_view(action).substr(0, action.find_first_of("?#"));
  const auto steps = run.Guard->AddSteps({"^POST " + patternQuoted(address) + "([?#]|$)"});
  const auto form = run.Guard->AllowForm(run.Life, *element);
  if (!form || !*form) return false;
  // The page comes back without its files. They are chosen again, and then sent with the application only.
  (void)(*form)->Call(run.Life, R"js(function () {
    for (const field of this.querySelectorAll('input[type=file]')) field.value = '';
  })js");
  const FormSigns signs = signsOf(filler, "");
  (void)SendHeldForm(run, **form);
  ++state.Reloads;
  (void)ComesTrue(run, Reload, [&] { return !filler.Element(answered); });
  (void)run.Tab.WaitLoad(run.Life.withTimeout(Reload));
  (void)signsOf(filler, "", signs);
  state.Touched.clear();
  for (const auto& [name, carried] : state.Carried)
    for (size_t place = 0; place < filler.Fields.size(); ++place)
      if (filler.Fields[place].FieldType == "file" && filler.Fields[place].Value == name) state.Rewritten.insert(place);
  return true;
}

}  // namespace quillon::forms
