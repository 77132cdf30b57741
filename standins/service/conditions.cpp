#include "service/conditions.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/agencies.h"
#include "judge/described_mode.h"
#include "judge/described_pay.h"
#include "judge/said_wishes.h"
#include "judge/wishes.h"
#include "service/limits.h"

namespace quillon::standins {
namespace {

// Whether the pay may be less than the candidate demands in his own words: the posting names no amount, or a range that
// begins below it.
bool leavesPayOpen(const jobs::Job& job, const profile::Preferences& wanted) {
  const auto pays = judge::NamedPay(job);
  const auto demands = judge::PayWishes(wanted).For(job, pays).Perhaps;
  if (demands.empty()) return false;
  return NamesNoPay(job) || std::ranges::any_of(pays, [&](jobs::Compensation pay) {
           pay.Max = pay.Min;
           return std::ranges::any_of(demands, [&](const judge::LeastPay& least) { return least.IsAbove(pay); });
         });
}

// `no`: it speaks of it, and nothing is against him.
enum class Says { nothing, no, maybe, yes };

struct Sentence : Words {
  explicit Sentence(std::string_view text) : Words(text), written(text) {}
  std::string written;
};

// clang-format off
constexpr std::string_view
    // Who works for such a company isn't one.
    otherPeople = "customers,clients,clientes,marcas,brands,help,helps,ajuda,ajudamos,viciad*,addict*",
    // A sentence with one of these speaks of this job,
    ofThisJob =
        "you,your,role,position,job,post,opening,work*,shift*,schedule*,rota,pattern,week,weeks,monday,wednesday,friday,every,our client,"
        "recruit*,contract*,employ*,assignment,paid,pay,required,needed,everybody,nurses,staff,voce,vaga,trabalh*,turno*,escala,horario,"
        "jornada,disponibilidade,segunda,quarta,sexta,por semana,a cada,contrat*,regime,salario,remuneracao,pagamento,exige,necessario,preciso,"
        "plantao,plantoes,atendemos,equipe,atuacao",
    // or of what its company does.
    ofThisCompany =
        "we are,we re,make*,build*,design*,sell*,run,runs,produce*,behind,is a,is an,is one,company,store*,shop*,chain,"
        "brand,somos,fazemos,vendemos,fabric*,produz*,temos,e uma,e um,empresa,loja*,rede,marca,plataforma,lider,maior";
// clang-format on

// What the numbers of a sentence mean, in words.
std::string_view meaningOf(std::string_view text) {
  static const Pattern twice(
      R"((?i)\d\s*h?\s*(?:to|-|–|a|às|as)\s*\d[^\n]*\s(?:again|then|depois|e d[ae]s)\s[^\n]*\d\s*h?\s*(?:to|-|–|a|às|as)\s*\d)");
  if (AmountIn(text, Measure::contract)) return "temporary";
  if (twice.matches(text)) return "split shift";
  const auto ends = AmountIn(text, Measure::until), begins = AmountIn(text, Measure::from);
  if ((ends && ends->Most > 24) || (begins && begins->Most > 17)) return "night work";
  return ends && ends->Most > 22 ? "evening" : begins && begins->Most < 7 ? "early start" : "";
}

// A word in any number and form: "weeks" for "week".
std::string inAnyForm(std::string_view word) {
  return word.size() < 4 ? std::string(word)
                         : fmt::format("{}*", word.substr(0, std::max<size_t>(4, word.size() - word.size() / 4)));
}

class Posting {
 public:
  explicit Posting(const jobs::Job& job)
      : names_(fmt::format("{}\n{}", job.Title, job.Location)), company_(job.Company) {
    // A denial holds up to the next "but".
    static const Pattern end(R"((?i)[.;!?]\s+|\n|•|,?\s(?:but|however|although|so|mas|porém|embora|então)\s)"),
        figures(fmt::format("(?i){}|%", patternOf(FiguresOfSpeech)));
    const std::string whole = figures.replaceAll(
        fmt::format("{}\n{}\n{}\n{}", job.Title, job.Location, job.EmploymentType, job.DescriptionText),
        [](const Match& match) { return match[0] == "%" ? " percent" : ""; });
    portuguese_ = Speech::ofText(whole).portuguese();
    for (const std::string_view text : end.split(whole))
      // What employers promise everybody is no word about the work.
      if (Sentence sentence(text);
          !text::isBlank(text) &&
          !sentence.names("regardless of,without regard,equal opportunit*,discriminat*,independentemente")) {
        all_.push_back(std::move(sentence));
        if (const auto meaning = meaningOf(text); !meaning.empty()) all_.emplace_back(meaning);
      }
    // Who employs him, an agency may leave open.
    if (judge::IsAgency(job))
      all_.emplace_back(Words(whole).names("temp,temporary,employment business,paid through us,temporari*")
                            ? "employment agency"
                            : "agency");
  }
  const std::vector<Sentence>& all() const { return all_; }

  // "There are no nights", "nights are not asked for": a word of denial stands near the phrase.
  bool denies(const Words& sentence, std::string_view phrase) const {
    const std::string& text = sentence.text();
    size_t end = 0;
    const size_t at = sentence.find(phrase, &end);
    const auto before = text::fields(std::string_view(text).substr(0, at)),
               after = text::fields(std::string_view(text).substr(end));
    const auto near = [](auto from, auto to) { return Words(text::join(std::vector(from, to), " ")); };
    const Words said = near(before.end() - ptrdiff_t(std::min<size_t>(before.size(), 6)), before.end());
    const auto off = text::cut(said.text(), " folga");  // "folga às segundas e trabalho aos domingos"
    return Denies(said, portuguese_) ||
           sentence.names("separate team,another team,other teams,outra equipe,outro time,outras equipes") ||
           (off.found && !Words(off.after).names("trabalh*")) ||
           // Behind it only what denies the thing itself: "by commission, without a cap" is by commission.
           near(after.begin(), after.begin() + ptrdiff_t(std::min<size_t>(after.size(), 3)))
               .names("not,never,t,none,off,free,nao,nunca,nenhum,nenhuma,livre,livres");
  }

  // How plainly it speaks of one of the phrases. A `hint` tells something only where nothing denies it.
  Says of(std::string_view phrases, bool hint = false, bool branch = false) const {
    constexpr std::string_view vague =
        "case by case,voluntary,optional,occasional*,opcional,eventual*,a definir,a combinar,"
        "once a month,uma vez por mes,uma * * por mes";
    static const Pattern oneOfMany(
        R"((?i)\b(?:for|para)\b[^,]*,[^,]*(?:,| and | e ))");  // "signs for bars, vape shops and"
    // An employer's name tells its branch, and nothing of the job: "Restaurante São Domingos" may close on Sundays.
    Says said = !branch || !company_.names(phrases) ? Says::nothing : hint ? Says::maybe : Says::yes;
    for (const Sentence& sentence : all_)
      for (const std::string_view phrase : text::split(phrases, ","))
        if (sentence.names(phrase)) {
          const bool denied = denies(sentence, phrase),
                     ofThis = names_.names(phrase) ||
                              (branch ? sentence.names(ofThisCompany) && !sentence.names(otherPeople) &&
                                            !oneOfMany.matches(sentence.written)
                                      : sentence.names(ofThisJob) || text::fields(sentence.text()).size() < 5),
                     open = sentence.names(vague) || !ofThis;
          if (denied && hint) return Says::no;
          said = std::max(said, denied ? Says::no : hint || open ? Says::maybe : Says::yes);
        }
    return said;
  }
  Says of(const Subject& subject) const {
    const auto both = [&](const Words& one) { return one.names(subject.plainly) && one.names(subject.instead); };
    if (std::ranges::any_of(all_, both)) return Says::maybe;  // "CLT ou PJ"
    const Says plainly = of(subject.plainly, false, subject.branch),
               said = plainly != Says::nothing ? plainly : of(subject.perhaps, true, subject.branch);
    // "This position is on days only", and the nights are those of others.
    if (said < Says::maybe || of(subject.instead) < Says::maybe) return said;
    return said == Says::yes ? Says::maybe : Says::no;
  }

  // Words of his own. In the title, the company or the place they are meant; elsewhere he must look himself.
  Says ofWords(const std::vector<std::string>& words, bool denied) const {
    const auto all = [&](const Words& text) {
      return std::ranges::all_of(words, [&](const std::string& word) { return text.names(inAnyForm(word)); });
    };
    if (!denied && all(names_)) return Says::yes;
    // Of many words, most will do: "gerenciar uma equipe de novo"
    const auto speaksOf = [&](const Words& text) {
      const auto found = std::ranges::count_if(words, [&](const auto& word) { return text.names(inAnyForm(word)); });
      return denied ? size_t(found) == words.size() : size_t(found) * 4 >= words.size() * 3;
    };
    for (const Sentence& sentence : all_)
      if (speaksOf(sentence) &&
          std::ranges::any_of(words, [&](const auto& word) { return denies(sentence, inAnyForm(word)); }) == denied)
        return denied ? Says::yes : Says::maybe;
    return Says::nothing;
  }

 private:
  const Words names_, company_;
  std::vector<Sentence> all_;
  bool portuguese_ = false;
};

// One posting held against what the candidate wants and refuses.
class Comparison {
 public:
  Comparison(const jobs::Job& job, const profile::Profile& profile, const Speech& say)
      : job_(job), profile_(profile), say_(say), posting_(job) {}

  Conditions result() {
    std::vector<Limit> limits = LimitsIn(profile_.Preferences.Dealbreakers);
    std::ranges::move(LimitsIn(profile_.Preferences.AboutMe, true), std::back_inserter(limits));
    // What he takes up to some amount hints at nothing else: who travels a little may stay at home at night.
    for (const Limit& limit : limits)
      if (limit.Value) measured_.push_back(limit.About);
    for (const Limit& limit : limits) hold(limit);
    for (const profile::Answer& answer : profile_.Answers)
      if (answer.Key == "willing_to_travel" && Words(answer.Text).names("no,never,rarely,nao,nunca,raramente"))
        hold({.About = std::ranges::find(Subjects, Measure::travel, &Subject::counted)});
    if (profile_.Preferences.NeedsSponsorship) sponsorship();
    if (leavesPayOpen(job_, profile_.Preferences))
      result_.Objections.push_back({false, say_("Ask what it pays; it may be less than you want.",
                                                "Pergunte quanto paga; pode ser menos do que você quer.")});
    return std::move(result_);
  }

 private:
  void hold(const Limit& limit) {
    Says said = !limit.About                                ? posting_.ofWords(limit.Own, limit.Needed)
                : limit.About->counted == Measure::distance ? distance(limit)
                                                            : counted(limit);
    if (!limit.About && !limit.Needed &&
        !judge::ExcludedEmployer(job_, jobs::ExcludedCompanies({text::join(limit.Own, " ")})).empty())
      said = Says::yes;  // "part of the Halloran Group"
    if (limit.For) said = std::min(said, posting_.of(*limit.For));
    if (limit.Open)
      said = limit.Value && said != Says::nothing ? std::max(said, Says::maybe) : std::min(said, Says::maybe);
    if (limit.Unsure) said = std::min(said, Says::maybe);
    if (said < Says::maybe) return;
    if (!limit.Unless.empty() && posting_.ofWords(limit.Unless, false) != Says::nothing) return;
    for (const std::string& word : limit.Unless)
      if (posting_.ofWords({word}, false) != Says::nothing) said = Says::maybe;
    const std::string own = text::join(limit.Own, " ");
    const std::string text =
        (said == Says::yes ? say_("It breaks a condition of yours: ", "Contraria uma condição sua: ")
                           : say_("Ask about a condition of yours: ", "Pergunte sobre uma condição sua: ")) +
        (limit.About ? say_(limit.About->english, limit.About->portuguese) : own) + ".";
    if (std::ranges::find(result_.Objections, text, &Objection::Text) == result_.Objections.end())
      result_.Objections.push_back({said == Says::yes, text});
  }

  // No posting tells how far it is. Another town may be next door.
  Says distance(const Limit& limit) const {
    const Words there(fmt::format("{} {}", job_.Location, judge::WithDescribedWorkMode(job_).WorkMode));
    const auto isThere = [&](std::string_view place) { return there.has(place); };
    const std::string_view home = text::cut(profile_.Basics.Location, ",").before;
    return isThere(home) || there.names("remote,remoto") || std::ranges::any_of(limit.Own, isThere) ? Says::nothing
                                                                                                    : Says::maybe;
  }

  // Banks speak of customers that are "PJ" and employ people by "CLT".
  Says kind(const Subject& subject) const {
    const auto is = judge::IsOf(job_, subject.Kind);
    return is ? *is ? Says::yes : Says::no : std::min(posting_.of(subject), Says::maybe);
  }

  Says counted(const Limit& limit) const {
    Subject subject = *limit.About;
    std::string hints;
    for (const std::string_view phrase : text::split(subject.perhaps, ","))
      if (std::ranges::none_of(measured_, [&](const Subject* other) {
            return other != limit.About &&
                   text::contains(fmt::format(",{},", other->perhaps), fmt::format(",{},", phrase));
          }))
        hints += fmt::format("{}{}", hints.empty() ? "" : ",", phrase);
    subject.perhaps = hints;
    const Says said = subject.Kind == judge::JobKind::Any ? posting_.of(subject) : kind(subject);
    if (!limit.Value && subject.counted != Measure::travel) return said;
    std::optional<Amount> found;
    for (const Sentence& sentence : posting_.all())
      if (subject.counted == Measure::people && sentence.names(otherPeople))
        continue;  // "we've helped 5,000 people"
      else if (subject.plainly.empty() || sentence.names(subject.plainly) || sentence.names(subject.perhaps))
        // The largest number of people is the company's, others are those of a team.
        if (const auto amount = AmountIn(sentence.written, subject.counted);
            amount && (!found || amount->Least > found->Least))
          found = amount;
    if (!found) return limit.Value ? std::min(said, Says::maybe) : said;
    // Whoever wants no travel takes a trip or two a year.
    const double value = !limit.Value ? 5 : limit.Least ? limit.Value->Least : limit.Value->Most;
    if (limit.Least) return found->Most < value ? Says::yes : found->Least >= value ? Says::no : Says::maybe;
    return found->Least > value ? Says::yes : found->Most <= value ? Says::no : Says::maybe;
  }

  void sponsorship() {
    Says said = posting_.of("sponsor*,visa,visas,visto,vistos,patrocin*,permit,blue card");
    if (posting_.of("citizen,citizens,citizenship,clearance,without sponsorship,sem necessidade de visto") == Says::yes)
      said = Says::no;
    if (said == Says::yes) return result_.Kept.push_back(say_("It sponsors visas.", "Ela patrocina vistos."));
    const bool none = said == Says::no;
    result_.Objections.push_back(
        {none, none ? say_("It sponsors no visa, and you need one.", "Ela não patrocina visto, e você precisa de um.")
                    : say_("You need a visa; ask whether it sponsors one.",
                           "Você precisa de visto; pergunte se ela patrocina.")});
  }

  const jobs::Job& job_;
  const profile::Profile& profile_;
  const Speech& say_;
  const Posting posting_;
  std::vector<const Subject*> measured_;
  Conditions result_;
};

}  // namespace

bool NamesNoPay(const jobs::Job& job) {
  constexpr std::string_view unnamed =
      "competitive salary,competitive pay,competitive wage,competitive wages,competitive hourly wages,"
      "pay is competitive,salary is competitive,salary negotiable,salary to be agreed,rate to be agreed,"
      "depending on experience,depends on experience,salario a combinar,a combinar na entrevista,"
      "remuneracao a combinar,compativel com o mercado,salario competitivo,compativel com a funcao,valor a combinar,"
      "aula a combinar";
  return Words(job.DescriptionText).names(unnamed) && judge::NamedPay(job).empty();
}

Conditions Compare(const jobs::Job& job, const profile::Profile& profile, const Speech& say) {
  return Comparison(job, profile, say).result();
}

}  // namespace quillon::standins
