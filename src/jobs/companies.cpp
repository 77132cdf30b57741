/*
 * Reduces company names to plain keys and compares those, more or less strictly for each purpose.
 * NormalizeCompany is the base: plain words without the legal forms that job keys know.
 * EmployerKey takes off the remaining forms, BareCompany also apostrophes and a leading "the" or
 * "grupo", and CompanyInAddress the blanks. The comparisons and ExcludedCompanies build on these,
 * except that BeginsWithOther and FindAtStart work on NormText directly and keep legal forms. A
 * change to the base therefore reaches stored keys and most comparisons at once.
 */
#include "jobs/companies.h"

#include <algorithm>

#include "base/phrases.h"
#include "base/text.h"
#include "jobs/plain_text.h"

namespace quillon::jobs {
namespace {

// Bits of a mask: both is job | answer. As a request, none asks for no bit and so admits every
// form.
enum Key : unsigned char { none = 0, job = 1, answer = 2, both = 3 };
struct Form {
  std::string_view letters;  // without dots and blanks: "S. de R.L." is "sderl"
  Key keys = none;           // which stored keys are made without it; never of a new one
};
// clang-format off
constexpr Form forms[] = {
    // English
    {"inc", both}, {"incorporated"}, {"llc", both}, {"llp"}, {"lp"}, {"pllc"}, {"pc"}, {"ltd", both}, {"limited", both},
    {"corp", both}, {"corporation", both}, {"co", both}, {"company", both}, {"plc", both}, {"pbc", job}, {"pty"},
    {"pte"}, {"pvt"}, {"private"}, {"cic"}, {"group", answer},
    // Portuguese
    {"sa", both}, {"ltda", both}, {"lda"}, {"unipessoal"}, {"me"}, {"mei"}, {"epp"}, {"eireli"}, {"slu"}, {"ss"},
    {"cia"}, {"grupo"},
    // Spanish
    {"sl"}, {"sau"}, {"sas"}, {"srl", both}, {"sac"}, {"spa"}, {"sadecv"}, {"sderl"}, {"sderldecv"}, {"sapi"},
    {"sapidecv"}, {"decv"}, {"cv"},
    // French, Italian
    {"sarl"}, {"sasu"}, {"eurl"}, {"snc"}, {"sca"}, {"scop"}, {"srls"}, {"sapa"},
    // German, Dutch
    {"gmbh", both}, {"mbh"}, {"ag", both}, {"kg"}, {"kgaa"}, {"ohg"}, {"ug"}, {"se"}, {"ev"}, {"eg"}, {"bv", both},
    {"nv"}, {"vof"},
    // Of the north and the east
    {"ab"}, {"as"}, {"asa"}, {"aps"}, {"oy"}, {"oyj"}, {"hf"}, {"ehf"}, {"spzoo"}, {"sro"}, {"kft"}, {"zrt"}, {"doo"},
    {"ood"}, {"eood"}, {"ead"}, {"ou"}, {"uab"}, {"sia"}, {"sdn"}, {"bhd"}, {"kk"}};
// clang-format on

bool isForm(std::string_view letters, unsigned keys) {
  // All requested bits must be set: for job (1), "inc" (3) passes and "group" (2) doesn't.
  return std::ranges::any_of(forms,
                             [&](const Form& form) { return form.letters == letters && (form.keys & keys) == keys; });
}

// Where the longest form begins that the name ends with, and the blank before it; npos when there is none.
size_t formAt(std::string_view name, unsigned keys) {
  // Walks back from the end and puts each word before the letters gathered so far; a longer match
  // replaces a shorter one. "acme s de r l" gives "l", "rl", "derl" and then "sderl", a form, so
  // the answer is 4. The first word is never reached, which is why one always remains. The limit
  // of 9 letters is the length of "sderldecv", the longest form made of short words.
  size_t found = name.npos;
  std::string letters;
  for (size_t end = name.size(); end > 0;) {
    const size_t blank = name.substr(0, end).rfind(' ');
    if (blank == name.npos || blank == 0) break;
    const std::string_view word = name.substr(blank + 1, end - blank - 1);
    letters.insert(0, word);
    if (isForm(letters, keys)) found = blank;
    // Several short words may be one form that was written with dots. Keys know only whole words.
    if (keys || word.size() > 2 || letters.size() > 9) break;
    end = blank;
  }
  return found;
}

std::string withoutApostrophes(std::string_view name) {
  return text::replaceAll(text::replaceAll(name, "'", ""), "’", "");
}

bool beginsWith(std::string_view name, std::string_view start) {
  return name.starts_with(start) && (name.size() == start.size() || name[start.size()] == ' ');
}

bool holdsWords(std::string_view name, std::string_view words) {
  // The blanks around both make only whole words match, also at either end: " acmeville " doesn't
  // hold " acme ".
  return text::contains(fmt::format(" {} ", name), fmt::format(" {} ", words));
}

// Whether a name begins with another one, wherever that has its blanks.
bool beginsWithName(std::string_view name, std::string_view start) {
  static const Phrases noEmployers{"freelance",   "freelancer",   "autonomo",     "autonoma",   "selfemployed",
                                   "contract",    "contractor",   "consultant",   "consulting", "consultor",
                                   "consultora",  "confidential", "confidencial", "stealth",    "stealthstartup",
                                   "independent", "independente"};
  const std::string whole = text::replaceAll(start, " ", "");
  // An empty start would otherwise begin every name. The list is asked without blanks, so "self
  // employed" is found as "selfemployed".
  if (whole.empty() || noEmployers.of(whole)) return false;
  std::string beginning;
  // Adds whole words until they are as long as the start. For "northstar", "north star labs" stops
  // at "northstar" and matches; for "acme", "acmeister" is already too long and doesn't.
  for (const std::string_view word : text::fields(name))
    if (beginning.size() < whole.size()) beginning += word;
  return beginning == whole;
}

}  // namespace

std::string WithoutLegalForms(std::string name, LegalForms of) {
  const unsigned keys = of == LegalForms::ofJobKeys ? job : of == LegalForms::ofAnswerKeys ? answer : none;
  // Forms may stand in a row: "acme gmbh co kg" loses "kg", "co" and "gmbh" in three rounds. For
  // job keys it loses nothing, since "kg" isn't one of theirs and stops the loop at once.
  for (size_t at; (at = formAt(name, keys)) != name.npos;) name.resize(at);
  return name;
}

std::string NormalizeCompany(std::string_view name) {
  // Dots go first, because NormText would make blanks of them: "S.A." has to become the one word
  // "sa", as job keys don't join short words.
  return WithoutLegalForms(
      NormText(name.find('.') == name.npos ? name : std::string_view(text::replaceAll(name, ".", ""))),
      LegalForms::ofJobKeys);
}

std::string CompanyInAddress(std::string_view name) {
  // Blanks go before the vowels are folded, so that a pair across two words is treated as in the
  // joined spelling. Pairs that are no umlauts shrink too ("boeing" is "boing"), so compare the
  // result only with another one from here.
  std::string plain = text::replaceAll(NormalizeCompany(name), " ", "");
  for (const auto& [spelled, letter] : {std::pair("ae", "a"), std::pair("oe", "o"), std::pair("ue", "u")})
    plain = text::replaceAll(plain, spelled, letter);
  return plain;
}

// The second pass also joins short words: "Acme S. A." is still "acme s a" after the first and
// "acme" after this one.
std::string EmployerKey(std::string_view name) { return WithoutLegalForms(NormalizeCompany(name)); }

bool IsSameEmployer(std::string_view a, std::string_view b) { return EmployerKey(a) == EmployerKey(b); }

bool NamesEmployer(std::string_view text, std::string_view name) {
  const std::string words = EmployerKey(name);
  // The key has lost its legal form, so the text needn't state it, but the other words must follow
  // one another.
  return text::contains(words, " ") && holdsWords(NormText(text), words);
}

std::string BareCompany(std::string_view company) {
  // Apostrophes would become blanks and split a word: "Wendy's" is to be "wendys", not "wendy s".
  std::string name = EmployerKey(withoutApostrophes(company));
  for (const std::string_view first : {"the ", "grupo "})
    if (name.starts_with(first) && name.size() > first.size()) return name.substr(first.size());
  return name;
}

bool IsWrittenAlike(std::string_view a, std::string_view b) {
  return text::lower(text::squash(a)) == text::lower(text::squash(b));
}

bool IsPartOfOther(std::string_view a, std::string_view b) {
  const std::string one = BareCompany(a), other = BareCompany(b);
  // Two empty names would hold each other, hence the checks.
  return !one.empty() && !other.empty() && (holdsWords(one, other) || holdsWords(other, one));
}

bool BeginsWithOther(std::string_view a, std::string_view b) {
  // Split before NormText, which would turn both signs into blanks. One matching pair of parts is
  // enough.
  const auto namesIn = [](std::string_view text) {
    return text::splitWhere(text, [](char32_t sign) { return sign == '/' || sign == '|'; });
  };
  for (const std::string_view part : namesIn(a))
    for (const std::string_view otherPart : namesIn(b))
      if (const std::string one = NormText(part), other = NormText(otherPart);
          beginsWithName(one, other) || beginsWithName(other, one))
        return true;
  return false;
}

ExcludedCompanies::ExcludedCompanies(const std::vector<std::string>& names) {
  // A name without words, such as " ", is left out, so empty() can be true for a list that wasn't.
  // The answers of the Find methods are views into companies_ and last no longer than it.
  for (const std::string& written : names)
    if (std::string name = BareCompany(written); !name.empty()) companies_.push_back({written, std::move(name)});
}

std::string_view ExcludedCompanies::Find(std::string_view company) const {
  const std::string name = companies_.empty() ? std::string() : BareCompany(company);
  if (name.empty()) return {};
  // Works in both directions: an excluded "Boeing Aerospace" also matches "Boeing". The first
  // match in the candidate's order is answered.
  const auto found = std::ranges::find_if(
      companies_, [&](const Company& other) { return beginsWith(name, other.name) || beginsWith(other.name, name); });
  return found == companies_.end() ? std::string_view() : found->written;
}

std::string_view ExcludedCompanies::FindAtStart(std::string_view text) const {
  const std::string plain = NormText(withoutApostrophes(text));
  const std::string_view name = text::withoutPrefix(plain, "the ");
  // One direction only, since the text goes on after the name.
  const auto found =
      std::ranges::find_if(companies_, [&](const Company& other) { return beginsWith(name, other.name); });
  return found == companies_.end() ? std::string_view() : found->written;
}

std::string_view ExcludedCompanies::FindInAddress(std::string_view address) const {
  constexpr size_t telling = 3;  // letters: shorter names begin too many others
  const std::string name = CompanyInAddress(address);
  const auto isMeant = [&](std::string_view company) {
    const std::string other = CompanyInAddress(company);
    // Both sides are folded alike: "boeing-careers" is "boingcareers" and begins with "boing". The
    // written name is tried as well, so that "grupoaroeira" matches although the bare name is
    // "aroeira".
    return std::min(name.size(), other.size()) >= telling && (name.starts_with(other) || other.starts_with(name));
  };
  const auto found = std::ranges::find_if(
      companies_, [&](const Company& other) { return isMeant(other.written) || isMeant(other.name); });
  return found == companies_.end() ? std::string_view() : found->written;
}

bool OwnsDomain(std::string_view company, std::string_view domain) {
  // Only the label before the first dot counts, and it must be equal: "de.baeckerei-kluge" is
  // judged by "de".
  return CompanyInAddress(text::cut(domain, ".").before) == CompanyInAddress(company);
}

bool IsNamedIn(std::string_view company, std::string_view text) {
  // The text is searched as it comes, so the caller must have brought it into plain form.
  const std::string name = NormalizeCompany(company);
  return !name.empty() && holdsWords(text, name);
}

}  // namespace quillon::jobs
