// Asks the browser for what a page hides from scripts: the contents of closed shadow roots, and roles and names that
// stand in no attribute.
#include "answers/intents.h"
#include "answers/statements.h"
#include "base/text.h"
#include "forms/filler_internal.h"
#include "forms/reading_internal.h"

namespace quillon::forms {

// Writes the role, name and checked state that the browser reports onto the elements as
// attributes, where a script can read them. A role or aria-labelledby that the page has set stays,
// but an aria-label is replaced if the browser reports a name.
void hearOwnElements(const Run& run, const std::string& root) {
  static const std::string script = browser::PageScript(scripts::ownElements);
  static const std::string byId = browser::PageScript("id => byId(id)");
  static constexpr std::string_view fields[] = {"checkbox", "radio",   "switch", "textbox",   "searchbox",
                                                "combobox", "listbox", "slider", "spinbutton"};
  const auto ids = run.Tab.Call<std::vector<std::string>>(run.Life, script, root);
  if (!ids) return;
  for (const std::string& id : *ids) {
    const auto element = run.Tab.CallElement(run.Life, byId, id).value_or(std::nullopt);
    // Here `this` is the closed root, so its host keeps a reference through which scripts can get
    // in. Such a host gets no role itself.
    if (!element || element->CallClosedRoot(run.Life, "function () { this.host.__qlInside = this }").value_or(false))
      continue;
    const auto spoken = element->Spoken(run.Life);
    if (!spoken || std::ranges::find(fields, spoken->Role) == std::end(fields)) continue;
    (void)element->Call(run.Life, R"js(function (role, name, checked) {
      this.setAttribute('data-ql-spoken', '');
      if (!this.hasAttribute('role')) this.setAttribute('role', role);
      if (name && !this.hasAttribute('aria-labelledby')) this.setAttribute('aria-label', name);
      this.setAttribute('data-ql-checked', String(checked));
    })js",
                        spoken->Role, spoken->Name, spoken->Checked);
  }
}

void readTerms(const Filler& filler, FillerState& state, std::vector<Control>& controls) {
  static const std::string script = formScript(scripts::terms, {scripts::openTerms});
  for (Control& control : controls) {
    const bool consents = state.Answers.Describe(control).Intent == answers::IntentRecruitmentDataConsent;
    if (control.Kind == "file" || consents || !answers::StatementIn(control).Whole) continue;
    // One reading per control ID: a failed call is stored as empty text too, so it isn't repeated
    // while the entry exists.
    const auto [terms, unread] = state.Terms.try_emplace(control.ID);
    if (unread)
      terms->second =
          filler.Run.Tab.Call<std::string>(filler.Run.Life, script, control.ID, control.Type == "terms").value_or("");
    // Stored terms are appended on every call, so the controls must be newly read, or their help
    // would contain the terms twice. Trimming removes the leading space if there was no help.
    if (!terms->second.empty()) control.Help = std::string(text::trim(control.Help + " " + terms->second));
  }
}

// A placeholder is enough to spare a control the question to the browser. If the element is gone
// or the browser doesn't answer, the label stays blank.
void nameSilent(const Filler& filler, std::vector<Control>& controls) {
  for (Control& control : controls)
    if (text::isBlank(control.Label) && text::isBlank(control.Placeholder))
      if (const auto element = filler.Element(control.ID))
        if (const auto spoken = element->Spoken(filler.Run.Life)) control.Label = spoken->Name;
}

}  // namespace quillon::forms
