#include "service/resume_text.h"

#include <algorithm>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "profile/qualifications.h"
#include "service/dates.h"
#include "service/education.h"
#include "service/judgement.h"
#include "service/names.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

// ---- headings -----------------------------------------------------------------------------------------------------

// A heading is made of such words alone. The first one that names a section decides, those of `other` before all.
struct Heading {
  Section section;
  std::string_view words;
};
constexpr Heading headings[] = {
    {Section::other,
     "projects,projetos,interests,interesses,hobbies,references,referees,referencias,publications,publicacoes,awards,"
     "premios,honors,honours,volunteering,volunteer,voluntariado,voluntario,voluntaria,voluntarios,activity,activities,"
     "atividades,recommendations,recomendacoes,additional,adicionais,complementares informacoes,outras informacoes,"
     "teaching,community,grants,bolsas,talks,presentations,palestras,exhibitions,memberships,affiliations,afiliacoes,"
     "patents,patentes,"
     "extracurricular,achievements,conquistas,extracurriculares,disponibilidade"},
    {Section::contact,
     "contact,contacts,contato,contatos,contacto,details,dados pessoais,reach me,get in touch,find me,let s talk,fale "
     "comigo"},
    {Section::summary,
     "summary,about,profile,resumo,sobre,perfil,objetivo,objetivos,objective,overview,apresentacao,sintese,statement,"
     "qualificacoes,who i am,hello,quem sou,quem sou eu"},
    {Section::experience,
     "experience,experiences,employment,career,work history,historico profissional,experiencia,experiencias,trajetoria,"
     "professional background,carreira,where i worked,where i have worked,where i ve worked,onde trabalhei"},
    {Section::education,
     "education,formacao,educacao,escolaridade,academic background,studies,qualifications,where "
     "i studied,where i learned,onde estudei"},
    {Section::skills,
     "skills,competencias,competencies,habilidades,conhecimentos,tecnologias,technologies,ferramentas,tools,software,"
     "softwares,expertise,strengths,informatica,aptidoes,systems,sistemas,programs,programas,good at,what i do "
     "well,what i do best,what i can do,what i know,o que sei fazer,o que faco bem"},
    {Section::languages, "languages,language,idiomas,idioma,linguas,tongues,i speak"},
    {Section::certificates,
     "certifications,certification,certificates,licenses,licences,licensure,license,licence,certificacoes,certificacao,"
     "certificados,licencas,"
     "cursos,courses,training,treinamentos,registrations,registration,registros,registro,accreditations"}};
constexpr std::string_view fillers =
    "and,e,of,de,do,da,em,in,my,me,mim,the,info,information,informacoes,personal,pessoal,pessoais,professional,"
    "profissional,profissionais,work,working,trabalho,relevant,relevante,relevantes,key,core,top,main,principais,"
    "principal,technical,tecnicas,tecnicos,tecnica,academic,academica,academico,complementary,complementar,"
    "complementares,history,historico,background,areas,other,outros,outras,spoken,clinical,international,internacional,"
    "previous,anterior,anteriores,selected,development,desenvolvimento,links,soft,hard,digital,digitais,it,computer,"
    "programming,office,s,job,related";

bool isIn(std::string_view list, std::string_view word) {
  const auto words = text::split(list, ",");
  return std::ranges::find(words, word) != words.end();
}

Section headingOf(std::string_view line) {
  static const Pattern number(R"(^(?:\d{1,2}|[IVX]{1,4})[.)]?[ |]+)");  // "2. Experience"
  if (const auto match = number.find(line)) line.remove_prefix(match->end);
  if (line.size() > 60 || text::contains(line, ",") ||
      std::ranges::any_of(line, [](char c) { return c >= '0' && c <= '9'; }))
    return Section::head;
  const Words words(line);
  const auto single = text::fields(words.text());
  if (single.empty() || single.size() > 6) return Section::head;
  const bool only = std::ranges::all_of(single, [&](std::string_view word) {
    return isIn(fillers, word) ||
           std::ranges::any_of(headings, [&](const Heading& heading) { return isIn(heading.words, word); });
  });
  const std::string_view whole = text::trim(words.text());
  // Words that say much less beside others
  if (isIn("work,earlier work,previous work,other work,recent work,roles,previous roles,earlier roles,posts "
           "held,jobs,job history,emprego,empregos,trabalho,trabalhos",
           whole))
    return Section::experience;
  if (isIn("computer,computers,computador", whole)) return Section::skills;
  if (isIn("learning,school,schools,schooling,college,estudos", whole)) return Section::education;
  for (const Heading& heading : headings)
    if (isIn(heading.words, whole)) return heading.section;
  if (!only) return Section::head;
  if (words.names(headings[0].words)) return Section::other;
  if (words.names("formacao,education,studies,escolaridade") && words.names("cursos,courses,training,certificacoes"))
    return Section::education;  // whichever comes first
  for (const std::string_view word : single)
    for (const Heading& heading : headings)
      if (isIn(heading.words, word))  // "Career summary"
        return heading.section == Section::experience && words.names("summary,resumo,profile,perfil,objective,objetivo")
                   ? Section::summary
                   : heading.section;
  for (const Heading& heading : headings)
    if (words.names(heading.words)) return heading.section;
  return words.names("informacoes,information") ? Section::other : Section::head;
}

// What looks like a heading is one already when its first known word names a section: "Education and professional
// bodies".
Section looseHeadingOf(std::string_view line) {
  if (RoleIn(line) > 1 || IsHouse(line) || SpanOf(line)) return Section::head;
  const Words words(line);
  for (const std::string_view word : text::fields(words.text()))
    for (const Heading& heading : headings)
      if (isIn(heading.words, word)) return heading.section;
  return Section::head;
}

// ---- lines --------------------------------------------------------------------------------------------------------

struct RawLine {
  std::string text;
  int depth = 0, heading = 0;
  bool marked = false;  // an item of a list
  Label label = Label::none;
};

RawLine rawLine(std::string_view line) {
  RawLine raw;
  const size_t indent = line.size() - text::trimLeft(line).size();
  line = text::trim(line);
  while (line.starts_with("#")) line.remove_prefix(1), ++raw.heading;
  if (raw.heading && !line.starts_with(" ")) raw.heading = 0;
  for (const std::string_view sign :
       {"•", "-", "*", "–", "▪", "◦", "·", "‣", "●", "○", "■", "□", "➢", "➤", "►", "✓", "✔", "❖", "⁃", "∙", "—", "»"})
    if (line.starts_with(sign) && !line.starts_with("**")) {
      line.remove_prefix(sign.size());
      raw.marked = true;
      break;
    }
  // The second level of Word's lists is an "o" in a PDF.
  if (static const Pattern hollow(R"(^o\s+\p{Lu})"); !raw.marked && hollow.matches(line)) {
    line.remove_prefix(1);
    raw.marked = true;
    raw.depth = 100;
  }
  if (raw.marked) raw.depth += int(std::min<size_t>(indent, 40)) + 1;
  // What stands apart on a line is told apart by bars elsewhere, or by little pictures.
  std::vector<std::string> cells;
  static const Pattern sign(R"(\s(?:\p{So}|[⋄◇♦∙◦∣▪])\s)");
  const std::string plain = sign.replaceAll(text::replaceAll(line, "**", ""), "\t");
  for (const std::string_view cell : text::split(plain, "\t"))
    if (!text::isBlank(cell)) cells.push_back(text::squash(cell));
  raw.text = text::join(cells, raw.marked ? " " : " | ");
  return raw;
}

// Forms name each line, or each part of it: "Empresa: Vila Nova | Cargo: Caixa | Período: 2019 a 2021".
struct Labelled {
  Label label;
  std::string_view words;
};
constexpr Labelled labels[] = {
    {Label::employer, "empresa|company|employer|instituição|institution|escola|school"},
    {Label::role, "cargo(?: ocupado)?|função|position(?: held)?|job title|title|role|curso|course"},
    {Label::dates, "período|period|dates?|datas?|duração"},
    {Label::work,
     "(?:principais |main |key )?(?:atividades|responsabilidades|atribuições|resultados?|conquistas|responsibilities|"
     "duties|achievements|results?|descrição|description)(?: (?:desenvolvidas|exercidas|realizadas|principais))?"},
    {Label::personal,
     "date of birth|data de nascimento|nascimento|nationality|nacionalidade|estado civil|marital status|gender|sexo|"
     "idade|age|citizenship|cidadania|(?:last |último )?(?:salary|salário)|hours per week|carga "
     "horária|supervisor|reason "
     "for leaving|motivo d[ae] saída|reports to"},
    {Label::none,
     "nome(?: completo)?|(?:full )?name|e-?mail(?: "
     "address)?|telefones?|tel|celular|cel|phone|mobile|endereço|address|cidade|city|country|país|"
     "location|local"}};
std::vector<RawLine> byLabels(const RawLine& line) {
  static const Pattern label([] {
    std::vector<std::string> groups;
    for (const Labelled& entry : labels) groups.push_back(fmt::format("({})", entry.words));
    return fmt::format(R"((?i)(?:^|[|,;/·]\s*|\s[-–—]\s|\s)(?:{})\s*(?:\.:|:)\s*)", text::join(groups, "|"));
  }());
  const auto found = label.findAll(line.text);
  if (found.empty() || found[0].start > 0) return {line};
  std::vector<RawLine> parts;
  for (size_t i = 0; i < found.size(); ++i) {
    RawLine part = line;
    const size_t end = i + 1 < found.size() ? found[i + 1].start : line.text.size();
    part.text = text::squash(std::string_view(line.text).substr(found[i].end, end - found[i].end));
    for (size_t k = 0; k < std::size(labels); ++k)
      if (found[i].has(k + 1)) part.label = labels[k].label;
    if (part.label == Label::personal)
      part.text = fmt::format("{} {}", text::trimOf(found[i][0], " |,;/·–-"), part.text);
    parts.push_back(std::move(part));
  }
  return parts;
}

// The head of a table, "Período | Empresa | Cargo", names the cells below it.
std::vector<Label> tableHead(std::string_view line) {
  std::vector<Label> columns;
  for (const std::string_view cell : text::split(line, " | ")) {
    const auto named = byLabels({.text = fmt::format("{}: ", cell)});
    if (named.size() != 1 || named[0].label == Label::none) return {};
    columns.push_back(named[0].label);
  }
  return columns.size() > 1 ? columns : std::vector<Label>();
}

bool isAddressWord(std::string_view word) {  // of a web page or a mailbox, which is written small
  word = text::trimRightOf(word, ".,;");
  return text::contains(word, "@") || text::contains(word, ".") || text::contains(word, "/");
}

bool endsOpen(std::string_view line) {  // with a word that needs another one
  const auto words = text::fields(line);
  return line.ends_with(",") || line.ends_with("&") || std::ranges::count(line, '(') > std::ranges::count(line, ')') ||
         (words.size() > 1 &&
          isIn("and,or,of,the,a,an,to,for,in,with,by,from,on,at,e,ou,de,do,da,dos,das,para,com,em,por,no,na,que,um,uma",
               words.back()));
}

// A page breaks lines where the next word has no room. What belongs together is put together again.
std::vector<RawLine> joined(std::vector<RawLine> lines) {
  std::vector<size_t> sizes;
  for (const RawLine& line : lines) sizes.push_back(text::characters(line.text));
  std::ranges::sort(sizes);
  const size_t width = sizes.empty() ? 0 : sizes[sizes.size() * 97 / 100];
  std::vector<RawLine> out;
  size_t last = 0;  // the size of the line before, as it stood
  for (RawLine& line : lines) {
    const size_t size = text::characters(line.text);
    const bool sameKind = !out.empty() && line.heading == out.back().heading && line.label == Label::none;
    if (sameKind && line.heading && !out.back().text.empty() && !line.text.empty() &&
        (endsOpen(out.back().text) || (last >= 40 && text::isLower(text::decode(line.text).rune)))) {
      out.back().text += " " + line.text;  // a headline that is too long for its line
      last = size;
      continue;
    }
    if (sameKind && !line.marked && !line.heading && !line.text.empty() && !out.back().text.empty()) {
      std::string& before = out.back().text;
      const std::string_view end = text::fields(before).back(), first = text::fields(line.text).front();
      static const Pattern brokenLink(R"((?:/|^www\.).*[-/_.]$)");
      static const Pattern address(R"(^(?:https?://|www\.|[a-z0-9-]+\.(?:com|org|net|io|dev|me|br|uk|pt)\b))"),
          fragment(R"(^\p{Ll}[\pL\pN./_-]*$)");
      const bool alone = end.size() == before.size() && first.size() == line.text.size();
      if ((brokenLink.matches(end) && !text::contains(first, "@") && (end.ends_with('.') || !address.matches(first))) ||
          // A narrow column breaks an address wherever it ends.
          (alone && last >= 15 && (text::contains(end, "@") || address.matches(end)) && fragment.matches(first) &&
           !address.matches(first))) {
        before += line.text;
        last = size;
        continue;
      }
      static const Pattern openDates(R"((?:19|20)\d\d\s?[–—-]$)"),
          date(R"(^(?:\d|\pL{3,9}\.? \d|[Pp]resent|[Aa]tual|[Nn]ow))");
      if (openDates.matches(before) && date.matches(line.text)) {
        before += " " + line.text;
        last = size;
        continue;
      }
      // What is left of an item's last sentence: "2022."
      const bool leftover =
          out.back().marked && last >= 25 && text::fields(line.text).size() < 3 && line.text.ends_with('.');
      const bool prose = (last >= 40 || endsOpen(before) || leftover) && !IsSentence(before) &&
                         !before.ends_with(":") && headingOf(line.text) == Section::head;
      const bool goesOn = text::isLower(text::decode(line.text).rune) && !isAddressWord(first);
      const bool full = width >= 60 && width <= 130 && (last + 1 + text::characters(first)) * 100 > width * 95;
      const auto span = SpanOf(line.text);  // "sem ressalvas desde 2021." goes on; "jan 2021 – atual" doesn't
      const bool dates = span && (!goesOn || span->Rest.empty() || !line.text.starts_with(text::fields(span->Rest)[0]));
      if (prose && !dates &&
          (goesOn || endsOpen(before) || leftover || (full && out.back().marked && !SpanOf(before)))) {
        before += " " + line.text;
        last = size;
        continue;
      }
    }
    last = size;
    out.push_back(std::move(line));
  }
  return out;
}

// ---- what is no part of the work ----------------------------------------------------------------------------------

constexpr std::string_view wishes =
    "pretensao salarial,pretensao,salario pretendido,salary expectation,salary expectations,expected salary,desired "
    "salary,salary requirement,salary requirements,references available,references on request,references upon request,"
    "referencias a pedido,referencias sob consulta,referencias disponiveis,referencias sob";
constexpr std::string_view opening =  // only where a line begins with them
    "disponibilidade,disponivel para,available from,available immediately,availability,work authorization,work "
    "authorisation,right to work,visa,looking for,nacionalidade,nationality,estado civil,marital status,date of "
    "birth,data de nascimento,nascimento,cnh,driving licence,driver s license,full driving licence,full uk driving "
    "licence,full clean driving licence,rg,cpf,habilitacao,carteira de habilitacao,declaro,references,referencias";

bool beginsWith(const Words& words, std::string_view phrases) {
  return std::ranges::any_of(text::split(phrases, ","), [&](std::string_view phrase) {
    return words.text().starts_with(fmt::format(" {} ", phrase));
  });
}

std::vector<std::string> sentences(std::string_view text) {
  static const Pattern end(R"([.!?]\s+)");
  std::vector<std::string> out;
  size_t from = 0;
  for (const Match& match : end.findAll(text)) {
    const std::string_view after = text.substr(match.end);
    if (after.empty() || text::isLower(text::decode(after).rune) ||
        !IsSentence(text.substr(from, match.start + 1 - from)))
      continue;
    out.emplace_back(text.substr(from, match.start + 1 - from));
    from = match.end;
  }
  if (from < text.size()) out.emplace_back(text.substr(from));
  return out;
}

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

}  // namespace

bool IsSentence(std::string_view line) {
  line = text::trimRightOf(line, ")\"”");
  if (!line.ends_with(".") && !line.ends_with("!") && !line.ends_with("?") && !line.ends_with(";")) return false;
  static const Pattern abbreviation(R"((?i)(?:^|[\s.(])(?:ltda|inc|co|corp|ltd|jr|sr|s\.?a|\pL)\.$)");
  return !abbreviation.matches(line) && text::fields(line).size() > 2;
}

bool IsRemark(std::string_view line) {
  const Words words(line);
  if (words.names(wishes) || beginsWith(words, opening)) return true;
  // "Brasileira, casada, 38 anos, dois filhos"
  static const Pattern age(R"(\b\d\d (?:anos|years old)\b)");
  return line.size() < 80 && (words.names("casado,casada,solteiro,solteira,divorciado,divorciada,married") ||
                              (age.matches(line) && !words.names("experiencia,experience")));
}

bool IsAbsence(std::string_view line) {
  return beginsWith(Words(line),
                    "maternity leave,paternity leave,parental leave,medical leave,sick leave,family leave,on maternity "
                    "leave,on parental leave,leave of absence,career break,planned career break,gap year,sabbatical,"
                    "family care,full time parenting,full time parent,licenca maternidade,licenca paternidade,licenca "
                    "medica,licenca,afastamento,periodo sabatico,ano sabatico,sabatico,pausa na carreira,pausa "
                    "profissional,intervalo na carreira,interrupcao de carreira");
}

std::vector<std::string> Registrations(std::string_view text) {
  static const Pattern council(
      R"(\b(?:CREA|OAB|CRM|COREN|CRP|CRC|CAU|CRECI|CREF|CRO|CRF|CRN|CREFITO|CRMV|CRQ|CRB|CRESS|CRA|CORECON|CRT|CFT|DRT|MTB)\b[ /-]?(?:(?:[A-Z]{2}|\d{1,2})\b)?[ :./-]*(?:n[ºo°.]* ?)?[A-Z0-9]*\d[\d.]{2,}(?:[-/ ]?[A-Z]{1,3}\b)*(?:-\d\b)?)");
  std::vector<std::string> found;
  for (const Match& match : council.findAll(text)) found.emplace_back(text::trim(match[0]));
  return found;
}

namespace {

// ---- sections -----------------------------------------------------------------------------------------------------

constexpr size_t mostLines = 200;  // below one heading, of a file that is no résumé

// What stands below a heading that nobody knows.
Section sectionOf(const std::vector<RawLine>& lines, size_t from, size_t to) {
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
         : items > 2 && longest < 4 && tools * 3 >= items ? Section::skills
                                                          : Section::other;
}

}  // namespace

ResumeText ReadResumeText(std::string_view whole) {
  std::vector<RawLine> lines;
  std::vector<Label> columns;  // of the table that a line is in
  for (const std::string_view line : text::splitWhere(whole, [](char32_t c) { return c == '\n' || c == '\r'; })) {
    const RawLine raw = rawLine(line);
    if (auto head = tableHead(raw.text); !head.empty()) {
      columns = std::move(head);
      continue;
    }
    // Headings may stand in a column of their own: "Education | HNC Transport, City College".
    if (const auto parts = text::cut(raw.text, " | ");
        parts.found && !raw.marked && columns.empty() && headingOf(parts.before) != Section::head) {
      lines.push_back(raw);
      lines.back().text = parts.before;
      lines.back().heading = std::max(1, raw.heading);
      lines.push_back(raw);
      lines.back().text = parts.after;
      lines.back().heading = 0;
      continue;
    }
    const auto cells = text::split(raw.text, " | ");
    if (columns.size() != cells.size()) columns.clear();
    for (size_t i = 0; i < columns.size(); ++i) {
      lines.push_back(raw);
      lines.back().text = cells[i];
      lines.back().label = columns[i];
    }
    if (!columns.empty()) continue;
    // "Curriculum vitae", "Page 1 of 2", "4 years 2 months"
    static const Pattern idle(
        R"((?i)^(?:\d{1,2}|curriculum(?: vitae)?|currículo(?: profissional)?|résumé|resume|cv|(?:.*\W)?(?:page|página) \d+(?: ?(?:of|de|/) ?\d+)?|\d+ (?:years?|anos?|months?|mês|meses)(?: \d+ (?:months?|mês|meses))?)$)"),
        running(R"((?i)^(.{3,60}?)\s*[,|–—-]\s*(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)$)"),
        ofWhom(R"((?i)^(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)\s+(?:de|of|[|–—:-])\s+(.{3,60})$)");
    for (RawLine& part : byLabels(raw)) {
      for (const Pattern* title : {&running, &ofWhom})
        if (const auto match = title->find(part.text)) part.text = std::string((*match)[1]);
      // His name may stand on every page.
      const bool again =
          !lines.empty() && part.text == lines[0].text && text::contains(part.text, " ") && IsPersonsName(part.text);
      if (!part.text.empty() && !idle.matches(part.text) && !again) lines.push_back(std::move(part));
    }
  }
  lines = joined(std::move(lines));
  // Whoever types everything by hand writes headings in capitals.
  if (std::ranges::none_of(lines, &RawLine::heading))
    for (RawLine& line : lines)
      if (!line.marked && line.text == text::upper(line.text) && line.text != text::lower(line.text) &&
          text::fields(line.text).size() < 6 && line.text.find_first_of("0123456789|@,") == line.text.npos)
        line.heading = 1;
  // Headings of one depth are headings of sections, even those that nobody knows.
  std::map<int, size_t> known;
  for (const RawLine& line : lines)
    if (line.heading && headingOf(line.text) != Section::head) ++known[line.heading];
  const size_t most =
      known.empty() ? 0 : std::ranges::max_element(known, {}, [](const auto& entry) { return entry.second; })->second;
  std::erase_if(known, [&](const auto& entry) { return entry.second * 4 < most; });
  size_t firstHeading = 0;
  while (firstHeading < lines.size() && !known.contains(lines[firstHeading].heading)) ++firstHeading;
  const auto headingAt = [&](size_t i) {
    const RawLine& line = lines[i];
    // Where headings look like headings, "Training" in a list is none.
    if (line.marked || (!line.heading && most >= 3 && i > firstHeading && text::upper(line.text) != line.text))
      return Section::head;
    const Section named = headingOf(text::trimRightOf(line.text, ": "));
    return named == Section::head && known.contains(line.heading) && !IsAbsence(line.text) ? looseHeadingOf(line.text)
                                                                                           : named;
  };

  ResumeText resume;
  auto& sections = resume.Sections;
  Section now = Section::head;
  std::map<Section, std::set<int>> depthsOf;  // of the lists
  for (size_t at = 0; at < lines.size(); ++at) {
    RawLine& line = lines[at];
    Section next = headingAt(at);
    if (next == Section::head && line.heading && known.contains(line.heading) && at > 0 &&
        !(text::contains(line.text, ": ") && IsRemark(line.text))) {
      const size_t last = std::min(lines.size(), at + mostLines);
      size_t end = at + 1;
      while (end < last && headingAt(end) == Section::head && lines[end].heading != line.heading) ++end;
      // Employers and schools may look like the headings above them.
      const bool entry = (now == Section::experience || now == Section::education) &&
                         (NamesRole(line.text) || IsHouse(line.text) || SpanOf(line.text) ||
                          std::any_of(lines.begin() + ptrdiff_t(at) + 1,
                                      lines.begin() + ptrdiff_t(std::min(at + 4, end)), [&](const RawLine& below) {
                                        return !below.marked && SpanOf(below.text) &&
                                               (now == Section::education || !NamesCourse(below.text));
                                      }));
      if (!entry && !(now == Section::head && NamesRole(line.text))) {
        if (end == at + 1)  // the first employer looks like the heading above him
          while (end < last && headingAt(end) == Section::head) ++end;
        next = sectionOf(lines, at + 1, end);
        if (next == Section::other)  // nobody knows what this is: he is asked
          for (size_t i = at + 1; i < std::min(end, at + 6); ++i)
            if (const auto said = sentences(lines[i].text);
                std::ranges::none_of(said, IsRemark) && Registrations(lines[i].text).empty())
              resume.Remarks.push_back(fmt::format("{}: {}", line.text, lines[i].text));
      }
    }
    // Behind a side column the name stands above the headings of the main one.
    if (next == Section::head && line.heading && !known.empty() && line.heading < known.begin()->first &&
        now != Section::head && sections[Section::head].empty() && IsPersonsName(line.text))
      now = Section::head;
    if (next != Section::head) {
      if ((next == Section::summary || next == Section::experience) && sections[Section::head].empty())
        sections[Section::head] = headBehind(sections[now]);
      now = next;
      continue;
    }
    // "Spoken languages: English (fluent)", wherever it stands
    Section own = now;
    if (const auto parts = text::cut(line.text, ":");
        parts.found && now != Section::summary && now != Section::experience) {
      const Section named = headingOf(parts.before);
      const bool tongue = !profile::LanguageOf(text::cut(parts.after, ",").before).empty();
      if (named == Section::certificates || (named == Section::skills && now != Section::education) ||
          (named == Section::languages && tongue) || (named == Section::summary && now == Section::head)) {
        own = named;
        line.text = text::trim(parts.after);
        if (line.text.empty()) continue;
      }
    }
    if (line.marked) depthsOf[own].insert(line.depth);
    const auto keep = [&](std::string text) {
      sections[own].push_back({std::move(text), line.marked ? line.depth : 0, line.label, line.heading > 0});
    };
    if (own == Section::other) {
      for (std::string& sentence : sentences(line.text))
        if (IsRemark(sentence)) resume.Remarks.push_back(std::move(sentence));
      keep(std::move(line.text));
    } else if (own == Section::summary) {
      std::string kept;
      for (std::string& sentence : sentences(line.text))
        if (Words(sentence).names(wishes))
          resume.Remarks.push_back(std::move(sentence));
        else
          kept += (kept.empty() ? "" : " ") + sentence;
      if (!kept.empty()) keep(std::move(kept));
    } else if (line.label == Label::personal || IsRemark(line.text) || (line.marked && IsAbsence(line.text))) {
      resume.Remarks.push_back(std::move(line.text));
    } else {
      keep(std::move(line.text));
    }
  }
  for (auto& [section, list] : sections) {
    const std::set<int>& all = depthsOf[section];
    for (Line& line : list)
      if (line.Depth) line.Depth = int(std::distance(all.begin(), all.find(line.Depth))) + 1;
  }
  return resume;
}

}  // namespace quillon::standins
