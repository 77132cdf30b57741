#include "service/limits.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/reasons.h"
#include "judge/values.h"
#include "service/speech.h"

namespace quillon::standins {

const ContractKind Permanent{
    "clt,carteira assinada,permanent,regular employee,regular full time,prazo indeterminado,vaga efetiva,vaga e "
    "efetiva,contratacao efetiva,efetivacao,vinculo empregaticio,full time employee",
    "efetivo,efetiva"};
const ContractKind Passing{
    "sem vinculo,sem carteira,por diaria,diaria de,como associad*,advogad* associad*,seasonal,per diem,prn,day to day "
    "supply,until the end of the,diarista,temporada,contrato de safra,pj,pessoa juridica,mediante nota,mediante "
    "emissao "
    "de nota,emissao de nota fiscal,contra nota,cnpj ativo,ter cnpj,com cnpj,possuir cnpj,independent "
    "contractor*,as a contractor,1099,b2b contract,contract role,contract position,contract to hire,temp to hire,"
    "contract basis,freelance basis,umbrella company,fixed term,contrato temporario,vaga temporaria,prazo "
    "determinado,maternity cover,parental leave cover,to cover maternity,to cover parental,cover for maternity,month "
    "contract,month appointment,month role,month position,month assignment,month secondment,substituicao de "
    "licenca,contrato por projeto,contrato de * meses,zero hours,month engagement,month project,month placement,month "
    "cover,month stint,month term,projeto de * meses,vaga de * meses,prestacao de servicos,mei,como cooperad*,limited "
    "to * "
    "months,limited to * year*,limited to one year,contract of * months,period of * months,duration of * "
    "months,position is limited",
    "contractor*,contract,freelance*,autonomo,autonoma,cooperado*,temporary,temp,temporario,temporaria,interim,day "
    "rate"};

namespace {

constexpr std::string_view contractWords =
    "permanent,clt,carteira assinada,contract,contracts,contrato*,temporary,temporari*,temp,temps,temping,cooperativa,"
    "contractor*,freelance*,freela*,pj,pessoa juridica,prn,per diem,fixed term,1099,autonom*";

constexpr std::string_view payWords =
    "salary,salario,wage*,pay,paid,pays,paying,pagar,pagando,rate,earn*,ganh*,money,dinheiro,fixo,base,bruto,liquido,"
    "gross,net,remunera*,incorporated,inc,full time,part "
    "time,reais,euro*,dollar*,pound*,hr,carteira,registro,adicional,"
    "beneficios,vale a pena,compensa,bother,look at,r";

constexpr std::string_view
    denials =
        "not,never,nothing,without,none,nor,t,dont,wont,cant,cannot,refuse,avoid,hate,nao,nada,sem,"
        "nunca,nem,nenhum,nenhuma,evito,recuso",
    limiting =
        "only,just,somente,apenas,exclusivamente,must be,has to be,have to be,precisa "
        "ser,tem que ser,want,quero,need,preciso,must have,exijo";
// How somebody refuses work among other things that he isn't or hasn't got: "I'm no driver" refuses nothing.
constexpr std::string_view refusing =
    "won t,wont,can t,cannot,cant,don t want,dont want,do not want,refuse,never again,any more,anymore,not "
    "interested,nao "
    "quero,nao posso,nao da,nao aceito,nao trabalho,nao vou,nao volto,nao faco,nunca mais,nem pensar";
constexpr std::string_view
    allowed =
        "fine,ok,okay,great,aceito,topo,suits,no problem,no issue,pode,podem,tudo bem,sem problema,tanto "
        "faz,indiferente,"
        "don t mind,either way,either is,can do,can be,vou bem,tranquilo,happy to,works for me",
    bounds = "more than,less than,at most,at least,up to,max*,min*,ate,pelo menos,mais de,menos de,acima,abaixo",
    wished =
        "lovely,would be nice,nice to have,not a must,no must,a plus,a bonus,love to,d "
        "love,adoraria,gosto de,seria um sonho,seria otimo,seria bom,nao faco questao,ideally,"
        "preferably,de preferencia,believe it or not";

// Words that tell nothing of what a sentence is about, and those that its numbers are counted in.
bool isPlain(const std::string& word) {
  static const Words words(
      "a an the i im m me my you it its s that this these those they them their we our who which what when where how "
      "to "
      "of in on at by for with from as into than then there here such too very any some all every each other others "
      "anything everything something no not never nothing without none nor neither cannot can t don dont won wouldn "
      "isn "
      "doesn didn will would could should may might must do does did done doing be is are am was were been being have "
      "has "
      "had having get gets got go goes going gone back take taking accept accepting want wants need needs work works "
      "working worked job jobs role roles position positions posting company companies employer employers firm firms "
      "place business businesses industry sector kind kinds type sort like only just really even more less most least "
      "much many longer again ever please thanks thank and or if unless so but both own ll re ve d long far near lead "
      "leading keep keeps keeping new people person one ones sell selling tech crowds includes make reasons "
      "per seja sejam pensar penso turno turnos shift shifts up down over under above below max maximum min minimum "
      "limit day days week weeks month months "
      "year years hour "
      "hours time times percent half full part weekly monthly daily base through via after during before until o os as "
      "um uma uns umas de "
      "do da dos das em ao aos as na nos nas por pelo pela pra para pro com sem que se eu meu minha meus minhas me mim "
      "voce ele "
      "ela eles elas isso isto esse essa este esta nao nada nunca nem nenhum nenhuma mais menos muito muita muitos "
      "muitas "
      "ja ainda mesmo so somente apenas e ou mas quero queria aceito posso vou da dar ser estar foi sou estou tem ter "
      "tenho trabalho trabalhar trabalhando emprego vaga vagas empresa empresas setor ramo tipo coisa coisas voltar "
      "interessa interesse ate maximo minimo acima abaixo partir cima dia dias semana semanas mes meses ano anos hora "
      "horas vez vezes x tempo toda todo todas todos fixo online the presencial presenciais longe perto olho look faco "
      "fazer us second third fourth other alternate exija exige exigem require requires requiring "
      "mandatory double dobro ida idas ir visit visits also tambem practice practices shop shops shorter longer");
  static const Pattern number(R"(^\d+(?:x\d+|h)?$)");
  return word.size() < 2 || words.has(word) || number.matches(word);
}

std::string without(const std::string& text, std::string_view phrases) {
  Words left(text);
  for (const std::string_view phrase : text::split(phrases, ",")) left = Words(left.without(phrase));
  return left.text();
}

// Its words that tell what it is about.
std::vector<std::string> weighty(std::string_view text, bool numbers = false) {
  std::vector<std::string> left;
  for (const std::string_view word : text::fields(text))
    if (const std::string one(word); !isPlain(one) || (numbers && text::integer(one))) left.push_back(one);
  return left;
}

bool isPortuguese(const Words& words) {  // "no" is no denial there
  return words.names(
      "nao,somente,de,da,dos,por,para,pra,em,na,nos,que,ou,mas,um,uma,maximo,minimo,nem,sem,trabalho,viagem,quero,"
      "aceito");
}

class Reader {
 public:
  Reader(std::string_view wishes, bool among) : among_(among) {
    static const Pattern end(R"([.;!?]+(?:\s+|$)|\n|•)");
    for (const std::string_view sentence : end.split(wishes))
      if (!text::isBlank(sentence)) {
        static const Pattern only(R"((?i)(?:^|\s)só\s|^\s*so\s)");  // without its accent it is an English word, too
        read(text::trim(only.replaceAll(sentence, " somente ")));
      }
  }
  Limits found() {
    // Whoever names a price for contracts takes them.
    if (std::ranges::any_of(found_.All, [](const Limit& limit) { return limit.Contract == Limit::contractor; }))
      std::erase_if(found_.All, [](const Limit& limit) { return limit.Is == Limit::employed; });
    return std::move(found_);
  }

 private:
  void read(std::string_view sentence) {
    const Words words(sentence);
    portuguese_ = isPortuguese(words);
    static const Pattern condition(R"((?i)^(?:if|se|caso)\s)"),
        clause(R"((?i),?\s+(?:but|however|though|mas|porém)\s+)"),
        // "On call is OK if it's no more than 1 week in 5" sets one condition: on call only up to that.
        upTo(
            R"((?i)(?:\s(?:is|are))?(?:\s(?:ok|okay|fine))?,?\s(?:so long as|as long as|desde que|contanto que|provided(?: that)?|only if|somente se|if|se)\s(\D*\d))"),
        takes(R"((?i)\b(?:aceito|topo|i take|i accept)\s)");
    if (condition.matches(sentence) &&
        words.names(allowed)) {  // "If agency but after 12 weeks is permanent than can be"
      for (size_t i = first_; i < found_.All.size(); ++i) unless(found_.All[i], sentence);
      return;
    }
    first_ = found_.All.size();
    understood_ = explained_ = false;
    const std::string counted = WithDigits(sentence);
    std::string joined =
        upTo.replaceAll(counted, [](const Match& match) { return fmt::format(" somente {}", match[1]); });
    if (joined != counted) joined = takes.replaceAll(joined, "");
    for (const std::string_view part : clause.split(joined)) clauseOf(part);
    if (!understood_ && !explained_ && !among_) found_.Open.emplace_back(sentence);
  }

  void clauseOf(std::string_view clause) {
    onlyThese_ = false;
    static const Pattern exception(
        R"((?i),?\s*\b(?:except(?: for)?|unless|exceto|a não ser(?: que| se)?|salvo|só se|only if|menos se|somente se)\s+(.+)$)"),
        piece(R"((?i)\s*,\s+(?:(?:and|or|nor|nem|ou|e)\s+)?|\s+/\s+|\s+(?:and|or|nor|ou|e|plus)\s+)"), digit(R"(\d)"),
        forJobs(R"((?i)\s(?:if|when|se for|quando)\s\D+$|^(?:como|as an?|for|if|se for|para)\s[^,\d]+,\s)");
    std::string_view exempt;
    if (const auto match = exception.find(clause); match && !digit.matches((*match)[1])) {
      exempt = (*match)[1];
      clause = clause.substr(0, match->start);
    }
    const Words whole(clause);
    if (whole.names(wished) || (whole.names(allowed) && !denies(whole))) {
      explained_ = true;
      return;
    }
    // "CLT ou PJ": he takes both.
    const bool both = whole.names(Permanent.plainly) && !denies(whole) &&
                      (whole.names(Passing.plainly) || whole.names(Passing.loosely));
    const size_t from = found_.All.size();
    bool denied = false;
    ofTeam_ = whole.names(portuguese_ ? "equipe,time" : "team") && !whole.names("company,companies,empresa,empresas");
    goesOn_ = false;
    // "€20 an hour if it's part time or temping": what follows tells for which jobs.
    const auto when = forJobs.find(clause);
    whichJobs_ = Words(when ? (*when)[0] : std::string_view());
    if (when) clause = when->start > 0 ? clause.substr(0, when->start) : clause.substr(when->end);
    for (const std::string_view part : piece.split(clause)) {
      denied |= denies(Words(part));
      if (!among_ || (denied && whole.names(refusing))) pieceOf(part, both);
      goesOn_ = true;
    }
    if (!exempt.empty())
      for (size_t i = from; i < found_.All.size(); ++i) unless(found_.All[i], exempt);
  }

  // One thing of "no nights, weekends or trips".
  void pieceOf(std::string_view said, bool bothContracts) {
    static const Pattern reason(
        R"((?i)\s(?:because|due to|since|for (?:health|family|personal|medical|religious)|por causa|porque|pois|já que|por motivo|por quest)\b.*$)");
    const std::string piece = reason.replaceAll(said, "");
    const Words words(piece);
    const bool refuses = denies(words), only = words.names(limiting) && !refuses;
    if (text::isBlank(piece)) return;
    if ((words.names(allowed) && !refuses) || words.names(wished)) return;
    static const Pattern digits(R"(\d)");
    // A visa is asked for with the sponsorship, and "remote only" is judged with the place.
    if (words.names("visa,visas,sponsor*,visto,patrocin*") ||
        (!refuses && words.names("remote,remoto,hybrid,hibrido,home office") && !digits.matches(piece))) {
      understood_ = true;
      return;
    }
    static const Pattern distance(R"((?i)\b\d+ ?(?:km|kilomet\pL+|quil[oô]metros?|miles?|minutes?|minutos?|min)\b)");
    if (distance.matches(piece) || (refuses && words.names("commut*,distance,distancia")))
      return add({.Is = Limit::distance});

    if (payIn(piece, words, refuses)) return;

    std::vector<const Subject*> subjects;
    const Subject* counted = nullptr;
    std::string left = Words(Counted(piece)).text();  // what no subject has explained yet
    for (const Subject& subject : Subjects) {
      const Words open(left);
      const bool amount = subject.counted != Measure::none && AmountIn(piece, subject.counted);
      // "Only nights" wants them, "only days" refuses them.
      const bool refused = open.names(subject.refused) && (!only || amount),
                 otherwise = open.names(subject.instead) && !refuses;
      if ((!refused && !otherwise) || (subject.onlyCounted && !amount)) continue;
      subjects.push_back(&subject);
      for (const std::string_view phrases : {subject.stated, subject.touched, subject.instead, subject.refused})
        left = without(left, phrases);
      if (amount && !otherwise && !counted) counted = &subject;
    }
    const bool contract = Words(left).names(contractWords) && !counted && !bothContracts;
    const auto rest = weighty(without(left, contract || bothContracts ? contractWords : ""));
    // A number that nobody has read: it may be much that he takes.
    static const Pattern number(R"( \d+ )");
    const bool unread = !counted && (number.matches(left) || words.names(bounds)), whole = rest.empty() && !unread;

    if (counted) {
      Limit limit{.Is = Limit::about, .About = counted, .Whole = whole};
      if (!bound(limit, *AmountIn(piece, counted->counted), words, refuses)) return;
      for (const Subject* other : subjects)
        if (other != counted) limit.For.push_back(other);
      return add(std::move(limit));
    }
    for (const Subject* subject : subjects) add({.Is = Limit::about, .About = subject, .Whole = whole});
    if (contract) {
      const bool permanent = words.names(Permanent.plainly), wantsNone = permanent ? refuses : only;
      add({.Is = wantsNone ? Limit::contractor : Limit::employed, .Whole = whole});
    }
    if (!subjects.empty() || contract || bothContracts || rest.empty()) return;

    // Nobody here knows what it is: his own words must do.
    const bool goesOn = found_.All.size() > first_;
    if (only) onlyThese_ = true;
    if (refuses) onlyThese_ = false;
    if (onlyThese_ && goesOn) {  // "and only in the north or the east"
      if (only) found_.All.back().Within = rest;
      return;
    }
    static constexpr std::string_view telling =
        "i,i m,im,i ve,my,they,we,he,it s,is,are,was,been,has,eu,ja,moro,tenho,sou,minha,meu,foi,tive,fui,fica,pra mim";
    if (goesOn_ && !refuses && words.names(telling)) return;  // why he says so
    static const Pattern without(R"((?i)\b(?:no|not|never|nothing|nada|não|nenhuma?)\b.*\b(?:without|sem)\b)");
    static const Pattern with(R"((?i)^(?:com|with)\s)");  // "above 15,000 and with paid holidays"
    const bool needed = without.matches(piece) || (goesOn && !refuses && with.matches(piece)) ||
                        (!refuses && words.names("need,needs,must have,preciso,exijo,faco questao"));
    if (onlyThese_ && !needed) return;  // "only machines"
    // "Not into Boston": a name says all.
    understood_ |= std::ranges::all_of(
        rest, [&](const std::string& word) { return text::contains(piece, judge::Capitalize(word)); });
    found_.All.push_back({.Is = needed ? Limit::need : Limit::own, .Whole = !unread, .Named = rest});
  }

  // "PJ só acima de 9 mil por mês", "nothing under 38k", "£16 an hour"
  bool payIn(std::string_view piece, const Words& words, bool refuses) {
    static const Pattern amount(R"((?i)[$€£]\s?\d|\b\d{4,}\b|\b\d+\s?(?:reais|euros?|dollars?|pounds?)\b)"),
        first(R"( (\d+) )");
    constexpr std::pair<std::string_view, int> times[] = {{"hour,hr,h,hourly,hora", 2080},
                                                          {"day,daily,dia,diaria", 260},
                                                          {"week,weekly,semana", 52},
                                                          {"month,monthly,mes", 12}};
    const auto named = std::ranges::find_if(times, [&](const auto& time) { return words.names(time.first); });
    const bool hourly = named == std::begin(times);
    if ((!amount.matches(piece) &&
         !(hourly && words.names("min*,at least,pelo menos,a partir,acima,under,below,menos"))) ||
        words.names("people,employees,staff,pessoas,funcionarios,colaboradores,km"))
      return false;
    static const Pattern sign(R"([$€£]\s*)");
    const std::string counted = Counted(sign.replaceAll(piece, " "));
    const auto number = first.find(counted);
    Subject pay{.counted = Measure::none, .least = true};
    Limit limit{.Is = Limit::pay, .About = &pay};
    const double value = number ? double(text::integer((*number)[1]).value_or(0)) : 0;
    if (value <= 0 ||
        (!bound(limit, {value, value}, words, refuses) && (refuses || words.names("max*,at most,up to,ate"))))
      return false;
    limit.About = nullptr;
    limit.Least = true;
    limit.Whole = weighty(without(without(counted, contractWords), payWords)).empty();
    if (!limit.Whole &&
        !words.names("salary,salario,pay,paid,pays,rate,wage*,earn*,ganh*,fixo,hour,hora,month,mes,year,ano"))
      return false;  // the budget of a customer
    limit.Value = value * (named == std::end(times) ? 1 : named->second);
    if (sign.matches(piece))  // read as it is in postings, where "$" alone has a meaning, too
      if (const auto money = judge::ParseMoneyRange(piece)) limit.Currency = money->Currency;
    const Words jobs(fmt::format("{} {}", words.text(), whichJobs_.text()));
    if (jobs.names("permanent,clt,carteira assinada,employee*,full time"))
      limit.Contract = Limit::employed;
    else if (jobs.names(contractWords) || jobs.names("part time"))
      limit.Contract = Limit::contractor;
    limit.Hourly = hourly;
    for (size_t i = first_; i < found_.All.size(); ++i)
      if (found_.All[i].Is == Limit::pay && found_.All[i].Hourly != hourly) limit.Either = found_.All[i].Either = true;
    add(std::move(limit));
    return true;
  }

  void add(Limit limit) {
    understood_ = true;
    found_.All.push_back(std::move(limit));
  }

  // From which value on, or up to which. False when that can't be told.
  bool bound(Limit& limit, Amount amount, const Words& words, bool refuses) const {
    const bool only = !refuses && (onlyThese_ || words.names("only,somente,apenas"));
    bool under = words.names(
             "under,less than,fewer than,below,smaller than,shorter than,menos de,menos que,abaixo de,menor*,"
             "before,antes de"),
         over = words.names(
             "more than,over,above,bigger than,longer than,mais de,mais que,acima de,maior*,after,depois de"),
         most = words.names("max*,at most,up to,ate,limit,no maximo"),
         least =
             words.names("min*,at least,a partir,pra cima,para cima,or more,or longer,and up,ou mais,pelo menos,from");
    if (limit.About->counted == Measure::office && words.names("home,remote,remotely,remoto,casa")) {
      std::swap(under, over);  // "at least two days from home" are at most three in the office
      std::swap(most, least);
    }
    if ((under && over) || (most && least)) return false;
    limit.Value = limit.About->least ? amount.Least : amount.Most;
    if (under || over)
      limit.Least = under != only;
    else if (most || least)
      limit.Least = least;
    else if (refuses)  // "12 hours no": less will do
      limit.Least = limit.About->least, *limit.Value -= limit.Least ? -0.01 : 0.01;
    else if (only)
      limit.Least = limit.About->least;
    else
      return false;
    // Some want large companies and others small ones.
    if (limit.About->counted == Measure::people)
      return limit.Whole &= !ofTeam_ && (refuses || only || most || least), true;
    return limit.Least == limit.About->least;
  }

  static void unless(Limit& limit, std::string_view said) {
    const std::string_view until = said.substr(0, said.find(", "));
    limit.Unless = weighty(without(Words(until).text(), limit.About ? limit.About->refused : ""), true);
  }

  bool denies(const Words& words) const { return words.names(denials) || (!portuguese_ && words.names("no")); }

  const bool among_;
  bool portuguese_ = false, understood_ = false, explained_ = false, onlyThese_ = false, ofTeam_ = false,
       goesOn_ = false;  // this is no first piece
  Words whichJobs_{""};
  size_t first_ = 0;  // of the limits of this sentence
  Limits found_;
};

}  // namespace

Limits LimitsIn(std::string_view wishes, bool among) { return Reader(wishes, among).found(); }

}  // namespace quillon::standins
