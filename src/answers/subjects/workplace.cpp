#include <algorithm>
#include <bit>
#include <cmath>

#include "answers/distances_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/parts.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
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
  static const PhraseLists always(
      {"fully, full time, every day, each day, daily, monday to friday, monday through friday, 100, "
       "entirely, totalmente, integralmente, segunda a sexta, todos os dias, lunes a viernes, "
       "completamente, todos los dias, todo dia, todo o dia, all five, all week, whole week, entire week, "
       "semana inteira, semana toda, no home office, sem home office, nenhum dia em casa, sem dias em casa, "
       "no days at home, from home isnt, from home is not, remotely isnt, remotely is not, "
       "fora do escritorio, so nas, somente nas, apenas nas, so no escritorio, cada dia, no remote option, "
       "only be done, todo feito, only done, only in our, only from our, all working days, "
       "every working day, each working day, every weekday, all weekdays, sempre no escritorio, "
       "always in the office"});
  static const Phrases some{"of the time", "percent"};
  static const Pattern days(
      R"(\b(\d+|one|two|three|four|five|um|uma|dois|duas|tres|quatro|cinco|uno|dos|cuatro) (?:or more |office |working )?(?:days?|times|dias?|vezes|vez|veces|idas?|visits?|visitas?|presen[cç]as?)\b|\b(\d)x\b)");
  static const Phrases counts{{1, {"1", "one", "um", "uma", "uno"}},
                              {2, {"2", "two", "dois", "duas", "dos"}},
                              {3, {"3", "three", "tres"}},
                              {4, {"4", "four", "quatro", "cuatro"}},
                              {5, {"5", "6", "7", "five", "cinco"}}};
  static const Phrases once{{1, {"once a week", "uma vez por semana", "una vez a la semana"}}, {2, {"twice a week"}}};
  // "Three days at home and two in our office"
  static const Pattern atHome(
      R"(\b(?:\d|one|two|three|four|um|dois|tres|quatro|uno|dos|cuatro) (?:days?|dias?) (?:at|from|em|de|en|desde) (?:home|casa)\b)"),
      rest(R"(\b(\d|one|two|three|four|um|dois|tres|quatro|uno|dos|cuatro) (in|at|from|no|en|em) (\w+)\b)");
  std::string normal = Normalize(text);
  if (atHome.matches(normal))
    normal = rest.replaceAll(atHome.replaceAll(normal, ""), [](const Match& match) {
      return fmt::format("{} days {} {}", match[1], match[2], match[3]);
    });
  // "Two of five days"
  static const Pattern partOf(
      R"(\b(\d|one|two|three|four|um|dois|tres|quatro|uno|dos|cuatro) (?:days? |dias? )?(?:of|out of|dos|de los|em|in) (?:the |our |every )?(?:5|five|cinco)\b)");
  if (const auto few = partOf.find(normal)) return int(counts.of((*few)[1]));
  if (const int weekdays = weekdaysIn(normal)) return weekdays;
  if (const uint32_t few = once.in(normal)) return int(few);
  if (seldom(normal)) return 1;
  if (const auto count = days.find(normal)) return int(counts.of((*count)[count->has(1) ? 1 : 2]));
  return always.in(normal).any() ? 5 : some.in(normal) ? 1 : 0;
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
  return differ && !always.in(Normalize(asked.all)) ? Value() : onsite;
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

// "Would you work five days a week?" asks for no office.
bool speaksOfOffice(const Asked& asked) {
  static const Phrases offices{"office",    "offices",  "site",         "onsite",      "person",      "hybrid",
                               "remote",    "remotely", "home",         "facility",    "warehouse",   "plant",
                               "building",  "hq",       "headquarters", "studio",      "store",       "shop",
                               "floor",     "premises", "campus",       "lab",         "workplace",   "commute",
                               "commuting", "location", "escritorio",   "presencial",  "presenciais", "presencialmente",
                               "sede",      "unidade",  "empresa",      "instalacoes", "hibrido",     "hibrida",
                               "casa",      "loja",     "fabrica",      "oficina",     "presencia",   "desk",
                               "factory",   "matriz",   "filial",       "facilities",  "each other",  "nos ver"};
  return offices.in(Normalize(asked.all)) || namesPlace(asked.all);
}

Value inOffice(const Asked& asked) {
  if (!speaksOfOffice(asked)) return {};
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
    const auto turned = [&](std::string_view intent) {
      return read(intent, asked.said(), asked.known.job.Company, asked.tongue).reversed;
    };
    if ((named != Where::Outside && (turned(IntentOnsiteOK) || turned(IntentHybridOK))) ||
        (named == Where::Unsaid && negates(asked.question, asked.tongue)))
      return whichever.in(Normalize(asked.question)) ? value : Value();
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

// "That works for me; That doesn't work for me"
int chooseOffice(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseStance(IntentOnsiteOK, value, options, question);
}
int chooseRemote(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseStance(IntentRemoteOK, value, options, question);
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

// What is picked from a list that isn't open yet.
constexpr std::string_view alreadyThere = "Yes, I already live there";

Value relocation(const Asked& asked) {
  if (const std::string here = livesHere(asked); !here.empty()) return answer(here, fromProfile);
  const std::vector<std::string> home{asked.profile().Basics.Location};
  const Where named = whereIs(asked.question, asked.candidate().places);
  // "Do you live in Austin, or would you move there?" What a job demands may stand beside "Do you meet this?"
  static const Phrases either{"or", "ou", "either"},
      lives{"live",    "living",   "reside",     "residing",     "based",        "located",    "mora",     "vives",
            "resides", "vive",     "moras",      "are you in",   "currently in", "already in", "local to", "local",
            "home",    "youre in", "must be in", "already here", "here already", "reside in"},
      moving{"move", "moving", "relocate", "relocating", "relocation", "mudar", "mudaria", "mudanca", "mudarte"};
  const std::string normal = Normalize(asked.question), all = Normalize(asked.all);
  const auto offersBoth = [&](const std::string& said) {
    return lives.in(said) && (either.in(said) || (asked.tongue == Tongue::Spanish && HasPhrase(said, "o")));
  };
  const bool both = offersBoth(moving.in(normal) ? normal : all);
  const std::string_view there = named != Where::Unsaid  ? asked.question
                                 : namesPlace(asked.all) ? asked.all
                                                         : std::string_view(asked.known.job.Location);
  if (both && whereIs(there, home) == Where::Inside) {
    if (asked.control.Kind == "combobox" && asked.control.Options.empty()) return answer(alreadyThere, fromProfile);
    const bool plain = asked.control.Options.empty() || isYesOrNo(Labels(asked.control.Options));
    return plain ? answer("Yes", fromProfile) : Value();
  }
  if (whereIs(asked.question, home) == Where::Inside) return {};
  const std::string_view to = named == Where::Unsaid ? std::string_view(asked.known.job.Location) : asked.question;
  Value value = moves(asked.known, to);
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(asked.question, {asked.known.job.Location}) == Where::Inside ? value : Value();
}

// "I'm open to it; I'd rather stay where I am"
int chooseMoving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (value == alreadyThere) {
    std::vector<size_t> there;
    for (size_t i = 0; i < options.size(); ++i)
      if ((livingWords().in(Normalize(options[i])) & (livesAlready | saysMore)) == livesAlready) there.push_back(i);
    if (!there.empty()) return there.size() == 1 ? int(there[0]) : -1;
    value = "Yes";
  }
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
  if (const int i = chooseStance(IntentRelocation, value, options, question); i >= 0) return i;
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

// ---- what he prefers ----------------------------------------------------------------------------------------------

constexpr uint32_t fromHome = 1, partly = 2, inOfficeOnly = 4, everyMode = 7;

// The kinds of work that an option stands for; 0 when it isn't understood.
uint32_t modesOf(std::string_view label) {
  constexpr uint32_t or_ = 8, some = 16, any = 32;
  static const Phrases modes{
      {fromHome,
       {"remote", "remotely", "remoto", "remota", "remotamente", "from home", "at home", "home", "teletrabajo",
        "teletrabalho", "a distancia", "em casa", "de casa", "en casa", "desde casa", "work from anywhere"}},
      {partly, {"hybrid", "hibrido", "hibrida", "flexible", "flexivel", "mixto", "misto", "mix", "mixed", "both"}},
      {inOfficeOnly,
       {"on site", "onsite", "in office", "in person", "office", "presencial", "oficina", "escritorio", "site",
        "presencialmente", "at our location", "na empresa"}},
      {or_, {"or", "ou", "o", "and", "e", "y"}},
      {some,
       {"some days", "some of the days", "part of the week", "partly", "a few days", "alguns dias", "parte da semana",
        "algunos dias", "part time in", "split", "dividido"}},
      {any, {"no preference",   "any",        "indifferent", "open to all",     "indiferente", "dont mind",
             "doesnt matter",   "either",     "whatever",    "sem preferencia", "qualquer",    "tanto faz",
             "sin preferencia", "cualquiera", "all",         "all of them",     "all three",   "todos",
             "todas",           "os tres",    "any of these"}}};
  const std::string normal = text::replaceAll(Normalize(label), "home office", "remote");
  const uint32_t found = modes.in(normal), kinds = found & everyMode;
  const int days = officeDaysIn(label);
  if (!kinds) return found & any ? everyMode : 0;
  if (found & some || (days > 0 && days < 5)) return partly;
  if (kinds == (fromHome | inOfficeOnly)) return (found & or_) && !(found & some) ? kinds : partly;
  // "Hybrid (in the office on Mondays)", but "hybrid or on site"
  return (kinds & partly) && !(found & or_) ? partly : kinds;
}

// Which of them he said yes to. Where one option stands for several, he must
// have told `All`.
enum class Told { Some, All };
std::optional<uint32_t> acceptedModes(const Known& known, std::string_view option, Told told) {
  uint32_t accepted = 0;
  for (const auto& [mode, intent] : {std::pair(fromHome, IntentRemoteOK), std::pair(partly, IntentHybridOK),
                                     std::pair(inOfficeOnly, IntentOnsiteOK)}) {
    const Polarity one = polarityOf(withinLimit(known.saved(intent), mode == partly ? officeDaysIn(option) : 0));
    if (told == Told::All && one != Polarity::Yes && one != Polarity::No) return std::nullopt;
    if (one == Polarity::Yes) accepted |= mode;
  }
  return accepted;
}

// Where several may be ticked: each kind that he said yes to, if all of them are understood.
std::string tickedModes(const Asked& asked) {
  std::vector<std::string> ticked;
  for (const Option& option : asked.control.Options) {
    const uint32_t modes = modesOf(option.Label);
    if (modes == everyMode) continue;
    if (!modes) return "";
    if ((modes & *acceptedModes(asked.known, option.Label, Told::Some)) == modes) ticked.push_back(option.Label);
  }
  return text::join(ticked, ", ");
}

std::string workMode(const Asked& asked) {
  if (asked.control.Multiple) return tickedModes(asked);
  const std::string& own = asked.profile().Preferences.WorkMode;
  const uint32_t wanted = own == "remote"   ? fromHome
                          : own == "hybrid" ? partly
                          : own == "onsite" ? inOfficeOnly
                          : own == "any"    ? everyMode
                                            : 0;
  if (!wanted || asked.control.Options.empty()) return "";
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& label) { return modesOf(label) == wanted; });
}

// "Which of these would you accept?" One option may stand for several kinds: "Remote or hybrid".
std::string acceptedMode(const Asked& asked) {
  static const Phrases accepting{
      "accept",       "acceptable",   "open",     "consider",  "would you",     "willing",         "available",
      "availability", "say yes",      "suit",     "suits",     "work for you",  "works for you",   "ok",
      "okay",         "comfortable",  "happy",    "aceita",    "aceitaria",     "aberto",          "aberta",
      "servem",       "serve",        "funciona", "funcionam", "trabalharia",   "disponibilidade", "topa",
      "toparia",      "consideraria", "disposto", "disposta",  "aceitas",       "atende",          "atendem",
      "concorda",     "aceitos",      "accepted", "aceptas",   "disponibilidad"};
  const bool all =
      std::ranges::all_of(asked.control.Options, [](const Option& one) { return modesOf(one.Label) != 0; });
  if (asked.control.Options.size() < 2 || !all || !accepting.in(Normalize(asked.all))) return "";
  if (asked.control.Multiple) return tickedModes(asked);
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return acceptedModes(asked.known, label, Told::All) == modesOf(label);
  });
}

// ---- whether he has to move ---------------------------------------------------------------------------------------

// "Would you need to relocate for this job?" Who lives in the job's town needn't.
std::string mustMove(const Asked& asked) {
  static const Phrases moving{"relocate",  "relocation", "relocating", "move",      "moving",
                              "residence", "mudar",      "mudanca",    "mudarme",   "trasladarte",
                              "mudarte",   "traslado",   "morar",      "residencia"},
      him{"need to relocate", "need to move", "you", "youd", "youll", "your", "voce", "si", "seu", "sua", "te", "tu",
          "precisa",          "precisaria",   "ti",  "i",    "my"};
  const std::string normal = Normalize(asked.question), &home = asked.profile().Basics.Location;
  static const Phrases job{"job",  "role",  "position", "work",     "here",      "office", "us",
                           "vaga", "cargo", "funcao",   "trabalho", "trabalhar", "puesto", "case"};
  if (!moving.in(normal) || !him.in(normal) || !(job.in(normal) || namesPlace(asked.question))) return "";
  const std::string to = namesPlace(asked.question) ? std::string(asked.question)
                         : namesPlace(asked.all)    ? std::string(asked.all)
                                                    : asked.known.job.Location;
  const auto lives = judge::LivesIn(home, withoutCodes(to));
  if (!lives) return "";
  // Who lives near a town may go there every day.
  const std::string country = judge::TextCountry(withoutCodes(to));
  if (!*lives && (country.empty() || country == asked.candidate().homeCountry) &&
      distanceBetween(home, to).value_or(0) < 200)
    return "";
  const std::string_view must = *lives ? "No" : "Yes";
  if (asked.control.Options.empty()) return std::string(must);
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = chooseStance(FactMustMove, must, options, asked.question);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

}  // namespace

// Every phrase of one list with every one of another: "a+x, a+y, b+x, b+y, ".
static PhraseList eachOf(std::string_view some, std::string_view others) {
  PhraseList both;
  for (const std::string_view one : text::split(some, ", "))
    for (const std::string_view other : text::split(others, ", ")) both += fmt::format("{}+{}, ", one, other);
  return both;
}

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
             eachOf(
                 "disposto, disposta, disponivel, disponibilidade, toparia, topa, aceitaria, aceita, viria, vinha, ir, "
                 "vir, consegue, conseguiria, encararia, capaz, possibilidade, possivel, ponderaria, consideraria, "
                 "pretende, "
                 "quer, vontade, aceitava, preparado, preparada, admite",
                 "viver, morar, residir") +
                 "make+your home, leave+city, or would you come, or would you move, possible+live in, become+your "
                 "home, become+new home, swap+home, based+willing, are you in+willing, "
                 "already in+willing, "
                 "consider living, agree to live, agree+live in, tem como se mudar, "
                 "trade your, "
                 "change cities, commit to living, living in+commit, "
                 "se transferir para, move abroad, "
                 "take up residence, residence in+would, make your home in, "
                 "would living, new home, living+all right, intend to relocate, base yourself, "
                 "flexible about where you live, change your place of residence, interested in living, living "
                 "in+interested, "
                 "come here for good, leaving your present city, leaving your city, deixaria sua cidade, move house, "
                 "come "
                 "to munich, leave your city, "
                 "settle in, see yourself living, swap your city, moraria, a place youd move, living in+imagine, "
                 "change "
                 "your place, change of city, mudanca para, se mudar para la, moving is, "
                 "pack your bags, base yourself, geographically, come and live, come to live, move is expected, a move "
                 "to, "
                 "vir morar, mudar se para, viria para, aberto a mudanca, moraria, preciso morar, fixar se, mudanca de "
                 "cidade, relocating for work, "
                 "imagine living, living in+willing, move if, moving+you, residir+disponibilidade, morar+disposto, "
                 "morar+disposta, disponibilidade para residir, consider+moving, relocating, moving house, up for "
                 "moving, "
                 "mudanca+consideraria, "
                 "relocate, relocation, relocating, realocacao, relocacao, mudar de cidade, mudar de pais, se mudar, "
                 "mudanca de cidade, reubicacion, reubicarse, reubicarte, trasladarse, trasladarte, mudarse, mudarte, "
                 "cambiar de residencia, cambio de residencia, moving to another, move to another, willing to move, "
                 "open to moving, consider moving, willing+move, move for, move to, mudar de estado, mudar de "
                 "residencia, "
                 "mudar "
                 "para, mudar se, "
                 "cambiar de ciudad, mudarte a, moverte a, cambiar de provincia, mudanca, mudaria, trasladarias, "
                 "mudarias, "
                 "move+job, move to, move here, moving house, mudaria, relocation to",
             "", "assistance, package, support, reimbursement, ajuda, auxilio, ayuda"}},
       .words =
           {.also = shared::plain | shared::job | shared::willing | shared::places | shared::problems |
                    shared::employer | shared::closed | shared::some,
            .own =
                R"(flexibility flexibilidade flexibilidad consent because leave please_state kindly_state state_whether
                    state_if greater where_the_job_is where_the_team_is where_we_are sits sit team_is team_sits
                    team_works equipa_esta equipe_esta equipa_fica equipe_fica fancy resident location como_nao
                    como_temos como_trabalhamos como_gostamos como_estamos como_somos como_viajamos expect become swap
                    if_not aceitava preparado preparada admite vontade quer queria forced ir im tell_us_if say_if
                    know_if if_it_meant if_that_meant meant mudava mudavas vinha vinhas ponderaria ponderar era capaz
                    preciso describe describes para_esta_funcao funcao te_contratarmos se_te_contratarmos
                    a_month_or_two a_week_or_two se_a_vaga_for_sua up_sticks onde_mora onde_voce_mora onde_vive
                    onde_voce_vive on_the_cards cards in_the_cards application successful either before starting start
                    true call home metropolitan metro ca pessoa escolhida escolhido podemos contar ela ele dela bora
                    vem muda mudar_de_casa casa trocaria troca trocar transferir transferencia transferiria residencia
                    proposta receba receber_uma_proposta recebesse de_uma_proposta nossa_proposta fixar fixaria
                    estabelecer estabelecer_se instalar_se joining join joined us moved count_on_you count_on
                    possibilidade where_you_are now_live wherever transfer settle_down set_up_home set_up shift base
                    your_home town village city_of come_over uprooting go going over family_permitting readiness
                    relocate relocation relocating move moving another a_different city country region area closer near
                    the_right_opportunity the_right_role the_right_job if_you_dont_live_in_the_area
                    if_you_do_not_live_in_the_area if_not_local if_you_are_not_local if_not_already_local only_location
                    if_you_dont_already_live_there if_you_dont_live_nearby if_you_dont_live_in if_you_do_not_live_in
                    if_you_are_not_based_in if_youre_not_based_in currently local live living reside based located
                    situated caso_nao_more_na_cidade caso_nao_resida_na_cidade se_nao_mora_na_cidade
                    caso_nao_more_na_regiao caso_nao_more_em se_voce_nao_mora_em localizada localizado fica mora more
                    mudar mudanca mudaria realocacao relocacao realocar outra outro cidade estado pais regiao cambiar
                    cambio trasladarte trasladarse traslado mudarte mudarse reubicarte reubicarse reubicacion
                    trasladarias mudarias si_no_vives_en_la_ciudad si_no_vives_en ubicado ubicada vives resides ya
                    ciudad otra otro provincia would_you_move house for_a_job for_this_job be_willing_to_move take_up
                    take_the_job to_take_the_job assumir_a_vaga para_assumir if_you_got_this_job if_you_got_the_job
                    para_incorporarte on_the_table considered needed_for the_job_requires_it es_una_opcion imagine
                    could_you_imagine picture_yourself see_yourself by_yourself on_your_own at_your_own_expense
                    own_expense vive are_you_in would_you_live be_prepared_to_move something_youd_consider
                    something_you_would_consider that_you_would_consider join_us_in come_to_live want_to_live
                    like_to_live happy_to_live willing_to_live ready_to_live live_within_reach_of reach uproot resettle
                    settle fazer_mudanca residir morar viver toparia_morar bh poa com_disponibilidade estaria_disposto
                    estaria_disposta disposto_a disposta_a consideraria_uma_mudanca por_este_emprego por_esta_vaga
                    por_essa_vaga deslocamento_definitivo our_office within_reach pack pack_your_bags geographically
                    geographically_flexible mobile base_yourself make_the_move make_it expected_to_move come_and_live
                    come_and_live_in work do_you_feel start_a_new_life new_home find_a_home change_cities change_city
                    vir_morar viria vir_para vir_viver instalar mobilidade geografica radicar
                    deslocar_se_definitivamente passar_a_viver passar_a_morar remotely hire_remotely
                    we_cant_hire_remotely cant_hire_remotely not_remote see_yourself_living see_yourself_living_in
                    swap_your_city_for swap_your_city moraria a_place_youd_move_to change_of_city change_of_address
                    this_post post_is_in come_here_for_good for_good leaving present your_present_city present_city
                    leaving_your_present_city deixaria wed_love_to_have_you place_of_residence
                    change_your_place_of_residence residence where_you_live about_where_you_live
                    flexible_about_where_you_live of_your_start_date 3_months within_3_months within_three_months
                    months three making_it your_new_home intend if_youre_hired take_up_residence would_you_find_it
                    find_it new abroad if_we_asked_you no cities how_open trade your_present_home
                    trade_your_present_home tem_como agree_to_live consider_living do_you_think_you_could)",
            .names =
                R"(mudava mudava_se vinha_morar vinha_viver up_sticks para_viver_no para_viver_em para_viver_na
                    para_morar_em para_morar_no para_residir_em para_residir_no muda_se_para vem_morar vem_viver
                    vir_viver viver_para_ca morar_aqui muda_para mudar_de_casa fixar_residencia fixaria_residencia
                    transferir_sua_residencia transferir_a_sua_residencia transferiria trocaria_a_cidade
                    trocaria_sua_cidade trocar_de_cidade mudaria come_and_live_here relocation reubicarte relocate
                    relocating move moving mudar mudanca trasladarte mudarte imagine_living willing_to_live
                    happy_to_live prepared_to_live disponibilidade_para_residir disponibilidade_para_morar
                    disposto_a_morar disposta_a_morar disposto_a_residir toparia_morar aceitaria_morar moraria
                    residiria pack_your_bags base_yourself come_and_live come_to_live geographically_mobile
                    geographically_flexible vir_morar viria_para vir_para mudarias mobilidade_geografica passar_a_viver
                    passar_a_morar fixar_se settle_in see_yourself_living swap_your_city come_here_for_good
                    leaving_your_present_city leave_your_city deixaria_sua_cidade flexible_about_where_you_live
                    interested_in_living change_your_place_of_residence would_living new_home would_you_live
                    could_you_live take_up_residence se_transferir change_cities commit_to_living consider_living
                    agree_to_live aceitaria_residir)",
            .turns = R"(out_of_the_question fora_de_questao fora_de_cogitacao off_the_table ruled_out unthinkable)",
            .other =
                R"(another_team new_team our_sales_team de_time de_equipe de_equipa new_position change_of_position
                    whether_you_would_have_to whether_youd_have_to if_you_would_have_to if_youd_have_to se_teria_de
                    se_teria_que precisa_mudar precisa_de_mudar para_sempre necessary_for_you forced_to are_you_moving
                    different_role different_position different_job different_team be_relocating relocation_for_you
                    involve_a_relocation involve_relocation involve_moving do_you_make_your_home is_your_home
                    relocation_would_be relocation_necessary move_be_necessary relocation_needed relocation_required
                    need_to_relocate need_to_move o_que_voce_mudaria o_que_mudaria what_would_you_change mudaria_na
                    mudaria_no precisa_se_mudar precisaria_se_mudar precisaria_mudar mudanca_necessaria e_necessaria
                    seria_necessaria will_you_be_relocating relocation_be_needed relocation_is_needed
                    is_relocation_needed is_relocation_required is_relocation_included are_you_relocating another_role
                    another_position another_job outra_funcao outro_cargo outra_vaga otra_funcion otro_puesto de_area
                    de_funcao de_cargo de_emprego de_trabalho de_puesto de_trabajo de_funcion clt pj cnpj)"},
       .value = relocation,
       .choose = chooseMoving},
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
                 .own =
                     R"(flexibility flexibilidade flexibilidad please_state state_whether state_if know_if como_nao
                    como_temos como_trabalhamos como_gostamos como_estamos como_somos como_viajamos teletrabalho
                    nao_ha_teletrabalho tempo_integral periodo_integral together todo_feito comes_together trabalharia
                    trabalharias im tell_us_if presence only only_be_done same be_there there with_us spend youd_be
                    youd gostaria gostarias them workday workdays working_day_of_the_week successful candidate chosen
                    person join attends come_over goes entire building buildings isnt_possible is_not_possible
                    not_possible isnt_an_option not_an_option isnt_offered not_offered isnt_allowed not_allowed
                    no_remote_option no_home_office_days no_days_at_home without_days_at_home working_from_home
                    remote_work ida idas vinda vindas instalacoes filial matriz polo pede pedem pedimos exigimos requer
                    requeremos preve combinamos sem_nenhum_dia_em_casa nenhum_dia_em_casa sem_dias_em_casa
                    sem_home_office sem_trabalho_remoto sem_opcao_de_home_office feito feita so somente nas nossas
                    ninguem_trabalha_fora fora_do_escritorio atividades exercido exercida tarefas desempenhado
                    desempenhada politica_da_empresa regra regras todo_mundo todo_dia diariamente presenciais
                    presencial inteira semana_inteira a_semana_inteira whole entire_week five all_five each sempre
                    spent de_home_office em_home_office dias_de_home_office dias_em_casa days_at_home at_home days_in
                    rest_at_home remotely remote remoto restante two_days come_into come_in ask_everyone make_it_to
                    home split mix the_rest_from_home rest_from_home remaining each_other see_each_other like_to_see
                    we_like_to office_days make_that come_together in_person_days day_a_week one_day_a_week
                    a_day_or_two couple_of_days gostamos_de_nos_ver ver encontro encontros presencialmente_duas
                    our_hybrid_rule follow_it each_week how_about no trips manage_two_trips shares share our_team
                    and_three_from_home of_five_days)",
                 .names =
                     R"(days_a_week dias_por_semana days_in dias_em days_each_week days_per_week days_every_week
                    times_per_week dias_na_empresa dias_em_casa days_at_home idas_semanais idas_por_semana
                    dias_presenciais days_in_the_office dias_no_escritorio hybrid hibrido twice_a_week days_a_week_in
                    office_days times_a_week see_each_other)",
                 .turns = R"(too_much too_many demais)",
                 .other =
                     R"(a_warehouse a_lab a_shop a_store a_factory a_plant do_you_go do_you_come voce_vai set_up_the
                    set_up_our take_part free_on next_week this_week tomorrow next_month manage_the manage_our
                    manage_an see_our visit_our tem_escritorio enough_for_you do_you_work are_you_working voce_trabalha
                    trabajas home_office have_an_office short_way long_way way_to_our is_an_office)"},
       .value = office,
       .choose = chooseOffice},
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
       .words =
           {.also = shared::plain | shared::job | shared::willing | shared::places | shared::numbers |
                    shared::problems | shared::office | shared::employer | shared::closed | shared::some,
            .own =
                R"(flexibility flexibilidade flexibilidad please_state state_whether state_if know_if como_nao
                    como_temos como_trabalhamos como_gostamos como_estamos como_somos como_viajamos teletrabalho
                    nao_ha_teletrabalho tempo_integral periodo_integral together todo_feito comes_together trabalharia
                    trabalharias im tell_us_if presence only only_be_done same be_there there with_us spend youd_be
                    youd gostaria gostarias take workday workdays working_day_of_the_week successful candidate chosen
                    person join attends come_over goes entire building buildings isnt_possible is_not_possible
                    not_possible isnt_an_option not_an_option isnt_offered not_offered isnt_allowed not_allowed
                    no_remote_option no_home_office_days no_days_at_home without_days_at_home working_from_home
                    remote_work ida idas vinda vindas instalacoes filial matriz polo pede pedem pedimos exigimos requer
                    requeremos preve combinamos sem_nenhum_dia_em_casa nenhum_dia_em_casa sem_dias_em_casa
                    sem_home_office sem_trabalho_remoto sem_opcao_de_home_office feito feita so somente nas nossas
                    ninguem_trabalha_fora fora_do_escritorio atividades exercido exercida tarefas desempenhado
                    desempenhada politica_da_empresa regra regras todo_mundo todo_dia diariamente presenciais
                    presencial inteira semana_inteira a_semana_inteira whole entire_week five all_five each sempre
                    spent from_an_office an_office is_coming an_on_site_role on_site_role come_into come_in make_it_to
                    this_jobs_location jobs_location this_jobs to_work_at be_able_to_be fully_on_site able_to_report
                    without_home_office not_remote not_a_remote_job this_is_not_a_remote_job
                    this_is_not_a_remote_position no_remote no_remote_work floor shop_floor get_to_our_office coming_in
                    cant_be_done_from_home cannot_be_done_from_home cant_be_done_remotely from_home out_of out_of_our
                    youll_be_needed you_will_be_needed physically physical physically_present present at_all_times
                    there_every_day no_home_office vir_ao ir_ao estar_no estar_presente fisicamente todos_os_dias_uteis
                    nao_remoto dont_offer_home_office we_dont_offer_home_office okay whole_job the_whole_job
                    done_at_our there_is_no_remote_option remote_option hours during_working_hours during_office_hours
                    working_hours office_hours on_site_only location our_place all_week_long week_long)",
            .names =
                R"(instalacoes sem_nenhum_dia_em_casa nenhum_dia_em_casa sem_home_office fora_do_escritorio
                    no_home_office_days our_building our_facility our_warehouse dias_presenciais idas_ao_escritorio
                    ir_a_empresa workday_in office on_site onsite in_person escritorio presencial oficina come_in
                    report_to_our commuting commute facility warehouse our_site on_location shop_floor presence
                    physically_present coming_in out_of_our premises presenca cant_be_done_remotely
                    cannot_be_done_remotely cant_be_done_from_home our_location site_all_week)",
            .turns = R"(too_much too_many demais)",
            .other =
                R"(have_no_office no_office_to nao_temos_escritorio there_is_no_office a_warehouse a_lab a_shop a_store
                    a_factory a_plant do_you_go do_you_come voce_vai set_up_the set_up_our take_part free_on next_week
                    this_week tomorrow next_month manage_the manage_our manage_an see_our visit_our like_to_see
                    tem_escritorio enough_for_you from_your_home from_where_you_live from_your_current_home
                    from_your_current_address from_your_present_address do_you_work are_you_working voce_trabalha
                    trabajas home_office have_an_office short_way long_way way_to_our is_an_office clt pj cnpj)"},
       .value = office,
       .choose = chooseOffice},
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
       .words =
           {.also =
                shared::plain | shared::job | shared::willing | shared::problems | shared::employer | shared::closed,
            .own =
                R"(flexibility flexibilidade flexibilidad days please_state state_whether state_if know_if como_nao
                    como_temos como_trabalhamos como_gostamos como_estamos como_somos como_viajamos workplace
                    local_de_trabalho here aqui todo_mundo mundo be_a_remote_employee trabalharia trabalharias
                    aceitaria tempo_integral periodo_integral im tell_us_if something_youd_like
                    something_you_would_like were were_a gostaria gostarias abertura inteira semana_inteira
                    a_semana_inteira ninguem nenhum escritorio_nenhum sem_dias_presenciais sem_ir_ao_escritorio
                    sem_sede sem_presencial feito feita algo goes vai goes_to_an_office to_an_office nobody_at ever
                    sempre integralmente dentro_de_casa fisico sem_escritorio_fisico exclusively exclusivamente purely
                    physical without_offices virtual virtually never_in_an_office working remote remotely home_office
                    home full_time 100 entirely environment setting completely team model company trabalhar remoto
                    remota remotamente em_casa de_casa forma totalmente regime modelo formato modalidade trabalhando
                    completamente equipe empresa trabajar interesa teletrabajo distancia desde_casa modalidad
                    trabajando equipo only so apenas solo trabalhando_so_de_casa so_de_casa a_home based remote_setup
                    all_the_time the_job_is have_a_problem have_any_problem done_from_home a_partir_de_casa
                    partir_de_casa this_job position role each_day todos_os_dias 100_home_office distributed
                    remote_first work_from_anywhere anywhere we_all everybody everyone nobody we_dont_have_an_office
                    we_have_no_office no_office want_to_work o_time trabalha_de_casa time_trabalha a_empresa_toda
                    todo_o_time what_youre_looking_for what_you_are_looking_for youre_looking_for your_own_home
                    living_room remote_work_ok desk all_week theres_no_office no_office_to_go_to go_to to_go_to
                    without_an_office set_on at_least_fine_with at_least good_for_you week home_all_week
                    every_day_of_the_week nao_temos_escritorio sem_escritorio a_semana_toda semana_toda toda_a_semana
                    somente integral prefer going_to_an_office never_going_to_an_office office what_you_want
                    is_remote_work like_the_idea_of idea_of)",
            .names =
                R"(from_your_own_home never_going remote remotely from_home remoto de_casa desde_casa at_home
                    distributed home_based home_office teletrabalho remota remotamente no_office without_an_office
                    nao_temos_escritorio sem_escritorio your_own_place)",
            .turns = R"(have_anything_against anything_against)",
            .other =
                R"(give_up giving_up abriria abre_mao so_aceita somente_aceita apenas_aceita only_accept do_you_require
                    do_you_need voce_precisa voce_exige tem_escritorio tem_home_office possui_home_office
                    tienes_home_office do_you_work are_you_working voce_trabalha trabajas have_a have_an only_want
                    want_only only_wish cant_hire_remotely cant_work_remotely currently_working clt pj cnpj)"},
       .value = remote,
       .choose = chooseRemote},
      {.intent = FactMustMove,
       .words =
           {.also = shared::plain | shared::job | shared::places | shared::employer,
            .own =
                R"(working please_state kindly_state state_whether state_if know_if tell_us_if forced obrigado obrigada
                    no_seu_caso seu caso relocate relocation relocating move moving city town country area region house
                    home new taking taking_up joining starting mean means first place residence change work here there
                    outside from_outside in_order office live already accept accepting position necessary needed need
                    needs require required requires have_to must involve imply case first_need precisa precisaria
                    preciso necessario necessaria necessidade teria_de teria_que tem_de tem_que tera_de tera_que mudar
                    mudanca se_mudar cidade casa residencia trabalhar implica significa exige vir morar assumir vaga
                    trabalho aceitar tendrias_que tienes_que necesitas necesitarias mudarte trasladarte ciudad
                    trabajar)",
            .needs =
                R"(forced_to obrigado_a obrigada_a be_relocating be_moving in_your_case no_seu_caso need needed
                    necessary require required requires have_to must mean means involve imply precisa precisaria
                    necessario necessaria teria_de teria_que tem_de tem_que tera_de tera_que implica significa exige
                    tendrias_que tienes_que necesitas necesitarias)",
            .other =
                R"(your_work moving_around move_around willing open if_needed if_necessary if_required when_needed
                    se_necessario caso_seja_necessario do_you_think)"},
       .tell = mustMove},
      {.intent = FactAcceptedModes,
       .words = {.also = shared::plain | shared::job | shared::willing | shared::employer,
                 .own =
                     R"(local aceitos accepted options everybody here atuar atendem atende every type of_the_following
                    following willing_to_work ways way ways_of_working kind kinds sort work working workplace works
                    arrangement arrangements model models mode modes setup types style styles location locations remote
                    remotely hybrid on_site onsite in_office office home from_home mix mixed both a_bit_of_both bit
                    mark everything youd_say_yes_to acceptable where which_of these environment modelo modelos
                    modalidade modalidades regime regimes formato formatos trabalho trabalhar trabalharia remoto
                    hibrido presencial casa escritorio misto onde quais tudo aberto aberta servem funciona funcionam
                    quanto modalidad trabajo trabajarias hibrida remota donde cuales)",
                 .needs =
                     R"(local_de_trabalho quais_destes work_location which_of_these following workplace willing_to_work
                    ways_of_working setup way_of_working formas_de_trabalho arrangement arrangements model models mode
                    modes types locations remote hybrid home work_where where_would where_could modelo modelos
                    modalidade modalidades regime regimes formato formatos remoto hibrido trabalharia casa
                    modalidad)",
                 .other = R"(do_you_work are_you_working currently current_employer preferred prefer recommend prefere
                    prefieres voce_trabalha atual)"},
       .tell = acceptedMode},
      {.intent = FactWorkMode,
       .words = {.own =
                     R"(preferred prefer preference ideal work working model arrangement on_site onsite in_office
                    hybrid remote remotely setting mode setup style type workplace environment location modelo formato
                    presencial hibrido remoto regime modalidade trabalho preferido preferida prefere preferencia
                    modalidad trabajo prefieres would_you_like_to_work where how kind_of_working trabalhar
                    como_prefere_trabalhar gostaria regime_de_trabalho desired wanted)",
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

  };
}

}  // namespace quillon::answers
