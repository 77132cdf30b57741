#include "service/conditions.h"

#include <algorithm>
#include <set>

#include "base/pattern.h"
#include "base/text.h"

namespace quillon::standins {
namespace {

// ---- what a posting says of a subject -----------------------------------------------------------------------------

enum class Says { nothing, no, maybe, yes };

class Sentences {
 public:
  explicit Sentences(const jobs::Job& job) {
    static const Pattern dotted(R"(\b(\pL)\.(\pL)\.)");  // "U.S. citizens" is one sentence
    std::string whole = text::replaceAll(
        dotted.replaceAll(job.Title + "\n" + job.Location + "\n" + job.EmploymentType + "\n" + job.DescriptionText,
                          [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); }),
        "%", " percent");
    // A "banco de dados" is no bank.
    static const Pattern otherBanks(R"((?i)\bbancos? de (?:dados|horas|talentos)\b)");
    whole = otherBanks.replaceAll(whole, " ");
    static const Pattern late(  // "das 14h às 22h20", "3:00 pm to 11:30 pm"
        R"((?i)(?:às|até|to|until|–|-)\s*(?:2[1-3](?:h|:\d\d)|(?:9|10|11|12)(?:[:.]\d\d)?\s*p\.?m))");
    endsLate_ = late.matches(whole);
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

  // `most`: only in sentences of at most so many words.
  Says of(std::string_view phrases, size_t most = std::string::npos) const {
    Says said = Says::nothing;
    for (const Words& sentence : all_)
      if (most == std::string::npos || text::fields(sentence.text()).size() <= most)
        for (const std::string_view phrase : text::split(phrases, ",")) {
          const size_t at = sentence.find(phrase);
          if (at == std::string::npos) continue;
          const size_t end = sentence.text().find(' ', at + std::max<size_t>(1, text::trimRightOf(phrase, "*").size()));
          const Says here = denies(sentence.text(), at, end) ? Says::no
                            : sentence.names(vague)          ? Says::maybe
                                                             : Says::yes;
          said = std::max(said, here);
        }
    return said;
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

  static constexpr std::string_view vague =
      "case by case,not guaranteed,may be,might,considered,exceptional,exceptionally,depending on,depends on,to be "
      "agreed,to be defined,em definicao,a definir,a combinar,sera combinado,conforme "
      "a,eventual,eventuais,eventualmente,"
      "occasionally,occasional,ou";

 private:
  std::vector<Words> all_;
  bool portuguese_ = false, endsLate_ = false;
};

// ---- subjects -----------------------------------------------------------------------------------------------------

// What people refuse, in their own words, and how postings say it.
struct Subject {
  std::string_view refused, stated;
  std::string_view english, portuguese;
};
constexpr Subject subjects[] = {
    {"night*,evening*,noite,noites,day shift*,days only,daytime,noturn*,madrugada*,horario comercial",
     "night post,night shift*,night duty,night duties,night work*,nights a week,nights per week,work* nights,nights "
     "included,including nights,nights and weekends,"
     "rotating nights,overnight shift*,noturno*,noturna*,madrugada*,"
     "permanent night*,second shift,third shift,late shift*,evening shift*,turno da noite,segundo turno,terceiro turno",
     "night work", "trabalho à noite"},
    {"weekend*,saturday*,sunday*,fim de semana,fins de semana,finais de semana,sabado*,domingo*",
     "weekend*,saturday*,sunday*,fim de semana,fins de semana,finais de semana,sabado*,domingo*,escala 6x1,6x1",
     "work at weekends", "trabalho em fins de semana"},
    {"on call,standby,stand by,pager,plantao,plantoes,sobreaviso",
     "on call,standby rota,stand by rota,pager,plantao,plantoes,sobreaviso", "on-call duty", "plantão"},
    {"shift work,rotating shift*,turnos,escala",
     "shift work,rotating shift*,shift pattern,shifts run,turnos,escala 12x36,"
     "12x36,turno rotativo",
     "shift work", "trabalho em turnos"},
    {"overtime,hora extra,horas extras", "overtime,hora extra,horas extras", "overtime", "horas extras"},
    {"gambling,betting,casino*,apostas,bets,aposta,jogos de azar,cassino*,igaming",
     "gambling,betting,casino*,apostas,bets,jogos de azar,cassino*,igaming,sportsbook*,bookmaker*,poker,wager*,lottery,"
     "apostador*,slot games,online slots",
     "gambling", "apostas"},
    {"tobacco,cigarette*,vap*,tabaco,cigarro*,fumo",
     "tobacco,cigarette*,vape*,vaping,nicotine,tabaco,cigarro*,nicotina", "tobacco", "tabaco"},
    {"alcohol,alcool,bebidas alcoolicas",
     "brewery,breweries,distillery,spirits brand*,alcoholic drinks,cervejaria*,"
     "bebidas alcoolicas,destilaria*",
     "alcohol", "bebidas alcoólicas"},
    {"weapon*,arms,defence,defense,military,armas,armamento*,militar*",
     "weapon*,missile*,munition*,defence,defense,military,armed forces,armamento*,militar*,forcas armadas,belic*",
     "arms and defence", "armas e defesa"},
    {"religio*,church,faith based,igreja",
     "religio*,church,faith based,catholic,christian,prayer,islamic,jewish,igreja,catolic*,evangelic*,crista",
     "religion", "religião"},
    {"politic*,partido*,eleic*,eleitor*,election*",
     "political,politics,election*,electoral,eleitora*,eleic*,partido*,campanha politica,lobby*", "politics",
     "política"},
    {"animal testing,animal experiments,testes em animais,slaughter*,abate",
     "animal testing,animal studies,in vivo,testes em animais,slaughter*,abatedouro*,abate", "harm to animals",
     "sofrimento de animais"},
    {"drive,driving,dirijo,dirigir,carro",
     "driving licence,driver s license,drivers license,own car,own vehicle,carro proprio,veiculo proprio,cnh",
     "driving", "dirigir"},
    {"startup*,start up*", "startup*,start up*,seed round,series a", "startups", "startups"},
    {"advertis*,adtech,ad tech,publicidade",
     "ad exchange,adtech,ad tech,programmatic,advertis*,media buyers,publicidade,midia programatica", "advertising",
     "publicidade"},
    {"crypto*,cripto*,blockchain,web3,nft*", "crypto*,cripto*,blockchain,web3,bitcoin,nft*,defi", "cryptocurrency",
     "criptomoedas"},
    {"fossil*,oil,petroleo,coal,carvao",
     "fossil fuel*,oil and gas,oil gas,oilfield*,refinery,refineries,petroleo,coal,"
     "refinaria*,carvao",
     "fossil fuels", "combustíveis fósseis"},
    {"agency,agencies,staffing,terceirizad*,agencia*",
     "agency work*,agency nurse*,agency staff*,agency shift*,agency role*,temp agency,staffing,recruitment "
     "agency,employment agency,on behalf of our client,our client is,"
     "through our agency,through the agency,nosso cliente,terceirizad*",
     "work through an agency", "trabalho por agência"},
    {"commission*,comissao,comissoes,comissionad*",
     "commission only,only commission,100 commission,purely commission,apenas comissao,somente comissao,100 comissao,"
     "so comissao,comissionamento puro,sem salario fixo,sem fixo,ganhos ilimitados,no base salary,unlimited earnings",
     "pay by commission alone", "pagamento só por comissão"},
    {"cold call*,telemarketing,door to door,porta a porta,telefone frio",
     "cold call*,telemarketing,door to door,porta a porta,outbound calls,ligacoes frias,prospeccao ativa",
     "cold calling", "prospecção por telefone"},
    {"relocat*,move house,moving house,mudar de cidade,mudo de cidade,mudanca de cidade,mudar de estado",
     "relocation required,relocation is required,must relocate,willing to relocate,required to relocate,mudanca de "
     "cidade,disponibilidade para mudanca,disponibilidade para morar,necessario mudar",
     "moving to another town", "mudança de cidade"}};

constexpr std::string_view travelWords =
    "travel*,viagem,viagens,viajar,viajo,viaje,on the road,trips,estrada,fly out,flights,home every,home each,away "
    "from home,nights away,fora de casa,dormir em casa,embarcado,offshore";

// How much a posting wants one to travel: nothing, now and then (no), as it comes (maybe), or much (yes). Once it says
// that it is little, the word alone means no more.
Says travelIn(const Sentences& posting) {
  bool much = false, little = false, open = false;
  static const Pattern share(R"( (\d{1,3}) (?:percent|por cento) )");
  for (const Words& sentence : posting.all()) {
    if (!sentence.names(
            "travel,traveling,travelling,viagem,viagens,viajar,on the road,fly out,na estrada,another city,away "
            "from home,nights away,outra cidade,outras cidades,weeks away,weeks at,weeks on,fly in fly "
            "out,offshore,embarcado,alojamento,fora de casa") ||
        sentence.names(
            "travel industry,travel allowance,travel insurance,travel expenses,travel discount*,travel company,"
            "travel agency,season ticket,vale transporte,business travel platform"))
      continue;
    const std::string& text = sentence.text();
    size_t at = std::string::npos, end = 0;
    for (const std::string_view word :
         {" travel", " viag", " viaj", " on the road", " fly out", " na estrada", " another city", " weeks",
          " offshore", " embarcado", " alojamento", " away from home", " nights away", " outra", " fora de casa"})
      if (const size_t found = text.find(word); found < at) at = found, end = found + word.size();
    int64_t most = 0;
    for (const Match& match : share.findAll(text)) most = std::max(most, text::integer(match[1]).value_or(0));
    const bool often = sentence.names(
        "every week,each week,weekly,most "
        "weeks,frequent,frequently,extensive,extensively,constant,constantly,regularly,"
        "regular travel,heavy travel,weeks away,weeks at,weeks on,fly in fly out,offshore,embarcado,alojamento,weeks a "
        "month,days a week,toda semana,todas as semanas,semanais,semanalmente,"
        "frequente,frequentes,frequentemente,constantes,constante,maior parte");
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
    "pj,pessoa juridica,mediante nota,mediante emissao de nota,emissao de nota fiscal,contra nota,cnpj ativo,ter "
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
  const Says other = std::max(posting.of(refused.plainly), posting.of(refused.loosely, 6));
  if (other < Says::maybe) return Says::no;
  // "CLT ou PJ": one sentence that names both leaves it open.
  if (std::ranges::any_of(posting.all(), [&](const Words& sentence) {
        return sentence.names(refused.plainly) && sentence.names(wanted.plainly);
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
    if (sentence.names("sponsor*,patrocin*,visa support,permit,permits,blue card")) said = Says::yes;
  }
  return said;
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
    if (text::isBlank(part) || (words.names("is fine,are fine,is ok,are ok,no problem,is okay,tudo bem,sem problema")))
      continue;
    parts.emplace_back(text::trim(part));
  }
  return parts;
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

}  // namespace

Conditions Compare(const jobs::Job& job, const profile::Profile& profile, const Speech& say) {
  const Sentences posting(job);
  Conditions result;
  const auto object = [&](Says said, std::string_view english, std::string_view portuguese) {
    if (said < Says::maybe) return;
    const std::string subject = say(english, portuguese);
    Objection objection{
        said == Says::yes,
        said == Says::yes
            ? say("It breaks a condition of yours: ", "Contraria uma condição sua: ") + subject + "."
            : say("Ask about a condition of yours: ", "Pergunte sobre uma condição sua: ") + subject + "."};
    if (std::ranges::none_of(result.Objections, [&](const Objection& other) { return other.Text == objection.Text; }))
      result.Objections.push_back(std::move(objection));
  };
  const profile::Preferences& wishes = profile.Preferences;

  bool travels = true;
  for (const profile::Answer& answer : profile.Answers)
    if (answer.Key == "willing_to_travel" && Words(answer.Text).names("no,never,rarely,nao,nunca,raramente"))
      travels = false;
  for (const std::string& refusal : refusals(wishes.Dealbreakers)) {
    const Words words(refusal);
    bool understood = false;
    if (words.names(travelWords)) travels = false, understood = true;
    if (words.names("visa,visas,sponsor*,visto,patrocin*")) understood = true;  // asked for below
    const bool measured =
        words.names("more than,less than,mais de,mais que,menos de,at most,no maximo,too much,too many");
    const bool only = words.names("only,so,somente,apenas,exclusivamente,must be,precisa ser,tem que ser");
    const bool refusesPermanent = words.names("clt,permanent,carteira assinada") && !only &&
                                  words.names("no,not,nao,sem") && !words.names(passing.plainly);
    if (refusesPermanent || (only && words.names("pj,contractor,freelance,contract work"))) {
      object(contractIn(posting, permanent, passing), "the kind of contract", "o tipo de contrato");
      understood = true;
    } else if (words.names(
                   "permanent,clt,carteira assinada,contract,contracts,contrato*,temporary,temporario,cooperativa") ||
               words.names(passing.plainly) || words.names(passing.loosely)) {
      object(contractIn(posting, passing, permanent), "the kind of contract", "o tipo de contrato");
      understood = true;
    }
    for (const Subject& subject : subjects)
      if (words.names(subject.refused)) {
        understood = true;
        if (&subject == subjects && posting.endsLate()) object(Says::maybe, "work in the evening", "trabalho à noite");
        // "Not more than one week in four": how much is too much, only he can tell.
        object(measured ? std::min(posting.of(subject.stated), Says::maybe) : posting.of(subject.stated),
               subject.english, subject.portuguese);
      }
    // "Só remoto" refuses all else: where he works is judged with the place.
    if (understood || (only && !words.names("no,not,nao,sem"))) continue;
    // A whole sentence of his is never found word by word. Where the posting speaks of the same, he must look himself.
    const auto things = thingsIn(refusal);
    if (things.empty() || !words.names("no,not,never,nothing,without,t,nao,nada,sem,nunca,nem"))
      object(std::min(posting.ofThing(refusal), Says::maybe), refusal, refusal);
    else
      for (const std::string& thing : things) object(posting.ofThing(thing), thing, thing);
  }
  if (!travels) object(travelIn(posting), "the amount of travel", "quanto se viaja");

  if (wishes.NeedsSponsorship) {
    const Says said = visaIn(posting);
    if (said == Says::yes)
      result.Kept.push_back(say("It sponsors visas.", "Ela patrocina vistos."));
    else if (said == Says::no)
      result.Objections.push_back(
          {true, say("It sponsors no visa, and you need one.", "Ela não patrocina visto, e você precisa de um.")});
    else
      result.Objections.push_back({false, say("You need a visa; ask whether it sponsors one.",
                                              "Você precisa de visto; pergunte se ela patrocina.")});
  }
  return result;
}

}  // namespace quillon::standins
