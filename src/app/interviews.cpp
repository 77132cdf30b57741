/*
 * Lists, saves and deletes interviews in the store, entering Core for each call. A save also
 * shortens the texts and may move the application on, and then tells the page that jobs changed.
 */
#include "app/interviews.h"

#include "base/text.h"

namespace quillon::app {
namespace {

constexpr size_t longestInterviewer = 200, longestNotes = 5000;  // characters

// Trims before the cut, so that leading blanks don't use up the limit, and again after it, because
// the cut can fall right behind a space.
std::string cut(std::string_view text, size_t most) {
  text = text::trim(text);
  return std::string(text::trim(text::firstCharacters(text, most)));
}

}  // namespace

Result<std::vector<store::Interview>> Interviews::ListInterviews() {
  return core_.Enter([](store::Store& store) { return store.AllInterviews(); });
}

Result<std::vector<store::Interview>> Interviews::UpcomingInterviews() {
  return core_.Enter([](store::Store& store) { return store.UpcomingInterviews(Time::now() - 2h, 10); });
}

Result<store::Interview> Interviews::SaveInterview(store::Interview interview) {
  return core_.Enter([&](store::Store& store) -> Result<store::Interview> {
    interview.Interviewer = cut(text::squash(interview.Interviewer), longestInterviewer);
    interview.Notes = cut(interview.Notes, longestNotes);
    const Time now = Time::now();
    auto saved = TRY(store.SaveInterview(interview, now));
    const auto application = store.Application(saved.JobID);
    // Only these two statuses move on. An application that already has an offer keeps it when a
    // further interview is saved.
    if (application && (application->Status == store::AppApplied || application->Status == store::AppReplied)) {
      // Uses the time of the save, so both records agree on when it happened.
      TRY(store.SetApplicationStatusOnly(saved.JobID, store::AppInterview, now));
      core_.Send("jobs:changed", "{}");
    }
    return saved;
  });
}

Result<void> Interviews::DeleteInterview(int64_t id) {
  return core_.Enter([&](store::Store& store) { return store.DeleteInterview(id); });
}

}  // namespace quillon::app
