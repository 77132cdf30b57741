#include "judge/levels.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/posting_text_internal.h"
#include "judge/roles_internal.h"
#include "judge/words/levels_internal.h"

namespace quillon::judge {
namespace {

// In the order of the marks.
constexpr std::string_view levelNames[] = {"intern", "junior", "mid",      "senior",
                                           "staff",  "lead",   "director", "executive"};
enum Level : uint32_t {
  intern = 1 << 0,
  junior = 1 << 1,
  mid = 1 << 2,
  senior = 1 << 3,
  staff = 1 << 4,
  lead = 1 << 5,
  director = 1 << 6,
  executive = 1 << 7,
};

// The words that name a level. After each follow the words that must not stand behind it, because it then names the
// work itself or for whom it is done.
const Phrases& levelWords() {
  static const Phrases words{{intern, phrasesIn(words::intern)},     {intern | junior, {"trainee"}},
                             {junior, phrasesIn(words::junior)},     {mid, phrasesIn(words::mid)},
                             {senior, phrasesIn(words::senior)},     {staff, phrasesIn(words::staff)},
                             {lead, phrasesIn(words::lead)},         {lead | director, {"head of"}},
                             {director, phrasesIn(words::director)}, {executive, phrasesIn(words::executive)}};
  return words;
}
const Phrases& otherMeanings() {
  static const Phrases next{{junior, phrasesIn(words::noJunior)},
                            {mid, phrasesIn(words::noMid)},
                            {senior, phrasesIn(words::noSenior)},
                            {lead, phrasesIn(words::noLead)}};
  return next;
}

enum TitleWord : uint32_t {
  craft = 1,        // in these jobs "staff" and "principal" aren't levels: a staff nurse is a nurse
  analyst = 2,      // neither is "especialista" behind such a word
  manages = 4,      // a person who manages interns isn't an intern
  assists = 8,      // an assistant to the director isn't a director
  directsArt = 16,  // "art director" is a profession
};
const Phrases& titleWords() {
  static const Phrases words{{craft, phrasesIn(words::crafts)},
                             {analyst, {"analyst"}},
                             {manages, phrasesIn(words::manages)},
                             {assists, phrasesIn(words::assists)},
                             {directsArt, phrasesIn(words::directsArt)}};
  return words;
}

uint32_t marksOf(std::string_view text) {
  uint32_t marks = 0;
  for (const std::string& word : canonicalRole(text)) {
    marks |= titleWords().of(word);
    if (roleVocabulary().of(word) & techWord) marks |= craft;
  }
  return marks;
}

uint32_t levelsOf(std::string_view title) {
  title = text::firstCharacters(title, 200);  // each word is compared with all others, so very long titles are cut
  // "Senior/Staff" is open to two levels, "Senior Staff" is a single one.
  const auto separates = [](char32_t c) {
    return std::u32string_view(U"/|,()[]&–—:;").find(c) != std::u32string_view::npos;
  };
  std::string normal;
  for (const std::string_view piece : text::splitWhere(title, separates)) normal += NormText(piece) + " / ";
  normal = text::replaceAll(normal, "pl / sql", "plsql");
  const uint32_t all = marksOf(title);
  uint32_t levels = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    uint32_t found = levelWords().endingAt(normal, from, to);
    if (!found) return;
    const std::string_view before = text::trim(std::string_view(normal).substr(0, from)),
                           after = text::trim(std::string_view(normal).substr(to));
    found &= ~otherMeanings().of(text::cut(after, " ").before);
    if (found == (mid | senior)) found = mid;  // "semi senior" means the middle level
    if (found & staff && (!(marksOf(after) & craft) || before.ends_with(" of"))) found &= ~uint32_t(staff);
    if (found & intern && (marksOf(after) & manages || (before.ends_with(" de") && marksOf(before) & manages)))
      found = 0;
    if (all & (assists | directsArt)) found &= ~uint32_t(director | executive);
    levels |= found;
  });
  const std::string plain = NormText(title);
  static const Phrases chief{{1, {"chief"}}, {2, {"officer"}}};
  if (chief.in(plain) == 3 && !(all & assists)) levels |= executive;
  if (all & (craft | analyst) && plain.ends_with(" especialista")) levels |= staff;
  if (levels) return levels;
  // "Engineer II", "Enfermeiro 2"
  static const Phrases steps{{junior, {"i", "1"}}, {mid, {"ii", "2"}}, {senior, {"iii", "3"}}};
  const RoleWords words = canonicalRole(headPart(title));
  if (words.size() < 2) return 0;
  const uint32_t role = roleHeadWord | genericRole | occupationWord | techWord;  // "UTI 2" and "Tier 2" aren't levels
  return roleVocabulary().of(words[words.size() - 2]) & role ? steps.of(words.back()) : 0;
}

// "Seniority level: Entry level"
uint32_t labelledLevels(std::string_view description) {
  static const Pattern label(
      R"((?im)^[\s•*-]*(?:seniority(?:\s+level)?|experience\s+level|career\s+level|senioridade|)"
      R"(n[ií]vel\s+(?:de\s+(?:experi[eê]ncia|senioridade)|hier[aá]rquico|d[oa]\s+(?:vaga|cargo)))[ \t]*[:\n]\s*([^\n.;]{2,40}))");
  const auto match = label.find(description);
  return match ? levelsOf((*match)[1]) : 0;
}

std::vector<std::string_view> named(uint32_t levels) {
  std::vector<std::string_view> names;
  for (size_t i = 0; i < std::size(levelNames); ++i)
    if (levels & 1u << i) names.push_back(levelNames[i]);
  return names;
}

}  // namespace

std::vector<std::string_view> TitleLevels(std::string_view title) { return named(levelsOf(title)); }

std::vector<std::string_view> OtherLevels(const jobs::Job& job, const profile::Preferences& wanted) {
  uint32_t chosen = 0;
  for (const std::string& level : wanted.Seniority) {
    const std::string name = text::lower(text::trim(level));
    const auto known = std::find(std::begin(levelNames), std::end(levelNames), name);
    const uint32_t mark = known == std::end(levelNames) ? levelsOf(fmt::format("{} level", level))  // "entry"
                                                        : 1u << (known - std::begin(levelNames));
    if (!mark) return {};
    chosen |= mark;
  }
  if (!chosen) return {};
  uint32_t stated = levelsOf(job.Title);
  if (!stated) stated = labelledLevels(job.DescriptionText);
  if (!stated) stated = levelsOf(job.EmploymentType) & intern;
  return stated & chosen ? std::vector<std::string_view>() : named(stated);
}

}  // namespace quillon::judge
