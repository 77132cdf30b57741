/*
 * Keeps the XML of the package as compile-time strings, some complete and some as formats to be
 * filled. They depend on one another by name and number: content types and relationships name the
 * paths of the parts, the bullet style names a list of the numbering, and the paragraphs built
 * elsewhere name the style ids. Whoever changes a path or an id has to change it in each of these
 * places.
 */
#pragma once
// The parts of a Word document that are the same in every one. Word refuses or ignores elements in another order.
#include <string_view>

namespace quillon::render {

// clang-format off
#define QUILLON_XML "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n"
// A macro, because only literals join with their neighbours into one string. The reader of Word
// documents compares namespaces with it too, so a change here affects reading as well as writing.
#define QUILLON_W "http://schemas.openxmlformats.org/wordprocessingml/2006/main"
// Serves as a namespace by itself and as the start of relationship types, which add their own
// slash, as in "/styles".
#define QUILLON_R "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
// Ends in a slash, unlike the one above, so what follows must not begin with one.
#define QUILLON_PACKAGE "http://schemas.openxmlformats.org/package/2006/"
// Ends in a dot; the kind of the part follows directly.
#define QUILLON_TYPE "application/vnd.openxmlformats-officedocument."

// The defaults go by file extension and cover the relationship parts. Each other part needs an
// override, or it would count as plain XML. Paths begin with a slash here, while the names in the
// archive don't.
inline constexpr std::string_view ContentTypes =
    QUILLON_XML "<Types xmlns=\"" QUILLON_PACKAGE "content-types\">"
    "<Default Extension=\"rels\" ContentType=\"application/vnd.openxmlformats-package.relationships+xml\"/>"
    "<Default Extension=\"xml\" ContentType=\"application/xml\"/>"
    "<Override PartName=\"/word/document.xml\" ContentType=\"" QUILLON_TYPE "wordprocessingml.document.main+xml\"/>"
    "<Override PartName=\"/word/styles.xml\" ContentType=\"" QUILLON_TYPE "wordprocessingml.styles+xml\"/>"
    "<Override PartName=\"/word/numbering.xml\" ContentType=\"" QUILLON_TYPE "wordprocessingml.numbering+xml\"/>"
    "<Override PartName=\"/docProps/core.xml\" ContentType=\"application/vnd.openxmlformats-package.core-properties+xml\"/>"
    "<Override PartName=\"/docProps/app.xml\" ContentType=\"" QUILLON_TYPE "extended-properties+xml\"/>"
    "</Types>";

// Where a reader of the package starts: rId1 leads to the main document. Targets are relative to
// the root of the package. Ids count within one part only, so rId1 can mean something else in
// DocumentRelationships.
inline constexpr std::string_view PackageRelationships =
    QUILLON_XML "<Relationships xmlns=\"" QUILLON_PACKAGE "relationships\">"
    "<Relationship Id=\"rId1\" Type=\"" QUILLON_R "/officeDocument\" Target=\"word/document.xml\"/>"
    "<Relationship Id=\"rId2\" Type=\"" QUILLON_PACKAGE "relationships/metadata/core-properties\" Target=\"docProps/core.xml\"/>"
    "<Relationship Id=\"rId3\" Type=\"" QUILLON_R "/extended-properties\" Target=\"docProps/app.xml\"/>"
    "</Relationships>";

inline constexpr std::string_view ExtendedProperties =
    QUILLON_XML "<Properties xmlns=\"http://schemas.openxmlformats.org/officeDocument/2006/extended-properties\">"
    "<Application>quillon</Application></Properties>";

// Letter sizes are in half points (21 is 10.5 points), paragraph spacing in twentieths of a point
// (40 is 2 points), and an automatic line height in 240ths of a line (264 is 1.1 lines). Docx
// relies on details here: it undoes the bold and the keepNext of Heading2 where they don't fit,
// and it measures contact lines by the default size. The names "heading 1" and "List Bullet" are
// Word's own, and the reader of documents recognises headings and lists by such names.
inline constexpr std::string_view Styles =
    QUILLON_XML "<w:styles xmlns:w=\"" QUILLON_W "\">"
    "<w:docDefaults><w:rPrDefault><w:rPr>"
    "<w:rFonts w:ascii=\"Calibri\" w:hAnsi=\"Calibri\" w:eastAsia=\"Calibri\" w:cs=\"Calibri\"/>"
    "<w:color w:val=\"1D1D1F\"/><w:sz w:val=\"21\"/><w:szCs w:val=\"21\"/><w:lang w:val=\"en-US\"/>"
    "</w:rPr></w:rPrDefault><w:pPrDefault><w:pPr><w:spacing w:after=\"0\" w:line=\"264\" w:lineRule=\"auto\"/></w:pPr></w:pPrDefault>"
    "</w:docDefaults>"
    "<w:style w:type=\"paragraph\" w:default=\"1\" w:styleId=\"Normal\"><w:name w:val=\"Normal\"/><w:qFormat/></w:style>"
    "<w:style w:type=\"character\" w:default=\"1\" w:styleId=\"DefaultParagraphFont\"><w:name w:val=\"Default Paragraph Font\"/>"
    "<w:uiPriority w:val=\"1\"/><w:semiHidden/><w:unhideWhenUsed/></w:style>"
    "<w:style w:type=\"paragraph\" w:styleId=\"Title\"><w:name w:val=\"Title\"/><w:basedOn w:val=\"Normal\"/><w:next w:val=\"Normal\"/><w:qFormat/>"
    "<w:pPr><w:spacing w:after=\"40\"/></w:pPr>"
    "<w:rPr><w:b/><w:bCs/><w:color w:val=\"111111\"/><w:sz w:val=\"42\"/><w:szCs w:val=\"42\"/></w:rPr></w:style>"
    "<w:style w:type=\"paragraph\" w:styleId=\"Heading1\"><w:name w:val=\"heading 1\"/><w:basedOn w:val=\"Normal\"/><w:next w:val=\"Normal\"/><w:qFormat/>"
    "<w:pPr><w:keepNext/><w:keepLines/><w:pBdr><w:bottom w:val=\"single\" w:sz=\"6\" w:space=\"1\" w:color=\"9FB0C3\"/></w:pBdr>"
    "<w:spacing w:before=\"260\" w:after=\"80\"/><w:outlineLvl w:val=\"0\"/></w:pPr>"
    "<w:rPr><w:b/><w:bCs/><w:caps/><w:color w:val=\"2F4A68\"/><w:spacing w:val=\"16\"/><w:sz w:val=\"21\"/><w:szCs w:val=\"21\"/></w:rPr></w:style>"
    "<w:style w:type=\"paragraph\" w:styleId=\"Heading2\"><w:name w:val=\"heading 2\"/><w:basedOn w:val=\"Normal\"/><w:next w:val=\"Normal\"/><w:qFormat/>"
    "<w:pPr><w:keepNext/><w:keepLines/><w:spacing w:before=\"140\" w:after=\"30\"/><w:outlineLvl w:val=\"1\"/></w:pPr>"
    "<w:rPr><w:b/><w:bCs/><w:sz w:val=\"21\"/><w:szCs w:val=\"21\"/></w:rPr></w:style>"
    "<w:style w:type=\"paragraph\" w:styleId=\"ListBullet\"><w:name w:val=\"List Bullet\"/><w:basedOn w:val=\"Normal\"/><w:qFormat/>"
    "<w:pPr><w:numPr><w:numId w:val=\"1\"/></w:numPr><w:spacing w:after=\"30\"/></w:pPr></w:style>"
    "<w:style w:type=\"character\" w:styleId=\"Hyperlink\"><w:name w:val=\"Hyperlink\"/><w:basedOn w:val=\"DefaultParagraphFont\"/><w:unhideWhenUsed/>"
    "<w:rPr><w:color w:val=\"2F4A68\"/></w:rPr></w:style>"
    "</w:styles>";

// The abstract list describes the look, and list 1 makes it usable by paragraphs; Word wants them
// in this order. Only level 0 exists. The text starts at 360 and the bullet hangs 240 before it,
// at 120, which is 18 and 6 points from the edge.
inline constexpr std::string_view Numbering =
    QUILLON_XML "<w:numbering xmlns:w=\"" QUILLON_W "\">"
    "<w:abstractNum w:abstractNumId=\"0\"><w:multiLevelType w:val=\"singleLevel\"/><w:lvl w:ilvl=\"0\"><w:start w:val=\"1\"/>"
    "<w:numFmt w:val=\"bullet\"/><w:lvlText w:val=\"•\"/><w:lvlJc w:val=\"left\"/>"
    "<w:pPr><w:ind w:left=\"360\" w:hanging=\"240\"/></w:pPr>"
    "<w:rPr><w:rFonts w:ascii=\"Calibri\" w:hAnsi=\"Calibri\"/></w:rPr></w:lvl></w:abstractNum>"
    "<w:num w:numId=\"1\"><w:abstractNumId w:val=\"0\"/></w:num></w:numbering>";

// The rest are formats. Here the links' relationships follow, numbered from 3.
inline constexpr std::string_view DocumentRelationships =
    QUILLON_XML "<Relationships xmlns=\"" QUILLON_PACKAGE "relationships\">"
    "<Relationship Id=\"rId1\" Type=\"" QUILLON_R "/styles\" Target=\"styles.xml\"/>"
    "<Relationship Id=\"rId2\" Type=\"" QUILLON_R "/numbering\" Target=\"numbering.xml\"/>{}</Relationships>";
// Takes the number of the id, then the address, which must come escaped because it stands in an
// attribute. Without the external mode the address would be taken for a part inside the package.
inline constexpr std::string_view LinkRelationship =
    "<Relationship Id=\"rId{}\" Type=\"" QUILLON_R "/hyperlink\" Target=\"{}\" TargetMode=\"External\"/>";

// Title, creator, and the time twice.
inline constexpr std::string_view CoreProperties =
    QUILLON_XML "<cp:coreProperties xmlns:cp=\"" QUILLON_PACKAGE "metadata/core-properties\" "
    "xmlns:dc=\"http://purl.org/dc/elements/1.1/\" xmlns:dcterms=\"http://purl.org/dc/terms/\" "
    "xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\">"
    "<dc:title>{}</dc:title><dc:creator>{}</dc:creator>"
    "<dcterms:created xsi:type=\"dcterms:W3CDTF\">{}</dcterms:created>"
    "<dcterms:modified xsi:type=\"dcterms:W3CDTF\">{}</dcterms:modified></cp:coreProperties>";

// The paragraphs, then the page's width and height.
inline constexpr std::string_view MainDocument =
    QUILLON_XML "<w:document xmlns:w=\"" QUILLON_W "\" xmlns:r=\"" QUILLON_R "\"><w:body>{}"
    "<w:sectPr><w:pgSz w:w=\"{}\" w:h=\"{}\"/>"
    "<w:pgMar w:top=\"792\" w:right=\"1008\" w:bottom=\"792\" w:left=\"1008\" w:header=\"0\" w:footer=\"0\" w:gutter=\"0\"/>"
    "</w:sectPr></w:body></w:document>";
// clang-format on

}  // namespace quillon::render
