#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/permission_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/text.h"

// Where he may work, and whose help he needs for it.
namespace quillon::answers {
namespace {

std::optional<std::string_view> learnPermission(Given& given) {
  const std::string value = given.direct();
  const Polarity polarity = PolarityOf(Normalize(value));
  if (polarity != Polarity::Yes && polarity != Polarity::No) return std::nullopt;
  const bool yes = polarity == Polarity::Yes, plain = text::fields(Normalize(value)).size() == 1;
  // What he says beside the yes may be the kind that another form wants.
  const std::string text = plain ? (yes ? "Yes" : "No") : value;
  const bool home = given.held.country == HomeCountry(given.profile);
  profile::Preferences& wishes = given.profile.Preferences;
  const bool stated = !text::isBlank(wishes.WorkAuthorization);
  if (!given.held.country.empty() && home) {
    // A no is no authorisation: stated in the profile it would also mean that no visa is needed.
    if (given.intent == IntentWorkAuthorization && !stated && yes) {
      wishes.WorkAuthorization = value;
      return LearnedProfile;
    }
    if (given.intent == IntentSponsorship && stated) {
      wishes.NeedsSponsorship = yes;
      given.forget(answerKey(given.intent, "", given.held));
      return LearnedProfile;
    }
  }
  if (given.held == Held()) return NotLearned;
  return given.save(given.intent, given.held, text);
}

std::optional<std::string_view> learnWithoutSponsorship(Given& given) {
  const Polarity polarity = PolarityOf(Normalize(given.direct()));
  if (given.held == Held()) return NotLearned;
  if (polarity == Polarity::Yes) {
    given.save(IntentWorkAuthorization, given.held, "Yes");
    return given.save(IntentSponsorship, given.held, "No");
  }
  if (polarity != Polarity::No) return std::nullopt;
  // Who can't work there without a sponsor needs one.
  if (!given.held.country.empty()) return given.save(IntentSponsorship, given.held, "Yes");
  return given.save(given.intent, given.held, "No");
}

// Who asks, how he would prove it, when and for whom he would work: what may stand in any question about the right to
// work. Each row needs one of its own words beside these.
constexpr std::string_view aroundRights = R"(
  a_fundacao a_instituicao a_prefeitura a_si a_universidade ability acceptable accepted accordance additional
  admissao admitida admitido after ainda_assim alem alguem alguma_vez_no_futuro all_employees all_staff all_the_same
  america americana americano another_permit antes anybody anyone anyway aplica apoio applicants_who applies_to
  apply_to_you applying appropriate aqui_em_portugal aqui_no arent armazem arrival arrive ask asking assim assinar
  assinatura assume assuming assumir at_any_point atende autoriza autorizacoes autorizam avancar bear_in_mind
  because before_start before_starting before_we_continue before_we_go_any_further before_we_go_further
  before_we_move_forward before_you_begin before_your_first_day beginning behalf_of_yourself belgian brasileiras
  bring british business ca candidates_who care carece carecer carry cartao_de_cidadao case certain certeza chances
  change_companies change_company change_employer change_employers change_jobs changing_employers check_find_that
  checked checking chegar choice clara class classify come comes como como_trabalhador companies comprovativo
  concern condition_of condition_of_employment conditional confirm_if confirmacao confirmar_que confirmed
  conforme_a_lei consider_applicants_who consider_candidates_who considered consigo consigo_provar conta_de_outrem
  contingent continuar continuing contratarmos contrato corporation correct corresponds counted cover covering
  covers curious da_fundacao da_instituicao da_prefeitura da_universidade dar_entrada data date day days
  de_acordo_com deal_with demora depender depois describe desde dia disponivel dizer do_banco down_the_line
  down_the_road durante duration dutch efeitos efetivamente else em_termos_de em_termos_de_lei em_termos_legais
  employ_people_with employees_must employees_need employers_help empregadores empresas engaged enquadramento ensure
  entidade entire entrada entrar equivalent escola espanhol especially estado_membro estagio estudio
  european_company even_so ever_need every everything exigida exigido exist exists expertise extend extra
  eyes_of_the_law fabrica fact factory fall falls fazer federal few ficar filial find_that_you find_you firm
  first_day_of_employment first_day_of_work first_morning first_shift fits fits_best forma french from_the_first_day
  funcao given gives go goes going_forward going_to good gostavamos_de_saber government gozar graduate great had_a
  hand hand_over handle hands happens heading headings held help_us_understand hired holds home_office hospital
  hotel hr human_resources identificacao identification identify identity if_at_all if_we_hired_you_today
  if_we_offered_you_the_job_tomorrow if_we_took_you_on if_you_accept_the_job if_you_accepted if_you_answered_no
  if_you_came_to_work_for_us if_you_join_us if_you_joined_us if_you_selected_no if_you_start if_you_started
  if_you_started_tomorrow if_you_take_the_job if_you_took_the_job if_you_were_to_join if_you_work_for_us
  if_you_worked_for_us im imediatamente imediato imigratoria immediate immediately in_line_with in_other_words
  in_the_event in_the_eyes_of_the_law include included includes including individual ingressar ingresso inicio
  interested_to_know internship isnt italian join joining keeps know_if know_if_you lab laboral law_says
  lawful_employment length leva liberada liberado liberdade licence license like_to_know like_to_know_if livre
  local_de_trabalho localidade loja look looks mainland mainland_uk maintain mais_autorizacoes make_sure manter
  match matches matters mean meet member members meses mesmo_assim meus mind_that minha minhas moment month months
  motivo mudar name names nao_apenas nao_so necessaria necessitamos_de_saber need_to_know need_to_know_if
  needs_to_know needs_to_know_if nenhum nevertheless new_permit nivel no_ambito_de no_pais no_primeiro_turno nobody
  nonetheless normal northern nos_termos_da_lei not_just not_only nota note nova novo o_banco obtained off_the_table
  offer_letter office oi on_file onboard onboarding ongoing only_consider only_employ only_hire open_market open_to
  opinion_of_the_law our_employees outro_lado own paid pais_em_que_mora pais_em_que_vive pais_onde_mora
  pais_onde_vive part part_time_or parte_da_lei pass passed_a patronal pede pela_instituicao pela_universidade
  people_who people_with period periodo permitam permite_lhe permitem_lhe person person_who personally pessoa plain
  plan planning_on plant point_of_view polish por_parte_da portuguesa portuguese possibility possible possivel post
  pre_employment precisamos primeiro primeiro_turno process processo program project projects projeto projetos
  propria proprio proprios prova provar provem proving proving_that puder purpose purposes puts qualify
  quando_comeca quando_comecar quando_comecares quem quer_saber quero_confirmar receive reconhecido reflects
  regardless regiao region relacao relevant remunerada remunerado respeitar responsavel responsible restaurante rh
  saber sao_necessarios say say_yes says_we school se_nao_e se_respondeu_nao see seek seeking seja sem_duvida
  sem_violar semanas serve shop should_join should_you_join showing shows side sign_a_contract
  sign_an_employment_contract signing similar single site sitio situacoes so so_avancamos_com so_podemos_avancar_com
  solo some some_stage somebody somebody_who someone someone_who sort sort_out spanish specific staff stand stands
  starting state states_of_america still store strictly studio such suitable suits summer sure_that switch
  take_about taken_on takes team tell_us_if temos tempo_todo terms the_agency the_bank the_college the_council
  the_foundation the_institute the_states the_trust the_university therefore things think thinking three_days
  throughout tied_up titular toda todas todo traz trazer true turn turns_out understand_your unidade vacancies
  vacancy vale varias venha verifying view vinculo vira want_to_know want_to_know_if warehouse way week weeks
  whatever when_you_arrive when_you_begin when_you_come when_you_join when_you_start whether whether_or_not
  whichever without_violating would_find_that years you_like yourself
)";

// What else may be asked about rights, visas and permits: whether he knows it, thinks so or agrees, whether others need
// one, and whatever lies elsewhere or in another company.
constexpr std::string_view asksOtherwise = R"(
  understand_that accept_that agree_that acknowledge_that aware_that realise_that realize_that do_you_understand
  do_you_accept do_you_agree do_you_think do_you_believe do_you_manage in_your_opinion important_to_you should_we
  should_you compreende_que aceita_que entende_que concorda_que ciente acha_que acredita_que voce_acha
  driving_licence driving_license drivers_license driving that_company other_company other_companies outra_empresa
  outra_companhia to_enter where_you_need where_you_would_need be_without get_a_visa_without name_of name_of_your
  sponsor_name autorizacao_da autorizacao_do permissao_da permissao_do has_the hospital_where university_where
  bank_where contractual contratual and_do_you_live and_are_you e_mora e_reside
)";

}  // namespace

std::vector<Subject> permissionSubjects() {
  const auto otherwise = [](std::string_view more) { return keptForever(fmt::format("{} {}", asksOtherwise, more)); };
  return {
      {.intent = IntentAuthorizedWithoutSponsorship,
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "without further permission, without sponsoring, without+permit, sem+patrocinador, no visa needed, "
             "without+sponsorship, sin+visado, sin+visa, sem+visto, without+sponsor, without+visa, sem+patrocinio, "
             "sin+patrocinio"}},
       .words = {.also = shared::open | shared::plain | shared::now | shared::places | shared::permission |
                         shared::employer | shared::closed | shared::trade | shared::some,
                 .around = aroundRights,
                 .own = R"(without without_sponsorship without_the_need sem sem_necessidade sin sin_necesidad
                    any_visa_support visa_support help sem_ajuda sin_ayuda without_a_sponsor needing without_a_visa
                    without_visa with_no_need sem_visto sin_visado with_no_sponsorship no_sponsorship without_a_permit
                    free_to_work without_us_sponsoring without_the_company_sponsoring without_a_company_sponsoring
                    without_anyone_sponsoring without_needing sem_precisar sem_precisares sem_precisar_de sem_que
                    without_our_help without_help without_being_sponsored will_not_need_sponsorship will_not_need
                    and_will_not_need do_not_need and_do_not_need will_not_require and_will_not_require wont_need
                    and_wont_need without_any_visa requiring requires_no no_visa visa_free work_without_a_visa
                    without_waiting_for_a_permit without_waiting_for_a_visa without_waiting comecar iniciar
                    without_sponsoring without_sponsoring_anything sponsoring contrato without_further_permission
                    without_permission further no_visa_sponsorship no_permit needs_no doesnt_depend_on
                    does_not_depend_on doesnt_depend does_not_depend independent_of nao_dependa nao_dependa_de
                    nao_depende nao_depende_de mesmo_assim ainda_assim sem_ele sem_isso sem_mais sem_qualquer
                    sem_pedir sem_esperar sem_ter_de pedir esperar pedido ajuda_de patrocinadora without_it
                    without_that do_not_require dont_require dont_need wont_require without_having_to without_applying
                    applying without_any waiting i_do_not_need i_do_not_require i_dont_need i_dont_require
                    i_will_not_need i_will_not_require i_wont_need i_wont_require i_would_not_need i_would_not_require
                    i_wouldnt_need i_wouldnt_require you_do_not_need you_do_not_require you_dont_need you_dont_require
                    you_will_not_need you_will_not_require you_wont_need you_wont_require you_would_not_need
                    you_would_not_require you_wouldnt_need you_wouldnt_require available can_not_offer cannot_offer
                    cannot_sponsor cant_offer cant_sponsor do_not_hold_a do_not_offer do_not_sponsor does_not_offer
                    does_not_sponsor doesnt_offer doesnt_sponsor dont_hold_a dont_offer dont_sponsor is_not_available
                    is_not_offered is_not_open_to isnt_available isnt_offered isnt_open_to loja nao_conseguimos
                    nao_oferece nao_oferecemos nao_patrocina nao_patrocinamos nao_podemos_patrocinar nao_temos_como
                    no_sponsorship_is_available no_visa_sponsorship_is_available not_able_to_offer not_able_to_sponsor
                    not_available not_offered not_open_to not_possible oferecemos unable_to_offer unable_to_sponsor
                    unfortunately will_not_sponsor wont_sponsor depender sem_depender sem_depender_de
                    if_we_didnt_sponsor if_we_did_not_sponsor if_no if_there_is_no were without_one if_we_dont_sponsor
                    if_we_cant_sponsor without_us sem_esperar_por sem_autorizacoes sem_outras sem_mais_autorizacoes
                    new we_dont_sponsor we_do_not_sponsor given_that_we_dont_sponsor given_that_we_do_not_sponsor
                    no_employer_sponsorship with_no_employer_sponsorship no_sponsorship_is_needed
                    so_that_no_sponsorship dont_need_sponsorship off_the_table ninguem sem_que_ninguem
                    if_we_offered_no if_we_offer_no offered_no general_work_permit critical_skills_permit certificate
                    lmia tier_2 tier_2_visa tier_5 ep petition without_a_new without_a_new_visa_petition clt
                    em_seu_nome em_teu_nome bancar visa_front sem_pedir_nova_autorizacao patrao liberdade)",
                 .names =
                     R"(no_sponsorship without_sponsorship without_a_permit without_a_visa without_a_work_permit
                    sem_visto sin_visado without_us_sponsoring without_the_company_sponsoring
                    without_a_company_sponsoring without_anyone_sponsoring without_being_sponsored and_will_not_need
                    and_do_not_need and_will_not_require and_wont_need sem_precisares sem_precisar without_any_visa
                    without_needing_a_permit without_needing_a_visa without_waiting_for_a_permit
                    without_waiting_for_a_visa without_sponsoring without_further_permission all_the_same regardless
                    mesmo_assim ainda_assim sem_sponsorship sem_depender sem_patrocinio without_a_sponsor
                    no_visa_sponsorship we_dont_sponsor_visas we_do_not_sponsor_visas no_employer_sponsorship
                    sem_mais_formalidades independe_de_patrocinio sem_que_ninguem)",
                 .needs =
                     R"(without sem sin no_sponsorship no_visa no_need no_permit will_not_need do_not_need dont_need
                    wont_need will_not_require do_not_require dont_require wont_require requires_no needs_no visa_free
                    all_the_same regardless nonetheless nevertheless anyway even_so still_be still_work mesmo_assim
                    ainda_assim doesnt_depend does_not_depend independent on_your_own_right nao_dependa nao_depende
                    dispensa if_we_didnt if_we_did_not if_no if_there_is_no if_we_cant if_we_dont independe offered_no)",
                 .other = otherwise(
                     R"(aceita aceitas aceitaria aceitarias sem_contrato without_a_contract would_you_accept)")},
       .value = withoutSponsorship,
       .choose =
           [](std::string_view value, const OptionTexts& options, std::string_view question) {
             return chooseRight(IntentAuthorizedWithoutSponsorship, value, options, question);
           },
       .learn = learnWithoutSponsorship},
      {.intent = IntentSponsorship,
       .key = "needs_sponsorship",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "employment+visa, pay for a visa, visa if, transfer your h 1b, transfer+h1b, support+authorization, "
             "permit+necessary, permit+needed, visa+necessary, visa process, visa costs, need permission, "
             "must you hold+permit, involved+visa, visa from us, stay require, rely on visa, permit from us, "
             "visa+condition, permit+before, visa+before, visa first, work permit+get you, employment permit, "
             "visto+trabalhar connosco, tratar de+visto, autorizacao+contratar, exige+autorizacao, teriamos+visto, "
             "permit+hinge, visa+hinge, permit for you, visa for you, visa+needed, visa assistance, petition, "
             "immigration paperwork, employing you+visa, visa+required, sponsorship, sponsor, sponsored, "
             "visa+require, visa+requires, visa+need, patrocinio, necesita visa, necesitas visa, necesitara visa, "
             "requiere visa, requieres visa, patrocine, patrocinar, visado+necesito, visa+necesito, visto+precisaria, "
             "visto+precisara, visto+precisar, visto+necessita, visado+necesitaras, visado+necesita, "
             "visado+necesitara, visado+requieres, necesitas+permiso de trabajo, gestione+permiso de trabajo, "
             "visa+apply, visa+behalf, permit+behalf, permit+apply, sponsors, sponsoring, need+work permit, "
             "need+a permit, require+work permit, immigration+support, immigration+help, visa+arrange, precisa+visto, "
             "preciso+visto, necesitas+visado"}},
       .words = {.also = shared::open | shared::plain | shared::now | shared::places | shared::permission |
                         shared::employer | shared::closed | shared::trade | shared::some,
                 .around = aroundRights,
                 .own =
                     R"(apoio_da_empresa para_obter restriction restrictions o_1 e_3 l_1 j_1 f_1 opt cpt stem
                    including immigration_related visa_related or_will_you_ever will_you_ever restricao restricoes
                    restriccion restricciones behalf unless unable_to_work_in help support unable_to_work em_seu_nome
                    en_tu_nombre file petition assistance assist pay_for transfer renew paperwork ajuda_da_empresa
                    ayuda_de_la_empresa depend is_something green_card apply_for_a_blue_card necessario rely count_on
                    so have_to_arrange before precisaremos needing other authorities hiring apply_for_one step_in
                    dependent_on tied_to falta esperar obtencao pedido bancar pago pagar permanencia
                    mais_para_a_frente mais_para_frente para_frente necessidade mean means extend extension wait
                    waiting ask asking employ fazer first your_employer_now_or_later
                    your_employer_now_or_in_the_future sponsored_by_your_employer_now_or_later aceitar apply_to_the
                    yours cant_offer cannot_offer can_not_offer dont_offer do_not_offer unable_to_offer
                    not_able_to_offer get_you_a get_one hinges_on teriamos exige implica contrata_lo_a por_si
                    por_nossa_parte a_nossa_ajuda must only any_stage at_any_stage get_a_visa necessary get_involved
                    get_involved_in wed_have_to costs when_you_need time_when who looking_for have_to_pay_for
                    if_it_hires_you if_it without_sponsoring necessitar seeking looking_for_a_company obtain
                    if_we_sponsored if_we_sponsor only_if we_dont_sponsor general_work_permit critical_skills_permit
                    certificate tier_2 tier_2_visa tier_5 ep few application applications h_1b_visa h_1b_status
                    commence begin commencing_sponsoring h_1b_or employment_visa_status_e_g vira_a_exigir
                    apply_for_permission have_to_apply_for must_apply have_to_apply need_to_have_a_permit if_no if_not
                    if_you_answered_no if_you_selected_no se_nao caso_nao se_a_resposta_for_nao)",
                 .names =
                     R"(sponsor sponsors sponsorship sponsored sponsoring need_a_visa need_a_permit need_a_work_permit
                    get_a_work_permit get_you_a_visa get_you_a_permit depend depends depende patrocinio patrocinar
                    necesitas_visado blue_card visa_needed gestionemos tramitemos providenciarmos
                    necessita_de_autorizacao precisa_de_autorizacao rely relying visa_or_permit our_help precisaremos
                    tratar_de precisa_de_algum petition visa_assistance in_need_of_visa need_visa require_a_visa
                    need_a_work_visa require_a_work_visa visa_paperwork immigration_support immigration_paperwork
                    would_you_need_it employment_permit get_you_a_work_permit teriamos_de_tratar hinge
                    pedir_uma_autorizacao would_we_have_to_get visa_from_us arrange_a_visa get_a_visa permit_from_us
                    permit_paperwork paperwork_from_us paperwork_so permit_necessary permit_needed visa_necessary
                    need_permission must_you_hold necessary_for_you transfer_your need_help help_from_the_company
                    help_from_an_employer need_our_support exige exigir depender dependera visto bancado
                    pedir_autorizacao support_to_obtain employment_here_rest rest_on_a_visa pay_for_a_visa
                    necessitar_de_autorizacao precisar_de_autorizacao require_a_permit must_you_obtain get_a_permit
                    needs_a_permit needs_a_visa requires_a_permit visa_to_work permit_to_work visa_work_permit
                    apply_for_permission need_to_have_a_permit need_one_for_ireland falta_lhe_alguma_autorizacao lmia
                    permit_application visa_application patrocine visa_be_necessary have_to_apply_for_a_visa
                    have_to_apply_for_a_permit)",
                 .turns = R"(free_from free_of independent_of nao_precisa nao_precisas nao_precisara nao_vou_precisar
                    nao_vai_precisar nao_necessita nao_vou_necessitar nao_depende dispensa dispensas dispenso
                    independe independer independente_de independa sem_precisar)",
                 .needs =
                     R"(sponsor sponsors sponsored sponsoring sponsorship sponsorships petition petitions need needs
                    needed needing require requires required requiring depend depends dependent rely relies relying
                    reliant hinge hinges rest rests must have_to has_to had_to necessary necessity condition
                    conditional involve involved involvement get_you get_a get_one get_some apply applying arrange
                    obtain transfer pay_for help support assistance tied_to visa_process visa_costs visa_from
                    permit_from visa_application subject_to count_on sort_out take_care_of look_after wait
                    mean_getting patrocinio patrocinios patrocinar patrocine patrocinado patrocinada patrocinador
                    patrocinadora patrocinemos patrocinasse patrocina patrocinaria precisa precisas preciso precisar
                    precisara precisaria precisarei precisaremos precisariamos precisamos precise precisarias
                    precisaras necessita necessitas necessito necessitar necessitara necessitaria necessitarei
                    necessidade necessario necessaria depende dependo depender dependeria dependera exige exigir
                    exigira exigiria exija implica implicar implicaria implicara obriga tratar trate trataremos pedir
                    pede pedido obter obtencao falta esperar aguardar cuidar cuide solicite solicitar providenciar
                    providencie providenciarmos teremos teriamos bancado bancar custear gestione gestionar gestionemos
                    tramite tramitar tramitemos necesita necesitas necesito necesitara necesitaras necesitaria
                    necesitarias necesitar requiere requieres requiero requeriras blue_card with_a_visa contingent
                    responsible only_if carece exigido exigida plan_on lmia vira apoio arranged)",
                 .other = otherwise(
                     R"(are_you_authorized are_you_legally are_you_currently are_you_eligible are_you_entitled
                    do_you_have_the_right do_you_have_authorization do_you_have_a_valid tem_autorizacao
                    possui_autorizacao tem_permissao possui_permissao tienes_permiso tienes_autorizacion cuentas_con
                    have_a_work_permit have_a_permit current_visa have_you_been been_sponsored you_sponsor you_pay
                    yourself can_you_start could_you_start prove proves proving prova provar provem comprovar
                    comprovativo have_the_paperwork have_the_papers have_the_documents able_to_show anyone_else checks
                    all_the_same regardless nonetheless nevertheless even_so mesmo_assim ainda_assim can_you_work
                    could_you_work can_you_still could_you_still are_you_able_to would_you_be_able do_you_know
                    to_change have_we visa_costs_paid do_you_have_it do_you_currently_have_it do_you_have_one
                    do_you_have_this do_you_have_that do_you_already_have do_you_hold do_you_have_either
                    are_you_allowed does_anyone anyone_on on_your_team time_off is_anyone has_anyone are_you_free
                    not_only free_to_work reason_you reason_why have_you_read)")},
       .value = [](const Asked& asked) { return permission(asked, IntentSponsorship); },
       .choose = [](std::string_view value, const OptionTexts& options,
                    std::string_view question) { return chooseRight(IntentSponsorship, value, options, question); },
       .learn = learnPermission},
      {.intent = IntentWorkAuthorization,
       .key = "work_authorization",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "situacao regularizada, situacao regular, brasileiro ou+rne, brasileiro ou+rnm, restrictions+working in, "
             "restrictions+work in, without restriction+work, citizen+leave to remain, citizen+settled status, "
             "citizen+alien authorized, brasileiro ou+visto, brasileiro a ou+visto, brasileiro a ou+rnm, brasileira "
             "ou+visto, cidadania+visto, citizen+work visa, "
             "citizen+valid visa, citizen+residence permit, cidadao+autorizacao, cidada+autorizacao, "
             "nacionalidade+autorizacao, immigration status, work status, legal status, employment authorization, "
             "citizenship status, residence status, situacao legal, estatuto+trabalhar, enquadramento legal, "
             "status+eligible, status+work for, entitlement to work, direito a trabalhar, direito ao trabalho, "
             "direito de trabalhar, estatuto de imigracao, residencia e trabalho, basis+working in, basis+work in, "
             "titulo+trabalhar em, status+employment, right to take up, autorizacao+contratado, right to be employed, "
             "permission thats needed, clear to work, employment contract+put, free to accept, papeis+trabalhar, "
             "law+hiring, payroll+legally, registrado+carteira, take up employment, visto+ou nacionalidade, "
             "freedom of movement, breaking the law, paperwork+start, papers+start, hire you without breaking, "
             "legally+work, law let, law+work, immigration steps, labour market, labor market, residence title, "
             "everything you need to work, nothing stands, documentacao permite, legislacao permite, "
             "requisitos legais, trabalhe no, access to+labour, legal reasons, reasons+work, barred, "
             "immigration rules, proof+eligibility, employ you, lawfully employ, legally speaking, papers in order, "
             "legal right, residir e trabalhar, contratado+sem mais, territorio+trabalhar, may you work in, "
             "legalmente, working rights, permission+work, documents+work, employment+legally, eligible+employment, "
             "eligibility+employment, free to work, free to take up, cleared to work, legal hurdle, "
             "lawfully entitled, documentos+trabalhar, condicoes legais, regularizado+trabalhar, entitled+employment, "
             "permitted+employed, authorisation to work, work authorisation, legally authorized, legally authorised, "
             "legally eligible, work permit, autorizacao de trabalho, autorizacao+trabalhar, autorizacion+trabajar, "
             "permiso+trabajar, permissao+trabalhar, permissao de trabalho, permiso de trabajo, derecho a trabajar, "
             "autorizacion de trabajo, preventing+work, impida+trabajar, documentacao+trabalhar, "
             "trabajar+sin restricciones, trabalhar+sem restricoes, work+without restrictions, authorized+work, "
             "authorised+work, authorization+work, eligible+work, eligibility+work, autorizado+trabalhar, "
             "autorizada+trabalhar, autorizado+trabajar, autorizada+trabajar, impedimento legal, "
             "impedimento+trabalhar, impedimento+trabajar, lawfully+job, lawfully+work, legally+job, "
             "legally+employed, entitled+work, permitted+work, allowed+work, permissao+contratado, "
             "permissao+contratada, legal+contratado, legal+contratada, right+work, limits+work, work+papers"},
            {kind::combobox,  // the right to work in other words, of which only a list of rights can hold the answer
             "status+working in, capacity+work in, estatuto legal, situacoes+trabalhar em, situacao+visto"}},
       .words = {.also = shared::open | shared::plain | shared::now | shared::places | shared::permission |
                         shared::problems | shared::employer | shared::closed | shared::trade | shared::some,
                 .around = aroundRights,
                 .own =
                     R"(you_to_work what_about lawful cidadania free_to_work citizenship laws allow_you let_you
                    anywhere nacionalidade nationality irish brasileira brasileiro que_permita tomorrow
                    without_any_legal_hurdle free_to_take_up everybody_we_hire ou_titulo stamp_4 stamp_1 eea swiss
                    reason_why reasons_why any_legal_reasons employ you_couldnt why_you_couldnt why_you_cant
                    you_cant_work why_you_cannot law_let_you let_you_work_for_us without_any_immigration_steps any
                    if_asked asked without_breaking_the_law american european_company freedom_of_movement
                    employers_must_see must_see see_before_you_start payroll put clt regime_clt como_clt pela_clt
                    via_clt em_clt not_tied not_tied_to not_bound not_bound_to not_limited not_limited_to
                    not_restricted_to not_linked_to nao_esteja nao_esteja_ligada_a nao_esteja_vinculada_a
                    nao_esteja_limitada_a nao_ligada_a nao_vinculada_a nao_limitada_a nao_esta_ligada_a nao_dependa
                    no_matter_which sem_limite sem_limites sem_mais sem_mais_autorizacoes sem_nenhum sem_nenhuma
                    sem_qualquer sem_nenhum_impedimento sem_impedimento sem_impedimentos sem_nenhum_impedimento_legal
                    sem_impedimento_legal quanto portugues fazer open spread_over settled passport passaporte
                    as_a_citizen on_our_payroll to_be_on_our_payroll duration_of_this_contract hiring
                    employment_contract u_s_employment_contract all_employers open_to_all paperwork_that_shows
                    paperwork_showing paperwork_to_prove paperwork_that_proves produce_the_paperwork
                    show_the_paperwork provide_the_paperwork bring_the_paperwork paperwork_needed_to_prove
                    paperwork_proving the_paperwork_to_show needs_the_right need_the_right needs_permission
                    needs_work_authorization needs_authorization need_to_have_the_right need_to_be_authorized who_can
                    needs_to_know_if apply_to_every apply_to_any apply_to_all cover_all_employers nada_impede
                    nada_o_impede nada_a_impede sem_problemas sem_problema sem_problemas_com_a_lei isnt_authorized
                    who_isnt_authorized anybody_who_isnt cant_hire cant_hire_anybody cant_hire_anyone cannot_hire
                    cannot_hire_anyone general_work_permit critical_skills_permit certificate lmia tier_2 tier_2_visa
                    tier_5 ep citizen_or workers only_hire workers_only isnt_limited_to isnt_tied_to
                    isnt_restricted_to isnt_bound_to arent_limited_to without_further_ado funcionario funcionario_clt
                    vinculo_clt vinculo condicao no_matter full_time_basis on_a_full_time_basis social_security_card
                    no_restriction no_restriction_on who_the_employer_is report when_you_report
                    para_a_empresa_que_quiser empresa_que_quiser liberdade patrao or_will_you_require_sponsorship
                    or_will_you_require_visa_sponsorship or_will_you_need_sponsorship
                    or_will_you_need_visa_sponsorship or_do_you_need_sponsorship or_do_you_require_sponsorship
                    or_do_you_need_visa_sponsorship or_do_you_require_visa_sponsorship or_would_you_need_sponsorship
                    or_would_you_require_sponsorship or_do_you_need_a_visa or_do_you_require_a_visa
                    or_would_you_need_a_visa ou_precisa_de_visto ou_precisa_de_patrocinio ou_necessita_de_visto
                    stamp_4_visa european_union_passport need_an need_an_existing need_an_existing_right need_existing
                    need_a_valid need_valid need_proof need_proof_of need_to_have_an need_to_have_the
                    need_the_legal_right need_legal_authorization need_a_right estrangeiro estrangeira foreigner_with
                    willing_and_able willing_and_able_to either sim yes)",
                 .names =
                     R"(allowed legal legally lawfully right_to_work permission permitted authorized authorised
                    authorization eligible entitled free_to_work work_permit autorizado autorizada permissao permiso
                    autorizacion puedes_trabajar obstacle obstacles impediment laws valid_permit allows_you_to_work
                    documents papers cleared_to_work free_to_take_up i_9 legalmente barred employ_you eligibility
                    take_up_a_job take_up_work residir_e_trabalhar podemos_contratar pode_ser_contratado
                    employing_you_in labour_market labor_market residence_title trabalhe_no
                    everything_you_need_to_work freedom_of_movement unlimited paperwork take_up_employment
                    ou_nacionalidade put_you_on_a free_to_accept clear_to_work right_to_be_employed right_to_take_up
                    law lawful entitles permits rights permissions authorisation immigration visa_status lei leis
                    legais permite permitem autorizacao autorizacoes direito direitos documento documentos papeis
                    comprovativo provar comprovar apto apta regular liberado liberada proof lets_you lack
                    contrato_de_trabalho_com may_you permitido permitida may_we_employ ter_carteira_assinada
                    com_carteira_assinada livre_de_trabalhar all_employers habilitado habilitada livre_para_trabalhar
                    any_employer any_company qualquer_empregador qualquer_empresa take_a_job every_employer stamp_4
                    passport_or_visa passport_or_work_visa passport_or_a_visa)",
                 .turns =
                     R"(barred forbidden banned prohibited legal_reasons_why why_you_couldnt why_you_cant
                    why_you_cannot proibido barrado lack lacking nao_tem nao_tens nao_possui nao_pode nao_podes
                    nao_esta_autorizado nao_esta_autorizada tied_to bound_to limited_to restricted_to linked_to
                    ligada_a ligado_a vinculada_a vinculado_a limitada_a limitado_a restrita_a still_without
                    are_you_without without_the_right ainda_sem)",
                 .needs =
                     R"(legal legally lawful lawfully law laws right_to rights the_right permission permissions permit
                    permits permitted authorized authorised authorization authorisation authorizations authorisations
                    eligible eligibility entitled entitlement entitles allowed allow allows cleared clear_to free_to
                    visa visas immigration paperwork papers documents documentation barred banned prohibited forbidden
                    work_status residence i_9 payroll employ_you hire_you hiring_you employing_you take_you_on
                    be_employed be_hired work_in working_in job_in employment_in employed_in work_for work_here
                    working_here labour_market labor_market freedom_of_movement breaking take_up obstacle obstacles
                    impediment barrier barriers unrestricted switch change_employers legais legalmente lei leis
                    legislacao direito direitos permissao permissoes permitido permitida permite permita permitem
                    permitam autorizado autorizada autorizados autorizacao autorizacoes autoriza autorizam habilitado
                    habilitada apto apta regular regularizado regularizada documento documentos documentacao papeis
                    visto vistos impedimento impedimentos ser_contratado ser_contratada ser_registrado ser_registrada
                    podemos_contratar contratar_voce trabalhar_no trabalhar_em trabalhar_na trabalhar_nos
                    trabalhar_aqui trabalhe_no trabalhar_neste liberado liberada comprovativo derecho permiso permisos
                    documentacion papeles visado visados ley trabajar_en puedes_trabajar autorizacion autorizaciones
                    ou_nacionalidade ou_cidadania may_you carteira_assinada livre take_a_job take_a_position
                    any_employer stamp_4 prevent_you_from without_restriction without_restrictions)",
                 .other = otherwise(
                     R"(need require precisa necessita necesitas necesita requieres requiere tratar trate providencie
                    providenciar gestione gestionar gestionemos tramite tramitar tera_de teremos our_help our_support
                    arrange organise organize paperwork patrocinar rely relying depend depends on_our do_you_have_to
                    would_you_have_to will_you_have_to have_to_apply have_to_get end expire expires be_applying
                    applying_for_a apply_for_a apply_for_permission obtain obter what_is_your how_do_you
                    do_you_work_in are_you_working_in have_you_worked permit_necessary permit_needed
                    permission_necessary permission_needed visa_necessary visa_needed necessary_for_you needed_for_you
                    must_you_hold must_you_have flexibly remotely part_time from_home agreement second_job side_job
                    operate drive checks on_behalf expiry run_out runs_out to_change do_you_know aceita aceitas
                    aceitaria aceitarias prefere contrato_atual seu_contrato tem_de_pedir tens_de_pedir pedir_visto
                    pedir_um_visto pedir_autorizacao pedir_uma_autorizacao your_employees waiting_for waiting_to
                    own_company own_business start_your_own start_a_company start_a_business run_a self_employed
                    freelance responsible_for carece carecer e_exigido exigido_visto exigida_autorizacao falta_lhe
                    lhe_falta depende_de dependeria_de are_you_open_to dirigir conduzir legal_problems legal_trouble
                    turnos is_anyone has_anyone does_anyone have_you_read next_year registro_profissional still_have
                    physically fisicamente)")},
       .value = [](const Asked& asked) { return permission(asked, IntentWorkAuthorization); },
       .choose =
           [](std::string_view value, const OptionTexts& options, std::string_view question) {
             return chooseRight(IntentWorkAuthorization, value, options, question);
           },
       .learn = learnPermission},
      {.intent = FactMayWorkIn,
       .words = {.also = shared::open | shared::permission | shared::now | shared::some,
                 .own = R"(countries places place regions region every each all where without_sponsorship
                    without_a_visa without_a_permit without_needing_a_visa without_needing_sponsorship
                    without_visa_sponsorship free_to_work paises sem_visto sem_patrocinio sem_precisar_de_visto
                    which_of_these_countries which_of_the_following_countries which_countries em_quais_destes_paises
                    em_quais_paises)",
                 .needs =
                     R"(may allowed permitted authorized authorised authorization eligible entitled right free_to_work
                    without_sponsorship without_a_visa without_a_permit without_needing_a_visa legally permission
                    autorizacao autorizado autorizada direito sem_visto sem_patrocinio sem_precisar_de_visto)",
                 .other = R"(worked need needs require requires precisa precisas precisaria right_now)"},
       .tell = mayWorkIn},
      {.intent = FactWorkStatus,
       .holds = Holds::Country,
       .words = {.also = shared::open | shared::plain | shared::permission | shared::places | shared::now |
                         shared::some | shared::employer,
                 .around = aroundRights,
                 .own =
                     R"(type citizen com_que_base tipo con_que_base describes best applies current authorization
                    eligibility permit entitled reason seguintes melhor gives situation statement categories matches
                    match comes from purposes resident none if_anything passport stand citizenship planning capacity
                    titulo quanto residente cidadao cidadania nacionalidade no_que_toca caso settled how allows im
                    classify vinculo export export_control_regulations export_laws export_control_laws itar ear
                    regulations rules under classification if_at_all at_all immigration corresponds documentacao)",
                 .needs =
                     R"(status work working authorization authorisation eligibility permit permission right rights visa
                citizen citizenship residency residence immigration legal legally employment employ entitled entitles
                stand situacao situacion trabalho trabalhar trabajo trabajar visto visado estatuto titulo direito
                derecho autorizacao autorizacion enquadramento condicao imigratoria migratoria situacoes export itar
                qualify allows)",
                 .alsoNeeds =
                     R"(status gives_you kind type base basis tipo situacao situacion authorization authorisation
                    eligibility permit right grounds category virtue entitles entitled capacity stand permission
                    estatuto titulo enquadramento condicao direito autorizacao allows how_are_you how_do_you_qualify
                    under_which situacoes export_rules export_control export_controls export_regulations export_laws
                    itar)",
                 .other = otherwise(
                     R"(which_document what_document which_documents documents_will bring applied application expire
                    expires expired run_out end ends when_did partner spouse happy like processed right_now
                    situacao_regularizada)")},
       .value = workStatus},
  };
}

}  // namespace quillon::answers
