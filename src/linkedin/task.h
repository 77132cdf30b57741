#pragma once
// One assisted step: a text that belongs into one box of LinkedIn, and how the step ended.
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace quillon::linkedin {

// Edits of the user's own profile. The program may click Save for these four (Task::Save).
inline constexpr std::string_view TaskHeadline = "headline";
inline constexpr std::string_view TaskAbout = "about";
inline constexpr std::string_view TaskExperience = "experience";  // the description of one position
inline constexpr std::string_view TaskSkill = "skill";
// Items of the user's own profile with a choice that only he can make.
inline constexpr std::string_view TaskProject = "project";
inline constexpr std::string_view TaskLanguage = "language";
inline constexpr std::string_view TaskLocation = "location";
inline constexpr std::string_view TaskOpenToWork = "open_to_work";
inline constexpr std::string_view TaskInternalMobility = "internal_mobility";  // has no text
// To other people.
inline constexpr std::string_view TaskInvite = "invite";           // an invitation with the text as its note
inline constexpr std::string_view TaskInviteBare = "invite_bare";  // an invitation without a note; has no text
inline constexpr std::string_view TaskMessage = "message";

struct Task {
  std::string Kind;
  std::string Text;              // for the step's main box
  std::string PositionID;        // "experience": its number on LinkedIn, where it is known …
  std::string Company, Title;    // … and what the form must show before anything is typed
  std::string ProfileURL, Name;  // of the other person
  bool Save = false;             // the program clicks Save itself
  struct Box {
    std::string Name, Text;
  };
  std::vector<Box> Extra;  // further boxes of the form; "project" has a "description"
  std::string Hint;        // what is left to the user; shown to him beside the form
};

// Refuses a step that can't be carried out as it stands. The text is for the user.
Result<void> CheckTask(const Task& task);

// How far a step is, as Do reports it. The detail is empty except for "needs_open" (what to click, for the user) and
// "fallback" (the page's address).
inline constexpr std::string_view PhaseLaunching = "launching";
inline constexpr std::string_view PhaseWaitingForLogin = "waiting_for_login";  // only when he is signed out
inline constexpr std::string_view PhaseOpening = "opening";
inline constexpr std::string_view PhaseNeedsOpen = "needs_open";  // he must click the outlined button
inline constexpr std::string_view PhaseFallback = "fallback";     // the box wasn't found: he pastes the text himself
inline constexpr std::string_view PhaseWaiting = "waiting";       // all filled in: his click is awaited
inline constexpr std::string_view PhaseSaving = "saving";         // the program clicked Save

inline constexpr std::string_view OutcomeSubmitted = "submitted";  // saved or sent
inline constexpr std::string_view OutcomeDismissed = "dismissed";  // he closed the form without it
inline constexpr std::string_view OutcomeAlready = "already";      // an invitation to this person is pending
inline constexpr std::string_view OutcomeBlocked = "blocked";      // by a warning
inline constexpr std::string_view OutcomeTimedOut = "timed_out";   // nothing happened for the step's whole time
inline constexpr std::string_view OutcomeWindowClosed = "window_closed";

struct Outcome {
  std::string Kind;
  std::string Block;         // "blocked": the kind of warning (linkedin/warnings.h)
  std::string Via;           // "app" when the program clicked Save; also where the user changed nothing
  bool Weekly = false;       // the warning "limit" was about the week
  bool WithoutNote = false;  // the invitation went without its note
  bool Unconfirmed = false;  // he clicked Send, and the window closed or the step ended before LinkedIn showed it
};

}  // namespace quillon::linkedin
