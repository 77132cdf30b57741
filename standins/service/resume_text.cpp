#include "service/resume_text.h"

#include <algorithm>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "profile/qualifications.h"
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
     "memberships,patents,patentes,extracurricular,achievements,conquistas,extracurriculares,disponibilidade"},
    {Section::contact, "contact,contacts,contato,contatos,contacto,details,dados pessoais"},
    {Section::summary,
     "summary,about,profile,resumo,sobre,perfil,objetivo,objetivos,objective,overview,apresentacao,sintese,statement,"
     "qualificacoes"},
    {Section::experience,
     "experience,experiences,employment,career,work history,historico profissional,experiencia,experiencias,trajetoria,"
     "professional background,carreira"},
    {Section::education, "education,formacao,educacao,escolaridade,academic background,studies,qualifications"},
    {Section::skills,
     "skills,competencias,competencies,habilidades,conhecimentos,tecnologias,technologies,ferramentas,tools,software,"
     "softwares,expertise,strengths,informatica,aptidoes"},
    {Section::languages, "languages,language,idiomas,idioma,linguas"},
    {Section::certificates,
     "certifications,certification,certificates,licenses,licences,certificacoes,certificacao,certificados,licencas,"
     "cursos,courses,training,treinamentos,registrations,registros,accreditations"}};
constexpr std::string_view fillers =
    "and,e,of,de,do,da,em,in,my,me,mim,the,info,information,informacoes,personal,pessoal,pessoais,professional,"
    "profissional,profissionais,work,working,trabalho,relevant,relevante,relevantes,key,core,top,main,principais,"
    "principal,technical,tecnicas,tecnicos,tecnica,academic,academica,academico,complementary,complementar,"
    "complementares,history,historico,background,areas,other,outros,outras,spoken,clinical,international,internacional,"
    "previous,anterior,anteriores,selected,development,desenvolvimento,links,soft,hard,digital,digitais,it,computer,"
    "programming,office,s";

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
  for (const Heading& heading : headings)
    if (isIn(heading.words, whole)) return heading.section;
  if (!only) return Section::head;
  if (words.names(headings[0].words)) return Section::other;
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

// ---- lines --------------------------------------------------------------------------------------------------------

struct RawLine {
  std::string text;
  int depth = 0, heading = 0;
  bool marked = false;  // an item of a list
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
  // What stands apart on a line is told apart by bars elsewhere.
  std::vector<std::string> cells;
  const std::string plain = text::replaceAll(line, "**", "");
  for (const std::string_view cell : text::split(plain, "\t"))
    if (!text::isBlank(cell)) cells.push_back(text::squash(cell));
  raw.text = text::join(cells, raw.marked ? " " : " | ");
  return raw;
}

bool isAddressWord(std::string_view word) {  // of a web page or a mailbox, which is written small
  return text::contains(word, "@") || text::contains(word, ".") || text::contains(word, "/");
}

bool endsOpen(std::string_view line) {  // with a word that needs another one
  const auto words = text::fields(line);
  return line.ends_with(",") || line.ends_with("&") ||
         (words.size() > 3 &&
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
    if (!out.empty() && !line.marked && !line.heading && !out.back().heading && !line.text.empty() &&
        !out.back().text.empty()) {
      std::string& before = out.back().text;
      const std::string_view end = text::fields(before).back(), first = text::fields(line.text).front();
      static const Pattern brokenLink(R"((?:/|^www\.).*[-/_.]$)");
      if (brokenLink.matches(end) && !text::contains(first, "@") && !text::contains(first, ".com")) {
        before += line.text;
        last = size;
        continue;
      }
      const bool prose =
          last >= 40 && !IsSentence(before) && !before.ends_with(":") && headingOf(line.text) == Section::head;
      const bool goesOn = text::isLower(text::decode(line.text).rune) && !isAddressWord(first);
      const bool full = width >= 60 && width <= 130 && (last + 1 + text::characters(first)) * 100 > width * 95;
      if (prose && !SpanOf(line.text) &&
          (goesOn || endsOpen(before) || (full && out.back().marked && !SpanOf(before)))) {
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
      R"(\b(?:CREA|OAB|CRM|COREN|CRP|CRC|CAU|CRECI|CREF|CRO|CRF|CRN|CREFITO|CRMV|CRQ|CRB|CRESS|CRA|CORECON|CRT|CFT|DRT|MTB)\b[ /-]?(?:[A-Z]{2}\b)?[ :.-]*(?:n[ºo°.]* ?)?[A-Z0-9]*\d[\d.]{2,}(?:[-/ ]?[A-Z]{1,3}\b)*(?:-\d\b)?)");
  std::vector<std::string> found;
  for (const Match& match : council.findAll(text)) found.emplace_back(text::trim(match[0]));
  return found;
}

std::string MonthOf(std::string_view date) {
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

std::optional<Span> SpanOf(std::string_view line) {
  static const std::string
      month = R"((?:jan|feb|fev|mar|apr|abr|may|mai|jun|jul|aug|ago|sep|set|oct|out|nov|dec|dez)\pL*\.?(?:\s+de)?)",
      date = fmt::format(R"((?:(?:\b{}\s*/?|\b\d{{1,2}}[/.])\s*)?\b(?:19|20)\d\d(?:[/.-](?:0[1-9]|1[0-2])\b)?)", month),
      now =
          R"((?:until |up to |até )?(?:o )?(?:the )?(?:present|presente|current|now|today|to date|date|ongoing|atual|atualmente|hoje|momento|dias atuais|em andamento|em curso|cursando|in progress)\b)";
  static const Pattern range(fmt::format(
      R"((?i)[(\[]?({}|\b{}(?:\s*))\s*(?:-|–|—|\bto\b|até|\ba\b|\buntil\b)\s*({}|{})[)\]]?(?:\s*·\s*\d+ .*|\s*\(\d+ \pL+[^)]*\))?)",
      date, month, date, now)),
      years(R"([(\[]?\b((?:19|20)(\d\d))\s*([-–—/])\s*(\d\d)\b[)\]]?)"),
      since(fmt::format(R"((?i)[(\[]?\b(?:since|desde|from|a partir de)\s+({})[)\]]?)", date));
  Span span;
  size_t from = 0, to = 0;
  if (const auto match = range.find(line)) {
    span = {MonthOf((*match)[1]), MonthOf((*match)[2]), {}};
    // "January – April 2021"
    if (span.Start.empty()) span.Start = MonthOf(fmt::format("{} {}", (*match)[1], span.End.substr(0, 4)));
    from = match->start, to = match->end;
  } else if (const auto match = years.find(line);  // "2015–18"
             match && text::integer((*match)[4]) > text::integer((*match)[2]) &&
             ((*match)[3] != "-" || text::integer((*match)[4]) > 12)) {
    span = {std::string((*match)[1]), fmt::format("{}{}", (*match)[1].substr(0, 2), (*match)[4]), {}};
    from = match->start, to = match->end;
  } else if (const auto match = since.find(line)) {
    span = {MonthOf((*match)[1]), {}, {}};
    from = match->start, to = match->end;
  }
  if (span.Start.empty()) return std::nullopt;
  span.Rest = text::trimOf(text::squash(fmt::format("{} {}", line.substr(0, from), line.substr(to))), " |·,;:-");
  span.Rest = text::trim(text::withoutSuffix(text::withoutSuffix(text::trim(span.Rest), "–"), "—"));
  return span;
}

ResumeText ReadResumeText(std::string_view whole) {
  std::vector<RawLine> lines;
  for (const std::string_view line : text::splitWhere(whole, [](char32_t c) { return c == '\n' || c == '\r'; })) {
    RawLine raw = rawLine(line);
    // Forms name each line.
    static const Pattern label(
        R"((?i)^(?:nome|name|e-?mail|telefone|celular|phone|mobile|endereço|address|empresa|company|employer|cargo|função|position|período|period|(?:principais |main )?(?:atividades|responsabilidades|resultados|responsibilities|duties))\s*:\s*)");
    raw.text = text::squash(label.replaceAll(raw.text, ""));
    // "Curriculum vitae", "Page 1 of 2", "4 years 2 months"
    static const Pattern idle(
        R"((?i)^(?:curriculum(?: vitae)?|currículo|résumé|resume|cv|(?:.*\W)?(?:page|página) \d+(?: ?(?:of|de|/) ?\d+)?|\d+ (?:years?|anos?|months?|mês|meses)(?: \d+ (?:months?|mês|meses))?)$)");
    if (!raw.text.empty() && !idle.matches(raw.text)) lines.push_back(std::move(raw));
  }
  lines = joined(std::move(lines));
  // Headings of one depth are headings of sections, even those that nobody knows.
  std::set<int> depths;
  for (const RawLine& line : lines)
    if (line.heading && headingOf(line.text) != Section::head) depths.insert(line.heading);

  ResumeText resume;
  auto& sections = resume.Sections;
  Section now = Section::head;
  std::map<Section, std::set<int>> depthsOf;  // of the lists
  for (RawLine& line : lines) {
    Section next = line.marked ? Section::head : headingOf(text::trimRightOf(line.text, ": "));
    if (next == Section::head && line.heading && depths.contains(line.heading)) next = Section::other;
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
          (named == Section::languages && tongue)) {
        own = named;
        line.text = text::trim(parts.after);
        if (line.text.empty()) continue;
      }
    }
    if (line.marked) depthsOf[own].insert(line.depth);
    const auto keep = [&](std::string text) {
      sections[own].push_back({std::move(text), line.marked ? line.depth : 0});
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
    } else if (IsRemark(line.text) || (line.marked && IsAbsence(line.text))) {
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
