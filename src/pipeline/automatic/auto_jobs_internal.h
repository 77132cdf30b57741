#pragma once
// The review queue as automatic mode sees it: what it applies to next, and what it leaves to the user, and why.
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

// What automatic mode couldn't do for a job. Stored, and told to the page.
inline constexpr std::string_view YourselfLogin = "login";      // the site wants an account or a sign-in
inline constexpr std::string_view YourselfCaptcha = "captcha";  // it showed one
inline constexpr std::string_view YourselfForm = "form";        // its form can't be completed
inline constexpr std::string_view YourselfCode = "code";        // it takes the application only with an emailed code
inline constexpr std::string_view YourselfReview = "review";    // filled in with an adapter that isn't installed yet
// Found out anew each time:
inline constexpr std::string_view YourselfEligibility = "eligibility";  // it may not be open to the candidate
inline constexpr std::string_view YourselfLevel = "level";              // it is of a level that he didn't choose
inline constexpr std::string_view YourselfPay = "pay";                  // it pays less than he wants
inline constexpr std::string_view YourselfUnsupported = "unsupported";  // it doesn't send on this site
inline constexpr std::string_view YourselfUnlisted = "unlisted";        // a link led to it, no company's own board
inline constexpr std::string_view YourselfWishes = "wishes";      // something that he wishes for speaks against it
inline constexpr std::string_view YourselfResume = "resume";      // he wants it to get his plain résumé
inline constexpr std::string_view YourselfSent = "perhaps_sent";  // he must find out whether it was sent
// Why a job waits that it will send itself.
inline constexpr std::string_view WaitsDocuments = "documents";  // they are being made
inline constexpr std::string_view WaitsCompany = "company";      // that has had enough applications lately
inline constexpr std::string_view WaitsElsewhere = "elsewhere";  // the opening was settled through another board
inline constexpr std::string_view WaitsQuestions = "questions";  // its form asks what nobody has answered
inline constexpr std::string_view WaitsMail = "mail";            // the site wants his e-mail address confirmed
inline constexpr std::string_view WaitsAgain = "again";          // the site or the service failed

class AutoJobs {
 public:
  AutoJobs(const Common& common, const FillableForms& forms, const Tailoring& tailoring, const JobViews& views,
           Wishes& wishes)
      : common_(common), forms_(forms), tailoring_(tailoring), views_(views), wishes_(wishes) {}

  // Every queued job that is good enough is the next one, in one of these lists, or already being sent.
  Result<std::vector<YourselfJob>> ApplyYourselfJobs(const Context& context);
  Result<std::vector<WaitingJob>> WaitingJobs(const Context& context);

  // The best job that could be applied to now, but for those that were tried already.
  std::optional<store::JobRecord> next(const profile::Profile& profile, const std::set<std::string>& tried);
  // When one that waits is to be tried again.
  std::optional<Time> nextTry(const profile::Profile& profile);
  // Whether a job that was chosen earlier would still be: the user may have changed his limits or filters, or have
  // applied to it elsewhere. Its status isn't looked at.
  bool wanted(store::JobRecord job, const profile::Profile& profile);
  // Whether the user has to answer something before this dry run can become a clean one.
  bool asks(const jobs::Job& job, const store::ApplyRun& dryRun, const profile::Profile& profile) const;

  struct Left {
    store::JobRecord Job;
    std::string Reason;
  };
  Result<std::vector<Left>> leftToUser(const profile::Profile& profile);
  void leaveToUser(std::string_view id, std::string_view reason);
  void signedIn(std::string_view source);  // the user went to sign in: its jobs get another try
  void retryNow();                         // he resumed: what failed a moment ago needn't rest

 private:
  class Doubts;
  using Marks = std::map<std::string, std::string, std::less<>>;   // reasons by job id
  using Companies = std::map<std::string, std::set<std::string>>;  // the jobs applied to lately, by EmployerKey
  Result<Marks> marks() const;
  Result<void> changeMarks(const std::function<void(Marks&)>& change);
  Result<Companies> companies() const;
  Result<std::vector<store::JobRecord>> queue(const profile::Profile& profile) const;  // what is good enough
  Result<std::vector<WaitingJob>> waiting(const profile::Profile& profile);
  std::shared_ptr<Doubts> doubts(const profile::Profile& profile);

  struct Look;  // what one look at the queue goes by
  Result<Look> look(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile);
  // Why only the user can send it; empty when automatic mode may.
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
  mutable std::mutex mutex_;  // of the two below, and from reading the marks to storing them
  std::shared_ptr<Doubts> doubts_;
  Time resumed_;  // zero when he hasn't since the program began
};

}  // namespace quillon::pipeline
