#include "service/conditions.h"

#include <algorithm>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/described_mode.h"
#include "judge/work_mode.h"
#include "service/refusal_rows.h"

namespace quillon::standins {
namespace {

// ---- what a posting says of a subject -----------------------------------------------------------------------------

enum class Says { nothing, no, maybe, yes };

class Sentences {
 public:
  explicit Sentences(const jobs::Job& job) {
    static const Pattern dotted(R"(\b(\pL)\.(\pL)\.)");  // "U.S. citizens" is one sentence
    std::string whole =
        text::replaceAll(dotted.replaceAll(job.Title + "\n" + job.Company + "\n" + job.Location + "\n" +
                                               job.EmploymentType + "\n" + job.DescriptionText,
                                           [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); }),
                         "%", " percent");
    // A "banco de dados" is no bank.
    static const Pattern otherBanks(R"((?i)\bbancos? de (?:dados|horas|talentos)\b)");
    whole = otherBanks.replaceAll(whole, " ");
    static const Pattern late(  // "das 14h às 22h20", "3:00 pm to 11:30 pm", "6 pm to 2 am"
        R"((?i)(?:às|até|to|until|–|-)\s*(?:2[1-3](?:h|:\d\d)|(?:9|10|11|12)(?:[:.]\d\d)?\s*p\.?m|[0-6](?:[:.]\d\d)?\s*a\.?m\b|0?[0-5]h))");
    endsLate_ = late.matches(whole);
    static const Pattern pastMidnight(  // "8 pm to 8 am", "das 22h às 6h"
        R"((?i)\b\d{1,2}(?:[:.]\d\d)?\s*p\.?m\.?\s*(?:to|until|till|-|–)\s*\d{1,2}(?:[:.]\d\d)?\s*a\.?m\b|\b(?:1[89]|2[0-3])h(?:\d\d)?\s*(?:às|até|a|-|–)\s*0?\d(?:h|:\d\d))");
    overnight_ = pastMidnight.matches(whole);
    static const Pattern months(  // "a six-month engagement", "Projeto de 8 meses"
        R"((?i)\b(?:\d{1,2}|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|eighteen)[ -]months?[ -](?:\pL+[ -])?(?:engagement|contract|assignment|appointment|position|role|project|placement|secondment|cover|stint|term)\b|\b(?:projeto|contrato|vaga|trabalho|alocação) (?:de|por) (?:\d{1,2}|dois|três|quatro|cinco|seis|sete|oito|nove|dez|doze) meses\b)");
    forMonths_ = months.matches(whole);
    portuguese_ = Speech::ofText(whole).portuguese();
    // A denial holds up to the next "but".
    static const Pattern end(R"((?i)[.;!?]\s+|\n|•|,?\s(?:but|however|although|so|mas|porém|embora|então)\s)");
    for (const std::string_view sentence : end.split(whole)) {
      Words words(sentence);
      // What employers promise everybody is no word about the work.
      if (!text::isBlank(sentence) &&
          !words.names("without regard,regardless of,equal opportunity,equal opportunities,discriminat*,todas as "
                       "pessoas,independentemente"))
        all_.push_back(std::move(words));
    }
  }
  const std::vector<Words>& all() const { return all_; }
  bool endsLate() const { return endsLate_; }
  bool overnight() const { return overnight_; }  // its hours go past midnight
  bool forMonths() const { return forMonths_; }  // it ends after some months

  // "There are no nights", "nights are not asked for": a word of denial stands near the phrase.
  bool denies(const std::string& sentence, size_t from, size_t to) const {
    const std::string_view english =
                               "no,not,never,without,nobody,none,neither,nor,cannot,t,unable,closed,closes,unavailable,"
                               "instead,rather",
                           latin = "nao,sem,nem,nunca,nenhum,nenhuma,ninguem,exceto,zero";
    const auto before = text::fields(std::string_view(sentence).substr(0, from)),
               after = text::fields(std::string_view(sentence).substr(to));
    const auto isIn = [](std::string_view list, std::string_view word) {
      const auto words = text::split(list, ",");
      return std::ranges::find(words, word) != words.end();
    };
    const auto denial = [&](std::string_view word) { return isIn(portuguese_ ? latin : english, word); };
    if (!after.empty() && isIn("off,free,livre,livres", after.front())) return true;  // "weekends off"
    return std::any_of(before.end() - ptrdiff_t(std::min<size_t>(before.size(), 6)), before.end(), denial) ||
           std::any_of(after.begin(), after.begin() + ptrdiff_t(std::min<size_t>(after.size(), 3)), denial);
  }

  // `most`: only in sentences of at most so many words. What happens once a month he must weigh himself, if `often`
  // counts.
  Says of(std::string_view phrases, size_t most = std::string::npos, bool often = false) const {
    Says said = Says::nothing;
    for (const Words& sentence : all_)
      if (most == std::string::npos || text::fields(sentence.text()).size() <= most)
        for (const std::string_view phrase : text::split(phrases, ",")) {
          const size_t at = sentence.find(phrase);
          if (at == std::string::npos) continue;
          const size_t end = sentence.text().find(' ', at + std::max<size_t>(1, text::trimRightOf(phrase, "*").size()));
          const Says here = denies(sentence.text(), at, end)                             ? Says::no
                            : sentence.names(vague) || (often && sentence.names(seldom)) ? Says::maybe
                                                                                         : Says::yes;
          said = std::max(said, here);
        }
    return said;
  }

  // Whether some sentence speaks of it, and none says that there is none of it.
  bool touches(std::string_view phrases) const {
    return !phrases.empty() && of(phrases) >= Says::maybe && std::ranges::none_of(all_, [&](const Words& sentence) {
      return std::ranges::any_of(text::split(phrases, ","), [&](std::string_view phrase) {
        const size_t at = sentence.find(phrase);
        return at != std::string::npos && denies(sentence.text(), at, sentence.text().find(' ', at + phrase.size()));
      });
    });
  }

  // The same for a thing in the candidate's own words, in whatever number and order: "phone queues". Where only half of
  // them are found, it may be told in others.
  Says ofThing(std::string_view thing) const {
    std::vector<std::string> parts;
    const Words plain(thing);
    for (const std::string_view word : text::fields(plain.text()))
      if (Words(word).shared(Words(word)) > 0)  // a word of weight
        parts.push_back(word.size() > 4 ? fmt::format("{}*", word.substr(0, word.size() - 1)) : std::string(word));
    std::set<std::string> found;
    Says said = Says::nothing;
    for (const Words& sentence : all_) {
      std::vector<std::string> here;
      size_t from = std::string::npos, to = 0;
      for (const std::string& part : parts)
        if (const size_t at = sentence.find(part); at != std::string::npos) {
          here.push_back(part);
          from = std::min(from, at);
          to = std::max(to, sentence.text().find(' ', at + 1));
        }
      if (here.empty()) continue;
      const bool denied = denies(sentence.text(), from, to);
      if (here.size() == parts.size()) said = std::max(said, denied ? Says::no : Says::yes);
      if (!denied) found.insert(here.begin(), here.end());
    }
    return said == Says::nothing && parts.size() > 1 && found.size() * 2 >= parts.size() ? Says::maybe : said;
  }

  // Whether a sentence says that there is none of it.
  Says deniesThing(std::string_view thing) const {
    const Words plain(thing);
    Says said = Says::nothing;
    for (const Words& sentence : all_) {
      size_t parts = 0, here = 0;
      bool denied = false;
      for (const std::string_view word : text::fields(plain.text())) {
        if (Words(word).shared(Words(word)) == 0) continue;
        ++parts;
        const size_t at = sentence.find(word.size() > 4 ? fmt::format("{}*", word.substr(0, word.size() - 1)) : word);
        if (at == std::string::npos) continue;
        ++here;
        denied |= denies(sentence.text(), at, sentence.text().find(' ', at + 1));
      }
      if (denied && here * 2 >= parts) said = std::max(said, here == parts ? Says::yes : Says::maybe);
    }
    return said;
  }

  static constexpr std::string_view vague =
      "case by case,not guaranteed,may be,might,considered,exceptional,exceptionally,depending on,depends on,to be "
      "agreed,to be defined,em definicao,a definir,a combinar,sera combinado,conforme "
      "a,eventual,eventuais,eventualmente,"
      "occasionally,occasional,ou";
  static constexpr std::string_view seldom = "por mes,a month,per month,once a,uma vez por";

 private:
  std::vector<Words> all_;
  bool portuguese_ = false, endsLate_ = false, overnight_ = false, forMonths_ = false;
};

// ---- subjects -----------------------------------------------------------------------------------------------------

constexpr std::string_view travelWords =
    "travel*,trip,airport*,aeroporto*,flying,suitcase*,road warrior*,home for "
    "dinner,viagem,viagens,viajar,viajo,viaje,on the road,trips,estrada,fly "
    "out,flights,home every,home "
    "each,away "
    "from home,nights away,fora de casa,dormir em casa,embarcado,offshore";

// How much a posting wants one to travel: nothing, now and then (no), as it comes (maybe), or much (yes). Once it says
// that it is little, the word alone means no more.
Says travelIn(const Sentences& posting) {
  bool much = false, little = false, open = false;
  static const Pattern share(R"( (\d{1,3}) (?:percent|por cento) )");
  for (const Words& sentence : posting.all()) {
    if (!sentence.names(
            "travel,traveling,travelling,viagem,viagens,viajar,on the road,fly out,na estrada,another city,away "
            "from home,nights away,outra cidade,outras cidades,weeks away,weeks at,weeks on,weeks each,weeks "
            "abroad,months abroad,assignments abroad,fly in fly "
            "out,offshore,embarcado,alojamento,fora de casa,hotel pago,hotel paid,in hotels,hotels "
            "paid,pernoite,pernoites,hospedagem,nationwide,varios "
            "estados,todo o pais,todo o brasil,all over the country,flights out,flights home,days a month at,days a "
            "month in,dias por mes no,dias por mes na,dias por mes em,dias por mes fora,anywhere in the us,anywhere in "
            "the uk,anywhere in "
            "the country,at client sites,at "
            "customer sites,em clientes de todo") ||
        sentence.names(
            "travel industry,travel allowance,travel insurance,travel expenses,travel discount*,travel company,"
            "travel agency,hotel chain,hotel group,rede de hoteis,season ticket,vale transporte,business travel "
            "platform"))
      continue;
    const std::string& text = sentence.text();
    size_t at = std::string::npos, end = 0;
    for (const std::string_view word :
         {" travel", " viag", " viaj", " on the road", " fly out", " na estrada", " another city", " weeks",
          " offshore", " embarcado", " alojamento", " away from home", " nights away", " outra", " fora de casa",
          " hotel", " pernoite", " hospedagem"})
      if (const size_t found = text.find(word); found < at) at = found, end = found + word.size();
    int64_t most = 0;
    for (const Match& match : share.findAll(text)) most = std::max(most, text::integer(match[1]).value_or(0));
    const bool often = sentence.names(
        "every other week,every second week,dias por mes,days a month,every week,each week,weekly,most "
        "weeks,frequent,frequently,extensive,extensively,constant,constantly,regularly,"
        "regular travel,heavy travel,weeks away,weeks at,weeks on,weeks each,weeks abroad,months abroad,assignments "
        "abroad,fly in fly out,offshore,embarcado,alojamento,weeks a "
        "month,days a week,toda semana,todas as semanas,semanais,semanalmente,"
        "frequente,frequentes,frequentemente,constantes,constante,maior parte,retorno na sexta,volta na sexta,return "
        "on "
        "friday,back on friday,nights a week,noites por semana");
    const bool seldom = sentence.names(
        "occasional,occasionally,once a year,twice a year,times a year,a year,per year,once a quarter,quarterly,rarely,"
        "minimal,little travel,ocasional,ocasionais,ocasionalmente,por ano,ao ano,por semestre,por trimestre,"
        "esporadicas,esporadica,raras,curtas");
    if (often || (most >= 25 && most <= 100))
      much = true;
    else if (seldom || most > 0 || posting.denies(text, at, end))
      little = true;
    else
      open = true;
  }
  return much ? Says::yes : little ? Says::no : open ? Says::maybe : Says::nothing;
}

// Kinds of contracts. The words of `loosely` are also said of other people and of products: they count where nothing
// but the contract is named, as in a title.
struct Contract {
  std::string_view plainly, loosely;
};
constexpr Contract permanent{
    "clt,carteira assinada,permanent,regular employee,regular full time,prazo indeterminado,vaga efetiva,contratacao "
    "efetiva,efetivacao,vinculo empregaticio,full time employee",
    "efetivo,efetiva"};
constexpr Contract passing{
    "sem vinculo,sem carteira,por diaria,diaria de,como associad*,advogad* associad*,seasonal,per diem,day to day "
    "supply,until the end of "
    "the,diarista,temporada,contrato "
    "de safra,pj,pessoa juridica,mediante nota,mediante emissao de nota,emissao de nota fiscal,contra nota,cnpj "
    "ativo,ter "
    "cnpj,com "
    "cnpj,possuir cnpj,independent contractor*,as a contractor,1099,b2b contract,contract role,contract "
    "position,contract "
    "to hire,temp to hire,contract basis,freelance basis,umbrella company,fixed term,contrato temporario,vaga "
    "temporaria,prazo determinado,maternity cover,parental leave cover,to cover maternity,to cover parental,cover for "
    "maternity,month contract,month appointment,month role,month position,month assignment,month "
    "secondment,substituicao "
    "de licenca,contrato por projeto,contrato de * meses,zero hours,prestacao de servicos,mei,como cooperad*,limited "
    "to * "
    "months,limited to * year*,limited to one year,"
    "contract of * months,period of * months,duration of * months,position is limited",
    "contractor*,contract,freelance*,autonomo,autonoma,cooperado*,temporary,temp,temporario,temporaria,interim,day "
    "rate"};

// Whether a posting is for a contract of one kind, and not also for one of the other.
Says contractIn(const Sentences& posting, const Contract& refused, const Contract& wanted) {
  if (&wanted == &permanent && posting.forMonths())
    return posting.of(wanted.plainly) == Says::yes ? Says::maybe : Says::yes;
  Says other = std::max(posting.of(refused.plainly), posting.of(refused.loosely, 6));
  for (const Words& sentence : posting.all())  // "This is a temporary assignment of twelve weeks"
    if (sentence.names(
            "this is a,this is an,position is,role is,post is,job is,vaga e,contratacao,regime,modalidade") &&
        sentence.names(refused.loosely) && !sentence.names(wanted.plainly))
      other = std::max(other, Says::yes);
  if (other < Says::maybe && &wanted == &permanent &&  // "Until September, while we change systems."
      std::ranges::any_of(posting.all(), [](const Words& sentence) {
        return sentence.text().starts_with(" until ") || sentence.text().starts_with(" ate ");
      }))
    other = Says::maybe;
  if (other < Says::maybe) return Says::no;
  // "CLT ou PJ": one sentence that names both leaves it open.
  if (std::ranges::any_of(posting.all(), [&](const Words& sentence) {
        return sentence.names(refused.plainly) && sentence.names(wanted.plainly) &&
               !sentence.names("sem vinculo,sem carteira,not permanent,no permanent");
      }))
    return Says::maybe;
  return posting.of(wanted.plainly) == Says::yes ? Says::no : other;
}

// Whether a posting sponsors visas.
Says visaIn(const Sentences& posting) {
  Says said = Says::nothing;
  for (const Words& sentence : posting.all()) {
    if (sentence.names(
            "permanent right to work,unrestricted right to work,unrestricted work authorization,without "
            "sponsorship,without visa sponsorship,without requiring sponsorship,citizens only,only citizens,"
            "must be a citizen,us citizen*,u s citizen*,uk nationals,british nationals,citizenship,clearance,"
            "indefinite leave,sem necessidade de visto"))
      return Says::no;
    if (!sentence.names("sponsor*,visa,visas,visto,vistos,patrocin*,permit,permits,blue card")) continue;
    if (sentence.names("case by case,not guaranteed,may be,may,might,considered,exceptional,depending,possibly,caso a "
                       "caso,pode ser,avaliad*")) {
      said = std::max(said, Says::maybe);
      continue;
    }
    size_t at = std::string::npos;
    for (const std::string_view word : {" sponsor", " visa", " visto", " patrocin", " permit", " blue card"})
      at = std::min(at, sentence.text().find(word));
    const size_t end = sentence.text().find(' ', at + 1);
    if (posting.denies(sentence.text(), at, end)) return Says::no;
    if (sentence.names(
            "sponsor*,patrocin*,visa support,permit,permits,blue card,visas yes,visa yes,help with your visa,"
            "help with visas,happy to,glad to,we offer"))
      said = Says::yes;
  }
  return said;
}

// How many days of a week a text wants one in the office: "two days a week in our office", "Tuesdays and Wednesdays we
// are together at our office". 0: it doesn't say so plainly, as where it counts the days at home, too.
int officeDaysIn(const Words& sentence) {
  static const Pattern count(
      R"( (?:(one|um|1)|(two|dois|2)|(three|tres|3)|(four|quatro|4)|(five|cinco|5)) (?:(?:fixed |set )?office days? |(?:days?|dias?) (?:a week |per week |each week |por semana )?(?:in|at|on|no|na|de) (?:the |our |nosso |o )?(?:\pL+ )?(?:offices?|site|escritorio|presencial)))");
  if (const auto found = count.find(sentence.text()))
    for (int i = 1; i <= 5; ++i)
      if (found->has(size_t(i))) return i;
  static const Pattern through(R"( (?:monday|segunda|tuesday|terca)s? (?:feira )?(?:to|through|a|ate) )");
  if (!sentence.names("office,offices,on site,onsite,in person,escritorio,presencial") ||
      sentence.names("home,remote,remotely,casa,remoto") || through.matches(sentence.text()))
    return 0;
  int named = 0;
  for (const std::string_view day :
       {"monday,mondays,segunda,segundas", "tuesday,tuesdays,terca,tercas", "wednesday,wednesdays,quarta,quartas",
        "thursday,thursdays,quinta,quintas", "friday,fridays,sexta,sextas"})
    named += sentence.names(day);
  return named;
}

// ---- what the candidate says --------------------------------------------------------------------------------------

// The parts of his text that refuse something: "a short trip is fine, but no travel every week" has one.
std::vector<std::string> refusals(std::string_view wishes) {
  static const Pattern end(R"((?i)[.;!\n]+\s*|,?\s+(?:but|however|mas|porém)\s+)");
  // "I will not relocate and I will not sell"
  static const Pattern second(R"((?i)\s+(?:and|e)\s+(I|no|not|não|nada|sem)\s)");
  const std::string apart =
      second.replaceAll(wishes, [](const Match& match) { return fmt::format(". {} ", match[1]); });
  std::vector<std::string> parts;
  for (const std::string_view part : end.split(apart)) {
    const Words words(part);
    if (text::isBlank(part) || (words.names("is fine,are fine,is ok,are ok,no problem,is okay,tudo bem,sem problema,"
                                            "tanto faz,indiferente,don t mind,either is,either way")))
      continue;
    parts.emplace_back(text::trim(part));
  }
  return parts;
}

// What he can't do without, or empty.
std::string needIn(std::string_view wish) {
  static const Pattern need(
      R"((?i)(?:\b(?:no|not|never|nothing|nada|não|nenhuma?)\b.*\b(?:without|unless|sem)\b|\b(?:I need|must have|need|needs|preciso(?: de)?|exijo|faço questão de)\b)\s+(.+)$)");
  const auto match = need.find(wish);
  return match ? std::string((*match)[1]) : std::string();
}

// What is left of "No companies with open-plan offices" to look for: its words of weight.
std::vector<std::string> thingsIn(std::string_view refusal) {
  std::vector<std::string> things;
  for (const std::string_view piece : text::splitWhere(refusal, [](char32_t c) { return c == ',' || c == '/'; })) {
    static const Pattern before(
        R"((?i)^(?:(?:and|or|e|ou|nem|i|eu|won't|don't|can't|cannot|refuse|no|not|never|nothing|without|não|nada|sem|nunca|want|accept|will|can|longer|do|to|go|back|selling|quero|aceito|posso|vou|voltar|a|para|trabalhar|trabalho|work|working|with|for|com|in|em|de|any|jobs?|companies|company|empresas?|vagas?|roles?)\s+)+)"),
        behind(R"((?i)\s+(?:for|because|due|por|pois|porque|please|por favor|only|jobs?|work|companies|roles?)\b.*$)");
    std::string thing(text::trim(before.replaceAll(text::trim(piece), "")));
    thing = behind.replaceAll(thing, "");
    if (text::characters(thing) > 2 && text::fields(thing).size() <= 4) things.push_back(std::move(thing));
  }
  return things;
}

// One posting held against what the candidate refuses.
class Comparison {
 public:
  Comparison(const jobs::Job& job, const profile::Profile& profile, const Speech& say)
      : job_(job), profile_(profile), say_(say), posting_(job) {}

  Conditions result() {
    for (const profile::Answer& answer : profile_.Answers)
      if (answer.Key == "willing_to_travel" && Words(answer.Text).names("no,never,rarely,nao,nunca,raramente"))
        travels_ = false;
    for (const std::string& refusal : refusals(profile_.Preferences.Dealbreakers)) refuses(refusal);
    if (!travels_) object(travelIn(posting_), "the amount of travel", "quanto se viaja");
    if (profile_.Preferences.NeedsSponsorship) sponsorship();
    return std::move(result_);
  }

 private:
  void refuses(const std::string& refusal) {
    const Words words(refusal);
    const bool measured =
        words.names("more than,less than,mais de,mais que,menos de,at most,no maximo,too much,too many");
    if (const int most = measured ? officeDaysIn(words) : 0) return officeDays(most);
    // How far it is, no posting tells. Another town may be next door.
    static const Pattern distance(
        R"((?i)\b\d+ ?(?:km|kilomet\pL+|quil[oô]metros?|miles?|minutes?|minutos?|min)\b|\b(?:commut\pL+|distance|distância)\b)");
    if (distance.matches(refusal)) return wayToWork();
    const bool only = words.names("only,so,somente,apenas,exclusivamente,must be,precisa ser,tem que ser");
    bool understood = words.names("visa,visas,sponsor*,visto,patrocin*");  // asked for with the sponsorship
    if (words.names(travelWords)) travels_ = false, understood = true;
    understood |= kindOfContract(words, only);
    understood |= knownSubjects(words, measured);
    // "No jobs without paid holiday", "I need one fixed day off": only a posting that denies it breaks this.
    if (const std::string need = needIn(refusal); !need.empty()) return object(posting_.deniesThing(need), need, need);
    // "Só remoto" refuses all else: where he works is judged with the place.
    if (understood || (only && !words.names("no,not,nao,sem"))) return;
    // A whole sentence of his is never found word by word. Where the posting speaks of the same, he must look himself.
    const auto things = thingsIn(refusal);
    if (!things.empty() && words.names("no,not,never,nothing,without,t,nao,nada,sem,nunca,nem")) {
      for (const std::string& thing : things) object(posting_.ofThing(thing), thing, thing);
      return;
    }
    const Says said = posting_.ofThing(refusal);
    object(std::min(said, Says::maybe), refusal, refusal);
    if (said == Says::nothing) result_.Unjudged.push_back(refusal);
  }

  void officeDays(int most) {
    int days = 0;
    for (const Words& sentence : posting_.all()) days = std::max(days, officeDaysIn(sentence));
    const Words place(job_.Location);
    if (days > 0 || !place.names("remote,remoto") || place.names("hybrid,hibrido"))
      object(days == 0     ? Says::maybe
             : days > most ? Says::yes
                           : Says::no,
             "the days in the office", "os dias no escritório");
  }

  void wayToWork() {
    const std::string_view town =
        text::trim(std::string_view(job_.Location).substr(0, job_.Location.find_first_of(",(-/")));
    const auto mode = judge::InferWorkMode(judge::WithDescribedWorkMode(job_).WorkMode, {job_.Location, job_.Title});
    if (mode != judge::Remote && (town.empty() || !Words(profile_.Basics.Location).has(town)))
      object(Says::maybe, "how far away it is", "a que distância fica");
  }

  // Whether the refusal speaks of it.
  bool kindOfContract(const Words& words, bool only) {
    const bool refusesPermanent = words.names("clt,permanent,carteira assinada") && !only &&
                                  words.names("no,not,nao,sem") && !words.names(passing.plainly);
    const bool wantsPassing = refusesPermanent || (only && words.names("pj,contractor,freelance,contract work"));
    const bool speaksOfIt =
        wantsPassing || words.names(passing.plainly) || words.names(passing.loosely) ||
        words.names("permanent,clt,carteira assinada,contract,contracts,contrato*,temporary,temporario,cooperativa");
    if (speaksOfIt)
      object(wantsPassing ? contractIn(posting_, permanent, passing) : contractIn(posting_, passing, permanent),
             "the kind of contract", "o tipo de contrato");
    return speaksOfIt;
  }

  // The same for nights, weekends and what else many refuse. `measured`: "not more than one week in four". How much is
  // too much, only he can tell.
  bool knownSubjects(const Words& words, bool measured) {
    bool speaksOfOne = false;
    for (const Subject& subject : Subjects) {
      if (!words.names(subject.refused)) continue;
      speaksOfOne = true;
      if (&subject == Subjects && posting_.overnight())
        object(Says::yes, subject.english, subject.portuguese);
      else if (&subject == Subjects && posting_.endsLate())
        object(Says::maybe, "work in the evening", "trabalho à noite");
      const Says said = posting_.of(subject.stated, std::string::npos, true);
      object(measured ? std::min(said, Says::maybe) : said, subject.english, subject.portuguese);
      if (said == Says::nothing && posting_.touches(subject.touched))
        object(Says::maybe, subject.english, subject.portuguese);
    }
    return speaksOfOne;
  }

  void sponsorship() {
    const Says said = visaIn(posting_);
    if (said == Says::yes)
      result_.Kept.push_back(say_("It sponsors visas.", "Ela patrocina vistos."));
    else if (said == Says::no)
      result_.Objections.push_back(
          {true, say_("It sponsors no visa, and you need one.", "Ela não patrocina visto, e você precisa de um.")});
    else
      result_.Objections.push_back({false, say_("You need a visa; ask whether it sponsors one.",
                                                "Você precisa de visto; pergunte se ela patrocina.")});
  }

  void object(Says said, std::string_view english, std::string_view portuguese) {
    if (said < Says::maybe) return;
    const bool breaks = said == Says::yes;
    const std::string text = (breaks ? say_("It breaks a condition of yours: ", "Contraria uma condição sua: ")
                                     : say_("Ask about a condition of yours: ", "Pergunte sobre uma condição sua: ")) +
                             say_(english, portuguese) + ".";
    if (std::ranges::find(result_.Objections, text, &Objection::Text) == result_.Objections.end())
      result_.Objections.push_back({breaks, text});
  }

  const jobs::Job& job_;
  const profile::Profile& profile_;
  const Speech& say_;
  const Sentences posting_;
  bool travels_ = true;
  Conditions result_;
};

}  // namespace

Conditions Compare(const jobs::Job& job, const profile::Profile& profile, const Speech& say) {
  return Comparison(job, profile, say).result();
}

}  // namespace quillon::standins
