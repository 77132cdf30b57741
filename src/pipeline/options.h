#pragma once
// What the pipeline needs from outside. It knows neither the service's client nor the browser nor the window: the
// program hands in collaborators that do, and tests hand in simple ones.
//
// Collaborators and hooks are called on whatever thread needs them, several at once, and never under a lock of the
// pipeline. Whatever takes a Context returns soon after it ended.
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ats/discover.h"
#include "resume/resume.h"
#include "tasks/boards.h"
#include "tasks/forms.h"
#include "tasks/scoring.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

class Applier;
class AdapterUpdater;
class FormMapper;
class Confirmer;

// ---- reading job boards -------------------------------------------------------------------------------------------
// A discoverer may also be a StreamDiscoverer, a DetailFetcher or a PostingChecker; whoever needs that tries a
// dynamic_cast.

// A search whose results the service is still collecting fails with this: the board is read again a little later.
inline const Error ErrSearchPending{"search results are on their way"};

class Discoverer {
 public:
  struct Found {
    std::vector<jobs::Job> Jobs;
    std::vector<Error> Errors;  // one for each board that failed
  };
  virtual ~Discoverer() = default;
  virtual Found Discover(const Context& context, const std::vector<jobs::Board>& boards) = 0;
};

struct DiscoverOptions {
  std::map<std::string, Time, std::less<>> Since;  // when a board ("source:slug") was last read
  std::vector<std::string> Queries;                // search words of this run, for boards that are searched
};
class StreamDiscoverer {
 public:
  virtual ~StreamDiscoverer() = default;
  // Calls `report` once for every board, on the calling thread, as each is done. Returns when all are.
  virtual void DiscoverStream(const Context& context, const std::vector<jobs::Board>& boards,
                              const DiscoverOptions& options, const std::function<void(ats::BoardResult)>& report) = 0;
};
using DetailFetcher = ats::Detailer;  // a posting with what its listing left out; ats::ErrPostingClosed when gone
using PostingChecker = ats::PostingChecker;  // which saved postings are still open

// ---- the Quillon service ------------------------------------------------------------------------------------------

// Scores, tailors and answers. It may also be a QuickScorer or a FormBrain. See brain.h.
class Brain {
 public:
  virtual ~Brain() = default;
  virtual Result<tasks::AnswerQuestionResponse> Answer(const Context&, const tasks::AnswerQuestionRequest&) = 0;
  virtual Result<tasks::ScoreJobResponse> Score(const Context&, const profile::Profile&, const jobs::Job&) = 0;
  virtual Result<tasks::TailorResumeResponse> Tailor(const Context&, const profile::Profile&, const jobs::Job&) = 0;
};
class QuickScorer {
 public:
  virtual ~QuickScorer() = default;
  // The score, cheaper; its reasons may be missing and are asked for later.
  virtual Result<tasks::ScoreJobResponse> ScoreQuick(const Context&, const profile::Profile&, const jobs::Job&) = 0;
};
class FormBrain {
 public:
  virtual ~FormBrain() = default;
  virtual Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context&,
                                                                 const tasks::AnswerQuestionsRequest&) = 0;
};
class Triager {
 public:
  virtual ~Triager() = default;
  virtual Result<tasks::TriageJobsResponse> TriageJobs(const Context&, const tasks::TriageJobsRequest&) = 0;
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

// ---- all of it ----------------------------------------------------------------------------------------------------

// The merged profile as it is now. An error: no profile can be read.
using ProfileSource = std::function<Result<profile::Profile>(const Context&)>;

// Who is signed in with the Quillon service, as the service says.
struct ConfirmedAccount {
  bool SignedIn = false;
  std::string UserID;
};

struct Options {
  store::Store* Store = nullptr;  // must outlive the pipeline

  std::shared_ptr<pipeline::Discoverer> Discoverer;
  std::shared_ptr<pipeline::Brain> Brain;
  std::shared_ptr<pipeline::Renderer> Renderer;
  std::shared_ptr<pipeline::Applier> Applier;  // applier.h
  ProfileSource Profiles;
  std::shared_ptr<pipeline::Triager> Triager;  // none: runs score without triage
  std::shared_ptr<pipeline::FormMapper> FormMapper;
  std::shared_ptr<pipeline::Confirmer> Confirmer;
  std::shared_ptr<pipeline::AdapterUpdater> AdapterUpdates;

  // Sends an event to the page, with its payload as JSON. It must not call the pipeline on the same thread.
  std::function<void(std::string event, std::string payload)> Emit;
  const quillon::Clock* Clock = nullptr;  // of every time stamp, age and wait; none: the system's
  std::filesystem::path FilesDir;         // of documents and screenshots; empty: "files" beside the database

  // Which postings the program can fill in: by an adapter of the site; without the user; at a first try. Without the
  // first, none; without the second, those of the first; without the third, none more.
  std::function<bool(const jobs::Job&)> CanAutoApply, AutoReady, CanTryApply;
  std::function<bool(const jobs::Job&)> NeedsAdapterPin;  // a submit must use the adapter of the reviewed dry run

  std::function<std::string()> Account;  // the signed-in user's id, or empty
  std::function<Result<ConfirmedAccount>(const Context&)> ConfirmAccount;
  std::function<void(std::string title, std::string body)> Notify;  // on the desktop
  // Taken before each automatic sending and given back after it; an error while an update is being installed.
  std::function<Result<std::function<void()>>()> ApplyHold;

  std::function<Result<void>(const Context&, const std::vector<tasks::BoardReport>&)> ReportBoards;
  std::function<Result<tasks::PicksResponse>(const Context&, const tasks::PicksRequest&)> Picks;
  std::function<Result<tasks::ClassifyTitlesResponse>(const Context&, const std::vector<std::string>& titles)>
      ClassifyTitles;
  std::function<void(std::string_view text)> ReportRunError;
};

}  // namespace quillon::pipeline
