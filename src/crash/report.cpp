#include "crash/report.h"

#include "base/text.h"

namespace quillon::crashreport {
namespace {

constexpr size_t leastInstallID = 8, mostInstallID = 64, mostVersion = 64, mostContext = 128, mostMessage = 4096,
                 mostStack = 131'072, mostLogs = 200, mostLogLine = 1024, mostFingerprint = 64;
constexpr std::string_view kinds[] = {KindPanic, KindFatal, KindFrontend, KindBreakage, KindRunError};

bool printable(std::string_view value) {
  return text::valid(value) &&
         std::ranges::all_of(value, [](char c) { return static_cast<unsigned char>(c) >= 32 && c != 127; });
}
bool platformName(std::string_view value) {
  return !value.empty() && value.size() <= 16 && std::ranges::all_of(value, [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
  });
}
bool fits(std::string_view value, size_t most) { return value.size() <= most && text::valid(value); }

void cut(std::string& value, size_t most) {
  if (!text::valid(value)) value = text::repaired(value);
  value.resize(text::firstBytes(value, most).size());
}

}  // namespace

Result<void> Report::Validate() const {
  std::vector<std::string> wrong;
  const bool idGood = InstallID.size() >= leastInstallID && InstallID.size() <= mostInstallID &&
                      std::ranges::all_of(InstallID, [](char c) {
                        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-';
                      });
  if (!idGood)
    wrong.push_back(fmt::format("installId must be {} to {} letters, digits or dashes", leastInstallID, mostInstallID));
  if (Version.empty() || Version.size() > mostVersion || !printable(Version))
    wrong.push_back(fmt::format("version must be 1 to {} printable characters", mostVersion));
  if (!platformName(OS)) wrong.emplace_back("os is invalid");
  if (!platformName(Arch)) wrong.emplace_back("arch is invalid");
  if (std::ranges::find(kinds, Kind) == std::end(kinds))
    wrong.push_back("kind must be one of " + text::join(kinds, ", "));
  if (Context.size() > mostContext || !printable(Context))
    wrong.push_back(fmt::format("context must be at most {} printable characters", mostContext));
  if (text::isBlank(Message) && text::isBlank(Stack)) wrong.emplace_back("message or stack is required");
  if (!fits(Message, mostMessage))
    wrong.push_back(fmt::format("message must be valid UTF-8 of at most {} bytes", mostMessage));
  if (!fits(Stack, mostStack)) wrong.push_back(fmt::format("stack must be valid UTF-8 of at most {} bytes", mostStack));
  if (Logs.size() > mostLogs) wrong.push_back(fmt::format("at most {} log lines", mostLogs));
  if (!std::ranges::all_of(Logs, [](const std::string& line) { return fits(line, mostLogLine); }))
    wrong.push_back(fmt::format("log lines must be valid UTF-8 of at most {} bytes", mostLogLine));
  if (Fingerprint.size() > mostFingerprint) wrong.emplace_back("fingerprint is too long");
  if (!wrong.empty()) return fail("{}", text::join(wrong, "; "));
  return {};
}

void Report::Truncate() {
  cut(Version, mostVersion);
  cut(Context, mostContext);
  cut(Message, mostMessage);
  cut(Stack, mostStack);
  if (Logs.size() > mostLogs) Logs.erase(Logs.begin(), Logs.end() - ptrdiff_t(mostLogs));
  for (std::string& line : Logs) cut(line, mostLogLine);
}

void Report::Scrub(std::span<const std::string> literals) {
  for (std::string* value : {&Message, &Stack, &Context}) *value = crashreport::Scrub(*value, literals);
  for (std::string& line : Logs) line = crashreport::Scrub(line, literals);
}

}  // namespace quillon::crashreport
