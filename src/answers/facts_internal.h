#pragma once
// What the profile tells beyond the intents: questions that are answered from it when they are understood, and whose
// answers are otherwise kept under their own wording.
#include <string>
#include <string_view>

#include "answers/candidate_internal.h"
#include "answers/form.h"
#include "answers/tongues_internal.h"

namespace quillon::answers {

// Their subjects, as question_words.cpp names them. Never stored.
inline constexpr std::string_view factPrefix = "fact:";
inline constexpr std::string_view FactState = "fact:state";
inline constexpr std::string_view FactPhoneType = "fact:phone type";
inline constexpr std::string_view FactEmployed = "fact:employed";
inline constexpr std::string_view FactNationality = "fact:nationality";
inline constexpr std::string_view FactCitizen = "fact:citizen";
inline constexpr std::string_view FactSchool = "fact:school";
inline constexpr std::string_view FactFieldOfStudy = "fact:field of study";
inline constexpr std::string_view FactGraduationYear = "fact:graduation year";
inline constexpr std::string_view FactPayFits = "fact:pay fits";
inline constexpr std::string_view FactWorkMode = "fact:work mode";
inline constexpr std::string_view FactTenure = "fact:tenure";
inline constexpr std::string_view FactLanguages = "fact:languages";
inline constexpr std::string_view FactSkill = "fact:skill";
inline constexpr std::string_view FactCertificate = "fact:certificate";
inline constexpr std::string_view FactEmploymentStatus = "fact:employment status";
inline constexpr std::string_view FactTools = "fact:tools";
inline constexpr std::string_view FactPreviousCompany = "fact:previous company";
inline constexpr std::string_view FactPreviousTitle = "fact:previous title";

// Of which country he says to be a citizen, as two small letters: "Brazilian citizen", "Brasileira". Empty when he
// speaks of another status too, or of two countries.
std::string citizenOf(const profile::Profile& profile);

struct Asked {
  std::string_view question;
  const Control& control;
  const Candidate& candidate;
  std::string_view company, currency;  // the job's
  Tongue tongue;
};
// The answer, or empty: the very label where the control shows its options.
std::string factFor(const Asked& asked);

}  // namespace quillon::answers
