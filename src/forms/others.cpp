// Finds questions that only a person can answer, because their form works in its own way, and required questions that
// aren't marked.
#include <set>
#include <span>

#include "answers/entry_kinds.h"
#include "answers/intents.h"
#include "answers/polarity.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/files_internal.h"
#include "forms/step_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {
namespace {

// Whether a list gets its options only after an answer that a dry run doesn't enter.
bool waitsForAnswer(const Filler& filler, const FillerState& state, const Control& control) {
  return !filler.Run.Permit && control.Kind == "select" &&
         std::ranges::any_of(
             filler.Fields.begin() + ptrdiff_t(state.Records.StepStart()), filler.Fields.end(),
             [](const FieldResult& field) { return field.ErrKind == adapters::FieldKind("typed_when_sent"); });
}

// Names by which a page shows that it has an answer: his employers, schools and files.
std::vector<std::string> namesOf(const answers::Applicant& applicant) {
  const profile::Profile& profile = applicant.Profile;
  std::vector<std::string> names;
  for (const std::string& file : {applicant.ResumePath, applicant.CoverLetterPath})
    names.push_back(std::filesystem::path(file).filename().string());
  for (const auto& job : profile.Experience) names.push_back(text::squash(job.Company));
  for (const auto& school : profile.Education) names.push_back(text::squash(school.School));
  std::erase(names, "");
  return names;
}

FieldResult recordOf(const Filler& filler, const FillerState& state, const Control& control) {
  FieldResult field = state.describe(filler, control);
  if (waitsForAnswer(filler, state, control))
    if (const answers::Value known = filler.Want(field, control))
      return planned(std::move(field), known.Text, known.Source);
  if (control.Required)
    field.Fail(OnlyYours(i18n::T("only you can answer this on the page", "só você pode responder isto na página")));
  field = Filler::Skipped(std::move(field));
  keepPreset(filler, control, field);
  return field;
}

}  // namespace

bool isExtra(const Control& control, const FieldResult& field) {
  static const std::set<std::string_view> extras{
      answers::IntentIgnore,          answers::IntentResume,   answers::IntentCoverLetterFile,
      answers::IntentCoverLetterText, answers::IntentLinkedIn, answers::IntentGitHub,
      answers::IntentPortfolio,       answers::IntentVeteran,  answers::IntentDisability,
      answers::IntentGender,          answers::IntentRace,     answers::IntentPronouns,
      answers::IntentReferralSource};
  const judge::FormWords& words = judge::WordsOfForms();
  static const Pattern voluntary(fmt::format("{}|{}", words.Optional, words.Conditional)), spare(words.Spare);
  const std::string label = answers::Normalize(field.Label);
  // a list called "Title" has options, too
  const bool question = !control.Options.empty() && std::ranges::count(label, ' ') > 1;
  return control.Free || asksKindOfPaper(control) || label.empty() ||
         (control.LoneCheckbox() ? !answers::TellsOfHim(control) : extras.contains(field.Intent)) ||
         voluntary.matches(label) || voluntary.matches(answers::Normalize(control.Heading)) ||
         (!question && spare.matches(label));
}

bool isWanted(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field) {
  // Hardly any form marks optional tick boxes as required, and leaving one blank is an answer, too.
  const answers::Resolver& known = filler.Known();
  // Marks that only the browser knows aren't visible. Then "(optional)" says nothing about the drawn fields.
  const bool marksFree = state.MarksFree && !state.MarksAnswers;
  // A rating without any stars looks like the worst one.
  const bool tells = control.Type == "rating" || answers::TellsOfHim(control) || known.ListsHis(control);
  const bool marks = !filler.Spec.ByLooks || ((marksFree || (state.MarksNeeded && !control.Unmarked)) && !tells);
  const bool spare = !control.Lacked.empty() || (control.About && isSpare(*control.About, known.Profile())) ||
                     known.AskedOfHistory(control).value_or(answers::OfHistory()).StaysBlank;
  return control.Required || !(marks || spare || isExtra(control, field));
}

void askUnmarked(Filler& filler, const FillerState& state) {
  if (!filler.Spec.ByLooks) return;
  const auto gotYes = [&](const std::string& id) {
    const FieldResult* const before = filler.FieldOf(id);
    return before && answers::PolarityOf(answers::Normalize(before->Value)) == answers::Polarity::Yes;
  };
  for (const Control& control : state.Seen) {
    FieldResult* const field = filler.FieldOf(control.ID);
    if (!field || !text::isBlank(field->Value) || control.Kind == "file") continue;
    // Leaving the question blank may be his answer, and a list may get its options only in a submit.
    const bool told = control.LoneCheckbox() ? field->Source != "skipped" : bool(filler.Want(*field, control));
    const bool said = !field->NeedsReview && field->Err.empty() && told;
    const bool comes = control.Kind == "select" && control.Options.empty() && optionsCome(filler);
    const bool wanted =
        isWanted(filler, state, control, *field) || (!control.Free && std::ranges::any_of(control.MoreOfYes, gotYes));
    if (!said && !comes && wanted) field->Required = field->NeedsReview = true;
  }
}

void nameOthers(Filler& filler, FillerState& state) {
  static const std::string script = lookScript(scripts::otherQuestions, {questionsBelow()});
  if (!filler.Spec.ByLooks) return;
  const Run& run = filler.Run;
  std::vector<std::string_view> known, recorded;
  for (const auto& [id, names] : state.Names) {
    known.push_back(id);
    if (state.Records.InStep(id)) recorded.push_back(id);
  }
  const auto found =
      run.Tab.Call<std::vector<Control>>(run.Life, script, filler.Spec.Root, known, recorded, namesOf(run.Applicant));
  if (!found) return;
  // Missing answers about a job are asked for in its own fields, and not again by the heading above the list.
  const History& history = state.History;
  const auto isAskedOfEach = [&](const Control& control) {
    const auto kind = answers::EntriesNamed(answers::CleanLabel(control.Label));
    const auto isOne = [&](const answers::Entry& about) { return about.Kind == *kind; };
    return kind && ((history.Stuck && history.Enough.contains(*kind)) || std::ranges::any_of(history.GivenUp, isOne));
  };
  std::vector<FieldResult> asked;
  for (const Control& control : *found)
    if (!isAskedOfEach(control)) asked.push_back(recordOf(filler, state, control));

  // Compared by their texts, because the page may have drawn them again.
  const auto asks = [](const auto& fields, const std::string& label) {
    return std::ranges::find(fields, label, &FieldResult::Label) != fields.end();
  };
  for (const auto& [label, place] : state.Others)
    if (!asks(asked, label)) noLongerAsked(filler.Fields[place]);
  for (FieldResult& field : asked) {
    if (const auto place = state.Others.find(field.Label); place != state.Others.end()) {
      filler.Fields[place->second] = std::move(field);
      continue;
    }
    if (asks(std::span(filler.Fields).subspan(state.Records.StepStart()), field.Label)) continue;
    state.Others[field.Label] = filler.Fields.size();
    filler.Fields.push_back(std::move(field));
  }
}

}  // namespace quillon::forms
