// A position's title, employer and place, in whatever order and on however many lines they stand.
#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/text.h"
#include "service/names.h"
#include "service/positions_internal.h"
#include "service/speech.h"

namespace quillon::standins {

int roleOf(const std::string& text) {
  const int known = RoleIn(text);
  return known > 0 ? known + 1 : SoundsLikeRole(text) ? 1 : 0;
}

bool isKindOfContract(const std::string& piece) {
  return Words(piece).names(
             "full time,part time,tempo integral,meio periodo,contract,freelance,autonomo,estagio,permanent,temporary,"
             "temporario,internship,contrato,remote,remoto,remota,hybrid,hibrido,home office,presencial,on site") &&
         text::fields(piece).size() <= 3 && !NamesRole(piece);
}

namespace {

constexpr size_t mostCells = 10;

// What stands between commas, bars or dashes on a line.
struct Cell {
  std::string text;
  size_t line;
  bool comma;  // before it, and no stronger sign
  int role = 0;
  bool town = false;  // beside its country or state
};

// "Serra Ltd., Hove" are two, "Waiter, then Head Waiter" is one.
std::vector<std::string> betweenCommas(std::string_view text) {
  std::vector<std::string> names;
  for (const std::string_view part : text::split(text, ", "))
    if (!names.empty() && (IsCompanyForm(part) || text::isLower(text::decode(part).rune)))
      names.back() += fmt::format(", {}", part);
    else if (part.find_first_not_of("0123456789 /.") != part.npos)
      names.emplace_back(part);
  return names;
}

// "Developer at Caju Tech" as its two halves; anything else as it is.
std::vector<std::string> roleAndEmployer(const std::string& text) {
  static const Pattern at(R"(^(.+?) (?:at|@|na|no) (\p{Lu}.*)$)");
  const auto halves = at.find(text);
  if (!halves || !roleOf(std::string((*halves)[1]))) return {text};
  return {std::string((*halves)[1]), std::string((*halves)[2])};
}

// "Healthcare Assistant (bank, alongside my degree)": what begins small is a remark, "(Band 6)" isn't. Who worked for
// nothing says so.
std::string withoutAsides(const std::string& text) {
  static const Pattern aside(R"(\s*\(\p{Ll}[^()]*\))");
  return std::string(text::trim(aside.replaceAll(text, [](const Match& match) {
    const bool kind = Words(match[0]).names("volunteer*,voluntari*") || isKindOfContract(std::string(match[0]));
    return kind ? std::string(match[0]) : "";
  })));
}

// "Receptionist (The Old Ship Inn, Hove)" as its two halves
std::string withoutBrackets(const std::string& text) {
  static const Pattern employer(R"(^([^()]+) \((\p{Lu}[^()\d]+)\)$)");
  const auto match = employer.find(text);
  if (!match || !roleOf(std::string((*match)[1])) || (!IsHouse((*match)[2]) && !text::contains((*match)[2], ", ")))
    return text;
  return fmt::format("{} | {}", (*match)[1], (*match)[2]);
}

// A place that nobody knows looks like this.
bool looksLikeTown(const std::string& text) {
  static const Pattern names(R"(^\p{Lu}[\pL'’.-]+(?: (?:\p{Lu}[\pL'’.-]*|d[aeo]s?|am|upon|on|le|la)){0,3}$)");
  return names.matches(text) && !IsHouse(text) && roleOf(text) < 2;
}

// Neighbouring cells of one line, and how well they name a role or an employer.
struct Name {
  size_t from = 0, to = 0;  // the cells; none when both are alike
  std::string text;
  double title = -2.5, company = -1;
};

std::vector<Name> namesIn(const std::vector<Cell>& cells) {
  std::vector<Name> names(1);
  for (size_t from = 0; from < cells.size(); ++from) {
    std::string text;
    double joints = 0;
    int role = 0;
    for (size_t to = from; to < cells.size() && cells[to].line == cells[from].line; ++to) {
      if (to > from) {
        text += (cells[to].comma ? ", " : " – ");
        joints += cells[to].comma ? 0.4 : 0.9;
      }
      text += cells[to].text;
      role = std::max(role, cells[to].role);
      const bool house = IsHouse(text), proper = IsProperName(text), small = text::isLower(text::decode(text).rune);
      const double common = joints + (small ? 2 : 0) + (text.size() > 70 ? 2 : 0) + (IsPlaceAlone(text) ? 2 : 0);
      names.push_back({from, to + 1, text,
                       (role > 0 ? role
                        : proper ? -0.5
                                 : -1.5) -
                           (house ? 2 : 0) - common,
                       (house    ? 2
                        : proper ? 1
                                 : -1.5) -
                           (role == 3 ? 2.5 : role * 0.2) - common});
    }
  }
  return names;
}

}  // namespace

Heading headingOf(const std::vector<Line>& lines, size_t dates, const Habits& habits) {
  Heading heading;
  std::vector<Cell> cells;
  std::string alone;       // "Freelance": without an employer
  std::string internship;  // a role where no other one stands beside it
  bool first = true;
  for (size_t i = 0; i < lines.size(); ++i) {
    const std::string& line = lines[i].Text;
    if (text::isBlank(line)) continue;
    if (IsAbsence(line)) {
      heading.absence |= first;
      heading.quality -= first ? 0 : 3;
    }
    first = false;
    if (IsSentence(line) || line.size() > 110 || lines[i].Named == Label::work) heading.quality -= 6;
    const Placed parts = PlaceBehind(withoutBrackets(withoutAsides(line)));
    if (!parts.Place.empty()) {
      heading.quality += heading.place.empty() ? 0.5 : -1;
      if (heading.place.empty()) heading.place = parts.Place;
    }
    if (lines[i].Named == Label::role || lines[i].Named == Label::employer) {  // two of a kind are of two positions
      std::string& named = lines[i].Named == Label::role ? heading.title : heading.company;
      heading.quality += named.empty() ? 3 : -6;
      named = lines[i].Named == Label::role ? withoutAsides(line) : parts.Rest;
      if (lines[i].Named == Label::employer && parts.Place.empty())  // his address, though nobody knows the town
        if (const auto names = betweenCommas(line); names.size() == 2 && looksLikeTown(names[1]))
          named = names[0], heading.place = names[1];
      continue;
    }
    for (const std::string& whole : PiecesOf(parts.Rest))
      if (isKindOfContract(whole) && Words(whole).names("internship,estagio"))
        internship = whole;
      else if (isKindOfContract(whole))
        alone = Words(whole).names("freelance,freelancer,autonomo,autonoma,self employed") ? whole : alone;
      else
        for (const std::string& piece : roleAndEmployer(whole)) {
          const auto names = betweenCommas(piece);
          for (size_t k = 0; k < names.size() && cells.size() < mostCells; ++k) cells.push_back({names[k], i, k > 0});
        }
    if (!cells.empty() && cells.back().line == i && !parts.Place.empty() && !text::contains(parts.Place, ","))
      cells.back().town = looksLikeTown(cells.back().text);
  }
  for (Cell& cell : cells) cell.role = roleOf(cell.text);
  // Which of the names are the role and the employer, so that least is left over.
  const std::vector<Name> names = namesIn(cells);
  const Name *title = nullptr, *company = nullptr;
  std::string place;
  double best = -1e9;
  for (const Name& one : names)
    for (const Name& other : names) {
      if ((one.to > one.from && !heading.title.empty()) || (other.to > other.from && !heading.company.empty()))
        continue;
      if (one.from < other.to && other.from < one.to) continue;
      double quality = (!heading.title.empty() || (one.to == one.from && !internship.empty()) ? 0 : one.title) +
                       (heading.company.empty() ? other.company : 0);
      std::string town;
      for (size_t i = 0; i < cells.size(); ++i) {
        if ((i >= one.from && i < one.to) || (i >= other.from && i < other.to)) continue;
        // Behind an employer stands where he is, though nobody knows the town.
        const bool behind =
            town.empty() && (cells[i].town || (other.to > other.from && i >= other.to && looksLikeTown(cells[i].text) &&
                                               (i == other.to || cells[i].line > cells[i - 1].line)));
        if (behind)
          town = cells[i].text;
        else
          quality -= 1.2;
      }
      const Order order{one.to > one.from ? int(cells[one.from].line) - int(dates) : 9,
                        other.to > other.from ? int(cells[other.from].line) - int(dates) : 9, one.from < other.from};
      if (const auto habit = habits.find(order); habit != habits.end()) quality += habit->second;
      if (quality <= best) continue;
      best = quality;
      title = &one, company = &other, place = std::move(town);
      heading.order = order;
    }
  heading.quality += best;
  heading.sure = title->to > title->from && company->to > company->from && title->title > company->title;
  if (heading.title.empty()) heading.title = title->text.empty() ? internship : title->text;
  if (heading.company.empty()) heading.company = company->text.empty() ? alone : company->text;
  if (!place.empty()) heading.place = heading.place.empty() ? place : fmt::format("{}, {}", place, heading.place);
  return heading;
}

}  // namespace quillon::standins
