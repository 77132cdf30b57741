#pragma once
// How much goes out to LinkedIn, and how fast. Everything is counted in the database, so a restart starts no new day.
#include "assist/warnings.h"

namespace quillon::assist {

inline constexpr Duration OutreachGap = 45s;  // between two people that are opened
inline constexpr int64_t WeekCap = 80;        // invitations in seven days
inline constexpr int64_t MostNotes = 500;     // that a user may set as his monthly budget

class Pacing {
 public:
  Pacing(const Outside& outside, const Warnings& warnings) : outside_(outside), warnings_(warnings) {}

  // ---- whether it may go on now; the errors are for the user ----
  Result<void> AdmitInvite(int64_t draft, bool bare) const;  // bare: without a note
  Result<void> AdmitMessage() const;
  Result<void> AdmitSave() const;  // a click on Save that the program makes

  void NoteSave();  // it made one

  // ---- counts ----
  struct Day {
    int64_t Sent = 0, Cap = 0;
  };
  Result<Day> Today() const;
  Result<int64_t> Week() const;
  struct Month {
    int64_t Used = 0, Budget = 0;
    bool UsedUp = false;
  };
  Result<Month> Notes() const;
  Result<Duration> Gap() const;  // until the next person may be opened; zero or less is now

  bool SaveAllowed() const;
  Result<void> AllowSave(bool allow);
  Result<void> SetNoteBudget(int64_t notes);

 private:
  Result<void> checkGap() const;
  std::vector<Time> saves() const;

  const Outside& outside_;
  const Warnings& warnings_;
};

// "accepted", "aceita"
std::string OutreachStatusWord(std::string_view status);
// The draft, or an error that names it.
Result<store::OutreachDraft> LoadDraft(store::Store& store, int64_t id);
Result<void> CheckDrafted(const store::OutreachDraft& draft);  // not sent yet

}  // namespace quillon::assist
