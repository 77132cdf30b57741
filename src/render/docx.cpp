/*
 * Writes a resume as a Word document and returns the bytes of the archive. DOCXWith picks the
 * paper, lets Docx turn the resume into paragraphs, fills the formats of the fixed parts and has
 * packed zip them all in memory. Docx collects the body and the link addresses side by side; an
 * address's position gives its relationship id, so relationships needs the list of the same
 * object, after build. Plain text enters the XML through run or esc, which escape it.
 */
#include <zip.h>

#include "base/task.h"
#include "base/text.h"
#include "render/docx_parts_internal.h"
#include "render/words_internal.h"

namespace quillon::render {
namespace {

// Sizes are in twentieths of a point, as Word counts them.
struct PageSize {
  int width, height;
};
// An inch is 1440 of these units, so 12240 by 15840 is 8.5 by 11 inches.
constexpr PageSize LetterSize{12240, 15840}, A4Size{11906, 16838};
// Must agree with the left and right margins of 1008 in MainDocument. On Letter it leaves 12240 -
// 2016 = 10224 for the text.
constexpr int SideMargins = 2 * 1008;

// Serves element text and attribute values alike. Tabs and line ends become references because a
// parser would turn raw ones in an attribute into blanks.
std::string esc(std::string_view text) {
  std::string out;
  for (const char32_t rune : text::runes(text)) {
    // One character that XML 1.0 forbids, such as a control code, would make the whole part
    // unreadable, so it is replaced by U+FFFD.
    const bool allowed =
        rune == '\t' || rune == '\n' || rune == '\r' || (rune >= 0x20 && rune != 0xFFFE && rune != 0xFFFF);
    switch (rune) {
      case '&': out += "&amp;"; break;
      case '<': out += "&lt;"; break;
      case '>': out += "&gt;"; break;
      case '"': out += "&#34;"; break;
      case '\'': out += "&#39;"; break;
      case '\t': out += "&#x9;"; break;
      case '\n': out += "&#xA;"; break;
      case '\r': out += "&#xD;"; break;
      default: text::append(out, allowed ? rune : U'\uFFFD');
    }
  }
  return out;
}

// The text is escaped here, but the properties must be finished XML.
std::string run(std::string_view text, std::string_view properties = "") {
  std::string out = "<w:r>";
  if (!properties.empty()) out += fmt::format("<w:rPr>{}</w:rPr>", properties);
  // Otherwise each line would keep a carriage return at its end, which esc writes out as a
  // reference.
  const std::string plain = text::replaceAll(text, "\r\n", "\n");
  bool first = true;
  for (const auto line : text::split(plain, "\n")) {
    if (!first) out += "<w:br/>";
    first = false;
    // Without "preserve", Word drops blanks at the ends, which separators such as " | " need.
    out += "<w:t xml:space=\"preserve\">" + esc(text::replaceAll(line, "\t", " ")) + "</w:t>";
  }
  return out + "</w:r>";
}

class Docx {
 public:
  explicit Docx(int textWidth) : textWidth_(textWidth) {}

  // Call it once per object: body and links are only appended to.
  void build(const resume::Resume& resume) {
    const Words& words = wordsFor(resume.Language);
    if (const auto name = text::trim(resume.Name); !name.empty()) para("Title", "", run(name));
    if (const auto headline = text::trim(resume.Headline); !headline.empty())
      para("Normal", "<w:spacing w:after=\"40\"/>",
           run(headline, "<w:color w:val=\"2F4A68\"/><w:sz w:val=\"23\"/><w:szCs w:val=\"23\"/>"));
    // From twentieths to points, then to multiples of the 10.5 points of the default letters: on
    // Letter 10224 / 20 / 10.5 is about 48.7.
    for (const auto& line : contactLines(resume.Contact, textWidth_ / 20.0 / 10.5)) {
      std::string runs;
      for (const auto& item : line) {
        if (!runs.empty()) runs += run(" | ", "<w:color w:val=\"999999\"/>");
        runs += link(item.Href, item.Text);
      }
      para("Normal", "", runs);
    }
    if (const auto summary = text::trim(resume.Summary); !summary.empty()) {
      heading(words.Summary);
      para("Normal", "", run(summary));
    }
    if (!resume.Experience.empty()) heading(words.Experience);
    for (const auto& role : resume.Experience) {
      // The last argument uses the same filter as bullets(), so a role whose bullets are all
      // dropped counts as one without any.
      entry(text::trim(role.Title), text::trim(role.Company), text::trim(role.Location),
            dateRange(words, role.Start, role.End, role.Current), nonEmpty(role.Bullets).empty());
      bullets(role.Bullets);
    }
    if (!resume.Education.empty()) heading(words.Education);
    for (const auto& school : resume.Education)
      entry(degree(school.Degree, school.Field), text::trim(school.School), "",
            dateRange(words, school.Start, school.End, false), true);
    if (const auto skills = nonEmpty(resume.Skills); !skills.empty()) {
      heading(words.Skills);
      para("Normal", "", run(text::join(skills, ", ")));
    }
    if (!resume.Languages.empty()) {
      heading(words.Languages);
      para("Normal", "", run(languageList(resume.Languages)));
    }
    if (!nonEmpty(resume.Certs).empty()) {
      heading(words.Certifications);
      bullets(resume.Certs);
    }
  }

  const std::string& body() const { return body_; }
  const std::vector<std::string>& links() const { return links_; }

 private:
  // Nothing is escaped here. The style must be the first of the paragraph's properties, so the
  // extra ones follow it.
  void para(std::string_view style, std::string_view extra, std::string_view runs) {
    body_ += fmt::format("<w:p><w:pPr><w:pStyle w:val=\"{}\"/>{}</w:pPr>{}</w:p>", style, extra, runs);
  }
  void heading(std::string_view text) { para("Heading1", "", run(text)); }
  void entry(std::string_view title, std::string_view company, std::string_view location, std::string_view dates,
             bool alone) {
    // The Heading2 style is bold; what follows the title switches that off.
    constexpr std::string_view plain = "<w:b w:val=\"0\"/><w:bCs w:val=\"0\"/>";
    std::string runs;
    if (!title.empty()) runs += run(title);
    if (!company.empty()) runs += run((title.empty() ? "" : " · ") + std::string(company), plain);
    // A short place stays in one line.
    const std::string place = location.size() < 40 ? text::replaceAll(location, " ", "\u00a0") : std::string(location);
    if (!location.empty()) runs += run(" · " + place, fmt::format("{}<w:color w:val=\"666666\"/>", plain));
    if (!dates.empty())
      runs += "<w:r><w:tab/></w:r>" +
              run(dates, fmt::format("{}<w:color w:val=\"444444\"/><w:sz w:val=\"19\"/><w:szCs w:val=\"19\"/>", plain));
    // The style keeps an entry with what follows. Entries without bullets would hang together and leave half a page
    // empty. The text leaves room for the dates, which stand beyond its edge: so they never break in two.
    const int room = dates.empty() ? 0 : std::min(int(widthOf(dates) * 9.5 * 20) + 160, textWidth_ / 2);
    // Word expects keepNext, tabs and ind in this order. The tab stop is at the full width, to the
    // right of the indented text.
    para("Heading2",
         fmt::format("{}<w:tabs><w:tab w:val=\"right\" w:pos=\"{}\"/></w:tabs><w:ind w:right=\"{}\"/>",
                     alone ? "<w:keepNext w:val=\"0\"/>" : "", textWidth_, room),
         runs);
  }
  // List 1 is the one that Numbering defines.
  void bullets(const std::vector<std::string>& list) {
    for (const auto& entry : nonEmpty(list))
      para("ListBullet", "<w:numPr><w:ilvl w:val=\"0\"/><w:numId w:val=\"1\"/></w:numPr>", run(entry));
  }
  std::string link(std::string_view href, std::string_view text) {
    std::string address = linkAddress(href);
    // Without an address the text stays, but takes no relationship id.
    if (address.empty()) return run(text);
    links_.push_back(std::move(address));
    // The address is already in the list, so the first link gets 1 + 2 = rId3, after the styles
    // and the numbering.
    return fmt::format("<w:hyperlink r:id=\"rId{}\" w:history=\"1\">{}</w:hyperlink>", links_.size() + 2,
                       run(text, "<w:rStyle w:val=\"Hyperlink\"/>"));
  }

  const int textWidth_;
  std::string body_;
  // Unescaped, in the order of their ids. An address used twice stands here twice.
  std::vector<std::string> links_;
};

// Counts as Docx::link does: index 0 is rId3. A change to one needs the same change to the other.
std::string relationships(const std::vector<std::string>& links) {
  std::string list;
  for (size_t i = 0; i < links.size(); ++i) list += fmt::format(LinkRelationship, i + 3, esc(links[i]));
  return fmt::format(DocumentRelationships, list);
}

std::string coreProperties(std::string_view name, const Time& now) {
  const std::string title = (name.empty() ? "" : std::string(name) + " – ") + "Resume";
  // Goes through whole seconds, so both times carry no fraction.
  const std::string time = Time::fromUnix(now.unixSeconds()).rfc3339();
  return fmt::format(CoreProperties, esc(title), esc(name), time, time);
}

// Only views the content, which must outlive the call of packed.
struct Part {
  const char* name;
  std::string_view content;
};
// The parts, in this order, as one archive in memory.
Result<std::string> packed(const std::vector<Part>& parts, const Time& now) {
  zip_error_t error;
  zip_error_init(&error);
  const Finally freed([&] { zip_error_fini(&error); });
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
  if (!target) return fail("create document: {}", zip_error_strerror(&error));
  // Drops this function's own hold on the buffer, on success as on failure.
  const Finally targetFreed([&] { zip_source_free(target); });
  zip_t* zip = zip_open_from_source(target, ZIP_CREATE | ZIP_TRUNCATE, &error);
  if (!zip) return fail("create document: {}", zip_error_strerror(&error));
  zip_source_keep(target);  // the archive lets go of its own hold when it is closed
  // Covers each early return below. A failed zip_close leaves the archive open, so the guard is
  // dismissed only after it has succeeded.
  Finally discarded([&] { zip_discard(zip); });
  for (const Part& part : parts) {
    // The bytes aren't copied and, with the 0, not freed by libzip; it reads them in zip_close.
    zip_source_t* source = zip_source_buffer(zip, part.content.data(), part.content.size(), 0);
    const zip_int64_t index = source ? zip_file_add(zip, part.name, source, ZIP_FL_ENC_UTF_8) : -1;
    if (index < 0) {
      // The archive owns the source only once it has been added.
      if (source) zip_source_free(source);
      return fail("write {}: {}", part.name, zip_strerror(zip));
    }
    zip_set_file_compression(zip, zip_uint64_t(index), ZIP_CM_DEFLATE, 0);
    zip_file_set_mtime(zip, zip_uint64_t(index), time_t(now.unixSeconds()), 0);
  }
  if (zip_close(zip) != 0) return fail("write document: {}", zip_strerror(zip));
  discarded.dismiss();

  // Closing wrote the archive into the target, which can now be read back from its start.
  zip_stat_t status;
  if (zip_source_stat(target, &status) != 0 || zip_source_open(target) != 0)
    return fail("read document: {}", zip_error_strerror(zip_source_error(target)));
  std::string bytes(size_t(status.size), '\0');
  const bool whole = zip_source_read(target, bytes.data(), bytes.size()) == zip_int64_t(bytes.size());
  zip_source_close(target);
  if (!whole) return fail("read document: it ended early");
  return bytes;
}

}  // namespace

Result<std::string> DOCXWith(const resume::Resume& resume, const Options& options) {
  const PageSize page = paperOf(options, resume.Contact, resume.Language) == Letter ? LetterSize : A4Size;
  Docx docx(page.width - SideMargins);
  docx.build(resume);
  const std::string document = fmt::format(MainDocument, docx.body(), page.width, page.height);
  const Time now = Time::now();
  // These strings must stay alive until packed returns, since the parts only point into them.
  const std::string core = coreProperties(text::trim(resume.Name), now), links = relationships(docx.links());
  // The names must match the overrides in ContentTypes and the targets of the relationships, or
  // Word can't find the parts.
  return packed({{"[Content_Types].xml", ContentTypes},
                 {"_rels/.rels", PackageRelationships},
                 {"docProps/core.xml", core},
                 {"docProps/app.xml", ExtendedProperties},
                 {"word/_rels/document.xml.rels", links},
                 {"word/document.xml", document},
                 {"word/styles.xml", Styles},
                 {"word/numbering.xml", Numbering}},
                now);
}

}  // namespace quillon::render
