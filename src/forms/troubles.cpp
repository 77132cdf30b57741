#include "forms/troubles.h"

#include "answers/dates.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::forms {

using adapters::FieldError;
using adapters::FieldKind;

Error NotDate(std::string_view answer) {
  const auto date = answers::ReadDate(answer, Time());
  if (date && date->Day > 0 && !date->At)
    return FieldError(FieldKind("no_time"), fmt::format("{} names no time of the day", text::quoted(answer)), answer);
  const std::string_view wrong = date && date->Month == 0 ? "names no month" : "is not a date";
  return FieldError(FieldKind("no_date"), fmt::format("{} {}", text::quoted(answer), wrong), answer);
}
Error NotNumber(std::string_view answer) {
  return FieldError(FieldKind("no_number"), fmt::format("{} is not a number", text::quoted(answer)), answer);
}
Error TooLong(std::string_view answer) {
  return FieldError(FieldKind("too_long"), fmt::format("{} is too long for this field", text::quoted(answer)), answer);
}

Error NotKept(std::string_view shown) {
  return FieldError(FieldKind("not_kept"), fmt::format("value did not stick (page shows {})", text::quoted(shown)),
                    shown);
}
Error NotChosen(std::string_view choice) {
  return FieldError(FieldKind("not_chosen"), fmt::format("selection {} did not stick", text::quoted(choice)), choice);
}
Error NotCleared(std::string_view shown) {
  return FieldError(FieldKind("not_kept"), fmt::format("{} could not be cleared", text::quoted(shown)), shown);
}
Error AskedOnlyNow() {
  return FieldError(FieldKind("asked_late"), i18n::T("the form asks for this only now: look at it, then send it again",
                                                     "o formulário só pede isto agora: confira e envie de novo"));
}
Error ToldOnTheWay() {
  return FieldError(FieldKind("told_ahead"),
                    i18n::T("this step only showed on the way: look at it before the application is sent",
                            "esta etapa só apareceu no caminho: confira antes que a candidatura seja enviada"));
}
Error Refused(std::string_view words) {
  return FieldError(FieldKind("refused"), i18n::Sprintf("the form says: {}", "o formulário diz: {}", words), words);
}
Error NoUpload(std::string text, std::string_view words) {
  return FieldError(FieldKind("no_upload"), std::move(text), words);
}

Error OnlyYours(std::string text) { return FieldError(FieldKind("yours"), std::move(text)); }

}  // namespace quillon::forms
