/*
 * Keeps a small set of JSON files in one folder and joins them into one text. Saving writes a new
 * file and then removes what the shared listing puts after the fifth; collecting walks the same
 * listing, so both see one order. Age is read from the file name alone, so the form of the name
 * has to fit the sort.
 */
#include "linkedin/diagnostics.h"

#include <algorithm>

#include "base/text.h"

namespace quillon::linkedin {
namespace {

constexpr size_t kept = 5;
constexpr std::string_view prefix = "linkedin-", suffix = ".json";

// The newest first: the time stands last in the name, and in a form that sorts.
std::vector<files::fs::path> all(const files::fs::path& folder) {
  std::vector<files::fs::path> found;
  std::error_code error;
  for (const auto& entry : files::fs::directory_iterator(folder, error))
    if (const std::string name = entry.path().filename().string(); name.starts_with(prefix) && name.ends_with(suffix))
      found.push_back(entry.path());
  std::ranges::sort(found, std::greater(), [](const files::fs::path& path) {
    const std::string name = path.filename().string();
    return std::pair(std::string(text::cutLast(name, "-").after), name);
  });
  return found;
}

}  // namespace

Result<files::fs::path> SaveDiagnostic(const files::fs::path& folder, const Diagnostic& diagnostic) {
  TRY(files::makeFolders(folder, 0700));
  std::string time = diagnostic.At.fixed();
  // A "-" left inside the time would make the listing cut the name there and sort by the rest.
  std::erase_if(time, [](char c) { return c == '-' || c == ':' || c == '.'; });
  const auto path = folder / fmt::format("{}{}-{}{}", prefix, diagnostic.What, time, suffix);
  TRY(files::writeAtomic(path, json::writeIndented(diagnostic), 0600));
  const auto files = all(folder);
  for (size_t i = kept; i < files.size(); ++i) TRY(files::remove(files[i]));
  return path;
}

Result<Collected> Diagnostics(const files::fs::path& folder) {
  std::vector<json::Raw> readable;
  // A file that can't be read or isn't JSON is passed over, and the count leaves it out too.
  for (const auto& path : all(folder))
    if (const auto text = files::read(path); text && json::read<json::Value>(*text)) readable.push_back({*text});
  if (readable.empty()) return Collected{};
  json::Writer out;
  out.open('{');
  out.member("quillonLinkedInDiagnostics", readable);
  out.close('}');
  return Collected{std::move(out.out), int64_t(readable.size())};
}

}  // namespace quillon::linkedin
