/*
 * Sorts the lines about studies in a résumé into courses, certificates, works such as a thesis,
 * and remarks. ReadEducation first takes grades and works out of each line and looks for dates in
 * the rest. A line with dates becomes an entry, and nameEntries decides which lines around it
 * belong to its heading; a line that no entry takes is read by itself. What is read as a course is
 * then split into degree and field. The same tests for degrees and schools serve both to find the
 * headings and to sort them.
 */
#include "service/education.h"

#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/entries_internal.h"
#include "service/names.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

constexpr std::string_view degrees =
    "b s,bs,bsc,bsn,b a,ba,bba,llb,llm,b e,beng,meng,b tech,btech,bachelor*,m s,ms,msc,msn,m "
    "a,ma,master*,mba,phd,bacharel*,licenciatura,tecnolog*,mestrad*,mestrand*,mestre em,doutor*,doctor*,"
    "associate*,diploma,graduacao,pos graduacao,especializacao,ensino medio,ensino fundamental,curso "
    "tecnico,certificate,"
    "a levels,a level,gcses,high school,foundation degree,hnd,hnc,pgce,tecnico em,tecnologia em,nvq,btec,"
    "fdsc,fda,bfa,mfa,msw,aas,a a s,b ed,m ed,jd,j d,m d,dphil,edd,ged,mphil,mres,march,b "
    "com,bcom,"
    "b eng,m eng,residencia,apprenticeship,aprendizagem,diplom,dipl,abitur,matura,staatsexamen,magister,ausbildung,"
    "leaving certificate,waec,wassce,ssce,o levels,curso profissional,gcse,ensino tecnico";

// What stands beside a course and is none: how good it was, and what he wrote there, which is told apart.
std::string courseOnly(std::string_view line, std::vector<Line>& works) {
  static const Pattern work(
      R"((?i)[.,;(]?\s*\b(?:thesis|dissertation|dissertação|dissertacao|tcc|monografia|tese|trabalho de conclusão|coursework|modules|módulos|disciplinas|advisor|orientador|orientadora)\b[^:]{0,30}:.*$)"),
      grade(
          R"((?i)(?:\bwith |\bcom )?(?:\b(?:first|second|upper second|lower second)[- ]class(?: honou?rs)?\b|\b2[:.][12]\b|\b(?:high )?distinction\b|\bdistinção\b|\bmerit\b|\b(?:summa |magna )?cum laude\b|\bwith honou?rs\b|\blouvor\b|\bláurea(?: acadêmica)?\b|\bc?gpa:? ?\d[\d.,/ ]*|\b(?:cr|cra|média):? ?\d[\d.,/ ]*|\b(?:classificação final|nível qeq|final grade|eqf level)\b.*))"),
      commas(R"((?:\s*,){2,})"), brackets(R"(\(\s*,?\s*\))");
  if (const auto match = work.find(line)) works.push_back({std::string(text::trimOf((*match)[0], " .,;("))});
  // A grade leaves a comma behind, so that its neighbours don't run together: "BSc Physics, 2:1,
  // Leeds" becomes "BSc Physics, ,, Leeds", and the next line makes one comma of the three. From
  // "(2:1)" stays "(,)", which brackets removes.
  const std::string plain = brackets.replaceAll(grade.replaceAll(work.replaceAll(line, ""), ","), "");
  return text::squash(commas.replaceAll(plain, ","));
}

// Degree and field of "Bachelor of Computer Science", "A levels: Biology", "BSc, Physics".
void nameCourse(const std::string& text, profile::Education& entry) {
  static const Pattern science(R"((?i)^((?:bachelor|master|associate|doctor)s? of .+?)\s+in\s+(.+)$)"),
      field(R"((?i)^(.*?)(?:\s+(?:in|of|em)\s+|[,:]\s*)(.+)$)"),
      // "M.S. Computer Science", "BA (Hons) English Literature"
      beside(
          R"(^((?:B\.?S\.?c?|B\.?A|B\.?E|B\.?Eng|M\.?S\.?c?|M\.?A|M\.?Eng|LL\.?B|LL\.?M|MBA|Ph\.?D|PGCE|HN[CD]|Dipl\.-\pL+)\.?(?: ?\(Hons\))?) (\p{Lu}.+)$)");
  // The order decides: field alone would cut "Bachelor of Science in Physics" at "of", and "BA
  // History of Art" into "BA History" and "Art". A text that fits no pattern is all degree.
  auto parts = science.find(text);
  if (!parts) parts = beside.find(text);
  if (!parts) parts = field.find(text);
  entry.Degree = parts ? std::string((*parts)[1]) : text;
  if (parts) entry.Field = (*parts)[2];
  entry.Field = text::trimRightOf(entry.Field, ".");
}

// "High school" is a degree here, though it has the word of a school. From four words on, a school
// may be named beside the diploma, so the text counts as one again.
bool isSchool(std::string_view text) {
  return NamesSchool(text) && !text::equalFold(text, "high school") &&
         !(Words(text).names("high school diploma,ensino medio") && text::fields(text).size() < 4);
}
// The 3 is the value at which namesIn takes most from a text as a school. What names both a degree
// and a school counts as the school.
const Kind study{[](const std::string& text) { return NamesDegree(text) && !isSchool(text) ? 3 : 0; }, isSchool, true};

}  // namespace

bool NamesSchool(std::string_view text) {
  static const Pattern initials(R"(^\p{Lu}{2,}(?:[ -]\p{Lu}{2,})?$)");  // "UFPE", "PUC-SP"
  return Words(text).names(
             "university,universidade,centro universitario,faculdade,college,institute,instituto,school,escola,colegio,"
             "etec,fatec,senai,senac,academy,puc,universitat,universite,polytechnic,conservatory,seminary,gymnasium,"
             "liceu,"
             "lyceu,lycee,hochschule,istituto,"
             "e e,emef,emei,eeefm") ||  // "E.E. Maria Coutinho"
         (initials.matches(text) && !Words(text).names(degrees));
}

bool NamesDegree(std::string_view text) { return Words(text).names(degrees); }
bool NamesCourse(std::string_view text) { return NamesDegree(text) || NamesSchool(text); }

Studies ReadEducation(const std::vector<Line>& written) {
  Studies found;
  std::vector<Line> lines;
  std::vector<Entry> entries;
  for (const Line& line : written) {
    std::string plain = courseOnly(line.Text, found.Works);
    // "BSc Physics, Leeds. Ran the film club." tells something beside the course.
    static const Pattern beside(R"(^(.*?(?:\pL{5,}|\p{Lu}{3,}|\d{4}|\)))\.\s+(\p{Lu}.*)$)");
    // The second part must name no course and no date, or it still belongs to the first, as in
    // "BSc Physics. University of Leeds".
    if (const auto parts = beside.find(plain);
        parts && NamesCourse((*parts)[1]) && !NamesCourse((*parts)[2]) && !DateIn((*parts)[2])) {
      found.Remarks.emplace_back((*parts)[2]);
      plain = std::string((*parts)[1]);
    }
    if (text::isBlank(text::trimOf(plain, " ,"))) {
      found.Remarks.push_back(line.Text);  // a grade
      continue;
    }
    // "ISCTE – Instituto Universitário de Lisboa" is one school.
    static const Pattern twice(R"((\b\p{Lu}{2,}) [-–—] ([^,|–—]+))");
    plain = twice.replaceAll(plain, [](const Match& match) {
      return NamesSchool(match[2]) ? fmt::format("{}{}{}", match[1], Joined, match[2]) : std::string(match[0]);
    });
    // The bar parts school and course into cells. "A levels: Biology" names no school and keeps
    // its colon for nameCourse.
    if (const auto parts = text::cut(plain, ": "); parts.found && NamesSchool(parts.before))
      plain = fmt::format("{} | {}", parts.before, parts.after);
    auto span = SpanOf(plain);
    if (!span) span = DateIn(plain);
    lines.push_back(line);
    lines.back().Text = std::move(plain);
    // The index counts in lines, not in written, since lines with nothing but a grade are left
    // out.
    if (span) entries.push_back({.line = lines.size() - 1, .span = std::move(*span), .heading = {}});
  }
  nameEntries(entries, lines, study);
  const bool fromTo = std::ranges::any_of(entries, [](const Entry& entry) { return !entry.span.Start.empty(); });
  const auto add = [&](Heading& heading, const Span& span, std::string line) {
    profile::Education course{.School = heading.where, .Start = span.Start, .End = span.End};
    nameCourse(heading.what, course);
    const bool degree = NamesDegree(course.Degree);
    // A course without a degree is training when no school is named, or when the others have years and it has a day.
    if (degree || (!course.School.empty() && !span.End.empty() && (!fromTo || !span.Start.empty())))
      found.All.push_back(std::move(course));
    else
      found.Certs.push_back(std::move(line));
  };
  size_t next = 0;
  for (size_t k = 0; k <= entries.size(); ++k) {
    const size_t from = k < entries.size() ? entries[k].line - entries[k].above : lines.size();
    for (; next < from; ++next) {  // what stands without dates
      Heading heading = headingOf(lines[next], study);
      // The test for the first line must come before the look at the previous one. A deeper line
      // that names neither degree nor school tells of the course above it.
      if (NamesDegree(heading.what) || NamesSchool(heading.where) || next == 0 ||
          lines[next].Depth <= lines[next - 1].Depth)
        add(heading, {}, lines[next].Text);
      else
        found.Works.push_back(lines[next]);
    }
    if (k == entries.size()) break;
    next = entries[k].line + entries[k].below + 1;
    std::vector<std::string> whole;
    for (size_t i = from; i < next; ++i) whole.push_back(lines[i].Text);
    add(entries[k].heading, entries[k].span, text::join(whole, ", "));
  }
  return found;
}

}  // namespace quillon::standins
