#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/options_internal.h"
#include "answers/parts.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_sheet.h"
#include "profile/phones.h"

// Who he is and how one reaches him.
namespace quillon::answers {
namespace {

// "Carla Jimenez" of "Carla Jimenez, CPA": what somebody has passed is no part of the name.
std::string_view withoutTitles(std::string_view name) {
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
  if (more.Rest.empty() || second.find(Normalize(more.First)) < 0) return names;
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
  if (asked.known.country == "br" && Normalize(asked.question) == "apelido") return {};
  return asked.known.general(IntentLastName);
}

std::string phoneType(const Asked& asked) {
  const profile::Phone phone = profile::ReadPhone(asked.profile().Basics.Phone);
  if (phone.Digits.empty()) return "";
  const std::string& home = asked.candidate().homeCountry;
  // Where a number tells that it is fixed.
  if ((home == "br" && phone.National.size() == 10) ||
      ((home == "es" || home == "pt") && phone.National.find_first_of("679") != 0))
    return "";
  static const Phrases mobile{"mobile", "cell", "cellular", "cellphone", "celular", "movil", "telemovel"};
  if (asked.control.Options.empty()) return "Mobile";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return mobile.in(normal) != 0; });
}

// The postal code of his home may stand in his address.
std::string postcode(const Asked& asked) {
  static const Pattern code(R"(\b(\d{5}-\d{3}|\d{4}-\d{3}|\d{5}(?:-\d{4})?|[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2})\b)");
  const auto found = code.find(asked.profile().Basics.Location);
  return found && typesText(asked.control) ? std::string((*found)[1]) : "";
}

// Full years since a birth date as forms write it: "14/08/1995", "1995-08-14". Of 03/04 the later day counts.
std::optional<int> ageOf(std::string_view birth, const Time& now) {
  static const Pattern date(R"(^\D*(?:(\d{1,2})[/.-](\d{1,2})[/.-](\d{4})|(\d{4})-(\d\d)-(\d\d))\D*$)");
  const auto parts = date.find(birth);
  if (!parts) return std::nullopt;
  const auto part = [&](size_t group) { return int(text::integer((*parts)[group]).value_or(0)); };
  const bool written = parts->has(1);
  const int year = written ? part(3) : part(4), a = written ? part(1) : part(5), b = written ? part(2) : part(6);
  const int month = written ? (std::max(a, b) > 12 ? std::min(a, b) : std::max(a, b)) : a;
  const std::string today = now.utc().rfc3339();
  const int years = int(*text::integer(today.substr(0, 4))) - year;
  return *text::integer(today.substr(5, 2)) > month ? years : years - 1;
}

// "Are you over 21?" His date of birth tells, and who is of age is older than any smaller number.
std::string oldEnough(const Asked& asked) {
  static const Phrases above{"over", "older than", "above", "more than", "mais de", "mas de"},
      more{"or over", "or older", "at least"};
  const auto wanted = rangeOf(asked.question);
  const std::string normal = Normalize(asked.question);
  static const Pattern number(R"(\b(\d\d)\b)");
  const auto numbers = number.findAll(normal);
  if (numbers.size() != 1 || !wanted) return "";
  const int least = int(*text::integer(numbers[0][1])) + (above.in(normal) && !more.in(normal) ? 1 : 0);
  if (const auto age = ageOf(asked.known.told(IntentDateOfBirth).Text, asked.candidate().now))
    return yesOrNo(asked, FactOldEnough, *age >= least);
  return least <= 18 && polarityOf(asked.known.told(IntentOver18)) == Polarity::Yes
             ? yesOrNo(asked, FactOldEnough, true)
             : "";
}

// "18 or over; Under 18" for who is of age.
int chooseOfAge(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentOver18, value, options, question); i >= 0) return i;
  static const Phrases turned{"under", "below", "younger", "less than", "minor", "menor", "menos"};
  const Polarity polarity = PolarityOf(Normalize(value));
  if (turned.in(Normalize(question)) || (polarity != Polarity::Yes && polarity != Polarity::No)) return -1;
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto age = rangeOf(options[i]);
    if (!age || (polarity == Polarity::Yes ? age->low < 18 : age->high >= 18)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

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
                    "first name, given name, forename, preferred name, preferred first name, =first, primeiro nome, "
                    "given names, "
                    "=legal name first, =name first, name you prefer, nombre preferido, "
                    "call you, "
                    "name you go by, name do you go by, to be called, name+use, te chamar, ser chamado, ser chamada, "
                    "te llamemos, "
                    "=nome proprio, =nombre, =primer nombre, nombre de pila, gostaria de ser chamado, "
                    "forenames, forename s, christian name",
                    "", std::string("pronounce, pronunciation, last") + otherPeople}},
       .words = {.also = shared::papers | shared::self,
                 .own = R"(first given name names forename forenames preferred prefer legal chosen to_go_by go_by
                    what_should_we_call_you what_can_we_call_you how_should_we_call_you what_name_do_you_go_by
                    name_you_go_by name_do_you_go_by for_communication in_communication youd_like_us_to_use
                    you_would_like_us_to_use would_like would_you_like us_to_use us_to_call_you we_should_use how
                    what_do_you_prefer in_interviews during_the_process nome nomes primeiro proprio proprios
                    como_gostaria_de_ser_chamado gostaria_de_ser_chamado como chamado chamada prefere
                    quer_ser_chamado gostaria_de_ser_chamada podemos_te_chamar podemos_chamar_voce devemos_te_chamar
                    durante_o_processo nombre nombres primer de_pila como_prefieres_que_te_llamemos
                    como_te_gustaria_que_te_llamemos como_quieres_que_te_llamemos prefieres_que_te_llamen like
                    how_would_you_like_us_to_address_you address_you called known_as christian conhecido conhecida
                    please_tell_us_your id passport_or_id on_your_passport_or_id)",
                 .names = R"(first_name given_name given_names forename forenames primeiro_nome nombre_de_pila)"},
       .profile = [](const Known& known) { return namesOf(known.profile().Basics).First; },
       .value = firstName,
       .learn = learnName},
      {.intent = IntentLastName,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "last name, surname, family name, =last, sobrenome, ultimo nome, apellido, apellidos, =apelido, "
                    "=apelidos, "
                    "=legal name last, =name last",
                    "", std::string("pronounce, pronunciation") + otherPeople}},
       .words = {.also = shared::papers | shared::self,
                 .own = R"(last_name last_names family_name family_names surname surnames legal last family
                    sobrenome sobrenomes ultimo_nome apelido apelidos nome_de_familia completo apellido apellidos
                    family_name_s surname_family_name second_name how_is_your_surname_spelled spelled spelt id
                    passport_or_id)",
                 .names = R"(surname last_name family_name sobrenome apellidos)"},
       .profile = [](const Known& known) { return namesOf(known.profile().Basics).Rest; },
       .value = lastName,
       .learn = learnName},
      {.intent = IntentFullName,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "name should we put, name on the contract, "
             "spell your name, who are you, name please, "
             "=name, full name, legal name, first middle last, complete name, name as, name exactly as, nome como "
             "consta, "
             "nome conforme, nombre como, nombre tal, nome+candidato, nome+candidata, qual o seu nome, "
             "qual seu nome, tu nombre completo, your name, candidate name, applicant name, =signature, =nome, nome "
             "completo, "
             "seu nome, nombre completo, tu nombre, first and last name, first name and last name, nome e sobrenome, "
             "nombre y apellidos, nombre y apellido, "
             "name first and last, first and last, complete name, full+name, whole name, name+surname",
             "",
             "pronounce, pronunciation, spell, company, school, university, manager, reference, referrer, emergency, "
             "employer, recruiter, hiring, referred, referrers, managers, empresa, escola, faculdade, universidade, "
             "gestor, lider, indicou, indicacao, emergencia, recrutador"}},
       .words = {.also = shared::papers | shared::self,
                 .own = R"(name names full complete legal candidate candidates applicant applicants name_and_surname
                    first_middle_last first_middle_and_last first_and_family_name given_and_family_name name_surname
                    nome completo nome_e_sobrenome candidato candidata nome_sobrenome nome_e_apelido nombre
                    completos nombre_y_apellidos nombre_y_apellido nombre_apellidos solicitante given_and_last
                    first_names_and_surname whole inteiro por_extenso tell_us_your_full_name as_you_sign
                    what_is_your_full_name given_names_and_surname surname_first first last se_chama como te_llamas
                    spell how who_are_you should_we_write should_we_put contract)",
                 .names = R"(name nome se_chama nombre te_llamas)"},
       .profile = [](const Known& known) { return std::string(withoutTitles(known.profile().Basics.Name)); },
       .learn = learnName},
      {.intent = IntentEmail,
       .key = "email",
       .traits = trait::inProfile,
       .guesses =
           {{kind::typed,
             "send our reply, email you, "
             "email, e mail, email address, correo electronico, =correo, endereco eletronico, correio eletronico",
             "",
             std::string(
                 "referrer, referrers, reference, manager, managers, recruiter, referred, emergency, emergencia, "
                 "indicou, indicado, indicada, indicacao, gestor, lider, corporativo") +
                 aboutSkills}},
       .words = {.also = shared::self,
                 .own =
                     R"(email mail address addresses contact personal best id primary main preferred valid active
                    correspondence communications current again once_more re_enter reenter retype repeat verify
                    for_updates updates_on updates_about your_application to_reach_you reach_you
                    for_interview_scheduling for_scheduling reach_you_at can_we_reach_you double_check_for_typos
                    endereco eletronico correio contato contacto pessoal principal melhor valido ativo preferencial
                    repita novamente de_novo para_receber_novidades novidades_do_processo voce_mais_usa
                    que_voce_acessa que_voce_acessa_com_frequencia que_voce_mais_usa que_mais_usa mais_utilizado
                    atualizado correo electronico direccion activo habitual repite de_nuevo nuevamente que_mas_usas
                    que_uses_habitualmente podemos_escribirte you_can_be_reached_at we_can_reach_you_at
                    where_we_can_reach_you electronic_mail inbox should_we_write_to should_we_use should_we_contact
                    we_should_use we_reach_you where_should_we used_for_applications job_search devemos_usar
                    devemos_escrever onde_podemos podemos_escrever debemos_usar donde_podemos escribirte reply usa
                    get_back_to_you get_back so_that_we_can_get_back_to_you get_in_touch back where send
                    should_we_send read works use regularly most often prefer all further messages future
                    confirmation well_send_a_confirmation well_send_you_a_confirmation)",
                 .names = R"(email mail correio correo)",
                 .other = R"(of_a of_an of_the de_um de_uma do_contato de_un de_una del_contacto work office)"},
       .profile = [](const Known& known) { return known.profile().Basics.Email; },
       .learn = learnEmail},
      {.intent = IntentPhone,
       .key = "phone",
       .traits = trait::inProfile,
       .guesses =
           {{kind::typed,
             "numero para contato, =numero de contato, "
             "recruiter ring, our recruiter call, number+ring, get you on the phone, ring you, number should+call, "
             "phone, mobile, telephone, cell, contact number, best number, number+call you, number+reach you, =number "
             "to "
             "call, "
             "contacto telefonico, contato telefonico, telefone, celular, numero de celular, telemovel, telefono, "
             "movil, numero de whatsapp, =whatsapp, whatsapp number, "
             "tel, phone no, telephone no, handset",
             "",
             std::string(
                 "referrer, referrers, reference, manager, managers, recruiter, referred, extension, ramal, "
                 "emergency, indicou, "
                 "indicado, indicada, indicacao, gestor, emergencia, mobile apps, mobile app, mobile framework, "
                 "mobile frameworks, mobile platforms, mobile devices, mobile games, cell culture, cell lines, "
                 "cell biology, phone interview, phone screen") +
                 aboutSkills}},
       .words =
           {.also = shared::self,
            .own =
                R"(phone telephone mobile cell cellphone cellular number contact personal best reach primary main
                    preferred daytime current where during_the_day preferably with_country_code
                    with_the_country_code include_country_code including_country_code include_your_country_code
                    including_your_country_code including_the_country_code include_the_country_code with_area_code
                    including_area_code include_area_code with_the_area_code with_international_code
                    with_international_dialing_code with_international_dialling_code with_international_prefix
                    with_dialling_code with_dialing_code including_international_code international_format
                    without_country_code without_the_country_code excluding_country_code excluding_the_country_code
                    which_you_chose_above you_chose_above selected_above chosen_above telefone telefonico celular
                    telemovel numero contato contacto pessoal principal whatsapp melhor movel atualizado ddd
                    com_codigo_do_pais com_o_codigo_do_pais com_ddi com_ddi_e_ddd incluindo_ddd incluindo_o_ddd
                    inclua_o_ddd sem_codigo_do_pais sem_o_codigo_do_pais sem_ddi sem_o_ddi com_codigo_de_area
                    com_indicativo com_indicativo_do_pais com_o_indicativo de_preferencia preferencialmente
                    para_falarmos_com_voce telefono movil con_prefijo con_codigo_de_pais con_prefijo_internacional
                    con_el_prefijo con_codigo_de_area con_lada incluye_el_prefijo incluye_el_prefijo_del_pais
                    con_el_prefijo_del_pais sin_prefijo sin_el_prefijo sin_prefijo_internacional sin_codigo_de_pais
                    con_codigo_internacional podemos_llamarte podemos_contactarte para_contactarte para_llamarte
                    include_the_country_code_please with_your_country_code we_can_use no phone_no telephone_no
                    mobile_no tel should_we_call handset should_we_ring dial area_code international ligar fixo
                    llamar direct line ring catch call text if_we_want want podemos usar usamos a_gente_usa a_gente
                    falar get_hold_of_you get_you_on speak_to_you speak_with_you talk_to_you get_hold try_you_on how
                    case in_case_we_need_to_call need_to_call we_need questions recruiter get_you_on_the_phone works
                    active should should_we_reach_you)",
            .names = R"(phone telephone mobile cell handset call_you reach_you telefone celular telemovel telefono
                    movil direct_number number_where whatsapp ring_you catch_you_on dial give_you_a_call
                    give_you_a_ring number_to_call text_or_call call_or_text ligar falar_com_voce get_hold_of_you
                    get_you_on number_we_can recruiter_ring recruiter_call numero_para_contato)",
            .other =
                R"(ddd_do ddd_de_telefone of_a of_an of_the de_um de_uma do_contato de_un de_una del_contacto work office)"},
       .profile = [](const Known& known) { return known.profile().Basics.Phone; },
       .learn = learnPhone},
      {.intent = IntentLinkedIn,
       .key = "linkedin_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, "linkedin, linked in", "", std::string("recruiter") + otherPeople + aboutSkills}},
       .words = {.also = shared::self,
                 .own =
                     R"(linkedin linked_in profile url link address page public account paste full complete share
                    or_n_a n_a or_none professional perfil endereco pagina cole compartilhe copie completo
                    profissional enlace direccion comparte pega copia profesional your_own no if_you_are_on_linkedin
                    look_you_up connect_with_you find show us see look_at visit add drop connect username user_name
                    handle where can_we_look_you_up look_you_up_on where_can_we_look_you_up)"},
       .learn = learnLink},
      {.intent = IntentGitHub,
       .key = "github_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile, "github, git hub", "", aboutSkills}},
       .words = {.also = shared::self,
                 .own = R"(github git_hub gitlab bitbucket profile url link address page account share paste perfil
                    endereco pagina cole compartilhe ou_portfolio enlace direccion comparte pega username user_name
                    handle usuario nome_de_usuario code see find where_can_we_find where_can_we_see)"},
       .learn = learnLink},
      {.intent = IntentPortfolio,
       .key = "portfolio_url",
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "portfolio, website, site pessoal, pagina pessoal, pagina web, sitio web, web personal, "
                    "portafolio, porfolio, "
                    "portifolio, personal site, personal url, homepage, home page, blog, =url, personal link",
                    "", std::string("company website, our website") + aboutSkills}},
       .words = {.also = shared::self,
                 .own =
                     R"(portfolio website personal site blog homepage home_page web page online url link address share
                    professional paste pessoal pagina endereco portifolio cole compartilhe profissional sitio
                    portafolio porfolio enlace comparte pega profesional own work_samples samples drop
                    we_could_look_at look take_a_look have_a_look see show show_us your_work see_your_work
                    where_can_we_see where_can_we_find of_your_work about_you about_you_or_your_work any
                    we_could_visit could_we_visit visit ver onde_podemos_ver podemos_ver trabalho trabalhos)",
                 .names = R"(website web_page personal_site personal_page portfolio your_work_online own_site
                    site_pessoal)",
                 .other =
                     R"(our_website our_site company_website the_company did_you_find did_you_see favourite favorite)"},
       .learn = learnLink},
      {.intent = IntentCPF,
       .key = "cpf",
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, "cpf, cadastro de pessoa fisica, cadastro de pessoas fisicas"}},
       .words = {.also = shared::self,
                 .own = R"(cpf number numero documento digits only cadastro pessoa pessoas fisica fisicas candidato
                    candidata nº numeros somente so_numeros apenas sem_pontos sem_pontuacao pontos digitos 11)"}},
      {.intent = IntentDateOfBirth,
       .key = "date_of_birth",
       .traits = trait::onlyHis | trait::identifies,
       .guesses =
           {{kind::typed,
             "date of birth, birth date, birthdate, =dob, data de nascimento, data nascimento, fecha de nacimiento, "
             "birthday, when+born, =nascimento, nascimento+dd, nascimento dd mm aaaa, quando+nasceu",
             "", "city, place, country, cidade, local, pais, estado, ciudad, lugar"}},
       .words = {.also = shared::self,
                 .own = R"(date birth dob birthdate data nascimento fecha nacimiento born were_you_born when dd mm yyyy
                    aaaa day month year birthday quando_voce_nasceu dia mes ano nasceu naciste em_que_data
                    aniversario faz_aniversario faz_anos voce_faz_aniversario fazes_anos cumpleanos)",
                 .names = R"(birth born birthday nascimento nasceu nacimiento naciste aniversario cumpleanos)",
                 .other = R"(what_year which_year em_que_ano)"}},
      {.intent = IntentOver18,
       .key = "over_18",
       .traits = trait::onlyHis,
       .guesses = {{kind::anyButFile,
                    "born+18 years ago, 18 yet, "
                    "full legal age, 18th birthday, eighteen, birthday+18, age 18, legal age, 18 or more, "
                    "18+start date, minimum age, 18 for this job, a minor, voce ja completou, 18 by, "
                    "18 years, 18 or older, 18 or over, over 18, older than 18, at least 18, age of 18, legal age, "
                    "legal working "
                    "age, maior de 18, "
                    "maior de idade, 18 anos, mayor de 18, mayor de edad, 18 and older, 18 and over, 18 or above, =are "
                    "you 18, "
                    "under 18, under the age of 18, menor de edad, "
                    "menor de idade, "
                    "age of 18, turned 18, an adult, maior de idade, reached+18, "
                    "eighteen, younger than 18, dezoito anos, dieciocho, mas de 18, age of majority",
                    "", aboutSkills}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::closed | shared::places,
                 .own = R"(18 years year age old older above least legal or_over more than minimum_age legally
                    legal_working_age working_age minimum_working_age to_work plus im reached proof atingiu
                    superior_a minimo idade_minima maior idade anos mais completou completos mayor edad mas
                    cumplidos turned adult eighteen over_the_age_of younger over_eighteen of_full_age majority
                    dezoito dieciocho fez ja_fez adulto adulta minor a_minor by_the_start_date start_date
                    by_the_time you_start meet_the job must are_you_over full_legal_age had 18th birthday
                    were_you_born_at_least ago years_ago born were_you_born)",
                 .names = R"(18 adult adulto adulta eighteen minor)",
                 .turns =
                     R"(under_18 under_the_age below_18 below_the_age younger_than less_than_18 menor_de menor
                    menos_de_18 younger_than_18 under_eighteen below_eighteen younger_than_eighteen a_minor minor)"},
       .choose = chooseOfAge},
      {.intent = IntentPersonalData,
       .traits = trait::onlyHis | trait::identifies,
       .guesses =
           {{kind::typed,
             "=rg, qual seu rg, numero do rg, identity card, id card number, national id, carteira de identidade, "
             "documento de identidade, numero do documento, passport number, numero do passaporte, =pis, pis pasep, "
             "ctps, "
             "titulo de eleitor, nome social, nome da mae, nome do pai, mothers name, fathers name, =cep, cep+codigo, "
             "codigo postal, zip code, =zip, postal code, postcode, =address, street address, home address, "
             "residential address, mailing address, address line, =street, street name, street+number, "
             "house number, =endereco, endereco+rua, rua+numero, endereco residencial, endereco completo, seu "
             "endereco, logradouro, =rua, =bairro, "
             "=complemento, =numero, =num, numero da residencia, numero da casa, =direccion, =calle, calle+numero, "
             "estado civil, marital status, orientacao sexual, sexual orientation, orientacion sexual",
             "", "email, e mail, nome completo"}}},
      {.intent = FactPhoneType,
       .words = {.own =
                     R"(phone device type telephone number primary main tipo telefone dispositivo telefonico
                    aparelho telefono principal)",
                 .needs = "type tipo"},
       .tell = phoneType},
      {.intent = FactPreferredName,
       .traits = trait::narrow,
       .words =
           {.own = R"(preferred prefer first name nickname go_by to_go_by like_to_go_by like call_you called
                    us_to_call_you want how known_as should_we_call_you nome preferido prefere como
                    gostaria_de_ser_chamado gostaria_de_ser_chamada te_chamar podemos_te_chamar apelido nombre
                    prefieres te_llamemos como_te_gustaria)",
            .needs =
                R"(preferred_name preferred_first_name nickname go_by prefer_to_be_called call_you like_to_be_called
                    known_as nome_preferido ser_chamado ser_chamada te_chamar nombre_preferido te_llamemos)"}},
      {.intent = FactMaritalStatus,
       .traits = trait::onlyHis,
       .words = {.also = shared::now,
                 .own = R"(marital status civil married estado)",
                 .needs = R"(marital_status estado_civil)"}},
      {.intent = FactIdentityCard,
       .traits = trait::onlyHis | trait::identifies,
       .words = {.also = shared::papers,
                 .own = R"(rg number identity card id numero carteira de_identidade documento registro geral dni nie)",
                 .needs = R"(rg identity_card carteira_de_identidade dni nie registro_geral)",
                 .other = R"(cnh expedicao emissor orgao data)"}},
      {.intent = FactPostcode,
       .traits = trait::identifies,
       .words = {.also = shared::self | shared::person,
                 .own = R"(zip code postal postcode your_home residential address of_your_home cep codigo endereco
                    residencial da_sua_residencia casa direccion de_tu_domicilio post live where onde_voce_mora
                    onde_mora de_onde_voce_mora mora current house)",
                 .needs = R"(zip postcode postal cep post_code)",
                 .other = R"(employer company empresa school escola)"},
       .tell = postcode},
      {.intent = FactOldEnough,
       .words = {.also = shared::now | shared::closed | shared::numbers | shared::job,
                 .own =
                     R"(age aged years year old older over above least more_than than plus must im legally minimum
                    meet reached turned idade anos mais pelo_menos completou ja edad mas al_menos)",
                 .needs = R"(age aged older over years_old idade anos edad)",
                 .other = R"(under younger less_than below menos_de menor)"},
       .tell = oldEnough},
      {.intent = FactHouseNumber,
       .traits = trait::onlyHis | trait::identifies,
       .words = {.also = shared::self,
                 .own = R"(numero house number residencia casa imovel predio endereco portal)",
                 .needs = R"(numero house_number num)"}},
      {.intent = FactTaxNumber,
       .traits = trait::onlyHis | trait::identifies,
       .words = {.also = shared::self,
                 .own = R"(nif numero contribuinte identificacao_fiscal fiscal number tax)",
                 .needs = R"(nif contribuinte)"}},
      {.intent = FactMother,
       .traits = trait::onlyHis | trait::identifies,
       .words = {.also = shared::self | shared::papers,
                 .own = R"(mother mothers full name mae nome completo madre nombre)",
                 .needs = R"(mother mothers mae madre)",
                 .other = R"(maiden)"}},
      {.intent = FactFather,
       .traits = trait::onlyHis | trait::identifies,
       .words = {.also = shared::self | shared::papers,
                 .own = R"(father fathers full name pai nome completo padre nombre)",
                 .needs = R"(father fathers pai padre)"}},
  };
}

}  // namespace quillon::answers
