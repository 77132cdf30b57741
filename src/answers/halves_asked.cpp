// Questions that are answered by what others say: two at once, one in two languages, a yes that says more, and one
// about a job that he had. Rows of the table in who_answers.cpp: each names the questions whose answers make its own.
#include <algorithm>
#include <set>

#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/labels_internal.h"
#include "base/written.h"
#include "judge/form_texts.h"

namespace quillon::answers {

// One side of a text that says the same twice; any other text is both.
static std::string sideOf(std::string_view text, std::string_view between, bool second) {
  const auto [first, rest, apart] = text::cut(text, between);
  return std::string(!apart || text::contains(rest, between) ? text : text::trim(second ? rest : first));
}

// "Yes / Sí; No": only a word may be the same in both languages. "Certificate / Diploma; Bachelor's degree" names two
// things at once.
static bool saysTwice(const std::vector<Option>& options) {
  const auto apart = [](const Option& one) { return sideOf(one.Label, "/", true) != one.Label; };
  std::set<std::string_view> begun;  // "Ireland / Cork; Ireland / Dublin" are ways through two lists
  return std::ranges::any_of(options, apart) && std::ranges::all_of(options, [&](const Option& one) {
           return begun.insert(text::trim(text::cut(one.Label, "/").before)).second &&
                  (apart(one) || text::fields(one.Label).size() < 2);
         });
}

std::optional<Parts> twoLanguages(const Question& question, const Value&) {
  const Control& control = question.shown;
  const bool asks = sideOf(question.label, " / ", true) != question.label;
  if (!asks && !saysTwice(control.Options)) return std::nullopt;
  Parts parts;
  for (const bool second : {false, true}) {
    Control& one = parts.questions.emplace_back(control);
    one.Label = sideOf(question.label, " / ", second);
    for (Option& option : one.Options) option.Label = sideOf(option.Label, "/", second);
  }
  parts.together = [&control, asks](const auto& told) -> std::optional<Value> {
    Value found;
    for (auto [value, picks] : told) {
      if (!control.Options.empty()) {
        std::vector<std::string_view> labels;
        for (const int pick : picks) labels.push_back(control.Options[size_t(pick)].Label);
        value.Text = text::join(labels, ", ");
      }
      // "Manager / Company" asks for two things, and gets two answers.
      if (asks && (!value || (found && value.Text != found.Text))) return std::nullopt;
      if (!found) found = std::move(value);
    }
    return ifKnown(std::move(found));
  };
  return parts;
}

static Control yesOrNoTo(std::string question) {
  return {.Kind = "radio", .Label = std::move(question), .Options = {{.Label = "Yes"}, {.Label = "No"}}};
}
// The answer to such a question, where it is sure.
static std::optional<bool> surely(const Value& value) {
  const Polarity polarity = polarityOf(value);
  if (value.Loose || value.Source == fromDefaults || (polarity != Polarity::Yes && polarity != Polarity::No))
    return std::nullopt;
  return polarity == Polarity::Yes;
}

std::optional<Parts> bothHalves(const Question& question, const Value&) {
  auto halves = isYesOrNo(Labels(question.control.Options)) ? halvesOf(question.said.asks) : std::nullopt;
  if (!halves) return std::nullopt;
  return Parts{{yesOrNoTo(std::move(halves->first)), yesOrNoTo(std::move(halves->second))},
               [](const auto& told) -> std::optional<Value> {
                 const auto first = surely(told[0].value), second = surely(told[1].value);
                 if (first == false || second == false) return answer("No", fromProfile);
                 return first && second ? std::optional(answer("Yes", fromProfile)) : std::nullopt;
               }};
}

std::optional<Parts> whichYes(const Question& question, const Value& unfit) {
  if (polarityOf(unfit) != Polarity::Yes) return std::nullopt;
  struct Way {
    std::string label;
    bool denied;
  };
  std::vector<Way> ways;
  Parts parts;
  for (const Option& option : question.control.Options) {
    if (PolarityOf(Normalize(option.Label)) != Polarity::Yes) continue;
    Added added = addedBy(option.Label, question.said.asks);
    if (added.question.empty()) return std::nullopt;
    parts.questions.push_back(yesOrNoTo(std::move(added.question)));
    ways.push_back({option.Label, added.denied});
  }
  parts.together = [ways = std::move(ways)](const auto& told) -> std::optional<Value> {
    std::string found;
    for (size_t i = 0; i < ways.size(); ++i) {
      const auto has = surely(told[i].value);
      if (!has || (*has != ways[i].denied && !found.empty())) return std::nullopt;
      if (*has != ways[i].denied) found = ways[i].label;
    }
    return ifKnown(answer(found, fromProfile));
  };
  return parts;
}

std::optional<Parts> yesForYears(const Question& asked, const Value&) {
  const std::string_view question = asked.said.asks;
  const Control& control = asked.control;
  static const Pattern worked(
      R"((?i)^\W*(?:have you (?:already |ever |previously )*worked|(?:você )?(já) trabalhou)\b)");
  const auto opening = worked.find(question);
  if (!opening) return std::nullopt;
  // "Yes, 2 years ago" says when.
  static const Pattern yes(
      R"((?i)^\W*(?:yes|sim|s[ií])\b\W*((?:(?:(?:more|less|fewer) than|over|under|up to|at least|(?:mais|menos|m[aá]s) de|)"
      R"(at[eé]|hasta|between|entre|de) )?\d+\+?(?:\s*(?:[-–]|to|and|a|e|y)\s*\d+)? (?:years?|anos?|años?)(?: or more| ou mais| o m[aá]s)?)\W*$)");
  Control years = control;
  size_t told = 0;
  for (Option& option : years.Options)
    if (const auto said = yes.find(option.Label)) option.Label = (*said)[1], ++told;
  if (control.Multiple || told < 2 || told + 1 != years.Options.size()) return std::nullopt;  // and a no
  years.Label = fmt::format("{}{}", opening->has(1) ? "Há quantos anos você trabalha" : "How long have you worked",
                            question.substr(opening->end));
  return Parts{{std::move(years)}, [&control](const auto& told) -> std::optional<Value> {
                 if (told[0].picks.size() != 1) return std::nullopt;
                 return answer(control.Options[size_t(told[0].picks[0])].Label, told[0].value.Source);
               }};
}

// "GitHub or portfolio": of several things that are his one will do.
static std::vector<Control> eitherOf(const Question& asked, std::string_view question) {
  static const Pattern mark("(?i)\\s*\\((?:" + judge::WordsOfForms().Optional + ")\\)\\s*$");
  const std::string label = mark.replaceAll(question, "");
  static const Pattern between(R"((?i)\s*(?:,\s*(?:or|ou|o)?|/|\b(?:or|ou|oder|eller|lub|albo|oppure)\b|\so\s)\s*)");
  const std::vector<std::string_view> parts = between.split(label);
  if (parts.size() < 2 || parts.size() > 5 || opensWithVerb(label) || text::contains(label, "(")) return {};
  // "Last name, first name of your manager": what stands behind the last one belongs to all.
  static const Pattern behind(R"((?i)\s(?:of|at|from|the|de|da|do|del|en|em)\s.*$)");
  const std::string last = inEnglish(parts.back());
  const auto found = behind.find(last);
  std::vector<std::string_view> subjects;
  for (const std::string_view part : parts)
    subjects.push_back(
        subjectOf(asked, fmt::format("{}{}", inEnglish(part), found && part != parts.back() ? (*found)[0] : "")));
  const auto asksFor = [&](std::string_view intent) { return std::ranges::find(subjects, intent) != subjects.end(); };
  // "Last, first" wants both, and so does "Why do you apply, and when can you start?"
  static const Pattern also(R"((?i)^\s*(?:and|e|y|et|und|en|i|ed|og|och)\s)");
  const auto isAdded = [](std::string_view part) { return also.matches(part); };
  if (asksFor(IntentFirstName) || asksFor(IntentFullName) || std::ranges::any_of(parts, isAdded)) return {};
  // "Expected pay / notice period": when he could start says nothing of the rest.
  const bool whenAlone = std::ranges::all_of(
      subjects, [](std::string_view subject) { return subject.empty() || subject == IntentNoticePeriod; });
  std::vector<Control> his;
  for (size_t i = 0; i < parts.size(); ++i) {
    const std::string_view intent = subjects[i];
    if (intent != IntentLinkedIn && intent != IntentGitHub && intent != IntentPortfolio &&
        !(intent == IntentNoticePeriod && whenAlone) && intent != IntentLastName)
      continue;
    if (Normalize(parts[i]) != "last") his.emplace_back(asked.shown).Label = parts[i];  // "Last employer": no name
  }
  return his;
}

std::optional<Parts> oneOfSeveral(const Question& question, const Value&) {
  if (!question.typed) return std::nullopt;
  std::vector<Control> things = eitherOf(question, question.label);
  // "Link to your publications (Blog, portfolio)"
  if (mentions<words::linksOfHis>(Normalize(question.said.asks)) &&
      !(mannerOf(question.said.all, question.asked.tongue) & mannerOthers))
    std::ranges::move(eitherOf(question, question.control.Help), std::back_inserter(things));
  if (things.empty()) return std::nullopt;
  return Parts{std::move(things), [](const auto& told) -> std::optional<Value> {
                 const auto first = std::ranges::find_if(told, [](const auto& one) { return bool(one.value); });
                 return first == told.end() ? std::nullopt : std::optional(first->value);
               }};
}

namespace {

// ---- "Where did you work in March 2019?" asks for the job of that time as others ask for the present one ----------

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
  const auto at = [](int64_t year, int month) { return fmt::format("{:04}-{:02}", year, month); };
  Then then;
  size_t from = 0, to = 0;
  if (const auto found = month.find(question)) {
    const int64_t year = *text::integer((*found)[3]);
    const int named = found->has(1)   ? text::monthNamed((*found)[1])
                      : found->has(2) ? int(*text::integer((*found)[2]))
                                      : 0;
    if (named > 12 || ((found->has(1) || found->has(2)) && named == 0)) return std::nullopt;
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
  if (then.to >= at(today.year, today.month)) return std::nullopt;
  then.question = text::squash(fmt::format("{} {}", question.substr(0, from), question.substr(to)));
  return then;
}

// The one job that he had all that time; null where there were others, or where a date is missing.
const profile::Experience* jobOf(const profile::Profile& profile, const Then& then) {
  const profile::Experience* found = nullptr;
  for (const profile::Experience& role : profile.Experience) {
    if (!isPaid(role)) continue;
    if (role.Start.size() < 7 || (!role.Current && role.End.size() < 7)) return nullptr;
    if (role.Start > then.to || (!role.Current && role.End < then.from)) continue;
    if (found || role.Start > then.from || (!role.Current && role.End < then.to)) return nullptr;
    found = &role;
  }
  return found;
}

}  // namespace

// "What was your job title at Ostrander Hardware?" The only job that he had there, and the question without its name.
static std::pair<const profile::Experience*, std::string> jobAt(std::string_view question,
                                                                const profile::Profile& profile) {
  static const Pattern before(R"((?i)\s+(?:at|for|with|en|em|n[ao]|bei|chez|bij)(?: (?:the|el|la|[oa]))?\s*$)");
  const profile::Experience* found = nullptr;
  std::string rest;
  for (const profile::Experience& job : profile.Experience) {
    const size_t at = text::isBlank(job.Company) ? question.npos : question.find(job.Company);
    if (at == question.npos) continue;
    if (found) return {};
    found = &job;
    rest = fmt::format("{}{}", before.replaceAll(question.substr(0, at), ""), question.substr(at + job.Company.size()));
  }
  return {found, std::move(rest)};
}

std::optional<Parts> thatTime(const Question& question, const Value&) {
  const Control& control = question.shown;
  if (control.About || control.Multiple) return std::nullopt;
  const Candidate& candidate = question.asked.candidate();
  const auto then = thenIn(question.label, candidate.now);
  const auto [job, rest] =
      then ? std::pair(jobOf(candidate.profile, *then), then->question) : jobAt(question.label, candidate.profile);
  if (!job) return std::nullopt;
  profile::Profile thatTime = candidate.profile;
  thatTime.Answers.clear();
  thatTime.Experience = {*job};
  thatTime.Experience[0].Current = true;
  thatTime.Experience[0].End.clear();
  Control present{.Kind = control.Kind, .Type = control.Type, .Options = control.Options};
  present.Label = inPresentTense(inEnglish(rest));
  return Parts{{std::move(present)},
               [job = job](const auto& told) -> std::optional<Value> {
                 // Only what this job itself tells was true then: anything else about him may have changed.
                 const Value& value = told[0].value;
                 const bool ofJob = value.Text == job->Company || value.Text == job->Title ||
                                    text::contains(job->Location, value.Text);
                 return value && ofJob ? std::optional(value) : std::nullopt;
               },
               Prepare(thatTime, candidate.now)};
}

}  // namespace quillon::answers
