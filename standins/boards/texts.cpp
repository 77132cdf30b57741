/*
 * Holds the fixed English and Portuguese word stock from which invented companies and postings can
 * be put together, and hands it out as read-only spans. The tables are compile-time arrays private
 * to this file; the spans at the end are the way to them from elsewhere, apart from dutiesOf,
 * which picks a list by a department's family. Roles carry a copy of their department, so the
 * departments have to be defined first. Nothing here is chosen at random or changed at run time,
 * so the spans stay valid for the whole run and can be read from several threads at once.
 */
#include "boards/texts_internal.h"

namespace quillon::standins {
namespace {

// The family is a key, not a text to show: dutiesOf compares it letter by letter. Renaming "data"
// or "engineering" here without changing dutiesOf would compile and quietly give those roles the
// general duties. The family can differ from the English name, as with "Customer Support" and
// "customer_support", so one can't be derived from the other.
constexpr Department engineering{{"Engineering", "Engenharia"}, "engineering"}, data{{"Data", "Dados"}, "data"},
    design{{"Design", "Design"}, "design"}, product{{"Product", "Produto"}, "product"},
    marketing{{"Marketing", "Marketing"}, "marketing"}, sales{{"Sales", "Comercial"}, "sales"},
    support{{"Customer Support", "Atendimento"}, "customer_support"},
    finance{{"Finance", "Financeiro"}, "finance_accounting"}, people{{"People", "Gente e Gestão"}, "hr_people"},
    operations{{"Operations", "Operações"}, "operations"}, health{{"Care", "Saúde"}, "healthcare_clinical"},
    legal{{"Legal", "Jurídico"}, "legal"};

// Pay is in thousands of US dollars, so 125 means 125,000 a year before a city's cost is applied.
// Skills are one string parted by commas; "Spring Boot" and "GitLab CI" show that a space doesn't
// end a skill, and a skill can't have a comma of its own. A row that leaves out the last value has
// junior and senior forms; Engineering Manager says false because its title is already a level.
// The three data roles stand here too, since this table is about technology and not about one
// department.
constexpr Role softwareTable[] = {
    {"Backend Engineer", "Pessoa Desenvolvedora Backend", engineering, 125, "Go, PostgreSQL, Kafka, Docker, AWS"},
    {"Backend Developer (Python)", "Desenvolvedor(a) Python", engineering, 118,
     "Python, Django, PostgreSQL, Redis, Docker"},
    {"Java Engineer", "Desenvolvedor(a) Java", engineering, 120, "Java, Spring Boot, Oracle, Kubernetes, REST"},
    {"C++ Software Engineer", "Engenheiro(a) de Software C++", engineering, 130, "C++, CMake, Linux, Git, Python"},
    {"Frontend Engineer", "Pessoa Desenvolvedora Front-end", engineering, 115, "TypeScript, React, CSS, Jest, GraphQL"},
    {"Vue Developer", "Desenvolvedor(a) Vue.js", engineering, 108, "Vue, TypeScript, Vite, CSS, Cypress"},
    {"Full Stack Developer", "Desenvolvedor(a) Full Stack", engineering, 118,
     "Node.js, React, TypeScript, MongoDB, AWS"},
    {"Mobile Engineer, Android", "Desenvolvedor(a) Android", engineering, 120,
     "Kotlin, Android, Jetpack Compose, Firebase"},
    {"iOS Engineer", "Desenvolvedor(a) iOS", engineering, 124, "Swift, SwiftUI, Xcode, Git"},
    {"Site Reliability Engineer", "Engenheiro(a) de Confiabilidade (SRE)", engineering, 138,
     "Kubernetes, Terraform, Prometheus, Linux, Go"},
    {"DevOps Engineer", "Analista DevOps", engineering, 126, "AWS, Terraform, Docker, GitLab CI, Linux"},
    {"QA Automation Engineer", "Analista de Testes (QA)", engineering, 95, "Playwright, Cypress, TypeScript, SQL"},
    {"Security Engineer", "Analista de Segurança da Informação", engineering, 135, "OWASP, Python, AWS, SIEM, Linux"},
    {"Embedded Software Engineer", "Engenheiro(a) de Software Embarcado", engineering, 122,
     "C, C++, RTOS, ARM, Python"},
    {"Engineering Manager", "Gerente de Engenharia", engineering, 170, "Leadership, Agile, Hiring, Architecture",
     false},
    {"Data Engineer", "Engenheiro(a) de Dados", data, 128, "Python, Spark, Airflow, SQL, BigQuery"},
    {"Data Analyst", "Analista de Dados", data, 85, "SQL, Python, Power BI, Excel"},
    {"Machine Learning Engineer", "Engenheiro(a) de Machine Learning", data, 145, "Python, PyTorch, Kubernetes, SQL"},
};

// Five rows here switch the junior and senior forms off, from Sales Development Representative to
// Registered Nurse. The title in Portuguese may be the same as the English one, as with Product
// Owner, so comparing the two doesn't tell which language a posting is in.
constexpr Role otherTable[] = {
    {"Product Designer", "Product Designer", design, 105, "Figma, Prototyping, User Research"},
    {"Graphic Designer", "Designer Gráfico(a)", design, 62, "Illustrator, Photoshop, Branding"},
    {"Product Manager", "Product Manager", product, 130, "Roadmaps, Discovery, SQL, Agile"},
    {"Product Owner", "Product Owner", product, 105, "Scrum, Backlog, Stakeholders"},
    {"Content Marketing Specialist", "Analista de Marketing de Conteúdo", marketing, 68, "SEO, Copywriting, Analytics"},
    {"Performance Marketing Manager", "Analista de Mídia Paga", marketing, 88, "Paid Search, Analytics, Excel"},
    {"Account Executive", "Executivo(a) de Contas", sales, 95, "Prospecting, CRM, Negotiation"},
    {"Sales Development Representative", "Pré-vendedor(a) (SDR)", sales, 58, "Prospecting, CRM, Cold Calls", false},
    {"Customer Support Specialist", "Analista de Suporte ao Cliente", support, 48, "Helpdesk, Writing, Patience"},
    {"Customer Success Manager", "Analista de Sucesso do Cliente", support, 82, "Onboarding, CRM, Presentations"},
    {"Accountant", "Contador(a)", finance, 70, "Bookkeeping, Excel, Tax"},
    {"Financial Analyst", "Analista Financeiro", finance, 78, "Excel, Modelling, Budgets"},
    {"People Partner", "Business Partner de RH", people, 88, "Employee Relations, Hiring, Labour Law", false},
    {"Technical Recruiter", "Tech Recruiter", people, 75, "Sourcing, Interviews, ATS"},
    {"Operations Coordinator", "Coordenador(a) de Operações", operations, 62, "Planning, Excel, Suppliers", false},
    {"Warehouse Associate", "Auxiliar de Logística", operations, 38, "Picking, Packing, Forklift", false},
    {"Registered Nurse", "Enfermeiro(a)", health, 82, "Patient Care, Triage, Records", false},
    {"Legal Counsel", "Advogado(a)", legal, 120, "Contracts, Privacy, Negotiation"},
};

// The cost takes in both the currency and the local level of pay, so it isn't an exchange rate. A
// role with pay 125 comes to 250 thousand reais in São Paulo (125 × 2.0) and to 50 thousand euros
// in Lisbon (125 × 0.4). Whoever changes a currency must change the cost with it; Buenos Aires,
// for one, is reckoned in US dollars. The weights are shares of their sum and not per cent: they
// add up to 85, of which the eight Brazilian cities have 31. Region codes are text because some
// are digits, like "11" for Lisboa.
constexpr City cityTable[] = {
    {"São Paulo", "São Paulo", "SP", "Brazil", "BR", "BRL", 2.0, 10},
    {"Rio de Janeiro", "Rio de Janeiro", "RJ", "Brazil", "BR", "BRL", 1.9, 4},
    {"Belo Horizonte", "Minas Gerais", "MG", "Brazil", "BR", "BRL", 1.7, 4},
    {"Curitiba", "Paraná", "PR", "Brazil", "BR", "BRL", 1.7, 3},
    {"Florianópolis", "Santa Catarina", "SC", "Brazil", "BR", "BRL", 1.75, 3},
    {"Recife", "Pernambuco", "PE", "Brazil", "BR", "BRL", 1.5, 3},
    {"Porto Alegre", "Rio Grande do Sul", "RS", "Brazil", "BR", "BRL", 1.65, 2},
    {"Campinas", "São Paulo", "SP", "Brazil", "BR", "BRL", 1.8, 2},
    {"Lisbon", "Lisboa", "11", "Portugal", "PT", "EUR", 0.4, 4},
    {"Porto", "Porto", "13", "Portugal", "PT", "EUR", 0.37, 2},
    {"New York", "New York", "NY", "United States", "US", "USD", 1.15, 6},
    {"Austin", "Texas", "TX", "United States", "US", "USD", 1.0, 4},
    {"San Francisco", "California", "CA", "United States", "US", "USD", 1.25, 5},
    {"Denver", "Colorado", "CO", "United States", "US", "USD", 0.97, 2},
    {"Toronto", "Ontario", "ON", "Canada", "CA", "CAD", 1.0, 3},
    {"Berlin", "Berlin", "BE", "Germany", "DE", "EUR", 0.62, 5},
    {"Munich", "Bavaria", "BY", "Germany", "DE", "EUR", 0.68, 2},
    {"London", "England", "ENG", "United Kingdom", "GB", "GBP", 0.62, 5},
    {"Dublin", "Leinster", "L", "Ireland", "IE", "EUR", 0.66, 2},
    {"Amsterdam", "Noord-Holland", "NH", "Netherlands", "NL", "EUR", 0.6, 3},
    {"Barcelona", "Catalonia", "CT", "Spain", "ES", "EUR", 0.42, 3},
    {"Warsaw", "Mazovia", "MZ", "Poland", "PL", "PLN", 2.0, 2},
    {"Buenos Aires", "Buenos Aires", "B", "Argentina", "AR", "USD", 0.42, 2},
    {"Mexico City", "Mexico City", "CMX", "Mexico", "MX", "MXN", 7.5, 2},
    {"Bengaluru", "Karnataka", "KA", "India", "IN", "INR", 25.0, 2},
};

// Each text is the rest of a sentence whose subject is the company, so it begins with a verb in
// the third person and has no full stop. A new row must keep that form in both languages. The
// number is a percentage from 0 to 100: at 55, some 11 of 20 postings would be in technology and
// the other 9 not.
constexpr Sector sectorTable[] = {
    {{"moves money between small shops and their suppliers",
      "cuida dos pagamentos entre pequenos comércios e seus fornecedores"},
     55},
    {{"plans the routes of delivery vans so that they drive half as far",
      "planeja rotas de entrega para que vans rodem a metade"},
     45},
    {{"helps clinics to see patients sooner", "ajuda clínicas a atender pacientes mais cedo"}, 35},
    {{"teaches mathematics to children, one small step at a time",
      "ensina matemática a crianças, um passo de cada vez"},
     40},
    {{"balances the power of rooftop panels across whole cities",
      "equilibra a energia de painéis solares em cidades inteiras"},
     50},
    {{"sells second-hand furniture that still has a long life ahead",
      "vende móveis usados que ainda têm muita vida pela frente"},
     30},
    {{"finds the holes in company networks before others do",
      "encontra falhas nas redes das empresas antes dos outros"},
     70},
    {{"tells farmers when to water and when to wait", "avisa produtores rurais quando irrigar e quando esperar"}, 45},
    {{"keeps the accounts of a hundred thousand restaurants", "cuida das contas de cem mil restaurantes"}, 50},
    {{"insures bicycles, phones and everything else that gets lost",
      "faz seguro de bicicletas, celulares e tudo o que se perde"},
     40},
    {{"writes the tools with which other people write software",
      "escreve as ferramentas com que outras pessoas escrevem software"},
     80},
    {{"runs night trains between cities that planes forgot",
      "opera trens noturnos entre cidades que os aviões esqueceram"},
     25},
};

// The beginnings have a capital and the endings below have none, so that they join without a
// space: "Alder" and "path" make "Alderpath". Some have accents, like "Ipê", so a name must go
// through slugOf before it can serve as a slug.
constexpr Text startTable[] = {
    "Alder",   "Brisa",  "Cobalt", "Duna",  "Ember",   "Fjordo", "Garoa",     "Hazel",    "Ipê",      "Juniper",
    "Kestrel", "Lumina", "Mangue", "Nimbo", "Orvalho", "Pampa",  "Quartzo",   "Restinga", "Serrana",  "Tamarin",
    "Umbu",    "Vereda", "Willow", "Xisto", "Yarrow",  "Zimbro", "Araucária", "Birch",    "Cajueiro", "Driftwood"};
// With 18 endings and 30 beginnings there are 540 different pairs. That is enough for the 300 or
// so boards of a market of Size 1, but at Size 2 there are more boards than pairs.
constexpr Text endTable[] = {"path",  "forge", "grid", "loop",  "nest", "works", "leaf",   "flow", "mark",
                             "shore", "field", "line", "stone", "port", "craft", "bridge", "lane", "well"};

// This list has six entries where the two after it have four, so an index that is good for one
// family may be out of range for another. Take the length from the span that dutiesOf returns.
constexpr Both softwareDuties[] = {
    {"Design, build and run services that thousands of people use every day",
     "Projetar, construir e manter serviços usados por milhares de pessoas todos os dias"},
    {"Review code kindly and thoroughly, and have yours reviewed",
     "Revisar código com cuidado e gentileza, e ter o seu revisado"},
    {"Write tests that catch real faults", "Escrever testes que pegam falhas de verdade"},
    {"Talk to the people who use what you build", "Conversar com quem usa o que você constrói"},
    {"Take your turn on call, about one week in six", "Participar do plantão, cerca de uma semana a cada seis"},
    {"Leave old code a little better than you found it", "Deixar o código antigo um pouco melhor do que encontrou"}};
constexpr Both dataDuties[] = {
    {"Turn scattered tables into numbers that the company can trust",
     "Transformar tabelas espalhadas em números em que a empresa pode confiar"},
    {"Build pipelines that finish before breakfast", "Construir pipelines que terminam antes do café da manhã"},
    {"Explain results to people who have five minutes", "Explicar resultados a quem tem cinco minutos"},
    {"Question figures that look too good", "Questionar números que parecem bons demais"}};
constexpr Both otherDuties[] = {
    {"Own your part of the work from the first idea to the last detail",
     "Cuidar da sua parte do trabalho, da primeira ideia ao último detalhe"},
    {"Work closely with colleagues in other teams", "Trabalhar lado a lado com colegas de outras áreas"},
    {"Keep records that others can follow", "Manter registros que outras pessoas consigam acompanhar"},
    {"Suggest how we could do things more simply", "Sugerir como fazer as coisas de forma mais simples"}};

// The two sides of a row aren't always translations: the second offers 30 days of holiday in
// English and a day off on one's birthday in Portuguese. Take one language for the whole posting,
// and don't use one side to check the other.
constexpr Both benefitTable[] = {
    {"Health insurance for you and your family", "Plano de saúde e odontológico para você e sua família"},
    {"30 days of paid holiday", "Day off no seu aniversário"},
    {"A budget for books and courses", "Auxílio para livros e cursos"},
    {"Parental leave for every parent", "Licença parental estendida"},
    {"Shares in the company", "Participação nos lucros"},
    {"Equipment of your choice", "Vale-refeição de R$ 1.100 por mês"}};

}  // namespace

// A const at namespace scope is normally private to its file. These are visible to others only
// because the header, included above, declares them extern first. They point at constant arrays,
// so they are set before any code runs and even another file's static initialisers can use them.
const std::span<const Role> softwareRoles = softwareTable, otherRoles = otherTable;
const std::span<const City> cities = cityTable;
const std::span<const Sector> sectors = sectorTable;
const std::span<const Text> nameStarts = startTable, nameEnds = endTable;
const std::span<const Both> benefits = benefitTable;

// The family is matched exactly, with regard to letter case.
std::span<const Both> dutiesOf(Text family) {
  if (family == "engineering") return softwareDuties;
  if (family == "data") return dataDuties;
  // This takes in families such as "design" and "legal", and also an empty or unknown one, so the
  // result is never an empty span.
  return otherDuties;
}

}  // namespace quillon::standins
