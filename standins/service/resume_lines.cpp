// The lines of a résumé as they were meant: what its page broke apart is joined, what its form or table names is told
// apart.
#include <algorithm>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "service/dates.h"
#include "service/names.h"
#include "service/remarks.h"
#include "service/resume_internal.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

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
  static const Pattern gap(R"( {3,})");  // where somebody made columns with blanks
  const std::string plain = gap.replaceAll(sign.replaceAll(text::replaceAll(line, "**", ""), "\t"), "\t");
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
     "(?:principais |main |key "
     ")?(?:atividades|funções|responsabilidades|atribuições|resultados?|conquistas|responsibilities|"
     "duties|achievements|results?|descrição|description)(?: (?:desenvolvidas|exercidas|realizadas|principais))?"},
    {Label::personal,
     "date of birth|data de nascimento|nascimento|nationality|nacionalidade|estado civil|marital status|gender|sexo|"
     "idade|age|citizenship|cidadania|(?:last |último )?(?:salary|salário)|hours per week|carga "
     "horária|supervisor|reason "
     "for leaving|motivo d[ae] saída|reports to"},
    {Label::place, "localidade|cidade|city|country|país|location|local"},
    {Label::none,
     "nome(?: completo)?|profissão|(?:full )?name|e-?mail(?: "
     "address)?|telefones?|tel|celular|cel|phone|mobile|endereço|morada|correio "
     "eletrónico|address"}};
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

// Whether a text is the name of a form's field and nothing more.
bool isLabel(std::string_view text) {
  const auto named = byLabels({.text = fmt::format("{}: ", text)});
  return named.size() == 1 && (named[0].text.empty() || named[0].label == Label::personal);
}

// What stands at the left of a form's rows: "Name and address of employer". Such a name comes back with each position.
std::optional<Label> fieldNamed(std::string_view cell) {
  constexpr std::pair<Label, std::string_view> fields[] = {
      {Label::personal, "tipo,type,sector,setor,nivel,level,subjects,disciplinas"},
      {Label::dates, "dates,datas,date,periodo,period,duration,duracao"},
      {Label::work,
       "activities,atividades,responsibilities,responsabilidades,duties,tasks,tarefas,funcoes,achievements,conquistas"},
      {Label::employer,
       "employer,empregador,company,empresa,organisation,organization,estabelecimento,instituicao,institution,school"},
      {Label::role, "position,occupation,cargo,funcao,qualification,qualificacao,designacao,title,course,curso"}};
  if (text::fields(cell).size() > 8 || cell.find_first_of("0123456789,|") != cell.npos || RoleIn(cell) > 1) return {};
  const Words words(cell);
  for (const auto& [label, names] : fields)
    if (words.names(names)) return label;
  return {};
}
bool isForm(const std::vector<RawLine>& lines) {
  std::set<std::string_view> seen;
  return std::ranges::any_of(lines, [&](const RawLine& line) {
    const auto cells = text::cut(line.text, " | ");
    return cells.found && fieldNamed(cells.before) && !seen.insert(cells.before).second;
  });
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
  static const Pattern open(
      R"((?:,|&|\s(?:and|or|of|the|a|an|to|for|in|with|by|from|on|at|e|ou|de|do|da|dos|das|para|com|em|por|no|na|que|um|uma))$)");
  return open.matches(line) || std::ranges::count(line, '(') > std::ranges::count(line, ')');
}

// A page breaks lines where the next word has no room. What belongs together is put together again.
std::vector<RawLine> joined(std::vector<RawLine> lines) {
  std::vector<size_t> sizes;
  for (const RawLine& line : lines) sizes.push_back(text::characters(line.text));
  std::ranges::sort(sizes);
  const size_t width = sizes.empty() ? 0 : sizes[sizes.size() * 97 / 100];
  // Where headings are marked, whoever marked them has put full lines together already.
  const bool marked = std::ranges::any_of(lines, &RawLine::heading);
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
      static const Pattern address(fmt::format(R"(^(?:https?://|www\.|{}))", WebHost)),
          fragment(R"(^[.\p{Ll}][\pL\pN./_-]*$)"), mailbox(R"(^[\pL\pN._+-]+$)");
      const bool brokenLink = address.matches(end) && std::string_view("-/_.").contains(end.back());
      const bool alone = end.size() == before.size() && first.size() == line.text.size();
      if ((brokenLink && !text::contains(first, "@") && (end.ends_with('.') || !address.matches(first))) ||
          // A narrow column breaks an address wherever it ends.
          (alone && first.starts_with("@") && mailbox.matches(end)) ||
          (alone && last >= 15 && (text::contains(end, "@") || address.matches(end)) && fragment.matches(first) &&
           !address.matches(first))) {
        before += line.text;
        last = size;
        continue;
      }
      if (static const Pattern open(R"(\d\d\s?[–—-]$)"); open.matches(before))
        if (const std::string both = fmt::format("{} {}", before, line.text);
            SpanOf(both) && SpanOf(both)->Rest.size() < before.size()) {
          before = both;
          last = size;
          continue;
        }
      // What is left of an item's last sentence: "2022."
      const bool leftover =
          out.back().marked && last >= 25 && text::fields(line.text).size() < 3 && line.text.ends_with('.');
      const bool prose = !text::contains(line.text, " | ") && (last >= 40 || endsOpen(before) || leftover) &&
                         !IsSentence(before) && !before.ends_with(":") && sectionNamed(line.text) == Section::head;
      const bool goesOn = text::isLower(text::decode(line.text).rune) && !isAddressWord(first);
      const bool full =
          !marked && width >= 60 && width <= 130 && (last + 1 + text::characters(first)) * 100 > width * 95;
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

}  // namespace

bool namesColumn(std::string_view cell) {
  return text::fields(cell).size() < 3 &&
         Words(cell).names(
             "idioma*,language*,lingua*,informatica,competencia*,skill*,conhecimento*,ferramenta*,tool*,software*,"
             "programa*,nivel,niveis,level*,proficiency,proficiencia,dominio,area,areas,leitura,fala,falar,escrita,"
             "escrever,conversacao,compreen*,producao,interacao,reading,writing,speaking,listening,understanding,"
             "spoken,"
             "written");
}

bool namesColumns(std::string_view line) {
  const auto cells = text::split(line, " | ");
  return cells.size() > 1 && std::ranges::all_of(cells, namesColumn);
}

std::vector<RawLine> linesOf(std::string_view whole) {
  std::vector<RawLine> lines, written;
  for (const std::string_view line : text::splitWhere(whole, [](char32_t c) { return c == '\n' || c == '\r'; })) {
    RawLine raw = rawLine(line);
    // A row of named facts, "Phone: … | Address: …", goes on in the next line wherever it ends.
    const auto facts = [](const RawLine& row) {
      const auto cells = text::cut(row.text, " | ");
      return !row.marked && cells.found && text::contains(cells.before, ":") && text::contains(cells.after, ":");
    };
    if (!written.empty() && facts(written.back()) && !raw.marked && !raw.heading && !raw.text.empty() &&
        !text::contains(text::cut(raw.text, " | ").before, ":"))
      written.back().text += " " + raw.text;
    else
      written.push_back(std::move(raw));
  }
  std::vector<Label> columns;  // of the table that a line is in
  const bool form = isForm(written);
  Label field = Label::none;  // of a form, which may need several lines
  for (RawLine& raw : written) {
    if (form) {
      const auto cells = text::cut(raw.text, " | ");
      if (const auto named = fieldNamed(cells.before); named && !raw.heading) {
        field = *named;
        raw.text = field == Label::personal ? text::replaceAll(raw.text, " | ", ": ") : std::string(cells.after);
      } else if (cells.found || raw.heading || field != Label::work) {
        field = Label::none;
      }
      if (field != Label::none) {
        if (raw.text.empty()) continue;
        raw.label = field;
        auto at = lines.end();  // who the employer was may stand below what was done there
        while (field != Label::work && field != Label::dates && at != lines.begin() &&
               std::prev(at)->label == Label::work)
          --at;
        lines.insert(at, raw);
        continue;
      }
    }
    // "Name | Katharina Brandl"
    if (const auto parts = text::cut(raw.text, " | ");
        parts.found && !text::contains(parts.after, " | ") && columns.empty() && isLabel(parts.before))
      raw.text = fmt::format("{}: {}", parts.before, parts.after);
    if (auto head = tableHead(raw.text); !head.empty()) {
      columns = std::move(head);
      continue;
    }
    // Headings may stand in a column of their own: "Education | HNC Transport, City College".
    if (const auto parts = text::cut(raw.text, " | "); parts.found && !raw.marked && columns.empty() &&
                                                       !namesColumns(raw.text) &&
                                                       sectionNamed(parts.before) != Section::head) {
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
    // "Curriculum vitae", "Page 1 of 2", "4 years 2 months", "Contagem, 3 de novembro de 2026."
    static const Pattern idle(
        R"((?i)^(?:\d{1,2}|curriculum(?: vitae)?|currículo(?: profissional)?|résumé|resume|cv|(?:.*\W)?(?:page|página) \d+(?: ?(?:of|de|/) ?\d+)?|_+|[\pL ]+, \d{1,2} de \pL+ de 20\d\d\.?|\d+ (?:years?|anos?|months?|mês|meses)(?: \d+ (?:months?|mês|meses))?)$)"),
        running(R"((?i)^(.{3,60}?)\s*[,|–—-]\s*(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)$)"),
        ofWhom(R"((?i)^(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)\s+(?:de|of|[|–—:-])\s+(.{3,60})$)");
    for (RawLine& part : byLabels(raw)) {
      for (const Pattern* title : {&running, &ofWhom})
        if (const auto match = title->find(part.text)) part.text = std::string((*match)[1]);
      // His name may stand on every page.
      const bool again =
          !lines.empty() && part.text == lines[0].text && text::contains(part.text, " ") && IsPersonsName(part.text);
      if (part.text.empty() || idle.matches(part.text) || again) continue;
      if (part.label == Label::place && !lines.empty() && lines.back().label == Label::place)
        lines.back().text += ", " + part.text;  // a town and its country
      else
        lines.push_back(std::move(part));
    }
  }
  lines = joined(std::move(lines));
  // Whoever types everything by hand writes headings in capitals.
  if (std::ranges::none_of(lines, &RawLine::heading))
    for (RawLine& line : lines)
      if (!line.marked && line.label == Label::none && line.text == text::upper(line.text) &&
          line.text != text::lower(line.text) && text::fields(line.text).size() < 6 &&
          line.text.find_first_of("0123456789|@,") == line.text.npos &&
          std::ranges::any_of(text::fields(line.text), [](auto word) { return word.size() > 5; }))  // not "HACCP"
        line.heading = 1;
  return lines;
}

}  // namespace quillon::standins
