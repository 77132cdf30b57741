#include <algorithm>
#include <set>

#include "answers/accounts_internal.h"
#include "answers/adjuncts_internal.h"
#include "answers/career.h"
#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/work_internal.h"
#include "base/written.h"

// What he does, since when, and what he did before.
namespace quillon::answers {
namespace {

// "Acme is a client of ours. What is your position there?": not the company that he works for.
bool ofAnotherCompany(const Asked& asked) {
  return asked.mentions<words::thereAtWork>() &&
         !mentions<words::hisJob>(Normalize(asked.beside.empty() ? asked.question : asked.beside));
}

const profile::Experience* onlyCurrentRole(const profile::Profile& profile) {
  const auto& roles = profile.Experience;
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  if (current == roles.end() || std::ranges::count(roles, true, &profile::Experience::Current) > 1) return nullptr;
  return &*current;
}

std::string employmentStatus(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  return onlyOption(asked.control, [&](const std::string& normal) {
    return mentions<words::inWork>(normal) && !mentions<words::otherwiseInWork>(normal);
  });
}

std::string employed(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  // "Do you work for Acme?" asks for a colleague, "Would you be leaving a job to join Acme?" doesn't.
  if (!companyIn(asked.question, asked.known.job.Company).empty() && !asked.mentions<words::leavingAJob>()) return "";
  const std::string said = yesOrNo(asked, FactEmployed, !asked.mentions<words::outOfWork>());
  return said.empty() ? employmentStatus(asked) : said;
}

int chooseTitle(std::string_view value, const OptionTexts& options, std::string_view question) {
  const std::set<std::string> own = titleWords(value);
  const int found = own.empty() ? -1 : onlyIndex(options, [&](const std::string&, const std::string& option) {
    return titleWords(option) == own;
  });
  return found >= 0 ? found : chooseExactly(IntentCurrentTitle, value, options, question);
}

std::string roleOf(const Known& known, std::string profile::Experience::*part) {
  const profile::Experience* const role = LatestJob(known.profile());
  return role ? role->*part : "";
}

// "Current company and title"
std::string currentJob(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  return role && typesText(asked.control) ? fmt::format("{}, {}", role->Company, role->Title) : "";
}

// "In what year did you start working?" names no job: that was with the first one.
bool asksForCareer(std::string_view question) {
  const std::string normal = Normalize(question);
  return mentions<words::hisFirstJob>(normal) ||
         (mentions<words::ofCareer>(normal) && !mentions<words::thereAtWork>(normal) && !speaksOfJob(question));
}

// Null where one of them has no date.
const profile::Experience* firstRole(const profile::Profile& profile) {
  const profile::Experience* first = nullptr;
  for (const profile::Experience& role : profile.Experience) {
    if (role.Start.empty()) return nullptr;
    if (isPaid(role) && (!first || role.Start < first->Start)) first = &role;
  }
  return first;
}

// "In which month did you start your current job?"
std::string jobStart(const Asked& asked) {
  static const Pattern trade(R"(\bin \p{Lu}{2,}\b)");  // "When did you start working in IT?"
  if (ofAnotherCompany(asked) || trade.matches(asked.question)) return "";
  const bool career = asksForCareer(asked.question);
  const profile::Experience* role = career ? firstRole(asked.profile()) : onlyCurrentRole(asked.profile());
  if (!career && role && asksOfEmployment(asked.question)) role = firstThere(asked.profile(), *role);
  if (!role || role->Start.size() < (wantsYear(asked.question) ? 4 : 7)) return "";
  // "When did you start at Acme?" on Acme's own form
  const std::string& employer = asked.known.job.Company;
  if (!companyIn(asked.question, employer).empty() && !jobs::IsPartOfOther(role->Company, employer)) return "";
  if (!asked.control.Options.empty()) {
    const OptionTexts options = Labels(asked.control.Options);
    return labelAt(options, ChooseOption(role->Start.substr(0, 4), options));
  }
  return typesText(asked.control) ? monthTyped(asked.control, asked.all, role->Start) : "";
}

// How long it was from the start of one position to the end of another.
std::string timeFrom(const profile::Experience& first, const profile::Experience& last, const Asked& asked) {
  const auto monthsUntil = [](std::string_view date) {
    return text::integer(date.substr(0, 4)).value_or(0) * 12 + text::integer(date.substr(5, 2)).value_or(0);
  };
  // Who left in a month worked in it.
  const int64_t months =
      (last.Current ? monthsUntil(asked.candidate().now.utc().rfc3339()) : monthsUntil(last.End) + 1) -
      monthsUntil(first.Start);
  if (months < 0) return "";
  if (!asked.control.Options.empty()) {
    const OptionTexts options = Labels(asked.control.Options);
    int chosen = ChooseOption(fmt::format("{}.5 years", months / 12), options);
    if (chosen < 0) chosen = ChooseOption(fmt::format("{} years", months / 12), options);  // "1 to 4", "5 or more"
    return labelAt(options, chosen);
  }
  const uint32_t unit = unitOf(Normalize(asked.question));
  if (unit == 4) return std::to_string(months);
  if (unit == 0 && months >= 24 && asked.control.Type != "number" && asked.control.Type != "date")
    return yearsTyped(asked, std::to_string(months / 12));
  return unit == 8 && months >= 12 ? std::to_string(months / 12) : "";
}

// How long he has been in his company or in his position, or was in the one before. Of several positions there "your
// present job" may mean the one or all.
std::string tenure(const Asked& asked) {
  if (!asked.mentions<words::howLong>() || ofAnotherCompany(asked)) return "";
  const bool employer = namesEmployer(asked.question);
  const auto named = jobNamedIn(asked.question);
  const profile::Experience* const last =
      named && named->before ? jobBefore(asked.profile(), employer) : onlyCurrentRole(asked.profile());
  const profile::Experience* const role = last && employer ? firstThere(asked.profile(), *last) : last;
  if (!role || role->Start.size() < 7 || (!last->Current && last->End.size() < 7)) return "";
  if (!asked.mentions<words::positionAlone>() && !employer)
    for (const profile::Experience& other : asked.profile().Experience)
      if (&other != role && jobs::IsPartOfOther(other.Company, role->Company)) return "";
  return timeFrom(*role, *last, asked);
}

// Who has had one position only may say so where that is offered.
std::string neverAnother(const Asked& asked) {
  if (asked.profile().Experience.size() != 1) return "";
  return onlyOption(asked.control, mentions<words::neverAnother>);
}

std::string previousCompany(const Asked& asked) {
  const profile::Experience* const role = jobBefore(asked.profile(), true);
  if (!role) return neverAnother(asked);
  if (asked.control.Options.empty()) return role->Company;
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return jobs::IsPartOfOther(label, role->Company);
  });
}

std::string previousTitle(const Asked& asked) {
  const profile::Experience* const role = jobBefore(asked.profile(), speaksOfEmployer(asked.question));
  if (!role) return neverAnother(asked);
  if (asked.control.Options.empty()) return role->Title;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, chooseTitle(role->Title, options, asked.question));
}

// "How many employers have you worked for in the last four years?"
std::string employerCount(const Asked& asked) {
  const auto span = rangeOf(asked.question);
  if (!span || span->low != span->high || !(unitOf(Normalize(asked.question)) & 8)) return "";
  const Time::Civil now = asked.candidate().now.utc().civil();
  const std::string since = fmt::format("{:04}-{:02}", now.year - int(span->high), now.month);
  std::vector<std::string_view> employers;
  for (const profile::Experience& role : asked.profile().Experience) {
    if (!role.Current && role.End.size() < 7) return "";
    if (!role.Current && role.End == since) return "";  // by a few days
    if ((role.Current || role.End > since) &&
        std::ranges::none_of(employers, [&](std::string_view one) { return jobs::IsPartOfOther(one, role.Company); }))
      employers.push_back(role.Company);
  }
  if (employers.empty()) return "";
  return typedOrChosen(asked.control, std::to_string(employers.size()));
}

// "Which sector is your current employer in?" Its name may tell it.
std::string employerSector(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  if (!role) return "";
  static const Phrases sectors{{1, phrasesIn(words::inBanking)},   {2, phrasesIn(words::inHealth)},
                               {4, phrasesIn(words::inTransport)}, {8, phrasesIn(words::inTravel)},
                               {16, phrasesIn(words::inTrade)},    {32, phrasesIn(words::inEducation)}};
  const uint32_t own = sectors.in(Normalize(role->Company));
  return onlyOption(asked.control, [&](const std::string& normal) { return (sectors.in(normal)&own) != 0; });
}

// The posting among those of a list.
std::string thisPosting(const Asked& asked) {
  std::string title = asked.known.job.Title;
  if (const auto tongue = asked.said().other) title = inEnglish(title, *tongue);  // as the options are
  // "2284 – Accountant (Santiago)": with its number and place, and without "(m/f)".
  static const Pattern aside(R"(\s*\([^()]*\)\s*$)");
  const std::string own = Normalize(aside.replaceAll(title, "")),
                    place = Normalize(fmt::format("{} {}", asked.known.job.Location, title));
  if (own.empty()) return "";
  const std::string whole = onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    const std::string normal = Normalize(withoutGenderMark(label));
    if (!HasPhrase(normal, own)) return false;
    const std::string more = text::replaceAll(fmt::format(" {} ", normal), fmt::format(" {} ", own), " ");
    return std::ranges::all_of(text::fields(more), [&](std::string_view word) {
      return HasPhrase(place, word) || word.find_first_not_of("0123456789") == word.npos;
    });
  });
  // The title may add where that is: "Sales assistant in a bakery"
  static const Pattern where(R"(^ (?:in|en|em|im) )");
  return !whole.empty() ? whole : onlyOption(asked.control, [&](const std::string& normal) {
    return !normal.empty() && own.starts_with(normal) && where.matches(std::string_view(own).substr(normal.size()));
  });
}

// What he applies for: the posting's own title, or the kind of position that it is, "Vendeur / Vendeuse" for a
// "Vendeuse en boulangerie".
std::string thisJob(const Asked& asked) {
  const std::string& title = asked.known.job.Title;
  if (typesText(asked.control))  // "Job" alone may be the one that he has
    return opensWithVerb(asked.question) || Normalize(asked.question) == "job" ? "" : title;
  if (std::string posting = thisPosting(asked); !posting.empty()) return posting;
  const std::set<std::string> own = titleWords(title);
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return std::ranges::any_of(text::split(label, "/"), [&](std::string_view name) {
      const std::set<std::string> kind = titleWords(name);
      return !kind.empty() && (own == kind || (std::ranges::includes(own, kind) && shareTrade(name, title)));
    });
  });
}

// "Vacancy reference", where the posting tells one: "Ref. no.: LRRH-26-118".
std::string jobReference(const Asked& asked) {
  static const Pattern told(words::numberOfThePosting);
  std::string found;
  for (const Match& match : told.findAll(asked.known.job.DescriptionText)) {
    if (!match.has(1) && text::digitsOf(match[2]) == match[2]) continue;  // "For reference 2026 …"
    if (!found.empty() && found != match[2]) return "";
    found = match[2];
  }
  return found;
}

// "Position", and beside it "You are applying for": one that he would like, and not the one that he has.
Value present(const Asked& asked, std::string_view intent) {
  const bool other =
      mentions<words::appliedFor>(Normalize(asked.all)) && !mentions<words::presentJob>(Normalize(asked.all));
  // Who has left his last job has no "current employer".
  const std::string normal = Normalize(asked.question);
  // A list called "Position" in which this very one stands asks for what he applies for.
  if (intent == IntentCurrentTitle && !typesText(asked.control) && !mentions<words::presentJob>(normal) &&
      !mentions<words::orLast>(normal))
    if (std::string applied = thisPosting(asked); !applied.empty())
      return {.Text = std::move(applied), .Source = "profile"};
  const auto& roles = asked.profile().Experience;
  const bool left = !roles.empty() && std::ranges::none_of(roles, [](const profile::Experience& role) {
    return role.Current || role.End.empty();
  });
  if (left && mentions<words::presentJob>(normal) && !mentions<words::orLast>(normal)) return {};
  return other || ofAnotherCompany(asked) ? Value() : asked.known.general(intent);
}

// ---- words --------------------------------------------------------------------------------------------------------

// "Company", and below it "Current or most recent position": the company where he has it.
std::string_view companyOf(std::string_view english, std::string_view portuguese) {
  return together({pairsOf(words::companies, pairsOf(english, words::jobs)),
                   pairsOf(words::empresas, pairsOf(words::cargos, portuguese))});
}
std::string_view companyOfPresent() {
  static const std::string_view phrases = companyOf(words::present, words::atual);
  return phrases;
}
std::string_view companyOfPrevious() {
  static const std::string_view phrases = companyOf(words::previous, words::anterior);
  return phrases;
}

// ---- learning -----------------------------------------------------------------------------------------------------

std::optional<std::string_view> learnRole(Given& given) {
  return given.profile.Experience.empty() ? std::nullopt : std::optional(given.forThisForm());
}

}  // namespace

std::string toldOfEmployer(const Asked& asked) {
  constexpr uint32_t start = 1, end = 2, length = 4, around = 8;
  static const Phrases times{Phrases::Group{start, phrasesIn(words::beganThere)},
                             Phrases::Group{end, phrasesIn(words::leftThere)},
                             Phrases::Group{length, phrasesIn(words::howLongThere)},
                             Phrases::Group{around, phrasesIn(words::aroundTimeThere)}};
  const profile::Experience* last = nullptr;
  std::string name;
  for (const profile::Experience* const job : JobsLatestFirst(asked.profile())) {
    std::string called = companyIn(asked.question, job->Company);
    if (called.empty()) continue;
    if (last && !jobs::IsPartOfOther(job->Company, last->Company)) return "";
    if (!last) last = job, name = std::move(called);
  }
  if (!last || !typesText(asked.control)) return "";
  const std::string rest =
      text::replaceAll(fmt::format(" {} ", Normalize(asked.question)), fmt::format(" {} ", name), "  ");
  const uint32_t time = marksOfAll(times, text::squash(rest)) & ~around;
  const profile::Experience* const first = firstThere(asked.profile(), *last);
  if (time == length && first->Start.size() >= 7 && (last->Current || last->End.size() >= 7))
    return timeFrom(*first, *last, asked);
  const std::string& date = time == start ? first->Start : last->End;
  const bool known = time == start || (time == end && !last->Current);
  return known && date.size() >= (wantsYear(asked.question) ? 4 : 7) ? monthTyped(asked.control, asked.all, date) : "";
}

std::string employmentSituation(const Asked& asked) {
  const bool offered = std::ranges::any_of(asked.control.Options, [](const Option& option) {
    return mentions<words::withoutWork>(Normalize(option.Label));
  });
  // "In the spring of 2021" it was another one, and a long question may say so in any words.
  const std::string normal = Normalize(asked.question);
  constexpr size_t mostWords = 5, mostOfToday = 12;
  const bool now = text::fields(normal).size() <= (mentions<words::theseDays>(normal) ? mostOfToday : mostWords) &&
                   !hasNumber(normal) && inPresentTense(normal) == normal && !asksOfThePast(normal, asked.tongue);
  return offered && now && !asked.control.Multiple ? employmentStatus(asked) : "";
}

std::vector<const profile::Experience*> JobsLatestFirst(const profile::Profile& profile) {
  std::vector<const profile::Experience*> jobs;
  for (const profile::Experience& job : profile.Experience) jobs.push_back(&job);
  const bool dated = std::ranges::none_of(jobs, [](const auto* job) { return job->Start.empty(); });
  std::ranges::stable_sort(jobs, [&](const auto* one, const auto* other) {
    return one->Current != other->Current ? one->Current : dated && one->Start > other->Start;
  });
  return jobs;
}

const profile::Experience* LatestJob(const profile::Profile& profile) {
  const auto jobs = JobsLatestFirst(profile);
  return jobs.empty() ? nullptr : jobs.front();
}

// "Who do you drive for?" Who doesn't drive there drives for nobody.
static Value currentCompany(const Asked& asked) {
  const profile::Experience* const role = LatestJob(asked.profile());
  const bool drives = role && tellsOf(role->Title, "driver");
  return asked.mentions<words::drives>() && !drives ? Value() : present(asked, IntentCurrentCompany);
}

std::vector<Subject> workSubjects() {
  return {
      {.intent = IntentCurrentCompany,
       .traits = trait::inProfile,
       .words = words::currentCompany.more(
           {.guessUnless = words::aboutWork, .own = together({words::ofPresentJob, companyOfPresent()})}),
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Company); },
       .value = currentCompany,
       .learn = learnRole},
      {.intent = IntentCurrentTitle,
       .traits = trait::inProfile,
       .words = words::currentTitle.more(
           {.guessUnless = words::aboutWork, .own = words::ofPresentJob, .other = companyOfPresent()}),
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Title); },
       .value = [](const Asked& asked) { return present(asked, IntentCurrentTitle); },
       .choose = chooseTitle,
       .learn = learnRole},
      {.intent = FactEmployed, .traits = trait::inProfile, .words = words::employed, .tell = employed},
      {.intent = "fact:current job", .traits = trait::inProfile, .words = words::currentJob, .tell = currentJob},
      {.intent = FactTenure, .traits = trait::inProfile, .words = words::tenure, .tell = tenure},
      {.intent = "fact:employment status",
       .traits = trait::inProfile,
       .words = words::employmentStatus,
       .tell = employmentStatus},
      {.intent = "fact:this job", .traits = trait::inProfile, .words = words::thisJob, .tell = thisJob},
      {.intent = "fact:job reference", .traits = trait::inProfile, .words = words::jobReference, .tell = jobReference},
      {.intent = FactPreviousCompany,
       .traits = trait::inProfile,
       .words = words::previousCompany.more({.own = together({words::ofPreviousJob, companyOfPrevious()})}),
       .tell = previousCompany},
      {.intent = FactPreviousTitle,
       .traits = trait::inProfile,
       .words = words::previousTitle.more({.own = words::ofPreviousJob, .other = companyOfPrevious()}),
       .tell = previousTitle},
      {.intent = "fact:employer count",
       .traits = trait::inProfile,
       .words = words::employerCount,
       .tell = employerCount},
      {.intent = "fact:employer sector",
       .traits = trait::inProfile,
       .words = words::employerSector,
       .tell = employerSector},
      {.intent = FactJobStart, .traits = trait::inProfile, .words = words::jobStart, .tell = jobStart},
  };
}

}  // namespace quillon::answers
