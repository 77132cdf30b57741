/*
 * Finds the answer that avoids creating an account, and judges by it whether a form can be sent
 * without a password. NeedsPassword first asks a script in the page and, unless that says no,
 * reads the form's controls and hands them to WithoutAccount. One control with such an answer is
 * enough to make the password needless.
 */
#include "forms/passwords.h"

#include "answers/options.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "forms/form_scripts_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {

answers::Value WithoutAccount(const answers::Control& control) {
  static const Pattern guest(fmt::format("(?i){}", GuestText)),
      account(
          R"((?i)\b(?:accounts?|sign(?:ing)? in|log(?:ging)? in|contas?|cuentas?|(?:\w+)?kont(?:o|a)|comptes?|cadastr\w+|regist\w+)\b)"),
      creates(
          R"((?i)\b(?:creat\w*|set up|open|criar?|crear?|cr[ée]er|cr[ée]e|anlegen|erstellen|er[öo]ffnen|aanmaken|creare|skapa|opprette?|oprette?|za[łl]o[żz]y[ćc])\b)");
  if (control.Options.size() < 2) return {};
  const answers::Option* none = nullptr;
  bool offers = false;
  for (const answers::Option& option : control.Options)
    if (guest.matches(option.Label)) {
      // With two such options it isn't clear which to take, so the question stays open.
      if (none) return {};
      none = &option;
    } else
      offers = offers || account.matches(option.Label);
  if (none) return offers ? answers::Value{.Text = none->Label, .Source = "default"} : answers::Value();
  const bool polar = control.Options.size() == 2 && std::ranges::all_of(control.Options, [](const auto& option) {
                       return answers::PolarityOf(answers::Normalize(option.Label)) != answers::Polarity::None;
                     });
  // The question itself must speak of creating an account: "Do you have an account?" gets no
  // answer here.
  const bool asks = polar && account.matches(control.Label) && creates.matches(control.Label);
  return asks ? answers::Value{.Text = "No", .Source = "default"} : answers::Value();
}

bool NeedsPassword(const Run& run, std::string_view root) {
  static const std::string script = lookScript(scripts::needsPassword, {questionsBelow()});
  // A failed call counts as yes and leads on to the controls.
  if (!run.Tab.Call<bool>(run.Life, script, root).value_or(true)) return false;
  const auto asked = run.Tab.Call<std::vector<answers::Control>>(run.Life, DiscoverScript(), root, "", true);
  return !asked || std::ranges::none_of(*asked, [](const auto& control) { return bool(WithoutAccount(control)); });
}

}  // namespace quillon::forms
