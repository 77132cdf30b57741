// A position is named by some lines around its dates: above, beside or below them. Which ones is tried out: those that
// read best as one role with one employer, and alike for all positions, because one person writes them alike.
#include "service/positions.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/names.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

constexpr size_t mostPositions = 80;  // of a file that is no résumé
constexpr size_t mostLines = 3;       // above the dates, and below them

struct Heading {
  std::string title, company, place;
  bool absence = false;
  bool titleFirst = false, sure = false;  // both are named, and which is which is plain
  double quality = 0;
};

// How sure it is that a text names a role: 3 by a known word for who does it, 1 by the word's form alone.
int roleOf(const std::string& text) {
  const int known = RoleIn(text);
  return known > 0 ? known + 1 : SoundsLikeRole(text) ? 1 : 0;
}

// "Developer at Caju Tech" as its two halves; anything else as it is.
std::vector<std::string> roleAndEmployer(const std::string& text) {
  static const Pattern at(R"(^(.+?) (?:at|@|na|no) (\p{Lu}.*)$)");
  const auto halves = at.find(text);
  if (!halves || !roleOf(std::string((*halves)[1]))) return {text};
  return {std::string((*halves)[1]), std::string((*halves)[2])};
}

bool isKindOfContract(const std::string& piece) {
  return Words(piece).names(
             "full time,part time,tempo integral,meio periodo,contract,freelance,autonomo,estagio,permanent,temporary,"
             "temporario,internship,contrato") &&
         text::fields(piece).size() <= 3 && !NamesRole(piece);
}

// "Healthcare Assistant (bank, alongside my degree)": what begins small is a remark, "(Band 6)" isn't. Who worked for
// nothing says so.
std::string withoutAsides(const std::string& text) {
  static const Pattern aside(R"(\s*\(\p{Ll}[^()]*\))");
  return std::string(text::trim(aside.replaceAll(text, [](const Match& match) {
    return Words(match[0]).names("volunteer*,voluntari*") ? std::string(match[0]) : "";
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

Heading headingOf(const std::vector<Line>& lines) {
  Heading heading;
  struct Piece {
    std::string text;
    size_t line;
    int role;
  };
  std::vector<Piece> pieces;
  std::string alone;  // "Freelance": without an employer
  int places = 0;
  bool first = true;
  for (size_t i = 0; i < lines.size(); ++i) {
    const std::string& line = lines[i].Text;
    if (text::isBlank(line)) continue;
    if (IsAbsence(line)) {
      heading.absence |= first;
      heading.quality -= first ? 0 : 3;
    }
    first = false;
    if (IsSentence(line) || line.size() > 110) heading.quality -= 6;
    if (lines[i].Named == Label::work) heading.quality -= 6;
    const Placed parts = PlaceBehind(withoutBrackets(withoutAsides(line)));
    if (!parts.Place.empty() && places++ == 0) heading.place = parts.Place;
    if (lines[i].Named == Label::role || lines[i].Named == Label::employer) {  // two of a kind are of two positions
      std::string& named = lines[i].Named == Label::role ? heading.title : heading.company;
      heading.quality += named.empty() ? 3 : -6;
      named = lines[i].Named == Label::role ? withoutAsides(line) : parts.Rest;
      continue;
    }
    // A place above all else tells where the position before was.
    if (parts.Rest.empty() && pieces.empty() && lines.size() > 1) heading.quality -= 1;
    for (const std::string& whole : PiecesOf(parts.Rest))
      if (isKindOfContract(whole))
        alone = Words(whole).names("freelance,freelancer,autonomo,autonoma,self employed") ? whole : alone;
      else
        for (std::string& piece : roleAndEmployer(whole)) {
          const int role = roleOf(piece);
          pieces.push_back({std::move(piece), i, role});
        }
  }
  // The title is what names a role best: "Química Recôncavo" is an employer when "Analista Financeira" stands beside
  // it.
  std::vector<std::string> spare;
  const auto title = std::ranges::max_element(pieces, {}, &Piece::role);
  if (heading.title.empty() && title != pieces.end() && title->role > 0) {
    heading.titleFirst = heading.company.empty() && title == pieces.begin();
    heading.title = title->text;
    if (title->role == 1) heading.quality -= 1;
    const size_t line = title->line;
    auto next = pieces.erase(title);
    // "Professora de Matemática – Ensino Médio", where the school has a line of its own
    const auto elsewhere = std::ranges::find_if(
        pieces, [&](const Piece& piece) { return piece.line != line && IsProperName(piece.text); });
    if (next != pieces.end() && next->line == line && !IsHouse(next->text) && pieces.size() == 2 &&
        elsewhere != pieces.end() && heading.company.empty()) {
      heading.title += " – " + next->text;
      heading.quality -= 0.5;
      pieces.erase(next);
    }
  }
  for (Piece& piece : pieces)
    if (heading.company.empty())
      heading.company = std::move(piece.text);
    else
      spare.push_back(std::move(piece.text));
  if (heading.company.empty()) heading.company = std::move(alone);
  heading.quality += heading.title.empty() ? 0 : 3;
  heading.sure = !heading.title.empty() && !heading.company.empty();
  if (heading.title.empty() && !spare.empty()) {  // nobody knows this role: the order of the others decides
    heading.title = std::move(spare.front());
    spare.erase(spare.begin());
    heading.quality += 1;
  }
  if (heading.company.empty() || heading.title.empty()) {
    // "Registered Nurse, St. Mary's Hospital", whichever comes first
    const std::string both = heading.company + heading.title;
    for (size_t comma = both.find(", "); comma != both.npos; comma = both.find(", ", comma + 1)) {
      std::string before = both.substr(0, comma), after = both.substr(comma + 2);
      if (roleOf(before) == roleOf(after) || before.empty() || text::isLower(text::decode(after).rune)) continue;
      const bool first = roleOf(before) > roleOf(after);
      heading.company = first ? after : before;
      heading.title = first ? before : after;
      heading.quality += IsHouse(heading.company) ? 2 : NamesRole(heading.company) ? 0.5 : 1;
      break;
    }
  } else {
    heading.quality += IsProperName(heading.company) ? 2 : -1;
    if (NamesRole(heading.company) && !IsHouse(heading.company)) heading.quality -= 1;
  }
  // "Aireside Care Homes Ltd, Horsforth": behind an employer stands where he is, though nobody knows the town.
  static const Pattern town(R"(^(.{3,}), (\p{Lu}[\p{Ll}'-]{2,}(?: \p{Lu}?\p{Ll}+){0,2})$)");
  if (const auto match = town.find(heading.company);
      match && places == 0 && !NamesRole((*match)[2]) && !IsHouse((*match)[2])) {
    heading.place = (*match)[2];
    heading.company = std::string((*match)[1]);
  }
  heading.quality -= 1.5 * double(spare.size()) + (places > 1 ? 1 : 0);
  return heading;
}

struct Anchor {
  size_t line;
  Span span;
  size_t above = 0, below = 0;                 // how many plain lines stand there, at most
  std::vector<std::vector<Heading>> headings;  // by the number of lines taken above and below
  size_t a = 0, b = 0;                         // the choice
};

// The dates of a position: from and to, or a single year set apart at the end of a short line that names a role.
std::optional<Span> datesOf(const Line& line) {
  if (line.Depth > 0) return std::nullopt;
  // "2020–present | Engineer, Tidal Instruments, Bristol." What begins with its dates is a position, and no sentence.
  static const Pattern leading(R"(^\(?(?:\d{1,2}/|\pL{3,9}\.? )?(?:19|20)\d\d\b)"),
      year(R"(^((?:19|20)\d\d)(?: \|| [–—-]|:) (.+)$)");
  const bool leads = leading.matches(line.Text);
  if (!leads && IsSentence(line.Text) && (line.Text.size() > 40 || text::isLower(text::decode(line.Text).rune)))
    return std::nullopt;
  if (line.Named == Label::work) return std::nullopt;
  if (auto span = SpanOf(line.Text)) {
    if (leads && IsSentence(span->Rest)) span->Rest.pop_back();
    return span;
  }
  if (const auto match = year.find(line.Text); match && NamesRole((*match)[2]))
    return Span{std::string((*match)[1]), std::string((*match)[1]), std::string(text::trimRightOf((*match)[2], "."))};
  static const Pattern single(R"(^(.{3,70}?)(?:,| [|–—·-]| \() ?((?:[\pL.]{3,10} |\d\d/)?(?:19|20)\d\d)\)?$)");
  const auto match = single.find(line.Text);
  if (!match || !NamesRole((*match)[1])) return std::nullopt;
  const std::string when = MonthOf((*match)[2]);
  return Span{when, when, std::string((*match)[1])};
}

// Where positions are items of a list, what was done there is one level deeper.
void liftHeadings(std::vector<Line>& lines) {
  size_t dated = 0, plain = 0, deeper = 0;
  for (const Line& line : lines) {
    if (line.Depth > 1) ++deeper;
    if (SpanOf(line.Text) && !IsAbsence(line.Text)) ++(line.Depth == 1 ? dated : plain);
  }
  if (dated == 0 || dated <= plain || (deeper == 0 && dated * 2 < lines.size())) return;
  for (Line& line : lines)
    if (line.Depth > 0) --line.Depth;
}

void choose(std::vector<Anchor>& anchors, const std::vector<Line>& lines) {
  for (Anchor& anchor : anchors) {
    anchor.headings.resize(anchor.above + 1);
    for (size_t a = 0; a <= anchor.above; ++a)
      for (size_t b = 0; b <= anchor.below; ++b) {
        std::vector<Line> own(lines.begin() + ptrdiff_t(anchor.line - a),
                              lines.begin() + ptrdiff_t(anchor.line + b + 1));
        own[a].Text = anchor.span.Rest;
        Heading heading = headingOf(own);
        if (heading.absence) heading.quality = 4 + 0.5 * double(a) - 2 * double(b);
        heading.quality -= 0.2 * double(a + b);
        anchor.headings[a].push_back(std::move(heading));
      }
  }
  // The layout that suits all positions best.
  double usual[mostLines + 1][mostLines + 1] = {};
  std::pair<size_t, size_t> layout;
  for (size_t a = 0; a <= mostLines; ++a)
    for (size_t b = 0; b <= mostLines; ++b) {
      for (const Anchor& anchor : anchors)
        usual[a][b] += a <= anchor.above && b <= anchor.below ? anchor.headings[a][b].quality : 0;
      if (usual[a][b] > usual[layout.first][layout.second]) layout = {a, b};
    }
  // A line belongs to one position. The best choice for all of them together, from the first to the last.
  struct Step {
    double total;
    size_t from;
  };
  std::vector<std::vector<Step>> steps(anchors.size());
  const auto options = [](const Anchor& anchor) { return (anchor.above + 1) * (anchor.below + 1); };
  for (size_t k = 0; k < anchors.size(); ++k) {
    const Anchor& anchor = anchors[k];
    for (size_t option = 0; option < options(anchor); ++option) {
      const size_t a = option / (anchor.below + 1), b = option % (anchor.below + 1);
      const double own = anchor.headings[a][b].quality + (std::pair(a, b) == layout ? 0.7 : 0);
      Step best{k == 0 ? own : -1e9, 0};
      for (size_t before = 0; k > 0 && before < steps[k - 1].size(); ++before) {
        const size_t taken = before % (anchors[k - 1].below + 1);
        if (anchors[k - 1].line + taken + a >= anchor.line) continue;
        if (const double total = steps[k - 1][before].total + own; total > best.total) best = {total, before};
      }
      steps[k].push_back(best);
    }
  }
  size_t option = 0;
  for (size_t k = anchors.size(); k-- > 0;) {
    if (k + 1 == anchors.size())
      option = size_t(std::ranges::max_element(steps[k], {}, &Step::total) - steps[k].begin());
    anchors[k].a = option / (anchors[k].below + 1);
    anchors[k].b = option % (anchors[k].below + 1);
    option = steps[k][option].from;
  }
}

}  // namespace

// "Gallery Assistant, Strangers Gallery (2016–2019). Gave tours in plain English." is a position and what was done
// there.
void partProse(std::vector<Line>& lines) {
  static const Pattern behindDates(R"(^(.*(?:\d|date|[Pp]resent|[Nn]ow|[Aa]tual|hoje)\)?)[.:] (\p{Lu}.*[.!?])$)");
  for (size_t i = 0; i < lines.size(); ++i) {
    if (lines[i].Depth > 0) continue;
    const auto match = behindDates.find(lines[i].Text);
    if (!match || !SpanOf((*match)[1]) || SpanOf((*match)[2]) || text::fields((*match)[2]).size() < 4) continue;
    Line done{std::string((*match)[2]), 1};
    lines[i].Text = std::string((*match)[1]);
    lines.insert(lines.begin() + ptrdiff_t(i) + 1, std::move(done));
  }
}

Positions ReadPositions(std::vector<Line> lines) {
  Positions found;
  std::erase_if(lines, [](const Line& line) {  // "Projects:" only announces what follows
    return line.Depth == 0 && line.Text.ends_with(':') && text::fields(line.Text).size() < 4;
  });
  liftHeadings(lines);
  partProse(lines);
  std::vector<Anchor> anchors;
  for (size_t i = 0; i < lines.size() && anchors.size() < mostPositions; ++i)
    if (auto span = datesOf(lines[i])) anchors.push_back({i, std::move(*span)});
  for (size_t k = 0; k < anchors.size(); ++k) {
    Anchor& anchor = anchors[k];
    const size_t first = k == 0 ? 0 : anchors[k - 1].line + 1,
                 end = k + 1 < anchors.size() ? anchors[k + 1].line : lines.size();
    if (IsAbsence(anchor.span.Rest)) continue;  // it has no heading of its own
    while (anchor.above < mostLines && anchor.line - anchor.above > first &&
           lines[anchor.line - anchor.above - 1].Depth == 0)
      ++anchor.above;
    while (anchor.below < mostLines && anchor.line + anchor.below + 1 < end &&
           lines[anchor.line + anchor.below + 1].Depth == 0)
      ++anchor.below;
  }
  choose(anchors, lines);

  int votes = 0;  // for the title before the employer
  for (const Anchor& anchor : anchors)
    if (const Heading& heading = anchor.headings[anchor.a][anchor.b]; heading.sure)
      votes += heading.titleFirst ? 1 : -1;
  std::string company;  // several positions in a row may name it only once
  for (size_t k = 0; k < anchors.size(); ++k) {
    const Anchor& anchor = anchors[k];
    Heading heading = anchor.headings[anchor.a][anchor.b];
    if (heading.title.empty()) std::swap(heading.title, heading.company);
    if (!heading.sure && !heading.company.empty() && !NamesRole(heading.title) && votes > 0 && !IsHouse(heading.title))
      std::swap(heading.title, heading.company);
    const size_t from = anchor.line + anchor.b + 1;
    size_t to = k + 1 < anchors.size() ? anchors[k + 1].line - anchors[k + 1].a : lines.size();
    // What looks like a heading is no achievement, but names the employer of what follows: "GRUPO CERRADO", a line on
    // what it does, and his first role there.
    const auto headingIn = [&](size_t first, size_t end) {
      size_t at = first;
      while (at < end && (!lines[at].Heading || lines[at].Depth > 0)) ++at;
      return at;
    };
    const size_t before = k == 0 ? 0 : anchors[k - 1].line + anchors[k - 1].b + 1, top = anchor.line - anchor.a;
    if (const size_t named = headingIn(before, top); named < top && heading.company.empty() && !heading.absence)
      heading.company = PlaceBehind(lines[named].Text).Rest;
    if (k + 1 < anchors.size()) to = headingIn(from, to);
    if (heading.absence) {
      std::string all = text::join(std::vector<std::string>{heading.company, heading.title}, " ");
      found.Remarks.push_back(lines[anchor.line].Text == anchor.span.Rest || !text::isBlank(anchor.span.Rest)
                                  ? lines[anchor.line].Text
                                  : fmt::format("{}: {}", text::trim(all), lines[anchor.line].Text));
      // The items of a list below a single line belong to the position before.
      if (found.All.empty() || anchor.a + anchor.b > 0) continue;
      for (size_t i = from; i < to; ++i)
        if (lines[i].Depth > 0) found.All.back().Highlights.push_back(lines[i].Text);
      continue;
    }
    profile::Experience& role = found.All.emplace_back();
    role.Highlights.makePresent();
    role.Title = std::move(heading.title);
    role.Company = heading.company.empty() ? company : std::move(heading.company);
    role.Location = std::move(heading.place);
    role.Start = anchor.span.Start;
    role.End = anchor.span.End;
    role.Current = role.End.empty();
    company = role.Company;
    for (size_t i = from; i < to; ++i) {
      std::string& line = lines[i].Text;
      static const Pattern tools(
          R"((?i)^(?:skills|technologies|tech stack|stack|tools|tecnologias|ferramentas|competências)\s*:\s*(.+)$)");
      if (const auto match = tools.find(line)) {
        for (const std::string_view skill :
             text::splitWhere((*match)[1], [](char32_t c) { return c == ',' || c == ';' || c == U'·'; }))
          if (!text::isBlank(skill)) role.Skills.emplace_back(text::trimOf(text::trim(skill), "."));
      } else if (lines[i].Depth == 0 && role.Highlights.empty() && (IsPlaceAlone(line) || EndsInPlace(line))) {
        if (role.Location.empty()) role.Location = line;
      } else if (!isKindOfContract(line)) {
        role.Highlights.push_back(std::move(line));
      }
    }
  }
  return found;
}

}  // namespace quillon::standins
