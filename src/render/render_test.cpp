/*
 * Checks the wording, the choice of paper, the file names, the HTML pages and the Word document by
 * comparing them with literal text. The wording is tested first and by itself, through the
 * functions of words_internal.h; the later tests look for its results inside whole documents.
 * Pages are searched for fragments, while a Word document is first unpacked in memory and each of
 * its parts parsed as XML. Much of the expected text comes from the résumés in test_resumes.h, so
 * a change there can fail tests here.
 */
#include "render/render.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <libxml/parser.h>
#include <zip.h>

#include "base/files.h"
#include "base/text.h"
#include "render/test_resumes.h"
#include "render/words_internal.h"

namespace quillon::render {
namespace {

using testing::HasSubstr;
using testing::Not;

TEST(Words, ReadAsInTheDocumentsLanguage) {
  // The language is trimmed, read without regard to case and cut to its main part, so " PT-br" is
  // Portuguese; an unknown or empty one gives English. A current entry ignores its end: 2023-01
  // becomes "Present". Equal start and end are shown once. What isn't a year and a month from 01
  // to 12, such as 2021-13 or 20x1-07, stays as written, but trimmed.
  const struct {
    const char *language, *start, *end;
    bool current;
    const char* want;
  } cases[] = {{"en", "2021-07", "2023-01", false, "Jul 2021 – Jan 2023"},
               {"", "2021-07", "2023-01", true, "Jul 2021 – Present"},
               {" PT-br", "2021-02", "", true, "Fev 2021 – Atual"},
               {"es", "2021-01", "2021-12", false, "Ene 2021 – Dic 2021"},
               {"fr", "", "", true, "Present"},
               {"en", "2021-07", "2021-07", false, "Jul 2021"},
               {"en", "2021-13", "2021", false, "2021-13 – 2021"},
               {"en", " 2021-07-15", "", false, "2021-07-15"},
               {"en", "", "", false, ""},
               {"en", "20x1-07", "", false, "20x1-07"}};
  for (const auto& test : cases)
    EXPECT_EQ(dateRange(wordsFor(test.language), test.start, test.end, test.current), test.want);
  EXPECT_EQ(degree(" M.Sc. ", "Physics"), "M.Sc., Physics");
  EXPECT_EQ(degree("", " Physics"), "Physics");
}

TEST(Words, SayHowToReachTheCandidate) {
  const auto lines = contactLines({.Email = " a@b.c ",
                                   .Phone = "1",
                                   .Location = "",
                                   .Links = {{.Label = "GitHub", .URL = " www.github.com/a/ "},
                                             {.Label = "Blog", .URL = "http://a.dev/x/"},
                                             {.Label = "Mail", .URL = "mailto:x@y.z"},
                                             {.Label = "None", .URL = " "}}});
  EXPECT_EQ(lines, (std::vector<ContactLine>{{{"a@b.c", "mailto:a@b.c"}, {"1", ""}},
                                             {{"github.com/a", "https://www.github.com/a/"},
                                              {"Blog: a.dev/x", "http://a.dev/x/"},
                                              {"mailto:x@y.z", "mailto:x@y.z"}}}));
  // With links alone there is one line, not an empty one before it.
  EXPECT_EQ(contactLines({.Links = {{.URL = "a.b"}}}).size(), 1u);
  // A line that would be too wide goes on in the next one, so that no bar is left at its end.
  std::vector<size_t> items;
  // At a limit of 14 the e-mail stands alone, phone and place share the second line, and the link
  // has the third.
  for (const auto& line : contactLines(
           {.Email = "nora@example.com", .Phone = "+1 512", .Location = "Austin, TX", .Links = {{.URL = "a.b"}}}, 14))
    items.push_back(line.size());
  EXPECT_EQ(items, (std::vector<size_t>{1, 2, 1}));
  // Bytes outside ASCII, spaces and quotes are percent-encoded: é becomes %C3%A9. An escape that
  // is already valid, %20, isn't encoded twice, but the percent sign of %zz is, since no two hex
  // digits follow it.
  EXPECT_EQ(linkAddress("https://a.b/é x?q=\"1\"%20%zz"), "https://a.b/%C3%A9%20x?q=%221%22%20%25zz");
  for (const char* refused : {"javascript://%0aalert(1)", "ftp://a.b", "file:///etc/passwd", ""})
    EXPECT_EQ(linkAddress(refused), "");
}

TEST(Paper, IsTheOneOfTheCountry) {
  // A state's code isn't enough, as PR, SC, WA and PA occur in the A4 list below too. The town, a
  // ZIP code or the country's name has to settle it: Columbia, SC is Letter and Xanxerê, SC is A4.
  // Likewise Georgia is a state after Atlanta and a country after Tbilisi.
  for (const char* place :
       {"Austin, TX 78701", "Remote - USA", "Texas", "Atlanta, GA", "Atlanta, Georgia",
        "Portland, OR 97201-1234, United States", "San Juan, PR, Puerto Rico", "Mayagüez, PR", "Birmingham, AL",
        "Scranton, PA 18503", "Columbia, SC", "Vancouver, WA", "Vancouver, Washington", "Dublin, Ohio", "Remote (US)"})
    EXPECT_EQ(PaperFor({.Location = place}, "en"), Letter) << place;
  for (const char* place :
       {"Paris, France", "Toronto, ON", "tx", "São Paulo, Brazil", "Curitiba, PR", "Cuiabá, MT", "Belém, PA, Brasil",
        "", "Tbilisi, Georgia", "Perth, WA", "Berlin, DE", "Bengaluru, IN", "Xanxerê, SC", "Concórdia, SC, 89700-000",
        "Washington, England", "Washington, Tyne and Wear", "Florida, Uruguay"})
    EXPECT_EQ(PaperFor({.Location = place}, "en"), A4) << place;
  // Towns that nobody knows.
  EXPECT_EQ(PaperFor({.Location = "Lages, SC"}, "pt-BR"), A4);
  // For towns that don't settle it, the phone's country code does: Lages, SC with +55 is A4,
  // Greenville, SC with +1 is Letter. A place that is clear by itself outweighs the phone, so
  // Boston, MA stays Letter with a Brazilian number.
  for (const auto& [phone, place, paper] : {std::tuple{"+55 49 99912-3456", "Lages, SC", A4},
                                            {"+55 66 99912-3456", "Sinop, MT", A4},
                                            {"+61 8 9550 0143", "Mandurah, WA", A4},
                                            {"+1 864 555 0143", "Greenville, SC", Letter},
                                            {"+1 559 555 0143", "Visalia, CA", Letter},
                                            {"+55 11 99912-3456", "Boston, MA", Letter}})
    EXPECT_EQ(PaperFor({.Phone = phone, .Location = place}, "en"), paper) << place;
}

TEST(FileName, IsPlainEverywhere) {
  // Takes the person first, unlike FileName, so that the cases below read in the order of the
  // finished name.
  const auto name = [](std::string person, std::string_view company, std::string_view extension) {
    return FileName(company, extension, resume::Resume{.Name = std::move(person)});
  };
  EXPECT_EQ(name("Ærø Straße", "Acme & Co.", "pdf"), "AEro-Strasse-Resume-Acme-Co.pdf");
  EXPECT_EQ(name("", "", "pdf"), "Resume.pdf");
  // Apostrophes and the ampersand vanish without a gap, while a run of hyphens and spaces becomes
  // one hyphen and none is left at the ends. Dots before the extension are dropped, so "docx" and
  // ".docx" give the same name.
  EXPECT_EQ(name("Łódź O'Brien’s", " -R&D--Labs- ", ".docx"), "Lodz-OBriens-Resume-RD-Labs.docx");
  // A name with no letter that has an ASCII form is left out with its hyphen. Slashes turn into
  // hyphens, so the result is one file name and never a path.
  EXPECT_EQ(name("李雷", "../../etc/passwd", ""), "Resume-etc-passwd");
  EXPECT_EQ(name("João Ação", "São José", "..pdf"), "Joao-Acao-Resume-Sao-Jose.pdf");
  const auto folder = *files::TemporaryFolder::create();
  // Sixty dots become sixty times "We hire ", 480 characters. Common file systems allow 255 bytes
  // in a name, so the write succeeds only if FileName shortens it.
  const std::string talkative = text::replaceAll(std::string(60, '.'), ".", "We hire ");
  EXPECT_TRUE(files::writeAtomic(folder.path() / name("Ana", talkative, "pdf"), "")) << name("Ana", talkative, "pdf");
}

TEST(HTML, ShowsWhatThereIsAndNothingElse) {
  const std::string bare = *HTML({.Name = " Ana "}, {});
  EXPECT_THAT(bare, HasSubstr("<title>Ana – Resume</title>"));
  EXPECT_THAT(bare, HasSubstr("<h1>Ana</h1>"));
  EXPECT_THAT(bare, HasSubstr("size:A4;"));
  EXPECT_THAT(bare, Not(HasSubstr("<section>")));
  EXPECT_THAT(*HTML({.Language = "pt-BR"}, {}),
              HasSubstr("<html lang=\"pt\">\n<head>\n<meta charset=\"utf-8\">\n<title>Currículo</title>"));
  EXPECT_THAT(*HTML({.Name = "Ana"}, {.PaperSize = "Letter"}), HasSubstr("size:letter;"));
  // "Legal" isn't one of the known papers, so the location decides, and Austin gives Letter.
  EXPECT_THAT(*HTML({.Contact = {.Location = "Austin, TX"}}, {.PaperSize = "Legal"}), HasSubstr("size:letter;"));

  const std::string full = *HTML(fullPortugueseResume(), {});
  EXPECT_THAT(
      full,
      HasSubstr("<b>Gerente de Produto Sênior</b><span class=\"at\"> · </span><span class=\"at\">Crédito Ipê</span>"
                "<span class=\"where\"> · <span class=\"place\">Curitiba, PR</span></span></span><span "
                "class=\"when\">Fev 2020 – "
                "Atual</span>"));
  // Holds where the previous heading was found; each must come later than the one before, which
  // fixes the order of the sections.
  size_t at = 0;
  for (const char* heading : {"Resumo", "Experiência", "Formação", "Competências", "Idiomas", "Certificações"}) {
    const size_t place = full.find(std::string("<h2>") + heading);
    EXPECT_TRUE(place != full.npos && place > at) << heading;
    at = place;
  }
}

TEST(HTML, LetsNoTextBecomeMarkup) {
  // Tries to leave an attribute through its quotes and to open a tag. The "&amp;" at its end must
  // come out as "&amp;amp;", so that the reader sees what was typed and not a bare ampersand.
  const std::string evil = "\"'><script>alert(1)</script>&amp;";
  resume::Resume resume = fullResume();
  resume.Name = resume.Summary = resume.Headline = resume.Contact.Email = resume.Skills[0] =
      resume.Experience[0].Bullets[0] = evil;
  resume.Contact.Links = {{.Label = evil, .URL = "javascript://%0aalert(1)"}, {.URL = "a.b/\" onclick=\"alert(1)"}};
  for (const std::string& page : {*HTML(resume, {}), *CoverLetterHTML(evil, evil, resume.Contact, {})}) {
    EXPECT_THAT(page, Not(HasSubstr("<script")));
    EXPECT_THAT(page, Not(HasSubstr("href=\"javascript")));
    EXPECT_THAT(page, Not(HasSubstr("\" onclick")));
    EXPECT_THAT(page, HasSubstr("&lt;script&gt;alert(1)&lt;/script&gt;&amp;amp;"));
  }
}

TEST(HTML, KeepsTheLettersParagraphs) {
  // All three kinds of line end occur. A line of spaces or tabs counts as blank, several blank
  // lines separate just once, a single break becomes <br>, and the final newline adds no empty
  // paragraph.
  const std::string page =
      *CoverLetterHTML("Ana", "Dear team,\r\n \t\r\nfirst line\rsecond line\n\n\n\n  \nBye\n", {}, {.Language = "es"});
  EXPECT_THAT(page, HasSubstr("<title>Ana – Carta de presentación</title>"));
  EXPECT_THAT(
      page,
      HasSubstr("<div class=\"letter\">\n<p>Dear team,</p>\n<p>first line<br>\nsecond line</p>\n<p>Bye</p>\n</div>"));
}

// Gives each part's content by name. The map sorts its keys, so the order within the archive goes
// to the second argument. The archive reads straight from the given bytes without owning them, so
// they must outlive it. Bytes that aren't a ZIP archive give an empty map.
std::map<std::string, std::string> unpacked(const std::string& bytes, std::vector<std::string>* order = nullptr) {
  std::map<std::string, std::string> parts;
  zip_t* zip =
      zip_open_from_source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), ZIP_RDONLY, nullptr);
  for (zip_int64_t i = 0; zip && i < zip_get_num_entries(zip, 0); ++i) {
    zip_stat_t status;
    zip_stat_index(zip, zip_uint64_t(i), 0, &status);
    std::string& part = parts[status.name];
    part.resize(status.size);
    zip_file_t* file = zip_fopen_index(zip, zip_uint64_t(i), 0);
    EXPECT_EQ(zip_fread(file, part.data(), part.size()), zip_int64_t(part.size()));
    zip_fclose(file);
    if (order) order->push_back(status.name);
  }
  if (zip) zip_discard(zip);
  return parts;
}

TEST(DOCX, IsADocumentThatWordOpens) {
  resume::Resume resume = fullResume();
  // XML 1.0 can't hold the character \x01, not even escaped, so U+FFFD is expected in its place.
  resume.Name = "Nora <V&le>\x01";
  resume.Summary = "one\r\ntwo\tthree";
  // The same address twice gets two relationships, rId4 and rId5, after rId3 for the e-mail. The
  // ftp address is refused and gets none, hence no rId6.
  resume.Contact.Links = {{.URL = "a.b/x y"}, {.URL = "a.b/x y"}, {.URL = "ftp://a.b"}};
  std::vector<std::string> order;
  auto parts = unpacked(*DOCXWith(resume, {}), &order);
  EXPECT_EQ(order, (std::vector<std::string>{"[Content_Types].xml", "_rels/.rels", "docProps/core.xml",
                                             "docProps/app.xml", "word/_rels/document.xml.rels", "word/document.xml",
                                             "word/styles.xml", "word/numbering.xml"}));
  for (const auto& [name, content] : parts) {
    // The parser returns null for a part that isn't well formed; NONET keeps it from fetching
    // anything.
    xmlDoc* document = xmlReadMemory(content.data(), int(content.size()), nullptr, nullptr, XML_PARSE_NONET);
    EXPECT_TRUE(document) << name;
    xmlFreeDoc(document);
  }
  const std::string& body = parts["word/document.xml"];
  // Sizes are in twentieths of a point: 12240 by 15840 is 612 by 792 points, or 8.5 by 11 inches.
  EXPECT_THAT(body, HasSubstr("<w:pgSz w:w=\"12240\" w:h=\"15840\"/>"));
  EXPECT_THAT(body,
              testing::ContainsRegex("<w:tab w:val=\"right\" w:pos=\"10224\"/></w:tabs><w:ind w:right=\"[12]...\"/>"))
      << "the dates stand beyond the text's edge";
  EXPECT_THAT(body,
              HasSubstr("<w:t xml:space=\"preserve\">one</w:t><w:br/><w:t xml:space=\"preserve\">two three</w:t>"));
  EXPECT_THAT(body, HasSubstr("Nora &lt;V&amp;le&gt;\uFFFD"));
  EXPECT_THAT(body, HasSubstr("<w:hyperlink r:id=\"rId5\" w:history=\"1\">"));
  EXPECT_THAT(body, Not(HasSubstr("rId6")));
  const std::string& links = parts["word/_rels/document.xml.rels"];
  EXPECT_THAT(
      links,
      HasSubstr("Id=\"rId3\" Type=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships/hyperlink\" "
                "Target=\"mailto:nora.vale@example.com\""));
  EXPECT_THAT(links, HasSubstr("Target=\"https://a.b/x%20y\" TargetMode=\"External\"/><Relationship Id=\"rId5\""));
  EXPECT_THAT(parts["docProps/core.xml"], HasSubstr("<dc:title>Nora &lt;V&amp;le&gt;\uFFFD – Resume</dc:title>"));

  parts = unpacked(*DOCXWith({.Language = "pt"}, {}));
  EXPECT_THAT(parts["word/document.xml"], HasSubstr("<w:body><w:sectPr><w:pgSz w:w=\"11906\" w:h=\"16838\"/>"));
  EXPECT_THAT(parts["docProps/core.xml"], HasSubstr("<dc:title>Resume</dc:title><dc:creator></dc:creator>"));
}

}  // namespace
}  // namespace quillon::render
