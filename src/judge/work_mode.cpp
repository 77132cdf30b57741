#include "judge/work_mode.h"

#include "base/phrases.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// What a mode word is followed by when it names the work, not the way of working: "Hybrid Cloud Architect".
bool namesWork(uint32_t mode, std::string_view word, std::string_view next) {
  // clang-format off
  static const Phrases objects{
      {remoteMark, {"support", "sensing", "monitoring", "access", "control", "desktop", "patient", "diagnostics",
                    "surveillance", "assistance", "hands", "sensor", "sensors"}},
      {hybridMark, {"cloud", "infrastructure", "it", "vehicle", "vehicles", "electric", "mobile", "app", "apps",
                    "powertrain", "events", "environment", "environments", "integration", "identity", "systems"}},
      {unknownMark, {"systems", "system", "computing", "data", "database", "databases", "storage", "ledger",
                     "tracing", "energy", "generation", "cloud", "infrastructure", "applications", "training",
                     "control", "sql", "platform", "platforms", "backend", "algorithms"}}};
  // clang-format on
  return objects.of(next) & (word == "distributed" ? uint32_t(unknownMark) : mode);
}

}  // namespace

std::string_view NormalizeWorkMode(std::string_view text) {
  // clang-format off
  static const Phrases modes{
      {remoteMark, {"remote", "remoto", "remota", "wfh", "homeoffice", "remoteonly", "fullyremote", "telecommute",
                    "teletrabajo", "teletrabalho"}},
      {hybridMark, {"hybrid", "hibrido", "hibrida"}},
      {onsiteMark, {"onsite", "office", "inoffice", "inperson", "onpremise", "presencial"}}};
  // clang-format on
  std::string compact = NormText(text);
  std::erase(compact, ' ');
  return modeOf(modes.of(compact));
}

std::string_view InferWorkMode(std::string_view declared, const std::vector<std::string_view>& texts) {
  // clang-format off
  static const Phrases phrases{
      {remoteMark, {"remote", "remotely", "work from home", "wfh", "anywhere", "distributed", "home based", "remoto",
                    "remota", "home office", "teletrabajo", "teletrabalho"}},
      {hybridMark, {"hybrid", "hibrido", "hibrida"}},
      {onsiteMark, {"on site", "onsite", "in office", "in person", "presencial"}}};
  // clang-format on
  if (const std::string_view mode = NormalizeWorkMode(declared); mode != UnknownMode) return mode;
  uint32_t found = 0;
  for (const std::string_view text : texts) {
    const std::string normal = NormText(text);
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t mode = phrases.endingAt(normal, from, to);
      if (mode == 0) return;
      const std::string_view next = text::cut(text::trimLeft(std::string_view(normal).substr(to)), " ").before;
      if (!namesWork(mode, std::string_view(normal).substr(from, to - from), next)) found |= mode;
    });
  }
  return modeOf(found);
}

bool workModeFits(std::string_view wanted, std::string_view mode) {
  return wanted == UnknownMode || mode.empty() || mode == UnknownMode || mode == wanted ||
         (wanted == Hybrid && mode == Remote) || (wanted == Onsite && mode == Hybrid);
}

}  // namespace quillon::judge
