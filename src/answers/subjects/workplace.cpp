#include <algorithm>
#include <bit>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/parts.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"

// Where he would work, how much of it in an office, and how far he would go.
namespace quillon::answers {
namespace {

// What the places of a question, or without any the job's, are to somebody who works in some places.
enum class Where { Unsaid, Inside, Outside, Unknown };
Where whereIs(std::string_view text, const std::vector<std::string>& places) {
  const std::string spelled = withoutCodes(text);
  const judge::Within found = judge::PlacesWithin(spelled, places);
  if (!found.Found) return Where::Unsaid;
  if (!found.Inside) return found.Near ? Where::Unknown : Where::Outside;
  // Of many towns only the country is known. The same name is the same town.
  const auto same = [&](const std::string& place) { return HasPhrase(Normalize(text), Normalize(CityOf(place))); };
  return judge::NamesPartOfCountry(spelled) && std::ranges::none_of(places, same) ? Where::Unknown : Where::Inside;
}
// A job in several places is inside when one of them is.
Where whereIsJob(std::string_view location, const std::vector<std::string>& places) {
  Where where = Where::Unsaid;
  for (const std::string_view part : text::splitWhere(
           location, [](char32_t c) { return c == U'/' || c == U';' || c == U'|' || c == U'(' || c == U')'; })) {
    const Where one = whereIs(part, places);
    if (one == Where::Inside) return one;
    if (one != Where::Unsaid) where = one;
  }
  return where;
}

// How many days of the week a text names: "Tuesdays and Thursdays" are two, "Monday to Thursday" four.
int weekdaysIn(std::string_view normal) {
  static const Phrases days{{1, {"monday", "mondays", "segunda", "segundas", "lunes"}},
                            {2, {"tuesday", "tuesdays", "terca", "tercas", "martes"}},
                            {4, {"wednesday", "wednesdays", "quarta", "quartas", "miercoles"}},
                            {8, {"thursday", "thursdays", "quinta", "quintas", "jueves"}},
                            {16, {"friday", "fridays", "sexta", "sextas", "viernes"}}};
  static const Phrases through{"to", "through", "thru", "a", "ate", "until"};
  uint32_t named = 0, last = 0;
  bool range = false;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    const uint32_t day = days.of(word);
    if (day && range && last && day > last) named |= (day - 1) & ~(last - 1);
    named |= day;
    if (word != "feira") {
      range = last && through.of(word);
      last = day ? day : range ? last : 0;
    }
  });
  return std::popcount(named);
}

// ---- the office ---------------------------------------------------------------------------------------------------

// "Two days a month", "now and then": less than once a week.
bool seldom(std::string_view normal) {
  static const Phrases words{
      "a month",         "per month",        "each month",       "every month",    "monthly",
      "por mes",         "ao mes",           "al mes",           "todo mes",       "cada mes",
      "mensalmente",     "a quarter",        "per quarter",      "every quarter",  "quarterly",
      "por trimestre",   "al trimestre",     "a year",           "per year",       "por ano",
      "ao ano",          "al ano",           "now and then",     "now and again",  "from time to time",
      "every so often",  "occasionally",     "occasional",       "ocasionalmente", "ocasional",
      "once in a while", "de vez em quando", "de vez en cuando", "eventualmente"};
  return words.in(normal) != 0;
}

// How many days of the week a text speaks of in an office: 5 for "every day", 0 where it doesn't say.
int officeDaysIn(std::string_view text) {
  static const Phrases all{"fully",
                           "full time",
                           "every day",
                           "each day",
                           "daily",
                           "monday to friday",
                           "monday through friday",
                           "100",
                           "entirely",
                           "totalmente",
                           "integralmente",
                           "segunda a sexta",
                           "todos os dias",
                           "lunes a viernes",
                           "completamente",
                           "todos los dias"},
      some{"of the time", "percent"};
  static const Pattern days(
      R"(\b(\d+|one|two|three|four|five|um|uma|dois|duas|tres|quatro|cinco|uno|dos|cuatro) (?:or more |office |working )?(?:days?|times|dias?|vezes|vez|veces)\b|\b(\d)x\b)");
  static const Phrases counts{{1, {"1", "one", "um", "uma", "uno"}},
                              {2, {"2", "two", "dois", "duas", "dos"}},
                              {3, {"3", "three", "tres"}},
                              {4, {"4", "four", "quatro", "cuatro"}},
                              {5, {"5", "6", "7", "five", "cinco"}}};
  static const Phrases once{{1, {"once a week", "uma vez por semana", "una vez a la semana"}}, {2, {"twice a week"}}};
  // "Three days at home and two in our office"
  static const Pattern atHome(
      R"(\b(?:\d|one|two|three|four|um|dois|tres|quatro|uno|dos|cuatro) (?:days?|dias?) (?:at|from|em|de|en|desde) (?:home|casa)\b)"),
      rest(
          R"(\b(\d|one|two|three|four|um|dois|tres|quatro|uno|dos|cuatro) (in|at|from|no|en) (the|our|nosso|escritorio|la|nuestra)\b)");
  std::string normal = Normalize(text);
  if (atHome.matches(normal))
    normal = rest.replaceAll(atHome.replaceAll(normal, ""), [](const Match& match) {
      return fmt::format("{} days {} {}", match[1], match[2], match[3]);
    });
  if (const int weekdays = weekdaysIn(normal)) return weekdays;
  if (const uint32_t few = once.in(normal)) return int(few);
  if (seldom(normal)) return 1;
  if (const auto count = days.find(normal)) return int(counts.of((*count)[count->has(1) ? 1 : 2]));
  return all.in(normal) ? 5 : some.in(normal) ? 1 : 0;
}

// "Yes, up to 2 days a week" is a yes to two days and a no to three.
Value withinLimit(Value value, int days) {
  const int most = officeDaysIn(value.Text);
  if (polarityOf(value) == Polarity::Yes && most > 0 && days > 0) value.Text = days <= most ? "Yes" : "No";
  return value;
}

// What he said of as many days in an office. Empty when it may be either of two answers.
Value officeDays(const Asked& asked) {
  const Value hybrid = asked.known.saved(IntentHybridOK);
  const Value onsite = asked.known.saved(IntentOnsiteOK);
  const bool everyDay = polarityOf(onsite) == Polarity::Yes;
  const int days = officeDaysIn(asked.all);
  static const Phrases mixed{"hybrid", "hibrido", "hibrida"};
  if (days == 5) return onsite;
  if (days == 4)  // some call this hybrid, some don't
    return everyDay || polarityOf(hybrid) == Polarity::No ? onsite
           : withinLimit(hybrid, days).Text == "No"       ? answer("No", hybrid.Source)
                                                          : Value();
  if (days > 0 || mixed.in(Normalize(asked.all))) {
    // Who won't come every week may still come once a month.
    if (seldom(Normalize(asked.all)) && polarityOf(hybrid) == Polarity::No && !everyDay) return {};
    return hybrid ? withinLimit(hybrid, days) : everyDay ? onsite : Value();
  }
  // "From our office" may mean some days of the week or all.
  static const Phrases always{"on site", "onsite", "in person", "presencial", "presencialmente", "presenciais"};
  const bool differ = hybrid && polarityOf(hybrid) != polarityOf(onsite);
  return differ && !always.in(Normalize(asked.question)) ? Value() : onsite;
}

// ---- moving -------------------------------------------------------------------------------------------------------

// Whether he would move to the place that a text names. "Yes, within the EU" is a no to Austin.
Value moves(const Known& known, std::string_view to) {
  Value value = known.saved(IntentRelocation);
  if (polarityOf(value) != Polarity::Yes) return value;
  const judge::Within bound = judge::PlacesWithin(withoutCodes(value.Text), {std::string(to)});
  if (!bound.Found) return value;
  const std::string country = judge::TextCountry(withoutCodes(to));
  const std::string region = withoutCodes(value.Text);
  if (country.empty()) return {};
  const std::vector<std::string> allowed = judge::CountryCodes(region);
  value.Text = std::ranges::find(allowed, country) != allowed.end() ? "Yes" : "No";
  // Within a country he may have meant only a part of it.
  return value.Text == "Yes" && judge::NamesPartOfCountry(region) ? Value() : value;
}

// What options say of who lives there, and of who doesn't yet. One that also wants help, or names another place, says
// more.
constexpr uint32_t livesAlready = 1, wouldMove = 2, saysMore = 4;
const Phrases& livingWords() {
  static const Phrases words{
      {livesAlready, {"already", "local", "i live", "moro", "resido", "vivo"}},
      {wouldMove,
       {"relocate", "relocating", "relocation", "move", "moving", "mudar", "mudaria", "mudanca", "trasladarme",
        "mudarme", "me mudar"}},
      {saysMore,
       {"assistance", "package",  "support",   "help",      "paid",       "ajuda",   "auxilio",   "apoio",   "ayuda",
        "another",    "other",    "elsewhere", "outra",     "outro",      "otra",    "otro",      "fora",    "fuera",
        "longe",      "lejos",    "not local", "nao moro",  "nao resido", "no vivo", "no resido", "outside", "hybrid",
        "remote",     "remotely", "from home", "if",        "only",       "unless",  "after",     "later",   "hibrido",
        "remoto",     "de casa",  "caso",      "desde que", "apenas",     "solo"}}};
  return words;
}

Value inOffice(const Asked& asked) {
  Value value = officeDays(asked);
  if (polarityOf(value) != Polarity::Yes) return value;

  // A yes to the office holds for the places where he would work: where he lives, looks for work, or would move to.
  const std::vector<std::string>& places = asked.candidate().places;
  const std::string& location = asked.known.job.Location;
  const Where named = whereIs(asked.all, places), job = whereIsJob(location, places);
  if (named == Where::Inside || (named == Where::Unsaid && (job == Where::Inside || job == Where::Unsaid)))
    return value;
  const Value moving = moves(asked.known, named == Where::Unsaid ? std::string_view(location) : asked.all);
  if (polarityOf(moving) == Polarity::No && (named == Where::Outside || job == Where::Outside)) {
    // Who won't move there doesn't refuse to work in an office.
    static const Phrases whichever{"an office", "in person", "um escritorio", "una oficina"};
    if (negates(asked.question, asked.tongue)) return whichever.in(Normalize(asked.question)) ? value : Value();
    if (seldom(Normalize(asked.all))) return {};  // he may still come there once a month
    return answer("No", moving.Source);
  }
  const bool there = named == Where::Unsaid || whereIs(asked.all, {location}) == Where::Inside;
  return polarityOf(moving) == Polarity::Yes && there ? value : Value();
}

// "Yes, I already live there; Yes, but I'd have to move; No"
Value office(const Asked& asked) {
  Value value = inOffice(asked);
  if (polarityOf(value) != Polarity::Yes || asked.control.Options.size() < 3) return value;
  const std::string_view to = namesPlace(asked.question) ? asked.question : std::string_view(asked.known.job.Location);
  const auto lives = judge::LivesIn(asked.profile().Basics.Location, withoutCodes(to));
  if (!lives) return value;
  const std::string one = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const uint32_t said = livingWords().in(normal);
    return PolarityOf(normal) != Polarity::No && said == (*lives ? livesAlready : wouldMove);
  });
  return one.empty() ? value : answer(one, value.Source);
}

Value remote(const Asked& asked) { return asked.known.saved(IntentRemoteOK); }

// The option of who lives there already, where the job is: "I live in the area", "I'm in Dublin now".
std::string livesHere(const Asked& asked) {
  const std::string& home = asked.profile().Basics.Location;
  // "The team sits in Cork. Would you relocate?" asks of there, wherever else the company is.
  const std::string_view to = namesPlace(asked.all) ? std::string_view(asked.all) : asked.known.job.Location;
  // Of many towns only the country is known, and who lives there may live far from the job.
  if (whereIsJob(to, {home}) != Where::Inside || !HasPhrase(Normalize(to), Normalize(CityOf(home)))) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const uint32_t said = livingWords().in(normal);
    return said == livesAlready || said == (livesAlready | wouldMove) ||  // "I'm local and needn't move"
           (said == 0 && whereIs(label, {home}) == Where::Inside);
  });
}

Value relocation(const Asked& asked) {
  if (const std::string here = livesHere(asked); !here.empty()) return answer(here, fromProfile);
  const Where home = whereIs(asked.question, {asked.profile().Basics.Location}),
              named = whereIs(asked.question, asked.candidate().places);
  static const Phrases either{"or", "ou", "o"},
      lives{"live", "living", "reside", "residing",   "based",        "located",    "mora",     "vives", "resides",
            "vive", "reside", "moras",  "are you in", "currently in", "already in", "local to", "local"};
  const std::string normal = Normalize(asked.question);
  if (home == Where::Inside) {  // "Do you live in Austin, or would you move there?"
    const bool plain = asked.control.Options.empty() || isYesOrNo(Labels(asked.control.Options));
    return plain && either.in(normal) && lives.in(normal) ? answer("Yes", fromProfile) : Value();  // he lives there
  }
  const std::string_view to = named == Where::Unsaid ? std::string_view(asked.known.job.Location) : asked.question;
  Value value = moves(asked.known, to);
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(asked.question, {asked.known.job.Location}) == Where::Inside ? value : Value();
}

// "I'm open to it; I'd rather stay where I am"
int chooseMoving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentRelocation, value, options, question); i >= 0) return i;
  constexpr uint32_t stays = 1, goes = 2, here = 4;
  static const Phrases words{
      {stays,
       {"not", "cant", "cannot", "stay", "dont", "no", "wont", "unable", "nao", "ficar", "quedarme", "prefiro ficar",
        "unwilling", "wouldnt", "never", "neither", "nenhuma", "nenhum"}},
      {goes,
       {"happy",
        "open",
        "willing",
        "yes",
        "would",
        "can",
        "ready",
        "glad",
        "sim",
        "aceito",
        "disposto",
        "disposta",
        "id",
        "gladly",
        "with pleasure",
        "com prazer",
        "tenho disponibilidade",
        "me mudaria",
        "tengo disponibilidad",
        "si",
        "dispuesto",
        "dispuesta",
        "will"}},
      {here,
       {"already", "local", "live in", "live near", "ja moro", "ya vivo", "if", "but", "only", "mas", "pero", "se"}}};
  const Polarity polarity = PolarityOf(Normalize(value));
  int found = -1;
  for (size_t i = 0; i < options.size() && (polarity == Polarity::Yes || polarity == Polarity::No); ++i) {
    const uint32_t marks = words.in(Normalize(options[i]));
    if ((marks & here) || !marks || (marks & stays ? Polarity::No : Polarity::Yes) != polarity) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// ---- how many days ------------------------------------------------------------------------------------------------

// "How many days a week would you come to the office?" What he said to either kind of work has a number, or is all
// days.
std::string officeDayCount(const Asked& asked) {
  const Value hybrid = asked.known.told(IntentHybridOK), onsite = asked.known.told(IntentOnsiteOK);
  const int limit = polarityOf(hybrid) == Polarity::Yes ? officeDaysIn(hybrid.Text) : 0;
  const int days = polarityOf(onsite) == Polarity::No ? limit : 0;
  if (days == 0 || inOffice(asked).Text == "No") return "";
  if (asked.control.Options.empty()) return std::to_string(days);
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = ChooseOption(std::to_string(days), options);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

// ---- travelling ---------------------------------------------------------------------------------------------------

// How much of his time a text speaks of, in percent: "Up to a quarter" is 0 to 25.
std::optional<Range> shareIn(std::string_view text) {
  static const std::pair<Pattern, std::string_view> words[]{
      {Pattern(R"((?i)\b(?:a |one |um |uma |un )?(?:quarter|quarto|cuarto|cuarta parte)\b)"), "25%"},
      {Pattern(R"((?i)\b(?:half|metade|mitad)\b)"), "50%"}};
  std::string plain(text);
  for (const auto& [word, number] : words) plain = word.replaceAll(plain, number);
  static const Pattern percentage(R"((\d{1,3})\s*%)");
  if (!percentage.matches(plain)) return std::nullopt;
  auto range = rangeOf(plain);
  if (!range) return std::nullopt;
  static const Phrases most{"up to",     "at most", "maximum",     "no more than", "ate",
                            "no maximo", "hasta",   "como maximo", "maximo"},
      more{"more than half", "over half", "mais da metade", "mas de la mitad"};
  const std::string normal = Normalize(text);
  if (more.in(normal)) return Range{50.000001, 100};
  if (range->low == range->high && most.in(normal)) range->low = 0;
  return Range{std::max(range->low, 0.0), std::min(range->high, 100.0)};
}

Value travel(const Asked& asked) {
  Value value = asked.known.saved(IntentTravel);
  const auto can = shareIn(value.Text), must = shareIn(asked.all);
  if (can && must && polarityOf(value) != Polarity::No && asked.control.Options.size() < 3)
    value.Text = can->high >= std::min(must->low > 0 ? must->low : must->high, 100.0) ? "Yes" : "No";
  return value;
}

int chooseTravel(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const auto can = shareIn(value);
  const bool never = (PolarityOf(Normalize(value)) == Polarity::No && !can) || (can && can->high == 0);
  int most = -1;
  double highest = -1;  // of the options that ask no more than he gives
  for (size_t i = 0; i < options.size(); ++i) {
    const auto share = shareIn(options[i]);
    if (!share || (!never && !can) || share->high > (never ? 0 : can->high) || share->high <= highest) continue;
    highest = share->high;
    most = int(i);
  }
  if (most >= 0) return most;
  if (!can || never) return chooseExactly(IntentTravel, never ? "No" : value, options, question);
  // Who would travel now and then says so where he can.
  static const Phrases sometimes{"occasionally", "sometimes",       "eventualmente",   "ocasionalmente",
                                 "as vezes",     "a veces",         "esporadicamente", "ocasional",
                                 "occasional",   "de vez em quando"};
  for (size_t i = 0; i < options.size(); ++i)
    if (sometimes.in(Normalize(options[i]))) return int(i);
  return options.size() == 2 ? chooseExactly(IntentTravel, "Yes", options, question) : -1;
}

// ---- what he prefers ----------------------------------------------------------------------------------------------

std::string workMode(const Asked& asked) {
  constexpr uint32_t remote = 1, hybrid = 2, onsite = 4, other = 8;
  static const Phrases modes{
      {remote,
       {"remote", "remoto", "remota", "home office", "from home", "teletrabajo", "teletrabalho", "a distancia"}},
      {hybrid, {"hybrid", "hibrido", "hibrida", "flexible", "mixto", "misto", "mix", "mixed"}},
      {onsite, {"on site", "onsite", "in office", "in person", "office", "presencial", "oficina", "escritorio"}},
      {other, {"or", "ou", "o", "and", "e", "y", "no", "not", "any", "first"}}};
  static const Phrases whichever{
      "no preference", "any",    "indifferent", "flexible",        "open to all", "indiferente", "dont mind",
      "doesnt matter", "either", "whatever",    "sem preferencia", "qualquer",    "tanto faz",   "sin preferencia",
      "cualquiera",    "all"};
  // Where several may be ticked: each kind that he said yes to, if all of them are understood.
  if (asked.control.Multiple) {
    std::vector<std::string> accepted;
    for (const Option& option : asked.control.Options) {
      const uint32_t mode = modes.in(text::replaceAll(Normalize(option.Label), "home office", "remote"));
      const std::string_view intent = mode == remote                                ? IntentRemoteOK
                                      : mode == hybrid || mode == (hybrid | onsite) ? IntentHybridOK
                                      : mode == onsite                              ? IntentOnsiteOK
                                                                                    : "";
      if (intent.empty() && whichever.in(Normalize(option.Label))) continue;
      if (intent.empty()) return "";
      if (polarityOf(withinLimit(asked.known.saved(intent), officeDaysIn(option.Label))) == Polarity::Yes)
        accepted.push_back(option.Label);
    }
    return text::join(accepted, ", ");
  }
  const std::string& own = asked.profile().Preferences.WorkMode;
  const uint32_t wanted = own == "remote" ? remote : own == "hybrid" ? hybrid : own == "onsite" ? onsite : 0;
  if (own == "any")
    return onlyOption(asked.control,
                      [&](const std::string& normal, const std::string&) { return whichever.in(normal) != 0; });
  if (!wanted || asked.control.Options.empty()) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const std::string plain = text::replaceAll(normal, "home office", "remote");
    const uint32_t found = modes.in(plain);
    return found == wanted || (wanted == hybrid && found == (hybrid | onsite));  // "Hybrid (2 days in the office)"
  });
}

}  // namespace

std::string movingOption(const Asked& asked) {
  const Value moving = moves(asked.known, asked.known.job.Location);
  const Polarity polarity = polarityOf(moving);
  if (polarity != Polarity::Yes && polarity != Polarity::No) return "";
  static const Phrases moves{"relocate", "relocating", "relocation", "move",        "moving",
                             "mudar",    "mudaria",    "mudanca",    "trasladarme", "mudarme"},
      refuses{"not able",     "unable",      "not willing",    "unwilling",
              "cant",         "cannot",      "wont",           "wouldnt",
              "dont want",    "do not want", "not able to",    "nao posso",
              "nao pretendo", "nao quero",   "nao me mudaria", "nao tenho disponibilidade",
              "no puedo",     "no quiero",   "not interested", "would not",
              "will not"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return moves.in(normal) && !normal.starts_with("yes") && (refuses.in(normal) != 0) == (polarity == Polarity::No);
  });
}

bool namesPlace(std::string_view question) { return whereIs(question, {}) != Where::Unsaid; }

std::vector<Subject> workplaceSubjects() {
  return {
      {.intent = IntentRelocation,
       .key = "willing_to_relocate",
       .guesses =
           {{kind::anyButFile,
             "consider living, agree to live, agree+live in, tem como se mudar, "
             "trade your, "
             "change cities, commit to living, living in+commit, "
             "se transferir para, move abroad, "
             "take up residence, residence in+would, make your home in, "
             "would living, new home, living+all right, intend to relocate, base yourself, "
             "flexible about where you live, change your place of residence, interested in living, living "
             "in+interested, "
             "come here for good, leaving your present city, leaving your city, deixaria sua cidade, move house, come "
             "to munich, leave your city, "
             "settle in, see yourself living, swap your city, moraria, a place youd move, living in+imagine, change "
             "your place, change of city, mudanca para, se mudar para la, moving is, "
             "pack your bags, base yourself, geographically, come and live, come to live, move is expected, a move to, "
             "vir morar, mudar se para, viria para, aberto a mudanca, moraria, preciso morar, fixar se, mudanca de "
             "cidade, relocating for work, "
             "imagine living, living in+willing, move if, moving+you, residir+disponibilidade, morar+disposto, "
             "morar+disposta, disponibilidade para residir, consider+moving, relocating, moving house, up for moving, "
             "mudanca+consideraria, "
             "relocate, relocation, relocating, realocacao, relocacao, mudar de cidade, mudar de pais, se mudar, "
             "mudanca de cidade, reubicacion, reubicarse, reubicarte, trasladarse, trasladarte, mudarse, mudarte, "
             "cambiar de residencia, cambio de residencia, moving to another, move to another, willing to move, "
             "open to moving, consider moving, willing+move, move for, move to, mudar de estado, mudar de residencia, "
             "mudar "
             "para, mudar se, "
             "cambiar de ciudad, mudarte a, moverte a, cambiar de provincia, mudanca, mudaria, trasladarias, mudarias, "
             "move+job, move to, move here, moving house, mudaria, relocation to",
             "", "assistance, package, support, reimbursement, ajuda, auxilio, ayuda"}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::places | shared::problems |
                         shared::employer | shared::closed | shared::some,
                 .own =
                     R"(relocate relocation relocating move moving another a_different city country region area
                    closer near the_right_opportunity the_right_role the_right_job if_you_dont_live_in_the_area
                    if_you_do_not_live_in_the_area if_not_local if_you_are_not_local if_not_already_local
                    only_location if_you_dont_already_live_there if_you_dont_live_nearby if_you_dont_live_in
                    if_you_do_not_live_in if_you_are_not_based_in if_youre_not_based_in currently local live living
                    reside based located situated caso_nao_more_na_cidade caso_nao_resida_na_cidade
                    se_nao_mora_na_cidade caso_nao_more_na_regiao caso_nao_more_em se_voce_nao_mora_em localizada
                    localizado fica mora more mudar mudanca mudaria realocacao relocacao realocar outra outro cidade
                    estado pais regiao residencia cambiar cambio trasladarte trasladarse traslado mudarte mudarse
                    reubicarte reubicarse reubicacion trasladarias mudarias si_no_vives_en_la_ciudad si_no_vives_en
                    ubicado ubicada vives resides ya ciudad otra otro provincia would_you_move house for_a_job
                    for_this_job be_willing_to_move take_up take_the_job to_take_the_job assumir_a_vaga para_assumir
                    if_you_got_this_job if_you_got_the_job para_incorporarte on_the_table out_of_the_question
                    considered needed_for the_job_requires_it es_una_opcion imagine could_you_imagine
                    picture_yourself see_yourself by_yourself on_your_own at_your_own_expense own_expense vive
                    are_you_in would_you_live be_prepared_to_move something_youd_consider
                    something_you_would_consider that_you_would_consider join_us_in come_to_live want_to_live
                    like_to_live happy_to_live willing_to_live ready_to_live live_within_reach_of reach uproot
                    resettle settle fazer_mudanca residir morar viver toparia_morar bh poa com_disponibilidade
                    estaria_disposto estaria_disposta disposto_a disposta_a consideraria_uma_mudanca
                    por_este_emprego por_esta_vaga por_essa_vaga deslocamento_definitivo our_office within_reach
                    pack pack_your_bags geographically geographically_flexible mobile base_yourself make_the_move
                    make_it expected_to_move come_and_live come_and_live_in work do_you_feel start_a_new_life
                    new_home find_a_home change_cities change_city vir_morar viria vir_para vir_viver preciso
                    instalar fixar mobilidade geografica radicar deslocar_se_definitivamente passar_a_viver
                    passar_a_morar remotely hire_remotely we_cant_hire_remotely cant_hire_remotely not_remote
                    see_yourself_living see_yourself_living_in swap_your_city_for swap_your_city moraria
                    a_place_youd_move_to change_of_city change_of_address this_post post_is_in come_here_for_good
                    for_good leaving present your_present_city present_city leaving_your_present_city deixaria
                    wed_love_to_have_you place_of_residence change_your_place_of_residence residence where_you_live
                    about_where_you_live flexible_about_where_you_live of_your_start_date 3_months within_3_months
                    within_three_months months three making_it your_new_home intend if_youre_hired take_up_residence
                    would_you_find_it find_it new abroad transferir if_we_asked_you no cities how_open trade
                    your_present_home trade_your_present_home tem_como agree_to_live consider_living
                    do_you_think_you_could)",
                 .names = R"(relocate relocating relocation move moving mudar mudanca mudaria trasladarte mudarte
                    imagine_living willing_to_live happy_to_live prepared_to_live disponibilidade_para_residir
                    disponibilidade_para_morar disposto_a_morar disposta_a_morar disposto_a_residir toparia_morar
                    aceitaria_morar moraria residiria pack_your_bags base_yourself come_and_live come_to_live
                    geographically_mobile geographically_flexible vir_morar viria_para vir_para vir_viver mudarias
                    mobilidade_geografica passar_a_viver passar_a_morar fixar_se settle_in see_yourself_living
                    swap_your_city come_here_for_good leaving_your_present_city leave_your_city deixaria_sua_cidade
                    flexible_about_where_you_live interested_in_living change_your_place_of_residence would_living
                    new_home would_you_live could_you_live take_up_residence se_transferir change_cities
                    commit_to_living consider_living agree_to_live aceitaria_residir)",
                 .other = R"(will_you_be_relocating relocation_be_needed relocation_is_needed is_relocation_needed
                    is_relocation_required is_relocation_included are_you_relocating another_role another_position
                    another_job outra_funcao outro_cargo outra_vaga otra_funcion otro_puesto de_area de_funcao
                    de_cargo de_emprego de_trabalho de_puesto de_trabajo de_funcion clt pj cnpj)"},
       .value = relocation,
       .choose = chooseMoving},
      {.intent = IntentTravel,
       .key = "willing_to_travel",
       .guesses =
           {{kind::anyButFile,
             "visitar clientes, "
             "trip to, get on a plane, trips, customer visits, take a trip, travelling, viajar, "
             "on the road, travelling, deslocamentos, viagem, trips+month, "
             "willing to travel, able to travel, available to travel, availability to travel, travel+percent, "
             "travel+time, "
             "travel+required, travel+comfortable, open+travel, travel for work, travel requirements, business travel, "
             "disponibilidade para viajar, disponibilidade+viagens, disponibilidad para viajar, disponibilidad+viajar, "
             "viajar, willingness to travel, percentage of travel, travel+willing, travel+percentage, "
             "travel+comfortable, "
             "business trips, travel overnight, unwilling to travel, unable to travel, traveling+work, "
             "travelling+work, "
             "travelling+role, traveling+role, travelling+job, traveling+job, travel+job, "
             "travel+role, travel+position, travel availability, travel+acceptable, often+travel, viagens, "
             "viagens+trabalho, viagens a trabalho, viajes+trabajo, viajes de trabajo, viajes de negocios, "
             "travel+much, travel, visitar clientes, visitar+clientes, visitar+estados, business travel",
             "",
             std::string("expenses, reimburse, reimbursement, reimbursed, passport, passaporte, pasaporte") +
                 aboutSkills}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::numbers | shared::problems |
                         shared::employer | shared::some,
                 .own = R"(travel traveling travelling trips trip business for_work percent percentage overnight
                    client clients customer customers client_site other_offices offices events conferences some
                    less_than no_more_than maximum about approximately several_times twice per_year per_month
                    regionally domestically domestic nationally within_the_country how_often now_and_then
                    traveling_for_work travel_for_work of_the_time a_year up_to how_much_are_you_willing
                    how_much_travel viajar viagem viagens a_trabalho eventualmente eventuais ocasionais porcentagem
                    percentual algumas_vezes de_vez_em_quando por_ano ao_ano por_mes ao_mes clientes visitar visitas
                    cerca_de pontuais pontualmente profissionais negocios a_servico tempo ate viaje viajes
                    ocasionalmente ocasionales porcentaje tiempo hasta profesionales de_vez_en_cuando algunas_veces
                    al_ano al_mes puntuales puntualmente alrededor_de visit visiting suppliers sites week month
                    quarter much most how_much time half outros_estados estados uma_vez fornecedores proveedores
                    trips_for_work days nights_away spent few would_be spending road sporadic esporadicas
                    esporadicos esporadicamente one_day_in ten one_day needs is_needed_now required_travel
                    every_so_often so_often now_and_again be_away away_from_home from_home sleep_away
                    internationally abroad across_the_country within_europe within_the_us in_the_us through
                    deslocamento deslocamentos fora_da_cidade algumas na_semana cada_mes every_other other_month
                    every_other_month get_on_a_plane plane get_on fly flying flight times_a_year times twice_a_year
                    three_times_a_year frequentemente other other_states other_cities other_countries states cities
                    outras cidades too_much leave_home if three two)",
                 .names =
                     R"(travel travelling traveling viajar viagens viajes trips on_the_road away_from_home viagem
                    viaje trip plane fly)",
                 .turns = R"(too_much too_much_for_you)",
                 .other = R"(to_work to_the_job to_this_job to_the_office to_this_location ao_trabalho
                    para_o_trabalho al_trabajo do_you_spend did_you_spend spend_on)"},
       .value = travel,
       .choose = chooseTravel},
      {.intent = IntentHybridOK,
       .key = "ok_hybrid",
       .guesses =
           {{kind::anyButFile,
             "days in+from home, "
             "twice a week, days a week in, days a week at, times a week in, office days, see each other, vezes por "
             "semana, dias por semana, days on site, days per week in, hybrid, "
             "office+mondays and, hybrid working, hybrid policy, hybrid schedule, split+office, office+rest, days+rest "
             "from home, days in the office, "
             "hybrid, hibrido, hibrida, "
             "office+mondays, office+tuesdays, office+wednesdays, office+thursdays, office+fridays, office+monday, "
             "office+thursday, office+friday, escritorio+tercas, escritorio+quintas, escritorio+segundas, "
             "escritorio+quartas, escritorio+sextas, oficina+martes, oficina+jueves, office+twice, days+office",
             "", std::string("which office, preferred office, where") + aboutSkills}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::places | shared::numbers |
                         shared::problems | shared::office | shared::employer | shared::closed | shared::some,
                 .own = R"(two_days come_into come_in ask_everyone make_it_to home split mix the_rest_from_home
                    rest_from_home remaining each_other see_each_other like_to_see we_like_to office_days make_that
                    come_together in_person_days day_a_week one_day_a_week a_day_or_two couple_of_days
                    gostamos_de_nos_ver ver encontro encontros presencialmente_duas our_hybrid_rule follow_it
                    each_week how_about no trips manage_two_trips shares share our_team and_three_from_home spent
                    of_five_days)",
                 .names = R"(hybrid hibrido twice_a_week days_a_week_in office_days times_a_week see_each_other)",
                 .other =
                     R"(do_you_work are_you_working voce_trabalha trabajas home_office have_an_office short_way
                    long_way way_to_our is_an_office)"},
       .value = office},
      {.intent = IntentOnsiteOK,
       .key = "ok_onsite",
       .guesses = {{kind::anyButFile,
                    "working at our, our austin site, "
                    "site all week, at the+site all, "
                    "working at our place, at our place in, "
                    "work at our location, our location in, "
                    "cant be done remotely, cannot be done remotely, "
                    "our site, site full time, no remote option, at our site, "
                    "presence+site, presence+office, come in every, coming in every, in every day, cant be done from "
                    "home, on site+day, out of our, presenca+escritorio, ir ao escritorio, vir ao escritorio, done on "
                    "site, physically present, at our premises, onsite, "
                    "commuting, commute+location, report+facility, site+every day, warehouse+every, office+every day, "
                    "in the office, come to+office, office+once, office+mondays, presencial, escritorio+todos, turn "
                    "up+office, our site, our facility, office every, bairro+presencial, escritorio+consegue, "
                    "on site, onsite, in office, in the office, from the office, from our office, in person, commute, "
                    "presencial, "
                    "presencialmente, office+days, office+week, office+tuesday, office+wednesday, work from+office, "
                    "office+times, "
                    "escritorio+dias, escritorio+vezes, escritorio+semana, "
                    "escritorio+deslocar, oficina+dias, oficina+veces, oficina+semana, "
                    "work+an office, work+the office, our office, warehouse+week, warehouse+days, escritorio+segunda, "
                    "escritorio+tercas, escritorio+tercas e quintas, office+days a week",
                    "",
                    std::string(
                        "which office, preferred office, where, interview, interviews, entrevista, entrevistas") +
                        aboutSkills}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::places | shared::numbers |
                         shared::problems | shared::office | shared::employer | shared::closed | shared::some,
                 .own = R"(from_an_office an_office is_coming an_on_site_role on_site_role come_into come_in
                    make_it_to this_jobs_location jobs_location this_jobs to_work_at be_able_to_be fully_on_site
                    able_to_report without_home_office not_remote not_a_remote_job this_is_not_a_remote_job
                    this_is_not_a_remote_position no_remote no_remote_work floor shop_floor get_to_our_office
                    coming_in cant_be_done_from_home cannot_be_done_from_home cant_be_done_remotely from_home
                    presence out_of out_of_our youll_be_needed you_will_be_needed physically physical
                    physically_present present at_all_times there_every_day no_home_office vir_ao ir_ao estar_no
                    estar_presente fisicamente todos_os_dias_uteis sem_home_office nao_remoto dont_offer_home_office
                    we_dont_offer_home_office okay whole_job the_whole_job done_at_our no_remote_option
                    there_is_no_remote_option remote_option hours during_working_hours during_office_hours
                    working_hours office_hours only on_site_only location our_place all_week_long week_long)",
                 .names =
                     R"(office on_site onsite in_person escritorio presencial oficina come_in report_to_our
                    commuting commute facility warehouse our_site on_location shop_floor presence physically_present
                    coming_in out_of_our premises presenca cant_be_done_remotely cannot_be_done_remotely
                    cant_be_done_from_home our_location site_all_week)",
                 .other =
                     R"(do_you_work are_you_working voce_trabalha trabajas home_office have_an_office short_way
                    long_way way_to_our is_an_office clt pj cnpj)"},
       .value = office},
      {.intent = IntentRemoteOK,
       .key = "ok_remote",
       .guesses =
           {{kind::anyButFile,
             "from your own place, your own place, "
             "no office, without an office, working from home all, home all week, from your home, remotely, remote, "
             "nao temos escritorio, sem escritorio, from home, distancia, "
             "distributed team, remote first, remotely, home based, from home, de casa, trabalho+remoto, todo remoto, "
             "no office, dont have an office, "
             "work remotely, working remotely, remote work, remote working, remote position, remote role, fully "
             "remote, "
             "remote basis, working from home, work from home, remote job, 100 remoto, totalmente remoto, trabalhar "
             "remoto, "
             "trabajar+remoto, trabalhar+remoto, trabajar desde casa, trabalhar de casa, trabalhar em casa, "
             "teletrabajo, "
             "teletrabajar, trabalho remoto, trabalhar remotamente, trabalhar de forma remota, trabajo remoto, "
             "en remoto, trabajar en remoto, trabajar remotamente, trabajar de forma remota, home office, "
             "trabalhando+casa, working+remotely, work+from home, remotely",
             "",
             std::string(
                 "set up, setup, where, which country, from which, location, city, onde, donde, de onde, desde donde") +
                 aboutSkills}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::problems | shared::employer |
                         shared::closed,
                 .own =
                     R"(working remote remotely home_office home full_time 100 entirely environment setting completely
                    team model company trabalhar remoto remota remotamente em_casa de_casa forma totalmente regime
                    modelo formato modalidade trabalhando completamente equipe empresa trabajar interesa teletrabajo
                    distancia desde_casa modalidad trabajando equipo only so apenas solo trabalhando_so_de_casa
                    so_de_casa a_home based remote_setup all_the_time the_job_is have_a_problem have_any_problem
                    done_from_home a_partir_de_casa partir_de_casa this_job position role each_day todos_os_dias
                    100_home_office distributed remote_first work_from_anywhere anywhere we_all everybody everyone
                    nobody we_dont_have_an_office we_have_no_office no_office want_to_work o_time trabalha_de_casa
                    time_trabalha a_empresa_toda todo_o_time what_youre_looking_for what_you_are_looking_for
                    youre_looking_for your_own_home living_room remote_work_ok desk all_week theres_no_office
                    no_office_to_go_to go_to to_go_to without_an_office set_on at_least_fine_with at_least
                    good_for_you week home_all_week every_day_of_the_week nao_temos_escritorio sem_escritorio
                    a_semana_toda semana_toda toda_a_semana somente integral prefer going_to_an_office
                    never_going_to_an_office office what_you_want is_remote_work like_the_idea_of idea_of)",
                 .names = R"(remote remotely from_home remoto de_casa desde_casa at_home distributed home_based
                    home_office teletrabalho remota remotamente no_office without_an_office nao_temos_escritorio
                    sem_escritorio your_own_place)",
                 .turns = R"(have_anything_against anything_against)",
                 .other = R"(tem_home_office possui_home_office tienes_home_office do_you_work are_you_working
                    voce_trabalha trabajas have_a have_an only_want want_only only_wish cant_hire_remotely
                    cant_work_remotely currently_working clt pj cnpj)"},
       .value = remote},
      {.intent = FactWorkMode,
       .words = {.own =
                     R"(preferred prefer preference ideal work working model arrangement on_site onsite in_office
                    hybrid remote remotely setting mode setup style type workplace environment location modelo
                    formato presencial hibrido remoto regime modalidade trabalho preferido preferida prefere
                    preferencia modalidad trabajo prefieres would_you_like_to_work where how kind_of_working
                    trabalhar como_prefere_trabalhar gostaria regime_de_trabalho desired wanted)",
                 .needs = R"(preferred prefer preference ideal preferido preferida prefere preferencia prefieres
                    desired_working how_would_you_like_to_work)"},
       .tell = workMode},
      {.intent = FactOfficeDays,
       .words = {.also = shared::willing | shared::places | shared::numbers | shared::office | shared::employer,
                 .own = R"(how many often quantos quantas cuantos from_the_office to_the_office preferred maximum most
                    max)",
                 .needs = R"(how_many_days how_often quantos_dias quantas_vezes cuantos_dias how_many_times)",
                 .other = R"(do_you_work are_you_working currently voce_trabalha)"},
       .tell = officeDayCount},
      {.intent = FactWeekends,
       .words = {.also = shared::willing | shared::problems | shared::job | shared::employer | shared::closed |
                         shared::some | shared::now,
                 .own =
                     R"(weekend weekends saturday saturdays sunday sundays working shifts shift occasional
                    occasionally when were_busy when_were_busy when_the_quarter_closes fim_de_semana fins_de_semana
                    sabado sabados domingo domingos trabalhar fin_de_semana fines_de_semana trabajar now_and_then
                    from_time_to_time sometimes)",
                 .needs =
                     R"(weekend weekends saturday saturdays sunday sundays fim_de_semana fins_de_semana sabado
                    sabados domingo domingos fin_de_semana fines_de_semana)"}},
      {.intent = FactNights,
       .words = {.also = shared::willing | shared::problems | shared::job | shared::employer | shared::closed |
                         shared::some | shared::now,
                 .own =
                     R"(night nights nightly overnight shift shifts working at_night noite noites noturno noturnos
                    turno turnos trabalhar a_noite noche noches nocturno nocturnos trabajar de_noche now_and_then
                    from_time_to_time sometimes)",
                 .needs = R"(night nights overnight noite noites noturno noturnos noche noches nocturno nocturnos)"}},
      {.intent = FactHolidays,
       .words = {.also = shared::willing | shared::problems | shared::job | shared::employer | shared::closed |
                         shared::some | shared::now,
                 .own = R"(holiday holidays public bank working feriado feriados trabalhar festivo festivos trabajar
                    now_and_then from_time_to_time sometimes)",
                 .needs = R"(public_holiday holidays feriado feriados festivo festivos)"}},
      {.intent = FactOvertime,
       .words = {.also = shared::willing | shared::problems | shared::job | shared::employer | shared::closed |
                         shared::some | shared::now,
                 .own = R"(overtime extra hours working longer occasionally horas_extras hora_extra trabalhar fazer
                    horas_extra trabajar hacer now_and_then from_time_to_time sometimes)",
                 .needs = R"(overtime extra_hours horas_extras hora_extra horas_extra)"}},
      {.intent = FactShifts,
       .words = {.also = shared::willing | shared::problems | shared::job | shared::employer | shared::closed |
                         shared::some | shared::now,
                 .own =
                     R"(shift shifts rotating rota working pattern patterns shift_work turnos turno rotativo
                    rotativos trabalhar escala revezamento trabajar)",
                 .needs = R"(shifts shift_work rotating turnos rotativo rotativos revezamento)",
                 .other = R"(night nights day early late noite noche)"}},

  };
}

}  // namespace quillon::answers
