#include "service/positions.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/entries_internal.h"
#include "service/names.h"
#include "service/remarks.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

constexpr size_t mostPositions = 80;  // of a file that is no résumé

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
  size_t dated = 0, plain = 0, deeper = 0, others = 0;
  for (const Line& line : lines) {
    if (line.Depth > 1) ++deeper;
    if (SpanOf(line.Text) && !IsAbsence(line.Text))
      ++(line.Depth == 1 ? dated : plain);
    else
      others += line.Depth == 1;
  }
  if (dated == 0 || dated <= plain || (deeper == 0 && dated < others)) return;
  for (Line& line : lines)
    if (line.Depth > 0) --line.Depth;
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
std::vector<Entry> entriesIn(std::vector<Line>& lines, std::vector<std::string>& remarks) {
  std::vector<Entry> entries;
  for (size_t i = 0; i < lines.size() && entries.size() < mostPositions; ++i)
    if (auto span = datesOf(lines[i])) entries.push_back({.line = i, .span = std::move(*span), .heading = {}});
  for (size_t k = 0; k < entries.size(); ++k) {
    Entry& entry = entries[k];
    // "Since 2022 (Data Analyst until 2024)" tells of a promotion: which position that was, he is asked.
    if (std::string& rest = entry.span.Rest; rest.starts_with("(") && rest.ends_with(")") && DateIn(rest))
      remarks.push_back(std::exchange(rest, {}));
  }
  return entries;
}

// "Travelling in South America": neither a role nor anybody's name.
bool namesNoWork(const Heading& heading) {
  return heading.where.empty() && !heading.what.empty() && work.what(heading.what) == 0 &&
         !IsProperName(heading.what) && !IsHouse(heading.what);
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
  heading = headingOf(line, work);
  return heading.sure && RoleIn(heading.what) > 1 && IsProperName(heading.what) && IsProperName(heading.where);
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
  } else if (!std::ranges::all_of(PiecesOf(line.Text), isKindOfContract)) {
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
  std::vector<Entry> entries = entriesIn(lines, found.Remarks);
  nameEntries(entries, lines, work);
  std::string company;  // several positions in a row may name it only once
  for (size_t k = 0; k < entries.size(); ++k) {
    Entry& entry = entries[k];
    Heading& heading = entry.heading;
    heading.absence |= namesNoWork(heading);
    const size_t from = entry.line + entry.below + 1;
    size_t to = k + 1 < entries.size() ? entries[k + 1].line - entries[k + 1].above : lines.size();
    // What looks like a heading is no achievement, but names the employer of what follows: "GRUPO CERRADO", a line on
    // what it does, and his first role there.
    const auto headingIn = [&](size_t first, size_t end) {
      size_t at = first;
      while (at < end && (!lines[at].Heading || lines[at].Depth > 0)) ++at;
      return at;
    };
    const size_t before = k == 0 ? 0 : entries[k - 1].line + entries[k - 1].below + 1, top = entry.line - entry.above;
    if (const size_t named = headingIn(before, top); named < top && heading.where.empty() && !heading.absence)
      heading.where = PlaceBehind(lines[named].Text).Rest;
    if (k + 1 < entries.size()) to = headingIn(from, to);
    if (heading.absence) {
      std::vector<std::string> all;
      for (size_t i = entry.line - entry.above; i < from; ++i) all.push_back(lines[i].Text);
      found.Remarks.push_back(text::join(all, ", "));
      const bool within = !found.All.empty() && isWithin(entry.span, found.All.back());
      for (size_t i = from; i < to; ++i) {
        std::vector<std::string>* list = &found.Remarks;
        if (within && lines[i].Depth > 0) list = &found.All.back().Highlights;
        list->push_back(std::move(lines[i].Text));
      }
      continue;
    }
    // "PELICAN BRIDGE CONSULTANTS, 2013 – 2020" above what he was there, one after the other
    if (heading.what.empty() && !heading.where.empty() && from == to && k + 1 < entries.size() &&
        notBefore(entries[k + 1].span.Start, entry.span.Start)) {
      company = std::move(heading.where);
      continue;
    }
    profile::Experience role;
    role.Highlights.makePresent();
    role.Title = std::move(heading.what);
    const bool own = isOwn(role.Title);
    const bool apart = heading.order.where != heading.order.what;  // an employer above his roles holds for all of them
    role.Company = heading.where.empty() && !own ? company : std::move(heading.where);
    role.Location = std::move(heading.place);
    role.Start = entry.span.Start;
    role.End = entry.span.End;
    role.Current = role.End.empty();
    company = apart ? role.Company : "";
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
        role.Title = std::move(next.what), role.Company = std::move(next.where), role.Location = std::move(next.place);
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
