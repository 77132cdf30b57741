/*
 * Builds the one table of subjects that questions are matched to, and looks up its rows by intent.
 * Functions such as ageSubjects and citizenshipSubjects each hand over their rows; these are
 * stamped with a file name, completed with default guesses and sorted into the order in which
 * guesses are tried. The table is made at the first call and stays unchanged after that, so
 * pointers to its rows remain good while the program runs.
 */
#include <algorithm>

#include "answers/intent_names.h"
#include "answers/subjects_internal.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// In which order the guesses are tried. Subjects that aren't named here have no guesses, and stand behind them. The
// first row is for questions without a subject.
constexpr std::string_view order[]{"",
                                   IntentRecruitmentDataConsent,
                                   IntentIgnore,
                                   IntentCoverLetterFile,
                                   IntentResume,
                                   IntentCoverLetterText,
                                   IntentAuthorizedWithoutSponsorship,
                                   IntentSponsorship,
                                   IntentWorkAuthorization,
                                   IntentCPF,
                                   IntentDateOfBirth,
                                   IntentOver18,
                                   IntentLinkedIn,
                                   IntentGitHub,
                                   IntentPortfolio,
                                   IntentRelatedToEmployee,
                                   IntentPreviouslyWorkedHere,
                                   IntentReferralSource,
                                   IntentCurrentSalary,
                                   IntentSalary,
                                   IntentNoticePeriod,
                                   IntentRelocation,
                                   IntentTravel,
                                   IntentHybridOK,
                                   IntentOnsiteOK,
                                   IntentRemoteOK,
                                   IntentLanguageLevel,
                                   IntentEducationLevel,
                                   IntentDriversLicense,
                                   IntentYearsExperience,
                                   IntentVeteran,
                                   IntentDisability,
                                   IntentPronouns,
                                   IntentGender,
                                   IntentRace,
                                   IntentPersonalData,
                                   IntentFirstName,
                                   IntentLastName,
                                   IntentFullName,
                                   IntentEmail,
                                   IntentPhone,
                                   IntentCurrentCompany,
                                   IntentCurrentTitle,
                                   IntentCountry,
                                   IntentCity,
                                   IntentLocation};

}  // namespace

const std::vector<Subject>& subjects() {
  // The functions that give the rows run while this static is being set up. None of them may call
  // subjects() or subjectNamed(), as entering it again before it is done is undefined behaviour.
  // The functions stored in the rows may, since they run later: isGuestIn does so.
  static const std::vector<Subject> all = [] {
    std::vector<Subject> rows{{.intent = ""}};  // asks for nothing
    using Rows = std::vector<Subject> (*)();
    // The order of this list matters too: the sort below is stable, so rows of equal place stay as
    // they come here. A new function for rows has to be entered here, or its subjects don't exist
    // for subjectNamed. Several functions may share a file name, as the three for "identity" do.
    for (const auto& [file, rowsOf] :
         std::initializer_list<std::pair<std::string_view, Rows>>{{"consent", consentSubjects},
                                                                  {"permission", permissionSubjects},
                                                                  {"citizenship", citizenshipSubjects},
                                                                  {"age", ageSubjects},
                                                                  {"identity", nameSubjects},
                                                                  {"identity", contactSubjects},
                                                                  {"identity", identitySubjects},
                                                                  {"documents", documentSubjects},
                                                                  {"employer", employerSubjects},
                                                                  {"pay", paySubjects},
                                                                  {"workplace", workplaceSubjects},
                                                                  {"demands", demandSubjects},
                                                                  {"wanted_work", wantedWorkSubjects},
                                                                  {"work", workSubjects},
                                                                  {"history", historySubjects},
                                                                  {"notice", noticeSubjects},
                                                                  {"experience", experienceSubjects},
                                                                  {"years", yearsSubjects},
                                                                  {"languages", languageSubjects},
                                                                  {"schools", schoolSubjects},
                                                                  {"education", educationSubjects},
                                                                  {"skills", skillSubjects},
                                                                  {"moving", movingSubjects},
                                                                  {"survey", surveySubjects},
                                                                  {"places", placeSubjects}})
      for (Subject& row : rowsOf()) {
        row.file = file;
        rows.push_back(std::move(row));
      }
    for (Subject& row : rows) {
      row.also |= row.words.also;
      // A row's own guesses stand: the date of birth keeps its guess for typed fields. A row that
      // gives none, such as the one for IntentOver18, gets a single guess from its words for any
      // control but a file, provided that they have words to guess by.
      if (row.guesses.empty() && !row.words.guess.empty()) row.guesses = {{kind::anyButFile, row.words}};
    }
    // The key is the position in `order`: 0 for the row without an intent, 10 for
    // IntentDateOfBirth, 11 for IntentOver18. An intent that isn't listed gets the array's length
    // and so goes to the end, where such rows keep the order in which they were added.
    std::ranges::stable_sort(rows, {}, [](const Subject& row) { return std::ranges::find(order, row.intent) - order; });
    return rows;
  }();
  return all;
}

// Null for an unknown intent. isGuestIn reads the key of the rows for work authorization and
// sponsorship without a check, so these two must stay in the table.
const Subject* subjectNamed(std::string_view intent) {
  const auto& rows = subjects();
  const auto row = std::ranges::find(rows, intent, &Subject::intent);
  // The first row has an empty intent, so an empty name would find it; the second test turns that
  // into null. Where two rows share an intent, the earlier one in the sorted table is given.
  return row == rows.end() || intent.empty() ? nullptr : &*row;
}

}  // namespace quillon::answers
