#include <algorithm>
#include <cmath>
#include <set>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "judge/values.h"
#include "profile/qualifications.h"

// The option for an answer whose intent is known.
namespace quillon::answers {
namespace {

std::optional<int> percentageIn(std::string_view text) {
  static const Pattern percentage(R"((\d{1,3})\s*%)");
  const auto match = percentage.find(text);
  if (!match) return std::nullopt;
  return int(*text::integer((*match)[1]));
}

// The levels of a language that a text names, with the words of forms that know only high, medium and low.
std::set<int> levelsIn(std::string_view text) {
  std::set<int> levels = profile::LanguageRanks(text);
  static const Phrases others{{1 << 1, {"low", "baixo", "bajo", "elementar", "beginner level"}},
                              {1 << 2, {"medium", "medio", "moderate", "moderado"}},
                              {1 << 3, {"high", "alto", "professional", "profissional", "profesional", "business"}}};
  if (levels.empty())
    for (int rank = 1; rank <= 3; ++rank)
      if (others.in(Normalize(text)) & (1u << rank)) levels.insert(rank);
  return levels;
}

// The option with this rank, or the highest one when all are below it. Between two others nobody knows, nor when an
// option isn't understood: it may be the right one.
int chooseRank(int wanted, std::set<int> (*ranksOf)(std::string_view), const OptionTexts& options) {
  int below = -1, highest = 0;
  bool sure = true;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::set<int> ranks = ranksOf(options[i]);
    if (ranks.contains(wanted)) return int(i);
    sure &= ranks.empty() ? PolarityOf(Normalize(options[i])) == Polarity::No : *ranks.begin() < wanted;
    for (const int rank : ranks)
      if (rank > highest) {
        highest = rank;
        below = int(i);
      }
  }
  return sure ? below : -1;
}

// "I don't wish to answer", but not "I am a veteran and don't wish to say of which kind".
bool onlyDeclines(std::string_view normal) {
  static const Phrases words{"i",           "a",         "decline",        "declined",    "prefer",   "rather",
                             "choose",      "wish",      "want",           "not",         "dont",     "do",
                             "to",          "say",       "answer",         "disclose",    "provide",  "specify",
                             "self",        "identify",  "identification", "declare",     "respond",  "share",
                             "this",        "the",       "question",       "information", "prefiro",  "nao",
                             "desejo",      "quero",     "informar",       "responder",   "declarar", "dizer",
                             "revelar",     "me",        "identificar",    "prefiero",    "no",       "deseo",
                             "quiero",      "contestar", "decirlo",        "decir",       "indicar",  "informarlo",
                             "informacion", "revelarlo", "identificarme",  "esta",        "pregunta", "or"};
  bool all = true;
  eachWord(normal, [&](size_t from, size_t to) { all &= words.of(normal.substr(from, to - from)) != 0; });
  return all;
}

// An answer that stands word for word among the options is the right one; any other says what it must and no more.
int chooseExactly(std::string_view intent, std::string_view value, const OptionTexts& options,
                  std::string_view question) {
  const int chosen = ChooseOption(value, options);
  if (chosen < 0 || chooseLabel(value, options) == chosen) return chosen;
  const std::string option = Normalize(options[size_t(chosen)]), normal = Normalize(value);
  const Polarity polarity = PolarityOf(normal);
  if (option == normal || chooseSynonym(normal, {option}) == 0 || (rangeOf(value) && rangeOf(options[size_t(chosen)])))
    return chosen;
  if (polarity == Polarity::Declines) return onlyDeclines(option) ? chosen : -1;
  const std::string said = fmt::format("{} {}", normal, Normalize(question));
  // "Yes, on a visa" is one kind of yes.
  static const Phrases kinds{"visa", "permit", "status", "sponsorship", "visto", "visado", "permiso", "patrocinio"};
  if (polarity == Polarity::Yes && kinds.in(option) && !kinds.in(said)) return -1;
  return saysNoMore(intent, option, said) ? chosen : -1;
}

// "Do you speak English fluently?" Advanced is enough, basic is not, between them nobody knows.
int chooseFluency(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (choosePolarity(Polarity::Yes, options) < 0 || choosePolarity(Polarity::No, options) < 0) return -1;
  const int has = *profile::LanguageRanks(value).rbegin();
  const std::set<int> asked = profile::LanguageRanks(question);
  static const Pattern code(R"((?i)\b[abc][12]\b)");
  const auto wants = code.find(question), holds = code.find(value);
  if (wants && holds)
    return choosePolarity(text::lower((*holds)[0]) >= text::lower((*wants)[0]) ? Polarity::Yes : Polarity::No, options);
  const int needed = asked.empty() ? 4 : *asked.begin();
  // "Is your English basic?" asks for no more and no less.
  static const Phrases exactly{"is your", "seu ingles e", "tu ingles es", "seu nivel", "tu nivel"},
      least{"at least", "or higher", "or above", "or better", "pelo menos", "ou superior", "al menos", "o superior"};
  if (const std::string normal = Normalize(question);
      needed < 4 && !asked.empty() && exactly.in(normal) && !least.in(normal))
    return has == needed ? choosePolarity(Polarity::Yes, options) : -1;
  if (needed == 5) return choosePolarity(has == 5 ? Polarity::Yes : Polarity::No, options);
  if (has >= needed || has > 2) return choosePolarity(Polarity::Yes, options);
  return has == 1 || !asked.empty() ? choosePolarity(Polarity::No, options) : -1;
}

bool isYesOrNo(const OptionTexts& options) {
  return options.size() == 2 && choosePolarity(Polarity::Yes, options) >= 0 &&
         choosePolarity(Polarity::No, options) >= 0;
}

// "No knowledge", "Não falo"
int chooseNone(const OptionTexts& options) {
  static const Phrases none{"none", "no",    "not",    "nao",     "nenhum", "nenhuma", "sin",
                            "nulo", "nunca", "ningun", "ninguno", "nada",   "zero",    "sem"};
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (!profile::LanguageRanks(options[i]).empty() || !none.in(Normalize(options[i]))) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

int chooseLanguageLevel(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  if (value == noLanguageLevel) return chooseNone(options);
  // "B1" and "B2" have one rank.
  static const Pattern exactLevel(R"((?i)\b[abc][12]\b)");
  if (const auto level = exactLevel.find(value))
    for (size_t i = 0; i < options.size(); ++i)
      for (const Match& other : exactLevel.findAll(options[i]))
        if (text::equalFold(other[0], (*level)[0])) return int(i);

  const std::set<int> ranks = profile::LanguageRanks(value);
  if (ranks.empty()) return ChooseOption(value, options);
  if (text::contains(text::lower(value), "b2"))
    for (size_t i = 0; i < options.size(); ++i)
      if (text::contains(text::lower(options[i]), "upper")) return int(i);
  if (const int i = chooseRank(*ranks.rbegin(), levelsIn, options); i >= 0) return i;
  return chooseFluency(value, options, question);
}

int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::set<int> ranks = profile::EducationRanks(value);
  if (isYesOrNo(options)) {
    // "Do you have a bachelor's degree?"
    static const Phrases holds{"have",     "hold",     "completed", "obtained",  "earned",  "possui",
                               "tem",      "concluiu", "graduate",  "graduated", "formado", "formada",
                               "completo", "completa", "tienes",    "cuentas",   "posees",  "terminou"},
        still{"currently", "atualmente", "actualmente", "present", "now"};
    const std::string normal = Normalize(question);
    std::set<int> asked = profile::EducationRanks(question);
    static const Phrases college{"college", "university", "faculdade", "universidade"};
    if (asked.empty() && college.in(normal)) asked = {30};
    if (ranks.empty() || asked.empty() || !holds.in(normal) || still.in(normal)) return -1;
    return choosePolarity(*ranks.rbegin() >= *asked.begin() ? Polarity::Yes : Polarity::No, options);
  }
  if (ranks.empty()) return ChooseOption(value, options);
  // A master's degree of its own kind, unless the others stand beside it.
  static const Phrases business{"mba", "business administration"}, others{"master s mba", "masters mba", "master mba"};
  OptionTexts offered = options;
  if (!business.in(Normalize(value)))
    for (std::string& option : offered)
      if (business.in(Normalize(option)) && !others.in(Normalize(option))) option = "No";
  return chooseRank(*ranks.rbegin(), profile::EducationRanks, offered);
}

int chooseTravel(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto can = percentageIn(value);
  const bool never = PolarityOf(Normalize(value)) == Polarity::No || can == 0;
  int most = -1, highest = -1;  // of the options that name a percentage within the candidate's
  for (size_t i = 0; i < options.size(); ++i)
    if (const auto percentage = percentageIn(options[i]); percentage && *percentage <= (never ? 0 : can.value_or(-1)))
      if (*percentage > highest) {
        highest = *percentage;
        most = int(i);
      }
  if (most >= 0) return most;
  if (!can || *can == 0) return chooseExactly(IntentTravel, never ? "No" : value, options, question);
  // Who would travel now and then says so where he can.
  static const Phrases sometimes{"occasionally", "sometimes",       "eventualmente",   "ocasionalmente",
                                 "as vezes",     "a veces",         "esporadicamente", "ocasional",
                                 "occasional",   "de vez em quando"};
  for (size_t i = 0; i < options.size(); ++i)
    if (sometimes.in(Normalize(options[i]))) return int(i);
  return options.size() == 2 ? chooseExactly(IntentTravel, "Yes", options, question) : -1;
}

// ---- notice ----

struct Days {
  double low, high;
  uint32_t unit;  // in which they were given
};
// How long a text says that it takes: "2 weeks", "up to 30 days", "immediately".
std::optional<Days> daysIn(std::string_view text) {
  static const Phrases atOnce{"immediately",    "immediate", "imediatamente", "imediata",   "imediato",
                              "inmediatamente", "inmediata", "inmediato",     "right away", "now"};
  const std::string normal = Normalize(text);
  const uint32_t unit = unitOf(normal);
  if (atOnce.in(normal) && !unit) return Days{0, 0, 0};
  // "2 weeks to 1 month"
  static const Pattern mixed(R"((?i)^\W*(?:between |entre |de )?(\d+ \p{L}+) (?:to|and|a|e|y|-) (\d+ \p{L}+)\W*$)");
  if (const auto ends = unit & (unit - 1) ? mixed.find(text) : std::nullopt) {
    const auto from = daysIn((*ends)[1]), to = daysIn((*ends)[2]);
    return from && to ? std::optional(Days{from->low, to->high, 0}) : std::nullopt;
  }
  auto range = rangeOf(text);
  if (!range || !unit || (unit & (unit - 1))) return std::nullopt;
  static const Phrases within{"up to", "until", "at most", "within", "ate", "no maximo", "hasta", "maximo", "em ate"};
  if (range->low == range->high && within.in(normal)) range->low = 0;
  const double days = unit == 1 ? 1 : unit == 2 ? 7 : unit == 4 ? 30 : 365;
  return Days{range->low * days, range->high * days, unit};
}

int chooseNotice(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto wanted = daysIn(value);
  if (!wanted || wanted->low != wanted->high) return chooseExactly(IntentNoticePeriod, value, options, question);
  if (isYesOrNo(options)) {
    // "Could you start within 30 days?"
    static const Phrases starts{"start",           "begin",          "join",         "available",    "availability",
                                "comecar",         "iniciar",        "inicio",       "empezar",      "comenzar",
                                "disponibilidade", "disponibilidad", "incorporarte", "incorporacion"},
        longer{"more than", "at least", "mais de", "mas de", "over", "minimum", "pelo menos", "al menos"};
    const std::string normal = Normalize(question);
    static const Phrases gives{"give notice",   "notice to give",         "serve notice",
                               "cumprir aviso", "aviso previo a cumprir", "dar preaviso",
                               "dar aviso"};
    if (gives.in(normal) && !starts.in(normal) && !unitOf(normal) && wanted->low > 0)
      return choosePolarity(Polarity::Yes, options);
    const auto within = daysIn(question);
    if (!within || !starts.in(normal) || longer.in(normal)) return -1;
    return choosePolarity(wanted->low <= within->high ? Polarity::Yes : Polarity::No, options);
  }
  int found = -1;
  double off = 0, width = 0;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto days = daysIn(options[i]);
    if (!days) continue;
    // "2 weeks" and "15 days", "30 days" and "1 month" are the same to everybody.
    const double distance = std::abs(days->low - wanted->low);
    if (days->low == days->high ? distance > (days->unit == wanted->unit ? 0.1 : std::max(0.1, wanted->low / 10))
                                : wanted->low < days->low || wanted->low > days->high)
      continue;
    const double span = days->high - days->low, miss = days->low == days->high ? distance : 0;
    if (found >= 0 && (span > width || (span == width && miss >= off))) continue;
    found = int(i);
    width = span;
    off = miss;
  }
  return found;
}

// A country by whatever name: "Brasil" is "Brazil (+55)". What only lies in it is none: Georgia, or an island.
int chooseCountry(std::string_view value, const OptionTexts& options) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::string country = judge::CountryOf(value);
  if (country.empty()) return ChooseOption(value, options);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string_view name = std::string_view(options[i]).substr(0, options[i].find_first_of("(+"));
    const auto [code, spelled, both] = text::cut(name, " - ");  // "ES - Spain"
    if (judge::CountryNamed(name) != country && judge::CountryNamed(code) != country &&
        !(both && text::trim(code).size() < 4 && judge::CountryNamed(spelled) == country))
      continue;
    if (found >= 0 && options[size_t(found)] != options[i]) return -1;
    if (found < 0) found = int(i);
  }
  return found;
}

}  // namespace

std::optional<int> noticeDays(std::string_view answer) {
  const auto days = daysIn(answer);
  return days && days->low == days->high ? std::optional(int(days->low)) : std::nullopt;
}

std::optional<std::string> travelFits(std::string_view answer, std::string_view question) {
  const auto can = percentageIn(answer), must = percentageIn(question);
  if (!can || !must) return std::nullopt;
  return *can < *must ? "No" : "Yes";
}

namespace {

// "Male (he/him)", "I identify as a woman", "F"
int chooseGender(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentGender, value, options, question); i >= 0) return i;
  constexpr uint32_t man = 1, woman = 2, other = 4;
  static const Phrases words{
      {man, {"male", "man", "masculino", "homem", "hombre", "m"}},
      {woman, {"female", "woman", "feminino", "femenino", "mulher", "mujer", "f"}},
      {other, {"trans", "transgender", "non", "nao", "no", "not", "or", "ou", "o", "another", "other"}}};
  const uint32_t wanted = words.in(Normalize(value));
  int found = -1;
  for (size_t i = 0; i < options.size() && (wanted == man || wanted == woman); ++i) {
    if (words.in(Normalize(options[i])) != wanted) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// "Social media (LinkedIn, Facebook)" for "LinkedIn"
int chooseSource(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentReferralSource, value, options, question); i >= 0) return i;
  const std::string normal = Normalize(value);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (normal.empty() || !HasPhrase(Normalize(options[i]), normal)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

}  // namespace

int Choose(std::string_view intent, std::string_view value, const OptionTexts& options, std::string_view question) {
  if (intent == IntentLanguageLevel) return chooseLanguageLevel(value, options, question);
  if (intent == IntentEducationLevel) return chooseEducation(value, options, question);
  if (intent == IntentTravel) return chooseTravel(value, options, question);
  if (intent == IntentNoticePeriod) return chooseNotice(value, options, question);
  if (intent == IntentCountry) return chooseCountry(value, options);
  if (intent == IntentGender) return chooseGender(value, options, question);
  if (intent == IntentReferralSource) return chooseSource(value, options, question);
  if (intent == IntentYearsExperience) {
    // Full years are counted: who has 10 has more than 10 in most months.
    if (const int i = ChooseOption(value, {options}); i >= 0 && chooseLabel(value, options) == i) return i;
    if (const auto years = text::integer(value); years && isYesOrNo(options)) {
      // "Do you have at least 5 years of experience?"
      const auto asked = rangeOf(question);
      if (!asked || asked->low < 0 || (asked->high != asked->low && std::isfinite(asked->high))) return -1;
      return choosePolarity(double(*years) >= std::floor(asked->low) ? Polarity::Yes : Polarity::No, options);
    }
    if (const auto years = text::integer(value))
      if (const int i = ChooseOption(fmt::format("{}.5", *years), options); i >= 0) return i;
  }
  return intent.empty() ? ChooseOption(value, options) : chooseExactly(intent, value, options, question);
}

std::string DayAfterNotice(std::string_view notice, const Time& now) {
  const auto days = noticeDays(notice);
  return days ? (now + Duration(24h) * *days).utc().rfc3339().substr(0, 10) : "";
}

namespace {

// "texas" for "Austin, TX, USA". Empty outside of the two countries whose towns often share their names.
std::string stateOf(std::string_view place, std::string_view country) {
  const auto parts = PlaceParts(place);
  if (parts.size() < 2 || (country != "us" && country != "br") || !judge::CountryNamed(parts[1]).empty()) return {};
  const auto name = country == "br" ? judge::BrazilStateName(parts[1]) : judge::UnitedStatesStateName(parts[1]);
  return Normalize(name.empty() ? std::string_view(parts[1]) : name);
}

}  // namespace

int ChoosePlace(std::string_view place, std::string_view home, const OptionTexts& options) {
  const std::string city = Normalize(CityOf(place));
  if (city == Normalize(CityOf(home))) place = home;  // which of the towns with this name
  // London in Canada is worded more like "London, United Kingdom" than a suggestion that ends in "UK".
  const auto countryOf = [](std::string_view text) {
    const std::string country = judge::CountryOf(CountryPartOf(text));
    return country.empty() ? judge::CountryOf(text) : country;
  };
  const std::string country = countryOf(place);
  std::vector<int> places;
  OptionTexts labels;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string other = countryOf(options[i]);
    if (!country.empty() && !other.empty() && other != country) continue;
    const std::string state = stateOf(place, country), offered = stateOf(options[i], other);
    if (!state.empty() && !offered.empty() && !HasPhrase(offered, state) && !HasPhrase(state, offered)) continue;
    places.push_back(int(i));
    labels.push_back(options[i]);
  }
  if (PlaceParts(place).size() == 1) {  // "Portland" may be in Maine or in Oregon
    std::set<std::string> towns;
    for (const std::string_view label : labels)
      if (Normalize(CityOf(label)) == city) towns.insert(countryOf(label) + stateOf(label, countryOf(label)));
    if (towns.size() > 1) return -1;
  }
  if (const int fits = ChooseOption(place, labels); fits >= 0) return places[size_t(fits)];
  for (size_t i = 0; i < labels.size() && !city.empty(); ++i) {
    if (Normalize(CityOf(labels[i])) != city) continue;
    const bool sameState = !stateOf(place, country).empty() && !stateOf(labels[i], countryOf(labels[i])).empty();
    const judge::Within within = judge::PlacesWithin(labels[i], {std::string(place)});
    if (sameState || !within.Found || within.Inside || place == CityOf(place)) return places[i];
  }
  return -1;
}

}  // namespace quillon::answers
