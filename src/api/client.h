#pragma once
// The one client of the Quillon service. Every call runs through the same frame: bearer token, language, time limit,
// one repetition with a fresh token after a 401, and a refusal as a tasks::Error.
//
// All operations may run at the same time. A call works with the address and credentials that were set when it began.
// Calls follow no redirect: the bearer token and the profile go to the service alone.
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/account.h"
#include "net/http.h"
#include "sites/searches.h"
#include "tasks/boards.h"
#include "tasks/feedback.h"
#include "tasks/forms.h"
#include "tasks/interview.h"
#include "tasks/linkedin.h"
#include "tasks/profile_copy.h"
#include "tasks/scoring.h"

namespace quillon::api {

// Who supplies the bearer tokens of a signed-in user (auth::Session does).
class TokenSource {
 public:
  virtual ~TokenSource() = default;
  // A fresh token after the service refused the old one.
  virtual Result<std::string> Refresh(const Context& context, std::string_view old) = 0;
  virtual bool SignedIn() const = 0;
  virtual Result<std::string> Token(const Context& context) = 0;
  // The address that the sign-in belongs to: it is never sent to another one.
  virtual std::optional<std::string> BaseURL() const { return std::nullopt; }
};

// An upload of the profile was refused, because the copy changed since the version it was based on.
struct ProfileConflictError {
  tasks::ProfileSnapshot Current;
  std::string text() const { return "the synced profile changed on another device"; }
};
// The account's copy of the profile was deleted.
struct ProfileDeletedError {
  int64_t Version = 0;
  Time DeletedAt;
  std::string Device;
  std::string text() const { return "the synced profile was deleted"; }
};
inline const Error ErrNoSyncedProfile{"no synced profile"};  // the account has no copy yet

struct Credentials {
  std::string BaseURL, Token;
  std::shared_ptr<TokenSource> Session = nullptr;
};

class Client {
 public:
  struct Options {
    std::string BaseURL;
    std::string Token;  // a fixed key; empty when the session supplies tokens
    std::shared_ptr<TokenSource> Session;
    Duration Timeout = 90s;       // of an ordinary call; zero is no limit
    net::Client* HTTP = nullptr;  // null: the shared one
  };
  explicit Client(Options options) : options_(std::move(options)) {}

  // ---- credentials
  void SetAccount(std::string baseURL, std::string key, std::shared_ptr<TokenSource> session);
  void SetCredentials(std::string baseURL, std::string key);
  api::Credentials Credentials() const;
  // Ask this before a call that needs an account, and answer tasks::ErrNotSignedIn when it is false.
  bool HasCredentials() const;
  // The same client with another token source: binds calls to one sign-in.
  std::shared_ptr<Client> WithSession(std::shared_ptr<TokenSource> session) const;

  // ---- tasks
  Result<tasks::ExtractProfileResponse> ExtractProfile(const Context&, std::string_view source, std::string_view text);
  Result<List<profile::Gap>> ReviewProfile(const Context&, const profile::Profile&);
  Result<tasks::ScoreJobResponse> ScoreJob(const Context&, const profile::Profile&, const jobs::Job&);
  Result<tasks::ScoreJobResponse> ScoreJobWith(const Context&, tasks::ScoreJobRequest);
  Result<tasks::TailorResumeResponse> TailorResume(const Context&, const profile::Profile&, const jobs::Job&);
  Result<tasks::TailorResumeResponse> TailorResumeWith(const Context&, const tasks::TailorResumeRequest&);
  Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context&, const tasks::AnswerQuestionRequest&);
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context&, const tasks::AnswerQuestionsRequest&);
  Result<tasks::OptimizeLinkedInResponse> OptimizeLinkedIn(const Context&, tasks::OptimizeLinkedInRequest);
  Result<tasks::DraftOutreachResponse> DraftOutreach(const Context&, tasks::DraftOutreachRequest);
  Result<tasks::SearchJobsResponse> SearchJobs(const Context&, const sites::GoogleJobsSearch&);
  Result<tasks::TriageJobsResponse> TriageJobs(const Context&, const tasks::TriageJobsRequest&);
  Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(const Context&,
                                                                   const tasks::ClassifyConfirmationRequest&);
  Result<tasks::MapFormResponse> MapForm(const Context&, const tasks::MapFormRequest&);
  Result<tasks::InterviewExperienceResponse> InterviewExperience(const Context&, tasks::InterviewExperienceRequest);

  // ---- boards and titles
  Result<tasks::BoardReportsResponse> ReportBoards(const Context&, const std::vector<tasks::BoardReport>&);
  Result<tasks::PicksResponse> BoardPicks(const Context&, const tasks::PicksRequest&);
  Result<tasks::ClassifyTitlesResponse> ClassifyTitles(const Context&, const std::vector<std::string>& titles);
  Result<tasks::BoardSearchResponse> SearchBoards(const Context&, std::string_view query);

  // ---- the profile copy; fails with ErrNoSyncedProfile, ProfileDeletedError or ProfileConflictError where they apply
  Result<tasks::ProfileSnapshot> GetProfile(const Context&);
  Result<tasks::ProfileSnapshot> PutProfile(const Context&, int64_t baseVersion, json::Raw snapshot,
                                            std::string_view deviceName, bool replaceDeleted);
  Result<void> DeleteProfile(const Context&, std::string_view deviceName);

  Result<tasks::FeedbackReceipt> SendFeedback(const Context&, const tasks::FeedbackRequest&);

  // ---- the account
  Result<api::SignInOptions> SignInOptions(const Context&);  // needs no sign-in
  Result<api::AccountDetails> AccountDetails(const Context&);
  Result<api::AccountDetails> SetAccountName(const Context&, std::string_view name);
  Result<void> ChangePassword(const Context&, std::string_view current, std::string_view next);
  Result<std::string> ChangeEmail(const Context&, std::string_view email,
                                  std::string_view password);  // a development link
  Result<std::vector<AccountSession>> AccountSessions(const Context&);
  Result<void> RevokeAccountSession(const Context&, std::string_view id);
  Result<int64_t> RevokeOtherSessions(const Context&);
  Result<void> DeleteAccount(const Context&, std::string_view password);
  Result<api::Me> Me(const Context&);

 private:
  struct Call {
    std::string_view Method = "POST";
    std::string Path;  // may carry a query
    Duration Limit{};
    std::optional<std::string> Body;
    std::vector<net::Header> Headers;
  };
  struct Exchange {
    int Status = 0;
    std::string Body;
  };
  // One whole call: the body of a successful answer.
  Result<std::string> send(const Context& context, const Call& call);
  // One exchange, without interpretation.
  Result<Exchange> roundTrip(const Context& context, const std::string& base, const std::string& token,
                             const Call& call);
  template <class Answer>
  Result<Answer> ask(const Context& context, const Call& call);
  template <class Answer, class Request>
  Result<Answer> task(const Context& context, std::string_view name, const Request& request, Duration atLeast = {});

  mutable std::mutex mutex_;  // guards the address, key and session in options_
  Options options_;
};

// The language of task requests: "pt-BR", or empty for English.
std::string AppLanguage();

}  // namespace quillon::api
