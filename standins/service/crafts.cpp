#include "service/crafts.h"

#include <algorithm>
#include <cstdint>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/wishes.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// `titles` name the craft for sure; `signs` are what descriptions of its work speak of. Crafts with a common `near` are
// neighbours: people go from one to the other.
struct Craft {
  std::string_view titles, signs, near;
};
constexpr Craft crafts[] = {
    // ---- software
    {"software engineer*,software developer*,engenheir* de software,engenharia de software,engenheiro a de software,"
     "programador*,programmer*,desenvolvedor*,developer*,full stack,fullstack,dev,analista de sistemas,software "
     "engineering,software architect",
     "software,codigo,code,sistemas,apis", "backend frontend mobile"},
    {"back end,backend,server side,java developer,java engineer,java,golang,python developer,python engineer,php,ruby,"
     "node js,kotlin developer,api engineer,c sharp,dotnet",
     "api,apis,microservic*,microsservic*,backend,back end,banco de dados,bancos "
     "relacionais,postgresql,mensageria,filas,"
     "jvm,message queues,distributed systems",
     "backend"},
    {"front end,frontend,interfaces,react,angular,vue,web developer,ui developer,ui engineer,javascript,typescript",
     "react,css,html,componentes,components,frontend,front "
     "end,typescript,javascript,browser*,telas,interfaces,acessiv*,"
     "accessible",
     "frontend"},
    {"mobile,android,ios,flutter,react native", "app store,play store,android,ios,swift,kotlin,flutter", "mobile"},
    {"devops,sre,site reliability,platform engineer*,infrastructure engineer*,infraestrutura,cloud engineer*,systems "
     "administrator,sysadmin,network engineer*,release engineer*,administrador de redes,engenheir* de plataforma",
     "kubernetes,terraform,clusters,on call,monitoring,ci cd,infrastructure as code", "infra"},
    {"qa,tester,test engineer*,test analyst,test automation,sdet,analista de testes,quality assurance",
     "test plans,test cases,regression,bugs,casos de teste,automacao de testes", "qa"},
    {"cybersecurity,cyber security,information security,security engineer*,security analyst*,seguranca da informacao,"
     "pentest*,soc analyst",
     "vulnerabilit*,siem,incident response,threat*", "security"},
    {"firmware,embedded,embarcad*", "firmware,microcontroller*,rtos,pcb", "embedded"},
    {"it support,help desk,helpdesk,service desk,desktop support,technical support,suporte tecnico,suporte de "
     "ti,analista "
     "de suporte,support engineer*,support technician*",
     "tickets,chamados,end users,usuarios,troubleshoot*,hardware", "support service"},
    // ---- data
    {"data engineer*,engenheir* de dados,engenharia de dados,etl,big data,analytics engineer*,data platform,data "
     "architect*",
     "pipelines,airflow,spark,data lake,warehouse,ingestion,ingestao", "data-engineering"},
    {"data analyst*,analista de dados,bi analyst*,business intelligence,analista de bi,insight,insights,reporting,"
     "analytics,data insight,product analyst*,commercial analyst*,relatorios,marketing analyst*,business analyst data",
     "sql,dashboards,reports,charts,charting,split tests,a b test*,ab "
     "tests,numbers,relatorios,indicadores,painel,paineis",
     "data-analysis"},
    {"data scientist*,data science,cientista de dados,ciencia de dados,machine learning,ml engineer*,ai engineer*",
     "models,model,modelos,machine learning,python,statistics,predictive", "data-science"},
    // ---- products and projects
    {"product manager*,product owner,gerente de produto*,head of product,product lead,group product manager,po",
     "roadmap,backlog,discovery,user stories,stakeholders,product strategy", "product"},
    {"project manager*,program manager*,programme manager*,project lead,gerente de projeto*,coordenador* de projeto*,"
     "gestor* de projeto*,scrum master,project coordinator*,pmo,project delivery,delivery manager",
     "project plan*,pmp,schedule,budget,risk*,milestone*,cronograma*,escopo", "projects"},
    {"implementation,onboarding,launch,rollout,roll out,implantacao,go live,customer success,sucesso do "
     "cliente,deployment "
     "manager",
     "go live,onboarding,rollout,implementation*,new system*,training,implantacao,kick off", "projects success"},
    {"business analyst*,analista de negocios,systems analyst*,process analyst*,analista de processos,requirements "
     "analyst*",
     "requirements,processes,process maps,workshops,requisitos,processos", "business-analysis"},
    // ---- design and communication
    {"ux,ui,product designer*,designer de produto*,interaction designer*,designer de interface*,user "
     "experience,experience "
     "designer*,ux researcher,service designer*",
     "figma,prototyp*,wireframes,usability,user research,prototip*,usabilidade", "design"},
    {"graphic designer*,designer grafico,designer grafica,art director*,diretor* de arte,illustrator*,visual designer*,"
     "brand designer*,motion designer*",
     "photoshop,illustrator,indesign,layouts,branding,pecas graficas", "graphics"},
    {"copywriter*,content,redator*,redacao,conteudo,editor,editorial,technical writer*,writer,jornalista,journalist,"
     "proofreader*,revisor*",
     "articles,writing,copy,textos,editorial,blog,newsletter", "content"},
    {"marketing,growth,demand generation,seo,brand manager,campaign manager,performance manager,trafego pago,midia "
     "paga,"
     "social media,midias sociais,communications,comunicacao,public relations,assessoria de imprensa,crm manager",
     "campaigns,campanhas,leads,brand,marca,seo,audience*,social media,newsletter", "marketing"},
    // ---- selling and serving
    {"account executive*,sales,vendas,vendedor*,sdr,bdr,business development,inside sales,executivo* de "
     "contas,executiv* "
     "comercia*,representante comercial,sales engineer*,presales,pre vendas,comercial,partnerships manager",
     "quota,prospect*,pipeline,deals,closing,metas,prospeccao,fechamento,crm", "sales"},
    {"account manager*,account director*,key account*,gerente de conta*,client manager*,relationship manager*,client "
     "partner*,client services",
     "clients,renewal*,retention,accounts,carteira,relacionamento", "sales success"},
    {"customer service,customer support,atendimento,call center,contact centre,sac,customer care,customer experience,"
     "atendente*",
     "customers,calls,tickets,clientes,chat,reclamacoes,zendesk,help article*", "service success"},
    // ---- money, law, people
    {"accountant*,accounting,contador*,contabil*,bookkeep*,accounts payable,accounts receivable,contas a pagar,"
     "financial controller*,controller,controladoria,payroll,folha de pagamento,month end,ledger",
     "month end,ledger,reconcil*,vat,balance sheet,balancete*,conciliac*,fechamento "
     "contabil,lancamentos,impostos,invoices",
     "accounting"},
    {"auditor*,audit,auditoria", "audit*,controls,auditoria*,controles internos", "audit"},
    {"financial analyst*,finance analyst*,analista financeir*,fp a,financial planning,investment analyst*,treasury,"
     "tesouraria,planejamento financeiro,finance business partner,finance manager*,finance partner*",
     "forecast*,budget*,variance*,financial model*,orcamento,projec*", "accounting finance"},
    {"tax,tributari*,fiscal,analista fiscal", "tax,tributos,icms,sped,vat", "accounting tax"},
    {"lawyer*,attorney*,advogad*,solicitor*,counsel,juridic*,legal,barrister*",
     "litigation,contracts,law,processos,contencioso,audiencias,pecas,oab,contratos,parecer*,direito,juridico,"
     "reclamacoes trabalhistas,tribunal*,court*,acordos,lawyers",
     "law"},
    {"paralegal*,legal assistant*,legal secretary,assistente juridic*,auxiliar juridic*", "filing,filings,case files",
     "paralegal"},
    {"compliance,risk analyst*,risk manager*,aml,kyc", "compliance,regulat*,aml,kyc,policies", "compliance"},
    {"recruiter*,recruit*,hiring,talent partner*,talent acquisition,recrut*,sourcer*,selecao",
     "hiring,candidates,interviews,vagas,candidatos", "recruiting"},
    {"hr,human resources,rh,recursos humanos,people partner*,people operations,hr business partner*,people "
     "manager*,people "
     "and culture,departamento pessoal,people advisor*",
     "employees,employee relations,onboarding,payroll,colaboradores,beneficios,clima", "hr recruiting"},
    // ---- health
    {"nurse*,nursing,enfermeir*,enfermagem,midwife*,health visitor*",
     "nurse*,nursing,nmc,coren,enfermag*,enfermeir*,ward*,patients,pacientes,registered nurse,caseload", "nursing"},
    {"doctor*,physician*,medico,medica,medicos,consultant physician,surgeon*,clinico geral,gp",
     "gmc,crm,diagnos*,prescri*,surgery", "medicine"},
    {"physiotherap*,fisioterap*,occupational therap*,terapeuta ocupacional,speech therap*,fonoaudiolog*,rehabilitation "
     "therap*,physical therap*",
     "hcpc,rehabilitation,reabilitacao,crefito,exercise*", "therapy"},
    {"psycholog*,psicolog*,counsellor*,psychotherap*", "therapy,counselling,crp,terapia", "psychology"},
    {"pharmac*,farmac*", "dispens*,medication*,medicines,tablets,gphc,medicamentos,crf", "pharmacy"},
    {"healthcare assistant*,care assistant*,caregiver*,cuidador*,support worker*,carer*,tecnic* de enfermagem,nursing "
     "assistant*",
     "personal care,residents,mealtimes,cuidados", "care"},
    {"dentist*,dental*,odontolog*", "dental,teeth,odontolog*", "dentistry"},
    {"veterinar*,vet", "animals,animais,pets", "vet"},
    // ---- teaching and science
    {"teacher*,professor*,lecturer*,teaching,docente*,tutor*,headteacher",
     "pupils,students,classroom,lessons,alunos,aulas,turmas,curriculum,escola", "teaching"},
    {"learning designer*,instructional designer*,training specialist*,trainer*,instrutor*,learning and development,"
     "treinamento,facilitator*,education specialist*,learning specialist*",
     "learning,courses,workshops,learners,treinamentos,cursos", "teaching learning"},
    {"researcher*,scientist*,pesquisador*,cientista,chemist*,quimic*,biolog*,microbiolog*,laborator*,lab technician*",
     "laboratory,experiments,samples,laboratorio,amostras,ensaios", "science"},
    // ---- building and making
    {"civil engineer*,engenheir* civil,engenheir* de obras,site manager*,site engineer*,construction,obras,structural "
     "engineer*,quantity surveyor*,mestre de obras,construcao",
     "construction,site,obra,obras,canteiro,concrete,medicoes,empreiteir*,building works", "construction"},
    {"architect,arquitet*,architectural", "drawings,planning permission,projetos arquitetonicos,revit", "architecture"},
    {"mechanical engineer*,engenheir* mecanic*,product design engineer*,manufacturing engineer*,process engineer*,"
     "production engineer*,engenheir* de producao,engenheir* de processos,industrial engineer*,mechanical design*,"
     "maintenance engineer*,engenheir* de manutencao",
     "cad,solidworks,tolerances,prototyp*,assembly,manufactur*,fabrica,linha de producao,lean", "mechanics"},
    {"electrical engineer*,engenheir* eletric*,electrician*,eletricista*,electronics engineer*,eletrotecnic*",
     "wiring,circuits,high voltage,switchgear,generators,substation*,bsee,instalacoes eletricas,paineis eletricos",
     "electrics"},
    {"safety,seguranca do trabalho,hse,ehs,health and safety", "nr 35,risk assessment*,accident*,epi,acidentes,hazard*",
     "safety"},
    {"mechanic*,mecanico*,maintenance technician*,tecnico de manutencao,welder*,soldador*,machinist*,operador de "
     "maquina*,"
     "machine operator*",
     "machines,repairs,maquinas,reparos", "machines"},
    {"driver*,motorista*,courier*,entregador*", "deliveries,routes,entregas,rotas,vehicle", "driving"},
    // ---- operations
    {"supply chain,logistic*,procurement,compras,buyer*,comprador*,warehouse,armazem,almoxarif*,inventory,estoque,"
     "estoquista*,purchasing,demand planner*,transport planner*",
     "stock,suppliers,inventory,deliveries,fornecedores,estoque,transporte,frete,shipment*", "logistics operations"},
    {"operations manager*,operations director*,gerente de operacoes,gerente operacional,operations lead,coo,business "
     "operations,operations coordinator*,supervisor* de operacoes",
     "kpis,processes,teams,indicadores,processos,shift*", "operations"},
    {"administrative,administrativ*,office manager*,receptionist*,recepcionista*,secretar*,personal "
     "assistant*,executive "
     "assistant*,clerk*,office administrator*,administrator",
     "diary,calendar*,filing,agenda,documentos,telefone,minutes", "office"},
    {"chef*,cook*,cozinheir*,waiter*,waitress*,garcom,garconete,barista*,bartender*,kitchen*,sous chef",
     "kitchen,menu,guests,cozinha,cardapio", "kitchen"},
    {"store manager*,shop assistant*,consultor* de moda,consultor* de vendas,vendedor* de "
     "loja,retail,loja,cashier*,caixa,gerente de loja,hotel*,housekeep*,visual merchandis*",
     "shop,store,till,customers,loja,clientes,guests", "shop"},
};
constexpr size_t count = std::size(crafts);
static_assert(count <= 64);
using Set = uint64_t;

// Words of titles that tell a subject, and not who works at it: a "Closing and Reporting Specialist" may be an
// accountant.
constexpr std::string_view hints =
    "relatorios,reporting,insight,insights,analytics,content,conteudo,communications,comunicacao,growth,legal,juridic*,"
    "interfaces,comercial,treinamento,construction,construcao,retail,loja,hotel*,editorial,fiscal,audit,auditoria,"
    "safety,"
    "javascript,typescript,java,launch,onboarding,rollout,roll out,implementation,implantacao,logistic*,compras,"
    "inventory,estoque,help desk,helpdesk,administrative,administrativ*,redacao,teaching,learning and "
    "development,obras";

Set namedIn(std::string_view text, bool hinted = true) {
  const Words words(text);
  const auto subjects = text::split(hints, ",");
  Set found = 0;
  for (size_t i = 0; i < count; ++i)
    for (const std::string_view phrase : text::split(crafts[i].titles, ","))
      if ((hinted || std::ranges::find(subjects, phrase) == subjects.end()) && words.find(phrase) != std::string::npos)
        found |= Set(1) << i;
  // What makes a developer special says more than that he is one.
  if (found & ~Set(1)) found &= ~Set(1);
  return found;
}
// Of several crafts in a title the last one is meant, in Portuguese the first: a "Pharmacy Sales Representative" sells.
Set headCraft(std::string_view title, Set found) {
  if ((found & (found - 1)) == 0) return found;
  const Words words(title);
  const bool first = words.names("de,da,do,dos,das,em,para,pessoa");
  size_t best = 0;
  Set head = 0;
  for (size_t i = 0; i < count; ++i) {
    if (!(found >> i & 1)) continue;
    for (const std::string_view phrase : text::split(crafts[i].titles, ",")) {
      const size_t at = words.find(phrase);
      if (at == std::string::npos) continue;
      const size_t place = 1 + (first ? words.text().size() - at : at);
      if (place > best) best = place, head = 0;
      if (place == best) head |= Set(1) << i;
    }
  }
  return head;
}

// "Engineer" of "Engineer, Payments (Remote)": what stands behind tells for whom, and at most hints at the craft.
std::string_view headOf(std::string_view title) {
  static const Pattern end(R"(\s*[,(|/]|\s[-–—]\s|:)");
  const auto match = end.find(title);
  return match && match->start > 0 ? title.substr(0, match->start) : title;
}

bool areNear(Set some, Set others) {
  for (size_t i = 0; i < count; ++i)
    for (size_t k = 0; k < count; ++k)
      if (some >> i & 1 && others >> k & 1)
        for (const std::string_view group : text::fields(crafts[i].near))
          if (const auto theirs = text::fields(crafts[k].near); std::ranges::find(theirs, group) != theirs.end())
            return true;
  return false;
}

size_t evidence(const Words& description, const Craft& craft) {
  size_t found = 0;
  for (const std::string_view phrases : {craft.signs, craft.titles})
    for (const std::string_view phrase : text::split(phrases, ",")) found += description.names(phrase);
  return found;
}

// What tells roles of one craft apart: "trabalhista" of "Advogada trabalhista Sênior".
std::vector<std::string> specialtyOf(std::string_view role, Set wanted) {
  static const Words general(
      "manager engineer analyst specialist consultant officer assistant coordinator executive registered qualified "
      "staff "
      "associate general full time the and for of with gerente engenheiro engenheira analista especialista consultor "
      "consultora assistente coordenador coordenadora pessoa tecnico tecnica management professional profissional "
      "level "
      "remote remoto hibrido hybrid project projeto business team");
  std::vector<std::string> words;
  const Words plain(role);
  for (const std::string_view word : text::fields(plain.text()))
    if (word.size() > 3 && !general.has(word) && judge::TitleLevels(word).empty() && !(namedIn(word) & wanted))
      words.emplace_back(word);
  return words;
}

// The role is of one kind, and neither the title nor the description speaks of it, but the title of another one.
bool isOtherSpecialty(std::string_view title, std::string_view description, std::string_view role, Set wanted) {
  const auto own = specialtyOf(role, wanted);
  const Words posting(fmt::format("{}\n{}", title, description));
  return !own.empty() && !specialtyOf(title, wanted).empty() && std::ranges::none_of(own, [&](const std::string& word) {
    return posting.names(word.substr(0, std::max<size_t>(5, word.size() - 2)) + "*");
  });
}

// Whether a title holds all words of a role, whatever its level.
bool isVeryRole(std::string_view title, std::string_view role) {
  const Words words(title);
  const Words wanted(role);
  size_t held = 0;
  for (const std::string_view word : text::fields(wanted.text())) {
    if (!judge::TitleLevels(word).empty()) continue;
    if (!words.has(word)) return false;
    ++held;
  }
  return held > 0;
}

}  // namespace

Kinship KinshipOf(std::string_view written, std::string_view description, const std::vector<std::string>& roles) {
  static const Pattern both(
      R"((?i)\((?:a|o|as|os|ra|m/f|f/m|m/w/d|w/m/d)\)|/(?:a|o|as|os)\b)");  // "Engenheiro(a) de Dados"
  const std::string title = both.replaceAll(written, "");
  Set wanted = 0;
  for (const std::string& role : roles) {
    if (isVeryRole(title, role)) return Kinship::same;
    wanted |= namedIn(role);
  }
  const Set named = headCraft(headOf(title), namedIn(headOf(title), false)), hinted = namedIn(headOf(title));
  if ((named ? named : hinted ? hinted : namedIn(title)) & wanted)
    return std::ranges::all_of(
               roles, [&](const std::string& role) { return isOtherSpecialty(title, description, role, wanted); })
               ? Kinship::unknown
               : Kinship::same;
  if (named && wanted) return areNear(named, wanted) ? Kinship::similar : Kinship::other;
  if (!wanted) {  // nobody knows this craft: its family must do
    const auto families = ClassifyTitle(title).Families;
    if (families.empty() || roles.empty()) return Kinship::unknown;
    bool known = false;
    for (const std::string& role : roles) {
      const auto own = ClassifyTitle(role).Families;
      known |= !own.empty();
      if (std::ranges::find_first_of(own, families) != own.end()) return Kinship::similar;
    }
    return known || named ? Kinship::other : Kinship::unknown;
  }
  // The title has a name of its own for the work. What it is stands below.
  const Words words(description);
  size_t own = 0, best = 0;
  for (size_t i = 0; i < count; ++i) {
    const size_t found = evidence(words, crafts[i]);
    (wanted >> i & 1 ? own : best) = std::max(wanted >> i & 1 ? own : best, found);
  }
  return own >= 2 && own * 4 >= best * 3 ? Kinship::similar
         : best >= 4 && best > own * 2   ? Kinship::other
                                         : Kinship::unknown;
}

}  // namespace quillon::standins
