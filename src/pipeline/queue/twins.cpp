#include <algorithm>

#include "base/text.h"
#include "jobs/companies.h"
#include "judge/eligibility.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Whether the posting comes from another board. On one board, equal names mean different openings.
bool standsElsewhere(std::string_view storedID, const jobs::Job& job) {
  return storedID.starts_with("linkedin:") || onOtherBoard(storedID, job);
}

bool within(const auto& few, const auto& many) {
  return std::ranges::all_of(few, [&](const auto& word) { return std::ranges::find(many, word) != many.end(); });
}

// Whether both texts may mean the same town: "Lisbon, Lisbon, Portugal" and "Greater Lisbon", but not "São Paulo" and
// "São Carlos". An empty text may mean any.
bool sameTown(std::string_view place, std::string_view other) {
  const auto townOf = [](std::string_view location) {
    for (const std::string_view part : text::split(location, ","))
      if (judge::NormalizeWorkMode(part) != judge::Remote && !judge::Worldwide(part)) return judge::NormText(part);
    return std::string();
  };
  const std::string one = townOf(place), two = townOf(other);
  const auto words = text::fields(one), others = text::fields(two);
  return within(words, others) || within(others, words);
}

std::vector<std::string> longWords(std::string_view title) {
  std::vector<std::string> words;
  const std::string normal = judge::NormText(title);
  for (const std::string_view word : text::fields(normal))
    if (word.size() > 3) words.emplace_back(word);
  return words;
}
// "Dental Assistant (4-day week)" is a "Dental Assistant".
bool sameWork(const std::vector<std::string>& one, const std::vector<std::string>& other) {
  return std::min(one.size(), other.size()) > 1 && (within(one, other) || within(other, one));
}

// Whether one opening is posted under two names, that of a group and that of its factory. Then one posting names the
// other's company.
bool underTwoNames(const jobs::Job& stored, const jobs::Job& job) {
  return standsElsewhere(stored.ID, job) && sameTown(stored.Location, job.Location) &&
         (jobs::NamesEmployer(stored.DescriptionText, job.Company) ||
          jobs::NamesEmployer(job.DescriptionText, stored.Company));
}

}  // namespace

bool sameOpening(const jobs::Job& stored, const jobs::Job& job) {
  return stored.ID != job.ID && standsElsewhere(stored.ID, job) &&
         judge::NormText(stored.Title) == judge::NormText(job.Title) &&
         jobs::IsSameEmployer(stored.Company, job.Company) && sameTown(stored.Location, job.Location);
}

std::string formOf(const jobs::Job& job) {
  if (job.ApplyURL.empty()) return {};
  return fmt::format("{}\n{}\n{}", job.ApplyURL, jobs::NormalizeCompany(job.Company), judge::NormText(job.Title));
}

Result<std::map<std::string, std::vector<store::JobRecord>, std::less<>>> twinsOf(
    store::Store& store, const std::vector<const jobs::Job*>& jobs) {
  std::map<std::string, std::vector<store::JobRecord>, std::less<>> twins;
  std::vector<std::string> keys;
  for (const jobs::Job* job : jobs) keys.push_back(judge::DedupeKey(*job));
  const auto same = TRY(store.JobIDsByDedupeKey(keys));
  for (size_t i = 0; i < jobs.size(); ++i) {
    const auto ids = same.find(keys[i]);
    if (ids == same.end()) continue;
    for (const std::string& id : ids->second) {
      if (id == jobs[i]->ID || !standsElsewhere(id, *jobs[i])) continue;
      twins[jobs[i]->ID].push_back(TRY(store.Job(id)));
    }
  }
  if (jobs.empty()) return twins;
  const auto applied = TRY(store.JobsWithStatus(store::StatusApplied));
  std::map<std::string, const store::JobRecord*> sent;
  std::multimap<std::string, const store::JobRecord*> titles;
  std::vector<std::vector<std::string>> works;  // the words of the titles, in the order of `applied`
  for (const store::JobRecord& job : applied) {
    works.push_back(longWords(job.Job.Title));
    if (std::string form = formOf(job.Job); !form.empty()) sent.emplace(std::move(form), &job);
    titles.emplace(judge::NormText(job.Job.Title), &job);
  }
  for (const jobs::Job* job : jobs) {
    if (const auto same = sent.find(formOf(*job)); same != sent.end() && same->second->Job.ID != job->ID)
      twins[job->ID].push_back(*same->second);
    const auto [begin, end] = titles.equal_range(judge::NormText(job->Title));
    for (auto at = begin; at != end; ++at)
      if (sameOpening(at->second->Job, *job)) twins[job->ID].push_back(*at->second);
    const auto work = longWords(job->Title);
    for (size_t i = 0; i < applied.size(); ++i)
      if (sameWork(works[i], work) && underTwoNames(applied[i].Job, *job)) twins[job->ID].push_back(applied[i]);
  }
  return twins;
}

}  // namespace quillon::pipeline
