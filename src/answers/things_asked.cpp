#include <algorithm>
#include <array>
#include <set>

#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/history_internal.h"
#include "answers/words/work_internal.h"
#include "profile/qualifications.h"

// Fields that want two things at once, or one that isn't his own but of his job or his course.
namespace quillon::answers {

// "School and course" below no heading: what the entry says that would stand below one. Nothing where it isn't asked.
static std::optional<Value> ofEntry(const Question& question, const std::vector<std::string_view>& things,
                                    std::string_view only = {}) {
  const Control& control = question.written;
  // "Position and company" of a referee
  if (speaksOfOthers(control.Heading) || speaksOfOthers(control.Help)) return std::nullopt;
  for (const std::string_view heading : {"Education", "Employment"}) {
    std::set<std::string_view> parts;
    std::vector<std::string> all;
    bool identifies = false;
    for (const std::string_view thing : things) {
      Control part = control;
      part.Label = thing;
      part.Heading = heading;
      const auto asked = question.resolver.AskedOfHistory(part);
      if (!asked || asked->Part.empty() || (!only.empty() && asked->Part != only)) break;
      identifies |= asked->Identifies;
      parts.insert(asked->Part);
      if (asked->Told) all.push_back(asked->Told.Text);
    }
    if (parts.size() < things.size() || !(identifies || !only.empty())) continue;
    // Of several degrees only he knows which one is meant.
    const bool several = std::ranges::count_if(question.asked.profile().Education, [](const profile::Education& one) {
                           return profile::EducationRanks(one) != std::set{10};
                         }) > 1;
    if (several && heading == "Education") return Value();
    return all.size() < things.size() ? Value() : answer(text::join(all, ", "), fromProfile);
  }
  return std::nullopt;
}

// "Employer name and town", below a heading
std::optional<OfHistory> severalOfEntry(const Resolver& resolver, const Control& control) {
  std::optional<OfHistory> all;
  std::vector<std::string> told;
  const std::string label = inEnglish(control.Label);
  for (const std::string_view thing : thingsIn(label)) {
    Control part = control;
    part.Label = thing;
    auto one = resolver.AskedOfHistory(part);
    if (!one || one->Part.empty() || one->OfEach) return std::nullopt;
    if (one->Told) told.push_back(one->Told.Text);
    if (!all || (one->Identifies && !all->Identifies)) all = std::move(one);
  }
  if (!all || !all->Identifies) return std::nullopt;
  all->IsDate = all->Ends = false;
  all->Told = answer(text::join(told, ", "), fromProfile);
  return all;
}

// "Employer's town", "Course title": what the name of the entry stands before.
std::optional<Value> underItsName(const Question& question) {
  const std::string_view label = question.label;
  const Control& control = question.written;
  const std::string normal = Normalize(inEnglish(label));
  const bool work = mentions<words::asksOfEmployer>(normal);
  if (!typesText(control) || control.About || text::contains(label, "?") || mentions<words::ofAnotherEntry>(normal) ||
      !(work || mentions<words::asksOfCourse>(normal)) || speaksOfOthers(label))
    return std::nullopt;
  return ifKnown(ofEntry(question, {label}, work ? FactJobPlace : FactStudyField).value_or(Value()));
}

// "Town of your present employer": what it asks of the job that it names. Nothing where it asks for no part of one.
static std::optional<OfHistory> ofNamedJob(const Question& question) {
  const std::string_view label = question.label;
  const Control& control = question.written;
  const profile::Profile& profile = question.asked.profile();
  if (const auto jobs = JobsLatestFirst(profile); control.BeganLatestJob && !control.About && !jobs.empty())
    return OfHistory{.Part = FactJobFrom,
                     .Told = typesText(control) && !jobs[0]->Start.empty()
                                 ? answer(monthTyped(control, control.Label, jobs[0]->Start), fromProfile)
                                 : Value(),
                     .IsDate = true};
  const bool ofEntries = HistoryNamed(control.Heading) || speaksOfOthers(control.Heading);
  if (control.About || ofEntries || control.Multiple || isYesOrNo(Labels(control.Options)) || opensWithVerb(label) ||
      speaksOfOthers(label))
    return std::nullopt;
  const auto named = jobNamedIn(label);
  const auto jobs = JobsLatestFirst(profile);
  if (!named || named->rest.empty() || jobs.empty() || (!named->before && !jobs[0]->Current)) return std::nullopt;
  static const Phrases around = phrasesOf(words::timeThere);
  if (named->before && mentions<words::howLong>(named->rest) && marksOfAll(around, named->rest))
    return OfHistory{.Part = FactTenure, .Told = answer(subjectNamed(FactTenure)->tell(question.asked), fromProfile)};
  Control part = control;
  part.Label = named->rest;
  part.Heading = "Employment";
  if (text::contains(label, control.Help)) part.Help.clear();  // which one it is for says nothing of what is asked
  const auto asks = [&](const profile::Experience* job) {
    part.About = Entry{EntryKind::Job, size_t(std::ranges::find(jobs, job) - jobs.begin())};
    return question.resolver.AskedOfHistory(part);
  };
  auto asked = asks(jobs[0]);
  constexpr std::array parts{FactJobCompany, FactJobTitle, FactJobPlace, FactJobFrom, FactJobTo, FactJobPeriod};
  if (!asked || std::ranges::find(parts, asked->Part) == parts.end()) return std::nullopt;
  const bool employer = namesEmployer(named->thing) || asked->Part == FactJobCompany;
  const profile::Experience* job = named->before ? jobBefore(profile, employer) : jobs[0];
  if (!job || (!named->before && asked->Part == FactJobTo))
    return asked->IsDate ? std::optional(OfHistory{.Part = asked->Part, .IsDate = true}) : std::nullopt;
  if (asked->IsDate && asked->Part != FactJobTo && (employer || asksOfEmployment(label))) {
    const profile::Experience* const first = firstThere(profile, *job);
    if (asked->Part != FactJobFrom && first != job) return std::nullopt;  // a time with several positions
    job = first;
  }
  if (job != jobs[0]) asked = asks(job);
  if (asked && asked->IsDate && asked->Told.Text.size() == 7 && typesText(control))
    asked->Told.Text = monthTyped(control, control.Label, asked->Told.Text);
  return asked;
}

std::optional<Value> thatJob(const Question& question) {
  if (Value then = ofThatTime(question)) return then;
  // "Current job: from (MM/YYYY)" speaks of a title, too.
  const std::optional<OfHistory> ofJob = ofNamedJob(question);
  return ofJob && (ofJob->IsDate || ofJob->Told) ? std::optional(ofJob->Told) : std::nullopt;
}

// "Employer / Position" isn't one thing with two names: "Employer and Position".
static std::string withBothOfJob(const Question& question, std::string_view label) {
  const std::vector<std::string_view> names = namesOf(label);
  std::set<std::string_view> parts;
  for (const std::string_view name : names) {
    Control part = question.written;
    part.Label = name;
    part.Heading = "Employment";
    if (const auto asked = names.size() == 2 ? question.resolver.AskedOfHistory(part) : std::nullopt)
      parts.insert(asked->Part);
  }
  return parts == std::set{FactJobCompany, FactJobTitle} ? text::join(names, " and ") : std::string(label);
}

std::optional<Value> severalThings(const Question& question) {
  const Control& control = question.written;
  const jobs::Job& job = question.asked.known.job;
  const std::string_view country = question.asked.known.country;
  if (!question.typed) return std::nullopt;
  // Dutch "en" joins two things, Spanish "en" says where.
  const std::string brief = reworded<words::jobInFewWords>(inEnglish(text::trimRightOf(question.label, ": "))),
                    label = withBothOfJob(question, brief);
  const auto told = [&](const Control& part) { return question.resolver.Ask(part).Told; };
  if (matches<words::nameAndAddress>(label) && !speaksOfOthers(control.Heading)) {
    Control home = control;
    home.Label = "Address";
    home.TownWithStreet = true;
    const Value address = told(home);
    return address ? answer(fmt::format("{}, {}", text::squash(question.asked.profile().Basics.Name), address.Text),
                            fromBank)
                   : Value();
  }
  if (!wantsSeveral(label)) return std::nullopt;
  const std::vector<std::string_view> things = thingsIn(label);
  if (const auto entry = things.empty() ? std::nullopt : ofEntry(question, things)) return *entry;
  const auto subjectOf = [&](std::string_view text) {
    return soleSubject(text, job.Company, tongueOf(label, country)).intent;
  };
  std::set<std::string_view> subjects;
  for (const std::string_view thing : things) subjects.insert(subjectOf(thing));
  if (things.empty()) subjects.insert("");
  // "City and state" is a subject of its own, "Languages and levels" another, and "Date and signature" isn't
  // understood.
  const std::string_view sole = subjectOf(label);
  if (subjects.contains("") && isPartOfEntry(sole)) return Value();  // "Year and place of qualification"
  if (subjects.contains("") || subjects.contains(FactThatLanguage) || subjects.size() < things.size() ||
      (!sole.empty() && !subjects.contains(sole)))
    return std::nullopt;
  if (control.Kind != "text") return std::nullopt;  // "Skills and experience" in a large field want a story
  // Only he can see whose name and phone are asked for.
  const auto isName = [](std::string_view subject) {
    return subject == IntentFullName || subject == IntentFirstName || subject == IntentLastName;
  };
  if (std::ranges::all_of(subjects, isName)) return std::nullopt;
  if (std::ranges::any_of(subjects, isName)) return Value();
  std::string all;
  for (const std::string_view thing : things) {
    Control part = control;
    part.Label = thing;
    const Value value = told(part);
    if (!value || value.Loose || value.Source == fromDefaults) return Value();
    // "Calle, número y colonia": the number stands behind the street already.
    if (text::contains(all, value.Text)) continue;
    const bool town = thing != things[0] && subjectOf(things[0]) == FactPostcode;  // "97205 Portland"
    all += fmt::format("{}{}", all.empty() ? "" : town ? " " : ", ", value.Text);
  }
  return answer(all, fromProfile);
}

}  // namespace quillon::answers
