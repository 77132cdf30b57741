/*
 * Keeps the account of a form while it is filled in: what was asked, what was answered and what
 * the site has refused. The questions last seen are compared with a new reading of the page to
 * tell whether the same step is still there. Records are found by their place in Fields, which the
 * state links to the controls. Labels of refused answers are remembered from the reviewed fields
 * and from this run, so that each is offered a different writing only once.
 */
#include "forms/filler.h"

#include "adapters/outcomes.h"
#include "answers/dates.h"
#include "answers/intents.h"
#include "base/text.h"
#include "forms/amounts_internal.h"
#include "forms/dates_internal.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

// Only a text field with a value qualifies. A number counts when its plain form differs from what
// was entered: if plainNumber makes 60000 of "60,000" there is another writing, but for "60000"
// this test finds none.
bool hasOtherWriting(const FieldResult& field) {
  if (text::isBlank(field.Value) || field.FieldType != "text") return false;
  const std::string number = plainNumber(field.Value);
  return field.Intent == answers::IntentPhone || answers::WantsDate(field.Err) || answers::ReadPlain(field.Value) ||
         isBareAddress(field, field.Value) || (!number.empty() && number != field.Value);
}

Filler::Filler(forms::Run& run, FormSpec spec)
    : Run(run), Spec(std::move(spec)), state_(std::make_unique<FillerState>(run)) {
  if (!run.Permit) return;
  // A label entered here makes try_emplace in WritesOtherwise fail, so an answer refused before
  // the review isn't offered for rewriting again.
  for (const FieldResult& seen : (*run.Permit)->Reviewed)
    if (seen.ErrKind == adapters::FieldKind("refused") && hasOtherWriting(seen))
      state_->Refused.emplace(seen.Label, seen.ErrAbout);
}
Filler::~Filler() = default;

std::vector<FieldResult> Filler::Unfilled() const {
  std::vector<FieldResult> unfilled;
  std::ranges::copy_if(Fields, std::back_inserter(unfilled),
                       [](const FieldResult& field) { return field.Required && text::isBlank(field.Value); });
  return unfilled;
}

const std::vector<Control>& Filler::Seen() const { return state_->Seen; }

Filler::Asks Filler::AsksNow() {
  const auto found = Discover();
  // A page that can't be read counts as one without questions, which gives Others if any were seen
  // before.
  const std::vector<Control> now = found ? *found : std::vector<Control>();
  // A page may use the same field for its next question, or add text to an answered one.
  const auto saysMore = [](const Control& one, const Control& other) {
    return text::contains(one.Label, other.Label) || text::contains(other.Label, one.Label);
  };
  // With the same id, one label must contain the other. With a different id, label and kind must
  // both be equal, as when the page has drawn the field anew.
  const auto isAsked = [&](const std::vector<Control>& all) {
    return [&](const Control& one) {
      return std::ranges::any_of(all, [&](const Control& other) {
        return other.ID == one.ID ? saysMore(one, other) : other.Label == one.Label && other.Kind == one.Kind;
      });
    };
  };
  const auto isKept = [&](const Control& before) {
    return std::ranges::any_of(now, [&](const Control& other) {
      return other.Value == before.Value && (other.ID == before.ID || other.Label == before.Label);
    });
  };
  // After a page was loaded again, its files are gone, and often its ticks too.
  const auto isTold = [](const Control& one) {
    return one.Kind != "file" && one.Kind != "checkbox" && !text::isBlank(one.Value);
  };
  const auto told = std::ranges::count_if(state_->Seen, isTold);
  const auto kept = std::ranges::count_if(state_->Seen, [&](const Control& one) { return isTold(one) && isKept(one); });
  const auto asked = std::ranges::count_if(state_->Seen, isAsked(now));
  // Must come first: with nothing seen, the next test would compare 0 with 0 and return Others.
  if (now.empty() && state_->Seen.empty()) return Asks::TheSame;
  // Half isn't enough: of 4 questions seen, 2 still asked mean a different step, 3 the same one.
  if (2 * asked <= std::ssize(state_->Seen)) return Asks::Others;
  // With 5 answers told, 2 kept mean a blank form (4 < 5) and 3 don't. Without any told answers
  // this is never true.
  if (2 * kept < told) return Asks::Again;
  // A question that already has a record in this step isn't new, even if it is missing from Seen.
  const auto isKnown = [&, isSeen = isAsked(state_->Seen)](const Control& one) {
    return state_->Records.InStep(one.ID) || isSeen(one);
  };
  return std::ranges::all_of(now, isKnown) ? Asks::TheSame : Asks::More;
}

// A view into Fields, which is no longer valid once a new record makes the vector grow.
std::span<FieldResult> Filler::OfStep() { return std::span(Fields).subspan(state_->Records.StepStart()); }

FieldResult* Filler::FieldOf(std::string_view elementId) {
  const auto place = state_->Records.PlaceOf(elementId);
  return place ? &Fields.at(*place) : nullptr;
}

bool Filler::WritesOtherwise() {
  // A control that is no longer in Seen is taken for a text field. Date inputs and calendars are
  // left out.
  const auto takesText = [&](size_t place) {
    const auto control = std::ranges::find(state_->Seen, state_->Records.At(place).Control, &Control::ID);
    return control == state_->Seen.end() || !(answers::IsDateInput(control->Type) || isCalendarType(control->Type));
  };
  bool any = false;
  for (size_t place = 0; place < Fields.size(); ++place) {
    FieldResult& field = Fields[place];
    // try_emplace stands last, so a label is used up only when its field is really to be
    // rewritten. Of two refused fields with the same label, only the first gets through. It also
    // stores what the error was about before the error is forgotten.
    if (field.ErrKind != adapters::FieldKind("refused") || !hasOtherWriting(field) || !takesText(place) ||
        !state_->Refused.try_emplace(field.Label, field.ErrAbout).second)
      continue;
    any = true;
    state_->Rewritten.insert(place);
    field.ForgetError();
    field.NeedsReview = false;
  }
  return any;
}

bool Filler::ResumeRejected() {
  static const std::string script = browser::PageScript(scripts::resumeRejected);
  // If the script fails, the résumé counts as not rejected.
  const auto rejected = Run.Tab.Call<bool>(Run.Life, script, Spec.Root);
  if (!rejected || !*rejected) return false;
  // Goes through the records of all steps, not just the present one.
  for (FieldResult& field : Fields)
    if (field.Intent == answers::IntentResume)
      field = Skipped(std::move(field), NoUpload("site rejected resume attachment"));
  return true;
}

FieldResult Filler::Filled(FieldResult field, std::string_view value, std::string_view source) {
  field.Value = value;
  field.Source = source;
  return field;
}

FieldResult Filler::Skipped(FieldResult field, const std::optional<Error>& error) {
  field.Value.clear();
  field.Source = "skipped";
  // The error is set first, because the next line looks at it. An optional field without an error
  // needs a review only if it did before.
  if (error) field.Fail(*error);
  field.NeedsReview = field.NeedsReview || field.Required || !field.Err.empty();
  return field;
}

}  // namespace quillon::forms
