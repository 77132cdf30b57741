#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// When he was born, and how old he is.
namespace quillon::answers {
namespace {

// How old he is, in full years, as far as one knows it.
struct Ages {
  int least = 0, most = 150;
  // Whether he is so old; nothing when that isn't sure.
  std::optional<bool> within(int from, int to = 150) const {
    if (from <= least && most <= to) return true;
    return most < from || to < least ? std::optional(false) : std::nullopt;
  }
};

// By a date as forms write it: "14/08/1995", "1995-08-14", "1995-08". Of 03/04 nobody knows which one is the month.
std::optional<Ages> agesOf(std::string_view birth, const Time& now) {
  static const Pattern date(R"(^\D*(?:(\d{1,2})[/.-](\d{1,2})[/.-](\d{4})|(\d{4})-(\d\d)(?:-(\d\d))?)\D*$)");
  const auto parts = date.find(birth);
  if (!parts) return std::nullopt;
  const auto part = [&](size_t group) { return int(text::integer((*parts)[group]).value_or(0)); };
  std::optional<Ages> ages;
  const Time::Civil today = now.civil();
  const auto read = [&](int year, int month, int day) {
    if (month < 1 || month > 12 || day < 1 || day > 31) return;
    const bool passed = std::pair(month, day) <= std::pair(today.month, today.day);
    const int age = today.year - year - (passed ? 0 : 1);
    ages = ages ? Ages{std::min(ages->least, age), std::max(ages->most, age)} : Ages{age, age};
  };
  if (parts->has(1)) {
    read(part(3), part(1), part(2));
    read(part(3), part(2), part(1));
  } else {
    read(part(4), part(5), parts->has(6) ? part(6) : 1);
    read(part(4), part(5), parts->has(6) ? part(6) : 31);
  }
  return ages;
}

std::optional<Ages> bornAges(const Asked& asked) {
  return agesOf(asked.known.told(IntentDateOfBirth).Text, asked.candidate().now);
}

// By his date of birth; else he is at least so old as he says, and as his jobs do: nobody begins to work before he is
// fourteen.
Ages agesOf(const Asked& asked) {
  if (const auto born = bornAges(asked)) return *born;
  Ages ages{.least = polarityOf(asked.known.told(IntentOver18)) == Polarity::Yes ? 18 : 0};
  for (const profile::Experience& job : asked.profile().Experience)
    if (const auto since = agesOf(job.Start, asked.candidate().now))
      ages.least = std::max(ages.least, 14 + since->least);
  return ages;
}

std::string yesOrTick(const Asked& asked, std::optional<bool> yes) {
  if (!yes) return "";
  if (asked.control.LoneCheckbox()) return *yes ? "Yes" : "";
  return yesOrNo(asked, FactOldEnough, *yes);
}

// "Are you over 21?"
std::string oldEnough(const Asked& asked) {
  static const Phrases above{"over", "older than", "above", "more than", "mais de", "mas de"},
      more{"or over", "or older", "at least"};
  static const Pattern number(R"(\b(\d\d)\b)");
  // "You must be at least 21. Are you?"
  const std::string_view question = number.matches(asked.question) ? asked.question : asked.all;
  const std::string normal = Normalize(question);
  const auto numbers = number.findAll(normal);
  const Ages his = agesOf(asked);
  // "Are you aged 18 to 29?"
  static const Pattern between(R"(\b(\d\d) (?:to|and|e|a|ate|y) (\d\d)\b)");
  if (const auto ages = between.find(normal); ages && numbers.size() == 2)
    return yesOrTick(asked, his.within(int(*text::integer((*ages)[1])), int(*text::integer((*ages)[2]))));
  if (numbers.size() != 1 || !rangeOf(question)) return "";
  const int least = int(*text::integer(numbers[0][1])) + (above.in(normal) && !more.in(normal) ? 1 : 0);
  return yesOrTick(asked, his.within(least));
}

// What he said, or what his date of birth says.
Value ofAge(const Asked& asked) {
  static const Phrases asksOfJob{"minima e 18", "minima e de 18", "minimum age is 18"};  // and not how old he is
  if (asksOfJob.in(Normalize(asked.question)) && asked.question.ends_with('?')) return {};
  if (Value said = asked.known.general(IntentOver18)) return said;
  const auto adult = agesOf(asked).within(18);
  return answer(!adult ? "" : *adult ? "Yes" : "No", fromProfile);
}

// A number as it is, or the only option whose range holds it.
std::string inControl(int number, const Control& control) {
  if (control.Options.empty()) return std::to_string(number);
  return onlyOption(control, [&](const std::string&, const std::string& label) {
    const auto range = rangeOf(label);
    return range && range->low <= number && number <= range->high;
  });
}
std::string age(const Asked& asked) {
  const auto ages = bornAges(asked);
  if (!ages) return "";
  std::string answer = inControl(ages->least, asked.control);
  return answer == inControl(ages->most, asked.control) ? answer : "";
}
std::string birthYear(const Asked& asked) {
  static const Pattern year(R"(\b((?:19|20)\d\d)\b)");
  const std::string born = asked.known.told(IntentDateOfBirth).Text;
  const auto found = year.find(born);
  return found ? inControl(int(*text::integer((*found)[1])), asked.control) : "";
}

// "18 or over; Under 18" for who is of age.
int chooseOfAge(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentOver18, value, options, question); i >= 0) return i;
  static const Phrases turned{"under", "below", "younger", "less than", "minor", "menor", "menos de"};
  const Polarity polarity = PolarityOf(Normalize(value));
  if (turned.in(Normalize(saidBy(question).asks)) || (polarity != Polarity::Yes && polarity != Polarity::No)) return -1;
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto age = rangeOf(options[i]);
    if (!age || (polarity == Polarity::Yes ? age->low < 18 : age->high >= 18)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

}  // namespace

std::vector<Subject> ageSubjects() {
  return {
      {.intent = IntentDateOfBirth,
       .key = "date_of_birth",
       .traits = trait::onlyHis | trait::identifies,
       .guesses =
           {{kind::typed,
             "date of birth, birth date, birthdate, =dob, data de nascimento, data nascimento, fecha de nacimiento, "
             "birthday, when+born, =nascimento, =nasc, data nasc, dt nasc, nascimento+dd, quando+nasceu",
             "", "city, place, country, cidade, local, pais, estado, ciudad, lugar"}},
       .words = {.also = shared::self | shared::papers | shared::employer,
                 .around = R"(admissao badge cadastro com_o_ano_de_nascimento completa complete completo contract
                    cracha dt emitir entrevista ficha file form full gente insurance interview issue nasc nascida
                    nascido need pension precisamos quando record records register registo registration registro
                    scheme seguro set_up shown visitante visitor with_your_year_of_birth written including were saber
                    mes know d_o_b o_b included needed plays_no_part no_part part_in_our_decision decision driving
                    driving_licence on_your_driving_licence include nasci como como_esta_no_seu_rg whens format
                    formato use_the_format no_formato required background_check checks only used_for)",
                 .own = R"(aaaa aniversario ano birth birthdate birthday born cumpleanos data date day dd dia dob
                    faz_aniversario faz_anos fazes_anos fecha mes mm month nacimiento naciste nasceu nascimento
                    voce_faz_aniversario when year yyyy day_month_and_year_of_birth dia_mes_e_ano_de_nascimento
                    dia_mes_ano_de_nascimento)",
                 .names =
                     R"(birth born birthday nascimento nasceu nacimiento naciste aniversario cumpleanos dob d_o_b
                    nasci data_nasc data_de_nasc dt_nasc)",
                 .other =
                     R"(what_year which_year year_of_birth birth_year ano_de_nascimento que_ano month_of_birth
                    birth_month day_of_birth birth_day mes_de_nascimento dia_de_nascimento mes_em_que the_person
                    pessoa_que)"}},
      {.intent = IntentOver18,
       .key = "over_18",
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "18 yet, 18th birthday, eighteen, birthday+18, age 18, legal age, 18 or more, 18+start date, "
             "minimum age, 18 for this job, a minor, voce ja completou, 18 by, 18 years, 18 or older, 18 or over, "
             "over 18, older than 18, at least 18, age of 18, legal working age, maior de 18, maior de idade, "
             "18 anos, mayor de 18, mayor de edad, 18 and older, 18 and over, 18 or above, =are you 18, under 18, "
             "menor de edad, menor de idade, turned 18, an adult, reached+18, younger than 18, dezoito anos, "
             "dieciocho, mas de 18, age of majority",
             "", aboutSkills}},
       .words =
           {.also = shared::open | shared::stated | shared::plain | shared::now | shared::closed | shared::places |
                    shared::employer,
            .around =
                R"(admissao atende caso conforme correct da_vaga data desta_vaga e_verdade_que exigido first_day
                    for_this_position for_this_role higher igual last_birthday legislacao lei no_minimo
                    on_your_first_day on_your_last_birthday para_a_vaga passou pede prove show superior true were_you
                    passed seja producao preciso requires you_need_to_be para_trabalhar_na para_trabalhar_no
                    para_trabalhar cant_hire_anyone_under_18 cannot_hire_anyone_under_18 dont_hire_anyone_under_18
                    nobody_under_18 no_one_under_18 requirement_of age_requirement a_partir_de when_you_start
                    when_you_begin ao_comecar acima whether_youre whether_you_are cant_hire anyone employees_to_be
                    requires_employees_to_be right_to_say say fact certain sure certeza declaro dia no_dia
                    no_dia_da_admissao because state_law federal_law age_limit limite_de_idade verify verified safety
                    seguranca hired_for emprego contratacao fabrica factory role_requires warehouse shop store bar
                    plant site armazem loja or_can_you_provide_a_work_permit or_do_you_have_a_work_permit
                    or_have_a_work_permit or_do_you_have_working_papers or_able_to_provide a_valid_work_permit aged
                    sim yes si)",
            .own = R"(18 18th a_minor above adult adulto age ago anos are_you_over birthday born by_the_start_date
                    by_the_time completou edad fez full_legal_age had idade idade_minima im job least legal
                    legal_working_age legally maior mais mas mayor meet_the minimo minimum_age minimum_working_age
                    minor more must of_full_age old older or_over over_eighteen over_the_age_of plus proof reached
                    start_date than to_work turned were_you_born were_you_born_at_least working_age year years
                    years_ago you_start)",
            .names = R"(18 adult adulto adulta eighteen minor eighteenth 18th)",
            .turns =
                R"(under_18 under_the_age below_18 below_the_age younger_than less_than_18 menor_de menor menos_de_18
                    younger_than_18 under_eighteen below_eighteen younger_than_eighteen a_minor minor)",
            .other =
                R"(son daughter wife husband filho filha trabalharia trabalhar_com work_with is_18_the months meses)"},
       .value = ofAge,
       .choose = chooseOfAge},
      {.intent = FactOldEnough,
       .words = {.also = shared::now | shared::closed | shared::numbers | shared::job,
                 .own =
                     R"(age aged years year old older over above least more_than than plus must im legally minimum
                    meet reached turned idade anos mais pelo_menos completou ja edad mas al_menos insurance requires
                    it van our law role required_by between entre to ate group belong funded people faixa etaria)",
                 .needs = R"(age aged older over years_old idade anos edad are_you_21 are_you_16 are_you_25)",
                 .other = R"(under younger less_than below menos_de menor son is_18_the)"},
       .tell = oldEnough},
      {.intent = FactAge,
       .traits = trait::identifies,
       .words = {.also = shared::now | shared::self | shared::employer,
                 .own =
                     R"(age how_old old year years full completed last_birthday group range bracket band category fall
                    idade anos quantos completos faixa etaria encontra esta candidate candidates applicant applicants
                    candidato candidata seguro insurance cadastro ficha edad cuantos_anos rango encaixa fit belong
                    completou dizer tell)",
                 .needs = R"(age how_old_are_you idade quantos_anos faixa_etaria edad cuantos_anos)",
                 .other = R"(minimum minima legal over under least older younger ha_quantos experience experiencia)"},
       .tell = age},
      {.intent = FactBirthYear,
       .traits = trait::identifies,
       .words = {.also = shared::self | shared::employer,
                 .own = R"(year birth born were_you_born ano nascimento nasceu nasceste candidate applicant candidato
                    candidata)",
                 .needs = R"(what_year which_year year_of_birth birth_year ano_de_nascimento que_ano)",
                 .other = R"(month day mes dia)"},
       .tell = birthYear},
  };
}

}  // namespace quillon::answers
