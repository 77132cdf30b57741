#include "forms/passwords.h"

#include "forms/form_scripts_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {

bool NeedsPassword(const Run& run, std::string_view root) {
  static const std::string script = lookScript(scripts::needsPassword, {scripts::questions});
  return run.Tab.Call<bool>(run.Life, script, root, judge::WordsOfForms()).value_or(true);
}

}  // namespace quillon::forms
