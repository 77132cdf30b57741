// What is told by what stands around a question.
#include "answers/bare_labels.h"
#include "answers/sentences_internal.h"
#include "answers/test_questions.h"
#include "answers/units.h"

namespace quillon::answers {
namespace {

// A question that only points back asks for what stands before it, and what explains it changes nothing.
TEST(Questions, TheirSurroundingsAreReadAsPeopleReadThem) {
  // The key is built from the question's own words, so two different questions can't end up under
  // one key. The third answer in the profile below is made by hand instead: it has a fixed key and
  // no wording, and can be found by that key alone.
  const auto said = [](const char* question, const char* text) {
    return profile::Answer{"q_" + std::string(question), question, text};
  };
  profile::Profile profile = candidate({said("Are you available to work weekends?", "Yes"),
                                        said("Would you work nights?", "No"),
                                        {"over_18", "", "Yes"}});
  profile.Certs = {"Irish driving licence, categories B and C"};
  profile.Languages = {{"English", "C1"}};
  profile.Basics.Location = "Dayton, OH 45402";
  // One question goes the whole way here: Describe gives its intent and label, Want turns these
  // into a value, and PickOptions turns the value into an option. The profile is captured by
  // reference and prepared anew on every call. A question without options becomes a text field and
  // gives back the value's text; one with options becomes a radio group and gives back the label
  // of its first pick, or an empty string if nothing fits.
  const auto answer = [&](const char* label, const std::vector<std::string>& options, const char* help = "") {
    const Resolver resolver(Prepare(profile), jobIn("Dayton, OH, United States"));
    Control asked = control(options.empty() ? "text" : "radio", label, options);
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    const Value value = resolver.Want(field.Intent, field.Label, asked);
    if (options.empty() || !value) return value.Text;
    const auto picks = PickOptions(field.Intent, value.Text, asked);
    return picks ? options[size_t(picks->at(0))] : std::string();
  };
  // The last sentence names no subject, so the one before it has to supply it. Saturday leads to
  // the answer about weekends, which is Yes, and nights to the one about nights, which is No. As
  // the two differ, a mix-up of the subjects would show.
  EXPECT_EQ(answer("We sometimes need people on Saturday. Could you come in?", yesNo), "Yes");
  EXPECT_EQ(answer("This job is nights only, 10pm to 6am. Can you do that?", yesNo), "No");
  EXPECT_EQ(answer("You must be at least 18 to operate our machines. Are you?", yesNo), "Yes");
  // The more the label names, the more of the location is told: three parts give all of it, "town
  // or neighbourhood" gives the town, since either will do, and a neighbourhood alone gives
  // nothing, since the profile doesn't hold one. An empty text is the right result there, not the
  // town as the next best thing.
  EXPECT_EQ(answer("City, State, ZIP", {}), "Dayton, OH 45402");
  EXPECT_EQ(answer("What town or neighbourhood do you live in?", {}), "Dayton");
  EXPECT_EQ(answer("What neighbourhood do you live in?", {}), "");
  EXPECT_EQ(answer("CEP", {}), "");  // Brazil's
  // The licence comes from the certificates, as no answer in this profile speaks of driving. The
  // help text has a number and a span of time in it, and neither may turn the question into one
  // about weeks.
  EXPECT_EQ(answer("Do you have a driving licence?", yesNo, "It takes us ten weeks to get you a van."), "Yes");
  // The profile holds the level "C1" and the form has three phrases of its own, so this passes
  // only if the level is placed on the form's scale, here at its top.
  EXPECT_EQ(answer("How well do you speak English?", {"A little", "Enough for everyday work", "Fluently"}), "Fluently");
}

TEST(Questions, LanguagesOfSmallCountriesAreLanguages) {
  profile::Profile profile = candidate();
  profile.Languages = {{"Welsh", "Conversational"}, {"Euskera", "Native"}};
  const std::vector<std::string> levels{"None", "A few words", "Conversational", "Fluent"};
  const Resolver resolver(Prepare(profile), jobIn("Newport, Wales"));
  // The number is an index into the levels: 2 is "Conversational" and 3 is "Fluent". The profile
  // says "Euskera" and the form says "Basque", so the two names have to meet. "Native" isn't
  // offered, and the highest level there is has to stand for it.
  for (const auto& [label, level] : {std::pair("How much Welsh do you speak?", 2), std::pair("Welsh language level", 2),
                                     std::pair("How much Basque do you speak?", 3)}) {
    const Control asked = control("select", label, levels);
    const std::string intent = resolver.Describe(asked).Intent;
    EXPECT_EQ(PickOptions(intent, resolver.Want(intent, asked.Label, asked).Text, asked), std::vector{level}) << label;
  }
}

// What a form says of its own form and of others is no part of the question.
TEST(Questions, InstructionsAndListsOfNamesAskNothing) {
  // The first form prescribes the word for a no, so the answer is "NA" and not "No". In the second
  // the names in brackets are just examples of the brands. In the third the request to keep quiet
  // about past pay mustn't silence the expected salary.
  expectAnswers({
      {"text", "Are you an ex-Umbrella employee? If yes, give your ID. If no, mention NA", {}, "NA"},
      {"radio", "Have you ever provided services to Acme Health or any of its brands (Adela, PAX and Drivven)?", yesNo,
       "No"},
      {"text", "What is your expected salary? Please do not disclose past compensation.", {}, "120000 BRL"},
      {"radio", "¿Has laborado anteriormente con nosotros?", siNo, "No"},
  });
}

// A sentence that only says what else is fine changes nothing of what is asked.
TEST(Questions, WhatIsFineAnywayIsNoCondition) {
  profile::Profile profile = candidate({{"ok_hybrid", "", "Yes"}, {"willing_to_relocate", "", "Yes"}});
  const Resolver resolver(Prepare(profile), jobIn("Berlin, Germany"));
  Control asked =
      control("radio", "We work from our Berlin office two days a week. Does that work for you?", {"Yes", "No"});
  // The help has an "if", a move and an instruction to answer Yes in it, each of which could be
  // taken for a condition. The profile agrees to hybrid work and to moving, so the expected Yes
  // shows that the sentence doesn't hold the answer back.
  asked.Help = "If you'd need to move first, that's fine: answer Yes and we'll talk about the timing.";
  EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text, "Yes");
}

// A notice period of "2 weeks" has to be shared out between a number field and the list behind it,
// and both halves must agree. With weeks on offer they are 2 and "weeks". With days and months
// alone, two weeks become 14 and "days". A list of weekdays is no list of units, and then both
// fields stay empty rather than showing a number whose unit nobody can see.
TEST(Questions, AListBehindANumberAsksForItsUnit) {
  profile::Profile profile = candidate();
  profile.Preferences.NoticePeriod = "2 weeks";
  const Resolver resolver(Prepare(profile), jobIn("Austin, TX, United States"));
  for (const auto& [units, number, unit] :
       {std::tuple{std::vector<std::string>{"days", "weeks", "months"}, "2", "weeks"},
        {{"days", "months"}, "14", "days"},
        {{"Monday", "Friday"}, "", ""}}) {
    Control notice = control("text", "Notice period");
    notice.Type = "number";
    // The list has no label, so what it asks can be told just from its options and the field
    // before it. ReadTogether works on the vector's own elements, and the notice control was
    // copied into it: read the results from controls, not from notice.
    std::vector<Control> controls{notice, control("select", "", units)};
    ReadTogether(resolver, controls);
    const auto told = [&](const Control& asked) {
      const store::FieldResult field = resolver.Describe(asked);
      return resolver.Want(field.Intent, field.Label, asked).Text;
    };
    // The value's text may still carry its unit, so it is taken off with the help of the field's
    // Affix before the bare number is compared. The list is compared with the unit alone.
    EXPECT_EQ(WithoutUnitBeside(told(controls[0]), controls[0].Affix), number);
    EXPECT_EQ(told(controls[1]), unit);
  }
}

// "Title" can mean a form of address or a post, and the next field decides. Before a first name it
// is the form of address: "Ms" if that was said, and otherwise nothing, where "Engineer" would be
// wrong. Before a company it is the post, so "Engineer" comes from the work history, but an answer
// given to that very label still goes first.
TEST(Questions, ATitleBeforeANameIsNoJobs) {
  const std::vector<profile::Answer> none, ms{{"q_1", "Title", "Ms"}};
  for (const auto& [next, said, answer] : {std::tuple{"First name(s)", ms, "Ms"},
                                           {"First name(s)", none, ""},
                                           {"Company", ms, "Ms"},
                                           {"Company", none, "Engineer"}}) {
    const Resolver resolver(Prepare(candidate(said)), jobIn("Bristol, United Kingdom"));
    std::vector<Control> controls{control("text", "Title (optional)"), control("text", next)};
    ReadTogether(resolver, controls);
    EXPECT_TRUE(text::contains(controls[0].Label, "Title")) << "he reads the form's own word";
    const store::FieldResult field = resolver.Describe(controls[0]);
    EXPECT_EQ(resolver.Want(field.Intent, field.Label, controls[0]).Text, answer) << next;
  }
}

TEST(Questions, WhatAsksMoreAboutAYesGoesOnFromTheQuestionsBeforeIt) {
  const Resolver resolver(Prepare(candidate()), jobIn("Austin, TX, United States"));
  // Gives the IDs of the questions that the last field goes on from, joined with spaces in the
  // order in which they are kept. The fields in between are chosen to get in the way: a plain text
  // field parts the first yes/no question from the later two, and another "If yes" stands right
  // before the last field.
  const auto goesOnFrom = [&](std::string_view last) {
    std::vector<Control> controls{control("radio", "Ever dismissed?", {"Yes", "No"}),
                                  control("text", "Town"),
                                  control("radio", "Ever suspended?", {"Yes", "No"}),
                                  control("radio", "Under contract?", {"Yes", "No"}),
                                  control("text", "If yes, where?"),
                                  control("text", std::string(last))};
    // MoreOfYes names other fields by their ID, so each needs its own before ReadTogether runs.
    // Here the ID is the position, which is why the expected strings below can be read as indexes.
    for (size_t i = 0; i < controls.size(); ++i) controls[i].ID = std::to_string(i);
    ReadTogether(resolver, controls);
    return text::join(controls.back().MoreOfYes, " ");
  };
  // Field 4 is itself a follow-up, so it is passed over and the nearest yes/no question, 3, is the
  // one meant. The German wording has to give the same.
  EXPECT_EQ(goesOnFrom("If yes, until when?"), "3");
  EXPECT_EQ(goesOnFrom("Wenn ja, bis wann?"), "3");
  // "Any of these" reaches back over several questions, the nearest first: 3, then 2. The text
  // field "Town" at 1 ends the run, so 0 is left out. Without an "if yes" the last field goes on
  // from nothing, as the line after this shows.
  EXPECT_EQ(goesOnFrom("If you answered yes to any of these, please explain"), "3 2");
  EXPECT_EQ(goesOnFrom("Until when?"), "");
}

TEST(Questions, WhatAsksMoreAboutAYesIsNotMeantForWhoSaysNo) {
  // The same two fields are read for two places. In São Paulo the follow-up isn't meant for him,
  // and the list has an option that says so. For Austin that option must not be taken, and no kind
  // of visa may be made up either.
  for (const auto& [place, picked] :
       {std::pair{"São Paulo, Brazil", "Not applicable"}, {"Austin, TX, United States", ""}}) {
    const Resolver resolver(Prepare(candidate()), jobIn(place));
    std::vector<Control> controls{control("radio", "Will you require visa sponsorship?", {"Yes", "No"}),
                                  control("select", "If yes, which kind?", {"A visa", "Another", "Not applicable"})};
    for (size_t i = 0; i < controls.size(); ++i) controls[i].ID = std::to_string(i);
    ReadTogether(resolver, controls);
    // The intent is passed as an empty string, so the result rests on the label and on what
    // ReadTogether has noted in the control.
    EXPECT_EQ(resolver.Want("", controls[1].Label, controls[1]).Text, picked) << place;
  }
}

// What stands beside a question or behind a name narrows it.
TEST(Questions, AnAnswerToOneKindIsNoneToAnother) {
  // This No is about driving. "Licence type" below offers kinds of forklift and "None", and
  // picking "None" because of this answer would say something he never said.
  profile::Profile profile = candidate({{"drivers_license", "Do you have a driver's license?", "No"}});
  // One post is current and one is over, so "Previous employer" has a single right answer, the
  // second. The skills hang on the posts: the one asked for by years was used from April 2018 to
  // March 2021, which comes to 3. The same name with another number behind it is another product,
  // and he gets no years for it.
  profile.Experience = {{.Company = "Airedale Trust",
                         .Title = "Finance Assistant",
                         .Start = "2022-01",
                         .Current = true,
                         .Skills = {"Sage 200"}},
                        {.Company = "Brindle Solicitors",
                         .Title = "Accounts Assistant",
                         .Start = "2018-04",
                         .End = "2021-03",
                         .Skills = {"Sage 50", "SAP"}}};
  profile.Skills = {"Sage 200", "Sage 50", "SAP"};
  // A GED is the equivalent of a diploma but not a graduation. So the question whether he
  // graduated from high school stays open, while the one that names a diploma or a GED is
  // answered.
  profile.Education = {{.School = "Central High School", .Degree = "GED", .End = "2008-05"}};
  const Resolver resolver(Prepare(profile), jobIn("Leeds, United Kingdom"));
  struct Case {
    const char *label, *help;
    std::vector<std::string> options;
    const char* answer;
  };
  for (const auto& [label, help, options, answer] : {
           Case{"Previous employer", "The one before your present post", {}, "Brindle Solicitors"},
           {"Job title there", "Most recent production job", {}, ""},
           {"Position held with that employer (Republic of Ireland)", "", {}, ""},
           {"Years using Sage 50", "", {}, "3"},
           {"Years using Sage 300", "", {}, ""},
           {"Licence type", "", {"Counterbalance only", "Reach only", "None"}, ""},
           {"Experience with warehouse systems", "", {"SAP", "Manhattan", "Blue Yonder", "Other"}, ""},
           {"Did you graduate from high school?", "", yesNo, ""},
           {"Do you have a high school diploma or GED?", "", yesNo, "High school"},
       }) {
    Control asked = control(options.empty() ? "text" : "select", label, options);
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    // This compares the text of the value and not the option picked for it. That is why a question
    // with Yes and No as its options can expect "High school" here.
    EXPECT_EQ(resolver.Want(field.Intent, field.Label, asked).Text, answer) << label;
  }
}

// What a form asks beside an answer is about the same home, and the same degree.
TEST(Questions, WhatStandsBesideAnAnswerFollowsIt) {
  // The profiles below are copies of this one, some of them copies of copies, so a change made
  // here before they are taken reaches them all. Assigning Answers to a copy replaces the whole
  // list, and the street, number and floor told here are gone from it.
  profile::Profile nurse =
      candidate({{"q_1", "Calle", "Calle de Lagasca"}, {"q_2", "Número", "18"}, {"q_3", "Piso y puerta", "3º B"}});
  nurse.Basics.Location = "Zaragoza, España";
  // The two degrees differ in school and year, so a form that mixes them is caught. If its list
  // offers just nursing or physiotherapy degrees of the lower grade, the university and year
  // beside it have to be those of that degree, with 2015. If it offers "Máster" and that is
  // picked, they follow to the other school and 2019.
  nurse.Education = {{.School = "Universidad de Lleida",
                      .Degree = "Máster",
                      .Field = "Enfermería quirúrgica",
                      .Start = "2018",
                      .End = "2019"},
                     {.School = "Universidad de Zaragoza",
                      .Degree = "Grado en Enfermería",
                      .Field = "Enfermería",
                      .Start = "2011",
                      .End = "2015"}};
  // The address is one answer here and has to be taken apart. How far depends on the fields: a
  // form with a field for the floor gets street and number in one and the floor in the other,
  // while a form with a single field gets the line as it was said.
  profile::Profile inOneLine = nurse;
  inOneLine.Answers = {{"q_1", "Domicilio", "Calle Arragueta 22, 3.º B"}};
  profile::Profile citizen = nurse;
  // Citizenship answers both the right to work in Spain and the basis for it. It mustn't answer
  // "On what basis?" when the question before was about a car. The name is cut to two words so
  // that a box saying there is no middle name can be ticked.
  citizen.Preferences.WorkAuthorization = "Spanish citizen";
  citizen.Basics.Name = "Nora Vale";
  // He names Brazil as the country he'd like to work in and says No to being authorized there. "In
  // that country" has to follow the first field to Brazil and find this No, although the job is in
  // Spain and his citizenship would give a Yes. The key ends in the country, which keeps the two
  // apart.
  profile::Profile abroad = citizen;
  abroad.Answers = {{"q_1", "In which country would you like to work?", "Brazil"}, {"work_authorization:br", "", "No"}};
  // Here the flat comes before the street. The first address line gets the answer whole, so the
  // second has to stay empty and not repeat the flat.
  profile::Profile flatFirst = nurse;
  flatFirst.Answers = {{"q_1", "Address line 1", "Flat 2, 61 Chelmer Road"}};
  // Postcode and town are part of the street answer. They stay in it if the form has one address
  // field, and move out if "PLZ / Ort" stands beside it, so that nothing is told twice.
  profile::Profile inTown = nurse;
  inTown.Basics.Location = "Leipzig, Deutschland";
  inTown.Answers = {{"q_1", "Adresse", "Lindenweg 48, 04229 Leipzig"}};
  // The opposite case: street and postcode were said apart and the town comes from the location. A
  // single address field needs all three put together, and the result has to be the same line as
  // in the profile before.
  profile::Profile inParts = inTown;
  inParts.Answers = {{"q_1", "Straße und Hausnummer", "Lindenweg 48"}, {"q_2", "PLZ", "04229"}};
  inParts.Basics.Email = "nora@example.no";  // which denies nothing
  // Number and flat are joined by a slash. With fields for both, "17/42" becomes 17 and 42;
  // without one for the flat it stays together in the house number, so the flat isn't lost.
  profile::Profile inPoland = nurse;
  inPoland.Basics.Location = "Poznań, Polska";
  inPoland.Answers = {{"q_1", "Ulica i numer", "os. Rusa 17/42"}};
  // The newer qualification isn't an apprenticeship, so a question about a "Berufsausbildung" has
  // to pass it over. The older entry is the right one, and the year asked for beside it is 2012,
  // not 2018.
  profile::Profile trained = nurse;
  trained.Education = {{.School = "IHK Akademie",
                        .Degree = "Geprüfter Fachwirt für Einkauf (IHK)",
                        .Field = "Einkauf",
                        .Start = "2016-10",
                        .End = "2018-05"},
                       {.School = "Berufsschule Traunstein",
                        .Degree = "Berufsausbildung zum Industriekaufmann",
                        .Field = "Industriekaufmann",
                        .Start = "2009-09",
                        .End = "2012-07"}};
  struct Field {
    Control control;
    const char* answer;
  };
  const auto text = [](const char* label, const char* answer) { return Field{control("text", label), answer}; };
  const auto list = [](const char* label, std::vector<std::string> options, const char* answer) {
    return Field{control("select", label, std::move(options)), answer};
  };
  // A checkbox has its own label as its one option. Ticked it gives back that label, and left
  // alone it gives an empty string.
  const auto box = [](const char* label, const char* answer) {
    return Field{control("checkbox", label, {label}), answer};
  };
  const auto below = [](const char* over, const char* label, const char* answer) {
    Field field{control("text", label), answer};
    field.control.Over = over;
    return field;
  };
  // With this name the first post and the present one are both with the same employer. The forms
  // below then expect no date for "Date joined", where the unchanged profile gives 02/2018. The
  // line needs candidate() to bring at least one post.
  profile::Profile promoted = nurse;
  promoted.Experience[0].Company = "Globex Ltda";
  // These headings say whose details follow, or merely name the telephone, in Dutch and German.
  // None of them points to another person, so his own number is expected under each.
  const auto phone = [](const char* heading, const char* label) {
    Field field{control("text", label), "+55 11 99999-0000"};
    field.control.Type = "tel";
    field.control.Heading = heading;
    return field;
  };
  // One profile has a number, and the other has said in words that there is none. That sentence
  // must tick the box and must not be written into the number field. The second profile lives in
  // Brazil, so the tick can't come from living abroad.
  profile::Profile withNumber = nurse, withoutNumber = nurse;
  withNumber.Answers = {{"cpf", "", "11122233344"}};
  withoutNumber.Answers = {{"cpf", "", "Não tenho CPF"}};
  withoutNumber.Basics.Location = "Recife, PE, Brasil";
  // Each row is one form: the profile that fills it, then its fields in the order of the page,
  // each with the answer expected in it. The profiles are held by reference, so one that is
  // changed after this table is read in its changed state. Neighbours matter: the house number is
  // "18" if a field for the floor follows, and takes the floor along if none does.
  const std::pair<const profile::Profile&, std::vector<Field>> forms[]{
      {nurse, {text("Dirección (calle, número y piso)", "Calle de Lagasca 18, 3º B")}},
      {nurse, {text("Calle", "Calle de Lagasca"), text("Número", "18"), text("Piso", "3º B")}},
      {nurse, {text("Calle", "Calle de Lagasca"), text("Número", "18, 3º B")}},
      {nurse, {text("Address line 1", "Calle de Lagasca 18"), text("Address line 2", "3º B")}},
      {inOneLine, {text("Calle y número", "Calle Arragueta 22"), text("Piso y puerta", "3.º B")}},
      {inOneLine, {text("Dirección", "Calle Arragueta 22, 3.º B")}},
      {inOneLine, {text("Calle", "Calle Arragueta"), below("Calle", "Nº", "22, 3.º B")}},
      {inPoland, {text("Ulica", "os. Rusa"), text("Nr domu", "17"), text("Nr mieszkania", "42")}},
      {inPoland, {text("Ulica", "os. Rusa"), text("Nr domu", "17/42")}},
      {inTown, {text("Adresse", "Lindenweg 48, 04229 Leipzig")}},
      {inTown, {text("Adresse", "Lindenweg 48"), text("PLZ / Ort", "04229 Leipzig")}},
      {inParts, {text("Anschrift", "Lindenweg 48, 04229 Leipzig"), text("E-Mail", "nora@example.no")}},
      {inParts, {text("Adresse", "Lindenweg 48"), text("PLZ / Ort", "04229 Leipzig")}},
      {flatFirst, {text("Address line 1", "Flat 2, 61 Chelmer Road"), text("Address line 2", "")}},
      {nurse,
       {list("Titulación", {"Grado o Diplomatura en Enfermería", "Grado o Diplomatura en Fisioterapia"},
             "Grado o Diplomatura en Enfermería"),
        text("Universidad o centro de estudios", "Universidad de Zaragoza"), text("Año de titulación", "2015")}},
      {nurse,
       {list("Nivel de estudios", {"Bachillerato", "Grado", "Máster"}, "Máster"),
        text("Universidad o centro de estudios", "Universidad de Lleida"), text("Año de titulación", "2019")}},
      // Half of what is asked is no answer.
      {nurse,
       {text("Titulación académica (Indica la titulación y la universidad.)", ""), text("Universidad y carrera", ""),
        text("¿Qué carrera y en qué universidad estudiaste?", "")}},
      {nurse,
       {list("Do you have a bachelor's degree?", yesNo, "Yes"),
        text("Which university did you attend?", "Universidad de Zaragoza")}},
      {nurse,
       {list("Tens experiência em supermercados?", {"Sim", "Não"}, ""),
        list("Quanto tempo de experiência?", {"Menos de 1 ano", "1 a 3 anos", "Mais de 3 anos"}, "")}},
      {nurse, {list("Do you have experience in retail?", yesNo, ""), text("How many years of experience?", "")}},
      {citizen,
       {list("Do you have the right to work in Spain?", yesNo, "Yes"),
        list("On what basis?", {"Spanish or EU citizen", "Work permit", "Other"}, "Spanish or EU citizen")}},
      {citizen, {list("Do you have a car?", yesNo, ""), list("On what basis?", {"Spanish citizen", "Other"}, "")}},
      {citizen,
       {list("In which country will you be based while working for Acme?", {"Brazil", "Spain"}, "Spain"),
        list("Are you authorized to work in that country?", yesNo, "Yes"),
        list("Will you require visa sponsorship to work there?", yesNo, "No")}},
      {abroad,
       {list("In which country would you like to work?", {"Brazil", "Spain"}, "Brazil"),
        list("Are you authorized to work in that country?", yesNo, "No")}},
      {citizen,
       {list("In which country would you like to work?", {"Brazil", "Spain"}, ""),
        list("Are you authorized to work in that country?", yesNo, "")}},
      {citizen, {text("Email", "nora@example.com"), list("Are you authorized to work there?", yesNo, "")}},
      {citizen,
       {list("Are you authorized to work in the country of this job?", yesNo, "Yes"),
        list("Will you require sponsorship to work in that country, now or later?", yesNo, "No")}},
      {nurse,
       {text("Email", "nora@example.com"), list("Years of experience", {"Up to 5", "More than 5"}, "More than 5")}},
      // The grade that the form was told, or else the highest.
      {nurse,
       {list("Maior grau de escolaridade concluído", {"Ensino médio", "Licenciatura", "Mestrado"}, "Mestrado"),
        text("Curso (desse grau)", "Enfermería quirúrgica")}},
      {nurse, {list("Tem licenciatura?", {"Sim", "Não"}, "Sim"), text("Curso (da formação indicada)", "Enfermería")}},
      {nurse,
       {list("Highest qualification", {"Bachelor's degree", "Master's degree"}, "Master's degree"),
        text("Subject / occupation", "Enfermería quirúrgica")}},
      {trained,
       {text("Abgeschlossene Berufsausbildung als", "Berufsausbildung zum Industriekaufmann"),
        text("Jahr des Ausbildungsabschlusses", "2012")}},
      {citizen, {text("Postnummer", ""), text("By", "Zaragoza")}},
      {nurse, {text("Curso (do grau indicado)", "Enfermería quirúrgica"), text("Nome (desse grau)", "")}},
      // One answer in two fields.
      {nurse, {text("Total experience (yrs)", "15"), text("Total experience (months)", "0")}},
      // When he came to the employer that stands before it.
      {nurse,
       {text("Current or most recent employer", "Globex Ltda"), text("Post held", "Engineer"),
        text("Date appointed", "2018-02")}},
      {nurse, {text("Present employer", "Globex Ltda"), text("Date joined (MM/YYYY)", "02/2018")}},
      {nurse,
       {text("Present or most recent position", "Engineer"), text("Employer", "Globex Ltda"),
        text("From (month/year):", "02/2018")}},
      {nurse, {text("Email", "nora@example.com"), text("From (month/year)", "")}},
      {promoted, {text("Present employer", "Globex Ltda"), text("Date joined", "")}},
      {nurse, {text("Email", "nora@example.com"), text("Date appointed", "")}},
      {nurse, {text("Previous employer", "Initech"), text("Date appointed", "")}},
      {nurse, {phone("Jouw gegevens", "Mobiel nummer")}},
      {nurse, {phone("Ihre Daten", "Mobil")}},
      {nurse, {phone("Telefoon", "Mobiel")}},
      // What he hasn't got, beside a box that says so.
      {citizen, {text("CPF", ""), box("Não tenho CPF (moro fora do Brasil)", "Não tenho CPF (moro fora do Brasil)")}},
      {withoutNumber, {text("CPF", ""), box("Não tenho CPF", "Não tenho CPF")}},
      {withNumber, {text("CPF", "11122233344"), box("Não tenho CPF", "")}},
      {citizen, {text("Middle name", ""), box("I don't have a middle name", "I don't have a middle name")}},
      {citizen, {text("Middle name", ""), box("I don't have a car", "")}},
      {citizen, {text("DNI", ""), box("No tengo DNI", "")}},
  };
  for (const auto& [who, fields] : forms) {
    const Resolver resolver(Prepare(who), jobIn("Zaragoza, España"));
    std::vector<Control> controls;
    for (const Field& field : fields) controls.push_back(field.control);
    // The whole form has to be read before the first field is described, since a field can depend
    // on those around it. The controls are copied out of the table because ReadTogether changes
    // them. The loop below relies on their number and order staying as they were.
    ReadTogether(resolver, controls);
    for (size_t i = 0; i < fields.size(); ++i) {
      const store::FieldResult field = resolver.Describe(controls[i]);
      const Value value = resolver.Want(field.Intent, field.Label, controls[i]);
      const auto picks =
          controls[i].Options.empty() ? std::nullopt : PickOptions(field.Intent, value.Text, controls[i]);
      // With a pick the option's label is compared, and without one the text itself. So a value
      // that fits none of the options doesn't pass for an empty answer: its text shows up here and
      // the check fails.
      EXPECT_EQ(picks ? controls[i].Options[size_t(picks->front())].Label : value.Text, fields[i].answer)
          << controls[i].Label << ", field " << i;
    }
  }
}

// "Number", and below it "White Card": what he said to the bare label was about something else.
TEST(Questions, WhatStandsBelowALabelTellsWhichOneIsMeant) {
  // Each of these answers has a near neighbour in the table below. The number said to "Número"
  // mustn't serve when "CNH" stands beneath, nor the licence number for a "White Card", and a Yes
  // to having a check is no number of it.
  profile::Profile driver = candidate({{"q_1", "Número", "742"},
                                       {"q_2", "Licence number", "A58213"},
                                       {"q_3", "Gender", "Man"},
                                       {"q_5", "Do you have a valid Working with Children Check?", "Yes"},
                                       {"q_6", "Do you have a valid driver's license?", "Yes"},
                                       {"q_4", "Are you an Indigenous person?", "No"}});
  // The date is inside the certificate's name. It is right for an expiry date asked about this
  // card, but not for one asked about the driver's license.
  driver.Certs = {"Driver CPC card (valid until 9 September 2029)"};
  const Resolver resolver(Prepare(driver), jobIn("Geelong, VIC"));
  struct Case {
    const char *kind, *label, *help, *answer;
  };
  for (const auto& [kind, label, help, answer] :
       {Case{"text", "Número", "", "742"},
        {"text", "Número", "CNH", ""},
        {"text", "Licence number", "", "A58213"},
        {"text", "Licence number", "White Card", ""},
        {"text", "Working with Children Check number", "", ""},
        {"text", "Driver's License State", "", ""},
        {"text", "Expiration date", "Driver's license", ""},
        {"text", "Expiration date", "Driver CPC card", "9 September 2029"},
        {"radio", "Do you identify as an Indigenous person?", "", "No"},
        {"radio", "Do you identify as transgender?", "", "Prefer not to say"},
        {"radio", "Do you identify as a woman?", "", "Prefer not to say"},
        {"radio", "Are you a member of a visible minority?", "", "Prefer not to say"},
        {"radio", "¿Perteneces a un pueblo indígena?", "", "Prefer not to say"}}) {
    Control asked = control(kind, label);
    // The third option gives him a way to decline. It is expected wherever the profile doesn't
    // answer the very question asked: he said "Man" to "Gender", yet being asked about identifying
    // as a woman gets "Prefer not to say" and not a No worked out from that.
    if (asked.Kind == "radio") asked.Options = {{.Label = "Yes"}, {.Label = "No"}, {.Label = "Prefer not to say"}};
    asked.Help = help;
    const store::FieldResult field = resolver.Describe(asked);
    EXPECT_EQ(resolver.Want(field.Intent, field.Label, asked).Text, answer) << label << " " << help;
  }
}

// "Details" below "Disciplinary record" is another question than below "Disability", and a referee knows him as
// somebody else does than his wife.
TEST(Questions, WhatNamesNothingItselfBelongsToItsHeading) {
  for (const auto& [label, first, second] :
       {std::tuple("Relationship", "Reference 1", "Emergency contact"),
        std::tuple("Expiry date", "Forklift licence", "Driving licence"),
        std::tuple("Please give details", "Disciplinary record", "Gaps in employment"),
        std::tuple("Motivo", "Períodos sin empleo", "Sanciones")}) {
    Control asked = control("text", label);
    asked.Heading = first;
    const jobs::Job job = jobIn("London, United Kingdom");
    // The first resolver serves just to learn which label Describe shows for this field under its
    // first heading. The answer is then stored under that label, as if he had given it on an
    // earlier form, and a second resolver is built that knows it.
    const std::string shown = Resolver(Prepare(candidate()), job).Describe(asked).Label;
    const Resolver resolver(Prepare(candidate({{"q_1", shown, "Said before"}})), job);
    // The control is shared between the calls, and each sets the heading before it asks. The first
    // heading must find the stored answer, and the second, with the same words in the field, must
    // not.
    const auto told = [&](const char* heading) {
      asked.Heading = heading;
      const store::FieldResult field = resolver.Describe(asked);
      return resolver.Want(field.Intent, field.Label, asked).Text;
    };
    EXPECT_EQ(told(first), "Said before") << label;
    EXPECT_EQ(told(second), "") << label;
  }
}

// What only has a word of a subject in it isn't about it.
TEST(Questions, MessagesAndHeadingsAskNothingKnown) {
  // Each label has a word that could be mistaken for a known subject, such as a team, staff or a
  // degree. The check is on the intent, which has to stay empty for one-line and for longer text
  // fields alike.
  const Resolver resolver(Prepare(answered()), jobIn("São Paulo", "Acme Health"));
  for (const char* const label :
       {"Mensagem para a equipe de contratação", "Recado para a equipe de seleção", "Comentários para a equipe de RH",
        "Observações da equipe", "Matrícula do funcionário", "O que é trabalho em equipe para você?",
        "Message to the hiring team", "Note to the staff", "Did our staff treat you well?",
        "Did a member of staff help you?", "Have you read our employee handbook?",
        "Tell us about a conflict with a colleague", "Degree of certainty", "Mensaje para el equipo de contratación",
        "Nota para nuestros empleados"})
    for (const char* const kind : {"text", "textarea"})
      EXPECT_EQ(resolver.Describe(control(kind, label)).Intent, "") << label;
  // These labels are held to less: Describe may see a subject in them, but Want must not tell
  // anything. His own gender is no answer about his child.
  for (const char* const label : {"Gender of your child", "Race distance", "Raça do cachorro"})
    EXPECT_EQ(resolver.Want(resolver.Describe(control("text", label)).Intent, label, control("text", label)).Text, "")
        << label;
}

// The entry after the place is the text that stands with the field, and it can take an answer
// away. An e-mail address under "Reference 1" is somebody else's, and a position "You are applying
// for" isn't the one he holds. It can also be harmless: "State law" before the age of 18 leaves
// the Yes as it is.
TEST(Questions, HelpTextsAndHeadingsBelongToThem) {
  // Phone numbers follow the form's wishes. Eleven digits are given without spaces or country
  // code, but if ten are asked for nothing is told, since cutting one off would make a wrong
  // number. With a foreign dialling code beside the field, the number keeps its own.
  expectAnswers({
      {"text", "Email", {}, "nora@example.com"},
      {"text", "Email", {}, "", "São Paulo", "Reference 1"},
      {"text", "Phone", {}, "", "São Paulo", "Emergency contact"},
      {"text", "Phone", {}, "11 99999-0000", "São Paulo", "Without the country code"},
      {"text", "Celular (11 dígitos)", {}, "11999990000"},
      {"text", "Phone", {}, "+55 11 99999-0000", "São Paulo", "+353 ▾"},
      {"text", "Address (including postcode)", {}, ""},
      {"text", "Daytime telephone no. (Numbers only, no spaces)", {}, "11999990000"},
      {"text", "Primary Phone , numeric only,", {}, "11999990000"},
      {"text", "1 ➜ Pra começar, qual é o seu nome completo?", {}, "Nora  Vale Prado"},
      {"text", "When could you start? (DD slash MM slash YYYY)", {}, "30 days"},
      {"text", "Celular (10 dígitos)", {}, ""},
      {"text", "City", {}, "São Paulo", "São Paulo", "Start typing and choose from the list"},
      {"text", "Town or city you would travel from", {}, "São Paulo"},
      {"text", "Which cities would you travel to?", {}, ""},
      {"text", "Nome", {}, "", "São Paulo", "Nome do colaborador que indicou você"},
      {"text", "Country", {}, "", "São Paulo", "Where your current employer is registered"},
      {"text", "Cidade", {}, "", "São Paulo", "Cidade onde você gostaria de trabalhar no futuro"},
      {"text", "Company", {}, "Globex Ltda", "São Paulo", "Current or most recent position"},
      {"text", "Última empresa en la que has trabajado", {}, "Globex Ltda"},
      {"text", "Position", {}, "", "São Paulo", "You are applying for"},
      {"number", "Minimum compensation", {}, "", "Remote", "$ per year"},  // he named reais
      {"radio", "Are you willing to relocate?", yesNo, "", "São Paulo", "Answer Yes only if you'd move to Singapore."},
      {"radio", "Are you willing to relocate?", yesNo, "No", "Recife", "This job is in our office."},
      {"radio", "Do you have a degree?", yesNo, "", "São Paulo", "In electrical engineering."},
      {"radio", "Are you at least 18?", yesNo, "Yes", "São Paulo", "State law: you have to be 18 to run the mixers."},
      {"radio", "Do you have a degree?", yesNo, "", "São Paulo", "Note: of a technical school."},
      // His options tell what is asked, whatever the question is called.
      {"radio",
       "Location",
       {"I live in the Austin area", "I'd relocate", "I can't relocate"},
       "I can't relocate",
       "Austin, Texas, United States",
       "This role is based at our factory."},
      {"radio", "Location", {"I live in the area", "I'd relocate", "I can't relocate"}, "I live in the area"},
  });
}

TEST(Questions, TheQuestionDecidesAndNotTheSentenceBeforeIt) {
  // The sentence names a town and a way of working, and both questions come after it. They expect
  // different answers, No to living there and Yes to the license, so neither can have come from
  // this sentence.
  const char* const role = "This is an on-site role in Arlington, VA. ";
  expectAnswers({
      {"radio", fmt::format("{}Do you live in Arlington?", role), yesNo, "No", "Arlington, VA"},
      {"radio", fmt::format("{}Do you hold a driver's license?", role), yesNo, "Yes", "Arlington, VA"},
  });
}

TEST(Questions, AFormInSeveralLanguagesIsReadInItsOwn) {
  const Resolver resolver(Prepare(candidate()), jobIn("Austin, United States"));
  // What the options are decides what "Language" means. Names of languages ask for the form's
  // language, and the Spanish label gets "Español" although English is offered too. Levels such as
  // "Basic" ask how well he speaks one, without saying which, so nothing is told.
  const auto known = [&](const std::string& label, const std::vector<std::string>& options) {
    Control asked = control("select", label, options);
    asked.Required = true;
    return resolver.Want(resolver.Describe(asked).Intent, asked.Label, asked).Text;
  };
  EXPECT_EQ(known("Language", {"English", "Spanish"}), "English");
  EXPECT_EQ(known("Idioma del formulario", {"English", "Español"}), "Español");
  EXPECT_EQ(known("Language", {"Basic", "Fluent"}), "");
  EXPECT_EQ(known("Language of your parents", {"English", "Spanish"}), "");
}

// "We do not sponsor visas" says nothing about him.
TEST(Questions, OnlyTheSentenceThatAsksIsAnswered) {
  profile::Profile profile = answered();
  profile.Basics.Location = "Austin, TX, USA";
  profile.Preferences.WorkAuthorization = "US citizen";
  // What he has said himself about work permits and sponsorship is taken out, so that the answers
  // below have to come from his citizenship. If these stayed in, the test could pass without
  // reading it.
  std::erase_if(profile.Answers,
                [](const auto& answer) { return answer.Key.starts_with("work_") || answer.Key.starts_with("needs_"); });
  // Citizenship of one country says nothing about another, so the question about Brazil stays
  // empty. So does "Are you not authorized", where a plain Yes would say the opposite of what is
  // true. The refusal to sponsor may stand before the question or in the help, in English or
  // Portuguese, and changes nothing.
  const struct {
    const char *label, *help, *answer;
  } cases[]{
      {"We do not sponsor visas. Are you legally authorized to work in the United States?", "", "Yes"},
      {"We do not sponsor visas. Will you need a visa to work in the United States?", "", "No"},
      {"Are you authorized to work in the United States?", "We can't sponsor anybody, and never will.", "Yes"},
      {"Não oferecemos patrocínio de visto. Você pode trabalhar legalmente nos Estados Unidos?", "", "Yes"},
      {"Are you eligible to work in Brazil without a work permit?", "", ""},
      {"Driver's license? (Not required)", "", "Yes"},
      {"Are you not authorized to work in the United States?", "", ""},
  };
  for (const auto& [label, help, answer] : cases) {
    Control asked = control("radio", label, yesNo);
    asked.Help = help;
    const Resolver resolver(Prepare(profile), jobIn("Austin, TX"));
    EXPECT_EQ(resolver.Want(resolver.Describe(asked).Intent, label, asked).Text, answer) << label;
  }
}

// "Is that you?" asks what stands before it, and the sentence before that one stays beside the question.
TEST(Questions, WhatStandsBesideOneIsKeptWhole) {
  // Both questions lean on the sentence before them and need it to make sense. Of the three
  // sentences two therefore belong to the question, and exactly the first has to be left in
  // "beside", complete and with no space behind it.
  for (const std::string_view question :
       {"We ask everybody for their first language. What is yours?", "You must live in Ireland. Is that you?"})
    EXPECT_EQ(saidBy(fmt::format("We are a small team in the middle of Dublin. {}", question)).beside,
              "We are a small team in the middle of Dublin.")
        << question;
}

}  // namespace
}  // namespace quillon::answers
