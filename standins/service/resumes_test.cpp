// Résumés as people write them, and what the stand-in makes of each line.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/pattern.h"
#include "base/text.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// Name, headline and place; then each position with the number of its highlights, each school, and the languages.
std::string told(std::string_view text) {
  // Takes the profile alone, so what went to the Remarks does not show in this text. Tests that
  // care for remarks call ReadResume instead.
  const profile::Profile profile = ExtractProfile(text);
  // An empty field leaves its place between the bars, so "Anna Kessler |  | Austin, TX" says that
  // no headline was found. Positions and schools bring their own line break in front, which is why
  // this line ends without one.
  std::string out = fmt::format("{} | {} | {}", profile.Basics.Name, profile.Basics.Headline, profile.Basics.Location);
  // Highlights are told by number, not by wording, and an open end leaves nothing behind the dots:
  // "2021-03.. | 2" is a position that still runs and has two highlights.
  for (const auto& role : profile.Experience)
    out += fmt::format("\n{} | {} | {} | {}..{} | {}", role.Title, role.Company, role.Location, role.Start, role.End,
                       role.Highlights.size());
  // The years of a school are not told, so tests that care for them look at End or at the JSON. A
  // school without a field ends in " | ", and that blank belongs in the expected text.
  for (const auto& entry : profile.Education)
    out += fmt::format("\n{} | {} | {}", entry.School, entry.Degree, entry.Field);
  return out;
}

// What a school is called stays together, and below a heading for licences a driving licence is one.
TEST(Resumes, KeepTheNamesOfSchoolsAndOfLicences) {
  const profile::Profile profile = ExtractProfile(R"(Dana Whitlock
Logistics Planner
Lisbon, Portugal | dana@example.com

Work experience
Logistics Planner, Tejo Cargas, Lisbon
March 2019 – present
• Plan 140 truckloads a week

Education
BSc Supply Chain Management, ISCTE – Instituto Universitário de Lisboa, 2011 – 2014

Languages
English (native), Portuguese (fluent)

Licences
Driving licence B, forklift licence
)");
  // Stops the test here when the number differs, because the lines below index the first entry and
  // an empty list has none.
  ASSERT_THAT(profile.Education, testing::SizeIs(1));
  // The dash with blanks around it comes back as a plain hyphen and does not cut the name, though
  // in other résumés such a dash parts a degree from its school. Here the commas do that.
  EXPECT_EQ(profile.Education[0].School, "ISCTE - Instituto Universitário de Lisboa");
  EXPECT_EQ(profile.Education[0].Field, "Supply Chain Management");
  // One entry, not two: the comma within a line of licences parts nothing.
  EXPECT_THAT(profile.Certs, testing::ElementsAre("Driving licence B, forklift licence"));
}

// A licence's number is told with it, the head of a table is none of its rows, and nobody's name stays in capitals.
TEST(Resumes, KnowWhatIsNoCertificate) {
  const profile::Profile profile = ExtractProfile(R"(MARY ANN KOWALSKI
214 Maple Ct Dublin, OH 43017
mary.kowalski@example.com

EXPERIENCE
Registered Nurse | Riverside Hospital | 2018 - Present

EDUCATION
Columbus State Community College
Associate of Applied Science
2014 - 2016

CERTIFICATIONS
Course, Institution, Year
BLS, Red Cross, 2025
Ohio RN License
License No. RN.423891
)");
  // Of "214 Maple Ct Dublin, OH 43017" the street and the postal code must go and the town stay.
  // Both fields are compared as one string, so a failure shows them together.
  EXPECT_EQ(profile.Basics.Name + " | " + profile.Basics.Location, "Mary Ann Kowalski | Dublin, OH");
  ASSERT_THAT(profile.Education, testing::SizeIs(1));
  // School, degree and years stand on three lines and still make one entry, so the years must find
  // their way to the school two lines above.
  EXPECT_EQ(profile.Education[0].End, "2016");
  // ElementsAre checks number and order as well: a third entry from "Course, Institution, Year"
  // would fail, and so would a licence number standing alone.
  EXPECT_THAT(profile.Certs, testing::ElementsAre("BLS, Red Cross, 2025", "Ohio RN License, License No. RN.423891"));
}

// A certificate is one, with who gave it and until when it holds, in one line or in cells; and what has no place in a
// profile is named, not put into the summary.
TEST(Resumes, KeepCertificatesWholeAndNameProjects) {
  // The line of PALS has real tabs between its cells. An editor that turns them into blanks would
  // change what is tested here.
  const Extraction found = ReadResume(R"(Dana Reyes
Registered Nurse
Scranton, PA | dana@example.com

Summary
Critical care nurse with eight years at the bedside.

Certifications
ACLS, American Heart Association, exp. 08/2027
PALS	American Heart Association	exp. 03/2026
BLS | NR-32
TNCC
2025

Projects
Built a falls checklist that three wards use
)");
  // Tabs part the cells of one certificate and come back as commas, while the bar in "BLS | NR-32"
  // parts two certificates. A year alone on its line goes to the one above, hence "TNCC, 2025".
  EXPECT_THAT(found.Profile.Certs,
              testing::ElementsAre("ACLS, American Heart Association, exp. 08/2027",
                                   "PALS, American Heart Association, exp. 03/2026", "BLS", "NR-32", "TNCC, 2025"));
  // The whole summary is compared, so a project added at its end would show.
  EXPECT_EQ(found.Profile.Basics.Summary, "Critical care nurse with eight years at the bedside.");
  EXPECT_THAT(found.Remarks, testing::Contains("Built a falls checklist that three wards use"));
}

TEST(Resumes, OfPeopleWhoPutThePlaceBesideTheEmployer) {
  // No blank line parts the positions, so a line with title, employer and place has to end the
  // highlights above it. It falls into four pieces at its commas, of which the last two are one
  // place: "Austin, TX". "03/2021 - Present" becomes the start 2021-03 with an empty end.
  EXPECT_EQ(told(R"(Anna Kessler
Austin, TX | 512-555-0143 | anna.kessler@example.com | github.com/akessler-dev

Summary
Senior backend engineer with 9 years of experience in Go, Python, PostgreSQL and Kubernetes. I build services that
carry real traffic and are boring to operate.

Experience
Senior Backend Engineer, Lonestar Freight Systems, Austin, TX
03/2021 - Present
• Rewrote the shipment tracking service from Python to Go; p95 latency went from 840 ms to 120 ms.
• Mentored 3 engineers; two were promoted.
Backend Engineer, Payloop, Austin, TX
03/2019 - 02/2021
• Built the refunds API in Go, which handled $1.2M a day.
Software Engineer, Civic Data Works, San Antonio, TX
06/2017 - 02/2019
• Maintained Django and PostgreSQL back ends for 11 city agencies.

Education
M.S. Computer Science, University of Texas at San Antonio, 08/2015 - 05/2017
B.S. Mathematics, Texas State University, 08/2010 - 05/2014
)"),
            "Anna Kessler |  | Austin, TX\n"
            "Senior Backend Engineer | Lonestar Freight Systems | Austin, TX | 2021-03.. | 2\n"
            "Backend Engineer | Payloop | Austin, TX | 2019-03..2021-02 | 1\n"
            "Software Engineer | Civic Data Works | San Antonio, TX | 2017-06..2019-02 | 1\n"
            "University of Texas at San Antonio | M.S. | Computer Science\n"
            "Texas State University | B.S. | Mathematics");
  // The employer stands above the title here, yet title and company must come out in the usual
  // order. Places keep their spelling, "Campinas - SP" beside "Campinas/SP". The degree ends at
  // the first "em", so that "Enfermagem em Terapia Intensiva" stays whole as the field.
  EXPECT_EQ(told(R"(MARTA FIGUEIREDO
Enfermeira Intensivista
Campinas - SP | (19) 98765-4321 | marta@example.com

OBJETIVO
Atuar em coordenação do cuidado.

EXPERIÊNCIA PROFISSIONAL
Hospital Santa Aurora - Campinas - SP
Enfermeira Coordenadora de UTI Adulto
03/2018 - atual
• Coordeno equipe de 24 técnicos e enfermeiros em UTI de 20 leitos
Hospital Vila Esperança - Campinas/SP
Enfermeira Intensivista
03/2011 - 02/2018
• Treinei 40 novos enfermeiros em ventilação mecânica

FORMAÇÃO
Pós-graduação em Enfermagem em Terapia Intensiva - Faculdade Bandeira - 02/2012 a 12/2013
Bacharelado em Enfermagem, Universidade do Interior Paulista, 2006 - 2010
)"),
            "Marta Figueiredo | Enfermeira Intensivista | Campinas - SP\n"
            "Enfermeira Coordenadora de UTI Adulto | Hospital Santa Aurora | Campinas - SP | 2018-03.. | 1\n"
            "Enfermeira Intensivista | Hospital Vila Esperança | Campinas/SP | 2011-03..2018-02 | 1\n"
            "Faculdade Bandeira | Pós-graduação | Enfermagem em Terapia Intensiva\n"
            "Universidade do Interior Paulista | Bacharelado | Enfermagem");
}

TEST(Resumes, OfPeopleWhoPutTheDatesFirst) {
  // The dates stand once in the line of the position and once alone above it; in the second case
  // they must not go to the position before. A year without a month stays a year: "2019 – Present"
  // gives "2019..", while "Mar 2015" gives 2015-03.
  EXPECT_EQ(told(R"(Oliver Hart
Marketing Manager
London, UK · oliver@example.com

WORK EXPERIENCE
2019 – Present   Marketing Manager, Brightwell Foods — London, UK
- Launched 14 products in three years
Mar 2015 – Nov 2019
Marketing Executive
Larkspur Ltd, Leeds
- Ran the newsletter for 30,000 readers

EDUCATION
BA (Hons) English Literature — University of Leeds — 2012–2015
)"),
            "Oliver Hart | Marketing Manager | London, UK\n"
            "Marketing Manager | Brightwell Foods | London, UK | 2019.. | 1\n"
            "Marketing Executive | Larkspur Ltd | Leeds | 2015-03..2019-11 | 1\n"
            "University of Leeds | BA (Hons) | English Literature");
  // Two positions in the same form, one with a highlight and one without: the second must count 0
  // and not take over what stands under the first.
  EXPECT_EQ(told(R"(Rafael Nogueira
Goiânia, GO
rafael@example.com / (62) 99876-5432

Experiência
01/2020 – Atual | Analista de Logística | Transportes Cerrado Ltda | Goiânia/GO
• Reduzi o atraso médio das entregas de 3 dias para 1
06/2016 – 12/2019 | Assistente de Logística | Grupo Pequi S.A. | Anápolis/GO

Formação acadêmica
Tecnólogo em Logística – Senac Goiás – 2016
)"),
            "Rafael Nogueira |  | Goiânia, GO\n"
            "Analista de Logística | Transportes Cerrado Ltda | Goiânia/GO | 2020-01.. | 1\n"
            "Assistente de Logística | Grupo Pequi S.A. | Anápolis/GO | 2016-06..2019-12 | 0\n"
            "Senac Goiás | Tecnólogo | Logística");
}

TEST(Resumes, OfPeopleWhoWriteBarsAndBrackets) {
  // The bracket behind the employer holds the place, and the bar parts title from dates. "Sept."
  // has four letters and a dot and is still month 09. The town behind "York University" is no part
  // of the school's name.
  EXPECT_EQ(told(R"(Priya Raman
Data Analyst | Toronto, ON
priya@example.com | +1 416 555 0199

Professional Experience
Maple Retail Group (Toronto, ON)
Data Analyst | June 2021 to Present
• Built the weekly sales report that 40 shop managers use
Harbourfront Credit Union (Toronto, ON)
Junior Analyst | Sept. 2018 to May 2021
• Cleaned 12 years of member data

Education
York University, Toronto
Bachelor of Commerce, 2014 - 2018
)"),
            "Priya Raman | Data Analyst | Toronto, ON\n"
            "Data Analyst | Maple Retail Group | Toronto, ON | 2021-06.. | 1\n"
            "Junior Analyst | Harbourfront Credit Union | Toronto, ON | 2018-09..2021-05 | 1\n"
            "York University | Bachelor | Commerce");
}

TEST(Resumes, OfPeopleWithOtherHabits) {
  // The dates come last, and "fev" is read as 02. "Licenciatura em Matemática" is cut into degree
  // and field, but the title "Professora de Matemática" must stay whole.
  EXPECT_EQ(told(R"(Beatriz Moura
Professora de Matemática
Belo Horizonte/MG | beatriz@example.com | (31) 98888-1234

EXPERIÊNCIA
Professora de Matemática | Colégio São Bento | Belo Horizonte/MG | fev 2016 – dez 2021
- Preparei 300 alunos para o vestibular
Professora Substituta | Escola Estadual Milton Campos | Contagem/MG | 2013 – 2015

FORMAÇÃO
Licenciatura em Matemática | UFMG | 2009 – 2013
)"),
            "Beatriz Moura | Professora de Matemática | Belo Horizonte/MG\n"
            "Professora de Matemática | Colégio São Bento | Belo Horizonte/MG | 2016-02..2021-12 | 1\n"
            "Professora Substituta | Escola Estadual Milton Campos | Contagem/MG | 2013..2015 | 0\n"
            "UFMG | Licenciatura | Matemática");
  // A person's name loses its capitals, an employer's keeps them: "Marcus Delaney" beside "MIDWEST
  // PAPER INC.". Nothing but a run of blanks parts the title from its dates, and the dash without
  // blanks in "Wisconsin–Milwaukee" stays as it is.
  EXPECT_EQ(told(R"(MARCUS DELANEY
Chicago, IL 60614 | 312-555-0177 | marcus@example.com

EXPERIENCE

MIDWEST PAPER INC. — Chicago, IL
Senior Account Executive    Jan 2018 – Mar 2022
• Closed $4.1M in new business
LAKESIDE OFFICE SUPPLY — Milwaukee, WI
Sales Representative    Aug 2014 – Dec 2017
• Grew the territory from 40 to 95 accounts

EDUCATION
University of Wisconsin–Milwaukee
B.A. in Communication, 2010 – 2014
)"),
            "Marcus Delaney |  | Chicago, IL\n"
            "Senior Account Executive | MIDWEST PAPER INC. | Chicago, IL | 2018-01..2022-03 | 1\n"
            "Sales Representative | LAKESIDE OFFICE SUPPLY | Milwaukee, WI | 2014-08..2017-12 | 1\n"
            "University of Wisconsin–Milwaukee | B.A. | Communication");
  // The label "Cargo:" goes and what follows it is the title. The line below it has no bullet and
  // counts as a highlight all the same. "Ensino médio completo" is a degree without a field, so
  // the last line ends in a bar and a blank.
  EXPECT_EQ(told(R"(Josefa da Silva Santos
Recife - PE
Celular: (81) 99999-0000
E-mail: josefa@example.com

Experiências profissionais
03/2015 a 08/2019
Supermercado Boa Compra Ltda - Recife, PE
Cargo: Auxiliar Administrativa
Lançamento de notas e controle de estoque
09/2019 a atual
Clínica Vida Plena - Olinda, PE
Cargo: Recepcionista
Atendimento de 60 pacientes por dia

Escolaridade
Ensino médio completo - Escola Joaquim Nabuco - 2012
)"),
            "Josefa da Silva Santos |  | Recife - PE\n"
            "Auxiliar Administrativa | Supermercado Boa Compra Ltda | Recife, PE | 2015-03..2019-08 | 1\n"
            "Recepcionista | Clínica Vida Plena | Olinda, PE | 2019-09.. | 1\n"
            "Escola Joaquim Nabuco | Ensino médio completo | ");
  // Here the word "at" parts title and employer, and the bracket holds the place. The letters
  // behind the name must not stay in it.
  EXPECT_EQ(told(R"(Hannah Whitfield, ACCA
Financial Analyst
Manchester, United Kingdom
hannah@example.com

Employment history
Finance Analyst at Northwind Traders (London, UK)
September 2017 to June 2020
* Prepared the monthly accounts of 6 branches
Senior Finance Analyst at Pennine Rail (Manchester, UK)
July 2020 to Present
* Led the budget round for 2023

Education
BSc Accounting and Finance, University of Manchester, 2017
)"),
            "Hannah Whitfield | Financial Analyst | Manchester, United Kingdom\n"
            "Finance Analyst | Northwind Traders | London, UK | 2017-09..2020-06 | 1\n"
            "Senior Finance Analyst | Pennine Rail | Manchester, UK | 2020-07.. | 1\n"
            "University of Manchester | BSc | Accounting and Finance");
  // What follows the middle dot, the kind of contract or the time spent, belongs neither to the
  // title nor to the dates. The place has a line of its own below the dates; the second position
  // has none, and must stay without one instead of taking that of the first.
  EXPECT_EQ(told(R"(Camila Teixeira
Desenvolvedora Backend
Florianópolis, SC, Brasil
camila@example.com | linkedin.com/in/camila-teixeira

Experiência
Caju Tech
Desenvolvedora Backend Pleno · Tempo integral
jan. de 2021 – o momento · 3 anos
Florianópolis, Santa Catarina, Brasil
• Migrei 8 serviços para Kotlin
Estúdio Onda
Estagiária de Desenvolvimento · Estágio
mar. de 2019 – dez. de 2020 · 1 ano 10 meses
• Escrevi os testes do aplicativo

Educação
Universidade Federal de Santa Catarina
Bacharelado, Ciência da Computação
2017 – 2021
)"),
            "Camila Teixeira | Desenvolvedora Backend | Florianópolis, SC, Brasil\n"
            "Desenvolvedora Backend Pleno | Caju Tech | Florianópolis, Santa Catarina, Brasil | 2021-01.. | 1\n"
            "Estagiária de Desenvolvimento | Estúdio Onda |  | 2019-03..2020-12 | 1\n"
            "Universidade Federal de Santa Catarina | Bacharelado | Ciência da Computação");
}

TEST(Resumes, OfEmployersWhoAreNamedAfterPlaces) {
  // Each of these employers has a place in its name and must be told as a company all the same.
  // Where a real place follows, as in "Boston Scientific, New York", both are kept. The order of
  // title and employer changes between the entries, and no highlights or blank lines help to part
  // them.
  EXPECT_EQ(told(R"(Diego Prado
São Paulo, SP
Experience
Texas Instruments
Design Engineer
2020 - Present
Banco do Brasil
Analista Financeiro
2016 - 2019
Analyst, Air France, Paris
2014 - 2015
Boston Scientific, New York
Technician
2012 - 2013
)"),
            "Diego Prado |  | São Paulo, SP\n"
            "Design Engineer | Texas Instruments |  | 2020.. | 0\n"
            "Analista Financeiro | Banco do Brasil |  | 2016..2019 | 0\n"
            "Analyst | Air France | Paris | 2014..2015 | 0\n"
            "Technician | Boston Scientific | New York | 2012..2013 | 0");
}

// Nobody knows these towns, "Props Master" or "Kallio": they stand where the others do.
TEST(Resumes, OfPeopleWhoWriteAllPositionsAlike) {
  // The first line of the result has no place, though each position names a town: where somebody
  // worked is not where he lives.
  EXPECT_EQ(told(R"(Marit Haugland
Experience
Teater Nordfjord | Førde
Props Master, Jan 2014 – Jun 2018
Kallio | Voss
Stage Manager, 2012 – 2013
Café Klokken | Voss
Barista, 2010 – 2011
)"),
            "Marit Haugland |  | \n"
            "Props Master | Teater Nordfjord | Førde | 2014-01..2018-06 | 0\n"
            "Stage Manager | Kallio | Voss | 2012..2013 | 0\n"
            "Barista | Café Klokken | Voss | 2010..2011 | 0");
}

// Each line here is one that somebody wrote in a way of his own.
TEST(Resumes, OfOddHabits) {
  // The text is kept in a variable because it is read twice, once for the positions and once for
  // the skills and remarks. Its view points at a literal, which lives as long as the program.
  const std::string_view text = R"(# Ana Prado
Estudante de Direito, 7º período
Thornfield University, Halifax
mobile 07700 900256 | ana.prado@example.com
Teresina PI
## Experience
2019 – Waiter, Olive Tree
Receptionist, Ship Inn, 2017
Clerk, Talleres Urkiola (Eibar, Spain), 2014 –
2016
- Kept the ledger
Paper Boy - Singh News
Camp Helper, Pine Lodge, Summer 2010, Summer 2011
## Education
UFPE: Mestrado em Física, 2010 – 2012
BSc Physics, Leeds. Ran the film club.
Zivildienst, Rotes Kreuz Linz
2007 – 2008
## Skills
Excel ●●●○○
Word ●●●●○
)";
  // A dash between a year and a title leaves no open end: "2019 – Waiter" is 2019..2019. A dash at
  // the end of a line takes the year from the next one, so the clerk has 2014..2016. Two summers
  // make one span, 2010..2011. The Zivildienst stands under the schools but is expected among the
  // positions, after those from the section of work.
  EXPECT_EQ(told(text),
            "Ana Prado | Estudante de Direito, 7º período | Teresina PI\n"
            "Waiter | Olive Tree |  | 2019..2019 | 0\n"
            "Receptionist | Ship Inn |  | 2017..2017 | 0\n"
            "Clerk | Talleres Urkiola | Eibar, Spain | 2014..2016 | 1\n"
            "Camp Helper | Pine Lodge |  | 2010..2011 | 0\n"
            "Zivildienst | Rotes Kreuz Linz |  | 2007..2008 | 0\n"
            "UFPE | Mestrado | Física\n"
            " | BSc | Physics");
  const Extraction found = ReadResume(text);
  // The dots that show how well he knows a thing must not stay in the skill's name.
  EXPECT_THAT(found.Profile.Skills, testing::ElementsAre("Excel", "Word"));
  // Other remarks may stand beside these two, in whatever order. The first has no dates and must
  // not become a position; the second is the sentence behind a degree, which must not be lost with
  // it.
  EXPECT_THAT(found.Remarks, testing::IsSupersetOf({"Paper Boy - Singh News", "Ran the film club."}));
}

// The dates of an employer hold those of what somebody was there. Dates may also stand above a position that looks like
// the headings.
TEST(Resumes, OfPeopleWhoStayedWithAnEmployer) {
  // The span of the employer, 2016 – Present, makes no position of its own: the two below it carry
  // their own dates and take over the company. "Sept 2012 – Aug 2015" belongs to the childcare
  // worker below it, not to the design engineer above. "Duties include:" is no highlight, and the
  // empty heading at the end brings no school.
  EXPECT_EQ(told(R"(# Farid Benkhaled
32 years old	farid@example.com
## Experience
BAYOU STRUCTURES GROUP, Houston, TX	2016 – Present
Project Engineer (2020 – Present)
• Engineer of record for 14 schools
Design Engineer (2016 – 2020)
Sept 2012 – Aug 2015
## Childcare Worker – Little Acorns, Youghal
Duties include:
• Ran the toddler room
## Education
)"),
            "Farid Benkhaled |  | \n"
            "Project Engineer | BAYOU STRUCTURES GROUP |  | 2020.. | 1\n"
            "Design Engineer | BAYOU STRUCTURES GROUP |  | 2016..2020 | 0\n"
            "Childcare Worker | Little Acorns | Youghal | 2012-09..2015-08 | 1");
}

// A form names each line at its left. The employer comes last there.
TEST(Resumes, OfPeopleWithAFormFromEurope) {
  // Tabs part each label from its value. The label of the duties has no value beside it, so the
  // two lines below it become the highlights. The company has a comma of its own: "Vidreira do
  // Liz, Lda., Marinha Grande" has to be cut at the last one.
  EXPECT_EQ(told(R"(Nome	Carlota Sequeira
Morada	Leiria, Portugal
Experiência profissional
Datas	03/2019 – presente
Função ou cargo ocupado	Rececionista
Principais atividades e responsabilidades
Marcação de consultas
Arquivo
Nome e morada do empregador	Vidreira do Liz, Lda., Marinha Grande
Tipo de empresa ou setor	Indústria
Educação e formação
Datas	09/2010 – 06/2013
Designação da qualificação atribuída	Licenciatura em Gestão
Nome do estabelecimento de ensino	Instituto Politécnico de Leiria
)"),
            "Carlota Sequeira |  | Leiria, Portugal\n"
            "Rececionista | Vidreira do Liz, Lda. | Marinha Grande | 2019-03.. | 2\n"
            "Instituto Politécnico de Leiria | Licenciatura | Gestão");
}

// What a person says beside his work becomes no part of it, and is asked about later.
TEST(Resumes, KeepWishesBreaksAndNumbersApart) {
  // As Word's lists read: the positions are items, too.
  const Extraction marked = ReadResume(R"(Paula Siqueira
Engenheira Química | CRQ-SP 04412345
Rua das Acácias, 77, ap. 12 – Campinas/SP – CEP 13010-000
(19) 98811-0133 | paula.siqueira@example.com | linkedin.com/in/paula-
siqueira-quimica
Casada, 41 anos
# Experiência
• Tintas Aurora Ltda. – Engenheira de Processos – 05/2018 – atual
  • Reduziu o descarte de solvente em 30%
  • licença-maternidade de 02/2020 a 08/2020
• Papéis do Vale – Analista de Qualidade – 2012–15
  • Cuidou de 40 ensaios por semana
Ano sabático, 2016 – 2017
# Formação
• Mestrado em Química – Unicamp – 2010 a 2012. Dissertação: “Solventes verdes”, com distinção
# Algo que ninguém conhece
Pretensão salarial: R$ 14.000,00
# Idiomas
• Inglês: avançado
)");
  const profile::Profile& paula = marked.Profile;
  // Street, house number and postal code go from the address and the town stays. The number behind
  // the bar must not stay in the headline either; it is looked for among the certificates below.
  EXPECT_EQ(paula.Basics.Headline + "|" + paula.Basics.Location + "|" + paula.Basics.Phone,
            "Engenheira Química|Campinas/SP|(19) 98811-0133");
  // The link is broken after "paula-" and has to be joined with its hyphen kept and no blank put
  // in. The scheme is added, as the résumé does not write it.
  EXPECT_EQ(paula.Basics.Links.at(0).URL, "https://linkedin.com/in/paula-siqueira-quimica");
  EXPECT_THAT(paula.Certs, testing::ElementsAre("CRQ-SP 04412345"));
  // Two and no more: the sabbatical has dates like a position but must not become a third one. A
  // failure prints all positions as JSON.
  ASSERT_EQ(paula.Experience.size(), 2u) << json::write(paula.Experience);
  EXPECT_EQ(paula.Experience[0].Company, "Tintas Aurora Ltda.");
  // The leave is an item of the same list as the highlight above it and must still be left out
  // here.
  EXPECT_THAT(paula.Experience[0].Highlights, testing::ElementsAre("Reduziu o descarte de solvente em 30%"));
  // A short year takes its century from the start, so "2012–15" ends in 2015. Title, start and end
  // are joined without blanks in the expected text.
  EXPECT_EQ(paula.Experience[1].Title + paula.Experience[1].Start + paula.Experience[1].End,
            "Analista de Qualidade20122015");
  // The comparison covers the whole entry, so anything of the dissertation that got into the
  // degree, the field or the school would show.
  EXPECT_EQ(json::write(paula.Education),
            R"([{"school":"Unicamp","degree":"Mestrado","field":"Química","start":"2010","end":"2012"}])");
  // The remarks are counted, not compared; when the number is wrong, their text is printed to show
  // which one is missing or too many.
  EXPECT_EQ(marked.Remarks.size(), 5u) << text::join(marked.Remarks, " / ");

  // As a page of a PDF reads, with its tabs and broken lines.
  const Extraction page = ReadResume(R"(Contact
3125550187 (Mobile)
dev@lopes.example.com
Top Skills
Go-to-market
Languages
English (Native or Bilingual)
Tamil (Limited Working)
Rui Lopes
Chicago, Illinois, United States
Experience
Prairie Lantern
9 years 10 months
Marketing Manager
April 2021 - Present (5 years 8 months)
• Relaunched the brand in five months; qualified leads rose 48% in the first
two quarters.
Marketing Specialist
February 2017 - March 2021 (4 years 2 months)
Ran 14 trade shows a year, from booth to follow-up.
Career Break
Full-time parenting
January 2016 - January 2017 (1 year 1 month)
Halyard Advertising
Account Executive
June 2012 - December 2015 (3 years 7 months)
)");
  // All positions go into one string, so that number, order, employers and highlights are checked
  // at once. The plus between highlights shows where one ends: a sentence wrongly cut at its line
  // break would show a plus in the middle.
  std::string roles;
  for (const auto& role : page.Profile.Experience)
    roles += fmt::format("{}, {}: {}\n", role.Title, role.Company, text::join(role.Highlights, "+"));
  // The employer stands once, above the time spent there, and counts for both positions below it.
  // The career break has a title and dates like the others, but must neither become a position nor
  // lend its lines to one.
  EXPECT_EQ(roles,
            "Marketing Manager, Prairie Lantern: Relaunched the brand in five months; qualified leads rose 48% in the "
            "first two quarters.\n"
            "Marketing Specialist, Prairie Lantern: Ran 14 trade shows a year, from booth to follow-up.\n"
            "Account Executive, Halyard Advertising: \n");
  EXPECT_THAT(page.Profile.Skills, testing::ElementsAre("Go-to-market"));
  // The name follows right below the last language, without a heading. A third language here would
  // mean that "Rui Lopes" was read as one.
  EXPECT_EQ(page.Profile.Languages.size(), 2u);
  EXPECT_EQ(page.Profile.Basics.Phone, "3125550187");
}

// Leaves, journeys and illness are no work: they end the position above them, unless they lie within it.
TEST(Resumes, EndPositionsWhereNoWorkIsNamed) {
  const Extraction found = ReadResume(R"(Tomás Arruda
tomas@arruda.example.com
Experience
Shift Lead, Serra Cold Stores, 2021 – present
- Runs two docks
Parental leave, March 2022 – June 2022
- Trains drivers
Cycling through Patagonia, 2020
2019 – 2020 | Bike trip to the sea
- Fixed 40 punctures
OPERATOR - Papéis do Vale Ltda
2013/2016
- Recovered R$ 780 mil in PIS/COFINS.
I stood still from 2016 to 2019 because of my knee.
My sister helped me.
ASSISTANT - Irmãos Rocha Ltda
)");
  std::string roles;
  for (const auto& role : found.Profile.Experience)
    roles += fmt::format("{}, {}, {}..{}: {}\n", role.Title, role.Company, role.Start, role.End,
                         text::join(role.Highlights, "+"));
  // The leave of 2022 lies within 2021 – present, so "Trains drivers" still goes to the shift
  // lead. The bike trip lies outside, so its punctures go to no position. "2013/2016" is a span of
  // years, not a month with a year, and the last position stays although it has no dates.
  EXPECT_EQ(roles,
            "Shift Lead, Serra Cold Stores, 2021..: Runs two docks+Trains drivers\n"
            "OPERATOR, Papéis do Vale Ltda, 2013..2016: Recovered R$ 780 mil in PIS/COFINS.\n"
            "ASSISTANT, Irmãos Rocha Ltda, ..: \n");
  // The bike trip is expected as its whole line, dates included, and the item below it as a remark
  // of its own, without its dash.
  EXPECT_THAT(found.Remarks, testing::IsSupersetOf({"2019 – 2020 | Bike trip to the sea", "Fixed 40 punctures",
                                                    "I stood still from 2016 to 2019 because of my knee."}));
}

// What a page does to a text: lines end where they are full, lists get other signs, and his name stands on each page.
TEST(Resumes, OfSeveralPages) {
  const Extraction found = ReadResume(R"(Olga Brandt
Experience
Data Engineer, Kiln Works Ltd, 03/2021 –
• Moved the ledger of four countries and all their shops from paper to Amazon
Aurora in one weekend.
o  Trained three colleagues
Olga Brandt
Page 2 of 2
• Wrote the handbook
Clerk, Moss Trading Ltd, 04/19 - 02/21
Languages
English
olga.brandt@example.com
)");
  ASSERT_EQ(found.Profile.Experience.size(), 2u);
  // The address stands at the very end, under the languages, and must be found there too.
  EXPECT_EQ(found.Profile.Basics.Email, "olga.brandt@example.com");
  // "Amazon" and "Aurora" are one sentence although the second line starts with a capital. The "o"
  // is a bullet here. His name and the page number stand between two highlights and must neither
  // end the position nor become highlights.
  EXPECT_THAT(
      found.Profile.Experience[0].Highlights,
      testing::ElementsAre("Moved the ledger of four countries and all their shops from paper to Amazon Aurora in "
                           "one weekend.",
                           "Trained three colleagues", "Wrote the handbook"));
  // The dash at the end of the line leaves the position open, so the end is empty and the sum is
  // the start alone.
  EXPECT_EQ(found.Profile.Experience[0].Start + found.Profile.Experience[0].End, "2021-03");
  // Short years behind a month are read as month and year: "04/19" is 2019-04, "02/21" is 2021-02.
  EXPECT_EQ(found.Profile.Experience[1].Start + found.Profile.Experience[1].End, "2019-042021-02");
}

// How well somebody masters a thing is no thing of its own, and a language is one wherever it stands.
TEST(Resumes, TellLanguagesAndLevelsFromSkills) {
  // Written with escapes so that the tabs can be seen. The first table holds two lists side by
  // side, skills and languages, each with its level in the next column.
  const Extraction found = ReadResume(
      "Rita Mello\nrita@mello.example.com\n# Conhecimentos\n"
      "Informática\tNível\tIdioma\tNível\nExcel\tAvançado\tInglês\tIntermediário\n"
      "SAP FI\t●●●○○\tItaliano\tFluente\n# Idiomas\nIdioma\tLeitura\tFala\n"
      "Espanhol\tBoa\tBásica\nAlemão: entendo bem, falo pouco.\nPlutonês\n");
  EXPECT_THAT(found.Profile.Skills, testing::ElementsAre("Excel", "SAP FI"));
  std::string languages;
  for (const auto& language : found.Profile.Languages)
    languages += fmt::format("{}: {}\n", language.Name, language.Level);
  // Languages from their own section come first, although the table with Inglês and Italiano
  // stands above it in the text. A table with a column for each ability is told in one level, with
  // the column's name before each value: "leitura boa, fala básica".
  EXPECT_EQ(languages,
            "Espanhol: leitura boa, fala básica\nAlemão: entendo bem, falo pouco\nInglês: Intermediário\n"
            "Italiano: Fluente\n");
  // The match is exact, so headings of tables and levels must not be left over as remarks.
  EXPECT_THAT(found.Remarks, testing::ElementsAre("Plutonês")) << "nobody knows whether that is a language";
}

// Forms name each line, and tables each column.
TEST(Resumes, OfPeopleWhoFilledInAForm) {
  // One line holds two labels, for the start and for the end, and its date has the day first:
  // 05/03/2021 is March, not May. The dash in "Fiscal – Caixas Rápidos" cuts nothing, since the
  // label has already said that all of it is the title. The salary does not count as a highlight.
  // For the second position the head of the table says which cell is which.
  EXPECT_EQ(told(R"(Currículo de Jéssica Nóbrega
Data de nascimento: 14/08/1996
Cidade: João Pessoa - PB
E-mail: jessica.nobrega@example.com
Objetivo: Operadora de Caixa
Experiências
Empresa: Mercado Tambaú
Cargo: Fiscal – Caixas Rápidos
Admissão: 05/03/2021 Saída: Atual
Descrição: Abre e fecha doze caixas.
Último salário: R$ 1.650,00
Período	Empresa	Cargo
2018 – 2021	Farmácia Cabo Branco	Subgerente
Formação
Curso: Ensino Médio
Instituição: Lyceu Paraibano
Conclusão: 12/2014
)"),
            "Jéssica Nóbrega | Operadora de Caixa | João Pessoa - PB\n"
            "Fiscal – Caixas Rápidos | Mercado Tambaú |  | 2021-03.. | 1\n"
            "Subgerente | Farmácia Cabo Branco |  | 2018..2021 | 0\n"
            "Lyceu Paraibano | Ensino Médio | ");
}

// Headings that look like headings are some, whatever they are called; employers may look the same.
TEST(Resumes, OfPeopleWhoseHeadingsNobodyKnows) {
  const Extraction found = ReadResume(R"(### Contact
noor@haddad.example.com
# Noor Haddad, ACCA
Paralegal
### My way so far
### GRUPO CERRADO
Nine restaurants in the capital.
Manager | May 2022 – present
• Leads 46 people.
Waiter, then Head Waiter | Jan 2019 – Apr 2022
### Courses and studies
2018 to 2020
MSc Law, Universidade Federal (UFMG)
2014 to 2018
BA History (City College Lincoln)
### Languages
Welsh (native)
English
### Away from it all
Bell ringing
)");
  std::string roles;
  for (const auto& role : found.Profile.Experience)
    roles += fmt::format("{}, {}, {}\n", role.Title, role.Company, role.Highlights.size());
  // "My way so far" and the employer are headings of the same depth, and still the second must
  // become the company of both positions. The manager's two highlights are the line with the
  // bullet and the one about the restaurants, which stands above his title. The comma in "Waiter,
  // then Head Waiter" parts no employer.
  EXPECT_EQ(roles, "Manager, GRUPO CERRADO, 2\nWaiter, then Head Waiter, GRUPO CERRADO, 0\n");
  // The name comes from the second heading, as the first is for the contact, and it loses the
  // letters behind the comma, which the next check finds among the certificates.
  EXPECT_EQ(found.Profile.Basics.Name + "|" + found.Profile.Basics.Headline, "Noor Haddad|Paralegal");
  EXPECT_THAT(found.Profile.Certs, testing::ElementsAre("ACCA"));
  // The years stand above each degree. A bracket behind a school is part of its name, one behind a
  // degree holds the school. The raw strings need the extra hyphen in their marks, because the
  // bracket and quote after UFMG would end a plain one too early.
  EXPECT_EQ(json::write(found.Profile.Education),
            R"-([{"school":"Universidade Federal (UFMG)","degree":"MSc","field":"Law","start":"2018","end":"2020"},)-"
            R"-({"school":"City College Lincoln","degree":"BA","field":"History","start":"2014","end":"2018"}])-");
  EXPECT_EQ(found.Profile.Languages.size(), 2u);
  // A line under a heading that fits no section keeps that heading in front, so that whoever is
  // asked about it knows what it was. This is the only remark, so "My way so far" must leave none.
  EXPECT_THAT(found.Remarks, testing::ElementsAre("Away from it all: Bell ringing"));
}

// Whoever reads the profile finds each line again that tells of work, studies, languages and skills, or it is named as
// one that has no place there. In the test's résumés a "~" marks the others: headings, names and addresses, what
// somebody wishes.
TEST(Resumes, LoseNoLine) {
  // Words of four letters and more are looked for; shorter ones and numbers prove little. From
  // "Cargo: Recepcionista" the label is taken off first, so that one word is left to find.
  static const Pattern word(R"(\pL{4,})"),
      // Dates have a form of their own in a profile, and a label only orders what follows.
      beside(
          R"((?i)\b(?:sept?|january|july|fevereiro|março|dezembro)\pL* ?/?\d{4}|\b(?:present|atual|hoje|till date|concluído|with distinction)\b|^[\pL ]+: )");
  int lines = 0;
  std::vector<std::string> lost;
  for (const auto& file : files::fs::directory_iterator(QUILLON_TEST_DATA)) {
    const std::string marked = *files::read(file.path());
    // The marks are taken out before reading, so the result cannot depend on them. This removes
    // each "~" in the text, so a résumé in the folder cannot use the sign for anything else.
    const Extraction found = ReadResume(text::replaceAll(marked, "~", ""));
    // Profile and remarks become one text in small letters: a line is held wherever its words turn
    // up, be it in the right field or not. The other tests look after the fields.
    const std::string told = text::lower(json::write(found.Profile) + text::join(found.Remarks, "\n"));
    // Goes through the marked text, not the one that was read, since the marks say which lines to
    // pass over.
    for (const std::string_view line : text::split(marked, "\n")) {
      if (text::isBlank(line) || line.starts_with("~")) continue;
      ++lines;
      const std::string plain = text::lower(beside.replaceAll(line, ""));
      const auto words = word.findAll(plain);
      // Looks for the letters anywhere, so a word also counts when it is part of a longer one.
      const auto held = std::ranges::count_if(words, [&](const Match& each) { return text::contains(told, each[0]); });
      // A line is lost when less than two thirds of its words are found. Of six words four are
      // enough, as 12 is not less than 12, while three are too few, 9 against 12. A line without
      // such words passes, 0 against 0.
      if (size_t(held) * 3 < words.size() * 2) lost.push_back(fmt::format("{}: {}", file.path().stem().string(), line));
    }
  }
  // Compares texts instead of a number, so that a failure names each lost line with its file.
  EXPECT_EQ(text::join(lost, "\n"), "");
  // Without this the test would pass on an empty folder, or when nearly all lines are marked.
  // Whoever marks more lines or removes a résumé has to stay above this number.
  EXPECT_GT(lines, 180);
}

TEST(Resumes, MistakesAreFoundInTheProfile) {
  profile::Profile profile = profile::New();
  // What is filled in here should give no gap; the headline is left out on purpose and is the
  // first one expected.
  profile.Basics.Summary = "I keep wards running.";
  profile.Skills = {"MV", "Tasy", "Excel", "SQL", "ACLS"};
  profile.Preferences.TargetRoles = {"Nurse"};
  // Gives each position a highlight with a number and no dates. The names of the fields have to
  // stay in the order in which the struct declares them, as C++ asks of such initializers.
  const auto role = [&](std::string company, std::string title) {
    profile.Experience.push_back({.Company = std::move(company), .Title = std::move(title), .Highlights = {"Led 24"}});
  };
  // The order of these calls gives the index in the expected fields. The first has a town for a
  // title, the second a place within the company, and the third is in order and must not be
  // reported.
  role("Hospital Santa Aurora", "Campinas");
  role("Lonestar Freight Systems, Austin, TX", "Senior Backend Engineer");
  role("Bayview Clinic", "Nurse");
  std::vector<std::string> fields;
  for (const profile::Gap& gap : ReviewProfile(profile, Speech(false))) fields.push_back(gap.Field);
  // Fields are compared in order and in full, so a further gap, for the missing dates for
  // instance, would fail the test. What each gap says is not looked at.
  EXPECT_THAT(fields, testing::ElementsAre("basics.headline", "experience[0].title", "experience[1].company"));
}

}  // namespace
}  // namespace quillon::standins
