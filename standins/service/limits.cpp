#include "service/limits.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/places.h"
#include "judge/said_wishes.h"

namespace quillon::standins {
namespace {

// clang-format off
constexpr std::string_view
    // Somebody refuses what his sentence names,
    denials = "not,never,nothing,without,none,nor,t,dont,wont,cant,cannot,refuse,avoid,hate,closed on,closes on,close on,"
              "nao,nada,sem,nunca,jamais,nem,nenhum,nenhuma,evito,recuso,fecha,fechamos,fechada",
    // he does so among other things that he tells of himself,
    refusing = "won t,wont,can t,cannot,cant,don t want,dont want,must,never again,any more,anymore,nothing,just not,nada,"
               "no more than,nao quero,nao posso,nao da,nao aceito,nao trabalho,nao vou,nao faco,nunca mais,somente posso",
    // he wants it, it suits him or would only be nice, or it is why he says so.
    wanting = "only,just,somente,apenas,want,need,must,looking for,prefer,quero,preciso,exijo,procuro,busco,prefiro",
    suiting = "fine,ok,okay,good,can do,don t mind,would be,not a must,no must,a plus,a bonus,love to,ideally,preferably,"
              "pode,podem,tudo bem,blz,sem problema,tanto faz,indiferente,adoraria,gosto de,seria,nao faco questao",
    past = "i did,i had,i ve,been,passei,trabalhei,fiz,tive",
    telling = "i have,i m,my,is,are,was,tenho,eu,sou,moro,minha,meu,foi",
    // How much of it
    under = "under,less than,fewer than,below,smaller than,shorter than,menos de,abaixo de,before,antes",
    over = "passar de,passe de,exceed*,more than,over,above,longer than,further than,mais de,acima de,after,depois",
    most = "max,maximum,at most,up to,ate,no maximo,maximo,tops,limit,limite,teto",
    least = "min,minimum,minimo,at least,a partir,pra cima,para cima,pelo menos,from",
    portugueseWords = "nao,somente,de,do,da,dos,por,para,pra,em,na,que,ou,mas,um,uma,maximo,sem,nem,acima,quero,aceito",
    // What a sentence is about stands beside these.
    everyday =
        "abaixo above accept aceito acima again ano any anything aos ate back because below cannot cima companies "
        "day days dia dias does doing don dont ela ele emprego empresas escala essa esse faco get going had hate "
        "hora horas hour hours industry isn isso jobs just keep keeps kind least less like long mas max maximo "
        "maximum mim menos mes meses mesmo meu min minha minimo minimum month months most much muito must nada nao "
        "need needs nem never nothing nunca only over partir pela pelo people place please pode position positions "
        "posso pra quando queria quero ramo require roles sem semana semanas setor shift shifts some somente sort "
        "stay take tem tenho than there thing things through time times tipo toda todo too trabalhar turno turnos "
        "type under usar vagas very vez vezes voltar vou want week weeks where which without won would one two three "
        "four five um dois duas tres every todos todas ninguem alguem anyone anybody somebody interessa off between "
        "among into out also that those these his her my your our group grupo rede chain places office escritorio "
        "entre ainda aquele aquela eles elas outro outra outros outras coisa porque quem seja sou estou ser estar "
        "ter fica fico fiz faz volto pego pegar topo topar preciso precisa livre livres folga somewhere anywhere "
        "favor procuro ficar jeito nenhum nenhuma jamais ganhar passo dou novo unless then fora region area regiao "
        "metropolitana pro did been done being give went tops limit limite teto serve chama pensar",
    // Beside an amount, these say what it is an amount of.
    ofAmounts =
        "trimestre quarter year years anos km quilometros miles minutes minutos percent cento pessoas funcionarios "
        "employees staff colleagues presencial presenciais home remote remoto casa kg quilos kilos contract "
        "contracts contrato weekends monday friday segunda sexta shorter longer fewer smaller hybrid hibrido "
        "semanais jornada first last after before passar passe other second third fourth fifth seis oito alternados "
        "start starts begin begins end ends finish acaba comeca sair saio tempo algo grand fine worth aren looking "
        "entao manha tarde noite projeto project";
// clang-format on

// The longest phrases first: of "casa de apostas" nothing is left.
std::string without(const std::string& text, const Subject* subject) {
  if (!subject) return text;
  const std::string all = fmt::format("{},{},{}", subject->plainly, subject->perhaps, subject->instead);
  auto phrases = text::split(all, ",");
  std::ranges::stable_sort(phrases, std::greater(), &std::string_view::size);
  Words left(text);
  for (const std::string_view phrase : phrases)
    if (!phrase.empty()) left = Words(left.without(phrase));
  return left.text();
}

bool limits(const Words& words) {
  return words.names(under) || words.names(over) || words.names(most) || words.names(least);
}

class Reader {
 public:
  Reader(std::string_view wishes, bool among) : among_(among) {
    static const Pattern only(R"((?i)(?:^|\s)só\s|^\s*so\s)"),  // without its accent it is an English word, too
        reason(R"((?i),?\s(?:because|due to|since|for \pL+ reasons|por causa|porque|pois|já que|por motivo)\b.*$)"),
        beyond(R"((?i),?\s(?:more than that|mais (?:do )?que isso)\s(?:is a )?(?:no|não)\b)"),
        // "Leeds or York, further than that I won't go" names what he takes
        further(
            R"((?i)^(.+),\s(?:mais longe|fora|further|farther|any\w+)\b[^,]*\b(?:d?isso|that|else)\b[^,]*\b(?:não|no|not|won't|don't|can't)\b[^,]*$)"),
        neither(R"((?i)^(.*?)\snem\s)"),  // "PJ nem me chama"
        apart(R"((?i),\s+(tops|max\w*|at most|at least|minimum|no m[áa]ximo|no m[íi]nimo|pelo menos)\b)");
    for (const judge::Wish& wish : judge::WishesIn(wishes)) {
      for (const judge::PayLimit& pay : wish.Pay) paid_.push_back(pay.For);
      if (!wish.Pay.empty()) continue;
      const size_t first = found_.size();
      std::string text = beyond.replaceAll(only.replaceAll(wish.Text, " somente "), " at most");
      text = further.replaceAll(text, [](const Match& one) { return fmt::format("somente {}", one[1]); });
      text = neither.replaceAll(text, [](const Match& one) {
        return Denies(Words(one[1]), true) ? std::string(one[0]) : fmt::format("{} não ", one[1]);
      });
      text = apart.replaceAll(text, [](const Match& one) { return fmt::format(" {}", one[1]); });
      read(reason.replaceAll(text, ""));
      for (size_t i = first; i < found_.size(); ++i) found_[i].Unsure |= wish.Excepted;
    }
  }
  // Whoever names from which value on he takes something, or for which pay, takes it.
  std::vector<Limit> found() {
    std::vector<const Subject*> taken;
    for (Limit& limit : found_) {
      taken.push_back(limit.For);
      if (!limit.About) continue;
      if (limit.About->counted == Measure::distance) limit.Own = places_;
      if (limit.About->counted == Measure::contract)
        taken.push_back(std::ranges::find(Subjects, "temporary work", &Subject::english));
    }
    for (const judge::JobKind kind : paid_)
      if (kind == judge::JobKind::Employed || kind == judge::JobKind::Contractor)
        taken.push_back(&Subjects[kind == judge::JobKind::Employed]);
    for (Limit& limit : found_)
      limit.Open |= !limit.Value && std::ranges::find(granted_, limit.About) != granted_.end();
    std::erase_if(found_, [&](const Limit& limit) {
      return limit.About && !limit.Value && std::ranges::find(taken, limit.About) != taken.end();
    });
    return std::move(found_);
  }

 private:
  void read(std::string_view sentence) {
    static const Pattern exception(
        R"((?i)(?:,?\s+(?:except(?: for)?|exceto|salvo|unless|a não ser que|a menos que|only if|somente se)|)"
        R"([^,]\s+(only|somente))\s+([^\d,]+)(?:,.*)?$)");
    const Words words(sentence);
    portuguese_ = words.names(portugueseWords);
    // "If agency but then permanent, that can be": what he takes on terms he is asked about.
    static const Pattern terms(R"((?i)(?:^|\s)(?:if|se|as long as|desde que)\s)");
    terms_ = terms.matches(sentence) && !Denies(words, portuguese_);
    if (terms_) {
      std::string left = words.text();
      for (const auto phrases : {&Subject::plainly, &Subject::perhaps})
        for (const Subject& subject : Subjects)
          if (Words(left).names(subject.*phrases)) granted_.push_back(&subject), left = without(left, &subject);
    }
    // "Remote, or somewhere in Leeds or York": places and nothing else
    static const Pattern in(R"(\b(?i:in|near|around|em|n[ao])\s\p{Lu})"), digit(R"(\d)");
    const std::vector<std::string> named = placesIn(sentence);
    places_.insert(places_.end(), named.begin(), named.end());
    if (!among_ && !limits(words) && !digit.matches(sentence) &&
        (in.matches(sentence) ||
         std::ranges::any_of(named, [](const auto& name) { return judge::NamesPlace(name); })) &&
        !Denies(words, portuguese_)) {
      std::string rest = words.text();
      for (const std::string& place : named) rest = text::replaceAll(rest, Words(place).text(), " ");
      if (!named.empty() && isPlain(rest)) return found_.push_back({.About = &Subjects[std::size(Subjects) - 1]});
    }
    facts_ = among_ && !words.names(refusing) && !(words.names(wanting) && limits(words));
    if (words.names(suiting) && !Denies(words, portuguese_) && !limits(words)) return;
    const size_t first = found_.size();
    // "Hybrid only in Leeds" refuses it anywhere else. "I take only nights" has nothing before it to refuse.
    const auto exempt = exception.find(sentence);
    const Words good(exempt ? (*exempt)[2] : "");
    const bool within = exempt && exempt->has(1);
    if (exempt && !(within && good.names("um,uma,one,once,two,dois,duas")))
      readAll(sentence.substr(0, exempt->start + 1));
    if (found_.size() == first) {
      if (!exempt || within) readAll(sentence);
      return;
    }
    for (size_t i = first; i < found_.size(); ++i) {
      const bool counted = found_[i].Value.has_value();  // "at most 30 % travel and only in the north"
      found_[i].Open |= counted && within;
      if (!counted || !within) found_[i].Unless = Weighty(without(good.text(), found_[i].About));
    }
  }

  void readAll(std::string_view clause) {
    const size_t first = found_.size();
    static const Pattern piece(R"((?i)\s*,\s+(?:(?:and|or|nor|but|nem|ou|e|mas)\s+)?|)"
                               R"(\s+(?:and|or|nor|but|however|nem|ou|e|mas|porém)\s+)");
    denied_ = wanted_ = counted_ = false;
    before_.clear();
    either_ = Words(clause).names("or,ou");
    for (const std::string_view one : piece.split(clause)) {
      pieceOf(std::string(one));
      before_ = one;
    }
    // "Fora disso, só remoto" depends on what he said before.
    if (Words(clause).names("disso,nesse caso,senao,otherwise,else,that case,outside that"))
      for (size_t i = first; i < found_.size(); ++i) found_[i].Open = true;
  }

  // One thing of "no nights, weekends or trips".
  void pieceOf(const std::string& piece) {
    const Words words(piece);
    const bool refuses = Denies(words, portuguese_) || words.names("off,livre,livres,folga"),
               wants = wanted_ = (wanted_ || words.names(wanting)) && !refuses;
    denied_ |= refuses;
    if (!refuses && (facts_ || words.names(past))) return;  // why he says so
    // "Hybrid in Leeds, and at most twice a week"
    const std::string whole = fmt::format("{} {}", before_, piece);
    if (countedIn(piece, words, refuses, wants) ||
        (limits(words) && !before_.empty() && countedIn(whole, Words(whole), refuses, wants)) || terms_ ||
        (words.names(suiting) && !refuses) || (among_ && !denied_))
      return;
    const size_t before = found_.size();
    std::string left = words.text();
    bool known = false;
    const auto take = [&](std::string_view Subject::*phrases, bool refused) {
      const std::string whole = left;  // "only permanent" refuses all that is the opposite
      for (const Subject& subject : Subjects) {
        if (!Words(phrases == &Subject::instead ? whole : left).names(subject.*phrases)) continue;
        if (subject.counted >= Measure::week && subject.counted != Measure::distance)
          continue;  // every job has hours and a way to it
        known = true;
        if (refused || subject.counted == Measure::distance) found_.push_back({.About = &subject});
        left = without(left, &subject);
      }
    };
    if (wants || !denied_) take(&Subject::instead, true);  // "only days" refuses the nights, and "only nights" doesn't
    const size_t opposites = found_.size();
    take(&Subject::plainly, !wants);
    take(&Subject::perhaps, !wants && !known);  // beside a plain name a hint says no more
    const auto rest = Weighty(left);
    static const Pattern number(R"( \d+ )");
    for (size_t i = before; i < found_.size(); ++i)
      found_[i].Open = (i < opposites && either_) || (counted_ && !refuses) || !rest.empty() || number.matches(left) ||
                       limits(Words(left));
    if (known || rest.empty() || facts_) return;
    // Nobody here knows what it is: his own words must do.
    const bool needed = words.names("without,sem") ? refuses : words.names("must have,need,preciso,exijo");
    if (needed || refuses || (!wants && !words.names(telling))) found_.push_back({.Own = rest, .Needed = needed});
  }

  // "no more than 40 % travel"
  bool countedIn(const std::string& piece, const Words& words, bool refuses, bool wants) {
    if (words.names("reais,pagar,pague,pays,pay")) return false;  // money that wasn't understood
    for (const bool plainly : {true, false})
      for (const Subject& subject : Subjects) {
        if (subject.counted == Measure::none ||
            !(words.names(plainly ? subject.plainly : subject.perhaps) ||
              (!plainly && (subject.plainly.empty() || subject.counted == Measure::distance))))
          continue;
        Limit limit{.About = &subject, .Value = AmountIn(piece, subject.counted)};
        if (!limit.Value || !bound(limit, words, refuses, wants)) continue;
        if (subject.counted == Measure::distance) return found_.push_back(std::move(limit)), counted_ = true;
        const Words left(without(words.text(), &subject));
        const auto other = std::ranges::find_if(Subjects, [&](const Subject& one) {
          return one.counted == Measure::none && (left.names(one.plainly) || left.names(one.perhaps));
        });
        limit.For = other == std::end(Subjects) ? nullptr : other;
        limit.Unsure = !isPlain(without(left.text(), limit.For));
        found_.push_back(std::move(limit));
        return counted_ = true;
      }
    return false;
  }

  // Whether these words say no more than what an amount or a place is of.
  static bool isPlain(std::string_view left) {
    static const Words units(ofAmounts);
    return std::ranges::all_of(Weighty(left), [](const auto& word) { return units.has(word) || word[0] <= '9'; });
  }

  static std::vector<std::string> placesIn(std::string_view text) {
    static const Pattern name(R"([^.\s]\s+(\p{Lu}[\pL-]+(?:\s\p{Lu}[\pL-]+)*))");
    std::vector<std::string> places;
    for (const Match& match : name.findAll(text)) places.emplace_back(match[1]);
    return places;
  }

  // From which value on, or up to which. False when that can't be told.
  static bool bound(Limit& limit, const Words& words, bool refuses, bool wants) {
    bool isUnder = words.names(under), isOver = words.names(over), isMost = words.names(most),
         isLeast = words.names(least);
    const Measure measure = limit.About->counted;
    if (measure == Measure::office && words.names("home,remote,remotely,remoto,casa")) {
      std::swap(isUnder, isOver);  // "at least two days from home" are at most three in the office
      std::swap(isMost, isLeast);
    }
    if (isUnder != isOver)
      limit.Least = isUnder != (wants && !refuses);
    else if (isMost != isLeast)
      limit.Least = isLeast;
    else if (refuses)  // "12 hours no": less will do
      limit.Value->Most -= 0.01;
    else
      return wants;
    return true;
  }

  const bool among_;
  bool either_ = false, portuguese_ = false, facts_ = false, terms_ = false, denied_ = false, wanted_ = false,
       counted_ = false;  // so far in this sentence
  std::string before_;    // the piece before this one
  std::vector<Limit> found_;
  std::vector<std::string> places_;  // that he names anywhere
  std::vector<judge::JobKind> paid_;
  std::vector<const Subject*> granted_;
};

}  // namespace

bool Denies(const Words& words, bool portuguese) { return words.names(denials) || (!portuguese && words.names("no")); }

std::vector<std::string> Weighty(std::string_view text) {
  static const Words plain(everyday);
  std::vector<std::string> found;
  for (const std::string_view word : text::fields(text))
    if (Words(word).shared(Words(word)) > 0 && !plain.has(word) && !text::integer(word)) found.emplace_back(word);
  return found;
}

std::vector<Limit> LimitsIn(std::string_view wishes, bool among) { return Reader(wishes, among).found(); }

}  // namespace quillon::standins
