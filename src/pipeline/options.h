#pragma once
// What the pipeline needs from outside. It knows nothing of the service's client, the browser or the window: the
// program passes in objects that do, and tests pass in simple ones.
//
// These are called from several threads at the same time, and never with a lock of the pipeline held. Functions that
// take a Context must return soon after it has ended.
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ats/discover.h"
#include "base/task.h"
#include "pipeline/applier.h"
#include "resume/resume.h"
#include "tasks/boards.h"
#include "tasks/forms.h"
#include "tasks/scoring.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

// ---- job boards ---------------------------------------------------------------------------------------------------

// The error of a search whose results the service is still collecting. The board is read again a little later.
inline const Error ErrSearchPending{"search results are on their way"};
// The error of a board whose newest postings were read, but which couldn't be searched for the candidate's roles.
inline const Error ErrReadInPart{"searching it for your roles"};

struct DiscoverOptions {
  std::map<std::string, Time, std::less<>> Since;  // when each board was last read, by "source:slug"
  std::vector<std::string> Queries;                // what to search for on boards that can be searched
};
class Discoverer {
 public:
  virtual ~Discoverer() = default;
  // Reads all boards. Calls `report` once for each, on the calling thread, as soon as it is done.
  virtual void Discover(const Context& context, const std::vector<jobs::Board>& boards, const DiscoverOptions& options,
                        const std::function<void(ats::BoardResult)>& report) = 0;
  // Completes a posting with what its listing has left out. Fails with ats::ErrPostingClosed when it has closed.
  virtual Result<jobs::Job> Details(const Context& context, const jobs::Job& job) = 0;
  // Finds out which of these postings are still open.
  virtual void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs,
                             const ats::CheckOptions& options,
                             const std::function<void(const ats::PostingCheck&)>& report) = 0;
};

// ---- the Quillon service ------------------------------------------------------------------------------------------

// The requests to the Quillon service. They fail with tasks::ErrNotSignedIn while nobody is signed in. If the service
// doesn't know a request yet, tasks::Unsupported is true for the error.
class TaskClient {
 public:
  virtual ~TaskClient() = default;
  // jobs
  virtual Result<tasks::ScoreJobResponse> ScoreJob(const Context&, const tasks::ScoreJobRequest&) = 0;
  virtual Result<tasks::TailorResumeResponse> TailorResume(const Context&, const tasks::TailorResumeRequest&) = 0;
  virtual Result<tasks::TriageJobsResponse> TriageJobs(const Context&, const tasks::TriageJobsRequest&) = 0;
  // forms
  virtual Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context&, const tasks::AnswerQuestionRequest&) = 0;
  virtual Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context&,
                                                                 const tasks::AnswerQuestionsRequest&) = 0;
  virtual Result<tasks::MapFormResponse> MapForm(const Context&, const tasks::MapFormRequest&) = 0;
  virtual Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(
      const Context&, const tasks::ClassifyConfirmationRequest&) = 0;
  // boards and titles
  virtual Result<tasks::ClassifyTitlesResponse> ClassifyTitles(const Context&,
                                                               const std::vector<std::string>& titles) = 0;
  virtual Result<tasks::PicksResponse> BoardPicks(const Context&, const tasks::PicksRequest&) = 0;
  virtual Result<void> ReportBoards(const Context&, const std::vector<tasks::BoardReport>&) = 0;
};

// ---- documents ----------------------------------------------------------------------------------------------------

// Makes documents and returns their bytes. The pipeline writes the files.
class Renderer {
 public:
  struct Documents {
    std::string PDF, DOCX;
  };
  virtual ~Renderer() = default;
  virtual Result<Documents> Resume(const Context&, const resume::Resume&) = 0;
  // A PDF, with the paper size that is usual where the candidate lives. `language` is that of the résumé.
  virtual Result<std::string> CoverLetter(const Context&, std::string_view name, const resume::Contact& contact,
                                          std::string_view letter, std::string_view language) = 0;
  // "Nora-Vale-Resume-Acme.pdf"
  virtual std::string FileName(std::string_view company, std::string_view extension, const resume::Resume&) const = 0;
};

// ---- the rest of the program --------------------------------------------------------------------------------------

// The account that is signed in, confirmed by the Quillon service.
struct ConfirmedAccount {
  bool SignedIn = false;
  std::string UserID;
};

class Program {
 public:
  virtual ~Program() = default;
  virtual Result<profile::Profile> Profile(const Context&) = 0;  // the present profile, with all its layers
  // Sends an event to the page, with its data as JSON. It must not call the pipeline on the same thread.
  virtual void Emit(std::string event, std::string payload) = 0;
  virtual void Notify(std::string_view title, std::string_view body) = 0;  // shows a notification on the desktop
  virtual void ReportRunError(std::string_view text) = 0;

  virtual std::string Account() = 0;  // the signed-in user's id, or empty
  virtual Result<ConfirmedAccount> ConfirmAccount(const Context&) = 0;
  // Held while applications are sent, so that nothing they use is updated. Fails when the program is about to restart
  // for an update.
  virtual Result<Gate::Hold> BeginApply(const Context&) = 0;
};

// ---- all of it ----------------------------------------------------------------------------------------------------

struct Options {
  store::Store* Store = nullptr;  // must outlive the pipeline

  std::shared_ptr<pipeline::Discoverer> Discoverer;
  std::shared_ptr<pipeline::TaskClient> Tasks;
  std::shared_ptr<pipeline::Renderer> Renderer;
  std::shared_ptr<pipeline::Program> Program;
  std::shared_ptr<pipeline::Applier> Applier;  // null when no form can be filled in

  const quillon::Clock* Clock = nullptr;  // for all times and waits; null means the system's clock
  // the pause between two automatic applications; without it, two to eight minutes at random
  std::function<Duration()> SendPause;
  std::string Computer;            // the name of this computer; empty means the system's name for it
  std::filesystem::path FilesDir;  // the folder of documents and screenshots; empty means "files" beside the database
};

}  // namespace quillon::pipeline
