#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/permission_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"

// What surveys ask. Nobody but he says it.
namespace quillon::answers {
namespace {

// "Male (he/him)", "I identify as a woman", "F"
int chooseGender(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentGender, value, options, question); i >= 0) return i;
  constexpr uint32_t man = 1, woman = 2, other = 4;
  static const Phrases words{{man, {"male", "man", "masculino", "homem", "hombre", "m"}},
                             {woman, {"female", "woman", "feminino", "femenino", "mulher", "mujer", "f"}},
                             {other, {"a",    "as",   "i",    "am",     "identify", "me",  "sou",  "soy", "identifico",
                                      "como", "he",   "him",  "his",    "she",      "her", "hers", "ele", "dele",
                                      "ela",  "dela", "sexo", "gender", "genero",   "um",  "uma",  "un",  "una"}}};
  const uint32_t wanted = words.in(Normalize(value)) & ~other;
  int found = -1;  // every word counts: "Trans man" says more than he did
  for (size_t i = 0; i < options.size() && (wanted == man || wanted == woman); ++i) {
    if ((marksOfAll(words, Normalize(options[i])) & ~other) != wanted) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// "she/her" is "She / her / hers".
int choosePronouns(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentPronouns, value, options, question); i >= 0) return i;
  const std::string normal = Normalize(value);
  int found = -1;
  for (size_t i = 0; i < options.size() && !normal.empty(); ++i) {
    if (!Normalize(options[i]).starts_with(normal)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// Official forms say much around their yes and no: "No, I do not have a disability and have not had one in the past".
int chooseStatus(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const Polarity said = PolarityOf(Normalize(value));
  if (said == Polarity::Declines || said == Polarity::None) return chooseExactly("", value, options, question);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string normal = Normalize(options[i]);
    Polarity polarity = PolarityOf(normal);
    static const Phrases has{"i identify", "i am", "im", "i have", "have a disability", "tenho", "sou", "tengo", "soy"};
    if (polarity == Polarity::None && has.in(normal)) polarity = Polarity::Yes;
    static const Phrases unsure{"dont know", "do not know", "not sure", "unsure", "nao sei", "no lo se", "no se"};
    if (polarity != said || unsure.in(normal)) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// "Do you have a certificate for it?", "Is it 60 % or more?" Who has none has neither; of the others nobody knows.
Value disability(const Asked& asked) {
  static const Phrases more{"certificado", "certificate", "atestado",   "laudo",      "multiuso",
                            "superior",    "registered",  "reconocida", "grado",      "grau",
                            "60",          "33",          "concorrer",  "reservada",  "reservadas",
                            "cotas",       "cota",        "afirmativa", "afirmativas"};
  Value value = asked.known.general(IntentDisability);
  // "Se PCD, possui laudo?": who has none isn't asked.
  static const Pattern condition(
      R"((?i)^(?:if|se|caso|sendo|para|for|si)\s+(?:(?:you|are|have|an?|voc[êe]|é|for|seja|tenha|possua|tiver|uma?|alguma|candidat[oa]s?|pessoas?|people|applicants|com|with)\s+)*(?:pcds?|defici[êe]ncia|disability|disabilities|disabled|discapacidad)\b[^?]*[,:])");
  if (polarityOf(value) == Polarity::No && condition.matches(asked.question))
    return answer(notApplicable(asked.control), value.Source);
  return !more.in(Normalize(asked.question)) || polarityOf(value) == Polarity::No ? value : Value();
}

// "Please check one of the boxes below": only the options tell what is asked.
Value byOptions(const Asked& asked) {
  const OptionTexts labels = Labels(asked.control.Options);
  const auto most = [&](auto&& about) {
    return labels.size() > 1 && size_t(std::ranges::count_if(labels, about)) * 2 > labels.size();
  };
  static const Phrases disabled{"disability", "disabled", "deficiencia", "pcd", "discapacidad"};
  if (most([](const std::string& label) { return disabled.in(Normalize(label)) != 0; })) {
    const Value told = asked.known.general(IntentDisability);
    const int chosen = told ? chooseStatus(told.Text, labels, asked.question) : -1;
    return chosen < 0 ? Value() : answer(labels[size_t(chosen)], told.Source);
  }
  static const Phrases rights{"citizen",     "visa",          "sponsorship", "permit", "stamp",
                              "authorized",  "cidadao",       "cidada",      "visto",  "residencia",
                              "autorizacao", "right to work", "resident"};
  if (!most([](const std::string& label) { return rights.in(Normalize(label)) != 0; })) return {};
  Asked there = asked;
  there.held.country = asked.known.country;
  return workStatus(there);
}

}  // namespace

std::vector<Subject> surveySubjects() {
  return {
      {.intent = FactOfOptions,
       .traits = trait::reworded,  // what he said to one such question says nothing of the next
       .words = {.own = R"(check one applies apply describes describe best situation status statement statements
                    correct only true aplica descreve melhor situacao seu_caso alternativa corresponde)",
                 .needs =
                     R"(boxes_below box_below which_of_these which_of_the_following one_of_the_following select_one
                    choose_one check_one applies_to_you describes_you option_that_applies option_that_best
                    qual_das_opcoes qual_opcao uma_opcao uma_das_opcoes opcao_que uma_caixa
                    uma_das_caixas)"},
       .value = byOptions},
      {.intent = IntentVeteran,
       .key = "eeo_veteran_status",
       .traits = trait::byDefault | trait::onlyHis,
       .guesses = {{kind::anyButFile, "veteran, military service, armed forces, veterano, veterana"}},
       .words = {.also = shared::open | shared::survey | shared::numbers | shared::some,
                 .around = R"(classify currently)",
                 .own = R"(veteran status protected military condicao estado not_a us armed_forces served)",
                 .names = R"(veteran veterano veterana)"},
       .choose = chooseStatus},
      {.intent = IntentDisability,
       .key = "eeo_disability",
       .traits = trait::byDefault | trait::onlyHis,
       .guesses = {{kind::anyButFile,
                    "disability, disabled, handicap, deficiencia, pcd, discapacidad, discapacitado, discapacitada, "
                    "atestado multiuso, incapacidade, certificado multiuso"}},
       .words = {.also =
                     shared::open | shared::stated | shared::plain | shared::survey | shared::numbers | shared::some,
                 .around =
                     R"(deseja vaga vagas reservadas candidatar afirmativa quer pretende como fisica auditiva visual
                    intelectual psicossocial multipla tipo_de_deficiencia considered or_have_you_ever_had
                    have_you_ever_had ever_had lived described equality_act_2010 the_equality_act under_the
                    lei_brasileira_de_inclusao lei_de_cotas lei_8_213 lei_8213_91 conforme_a_lei conforme_lei
                    nos_termos_da_lei considera)",
                 .own = R"(disability disabilities disabled status person deficiencia pcd pessoa discapacidad persona
                    grado certificado had_one in_the_past and_have_not_had_one have_not_had_one do_not_have
                    a_history_record_of certificate has_no_bearing filling_this_in_is_voluntary live health
                    health_condition long_term_health_condition alguma portador portadora necessidades especiais
                    by_law as_defined_by_law incapacidade multiuso atestado igual superior laudo grau 60 registered
                    reabilitado inss lei_8213)",
                 .names = R"(disability disabled deficiencia pcd discapacidad incapacidade atestado_multiuso)"},
       .value = disability,
       .choose = chooseStatus},
      {.intent = IntentPronouns,
       .key = "pronouns",
       .traits = trait::onlyHis,
       .guesses = {{kind::anyButFile, "pronoun, pronouns, pronome, pronomes, pronombre, pronombres"}},
       .words = {.also = shared::open | shared::survey | shared::numbers,
                 .around =
                     R"(should_we_use we_should_use should_we_use_for_you if_youd_like_to_share
                    if_you_would_like_to_share share them go_by sao gostaria_de_ser_tratado gostaria_de_ser_tratada)",
                 .own = R"(pronouns preferred use prefere usa prefieres usas his her hers him he she they them theirs
                    other)",
                 .names = R"(pronoun pronouns pronomes pronombres)"},
       .choose = choosePronouns},
      {.intent = IntentGender,
       .key = "eeo_gender",
       .traits = trait::byDefault | trait::onlyHis,
       .guesses = {{kind::anyButFile, "i identify as, how do you identify, gender, sex, genero, sexo", "",
                    "pronoun, pronouns, orientacao, orientacion, pronome, pronomes"}},
       .words = {.also = shared::open | shared::plain | shared::survey | shared::numbers,
                 .around = R"(most closely fits matches sao)",
                 .own =
                     R"(gender sex identity how describe genero identidade woman man male female person mulher homem
                    best describes should_we_note should_we_record another)",
                 .names = R"(gender sex genero sexo i_identify_as do_you_identify)"},
       .choose = chooseGender},
      {.intent = IntentRace,
       .key = "eeo_race_ethnicity",
       .traits = trait::byDefault | trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "voce se considera, =voce se autodeclara, =se autodeclara, =autodeclaracao, etnia, race, ethnicity, "
             "ethnic, racial, hispanic, latino, latinx, latina, raca, raza, etnico, etnica",
             "", aboutSkills}},
       .words = {.also = shared::open | shared::plain | shared::survey | shared::numbers,
                 .around = R"(most closely fits matches belong races conforme_ibge segundo_o_ibge
                    conforme_classificacao_do_ibge classificacao se_autodeclara grupo)",
                 .own = R"(race ethnicity ethnic racial identity group background how describe hispanic latino latinx
                    raca cor declara raza two_or_more_races more black african american white asian native preta parda
                    branca amarela indigena origin origins)",
                 .names = R"(race ethnicity raca etnia raza voce_se_considera ethnic_background ethnic_origin)"}},
  };
}

}  // namespace quillon::answers
