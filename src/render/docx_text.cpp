// The text of Word documents. The archive and its XML come from outside: what they unpack to is limited, nothing
// outside the file is ever read, and entities are refused.
#include <libxml/xmlreader.h>
#include <zip.h>

#include <algorithm>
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
constexpr std::string_view Compatibility = "http://schemas.openxmlformats.org/markup-compatibility/2006";

std::unexpected<Error> broken(const Error& cause) {
  return i18n::Errorf("could not read DOCX: {}", "não foi possível ler o DOCX: {}", cause);
}

std::string definesEntities() {
  return i18n::T("it defines entities, which no word processor writes",
                 "define entidades, o que nenhum editor de texto faz");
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

// The text of one part: what stands in text elements, with line ends and tabs where the document has them.
Result<std::string> partText(zip_t* zip, zip_uint64_t index, size_t& left) {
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

  std::string out;
  bool run = false, text = false;
  const auto view = [](const xmlChar* characters) {
    return std::string_view(characters ? reinterpret_cast<const char*>(characters) : "");
  };
  const auto end = [&](std::string_view name) {
    if (name == "p")
      out += '\n';
    else if (name == "r")
      run = false;
    else if (name == "t")
      text = false;
    else if (name == "tc")
      out += '\t';
  };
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
      if (name == "r")
        run = true;
      else if (name == "t")
        text = true;
      else if (run && (name == "br" || name == "cr"))
        out += '\n';
      else if (run && name == "tab")
        out += '\t';
      else if (run && name == "noBreakHyphen")  // of a phone number or a double name
        out += '-';
      if (xmlTextReaderIsEmptyElement(reader)) end(name);
    } else if (type == XML_READER_TYPE_END_ELEMENT && space == QUILLON_W) {
      end(name);
    } else if (text && (type == XML_READER_TYPE_TEXT || type == XML_READER_TYPE_CDATA ||
                        type == XML_READER_TYPE_WHITESPACE || type == XML_READER_TYPE_SIGNIFICANT_WHITESPACE)) {
      out += view(xmlTextReaderConstValue(reader));
    }
    more = xmlTextReaderRead(reader);
  }
  if (!source.failure.empty()) return broken(Error(source.failure));
  if (more < 0 || !failure.empty()) return broken(Error(failure.empty() ? "bad XML" : failure));
  return out;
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

  std::optional<zip_uint64_t> body;
  std::vector<Numbered> headers, footers;
  const zip_int64_t count = zip_get_num_entries(zip, 0);
  for (zip_uint64_t i = 0; i < zip_uint64_t(std::max<zip_int64_t>(count, 0)); ++i) {
    const char* entry = zip_get_name(zip, i, ZIP_FL_ENC_RAW);
    const std::string_view name = entry ? entry : "";
    if (name == "word/document.xml")
      body = i;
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
  const std::string main = TRY(partText(zip, *body, left));
  const auto add = [&](std::vector<Numbered>& parts) -> Result<void> {
    sortParts(parts);
    for (const auto& part : parts) {
      std::string text = TRY(partText(zip, part.index, left));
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
