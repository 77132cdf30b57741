#pragma once
// Dates as people write them, and as fields want them.
#include <optional>
#include <string>
#include <string_view>

#include "base/time.h"

namespace quillon::answers {

struct Date {
  int Year = 0, Month = 0, Day = 0;  // a month or day of 0 wasn't said
  std::optional<int> At = {};        // the time of that day, in minutes after midnight, where it was said
  // As the browser's own field of this type ("date", "month", "week", "datetime-local") takes it; empty when it isn't
  // precise enough.
  std::string ForInput(std::string_view type) const;
  // In the form that a text field asks for: "DD/MM/YYYY", "mm-dd-yyyy", "TT.MM.JJJJ HH:mm", "MM/YYYY"; empty for any
  // other text.
  std::string Written(std::string_view shape) const;
  // As the program writes it for itself: "2021-03", "2021-03-15", "2021-03-15 17:30".
  std::string Plain() const;
  bool operator==(const Date&) const = default;
};
bool IsDateInput(std::string_view type);
// The form of a date that a field asks for, in its placeholder, its label or beside it: "DD/MM/YYYY"; empty when it
// names none.
std::string DateShapeIn(std::string_view placeholder, std::string_view label, std::string_view help = {});
bool NamesDay(std::string_view shape);  // "DD/MM/YYYY", and not "MM/YYYY"
// Whether a question about his start wants a day, and not how long it takes: "Eintrittstermin", "Available from".
bool AsksForDay(std::string_view question);
// Whether a question is put in English where few speak it. Who reads it may then write days in another order than
// people do there.
bool AsksInEnglishAbroad(std::string_view question, std::string_view country);
// Whether what a site says against an answer wants a date: "Please enter a valid date".
bool WantsDate(std::string_view objection);
// A date in exactly that form.
std::optional<Date> ReadWritten(std::string_view shape, std::string_view text);
// A date as the program writes it for itself (Date::Plain). Nothing for any other text.
std::optional<Date> ReadPlain(std::string_view text);

// "today", 2021-03-15, 2021/3/15, 2021-03, 2021, 3/15/2021, 3/15/21, 3.15.2021, 3/2021, "March 2021", "Mar 15, 2021",
// "15 March 2021", "15 de março de 2021", each also behind the day of the week and before a time of the day.
// 03/04/2021 is in March, or in April where the day stands first; what can only be read one way is.
std::optional<Date> ReadDate(std::string_view text, const Time& now, bool dayFirst = false);

}  // namespace quillon::answers
