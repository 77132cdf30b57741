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
#include "profile/degrees.h"

// Fields that want two things at once, or one that isn't his own but of his job or his course.
namespace quillon::answers {

// "School and course" below no heading: what the entry says that would stand below one. Nothing where it isn't asked.
static std::optional<Value> ofEntry(const Question& question, const std::vector<std::string_view>& things,
                                    std::string_view only = {}) {
  const Control& control = question.shown;
  // "Position and company" of a referee
  if (speaksOfOthers(control.Heading) || speaksOfOthers(control.Help)) return std::nullopt;
  for (const EntryKind kind : {EntryKind::School, EntryKind::Job}) {
    std::set<std::string_view> parts;
    std::vector<std::string> all;
    bool identifies = false;
    for (const std::string_view thing : things) {
      Control part = control;
      part.Label = thing;
      const auto asked = entryAsked(question.asked.known, part, kind);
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
    if (several && kind == EntryKind::School) return Value();
    return all.size() < things.size() ? Value() : answer(text::join(all, ", "), fromProfile);
  }
  return std::nullopt;
}

// "Employer name and town", below a heading
static std::optional<OfHistory> severalOfEntry(const Known& known, const Control& control,
                                               std::optional<EntryKind> kind) {
  std::optional<OfHistory> all;
  std::vector<std::string> told;
  const std::string label = inEnglish(control.Label);
  for (const std::string_view thing : thingsIn(label)) {
    Control part = control;
    part.Label = thing;
    auto one = entryAsked(known, part, kind);
    if (!one || one->Part.empty() || one->OfEach) return std::nullopt;
    if (one->Told) told.push_back(one->Told.Text);
    if (!all || (one->Identifies && !all->Identifies)) all = std::move(one);
  }
  if (!all || !all->Identifies) return std::nullopt;
  all->IsDate = all->Ends = false;
  all->Told = answer(text::join(told, ", "), fromProfile);
  return all;
}

std::optional<OfHistory> entryAsked(const Known& known, const Control& control, std::optional<EntryKind> kind) {
  const Question question(known, control, "", control.Label);
  std::optional<OfHistory> asked = askedOfHistory(question.asked.by(control), kind);
  if (asked && question.typed)
    if (auto several = severalOfEntry(known, control, kind)) return several;
  // "Von – bis" alone tells no language.
  if (const auto other = question.said.other ? question.said.other : otherTongueOf(control.Heading);
      asked && asked->IsDate && other)
    if (std::string there = inTongue(asked->Told.Text, *other); !text::equalFold(there, asked->Told.Text))
      asked->Told.Text = std::move(there);  // "heute" stays as the form writes it
  return asked;
}

// "Employer's town", "Course title": what the name of the entry stands before.
std::optional<Value> underItsName(const Question& question) {
  const std::string_view label = question.label;
  const Control& control = question.shown;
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
  const Control& control = question.shown;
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
  if (text::contains(label, control.Help)) part.Help.clear();  // which one it is for says nothing of what is asked
  const auto asks = [&](const profile::Experience* job) {
    part.About = Entry{EntryKind::Job, size_t(std::ranges::find(jobs, job) - jobs.begin())};
    return entryAsked(question.asked.known, part, EntryKind::Job);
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
  // "Current job: from (MM/YYYY)" speaks of a title, too.
  const std::optional<OfHistory> ofJob = ofNamedJob(question);
  return ofJob && (ofJob->IsDate || ofJob->Told) ? std::optional(ofJob->Told) : std::nullopt;
}

// "Employer / Position" isn't one thing with two names: "Employer and Position".
static std::string withBothOfJob(const Question& question, std::string_view label) {
  const std::vector<std::string_view> names = namesOf(label);
  std::set<std::string_view> parts;
  for (const std::string_view name : names) {
    Control part = question.shown;
    part.Label = name;
    if (const auto asked = names.size() == 2 ? entryAsked(question.asked.known, part, EntryKind::Job) : std::nullopt)
      parts.insert(asked->Part);
  }
  return parts == std::set{FactJobCompany, FactJobTitle} ? text::join(names, " and ") : std::string(label);
}

static Parts settled(Value value) {
  return {{}, [value = std::move(value)](const auto&) { return value; }};
}

// Those things as one types them into one field; nothing where one of them isn't surely known.
static Value inOneField(const std::vector<Parts::Told>& things, bool codeFirst) {
  std::string all;
  for (const Parts::Told& thing : things) {
    const Value& value = thing.value;
    if (!value || value.Loose || value.Source == fromDefaults) return {};
    // "Calle, número y colonia": the number stands behind the street already.
    if (text::contains(all, value.Text)) continue;
    all += fmt::format("{}{}", all.empty() ? "" : codeFirst ? " " : ", ", value.Text);  // "97205 Portland"
  }
  return answer(all, fromProfile);
}

std::optional<Parts> severalThings(const Question& question, const Value&) {
  const Control& control = question.shown;
  const Known& known = question.asked.known;
  if (!question.typed) return std::nullopt;
  // Dutch "en" joins two things, Spanish "en" says where.
  const std::string brief = reworded<words::jobInFewWords>(inEnglish(text::trimRightOf(question.label, ": "))),
                    label = withBothOfJob(question, brief);
  const auto partOf = [&](std::string_view thing) {
    Control part = control;
    part.Label = thing;
    return part;
  };
  if (matches<words::nameAndAddress>(label) && !speaksOfOthers(control.Heading)) {
    Control home = partOf("Address");
    home.TownWithStreet = true;
    return Parts{{std::move(home)}, [name = text::squash(known.profile().Basics.Name)](const auto& told) {
                   const Value& address = told[0].value;
                   return address ? answer(fmt::format("{}, {}", name, address.Text), fromBank) : Value();
                 }};
  }
  if (!wantsSeveral(label)) return std::nullopt;
  const std::vector<std::string_view> things = thingsIn(label);
  if (auto entry = things.empty() ? std::nullopt : ofEntry(question, things)) return settled(*std::move(entry));
  std::set<std::string_view> subjects;
  for (const std::string_view thing : things) subjects.insert(subjectOf(question, thing));
  if (things.empty()) subjects.insert("");
  // "City and state" is a subject of its own, "Languages and levels" another, and "Date and signature" isn't
  // understood.
  const std::string_view sole = subjectOf(question, label);
  if (subjects.contains("") && isPartOfEntry(sole)) return settled({});  // "Year and place of qualification"
  if (subjects.contains("") || subjects.contains(FactThatLanguage) || subjects.size() < things.size() ||
      (!sole.empty() && !subjects.contains(sole)))
    return std::nullopt;
  if (control.Kind != "text") return std::nullopt;  // "Skills and experience" in a large field want a story
  // Only he can see whose name and phone are asked for.
  const auto isName = [](std::string_view subject) {
    return subject == IntentFullName || subject == IntentFirstName || subject == IntentLastName;
  };
  if (std::ranges::all_of(subjects, isName)) return std::nullopt;
  if (std::ranges::any_of(subjects, isName)) return settled({});
  Parts parts;
  std::ranges::transform(things, std::back_inserter(parts.questions), partOf);
  parts.together = [codeFirst = subjectOf(question, things[0]) == FactPostcode](const auto& told) {
    return inOneField(told, codeFirst);
  };
  return parts;
}

}  // namespace quillon::answers
