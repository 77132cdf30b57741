#include <algorithm>

#include "answers/adjuncts_internal.h"
#include "answers/amounts.h"
#include "answers/intent_names.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/permission_internal.h"
#include "answers/words/sentences_internal.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/form_texts.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

// "We'll only use it to contact you": a sentence that says what an answer is for changes nothing of the question.
bool saysWhatFor(std::string_view sentence) {
  static const Phrases plain = phrasesOf(together({words::inReasons, words::reasonsBegin, words::gettingInTouch}));
  const std::string normal = Normalize(sentence);
  return !sentence.ends_with('?') &&
         isOneOf<words::reasonsBegin>(std::string_view(normal).substr(0, normal.find(' '))) &&
         mentions<words::gettingInTouch>(normal) && marksOfAll(plain, normal);
}
std::string withoutReasons(std::string_view text) {
  std::vector<std::string_view> sentences = sentencesOf(text);
  const bool some = std::erase_if(sentences, saysWhatFor) > 0 && !sentences.empty();
  return some ? text::join(sentences, " ") : std::string(text);
}

// "If we offered you the job, …", "if you don't live there already": what every applicant hopes for changes nothing of
// a question, nor does where he lives when he is asked to move.
std::string withoutConditions(std::string_view intent, std::string_view text) {
  static const Pattern clause(
      R"((?i)(^|[\s,(])((?:if|once|should|assuming|caso|se|si)\s[^,?.;:!()]*)(?:,|([?.;:!)])|$))");
  static const Phrases hired = phrasesOf(together({words::hired, words::aroundHired})),
                       living = phrasesOf(together({words::livingThere, words::aroundLiving}));
  const auto isMadeOf = [](const Phrases& words, std::string_view normal, const auto& places) {
    bool all = true;
    eachWord(normal, [&](size_t from, size_t to) {
      all = all && (words.of(normal.substr(from, to - from)) || std::ranges::any_of(places, [&](const auto& place) {
                      return place.first <= from && to <= place.second;
                    }));
    });
    return all;
  };
  return clause.replaceAll(text, [&](const Match& match) {
    const std::string normal = Normalize(match[2]);
    const bool plain = (mentions<words::hired>(normal) && isMadeOf(hired, normal, judge::PlaceNames(""))) ||
                       (intent == IntentRelocation && mentions<words::livingThere>(normal) &&
                        isMadeOf(living, normal, judge::PlaceNames(normal)));
    return plain ? fmt::format("{} {}", match[1], match.has(3) ? match[3] : std::string_view()) : std::string(match[0]);
  });
}

// "…, so that we can plan", "(e.g. Austin, TX)"
std::string withoutAsides(std::string_view text) {
  static const Pattern asides[]{Pattern(words::greetsBefore),      Pattern(words::tickAll),
                                Pattern(words::exampleInBrackets), Pattern(words::exampleBehind),
                                Pattern(words::soThatWe),          Pattern(words::paraQue)};
  std::string kept(text);
  for (const Pattern& aside : asides) {
    std::string shorter = aside.replaceAll(kept, " ");
    if (!Normalize(shorter).empty()) kept = std::move(shorter);
  }
  return kept;
}

// "Salary in TCHF (100%)": in which money it is named and counted, and that it is for a full week, changes nothing of
// what is asked.
std::string withoutMeasures(std::string_view text) {
  static const Pattern code(R"(\b[A-Z]{3}\b)");
  const std::string counted = WithoutPayUnit(text),
                    plain = replaced<words::moneyNamed>(replaced<words::fullWeekNamed>(counted, " "), "USD ");
  return code.replaceAll(plain, [](const Match& match) {
    const judge::Currency* const money = judge::FindCurrency(match[0]);
    return std::string(money && !money->Is(judge::Currency::MayBeAWord) ? "USD" : match[0]);
  });
}

// "Curso (desse grau)", "Curso (da formação indicada)": the degree that the form has just been told.
const Pattern& degreeMeant() {
  static const std::string
      degree = R"((?:grau|n[íi]vel|forma[çc][ãa]o|habilita[çc][ãa]o|escolaridade)(?: acad[ée]mic[oa])?)",
      told =
          R"((?:acima|anterior|(?:indicad|selec?cionad|escolhid|assinalad|informad|referid|mencionad)[oa](?: acima)?))";
  static const Pattern pointing(fmt::format(
      R"((?i)\(\s*(?:(?:referente|relativ[oa]|correspondente) )?(?:(?:(?:d|n|a)?(?:ess|est|quel)[ea]|(?:d|n)?[ao]|[àa]o?) (?:mesm[oa] )?{0} {1}|(?:d|n|a)?(?:ess|est|quel)[ea] {0})\s*\))",
      degree, told));
  return pointing;
}

}  // namespace

bool pointsToDegree(std::string_view question) { return degreeMeant().matches(question); }

bool isStateCode(std::string_view word) {
  return !isOneOf<words::wordsLikeStates>(word) &&
         (!judge::UnitedStatesStateName(word).empty() || !judge::BrazilStateName(word).empty());
}

std::string withoutGenderMark(std::string_view title) { return reworded<words::forAnyGender>(title); }

std::string withoutAdjuncts(const Subject& subject, std::string_view question, std::string_view company,
                            Tongue tongue) {
  const uint32_t also = subject.also;
  static const Rewording everywhere[]{
      {R"((\p{L})\((?:a|o|as|os)\))", R"(\1)"},  // "Aprovado(a)" is one word
      {R"( w/ )", " with "},
      {fmt::format(R"((?i)\s*\({}\)$)", judge::WordsOfForms().Required), ""},  // "Téléphone (nécessaire)"
      {R"((?i)\bn\.?\s?[º°]\.?)", "número "}};                                 // "N.º de contribuinte"
  std::string text = reworded(degreeMeant().replaceAll(question, "(deste grau)"), everywhere);
  if (subject.holds == Holds::Tool || subject.intent == IntentYearsExperience) text = withoutGenderMark(text);
  if (subject.intent == IntentCurrentCompany || subject.intent == IntentCurrentTitle) {
    // "Where do you work now? (Or your last job, if you're between jobs)": the latest one either way.
    if (std::string plain = replaced<words::orHisLastJob>(text, " "); !text::isBlank(plain)) text = std::move(plain);
    // "The current or last company you worked for", "atual ou última em que trabalhou"
    text = reworded<words::whereHeLastWorked>(text);
  }
  if (subject.holds == Holds::Pay) text = withoutMeasures(text);
  if (subject.intent != IntentDriversLicense) text = withoutSignsAsked(text);
  text = withoutConditions(subject.intent, withoutReasons(reworded<words::howToWriteIt>(text)));
  if (subject.intent != IntentDriversLicense) text = withoutAsides(text);
  if (subject.intent == IntentWorkAuthorization) {
    // "Are you an EU citizen or otherwise entitled to work in Ireland?" A passport is one of the ways.
    if (saysOr(Normalize(text), tongue)) text = replaced<words::calledCitizens>(text, "allowed");
  }
  if ((also & shared::employer) && !company.empty())  // "Acme's payroll"
    for (const std::string_view sign : {"'s", "’s"})
      text = text::replaceAll(text, fmt::format("{}{}", company, sign), company);
  if (text::contains(text, "equired")) {
    // Alone it marks a field, in a sentence it says something.
    static const Rewording needed[]{{R"((?i)\b(?:if|as|when|where) required\b)", " "},
                                    {R"((?i)\brequired(\s+[a-z]))", R"(needed\1)"}};
    text = reworded(text, needed);
  }
  return text;
}

}  // namespace quillon::answers
