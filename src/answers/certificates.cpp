#include <algorithm>
#include <vector>

#include "answers/certificates_internal.h"
#include "answers/companies_internal.h"
#include "answers/dates.h"
#include "answers/joined_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/documents_internal.h"
#include "answers/words/education_internal.h"
#include "profile/degrees.h"

namespace quillon::answers {
namespace {

// "2028-06" of "06/2028", "junio de 2028" or "9 June 2028", or the year alone; empty for anything else.
std::string monthOrYear(std::string_view text) {
  const auto date = ReadDate(text, Time(), true);
  if (!date || date->Year < 1900 || date->Year > 2099) return "";
  return date->Month ? date->ForInput("month") : std::to_string(date->Year);
}

// Takes what one part says of a certificate. False when that isn't understood.
bool take(std::string_view part, Certificate& certificate) {
  static const Pattern until(words::paperValidUntil), from(words::paperIssued), again(words::paperRenewed);
  if (matches<words::numberOfAPaper>(part)) return true;
  const auto end = until.find(part), start = from.find(part), later = again.find(part);
  const std::string_view day = end ? (*end)[1] : later ? (*later)[1] : start ? (*start)[1] : part;
  std::string date = monthOrYear(day);
  if (date.empty()) return false;
  (end ? certificate.LastDay : later ? certificate.Refreshed : certificate.FirstDay) = day;
  if (!later) (end ? certificate.Until : certificate.From) = std::move(date);
  return true;
}

}  // namespace

Certificate readCertificate(std::string_view text) {
  static const Pattern aside(R"(^(.+?)\s*\(([^()]*)\)$)"), behind(R"(^(.+),\s*([^,()]+)$)"),
      behindDate(R"(^(.+?),\s*([^,()]*\b\p{L}{3,}\.? \d{1,2}, \d{4})$)"),  // "issued March 5, 2026"
      issuer(R"(^\p{Lu}[^\d]*$)");
  Certificate certificate{.Name = std::string(text::trim(text))};
  while (true) {
    const auto american = behindDate.find(certificate.Name), last = american ? american : behind.find(certificate.Name);
    if (!last || !take((*last)[2], certificate)) break;
    certificate.Name = std::string((*last)[1]);
  }
  const auto told = aside.find(certificate.Name);
  if (!told) return certificate;
  // "(BLS)" belongs to the name, "(Red Cross, 2025)" doesn't.
  std::vector<std::string_view> others;
  bool dated = false;
  for (const std::string_view part : text::split((*told)[2], ","))
    if (take(text::trim(part), certificate))
      dated = true;
    else
      others.push_back(text::trim(part));
  if (!dated) return certificate;
  if (others.size() == 1 && issuer.matches(others[0])) certificate.Issuer = others[0];
  certificate.Name = std::string((*told)[1]);
  return certificate;
}

bool isQualification(std::string_view paper) {
  static const std::vector<std::string> names = phrasesIn(words::furtherTraining);
  const std::string normal = Normalize(paper);
  static const Phrases colleges = phrasesOf(words::collegePapers);
  if (colleges.in(normal)) return true;
  return !profile::EducationRanks(paper).empty() &&
         std::ranges::any_of(text::fields(normal), [&](std::string_view word) {  // "Industriemeister"
           return std::ranges::any_of(names, [&](std::string_view name) { return word.ends_with(name); });
         });
}

bool isOver(std::string_view text, const Time& now) {
  const std::string until = readCertificate(text).Until;
  return !until.empty() && until < now.utc().rfc3339().substr(0, until.size());
}

// "stapler" of a "Staplerschein", "f gassen" of an "F-gassencertificaat": what a paper is for, where one word says
// both.
static std::string forWhat(std::string_view normal) { return reworded<words::endsOfPaperNames>(normal); }

bool isCalled(std::string_view text, const std::string& label) {
  static const Pattern aside(R"(\s*\([^()]*\)\s*$)"), initials(R"(\s*\(\p{Lu}{2,}\)\s*$)"),
      either(R"(\(([\p{Lu}\d]{2,}(?:\s*/\s*[\p{Lu}\d]{2,})+)\))");
  const std::string own = readCertificate(text).Name, name = forWhat(Normalize(own)),
                    english = Normalize(inEnglish(own));
  const auto isName = [&](std::string_view wanted) {
    const std::string normal = forWhat(Normalize(wanted));
    const auto words = text::fields(normal);
    const auto names = [&](std::string_view called) {
      return words.size() > 1
                 ? std::ranges::all_of(words, [&](std::string_view word) { return HasPhrase(called, word); })
                 : called == normal || called.starts_with(normal + " ");
    };
    return names(name) || names(english);
  };
  const auto isShort = [&](std::string_view brief) {
    const std::string normal = Normalize(brief);
    return HasPhrase(name, normal) || initialsOf(own) == normal;
  };
  const auto letters = either.find(label);
  return isName(initials.replaceAll(label, "")) || std::ranges::any_of(eitherOf(label), isName) ||
         text::equalFold(inEnglish(aside.replaceAll(own, "")), inEnglish(label)) ||
         (isAcronym(label) && isShort(label)) ||
         (letters && std::ranges::any_of(text::split((*letters)[1], "/"),
                                         [&](std::string_view one) { return isShort(text::trim(one)); }));
}

bool holds(const profile::Profile& profile, const std::string& label, const Time& now) {
  return std::ranges::any_of(profile.Certs,
                             [&](std::string_view entry) { return isCalled(entry, label) && !isOver(entry, now); });
}

}  // namespace quillon::answers
