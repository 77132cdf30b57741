#include "apply/form_place.h"

#include "apply/page_internal.h"

namespace quillon::apply {

std::string FormPlace::root() const {
  for (const auto& root : roots_)
    if (Shows(run_, root)) return root;
  // The last step may have no questions, while something else on the page does. If its questions were folded away,
  // the next step is another form.
  static const std::string folds = browser::PageScript(R"js(root => {
    const fields = deepAll(formBox(root), FIELDS);
    return fields.length > 0 && !fields.some(usable);
  })js");
  const bool shows = filler_.Spec.ByLooks && Shows(run_, filler_.Spec.Root);
  if (shows && !LookAt<bool>(run_, folds, filler_.Spec.Root).value_or(false)) return filler_.Spec.Root;
  const auto form = FindForm(run_);
  if (form && !form->Root.empty()) return form->Root;
  if (shows) return filler_.Spec.Root;
  // The form may now show the answers in place of the questions.
  static const std::string whole = browser::PageScript(R"js(root => {
    const form = nearest(first(root), 'form');
    if (!form || !shown(form)) return '';
    form.setAttribute('data-ql-root', idOf(form));
    return `[data-ql-root="${idOf(form)}"]`;
  })js");
  return LookAt<std::string>(run_, whole, filler_.Spec.Root).value_or("");
}

bool FormPlace::Find() {
  standsAt(root());
  return !filler_.Spec.Root.empty();
}

bool FormPlace::GoToRest() {
  if (!filler_.Spec.ByLooks) return false;
  const auto form = FindForm(run_);
  if (!form || !form->Application || !form->Wall.empty() || !left_.insert(filler_.Spec.Root).second ||
      left_.contains(form->Root))
    return false;
  standsAt(form->Root);
  return true;
}

void FormPlace::NoteOthers() const {
  if (!filler_.Spec.ByLooks) return;
  static const std::string script = browser::PageScript(browser::Looking(scripts::formsBeside));
  // A page that only shows his answers once more has the same ones.
  for (std::string& other : LookAt<std::vector<std::string>>(run_, script, filler_.Spec.Root).value_or(run_.Beside))
    if (std::ranges::find(run_.Beside, other) == run_.Beside.end()) run_.Beside.push_back(std::move(other));
}

}  // namespace quillon::apply
