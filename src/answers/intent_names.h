#pragma once
// The names of the intents: what a field asks for, whatever its wording. They are texts, because they are stored with
// the fields of an application and come from the service too. The empty one means that nobody knows.
#include <string_view>

namespace quillon::answers {

inline constexpr std::string_view IntentIgnore = "ignore";  // a file input that fills the form from a résumé
inline constexpr std::string_view IntentResume = "resume";
inline constexpr std::string_view IntentCoverLetterFile = "cover_letter_file";
inline constexpr std::string_view IntentCoverLetterText = "cover_letter_text";
inline constexpr std::string_view IntentRecruitmentDataConsent = "recruitment_data_consent";
inline constexpr std::string_view IntentAuthorizedWithoutSponsorship = "authorized_without_sponsorship";
inline constexpr std::string_view IntentSponsorship = "sponsorship";
inline constexpr std::string_view IntentWorkAuthorization = "work_authorization";
inline constexpr std::string_view IntentCPF = "cpf";
inline constexpr std::string_view IntentDateOfBirth = "date_of_birth";
inline constexpr std::string_view IntentOver18 = "over_18";
inline constexpr std::string_view IntentLinkedIn = "linkedin";
inline constexpr std::string_view IntentGitHub = "github";
inline constexpr std::string_view IntentPortfolio = "portfolio";
inline constexpr std::string_view IntentRelatedToEmployee = "related_to_employee";
inline constexpr std::string_view IntentPreviouslyWorkedHere = "previously_worked_here";
inline constexpr std::string_view IntentReferralSource = "referral_source";
inline constexpr std::string_view IntentCurrentSalary = "current_salary";
inline constexpr std::string_view IntentSalary = "salary";
inline constexpr std::string_view IntentNoticePeriod = "notice_period";
inline constexpr std::string_view IntentRelocation = "relocation";
inline constexpr std::string_view IntentTravel = "travel";
inline constexpr std::string_view IntentHybridOK = "hybrid_ok";
inline constexpr std::string_view IntentOnsiteOK = "onsite_ok";
inline constexpr std::string_view IntentRemoteOK = "remote_ok";
inline constexpr std::string_view IntentLanguageLevel = "language_level";
inline constexpr std::string_view IntentEducationLevel = "education_level";
inline constexpr std::string_view IntentDriversLicense = "drivers_license";
inline constexpr std::string_view IntentYearsExperience = "years_experience";
inline constexpr std::string_view IntentVeteran = "eeo_veteran";
inline constexpr std::string_view IntentDisability = "eeo_disability";
inline constexpr std::string_view IntentGender = "eeo_gender";
inline constexpr std::string_view IntentRace = "eeo_race";
inline constexpr std::string_view IntentPronouns = "pronouns";
inline constexpr std::string_view IntentPersonalData = "personal_data";
inline constexpr std::string_view IntentFirstName = "first_name";
inline constexpr std::string_view IntentLastName = "last_name";
inline constexpr std::string_view IntentFullName = "full_name";
inline constexpr std::string_view IntentEmail = "email";
inline constexpr std::string_view IntentPhone = "phone";
inline constexpr std::string_view IntentCurrentCompany = "current_company";
inline constexpr std::string_view IntentCurrentTitle = "current_title";
inline constexpr std::string_view IntentCountry = "country";
inline constexpr std::string_view IntentCity = "city";
inline constexpr std::string_view IntentLocation = "location";

}  // namespace quillon::answers
