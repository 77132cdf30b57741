// A position is named by some lines around its dates: above, beside or below them. Which ones is tried out: those that
// read best as one role with one employer, and alike for all positions, because one person writes them alike.
#include "service/positions.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/names.h"
#include "service/positions_internal.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

constexpr size_t mostPositions = 80;  // of a file that is no résumé
constexpr size_t mostLines = 3;       // above the dates, and below them

struct Anchor {
  size_t line;
  Span span;
  size_t above = 0, below = 0;                 // how many plain lines stand there, at most
  std::vector<std::vector<Heading>> headings;  // by the number of lines taken above and below
  size_t a = 0, b = 0;                         // the choice
};

// "No lost-time accident on my crews" tells of work, whatever dates it holds: most of its words are written small.
bool IsProse(std::string_view text) {
  const auto words = text::fields(text);
  int small = 0, large = 0;
  for (const std::string_view word : words)
    if (text::characters(word) > 3) ++(text::isLower(text::decode(word).rune) ? small : large);
  return small > 3 && small > large;
}

// The dates of a position: from and to, or a single year set apart at the end of a short line that names a role.
std::optional<Span> datesOf(const Line& line) {
  if (line.Depth > 0) return std::nullopt;
  // "2020–present | Engineer, Tidal Instruments, Bristol." What begins with its dates is a position, and no sentence.
  static const Pattern leading(R"(^\(?(?:\d{1,2}/|\pL{3,9}\.? )?(?:19|20)\d\d\b)"),
      year(R"(^((?:19|20)\d\d)(?: \|| [–—-]|:) (.+)$)");
  const bool leads = leading.matches(line.Text);
  if (IsAbsence(line.Text)) return SpanOf(line.Text);  // "Fiquei parado de 2014 a 2015 por causa de uma cirurgia."
  if (!leads && IsSentence(line.Text) && (line.Text.size() > 40 || text::isLower(text::decode(line.Text).rune)))
    return std::nullopt;
  if (line.Named == Label::work) return std::nullopt;
  if (const auto date = DateIn(line.Text); date && text::isBlank(date->Rest) && !SpanOf(line.Text))
    return Span{date->End, date->End, {}};
  if (auto span = SpanOf(line.Text)) {
    if (!leads && IsProse(span->Rest)) return std::nullopt;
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

void choose(std::vector<Anchor>& anchors, const std::vector<Line>& lines, const Habits& habits) {
  for (Anchor& anchor : anchors) {
    anchor.headings.assign(anchor.above + 1, {});
    for (size_t a = 0; a <= anchor.above; ++a)
      for (size_t b = 0; b <= anchor.below; ++b) {
        std::vector<Line> own(lines.begin() + ptrdiff_t(anchor.line - a),
                              lines.begin() + ptrdiff_t(anchor.line + b + 1));
        own[a].Text = anchor.span.Rest;
        Heading heading = headingOf(own, a, habits);
        if (heading.absence) heading.quality = 4 + 0.5 * double(a) - 2 * double(b);
        heading.quality -= 0.2 * double(a + b);
        anchor.headings[a].push_back(std::move(heading));
      }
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
      const double own = anchor.headings[a][b].quality;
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

// Where positions and absences stand.
std::vector<Anchor> anchorsIn(std::vector<Line>& lines, std::vector<std::string>& remarks) {
  std::vector<Anchor> anchors;
  for (size_t i = 0; i < lines.size() && anchors.size() < mostPositions; ++i)
    if (auto span = datesOf(lines[i])) anchors.push_back({i, std::move(*span)});
  for (size_t k = 0; k < anchors.size(); ++k) {
    Anchor& anchor = anchors[k];
    // "Since 2022 (Data Analyst until 2024)" tells of a promotion: which position that was, he is asked.
    if (std::string& rest = anchor.span.Rest; rest.starts_with("(") && rest.ends_with(")") && DateIn(rest))
      remarks.push_back(std::exchange(rest, {}));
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
  return anchors;
}

// "Travelling in South America": neither a role nor anybody's name.
bool namesNoWork(const Heading& heading) {
  return heading.company.empty() && !heading.title.empty() && roleOf(heading.title) == 0 &&
         !IsProperName(heading.title) && !IsHouse(heading.title);
}

bool notBefore(const std::string& one, const std::string& other) {  // as far as both dates are told
  const size_t size = std::min(one.size(), other.size());
  return one.compare(0, size, other, 0, size) >= 0;
}
// A leave that lies within a position is part of its time; any other one ends it.
bool isWithin(const Span& absence, const profile::Experience& role) {
  return notBefore(absence.Start, role.Start) &&
         (role.End.empty() || (!absence.End.empty() && notBefore(role.End, absence.End)));
}

// Whether dates lie wholly before or behind a position.
bool isOtherTime(const Span& span, const profile::Experience& role) {
  if (span.Start.empty() || span.End.empty()) return false;
  return notBefore(role.Start, span.End) || (!role.End.empty() && notBefore(span.Start, role.End));
}

// A line that names a role and an employer begins a position, also where no dates stand beside it.
bool beginsUndated(const Line& line, Heading& heading) {
  if (line.Depth > 0 || IsSentence(line.Text) || PiecesOf(line.Text).size() != 2 || line.Named != Label::none)
    return false;
  heading = headingOf({line}, 0);
  return heading.sure && RoleIn(heading.title) > 1 && IsProperName(heading.title) && IsProperName(heading.company);
}

// What was done in a position, or which tools were used there.
void addWork(profile::Experience& role, Line& line) {
  static const Pattern tools(
      R"((?i)^(?:skills|technologies|tech stack|stack|tools|tecnologias|ferramentas|competências)\s*:\s*(.+)$)");
  if (const auto match = tools.find(line.Text)) {
    for (const std::string_view skill :
         text::splitWhere((*match)[1], [](char32_t c) { return c == ',' || c == ';' || c == U'·'; }))
      if (!text::isBlank(skill)) role.Skills.emplace_back(text::trimOf(text::trim(skill), "."));
  } else if (line.Depth == 0 && role.Highlights.empty() && (IsPlaceAlone(line.Text) || EndsInPlace(line.Text))) {
    if (role.Location.empty()) role.Location = line.Text;
  } else if (!isKindOfContract(line.Text)) {
    role.Highlights.push_back(std::move(line.Text));
  }
}

}  // namespace

Positions ReadPositions(std::vector<Line> lines) {
  Positions found;
  std::erase_if(lines, [](const Line& line) {  // "Projects:" only announces what follows
    return line.Depth == 0 && line.Text.ends_with(':') && text::fields(line.Text).size() < 4;
  });
  liftHeadings(lines);
  partProse(lines);
  std::vector<Anchor> anchors = anchorsIn(lines, found.Remarks);
  // One person writes all positions alike: those that are plain tell how to read the others.
  choose(anchors, lines, {});
  Habits habits;
  for (const Anchor& anchor : anchors)
    if (const Heading& heading = anchor.headings[anchor.a][anchor.b]; heading.sure)
      habits[heading.order] += 4.0 / double(anchors.size());
  choose(anchors, lines, habits);
  std::string company;  // several positions in a row may name it only once
  for (size_t k = 0; k < anchors.size(); ++k) {
    const Anchor& anchor = anchors[k];
    Heading heading = anchor.headings[anchor.a][anchor.b];
    heading.absence |= namesNoWork(heading);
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
      std::vector<std::string> all;
      for (size_t i = anchor.line - anchor.a; i < from; ++i) all.push_back(lines[i].Text);
      found.Remarks.push_back(text::join(all, ", "));
      const bool within = !found.All.empty() && isWithin(anchor.span, found.All.back());
      for (size_t i = from; i < to; ++i) {
        std::vector<std::string>* list = &found.Remarks;
        if (within && lines[i].Depth > 0) list = &found.All.back().Highlights;
        list->push_back(std::move(lines[i].Text));
      }
      continue;
    }
    profile::Experience role;
    role.Highlights.makePresent();
    role.Title = std::move(heading.title);
    const bool own = Words(role.Title).names("freelance*,autonomo,autonoma,self employed");
    role.Company = heading.company.empty() && !own ? company : std::move(heading.company);
    role.Location = std::move(heading.place);
    role.Start = anchor.span.Start;
    role.End = anchor.span.End;
    role.Current = role.End.empty();
    company = role.Company;
    bool ended = false;
    for (size_t i = from; i < to; ++i) {
      const Line& line = lines[i];
      // A sentence on other years, "I was ill from 2014 to 2015.", ends the position.
      const auto span = line.Depth == 0 && IsSentence(line.Text) ? SpanOf(line.Text) : std::nullopt;
      ended |= span && isOtherTime(*span, role);
      // Behind a list of what was done, "Paper Boy - Singh News" is no more of it.
      const bool apart = i > from && line.Depth == 0 && lines[i - 1].Depth > 0 && !IsSentence(line.Text) &&
                         PiecesOf(line.Text).size() == 2 && IsProperName(line.Text);
      if (Heading next; !role.Highlights.empty() && beginsUndated(lines[i], next)) {
        found.All.push_back(std::exchange(role, {}));
        role.Highlights.makePresent();
        role.Title = std::move(next.title), role.Company = std::move(next.company),
        role.Location = std::move(next.place);
        ended = false;
      } else if (ended || apart) {
        found.Remarks.push_back(std::move(lines[i].Text));
      } else {
        addWork(role, lines[i]);
      }
    }
    found.All.push_back(std::move(role));
  }
  return found;
}

}  // namespace quillon::standins
