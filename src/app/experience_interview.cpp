/*
 * Takes the interview one step further by sending the profile, the bank and the turns so far to
 * the service. The conversation isn't kept here, so the caller passes the turns with each step.
 * Usage and the time of the interview are recorded only after the service has answered.
 */
#include "app/experience_interview.h"

#include <algorithm>

#include "answers/for_service.h"
#include "app/experience_bank.h"
#include "base/log.h"
#include "base/text.h"

namespace quillon::app {
namespace {

constexpr std::string_view task = "interview_experience";
constexpr std::string_view draft = "draft", over = "done";  // kinds of a step

bool answered(const tasks::InterviewTurn& turn) { return !turn.Skipped && !text::isBlank(turn.Answer); }

}  // namespace

Result<tasks::InterviewExperienceResponse> ExperienceInterview::InterviewStep(List<tasks::InterviewTurn> turns,
                                                                              bool finish) {
  const bool told = std::ranges::any_of(turns, answered);
  if (finish && !told) {  // there is nothing to draft from
    // The store isn't used here, but a program that is still starting, or failed to, has to answer
    // with its error.
    TRY(core_.Store());
    return tasks::InterviewExperienceResponse{.Kind = std::string(over)};
  }
  return core_.Enter([&](store::Store& store) -> Result<tasks::InterviewExperienceResponse> {
    // The hold lasts until this work returns, by an error too, so a failed step doesn't block the
    // next one.
    const Turn::Hold thinking = thinking_.tryTake();
    if (!thinking)
      return i18n::Errorf("the interview is already thinking about your last answer",
                          "a entrevista ainda está pensando na sua última resposta");
    Profiles::Merged merged = TRY(profiles_.Read());
    if (merged.Layers.empty())
      return i18n::Errorf("no profile yet: complete onboarding first",
                          "ainda não há perfil: conclua a configuração inicial primeiro");

    tasks::InterviewExperienceRequest request;
    request.Profile = answers::ForService(std::move(merged.Profile), {});
    request.Bank = TRY(store.Achievements());
    request.Turns = std::move(turns);
    request.Turns.makePresent();
    request.Finish = finish;
    // TRY returns from this inner function only, so a missing client and a failed request both get
    // the "interview: " in front.
    auto step = [&]() -> Result<tasks::InterviewExperienceResponse> {
      return TRY(service_.Client())->InterviewExperience(core_.Run(), std::move(request));
    }();
    if (!step) return fail("interview: {}", step.error());

    if (const auto noted = store.AddUsage({.Task = std::string(task), .At = Time::now()}); !noted)
      log::error("record {} usage: {}", task, noted.error());
    // Skipped questions alone are no interview and don't put off the next one.
    if (told) NoteInterview(store);
    // The page must not be told of a draft that isn't there; the interview ends instead.
    if (step->Kind == draft && !step->Draft) step->Kind = over;
    return step;
  });
}

}  // namespace quillon::app
