#include "answers/intents.h"
#include "answers/question_words_internal.h"

// English, Portuguese and Spanish stand in this order. A word is listed where it changes nothing of what is asked: a
// missing one costs a question to the service or the user, a wrong one an answer to another question.
namespace quillon::answers {
namespace {

constexpr std::string_view harmless = R"(
  a an the of to in for and or you your yours are do does is am be i me my we our it its this that these those at by as
  on with from what whats which can have has having been being one i_am
  please kindly enter provide select choose tick check pick specify indicate fill input insert answer respond confirm
  box boxes s
  below here following question field option options all_that_apply which_apply if_relevant tell_us let_us_know
  give_us share_your please_share please_state
  state_your please_type type_your please_list please_note we_need_to_know e_g eg i_e for_example example if_any
  if_applicable if_available if_you_have_one where_applicable when_applicable required_field this_is_required
  o os um uma uns umas do da dos das em na nos nas num numa e ou para por pelo pela com ao aos que qual quais seu sua
  deste desta destes destas desse dessa neste nesta nesse nessa
  seus suas voce voces este esta esse essa estes estas nosso nossa nossos nossas ser sera seria estar estaria tem possui
  ter possuir se me nos lhe eu sou estou tenho possuo confirmo
  por_favor favor informe informar informe_nos nos_informe indique indicar digite digitar preencha preencher selecione
  selecionar confirme escolha escolher marque marcar responda responder insira inserir escreva escrever diga coloque
  abaixo aqui
  todas_as_que_se_aplicam todas_que_se_aplicam todos_que_se_aplicam todos_os_aplicaveis
  caixa caixas opcao opcoes pergunta campo exemplo ex por_exemplo se_houver se_tiver caso_tenha caso_possua caso_haja
  se_aplicavel
  el la los las un unos unas de del en y u con al tu tus su sus usted cual cuales es son esto nuestro nuestra nuestros
  nuestras tienes tiene tener cuentas_con cuenta_con dispones dispone posees posee te le estas eres yo soy estoy tengo
  indica indicanos introduce introduzca introducir ingresa ingrese ingresar escribe escriba selecciona seleccione
  seleccionar confirma confirme elige elija marca especifica especifique dinos cuentanos abajo a_continuacion opcion
  opciones pregunta
  todas_las_que_correspondan todas_las_que_apliquen
  casilla casillas ejemplo por_ejemplo si_aplica si_procede si_la_tienes si_lo_tienes si_tienes en_su_caso
)";

constexpr std::string_view some = R"(
  any
  algum alguma qualquer
  algun alguna
)";

constexpr std::string_view now = R"(
  current currently present presently now today at_the_moment at_this_time at_present right_now
  atual atuais atualmente hoje no_momento neste_momento
  actual actuales actualmente hoy en_este_momento en_la_actualidad
)";

constexpr std::string_view job = R"(
  job position role vacancy opportunity opening
  vaga cargo funcao oportunidade posicao trabalho emprego
  puesto vacante oferta posicion oportunidad trabajo empleo
)";

constexpr std::string_view willing = R"(
  currently_willing currently_able currently_open is_there will would could may willing willingness able ability open
  comfortable happy prepared ready available availability
  consider considering interested accept agree okay ok fine meet_this_requirement meet_these_requirements work_for_you
  works_for_you suit_you possible is_needed requires this_requirement these_requirements necessary if_needed
  if_necessary when_needed
  as_needed when_necessary expected involve involves
  sientes_comodo sientes disposto disposta dispostos disponivel disponibilidade aceita aceitaria topa toparia pode
  poderia consegue
  conseguiria teria estaria interesse confortavel necessario necessaria exige exigido requer funciona_para_voce
  se_necessario caso_necessario quando_necessario se_for_necessario caso_seja_necessario
  dispuesto dispuesta disponible disponibilidad puedes podrias puede podria aceptas aceptarias acepta aceptaria
  estarias tendrias tendria interes comodo comoda necesario requerido exige
  si_es_necesario si_fuera_necesario en_caso_necesario cuando_sea_necesario si_el_puesto_lo_requiere
)";

constexpr std::string_view survey = R"(
  voluntary self_identification self identification identify form cc_305 omb_control_number expires equal employment
  opportunity eeo optional which best describes with
  autodeclaracao voluntaria voluntario opcional identifica como voce_se_identifica se_considera
  voluntaria identificas te_identificas
)";

constexpr std::string_view office = R"(
  work working office offices on_site onsite in_office in_person person hybrid model schedule arrangement arrangements
  environment setting basis setup_in days day times time a_week per_week each_week every_week week weekly each_day
  every_day daily monday_to_friday monday_through_friday fully full full_time 100 entirely headquarters hq location
  located commute commuting commutable attend come coming go going based minimum at_least least reliably team company
  trabalhar trabalhando presencial presencialmente presenciais escritorio hibrido hibrida modelo regime formato
  modalidade dias dia vezes vez por_semana na_semana semana semanais ir comparecer deslocar sede empresa unidade loja
  segunda_a_sexta de_segunda_a_sexta 100 totalmente integralmente forma local equipe time
  desde interesa trabajar trabajando oficina oficinas modalidad veces a_la_semana semanales acudir asistir sede
  lunes_a_viernes de_lunes_a_viernes completamente totalmente nuestras nuestra desplazarte desplazarse
)";

constexpr std::string_view person = R"(
  live living lives reside residing resident residence based located location where home
  mora morar moras morando reside residir residencia residente vive viver onde localizado localizada localizacao
  vives vivir viviendo resides residir donde ubicado ubicada ubicacion te_encuentras se_encuentra encuentras
)";

constexpr std::string_view permission = R"(
  will would could able legally legal lawfully authorized authorised authorization authorisation eligible eligibility
  entitled permitted
  permission permit right rights work working employment employed visa visas status immigration country countries role
  job position located location is_located based sponsorship sponsor sponsored sponsoring need needed require required
  requires requiring necessary company employer any_employer any organization future in_the_future at_any_time
  now_or_in_the_future both either full_time basis h_1b h1b h1 b tn etc obtain maintain extend continue commence begin
  start if_hired to_work_for us live_and_work live reside residence apply for_which_you_are_applying you_are_applying
  applying applied
  posted listed advertised where valid unrestricted without_restriction without_restrictions without_any_restriction
  without_any_restrictions order
  legalmente legal autorizado autorizada autorizacao permissao direito trabalhar trabalho visto patrocinio patrocine
  patrocinar patrocinado trate tratar vai precisar precisa precisara precisaria preciso precisarei necessita
  necessitara requer exige empresa
  pais onde localizada localizado vaga cargo agora futuro no_futuro agora_ou_no_futuro atuar sem_restricoes
  sem_restricao valido valida emprego empregador esta_localizada qualquer_momento algum momento existe
  autorizacion permiso derecho trabajar trabajo visado visados patrocinio patrocine patrocinar patrocinador
  patrocinada necesitas necesita necesitaras necesitara necesitarias requieres requiere requeriras empresa compania
  ubicado ubicada donde puesto vacante ahora futuro en_el_futuro vigente en_vigor sin_restricciones sin_restriccion
  valido valida actualidad algun momento existe hay puedas para_que
)";

const std::vector<SubjectWords> table{
    {"", 0, ""},  // nothing but harmless words
    // ---- who one is
    {IntentFirstName, 0, R"(first given name names forename forenames preferred legal
       nome nomes primeiro proprio proprios como_gostaria_de_ser_chamado gostaria_de_ser_chamado como chamado
       durante_o_processo
       nombre nombres primer de_pila)"},
    {IntentLastName, 0, R"(last_name last_names family_name family_names surname surnames legal last family
       sobrenome sobrenomes ultimo_nome apelido apelidos nome_de_familia
       apellido apellidos)"},
    {IntentFullName, 0, R"(name full complete legal candidate candidates applicant applicants
       first_and_last_name first_and_last first_last name_and_surname first_name_and_last_name
       nome completo nome_e_sobrenome candidato candidata
       nombre completo nombre_y_apellidos nombre_y_apellido candidato)"},
    {IntentEmail, 0, R"(email e_mail mail address addresses contact personal best id
       endereco eletronico correio contato contacto pessoal principal melhor
       correo electronico direccion contacto personal principal)"},
    {IntentPhone, 0, R"(phone telephone mobile cell cellphone cellular number contact personal best primary reach
       with_country_code with_the_country_code include_country_code including_country_code include_your_country_code
       including_your_country_code with_area_code including_area_code
       telefone celular telemovel numero contato contacto pessoal principal whatsapp com_ddd com_codigo_do_pais ddd
       com_o_codigo_do_pais
       telefono movil celular numero contacto personal principal con_prefijo con_codigo_de_pais)"},
    {IntentLinkedIn, 0, R"(linkedin linked_in profile url link address page public account paste full
       perfil link endereco pagina
       enlace url direccion)"},
    {IntentGitHub, 0, R"(github git_hub or_gitlab profile url link address page account
       perfil link endereco pagina ou_gitlab
       enlace url direccion o_gitlab)"},
    {IntentPortfolio, 0, R"(portfolio website personal site blog homepage home_page web page online url link address
       pessoal pagina endereco portifolio
       sitio web personal portafolio porfolio pagina enlace)"},

    // ---- where
    {IntentCountry, shared::now | shared::person, R"(country region
       pais
       pais)"},
    {IntentCity, shared::now | shared::person, R"(city town state province uf
       cidade municipio estado uf
       ciudad localidad localidade poblacion municipio provincia estado)"},
    {IntentLocation, shared::now | shared::person | shared::places, R"(city town state province country region uf place
       cidade municipio estado uf pais
       ciudad localidad municipio provincia estado pais)"},

    // ---- the present work
    {IntentCurrentCompany, shared::now, R"(company employer organization organisation most_recent
       current_or_last current_or_most_recent present_or_last atual_ou_ultima ultima_ou_atual actual_o_ultima name
       work_for where who
       empresa empregador nome onde em_que trabalha mais_recente
       empleador compania nombre donde trabajas trabaja mas_reciente)"},
    {IntentCurrentTitle, shared::now, R"(current_or_last current_or_most_recent atual_ou_ultimo
       actual_o_ultimo job_title current_title title_of current_position current_role most_recent job
       cargo funcao atual profissao ocupacao
       puesto cargo posicion actual profesion ocupacion)"},
    {IntentYearsExperience, shared::now, R"(how many much years year yrs number total overall of_work professional
       work working experience yoe career full_time worked in_total relevant related field role similar area
       quantos anos ano tempo total geral experiencia profissional trabalho carreira no_total ha quanto relevante
       area
       cuantos anos tiempo experiencia profesional laboral trabajo en_total cuanto sector)"},

    // ---- permission to work
    {IntentWorkAuthorization,
     shared::now | shared::places | shared::permission | shared::problems | shared::employer | shared::closed |
         shared::some,
     "", "", "", R"(need require precisa necessita necesitas necesita requieres requiere)"},
    {IntentSponsorship,
     shared::now | shared::places | shared::permission | shared::employer | shared::closed | shared::some,
     "restriction restrictions restricao restricoes restriccion restricciones", "", "",
     R"(are_you_authorized are_you_legally are_you_currently are_you_eligible are_you_entitled do_you_have_the_right
       do_you_have_authorization do_you_have_a_valid tem_autorizacao possui_autorizacao tem_permissao possui_permissao
       tienes_permiso tienes_autorizacion cuentas_con have_a_work_permit have_a_permit current_visa)"},
    {IntentAuthorizedWithoutSponsorship,
     shared::now | shared::places | shared::permission | shared::employer | shared::closed | shared::some,
     R"(without without_sponsorship without_the_need
       sem
       sin)"},

    // ---- pay
    {IntentSalary, shared::job | shared::employer,
     R"(would salary salaries compensation pay remuneration expectation expectations expected
       expect desired requirement requirements target minimum annual annually yearly per_year a_year per_annum year
       gross
       base amount numbers only numbers_only number numeric currency state range approximate
       monthly per_month a_month month hourly per_hour an_hour hour rate daily per_day a_day day weekly per_week
       looking_for would_like period and_period usd eur gbp brl cad aud chf mxn ars clp cop pen inr dollars euros euro
       pounds us r
       pretensao pretensoes salarial salariais salario pretendido pretendida desejado desejada expectativa expectativas
       remuneracao anual por_ano ao_ano ano mensal por_mes ao_mes mes por_hora hora bruto bruta brutos valor reais
       moeda somente_numeros apenas_numeros so_numeros numeros faixa clt
       pretension pretensiones salariales sueldo pretendido pretendida deseado deseada esperado esperada aspiracion
       expectativas remuneracion anual anuales al_ano por_ano ano mensual mensuales al_mes por_mes mes por_hora hora
       bruto bruta brutos brutas moneda solo_numeros rango)"},
    {IntentCurrentSalary, shared::now, R"(salary compensation pay annual base gross per_year remuneration last latest
       salario salarial remuneracao ultimo ultima bruto mensal anual valor
       salario sueldo remuneracion ultimo bruto anual mensual)"},

    // ---- when and where one would work
    {IntentNoticePeriod, shared::now | shared::job | shared::employer,
     R"(will would could notice period start starting earliest when soon how long
       much able ability employer provide available availability join joining begin work possible need give length
       duration
       earliest_start_date needed days weeks months
       earliest_available_start_date earliest_possible_start_date available_start_date possible_start_date
       aviso previo pre_aviso preaviso periodo data_de_inicio_disponivel data_disponivel data_em_que
       data_a_partir_da_qual caso_seja_aprovado se_for_aprovado funcoes atividades estaria inicio iniciar comecar
       quando disponibilidade disponivel pode
       poderia possivel tempo quanto duracao imediato prazo dias em_dias
       preaviso aviso periodo fecha_de_incorporacion fecha_disponible inicio incorporacion incorporarte empezar
       comenzar cuando disponibilidad puedes
       podrias podria puede duracion plazo cuanto tiempo dias en_dias)"},
    {IntentRelocation,
     shared::job | shared::willing | shared::places | shared::problems | shared::employer | shared::closed |
         shared::some,
     R"(relocate relocation relocating move moving another a_different city state country region area
       mudar mudanca mudaria realocacao relocacao realocar outra outro cidade estado pais regiao residencia
       cambiar cambio residencia trasladarte trasladarse traslado mudarte mudarse reubicarte reubicarse reubicacion
       ciudad otra otro pais provincia region)",
     "", "", "will_you_be_relocating relocation_be_needed"},
    {IntentTravel, shared::job | shared::willing | shared::numbers | shared::problems | shared::employer | shared::some,
     R"(travel traveling travelling trips trip business work for_work occasional occasionally percent percentage
       of_the_time a_year up_to how_much_are_you_willing how_much_travel
       viajar viagem viagens trabalho a_trabalho eventualmente eventuais ocasionais porcentagem percentual
       profissionais negocios a_servico do_tempo tempo ate
       viaje viajes trabajo negocios ocasionalmente ocasionales porcentaje del_tiempo tiempo hasta profesionales)"},
    {IntentHybridOK,
     shared::job | shared::willing | shared::places | shared::numbers | shared::problems | shared::office |
         shared::employer | shared::closed | shared::some,
     ""},
    {IntentOnsiteOK,
     shared::job | shared::willing | shared::places | shared::numbers | shared::problems | shared::office |
         shared::employer | shared::closed | shared::some,
     ""},
    {IntentRemoteOK, shared::job | shared::willing | shared::problems | shared::employer | shared::closed,
     R"(work working remote remotely from_home home_office home fully full 100 basis entirely environment setting
       trabalhar trabalho remoto remota remotamente em_casa de_casa forma totalmente 100 regime modelo formato
       trabajar trabajo interesa en_remoto teletrabajo a_distancia distancia desde_casa modalidad)",
     "", "", "have_a_home_office tem_home_office possui_home_office tienes_home_office"},

    // ---- what one can
    {IntentLanguageLevel, shared::now,
     R"(would a1 a2 b1 b2 c1 c2 level levels proficiency proficient fluency fluent fluently how well speak
       spoken speaking written writing reading oral verbal language languages skills skill knowledge command rate
       describe cefr common_european_framework european_framework common european framework reference according
       or_above or_higher above higher least at_least
       nivel avalia avaliaria classifica como fluencia fluente fluentemente proficiencia dominio grau conhecimento
       idioma lingua fala escrita falado
       escrito conversacao quadro_europeu_comum_de_referencia quadro_europeu segundo ou_superior confianca
       nivel fluidez fluido dominio conocimiento conocimientos idioma lengua hablado escrito hablas habla
       evaluas calificas como marco_comun_europeo marco_comun_europeo_de_referencia segun o_superior)"},
    {IntentEducationLevel, shared::now, R"(highest level education degree qualification completed complete attained
       achieved obtained earned finished academic educational attainment study studies schooling received
       escolaridade nivel grau formacao academica instrucao maior completo completa concluido concluida ensino
       habilitacoes academicas literarias educacao estudo titulacao mais_alto alto maximo
       estudios educativo formacion academica academico maximo mayor alcanzado finalizado terminado completado
       titulacion educacion escolaridad ultimo mas_alto grado)"},
    {IntentDriversLicense, shared::now | shared::closed | shared::some,
     R"(drivers driver driving license licence valid hold own possess full active in_good_standing
       carteira motorista habilitacao cnh valida ativa nacional carta conducao vigente de_conducao habilitado
       habilitada dirigir
       licencia conducir carnet carne permiso manejo vigente en_vigor valido valida)"},
    {IntentOver18, shared::now | shared::closed,
     R"(18 years year of_age age old older over above at_least least legal or_older and_older
       or_over more than minimum_age legally legal_working_age to_work
       maior idade de_idade anos mais ou_mais completou ja completos
       mayor edad de_edad anos o_mas mas cumplidos)",
     R"(under_18 under_the_age below_18 below_the_age younger_than less_than_18
       menor_de menor menos_de_18)"},

    // ---- the employer
    {IntentReferralSource, shared::job | shared::employer,
     R"(how did hear heard about us find found out learn where first source
       referral company posting ad application
       como ficou sabendo soube conheceu encontrou descobriu chegou ate teve conhecimento onde viu sobre anuncio
       tomou_conhecimento processo_seletivo empresa
       como donde enteraste entero conociste conocido conocio encontraste encontrado has ha supiste empresa sobre
       viste anuncio nos)",
     "", "how where source como onde ficou_sabendo teve_conhecimento tomou_conhecimento donde te_enteraste"},
    {IntentRelatedToEmployee, shared::now | shared::places | shared::employer | shared::closed | shared::some,
     R"(relative relatives related relation relationship family
       member members work works working employed employee employees any anyone who company us staff someone there
       parente parentes familiar familiares parentesco grau trabalha trabalham trabalhando trabalhar trabalhem empresa
       algum alguma alguem funcionario funcionarios colaborador colaboradores conosco
       pariente parientes parentesco trabaja trabajan trabajen trabajando trabaje compania empleado empleados algun
       alguno alguna)"},
    {IntentPreviouslyWorkedHere, shared::now | shared::places | shared::employer | shared::closed | shared::some,
     R"(ever worked work previously employed before for us
       company employee former formerly any subsidiaries subsidiary affiliates affiliate its group companies past
       or_any_of
       ja trabalhou foi trabalha trabalhado anteriormente antes empresa grupo alguma vez funcionario colaborador ex
       colaborou connosco conosco passado no_passado unidade filial filiais
       ha has trabajado trabajas alguna_vez anteriormente antes compania empresa grupo empleado ex filial filiales
       nosotros alguna algunas previamente)",
     "", "", "worked_with worked_on trabalhou_com trabajado_con_el trabajado_con_la trabajado_en"},
    {IntentRecruitmentDataConsent, shared::employer,
     R"(read reviewed understood understand acknowledge agree consent accept hereby
       give privacy policy notice statement candidate candidates applicant applicants recruitment recruiting data
       protection personal information processing process processed processes collection collect collected use used
       storage store stored storing keep keeps kept purposes purpose application job position role hiring selection
       considered
       consider in_accordance_with accordance described set_out gdpr company terms_of_the_privacy_policy submitting
       li lido concordo aceito autorizo consinto consentimento ciente estou politica aviso privacidade protecao dados
       pessoais meus minhas tratamento fins finalidade recrutamento selecao processo seletivo candidatura vaga empresa
       lgpd lei_geral_de_protecao_de_dados coleta uso armazenamento utilizacao processamento conforme de_acordo
       informacoes termos_da_politica
       he leido acepto consiento consentimiento acuerdo doy mi mis privacidad proteccion datos personales tratamiento
       fines finalidad reclutamiento seleccion proceso procesos candidatura solicitud conforme informacion)"},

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
       raza etnia origen etnico identificas)"},
    {IntentVeteran, shared::survey | shared::numbers | shared::some, R"(veteran status protected military identify self
       veterano veterana status condicao
       estado condicion)"},
    {IntentDisability, shared::survey | shared::numbers | shared::some,
     R"(disability disabilities disabled status any person people identify self
       deficiencia deficiente pcd pessoa alguma
       discapacidad discapacitado persona alguna reconocida reconocido grado certificado)"},
    {IntentPronouns, shared::survey | shared::numbers, R"(pronoun pronouns preferred use
       pronome pronomes prefere preferidos usa
       pronombre pronombres prefieres preferidos usas)"},
};

}  // namespace

const char* const negations = R"(
  not never cannot cant dont doesnt didnt isnt arent wont wouldnt couldnt havent hasnt unable unwilling without nor
  neither
  nao nunca sem nem
  no nunca sin ni
)";

const char* const problemWords = R"(
  problem problems issue issues concern concerns objection objections object restriction restrictions impediment
  impediments prevent prevents
  problema problemas impedimento impedimentos restricao restricoes objecao objecoes impede impeca
  inconveniente inconvenientes restriccion restricciones objecion objeciones impide impida
)";

const std::vector<SubjectWords>& subjectWords() { return table; }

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
    default: return {};
  }
}

}  // namespace quillon::answers
