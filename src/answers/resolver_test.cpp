#include "answers/resolver.h"

#include <gtest/gtest.h>

#include "answers/form_answers.h"
#include "answers/intents.h"
#include "answers/test_candidate.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

using Answers = std::vector<profile::Answer>;

// What goes into a control of this kind and label, and who says so: "Yes (answer_bank)".
std::string want(const Answers& saved, const jobs::Job& job, const Control& asked) {
  const Resolver resolver(Prepare(candidate(saved)), job);
  const store::FieldResult field = resolver.Describe(asked);
  const Value value = resolver.Want(field.Intent, field.Label, asked);
  return value ? fmt::format("{} ({}{})", value.Text, value.Source, value.Loose ? ", loose" : "") : "";
}
std::string want(const Answers& saved, const jobs::Job& job, std::string_view label) {
  return want(saved, job, control("text", std::string(label)));
}

profile::Answer answered(std::string question, std::string text) {
  return {.Key = profile::QuestionKey(question), .Question = question, .Text = std::move(text)};
}

TEST(Resolver, TheProfileAnswersWhatItHolds) {
  const std::pair<const char*, const char*> cases[]{
      {"First name", "Nora (profile)"},
      {"Last name", "Vale Prado (profile)"},
      {"Cidade", "São Paulo (profile)"},
      {"Country", "Brazil (profile)"},
      {"Current company", "Globex Ltda (profile)"},
      {"Notice period", "30 days (profile)"},
      {"English level", "C1 - Advanced (profile)"},
      {"Nível de espanhol", ""},
      {"Are you fluent in English and Spanish?", ""},
      {"How did you hear about us?", ""},  // may stay blank
      {"Gender", "Prefer not to say (default)"},
      {"Are you open to hybrid work?", "Yes (profile)"},
      {"Are you open to remote work?", ""},
  };
  for (const auto& [label, expected] : cases) EXPECT_EQ(want({}, jobIn("São Paulo"), label), expected) << label;
}

TEST(Resolver, AListIsShownToHimAsAWholeOrNotAtAll) {
  const Resolver resolver(Prepare(candidate({})), jobIn("São Paulo"));
  for (const size_t count : {250u, 350u}) {
    Control asked = control("select", "Country of birth");
    for (size_t i = 0; i < count; ++i) asked.Options.push_back({.Label = fmt::format("Country {}", i)});
    EXPECT_EQ(resolver.Describe(asked).Options.size(), count > 300 ? 0 : count);
  }
}

TEST(Resolver, NumbersHaveTheSignsThatTheFormWants) {
  const std::pair<const char*, const char*> cases[]{
      {"RG", "12.345.678-9"},
      {"RG (sem pontos)", "12345678-9"},
      {"RG (sem pontos e com traço)", "12345678-9"},
      {"RG (sem pontos nem traços)", "123456789"},
      {"RG (somente números)", "123456789"},
      {"Número do documento", "12.345.678-9"},
  };
  for (const auto& [label, expected] : cases)
    EXPECT_EQ(want({answered("RG", "12.345.678-9")}, jobIn("São Paulo"), label),
              fmt::format("{} (answer_bank)", expected))
        << label;
}

TEST(Resolver, TitlesAreNoPartOfTheName) {
  const auto named = [](std::string name) {
    profile::Profile profile = candidate();
    profile.Basics.Name = std::move(name);
    const Resolver resolver(Prepare(profile), {});
    return resolver.ValueOf(IntentFullName, "").Text + "|" + resolver.ValueOf(IntentLastName, "").Text;
  };
  EXPECT_EQ(named("Carla Jimenez, CPA"), "Carla Jimenez|Jimenez");
  EXPECT_EQ(named("Wei Chen, PhD, MBA"), "Wei Chen|Chen");
  EXPECT_EQ(named("Dipl.-Ing. (FH) Jonas Wiedemann"), "Jonas Wiedemann|Wiedemann");
  EXPECT_EQ(named("J. K. Rowan"), "J. K. Rowan|Rowan");
  EXPECT_EQ(named("Ana Souza, Filha"), "Ana Souza, Filha|Souza, Filha");
}

TEST(Resolver, PermissionToWorkHoldsForItsCountryOnly) {
  const jobs::Job brazil = jobIn("São Paulo, Brazil"), germany = jobIn("Berlin, Germany"), nowhere = jobIn("Remote");
  const char* const authorized = "Are you legally authorized to work in the country of this job?";
  EXPECT_EQ(want({}, brazil, authorized), "Yes, Brazilian citizen (profile)");
  EXPECT_EQ(want({}, germany, authorized), "");
  EXPECT_EQ(want({}, brazil, "Are you authorized to work in Germany?"), "");
  EXPECT_EQ(want({}, germany, "Are you authorized to work in your country of residence?"),
            "Yes, Brazilian citizen (profile)");
  const Answers saved{{"work_authorization:de", authorized, "Yes"}, {"needs_sponsorship:de", "Sponsorship?", "No"}};
  EXPECT_EQ(want(saved, germany, authorized), "Yes (answer_bank)");
  EXPECT_EQ(want(saved, jobIn("Paris, France"), authorized), "");  // the same words, another country
  EXPECT_EQ(want(saved, germany, "Can you work in Germany without sponsorship?"), "Yes (answer_bank)");
  EXPECT_EQ(want({{"needs_sponsorship:de", "", "Yes"}}, germany, "Can you work without visa sponsorship?"),
            "No (answer_bank)");

  const Answers forJob{{"needs_sponsorship_job:greenhouse_acme_4012", "Sponsorship?", "No"}};
  EXPECT_EQ(want(forJob, nowhere, "Do you need sponsorship?"), "No (answer_bank)");
  jobs::Job other = nowhere;
  other.ID = "greenhouse:acme:9";
  EXPECT_EQ(want(forJob, other, "Do you need sponsorship?"), "");
}

// A nurse who wrote no more than her nationality, as people do.
TEST(Resolver, ANationalityIsThePermissionToWorkInThatCountry) {
  const char* const authorized = "Você tem autorização para trabalhar no país desta vaga?";
  const auto may = [&](std::string said, std::string home, jobs::Job job) {
    profile::Profile profile = candidate();
    profile.Preferences.WorkAuthorization = std::move(said);
    profile.Basics.Location = std::move(home);
    const Control asked = control("radio", authorized, {"Sim", "Não"});
    const Resolver resolver(Prepare(profile), std::move(job));
    return resolver.Want(resolver.Describe(asked).Intent, authorized, asked).Text;
  };
  const jobs::Job campinas = jobIn("Campinas - SP");
  jobs::Job remote = jobIn("Remoto");
  remote.DescriptionText = "O que você traz: planejamento e calma.";
  EXPECT_EQ(may("Brasileira", "Campinas - SP", campinas), "Yes");
  EXPECT_EQ(may("Brasileira", "Campinas - SP", remote), "Yes");
  EXPECT_EQ(may("Brasileira", "Campinas - SP", jobIn("Remoto")), "");  // nobody knows where that is
  EXPECT_EQ(may("Brasileira", "Campinas - SP", jobIn("Lisboa")), "");
  EXPECT_EQ(may("Sou brasileira nata", "Lisboa", campinas), "Yes");
  EXPECT_EQ(may("Brasileira e portuguesa", "Lisboa", campinas), "Yes");
  for (const char* const unsure : {"Argentina", "Residente", "Brasileira, com visto"})
    EXPECT_EQ(may(unsure, "Lisboa", campinas), "") << unsure;
}

// One passport says nothing about a second one.
TEST(Resolver, NobodyIsDeniedACitizenshipWithoutGrounds) {
  const Control asked = control("radio", "Are you an EU citizen?", {"Yes", "No"});
  EXPECT_EQ(want({}, jobIn("Berlin"), asked), "");
  EXPECT_EQ(want({{"work_authorization:us", "", "No"}}, jobIn("Berlin"), asked), "");
  EXPECT_EQ(want({{"work_authorization:fr", "", "No"}}, jobIn("Berlin"), asked), "No (profile)");
}

TEST(Resolver, StatementsThatDenyAreAnsweredAsTheyStand) {
  const jobs::Job brazil = jobIn("São Paulo, Brazil");
  const char* const statement = "I do not require visa sponsorship";
  EXPECT_EQ(want({}, brazil, "Do you require visa sponsorship?"), "No (profile)");
  EXPECT_EQ(want({}, brazil, control("radio", statement, {"Yes", "No"})), "Yes (profile)");
  EXPECT_EQ(want({}, brazil, control("checkbox", "Visa", {statement})), "Yes (profile)");
  EXPECT_EQ(want({{"needs_sponsorship:br", "", "Yes"}}, brazil, control("checkbox", "Visa", {statement})),
            "No (answer_bank)");
  const Answers consents{{"recruitment_data_consent", "Tick the box", "Yes"}};
  EXPECT_EQ(want(consents, brazil, control("checkbox", "", {"I consent to the processing of my personal data"})),
            "Yes (answer_bank)");
  EXPECT_EQ(want(consents, brazil, control("checkbox", "", {"I do not consent to the processing of my personal data"})),
            "No (answer_bank)");
}

TEST(Resolver, QuestionsThatAskTheOppositeAreAnsweredAsTheyStand) {
  const Answers saved{{"over_18", "", "Yes"}, {"ok_onsite", "", "Yes"}, {"willing_to_relocate", "", "No"}};
  const std::pair<const char*, const char*> cases[]{
      {"Are you 18 years of age or older?", "Yes (answer_bank)"},
      {"Are you under the age of 18?", "No (answer_bank)"},
      {"Você é menor de 18 anos?", "No (answer_bank)"},
      {"Is it a problem for you to work from the office?", "No (answer_bank)"},
      {"Do you have any objection to relocating?", "Yes (answer_bank)"},
      {"Do you have any restrictions on your right to work?", "No (profile)"},
      {"Do you have any restrictions that require sponsorship?", "No (profile)"},
      {"Do you have the right to work without restrictions?", "Yes, Brazilian citizen (profile)"},
  };
  const jobs::Job job = jobIn("São Paulo, Brazil");
  for (const auto& [label, expected] : cases)
    EXPECT_EQ(want(saved, job, control("radio", label, {"Yes", "No"})), expected) << label;
  EXPECT_EQ(want(saved, job, control("checkbox", "", {"I am under 18 years old"})), "No (answer_bank)");
}

TEST(Resolver, AmountsAreInTheCurrencyOfTheQuestion) {
  jobs::Job euros = jobIn("Lisbon, Portugal");
  const char* const expectation = "What is your salary expectation?";
  EXPECT_EQ(want({}, jobIn("Recife, Brazil"), expectation), "8000 BRL (profile)");
  EXPECT_EQ(want({}, euros, expectation), "");  // what he wants to earn there only he knows
  Control number = control("text", expectation);
  number.Type = "number";
  EXPECT_EQ(want({}, euros, number), "");
  EXPECT_EQ(want({}, euros, "Salary expectation (numbers only)"), "");
  const Answers saved{{"desired_salary:eur", expectation, "90000"}};
  EXPECT_EQ(want(saved, euros, number), "90000 EUR (answer_bank)");
  EXPECT_EQ(want(saved, euros, "Salary expectation in USD (numbers only)"), "");
  EXPECT_EQ(want(saved, jobIn("Recife, Brazil"), expectation), "8000 BRL (profile)");
  euros.Pay = jobs::Compensation{.Currency = "usd"};
  EXPECT_EQ(want(saved, euros, number), "");
}

// What he earns now is told in his own words. A number alone, or an option, would make another amount of it.
TEST(Resolver, PresentPayIsNoNumberOfAnotherKind) {
  const std::vector<std::string> thousands{"0–50k", "50–100k", "100–150k"};
  const auto number = [](const char* label) {
    Control asked = control("text", label);
    asked.Type = "number";
    return asked;
  };
  const std::tuple<const char*, Control, const char*> cases[]{
      {"R$ 9.500 por mês", control("text", "Current annual salary (USD)"), "R$ 9.500 por mês"},
      {"R$ 9.500 por mês", number("Current annual salary (USD)"), ""},
      {"R$ 9.500 por mês", number("Current monthly salary (USD)"), ""},
      {"R$ 9.500 por mês", number("Current annual salary (BRL)"), ""},
      {"R$ 9.500 por mês", number("Current monthly salary (BRL)"), "R$ 9.500 por mês"},
      {"R$ 9.500 por mês", control("select", "Current annual salary (USD)", thousands), ""},
      {"114000 BRL a year", control("select", "Current annual salary (BRL)", thousands), "114000 BRL a year"},
      {"114000", number("Current annual salary (BRL)"), "114000"},  // he is paid in reais
      {"114000", number("Current annual salary (USD)"), ""},
      {"9500", number("Current annual salary (BRL)"), ""},
  };
  for (const auto& [told, asked, expected] : cases) {
    const std::string wanted = *expected ? fmt::format("{} (answer_bank)", expected) : "";
    EXPECT_EQ(want({{"current_salary", "", told}}, jobIn("Austin, United States"), asked), wanted)
        << told << ": " << asked.Label << " " << asked.Type << asked.Kind;
  }
  // What he told for this currency needn't name it.
  EXPECT_EQ(want({{"current_salary:usd", "", "70000"}}, jobIn("Austin"), number("Current annual salary (USD)")),
            "70000 (answer_bank)");
}

TEST(Resolver, YearsWithOneToolAreNotAllYears) {
  const jobs::Job job = jobIn("Berlin");
  EXPECT_NE(want({}, job, "How many years of professional experience do you have?"), "");
  EXPECT_NE(want({}, job, "Quantos anos de experiência você tem na área?"), "");
  EXPECT_EQ(want({}, job, "How many years of experience do you have with COBOL?"), "");
  EXPECT_EQ(want({}, job, "Quantos anos de experiência com Java?"), "");
  EXPECT_EQ(want({}, job, "How many years have you lived in Berlin?"), "");
  EXPECT_EQ(want({}, job, "Quantos anos você tem?"), "");
  const Answers saved{answered("Years of C++ experience", "7")};
  EXPECT_EQ(want(saved, job, "Experience in C++ (years)"), "7 (answer_bank)");
  EXPECT_EQ(want(saved, job, "Years of C# experience"), "");
  EXPECT_EQ(want(saved, job, "Years of C experience"), "");
}

// Who was a nurse's assistant first hasn't been a nurse for so long, nor in his present position.
TEST(Resolver, YearsAreThoseOfTheRoleThatIsAsked) {
  profile::Profile profile = candidate();
  profile.Experience = {{.Company = "Mercy", .Title = "Registered Nurse", .Start = "2020-06", .Current = true},
                        {.Company = "Mercy", .Title = "Assistant Nurse", .Start = "2015-06", .End = "2020-05"}};
  const Resolver resolver(Prepare(profile, Time::fromCivil(2026, 12, 26)), jobIn("Berlin"));
  for (const auto& [label, years] : {std::pair("How many years have you worked as a nurse?", "6"),
                                     {"How many years have you been in your current role?", "6"},
                                     {"Total years of experience", "11"}}) {
    Control asked = control("text", label);
    asked.Type = "number";
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, label, asked).Text, years) << label;
  }
}

TEST(Resolver, YearsAreThoseOfTheWorkThatHisTitlesAndHeadlineName) {
  profile::Profile profile = candidate();
  profile.Basics.Headline = "Industrial maintenance technician";
  profile.Experience = {{.Company = "Mercy", .Title = "Maintenance Technician", .Start = "2018-05", .Current = true},
                        {.Company = "Globex", .Title = "Maintenance Mechanic", .Start = "2010-05", .End = "2018-04"}};
  const Resolver resolver(Prepare(profile, Time::fromCivil(2026, 12, 26)), jobIn("Berlin"));
  for (const auto& [label, years] : {std::pair("Years of industrial maintenance experience", "16"),
                                     {"Years of aircraft maintenance experience", ""}}) {
    Control asked = control("text", label);
    asked.Type = "number";
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, label, asked).Text, years) << label;
  }
}

TEST(Resolver, EmployersAreNotMixedUp) {
  const char* const before = "Have you worked here before?";
  const Answers saved{{"previously_worked_here:acme", before, "Yes"}};
  EXPECT_EQ(want(saved, jobIn("Berlin", "ACME"), before), "Yes (answer_bank)");
  EXPECT_EQ(want(saved, jobIn("Berlin", "Umbrella"), before), "No (profile)");
  EXPECT_EQ(want(saved, jobIn("Berlin", "ACME"), "Are you a current employee of ACME?"), "No (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin", "Globex"), before), "");  // he works there
  EXPECT_EQ(want({}, jobIn("Recife", "Banco Azul S.A."), "Já trabalhou no Banco Azul?"), "Não (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin"), "Have you previously worked in a start-up?"), "");
  EXPECT_EQ(want({}, jobIn("Berlin", "Hospital Santa Clara"), "Have you ever worked in a Hospital?"), "");
  // "The University" is this one, and no company of that name.
  const Answers other{{"previously_worked_here:university", before, "Yes"}};
  EXPECT_EQ(want(other, jobIn("Berlin", "Acme University"), "Have you ever worked for the University?"),
            "No (profile)");
  EXPECT_EQ(want({}, jobIn("Brisbane", "Moreton Hospital and Health Service"),
                 "Have you previously worked for this Hospital and Health Service?"),
            "No (profile)");
  EXPECT_EQ(want({}, jobIn("Recife"), "Site da empresa em que você trabalha hoje"), "");  // no yes or no
  EXPECT_EQ(want({}, jobIn("Berlin"), "Have you ever been employed by Umbrella Foods?"), "No (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin"), "Have you ever been employed by Initech?"), "Yes (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin"), "Have you ever been employed by Initech Brazil?"), "");
  EXPECT_EQ(want({}, jobIn("Berlin", "Initech"), "Are you a current employee of Initech?"), "No (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin", "Initech"), "Are you a current or former employee of Initech?"), "Yes (profile)");
  EXPECT_EQ(want({}, jobIn("Berlin", "Globex"), "Are you a current employee of Globex?"), "Yes (profile)");

  // That no relative works there is said once for all employers.
  const char* const relatives = "Do you have relatives who work here?";
  const Answers none{{"related_to_employee:acme", relatives, "No"}},
      one{{"related_to_employee:acme", relatives, "Yes"}};
  EXPECT_EQ(want({}, jobIn("Berlin", "Umbrella"), relatives), "No (default)");
  EXPECT_EQ(want(none, jobIn("Berlin", "Umbrella"), relatives), "No (answer_bank)");
  EXPECT_EQ(want(none, jobIn("Rosario", "Banco del Quebrachal"), "¿Tenés familiares trabajando en el Banco?"),
            "No (answer_bank)");
  EXPECT_EQ(want({}, jobIn("Rosario", "Banco del Quebrachal"), "¿Trabajaste anteriormente en Banco del Quebrachal?"),
            "No (profile)");
  EXPECT_EQ(want(one, jobIn("Berlin", "Acme"), relatives), "Yes (answer_bank)");
  EXPECT_EQ(want(one, jobIn("Berlin", "Umbrella"), relatives), "No (default)");
}

TEST(Resolver, AYesToTheOfficeHoldsForPlacesWhereHeWouldWork) {
  const Answers saved{{"ok_onsite", "On-site?", "Yes"}};
  const jobs::Job job = jobIn("Berlin");
  EXPECT_EQ(want(saved, job, "Can you work on-site in Lisbon?"), "Yes (answer_bank)");
  EXPECT_EQ(want(saved, job, "Can you work on-site in Mumbai?"), "");
  EXPECT_EQ(want({}, job, "Can you work from the office 3 days a week?"), "Yes (profile)");
  const Answers travel{{"willing_to_travel", "Travel?", "Up to 25%"}};
  EXPECT_EQ(want(travel, job, "Are you willing to travel 50% of the time?"), "No (answer_bank)");
  EXPECT_EQ(want(travel, job, "Are you willing to travel?"), "Up to 25% (answer_bank)");
}

TEST(Resolver, WhatStandsBeforeAllOptionsChoosesNone) {
  const Answers his{{.Key = "education_level", .Question = "Highest education", .Text = "Bachelor's degree"}};
  const Control asked =
      control("select", "Highest degree", {"Bachelor's degree / Arts", "Bachelor's degree / Law", "Doctorate / Law"});
  EXPECT_EQ(want(his, jobIn("São Paulo"), asked).find("/"), std::string::npos);
}

TEST(Resolver, SavedQuestionsAreFoundByTheirWording) {
  const jobs::Job job = jobIn("Berlin");
  const Answers saved{answered("Do you own a bicycle?", "Yes"), answered("A bicycle do you own", "yes"),
                      answered("Favourite colour", "Blue"), answered("What is your favorite colour?", "Red")};
  EXPECT_EQ(want(saved, job, "DO YOU OWN A BICYCLE"), "Yes (answer_bank)");
  EXPECT_EQ(want(saved, job, "Do you currently own any bicycle?"), "Yes (answer_bank, loose)");
  EXPECT_EQ(want(saved, job, "Your favorite colour"), "");  // two answers
  const Answers shift{answered("Can you lift 50 pounds?", "Yes"), answered("Which shift do you prefer?", "Evening")};
  EXPECT_EQ(want(shift, job, "Are you able to lift up to 50 lbs?"), "Yes (answer_bank, loose)");
  EXPECT_EQ(want(shift, job, "Are you able to lift 80 pounds?"), "");
  EXPECT_EQ(want(shift, job, "Can you safely lift up to 20 kg as part of your work?"), "Yes (answer_bank, loose)");
  EXPECT_EQ(want(shift, job, "Can you safely lift 25 kg?"), "");
  const Answers past{answered("Have you been interviewed by Redstone before?", "No"),
                     answered("Have you had any accidents in the last 3 years?", "No"),
                     answered("Have you had any traffic fines in the last 3 years?", "Yes")};
  EXPECT_EQ(want(past, job, "Have you been interviewed by Redstone in the last 6 months?"), "No (answer_bank, loose)");
  EXPECT_EQ(want(past, job, "Have you had any accidents in the past 12 months?"), "No (answer_bank, loose)");
  EXPECT_EQ(want(past, job, "Have you had any accidents in the last 5 years?"), "");
  EXPECT_EQ(want(past, job, "Have you had any traffic fines in the last 5 years?"), "Yes (answer_bank, loose)");
  EXPECT_EQ(want(past, job, "Have you had any traffic fines in the last year?"), "");
  const Answers hours{answered("When can you start?", "18/01/2027"),
                      answered("When are you available to work?", "Friday evenings and Saturdays")};
  EXPECT_EQ(want(hours, job, "When could you start?"), "18/01/2027 (answer_bank)");
  const Answers bound{answered("When can you start?", "18/01/2027"),
                      answered("How long is your notice period?", "6 weeks")};
  EXPECT_EQ(want(bound, job, "Earliest possible start date"), "18/01/2027 (answer_bank)");
  const Answers names{answered("ADR certificate (dangerous goods)?", "No"), answered("Journeyman card number", "JW-4"),
                      answered("¿Sabes usar el programa Nixfarma?", "Sí")};
  EXPECT_EQ(want(names, job, "Are you ADR certified?"), "No (answer_bank, loose)");
  EXPECT_EQ(want(names, job, "¿Manejas Nixfarma?"), "Yes (answer_bank, loose)");
  EXPECT_EQ(want(names, job, "Your crew leader's journeyman card number"), "");
  EXPECT_EQ(want(shift, job, "Are you unable to lift 50 pounds?"), "");
  EXPECT_EQ(want(saved, job, control("checkbox", "Own bicycle", {"Own bicycle"})), "");
  EXPECT_EQ(want({{"email", "Email", "old@example.com"}}, job, "Email"), "nora@example.com (profile)");
}

TEST(Resolver, WhatHeHasAnsweredIsFoundInOtherWords) {
  const Answers saved{answered("COREN", "COREN-PE 823417, Técnico de Enfermagem, ativo"),
                      answered("CDL endorsements", "T, N"),
                      answered("RN license number", "R 214873-9"),
                      answered("When does your forklift permit run out?", "09/30/2027"),
                      answered("Is your BLS certification current?", "Yes"),
                      answered("Do you need any special arrangements for an interview?", "No"),
                      answered("Possui veículo próprio?", "Sim"),
                      answered("Quais máquinas você sabe operar bem?", "Tupia"),
                      answered("Êtes-vous véhiculé ?", "Oui"),
                      answered("Title", "Mrs"),
                      answered("Highest level of education", "Bachelor's degree")};
  const std::pair<const char*, const char*> cases[]{
      {"Endorsements", "T, N"},
      {"Número do COREN", "823417"},
      {"License number", "R 214873-9"},
      {"Forklift permit expiry date", "09/30/2027"},
      {"Do you have a current BLS certification?", "Yes"},
      {"Do you require any reasonable accommodation to attend the interview?", "No"},
      {"Tem viatura própria?", "Sim"},
      {"Quais destas máquinas você domina?", "Tupia"},
      {"Title of course", ""},
      {"Wykształcenie 1: Nazwa szkoły", ""},
      {"Certificate expiry date", ""},
      {"Do you need accommodation?", ""},
      {"Do you have a current ACLS certification?", ""},
  };
  for (const auto& [label, expected] : cases) {
    const std::string found = want(saved, jobIn("Berlin"), label);
    EXPECT_EQ(found.substr(0, found.find(" (")), expected) << label;
  }
  // His entries may name some of them only.
  Control stations =
      control("checkbox", "Which stations have you worked?", {"Grill", "Sauté", "Fry", "Pantry / Cold", "Prep"});
  stations.Multiple = true;
  const profile::Answer all = answered("Which kitchen stations have you worked on?", "Grill, pantry and prep");
  EXPECT_EQ(want({all}, jobIn("Berlin"), stations), "Grill, pantry and prep (answer_bank, loose)");
}

TEST(Resolver, RefereesAreToldByTheirParts) {
  const Answers saved{
      answered("First referee",
               "Alasdair Munro, General Manager, Kessock House Hotel, a.munro@kessock.example, 01463 496 0112"),
      answered("Second referee: name", "Dr Eilidh Ross"),
      answered("Second referee: job title", "Manager at Inverness Learning Trust")};
  const std::pair<const char*, const char*> cases[]{
      {"Referee 1: Name", "Alasdair Munro"},
      {"First name (first referee)", "Alasdair"},
      {"Referee's e-mail address", "a.munro@kessock.example"},
      {"Phone number of first referee", "01463 496 0112"},
      {"Referee 2: Full name", "Dr Eilidh Ross"},
      {"Referee 2: Position", "Manager"},
      {"Second referee: Organisation", "Inverness Learning Trust"},
      {"Referee 2: Email", ""},
      {"Referee 3: Name", ""},
      {"Referee 1: Title", ""},
      {"Reference number", ""},
  };
  for (const auto& [label, expected] : cases) {
    const std::string found = want(saved, jobIn("Berlin"), label);
    EXPECT_EQ(found.substr(0, found.find(" (")), expected) << label;
  }
}

TEST(Resolver, RefereesStandBelowHeadings) {
  const Answers saved{answered("First referee: name", "Joanne Pickles"),
                      answered("Second referee: name", "Deborah Nutter")};
  Control asked = control("text", "Referee 2: Name");
  asked.Heading = "Part 7: References";
  asked.Help = "Give two referees. One must be your current or most recent employer.";
  EXPECT_EQ(want(saved, jobIn("Berlin"), asked), "Deborah Nutter (answer_bank)");
  const Answers list{
      answered("Referees",
               "1. Karen Hollis, operations manager at Matamata Pipelines, my current manager, 027 555 0126. "
               "2. Dave Rountree, foreman at Piako Drainage, dave@piako.example")};
  EXPECT_EQ(want(list, jobIn("Berlin"), "Referee 1: Relationship to you"), "my current manager (answer_bank)");
  EXPECT_EQ(want(list, jobIn("Berlin"), "Referee 2: Email"), "dave@piako.example (answer_bank)");
  const Answers inOrder{
      answered("Reference 1 (name, relationship, phone)", "Luis Ortega, former supervisor, 419-555-0172"),
      answered("Referee 2", "Ann Reid, Cashier, Hebble Bank (my former manager)")};
  EXPECT_EQ(want(inOrder, jobIn("Berlin"), "Reference 1 - Relationship"), "former supervisor (answer_bank)");
  EXPECT_EQ(want(inOrder, jobIn("Berlin"), "Reference 2: Company"), "Hebble Bank (answer_bank)");
}

TEST(Resolver, DescribesAControl) {
  const Resolver resolver(Prepare(candidate()), jobIn("Lisbon, Portugal"));
  Control asked = control("combobox", "", {"a"});
  asked.Placeholder = "Salary expectation *";
  asked.Required = true;
  store::FieldResult field = resolver.Describe(asked);
  EXPECT_EQ(field.Label, "Salary expectation");
  EXPECT_EQ(field.FieldType, "select");
  EXPECT_EQ(field.Key, "desired_salary:eur");
  EXPECT_EQ(field.Currency, "EUR");
  EXPECT_TRUE(field.Required);
  EXPECT_TRUE(field.Options.empty());

  // The service may name what the words don't tell, but not what the candidate agrees to.
  asked = control("text", "Stay in touch");
  EXPECT_EQ(resolver.Describe(asked, IntentPronouns).Intent, IntentPronouns);
  EXPECT_EQ(resolver.Describe(asked, IntentRecruitmentDataConsent).Intent, "");
  EXPECT_EQ(resolver.Describe(asked, "question").Intent, "");
}

// ---- a form being filled ------------------------------------------------------------------------------------------

store::FieldResult reviewed(std::string label, std::string value, std::string source = "llm") {
  return {.Label = std::move(label), .FieldType = "text", .Value = std::move(value), .Source = std::move(source)};
}

TEST(FormAnswers, ReviewedAnswersComeBackInTheirOrder) {
  store::FieldResult doubtful = reviewed("Hobby", "Chess");
  doubtful.NeedsReview = true;
  FormAnswers answers({.Profile = candidate()}, {reviewed("Why?", "First"), reviewed("Why?", "Second"),
                                                 reviewed("Email", "other@example.com", "profile"), doubtful});
  const auto fill = [&](std::string label) {
    const Control asked = control("text", std::move(label));
    store::FieldResult field = answers.Describe(asked);
    answers.Begin(field);
    const Value value = answers.Want(field.Intent, field.Label, asked);
    field.Value = value.Text;
    field.Source = value.Source;
    answers.Finish(field);
    return fmt::format("{}{}", field.Value, field.NeedsReview ? " (review)" : "");
  };
  EXPECT_EQ(fill("Why? *"), "First");
  EXPECT_EQ(fill("Email"), "nora@example.com");
  EXPECT_EQ(fill("Why?"), "Second");
  EXPECT_EQ(fill("Why?"), "");
  EXPECT_EQ(fill("Hobby"), " (review)");
}

TEST(FormAnswers, AnAnswerToAnotherQuestionIsLookedAt) {
  const Answers saved{answered("Do you own a bicycle?", "Yes")};
  const store::FieldResult shown{.Label = "Own bicycle", .FieldType = "text", .Value = "Yes", .Source = "answer_bank"};
  for (const auto& [required, seen] : {std::pair(true, false), {false, false}, {true, true}}) {
    FormAnswers answers =
        seen ? FormAnswers({.Profile = candidate(saved)}, {shown}) : FormAnswers({.Profile = candidate(saved)});
    Control asked = control("text", "Own bicycle");
    asked.Required = required;
    store::FieldResult field = answers.Describe(asked);
    answers.Begin(field);
    const Value value = answers.Want(field.Intent, field.Label, asked);
    field.Value = value.Text;
    field.Source = value.Source;
    answers.Finish(field);
    EXPECT_EQ(field.Value, "Yes");
    EXPECT_NE(field.NeedsReview, seen) << "once";
  }
}

// Nobody has said it yet, so a form that insists on it isn't sent before the candidate has looked.
// Who has said no to a box that waited for him has answered it.
TEST(FormAnswers, ABoxLeftBlankBecauseOfHisNoWaitsNoMore) {
  const std::string label = "I need a room for the season";
  FormAnswers answers({.Profile = candidate()},
                      {{.Label = label, .FieldType = "checkbox", .Source = "skipped", .NeedsReview = true}});
  for (const auto& [source, waits] : {std::pair("answer_bank", false), {"skipped", true}}) {
    store::FieldResult field{.Label = label, .FieldType = "checkbox"};
    answers.Begin(field);
    field.Source = source;
    answers.Finish(field);
    EXPECT_EQ(field.NeedsReview, waits) << source;
  }
}

TEST(FormAnswers, ADefaultIsLookedAtWhereTheFormInsists) {
  FormAnswers answers({.Profile = candidate()});
  for (const auto& [label, assumed, required] : {std::tuple("How did you hear about us?", "Company website", true),
                                                 {"How did you hear about us?", "", false},
                                                 {"Gender", "Prefer not to say", false}}) {
    Control asked = control("text", label);
    asked.Required = required;
    store::FieldResult field = answers.Describe(asked);
    answers.Begin(field);
    const Value value = answers.Want(field.Intent, field.Label, asked);
    field.Value = value.Text;
    field.Source = value.Source;
    answers.Finish(field);
    EXPECT_EQ(field.Value, assumed);
    EXPECT_EQ(field.NeedsReview, required);
  }
}

// A list has a line for it; in words of his own nobody needs a guess.
TEST(FormAnswers, HowHeFoundTheJobIsAssumedInAListThatOffersIt) {
  FormAnswers answers({.Profile = candidate()});
  Control asked = control("select", "How did you hear about us?");
  asked.Options = {{.Label = "Company website"}, {.Label = "Job board"}, {.Label = "A friend"}};
  EXPECT_EQ(answers.Want(IntentReferralSource, asked.Label, asked).Text, "Company website");
}

TEST(FormAnswers, ThePagesValueStaysWhenNothingBetterIsKnown) {
  FormAnswers answers({.Profile = candidate()});
  const auto keeps = [&](std::string label, std::string shown) {
    Control asked = control("text", std::move(label));
    asked.Value = std::move(shown);
    const store::FieldResult field = answers.Describe(asked);
    return answers.Keeps(field.Intent, field.Label, asked);
  };
  EXPECT_TRUE(keeps("Gender", "Woman"));  // the profile has a default only
  EXPECT_FALSE(keeps("Email", "old@example.com"));
  EXPECT_FALSE(keeps("Hobby", "  "));
  EXPECT_TRUE(keeps("Hobby", "Chess"));
}

TEST(FormAnswers, ABlankChoiceIsLookedAtUnlessItSaysTheSame) {
  Control asked = control("radio", "Pets?", {"Cats", "Dogs"});
  EXPECT_TRUE(Unmatched("Fish", asked, {}));
  EXPECT_FALSE(Unmatched("No", asked, {}));
  EXPECT_FALSE(Unmatched("", asked, {}));
  EXPECT_TRUE(Unmatched("", asked, {.Err = "it did not toggle"}));
  asked.Required = true;
  EXPECT_TRUE(Unmatched("No", asked, {}));
}

TEST(Resolver, HalfOfATownWithItsCodeIsNoAnswer) {
  profile::Profile profile = candidate();
  profile.Basics.Location = "Columbus, OH, USA";
  const auto answer = [&] {
    const Control asked = control("text", "City, State, ZIP");
    const Resolver resolver(Prepare(profile), jobIn("Columbus, OH"));
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(answer(), "");
  profile.Basics.Location = "Columbus, OH 43206";
  EXPECT_EQ(answer(), "Columbus, OH 43206");
}

TEST(Resolver, ACertificateIsKnownByItsWordsAndByOneOfSeveralShortNames) {
  profile::Profile profile = candidate();
  profile.Certs = {"EPA Section 608 Universal", "OSHA 10", "Certified Kubernetes Administrator (CKA)"};
  Control asked = control("checkbox", "Which of these certifications do you hold?",
                          {"EPA 608 Universal", "OSHA 10", "OSHA 30", "Kubernetes (CKA/CKAD)", "NATE"});
  asked.Multiple = true;
  EXPECT_EQ(Resolver(Prepare(profile), jobIn("Columbus, OH")).Want("", asked.Label, asked).Text,
            "EPA 608 Universal, OSHA 10, Kubernetes (CKA/CKAD)");
  // Who may drive a car would list a commercial licence like the others. Of a class alone nobody knows.
  profile.Answers.push_back({.Key = "drivers_license", .Text = "Yes"});
  for (const auto& [licence, told] : {std::pair("CDL Class A", "OSHA 10"), std::pair("Class A licence", "")}) {
    asked.Options = control("checkbox", "", {licence, "OSHA 10", "NATE"}).Options;
    EXPECT_EQ(Resolver(Prepare(profile), jobIn("Columbus, OH")).Want("", asked.Label, asked).Text, told) << licence;
  }
}

}  // namespace
}  // namespace quillon::answers
