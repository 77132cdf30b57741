#pragma once
// What the pipeline needs from outside. It knows neither the service's client nor the browser nor the window: the
// program hands in collaborators that do, and tests hand in simple ones.
//
// Collaborators are called on whatever thread needs them, several at once, and never under a lock of the pipeline.
// Whatever takes a Context returns soon after it ended.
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

// A search whose results the service is still collecting fails with this: the board is read again a little later.
inline const Error ErrSearchPending{"search results are on their way"};
// A board whose newest postings came, but not those that a search of it would have added, fails with this.
inline const Error ErrReadInPart{"searching it for your roles"};

struct DiscoverOptions {
  std::map<std::string, Time, std::less<>> Since;  // when a board ("source:slug") was last read
  std::vector<std::string> Queries;                // search words of this run, for boards that are searched
};
class Discoverer {
 public:
  virtual ~Discoverer() = default;
  // Calls `report` once for every board, on the calling thread, as each is done. Returns when all are.
  virtual void Discover(const Context& context, const std::vector<jobs::Board>& boards, const DiscoverOptions& options,
                        const std::function<void(ats::BoardResult)>& report) = 0;
  // The posting with what its listing left out; ats::ErrPostingClosed when it is gone.
  virtual Result<jobs::Job> Details(const Context& context, const jobs::Job& job) = 0;
  // Which saved postings are still open.
  virtual void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs,
                             const ats::CheckOptions& options,
                             const std::function<void(const ats::PostingCheck&)>& report) = 0;
};

// ---- the Quillon service ------------------------------------------------------------------------------------------

// Calls fail with tasks::ErrNotSignedIn while nobody is signed in, and so that tasks::Unsupported says so when the
// service doesn't know them yet.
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

// Makes documents as bytes; the pipeline writes the files.
class Renderer {
 public:
  struct Documents {
    std::string PDF, DOCX;
  };
  virtual ~Renderer() = default;
  virtual Result<Documents> Resume(const Context&, const resume::Resume&) = 0;
  // A PDF. Its paper is the one usual where the candidate lives; `language` is that of the résumé.
  virtual Result<std::string> CoverLetter(const Context&, std::string_view name, const resume::Contact& contact,
                                          std::string_view letter, std::string_view language) = 0;
  // "Nora-Vale-Resume-Acme.pdf"
  virtual std::string FileName(std::string_view company, std::string_view extension, const resume::Resume&) const = 0;
};

// ---- the rest of the program --------------------------------------------------------------------------------------

// Who is signed in with the Quillon service, as the service says.
struct ConfirmedAccount {
  bool SignedIn = false;
  std::string UserID;
};

class Program {
 public:
  virtual ~Program() = default;
  virtual Result<profile::Profile> Profile(const Context&) = 0;  // merged, as it is now
  // Sends an event to the page, with its payload as JSON. It must not call the pipeline on the same thread.
  virtual void Emit(std::string event, std::string payload) = 0;
  virtual void Notify(std::string_view title, std::string_view body) = 0;  // on the desktop
  virtual void ReportRunError(std::string_view text) = 0;

  virtual std::string Account() = 0;  // the signed-in user's id, or empty
  virtual Result<ConfirmedAccount> ConfirmAccount(const Context&) = 0;
  // Held while applications are sent: nothing that they use is updated meanwhile. An error when the program is about to
  // restart for an update.
  virtual Result<Gate::Hold> BeginApply(const Context&) = 0;
};

// ---- all of it ----------------------------------------------------------------------------------------------------

struct Options {
  store::Store* Store = nullptr;  // must outlive the pipeline

  std::shared_ptr<pipeline::Discoverer> Discoverer;
  std::shared_ptr<pipeline::TaskClient> Tasks;
  std::shared_ptr<pipeline::Renderer> Renderer;
  std::shared_ptr<pipeline::Program> Program;
  std::shared_ptr<pipeline::Applier> Applier;  // none: no form can be filled in

  const quillon::Clock* Clock = nullptr;  // of every time stamp, age and wait; none: the system's
  std::function<Duration()> SendPause;    // between two automatic applications; none: two to eight minutes, at random
  std::string Computer;                   // names the one that it runs on; empty: as the system does
  std::filesystem::path FilesDir;         // of documents and screenshots; empty: "files" beside the database
};

}  // namespace quillon::pipeline
