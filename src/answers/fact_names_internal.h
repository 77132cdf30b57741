/*
 * Gives the facts the fixed texts by which the rest of the code finds them. factFor hands such a
 * name to subjectNamed, read, heldFor and the known answers in turn, so one text ties all these
 * together. Names are compared by their characters, so the text is the identity and two constants
 * with equal text would be one fact. The views point at literals, which live as long as the
 * program, so lists may hold them without copying.
 */
#pragma once
// The names of facts: subjects without an intent of their own, see facts_internal.h. They are never stored. Those that
// nothing but their own row needs stand there alone.
#include <string_view>

namespace quillon::answers {

// The names below spell the prefix out instead of being built from it, so a change here must be
// made in each of them too. It is five characters long: what follows it in "fact:state" starts at
// index 5.
inline constexpr std::string_view factPrefix = "fact:";
inline constexpr std::string_view FactState = "fact:state";
// The space belongs to the name. A spelling with an underscore or without the space is another
// name.
inline constexpr std::string_view FactPhoneType = "fact:phone type";
inline constexpr std::string_view FactEmployed = "fact:employed";
inline constexpr std::string_view FactNationality = "fact:nationality";
inline constexpr std::string_view FactCitizen = "fact:citizen";
inline constexpr std::string_view FactSchool = "fact:school";
// Not the same as FactStudyField, "fact:field of study" against "fact:study field". Swapping the
// two compiles without a word.
inline constexpr std::string_view FactFieldOfStudy = "fact:field of study";
inline constexpr std::string_view FactGraduationYear = "fact:graduation year";
inline constexpr std::string_view FactDegreeStatus = "fact:degree status";
// factFor adds this one itself when the question holds a currency and factsNamed hasn't found it
// already.
inline constexpr std::string_view FactPayFits = "fact:pay fits";
inline constexpr std::string_view FactTenure = "fact:tenure";
inline constexpr std::string_view FactLanguages = "fact:languages";
inline constexpr std::string_view FactThatLanguage = "fact:that language";
inline constexpr std::string_view FactSkill = "fact:skill";
// Compare it whole: it is also the beginning of FactCertificates and of the certificate heading,
// name, from and to, so a test with starts_with would take them all.
inline constexpr std::string_view FactCertificate = "fact:certificate";
inline constexpr std::string_view FactCertificates = "fact:certificates";
inline constexpr std::string_view FactAppliedHere = "fact:applied here";
inline constexpr std::string_view FactStudiedHere = "fact:studied here";
// This and the title below are names apart from FactJobCompany and FactJobTitle, which belong to
// the group about one job.
inline constexpr std::string_view FactPreviousCompany = "fact:previous company";
inline constexpr std::string_view FactPreviousTitle = "fact:previous title";

inline constexpr std::string_view FactLived = "fact:lived";
inline constexpr std::string_view FactYearsWith = "fact:years with";
inline constexpr std::string_view FactHasWorked = "fact:has worked";
inline constexpr std::string_view FactNamePart = "fact:name part";
inline constexpr std::string_view FactPreferredName = "fact:preferred name";
inline constexpr std::string_view FactPostcode = "fact:postcode";
inline constexpr std::string_view FactOldEnough = "fact:old enough";
inline constexpr std::string_view FactHouseNumber = "fact:house number";
inline constexpr std::string_view FactFloor = "fact:floor";
inline constexpr std::string_view FactHours = "fact:hours";
inline constexpr std::string_view FactLicenceCategory = "fact:licence category";
inline constexpr std::string_view FactOwnCar = "fact:own car";
inline constexpr std::string_view FactQuarter = "fact:quarter";
inline constexpr std::string_view FactAddress = "fact:address";
inline constexpr std::string_view FactChildren = "fact:children";
inline constexpr std::string_view FactDependants = "fact:dependants";
inline constexpr std::string_view FactIdentityCard = "fact:identity card";
inline constexpr std::string_view FactGrades = "fact:grades";
inline constexpr std::string_view FactToday = "fact:today";
// Starts with "fact:job " like the names about one job further down, and so does FactJobKind. That
// beginning alone therefore doesn't tell whether a name belongs to the group.
inline constexpr std::string_view FactJobStart = "fact:job start";
inline constexpr std::string_view FactWorkStatus = "fact:work status";
inline constexpr std::string_view FactMustMove = "fact:must move";
inline constexpr std::string_view FactHasLed = "fact:has led";
inline constexpr std::string_view FactTimeZone = "fact:time zone";
inline constexpr std::string_view FactStudent = "fact:student";
inline constexpr std::string_view FactJobKind = "fact:job kind";
inline constexpr std::string_view FactShifts = "fact:shifts";
inline constexpr std::string_view FactContactWay = "fact:contact way";
inline constexpr std::string_view FactContactPresent = "fact:contact present";
inline constexpr std::string_view FactContactFormer = "fact:contact former";
inline constexpr std::string_view FactOwnStatement = "fact:own statement";
inline constexpr std::string_view FactInterviewScheme = "fact:interview scheme";
inline constexpr std::string_view FactOfOptions = "fact:of options";

// What is asked about one job or one school, and the headings that say so.
inline constexpr std::string_view FactWorkHeading = "fact:work heading";
// The study names say "study" as their heading does, while those for work say "job" under a
// heading that says "work". One can't be derived from the other by text.
inline constexpr std::string_view FactStudyHeading = "fact:study heading";
// Job and study names share only from, to and period. Putting "study" for "job" into another of
// these texts gives no name of this list: there is "fact:job goes on" but "fact:study done".
inline constexpr std::string_view FactJobGoesOn = "fact:job goes on";
inline constexpr std::string_view FactJobFrom = "fact:job from";
inline constexpr std::string_view FactJobTo = "fact:job to";
inline constexpr std::string_view FactJobPeriod = "fact:job period";
inline constexpr std::string_view FactJobCompany = "fact:job company";
inline constexpr std::string_view FactJobTitle = "fact:job title";
inline constexpr std::string_view FactJobPlace = "fact:job place";
inline constexpr std::string_view FactJobDetail = "fact:job detail";
inline constexpr std::string_view FactJobContact = "fact:job contact";
inline constexpr std::string_view FactStudyDone = "fact:study done";
inline constexpr std::string_view FactStudyFrom = "fact:study from";
inline constexpr std::string_view FactStudyTo = "fact:study to";
inline constexpr std::string_view FactStudyPeriod = "fact:study period";
inline constexpr std::string_view FactStudySchool = "fact:study school";
inline constexpr std::string_view FactStudyField = "fact:study field";
// Certificates have a from and a to but no period, unlike jobs and studies.
inline constexpr std::string_view FactCertificateHeading = "fact:certificate heading";
inline constexpr std::string_view FactCertificateName = "fact:certificate name";
inline constexpr std::string_view FactCertificateFrom = "fact:certificate from";
inline constexpr std::string_view FactCertificateTo = "fact:certificate to";

}  // namespace quillon::answers
