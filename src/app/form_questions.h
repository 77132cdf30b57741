#pragma once
// Questions of application forms that the profile leaves open. Answered once, they are learned for all forms.
#include "answers/common.h"
#include "answers/learn.h"
#include "app/profile_page.h"

namespace quillon::app {

class FormQuestions {
 public:
  FormQuestions(Core& core, Profiles& profiles, ProfilePage& page) : core_(core), profiles_(profiles), page_(page) {}

  Result<OnboardingState> SaveFieldAnswers(std::vector<answers::LearnedAnswer> given);
  Result<answers::CommonQuestions> CommonQuestions();

  // By the question's id, or by its wording: "q:" and a label in small letters.
  Result<void> SkipInboxQuestion(std::string question);
  Result<std::vector<std::string>> SkippedQuestions();

 private:
  Core& core_;
  Profiles& profiles_;
  ProfilePage& page_;
};

}  // namespace quillon::app
