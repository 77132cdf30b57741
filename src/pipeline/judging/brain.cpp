/*
 * Prepares the requests about jobs, résumés and questions and hands them to the task client. On
 * each path the profile goes through answers::ForService for the job concerned before it is sent.
 * Tailoring and answering also choose achievements from the bank by comparing them with the text
 * of the job or the question, while scoring adds none. For a form they are chosen before it is cut
 * into parts, so that the parts share one list and the references in their fields stay valid.
 */
#include <algorithm>

#include "answers/for_service.h"
#include "i18n/i18n.h"
#include "pipeline/judging/brain_internal.h"
#include "resume/select.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

constexpr int forResume = 8;  // how many achievements are included at most
// per question, and also per field of a form
constexpr int forQuestion = 4;
// different achievements in a whole form, shared by its fields
constexpr size_t forForm = 12;
constexpr size_t mostAtOnce = 25;  // how many questions the service takes at once

// The text with which achievements are compared. The title counts twice.
std::string aboutJob(const jobs::Job& job) {
  return fmt::format("{0}\n{0}\n{1}\n{2}", job.Title, job.Department, job.DescriptionText);
}

std::vector<std::string> aboutQuestion(const std::string& question, const std::optional<jobs::Job>& job) {
  // The bare question comes first, so that pick prefers what suits it. The text with the job only
  // fills the places that are left.
  if (!job) return {question};
  return {question, question + "\n" + aboutJob(*job)};
}

// Chooses achievements: those that suit the first text come before those that suit the next one.
std::vector<profile::Achievement> pick(const resume::Bank& bank, int most, const std::vector<std::string>& texts) {
  std::vector<profile::Achievement> picked;
  // Both texts may select the same achievement, so its ID is looked up before it is added. If the
  // first text gives a7 and the second a7, a1, a2 and a3, the result is a7, a1, a2, a3.
  for (const std::string& text : texts)
    for (profile::Achievement& achievement : bank.Select(text, most))
      if (picked.size() < size_t(most) &&
          std::ranges::find(picked, achievement.ID, &profile::Achievement::ID) == picked.end())
        picked.push_back(std::move(achievement));
  return picked;
}

}  // namespace

// The entries are fetched anew at each call. A failure counts as an empty bank and doesn't stop
// the request.
resume::Bank Brain::bank() const { return resume::Bank(entries_().value_or(std::vector<profile::Achievement>())); }

Result<tasks::ScoreJobResponse> Brain::Score(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) const {
  return tasks_.ScoreJob(context, {.Profile = answers::ForService(profile, job), .Job = job});
}

Result<tasks::ScoreJobResponse> Brain::ScoreQuick(const Context& context, const profile::Profile& profile,
                                                  const jobs::Job& job) const {
  return tasks_.ScoreJob(context, {.Profile = answers::ForService(profile, job), .Job = job, .SkipReasons = true});
}

Result<tasks::TailorResumeResponse> Brain::Tailor(const Context& context, const profile::Profile& profile,
                                                  const jobs::Job& job, std::vector<profile::Achievement>* sent) const {
  auto achievements = pick(bank(), forResume, {aboutJob(job)});
  // Copied before the list is moved into the request. The caller gets it even if the request then
  // fails.
  if (sent) *sent = achievements;
  return tasks_.TailorResume(
      context, {.Profile = answers::ForService(profile, job), .Job = job, .Achievements = std::move(achievements)});
}

Result<tasks::AnswerQuestionResponse> Brain::Answer(const Context& context,
                                                    tasks::AnswerQuestionRequest request) const {
  AddAchievements(request);
  // Without a job, an empty one takes its place.
  request.Profile = answers::ForService(std::move(request.Profile), request.Job.value_or(jobs::Job()));
  return tasks_.AnswerQuestion(context, request);
}

// ---- whole forms --------------------------------------------------------------------------------------------------

Result<tasks::AnswerQuestionsResponse> Brain::AnswerQuestions(const Context& context,
                                                              tasks::AnswerQuestionsRequest request) const {
  AddAchievements(request);
  request.Profile = answers::ForService(std::move(request.Profile), request.Job.value_or(jobs::Job()));
  // 25 fields still go in one request, 26 need two.
  return request.Fields.size() <= mostAtOnce ? tasks_.AnswerQuestions(context, request)
                                             : inParts(context, std::move(request));
}

void Brain::AddAchievements(tasks::AnswerQuestionRequest& request) const {
  if (request.Achievements.empty())
    request.Achievements = pick(bank(), forQuestion, aboutQuestion(request.Question, request.Job));
}

// The request contains each achievement only once; its fields refer to those that suit them.
void Brain::AddAchievements(tasks::AnswerQuestionsRequest& request) const {
  // If the caller has brought a list, the references in the fields are left as they came, too.
  if (!request.Achievements.empty()) return;
  // One bank serves the whole form, so the entries are fetched only once.
  const resume::Bank bank = this->bank();
  for (tasks::AnswerField& field : request.Fields)
    for (profile::Achievement& achievement : pick(bank, forQuestion, aboutQuestion(field.Question, request.Job))) {
      const bool there = std::ranges::find(request.Achievements, achievement.ID, &profile::Achievement::ID) !=
                         request.Achievements.end();
      // Once the form has twelve, a new achievement is passed over. The loop goes on, because a
      // later one may already be in the list and can still be referred to.
      if (!there && request.Achievements.size() == forForm) continue;
      // The ID is copied first, because the achievement may be moved away next.
      field.Achievements.push_back(achievement.ID);
      if (!there) request.Achievements.push_back(std::move(achievement));
    }
}

Result<tasks::AnswerQuestionsResponse> Brain::inParts(const Context& context,
                                                      tasks::AnswerQuestionsRequest request) const {
  // The fields are taken out. The rest of the request is kept and sent with each part.
  const auto fields = std::exchange(request.Fields, {});
  request.Split = true;
  tasks::AnswerQuestionsResponse all;
  std::optional<Error> failure;
  bool answered = false;
  // 60 fields give parts of 25, 25 and 10.
  for (size_t from = 0; from < fields.size(); from += mostAtOnce) {
    request.Fields.assign(fields.begin() + ptrdiff_t(from),
                          fields.begin() + ptrdiff_t(std::min(fields.size(), from + mostAtOnce)));
    auto part = tasks_.AnswerQuestions(context, request);
    if (part) {
      answered = true;
      std::ranges::move(part->Answers, std::back_inserter(all.Answers));
    } else if (context.ended() || tasks::Unsupported(part.error())) {
      // The remaining parts are given up, and the answers gathered so far are dropped.
      return part;
    } else {
      // Only the last failure is kept, and it is reported only if no part succeeded.
      failure = part.error();
    }
  }
  if (!answered && failure) return fail(*failure);
  return all;
}

Result<tasks::AnswerQuestionResponse> Brain::AnswerNoted(const Common& common, const Context& context,
                                                         const tasks::AnswerQuestionRequest& request) const {
  auto answer = Answer(context, request);
  if (answer) common.recordUsage("answer_question");
  return answer;
}

Result<void> checkRead(const jobs::Job& job) {
  static const Error notRead = i18n::E(
      "this job was imported from a LinkedIn search and its description isn't read yet: open it in the LinkedIn window "
      "first (LinkedIn → Open next)",
      "esta vaga veio de uma busca no LinkedIn e a descrição ainda não foi lida: abra-a primeiro na janela do LinkedIn "
      "(LinkedIn → Abrir a próxima)");
  // A pending description holds up only jobs from this source.
  if (job.Source == "linkedin" && job.DetailsPending) return fail(notRead);
  return {};
}

}  // namespace quillon::pipeline
