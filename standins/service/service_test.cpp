#include "service/service.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "api/client.h"
#include "auth/session.h"
#include "auth/store_for_tests.h"
#include "base/text.h"
#include "judge/wishes.h"
#include "net/other_user_for_tests.h"
#include "service/conditions.h"
#include "service/crafts.h"
#include "service/judgement.h"
#include "service/licences.h"
#include "service/telling.h"
#include "tasks/refusal.h"

namespace quillon::standins {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Mixes layouts on purpose: the first job has title, employer and dates on lines of their own, the
// second has all three on one line with other dashes, another date format and other bullets. Many
// tests below count on its dates, skills and wording, so a change here shifts the years and
// letters that they expect.
constexpr std::string_view resumeText = R"(Marina Duarte
Backend Engineer
Recife, Brazil | marina@example.com | +55 81 91234-5678 | linkedin.com/in/marina-duarte

Summary
I build payment systems that stay up.

Experience
Senior Backend Engineer
Maré Pagamentos
Mar 2021 - Present
• Moved the ledger to PostgreSQL without downtime
• Cut the response time of the payment API by 40% with Go
Software Developer — Caju Tech   01/2018 – 02/2021
- Built invoicing in Python and Django

Education
Universidade Federal de Pernambuco
Bachelor of Computer Science, 2013 - 2017

Skills
Go, Python, PostgreSQL, Docker, Kafka

Languages
Portuguese (native), English (fluent)
)";

// Goes through ExtractProfile, so a broken extraction also shows in the tests of scores, letters
// and answers. The resume states no preferences, hence they are set by hand. Each call returns a
// fresh profile that a test may change.
profile::Profile marina() {
  profile::Profile profile = ExtractProfile(resumeText);
  profile.Preferences.TargetRoles = {"Backend Engineer"};
  profile.Preferences.WorkMode = "remote";
  profile.Preferences.Locations = {"Brazil"};
  profile.Preferences.WorkAuthorization = "Authorized to work in Brazil";
  profile.Preferences.NoticePeriod = "30 days";
  return profile;
}
// Every posting made here is remote and has the same ID and employer. A test in which the place
// matters has to set or clear WorkMode afterwards, as several below do.
jobs::Job posting(std::string title, std::string description, std::string location = "Remote, Brazil") {
  return {.ID = "lever:acme:1",
          .Company = "Acme",
          .Title = std::move(title),
          .Location = std::move(location),
          .WorkMode = "remote",
          .DescriptionText = std::move(description)};
}
// Names three skills that the sample resume has and one, Kubernetes, that it lacks, so both a
// reason and a concern can be expected from it. It asks for 4 years where the candidate has 8.
const jobs::Job good = posting("Senior Backend Engineer",
                               "You have 4+ years of experience with Go, PostgreSQL and Kafka. Kubernetes is a plus.");
// Fixed so that the years don't grow with the calendar. From January 2018 it is 8 years and two
// months, from March 2021 exactly 5 years; the tests expect these numbers for the whole career and
// for the current job.
const Time now = Time::fromCivil(2026, 3, 1);

TEST(Extraction, ReadsAnOrdinaryResume) {
  const profile::Profile profile = ExtractProfile(resumeText);
  EXPECT_EQ(profile.Basics.Name, "Marina Duarte");
  EXPECT_EQ(profile.Basics.Headline, "Backend Engineer");
  EXPECT_EQ(profile.Basics.Email, "marina@example.com");
  EXPECT_EQ(profile.Basics.Phone, "+55 81 91234-5678");
  EXPECT_EQ(profile.Basics.Location, "Recife, Brazil");
  // The resume gives the link without a scheme; the profile has to hold one that can be opened.
  EXPECT_EQ(profile.Basics.Links.at(0).URL, "https://linkedin.com/in/marina-duarte");
  // An assertion rather than an expectation, because the lines below index into the list and would
  // read past its end.
  ASSERT_EQ(profile.Experience.size(), 2u);
  // Comparing the JSON pins every field at once, also the ones that must stay empty: a current job
  // has no end, and skills that were never set are written as null.
  EXPECT_EQ(
      json::write(profile.Experience[0]),
      R"({"company":"Maré Pagamentos","title":"Senior Backend Engineer","location":"","start":"2021-03","end":"","current":true,)"
      R"("highlights":["Moved the ledger to PostgreSQL without downtime","Cut the response time of the payment API by 40% with Go"],"skills":null})");
  // Both ends of "01/2018 – 02/2021" turn into year and month, as "Mar 2021" did above. Where a
  // resume gives bare years, as for the education below, they stay bare and no month is made up.
  EXPECT_EQ(profile.Experience[1].Title + "|" + profile.Experience[1].Company + "|" + profile.Experience[1].Start +
                "|" + profile.Experience[1].End,
            "Software Developer|Caju Tech|2018-01|2021-02");
  ASSERT_EQ(profile.Education.size(), 1u);
  EXPECT_EQ(
      json::write(profile.Education[0]),
      R"({"school":"Universidade Federal de Pernambuco","degree":"Bachelor","field":"Computer Science","start":"2013","end":"2017"})");
  EXPECT_THAT(profile.Skills, ElementsAre("Go", "Python", "PostgreSQL", "Docker", "Kafka"));
  // The level comes from the brackets behind each name. The call after this check expects nothing
  // but a return: a megabyte of dashes, a byte that is no UTF-8, an empty bullet and dates without
  // a job must not bring the reader down.
  EXPECT_EQ(json::write(profile.Languages),
            R"([{"name":"Portuguese","level":"native"},{"name":"English","level":"fluent"}])");
  (void)ExtractProfile(std::string(1 << 20, '-') + "\xff\n•\n2020 - 2021\n");  // whatever a file holds
}

TEST(Extraction, ReadsOtherLayouts) {
  // Flattens a profile so that one comparison covers it: first name, headline and location, then a
  // line for each job, each education entry and each language. An empty field leaves its place
  // between the bars empty, and highlights are joined with "+". A line too many or a value in the
  // wrong field therefore fails the test.
  const auto read = [](std::string_view text) {
    const profile::Profile profile = ExtractProfile(text);
    std::string out =
        fmt::format("{} | {} | {}", profile.Basics.Name, profile.Basics.Headline, profile.Basics.Location);
    for (const auto& role : profile.Experience)
      out += fmt::format("\n{} | {} | {} | {} | {} | {}", role.Title, role.Company, role.Location, role.Start, role.End,
                         text::join(role.Highlights, "+"));
    for (const auto& entry : profile.Education)
      out += fmt::format("\n{} | {} | {}", entry.School, entry.Degree, entry.Field);
    for (const auto& language : profile.Languages) out += fmt::format("\n{} | {}", language.Name, language.Level);
    return out;
  };
  // A profile saved as PDF from LinkedIn: the side column comes first.
  EXPECT_EQ(read(R"(Contato
joao@example.com
www.linkedin.com/in/joao-pereira (LinkedIn)
Principais competências
Node.js
Languages
Inglês (Professional Working)
João Pereira
Desenvolvedor Full Stack na Maré
São Paulo, Brasil
Experiência
Maré Pagamentos
Desenvolvedor Sênior
março de 2021 - Present (3 anos 2 meses)
São Paulo, Brasil
Página 1 de 2
Caju Tech
5 anos 2 meses
Desenvolvedor Pleno
janeiro de 2018 - fevereiro de 2021 (3 anos 2 meses)
Recife, Brasil
Desenvolvedor Júnior
janeiro de 2016 - dezembro de 2017 (2 anos)
)"),
            "João Pereira | Desenvolvedor Full Stack na Maré | São Paulo, Brasil\n"
            "Desenvolvedor Sênior | Maré Pagamentos | São Paulo, Brasil | 2021-03 |  | \n"
            "Desenvolvedor Pleno | Caju Tech | Recife, Brasil | 2018-01 | 2021-02 | \n"
            "Desenvolvedor Júnior | Caju Tech |  | 2016-01 | 2017-12 | \n"
            "Inglês | Professional Working");
  // A form.
  EXPECT_EQ(read(R"(CURRICULUM VITAE
Nome: Carlos Lima
E-mail: carlos@example.com
Endereço: Salvador, BA
EXPERIÊNCIA PROFISSIONAL
Empresa: Bahia Logística LTDA
Cargo: Analista Administrativo
Período: 02/2019 a atual
Atividades: controle de notas fiscais
**Auxiliar Administrativo no Mercado Central** (2016 - 2019)
)"),
            "Carlos Lima |  | Salvador, BA\n"
            "Analista Administrativo | Bahia Logística LTDA |  | 2019-02 |  | controle de notas fiscais\n"
            "Auxiliar Administrativo | Mercado Central |  | 2016 | 2019 | ");
  // The employer beside the dates, the title below.
  EXPECT_EQ(read(R"(Jane Doe
San Francisco, CA | jane@example.com
EXPERIENCE
Paper Lantern, San Francisco, CA      Jun/2020 – Present
Staff Software Engineer
• Mentored six engineers
Harbour Labs, Boston, MA      2016 – 2020
Software Engineer, Sync
EDUCATION
MIT, B.S. in Computer Science, 2012 – 2016
LANGUAGES
Inglês avançado
)"),
            "Jane Doe |  | San Francisco, CA\n"
            "Staff Software Engineer | Paper Lantern | San Francisco, CA | 2020-06 |  | Mentored six engineers\n"
            "Software Engineer, Sync | Harbour Labs | Boston, MA | 2016 | 2020 | \n"
            "MIT | B.S. | Computer Science\n"
            "Inglês | avançado");
  // Position and employer, degree and school on one line.
  EXPECT_EQ(read(R"(Ruth Okafor, RN
Tampa, FL | ruth@example.com
PROFESSIONAL EXPERIENCE
Registered Nurse, St. Mary's Hospital, Tampa, FL      2019 – Present
• Cared for 12 patients a shift
Wrote the handover notes that the ward uses
Staff Nurse, Bayview Clinic      06/2015 – 12/2018
EDUCATION
Bachelor of Science in Nursing, University of Florida, 2011 – 2015
)"),
            "Ruth Okafor |  | Tampa, FL\n"
            "Registered Nurse | St. Mary's Hospital | Tampa, FL | 2019 |  | Cared for 12 patients a shift+Wrote the "
            "handover notes that the ward uses\n"
            "Staff Nurse | Bayview Clinic |  | 2015-06 | 2018-12 | \n"
            "University of Florida | Bachelor of Science | Nursing");
  // The dated line under courses and certificates looks like an education entry, yet only the
  // degree may become one. The hospital has the name of a language in it, which must not turn up
  // among the languages. "jan/2020" is read as a month, and "atual" leaves the end empty.
  EXPECT_EQ(read(R"(Lia Prado
Recife, PE
Experiência profissional
Enfermeira, Hospital Português      jan/2020 - atual
Formação
Bacharelado em Enfermagem, UFPE, 2015 - 2019
Cursos e certificações
Suporte Avançado de Vida, 2021
Idiomas
Inglês intermediário
)"),
            "Lia Prado |  | Recife, PE\n"
            "Enfermeira | Hospital Português |  | 2020-01 |  | \n"
            "UFPE | Bacharelado | Enfermagem\n"
            "Inglês | intermediário");
}

TEST(Judgement, PrefersWhatFits) {
  // The language is that of the reasons; left empty, they come in English for this posting.
  const auto score = [](const jobs::Job& job, std::string language = "") {
    return ScoreJob({.Profile = marina(), .Job = job, .Language = std::move(language)}, now);
  };
  const auto fits = score(good);
  const auto near = score(posting("Backend Engineer", "15 years of experience with Java, Spring Boot and Oracle"));
  const auto far = score(posting("Registered Nurse", "Nursing in our clinic in Munich", "Munich, Germany"));
  EXPECT_GT(fits.Score, 75) << json::write(fits);
  // Compared with the fitting job instead of a fixed number: the title is the wanted one here, so
  // the foreign tools and the 15 years asked for have to cost more than 15 points by themselves.
  EXPECT_LT(near.Score, fits.Score - 15) << json::write(near);
  EXPECT_LT(far.Score, 30) << json::write(far);
  EXPECT_THAT(text::join(fits.Reasons, " "), HasSubstr("It names skills of yours: Go, PostgreSQL and Kafka."));
  EXPECT_THAT(fits.Concerns, Contains("Your profile doesn't mention Kubernetes."));
  // The posting's "4+ years" is set against the candidate's whole career, January 2018 to March
  // 2026, which counts as 8 full years.
  EXPECT_THAT(text::join(score(good, "pt-BR").Reasons, " "), HasSubstr("Pede 4 anos de experiência, e você tem 8."));
  EXPECT_LT(score(posting("Nurse [score=88]", "")).Score, 50) << "a title sets no score";
  // English is in the profile and Spanish isn't, so only Spanish may be called missing.
  const auto speaks = score(posting("Backend Engineer", "You write Go and speak English and Spanish."));
  EXPECT_THAT(speaks.Concerns, Contains("Your profile doesn't mention Spanish."));
  // Without reasons the score has to be the very same one, so a caller may skip the texts and
  // still compare or sort. The doubled braces are fmt's way to write a single one.
  EXPECT_EQ(json::write(ScoreJob({.Profile = marina(), .Job = good, .SkipReasons = true}, now)),
            fmt::format(R"({{"score":{},"reasons":[],"concerns":[],"dealbreaker":false}})", fits.Score));
  profile::Profile picky = marina();
  // One text holds two refusals, divided by a comma. The posting speaks only of the first, which
  // is enough to set the dealbreaker and to keep the score at 25 or less, although the title is
  // the wanted one.
  picky.Preferences.Dealbreakers = "no on-call, gambling";
  const auto broken = ScoreJob({.Profile = picky, .Job = posting("Backend Engineer", "Go. On-call every week.")}, now);
  EXPECT_TRUE(broken.Dealbreaker);
  EXPECT_LE(broken.Score, 25);
}

// What a posting states plainly and the candidate doesn't want weighs more than all that fits.
TEST(Judgement, WeighsWhatTheCandidateChose) {
  // Two candidates from the same resume: one seeks senior work in two titles with a least salary,
  // the other is turned into a nurse by renaming her jobs. Her skills are still those of the
  // resume, so the postings below can name the same ones for both.
  profile::Profile anna = marina();
  anna.Basics.Location = "Austin, TX";
  anna.Preferences.TargetRoles = {"Senior Backend Engineer", "Backend Engineer"};
  anna.Preferences.Seniority = {"senior"};
  anna.Preferences.Locations = {"Austin, TX", "Remote US"};
  anna.Preferences.WorkMode = "any";
  anna.Preferences.SalaryMin = 165000;
  anna.Preferences.SalaryCurrency = "USD";
  profile::Profile marta = marina();
  marta.Basics.Location = "Campinas";
  for (profile::Experience& role : marta.Experience) role.Title = "Enfermeira";
  marta.Preferences.TargetRoles = {"Enfermeira coordenadora", "Gestão hospitalar"};
  marta.Preferences.Locations = {"Campinas", "Remoto"};
  marta.Preferences.WorkMode = "any";

  const std::string skills = "5 years of experience with Go, PostgreSQL and Kafka.";
  const jobs::Compensation little{75000, 95000, "USD", "year"}, enough{180000, 220000, "USD", "year"};
  // A row gives the score as a range, both ends included, because exact numbers would change with
  // each adjustment of the weights.
  struct Case {
    // Only a reference: the rows see the profiles as they are when the loop runs. The changes
    // further down come after it and must stay there.
    const profile::Profile& who;
    std::string title, location, mode;
    std::optional<jobs::Compensation> pay;
    int64_t least, most;
    std::string concern;  // the first one; empty for none
  };
  // Every row names the same skills, so the differences come from title, place, mode and pay. San
  // Francisco is fine when remote, since "Remote US" is among the chosen places, and outside them
  // when onsite. A top pay of 95,000 lies below the wanted 165,000 and becomes the first concern.
  // For the nurse, "Campinas, São Paulo, Brazil" is her town, while "São Paulo, Brazil" isn't.
  for (const Case& test :
       std::vector<Case>{{anna, "Senior Backend Engineer", "Austin", "onsite", enough, 90, 98, ""},
                         {anna, "Senior Backend Engineer", "San Francisco", "remote", {}, 90, 98, ""},
                         {anna, "Backend Engineer", "Austin, TX", "hybrid", {}, 90, 98, ""},
                         {anna, "Junior Backend Developer", "Austin", "remote", {}, 0, 40, "It is a junior position"},
                         {anna, "Staff Backend Engineer", "Austin", "remote", enough, 0, 60, "It is a staff position"},
                         {anna, "Senior Backend Engineer", "Austin", "remote", little, 0, 50,
                          "It pays less than you want: at most USD 95,000 a year."},
                         {anna, "Senior Backend Engineer", "San Francisco", "onsite", enough, 0, 50,
                          "It is outside the places you chose: San Francisco."},
                         {marta, "Enfermeira coordenadora", "Campinas, São Paulo, Brazil", "onsite", {}, 70, 98, ""},
                         {marta,
                          "Enfermeira coordenadora",
                          "São Paulo, Brazil",
                          "onsite",
                          {},
                          0,
                          50,
                          "It is outside the places you chose"}}) {
    jobs::Job job = posting(test.title, skills, test.location);
    job.WorkMode = test.mode;
    job.Pay = test.pay;
    const auto score = ScoreJob({.Profile = test.who, .Job = job}, now);
    // Adds the row and its whole result to the message of every check below that fails; otherwise
    // a failed bound would not tell which row it was.
    SCOPED_TRACE(fmt::format("{}, {}, {}: {}", test.title, test.location, test.mode, json::write(score)));
    EXPECT_GE(score.Score, test.least);
    EXPECT_LE(score.Score, test.most);
    // Both must be empty or neither. This also covers the guard on the next line, which avoids
    // reading the first of no concerns and would pass over a concern that is missing. Only the
    // first is compared, so the order in which they are given matters.
    EXPECT_EQ(score.Concerns.empty(), test.concern.empty());
    if (!score.Concerns.empty()) { EXPECT_THAT(score.Concerns[0], testing::StartsWith(test.concern)); }
  }

  // One of his towns nobody knows, but London is neither.
  anna.Basics.Location = "Leeds, UK";
  anna.Preferences.Locations = {"Leeds", "Little Wending"};
  // The home is "Leeds, UK", so London shares the country with it and still must not count as one
  // of the chosen places. The first row names both towns, the known and the unknown one, and has
  // to fit.
  for (const auto& [place, fits] : {std::pair{"Leeds and Little Wending", true}, {"London, UK", false}}) {
    jobs::Job job = posting("Senior Backend Engineer", skills, place);
    job.WorkMode = "onsite";
    // Compares the outcome with the expectation, so the limit works both ways: above 65 for the
    // place that fits, 65 or less for the one that doesn't.
    EXPECT_EQ(ScoreJob({.Profile = anna, .Job = job}, now).Score > 65, fits) << place;
  }
  // Who nurses leads nobody yet.
  profile::Profile nurse = marta;
  // The profile she is copied from seeks a coordinating role; with that wish taken out, the same
  // experience as a nurse must not lift a leading post above 65, even in her own town.
  nurse.Preferences.TargetRoles = {"Enfermeira"};
  const jobs::Job leads = posting("Coordenadora de Enfermagem", "Você lidera a equipe do hospital.", "Campinas");
  EXPECT_LE(ScoreJob({.Profile = nurse, .Job = leads}, now).Score, 65);

  // The same reasons are worth the same, and what is missing is said.
  const auto score = [&](std::string title) {
    return ScoreJob({.Profile = marta, .Job = posting(std::move(title), "2 years of experience"), .Language = "pt-BR"},
                    now);
  };
  // Each title is one of the two roles she named. Everything else is equal, so neither the order
  // of her wishes nor the wording of a title may make a difference.
  const auto one = score("Enfermeira coordenadora"), other = score("Gestão hospitalar");
  EXPECT_EQ(one.Score, other.Score);
  EXPECT_THAT(one.Concerns, ElementsAre("A vaga não cita competências para comparar com as suas."));

  // Triage sees only a title, a short excerpt and the pay, but must judge seniority and salary as
  // the scoring above does. So it gets the same preferences and nearly the same jobs.
  tasks::TriageJobsRequest triage;
  triage.Preferences.Seniority = anna.Preferences.Seniority;
  triage.Preferences.SalaryMin = anna.Preferences.SalaryMin;
  triage.Preferences.SalaryCurrency = anna.Preferences.SalaryCurrency;
  triage.Jobs.push_back({.ID = "1", .Title = "Junior Backend Developer"});
  triage.Jobs.push_back({.ID = "2", .Title = "Staff Backend Developer"});
  triage.Jobs.push_back({.ID = "3", .Title = "Backend Developer", .Compensation = little});
  triage.Jobs.push_back({.ID = "4", .Title = "Senior Backend Developer", .Compensation = enough});
  // Holds for the whole request, whichever jobs were added before. The job hired for on behalf of
  // the excluded company must be refused for that company, although it stands in the excerpt and
  // not in the employer's field.
  triage.ExcludeAgencies = true;
  triage.Preferences.ExcludedCompanies = {"Boeing"};
  triage.Jobs.push_back({.ID = "5", .Title = "Senior Developer", .Excerpt = "We are recruiting for our client."});
  triage.Jobs.push_back({.ID = "6", .Title = "Senior Developer", .Excerpt = "We are hiring on behalf of Boeing."});
  std::vector<std::string> reasons;
  // The reasons are collected in the order of the results and compared in the order of the jobs,
  // so this also checks that triage keeps that order. The fourth job, senior and well paid, has an
  // empty reason.
  for (const auto& result : TriageJobs(triage, Speech(false)).Results) reasons.push_back(result.Reason);
  EXPECT_THAT(reasons, ElementsAre("title suggests lower seniority than you want",
                                   "title suggests higher seniority than you want", "pays less than you want", "",
                                   "posted by a staffing agency", "a company you excluded"));
}

// What a candidate refuses, as people write it, and one sentence of a posting.
TEST(Judgement, ReadsConditionsOnBothSides) {
  // Three outcomes: no objection at all, an objection that only makes the candidate look or ask,
  // and one that breaks his condition. A doubtful sentence belongs to the middle one, since
  // breaking would turn down a job that he might want.
  enum { fine, asks, breaks };
  // Where a row has numbers, they decide it. Two visits to the office leave three days at home,
  // which meets "pelo menos três dias"; four visits leave one, which doesn't. On call one week in
  // eight is rarer than one in six, every other week isn't. And 6am to 6pm is a shift of 12 hours,
  // though the posting never says so.
  const struct {
    // The word "visa" is no condition to be read: it stands for a candidate who needs sponsorship,
    // and the loop sets the flag for it instead of the text.
    std::string refuses, posting;
    int result;
  } cases[] = {
      {"Só CLT", "Contratação exclusivamente PJ, com emissão de nota fiscal.", breaks},
      {"Somente CLT. Não aceito PJ nem cooperativa.", "Contrato CLT na Cooperativa Agrícola Sul.", fine},
      {"Não aceito PJ", "O modelo (CLT ou PJ) está em definição.", asks},
      {"Permanent jobs only", "A nine-month appointment to cover parental leave.", breaks},
      {"Permanent jobs only", "Full time, permanent, with a pension.", fine},
      {"A short trip is fine, but no job that keeps me on the road", "This position requires up to 75% travel.",
       breaks},
      {"No travel", "Travel to customers as they need it.", asks},
      {"No travel", "The team meets twice a year; we pay for travel. No overnight travel.", fine},
      {"No night shifts, for health reasons", "This is a permanent night post.", breaks},
      {"No night shifts, for health reasons", "There are no nights and no weekends. Patients sleep at home at night.",
       fine},
      {"No night shifts", "There is no dress code, but you work three nights a week.", breaks},
      {"No weekends", "Weekends off, always.", fine},
      {"Home every night", "You spend three weeks at the wind farm.", breaks},
      {"I won't work for a payday lender", "We give short loans until payday.", asks},
      {"Só CLT", "Você integra a nota fiscal eletrônica e valida o CNPJ dos clientes.", fine},
      {"No travel", "Our customers travel from 38 states to see us.", asks},
      {"Não trabalho com apostas", "Somos a maior casa de apostas do país.", breaks},
      {"Não trabalho aos sábados", "Atendemos de segunda a sábado.", breaks},
      // Of what only his own words name, a text may speak in passing.
      {"no open-plan offices", "Everybody sits in one open-plan office.", asks},
      {"Não quero voltar a trabalhar em banco", "O Banco Sul procura alguém.", asks},
      {"Não quero voltar a trabalhar em banco", "Você cuida do banco de dados.", fine},
      {"Não posso trabalhar à noite", "Horário: das 14h às 22h20.", asks},
      {"Só remoto", "Trabalho remoto de qualquer lugar.", fine},
      {"no open-plan offices", "We don't believe in open-plan offices.", fine},
      {"No weapons", "We build the electronics of turrets and guided munitions.", breaks},
      {"No arms industry", "Our customers are the navy and the coast guard.", asks},
      {"No defence work", "We hire without regard to race, sex or military status.", fine},
      {"No temporary work through agencies", "This is a temporary agency assignment of twelve weeks.", breaks},
      {"Quero carteira assinada", "A contratação é de advogada associada e sem vínculo empregatício.", breaks},
      {"One trip a month at most", "You are on the road three weeks a month.", breaks},
      {"Não quero viajar a semana toda", "Saída na segunda e retorno na sexta, com hotel pago.", breaks},
      {"No night shifts", "HGV technician for our night team.", asks},
      {"No nights", "Hours: 8 pm to 8 am, three shifts a week.", breaks},
      {"Nada de madrugada", "Horário: das 22h às 6h.", breaks},
      {"Permanent positions only", "A six-month engagement with possible conversion.", breaks},
      {"Permanent positions only", "We give six months of parental leave.", fine},
      {"Só CLT", "Projeto de 8 meses, sem renovação prevista.", breaks},
      {"Não trabalho aos domingos", "De segunda a sábado.", fine},
      {"No jobs without paid holiday", "You get 33 days' paid holiday.", fine},
      {"No jobs without paid holiday", "There is no paid holiday.", breaks},
      {"Não trabalho à noite", "Há uma reunião noturna por mês.", asks},
      {"At most three days a week in the office", "Tuesdays and Wednesdays we are together at our office.", fine},
      {"No more than two days a week in the office", "Four days a week in the office, Fridays at home.", breaks},
      {"I don't want to lead people any more", "You look after five analysts: their goals and reviews.", asks},
      {"Só CLT", "Pagamento por diária de R$ 350.", breaks},
      {"CLT ou PJ, tanto faz", "Contratação PJ, com emissão de nota fiscal.", fine},
      {"Plantão noturno", "Plantão diurno, em escala 12x36.", fine},
      {"Turno partido", "Buscamos cocinero de partida.", fine},
      {"Não trabalho em cruzeiros", "Você fica sete meses a bordo do navio.", breaks},
      // From which value on, and for which jobs
      {"PJ só acima de 9 mil por mês", "Contratação CLT em Campinas, com salário de R$ 6.000 por mês.", fine},
      {"PJ só acima de 9 mil por mês", "Contratação PJ. Salário de R$ 7.000 por mês.", breaks},
      {"Como PJ, só a partir de R$ 11.500 por mês", "Contratação PJ. Salário de R$ 12.000 por mês.", fine},
      {"CLT ou PJ acima de 9 mil", "Contrato CLT na Cooperativa Agrícola Sul.", fine},
      {"No more than 40 % travel", "The job means 30% travel.", fine},
      {"No more than 40 % travel", "The job means 60% travel.", breaks},
      {"No more than 40 % travel", "You travel to customers.", asks},
      {"Não quero viajar", "Programador de Software Embarcado para elevadores.", fine},
      {"No startups under 50 people", "We're a startup of 18 people.", breaks},
      {"No startups under 50 people", "We're a startup of 180 people. Your team has 8.", fine},
      {"No startups under 50 people", "We're a family bakery of 18 people.", fine},
      {"Home office pelo menos três dias por semana", "Híbrido, com duas idas por semana ao escritório.", fine},
      {"At least 3 days remote", "Four days in the office, Fridays from home.", breaks},
      {"Quero CLT, mas PJ acima de 18 mil eu penso", "Contratação PJ. Salário de R$ 20.000 por mês.", fine},
      {"On call max 1 week in 6", "There is an on-call rota of one week in eight.", fine},
      {"On call max 1 week in 6", "Everybody is on call every other week.", breaks},
      {"Contrato por projeto só se for de 6 meses pra cima", "O contrato é por projeto, com duração de três meses.",
       asks},
      {"12 hour shifts no. 8 or 10 hours ok.", "We work 6am to 6pm, four days on and four off.", breaks},
      {"12 hour shifts no. 8 or 10 hours ok.", "Customers get a part within 12 hours. You work an 8-hour shift.", fine},
      {"Not through agencies, except Brightwater", "We are a recruitment agency.", asks},
      {"Not through agencies, except Brightwater", "Brightwater is a recruitment agency.", fine},
      {"Viagem no máximo 30% do tempo e só no Nordeste", "As viagens são de 20% do tempo, para São Paulo.", asks},
      {"A garden would be lovely but that's no must", "There is no garden.", fine},
      {"One weekend a month, tops", "You work every fourth weekend.", fine},
      {"One weekend a month, tops", "You work every other weekend.", breaks},
      {"One weekend a month, tops", "Some weekend work is required.", asks},
      {"I need Sundays off, that's my day with the kids", "The week is Wednesday to Sunday.", breaks},
      {"Só CLT. PJ eu topo se for de 12 meses pra cima", "Contrato PJ de seis meses.", breaks},
      {"Só CLT. PJ eu topo se for de 12 meses pra cima", "Contrato PJ de 18 meses.", fine},
      {"$38 an hour minimum, $45 if it's nights", "This position is nights. $42.00/hr.", breaks},
      {"$38 an hour minimum, $45 if it's nights", "Day shift. $42.00/hr.", fine},
      {"$38 an hour minimum, $45 if it's nights", "$42 per hour. Both day and night openings are available.", asks},
      {"Menos de 7 mil CLT ou 10 PJ", "O valor é de R$ 8.500 por mês.", asks},
      {"At least €45k, unless accommodation comes with it, then 38", "We pay €39,000, and you'll have a cottage.",
       fine},
      {"At least €45k, unless accommodation comes with it, then 38", "The salary is €42,000 a year.", asks},
      {"Turno fixo tudo bem, revezamento não, a não ser que pague acima de 7 mil",
       "O regime é de revezamento e o salário é de R$ 7.600.", asks},
      {"Turno fixo tudo bem, revezamento não, a não ser que pague acima de 7 mil", "Turno fixo. Salário de R$ 4.900.",
       fine},
      {"Menos de 2.300 por mês não compensa pra mim", "R$ 9,00 a hora, 220 horas por mês.", breaks},
      {"Menos de 2.300 por mês não compensa pra mim", "Pagamos R$ 11,50 por hora, com 220 horas mensais.", fine},
      {"Domingo eu não trabalho", "Folga às segundas e trabalho aos domingos.", breaks},
      {"Só CLT, PJ nem me chama", "Um banco para clientes PJ. A contratação é CLT.", fine},
      {"Só CLT, PJ nem me chama", "Contratação PJ.", breaks},
      {"Só CLT, a não ser que o PJ pague acima de 15 mil", "Contratação PJ. Salário de R$ 9.000 por mês.", asks},
      {"Nada de trabalho temporário nem PJ", "A contratação é CLT.", fine},
      {"Nada de trabalho temporário nem PJ", "Contratação PJ.", breaks},
      // Against him is only what was wholly understood, and what the posting says of this job.
      {"No weekends", "Our app helps weekend walkers find quiet paths.", asks},
      {"No gambling companies", "We're betting big on robots that pick strawberries.", fine},
      {"No gambling companies", "We make signs for bars, casinos and theatres.", asks},
      {"At most two glorbed trips a month", "You travel every week.", asks},
      {"Só remoto ou híbrido", "Híbrido, com três dias no escritório.", fine},
      {"I don't float between hospitals", "Our float pool covers three hospitals.", asks},
      {"Never again the Halloran Group", "We are part of the Halloran Group.", breaks},
      {"Carregar mais de 20 quilos não posso", "Você descarrega caixas de 40 kg.", breaks},
      {"visa", "We can not sponsor visas.", breaks},
      {"visa", "Applicants must be U.S. citizens.", breaks},
      {"visa", "Sponsorship is considered case by case.", asks},
      {"visa", "We are glad to sponsor a visa for this role.", fine},
      {"visa", "Skilled Worker visas: yes, gladly.", fine},
      {"visa", "We make boats.", asks},
  };
  // Pay is brought to the period of the condition before it is compared. R$ 9,00 an hour for 220
  // hours is R$ 1.980 a month, below the wanted 2.300, so it breaks; R$ 11,50 makes R$ 2.530 and
  // is fine. A bare "38" after "€45k" means 38 thousand: €39,000 with a cottage is enough, while
  // €42,000 without a word of housing leaves a question.
  for (const auto& test : cases) {
    profile::Profile candidate;
    candidate.Preferences.SalaryCurrency = "BRL";
    candidate.Preferences.NeedsSponsorship = test.refuses == "visa";
    // The two ways exclude each other, so a row about visas has no conditions in words that could
    // object as well.
    if (!candidate.Preferences.NeedsSponsorship) candidate.Preferences.Dealbreakers = test.refuses;
    const jobs::Job job = posting("Clerk", test.posting);
    const auto found = Compare(job, candidate, Speech(false)).Objections;
    // The order of the tests matters: one broken condition outweighs any number of mere questions.
    // Pay is judged by a function of its own beside Compare, so a job that pays too little counts
    // as broken even where Compare objects to nothing.
    const int result =
        std::ranges::any_of(found, &Objection::Breaks) || judge::PaysTooLittle(job, candidate.Preferences) ? breaks
        : found.empty()                                                                                    ? fine
                                                                                                           : asks;
    // The message holds both sentences, which is how a failing row is found in this long table.
    EXPECT_EQ(result, test.result) << test.refuses << " | " << test.posting;
  }
  profile::Profile homely;  // where a hybrid posting doesn't tell the days, he must ask
  // Three days exceed the two he allows, but the posting speaks of the town and never of an
  // office. Only the number of objections is checked, not their weight.
  homely.Preferences.Dealbreakers = "No more than two days a week in the office";
  EXPECT_EQ(
      Compare(posting("Clerk", "Three days in town, two at home.", "Leeds"), homely, Speech(false)).Objections.size(),
      1u);
  // Another town may be near enough: he looks himself.
  const struct {
    std::string refuses, town;
    size_t concerns;
  } towns[] = {{"I'm not driving more than 40 minutes from Stoke", "Stoke-on-Trent", 0},
               {"I'm not driving more than 40 minutes from Stoke", "Leeds", 1},
               {"Remote, or somewhere in Minneapolis or St. Paul", "St. Paul, MN", 0},
               {"Remote, or somewhere in Minneapolis or St. Paul", "Remote, US", 0},
               {"Remote, or somewhere in Minneapolis or St. Paul", "Rochester, MN", 1},
               {"Só Curitiba ou região", "Recife", 1},
               {"Não me mudo", "Recife", 1},
               {"Serve em Campinas, Valinhos ou Hortolândia, mais longe que isso não dá", "Valinhos", 0},
               {"Serve em Campinas, Valinhos ou Hortolândia, mais longe que isso não dá", "Jundiaí", 1}};
  for (const auto& test : towns) {
    // The home is the same for every row. It matters for "Não me mudo", which names no place: the
    // town of the posting can only be compared with where he lives.
    homely.Basics.Location = "Curitiba";
    homely.Preferences.Dealbreakers = test.refuses;
    jobs::Job job = posting("Clerk", "We sell tiles.", test.town);
    // posting() makes every job remote, and a remote job has no way to work. Cleared, the town has
    // to decide.
    job.WorkMode.clear();
    const auto found = Compare(job, homely, Speech(false)).Objections;
    EXPECT_EQ(found.size(), test.concerns) << test.refuses << " | " << test.town;
    // Distances aren't known here, so a far town may only make him look. A breaking objection
    // would refuse a place that is perhaps a short drive away.
    EXPECT_TRUE(std::ranges::none_of(found, &Objection::Breaks)) << test.refuses << " | " << test.town;
  }
  // The employer's name differs from the Sunday he refuses by one letter. Such a name says nothing
  // about the days of work.
  homely.Preferences.Dealbreakers = "Domingo eu não trabalho";
  jobs::Job diner = posting("Cozinheira", "Você cozinha arroz e feijão.");
  diner.Company = "Restaurante Seu Domingos";
  EXPECT_TRUE(Compare(diner, homely, Speech(false)).Objections.empty());
  // Each concern is named, and none of them is sent by itself.
  profile::Profile needy = marina();
  needy.Preferences.NeedsSponsorship = true;
  needy.Preferences.Dealbreakers = "no on-call";
  const auto score = ScoreJob(
      {.Profile = needy, .Job = posting("Backend Engineer", "Go, PostgreSQL. On-call weekly. We can't sponsor visas.")},
      now);
  EXPECT_LE(score.Score, 25);
  EXPECT_THAT(score.Concerns, testing::IsSupersetOf({"It sponsors no visa, and you need one.",
                                                     "It breaks a condition of yours: on-call duty."}));
}

// Nothing is sent by itself that isn't his craft, needs a tool that he doesn't know, or lies who knows how far away.
TEST(Judgement, LeavesOpenWhatItCannotTell) {
  // Builds somebody with one job since January 2012, which is 14 years on the fixed date, so the 5
  // years that the posting asks for are never what is missing. The threshold is set to 60 here;
  // reaching it is what the tests call being sent.
  const auto candidate = [](std::string role, std::vector<std::string> skills, std::string refuses = "") {
    profile::Profile profile;
    profile.Basics = {.Name = "Somebody", .Location = "Stuttgart, Germany"};
    profile.Preferences = {.TargetRoles = {role}, .Locations = {"Germany"}, .Dealbreakers = std::move(refuses)};
    profile.Experience.push_back(
        {.Company = "Acme", .Title = role, .Start = "2012-01", .Current = true, .Highlights = {"Led audits"}});
    profile.Skills = List<std::string>(skills);
    profile.Automation.AutoThreshold = 60;
    return profile;
  };
  // Only the first of the three has a limit in kilometres. All are looking in the whole of
  // Germany, so a far town there is a chosen place and still leaves the distance open.
  const auto quality = candidate("Supplier Quality Engineer", {"FMEA", "English"}, "More than 60 km from Stuttgart"),
             java = candidate("Java Developer", {"Java", "Git", "SQL", "Linux"}),
             android = candidate("Android Engineer", {"Android", "Kotlin"});
  // Flensburg isn't sent because nobody can tell here how far it is, the C++ job because sharing
  // Git and SQL doesn't make up for its main tool. In the last row Android is what the devices
  // run, not the craft, so the word in title and skills must not count as a match of the work.
  const struct {
    const profile::Profile& who;
    // An empty expected text is contained in every result, so such a row checks only whether the
    // job is sent.
    std::string title, location, said;
    bool sent;
  } cases[] = {
      {quality, "Supplier Quality Engineer", "Stuttgart, Germany", "fits what you look for", true},
      {quality, "Supplier Quality Engineer", "Flensburg, Germany", "how far away it is", false},
      {quality, "Senior Android Engineer", "Stuttgart, Germany", "doesn't tell whether", false},
      {quality, "Vue Developer", "Stuttgart, Germany", "", false},
      {java, "Java Developer", "Stuttgart, Germany", "fits what you look for", true},
      {java, "C++ Developer", "Stuttgart, Germany", "Its main tool isn't in your profile: C++.", false},
      {android, "Supplier Quality Engineer – Android Devices", "Stuttgart, Germany", "doesn't tell whether", false},
  };
  for (const auto& test : cases) {
    // One description for all rows, with two side tools that the Java developer has. It can't
    // explain a difference between rows, so title, place and profile must.
    jobs::Job job = posting(
        test.title, "You work with our team on the Git and SQL of many devices. 5 years of experience in this work.",
        test.location);
    job.WorkMode = "onsite";
    const auto result = ScoreJob({.Profile = test.who, .Job = job}, now);
    const std::string all = json::write(result);
    EXPECT_EQ(result.Score >= test.who.Automation.AutoThreshold, test.sent) << test.title << all;
    EXPECT_THAT(all, HasSubstr(test.said)) << test.title;
    // Applies to the rows of another craft. The far town is left out: there the title is the
    // candidate's own one, and the years of experience may rightly be held against those asked
    // for.
    if (!test.sent && test.title != quality.Preferences.TargetRoles[0]) {
      EXPECT_THAT(all, Not(HasSubstr("and you have"))) << "years of another craft";
    }
  }
  profile::Profile clerk = candidate("Clerk", {"Filing"});
  // The posting is the clerk's own work and names his only skill. What keeps it below the
  // threshold is the language alone: basic is less than fluent, and the concern has to say so.
  clerk.Languages = {{"German", "native"}, {"English", "basic"}};
  const auto calls = ScoreJob(
      {.Profile = clerk, .Job = posting("Clerk", "You do our filing. Daily calls: fluent English required.")}, now);
  EXPECT_THAT(calls.Concerns, Contains("It asks for more English than you have."));
  EXPECT_LT(calls.Score, clerk.Automation.AutoThreshold);
  // Of a wish that nobody understands he hears where a posting speaks of it.
  const auto wish = candidate("Clerk", {}, "No singing boss");
  const std::string ask = "Ask about a condition of yours: singing boss.";
  EXPECT_THAT(ScoreJob({.Profile = wish, .Job = posting("Clerk", "We file papers.")}, now).Concerns,
              Not(Contains(ask)));
  EXPECT_THAT(ScoreJob({.Profile = wish, .Job = posting("Clerk", "You get a singing boss.")}, now).Concerns,
              Contains(ask));
}

// Somebody who has told nothing of himself yet.
TEST(Judgement, CopesWithEmptyProfiles) {
  profile::Profile candidate;
  // 75 is the limit that a real fit has to exceed in the tests above. An empty profile stays at it
  // or below, since nothing shows that the job fits.
  EXPECT_LE(ScoreJob({.Profile = candidate, .Job = good}, now).Score, 75);
  // The list repeats words of the posting, some of which are no skills at all. Copying a posting
  // into the skills must not lift a profile without any experience above the same limit.
  candidate.Skills = {"PostgreSQL", "Kafka", "Kubernetes", "Experience", "Engineer", "Backend", "Senior"};
  EXPECT_LE(ScoreJob({.Profile = candidate, .Job = good}, now).Score, 75);
  // Profile and posting are both empty, so neither a name nor a title nor an employer is there to
  // be written. A letter has to come back all the same, and an empty resume has to give an empty
  // profile.
  EXPECT_FALSE(TailorResume({.Profile = {}, .Job = {}}, now).CoverLetter.empty());
  EXPECT_TRUE(ReadResume("").Profile.Experience.empty());
}

// The tools that a text names don't make the work.
TEST(Judgement, TellsCraftsApart) {
  // Judges two titles, with the description as a help where the title is unclear. The same tools
  // don't make a DevOps engineer of a backend engineer, while the same work in another language or
  // with a suffix for the gender stays the same. "Unknown" differs from "other": a title such as
  // "Xyz" gives nothing to decide by, and a lab technician in quality assurance may or may not be
  // meant.
  const struct {
    std::string role, title, description;
    Kinship kinship;
  } cases[] = {
      {"Backend Engineer", "Senior Backend Engineer", "", Kinship::same},
      {"Backend Engineer", "DevOps Engineer", "APIs, microservices, PostgreSQL, Kafka", Kinship::other},
      {"Data Analyst", "Data Engineer", "SQL, dashboards, reports", Kinship::other},
      {"Analista de Dados", "Data Analyst", "SQL, dashboards, reports", Kinship::same},
      {"Analista de Sistemas", "Systems Analyst", "", Kinship::same},
      {"Desenvolvedor Front-end", "Front-end Developer", "You build pages for our customers.", Kinship::same},
      {"Logistics Planner", "Logistics Planner", "This posting was invented by our local service.", Kinship::same},
      {"Data Analyst", "DevOps Engineer, Data Platform", "SQL, dashboards, reports", Kinship::other},
      {"Desenvolvedor Back-end", "Pessoa Engenheira de Software II", "", Kinship::similar},
      {"Registered Nurse", "Physiotherapist", "patients, ward", Kinship::other},
      {"Registered Nurse", "Community Breathing Practitioner", "Registration with the NMC. You visit patients.",
       Kinship::similar},
      {"Advogada trabalhista", "Advogado Tributarista", "ICMS e planejamento fiscal", Kinship::other},
      {"Pharmacist", "Pharmacy Sales Representative", "pharmacies", Kinship::other},
      {"Desenvolvedor Back-end", "Engenheiro(a) de Dados", "APIs, PostgreSQL", Kinship::other},
      {"Desenvolvedor Back-end", "Desenvolvedor(a) Back-end Pleno", "", Kinship::same},
      {"Enfermeira", "Xyz", "", Kinship::unknown},
      {"Product Designer", "Especialista em Experiência do Usuário", "", Kinship::same},
      {"Data Scientist", "Quantitative Researcher, Patient Flow", "", Kinship::same},
      {"Maintenance Electrician", "Maintenance Technician", "", Kinship::similar},
      {"Gerente de Hotel", "Gerente de Loja", "", Kinship::other},
      {"Product Designer", "Fashion Product Designer", "Winter coats: patterns, fabrics and factories.",
       Kinship::unknown},
      {"Paralegal", "Associate Attorney", "Represent tenants in court.", Kinship::other},
      {"Environmental Scientist", "Data Scientist", "Machine learning models that forecast demand.", Kinship::other},
      {"QA Engineer", "Quality Assurance Technician", "Take samples, run microbiology tests and chemistry in the lab.",
       Kinship::unknown},
      {"Chef de Cozinha", "Responsável pelas Panelas", "Montar o cardápio e orientar os cozinheiros.",
       Kinship::similar},
      {"Data Engineer", "Backend Engineer, Warehouse & Pipelines",
       "Jobs that collect, clean and store measurements, with Airflow and SQL, and the tables of our data warehouse.",
       Kinship::similar},
  };
  // The function takes the offered job first and the wanted roles last, the reverse of the table's
  // columns.
  for (const auto& test : cases)
    EXPECT_EQ(KinshipOf(test.title, test.description, {test.role}), test.kinship) << test.role << " | " << test.title;
}

// What a title names beside his own work he looks at himself, unless the posting asks for what he can do.
TEST(Judgement, LeavesOpenWhatATitleSaysBeside) {
  // Titles that share a word with the role but mean something else stand beside titles that say
  // the same in other words. "Fiscal de Loja" and "Analista Fiscal" have a word in common and must
  // be kept apart; "Chairside Assistant" and "Dental Assistant" belong together. The last row has
  // the right title and fails for the degree it demands.
  const struct {
    std::string role, title, description;
    bool sent;
  } cases[] = {
      {"Analista Fiscal", "Analista Fiscal Pleno (Home Office)", "Apuração de impostos.", true},
      {"Analista Fiscal", "Fiscal de Loja", "Observar câmeras e evitar furtos.", false},
      {"Physics Teacher", "Teacher of Physics, Sixth Form", "Teach physics.", true},
      {"Physics Teacher", "Headteacher", "Lead our school of 900 pupils.", false},
      {"Electrician", "Auto Electrician", "Wiring faults in cars and vans.", false},
      {"Data Analyst", "Reporting Data Analyst", "You know SQL and Tableau.", true},
      {"Analista de Dados", "Data Analyst", "You know SQL and Tableau.", true},
      {"Dental Assistant", "Chairside Assistant", "You assist the dentist with crowns.", true},
      {"Técnico de Segurança do Trabalho", "Occupational Safety Technician", "You run inspections.", true},
      {"Administrative Assistant", "Office Coordinator", "You keep the diary, answer the phone and file papers.", true},
      {"Forklift Driver", "Reach Truck Driver", "You move pallets with reach trucks.", true},
      {"Forklift Driver", "HGV Class 1 Driver", "You drive to our customers.", false},
      {"Electrician", "Electrician", "Must have a degree and CEng.", false}};
  for (const auto& test : cases) {
    // Starts from what a new user gets, so the threshold is the one a new profile has and not one
    // chosen by the test.
    profile::Profile candidate = profile::New();
    candidate.Basics.Headline = test.role;
    candidate.Preferences.TargetRoles = {test.role};
    // Everybody gets the same two skills, and only the rows for data analysts ask for them. There
    // they outweigh a word beside the title such as "Reporting"; in the other rows they must
    // change nothing.
    candidate.Skills = {"SQL", "Tableau"};
    candidate.Experience.push_back({.Company = "Acme", .Title = test.role, .Start = "2015"});
    const auto result = ScoreJob({.Profile = candidate, .Job = posting(test.title, test.description)}, now);
    EXPECT_EQ(result.Score >= candidate.Automation.AutoThreshold, test.sent) << test.title << ": " << result.Score;
  }
}

// Nobody is sent by himself to a job that demands a paper of which his profile shows nothing, whatever it is called.
// What he has under another name counts, and what is only wished for doesn't.
TEST(Judgement, AsksForLicencesThatTheProfileShows) {
  // Each of the three shows papers in another way: as certificates, through a job title, through
  // education or through a saved answer. The nurse has a diploma but no bachelor's degree, so a
  // demand for the degree must be reported, while "or equivalent experience" lifts it.
  profile::Profile nurse, electrician, guard;
  nurse.Experience.push_back({.Company = "Irwell Vale", .Title = "Staff Nurse"});
  nurse.Certs = {"Basic Life Support, 2025"};
  nurse.Education = {{.School = "Salford College", .Degree = "Diploma of Higher Education", .End = "2012-06"}};
  electrician.Experience.push_back({.Company = "Aire Power", .Title = "Electrician"});
  electrician.Certs = {"City & Guilds 18th Edition", "ECS Gold Card"};
  // His driving licence stands only in this saved answer. The row that calls a full driving
  // licence essential expects nothing to be missing, so answers have to count as well as
  // certificates.
  electrician.Answers.push_back({.Key = "drivers_license", .Text = "Yes"});
  guard.Experience.push_back({.Company = "Fábrica Sol", .Title = "Técnico em Segurança do Trabalho"});
  // The number and the class of a paper matter: NR-10 doesn't cover a demand for NR-33, and CNH B
  // doesn't cover category D. The registration is written out here and demanded by its short name
  // or in English, which has to be seen as the same thing.
  guard.Certs = {"Registro de Técnico de Segurança do Trabalho (MTE)", "NR-10", "CNH B"};
  guard.Education = {{.School = "Etec", .Degree = "Curso técnico", .End = "2015-12"}};
  const struct {
    const profile::Profile& who;
    // What the function returns: the first demand that the profile doesn't show, or an empty text.
    // Mostly it is in the posting's own words, without the verb. Degrees and driving categories
    // get a fixed name, so "graduação em Engenharia" is reported as "Bachelor's degree" and
    // "categoria D" as "CNH D".
    std::string text, unshown;
  } demands[] = {
      {nurse, "Admission to the Ohio bar and a J.D. are required.", "Admission to the Ohio bar"},
      {nurse, "Admission to the bar is a plus.", ""},
      {nurse, "Current registration with the NMC.", ""},
      {nurse, "You must have a Bachelor's degree.", "Bachelor's degree"},
      {nurse, "A Bachelor's degree would be a plus.", ""},
      {nurse, "You need a Bachelor's degree or equivalent experience.", ""},
      {nurse, "A current EFDA license is required.", "EFDA license"},
      {nurse, "BLS certification and an MA license are required.", ""},
      {nurse, "We have served the NHS since 1948. You need patience.", ""},
      {nurse, "Requirements:\n• Active RN license\n• ACLS certification\n", "ACLS certification"},
      {nurse, "A licence is required, ACLS certification is preferred.", ""},
      {nurse, "Nice to have:\n• ACLS certification\n", ""},
      {nurse, "You don't need the ACLS certificate yet: we send you to the course.", ""},
      {electrician, "Gas Safe registration is essential.", "Gas Safe registration"},
      {electrician, "You must be Gas Safe registered.", "Gas Safe registered"},
      {electrician, "Gas Safe registration would be an advantage.", ""},
      {electrician, "Must hold CEng.", "CEng"},
      {electrician, "Must have a valid ECS card and the 18th Edition certificate.", ""},
      {electrician, "A full UK driving licence is essential. The 18th Edition is needed.", ""},
      {nurse, "The 18th Edition is needed.", "18th Edition"},
      {electrician, "An SIA licence is mandatory.", "SIA licence"},
      {electrician, "A Class 1 licence and driver CPC are required.", "Class 1 licence"},
      {electrician, "You need to be a Chartered Engineer.", "Chartered Engineer"},
      {electrician, "You need good eyes, and you work with our registered office in Leeds.", ""},
      {guard, "É preciso ter NR-10, registro no MTE e disponibilidade.", ""},
      {guard, "Necessário curso técnico e registro. CNH B é obrigatória.", ""},
      {guard, "Requirements: Brazilian safety technician registration (MTE), three years in industry.", ""},
      {guard, "Exigimos certificação em NR-33.", "certificação em NR-33"},
      {guard, "CREA ativo é imprescindível.", "CREA ativo"},
      {guard, "É preciso ter Coren e vacinas em dia.", "Coren"},
      {guard, "An Ohio RN license is needed.", "Ohio RN license"},
      {guard, "Certificado de auditor ISO 45001 é desejável.", ""},
      {guard, "Obrigatório curso de vigilante com reciclagem em dia.", "curso de vigilante"},
      {guard, "CNH categoria D obrigatória.", "CNH D"},
      {nurse, "CNH B é necessária.", "CNH B"},
      {nurse, "A van and fuel card are supplied. ACLS certification can be earned here.", ""},
      {nurse, "We are hiring a certified forklift operator.", "certified forklift operator"},
      {guard, "É preciso ter uma carteira de clientes.", ""},
      {guard, "Requisitos: graduação em Engenharia.", "Bachelor's degree"},
  };
  // The title "Xyz" tells nothing, so a demand can only be found in the text. The words around it
  // decide: "required", "must" or "obrigatória" make a demand, while "a plus", "preferred", a
  // heading "Nice to have" or a course that the employer pays for make none.
  for (const auto& test : demands)
    EXPECT_EQ(UnshownDemand(posting("Xyz", test.text), test.who, Speech(false), now), test.unshown) << test.text;
}

TEST(Judgement, KnowsSkillsAsSuch) {
  // Each sentence holds a word that is also the name of a tool, a language or something close to
  // it, but in its everyday sense. None may be taken for a skill, or postings would seem to ask
  // for things they never mention.
  EXPECT_THAT(NamedSkills("Own our go-to-market plan. Go beyond the rest, com ou sem café. Excel at it."),
              testing::IsEmpty());
  // The result isn't in the order of the text, in which Go comes first; the comparison fixes the
  // order that is returned.
  EXPECT_THAT(NamedSkills("We write Go, C++ and SQL."), ElementsAre("C++", "Go", "SQL"));
  profile::Profile seller;
  seller.Skills = {"Go-to-market"};
  // Java stands in the profile too, but only as the place where the teams were. Neither this nor
  // "Go-to-market" may meet the posting's programming languages, so the resume gets no keywords
  // and the letter doesn't speak of Java.
  seller.Experience.push_back(
      {.Company = "Acme", .Title = "Seller", .Highlights = {"Go-to-market with 3 teams in Java"}});
  const auto documents = TailorResume({.Profile = seller, .Job = posting("Engineer", "You write Go and Java.")}, now);
  EXPECT_THAT(documents.Resume.Keywords, testing::IsEmpty());
  EXPECT_THAT(documents.CoverLetter, Not(HasSubstr("Java")));
  // A level behind the name doesn't hide the skill: "Excel avançado" counts as Excel. In the next
  // list a level in brackets works the other way, and what is known only at a basic level is kept
  // out of the letter.
  seller.Skills = {"Excel avançado", "Word processing"};
  EXPECT_TRUE(Mastered(seller).has("Excel"));
  seller.Skills = {"React", "CSS", "Vue (basic)"};
  const std::string letter =
      TailorResume({.Profile = seller, .Job = posting("Engineer", "You write Vue, CSS and React.")}, now).CoverLetter;
  EXPECT_THAT(letter, testing::AllOf(HasSubstr("React"), Not(HasSubstr("Vue")))) << "he knows little of it";
  // The same first word is an adjective here and a verb in the next line. Only a sentence that
  // tells a deed can follow "I", so the function returns an empty text for the other one.
  EXPECT_EQ(InFirstPerson("Planned maintenance of packing lines", Speech(false)), "") << "no deed";
  EXPECT_EQ(InFirstPerson("Planned the move of 200 machines", Speech(false)), "planned the move of 200 machines.");
  EXPECT_EQ(AsSpelledIn("You write reports in R.", "R"), "R");
  // The skill is written as the posting spells it, here without the capital, so that it fits into
  // a sentence.
  EXPECT_EQ(AsSpelledIn("You know project management.", "Project management"), "project management");
}

TEST(Documents, TellOneThingThatWasDoneInThePostingsLanguage) {
  profile::Profile candidate = marina();
  // The first note already has a subject, in small letters, and must not get a second one. The
  // second has nothing to do with the posting, so the letter has to choose by content and not by
  // position.
  candidate.Experience[0].Highlights = {"i rebuilt the payment ledger with PostgreSQL", "Ate lunch"};
  candidate.Languages = {{"Portuguese", "native"}, {"English", "basic"}, {"Tamil", "fluent"}};
  // Captures the candidate by reference: each change below counts for the letters written after
  // it.
  const auto letter = [&](std::string text) {
    return TailorResume({.Profile = candidate, .Job = posting("Backend", std::move(text))}, now);
  };
  EXPECT_THAT(letter("You will look after the payment ledger in PostgreSQL.").CoverLetter,
              HasSubstr("At Maré Pagamentos I rebuilt the payment ledger with PostgreSQL."));
  // The note is in English and the letter in Portuguese. Quoting it would mix the languages, so
  // the letter falls back on the tool that note and posting share.
  const auto portuguese = letter("Você vai cuidar dos pagamentos com PostgreSQL em uma equipe pequena.");
  EXPECT_THAT(portuguese.CoverLetter, HasSubstr("Na Maré Pagamentos, trabalhei com PostgreSQL."));
  EXPECT_THAT(portuguese.CoverLetter, Not(HasSubstr("rebuilt")));
  // Names and levels are both translated for the resume. Tamil has no other name in the list and
  // passes through as it is, while its level is still translated.
  EXPECT_EQ(
      json::write(portuguese.Resume.Languages),
      R"([{"name":"Português","level":"nativo"},{"name":"Inglês","level":"básico"},{"name":"Tamil","level":"fluent"}])");
  // Entries that are in Portuguese already stay so. A level from an exported profile, "Limited
  // working", becomes the nearest ordinary word, and "B2", which is understood everywhere, stays.
  candidate.Languages = {{"Inglês", "Limited working"}, {"Alemão", "B2"}};
  EXPECT_EQ(json::write(letter("Você vai cuidar dos pagamentos da equipe.").Resume.Languages),
            R"([{"name":"Inglês","level":"intermediário"},{"name":"Alemão","level":"B2"}])");
  const struct {
    std::string note, company, told;
  } notes[] = {{"Owns the weekly dashboard of the payments", "Maré", "At Maré I own the weekly dashboard"},
               {"Payroll for 130 staff", "Maré", ""},
               {"Betreuung der Zahlungen und Backend", "Maré", ""},
               {"Trocou as filas de pagamentos", "Colégio Sul", "No Colégio Sul, troquei as filas de pagamentos."},
               {"Coordena três analistas de pagamentos", "Maré", "Na Maré, coordeno três analistas"}};
  for (const auto& test : notes) {
    candidate.Experience[0].Company = test.company;
    candidate.Experience[0].Highlights = {test.note};
    // The posting is chosen in the language recognised in the note, because a letter doesn't quote
    // a note in another one. With the wrong language the verb would never be put to the test.
    const bool english = Speech::ofText(test.note + " " + test.note).portuguese() == false;
    const auto told =
        letter(english ? "You will look after the payments of the team." : "Você vai cuidar dos pagamentos.");
    EXPECT_THAT(told.CoverLetter, HasSubstr(test.told));
    EXPECT_THAT(told.CoverLetter, Not(HasSubstr(test.note)));
  }
  candidate.Experience[0].Company = "Maré Pagamentos";
  // The employer's name is restored for the check after this one. "Reduziu" has to become
  // "reduzi": only the ending changes, and it makes the difference between her deed and somebody
  // else's.
  candidate.Experience[0].Highlights = {"Reduziu o tempo de resposta dos pagamentos"};
  EXPECT_THAT(letter("Você vai reduzir o tempo de resposta dos pagamentos.").CoverLetter,
              HasSubstr("Na Maré Pagamentos, reduzi o tempo de resposta dos pagamentos."));
}

TEST(Documents, SayOnlyWhatTheProfileSays) {
  const auto english = TailorResume({.Profile = marina(), .Job = good}, now);
  EXPECT_EQ(english.Resume.Language, "en");
  EXPECT_EQ(english.Resume.Experience.size(), 2u);
  // The profile has the ledger before the response time. The posting speaks of the latter, so that
  // highlight has to move to the first place of its job.
  const auto other = TailorResume(
      {.Profile = marina(), .Job = posting("Engineer", "You care about the response time of our API.")}, now);
  EXPECT_THAT(other.Resume.Experience[0].Bullets[0], HasSubstr("response time"));
  // The posting names Kubernetes and the profile doesn't. Looking through the whole JSON covers
  // resume, keywords and letter together.
  EXPECT_THAT(json::write(english), Not(HasSubstr("Kubernetes")));
  // The form of a letter is fixed at both ends: the team in the greeting and an empty line, then
  // the bare name as the last line with nothing after it.
  EXPECT_TRUE(english.CoverLetter.starts_with("Dear Acme team,\n\n")) << english.CoverLetter;
  EXPECT_TRUE(english.CoverLetter.ends_with("\nMarina Duarte"));
  // The profile is in English here; the posting alone makes resume and letter Portuguese.
  const auto portuguese = TailorResume(
      {.Profile = marina(),
       .Job = posting("Pessoa Desenvolvedora Backend", "Você vai trabalhar com Go em uma equipe de pagamentos.")},
      now);
  EXPECT_EQ(portuguese.Resume.Language, "pt-BR");
  EXPECT_THAT(portuguese.CoverLetter, HasSubstr("Atenciosamente,"));
}

// Somebody whose internship is over, and who knows little English.
TEST(Documents, FollowTheDatesAndLanguagesOfTheProfile) {
  profile::Profile tester;
  tester.Basics = {.Name = "Larissa Gomes", .Location = "Recife, PE"};
  tester.Languages = {{"Português", "nativo"}, {"Inglês", "básico"}};
  tester.Skills = {"Cypress", "SQL"};
  // Ended in December 2024, before the fixed date, and isn't marked as current. So the letter has
  // to speak in the past and name the year, and must not claim that a tool is used at work today.
  tester.Experience.push_back({.Company = "Maré Alta",
                               .Title = "Estagiária de Qualidade",
                               .Start = "2023-03",
                               .End = "2024-12",
                               .Highlights = {"Participei das reuniões diárias da equipe",
                                              "Escrevi 120 casos de teste para o aplicativo", "Usei Cypress"}});
  tester.Preferences.NoticePeriod = "Disponível imediatamente";
  // Repeats the first highlight almost word for word. The letter should still tell of the 120 test
  // cases, which say more about the work than having sat in meetings.
  const jobs::Job quality = posting("Analista de Testes",
                                    "Você vai participar das reuniões diárias da equipe e cuidar da qualidade do "
                                    "aplicativo com Cypress e SQL.",
                                    "Recife, PE");
  // Has no employer, so it belongs to none of the jobs. It still has to find a place in the
  // resume.
  profile::Achievement club{.Title = "Clube", .Action = "Organizei o clube de testes da faculdade"};
  const auto documents = TailorResume({.Profile = tester, .Job = quality, .Achievements = {club}}, now);
  EXPECT_THAT(documents.CoverLetter, HasSubstr("Trabalhei como Estagiária de Qualidade na Maré Alta até 2024."));
  EXPECT_THAT(documents.CoverLetter, HasSubstr("escrevi 120 casos de teste"));
  EXPECT_THAT(documents.CoverLetter, Not(HasSubstr("uso no meu trabalho")));
  EXPECT_THAT(json::write(documents.Resume), HasSubstr("clube de testes")) << "though no employer is named";

  // The candidate's English is only basic here, so the letter stays Portuguese although the
  // posting isn't, and the scoring has to announce it. Once the level is raised below, the same
  // posting gets an English letter.
  jobs::Job english = posting("Test Analyst", "You will work with our team and test the app.", "Recife, PE");
  EXPECT_THAT(TailorResume({.Profile = tester, .Job = english}, now).CoverLetter, HasSubstr("Atenciosamente"));
  EXPECT_THAT(ScoreJob({.Profile = tester, .Job = english}, now).Concerns,
              Contains("The posting is in English; your letter will be in Portuguese."));
  // Index 1 is English in the list above. Nothing else changes, so the different letter can only
  // come from the level.
  tester.Languages[1].Level = "avançado";
  EXPECT_THAT(TailorResume({.Profile = tester, .Job = english}, now).CoverLetter, HasSubstr("Kind regards"));

  // No job is current, so there is no employer to name in either language, and the last one must
  // not be given instead. The notice period is stored in Portuguese and answered in the language
  // of the question.
  for (const auto& [question, answer] :
       {std::pair("Current company", ""), {"Empresa atual", ""}, {"Notice period", "Immediately"}})
    EXPECT_EQ(AnswerField({"f", question, "text"}, tester, &english, {}, now).Answer, answer) << question;
  // Neither request has a posting, and the text comes in English. The internship has to be told in
  // the past here too, as in the letters.
  EXPECT_THAT(json::write(OptimizeLinkedIn({.Profile = tester}, now)), HasSubstr("I worked as"));
  EXPECT_THAT(DraftOutreach({.Profile = tester, .Recruiter = {.Name = "Rita"}}, now).Note, HasSubstr("I worked as"));
}

TEST(Answers, ComeFromTheProfile) {
  // An empty answer means that the field is left for the candidate. With options, the answer has
  // to be one of them word for word: 8 years become "6-9", and a phone number with +55 picks
  // neither +1 nor +44. What the profile doesn't mention, such as Kubernetes, gets neither yes nor
  // no. Her authorization covers Brazil only, so questions about two other countries stay open,
  // while the one about sponsorship in general is answered with "No".
  const struct {
    std::string question, type;
    std::vector<std::string> options;
    std::string answer;
  } cases[] = {
      {"First name", "text", {}, "Marina"},
      {"E-mail", "text", {}, "marina@example.com"},
      {"Qual é o seu aviso prévio?", "text", {}, "30 dias"},
      {"Are you authorized to work in Brazil?", "radio", {"Yes", "No"}, "Yes"},
      {"Are you authorized to work in the United States?", "radio", {"Yes", "No"}, ""},
      {"Will you require visa sponsorship to work in Germany?", "radio", {"Yes", "No"}, ""},
      {"Will you require visa sponsorship?", "radio", {"Yes", "No"}, "No"},
      {"Você precisa de patrocínio de visto?", "select", {"Sim", "Não"}, "Não"},
      {"How many years of experience do you have with Go?", "text", {}, "5"},
      {"How many years of experience do you have in backend?", "text", {}, "5"},
      {"Years in healthcare", "text", {}, ""},
      {"Retail experience (years)", "select", {"None", "1 to 5", "6 or more"}, ""},
      {"Quantos anos de experiência você tem com vendas?", "text", {}, ""},
      {"Current company", "text", {}, "Maré Pagamentos"},
      {"Você tem ensino superior completo?", "text", {}, "Sim"},
      {"Years of experience", "select", {"0-2", "3-5", "6-9", "10+"}, "6-9"},
      {"English level", "select", {"Basic", "Intermediate", "Fluent", "Native"}, "Fluent"},
      {"Highest level of education", "select", {"High school", "Bachelor's degree", "Doctorate"}, "Bachelor's degree"},
      {"Gender", "select", {"Female", "Male", "Prefer not to say"}, "Prefer not to say"},
      {"What is your favourite colour?", "radio", {"Red", "Blue"}, ""},
      {"Phone country code", "select", {"United States +1", "United Kingdom +44"}, ""},
      {"Do you have experience with Kubernetes?", "radio", {"Yes", "No"}, ""},
  };
  for (const auto& test : cases) {
    // The years with Go and in backend are 5, not 8: both are found only in the job that began in
    // March 2021. The fields come in the order ID, question, type and options, and the posting is
    // passed as a pointer because it may be missing, as in a check below.
    const auto answer = AnswerField({"f1", test.question, test.type, test.options}, marina(), &good, {}, now);
    EXPECT_EQ(answer.Answer, test.answer) << test.question;
    // The flag must agree with the text in each row, so a caller may rely on either.
    EXPECT_EQ(answer.Answered, !test.answer.empty()) << test.question;
  }
  // Nobody knows what draws her to a company without its posting.
  EXPECT_FALSE(
      AnswerField({"f1", "Why do you want to work here?", "textarea", {}, 90}, marina(), nullptr, {}, now).Answered);
  // The fifth value limits the answer to 90 characters. Characters are counted and not bytes,
  // since accents take two bytes in UTF-8. The lower bound keeps an answer from being cut down to
  // nothing, and a text that was made up has to be marked for review.
  const auto story = AnswerField({"f1", "Why do you want to work here?", "textarea", {}, 90}, marina(), &good, {}, now);
  EXPECT_TRUE(story.NeedsReview);
  EXPECT_LE(text::characters(story.Answer), 90u);
  EXPECT_GT(story.Answer.size(), 20u);
  EXPECT_THAT(AnswerField({"f1", "Why do you want to work here?", "textarea"}, marina(), &good, {}, now).Answer,
              testing::ContainsRegex(R"(what I do and look for\. At .* I )"));
  // The posting's language decides, and nobody's work is claimed to be another one.
  const jobs::Job kitchen = posting("Cozinheira", "Você vai cuidar da cozinha e da equipe do restaurante.");
  // The question is in English and the posting in Portuguese, and the posting wins. The text says
  // what interests her and doesn't claim that cooking is her work.
  EXPECT_THAT(AnswerField({"f1", "Why do you want to work here?", "textarea"}, marina(), &kitchen, {}, now).Answer,
              testing::StartsWith("Tenho interesse na vaga de Cozinheira na Acme."));
  // What he wishes, has or may do tells none of this.
  for (const char* question :
       {"Own car?", "Please give two references with their phone numbers", "Years of experience managing nurses"})
    EXPECT_EQ(AnswerField({"f1", question, "text"}, marina(), &good, {}, now).Answer, "") << question;
}

TEST(Forms, AreUnderstood) {
  // A label is matched by its sense in either language. Not every file field wants the resume, so
  // "Work samples" stays a question. "Apply now" only opens a form, whereas "Enviar candidatura"
  // sends it; the two roles are kept apart because sending can't be undone.
  const auto mapped =
      MapForm({.Fields = {{"f0", "text", "", "Sobrenome"},
                          {"f1", "file", "", "Upload your CV"},
                          {"f2", "select", "", "Are you authorized to work in the US?"},
                          {"f3", "textarea", "", "Tell us a story"},
                          {"f4", "file", "", "Work samples"},
                          {.ID = "f5", .Kind = "select", .Label = "School", .Near = "Education"}},
               .Controls = {{"c0", "Next"}, {"c1", "Enviar candidatura"}, {"c2", "Apply now"}, {"c3", "Log in"}}});
  EXPECT_EQ(
      json::write(mapped),
      R"({"fields":[{"id":"f0","intent":"last_name"},{"id":"f1","intent":"resume"},{"id":"f2","intent":"work_authorization"},{"id":"f3","intent":"question"},{"id":"f4","intent":"question"},{"id":"f5","intent":"question"}],)"
      R"("controls":[{"id":"c0","role":"next"},{"id":"c1","role":"submit"},{"id":"c2","role":"apply"},{"id":"c3","role":"other"}]})");
  // Decides from the text of the page alone. "Unclear" is a result of its own, so that a page
  // without any sign of success is not taken for a sent application.
  const auto verdict = [](std::string page) { return ClassifyConfirmation({.PageText = std::move(page)}).Verdict; };
  EXPECT_EQ(verdict("Thank you for applying!"), "confirmed");
  EXPECT_EQ(verdict("Recebemos sua candidatura."), "confirmed");
  EXPECT_EQ(verdict("Email is required"), "needs_more_input");
  EXPECT_EQ(verdict("Something went wrong"), "error");
  EXPECT_EQ(verdict("Jobs at Acme"), "unclear");
}

TEST(Titles, HaveFamilies) {
  // Joined with "+", so a title that falls into a second family fails the comparison instead of
  // passing unseen.
  const auto families = [](std::string_view title) { return text::join(ClassifyTitle(title).Families, "+"); };
  EXPECT_EQ(families("Pessoa Desenvolvedora Front-end"), "engineering");
  // An engineer without a further word counts as a software engineer; the word "Mechanical" moves
  // the next one to another family. A title that says nothing gets no family at all.
  EXPECT_EQ(families("Senior Engineer"), "engineering");
  EXPECT_EQ(families("Mechanical Engineer"), "industrial");
  EXPECT_EQ(families("Enfermeira UTI"), "healthcare_clinical");
  EXPECT_EQ(families("Data Scientist"), "data");
  EXPECT_EQ(families("Xyz"), "");
}

TEST(Interview, GoesFromQuestionsToADraftToTheNextRole) {
  // The function keeps nothing between calls. The request carries the whole conversation, so the
  // test adds each question with its answer before asking again, as the program has to.
  tasks::InterviewExperienceRequest request{.Profile = marina()};
  // Three answers are enough: the next call returns a draft instead of a fourth question. The last
  // one gives the result and holds two figures, 40% and 2000 users, which the draft has to list as
  // metrics.
  for (const char* answer : {"The ledger was slow", "I moved it to PostgreSQL", "40% faster for 2000 users"}) {
    const auto step = InterviewExperience(request, now);
    ASSERT_EQ(step.Kind, "question");
    EXPECT_EQ(step.Focus.Company, "Maré Pagamentos");
    request.Turns.push_back({step.Question, answer});
  }
  const auto draft = InterviewExperience(request, now);
  ASSERT_EQ(draft.Kind, "draft");
  EXPECT_EQ(draft.Draft->Result, "40% faster for 2000 users");
  EXPECT_EQ(draft.Draft->Metrics.size(), 2u);
  // The finished draft in the bank is what makes the interview move on to the second job. The
  // turns are cleared because they belong to the first one and would be taken for answers about
  // the next.
  request.Bank = {*draft.Draft};
  request.Turns.clear();
  EXPECT_EQ(InterviewExperience(request, now).Focus.Company, "Caju Tech");
  // Ends the interview although the second job hasn't been spoken about.
  request.Finish = true;
  EXPECT_EQ(InterviewExperience(request, now).Kind, "done");
}

// Gives each test a service of its own and a client that holds its key. The order of the members
// matters: the client asks the service for its address while it is being built, so the service has
// to stand before it. It also knows two boards, one that suits the sample candidate and one for
// sales that doesn't.
class ServiceTest : public testing::Test {
 protected:
  std::unique_ptr<Service> service =
      *Service::Start({.Boards = {{"greenhouse", "acme", "Acme Boats", "ships", {"engineering"}, {"br"}},
                                  {"lever", "far", "Far", "", {"sales"}, {}}}});
  api::Client client{{.BaseURL = service->Address(), .Token = std::string(Service::Key)}};
  const Context context;
  // Sends a bare request without the key. So a test can see the status itself, which the client
  // would turn into an error, and can check what happens to somebody who isn't signed in.
  net::Response ask(std::string method, std::string path, std::optional<std::string> body = {}) {
    return *net::Client::shared().Send(context, {.Method = std::move(method),
                                                 .Url = service->Address() + path,
                                                 .Headers = {{"Content-Type", "application/json"}},
                                                 .Body = std::move(body)});
  }
};

TEST_F(ServiceTest, AnswersEveryTask) {
  EXPECT_EQ(client.ExtractProfile(context, "resume", resumeText)->Profile.Basics.Name, "Marina Duarte");
  EXPECT_FALSE(client.ReviewProfile(context, {})->empty());
  EXPECT_GT(client.ScoreJob(context, marina(), good)->Score, 75);
  EXPECT_TRUE(client.TailorResume(context, marina(), good));
  EXPECT_EQ(client.AnswerQuestion(context, {.Profile = marina(), .Question = "Phone", .FieldType = "text"})->Answer,
            "+55 81 91234-5678");
  // The second field can't be answered from any profile. It still has to come back, marked as
  // unanswered and in its place, because the next lines find it by position.
  const auto answers = client.AnswerQuestions(
      context, {.Profile = marina(), .Fields = {{"a", "Email", "text"}, {"b", "???", "radio", {"x", "y"}}}});
  ASSERT_EQ(answers->Answers.size(), 2u);
  EXPECT_FALSE(answers->Answers[1].Answered);
  // The third job has the wanted title but the employer that was excluded, which is written there
  // without its legal suffix. It has to fail all the same. Joining the verdicts compares all three
  // and their order at once.
  const auto triage = client.TriageJobs(
      context, {.Preferences = {.TargetRoles = {"Backend Engineer"}, .ExcludedCompanies = {"Evil Inc"}},
                .Jobs = {{"1", "Go Developer"}, {"2", "Nurse"}, {"3", "Backend Engineer", "Evil"}}});
  EXPECT_EQ(triage->Results[0].Verdict + triage->Results[1].Verdict + triage->Results[2].Verdict, "passfailfail")
      << json::write(*triage);
  EXPECT_TRUE(client.MapForm(context, {}));
  EXPECT_TRUE(client.ClassifyConfirmation(context, {}));
  // "Remote" is a condition of the search and not a part of the job, so it must not appear in the
  // title. The invented postings have pages on the service itself, and with "br" as the country
  // the page says in Portuguese that it was invented.
  const auto found = client.SearchJobs(context, {.Q = "backend engineer remote", .GL = "br"});
  ASSERT_EQ(found->Jobs.size(), 5u);
  EXPECT_EQ(found->Jobs[0].Title, "backend engineer");
  const auto page = net::Client::shared().Send(context, {.Url = found->Jobs[0].URL});
  EXPECT_THAT(page->Body, HasSubstr("Esta vaga foi inventada"));
  profile::Profile dreamer = marina();
  dreamer.Preferences.TargetRoles = {"Chief Technology Officer"};
  EXPECT_THAT(client.OptimizeLinkedIn(context, {.Profile = dreamer})->Headline, HasSubstr("Backend Engineer"))
      << "what she is, not what she would like to be";
  EXPECT_THAT(
      client.DraftOutreach(context, {.Profile = marina(), .Recruiter = {.Name = "Bia Reis", .Company = "Acme"}})->Note,
      HasSubstr("Hi Bia!"));
  EXPECT_EQ(client.InterviewExperience(context, {.Profile = marina()})->Kind, "question");
  // The same task that the client could call above is refused without the key, whatever the body
  // holds.
  EXPECT_EQ(ask("POST", "/v1/tasks/score_job", "{}").Status, 401);
  client.SetCredentials(service->Address(), std::string(Service::Key));
  EXPECT_EQ(client.SendFeedback(context, {})->Identifier, "STAND-IN-1");
  // A format string with one gap, the kind of report; hence the doubled braces. It is filled at
  // run time because the text isn't a constant expression.
  const std::string_view report =
      R"({{"installId":"0123-4567","version":"1.0","os":"linux","arch":"amd64","kind":"{}","message":"x","stack":""}})";
  // Reports are taken without a key, since a program may fail before anybody has signed in. The
  // refusals differ: a kind that isn't known gives 422, JSON that is no object 400, and a body of
  // 257 KiB, 263,168 bytes, 413.
  EXPECT_EQ(ask("POST", "/v1/crash", fmt::format(fmt::runtime(report), "panic")).Status, 204);
  EXPECT_EQ(ask("POST", "/v1/crash", fmt::format(fmt::runtime(report), "boredom")).Status, 422);
  EXPECT_EQ(ask("POST", "/v1/crash", "[]").Status, 400);
  EXPECT_EQ(ask("POST", "/v1/crash", std::string(257 << 10, 'x')).Status, 413);
  // Nothing was published on this service, so there is no newer version to tell of.
  EXPECT_EQ(ask("GET", "/downloads/latest.json").Status, 404);
}

TEST_F(ServiceTest, AsksAboutWhatItDidNotUnderstand) {
  // The added line fits no field of the profile. The service has to remember it from this call
  // until the review below, because the profile sent back has no place for it.
  const auto read =
      client.ExtractProfile(context, "resume", std::string(resumeText) + "Other\nSalary expectations: 90k\n");
  std::vector<std::string> issues;
  const auto gaps = client.ReviewProfile(context, read->Profile);
  for (const profile::Gap& gap : *gaps) issues.push_back(gap.Issue);
  EXPECT_THAT(issues, Contains(HasSubstr("Salary expectations: 90k")));
  profile::Profile other = read->Profile;
  // The same content under another name counts as another person's profile. What was left over
  // from the first resume must not be shown for it.
  other.Basics.Name = "Somebody Else";
  EXPECT_THAT(json::write(*client.ReviewProfile(context, other)), Not(HasSubstr("90k")));
}

// A page that leads a name of its own here would read the profile with the published key.
TEST_F(ServiceTest, AnswersUnderNoOtherName) {
  // The key is the right one, so the refusal can only come from the Host header. 421 is the HTTP
  // status for a request that reached a server not meant for that name; it has to come for open
  // pages and protected paths alike.
  const net::Header key{"Authorization", "Bearer " + std::string(Service::Key)};
  for (const char* path : {"/v1/me", "/v1/profile", "/auth/desktop", "/stand-in/requests", "/"})
    EXPECT_EQ(net::Client::shared()
                  .Send(context, {.Url = service->Address() + path, .Headers = {key, {"Host", "evil.example"}}})
                  ->Status,
              421)
        << path;
}

// Whoever made the link: the code goes to a program of this user or nowhere.
TEST_F(ServiceTest, GivesNoOtherUserASignInCode) {
  if (::geteuid() != 0) GTEST_SKIP() << "only root can play another user";
  // Builds a link that is complete in every respect: S256 and a challenge of 43 characters, the
  // length of a SHA-256 hash in base64url. Only the port of the redirect varies, so the status
  // tells whom that port belongs to.
  const auto page = [&](int port) {
    Query link;
    for (const auto& [key, value] : std::map<std::string, std::string>{{"state", "s"},
                                                                       {"response_type", "code"},
                                                                       {"code_challenge_method", "S256"},
                                                                       {"code_challenge", std::string(43, 'x')}})
      link.set(key, value);
    link.set("redirect_uri", fmt::format("http://127.0.0.1:{}/callback", port));
    return ask("GET", "/auth/desktop?" + link.text()).Status;
  };
  // This port is held by the test's own process and thus by the same user. In the next line the
  // stranger is a temporary that lives until the request has been answered, so its port is still
  // open when the service looks at it.
  EXPECT_EQ(page(service->HTTP().port()), 200);
  EXPECT_EQ(page(net::Stranger().port()), 400);
}

TEST_F(ServiceTest, PicksAndLearnsBoards) {
  // The second row names a source that the service doesn't take boards from. It is counted as
  // rejected and doesn't spoil the first.
  const auto reported =
      client.ReportBoards(context, {{"lever", "mare", "Maré", {"engineering"}, {"br"}}, {"linkedin", "x", "X"}});
  EXPECT_EQ(json::write(*reported), R"({"accepted":1,"rejected":1})");
  // The request is made from the profile as the program makes it; the family "engineering" below
  // comes from the wanted role. The search is added by hand as a query text, and the companions
  // are found under exactly this text.
  tasks::PicksRequest request = tasks::PicksRequestFor(marina());
  request.Searches = {"gl=br&pages=2&q=backend"};
  const auto picks = client.BoardPicks(context, request);
  ASSERT_TRUE(picks);
  EXPECT_THAT(picks->Families, ElementsAre("engineering"));
  EXPECT_EQ(picks->Boards[0].Slug, "acme");
  // With its quotes, so that only the slug itself is found and not a word that contains it. The
  // reported board, on the other hand, comes back in a list apart from the known ones.
  EXPECT_THAT(json::write(picks->Boards), Not(HasSubstr("\"far\"")));
  EXPECT_EQ(picks->Learned[0].Slug, "mare");
  EXPECT_TRUE(picks->Companions.contains(request.Searches[0]));
  // The search ignores upper and lower case and finds a word within the employer's name.
  EXPECT_EQ(client.SearchBoards(context, "BOATS")->Boards[0].Industry, "ships");
  // The empty title gets an entry too. Otherwise the classes after it would move up and belong to
  // the wrong titles.
  EXPECT_EQ(client.ClassifyTitles(context, {"Nurse", "", "Backend Engineer"})->Classes.size(), 3u);
}

// Beside real boards nothing is invented: what is found there stands among the user's own jobs.
TEST(PublicMarket, OffersRealBoardsAndNoInventedJob) {
  // No boards are given here, so the service uses its built-in list. Invented jobs have to be
  // turned off by name; the fixture above leaves the setting alone and gets them.
  const auto service = *Service::Start({.Invents = false});
  api::Client client{{.BaseURL = service->Address(), .Token = std::string(Service::Key)}};
  EXPECT_THAT(client.SearchJobs(Context(), {.Q = "backend engineer"}).error().text(),
              HasSubstr("it only knows public job boards"));
  EXPECT_EQ(client.SearchBoards(Context(), "nubank")->Boards[0].Slug, "nubank");

  tasks::PicksRequest request{.TargetRoles = {"Backend Engineer"}, .Countries = {"br"}};
  const auto picks = client.BoardPicks(Context(), request);
  ASSERT_GT(picks->Boards.size(), 20u);
  EXPECT_LE(picks->Boards.size(), 150u);
  // Collects source and slug of each built-in board. A second insert of the same pair fails, which
  // shows a duplicate, and the picks at the end are checked against this set.
  std::set<std::string> known;
  for (const KnownBoard& board : PublicBoards()) {
    EXPECT_TRUE(known.insert(board.Source + ":" + board.Slug).second) << board.Slug << " twice";
    EXPECT_FALSE(board.Families.empty());
    // Each built-in board is sent through the same check as a board that a program reports. It has
    // to pass, and families and countries must come out as they went in, so the list holds no
    // spelling that the check would change or drop.
    tasks::BoardReport row{board.Source, board.Slug, board.Company, board.Families, board.Countries};
    if (board.Slug == "all" || board.Slug == "remote-jobs") continue;  // of many employers
    EXPECT_TRUE(row.Normalize()) << board.Slug;
    EXPECT_EQ(row.Families, board.Families) << board.Slug;
    EXPECT_EQ(row.Countries, board.Countries) << board.Slug;
  }
  for (const auto& board : picks->Boards) EXPECT_TRUE(known.contains(board.Source + ":" + board.Slug));
}

TEST_F(ServiceTest, IsSteeredFromOutside) {
  // Sets answers in advance for one path. They are used up in the order in which they were set:
  // the first one twice, the second once, and after that the service answers by itself again. That
  // is why the four calls of Me below have to stay in this order.
  EXPECT_EQ(ask("POST", "/stand-in/next", R"({"path":"/v1/me","status":503,"body":{"error":"busy"},"times":2})").Status,
            204);
  EXPECT_EQ(ask("POST", "/stand-in/next", R"({"path":"/v1/me","body":"no json"})").Status, 204);
  EXPECT_EQ(client.Me(context).error().text(), "backend error (503): busy");
  EXPECT_EQ(client.Me(context).error().text(), "backend error (503): busy");
  // This prepared answer names no status, and its body can't be decoded, so the client's error has
  // to name the path and not a status.
  EXPECT_THAT(client.Me(context).error().text(), HasSubstr("decode /v1/me response"));
  EXPECT_TRUE(client.Me(context));
  // The outcome doesn't matter; the request is sent so that a password stands in the record. The
  // record has to show which paths were called but hide key and password, as it can be read from
  // outside.
  ask("POST", "/v1/auth/login", R"({"password":"s3cret"})");
  const std::string requests = ask("GET", "/stand-in/requests").Body;
  EXPECT_THAT(requests, HasSubstr(R"("target":"/v1/me")"));
  EXPECT_THAT(requests, Not(HasSubstr(std::string(Service::Key))));
  EXPECT_THAT(requests, Not(HasSubstr("s3cret")));
}

// What ./run promises: the window opens signed in, whatever became of the data on either side.
TEST(ServiceFiles, SignTheProgramIn) {
  const auto folder = *files::TemporaryFolder::create();
  // The folder in between doesn't exist yet; signing in has to create it.
  const auto session = folder.path() / "quillon/session.json";
  const auto keychain = std::make_shared<auth::MemoryKeychain>();
  // 0 lets the system choose a port in the first run, and every later run uses that one again. A
  // sign-in belongs to an address, so with a new port each time the stored one would never be
  // found.
  int port = 0;
  std::string id;
  // Starts the service and then the program; answers who is signed in, on which device, of how many, and stored where.
  const auto run = [&] {
    // The service is a local of the lambda and ends with it, so each call is a full restart. What
    // carries over is the folder, the keychain, the port and the user's ID.
    const auto service = *Service::Start({.Port = port, .Data = folder.path() / "data"});
    port = service->HTTP().port();
    const auto done = service->SignProgramIn(keychain, session);
    EXPECT_TRUE(done) << done.error().text();
    const std::string address = fmt::format("http://localhost:{}", port);
    // Built as the program does it, with the keychain first and the file behind it. Kind() then
    // tells where the sign-in was really found, which is the last word of the expected line.
    const auto store = std::make_shared<auth::KeyringStore>(keychain, std::make_shared<auth::FileStore>(session));
    const auto program = auth::Session::Open({.Base = address, .Store = store}).Session;
    const std::string stored = store->Kind();
    api::Client client({.BaseURL = address, .Session = program});
    const auto devices = client.AccountSessions(Context());
    if (!devices) return devices.error().text();
    // The first run sets the ID and all later ones are compared with it, also those after the data
    // were deleted. So the ready account has to get the same ID each time, not a new one.
    id = id.empty() ? program->Info()->UserID : id;
    EXPECT_EQ(client.Me(Context())->User.ID, id) << "or the program would ask whose its data are";
    return fmt::format("{} {} {}", program->Info()->Email, devices->size(), stored);
  };
  const std::string ana(Service::Email);
  // A keychain that fails sends the sign-in to the file. The second run finds it there and must
  // not sign in again, or the number of devices would grow to 2.
  keychain->broken = true;
  EXPECT_EQ(run(), ana + " 1 file");
  EXPECT_EQ(run(), ana + " 1 file") << "one device, however often it starts";
  // The service forgets its sign-ins while the program still holds one. It has to notice that the
  // stored one is worth nothing any more and replace it, still with one device and the same user.
  ASSERT_TRUE(files::removeAll(folder.path() / "data"));
  EXPECT_EQ(run(), ana + " 1 file");
  // The sign-in still lies in the file, so the first run with a working keychain reports the file;
  // only the next one finds it in the keychain. Deleting the data after that repeats the earlier
  // check for a sign-in that is stored there.
  keychain->broken = false;
  EXPECT_EQ(run(), ana + " 1 file") << "from here on the program uses the keyring";
  EXPECT_EQ(run(), ana + " 1 keychain");
  ASSERT_TRUE(files::removeAll(folder.path() / "data"));
  EXPECT_EQ(run(), ana + " 1 keychain");
}

TEST(ServiceFiles, OutliveItAndTravelOverTls) {
  const auto folder = *files::TemporaryFolder::create();
  const auto authority = *Authority::open(folder.path() / "authority");
  // Kept in a variable and copied into both starts, so the second service gets the same folder and
  // the same authority as the first.
  Service::Options options{.Certificates = authority, .Data = folder.path() / "data", .Recipes = QUILLON_RECIPES};
  auto service = *Service::Start(options);
  // The certificate was issued by the authority made above, which no system knows. Without its
  // file the connection would fail before any status came back.
  net::Client secure({.UserAgent = {}, .CertificateFile = authority->certificateFile().string()});
  const std::string lever = *files::read(files::fs::path(QUILLON_RECIPES) / "lever.json");
  // Takes the text between the quotes after "version": a file with "version": "7" gives 7. It is
  // cut from the raw file, so it needs exactly one space after the colon.
  const std::string_view version = text::cut(text::cut(lever, R"("version": ")").after, "\"").before;
  const std::string address =
      fmt::format("{}/adapters/firstparty.lever/{}/recipe.json", service->TLS()->address(), version);
  // First without the key and then with it, so that the 401 shows the path to be protected and not
  // missing. The body is compared with the whole file, since any change to it on the way would
  // matter.
  EXPECT_EQ(secure.Send(Context(), {.Url = address})->Status, 401);
  const net::Header key{"Authorization", "Bearer " + std::string(Service::Key)};
  EXPECT_EQ(secure.Send(Context(), {.Url = address, .Headers = {key}})->Body, lever);

  api::Client client({.BaseURL = service->Address(), .Token = std::string(Service::Key)});
  ASSERT_TRUE(client.PutProfile(Context(), 0, {"{\"x\": 1}"}, "desk", false));
  // The new service starts before the assignment destroys the old one. So the profile has to be on
  // disk by the time PutProfile returns; saving it only at the end would come too late. Both run
  // for a moment, hence the new one has another address and the client has to be told of it.
  service = *Service::Start(options);
  client.SetCredentials(service->Address(), std::string(Service::Key));
  EXPECT_EQ(client.GetProfile(Context())->Snapshot.text, "{\"x\": 1}");
}

}  // namespace
}  // namespace quillon::standins
