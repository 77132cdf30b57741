#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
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
  a_qualquer_momento a_role a_si abilities ability abrangida abrangido abrigo acceptable accepted accordance according
  acquire actividade additional additionally adicionais adicional admissao admitida admitido advertised adviser after
  agora_ou ainda_assim alem alguem algum_momento alguma_coisa alguma_vez_no_futuro algures all_employees all_staff
  all_the_same ambito america americana americano another_permit antes anunciada anunciado any_point any_time anybody
  anybody_else anyone anyway aplica apoio appear appears applicant applicants_who applies_to apply_to_you applying
  appropriate apresentar apresentem aqui_em_portugal aqui_no arent armazem arranque arrival arrive arriving ask asking
  assim assinar assinatura assume assuming assumir at_any_point at_any_time at_this_time_or atende atendes atividade
  atualmente_ou autoriza autorizacoes autorizam avancar avancarmos backed basically bear bear_in_mind because
  before_start before_starting before_we_continue before_we_go_any_further before_we_go_further before_we_move_forward
  before_you_begin before_your_first_day beginning behalf_of_yourself being belgian both branch brasileiras breach
  breaching bring bringing britain british broadly business business_day businesses by_law by_then ca candidates_who
  care carece carecer cargo carries carry cartao cartao_de_cidadao case celebracao celebrar certain certainly
  certamente certeza chance chances change_companies change_company change_employer change_employers change_jobs
  changing_employers check_find_that checked checking chegada chegar choice clara claro class classed classificada
  classificado classified classifies classify clear clearly clinic clinica come comecares comes como como_trabalhador
  companies company_backed company_s companys comparable compliance compliant complies comply complying comprovacao
  comprovativo comprovativos comprove comprovem comunitario concern concerning condition_of condition_of_employment
  conditional confirm_if confirm_whether confirmacao confirmamos confirmar_que confirmarmos confirmed confirms conform
  conforme_a_lei conformidade consegues consider_applicants_who consider_candidates_who considerada considerado
  considered consigo consigo_provar consistent consta conta_de_outrem conta_propria contingent contingent_upon
  continuar continued continuing contrata_la contrata_lo contratarmos contrate contrato contratos contratual
  corporation correct corresponds correto counted cover covered covering covers cuidado cuidamos cumpre cumpres
  curious currently_or dar_entrada data data_de_admissao data_de_inicio date date_of_hire day days de_acordo_com
  de_forma_legal deal_with definitely definitivamente deixa demora demoram dentro depender depois describe desde detem
  detentor determinada determinado devidamente dia dispoe dispomos disponivel dispor dizer documentary down_the_line
  down_the_road durante duration dutch duvida efeitos efetiva efetivamente efetivo either_currently either_now
  either_now_or else em_algum_momento em_qualquer_momento em_termos_de em_termos_de_lei em_termos_legais
  employ_people_with employees_must employees_need employer employers_help empregadora empregadoras empregadores
  empresas encaixa encaixar engaged enquadra enquadrada enquadrado enquadramento ensure entidade entidades entire
  entire_contract entrada entrar entrarmos entregar equivalent esclareca esclarecer escola espaco espanhol espanhola
  especially especificamente essentially establish established establishes establishing estado_membro estados_membros
  estagio estudio european_company even_so eventually ever_need every every_employee every_new_starter everyone
  everything exibicao exibir exigencia exigencias exigida exigido exist existente existentes exists expertise extend
  extends extra extras eyes_of_the_law fabrica fact factory fall falls fazer fazermos federal fell few ficar ficares
  filial find_that_you find_you fique firm firms first_day_of_employment first_day_of_work first_morning first_shift
  fits fits_best footing forma formal formalidade formalidades formally formalmente french from_the_first_day fulfil
  full_duration full_time funcao funcoes furnish gainful gente genuine geral gerencia given gives go goes
  going_forward going_to good gostariamos gostariamos_de_confirmar gostavamos_de_saber government goza gozar gozo
  graduate granted great had_a hand hand_over handle handling hands happen happens having heading headings held
  help_us_understand hence hipotese hire_date hired hoje_ou holds home_office hospital hotel however hr
  human_resources identificacao identification identify identity if_at_all if_we_hired_you_today
  if_we_offered_you_the_job_tomorrow if_we_took_you_on if_you_accept_the_job if_you_accepted
  if_you_came_to_work_for_us if_you_join_us if_you_joined_us if_you_start if_you_started if_you_started_tomorrow
  if_you_take_the_job if_you_took_the_job if_you_were_to_join if_you_work_for_us if_you_worked_for_us im imediatamente
  imediato imigracao imigratoria imigratorio immediate immediate_or immediately impeca in_line_with in_other_words
  in_the_event in_the_eyes_of_the_law include included includes including individual individuo informacao infringir
  ingressar ingresso inicio instante interested_to_know internship isnt isso_inclui issued italian join joining
  juridico keeps know_if know_if_you lab laboral laboratorio laboratory lado law_says lawful_employment legalidade
  legally_or legitimate length leva levar liberada liberado liberdade licence license like_to_know like_to_know_if
  likelihood likely livre livremente local_de_trabalho localidade logo loja look looks lugar mainland mainland_uk
  maintain maintaining mais_autorizacoes make_sure maneira mantem manter match matches matters mean meaning meant meet
  member member_states members membro merely meses mesmo_assim meu meus mind_that minha minhas modo moment month
  months mostrar move_between move_forward moving_forward mudar name names nao_apenas nao_so necessaria
  necessitamos_de_saber need_to_know need_to_know_if needs_to_know needs_to_know_if nenhum nevertheless new_permit
  next_week nivel no_ambito_de no_pais no_primeiro_turno nobody nonetheless normal northern nos_termos_da_lei not_just
  not_only nota notar note nova novo now_and_in now_or obra obtained ocasiao of_employment off_the_table offer_letter
  office oi olhos on_file onboard onboarding ongoing only_consider only_employ only_hire open_market open_to
  opinion_of_the_law ordem organisation organisation_s organisations organizacao original originals otherwise
  our_employees outrem outro_lado outset own paid part part_time_or parte_da_lei particular particularly parts pass
  passed_a passes patronal peca pecam pede pedem pedimos people_who people_with perante period periodo permanent
  permanente permanently permitam permite_lhe permitem_lhe person person_who personally pertence pessoa plain plan
  planning_on plant plenamente point_of_view polish ponto por_lei por_parte_da portanto portuguesa portuguesas
  portuguese portugueses posse possession possibilidade possibility possible possivel post posto pre_employment
  precisamente precisamos precisely prepared presenting presently_or pretendemos primeiro primeiro_turno process
  processo produce producing profissao program programme project projects projeto projetos proper properly propria
  proprias proprio proprios prova provam provar provas provem providing proving proving_that puder pudesse pudesses
  purely purpose purposes puts quaisquer qualified qualifies qualify qualquer_coisa qualquer_momento quando_comeca
  quando_comecar quando_comecares quem quer_saber queremos_confirmar queremos_saber quero_confirmar receive recognised
  recognized reconhecida reconhecido recruited refere refere_se referente refers reflect reflected reflects reflete
  regard regarded regardless regards regiao region registrar relacao relate relating relation relativa relativamente
  relativo relevant remain remaining remember remind remunerada remunerado republic republic_of respect respeitando
  respeitar respeito responsaveis responsavel responsible restaurant restaurante restrita restrito retain reunes rh
  saber saberiamos sabermos sao_necessarios satisfy say say_yes says_we scheme_for school see seek seeking seem seems
  seguir seja sem_duvida sem_violar semanas sentido serve servico shop should_join should_you_join showing shows side
  sign_a_contract sign_an_employment_contract signing similar simplesmente single site sitio situacoes so
  so_avancamos_com so_podemos_avancar_com so_that solely solo some some_stage somebody somebody_who someone
  someone_who sooner sort sort_out sound sounds spanish specific specifically staff stand standing stands start_date
  starting state states_of_america still store strength strictly studio such suitable suits summer sums_up supplying
  sure_that surely switch take_about take_effect taken_on takes tal team tell_us_if temos tempo_todo terms territorio
  territory that_matches the_job_advertised the_states therefore things think thinking this_refers this_week
  three_days throughout thus tied_up titular titulares toda todas todo traga traz traze_la trazer treated true truly
  tudo tudo_certo turn turns_out understand_your unica unico unidade vacancies vacancy vaga_anunciada vale varias
  varios vemos venha venha_a venhas ver verdade verifying vier vier_a view vigencia vinculo vinda violar violate
  violating vir vir_a vira vira_a viria viria_a visa_backed vista viver want_to_know want_to_know_if warehouse way
  we_ask week weeks whatever when_you_arrive when_you_begin when_you_come when_you_join when_you_start whether
  whether_or_not whether_you whether_you_are whether_your whichever whole_duration without_violating wonder wondering
  would_find_that years you_like yourself
)";

}  // namespace

std::vector<Subject> permissionSubjects() {
  return {
      {.intent = IntentAuthorizedWithoutSponsorship,
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "without further permission, "
             "without sponsoring, "
             "without+permit, without any visa, without a sponsor, sem precisar+visto, sem+patrocinador, no visa "
             "needed, "
             "without+sponsorship, sin+visado, sin+visa, sem+visto, without+sponsor, without+visa, sem+patrocinio, "
             "sin+patrocinio, "
             "without+visa help, without+visa support"}},
       .words =
           {.also = shared::plain | shared::now | shared::places | shared::permission | shared::employer |
                    shared::closed | shared::trade | shared::some,
            .around = aroundRights,
            .own = R"(
                    without without_sponsorship without_the_need requiring_sponsorship sem sem_necessidade sin necesidad sin_necesidad
                    any_visa_help any_visa_support visa_help visa_support help an_employer from_an_employer sem_ajuda
                    sin_ayuda do_so without_a_sponsor needing a_visa_sponsor visa_sponsor needing_a_visa a_visa
                    without_a_visa without_visa with_no_need work_permit company_help sem_visto sin_visado
                    with_no_sponsorship no_sponsorship without_a_permit free_to_work without_us_sponsoring
                    without_the_company_sponsoring without_a_company_sponsoring without_anyone_sponsoring
                    without_needing sem_precisar sem_precisares sem_precisar_de sem_que without_our_help without_help
                    without_being_sponsored will_not_need_sponsorship will_not_need and_will_not_need do_not_need
                    and_do_not_need will_not_require and_will_not_require wont_need and_wont_need any_visa
                    without_any_visa a_permit requiring requires_no no_visa visa_free work_without_a_visa
                    on_your_own_right without_waiting_for_a_permit without_waiting_for_a_visa without_waiting
                    comecar_a_trabalhar comecar iniciar without_sponsoring without_sponsoring_anything sponsoring
                    assinar_um_contrato_de_trabalho contrato hire_you without_further_permission without_permission
                    further no_visa_sponsorship no_permit needs_no doesnt_depend_on does_not_depend_on doesnt_depend
                    does_not_depend independent_of nao_dependa nao_dependa_de nao_depende nao_depende_de dispensa
                    mesmo_assim ainda_assim sem_ele sem_isso sem_mais sem_qualquer sem_pedir sem_esperar sem_ter_de
                    pedir esperar pedido ajuda_de patrocinadora empresa_patrocinadora without_it without_that
                    do_not_require dont_require dont_need wont_require without_having_to without_applying applying
                    without_any waiting i_do_not_need i_do_not_require i_dont_need i_dont_require i_will_not_need
                    i_will_not_require i_wont_need i_wont_require i_would_not_need i_would_not_require i_wouldnt_need
                    i_wouldnt_require you_do_not_need you_do_not_require you_dont_need you_dont_require
                    you_will_not_need you_will_not_require you_wont_need you_wont_require you_would_not_need
                    you_would_not_require you_wouldnt_need you_wouldnt_require after_an_offer after_the_offer
                    available can_not_offer cannot_offer cannot_sponsor cant_offer cant_sponsor do_not_hold_a
                    do_not_offer do_not_sponsor does_not_offer does_not_sponsor doesnt_offer doesnt_sponsor
                    dont_hold_a dont_offer dont_sponsor infelizmente is_not_available is_not_offered is_not_open_to
                    isnt_available isnt_offered isnt_open_to loja nao_conseguimos nao_oferece nao_oferecemos
                    nao_patrocina nao_patrocinamos nao_podemos_patrocinar nao_temos_como no_sponsorship_is_available
                    no_visa_sponsorship_is_available not_able_to_offer not_able_to_sponsor not_available not_offered
                    not_open_to not_possible oferecemos oferecer unable_to_offer unable_to_sponsor unfortunately
                    will_not_sponsor wont_sponsor depender sem_depender sem_depender_de if_we_didnt_sponsor
                    if_we_did_not_sponsor if_no if_there_is_no were without_one if_we_dont_sponsor if_we_cant_sponsor
                    without_us sem_esperar_por sem_autorizacoes sem_outras sem_mais_autorizacoes new we_dont_sponsor
                    we_do_not_sponsor given_that_we_dont_sponsor given_that_we_do_not_sponsor youd_have_to have_to
                    you_would_have_to no_employer_sponsorship with_no_employer_sponsorship no_sponsorship_is_needed
                    so_that_no_sponsorship dont_need_sponsorship given_that off_the_table ninguem sem_que_ninguem
                    independe if_we_offered_no if_we_offer_no offered_no skilled_worker skilled_worker_visa
                    general_work_permit critical_skills critical_skills_permit certificate_of_sponsorship certificate
                    cos lmia tier_2 tier_2_visa tier_5 ep eor petition visa_petition new_visa_petition without_a_new
                    without_a_new_visa_petition clt registrar registrar_voce pedido_de_visto entrar_com em_seu_nome
                    em_teu_nome bancar bancar_um_processo bancar_o_visto visa_front nova_autorizacao
                    sem_pedir_nova_autorizacao mudar_de_patrao patrao liberdade)",
            .names =
                R"(no_sponsorship without_sponsorship without_a_permit without_a_visa without_a_work_permit sem_visto
                    sin_visado without_us_sponsoring without_the_company_sponsoring without_a_company_sponsoring
                    without_anyone_sponsoring without_being_sponsored and_will_not_need and_do_not_need
                    and_will_not_require and_wont_need sem_precisares sem_precisar without_any_visa
                    without_needing_a_permit without_needing_a_visa without_waiting_for_a_permit
                    without_waiting_for_a_visa without_sponsoring without_further_permission all_the_same regardless
                    mesmo_assim ainda_assim sem_sponsorship sem_depender sem_patrocinio without_a_sponsor
                    no_visa_sponsorship we_dont_sponsor_visas we_do_not_sponsor_visas no_employer_sponsorship
                    sem_mais_formalidades independe_de_patrocinio offered_no_sponsorship sem_que_ninguem)",
            .needs = R"(without sem sin no_sponsorship no_visa no_need no_permit will_not_need do_not_need dont_need
                    wont_need will_not_require do_not_require dont_require wont_require requires_no needs_no visa_free
                    all_the_same regardless nonetheless nevertheless anyway even_so still_be still_work mesmo_assim
                    ainda_assim doesnt_depend does_not_depend independent on_your_own_right nao_dependa nao_depende
                    dispensa if_we_didnt if_we_did_not if_no if_there_is_no if_we_cant if_we_dont independe
                    if_we_offered_no offered_no)",
            .other = R"(
                    aceita aceitas aceitaria aceitarias sem_contrato without_a_contract would_you_accept other_companies do_you_think
                    do_you_believe in_your_opinion acha_que acredita_que voce_acha driving_licence driving_license
                    drivers_license driving)"},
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
             "employment+visa, pay for a visa, who sponsors, visa if, "
             "transfer your h 1b, transfer+h1b, support+authorization, seeking+sponsorship, "
             "permit+necessary, permit+needed, visa+necessary, visa process, visa costs, need permission, must you "
             "hold+permit, involved+visa, sponsored for, "
             "arrange a visa, visa that we sponsor, visa from us, stay require, want us to sponsor, rely on visa, "
             "permit from us, visa+condition, permit+before, visa+before, visa first, need a visa first, "
             "work permit+get you, employment permit+need, permit+on your behalf, employment permit, visto+trabalhar "
             "connosco, tratar de+visto, autorizacao+contratar, exige+autorizacao, teriamos+visto, permit+hinge, "
             "visa+hinge, permit for you, visa for you, "
             "need+visa, visa+needed, work visa+need, visa assistance, petition, sponsorship required, immigration "
             "paperwork, employing you+visa, visa+required, "
             "sponsorship, sponsor, sponsored, visa+require, visa+requires, visa+need, patrocinio, precisa de visto, "
             "necessita de visto, precisara de visto, necesita visa, necesitas visa, necesitara visa, requiere visa, "
             "requieres visa, patrocine, patrocinar, visto+precisa, visto+preciso, visado+necesito, visa+necesito, "
             "visto+precisaria, visto+precisara, visto+precisar, "
             "visto+necessita, "
             "visado+necesitas, visado+necesitaras, visado+necesita, visado+necesitara, visado+requieres, "
             "necesitas+permiso de trabajo, gestione+permiso de trabajo, visa+sponsoring, "
             "visa+apply, visa+behalf, permit+behalf, permit+apply, unless+sponsors, sponsors, sponsoring, "
             "visa+help+need, visa+support+need, "
             "need+work permit, need+a permit, require+work permit, immigration+support, immigration+help, visa "
             "petition, immigration sponsorship, visa+arrange, visa+sponsor, precisa+visto, preciso+visto, "
             "necesitas+visado"}},
       .words =
           {.also = shared::plain | shared::now | shared::places | shared::permission | shared::employer |
                    shared::closed | shared::trade | shared::some,
            .around = aroundRights,
            .own =
                R"(restriction restrictions o_1 o1 e_3 l_1 j_1 f_1 opt cpt stem including immigration_related immigration_support
                    visa_support visa_related or_will_you_ever will_you_ever immigration_case restricao restricoes
                    restriccion restricciones behalf employers_sponsor unless unable unable_to_work_in
                    unless_an_employer_sponsors unless_we_sponsor_you sponsors help support from_us from_an_employer
                    unable_to_work em_seu_nome pela_empresa en_tu_nombre file petition file_a_visa_petition
                    immigration_petition immigration_help immigration_sponsorship_support support_from_us assistance
                    help_from_us assist organise organize pay_for transfer renewal renew h1b_transfer our_help
                    our_support company_support work_visa work_permit a_work_permit residence_permit paperwork
                    ajuda_da_empresa processo_de_visto ayuda_de_la_empresa depend depends get_you is_something
                    would_you_need depende pedir um_visto precisariamos is_a_visa_needed needed_for_you to_need
                    in_the_next_few_years next_few_years blue_card green_card apply_for_a_blue_card gestionemos
                    un_visado_para_ti tramitemos que_gestionemos necessario providenciarmos autorizacao_de_residencia
                    autorizacao_de_trabalho rely relying rely_on count_on us_for depend_on sponsor_you file_paperwork
                    paperwork_so so have_to_arrange before could_start to_take_this_job precisaremos teremos tratar_de
                    needing other or_other visa_assistance authorities immigration_authorities keep_working
                    start_or_keep take_you_on take_on employ_you would_employing_you hire_you would_hiring_you hiring
                    you_depend in_need_of in_need visa_process apply_for_one employment_based involvement step_in
                    work_visa_or_permit have_to_sponsor to_sponsor_you sponsor_a_visa visa_for_you dependent_on
                    tied_to dependeria seria_preciso falta lhe_falta te_falta esperar aguardar obtencao pedido pedidos
                    bancado bancada bancar custear pago paga pagar cuidar cuide permanencia um_dia mais_para_a_frente
                    mais_para_frente para_frente necessidade vou vamos vamos_ter ter_que mean means extend extending
                    extension entail renewal_time wait waiting ask ask_us asking some_day employ hiring_you_mean
                    take_care_of need_for obriga fazer podermos poder_contratar first your_employer_now_or_later
                    your_employer_now_or_in_the_future sponsored_by_your_employer_now_or_later autoridades
                    autoridades_portuguesas aceitares aceitar apply_to_the continued_employment be_yours yours
                    for_yours sponsor_licence solicitar_um_visto tirar visto_patrocinado patrocinador do_you_need_one
                    is_it_needed would_you_need_it cant_offer cannot_offer can_not_offer dont_offer do_not_offer
                    unable_to_offer not_able_to_offer for_this_role get_you_a get_one hinge_on hinges_on
                    employment_permit a_need is_there_a_need need_for_us for_us_to on_your_part teriamos algum_visto
                    exige exigiria implica implicaria seria_preciso_pedir contratar_voce o_contratar a_contratar
                    o_a_contratar sua_contratacao_exige contratar_lo contrata_lo contrata_lo_a com_visto por_si
                    por_nossa_parte a_nossa_ajuda depender_de must before_you_can_join before_you_can_start only
                    with_a_visa that_we_sponsor a_visa_from_us your_stay stay_in any_stage at_any_stage
                    need_a_visa_first get_a_visa obter_visto tirar_visto obter antes_de necessary must_you_hold
                    involved get_involved get_involved_in wed_have_to costs visa_costs come_with there_come_a_time
                    when_you_need time_when cuide_do h_1b obtain_work_authorization to_obtain who employer_who
                    looking_for have_to_pay_for if_it_hires_you rest_on hires if_it visa_application by_us
                    without_sponsoring sponsoring_anything necessitar vai_necessitar_de_autorizacao_de_trabalho
                    vai_precisar_de_autorizacao seeking looking_for_a_company so_poderia so_pode obtain
                    must_you_obtain in_your_case if_we_sponsored if_we_sponsor only_if have_to_handle we_dont_sponsor
                    skilled_worker skilled_worker_visa general_work_permit critical_skills critical_skills_permit
                    certificate_of_sponsorship certificate cos lmia tier_2 tier_2_visa tier_5 ep eor few
                    company_backed backed apoio application applications permit_application arranged be_arranged
                    process_for_you lmia_support h_1b_visa h1b_visa h_1b_status tn_visa employment_visa
                    employment_visa_status visa_status employment_based_visa immigration_sponsorship
                    work_authorization_sponsorship initiate commence sponsor_commence file_for start_or_continue
                    begin_or_continue begin commence_sponsor commencing_sponsoring an_immigration_case
                    in_order_to_employ_you e_g h_1b_or employment_visa_status_e_g continue_or extend_your
                    extend_your_current obter_um_visto obtencao_de_visto para_obter obter_visto_de_trabalho
                    vira_a_necessitar vira_a_precisar vier_a_precisar vier_a_necessitar vira_a_exigir
                    precisar_de_patrocinio de_visto para_o_visto com_o_visto apoio_da_empresa apoio_de_um_empregador
                    apoio_da_empresa_para need_one_for apply_for_permission have_to_apply_for must_apply have_to_apply
                    tens_de_pedir tem_de_pedir tera_de_pedir falta_lhe to_be_allowed need_to_have_a_permit
                    need_to_have have_to_have to_be_authorized to_be_permitted if_no if_not if_you_answered_no
                    if_you_selected_no se_nao caso_nao caso_contrario se_a_resposta_for_nao caso_negativo
                    em_caso_negativo)",
            .names =
                R"(
                    sponsor sponsors sponsorship sponsored sponsoring need_a_visa need_a_permit need_a_work_permit get_a_work_permit
                    get_you_a_visa get_you_a_permit depend depends depende patrocinio patrocinar pedir_um_visto
                    visto_de_trabalho necesitas_visado blue_card visa_needed gestionemos tramitemos providenciarmos
                    necessita_de_autorizacao precisa_de_autorizacao rely relying visa_or_permit our_help precisaremos
                    tratar_de precisa_de_algum petition visa_assistance in_need_of_visa need_visa require_a_visa
                    need_a_work_visa require_a_work_visa visa_paperwork immigration_support immigration_paperwork
                    precisa_de_visto precisaria_de_visto would_you_need_it employment_permit get_you_a_work_permit
                    teriamos_de_tratar algum_visto exige_autorizacao exige_visto hinge pedir_uma_autorizacao
                    would_we_have_to_get visa_from_us arrange_a_visa get_a_visa permit_from_us permit_paperwork
                    paperwork_from_us paperwork_so permit_necessary permit_needed visa_necessary need_permission
                    must_you_hold necessary_for_you transfer_your need_help help_from_the_company
                    help_from_an_employer need_our_support falta_um_visto um_visto visto_de exige exigir depender
                    dependera visto bancado pedir_autorizacao pedido_de_visto support_to_obtain employment_here_rest
                    rest_on_a_visa pay_for_a_visa necessitar_de_autorizacao precisar_de_autorizacao require_a_permit
                    must_you_obtain com_um_visto get_a_permit needs_a_permit needs_a_visa carece_de_visto
                    exigido_visto requires_a_permit work_permit_to_work visa_to_work permit_to_work visa_work_permit
                    apply_for_permission need_to_have_a_permit need_one_for_ireland falta_lhe_alguma_autorizacao
                    certificate_of_sponsorship lmia permit_application visa_application patrocine apoio_com_o_visto
                    visa_be_necessary have_to_apply_for_a_visa have_to_apply_for_a_permit tem_de_pedir_autorizacao
                    tem_de_pedir_visto)",
            .turns = R"(
                    free_from free_of independent_of nao_precisa nao_precisas nao_precisara nao_vou_precisar nao_vai_precisar
                    nao_necessita nao_vou_necessitar nao_depende dispensa dispensas dispenso independe independer
                    independente_de independa sem_precisar)",
            .needs =
                R"(
                    sponsor sponsors sponsored sponsoring sponsorship sponsorships petition petitions need needs needed needing require
                    requires required requiring depend depends dependent rely relies relying reliant hinge hinges rest
                    rests must have_to has_to had_to necessary necessity condition conditional involve involved
                    involvement get_you get_a get_one get_some apply applying arrange obtain transfer pay_for help
                    support assistance our_help tied_to visa_process visa_costs visa_from permit_from visa_application
                    subject_to count_on sort_out take_care_of look_after wait mean_getting patrocinio patrocinios
                    patrocinar patrocine patrocinado patrocinada patrocinador patrocinadora patrocinemos patrocinasse
                    patrocina patrocinaria precisa precisas preciso precisar precisara precisaria precisarei
                    precisaremos precisariamos precisamos precise precisarias precisaras necessita necessitas
                    necessito necessitar necessitara necessitaria necessitarei necessidade necessario necessaria
                    depende dependo depender dependeria dependera exige exigir exigira exigiria exija implica implicar
                    implicaria implicara obriga tratar trate trataremos pedir pede pedido obter obtencao falta esperar
                    aguardar cuidar cuide solicite solicitar providenciar providencie providenciarmos teremos teriamos
                    bancado bancar custear gestione gestionar gestionemos tramite tramitar tramitemos necesita
                    necesitas necesito necesitara necesitaras necesitaria necesitarias necesitar requiere requieres
                    requiero requeriras blue_card with_a_visa contingent responsible only_if carece exigido exigida
                    plan_on lmia certificate_of_sponsorship vira apoio arranged must_apply)",
            .other = R"(
                    are_you_authorized are_you_legally are_you_currently are_you_eligible are_you_entitled do_you_have_the_right
                    do_you_have_authorization do_you_have_a_valid tem_autorizacao possui_autorizacao tem_permissao
                    possui_permissao tienes_permiso tienes_autorizacion cuentas_con have_a_work_permit have_a_permit
                    current_visa have_you_been been_sponsored you_sponsor you_pay yourself can_you_start
                    could_you_start prove proves proving prova provar provem comprovar comprovativo have_the_paperwork
                    have_the_papers have_the_documents needed_to_prove able_to_show anyone_else checks all_the_same
                    regardless nonetheless nevertheless even_so mesmo_assim ainda_assim can_you_work could_you_work
                    can_you_still could_you_still are_you_able_to would_you_be_able pode_trabalhar do_you_know
                    to_change understand_that accept_that agree_that acknowledge_that aware_that realise_that
                    realize_that do_you_understand do_you_accept do_you_agree should_we should_you important_to_you
                    compreende_que aceita_que entende_que concorda_que ciente have_we visa_costs_paid do_you_have_it
                    do_you_currently_have_it do_you_have_one do_you_have_this do_you_have_that do_you_already_have
                    do_you_hold do_you_have_either are_you_allowed does_anyone anyone_on on_your_team time_off
                    is_anyone has_anyone are_you_free not_only free_to_work reason_you reason_why other_companies
                    have_you_read do_you_think do_you_believe in_your_opinion acha_que acredita_que voce_acha)"},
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
             "restrictions+work in, without restriction+work, without restrictions+work, "
             "citizen+leave to remain, citizen+settled status, citizen+alien authorized, brasileiro ou+visto, "
             "brasileira ou+visto, cidadania+visto, citizen+work visa, citizen+valid visa, "
             "citizen+work permit, citizen+residence permit, "
             "cidadao+autorizacao, "
             "cidada+autorizacao, cidadania+visto de trabalho, nacionalidade+autorizacao, passport+work permit, "
             "immigration status, work status, legal status, employment eligibility, employment authorization, "
             "citizenship status, residence status, situacao legal, estatuto+trabalhar, enquadramento legal, "
             "status+eligible, status+work for, right to work, entitlement to work, immigration status, direito a "
             "trabalhar, "
             "direito ao trabalho, direito de trabalhar, estatuto de imigracao, residencia e trabalho, "
             "basis+working in, basis+work in, titulo+trabalhar em, status+employment, "
             "right to take up, "
             "autorizacao+contratado, allowed to start work, "
             "right to be employed, permission thats needed, "
             "clear to work, "
             "employment contract+put, free to accept, papeis+trabalhar, law+hiring, "
             "payroll+legally, position to take up employment, registrado+carteira, take up "
             "employment, visto+ou nacionalidade, "
             "freedom of movement, breaking the law, paperwork+start, papers+start, hire you without breaking, "
             "legally+work, law let, law+work, immigration steps, labour market, labor market, residence title, "
             "everything you need to work, nothing stands, documentacao permite, legislacao permite, requisitos "
             "legais, trabalhe no, access to+labour, "
             "legal reasons, reasons+work, barred, immigration rules, proof+eligibility, employ you, lawfully employ, "
             "legally speaking, papers in order, legal right, residir e trabalhar, contratado+sem mais, "
             "territorio+trabalhar, may you work in, work legally, legalmente, "
             "working rights, permission+work, documents+work, papers+work, employment+legally, eligible+employment, "
             "eligibility+employment, free to work, free to take up, cleared to work, legal hurdle, lawfully "
             "entitled, legalmente+exercer, documentos+trabalhar, situacao regular+trabalhar, condicoes legais, "
             "apto+trabalhar legalmente, regularizado+trabalhar, entitled+employment, work status, permitted+employed, "
             "authorized to work, authorised to work, authorization to work, authorisation to work, work "
             "authorization, "
             "work authorisation, right to work, entitled to work, eligible to work, eligibility to work, legally "
             "authorized, "
             "legally authorised, legally eligible, work permit, autorizacao de trabalho, autorizacao para trabalhar, "
             "autorizacao+trabalhar, autorizacion+trabajar, permiso+trabajar, permissao+trabalhar, "
             "autorizado a trabalhar, autorizada a trabalhar, permissao de trabalho, permissao para trabalhar, "
             "direito de trabalhar, autorizado para trabajar, autorizada para trabajar, permiso de trabajo, "
             "permiso para trabajar, derecho a trabajar, autorizacion para trabajar, autorizacion de trabajo, "
             "permitted to work, permission to work, allowed to work, legally+work, preventing+work, impida+trabajar, "
             "documentacao+trabalhar, trabajar+sin "
             "restricciones, trabalhar+sem restricoes, work+without restrictions, legal right+work, authorized+work, "
             "authorised+work, authorization+work, eligible+work, eligibility+work, work+lawfully, "
             "autorizado+trabalhar, autorizada+trabalhar, autorizado+trabajar, autorizada+trabajar, "
             "legally able to work, right to live and work, eligible to live and work, legally work, "
             "legalmente+trabalhar, "
             "legalmente+trabajar, "
             "puede trabajar legalmente, impedimento legal, impedimento+trabalhar, impedimento+trabajar, "
             "lawfully+job, lawfully+work, legally+job, legally+employed, entitled+work, permitted+work, allowed+work, "
             "permissao+contratado, permissao+contratada, legal+contratado, legal+contratada, right+work, limits+work, "
             "work+papers, papers+work, legalmente+contratado"},
            {kind::combobox,  // the right to work in other words, of which only a list of rights can hold the answer
             "status+working in, capacity+work in, estatuto legal, situacoes+trabalhar em, situacao+visto"}},
       .words = {.also = shared::plain | shared::now | shared::places | shared::permission | shared::problems |
                         shared::employer | shared::closed | shared::trade | shared::some,
                 .around = aroundRights,
                 .own =
                     R"(
                    what_about valid_work_papers lawful documents_to_work legally_employed be_employed be_hired cidadania free_to_work
                    is_it_legal citizenship you_to_work laws immigration_laws do_us_immigration_laws allow_you let_you
                    anywhere residence_or_work_permit nacionalidade nationality irish brasileira brasileiro
                    que_permita possui_visto_ou_cidadania visto_ou_cidadania that_allows_you permit_or_citizenship
                    tomorrow you_are_applying_for youre_applying_for any_legal_hurdle without_any_legal_hurdle
                    legal_hurdle free_to_take_up employment_in necessary_papers right_papers to_be_employed
                    be_legally_employed entitled_to_accept_employment accept_employment everybody_we_hire
                    regularizada_para regularizado_para legalizado legalizada com_documentacao ou_titulo stamp_4
                    stamp_1 eea swiss valid_work_permit legal_reasons reason_why reasons_why any_legal_reasons
                    we_lawfully could_we employ legally_employ take_a_job will_you_have_it do_immigration_rules
                    you_couldnt why_you_couldnt why_you_cant you_cant_work why_you_cannot contratemos possamos
                    possamos_contratar podemos_contratar te_contratar lo_contratar law_let_you does_u_s_law
                    let_you_work_for_us immigration_steps without_any_immigration_steps any unlimited if_asked asked
                    breaking_the_law without_breaking_the_law breaking american_company an_american_company american
                    european_company freedom_of_movement that_u_s_employers employers_must_see must_see
                    see_before_you_start payroll on_the_payroll lets_you put_you put clt regime_clt como_clt pela_clt
                    via_clt em_clt not_tied not_tied_to not_bound not_bound_to not_limited not_limited_to
                    not_restricted_to not_linked_to nao_esteja nao_esteja_ligada_a nao_esteja_vinculada_a
                    nao_esteja_limitada_a nao_ligada_a nao_vinculada_a nao_limitada_a nao_esta_ligada_a nao_dependa
                    no_matter_which sem_limite sem_limites sem_mais sem_mais_autorizacoes sem_nenhum sem_nenhuma
                    sem_qualquer sem_nenhum_impedimento sem_impedimento sem_impedimentos sem_nenhum_impedimento_legal
                    sem_impedimento_legal para_que_empregador quanto quanto_ao portugues fazer fazer_lhe open
                    valid_with trabalhadora espaco_da spread spread_over autorizacoes settled settled_status
                    pre_settled passport passaporte stamp identity_documents british_or_irish as_a_citizen
                    on_our_payroll to_be_on_our_payroll duration_of_this_contract registrado carteira in_a_position
                    hiring  employment_contract u_s_employment_contract any_job accept_any_job
                    papeis_em_ordem clear_to_work para_ser_contratado all_employers open_to_all paperwork_that_shows
                    paperwork_showing paperwork_to_prove paperwork_that_proves produce_the_paperwork
                    show_the_paperwork provide_the_paperwork bring_the_paperwork paperwork_needed_to_prove
                    paperwork_proving the_paperwork_to_show needs_the_right need_the_right needs_permission
                    needs_work_authorization needs_authorization need_to_have_the_right need_to_be_authorized who_can
                      needs_to_know_if apply_to_every apply_to_any
                    apply_to_all cover_all_employers impeca nada_impede nada_o_impede nada_a_impede sem_problemas
                    sem_problema sem_problemas_com_a_lei isnt_authorized who_isnt_authorized anybody_who_isnt
                    cant_hire cant_hire_anybody cant_hire_anyone cannot_hire cannot_hire_anyone skilled_worker
                    skilled_worker_visa general_work_permit critical_skills critical_skills_permit
                    certificate_of_sponsorship certificate cos lmia tier_2 tier_2_visa tier_5 ep eor citizen_or
                    documentation_to_prove workers only_hire authorized_workers workers_only everyone_applying
                    cleared_by_law by_law isnt_limited_to isnt_tied_to isnt_restricted_to isnt_bound_to
                    arent_limited_to without_further_ado further_ado funcionario funcionaria funcionario_clt
                    vinculo_clt vinculo covered condicao_de condicao existe_condicao citizenship_or_visa no_matter
                    unrestricted_basis on_an_unrestricted_basis full_time_basis on_a_full_time_basis
                    social_security_card photo_id for_any_employer_in valid_authorization valid_right work_legally
                    no_restriction no_restriction_on  who_the_employer_is report report_for_work
                    when_you_report para_a_empresa_que_quiser empresa_que_quiser liberdade mudar_de_patrao patrao
                    or_will_you_require_sponsorship or_will_you_require_visa_sponsorship or_will_you_need_sponsorship
                    or_will_you_need_visa_sponsorship or_do_you_need_sponsorship or_do_you_require_sponsorship
                    or_do_you_need_visa_sponsorship or_do_you_require_visa_sponsorship or_would_you_need_sponsorship
                    or_would_you_require_sponsorship or_do_you_need_a_visa or_do_you_require_a_visa
                    or_would_you_need_a_visa ou_precisa_de_visto ou_precisa_de_patrocinio ou_precisaria_de_patrocinio
                    ou_precisaria_de_visto ou_necessita_de_visto ou_vai_precisar_de_visto ou_precisara_de_visto
                    stamp_4_visa passport_or_visa eu_passport european_union_passport need_an need_an_existing
                    need_an_existing_right need_existing need_a_valid need_valid need_proof need_proof_of
                    need_to_have_an need_to_have_the need_the_legal_right need_legal_authorization need_a_right
                    estrangeiro estrangeira estrangeiro_com foreigner_with willing_and_able willing_and_able_to alien
                    an_alien noncitizen noncitizen_authorized either   
                       indefinite_leave leave_to_remain
                    indefinite_leave_to_remain without_restriction without_restrictions without_any_restriction
                    without_any_restrictions rne rnm crnm sim yes regularizada situacao_regularizada)",
                 .names = R"(
                    may_you_work allowed legal legally lawfully right_to_work permission permitted authorized authorised authorization
                    eligible entitled free_to_work work_permit autorizado autorizada permissao direito_de_trabalhar
                    pode_trabalhar permiso autorizacion puedes_trabajar obstacle obstacles impediment laws
                    valid_permit lets_you_work allows_you_to_work direito_a_trabalhar tem_direito working_rights
                    documents papers cleared_to_work free_to_take_up i_9 documentos_necessarios condicoes_legais
                    situacao_regular legalmente barred employ_you immigration_rules eligibility take_up_a_job
                    take_up_work residir_e_trabalhar podemos_contratar pode_ser_contratado employing_you_in law_let
                    labour_market labor_market residence_title documentacao_permite legislacao_permite
                    requisitos_legais trabalhe_no everything_you_need_to_work freedom_of_movement
                    without_breaking_the_law unlimited paperwork take_up_employment ou_nacionalidade put_you_on_a
                    free_to_accept papeis_em_ordem clear_to_work right_to_be_employed right_to_take_up law lawful
                    entitles permits rights permissions authorisation immigration visa_status lei leis legais permite
                    permitem autorizacao autorizacoes direito direitos documento documentos papeis comprovativo provar
                    comprovar apto apta regular situacao_legal liberado liberada proof lets_you lack
                    work_for_any_employer contrato_de_trabalho_com may_you permitido permitida may_we_employ
                    ter_carteira_assinada com_carteira_assinada livre_de_trabalhar all_employers habilitado habilitada
                    livre_para_trabalhar cover_all_employers any_employer any_company qualquer_empregador
                    qualquer_empresa take_a_job every_employer stamp_4 passport_or_visa passport_or_work_visa
                    passport_or_a_visa)",
                 .turns =
                     R"(
                    barred forbidden banned prohibited legal_reasons_why why_you_couldnt why_you_cant why_you_cannot proibido barrado lack
                    lacking nao_tem nao_tens nao_possui nao_pode nao_podes nao_esta_autorizado nao_esta_autorizada
                    tied_to bound_to limited_to restricted_to linked_to ligada_a ligado_a vinculada_a vinculado_a
                    limitada_a limitado_a restrita_a still_without are_you_without without_the_right ainda_sem)",
                 .needs = R"(
                    legal legally lawful lawfully law laws right_to rights the_right legal_right permission permissions permit permits
                    permitted authorized authorised authorization authorisation authorizations authorisations eligible
                    eligibility entitled entitlement entitles allowed allow allows cleared clear_to free_to visa visas
                    immigration paperwork papers documents documentation barred banned prohibited forbidden
                    work_status residence_title residence i_9 payroll employ_you hire_you hiring_you employing_you
                    take_you_on be_employed be_hired work_in working_in job_in employment_in employed_in work_for
                    work_here working_here labour_market labor_market freedom_of_movement breaking take_up obstacle
                    obstacles impediment barrier barriers unrestricted legal_hurdle switch change_employers legais
                    legalmente lei leis legislacao direito direitos permissao permissoes permitido permitida permite
                    permita permitem permitam autorizado autorizada autorizados autorizacao autorizacoes autoriza
                    autorizam habilitado habilitada apto apta regular regularizado regularizada documento documentos
                    documentacao papeis visto vistos impedimento impedimentos ser_contratado ser_contratada
                    ser_registrado ser_registrada podemos_contratar contratar_voce trabalhar_no trabalhar_em
                    trabalhar_na trabalhar_nos trabalhar_aqui trabalhe_no trabalhar_neste liberado liberada
                    comprovativo derecho permiso permisos documentacion papeles visado visados ley trabajar_en
                    puedes_trabajar autorizacion autorizaciones ou_nacionalidade ou_cidadania may_you
                    carteira_assinada livre_de_trabalhar livre_para_trabalhar livre take_a_job take_a_position
                    any_employer stamp_4 passport_or_visa passport_or_work_visa prevent_you_from without_restriction
                    without_restrictions)",
                 .other =
                     R"(
                    need require precisa necessita necesitas necesita requieres requiere tratar trate providencie providenciar gestione
                    gestionar gestionemos tramite tramitar tera_de teremos our_help our_support arrange organise
                    organize paperwork patrocinar rely relying depend depends on_our do_you_have_to would_you_have_to
                    will_you_have_to have_to_apply have_to_get end expire expires be_applying applying_for_a
                    apply_for_a apply_for_permission obtain obter what_is_your how_do_you do_you_work_in
                    are_you_working_in have_you_worked permit_necessary permit_needed permission_necessary
                    permission_needed visa_necessary visa_needed necessary_for_you needed_for_you must_you_hold
                    must_you_have flexibly remotely part_time from_home agreement second_job side_job operate drive
                    checks on_behalf expiry run_out runs_out to_change do_you_know aceita aceitas aceitaria aceitarias
                    prefere contrato_atual seu_contrato seu_contrato_atual tem_de_pedir tens_de_pedir tera_de_pedir
                    tem_de_obter tera_de_obter pedir_visto pedir_um_visto pedir_autorizacao pedir_uma_autorizacao
                    your_employees waiting_for waiting_to own_company own_business your_own_company your_own_business
                    start_your_own start_a_company start_a_business run_a self_employed freelance responsible_for
                    understand_that accept_that agree_that acknowledge_that aware_that realise_that realize_that
                    do_you_understand do_you_accept do_you_agree should_we should_you important_to_you compreende_que
                    aceita_que entende_que concorda_que ciente carece carecer e_exigido exigido_visto
                    exigida_autorizacao falta_lhe lhe_falta depende_de dependeria_de are_you_open_to dirigir conduzir
                    legal_problems legal_trouble turnos is_anyone has_anyone does_anyone have_you_read next_year
                    registro_profissional still_have do_you_think do_you_believe in_your_opinion acha_que acredita_que
                    voce_acha driving_licence driving_license drivers_license driving)"},
       .value = [](const Asked& asked) { return permission(asked, IntentWorkAuthorization); },
       .choose =
           [](std::string_view value, const OptionTexts& options, std::string_view question) {
             return chooseRight(IntentWorkAuthorization, value, options, question);
           },
       .learn = learnPermission},
      {.intent = FactMayWorkIn,
       .words = {.also = shared::permission | shared::now | shared::some,
                 .own = R"(
                    countries places place regions region every each all mark where without_sponsorship without_a_visa without_a_permit
                    without_needing_a_visa without_needing_sponsorship without_visa_sponsorship free_to_work paises
                    lugares sem_visto sem_patrocinio sem_precisar_de_visto already_have which_of_these_countries
                    which_of_the_following_countries which_of_these which_countries em_quais_destes_paises
                    em_quais_paises quais_destes)",
                 .needs = R"(may allowed permitted authorized authorised authorization eligible entitled right
                    free_to_work without_sponsorship without_a_visa without_a_permit without_needing_a_visa legally
                    permission autorizacao autorizado autorizada direito sem_visto sem_patrocinio
                    sem_precisar_de_visto)",
                 .other = R"(worked need needs require requires precisa precisas precisaria)"},
       .tell = mayWorkIn},
      {.intent = FactWorkStatus,
       .holds = Holds::Country,
       .words = {.also = shared::plain | shared::permission | shared::places | shared::now | shared::some |
                         shared::employer,
                 .around = aroundRights,
                 .own =
                     R"(
                    type on_what_basis citizen com_que_base tipo con_que_base describes best applies current authorization eligibility
                    permit visa_status immigration_status how_are_you are_you_authorized_to entitled reason grounds
                    legal_status seguintes descreve_melhor melhor your_status legal_basis by_what_right under_what
                    gives situation statement category categories matches match applies_to_you regards as_regards
                    virtue by_virtue_of comes_from comes from purposes resident permanent_resident permanent_residence
                    none if_anything passport stamp stamp_holder where_do_you_stand stand citizenship planning
                    in_what_capacity capacity descreve corresponde corresponde_a estatuto titulo a_que_titulo
                    enquadramento encontras te_encontras quanto quanto_ao condicao residente cidadao cidadania
                    nacionalidade no_que_toca toca diz_respeito caso qual_e_o_seu_caso preparar prepararmos seu_caso
                    entitle settled by_which how_would_you_describe how allows qualify fall_into im classify vinculo
                    vinculo_legal export export_rules export_control export_controls export_regulations
                    export_control_regulations export_laws export_control_laws itar ear u_s_export regulations rules
                    under purposes_of classification if_at_all at_all if_any migratoria situacao_migratoria
                    imigratoria situacao_imigratoria status_migratorio migratorio residency residency_status
                    residence_status status_de_residencia immigration selecione_a_opcao corresponds choose_the_option
                    that_best best_describes_your documental documentacao situacao_documental)",
                 .needs =
                     R"(
                    status gives_you what_basis kind type base basis tipo situacao situacion authorization authorisation eligibility
                    permit right grounds legal_basis category virtue entitles entitled capacity stand permission
                    estatuto titulo enquadramento condicao direito autorizacao allows how_are_you how_do_you_qualify
                    under_which situacoes situacao_de_residencia what_allows export_rules export_control
                    export_controls export_regulations export_control_regulations export_laws itar)",
                 .other =
                     R"(
                    applied application expire expires expired run_out end ends when_did partner spouse happy like processed right_now
                    understand_that accept_that agree_that acknowledge_that aware_that realise_that realize_that
                    do_you_understand do_you_accept do_you_agree should_we should_you important_to_you compreende_que
                    aceita_que entende_que concorda_que ciente do_you_think do_you_believe in_your_opinion acha_que
                    acredita_que voce_acha situacao_regularizada)"},
       .value = workStatus},
  };
}

}  // namespace quillon::answers
