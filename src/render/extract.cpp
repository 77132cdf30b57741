#include "render/extract.h"

#include <glib.h>

#include "base/pattern.h"
#include "base/process.h"
#include "base/task.h"
#include "base/text.h"

namespace quillon::render {
namespace {

constexpr size_t LeastText = 20;         // bytes, white space not counted
constexpr size_t FileLimit = 256 << 20;  // no résumé, but perhaps a film that was picked by mistake
constexpr size_t TextLimit = 64 << 20;
constexpr Duration PDFLimit = 30s;
constexpr std::string_view PDFProgram = "quillon-pdf-text";

// Beside this program, or where the build leaves it.
std::string pdfProgram() {
  std::error_code error;
  const auto folder = files::fs::read_symlink("/proc/self/exe", error).parent_path();
  for (const auto& place : {folder / PDFProgram, folder.parent_path() / "render" / PDFProgram})
    if (files::isRegular(place)) return place.string();
  return (folder / PDFProgram).string();
}

// Letters with their accents in one sign, as people type them: LaTeX and some phones write "Formac\u0327a\u0303o".
std::string composed(const std::string& written) {
  static const Pattern dotless("ı([\u0300-\u030C])");  // LaTeX takes the dot away to make room
  const std::string text = dotless.replaceAll(written, [](const Match& match) { return fmt::format("i{}", match[1]); });
  char* whole = g_utf8_normalize(text.data(), gssize(text.size()), G_NORMALIZE_NFC);
  const Finally freed([&] { g_free(whole); });
  return whole ? whole : text;
}

}  // namespace

std::string Clean(std::string_view text) {
  static const Pattern blanks("[ \t]+\n"), emptyLines("\n{3,}"),
      // Signs that only the document's own font can show: at the start of a line they are bullets, as Word and LaTeX
      // write them, anywhere else little pictures.
      bullet(R"((?m)^([ \t]*)[\p{Co}\x{01}-\x{08}\x{0e}-\x{1f}\x{7f}-\x{9f}][ \t]*)"),
      picture(R"([\p{Co}\x{01}-\x{08}\x{0e}-\x{1f}\x{7f}-\x{9f}])");
  std::string plain = text::replaceAll(text::replaceAll(text, "\r\n", "\n"), "\r", "\n");
  plain = text::replaceAll(plain, "\u00a0", " ");
  std::erase(plain, '\0');
  plain = picture.replaceAll(bullet.replaceAll(plain, [](const Match& match) { return fmt::format("{}• ", match[1]); }),
                             " ");
  plain = emptyLines.replaceAll(blanks.replaceAll(plain, "\n"), "\n\n");
  return composed(std::string(text::trim(plain)));
}

Result<std::string> PDFText(const Context& context, std::string_view bytes) {
  const Context limit = context.withTimeout(PDFLimit);
  const auto output = run(limit, {.Program = pdfProgram()}, bytes, TextLimit);
  TRY(context.check());
  const auto broken = [](const Error& cause) {
    return i18n::Errorf("could not read PDF: {}", "não foi possível ler o PDF: {}", cause);
  };
  if (!output) return broken(output.error());
  if (output->Status == 0) return output->Out;
  if (output->Status == 3) return broken(Error(i18n::T("it needs a password", "ele pede uma senha")));
  if (output->Status == 2)
    return broken(Error(i18n::T("it is damaged, or no PDF at all", "está danificado ou nem é um PDF")));
  return broken(
      Error(i18n::Sprintf("the reader failed on it (status {})", "o leitor falhou (status {})", output->Status)));
}

Result<std::string> Extract(const Context& context, std::string_view name, std::string_view bytes) {
  const size_t slash = name.rfind('/');
  const std::string_view base = slash == name.npos ? name : name.substr(slash + 1);
  const size_t dot = base.rfind('.');
  const std::string kind = text::lower(dot == base.npos ? "" : base.substr(dot));
  std::string raw;
  if (kind == ".pdf") {
    raw = TRY(PDFText(context, bytes));
  } else if (kind == ".docx") {
    raw = TRY(DOCXText(bytes));
  } else if (kind == ".txt" || kind == ".md") {
    if (!text::valid(bytes)) return i18n::Errorf("{} is not UTF-8 text", "{} não é texto UTF-8", name);
    raw = text::withoutPrefix(bytes, "\xEF\xBB\xBF");
  } else {
    return i18n::Errorf("unsupported file type {} (use PDF, DOCX, TXT or MD)",
                        "tipo de arquivo não suportado {} (use PDF, DOCX, TXT ou MD)", text::quoted(kind));
  }
  std::string clean = Clean(raw);
  size_t written = 0;
  for (const auto word : text::fields(clean)) written += word.size();
  if (written < LeastText) return fail(ErrNoText);
  return clean;
}

Result<std::string> ExtractFile(const Context& context, const files::fs::path& path) {
  const std::string bytes = TRY(files::read(path, FileLimit));
  return Extract(context, path.filename().string(), bytes);
}

}  // namespace quillon::render
