#pragma once
// What stands in for the service's intelligence: plain rules over what the request says. The same request always gets
// the same answer, and nothing is claimed that the request doesn't hold.
#include <string>
#include <string_view>
#include <vector>

#include "service/speech.h"
#include "sites/searches.h"
#include "tasks/boards.h"
#include "tasks/forms.h"
#include "tasks/interview.h"
#include "tasks/linkedin.h"
#include "tasks/scoring.h"

namespace quillon::standins {

// ---- titles and skills
judge::TitleClass ClassifyTitle(std::string_view title);
inline constexpr std::string_view ClassifierVersion = "stand-in-1";
// Whether a text names a skill as such: "Go-to-market" is no Go, and "at rest" is no REST.
bool NamesSkill(std::string_view text, std::string_view skill);
// Skills that a text names: those of the stand-in's own list and the given ones, as they are spelled there.
std::vector<std::string> NamedSkills(std::string_view text, const std::vector<std::string>& more = {});
// The tools that a posting's work is done with: those in its title, or the programming languages that it asks for.
std::vector<std::string> MainTools(const jobs::Job& job);
// What a profile lists as skills and certificates, languages in any spelling among it. What else it tells of somebody's
// work proves none.
class Mastered {
 public:
  explicit Mastered(const profile::Profile& profile);
  bool has(std::string_view skill) const;

 private:
  std::vector<std::string> skills_;
  std::vector<std::string_view> languages_;
};

// ---- postings
tasks::ScoreJobResponse ScoreJob(const tasks::ScoreJobRequest& request, const Time& now);
tasks::TriageJobsResponse TriageJobs(const tasks::TriageJobsRequest& request, const Speech& say);
tasks::TailorResumeResponse TailorResume(const tasks::TailorResumeRequest& request, const Time& now);
// With the imitated employers' sites beside it, the postings lead to their forms.
tasks::SearchJobsResponse SearchJobs(const sites::GoogleJobsSearch& search, const std::string& address, const Time& now,
                                     bool employersSites);
std::string PostingPage(std::string_view id);  // of a posting that a search invented

// ---- the profile
struct Extraction {
  profile::Profile Profile;
  std::vector<std::string> Remarks;  // what was read and has no place in it: wishes, leaves, personal data
};
Extraction ReadResume(std::string_view text);
profile::Profile ExtractProfile(std::string_view text);  // the same without the remarks
// What is missing, what doesn't look right, and what its résumé said beside it.
std::vector<profile::Gap> ReviewProfile(const profile::Profile& profile, const Speech& say,
                                        const std::vector<std::string>& remarks = {});

// ---- forms
// What a field asks for, in the words of the form engine; "question" when it is no known fact.
std::string FieldIntent(std::string_view label, std::string_view kind);
tasks::MapFormResponse MapForm(const tasks::MapFormRequest& request);
tasks::FieldAnswer AnswerField(const tasks::AnswerField& field, const profile::Profile& profile, const jobs::Job* job,
                               const std::vector<profile::Achievement>& achievements, const Time& now);
tasks::ClassifyConfirmationResponse ClassifyConfirmation(const tasks::ClassifyConfirmationRequest& request);

// ---- LinkedIn and the interview
tasks::OptimizeLinkedInResponse OptimizeLinkedIn(const tasks::OptimizeLinkedInRequest& request, const Time& now);
tasks::DraftOutreachResponse DraftOutreach(const tasks::DraftOutreachRequest& request, const Time& now);
tasks::InterviewExperienceResponse InterviewExperience(const tasks::InterviewExperienceRequest& request,
                                                       const Time& now);

}  // namespace quillon::standins
