// Whole postings, written as employers write them, against candidates of several trades.
#include <gtest/gtest.h>

#include "judge/screening.h"

namespace quillon::judge {
namespace {

// What sets one candidate apart from another; reason() fills in the rest of the profile the same
// way for all. The constants below rely on the order of the fields.
struct Candidate {
  std::string home;
  std::vector<std::string> roles, places;
  // Empty where the candidate states no preferred way of working.
  std::string mode;
};
const Candidate engineer{"Recife, PE", {"Software Engineer"}, {"Brasil"}, "remote"};
const Candidate psychologist{"Campinas, SP", {"Psicóloga"}, {"Campinas", "São Paulo"}, ""};
const Candidate cook{"Porto Alegre", {"Cozinheiro"}, {"Porto Alegre"}, "onsite"};
const Candidate nurse{"San Diego, CA", {"Registered Nurse"}, {"California"}, ""};

// Screens one posting for one candidate and returns the objection; an empty text means that the
// job stays. The day is fixed, so the results don't change with the clock.
std::string reason(const Candidate& who, std::string title, std::string location, std::string mode, std::string text) {
  profile::Profile profile;
  profile.Basics.Location = who.home;
  profile.Preferences.TargetRoles = who.roles;
  profile.Preferences.Locations = who.places;
  profile.Preferences.WorkMode = who.mode;
  // Needed for the PCD postings: this candidate may not take a job that is reserved for people
  // with disabilities.
  profile.Preferences.PCD = "no";
  jobs::Job job;
  job.ID = "lever:acme:1";
  job.Source = "lever";
  job.Company = "Acme";
  job.Title = std::move(title);
  job.Location = std::move(location);
  job.WorkMode = std::move(mode);
  job.DescriptionText = std::move(text);
  return Screening(profile, profile.Preferences, nullptr).Reason(job, Time::fromCivil(2026, 12, 1));
}

// Each posting contains words that could be mistaken for an obstacle, so these cases guard against
// rejecting too much.
TEST(WholePostings, GoodJobsStay) {
  // Brazil stands last in a long list of countries, and the remarks about the United States
  // concern only benefits and applicants from there.
  EXPECT_EQ(reason(engineer, "Senior Backend Engineer, Distributed Systems", "LATAM", "remote", R"(About the role
We are a fully remote company with people in 14 countries.
You must be located in Argentina, Bolivia, Chile, Colombia, Costa Rica, Ecuador, Mexico, Panama, Paraguay, Peru, Uruguay or Brazil.

What we offer
- Competitive salary in USD
- 401(k) with 4% match (US only)
- Medical, dental and vision coverage (US only)
- Home office stipend

U.S. applicants must be authorized to work in the United States.
Acme is an equal opportunity employer. Self-identification is voluntary (US only).)"),
            "");
  // Being open to PCD as well is not the same as being reserved for them, and neither is a
  // programme for inclusion.
  EXPECT_EQ(reason(psychologist, "Psicólogo(a) Organizacional", "São Paulo, SP", "", R"(Modalidade: Presencial
Buscamos psicólogo(a) com CRP ativo.
Nosso Programa de Inclusão de pessoas com deficiência apoia cada colaborador.
Todas as nossas vagas também são abertas a PCD.)"),
            "");
  // The remote teams belong to other parts of the company; the job itself is "presencial", as the
  // cook wants it.
  EXPECT_EQ(reason(cook, "Cozinheira Industrial", "Porto Alegre/RS", "", R"(Vaga presencial, escala 6x1.
Responsabilidades: preparo de refeições, controle de estoque.
Benefícios: VT, VR, plano de saúde. Apoiamos times remotos em outras áreas da empresa.)"),
            "");
  // San Francisco lies in the state she asks for, though her home is another city.
  EXPECT_EQ(reason(nurse, "Registered Nurse (RN) - ICU", "San Francisco", "onsite", R"(Sign-on bonus!
Candidates must reside in California or be willing to relocate.
Requirements: active RN license, BLS and ACLS.)"),
            "");
  // A remote job at a city's office is open in the whole country.
  EXPECT_EQ(reason(engineer, "Desenvolvedora Elixir/Phoenix", "São Paulo, SP", "remote", "Trabalho 100% remoto."), "");
}

// The whole message is compared, so a change of its wording breaks these tests.
TEST(WholePostings, UnsuitableOnesGo) {
  // The line that states the model of work outweighs the later sentence about a team that works
  // remotely.
  EXPECT_EQ(reason(engineer, "Software Engineer", "Brazil", "", R"(Sobre a vaga
Modelo de trabalho: Híbrido (3x na semana em São Paulo)
Nosso time trabalha de forma remota com clientes do mundo todo.)"),
            "work mode hybrid conflicts with preference remote");
  // The way of working fits, but a remote job in Spain isn't open to somebody who wants Brazil.
  EXPECT_EQ(reason(engineer, "Ingeniero de Software", "España", "remote", "Trabajo remoto."),
            "location España is outside preferred locations");
  // Here a short line of its own reserves the job, unlike "também são abertas a PCD" above.
  EXPECT_EQ(reason(psychologist, "Psicóloga Hospitalar", "Campinas", "",
                   "Sobre nós: rede de hospitais.\nVaga PCD\nCRP ativo."),
            "only open to people with disabilities (PCD)");
  // Title and trade fit, so the place alone decides.
  EXPECT_EQ(reason(nurse, "Registered Nurse", "Austin, TX", "onsite", "Nights."),
            "location Austin, TX is outside preferred locations");
}

}  // namespace
}  // namespace quillon::judge
