/*
 * Judges the JSON text of a site's answer in two independent ways: SaysNo decides whether it
 * reports an error, and WhyNot gathers the sentences that explain one. Both go by the names of
 * members. WhyNot doesn't check that there was an error: it would also return the `message` of a
 * success, so it is of use only once a refusal is known. Text that can't be read as JSON gives
 * false and an empty string.
 */
#include <algorithm>
#include <vector>

#include "base/json.h"
#include "base/pattern.h"
#include "base/text.h"
#include "guard/site_answers_internal.h"

namespace quillon::guard::detail {

// Recognises a refusal by the names of the members: one for errors that isn't empty, or one for success that is false.
static bool saysNo(const json::Value& answer, bool wrapped) {
  // Stands in two patterns, `faults` for names and `bad` for values, so a word added here changes
  // both.
  static const std::string fault = "(errors?|erros?|errores|erreurs?|errore|errori|fehler|fouten|fout|fejl|feil|fel)";
  static const Pattern faults("(?i)^(has_?)?" + fault +
                              R"((_?(messages?|codes?|fields|texts?))?$|^(invalid|validation)_?(fields|errors)$)"),
      success(R"((?i)^(is_?)?(success|successful|ok|sucesso|exito|éxito|succes|succès|successo|erfolg|erfolgreich)$)"),
      outcome(R"((?i)^(status|result|outcome|estado|situacao|resultado|resultat|ergebnis)$)"),
      bad("(?i)^(" + fault +
          R"(|fail|failed|failure|invalid|refused|denied|spam|falha|fallo|inv[aá]lido|[eé]chec|ung[uü]ltig|rejected|incomplete)$|[_ -](error|failed|missing|invalid|rejected)$)"),
      nothing(R"((?i)^\s*(0|false|no|none|null|ok)?\s*$)"), wrapper(R"((?i)^(data|result|response)$)");
  for (size_t i = 0; i < answer.keys().size(); ++i) {
    const std::string& name = answer.keys()[i];
    const json::Value& value = answer.items()[i];
    const bool plain = value.items().empty();
    const std::string_view text = value.kind() == json::Kind::boolean  ? (value.boolean() ? "true" : "false")
                                  : value.kind() == json::Kind::number ? value.number()
                                                                       : value.string();
    // An empty value is no error: {"errors":[]} and {"error":"none"} pass, while {"errors":["x"]}
    // is a refusal.
    if (faults.matches(name) && !(plain && nothing.matches(text))) return true;
    if (success.matches(name) && plain && !text.empty() && text != "ok" && nothing.matches(text)) return true;
    if (outcome.matches(name) && bad.matches(text)) return true;
    // Goes down one level only: {"data":{"success":false}} is a refusal, but a second wrapper
    // inside `data` isn't opened.
    if (!wrapped && wrapper.matches(name) && saysNo(value, true)) return true;
  }
  return false;
}
bool SaysNo(std::string_view body) {
  const auto answer = json::read<json::Value>(body);
  return answer && answer->kind() == json::Kind::object && saysNo(*answer, false);
}

// Collects the sentences that tell what is wrong, with the name of the field that they are about.
static void findReasons(const json::Value& answer, bool wrong, std::vector<std::string>& reasons,
                        const std::string& about = "") {
  static const Pattern speaks(
      R"((?i)err(o|eu)r?|fehler|fout|fe[ij]l|fault|invalid|message|^(msg|details?|reason|description|mensagem|mensaje)$)"),
      aside(R"((?i)^(path|code|type|field|name|stack|trace|exception|extensions)$)"),
      sentence(R"(^\p{L}[^<>{}]*\s[^<>{}]*\s[^<>{}]*$)"), lacks("(?i)^(is )?(required|missing|blank|empty|invalid)$");
  constexpr size_t most = 3, longest = 300;
  std::string said(answer.kind() == json::Kind::string ? text::trim(answer.string()) : "");
  // A sentence has at least two spaces, as in "Phone is missing". A bare "required" tells
  // something only beside a field's name.
  const bool tells = sentence.matches(said) || (!about.empty() && lacks.matches(said));
  if (!about.empty()) said = fmt::format("{}: {}", about, said);
  if (wrong && said.size() < longest && reasons.size() < most && tells &&
      std::ranges::find(reasons, said) == reasons.end())
    reasons.push_back(said);
  for (size_t i = 0; i < answer.items().size(); ++i) {
    const std::string name(i < answer.keys().size() ? answer.keys()[i] : "");
    // In {"errors":{"phone":["required"]}}, `errors` sets `wrong`, `phone` then becomes `about`,
    // and the list's element has no name and keeps it: "phone: required".
    const bool names = wrong && !name.empty() && !speaks.matches(name);
    if (!aside.matches(name))
      findReasons(answer.items()[i], wrong || speaks.matches(name), reasons, names ? name : about);
  }
}
std::string WhyNot(std::string_view body) {
  std::vector<std::string> reasons;
  if (const auto answer = json::read<json::Value>(body)) findReasons(*answer, false, reasons);
  return text::join(reasons, " ");
}

}  // namespace quillon::guard::detail
