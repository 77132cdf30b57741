#pragma once
// The plain text of a résumé file that the user picked: PDF, DOCX, plain text or Markdown. The file may be damaged or
// made to do harm: it costs an error, never the program.
#include "base/context.h"
#include "base/files.h"
#include "i18n/i18n.h"

namespace quillon::render {

// Too little text for a résumé, as a scanned page has.
inline const Error ErrNoText = i18n::E(
    "no text found in the file: it looks like a scanned image; export a text-based PDF or upload a DOCX instead",
    "nenhum texto encontrado no arquivo: parece uma imagem escaneada; exporte um PDF com texto ou envie um DOCX");

Result<std::string> ExtractFile(const Context& context, const files::fs::path& path);
// The name tells the kind of file and stands in messages.
Result<std::string> Extract(const Context& context, std::string_view name, std::string_view bytes);

// Plain line ends, no blanks before them, at most one empty line in a row, bullets that every font has.
std::string Clean(std::string_view text);
// The raw text of the pages, in the order in which the document writes it. Read by a program of its own, because a
// malformed file can end the process that reads it.
Result<std::string> PDFText(const Context& context, std::string_view bytes);
// The raw text of headers, body and footers. Headings and items of lists are marked as in Markdown, with "# " and "• ".
Result<std::string> DOCXText(std::string_view bytes);

}  // namespace quillon::render
