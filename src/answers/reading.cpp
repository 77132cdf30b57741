#include <algorithm>
#include <map>

#include "answers/adjuncts_internal.h"
#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/intents.h"
#include "answers/lexicon_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "answers/words/sentences_internal.h"
#include "answers/words/shared_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

struct Span {
  size_t from, to;
  bool operator==(const Span&) const = default;
  bool holds(const Span& other) const { return from <= other.from && other.to <= to; }
};

bool isNumber(std::string_view word) {
  if (word.size() == 2 && word[1] == 'x') word.remove_suffix(1);  // "3x por semana"
  // "March" is a verb, too, and so are short names of months.
  if (word.size() > 3 && !word.starts_with("mar") && text::monthNamed(word)) return true;
  for (const std::string_view unit : {"k", "h", "am", "pm"})  // "$80k", "das 8h", "10pm"
    if (word.size() > unit.size() && word.ends_with(unit)) {
      word.remove_suffix(unit.size());
      break;
    }
  return word.find_first_not_of("0123456789") == word.npos || numberNamed(word) > 1 || word == "once" ||
         word == "twice";
}

bool hasNumber(std::string_view normal) {
  bool found = false;
  eachWord(normal, [&](size_t from, size_t to) { found |= isNumber(normal.substr(from, to - from)); });
  return found;
}

// "Effectively", "realmente": how something is done, and not what. Those that say how often or when do change it.
bool isManner(std::string_view word) {
  static const WordIndex others = wordList(words::whenOrHowOften);
  return ((word.size() > 5 && word.ends_with("ly")) || (word.size() > 7 && word.ends_with("mente"))) &&
         others.find(word) < 0;
}

void addPhrase(std::vector<Span>& spans, std::string_view normal, std::string_view phrase) {
  for (size_t at = normal.find(phrase); !phrase.empty() && at != normal.npos; at = normal.find(phrase, at + 1)) {
    const size_t end = at + phrase.size();
    if ((at == 0 || normal[at - 1] == ' ') && (end == normal.size() || normal[end] == ' ')) spans.push_back({at, end});
  }
}

// "Which permit do you have?" wants more than a yes, "the country in which the position is located" doesn't.
bool asksForMore(std::string_view whole) {
  // "How do you feel about moving?" wants a yes.
  static const Pattern feeling(R"(^(?:how (?:do|would) you feel about|how about|what about|que tal|o que acha de) )");
  const std::string plain = feeling.replaceAll(whole, "");
  const std::string_view normal = plain;
  static const Phrases asking{"what",    "whats",  "how",    "when",    "which",  "why",  "quais", "cuales", "quando",
                              "quantos", "quanto", "cuando", "cuantos", "cuanto", "quem", "quien", "qual",   "cual"};
  static const Phrases before{"in", "for",  "to", "at", "on", "from", "em", "na",  "no",
                              "of", "para", "en", "la", "el", "o",    "a",  "dos", "das"};
  static const Phrases joins{"and", "e", "y", "so", "since"};
  static const Phrases readiness{"disponibilidade", "disponibilidad"};  // "Qual sua disponibilidade para viajar?"
  static const Phrases what{"o que faria", "o que te", "o que o", "o que a", "o que voce", "que te haria"};
  bool more =
      what.in(normal) || normal.starts_with("who ") || normal.starts_with("where ") || normal.starts_with("onde ");
  std::string_view last;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    // "Could you work weekends when we're busy?"
    const std::string_view rest = text::trimLeft(normal.substr(to)), next = rest.substr(0, rest.find(' '));
    static const Phrases doers{"you", "we", "the", "your"};
    const bool time = (word == "when" || word == "quando" || word == "cuando") &&
                      (from > 0 ? !joins.of(last) : doers.of(next) && normal.size() > 30);
    const bool joined = (word == "which" || word == "qual" || word == "cual" || word == "quais") && before.of(last);
    // "Só contratamos quem mora aqui", "quanto ao salário"
    const bool tells = (word == "quem" && (last.ends_with("mos") || last == "para" || last == "de")) ||
                       (word == "quanto" && (next == "a" || next == "ao" || next == "aos" || next == "as"));
    more |= asking.of(word) && !time && !joined && !tells;
    last = word;
  });
  return more && !readiness.in(normal);
}

// "If yes", in the ways that forms say it.
const PhraseIndex& ifYes() {
  static const PhraseIndex openings({"if yes", "if so", "if you answered yes", "se sim", "caso sim", "caso positivo",
                                     "em caso positivo", "em caso afirmativo", "caso afirmativo",
                                     "se a resposta for sim", "en caso afirmativo", "en caso de que si", "si es asi",
                                     "si la respuesta es si"});
  return openings;
}

// From where on a question only wants to know more about a yes.
size_t detailsFrom(std::string_view normal) {
  const PhraseIndex& openings = ifYes();
  size_t first = normal.npos;
  eachWord(normal, [&](size_t from, size_t to) {
    openings.endingAt(normal, from, to,
                      [&](uint32_t i) { first = std::min(first, to - openings.phrases()[i].size()); });
  });
  return first;
}

// How much of it such a condition takes in front.
size_t detailsBefore(std::string_view normal) {
  size_t end = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    ifYes().endingAt(normal, from, to, [&](uint32_t i) {
      if (ifYes().phrases()[i].size() == to && to < normal.size()) end = to + 1;
    });
  });
  return end;
}

// Whether a question about a value wants a yes or a part of it: "Do you have a bachelor's degree?", "Country code".
bool wantsPart(std::string_view intent, std::string_view normal) {
  static const Phrases code{"code", "codigo", "ddi", "prefijo"};
  if (intent == IntentCountry || intent == IntentPhone) return code.in(normal) != 0 && !HasPhrase(normal, "with");
  if (intent != IntentEducationLevel && intent != IntentNoticePeriod && intent != IntentYearsExperience) return false;
  static const Phrases amount{"how", "quanto", "quantos", "cuando", "cuanto", "cuantos"};
  return opensWithVerb(normal) && !amount.in(normal);
}

}  // namespace

std::string withoutCodes(std::string_view text) {
  bool coded = false, small = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char next = i + 1 < text.size() ? text[i + 1] : ' ';
    coded |= (text[i] == 'U' || text[i] == 'E') && std::string_view("SKEAU.").find(next) != std::string_view::npos;
    small |= text[i] >= 'a' && text[i] <= 'z';
  }
  // In capitals every word looks like a code, unless it stands alone: "US".
  if (!coded || (!small && text::fields(text).size() > 1)) return std::string(text);
  static const std::pair<Pattern, std::string_view> codes[]{
      {Pattern(R"(\bU\.\s?S\.\s?A\b\.?|\bU\.\s?S\.?|\bUSA?\b|\bEE\.?\s?UU\.?|\bEUA\b)"), "United States "},
      {Pattern(R"(\bU\.\s?K\.?|\bUK\b)"), "United Kingdom "},
      {Pattern(R"(\bE\.\s?U\.?|\bEU\b|\bU\.\s?E\.?|\bUE\b)"), "European Union "},
      {Pattern(R"(\bUAE\b)"), "United Arab Emirates "},
  };
  static const Pattern dollars(R"((?i)\bU\.?S\.? dollars?\b)");  // no place
  std::string spelled = dollars.replaceAll(text, "USD");
  for (const auto& [code, name] : codes) spelled = code.replaceAll(spelled, name);
  return spelled;
}

namespace {

// Whether a question speaks to him as the one who does something, or is no sentence at all: "Is an office necessary for
// good work?" asks for an opinion.
bool addressed(std::string_view normal, Tongue tongue) {
  static const Phrases you = phrasesOf(words::toHim);
  static const Phrases sentence{"is",    "are",   "does", "do",   "did", "should", "has", "have", "was",  "were", "can",
                                "could", "would", "will", "what", "how", "which",  "who", "why",  "when", "where"};
  return tongue != Tongue::English || you.in(normal) || !sentence.of(normal.substr(0, normal.find(' ')));
}

// "Has any employer ever sponsored you?", "Você já precisou de visto?": what was tells nothing of what is or would be.
bool asksOfThePast(std::string_view normal, Tongue tongue) {
  static const Phrases openings{"did you",    "did your",      "were you",         "was your",
                                "had you",    "have you ever", "has any",          "has your",
                                "has an",     "have you had",  "have you already", "ever been",
                                "alguma vez", "alguna vez",    "has tenido",       "has necesitado"},
      achieved{"obtained", "received", "secured",      "granted",   "arranged", "named",
               "advanced", "related",  "unrestricted", "unlimited", "limited"},
      got{"have you already got", "have you ever got"};
  if (openings.in(normal) && !got.in(normal)) return true;
  bool past = false;
  std::string_view before, last;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    if (tongue == Tongue::English) {
      static const Phrases perfect{"have you", "i have", "you have", "have never", "have ever", "have already"};
      past |= word.ends_with("ed") && word != "need" && !achieved.of(word) &&
              perfect.in(fmt::format("{} {}", before, last));
    } else if (tongue == Tongue::Portuguese) {  // "precisou", "recebeu", "pediu"
      static const WordIndex present({"estou", "europeu", "museu"});
      past |= word.size() > 4 && (word.ends_with("ou") || word.ends_with("eu") || word.ends_with("iu")) &&
              present.find(word) < 0;
    }
    before = std::exchange(last, word);
  });
  return past;
}

// Whether a word that no list accounts for may stand in the question of an open subject: it is no other subject's own.
bool leadsElsewhere(std::string_view normal, size_t from, size_t to, Tongue tongue) {
  static const WordIndex pointing = wordList(words::pointing);
  const std::string_view word = normal.substr(from, to - from);
  bool elsewhere = negates(word, tongue) || isNumber(word) || pointing.find(word) >= 0;
  lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
    elsewhere |= start == from && (uses.own.count() == 1 || uses.needed.any());
  });
  return elsewhere;
}

// "Note to the staff", "Race distance": a heading is about whatever it is called, so all of it must be known.
bool isHeading(std::string_view question) {
  static const Phrases persons{"you", "youre", "i", "im", "voce", "eu", "tu", "usted", "yo"};
  return !text::contains(question, "?") && !opensWithVerb(question) && !persons.in(Normalize(question));
}

// What the words of a question do for a subject.
struct Accounts {
  std::vector<Span> known, turns, others;
  bool needed = false, alsoNeeded = false;  // one of those that must be there is

  bool explain(const Span& part) const {
    return std::ranges::any_of(known, [&](const Span& span) { return span.holds(part); });
  }
  // "without restrictions" is one thing, and no denial.
  bool inPhrase(const Span& part) const {
    return std::ranges::any_of(known, [&](const Span& phrase) { return phrase != part && phrase.holds(part); });
  }
};

// `together`: what a job demands is read with the question, and asks for nothing more.
Accounts accountsOf(size_t row, std::string_view normal, Tongue tongue, bool together) {
  static const WordIndex demands = wordList(words::demands);
  const Subject& subject = subjects()[row];
  const bool toHim = addressed(normal, tongue) || (!(subject.also & shared::closed) && HasPhrase(normal, "your"));
  const auto accounted = [&](const Lexicon::Uses& uses) {
    return uses.accounted.test(row) && (toHim || !uses.plain.test(row));
  };
  Accounts found{.needed = subject.words.needs.empty(), .alsoNeeded = subject.words.alsoNeeds.empty()};
  eachWord(normal, [&](size_t from, size_t to) {
    bool listed = false;
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      listed |= start == from &&
                (uses.accounted.test(row) || uses.turns.test(row) || uses.other.test(row) || uses.denies.test(row));
      found.needed |= uses.needed.test(row);
      found.alsoNeeded |= uses.alsoNeeded.test(row);
      const Span span{start, to};
      if (uses.other.test(row)) found.others.push_back(span);
      // "no Brasil"
      const bool preposition = tongue == Tongue::Portuguese && normal.substr(start, to - start) == "no";
      if (uses.turns.test(row) && !preposition)
        found.turns.push_back(span);
      else if (preposition || accounted(uses))
        found.known.push_back(span);
    });
    const std::string_view word = normal.substr(from, to - from);
    const Lexicon::Uses* const forms = listed ? nullptr : lexicon().otherForms(word, tongue);
    if (forms && !forms->other.test(row) && !forms->denies.test(row)) {
      if (forms->turns.test(row))
        found.turns.push_back({from, to});
      else if (accounted(*forms))
        found.known.push_back({from, to});
    }
    if (((subject.also & shared::numbers) && isNumber(word)) || isManner(word) || (together && demands.find(word) >= 0))
      found.known.push_back({from, to});
  });
  return found;
}

// The names of places, with the codes of their states. Of the job's town nobody else may know that it is one.
void addPlaces(std::vector<Span>& known, std::string_view normal, const std::vector<std::string>& here) {
  for (const auto& [from, to] : judge::PlaceNames(normal)) {
    known.push_back({from, to});
    const size_t next = std::min(normal.find(' ', to + 1), normal.size());
    if (to < normal.size() && isStateCode(normal.substr(to + 1, next - to - 1))) known.push_back({to + 1, next});
  }
  for (const std::string& town : here) addPhrase(known, normal, town);
}

// Whether nobody knows what a yes would answer, because something else is denied than what is asked.
bool turnsAnotherThing(std::string_view normal, const std::vector<Span>& turns) {
  // "If you don't …, do you …?" denies the condition, not what is asked.
  static const Phrases conditions{"if", "unless", "caso", "si"};
  for (const Span& turn : turns) {
    const std::string_view before = text::trimRight(normal.substr(0, turn.from)),
                           last = before.substr(before.rfind(' ') + 1);
    if (conditions.of(last) || (last == "se" && normal.substr(turn.from).starts_with("nao "))) return true;
  }
  // "Are you open to travelling, and is that a problem?" Nobody knows which half a yes answers.
  static const Phrases second{"and do you",  "and is that",   "and is it",   "and is this",
                              "and are you", "and would you", "and does it", "and would it",
                              "e isso e",    "e isso seria",  "e seria",     "e voce se"};
  return !turns.empty() && second.in(normal);
}

// How often a question is turned round. What overlaps does it once.
size_t timesTurned(std::vector<Span> turns) {
  size_t count = 0, end = 0;
  std::ranges::sort(turns, {}, &Span::from);
  for (const Span& turn : turns) {
    count += turn.from >= end;
    end = std::max(end, turn.to);
  }
  return count;
}

// Whether the whole text is one of those that the subject is guessed from: "Last", where a name is asked for in parts.
bool isWholeGuess(const Subject& subject, std::string_view normal) {
  const std::string whole = "=" + text::replaceAll(normal, " ", "_");
  return std::ranges::any_of(subject.guesses, [&](const Guess& guess) {
    const auto words = text::fields(guess.words.guess);
    return std::ranges::find(words, whole) != words.end();
  });
}

// `together`: what stands around the question is read with it, because it tells what is asked.
Reading readText(std::string_view intent, std::string_view question, const std::vector<std::string>& here,
                 std::string_view company, Tongue tongue, bool together = false) {
  const int row = rowOf(intent);
  if (row < 0) return {};
  const Subject& subject = subjects()[size_t(row)];
  const uint32_t also = subject.also;
  const std::string called = subject.holds == Holds::Company ? companyNamed(question, company) : "";
  if (!called.empty()) company = called;
  // "Or any of its brands (Adela, PAX and Drivven)": names are no words.
  static const Pattern names(R"(\((?:\p{Lu}[\p{L}\d&.'’-]*(?:,? (?:and|or|e|ou|y|o|&) |,? ?))+\))");
  // Who counts as family is told by all of them: "(pai, mãe, irmãos)".
  static const Pattern family(
      R"((?i)\([^()]*\b(?:pais?|mãe|irmãos|cônjuge|parents?|spouses?|siblings|padres?|hermanos|cónyuge)\b[^()]*\)\.?)");
  std::string plain = subject.holds == Holds::Company ? names.replaceAll(question, " ") : std::string(question);
  if (intent == IntentRelatedToEmployee) plain = family.replaceAll(plain, " ");
  std::string whole = Normalize(withoutCodes(withoutAdjuncts(subject, plain, company, tongue)));
  // "If yes, will you need a sponsor?" The condition in front is that of the whole question.
  if (also & shared::open) whole = whole.substr(detailsBefore(whole));
  const std::string_view normal = text::trimRight(std::string_view(whole).substr(0, detailsFrom(whole)));
  Reading reading{.details = normal.size() < whole.size()};
  if (normal.empty()) return {};
  // "Do you have a profile? If so, please share the link."
  if (intent == IntentLinkedIn || intent == IntentGitHub || intent == IntentPortfolio || intent == IntentNoticePeriod)
    reading.details =
        reading.details && !saysNoMore(intent, std::string_view(whole).substr(normal.size()), "if so yes");

  Accounts accounts = accountsOf(size_t(row), normal, tongue, together);
  if (also & shared::places) addPlaces(accounts.known, normal, here);
  if ((also & shared::employer) && !company.empty()) {
    addPhrase(accounts.known, normal, Normalize(company));
    addPhrase(accounts.known, normal, companyIn(question, company));
  }
  std::erase_if(accounts.turns, [&](const Span& turn) { return accounts.inPhrase(turn); });
  if ((also & shared::trade) && tradesIn(normal)) accounts.needed = true;  // "years as a nurse"
  // "Are you willing to work in Austin?"
  if ((also & shared::office) && (also & shared::closed) && (!here.empty() || !judge::PlaceNames(normal).empty()))
    accounts.needed |= !judge::PlaceNames(normal).empty() ||
                       std::ranges::any_of(here, [&](const std::string& town) { return HasPhrase(normal, town); });
  const bool needed = (accounts.needed && accounts.alsoNeeded) || isWholeGuess(subject, normal) ||
                      // An amount of money speaks of pay without the word.
                      (intent == FactPayFits && !CurrencyIn(question).empty() && hasNumber(normal));
  const bool other =
      ((also & shared::closed) && asksForMore(normal)) ||
      ((also & (shared::willing | shared::permission | shared::person)) && asksOfThePast(normal, tongue)) ||
      turnsAnotherThing(normal, accounts.turns) ||
      !std::ranges::all_of(accounts.others, [&](const Span& phrase) { return accounts.inPhrase(phrase); });
  const size_t turned = timesTurned(accounts.turns);
  accounts.known.insert(accounts.known.end(), accounts.turns.begin(), accounts.turns.end());

  // What is left is the name of a tool, or nobody knows what.
  const bool takesTool = subject.holds == Holds::Tool;
  const bool open = (also & shared::open) && !isHeading(question);
  bool explained = true;
  size_t toolEnds = 0, words = 0, unknown = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    ++words;
    if (accounts.explain({from, to})) return;
    if (open && !leadsElsewhere(normal, from, to, tongue)) {
      ++unknown;
      return;
    }
    const std::string_view word = normal.substr(from, to - from);
    // "Cocina de hotel", "sala de aula"
    static const Phrases between{"of",  "the", "in", "de",  "do",  "da", "dos", "das",
                                 "del", "la",  "el", "los", "las", "en", "em"};
    const bool next = reading.tool.empty() || toolEnds + 1 == from ||
                      marksOfAll(between, text::trim(normal.substr(toolEnds, from - toolEnds)));
    explained = explained && takesTool && next && !negates(word, tongue);
    reading.tool += (reading.tool.empty() ? "" : " ") + std::string(word);
    toolEnds = to;
  });
  if (takesTool) explained = explained && !reading.tool.empty() && text::fields(reading.tool).size() < 4;
  explained = explained && unknown * 3 <= words;
  reading.sure = explained && unknown == 0;
  reading.whole = explained && turned < 2 && needed && !other;
  reading.reversed = turned == 1;
  // A permission holds for a country, and relatives and former jobs for a company: their keys say so.
  const bool placed =
      (also & shared::places) && subject.holds == Holds::Everywhere && !judge::PlaceNames(normal).empty();
  const bool numbered = ((also & shared::numbers) && hasNumber(normal)) || ((also & shared::trade) && tradesIn(normal));
  // "CNH categoria D": a yes to it is none to every licence, nor a no.
  static const Pattern kind(R"((?i)\b(?:categor(?:y|ia)|class|clase|classe|cnh)\s+["“']?[A-E]{1,2}\b)");
  const bool ofKind = intent == IntentDriversLicense && kind.matches(question);
  reading.general = reading.whole && !numbered && !placed && !ofKind && !wantsPart(intent, normal);
  return reading;
}

// Words that say that a form asks for somebody else's data.
bool speaksOfOthers(std::string_view text) {
  static const Phrases others = phrasesOf(words::somebodyElse);
  return others.in(Normalize(text)) != 0;
}

// Whether a sentence tells by itself what it asks for.
bool tellsAlone(size_t row, std::string_view sentence) {
  const Subject& subject = subjects()[row];
  if (!subject.words.needs.empty() || namedBy(sentence).test(row)) return true;
  const auto guesses = Guesses("", {sentence});
  return std::ranges::find(guesses, subject.intent) != guesses.end();
}

// "As printed on your passport", "We text more than we call", "(for statistics)": why and how somebody's name or gender
// is asked for changes nothing. Whose it is does: "Of your last manager", "Where you were born".
bool tellsWhose(std::string_view aside) {
  static const Pattern whose(
      R"((?i)^\W*(?:(?:and |e )?(?:the one|those|that|n?[oa]s?|el|la) )?)"
      R"((?:of|from|at|in|your|whose|who|whom|which|where|when|not|if|or|and|other|second|previous|former|work|home|)"
      R"(d[aeo]s?|del|n[ao]s?|em|en|onde|donde|quando|cuando|quem|quien|seus?|suas?|tus?|não|no|se|si|ou|outr[ao]s?|)"
      R"(otr[ao]s?|segund[ao]|anterior)\b)"),
      whom(
          R"((?i)\b(?:person|people|somebody|someone|else|company|employer|school|university|child(?:ren)?|pessoa|alguém|)"
          R"(empresa|empregador|escola|filh[ao]s?|persona|alguien|hij[ao]s?|born|birth|nasc\w+|nac\w+|)"
          R"(who|where|which|que|onde|donde|quem|quien|code|código|initials?|iniciais|digits?)\b)");
  // "Name (project)", but "Gender (voluntary)"
  static const Phrases idle{"voluntary",   "optional",    "required",    "mandatory", "confidential",
                            "voluntario",  "voluntaria",  "opcional",    "please",    "info",
                            "obrigatorio", "obligatorio", "confidencial"};
  const std::string normal = Normalize(aside);
  return speaksOfOthers(aside) || whose.matches(aside) || whom.matches(aside) ||
         (text::fields(normal).size() < 3 && !idle.in(normal));
}

// "Prénom / First name": the half that is in a language that the program knows, where it knows no word of the other.
std::string_view withoutOtherTongue(std::string_view label) {
  static const Pattern halves(R"(^([^/|·()]+?)\s*[/|·(]\s*([^/|·()]+?)\)?\s*$)");
  const auto found = halves.find(label);
  if (!found) return {};
  const auto isKnown = [](std::string_view half) {
    const std::string normal = Normalize(half);
    bool known = normal.empty();
    eachWord(normal, [&](size_t from, size_t to) {
      lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses&, size_t start) { known |= start == from; });
    });
    return known;
  };
  return isKnown((*found)[1]) == isKnown((*found)[2]) ? std::string_view() : (*found)[isKnown((*found)[1]) ? 1 : 2];
}

// A question without what is said after it, in parentheses or in further sentences.
std::pair<std::string_view, std::string_view> withoutAside(std::string_view all) {
  const std::vector<std::string_view> sentences = sentencesOf(all);
  if (sentences.empty()) return {all, {}};
  const std::string_view first = sentences[0], core = first.substr(0, first.find('('));
  return {text::trim(core), text::trim(all.substr(size_t(core.data() - all.data()) + core.size()))};
}

}  // namespace

Reading read(std::string_view intent, const Said& said, std::string_view company, Tongue tongue) {
  const int row = rowOf(intent);
  if (row < 0) return {};
  const uint32_t also = subjects()[size_t(row)].also;
  if (also & (shared::self | shared::survey))
    if (const auto [core, aside] = withoutAside(said.all); !core.empty() && !aside.empty() && !tellsWhose(aside))
      if (const Reading alone = readText(intent, core, said.here, company, tongue);
          alone.whole && tellsAlone(size_t(row), core))
        return alone;
  Reading reading = readText(intent, said.asks, said.here, company, tongue);
  if (!reading.whole && (also & shared::self))
    if (const std::string_view half = withoutOtherTongue(said.all); !half.empty())
      if (const Reading alone = readText(intent, half, said.here, company, tongue); alone.whole) return alone;
  if (said.beside.empty()) return reading;
  // Whose name or number it is may stand beside the field. And "We sponsor no visas. Can you start?" asks for no visa.
  static const Pattern notHim(R"((?i)\b(?:not (?:you|yours)|não (?:você|a você)|)"
                              R"(about your (?:children|dependants|dependents|spouse|partner|family|referee)|)"
                              R"(sobre (?:o seu|a sua|seus|suas) (?:filhos|dependentes|cônjuge|família))\b)");
  if (((also & shared::self) && speaksOfOthers(said.beside)) || notHim.matches(said.beside)) return {};
  const bool sole = reading.whole && !said.points && tellsAlone(size_t(row), said.asks);
  if (!sole) {
    reading = readText(intent, said.all, said.here, company, tongue, true);
    // A negation beside the question says nothing about the answer, or it says what nobody can tell.
    const Reading around = readText(intent, said.beside, said.here, company, tongue);
    if (around.reversed || speaksOfOthers(said.beside)) return {};
    return reading;
  }
  const std::string around = Normalize(withoutCodes(said.beside));
  if (((also & shared::numbers) && hasNumber(around)) ||
      ((also & shared::places) && subjects()[size_t(row)].holds == Holds::Everywhere &&
       !judge::PlaceNames(around).empty()))
    reading.general = false;
  return reading;
}

uint32_t mannerOf(std::string_view question, Tongue tongue) {
  // "Your team leader's card number"
  static const Pattern theirs(R"((?i)\byour (?:\p{L}+ )?(\p{L}+)['’]s\b)");
  static const Phrases his{"driver", "bachelor", "master", "associate"};
  const auto owner = theirs.find(question);
  const std::string normal = Normalize(question);
  static const Pattern lately(R"(\b(?:past|last|ultim[oa]s) (?:\d+|few|\p{L}+) (?:years|months|anos|meses)\b)");
  // "Have you used Excel?" asks for what he can, like "Do you know Excel?"
  static const Phrases knows{"have you used", "have you worked with", "ja trabalhou com", "ja usou",
                             "has usado",     "has trabajado con",    "ja utilizou",      "has utilizado"};
  const bool past = (asksOfThePast(normal, tongue) && !knows.in(normal)) || lately.matches(normal);
  // And who can do it needn't be certified.
  static const Phrases proof{"certified", "certificate", "certification", "certificada", "certificado", "certificacao"};
  return uint32_t(negates(question, tongue)) | uint32_t(past) << 1 | uint32_t(proof.in(normal) != 0) << 4 |
         uint32_t(opensWithVerb(question) && !addressed(normal, tongue)) << 2 |
         uint32_t(speaksOfOthers(question) || (owner && !his.of(Normalize((*owner)[1])))) << 3;
}

std::string wordingOf(std::string_view label) { return wordingKey(Normalize(withoutCodes(label))); }

bool negates(std::string_view question, Tongue tongue) {
  static const PhraseIndex denials([] {
    std::vector<std::string> phrases;
    for (const std::string_view list : {words::negations, words::turning, words::problems})
      for (const std::string_view word : text::fields(list))
        if (std::string phrase = text::replaceAll(word, "_", " "); std::ranges::find(phrases, phrase) == phrases.end())
          phrases.push_back(std::move(phrase));
    return phrases;
  }());
  const std::string normal = Normalize(question);
  bool found = false;
  eachWord(normal, [&](size_t from, size_t to) {
    denials.endingAt(normal, from, to,
                     [&](uint32_t i) { found |= tongue != Tongue::Portuguese || denials.phrases()[i] != "no"; });
  });
  return found;
}

uint32_t tradesIn(std::string_view normal) {
  struct Trades {
    PhraseIndex index;
    std::vector<uint32_t> bits;
  };
  static const Trades trades = [] {
    std::map<std::string, uint32_t> bits;
    uint32_t bit = 1;
    for (const std::string_view line : text::split(sharedWords(shared::trade), "\n\n")) {
      for (const std::string_view word : text::fields(line)) bits[text::replaceAll(word, "_", " ")] |= bit;
      bit <<= 1;
    }
    Trades trades;
    std::vector<std::string> phrases;
    for (const auto& [phrase, trade] : bits) {
      phrases.push_back(phrase);
      trades.bits.push_back(trade);
    }
    trades.index = PhraseIndex(std::move(phrases));
    return trades;
  }();
  uint32_t found = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    trades.index.endingAt(normal, from, to, [&](uint32_t i) { found |= trades.bits[i]; });
  });
  return found;
}

bool saysNoMore(std::string_view intent, std::string_view normal, std::string_view other) {
  const auto bit = size_t(std::max(rowOf(intent), 0));
  std::vector<Span> known;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    static const WordIndex plain({"yes",      "y",          "no",         "n",          "true",      "false",
                                  "sim",      "nao",        "si",         "verdadeiro", "verdadero", "falso",
                                  "course",   "absolutely", "definitely", "certainly",  "totally",   "time",
                                  "certeza",  "claro",      "problema",   "supuesto",   "momento",   "agree",
                                  "disagree", "concordo",   "discordo"});
    if (plain.find(word) >= 0 || HasPhrase(other, word)) known.push_back({from, to});
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      if (uses.accounted.test(bit) || uses.turns.test(bit) || uses.denies.test(bit)) known.push_back({start, to});
    });
  });
  bool all = true;
  eachWord(normal, [&](size_t from, size_t to) {
    all = all && std::ranges::any_of(known, [&](const Span& span) { return span.holds({from, to}); });
  });
  return all;
}

}  // namespace quillon::answers
