/*
 * Decides whether two company names mean the same employer and how alike they are. Names are cut
 * into words, and two match when one of them, run together, equals the first whole words of the
 * other. similarCompany tries this on each pair of names that slashes or bars separate;
 * companySimilarity compares the names without legal forms first, then uses that looser test and
 * at last the words they share.
 */
#include "jobs/companies.h"
#include "profile/employers_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

// Expects the words run together, so "self employed" has to arrive as "selfemployed".
bool tellsNoEmployer(std::string_view name) {
  static const WordSet names{"freelance",   "freelancer",   "autonomo",     "autonoma",   "selfemployed",
                             "contract",    "contractor",   "consultant",   "consulting", "consultor",
                             "consultora",  "confidential", "confidencial", "stealth",    "stealthstartup",
                             "independent", "independente"};
  return names.contains(name);
}

// Every name that a company text gives, each as its words.
std::vector<NameWords> companyNames(std::string_view company) {
  std::vector<NameWords> names;
  for (const std::string_view part :
       text::splitWhere(company, [](char32_t rune) { return rune == '/' || rune == '|'; })) {
    NameWords words;
    bool inWord = false;
    for (char32_t rune : text::runes(text::lower(part))) {
      // Fewer accents than in answer keys: these three have always stayed.
      if (rune != U'å' && rune != U'ý' && rune != U'ÿ') rune = withoutAccent(rune);
      if (!text::isLetter(rune) && !text::isDigit(rune)) {
        inWord = false;
        continue;
      }
      // A word starts only at its first letter or digit, so a run of punctuation leaves no empty
      // words: "A.C.M.E." gives four.
      if (!inWord) words.emplace_back();
      inWord = true;
      text::append(words.back(), rune);
    }
    if (!words.empty()) names.push_back(std::move(words));
  }
  return names;
}

}  // namespace

bool leadingWords(const NameWords& name, const NameWords& other) {
  const std::string whole = text::join(name, "");
  if (tellsNoEmployer(whole)) return false;
  std::string beginning;
  // For "northstar" against "north star labs" this adds "north", then "star", and stops at nine
  // bytes with both equal. Words go in whole, so "north" doesn't begin "northstar labs".
  for (const std::string& word : other) {
    beginning += word;
    if (beginning.size() >= whole.size()) break;
  }
  return beginning == whole;
}

bool similarCompany(std::string_view x, std::string_view y) {
  const auto others = companyNames(y);
  for (const NameWords& name : companyNames(x))
    for (const NameWords& other : others)
      if (leadingWords(name, other) || leadingWords(other, name)) return true;
  return false;
}

NameWords companyWords(std::string_view name) {
  std::string folded = text::squash(foldQuestion(name));
  if (folded.starts_with("the ")) folded.erase(0, 4);
  const std::string bare = jobs::WithoutLegalForms(std::move(folded));
  const auto parts = text::fields(bare);
  return {parts.begin(), parts.end()};
}

double companySimilarity(std::string_view x, std::string_view y) {
  const NameWords first = companyWords(x), second = companyWords(y);
  if (first.empty() || second.empty()) return 0;
  // Spaces don't count here: "North Star" and "Northstar" give 1.
  if (text::join(first, "") == text::join(second, "")) return 1;
  if (leadingWords(first, second) || leadingWords(second, first) || similarCompany(x, y)) return 0.8;
  return jaccard(WordSet(first.begin(), first.end()), WordSet(second.begin(), second.end()));
}

}  // namespace quillon::profile
