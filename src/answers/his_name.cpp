#include <algorithm>
#include <optional>
#include <span>

#include "answers/fact_names_internal.h"
#include "answers/his_name_internal.h"
#include "answers/intents.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/names_internal.h"
#include "judge/countries.h"

namespace quillon::answers {
namespace {

using Names = std::span<const std::string>;

// How people are named in some countries.
enum Naming : uint32_t {
  Spanish = 1,
  Portuguese = 2,
  OfPortugal = 4,
  AllNames = 8,     // forms ask there for all given names, and not for the first one
  OneSurname = 16,  // without a hyphen it is one word: what stands before it is a middle name
};
uint32_t namingIn(std::string_view country) {
  static const Phrases countries{{Spanish | AllNames, phrasesIn(words::twoSurnames)},
                                 {Portuguese | AllNames, {"pt", "br", "ao", "mz", "cv"}},
                                 {OfPortugal, {"pt"}},
                                 {AllNames, {"it"}},
                                 {OneSurname, {"dk", "no"}}};
  return countries.of(country);
}
// Of the country that he comes from, wherever he lives now.
uint32_t namingOf(const profile::Profile& profile) {
  uint32_t all = namingIn(judge::CountryOf(profile.Basics.Location));
  for (const std::string& country : citizenshipOf(profile.Preferences.WorkAuthorization).countries)
    all |= namingIn(country);
  return all;
}

// As it stands in addresses: "delavega".
std::string written(std::string_view name) { return text::replaceAll(Normalize(name), " ", ""); }

enum class Kind { Given, Family, Either, Unknown };
Kind kindOf(std::string_view name) {
  const std::string normal = Normalize(name);
  const std::string_view last = std::string_view(normal).substr(normal.rfind(' ') + 1);
  if (isOneOf<words::givenOrFamilyNames>(last)) return Kind::Either;
  if (text::contains(normal, " "))
    return isOneOf<words::namedAfter>(last) ? Kind::Given : Kind::Family;  // "del Carmen", "de Wit"
  const bool initial = text::characters(normal) == 1;
  return initial || isOneOf<words::givenNames>(normal) ? Kind::Given : Kind::Unknown;
}

// Which of his names follows the first one where he writes himself: 2 for "Ana Lena Vogt" in "ana.vogt". 0: none that
// tells anything, as in "ana-lena-vogt".
size_t shownSurname(Names names, const profile::Basics& basics) {
  std::vector<std::string> places{written(text::cut(basics.Email, "@").before)};
  for (const profile::Link& link : basics.Links) places.push_back(written(link.URL));
  const std::string first = written(names[0]);
  for (size_t i = names.size() - 1; i > 0; --i) {
    const std::string both = first + written(names[i]);
    const std::string more = i == 1 && names.size() > 2 ? both + written(names[2]) : "";
    for (const std::string& place : places)
      if (both.size() > first.size() + 2 && text::contains(place, both) &&
          (more.empty() || !text::contains(place, more)))
        return i;
  }
  return 0;
}

// With which of his names the surnames begin.
std::optional<size_t> surnamesFrom(Names names, const profile::Profile& profile) {
  const size_t last = names.size() - 1;
  const uint32_t naming = namingOf(profile);
  if (last < 2 || (naming & OneSurname)) return last;
  const bool spanish = naming & Spanish, portuguese = !spanish && (naming & Portuguese);
  // "Hugo Armando Téllez Rosas"
  if (spanish && last > 2 && kindOf(names[last - 1]) != Kind::Given) return last - 1;
  const size_t shown = shownSurname(names, profile.Basics);
  // "ignacio.vidal" parts the name by which he is called from a surname.
  if (spanish &&
      text::equalFold(text::cut(profile.Basics.Email, "@").before,
                      fmt::format("{}.{}", written(names[0]), written(names[1]))) &&
      kindOf(names[1]) != Kind::Given)
    return 1;
  for (size_t i = 1; i < last; ++i) {
    const Kind kind = kindOf(names[i]);
    if (kind == Kind::Given) continue;
    if (kind == Kind::Family) return i;
    const bool either = kind == Kind::Either, skipped = i < shown;
    // In Portugal people are called by the last of their surnames, in Spain by the first one, elsewhere they have one.
    if (skipped && !portuguese && (either || !spanish)) continue;
    if (!either && (portuguese || (spanish && !skipped) || i == shown)) return i;
    return std::nullopt;
  }
  return last;
}

// Where he has told it himself: by an answer ("Surname": "Tan", "Given names": "Wei Ling"), or by the point in
// "weiling.tan". One of two surnames doesn't tell where the given names end.
void asHeDivides(NameParts& names, std::string_view name, const profile::Profile& profile) {
  const std::vector<std::string_view> words = text::fields(name);
  const std::string address(text::cut(profile.Basics.Email, "@").before);
  const auto isCalled = [&](std::string_view part, std::string_view intent) {
    return std::ranges::any_of(profile.Answers, [&](const profile::Answer& answer) {
      if (!text::equalFold(text::trim(answer.Text), part) || Classify("text", {answer.Question}) != intent)
        return false;
      const auto facts = factsNamed(Normalize(answer.Question));
      return std::ranges::find(facts, FactNamePart) == facts.end() &&
             std::ranges::find(facts, FactPreferredName) == facts.end();
    });
  };
  for (size_t first = 1; first < words.size(); ++first) {
    const NameParts parts{text::join(std::span(words).first(first), " "),
                          text::join(std::span(words).subspan(first), " ")};
    const bool given = first > 1 && isCalled(parts.First, IntentFirstName),
               family = isCalled(parts.Rest, IntentLastName);
    if (given || text::equalFold(address, fmt::format("{}.{}", written(parts.First), written(parts.Rest))))
      names = parts;
    else if (family && names.First.empty())
      names = parts;
    else if (family)
      names.Rest = parts.Rest;  // "Brandão" of "Tavares Brandão"
    else if (isCalled(parts.First, IntentLastName))
      names = {parts.Rest, parts.First};  // "Tan Wei Ling"
    else
      continue;
    return;
  }
}

}  // namespace

std::string_view withoutTitles(std::string_view name) {
  static const Pattern addressed(R"(^(?:(?:\p{L}{2,}\.(?:-?\p{L}+\.?)*|\([^()]*\)|Dr|Dra|Prof|Mr|Mrs|Ms)\s+)+)");
  if (const auto titles = addressed.find(name); titles && text::fields(name.substr(titles->end)).size() > 1)
    name = name.substr(titles->end);
  const auto [before, after, found] = text::cut(name, ",");
  const auto isTitle = [](std::string_view word) {
    return word.size() < 8 && std::ranges::count_if(word, [](char c) { return c >= 'A' && c <= 'Z'; }) > 1;
  };
  return found && std::ranges::all_of(text::fields(after), isTitle) ? text::trim(before) : name;
}

std::vector<std::string> singleNames(std::string_view names) {
  std::vector<std::string> parts;
  bool open = false;
  for (const std::string_view word : text::fields(names)) {
    if (open)
      parts.back() += " " + std::string(word);
    else
      parts.emplace_back(word);
    open = isOneOf<words::nameJoints>(Normalize(word));
  }
  return parts;
}

bool hasTwoSurnames(const profile::Profile& profile) { return (namingOf(profile) & (Spanish | OfPortugal)) != 0; }

NameParts dividedName(const profile::Profile& profile) {
  const std::string_view name = withoutTitles(profile.Basics.Name);
  const std::vector<std::string> names = singleNames(name);
  if (names.empty()) return {};
  if (names.size() == 1) return {names[0], ""};
  NameParts parts;
  if (const auto from = surnamesFrom(names, profile))
    parts = {text::join(std::span(names).first(*from), " "), text::join(std::span(names).subspan(*from), " ")};
  else if (!(namingOf(profile) & (Spanish | Portuguese)) && kindOf(names[0]) != Kind::Unknown)
    parts.First = names[0];  // "Helena", whatever "Bonham" is
  asHeDivides(parts, name, profile);
  return parts;
}

std::string firstNameFor(std::string_view country, const profile::Profile& profile) {
  const std::string given = dividedName(profile).First;
  const std::vector<std::string> names = singleNames(given);
  const std::string address = written(text::cut(profile.Basics.Email, "@").before);
  // "J. K." are his initials, "Wei Ling" is one name, and who writes "annalena.vogt" is called so.
  const auto isName = [](const std::string& name) {
    return text::characters(Normalize(name)) > 1 && kindOf(name) == Kind::Given;
  };
  const bool apart = names.size() > 1 && text::characters(Normalize(names[0])) > 1 &&
                     ((namingOf(profile) & OneSurname) || std::ranges::any_of(names, isName)) &&
                     !text::contains(address, written(given));
  return apart && !((namingOf(profile) | namingIn(country)) & AllNames) ? names[0] : given;
}

std::string withoutHisName(std::string_view question, const profile::Profile& profile) {
  const std::string name = firstNameFor("", profile);
  if (name.empty() || !text::contains(question, name)) return std::string(question);
  // "2 → Hi Emily, ", "Thanks, Emily! "
  const std::string his = patternQuoted(name);
  static const std::string greeting = patternOf(words::greetings);
  const Pattern opening(fmt::format(R"(^(\P{{L}}*)(?i:{}[\s,]*)*{}\s*[,!.:;–—-]+\s*(\S))", greeting, his)),
      closing(fmt::format(R"(,\s*{}(\s*(?:[?!.,]|$)))", his));
  const std::string rest =
      opening.replaceAll(question, [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
  return closing.replaceAll(rest, [](const Match& match) { return std::string(match[1]); });
}

}  // namespace quillon::answers
