#pragma once
// What became of a job: the attempts to apply, the click on the employer's submit button, the sent application and its
// interviews.
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/field_errors.h"
#include "adapters/identity.h"
#include "adapters/outcomes.h"
#include "base/json.h"
#include "base/text.h"

namespace quillon::store {

using ApplyMode = std::string;
inline constexpr std::string_view ApplyDryRun = "dry_run";  // fills the form and stops before the final click
inline constexpr std::string_view ApplySubmit = "submit";

// The follow-up state of an application.
using AppStatus = std::string;
inline constexpr std::string_view AppApplied = "applied";
inline constexpr std::string_view AppReplied = "replied";
inline constexpr std::string_view AppInterview = "interview";
inline constexpr std::string_view AppOffer = "offer";
inline constexpr std::string_view AppRejected = "rejected";
inline constexpr std::string_view AppGhosted = "ghosted";
inline constexpr std::string_view AppStatuses[] = {AppApplied, AppReplied,  AppInterview,
                                                   AppOffer,   AppRejected, AppGhosted};

using ApplyMethod = std::string;
inline constexpr std::string_view MethodEngine = "engine";  // filled in by the program when the user asked for it
inline constexpr std::string_view MethodAuto = "auto";      // by automatic mode
inline constexpr std::string_view MethodManual = "manual";  // the user says that he sent it himself

// What an attempt may have left on the employer's site.
using SideEffect = std::string;
inline constexpr std::string_view EffectUpload = "upload";
inline constexpr std::string_view EffectDraftSave = "draft_save";
inline constexpr std::string_view EffectAccount = "account";
inline constexpr std::string_view EffectClick = "click";

// One form field that an attempt filled or left unfilled.
struct FieldResult {
  std::string Label, FieldType, Value;
  std::string Source;  // "answer_bank", "profile", "llm", …
  bool Required = false, NeedsReview = false;
  std::string Err;                // for people to read
  std::string ErrKind, ErrAbout;  // adapters::FieldErrorKinds lists them
  std::string Intent, Key;
  List<std::string> Options;
  std::string Country, Currency, Company;
  // What the form says there that whoever answers agrees to, declares or promises. Empty: nothing.
  std::string Statement;

  void Fail(const quillon::Error& error) {
    adapters::FieldErrorInfo info = adapters::FieldErrorOf(error);
    Err = error.text();
    ErrKind = std::move(info.Kind);
    ErrAbout = std::move(info.About);
  }
  void ForgetError() { Err = ErrKind = ErrAbout = ""; }
  bool HasTrouble() const {
    return !Err.empty() && adapters::FindFieldKind(ErrKind).Means != adapters::FieldTrouble::None;
  }
  // Whether it is blank without harm: it isn't required, and nothing went wrong that the user should know of.
  bool IsQuietBlank() const {
    return !Required && text::isBlank(Value) &&
           (Err.empty() || adapters::FindFieldKind(ErrKind).Means != adapters::FieldTrouble::Look);
  }
  static void fields(auto& self, auto&& field) {
    field("label", self.Label);
    field("fieldType", self.FieldType);
    field("value", self.Value);
    field("source", self.Source);
    field("required", self.Required);
    field("needsReview", self.NeedsReview);
    field("err", self.Err);
    field("errKind", self.ErrKind, json::omitEmpty);
    field("errAbout", self.ErrAbout, json::omitEmpty);
    field("intent", self.Intent);
    field("key", self.Key);
    field("options", self.Options);
    field("country", self.Country);
    field("currency", self.Currency);
    field("company", self.Company);
    field("statement", self.Statement, json::omitEmpty);
  }
  bool operator==(const FieldResult&) const = default;
};

// One attempt to apply. The base is the identity of the adapter that did the work.
struct ApplyRun : adapters::Identity {
  int64_t ID = 0;
  std::string JobID;
  ApplyMode Mode;
  Time StartedAt, FinishedAt;
  bool Submitted = false;
  std::string Confirmation;
  std::vector<FieldResult> Fields, Unfilled;
  std::string ScreenshotPath;
  std::string Error;      // "cancelled" when the user stopped it
  std::string ErrorKind;  // adapters::ErrorKinds lists them; empty when there is no error
  bool Clicked = false;
  adapters::Identity ReviewedAdapter;  // of the dry run that the user reviewed before this submit
  int64_t RetryOf = 0;                 // the run that this one tries again; 0 is none
  std::string RetryReason;
  // Absent: nobody kept account, so anything may have happened. Empty: the site is known to be untouched.
  std::optional<std::vector<SideEffect>> SideEffects;
  std::optional<Time> ReviewInvalidatedAt;  // since then the dry run no longer counts as reviewed
  std::string ReviewInvalidatedReason;
  // Neither stored nor sent:
  std::string Screenshot;  // the page's image
  std::string AdapterFault;

  void Fail(const quillon::Error& error) {
    Error = error.text();
    ErrorKind = adapters::KindOf(error);
  }
  bool MayHaveSideEffects() const { return !SideEffects || !SideEffects->empty(); }
  // A copy that names this side effect too.
  ApplyRun WithSideEffect(std::string_view effect) const {
    ApplyRun run = *this;
    if (!run.SideEffects) run.SideEffects.emplace();
    if (std::ranges::find(*run.SideEffects, effect) == run.SideEffects->end()) run.SideEffects->emplace_back(effect);
    return run;
  }
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("jobId", self.JobID);
    field("mode", self.Mode);
    field("startedAt", self.StartedAt);
    field("finishedAt", self.FinishedAt);
    field("submitted", self.Submitted);
    field("confirmation", self.Confirmation);
    field("fields", self.Fields);
    field("unfilled", self.Unfilled);
    field("screenshotPath", self.ScreenshotPath);
    field("error", self.Error);
    field("errorKind", self.ErrorKind);
    field("clicked", self.Clicked);
    adapters::Identity::fields(self, field);
    field("reviewedAdapter", self.ReviewedAdapter);
    field("retryOf", self.RetryOf);
    field("retryReason", self.RetryReason);
    field("sideEffects", self.SideEffects);
    field("reviewInvalidatedAt", self.ReviewInvalidatedAt);
    field("reviewInvalidatedReason", self.ReviewInvalidatedReason);
  }
  bool operator==(const ApplyRun&) const = default;
};

// What a click on the submit button relied on.
struct SubmitPin {
  int64_t DryRunID = 0;         // the dry run that the user reviewed; 0 is none
  adapters::Identity Clicking;  // the adapter that clicks
  adapters::Identity Reviewed;  // the adapter of that dry run
  Time ClickedAt;
  bool operator==(const SubmitPin&) const = default;
};

struct Application {
  std::string JobID, Company, Title, URL;
  Time AppliedAt;
  AppStatus Status;
  std::string Notes;
  Time UpdatedAt;
  ApplyMethod Method;
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("company", self.Company);
    field("title", self.Title);
    field("url", self.URL);
    field("appliedAt", self.AppliedAt);
    field("status", self.Status);
    field("notes", self.Notes);
    field("updatedAt", self.UpdatedAt);
    field("method", self.Method);
  }
  bool operator==(const Application&) const = default;
};

struct Interview {
  int64_t ID = 0;  // 0 until it is stored
  std::string JobID;
  std::optional<Time> ScheduledAt;
  std::string Kind;  // "", "phone_screen", "technical", "system_design", "behavioral", "onsite", "hiring_manager",
                     // "final" or "other"
  std::string Interviewer, Notes;
  std::string Outcome;  // "pending", "passed", "failed" or "cancelled"
  Time CreatedAt, UpdatedAt;
  std::string Company, Title;  // of the application; read only
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("jobId", self.JobID);
    field("scheduledAt", self.ScheduledAt);
    field("kind", self.Kind);
    field("interviewer", self.Interviewer);
    field("notes", self.Notes);
    field("outcome", self.Outcome);
    field("createdAt", self.CreatedAt);
    field("updatedAt", self.UpdatedAt);
    field("company", self.Company);
    field("title", self.Title);
  }
  bool operator==(const Interview&) const = default;
};

}  // namespace quillon::store
