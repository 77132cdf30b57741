// The people of whom he has told a form: who speaks for him, and whom to call when something happens to him.
#include <array>
#include <bit>
#include <map>
#include <span>

#include "answers/known_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/words/history_internal.h"
#include "answers/words/labels_internal.h"
#include "judge/form_texts.h"

namespace quillon::answers {

namespace {

// What is asked of somebody, and what else such a question says.
enum : uint32_t {
  name = 1,
  title = 2,
  company = 4,
  relation = 8,
  phone = 16,
  email = 32,
  parts = 63,
  given = 64,
  surname = 128,
  referee = 256,
  second = 512,
  third = 1024,
  salutation = 2048,  // or a job title
  idle = 4096,
  contact = 8192,  // in an emergency
  other = 16384,
};

uint32_t askedIn(std::string_view text) {
  static const Phrases words{{referee, phrasesIn(judge::RefereeWords())},
                             {referee, {"referente"}},
                             {idle, phrasesIn(words::aroundReferees)},
                             {name, {"name", "names", "nome", "nombre", "nombres"}},
                             {name | given, {"forename"}},
                             {name | surname, {"last", "surname", "sobrenome", "apellido", "apellidos"}},
                             {salutation, {"title"}},
                             {title, phrasesIn(words::jobsOfReferees)},
                             {company, phrasesIn(words::companiesOfReferees)},
                             {relation, phrasesIn(words::relations)},
                             {phone, phrasesIn(words::phonesNamed)},
                             {email, {"email", "mail", "correo", "electronico"}},
                             {second, {"2", "second", "two", "segunda"}},
                             {third, {"3", "third", "terceira", "tercera"}}};
  static const Pattern mail(R"((?i)\be-mail\b)"), forename(R"((?i)\b(?:first|given) name\b)");
  const std::string plain =
      replaced<words::howHeKnowsThem>(forename.replaceAll(mail.replaceAll(inEnglish(text), "email"), "forename"),
                                      [](const Match& who) { return fmt::format("relationship {}", who[1]); });
  const uint32_t found = marksOfAll(words, Normalize(plain));
  return (found & salutation) && !(found & title) ? 0 : found;
}

size_t placeIn(uint32_t asked) { return asked & third ? 2 : asked & second ? 1 : 0; }

using Person = std::map<uint32_t, std::string>;  // by what he has told

// What he has told of somebody, as far as it is wanted; nothing where a part is missing.
std::vector<std::string> toldOf(const Person& one, uint32_t wanted) {
  std::vector<std::string> told;
  for (uint32_t part = name; part <= email; part <<= 1) {
    if (!(wanted & part)) continue;
    const auto known = one.find(part);
    if (known == one.end()) return {};
    told.push_back(known->second);
  }
  return told;
}

// What stands over a field alone, or over its part of the form.
std::string_view headingOf(const Control& control) {
  return text::isBlank(control.Over) ? control.Heading : control.Over;
}

// "General Manager, Kessock House Hotel", "depot manager at Otago Urban Buses"
void tellPlace(Person& one, std::string_view told) {
  static const Pattern apart(R"((?i)^(.+?)(?:,\s+|\s+(?:at|na|no|en)\s+)(.+)$)");
  const auto both = apart.find(told);
  one.try_emplace(title, both ? (*both)[1] : told);
  if (both) one.try_emplace(company, (*both)[2]);
}

// "Alasdair Munro, General Manager, Kessock House Hotel (my manager), a.munro@example.com, 01463 496 0112"; without the
// name where that was not asked for.
void tellAll(Person& one, std::string_view all, bool named = true) {
  static const Pattern beside(R"((?i)\s*\((my [^()]+)\))");
  if (const auto how = beside.find(all)) one.try_emplace(relation, (*how)[1]);
  const std::string told = beside.replaceAll(all, "");
  static const Pattern address(R"(\S+@\S+\.\w+)"), number(R"(^\+?[\d ()/.-]{7,}$)");
  std::vector<std::string_view> others;
  for (const std::string_view part : text::split(told, ",")) {
    const std::string_view plain = text::trim(part);
    if (const auto mail = address.find(plain))
      one.try_emplace(email, (*mail)[0]);
    else if (number.matches(plain))
      one.try_emplace(phone, plain);
    else if (text::lower(plain).starts_with("my "))
      one.try_emplace(relation, plain);
    else if (!plain.empty())
      others.push_back(plain);
  }
  const size_t place = named ? 1 : 0;
  if (others.empty() || others.size() > place + 2) return;
  if (named) one.try_emplace(name, others[0]);
  if (others.size() > place) tellPlace(one, text::join(std::span(others).subspan(place), ", "));
}

// "Name, relationship, phone": what stands where a position could stand is what was asked for.
void tellAsked(Person& one, uint32_t asked, std::string_view told) {
  Person all;
  tellAll(all, told, (asked & name) != 0);
  if ((asked & relation) && !(asked & title) && !all.contains(relation))
    if (const auto how = all.extract(title)) all[relation] = how.mapped();
  one.merge(all);
}

std::array<Person, 3> toldReferees(const profile::Profile& profile) {
  std::array<Person, 3> all;
  for (const profile::Answer& answer : profile.Answers) {
    const uint32_t told = askedIn(answer.Question);
    const std::string_view text = text::trim(answer.Text);
    if (!(told & referee) || text.empty() || (told & (given | surname))) continue;
    Person& one = all[placeIn(told)];
    static const Pattern number(R"((?:^|\s)[1-3][.)]\s+)");  // "1. Karen Hollis, … 2. Dave Rountree, …"
    if (const auto each = number.split(text); (told & parts) == 0 && each.size() > 2 && each.size() <= all.size() + 1)
      for (size_t i = 1; i < each.size(); ++i) tellAll(all[i - 1], each[i]);
    else if (const uint32_t part = told & parts; part == 0)
      tellAll(one, text);
    else if ((part & ~company) == title)  // "Job title and company"
      tellPlace(one, text);
    else if (std::has_single_bit(part))
      one.insert_or_assign(part, std::string(text));
    else if (text::contains(text, ","))
      tellAsked(one, part, text);
  }
  return all;
}

}  // namespace

std::vector<std::string> refereesTold(const profile::Profile& profile) {
  std::vector<std::string> names;
  for (const Person& one : toldReferees(profile))
    if (const auto known = one.find(name); known != one.end()) names.push_back(known->second);
  return names;
}

std::string toldOfReferee(const Asked& asked) {
  if (!typesText(asked.control)) return "";
  const std::string label = CleanLabel(asked.control.Label);
  uint32_t wanted = askedIn(fmt::format("{} {}", label, headingOf(asked.control)));
  if (!(wanted & referee)) wanted = askedIn(label);
  if (!(wanted & referee) || !(wanted & parts)) return "";
  Person one = toldReferees(asked.profile())[placeIn(wanted)];
  // "Position / relationship to you": where he works and as what says how he knows him.
  if ((wanted & relation) && (wanted & title) && !one.contains(relation) && one.contains(title)) {
    one[relation] = one[title] + (one.contains(company) ? ", " + one[company] : "");
    wanted &= ~(title | company);
  }
  const std::vector<std::string> told = toldOf(one, wanted);
  if (told.size() == 1 && (wanted & (given | surname))) {
    const NameParts split = SplitName(told[0]);
    return wanted & given ? split.First : split.Rest;
  }
  return text::join(told, ", ");
}

// What a text asks of whom to call in an emergency.
static uint32_t askedOfContact(std::string_view text) {
  static const Phrases words{
      {contact, phrasesIn(words::emergency)},     {name, {"name", "names", "who", "nome", "nombre"}},
      {relation, phrasesIn(words::relations)},    {relation, {"related"}},
      {phone, phrasesIn(words::emergencyPhones)}, {other, phrasesIn(words::notOfEmergency)}};
  const uint32_t asked = words.in(Normalize(inEnglish(text)));
  return asked & other ? 0 : asked;
}

std::string toldOfEmergencyContact(const Asked& asked) {
  const Control& control = asked.control;
  const uint32_t wanted = askedOfContact(fmt::format("{} {} {}", headingOf(control), control.Label, control.Help));
  if (!typesText(control) || !(wanted & contact)) return "";
  Person one;
  for (const profile::Answer& answer : asked.profile().Answers) {
    const uint32_t said = askedOfContact(answer.Question);
    if (!(said & contact)) continue;
    if (!(wanted & parts)) return answer.Text;  // as he wrote it
    static const Pattern between(R"(\s*[,;()\n]\s*|\s[-–]\s)"), number(R"(\+?\d[\d ()./-]{5,}\d)"), small(R"(^\p{Ll})");
    const std::string plain = number.replaceAll(answer.Text, ",");
    for (const std::string_view part : between.split(plain))
      if (!text::isBlank(part))
        one.try_emplace(small.matches(part) || (said & parts) == relation ? relation : name, text::trim(part));
    if (const auto digits = number.find(answer.Text)) one.try_emplace(phone, (*digits)[0]);
  }
  return text::join(toldOf(one, wanted), ", ");
}

}  // namespace quillon::answers
