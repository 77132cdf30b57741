/*
 * Turns a résumé or a cover letter into one complete HTML page with its style sheet inside. A Page
 * collects everything in a single string: its constructor writes the head and opens the body, the
 * other methods append in the order of the calls, and finish() closes the page and hands the
 * string over. Nothing checks the nesting, so whoever opens a section or an entry must close it.
 * Text from the user has to go through say() or link(), because put() appends its argument as it
 * is.
 */
#include "base/text.h"
#include "render/words_internal.h"

namespace quillon::render {
namespace {

// The page margins are those of the printer and of the Word document. A row may only be kept with what follows inside
// its entry: entries that are rows alone would otherwise all hang together and leave half a page empty. Programs that
// read résumés lose letters that are drawn as one ("ti" in "certified"), and addresses and numbers that two lines
// share. They read line by line: the dates stand in the last line of what they belong to, or they would be read in the
// middle of the employer's name.
constexpr std::string_view Style = R"css(
*{box-sizing:border-box}
:root{-webkit-print-color-adjust:exact;print-color-adjust:exact}
body{margin:0;background:#fff;color:#1d1d1f;font:10.5pt/1.35 Calibri,Carlito,Arial,"Liberation Sans",Helvetica,sans-serif;font-variant-ligatures:none;overflow-wrap:anywhere}
a{color:inherit;text-decoration:none}
h1{margin:0;font-size:21pt;line-height:1.1;letter-spacing:.01em;color:#111}
h2{margin:calc(13pt*var(--space)) 0 calc(5pt*var(--space));padding-bottom:2pt;border-bottom:.75pt solid #9fb0c3;font-size:10.5pt;text-transform:uppercase;letter-spacing:.08em;color:#2f4a68;break-after:avoid}
p{margin:0}
p,li{text-wrap:pretty}
section p,li{white-space:pre-line}
.headline{margin-top:3pt;font-size:11.5pt;color:#2f4a68}
.contact{margin-top:1.5pt;font-size:9.5pt;color:#333}
.headline+.contact,h1+.contact{margin-top:5pt}
.contact .sep{color:#999}
.contact .item{display:inline-block}
.entry{margin-bottom:calc(7pt*var(--space))}
.entry:last-child{margin-bottom:0}
.row{display:flex;justify-content:space-between;align-items:baseline;align-items:last baseline;gap:12pt}
.row:not(:last-child){break-after:avoid}
.what b{font-weight:700}
.what .at{color:#333}
.where{color:#666}
.place{display:inline-block}
.when{white-space:nowrap;color:#444;font-size:9.5pt}
ul{margin:calc(2pt*var(--space)) 0 0;padding-left:13pt}
li{margin-top:1.5pt;padding-left:2pt;break-inside:avoid}
.letter{margin-top:12pt;padding-top:20pt;border-top:.75pt solid #9fb0c3;font-size:11pt;line-height:1.45}
.letter p{margin-bottom:10pt;break-inside:avoid}
@media screen{body{max-width:8.5in;margin:.5in auto;padding:0 .7in}}
)css";

// Writes a page. Every text goes through say() or link(), which escape it for its place.
class Page {
 public:
  // The contact lines are set in 9.5pt, so dividing by 9.5 gives their width in sizes of that
  // font; change it together with the style of .contact.
  Page(std::string_view title, std::string_view name, std::string_view paper, const Words& words, double space = 1)
      : contactWidth_(textWidth(paper) / 9.5) {
    put("<!DOCTYPE html>\n<html lang=\"").say(words.Code).put("\">\n<head>\n<meta charset=\"utf-8\">\n<title>");
    if (!name.empty()) say(name).put(" – ");
    // The paper and the spacing vary from page to page, so they are written here and not in Style,
    // which reads the factor as var(--space). With 0.5 the 13pt above a heading become 6.5pt. In
    // the format string "}}" stands for the one brace that closes :root.
    say(title)
        .put("</title>\n<style>\n@page{size:")
        .put(paper == A4 ? "A4" : "letter")
        .put(";margin:0.55in 0.7in}:root{--space:")
        .put(fmt::format("{}}}", space));
    put(Style).put("</style>\n</head>\n<body>\n");
  }

  // For markup only: nothing is escaped. Returns the page so that calls can be chained.
  Page& put(std::string_view markup) {
    out_ += markup;
    return *this;
  }
  // Both kinds of quotes are escaped too, so the result fits inside an attribute as well as
  // between tags: R&D becomes R&amp;D. A zero, which HTML does not allow, becomes the replacement
  // character.
  Page& say(std::string_view text) {
    for (const char32_t rune : text::runes(text)) {
      switch (rune) {
        case '&': out_ += "&amp;"; break;
        case '<': out_ += "&lt;"; break;
        case '>': out_ += "&gt;"; break;
        case '"': out_ += "&#34;"; break;
        case '\'': out_ += "&#39;"; break;
        case 0: out_ += "\uFFFD"; break;
        default: text::append(out_, rune);
      }
    }
    return *this;
  }
  // When linkAddress gives nothing for the address, the link leads to "#" and its text still
  // shows.
  Page& link(std::string_view href, std::string_view text) {
    const std::string address = linkAddress(href);
    return put("<a href=\"").say(address.empty() ? "#" : address).put("\">").say(text).put("</a>");
  }

  // The name, what the candidate is, and how to reach him.
  void top(std::string_view name, std::string_view headline, const resume::Contact& contact) {
    if (!name.empty()) put("<h1>").say(name).put("</h1>\n");
    if (!headline.empty()) put("<p class=\"headline\">").say(headline).put("</p>\n");
    // The lines come already divided to fit the width, and each becomes a paragraph of its own.
    for (const auto& line : contactLines(contact, contactWidth_)) {
      put("<p class=\"contact\">");
      for (size_t i = 0; i < line.size(); ++i) {
        // Only between two items, so no line begins or ends with a bar.
        if (i > 0) put("<span class=\"sep\"> | </span>");
        put("<span class=\"item\">");
        if (line[i].Href.empty())
          say(line[i].Text);
        else
          link(line[i].Href, line[i].Text);
        put("</span>");
      }
      put("</p>\n");
    }
  }
  // Stays open until end().
  void section(std::string_view heading) { put("<section>\n<h2>").say(heading).put("</h2>\n"); }
  void end() { put("</section>\n"); }
  void paragraph(std::string_view text) { put("<p>").say(text).put("</p>\n"); }
  void bullets(const std::vector<std::string>& list) {
    // An empty list would still take up its margin.
    if (list.empty()) return;
    put("<ul>\n");
    for (const auto& entry : list) put("<li>").say(entry).put("</li>\n");
    put("</ul>\n");
  }
  // Begins an entry: what and where on the left, when on the right.
  void entry(std::string_view what, std::string_view at, std::string_view where, std::string_view when) {
    // The outer div is left open so that bullets can follow inside the entry; the caller closes
    // it.
    put("<div class=\"entry\">\n<div class=\"row\"><span class=\"what\">");
    if (!what.empty()) put("<b>").say(what).put("</b>");
    // The dot stands only between two texts, not beside a missing one.
    if (!what.empty() && !at.empty()) put("<span class=\"at\"> · </span>");
    if (!at.empty()) put("<span class=\"at\">").say(at).put("</span>");
    if (!where.empty()) put("<span class=\"where\"> · <span class=\"place\">").say(where).put("</span></span>");
    // The span for the dates is written even when it is empty; the row is closed here, the entry
    // is not.
    put("</span><span class=\"when\">").say(when).put("</span></div>\n");
  }

  // Moves the text out, so this must be the last call on a page.
  std::string finish() { return std::move(put("</body>\n</html>\n").out_); }

 private:
  const double contactWidth_;  // in sizes of its font
  std::string out_;
};

// Groups the lines of a letter: an empty line ends a paragraph, a single line end only a line.
// "a\nb\n\n\nc" gives {a, b} and {c}, and an empty body gives no paragraphs.
std::vector<std::vector<std::string>> paragraphs(std::string_view body) {
  // The pair must be replaced first: otherwise "\r\n" would become two line ends, and every line a
  // paragraph of its own.
  const std::string plain = text::replaceAll(text::replaceAll(body, "\r\n", "\n"), "\r", "\n");
  std::vector<std::vector<std::string>> found(1);
  for (const auto line : text::split(plain, "\n")) {
    const auto trimmed = text::trim(line);
    if (!trimmed.empty())
      found.back().emplace_back(trimmed);
    else if (!found.back().empty())
      found.emplace_back();
  }
  // Empty lines at the end, or a body without text, leave a group that was begun and not filled.
  if (found.back().empty()) found.pop_back();
  return found;
}

}  // namespace

Result<std::string> HTML(const resume::Resume& resume, const Options& options) {
  const Words& words = wordsFor(resume.Language);
  const auto name = text::trim(resume.Name);
  // The language of the résumé, not that of the options, chooses the headings and has a say in the
  // paper.
  Page page(words.Resume, name, paperOf(options, resume.Contact, resume.Language), words, options.Space);
  page.top(name, text::trim(resume.Headline), resume.Contact);

  // Trimmed before the test, so a summary of nothing but white space leaves no heading behind.
  if (const auto summary = text::trim(resume.Summary); !summary.empty()) {
    page.section(words.Summary);
    page.paragraph(summary);
    page.end();
  }
  if (!resume.Experience.empty()) {
    page.section(words.Experience);
    for (const auto& role : resume.Experience) {
      page.entry(text::trim(role.Title), text::trim(role.Company), text::trim(role.Location),
                 dateRange(words, role.Start, role.End, role.Current));
      page.bullets(nonEmpty(role.Bullets));
      // Closes what entry() opened, after the bullets, so that they belong to the entry.
      page.put("</div>\n");
    }
    page.end();
  }
  if (!resume.Education.empty()) {
    page.section(words.Education);
    for (const auto& entry : resume.Education) {
      // The school takes the place of the employer. No location is given, and false says that the
      // entry is not marked as current.
      page.entry(degree(entry.Degree, entry.Field), text::trim(entry.School), "",
                 dateRange(words, entry.Start, entry.End, false));
      page.put("</div>\n");
    }
    page.end();
  }
  // Filtered before the test: a list with nothing left in it gets no heading.
  if (const auto skills = nonEmpty(resume.Skills); !skills.empty()) {
    page.section(words.Skills);
    page.paragraph(text::join(skills, ", "));
    page.end();
  }
  if (!resume.Languages.empty()) {
    page.section(words.Languages);
    page.paragraph(languageList(resume.Languages));
    page.end();
  }
  if (const auto certifications = nonEmpty(resume.Certs); !certifications.empty()) {
    page.section(words.Certifications);
    page.bullets(certifications);
    page.end();
  }
  return page.finish();
}

// There is no résumé here to ask for the language, so it comes from the options. The spacing keeps
// its default of 1, whatever the options say.
Result<std::string> CoverLetterHTML(std::string_view name, std::string_view body, const resume::Contact& contact,
                                    const Options& options) {
  const Words& words = wordsFor(options.Language);
  name = text::trim(name);
  Page page(words.CoverLetter, name, paperOf(options, contact, options.Language), words);
  page.top(name, "", contact);
  page.put("<div class=\"letter\">\n");
  for (const auto& lines : paragraphs(body)) {
    page.put("<p>");
    // Breaks go between the lines of a paragraph, so a greeting and the name below it stay on
    // separate lines without a gap.
    for (size_t i = 0; i < lines.size(); ++i) page.put(i ? "<br>\n" : "").say(lines[i]);
    page.put("</p>\n");
  }
  page.put("</div>\n");
  return page.finish();
}

}  // namespace quillon::render
