/*
 * Answers a text field about an emergency contact from what the profile told another form. One
 * word search marks both the parts that the field wants and the saved answers that qualify. Those
 * answers are split into name, relation and phone, and the wanted parts are joined in that order,
 * whatever order the field names them in.
 */
#include <vector>

#include "answers/emergency_contact_internal.h"
#include "answers/known_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// Bits, so that one text can ask for several parts. The middle three must stay adjacent and in
// this order, because name << i is the bit of told[i].
constexpr uint32_t contact = 1, name = 2, relation = 4, phone = 8, other = 16, parts = name | relation | phone;

uint32_t askedIn(std::string_view text) {
  static const Phrases words{
      {contact,
       {"emergency", "emergencies", "next of kin", "emergencia", "emergencias", "urgencia", "notfall",
        "notfallkontakt"}},
      {name, {"name", "names", "who", "nome", "nombre"}},
      {relation, {"relationship", "relation", "related", "relacao", "relacion", "parentesco", "vinculo"}},
      {phone,
       {"phone", "number", "telephone", "tel", "mobile", "cell", "no", "telefone", "telefono", "celular", "telemovel",
        "movil", "numero"}},
      {other,
       {"address", "email", "mail", "work", "2", "second", "another", "endereco", "direccion", "morada", "procedure",
        "procedures", "medical", "can you", "do you", "are you"}}};
  return words.in(Normalize(inEnglish(text)));
}

}  // namespace

std::string toldOfEmergencyContact(const Asked& asked) {
  const std::string_view over = text::isBlank(asked.control.Over) ? asked.control.Heading : asked.control.Over;
  const uint32_t wanted = askedIn(fmt::format("{} {} {}", over, asked.control.Label, asked.control.Help));
  if (!typesText(asked.control) || !(wanted & contact) || (wanted & other)) return "";
  std::string told[3];  // name, relation, phone
  for (const profile::Answer& answer : asked.profile().Answers) {
    const uint32_t said = askedIn(answer.Question);
    if (!(said & contact) || (said & other)) continue;
    if (!(wanted & parts)) return answer.Text;  // as he wrote it
    static const Pattern between(R"(\s*[,;()\n]\s*|\s[-–]\s)"), number(R"(\+?\d[\d ()./-]{5,}\d)"), small(R"(^\p{Ll})");
    // The first find wins, also across saved answers: later ones only fill gaps.
    const auto keep = [&](size_t place, std::string_view text) {
      if (told[place].empty()) told[place] = std::string(text::trim(text));
    };
    // The number gives way to a comma, so it can't stick to a name: "Ann Lee (sister) 555 0100"
    // leaves "Ann Lee" and "sister". A small first letter marks the relation, unless the saved
    // question asked for the relation alone.
    const std::string plain = number.replaceAll(answer.Text, ",");
    for (const std::string_view part : between.split(plain))
      if (const std::string_view one = text::trim(part); !one.empty())
        keep(small.matches(one) || (said & parts) == relation ? 1 : 0, one);
    if (const auto digits = number.find(answer.Text)) keep(2, (*digits)[0]);
  }
  std::vector<std::string> found;
  for (size_t i = 0; i < std::size(told); ++i)
    if (wanted & (name << i)) {
      // One missing part empties the whole answer, so a form never gets half of what it wants.
      if (told[i].empty()) return "";
      found.push_back(told[i]);
    }
  return text::join(found, ", ");
}

}  // namespace quillon::answers
