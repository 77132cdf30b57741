// Reads a profile out of a résumé or a LinkedIn page.
#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "profile/qualifications.h"
#include "service/judgement.h"
#include "service/names.h"
#include "service/positions.h"
#include "service/resume_text.h"

namespace quillon::standins {
namespace {

bool hasDigit(std::string_view text) { return text.find_first_of("0123456789") != text.npos; }

// ---- name, contact and headline -----------------------------------------------------------------------------------

const Pattern& emailPattern() {
  static const Pattern email(R"([A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,})");
  return email;
}

std::string withoutPostalCodes(std::string_view text) {
  static const Pattern codes(
      R"((?:\bCEP\b:? ?)?\b\d{2}\.?\d{3}-\d{3}\b|\bCEP:? ?\d{8}\b|\b[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2}\b|\b[A-Z]\d[A-Z] ?\d[A-Z]\d\b)"),
      zip(R"((\b[A-Z]{2}),? \d{5}(?:-\d{4})?\b)");
  return zip.replaceAll(codes.replaceAll(text, " "), [](const Match& match) { return std::string(match[1]); });
}

// The place in a line of an address, or empty: "14 Mill Lane, Leeds" is in Leeds. The town before a postal code is one
// even when nobody knows it.
std::string placeIn(const std::string& piece, bool hadCode) {
  if (!hasDigit(piece) && IsPlaceAlone(piece)) return piece;
  const Placed parts = PlaceBehind(piece);
  if (!hasDigit(parts.Rest)) return {};
  static const Pattern town(R"(, (\p{Lu}[^,\d]+)$)");
  if (const auto match = hadCode && parts.Place.empty() ? town.find(piece) : std::nullopt)
    return std::string((*match)[1]);
  return parts.Place;
}

void readHead(const std::vector<Line>& lines, std::string_view whole, profile::Profile& profile) {
  static const Pattern phone(R"(\+?\(?\d[\d ().-]{7,}\d)"),
      link(
          R"((?:(?i:https?://|www\.|linkedin\.com/|github\.com/)|\b(?:[a-z0-9-]+\.)+(?:com|org|net|io|dev|me|br|uk|de|pt|app|tech|ai|eu|info|site|design|art)\b)[^\s|•·,;]*)"),
      label(
          R"((?i)\((?:mobile|home|work|linkedin|github|personal|other|company|blog|portfolio|celular|whatsapp|residencial|pessoal|trabalho)\))");
  profile::Basics& basics = profile.Basics;
  bool afterName = false;
  for (const Line& line : lines)
    if (const auto match = emailPattern().find(line.Text); match && basics.Email.empty()) basics.Email = (*match)[0];
  // A narrow column breaks the name; the rest of it stands in his address, too.
  const auto isSurname = [&](const std::string& text) {
    const std::string own = judge::NormText(text);
    return own.size() > 2 && !text::contains(own, " ") && text::contains(text::lower(basics.Email), own) &&
           !Words(basics.Name).has(text);
  };
  for (const Line& line : lines) {
    std::string rest = label.replaceAll(line.Text, " ");
    for (std::string& number : Registrations(rest)) {
      rest = text::replaceAll(rest, number, " | ");
      profile.Certs.push_back(std::move(number));
    }
    rest = emailPattern().replaceAll(rest, " | ");
    for (const Match& match : link.findAll(rest)) {
      std::string url(text::trimRightOf(match[0], ".)"));
      const std::string lower = text::lower(url);
      basics.Links.push_back({text::contains(lower, "linkedin") ? "LinkedIn"
                              : text::contains(lower, "github") ? "GitHub"
                                                                : "Website",
                              lower.starts_with("http") ? url : "https://" + url});
    }
    rest = link.replaceAll(rest, " | ");
    const std::string uncoded = withoutPostalCodes(rest);
    const bool hadCode = uncoded != rest;
    rest = uncoded;
    if (const auto match = phone.find(rest); match && !SpanOf((*match)[0])) {
      if (basics.Phone.empty()) basics.Phone = text::trim((*match)[0]);
      rest = phone.replaceAll(rest, " | ");
    }
    std::vector<std::string> headline;
    bool alone = rest == line.Text;  // nothing but a headline stands on the line
    for (const std::string& piece : PiecesOf(rest)) {
      const std::string clean(text::trimOf(piece, " ,;:|()/"));
      if (text::characters(clean) < 3 || IsRemark(clean) || text::equalFold(clean, "LinkedIn")) continue;
      if (basics.Name.empty() && !hasDigit(clean) && text::fields(clean).size() <= 6 && !NamesRole(clean)) {
        basics.Name = clean;
        afterName = true;
        alone = false;
      } else if (afterName && isSurname(clean)) {
        basics.Name += " " + clean;
      } else if (const std::string place = placeIn(clean, hadCode); !place.empty()) {
        if (basics.Location.empty()) basics.Location = place;
        alone = false;
      } else if (!hasDigit(clean) && clean != basics.Name && !IsSentence(clean) &&
                 (NamesRole(clean) || (afterName && !hasDigit(line.Text)))) {
        headline.push_back(clean);
      }
    }
    if (!headline.empty() && basics.Headline.empty())
      basics.Headline = alone && headline.size() > 1 ? line.Text : headline.front();
    if (!headline.empty() || basics.Location.size()) afterName = false;
  }
  // Some write their address into the page's foot. Others there are his referees'.
  for (const Match& match : emailPattern().findAll(whole))
    for (const std::string_view part : text::fields(basics.Name))
      if (basics.Email.empty() && part.size() > 3 && text::contains(text::lower(match[0]), text::lower(part)))
        basics.Email = match[0];
}

// ---- education ----------------------------------------------------------------------------------------------------

constexpr std::string_view degrees =
    "b s,bs,bsc,bsn,b a,ba,bba,llb,llm,b e,beng,meng,b tech,btech,bachelor*,m s,ms,msc,msn,m "
    "a,ma,master*,mba,phd,bacharel*,licenciatura,tecnolog*,mestr*,doutor*,doctor*,"
    "associate*,diploma,graduacao,pos graduacao,especializacao,ensino medio,curso tecnico,certificate,a levels,a "
    "level,gcses,high school,foundation degree,hnd,pgce,tecnico em";

bool isSchool(const std::string& text) {
  static const Pattern initials(R"(^\p{Lu}{2,}(?:[ -]\p{Lu}{2,})?$)");  // "UFPE", "PUC-SP"
  return Words(text).names(
             "university,universidade,centro universitario,faculdade,college,institute,instituto,school,escola,colegio,"
             "etec,fatec,senai,senac,academy,puc,universitat,universite,polytechnic,conservatory,seminary") ||
         (initials.matches(text) && !Words(text).names(degrees));
}

// What stands beside a course and is none: how good it was, and what he wrote there.
std::string courseOnly(std::string_view line) {
  static const Pattern work(
      R"((?i)[.,;(]?\s*\b(?:thesis|dissertation|dissertação|dissertacao|tcc|monografia|tese|trabalho de conclusão|relevant coursework|coursework|advisor|orientador|orientadora)\b[^:]{0,30}:.*$)"),
      grade(
          R"((?i)(?:\bwith |\bcom )?(?:\b(?:first|second|upper second|lower second)[- ]class(?: honou?rs)?\b|\b2[:.][12]\b|\b(?:high )?distinction\b|\bdistinção\b|\bmerit\b|\b(?:summa |magna )?cum laude\b|\bwith honou?rs\b|\blouvor\b|\bgpa:? ?\d[\d.,/ ]*|\b(?:cr|cra|média):? ?\d[\d.,/ ]*|\(\s*[A-F][*+-]?\s*\)))"),
      commas(R"((?:\s*,){2,})"), brackets(R"(\(\s*,?\s*\))");
  const std::string plain = brackets.replaceAll(grade.replaceAll(work.replaceAll(line, ""), ","), "");
  return text::squash(commas.replaceAll(plain, ","));
}

// Degree and field of "Bachelor of Computer Science", "A levels: Biology", "BSc, Physics".
void nameCourse(const std::string& text, profile::Education& entry) {
  static const Pattern science(R"((?i)^((?:bachelor|master|associate|doctor)s? of .+?)\s+in\s+(.+)$)"),
      field(R"((?i)^(.*?)(?:\s+(?:in|of|em)\s+|[,:]\s*)(.+)$)"),
      // "M.S. Computer Science", "BA (Hons) English Literature"
      beside(
          R"(^((?:B\.?S\.?c?|B\.?A|B\.?E|B\.?Eng|M\.?S\.?c?|M\.?A|M\.?Eng|LL\.?B|LL\.?M|MBA|Ph\.?D)\.?(?: ?\(Hons\))?) (\p{Lu}.+)$)");
  if (!entry.Degree.empty()) {
    entry.Field = text;
    return;
  }
  auto parts = science.find(text);
  if (!parts) parts = beside.find(text);
  if (!parts) parts = field.find(text);
  entry.Degree = parts ? std::string((*parts)[1]) : text;
  if (parts) entry.Field = (*parts)[2];
}

void readEducation(const std::vector<Line>& lines, profile::Profile& profile) {
  static const Pattern year(R"((?:\b\d{1,2}/)?\b(?:19|20)\d\d\b)");
  struct Entry {
    profile::Education course;
    std::string line;
    bool dated = false, from = false;  // when it ended, or also when it began
    bool guessed = false;              // the school: it stands where one is expected
  };
  std::vector<Entry> entries;
  int depth = -1;
  for (const Line& line : lines) {
    const std::string plain = courseOnly(line.Text);
    if (text::isBlank(text::trimOf(plain, " ,"))) continue;
    const auto span = SpanOf(plain);
    const auto single = year.find(plain);
    const std::string rest = span ? span->Rest : year.replaceAll(plain, "");
    // Each item of a list is a course of its own, unless it stands below one.
    bool fresh = entries.empty() || (line.Depth > 0 && line.Depth <= depth);
    if (line.Depth > 0 && depth < 0) depth = line.Depth;
    const auto entryFor = [&](auto taken) -> profile::Education& {
      if (fresh || taken(entries.back().course)) entries.push_back({{}, line.Text});
      fresh = false;
      return entries.back().course;
    };
    std::string course;       // the parts of one name, with their commas
    bool schoolHere = false;  // what follows a school on its line is a campus, unless the course is still missing
    bool degreeHere = false;
    const bool namesDegree = Words(rest).names(degrees);
    const auto endCourse = [&] {
      const bool degree = Words(course).names(degrees);
      const profile::Education last = fresh ? profile::Education() : entries.back().course;
      if (schoolHere && !degree && (!last.Degree.empty() || namesDegree)) course.clear();
      if (course.empty()) return;
      if (degree && degreeHere) {  // "Pós-graduação - MBA, Finanças"
        profile::Education more;
        nameCourse(std::exchange(course, {}), more);
        entries.back().course.Degree += " - " + more.Degree;
        if (!more.Field.empty()) entries.back().course.Field = more.Field;
        return;
      }
      degreeHere |= degree;
      // What stood alone above a degree is its school, though nothing in its name says so.
      if (degree && !last.Degree.empty() && last.School.empty() && !entries.back().dated &&
          !Words(last.Degree).names(degrees)) {
        entries.back().course = {.School = entries.back().line};
        entries.back().guessed = true;
      }
      if (!degree && !last.Field.empty() && last.School.empty() &&
          Words(last.Degree).names(degrees)) {  // "Mestrado em Química – Unicamp"
        entries.back().course.School = std::exchange(course, {});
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
        const std::string clean(text::trimOf(part, " ,;:."));
        if (clean.empty() || (part.data() == placed.Rest.data() && text::isLower(text::decode(clean).rune))) continue;
        if (isSchool(clean) && !(Words(clean).names("high school,ensino medio") && text::fields(clean).size() < 4)) {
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
    if (span) {
      entry.course.Start = span->Start, entry.course.End = span->End;
      entry.dated = entry.from = true;
    } else if (single && !entry.dated) {
      entry.course.End = MonthOf((*single)[0]);
      entry.dated = true;
    }
  }
  const auto hasDegree = [](const Entry& entry) { return Words(entry.course.Degree).names(degrees); };
  const bool fromTo = std::ranges::any_of(entries, [&](const Entry& entry) { return entry.from && hasDegree(entry); });
  for (Entry& entry : entries) {
    // A course without a degree is training when no school is named, or when the others have years and it has a day.
    if (!hasDegree(entry) && (entry.course.School.empty() || (fromTo && !entry.from)))
      profile.Certs.push_back(std::move(entry.line));
    else
      profile.Education.push_back(std::move(entry.course));
  }
}

// ---- lists --------------------------------------------------------------------------------------------------------

std::vector<std::string> itemsOf(const std::vector<Line>& lines) {
  std::vector<std::string> items;
  for (const Line& line : lines) {
    auto label = text::cut(line.Text, ": ");
    if (const auto cell = text::cut(line.Text, " | ");
        cell.found && !text::contains(cell.before, ",") && text::contains(cell.after, ","))
      label = cell;  // a table's row
    int open = 0;    // commas in brackets part nothing
    for (const std::string_view piece : text::splitWhere(
             label.found && text::characters(label.before) < 30 && profile::LanguageOf(label.before).empty()
                 ? label.after
                 : std::string_view(line.Text),
             [&](char32_t c) {
               open += c == '(' ? 1 : c == ')' ? -1 : 0;
               return open <= 0 && (c == ',' || c == ';' || c == U'•' || c == '|' || c == U'·' || c == '\t');
             }))
      if (const auto item = text::trimOf(text::trim(piece), ".-*"); !text::isBlank(item))
        items.emplace_back(text::trim(item));
  }
  return items;
}

// Whoever lists a language that people speak lists no others beside it. Otherwise they are those of programs.
void readLanguages(const std::vector<Line>& lines, profile::Profile& profile) {
  static const Pattern level(R"(^([\pL ]+?)\s*(?:[(:–—-]\s*(.*?)\)?)?$)"),
      exam(R"((?i)\b(?:cambridge|toefl|ielts|toeic|dele|delf|dalf|goethe|celpe)\b[^,;()]*)");
  std::vector<std::string> items = itemsOf(lines);
  for (size_t i = 1; i < items.size(); ++i)  // "Inglês | avançado", a table's row
    if (!profile::LanguageOf(items[i - 1]).empty() && profile::LanguageOf(items[i]).empty() &&
        !profile::LanguageRanks(items[i]).empty() && !text::contains(items[i - 1] + items[i], "(")) {
      items[i - 1] += ": " + items[i];
      items.erase(items.begin() + ptrdiff_t(i));
    }
  if (std::ranges::none_of(items, [](const std::string& item) { return !profile::LanguageOf(item).empty(); })) {
    for (std::string& item : items) profile.Skills.push_back(std::move(item));
    return;
  }
  for (const std::string& entry : items) {
    const auto match = level.find(entry);
    if (!match || IsSentence(entry)) continue;
    std::string name((*match)[1]), said(match->has(2) ? (*match)[2] : std::string_view());
    if (const auto words = text::cut(entry, " ");  // "Inglês avançado"
        !match->has(2) && words.found && !profile::LanguageOf(words.before).empty())
      name = words.before, said = words.after;
    // "fluente (C1, Cambridge Advanced, 2017)"
    if (const auto passed = exam.find(said)) profile.Certs.emplace_back(text::trim((*passed)[0]));
    if (const auto more = text::cut(said, "("); more.found && !text::isBlank(more.before))
      said = std::string(more.before);
    profile.Languages.push_back({std::move(name), std::string(text::trimOf(said, " ,()"))});
  }
}

}  // namespace

Extraction ReadResume(std::string_view whole) {
  ResumeText resume = ReadResumeText(whole);
  Extraction found;
  profile::Profile& profile = found.Profile;
  std::vector<Line>& head = resume.Sections[Section::head];
  head.insert(head.end(), resume.Sections[Section::contact].begin(), resume.Sections[Section::contact].end());
  readHead(head, whole, profile);
  std::vector<std::string> summary;
  for (const Line& line : resume.Sections[Section::summary]) summary.push_back(line.Text);
  if (summary.empty())  // some tell who they are below their name, without a heading
    for (const Line& line : head)
      if (line.Text.size() > 50 && IsSentence(line.Text) && !text::contains(line.Text, "@"))
        summary.push_back(line.Text);
  // "Objective: Store Manager"
  if (profile.Basics.Headline.empty() && !summary.empty() && summary[0].size() < 60 && !IsSentence(summary[0]) &&
      NamesRole(summary[0])) {
    profile.Basics.Headline = std::move(summary[0]);
    summary.erase(summary.begin());
  }
  profile.Basics.Summary = text::join(summary, " ");
  Positions positions = ReadPositions(std::move(resume.Sections[Section::experience]));
  profile.Experience = std::move(positions.All);
  readEducation(resume.Sections[Section::education], profile);
  for (std::string& skill : itemsOf(resume.Sections[Section::skills]))
    if (text::characters(skill) <= 60) profile.Skills.push_back(std::move(skill));
  readLanguages(resume.Sections[Section::languages], profile);
  for (Line& line : resume.Sections[Section::certificates]) profile.Certs.push_back(std::move(line.Text));
  found.Remarks = std::move(resume.Remarks);
  found.Remarks.insert(found.Remarks.end(), positions.Remarks.begin(), positions.Remarks.end());
  return found;
}

profile::Profile ExtractProfile(std::string_view text) { return ReadResume(text).Profile; }

}  // namespace quillon::standins
