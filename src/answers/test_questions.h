#pragma once
// Questions of forms and what the program answers to them by itself, for the folder's tests.
#include <gtest/gtest.h>

#include "answers/form_answers.h"
#include "answers/options.h"
#include "answers/test_candidate.h"
#include "base/text.h"

namespace quillon::answers {

struct AskedCase {
  std::string kind, label;
  std::vector<std::string> options;
  std::string answer;  // empty: it stays open
  std::string location = "São Paulo, Brazil", help = "";
};

inline profile::Profile answered() {
  profile::Profile profile = candidate({{"home_country", "", "Brazil"},
                                        {"work_authorization:br", "", "Yes"},
                                        {"needs_sponsorship:br", "", "No"},
                                        {"work_authorization:de", "", "No"},
                                        {"needs_sponsorship:de", "", "Yes"},
                                        {"over_18", "", "Yes"},
                                        {"willing_to_relocate", "", "No"},
                                        {"willing_to_travel", "", "Up to 25%"},
                                        {"ok_hybrid", "", "Yes"},
                                        {"ok_onsite", "", "No"},
                                        {"education_level", "", "Bachelor's degree"},
                                        {"drivers_license", "", "Yes"},
                                        {"recruitment_data_consent", "", "Yes"},
                                        {"eeo_gender", "", "Female"},
                                        {"related_to_employee", "", "No"},
                                        {"referral_source", "", "Company website"}});
  profile.Preferences.SalaryMin = 120000;
  profile.Languages = {{"Inglês", "B2"}, {"Português", "Nativo"}, {"Francês", "Yes"}};
  return profile;
}

inline void expectAnswers(const std::vector<AskedCase>& cases) {
  for (const auto& [kind, label, options, answer, location, help] : cases) {
    Control asked = control(kind == "number" || kind == "date" ? "text" : kind, label, options);
    asked.Type = kind;
    asked.Help = help;
    asked.Multiple = kind == "checkbox" && TakesSeveral(asked);
    FormAnswers answers({.Profile = answered(), .Job = jobIn(location, "Acme Health")});
    const store::FieldResult field = answers.Describe(asked);
    const Value value = answers.Want(field.Intent, field.Label, asked);
    std::string given = value.Text;
    if (!options.empty() && value) {
      given = "";
      if (const auto picks = PickOptions(field.Intent, value.Text, asked))
        for (const int pick : *picks) given += options[size_t(pick)];
    }
    EXPECT_EQ(given, answer) << label << " (" << help << ") " << text::join(options, "; ");
  }
}

inline const std::vector<std::string> yesNo{"Yes", "No"}, simNao{"Sim", "Não"}, siNo{"Sí", "No"};

}  // namespace quillon::answers
