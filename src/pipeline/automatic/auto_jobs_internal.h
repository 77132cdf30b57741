#pragma once
// Decides which job of the review queue automatic mode applies to next, and which ones it leaves to the user, with the
// reasons.
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class FillableForms;
class JobViews;
class Tailoring;
class Wishes;

// Reasons for leaving a job to the user. These are stored with the job, and shown by the page:
inline constexpr std::string_view YourselfLogin = "login";      // the site wants an account or a sign-in
inline constexpr std::string_view YourselfCaptcha = "captcha";  // the site has shown a captcha
inline constexpr std::string_view YourselfForm = "form";        // the form can't be completed
inline constexpr std::string_view YourselfCode = "code";        // the site requires a code that it sends by e-mail
inline constexpr std::string_view YourselfReview = "review";    // the dry run used an adapter that isn't installed yet
// These are found out anew each time:
inline constexpr std::string_view YourselfEligibility = "eligibility";  // the job may not be open to the candidate
inline constexpr std::string_view YourselfLevel = "level";              // the job has a level that he didn't choose
inline constexpr std::string_view YourselfPay = "pay";                  // the job pays less than he wants
inline constexpr std::string_view YourselfUnsupported = "unsupported";  // automatic mode doesn't send on this site
// the posting comes from a link, and not from a company's own board
inline constexpr std::string_view YourselfUnlisted = "unlisted";
inline constexpr std::string_view YourselfWishes = "wishes";  // the job contradicts one of his wishes
inline constexpr std::string_view YourselfResume = "resume";  // he wants to send his own résumé to this company
// he must first find out whether an earlier application was sent
inline constexpr std::string_view YourselfSent = "perhaps_sent";
// Reasons why a job waits until automatic mode sends it:
inline constexpr std::string_view WaitsDocuments = "documents";  // its documents are being made
inline constexpr std::string_view WaitsCompany = "company";      // the company has received enough applications lately
// he has applied to the same opening on another board, or it was turned down
inline constexpr std::string_view WaitsElsewhere = "elsewhere";
inline constexpr std::string_view WaitsQuestions = "questions";  // the form has questions that nobody has answered
inline constexpr std::string_view WaitsMail = "mail";            // the site wants his e-mail address to be confirmed
inline constexpr std::string_view WaitsAgain = "again";          // the site or the service has failed

class AutoJobs {
 public:
  AutoJobs(const Common& common, const FillableForms& forms, const Tailoring& tailoring, const JobViews& views,
           Wishes& wishes)
      : common_(common), forms_(forms), tailoring_(tailoring), views_(views), wishes_(wishes) {}

  // Every queued job that is good enough is in one of these two lists, unless it is the next one or is being sent.
  Result<std::vector<YourselfJob>> ApplyYourselfJobs(const Context& context);
  Result<std::vector<WaitingJob>> WaitingJobs(const Context& context);

  // The best job to which automatic mode can apply now, without those in `tried`.
  std::optional<store::JobRecord> next(const profile::Profile& profile, const std::set<std::string>& tried);
  // When the next waiting job may be tried again.
  std::optional<Time> nextTry(const profile::Profile& profile);
  // Whether a job that was chosen earlier would still be chosen. Since then the user may have changed his limits or
  // filters, or applied to it elsewhere. The job's status isn't checked.
  bool wanted(store::JobRecord job, const profile::Profile& profile);
  // Whether the user must answer something before a dry run of this job can be complete.
  bool asks(const jobs::Job& job, const store::ApplyRun& dryRun, const profile::Profile& profile) const;

  struct Left {
    store::JobRecord Job;
    std::string Reason;
  };
  Result<std::vector<Left>> leftToUser(const profile::Profile& profile);
  void leaveToUser(std::string_view id, std::string_view reason);
  void signedIn(std::string_view source);  // the user has signed in there, so its jobs are tried again
  void retryNow();  // the user has resumed automatic mode, so jobs that have just failed are tried at once

 private:
  class Doubts;
  using Marks = std::map<std::string, std::string, std::less<>>;   // reasons by job id
  using Companies = std::map<std::string, std::set<std::string>>;  // the ids of jobs applied to lately, by EmployerKey
  Result<Marks> marks() const;
  Result<void> changeMarks(const std::function<void(Marks&)>& change);
  Result<Companies> companies() const;
  // the queued jobs that are good enough
  Result<std::vector<store::JobRecord>> queue(const profile::Profile& profile) const;
  Result<std::vector<WaitingJob>> waiting(const profile::Profile& profile);
  std::shared_ptr<Doubts> doubts(const profile::Profile& profile);

  struct Look;  // what is the same for all jobs while the queue is checked once
  Result<Look> look(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile);
  // The reason why only the user can send this job; empty when automatic mode may.
  std::string yours(const store::JobRecord& job, const Look& look) const;
  struct Wait {
    std::string_view reason;
    std::optional<Time> until = {};
  };
  std::optional<Wait> waits(const store::JobRecord& job, const Look& look) const;
  std::optional<Wait> waitsForCompany(const jobs::Job& job, const Look& look) const;
  std::optional<Wait> waitsAfterDryRun(const store::JobRecord& job, const profile::Profile& profile) const;
  bool settledElsewhere(const jobs::Job& job) const;
  bool overcome(const jobs::Job& job, std::string_view reason, const profile::Profile& profile) const;

  const Common& common_;
  const FillableForms& forms_;
  const Tailoring& tailoring_;
  const JobViews& views_;
  Wishes& wishes_;
  mutable std::mutex mutex_;  // protects the two members below; held from reading the marks until they are stored
  std::shared_ptr<Doubts> doubts_;
  Time resumed_;  // when he has resumed automatic mode; zero if he hasn't since the program started
};

}  // namespace quillon::pipeline
