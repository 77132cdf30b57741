#pragma once
// The local database, "quillon.db" in the data folder: the only way to everything the program keeps.
//
// One Store serves the whole process, and any number of threads may call it at once. Changes wait for each other, first
// come, first served; what screens show is read beside them and waits for none. Another process may use the same file
// meanwhile. An operation that changes several rows changes all of them or none. What an operation reported as stored
// is on the disk: no crash and no power cut takes it back. Operations take no Context and run to their end.
//
// The database's own failures ("database or disk is full", "database is locked", …) come back as they are. Where
// nothing is said, a missing row is no failure. A time that can't be read is the zero time.
//
// Records that few callers need are only named here: include store/linkedin_records.h, store/answer_records.h,
// store/board_records.h or store/profile_records.h for them.
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "profile/seen.h"
#include "store/document_records.h"
#include "store/errors.h"
#include "store/job_records.h"
#include "store/run_records.h"
#include "store/state_keys.h"

namespace quillon::profile {
struct Achievement;
}
namespace quillon::tasks {
struct Recruiter;
}
namespace quillon::judge {
struct TitleClass;
class Classifier;
}  // namespace quillon::judge

namespace quillon::store {

struct AppliedSuggestion;
struct CachedAnswer;
struct FormAnswers;
struct JobPoster;
struct LearnedBoard;
struct LearnedSighting;
struct LinkedInSuggestions;
class LookedAt;
struct ManualAnswer;
struct ManualQuestion;
struct OutreachDraft;
struct OutreachExtra;
struct OutreachStats;
struct PicksCache;
struct StatsSnapshot;
struct SyncData;

// The first instant of the day that this time's own calendar reading lies in.
Time StartOfDay(const Time& time);

struct LeaseState {
  bool HeldByOther = false;
  int64_t PID = 0;  // of the holder, whoever it is; 0 when there is none
  std::string Owner;
};

using FieldsByJob = std::unordered_map<std::string, std::vector<FieldResult>>;

struct Recovered {
  int64_t Requeued = 0;  // jobs whose attempt never came to the click
  int64_t Failed = 0;    // jobs that may have been sent
};

class Connection;

class Store {
 public:
  // Creates the folder (mode 0700) and the database as needed and brings an older one up to date, after a copy of it
  // was put beside it. A database written by a newer program is refused and left as it is.
  static Result<std::unique_ptr<Store>> Open(const std::filesystem::path& folder);
  ~Store();
  // Waits for the call that is running. Every later call fails.
  Result<void> Close();
  const std::filesystem::path& Dir() const { return folder_; }

  // ---- app state: small values under dotted names -----------------------------------------------------------------
  // Each name has its row in store/state_keys.cpp; none other can be written.

  // Empty when there is none; an absent value and an empty one are the same.
  Result<std::string> Get(std::string_view key);
  Result<void> Set(std::string_view key, std::string_view value);
  // Reads JSON over `value`, which keeps what the text lacks. False when nothing is stored.
  template <class T>
  Result<bool> GetJSON(std::string_view key, T& value) {
    std::string text = TRY(Get(key));
    if (text.empty()) return false;
    if (auto read = json::readOver(value, text); !read) return fail("app_state {}: {}", key, read.error());
    return true;
  }
  template <class T>
  Result<void> SetJSON(std::string_view key, const T& value) {
    return Set(key, json::write(value));
  }
  // A stored list of texts.
  Result<std::vector<std::string>> List(std::string_view key);
  // Appends the item unless the list holds it already. A stored value that is no list counts as an empty one.
  Result<void> AddToList(std::string_view key, std::string_view item);

  // False when no settings were ever saved; they are stored without defaults and limits.
  Result<bool> LoadSettings(Settings& settings) { return GetJSON(SettingsKey, settings); }
  Result<void> SaveSettings(const Settings& settings) { return SetJSON(SettingsKey, settings); }

  // A lease keeps two running copies of the program apart. Whoever holds it renews it by acquiring it again; when he
  // doesn't until it lapses, anybody may take it. ErrLeaseHeld when another owner has it.
  Result<void> AcquireLease(std::string_view name, std::string_view owner, int64_t pid, Duration timeToLive,
                            const Time& now);
  Result<void> ReleaseLease(std::string_view name, std::string_view owner);  // somebody else's stays
  Result<LeaseState> LeaseHeldByOther(std::string_view name, std::string_view owner, const Time& now);

  // ---- jobs -------------------------------------------------------------------------------------------------------

  // Stores new postings and refreshes known ones, whose status, score and reasons stay. A posting whose details are
  // pending never replaces one that has them. Answers the ids that were new, in their order.
  Result<std::vector<std::string>> UpsertJobs(const std::vector<jobs::Job>& postings, const Time& now);
  // Replaces a stored posting whose details were read. ErrNotFound when it isn't stored.
  Result<void> SaveJobDetails(const jobs::Job& posting, const Time& now);
  // An error that wraps ErrNotFound when there is no such job.
  Result<JobRecord> Job(std::string_view id);
  Result<JobList> ListJobs(const JobFilter& filter);
  Result<std::vector<JobRecord>> JobsWithStatus(std::string_view status);  // best score first
  // Scored jobs that should get documents: no dealbreaker, none made yet. Best score first.
  Result<std::vector<JobRecord>> ToTailor(int64_t minimumScore, int64_t limit);
  Result<std::map<JobStatus, int64_t>> CountByStatus();  // every status is there

  Result<std::set<std::string, std::less<>>> KnownJobIDs(const std::vector<std::string>& ids);
  // Stored jobs that are the same opening, by judge's DedupeKey; ids in order. Keys without jobs are absent. A posting
  // that has closed, or that was set aside for its age, is no opening any more: the employer may look again. One that
  // may have been applied to stays one.
  Result<std::map<std::string, std::vector<std::string>, std::less<>>> JobIDsByDedupeKey(
      const std::vector<std::string>& keys);

  // A change of status writes the reason where the new status keeps it ("filtered", "skipped", "failed" and
  // "tailor_failed" have one) and clears the others.
  Result<void> SetJobStatus(std::string_view id, std::string_view status, std::string_view reason);  // ErrNotFound
  // Only while the job is in one of the statuses `from`: false when it is in another one. Wraps ErrNotFound.
  Result<bool> SetJobStatusIf(std::string_view id, const std::vector<std::string_view>& from, std::string_view to,
                              std::string_view reason);
  // Brings back to the queue those of the jobs that were filtered for exactly this reason; answers their ids.
  Result<std::vector<std::string>> RequeueFiltered(const std::vector<std::string>& ids, std::string_view reason);
  // Stores the score in any case; the status moves only from `from`, and the answer tells whether it did. Wraps
  // ErrNotFound.
  Result<bool> SetScoreIf(std::string_view id, const Scored& scored, std::string_view from, std::string_view to,
                          std::string_view reason);
  Result<void> SetScore(std::string_view id, const Scored& scored, std::string_view status, std::string_view reason);

  // ---- screening --------------------------------------------------------------------------------------------------
  // The queues hold new jobs without a score, the most relevant first, then the newest. A limit below 0 is none. A
  // LinkedIn job waits apart until its details were read.

  Result<std::vector<JobRecord>> Screenable(int64_t limit, const std::vector<std::string>& except = {});
  Result<int64_t> CountScreenable(const std::vector<std::string>& except = {});
  Result<std::vector<JobRecord>> Untriaged(int64_t limit, const std::vector<std::string>& except = {});
  Result<std::vector<JobRecord>> AwaitingLinkedIn(int64_t limit, const std::vector<std::string>& except = {});
  Result<int64_t> CountAwaitingLinkedIn();
  // Deletes a LinkedIn job that nobody touched: not scored, not applied to. False when it isn't one.
  Result<bool> DeleteAwaitingLinkedIn(std::string_view id);

  // Sets a job aside by a rule of the local prefilter, when it is new or was set aside by an earlier rule. False when
  // it was neither. Wraps ErrNotFound.
  Result<bool> SetPrefiltered(std::string_view id, std::string_view reason);
  // The same for many at once, on one write to the disk; answers the ids that changed. Unknown ids are passed over.
  Result<std::vector<std::string>> SetPrefiltered(const std::vector<PrefilterReason>& reasons);
  // Makes a job new again that such a rule set aside and that has no score. Wraps ErrNotFound.
  Result<bool> Unfilter(std::string_view id);
  // The jobs without a score that are new or that such a rule set aside, a portion at a time: those behind `place`,
  // which is 0 at first and then the Place of the last one.
  Result<std::vector<store::Unjudged>> Unjudged(int64_t place, int64_t limit);
  // Their titles, each once, and some more that were judged before.
  Result<std::vector<std::string>> UnjudgedTitles();
  // Sets aside, brings back and rates in one write to the disk. Answers the ids of those that were set aside, with a
  // new reason too, or came back. Unknown ids are passed over.
  Result<std::vector<std::string>> SaveJudged(const Judged& judged);

  Result<void> SetRelevance(const std::map<std::string, int64_t>& relevance);  // 0 to 100; unknown ids are dropped
  Result<int64_t> Relevance(std::string_view id);                              // -1 when it has none
  Result<void> SaveTriage(const Triage& triage);

  // When boards were last read, by "source:slug"; boards never read are absent.
  Result<std::map<std::string, Time, std::less<>>> BoardFetches(const std::vector<std::string>& boards);
  Result<void> SetBoardFetched(std::string_view board, const Time& time);

  // The jobs that were scored by other wishes of his than these, the best first, and those in the queue before all
  // others. What he skipped, sent or set aside isn't among them, but for what only its score has skipped.
  Result<std::vector<JobRecord>> ScoredByOtherWishes(std::string_view wishes, int64_t limit,
                                                     const std::vector<std::string>& except = {});
  Result<bool> IsScoredByOtherWishes(std::string_view id, std::string_view wishes);
  // Scores of which nobody knows it count as given by these.
  Result<void> NoteWishes(std::string_view wishes);

  // Counts a failed scoring and answers how many there were. Wraps ErrNotFound.
  Result<int64_t> AddScoreFailure(std::string_view id, std::string_view error, const Time& now);
  Result<int64_t> ScoreFailures(std::string_view id);
  Result<void> ClearScoreFailures(std::string_view id);
  // A job may get its score first and its reasons later.
  Result<void> SetReasonsPending(std::string_view id, bool pending);
  Result<bool> ReasonsPending(std::string_view id);
  Result<void> SetReasons(std::string_view id, const std::vector<std::string>& reasons,
                          const std::vector<std::string>& concerns);  // no longer pending; ErrNotFound

  // ---- documents --------------------------------------------------------------------------------------------------

  // Deletes the draft that the documents were made from.
  Result<void> SaveTailored(std::string_view jobID, const store::Tailored& tailored);
  Result<std::optional<store::Tailored>> Tailored(std::string_view jobID);
  Result<void> SaveTailorDraft(std::string_view jobID, const store::TailorDraft& draft);
  Result<std::optional<store::TailorDraft>> TailorDraft(std::string_view jobID);
  Result<void> DeleteTailorDraft(std::string_view jobID);

  // ---- pipeline runs ----------------------------------------------------------------------------------------------

  Result<int64_t> StartPipelineRun(const Time& start);     // the run's id
  Result<void> FinishPipelineRun(const PipelineRun& run);  // ErrNotFound
  // Closes what an earlier process left open, jobs whose documents were just stored included. Answers how many runs.
  Result<int64_t> InterruptUnfinishedRuns(const Time& at);
  Result<std::optional<PipelineRun>> LastPipelineRun();  // the newest finished one that is no follow-up
  Result<void> AddUsage(const Usage& usage);

  // ---- attempts to apply ------------------------------------------------------------------------------------------
  // A dry run is clean when it met no error and left nothing unfilled, and counts until it is invalidated.

  Result<int64_t> AddApplyRun(const store::ApplyRun& run);  // the new id; run.ID is ignored
  // Of a submit that the site has confirmed, with all that it means: the application is noted, the job is applied to,
  // and its click is forgotten. All or nothing.
  Result<int64_t> RecordSent(const store::ApplyRun& run, const store::Application& application);
  Result<std::vector<store::ApplyRun>> ApplyRuns(std::string_view jobID);       // newest first
  Result<store::ApplyRun> ApplyRun(int64_t id);                                 // ErrNotFound
  Result<std::optional<store::ApplyRun>> LatestDryRun(std::string_view jobID);  // that is clean and counts
  // The newest dry run of each job, whatever came of it; jobs without one are absent.
  Result<std::map<std::string, store::ApplyRun, std::less<>>> LatestDryRuns(const std::vector<std::string>& jobIDs);
  // Only their fields, for lists of many jobs.
  Result<FieldsByJob> LatestDryRunFields(const std::vector<std::string>& jobIDs);
  // The same of jobs whose newest attempt is a submit that reached nobody, because answers were missing or refused.
  Result<FieldsByJob> StoppedSubmitFields(const std::vector<std::string>& jobIDs);
  // Only why these failed; jobs whose newest one didn't are absent.
  Result<std::map<std::string, std::string>> LatestDryRunErrorKinds(const std::vector<std::string>& jobIDs);
  // The job's clean dry runs up to this id no longer count. Answers how many did until now.
  Result<int64_t> InvalidateDryRuns(std::string_view jobID, int64_t upToID, std::string_view reason, const Time& now);
  Result<void> AddApplyRunSideEffects(int64_t id, const std::vector<std::string_view>& effects);  // ErrNotFound

  // ---- the click on the submit button -----------------------------------------------------------------------------

  // Called just before the button is pressed. When this succeeds, the click is on the disk: whatever happens next, the
  // next start knows that the application may have been sent. pin.ClickedAt is not used. ErrNotFound.
  Result<void> MarkSubmitClickedAs(std::string_view jobID, const Time& at, const store::SubmitPin& pin);
  Result<void> MarkSubmitClicked(std::string_view jobID, const Time& at);  // without a pin; ErrNotFound
  Result<void> ClearSubmitClicked(std::string_view jobID);                 // ErrNotFound
  Result<std::optional<store::SubmitPin>> SubmitPin(std::string_view jobID);
  // Jobs whose attempt was cut off after the click and before a confirmation, oldest click first. Ask before
  // RecoverApplying.
  Result<std::vector<JobRecord>> ClickedApplying();
  // Repairs what a process left "applying": a job whose application was confirmed is applied to, other clicked ones
  // become "failed" with this reason and get a run that tells of the click, the rest returns to the queue. Only while
  // no other process applies.
  Result<Recovered> RecoverApplying(std::string_view reason, const Time& now);
  // What was sent while the clock ran ahead counts as sent now: else it would weigh on every day until then.
  Result<void> SettleSends(const Time& now);
  Result<Time> LastSubmitClick();  // zero when there was none
  Result<int64_t> AutoSentSince(const Time& since);
  // Companies that were applied to, or clicked at, since then, by job id.
  Result<std::map<std::string, std::string>> CompaniesAppliedSince(const Time& since);

  // ---- applications and interviews --------------------------------------------------------------------------------

  Result<void> SaveApplication(const store::Application& application);  // an empty Method is "engine"
  // What the user sent himself: the job is applied to and a click of the program on it settled, and the application is
  // stored. False when the job no longer has this status.
  Result<bool> RecordSentByHand(const store::Application& application, std::string_view from);
  Result<std::vector<store::Application>> Applications();          // latest first
  Result<store::Application> Application(std::string_view jobID);  // wraps ErrNotFound, as the next two do
  Result<void> SetApplicationStatus(std::string_view jobID, std::string_view status, std::string_view notes,
                                    const Time& now);
  Result<void> SetApplicationStatusOnly(std::string_view jobID, std::string_view status, const Time& now);
  Result<std::map<AppStatus, int64_t>> ApplicationsByStatus();  // every status is there
  // What the daily limit counts: clicked submits and confirmed applications since the day began, each sending once,
  // none that the user made by hand.
  Result<int64_t> AppliedToday(const Time& now);

  // Stores a new interview (ID 0) or changes one. Wraps ErrNotFound when the job has no application.
  Result<store::Interview> SaveInterview(const store::Interview& interview, const Time& now);
  Result<void> DeleteInterview(int64_t id);
  Result<std::vector<store::Interview>> Interviews(std::string_view jobID);  // by time, those without one last
  Result<std::vector<store::Interview>> AllInterviews();                     // by job, then the same
  Result<std::vector<store::Interview>> UpcomingInterviews(const Time& from, int64_t limit);

  // ---- answers of one job (answer_records.h) ----------------------------------------------------------------------

  // How many were new; a question that the job has already is passed over.
  Result<int64_t> AddManualQuestions(std::string_view jobID, const std::vector<ManualQuestion>& questions,
                                     const Time& now);
  Result<std::vector<store::ManualAnswer>> ManualAnswers(std::string_view jobID);
  Result<store::ManualAnswer> ManualAnswer(std::string_view jobID,
                                           int64_t id);  // ErrNotFound, as the next and the last
  Result<void> UpdateManualQuestion(std::string_view jobID, int64_t id, std::string_view kind, int64_t maxLength,
                                    const Time& now);
  // Takes Answer, Source, NeedsReview and Confidence. False when there is no such question or, with onlyIfEmpty, when
  // it has an answer.
  Result<bool> SaveManualAnswer(std::string_view jobID, int64_t id, bool onlyIfEmpty, const Time& now,
                                const store::ManualAnswer& answer);
  Result<void> DeleteManualQuestion(std::string_view jobID, int64_t id);

  Result<std::optional<store::FormAnswers>> FormAnswers(std::string_view jobID);
  Result<void> SaveFormAnswers(std::string_view jobID, std::string_view inputs,
                               const std::vector<std::string>& answerKeys, const std::vector<CachedAnswer>& answers,
                               const Time& now);  // nothing for an unknown job

  // ---- the candidate ----------------------------------------------------------------------------------------------

  // Each source of profile data has a layer of its own; the profile is never stored merged.
  Result<profile::Layers> Sources();
  struct Layer {
    profile::Profile Profile;
    Time UpdatedAt;
  };
  Result<std::optional<Layer>> SourceRead(std::string_view source);
  Result<void> SaveSource(std::string_view source, const profile::Profile& profile);
  // Layers and app state together, all or nothing. An absent layer and an empty value are deleted.
  Result<void> SaveLayers(const std::map<profile::Source, std::optional<profile::Profile>>& layers,
                          const std::map<std::string, std::string>& state);

  // Keeps a copy of a document in the data folder. The same content under the same kind is kept once.
  Result<File> ImportFile(std::string_view kind, const std::filesystem::path& path);
  Result<std::vector<File>> Files(std::string_view kind);  // newest first

  // The achievements bank (profile/achievement.h).
  Result<std::vector<profile::Achievement>> Achievements();       // newest change first
  Result<profile::Achievement> Achievement(std::string_view id);  // ErrNoBankEntry
  // Merges entries into the bank. Answers each as it is stored now, in order; one without an id was not stored, because
  // the user had deleted it.
  Result<std::vector<profile::Achievement>> MergeAchievements(const std::vector<profile::Achievement>& entries,
                                                              const Time& now);
  Result<void> DeleteAchievement(std::string_view id);  // remembered, so that no import brings it back; ErrNoBankEntry
  Result<void> SetLastInterview(const Time& time);
  Result<Time> LastInterview();

  // What travels to the user's account and back (profile_records.h). Restoring replaces all layers, all achievements
  // and the named keys of the app state, and nothing else, unless the data are another person's.
  Result<store::SyncData> SyncData(const std::vector<std::string>& keys);
  Result<void> RestoreSyncData(const store::SyncData& data, const std::vector<std::string>& keys);
  // The same with what `change` makes of the data as they are now: nobody's change falls between. False when it
  // answers nothing: then all stays. It must not call the Store.
  Result<bool> ChangeSyncData(const std::vector<std::string>& keys,
                              const std::function<std::optional<store::SyncData>(const store::SyncData& now)>& change);

  // ---- boards and titles (board_records.h) ------------------------------------------------------------------------

  Result<std::optional<PicksCache>> Picks();
  Result<void> SavePicks(const PicksCache& picks);
  Result<std::string> ClassifierVersion();
  Result<void> SetClassifierVersion(std::string_view version);  // another version discards every stored class
  Result<std::map<std::string, judge::TitleClass>> TitleClasses(const std::vector<std::string>& titles);
  Result<void> SaveTitleClasses(const std::map<std::string, judge::TitleClass>& classes, const Time& now);

  // Remembers the boards that postings were seen on, and answers how many of them are new. Only the thousand seen last
  // are kept.
  Result<int64_t> RecordLearnedBoards(const std::vector<LearnedSighting>& sightings, const Time& now,
                                      const judge::Classifier* classifier);
  Result<std::vector<LearnedBoard>> LearnedBoards();                         // seen last first
  Result<std::vector<LearnedBoard>> UnreportedLearnedBoards(int64_t limit);  // seen first first
  Result<void> MarkLearnedReported(const std::vector<std::string>& boards, const Time& now);
  Result<std::vector<std::string>> LearnedTitles(const std::vector<std::string>& boards);

  // ---- LinkedIn (linkedin_records.h) ------------------------------------------------------------------------------
  // `via` is "assist" (the program did it) or "manual"; anything else is refused.

  Result<void> SaveLinkedInSuggestions(const store::LinkedInSuggestions& suggestions);
  Result<std::optional<store::LinkedInSuggestions>> LinkedInSuggestions();
  // The first mark on a suggestion stays.
  Result<void> SetSuggestionApplied(std::string_view set, std::string_view key, std::string_view via, const Time& now);
  Result<void> ClearSuggestionApplied(std::string_view set, std::string_view key);
  Result<std::vector<AppliedSuggestion>> AppliedSuggestions(std::string_view set);
  Result<void> SaveJobPoster(std::string_view jobID, const store::JobPoster& poster);
  Result<std::optional<store::JobPoster>> JobPoster(std::string_view jobID);
  Result<void> AddStatsSnapshot(const StatsSnapshot& snapshot);
  Result<std::vector<StatsSnapshot>> StatsSnapshots(const Time& since);  // oldest first
  Result<Time> LastStatsAt();

  Result<store::OutreachDraft> AddOutreachDraftFor(const tasks::Recruiter& recruiter, std::string_view note,
                                                   const OutreachExtra& extra, const Time& now);
  Result<store::OutreachDraft> OutreachDraft(int64_t id);      // ErrNotFound, as all that change one draft
  Result<std::vector<store::OutreachDraft>> OutreachDrafts();  // newest first
  Result<std::vector<store::OutreachDraft>> OutreachDraftsForJob(std::string_view jobID);
  Result<void> UpdateOutreachNote(int64_t id, std::string_view note, const Time& now);
  Result<void> UpdateOutreachMessage(int64_t id, std::string_view message, const Time& now);
  Result<void> SetOutreachWithoutNote(int64_t id, bool withoutNote);
  Result<void> SetOutreachMessaged(int64_t id, const Time& now);
  Result<void> ClearOutreachMessaged(int64_t id, const Time& now);  // it wasn't sent after all
  // Changes the status and keeps the log of events in step with it.
  Result<void> SetOutreachStatus(int64_t id, std::string_view status, const Time& now);  // by the user
  Result<void> SetOutreachStatusVia(int64_t id, std::string_view status, std::string_view via, const Time& now);
  // Its events go on counting, because the invitation was sent all the same. A missing draft is no failure.
  Result<void> DeleteOutreachDraft(int64_t id);
  Result<void> AddOutreachEvent(int64_t id, std::string_view kind, std::string_view via, const Time& now);
  Result<int64_t> OutreachSentSince(const Time& since);
  Result<int64_t> OutreachNotesSince(const Time& since);  // of them those that went out with their note
  Result<Time> LastOutreachOpened();
  Result<store::OutreachStats> OutreachStats();

 private:
  Store(std::filesystem::path folder, std::unique_ptr<Connection> connection, std::unique_ptr<Connection> reading);
  static Result<std::unique_ptr<Store>> open(const std::filesystem::path& folder);
  std::filesystem::path folder_;
  std::unique_ptr<Connection> connection_;  // writes, and lists for a run what it works through
  std::unique_ptr<Connection> reading_;     // for all other reading: who looks at his jobs waits for no run
  std::unique_ptr<LookedAt> looked_;        // for lists of jobs; whoever holds reading_ uses it
};

}  // namespace quillon::store
