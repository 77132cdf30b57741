#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/text.h"
#include "service/entries_internal.h"
#include "service/names.h"
#include "service/remarks.h"
#include "service/speech.h"

namespace quillon::standins {

bool isOwn(std::string_view text) {
  return text::fields(text).size() < 3 && Words(text).names("freelance,freelancer,autonomo,autonoma,self employed");
}

const Kind work{[](const std::string& text) {
                  const int known = RoleIn(text);
                  return known > 0 ? known + 1 : SoundsLikeRole(text) ? 1 : 0;
                },
                [](std::string_view text) { return IsHouse(text) || isOwn(text); }};

bool isKindOfContract(const std::string& piece) {
  static const Pattern duration(R"(^\d+ \pL+(?: \d+ \pL+)?$)");  // "5 yrs 2 mos"
  if (duration.matches(piece)) return true;
  return Words(piece).names(
             "full time,part time,tempo integral,meio periodo,contract,freelance,autonomo,estagio,permanent,temporary,"
             "temporario,internship,contrato,remote,remoto,remota,hybrid,hibrido,home office,presencial,on site") &&
         text::fields(piece).size() <= 3 && !NamesRole(piece);
}

namespace {

constexpr size_t mostCells = 12;
constexpr size_t mostLines = 3;  // above the dates, and below them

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
std::vector<std::string> whatAndWhere(const std::string& text, const Kind& kind) {
  static const Pattern at(R"(^(.+?) (?:at|@|na|no) (\p{Lu}.*)$)");
  const auto halves = at.find(text);
  if (!halves || !kind.what(std::string((*halves)[1])) || kind.where((*halves)[1])) return {text};
  return {std::string((*halves)[1]), std::string((*halves)[2])};
}

// "Healthcare Assistant (bank, alongside my degree)": what begins small is a remark, "(Band 6)" isn't. Who worked for
// nothing says so.
std::string withoutAsides(const std::string& text) {
  static const Pattern aside(R"(\s*\(\p{Ll}[^()]*\))");
  return std::string(text::trim(aside.replaceAll(text, [](const Match& match) {
    const bool kind = Words(match[0]).names("volunteer*,voluntar*") || isKindOfContract(std::string(match[0]));
    return kind ? std::string(match[0]) : "";
  })));
}

// "Receptionist (The Old Ship Inn, Hove)" as its two halves
std::string withoutBrackets(const std::string& text, const Kind& kind) {
  static const Pattern employer(R"(^([^()]+) \((\p{Lu}[^()\d]+)\)$)");
  const auto match = employer.find(text);
  if (!match || !kind.what(std::string((*match)[1])) || kind.where((*match)[1]) ||
      (!kind.where((*match)[2]) && !text::contains((*match)[2], ", ")))
    return text;
  return fmt::format("{} | {}", (*match)[1], (*match)[2]);
}

// A place that nobody knows looks like this.
bool looksLikeTown(const std::string& text, const Kind& kind) {
  static const Pattern names(R"(^\p{Lu}[\pL'’.-]+(?: (?:\p{Lu}[\pL'’.-]*|d[aeo]s?|am|upon|on|le|la)){0,3}$)");
  return names.matches(text) && !kind.where(text) && kind.what(text) < 2;
}

// Neighbouring cells of one line, and how well they name a role or an employer.
struct Name {
  size_t from = 0, to = 0;  // the cells; none when both are alike
  std::string text;
  double what = -2.5, where = -1;
};

std::vector<Name> namesIn(const std::vector<Cell>& cells, const Kind& kind) {
  std::vector<Name> names(1);
  for (size_t from = 0; from < cells.size(); ++from) {
    std::string text;
    double joints = 0, commas = 0;
    int role = 0;
    for (size_t to = from; to < cells.size() && cells[to].line == cells[from].line; ++to) {
      if (to > from) {
        text += (cells[to].comma ? ", " : " – ");
        joints += cells[to].comma ? 0.4 : 0.9;
        commas += cells[to].comma ? 0.4 : 0;  // few employers have one in their name
      }
      text += cells[to].text;
      role = std::max(role, cells[to].role);
      const bool house = kind.where(text), proper = IsProperName(text), small = text::isLower(text::decode(text).rune);
      const double common = joints + (small ? 2 : 0) + (text.size() > 70 ? 2 : 0) + (IsPlaceAlone(text) ? 2 : 0);
      const double what = role > 0 ? role : proper ? -0.5 : -1.5, where = house ? 2 : proper ? 1 : -1.5;
      names.push_back({from, to + 1, text, what - (house ? 2 : 0) - common,
                       where - (role == 3 ? 2.5 : role * 0.2) - common - commas});
    }
  }
  return names;
}

using Habits = std::map<Order, double>;  // how much speaks for each

// What the lines around the dates say: plain facts stand in the heading at once, of the other cells it is tried out
// which of them name it.
struct Parts {
  Heading heading;
  std::vector<Cell> cells;
  std::string internship;  // a role where no other one stands beside it

  // A line of a form, or a cell of a table, says what it is. Two of a kind are of two positions.
  void addNamed(const Line& line, const Placed& placed, const Kind& kind) {
    const bool role = line.Named == Label::role;
    std::string& named = role ? heading.what : heading.where;
    heading.quality += named.empty() ? 3 : -6;
    named = role ? withoutAsides(line.Text) : placed.Rest;
    if (!role && placed.Place.empty())  // his address, though nobody knows the town
      if (const auto names = betweenCommas(line.Text); names.size() == 2 && looksLikeTown(names[1], kind))
        named = names[0], heading.place = names[1];
  }

  void addCells(size_t line, const Placed& placed, const Kind& kind) {
    for (const std::string& whole : PiecesOf(placed.Rest))
      for (const std::string& piece : whatAndWhere(whole, kind)) {
        const auto names = betweenCommas(piece);
        for (size_t k = 0; k < names.size() && cells.size() < mostCells; ++k)
          if (isKindOfContract(names[k]) && Words(names[k]).names("internship,estagio"))
            internship = names[k];
          else if (!isKindOfContract(names[k]) || isOwn(names[k]))
            cells.push_back({names[k], line, k > 0});
      }
    // "Guimarães (Portugal)"
    if (!cells.empty() && cells.back().line == line && !placed.Place.empty() && cells.back().text == placed.Rest)
      cells.back().town = !text::contains(placed.Place, ",") && looksLikeTown(placed.Rest, kind);
  }
};

Parts partsOf(const std::vector<Line>& lines, const Kind& kind) {
  Parts parts;
  Heading& heading = parts.heading;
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
    const std::string plain = withoutAsides(line);
    Placed placed = PlaceBehind(plain);
    if (placed.Place.empty()) placed = PlaceBehind(withoutBrackets(plain, kind));
    if (!placed.Place.empty()) {
      heading.quality += heading.place.empty() ? 0.5 : -1;
      if (heading.place.empty()) heading.place = placed.Place;
    }
    if (lines[i].Named == Label::role || lines[i].Named == Label::employer)
      parts.addNamed(lines[i], placed, kind);
    else
      parts.addCells(i, placed, kind);
  }
  for (Cell& cell : parts.cells) cell.role = kind.what(cell.text);
  return parts;
}

bool isNamed(const Name& name) { return name.to > name.from; }

// How well two names suit as the one and the other.
struct Choice {
  double quality = -1e9;
  const Name *what = nullptr, *where = nullptr;
  std::string place;  // among what is left over
  Order order;
};

// `dates` is the line that the dates stood in.
Choice choiceOf(const Name& what, const Name& where, const Parts& parts, size_t dates, const Habits& habits,
                const Kind& kind) {
  const std::vector<Cell>& cells = parts.cells;
  const Heading& known = parts.heading;
  if ((isNamed(what) && !known.what.empty()) || (isNamed(where) && !known.where.empty())) return {};
  if (what.from < where.to && where.from < what.to) return {};
  const bool told = !known.what.empty() || (!isNamed(what) && !parts.internship.empty());
  Choice choice{.quality = (told ? 0 : what.what) + (known.where.empty() ? where.where : 0),
                .what = &what,
                .where = &where,
                .place = "",
                .order = {}};
  // Behind a comma there is often more of the same: "BSc, Physics". What follows that is a school.
  if (isNamed(what) && isNamed(where) && where.from == what.to && cells[where.from].comma && where.where < 2 &&
      (what.to == what.from + 1 || !kind.hasField))
    choice.quality -= 0.8;
  for (size_t i = 0; i < cells.size(); ++i) {
    if ((i >= what.from && i < what.to) || (i >= where.from && i < where.to)) continue;
    const bool opensLine = i > 0 && cells[i].line > cells[i - 1].line;
    // Behind an employer stands where he is, though nobody knows the town.
    const bool behind = isNamed(where) && (i == where.to || (i > where.to && opensLine));
    if (choice.place.empty() && (cells[i].town || (behind && looksLikeTown(cells[i].text, kind))))
      choice.place = cells[i].text, choice.quality += opensLine ? 0.3 : 0;
    else
      choice.quality -= 1.2;
  }
  const auto lineOf = [&](const Name& name) { return isNamed(name) ? int(cells[name.from].line) - int(dates) : 9; };
  choice.order = {lineOf(what), lineOf(where), what.from < where.from};
  choice.quality += choice.order.what == 0 ? 0.4 : 0;
  if (const auto habit = habits.find(choice.order); habit != habits.end()) choice.quality += habit->second;
  return choice;
}

Heading headingOf(const std::vector<Line>& lines, size_t dates, const Habits& habits, const Kind& kind) {
  Parts parts = partsOf(lines, kind);
  const std::vector<Name> names = namesIn(parts.cells, kind);
  Choice best;
  for (const Name& what : names)
    for (const Name& where : names)
      if (Choice choice = choiceOf(what, where, parts, dates, habits, kind); choice.quality > best.quality)
        best = std::move(choice);
  Heading& heading = parts.heading;
  heading.order = best.order;
  heading.quality += best.quality;
  heading.sure = isNamed(*best.what) && isNamed(*best.where) && best.what->what > best.what->where;
  if (heading.what.empty()) heading.what = best.what->text.empty() ? parts.internship : best.what->text;
  if (heading.where.empty()) heading.where = best.where->text;
  if (!best.place.empty())
    heading.place = heading.place.empty() ? best.place : fmt::format("{}, {}", best.place, heading.place);
  return std::move(heading);
}

// A line belongs to one entry: the best choice for all of them together, from the first to the last.
void choose(std::vector<Entry>& entries, const std::vector<Line>& lines, const Habits& habits, const Kind& kind) {
  struct Option {
    size_t above, below;
    Heading heading;
    double total;  // with the best of those before
    size_t before;
  };
  std::vector<std::vector<Option>> options(entries.size());
  for (size_t k = 0; k < entries.size(); ++k) {
    const Entry& entry = entries[k];
    for (size_t above = 0; above <= entry.above; ++above)
      for (size_t below = 0; below <= entry.below; ++below) {
        std::vector<Line> own(lines.begin() + ptrdiff_t(entry.line - above),
                              lines.begin() + ptrdiff_t(entry.line + below + 1));
        own[above].Text = entry.span.Rest;
        Option option{above, below, headingOf(own, above, habits, kind), k == 0 ? 0 : -1e9, 0};
        double& quality = option.heading.quality;
        if (option.heading.absence) quality = 4 + 0.5 * double(above) - 2 * double(below);
        quality -= 0.2 * double(above + below);
        for (size_t i = 0; k > 0 && i < options[k - 1].size(); ++i)
          if (const Option& last = options[k - 1][i];
              entries[k - 1].line + last.below + above < entry.line && last.total > option.total)
            option.total = last.total, option.before = i;
        option.total += quality;
        options[k].push_back(std::move(option));
      }
  }
  size_t best = 0;
  for (size_t k = entries.size(); k-- > 0;) {
    if (k + 1 == entries.size())
      best = size_t(std::ranges::max_element(options[k], {}, &Option::total) - options[k].begin());
    Option& option = options[k][best];
    entries[k].above = option.above, entries[k].below = option.below;
    entries[k].heading = std::move(option.heading);
    best = option.before;
  }
}

}  // namespace

void nameEntries(std::vector<Entry>& entries, const std::vector<Line>& lines, const Kind& kind) {
  for (size_t k = 0; k < entries.size(); ++k) {
    Entry& entry = entries[k];
    if (IsAbsence(entry.span.Rest)) continue;  // it has no heading of its own
    const size_t from = k == 0 ? 0 : entries[k - 1].line + 1,
                 end = k + 1 < entries.size() ? entries[k + 1].line : lines.size();
    const auto isPlain = [&](size_t line) { return line >= from && line < end && lines[line].Depth == 0; };
    while (entry.above < mostLines && entry.line > entry.above && isPlain(entry.line - entry.above - 1)) ++entry.above;
    while (entry.below < mostLines && isPlain(entry.line + entry.below + 1)) ++entry.below;
  }
  std::vector<Entry> first = entries;
  choose(first, lines, {}, kind);
  Habits habits;  // those that are plain tell how to read the others
  for (const Entry& entry : first)
    if (entry.heading.sure) habits[entry.heading.order] += 4.0 / double(entries.size());
  choose(entries, lines, habits, kind);
}

Heading headingOf(const Line& line, const Kind& kind) { return headingOf({line}, 0, {}, kind); }

}  // namespace quillon::standins
