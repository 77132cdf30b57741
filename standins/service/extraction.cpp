// Reads a profile out of a résumé or a LinkedIn page: sections by their headings, positions by their dates.
#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/qualifications.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

enum class Section { head, contact, summary, experience, education, skills, languages, certificates, other };

Section headingOf(std::string_view line) {
  const Words words(line);
  const std::string_view plain = text::trim(words.text());
  const auto is = [&](std::string_view headings) {
    const auto list = text::split(headings, ",");
    return std::find(list.begin(), list.end(), plain) != list.end();
  };
  if (is("contact,contact info,contact information,contato,contatos,informacoes de contato")) return Section::contact;
  if (is("summary,about,about me,profile,professional summary,resumo,resumo profissional,sobre,sobre "
         "mim,perfil,objetivo,perfil profissional"))
    return Section::summary;
  if (is("experience,work experience,professional experience,employment,employment history,work "
         "history,experiencia,experiencia profissional,experiencias,experiencias profissionais,historico profissional"))
    return Section::experience;
  if (is("education,academic background,formacao,formacao academica,educacao,escolaridade")) return Section::education;
  if (is("skills,technical skills,top skills,key skills,competencias,habilidades,conhecimentos,competencias "
         "tecnicas,principais competencias,tecnologias,technologies"))
    return Section::skills;
  if (is("languages,idiomas,linguas")) return Section::languages;
  if (is("certifications,certificates,licenses,certificacoes,certificados,licencas,cursos,courses,training,"
         "treinamentos,"
         "cursos complementares,formacao complementar"))
    return Section::certificates;
  if (is("projects,projetos,interests,interesses,references,referencias,publications,publicacoes,awards,premios,"
         "volunteering,voluntariado,activity,atividades,recommendations,recomendacoes"))
    return Section::other;
  return Section::head;  // no heading
}

Section sectionOf(std::string_view line) {
  if (const Section section = headingOf(line); section != Section::head) return section;
  // "Cursos e certificações", "Licenses & certifications"
  static const Pattern both(R"((?i)^(.{3,30}?)\s+(?:e|and|&)\s+(.{3,30})$)");
  const auto halves = both.find(line);
  if (!halves || headingOf((*halves)[2]) == Section::head) return Section::head;
  return headingOf((*halves)[1]);
}

constexpr std::string_view monthWord =
    R"((?:jan|feb|fev|mar|apr|abr|may|mai|jun|jul|aug|ago|sep|set|oct|out|nov|dec|dez)\pL*\.?(?:\s+de)?)";

std::string monthOf(std::string_view date) {  // "2020-03", "2020", or empty
  static const Pattern year(R"((?:19|20)\d\d)"), number(R"(^\s*(\d{1,2})\s*[/.-]|\d{4}[/.-](\d{2})$)"),
      name(R"((?i)^\s*(\pL{3}))");
  const auto found = year.find(date);
  if (!found) return {};
  std::string when((*found)[0]);
  if (const auto digits = number.find(date)) {
    const int64_t month = text::integer((*digits)[digits->has(1) ? 1 : 2]).value_or(0);
    return month >= 1 && month <= 12 ? fmt::format("{}-{:02}", when, month) : when;
  }
  if (const auto letters = name.find(date)) {
    static constexpr std::string_view months[] = {"jan", "feb fev", "mar",     "apr abr", "may mai", "jun",
                                                  "jul", "aug ago", "sep set", "oct out", "nov",     "dec dez"};
    const std::string start = text::lower((*letters)[1]);
    for (int i = 0; i < 12; ++i)
      if (text::contains(months[i], start)) return fmt::format("{}-{:02}", when, i + 1);
  }
  return when;
}

struct Span {
  bool leads = false;  // nothing stands before the dates
  std::string start, end;
  bool current = false;
  std::string rest;  // the line without the dates
};
std::optional<Span> spanOf(std::string_view line) {
  static const std::string date =
      fmt::format(R"((?:(?:{}\s*/?|\d{{1,2}}[/.])\s*)?(?:19|20)\d\d(?:[/.-](?:0[1-9]|1[0-2])\b)?)", monthWord);
  static const Pattern range(fmt::format(
      R"((?i)[(\[]?({})\s*(?:-|–|—|to|até|a)\s*({}|present|current|now|today|atual|atualmente|presente|hoje|momento|o momento)[)\]]?(?:\s*·\s*\d+ .*|\s*\(\d+ \pL+[^)]*\))?)",
      date, date));
  const auto match = range.find(line);
  if (!match) return std::nullopt;
  Span span{text::isBlank(line.substr(0, match->start)), monthOf((*match)[1]), monthOf((*match)[2]), false, {}};
  span.current = span.end.empty();
  span.rest =
      text::trimOf(text::squash(fmt::format("{} {}", line.substr(0, match->start), line.substr(match->end))), " |·,;-");
  span.rest = text::trim(text::withoutSuffix(text::withoutSuffix(text::trim(span.rest), "–"), "—"));
  return span;
}

std::optional<std::string> bulletOf(std::string_view line) {
  for (const std::string_view sign : {"•", "-", "*", "–", "▪", "◦", "·", "‣", "●"})
    if (line.starts_with(sign)) return std::string(text::trim(line.substr(sign.size())));
  return std::nullopt;
}

// States as they are written behind a town: "Campinas - SP", "Austin, TX".
constexpr std::string_view states =
    "(?:AC|AL|AM|AP|BA|CE|DF|ES|GO|MA|MG|MS|MT|PA|PB|PE|PI|PR|RJ|RN|RO|RR|RS|SC|SE|SP|TO|AK|AR|AZ|CA|CO|CT|DC|DE|FL|GA|"
    "HI|IA|ID|IL|IN|KS|KY|LA|MD|ME|MI|MN|MO|NC|ND|NE|NH|NJ|NM|NV|NY|OH|OK|OR|RI|SD|TN|TX|UT|VA|VT|WA|WI|WV|WY|AB|BC|MB|"
    "NB|NL|NS|ON|QC|SK)";

std::vector<std::string> pieces(std::string_view line) {
  std::vector<std::string> list;
  // "Campinas - SP" is one piece.
  static const Pattern beforeState(fmt::format(R"((\pL) [-–] ({})($|[ ,]*(?:[|·•\t]| [-–—] )))", states));
  std::string even = beforeState.replaceAll(
      line, [](const Match& match) { return fmt::format("{}\x02{}{}", match[1], match[2], match[3]); });
  for (const std::string_view sign : {" — ", " – ", " - ", " | ", " · ", " • ", "\t"})
    even = text::replaceAll(even, sign, "\n");
  for (const std::string_view piece : text::split(even, "\n"))
    if (!text::isBlank(piece)) list.push_back(text::replaceAll(text::trim(piece), "\x02", " - "));
  return list;
}

bool isPlace(std::string_view text) { return text.size() < 60 && !judge::CountryCodes(text).empty(); }

// The name of one place and nothing more: neither "Texas Instruments" nor "Air France".
bool isPlaceName(const std::string& text) {
  const auto words = text::fields(text);
  if (words.empty() || words.size() > 4 || !isPlace(text)) return false;
  const auto spare = [&](std::string_view word, std::string_view others) {
    return isPlace(others) &&
           !Words(word).names("new,nova,city,cidade,greater,janeiro,area,region,north,south,east,west");
  };
  return words.size() == 1 || (!spare(words.back(), text.substr(0, size_t(words.back().data() - text.data()))) &&
                               !spare(words.front(), std::string_view(text).substr(words.front().size())));
}

constexpr std::string_view companyForms = "ltda,inc,ltd,llc,gmbh,s a,corp,eireli";

// "Bayview Clinic", "Hospital Português", "Bahia Logística LTDA"
bool isHouse(const Words& words) {
  static const Pattern house(
      R"(^ (?:hospital|clinica|laboratorio|universidade|escola|colegio|banco|grupo|supermercado|instituto|faculdade) | (?:hospital|clinic|university|school|bank|group|laboratory|center|centre) $)");
  return house.matches(words.text()) || words.names(companyForms);
}

bool namesRole(const std::string& text) {
  const Words words(text);
  if (words.names(companyForms)) return false;  // an employer, whatever it makes
  if (words.names("manager,gerente,director,diretor*,analyst,analista,intern,estagiari*,consultant,consultor*,"
                  "coordenador*,coordinator,specialist,especialista,founder,fundador*,owner,head,lead,lider,nurse,"
                  "enfermeir*,administrator,administrador*,teacher,professor*,technician,tecnic*,assistant,assistente,"
                  "auxiliar,engineer,engenheir*,developer,desenvolvedor*"))
    return true;
  return !isHouse(words) && !ClassifyTitle(text).Families.empty();
}

// A line with the place at its end taken off: "Lonestar Freight Systems, Austin, TX", "Northwind (London, UK)".
struct Placed {
  std::string rest, place;
};
Placed placed(std::string_view line) {
  static const Pattern town(fmt::format(
      R"(^(?:(.*\S)\s*(?:,|\s[-–—]|\||·|\()\s*)?((\p{{Lu}}[\pL'.]*(?:[ -](?:d[aeo]s?|\p{{Lu}}[\pL'.]*)){{0,3}})\s*(?:,|/|[-–])\s*({}(?: \d{{5}})?(?:,? (?:Brasil|Brazil|USA|US|EUA|Canada))?))\)?$)",
      states));
  if (const auto match = town.find(line)) {
    const std::string name((*match)[3]);
    if (!namesRole(name) && !isHouse(Words(name)))
      return {match->has(1) ? std::string((*match)[1]) : "", std::string((*match)[2])};
    // "Hospital Santa Aurora - SP"
    return {std::string(text::trimOf(line.substr(0, size_t((*match)[4].data() - line.data())), " -–,/|·(")),
            std::string((*match)[4])};
  }
  // As many names of places as stand at the end.
  static const Pattern last(R"(^(.*\S)\s*(,|\s[-–—]|\||·|\()\s*([^,|·()]+?)\)?$)");
  Placed found{std::string(line), {}};
  while (const auto match = last.find(found.rest)) {
    const std::string name((*match)[3]);
    if (!isPlaceName(name)) break;
    const bool more = (*match)[2] == ",";
    found.place = found.place.empty() ? name : fmt::format("{}, {}", name, found.place);
    found.rest = std::string((*match)[1]);
    if (!more) break;
  }
  if (isPlaceName(found.rest)) return {{}, std::string(line)};
  return found;
}
bool isPlaceAlone(std::string_view line) { return placed(line).rest.empty(); }

// "Developer at Caju Tech" as its two halves; anything else as it is.
std::vector<std::string> roleAndEmployer(const std::string& text) {
  static const Pattern at(R"(^(.+?) (?:at|@|na|no) (\p{Lu}.*)$)");
  const auto halves = at.find(text);
  if (!halves) return {text};
  return {std::string((*halves)[1]), std::string((*halves)[2])};
}

// "Registered Nurse, St. Mary's Hospital" as its two halves, whichever comes first; anything else as it is.
std::vector<std::string> besideComma(const std::string& text) {
  const auto parts = text::cut(text, ", ");
  if (!parts.found || namesRole(std::string(parts.before)) == namesRole(std::string(parts.after)) ||
      isPlace(parts.before) || isPlace(text::cut(parts.after, ", ").before))
    return {text};
  return {std::string(parts.before), std::string(parts.after)};
}

// All weighty words begin with a capital letter, as in an employer's name.
bool isProperName(const std::string& line) {
  return std::ranges::none_of(text::fields(line), [](std::string_view word) {
    return text::characters(word) > 3 && text::isLower(text::decode(word).rune);
  });
}

bool isName(const std::string& line) {
  static const Pattern name(R"(^\p{Lu}[\pL'.-]+(?: (?:\p{Lu}[\pL'.-]*|d[aeo]s?|e|van|von|del?|la))* \p{Lu}[\pL'.-]+$)");
  return name.matches(line) && !namesRole(line) && !isPlace(line) && profile::LanguageOf(line).empty();
}

// A profile saved from LinkedIn begins with a side column. The name, the headline and the place follow it without a
// heading of their own, so they stand at the end of the column's last list.
std::vector<std::string> headBehind(std::vector<std::string>& column) {
  for (size_t i = column.size(); i > 0 && i + 5 > column.size(); --i) {
    if (!isName(column[i - 1])) continue;
    const auto from = column.begin() + ptrdiff_t(i - 1);
    std::vector<std::string> head(from, column.end());
    column.erase(from, column.end());
    return head;
  }
  return {};
}

void readHead(const std::vector<std::string>& lines, profile::Profile& profile) {
  static const Pattern email(R"([A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,})"), phone(R"(\+?\(?\d[\d ().-]{7,}\d)"),
      link(R"((?i)(?:https?://|www\.|linkedin\.com/|github\.com/)[^\s|•·,;]+)");
  profile::Basics& basics = profile.Basics;
  for (const std::string& line : lines) {
    if (const auto match = email.find(line); match && basics.Email.empty()) basics.Email = (*match)[0];
    for (const Match& match : link.findAll(line)) {
      std::string url(text::trimRightOf(match[0], ".)"));
      const std::string lower = text::lower(url);
      basics.Links.push_back({text::contains(lower, "linkedin") ? "LinkedIn"
                              : text::contains(lower, "github") ? "GitHub"
                                                                : "Website",
                              lower.starts_with("http") ? url : "https://" + url});
    }
    const std::string rest = email.replaceAll(link.replaceAll(line, " | "), " | ");
    if (const auto match = phone.find(rest); match && basics.Phone.empty()) basics.Phone = text::trim((*match)[0]);
    for (const std::string& piece : pieces(phone.replaceAll(rest, " | "))) {
      const std::string clean(text::trimOf(piece, " ,;:|()"));
      if (text::characters(clean) < 3 || text::equalFold(clean, "LinkedIn")) continue;
      if (basics.Name.empty() && text::fields(clean).size() <= 6)
        basics.Name = clean;
      else if (basics.Location.empty() && (isPlace(clean) || isPlaceAlone(clean)))
        basics.Location = clean;
      else if (basics.Headline.empty() && clean != basics.Name)
        basics.Headline = clean;
    }
  }
}

// What can only be told when all lines of a position are known.
void settle(profile::Experience& role) {
  if (role.Title.empty()) std::swap(role.Title, role.Company);
  // "Caju Tech, Recife, Brazil"
  if (const auto parts = text::cut(role.Company, ", ");
      role.Location.empty() && isPlace(parts.after) && !isPlace(parts.before)) {
    role.Location = parts.after;
    role.Company.resize(parts.before.size());
  }
  if (const auto halves = roleAndEmployer(role.Title); halves.size() == 2 && role.Company.empty()) {
    role.Title = halves[0];
    role.Company = halves[1];
  }
  // "Developer, Caju Tech — Recife"
  if (const size_t comma = role.Title.find(", ");
      comma != std::string::npos && (role.Company.empty() || isPlace(role.Company))) {
    if (role.Location.empty()) role.Location = std::move(role.Company);
    role.Company = role.Title.substr(comma + 2);
    role.Title.resize(comma);
  }
}

// Gives a position what one line of its heading says.
void nameRole(profile::Experience& role, std::string_view line) {
  Placed heading = placed(line);
  if (role.Location.empty()) role.Location = std::move(heading.place);
  for (std::string& piece : pieces(heading.rest)) {
    if (Words(piece).names("full time,part time,tempo integral,meio periodo,contract,freelance,autonomo,estagio") &&
        !namesRole(piece))
      continue;
    if (role.Title.empty() && namesRole(piece))
      role.Title = std::move(piece);
    else if (role.Company.empty())
      role.Company = std::move(piece);
    else if (role.Title.empty())
      role.Title = std::move(piece);
    else if (role.Location.empty())
      role.Location = std::move(piece);
  }
}

void readExperience(const std::vector<std::string>& lines, profile::Profile& profile) {
  std::vector<std::string> waiting;  // lines that may belong to the next position
  profile::Experience* role = nullptr;
  // Some write the dates above each position; then nothing above them belongs to it.
  const auto first = lines.empty() ? std::nullopt : spanOf(lines.front());
  const bool datesFirst = first && first->leads;
  bool unnamed = false;  // the dates stood alone: the lines below them name the position
  const auto flush = [&](size_t keep) {
    for (size_t i = 0; role && i + keep < waiting.size(); ++i) {
      std::string& line = waiting[i];
      if (role->Highlights.empty() && role->Location.empty() && isPlaceAlone(line))
        role->Location = line;
      else if (!role->Highlights.empty() && text::isLower(text::decode(line).rune))
        role->Highlights.back() += " " + line;  // a broken line
      else
        role->Highlights.push_back(line);
    }
    waiting.erase(waiting.begin(), waiting.end() - ptrdiff_t(std::min(keep, waiting.size())));
  };
  for (const std::string& line : lines) {
    const auto span = spanOf(line);
    if (!span || bulletOf(line)) {
      if (auto bullet = bulletOf(line)) {
        flush(0);
        if (role) role->Highlights.push_back(std::move(*bullet));
      } else if (unnamed && role->Highlights.empty() && waiting.empty() &&
                 (role->Title.empty() || role->Company.empty())) {
        nameRole(*role, line);
      } else if (role && role->Title.empty() && role->Highlights.empty() && waiting.empty() && namesRole(line)) {
        role->Title = line;  // the employer stood beside the dates
      } else {
        waiting.push_back(line);
      }
      continue;
    }
    const Placed beside = placed(span->rest);
    auto names = pieces(beside.rest);
    if (names.size() == 1) names = roleAndEmployer(names[0]);
    if (names.size() == 1 && (waiting.empty() || !isProperName(waiting.back()))) names = besideComma(names[0]);
    // Up to two lines above the dates name the position, unless they read like sentences.
    size_t above = 0;
    while (!datesFirst && above < 2 && above < waiting.size() && names.size() + above < 2) {
      const std::string& candidate = waiting[waiting.size() - 1 - above];
      if (candidate.size() > 90 || candidate.ends_with(".")) break;
      // Below the dates of the position before stands where that one was.
      const bool placeBefore = role && above + 1 == waiting.size() && isPlaceAlone(candidate);
      if (placeBefore) break;
      ++above;
    }
    flush(above);
    std::vector<std::string> heading = std::exchange(waiting, {});
    heading.insert(heading.end(), names.begin(), names.end());
    unnamed = heading.empty();

    role = &profile.Experience.emplace_back();
    role->Start = span->start;
    role->End = span->end;
    role->Current = span->current;
    role->Highlights.makePresent();
    role->Location = beside.place;
    for (const std::string& line : heading) nameRole(*role, line);
  }
  flush(0);
  std::string company;  // several positions in a row may name it only once
  for (profile::Experience& entry : profile.Experience) {
    settle(entry);
    if (entry.Company.empty()) entry.Company = company;
    company = entry.Company;
  }
}

constexpr std::string_view degrees =
    "b s,bs,bsc,bsn,b a,ba,bachelor*,m s,ms,msc,msn,m "
    "a,ma,master*,mba,phd,bacharel*,licenciatura,tecnolog*,mestr*,doutor*,"
    "associate*,diploma,graduacao,pos graduacao,especializacao,ensino medio,curso tecnico";

bool isSchool(const std::string& text) {
  static const Pattern initials(R"(^\p{Lu}{2,}(?:[ -]\p{Lu}{2,})?$)");  // "UFPE", "PUC-SP"
  return Words(text).names(
             "university,universidade,centro universitario,faculdade,college,institute,instituto,school,escola,colegio,"
             "etec,fatec,senai,senac,academy") ||
         (initials.matches(text) && !Words(text).names(degrees));
}

// "Bachelor of Science in Nursing, University of Florida": the comma before the school, or none.
size_t beforeSchool(const std::string& line) {
  for (size_t comma = line.find(", "); comma != line.npos; comma = line.find(", ", comma + 2)) {
    const std::string next(text::cut(std::string_view(line).substr(comma + 2), ", ").before);
    if (isSchool(std::string(text::trimOf(next, " ,()"))) && Words(line.substr(0, comma)).names(degrees)) return comma;
  }
  return line.npos;
}

void readEducation(const std::vector<std::string>& lines, profile::Profile& profile) {
  static const Pattern year(R"((?:19|20)\d\d)");
  profile::Education* entry = nullptr;
  for (const std::string& line : lines) {
    const auto span = spanOf(line);
    std::string rest = span ? span->rest : year.replaceAll(line, "");
    // "MIT, BSc in Physics"
    const auto parts = text::cut(rest, ", ");
    bool schoolFirst = !Words(parts.before).names(degrees) && Words(parts.after).names(degrees);
    if (schoolFirst)
      rest = fmt::format("{} | {}", parts.before, parts.after);
    else if (const size_t comma = beforeSchool(rest); comma != rest.npos)
      rest = fmt::format("{} | {}", rest.substr(0, comma), rest.substr(comma + 2));
    for (const std::string& piece : pieces(rest)) {
      const std::string clean(text::trimOf(bulletOf(piece).value_or(piece), " ,()"));
      if (clean.empty()) continue;
      const bool school = std::exchange(schoolFirst, false) || isSchool(clean);
      if (!entry || (school && !entry->School.empty()) || (!school && !entry->Degree.empty() && !entry->School.empty()))
        entry = &profile.Education.emplace_back();
      if (school) {
        const Placed where = placed(clean);  // "York University, Toronto"
        entry->School = isSchool(where.rest) ? where.rest : clean;
      } else if (entry->Degree.empty()) {
        // "Bachelor of Computer Science", "Bacharelado em Direito", "BSc, Physics"
        static const Pattern field(R"((?i)^(.*?)(?:\s+(?:in|of|em)\s+|,\s*)(.+)$)"),
            // "M.S. Computer Science", "BA (Hons) English Literature"
            beside(
                R"(^((?:B\.?S\.?c?|B\.?A|B\.?Eng|M\.?S\.?c?|M\.?A|M\.?Eng|MBA|Ph\.?D)\.?(?: ?\(Hons\))?) (\p{Lu}.+)$)");
        auto parts = beside.find(clean);
        if (!parts) parts = field.find(clean);
        entry->Degree = parts ? std::string((*parts)[1]) : clean;
        if (parts) entry->Field = (*parts)[2];
      } else if (entry->Field.empty()) {
        entry->Field = clean;
      }
    }
    if (!entry) continue;
    if (span)
      entry->Start = span->start, entry->End = span->end;
    else if (const auto match = year.find(line); match && entry->End.empty())
      entry->End = monthOf((*match)[0]);
  }
}

}  // namespace

profile::Profile ExtractProfile(std::string_view whole) {
  std::map<Section, std::vector<std::string>> sections;
  Section now = Section::head;
  for (const std::string_view line : text::splitWhere(whole, [](char32_t c) { return c == '\n' || c == '\r'; })) {
    // Headings and bold words of Markdown files read like those of any other; forms name each line.
    static const Pattern label(
        R"((?i)^(?:nome|name|e-?mail|telefone|celular|phone|endereço|address|empresa|company|employer|cargo|função|position|período|period|atividades|responsibilities)\s*:\s*)");
    const std::string clean =
        text::squash(label.replaceAll(text::trimLeftOf(text::replaceAll(line, "**", ""), "# "), ""));
    // "Curriculum vitae", "Page 1 of 2", "4 years 2 months"
    static const Pattern idle(
        R"((?i)^(?:curriculum(?: vitae)?|currículo|résumé|resume|(?:page|página) \d+(?: (?:of|de) \d+)?|\d+ (?:years?|anos?|months?|mês|meses)(?: \d+ (?:months?|mês|meses))?)$)");
    if (clean.empty() || idle.matches(clean)) continue;
    const Section next = sectionOf(clean);
    if (next == Section::head) {
      sections[now].push_back(clean);
      continue;
    }
    if ((next == Section::summary || next == Section::experience) && sections[Section::head].empty())
      sections[Section::head] = headBehind(sections[now]);
    now = next;
  }
  profile::Profile profile;
  std::vector<std::string>& head = sections[Section::head];
  head.insert(head.end(), sections[Section::contact].begin(), sections[Section::contact].end());
  readHead(head, profile);
  profile.Basics.Summary = text::join(sections[Section::summary], " ");
  readExperience(sections[Section::experience], profile);
  readEducation(sections[Section::education], profile);
  const auto items = [&](Section section) {
    std::vector<std::string> list;
    for (const std::string& line : sections[section]) {
      const auto label = text::cut(line, ": ");
      for (const std::string_view piece :
           text::splitWhere(label.found && text::characters(label.before) < 30 && section == Section::skills
                                ? label.after
                                : std::string_view(line),
                            [](char32_t c) { return c == ',' || c == ';' || c == U'•' || c == '|' || c == U'·'; }))
        if (const auto item = text::trimOf(text::trim(piece), ".-*"); !text::isBlank(item))
          list.emplace_back(text::trim(item));
    }
    return list;
  };
  for (std::string& skill : items(Section::skills))
    if (text::characters(skill) <= 60) profile.Skills.push_back(std::move(skill));
  if (profile.Skills.empty()) profile.Skills = NamedSkills(Words(whole));
  static const Pattern level(R"(^([\pL ]+?)\s*(?:[(:–—-]\s*(.*?)\)?)?$)");
  for (const std::string& entry : items(Section::languages)) {
    const auto match = level.find(entry);
    if (!match || profile::LanguageOf(entry).empty()) continue;
    const auto words = text::cut(entry, " ");  // "Inglês avançado"
    if (!match->has(2) && words.found && !profile::LanguageOf(words.before).empty())
      profile.Languages.push_back({std::string(words.before), std::string(words.after)});
    else
      profile.Languages.push_back({std::string((*match)[1]), match->has(2) ? std::string((*match)[2]) : ""});
  }
  for (const std::string& line : sections[Section::certificates])
    profile.Certs.push_back(bulletOf(line).value_or(line));
  return profile;
}

std::vector<profile::Gap> ReviewProfile(const profile::Profile& profile, const Speech& say) {
  std::vector<profile::Gap> gaps;
  const auto add = [&](std::string_view field, std::string issue, std::string suggestion) {
    std::string id = profile::GapID(field, issue);
    gaps.push_back({std::move(id), std::string(field), std::move(issue), std::move(suggestion)});
  };
  if (text::isBlank(profile.Basics.Headline))
    add("basics.headline", say("There is no headline.", "Não há um título profissional."),
        say("Say in a few words what you are: employers read it first.",
            "Diga em poucas palavras o que você é: é o que as empresas leem primeiro."));
  if (text::isBlank(profile.Basics.Summary))
    add("summary", say("There is no summary.", "Não há um resumo."),
        say("Say in two or three sentences what you do and what you are good at.",
            "Diga em duas ou três frases o que você faz e no que é bom."));
  if (profile.Skills.size() < 5)
    add("skills", say("The profile names few skills.", "O perfil cita poucas competências."),
        say("Add the tools and methods that you use every week.",
            "Acrescente as ferramentas e os métodos que você usa toda semana."));
  if (profile.Preferences.TargetRoles.empty())
    add("targetRoles", say("No target role is set.", "Nenhuma vaga desejada foi definida."),
        say("Name the job titles that you look for.", "Informe os cargos que você procura."));
  for (size_t i = 0; i < profile.Experience.size(); ++i) {
    const profile::Experience& role = profile.Experience[i];
    const auto look = [&](std::string_view field, std::string issue) {
      add(fmt::format("experience[{}].{}", i, field), std::move(issue),
          say("Look at this position and correct it.", "Olhe esta experiência e corrija."));
    };
    if (text::isBlank(role.Title))
      look("title", say("The job title is missing.", "Falta o cargo."));
    else if (!namesRole(role.Title) && isPlaceAlone(role.Title))
      look("title", fmt::format("{}: {}", role.Title,
                                say("this is a place, not a job title.", "isto é um lugar, não um cargo.")));
    if (text::isBlank(role.Company))
      look("company", say("The employer is missing.", "Falta a empresa."));
    else if (const Placed company = placed(role.Company); !company.place.empty() && !company.rest.empty())
      look("company", fmt::format("{}: {}", role.Company,
                                  say("the place belongs in its own field.", "o lugar fica em um campo próprio.")));
    const std::string where = role.Title + (role.Company.empty() ? "" : " · " + role.Company);
    const bool measured = std::any_of(role.Highlights.begin(), role.Highlights.end(), [](const std::string& line) {
      return line.find_first_of("0123456789") != line.npos;
    });
    if (role.Highlights.empty())
      add("experience", where + say(": says nothing about the work.", ": não conta nada sobre o trabalho."),
          say("Add what you did there and what came of it.", "Conte o que você fez lá e o que resultou disso."));
    else if (!measured)
      add("experience", where + say(": no result has a number.", ": nenhum resultado tem um número."),
          say("Say how much, how many or how fast, where you know it.",
              "Diga quanto, quantos ou quão rápido, onde você souber."));
    if (gaps.size() >= 8) break;
  }
  return gaps;
}

}  // namespace quillon::standins
