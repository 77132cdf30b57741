// Who he is, and how he is reached.
#include "answers/learn.h"
#include "answers/test_questions.h"

namespace quillon::answers {
namespace {

// A form in German isn't lost over his name.
TEST(Questions, ContactDataAreUnderstoodInGerman) {
  expectAnswers(
      {{"text", "Vorname", {}, "Nora"},
       {"text", "Vorname(n)", {}, "Nora"},
       {"select", "Art des Telefons", {"Festnetz", "Mobil"}, "Mobil"},
       {"text", "Nachname", {}, "Vale Prado"},
       {"text", "Vor- und Nachname", {}, "Nora  Vale Prado"},
       {"text", "E-Mail-Adresse", {}, "nora@example.com"},
       {"text", "E-Mail-Adresse (An diese Adresse senden wir die Eingangsbestätigung.)", {}, "nora@example.com"},
       {"text", "Telefonnummer (der Person, die wir im Notfall anrufen.)", {}, ""},
       {"text", "Nice to meet you, Nora. What's the best number to get you on?", {}, "+55 11 99999-0000"},
       {"text", "Handynummer (Damit die Heimleitung Sie anrufen kann)", {}, "+55 11 99999-0000"},
       {"text", "Handynummer", {}, "+55 11 99999-0000", "Berlin, Germany", "damit der Chef dich anrufen kann"},
       {"text", "Handynummer", {}, "", "Berlin, Germany", "Damit wir Ihren letzten Chef anrufen können"},
       {"text", "Telefoonnummer", {}, "+55 11 99999-0000", "Utrecht, Netherlands", "Zodat de manager je kan bellen"},
       {"text", "Telefoonnummer", {}, "", "Utrecht, Netherlands", "van de persoon die we in noodgevallen bellen"},
       {"text", "Confirmar e-mail", {}, "nora@example.com"},
       {"text", "Telefonnummer", {}, "+55 11 99999-0000"},
       {"text", "Wohnort", {}, "São Paulo"},
       {"date", "Frühestmöglicher Eintrittstermin", {}, "30 Tage"},
       {"date", "Möglicher Dienstantritt (TT.MM.JJJJ)", {}, "30 Tage"},
       {"text", "Vorname des Vorgesetzten", {}, ""},
       // and in two languages at once
       {"text", "Ort / City", {}, "São Paulo"},
       {"text", "Prénom / First name", {}, "Nora"},
       {"text", "Name / Company", {}, ""}});
}

// Why and how somebody is asked who he is changes nothing. Whose name it is does.
TEST(Questions, AnAsideMakesNoOtherQuestionOfHisNameOrGender) {
  const std::pair<const char*, std::string> plain[]{{"Legal first name", "Nora"},
                                                    {"Email", "nora@example.com"},
                                                    {"Gender", "Female"},
                                                    {"Surname", "Vale Prado"},
                                                    {"Mobile number", "+55 11 99999-0000"}};
  const char* const asides[]{"As printed on your passport or bank card, please.",
                             "We text more than we call.",
                             "As in NRIC / Passport",
                             "It doesn't count against you.",
                             "For statistics only; recruiters don't see it.",
                             "Usamos apenas para marcar a entrevista.",
                             "So that the home manager can ring you for a chat",
                             "so HR can put it on your badge",
                             "In case our driver needs to find you",
                             "The store manager calls you on this one",
                             "Para que a gerente possa ligar para você",
                             "Para que el jefe de sala te llame"};
  const char* const others[]{"Of your last manager.",
                             "So that we can ring your last manager",
                             "Para que possamos ligar para o seu último gestor",
                             "The one of your company.",
                             "For the person who referred you.",
                             "Where you were born.",
                             "Project"};
  const auto options = [](std::string_view label) {
    return label == "Gender" ? std::vector<std::string>{"Female", "Male"} : std::vector<std::string>();
  };
  std::vector<AskedCase> cases;
  for (const auto& [label, answer] : plain) {
    const std::string kind = options(label).empty() ? "text" : "select";
    for (const char* const aside : asides) {
      cases.push_back({kind, label, options(label), answer, "Austin", aside});
      cases.push_back({kind, fmt::format("{} ({})", label, aside), options(label), answer, "Austin"});
    }
    for (const char* const other : others) cases.push_back({kind, label, options(label), "", "Austin", other});
  }
  expectAnswers(cases);
}

// What a number is called tells which one it is, and a text beside it where to look.
TEST(Questions, ANumberIsTheSameWhereverItStands) {
  const profile::Profile profile = candidate({{.Key = OwnKey("BIG-nummer"), .Question = "BIG-nummer", .Text = "599"}});
  const Resolver resolver(Prepare(profile), jobIn("Soest, Nederland"));
  for (const auto& [label, help, told] :
       {std::tuple("BIG-nummer", "Dit vind je in het BIG-register, 11 cijfers.", "599"),
        std::tuple("BIG-nummer", "You'll find it in the register.", "599"),
        std::tuple("BIG-nummer", "That of your manager.", "")}) {
    Control asked = control("text", label);
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    EXPECT_EQ(resolver.Want(field.Intent, field.Label, asked).Text, told) << label << ": " << help;
  }
}

TEST(Questions, NamesAreToldInTheirParts) {
  const auto answer = [](const char* name, const char* home, const char* label, bool prefixApart = false) {
    profile::Profile profile = candidate();
    profile.Basics = {.Name = name, .Email = "anjali.kurian@example.com", .Location = home};
    Control asked = control("text", label);
    asked.PrefixApart = prefixApart;
    const Resolver resolver(Prepare(profile), jobIn("Cork"));
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(answer("Anjali Mariam Kurian", "Cork, Ireland", "Middle name"), "Mariam");
  EXPECT_EQ(answer("Anjali Kurian", "Cork, Ireland", "Middle name"), "");
  EXPECT_EQ(answer("Joaquín de la Vega Ibáñez", "Sevilla, España", "Primer apellido"), "de la Vega");
  EXPECT_EQ(answer("Joaquín de la Vega Ibáñez", "Sevilla, España", "Segundo apellido"), "Ibáñez");
  EXPECT_EQ(answer("Nora Vale Prado", "São Paulo, Brazil", "Segundo apellido"), "");
  EXPECT_EQ(answer("Nora Vale Prado", "São Paulo, Brazil", "Primer apellido"), "Vale Prado");  // nothing gets lost
  EXPECT_EQ(answer("Nora Vale Prado", "Coimbra, Portugal", "Primer apellido"), "Vale");
  EXPECT_EQ(answer("Nora Vale Prado", "Coimbra, Portugal", "Segundo apellido"), "Prado");
  EXPECT_EQ(answer("Nora Vale Prado", "São Paulo, Brazil", "Último sobrenome"), "Prado");
  EXPECT_EQ(answer("Hugo Armando Téllez Rosas", "Ciudad de México, México", "Nombre(s)"), "Hugo Armando");
  EXPECT_EQ(answer("Hugo Armando Téllez Rosas", "Ciudad de México, México", "Apellido materno"), "Rosas");
  EXPECT_EQ(answer("Anjali Mariam Kurian", "Cork, Ireland", "What should we call you?"), "Anjali");
  EXPECT_EQ(answer("Marieke van den Berg", "Utrecht, Nederland", "Tussenvoegsel (niet verplicht)"), "van den");
  EXPECT_EQ(answer("Marieke van den Berg", "Utrecht, Nederland", "Achternaam"), "van den Berg");
  EXPECT_EQ(answer("Marieke van den Berg", "Utrecht, Nederland", "Achternaam", true), "Berg");
  EXPECT_EQ(answer("Anjali Mariam Kurian", "Cork, Ireland", "Tussenvoegsel"), "");
  EXPECT_EQ(answer("Marieke van den Berg", "Utrecht, Nederland", "Voorletters"), "M.");
  EXPECT_EQ(answer("Anjali Kurian", "Cork, Ireland", "Surname, first name"), "Kurian, Anjali");
  EXPECT_EQ(answer("Anjali Kurian", "Cork, Ireland", "Applicant's Last Name, First Name"), "Kurian, Anjali");
  EXPECT_EQ(answer("Anjali Kurian", "Cork, Ireland", "First name, last name"), "Anjali Kurian");
  EXPECT_EQ(answer("Katrin Wiesner", "Leipzig, Deutschland", "Name, Vorname"), "Wiesner, Katrin");
}

TEST(Questions, AllHisGivenNamesAreToldWhereSeveralAreMeant) {
  profile::Profile profile = candidate();
  profile.Basics.Name = "Anna Katharina Wiesner";
  profile.Preferences.WorkAuthorization = "German citizen";
  profile.Basics.Location = "Leipzig, Deutschland";
  const Resolver resolver(Prepare(profile), jobIn("Leipzig, Deutschland"));
  for (const auto& [label, names] : {std::pair{"Vorname", "Anna"},
                                     {"Vorname(n)", "Anna Katharina"},
                                     {"First name(s)", "Anna Katharina"},
                                     {"Prénom(s)", "Anna Katharina"}}) {
    const Control asked = control("text", label);
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, names) << label;
  }
}

// He knows where his given names end: from an answer of his, or from his address.
TEST(Questions, HisNameIsDividedAsHeDividesIt) {
  const auto surname = [](std::vector<profile::Answer> told, const std::string& email) {
    profile::Profile profile = candidate(std::move(told));
    profile.Basics.Name = "Wei Ling Tan";
    profile.Basics.Email = email;
    const Resolver resolver(Prepare(profile), jobIn("Singapore"));
    const Control asked = control("text", "Last name");
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(surname({{"q_surname", "Surname / family name", "Tan"}}, "wl@example.com"), "Tan");
  EXPECT_EQ(surname({}, "weiling.tan@example.com"), "Tan");
  EXPECT_EQ(surname({}, "wei.lingtan@example.com"), "Ling Tan");
  EXPECT_EQ(surname({{"q_given", "Given names", "Wei Ling"}}, "wl@example.com"), "Tan");
  EXPECT_EQ(surname({{"q_surname", "Surname / family name", "Wei"}}, "wl@example.com"), "Wei");  // it stands first
  EXPECT_EQ(surname({{"q_second", "Segundo apellido", "Tan"}}, "wl@example.com"), "Ling Tan");
}

TEST(Questions, WhomToCallInAnEmergencyIsToldInParts) {
  const Resolver resolver(Prepare(candidate({{"q_1", "Emergency contact (name, relationship and number)",
                                              "Ana Reis, wife, 07700 900742"}})),
                          jobIn("Leeds, UK"));
  for (const auto& [label, expected] : {std::pair{"Emergency contact", "Ana Reis, wife, 07700 900742"},
                                        {"Next of kin: name and phone number", "Ana Reis, 07700 900742"},
                                        {"Emergency contact's relationship to you", "wife"},
                                        {"Contato de emergência (telefone)", "07700 900742"}}) {
    const Control asked = control("text", label);
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, expected) << label;
  }
}

TEST(Questions, WhatAPageHasWrittenOfANumberIsNotCountedInIt) {
  Control phone = control("text", "Celular (9 dígitos)");
  const Resolver resolver(Prepare(candidate()), jobIn("São Paulo"));
  const auto told = [&] { return resolver.Want(resolver.Describe(phone).Intent, phone.Label, phone).Text; };
  EXPECT_EQ(told(), "");
  phone.Affix = "+55 11";
  EXPECT_EQ(told(), "+55 11 99999-0000");
}

// Whoever reads "Yes" in place of a name takes the application for unsigned.
TEST(Questions, WhoAgreesToSignDoesSoWithHisName) {
  const profile::Profile person = candidate();
  for (const auto& [label, text] :
       {std::pair{"Electronic Signature (type your full name)", person.Basics.Name}, {"Type yes to sign", "Yes"}}) {
    const Control asked = control("text", label);
    const store::FieldResult field = Resolver(Prepare(person), jobIn("Berlin, Germany")).Describe(asked);
    ASSERT_FALSE(field.Statement.empty()) << label;
    const auto signer = Learn(person, {{.Label = field.Label,
                                        .FieldType = field.FieldType,
                                        .Value = "Yes",
                                        .Company = field.Company,
                                        .JobID = jobIn("Berlin, Germany").ID,
                                        .Statement = field.Statement,
                                        .Job = jobIn("Berlin, Germany")}})
                            .Profile;
    EXPECT_EQ(Resolver(Prepare(signer), jobIn("Berlin, Germany")).Want("", field.Label, asked).Text, text) << label;
  }
}

// What the company will do with his number says nothing of whose it is, and an example shows how it is written.
TEST(Questions, WhoWillCallHimHasANumberOfHisOwn) {
  const Resolver resolver(Prepare(candidate()), jobIn("São Paulo"));
  const auto answer = [&](const char* label, const char* help) {
    Control asked = control("text", label);
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    return resolver.Want(field.Intent, field.Label, asked).Text;
  };
  for (const char* const his :
       {"Your recruiter will call from a 512 number.", "We only use it to schedule interviews. Our manager calls you.",
        "The ward manager may ring you on this number.", "The company that offers this job may contact you this way.",
        "La empresa que ofrece el puesto puede ponerse en contacto contigo por este medio.",
        "Bitte mit Vorwahl, z. B. +43 660 1234567"})
    EXPECT_EQ(answer("Phone", his), "+55 11 99999-0000") << his;
  EXPECT_EQ(answer("Telefone", "Com DDD. Nosso gerente liga para você."), "11 99999-0000");
  EXPECT_EQ(answer("Telefone", "A empresa que oferece a vaga pode entrar em contato por este meio."),
            "+55 11 99999-0000");
  for (const char* const another :
       {"Of your manager", "We need the number of your manager", "The manager we may call", "Somebody we can call",
        "Somebody who will call you when you are away", "Your next of kin will be called on this number",
        "Your referee will get a call from our recruiter"})
    EXPECT_EQ(answer("Phone", another), "") << another;
}

TEST(Questions, AsManyDigitsAsAreWrittenAtHome) {
  const struct {
    const char *phone, *label, *help, *written;
  } cases[]{{"+27 82 555 0134", "Cell number", "10 digits, no spaces", "0825550134"},
            {"+65 9123 4567", "Mobile No. (8 digits, without spaces)", "", "91234567"},
            {"+65 9123 4567", "Mobile No.", "8 digits, without spaces", "91234567"},
            {"+61 412 345 678", "Mobile phone (without spaces)", "", "+61412345678"},
            {"+49 171 9200417", "Telefonnummer (ohne führende 0)", "", "171 9200417"},
            {"+55 11 99999-0000", "Celular (somente números, com DDI)", "", "5511999990000"},
            {"+1 419 555 0172", "Phone, digits only, including country code", "", "14195550172"},
            {"+54 9 341 555-2748", "Celular (sin 0 ni 15)", "", "341 555-2748"}};
  for (const auto& [phone, label, help, written] : cases) {
    profile::Profile profile = candidate();
    profile.Basics.Phone = phone;
    const Resolver resolver(Prepare(profile), jobIn("Paarl, South Africa"));
    Control asked = control("text", label);
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    EXPECT_EQ(resolver.Want(field.Intent, field.Label, asked).Text, written) << label;
  }
}

TEST(Questions, OtherPeopleHaveTheirOwnNames) {
  const Resolver resolver(Prepare(answered()), jobIn("Berlin"));
  Control asked = control("text", "Full name");
  const auto want = [&](const char* heading) {
    asked.Heading = heading;
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(want("Let's get to know you!"), "Nora  Vale Prado");
  EXPECT_EQ(want("Reference 1"), "");
  EXPECT_EQ(want("Contato de emergência"), "");
}

// Nobody says for him what he didn't say.
TEST(Questions, WhatHeHasToDoWithHasItsOwnNameAndPhone) {
  expectAnswers({
      {"text", "Name of your recruiter", {}, ""},
      {"text", "Name on your bank account", {}, ""},
      {"text", "Phone number of your insurance", {}, ""},
      {"text", "Phone number of your recruiter", {}, ""},
      {"text", "City of your bank", {}, ""},
      {"text", "Telefone da instituição onde trabalha atualmente", {}, ""},
      {"text", "Correo de la empresa donde trabajas", {}, ""},
      {"text", "Email do seu fornecedor", {}, ""},
      {"text", "Estado onde estudou", {}, ""},
  });
}

TEST(Questions, AnAgeIsOnlyToldWhenItIsSure) {
  const struct {
    const char *born, *age, *ofAge, *over21, *young;
  } cases[]{
      {"20/03/2008", "18", "Yes", "No", "Yes"},  // today
      {"2008-03-21", "17", "No", "No", "No"},
      {"03/04/2008", "", "", "No", ""},           // or the fourth of March
      {"02/01/2005", "21", "Yes", "Yes", "Yes"},  // either way
  };
  for (const auto& [born, age, ofAge, over21, young] : cases) {
    const Resolver resolver(Prepare(candidate({{"date_of_birth", "", born}}), Time::fromCivil(2026, 3, 20)),
                            jobIn("São Paulo, Brazil"));
    const auto answer = [&](const char* kind, const char* label, const std::vector<std::string>& options) {
      const Control asked = control(kind, label, options);
      return resolver.Want(resolver.Describe(asked).Intent, label, asked).Text;
    };
    EXPECT_EQ(answer("text", "How old are you?", {}), age) << born;
    EXPECT_EQ(answer("radio", "Are you 18 or older?", yesNo), ofAge) << born;
    EXPECT_EQ(answer("radio", "Are you at least 21 years old?", yesNo), over21) << born;
    EXPECT_EQ(answer("radio", "Are you aged 18 to 29?", yesNo), young) << born;
  }
}

TEST(Questions, OnlyANumberThatIsAMobileOneIsCalledSo) {
  for (const auto& [phone, mobile] :
       std::initializer_list<std::pair<const char*, bool>>{{"+34 612 345 678", true},
                                                           {"+34 912 345 678", false},  // Madrid
                                                           {"+44 (0)7700 900123", true},
                                                           {"+44 20 7946 0018", false},
                                                           {"+353 85 123 4567", true},
                                                           {"+353 1 234 5678", false},
                                                           {"+55 11 98765-4321", true},
                                                           {"+55 11 3765-4321", false},
                                                           {"+61 412 345 678", true},
                                                           {"+61 3 9123 4567", false},
                                                           {"+1 512 555 0148", false}}) {  // nothing tells
    profile::Profile profile = candidate();
    profile.Basics.Phone = phone;
    Control asked = control("select", "Phone device type", {"Home", "Mobile", "Fax"});
    const Resolver resolver(Prepare(profile), jobIn("São Paulo, Brazil"));
    const auto known = [&] { return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked); };
    EXPECT_EQ(known().Text, mobile ? "Mobile" : "") << phone;
    // Where it must be told, the likely answer is marked for him.
    asked.Required = true;
    const bool likely = std::string_view(phone).starts_with("+1 ");
    EXPECT_EQ(known().Text, mobile || likely ? "Mobile" : "") << phone;
    EXPECT_EQ(known().Source == "default", likely) << phone;
  }
}

// One question a screen, in the tone of a talk. A name in the question itself still counts.
TEST(Questions, APageThatCallsHimByHisNameAsksTheSame) {
  expectAnswers({{"text", "2 → Hi Nora, what's your email address?", {}, "nora@example.com"},
                 {"text", "And your phone number, Nora?", {}, "+55 11 99999-0000"},
                 {"text", "Nora, what's your email address?", {}, "nora@example.com"},
                 {"radio", "Obrigado, Nora! Você já completou 18 anos?", simNao, "Sim"},
                 {"text", "What is Nora's email address?", {}, ""},
                 {"text", "Hi Paul, what's your email address?", {}, ""}});
}

TEST(Questions, ANumberWrittenAsAtHomeHasTheCodeOfHisCountry) {
  profile::Profile profile = candidate();
  const std::vector<std::string> countries{"Canada (+1)", "Mexico (+52)", "United States of America (+1)"};
  const auto code = [&](const char* label, const char* phone, const char* home) {
    profile.Basics.Phone = phone;
    profile.Basics.Location = home;
    const Control asked = control("select", label, countries);
    const Resolver resolver(Prepare(profile), jobIn(home));
    const std::string intent = resolver.Describe(asked).Intent;
    const auto picks = PickOptions(intent, resolver.Want(intent, asked.Label, asked).Text, asked);
    return picks ? countries[size_t(picks->at(0))] : "";
  };
  for (const char* const label : {"Country Phone Code", "Dialling code"}) {
    EXPECT_EQ(code(label, "(919) 555-0173", "Raleigh, NC, United States"), countries[2]) << label;
    EXPECT_EQ(code(label, "250-555-0119", "Kelowna, BC, Canada"), countries[0]) << label;
    EXPECT_EQ(code(label, "+52 55 1234 5678", "Raleigh, NC, United States"), countries[1]) << label;
    EXPECT_EQ(code(label, "+44 7700 900418", "Raleigh, NC, United States"), "") << label;
  }
}

TEST(Questions, WhoSignsTellsTheDay) {
  expectAnswers({{"date", "Today's date", {}, "today"},
                 {"date", "Date signed", {}, "today"},
                 {"date", "Data da assinatura", {}, "today"},
                 {"date", "Fecha de hoy", {}, "today"}});
}

}  // namespace
}  // namespace quillon::answers
