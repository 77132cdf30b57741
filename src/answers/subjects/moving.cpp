#include <algorithm>

#include "answers/distances_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"

// Whether he would move to where a job is, and whether he would have to.
namespace quillon::answers {

Where whereIs(std::string_view text, const std::vector<std::string>& places) {
  const std::string spelled = withoutCodes(text);
  const judge::Within found = judge::PlacesWithin(spelled, places);
  if (!found.Found) return Where::Unsaid;
  if (!found.Inside) return found.Near ? Where::Unknown : Where::Outside;
  // Of many towns only the country is known. The same name is the same town.
  const auto same = [&](const std::string& place) { return HasPhrase(Normalize(text), Normalize(CityOf(place))); };
  return judge::NamesPartOfCountry(spelled) && std::ranges::none_of(places, same) ? Where::Unknown : Where::Inside;
}

Where whereIsJob(std::string_view location, const std::vector<std::string>& places) {
  Where where = Where::Unsaid;
  for (const std::string_view part : text::splitWhere(
           location, [](char32_t c) { return c == U'/' || c == U';' || c == U'|' || c == U'(' || c == U')'; })) {
    const Where one = whereIs(part, places);
    if (one == Where::Inside) return one;
    if (one != Where::Unsaid) where = one;
  }
  // "Enniscorthy, Co. Wexford": a place that nobody knows may be anywhere.
  static const Phrases nowhere{"remote", "remoto", "remota",  "anywhere", "worldwide",
                               "home",   "hybrid", "hibrido", "flexible"};
  const std::string normal = Normalize(location);
  return where == Where::Unsaid && !normal.empty() && !nowhere.in(normal) ? Where::Unknown : where;
}

Value moves(const Known& known, std::string_view to) {
  Value value = known.saved(IntentRelocation);
  if (polarityOf(value) != Polarity::Yes || !namesPlace(value.Text)) return value;
  std::string country = judge::TextCountry(withoutCodes(to));
  // "Charlotte, NC"
  if (country.empty() && HasPhrase(Normalize(to), Normalize(CityOf(known.job.Location)))) country = known.country;
  const std::string region = withoutCodes(value.Text);
  const std::vector<std::string> allowed = judge::CountryCodes(region);
  const auto in = [&](std::string_view one) { return std::ranges::find(allowed, one) != allowed.end(); };
  if (country.empty()) {
    // "Três Lagoas, MS" may be in either of two countries, and he would move to neither.
    return !stateCodeIn(to).empty() && !in("us") && !in("br") ? answer("No", value.Source) : Value();
  }
  value.Text = in(country) ? "Yes" : "No";
  // Within a country he may have meant only a part of it.
  return value.Text == "Yes" && judge::NamesPartOfCountry(region) ? Value() : value;
}

const Phrases& livingWords() {
  static const Phrases words{
      {livesAlready, {"already", "local", "i live", "can commute", "the commute", "moro", "resido", "vivo"}},
      {wouldMove,
       {"relocate", "relocating", "relocation", "move", "moving", "mudar", "mudaria", "mudanca", "trasladarme",
        "mudarme", "mudarte", "me mudar", "mudava"}},
      {saysMore,
       {"assistance", "package",  "support",   "help",      "paid",       "ajuda",   "auxilio",   "apoio",   "ayuda",
        "another",    "other",    "elsewhere", "outra",     "outro",      "otra",    "otro",      "fora",    "fuera",
        "longe",      "lejos",    "not local", "nao moro",  "nao resido", "no vivo", "no resido", "outside", "hybrid",
        "remote",     "remotely", "from home", "if",        "only",       "unless",  "after",     "later",   "hibrido",
        "remoto",     "de casa",  "caso",      "desde que", "apenas",     "solo"}}};
  return words;
}

bool speaksOfMoving(std::string_view normal) {
  const uint32_t said = livingWords().in(normal);
  return (said & wouldMove) != 0;
}

std::string movingSituation(const Asked& asked) {
  const std::string& home = asked.profile().Basics.Location;
  const std::string_view to = namesPlace(asked.all) ? std::string_view(asked.all) : asked.known.job.Location;
  std::vector<std::string> here, goes, stays;
  for (const Option& option : asked.control.Options) {
    // "I don't live there, but I'd move": the second half tells.
    static const Pattern notYet(
        R"(^(?:no |nao )?(?:i )?(?:dont live|do not live|am not|im not|nao moro|nao resido|nao vivo)(?: (?:local|there|here|nearby|la|aqui|na regiao|na cidade|in the area|yet|ainda))* (?:but|mas|pero) )");
    const std::string normal = notYet.replaceAll(Normalize(option.Label), "");
    const uint32_t said = livingWords().in(normal);
    const Polarity stance = stanceOf(normal);
    // "Not applicable, I live in the area"
    static const Phrases away{"dont live", "do not live", "not live",   "not local",  "not already", "not from",
                              "nao moro",  "nao vivo",    "nao resido", "not living", "no vivo",     "too far"},
        noMove{"no move", "no relocation", "no need to", "neednt", "without"};
    if (noMove.in(normal)) return "";
    if (said == livesAlready && !away.in(normal))
      here.push_back(option.Label);
    else if (stance == Polarity::No)
      stays.push_back(option.Label);
    else if (stance == Polarity::Yes && said == wouldMove)
      goes.push_back(option.Label);
  }
  if (asked.control.Multiple || here.size() != 1 || goes.size() != 1) return "";
  const auto lives = judge::LivesIn(home, withoutCodes(to));
  if (lives == true) return judge::NamesTown(to) ? here[0] : "";
  if (!lives && whereIsJob(to, {home}) != Where::Outside) return "";
  const Polarity moving = polarityOf(moves(asked.known, to));
  if (moving == Polarity::Yes) return goes[0];
  return moving == Polarity::No && stays.size() == 1 ? stays[0] : "";
}

std::optional<bool> wouldMoveToJob(const Asked& asked) {
  const Polarity said = polarityOf(moves(asked.known, asked.known.job.Location));
  return said == Polarity::Yes || said == Polarity::No ? std::optional(said == Polarity::Yes) : std::nullopt;
}

std::string movingOption(const Asked& asked) {
  const std::optional<bool> moving = wouldMoveToJob(asked);
  if (!moving) return "";
  static const Phrases refuses{"not able",     "unable",      "not willing",    "unwilling",
                               "cant",         "cannot",      "wont",           "wouldnt",
                               "dont want",    "do not want", "not able to",    "nao posso",
                               "nao pretendo", "nao quero",   "nao me mudaria", "nao tenho disponibilidade",
                               "no puedo",     "no quiero",   "not interested", "would not",
                               "will not"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return speaksOfMoving(normal) && !normal.starts_with("yes") && (refuses.in(normal) == 0) == *moving;
  });
}

bool namesPlace(std::string_view question) { return whereIs(question, {}) != Where::Unsaid; }

namespace {

// The option of who lives there already, where the job is: "I live in the area", "I'm in Dublin now".
std::string livesHere(const Asked& asked) {
  const std::string& home = asked.profile().Basics.Location;
  // "The team sits in Cork. Would you relocate?" asks of there, wherever else the company is.
  const std::string_view to = namesPlace(asked.all) ? std::string_view(asked.all) : asked.known.job.Location;
  // Of many towns only the country is known, and who lives there may live far from the job.
  const bool sameName = HasPhrase(Normalize(to), Normalize(CityOf(home))),
             sameTown = judge::NamesTown(to) && judge::LivesIn(home, withoutCodes(to)) == true;
  if (!sameTown && (!sameName || whereIsJob(to, {home}) != Where::Inside)) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const uint32_t said = livingWords().in(normal);
    return said == livesAlready || said == (livesAlready | wouldMove) ||  // "I'm local and needn't move"
           (said == 0 && whereIs(label, {home}) == Where::Inside);
  });
}

// What is picked from a list that isn't open yet.
constexpr std::string_view alreadyThere = "Yes, I already live there";

// "At your own expense": who would move says nothing of who pays for it.
bool asksToPay(std::string_view normal) {
  static const Phrases own{"own expense",        "own expenses",       "own cost",        "own costs",
                           "own pocket",         "without assistance", "no assistance",   "without support",
                           "conta propria",      "proprias custas",    "proprios custos", "custos proprios",
                           "sem ajuda",          "sem auxilio",        "sem apoio",       "tus propios gastos",
                           "without relocation", "no relocation",      "unassisted",      "proprias despesas"};
  return own.in(normal) != 0;
}

// "Do you live in Austin, or would you move there?" What a job demands may stand beside "Do you meet this?"
bool asksForEither(const Asked& asked) {
  static const Phrases lives{"live",         "living",       "reside",       "residing",  "based",  "located",
                             "mora",         "vives",        "resides",      "vive",      "moras",  "are you in",
                             "currently in", "already in",   "local to",     "local",     "home",   "youre in",
                             "must be in",   "already here", "here already", "reside in", "commute"};
  const std::string question = Normalize(asked.question), all = Normalize(asked.all);
  const std::string& said = speaksOfMoving(question) ? question : all;
  return lives.in(said) && (saysOr(said, asked.tongue) || HasPhrase(said, "either"));
}

// "Would you need to relocate for this job?" Who lives in the job's town needn't.
std::string mustMove(const Asked& asked) {
  if (std::string his = movingSituation(asked); !his.empty()) return his;
  static const Phrases settling{"residence", "residencia", "new home", "morar", "trasladarte", "traslado"},
      him{"relocation to",
          "need to relocate",
          "need to move",
          "you",
          "youd",
          "youll",
          "your",
          "voce",
          "si",
          "seu",
          "sua",
          "te",
          "tu",
          "precisa",
          "precisaria",
          "ti",
          "i",
          "my"};
  const std::string normal = Normalize(asked.question), &home = asked.profile().Basics.Location;
  static const Phrases job{"job",  "role",  "position", "work",     "here",      "office", "us",
                           "vaga", "cargo", "funcao",   "trabalho", "trabalhar", "puesto", "case"};
  static const Phrases assisted{"relocation assistance", "relocation support", "relocation package", "relocation help"};
  if ((!settling.in(normal) && !speaksOfMoving(normal)) || !him.in(normal) ||
      !(job.in(normal) || assisted.in(normal) || namesPlace(asked.question)))
    return "";
  const std::string to = namesPlace(asked.question) ? std::string(asked.question)
                         : namesPlace(asked.all)    ? std::string(asked.all)
                                                    : asked.known.job.Location;
  const auto lives = judge::LivesIn(home, withoutCodes(to));
  // Who lives in another town may say yes or no to "Do you live here, or would you have to move?"
  const bool says = std::ranges::any_of(
      asked.control.Options, [](const Option& one) { return text::fields(Normalize(one.Label)).size() > 1; });
  if (!lives || (asksForEither(asked) && !says)) return "";
  // Who lives near a town may go there every day.
  const std::string country = judge::TextCountry(withoutCodes(to));
  if (!*lives && (country.empty() || country == asked.candidate().homeCountry) &&
      distanceBetween(home, to).value_or(0) < 200)
    return "";
  // Who must move may do without help, who needn't wants none.
  static const Phrases help{"assistance", "package", "support", "help", "reimbursement", "ajuda", "auxilio", "apoio"};
  if (help.in(normal) && (!*lives || !assisted.in(normal))) return "";
  const std::string_view must = *lives ? "No" : "Yes";
  if (asked.control.Options.empty()) return std::string(must);
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = chooseStance(FactMustMove, must, options, asked.question);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

Value wouldMoveThere(const Asked& asked) {
  if (const std::string here = livesHere(asked); !here.empty()) return answer(here, fromProfile);
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  const std::vector<std::string> home{asked.profile().Basics.Location};
  const Where named = whereIs(asked.question, asked.candidate().places);
  const std::string_view there = named != Where::Unsaid  ? asked.question
                                 : namesPlace(asked.all) ? asked.all
                                                         : std::string_view(asked.known.job.Location);
  if (asksForEither(asked) && whereIs(there, home) == Where::Inside) {
    if (asked.control.Kind == "combobox" && asked.control.Options.empty()) return answer(alreadyThere, fromProfile);
    const bool plain = asked.control.Options.empty() || isYesOrNo(Labels(asked.control.Options));
    return plain ? answer("Yes", fromProfile) : Value();
  }
  if (whereIs(asked.question, home) == Where::Inside) return {};
  const std::string_view to = named == Where::Unsaid ? std::string_view(asked.known.job.Location) : asked.question;
  Value value = moves(asked.known, to);
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(asked.question, {asked.known.job.Location}) == Where::Inside ? value : Value();
}

Value relocation(const Asked& asked) {
  // "Relocation needed; No relocation needed" asks what must be.
  static const Phrases musts{"needed",     "required", "necessary", "necessaria",
                             "necessario", "have to",  "teria de",  "teria que"};
  if (!asked.control.Options.empty() &&
      std::ranges::all_of(asked.control.Options, [](const Option& one) { return musts.in(Normalize(one.Label)) != 0; }))
    return answer(mustMove(asked), fromProfile);
  Value value = wouldMoveThere(asked);
  // "No; No, but I'm open to a remote position"
  if (polarityOf(value) == Polarity::No && asked.control.Options.size() > 2 &&
      polarityOf(asked.known.saved(IntentRemoteOK)) == Polarity::Yes) {
    static const Phrases remote{"remote", "remotely", "remoto", "remota", "home office"};
    const std::string both = onlyOption(asked.control, [](const std::string& normal, const std::string&) {
      return PolarityOf(normal) == Polarity::No && remote.in(normal);
    });
    if (!both.empty()) return answer(both, value.Source);
  }
  return polarityOf(value) == Polarity::Yes && asksToPay(Normalize(asked.all)) ? Value() : value;
}

// "I'm open to it; I'd rather stay where I am"
int chooseMoving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (value == alreadyThere) {
    std::vector<size_t> there;
    for (size_t i = 0; i < options.size(); ++i)
      if ((livingWords().in(Normalize(options[i])) & (livesAlready | saysMore)) == livesAlready) there.push_back(i);
    if (!there.empty()) return there.size() == 1 ? int(there[0]) : -1;
    value = "Yes";
  }
  if (const int i = chooseExactly(IntentRelocation, value, options, question); i >= 0) return i;
  // "Not applicable, I already live in the area" is neither a yes nor a no.
  static const Phrases here{"im in", "i am in", "live in", "live near", "live there", "live here"};
  std::vector<int> places;
  OptionTexts others;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string normal = Normalize(options[i]);
    const uint32_t said = livingWords().in(normal) | (here.in(normal) ? livesAlready : 0);
    if ((said & (livesAlready | wouldMove)) == livesAlready) continue;
    places.push_back(int(i));
    others.push_back(options[i]);
  }
  const int chosen = chooseStance(IntentRelocation, value, others, question);
  return chosen < 0 ? -1 : places[size_t(chosen)];
}

// Where he could say that he lives there already, a yes or a no is also kept for this form: the next one may be for a
// job in his own town.
std::optional<std::string_view> learnMoving(Given& given) {
  const auto there = [](std::string_view option) { return livingWords().in(Normalize(option)) == livesAlready; };
  if (there(given.value)) return given.forThisForm();
  const auto learned = given.forAll();
  return learned && std::ranges::any_of(given.answer.Options, there) ? given.forThisForm() : learned;
}

// Every phrase of one list with every one of another: "a+x, a+y, b+x, b+y, ".
PhraseList eachOf(std::string_view some, std::string_view others) {
  PhraseList both;
  for (const std::string_view one : text::split(some, ", "))
    for (const std::string_view other : text::split(others, ", ")) both += fmt::format("{}+{}, ", one, other);
  return both;
}

constexpr std::string_view aroundMoving = R"(
  or_are_you_planning_to_move or_are_you_planning_to_relocate or_planning_to_move or_planning_to_relocate
  with_an_employer_provided_relocation_package with_a_relocation_package with_relocation_assistance commute planning
  before_your_start_date before_the_start_date before_starting before_starting_work starting_work first_day
  before_your_first_day durante meses contrato do_contrato for_the_duration team_is_based te_mudares mudar_te
  current localidade zona se_nao com_a_gente situacao na_disposicao atual atualmente ms rj sp mg pr sc rs ba pe go
  tx ny fl il ga nc va az nj tn md mi ut wa mn nv ok
)";

}  // namespace

std::vector<Subject> movingSubjects() {
  return {
      {.intent = IntentRelocation,
       .key = "willing_to_relocate",
       .guesses =
           {{kind::anyButFile,
             eachOf(
                 "disposto, disposta, disponivel, disponibilidade, toparia, topa, aceitaria, aceita, viria, vinha, ir, "
                 "vir, consegue, conseguiria, encararia, capaz, possibilidade, possivel, ponderaria, consideraria, "
                 "pretende, quer, vontade, aceitava, preparado, preparada, admite",
                 "viver, morar, residir") +
                 "make+your home, leave+city, or would you come, or would you move, possible+live in, become+your "
                 "home, swap+home, based+willing, are you in+willing, already in+willing, consider living, agree to "
                 "live, agree+live in, trade your, change cities, commit to living, living in+commit, se transferir "
                 "para, move abroad, take up residence, residence in+would, would living, new home, living+all right, "
                 "base yourself, flexible about where you live, interested in living, living in+interested, come here "
                 "for good, leaving your present city, leaving your city, deixaria sua cidade, move house, settle in, "
                 "see yourself living, swap your city, moraria, a place youd move, living in+imagine, change your "
                 "place, change of city, moving is, pack your bags, geographically, come and live, come to live, move "
                 "is expected, vir morar, viria para, preciso morar, fixar se, imagine living, living in+willing, move "
                 "if, moving+you, residir+disponibilidade, morar+disposto, morar+disposta, consider+moving, "
                 "relocating, moving house, up for moving, relocate, relocation, realocacao, relocacao, mudar de "
                 "cidade, mudar de pais, se mudar, reubicacion, reubicarse, reubicarte, trasladarse, trasladarte, "
                 "mudarse, mudarte, cambiar de residencia, cambio de residencia, moving to another, open to moving, "
                 "willing+move, move for, move to, mudar de estado, mudar de residencia, mudar para, mudar se, cambiar "
                 "de ciudad, moverte a, cambiar de provincia, mudanca, mudaria, trasladarias, mudarias, move+job, move "
                 "here",
             "", "assistance, package, support, reimbursement, ajuda, auxilio, ayuda"}},
       .words =
           {.also = shared::open | shared::plain | shared::job | shared::willing | shared::places | shared::numbers |
                    shared::problems | shared::employer | shared::closed | shared::some,
            .around = aroundMoving,
            .own =
                R"(flexibility consent because leave please_state kindly_state state_whether state_if greater
                    where_the_job_is where_the_team_is where_we_are sits team_is team_sits team_works equipa_esta
                    equipe_esta equipa_fica equipe_fica resident location como_nao como_temos como_trabalhamos
                    como_gostamos como_estamos como_somos como_viajamos expect become if_not admite quer queria forced
                    im tell_us_if say_if know_if if_it_meant if_that_meant vinha era capaz preciso describe describes
                    para_esta_funcao funcao te_contratarmos se_te_contratarmos a_month_or_two a_week_or_two
                    se_a_vaga_for_sua onde_mora onde_voce_mora onde_vive onde_voce_vive on_the_cards cards application
                    successful either before starting start true call home metropolitan metro ca pessoa contar ela ele
                    bora vem mudar_de_casa casa residencia receber_uma_proposta de_uma_proposta estabelecer_se
                    instalar_se joining join us moved count_on_you where_you_are transfer settle_down shift base
                    your_home town village going over family_permitting relocate relocation relocating move moving
                    another a_different city country region area near the_right_role the_right_job
                    if_you_dont_live_in_the_area if_you_do_not_live_in_the_area if_not_local if_you_are_not_local
                    if_not_already_local only_location if_you_dont_already_live_there if_you_dont_live_nearby
                    if_you_dont_live_in if_you_do_not_live_in if_you_are_not_based_in if_youre_not_based_in currently
                    local live living reside based located situated caso_nao_more_na_cidade caso_nao_resida_na_cidade
                    se_nao_mora_na_cidade caso_nao_more_na_regiao caso_nao_more_em se_voce_nao_mora_em mora more mudar
                    mudanca mudaria outra outro cidade estado pais regiao cambiar trasladarte mudarte
                    si_no_vives_en_la_ciudad si_no_vives_en vives resides ya ciudad otra otro provincia would_you_move
                    house for_a_job for_this_job be_willing_to_move take_the_job to_take_the_job assumir_a_vaga
                    para_assumir if_you_got_this_job if_you_got_the_job para_incorporarte on_the_table considered
                    needed_for the_job_requires_it imagine could_you_imagine on_your_own at_your_own_expense vive
                    are_you_in would_you_live be_prepared_to_move something_you_would_consider that_you_would_consider
                    come_to_live want_to_live like_to_live happy_to_live willing_to_live ready_to_live reach settle
                    fazer_mudanca morar disposto_a disposta_a consideraria_uma_mudanca por_este_emprego por_esta_vaga
                    por_essa_vaga deslocamento_definitivo our_office pack_your_bags mobile expected_to_move
                    do_you_feel start_a_new_life new_home find_a_home viria vir_para deslocar_se_definitivamente
                    passar_a_viver passar_a_morar remotely hire_remotely we_cant_hire_remotely cant_hire_remotely
                    not_remote see_yourself_living see_yourself_living_in swap_your_city_for swap_your_city
                    a_place_youd_move_to change_of_city change_of_address leaving present your_present_city
                    present_city leaving_your_present_city deixaria wed_love_to_have_you
                    change_your_place_of_residence residence where_you_live about_where_you_live
                    flexible_about_where_you_live of_your_start_date months three your_new_home intend if_youre_hired
                    would_you_find_it find_it new abroad if_we_asked_you no cities how_open trade your_present_home
                    trade_your_present_home tem_como agree_to_live consider_living do_you_think_you_could)",
            .names =
                R"(mudares mudava vinha_morar vinha_viver up_sticks para_viver_no para_viver_em para_viver_na
                    para_morar_em para_morar_no para_residir_em para_residir_no muda_se_para vem_morar vem_viver
                    vir_viver viver_para_ca morar_aqui muda_para fixar_residencia fixaria_residencia
                    transferir_sua_residencia transferir_a_sua_residencia transferiria trocaria_a_cidade
                    trocaria_sua_cidade trocar_de_cidade mudaria relocation reubicarte relocate relocating move moving
                    mudar mudanca trasladarte mudarte imagine_living willing_to_live happy_to_live prepared_to_live
                    disponibilidade_para_residir disponibilidade_para_morar disposto_a_morar disposta_a_morar
                    disposto_a_residir toparia_morar aceitaria_morar moraria residiria pack_your_bags base_yourself
                    come_and_live come_to_live geographically_mobile geographically_flexible vir_morar viria_para
                    vir_para mudarias mobilidade_geografica passar_a_viver passar_a_morar fixar_se settle_in
                    see_yourself_living swap_your_city come_here_for_good leaving_your_present_city leave_your_city
                    deixaria_sua_cidade flexible_about_where_you_live interested_in_living
                    change_your_place_of_residence would_living new_home would_you_live could_you_live
                    take_up_residence se_transferir change_cities commit_to_living consider_living agree_to_live
                    aceitaria_residir)",
            .turns = R"(out_of_the_question fora_de_questao fora_de_cogitacao off_the_table ruled_out unthinkable)",
            .other =
                R"(start_date the_date another_team new_team our_sales_team de_time de_equipe de_equipa new_position
                    change_of_position whether_you_would_have_to whether_youd_have_to if_you_would_have_to
                    if_youd_have_to se_teria_de se_teria_que precisa_mudar precisa_de_mudar precisa_de_se_mudar
                    precisaria_de_se_mudar teria_de_se_mudar teria_que_se_mudar tem_de_se_mudar tem_que_se_mudar
                    teria_de_mudar teria_que_mudar para_sempre necessary_for_you forced_to are_you_moving
                    different_role different_position different_job different_team be_relocating relocation_for_you
                    involve_a_relocation involve_relocation involve_moving do_you_make_your_home is_your_home
                    relocation_would_be relocation_necessary move_be_necessary relocation_needed relocation_required
                    need_to_relocate need_to_move continue_living continue_to_live keep_living continuar_a_viver
                    continuar_a_morar continuar_a_residir continuar_morando continuar_vivendo continuar_residindo
                    esta_de_mudanca estas_de_mudanca o_que_voce_mudaria o_que_mudaria what_would_you_change mudaria_na
                    mudaria_no precisa_se_mudar precisaria_se_mudar precisaria_mudar mudanca_necessaria e_necessaria
                    seria_necessaria will_you_be_relocating relocation_be_needed relocation_is_needed
                    is_relocation_needed is_relocation_required is_relocation_included are_you_relocating on_site
                    onsite in_person planos_de_mudanca planos_de_mudar de_contrato another_role another_position
                    another_job outra_funcao outro_cargo outra_vaga otra_funcion otro_puesto de_area de_funcao
                    de_cargo de_emprego de_trabalho de_puesto de_trabajo de_funcion clt pj cnpj al_trabajo
                    a_la_oficina al_almacen a_la_tienda a_la_planta ao_trabalho ate_o_trabalho para_o_trabalho
                    ao_escritorio para_o_escritorio)"},
       .value = relocation,
       .choose = chooseMoving,
       .learn = learnMoving},
      {.intent = FactMustMove,
       .words = {.also =
                     shared::plain | shared::job | shared::places | shared::employer | shared::office | shared::numbers,
                 .own =
                     R"(situation situacao describes describes_you best applies find on_your_side side given where
                    you_live assistance support package help base please_state kindly_state state_whether state_if
                    know_if tell_us_if forced no_seu_caso seu caso relocate relocation relocating move moving city
                    town country area region house new taking joining starting mean means first place residence change
                    work outside live already accept accepting necessary needed need needs require required requires
                    have_to must involve imply case precisa precisaria preciso necessario necessaria necessidade
                    teria_de teria_que tem_de tera_de mudar mudanca se_mudar cidade casa residencia implica significa
                    exige vir morar assumir aceitar tendrias_que necesitas necesitarias mudarte trasladarte ciudad)",
                 .needs =
                     R"(situation sua_situacao describes_you applies_to_you forced_to obrigado_a obrigada_a
                    be_relocating be_moving in_your_case no_seu_caso need needed necessary require required requires
                    have_to must mean means involve imply precisa precisaria necessario necessaria teria_de teria_que
                    tem_de tem_que tera_de tera_que implica significa exige tendrias_que tienes_que necesitas
                    necesitarias)",
                 .other =
                     R"(your_work moving_around move_around willing open if_needed if_necessary if_required
                    when_needed se_necessario caso_seja_necessario do_you_think)"},
       .tell = mustMove},
  };
}

}  // namespace quillon::answers
