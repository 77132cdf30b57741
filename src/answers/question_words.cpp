/*
 * Holds the vocabulary by which a question is tied to a subject: words in three languages that may
 * stand in it without changing what is asked. Words common to several subjects stand in shared
 * lists, while a row of the table names a subject, the shared lists it takes as flags, and its own
 * words. A reader gets the rows from subjectWords and the text behind a flag, one flag at a time,
 * from sharedWords. The negations and the words for problems are offered separately, as they can
 * turn the sense of a yes round.
 */
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/question_words_internal.h"

// English, Portuguese and Spanish stand in this order. A word is listed where it changes nothing of what is asked: a
// missing one costs a question to the service or the user, a wrong one an answer to another question.
namespace quillon::answers {
namespace {

// White space parts the entries, and an underscore joins words that count only together: offered
// is not here, but if_offered_the_job is. Entries are in small letters without accents or
// apostrophes, so "we'd like to know" is wed_like_to_know. The Portuguese no, "in the", is left
// out beside na, nos and nas, because the same word is a negation in English and Spanish. Words
// such as would, how, where, when and current are absent or stand only within phrases, since for
// some subjects they change what is asked.
constexpr std::string_view harmless = R"(
  a an the of to in for and or you your yours are do does is am be i me my we our it its this that these those at by
  as
  on with from what whats which can have has having been being one i_am
  please kindly enter provide select choose tick check pick specify indicate fill input insert answer respond confirm
  box boxes s
  below here following question field option options all_that_apply which_apply if_relevant tell_us let_us_know
  give_us share_your please_share please_state
  state_your please_type type_your please_list please_note we_need_to_know e_g eg i_e for_example example if_any
  if_applicable if_available if_you_have_one if_you_have_any where_applicable when_applicable
  required_field this_is_required could_you_please can_you_please would_you_please let_us_know_if provide_us_with
  wed_like_to_know we_would_like_to_know could_you_tell_us can_you_tell_us
  if_offered_the_job if_offered_the_position if_offered_this_position if_offered_this_job if_you_are_offered_the_job
  if_you_are_offered_the_position if_you_are_offered_this_position if_offered_a_position if_offered_a_job
  if_offered_employment if_hired if_we_made_you_an_offer if_we_make_you_an_offer if_you_received_an_offer
  if_you_are_hired if_selected if_you_are_selected if_successful if_you_are_successful if_we_hire_you
  if_we_offer_you_the_job if_we_offer_you_the_position
  o os um uma uns umas da dos das em na nos nas num numa e ou para por pelo pela com ao aos que qual quais seu sua
  deste desta destes destas desse dessa neste nesta nesse nessa
  seus suas voce voces este esta esse essa estes estas nosso nossa nossos nossas ser sera seria estar estaria tem
  possui
  ter possuir se lhe eu sou estou tenho possuo confirmo
  por_favor favor informe informar informe_nos nos_informe indique indicar digite digitar preencha preencher selecione
  selecionar confirme escolha escolher marque marcar responda responder insira inserir escreva escrever diga coloque
  abaixo aqui
  todas_as_que_se_aplicam todas_que_se_aplicam todos_que_se_aplicam todos_os_aplicaveis
  caixa caixas opcao opcoes pergunta campo exemplo ex por_exemplo se_houver se_tiver caso_tenha caso_possua caso_haja
  se_aplicavel se_possuir se_voce_tiver caso_se_aplique gostariamos_de_saber conte_nos nos_conte poderia_nos_informar
  caso_seja_aprovado caso_seja_aprovada caso_seja_selecionado caso_seja_selecionada caso_seja_contratado
  caso_seja_contratada se_for_aprovado em_caso_de_aprovacao se_for_aprovada se_for_selecionado se_for_selecionada
  se_for_contratado
  se_for_contratada caso_seja_aprovado_a caso_seja_selecionado_a caso_seja_contratado_a se_for_aprovado_a
  se_for_selecionado_a se_for_contratado_a
  el la los las un unos unas de del en y u con al tu tus su sus usted cual cuales es son esto nuestro nuestra nuestros
  nuestras tienes tiene tener cuentas_con cuenta_con dispones dispone posees posee te le eres yo soy estoy tengo
  indica indicanos introduce introduzca introducir ingresa ingrese ingresar escribe escriba selecciona seleccione
  seleccionar confirma elige elija marca especifica especifique dinos cuentanos abajo a_continuacion opcion
  opciones pregunta
  todas_las_que_correspondan todas_las_que_apliquen
  casilla casillas ejemplo por_ejemplo si_aplica si_procede si_la_tienes si_lo_tienes si_tienes en_su_caso
  nos_gustaria_saber podrias_decirnos podrias_indicarnos si_eres_seleccionado si_eres_seleccionada
  si_fueras_seleccionado si_fueras_seleccionada si_resultas_seleccionado si_resultas_seleccionada
  en_caso_de_ser_seleccionado en_caso_de_ser_seleccionada si_te_seleccionamos si_te_contratamos
  en_caso_de_ser_contratado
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
  in_your_passport on_your_identification on_your_identity_document
  igual_ao_rg igual_ao_documento igual_ao_do_rg como_esta_no_rg como_esta_no_documento
  como_consta conforme_consta como_aparece conforme_aparece conforme no_documento nos_documentos no_seu_documento
  no_documento_de_identidade em_seu_documento no_rg no_seu_rg no_passaporte sem_abreviacoes sem_abreviar
  tal_como_aparece tal_y_como_aparece como_figura segun en_tu_dni en_tu_documento en_tu_pasaporte en_el_documento
  en_tu_documento_de_identidad en_el_dni en_tu_identificacion sin_abreviaturas
  conforme_documento conforme_o_documento conforme_rg conforme_o_rg conforme_documento_de_identidade
)";

// Kept apart from the harmless words, so that only rows which set shared::some take it from here.
// "If any" is another matter: the phrase if_any is harmless by itself. Portuguese and Spanish give
// both genders, algum and alguma, algun and alguna, with qualquer serving for either. Plurals are
// not listed, nor are words for people such as anyone and alguem; the row on relatives has those
// two among its own words.
constexpr std::string_view some = R"(
  any
  algum alguma qualquer
  algun alguna
)";

// Says that the question is about the present. The entry actual is the Spanish for "current", as
// atual is the Portuguese, and has nothing to do with the English "actual". Words that mean more
// than time stay inside phrases: right_now and at_the_moment are here, but right and moment are
// not. More than twenty rows take this list, so a word added here has to be idle in questions as
// far apart as "Current city" and "Do you currently have a driving licence?".
constexpr std::string_view now = R"(
  current currently present presently now today at_the_moment at_this_time at_present right_now
  at_this_moment as_of_today these_days nowadays
  atual atuais atualmente hoje no_momento neste_momento agora
  nesse_momento ultimamente presentemente
  actual actuales actualmente hoy en_este_momento en_la_actualidad ahora_mismo al_momento de_momento ahora
)";

// Names for the job on offer, as in "for this position". They are not idle for each subject: the
// row on the present title does not take this list. It has job, position and role among its own
// words, but for_this_position and for_this_role stand in its last text, because they point away
// from the work he does now. Entries such as post, oferta and plaza have other everyday senses
// too, so the flag belongs only in rows where a job offer is what they would mean.
constexpr std::string_view job = R"(
  job position role vacancy opportunity opening post
  vaga cargo funcao oportunidade posicao trabalho emprego posto contratacao
  puesto vacante oferta posicion oportunidad trabajo empleo plaza
)";

// Ways of asking whether something would suit the candidate. currently is here only within
// currently_willing, currently_able and currently_open, because alone it would let a question
// about what he does now pass for one about what he would do. Words of need belong here as well,
// as they only give the reason for asking. "Are you able to travel if necessary?" is covered by
// able and if_necessary from this list, travel from its row, and are, you and to from the harmless
// words.
constexpr std::string_view willing = R"(
  currently_willing currently_able currently_open is_there anything will would could may willing willingness able
  ability open
  comfortable happy prepared ready available availability
  consider considering interested accept agree okay ok fine meet_this_requirement meet_these_requirements work_for_you
  works_for_you suit_you possible is_needed requires this_requirement these_requirements necessary if_needed
  if_necessary when_needed
  as_needed when_necessary expected involve involves involving commit committed happily feasible acceptable manageable
  suitable suits_you that_suits_you for_you work_out with_you sound sounds good alright all_right be_ok be_okay
  be_fine
  meet_that_requirement fulfil_this_requirement fulfill_this_requirement requirement if_required keen up_for
  sientes_comodo sientes disposto existe ha disposta dispostos disponivel disponibilidade aceita aceitaria topa
  toparia pode
  poderia consegue
  conseguiria teria estaria interesse confortavel necessario necessaria exige exigido requer funciona_para_voce
  tudo_bem tudo_certo para_voce de_acordo estaria_de_acordo concorda concordaria sente_se sente a_vontade se_sente
  funciona funcionaria serve atende atenderia compromete comprometer interessa interessaria interessado interessada
  requisito exigencia envolve exigida prevista previsto
  se_necessario caso_necessario quando_necessario se_for_necessario caso_seja_necessario
  dispuesto supone hay dispuesta disponible disponibilidad puedes podrias puede podria aceptas aceptarias acepta
  aceptaria
  te_parece_bien parece_bien parece pareceria bien te_encaja encaja te_va_bien te_viene_bien va_bien viene_bien
  para_ti
  de_acuerdo
  conforme conviene te_conviene interesado interesada interesaria gustaria_trabajar te_gustaria implica
  estarias tendrias tendria interes comodo comoda necesario requerido
  si_es_necesario si_fuera_necesario en_caso_necesario cuando_sea_necesario si_el_puesto_lo_requiere
)";

// Wording that surrounds the voluntary questions about the person: that an answer is optional,
// that one identifies oneself, and the small print of the form. equal, employment and opportunity
// are separate entries, so each is accepted wherever it stands, next to the short form eeo.
// Elsewhere they would be far from idle, since employment and opportunity can also mean a job.
// That is why they are kept in a list of their own and not among the harmless words.
constexpr std::string_view survey = R"(
  voluntary self_identification self identification identify form cc_305 omb_control_number expires equal employment
  opportunity eeo optional which best describes with
  autodeclaracao voluntaria voluntario opcional identifica como voce_se_identifica se_considera
  identificas te_identificas
)";

// Words for an office day: the place, the weekdays, how often, and how one gets there. The
// Portuguese segunda, terca, quarta, quinta and sexta are weekdays without their second half,
// feira, which has an entry of its own; the same words also mean second, third and so on. time is
// both the English word and the Portuguese for a team. "We're in the office" without its
// apostrophe gives were_in, so that is listed with were_a and were_an, but not a bare were, which
// would let in questions about the past.
constexpr std::string_view office = R"(
  work working office offices on_site onsite in_office in_person person hybrid model schedule arrangement arrangements
  were_in were_a were_an works_from work_from works monday tuesday wednesday thursday friday mondays tuesdays
  wednesdays thursdays fridays
  environment setting basis setup_in days day times time a_week per_week each_week every_week week weekly each_day
  every_day daily monday_to_friday monday_through_friday fully full full_time 100 entirely headquarters hq location
  located commute commuting commutable attend come coming through thru go going based minimum at_least least reliably
  team company
  trabalhar trabalhando presencial presencialmente presenciais escritorio hibrido hibrida modelo regime formato
  modalidade dias dia vezes vez por_semana na_semana semana semanais ir comparecer deslocar sede empresa unidade loja
  trabalhamos atuamos atuar equipe_trabalha time_trabalha segunda terca quarta quinta sexta feira feiras segundas
  tercas quartas
  quintas sextas comparecimento deslocamento deslocar_se ate
  todos_os_dias segunda_a_sexta de_segunda_a_sexta totalmente integralmente forma local equipe
  desde interesa trabajar trabajando oficina oficinas modalidad veces a_la_semana semanales acudir asistir
  trabajamos te_es_posible es_posible equipo_trabaja lunes martes miercoles jueves viernes venir asistencia presencia
  regimen
  todos_los_dias lunes_a_viernes de_lunes_a_viernes completamente nuestras nuestra desplazarte desplazarse
)";

// Says that somebody lives or is somewhere, without saying what kind of place is meant; city,
// state and country are named by the rows. "City where you live" is covered by city from its row,
// where and live from here, and you from the harmless words. "City where you work" is not, because
// work stands in none of the lists that row takes from this file, and the question is about
// another place. where is not harmless in general: in the row on how he heard of the job it asks
// for a source.
constexpr std::string_view person = R"(
  live living lives reside residing resident residence based located location where home
  residency staying place_of_residence physically
  mora morar moras morando residir residencia residente vive viver onde localizado localizada localizacao
  residindo vivendo domicilio domiciliado domiciliada se_encontra
  vives vivir viviendo resides donde ubicado ubicada ubicacion residiendo te_ubicas en_la_que en_el_que te_encuentras
  se_encuentra encuentras
)";

// One vocabulary for three rows that look at the same matter from different sides: whether he may
// work, whether he needs a sponsor, and whether he may work without one. "Will you now or in the
// future require sponsorship?" is covered by will, now_or_in_the_future, require and sponsorship
// from here, and you from the harmless words. order is listed for "in order to", whose other two
// words are harmless. One visa appears as h_1b, as h1b and as the separate words h1 and b, because
// people write it in several ways.
constexpr std::string_view permission = R"(
  will would could able legally legal lawfully authorized authorised authorization authorisation eligible eligibility
  entitled permitted
  permission permit right rights work working employment employed visa visas status immigration country countries role
  job position located location is_located based sponsorship sponsor sponsored sponsoring need needed require required
  requires requiring necessary company employer any_employer any organization future in_the_future at_any_time
  now_or_in_the_future both either full_time basis h_1b h1b h1 b tn etc obtain maintain extend continue commence begin
  start under law allowed stay remain keep continuing legal_right_to full_right proof evidence documentation
  documents verification verify demonstrate anything there_is is_there there show provide_proof that_you_are employers
  companys upon_hire
  upon_employment
  some_point at_some_point any_point sooner_or_later now_or_later currently_or_in_the_future time time_of_hire
  if_hired to_work_for us live_and_work live reside residence apply for_which_you_are_applying you_are_applying
  applying applied
  posted listed advertised where valid unrestricted without_restriction without_restrictions without_any_restriction
  without_any_restrictions order
  legalmente autorizado autorizada autorizacao permissao direito trabalhar trabalho visto patrocinio patrocine
  pode podem poderia permitido permitida habilitado habilitada regularizado regularizada situacao_regular documentacao
  comprovar
  comprovante providencie providenciar solicite solicitar apoio_da_empresa
  patrocinar patrocinado trate tratar vai precisar precisa precisara precisaria preciso precisarei necessita
  necessitara requer exige empresa
  pais onde localizada localizado vaga cargo agora futuro no_futuro agora_ou_no_futuro atuar sem_restricoes
  sem_restricao valido valida emprego empregador esta_localizada qualquer_momento algum momento existe ha
  autorizacion permiso derecho trabajar trabajo visado visados patrocinador
  documentacion acreditar gestione gestionar tramite tramitar
  regular puedes puede
  patrocinada patrocinemos necesitas necesita necesitaras necesitara necesitarias requieres requiere requeriras
  compania
  ubicado ubicada donde puesto vacante ahora en_el_futuro vigente en_vigor sin_restricciones sin_restriccion
  actualidad algun hay algo que te puedas para_que
)";

// A row gives the subject, its shared lists joined by |, its own words and up to three further
// texts. The fourth field is filled only for IntentOver18, with the opposite wording, such as
// under_18. The fifth holds words that name the subject, as salary and range do for FactPayFits.
// The sixth holds wording that belongs to another question, as programming does for FactLanguages.
// Where a text is made of adjacent literals, each but the last ends in a space; without it the
// words on either side would run together.
const std::vector<SubjectWords> table{
    {"", 0, ""},  // nothing but harmless words
    // ---- who one is
    {IntentFirstName, shared::papers, R"(first given name names forename forenames preferred prefer legal chosen
       to_go_by you_prefer go_by
       what_should_we_call_you what_can_we_call_you how_should_we_call_you what_name_do_you_go_by name_you_go_by
       name_do_you_go_by to_be_called for_communication in_communication youd_like_us_to_use you_would_like_us_to_use
       would_like would_you_like us_to_use
       us_to_call_you we_should_use how what_do_you_prefer youd_like in_interviews during_the_process
       nome nomes primeiro proprio proprios como_gostaria_de_ser_chamado gostaria_de_ser_chamado como chamado chamada
       prefere prefere_ser_chamado prefere_ser_chamada quer_ser_chamado gostaria_de_ser_chamada podemos_te_chamar
       podemos_chamar_voce devemos_te_chamar durante_o_processo
       nombre nombres primer de_pila como_prefieres_que_te_llamemos como_te_gustaria_que_te_llamemos
       como_quieres_que_te_llamemos prefieres_que_te_llamen)"},
    {IntentLastName, shared::papers,
     R"(last_name last_names family_name family_names surname surnames legal last family
       sobrenome sobrenomes ultimo_nome apelido apelidos nome_de_familia completo
       apellido apellidos)"},
    {IntentFullName, shared::papers, R"(name names full complete legal candidate candidates applicant applicants
       first_and_last_name first_and_last first_last name_and_surname first_name_and_last_name first_name_last_name
       first_middle_last first_middle_and_last first_and_family_name given_and_family_name name_surname
       nome completo nome_e_sobrenome candidato candidata nome_sobrenome nome_e_apelido
       nombre completos nombre_y_apellidos nombre_y_apellido nombre_apellidos solicitante nombre_legal
       legal_completo)"},
    {IntentEmail, 0, R"(email e_mail mail address addresses contact personal best id primary main preferred valid
       active for_correspondence correspondence communications
       current again once_more re_enter reenter retype repeat verify can_we_email_you we_can_use for_updates
       updates_on updates_about your_application where_can to_reach_you to_contact_you
       reach_you for_interview_scheduling for_scheduling use_an_address please_use an_address reach_you_at contact_you
       can_we_reach_you you_check_regularly you_check_often you_use_most
       you_check_most_often you_use_most_often double_check_for_typos
       endereco eletronico correio contato contacto pessoal principal melhor valido ativo preferencial repita
       novamente
       de_novo para_contato para_receber_novidades novidades_do_processo voce_mais_usa que_voce_acessa
       que_voce_acessa_com_frequencia que_voce_usa use_um que_voce_mais_usa
       que_mais_usa mais_utilizado atualizado
       correo electronico direccion activo habitual repite de_nuevo nuevamente
       que_mas_usas que_uses_habitualmente podemos_escribirte)",
     "", "", R"(of_a of_an of_the de_um de_uma do_contato de_un de_una del_contacto)"},
    {IntentPhone, 0, R"(phone telephone mobile cell cellphone cellular number contact personal best reach primary main
       preferred daytime current can_we_reach_you can_we_call_you to_reach_you to_call_you reach_you where
       we_can_reach_you during_the_day reach_you_at
       preferably number_to_call reach_you_on call_you_on call_you_at contact_you to_contact_you
       with_country_code with_the_country_code include_country_code including_country_code include_your_country_code
       including_your_country_code including_the_country_code include_the_country_code with_area_code
       including_area_code
       include_area_code with_the_area_code with_international_code with_international_dialing_code
       with_international_dialling_code with_international_prefix with_dialling_code with_dialing_code
       including_international_code international_format without_country_code without_the_country_code
       excluding_country_code excluding_the_country_code which_you_chose_above you_chose_above selected_above
       chosen_above
       telefone telefonico celular telemovel numero contato contacto pessoal principal whatsapp melhor movel
       atualizado com_ddd ddd
       com_codigo_do_pais com_o_codigo_do_pais com_ddi com_ddi_e_ddd com_o_ddd incluindo_ddd incluindo_o_ddd
       inclua_o_ddd sem_codigo_do_pais sem_o_codigo_do_pais sem_ddi sem_o_ddi com_codigo_de_area com_indicativo
       com_indicativo_do_pais com_o_indicativo para_contato
       de_preferencia preferencialmente para_falarmos_com_voce falar_com_voce para_falar_com_voce podemos_te_ligar
       podemos_ligar
       telefono movil con_prefijo con_codigo_de_pais
       con_prefijo_internacional con_el_prefijo con_codigo_de_area con_lada incluye_el_prefijo
       incluye_el_prefijo_del_pais con_el_prefijo_del_pais sin_prefijo sin_el_prefijo sin_prefijo_internacional
       sin_codigo_de_pais con_codigo_internacional
       podemos_llamarte podemos_contactarte para_contactarte para_llamarte)",
     "", "", R"(ddd_do ddd_de_telefone of_a of_an of_the de_um de_uma do_contato de_un de_una del_contacto)"},
    {IntentLinkedIn, 0,
     R"(linkedin linked_in profile url link address page public account paste full complete share or_n_a n_a or_none
       professional
       perfil endereco pagina cole compartilhe copie completo profissional
       enlace direccion comparte pega copia profesional)"},
    {IntentGitHub, 0, R"(github git_hub gitlab bitbucket or_gitlab profile url link address page account share paste
       perfil endereco pagina ou_gitlab cole compartilhe ou_portfolio
       enlace direccion o_gitlab comparte pega)"},
    {IntentPortfolio, 0,
     R"(portfolio website personal site blog homepage home_page web page online url link address share professional
       paste
       pessoal pagina endereco portifolio cole compartilhe profissional
       sitio portafolio porfolio enlace comparte pega profesional)"},

    // ---- where
    {IntentCountry, shared::now | shared::person, R"(country region nation applying_from are_you_applying_from
       country_phone_code phone_country_code country_code phone_code country_calling_code
       pais codigo_do_pais codigo_telefonico_do_pais
       codigo_de_pais codigo_del_pais)",
     "", "", R"(seus_pais dos_pais)"},
    {IntentCity, shared::now | shared::person, R"(city town state province uf village call_home municipality
       cidade municipio estado
       ciudad localidad localidade poblacion provincia)",
     "", "", R"(seus_pais dos_pais)"},
    {IntentLocation, shared::now | shared::person | shared::places,
     R"(city town state province country region uf place applying_from in_or_near near nearby within zone area metro
       metropolitan
       metro_area greater
       cidade municipio estado pais lugar local regiao metropolitana grande perto proximo proximidades cidades
       proximas proximos arredores
       ciudad localidad provincia cerca alrededores zona comunidad)",
     "", "", R"(seus_pais dos_pais)"},

    // ---- the present work
    {IntentCurrentCompany, shared::now, R"(company employer organization organisation most_recent
       current_or_last current_or_most_recent present_or_last last_or_current name employers companys
       work_for where who work work_at working_for working_at where_are_you_working
       which_company latest
       atual_ou_ultima ultima_ou_atual
       empresa empregador nome onde em_que trabalha mais_recente entidade_patronal empregadora trabalhando
       actual_o_ultima actual_o_mas_reciente
       empleador compania nombre donde trabajas trabaja mas_reciente en_que_empresa en_la_que_trabajas)",
     "", "", "work_from working_from trabalha_de trabajas_desde"},
    {IntentCurrentTitle, shared::now, R"(current_or_last current_or_most_recent job_title at_your_current_company
       current_title title_of title
       current_position current_role most_recent job present_position present_role position role occupation profession
       latest most_recent_position most_recent_role what_do_you_do
       atual_ou_ultimo
       cargo ocupa funcao atual profissao ocupacao mais_recente na_empresa_atual em_sua_empresa_atual
       actual_o_ultimo
       puesto ocupas posicion actual profesion ocupacion mas_reciente de_que_trabajas)",
     "", "", "desired applying for_this_position for_this_role"},
    {IntentYearsExperience, shared::now | shared::trade | shared::numbers,
     R"(how many much years year yrs number total overall of_work professional
       work working experience yoe whole_number numbers_only career full_time worked in_total relevant related field
       role similar area all
       altogether accumulated do_you_bring have_you_been_working job position at_least least minimum_of more than
       or_more over plus as_an as_a
       quantos anos ano tempo geral experiencia profissional trabalho carreira somente_numeros apenas_numeros no_total
       ha quanto relevante
       acumulada somando de_atuacao atuacao com atua atuando como trabalha voce_trabalha cargo funcao funcoes
       similares semelhante semelhantes pelo_menos no_minimo mais mais_de ou_mais
       cuantos tiempo profesional laboral solo_numeros trabajo en_total cuanto sector totales
       llevas_trabajando funciones puesto puestos al_menos como_minimo mas mas_de o_mas)",
     "", "", R"(current present atual actual experience_are experience_is)"},  // how long he has been where he is

    // ---- permission to work
    {IntentWorkAuthorization,
     shared::now | shared::places | shared::permission | shared::problems | shared::employer | shared::closed |
         shared::some,
     "", "", "",
     R"(need require precisa necessita necesitas necesita requieres requiere seus_pais your_company
       your_employer sua_empresa tu_empresa)"},
    {IntentSponsorship,
     shared::now | shared::places | shared::permission | shared::employer | shared::closed | shared::some,
     R"(restriction restrictions o_1 o1 e_3 l_1 j_1 f_1 opt cpt stem including type kind immigration_related
       immigration_support visa_support visa_related point or_will_you_ever will_you_ever
       immigration_case case employ
       restricao restricoes
       restriccion restricciones)",
     "", "",
     R"(are_you_authorized are_you_legally are_you_currently are_you_eligible are_you_entitled do_you_have_the_right
       do_you_have_authorization do_you_have_a_valid your_current_employer your_employer tem_autorizacao
       possui_autorizacao tem_permissao possui_permissao
       tienes_permiso tienes_autorizacion cuentas_con have_a_work_permit have_a_permit current_visa
       have_you_been been_sponsored seus_pais your_company sua_empresa tu_empresa)"},
    {IntentAuthorizedWithoutSponsorship,
     shared::now | shared::places | shared::permission | shared::employer | shared::closed | shared::some,
     R"(without without_sponsorship without_the_need requiring_sponsorship
       sem necessidade sem_necessidade
       sin necesidad sin_necesidad)"},

    // ---- pay
    {IntentSalary, shared::job | shared::employer,
     R"(would salary salaries compensation pay remuneration expectation expectations expected
       expect desired requirement requirements target minimum annual annually yearly per_year a_year per_annum year
       gross
       base amount numbers only numbers_only number numeric currency state range approximate
       monthly per_month a_month month hourly per_hour an_hour hour rate based_on_2_080_hours_a_year daily per_day a_day day weekly per_week
       looking_for would_like how much how_much earn earning hoping make to_earn would_you_like like ideal base_pay
       accept comfortable comfortable_with acceptable lowest
       would_you_need do_you_need you_need consider would_you_consider targeting seeking expecting before_tax
       before_taxes pre_tax would_you_accept youd_accept you_would_accept aim aiming level hope could
       period and_period usd eur gbp brl cad aud chf mxn ars clp cop pen inr dollars euros euro
       pounds us r
       pretensao pretensoes salarial salariais salario pretendido pretendida desejado desejada expectativa
       expectativas
       remuneracao anual por_ano ao_ano ano mensal por_mes ao_mes mes por_hora hora bruto bruta brutos valor reais
       total_dos_14_meses
       gostaria gostaria_de ganhar receber pretende espera esperado esperada quanto aceitaria minimo minima informe
       antes_dos_impostos antes_de_impostos
       moeda somente_numeros apenas_numeros so_numeros numeros faixa clt deseja
       pretension pretensiones salariales sueldo deseado deseada aspiracion
       remuneracion anuales al_ano mensual mensuales al_mes
       esperas gustaria ganar cobrar percibir cuanto economicas economica aceptarias aspiras buscas querrias
       antes_de_impuestos
       brutas moneda solo_numeros rango deseas desearias)"},
    {IntentCurrentSalary, shared::now, R"(salary compensation pay annual base gross per_year remuneration last latest
       salario salarial remuneracao ultimo ultima bruto mensal anual valor
       sueldo remuneracion mensual)"},

    // ---- when and where one would work
    {IntentNoticePeriod, shared::now | shared::job | shared::employer | shared::numbers,
     R"(will would could notice period start starting earliest when soon how long from_what_date available_from from
       much able ability employer provide available availability join joining begin work possible need give length
       duration
       earliest_start_date needed days weeks months
       what_date which_date desired_start_date preferred_start_date starting_date desired preferred soonest begin_work
       start_work start_working
       start_a_new_job new_job with_us us from_when as_of earliest_date date_you date_available available_date
       date_of_availability your_current_company your_present_company
       the_team our_team must many required_to currently_required need_to give_notice
       immediately immediate right_away straight_away within of_an_offer of_offer of_receiving_an_offer
       earliest_available_start_date earliest_possible_start_date available_start_date possible_start_date
       aviso previo pre_aviso preaviso periodo data_de_inicio_disponivel data_disponivel data_em_que
       data_a_partir_da_qual caso_seja_aprovado se_for_aprovado funcoes atividades estaria inicio iniciar comecar
       quando disponibilidade disponivel pode
       poderia possivel tempo quanto duracao imediato prazo dias em_dias
       a_partir_de_quando a_partir partir_de consegue conseguiria imediata imediatamente ate cumprir precisa conosco
       quantos semanas em_que_data data_de_disponibilidade a_partir_de_que_data previsao previsao_de_inicio
       fecha_de_incorporacion fecha_disponible incorporacion incorporarte empezar
       comenzar cuando disponibilidad disponible estarias puedes
       podrias podria puede duracion plazo cuanto tiempo en_dias
       desde_cuando desde a_partir_de_cuando incorporar incorporarse inmediata inmediato inmediatamente a_trabajar
       trabajar con_cuanta
       antelacion avisar debes tienes_que dar cuantos en_que_fecha desde_que_fecha a_partir_de_que_fecha
       con_nosotros
       employer_require employer_requires company_require company_requires
       aviso_previo_na_sua_empresa_atual aviso_previo_na_empresa_atual cumprir_na_sua_empresa_atual
       cumprir_na_empresa_atual
       avisar_a_tu_empresa_actual avisar_en_tu_empresa_actual dar_a_tu_empresa_actual dar_en_tu_empresa_actual)"},
    {IntentRelocation,
     shared::job | shared::willing | shared::places | shared::problems | shared::employer | shared::closed |
         shared::some,
     R"(relocate relocation relocating move moving another a_different city state country region area closer near
       the_right_opportunity the_right_role the_right_job
       if_you_dont_live_in_the_area if_you_do_not_live_in_the_area if_not_local if_you_are_not_local
       if_not_already_local only_location
       if_you_dont_already_live_there if_you_dont_live_nearby if_you_dont_live_in if_you_do_not_live_in
       if_you_are_not_based_in if_youre_not_based_in already currently local live living reside based located situated
       se_mudar mudar_se se_mudaria caso_nao_more_na_cidade caso_nao_resida_na_cidade se_nao_mora_na_cidade
       caso_nao_more_na_regiao caso_nao_more_em se_voce_nao_mora_em localizada localizado fica mora more ja
       mudar mudanca mudaria realocacao relocacao realocar outra outro cidade estado pais regiao residencia
       cambiar cambio trasladarte trasladarse traslado mudarte mudarse reubicarte reubicarse reubicacion
       te_mudarias te_trasladarias trasladarias mudarias si_no_vives_en_la_ciudad si_no_vives_en ubicado ubicada vives
       resides ya
       ciudad otra otro provincia)",
     "", "",
     R"(will_you_be_relocating relocation_be_needed relocation_is_needed is_relocation are_you_relocating
       another_role another_position another_job outra_funcao outro_cargo outra_vaga otra_funcion otro_puesto
       de_area de_funcao de_cargo de_emprego de_trabalho de_puesto de_trabajo de_funcion)"},
    {IntentTravel, shared::job | shared::willing | shared::numbers | shared::problems | shared::employer | shared::some,
     R"(travel traveling travelling trips trip business work for_work occasional occasionally percent percentage
       overnight client clients customer customers client_site client_sites customer_sites other_offices offices
       events conferences
       some less_than no_more_than at_most maximum about approximately roughly around a_few_times several_times once
       twice a_month a_quarter per_year per_month
       regionally domestically domestic nationally within_the_country how_often now_and_then from_time_to_time
       traveling_for_work travel_for_work
       of_the_time a_year up_to how_much_are_you_willing how_much_travel
       viajar viagem viagens trabalho a_trabalho eventualmente eventuais ocasionais porcentagem percentual
       algumas_vezes de_vez_em_quando por_ano ao_ano por_mes ao_mes clientes visitar visitas cerca_de pontuais
       pontualmente
       profissionais negocios a_servico do_tempo tempo ate
       viaje viajes trabajo ocasionalmente ocasionales porcentaje del_tiempo tiempo hasta profesionales
       de_vez_en_cuando algunas_veces al_ano al_mes puntuales puntualmente alrededor_de)",
     "", "", R"(to_work to_the_job to_this_job to_the_office to_this_location ao_trabalho para_o_trabalho
       al_trabajo)"},
    {IntentHybridOK,
     shared::job | shared::willing | shared::places | shared::numbers | shared::problems | shared::office |
         shared::employer | shared::closed | shared::some,
     "", "", "",
     R"(do_you_work are_you_working voce_trabalha trabajas your_team your_company sua_equipe seu_time
       sua_empresa tu_equipo tu_empresa)"},
    {IntentOnsiteOK,
     shared::job | shared::willing | shared::places | shared::numbers | shared::problems | shared::office |
         shared::employer | shared::closed | shared::some,
     "", "", "",
     R"(do_you_work are_you_working voce_trabalha trabajas your_team your_company sua_equipe seu_time
       sua_empresa tu_equipo tu_empresa)"},
    {IntentRemoteOK, shared::job | shared::willing | shared::problems | shared::employer | shared::closed,
     R"(work working remote remotely from_home home_office home fully full full_time 100 basis entirely environment
       setting
       completely team model company
       trabalhar trabalho remoto remota remotamente em_casa de_casa forma totalmente regime modelo formato modalidade
       trabalhando completamente equipe empresa
       trabajar trabajo interesa en_remoto teletrabajo a_distancia distancia desde_casa modalidad trabajando
       equipo)",
     "", "",
     R"(have_a_home_office tem_home_office possui_home_office tienes_home_office do_you_work are_you_working
       voce_trabalha trabajas your_team your_company sua_equipe seu_time sua_empresa tu_equipo tu_empresa)"},

    // ---- what one can
    {IntentLanguageLevel, shared::now,
     R"(would a1 a2 b1 b2 c1 c2 level levels proficiency proficient fluency fluent fluently how well speak
       first_language mother_tongue first working_knowledge knowledge
       spoken speaking written writing reading oral verbal language languages skills skill command rate
       good basic beginner elementary conversational intermediate upper advanced native bilingual business
       professional_working working_proficiency
       able any read write setting environment context workplace communicate communicating converse conversation
       conversations hold professionally professional comfortably better
       or_better or_more at_a assess self_assess rating currently understand
       describe cefr common_european_framework european_framework common european framework reference according
       or_above or_higher above higher least at_least
       domina nivel avalia avaliaria classifica classificaria como fluencia fluente fluentemente proficiencia dominio
       grau conhecimento
       idioma sabe lingua fala escrita falado
       bom boa basico basica intermediario intermediaria avancado avancada nativo superior ou_melhor ou_mais comunicar
       se_comunica
       comunica comunicar_se conversar conversa consegue esta conhecimentos leitura falar ler escrever pelo_menos
       no_minimo minimo se_considera profissional
       escrito conversacao quadro_europeu_comum_de_referencia quadro_europeu segundo ou_superior confianca
       fluidez fluido conocimiento conocimientos lengua hablado hablas habla
       buen buena bueno intermedio avanzado alto medio o_mejor o_mas al_menos comunicarte comunicarse
       mantener_una_conversacion lectura escritura hablar leer escribir puedes consideras
       evaluas calificas evaluarias calificarias valorarias dominas sabes algo marco_comun_europeo
       marco_comun_europeo_de_referencia segun o_superior profesional)"},
    {IntentEducationLevel, shared::now, R"(highest level education degree qualification completed complete attained
       did graduate from
       achieved obtained earned finished academic educational attainment study studies schooling received hold held
       four_year two_year 4_year 2_year already bachelor bachelors master masters doctorate phd university college
       undergraduate postgraduate high_school
       diploma ged associate associates or_higher or_above or_equivalent equivalent higher at_least least minimum
       a_levels
       graduated to_date so_far or_related_field or_a_related_field or_similar or_a_similar_field
       or_a_related_discipline
       or_related_discipline
       escolaridade nivel grau formacao academica instrucao maior completo completa concluido concluida ensino
       habilitacoes academicas literarias educacao estudo titulacao mais_alto alto maximo
       ja superior graduacao faculdade medio bacharelado licenciatura mestrado doutorado pos_graduacao universitario
       universitaria concluiu terminou ou_superior ou_equivalente equivalente pelo_menos no_minimo curso_superior
       mais_elevado obtido obtida ou_areas_afins ou_area_afim ou_areas_correlatas ou_area_relacionada formado graduado
       graduada formada
       formado_a fez
       ya estudios educativo formacion academico mayor alcanzado finalizado terminado completado
       titulacion educacion escolaridad ultimo mas_alto grado
       universitarios titulo bachillerato doctorado has o_superior
       o_equivalente al_menos obtenido alta mas_alta finalizados terminados completados concluidos o_afines
       o_similar o_afin)",
     "", "", "in_progress ongoing pursuing em_andamento cursando en_curso estas_cursando estas_estudiando"},
    {IntentDriversLicense, shared::now | shared::closed | shared::some,
     R"(drivers driver driving license licence valid hold own possess full active in_good_standing up_to_date
       em_dia vigor em_vigor dentro_da_validade regular documento
       carteira motorista habilitacao cnh valida ativa nacional carta conducao vigente de_conducao habilitado
       habilitada dirigir
       licencia conducir carnet carne permiso manejo en_vigor valido)"},
    {IntentOver18, shared::now | shared::closed | shared::places,
     R"(18 years year of_age age old older over above at_least least legal or_older and_older
       or_over more than minimum_age legally legal_working_age working_age minimum_working_age to_work plus im
       the_age_of have_reached reached provide_proof proof that_you
       maior_idade atingiu superior_a minimo idade_minima
       maior idade de_idade anos mais ou_mais completou ja completos
       mayor edad de_edad o_mas mas cumplidos)",
     R"(under_18 under_the_age below_18 below_the_age younger_than less_than_18
       menor_de menor menos_de_18)"},

    // ---- the employer
    {IntentReferralSource, shared::job | shared::employer,
     R"(how did hear heard about us find found out learn learned where first source come came across discover
       get_to_know get_to
       discovered become became aware see saw seen advert advertisement advertised listing posted of
       recruitment_source hiring
       referral company posting ad application
       como ficou sabendo soube conheceu encontrou descobriu chegou ate teve conhecimento onde viu sobre anuncio
       tomou_conhecimento processo_seletivo empresa por_onde de_que_forma forma por_qual_meio meio canal
       atraves_de_qual
       selecao conhecer saber nos_conheceu anunciada nos
       donde enteraste entero conociste conocido conocio encontraste encontrado has ha supiste
       viste por_donde por_que_medio medio a_traves_de_que enterado conocer descubriste nosotros te_has
       llegaste hasta)",
     "",
     "how where source por_qual_canal canal por_onde de_que_forma por_qual_meio por_donde por_que_medio como onde "
     "ficou_sabendo teve_conhecimento tomou_conhecimento donde te_enteraste"},
    {IntentRelatedToEmployee, shared::now | shared::places | shared::employer | shared::closed | shared::some,
     R"(relative relatives related relation relationship family
       families immediate close spouse partner parent parents sibling siblings in_your_family otherwise by_blood
       marriage
       by_blood_or_marriage or_marriage
       member members work works working employed employee employees any anyone who company us staff someone there
       familia da_sua_familia vinculo_familiar conjuge companheiro companheira primeiro segundo terceiro ate
       integrantes vinculo proximo
       proximos equipe time
       parente parentes familiar familiares parentesco grau trabalha trabalham trabalhando trabalhar trabalhem
       trabalhe empresa
       algum alguma alguem funcionario funcionarios colaborador colaboradores conosco
       de_tu_familia tuyo conyuge pareja cercano cercanos equipo plantilla nosotros
       pariente parientes trabaja trabajan trabajen trabajando trabaje compania empleado empleados algun
       alguno alguna)"},
    {IntentPreviouslyWorkedHere, shared::now | shared::places | shared::employer | shared::closed | shared::some,
     R"(ever worked i_have worked_with_us work previously employed before for us
       company employee former formerly any subsidiaries subsidiary affiliates affiliate its group companies past
       or_any_of were was did in_the_past contractor intern internship consultant temp temporary part_time full_time
       whether in_any_capacity any_capacity capacity held a_job_with position role job previous time been with at
       as_an
       as_a current here team
       ja trabalhou trabalhei trabalho foi trabalha trabalhado anteriormente antes empresa grupo alguma vez
       funcionario colaborador ex
       colaborou connosco conosco passado no_passado unidade unidades suas filial filiais
       fez_parte parte equipe quadro funcionaria colaboradora estagiario estagiaria estagiou prestador terceiro
       terceirizado aqui integrou atuou
       ha has trabajado trabaje trabajas alguna_vez compania empleado filiales
       has_sido sido empleada trabajaste en_el_pasado pasado equipo plantilla becario becaria practicas formado_parte
       nosotros alguna algunas previamente)",
     "", "", "worked_with worked_on trabalhou_com trabajado_con_el trabajado_con_la"},
    {IntentRecruitmentDataConsent, shared::employer,
     R"(read reviewed understood understand acknowledge agree consent accept hereby ive let it allow
       will may how yes submit submitted provided provide that_i_provide i_submit i_have_provided i_provide ticking
       checking clicking sending hiring_process recruitment_process selection_process selection evaluate evaluating
       assess
       assessing reviewing review manage managing handle handled handling during order candidacy law laws applicable
       regulation regulations general_data_protection_regulation explained outlined detailed contained stated
       permission authorise authorize as_part_of part data freely voluntarily conditions_of_the_privacy_policy
       submission under
       give privacy policy notice statement candidate candidates applicant applicants recruitment recruiting
       protection personal information processing process processed processes collection collect collected use used
       using
       storage store stored storing keep keeps kept purposes purpose application job position role hiring
       considered
       consider in_accordance_with accordance described set_out gdpr company terms_of_the_privacy_policy submitting
       ao_enviar ao_me_candidatar candidatar_me participar participacao serao sejam tratados utilizados usados
       coletados
       armazenados avaliar avaliacao analise analisar efeitos finalidades minha lei nos_termos_da
       seguranca acordo estou_de_acordo sim compreendi entendi tratar trate candidatos legislacao vigente acima
       fornecidos informados
       li lido concordo aceito autorizo consinto consentimento ciente estou politica aviso privacidade protecao dados
       pessoais meus minhas tratamento fins finalidade recrutamento selecao processo seletivo candidatura vaga empresa
       lgpd lei_geral_de_protecao_de_dados coleta uso armazenamento utilizacao processamento conforme de_acordo
       informacoes termos_da_politica termos_de_privacidade
       al_enviar participacion seran sean traten evaluar
       evaluacion efectos ley si aviso_de_privacidad gestionar gestion acepta presto
       legislacion facilitados proporcionados la_acepto entiendo comprendo
       he leido acepto consiento consentimiento acuerdo doy mi mis privacidad proteccion datos personales tratamiento
       fines finalidad reclutamiento seleccion proceso procesos solicitud informacion terminos_de_privacidad)"},

    // ---- what else the profile tells: each needs the word that names it
    {FactState, shared::now | shared::person,
     R"(state province county united_states_state us_state uf region code abbreviation two_letter letter
       estado sigla
       provincia)",
     "", "state province uf estado provincia"},
    {FactPhoneType, 0, R"(phone device type device_type telephone number of_phone primary main
       tipo telefone dispositivo telefonico aparelho
       telefono principal)",
     "", "type tipo"},
    {FactEmployed, shared::now | shared::closed,
     R"(employed unemployed status situation best_describes working have_a_job a_job job in_employment employment
       in_work
       empregado empregada trabalhando trabalha trabalho tem_emprego tem_trabalho emprego empregado_a trabalhas
       desempregado desempregada
       desempregado_a
       empleado empleada trabajando trabajas trabajo tienes_trabajo tienes_empleo empleo empleado_a desempleado
       desempleada)",
     "",
     "tienes_trabajo tienes_empleo have_a_job tem_emprego tem_trabalho unemployed desempregado desempregada "
     "desempleado desempleada employed working in_employment "
     "in_work empregado empregada trabalhando trabalha empleado empleada trabajando trabajas",
     R"(have_you_been been_unemployed ficou has_estado)"},
    {FactNationality, shared::now, R"(nationality citizenship country citizen
       nacionalidade cidadania pais
       nacionalidad ciudadania)",
     "", "nationality citizenship citizen nacionalidade cidadania nacionalidad ciudadania",
     R"(second other dual seus_pais dos_pais)"},
    {FactCitizen, shared::now | shared::places | shared::closed,
     R"(citizen citizenship national nationality country or permanent_resident lawful_permanent_resident lawful
       green_card_holder
       brazilian american spanish portuguese german french italian british
       cidadao cidada cidadania nacionalidade brasileiro brasileira brasileiro_a portugues portuguesa
       ciudadano ciudadana ciudadania nacionalidad un_pais pais espanol espanola)",
     "",
     "citizen citizenship nationality cidadao cidada cidadania brasileiro brasileira ciudadano ciudadana nacionalidad"},
    {FactSchool, 0,
     R"(school university college institution name school_name last_attended attended did_you_graduate from
       you_attended most_recent
       where_did_you_study
       educational academic education
       instituicao universidade faculdade voce_se_formou se_formou escola nome de_ensino ensino onde_estudou formacao
       em_que_estudou
       institucion universidad centro_de_estudios centro_educativo nombre educativa estudiaste
       en_la_que_estudiaste)",
     "", R"(school university college institution where_did_you_study instituicao universidade faculdade onde_estudou
       institucion universidad centro_de_estudios)",
     "have_you_attended"},
    {FactFieldOfStudy, 0,
     R"(field area of_study study major discipline subject course college university was your_degree did_you_study
       degree_in your_degree_in
       did_you_major education
       em_que_voce_se_formou em_que_se_formou formado_a_em formado_em formada_em de_estudo estudo curso de_formacao
       formacao academica graduacao de_graduacao voce_fez fez
       de_estudio de_estudios carrera especialidad universitaria estudiaste)",
     "",
     "degree_in em_que_voce_se_formou em_que_se_formou formado_a_em formado_em formada_em of_study major discipline "
     "did_you_study curso de_estudo de_formacao de_estudio de_estudios carrera estudiaste"},
    {FactGraduationYear, 0, R"(year graduation graduated did_you_graduate when of_graduation
       ano de_conclusao conclusao formatura de_formatura concluiu graduacao curso se_formou quando em_que
       graduacion de_graduacion egreso te_graduaste)",
     "", "graduation did_you_graduate conclusao formatura se_formou graduacion egreso te_graduaste", "expected"},
    {FactPayFits, shared::numbers | shared::job | shared::willing | shared::employer,
     R"(salary pay compensation range budget budgeted band base starting fixed r before_tax annual annually per_year
       a_year yearly gross between from to up_to maximum max usd eur gbp
       does did fit fits align aligned aligns match matches meet meets within compatible in_line expectation
       expectations
       offering offer pays paying what_youre_looking_for what_you_are_looking_for you_are_looking_for looking_for k
       would
       salario remuneracao faixa salarial entre ate anual por_ano ao_ano bruto brutos pretensao expectativa
       expectativas
       maximo compativel alinhado alinhada dentro oferecemos oferecido inicial fixo atende atenderia corresponde
       sueldo banda hasta anuales al_ano euros encaja con_lo_que_buscas buscas
       ajusta se_ajusta ofrecemos)",
     "", "salary range pay pays compensation budget salario remuneracao faixa sueldo banda",
     R"(minimum more less above below higher lower current your_salary your_expected your_desired
       expected_salary desired_salary)"},
    {FactWorkMode, 0,
     R"(preferred prefer preference ideal work working model arrangement on_site onsite in_office hybrid remote
       remotely setting mode setup style type workplace environment
       location
       modelo formato presencial hibrido remoto regime modalidade trabalho preferido preferida prefere preferencia
       modalidad trabajo prefieres)",
     "", "preferred prefer preference ideal preferido preferida prefere preferencia prefieres"},
    {FactTenure, shared::now,
     R"(how long many years months have_you_been have_you_worked worked working at with company employer job time
       position
       ha quanto quantos tempo meses anos esta trabalha empresa emprego trabalho
       antiguedad cuanto cuantos cuanta tiempo llevas empleo trabajo trabajas)",
     "", R"(current_company current_employer current_job present_employer empresa_atual emprego_atual trabalho_atual
       empresa_actual empleo_actual trabajo_actual actual_empresa)",
     "experience experiencia"},
    {FactLanguages, 0, R"(languages language all every speak spoken fluent fluently in_which
       idiomas linguas fala falados fluente com_fluencia
       lenguas hablas dominas con_fluidez)",
     "", "languages language idiomas linguas lenguas", "programming native other_than"},
    {FactSkill, shared::closed,
     R"(experience professional professionally proficient proficiency skilled competent comfortable working hands_on
       working_with knowledge familiar familiarity used worked know using
       experiencia conhecimento conhecimentos conhece trabalhou ja_trabalhou usou sabe usar
       conocimiento conocimientos conoces trabajado has)",
     "", R"(experience proficient skilled used knowledge familiar familiarity worked know experiencia conhecimento
       conhecimentos conhece trabalhou conocimiento conocimientos conoces trabajado)"},

    {FactEmploymentStatus, shared::now,
     R"(employment status situation professional work job best_describes describes your_current
       situacao profissional emprego
       situacion laboral profesional)",
     "",
     "employment_status current_situation work_status job_status situacao_profissional situacion_laboral "
     "situacion_profesional"},
    {FactCertificate, shared::closed, R"(certified certification certificate license licence licensed hold held
       course training
       certificacao certificado certificada registro curso possui
       certificacion titulo)"},
    {FactTools, shared::trade,
     R"(which what tools tool technologies technology professionally software platforms platform systems system
       programs
       used use using worked work know experience familiar at_work mark
       ferramentas tecnologias plataformas sistemas softwares programas ja trabalhou usou utilizou conhece domina
       experiencia quais_destas destas
       herramientas has trabajado usado utilizado conoces manejas dominas)",
     "",
     "used use worked know experience familiar trabalhou usou utilizou conhece domina trabajado usado utilizado "
     "conoces manejas dominas"},
    {FactPreviousCompany, 0,
     R"(previous company employer company_name employer_name name_of before_your_current_one
       before_your_current_employer
       empresa empregador anterior nome_da antes_da_atual entidade_patronal ultima
       nombre_de_la antes_de_la_actual)",
     "", "previous before_your_current_one before_your_current_employer anterior antes_da_atual antes_de_la_actual"},
    {FactPreviousTitle, 0, R"(previous job title position role you_held held before_your_current_one
       cargo funcao anterior antes_do_atual
       puesto antes_del_actual)",
     "", "previous before_your_current_one anterior antes_do_atual antes_del_actual"},

    {IntentCoverLetterText, 0, R"(cover covering letter motivation additional information anything else like share add
       upload paste write attach)"},

    // ---- only by the candidate
    {IntentCPF, 0, R"(cpf number numero documento digits only cadastro pessoa pessoas fisica fisicas)"},
    {IntentDateOfBirth, 0, R"(date birth dob birthdate
       data nascimento
       fecha nacimiento)"},
    {IntentGender, shared::survey | shared::numbers, R"(gender sex identity identify how describe self
       genero sexo identidade identifica como
       identidad identificas)"},
    {IntentRace, shared::survey | shared::numbers,
     R"(race ethnicity ethnic racial identity identify group background how describe self hispanic latino
       latina latinx
       raca cor etnia identifica como declara
       raza origen etnico identificas)"},
    {IntentVeteran, shared::survey | shared::numbers | shared::some, R"(veteran status protected military identify
       self
       veterano veterana condicao
       estado condicion)"},
    {IntentDisability, shared::survey | shared::numbers | shared::some,
     R"(disability disabilities disabled status any person people identify self
       deficiencia deficiente pcd pessoa alguma
       discapacidad discapacitado persona alguna reconocida reconocido grado certificado)"},
    {IntentPronouns, shared::survey | shared::numbers, R"(pronoun pronouns preferred use
       pronome pronomes prefere preferidos usa
       pronombre pronombres prefieres usas)"},
};

}  // namespace

// Spelled like the lists above: cant for "can't", nao without its tilde. Where a negation leaves
// the sense of a question alone, the lists carry it inside a phrase, as in if_not_local,
// sem_abreviacoes and sin_prefijo, so such a phrase must stay joined. The row on working without
// sponsorship goes further and has without, sem and sin among its own words, since there they are
// the point of the question. A const at namespace level is private to its file unless it was
// declared extern, so sharing this one depends on such a declaration in the header.
const char* const negations = R"(
  not never cannot cant dont doesnt didnt isnt arent wont wouldnt couldnt havent hasnt unable unwilling without nor
  neither
  nao nunca sem nem
  no sin ni
)";

// Words for an obstacle. A yes to "Do you have any objection to travelling?" means that he would
// rather not travel, so such a word turns yes and no round much as a negation does. Singular,
// plural and verb forms are written out one by one, such as impede and impeca, or impide and
// impida. The row on sponsorship does not set shared::problems, but has restriction and
// restrictions, with their Portuguese and Spanish forms, among its own words.
const char* const problemWords = R"(
  problem problems issue issues concern concerns objection objections object restriction restrictions impediment
  impediments prevent prevents preventing
  problema problemas impedimento impedimentos restricao restricoes objecao objecoes impede impeca
  inconveniente inconvenientes restriccion restricciones objecion objeciones impide impida
)";

// Hands out the table itself and not a copy, so references to its rows stay good while the program
// runs. The table is a vector built at run time during start-up. The initialiser of a global in
// another file may run before that, so it must not call this. The shared lists are compile-time
// constants, and sharedWords has no such limit. The first row has an empty subject, so a caller
// that walks all the rows meets that one too.
const std::vector<SubjectWords>& subjectWords() { return table; }

// Gives the text behind a single flag. The rows join their flags with |, so whoever reads a row
// has to take the flags apart and call this once for each. For the row on the first name one call
// is enough, as shared::papers is its only flag; the row on the city needs two, for shared::now
// and shared::person. The view points into a literal, so it stays valid without a copy. The text
// still has its line breaks and indents and has to be split at white space.
std::string_view sharedWords(uint32_t list) {
  // Case labels must differ from one another, and 0 is taken by the harmless words, so no flag
  // named below may be 0. A new flag must also share no bit with the others, or a row that joins
  // flags would take in a list it does not mean. A new list needs its text, its flag and a case
  // here. Without the case it comes back empty, and since the argument is a plain number and not
  // an enum, the compiler has no set of values to check the cases against.
  switch (list) {
    // 0 is the value of the rows that set no flag, such as those on email, phone and LinkedIn. The
    // harmless text belongs to no bit, so going through the set bits of a row never leads here; it
    // has to be asked for with 0. The first row has 0 and no words of its own, and so stands for a
    // text like "Please select one", in which please, select and one are all harmless. do, a and
    // as are listed with the English words but serve for Portuguese too.
    case 0: return harmless;
    // The row on the desired salary does not set this flag and has no current among its own words,
    // while the row on the present salary does set it. That is what keeps "Current salary" with
    // the second. The row on years of experience sets it too, yet names current, present, atual
    // and actual in its last text. "How many years have you been in your current job?" asks how
    // long he has been there, and must not get the years of his whole working life.
    case shared::now: return now;
    // Set by rows that may speak of the job on offer: the desired salary, the notice period,
    // moving, travel, the three on where the work is done, how he heard of it, and whether the pay
    // fits. "When can you start this job?" is covered by when and start from the row on notice,
    // job from here, and can, you and this from the harmless words. The permission rows do without
    // this flag, because job, position and role already stand in their own shared list.
    case shared::job: return job;
    // Set by the rows on moving, travel, hybrid, on-site and remote work, and by the one on
    // whether the pay fits. In that last row it serves for "Does this range work for you?": range
    // is the row's own word, work_for_you comes from here, and does and this are harmless. The row
    // on the notice period does not set it, though it has able, available and availability among
    // its own words. There "When are you available?" wants a date, and not whether he agrees.
    case shared::willing: return willing;
    // The rows that set this accept the same shared words, so their own texts have to part them.
    // "Do you need a work permit?" meets need in the last text of the row on work authorization,
    // which keeps it from being read as whether he may work. "Are you authorized to work?" meets
    // are_you_authorized in the last text of the row on sponsorship. Of the three, only the row on
    // working without sponsorship lists a bare without. After a change to the shared list, look at
    // all three.
    case shared::permission: return permission;
    // The hybrid and the on-site row set this. They are alike in their flags and texts and differ
    // only in the subject, so nothing in this table decides between the two. A change to one row
    // should be made to the other as well. team and company pass by this list, but your_team and
    // your_company stand in the last text of both rows: "Does your team work in the office?" asks
    // about others and not about what he would accept. The remote row does without this flag, so
    // weekdays and on_site are not among its words.
    case shared::office: return office;
    // Set by the rows for country, city and location and by the one for the state. All four set
    // shared::now too, so "Where are you currently based?" is covered without any word from a row:
    // where and based come from here, currently from the other list, and are and you are harmless.
    // These words alone therefore cannot tell which kind of place is meant. The row for the state
    // has a fifth text with state, province, uf, estado and provincia, and that question holds
    // none of them.
    case shared::person: return person;
    // Set by the rows on gender, race, veterans, disability and pronouns. The rows on the CPF and
    // the date of birth stand under the same heading in the table but set no flag, so words like
    // voluntary and optional are not listed for them. Several rows repeat words of this list, such
    // as self and identify. Taking one out here therefore does not take it out of each of those
    // rows.
    case shared::survey: return survey;
    // Set where "any" may stand before the thing asked about. "Do you hold any driving licence?"
    // is covered by hold, driving and licence from the row, any from here, and do and you from the
    // harmless words. The remote row does not set this, although the hybrid and on-site rows do.
    // The row on relatives sets it and also has any, algum, alguma, algun and alguna among its own
    // words, so there these would pass even without the flag.
    case shared::some: return some;
    // Only the three rows on names set this, and each sets it alone. "Full name as shown on your
    // passport" is covered by full and name from the row, and as_shown and on_your_passport from
    // here. passport is not an entry by itself, so "Name and passport number" keeps a word that is
    // not covered, as it should: it asks for the document too. conforme and segun can stand alone
    // because they mean "according to" and name no document.
    case shared::papers: return papers;
    // Set by the rows on years of experience and on tools. "Years of experience as a nurse" is
    // covered by years and experience from the row, nurse from here, and of, as and a from the
    // harmless words. The text keeps its blank lines, and they carry meaning: they part one trade
    // from the next, so splitting at white space alone loses which words belong together. A new
    // word goes into the paragraph of its trade, and a blank line put inside a paragraph would
    // make two trades of one.
    case shared::trade: return trades;
    // Joined flags end up here, and so do single flags without a text in this function: the table
    // also sets shared::places, shared::employer, shared::numbers, shared::problems and
    // shared::closed. An empty result is therefore no sign of an error. It says only that there is
    // no list to add for that number. The view then has a null data pointer as well as no length,
    // so go by its size and do not pass data() to code that expects a C string.
    default: return {};
  }
}

}  // namespace quillon::answers
