#include <algorithm>
#include <bit>
#include <map>

#include "answers/amounts.h"
#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/manner_internal.h"
#include "answers/names_and_places.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/saved_answers_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/shared_internal.h"
#include "base/written.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

// What a saved question asks for and nothing else, and what its answer holds for as its key says. Nothing when no other
// question asks the same.
struct AskedThen {
  std::string_view intent;
  Held held;
  bool reversed = false;
};
std::optional<AskedThen> askedThen(const profile::Answer& answer, std::string_view home, std::string_view currency) {
  const std::string scope(profile::SplitScopedKey(answer.Key).Qualifier);
  // A yes to "a full, clean licence" is a yes to having a licence,
  static const Pattern clean(R"((?i),? clean( (?:\p{L}+ ){0,3}licen[cs]e\b))");
  const bool agrees = AnswerPolarity(answer.Text) == Polarity::Yes;
  const std::string question =
      agrees ? clean.replaceAll(answer.Question, [](const Match& found) { return std::string(found[1]); })
             : answer.Question;
  const Sole asked = soleSubject(question, "", tongueOf(question, home));
  const Subject* const subject = subjectNamed(asked.intent);
  const bool fact = asked.intent.starts_with(factPrefix);
  // A consent was given to one employer, and is no answer for others.
  if (asked.intent == IntentRecruitmentDataConsent) return {};
  // and so is a yes to a licence for lorries.
  const bool ofKind = asked.intent == IntentDriversLicense && agrees;
  if (!subject || asked.reading.details || asked.reading.elsewhere || !(fact || asked.reading.general || ofKind))
    return {};
  if (isPartOfEntry(asked.intent) && !thingsIn(inEnglish(question)).empty()) return {};  // "Degree and university"
  Setting setting{.homeCountry = home, .salaryCurrency = currency};
  std::string company;
  switch (subject->holds) {
    case Holds::Country:
      if (scope.size() > 2) return {};
      setting.jobCountry = scope;
      break;
    case Holds::Pay: {
      if (scope.size() > 3) return {};  // named to one employer
      // The answer may say what the question left out: "R$ 24.000 por mês".
      setting.jobCurrency = scope.empty() ? CurrencyIn(answer.Text) : std::string_view(scope);
      const auto amount = rangeOf(answer.Text);
      if (amount && amount->low != amount->high) return {};  // a range is an option of one form
      break;
    }
    case Holds::Company: setting.company = company = text::replaceAll(scope, "_", " "); break;
    default:
      if (!scope.empty()) return {};
  }
  Held held = heldFor(asked.intent, saidBy(answer.Question), setting);
  held.currency = text::upper(held.currency);
  return AskedThen{asked.intent, std::move(held), asked.reading.reversed};
}

// The words that tell what a question is about, by their first letters: without those that only ask, and without
// examples in parentheses.
Words toldWords(const Extended& asked) {
  const std::string_view question = asked.asks;
  static const WordIndex asking = wordList(together({words::onlyAsks, words::alsoAsk}));
  const bool lifts = asked.extent.of == Extent::Weight;
  static const Pattern aside(R"(\([^()]*\)|#|%)");
  const std::string asks = saidBy(question).asks, plain = aside.replaceAll(asks, [](const Match&match) {
    return std::string(match[0].starts_with("(") ? " " : match[0] == "%" ? " percentage" : " number");
  });
  // Of a licence or certificate that he has more can be asked than whether he has it.
  static const WordIndex details({"number", "expiry", "numero", "vencimento", "vencimiento"}),
      papers({"license", "licence", "certificate", "certification", "licenca", "licencia", "certificado"});
  const auto tellingIn = [&](std::string_view text) {
    Words told;
    const Words words = questionWords(Normalize(inSameWords(withoutCodes(text))));
    const bool detail = std::ranges::any_of(words, [](const auto& word) { return details.find(word) >= 0; });
    for (const std::string& word : words)
      if (detail && papers.find(word) >= 0)
        told.emplace_back("paper");
      else if (asking.find(word) < 0 && !(lifts && isOneOf<words::withWeights>(word)))
        told.push_back(word.substr(0, 5));
    std::ranges::sort(told);
    told.erase(std::ranges::unique(told).begin(), told.end());
    return told;
  };
  Words told = tellingIn(plain);
  return told.empty() ? tellingIn(question) : told;
}

// What stands over a question, and the words that are its own: "Employer 2" over "Town".
struct Below {
  std::string over;
  Words words;
};
Below belowHeading(std::string_view question) {
  const auto [over, rest, found] = text::cut(question, ": ");
  return found ? Below{Normalize(over), toldWords(extentIn(rest))} : Below();
}

// The papers that a question names: "Endorsements", "Which licences do you hold?"
uint32_t papersIn(std::string_view question) {
  static const Phrases each{{1, {"endorsement", "endorsements"}},
                            {2, {"licence", "licences", "license", "licenses", "licencia", "licencias"}},
                            {4, {"certificate", "certificates", "certification", "certifications", "certificados"}}};
  return each.in(Normalize(question));
}

// The manner of a question (see mannerOf), and whether it asks for something that may have happened to him: that needs
// no word of the past, unless it is compared with what was "in the last year".
constexpr uint32_t mannerBeen = 1 << 16;
uint32_t mannerWithBeen(std::string_view all, Tongue tongue) {
  const std::string question = saidBy(all).asks;  // "(A conviction will not disqualify you.)" denies nothing
  return mannerOf(question, tongue) | (mentions<words::hasBeen>(Normalize(question)) ? mannerBeen : 0);
}
bool sameManner(uint32_t one, uint32_t other, bool ofSpans) {
  const auto plain = [&](uint32_t manner) {
    return (manner & ~mannerBeen) | (ofSpans && (manner & mannerBeen) ? mannerPast : 0);
  };
  return plain(one) == plain(other);
}

// Whose title, address or number a question asks for, beside his own, and whether it's the second line of one: "Course
// title", "Domicilio de la empresa", "Street address line 2".
uint32_t ownersIn(std::string_view question) {
  static const Phrases each{{1, phrasesIn(words::employersDescribed)},
                            {2, phrasesIn(words::schoolsNamed)},
                            {4, phrasesIn(words::coursesNamed)},
                            {8, phrasesIn(words::othersNamed)},
                            {16, phrasesIn(words::secondLines)}};
  return each.in(Normalize(inEnglish(question)));
}

// The names in a question: "Nixfarma", "ADR". One of them says as much as two words.
Words namesIn(std::string_view question) {
  static const Pattern name(R"([\p{L}\d]\s+(\p{Lu}[\p{L}\d]{2,})|\b(\p{Lu}{2,}\d*)\b)");
  Words names;
  for (const Match& match : name.findAll(question))
    names.push_back(Normalize(match[match.has(1) ? 1 : 2]).substr(0, 5));
  std::ranges::sort(names);
  return names;
}

}  // namespace

// "When are you available?" "On weekdays": that is no day on which he could start, nor a yes to one.
bool mayAnswer(std::string_view intent, std::string_view text) {
  if (intent == FactDegreeStatus) return !SpeaksOfPlace(text);  // "Estado" is a state, too
  if (intent != IntentNoticePeriod) return !isNoJobTitle(intent, text);
  const std::string normal = Normalize(text);
  const bool timed =
      noticeDays(text) || !text::digitsOf(text).empty() || std::ranges::any_of(text::fields(normal), text::monthNamed);
  return !hoursNamed(text) && (timed || AnswerPolarity(text) != Polarity::None);
}

std::string opposite(std::string_view answer) {
  const Polarity polarity = AnswerPolarity(answer);
  return polarity == Polarity::Yes ? "No" : polarity == Polarity::No ? "Yes" : "";
}

bool asksFor(const profile::Answer& answer, std::string_view intent, const Held& held, std::string_view home,
             std::string_view currency) {
  const auto saved = askedThen(answer, home, currency);
  return saved && saved->intent == intent && answerKey(intent, "", saved->held) == answerKey(intent, "", held);
}

bool deniesHours(const profile::Answer& answer, std::string_view question, std::string_view now,
                 std::string_view home) {
  const auto saved = askedThen(answer, home, "");
  return saved && saved->intent == FactHours && (hoursNamed(answer.Question) & hoursNamed(question)) &&
         AnswerPolarity(answer.Text) != PolarityOf(Normalize(now));
}

// Those that count: of several under one key the last one.
static std::vector<const profile::Answer*> countedAnswers(const profile::Profile& profile) {
  std::map<std::string_view, const profile::Answer*> last;
  for (const profile::Answer& answer : profile.Answers)
    if (!answer.Key.empty() && !profile::IsDerivedKey(answer.Key) && !text::isBlank(answer.Text))
      last[answer.Key] = &answer;
  std::vector<const profile::Answer*> counted;
  for (const profile::Answer& answer : profile.Answers)
    if (const auto kept = last.find(answer.Key); kept != last.end() && kept->second == &answer)
      counted.push_back(&answer);
  return counted;
}

// Whether no subject has a row under this key: then it is a question of its own, however he came to write it down.
static bool isOwnQuestion(std::string_view key) {
  return std::ranges::none_of(subjects(), [&](const Subject& one) { return one.key == key && !key.empty(); }) &&
         subjectNamed(key) == nullptr && !key.ends_with("_job");
}

SavedAnswers::SavedAnswers(const profile::Profile& profile, std::string_view homeCountry)
    : homeCountry_(homeCountry), currency_(profile.Preferences.SalaryCurrency) {
  // What he said to several employers alike holds everywhere.
  struct SaidTo {
    const profile::Answer* answer;
    int employers = 1;
    bool alike = true;
  };
  std::map<std::string_view, SaidTo> saidTo;
  for (const profile::Answer* const answer : countedAnswers(profile)) {
    const std::string text(text::trim(answer->Text));
    byKey_[answer->Key] = text;
    const auto [base, scope] = profile::SplitScopedKey(answer->Key);
    const bool own = isOwnQuestion(base);
    if (own && isSaidToOne(scope)) {
      const auto [said, fresh] = saidTo.try_emplace(base, answer);
      if (!fresh) {
        ++said->second.employers;
        said->second.alike &= text::equalFold(text::trim(said->second.answer->Text), text);
      }
    }
    if (own) {
      if (!scope.empty()) scoped_.emplace(base);
      readOwn(*answer, text, scope.empty());
    }
    // What holds for one country, currency, company or job is found by its key alone, and the consent by its intent.
    if (scope.empty() && answer->Key != answerKey(IntentRecruitmentDataConsent, "", {}))
      readQuestion(*answer, text, own);
  }
  for (const auto& [base, said] : saidTo) {
    const std::string text(text::trim(said.answer->Text)), question = Normalize(said.answer->Question);
    if (question.empty() || !said.alike) continue;
    if (said.employers > 1) {
      byKey_.try_emplace(std::string(base), text);
      byQuestion_.try_emplace(question, text);
    }
    offer(said.answer->Question, text);
  }
}

void SavedAnswers::readOwn(const profile::Answer& answer, const std::string& text, bool everywhere) {
  tellSubject(answer);
  if (everywhere) own_.emplace_back(Normalize(answer.Question), text);
  // A yes to "a licence and a car" is a yes to each of them.
  const auto halves = halvesOf(answer.Question);
  if (!halves || AnswerPolarity(text) != Polarity::Yes) return;
  for (const std::string& half : {halves->first, halves->second}) {
    tellSubject({.Key = answer.Key, .Question = half, .Text = text});
    if (everywhere) offer(half, text);
  }
}

void SavedAnswers::readQuestion(const profile::Answer& answer, const std::string& text, bool own) {
  const std::string question = Normalize(answer.Question);
  if (question.empty()) return;
  // A row of a subject holds the answer to that, whichever question asked for it.
  const Sole asked = own ? Sole() : soleSubject(answer.Question, "", tongueOf(answer.Question, homeCountry_));
  if (asked.reading.reversed) return;
  // Where a place changes the answer, the subject knows more than the row says: he may live there already.
  const Subject* const subject = subjectNamed(asked.intent);
  if (subject && subject->value && subject->key == answer.Key && (subject->also & shared::places)) return;
  // What he said to this very question counts before an answer to its subject.
  if (own)
    byQuestion_[question] = text;
  else
    byQuestion_.try_emplace(question, text);
  offer(answer.Question, text);
  // "Suburb / Town" has told both.
  const auto names = namesOf(answer.Question);
  const auto subjectOf = [&](std::string_view name) {
    return soleSubject(name, "", tongueOf(answer.Question, homeCountry_)).intent;
  };
  const std::string_view sole = names.size() > 1 ? subjectOf(names[0]) : std::string_view();
  if (!sole.empty() && std::ranges::all_of(names, [&](std::string_view name) { return subjectOf(name) == sole; }))
    for (const std::string_view name : names) byQuestion_.try_emplace(Normalize(name), text);
}

void SavedAnswers::tellSubject(const profile::Answer& answer) {
  const auto said = askedThen(answer, homeCountry_, currency_);
  if (!said || (!said->intent.starts_with(factPrefix) && subjectNamed(said->intent)->is(trait::inProfile))) return;
  const std::string text(text::trim(answer.Text));
  if (!mayAnswer(said->intent, text)) return;
  // What wasn't so "in the last 3 years" may have been before: see inOtherWords.
  if (extentIn(answer.Question).extent.of == Extent::Past) return;
  std::string told = said->reversed ? opposite(text) : text;
  if (told.empty()) return;
  const Polarity works = said->intent == FactHours ? AnswerPolarity(told) : Polarity::None;
  // A lorry driver's "nights out" are no night shifts.
  if ((works == Polarity::Yes || works == Polarity::No) && !mentions<words::nightsAway>(Normalize(answer.Question))) {
    const Tongue tongue = tongueOf(answer.Question, homeCountry_);
    // "Yes, one weekend a month"
    const bool more = works == Polarity::Yes && !negates(text, tongue);
    hours.tell(more ? fmt::format("{} {}", answer.Question, text) : answer.Question, works == Polarity::Yes, tongue);
  }
  if (said->intent == IntentNoticePeriod && !asksForNotice(answer.Question))
    startDay = noticeDays(told) || AnswerPolarity(told) != Polarity::None ? "" : told;
  bySubject_[answerKey(said->intent, "", said->held)] = std::move(told);
}

void SavedAnswers::offer(std::string_view question, const std::string& text) {
  // "Número" stood below his street: other numbers are asked for with the same word.
  if (namesNothing(question)) return;
  const Extended asked = extentIn(question);
  Words words = toldWords(asked);
  const uint32_t papers = papersIn(question);
  Below below = belowHeading(question);
  if (!words.empty() || papers)
    saved_.push_back({std::move(words), std::move(below.over), std::move(below.words), papers, ownersIn(question),
                      namesIn(question), mannerWithBeen(question, tongueOf(question, homeCountry_)), asked.extent,
                      text});
}

const std::string* SavedAnswers::told(std::string_view intent, const Held& held) const {
  const std::string key = answerKey(intent, "", held);
  const std::string* const saved = under(key);
  return saved ? saved : textIn(bySubject_, key);
}

bool SavedAnswers::everDenied(std::string_view intent) const {
  const std::string key = answerKey(intent, "", {});
  const auto denies = [&](const auto& saved) {
    return profile::SplitScopedKey(saved.first).Base == key && AnswerPolarity(saved.second) == Polarity::No;
  };
  return std::ranges::any_of(byKey_, denies) || std::ranges::any_of(bySubject_, denies);
}

const std::string* SavedAnswers::inOtherWords(std::string_view question, bool exactly) const {
  if (saved_.empty()) return nullptr;
  const Extended asked = extentIn(question);
  const Words whole = toldWords(asked), names = namesIn(question);
  const Below below = belowHeading(question);
  const uint32_t manner = mannerWithBeen(question, tongueOf(question, homeCountry_)), owners = ownersIn(question);
  // Two questions below the same heading are compared without it.
  const auto together = [&](const Saved& one) { return !below.over.empty() && below.over == one.over; };
  // The very same words, or one of them says all that the other one does, and not much more.
  const auto near = [&](const Saved& one) {
    const Words &words = together(one) ? below.words : whole, &others = together(one) ? one.below : one.words;
    const size_t shared = sharedWords(words, others), all = words.size() + others.size() - shared;
    const bool part = shared == words.size() || shared == others.size();
    // "Do you need parking?", "Will you need a parking space?" A yes to more is one to less, and a no the other way
    // round.
    const Polarity said = AnswerPolarity(one.text);
    const bool sole =
        all == 2 && ((others.size() == 1 && said == Polarity::No) || (words.size() == 1 && said == Polarity::Yes));
    const bool enough = shared > 1 || (shared == 1 && (sole || sharedWords(names, one.names) == 1));
    return enough && (part ? 2 * shared >= all : 4 * shared >= 3 * all);
  };
  const auto same = [&](const Saved& one) {
    return !whole.empty() && one.words == whole &&
           (!together(one) || (!below.words.empty() && one.below == below.words));
  };
  // "Endorsements" are those that he has named, whatever they are of.
  static const WordIndex ofPapers({"class", "categ", "drive", "clase"});
  const uint32_t papers = papersIn(question);
  const bool lists = std::ranges::all_of(whole, [](const auto& word) { return ofPapers.find(word) >= 0; });
  const auto named = [&](const Saved& one) {
    return lists && std::has_single_bit(papers) && one.papers == papers && one.words.size() < 2 &&
           (AnswerPolarity(one.text) == Polarity::None || text::fields(one.text).size() > 2);  // "N (tank vehicles)"
  };
  const auto only = [&](auto&& fits) {
    const std::string* found = nullptr;
    for (const Saved& one : saved_) {
      const bool spans = one.extent.of == Extent::Past || asked.extent.of == Extent::Past;
      // A yes or a no holds whoever's title or address is asked for; a name doesn't.
      const bool told = AnswerPolarity(one.text) == Polarity::None;
      if (!sameManner(one.manner, manner, spans) || !fits(one) || (told && one.owners != owners) ||
          !reaches(one.extent, AnswerPolarity(one.text), asked.extent))
        continue;
      if (found && !text::equalFold(*found, one.text)) return std::pair(true, (const std::string*)nullptr);
      found = &one.text;
    }
    return std::pair(found != nullptr, found);
  };
  const auto [met, answer] = only(same);
  if (met || exactly) return answer;
  const auto [close, found] = only(near);
  return close ? found : only(named).second;
}

const std::string* SavedAnswers::naming(std::string_view question, const std::vector<std::string>& options) const {
  const Words words = toldWords(extentIn(question));
  const uint32_t manner = mannerWithBeen(question, tongueOf(question, homeCountry_));
  const std::string* found = nullptr;
  for (const Saved& one : saved_) {
    if (words.empty() || sharedWords(words, one.words) < words.size() || !sameManner(one.manner, manner, false) ||
        ChooseMany(one.text, options).size() < 2)
      continue;
    if (found && !text::equalFold(*found, one.text)) return nullptr;
    found = &one.text;
  }
  return found;
}

const std::string* SavedAnswers::amongThese(const std::vector<std::string>& options) const {
  const std::string* found = nullptr;
  for (const auto& [question, text] : own_) {
    const auto named = std::ranges::count_if(options, [&](std::string_view option) {
      const std::string normal = Normalize(option);
      return PolarityOf(normal) == Polarity::None && !normal.empty() && HasPhrase(question, normal);
    });
    if (named < 2 || chooseLabel(text, options) < 0) continue;
    if (found && !text::equalFold(*found, text)) return nullptr;
    found = &text;
  }
  return found;
}

}  // namespace quillon::answers
