#include "base/digest.h"
#include "base/pattern.h"
#include "base/text.h"
#include "crash/report.h"

namespace quillon::crashreport {
namespace {

constexpr size_t mostFrames = 8;

// The first line, numbers and addresses as "N".
std::string normalised(std::string_view message) {
  static const Pattern number(R"re(0x[0-9a-fA-F]+|\d+)re");
  message = text::trim(message);
  message = message.substr(0, message.find_first_of("\r\n"));
  const std::string same = text::repaired(number.replaceAll(message, "N"));
  return std::string(text::firstBytes(same, 200));
}

// A run's errors differ in the posting they met; what groups them is the board.
std::string withoutPosting(std::string_view message) {
  static const Pattern address(R"re((?i)\b[a-z][a-z0-9+.-]*://([^/\s"'<>()\[\]{}]+)[^\s"'<>()\[\]{}]*)re");
  static const Pattern uuid(R"re((?i)\b[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}\b)re");
  static const Pattern job(R"re(\b([a-z_]+:[^\s:]+):[^\s:]+)re");
  const auto first = [](const Match& match) { return std::string(match[1]); };
  return job.replaceAll(uuid.replaceAll(address.replaceAll(message, first), "UUID"), first);
}

// The functions of the failing thread: a dump has a header line "thread 7 [failed]:" for each thread, the failing one
// first, and under it each function with its arguments, followed by an indented line that says where.
std::vector<std::string> threadFrames(std::string_view stack) {
  static const Pattern startedBy(R"re( in thread \d+$)re");
  static constexpr std::string_view uninteresting[] = {"__", "std.", "panic", "quillon.crash.", "testing."};
  std::vector<std::string> frames;
  bool inside = false;
  for (std::string_view line : text::split(stack, "\n")) {
    if (frames.size() == mostFrames) break;
    line = text::trimRightOf(line, "\r\n");
    if (line.starts_with("thread ")) {
      if (!frames.empty()) break;
      inside = true;
      continue;
    }
    if (!inside) continue;
    if (text::isBlank(line)) {
      if (!frames.empty()) break;
      continue;
    }
    if (line.front() == ' ' || line.front() == '\t') continue;
    line = text::withoutPrefix(line, "created by ");
    if (const auto suffix = startedBy.find(line)) line = line.substr(0, suffix->start);
    if (line.ends_with(')')) {
      int depth = 0;
      for (size_t at = line.size(); at-- > 0;) {
        depth += line[at] == ')' ? 1 : line[at] == '(' ? -1 : 0;
        if (depth != 0) continue;
        line = line.substr(0, at);
        break;
      }
    }
    if (line.empty() || std::ranges::any_of(uninteresting, [&](auto prefix) { return line.starts_with(prefix); }))
      continue;
    frames.emplace_back(line);
  }
  return frames;
}

// The functions of an error in the interface, as the browsers write them: "at f (file:1:2)", "at file:1:2",
// "f@file:1:2".
std::vector<std::string> frontendFrames(std::string_view stack) {
  static const Pattern frame(
      R"re(^\s*(?:at\s+)?(?:(?:async\s+)?([^\s@(]+)\s*\(|([^\s@(]*)@)?\(?([^\s()]+?)(?::\d+)?(?::\d+)?\)?\s*$)re");
  static const Pattern contentHash(R"re([-.][A-Za-z0-9_-]{8,}(\.[a-z]+)$)re");
  std::vector<std::string> frames;
  for (std::string_view line : text::split(stack, "\n")) {
    if (frames.size() == mostFrames) break;
    line = text::trim(line);
    if (line.empty()) continue;
    const auto match = frame.find(line);
    if (!match) continue;
    const std::string function = std::string((*match)[1]) + std::string((*match)[2]);
    const std::string_view location = (*match)[3];
    if (function.empty() && location.find_first_of("/.") == location.npos) continue;
    const std::string file = contentHash.replaceAll(location.substr(location.rfind('/') + 1),
                                                    [](const Match& hash) { return std::string(hash[1]); });
    frames.emplace_back(text::trim(function + " " + file));
  }
  return frames;
}

}  // namespace

std::string Fingerprint(std::string_view kind, std::string_view message, std::string_view stack) {
  std::vector<std::string> lines{std::string(kind)};
  if (kind == KindBreakage) {
    lines.push_back(normalised(message));
  } else if (kind == KindRunError) {
    lines.push_back(normalised(withoutPosting(message)));
  } else {
    const auto frames = kind == KindFrontend ? frontendFrames(stack) : threadFrames(stack);
    if (kind == KindFrontend || frames.empty()) lines.push_back(normalised(message));
    lines.insert(lines.end(), frames.begin(), frames.end());
  }
  return sha256Hex(text::join(lines, "\n"));
}

}  // namespace quillon::crashreport
