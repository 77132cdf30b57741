#include "service/resume_text.h"

#include <algorithm>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "profile/languages.h"
#include "service/dates.h"
#include "service/education.h"
#include "service/judgement.h"
#include "service/names.h"
#include "service/remarks.h"
#include "service/resume_internal.h"

namespace quillon::standins {
namespace {

// A profile saved from LinkedIn begins with a side column. The name, the headline and the place follow it without a
// heading of their own, so they stand at the end of the column's last list.
std::vector<Line> headBehind(std::vector<Line>& column) {
  static const Pattern name(R"(^\p{Lu}[\pL'.-]+(?: (?:\p{Lu}[\pL'.]*|d[aeo]s?|e|van|von|del?|la))* \p{Lu}[\pL'.-]+$)");
  for (size_t i = column.size(); i > 0 && i + 5 > column.size(); --i) {
    const std::string& text = column[i - 1].Text;
    if (!name.matches(text) || !IsPersonsName(text)) continue;
    const auto from = column.begin() + ptrdiff_t(i - 1);
    std::vector<Line> head(from, column.end());
    column.erase(from, column.end());
    return head;
  }
  return {};
}

bool endsInDates(const std::vector<Line>& lines) {
  const auto span = lines.empty() ? std::nullopt : SpanOf(lines.back().Text);
  return span && span->Rest.empty();
}

constexpr size_t mostLines = 200;  // below one heading, of a file that is no résumé

// What stands below a heading that nobody knows.
Section sectionOf(const std::vector<RawLine>& lines, size_t from, size_t to) {
  if (from < to && namesColumns(lines[from].text)) return Section::skills;
  size_t items = 0, tongues = 0, tools = 0, longest = 0, positions = 0, courses = 0;
  for (size_t i = from; i < to; ++i) {
    const std::string& line = lines[i].text;
    if (text::contains(line, "@") && !text::contains(line, " @ ")) return Section::contact;
    for (const std::string_view item : text::splitWhere(line, [](char32_t c) { return c == ',' || c == ';'; })) {
      const auto words = text::fields(item);
      if (words.empty()) continue;
      ++items;
      tongues += !profile::LanguageOf(Words(words[0]).text()).empty();
      tools += !NamedSkills(item).empty();
      longest = std::max(longest, words.size());
    }
    if (lines[i].marked) continue;
    const std::string below = i + 1 < to ? lines[i + 1].text : "", above = i > from ? lines[i - 1].text : "";
    const bool works = RoleIn(line) > 1 || RoleIn(below) > 1 || RoleIn(above) > 1;
    const bool school = NamesDegree(line) || (!works && (NamesCourse(line) || NamesCourse(below)));
    if (SpanOf(line))
      ++(school ? courses : works || IsHouse(line) || IsHouse(below) || SoundsLikeRole(line) ? positions : items);
    else if (school && DateIn(line))
      ++courses;
  }
  if (positions + courses > 0) return courses >= positions ? Section::education : Section::experience;
  return items == 0                                       ? Section::other
         : tongues == items                               ? Section::languages
         : items > 2 && longest < 5 && tools * 3 >= items ? Section::skills
                                                          : Section::other;
}

// Sorts the lines into sections, from the first to the last.
class Sorter {
 public:
  explicit Sorter(std::vector<RawLine> lines);
  ResumeText sorted();

 private:
  Section headingAt(size_t at) const;
  Section unknownHeadingAt(size_t at);
  void keep(RawLine& line);

  std::vector<RawLine> lines_;
  std::map<int, size_t> known_;  // headings of one depth are headings of sections, even those that nobody knows
  size_t most_ = 0, firstHeading_ = 0;
  ResumeText resume_;
  Section now_ = Section::head;
  bool open_ = false;                          // below "Others" any line may be a heading
  std::map<Section, std::set<int>> depthsOf_;  // of the lists
};

Sorter::Sorter(std::vector<RawLine> lines) : lines_(std::move(lines)) {
  for (const RawLine& line : lines_)
    if (line.heading && sectionNamed(line.text) != Section::head) ++known_[line.heading];
  for (const auto& [depth, count] : known_) most_ = std::max(most_, count);
  while (firstHeading_ < lines_.size() && !known_.contains(lines_[firstHeading_].heading)) ++firstHeading_;
}

Section Sorter::headingAt(size_t at) const {
  const RawLine& line = lines_[at];
  // Where headings look like headings, "Training" in a list is none.
  if (line.marked ||
      (!line.heading && most_ >= 3 && at > firstHeading_ && !open_ && text::upper(line.text) != line.text))
    return Section::head;
  const Section named = sectionNamed(text::trimRightOf(line.text, ": "));
  return named == Section::head && known_.contains(line.heading) ? sectionHinted(line.text) : named;
}

// What looks like the other headings and names no section is told by what stands below it.
Section Sorter::unknownHeadingAt(size_t at) {
  const RawLine& line = lines_[at];
  if (!line.heading || !known_.contains(line.heading) || at == 0 ||
      (text::contains(line.text, ": ") && IsRemark(line.text)))
    return Section::head;
  open_ = saysNothing(line.text);
  const size_t last = std::min(lines_.size(), at + mostLines);
  const auto endsAt = [&](size_t i) { return lines_[i].heading > 0 && lines_[i].heading <= line.heading; };
  size_t end = at + 1;
  while (end < last && headingAt(end) == Section::head && !endsAt(end)) ++end;
  // Employers and schools may look like the headings above them.
  const bool entry =
      (now_ == Section::experience || now_ == Section::education) &&
      (NamesRole(line.text) || IsHouse(line.text) || SpanOf(line.text) || endsInDates(resume_.Sections[now_]) ||
       std::any_of(lines_.begin() + ptrdiff_t(at) + 1, lines_.begin() + ptrdiff_t(std::min(at + 4, end)),
                   [&](const RawLine& below) {
                     return !below.marked && SpanOf(below.text) &&
                            (now_ == Section::education || !NamesCourse(below.text));
                   }));
  if (entry || (now_ == Section::head && NamesRole(line.text))) return Section::head;
  if (end == at + 1)  // the first employer looks like the heading above him
    while (end < last && headingAt(end) == Section::head && (!endsAt(end) || lines_[end].heading == line.heading))
      ++end;
  const Section found = sectionOf(lines_, at + 1, end);
  if (found == Section::other)  // nobody knows what this is: he is asked
    for (size_t i = at + 1; i < std::min(end, at + 6); ++i)
      if (const auto said = sentencesOf(lines_[i].text);
          std::ranges::none_of(said, IsRemark) && Registrations(lines_[i].text).empty())
        resume_.Remarks.push_back(fmt::format("{}: {}", line.text, lines_[i].text));
  return found;
}

void Sorter::keep(RawLine& line) {
  // What stands beside his age, in another cell, may be his address.
  if (const auto cells = text::split(line.text, " | ");
      now_ == Section::head && cells.size() > 1 && std::ranges::any_of(cells, IsRemark)) {
    for (const std::string_view cell : cells) {
      RawLine part = line;
      part.text = cell;
      keep(part);
    }
    return;
  }
  // "Spoken languages: English (fluent)", wherever it stands
  Section own = now_;
  if (const auto parts = text::cut(line.text, ":");
      parts.found && now_ != Section::summary && now_ != Section::experience) {
    const Section named = sectionNamed(parts.before);
    const bool tongue = !profile::LanguageOf(text::cut(parts.after, ",").before).empty();
    if (named == Section::certificates || named == Section::other ||
        (named == Section::skills && now_ != Section::education) || (named == Section::languages && tongue) ||
        (named == Section::summary && now_ == Section::head)) {
      own = named;
      line.text = text::trim(parts.after);
      if (line.text.empty()) return;
    }
  }
  if (line.marked) depthsOf_[own].insert(line.depth);
  std::string kept;
  if (own == Section::other) {
    for (std::string& sentence : sentencesOf(line.text))
      if (IsRemark(sentence)) resume_.Remarks.push_back(std::move(sentence));
    kept = std::move(line.text);
  } else if (own == Section::summary) {
    for (std::string& sentence : sentencesOf(line.text))
      if (isWish(sentence))
        resume_.Remarks.push_back(std::move(sentence));
      else
        kept += (kept.empty() ? "" : " ") + sentence;
  } else if (line.label == Label::personal || (now_ != Section::certificates && IsRemark(line.text)) ||
             (line.marked && IsAbsence(line.text))) {
    resume_.Remarks.push_back(std::move(line.text));
  } else {
    kept = std::move(line.text);
  }
  if (!kept.empty())
    resume_.Sections[own].push_back({std::move(kept), line.marked ? line.depth : 0, line.label, line.heading > 0});
}

ResumeText Sorter::sorted() {
  auto& sections = resume_.Sections;
  for (size_t at = 0; at < lines_.size(); ++at) {
    RawLine& line = lines_[at];
    if (known_.contains(line.heading)) open_ = false;
    Section next = headingAt(at);
    if (next == Section::head) next = unknownHeadingAt(at);
    // Behind a side column the name stands above the headings of the main one.
    if (next == Section::head && line.heading && !known_.empty() && line.heading < known_.begin()->first &&
        now_ != Section::head && sections[Section::head].empty() && IsPersonsName(line.text))
      now_ = Section::head;
    if (next == Section::head) {
      keep(line);
      continue;
    }
    if ((next == Section::summary || next == Section::experience) && sections[Section::head].empty())
      sections[Section::head] = headBehind(sections[now_]);
    now_ = next;
    if (now_ == Section::works) sections[now_].push_back({fmt::format("{}:", text::trimRightOf(line.text, ": "))});
  }
  for (auto& [section, list] : sections) {
    const std::set<int>& all = depthsOf_[section];
    for (Line& line : list)
      if (line.Depth) line.Depth = int(std::distance(all.begin(), all.find(line.Depth))) + 1;
  }
  return std::move(resume_);
}

}  // namespace

ResumeText ReadResumeText(std::string_view whole) { return Sorter(linesOf(whole)).sorted(); }

}  // namespace quillon::standins
