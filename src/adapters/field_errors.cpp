/*
 * Ties a kind to the error of a field and finds it again later. FieldError puts kind and subject
 * into an Error as a Said, and FieldErrorOf takes them out. For texts stored without a kind,
 * FieldErrorOfOldText goes through `marks` instead. Whatever neither way recognises becomes
 * "failed".
 */
#include "adapters/field_errors.h"

#include <algorithm>

#include "adapters/outcomes.h"
#include "base/json.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

// Known only in this file, so FieldError is the one way to make it and FieldErrorOf the one way to
// look for it.
struct Said {
  FieldErrorInfo Info;
  std::string Text;
  std::string text() const { return Text; }
};

// Where a kind was known by its text, and what stands in quotation marks before or after that.
struct Mark {
  std::string_view words, kind;
  // A row that names no place matches its words anywhere in the text.
  enum { Anywhere, Start, End } at = Anywhere;
};
// The first row that matches wins, so the order counts: "answerer: 5 matches no option" must be
// met by "answerer: " before the ending is tried. These words have to stay as they were stored,
// whatever newer messages say. FieldKind stops the build if a kind is misspelt.
constexpr Mark marks[] = {
    // Before all others: any words may follow.
    {"the form says: ", FieldKind("refused"), Mark::Start},
    {"o formulário diz: ", FieldKind("refused"), Mark::Start},
    {"answerer: ", FieldKind("no_answer"), Mark::Start},
    {"typed when you send", FieldKind("typed_when_sent"), Mark::Start},
    {"preenchido quando você enviar", FieldKind("typed_when_sent"), Mark::Start},
    {"they only show once this one ", FieldKind("unseen_steps"), Mark::Start},
    {"só aparecem depois que esta ", FieldKind("unseen_steps"), Mark::Start},
    {"Gupy has them from an earlier visit", FieldKind("earlier_steps"), Mark::Start},
    {"a Gupy as tem de uma visita anterior", FieldKind("earlier_steps"), Mark::Start},
    {"the site takes this file at once", FieldKind("upload_held_back"), Mark::Start},
    {"o site recebe este arquivo na hora", FieldKind("upload_held_back"), Mark::Start},
    {"the form can't be sent without it", FieldKind("needed"), Mark::Start},
    {"o formulário não pode ser enviado sem isto", FieldKind("needed"), Mark::Start},
    {"the form asks for this only now", FieldKind("asked_late"), Mark::Start},
    {"o formulário só pede isto agora", FieldKind("asked_late"), Mark::Start},
    {"only you can ", FieldKind("yours"), Mark::Start},
    {"só você pode ", FieldKind("yours"), Mark::Start},
    {"the CPF in your answers is mistyped", FieldKind("mistyped"), Mark::Start},
    {"o CPF nas suas respostas tem um erro", FieldKind("mistyped"), Mark::Start},
    {"file did not attach", FieldKind("no_upload"), Mark::Start},
    {"site rejected resume attachment", FieldKind("no_upload"), Mark::Start},
    {"the resume did not upload", FieldKind("no_upload"), Mark::Start},
    {"the file that was uploaded has gone", FieldKind("no_upload"), Mark::Start},
    {"the site didn't take the file", FieldKind("no_upload"), Mark::Start},
    {"o site não aceitou o arquivo", FieldKind("no_upload"), Mark::Start},
    {"the site didn't finish taking the file", FieldKind("no_upload"), Mark::Start},
    {"o site não terminou de receber o arquivo", FieldKind("no_upload"), Mark::Start},
    {" matches no option", FieldKind("no_option"), Mark::End},
    {" is not a date", FieldKind("no_date"), Mark::End},
    {" is not a number", FieldKind("no_number"), Mark::End},
    {" is not an amount", FieldKind("no_number"), Mark::End},
    {" has no place in this form", FieldKind("no_place"), Mark::End},
    {" is too long for this field", FieldKind("too_long"), Mark::End},
    {"did not stick (", FieldKind("not_kept")},
    {" did not stick", FieldKind("not_chosen"), Mark::End},
    {"did not toggle", FieldKind("not_chosen"), Mark::End},
    {" could not be cleared", FieldKind("not_chosen"), Mark::End},
    {"field disappeared from the page", FieldKind("gone")},
};

// Takes everything from the first quotation mark to the last, so marks inside the answer stay part
// of it. None or a single one gives an empty string.
std::string inQuotationMarks(std::string_view text) {
  const size_t begin = text.find('"'), end = text.rfind('"');
  if (begin == std::string_view::npos || begin == end) return {};
  const std::string_view quoted = text.substr(begin, end - begin + 1);
  // Read as a JSON string to undo the escapes: "say \"soon\"" becomes say "soon". If that fails,
  // the text between the marks is taken as it stands.
  return json::read<std::string>(quoted).value_or(std::string(quoted.substr(1, quoted.size() - 2)));
}

}  // namespace

const FieldErrorKindInfo& FindFieldKind(std::string_view name) {
  const auto found = std::ranges::find(FieldErrorKinds, name, &FieldErrorKindInfo::Name);
  // An unknown name gets the last row, so "failed" must remain at the end of FieldErrorKinds.
  return found == std::end(FieldErrorKinds) ? std::end(FieldErrorKinds)[-1] : *found;
}

// The kind is copied without being looked up; writing it as FieldKind("...") is what checks it, at
// compile time.
Error FieldError(std::string_view kind, std::string text, std::string_view about, std::vector<Error> causes) {
  return Error::of(Said{{std::string(kind), std::string(about)}, std::move(text)}, std::move(causes));
}

FieldErrorInfo FieldErrorOf(const Error& error) {
  const auto* said = error.as<Said>();
  return said ? said->Info : FieldErrorInfo{std::string(FieldKind("failed")), {}};
}

FieldErrorInfo FieldErrorOfOldText(std::string_view error) {
  // No text means no error, so the kind stays empty and doesn't become "failed".
  if (error.empty()) return {};
  const auto found = std::ranges::find_if(marks, [&](const Mark& mark) {
    if (mark.at == Mark::Start) return error.starts_with(mark.words);
    return mark.at == Mark::End ? error.ends_with(mark.words) : text::contains(error, mark.words);
  });
  if (found == std::end(marks)) return {std::string(FieldKind("failed")), {}};
  // Being busy was stored as one more answer of the service, so it is told apart by the present
  // wording of ErrServiceBusy. If that changes, old records are read as "no_answer".
  if (found->kind == FieldKind("no_answer") && text::contains(error, ErrServiceBusy.text()))
    return {std::string(FieldKind("busy")), {}};
  // For these two kinds the subject is all that follows the opening words, quotation marks
  // included. Cutting by length is right because their rows all match at the start.
  const bool itsWords = found->kind == FieldKind("refused") || found->kind == FieldKind("no_answer");
  return {std::string(found->kind),
          itsWords ? std::string(error.substr(found->words.size())) : inQuotationMarks(error)};
}

}  // namespace quillon::adapters
