#include "judge/screening.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "judge/described_mode.h"
#include "judge/eligibility.h"
#include "judge/languages.h"
#include "judge/reasons.h"
#include "judge/relevance.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

const Time now = Time::fromCivil(2026, 3, 1);

jobs::Job posting(std::string description, std::string title = "Engineer", std::string location = "") {
  jobs::Job job;
  job.ID = "greenhouse:acme:1";
  job.Source = "greenhouse";
  job.Company = "Acme";
  job.Title = std::move(title);
  job.Location = std::move(location);
  job.DescriptionText = std::move(description);
  return job;
}

TEST(WorkMode, Words) {
  for (const auto& [text, mode] : std::vector<std::pair<std::string, std::string_view>>{{"", UnknownMode},
                                                                                        {"REMOTE", Remote},
                                                                                        {"remote-first", UnknownMode},
                                                                                        {"Home Office", Remote},
                                                                                        {"Híbrido", Hybrid},
                                                                                        {"On-site", Onsite},
                                                                                        {"Remote (US)", UnknownMode}})
    EXPECT_EQ(NormalizeWorkMode(text), mode) << text;
  EXPECT_EQ(InferWorkMode("", {"Remote - Brazil", "Backend Engineer"}), Remote);
  EXPECT_EQ(InferWorkMode("", {"Hybrid / Remote"}), UnknownMode);
  EXPECT_EQ(InferWorkMode("onsite", {"Remote"}), Onsite);
  // These name the work, not the way of working.
  for (const char* title : {"Distributed Systems Engineer", "Remote Support Technician", "Hybrid Cloud Architect"})
    EXPECT_EQ(InferWorkMode("", {title, "São Paulo"}), UnknownMode) << title;
  EXPECT_EQ(InferWorkMode("", {"Remote Data Engineer", "Distributed"}), Remote);
}

TEST(WorkMode, Descriptions) {
  for (const auto& [text, mode] : std::vector<std::pair<std::string, std::string_view>>{
           {"We work 5 days a week in the office.", Onsite},
           {"You will be in the office 2 to 3 days a week.", Hybrid},
           {"3x por semana presencial", Hybrid},
           {"cinco días por semana en la oficina", Onsite},
           {"This is not a remote position.", UnknownMode},
           {"Node.js. This is a fully remote role", Remote},
           {"Hybrid model, or remote for candidates outside Lisbon", UnknownMode},
           {"We offer a remote work stipend. Hybrid schedule.", Hybrid},
           {"This is a hybrid role.\nYou can work remotely from anywhere in Brazil", UnknownMode},
           {"Our team works remotely", UnknownMode},
           {"• Modelo híbrido • remote access", Hybrid},
           {"You work in a hybrid environment", Hybrid},
           {"You manage our hybrid environment, on-premises and in the cloud", UnknownMode},
           {"Formato: 100% home office", Remote},
           {"Home office 100%, or our office", UnknownMode},
           {"Vaga presencial em Campinas", Onsite},
           {"Requisitos\nModalidade: Híbrido (2x por semana)\nApoiamos o trabalho remoto do time", Hybrid},
           {"Workplace type: On-site\nOur global team works remotely.", Onsite},
           {"Hybrid role. The position is on site.", UnknownMode},
           {"", UnknownMode}})
    EXPECT_EQ(DescriptionWorkMode(text), mode) << text;
  jobs::Job job = posting("This is a fully remote role");
  EXPECT_EQ(WithDescribedWorkMode(job).WorkMode, "remote");
  job.WorkMode = "hybrid";
  EXPECT_EQ(WithDescribedWorkMode(job).WorkMode, "hybrid");
}

TEST(Screening, ListingRules) {
  profile::Preferences preferences;
  preferences.ExcludedCompanies = {"Acme Labs", "...", "The Boeing Company", "Grupo Boticário"};
  preferences.TargetRoles = {"Software Engineer"};
  preferences.WorkMode = "On-site";
  preferences.Locations = {"Brazil"};
  const Screening screening({}, preferences, nullptr);
  const auto reason = [&](auto change) {
    jobs::Job job = posting("", "Engineer", "Recife");
    job.Company = "Other";
    job.WorkMode = "hybrid";
    change(job);
    const std::string text = screening.ListReason(job, now);
    EXPECT_EQ(PrefilterAt({job}, now, nullptr, preferences).size(), text.empty() ? 0u : 1u);
    return text;
  };
  EXPECT_EQ(reason([](auto&) {}), "");
  EXPECT_EQ(reason([](auto& job) {
              job.Company = "ACME Inc.";
              job.Title = "Talent Pool";
            }),
            "excluded company: ACME Inc.");
  EXPECT_EQ(reason([](auto& job) { job.Company = "Acmetech"; }), "");
  for (const char* same : {"Boeing", "The Boeing Company", "Boticário"})
    EXPECT_NE(reason([&](auto& job) { job.Company = same; }), "") << same;
  EXPECT_EQ(reason([](auto& job) { job.Title = "Talent Pool - Engineering"; }),
            "title Talent Pool - Engineering is a talent pool, not an opening");
  EXPECT_EQ(reason([](auto& job) { job.Title = "Talent Pool Engineer"; }), "");
  EXPECT_EQ(reason([](auto& job) { job.Title = "Engineer, Banco de Talentos 2026"; }),
            "title Engineer, Banco de Talentos 2026 is a talent pool, not an opening");
  EXPECT_EQ(reason([](auto& job) {
              job.Source = "google_jobs";
              job.PostedAt = now - std::chrono::hours(181 * 24);
            }),
            "posted 2025-09-01, over six months ago");
  EXPECT_EQ(reason([](auto& job) { job.PostedAt = now - std::chrono::hours(181 * 24); }), "");
  EXPECT_EQ(reason([](auto& job) { job.WorkMode = "remote"; }), "work mode remote conflicts with preference On-site");
  EXPECT_EQ(reason([](auto& job) { job.Location = "Lisbon"; }), "location Lisbon is outside preferred locations");
  EXPECT_EQ(reason([](auto& job) { job.Title = "Sales Engineer"; }), "title Sales Engineer doesn't match target roles");
}

TEST(Screening, WholePosting) {
  profile::Profile profile;
  profile.Basics.Location = "Curitiba";
  profile.Languages = {{"Inglês", "avançado"}};
  profile.Preferences.Locations = {"Brazil"};
  profile.Preferences.WorkMode = "remote";
  const Screening screening(profile, profile.Preferences, nullptr);
  EXPECT_EQ(screening.Reason(posting("This role is on-site. Fluent German is required."), now),
            "work mode onsite conflicts with preference remote");
  jobs::Job job = posting("Fluent German is required.");
  EXPECT_EQ(screening.Reason(job, now), "requires German");
  job.DetailsPending = true;
  EXPECT_EQ(screening.Reason(job, now), "");

  profile.Preferences.ExcludedCompanies = {"Halden"};
  EXPECT_EQ(Screening(profile, profile.Preferences, nullptr)
                .Reason(posting("Remote. We recruit on behalf of Halden Group."), now),
            "excluded company: Halden");
}

// A role is the same in both languages of the interface.
TEST(Screening, RolesInEitherLanguage) {
  for (const auto& [role, title] : std::vector<std::pair<std::string, std::string>>{
           {"Analista de Dados", "Senior Data Analyst - Remote"},
           {"Data Analyst", "Analista de Dados Pleno"},
           {"Product Manager", "Gerente de Produto"},
           {"Técnico de Segurança do Trabalho", "Occupational Safety Technician"},
           {"Técnico de Segurança do Trabalho", "Analista de SSMA"},
           {"Registered Nurse", "Enfermeira"},
           {"Front-end Developer", "Desenvolvedor Front-end"}}) {
    profile::Preferences preferences;
    preferences.TargetRoles = {role};
    jobs::Job job = posting("");
    job.Title = title;
    EXPECT_EQ(Screening({}, preferences, nullptr).ListReason(job, Time()), "") << role;
  }
}

TEST(Reasons, ReadBack) {
  for (const auto& [reason, expected] : std::vector<std::pair<std::string, std::string>>{
           {TalentPoolReason(""), "talent_pool: A talent pool, not an opening"},
           {TitlePlaceReason("X is a"), "location: Outside your locations · named in the title"},
           {RoleReason("X"), "role: Not one of your roles"},
           {" " + LocationReason("Lisbon") + "\n", "location: Outside your locations · Lisbon"},
           {LocationReason(""), "location: Outside your locations"},
           {StaleReason("2025-01-01"), "stale: Posted over six months ago"},
           {WorkModeReason("remote", "onsite"), "work_mode: Remote (you want on-site)"},
           {"work mode remote", "work_mode: Not your work mode"},
           {CompanyReason("ACME Inc."), "company: On your excluded companies · ACME Inc."},
           {LanguageReason("fluent German"), "language: Needs fluent German"},
           {ResidenceReason("US"), "residence: Only for candidates in US"},
           {std::string(PCDReason), "pcd: Only for people with disabilities (PCD)"},
           {"título x", "other: Título x"},
           {"élan", "other: Élan"},
           {"", "other: "}}) {
    const Explanation got = ExplainReason(reason);
    EXPECT_EQ(fmt::format("{}: {}", got.Kind, got.Label), expected) << reason;
  }
}

TEST(Requirements, Languages) {
  struct Case {
    std::string home, description, reason;
  };
  for (const Case& test : std::vector<Case>{
           {"Curitiba", "Fluent Spanish is required", "requires Spanish"},
           {"Curitiba", "Portuguese and English (fluent)", ""},
           {"Berlin", "German or French (fluent)", ""},
           {"Lisbon", "German or French (fluent)", "requires German or French"},
           {"Lisbon", "German and French (fluent)", "requires German and French"},
           {"Lisbon", "Experience with Spanish-speaking markets", ""},
           {"Lisbon", "Spanish is a plus", ""},
           {"Lisbon", "Nice to have\n- German (fluent)", ""},
           {"Lisbon", "Languages, e.g.\n- German (fluent)", ""},
           {"Lisbon", "Nice to have\n- Docker\n- German (fluent)\nRequirements\n• Go\n• French C1", "requires French"},
           {"Lisbon", "excellent written German communication skills", "requires German"},
           {"Lisbon", "good German", ""},
           {"Lisbon", "Polish is essential", "requires Polish"},
           {"Lisbon", "Craft and polish are essential", ""},
           {"Lisbon", "You must speak German, French is a plus", "requires German"},
           {"Lisbon", "German/French/Dutch required", "requires German or French or Dutch"},
           {"Lisbon", "Fluent German (nice to have)", ""},
           {"Lisbon", "German (C1) is a plus", ""},
           {"Lisbon", "• Alemão avançado (diferencial);", ""},
           {"Lisbon", "Alemão avançado (não obrigatório)", ""},
           {"Lisbon", "German (C1), French (nice to have)", "requires German"},
           {"Lisbon", "Requisitos:\nInglês fluente\nDiferenciais:\nAWS\nAlemão avançado\nFrancês fluente", ""},
           {"Lisbon", "We bake.\n\nNice to have\nFluent German", ""},
           {"Lisbon", "Nice to have:\nDocker\nRequirements:\nFluent German", "requires German"},
           {"Lisbon", "Nice to have:\nDocker\n\nFluent German", "requires German"},
           {"Lisbon", "Fluent in German (other languages are a plus)", "requires German"},
           {"Lisbon", "We don't need native German speakers", ""},
           {"Lisbon", "Alemão avançado; inglês fluente", "requires German"}}) {
    profile::Profile profile;
    profile.Basics.Location = test.home;
    EXPECT_EQ(RequirementsReason(posting(test.description), profile), "") << test.description;  // no language listed
    profile.Languages = {{"English (native)", ""}};
    EXPECT_EQ(RequirementsReason(posting(test.description), profile), test.reason)
        << test.home << ": " << test.description;
  }
  profile::Profile profile;
  EXPECT_FALSE(SpokenLanguages(profile).present());
  profile.Basics.Location = "Zurich";
  profile.Languages = {{"Klingon", ""}, {"Español / Inglés", ""}};
  EXPECT_EQ(text::join(SpokenLanguages(profile), " "), "English French German Italian Spanish");
}

TEST(Requirements, Residence) {
  struct Case {
    std::string description, reason;
  };
  profile::Profile profile;
  profile.Preferences.Locations = {"Brazil"};
  for (const Case& test : std::vector<Case>{
           {"You must be located in the US.", "only open to candidates in US"},
           {"You must be located in the U.S. to apply", "only open to candidates in US"},
           {"Must be authorized to work in the United States without sponsorship",
            "only open to candidates in United States"},
           {"must live in Canada or the United States or!", "only open to candidates in Canada or the United States"},
           {"Must be based in a timezone within 3 hours of EST", ""},
           {"Must reside in Brazil", ""},
           {"Remote (Germany only)", "only open to candidates in Germany"},
           {"Remote (LATAM only)", ""},
           {"Remote - US only", "only open to candidates in US"},
           {"US residents only", "only open to candidates in US"},
           {"California residents only: see our privacy notice", ""},  // a word to some readers
           {"We sponsor visas for US-only roles", ""},
           {"US only benefits plan", ""},
           {"For US applicants, you must live in the US", ""},
           {"You don't need to live in Spain", ""},
           {"Somente candidatos residentes em Portugal", "only open to candidates in Portugal"},
           {"Únicamente para candidatos en España", "only open to candidates in España"},
           {"It is open to candidates in Spain", "only open to candidates in Spain"},
           // A remark belongs to what stands before it.
           {"401(k) with match (US only)", ""},
           {"Medical, dental coverage (US only)", ""},
           {"Equal Opportunity Statement (US only)", ""},
           {"Senior Engineer (US only)", "only open to candidates in US"},
           {"Work from home (US only)", "only open to candidates in US"},
           // A list counts to its end.
           {"You must be located in Argentina, Chile, Colombia, Costa Rica, Mexico, Panama, Peru, Uruguay, or Brazil",
            ""},
           {"Remote (Argentina, Chile, Colombia, Mexico, Peru, Brazil only)", ""},
           // Others aren't bound.
           {"U.S. applicants must be authorized to work in the United States.", ""},
           {"Candidates based in the US must be authorized to work in the US", ""}}) {
    EXPECT_EQ(RequirementsReason(posting(test.description), profile), test.reason) << test.description;
    EXPECT_EQ(RequirementsReason(posting(test.description, "Engineer", "São Paulo, SP"), profile), "")
        << test.description;
  }
}

TEST(Eligibility, PCD) {
  struct Case {
    std::string title, description;
    std::string_view expected;
  };
  for (const Case& test : std::vector<Case>{
           {"Analista de Dados - Vaga PCD", "Boa vaga", Exclusive},
           {"Analista de Dados - Vaga PCD", "Esta vaga também é aberta para pessoas com deficiência.", Inclusive},
           {"Analista", "Vaga exclusiva para PCD", Exclusive},
           {"Analista", "Todas as vagas são abertas também para PCD", Inclusive},
           {"Analista", "Também temos vagas exclusivas para PCD: veja nosso site.", Inclusive},
           {"Analista", "Vaga afirmativa para PCD e mulheres", Inclusive},
           {"Analista", "Vagas exclusivas para PCD, todos podem se candidatar", Inclusive},
           {"Analista", "Exclusivo para PCD: envie o laudo", Inclusive},
           {"Analista", "Vaga aberta exclusivamente para PCD", Exclusive},
           {"Analista", "vaga exclusiva para PCD, também aberta a pessoas com deficiência", Inclusive},
           {"Analista", "Vaga só para PCD", Exclusive},
           {"Analista", "Vaga aberta só para PCD", Exclusive},
           {"Analista", "vaga so para PCD", Exclusive},
           {"Analyst", "Only people with disabilities", Exclusive},
           // Courtesy reserves nothing.
           {"Analyst", "We adapt the process so that people with disabilities can take part.", ""},
           {"Analyst", "We adapt the process so that PCDs can take part.", Inclusive},
           {"Analyst", "We invite not only people with disabilities.", Inclusive},
           {"Analista", "Vaga não somente para PCD", Inclusive},
           {"Analista", "Esta vaga não é exclusiva para PCD", Inclusive},
           {"Analista", "La vacante no es exclusiva para personas con discapacidad", Inclusive},
           // A quota is no reservation of this job.
           {"Analista", "Em nossa empresa 5% das vagas são reservadas para pessoas com deficiência.", Inclusive},
           {"Analista", "100% das vagas são exclusivas para PCD", Exclusive},
           {"Analista", "Bolsa de 50%, vaga exclusiva para PCD", Exclusive},
           // A company's programme says nothing of this job, its own words do.
           {"Analista", "Conheça nosso Programa de Inclusão PCD e venha fazer parte!", Inclusive},
           {"Analista", "Sobre a posição\nVaga PCD\nRequisitos", Exclusive},
           {"Analista", "Temos vagas para PCD em todas as áreas", ""},
           {"Analyst", "Nothing of the kind", ""}})
    EXPECT_EQ(PCDPosting(posting(test.description, test.title)), test.expected)
        << test.title << ": " << test.description;

  profile::Profile profile;
  const jobs::Job job = posting("Vaga exclusiva para PCD");
  EXPECT_EQ(RequirementsReason(job, profile), "");
  EXPECT_EQ(EligibilityDoubt(job, profile.Preferences), "pcd");
  profile.Preferences.PCD = "no";
  EXPECT_EQ(RequirementsReason(job, profile), PCDReason);
  EXPECT_EQ(EligibilityDoubt(job, profile.Preferences), "");
}

TEST(Eligibility, Where) {
  EXPECT_TRUE(Worldwide("Remote - Worldwide"));
  EXPECT_FALSE(Worldwide("Anywhere in Brazil"));
  profile::Preferences preferences;
  preferences.Locations = {"Brazil"};
  const auto doubt = [&](std::string description, std::string title = "Engineer", std::string location = "Remote") {
    return EligibilityDoubt(posting(std::move(description), std::move(title), std::move(location)), preferences);
  };
  EXPECT_EQ(doubt("We build things."), "where");
  EXPECT_EQ(doubt("This role is open to candidates based in Brazil."), "");
  EXPECT_EQ(doubt("You may work from any country."), "");
  EXPECT_EQ(doubt("", "Engineer (Brazil)"), "");
  EXPECT_EQ(doubt("", "Engineer", "Remote; Anywhere"), "");
  preferences.Locations = {"Austin, TX"};
  EXPECT_EQ(doubt("We build things.", "Engineer", "Waco, TX"), "where") << "it may be too far";
  EXPECT_EQ(doubt("We build things.", "Engineer", "Round Rock, TX"), "");
  preferences.Locations = {"Austin, TX", "Remote US"};
  EXPECT_EQ(doubt("We are on-site.", "Engineer", "San Antonio, TX"), "where") << "there he works from home only";
  preferences.Locations = {"Leeds", "Little Wending"};
  EXPECT_EQ(doubt("", "Engineer", "London, UK"), "where") << "one of his towns is unknown, but London is neither";
  EXPECT_EQ(doubt("", "Engineer", "Leeds, UK"), "");
  EXPECT_EQ(doubt("", "Engineer", "Little Wending, UK"), "");
  preferences.Locations = {};
  EXPECT_EQ(doubt("We build things."), "");
}

TEST(Relevance, Score) {
  profile::Profile profile;
  jobs::Job job = posting("", "Backend Engineer");
  EXPECT_EQ(Relevance(nullptr, profile, {}).Score(job, now), 10);
  job.PostedAt = now;
  EXPECT_EQ(Relevance(nullptr, profile, {}).Score(job, now), 17);

  profile.Skills = {"Go", "C", "PostgreSQL", "Machine Learning", "go"};
  profile.Preferences.TargetRoles = {"Backend Engineer"};
  profile.Preferences.WorkMode = "hybrid";
  profile.Preferences.Locations = {"Brazil"};
  const Relevance relevance(nullptr, profile, profile.Preferences);
  job.Title = "Backend Engineer, Go";
  job.DescriptionText = "Machine learning on PostgreSQL. Go!";
  job.Location = "Remote, Brazil";
  job.PostedAt = now - std::chrono::hours(4 * 24);
  EXPECT_EQ(relevance.Score(job, now), 45 + (8 + 3 + 3) + (6 + 5) + 9);
  job.Title = "Engineer";
  job.Location = "Lisbon";
  job.PostedAt = now - std::chrono::hours(58 * 24);
  EXPECT_EQ(relevance.Score(job, now), 17 + 9 + 4 + 0);
}

}  // namespace
}  // namespace quillon::judge
