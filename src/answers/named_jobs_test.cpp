// Questions that name one of his jobs, schools or languages, and ask for a part of it.
#include <gtest/gtest.h>

#include "answers/options.h"
#include "answers/resolver.h"
#include "answers/test_candidate.h"

namespace quillon::answers {
namespace {

// Every length of time below is counted up to this day, so the expected years stay the same
// whenever the tests run.
const Time now = Time::fromCivil(2026, 12, 31);

// She was promoted at Globex, and helped a library without pay before.
profile::Profile promoted() {
  profile::Profile profile = candidate();
  // The unpaid work ends in 2019-12, after the job at Initech, so it would win as the job before
  // if pay weren't looked at. The two Globex entries tell a change of position from a change of
  // employer.
  profile.Experience = {
      {.Company = "Globex", .Title = "Head Baker", .Location = "Lyon, France", .Start = "2021-04", .Current = true},
      {.Company = "Globex", .Title = "Baker", .Location = "Lyon, France", .Start = "2019-02", .End = "2021-03"},
      {.Company = "Book Friends", .Title = "Volunteer", .Start = "2015-01", .End = "2019-12"},
      {.Company = "Initech", .Title = "Cook", .Location = "Turin, Italy", .Start = "2016-08", .End = "2019-01"}};
  // The latest, the highest and the first are three different schools: the course of 2020, the
  // Master of 2016 and the Bachelor of 2010.
  profile.Education = {{.School = "Baking School", .Degree = "Pós-graduação", .Field = "Management", .End = "2020-12"},
                       {.School = "University of Lyon", .Degree = "Master", .Field = "Chemistry", .End = "2016-02"},
                       {.School = "Turin College", .Degree = "Bachelor", .Field = "Biology", .End = "2010-12"}};
  // Spanish has no level, so nothing says that she speaks it natively.
  profile.Languages = {{"French", "Native"}, {"English", "Fluent"}, {"Spanish", ""}};
  return profile;
}

// Takes a question the whole way: Describe finds what it asks, Want finds the answer, and
// PickOptions finds the options that say it. An empty result means that the field is left alone.
std::string told(std::string_view kind, std::string_view label, std::vector<std::string> options = {}) {
  const Resolver resolver(Prepare(promoted(), now), jobIn("Lyon, France"));
  // Without options the control is a text field, and `kind` lives on in its Type: "date" and
  // "number" are typed into. This must come before the options are moved away in the next
  // statement.
  const std::string shown(options.empty() ? "text" : kind);
  Control asked = control(shown, std::string(label), std::move(options));
  asked.Type = kind;
  asked.Multiple = kind == "checkbox";
  const store::FieldResult field = resolver.Describe(asked);
  const Value value = resolver.Want(field.Intent, field.Label, asked);
  // Nothing to pick from, so the answer is what would be typed.
  if (asked.Options.empty()) return value.Text;
  std::string picked;
  // An empty answer isn't offered to PickOptions. The picks are indexes into the options, and
  // several labels are joined by "; ".
  if (const auto picks = value ? PickOptions(field.Intent, value.Text, asked) : std::nullopt)
    for (const int pick : *picks) picked += (picked.empty() ? "" : "; ") + asked.Options[size_t(pick)].Label;
  return picked;
}

// The job before is another one for each part: "Previous job title" is Baker, still at Globex,
// while "Previous employer" is Initech. "Last" alone means the present job, since that is the
// latest she has.
TEST(NamedJobs, TellThePartThatIsAsked) {
  // An empty answer stands where the career can't tell, as for a phone number, or where the
  // question isn't about the job as it is. Initech lasted from August 2016 to January 2019, 30
  // months, which makes "2 years". The month follows the field: "01/2019" where a shape is shown,
  // "2016-08" where none is.
  for (const auto& [kind, label, answer] :
       {std::tuple{"text", "City of your current employer", "Lyon"},
        {"text", "Town where you work now", "Lyon"},
        {"text", "In welcher Stadt arbeiten Sie derzeit?", "Lyon"},
        {"text", "Ville de votre employeur précédent", "Turin"},
        {"text", "Previous employer", "Initech"},
        {"text", "Cargo na última empresa", "Head Baker"},
        {"text", "Position beim letzten Arbeitgeber", "Head Baker"},
        {"text", "Last or current employer", "Globex"},
        {"text", "Ultima azienda / attuale datore di lavoro", "Globex"},
        {"text", "Nom de l'établissement où vous exercez actuellement", "Globex"},
        {"text", "Employer before your current one", "Initech"},
        {"text", "Arbeitgeber vor der jetzigen Stelle", "Initech"},
        {"text", "Fecha de baja en la empresa anterior (mm/aaaa)", "01/2019"},
        {"text", "Data di assunzione presso il datore di lavoro precedente", "2016-08"},
        // She came to the employer before she got her position.
        {"text", "Beim jetzigen Arbeitgeber beschäftigt seit (MM/JJJJ)", "02/2019"},
        {"date", "Data de admissão no emprego atual", "2019-02-01"},
        {"date", "Data de início no cargo atual", "2021-04-01"},
        {"number", "In what year did you take up the role you hold today?", "2021"},
        {"number", "In what year did you join your current employer?", "2019"},
        {"text", "Previous job title", "Baker"},
        {"text", "What was your position before this one?", "Baker"},
        {"text", "Cargo que ocupava imediatamente antes do atual", "Baker"},
        {"text", "What is your current or previous job title?", "Head Baker"},
        // What it says besides tells that no title is wanted.
        {"text", "Current job: from (MM/YYYY)", "04/2021"},
        {"text", "Current job: to (MM/YYYY)", ""},
        {"text", "Dates employed in your present role", "04/2021 – Present"},
        {"text", "Dates employed at current company", ""},
        {"text", "Employeur précédent (ne pas indiquer l'employeur actuel)", "Initech"},
        {"text", "How long did you work for your previous employer?", "2 years"},
        {"text", "Job title with your previous employer", "Cook"},
        {"text", "Vorletzter Arbeitgeber", "Initech"},
        {"text", "Quando ha lasciato il Suo penultimo datore di lavoro? (mm/aaaa)", "01/2019"},
        {"text", "Arbeitsort beim jetzigen Arbeitgeber", "Lyon, France"},
        {"text", "Nuvarande arbetsgivare och befattning", "Globex, Head Baker"},
        {"text", "In which city do you work?", "Lyon"},
        {"text", "Which city would you work in?", ""},
        {"text", "What do you like about your current job?", ""},
        {"text", "Last day at your current employer", ""},
        {"text", "Phone number of your previous employer", ""}})
    EXPECT_EQ(told(kind, label), answer) << label;
  // The bounds are set so that the employer and the position fall into different options.
  const std::vector<std::string> years{"Less than 3 years", "3 to 6 years", "More than 6 years"};
  // She came to Globex in February 2019, over seven years ago, and both positions count.
  EXPECT_EQ(told("select", "Length of service with present employer", years), years[2]);
  // The position itself dates from April 2021, five full years ago.
  EXPECT_EQ(told("select", "How long have you been in your current role?", years), years[1]);
  // Four years back is the end of 2022, and since then there was Globex alone, though in the whole
  // career there were more.
  EXPECT_EQ(told("number", "How many employers have you worked for in the past four years?"), "1");
}

// In March 2018 she was at Initech and also helped at the library; only the paid job is an answer.
// A time before the first job gives none.
TEST(NamedJobs, AreThoseOfTheTimeThatAQuestionNames) {
  // A month in the question isn't enough: where she lived, what she earned and where she applied
  // stay empty. Six years before the fixed day is December 2020, when she was still Baker.
  for (const auto& [label, answer] : {std::pair{"Where did you work in March 2018?", "Initech"},
                                      {"Bei welcher Firma waren Sie im März 2018 angestellt?", "Initech"},
                                      {"¿Qué puesto ocupaba en mayo de 2020?", "Baker"},
                                      {"In which city did you work in June 2017?", "Turin"},
                                      {"Employer in 2017", "Initech"},
                                      {"What was your job title six years ago?", "Baker"},
                                      {"Employer in 2019", ""},  // there were two
                                      {"Where did you work in March 2010?", ""},
                                      {"Where did you live in March 2018?", ""},
                                      {"What was your salary in March 2018?", ""},
                                      {"Which company did you apply to in March 2018?", ""}})
    EXPECT_EQ(told("text", label), answer) << label;
}

// Takes a resolver that is ready, unlike told, so that each test can bring its own career. The
// result is empty when no years can be shown.
std::string yearsTold(const Resolver& resolver, const std::string& label) {
  Control asked = control("text", label);
  // The field takes a number, so the answers below are bare digits and not "5 years".
  asked.Type = "number";
  const store::FieldResult field = resolver.Describe(asked);
  return resolver.Want(field.Intent, field.Label, asked).Text;
}

// A trade is known by the titles that people have in it, in one word or in two.
TEST(YearsOfTrades, AreCountedWhateverTheJobWasCalled) {
  // Each job runs from April 2021, which is five full years, so the title alone decides between
  // "5" and nothing. An Account Manager does no accounting, and a Receptionist doesn't sell,
  // however close the words or the workplace.
  for (const auto& [title, label, years] :
       {std::tuple{"Representante Comercial", "Há quantos anos você trabalha com vendas?", "5"},
        {"Office Manager", "Hoeveel jaar ervaring heb je als officemanager?", "5"},
        {"UX Designer", "How many years of product or UX design experience do you have?", "5"},
        {"Landscape Gardener", "How many years of landscape or forest gardening experience do you have?", "5"},
        {"Supply Planner", "How many years have you worked in logistics?", "5"},
        {"Analyste de données", "Années d'expérience en analyse de données", "5"},
        {"Payroll Administrator", "How many years have you worked in payroll?", "5"},
        {"Cariste", "Combien d'années d'expérience avez-vous en entrepôt ?", "5"},
        {"Trainee Accountant", "How many years have you worked in finance?", "5"},
        {"Account Manager", "How many years of accounting experience do you have?", ""},
        {"IT Support Specialist", "How many years have you supported desktop computers in a paid position?", "5"},
        {"Receptionist", "Há quantos anos você trabalha com vendas?", ""}}) {
    profile::Profile profile = candidate();
    // This replaces the whole career of the candidate, so no other job can add years.
    profile.Experience = {{.Company = "Globex", .Title = title, .Start = "2021-04", .Current = true}};
    EXPECT_EQ(yearsTold(Resolver(Prepare(profile, now), jobIn("Lisbon, Portugal")), label), years) << title;
  }
}

// What the titles say themselves holds for these positions alone.
TEST(YearsOfTrades, AreThoseInAUnitWhereTheTitlesNameIt) {
  profile::Profile profile = candidate();
  // The ICU job gives five full years by itself. With the step-down unit from July 2019 on, it
  // makes seven as a nurse.
  profile.Experience = {
      {.Company = "Globex", .Title = "Registered Nurse, Medical ICU", .Start = "2021-03", .Current = true},
      {.Company = "Initech", .Title = "Registered Nurse, Step-Down Unit", .Start = "2019-07", .End = "2021-02"}};
  const Resolver resolver(Prepare(profile, now), jobIn("Salem, OR, United States"));
  // Critical care counts as the ICU, but a medical ICU isn't a surgical one, and a registered
  // nurse isn't a licensed practical nurse.
  for (const auto& [label, years] : {std::pair{"How many years of ICU experience do you have?", "5"},
                                     {"Years of critical care experience", "5"},
                                     {"Years of surgical ICU experience", ""},
                                     {"How many years have you worked as a licensed RN?", "7"},
                                     {"How many years have you been a licensed practical nurse?", ""}})
    EXPECT_EQ(yearsTold(resolver, label), years) << label;
}

TEST(YearsOfTrades, AreThoseOfEitherThatIsNamed) {
  profile::Profile profile = candidate();
  // The jobs follow each other without a gap, from March 2018 on. The skill is listed under the
  // later one only.
  profile.Experience = {{.Company = "Globex",
                         .Title = "Senior Buyer",
                         .Start = "2021-05",
                         .Current = true,
                         .Skills = {"Email marketing"}},
                        {.Company = "Initech", .Title = "Supply Chain Planner", .Start = "2018-03", .End = "2021-04"}};
  const Resolver resolver(Prepare(profile, now), jobIn("Querétaro, Mexico"));
  // Buying is the one job and the supply chain the other, so both count: eight full years. Email
  // marketing was done at Globex alone, five years, and that CRM is nowhere to be found takes
  // nothing away.
  for (const auto& [label, years] : {std::pair{"Años de experiencia en compras o cadena de suministro", "8"},
                                     {"How many years have you worked in CRM or email marketing?", "5"}})
    EXPECT_EQ(yearsTold(resolver, label), years) << label;
}

// Who leads a team has led one in its work, and only in that.
TEST(YearsOfTrades, AreThoseOfLeadingTheTeamThatIsNamed) {
  profile::Profile profile = candidate();
  // Two of the three lead a team. The representative worked in customer service too, but led
  // nobody, so those 35 months mustn't be added.
  profile.Experience = {
      {.Company = "Globex", .Title = "Customer Support Team Lead", .Start = "2021-05", .Current = true},
      {.Company = "Initech", .Title = "Warehouse Supervisor", .Start = "2018-05", .End = "2021-04"},
      {.Company = "Umbrella", .Title = "Customer Service Representative", .Start = "2015-06", .End = "2018-04"}};
  const Resolver resolver(Prepare(profile, now), jobIn("Salem, OR, United States"));
  // From May 2018 to April 2021 makes three years only if the last month is counted as well.
  // Together with the five years and eight months at Globex that is eight full years of leading
  // any team.
  for (const auto& [label, years] :
       {std::pair{"How many years have you led or supervised a customer service team?", "5"},
        {"How many years of experience do you have leading a warehouse team?", "3"},
        {"How many years have you supervised or led a team?", "8"},
        {"How many years of experience do you have leading a kitchen team?", ""}})
    EXPECT_EQ(yearsTold(resolver, label), years) << label;
}

TEST(NamedStudies, AreTheHighestTheFirstOrTheLast) {
  // The graduation is that of the Master, "02/2016", although the course at the Baking School
  // ended later. That course is still the answer to what came most recently.
  for (const auto& [kind, label, answer] :
       {std::tuple{"text", "University that awarded your highest degree", "University of Lyon"},
        {"text", "Hochschule, an der Sie Ihren höchsten Abschluss erworben haben", "University of Lyon"},
        {"text", "College or university you attended most recently", "Baking School"},
        {"number", "Année d'obtention de votre dernier diplôme", "2020"},
        {"text", "Date of graduation (month/year)", "02/2016"},
        {"text", "Graduate degree", "Master Chemistry"},
        {"text", "PhD degree", ""},  // she has none, and another one is no answer
        {"number", "Year in which you completed your first university degree", "2010"}})
    EXPECT_EQ(told(kind, label), answer) << label;
}

TEST(Situations, AreToldByWhatAListOffers) {
  // The label says next to nothing, so the options have to tell that her situation is asked for.
  EXPECT_EQ(told("radio", "Attualmente sei", {"Occupato/a", "Non occupato/a", "Studente"}), "Occupato/a");
  EXPECT_EQ(told("radio", "Huidige situatie", {"Werkzoekend", "Werkend", "Student"}), "Werkend");
  EXPECT_EQ(told("radio", "Which best describes your situation today?", {"I am in work", "I am out of work"}),
            "I am in work");
  // The same kind of options, but the question is about the past, and her present job doesn't
  // answer that.
  EXPECT_EQ(told("radio", "You were then", {"Employed", "Not employed", "A student"}), "");
  // "Working student" and "Unemployed" in a list don't turn a question about the contract into one
  // about her situation.
  EXPECT_EQ(told("radio", "Type of contract", {"Full-time", "Working student", "Unemployed"}), "");
}

TEST(Skills, AreTheOnlyChoiceThatHeLists) {
  profile::Profile profile = candidate();
  // One skill for each kind of tool, so that each list holds a single choice that is hers.
  profile.Skills = {"Zendesk", "AWS"};
  const Resolver resolver(Prepare(profile, now), jobIn("Salem, OR, United States"));
  // "AWS" has to be found under its full name, and the answer is the option as it is written. What
  // one would like to learn isn't what one knows, so the last stays empty though Zendesk is in the
  // list.
  for (const auto& [label, options, answer] :
       {std::tuple{"Which ticketing tool have you used most?", std::vector<std::string>{"Freshdesk", "Zendesk", "None"},
                   "Zendesk"},
        {"Which cloud platform do you know best?",
         {"Amazon Web Services", "Google Cloud", "None"},
         "Amazon Web Services"},
        {"Which ticketing tool would you like to learn?", {"Freshdesk", "Zendesk", "None"}, ""}}) {
    const Control asked = control("select", label, options);
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, label, asked).Text, answer) << label;
  }
}

TEST(Qualified, IsWhoBelongsToOneOfTheBodiesThatAreNamed) {
  profile::Profile profile = candidate();
  // The certificate spells the body out and the option has its initials, CIMA, so the two meet
  // only if one is derived from the other.
  profile.Certs = {"ACMA (Chartered Institute of Management Accountants), 2018"};
  const Control asked =
      control("radio", "Are you a qualified accountant?", {"Yes (ACA, CIMA)", "Part-qualified", "No"});
  const Resolver resolver(Prepare(profile, now), jobIn("Leeds, United Kingdom"));
  EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, "Yes (ACA, CIMA)");
}

TEST(WantedPay, IsForTheTimeThatTheBlankFieldShows) {
  profile::Profile profile = candidate();
  // An amount for a year: 48000 / 12 = 4000 for a month.
  profile.Preferences.SalaryMin = 48000;
  profile.Preferences.SalaryCurrency = "EUR";
  Control asked = control("text", "Gehaltsvorstellung");
  // The month is named here and nowhere in the label, so the placeholder has to be read for it.
  asked.Placeholder = "€ brutto pro Monat";
  const Resolver resolver(Prepare(profile, now), jobIn("Berlin, Germany"));
  // Only the start is compared, which leaves open whether a currency or anything else follows the
  // amount.
  EXPECT_TRUE(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text.starts_with("4000"));
}

TEST(NativeLanguages, AreTickedAlone) {
  const std::vector<std::string> languages{"English", "French", "Spanish"};
  // English is fluent and Spanish has no level, so neither may be ticked beside French.
  EXPECT_EQ(told("checkbox", "Which of these languages do you speak at native level?", languages), "French");
  // Here the question takes either level, and both are ticked in the order of the list.
  EXPECT_EQ(told("checkbox", "Tick the languages in which you are fluent or native", {"English", "French"}),
            "English; French");
  EXPECT_EQ(told("checkbox", "Welke talen spreek je op moedertaalniveau?", languages), "French");
}

TEST(Starts, AreHeldAgainstTheDayThatAQuestionNames) {
  // The answers put her first possible day after 15 January 2027 and no later than the end of
  // February. A day or month without a year is the next one to come, and the same question about
  // notice turns from "No" to "Yes" with the date alone.
  for (const auto& [label, answer] : {std::pair{"Would you be able to join us by 1 March 2027?", "Yes"},
                                      {"Could you start on January 15?", "No"},
                                      {"Você pode começar em 15 de janeiro?", "No"},
                                      {"We start on 4 January 2027. Does that suit your notice?", "No"},
                                      {"We start on 1 March 2027. Does that suit your notice?", "Yes"},
                                      {"Can you start in February?", "Yes"}})
    EXPECT_EQ(told("radio", label, {"Yes", "No"}), answer) << label;
}

}  // namespace
}  // namespace quillon::answers
