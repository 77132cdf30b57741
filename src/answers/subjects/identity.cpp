#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phones_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/answer_sheet.h"
#include "profile/phones.h"

// Who he is and how one reaches him.
namespace quillon::answers {
namespace {

// "Carla Jimenez" of "Dr. Carla Jimenez, CPA": what somebody has passed is no part of the name, nor how one is
// addressed.
std::string_view withoutTitles(std::string_view name) {
  static const Pattern addressed(R"(^(?:(?:\p{L}{2,}\.(?:-?\p{L}+\.?)*|\([^()]*\)|Dr|Dra|Prof|Mr|Mrs|Ms)\s+)+)");
  if (const auto titles = addressed.find(name); titles && text::fields(name.substr(titles->end)).size() > 1)
    name = name.substr(titles->end);
  const auto [before, after, found] = text::cut(name, ",");
  const auto isTitle = [](std::string_view word) {
    return word.size() < 8 && std::ranges::count_if(word, [](char c) { return c >= 'A' && c <= 'Z'; }) > 1;
  };
  return found && std::ranges::all_of(text::fields(after), isTitle) ? text::trim(before) : name;
}

// "Marcos Vinícius Prado" has two given names when he writes himself marcos.prado.
NameParts namesOf(const profile::Basics& basics) {
  NameParts names = SplitName(withoutTitles(basics.Name));
  const NameParts more = SplitName(names.Rest);
  static const WordIndex second(
      {"maria",    "jose",     "joao",      "ana",      "luiz",      "luis",      "carlos",   "eduardo", "paulo",
       "pedro",    "antonio",  "vinicius",  "henrique", "augusto",   "felipe",    "fernanda", "clara",   "beatriz",
       "cristina", "carolina", "paula",     "helena",   "isabel",    "gabriel",   "rafael",   "lucas",   "guilherme",
       "gustavo",  "alberto",  "roberto",   "fernando", "francisco", "javier",    "miguel",   "angel",   "manuel",
       "pablo",    "andres",   "alejandro", "ignacio",  "juan",      "enrique",   "teresa",   "carmen",  "luisa",
       "luiza",    "eugenia",  "victoria",  "vitoria",  "sofia",     "aparecida", "lucia",    "alice",   "cesar",
       "marcelo",  "ricardo",  "rodrigo",   "leonardo", "tiago",     "thiago",    "marie",    "anne",    "ann"});
  // Where people have two surnames, only a given name may be the second one.
  static const WordIndex twoSurnames({"br", "pt", "es", "mx", "ar", "cl", "co", "pe", "uy", "ve", "ec", "bo", "py",
                                      "cr", "pa", "gt", "hn", "sv", "ni", "do", "cu", "ao", "mz", "cv", "ph"});
  const std::string home = judge::CountryOf(basics.Location);
  if (more.Rest.empty() || ((home.empty() || twoSurnames.find(home) >= 0) && second.find(Normalize(more.First)) < 0))
    return names;
  std::vector<std::string> written{std::string(text::cut(basics.Email, "@").before)};
  for (const profile::Link& link : basics.Links) written.push_back(link.URL);
  const std::string surname = Normalize(SplitName(more.Rest).First);
  const bool shown = std::ranges::any_of(written, [&](std::string_view text) {
    const std::string handle = text::replaceAll(Normalize(text), " ", "");
    return surname.size() > 2 && text::contains(handle, Normalize(names.First) + surname);
  });
  return shown ? NameParts{fmt::format("{} {}", names.First, more.First), more.Rest} : names;
}

// What he likes to be called may be another name than the one on his papers.
Value firstName(const Asked& asked) {
  static const Phrases called{"preferred", "prefer",    "go by",   "call you", "be called", "known as", "chamado",
                              "chamada",   "te chamar", "prefere", "llamemos", "prefieres", "preferido"};
  if (called.in(Normalize(asked.question)))
    if (Value value = asked.known.told(FactPreferredName)) return value;
  return asked.known.general(IntentFirstName);
}

// What is the surname in Portugal is a nickname in Brazil.
Value lastName(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  const std::string_view country =
      asked.known.country.empty() ? std::string_view(asked.candidate().homeCountry) : asked.known.country;
  if (country == "br" && HasPhrase(normal, "apelido")) return {};
  return asked.known.general(IntentLastName);
}

// "Home; Mobile; Fax" are kinds of numbers, "iPhone; Android" and "E-mail; Mobile" are something else.
std::string phoneType(const Asked& asked) {
  const profile::Phone phone = profile::ReadPhone(asked.profile().Basics.Phone);
  if (phone.Digits.empty()) return "";
  const std::string_view code =
      phone.Code.empty() ? profile::DialCode(asked.candidate().homeCountry) : std::string_view(phone.Code);
  // How mobile numbers begin after the country's code. One of another country may be any.
  static const Pattern mobile(
      R"(^(?:55 0?(?:\d\d)?9\d{8}$|351 9|34 [67]|353 0?8|44 0?7|33 0?[67]|49 0?1[567]|31 0?6))");
  if (!mobile.matches(fmt::format("{} {}", code, phone.National))) return "";
  constexpr uint32_t isMobile = 1, isOther = 2;
  static const Phrases kinds{
      {isMobile,
       {"mobile", "wireless", "cell", "cellular", "cellphone", "celular", "movil", "movel", "telemovel", "smartphone"}},
      {isOther,
       {"home",      "work",      "landline",  "land",     "line",        "fixed",       "fixo",      "fixa",
        "fijo",      "fax",       "office",    "business", "pager",       "other",       "outro",     "otro",
        "phone",     "number",    "telephone", "telefone", "telefono",    "residencial", "trabalho",  "trabajo",
        "comercial", "casa",      "main",      "personal", "pessoal",     "principal",   "recado",    "recados",
        "linha",     "linea",     "numero",    "a",        "it",          "its",         "is",        "e",
        "um",        "something", "else",      "or",       "ou",          "select",      "please",    "choose",
        "one",       "selecione", "escolha",   "tipo",     "type",        "the",         "residence", "residential",
        "de",        "do",        "empresa",   "company",  "corporativo", "escritorio"}}};
  if (asked.control.Options.empty()) {
    static const Phrases type{"type", "kind", "tipo"};
    return type.in(Normalize(asked.question)) ? "Mobile" : "";
  }
  for (const Option& option : asked.control.Options)
    if (const std::string normal = Normalize(option.Label); !normal.empty() && !marksOfAll(kinds, normal)) return "";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return (isMobile & kinds.in(normal)) != 0; });
}

// "Country code of your phone number", where the number has a field of its own.
std::string dialCode(const Asked& asked) {
  static const Phrases phones{"phone",   "telephone", "mobile",   "cell",       "telefone",
                              "celular", "telemovel", "telefono", "indicativo", "ddi"};
  const std::string code = dialCodeOf(asked.profile().Basics.Phone);
  if (code.empty() || !phones.in(Normalize(asked.all))) return "";
  if (asked.control.Options.empty()) return typesText(asked.control) ? code : "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    return text::contains(label, "+") && HasPhrase(normal, std::string_view(code).substr(1));
  });
}

// The postal code of his home may stand in his address.
std::string postcode(const Asked& asked) {
  static const Pattern code(R"(\b(\d{5}-\d{3}|\d{4}-\d{3}|\d{5}(?:-\d{4})?|[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2})\b)");
  const auto found = code.find(asked.profile().Basics.Location);
  return found && typesText(asked.control) ? std::string((*found)[1]) : "";
}

// "GitHub username": the last part of the address.
Value linkOrName(const Asked& asked, std::string_view intent) {
  Value link = asked.known.general(intent);
  static const Phrases name{"username",      "user name",     "handle",   "usuario",
                            "just the name", "only the name", "so o nome"},
      address{"link to", "url", "address", "endereco", "full link", "or link", "or url"};
  if (!typesText(asked.control) || !name.in(Normalize(asked.all)) || address.in(Normalize(asked.all))) return link;
  const std::string_view path = text::trimRightOf(link.Text, "/");
  if (const size_t slash = path.rfind('/'); slash != path.npos) link.Text = std::string(path.substr(slash + 1));
  return link;
}
Value github(const Asked& asked) { return linkOrName(asked, IntentGitHub); }

// Some countries' codes are asked for by their own name: who lives elsewhere has none.
Value savedPostcode(const Asked& asked) {
  static constexpr std::pair<std::string_view, std::string_view> own[]{
      {"cep", "br"}, {"eircode", "ie"}, {"plz", "de"}, {"pincode", "in"}, {"pin code", "in"}};
  static const Phrases any{"postal", "zip", "postcode"};
  const std::string normal = Normalize(asked.all);
  for (const auto& [name, country] : own)
    if (HasPhrase(normal, name) && !any.in(normal) && asked.candidate().homeCountry != country) return {};
  return asked.known.told(FactPostcode);
}

// ---- words --------------------------------------------------------------------------------------------------------

// Whom forms call him.
constexpr std::string_view himself = R"(
  applicant candidate person_applying person_who_is_applying who_is_applying job_applicant job_seeker candidato
  candidata pessoa_candidata pessoa_que_se_candidata quem_se_candidata requerente solicitante
)";

// How forms ask for something of his own, and whose they say it is.
constexpr std::string_view asking = R"(
  keep_it_private keep_it_confidential keep_private keep_this_private yours comes_next vem_depois vem_a_seguir
  addressedanything_else addressedwe_start addressedwe_begin antes_de_tudo antes_de_comecar antes_de_mais_nada primeiramente
  to_get_going to_get_started to_kick_off to_begin im_applying applying copy copie copiar copia copy_and_paste
  a_working working_email working_phone working_number working_mobile if_you_have_a if_youre_shortlisted
  if_shortlisted shortlisted youre_selected youre_successful applicants candidates include including print hey oi
  person_filling_in person_filling_out person_completing needs needs_your is_needed needed_for needed_to like_to_know
  would_like_to_know what_about giving give_us type_in start_by starting start well_start pop applicants_own add leave
  drop paste put submit supply record register send_us send_your send_me please_send pass_us pass_on hand_us point_us
  us we_need well_need we_require we_also_need we_still_need wed_love wed_like we_would_love we_would_like need_your
  require_your may_we_have can_we_have could_we_have can_we_get could_we_get next first_up start_with basics
  the_basics first_things_first wheres whos_applying only also too remind_us got_a got_an personal_details
  personal_information personal_info contact_details contact_information contact_info your_details basic_details
  basic_information applicant_details applicant_information candidate_details candidate_information about_you
  precisamos precisa preciso_do adicione adiciona inclua inclui compartilhe mostre mostrar mostra mande passe passa
  devemos_colocar devemos_por podemos_colocar esta_se_candidatando pessoa_que_esta_se_candidatando devemos_usar
  podemos_usar deseja_usar poe forneca acrescente registre registe cadastre vamos_comecar comecar comece comecamos
  deixar passar mandar enviar_nos envie_nos envie manda fornecer adicionar acrescentar incluir por ponha registrar
  registar cadastrar introduzir introduza compartilhar partilhar precisar necessitamos pedimos falta gostariamos
  adorariamos gente conosco connosco nos me mim dados_pessoais dados_de_contato dados_de_contacto dados_do_candidato
  dados_basicos dados_cadastrais informacoes_pessoais informacoes_de_contato seus_dados os_seus_dados sobre_voce
  identificacao_pessoal dizer tambem apenas somente so only_your just_your necesitamos facilitar facilitanos
  proporcionar proporciona datos_personales datos_de_contacto agregar agrega anade
)";

// The words of a subject with those that ask for anything of his own.
std::string_view hisOwn(std::initializer_list<std::string_view> lists) {
  static const std::string_view ofHim = pairsOf("of of_the of_this de do da del", himself);
  return together({together(lists), himself, ofHim, asking});
}

// What it is for, and where it goes.
constexpr std::string_view purposes = R"(
  to_schedule to_arrange to_book to_set_up to_organise to_organize to_plan to_confirm to_create to_open to_start
  to_complete to_process to_prepare to_draw_up to_issue to_send to_invite to_discuss to_identify to_find to_build
  to_fill_in to_finish to_continue to_proceed can_schedule can_arrange can_book can_create can_invite can_send
  your_application the_application this_application on_your_application job_application your_file your_record
  our_records our_files your_registration the_registration an_interview the_interview your_interview interviews
  interview_invitation interview_invitations interview_invite a_call a_chat a_meeting the_contract your_contract
  the_offer an_offer the_process our_visitor_list the_visitor_list its_records its_files recruitment_process
  hiring_process selection_process application_process next_steps the_next_steps this_role the_role about_the_role
  this_job the_job this_position the_position this_vacancy the_vacancy this_opportunity this_form the_form your_badge
  the_badge for_the_next_stage para_criar para_montar para_abrir para_agendar para_marcar para_combinar para_fazer
  para_completar para_concluir para_iniciar para_comecar para_preparar para_enviar para_emitir para_registrar
  para_registar para_cadastrar para_preencher para_gerar para_dar_seguimento para_seguir para_continuar
  para_prosseguir para_identificar para_localizar para_avisar para_convidar o_cadastro seu_cadastro um_cadastro
  no_cadastro no_nosso_cadastro a_ficha sua_ficha na_ficha a_entrevista uma_entrevista sua_entrevista entrevistas
  a_inscricao sua_inscricao a_candidatura sua_candidatura tua_candidatura o_processo processo_seletivo
  processo_de_selecao processo_de_recrutamento o_contrato seu_contrato no_contrato a_vaga esta_vaga desta_vaga
  nesta_vaga essa_vaga dessa_vaga sobre_a_vaga proximas_etapas proximos_passos o_registro seu_registro no_registro
  o_registo seu_registo no_registo a_proposta o_convite o_cracha seu_cracha no_cracha para_consultar para_cadastro
  para_registro para_registo para_contato para_contacto para_crear para_concertar tu_candidatura tu_solicitud tu_ficha
  la_entrevista una_entrevista proceso_de_seleccion el_puesto este_puesto
)";

// Who gets in touch with him, and how. None of these says whose number or address it is.
constexpr std::string_view reaching = R"(
  everyday day_to_day no_dia_a_dia com_frequencia novidades enviaremos mandaremos application_updates
  updates_on_your_application costuma costumas prefer link_da_entrevista o_link interview_link meeting_link video_link
  reaching reached contacting contacted calling called ringing texting messaging emailing writing get_through
  get_in_touch if linked scheduling get_back mensagens mensagem falarmos ligarmos falamos how like_to_hear youd_like
  quer queira quiser deseja desejar prefere preferir vamos onde contigo resposta reminders reminder results details
  in_case_we in_case_we_have_questions questions case updates good deve deveria deveriamos caso precise confirmacao
  envio convite convites no_spam we_wont_spam_you we_never_spam wont_spam_you we_dont_spam sem_spam nao_enviamos_spam
  nao_mandamos_spam keep_in_touch be_in_touch stay_in_touch keep_you_posted keep_you_updated keep_you_informed
  hear_from_us hear_back hearing_from_us our_recruiter our_recruiters the_recruiter_can our_team our_hr_team
  our_hiring_team our_recruiting_team our_recruitment_team our_people_team the_hiring_team the_recruitment_team
  the_recruiting_team can_we should_we shall_we do_we we_can we_should we_may we_could should_our can_our conseguir
  consiga consigamos contatar contactar encontrar achar avisar chamar responder escrever convidar agendar combinar
  nossa_equipe nossa_equipa nosso_time nosso_rh nosso_recrutador nossa_recrutadora nossos_recrutadores
  time_de_recrutamento equipe_de_recrutamento equipa_de_recrutamento time_de_selecao equipe_de_selecao retorno receber
  receba entrar_em_contato entrar_em_contacto entramos_em_contato entramos_em_contacto entraremos_em_contato
  manter_contato entremos_em_contato conversar conversarmos
)";

// Questions that name an address or a number and ask for something else: what was sent there, or another person's.
constexpr std::string_view notHis = R"(
  what_do_you what_would_you what_did_you what_should_we how_often about_which about_what que_enviamos que_te_enviamos
  que_mandamos que_te_mandamos que_foi_enviado que_recebeu que_voce_recebeu we_sent we_just_sent we_have_sent
  we_texted we_emailed you_received sent_to what_do_you_use use_your usa_seu usa_o_seu contacts how_do_you how_would
  how_did com_que_frequencia of_a of_an of_the de_um de_uma do_contato de_un de_una del_contacto work office
)";

// How forms ask for an address on the web.
constexpr std::string_view ofLinks = R"(
  we_always_look addressedinterviews addressedthe_interview addressedwe_meet vamos_olhar antes_da_entrevista completo
  podemos_ver ver url link address page paste share endereco pagina cole compartilhe enlace comparte pega show see
  ligacao hiperligacao em_branco se_nao_tiver caso_nao_tenha se_nao_possuir caso_nao_possua
)";

// How a name is written: "as printed on your passport", "without middle names".
std::string_view aboutNames() {
  static const std::string_view phrases = together(
      {pairsOf("as_in as_on as_per per on_your on_the on_a on_my in_your in_the on or or_your or_on_your or_on and",
               R"(passport id id_card identity_card identity_document identification government_id government_issued_id
                    official_id photo_id driving_licence driving_license drivers_licence drivers_license licence license
                    birth_certificate official_documents legal_documents documents document papers official_papers)"),
       pairsOf("como_esta_no como_esta_na no na no_seu na_sua no_teu na_tua em_seu em_sua como_no como_na igual_ao_do "
               "igual_a_da ao_do a_da ou ou_no "
               "ou_na ou_do ou_da conforme_o conforme_a conforme_seu conforme_sua conforme",
               R"(documento documentos passaporte rg cnh identidade documento_de_identidade documento_oficial
                    documento_de_identificacao carteira_de_identidade carteira_de_motorista carta_de_conducao certidao
                    certidao_de_nascimento cartao_de_cidadao cartao_do_cidadao bilhete_de_identidade cpf)"),
       R"(block_letters capital_letters in_capitals letra_de_forma letras_maiusculas maiusculas visitor_badge
                    visitor_pass we_should_use should_we_use do_you_use sign sign_with your_visitor_pass your_pass
                    no_middle_name no_middle_names without_middle_name without_middle_names without_the_middle_name
                    leave_out_middle_names leave_out_your_middle_name sem_nome_do_meio sem_o_nome_do_meio
                    in_the_next_field in_the_next_box seguinte should appear printed as_printed shown appears written
                    exactly exatamente igual consta aparece escrito tal_como tal_e_qual not_a_nickname no_nicknames
                    no_initials no_abbreviations without_abbreviations without_initials without_nicknames sem_apelidos
                    sem_abreviaturas sem_abreviacao sem_iniciais)"});
  return phrases;
}

// "Including the country code": how a number is written, see phoneFor.
std::string_view withCodes() {
  constexpr std::string_view codes = R"(
  country_code area_code country_and_area_code area_and_country_code international_code dialling_code dialing_code
  international_dialling_code international_dialing_code international_prefix country_prefix)";
  constexpr std::string_view codigos = R"(
  ddd ddi ddi_e_ddd ddd_e_ddi codigo_do_pais codigo_de_area codigo_internacional indicativo indicativo_do_pais
  indicativo_internacional prefijo prefijo_del_pais prefijo_internacional codigo_de_pais codigo_del_pais lada)";
  return together(
      {pairsOf(R"(with with_the with_your include include_the include_your including including_the including_your incl
                    without without_the excluding excluding_the no omit omit_the leave_out leave_out_the do_not_include
                    dont_include do_not_include_the dont_include_the)",
               codes),
       pairsOf(R"(com com_o incluindo incluindo_o inclua inclua_o incluir_o sem sem_o nao_inclua nao_inclua_o con con_el
                    incluye incluye_el incluyendo incluyendo_el sin sin_el)",
               codigos)});
}

// "Do you have a LinkedIn profile?" Yes, it is known.
int chooseHaving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0 || !isYesOrNo(options)) return i;
  static constexpr std::string_view openings[]{"do you have ", "have you got ", "got ",        "are you on ",
                                               "voce tem ",    "tem ",          "tens ",       "voce possui ",
                                               "possui ",      "tienes ",       "cuentas con "};
  static const Phrases unknown{"whatsapp"};  // a number tells nothing of it
  const std::string normal = Normalize(question);
  const bool having =
      std::ranges::any_of(openings, [&](std::string_view opening) { return normal.starts_with(opening); });
  return having && !unknown.in(normal) ? choosePolarity(Polarity::Yes, options) : -1;
}

// "Your Acme e-mail", "o telefone da Acme": what the employer gave him, or its own.
bool ofTheCompany(const Asked& asked) {
  const std::string normal = Normalize(asked.question), company = companyIn(asked.question, asked.known.job.Company);
  static const Phrases things{"email",   "e",         "mail",      "phone",  "telephone", "mobile",
                              "cell",    "number",    "work",      "staff",  "s",         "account",
                              "address", "extension", "corporate", "office", "telefone",  "celular"},
      of{"of", "from", "with", "da", "do", "de", "del"};
  for (size_t at = normal.find(company); !company.empty() && at != normal.npos; at = normal.find(company, at + 1)) {
    const std::string_view after = text::trimLeft(std::string_view(normal).substr(at + company.size())),
                           before = text::trimRight(std::string_view(normal).substr(0, at));
    if (things.of(after.substr(0, after.find(' '))) || of.of(before.substr(before.rfind(' ') + 1))) return true;
  }
  return false;
}

Value email(const Asked& asked) { return ofTheCompany(asked) ? Value() : asked.known.general(IntentEmail); }
Value phone(const Asked& asked) { return ofTheCompany(asked) ? Value() : asked.known.general(IntentPhone); }

std::optional<std::string_view> learnName(Given& given) {
  if (given.intent == IntentFullName) return given.intoBlank(given.profile.Basics.Name);
  return text::isBlank(given.profile.Basics.Name) ? std::nullopt : std::optional(given.forThisForm());
}
std::optional<std::string_view> learnEmail(Given& given) { return given.intoBlank(given.profile.Basics.Email); }
// A number that he gives in place of another one is his new one. The same in another form is for the form.
std::optional<std::string_view> learnPhone(Given& given) {
  std::string& phone = given.profile.Basics.Phone;
  const profile::Phone old = profile::ReadPhone(phone), fresh = profile::ReadPhone(given.value);
  if (given.choice || text::isBlank(phone) || SameNumber(IntentPhone, phone, given.value) || fresh.Code.empty() ||
      fresh.Digits.size() < 8 || old.Digits.ends_with(fresh.National))
    return given.intoBlank(phone);
  phone = given.value;
  return LearnedProfile;
}

std::optional<std::string_view> learnLink(Given& given) {
  if (given.choice) return std::nullopt;
  const std::string_view key = subjectNamed(given.intent)->key;
  for (const profile::Answer& row : profile::DefaultAnswers(given.profile))
    if (row.Key == key && !text::isBlank(row.Text)) return given.forThisForm();
  const std::string_view name = given.intent == IntentLinkedIn ? "LinkedIn"
                                : given.intent == IntentGitHub ? "GitHub"
                                                               : "Portfolio";
  given.profile.Basics.Links.push_back({std::string(name), given.value});
  return LearnedProfile;
}

}  // namespace

std::vector<Subject> identitySubjects() {
  return {
      {.intent = IntentFirstName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "nome+sem sobrenome, nome+sem o sobrenome, nome+sem apelido, first name, given name, forename, "
                    "preferred name, =first, primeiro nome, given names, =legal name first, =name first, name you "
                    "prefer, nombre preferido, call you, name you go by, name do you go by, to be called, name+use, te "
                    "chamar, ser chamado, ser chamada, te llamemos, =nome proprio, =nombre, =primer nombre, nombre de "
                    "pila, forenames, christian name",
                    "", std::string("pronounce, pronunciation, last") + otherPeople}},
       .words = {.also = shared::papers | shared::self | shared::now | shared::employer,
                 .own = hisOwn({R"(surname_comes last_name_comes sem_sobrenomes sem_os_sobrenomes diz nome_primeiro
                    nome_so_o_primeiro so_o_primeiro first given name names forename forenames preferred prefer legal
                    chosen to_go_by go_by what_should_we_call_you what_can_we_call_you how_should_we_call_you
                    what_name_do_you_go_by name_you_go_by name_do_you_go_by for_communication in_communication
                    youd_like_us_to_use you_would_like_us_to_use us_to_use us_to_call_you how in_interviews
                    during_the_process nome nomes primeiro proprio proprios como_gostaria_de_ser_chamado
                    gostaria_de_ser_chamado como chamado chamada prefere quer_ser_chamado gostaria_de_ser_chamada
                    podemos_te_chamar podemos_chamar_voce devemos_te_chamar durante_o_processo nombre nombres primer
                    de_pila como_prefieres_que_te_llamemos como_te_gustaria_que_te_llamemos como_quieres_que_te_llamemos
                    prefieres_que_te_llamen like how_would_you_like_us_to_address_you address_you called surname_goes
                    last_name_goes family_name_goes goes_next without_your_surname without_surname without_the_surname
                    not_your_surname no_surname sobrenome_vem sobrenome_vai apelido_vem apelido_vai sem_sobrenome
                    sem_o_sobrenome sem_apelido sem_o_apelido prenome prenomes known_as christian conhecido conhecida
                    please_tell_us_your id passport_or_id on_your_passport_or_id well_ask_for_your_surname
                    well_ask_for_your_last_name ask_for_your_surname ask_for_your_last_name should_we_call_you
                    name_should_we_call_you we_call_you nickname)",
                                purposes, aboutNames()}),
                 .names =
                     R"(nome_primeiro prenome nome_so_o_primeiro nome_proprio first_name given_name given_names forename
                    forenames primeiro_nome nombre_de_pila)",
                 .needs = R"(name names forename forenames prenome prenomes nome nomes nombre nombres called call_you
                    address_you known_as go_by te_chamar chamar_voce ser_chamado ser_chamada te_llamemos te_llamen)"},
       .profile = [](const Known& known) { return namesOf(known.profile().Basics).First; },
       .value = firstName,
       .learn = learnName},
      {.intent = IntentLastName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "last name, surname, family name, =last, sobrenome, ultimo nome, apellido, apellidos, =apelido, "
                    "=apelidos, =legal name last, =name last",
                    "", std::string("pronounce, pronunciation") + otherPeople}},
       .words =
           {.also = shared::papers | shared::self | shared::now | shared::employer,
            .own = hisOwn(
                {R"(first_name_comes given_name_comes todos_os_sobrenomes todos_os_apelidos name_last restante_do_nome
                    resto_do_nome spell how_do_you_spell your_family_name your_family_names candidates_family_name
                    first_name_goes given_name_goes without_your_first_name without_first_name without_the_first_name
                    not_your_first_name no_first_name primeiro_nome_vem primeiro_nome_vai sem_nome sem_o_nome
                    sem_o_nome_proprio sem_nome_proprio sem_o_primeiro_nome sem_primeiro_nome nomes_de_familia
                    ultimos_nomes ultimos last_name last_names family_name family_names surname surnames legal last
                    family sobrenome sobrenomes ultimo_nome apelido apelidos nome_de_familia completo apellido apellidos
                    family_name_s surname_family_name second_name how_is_your_surname_spelled spelled spelt id
                    passport_or_id so_that_hr_can hr_can hr_to set_up background_check em_branco se_nao_tiver
                    caso_nao_tenha se_nao_possuir caso_nao_possua)",
                 purposes, aboutNames()}),
            .names =
                R"(name_last surname surnames last_name last_names family_name family_names sobrenome sobrenomes apelido
                    apelidos ultimo_nome nome_de_familia apellido apellidos)",
            .needs =
                R"(name names surname surnames sobrenome sobrenomes nome nomes apelido apelidos apellido apellidos)"},
       .profile = [](const Known& known) { return namesOf(known.profile().Basics).Rest; },
       .value = lastName,
       .learn = learnName},
      {.intent = IntentFullName,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "nome civil, middle+last names, first middle if any, name should we put, name on the contract, who are "
             "you, name please, =name, legal name, first middle last, complete name, name as, name exactly as, nome "
             "como consta, nome conforme, nombre como, nombre tal, nome+candidato, nome+candidata, your name, "
             "candidate name, applicant name, =signature, =nome, nome completo, seu nome, nombre completo, tu nombre, "
             "first name and last name, nome e sobrenome, nombre y apellidos, nombre y apellido, first and last, "
             "full+name, whole name, name+surname",
             "",
             "pronounce, pronunciation, spell, company, school, university, manager, reference, referrer, emergency, "
             "employer, recruiter, hiring, referred, referrers, managers, empresa, escola, faculdade, universidade, "
             "gestor, lider, indicou, indicacao, emergencia, recrutador"}},
       .words = {.also = shared::papers | shared::self | shared::now | shared::employer,
                 .own = hisOwn(
                     {pairsOf("name_of name_of_the name_of_this nome_do nome_da nome_de nombre_del nombre_de", himself),
                      R"(as_you_would_like name names full complete legal name_and_surname first_middle_last
                    first_middle_and_last first_and_family_name given_and_family_name name_surname nome completo
                    nome_e_sobrenome nome_sobrenome nome_e_apelido nombre completos nombre_y_apellidos nombre_y_apellido
                    nombre_apellidos solicitante given_and_last first_names_and_surname whole inteiro por_extenso
                    tell_us_your_full_name as_you_sign what_is_your_full_name given_names_and_surname surname_first
                    first_and_last first_last last_first last_and_first first_name_and_last_name first_name_last_name
                    last_name_first_name last_name_and_first_name first_and_last_name first_name_and_surname
                    first_name_surname surname_and_first_name given_name_and_surname first_middle_last_name
                    last_name_first first_name_first nome_e_sobrenomes nome_proprio_e_apelido primeiro_nome_e_sobrenome
                    primeiro_e_ultimo_nome primeiro_e_ultimo identificacao identification todo toda se_chama como
                    te_llamas spell how who_are_you should_we_write should_we_put contract civil
                    first_middle_if_any_and_last in_one_line one_line the_way_it_should_read way_it_should_read
                    offer_letter letter quem_esta quem_e as_it_stands just_as_it_stands it_stands stands_on legal_name
                    background_check for_the_background_check receita_federal na_receita na_receita_federal em_uma_linha
                    numa_linha name_the_way_it_should_read)",
                      purposes, aboutNames()}),
                 .names = R"(name nome se_chama nombre te_llamas)",
                 .needs = R"(name names nome nombre se_chama te_llamas signature assinatura firma)",
                 .other =
                     R"(name_what name_the name_a name_an name_one name_who name_any name_some name_all whats_in name_of
                    nome_do nome_da nome_de nombre_del nombre_de)"},
       .profile = [](const Known& known) { return std::string(withoutTitles(known.profile().Basics.Name)); },
       .learn = learnName},
      {.intent = IntentEmail,
       .key = "email",
       .traits = trait::inProfile,
       .guesses =
           {{kind::typed,
             "send our reply, email, e mail, correo electronico, =correo, endereco eletronico, correio eletronico", "",
             std::string(
                 "referrer, referrers, reference, manager, managers, recruiter, referred, emergency, emergencia, "
                 "indicou, indicado, indicada, indicacao, gestor, lider, corporativo") +
                 aboutSkills}},
       .words = {.also = shared::self | shared::now | shared::employer,
                 .own = hisOwn(
                     {pairsOf("of_a of_an de_um de_uma de_un", "email e_mail endereco address correo"),
                      R"(email mail emails test_link assessment_link offer_letter job_offer double_check acesse acessa
                    acessar sempre mais usado utilizado consulta consultar verifica verificar about podemos devemos
                    resultado resultados result results news usaremos falar should well go goes receive address
                    addresses contact personal best id primary main preferred valid active correspondence communications
                    again once_more re_enter reenter retype repeat verify for_updates updates_on updates_about
                    your_application to_reach_you reach_you for_interview_scheduling for_scheduling reach_you_at
                    can_we_reach_you double_check_for_typos endereco eletronico correio contato contacto pessoal
                    principal melhor valido ativo preferencial repita novamente de_novo para_receber_novidades
                    novidades_do_processo que_voce_acessa_com_frequencia atualizado correo electronico direccion activo
                    habitual repite de_nuevo nuevamente que_mas_usas que_uses_habitualmente you_can_be_reached_at
                    we_can_reach_you_at where_we_can_reach_you electronic_mail inbox we_reach_you used_for_applications
                    job_search devemos_usar onde_podemos debemos_usar donde_podemos escribirte reply usa get_back_to_you
                    get_back so_that_we_can_get_back_to_you get_in_touch back where send read works use regularly most
                    often prefer all further messages future confirmation todos_os_dias every_day you_check_every_day
                    consulte)",
                      purposes, reaching}),
                 .names = R"(email mail correio correo)",
                 .needs =
                     R"(yours seu address email emails mail electronic inbox correio correo eletronico electronico)",
                 .other = together(
                     {R"(do_you_send you_would_send would_you_send write_an_email write_the_email write_us_an_email
                    write_a_short)",
                      notHis})},
       .profile = [](const Known& known) { return known.profile().Basics.Email; },
       .value = email,
       .choose = chooseHaving,
       .learn = learnEmail},
      {.intent = IntentPhone,
       .key = "phone",
       .traits = trait::inProfile,
       .guesses = {{kind::typed,
                    "=numero de contacto, =numero para contacto, fone, fones, numero+whatsapp, numero para contato, "
                    "=numero de contato, recruiter ring, our recruiter call, number+ring, number+call, number+dial, "
                    "number+reach, number+text, number+contact, number+catch, good number, number+recruiter, "
                    "numero+ligarmos, numero+falarmos, numero+prefere, numero+liga, numero+ligar, numero+ligue, "
                    "numero+ligamos, numero+falar, numero+chamar, numero+contatar, ring you, phone, mobile, telephone, "
                    "cell, best number, =number to call, contacto telefonico, contato telefonico, telefone, celular, "
                    "telemovel, telefono, movil, =whatsapp, whatsapp number, tel, handset",
                    "",
                    std::string(
                        "referrer, referrers, reference, manager, managers, recruiter, referred, extension, ramal, "
                        "emergency, indicou, "
                        "indicado, indicada, indicacao, gestor, emergencia, mobile apps, mobile app, mobile framework, "
                        "mobile frameworks, mobile platforms, mobile devices, mobile games, cell culture, cell lines, "
                        "cell biology, phone interview, phone screen") +
                        aboutSkills}},
       .words = {.also = shared::self | shared::now | shared::employer,
                 .own = hisOwn(
                     {withCodes(),
                      pairsOf("numero_de numero_do numero_do_seu numero_do_teu numero_de_um",
                              "telefone telemovel celular contato contacto whatsapp telefono movil"),
                      pairsOf("of_a of_an de_um de_uma de_un",
                              "telefone celular telemovel numero number phone telefono movil"),
                      R"(your_number_in_case ddd_e_numero numero_com_ddd a_home_phone above acima phones back ligamos
                    ligarmos ligue liga use most regularly always mais usa usado digits digits_only numeros so_numeros
                    apenas_numeros home_or_mobile mobile_or_home podemos devemos usaremos should about well phone
                    telephone mobile cell cellphone cellular number contact personal best reach primary main preferred
                    daytime where during_the_day preferably international_format which_you_chose_above you_chose_above
                    selected_above chosen_above telefone telefonico celular telemovel numero contato contacto pessoal
                    principal whatsapp melhor movel atualizado ddd de_preferencia preferencialmente
                    para_falarmos_com_voce telefono movil podemos_llamarte podemos_contactarte para_contactarte
                    para_llamarte no phone_no telephone_no mobile_no tel should_we_call handset should_we_ring dial
                    area_code international ligar mobile_or_landline landline_or_mobile landline_or_cell
                    cell_or_landline celular_ou_fixo fixo_ou_celular fixo_ou_movel movel_ou_fixo ou_fixo llamar direct
                    line ring catch call text if_we_want want usar usamos a_gente_usa a_gente falar get_hold_of_you
                    get_you_on speak_to_you speak_with_you talk_to_you get_hold try_you_on how case
                    in_case_we_need_to_call need_to_call we_need questions recruiter get_you_on_the_phone works active
                    should_we_reach_you o_rh_pode rh_pode hr_can fone fone_para_contato)",
                      purposes, reaching}),
                 .names =
                     R"(numero_com_ddd your_number seu_numero teu_numero phone telephone mobile cell handset call_you
                    reach_you telefone celular telemovel telefono movil direct_number number_where whatsapp ring_you
                    catch_you_on dial give_you_a_call give_you_a_ring number_to_call text_or_call call_or_text ligar
                    falar_com_voce get_hold_of_you get_you_on number_we_can recruiter_ring recruiter_call
                    numero_para_contato)",
                 .needs =
                     R"(yours phone phones telephone tel mobile cell cellphone cellular handset number numero whatsapp
                    telefone telefonico celular telemovel telefono movil call ring dial text ligar catch_you reach_you
                    get_hold get_you_on falar_com_voce fone)",
                 .other =
                     together({R"(your_number_on your_number_in your_number_at seu_numero_no seu_numero_na seu_numero_em
                    phone_interview phone_interviews phone_screen telephone_interview de_qual_numero de_que_numero
                    from_which_number from_what_number call_you_from called_you_from numero_de numero_do numero_da
                    celular_voce_usa telefone_voce_usa celular_usa telefone_usa what_phone_do which_phone_do
                    what_mobile_do which_mobile_do what_cell_do which_cell_do qual_a_marca que_marca marca_do marca_de
                    marca_e ddd_do ddd_de_telefone)",
                               notHis})},
       .profile = [](const Known& known) { return known.profile().Basics.Phone; },
       .value = phone,
       .choose = chooseHaving,
       .learn = learnPhone},
      {.intent = IntentLinkedIn,
       .key = "linkedin_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, "linkedin, linked in", "", std::string("recruiter") + otherPeople + aboutSkills}},
       .words = {.also = shared::self | shared::now,
                 .own = hisOwn({ofLinks, R"(we_look_at quer_ver gostaria_de_ver como_encontramos como_te_achamos
                    como_achamos como_podemos onde gostamos_de_olhar gostamos_de_ver como_te_encontramos te_encontramos
                    te_achar te_achamos encontrar usuario conta account web online linkedin linked_in profile public
                    full complete or_n_a n_a or_none professional perfil copie profissional direccion copia profesional
                    your_own no if_you_are_on_linkedin look_you_up find us look_at visit add drop connect username
                    user_name handle where can_we_look_you_up look_you_up_on where_can_we_look_you_up just_the_name
                    not_the_link only_the_name so_o_nome ourselves)",
                                purposes}),
                 .needs = R"(linkedin linked_in)",
                 .other = together({R"(our_linkedin our_github our_page our_profile our_code)", notHis})},
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentGitHub,
       .key = "github_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, "github, git hub", "", aboutSkills}},
       .words = {.also = shared::self | shared::now,
                 .own = hisOwn({ofLinks, R"(we_look_at quer_ver show_us como_encontramos como_te_achamos como_achamos
                    como_podemos encontrar onde full complete live conta code_samples like_reading_code
                    we_like_reading_code repositories repos seus_repositorios codigo onde_podemos_ver te_encontramos
                    github git_hub gitlab bitbucket profile ou_portefolio account perfil ou_portfolio direccion username
                    user_name handle usuario nome_de_usuario code find where_can_we_find where_can_we_see personal
                    pessoal just_the_name not_the_link only_the_name so_o_nome nao_o_link)",
                                purposes}),
                 .needs = R"(github git_hub)",
                 .other = together({R"(our_linkedin our_github our_page our_profile our_code)", notHis})},
       .value = github,
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentPortfolio,
       .key = "portfolio_url",
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "portfolio, website, site pessoal, pagina pessoal, pagina web, sitio web, web personal, portafolio, "
             "porfolio, portifolio, personal site, personal url, homepage, home page, blog, =url, personal link",
             "", std::string("company website, our website") + aboutSkills}},
       .words = {.also = shared::self | shared::now,
                 .own = hisOwn({ofLinks, R"(portefolio seu_site portfolio website personal site blog homepage home_page
                    web online professional pessoal portifolio profissional sitio portafolio porfolio profesional own
                    work_samples samples drop look take_a_look show_us your_work see_your_work where_can_we_see
                    where_can_we_find of_your_work about_you about_you_or_your_work any visit onde_podemos_ver trabalho
                    trabalhos portfolios)",
                                purposes}),
                 .names =
                     R"(portefolio portifolio portafolio seu_site website web_page personal_site personal_page portfolio
                    your_work_online own_site site_pessoal portfolios)",
                 .needs =
                     R"(portfolio portefolio portifolio portafolio porfolio website site homepage blog page pagina sitio
                    web url work samples online trabalho trabalhos link portfolios)",
                 .other = together(
                     {R"(our_website our_site company_website the_company did_you_find did_you_see favourite favorite)",
                      notHis})},
       .choose = chooseHaving,
       .learn = learnLink},
      {.intent = IntentCPF,
       .key = "cpf",
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, "cpf, cadastro de pessoa fisica, cadastro de pessoas fisicas"}},
       .words = {.also = shared::papers | shared::self | shared::now | shared::employer,
                 .own = hisOwn(
                     {R"(formato format 000 00 nem aparece emissao contrato inscricao brasileiro brazilian no_dots
                    without_dots no_dashes tracos sem_traco tax id individual taxpayer cpf number numero documento
                    digits only cadastro pessoa pessoas fisica fisicas nº numeros somente so_numeros apenas sem_pontos
                    sem_pontuacao pontos digitos 11)",
                      purposes}),
                 .needs = R"(cpf pessoa_fisica pessoas_fisicas)"},
       .choose = chooseHaving},
      {.intent = IntentPersonalData,
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed,
                    "=rg, qual seu rg, numero do rg, identity card, id card number, national id, carteira de "
                    "identidade, documento de identidade, numero do documento, passport number, numero do passaporte, "
                    "=pis, pis pasep, ctps, titulo de eleitor, nome social, nome da mae, nome do pai, mothers name, "
                    "fathers name, =cep, cep+codigo, codigo postal, zip code, =zip, postal code, postcode, =address, "
                    "street address, home address, residential address, residence address, mailing address, address "
                    "line, =street, street "
                    "name, street+number, house number, =endereco, endereco+rua, rua+numero, endereco residencial, "
                    "endereco completo, seu endereco, logradouro, =rua, =bairro, =complemento, =numero, =num, numero "
                    "da residencia, numero da casa, =direccion, =calle, calle+numero, estado civil, marital status, "
                    "orientacao sexual, sexual orientation, orientacion sexual",
                    "", "email, e mail, nome completo"}}},
      {.intent = FactPhoneType,
       .traits = trait::inProfile,
       .words = {.own = hisOwn(
                     {R"(home category passou passado trata you_gave_us number_you_gave categoria residencial comercial
                    contato_telefonico contacto_telefonico contact_number contact_phone contact_phone_number
                    contact_telephone telefone_de_contato numero_de_contato telefone_de_contacto numero_de_contacto
                    telefone_para_contato kind sort line mobile cell cellphone cellular landline fixed land above
                    entered provided gave given left something else other linha celular fixo movel telemovel numero
                    acima informado informou indicado indicou deixou forneceu outro especie linea movil fijo phone
                    device type telephone number primary main tipo telefone dispositivo telefonico aparelho telefono
                    principal did well_be_calling calling classificacao classification)"}),
                 // "Type" alone may be one of anything.
                 .needs =
                     R"(phone telephone telefone telefono mobile cell cellphone cellular landline number numero celular
                    telemovel movel movil fixo fijo contact contato contacto line linha device dispositivo aparelho)",
                 .alsoNeeds =
                     R"(telefone_acima number_above type tipo category e_celular e_fixo e_telemovel number_you_gave
                    categoria a_mobile a_cell a_cellphone a_landline um_celular um_telemovel um_fixo kind_of sort_of
                    mobile_or cell_or cellphone_or cell_phone_or mobile_phone_or landline_or or_landline or_mobile
                    celular_ou movel_ou fixo_ou telemovel_ou ou_fixo ou_celular ou_movel ou_telemovel movil_o fijo_o
                    o_fijo o_movil classificacao)"},
       .tell = phoneType},
      {.intent = FactDialCode,
       .traits = trait::inProfile,
       .words = {.own = hisOwn({R"(country code codigo pais dial dialling dialing international prefix prefixo
                    internacional indicativo ddi phone telephone mobile cell number telefone celular telemovel numero
                    telefono movil prefijo codigo_pais sinal sign)"}),
                 .needs = R"(country_code dial_code dialling_code dialing_code international_code codigo_do_pais
                    codigo_de_pais codigo_pais indicativo ddi prefijo)",
                 .other = R"(code_and codigo_e indicativo_e ddi_e and_number and_phone e_numero e_telefone with_country
                    with_the_country com_indicativo com_codigo com_ddi com_o_codigo com_o_ddi com_o_indicativo including
                    incluindo inclua include ddd area)"},
       .tell = dialCode},
      {.intent = FactPreferredName,
       .traits = trait::narrow,
       .words =
           {.own = R"(preferred prefer first name nickname go_by to_go_by like_to_go_by like call_you called
                    us_to_call_you want how known_as should_we_call_you nome preferido prefere como
                    gostaria_de_ser_chamado gostaria_de_ser_chamada te_chamar podemos_te_chamar apelido nombre prefieres
                    te_llamemos como_te_gustaria)",
            .needs =
                R"(preferred_name preferred_first_name nickname go_by prefer_to_be_called call_you like_to_be_called
                    known_as nome_preferido ser_chamado ser_chamada te_chamar nombre_preferido te_llamemos)"}},
      {.intent = FactMaritalStatus,
       .words = {.also = shared::now,
                 .own = R"(marital status civil married estado)",
                 .needs = R"(marital_status estado_civil)"}},
      {.intent = FactIdentityCard,
       .traits = trait::identifies,
       .words = {.also = shared::papers,
                 .own = R"(rg number identity card id numero carteira de_identidade documento registro geral dni nie)",
                 .needs = R"(rg identity_card carteira_de_identidade dni nie registro_geral)",
                 .other = R"(cnh expedicao emissor orgao data)"}},
      {.intent = FactPostcode,
       .traits = trait::identifies | trait::reworded,
       .words =
           {.also = shared::self | shared::person | shared::now | shared::employer,
            .own = hisOwn(
                {R"(formato format 00000 000 aparece do_local_onde 8 da_sua_rua da_rua numeros numbers digits digitos
                    sem_traco sem_hifen enderecamento enderecamento_postal eircode address flat apartment calcular
                    vale_transporte morada zip_code_4 4 zip code postal postcode residential cep codigo endereco
                    residencial casa direccion post lugar)",
                 purposes}),
            .needs = R"(eircode zip postcode postal cep post_code)",
            .other =
                R"(and_postcode and_post_code and_postal and_zip address_and e_cep e_codigo_postal endereco_e office
                    escritorio trabalho e_numero e_o_numero and_number employer company empresa school escola
                    caixa_postal apartado_postal)"},
       .value = savedPostcode,
       .tell = postcode},
      {.intent = FactHouseNumber,
       .traits = trait::identifies,
       .words = {.also = shared::self | shared::now,
                 .own = hisOwn(
                     {R"(moradia local_onde nº no_predio porta lote onde_mora onde_voce_mora onde_vive onde_reside mora
                    residencial morada casa_ou_apartamento apartamento_vai_em_complemento o_apartamento_vai
                    complemento_a_parte sem_complemento sem_o_complemento logo_depois_da_rua depois_da_rua
                    depois_do_nome_da_rua street building home address property seu_numero_da_casa seu_numero_de_casa
                    numero house number residencia casa imovel predio endereco portal fachada rua sem_a_rua)"}),
                 .needs = R"(numero nº house_number street_number building_number num)",
                 .other = R"(cadastro registro registo conta contas seu_numero teu_numero your_number meu_numero)"}},
      {.intent = FactTaxNumber,
       .traits = trait::identifies,
       .words = {.also = shared::self,
                 .own = hisOwn(
                     {R"(nif numero contribuinte identificacao_fiscal fiscal number tax portuguese portugues portuguesa
                    if_you_dont_have_one_yet)",
                      purposes}),
                 .needs = R"(identificacao_fiscal nif contribuinte portuguese_tax)"}},
      {.intent = FactMother,
       .traits = trait::identifies,
       .words = {.also = shared::self | shared::papers,
                 .own = R"(mother mothers full name mae nome completo madre nombre)",
                 .needs = R"(mother mothers mae madre)",
                 .other = R"(maiden)"}},
      {.intent = FactFather,
       .traits = trait::identifies,
       .words = {.also = shared::self | shared::papers,
                 .own = R"(father fathers full name pai nome completo padre nombre)",
                 .needs = R"(father fathers pai padre)"}},
  };
}

}  // namespace quillon::answers
