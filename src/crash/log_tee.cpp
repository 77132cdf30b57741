/*
 * Sends each log line, without the contents of failed messages, to the ring and to an inner sink,
 * and turns fatal ones into crash reports.
 */
#include "crash/log_tee.h"

#include "base/pattern.h"
#include "base/text.h"
#include "crash/reporter.h"

namespace quillon::crash {

std::string CleanedLine(std::string_view line) {
  static constexpr std::string_view prefix = "process message error: ";
  static const Pattern name(R"re("name"\s*:\s*"([A-Za-z0-9_.]{1,200})")re");
  if (!line.starts_with(prefix)) return std::string(line);
  const auto [message, error, found] = text::cutLast(line.substr(prefix.size()), " -> ");
  std::string description = "a message";
  // After the prefix, {"name":"app.Save","args":[1]} -> denied becomes "call app.Save -> denied":
  // the arguments stay out of the log.
  if (const auto call = name.find(message)) {
    description = "call " + std::string((*call)[1]);
  } else if (!message.empty()) {
    description = "a message of type ";
    // A byte from 0x80 on is only a part of a UTF-8 character and would make the text invalid.
    description += static_cast<unsigned char>(message[0]) < 0x80 ? message[0] : '?';
  }
  return fmt::format("{}{}{}{}", prefix, description, error.empty() ? "" : " -> ", error);
}

log::Sink LogTee(std::shared_ptr<LogRing> ring, log::Sink inner) {
  return [ring = std::move(ring), inner = std::move(inner)](log::Level level, std::string_view line) {
    const std::string clean = CleanedLine(line);
    if (ring) ring->Write(fmt::format("{} | {}\n", log::tag(level), clean));
    if (level == log::Level::fatal) Report("window shell", clean, Stack());
    if (inner) inner(level, clean);
  };
}

}  // namespace quillon::crash
