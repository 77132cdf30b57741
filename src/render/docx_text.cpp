// The text of Word documents. The archive and its XML come from outside: what they unpack to is limited, nothing
// outside the file is ever read, and entities are refused.
#include <libxml/xmlreader.h>
#include <zip.h>

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/task.h"
#include "base/text.h"
#include "base/xml.h"
#include "render/docx_parts_internal.h"
#include "render/extract.h"

namespace quillon::render {
namespace {

constexpr size_t UnpackLimit = 64 << 20;  // of all parts together
constexpr size_t MostText = 2 << 20, MostNested = 20;
constexpr std::string_view Compatibility = "http://schemas.openxmlformats.org/markup-compatibility/2006";

std::unexpected<Error> broken(const Error& cause) {
  return i18n::Errorf("could not read DOCX: {}", "não foi possível ler o DOCX: {}", cause);
}

std::string definesEntities() {
  return i18n::T("it defines entities, which no word processor writes",
                 "define entidades, o que nenhum editor de texto faz");
}

std::string_view view(const xmlChar* characters) { return characters ? reinterpret_cast<const char*>(characters) : ""; }
std::string attributeOf(xmlTextReaderPtr reader, const char* name) {
  xmlChar* value = xmlTextReaderGetAttributeNs(reader, reinterpret_cast<const xmlChar*>(name),
                                               reinterpret_cast<const xmlChar*>(QUILLON_W));
  std::string copy(view(value));
  xmlFree(value);
  return copy;
}
std::string valueOf(xmlTextReaderPtr reader) { return attributeOf(reader, "val"); }

bool isOn(xmlTextReaderPtr reader) {  // of a property that needs no value
  const std::string value = valueOf(reader);
  return value != "0" && value != "false";
}

struct Source {
  zip_file_t* file;
  size_t& left;  // of the limit
  std::string failure;
  xml::EntityWatch entities;
};
int readPart(void* context, char* buffer, int size) {
  auto& source = *static_cast<Source*>(context);
  const zip_int64_t count = zip_fread(source.file, buffer, zip_uint64_t(size));
  if (count < 0)
    source.failure = zip_file_strerror(source.file);
  else if (size_t(count) > source.left)
    source.failure = i18n::T("it unpacks to more than any résumé has", "descompactado, é maior que qualquer currículo");
  else if (source.entities.sees({buffer, size_t(count)}))
    source.failure = definesEntities();
  else
    source.left -= size_t(count);
  return source.failure.empty() ? int(count) : -1;
}

void keepFirst(void* context, xmlErrorPtr error) {
  auto& failure = *static_cast<std::string*>(context);
  if (failure.empty() && error->level >= XML_ERR_ERROR)
    failure = text::repaired(text::trim(error->message ? error->message : "bad XML"));
}

// What a paragraph is in a list and among the headings, by itself or by its style.
struct Shape {
  std::optional<int64_t> item;     // the depth in a list
  std::optional<int64_t> heading;  // the depth of a heading
  std::string basedOn;
  std::optional<bool> bold;  // of a style
};
using Shapes = std::map<std::string, Shape, std::less<>>;

// Reads the elements of one part, in order: element(reader, name, ends) for those of Word's own, text(characters).
template <class Element, class Text>
Result<void> readElements(zip_t* zip, zip_uint64_t index, size_t& left, Element element, Text text) {
  static const bool once = (xmlInitParser(), true);
  (void)once;
  zip_file_t* file = zip_fopen_index(zip, index, 0);
  if (!file) return fail("{}", zip_strerror(zip));
  const Finally fileClosed([&] { zip_fclose(file); });
  Source source{file, left, {}, {}};
  std::string failure;
  const auto reader = xmlReaderForIO(readPart, nullptr, &source, nullptr, nullptr, XML_PARSE_NONET);
  if (!reader) return broken(Error("out of memory"));
  const Finally readerFreed([&] { xmlFreeTextReader(reader); });
  xmlTextReaderSetStructuredErrorHandler(reader, keepFirst, &failure);

  int more = xmlTextReaderRead(reader);
  while (more == 1) {
    const int type = xmlTextReaderNodeType(reader);
    const std::string_view name = view(xmlTextReaderConstLocalName(reader)),
                           space = view(xmlTextReaderConstNamespaceUri(reader));
    if (type == XML_READER_TYPE_ENTITY_REFERENCE) return broken(Error(definesEntities()));
    if (type == XML_READER_TYPE_ELEMENT && name == "Fallback" && space == Compatibility) {
      more = xmlTextReaderNext(reader);  // the same content stands in the choice before it
      continue;
    }
    if (type == XML_READER_TYPE_ELEMENT && space == QUILLON_W) {
      const bool empty = xmlTextReaderIsEmptyElement(reader);
      element(reader, name, false);
      if (empty) element(reader, name, true);
    } else if (type == XML_READER_TYPE_END_ELEMENT && space == QUILLON_W) {
      element(reader, name, true);
    } else if (type == XML_READER_TYPE_TEXT || type == XML_READER_TYPE_CDATA || type == XML_READER_TYPE_WHITESPACE ||
               type == XML_READER_TYPE_SIGNIFICANT_WHITESPACE) {
      text(view(xmlTextReaderConstValue(reader)));
    }
    more = xmlTextReaderRead(reader);
  }
  if (!source.failure.empty()) return broken(Error(source.failure));
  if (more < 0 || !failure.empty()) return broken(Error(failure.empty() ? "bad XML" : failure));
  return {};
}

// Notes what a paragraph's or a style's properties say.
void readShape(xmlTextReaderPtr reader, std::string_view name, Shape& shape) {
  const std::string value = valueOf(reader);
  if (name == "numId")  // 0 takes it out of the list of its style
    shape.item = value == "0" ? -1 : std::max<int64_t>(0, shape.item.value_or(0));
  else if (name == "ilvl")
    shape.item = std::clamp<int64_t>(text::integer(value).value_or(0), 0, 8);
  else if (name == "outlineLvl")
    shape.heading = text::integer(value).value_or(9);
  else if (name == "basedOn" || name == "pStyle")
    shape.basedOn = value;
}

Result<Shapes> stylesOf(zip_t* zip, zip_uint64_t index, size_t& left) {
  Shapes styles;
  std::string id;
  TRY(readElements(
      zip, index, left,
      [&](xmlTextReaderPtr reader, std::string_view name, bool ends) {
        if (name == "style") id = ends ? "" : attributeOf(reader, "styleId");
        if (id.empty() || ends) return;
        Shape& style = styles[id];
        readShape(reader, name, style);
        if (name == "b") style.bold = isOn(reader);
        // "List Bullet 2" is deeper than "List Bullet", although each is the first level of a list of its own.
        static const Pattern known(R"((?i)^(?:(heading)|list (?:bullet|number)) ?([1-9])?$)");
        if (name != "name") return;
        const std::string called = valueOf(reader);
        if (const auto match = known.find(called)) {
          const int64_t depth = match->has(2) ? text::integer((*match)[2]).value_or(1) - 1 : 0;
          (match->has(1) ? style.heading : style.item) = depth;
        }
      },
      [](std::string_view) {}));
  return styles;
}

// How the runs of a paragraph look. A short one that is bold as a whole is a heading to whoever sees it.
struct RunLook {
  size_t letters = 0, bold = 0;
  int64_t size = 0;  // the largest, in half points
  bool boldRun = false;
  int64_t runSize = 0;

  void read(xmlTextReaderPtr reader, std::string_view name) {  // the properties of a run
    if (name == "r") boldRun = false, runSize = 0;
    if (name == "b") boldRun = isOn(reader);
    if (name == "rStyle" && valueOf(reader) == "Strong") boldRun = true;
    if (name == "sz") runSize = text::integer(valueOf(reader)).value_or(0);
  }
  void write(std::string_view text) {
    if (letters > 200 || text::isBlank(text)) return;  // no heading is that long
    letters += text.size();
    if (boldRun) bold += text.size();
    size = std::max(size, runSize);
  }
  // Its depth below those of styles that are headings by name; larger letters stand higher.
  std::optional<int64_t> heading(std::string_view text, bool boldStyle) const {
    static const Pattern dated(R"(\b(?:19|20)\d\d\b|[.,;]$)");
    if (letters == 0 || (bold < letters && !boldStyle) || text.size() > 70 || dated.matches(text::trim(text)))
      return std::nullopt;
    return size >= 32 ? 3 : size >= 26 ? 4 : 5;
  }
};

bool hasBoldStyle(const Shape& shape, const Shapes& styles) {
  std::string name = shape.basedOn;
  for (int i = 0; i < 10 && !name.empty(); ++i) {
    const auto style = styles.find(name);
    if (style == styles.end()) break;
    if (style->second.bold) return *style->second.bold;
    name = style->second.basedOn;
  }
  return false;
}

// The mark before a paragraph's text: "• " for an item of a list, two blanks before it for each level, and "# " for a
// heading, as in Markdown.
std::string markOf(Shape shape, const Shapes& styles) {
  for (int i = 0; i < 10 && !shape.basedOn.empty(); ++i) {  // a style may be based on itself
    const auto style = styles.find(shape.basedOn);
    if (style == styles.end()) break;
    if (!shape.item) shape.item = style->second.item;
    if (!shape.heading) shape.heading = style->second.heading;
    shape.basedOn = style->second.basedOn;
  }
  if (shape.heading && *shape.heading >= 0 && *shape.heading < 6)
    return std::string(size_t(*shape.heading) + 1, '#') + " ";
  if (shape.item && *shape.item >= 0) return std::string(size_t(*shape.item) * 2, ' ') + "• ";
  return {};
}

// A table's row. Its cells are on one line when each of them is a single one. Otherwise one stands below the other, but
// for the years of a position or a course: those belong to the first line beside them. A bold cell heads a column
// there, or names an employer.
std::string rowText(std::vector<std::string> cells) {
  const auto isSingle = [](const std::string& cell) { return !text::contains(cell, "\n"); };
  const auto unmarked = [](const std::string& cell) {
    return std::string(cell.starts_with('#') ? text::trimLeft(text::trimLeftOf(cell, "#")) : cell);
  };
  if (cells.size() > 1 && std::ranges::all_of(cells, isSingle)) {
    std::ranges::transform(cells, cells.begin(), unmarked);
    return text::join(cells, "\t");
  }
  static const Pattern years(R"(^[^#•].{0,40}\b(?:19|20)\d\d\b|^(?:19|20)\d\d\b)");
  if (cells.size() == 2 && isSingle(cells[0]) && years.matches(cells[0])) return cells[0] + "\t" + unmarked(cells[1]);
  if (cells.size() == 2 && isSingle(cells[1]) && years.matches(cells[1])) {
    cells[0] = unmarked(cells[0]);
    return cells[0].insert(cells[0].find('\n'), "\t" + cells[1]);
  }
  return text::join(cells, "\n");
}

// Writes the text of one part: what stands in text elements, with line ends and tabs where the document has them, and
// marks for what a person sees as a heading or an item of a list.
class PartText {
 public:
  explicit PartText(const Shapes& styles) : styles_(styles) {}

  // Whether there is more than any résumé has. What stands within something else is gone through once more at its end.
  bool IsTooMuch() const {
    return out_.size() > MostText || rows_.size() > MostNested || paragraphs_.size() > MostNested;
  }
  void Element(xmlTextReaderPtr reader, std::string_view name, bool ends) {
    if (name == "r") run_ = !ends;
    if (name == "t") inText_ = !ends;
    if (name == "p") run_ = false;  // a text box stands within a run
    ends ? end(name) : begin(reader, name);
  }
  void Characters(std::string_view characters) {
    if (!inText_) return;
    out_ += characters;
    if (!paragraphs_.empty()) paragraphs_.back().look.write(characters);
  }
  std::string Take() { return std::move(out_); }

 private:
  struct Paragraph {
    size_t start;
    Shape shape;
    RunLook look;
  };
  struct Row {
    size_t start;
    std::vector<size_t> cells;  // where they end
  };

  void begin(xmlTextReaderPtr reader, std::string_view name) {
    if (name == "p")
      paragraphs_.push_back({out_.size(), {}, {}});
    else if (name == "tr")
      rows_.push_back({out_.size(), {}});
    else if (run_ && (name == "br" || name == "cr"))
      out_ += '\n';
    else if (run_ && name == "tab")
      out_ += '\t';
    else if (run_ && name == "noBreakHyphen")  // of a phone number or a double name
      out_ += '-';
    else if (!run_ && !paragraphs_.empty())
      readShape(reader, name, paragraphs_.back().shape);
    else if (run_ && !paragraphs_.empty())
      paragraphs_.back().look.read(reader, name);
  }
  void end(std::string_view name) {
    if (name == "p") {
      if (!paragraphs_.empty()) endParagraph();
      out_ += '\n';
    } else if (name == "tc") {
      out_ += '\t';
      if (!rows_.empty()) rows_.back().cells.push_back(out_.size());
    } else if (name == "tr" && !rows_.empty()) {
      endRow();
    }
  }
  void endParagraph() {
    const auto [start, shape, look] = std::move(paragraphs_.back());
    paragraphs_.pop_back();
    if (start >= out_.size()) return;
    const std::string_view written = std::string_view(out_).substr(start);
    if (text::isBlank(written)) return;
    std::string mark = markOf(shape, styles_);
    if (mark.empty()) mark = markOf({.heading = look.heading(written, hasBoldStyle(shape, styles_))}, styles_);
    out_.insert(start, mark);
  }
  void endRow() {
    const Row row = std::move(rows_.back());
    rows_.pop_back();
    std::vector<std::string> cells;
    size_t start = row.start;
    for (const size_t end : row.cells) {
      const std::string_view cell = text::trimOf(std::string_view(out_).substr(start, end - start), "\n\t");
      if (!text::isBlank(cell)) cells.emplace_back(cell);
      start = end;
    }
    out_.resize(row.start);
    out_ += rowText(cells) + "\n";
  }

  const Shapes& styles_;
  std::string out_;
  std::vector<Paragraph> paragraphs_;  // a text box stands within another one
  std::vector<Row> rows_;
  bool run_ = false, inText_ = false;
};

Result<std::string> partText(zip_t* zip, zip_uint64_t index, size_t& left, const Shapes& styles) {
  PartText part(styles);
  TRY(readElements(
      zip, index, left,
      [&](xmlTextReaderPtr reader, std::string_view name, bool ends) {
        if (part.IsTooMuch()) left = 0;
        if (left > 0) part.Element(reader, name, ends);
      },
      [&](std::string_view characters) { part.Characters(characters); }));
  return part.Take();
}

struct Numbered {
  int64_t number;
  zip_uint64_t index;
};
void sortParts(std::vector<Numbered>& parts) {
  std::stable_sort(parts.begin(), parts.end(),
                   [](const Numbered& a, const Numbered& b) { return a.number < b.number; });
}

}  // namespace

Result<std::string> DOCXText(std::string_view bytes) {
  static const Pattern headerName(R"(^word/header(\d*)\.xml$)"), footerName(R"(^word/footer(\d*)\.xml$)");
  zip_error_t error;
  zip_error_init(&error);
  const Finally errorFreed([&] { zip_error_fini(&error); });
  zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
  zip_t* zip = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
  if (!zip) {
    if (source) zip_source_free(source);
    return broken(Error(zip_error_strerror(&error)));
  }
  const Finally closed([&] { zip_discard(zip); });

  std::optional<zip_uint64_t> body, styleSheet;
  std::vector<Numbered> headers, footers;
  const zip_int64_t count = zip_get_num_entries(zip, 0);
  for (zip_uint64_t i = 0; i < zip_uint64_t(std::max<zip_int64_t>(count, 0)); ++i) {
    const char* entry = zip_get_name(zip, i, ZIP_FL_ENC_RAW);
    const std::string_view name = entry ? entry : "";
    if (name == "word/document.xml")
      body = i;
    else if (name == "word/styles.xml")
      styleSheet = i;
    else if (const auto header = headerName.find(name))
      headers.push_back({text::integer((*header)[1]).value_or(0), i});
    else if (const auto footer = footerName.find(name))
      footers.push_back({text::integer((*footer)[1]).value_or(0), i});
  }
  if (!body)
    return i18n::Errorf("could not read DOCX: word/document.xml is missing",
                        "não foi possível ler o DOCX: falta o word/document.xml");

  size_t left = UnpackLimit;
  std::vector<std::string> texts;
  std::set<std::string> seen;
  Shapes styles;
  if (styleSheet) styles = TRY(stylesOf(zip, *styleSheet, left));
  const std::string main = TRY(partText(zip, *body, left, styles));
  const auto add = [&](std::vector<Numbered>& parts) -> Result<void> {
    sortParts(parts);
    for (const auto& part : parts) {
      std::string text = TRY(partText(zip, part.index, left, styles));
      std::string key = text::squash(text);
      if (!key.empty() && seen.insert(std::move(key)).second) texts.push_back(std::move(text));
    }
    return {};
  };
  TRY(add(headers));
  texts.push_back(main);
  TRY(add(footers));
  return text::join(texts, "\n\n");
}

}  // namespace quillon::render
