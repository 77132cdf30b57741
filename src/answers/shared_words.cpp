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
  a an the of to in for and or you your yours are do does is am be i me my we our it its this that these those
  at by as on with from what whats which can have has having been being one i_am please kindly enter provide
  select choose tick check pick specify indicate fill input insert answer respond confirm box boxes s below
  here following question field option options all_that_apply which_apply if_relevant tell_us let_us_know
  give_us share_your please_share please_state state_your please_type type_your please_list please_note
  we_need_to_know e_g eg i_e for_example example if_any if_applicable if_available if_you_have_one
  if_you_have_any where_applicable when_applicable required_field this_is_required could_you_please
  can_you_please would_you_please let_us_know_if provide_us_with wed_like_to_know we_would_like_to_know
  could_you_tell_us can_you_tell_us if_offered_the_job if_offered_the_position if_offered_this_position
  if_offered_this_job if_you_are_offered_the_job if_you_are_offered_the_position
  if_you_are_offered_this_position if_offered_a_position if_offered_a_job if_offered_employment if_hired
  if_we_made_you_an_offer if_we_make_you_an_offer if_you_received_an_offer if_you_are_hired if_selected
  if_you_are_selected if_successful if_you_are_successful if_we_hire_you if_we_offer_you_the_job
  if_we_offer_you_the_position o os um uma uns umas da dos das em na nos nas num numa e ou para por pelo pela
  com ao aos que qual quais seu sua deste desta destes destas desse dessa neste nesta nesse nessa seus suas
  voce voces este esta esse essa estes estas nosso nossa nossos nossas ser sera seria estar estaria tem possui
  ter possuir se lhe eu sou estou tenho possuo confirmo por_favor favor informe informar informe_nos
  nos_informe indique indicar digite digitar preencha preencher selecione selecionar confirme escolha escolher
  marque marcar responda responder insira inserir escreva escrever diga coloque abaixo aqui
  todas_as_que_se_aplicam todas_que_se_aplicam todos_que_se_aplicam todos_os_aplicaveis caixa caixas opcao
  opcoes pergunta campo exemplo ex por_exemplo se_houver se_tiver caso_tenha caso_possua caso_haja se_aplicavel
  se_possuir se_voce_tiver caso_se_aplique gostariamos_de_saber conte_nos nos_conte poderia_nos_informar
  caso_seja_aprovado caso_seja_aprovada caso_seja_selecionado caso_seja_selecionada caso_seja_contratado
  caso_seja_contratada se_for_aprovado em_caso_de_aprovacao se_for_aprovada se_for_selecionado
  se_for_selecionada se_for_contratado se_for_contratada caso_seja_aprovado_a caso_seja_selecionado_a
  caso_seja_contratado_a se_for_aprovado_a se_for_selecionado_a se_for_contratado_a el la los las un unos unas
  de del en y u con al tu tus su sus usted cual cuales es son esto nuestro nuestra nuestros nuestras tienes
  tiene tener cuentas_con cuenta_con dispones dispone posees posee te le eres yo soy estoy tengo indica
  indicanos introduce introduzca introducir ingresa ingrese ingresar escribe escriba selecciona seleccione
  seleccionar confirma elige elija marca especifica especifique dinos cuentanos abajo a_continuacion opcion
  opciones pregunta todas_las_que_correspondan todas_las_que_apliquen casilla casillas ejemplo por_ejemplo
  si_aplica si_procede si_la_tienes si_lo_tienes si_tienes en_su_caso nos_gustaria_saber podrias_decirnos
  podrias_indicarnos si_eres_seleccionado si_eres_seleccionada si_fueras_seleccionado si_fueras_seleccionada
  si_resultas_seleccionado si_resultas_seleccionada en_caso_de_ser_seleccionado en_caso_de_ser_seleccionada
  si_te_seleccionamos si_te_contratamos en_caso_de_ser_contratado would could will shall may voluntary
  confidential there theres one_of_the_following the_following just simply kind_of if_you_do if_that_applies
  if_this_applies leave_empty_if_you_have_none leave_blank_if_you_have_none leave_this_empty_if_you_have_none
  leave_empty_if_none leave_blank_if_none in_your_own_words by_any_chance pode poderia vai voluntaria
  voluntario sigiloso confidencial deixe_em_branco_se_nao_tiver deixe_vazio_se_nao_tiver se_for_o_caso puede
  podria va deja_en_blanco_si_no_tienes dejalo_vacio_si_no_tienes to_us with_us_today so_that_we_know
  for_our_records quick short question_1 question_2 state tell give write name_it put down detail add_here
  required_by_law diga_nos fale conte mencione escreva_aqui anote dinos_cual cuentanos_cual escribe_aqui anota
  teu tua teus tuas tens ti youd youre youve youll have_you_got if_youve_got_one if_you_have_got_one
  para_si so_we_can so_that_we_can roughly realistically realisticamente mais_ou_menos drop_it_here
  drop_the_link_here
  honestly ideally actually exactly really thanks thank_you cheers hi hello obrigado obrigada ola
  por_gentileza exatamente realmente idealmente leave_us leave_your deixe deixe_nos deixe_o_seu deixe_a_sua
  partilhe partilhe_connosco refira mention let_us_have supply if_there_is_one if_theres_one if_you_have_it
  tera teras terias poder podes poderias podias possa or_so as_things_stand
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
  as_shown as_it_appears as_they_appear as_appears as_written as_it_is_written as_stated as_listed
  exactly_as_shown exactly_as_it_appears on_your_passport on_your_id on_your_id_card
  on_your_government_issued_id on_your_government_id on_official_documents on_your_official_documents
  on_your_documents on_legal_documents on_your_legal_documents in_your_passport on_your_identification
  on_your_identity_document igual_ao_rg igual_ao_documento igual_ao_do_rg como_esta_no_rg
  como_esta_no_documento como_consta conforme_consta como_aparece conforme_aparece conforme no_documento
  nos_documentos no_seu_documento no_documento_de_identidade em_seu_documento no_rg no_seu_rg no_passaporte
  sem_abreviacoes sem_abreviar tal_como_aparece tal_y_como_aparece como_figura segun en_tu_dni en_tu_documento
  en_tu_pasaporte en_el_documento en_tu_documento_de_identidad en_el_dni en_tu_identificacion sin_abreviaturas
  conforme_documento conforme_o_documento conforme_rg conforme_o_rg conforme_documento_de_identidade
)";

constexpr std::string_view some = R"(
  any algum alguma qualquer algun alguna
)";

constexpr std::string_view now = R"(
  current currently present presently now today at_the_moment at_this_time at_present right_now at_this_moment
  as_of_today these_days nowadays atual atuais atualmente hoje no_momento neste_momento agora nesse_momento
  ultimamente presentemente actual actuales actualmente hoy en_este_momento en_la_actualidad ahora_mismo
  al_momento de_momento ahora already yet at_the_present_time so_far for_now for_the_moment as_things_stand ja
  por_enquanto nos_dias_de_hoje ya por_ahora hoy_en_dia
)";

constexpr std::string_view job = R"(
  job position role vacancy opportunity opening post vaga cargo funcao oportunidade posicao trabalho emprego
  posto contratacao puesto vacante oferta posicion oportunidad trabajo empleo plaza offer employment assignment
  work
)";

constexpr std::string_view willing = R"(
  currently_willing currently_able currently_open is_there anything willing willingness able ability open
  comfortable happy prepared ready available availability consider considering interested accept agree okay ok
  fine meet_this_requirement meet_these_requirements work_for_you works_for_you suit_you possible is_needed
  requires this_requirement these_requirements necessary if_needed if_necessary when_needed as_needed
  when_necessary expected involve involves involving commit committed happily feasible acceptable manageable
  suitable suits_you that_suits_you for_you work_out with_you sound sounds good alright all_right be_ok be_okay
  be_fine meet_that_requirement fulfil_this_requirement fulfill_this_requirement requirement if_required keen
  up_for sientes_comodo sientes disposto existe ha disposta dispostos disponivel disponibilidade aceita
  aceitaria topa toparia consegue conseguiria teria interesse confortavel necessario necessaria exige exigido
  requer funciona_para_voce tudo_bem tudo_certo para_voce de_acordo estaria_de_acordo concorda concordaria
  sente_se sente a_vontade se_sente funciona funcionaria serve atende atenderia compromete comprometer
  interessa interessaria interessado interessada requisito exigencia envolve exigida prevista previsto
  se_necessario caso_necessario quando_necessario se_for_necessario caso_seja_necessario dispuesto supone hay
  dispuesta disponible disponibilidad puedes podrias aceptas aceptarias acepta aceptaria te_parece_bien
  parece_bien parece pareceria bien te_encaja encaja te_va_bien te_viene_bien va_bien viene_bien para_ti
  de_acuerdo conforme conviene te_conviene interesado interesada interesaria gustaria_trabajar te_gustaria
  implica estarias tendrias tendria interes comodo comoda necesario requerido si_es_necesario
  si_fuera_necesario en_caso_necesario cuando_sea_necesario si_el_puesto_lo_requiere glad fine_with good_with
  up_to_it do_so do_that do_this do_it that_much this_much go_for_it take_it manage agreeable fit_you fits_you
  fit_in_with_your_plans get_on_with ok_with okay_with happy_with sound_ok conseguiria_fazer topa_isso
  fazer_isso serve_para_voce se_sente_bem assumir assumiria combina gostaria hacer_eso hacerlo te_sirve te_vale
  te_apetece would_you_like like_to want_to wish_to do_you_want would_love voce_quer quer_trabalhar
  quieres_trabajar
  live_with_that live_with_it live_with suits_me works_for_me that_workable workable aceitas consegues
  podes estas_disponivel estas_disposto estas_disposta queres make_it manage_that be_up_for happy_to_do
  good_for_you
)";

constexpr std::string_view survey = R"(
  self_identification self identification identify form cc_305 omb_control_number expires equal employment
  opportunity eeo optional best describes autodeclaracao opcional identifica como voce_se_identifica
  se_considera identificas te_identificas
)";

constexpr std::string_view office = R"(
  work working office offices on_site onsite in_office in_person person hybrid model schedule arrangement
  arrangements were_in were_a were_an works_from work_from works monday tuesday wednesday thursday friday
  mondays tuesdays wednesdays thursdays fridays environment setting basis setup_in days day times time a_week
  per_week each_week every_week week weekly each_day every_day daily monday_to_friday monday_through_friday
  fully full full_time 100 entirely headquarters hq location located commute commuting commutable attend come
  coming through thru go going based minimum at_least least reliably team company trabalhar trabalhando
  presencial presencialmente presenciais escritorio hibrido hibrida modelo regime formato modalidade dias dia
  vezes vez por_semana na_semana semana semanais ir comparecer deslocar sede empresa unidade loja trabalhamos
  atuamos atuar equipe_trabalha time_trabalha segunda terca quarta quinta sexta feira feiras segundas tercas
  quartas quintas sextas comparecimento deslocamento deslocar_se ate todos_os_dias segunda_a_sexta
  de_segunda_a_sexta totalmente integralmente forma local equipe desde interesa trabajar trabajando oficina
  oficinas modalidad veces a_la_semana semanales acudir asistir trabajamos te_es_posible es_posible
  equipo_trabaja lunes martes miercoles jueves viernes venir asistencia presencia regimen todos_los_dias
  lunes_a_viernes de_lunes_a_viernes completamente desplazarte desplazarse meet meets meeting gather together
  come_in show_up turn_up present attendance required_days on_location site sites plant warehouse store shop
  factory facility building lab job done happens role position weekdays workplace desk expects expect expected
  ask asks want wants everybody everyone people colleagues at_our in_our to_our from_our vamos fabrica armazem
  predio laboratorio presenca acontece posto vaga cargo todos juntos encontramos nos_encontramos nos_reunimos
  reunimos almacen tienda planta edificio alli puesto nos_vemos
)";

constexpr std::string_view person = R"(
  live living lives reside residing resident residence based located location where home residency staying
  place_of_residence physically mora morar moras morando residir residencia residente vive viver onde
  localizado localizada localizacao residindo vivendo domicilio domiciliado domiciliada se_encontra vives vivir
  viviendo resides donde ubicado ubicada ubicacion residiendo te_ubicas en_la_que en_el_que te_encuentras
  se_encuentra encuentras currently_live dwell home_town hometown home_address apartment house downtown suburb
  suburbs commuting_distance within distance miles km kilometres kilometers minutes hour drive of_residence
  do_you_currently centro_da_cidade a_menos_de minutos
)";

constexpr std::string_view permission = R"(
  able legally legal lawfully authorized authorised authorization authorisation eligible eligibility entitled
  permitted permission permit right rights work working employment employed visa visas status immigration
  country countries role job position located location is_located based sponsorship sponsor sponsored
  sponsoring need needed require required requires requiring necessary company employer any_employer any
  organization future in_the_future at_any_time now_or_in_the_future both either full_time basis h_1b h1b h1 b
  tn etc obtain maintain extend continue commence begin start under law allowed stay remain keep continuing
  legal_right_to full_right proof evidence documentation documents verification verify demonstrate anything
  there_is is_there show provide_proof that_you_are employers companys upon_hire upon_employment some_point
  at_some_point any_point sooner_or_later now_or_later currently_or_in_the_future time time_of_hire to_work_for
  us live_and_work live reside residence apply for_which_you_are_applying you_are_applying applying applied
  posted listed advertised where valid unrestricted without_restriction without_restrictions
  without_any_restriction without_any_restrictions order legalmente autorizado autorizada autorizacao permissao
  direito trabalhar trabalho visto patrocinio patrocine podem permitido permitida habilitado habilitada
  regularizado regularizada situacao_regular documentacao comprovar comprovante providencie providenciar
  solicite solicitar apoio_da_empresa patrocinar patrocinado trate tratar precisar precisa precisara precisaria
  preciso precisarei necessita necessitara requer exige empresa pais onde localizada localizado vaga cargo
  agora futuro no_futuro agora_ou_no_futuro atuar sem_restricoes sem_restricao valido valida emprego empregador
  esta_localizada qualquer_momento algum momento existe ha autorizacion permiso derecho trabajar trabajo visado
  visados patrocinador documentacion acreditar gestione gestionar tramite tramitar regular puedes patrocinada
  patrocinemos necesitas necesita necesitaras necesitara necesitarias requieres requiere requeriras compania
  ubicado ubicada donde puesto vacante ahora en_el_futuro vigente en_vigor sin_restricciones sin_restriccion
  actualidad algun hay algo puedas para_que take take_up up jobs hire hired employ apply_for a_job permits
  expire expires expiry date cap hours hour such_as such like ends end today tomorrow later at_a_later_date
  later_date offer made make gives you_have have_it do_you_have_it unrestrictedly freely indefinitely
  permanently granted grants hold holding possess ser_contratado ser_contratada contratado contratada contratar
  prazo validade ser_contratado_a hoje mais_tarde legalmente_apto apto apta caducidad mas_adelante
)";

}  // namespace

const char* const negations = R"(
  not never cannot cant dont doesnt didnt isnt arent wont wouldnt couldnt havent hasnt unable unwilling without
  nor neither nao nunca sem nem no sin ni
)";

const char* const turningPhrases = R"(
  i_do_not i_dont i_am_not im_not i_have_not i_havent i_have_never ive_never i_will_not i_wont i_would_not
  i_wouldnt i_cannot i_cant i_have_no you_do_not you_dont you_will_not you_wont you_are_not you_arent
  you_cannot you_cant you_have_no unable unwilling refuse refuses object_to eu_nao nao_preciso nao_precisarei
  nao_necessito nao_possuo nao_tenho nao_sou nao_estou nao_concordo nao_autorizo nao_aceito nao_consinto
  nao_trabalhei nunca_trabalhei voce_se_recusa recusa recusaria no_necesito no_requiero no_tengo no_soy
  no_estoy no_acepto no_autorizo no_consiento nunca_he te_niegas
)";

const char* const necessityPhrases = R"(
  do_you_have_to do_you_need_to would_you_have_to would_you_need_to will_you_have_to will_you_need_to must_you
)";

const char* const problemWords = R"(
  do_you_mind would_you_mind te_importa te_importaria se_importa se_importaria voce_se_importa stop stops
  keep_you_from keeps_you_from limit limits limited limita limite obstacle obstacles barrier barriers obstaculo
  obstaculos problem problems issue issues concern concerns objection objections object restriction
  restrictions impediment impediments prevent prevents preventing problema problemas impedimento impedimentos
  restricao restricoes objecao objecoes impede impeca inconveniente inconvenientes restriccion restricciones
  objecion objeciones impide impida
  bother bothers put_you_off puts_you_off incomoda incomodaria incomoda_o incomoda_a incomoda_te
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
    default: return {};
  }
}

}  // namespace quillon::answers
