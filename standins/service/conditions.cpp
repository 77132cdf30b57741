#include "service/conditions.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/described_mode.h"
#include "judge/wishes.h"
#include "judge/work_mode.h"
#include "service/limits.h"

namespace quillon::standins {
namespace {

// ---- what a posting says of a subject -----------------------------------------------------------------------------

// `no`: it speaks of it, and nothing is against him.
enum class Says { nothing, no, maybe, yes };

// The beginnings by which words are found in any number and form: "weeks" for "week".
std::string beginningOf(std::string_view word) {
  return word.size() > 4 ? fmt::format("{}*", word.substr(0, std::max<size_t>(4, word.size() - 2))) : std::string(word);
}

struct Sentence : Words {
  explicit Sentence(std::string_view text) : Words(text), written(text) {}
  std::string written;
};

class Posting {
 public:
  explicit Posting(const jobs::Job& job)
      : title_(job.Title), names_(fmt::format("{}\n{}\n{}", job.Title, job.Company, job.Location)) {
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
    portuguese_ = Speech::ofText(whole).portuguese();
    // A denial holds up to the next "but".
    static const Pattern end(R"((?i)[.;!?]\s+|\n|•|,?\s(?:but|however|although|so|mas|porém|embora|então)\s)");
    for (const std::string_view sentence : end.split(whole)) {
      Sentence words(sentence);
      // What employers promise everybody, and what others say in their praise, is no word about the work.
      if (!text::isBlank(sentence) &&
          !words.names("without regard,regardless of,equal opportunity,equal opportunities,discriminat*,todas as "
                       "pessoas,independentemente,places to work,newspaper,award*,premio*"))
        all_.push_back(std::move(words));
    }
  }
  const std::vector<Sentence>& all() const { return all_; }
  const Words& title() const { return title_; }
  bool endsLate() const { return endsLate_; }
  bool overnight() const { return overnight_; }  // its hours go past midnight

  // "There are no nights", "nights are not asked for": a word of denial stands near the phrase.
  bool denies(const std::string& sentence, size_t from, size_t to) const {
    const std::string_view english =
                               "no,not,never,without,nobody,none,neither,nor,cannot,t,unable,unavailable,"
                               "instead,rather",
                           latin = "nao,sem,nem,nunca,nenhum,nenhuma,ninguem,exceto,zero";
    const auto before = text::fields(std::string_view(sentence).substr(0, from)),
               after = text::fields(std::string_view(sentence).substr(to));
    const auto isIn = [](std::string_view list, std::string_view word) {
      const auto words = text::split(list, ",");
      return std::ranges::find(words, word) != words.end();
    };
    const auto denial = [&](std::string_view word) { return isIn(portuguese_ ? latin : english, word); };
    // Behind it only what denies the thing itself: "by commission, without a cap" is by commission.
    const auto denied = [&](std::string_view word) {
      return isIn("not,never,t,none,unavailable,nao,nunca,nenhum,nenhuma,zero", word);
    };
    if (!after.empty() && isIn("off,free,livre,livres", after.front())) return true;  // "weekends off"
    if (before.size() > 1 && isIn("on,at,aos,no,nos", before.back()) &&               // "closed on Sundays"
        isIn("closed,closes,fechado,fecha,fechamos", before[before.size() - 2]))
      return true;
    return std::any_of(before.end() - ptrdiff_t(std::min<size_t>(before.size(), 6)), before.end(), denial) ||
           std::any_of(after.begin(), after.begin() + ptrdiff_t(std::min<size_t>(after.size(), 3)), denied);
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

  // Words of his own: in the title, the company or the place they are meant; elsewhere he must look himself.
  Says ofWords(const std::vector<std::string>& words) const {
    const auto holds = [&](const Words& text) {
      return std::ranges::all_of(words, [&](const std::string& word) { return text.names(beginningOf(word)); });
    };
    if (words.empty()) return Says::nothing;
    if (holds(names_)) return Says::yes;
    return std::ranges::any_of(all_, [&](const Sentence& one) { return holds(one) && !deniesWord(one, words); })
               ? Says::maybe
               : Says::nothing;
  }
  // Whether a sentence says that there is none of it.
  Says lacks(const std::vector<std::string>& words) const {
    Says said = Says::nothing;
    for (const Sentence& one : all_) {
      const size_t here =
          size_t(std::ranges::count_if(words, [&](const std::string& word) { return one.names(beginningOf(word)); }));
      if (here * 2 >= words.size() && deniesWord(one, words))
        said = std::max(said, here == words.size() ? Says::yes : Says::maybe);
    }
    return said;
  }
  // How many of the words it says, and doesn't deny: anywhere, or where it speaks of something.
  size_t count(const std::vector<std::string>& words, std::string_view beside = {}) const {
    return size_t(std::ranges::count_if(words, [&](const std::string& word) {
      return std::ranges::any_of(all_, [&](const Sentence& one) {
        return one.names(beginningOf(word)) && !deniesWord(one, {word}) && (beside.empty() || one.names(beside));
      });
    }));
  }

  static constexpr std::string_view vague =
      "case by case,not guaranteed,voluntary,optional,voluntari*,opcional,may "
      "be,might,considered,exceptional,exceptionally,depending on,depends on,to be "
      "agreed,to be defined,em definicao,a definir,a combinar,sera combinado,conforme "
      "a,eventual,eventuais,eventualmente,"
      "occasionally,occasional,ou";
  static constexpr std::string_view seldom = "por mes,a month,per month,once a,uma vez por";

 private:
  bool deniesWord(const Sentence& one, const std::vector<std::string>& words) const {
    return std::ranges::any_of(words, [&](const std::string& word) {
      const size_t at = one.find(beginningOf(word));
      return at != std::string::npos && denies(one.text(), at, one.text().find(' ', at + 1));
    });
  }

  const Words title_, names_;
  std::vector<Sentence> all_;
  bool portuguese_ = false, endsLate_ = false, overnight_ = false;
};

// How a value stands to the one from which on, or up to which, he takes it.
Says against(const Limit& limit, Amount amount) {
  const double value = *limit.Value;
  if (limit.Least) return amount.Most < value ? Says::yes : amount.Least >= value ? Says::no : Says::maybe;
  return amount.Least > value ? Says::yes : amount.Most <= value ? Says::no : Says::maybe;
}

// ---- subjects that have ways of their own -------------------------------------------------------------------------

// How much a posting wants one to travel, held against the share of the time that he takes. Without a number, "weekly"
// is much and "twice a year" is little.
Says travelIn(const Posting& posting, std::optional<double> most) {
  constexpr std::string_view
      speaks =
          "travel,traveling,travelling,viagem,viagens,viajar,on the road,fly out,na estrada,another "
          "city,away from home,nights away,outra cidade,outras cidades,weeks away,weeks at,weeks "
          "on,weeks each,weeks abroad,months abroad,assignments abroad,fly in fly out,offshore,regime "
          "embarcado,embarque*,alojamento,fora de casa,hotel pago,hotel paid,in hotels,hotels "
          "paid,pernoite,pernoites,hospedagem,nationwide,varios estados,todo o pais,todo o brasil,all "
          "over the country,flights out,flights home,days a month at,days a month in,dias por mes "
          "no,dias por mes na,dias por mes em,dias por mes fora,anywhere in the us,anywhere in the "
          "uk,anywhere in the country,at client sites,at customer sites,em clientes de "
          "todo,visitar clientes,visit clients,visiting clients,visit customers",
      others =
          "travel industry,travel allowance,travel insurance,travel expenses,travel "
          "discount*,travel company,travel agency,hotel chain,hotel group,rede de "
          "hoteis,season ticket,vale transporte,business travel platform",
      often =
          "every other week,every second week,dias por mes,days a month,every week,each "
          "week,weekly,most weeks,frequent,frequently,extensive,extensively,constant,"
          "constantly,regularly,regular travel,heavy travel,weeks away,weeks at,weeks on,weeks "
          "each,weeks abroad,months abroad,assignments abroad,fly in fly out,offshore,regime "
          "embarcado,alojamento,weeks a month,days a week,toda semana,todas as "
          "semanas,semanais,semanalmente,frequente*,constante*,maior parte,retorno na "
          "sexta,volta na sexta,return on friday,back on friday,nights a week,noites por "
          "semana",
      seldom =
          "occasional,occasionally,once a year,twice a year,times a year,a year,per "
          "year,once a quarter,quarterly,rarely,minimal,little travel,ocasional,"
          "ocasionais,ocasionalmente,por ano,ao ano,por semestre,por trimestre,"
          "esporadicas,esporadica,raras,curtas";
  Says said = Says::nothing;
  bool settled = false;
  for (const Sentence& sentence : posting.all()) {
    if (!sentence.names(speaks) || sentence.names(others)) continue;
    size_t at = std::string::npos;
    for (const std::string_view phrase : text::split(speaks, ",")) at = std::min(at, sentence.find(phrase));
    const auto share = AmountIn(sentence.written, Measure::travel);
    const bool much = share ? share->Most > most.value_or(24) : !most && sentence.names(often),
               little = share || sentence.names(seldom) ||
                        posting.denies(sentence.text(), at, sentence.text().find(' ', at + 1));
    settled |= little && !much;
    said = std::max(said, much ? Says::yes : little ? Says::no : Says::maybe);
  }
  return said == Says::maybe && settled ? Says::no : said;  // it has said that it is little
}

// Whether a posting is for a contract of one kind, and not also for one of the other.
Says contractIn(const Posting& posting, const ContractKind& refused, const ContractKind& wanted) {
  Says other = std::max(posting.of(refused.plainly), posting.of(refused.loosely, 6));
  for (const Words& sentence : posting.all())  // "This is a temporary assignment of twelve weeks"
    if (sentence.names(
            "this is a,this is an,position is,role is,post is,job is,vaga e,contratacao,regime,modalidade") &&
        sentence.names(refused.loosely) && !sentence.names(wanted.plainly))
      other = std::max(other, Says::yes);
  if (other < Says::maybe && &wanted == &Permanent &&  // "Until September, while we change systems."
      std::ranges::any_of(posting.all(), [](const Words& sentence) {
        return sentence.text().starts_with(" until ") || sentence.text().starts_with(" ate ");
      }))
    other = Says::maybe;
  if (other < Says::maybe) return posting.of(wanted.plainly) == Says::yes ? Says::no : Says::nothing;
  // "CLT ou PJ": one sentence that names both leaves it open.
  if (std::ranges::any_of(posting.all(), [&](const Words& sentence) {
        return sentence.names(refused.plainly) && sentence.names(wanted.plainly) &&
               !sentence.names("sem vinculo,sem carteira,not permanent,no permanent");
      }))
    return Says::maybe;
  return posting.of(wanted.plainly) == Says::yes ? Says::no : other;
}

// Whether a posting sponsors visas.
Says visaIn(const Posting& posting) {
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

// One posting held against what the candidate wants and refuses.
class Comparison {
 public:
  Comparison(const jobs::Job& job, const profile::Profile& profile, const Speech& say)
      : job_(job), profile_(profile), say_(say), posting_(job) {}

  Conditions result() {
    const Limits plain = LimitsIn(profile_.Preferences.Dealbreakers),
                 among = LimitsIn(profile_.Preferences.AboutMe, true);
    for (const Limits* limits : {&plain, &among})
      for (const Limit& limit : limits->All) hold(limit);
    for (const profile::Answer& answer : profile_.Answers)
      if (answer.Key == "willing_to_travel" && Words(answer.Text).names("no,never,rarely,nao,nunca,raramente"))
        hold({.Is = Limit::about, .About = std::ranges::find(Subjects, Measure::travel, &Subject::counted)});
    if (profile_.Preferences.NeedsSponsorship) sponsorship();
    result_.Unjudged = plain.Open;
    return std::move(result_);
  }

 private:
  void hold(const Limit& limit) {
    Says said = judge(limit);
    if (said == Says::nothing) return;
    // "Only in the north": he must look unless it says so.
    const std::string beside = limit.About ? fmt::format("{},{}", limit.About->refused, limit.About->stated) : "";
    if (said == Says::no && posting_.count(limit.Within, beside) < limit.Within.size()) said = Says::maybe;
    if (said == Says::yes && !limit.Whole) said = Says::maybe;
    if (const size_t exempt = limit.Unless.empty() ? 0 : posting_.count(limit.Unless); exempt > 0)
      said = exempt == limit.Unless.size() ? Says::no : std::min(said, Says::maybe);
    const std::string own = text::join(limit.Named, " ");
    switch (limit.Is) {
      case Limit::about: return object(said, limit.About->english, limit.About->portuguese);
      case Limit::own:
      case Limit::need: return object(said, own, own);
      case Limit::employed:
      case Limit::contractor: return object(said, "the kind of contract", "o tipo de contrato");
      case Limit::distance: return object(said, "how far away it is", "a que distância fica");
      case Limit::pay: return object(said, "the pay", "o pagamento");
    }
  }

  Says judge(const Limit& limit) const {
    switch (limit.Is) {
      case Limit::about:
        return limit.About->counted == Measure::travel ? travelIn(posting_, limit.Value)
               : limit.Value                           ? counted(limit)
                                                       : stated(*limit.About);
      case Limit::own: return posting_.ofWords(limit.Named);
      case Limit::need: return posting_.lacks(limit.Named);
      case Limit::employed: return contractIn(posting_, Passing, Permanent);
      case Limit::contractor: return contractIn(posting_, Permanent, Passing);
      case Limit::pay: return paid(limit);
      case Limit::distance: break;
    }
    // No posting tells how far it is. Another town may be next door.
    const std::string_view town =
        text::trim(std::string_view(job_.Location).substr(0, job_.Location.find_first_of(",(-/")));
    const auto mode = judge::InferWorkMode(judge::WithDescribedWorkMode(job_).WorkMode, {job_.Location, job_.Title});
    return mode != judge::Remote && (town.empty() || !Words(profile_.Basics.Location).has(town)) ? Says::maybe
                                                                                                 : Says::nothing;
  }

  Says paid(const Limit& limit) const {
    if (limit.Hourly && limit.Either &&
        !(job_.Pay ? job_.Pay->Interval == "hour"
                   : Words(job_.DescriptionText).names("an hour,per hour,hourly,hr,por hora,a hora,hora")))
      return Says::nothing;
    Says contract = Says::yes;
    if (limit.Contract) {
      const Says passing = contractIn(posting_, Passing, Permanent);
      if (passing == Says::maybe) contract = passing;
      if (passing != Says::maybe && (passing == Says::yes) != (*limit.Contract == Limit::contractor))
        return Says::nothing;
    }
    profile::Preferences least{.SalaryMin = int64_t(*limit.Value)};
    least.SalaryCurrency = !limit.Currency.empty() ? limit.Currency
                           : !profile_.Preferences.SalaryCurrency.empty()
                               ? profile_.Preferences.SalaryCurrency
                               : std::string(judge::CountryCurrency(judge::CountryOf(profile_.Basics.Location)));
    // A bonus on top of it makes the pay itself no less plain.
    static const Pattern onTop(
        R"((?i),?\s(?:plus|and|with|mais|e|com|\+)\s[^.;\n]{0,25}(?:bonus|bônus|commission|comiss(?:ão|ões)|allowance|vale)[^.;\n]*)");
    jobs::Job job = job_;
    job.DescriptionText = onTop.replaceAll(job.DescriptionText, "");
    return judge::PaysTooLittle(job, least) ? contract : Says::nothing;
  }

  // Nights, weekends and what else many refuse.
  Says stated(const Subject& subject) const {
    const bool nights = text::contains(subject.refused, "night*");
    if (nights && posting_.overnight()) return Says::yes;
    Says said = posting_.of(subject.stated, std::string::npos, true);
    if (!subject.onlyCounted && posting_.title().names(subject.refused)) said = Says::yes;
    if ((nights && posting_.endsLate()) || (said == Says::nothing && posting_.touches(subject.touched)))
      said = std::max(said, Says::maybe);
    // "This position is on days only", and the nights are those of others.
    if (!subject.instead.empty() && said >= Says::maybe && posting_.of(subject.instead) == Says::yes)
      return said == Says::yes ? Says::maybe : Says::no;
    return said;
  }

  // The same where he counts: a sentence that speaks of it may name the number.
  Says counted(const Limit& limit) const {
    const Subject& subject = *limit.About;
    for (const Subject* other : limit.For)  // "no startups under 50 people"
      if (stated(*other) < Says::maybe) return Says::nothing;
    // These numbers tell by themselves what they count; others do so beside its words.
    const bool alone =
        subject.counted == Measure::office || subject.counted == Measure::people || subject.counted == Measure::hours;
    std::optional<Amount> found;
    for (const Sentence& sentence : posting_.all()) {
      if (!alone && !sentence.names(subject.stated) && !sentence.names(subject.touched) &&
          !sentence.names(subject.refused))
        continue;
      // Others of its numbers are those of a team, or of the people that it looks for.
      if (subject.counted == Measure::people && limit.For.empty() &&
          (!sentence.names("we are,we re,somos,company,empresa,startup,firm,business,grupo,employ*,staff,funcionarios,"
                           "colaboradores,empregados,practice of") ||
           sentence.names("looking for,hiring,procuramos,buscamos,contratando")))
        continue;
      const auto amount = AmountIn(sentence.written, subject.counted);
      // The largest number of people is the company's, others are those of a team.
      if (amount && (!found || amount->Most > found->Most)) found = amount;
    }
    if (found) return against(limit, *found);
    // Who speaks of the home and not of the office may want him there never.
    if (subject.counted == Measure::office &&
        (Words(job_.Title + " " + job_.Location).names("remote,remoto") ||
         posting_.of("fully remote,100 percent remot*,completely remote,totalmente remot*,100 percent home,remote "
                     "position") == Says::yes))
      return Says::no;
    const bool spoken = stated(subject) >= Says::maybe || !limit.For.empty();
    return spoken ? Says::maybe : Says::nothing;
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
  const Posting posting_;
  Conditions result_;
};

}  // namespace

Conditions Compare(const jobs::Job& job, const profile::Profile& profile, const Speech& say) {
  return Comparison(job, profile, say).result();
}

}  // namespace quillon::standins
