// Sólides' masked fields, and the levels that a posting asks for.
#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/text.h"
#include "base/written.h"
#include "browser/page_script.h"
#include "flows/old_address.h"
#include "flows/scripts_internal.h"
#include "flows/solides/solides_internal.h"
#include "forms/documents.h"
#include "forms/filler.h"

namespace quillon::flows {

namespace {

using answers::Control;
using answers::Normalize;
using answers::Option;
using forms::Filler;
using store::FieldResult;

// The longest that choose waits for a clicked option to show as checked.
constexpr Duration choiceShows = 1s;

// ---- masked fields ------------------------------------------------------------------------------------------------

bool isMasked(const FieldResult& field) {
  for (const auto intent :
       {answers::IntentCPF, answers::IntentPhone, answers::IntentSalary, answers::IntentDateOfBirth})
    if (field.Intent == intent) return true;
  // The postal code has no intent of its own here, so it is known by its label. The whole label
  // has to read CEP, in any letter case.
  return field.Intent == answers::IntentPersonalData && Normalize(field.Label) == "cep";
}

// Puts the country code before a number that lacks it: "(11) 98765-4321" has 11 digits and becomes
// 5511987654321. A number written with a plus keeps its digits as they are, since a foreign one
// can have 11 digits too.
std::string brazilianPhone(std::string_view number) {
  std::string digits = text::digitsOf(number);
  const bool local = digits.size() == 10 || digits.size() == 11;
  return local && !text::trim(number).starts_with("+") ? "55" + digits : digits;
}

// As a Brazilian writes it; empty when it can't be read: the mask would make something else of it.
std::string shaped(const Filler& filler, std::string_view intent, const std::string& value) {
  if (intent == answers::IntentPhone) return brazilianPhone(value);
  if (intent == answers::IntentSalary) return answers::AmountText(value);
  if (intent != answers::IntentDateOfBirth) return std::string(text::trim(value));
  const auto date = filler.DateIn(value);
  return date ? date->Written("dd/mm/yyyy") : "";
}

// The field rewrites what is typed, so the digits decide whether it took it.
FieldResult fillMasked(Filler& filler, Control control, FieldResult field) {
  // The control is a copy, so the caller's stays as it was. The type is changed before the answer
  // is sought, so that a plain number is asked for.
  if (field.Intent == answers::IntentSalary) control.Type = "number";  // it keeps only digits
  answers::Value known = filler.Want(field, control);
  // The service is asked only when the candidate's own answers have nothing; if it has nothing
  // either, the field is skipped.
  if (!known) known = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
  if (!known) return Filler::Skipped(field);
  const std::string wanted = shaped(filler, field.Intent, known.Text);
  if (wanted.empty())
    return Filler::Skipped(
        field, field.Intent == answers::IntentDateOfBirth ? forms::NotDate(known.Text) : forms::NotNumber(known.Text));
  // A number with a slip in it is turned down before the page is touched, so a wrong CPF never
  // gets typed.
  if (const std::optional<Error> wrong = forms::Mistyped(field.Intent, wanted)) return Filler::Skipped(field, wrong);
  const auto holds = [&](std::string_view shown) { return answers::SameNumber(field.Intent, shown, wanted); };
  // A curriculum that was saved earlier may already hold the value. It isn't typed again, even if
  // it is punctuated in another way.
  if (holds(control.Value)) return Filler::Filled(field, text::trim(control.Value), known.Source);
  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(field, element.error());

  std::vector<std::string> tries{wanted};
  // A mask that counts cents turns 8000 into 80,00, which isn't the wanted amount; 800000 then
  // gives 8.000,00. The order matters: a field that takes whole amounts is done after the first
  // try.
  if (field.Intent == answers::IntentSalary) tries.push_back(wanted + "00");  // some count typed digits as cents
  Result<void> typed;
  for (const std::string& digits : tries) {
    // What the field shows is compared with the wanted value and not with the digits just typed,
    // so 800000 passes only where it reads as 8000. If no try passes, the last one's error is
    // reported.
    typed = filler.TypeInto(*element, digits, control,
                            {.Equal = [&](std::string_view shown, std::string_view) { return holds(shown); }});
    if (typed) return Filler::Filled(field, text::trim(filler.Read(control)), known.Source);
  }
  return Filler::Skipped(field, typed.error());
}

// ---- choices ------------------------------------------------------------------------------------------------------

const Option* optionReading(const Control& control, std::string_view normal) {
  // The label has to match as a whole, and the caller gives it in normalized form: "nao" for
  // "Não". The pointer leads into control.Options and is good only as long as the control lives.
  const auto found =
      std::ranges::find_if(control.Options, [&](const Option& option) { return Normalize(option.Label) == normal; });
  return found == control.Options.end() ? nullptr : &*found;
}

// Leaves an option alone that is already chosen. After a click it waits until the page shows the
// option as checked, since the click alone doesn't prove that it was taken.
Result<void> choose(Filler& filler, const Option& option) {
  if (filler.Checked(option.ID)) return {};
  TRY(filler.Click(option.Click));
  if (forms::ComesTrue(filler.Run, choiceShows, [&] { return filler.Checked(option.ID); })) return {};
  return fail(forms::NotChosen(option.Label));
}

// Whether somebody in the company has recommended the candidate: unless he says so, nobody has.
FieldResult fillRecommendation(Filler& filler, const Control& control, const FieldResult& field) {
  if (filler.Want(field, control)) return filler.FillChoice(control, field);
  const Option* no = optionReading(control, "nao");
  // Without a plain "no" among the options the field is skipped; no other option is taken in its
  // place.
  if (!no) return Filler::Skipped(field);
  if (auto chosen = choose(filler, *no); !chosen) return Filler::Skipped(field, chosen.error());
  return Filler::Filled(field, no->Label, "default");
}

// The skill that a group of levels is about: the page was given this label by solides_prepare.js.
std::string skillOf(std::string_view label) {
  // "Seu nível em Kubernetes (habilidade exigida pela vaga) *" gives "Kubernetes". Any other label
  // gives an empty text, by which Fill knows that the group isn't about a skill.
  static const Pattern pattern(R"(^Seu nível em (.+) \(habilidade exigida pela vaga\)\s*\*?$)");
  const auto found = pattern.find(text::trim(label));
  return found ? std::string(text::trim((*found)[1])) : "";
}

// Gathers what the profile says of the candidate and looks for the skill in it, first as a whole
// phrase and then by its first telling word. An empty profile or skill counts as not shown.
bool profileShows(std::string_view skill, const profile::Profile& profile) {
  std::vector<std::string_view> said{profile.Basics.Headline, profile.Basics.Summary, profile.Preferences.AboutMe};
  const auto add = [&](const List<std::string>& texts) { said.insert(said.end(), texts.begin(), texts.end()); };
  add(profile.Skills);
  add(profile.Certs);
  for (const auto& role : profile.Experience) {
    said.emplace_back(role.Title);
    add(role.Highlights);
    add(role.Skills);
  }
  for (const auto& school : profile.Education) said.insert(said.end(), {school.Degree, school.Field});
  for (const auto& language : profile.Languages) said.emplace_back(language.Name);

  const std::string all = Normalize(text::join(said, " | ")), wanted = Normalize(skill);
  if (all.empty() || wanted.empty()) return false;
  if (answers::HasPhrase(all, wanted)) return true;
  // "Conhecimento em Kubernetes" is about Kubernetes.
  static const std::set<std::string_view> saysNothing{"habilidade",    "habilidades", "capacidade", "conhecimento",
                                                      "conhecimentos", "nocao",       "nocoes",     "dominio",
                                                      "experiencia",   "para",        "sobre"};
  // The first word of more than three letters that isn't in the list decides alone; later ones
  // aren't tried. In "Conhecimento em Kubernetes" the first is in the list and the second too
  // short, so "kubernetes" decides. A short name such as SQL is found only by the whole phrase
  // above.
  for (const std::string_view word : text::fields(wanted))
    if (text::runes(word).size() > 3 && !saysNothing.contains(word)) return answers::HasPhrase(all, word);
  return false;
}

// Nobody claims more for the candidate than his profile does: a level that the service chose for a skill that he never
// mentions is lowered to the basic one.
FieldResult honestLevel(Filler& filler, std::string_view skill, const Control& control, FieldResult field) {
  const std::string level = Normalize(field.Value);
  // Levels that came from the candidate's own answers are never lowered, and a basic one can't go
  // lower.
  if (field.Source != "llm" || (level != "intermediario" && level != "avancado")) return field;
  if (profileShows(skill, filler.Known().Profile())) return field;
  const Option* basic = optionReading(control, "basico");
  if (!basic) return field;
  if (choose(filler, *basic)) return Filler::Filled(std::move(field), basic->Label, "llm");
  // The higher level may still stand on the page, so the field is marked as failed and for review.
  field.Fail(forms::NotChosen(basic->Label));
  field.NeedsReview = true;
  return field;
}

// ---- what the filler is told ---------------------------------------------------------------------------------------

struct Widgets final : AddressWidgets {
  std::optional<FieldResult> Fill(Filler& filler, const Control& control, const FieldResult& field) override {
    (void)AddressWidgets::Fill(filler, control, field);
    if (control.Kind == "select" && AsksForState(control)) return fillSolidesState(filler, control, field);
    if (control.Kind == "text" && isMasked(field)) return fillMasked(filler, control, field);
    if (control.Kind != "radio") return std::nullopt;
    // The level is filled in the usual way first and lowered afterwards, because honestLevel needs
    // to know what was chosen and from which source.
    if (const std::string skill = skillOf(control.Label); !skill.empty())
      return honestLevel(filler, skill, control, filler.FillChoice(control, field));
    if (control.Name == "ql-recommendation" || answers::HasPhrase(Normalize(field.Label), "foi indicado"))
      return fillRecommendation(filler, control, field);
    return std::nullopt;
  }
};

}  // namespace

// The script is put together on the first call and kept. Each form gets Widgets of its own, so two
// forms share no state through them.
forms::FormSpec solidesForm() {
  static const std::string prepare = browser::PageScript(scripts::solidesPrepare);
  return {.Root = "form", .KeepFilled = true, .Widgets = std::make_shared<Widgets>(), .Prepare = prepare};
}

}  // namespace quillon::flows
