#include <algorithm>
#include <cmath>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/lexicon_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/named_things_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/trades_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/skills_internal.h"
#include "answers/words/years_internal.h"

// For how many years he has worked, in all and with what a question names.
namespace quillon::answers {
namespace {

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
    const auto asked = rangeOf(replaced<words::noLessThan>(question, "at least"));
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

// "In a similar role": the years of the positions that are called like the job. What else is relevant for a job nobody
// can tell.
std::string yearsLike(const Asked& asked, std::string_view title) {
  const std::string question = Normalize(asked.question);
  if (mentions<words::relatedWork>(question)) return "";
  const std::set<std::string> wanted = withoutRanks(titleWords(title));
  return yearsIn(asked, [&](const profile::Experience& role) { return holdsTitle(role.Title, wanted); });
}

// The years of his positions that a question is about: of those that surely are, and of all that may be.
struct Years {
  std::string least, most;
  bool isListed = false;  // he names what is asked for himself
};

std::string yearsOfAll(const Asked& asked) {
  return yearsIn(asked, [](const profile::Experience&) { return true; });
}

// Only the option that holds both is his.
std::string optionFor(const Years& years, const Asked& asked, std::string_view question) {
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = years.least.empty() ? -1 : chooseYears(years.least, options, question);
  return chosen == chooseYears(years.most, options, question) ? labelAt(options, chosen) : "";
}

// "Relevant experience", with ranges to choose from: the years in the trade of the job.
std::string optionForTrade(const Asked& asked, std::string_view title) {
  const Trades trade = tradesIn(Normalize(title)) | tradesIn(Normalize(inEnglish(title)));
  if (asked.control.Options.empty() || !namesOneTrade(trade)) return "";
  const auto leads = [](std::string_view position) {
    return std::ranges::any_of(titleWords(position),
                               [](const std::string& word) { return isOneOf<words::leadingTitles>(word); });
  };
  const std::string as = fmt::format("as {}", title);
  const std::string least = yearsIn(asked, [&](const profile::Experience& role) {
    return tradesOf(role, true) == trade && workedIn(role, trade, as) && (leads(role.Title) || !leads(title));
  });
  const std::string most =
      yearsIn(asked, [&](const profile::Experience& role) { return !areApart(tradesOf(role), trade); });
  return optionFor({least, most}, asked, asked.question);
}

// Ten years in a kitchen and two as a developer: which of them a question means, only he can tell.
bool didDifferentWork(const profile::Profile& profile) {
  const auto& roles = profile.Experience;
  return std::ranges::any_of(roles, [&](const profile::Experience& one) {
    const Trades trade = tradesOf(one, true);
    return std::ranges::any_of(roles, [&](const auto& other) { return areApart(tradesOf(other), trade); });
  });
}

// The years in a trade that a question names, of somebody who has done other work, too.
Value yearsInTrade(const Asked& asked, Trades trade) {
  const std::string_view question = asked.question;
  const std::string normal = Normalize(question);
  // Who has worked for ten years in all hasn't sold anything for fifteen.
  const Value all = asked.known.general(IntentYearsExperience);
  const auto years = text::integer(all.Text);
  const auto least = rangeOf(question);
  const OptionTexts options = Labels(asked.control.Options);
  if (years && least && least->low > double(*years + 1) && isYesOrNo(options)) return all;
  const std::string some =
      yearsIn(asked, [&](const profile::Experience& role) { return workedIn(role, trade, question); });
  // "Do you have call centre experience?"
  if (!some.empty() && !least && isYesOrNo(options)) return answer("Yes", fromProfile);
  // "As a nurse": who assisted some before was none then. Nor was he in nursing while he sold.
  const bool apart = std::ranges::all_of(asked.profile().Experience, [&](const auto& role) {
    const Trades own = tradesOf(role);
    const bool training = !(withBroader(own) & trade) && titleWords(role.Title).contains("intern");
    return workedIn(role, trade, question) || areApart(own, trade) || training || !isPaid(role) ||
           (mentions<words::inTheRoleOf>(normal) && mentions<words::assistants>(Normalize(role.Title)));
  });
  if (options.empty() || some.empty()) return apart ? answer(some, fromProfile) : Value();
  return answer(optionFor({some, apart ? some : yearsOfAll(asked)}, asked, question), fromProfile);
}

Value yearsOfExperience(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question;
  const std::string normal = Normalize(question), all = Normalize(asked.all);
  // "Experience" alone may want a story.
  if (typesText(asked.control) && asked.control.Type != "number" && isOneOf<words::experienceAlone>(all)) return {};
  // The profile's years are whole ones: "Tempo de experiência (em meses)" is nobody's to guess.
  if (unitOf(all) & 4) return {};
  // "Work experience with Java: how many years?" What the question leaves to the words around it may be one tool.
  const bool alone =
      namedBy(question).test(size_t(rowOf(IntentYearsExperience))) && !mentions<words::pointsToIt>(normal);
  if (!asked.beside.empty() && !alone &&
      !read(IntentYearsExperience, saidBy(text::replaceAll(text::replaceAll(asked.all, "?", ""), ":", "")),
            known.job.Company, asked.tongue)
           .whole)
    return {};
  const Trades named = tradesIn(normal);
  const bool always = alwaysWorkedIn(known.profile(), named, question);
  // "Do you have customer service experience?", of somebody who always did that
  if (always && isYesOrNo(Labels(asked.control.Options)) && !rangeOf(question)) return answer("Yes", fromProfile);
  if (named && !always) return yearsInTrade(asked, named);
  Value general = known.general(IntentYearsExperience);
  // "In controlling or a similar role", of somebody who never did anything else
  if (always) return general;
  // "In a similar position": which of his others count nobody knows.
  const bool similar = mentions<words::similarJobs>(normal);
  if (const std::string some = similar ? yearsLike(asked, known.job.Title) : ""; !some.empty() && some != general.Text)
    return answer(asked.control.Options.empty() ? "" : optionFor({some, yearsOfAll(asked)}, asked, question),
                  fromProfile);
  if (mentions<words::inThisTrade>(normal) && !mentions<words::inAnyJob>(normal) &&
      !sameTrade(known.profile(), known.job.Title)) {
    const std::string years = yearsLike(asked, known.job.Title);
    return answer(years.empty() && !similar ? optionForTrade(asked, known.job.Title) : years, fromProfile);
  }
  if (general.Source == fromProfile && didDifferentWork(known.profile())) general.Source = fromDefaults;
  return general;
}

// "Total experience (in months)" beside one in years is told what the years leave.
std::optional<std::string_view> learnYears(Given& given) {
  if (unitOf(Normalize(given.label)) & 4) return given.forThisForm();
  return didDifferentWork(given.profile) ? given.asQuestion({}) : given.forAll();
}

// "Java 21" is no number of years.
std::string withoutVersions(std::string_view text) {
  static const Pattern version(
      R"((\b[A-Z][\w+#.]*\s)\d+(?:\.\d+)*(\s*\+|\s+(?:years?|yrs?|anos?|months?|m[eê]s(?:es)?|or|ou|to|a|-)\b)?)");
  return version.replaceAll(
      text, [](const Match& match) { return match.has(2) ? std::string(match[0]) : std::string(match[1]); });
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

// "UTI adulto" and "Conducteur SPL" tell of "UTI" and "SPL": what is written in capitals is a name.
bool holdsInitials(std::string_view text, std::string_view name) {
  static const Pattern initials(R"(\b\p{Lu}{2,5}\b)");
  const auto all = initials.findAll(text);
  return text::upper(text) != text &&
         std::ranges::any_of(all, [&](const Match& one) { return Normalize(one[0]) == name; });
}

// Of those for which he lists the tool. Where it is a trade, he may have worked in it elsewhere without saying so.
Years yearsWithTool(const Asked& asked, std::string_view tool) {
  static const Phrases trades = phrasesOf(tradeWords());
  const Trades trade = marksOfAll(trades, tool) ? tradesIn(tool) : Trades();  // "Sage 200" and "Power BI" are none
  const auto lists = [&](const profile::Experience& role) {
    return holdsInitials(role.Title, tool) || std::ranges::any_of(role.Skills, [&](const std::string& skill) {
             return sameTool(Normalize(skill), tool) || sameTool(Normalize(inEnglish(skill)), tool) ||
                    holdsInitials(skill, tool);
           });
  };
  // "Offset printing", of who lists it for one position, and worked for "Smith Offset Printing" in another.
  const auto names = [&](const profile::Experience& role) {
    return lists(role) ||
           HasPhrase(Normalize(fmt::format("{} {} {} {}", role.Title, role.Company, text::join(role.Skills, " "),
                                           text::join(role.Highlights, " "))),
                     tool);
  };
  const std::string listed = yearsIn(asked, lists);
  if (listed.empty()) return {"", "", true};
  if (!trade) return {listed, yearsIn(asked, names), true};
  const auto does = [&](const profile::Experience& role) { return lists(role) || workedIn(role, trade); };
  const auto may = [&](const profile::Experience& role) { return does(role) || !areApart(tradesOf(role), trade); };
  return {yearsIn(asked, does), yearsIn(asked, may), true};
}

// "As a Java developer": the tool that such a one works with, if he lists it; or empty.
std::string toolOf(std::string_view person, const Candidate& candidate) {
  static const Pattern worksWith(words::worksWithATool);
  const auto found = worksWith.find(person);
  const std::string tool(found ? (*found)[1] : "");
  return std::ranges::find(candidate.skills, fmt::format(" {} ", tool)) == candidate.skills.end() ? "" : tool;
}

// "As an RN": as a registered nurse, whatever his other positions as one were called.
std::string yearsByInitials(const Asked& asked, std::string_view initials) {
  for (const profile::Experience& role : asked.profile().Experience) {
    const std::string title = Normalize(text::cut(role.Title, ",").before);
    const Trades trade = tradesIn(title);
    if (!trade || initials.size() < 2 || initials != initialsOf(title)) continue;
    std::string years = yearsIn(
        asked, [&](const profile::Experience& one) { return workedIn(one, trade, fmt::format("as {}", title)); });
    if (!years.empty()) return years;
  }
  return "";
}

// The work that a question names, and what tells that a position of his was in it.
struct NamedWork {
  const Asked& asked;
  const std::string& about;
  const std::set<std::string> title = titleAround(asked.question, about, asked.tongue);
  const Trades trade = tradesIn(about);
  const std::vector<std::string> several = severalNamed(asked.question, about);  // "A bakery or a patisserie"
  const bool untilNow = asked.mentions<words::inTheRoleUntilNow>();
  // "Auto mechanic experience", of who is called just that
  const bool asPerson = untilNow || asked.mentions<words::inTheRoleOf>() ||
                        anyRole([&](const auto& role) { return Normalize(role.Title) == about; });
  const bool inTitles = anyRole([&](const auto& role) { return tellsOf(role.Title, about); });

  bool anyRole(auto&& fits) const { return std::ranges::any_of(asked.profile().Experience, fits); }

  bool isCalled(const profile::Experience& role) const {
    const std::set<std::string> own = titleWords(role.Title);
    // "Officemanager" is an "Office Manager".
    const auto joined = [](std::string_view name) { return text::replaceAll(Normalize(name), " ", ""); };
    return holdsTitle(role.Title, title) || (about.size() > 5 && joined(about) == joined(role.Title)) ||
           (asPerson && about.size() > 2 && about == initialsOf(role.Title)) ||
           (asPerson && tellsOf(role.Title, about) && !own.contains("assistant") && !own.contains("intern"));
  }

  // An account manager is no accountant.
  bool isOther(const profile::Experience& role) const { return areApart(tradesOf(role, true), trade); }

  bool titleTells(const profile::Experience& role) const {
    return !isOther(role) &&
           (isCalled(role) || tellsOf(role.Title, about) || std::ranges::any_of(several, [&](const std::string& one) {
              const Trades named = tradesIn(one);
              return tellsOf(role.Title, one) || (named && workedIn(role, named));
            }));
  }

  // "Industrial maintenance", of a maintenance technician who calls himself an industrial one. What one of his titles
  // says itself, his headline says of no other.
  bool headlineTells(const profile::Experience& role) const {
    const auto isPart = [&](std::string_view word) { return tellsOf(role.Title, word); };
    return !inTitles && ((trade && workedIn(role, trade)) || std::ranges::any_of(text::fields(about), isPart)) &&
           tellsOf(fmt::format("{} {}", role.Title, asked.profile().Basics.Headline), about);
  }

  bool tells(const profile::Experience& role) const {
    const auto speaksOf = [&](std::string_view work) { return tellsOf(role, work); };
    return titleTells(role) ||
           (!isOther(role) && (speaksOf(about) || std::ranges::any_of(several, speaksOf) || headlineTells(role)));
  }
};

// "As a stylist". Who was an apprentice stylist may say that he was one then, and not that he was a qualified one.
Years yearsAsPerson(const NamedWork& work) {
  const std::string years = yearsIn(work.asked, [&](const profile::Experience& role) {
    return work.isCalled(role) && (mentions<words::learners>(Normalize(work.about)) ||
                                   !mentions<words::learners>(Normalize(inEnglish(role.Title))));
  });
  if (matches<words::withAQualification>(work.asked.question)) return {years, years};
  return {years, yearsIn(work.asked, [&](const profile::Experience& role) { return work.isCalled(role); })};
}

// Of the positions that are called like what the question names, or else tell of it.
Years yearsInWork(const Asked& asked, const std::string& about) {
  const NamedWork work{asked, about};
  const std::vector<profile::Experience> roles = rolesOf(asked);
  const auto isCalled = [&](const profile::Experience& role) { return work.isCalled(role); };
  // "How long have you been a mechanic?", of a mechanic who is now called a technician: he may still be one.
  if (work.untilNow && std::ranges::none_of(roles, [&](const auto& role) { return role.Current && isCalled(role); }))
    return {};
  if (work.asPerson && std::ranges::any_of(roles, isCalled)) return yearsAsPerson(work);

  // "CRM or email marketing": where he lists them for his positions, those count, and not all marketing.
  const std::string listed = yearsIn(asked, [&](const profile::Experience& role) {
    return std::ranges::any_of(role.Skills, [&](const std::string& skill) {
      return std::ranges::any_of(work.several, [&](const auto& one) { return sameTool(Normalize(skill), one); });
    });
  });
  if (!listed.empty()) return {listed, listed};

  const auto tells = [&](const profile::Experience& role) { return work.tells(role); };
  const std::string years = yearsIn(asked, tells);
  // "Registered Nurse, Step-Down Unit" says itself that it was no ICU.
  static const Pattern where(R"(,\s|\s[–—-]\s|\()");
  if (work.inTitles &&
      std::ranges::all_of(roles, [&](const auto& role) { return tells(role) || where.matches(role.Title); }))
    return {years, years};
  // Where titles tell it, none of another trade is meant.
  const bool byTitles = years == yearsIn(asked, [&](const auto& role) { return work.titleTells(role); });
  return {years, yearsIn(asked, [&](const auto& role) { return tells(role) || !byTitles || !work.isOther(role); })};
}

// "Leading a customer support team": of the positions in which he led others, those in that work.
Years yearsLeading(const Asked& asked, const std::string& work) {
  const Trades trade = tradesIn(Normalize(asked.question)) | tradesIn(work);
  const auto does = [&](const profile::Experience& role) {
    return (trade && workedIn(role, trade)) || tellsOf(role.Title, work);
  };
  const auto led = [](const profile::Experience& role) { return isPaid(role) && ledOthers(role); };
  return {yearsIn(asked, [&](const profile::Experience& role) { return led(role) && does(role); }),
          yearsIn(asked, [&](const profile::Experience& role) {
            return led(role) && (does(role) || !areApart(tradesOf(role), trade));
          })};
}

Years yearsAbout(const Asked& asked, const std::string& said) {
  // "As a qualified electrician": who works as one is. "Operating excavators": who lists them does.
  const std::string about = spelledOut(replaced<words::intensiveCare>(replaced<words::beingTrained>(said, ""), "icu"));
  if (meansLeading(about)) {
    const std::string years = yearsIn(asked, [](const auto& role) { return isPaid(role) && ledOthers(role); });
    return {years, years, true};
  }
  if (const std::string work = workOfTeam(asked.question, about); !work.empty()) return yearsLeading(asked, work);
  if (Years years = yearsWithTool(asked, about); !years.least.empty()) return years;
  if (const std::string tool = toolOf(about, asked.candidate()); !tool.empty()) return yearsAbout(asked, tool);
  if (const std::string years = yearsByInitials(asked, about); !years.empty()) return {years, years};
  return yearsInWork(asked, about);
}

// "Sage 200" for the "Sage" of such a question. Nothing where he only lists another one: "Sage 50".
std::optional<std::string> withItsNumber(const Asked& asked, const std::string& tool) {
  static const Pattern number(R"(^ (\d+)(?: (\w+))?)");
  const std::string said = fmt::format(" {} ", Normalize(asked.question));
  const size_t at = tool.empty() ? said.npos : said.find(fmt::format(" {} ", tool));
  const auto found = at == said.npos ? std::nullopt : number.find(std::string_view(said).substr(at + 1 + tool.size()));
  if (!found || (found->has(2) && unitOf((*found)[2]))) return tool;  // "SAP: 5 years"
  const std::string whole = fmt::format("{} {}", tool, (*found)[1]);
  bool others = false;
  for (const std::string& skill : asked.candidate().skills) {
    if (text::trim(skill) == whole) return whole;
    others |= skill.starts_with(fmt::format(" {} ", tool)) && hasDigit(skill);
  }
  return others ? std::nullopt : std::optional(tool);
}

// For how long he has worked with a tool, or as what the question names.
std::string yearsWith(const Asked& asked) {
  if (asked.control.Kind == "textarea") return "";  // wants a story
  const auto about = withItsNumber(asked, asked.held.about);
  const Years years = about ? yearsAbout(asked, *about) : Years();
  if (years.least.empty()) return "";
  const OptionTexts options = Labels(asked.control.Options);
  if (options.empty()) {
    if (years.least != years.most) return "";
    const bool number = asked.control.Type == "number" || (unitOf(Normalize(asked.question)) & 8);
    return number ? years.least : yearsTyped(asked, years.least);
  }
  // "You need five years of Java. Do you have them?"
  const std::string question = withoutVersions(rangeOf(withoutVersions(asked.question)) ? asked.question : asked.all);
  if (years.isListed && isYesOrNo(options) && !rangeOf(question))
    return yesOrNo(asked, FactYearsWith, true);  // "Do you have experience with SAP?"
  return optionFor(years, asked, question);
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

std::vector<Subject> yearsSubjects() {
  return {
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses = {{kind::anyButFile, words::yearsExperience},
                   {kind::radio | kind::select | kind::combobox | kind::buttons, words::experienceChoice}},
       .words = words::yearsExperience.more({.own = words::ofYears}),
       .value = yearsOfExperience,
       .choose = chooseYears,
       .learn = learnYears},
      {.intent = FactYearsWith,
       .holds = Holds::Tool,
       .words = words::yearsWith.more({.own = words::ofYears}),
       .tell = yearsWith},
  };
}

}  // namespace quillon::answers
