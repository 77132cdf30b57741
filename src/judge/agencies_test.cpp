/*
 * Holds IsAgency and ExcludedEmployer to tables of short English and Portuguese postings, each
 * with the answer it must get. In both tables the wordings that count come first and near misses
 * with much the same words follow, so a pattern that is widened for one phrase shows at once what
 * else it catches. The functions only read the company and the description, so no other field is
 * filled in.
 */
#include "judge/agencies.h"

#include <gtest/gtest.h>

namespace quillon::judge {
namespace {

// Some near misses are matched by a pattern and then dropped for the words in between. In "We are
// a software company for the staffing business" the words before "staffing business" hold "for",
// so the trade is somebody else's. In "looking for a consultant who builds dashboards for our
// client" the "who" makes the client a customer of the work, not of the recruiting.
TEST(Agencies, AreKnownByWhatTheySayTheyAre) {
  // The company is part of each case because its name alone can decide: "Ponte RH" is an agency
  // even with an empty text, but a company called just "RH" is not, as the pattern wants another
  // word beside it.
  const struct {
    const char *company, *text;
    bool agency;
  } cases[]{
      {"Northgate People", "Northgate People acts as an employment agency for permanent recruitment.", true},
      {"Northgate People", "Northgate People Ltd is acting as an Employment Business in relation to this role.", true},
      {"Northgate People", "We are a specialist recruitment consultancy for the building trade.", true},
      {"Northgate People", "Our client, a contractor in Leeds, is looking for a project engineer.", true},
      {"Northgate People", "We're recruiting a project engineer on behalf of our client.", true},
      {"Northgate Recruitment", "", true},
      {"Ponte RH", "Somos uma consultoria de recrutamento e seleção.", true},
      {"Ponte RH", "Nosso cliente busca analista de dados para o time de Recife.", true},
      {"Ponte RH", "Vaga de analista de dados para nosso cliente do varejo.", true},
      {"Ponte RH", "", true},
      {"Northgate People", "My client are a leading contractor in Leeds who require a Building Services Engineer.",
       true},
      {"Northgate People", "Our client Halden Services is looking for an engineer.", true},
      {"Northgate People", "On behalf of our client, we are seeking an engineer.", true},
      {"Northgate People", "An exciting opportunity has arisen with our client in Wakefield.", true},
      {"Ponte Gente", "Vaga em um de nossos clientes, do ramo de logística.", true},
      {"Northgate People", "12 month W2 contract with our client, a large retailer.", true},
      {"Ii Talent", "We're working exclusively with a hospital trust to find their next engineer.", true},
      {"Ponte Gente", "Recrutamos para importante indústria de alimentos da região.", true},
      // An employer who speaks of them.
      {"Acme", "We are working with local schools to build a new library.", false},
      {"Acme", "In this role you build dashboards for our client in Leeds.", false},
      {"Acme", "Our client services team is looking for a manager.", false},
      {"Acme", "Our Client Success Team is hiring.", false},
      {"Acme", "We are hiring for our client success team.", false},
      {"Acme", "We are looking for a consultant who builds dashboards for our client in Leeds.", false},
      {"Acme", "We are looking for a designer for our clients' shops.", false},
      {"RH", "You sell our furniture.", false},
      {"Acme", "No agencies, please: we are not a recruitment agency's client.", false},
      {"Acme", "We don't accept CVs from recruitment agencies.", false},
      {"Acme", "We are a software company for the staffing business.", false},
      {"Acme", "You visit our clients and look after their boilers.", false},
      {"Acme", "Você apresenta os resultados para nosso cliente.", false},
      {"Acme", "", false},
  };
  // EXPECT_EQ goes on after a failure, so one run lists all wrong cases; company and text are
  // printed to tell them apart.
  for (const auto& [company, text, agency] : cases)
    EXPECT_EQ(IsAgency({.Company = company, .DescriptionText = text}), agency) << company << ": " << text;
}

// The company is "Northgate People" throughout, neither excluded nor an agency by its name, so the
// text must decide. "Atuar na Vale Azul" counts only where the same text also shows an agency,
// here by "Nosso cliente busca"; without that, Vale Azul is taken for a customer.
TEST(Agencies, NameTheEmployerForWhomTheyRecruit) {
  // The answer is the name as it stands in this list, not as the posting writes it: "Halden" must
  // give "Halden Group". For "Grupo Três Rios" the pattern leaves "Grupo" out of what it captures,
  // so the name must be found by "Três Rios" too.
  const jobs::ExcludedCompanies excluded({"Halden Group", "Vale Azul S.A.", "SAP", "Grupo Três Rios"});
  const struct {
    const char *text, *found;
  } cases[]{
      {"We are recruiting on behalf of Halden, a building-services contractor.", "Halden Group"},
      {"Our client, Halden Building Services, is looking for an engineer.", "Halden Group"},
      {"Our client, a large contractor in Leeds, Halden Group, is growing.", "Halden Group"},
      {"Hiring a Senior Project Engineer for Halden in Leeds", "Halden Group"},
      {"Client: Halden Group\nSite: Leeds", "Halden Group"},
      {"You will be employed directly by Halden Group.", "Halden Group"},
      {"Estamos contratando analista de dados para a Vale Azul.", "Vale Azul S.A."},
      {"A Ponte seleciona, para a Vale Azul, analista de dados.", "Vale Azul S.A."},
      {"Nosso cliente, a Vale Azul, busca analista de dados.", "Vale Azul S.A."},
      {"Last spring we became part of the Halden Group, which now does our payroll.", "Halden Group"},
      {"Northgate Solutions is a trading name of Halden Group.", "Halden Group"},
      {"Northgate Solutions is a Halden company.", "Halden Group"},
      {"Somos uma empresa do Grupo Três Rios.", "Grupo Três Rios"},
      {"Nosso cliente busca analista. Você vai atuar na Vale Azul, em Recife.", "Vale Azul S.A."},
      {"Você será alocado na Vale Azul, em Recife.", "Vale Azul S.A."},
      {"You'll be TUPE'd to Halden in March.", "Halden Group"},
      // Neither customers nor tools.
      {"Você vai atuar na Vale Azul e em outros clientes.", ""},
      {"You'll be a member of the SAP team.", ""},
      {"You are part of the SAP project.", ""},
      {"You are a SAP business analyst.", ""},
      {"Our customers are Halden, Acme and others.", ""},
      {"We are hiring engineers to build pumps for Halden.", ""},
      {"We are recruiting for SAP consultants.", ""},
      {"Our client is looking for somebody who knows SAP.", ""},
      {"Projetos para a Vale Azul e outras empresas.", ""},
      {"You have worked for Halden Group or the like.", ""},
      {"", ""},
  };
  for (const auto& [text, found] : cases)
    EXPECT_EQ(ExcludedEmployer({.Company = "Northgate People", .DescriptionText = text}, excluded), found) << text;
  // The posting's own company is compared before the text is searched, so an empty description is
  // enough.
  EXPECT_EQ(ExcludedEmployer({.Company = "Halden"}, excluded), "Halden Group");
}

}  // namespace
}  // namespace quillon::judge
