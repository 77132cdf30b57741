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
  static const Pattern letter(R"(\p{L})");
  if (!line.starts_with(" ") || !letter.matches(line)) raw.heading = 0;  // "# 31.018834" is a licence's number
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
    {Label::dates, "período|period|dates?|datas?|duração|ano|year"},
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

namespace {

// A row of named facts, "Phone: … | Address: …", goes on in the next line wherever it ends.
bool namesFacts(const RawLine& row) {
  const auto cells = text::cut(row.text, " | ");
  return !row.marked && cells.found && text::contains(cells.before, ":") && text::contains(cells.after, ":");
}

std::vector<RawLine> rowsOf(std::string_view whole) {
  std::vector<RawLine> rows;
  for (const std::string_view line : text::splitWhere(whole, [](char32_t c) { return c == '\n' || c == '\r'; })) {
    RawLine row = rawLine(line);
    if (!rows.empty() && namesFacts(rows.back()) && !row.marked && !row.heading && !row.text.empty() &&
        !text::contains(text::cut(row.text, " | ").before, ":"))
      rows.back().text += " " + row.text;
    else
      rows.push_back(std::move(row));
  }
  return rows;
}

// "Curriculum vitae", "Page 1 of 2", "4 years 2 months", "Contagem, 3 de novembro de 2026."
bool isIdle(std::string_view line) {
  static const Pattern idle(
      R"((?i)^(?:\d{1,2}|curriculum(?: vitae)?|currículo(?: profissional)?|résumé|resume|cv|(?:.*\W)?(?:page|página) \d+(?: ?(?:of|de|/) ?\d+)?|_+|[\pL ]+, \d{1,2} de \pL+ de 20\d\d\.?|\d+ (?:years?|anos?|months?|mês|meses)(?: \d+ (?:months?|mês|meses))?)$)");
  return line.empty() || idle.matches(line);
}

// "Ana Lima – Curriculum vitae" is her name.
std::string withoutTitle(std::string line) {
  static const Pattern running(R"((?i)^(.{3,60}?)\s*[,|–—-]\s*(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)$)"),
      ofWhom(R"((?i)^(?:curriculum(?: vitae)?|currículo|résumé|resume|cv)\s+(?:de|of|[|–—:-])\s+(.{3,60})$)");
  for (const Pattern* title : {&running, &ofWhom})
    if (const auto match = title->find(line)) line = std::string((*match)[1]);
  return line;
}

// Takes the rows of forms and tables apart, one after the other.
class Unfolding {
 public:
  explicit Unfolding(bool form) : form_(form) {}

  void add(RawLine row) {
    if (form_ && isField(row)) return;
    // "Name | Katharina Brandl"
    if (const auto parts = text::cut(row.text, " | ");
        parts.found && !text::contains(parts.after, " | ") && columns_.empty() && isLabel(parts.before))
      row.text = fmt::format("{}: {}", parts.before, parts.after);
    if (auto head = tableHead(row.text); !head.empty())
      columns_ = std::move(head);
    else if (!tableHead(text::replaceAll(row.text, ", ", " | ")).empty())
      return;  // "Curso, Instituição, Ano": its rows are read as any others
    else if (!hasHeadingBeside(row) && !isInTable(row))
      addPlain(row);
  }
  std::vector<RawLine> lines() && { return std::move(lines_); }

 private:
  void put(const RawLine& row, std::string_view text, int heading, Label label) {
    lines_.push_back(row);
    lines_.back().text = text;
    lines_.back().heading = heading;
    lines_.back().label = label;
  }

  bool isField(RawLine& row) {
    const auto cells = text::cut(row.text, " | ");
    if (const auto named = fieldNamed(cells.before); named && !row.heading) {
      field_ = *named;
      row.text = field_ == Label::personal ? text::replaceAll(row.text, " | ", ": ") : std::string(cells.after);
    } else if (cells.found || row.heading || field_ != Label::work) {
      field_ = Label::none;
    }
    if (field_ == Label::none) return false;
    if (row.text.empty()) return true;
    row.label = field_;
    auto at = lines_.end();  // who the employer was may stand below what was done there
    while (field_ != Label::work && field_ != Label::dates && at != lines_.begin() &&
           std::prev(at)->label == Label::work)
      --at;
    lines_.insert(at, row);
    return true;
  }

  // Headings may stand in a column of their own: "Education | HNC Transport, City College".
  bool hasHeadingBeside(const RawLine& row) {
    const auto parts = text::cut(row.text, " | ");
    if (!parts.found || row.marked || !columns_.empty() || namesColumns(row.text) ||
        sectionNamed(parts.before) == Section::head)
      return false;
    put(row, parts.before, std::max(1, row.heading), row.label);
    put(row, parts.after, 0, row.label);
    return true;
  }

  bool isInTable(const RawLine& row) {
    const auto cells = text::split(row.text, " | ");
    if (columns_.size() != cells.size()) columns_.clear();
    for (size_t i = 0; i < columns_.size(); ++i) put(row, cells[i], row.heading, columns_[i]);
    return !columns_.empty();
  }

  void addPlain(const RawLine& row) {
    for (RawLine& part : byLabels(row)) {
      part.text = withoutTitle(std::move(part.text));
      // His name may stand on every page.
      const bool again =
          !lines_.empty() && part.text == lines_[0].text && text::contains(part.text, " ") && IsPersonsName(part.text);
      if (isIdle(part.text) || again) continue;
      if (part.label == Label::place && !lines_.empty() && lines_.back().label == Label::place)
        lines_.back().text += ", " + part.text;  // a town and its country
      else
        lines_.push_back(std::move(part));
    }
  }

  const bool form_;
  Label field_ = Label::none;   // of a form, which may need several lines
  std::vector<Label> columns_;  // of the table that a row is in
  std::vector<RawLine> lines_;
};

// Whoever types everything by hand writes headings in capitals.
bool isInCapitals(const RawLine& line) {
  return !line.marked && line.label == Label::none && line.text == text::upper(line.text) &&
         line.text != text::lower(line.text) && text::fields(line.text).size() < 6 &&
         line.text.find_first_of("0123456789|@,") == line.text.npos &&
         std::ranges::any_of(text::fields(line.text), [](auto word) { return word.size() > 5; });  // not "HACCP"
}

}  // namespace

std::vector<RawLine> linesOf(std::string_view whole) {
  std::vector<RawLine> rows = rowsOf(whole);
  Unfolding unfolding(isForm(rows));
  for (RawLine& row : rows) unfolding.add(std::move(row));
  std::vector<RawLine> lines = joined(std::move(unfolding).lines());
  if (std::ranges::none_of(lines, &RawLine::heading))
    for (RawLine& line : lines) line.heading = isInCapitals(line);
  return lines;
}

}  // namespace quillon::standins
