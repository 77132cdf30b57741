/*
 * Turns labels and short texts into one of the work modes. Phrases found in normalised text become
 * marks, which are combined as bits, and modeOf turns a single mark into a mode. Two different
 * marks give the unknown mode: remote and hybrid make 1 | 2 = 3, which equals no mark.
 */
#include "judge/work_mode.h"

#include "base/phrases.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/words/work_modes_internal.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// Whether a word for a work mode really belongs to the work itself: "Hybrid Cloud Architect". That depends on the next
// word.
bool namesWork(uint32_t mode, std::string_view word, std::string_view next) {
  static const Phrases objects{{remoteMark, phrasesIn(words::remoteThings)},
                               {hybridMark, phrasesIn(words::hybridThings)},
                               {unknownMark, phrasesIn(words::distributedThings)}};
  // "distributed" is looked up in a list of its own, kept under unknownMark, whatever its mode.
  // On-site words have no list here, so they always count.
  return objects.of(next) & (word == "distributed" ? uint32_t(unknownMark) : mode);
}

}  // namespace

std::string_view NormalizeWorkMode(std::string_view text) {
  static const Phrases modes{{remoteMark, phrasesIn(words::remoteLabel)},
                             {hybridMark, phrasesIn(words::hybrid)},
                             {onsiteMark, phrasesIn(words::onsiteLabel)}};
  std::string compact = NormText(text);
  // Without spaces "home office" and "homeoffice" are the same label.
  std::erase(compact, ' ');
  return modeOf(modes.of(compact));
}

std::string_view InferWorkMode(std::string_view declared, const std::vector<std::string_view>& texts) {
  static const Phrases phrases{{remoteMark, phrasesIn(words::remote)},
                               {hybridMark, phrasesIn(words::hybrid)},
                               {onsiteMark, phrasesIn(words::onsite)}};
  // A known declared mode wins, and the texts aren't read.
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

// Not symmetric: who wants hybrid accepts remote, but who wants remote doesn't accept hybrid.
bool workModeFits(std::string_view wanted, std::string_view mode) {
  return wanted == UnknownMode || mode.empty() || mode == UnknownMode || mode == wanted ||
         (wanted == Hybrid && mode == Remote) || (wanted == Onsite && mode == Hybrid);
}

}  // namespace quillon::judge
