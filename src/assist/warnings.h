#pragma once
// LinkedIn's warnings, and what each of them pauses. They are kept in the database: a pause outlives the program.
#include <mutex>
#include <optional>

#include "assist/outside.h"

namespace quillon::assist {

// The warning on record. While the user hasn't cleared it, it pauses everything; afterwards what its times cover.
struct AssistBlock {
  std::string Kind, Message;
  Time At;
  std::optional<Time> Until;      // no invitations with a note until then
  std::optional<Time> HoldUntil;  // nothing that the program does by itself, and nobody is written to
  std::optional<Time> ResumeAt;   // can't be cleared before
  bool Acknowledged = false;
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("message", self.Message);
    field("at", self.At);
    field("until", self.Until);
    field("holdUntil", self.HoldUntil);
    field("resumeAt", self.ResumeAt);
    field("acknowledged", self.Acknowledged);
  }

  bool inForce(const Time& now) const;
  bool pausesNotes(const Time& now) const;        // invitations with a note
  bool pausesAutomation(const Time& now) const;   // saving for the user, searches for people, messages
  bool pausesBareInvites(const Time& now) const;  // invitations without a note
  bool noteQuotaHolds(const Time& now) const;     // the month's notes are used up
};

class Warnings {
 public:
  explicit Warnings(const Outside& outside) : outside_(outside) {}

  Result<std::optional<AssistBlock>> InForce() const;
  // Fails while a warning wasn't cleared: then LinkedIn isn't even read.
  Result<void> CheckCleared() const;
  // Keeps a warning that a page showed, with its pauses. What an earlier one pauses stays paused. Answers the text for
  // the user. Some kinds only concern the page at hand, and pause nothing.
  struct Met {
    std::string Message;
    bool Recorded = false;
  };
  Met Record(std::string_view kind, bool weekly, std::string_view name = {});
  // The user has dealt with it. Fails while it is too early for that.
  Result<void> Clear();

 private:
  void save(AssistBlock block);

  const Outside& outside_;
  std::mutex mutex_;  // from reading the record to replacing it
};

// When recruiters may get notes again after such a warning.
std::optional<Time> NotesUntil(std::string_view kind, bool weekly, const Time& at);
// "today at 14:05", "Tue, Mar 4 at 14:05"
std::string WhenWord(const Time& time, const Time& now);
// What the user is told. The name is that of the person whose page it was.
std::string BlockMessage(std::string_view kind, std::string_view name);

}  // namespace quillon::assist
