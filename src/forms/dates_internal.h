#pragma once
// Fields for days, months and times: their notations, and the calendars that take no typing.
#include "answers/dates.h"
#include "answers/value.h"
#include "forms/run.h"

namespace quillon::forms {

// Field types of the browser for dates that can't be typed as one text.
bool isCalendarType(std::string_view type);
// Sets the date of a field that can't be typed into: the browser's own date field, a calendar, or one field for each
// part.
FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<answers::Date>& date);
// Sets a time that has one field for hours and one for minutes. `time` is in minutes after midnight.
Result<void> fillClock(Filler& filler, const browser::Element& element, int time);
// Opens a field's calendar and chooses a day with its lists, arrows and days. Returns the date that the field holds
// then: the day, or its month if only that is wanted; empty when it shows a different one.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control,
                         const answers::Date& date, bool isOpen = false);
// The same for a range: chooses two days.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control,
                         const std::pair<answers::Date, answers::Date>& days);
// Whether a text field opens a calendar when it gets the focus.
bool opensCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// Whether a calendar opens over the field as soon as it gets the focus.
bool opensOver(const Filler& filler, const browser::Element& element, const Control& control);
// Separates both ends of a range in a record.
constexpr std::string_view Span = " – ";
// daysIn: the two days that a text names. The second function enters them into a field for a range, and returns what
// that holds then; empty when it doesn't take them.
std::optional<std::pair<answers::Date, answers::Date>> daysIn(const Filler& filler, std::string_view text);
std::string fillSpan(Filler& filler, const browser::Element& element, const Control& control,
                     const std::pair<answers::Date, answers::Date>& days);
// Whether a calendar is visible beside a control.
bool showsCalendar(const Filler& filler, const Control& control);
// Whether no calendar is visible. It waits for one of the field before, which may still be closing.
bool showsNoCalendar(const Filler& filler, const Control& control);
// Clicks beside an open calendar. Some stay open over other questions until then, and only then keep or drop the typed
// date. Returns whether there was one.
bool leaveCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// Notations of a day or a month for a field that doesn't name its own: the one of the job's country, if known, then the
// one that everybody understands, then the one of the candidate's country. Where "01/02" could be read in two ways, the
// unambiguous one comes first.
std::vector<std::string> writingsOf(const Filler& filler, const browser::Element& element, std::string_view question,
                                    const answers::Date& date);
// Finds out in which order a calendar reads day and month, by typing a day that can't be a month. Empty when it takes
// no typed date.
std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, answers::Date date);

}  // namespace quillon::forms
