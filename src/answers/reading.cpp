#include <algorithm>
#include <bitset>
#include <map>
#include <set>

#include "answers/adjuncts_internal.h"
#include "answers/amounts.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/word_forms_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

// All lists of words, looked up together: what a phrase does in the questions of each subject.
class Lexicon {
 public:
  using Subjects = std::bitset<128>;  // a bit for each row of subjects()
  struct Uses {
    Subjects accounted, turns, needed, other, denies, named;
    Subjects own;    // whose own word it is
    Subjects plain;  // for which it counts only where he is addressed, see `addressed`
  };

  Lexicon() {
    std::map<std::string, Uses, std::less<>> uses;
    const auto each = [](std::string_view list, auto&& phrase) {
      for (const std::string_view word : text::fields(list)) phrase(text::replaceAll(word, "_", " "));
    };
    const std::vector<Subject>& rows = subjects();
    if (rows.size() > Subjects().size()) throw std::logic_error("more subjects than bits");
    for (size_t row = 0; row < rows.size(); ++row) {
      const Subject& subject = rows[row];
      const Vocabulary& words = subject.words;
      const auto account = [&](const std::string& phrase) { uses[phrase].accounted.set(row); };
      const auto turn = [&](const std::string& phrase) { uses[phrase].turns.set(row); };
      each(sharedWords(0), account);
      each(words.around, account);
      for (uint32_t list = 1; list; list <<= 1)
        if ((words.also & list) && list != shared::plain) each(sharedWords(list), account);
      if (words.also & shared::plain)
        each(sharedWords(shared::plain), [&](const std::string& phrase) {
          Uses& use = uses[phrase];
          use.plain.set(row, !use.accounted.test(row));
          use.accounted.set(row);
        });
      if (subject.intent == IntentLanguageLevel || subject.intent == FactLanguages)
        for (const std::string_view name : profile::LanguageNames()) account(std::string(name));
      each(negations, [&](const std::string& phrase) {
        uses[phrase].denies.set(row);
        uses[phrase].accounted.reset(row);
      });
      each(turningPhrases, turn);
      if (words.also & shared::problems) each(problemWords, turn);
      each(words.needs, [&](const std::string& phrase) { uses[phrase].needed.set(row); });
      each(words.names, [&](const std::string& phrase) { uses[phrase].named.set(row); });
      const auto other = [&](const std::string& phrase) { uses[phrase].other.set(row); };
      if (words.also & shared::willing) {
        each(necessityPhrases, other);
        each(habitPhrases, other);
      }
      if (words.also & shared::stated) each(wishPhrases, other);
      if (words.also & shared::permission) each(elsewherePhrases, other);
      each(hisPeople, other);
      if (words.also & (shared::stated | shared::willing | shared::permission)) each(otherTimes, other);
      each(words.own, [&](const std::string& phrase) {
        account(phrase);
        uses[phrase].own.set(row);
        uses[phrase].plain.reset(row);
        uses[phrase].turns.reset(row);
        uses[phrase].denies.reset(row);
        uses[phrase].other.reset(row);
      });
      each(words.other, other);
      each(words.turns, turn);
    }
    std::vector<std::string> phrases;
    for (auto& [phrase, use] : uses) {
      phrases.push_back(phrase);
      uses_.push_back(use);
      if (phrase.contains(' ')) continue;
      for (const Tongue tongue : {Tongue::English, Tongue::Portuguese})
        if (const std::string stem = stemOf(phrase, tongue); !stem.empty()) {
          Uses& all = stems_[tongue == Tongue::English][stem];
          all.accounted |= use.accounted;
          all.turns |= use.turns;
          all.other |= use.other;
          all.denies |= use.denies;
          all.plain |= use.plain;
        }
    }
    index_ = PhraseIndex(std::move(phrases));
  }

  // What the other forms of a word do where it isn't listed itself. Null when there are none.
  const Uses* otherForms(std::string_view word, Tongue tongue) const {
    const auto& stems = stems_[tongue == Tongue::English];
    const auto found = stems.find(stemOf(word, tongue));
    return found == stems.end() ? nullptr : &found->second;
  }

  // Calls found(uses, from) for every phrase that ends with the word from..to.
  template <class Found>
  void endingAt(std::string_view normal, size_t from, size_t to, Found&& found) const {
    index_.endingAt(normal, from, to, [&](uint32_t i) { found(uses_[i], to - index_.phrases()[i].size()); });
  }

 private:
  PhraseIndex index_;
  std::vector<Uses> uses_;
  std::map<std::string, Uses, std::less<>> stems_[2];
};

const Lexicon& lexicon() {
  static const Lexicon words;
  return words;
}

int rowOf(std::string_view intent) {
  const auto& rows = subjects();
  const auto row = std::ranges::find(rows, intent, &Subject::intent);
  return row == rows.end() || (row->words.own.empty() && !row->words.also) ? -1 : int(row - rows.begin());
}

struct Span {
  size_t from, to;
  bool operator==(const Span&) const = default;
  bool holds(const Span& other) const { return from <= other.from && other.to <= to; }
};

bool isNumber(std::string_view word) {
  static const WordIndex written({"two",  "three", "four",   "five",   "six",   "seven", "eight", "nine", "ten",
                                  "dois", "duas",  "tres",   "quatro", "cinco", "seis",  "sete",  "oito", "nove",
                                  "dez",  "dos",   "cuatro", "siete",  "ocho",  "nueve", "diez",  "once", "twice"});
  if (word.size() == 2 && word[1] == 'x') word.remove_suffix(1);      // "3x por semana"
  if (word.size() > 1 && word.ends_with('k')) word.remove_suffix(1);  // "$80k"
  return word.find_first_not_of("0123456789") == word.npos || written.find(word) >= 0;
}

bool hasNumber(std::string_view normal) {
  bool found = false;
  eachWord(normal, [&](size_t from, size_t to) { found |= isNumber(normal.substr(from, to - from)); });
  return found;
}

// "Recife, PE": the code of a state behind a place.
bool isStateCode(std::string_view word) {
  static const WordIndex codes({"ac", "al", "am", "ap", "ba", "ce", "df", "es", "go", "ma", "mg", "ms", "mt",
                                "pa", "pb", "pe", "pi", "pr", "rj", "rn", "ro", "rr", "rs", "sc", "se", "sp",
                                "to", "ak", "ar", "az", "ca", "co", "ct", "fl", "ga", "ia", "il", "ks", "ky",
                                "la", "md", "mi", "mn", "mo", "nc", "nd", "ne", "nh", "nj", "nm", "nv", "ny",
                                "oh", "ri", "sd", "tn", "tx", "ut", "va", "vt", "wa", "wi", "wv", "wy"});
  return codes.find(word) >= 0;
}

// "Effectively", "realmente": how something is done, and not what. Those that say how often or when do change it.
bool isManner(std::string_view word) {
  static const WordIndex others = wordList(R"(
    family apply reply supply rely italy july assembly only monthly weekly hourly yearly daily quarterly early
    previously formerly recently hardly barely rarely illegally partially partly nearly temporarily currently
    presently annually initially normally remotely physically legally lawfully fluently nightly anteriormente
    recentemente mensalmente anualmente semanalmente atualmente ilegalmente presencialmente remotamente parcialmente
    temporariamente previamente antigamente legalmente fluentemente somente unicamente exclusively exclusivamente
    immediately imediatamente inmediatamente solely merely separately lonely lively likely unlikely costly elderly)");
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

// From where on a question only wants to know more about a yes.
size_t detailsFrom(std::string_view normal) {
  static const PhraseIndex openings({"if yes", "if so", "if you answered yes", "se sim", "caso sim", "caso positivo",
                                     "em caso positivo", "em caso afirmativo", "caso afirmativo",
                                     "se a resposta for sim", "en caso afirmativo", "en caso de que si", "si es asi",
                                     "si la respuesta es si"});
  size_t first = normal.npos;
  eachWord(normal, [&](size_t from, size_t to) {
    openings.endingAt(normal, from, to,
                      [&](uint32_t i) { first = std::min(first, to - openings.phrases()[i].size()); });
  });
  return first;
}

// Whether a question about a value wants a yes or a part of it: "Do you have a bachelor's degree?", "Country code".
bool wantsPart(std::string_view intent, std::string_view normal) {
  static const Phrases code{"code", "codigo", "ddi", "prefijo"};
  if (intent == IntentCountry || intent == IntentPhone) return code.in(normal) != 0 && !HasPhrase(normal, "with");
  if (intent != IntentEducationLevel && intent != IntentNoticePeriod && intent != IntentYearsExperience) return false;
  static const WordIndex openings({"do",     "does",     "are",  "is",      "have",   "has",     "can",
                                   "could",  "would",    "will", "did",     "tem",    "possui",  "ja",
                                   "tienes", "consegue", "pode", "poderia", "puedes", "podrias", "cuentas"});
  const std::string_view said = text::withoutPrefix(normal, "voce ");
  static const Phrases asking{"what",    "which",  "how",  "when",   "qual",   "quais",  "quanto",
                              "quantos", "quando", "cual", "cuando", "cuanto", "cuantos"};
  return openings.find(said.substr(0, said.find(' '))) >= 0 && !asking.in(normal);
}

}  // namespace

std::string withoutCodes(std::string_view text) {
  bool coded = false, small = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char next = i + 1 < text.size() ? text[i + 1] : ' ';
    coded |= (text[i] == 'U' || text[i] == 'E') && std::string_view("SKEAU.").find(next) != std::string_view::npos;
    small |= text[i] >= 'a' && text[i] <= 'z';
  }
  if (!coded || !small) return std::string(text);  // in capitals every word looks like a code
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
  static const Phrases you{"are you",      "would you", "could you", "can you",   "will you", "do you",   "have you",
                           "did you",      "may you",   "must you",  "youd",      "youll",    "youre",    "youve",
                           "you would",    "you could", "you can",   "you have",  "you are",  "you want", "you need",
                           "you expect",   "for you",   "suit you",  "suits you", "with you", "hire you", "on you",
                           "employ you",   "let you",   "allow you", "have to",   "you had",  "you earn", "you be",
                           "convince you", "you work",  "you live",  "you hold",  "you do",   "make you"};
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

// Whether a word in capitals says where, when or how one works, or opens a question, and doesn't just tell which office
// it is: "our Dublin office", "on site on Saturdays".
bool saysMoreThanName(std::string_view name) {
  static const WordIndex words = wordList(R"(
    monday tuesday wednesday thursday friday saturday sunday mondays tuesdays wednesdays thursdays fridays saturdays
    sundays january february march april may june july august september october november december christmas easter
    remote hybrid onsite remoto híbrido presencial which what when where who how why do does are is can could would
    will have has if qual quais quando onde como quem quantos você tem pode se)");
  const std::string first = text::lower(name.substr(0, name.find_first_of(" ,.")));
  return judge::NamesPlace(name) || !judge::TextCountry(name).empty() || words.find(first) >= 0;
}

// `together`: what stands around the question is read with it, because it tells what is asked.
Reading readText(std::string_view intent, std::string_view question, const std::vector<std::string>& here,
                 std::string_view company, Tongue tongue, bool together = false) {
  const int row = rowOf(intent);
  if (row < 0) return {};
  const auto bit = size_t(row);
  const Vocabulary& subject = subjects()[bit].words;
  const std::string named = subjects()[bit].holds == Holds::Company ? companyNamed(question, company) : "";
  if (!named.empty()) company = named;
  // "Aprovado(a)" is one word.
  static const Pattern eitherGender(R"((\p{L})\((?:a|o|as|os)\))");
  std::string text = eitherGender.replaceAll(question, [](const Match& match) { return std::string(match[1]); });
  text = withoutConditions(intent, withoutReasons(text));
  if (subjects()[bit].holds != Holds::Tool && intent != IntentDriversLicense) text = withoutAsides(text);
  if (subjects()[bit].holds == Holds::Tool) {  // "Go (Golang)"
    static const Pattern aside(R"(\([A-Z][^()]*\))");
    if (std::string plain = aside.replaceAll(text, " "); !text::isBlank(plain)) text = std::move(plain);
  }
  if (subject.also & shared::office) {
    // "Our Flatiron office", "no escritório do Saldanha": how the office is called. A town says where it is.
    static const Pattern named(
        R"(\b([Oo]ur|[Tt]he) ((?:[A-Z][\p{L}'’.-]+ )+)(office|offices|site|hub|location|campus|branch|warehouse|factory|plant|depot|store|terminal)\b|\b((?i:office|offices|site|hub|campus|branch|warehouse|factory|plant|depot|store|escritórios?|sede|unidade|filial|loja|fábrica|armazém)) (?:in|at|on|of|near|de|do|da|dos|das|em|no|na) ((?:[A-Z][\p{L}'’.-]+(?: d[aeo]s? )? ?)+))");
    text = named.replaceAll(text, [](const Match& match) {
      const std::string_view name = match.has(2) ? match[2] : match[5];
      if (saysMoreThanName(name)) return std::string(match[0]);
      return match.has(2) ? fmt::format("{} {}", match[1], match[3]) : fmt::format("{} ", match[4]);
    });
    // "Escritório em São Paulo (Vila Olímpia)"
    static const Pattern partOfTown(R"((\b[A-Z]\p{L}+) \(((?:[A-Z][\p{L}'’-]+(?: d[aeo]s?)? ?)+)\))");
    text = partOfTown.replaceAll(text, [](const Match& match) {
      return saysMoreThanName(match[2]) ? std::string(match[0]) : std::string(match[1]);
    });
    // "Tuesdays in Kreuzberg", "presencial na Av. Paulista", "(3 dias no escritório, Parque das Nações)": which part of
    // the town the office is in.
    static const Pattern quarter(
        R"((\b(?i:days?|week|(?:mon|tues|wednes|thurs|fri)days?|site|onsite|person|hybrid|dias?|semana|feiras?|presencial(?:mente)?|híbrid[oa]|escritório|office)\b),? (?:(?:in|at|near|em|n[oa]|perto d[oae]) )?(?:(?:bairro|região) )?(?:d[aeo] )?((?:(?:Av|St)\. )?[A-Z][\p{L}'’-]+(?: (?:d[aeo]s? )?[A-Z][\p{L}'’-]+)*))");
    text = quarter.replaceAll(text, [](const Match& match) {
      return saysMoreThanName(match[2]) ? std::string(match[0]) : std::string(match[1]);
    });
  }
  if (intent == IntentPreviouslyWorkedHere) {
    // "Umbrella (Umbrella Retail, Umbrella Foods)": the companies of the group.
    static const Pattern aside(R"(\(([^()]*)\))");
    text = aside.replaceAll(text, [&](const Match& match) {
      return sharesName(company, match[1]) ? std::string(" ") : std::string(match[0]);
    });
  }
  if (intent == IntentWorkAuthorization) {
    // "Are you an EU citizen or otherwise entitled to work in Ireland?" A passport is one of the ways.
    static const Phrases either{"or", "ou"};
    static const Pattern people(
        R"(\b(?:[A-Z]\p{L}+(?:an|ish|ese) )?(?i:citizens?|nationals?|cidad[ãa]o(?:\([aã]\))?|cidad[ãa]|ciudadan[oa]|permanent residents?)\b)");
    if (either.in(Normalize(text))) text = people.replaceAll(text, "allowed");
  }
  if (subject.also & shared::places) {
    // "In CA, CO or NY": as good as the names of the states.
    static const Pattern states(R"((?:\b[A-Z]{2}\b(?:,|,? (?:or|and|ou|e)\b)\s*)+\b[A-Z]{2}\b)");
    text = states.replaceAll(text, [](const Match& list) {
      bool all = true;
      for (const std::string_view code : text::splitWhere(list[0], [](char32_t c) { return !text::isLetter(c); }))
        all &= code.size() != 2 || text::lower(code) == code || isStateCode(text::lower(code));
      return all ? std::string(" ") : std::string(list[0]);
    });
  }
  if ((subject.also & shared::employer) && !company.empty())  // "Acme's payroll"
    for (const std::string_view sign : {"'s", "’s"})
      text = text::replaceAll(text, fmt::format("{}{}", company, sign), company);
  if (text::contains(text, "equired")) {
    // Alone it marks a field, in a sentence it says something.
    static const Pattern asRequired(R"((?i)\b(?:if|as|when|where) required\b)"),
        isNeeded(R"((?i)\brequired(\s+[a-z]))");
    text = isNeeded.replaceAll(asRequired.replaceAll(text, " "),
                               [](const Match& match) { return fmt::format("needed{}", match[1]); });
  }
  const std::string whole = Normalize(withoutCodes(text));
  const std::string_view normal = text::trimRight(std::string_view(whole).substr(0, detailsFrom(whole)));
  Reading reading{.details = normal.size() < whole.size()};
  if (normal.empty()) return {};
  // "Do you have a profile? If so, please share the link."
  if (intent == IntentLinkedIn || intent == IntentGitHub || intent == IntentPortfolio || intent == IntentNoticePeriod)
    reading.details =
        reading.details && !saysNoMore(intent, std::string_view(whole).substr(normal.size()), "if so yes");

  static const WordIndex demands = wordList(demandWords);
  const bool toHim = addressed(normal, tongue) || (!(subject.also & shared::closed) && HasPhrase(normal, "your"));
  std::vector<Span> known, turns, others;
  bool other =
           ((subject.also & shared::closed) && asksForMore(normal)) ||
           ((subject.also & (shared::willing | shared::permission | shared::person)) && asksOfThePast(normal, tongue)),
       needed = subject.needs.empty();
  eachWord(normal, [&](size_t from, size_t to) {
    bool listed = false;
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      listed |= start == from &&
                (uses.accounted.test(bit) || uses.turns.test(bit) || uses.other.test(bit) || uses.denies.test(bit));
      needed |= uses.needed.test(bit);
      const Span span{start, to};
      if (uses.other.test(bit)) others.push_back(span);
      // "no Brasil"
      const bool preposition = tongue == Tongue::Portuguese && normal.substr(start, to - start) == "no";
      if (uses.turns.test(bit) && !preposition)
        turns.push_back(span);
      else if (preposition || (uses.accounted.test(bit) && (toHim || !uses.plain.test(bit))))
        known.push_back(span);
    });
    const std::string_view word = normal.substr(from, to - from);
    if (const Lexicon::Uses* const forms = listed ? nullptr : lexicon().otherForms(word, tongue)) {
      if (forms->other.test(bit) || forms->denies.test(bit))
        ;
      else if (forms->turns.test(bit))
        turns.push_back({from, to});
      else if (forms->accounted.test(bit) && (toHim || !forms->plain.test(bit)))
        known.push_back({from, to});
    }
    if (((subject.also & shared::numbers) && isNumber(word)) || isManner(word) || (together && demands.find(word) >= 0))
      known.push_back({from, to});
  });
  // "Last" alone, where a name is asked for in parts.
  const auto isAll = [&](const Guess& guess) {
    const auto phrases = text::split(guess.any, ", ");
    return std::ranges::any_of(phrases,
                               [&](std::string_view one) { return one.starts_with('=') && one.substr(1) == normal; });
  };
  needed = needed || std::ranges::any_of(subjects()[bit].guesses, isAll);
  // An amount of money speaks of pay without the word.
  if (intent == FactPayFits) needed |= !CurrencyIn(question).empty() && hasNumber(normal);
  if (subject.also & shared::places)
    for (const auto& [from, to] : judge::PlaceNames(normal)) {
      known.push_back({from, to});
      const size_t next = std::min(normal.find(' ', to + 1), normal.size());
      if (to < normal.size() && isStateCode(normal.substr(to + 1, next - to - 1))) known.push_back({to + 1, next});
    }
  if (subject.also & shared::places)
    for (const std::string& town : here) addPhrase(known, normal, town);
  if ((subject.also & shared::employer) && !company.empty()) {
    addPhrase(known, normal, Normalize(company));
    addPhrase(known, normal, companyIn(question, company));
  }

  // "without restrictions" is one thing, and no denial.
  const auto inPhrase = [&](const Span& part) {
    return std::ranges::any_of(known, [&](const Span& phrase) { return phrase != part && phrase.holds(part); });
  };
  std::erase_if(turns, inPhrase);
  // "If you don't …, do you …?" denies the condition, not what is asked.
  static const Phrases conditions{"if", "unless", "caso", "si"};
  for (const Span& turn : turns) {
    const std::string_view before = text::trimRight(normal.substr(0, turn.from)),
                           last = before.substr(before.rfind(' ') + 1);
    other |= conditions.of(last) || (last == "se" && normal.substr(turn.from).starts_with("nao "));
  }
  // "Are you open to travelling, and is that a problem?" Nobody knows which half a yes answers.
  static const Phrases second{"and do you",  "and is that",   "and is it",   "and is this",
                              "and are you", "and would you", "and does it", "and would it",
                              "e isso e",    "e isso seria",  "e seria",     "e voce se"};
  other |= !turns.empty() && second.in(normal);
  other |= !std::ranges::all_of(others, inPhrase);
  size_t count = 0, end = 0;
  std::ranges::sort(turns, {}, &Span::from);
  for (const Span& turn : turns) {
    count += turn.from >= end;
    end = std::max(end, turn.to);
  }
  known.insert(known.end(), turns.begin(), turns.end());
  reading.whole = count < 2 && needed && !other;
  const bool takesTool = subjects()[bit].holds == Holds::Tool;
  size_t toolEnds = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    if (std::ranges::any_of(known, [&](const Span& span) { return span.holds({from, to}); })) return;
    const std::string_view word = normal.substr(from, to - from);
    const bool next = reading.tool.empty() || toolEnds + 1 == from;
    reading.whole = reading.whole && takesTool && next && !negates(word, tongue);
    reading.tool += (reading.tool.empty() ? "" : " ") + std::string(word);
    toolEnds = to;
  });
  reading.whole = reading.whole && (!takesTool || (!reading.tool.empty() && text::fields(reading.tool).size() < 4));
  reading.reversed = count == 1;
  // A permission holds for a country, and relatives and former jobs for a company: their keys say so.
  const bool scoped = (subject.also & shared::places) && subjects()[bit].holds == Holds::Everywhere;
  bool numbered = false;
  if (subject.also & shared::numbers)
    eachWord(normal, [&](size_t from, size_t to) { numbered |= isNumber(normal.substr(from, to - from)); });
  numbered |= (subject.also & shared::trade) && tradesIn(normal);
  reading.general =
      reading.whole && !numbered && !wantsPart(intent, normal) && !(scoped && !judge::PlaceNames(normal).empty());
  return reading;
}

// Words that say that a form asks for somebody else's data.
bool speaksOfOthers(std::string_view text) {
  static const Phrases others{"manager",
                              "parent",
                              "parents",
                              "mother",
                              "father",
                              "kin",
                              "gerente",
                              "mae",
                              "pai",
                              "madre",
                              "padre",
                              "supervisor",
                              "reference",
                              "references",
                              "referrer",
                              "emergency",
                              "spouse",
                              "gestor",
                              "gestora",
                              "referencia",
                              "referencias",
                              "emergencia",
                              "conjuge",
                              "jefe",
                              "recruiter",
                              "colleague",
                              "friend",
                              "amigo",
                              "colega",
                              "partner",
                              "dependants",
                              "dependents",
                              "dependentes",
                              "co applicant",
                              "whoever",
                              "indicando",
                              "person we should call",
                              "next of kin",
                              "landlord",
                              "guardian",
                              "responsavel legal"};
  return others.in(Normalize(text)) != 0;
}

// The subjects that a text names.
Lexicon::Subjects namedBy(std::string_view text) {
  Lexicon::Subjects named;
  const std::string normal = Normalize(text);
  eachWord(normal, [&](size_t from, size_t to) {
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) { named |= uses.named; });
  });
  return named;
}

// Whether a sentence tells by itself what it asks for.
bool names(size_t row, std::string_view sentence) {
  const Subject& subject = subjects()[row];
  if (!subject.words.needs.empty() || namedBy(sentence).test(row)) return true;
  const auto guesses = Guesses("", {sentence});
  return std::ranges::find(guesses, subject.intent) != guesses.end();
}

}  // namespace

Reading read(std::string_view intent, const Said& said, std::string_view company, Tongue tongue) {
  const int row = rowOf(intent);
  if (row < 0) return {};
  const Vocabulary& words = subjects()[size_t(row)].words;
  Reading reading = readText(intent, said.asks, said.here, company, tongue);
  if (said.beside.empty()) return reading;
  // Whose name or number it is may stand beside the field. And "We sponsor no visas. Can you start?" asks for no visa.
  static const Pattern notHim(
      R"((?i)\b(?:not (?:you|yours)|não (?:você|a você)|about your (?:children|dependants|dependents|spouse|partner|family|referee)|sobre (?:o seu|a sua|seus|suas) (?:filhos|dependentes|cônjuge|família))\b)");
  if (((words.also & shared::self) && speaksOfOthers(said.beside)) || notHim.matches(said.beside)) return {};
  const bool sole = reading.whole && !said.points && names(size_t(row), said.asks);
  if (!sole) {
    reading = readText(intent, said.all, said.here, company, tongue, true);
    // A negation beside the question says nothing about the answer, or it says what nobody can tell.
    const Reading around = readText(intent, said.beside, said.here, company, tongue);
    if (around.reversed || speaksOfOthers(said.beside)) return {};
    return reading;
  }
  const std::string around = Normalize(withoutCodes(said.beside));
  if (((words.also & shared::numbers) && hasNumber(around)) ||
      ((words.also & shared::places) && subjects()[size_t(row)].holds == Holds::Everywhere &&
       !judge::PlaceNames(around).empty()))
    reading.general = false;
  return reading;
}

namespace {

// The intent that the question names and asks for, where the guesses know too few wordings.
std::string_view namedIn(const Said& said, std::string_view company, Tongue tongue) {
  const Lexicon::Subjects named = namedBy(said.all);
  const auto& rows = subjects();
  for (size_t row = 0; named.any() && row < rows.size(); ++row)
    if (named.test(row) && read(rows[row].intent, said, company, tongue).whole) return rows[row].intent;
  return {};
}

// The subject that a question's own words belong to, where the guesses know too few of its wordings: "Is a visa from us
// a condition?" It takes as much as two words that no other subject has, and clearly more than any other one gets.
std::string_view mostlyAbout(const Said& said, std::string_view company, Tongue tongue) {
  const auto& rows = subjects();
  std::vector<double> weights(rows.size()), ofWord(rows.size());
  const std::string normal = Normalize(withoutCodes(said.all));
  eachWord(normal, [&](size_t from, size_t to) {
    std::ranges::fill(ofWord, 0);
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) {
      const size_t owners = uses.own.count();
      for (size_t row = 0; owners > 0 && owners <= 5 && row < rows.size(); ++row)
        if (uses.own.test(row)) ofWord[row] = std::max(ofWord[row], 1 / double(owners));
    });
    std::ranges::transform(weights, ofWord, weights.begin(), std::plus());
  });
  std::string_view found;
  double most = 0, next = 0;
  for (size_t row = 0; row < rows.size(); ++row) {
    const std::string_view intent = rows[row].intent;
    // What he agrees to is recognised by its guesses or not at all.
    if (weights[row] < 0.4 || intent.starts_with(factPrefix) || intent == IntentRecruitmentDataConsent) continue;
    if (!read(intent, said, company, tongue).whole) continue;
    next = std::max(next, std::min(weights[row], most));
    if (weights[row] > most) {
      most = weights[row];
      found = intent;
    }
  }
  return most >= 2 && most > 1.3 * next ? found : std::string_view();
}

}  // namespace

Recognised recognise(std::string_view kind, const std::vector<std::string_view>& texts, const Said& said,
                     std::string_view company, Tongue tongue) {
  const std::vector<std::string_view> guesses = Guesses(kind, texts);
  if (kind == "file") return guesses.empty() ? Recognised() : Recognised{guesses[0], true, true};
  for (const std::string_view intent : guesses)
    if (read(intent, said, company, tongue).whole) return {intent, true, true};
  if (const std::string_view intent = namedIn(said, company, tongue); !intent.empty()) return {intent, true, true};
  if (const std::string_view intent = mostlyAbout(said, company, tongue); !intent.empty()) return {intent, true, true};
  if (guesses.empty()) return {};
  const Subject* const first = subjectNamed(guesses[0]);
  return {first && first->is(trait::onlyHis) ? guesses[0] : std::string_view(), true, false};
}

Sole soleSubject(std::string_view label, std::string_view company, Tongue tongue) {
  const Said said = saidBy(label);
  std::vector<std::string_view> asked = Guesses("", {label});
  if (const std::string_view named = namedIn(said, company, tongue); !named.empty()) asked.push_back(named);
  for (const std::string_view fact : factsNamed(Normalize(said.asks)))
    asked.insert(subjectNamed(fact)->is(trait::narrow) ? asked.begin() : asked.end(), fact);
  for (const std::string_view intent : asked)
    if (const Reading reading = read(intent, said, company, tongue); reading.whole) return {intent, reading};
  const std::string_view mostly = mostlyAbout(said, company, tongue);
  return mostly.empty() ? Sole() : Sole{mostly, read(mostly, said, company, tongue)};
}

bool negates(std::string_view question, Tongue tongue) {
  static const PhraseIndex denials([] {
    std::vector<std::string> phrases;
    for (const std::string_view list : {negations, turningPhrases, problemWords})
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

std::vector<std::string_view> factsNamed(std::string_view normal) {
  Lexicon::Subjects named;
  eachWord(normal, [&](size_t from, size_t to) {
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) { named |= uses.needed; });
  });
  std::vector<std::string_view> facts;
  const auto& rows = subjects();
  for (size_t row = 0; row < rows.size(); ++row)
    if (named.test(row) && rows[row].intent.starts_with(factPrefix)) facts.push_back(rows[row].intent);
  return facts;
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
    if (plain.find(word) >= 0 || isNumber(word) || HasPhrase(other, word)) known.push_back({from, to});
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
