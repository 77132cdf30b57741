#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/options_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// His relation to the employer.
namespace quillon::answers {
namespace {

// Who has told one employer that no relative works there is asked by no other. A yes holds for that one company.
Value relatives(const Asked& asked) {
  if (!asked.held.company.empty())
    if (Value value = asked.known.told(IntentRelatedToEmployee, {.company = asked.held.company})) return value;
  if (!aboutCompany(asked.question, asked.held.company, true)) return {};
  Value value = asked.known.general(IntentRelatedToEmployee);
  return value.Source == fromDefaults && asked.candidate().everDenied(IntentRelatedToEmployee) ? answer("No", fromBank)
                                                                                               : value;
}

// What he may be to an employer, a bit for each.
constexpr uint32_t never = 1, before = 2, today = 4;

// Of which times a question speaks.
uint32_t timesAsked(std::string_view normal) {
  static const Phrases times{
      {today,
       {"currently",
        "now",
        "part of",
        "faz parte",
        "atualmente",
        "formas parte",
        "actualmente",
        "current",
        "atual",
        "actual",
        "present",
        "presently",
        "internal",
        "interno",
        "interna",
        "do you work",
        "do you already",
        "hoje",
        "are you an employee",
        "are you working",
        "are you employed",
        "voce trabalha",
        "trabalhas",
        "trabajas",
        "e funcionario",
        "no momento",
        "e colaborador",
        "e funcionaria",
        "e colaboradora",
        "neste momento",
        "today",
        "at the moment",
        "existing",
        "is your employer",
        "do you have a job"}},
      {before,
       {"ever",      "former",  "formerly",    "previous", "previously",   "past",         "before",        "have you",
        "did you",   "used to", "ja",          "ex",       "antes",        "alguma vez",   "anteriormente", "were you",
        "returning", "prior",   "coming back", "voltando", "ha trabajado", "has trabajado"}}};
  static const Pattern already(R"(\bja (e|faz|trabalha)\b)");  // "Você já é nosso colaborador?"
  const uint32_t asked = times.in(already.replaceAll(normal, "hoje"));
  return asked || !normal.starts_with("are you a") ? asked : today;  // "Are you an Acme employee?"
}
// "Are you an internal applicant?", "Do you work here?" A yes to it is none to "Have you ever worked here?"
bool asksOfToday(std::string_view normal) { return timesAsked(normal) == today; }

// For whom an option is true: "I used to work here", "No, never", "Yes, I left more than two years ago".
uint32_t trueFor(const std::string& normal, const std::string& option, bool ofToday, int monthsSince) {
  static const Phrases times{
      {never, {"never", "nunca", "neither", "nenhum", "nenhuma", "ninguno"}},
      {before, {"used to",      "former",        "formerly", "previously", "before",   "past",      "ex",
                "ja trabalhei", "anteriormente", "antes",    "left",       "ago",      "encerrado", "encerrada",
                "ended",        "ja fui",        "sai",      "no longer",  "nao mais", "last",      "within",
                "was",          "were",          "fui",      "trabalhei"}},
      {today, {"now",        "current",       "currently",   "still",    "today",         "atualmente",
               "atual",      "hoje",          "actualmente", "actual",   "at the moment", "at present",
               "no momento", "neste momento", "ainda",       "trabalho", "presently",     "vigente",
               "ativo",      "sou",           "i am",        "im",       "i work"}}};
  const uint32_t said = times.in(normal);
  const bool denies = PolarityOf(normal) == Polarity::No;
  if (said & never) return never;
  static const Phrases both{"or", "nor", "ou", "nem"};  // "No, I'm not a current or former employee"
  if (denies && (said & today)) return (said & before) && both.in(normal) ? never : never | before;
  if (denies && !(said & before)) return ofToday ? never | before : never;
  if (!said) return PolarityOf(normal) != Polarity::Yes ? 0 : ofToday ? today : before | today;
  if (!(said & before)) return today;
  if (const auto time = rangeOf(option); time && !denies) {
    static const Phrases within{"within", "last", "ultimos", "ultimo", "less than", "menos de"};
    const uint32_t unit = unitOf(normal);
    const double months = unit == 8 ? 12 : unit == 4 ? 1 : 0;
    const double from = within.in(normal) ? 0 : time->low * months, to = time->high * months;
    if (monthsSince < 0 || months == 0 || monthsSince < from || monthsSince > to) return 0;
  }
  return said & today ? before | today : before;
}

// What he is to a company, and for how many months he has been gone. Nothing where only a name is alike: that may be a
// coincidence or a part of the group.
struct Relation {
  uint32_t state = never;
  int monthsSince = -1;
};
std::optional<Relation> relationTo(const Asked& asked) {
  const std::string& company = asked.held.company;
  const std::string now = asked.candidate().now.utc().rfc3339();
  const auto month = [](std::string_view day) {
    return int(text::integer(day.substr(0, 4)).value_or(0) * 12 +
               text::integer(day.size() < 7 ? "6" : day.substr(5, 2)).value_or(0));
  };
  Relation relation;
  for (const profile::Experience& role : asked.profile().Experience) {
    // "At Acme Bank or another company of the group": the question may name his by all of its name.
    const std::string core = companyCore(role.Company);
    if (core != companyCore(company) && !(text::contains(core, " ") && HasPhrase(Normalize(asked.question), core)))
      continue;
    if (role.Current) return Relation{today};
    const int since = role.End.size() < 4 ? -1 : month(now) - month(role.End);
    relation = {before, relation.monthsSince < 0 ? since : std::min(since, relation.monthsSince)};
  }
  if (relation.state == never)
    for (const profile::Experience& role : asked.profile().Experience)
      if (sameCompany(role.Company, company) || sharesName(role.Company, fmt::format("{} {}", asked.question, company)))
        return std::nullopt;
  return relation;
}

// Who worked for himself had customers that the profile doesn't name. A no to "Have you worked for us, as an employee
// or a contractor?" is only assumed then.
bool mayHaveServed(const Asked& asked) {
  static const Phrases served{"contractor", "contractors", "freelancer",   "freelance", "consultant", "vendor",
                              "supplier",   "pj",          "terceiro",     "terceiros", "prestador",  "prestadora",
                              "prestou",    "prestaste",   "terceirizado", "fornecedor"},
      himself{"pj",       "cnpj",     "freelance", "freelancer",   "self employed", "independent", "contractor",
              "autonomo", "autonoma", "autonomos", "independente", "own business",  "sole trader", "conta propria"};
  const auto asks = [&](std::string_view text) { return served.in(Normalize(text)) != 0; };
  if (!asks(asked.all) && !std::ranges::any_of(asked.control.Options, asks, &Option::Label)) return false;
  return std::ranges::any_of(asked.profile().Experience, [&](const profile::Experience& role) {
    return himself.in(Normalize(fmt::format("{} {}", role.Title, role.Company))) != 0;
  });
}

// "I work here now; I used to work here; I've never worked here"
std::string relationOption(const Asked& asked, const Relation& relation, bool ofToday) {
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& option) {
    return (trueFor(normal, option, ofToday, relation.monthsSince) & relation.state) != 0;
  });
}

// What a school may be to him beside an employer: "Yes, as a student", "Ex-aluno(a)".
const Phrases& studying() {
  static const Phrases words{"student", "students", "studied", "alumnus", "alumna",   "alumni",
                             "alum",    "graduate", "pupil",   "aluno",   "aluna",    "alunos",
                             "estudei", "formado",  "egresso", "egressa", "estudante"};
  return words;
}

bool offersStudies(const Asked& asked) {
  return std::ranges::any_of(asked.control.Options,
                             [](const Option& option) { return studying().in(Normalize(option.Label)) != 0; });
}

// Whether he finished his studies at a company that is a school. Nothing when he is still at it, or when two names may
// mean one school.
std::optional<bool> studiedAt(const Asked& asked, std::string_view company) {
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const auto shortens = [](std::string_view name, std::string_view school) {
    return text::fields(name).size() == 1 && mayShorten(Normalize(name), school);
  };
  bool sure = !asked.profile().Education.empty();
  for (const profile::Education& entry : asked.profile().Education) {
    if (sameCompany(entry.School, company) || !companyIn(company, entry.School).empty() ||
        !companyIn(entry.School, company).empty())
      return entry.End.empty() || entry.End > today ? std::nullopt : std::optional(true);
    sure = sure && !sharesName(entry.School, company) && !shortens(company, entry.School) &&
           !shortens(entry.School, company);
  }
  return sure ? std::optional(false) : std::nullopt;
}

// "Are you an alumnus of Lakeshore State University?"
std::string studiedHere(const Asked& asked) {
  if (asked.held.company.empty() || !aboutCompany(asked.question, asked.held.company, false)) return "";
  const std::optional<bool> studied = studiedAt(asked, asked.held.company);
  return studied ? yesOrNo(asked, FactStudiedHere, *studied) : "";
}

// "Current student; Former student; Staff; None" for who studied there and never worked there.
std::string studentOption(const Asked& asked) {
  static const Phrases works{"employee", "staff",       "colaborador", "colaboradora", "funcionario", "professor",
                             "teacher",  "funcionaria", "servidor",    "both",         "worked",      "ambos"},
      now{"current", "currently", "atual", "atualmente", "regular", "matriculado", "matriculada", "enrolled"},
      past{"former", "ex", "alumnus", "alumna", "alumni", "alum", "graduate", "egresso", "egressa", "formado"};
  const auto pick = [&](bool finished) {
    return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
      return studying().in(normal) && !works.in(normal) && !now.in(normal) && (!finished || past.in(normal));
    });
  };
  const std::string one = pick(true);
  return one.empty() && (timesAsked(Normalize(asked.question)) & before) ? pick(false) : one;
}

// "What is your relationship with Lakeshore State University?"
std::string relationHere(const Asked& asked) {
  const std::string& company = asked.held.company;
  if (asked.control.Options.size() < 3 || company.empty() || !aboutCompany(asked.question, company, false)) return "";
  const std::optional<Relation> relation = relationTo(asked);
  const std::optional<bool> studied = offersStudies(asked) ? studiedAt(asked, company) : false;
  if (!relation || !studied || (*studied && relation->state != never)) return "";
  return *studied ? studentOption(asked) : relationOption(asked, *relation, false);
}

Value workedHere(const Asked& asked) {
  const Known& known = asked.known;
  const std::string& company = asked.held.company;
  const std::string normal = Normalize(asked.question);
  if (company.empty() || !aboutCompany(asked.question, company, false)) return {};
  const bool ofToday = asksOfToday(normal);
  if (Value value = known.told(IntentPreviouslyWorkedHere, {.company = company}))
    if (!ofToday || polarityOf(value) == Polarity::No) return value;
  const std::optional<Relation> relation = relationTo(asked);
  // "Did you ever work for us or apply to us?" Of applications the profile tells nothing.
  static const Phrases applies{"apply",       "applied",     "interviewed",  "candidatou",
                               "candidatura", "candidatado", "candidataste", "entrevista"};
  if (!relation || (relation->state == never && applies.in(normal))) return {};
  // "Have you worked for our auditor?" Who that is isn't said.
  static const Phrases others{"auditor",    "auditors",    "auditora",   "auditoria",
                              "competitor", "competitors", "supplier of"};
  if (others.in(normal) && sameCompany(company, known.job.Company)) return {};
  // To a university one may have another tie than work.
  static const Phrases ties{"vinculo",     "relacao",    "relationship", "relation", "connection",
                            "affiliation", "affiliated", "history with", "been with"},
      paid{"empregaticio", "employment", "employed", "trabalho", "profissional", "work"};
  if ((offersStudies(asked) || (ties.in(normal) && !paid.in(normal))) && studiedAt(asked, company) != false)
    return offersStudies(asked) ? answer(relationHere(asked), fromProfile) : Value();
  const std::string_view source =
      relation->state == never && !ofToday && mayHaveServed(asked) ? fromDefaults : fromProfile;
  static const Phrases first{"first time", "first job"};  // here a yes is a no
  if (!asked.control.Options.empty() && !isYesOrNo(Labels(asked.control.Options)) && !first.in(normal))
    if (const std::string one = relationOption(asked, *relation, ofToday); !one.empty()) return answer(one, source);
  // While he works there, "Have you worked here?" may mean that or not.
  if (relation->state == today && !(timesAsked(normal) & today)) return {};
  return answer((relation->state & (ofToday ? today : before | today)) ? "Yes" : "No", source);
}

int chooseRelation(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentPreviouslyWorkedHere, value, options, question); i >= 0) return i;
  const Polarity polarity = PolarityOf(Normalize(value));
  if (polarity != Polarity::Yes && polarity != Polarity::No) return -1;
  const bool ofToday = asksOfToday(Normalize(question)), yes = polarity == Polarity::Yes;
  const uint32_t states = ofToday ? (yes ? today : never | before) : yes ? before | today : never;
  return onlyIndex(options, [&](const std::string& normal, const std::string& option) {
    return (trueFor(normal, option, ofToday, -1) & states) != 0;
  });
}

// That he works there today doesn't say whether he did before.
std::optional<std::string_view> learnWorkedHere(Given& given) {
  std::string text = given.direct();
  if (text.empty() || asksOfToday(Normalize(given.label)) || !aboutCompany(given.label, given.held.company, false))
    return std::nullopt;
  return given.save(given.intent, given.held, std::move(text));
}

// "Have you applied, interviewed or worked here before?" Who worked there did one of them; of the others nobody knows.
std::string appliedHere(const Asked& asked) {
  static const Phrases work{"work",      "worked",      "working",     "employed",    "employee",     "employment",
                            "associate", "one",         "staff",       "trabalhou",   "trabalhaste",  "trabalhado",
                            "empregado", "funcionario", "colaborador", "funcionaria", "colaboradora", "trabajado"};
  if (!work.in(Normalize(asked.question)) || !aboutCompany(asked.question, asked.held.company, false)) return "";
  const std::optional<Relation> relation = relationTo(asked);
  if (!relation || relation->state == never) return "";
  if (isYesOrNo(Labels(asked.control.Options)) || asked.control.Options.empty())
    return yesOrNo(asked, FactAppliedHere, true);
  return relationOption(asked, *relation, false);
}

// "Social media (LinkedIn, Facebook)" for "LinkedIn"
int chooseSource(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentReferralSource, value, options, question); i >= 0) return i;
  // "University website" is the company's own; "University" alone may be where he studied.
  OptionTexts plain = options;
  for (std::string& option : plain)
    if (std::string named = kindsAsCompany(option); chooseSynonym("company website", {named}) == 0)
      option = std::move(named);
  if (const int i = chooseExactly(IntentReferralSource, value, plain, question); i >= 0) return i;
  const std::string wanted = Normalize(value);
  if (wanted.empty()) return -1;
  return onlyIndex(options, [&](const std::string& normal, const std::string&) { return HasPhrase(normal, wanted); });
}

// Where he looks for jobs is the same for all of them. Who told him of one, told him of this one.
std::optional<std::string_view> learnSource(Given& given) {
  static const Phrases people{"referral",   "referred",    "referrals", "friend",    "friends",     "colleague",
                              "employee",   "recruiter",   "recruited", "contacted", "outreach",    "reach out",
                              "headhunter", "fair",        "event",     "events",    "campus",      "professor",
                              "teacher",    "relative",    "family",    "indicacao", "indicado",    "indicada",
                              "amigo",      "amiga",       "amigos",    "colega",    "funcionario", "colaborador",
                              "recrutador", "recrutadora", "feira",     "evento",    "familiar",    "recomendacion",
                              "referido",   "referida",    "conocido",  "empleado",  "reclutador",  "feria"};
  return people.in(Normalize(given.value)) ? given.forThisForm() : given.forAll();
}

}  // namespace

std::vector<Subject> employerSubjects() {
  return {
      {.intent = IntentReferralSource,
       .key = "referral_source",
       .traits = trait::byDefault,
       .guesses =
           {{kind::anyButFile,
             "how did you hear, how you heard, heard about, hear about, how did you find, where did you find, where "
             "did you hear, referral source, source of application, how did you learn, ficou sabendo, voce soube, voce "
             "conheceu, voce nos conheceu, voce encontrou, voce descobriu, como soube, onde soube, como conheceu, como "
             "nos conheceu, como chegou ate, como se entero, como te enteraste, donde te enteraste, donde se entero, "
             "como nos encontraste, como nos conociste, onde encontrou, encontrou essa vaga, encontrou esta vaga, onde "
             "viu, donde encontraste, teve conhecimento, tomou conhecimento, has conocido, supiste, te has enterado, "
             "como conociste, learn about, learned about, find out about, come across, came across, voce chegou ate, "
             "get to know about, become aware, became aware, descubriste, =source, first learn, first hear, "
             "discover+job, discover+company, discover this, discover us, discover our, how+find us, por onde+vaga, "
             "por onde+conheceu, de que forma soube, de que forma conheceu, por donde+enterado, por donde+enteraste, "
             "por donde+conociste, soube+vaga, soube+oportunidade, conheceu+vaga, conheceu+empresa, where did you see, "
             "where did you learn, como viste, como encontraste, como encontrou, como descobriu"}},
       .words = {.also = shared::open | shared::job | shared::employer,
                 .own = R"(how did hear heard about us find found out learn learned where first source come came
                    across discover get_to_know get_to become became aware see saw seen advertised posted
                    recruitment_source hiring referral company posting ad application como ficou sabendo soube
                    encontrou chegou ate teve conhecimento onde sobre tomou_conhecimento processo_seletivo empresa
                    forma atraves_de_qual saber anunciada donde enteraste conocido ha por_que_medio medio
                    a_traves_de_que nosotros know_about get_wind_of notice_this_job point_you_to)",
                 .needs = "how where source por_qual_canal canal por_onde de_que_forma por_qual_meio por_donde "
                          "por_que_medio como onde "
                          "ficou_sabendo teve_conhecimento tomou_conhecimento donde te_enteraste"},
       .choose = chooseSource,
       .learn = learnSource},
      {.intent = IntentRelatedToEmployee,
       .key = "related_to_employee",
       .holds = Holds::Company,
       .traits = trait::byDefault | trait::onlyHis,
       .guesses = {{kind::anyButFile,
                    "related to+employee, related to+employees, relative+work, relatives+work, relative+employed, "
                    "relatives+employed, family+employed, familiar+trabalha, familiares+trabalham, parente+trabalha, "
                    "parentes+trabalham, parentesco, familiar+trabaja, familiares+trabajan, pariente+trabaja, "
                    "parientes+trabajan, relationship+current employee, related to anyone, related to someone, "
                    "relatives+employees, relative+employee, relatives+company, relatives+working, family+working, "
                    "family+employee, family+work, parente+empresa, parentes+empresa, parente+trabalhando, "
                    "parentes+trabalhando, familiar+empresa, familiares+empresa, familiares+trabalhar, "
                    "familiares+trabalhando, familiar+trabalhando, familiares+trabajen, familiar+trabaje, "
                    "familiares+trabajando, parientes+empresa, pariente+empresa, parientes+trabajen, "
                    "parientes+trabajando, familiares+compania, parientes+compania, family+works, familia+trabalha, "
                    "familia+trabaja, relative+works, relatives+works, relative+working, related by+employee, "
                    "relatives at, relative at, family at, parente+trabalhe, parentes+trabalhem, familiar+trabalhe, "
                    "vinculo familiar, familiar en, familiares en, parente na, parentes na, parente no, parentes no, "
                    "familiar+trabajando, familia+empresa, family+company, anybody+family, relative of yours"}},
       .words = {.also = shared::open | shared::now | shared::places | shared::employer | shared::closed | shared::some,
                 .own =
                     R"(university college universidade faculdade hospital bank school institution firm banco escola
                    instituicao relative relatives related relationship family immediate close spouse your_family
                    your_family_members sua_familia including affiliates subsidiaries subsidiary afiliadas
                    subsidiarias grupo worked members_of_your_family partner parent parents in_your_family otherwise
                    member members work works working employed employee employees anyone who company us staff someone
                    familia da_sua_familia conjuge primeiro segundo terceiro ate vinculo proximo proximos equipe time
                    parente parentes familiar familiares parentesco grau trabalha trabalhando trabalhar empresa alguem
                    funcionario colaborador conosco de_tu_familia tuyo equipo plantilla nosotros trabaja trabajan
                    trabajando trabaje empleado anybody people_who_share_your_household alguien kin next_of_kin
                    in_laws sister child children through_marriage married irmao irma)",
                 .names =
                     R"(relative relatives related family parente parentes familiar familiares pariente parientes)",
                 .other = "em_que_trabalha em_que_voce_trabalha onde_trabalha onde_voce_trabalha"},
       .value = relatives},
      {.intent = IntentPreviouslyWorkedHere,
       .key = "previously_worked_here",
       .holds = Holds::Company,
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "has laborado, ha laborado, prestou servicos, prestou servico, prestaste servicos, prestado servicos, "
             "provided services to, services "
             "for us, contracted for, contracted with, member of staff, were you with, internal application, one of "
             "us, existing employee, working at this company, working for this company, presently working at, "
             "currently working at, currently working for, is+present job with, is+current job with, currently work "
             "for, currently work at, currently work here, currently an employee, presently work for, past employer "
             "of, former employer of, previous employer of, do you work for, do you work at, do you work here, are you "
             "working for, are you working here, current employees, one of our employees, returning employee, internal "
             "applicant, internal candidate, internal employee, prior employment, job with us, trabalhaste, is+your "
             "present employer, is+your current employer, is+your employer, is+past employers, is+previous employers, "
             "was+your employer, seu empregador+e, been your employer, earned money at, returning to, ever have a job "
             "at, foi empregado, on our staff, employed you before, relacao com, employment history, relation to, "
             "vinculo com, former employers, drawn a salary, ever been an employee, been with us, worked with us, "
             "employ you, first job with, previously worked, previously been employed, previously employed, worked "
             "for+before, worked at+before, worked here, ever worked, formerly employed, ja trabalhou, trabalhou "
             "anteriormente, trabalhou+antes, ex funcionario, ex colaborador, ha trabajado, trabajado anteriormente, "
             "trabajado+antes, ex empleado, has trabajado, ja colaborou, former+employee, current+employee, worked "
             "for+past, worked at+previously, worked for us, worked for+previously, employed with us, employed here, "
             "did you ever work, did you work for, did you work at, ever held, never worked, nunca trabalhei, nunca he "
             "trabajado, employee of, worked+in the past, ja fez parte, ja foi+empregado, ja atuou, has sido, sido "
             "empleado, sido empleada, ex colaboradora, ex funcionaria, ja foi+funcionario, ja foi+funcionaria, ja "
             "foi+colaborador, ja foi+colaboradora, trabajaste, payroll, ever+employed, quadro+parte, been on+staff, "
             "were you employed, you worked for, you worked at, employed by, trabalhou na, trabalhou no, trabalhou em, "
             "trabajado en, trabajado para, foi colaborador, foi funcionario",
             "", "related, relative, family, referred, familiar, parente, pariente"}},
       .words =
           {.also = shared::open | shared::now | shared::places | shared::employer | shared::closed | shared::some,
            .own =
                R"(any_other laborado laborou university universities college colleges universidade universidades faculdade faculdades hospital
                    hospitals hotel hotels school schools bank agency institution institutions property plants
                    portfolio entity entities legal_entity state_of through_an_agency provided services directly_or
                    hospitais restaurantes restaurante escola banco bancos instituicao subsidiarias afiliadas marca
                    centros_de_distribuicao rede outra_empresa_do outra_empresa_da em_outra_empresa_do
                    em_outra_empresa_da noutra_empresa_do noutra_empresa_da outras_empresas_do outras_empresas_da
                    empresas registro_em_carteira carteira_de_trabalho com_registro outra_escola_da outra_unidade_do
                    outra_unidade_da outra_loja_da outra_loja_do outro_hotel_da outro_hotel_do outra_clinica_da
                    outro_hospital_da outro_hospital_do em_outra_escola em_outra_unidade em_outra_loja em_outro_hotel
                    em_outra_clinica including como_freelancer como_interno career earlier records any_point transfer
                    alum employment_status employment_status_with contract through_a funcoes atraves_de_uma atraves_de
                    ou_atraves como_empregado como_empregada como_funcionario como_colaborador como_estagiario
                    como_terceiro como_terceirizado como_pj como_prestador proprio propria pj clt temporario aprendiz
                    jovem_aprendiz here_in_the here_in_any internal_application application_internal hold holding with
                    brands inside spend working applying_from yours around_for_you time_around_for_you where_you_work
                    ex applying_as_an_internal_candidate applying_as_an_internal_applicant ours previous prior around
                    second_time the_second_time second_time_around coming_back come_back back return alumni alumnus
                    use_to left ago less than within more store stores office offices headquarters hq branches site
                    sites location locations department departments shop shops warehouse factory plant positions post
                    posts job jobs had associates colleagues worker workers internal welcome would_you_be_coming_back
                    would_you_be_returning would_you_be_a_returning could_you_confirm can_you_confirm organization
                    firm business employment present still trabalhaste trabalhando voltar loja matriz escritorio
                    fabrica empregou empregos colegas antigo antiga ever worked worked_with_us work previously
                    employed before us company employee former formerly subsidiaries subsidiary affiliates affiliate
                    group companies past were was did contractor intern internship consultant temporary full_time
                    whether capacity held position role time team trabalhou trabalhei trabalho foi trabalha
                    anteriormente antes empresa grupo vez funcionario colaborador colaborou connosco conosco
                    no_passado unidade unidades filial fez_parte parte equipe colaboradora estagiario prestador
                    terceiro ha trabajado trabaje trabajas empleado sido empleada equipo plantilla formado_parte
                    nosotros payroll staff worked_with faz_parte_do_quadro quadro_de_funcionarios en_nomina last years
                    two five three months 12 at_any_point affiliated parent_company sister nos_ultimos_dois_anos
                    nos_ultimos_anos em_algum_momento en_los_ultimos_anos en_algun_momento employ relationship
                    connection history vinculo empregaticio teve contrato_de_trabalho relacion_laboral tenido member
                    team_members associate part equipa neither in_the_past_year never_been employers drawn salary
                    relacao empregado empregada former_employer_of_yours employer once already returning money
                    employees)",
            .names =
                R"(held_a_job_with employment_status_with employment_contract_with prestou_servicos prestou_servico
                    prestaste_servicos provided_services in_our_employment did_you_work former_employees time_working
                    job_at inside_the_company a_colleague a_return_to are_you_with had_a_job where_you_work_now
                    foi_contratado foi_contratada empregado_no empregado_na empregada_no empregada_na job_with_us
                    previous_employment past_employment former_employment employment_with employment_at
                    trabalha_atualmente trabalha_hoje manteve_vinculo exerceu exerceste paycheck_from work_for work_at
                    work_here work_with_us working_for working_at working_here working_with_us internal_applicant
                    internal_candidate coming_back_to prior_employment job_here rehire alumni second_time use_to_work
                    first_time first_job trabalhaste trabalha_na trabalha_no trabalha_aqui trabalha_conosco trabalhas
                    candidato_interno candidata_interna funcionaria colaboradora worked employed employ employee staff
                    trabalhou colaborador funcionario equipe trabajado relationship_with relation_to history_with
                    vinculo_empregaticio relacion_laboral member associate employment_history part_of parte_do_time
                    fez_parte membro equipa former_employers drawn_a_salary been_with_us relacao_com vinculo_com
                    former_employer_of_yours esteve_na_nossa returning_to earned_money_at been_your_employer
                    one_of_our_employees)",
            .turns = "first_time first_job primeira_vez primeiro_emprego",
            .needs = R"(employee team_member team_members funcionario funcionaria colaborador colaboradora associate
                    held_a_job_with employment_status_with employment_contract_with prestou_servicos
                    prestou_servico prestaste_servicos provided_services in_our_employment did_you_work
                    former_employees time_working job_at inside_the_company a_colleague a_return_to are_you_with
                    had_a_job where_you_work_now foi_contratado foi_contratada empregado_no empregado_na
                    empregada_no empregada_na job_with_us previous_employment past_employment former_employment
                    employment_with employment_at trabalha_atualmente trabalha_hoje manteve_vinculo exerceu
                    exerceste paycheck_from work_for work_at work_here work_with_us working_for working_at
                    working_here working_with_us internal_applicant internal_candidate coming_back_to
                    prior_employment job_here rehire alumni second_time use_to_work first_time first_job
                    trabalhaste trabalha_na trabalha_no trabalha_aqui trabalha_conosco trabalhas candidato_interno
                    candidata_interna worked employed employ trabalhou trabajado relationship_with relation_to
                    history_with vinculo_empregaticio relacion_laboral employment_history parte_do_time fez_parte
                    former_employers drawn_a_salary been_with_us relacao_com vinculo_com former_employer_of_yours
                    esteve_na_nossa returning_to earned_money_at been_your_employer one_of_our_employees
                    employees_of former_staff on_staff on_our_staff on_the_staff been_a_member were_a_member
                    are_a_member you_a_member been_part were_part you_part been_an_associate an_associate
                    former_associate former_member temporary_staff working work worked_here faz_parte fizeste_parte
                    fazes_parte parte_da_equipe parte_da_equipa foi_membro formado_parte parte_del_equipo trabalha
                    trabalhei trabalhar trabaje trabajas trabajaste trabajar empleado empleada empregado empregada
                    en_nomina payroll)",
            .other =
                R"(our_employee could_we can_we would_we employ_you your_working is_there_a_contract has_your does_your did_your
                    do_your your_company conta account before_your antes_do_seu antes_da_sua here_in a_candidate
                    an_applicant candidate_or applicant_or or_applicant or_candidate as_candidate as_applicant
                    um_candidato candidato_ou ou_candidato como_candidato job_at_present job_at_the_moment nosso_setor
                    nosso_ramo em_uma_empresa numa_empresa outra_empresa worked_with worked_on trabalhou_com
                    trabajado_con_el trabajado_con_la would_you could_you can_you will_you may_you able_to work_from
                    working_from for_you with_you turn_down turned_down decline declined reject rejected refuse
                    refused recusou recusar recusaste)"},
       .value = workedHere,
       .choose = chooseRelation,
       .learn = learnWorkedHere},
      {.intent = FactStudiedHere,
       .holds = Holds::Company,
       .words =
           {.also = shared::open | shared::stated | shared::closed | shared::employer | shared::places,
            .own =
                R"(alumnus alumna alumni alum former student graduate attended attend studied study here degree this
                    our the university college school institution ever previously ex aluno antigo antiga estudou
                    estudaste ja aqui nesta na universidade faculdade instituicao escola formado formada)",
            .needs =
                R"(alumnus alumna alumni former_student a_graduate_of attended you_attend ever_a_student you_a_student
                    studied_at studied_here study_at study_here ex_aluno ex_aluna antigo_aluno antiga_aluna egresso_da
                    egressa_da estudou_na estudou_aqui estudou_nesta estudaste_na formado_pela formada_pela)",
            .other = "would_you could_you will_you are_you_a_student are_you_currently current_student your_children "
                     "seus_filhos worked trabalhou"},
       .tell = studiedHere},
      {.intent = FactRelationHere,
       .holds = Holds::Company,
       .words = {.also = shared::open | shared::stated | shared::now | shared::employer | shared::places,
                 .own = R"(what which is best describes your relationship connection status employment with to
                    university college school hospital bank company current past previous former history qual a sua
                    seu relacao vinculo com universidade instituicao empresa atual)",
                 .needs = R"(relationship_with relationship_to relation_to relation_with connection_with connection_to
                    affiliation_with employment_status_with employment_status_at ties_with ties_to relacao_com
                    vinculo_com vinculo_atual_com)"},
       .tell = relationHere},
      {.intent = FactAppliedHere,
       .holds = Holds::Company,
       .words =
           {.also = shared::open | shared::now | shared::places | shared::employer | shared::closed | shared::some,
            .own =
                R"(previous applied apply application applicant candidate interview interviewed interviewing history
                    in_touch contact ever been work worked working employed employee employment associate staff before
                    previously prior past job jobs position role one had was were did either us team company here time
                    already yet point candidatura candidato processo_seletivo entrevista entrevistado participou
                    trabalhou trabalhaste ja antes anteriormente funcionario colaborador colaboradora empregado
                    empregada empresa conosco connosco vez)",
            .needs = R"(applied apply application applicant candidate interview interviewed in_touch in_contact
                    candidatou candidatura candidato candidata processo_seletivo entrevista entrevistado entrevistada)",
            .other = "would_you could_you will_you if_you"},
       .tell = appliedHere},
  };
}

}  // namespace quillon::answers
