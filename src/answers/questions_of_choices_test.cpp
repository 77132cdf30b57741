// What is told by the choices that a form offers.
#include "answers/intents.h"
#include "answers/test_questions.h"

namespace quillon::answers {
namespace {

// Each row gives the kind of control, the label, the options and the text that should be chosen.
// Checkboxes whose options open with a yes or a no count as one choice, so "Yes - Intern", "Yes -
// Full Time Employment" and "No" yield a single text. The two language rows are the contrast:
// there each box stands for itself.
TEST(Questions, BoxesThatSayYesAndNoAreOneChoice) {
  expectAnswers({
      {"checkbox", "Do you have a driver's license?", yesNo, "Yes"},
      {"checkbox",
       "Have you ever been previously employed by Acme Health?",
       {"No", "Yes - Intern", "Yes - Full Time Employment"},
       "No"},
      {"checkbox", "Which languages do you speak?", {"German", "Portuguese"}, "Portuguese"},
      {"checkbox", "In which languages can you help our visitors?", {"German", "Portuguese"}, "Portuguese"},
  });
}

// Who is asked which, how many or since when hasn't answered with a yes, whatever he has said yes to.
TEST(Questions, WhatAsksForMoreGetsNoYes) {
  // A local copy, so that the answers added below stay within this test. They are appended to
  // those that answered() gives, which remain in force.
  profile::Profile profile = answered();
  profile.Skills = {"Processamento salarial", "Excel"};
  // Each of these is a bare yes about something that an open question below also names: the car in
  // "Que carro você tem?", the night shifts, the CRM, the driving licence. They are there to tempt
  // the lookup into answering "which" or "since when" with "Yes".
  profile.Answers.insert(profile.Answers.end(), {{"custom_1", "Do you have a car?", "Yes"},
                                                 {"custom_2", "Are you willing to work night shifts?", "Yes"},
                                                 {"custom_3", "¿Tienes experiencia con CRM?", "Sí"},
                                                 {"custom_4", "Hast du einen Führerschein?", "Ja"}});
  // Runs a question through both steps, Describe and then Want, on a FormAnswers made anew for
  // each call, so that no question can profit from one asked before it.
  const auto answer = [&](std::string_view label, const char* kind = "text") {
    FormAnswers answers({.Profile = profile, .Job = jobIn("São Paulo, Brazil")});
    const Control asked = control(kind, std::string(label));
    const store::FieldResult field = answers.Describe(asked);
    return answers.Want(field.Intent, field.Label, asked).Text;
  };
  // The words that make a question open stand in different places and languages, and some come
  // after a part that would take a yes: "Do you have a car? Which one?" must stay blank because of
  // its second half.
  for (const std::string_view open :
       {"Com que software de processamento salarial já trabalhou?", "Que carro você tem?", "Car make",
        "Please tell us which night shifts you would be willing to work", "Available shifts", "Current shift",
        "¿Con cuántos CRM tienes experiencia?", "¿A qué ciudades te mudarías?", "Seit wann hast du den Führerschein?",
        "Da quando hai la patente?", "Od kiedy posiadasz prawo jazdy?", "Vilket körkort har du?",
        "Depuis quand avez-vous le permis ?", "Sinds wanneer heb je een rijbewijs?", "Do you have a car? Which one?",
        "If you are willing to relocate, to which towns?"}) {
    EXPECT_EQ(answer(open), "") << open;
    // Asked again as a combobox that is given no options: there is no list here that could rule
    // the yes out, so the label alone has to do it.
    EXPECT_EQ(answer(open, "combobox"), "") << open;
  }
  // The counterpart to the loop: the same saved yes is used once the question is closed. Without
  // this line the blanks above could also mean that saved answers are never found.
  EXPECT_EQ(answer("Do you have a car?"), "Yes");
  // None of the four answers added above speaks of relocating, so this "No" shows that they don't
  // spill over to another question of willingness.
  EXPECT_EQ(answer("Are you willing to relocate?"), "No");
  const Resolver resolver({.Profile = profile, .Job = jobIn("São Paulo, Brazil")});
  // Turns Contradicts round, so that true means that the text may stand as an answer to the label.
  const auto serves = [&](const char* label, const char* said) {
    return !resolver.Contradicts("", label, control("text", label), said);
  };
  // The same "Yes" is refused for "Which programs" and accepted for "Have you used such
  // programs?", while "Excel" passes for the former. What counts is how text and question fit
  // together, not the text by itself.
  EXPECT_FALSE(serves("Which programs have you used?", "Yes"));
  EXPECT_TRUE(serves("Which programs have you used?", "Excel"));
  EXPECT_TRUE(serves("Have you used such programs?", "Yes"));
}

// How far he got is half an answer where a list says in what.
TEST(Questions, AChoiceThatNamesATradeIsHisOnlyIfHeLearnedIt) {
  // Builds a profile whose one school has the given degree and field, asks the question and
  // returns the option that is picked, or an empty string if there is no value or no option fits
  // it. School and dates are the same in each call, so only degree, field, label and options can
  // change the result.
  const auto answer = [](const char* degree, const char* field, const char* label, std::vector<std::string> options) {
    profile::Profile profile = answered();
    // A saved education level would compete with the degree and field under test, so it is taken
    // out and the answer has to come from Education.
    std::erase_if(profile.Answers, [](const profile::Answer& one) { return one.Key == "education_level"; });
    profile.Education = {{.School = "Acme", .Degree = degree, .Field = field, .Start = "2011-08", .End = "2015-01"}};
    const Resolver resolver({.Profile = profile, .Job = jobIn("Kassel, Germany")});
    const Control asked = control("select", label, options);
    const Value value = resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked);
    // PickOptions is always told that this is about the education level, whatever intent Describe
    // found. An empty value isn't passed on at all, and so ends as no pick.
    const auto picks = value ? PickOptions(IntentEducationLevel, value.Text, asked) : std::nullopt;
    // front() needs an element, so PickOptions is relied upon to return nullopt, and not an empty
    // list, when nothing fits.
    return picks ? options[size_t(picks->front())] : "";
  };
  // Three sorts of list: in the first nearly every option names a trade, in the second subjects
  // stand beside a catch-all, and the third has levels only. The same education may be enough for
  // one and not for another.
  const std::vector<std::string> trades{"Elektroniker/-in Betriebstechnik", "Elektroniker/-in Gebäudetechnik",
                                        "Mechatroniker/-in", "Andere technische Ausbildung"},
      degrees{"B.S. in Nursing", "Business Administration", "Other degree"},
      levels{"Realschule", "Berufsausbildung", "Studium", "Andere"};
  // The names match although the option is written with "/-in" and the field with "für". The other
  // Elektroniker differs in its branch alone, so the first word can't decide it.
  EXPECT_EQ(answer("Berufsausbildung", "Elektroniker für Betriebstechnik", "Welche Ausbildung hast du?", trades),
            trades[0]);
  // A trade that the list lacks leads to no pick, not even of "Andere technische Ausbildung".
  EXPECT_EQ(answer("Berufsausbildung", "Industriemechaniker", "Welche Ausbildung hast du?", trades), "")
      << "it may be any";
  // The education that got no answer from the list of trades is enough here, since these options
  // ask only how far he got.
  EXPECT_EQ(answer("Berufsausbildung", "Industriemechaniker", "Höchster Abschluss", levels), levels[1]);
  // "B.S." fits the first option in both of these calls; the field decides. With Nursing it is
  // picked, with Psychology nothing is, and "Other degree" isn't used as a way out.
  EXPECT_EQ(answer("B.S.", "Nursing", "Which degree do you have?", degrees), degrees[0]);
  EXPECT_EQ(answer("B.S.", "Psychology", "Which degree do you have?", degrees), "");
  const std::vector<std::string> care{"Grado medio de auxiliar de enfermería (TCAE)", "Certificado de profesionalidad",
                                      "Todavía estoy estudiando"};
  // Here the trade stands in the degree and the field is only "Sanidad". The call after it has the
  // same field and the same "(grado medio)", so the words for nursing care are all that sets the
  // two apart: "Farmacia" gets no pick.
  EXPECT_EQ(
      answer("Técnico en Cuidados Auxiliares de Enfermería (grado medio)", "Sanidad", "¿Qué titulación tienes?", care),
      care[0]);
  EXPECT_EQ(answer("Técnico en Farmacia (grado medio)", "Sanidad", "¿Qué titulación tienes?", care), "");
}

// Checks how skills, certificates, education and jobs become answers. There are three outcomes:
// "Yes" for what the profile lists, "No" where it rules something out, and blank where it can't
// tell. The profile is changed along the way, so the order of the lines matters.
TEST(Questions, SkillsAndFieldsCountAsTheProfileListsThem) {
  profile::Profile profile = answered();
  profile.Skills = {"Kafka", "Excel"};
  profile.Certs = {"CPA (Texas)"};
  profile.Education = {{.School = "USP", .Degree = "Bacharelado", .Field = "Accounting", .End = "2011-12"}};
  // "Google Analytics" is listed only with this job, and Excel is spelled "MS Excel" here. The
  // questions about five years further down need a skill that is tied to a job with dates; the
  // plain skill list has none.
  profile.Experience = {{.Company = "Initech",
                         .Title = "Senior Accountant",
                         .Start = "2012-01",
                         .Current = true,
                         .Skills = {"Google Analytics", "MS Excel"}}};
  // Prepares the profile again at each call. As it is captured by reference, a change to Certs or
  // Skills between two expectations counts from the next call on.
  const auto answer = [&](const char* label, const std::vector<std::string>& options = yesNo) {
    const Resolver resolver(Prepare(profile), jobIn("São Paulo"));
    Control asked = control("radio", label, options);
    // More than two options turn the radio into a checkbox that takes several ticks; with two or
    // fewer it stays a single choice.
    asked.Multiple = options.size() > 2;
    if (asked.Multiple) asked.Kind = "checkbox";
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  // Both tools have to be listed for an "and".
  EXPECT_EQ(answer("Do you have experience with Excel and Kafka?"), "Yes");
  // The maker's name before a listed tool does no harm, but a word that narrows it does: "Excel
  // macros" is more than the profile says, and so gets a blank instead of a "No".
  EXPECT_EQ(answer("Do you have experience with Microsoft Excel?"), "Yes");
  EXPECT_EQ(answer("Do you have experience with Excel macros?"), "");
  // Excel is listed, but the negation turns the question round, and a "Yes" would then say the
  // opposite.
  EXPECT_EQ(answer("Do you have no experience with Excel?"), "");
  // Excel is a skill and no certificate, so it can't answer for one. "CPA (Texas)" in the next
  // line is a certificate and does.
  EXPECT_EQ(answer("Are you certified in Excel?"), "");
  EXPECT_EQ(answer("Are you a licensed CPA?"), "Yes");
  // Takes the place of "CPA (Texas)" for the next four expectations: the name is now written out,
  // with the short form in brackets and a place after it. Either form has to be enough for a
  // match.
  profile.Certs = {"Chartered Professional Accountant (CPA), Alberta"};
  EXPECT_EQ(answer("Do you hold a CPA designation?"), "Yes");
  EXPECT_EQ(answer("Do you hold a Brazilian CPA designation?"), "Yes");  // that of his own country
  // A designation of a country that neither the certificate nor the candidate's own country
  // accounts for stays open; it isn't denied.
  EXPECT_EQ(answer("Do you hold an Irish CPA designation?"), "");
  EXPECT_EQ(answer("Do you have a chartered accountancy (CPA) certificate?"), "Yes");
  EXPECT_EQ(answer("Do you have a bachelor's degree in Accounting?"), "Yes");
  // A degree can be denied, unlike a skill: the profile has Accounting, and Nursing is far enough
  // from it for a "No". Finance in the next line is too near for that and is left to him.
  EXPECT_EQ(answer("Do you have a bachelor's degree in Nursing?"), "No");
  EXPECT_EQ(answer("Do you have a bachelor's degree in Finance?"), "");  // close enough, or not
  // The ticks come in the order of the form's options: the profile has Kafka before Excel, and the
  // answer is still "Excel, Kafka".
  EXPECT_EQ(answer("Which of these tools have you used?", {"Excel", "SAP", "Kafka"}), "Excel, Kafka");
  EXPECT_EQ(answer("Skills", {"Excel", "SAP", "Kafka"}), "Excel, Kafka");
  // Shares only a part of a word with "ServiceNow", which is passed over, but a whole word with
  // "Service desk". That doubt empties the entire answer, Excel and Kafka included, since a list
  // ticked in part would deny the rest.
  profile.Skills.emplace_back("Customer service");
  EXPECT_EQ(answer("Skills", {"Excel", "ServiceNow", "Kafka"}), "Excel, Kafka");
  EXPECT_EQ(answer("Skills", {"Excel", "Service desk", "Kafka"}), "");  // perhaps the same
  // The options are the ones that got ticks before. What he would like to learn, or has not used,
  // can't be read from a list of what he knows.
  EXPECT_EQ(answer("Skills that you would like to learn", {"Excel", "SAP", "Kafka"}), "");
  EXPECT_EQ(answer("Which of these tools have you NOT used?", {"Excel", "SAP", "Kafka"}), "");
  // Fixes only that there is an answer, not which one. The two lines after it add a word that the
  // profile doesn't bear out, "underground", or name another trade, and get none.
  EXPECT_NE(answer("Do you have 5 years of accounting experience?"), "");
  EXPECT_EQ(answer("Do you have 5 years of underground accounting experience?"), "");
  EXPECT_EQ(answer("Do you have 5 years of sales experience?"), "");
  // The five years come from the job that lists "MS Excel" and has run since January 2012. "Google
  // Analytics" counts in the same way; "Adobe Analytics" shares only its second word with it.
  EXPECT_EQ(answer("Do you have 5 years of experience with Microsoft Excel?"), "Yes");
  EXPECT_EQ(answer("Do you have 5 years of experience with Google Analytics?"), "Yes");
  EXPECT_EQ(answer("Do you have 5 years of experience with Adobe Analytics?"), "");  // another maker's
}

// Where a question joins trades by "or", experience in one of them is enough, and the years are
// counted over the jobs whose titles show it.
TEST(Questions, OneOfTheTradesNamedIsEnough) {
  profile::Profile profile = answered();
  // The first job lasts four years, which alone would fall under "2 to 7". The second begins in
  // the month when the first ends and is still open, and so carries the count on to "8 or more".
  profile.Experience = {{.Company = "Initech", .Title = "Staff Accountant", .Start = "2012-01", .End = "2016-01"},
                        {.Company = "Globex", .Title = "Senior Accountant", .Start = "2016-01", .Current = true}};
  const std::vector<std::string> years{"Less than 2", "2 to 7", "8 or more"};
  const Resolver resolver(Prepare(profile), jobIn("São Paulo"));
  // Accounting answers for the whole of "accounting or financial reporting", and general ledger
  // work is counted as accounting. Financial reporting beside nursing isn't enough, so the last
  // row stays blank.
  for (const auto& [label, answer] :
       {std::pair{"How many years of accounting or financial reporting experience do you have?", "8 or more"},
        {"How many years of experience do you have in accounting or a similar role?", "8 or more"},
        {"How many years of general ledger experience do you have?", "8 or more"},
        {"How many years of nursing or financial reporting experience do you have?", ""}}) {
    const Control asked = control("select", label, years);
    const std::string intent = resolver.Describe(asked).Intent;
    const auto picks = PickOptions(intent, resolver.Want(intent, asked.Label, asked).Text, asked);
    // Compares the option that PickOptions chose, so the test doesn't depend on how Want words a
    // length of time.
    EXPECT_EQ(picks ? years[size_t(picks->front())] : "", answer) << label;
  }
}

// "HubSpot or a similar platform", "CRM tools (HubSpot, Salesforce…)": who knows one of them knows some.
TEST(Questions, AnExampleOfWhatIsAskedFor) {
  profile::Profile profile = candidate();
  // Two of the names are longer than what the questions call them: "Sage" has to be found in "Sage
  // 50", and "Opera" in "Opera PMS".
  profile.Skills = {"HubSpot", "Sage 50", "Opera PMS"};
  const Resolver resolver(Prepare(profile), jobIn("Porto"));
  // In the last row HubSpot isn't among the examples. Knowing another tool of that kind isn't
  // taken for a yes, nor is its absence taken for a "No".
  for (const auto& [label, answer] :
       {std::pair{"Are you familiar with HubSpot or a similar marketing platform?", "Yes"},
        {"Do you have experience with CRM tools (HubSpot, Salesforce…)?", "Yes"},
        {"Do you have experience with Sage?", "Yes"},
        {"Do you have experience with Opera or a similar booking system?", "Yes"},
        {"Do you have experience with CRM tools (Pipedrive, Salesforce…)?", ""}}) {
    const Control asked = control("radio", label, {"Yes", "No"});
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, answer) << label;
  }
}

// Whatever such a question is called, its choices say what it asks for.
TEST(Questions, WhatOnlyTheChoicesTell) {
  profile::Profile profile = candidate({{"willing_to_relocate", "", "Yes"}});
  profile.Basics.Location = "Hamburg, Germany";
  const Resolver resolver(Prepare(profile), jobIn("Utrecht, Netherlands"));
  const std::vector<std::string> options{"I live within commuting distance", "I am willing to move", "No"};
  const auto answer = [&](const char* label) {
    const Control asked = control("select", label, options);
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(answer("This hybrid role needs you in Utrecht twice a week: how would you manage that?"), options[1]);
  // Same options, but the question is about somebody else, so what the candidate is willing to do
  // isn't an answer.
  EXPECT_EQ(answer("How would your partner manage that?"), "");
}

// "I am a veteran, but not a protected veteran" in the words of other lists.
TEST(Questions, WhatHeIsStandsInListsInOtherWords) {
  // Files a single answer under the given key and returns the option that is picked for it, or an
  // empty string. Any result therefore rests on that one answer, apart from what candidate()
  // brings along.
  const auto answer = [](const char* key, const char* told, const char* label,
                         const std::vector<std::string>& options) {
    const Resolver resolver(Prepare(candidate({{key, "", told}})), jobIn("Austin, TX"));
    const Control asked = control("select", label, options);
    const store::FieldResult field = resolver.Describe(asked);
    const auto picks = PickOptions(field.Intent, resolver.Want(field.Intent, field.Label, asked).Text, asked);
    return picks ? options[size_t(picks->front())] : "";
  };
  // Holds the words "a protected veteran" within its denial. Whoever looked only for shared words
  // would choose "Protected veteran" from the list below.
  const char* const served = "I am a veteran, but not a protected veteran";
  const std::vector<std::string> kinds{"Not a veteran", "Protected veteran", "Veteran, not protected", "Decline"};
  EXPECT_EQ(answer("eeo_veteran_status", served, "Veteran status", kinds), "Veteran, not protected");
  EXPECT_EQ(answer("eeo_veteran_status", "I am not a veteran", "Veteran status", kinds), "Not a veteran");
  // One told answer gives opposite replies: "No" to the protected status and "Yes" to having
  // served. The denial covers only the narrower of the two.
  EXPECT_EQ(answer("eeo_veteran_status", served, "Are you a protected veteran?", yesNo), "No");
  EXPECT_EQ(answer("eeo_veteran_status", served, "Are you a veteran?", yesNo), "Yes");
  // The question names a group other than the one he told, and that is enough for a "No".
  EXPECT_EQ(answer("eeo_race_ethnicity", "White", "Are you Hispanic or Latino?", yesNo), "No");
  // Each of the other options shares one word with "White British": "White: Irish" the first,
  // "Asian British" the second. Only this one has both, though it also contains "Irish".
  const char* const british = "White: English, Welsh, Scottish, Northern Irish or British";
  EXPECT_EQ(answer("eeo_race_ethnicity", "White British", "Ethnic group", {british, "White: Irish", "Asian British"}),
            british);
}

// Whatever a question calls them: the choices tell that it asks for tools, for fields of work or for languages.
TEST(Questions, OfSeveralBoxesThoseAreTickedThatHisProfileLists) {
  profile::Profile profile = candidate();
  profile.Skills = {"Vendas B2B", "Vue", "Spark", "Sage 50", "Google Analytics", "SPS-Fehlersuche", "Autómatos (PLC)"};
  // "Friday" and "Reclamações" occur in the highlights and come back as options below, under
  // questions about days and services, where they must not be ticked. Spark stands both here and
  // in the general skills, which makes it the only tool known to belong to the current job.
  profile.Experience = {
      {.Company = "Initech",
       .Title = "Account Manager",
       .Current = true,
       .Highlights = {"Kept the shop open on Black Friday.", "Reclamações: de 300 por mês a nenhuma."},
       .Skills = {"Spark"}}};
  // One entry with two certificates and a date: "BLS" and "ACLS" must each be found in it, and
  // "PALS", which differs little from them, must not.
  profile.Certs = {"ACLS and BLS, valid until 2031"};
  profile.Languages = {{"English", "Native"}, {"Marathi", "Fluent"}};
  const Resolver resolver(Prepare(profile), jobIn("Galway, Ireland"));
  const std::vector<std::string> tools{"Apache Spark", "Sage", "Adobe Analytics", "Vue.js", "None of these"},
      others{"Figma", "Sketch", "None of these"}, tongues{"English", "German", "Marathi", "None"};
  // The first row below names this type so that the type of the whole list can be deduced; the
  // others can then do with bare braces.
  struct Case {
    const char* label;
    std::vector<std::string> options;
    const char* ticked;
  };
  // The label settles which part of the profile counts. "Have you used" takes all skills and ticks
  // three tools, while "every day" takes those of the current job and ticks Spark alone. "None" is
  // ticked for languages, whose list is taken as complete, but not for tools. Wishes, negations
  // and questions about the team get nothing, though the options are the same.
  for (const auto& [label, options, ticked] : {
           Case{"Which ticketing or reporting packages have you used?", tools, "Apache Spark, Sage, Vue.js"},
           {"Software you are confident with", tools, "Apache Spark, Sage, Vue.js"},
           {"Which of these do you use?", {"React or Vue", "Excel or Google Sheets"}, "React or Vue"},
           {"Which of these do you work with every day?", tools, "Apache Spark"},
           {"Womit haben Sie schon gearbeitet?", {"SPS", "CNC"}, "SPS"},
           {"Em que áreas tem conhecimentos?", {"Autómatos (PLC)", "Robótica"}, "Autómatos (PLC)"},
           {"Which of these do you know?", {"Controllers (PLC)", "Robots"}, "Controllers (PLC)"},
           {"Which programs have you used? (Hold CTRL to select more than one)", tools, "Apache Spark, Sage, Vue.js"},
           {"Areas of expertise", {"Front-end (React, Vue)", "Back-end (Java, Go)"}, "Front-end (React, Vue)"},
           {"In welke vakgebieden heb je ervaring?",
            {"Sales", "Account management", "HR"},
            "Sales, Account management"},
           {"Which life support certifications do you hold?", {"BLS", "PALS", "ACLS"}, "BLS, ACLS"},
           {"Languages known", tongues, "English, Marathi"},
           {"In which languages could you help our customers?", tongues, "English, Marathi"},
           {"Which of these tools have you used?", others, ""},  // what isn't listed is never denied
           {"Which of these languages do you speak?", {"German", "Polish", "None"}, "None"},
           {"Which days can you work?", {"Monday", "Friday"}, ""},  // whatever he did on one
           {"Which services can you work?", {"Friday", "Reclamações"}, ""},
           {"Quais destas ferramentas você domina?", {"Figma", "Nenhuma"}, ""},
           {"Which of these would you like to learn?", tools, ""},
           {"Which of these have you never used?", tools, ""},
           {"Which of these does your team use?", tools, ""},
           {"Which department would you like to join?", {"Sales", "HR"}, ""},
           {"In which of these do you have more than 10 years of experience?", tools, ""},
       }) {
    Control asked = control("checkbox", label, options);
    // Marked as required too: the blanks expected above hold even where the form insists on an
    // answer.
    asked.Multiple = asked.Required = true;
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, ticked) << label;
  }
}

// What he lists may be called in another way there: some of it would say that he hasn't got the rest.
TEST(Questions, AListIsTickedCompletelyOrHeIsAsked) {
  profile::Profile profile = candidate();
  // Furnace repair is the doubtful one: it may or may not be what a form calls "Gas furnaces".
  profile.Skills = {"Heat pumps", "Furnace repair", "Mechanical ventilation"};
  profile.Certs = {"Certified Kubernetes Administrator (2022)", "AWS Solutions Architect",
                   "Staplerschein (nach DGUV 308-001)"};
  // The licence is a saved answer and the forklift certificate an entry in Certs. Forms put both
  // into one list, so the rows with "Klasse B" and "Stapler" need the two sources together.
  profile.Answers = {{"drivers_license", "", "Ja, Klasse B"}};
  const Resolver resolver(Prepare(profile), jobIn("Leipzig, Deutschland"));
  struct Case {
    const char* label;
    std::vector<std::string> options;
    const char* ticked;
  };
  // The first two rows show the rule. With "Boilers" as the only other option, "Heat pumps" is
  // ticked; once "Gas furnaces" is offered as well, nothing is, because ticking the heat pumps
  // alone would deny the furnaces.
  for (const auto& [label, options, ticked] : {
           Case{"Which of these have you worked on?", {"Heat pumps", "Boilers"}, "Heat pumps"},
           {"Which of these have you worked on?", {"Gas furnaces", "Heat pumps", "Boilers"}, ""},
           {"Which of these have you worked with?", {"Mechanical ventilator", "ECMO"}, "Mechanical ventilator"},
           {"Cloud certificates", {"AWS", "Azure", "Kubernetes (CKA/CKAD)"}, "AWS, Kubernetes (CKA/CKAD)"},
           {"Führerscheine", {"Klasse B", "Klasse C", "Staplerschein"}, "Klasse B, Staplerschein"},
           {"Carnés que posee", {"B", "C", "CAP", "Stapler"}, "B, Stapler"},
           {"Zertifikate",
            {"Führerschein Klasse B", "Führerschein Klasse C", "Stapler", "Kran"},
            "Führerschein Klasse B, Stapler"},
       }) {
    Control asked = control("checkbox", label, options);
    asked.Multiple = asked.Required = true;
    const Value told = resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked);
    std::vector<std::string> picked;
    // What Want tells is turned into indexes of options before comparing, so it need not be worded
    // as they are. If it tells nothing, the list stays empty and is joined to the empty string
    // that such a row expects.
    if (const auto picks = told ? PickOptions("", told.Text, asked) : std::nullopt)
      for (const int pick : *picks) picked.push_back(options[size_t(pick)]);
    EXPECT_EQ(text::join(picked, ", "), ticked) << label;
  }
}

// Whatever the profile lists is known by its name, in every trade. Whom he cares for he needn't be himself.
TEST(Questions, WhatTheProfileListsAnswersInEveryTrade) {
  profile::Profile profile = answered();
  profile.Skills = {"Telemetry", "Wound care", "Diabetes education", "Blueprint reading"};
  // The first aid certificate ran out in 2020, and so its question is among the open ones below,
  // while the Safe Pass has a date far ahead and is expected to be in date.
  profile.Certs = {"ACLS, American Heart Association", "Forklift operator licence", "First aid, valid until 2020"};
  profile.Certs.push_back("NMBI registration, General Division");
  profile.Certs.push_back("Safe Pass, valid until October 2097");
  profile.Skills.push_back("Excel intermediário");
  profile.Languages.push_back({"Quechua", "C1"});
  // The evidence is spread over the employer's name (hospital), the title (nurse, cardiology) and
  // the highlight (infection control). The questions below draw on each of them.
  profile.Experience = {{.Company = "Mercy Hospital",
                         .Title = "Staff Nurse, Cardiology Ward",
                         .Start = "2015-01",
                         .Highlights = {"Led the ward's infection control in 2020."}}};
  // Captures the profile by reference and prepares it at each call. The rest of the test leans on
  // that: it keeps changing titles, certificates and preferences between the questions.
  const auto answer = [&](const char* label, const std::vector<std::string>& options = yesNo) {
    const Resolver resolver(Prepare(profile), jobIn("São Paulo"));
    const Control asked = control("radio", label, options);
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  // The wording may differ from the profile's: "Forklift operator licence" serves for "forklift
  // license", and "Blueprint reading" for "Can you read blueprints?". Of "oncology or cardiology"
  // one is enough.
  for (const char* const known :
       {"Are you ACLS certified?", "Do you have a forklift license?", "Are you trained in wound care?",
        "Are you a nurse?", "Can you read blueprints?", "Have you worked on a cardiology ward?", "Forklift certified?",
        "Do you have experience in infection control?", "Have you worked in oncology or cardiology?",
        "Are you registered with the Nursing and Midwifery Board of Ireland (NMBI)?", "Is your Safe Pass in date?",
        "Have you worked in cardiology before?", "Have you ever worked in a hospital?", "¿Hablas quechua?",
        "Forklift endorsement?"})
    EXPECT_EQ(answer(known), "Yes") << known;
  // Each shares a word with the profile and asks something else. "Diabetes education" doesn't make
  // him ill, a skill in telemetry is no certificate, and having worked in a hospital says nothing
  // of being excluded from one. All stay blank, none becomes a "No".
  for (const char* const open :
       {"Are you PALS certified?", "Do you have a crane license?", "Do you have diabetes?", "Do you have a wound?",
        "Do you have a first aid certificate?", "Are you a doctor?", "Are you certified in telemetry?",
        "Are you a cardiologist?", "Are you certified in infection control?", "Do you own a forklift?",
        "Do you need wound care training?", "Do you have a cardiology degree?",
        "Have you ever been excluded from a hospital, a nursing home or any other ward?",
        "¿Ha sido suspendida de un hospital, de cardiology o de otro centro?"})
    EXPECT_EQ(answer(open), "") << open;
  // The division named in the certificate chooses between the two yeses.
  EXPECT_EQ(answer("Registered with the NMBI?", {"Yes, Midwives Division", "Yes, General Division", "No"}),
            "Yes, General Division");
  // The level is part of the skill's own text, "Excel intermediário". No level is told for Word,
  // so Excel's isn't lent to it.
  EXPECT_EQ(answer("Nível de Excel", {"Básico", "Intermediário", "Avançado"}), "Intermediário");
  EXPECT_EQ(answer("Nível de Word", {"Básico", "Intermediário", "Avançado"}), "");
  Control languages = control("checkbox", "Languages", {"English", "Quechua", "Swedish", "Other"});
  languages.Multiple = true;
  // "Other" is ticked beside the languages that were found, and Swedish is left out. The job is
  // empty here, so the answer needs nothing from a posting.
  EXPECT_EQ(Resolver(Prepare(profile), {}).Want("", languages.Label, languages).Text, "English, Quechua, Other");
  const std::vector<std::string> callings{"Registered Nurse (RN)", "Certified Nursing Assistant (CNA)", "Surgeon"};
  // From here on the title is the only thing that tells the calling. It has to match the long form
  // with its abbreviation in brackets as well as the bare "RN", and "Nursing" in "Certified
  // Nursing Assistant" must not be taken for it.
  profile.Experience[0].Title = "Registered Nurse, ICU";
  EXPECT_EQ(answer("Discipline", callings), callings[0]);
  EXPECT_EQ(answer("Profession", {"LPN / LVN", "RN", "CNA"}), "RN");
  EXPECT_EQ(answer("Trade", {"Electrician", "Plumber", "Welder"}), "");
  Control tools = control("checkbox", "Which of these have you been paid to work with?", {"Telemetry", "Rust", "None"});
  tools.Multiple = true;
  EXPECT_EQ(Resolver(Prepare(profile), {}).Want("", tools.Label, tools).Text, "Telemetry");
  // Neither word of this title occurs in "call center" or "contact center", yet it has to count as
  // such work. From 2010 to 2014 are about four years, hence "Más de 3 años" further down. It
  // doesn't count as sales.
  profile.Experience.push_back({.Company = "Enlace", .Title = "Ejecutiva telefónica", .Start = "2010", .End = "2014"});
  EXPECT_EQ(answer("Do you have call center experience?"), "Yes");
  EXPECT_EQ(answer("Do you have sales experience?"), "");
  EXPECT_EQ(answer("¿Cuánto tiempo de experiencia tienes en contact center?", {"Menos de 1 año", "Más de 3 años"}),
            "Más de 3 años");
  // Takes the telephone job out again, so that the nurse's job is the only one left for the
  // questions that follow.
  profile.Experience.pop_back();
  const std::vector<std::string> states{"Kansas", "Texas", "Utah"};
  EXPECT_EQ(answer("License: State", states), "");
  profile.Certs.push_back("Welder, registered in Texas");
  // Erases all but the last entry: of six certificates the five older ones go and the welder's,
  // just added, stays. The state can then come from nowhere else in Certs.
  profile.Certs.erase(profile.Certs.begin(), profile.Certs.end() - 1);
  EXPECT_EQ(answer("License: State", states), "Texas");
  // The welder's registration names Texas, but a driver's license is another document, so its
  // state stays open.
  EXPECT_EQ(answer("Driver's license state", states), "");
  // "Blue Card" is contained in this text too; the longer option that also fits, "Blue Card plus",
  // has to win over it.
  profile.Preferences.WorkAuthorization = "Blue Card plus, any employer";
  const std::vector<std::string> permits{"Blue Card", "Blue Card plus", "Permanent residence", "None yet"};
  EXPECT_EQ(answer("Which residence permit do you have for Brazil?", permits), "Blue Card plus");
  // The permit on file is the candidate's and one that he has, so it answers neither for his
  // spouse nor for what he still needs.
  EXPECT_EQ(answer("Which residence permit did your spouse have?", permits), "");
  EXPECT_EQ(answer("Which residence permit do you need?", permits), "");
  profile.Preferences.WorkAuthorization = "Yes, Brazilian citizen";
  // Certificate and title now both speak of an assistant. Words shared with "registered nurse"
  // must not raise him to one: the two questions about a nurse stay blank.
  profile.Certs = {"Registered nursing assistant"};
  profile.Experience[0].Title = "Nursing Assistant";
  EXPECT_EQ(answer("Are you a registered nursing assistant?"), "Yes");
  EXPECT_EQ(answer("Are you a registered nurse?"), "");
  EXPECT_EQ(answer("Are you a nurse?"), "");
  // Leaves the given certificate as the only one in the profile and asks for its expiry. The
  // placeholder stands for the date format that the form shows; without it no format is asked for.
  const auto expiry = [&](const char* certificate, const char* placeholder = "") {
    profile.Certs = {certificate};
    Control asked = control("text", "License Expiration Date", {});
    asked.Placeholder = placeholder;
    return Resolver(Prepare(profile), {}).Want("", asked.Label, asked).Text;
  };
  EXPECT_EQ(expiry("Driver's license, valid until 03/2028"), "03/2028");
  EXPECT_EQ(expiry("Driver's license, valid until 03/2028", "dd/mm/yyyy"), "") << "on which day?";
  // With a day in it the date is complete and passes as it is written, even though the placeholder
  // shows figures.
  EXPECT_EQ(expiry("Driver's license (expires 14 March 2028)", "dd/mm/yyyy"), "14 March 2028");
  // Here the date is rewritten to suit the placeholder: 2028-03 becomes 03/2028.
  EXPECT_EQ(expiry("Driver's license, valid to 2028-03", "mm/yyyy"), "03/2028");
  EXPECT_EQ(expiry("Driver's license, valid until 03/02/2028"), "") << "which of them is the month?";
}

// A list of the employer's postings asks for another one than the same words over jobs that he had.
TEST(Questions, APositionAmongThoseThatTheEmployerOffers) {
  // The title holds two kinds of work, driver and assistant, and both turn up later as options of
  // their own.
  jobs::Job job = jobIn("São Paulo");
  job.Title = "School Bus Driver & Campus Assistant";
  const Resolver resolver(Prepare(answered()), job);
  const auto answer = [&](const char* label, const std::vector<std::string>& options) {
    const Control asked = control("select", label, options);
    const std::string intent = resolver.Describe(asked).Intent;
    const auto picks = PickOptions(intent, resolver.Want(intent, asked.Label, asked).Text, asked);
    return picks ? options[size_t(picks->front())] : "";
  };
  const std::vector<std::string> offered{"Lead Teacher", job.Title, "Substitute Teacher"};
  EXPECT_EQ(answer("Position", offered), job.Title);
  // or the kind of position that it is
  const std::vector<std::string> kinds{"Cook", "Driver / Courier", "Assistant"};
  // "Driver / Courier" and "Assistant" each share a word with the title. Expected is the driver,
  // which the title names first.
  EXPECT_EQ(answer("Position you are interested in", kinds), "Driver / Courier");
  EXPECT_EQ(answer("Poste qui vous intéresse", kinds), "Driver / Courier");
  EXPECT_EQ(answer("Position", kinds), "") << "that may be his own";
  // The same reference is given twice, under two headings, and counts as one. The full stop and
  // the closing date after it must not get into the answer.
  job.DescriptionText = "Nights. Reference: LRRH-26-118. Closing date: 22 January 2027. Ref. no.: LRRH-26-118";
  // Makes a new Resolver at each call, since the description grows between the questions.
  const auto reference = [&](const char* label) {
    const Control asked = control("text", label);
    const Resolver known(Prepare(answered()), job);
    return known.Want(known.Describe(asked).Intent, label, asked).Text;
  };
  EXPECT_EQ(reference("Vacancy reference"), "LRRH-26-118");
  EXPECT_EQ(reference("Job ID"), "LRRH-26-118");
  // Asks for the name of somebody who vouches for him, not for the number of the posting.
  EXPECT_EQ(reference("Reference: name"), "");
  job.DescriptionText += " Similar: Reference: LRRH-26-119";
  EXPECT_EQ(reference("Vacancy reference"), "") << "which of both?";
  // The posting's title is among the options, but "current" asks for a job that he has, so it
  // isn't chosen.
  EXPECT_EQ(answer("Current position", offered), "");
  EXPECT_EQ(answer("Position", {"Lead Teacher", "Substitute Teacher"}), "");

  // The options carry only a part of this title: "(H/F)" and "en boulangerie" have to be ignored.
  // "Boulanger" looks like the latter and is the wrong choice.
  job.Title = "Vendeur / Vendeuse en boulangerie (H/F)";
  const Resolver bakery(Prepare(answered()), job);
  for (const char* const question : {"Poste qui vous intéresse", "Offre"}) {
    const Control asked = control("select", question, {"Boulanger", "Vendeur / Vendeuse", "Apprenti"});
    EXPECT_EQ(bakery.Want(bakery.Describe(asked).Intent, asked.Label, asked).Text, "Vendeur / Vendeuse") << question;
  }

  // Words of the title that the program knows are put into English with the options.
  for (const auto& [title, question] :
       {std::pair("Addetto/a accoglienza e degustazioni", "Per quale posizione ti candidi?"),
        std::pair("Mitarbeiter Verkauf und Beratung", "Für welche Stelle bewerben Sie sich?"),
        std::pair("Pflegefachkraft", "Stellenangebot"), std::pair("Reception Team Leader", "Vacancy"),
        std::pair("Reception Team Leader", "Which job is it?")}) {
    job.Title = title;
    // The option is the title with "(m/w/d)" added, so a plain comparison with the title would
    // fail.
    const Control asked = control("select", question, {fmt::format("{} (m/w/d)", title), "Initiativbewerbung"});
    const Resolver there(Prepare(answered()), job);
    const Value told = there.Want(there.Describe(asked).Intent, asked.Label, asked);
    // Expects exactly one pick, the first option. A nullopt or a second pick fails as well, and
    // the message shows the text that Want gave.
    EXPECT_EQ(PickOptions("", told.Text, asked), std::vector<int>{0}) << title << ": " << told.Text;
  }
}

// At which of the employer's places the job is, its posting tells.
TEST(Questions, AnEmployersPlaceIsThatOfThePosting) {
  const std::string job = "Kinsale, Co. Cork, Ireland";
  // "Kinsale Road, Cork" holds both Kinsale and Cork and is still the wrong shop, since Kinsale is
  // only the name of its street.
  const std::vector<std::string> hotels{"The Harbour View, Kinsale", "The Old Mill, Bandon"},
      shops{"Bandon", "Kinsale store", "Kinsale Road, Cork"};
  // The last string of a row is the place of the posting. It has to point to exactly one option:
  // "Cork, Ireland" is too wide for the hotels, "Kinsale or Bandon" names two of them, and two
  // shops in Kinsale leave it open which is meant. All of these give a blank.
  expectAnswers(
      {{"select", "Hotel", hotels, hotels[0], job},
       {"select", "Which of our hotels are you applying to?", hotels, hotels[0], job},
       {"radio", "Store", shops, shops[1], job},
       {"select", "Which location are you applying for?", shops, shops[1], job},
       {"select", "¿Para qué tienda te postulas?", shops, shops[1], job},
       {"select", "Hotel", hotels, "", "Cork, Ireland"},
       {"select", "Hotel", {"The Old Mill, Bandon, Co. Cork", "The Slip, Youghal"}, "", "Cork, Ireland"},
       {"select", "Filiale", {"Filiale Bremen", "Filiale Leer"}, "Filiale Leer", "Leer, Deutschland"},
       {"select",
        "Für welchen Standort bewerben Sie sich?",
        {"Niederlassung Bremen", "Werk Leer"},
        "Werk Leer",
        "Leer, Deutschland"},
       {"select", "Vestiging", {"Utrecht", "Amersfoort"}, "Utrecht", "Utrecht, Nederland"},
       {"select", "Delegación", {"Delegación de Madrid", "Sede Valencia"}, "Sede Valencia", "Valencia, España"},
       {"select", "Hotel", hotels, "", "Kinsale or Bandon, Ireland"},
       {"select", "Store", {"Kinsale, Main Street", "Kinsale, The Pier", "Bandon"}, "", job},
       // Where he has been, or would rather be, is for him to say.
       {"select", "School", {"Kinsale Community School", "Bandon Grammar School"}, "", job},
       {"select", "Hotel where you have worked before", hotels, "", job},
       {"select", "Preferred hotel", hotels, "", job}});
}

// The labels say only that a box is to be ticked; that it is about a disability can be seen from
// the options alone. The expected choice is the one that declines, in each of the three languages.
TEST(Questions, SomeAreAskedByTheirOptionsAlone) {
  expectAnswers(
      {{"checkbox",
        "Please check one of the boxes below:",
        {"Yes, I have a disability, or have had one in the past", "No, I do not have a disability",
         "I do not want to answer"},
        "I do not want to answer"},
       {"checkbox",
        "Marque uma das caixas abaixo:",
        {"Sim, tenho ou já tive uma deficiência", "Não, não tenho e nunca tive uma deficiência", "Não quero responder"},
        "Não quero responder"},
       {"radio",
        "Marca una de las casillas:",
        {"Sí, tengo una discapacidad", "No tengo ninguna discapacidad", "Prefiero no responder"},
        "Prefiero no responder"}});
}

TEST(Questions, OptionsSayTheSameInManyWays) {
  // Both yeses are true in form, but the second adds a move. For an office in São Paulo the first
  // is expected.
  const std::vector<std::string> moving{"Yes, I already live there", "Yes, but I'd have to move", "No"};
  const std::string notice = "What is your notice period?", sponsorship = "Will you require visa sponsorship?";
  // Options are compared by what they mean. "4 weeks / 1 month" fits as two names for one length,
  // while "1 week / 3 months" contradicts itself and is skipped. "Outro estado" serves when the
  // own state is missing, but two options for São Paulo leave a doubt and a blank. The job's place
  // matters as well: for Austin "International" is right and "Other state" isn't, and for Berlin
  // the sponsorship turns from "No" into "Yes".
  expectAnswers({
      {"select", notice, {"1 week", "2 weeks", "4 weeks / 1 month", "2 months"}, "4 weeks / 1 month"},
      {"select", notice, {"Up to 2 weeks (14 days)", "Up to 1 month (30 days)", "Longer"}, "Up to 1 month (30 days)"},
      {"select", notice, {"One calendar month", "Three calendar months or longer"}, "One calendar month"},
      {"select", notice, {"1 week / 3 months", "2 months"}, ""},
      {"number", "Notice period in weeks", {}, "4"},
      {"radio", "Can you start without any notice?", yesNo, "No"},
      {"select", "UF", {"BA", "RJ", "Outro estado", "Moro no exterior"}, "Outro estado"},
      {"select", "UF", {"RJ", "São Paulo - Capital", "São Paulo - Interior", "Outro estado"}, ""},
      {"select", "State", {"California", "Texas", "Other state", "International"}, "International", "Austin, TX"},
      {"select", "State", {"California", "Texas", "Other state"}, "", "Austin, TX"},
      {"select", "Can you work from our office in São Paulo two days a week?", moving, moving[0]},
      {"radio",
       "Can you work from our office in São Paulo two days a week?",
       {"That works for me", "That doesn't work for me"},
       "That works for me"},
      {"select",
       "Cidade",
       {"Campinas", "Outra cidade de São Paulo", "Outro estado", "Exterior"},
       "Outra cidade de São Paulo"},
      {"select",
       "City",
       {"Austin", "Another city in Texas", "Another US state", "Outside the country"},
       "Outside the country",
       "Austin, TX"},
      {"select",
       "Do you live in Portugal?",
       {"Yes, in Lisbon", "Yes, elsewhere", "No, I live outside the EU"},
       "No, I live outside the EU",
       "Lisbon, Portugal"},
      {"select", "What is your time zone?", {"UTC-8 to UTC-5", "UTC-4 to UTC-2", "UTC+5 or later"}, "UTC-4 to UTC-2"},
      {"checkbox", "Preferred working model", {"Remote", "Hybrid", "On-site"}, "Hybrid"},
      {"checkbox", "Preferred working model", {"Remote", "Hybrid", "Something between them"}, ""},
      {"select", "Are you 18 or older?", {"Under 18", "18 or over"}, "18 or over"},
      {"select", "Are you under 18?", {"Under 18", "18 or over"}, ""},
      {"select", sponsorship, {"No, I am a citizen", "No, I have a green card", "Yes"}, "No, I am a citizen"},
      {"select", sponsorship, {"No, I have a green card", "Yes"}, ""},
      {"select", sponsorship, {"No, I am a citizen", "No, not needed", "Yes"}, "Yes", "Berlin"},
      {"select", notice, {"One month (30 days)", "Two months (60 days)"}, "One month (30 days)"},
      {"select", "Are you authorized to work in Brazil?", {"Authorized", "Not authorized"}, "Authorized"},
      {"select",
       "On what basis may you work in Brazil?",
       {"Another country's citizen with a permit", "Brazilian citizen", "Permit needed"},
       "Brazilian citizen"},
      {"select",
       "Situação de trabalho no Brasil",
       {"Brasileiro nato ou naturalizado", "Estrangeiro com autorização", "Estrangeiro sem autorização"},
       "Brasileiro nato ou naturalizado"},
      {"select",
       "Nationality",
       {"Portuguese", "Another EU country", "A country outside the EU"},
       "A country outside the EU"},
  });
}

// An option that adds something the profile doesn't bear out isn't chosen, even if its "Yes" would
// be right: "Yes, on a visa", "Yes, 5 days a week" and "Yes, for 3 years" are all passed over.
// Ranges are read in figures and in words, so "11 or more" and "Dez ou mais" both fit the same
// career.
TEST(Questions, AnOptionThatSaysMoreIsNone) {
  expectAnswers({
      {"radio",
       "This role is fully on-site. Does that work for you?",
       {"Yes", "I would move, but need a hybrid schedule", "I would not move"},
       ""},
      {"select", "Are you authorized to work in Brazil?", {"Yes, on a visa", "No"}, ""},
      {"select", "Disponibilidade para viajar a trabalho", {"Sim, sempre", "Eventualmente", "Não"}, "Eventualmente"},
      {"select", "Notice period", {"Immediately", "2 weeks", "1 month", "3 months"}, "1 month"},
      {"select", "Years of professional experience", {"0-2", "Between 5 and 10 years", "11 or more"}, "11 or more"},
      {"select",
       "Anos de experiência profissional",
       {"Até dois anos", "De três a nove anos", "Dez ou mais"},
       "Dez ou mais"},
      {"select", "Nivel de inglés", {"Bajo", "Medio", "Alto"}, "Medio"},
      {"select", "English level", {"Basic", "Business fluent", "Native"}, ""},
      {"select", "French level", {"Basic", "Fluent"}, ""},  // "Yes" in the profile is no level
      {"select", "Em qual zona de São Paulo você mora?", {"Zona Norte", "Zona Sul", "Zona Leste", "Outra cidade"}, ""},
      {"radio", "Can you come to our office 3 days a week, 40 hours in all?", {"Yes, 4 days", "No"}, ""},
      {"radio", "Can you come to our office?", {"Yes, 5 days a week", "No"}, ""},
      {"radio", "Do you have a driver's license?", {"Yes, for 3 years", "No"}, ""},
      {"select",  // the Spanish "or" is an article here
       "Se o candidato for estrangeiro, possui autorização de trabalho?",
       {"Sim", "Não", "Não se aplica"},
       "Não se aplica"},
  });
}

}  // namespace
}  // namespace quillon::answers
