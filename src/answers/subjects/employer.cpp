#include <algorithm>

#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"

// His relation to the employer.
namespace quillon::answers {
namespace {

Value relatives(const Asked& asked) {
  if (!asked.held.company.empty())
    if (Value value = asked.known.told(IntentRelatedToEmployee, {.company = asked.held.company})) return value;
  return aboutCompany(asked.question, asked.held.company, true) ? asked.known.general(IntentRelatedToEmployee)
                                                                : Value();
}

// "I work here now; I used to work here; I've never worked here"
std::string relationship(const Asked& asked, bool now, bool before) {
  constexpr uint32_t never = 1, past = 2, today = 4;
  static const Phrases words{
      {never, {"never", "no", "nunca", "nao", "not", "none", "havent", "neither"}},
      {past,
       {"used to", "former", "formerly", "previously", "before", "past", "ex", "ja trabalhei", "anteriormente",
        "antes"}},
      {today,
       {"now", "current", "currently", "still", "today", "atualmente", "atual", "hoje", "actualmente", "actual"}}};
  const uint32_t wanted = now ? today : before ? past : never;
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return words.in(normal) == wanted; });
}

Value workedHere(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question, company = asked.held.company;
  if (company.empty() || !aboutCompany(question, company, false)) return {};
  if (Value value = known.told(IntentPreviouslyWorkedHere, {.company = std::string(company)})) return value;
  // Who left it says so. While he works there, the question may mean that or not.
  const auto there = [&](const profile::Experience& role) { return companyCore(role.Company) == companyCore(company); };
  const auto& roles = known.profile().Experience;
  static const Phrases today{"currently",    "now",         "part of", "faz parte", "atualmente",
                             "formas parte", "actualmente", "current", "atual",     "actual"},
      before{"ever",    "former",  "formerly", "previous", "previously", "past",       "before",       "have you",
             "did you", "used to", "ja",       "ex",       "antes",      "alguma vez", "anteriormente"};
  const bool still = std::ranges::any_of(roles, [&](const auto& role) { return role.Current && there(role); });
  if (asked.control.Options.size() > 2)
    if (const std::string one = relationship(asked, still, std::ranges::any_of(roles, there)); !one.empty())
      return answer(one, fromProfile);
  const std::string normal = Normalize(question);
  if (std::ranges::any_of(roles, there)) {
    if (!still && today.in(normal) && !before.in(normal)) return answer("No", fromProfile);
    if (!still || today.in(normal)) return answer("Yes", fromProfile);
  }
  // A name in common may be a coincidence or a part of the group: the candidate knows what to say.
  for (const profile::Experience& role : roles)
    if (sameCompany(role.Company, company) || sharesName(role.Company, fmt::format("{} {}", question, company)))
      return {};
  return answer("No", fromProfile);
}

// "Social media (LinkedIn, Facebook)" for "LinkedIn"
int chooseSource(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentReferralSource, value, options, question); i >= 0) return i;
  const std::string normal = Normalize(value);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (normal.empty() || !HasPhrase(Normalize(options[i]), normal)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

}  // namespace

std::vector<Subject> employerSubjects() {
  return {
      {.intent = IntentReferralSource,
       .key = "referral_source",
       .traits = trait::byDefault,
       .guesses =
           {{kind::anyButFile,
             "how did you hear, how you heard, heard about, hear about, how did you find, where did you find, "
             "where did you hear, referral source, source of application, how did you learn, ficou sabendo, voce "
             "soube, voce "
             "conheceu, voce nos conheceu, voce encontrou, voce descobriu, "
             "como soube, onde soube, como conheceu, como nos conheceu, como chegou ate, como se entero, "
             "como te enteraste, donde te enteraste, donde se entero, como nos encontraste, como nos conociste, "
             "onde encontrou, encontrou essa vaga, encontrou esta vaga, onde viu, donde encontraste, teve "
             "conhecimento, "
             "tomou conhecimento, has conocido, supiste, te has enterado, como conociste, como nos has conocido, how "
             "did you "
             "come across, learn about, learned about, find out about, how did you first hear, "
             "come across, came across, voce chegou ate, get to know about, become aware, became aware, descubriste, "
             "=source, first learn, "
             "first hear, "
             "discover+job, discover+company, "
             "discover this, discover us, discover our, how+find us, por onde+vaga, por onde+conheceu, por onde soube, "
             "de que forma soube, de que forma conheceu, por donde+enterado, por donde+enteraste, por donde+conociste, "
             "soube+vaga, soube+oportunidade, conheceu+vaga, conheceu+empresa, "
             "where did you see, where did you learn, como viste, como encontraste, como encontrou, como descobriu"}},
       .words = {.also = shared::job | shared::employer,
                 .own = R"(how did hear heard about us find found out learn learned where first source come came
                    across discover get_to_know get_to discovered become became aware see saw seen advert
                    advertisement advertised listing posted recruitment_source hiring referral company posting ad
                    application como ficou sabendo soube conheceu encontrou descobriu chegou ate teve conhecimento
                    onde viu sobre anuncio tomou_conhecimento processo_seletivo empresa forma meio canal
                    atraves_de_qual selecao conhecer saber anunciada donde enteraste entero conociste conocido
                    conocio encontraste encontrado ha supiste viste por_que_medio medio a_traves_de_que enterado
                    conocer descubriste nosotros llegaste hasta this_vacancy where_did_you_come_across know_about
                    get_wind_of this_opening spot spotted notice_this_job noticed point_you_to)",
                 .needs = "how where source por_qual_canal canal por_onde de_que_forma por_qual_meio por_donde "
                          "por_que_medio como onde "
                          "ficou_sabendo teve_conhecimento tomou_conhecimento donde te_enteraste"},
       .choose = chooseSource},
      {.intent = IntentRelatedToEmployee,
       .key = "related_to_employee",
       .holds = Holds::Company,
       .traits = trait::byDefault | trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "related to+employee, related to+employees, relative+work, relatives+work, relative+employed, "
             "relatives+employed, family member+work, family members+work, family+employed, familiar+trabalha, "
             "familiares+trabalham, parente+trabalha, parentes+trabalham, parentesco, familiar+trabaja, "
             "familiares+trabajan, pariente+trabaja, parientes+trabajan, relationship+current employee, related to "
             "anyone, "
             "related to someone, relatives+employees, relative+employee, relatives+company, relatives+working, "
             "family+working, family+employee, family+work, parente+empresa, parentes+empresa, parente+trabalhando, "
             "parentes+trabalhando, parentes+trabalham, familiar+empresa, familiares+empresa, familiares+trabalhar, "
             "familiares+trabalhando, familiar+trabalhando, familiares+trabajen, familiar+trabaje, "
             "familiares+trabajando, "
             "parientes+empresa, pariente+empresa, parientes+trabajen, parientes+trabajando, familiares+compania, "
             "parientes+compania, family+works, familia+trabalha, familia+trabaja, parente+trabalha, relative+works, "
             "relatives+work, relatives+works, relative+working, related by+employee, relatives at, relative at, "
             "family at, "
             "parente+trabalhe, parentes+trabalhem, familiar+trabalhe, vinculo familiar, familiar en, familiares en, "
             "parente "
             "na, parentes na, parente no, parentes no, familiar+trabajando, familia+empresa, family+company, "
             "relative+employed, relatives+work, relatives+employed, family+employed, anybody+family, relative of "
             "yours"}},
       .words = {.also = shared::now | shared::places | shared::employer | shared::closed | shared::some,
                 .own =
                     R"(relative relatives related relation relationship family families immediate close spouse
                    partner parent parents sibling siblings in_your_family otherwise by_blood marriage
                    by_blood_or_marriage member members work works working employed employee employees anyone who
                    company us staff someone familia da_sua_familia conjuge companheiro companheira primeiro segundo
                    terceiro ate integrantes vinculo proximo proximos equipe time parente parentes familiar
                    familiares parentesco grau trabalha trabalham trabalhando trabalhar trabalhem trabalhe empresa
                    alguem funcionario funcionarios colaborador colaboradores conosco de_tu_familia tuyo conyuge
                    pareja cercano cercanos equipo plantilla nosotros pariente parientes trabaja trabajan trabajen
                    trabajando trabaje compania empleado empleados alguno anybody any_of_your do_any_of_your
                    household people_who_share_your_household algum_familiar_seu alguien kin next_of_kin cousin
                    in_laws brother sister child children wife husband through_marriage married irmao irma primo
                    casado hermano hermana)",
                 .names =
                     R"(relative relatives related family parente parentes familiar familiares pariente parientes)"},
       .value = relatives},
      {.intent = IntentPreviouslyWorkedHere,
       .key = "previously_worked_here",
       .holds = Holds::Company,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "one of our employees, "
             "been your employer, "
             "earned money at, "
             "returning to, worked for us once, "
             "ever have a job at, foi empregado, on our staff, employed you before, "
             "relacao com, employment history, relation to, vinculo com, "
             "ever employ you, former employers, drawn a salary, ever been an employee, been with us, worked with us, "
             "employ you, first job with, "
             "previously worked, previously been employed, previously employed, worked for+before, worked at+before, "
             "worked here, ever worked, ever been employed, former employee, formerly employed, been employed by, "
             "ja trabalhou, trabalhou anteriormente, trabalhou+antes, ex funcionario, ex colaborador, ha trabajado, "
             "trabajado anteriormente, trabajado+antes, ex empleado, has trabajado, ja colaborou, former+employee, "
             "current+employee, "
             "worked for+past, worked at+previously, currently employed by, employed by us, "
             "worked for us, worked for+previously, employed by+before, employed with us, have you worked at, employed "
             "here, "
             "did you ever "
             "work, have you "
             "worked for, have you worked here, "
             "have you worked with us, did you work for, did you work at, ever employed, ever held, never worked, "
             "nunca "
             "trabalhei, nunca he trabajado, an employee of, employee "
             "of, worked+in the past, "
             "ja fez parte, ja foi+empregado, ja atuou, trabalha ou ja trabalhou, has sido, sido empleado, sido "
             "empleada, "
             "ex colaboradora, ex funcionaria, "
             "ja foi+funcionario, ja foi+funcionaria, ja foi+colaborador, ja foi+colaboradora, trabajaste, "
             "payroll, ever+employed, quadro+parte, been on+staff, ja foi+funcionario a, "
             "were you employed, you worked for, you worked at, employed by, worked with us, trabalhou na, trabalhou "
             "no, trabalhou em, trabajado en, trabajado para, foi colaborador, foi funcionario",
             "", "related, relative, family, referred, familiar, parente, pariente"}},
       .words = {.also = shared::now | shared::places | shared::employer | shared::closed | shared::some,
                 .own =
                     R"(ever worked worked_with_us work previously employed before us company employee former
                    formerly subsidiaries subsidiary affiliates affiliate group companies past or_any_of were was
                    did contractor intern internship consultant temp temporary full_time whether in_any_capacity
                    any_capacity capacity held position role job previous time team trabalhou trabalhei trabalho foi
                    trabalha trabalhado anteriormente antes empresa grupo vez funcionario colaborador colaborou
                    connosco conosco passado no_passado unidade unidades filial filiais fez_parte parte equipe
                    quadro funcionaria colaboradora estagiario estagiaria estagiou prestador terceiro terceirizado
                    integrou atuou ha trabajado trabaje trabajas alguna_vez compania empleado filiales sido empleada
                    trabajaste pasado equipo plantilla becario becaria practicas formado_parte nosotros algunas
                    previamente payroll staff worked_with faz_parte_do_quadro quadro_de_funcionarios en_nomina
                    were_you in_the_last_two_years in_the_last_five_years in_the_past_two_years
                    in_the_past_five_years last years two five three months 12 at_any_time at_any_point worked_at
                    worked_for affiliated any_affiliate parent_company sister company_or_any_of_its
                    nos_ultimos_dois_anos nos_ultimos_anos em_algum_momento en_los_ultimos_anos en_algun_momento
                    ours on_our_staff employ relationship relation connection history employment_history vinculo
                    empregaticio teve contrato_de_trabalho relacion_laboral tenido member team_members associate
                    colleague part a_part_of part_of elemento membro integrante equipa colega neither present
                    in_the_past_year tive first_time is_this_the_first_time never_been employers drawn
                    drawn_a_salary salary relacao empregado empregada have_a_job did_you_ever_have_a_job_at
                    former_employer_of_yours employer esteve ja_esteve once already returning worked_for_us earned
                    money been_your_employer your_employer employees)",
                 .names = R"(worked employed employ employee staff work_for_us trabalhou colaborador funcionario
                    equipe trabajado relationship_with relation_to history_with vinculo_empregaticio
                    relacion_laboral member associate employment_history part_of parte_do_time fez_parte membro
                    equipa former_employers drawn_a_salary been_with_us relacao_com vinculo_com
                    former_employer_of_yours esteve_na_nossa returning_to earned_money_at been_your_employer
                    one_of_our_employees)",
                 .other = "worked_with worked_on trabalhou_com trabajado_con_el trabajado_con_la"},
       .value = workedHere},
  };
}

}  // namespace quillon::answers
