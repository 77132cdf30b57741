#pragma once
// How the pipeline has a form filled in and sent.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/identity.h"
#include "base/context.h"
#include "jobs/jobs.h"
#include "profile/profile.h"
#include "store/application_records.h"
#include "tasks/forms.h"

namespace quillon::pipeline {

class Confirmer {
 public:
  virtual ~Confirmer() = default;
  virtual Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(
      const Context&, const tasks::ClassifyConfirmationRequest&) = 0;
};
class FormMapper {
 public:
  virtual ~FormMapper() = default;
  virtual Result<tasks::MapFormResponse> MapForm(const Context&, const tasks::MapFormRequest&) = 0;
};

// Whether the page after the click says that the application was received.
struct Confirmation {
  std::string Verdict;
  double Probability = 0;
};
using ConfirmCheck = std::function<Result<Confirmation>(const Context&, std::string_view page, std::string_view before,
                                                        bool addressChanged)>;
using MapFormFunc = std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)>;

// What one attempt hands to the applier.
struct ApplicantFiles {
  profile::Profile Profile;
  std::string ResumePath, ResumeDOCXPath, CoverLetterPath;  // the last is empty when there is no letter
  std::string CoverLetterText;
  // Answers to questions; for dry runs only.
  std::function<Result<tasks::AnswerQuestionResponse>(const Context&, const tasks::AnswerQuestionRequest&)> Answer;
  std::function<Result<tasks::AnswerQuestionsResponse>(const Context&, const tasks::AnswerQuestionsRequest&)>
      AnswerQuestions;
  std::function<void(std::string_view stage, std::string_view message)> Progress;
  // Called before the final click with the adapter that is to click; an error stops it. No click without this hook.
  std::function<Result<void>(const adapters::Identity&)> BeforeSubmit;
  // For a submit: what the user reviewed.
  std::vector<store::FieldResult> DryRunAnswers;
  adapters::Identity ReviewedAdapter;
  adapters::Identity AdapterOverride;  // for a dry run: a staged version to run instead of the installed one
  pipeline::ConfirmCheck ConfirmCheck;
  MapFormFunc MapForm;
};

// One attempt in the browser. It may also be an AccountSetter.
class Applier {
 public:
  virtual ~Applier() = default;
  virtual Result<store::ApplyRun> Apply(const Context&, const jobs::Job&, const ApplicantFiles&,
                                        std::string_view mode) = 0;
};
class AccountSetter {
 public:
  virtual ~AccountSetter() = default;
  virtual Result<void> SetUpAccount(const Context&, const jobs::Job&, const ApplicantFiles&) = 0;
};
class AdapterUpdater {
 public:
  virtual ~AdapterUpdater() = default;
  virtual bool AdapterActive(const adapters::Identity&) = 0;
  virtual std::string AdapterName(std::string_view adapterID) = 0;
  virtual Result<adapters::Identity> StageAdapterUpdate(const Context&, std::string_view adapterID) = 0;
};

// The adapter that would click is not the one whose dry run the user reviewed.
inline const Error ErrReviewedAdapter{"pipeline: the reviewed adapter can't be used for this submit"};
// A failure of the applier that knows whether it means the same.
struct AdapterPinError {
  std::string Message;
  bool AdapterPinUnusable = false;
  std::string text() const { return Message; }
};
bool IsAdapterPinUnusable(const Error& error);

}  // namespace quillon::pipeline
