/*
 * Finds which job a question means, the present one or the one before, and what it wants to know
 * of it. jobNamedIn matches the plain words against patterns built from the word lists and hands
 * back the job's time, its name and the rest of the question. jobBefore and firstThere then pick
 * the entry of the career by its dates, and monthTyped writes a month of it the way the field
 * asks. Months are compared as strings, which works because "2019-02" sorts like the date.
 */
#include <algorithm>

#include "answers/career.h"
#include "answers/companies_internal.h"
#include "answers/dates.h"
#include "answers/entry_tongues_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/history_internal.h"

namespace quillon::answers {
namespace {

// "a|b c" of a list of words.
std::string anyOf(std::initializer_list<std::string_view> lists) {
  std::vector<std::string> all;
  for (const std::string_view list : lists)
    for (std::string& phrase : phrasesIn(list)) all.push_back(std::move(phrase));
  // The longest first: "funcoes" before "funcao", "prior to" before "prior".
  std::ranges::stable_sort(all, std::greater(), &std::string::size);
  return text::join(all, "|");
}

}  // namespace

// Told by the title alone. The pattern is bound at the start of a word only, so "Volunteer" and
// "Ehrenamtliche" both count as unpaid.
bool isPaid(const profile::Experience& role) {
  static const Pattern free(R"((?i)\b(?:volunt|ehrenamt|b[ée]n[ée]vol|vrijwillig))");
  return !free.matches(role.Title);
}

const profile::Experience* jobBefore(const profile::Profile& profile, bool elsewhere) {
  const auto jobs = JobsLatestFirst(profile);
  // With no present job, or with two at once, "the one before" has no clear meaning.
  if (jobs.empty() || !jobs[0]->Current ||
      std::ranges::count(profile.Experience, true, &profile::Experience::Current) > 1)
    return nullptr;
  const profile::Experience* last = nullptr;
  // The latest end wins, not the place in the list. On equal ends the job met first stays.
  for (const profile::Experience* const job : jobs)
    if (!job->Current && !job->End.empty() && isPaid(*job) && (!last || job->End > last->End) &&
        !(elsewhere && jobs::IsPartOfOther(job->Company, jobs[0]->Company)))
      last = job;
  return last;
}

// Never null: without an earlier start at the same employer it is `role` itself, so the pointer
// lives no longer than `role` does. An empty start of `role` sorts before all others and is kept.
const profile::Experience* firstThere(const profile::Profile& profile, const profile::Experience& role) {
  const profile::Experience* first = &role;
  for (const profile::Experience* const job : JobsLatestFirst(profile))
    if (jobs::IsPartOfOther(job->Company, role.Company) && !job->Start.empty() && job->Start < first->Start)
      first = job;
  return first;
}

bool wantsYear(std::string_view asked) {
  const std::string normal = Normalize(asked);
  return mentions<words::wantsYear>(normal) && !mentions<words::wantsMonth>(normal);
}

std::string monthTyped(const Control& control, std::string_view asked, const std::string& month) {
  // The type of the field goes before its wording: "2021-04" becomes "2021" here and "2021-04-01"
  // below, whatever the label says.
  if (control.Type == "number") return month.substr(0, 4);
  if (control.Type == "date") return month.substr(0, 7) + "-01";  // it takes no month alone
  if (wantsYear(fmt::format("{} {}", asked, control.Placeholder))) return month.substr(0, 4);
  // A month that can't be read, or a field that shows no shape, leaves the month as it is stored:
  // "2016-08".
  const auto date = ReadPlain(month);
  const std::string shaped = date ? date->Written(DateShapeIn(control.Placeholder, asked)) : "";
  return shaped.empty() ? month : shaped;
}

bool speaksOfEmployer(std::string_view question) { return mentions<words::employersNamed>(plainWords(question)); }

bool speaksOfJob(std::string_view question) {
  return speaksOfEmployer(question) || mentions<words::positionsNamed>(plainWords(question));
}

bool namesEmployer(std::string_view question) {
  // "Datore di lavoro" holds the word for a job.
  static const Pattern employer(fmt::format(R"(\b(?:{})\b)", anyOf({words::employersNamed})));
  // The names for an employer are cut out before positions are looked for. If nothing was cut, no
  // employer is named.
  const std::string plain = plainWords(question), others = employer.replaceAll(plain, "");
  return others != plain && !mentions<words::positionsNamed>(others);
}

bool asksOfEmployment(std::string_view question) {
  return namesEmployer(question) || mentions<words::takenOn>(plainWords(question));
}

// False for an earlier job and also where no job is named.
bool NamesPresentJob(std::string_view words) {
  const std::optional<NamedJob> named = jobNamedIn(words);
  return named && !named->before;
}

std::optional<NamedJob> jobNamedIn(std::string_view question) {
  static const std::string thing = anyOf({words::employersNamed, words::positionsNamed, words::workPlacesNamed}),
                           now = anyOf({words::heldNow}), former = anyOf({words::heldBefore}),
                           earlier = anyOf({words::earlierThan}), working = anyOf({words::workingNamed}),
                           before = fmt::format("(?:(?:{}) )*", anyOf({words::beforeNamed})),
                           having = fmt::format("(?:(?:{}) )*", anyOf({words::beforeNamed, words::havingNamed}));
  // "The company you worked for before your present one", "your position before this one", "your previous role" or "du
  // poste occupé actuellement", and "where you work now"
  static const Pattern earlierOne(
      fmt::format(R"(\b{3}(?:({0}) {4})?(?:{5}) {3}(?:(?:{1}) (?:{0}|one)|(?:{0}) {4}(?:{1}))\b|)"
                  R"(\b{3}({0}) {4}(?:{5}) {3}(?:{1}|this)(?: one| {0})?\b)",
                  thing, now, former, before, having, earlier)),
      one(fmt::format(R"(\b{3}({1}|{2}) ({0})\b)", thing, now, former, before)),
      behind(fmt::format(R"(\b{3}({0}) {4}({1}|{2})\b)", thing, now, former, before, having)),
      there(fmt::format(R"(\b(?:where )?(?:{0}) (?:{1})\b|\bdo you (?:(?:{1}) )?work\b)", working, now));
  // "(MM/YYYY)", "(not your current one)"
  static const Pattern format(words::asideOfDates);
  static const Phrases formerly = phrasesOf(words::heldBefore);
  // Asides go before anything is matched, or "current" in a bracket would pass for the job that is
  // meant.
  const std::string plain = plainWords(format.replaceAll(question, ""));
  // The order matters: "Arbeitgeber vor der jetzigen Stelle" also holds "jetzigen Stelle", which
  // the next pattern would take for the present job.
  auto found = earlierOne.find(plain);
  NamedJob named{.before = found.has_value()};
  if (found) {
    // Each half of the pattern has its own group for the name. In "before your current one"
    // neither is set and `thing` stays empty.
    if (found->has(1) || found->has(2)) named.thing = (*found)[found->has(1) ? 1 : 2];
  } else if (found = one.find(plain); found) {
    named.thing = (*found)[2];
    named.before = formerly.of((*found)[1]) != 0;
  } else if (found = behind.find(plain); found) {
    // The groups are the other way round here: the name comes first, then the time.
    named.thing = (*found)[1];
    named.before = formerly.of((*found)[2]) != 0;
  } else if (found = there.find(plain); found) {
    named.thing = "employer";
  } else {
    return std::nullopt;
  }
  // What stands on both sides of the match is joined: "Job title with your previous employer"
  // keeps "job title" to tell what is wanted.
  named.rest = text::squash(fmt::format("{} {}", plain.substr(0, found->start), plain.substr(found->end)));
  // A question matched by earlierOne is exempt, as it sets the earlier job against the present one
  // and doesn't offer both.
  if (named.before && !earlierOne.matches(plain) && mentions<words::heldNow>(named.rest))
    return std::nullopt;                                                     // "current or previous"
  if (named.before && marksOfAll(formerly, named.rest)) named.rest.clear();  // "Previous employer: the one before …"
  // This has to follow the clearing above, which may empty the rest, and precede the next step,
  // which would fill it with the name.
  if (named.rest.empty() && isOneOf<words::workPlacesNamed>(named.thing)) named.rest = "location";
  static const Phrases asking{"what", "which", "who", "is", "was", "were", "your"};
  // When only the name is asked for, the rest becomes what to name: "Previous employer" leaves
  // nothing over and turns into "employer".
  if (isOneOf<words::calledAName>(named.rest) || marksOfAll(asking, named.rest) || (named.rest.empty() && named.before))
    named.rest = speaksOfEmployer(named.thing) ? "employer" : named.thing;
  return named;
}

}  // namespace quillon::answers
