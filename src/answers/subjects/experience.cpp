#include <algorithm>
#include <cmath>
#include <iterator>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/lexicon_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/trades_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/words/experience_internal.h"
#include "answers/words/skills_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_sheet.h"

// For how many years he has worked, and with what.
namespace quillon::answers {
namespace {

// By its title, and by what he lists for it: a receptionist may have served customers.
Trades tradesOf(const profile::Experience& role, bool byTitle = false) {
  const std::string skills = byTitle ? "" : text::join(role.Skills, "; ");
  return tradesIn(Normalize(role.Title)) | tradesIn(Normalize(inEnglish(role.Title))) | tradesIn(Normalize(skills)) |
         (byTitle ? 0 : tradesOfPlace(Normalize(role.Company)));
}

// Whether a position is one in this trade. "As a registered nurse" leaves out who was a practical one, or a technician.
bool workedIn(const profile::Experience& role, Trades trade, std::string_view question = "") {
  constexpr uint32_t registered = 1, practical = 2, technician = 4, licences = registered | practical;
  static const Phrases as{"as", "como", "als", "comme"}, ranks{{registered, {"registered"}},
                                                               {practical, {"practical", "vocational", "enrolled"}},
                                                               {technician, {"technician", "tecnico", "tecnica"}}};
  const std::set<std::string> title = titleWords(role.Title);
  const std::string asks = Normalize(question);
  // "In sales or marketing"
  const Trades told = withBroader(tradesOf(role, as.in(asks) != 0)) & trade;
  const bool fits = saysOr(asks, tongueOf(question, "")) ? told != 0 : told == trade;
  // Who assists in accounts works there, but who assists a nurse doesn't nurse.
  const bool assists = title.contains("assistant") && (as.in(asks) || !holdsAssistants(trade));
  if (!fits || assists || title.contains("intern")) return false;
  const uint32_t own = ranks.in(Normalize(role.Title)), asked = ranks.in(asks);
  const bool other = (own & licences) && (asked & licences) && !(own & asked & licences);
  return !as.in(asks) || (!other && (own & technician) == (asked & technician));
}

// Whether every position of the candidate is one in this trade.
bool alwaysWorkedIn(const profile::Profile& profile, Trades trade, std::string_view question = "") {
  return trade && !profile.Experience.empty() &&
         std::ranges::all_of(profile.Experience, [&](const auto& role) { return workedIn(role, trade, question); });
}

// "In this field": the years of all positions are an answer only for somebody who always did the same.
bool sameTrade(const profile::Profile& profile, std::string_view title) {
  const auto shares = [&](const profile::Experience& role) { return shareTrade(role.Title, title); };
  return titleWords(title).empty() || std::ranges::all_of(profile.Experience, shares) ||
         alwaysWorkedIn(profile, tradesIn(Normalize(title)));
}

// His positions, with titles in English where most of them are in one of its other languages: a short one may tell
// none.
std::vector<profile::Experience> rolesOf(const Asked& asked) {
  std::vector<profile::Experience> roles = asked.profile().Experience;
  std::vector<std::string> titles;
  for (const profile::Experience& role : roles) titles.push_back(role.Title);
  titles = inEnglish("", titles, "").options;
  for (size_t i = 0; i < roles.size(); ++i) roles[i].Title = std::move(titles[i]);
  return roles;
}

// The years of the positions that a question is about.
template <class Fits>
std::string yearsIn(const Asked& asked, Fits&& fits) {
  profile::Profile some;
  std::ranges::copy_if(rolesOf(asked), std::back_inserter(some.Experience), fits);
  for (const profile::Answer& row : profile::DefaultAnswers(some, asked.candidate().now))
    if (row.Key == subjectNamed(IntentYearsExperience)->key) return row.Text;
  return "";
}

// "In a similar role": the years of the positions that are called like the job. What else is relevant for a job nobody
// can tell.
std::string yearsLike(const Asked& asked, std::string_view title) {
  static const Phrases vague{"relevant", "related", "relevante", "relacionada", "relacionado"};
  const std::string question = Normalize(asked.question);
  if (vague.in(question)) return "";
  const std::set<std::string> wanted = withoutRanks(titleWords(title));
  return yearsIn(asked, [&](const profile::Experience& role) { return holdsTitle(role.Title, wanted); });
}

int chooseYears(std::string_view value, const OptionTexts& options, std::string_view question);

// The option for somebody who has at least these years: only the one that also holds all the years he has worked,
// because nobody knows how many of the others count.
std::string optionForAtLeast(std::string_view years, const Asked& asked, std::string_view question) {
  const OptionTexts options = Labels(asked.control.Options);
  const std::string all = yearsIn(asked, [](const profile::Experience&) { return true; });
  const int chosen = chooseYears(years, options, question);
  return chosen == chooseYears(all, options, question) ? labelAt(options, chosen) : "";
}

// "Relevant experience", with ranges to choose from: the years in the trade of the job. What surely was in it is the
// least, what may have been the most, and only an option that holds both is his.
std::string optionForTrade(const Asked& asked, std::string_view title) {
  const Trades trade = tradesIn(Normalize(title)) | tradesIn(Normalize(inEnglish(title)));
  const OptionTexts options = Labels(asked.control.Options);
  if (options.empty() || !namesOneTrade(trade)) return "";
  const auto leads = [](std::string_view position) {
    static const Phrases above{"manager", "director", "head", "chief", "lead", "supervisor", "coordinator"};
    return std::ranges::any_of(titleWords(position), [](const std::string& word) { return above.of(word) != 0; });
  };
  const std::string as = fmt::format("as {}", title);
  const std::string least = yearsIn(asked, [&](const profile::Experience& role) {
    return tradesOf(role, true) == trade && workedIn(role, trade, as) && (leads(role.Title) || !leads(title));
  });
  const std::string most =
      yearsIn(asked, [&](const profile::Experience& role) { return !areApart(tradesOf(role), trade); });
  const int chosen = least.empty() ? -1 : chooseYears(least, options, asked.question);
  return chosen == chooseYears(most, options, asked.question) ? labelAt(options, chosen) : "";
}

Value yearsOfExperience(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question;
  // "Experience" alone may want a story.
  static const WordIndex bare({"experience", "work experience", "professional experience", "experiencia",
                               "experiencia profissional", "experiencia de trabalho"});
  if (typesText(asked.control) && asked.control.Type != "number" && bare.find(Normalize(asked.all)) >= 0) return {};
  // The profile's years are whole ones: "Tempo de experiência (em meses)" is nobody's to guess.
  if (unitOf(Normalize(asked.all)) & 4) return {};
  // "Work experience with Java: how many years?" What the question leaves to the words around it may be one tool.
  static const Phrases points{"that", "this", "it",   "them", "those", "these", "such", "so",   "isso",
                              "isto", "essa", "esse", "esta", "este",  "ele",   "ela",  "dela", "dele"};
  const bool alone = namedBy(question).test(size_t(rowOf(IntentYearsExperience))) && !points.in(Normalize(question));
  if (!asked.beside.empty() && !alone &&
      !read(IntentYearsExperience, saidBy(text::replaceAll(text::replaceAll(asked.all, "?", ""), ":", "")),
            known.job.Company, asked.tongue)
           .whole)
    return {};
  const Trades named = tradesIn(Normalize(question));
  const bool always = alwaysWorkedIn(known.profile(), named, question);
  // "Do you have customer service experience?", of somebody who always did that
  if (always && isYesOrNo(Labels(asked.control.Options)) && !rangeOf(question)) return answer("Yes", fromProfile);
  if (const Trades trade = named; trade && !always) {
    // Who has worked for ten years in all hasn't sold anything for fifteen.
    const Value all = known.general(IntentYearsExperience);
    const auto years = text::integer(all.Text);
    const auto least = rangeOf(question);
    const OptionTexts options = Labels(asked.control.Options);
    if (years && least && least->low > double(*years + 1) && isYesOrNo(options)) return all;
    const std::string some =
        yearsIn(asked, [&](const profile::Experience& role) { return workedIn(role, trade, question); });
    // "Do you have call centre experience?"
    if (!some.empty() && !least && isYesOrNo(options)) return answer("Yes", fromProfile);
    // "As a nurse": who assisted some before was none then. Nor was he in nursing while he sold.
    static const Phrases as{"as", "como"}, below = phrasesOf(words::assistants);
    const bool apart = std::ranges::all_of(known.profile().Experience, [&](const auto& role) {
      const Trades own = tradesOf(role);
      const bool training = !(own & trade) && titleWords(role.Title).contains("intern");
      return workedIn(role, trade, question) || areApart(own, trade) || training ||
             (as.in(Normalize(question)) && below.in(Normalize(role.Title)));
    });
    if (options.empty() || some.empty()) return apart ? answer(some, fromProfile) : Value();
    return answer(
        apart ? labelAt(options, chooseYears(some, options, question)) : optionForAtLeast(some, asked, question),
        fromProfile);
  }
  // "In controlling or a similar role", of somebody who never did anything else
  if (always) return known.general(IntentYearsExperience);
  static const Phrases trade{"relevant", "related", "role",   "field",     "similar",   "area",
                             "cargo",    "vaga",    "funcao", "relevante", "puesto",    "job",
                             "position", "sector",  "trade",  "oficio",    "profesion", "profissao"};
  static const Phrases any{"job market", "first job", "jobs", "every job", "each job"};
  // "In a similar position": which of his others count nobody knows.
  static const Phrases similar{"similar", "similares"};
  if (const std::string some = similar.in(Normalize(question)) ? yearsLike(asked, known.job.Title) : "";
      !some.empty() && some != known.general(IntentYearsExperience).Text)
    return answer(asked.control.Options.empty() ? "" : optionForAtLeast(some, asked, question), fromProfile);
  if (trade.in(Normalize(question)) && !any.in(Normalize(question)) && !sameTrade(known.profile(), known.job.Title)) {
    std::string years = yearsLike(asked, known.job.Title);
    if (years.empty() && !similar.in(Normalize(question))) years = optionForTrade(asked, known.job.Title);
    return answer(years, fromProfile);
  }
  return known.general(IntentYearsExperience);
}

// "Under 6 months" as "Under 0.5 years".
std::string inYears(std::string_view option) {
  static const Pattern months(
      R"((?i)(\d+)(?:(\s*(?:[-–—]|to|a|bis)\s*)(\d+))?\s*(?:months?|m[eê]s(?:es)?|monate?n?)\b)");
  const auto years = [](std::string_view number) { return fmt::format("{:.2f}", double(*text::integer(number)) / 12); };
  return months.replaceAll(option, [&](const Match& match) {
    return match.has(3) ? fmt::format("{}{}{} years", years(match[1]), match[2], years(match[3]))
                        : fmt::format("{} years", years(match[1]));
  });
}

int chooseYears(std::string_view value, const OptionTexts& offered, std::string_view question) {
  if (const int i = chooseLabel(value, offered); i >= 0) return i;
  OptionTexts options = offered;
  std::ranges::transform(offered, options.begin(), inYears);
  const auto years = text::integer(value);
  if (years && chooseSide(true, options) >= 0) {
    // "Do you have at least 5 years of experience?"
    static const Pattern notLess(R"((?i)\b(?:no|not) (?:less|fewer) than\b|\bn[ãa]o menos (?:de|que)\b)");
    const auto asked = rangeOf(notLess.replaceAll(question, "at least"));
    if (asked && asked->low < 0 && std::isfinite(asked->high))  // "less than two years"
      return double(*years) == asked->high ? -1 : chooseSide(double(*years) < asked->high, options);
    if (!asked || asked->low < 0 || (asked->high != asked->low && std::isfinite(asked->high))) return -1;
    return chooseSide(double(*years) >= std::floor(asked->low), options);
  }
  // Full years are counted: who has 10 has more than 10 in most months.
  if (years)
    if (const int i = ChooseOption(fmt::format("{}.5", *years), options); i >= 0) return i;
  return chooseExactly(IntentYearsExperience, value, options, question);
}

// "Total experience (in months)" beside one in years is told what the years leave.
std::optional<std::string_view> learnYears(Given& given) {
  return unitOf(Normalize(given.label)) & 4 ? given.forThisForm() : given.forAll();
}

// "Java 21" is no number of years.
std::string withoutVersions(std::string_view text) {
  static const Pattern version(
      R"((\b[A-Z][\w+#.]*\s)\d+(?:\.\d+)*(\s*\+|\s+(?:years?|yrs?|anos?|months?|m[eê]s(?:es)?|or|ou|to|a|-)\b)?)");
  return version.replaceAll(
      text, [](const Match& match) { return match.has(2) ? std::string(match[0]) : std::string(match[1]); });
}

// "Managing engineers", "people management": what one does who leads others.
bool meansLeading(std::string_view about) {
  static const Phrases leads = phrasesOf(words::leadingOthers), others = phrasesOf(words::whoIsLed);
  static const Phrases both = phrasesOf(together({words::leadingOthers, words::whoIsLed}));
  return leads.in(about) && marksOfAll(both, about) && (others.in(about) || text::fields(about).size() == 1);
}
// Who manages a product, a project or accounts may lead nobody.
bool ledOthers(const profile::Experience& role) {
  static const Phrases above = phrasesOf(words::leaders), things = phrasesOf(words::managedThings);
  const std::string title = Normalize(fmt::format("{} {}", role.Title, inEnglish(role.Title)));
  return above.in(title) && !things.in(title) && isPaid(role);
}

// "Supply, demand or inventory planning": what the question names, each with the word that they share at the end. Empty
// where it is one thing.
std::vector<std::string> severalNamed(std::string_view question, std::string_view about) {
  static const Pattern between(R"((?i)\s*[,/]\s*(?:(?:or|and|ou|o|oder|e|y)\s+)?|\s+(?:or|ou|o|oder)\s+)");
  const auto words = text::fields(about);
  std::vector<std::string> all;
  for (const std::string_view part : between.split(question)) {
    const std::string normal = Normalize(part);
    std::string named;
    for (const std::string_view word : text::fields(normal))
      if (std::ranges::find(words, word) != words.end()) named += (named.empty() ? "" : " ") + std::string(word);
    if (!named.empty()) all.push_back(std::move(named));
  }
  if (all.size() < 2) return {};
  const std::string last = all.back();
  // "Accounting or financial reporting": what one does is whole without it.
  if (const size_t blank = last.rfind(' '); blank != last.npos)
    for (std::string& one : all)
      if (!text::contains(one, " ") && !(one.ends_with("ing") && tradesIn(one))) one += last.substr(blank);
  return all;
}

// For how long he has worked with a tool, or as what the question names.
std::string yearsWith(const Asked& asked) {
  if (asked.control.Kind == "textarea") return "";  // wants a story
  const std::string& about = asked.held.about;
  const OptionTexts options = Labels(asked.control.Options);
  // "You need five years of Java. Do you have them?"
  const std::string whole = withoutVersions(rangeOf(withoutVersions(asked.question)) ? asked.question : asked.all);
  const std::string_view question = whole;
  const bool leading = meansLeading(about);
  std::string years = leading ? yearsIn(asked, ledOthers) : yearsIn(asked, [&](const profile::Experience& role) {
    return std::ranges::any_of(role.Skills, [&](const std::string& skill) {
      return sameTool(Normalize(skill), about) || sameTool(Normalize(inEnglish(skill)), about);
    });
  });
  if (const bool tool = !years.empty(); tool && isYesOrNo(options) && !rangeOf(question))
    return yesOrNo(asked, FactYearsWith, true);  // "Do you have experience with SAP?"
  bool least = false;                            // other positions may have been about it, too
  // "As a Java developer"
  static const Pattern person(
      R"(^(.+) (?:developer|engineer|programmer|specialist|consultant|desenvolvedora?|programadora?|entwickler|entwicklerin|developpeur|ontwikkelaar|sviluppatore)$)");
  if (const auto named = years.empty() ? person.find(about) : std::nullopt) {
    Asked one = asked;
    one.held.about = std::string((*named)[1]);
    if (std::ranges::find(asked.candidate().skills, fmt::format(" {} ", one.held.about)) !=
        asked.candidate().skills.end())
      return yearsWith(one);
  }
  // "As an RN": as a registered nurse, whatever his other positions as one were called.
  for (const profile::Experience& role : asked.profile().Experience) {
    const std::string title = Normalize(text::cut(role.Title, ",").before);
    const Trades trade = tradesIn(title);
    if (years.empty() && trade && about.size() > 1 && about == initialsOf(title))
      years = yearsIn(asked, [&](const auto& one) { return workedIn(one, trade, fmt::format("as {}", title)); });
  }
  if (years.empty() && !leading) {
    const std::set<std::string> title = titleAround(asked.question, about, asked.tongue);
    static const Phrases as{"as", "como"};
    const bool inTitle = as.in(Normalize(asked.question)) != 0;
    const auto called = [&](const profile::Experience& role) {
      const std::set<std::string> own = titleWords(role.Title);
      // "Officemanager" is an "Office Manager".
      const auto joined = [](std::string_view name) { return text::replaceAll(Normalize(name), " ", ""); };
      return holdsTitle(role.Title, title) || (about.size() > 5 && joined(about) == joined(role.Title)) ||
             (inTitle && about.size() > 2 && about == initialsOf(role.Title)) ||
             (inTitle && tellsOf(role.Title, about) && !own.contains("assistant") && !own.contains("intern"));
    };
    // "Industrial maintenance", of a maintenance technician who calls himself an industrial one. What one of his titles
    // says itself, his headline says of no other.
    const bool inTitles = std::ranges::any_of(
        asked.profile().Experience, [&](const profile::Experience& role) { return tellsOf(role.Title, about); });
    const auto isPartOfIt = [&](const profile::Experience& role) {
      const Trades trade = tradesIn(about);
      return !inTitles &&
             ((trade && workedIn(role, trade)) ||
              std::ranges::any_of(text::fields(about),
                                  [&](std::string_view word) { return tellsOf(role.Title, word); })) &&
             tellsOf(fmt::format("{} {}", role.Title, asked.profile().Basics.Headline), about);
    };
    const std::vector<std::string> several = severalNamed(asked.question, about);
    const auto tells = [&](const profile::Experience& role) {
      return called(role) || tellsOf(role.Title, about) || tellsOf(role, about) || isPartOfIt(role) ||
             std::ranges::any_of(several, [&](const std::string& one) {
               const Trades trade = tradesIn(one);
               return tellsOf(role.Title, one) || (trade && workedIn(role, trade));
             });
    };
    const std::vector<profile::Experience> roles = rolesOf(asked);
    const bool exactly = inTitle && std::ranges::any_of(roles, called);
    years = exactly ? yearsIn(asked, called) : yearsIn(asked, tells);
    least = !exactly && !std::ranges::all_of(roles, tells);
  }
  if (years.empty()) return years;
  if (options.empty()) {
    if (least) return "";
    return asked.control.Type == "number" || (unitOf(Normalize(asked.question)) & 8) ? years : yearsTyped(asked, years);
  }
  return least ? optionForAtLeast(years, asked, question) : labelAt(options, chooseYears(years, options, question));
}

// "How many people do you manage?" What he writes of his present job may tell: "I lead four teams (31 people)".
std::string teamSize(const Asked& asked) {
  const profile::Experience* const role = latestRole(asked.profile());
  if (!role || !role->Current || !ledOthers(*role)) return "";
  static const Pattern leads(
      R"((?i)\b(?:lead|leading|manage|managing|supervise|head|run|lidero|coordeno|gerencio|dirijo|gestiono|coordino|leite|führe|dirige|encadre|leid)\b)"),
      people(
          "(?i)\\b(" + anyNumber() +
          R"() (?:people|persons|employees|engineers|agents|developers|nurses|pessoas|engenheir[oa]s|colaboradores|personas|agentes|empleados|mitarbeiter\p{L}*|personnes|mensen|persone)\b)");
  std::string found;
  for (const std::string& sentence : role->Highlights)
    if (const auto number = leads.matches(sentence) ? people.findAll(sentence) : std::vector<Match>();
        !number.empty()) {
      if (!found.empty() || number.size() > 1) return "";
      const int named = numberNamed(text::lower(number[0][1]));
      found = named ? std::to_string(named) : std::string(number[0][1]);
    }
  if (found.empty() || typesText(asked.control)) return found;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, ChooseOption(found, options));
}

// Where no job is listed he may still have had one.
std::string hasWorked(const Asked& asked) {
  return asked.profile().Experience.empty() ? "" : yesOrNo(asked, FactHasWorked, true);
}

// Whether he has led others: by what he was called, what he lists, or what he tells of it.
std::string hasLed(const Asked& asked) {
  static const Phrases leads = phrasesOf(words::leads);
  static const Pattern did(
      R"(\b(?:(?:lead|led|manage|managed|supervise|supervised|run|ran) (?:a |the |an )?(?:\w+ ){0,2}team\b|supervised? (?:\d+|a team)\b|)"
      R"((?:lidero|liderei|coordeno|coordenei|dirijo|dirigi|lidere) (?:\w+ )?(?:equip\w+|\d+)|geeft? leiding|leitung eines teams|encadre \w+))");
  const auto tells = [&](std::string_view text) {
    const std::string normal = Normalize(text);
    return leads.in(normal) || did.matches(normal);
  };
  const auto& roles = asked.profile().Experience;
  const bool led =
      std::ranges::any_of(asked.profile().Skills, tells) || std::ranges::any_of(roles, [&](const auto& role) {
        return tells(role.Title) || std::ranges::any_of(role.Skills, tells) ||
               std::ranges::any_of(role.Highlights, tells);
      });
  return led ? yesOrNo(asked, FactHasLed, true) : "";
}

}  // namespace

std::string yearsOfListed(const Asked& asked) {
  // "SQL", "Python (at work)"
  static const Pattern aside(R"(\s*\([^()]*\)\s*$)");
  const std::string tool = Normalize(aside.replaceAll(asked.all, ""));
  const OptionTexts options = Labels(asked.control.Options);
  const auto inTime = [](const std::string& option) {
    return (unitOf(Normalize(option)) & 12) || PolarityOf(Normalize(option)) == Polarity::No;
  };
  if (options.size() < 3 || !std::ranges::all_of(options, inTime) ||
      std::ranges::find(asked.candidate().skills, fmt::format(" {} ", tool)) == asked.candidate().skills.end())
    return "";
  Asked one = asked;
  one.held.about = tool;
  return yearsWith(one);
}

std::vector<Subject> experienceSubjects() {
  return {
      {.intent = FactHasWorked,
       .traits = trait::inProfile | trait::narrow,
       .also = shared::plain,
       .words = words::hasWorked,
       .tell = hasWorked},
      {.intent = FactHasLed,
       .traits = trait::inProfile,
       .also = shared::stated | shared::plain | shared::closed,
       .words = words::hasLed,
       .tell = hasLed},
      {.intent = FactTeamSize,
       .traits = trait::inProfile,
       .also = shared::stated | shared::now,
       .words = words::teamSize,
       .tell = teamSize},
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses = {{kind::anyButFile, words::yearsExperience},
                   {kind::radio | kind::select | kind::combobox | kind::buttons, words::experienceChoice}},
       .also = shared::stated | shared::plain | shared::now | shared::trade | shared::numbers,
       .words = words::yearsExperience.more({.own = words::ofYears}),
       .value = yearsOfExperience,
       .choose = chooseYears,
       .learn = learnYears},
      {.intent = FactYearsWith,
       .holds = Holds::Tool,
       .also = shared::employer | shared::stated | shared::numbers,
       .words = words::yearsWith.more({.own = words::ofYears}),
       .tell = yearsWith},
  };
}

}  // namespace quillon::answers
