/*
 * Answers a question about a past month or year by finding the one paid job that covers it. A copy
 * of the profile is then made in which that job is the present one, and a new resolver is asked
 * the same question in the present tense and without its date. Its answer is kept only if it is
 * that job's company, title or part of its location; in all other cases the result is an empty
 * Value.
 */
#include <algorithm>

#include "answers/known_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/resolver_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"

// "Where did you work in March 2019?" asks for the job of that time as others ask for the present one.
namespace quillon::answers {
namespace {

// From which month to which a question asks, and the question without it.
struct Then {
  std::string from, to;
  std::string question;
};

std::optional<Then> thenIn(std::string_view question, const Time& now) {
  static const Pattern month(
      R"((?i)\b(?:back )?(?:in|during|en|em|durante|im|a|nel|i|w)\s+(?:the month of )?(?:(\p{L}{3,})\.?,?\s+(?:of |de |del )?|(\d{1,2})\s*[/.]\s*)?((?:19|20)\d\d)\b,?)"),
      ago(R"((?i)\b(\w+) years? ago\b|\b(?:há|hace|faz)\s+(\w+)\s+(?:anos|años)(?: atrás)?\b)");
  const Time::Civil today = now.utc().civil();
  // Zero-padded "YYYY-MM" texts sort as the months do, so the comparisons below and in jobOf can
  // be made on strings.
  const auto at = [](int64_t year, int month) { return fmt::format("{:04}-{:02}", year, month); };
  Then then;
  size_t from = 0, to = 0;
  if (const auto found = month.find(question)) {
    const int64_t year = *text::integer((*found)[3]);
    const int named = found->has(1)   ? text::monthNamed((*found)[1])
                      : found->has(2) ? int(*text::integer((*found)[2]))
                                      : 0;
    // A word before the year that is no month ends the search, so that it isn't passed over and
    // the whole year taken.
    if (named > 12 || ((found->has(1) || found->has(2)) && named == 0)) return std::nullopt;
    // A year alone spans all of it: "in 2019" is 2019-01 to 2019-12, while "in March 2019" is
    // 2019-03 at both ends.
    then = {at(year, named ? named : 1), at(year, named ? named : 12), {}};
    from = found->start, to = found->end;
  } else if (const auto past = ago.find(question)) {
    const auto years = rangeOf((*past)[past->has(1) ? 1 : 2]);
    if (!years || years->low != years->high) return std::nullopt;
    then.from = then.to = at(today.year - int64_t(years->low), today.month);
    from = past->start, to = past->end;
  } else {
    return std::nullopt;
  }
  // The time must be over: in May 2024 both "in May 2024" and "in 2024" are refused, as the latter
  // runs to 2024-12.
  if (then.to >= at(today.year, today.month)) return std::nullopt;
  then.question = text::squash(fmt::format("{} {}", question.substr(0, from), question.substr(to)));
  return then;
}

// The one job that he had all that time; null where there were others, or where a date is missing.
const profile::Experience* jobOf(const profile::Profile& profile, const Then& then) {
  const profile::Experience* found = nullptr;
  for (const profile::Experience& role : profile.Experience) {
    if (!isPaid(role)) continue;
    // One paid job without a full date spoils the search, since it may have overlapped the one
    // that fits.
    if (role.Start.size() < 7 || (!role.Current && role.End.size() < 7)) return nullptr;
    if (role.Start > then.to || (!role.Current && role.End < then.from)) continue;
    // Jobs that only touch the time count too. Asked about 2019, a job begun in 2019-03 gives
    // null, as does a second job that shares a month with the first.
    if (found || role.Start > then.from || (!role.Current && role.End < then.to)) return nullptr;
    found = &role;
  }
  return found;
}

}  // namespace

Value ofThatTime(const Question& question) {
  const Control& control = question.written;
  if (control.About || control.Multiple) return {};
  const Candidate& candidate = question.asked.candidate();
  const auto then = thenIn(question.label, candidate.now);
  const profile::Experience* const job = then ? jobOf(candidate.profile, *then) : nullptr;
  if (!job) return {};
  // The job found points into the candidate's own profile, so it stays valid while the copy's list
  // is replaced.
  profile::Profile thatTime = candidate.profile;
  // Answers saved for today must not speak for the past.
  thatTime.Answers.clear();
  thatTime.Experience = {*job};
  thatTime.Experience[0].Current = true;
  thatTime.Experience[0].End.clear();
  const Resolver resolver(Prepare(thatTime, candidate.now), question.asked.known.job);
  Control present{.Kind = control.Kind, .Type = control.Type, .Options = control.Options};
  present.Label = inPresentTense(inEnglish(then->question));
  const store::FieldResult field = resolver.Describe(present);
  Value told = resolver.Want(field.Intent, field.Label, present);
  // Nothing else of him was then what it would be now.
  const bool ofJob =
      told.Text == job->Company || told.Text == job->Title || (told && text::contains(job->Location, told.Text));
  return ofJob ? told : Value();
}

}  // namespace quillon::answers
