#pragma once
// One assisted step at a time: the program opens the page and fills in the text, the user clicks.
#include "assist/pacing.h"
#include "linkedin/task.h"

namespace quillon::assist {

// The step that runs, or the last one.
struct AssistStep {
  std::string Kind;     // "suggestion" or "outreach"
  std::string Key;      // which suggestion; for "outreach" empty (with a note), "invite_bare" or "message"
  bool Save = false;    // the program clicks Save itself
  int64_t DraftID = 0;  // of an outreach
  std::string Phase;    // linkedin/task.h has those of a running step
  bool Active = false;  // it runs
  std::string Message;  // how it ended
  std::string URL;      // "fallback": the page where the user pastes the text himself
  bool Copied = false;  // the text is on the clipboard
  Time StartedAt, UpdatedAt;
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("key", self.Key);
    field("save", self.Save);
    field("draftId", self.DraftID);
    field("phase", self.Phase);
    field("active", self.Active);
    field("message", self.Message);
    field("url", self.URL);
    field("copied", self.Copied);
    field("startedAt", self.StartedAt);
    field("updatedAt", self.UpdatedAt);
  }
};

// What the page shows of all this; also the payload of "linkedin:assist".
struct LinkedInAssist {
  std::optional<AssistStep> Step;
  std::string SuggestionSet;  // names the stored suggestions; empty when there are none
  std::vector<std::string> Applied;
  int64_t SentToday = 0, DailyCap = 0, SentWeek = 0, WeekCap = assist::WeekCap;
  int64_t MinGapSeconds = std::chrono::duration_cast<std::chrono::seconds>(OutreachGap).count();
  std::optional<Time> NextOpenAt;  // the next person; nothing: now
  std::optional<AssistBlock> Blocked;
  bool WindowOpen = false, SaveAllowed = false;
  int64_t NotesMonth = 0, NoteBudget = 0;
  bool NotesUsedUp = false;
  static void fields(auto& self, auto&& field) {
    field("step", self.Step);
    field("suggestionSet", self.SuggestionSet);
    field("applied", self.Applied);
    field("sentToday", self.SentToday);
    field("dailyCap", self.DailyCap);
    field("sentWeek", self.SentWeek);
    field("weekCap", self.WeekCap);
    field("minGapSeconds", self.MinGapSeconds);
    field("nextOpenAt", self.NextOpenAt);
    field("blocked", self.Blocked);
    field("windowOpen", self.WindowOpen);
    field("saveAllowed", self.SaveAllowed);
    field("notesMonth", self.NotesMonth);
    field("noteBudget", self.NoteBudget);
    field("notesUsedUp", self.NotesUsedUp);
  }
};

class Steps {
 public:
  Steps(const Outside& outside, linkedin::Assistant& assistant, Warnings& warnings, Pacing& pacing)
      : outside_(outside), assistant_(assistant), warnings_(warnings), pacing_(pacing) {}

  Result<LinkedInAssist> GetLinkedInAssist() const;
  void StopLinkedInAssist();  // the running step ends as "stopped"
  // The same when it is about this draft: the user has just decided otherwise, or changed the words.
  void StopFor(int64_t draft);
  Result<LinkedInAssist> ClearLinkedInAssist();  // the finished step, and the warning that the user has dealt with
  Result<LinkedInAssist> DismissLinkedInStep();  // the finished step alone
  Result<LinkedInAssist> AllowLinkedInSaving(bool allow);
  Result<LinkedInAssist> SetLinkedInNoteBudget(int64_t notes);

  struct End {
    std::string Phase, Message;
  };
  // Starts a step and answers the state. `admit` is asked once nothing else can start any more, and may write down that
  // the step begins. `ended` tells how an outcome ends the step, or nothing where the usual ending will do.
  Result<LinkedInAssist> Start(AssistStep step, linkedin::Task task, const std::function<Result<void>()>& admit,
                               std::function<std::optional<End>(const linkedin::Outcome&)> ended);

  Result<void> CloseWindow();  // so that another browser may use the profile; an error while a step runs
  void Forget();               // the step as well, also while it runs: the next user is another person
  bool Active() const;
  Result<LinkedInAssist> Emit() const;  // tells the page, and answers the same

 private:
  void run(uint64_t number, const Context& context, const linkedin::Task& task,
           const std::function<std::optional<End>(const linkedin::Outcome&)>& ended);
  End endOf(const linkedin::Outcome& outcome, const linkedin::Task& task);
  void update(uint64_t number, const std::function<void(AssistStep&)>& change);

  const Outside& outside_;
  linkedin::Assistant& assistant_;
  Warnings& warnings_;
  Pacing& pacing_;
  mutable std::mutex emitting_;  // so that the page never sees an older state last; taken before mutex_
  mutable std::mutex mutex_;     // over the step. Never held while the page is told or the database is read for that.
  std::optional<AssistStep> step_;
  uint64_t number_ = 0;  // of the step: what an earlier one reports late is dropped
  Context running_;
};

// Which suggestions the marks "applied" belong to.
std::string SuggestionSet(const store::LinkedInSuggestions& suggestions);
Result<std::vector<std::string>> AppliedKeys(store::Store& store, std::string_view set);

}  // namespace quillon::assist
