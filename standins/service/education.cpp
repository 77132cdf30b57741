#include "service/education.h"

#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/names.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

constexpr std::string_view degrees =
    "b s,bs,bsc,bsn,b a,ba,bba,llb,llm,b e,beng,meng,b tech,btech,bachelor*,m s,ms,msc,msn,m "
    "a,ma,master*,mba,phd,bacharel*,licenciatura,tecnolog*,mestr*,doutor*,doctor*,"
    "associate*,diploma,graduacao,pos graduacao,especializacao,ensino medio,ensino fundamental,curso "
    "tecnico,certificate,"
    "a levels,a level,gcses,high school,foundation degree,hnd,hnc,pgce,tecnico em,tecnologia em,nvq,btec,level 2,level "
    "3,level 4,level 5,level 6,level 7,bfa,mfa,msw,aas,a a s,b ed,m ed,jd,j d,m d,dphil,edd,ged,mphil,mres,march,b "
    "com,bcom,"
    "b eng,m eng,residencia,apprenticeship,aprendizagem,diplom,dipl,abitur,matura,staatsexamen,magister,ausbildung,"
    "leaving certificate,waec,wassce,ssce,o levels,curso profissional,gcse,ensino tecnico";

// What stands beside a course and is none: how good it was, and what he wrote there, which is told apart.
std::string courseOnly(std::string_view line, std::vector<Line>& works) {
  static const Pattern work(
      R"((?i)[.,;(]?\s*\b(?:thesis|dissertation|dissertação|dissertacao|tcc|monografia|tese|trabalho de conclusão|relevant coursework|coursework|advisor|orientador|orientadora)\b[^:]{0,30}:.*$)"),
      grade(
          R"((?i)(?:\bwith |\bcom )?(?:\b(?:first|second|upper second|lower second)[- ]class(?: honou?rs)?\b|\b2[:.][12]\b|\b(?:high )?distinction\b|\bdistinção\b|\bmerit\b|\b(?:summa |magna )?cum laude\b|\bwith honou?rs\b|\blouvor\b|\bláurea(?: acadêmica)?\b|\bc?gpa:? ?\d[\d.,/ ]*|\b(?:cr|cra|média):? ?\d[\d.,/ ]*|\b(?:classificação final|nível qeq|final grade|eqf level)\b.*))"),
      commas(R"((?:\s*,){2,})"), brackets(R"(\(\s*,?\s*\))");
  if (const auto match = work.find(line)) works.push_back({std::string(text::trimOf((*match)[0], " .,;("))});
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
  if (!entry.Degree.empty()) {
    entry.Field = text;
    return;
  }
  auto parts = science.find(text);
  if (!parts) parts = beside.find(text);
  if (!parts) parts = field.find(text);
  entry.Degree = parts ? std::string((*parts)[1]) : text;
  if (parts) entry.Field = (*parts)[2];
  entry.Field = text::trimRightOf(entry.Field, ".");
  if (parts && !NamesDegree(entry.Degree) && NamesDegree(entry.Field)) {  // "BRG Linz, Matura"
    if (entry.School.empty()) entry.School = entry.Degree;
    entry.Degree = std::exchange(entry.Field, {});
  }
}

struct Entry {
  profile::Education course;
  std::string line;
  bool dated = false, from = false;  // when it ended, or also when it began
  bool guessed = false;              // the school: it stands where one is expected
};

// "Tecnologia em Gastronomia, Univali": what follows a whole course is its school, though nothing in its name says so.
void guessSchool(Entry& entry) {
  profile::Education& course = entry.course;
  if (!course.School.empty() || Words(course.Degree).names("a level,a levels,gcses")) return;
  const size_t comma = course.Field.find(", ");
  const bool whole = comma == course.Field.npos &&
                     (text::fields(course.Degree).size() > 3 || Words(course.Degree).names("apprenticeship")) &&
                     !text::contains(course.Degree, " of ") && !text::contains(course.Degree, " de ");
  if (!whole && (comma == course.Field.npos || course.Field.find(", ", comma + 1) != course.Field.npos)) return;
  const std::string name = whole ? course.Field : course.Field.substr(comma + 2);
  if (!IsProperName(name)) return;
  course.School = name;
  course.Field.resize(whole ? 0 : comma);
  entry.guessed = true;
}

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

Studies ReadEducation(const std::vector<Line>& lines) {
  std::vector<Entry> entries;
  Studies found;
  std::optional<Span> ahead;  // dates that stand above their course
  int depth = -1;
  for (size_t i = 0; i < lines.size(); ++i) {
    const Line& line = lines[i];
    std::string plain = courseOnly(line.Text, found.Works);
    // "BSc Physics, Leeds. Ran the film club." tells something beside the course.
    static const Pattern beside(R"(^(.*?(?:\pL{5,}|\p{Lu}{3,}|\d{4}|\)))\.\s+(\p{Lu}.*)$)");
    if (const auto parts = beside.find(plain);
        parts && NamesCourse((*parts)[1]) && !NamesCourse((*parts)[2]) && !DateIn((*parts)[2])) {
      found.Remarks.emplace_back((*parts)[2]);
      plain = std::string((*parts)[1]);
    }
    if (text::isBlank(text::trimOf(plain, " ,"))) {
      found.Remarks.push_back(line.Text);  // a grade
      continue;
    }
    const auto span = SpanOf(plain), single = span ? std::nullopt : DateIn(plain);
    std::string rest = span ? span->Rest : single ? single->Rest : plain;
    if (const auto parts = text::cut(rest, ": "); parts.found && NamesSchool(parts.before))
      rest = fmt::format("{} | {}", parts.before, parts.after);
    static const Pattern bracketed(R"(^([^()]+) \(([^()]+)\)$)");  // "Diploma in Hospitality (City College)"
    if (const auto parts = bracketed.find(text::trim(rest));
        parts && NamesDegree((*parts)[1]) && text::contains((*parts)[2], " ") && NamesSchool((*parts)[2]))
      rest = fmt::format("{} | {}", (*parts)[1], (*parts)[2]);
    // "2008 – 2011 Braga, Portugal" above a course and its school
    if (span && i + 1 < lines.size() && !NamesCourse(rest) && !PlaceBehind(rest).Place.empty() &&
        NamesDegree(lines[i + 1].Text) && NamesSchool(lines[i + 1].Text))
      rest.clear();
    // "1999 – 2007 HAK Linz" above "Matura": a school, though nothing in its name says so
    if (span && !text::isBlank(rest) && i + 1 < lines.size() && !NamesCourse(rest) && IsProperName(rest) &&
        NamesDegree(lines[i + 1].Text) && !NamesSchool(lines[i + 1].Text) && !DateIn(lines[i + 1].Text)) {
      entries.push_back(
          {{.School = rest, .Degree = {}, .Field = {}, .Start = span->Start, .End = span->End}, line.Text});
      entries.back().dated = entries.back().from = true;
      continue;
    }
    if (text::isBlank(rest) && (entries.empty() || entries.back().dated || ahead)) {
      ahead = span ? span : single;
      continue;
    }
    // Each item of a list is a course of its own, unless it stands below one.
    bool fresh = entries.empty() || (line.Depth > 0 && line.Depth <= depth) || (ahead && entries.back().dated);
    if (!fresh && (span || single) && entries.back().dated)  // what is whole and dated is followed by another one
      fresh = !entries.back().course.School.empty() && !entries.back().course.Degree.empty();
    if (line.Depth > 0 && depth < 0) depth = line.Depth;
    const size_t before = entries.size();
    const auto entryFor = [&](auto taken) -> profile::Education& {
      if (fresh || taken(entries.back().course)) entries.push_back({{}, line.Text});
      fresh = false;
      return entries.back().course;
    };
    std::string said;         // the course before, as it stands there
    std::string course;       // the parts of one name, with their commas
    bool schoolHere = false;  // what follows a school on its line is a campus, unless the course is still missing
    bool degreeHere = false;
    const bool namesDegree = NamesDegree(rest) || (i + 1 < lines.size() && NamesDegree(lines[i + 1].Text));
    const auto endCourse = [&] {
      const bool degree = NamesDegree(course);
      const profile::Education last = fresh ? profile::Education() : entries.back().course;
      if (schoolHere && !degree && (!last.Degree.empty() || namesDegree)) course.clear();
      if (course.empty()) return;
      if (degree && degreeHere) {  // "Pós-graduação - MBA, Finanças"
        profile::Education more;
        nameCourse(std::exchange(course, {}), more);
        entries.back().course.Degree = fmt::format("{} - {}", said, more.Degree);
        if (!more.Field.empty()) entries.back().course.Field = more.Field;
        return;
      }
      degreeHere |= degree;
      said = course;
      const bool general = Words(last.Degree).names("ensino medio,ensino fundamental,high school");  // of no field
      if (!degree && (!last.Field.empty() || general) && last.School.empty() && NamesDegree(last.Degree)) {
        entries.back().course.School = std::exchange(course, {});  // "Mestrado em Química – Unicamp"
        entries.back().guessed = true;
        return;
      }
      nameCourse(std::exchange(course, {}), entryFor([&](const profile::Education& last) {
                   return degree ? !last.Degree.empty()
                                 : !last.Degree.empty() && (!last.Field.empty() || !last.School.empty());
                 }));
    };
    for (const std::string& piece : PiecesOf(rest)) {
      const Placed placed = PlaceBehind(piece);
      for (const std::string_view part : text::split(placed.Rest, ", ")) {
        const std::string clean(text::trimOf(part, " ,;:.|"));
        if (clean.empty() || (part.data() == placed.Rest.data() && text::isLower(text::decode(clean).rune))) continue;
        if (line.Named == Label::employer ||
            (line.Named != Label::role && NamesSchool(clean) &&
             !(Words(clean).names("high school diploma,ensino medio") && text::fields(clean).size() < 4) &&
             !text::equalFold(clean, "high school"))) {
          endCourse();
          if (!fresh && std::exchange(entries.back().guessed, false)) entries.back().course.School.clear();
          entryFor([](const profile::Education& last) { return !last.School.empty(); }).School = clean;
          schoolHere = true;
        } else {
          course += (course.empty() ? "" : ", ") + std::string(text::trimOf(part, " ,;:"));
        }
      }
      endCourse();
    }
    if (entries.empty()) continue;
    Entry& entry = entries.back();
    if (entries.size() > before) {
      guessSchool(entry);
      if (ahead) {
        entry.course.Start = ahead->Start, entry.course.End = ahead->End;
        entry.dated = true, entry.from = !ahead->Start.empty();
        ahead.reset();
      }
    }
    if (span) {
      entry.course.Start = span->Start, entry.course.End = span->End;
      entry.dated = entry.from = true;
    } else if (single && !entry.dated) {
      entry.course.End = single->End;
      entry.dated = true;
    }
  }
  const auto hasDegree = [](const Entry& entry) { return NamesDegree(entry.course.Degree); };
  const bool fromTo = std::ranges::any_of(entries, [&](const Entry& entry) { return entry.from && hasDegree(entry); });
  for (Entry& entry : entries) {
    // "MRICS since 2019": nobody studies on without a course.
    static const Pattern initials(R"(^\p{Lu}+$)");
    if (entry.course.Degree.empty() && entry.from && entry.course.End.empty() &&
        initials.matches(entry.course.School)) {
      found.Certs.push_back(std::move(entry.line));
      continue;
    }
    // A course without a degree is training when no school is named, or when the others have years and it has a day.
    if (hasDegree(entry) || (!entry.course.School.empty() && (!fromTo || entry.from)))
      found.All.push_back(std::move(entry.course));
    else
      found.Certs.push_back(std::move(entry.line));
  }
  return found;
}

}  // namespace quillon::standins
