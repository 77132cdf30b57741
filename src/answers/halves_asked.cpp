// Questions that are answered by what others say: two at once, one in two languages, a yes that says more. Rows of the
// table in who_answers.cpp.
#include <algorithm>
#include <set>

#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/form_texts.h"

namespace quillon::answers {

// One side of a text that says the same twice; any other text is both.
static std::string sideOf(std::string_view text, std::string_view between, bool second) {
  const auto [first, rest, apart] = text::cut(text, between);
  return std::string(!apart || text::contains(rest, between) ? text : text::trim(second ? rest : first));
}

// "Yes / Sí; No": only a word may be the same in both languages. "Certificate / Diploma; Bachelor's degree" names two
// things at once.
static bool saysTwice(const std::vector<Option>& options) {
  const auto apart = [](const Option& one) { return sideOf(one.Label, "/", true) != one.Label; };
  std::set<std::string_view> begun;  // "Ireland / Cork; Ireland / Dublin" are ways through two lists
  return std::ranges::any_of(options, apart) && std::ranges::all_of(options, [&](const Option& one) {
           return begun.insert(text::trim(text::cut(one.Label, "/").before)).second &&
                  (apart(one) || text::fields(one.Label).size() < 2);
         });
}

std::optional<Value> twoLanguages(const Question& question) {
  const Control& control = question.written;
  const bool asks = sideOf(question.label, " / ", true) != question.label;
  if (!asks && !saysTwice(control.Options)) return std::nullopt;
  Value found;
  for (const bool second : {false, true}) {
    Control one = control;
    one.Label = sideOf(question.label, " / ", second);
    for (Option& option : one.Options) option.Label = sideOf(option.Label, "/", second);
    const store::FieldResult field = question.resolver.Describe(one);
    Value value = question.resolver.Want(field.Intent, field.Label, one);
    if (!one.Options.empty()) {
      std::vector<std::string_view> labels;
      if (const auto picks = value ? PickOptions(field.Intent, value.Text, one) : std::nullopt)
        for (const int pick : *picks) labels.push_back(control.Options[size_t(pick)].Label);
      value.Text = text::join(labels, ", ");
    }
    // "Manager / Company" asks for two things, and gets two answers.
    if (asks && (!value || (second && value.Text != found.Text))) return std::nullopt;
    if (!found) found = std::move(value);
  }
  return ifKnown(std::move(found));
}

// The answer to a question of its own, where it is sure.
static std::optional<bool> knows(const Question& of, std::string_view question) {
  const Control control{
      .Kind = "radio", .Label = std::string(question), .Options = {{.Label = "Yes"}, {.Label = "No"}}};
  const store::FieldResult field = of.resolver.Describe(control);
  const Value value = of.resolver.Want(field.Intent, field.Label, control);
  const Polarity polarity = polarityOf(value);
  if (value.Loose || value.Source == fromDefaults || (polarity != Polarity::Yes && polarity != Polarity::No))
    return std::nullopt;
  return polarity == Polarity::Yes;
}

std::optional<Value> bothHalves(const Question& question) {
  const auto halves = isYesOrNo(Labels(question.control.Options)) ? halvesOf(question.said.asks) : std::nullopt;
  if (!halves) return std::nullopt;
  const auto first = knows(question, halves->first), second = knows(question, halves->second);
  if (first == false || second == false) return answer("No", fromProfile);
  return first && second ? std::optional(answer("Yes", fromProfile)) : std::nullopt;
}

Value whichYes(const Question& question) {
  const Control& control = question.control;
  const std::string_view label = question.said.asks;
  std::string found;
  for (const Option& option : control.Options) {
    if (PolarityOf(Normalize(option.Label)) != Polarity::Yes) continue;
    const Added added = addedBy(option.Label, label);
    const auto has = added.question.empty() ? std::nullopt : knows(question, added.question);
    if (!has) return {};
    if (*has == added.denied) continue;
    if (!found.empty()) return {};
    found = option.Label;
  }
  return answer(found, fromProfile);
}

std::optional<Value> yesForYears(const Question& asked) {
  const std::string_view question = asked.said.asks;
  const Control& control = asked.control;
  static const Pattern worked(
      R"((?i)^\W*(?:have you (?:already |ever |previously )*worked|(?:você )?(já) trabalhou)\b)");
  const auto opening = worked.find(question);
  if (!opening) return std::nullopt;
  // "Yes, 2 years ago" says when.
  static const Pattern yes(
      R"((?i)^\W*(?:yes|sim|s[ií])\b\W*((?:(?:(?:more|less|fewer) than|over|under|up to|at least|(?:mais|menos|m[aá]s) de|)"
      R"(at[eé]|hasta|between|entre|de) )?\d+\+?(?:\s*(?:[-–]|to|and|a|e|y)\s*\d+)? (?:years?|anos?|años?)(?: or more| ou mais| o m[aá]s)?)\W*$)");
  Control years = control;
  size_t told = 0;
  for (Option& option : years.Options)
    if (const auto said = yes.find(option.Label)) option.Label = (*said)[1], ++told;
  if (control.Multiple || told < 2 || told + 1 != years.Options.size()) return std::nullopt;  // and a no
  years.Label = fmt::format("{}{}", opening->has(1) ? "Há quantos anos você trabalha" : "How long have you worked",
                            question.substr(opening->end));
  const store::FieldResult field = asked.resolver.Describe(years);
  const Value value = asked.resolver.Want(field.Intent, field.Label, years);
  const auto picks = value ? PickOptions(field.Intent, value.Text, years) : std::nullopt;
  return picks && picks->size() == 1
             ? std::optional(answer(control.Options[size_t(picks->front())].Label, value.Source))
             : std::nullopt;
}

// "GitHub or portfolio": of several things that are his one will do.
static Value eitherOf(const Question& asked, std::string_view question) {
  static const Pattern mark("(?i)\\s*\\((?:" + judge::WordsOfForms().Optional + ")\\)\\s*$");
  const std::string label = mark.replaceAll(question, "");
  static const Pattern between(R"((?i)\s*(?:,\s*(?:or|ou|o)?|/|\b(?:or|ou|oder|eller|lub|albo|oppure)\b|\so\s)\s*)");
  const std::vector<std::string_view> parts = between.split(label);
  if (parts.size() < 2 || parts.size() > 5 || opensWithVerb(label) || text::contains(label, "(")) return {};
  // "Last name, first name of your manager": what stands behind the last one belongs to all.
  static const Pattern behind(R"((?i)\s(?:of|at|from|the|de|da|do|del|en|em)\s.*$)");
  const std::string last = inEnglish(parts.back());
  const auto found = behind.find(last);
  const auto subjectOf = [&](std::string_view part) {
    const std::string whole = fmt::format("{}{}", inEnglish(part), found && part != parts.back() ? (*found)[0] : "");
    return soleSubject(whole, asked.asked.known.job.Company, tongueOf(label, asked.asked.known.country)).intent;
  };
  // "Last, first" wants both.
  if (std::ranges::any_of(parts, [&](std::string_view part) {
        return subjectOf(part) == IntentFirstName || subjectOf(part) == IntentFullName;
      }))
    return {};
  for (const std::string_view part : parts) {
    const std::string_view intent = subjectOf(part);
    if (intent != IntentLinkedIn && intent != IntentGitHub && intent != IntentPortfolio &&
        intent != IntentNoticePeriod && intent != IntentLastName)
      continue;
    if (Normalize(part) == "last") continue;  // "Last or current employer" asks for no name
    Control one = asked.written;
    one.Label = part;
    if (Value value = asked.resolver.Want(intent, part, one)) return value;
  }
  return {};
}

std::optional<Value> oneOfSeveral(const Question& question) {
  if (!question.typed) return std::nullopt;
  if (Value one = eitherOf(question, question.label)) return one;
  // "Link to your publications (Blog, portfolio)"
  static const Phrases links{"link to your", "links to your"};
  const bool his =
      links.in(Normalize(question.said.asks)) && !(mannerOf(question.said.all, question.tongue) & mannerOthers);
  return his ? ifKnown(eitherOf(question, question.control.Help)) : std::nullopt;
}

}  // namespace quillon::answers
