/*
 * Builds complete résumés in code, so that tests and benchmarks need no files and get the same
 * input each time. Each call returns a new value, which a test may change without touching what
 * others see. The functions are inline because several source files include this header. The
 * English one leads to Letter paper and the Portuguese one to A4 and translated headings, while
 * the sparse one leaves most fields empty. Tests compare rendered documents with some of these
 * literals, so both have to change together.
 */
#pragma once
// Résumés for tests and measurements: two full ones of two pages each, and a sparse one.
#include "resume/resume.h"

namespace quillon::render {

// The markup test overwrites Skills[0] and the first bullet of Experience[0], so neither list may
// become empty.
inline resume::Resume fullResume() {
  resume::Resume resume;
  resume.Name = "Nora Vale";
  resume.Headline = "Senior Backend Engineer, Payments and Distributed Systems";
  resume.Contact = {.Email = "nora.vale@example.com",
                    .Phone = "+1 512 555 0142",
                    .Location = "Austin, TX 78701",
                    .Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/nora-vale/"},
                              {.Label = "GitHub", .URL = "github.com/noravale"},
                              {.Label = "Portfolio", .URL = "https://noravale.dev/"}}};
  // The pieces are joined into one string with nothing between them, so each needs its own space
  // at the end.
  resume.Summary =
      "Backend engineer with eleven years of experience in payment platforms that move real money. I design services "
      "that stay "
      "correct when networks, banks and people do not, lead small teams through migrations without downtime, and write "
      "the "
      "documents that let others run what I built.";
  // Newest first. The first entry is current and has no end, so its dates read "Jul 2021 –
  // Present"; the others have both. Two entries in a row are at Lowland Bank, the earlier ending
  // in 2015-02 and the later starting in 2015-03, which shows how two posts at one employer look.
  // The number of bullets falls from five to one, so long and short entries both occur.
  resume.Experience = {
      {.Company = "Harbor Pay",
       .Title = "Staff Software Engineer",
       .Location = "Austin, TX",
       .Start = "2021-07",
       .Current = true,
       .Bullets = {"Led the move of 40 million monthly card payments from a monolith to event-driven services, with no "
                   "lost payment and 99.99% availability throughout.",
                   "Cut the cost of payment reconciliation by 62% by replacing nightly batch jobs with a streaming "
                   "ledger in Go and PostgreSQL.",
                   "Introduced contract tests between nine teams, which reduced integration incidents from five a "
                   "month to fewer than one.",
                   "Mentored six engineers; three of them were promoted within eighteen months.",
                   "Wrote the incident playbook that on-call engineers in three time zones use today."}},
      {.Company = "Fieldnote Analytics",
       .Title = "Senior Software Engineer",
       .Location = "Remote",
       .Start = "2018-02",
       .End = "2021-06",
       .Bullets = {"Built the ingestion pipeline that accepts 250,000 sensor readings a second on twelve machines.",
                   "Reduced query times for customers' dashboards from eleven seconds to 400 ms by redesigning the "
                   "storage layout.",
                   "Owned the public API: versioning, documentation, client libraries in four languages and a "
                   "deprecation policy that customers thanked us for.",
                   "Ran the hiring loop for backend engineers and shortened it from six weeks to three."}},
      {.Company = "Lowland Bank",
       .Title = "Software Engineer",
       .Location = "Dallas, TX",
       .Start = "2015-03",
       .End = "2018-01",
       .Bullets = {"Implemented real-time fraud rules that prevented losses of $4.1M in their first year.",
                   "Automated the audit trail for regulators, which freed two people from copying spreadsheets.",
                   "Replaced a vendor's message broker with Kafka without interrupting a single branch office."}},
      {.Company = "Lowland Bank",
       .Title = "Junior Software Engineer",
       .Location = "Dallas, TX",
       .Start = "2013-08",
       .End = "2015-02",
       .Bullets =
           {"Maintained the settlement system in Java and Oracle, and wrote the first 600 automated tests it ever had.",
            "Shortened the nightly settlement run from five hours to fifty minutes."}},
      {.Company = "University of Texas",
       .Title = "Research Assistant",
       .Location = "Austin, TX",
       .Start = "2012-09",
       .End = "2013-06",
       .Bullets = {"Simulated consensus protocols under message loss; co-author of a workshop paper on the results."}}};
  // Degree and field are separate, as degree() joins them: "M.Sc., Computer Science". The dates
  // have the same year-and-month form as those of the experience.
  resume.Education = {{.School = "University of Texas at Austin",
                       .Degree = "M.Sc.",
                       .Field = "Computer Science",
                       .Start = "2011-09",
                       .End = "2013-06"},
                      {.School = "Texas State University",
                       .Degree = "B.Sc.",
                       .Field = "Mathematics",
                       .Start = "2007-09",
                       .End = "2011-05"}};
  // Sixteen skills, from two letters to several words, enough to need more than one line.
  resume.Skills = {"Go",
                   "Java",
                   "C++",
                   "PostgreSQL",
                   "Kafka",
                   "gRPC",
                   "Kubernetes",
                   "Terraform",
                   "AWS",
                   "Distributed systems",
                   "Event sourcing",
                   "API design",
                   "Observability",
                   "Incident response",
                   "Technical writing",
                   "Mentoring"};
  // German has no level, so a language that stands by its name alone is covered too.
  resume.Languages = {
      {.Name = "English", .Level = "Native"}, {.Name = "Spanish", .Level = "Professional"}, {.Name = "German"}};
  // The first name contains a dash outside ASCII, so even the English résumé needs correct UTF-8.
  resume.Certs = {"AWS Certified Solutions Architect – Professional", "Certified Kubernetes Administrator"};
  resume.Language = "en";
  return resume;
}

// The HTML test expects all six section headings in Portuguese, so the summary, experience,
// education, skills, languages and certificates must each stay filled.
inline resume::Resume fullPortugueseResume() {
  resume::Resume resume;
  resume.Name = "João Antônio de Assunção";
  resume.Headline = "Gerente de Produto | Crédito e Inclusão Financeira";
  // PR is also the code of Puerto Rico, so this place checks that the town is taken into account:
  // PaperFor gives A4 for Curitiba, PR even with English as the language. The link has no scheme,
  // which its target must gain.
  resume.Contact = {.Email = "joao.assuncao@example.com.br",
                    .Phone = "+55 41 99999-0142",
                    .Location = "Curitiba, PR",
                    .Links = {{.Label = "LinkedIn", .URL = "www.linkedin.com/in/joao-assuncao"}}};
  resume.Summary =
      "Gerente de produto com nove anos de experiência em crédito para quem os bancos costumam ignorar. Transformo "
      "pesquisa com "
      "clientes em produtos simples, meço o que importa e conduzo equipes multidisciplinares da ideia até a operação.";
  // The HTML test compares the title, company, place and dates of the first entry letter by
  // letter; 2020-02 without an end has to read "Fev 2020 – Atual". Changing any of them means
  // changing that test.
  resume.Experience = {
      {.Company = "Crédito Ipê",
       .Title = "Gerente de Produto Sênior",
       .Location = "Curitiba, PR",
       .Start = "2020-02",
       .Current = true,
       .Bullets =
           {"Lancei a linha de microcrédito que atende 310 mil pequenos comerciantes, com inadimplência 28% abaixo da "
            "média do mercado.",
            "Reduzi o tempo de aprovação de três dias para onze minutos ao substituir a análise manual por regras "
            "transparentes.",
            "Conduzi 140 entrevistas com clientes e transformei os achados em um processo que toda a empresa adotou.",
            "Coordeno uma equipe de catorze pessoas em engenharia, design, risco e atendimento."}},
      {.Company = "Banco da Serra",
       .Title = "Gerente de Produto",
       .Location = "São Paulo, SP",
       .Start = "2017-05",
       .End = "2020-01",
       .Bullets = {"Redesenhei a abertura de contas pelo celular; a conclusão do cadastro subiu de 41% para 73%.",
                   "Implantei o Pix na carteira digital seis semanas antes do prazo do Banco Central.",
                   "Negociei com três parceiros a integração de seguros, que hoje responde por 12% da receita."}},
      {.Company = "Estação Educação",
       .Title = "Analista de Produto",
       .Location = "Florianópolis, SC",
       .Start = "2015-01",
       .End = "2017-04",
       .Bullets = {"Criei os painéis de uso que orientam as decisões de conteúdo até hoje.",
                   "Testei quatro modelos de assinatura e dobrei a renovação anual."}}};
  // The second entry has no field and gives its dates as years alone, so both a degree by itself
  // and a date without a month are covered.
  resume.Education = {{.School = "Universidade Federal do Paraná",
                       .Degree = "Bacharelado",
                       .Field = "Administração",
                       .Start = "2010-02",
                       .End = "2014-12"},
                      {.School = "Fundação Getulio Vargas",
                       .Degree = "Especialização em Gestão de Produtos",
                       .Start = "2018",
                       .End = "2019"}};
  resume.Skills = {"Gestão de produto", "Pesquisa com usuários", "SQL", "Análise de risco", "Testes A/B", "Figma",
                   "Negociação",        "Métodos ágeis"};
  resume.Languages = {{.Name = "Português", .Level = "Nativo"},
                      {.Name = "Inglês", .Level = "Fluente"},
                      {.Name = "Espanhol", .Level = "Intermediário"}};
  resume.Certs = {"Certified Scrum Product Owner"};
  // With the region, as the language's main part is what picks the words; the page itself then
  // says lang="pt".
  resume.Language = "pt-BR";
  return resume;
}

// Most fields stay empty: no headline, summary, phone, location, link, education or bullet. With
// no location to go by, the paper is A4.
inline resume::Resume sparseResume(std::string language) {
  resume::Resume resume;
  resume.Name = "Ana Lima";
  resume.Contact.Email = "ana@example.com";
  // Only the exact text "pt-BR" gives the Portuguese title; "pt" or "PT-br" gives "Barista". The
  // comparison must come before the language is moved from below, or it would read a string whose
  // content is no longer specified.
  resume.Experience = {{.Company = "Café Central",
                        .Title = language == "pt-BR" ? "Atendente" : "Barista",
                        .Start = "2023-04",
                        .Current = true}};
  resume.Skills = {"Excel"};
  resume.Language = std::move(language);
  return resume;
}

}  // namespace quillon::render
