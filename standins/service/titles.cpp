/*
 * Sorts job titles into families of work and finds the skills that a text names, all by fixed
 * lists of words. NamesSkill decides whether one skill is named; NamedSkills asks it about each
 * skill of the list, and MainTools narrows that result down to what a job is chiefly about, with
 * the help of ClassifyTitle. Mastered gathers the skills and languages of a profile once and then
 * answers whether a skill is among them. The lists are part of the logic: their order and spelling
 * show in the results.
 */
#include "base/text.h"
#include "profile/languages.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// Words of titles in both languages, small and without accents; "*" stands for any ending. A title belongs to each
// family that it names, the first two at most.
struct Family {
  // The key is what ClassifyTitle returns; the words are separated by commas, and one entry may be
  // several words long.
  std::string_view key, words;
};
// "data" must stay first, as ClassifyTitle reads it by its index. The order also decides who is
// left out when more than two match: "Marketing, Sales and Support Lead" gets "marketing" and
// "sales" but not "customer_support".
constexpr Family families[] = {
    {"data", "data,dados,analytics,machine learning,ml,business intelligence,bi,datos,estatistic*,statistician"},
    {"design", "designer,ux,ui,product design,diretor de arte,art director,illustrator,ilustrador*"},
    {"product", "product manager,product owner,gerente de produto,produto,product lead,head of product,po"},
    {"marketing",
     "marketing,seo,growth,content,copywriter,redator*,social media,conteudo,brand,marca,publicidade,community"},
    {"sales",
     "sales,account executive,account manager,vendas,vended*,sdr,bdr,business development,comercial,pre "
     "vendas,presales"},
    {"customer_support",
     "support,suporte,customer success,atendimento,help desk,service desk,sucesso do cliente,customer service"},
    {"finance_accounting",
     "finance,financ*,accountant,accounting,contad*,contab*,fiscal,controller,audit*,tax,payroll,tesouraria,treasury"},
    {"legal", "legal,lawyer,advogad*,counsel,juridic*,compliance,paralegal,attorney"},
    {"hr_people", "recruiter,recruit*,recrut*,hr,people,talent,rh,recursos humanos,human resources"},
    {"healthcare_clinical",
     "nurse,nursing,enferm*,doctor,medic*,physician,pharmac*,farmac*,therapist,fisioterap*,clinic*,dentist*,psicolog*,"
     "caregiver"},
    {"education", "teacher,professor*,tutor,instructor,instrutor*,education,educa*,pedagog*,coach"},
    {"science", "researcher,research scientist,pesquisador*,chemist,quimic*,biolog*,laborator*,physicist,cientista"},
    {"industrial",
     "mechanic*,mecanic*,electric*,eletric*,welder,soldador*,manufacturing,maintenance,manutencao,civil,machine "
     "operator,operador*,"
     "driver,motorista,construction,obras,production,producao,technician,tecnico de,electronics,chemical"},
    {"retail_hospitality",
     "cashier,caixa,waiter,waitress,garcom,garconete,cook,cozinheir*,chef,barista,hotel,store,loja,restaurant*,"
     "housekeeping"},
    {"operations",
     "operations,operacoes,logistic*,supply chain,project manager,projetos,procurement,compras,program manager,scrum "
     "master,warehouse"},
    {"admin",
     "assistant,assistente,administrativ*,secretar*,receptionist,recepcionista,office manager,clerk,auxiliar de "
     "escritorio"},
};
// These words lead to the family "engineering", which has no row above, and to the Software flag.
constexpr std::string_view softwareWords =
    "software,backend,back end,frontend,front end,fullstack,full stack,devops,sre,site "
    "reliability,web,mobile,android,ios,cloud,platform,"
    "plataforma,qa,tester,developer,dev,desenvolv*,programad*,programmer,sistemas,security,seguranca da "
    "informacao,infrastructure,infraestrutura,"
    "python,java,javascript,typescript,golang,php,ruby,rust,kotlin,swift,react,node,salesforce "
    "developer,embedded,firmware,tech lead";

// Skills that postings name often, as they are spelled. Whole trades aren't among them: no nurse lists nursing.
constexpr std::string_view skills =
    "C++,C#,C,Go,Golang,Rust,Java,Kotlin,Swift,Scala,Python,Ruby,Ruby on Rails,PHP,Laravel,Perl,JavaScript,"
    "TypeScript,React,React Native,Vue,Angular,Svelte,Next.js,Node.js,HTML,CSS,Django,Flask,FastAPI,Spring Boot,"
    "Spring,.NET,Flutter,Android,iOS,GraphQL,REST,gRPC,SQL,PostgreSQL,MySQL,SQLite,Oracle,SQL Server,MongoDB,"
    "Redis,Elasticsearch,Kafka,RabbitMQ,Spark,Airflow,dbt,Snowflake,BigQuery,Databricks,Hadoop,AWS,Azure,GCP,"
    "Google Cloud,Kubernetes,Docker,Terraform,Ansible,Linux,Git,CI/CD,Jenkins,GitHub Actions,Prometheus,Grafana,"
    "Microservices,Distributed systems,Machine learning,Deep learning,PyTorch,TensorFlow,scikit-learn,pandas,NLP,"
    "LLM,Computer vision,Statistics,Power BI,Tableau,Looker,Excel,VBA,Figma,Sketch,Photoshop,Illustrator,"
    "User research,Prototyping,Design systems,Accessibility,Scrum,Kanban,Agile,Jira,Project management,"
    "Product discovery,Roadmaps,A/B testing,SEO,SEM,Google Ads,Google Analytics,Copywriting,E-mail marketing,"
    "HubSpot,Salesforce,CRM,Negotiation,Zendesk,SAP,ERP,TOTVS,IFRS,Budgeting,Financial modeling,LGPD,GDPR,Lean,"
    "Six Sigma,AutoCAD,SolidWorks,PLC,Selenium,Cypress,Playwright,Test automation,Penetration testing,English,Spanish";

}  // namespace

judge::TitleClass ClassifyTitle(std::string_view title) {
  const Words words(title);
  judge::TitleClass result;
  result.Software = words.names(softwareWords);
  const bool data = words.names(families[0].words);
  // A title that names data keeps the flag but not this family: "Data Platform Engineer" is
  // Software with "data" alone. Being pushed first, "engineering" takes one of the two places, so
  // just one more family fits beside it.
  if (result.Software && !data) result.Families.push_back("engineering");
  for (const Family& family : families)
    if (result.Families.size() < 2 && words.names(family.words)) result.Families.emplace_back(family.key);
  // An engineer of nothing in particular is mostly one of software.
  if (result.Families.empty() && words.names("engineer*,engenheir*,architect,arquitet*")) {
    // "Civil Engineer" doesn't get here, since "civil" has already made it "industrial"; a bare
    // "Senior Engineer" does.
    result.Families.push_back("engineering");
    result.Software = true;
  }
  return result;
}

// Works in two steps: a loose look at the words, which is enough for most skills, and then a
// search by exact spelling for those that are also everyday words.
bool NamesSkill(std::string_view text, std::string_view skill) {
  if (!Words(text).has(skill)) return false;
  // Skills that are ordinary words, too, count only as they are spelled.
  static const Words ordinary(
      "Go C R REST Excel Spring Swift Rust Sketch Ruby Lean Flask Spark React Angular Express Access Word Unity "
      "Snowflake "
      "Illustrator Accessibility Statistics SEM");
  // A skill of several words is distinct enough: "Spring Boot" passes here, while "Spring" has to
  // go through the search below.
  if (text::contains(text::trim(skill), " ") || !ordinary.has(skill)) return true;
  // Characters that carry a word on, so that "C" isn't found in "C++" or "C#", nor "Go" in
  // "Go-to-market". Bytes from 0x80 belong to letters beyond ASCII, as in "Cálculo". The cast
  // matters because isalnum is undefined for negative values.
  const auto isPart = [](char c) {
    return std::isalnum(uint8_t(c)) || c == '-' || c == '+' || c == '#' || uint8_t(c) >= 0x80;
  };
  // Looks at the text as written, capitals included. One occurrence that holds is enough; a
  // doubtful one only moves the search along.
  for (size_t at = text.find(skill); at != text.npos; at = text.find(skill, at + 1)) {
    const std::string_view before = text::trimRight(text.substr(0, at)), after = text.substr(at + skill.size());
    if ((at > 0 && isPart(text[at - 1])) || (!after.empty() && isPart(after.front()))) continue;
    // "Go beyond": any word is written large where a sentence begins.
    const bool begins = before.empty() || text::contains(".!?•*", before.substr(before.size() - 1)) ||
                        text::contains(text.substr(before.size(), at - before.size()), "\n");
    // At the start of a sentence the next word decides: a small one, as in "Go beyond", makes it
    // doubtful, while "Go, Rust" and "Go Developer" count.
    if (begins && after.size() > 1 && after.front() == ' ' && text::isLower(text::decode(after.substr(1)).rune))
      continue;
    return true;
  }
  // Reached when no occurrence held, as for "Go" in "we go further".
  return false;
}

// Tools in the title come first and keep the description from being read at all: "Backend Engineer
// (Go)" gives "Go", whatever else the posting lists.
std::vector<std::string> MainTools(const jobs::Job& job) {
  static const Words languages(
      "C++ C# C Go Golang Rust Java Kotlin Swift Scala Python Ruby PHP Perl JavaScript TypeScript .NET Android iOS "
      "Flutter");
  std::vector<std::string> tools = NamedSkills(job.Title);
  // Spoken languages are among the skills but aren't tools; "English Teacher" is left with none.
  std::erase_if(tools, [](const std::string& tool) { return !profile::LanguageOf(tool).empty(); });
  // Without tools in the title, only a software job goes on to its description; others return the
  // empty list.
  if (!tools.empty() || !ClassifyTitle(job.Title).Software) return tools;
  tools = NamedSkills(job.DescriptionText);
  // A description names much in passing, so just programming languages and platforms are kept: of
  // "Kotlin, Docker and Jira" only "Kotlin" remains.
  std::erase_if(tools, [](const std::string& tool) { return !languages.has(tool); });
  return tools;
}

// Skills, certificates and the skills of each role go into one list. Repeats may stay, as it is
// only searched for a first match.
Mastered::Mastered(const profile::Profile& profile) : skills_(profile.Skills) {
  skills_.insert(skills_.end(), profile.Certs.begin(), profile.Certs.end());
  for (const profile::Experience& role : profile.Experience)
    skills_.insert(skills_.end(), role.Skills.begin(), role.Skills.end());
  for (const profile::Language& language : profile.Languages) languages_.push_back(profile::LanguageOf(language.Name));
}

bool Mastered::has(std::string_view skill) const {
  // Languages are compared by what LanguageOf makes of both names, not by spelling. The test for
  // an empty result below keeps a skill that is no language from matching a listed one that wasn't
  // recognised.
  const std::string_view language = profile::LanguageOf(skill);
  return std::ranges::any_of(skills_,
                             [&](const std::string& own) {
                               // NamesSkill turns "Excel avançado" down, as a small word follows
                               // an everyday one at the start. So the first word is also compared
                               // by itself, and counts if the rest reads as a level.
                               const auto parts = text::cut(own, " ");  // "Excel avançado"
                               return NamesSkill(own, skill) ||
                                      (parts.before == skill && !profile::LanguageRanks(parts.after).empty());
                             }) ||
         (!language.empty() && std::ranges::find(languages_, language) != languages_.end());
}

// The result follows the order of the lists, not of the text: "Python and Java" gives "Java"
// before "Python".
std::vector<std::string> NamedSkills(std::string_view text, const std::vector<std::string>& more) {
  std::vector<std::string> found;
  const auto add = [&](std::string_view skill) {
    if (!NamesSkill(text, skill)) return;
    // Compared as Words has them, so that two spellings of a skill don't both get in.
    const bool known = std::any_of(found.begin(), found.end(), [&](const std::string& other) {
      return Words(other).text() == Words(skill).text();
    });
    if (!known) found.emplace_back(skill);
  };
  // These go first, so where both lists have a skill, the caller's spelling is the one kept.
  for (const std::string& skill : more) add(text::trim(skill));
  for (const std::string_view skill : text::split(skills, ",")) add(skill);
  return found;
}

}  // namespace quillon::standins
