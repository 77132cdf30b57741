#pragma once
// Runs of the pipeline, and its settings.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::store {

// What a run counts its errors by. The page decides by these, never by a text.
inline constexpr std::string_view TroubleBoardUnread = "board_unread";
inline constexpr std::string_view TroubleNoWebSearch = "no_web_search";  // this service has none
inline constexpr std::string_view TroubleSiteBusy = "site_busy";
inline constexpr std::string_view TroubleUnreachable = "unreachable";   // the service
inline constexpr std::string_view TroubleAnotherUser = "another_user";  // of this computer answers in its place
inline constexpr std::string_view TroubleSignedOut = "signed_out";
inline constexpr std::string_view TroubleInvalidKey = "invalid_key";
inline constexpr std::string_view TroubleSuspended = "suspended";
inline constexpr std::string_view RunTroubles[] = {
    TroubleBoardUnread, TroubleNoWebSearch, TroubleSiteBusy,   TroubleUnreachable,
    TroubleAnotherUser, TroubleSignedOut,   TroubleInvalidKey, TroubleSuspended,
};

// A pipeline run and its counters; also what the database keeps of it.
struct PipelineRun {
  int64_t ID = 0;
  Time StartedAt, FinishedAt;
  int64_t Boards = 0;    // boards the run set out to read
  int64_t Fetched = 0;   // postings received
  int64_t NewJobs = 0;   // of them not stored before
  int64_t Filtered = 0;  // of them set aside by the local prefilter
  int64_t Scored = 0, Tailored = 0, Queued = 0;
  int64_t AICalls = 0;
  std::vector<std::string> Errors;                       // for reports and for whoever looks into the record
  std::map<std::string, int64_t, std::less<>> Troubles;  // how many of them are of each kind that has a name
  bool Cancelled = false;
  bool Interrupted = false;  // its process ended before it did
  int64_t AIFiltered = 0;    // set aside by AI triage
  int64_t BoardsDone = 0, BoardsSkipped = 0;
  int64_t Details = 0;  // descriptions read
  bool FollowUp = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("startedAt", self.StartedAt);
    field("finishedAt", self.FinishedAt);
    field("boards", self.Boards);
    field("fetched", self.Fetched);
    field("newJobs", self.NewJobs);
    field("filtered", self.Filtered);
    field("scored", self.Scored);
    field("tailored", self.Tailored);
    field("queued", self.Queued);
    field("aiCalls", self.AICalls);
    field("errors", self.Errors);
    field("troubles", self.Troubles, json::omitEmpty);
    field("cancelled", self.Cancelled);
    field("interrupted", self.Interrupted, json::omitEmpty);
    field("aiFiltered", self.AIFiltered);
    field("boardsDone", self.BoardsDone);
    field("boardsSkipped", self.BoardsSkipped);
    field("details", self.Details);
    field("followUp", self.FollowUp, json::omitEmpty);
  }
  bool operator==(const PipelineRun&) const = default;
};

// One AI task that the service did.
struct Usage {
  std::string Task;  // "score_job", "tailor_resume", …
  Time At;
  static void fields(auto& self, auto&& field) {
    field("task", self.Task);
    field("at", self.At);
  }
  bool operator==(const Usage&) const = default;
};

struct BoardSetting {
  std::string Source, Slug, Company;
  bool Enabled = false;
  bool Auto = false;  // added by the program, not by the user
  std::string Note;
  bool Picked = false;  // came with the board picks, which give it the next two
  std::string Industry, Found;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
    field("enabled", self.Enabled);
    field("auto", self.Auto, json::omitEmpty);
    field("note", self.Note, json::omitEmpty);
    field("picked", self.Picked, json::omitEmpty);
    field("industry", self.Industry, json::omitEmpty);
    field("found", self.Found, json::omitEmpty);
  }
  bool operator==(const BoardSetting&) const = default;
};

// A summary of the boards that were picked for the candidate.
struct BoardPicks {
  int64_t Count = 0, Learned = 0;
  std::vector<std::string> Families, Countries;
  std::string Status, UpdatedAt;
  static void fields(auto& self, auto&& field) {
    field("count", self.Count);
    field("learned", self.Learned);
    field("families", self.Families);
    field("countries", self.Countries);
    field("status", self.Status, json::omitEmpty);
    field("updatedAt", self.UpdatedAt, json::omitEmpty);
  }
  bool operator==(const BoardPicks&) const = default;
};

// The pipeline's settings as they are stored: no defaults, no limits.
struct Settings {
  int64_t BoardsVersion = 0;
  std::string AutoSearchKey;
  std::optional<BoardPicks> Picks;
  std::vector<BoardSetting> Boards;
  bool AutoRun = false;
  int64_t RunEveryHours = 0;
  int64_t MaxScorePerRun = 0;
  std::string ScoreBudgetMode;  // "auto" or "manual": who sets MaxScorePerRun
  int64_t MaxTailorPerRun = 0, MinScoreToTailor = 0;
  bool AITriage = false;
  bool TriageExcludeAgencies = false;
  static void fields(auto& self, auto&& field) {
    field("boardsVersion", self.BoardsVersion);
    field("autoSearchKey", self.AutoSearchKey, json::omitEmpty);
    field("picks", self.Picks, json::omitEmpty);
    field("boards", self.Boards);
    field("autoRun", self.AutoRun);
    field("runEveryHours", self.RunEveryHours);
    field("maxScorePerRun", self.MaxScorePerRun);
    field("scoreBudgetMode", self.ScoreBudgetMode);
    field("maxTailorPerRun", self.MaxTailorPerRun);
    field("minScoreToTailor", self.MinScoreToTailor);
    field("aiTriage", self.AITriage);
    field("triageExcludeAgencies", self.TriageExcludeAgencies);
  }
  bool operator==(const Settings&) const = default;
};

}  // namespace quillon::store
