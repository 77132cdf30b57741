/*
 * Feeds documents built in memory to the readers of PDF, Word and plain text and compares the text
 * or the message that comes back. Word files are XML strings that document() wraps and archive()
 * packs; most PDF files are written out by hand. Checks through text() and refusal() go the whole
 * way of Extract, so Clean and the minimum of 20 bytes apply to them, while those that call
 * DOCXText see the raw text with its last line end. The language of messages is shared by all
 * tests, so whoever changes it must set it back.
 */
#include "render/extract.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zip.h>

#include "base/text.h"
#include "render/render.h"
#include "render/test_resumes.h"

namespace quillon::render {
namespace {

using testing::HasSubstr;
using Parts = std::vector<std::pair<std::string, std::string>>;

// Packs the parts in the order given, so that a test can store them in another order than the one
// in which they should be read.
std::string archive(const Parts& parts) {
  const auto folder = *files::TemporaryFolder::create();
  const auto path = folder.path() / "a.zip";
  zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
  // libzip keeps only pointers to these buffers, so the loop must bind to the strings in parts
  // themselves; copies made in the loop would be gone before zip_close reads them.
  for (const auto& [name, content] : parts)
    zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
  // The archive is written only here: reading the file earlier would find nothing in it.
  EXPECT_EQ(zip_close(zip), 0);
  return *files::read(path);
}
// The prefix is x where Word writes w, so a reader passes only if it goes by the namespace. The
// second argument lands between the XML declaration and the root, the one place where a DOCTYPE
// may stand.
std::string document(std::string_view body, std::string_view before = "") {
  return fmt::format(
      "<?xml version=\"1.0\"?>{}<x:document xmlns:x=\"http://schemas.openxmlformats.org/wordprocessingml/2006/main\" "
      "xmlns:mc=\"http://schemas.openxmlformats.org/markup-compatibility/2006\">{}</x:document>",
      before, body);
}
// The text goes in without escaping: entity references such as "&e;" depend on it, and a plain "&"
// must be written as "&amp;".
std::string paragraph(std::string_view text) { return fmt::format("<x:p><x:r><x:t>{}</x:t></x:r></x:p>", text); }
Result<std::string> text(std::string_view name, std::string_view bytes) { return Extract(Context(), name, bytes); }
// A document that is read after all gives "read: " and its text, so a failed comparison shows what
// came through.
std::string refusal(std::string_view name, std::string_view bytes) {
  const auto result = text(name, bytes);
  return result ? "read: " + *result : result.error().text();
}

TEST(Extract, ReadsPlainText) {
  // The mark of three bytes stands in a literal of its own because a hex escape takes every hex
  // digit that follows: "\xBFA" would be read as one number. The upper-case ending must still
  // count as ".txt".
  EXPECT_EQ(*text("cv.TXT",
                  "\xEF\xBB\xBF"
                  "Ana Lima, Lisbon\r\nengineer\r\n"),
            "Ana Lima, Lisbon\nengineer");
  // Four line ends after "b" shrink to two, which is one empty line, and the no-break space
  // becomes a plain one.
  EXPECT_EQ(Clean("a  \t\nb\r\n\r\n\r\n\r\nc\u00a0d\0 "), "a\nb\n\nc d");
  // What Word's bullets and LaTeX's become in a PDF, and the picture of a telephone.
  EXPECT_EQ(Clean("\uF0B7 Led a team\n\u0088 Cut costs\nAna \uF095 555"), "• Led a team\n• Cut costs\nAna   555");
  // Unicode has no single sign for a dotless i with an acute, so normalizing alone would leave
  // two; the i gets its dot back first and then joins the accent.
  EXPECT_EQ(Clean("Formac\u0327a\u0303o, Jundia\u0131\u0301"), "Formação, Jundiaí") << "as LaTeX writes them";
  // Both sides of the limit: 10 + 10 bytes without the blank are 20 and pass, 10 + 9 are 19 and do
  // not.
  EXPECT_TRUE(text("cv.md", "1234567890 1234567890"));
  EXPECT_TRUE(text("cv.md", "1234567890 123456789").error().is(ErrNoText));
  // The last byte is é in Latin-1, but in UTF-8 it opens a sequence that never comes.
  EXPECT_EQ(refusal("cv.txt", "caf\xe9"), "cv.txt is not UTF-8 text");
  // The dot belongs to the folder: only what follows the last slash can have an ending, and here
  // that is "cv".
  EXPECT_EQ(refusal("a.pdf/cv", ""), "unsupported file type \"\" (use PDF, DOCX, TXT or MD)");
  EXPECT_EQ(refusal("cv.DOC", ""), "unsupported file type \".doc\" (use PDF, DOCX, TXT or MD)");
  i18n::Set("pt-BR");
  EXPECT_EQ(refusal("cv.doc", ""), "tipo de arquivo não suportado \".doc\" (use PDF, DOCX, TXT ou MD)");
  // Later tests compare English messages.
  i18n::Set("en");
  // The file is read before its kind is looked at, and the error of the read arrives unchanged.
  EXPECT_TRUE(ExtractFile(Context(), "/nowhere/cv.pdf").error().is(files::ErrNotFound));
}

// The parts lie in the archive out of order. The second header differs from the first by one blank
// and must not be repeated, and the blank footer must leave no trace.
TEST(Extract, ReadsWordDocumentsAsAPersonDoes) {
  const std::string bytes =
      archive({{"word/header10.xml", document(paragraph("Page ten"))},
               {"word/footer1.xml", document(paragraph(" "))},
               {"word/header2.xml", document(paragraph("Ana  Lima"))},
               {"word/header1.xml", document(paragraph("Ana Lima"))},
               {"word/document.xml",
                document("<x:p><x:pPr><x:tabs><x:tab/></x:tabs></x:pPr><x:r><x:t>Engineer</x:t><x:tab/><x:t>2020</"
                         "x:t><x:br/><x:t xml:space=\"preserve\"> "
                         "</x:t><x:t>a&amp;b</x:t><x:noBreakHyphen/><x:t>c</x:t></x:r></x:p><x:p/>"
                         "<x:del><x:r><x:delText>gone</x:delText></x:r></x:del>"
                         "<x:tbl><x:tr><x:tc>" +
                         paragraph("A") + "</x:tc><x:tc>" + paragraph("B") +
                         "</x:tc></x:tr></x:tbl>"
                         "<mc:AlternateContent><mc:Choice>" +
                         paragraph("box") + "</mc:Choice><mc:Fallback>" + paragraph("box") +
                         "</mc:Fallback></mc:AlternateContent>")}});
  // The tab inside x:tabs only sets a tab stop, so no tab precedes "Engineer". Deleted text is
  // gone, the empty paragraph is an empty line, and the box appears once although both Choice and
  // Fallback hold it.
  EXPECT_EQ(*DOCXText(bytes), "Ana Lima\n\n\nPage ten\n\n\nEngineer\t2020\n a&b-c\n\nA\tB\nbox\n");
  // Reads back a document that this program wrote itself, so a change to the writer can break this
  // test as well as one to the reader.
  const auto own = text("cv.docx", *DOCXWith(fullPortugueseResume(), {}));
  ASSERT_TRUE(own) << own.error().text();
  EXPECT_THAT(*own,
              HasSubstr("Gerente de Produto Sênior · Crédito Ipê · Curitiba, PR\tFev 2020 – Atual\n• Lancei a linha"));
  EXPECT_THAT(*own, HasSubstr("\n# Experiência\n"));
}

// Who reads the text can tell what the eye sees: headings, and how deep an item of a list is.
TEST(Extract, MarksHeadingsAndListsOfWordDocuments) {
  // Hides the function of the same name, because these paragraphs need properties.
  const auto paragraph = [](std::string_view properties, std::string_view text) {
    return fmt::format("<x:p><x:pPr>{}</x:pPr><x:r><x:t>{}</x:t></x:r></x:p>", properties, text);
  };
  // The heading is known by its name, as the id is in another language, and "Own" has it only by
  // inheritance. "LB2" gives no level in its numbering, yet its item is expected one step in, as
  // its name says. "Loop" is based on itself, so following the chain must end.
  const std::string styles =
      "<x:style x:styleId=\"berschrift1\"><x:name x:val=\"heading 1\"/></x:style>"
      "<x:style x:styleId=\"Own\"><x:basedOn x:val=\"berschrift1\"/></x:style>"
      "<x:style x:styleId=\"LB2\"><x:name x:val=\"List Bullet 2\"/><x:pPr><x:numPr><x:numId x:val=\"4\"/></x:numPr>"
      "</x:pPr></x:style><x:style x:styleId=\"Loop\"><x:basedOn x:val=\"Loop\"/></x:style>";
  // Levels count from zero: outline level 1 gives "##", and list level 2 gives four blanks, two
  // for each step. A numId of 0 takes away the bullet that the style would give, and a blank
  // heading gets no "#".
  const std::string body =
      paragraph("<x:pStyle x:val=\"Own\"/>", "Experience") + paragraph("<x:outlineLvl x:val=\"1\"/>", "Acme") +
      paragraph("<x:numPr><x:ilvl x:val=\"0\"/><x:numId x:val=\"3\"/></x:numPr>", "Led a team") +
      paragraph("<x:numPr><x:ilvl x:val=\"2\"/><x:numId x:val=\"3\"/></x:numPr>", "of six") +
      paragraph("<x:pStyle x:val=\"LB2\"/>", "and more") +
      paragraph("<x:pStyle x:val=\"LB2\"/><x:numPr><x:numId x:val=\"0\"/></x:numPr>", "No item") +
      paragraph("<x:pStyle x:val=\"Loop\"/>", "Plain") + paragraph("<x:pStyle x:val=\"Own\"/>", " ");
  EXPECT_EQ(*DOCXText(archive({{"word/document.xml", document(body)}, {"word/styles.xml", document(styles)}})),
            "# Experience\n## Acme\n• Led a team\n    • of six\n  • and more\nNo item\nPlain\n \n");
}

// What stands side by side in a table belongs together, and bold lines are headings to whoever sees them.
TEST(Extract, ReadsTablesAndBoldLinesOfWordDocuments) {
  const auto bold = [](std::string_view text) {
    return fmt::format("<x:p><x:r><x:rPr><x:b/></x:rPr><x:t>{}</x:t></x:r></x:p>", text);
  };
  const auto row = [](const std::string& left, const std::string& right) {
    return "<x:tbl><x:tr><x:tc>" + left + "</x:tc><x:tc>" + right + "</x:tc></x:tr></x:tbl>";
  };
  const std::string job = paragraph("Colégio Sul") + paragraph("Professora");
  // The first lines of two cells share a line with a tab between them, and what is left of the
  // longer cell follows below. A heading in a cell keeps a line to itself, so "Idiomas" is not
  // joined to the school. The last line is bold too but stays plain: bold alone makes no heading.
  EXPECT_EQ(
      *DOCXText(archive({{"word/document.xml", document(bold("Experiência") + row(paragraph("mar/2019 – atual"), job) +
                                                        row(job, paragraph("2016 a 2019")) + row(bold("Idiomas"), job) +
                                                        bold("Caixa, 2012."))}})),
      "###### Experiência\nmar/2019 – atual\tColégio Sul\nProfessora\nColégio Sul\t2016 a 2019\nProfessora\n"
      "###### Idiomas\nColégio Sul\nProfessora\nCaixa, 2012.\n");
}

TEST(Extract, SurvivesHostileWordDocuments) {
  const auto with = [](std::string body, std::string before = "") {
    return archive({{"word/document.xml", document(body, before)}});
  };
  EXPECT_THAT(refusal("cv.docx", "no archive at all"), HasSubstr("could not read DOCX: "));
  EXPECT_EQ(refusal("cv.docx", archive({{"word/other.xml", "x"}})),
            "could not read DOCX: word/document.xml is missing");
  EXPECT_THAT(refusal("cv.docx", with("<x:p>")), HasSubstr("could not read DOCX: "));
  // The entity points to a file outside the document. The words after it have exactly 20 letters,
  // so too little text cannot be the reason for the refusal.
  const std::string secret = "<!DOCTYPE d [<!ENTITY e SYSTEM \"file:///etc/passwd\">]>";
  EXPECT_THAT(refusal("cv.docx", with(paragraph("&e; and twenty more letters"), secret)), HasSubstr("entities"));
  std::string laughs = "<!DOCTYPE d [<!ENTITY a0 \"ha ha ha ha\">";
  // Each of the eleven levels repeats the one below eight times: written out, a11 would be 8^11,
  // about 8.6 billion, copies of a0.
  for (int i = 1; i < 12; ++i)
    laughs += fmt::format("<!ENTITY a{} \"&a{};&a{};&a{};&a{};&a{};&a{};&a{};&a{};\">", i, i - 1, i - 1, i - 1, i - 1,
                          i - 1, i - 1, i - 1, i - 1);
  EXPECT_THAT(refusal("cv.docx", with(paragraph("&a11;"), laughs + "]>")), HasSubstr("could not read DOCX: "));
  // 20,000 paragraphs of 4,000 blanks are 80 MB that pack into very little, so the size of the
  // archive says nothing about the cost.
  std::string bomb;
  for (int i = 0; i < 20'000; ++i) bomb += paragraph(std::string(4'000, ' '));
  EXPECT_THAT(refusal("cv.docx", with(bomb)), HasSubstr("it unpacks to more than any résumé has"));
  // A reader that calls itself for each level could run out of stack here.
  std::string deep;
  for (int i = 0; i < 100'000; ++i) deep += "<x:p>";
  EXPECT_THAT(refusal("cv.docx", with(deep)), HasSubstr("could not read DOCX: "));
  // Each table would be taken apart as often as it is nested.
  std::string tables, ends;
  for (int i = 0; i < 60; ++i) {
    tables += "<x:tbl><x:tr><x:tc>";
    ends += "</x:tc></x:tr></x:tbl>";
  }
  // This is about 1.8 MB of markup if read once, but about 108 MB if gone through for each of the
  // 60 tables.
  std::string lines;
  for (int i = 0; i < 50'000; ++i) lines += paragraph("Ana");
  EXPECT_THAT(refusal("cv.docx", with(tables + lines + ends)), HasSubstr("it unpacks to more than any résumé has"));
}

// Bitmap fonts of TeX name no letters, only places in its own table.
TEST(Extract, ReadsBitmapFontsOfTeX) {
  std::string names, shapes;
  for (int place = 0; place < 128; ++place) {
    names += fmt::format("/a{}", place);
    shapes += fmt::format("/a{} 5 0 R", place);
  }
  std::string widths;
  for (int place = 0; place < 128; ++place) widths += "500 ";
  // All 128 places draw this same filled box, so neither shapes nor widths tell one letter from
  // another.
  const std::string shape = "500 0 0 0 400 700 d1 0 0 400 700 re f",
                    page = "BT /F 10 Tf 50 700 Td <5368651E656C6420323031392015203230323120456E67696E656572> Tj ET";
  // The lengths are taken from the strings, so both streams can be edited freely. There is no
  // cross-reference table: the reader has to find the objects by itself.
  const std::string file = fmt::format(
      "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj\n"
      "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 800]/Contents 4 0 R/Resources<</Font<</F 6 0 R>>>>>>endobj\n"
      "4 0 obj<</Length {}>>stream\n{}\nendstream endobj\n5 0 obj<</Length {}>>stream\n{}\nendstream endobj\n"
      "6 0 obj<</Type/Font/Subtype/Type3/FontBBox[0 0 500 700]/FontMatrix[.001 0 0 .001 0 0]/FirstChar 0/LastChar 127"
      "/Widths[{}]/CharProcs<<{}>>/Encoding<</Type/Encoding/Differences[0 {}]>>>>endobj\ntrailer<</Root 1 0 R/Size "
      "7>>\n"
      "%%EOF",
      page.size(), page, shape.size(), shape, widths, shapes, names);
  const auto read = text("cv.pdf", file);
  ASSERT_TRUE(read) << read.error().text();
  EXPECT_EQ(*read, "Sheffield 2019 – 2021 Engineer");
}

TEST(Extract, SurvivesHostilePdfFiles) {
  EXPECT_EQ(refusal("cv.pdf", "%PDF-1.7 and then nothing"), "could not read PDF: it is damaged, or no PDF at all");
  EXPECT_EQ(refusal("cv.pdf", ""), "could not read PDF: it is damaged, or no PDF at all");
  // A locked file must be told from a damaged one, since the user can do something about it.
  EXPECT_EQ(refusal("cv.pdf", *files::read(QUILLON_TEST_DATA "/locked.pdf")),
            "could not read PDF: it needs a password");
  // A page tree that contains itself.
  const std::string loop =
      "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Count 9/Kids[2 0 R 2 0 R]>>endobj\n"
      "trailer<</Root 1 0 R/Size 3>>\n%%EOF";
  // Only a refusal is asked for, whatever its reason.
  EXPECT_FALSE(text("cv.pdf", loop));
  // PDFText checks the context before it looks at the result of the run, so cancelling wins over
  // the complaint about a damaged file. It is called directly because text() makes a context of
  // its own.
  const Context cancelled;
  cancelled.cancel();
  EXPECT_TRUE(PDFText(cancelled, "%PDF").error().is(ErrCancelled));
}

}  // namespace
}  // namespace quillon::render
