
#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/companies_internal.h"
#include "answers/words/skills_internal.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/languages.h"

namespace quillon::answers {
namespace {

// Words that tell no company from another; those that say what one is; and schools among these.
constexpr uint32_t common = 1, kindWord = 2, school = 4;
const Phrases& nameWords() {
  static const Phrases words{{common | kindWord | school, phrasesIn(words::kindsOfSchools)},
                             {common | kindWord, phrasesIn(words::kindsOfCompanies)},
                             {common, phrasesIn(words::inManyNames)}};
  return words;
}

// "The University", "no Hospital", "el Banco": with a capital that is the employer.
std::string_view kindIn(std::string_view text, std::string_view employer) {
  static const Pattern named(
      R"(\b(?:[Tt]he|[Ee]l|[Dd]el|[Ll]a|[DdNn][ao]|[Pp]el[ao]|(?:com|para) [ao]) (\p{L}+)(?:['’]s)?\s*(\p{Lu}|(?:of|d[aeo]) \p{Lu})?)");
  // "The City" is only one that is called so, and "the State" isn't "Texas State University".
  const std::string core = companyCore(employer);
  for (const Match& match : named.findAll(text)) {
    const std::string after = Normalize(text.substr(match.end));
    if (!after.empty() && isOneOf<words::sectors>(text::fields(after)[0])) continue;  // "the hotel business"
    const std::string word = Normalize(match[1]);
    const uint32_t marks = match.has(2) ? 0 : nameWords().of(word);
    // "No colégio", where that is what the employer calls itself
    if (text::isLower(text::decode(match[1]).rune)) {
      if ((marks & kindWord) && core.starts_with(word + " ")) return match[1];
      continue;
    }
    if ((marks & kindWord) || (marks && (core.starts_with(word + " ") || core.ends_with(" " + word)))) return match[1];
  }
  return {};
}

// Whether a name that a company shares with a town means the town: "in Boston", and not "at Boston".
bool meansPlace(std::string_view normal, std::string_view name) {
  const auto places = judge::PlaceNames(name);
  if (std::ranges::find(places, std::pair(size_t(0), name.size())) == places.end()) return false;
  for (size_t at = normal.find(name); at != normal.npos; at = normal.find(name, at + 1)) {
    const std::string_view ahead = text::trimRight(normal.substr(0, at));
    if (!isOneOf<words::beforePlaces>(ahead.substr(ahead.rfind(' ') + 1))) return false;
  }
  return true;
}

}  // namespace

std::string companyCore(std::string_view name) {
  std::string core = Normalize(name);
  if (core.ends_with(" s a")) core.resize(core.size() - 4);  // S.A., S/A
  return jobs::WithoutLegalForms(std::move(core), jobs::LegalForms::ofAnswerKeys);
}

static std::string nameIn(std::string_view text, std::string_view company) {
  const std::string normal = Normalize(text), core = companyCore(company);
  if (core.empty()) return {};
  if (HasPhrase(normal, core)) return core;
  if (const std::string initials = initialsOf(company); initials.size() > 2)
    for (const std::string_view word : text::splitWhere(text, [](char32_t c) { return !text::isLetter(c); }))
      if (word == text::upper(initials)) return initials;
  // "Pecan Street" for "Pecan Street Logistics"
  for (size_t end = core.rfind(' '); end != core.npos && end > 0; end = core.rfind(' ', end - 1)) {
    const std::string_view shorter = std::string_view(core).substr(0, end);
    if (!text::contains(shorter, " ")) break;
    if (HasPhrase(normal, shorter)) return std::string(shorter);
  }
  // "This Hospital and Health Service" for "Moreton Hospital and Health Service"
  for (size_t from = core.find(' '); from != core.npos; from = core.find(' ', from + 1)) {
    const std::string_view rest = std::string_view(core).substr(from + 1);
    if (!text::contains(rest, " ")) break;
    if (HasPhrase(normal, fmt::format("this {}", rest)) || HasPhrase(normal, fmt::format("the {}", rest)))
      return std::string(rest);
  }
  if (const std::string_view called = kindIn(text, company); !called.empty()) return Normalize(called);
  // Its first word is often a common one: in the middle of a text a capital tells the name apart.
  const std::string_view first = text::fields(company).empty() ? std::string_view() : text::fields(company)[0];
  if (text::characters(first) < 4 || text::isLower(text::decode(first).rune)) return {};
  // "Grupo Aroeira": what it is stands before its name.
  const uint32_t marks = nameWords().of(Normalize(first));
  if (marks & kindWord)
    if (const std::string_view rest = text::trim(company.substr(company.find(first) + first.size()));
        text::characters(rest) >= 4 && !text::isLower(text::decode(rest).rune) && text::contains(text, rest))
      return Normalize(rest);
  if (marks) return {};  // "a Hospital"
  for (size_t at = text.find(first); at != text.npos; at = text.find(first, at + 1)) {
    const std::string_view before = text::trimRight(text.substr(0, at)), after = text.substr(at + first.size());
    const bool whole = after.empty() || !text::isLetter(text::decode(after).rune);
    if (whole && !before.empty() && text::isLetter(text::decodeLast(before).rune) && before.size() < at)
      return Normalize(first);
  }
  return {};
}

std::string companyIn(std::string_view text, std::string_view company) {
  std::string name = nameIn(text, company);
  return meansPlace(Normalize(text), name) ? "" : name;
}

std::string companyNamed(std::string_view question, std::string_view employer) {
  if (!companyIn(question, employer).empty()) return {};
  // "Worked with SAP" names a tool, and "Tipo de Parentesco" nobody.
  static const Pattern named(words::employerAskedAbout);
  // "An ex-Globex employee", "services to Globex"
  static const Pattern otherwise(
      R"((?i:\b(?:ex|former|current|previous)[- ]|\b(?:services?|contractor|consultant) to )([A-Z][\p{L}\d&]+)\b)");
  auto match = named.find(question);
  if (!match) match = otherwise.find(question);
  if (!match) return {};
  std::string name(text::trimRightOf((*match)[1], "?.,'’"));
  if (text::fields(name).size() == 1 && text::upper(name) == name && name.size() < 3) return {};  // "in the US"
  if (nameWords().of(Normalize(name))) return {};  // "the University" is the employer, or no company at all
  if (!judge::TextCountry(name).empty() || judge::NamesPlace(name) || !profile::LanguageOf(name).empty()) return {};
  return name;
}

std::string kindsAsCompany(std::string_view text) {
  std::vector<std::string_view> words;
  const std::string normal = Normalize(text);
  for (const std::string_view word : text::fields(normal))
    words.push_back(nameWords().of(word) & kindWord ? "company" : word);
  return text::join(words, " ");
}

std::string initialsOf(std::string_view name) {
  std::string initials;
  for (const std::string_view word : text::fields(name)) {
    const text::Decoded first = text::decode(word);
    if (!text::isLetter(first.rune) || text::isLower(first.rune)) continue;
    if (text::upper(word) == word)
      initials += Normalize(word);
    else
      initials += Normalize(word.substr(0, size_t(first.size)));
  }
  return initials;
}

bool mayShorten(std::string_view name, std::string_view school) {
  const std::string letters = text::replaceAll(Normalize(school), " ", "");
  size_t at = 0;
  if (name.empty() || letters.empty() || name[0] != letters[0]) return false;
  for (const char letter : name) {
    at = letters.find(letter, at);
    if (at == letters.npos) return false;
    ++at;
  }
  return true;
}

static bool namesSchool(std::string_view name) { return (nameWords().in(Normalize(name)) & school) != 0; }

bool asksOfThisSchool(std::string_view question, std::string_view employer) {
  return matches<words::speaksOfThisSchool>(question) ||
         (namesSchool(employer) && namesSchool(kindIn(question, employer)));
}

bool areDifferentSchools(std::string_view one, std::string_view other) {
  static const Pattern initials(R"(\(\p{Lu}{2,}\)|^\s*\p{Lu}{2,}\s+[-–—]|[-–—]\s+\p{Lu}{2,}\s*$)");
  const std::string a = Normalize(initials.replaceAll(one, " ")), b = Normalize(initials.replaceAll(other, " "));
  if (!namesSchool(a) || !namesSchool(b)) return false;
  const auto inCommon = [](std::string_view name, std::string_view with) {
    std::vector<std::string_view> words;
    for (const std::string_view word : text::fields(name))
      if (HasPhrase(with, word) && std::ranges::find(words, word) == words.end()) words.push_back(word);
    return words;
  };
  return inCommon(a, b) != inCommon(b, a);
}

bool sharesName(std::string_view company, std::string_view text) {
  const Words words = wordsOf(companyCore(company));
  const std::string normal = Normalize(text);
  return std::ranges::any_of(words, [&](const std::string& word) {
    return word.size() >= 4 && !nameWords().of(word) && HasPhrase(normal, word);
  });
}

bool mayBeOne(std::string_view one, std::string_view other) {
  const auto telling = [](std::string_view name) {
    Words words = wordsOf(companyCore(name));
    std::erase_if(words, [](const std::string& word) { return word.size() < 4 || nameWords().of(word); });
    return words;
  };
  const Words a = telling(one), b = telling(other);
  return !a.empty() && !b.empty() && sharedWords(a, b) == std::min(a.size(), b.size());
}

bool isForAnother(std::string_view text, std::string_view employer, const profile::Profile& profile) {
  if (text.size() < 12 || sharesName(employer, text) || !companyIn(text, employer).empty()) return false;
  // "I'd love to work at Acme", "Acme's tools", "quero trabalhar na Acme"
  static const Pattern named(words::anotherEmployer);
  for (const Match& match : named.findAll(text)) {
    const std::string_view name = match.has(1) ? match[1] : match[2];
    const auto own = [&](const std::string& known) {
      return sharesName(known, name) || HasPhrase(Normalize(known), Normalize(name));
    };
    if (!judge::TextCountry(name).empty() || judge::NamesPlace(name) || own(profile.Basics.Name) ||
        std::ranges::any_of(profile.Experience, [&](const auto& role) { return own(role.Company); }) ||
        std::ranges::any_of(profile.Education, [&](const auto& entry) { return own(entry.School); }) ||
        std::ranges::any_of(profile.Skills, own) || std::ranges::any_of(profile.Certs, own))
      continue;
    if (mentions<words::beforeApostrophe>(Normalize(name))) continue;
    return true;
  }
  return false;
}

bool aboutCompany(std::string_view label, std::string_view company, bool staff) {
  const std::string normal = Normalize(label);
  if (!companyIn(label, company).empty()) return true;
  static const PhraseLists phrases({phraseList(words::ofEmployer), phraseList(words::ofStaff)});
  const PhraseLists::Found found = phrases.in(normal);
  static const Pattern us(R"(\bus\b)");  // "US" is a country
  return found.test(0) || us.matches(label) || (staff && found.test(1));
}

}  // namespace quillon::answers
