#include "service/crafts.h"

#include <algorithm>
#include <bitset>
#include <map>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/levels.h"
#include "service/craft_rows.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

constexpr size_t count = std::size(Crafts);
using Set = std::bitset<count>;

// Words of titles that tell a subject, and not who works at it: a "Closing and Reporting Specialist" may be an
// accountant.
constexpr std::string_view hints =
    "relatorios,reporting,insight,insights,analytics,content,conteudo,communications,comunicacao,growth,legal,juridic*,"
    "interfaces,comercial,treinamento,construction,construcao,retail,loja,hotel*,editorial,fiscal,audit,auditoria,"
    "safety,"
    "javascript,typescript,java,launch,onboarding,rollout,roll out,implementation,implantacao,logistic*,compras,"
    "inventory,estoque,help desk,helpdesk,administrative,administrativ*,redacao,teaching,learning and "
    "development,obras,environment*,ambiental,ambientais,conservation,sustainab*,sustentabilidade,event*,eventos,"
    "insurance,claims,seguros,policy,real estate,nursery,museum*,museu,farm*,limpeza,fitness,family support,"
    "kitchen*";

Set namedIn(std::string_view text, bool hinted = true) {
  const Words words(text);
  const auto subjects = text::split(hints, ",");
  Set found;
  for (size_t i = 0; i < count; ++i)
    for (const std::string_view phrase : text::split(Crafts[i].titles, ","))
      if ((hinted || std::ranges::find(subjects, phrase) == subjects.end()) && words.find(phrase) != std::string::npos)
        found.set(i);
  // What makes a developer special says more than that he is one.
  if (found.count() > 1) found.reset(0);
  return found;
}
// Of several crafts in a title the last one is meant, in Portuguese the first: a "Pharmacy Sales Representative" sells.
// Of two names that end alike the longer one says more: a "Data Scientist" is no scientist among others.
Set headCraft(std::string_view title, Set found) {
  if (found.count() < 2) return found;
  const Words words(title);
  const bool first = words.names("de,da,do,dos,das,em,para,pessoa");
  std::pair<size_t, size_t> best;
  Set head;
  for (size_t i = 0; i < count; ++i) {
    if (!found[i]) continue;
    for (const std::string_view phrase : text::split(Crafts[i].titles, ",")) {
      size_t end = 0;
      const size_t at = words.find(phrase, &end);
      if (at == std::string::npos) continue;
      const std::pair<size_t, size_t> place{first ? words.text().size() - at : end, end - at};
      if (place > best) best = place, head.reset();
      if (place == best) head.set(i);
    }
  }
  return head;
}

// "Engineer" of "Engineer, Payments (Remote)": what stands behind tells for whom, and at most hints at the craft.
std::string_view headOf(std::string_view title) {
  static const Pattern end(R"(\s*[,(|/]|\s[-–—]\s|:)");
  const auto match = end.find(title);
  return match && match->start > 0 ? title.substr(0, match->start) : title;
}

bool areNear(Set some, Set others) {
  for (size_t i = 0; i < count; ++i)
    for (size_t k = 0; k < count; ++k)
      if (some[i] && others[k])
        for (const std::string_view group : text::fields(Crafts[i].near))
          if (const auto theirs = text::fields(Crafts[k].near); std::ranges::find(theirs, group) != theirs.end())
            return true;
  return false;
}

// How many crafts share a sign. "Clients" tells little, "ledger" much.
const std::map<std::string_view, double>& shares() {
  static const std::map<std::string_view, double> all = [] {
    std::map<std::string_view, double> found;
    for (const Craft& craft : Crafts)
      for (const std::string_view sign : text::split(craft.signs, ",")) ++found[sign];
    return found;
  }();
  return all;
}

// Whether a text holds a sign, a long word in any of its forms: "inspections" and "inspects" say the same.
bool holds(const Words& text, std::string_view sign) {
  if (sign.size() < 8 || text::contains(sign, " ") || sign.ends_with("*")) return text.find(sign) != std::string::npos;
  return text.find(fmt::format("{}*", sign.substr(0, sign.size() * 7 / 10))) != std::string::npos;
}

// How much a description speaks of a craft's work.
double evidence(const Words& description, const Craft& craft) {
  double found = 0;
  const auto titles = text::split(craft.titles, ",");
  for (const std::string_view sign : text::split(craft.signs, ","))  // "Android" is one sign, not two
    if (std::ranges::find(titles, sign) == titles.end() && holds(description, sign)) found += 1 / shares().at(sign);
  for (const std::string_view title : titles) found += description.names(title);
  return found;
}

// What tells roles of one craft apart: "trabalhista" of "Advogada trabalhista Sênior".
std::vector<std::string> specialtyOf(std::string_view role, Set wanted) {
  std::vector<std::string> words;
  const Words plain(role);
  std::string rest = plain.text();  // without the name of the craft: "product designer" tells no kind of designer
  for (size_t i = 0; i < count; ++i)
    for (const std::string_view phrase : text::split(wanted[i] ? Crafts[i].titles : "", ","))
      rest = Words(rest).without(phrase);
  for (const std::string_view word : text::fields(rest))
    if (word.size() > 3 && !SaysNoCraft(word) && judge::TitleLevels(word).empty() &&
        (namedIn(word) & Set(wanted).set(0)).none())  // "developer" tells no kind of one
      words.emplace_back(word);
  return words;
}

// The role is of one kind, and neither the title nor the description speaks of it, but the title of another one.
bool isOtherSpecialty(std::string_view title, std::string_view description, std::string_view role, Set wanted) {
  const auto own = specialtyOf(role, wanted);
  const Words posting(fmt::format("{}\n{}", title, description));
  return !own.empty() && !specialtyOf(title, wanted).empty() && std::ranges::none_of(own, [&](const std::string& word) {
    return posting.names(word.substr(0, std::max<size_t>(5, word.size() - 2)) + "*");
  });
}

// Whether a title holds all words of a role, whatever its level.
bool isVeryRole(std::string_view title, std::string_view role, size_t least = 1) {
  const Words words(title);
  const Words wanted(role);
  size_t held = 0;
  for (const std::string_view word : text::fields(wanted.text())) {
    if (word.size() < 3 && Words("de do da em of in").has(word)) continue;  // "Técnica em" or "de Enfermagem"
    if (!judge::TitleLevels(word).empty()) continue;
    // "Técnica" is "técnico", too.
    const bool gendered = word.size() > 4 && (word.ends_with('a') || word.ends_with('o'));
    if (!(gendered ? words.names(fmt::format("{}*", word.substr(0, word.size() - 1))) : words.has(word))) return false;
    ++held;
  }
  return held >= least;
}

}  // namespace

Kinship KinshipOf(std::string_view written, std::string_view description, const std::vector<std::string>& roles) {
  static const Pattern both(
      R"((?i)\((?:a|o|as|os|ra|m/f|f/m|m/w/d|w/m/d)\)|/(?:a|o|as|os)\b)");  // "Engenheiro(a) de Dados"
  const std::string title = both.replaceAll(written, "");
  Set wanted, mentioned;  // a "Técnica de Enfermagem" is no nurse, but speaks of nursing
  bool itself = false;
  for (const std::string& role : roles) {
    // An "HVAC Service Technician" is an "HVAC Technician", too.
    itself |= isVeryRole(headOf(title), role) || isVeryRole(role, headOf(title), 2);
    const Set sure = headCraft(role, namedIn(role, false));
    wanted |= sure.any() ? sure : namedIn(role);
    mentioned |= namedIn(role);
  }
  const std::string_view head = headOf(title);
  const Set named = headCraft(head, namedIn(head, false)), hinted = namedIn(head);
  // What the work is stands below: how much of it is of his crafts, and of the strongest other one.
  const Words words(fmt::format("{}\n{}", title, description));
  double own = 0, other = 0;
  for (size_t i = 0; i < count; ++i) {
    const bool his = wanted[i] || mentioned[i];
    if (!his && areNear(Set().set(i), wanted)) continue;
    double& most = his ? own : other;
    most = std::max(most, evidence(words, Crafts[i]));
  }
  // "Quality assurance" of cheese is none of software, and a "Fashion Product Designer" draws no screens.
  const Set beside = namedIn(title, false) & ~wanted & ~mentioned;
  // A few words of other work outweigh no title that says what he looks for.
  const bool alien =
      wanted.any() && own < 1.5 &&
      ((other >= (itself ? 6 : 3) && other > own * 2) || (itself && beside.any() && !areNear(beside, wanted)));
  if (itself) return alien ? Kinship::unknown : Kinship::same;
  // "Supplier Quality Engineer – Android Devices" has a craft of its own before the dash.
  const Set behind = specialtyOf(head, wanted).empty() ? namedIn(title) : Set();
  if (((named.any() ? named : hinted.any() ? hinted : behind) & wanted).any()) {
    return alien || std::ranges::all_of(
                        roles,
                        [&](const std::string& role) { return isOtherSpecialty(title, description, role, wanted); })
               ? Kinship::unknown
               : Kinship::same;
  }
  if (named.any() && wanted.any()) {
    if (areNear(named, wanted)) return Kinship::similar;
    // "Backend Engineer, Warehouse & Pipelines" may well be a data engineer's work.
    double theirs = 0;
    for (size_t i = 0; i < count; ++i)
      if (named[i]) theirs = std::max(theirs, evidence(words, Crafts[i]));
    return own >= 3 && own > theirs * 2 ? Kinship::similar : Kinship::other;
  }
  if (wanted.none()) {  // nobody knows this craft: a title of another family names another one
    const auto families = ClassifyTitle(title).Families;
    if (families.empty() || roles.empty()) return Kinship::unknown;
    const bool shared = std::ranges::any_of(roles, [&](const std::string& role) {
      const auto own = ClassifyTitle(role).Families;
      return own.empty() || std::ranges::find_first_of(own, families) != own.end();
    });
    return shared ? Kinship::unknown : Kinship::other;
  }
  // The title has a name of its own for the work.
  return own > 1 && own * 4 >= other * 3 ? Kinship::similar
         : other >= 3 && other > own * 2 ? Kinship::other
                                         : Kinship::unknown;
}

bool SaysNoCraft(std::string_view word) {
  return Words(word).names(
      "manager,engineer,analyst,analista,specialist,especialista,consultant,consultor*,officer,assistant,assistente,"
      "auxiliar,coordinator,coordenador*,executive,executivo,executiva,registered,qualified,certified,staff,associate,"
      "general,geral,full,time,the,and,for,of,with,gerente,engenheir*,pessoa,tecnico,tecnica,technician,management,"
      "professional,profissional,level,remote,remoto,hibrido,hybrid,project,projeto,business,team,vaga,bilingual,"
      "bilingue,clerk,agent,agente,representative,representante,operative,operator,operador*,attendant,atendente,"
      "worker,administrator,office,escritorio,advisor,adviser");
}

bool NamesCraft(std::string_view title) { return namedIn(headOf(title), false).any(); }

std::string WithoutCraftsOf(std::string_view title, const std::vector<std::string>& roles, bool hinted) {
  const auto subjects = text::split(hints, ",");
  std::vector<std::string_view> names;
  for (const std::string& role : roles) {
    const Set his = namedIn(role, false);
    for (size_t i = 0; i < count; ++i) {
      const auto own = text::split(his[i] ? Crafts[i].titles : "", ",");
      std::ranges::copy_if(own, std::back_inserter(names), [&](std::string_view phrase) {
        // A "headteacher" is more than a teacher.
        const std::string_view word = text::trimRightOf(phrase, "*");
        const bool more = std::ranges::any_of(own, [&](std::string_view other) {
          other = text::trimRightOf(other, "*");
          return other != word && !text::contains(word, " ") && word.ends_with(other);
        });
        return !more && (hinted || std::ranges::find(subjects, phrase) == subjects.end());
      });
    }
  }
  std::ranges::stable_sort(names, std::greater(), &std::string_view::size);  // "occupational safety" before "safety"
  Words left(title);
  for (const std::string_view phrase : names) left = Words(left.without(phrase));
  return left.text();
}

double SpeaksOf(std::string_view text, std::string_view title) {
  const Set named = headCraft(title, namedIn(title));
  const Words words(text);
  double most = 0;
  for (size_t i = 0; i < count; ++i)
    if (named[i]) most = std::max(most, evidence(words, Crafts[i]));
  return most;
}

}  // namespace quillon::standins
