// Dates that the page has calendars, lists or several fields for.
#include "answers/options.h"
#include "answers/scopes.h"
#include "base/text.h"
#include "forms/dates.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, Date date) {
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  std::vector<std::string> shapes{"DD/MM/YYYY", "MM/DD/YYYY", "YYYY-MM-DD", "DD.MM.YYYY", "DD-MM-YYYY"};
  if (home == "us") std::swap(shapes[0], shapes[1]);
  const std::string wanted = date.ForInput("date");
  date.Day = 28;
  filler.Expect(control, field, date.ForInput("date"), true);  // some pages save it at once, and the right one after it
  const auto taken = std::ranges::find_if(shapes, [&](const std::string& shape) {
    return filler.TypeAndEnter(element, date.Written(shape), control) && objectionTo(filler, element).empty();
  });
  filler.Expect(control, field, wanted, true);
  return taken == shapes.end() ? std::string() : *taken;
}

bool isCalendarType(std::string_view type) { return type == "calendar" || type == "parts"; }

namespace {

struct DatePart {
  std::string id, kind, text;
  bool right = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("kind", self.kind);
    field("text", self.text);
    field("right", self.right);
  }
};

// A date whose day, month and year are fields of their own, one after the other.
Result<void> fillParts(Filler& filler, const browser::Element& element, const Date& date) {
  static const std::string script = formScript(scripts::dateParts, {scripts::dateFields});
  static const std::string choose = browser::PageScript(scripts::selectOptions);
  const Context& life = filler.Run.Life;
  const auto parts = [&] { return element.Call<std::vector<DatePart>>(life, script, date.Year, date.Month, date.Day); };
  const auto found = TRY(parts());
  if (date.Day == 0 && found.size() > 2) return fail(NotDate(date.ForInput("month")));
  for (const DatePart& part : found) {
    if (part.right) continue;
    if (part.text.empty()) return fail(answers::NoOption(date.ForInput("date")));
    const auto field = TRY(filler.Element(part.id));
    if (part.kind == "select") {
      TRY(field.Call<bool>(life, choose, std::vector<std::string>{part.text}));
    } else if (part.kind == "text") {
      TRY(filler.TypeInto(field, part.text, {.ID = part.id, .Kind = part.kind}));
    } else {
      TRY(forms::Click(life, field));
      TRY(filler.Insert(part.text));
    }
  }
  const auto isRight = [&] {
    const auto now = parts();
    return now && !now->empty() && std::ranges::all_of(*now, &DatePart::right);
  };
  if (!ComesTrue(filler.Run, ChoiceShows, isRight)) return fail(NotKept(""));
  return {};
}

}  // namespace

FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<Date>& date) {
  if (isCalendarType(control.Type)) {
    const bool month = control.Type == "parts" && date && date->Month > 0;  // it may want no day
    if (!date || (date->Day == 0 && !month)) return Filler::Skipped(std::move(field), NotDate(value.Text));
    if (control.Type == "parts") {
      if (const auto typed = fillParts(filler, element, *date); !typed)
        return Filler::Skipped(std::move(field), typed.error());
      return Filler::Filled(std::move(field), date->ForInput(date->Day ? "date" : "month"), value.Source);
    }
    const bool set =
        element.Call<bool>(filler.Run.Life, scripts::setCalendar, date->Year, date->Month, date->Day).value_or(false);
    if (!set || text::isBlank(filler.Read(control)))
      return Filler::Skipped(std::move(field), OnlyYours(i18n::T("only you can pick a day in this calendar",
                                                                 "só você pode escolher um dia neste calendário")));
    return Filler::Filled(std::move(field), date->ForInput("date"), value.Source);
  }
  const std::string wanted = date ? date->ForInput(control.Type) : "";
  if (wanted.empty()) return Filler::Skipped(std::move(field), NotDate(value.Text));
  if (auto set = element.Call(filler.Run.Life, scripts::setValue, wanted); !set)
    return Filler::Skipped(std::move(field), set.error());
  if (const std::string shown = filler.Read(control); shown != wanted)
    return Filler::Skipped(std::move(field), NotKept(shown));
  return Filler::Filled(std::move(field), wanted, value.Source);
}

}  // namespace quillon::forms
