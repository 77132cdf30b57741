/*
 * Checks that a path names a document inside one folder, then hands it to xdg-open. The path is
 * tested as text before the file is looked up, and again as a real path with its links resolved.
 * OpenPath waits briefly for the opener to fail, and leaves one that runs longer to a background
 * task.
 */
#include "app/documents.h"

#include "base/process.h"
#include "base/text.h"

namespace quillon::app {
namespace {

namespace fs = files::fs;

// Below the folder, by the path's text alone: no empty, "." or ".." element.
bool within(std::string_view folder, std::string_view path) {
  // The slash at the end keeps "/a/filesx/b" from counting as a path below "/a/files".
  const std::string prefix = std::string(text::trimRightOf(folder, "/")) + "/";
  if (!path.starts_with(prefix) || path.size() == prefix.size()) return false;
  for (const auto element : text::split(path.substr(prefix.size()), "/"))
    if (element.empty() || element == "." || element == "..") return false;
  return true;
}

}  // namespace

Result<fs::path> FileInside(const fs::path& folder, std::string_view path) {
  static constexpr std::string_view kinds[] = {".pdf", ".docx", ".png", ".txt", ".md"};
  path = text::trim(path);
  if (!path.starts_with("/")) return fail(ErrForeignFile);
  std::error_code error;
  const fs::path real = fs::canonical(folder, error);
  if (error) return fail(ErrForeignFile);
  const fs::path clean = fs::path(path).lexically_normal();
  // The folder may be reached by a link, so the path may begin with its given name or its real
  // one. A path outside is refused here, before the answer could tell whether such a file exists.
  if (!within(folder.lexically_normal().native(), clean.native()) && !within(real.native(), clean.native()))
    return fail(ErrForeignFile);
  const fs::path file = fs::canonical(clean, error);
  if (error)
    return i18n::Errorf("file not found: {}", "arquivo não encontrado: {}", fs::path(path).filename().string());
  // A link in the folder passes the test above by its own name; only here does its target count.
  if (!within(real.native(), file.native())) return fail(ErrForeignFile);
  // This is the extension of the link's target, in lower case: "Letter.PDF" passes, and a link
  // "a.pdf" to "run.sh" doesn't.
  if (std::ranges::find(kinds, text::lower(file.extension().string())) == std::end(kinds)) return fail(ErrForeignFile);
  if (!fs::is_regular_file(file, error)) return fail(ErrForeignFile);
  return file;
}

Result<void> Documents::OpenPath(std::string path) {
  // Core::Store takes no pass from the gate, so this also works once the gate refuses calls.
  const store::Store& store = *TRY(core_.Store());
  const fs::path file = TRY(FileInside(Folder(store), path));
  auto started = Process::start({.Program = "xdg-open", .Arguments = {file.string()}});
  if (!started) return fail("open {}: {}", file.filename().string(), started.error());
  // It ends at once when there is no program to show the file, and may stay as long as that program does.
  const auto process = std::make_shared<Process>(std::move(*started));
  // No status after three seconds means that the opener still runs. It counts as 0 here, and the
  // task below goes on waiting.
  if (const auto status = process->wait(life_.withTimeout(3s)); status.value_or(0) != 0)
    return i18n::Errorf("no program on this computer opens it", "nenhum programa deste computador abre esse arquivo");
  else if (status)
    return {};
  // The task shares the process, which therefore outlives this call. The destructor cancels life_
  // to end the wait.
  opened_.run("open document", [this, process] {
    (void)process->wait(life_);
    process->release();
  });
  return {};
}

}  // namespace quillon::app
