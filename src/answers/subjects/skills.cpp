#include <algorithm>
#include <set>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/levels_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/qualifications.h"

// What he can do, and what proves it.
namespace quillon::answers {
namespace {

// "Yes, category B" is "Only B", and a yes to any licence for a car.
int chooseLicence(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentDriversLicense, value, options, question); i >= 0) return i;
  static const Pattern letters(R"(\b([A-E])\b)");
  const auto categories = [](std::string_view text) {
    std::set<std::string> found;
    for (const Match& match : letters.findAll(text)) found.emplace(match[1]);
    return found;
  };
  const std::set<std::string> own = categories(value);
  int found = -1;
  for (size_t i = 0; i < options.size() && !own.empty(); ++i) {
    if (categories(options[i]) != own) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  if (found >= 0 || options.size() != 2) return found;
  // "Licence held; No licence"
  const auto denies = [](std::string_view option) { return PolarityOf(Normalize(option)) == Polarity::No; };
  const Polarity polarity = PolarityOf(Normalize(value));
  if (denies(options[0]) == denies(options[1]) || (polarity != Polarity::Yes && polarity != Polarity::No)) return -1;
  return denies(options[0]) == (polarity == Polarity::No) ? 0 : 1;
}

// "Do you have experience with Kafka?" The question without what the profile lists must ask for nothing else.
std::string listed(const Asked& asked, std::string_view subject, const std::vector<std::string>& names) {
  bool found = false;
  const auto without = [&](std::string_view said) {
    std::string rest = fmt::format(" {} ", Normalize(said));
    for (const std::string& known : names) {
      if (known.size() < 4 || !text::contains(rest, known)) continue;
      rest = text::replaceAll(rest, known, "  ");
      found = true;
    }
    return rest;
  };
  Said said = asked.said();
  said.asks = without(asked.question);
  if (found) {
    said.beside.clear();
    said.all = said.asks;
  } else {  // "We use Kafka. Do you know it?"
    said.beside = without(asked.beside);
    said.all = without(asked.all);
  }
  if (!found) return "";
  const Reading reading = read(subject, said, "", asked.tongue);
  return reading.whole && !reading.reversed && !reading.details ? yesOrNo(asked, subject, true) : "";
}

// The certificates that the profile lists, of those that are offered.
std::string certificates(const Asked& asked) {
  const auto& own = asked.profile().Certs;
  if (typesText(asked.control)) return text::join(own, ", ");
  std::vector<std::string> chosen;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options)
    if (std::ranges::any_of(own, [&](const std::string& one) { return Normalize(one) == Normalize(option.Label); }))
      chosen.push_back(option.Label);
  return text::join(chosen, ", ");
}

// Of the tools that are offered, those that the profile lists.
std::string tools(const Asked& asked) {
  std::vector<std::string> known;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options)
    if (std::ranges::any_of(asked.profile().Skills,
                            [&](const std::string& skill) { return Normalize(skill) == Normalize(option.Label); }))
      known.push_back(option.Label);
  return text::join(known, ", ");
}

}  // namespace

std::string listedKnowledge(const Asked& asked) {
  if (std::string known = degreeIn(asked); !known.empty()) return known;
  for (const auto& [subject, names] :
       {std::pair(FactSkill, &asked.candidate().skills), std::pair(FactCertificate, &asked.candidate().certificates)})
    if (std::string known = listed(asked, subject, *names); !known.empty()) return known;
  return "";
}

std::vector<Subject> skillSubjects() {
  return {
      {.intent = IntentDriversLicense,
       .key = "drivers_license",
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "=pode dirigir, dirigir, "
             "driving test, "
             "company car+drive, drive a company car, do you drive, drive to customers, valid licence, got a driver, "
             "legally drive, can you drive, licence is essential, habilitacao+voce, dirige, categoria b, driving "
             "licence, driving license, "
             "drivers license, driver license, driving licence, driving license, drivers licence, carteira de "
             "motorista, "
             "cnh, habilitacao, licencia de conducir, carnet de conducir, licencia de manejo, carne de conducir, "
             "permiso de conducir, carta de conducao, licenca de conducao, habilitado para dirigir, habilitada para "
             "dirigir, "
             "habilitado a para dirigir, carteira de habilitacao, "
             "licensed to drive, allowed to drive, habilitado+carro",
             "", "category, class, cdl, commercial, categoria, clase"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::closed | shared::some,
                 .own =
                     R"(holder holders i_e full possession in_possession_of titular portador portadora drivers driver
                    driving license licence valid possess active in_good_standing up_to_date em_dia vigor
                    dentro_da_validade documento carteira motorista habilitacao cnh valida ativa nacional carta
                    conducao vigente habilitado habilitada dirigir licencia conducir carnet carne permiso manejo
                    valido licensed drive car vehicle get_behind_the_wheel carro coche clean full_clean
                    current_driving legal_to_drive permit dirige category categoria ligeiros category_b categoria_b
                    class_b clase_b b_licence cnh_b legally category_b_driving company_car a_company_car
                    thats_valid_in ireland uk licence_needed could_you_drive to_customers europe for_cars
                    passed_your_driving_test your_driving_test hold)",
                 .names = R"(licence license drive driving_permit cnh carteira_de_motorista carne_de_conducir
                    habilitado habilitada carta_de_conducao dirige habilitacao)",
                 .other = R"(can_you_get could_you_get would_you_get will_you_get take_to_drive points_on points_do
                    have_a_car car_and does_your do_your with_you)"},
       .choose = chooseLicence},
      {.intent = FactSkill,
       .words = {.also = shared::stated | shared::plain | shared::some | shared::closed,
                 .own =
                     R"(involve involved involves include included so_far past now anywhere any_of_your_jobs role
                    roles career own their_own your_own tried experience professional professionally proficient
                    proficiency skilled competent working hands_on knowledge familiar familiarity used worked know
                    using experiencia conhecimento conhecimentos conhece trabalhou ja_trabalhou usou sabe usar
                    conocimiento conocimientos conoces trabajado systems sistemas software tools before practical
                    production job paid work experienced know_how toolbox part_of_your_toolbox both setting projects
                    project commercially commercial worked_using exposure background expertise skills skill
                    something_youve_used something_you_have_used vivencia domina dominas programar codar pratica
                    profissionalmente projetos dia_a_dia ja_usou utilizou ja_utilizou ja_atuou familiaridade
                    familiarizado familiarizada no_trabalho no_seu_trabalho ferramenta have_any got_any
                    systems_that_use that_use jobs call_yourself call would_you_call_yourself touched ever_touched
                    touch able_to_work_with we_use we_use_a_lot use_a_lot lot do_you_know_it home something_you_know
                    something_you_know_from_practice from_practice did_you_use did have_you_done anything_with dealt
                    come_into_contact come_across mexeu mexe mexer ja_mexeu faz_parte se_vira_bem vira conhece_bem
                    usamos usamos_muito linguagem tecnologia desenvolveu ja_desenvolveu desenvolve programa programou
                    lida lidou contato teve_contato ja_teve_contato manja entende usa_bem costuma_usar
                    did_your_jobs_involve your_jobs_involve built build built_something ever_built created create
                    among_the_tools do_you_bring trabalha ou_ja alguma_experiencia alguma implemented implement
                    deployed maintained written wrote administered criou construiu implementou implantou configurou
                    met master operated operate administrate maintain demonstrated proven extensive extensively deep
                    in_depth advanced basic significant relevant recent substantial hands_on_experience
                    proven_experience comprovada avancado avancados previa anterior consistente tool ever_run emprego
                    algum profissional experiencia_profissional)",
                 .needs = R"(written wrote experience proficient skilled used knowledge familiar familiarity worked
                    know experiencia conhecimento conhecimentos conhece trabalhou conocimiento conocimientos conoces
                    trabajado comfortable experienced toolbox expertise exposure background skills vivencia domina
                    programar usou utilizou familiaridade familiarizado proficiency familiarizada competent touched
                    use done dealt work_with at_home mexeu faz_parte se_vira desenvolveu programa programou lidou
                    contato entende involve built bring among trabalha_com implemented deployed created criou
                    construiu implementou met master operated sabe run tem_pratica)",
                 .other =
                     R"(how_many how_long years learn learned taught teach managing_people describe certified without
                    home_office a_home company_does want like_to would_like interested quer gostaria should_we
                    does_your do_your)"}},
      {.intent = FactCertificate,
       .words = {.also = shared::closed,
                 .own = R"(certified certification certificate license licence licensed hold held course training
                    certificacao certificado certificada registro curso certificacion titulo)"}},
      {.intent = FactCertificates,
       .words = {.also = shared::stated | shared::some | shared::now | shared::employer,
                 .own = R"(licences licenses certifications certification certificates certificate certified
                    professional accreditations accreditation credentials exams exam passed earned obtained held hold
                    gained got received completed list name names useful could_be that_could_be relevant industry
                    licences_and licenses_and been for

                    certificacoes certificacao certificados certificado profissionais profissional conquistou obteve
                    tirou concluiu obtidas obtidos liste cite relevantes

                    certificaciones certificacion profesionales)",
                 .needs = R"(certifications certificates accreditations credentials professional_certification
                    certification_s exams_youve_passed

                    certificacoes certificados_profissionais certificados_voce certificaciones)",
                 .other = R"(expired expire need needs should want birth medical english ingles conduct how_many
                    quantas)"},
       .tell = certificates},
      {.intent = FactTools,
       .words = {.also = shared::stated | shared::plain | shared::trade,
                 .own = R"(list mark from_the_list below role would_you_bring every each tick item items
                    have_you_worked_with tools tool technologies technology professionally software platforms platform
                    systems system programs used use using worked work know experience familiar ferramentas
                    tecnologias plataformas sistemas softwares programas trabalhou usou utilizou conhece domina
                    experiencia herramientas trabajado usado utilizado conoces manejas dominas do_you_know linguagens
                    usa ou_ja_usou no_trabalho programming languages lenguajes youve_worked_with toolbox all_the_tools
                    select_all have_experience_with job jobs did skills pratica)",
                 .needs =
                     R"(used use worked know experience familiar trabalhou usou utilizou conhece domina trabajado
                    usado utilizado conoces manejas dominas toolbox tools_you_have)",
                 .other = R"(want like_to would_like interested quer gostaria should_we does_your do_your)"},
       .tell = tools},
      {.intent = FactClearance,
       .words = {.also = shared::now | shared::some,
                 .own = R"(security clearance active hold level us government)",
                 .needs = R"(clearance)",
                 .other = R"(willing obtain investigation agree able)"}},
      {.intent = FactOwnCar,
       .words = {.also = shared::now | shared::closed | shared::some,
                 .own =
                     R"(car vehicle own access transport carro veiculo proprio propria automovel viatura coche
                    vehiculo propio)",
                 .needs = R"(own_a_car own_car own_vehicle have_a_car have_a_vehicle car_of_your_own carro_proprio
                    veiculo_proprio viatura_propria tem_carro possui_carro possui_veiculo coche_propio
                    vehiculo_propio)",
                 .other = R"(rent company_car)"}},
  };
}

}  // namespace quillon::answers
