#include "apply/binding_buttons.h"

#include "answers/options.h"
#include "apply/page_internal.h"
#include "apply/summary.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/form_texts.h"

namespace quillon::apply {
namespace {

struct Around {
  std::string Beside, Page;
  static void fields(auto& self, auto&& field) {
    field("beside", self.Beside);
    field("page", self.Page);
  }
};

// The text without parts that are checked elsewhere: the questions and the candidate's answers.
std::string withoutQuestions(std::string text, const forms::Filler& filler) {
  std::vector<std::string> known;
  const auto add = [&](const std::string& one) {
    if (answers::CostsOrBinds(one, answers::Stands::Beside)) known.push_back(one);
  };
  for (const answers::Control& control : filler.Seen()) {
    add(control.Label);
    for (const answers::Option& option : control.Options) add(option.Label);
  }
  for (const store::FieldResult& field : filler.Fields) {
    add(field.Label);
    add(field.Value);
  }
  std::ranges::sort(known, std::greater(), &std::string::size);
  for (const std::string& one : known)
    if (!text::isBlank(one)) text = text::replaceAll(text, text::trim(one), "");
  return text;
}

std::vector<std::string> termsAt(const forms::Filler& filler, const std::string& button, answers::Stands where) {
  static const std::string script = browser::PageScript(scripts::termsAround);
  std::vector<std::string> terms;
  const auto said = LookAt<Around>(filler.Run, script, button);
  if (!said) return terms;
  const auto add = [&](const std::string& text, answers::Stands stands) {
    const std::string found = answers::TermsIn(withoutQuestions(text, filler), stands);
    for (const std::string_view term : text::split(found, "\n"))
      if (!term.empty() && std::ranges::find(terms, term) == terms.end()) terms.emplace_back(term);
  };
  if (where == answers::Stands::Beside) add(said->Beside, where);
  add(said->Page, answers::Stands::Apart);
  // Terms to which he agrees in a question of the form were shown to him there.
  std::erase_if(terms, [&](const std::string& term) {
    return std::ranges::any_of(filler.Fields, [&](const auto& field) { return text::contains(field.Statement, term); });
  });
  return terms;
}

answers::Control questionOf(const std::vector<std::string>& terms, const std::string& button) {
  const std::string agrees = i18n::T("I agree", "Concordo");
  return {.ID = button,
          .Kind = "checkbox",
          .Type = "checkbox",
          .Label = text::join(terms, "\n"),
          .Required = true,
          .Options = {{.ID = button, .Label = agrees, .Value = agrees}}};
}

// Whether he has accepted these terms. They are added to the records only once.
bool saysYes(forms::Filler& filler, const answers::Control& control) {
  store::FieldResult field = filler.Known().Describe(control);
  const auto asked = std::ranges::find_if(filler.Fields, [&](const store::FieldResult& other) {
    return other.Label == field.Label && other.FieldType == field.FieldType;
  });
  if (asked != filler.Fields.end()) return !text::isBlank(asked->Value);
  const answers::Value known = filler.Want(field, control);
  const auto picks = answers::PickOptions(field.Intent, known.Text, control);
  const bool agrees = known && picks && !picks->empty();
  filler.Fields.push_back(agrees ? forms::Filler::Filled(std::move(field), control.Options.front().Label, known.Source)
                                 : forms::Filler::Skipped(std::move(field)));
  return agrees;
}

// Whether the button is the answer to a question of this step. The terms beside it then belong to that question.
bool isAnswer(forms::Filler& filler, const std::string& button) {
  return std::ranges::any_of(filler.Seen(), [&](const answers::Control& control) {
    const store::FieldResult* const field = filler.FieldOf(control.ID);
    return field && std::ranges::any_of(control.Options, [&](const answers::Option& one) {
             return one.Click == button && one.Label == field->Value;
           });
  });
}

// The question that a button asks if its own words agree to something, such as "I agree".
std::optional<answers::Control> askedBy(const forms::Filler& filler, const std::string& button) {
  static const std::string script = browser::PageScript(scripts::agreement);
  const auto element = ElementOf(filler.Run, button);
  if (!element) return std::nullopt;
  return element
      ->Call<std::optional<answers::Control>>(filler.Run.Life.withTimeout(PageLimit), script, judge::WordsOfForms())
      .value_or(std::nullopt);
}

}  // namespace

bool AcceptsTerms(forms::Filler& filler, const std::string& button, answers::Stands where) {
  const auto terms = termsAt(filler, button, where);
  return terms.empty() || saysYes(filler, questionOf(terms, button));
}

bool HasAgreed(forms::Filler& filler, const std::string& button, const std::vector<std::string>& linesBefore) {
  const auto own = filler.Spec.ByLooks ? askedBy(filler, button) : std::nullopt;
  const bool agrees = !own || isAnswer(filler, button) || saysYes(filler, *own);
  auto terms = termsAt(filler, button, answers::Stands::Beside);
  // The last page may only show his answers once more, with declarations that he makes by sending them.
  const bool showsAnswers = filler.Spec.ByLooks && !own && filler.OfStep().empty();
  const std::string binds = showsAnswers ? BindsBesideAnswers(filler.Run, linesBefore, filler.Fields) : "";
  for (const std::string_view line : text::split(binds, "\n"))
    if (!line.empty() && std::ranges::find(terms, line) == terms.end()) terms.emplace_back(line);
  return (terms.empty() || saysYes(filler, questionOf(terms, button))) && agrees;
}

}  // namespace quillon::apply
