#include "answers/shared_words_internal.h"

// English, Portuguese and Spanish words stand together. One is listed where it changes nothing of what is asked: a
// missing one costs a question to the service or the user, a wrong one an answer to another question.
namespace quillon::answers {

// ---- guesses ---------------------------------------------------------------------------------------------------

const char* const consentWords =
    "consent, consents, consenting, agree, agreed, accept, acknowledge, have read, concordo, autorizo, aceito, "
    "consinto, consentimento, estou ciente, li e, acepto, consiento, consentimiento, de acuerdo, he leido";

const char* const attestationPhrases =
    "certify, certifico, certifica, declaro, attest, attests, declare+true, declare+correct, declare+accurate, "
    "declare+complete, declare+truthful, true and correct, true and complete, true accurate, accurate and complete, "
    "true complete, complete and accurate, correct and complete, true and accurate, verdadeiras, verdadeiro, "
    "verdadeira, veridicas, verdaderas, verdadera, verdadero, verdaderos, confirm+true, confirm+correct, "
    "confirm+accurate, confirm+truthful, confirmo+corretas, confirmo+correta, confirmo+corretos, confirmo+correto, "
    "confirmo+exatas, confirmo+exata, confirmo+correctas, confirmo+correcta, confirmo+correctos, confirmo+correcto, "
    "confirmo+exactas, confirmo+exacta, false statement, false statements, false information, misrepresentation, "
    "misrepresentations, falsification, declaracao falsa, declaracoes falsas, informacao falsa, informacoes falsas, "
    "declaracion falsa, declaraciones falsas, informacion falsa";

// Who is asked for his experience with e-mail marketing doesn't type his address, nor the one of his blog when asked
// how he would grow another's.
const char* const aboutSkills =
    ", experience, experiences, experiencia, experiencias, describe, descreva, describa, marketing, development, "
    "desenvolvimento, desarrollo, management, gestao, how would you, tell us about, would you improve, project you, "
    "projects you, proud, conte sobre, projeto que, como voce melhoraria, why, what interests, por que, porque";

// Who is asked why he leaves his company, or what he does there, doesn't type its name.
const char* const aboutWork =
    "why, how long, how many, how do you, how did you, what do you, what did you, describe, explain, tell us about, "
    "tell me about, enjoy, leave, leaving, reason, reasons, responsibilities, achievement, achievements, project, "
    "projects, team, size, contact, manager, supervisor, industry, non compete, "
    "por que, porque, quanto tempo, o que voce, descreva, explique, conte, fale sobre, sair, saida, motivo, motivos, "
    "responsabilidades, atividades, projeto, projetos, equipe, tamanho, contatar, gestor, ramo, segmento, setor, "
    "cuanto tiempo, que te, que haces, describe, cuentanos, dejar, salir, actividades, equipo, contactar, sector";

// Whose name and page a form also asks for.
const char* const otherPeople =
    ", manager, managers, supervisor, reference, references, referrer, referrers, referred, emergency, spouse, "
    "indicou, indicado, indicada, indicacao, gestor, lider, emergencia, referencia, referencias, conjuge";

// ---- words of questions ------------------------------------------------------------------------------------------

namespace {

constexpr std::string_view harmless = R"(
  a an the of to in for and or you your yours are do does is am be i me my we our it its this that these those at by
  as on with from what whats which can have has having been being one please kindly enter provide select choose tick
  check pick specify indicate fill input insert answer respond confirm box boxes s below here following question field
  option options all_that_apply which_apply if_relevant tell_us let_us_know give_us share_your please_share
  please_state state_your please_type type_your please_list please_note we_need_to_know e_g eg example if_any
  if_applicable if_available if_you_have_one if_you_have_any where_applicable when_applicable required_field
  this_is_required could_you_please would_you_please let_us_know_if provide_us_with wed_like_to_know
  we_would_like_to_know could_you_tell_us can_you_tell_us if_offered_the_job if_offered_the_position
  if_offered_this_position if_offered_this_job if_you_are_offered_the_job if_you_are_offered_the_position
  if_you_are_offered_this_position if_offered_a_position if_offered_a_job if_offered_employment if_hired
  if_we_made_you_an_offer if_we_make_you_an_offer if_you_received_an_offer if_you_are_hired if_selected
  if_you_are_selected if_successful if_you_are_successful if_we_hire_you if_we_offer_you_the_job
  if_we_offer_you_the_position o os um uma uns umas da dos das em na nos nas num numa e ou para por pelo pela com ao
  aos que qual quais seu sua deste desta destes destas desse dessa neste nesta nesse nessa seus suas voce voces este
  esta esse essa estes estas nosso nossa nossos nossas ser sera seria estar estaria tem possui ter possuir se lhe eu
  sou estou tenho possuo confirmo favor informe informar indique indicar digite digitar preencha preencher selecione
  selecionar confirme escolha escolher marque marcar responda responder insira inserir escreva escrever diga coloque
  abaixo aqui todas_as_que_se_aplicam todas_que_se_aplicam todos_que_se_aplicam todos_os_aplicaveis caixa caixas opcao
  opcoes pergunta campo exemplo ex se_houver se_tiver caso_tenha caso_possua caso_haja se_aplicavel se_voce_tiver
  caso_se_aplique gostariamos_de_saber caso_seja_aprovado caso_seja_aprovada caso_seja_selecionado
  caso_seja_selecionada caso_seja_contratado caso_seja_contratada se_for_aprovado em_caso_de_aprovacao se_for_aprovada
  se_for_selecionado se_for_selecionada se_for_contratado se_for_contratada caso_seja_aprovado_a
  caso_seja_selecionado_a caso_seja_contratado_a se_for_aprovado_a se_for_selecionado_a se_for_contratado_a el la los
  las un unos unas de del en y u con al tu tus su sus usted cual cuales es son esto nuestro nuestra nuestros nuestras
  tienes tiene tener cuentas_con cuenta_con dispones dispone posees posee te le eres yo soy estoy tengo indica
  indicanos introduce introduzca introducir ingresa ingrese ingresar escribe escriba selecciona seleccione seleccionar
  confirma elige elija marca especifica especifique dinos cuentanos abajo a_continuacion opcion opciones pregunta
  todas_las_que_correspondan todas_las_que_apliquen casilla casillas ejemplo si_aplica si_procede si_la_tienes
  si_lo_tienes si_tienes en_su_caso nos_gustaria_saber podrias_decirnos podrias_indicarnos si_eres_seleccionado
  si_eres_seleccionada si_fueras_seleccionado si_fueras_seleccionada si_resultas_seleccionado si_resultas_seleccionada
  en_caso_de_ser_seleccionado en_caso_de_ser_seleccionada si_te_seleccionamos si_te_contratamos
  en_caso_de_ser_contratado would could will shall may voluntary confidential there theres one_of_the_following just
  simply kind_of if_you_do if_that_applies if_this_applies leave_empty_if_you_have_none leave_blank_if_you_have_none
  leave_this_empty_if_you_have_none leave_empty_if_none leave_blank_if_none in_your_own_words by_any_chance pode
  poderia vai voluntaria voluntario sigiloso confidencial deixe_em_branco_se_nao_tiver deixe_vazio_se_nao_tiver
  se_for_o_caso puede podria va deja_en_blanco_si_no_tienes dejalo_vacio_si_no_tienes to_us with_us_today
  so_that_we_know for_our_records quick short question_1 question_2 tell give write name_it put down detail add_here
  required_by_law fale conte mencione anote anota teu tua teus tuas tens ti youd youre youve youll if_youve_got_one
  if_you_have_got_one para_si so_we_can so_that_we_can roughly realistically realisticamente mais_ou_menos
  drop_it_here drop_the_link_here honestly ideally actually exactly really thanks thank_you cheers hi hello obrigado
  obrigada ola por_gentileza exatamente realmente idealmente leave_us leave_your deixe partilhe partilhe_connosco
  refira mention let_us_have supply if_there_is_one if_theres_one if_you_have_it tera teras terias poder podes
  poderias podias possa or_so as_things_stand isso isto aquilo esses essas aqueles aquelas nele nela neles nelas dele
  dela disso disto nisso nisto ai ali pra pro pelos pelas ante sob sobre_o into onto upon via per_se ive got weve
  were_going_to theyre lets let_us if_possible if_you_can if_you_like if_you_wish which_of_the one_word
  just_to_be_sure to_be_sure for_the_record first_of_all one_more_thing last_question next_question one_last_thing
  before_we_go_on to_start_with so_por_curiosidade para_comecar por_fim antes_de_mais ultima_pergunta
  so_para_confirmar para_confirmar por_acaso quanto_a em_relacao_a no_que_diz_respeito diz_respeito give_us_your
  give_us_the name_please please_name good_question speaking legally_speaking strictly_speaking generally normally
  candidate candidates  applicant applicants candidato candidata candidatos  possess
  possesses dd mm yyyy aaaa  is_it_true is_it_correct is_it_the_case   wed_love_to_know
  wed_love_to_hear wed_like_to_ask we_need_to_ask need_to_ask can_you_confirm could_you_confirm pode_confirmar
  me_conta me_diz me_passa nos_diga nos_conte conte_pra_gente pra_gente para_a_gente introduza indique_nos
  pode_nos_dizer queremos_saber precisamos_saber gostariamos_de_confirmar a_gente_quer_saber se_faz_favor
  por_obsequio caro_candidato cara_candidata dear_candidate
  principle em_principio de_modo_geral a_principio en_principio por_lo_general assinale assinalar please_mark
)";

// What one may have worked as, a paragraph for each trade. Whether the candidate always did is for the resolver to say
// (tradesIn).
constexpr std::string_view trades = R"(
  accounting accountant accountants contabilidade contador contadora contabil contabilidad contable contables

  nursing nurse registered_nurse enfermagem enfermeiro enfermeira enfermeiro_a enfermeria enfermero enfermera

  software software_engineer software_engineering software_developer software_development developer programming
  programmer backend back_end backend_engineer backend_developer engenheiro_de_software engenharia_de_software
  desenvolvedor desenvolvedora desenvolvimento_de_software programador programadora ingeniero_de_software
  desarrollador desarrolladora desarrollo_de_software

  marketing

  sales selling vendas vendedor vendedora ventas

  teaching teacher docencia docente professor professora profesor profesora

  designer design diseno disenador disenadora

  lawyer attorney advogado advogada advocacia abogado abogada abogacia

  driver driving motorista conductor chofer
)";

// "As it appears on your passport".
constexpr std::string_view papers = R"(
  as_shown as_it_appears as_they_appear as_appears as_written as_it_is_written as_stated as_listed exactly_as_shown
  exactly_as_it_appears on_your_passport on_your_id on_your_id_card on_your_government_issued_id on_your_government_id
  on_official_documents on_your_official_documents on_your_documents on_legal_documents on_your_legal_documents
  in_your_passport on_your_identification on_your_identity_document igual_ao_rg igual_ao_documento igual_ao_do_rg
  como_esta_no_rg como_esta_no_documento como_consta conforme_consta como_aparece conforme_aparece conforme
  no_documento nos_documentos no_seu_documento no_documento_de_identidade em_seu_documento no_rg no_seu_rg
  no_passaporte sem_abreviacoes sem_abreviar tal_como_aparece tal_y_como_aparece como_figura segun en_tu_dni
  en_tu_documento en_tu_pasaporte en_el_documento en_tu_documento_de_identidad en_el_dni en_tu_identificacion
  sin_abreviaturas conforme_documento conforme_o_documento conforme_rg conforme_o_rg conforme_documento_de_identidade
)";

constexpr std::string_view some = R"(
  any algum alguma qualquer algun alguna
)";

// None of them speaks of other people, of the past, of likes or of knowledge: these make another question of one.
constexpr std::string_view plain = R"(
  way something anything everything place part point case matter kind form step stage moment chance possible idea
  condition rule rules policy basis rest record world life law order account arrangement good fine right free ready
  able happy full whole complete main regular easy next straight even also too then once soon always usually quite
  rather well up around along anyway maybe perhaps otherwise however easily gladly indeed fully freely already ever
  yet now come coming comes get take make making bring send let going allow involves include agree accept happens fit
  suit meet stand stands look see set follow join manage arrange deal waiting convince count expect picture be_able
  commit inside within among during while whenever wherever whether tudo parte caso momento possibilidade condicoes
  situacao base bom boa otimo otima certo certa correto claro livre aberto aberta completo completa proxima ainda
  tambem entao logo sempre bem muito talvez contudo ja vir faria faz dar permite permita aceitar cumprir seguir
  participar consegue conseguiria dentro entre suficiente total requisitos todo bueno buena bien abierto todavia
  tambien entonces siempre mucho quizas aceptar all us yourself should need_be over under less_than_an enough further
  personal official officially realistic sort_of job_s day days_of contract offer offers offered agreement turn_out
  end_up up_front in_advance straight_forward voce_mesmo devemos deve deveria todos todas oferta contrato oficial
  looking flexible frequent occasional requirement requirements duration period relation regarding concerning
  entire_duration given stated mentioned desired preferred expected essential necessary_for attend available
  availability strong comfortable frequente frequentes ocasional relacao desejada desejado pretendida pretendido
  ofertado ofertada oferecido oferecida interesse spend carry frequently sometimes occasionally regularly often
  any_kind em_ordem first_possible of_any_kind whatever whichever somewhere or_more or_above day_to_day daily
  every_day necessary_documents every each sao seriam yes or_no yes_or_no done run if_you_have_to covers cover_our
  month months_from site trade feasible sound fixed mente profissional require if_you_had_to had_to time_s mean_to
  procura want wants wanted continuar continue be_open open_to are_you_open youre_open
)";

constexpr std::string_view now = R"(
  current currently present presently now today at_the_moment at_this_time at_present right_now at_this_moment
  these_days nowadays atual atuais atualmente hoje no_momento neste_momento agora nesse_momento ultimamente
  presentemente actual actuales actualmente hoy en_este_momento en_la_actualidad ahora_mismo al_momento de_momento
  ahora already yet at_the_present_time so_far for_the_moment ja por_enquanto nos_dias_de_hoje ya hoy_en_dia
  as_we_speak at_the_minute this_year in_your_current nos_ultimos_tempos currently_you at_this_point at_this_stage
  this_moment on_the_day this_very_moment neste_instante nesta_altura de_presente so_far_as present_day no_presente
)";

constexpr std::string_view job = R"(
  job position role vacancy opportunity opening post vaga cargo funcao oportunidade posicao trabalho emprego posto
  contratacao puesto vacante oferta posicion oportunidad trabajo empleo plaza offer employment assignment work
)";

constexpr std::string_view willing = R"(
  currently_willing currently_able currently_open anything willing willingness able ability comfortable happy prepared
  ready available availability consider considering interested accept agree okay ok fine meet_this_requirement
  meet_these_requirements work_for_you works_for_you suit_you possible is_needed requires these_requirements necessary
  if_needed if_necessary when_needed as_needed when_necessary expected involve involves involving commit committed
  happily feasible acceptable manageable suitable work_out with_you sound sounds good alright all_right be_fine
  meet_that_requirement requirement if_required keen up_for sientes disposto existe ha disposta dispostos disponivel
  disponibilidade aceita aceitaria topa toparia consegue conseguiria teria interesse confortavel necessario necessaria
  exige exigido requer tudo_bem tudo_certo de_acordo estaria_de_acordo concorda concordaria sente funciona funcionaria
  serve atende atenderia compromete comprometer interessa interessaria interessado interessada requisito exigencia
  envolve exigida prevista previsto caso_necessario quando_necessario caso_seja_necessario dispuesto supone hay
  dispuesta disponible disponibilidad puedes podrias aceptas aceptarias acepta aceptaria parece pareceria bien encaja
  te_viene_bien viene_bien de_acuerdo conforme conviene interesado interesada interesaria gustaria_trabajar
  te_gustaria implica estarias tendrias tendria interes comodo comoda necesario requerido si_es_necesario
  si_fuera_necesario en_caso_necesario cuando_sea_necesario si_el_puesto_lo_requiere glad fine_with up_to_it do_so
  that_much this_much go_for_it take_it manage fits_you get_on_with happy_with conseguiria_fazer fazer_isso
  se_sente_bem assumir assumiria hacer_eso hacerlo te_sirve te_vale te_apetece would_you_like do_you_want voce_quer
  quer_trabalhar quieres_trabajar live_with_that live_with_it live_with works_for_me workable aceitas consegues queres
  make_it be_up_for happy_to_do get_on fine_for_you fine_by_you alright_with_you right_for_you suits appeal appeals
  you_could_do could_do something_you_would something_you_could something cope_with happy_about in_favour problem_free
  doable realistic arrangeable work_for_me any_good all_right_for_you right_with_you tudo_ok tranquilo tranquila
  viavel possibilidade possivel_para_voce encara encararia consideraria considera convem da_certo agrada aberto aberta
  seguir prosseguir seguir_no_processo continuar_no_processo esta_bem seria_possivel deal agreed make_that_work
  make_this_work make_it_work fit right_fit feel feel_about how_do_you_feel_about would_you_do_it would_that_be
  would_this_be enjoy game_for geared_up willing_and_able up_to bring_yourself take_on arrange_that arrange_this
  arrange_it handle_that handle_this meet_this meet_that meet_it fulfil fulfill satisfy que_tal combinado fechado
  daria daria_certo encaixa encaixaria sem_problemas sem_problema numa_boa de_boa estaria_bem possivel_para_si
  aceitavel agradaria disposicao vontade motivacao_para pretende pretenderia animaria adequado conveniente
  de_acordo_com_isso condiz exequivel encaixava conseguias gostavas plans swap interested_in_moving consider_it
  entertain_the_idea contemplate on_board_with in_favour_of say_yes_to say_yes yes_to planos cogita cogitaria pensa_em
  pensaria encarar be_open open_to are_you_open youre_open
)";

constexpr std::string_view survey = R"(
  self identification identify form cc_305 omb_control_number expires equal employment opportunity eeo optional best
  describes autodeclaracao opcional identifica como se_considera identificas consider consider_yourself yourself
  describe how_would_you_describe how_do_you_describe would_you_say under_the_equality_act equality_act 2010
  as_defined_by_the_equality_act defined act ada americans_with_disabilities_act voluntarily skip monitoring diversity
  inclusion statistics statistical purposes declara declaracao voluntariamente diversidade inclusao censo
  fins_estatisticos
)";

constexpr std::string_view office = R"(
  work working office offices onsite person hybrid model schedule arrangement arrangements were_in were_a were_an
  work_from works monday tuesday wednesday thursday friday mondays tuesdays wednesdays thursdays fridays environment
  setting basis setup_in days day times time per_week each_week every_week week weekly each_day every_day daily fully
  full 100 entirely headquarters hq location located commute commuting commutable attend come coming through thru go
  going based minimum least reliably team company trabalhar trabalhando presencial presencialmente presenciais
  escritorio hibrido hibrida modelo regime formato modalidade dias dia vezes vez semana semanais ir comparecer
  deslocar sede empresa unidade loja trabalhamos atuamos atuar equipe_trabalha time_trabalha segunda terca quarta
  quinta sexta feira feiras segundas tercas quartas quintas sextas comparecimento deslocamento ate totalmente
  integralmente forma local equipe desde interesa trabajar trabajando oficina oficinas modalidad veces semanales
  acudir asistir trabajamos te_es_posible es_posible equipo_trabaja lunes martes miercoles jueves viernes venir
  asistencia presencia regimen completamente desplazarte desplazarse meet meets meeting show_up turn_up present
  attendance required_days site sites plant warehouse store shop factory facility building lab job done happens role
  position weekdays workplace desk expect expected ask want everybody everyone people vamos fabrica armazem predio
  laboratorio presenca posto vaga cargo todos nos_encontramos nos_reunimos almacen tienda planta edificio alli puesto
  nos_vemos site_every working_day every_working_day report reach get_to get_into around drop_in twice once
  three_times regularly regular remainder rest home two_thirds policy frequency campus premises studio hub downtown
  city_centre centre center centro todo dias_uteis dia_sim comparecendo frequencia frequentar vir passar de_casa
  em_casa resto restante politica duas_vezes tres_vezes
)";

constexpr std::string_view person = R"(
  live living lives reside residing resident residence based located location where home residency staying
  place_of_residence physically mora morar moras morando residir residencia residente vive viver onde localizado
  localizada localizacao residindo vivendo domicilio domiciliado domiciliada se_encontra vives vivir viviendo resides
  donde ubicado ubicada ubicacion residiendo te_ubicas se_encuentra encuentras currently_live dwell home_town hometown
  home_address house downtown commuting_distance within distance miles km kilometres kilometers minutes hour drive
  do_you_currently centro_da_cidade a_menos_de minutos call_home main primary permanent_address permanent_residence
  place_you_live stay world part_of_the_world outside moro residencia_atual fixada local_de_residencia cidade_onde
  pay_taxes taxes where_you_pay_taxes and_pay_taxes for_tax_purposes tax_purposes paga_impostos
)";

constexpr std::string_view permission = R"(
  able legally legal lawfully authorized authorised authorization authorisation eligible eligibility entitled
  permitted permission permit right rights work working employment employed visa visas status immigration country
  countries role job position located location based sponsorship sponsor sponsored sponsoring need needed require
  required requires requiring necessary company employer any_employer any organization future now_or_in_the_future
  both either full_time basis h_1b h1b h1 b tn etc continue begin start under law allowed stay keep legal_right_to
  full_right proof evidence documentation documents verification verify demonstrate anything show employers companys
  some_point at_some_point any_point sooner_or_later now_or_later currently_or_in_the_future time to_work_for us live
  reside residence for_which_you_are_applying for_which_you_applied you_are_applying where valid unrestricted without_restriction
  without_restrictions without_any_restriction without_any_restrictions order legalmente autorizado autorizada
  autorizacao permissao direito trabalhar trabalho visto patrocinio patrocine podem permitido permitida habilitado
  habilitada regularizado regularizada documentacao comprovar comprovante providencie providenciar solicite solicitar
  apoio_da_empresa patrocinar patrocinado trate tratar precisar precisa precisara precisaria preciso precisarei
  necessita necessitara requer exige empresa pais onde localizada localizado vaga cargo agora futuro no_futuro
  agora_ou_no_futuro atuar sem_restricoes sem_restricao valido valida emprego empregador qualquer_momento algum
  momento existe ha autorizacion permiso derecho trabajar trabajo visado visados patrocinador documentacion acreditar
  gestione gestionar tramite tramitar regular puedes patrocinada patrocinemos necesitas necesita necesitaras
  necesitara necesitarias requieres requiere requeriras compania ubicado ubicada donde puesto vacante ahora vigente
  sin_restricciones sin_restriccion actualidad algun hay algo puedas take up jobs hire employ apply_for permits hour
  such_as like today tomorrow later at_a_later_date later_date offer make unrestrictedly freely indefinitely
  permanently hold holding possess contratado contratada contratar hoje mais_tarde apto apta mas_adelante permanent
  automatic automatically existing in_place already cleared prove proves accept accepting complete form_i_9 i_9 submit
  before_you_start first_day document papers employing republic full_working_rights otherwise hurdle hurdles
  straight_away right_away regime route scheme skilled_worker skilled_worker_route skilled_worker_visa critical_skills
  documentos necessarios exercer funcoes condicoes legais reune regularmente residencia titulo_de_residencia situacao
  carteira_assinada profissional encontra_se somewhere anywhere_in legally_able fully entitlement entitles allows
  legal_reasons rules rule barred bar bars forbidden forbid banned prohibited prohibit prohibits day_one next
  least_the at_least for_at_least get_you hinge rest conditional_on subject_to soil territory officially official
  registered social_security_number settle pre_settled indefinite leave_to_remain leave contratacao territorio
  territorio_nacional portugues brasileiro residir morar burocracia mais_burocracia sem_mais_burocracia pedir connosco
  conosco formalizado legalizado legalizada impede regras leis lei barrado proibido oficialmente pleno plenos direitos
  laborais vigor exerca seguranca_social regularizada_no ao_abrigo_da_lei acordo_com_a_lei everything_you_need
  everything_needed nothing_stands_in_the_way nothing_stands stands_in_the_way in_the_way holder title german irish
  labour_market labor_market free_access access market immigration_steps legislacao trabalhe requisitos europeia
  europeu cidadania_europeia comecar iniciar possibilita possibilitam viabiliza documento documentos_em_dia em_dia
  em_ordem papeis papeis_em_ordem passaporte issued_by authorities home_office_approval clearance_to after_employment
  next_two_years
)";

}  // namespace

const char* const negations = R"(
  not never cannot cant dont doesnt didnt isnt arent wont wouldnt couldnt havent hasnt unable unwilling without nor
  neither nao nunca sem nem no sin ni
)";

const char* const turningPhrases = R"(
  i_do_not i_dont i_am_not im_not i_have_not i_havent i_have_never ive_never i_will_not i_wont i_would_not i_wouldnt
  i_cannot i_cant i_have_no you_do_not you_dont you_will_not you_wont you_are_not you_arent you_cannot you_cant
  you_have_no unable unwilling refuse refuses object_to eu_nao nao_preciso nao_precisarei nao_necessito nao_possuo
  nao_tenho nao_sou nao_estou nao_concordo nao_autorizo nao_aceito nao_consinto nao_trabalhei nunca_trabalhei
  voce_se_recusa recusa recusaria no_necesito no_requiero no_tengo no_soy no_estoy no_acepto no_autorizo no_consiento
  nunca_he te_niegas yet_to turn_down turning_down turn_it_down say_no say_no_to saying_no rule_out rule_it_out
  hold_you_back holds_you_back stand_in_the_way stands_in_the_way get_in_the_way gets_in_the_way walk_away back_out
  shy_away stay_away opt_out pull_out decline reject rejecting avoid avoiding are_you_against anything_against
  be_against recusar rejeitar rejeitaria evitar evitaria atrapalha atrapalharia abriria_mao deixaria_de rechazar
  rechazarias evitarias
)";

const char* const demandWords = R"(
  all every everybody everyone anybody anyone employees staff candidates applicants hires colleagues people person
  team open members must need needs needed require requires required requirement essential mandatory necessary
  important prerequisite condition role job position post work company only who looking like want wanted expect
  expected hire law federal somebody someone apply applies include includes meet case true todos todas cada
  colaboradores funcionarios candidatos pessoas precisa precisam necessario necessaria obrigatorio obrigatoria
  exigimos exige exigido requisito essencial imprescindivel indispensavel fundamental vaga cargo funcao trabalho
  procuramos buscamos alguem quem apenas somente so caso empleados necesita necesitan necesario necesaria obligatorio
  obligatoria requerido requerida imprescindible puesto personas buscamos alguien quien solo
)";

const char* const wishPhrases = R"(
  do_you_like do_you_love do_you_want do_you_wish do_you_plan do_you_intend do_you_enjoy do_you_hope would_you_like_to
  would_you_love would_you_want would_you_do would_you_choose would_you_rather would_you_recommend do_you_think
  want_to_finish plan_to planning_to interested_in hoping_to hope_to like_most like_best like_about enjoy favourite
  favorite what_does what_do_you_think what_makes what_made what_would_you_do what_would_make how_do_you_see
  how_do_you_feel how_do_you_like how_do_you_handle how_do_you_stay how_do_you_plan look_like why voce_gosta gosta_de
  gostaria_de voce_quer voce_pretende pretende_fazer planeja deseja_fazer o_que_acha o_que_faz como_voce_ve como_ve
  por_que preferido favorito favorita te_gusta quieres planeas piensas_en por_que_razon
)";

const char* const habitPhrases = R"(
  do_you_know do_you_like do_you_love do_you_enjoy do_you_plan are_you_planning is_our_office is_your_office
  your_present_job your_current_job your_present_role your_current_role at_present do_you_travel voce_sabe voce_gosta
  gosta_de seu_trabalho_atual seu_emprego_atual sua_empresa_atual te_gusta tu_trabajo_actual your_company sua_empresa
  tu_empresa
)";

const char* const otherTimes = R"(
  first_job last_job previous_job next_job old_job first_role last_role previous_role next_role first_company
  last_company previous_company first_employer last_employer previous_employer former_employer primeiro_emprego
  ultimo_emprego emprego_anterior proximo_emprego primeiro_trabalho ultimo_trabalho trabalho_anterior primeira_empresa
  primer_trabajo ultimo_trabajo trabajo_anterior years_ago anos_atras ultima_empresa empresa_anterior free_time
  spare_time next_to_your on_top_of_your on_the_side tempo_livre tempos_livres horas_vagas tiempo_libre
)";

const char* const hisPeople = R"(
  your_team your_teams your_colleagues your_boss your_manager your_parents your_partner your_spouse your_family
  your_customers your_clients your_friends your_children sua_equipe sua_equipa seu_time seu_chefe seu_gestor
  seus_colegas seus_pais seus_clientes seus_filhos sua_familia seu_conjuge tu_equipo tu_jefe tus_padres tus_clientes
  tu_familia dos_pais
)";

const char* const pointingWords = R"(
  did had was were why who whose when if only unless except but than other others another before after last first next
  someone somebody anyone people instead rather without besides gap whether should like would
  porque quem quando se apenas somente exceto mas outro outra outros outras antes depois ultimo ultima primeiro
  primeira alguem pessoas foi era teve tinha
  quien cuando si solo excepto pero otro otra otros otras despues alguien personas fue
)";

const char* const necessityPhrases = R"(
  do_you_have_to do_you_need_to would_you_have_to would_you_need_to will_you_have_to will_you_need_to must_you
)";

const char* const elsewherePhrases = R"(
  besides apart_from  alem_do alem_da any_other_country another_country algum_outro_pais
  which_countries what_countries which_of_these_countries which_of_the_following_countries quais_paises que_paises
  quais_destes_paises current_employer present_employer another_employer empregador_atual clt pj cnpj your_company
  your_employer sua_empresa tu_empresa
)";

const char* const problemWords = R"(
  do_you_mind would_you_mind te_importa te_importaria se_importa se_importaria voce_se_importa stop stops
  keep_you_from keeps_you_from limit limits limited limita limite obstacle obstacles barrier barriers obstaculo
  obstaculos problem problems issue issues concern concerns objection objections object restriction restrictions
  impediment impediments prevent prevents preventing problema problemas impedimento impedimentos restricao restricoes
  objecao objecoes impede impeca inconveniente inconvenientes restriccion restricciones objecion objeciones impide
  impida bother bothers put_you_off puts_you_off incomoda incomodaria incomoda_o incomoda_a incomoda_te trouble
  troubles difficulty difficulties dealbreaker deal_breaker hesitate hesitant reluctant inconvenience dificuldade
  dificuldades complicado complicada incomodo_para empecilho empecilhos entrave entraves dificultad dificultades
)";

std::string_view sharedWords(uint32_t list) {
  switch (list) {
    case 0: return harmless;
    case shared::now: return now;
    case shared::job: return job;
    case shared::willing: return willing;
    case shared::permission: return permission;
    case shared::office: return office;
    case shared::person: return person;
    case shared::survey: return survey;
    case shared::some: return some;
    case shared::papers: return papers;
    case shared::trade: return trades;
    case shared::plain: return plain;
    default: return {};
  }
}

}  // namespace quillon::answers
