#pragma once
// The report of a fault, as it is stored and sent, and what keeps personal data and secrets out of it. The Quillon
// service accepts reports by the same rules. A namespace of its own, because `crash::Report` is what one does with a
// fault.
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::crashreport {

inline constexpr std::string_view KindPanic = "panic";  // an exception that reached the border of a task
inline constexpr std::string_view KindFatal = "fatal";  // what ended an earlier run of the program
inline constexpr std::string_view KindFrontend = "frontend";
inline constexpr std::string_view KindBreakage = "breakage";  // a site's form that isn't what its recipe says
inline constexpr std::string_view KindRunError = "run_error";

struct Report {
  std::string InstallID, Version, OS, Arch, Kind, Context, Message, Stack;
  std::vector<std::string> Logs;
  Time OccurredAt;
  std::string Fingerprint;  // equal for faults that are the same one

  static void fields(auto& self, auto&& field) {
    field("installId", self.InstallID);
    field("version", self.Version);
    field("os", self.OS);
    field("arch", self.Arch);
    field("kind", self.Kind);
    field("context", self.Context, json::omitEmpty);
    field("message", self.Message);
    field("stack", self.Stack);
    field("logs", self.Logs, json::omitEmpty);
    field("occurredAt", self.OccurredAt);
    field("fingerprint", self.Fingerprint, json::omitEmpty);
  }
  bool operator==(const Report&) const = default;

  // What whoever receives reports asks of them; the failure names every broken rule.
  Result<void> Validate() const;
  // Cuts the texts to the lengths that Validate allows, never through a character.
  void Truncate();
  // Scrubs message, stack, context and log lines.
  void Scrub(std::span<const std::string> literals);
};

// The text without secrets and personal data: tokens, keys, passwords, e-mail addresses, home folders, the queries of
// addresses, and every literal of at least three characters, whatever its letter case.
std::string Scrub(std::string_view text, std::span<const std::string> literals = {});

// 64 hexadecimal digits, from what stays the same when a fault happens again.
std::string Fingerprint(std::string_view kind, std::string_view message, std::string_view stack);

}  // namespace quillon::crashreport
