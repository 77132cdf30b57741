#include "judge/described_mode.h"

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/described_mode_internal.h"
#include "judge/normalise.h"
#include "judge/words/work_modes_internal.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// What a sentence may say about the work mode. The first three marks are the modes, as in ModeMark. A mark that is
// `contradictionShift` higher contradicts that mode in the same sentence.
constexpr uint32_t contradictionShift = 4;
enum SentenceMark : uint32_t {
  againstRemote = remoteMark << contradictionShift,
  againstHybrid = hybridMark << contradictionShift,
  againstOnsite = onsiteMark << contradictionShift,
  negation = 1 << 8,
  perk = 1 << 9,
  worksFromHome = 1 << 10,
  officeDays = 1 << 11,   // the sentence may give the number of days in the office
  hybridPlace = 1 << 12,  // a mode of work, unless the sentence is about computers
  computers = 1 << 13,
};

const Phrases& sentencePhrases() {
  static const Phrases phrases{{remoteMark, phrasesIn(words::remoteJob)},
                               {hybridPlace, {"hybrid environment"}},
                               {computers, phrasesIn(words::computers)},
                               {hybridMark, phrasesIn(words::hybridJob)},
                               {onsiteMark, phrasesIn(words::onsiteJob)},
                               {againstRemote, phrasesIn(words::againstRemote)},
                               {againstHybrid, phrasesIn(words::againstHybrid)},
                               {againstOnsite, phrasesIn(words::againstOnsite)},
                               {negation, phrasesIn(words::denials)},
                               {perk, phrasesIn(words::perks)},
                               {worksFromHome, phrasesIn(words::worksFromHome)},
                               {officeDays, {"week", "semana"}}};
  return phrases;
}

// A number of days a week in the office; the groups hold the (first) number.
const Pattern& officeDaysPattern() {
  static const Pattern pattern(
      R"(\b(?:([1-5]|one|two|three|four|five)(?: (?:to|or) (?:[1-5]|two|three|four|five))? days? (?:a |per |each |every )?week (?:(?:in|at|from) (?:the |our |an |one of our )?)?(?:office|offices|on site|onsite|hub))"
      R"(|([1-5]|one|two|three|four|five)(?: (?:to|or) (?:[1-5]|two|three|four|five))? days? (?:(?:in|at|from) (?:the |our |an |one of our )?)?(?:office|offices|on site|onsite|hub) (?:a |per |each |every )?week)"
      R"(|(?:in|at) (?:the |our )?office ([1-5]|one|two|three|four|five)(?: (?:to|or) (?:[1-5]|two|three|four|five))? days? (?:a |per |each |every )?week)"
      R"(|(?:([1-5])x?|(um|uma|dois|duas|tres|quatro|cinco)) (?:(?:x|vez|vezes|dias?) )?(?:por|na) semana (?:no escritorio|presencial|presencialmente))"
      R"(|([1-5]|uno|dos|tres|cuatro|cinco) dias? (?:a la|por) semana (?:en la oficina|presencial))\b)");
  return pattern;
}

// A line such as "Workplace type: On-site" is the clearest statement.
uint32_t labelledMode(std::string_view sentence) {
  static const Phrases labels = phrasesOf(words::modeLabels);
  const auto [label, value, found] = text::cut(sentence, ":");
  if (!found) return 0;
  const std::string normal = NormText(label);
  if (label.size() > 60 || !labels.endingAt(normal, normal.rfind(' ') + 1, normal.size())) return 0;
  const std::string_view mode =
      NormalizeWorkMode(value.substr(0, std::min(value.find_first_of("(,|/"), value.find(" - "))));
  return mode == Remote ? remoteMark : mode == Hybrid ? hybridMark : mode == Onsite ? onsiteMark : 0u;
}

// Whether the job can be done remotely in some way: "work remote from", but not "remote access".
bool mentionsRemote(std::string_view sentence, uint32_t marks) {
  enum : uint32_t { remoteWord = 1, otherThing = 2 };
  static const Phrases words{{remoteWord, phrasesIn(words::remoteWords)}, {otherThing, phrasesIn(words::remoteOthers)}};
  if (marks & worksFromHome) return true;
  bool mentioned = false, pending = false;  // pending: the word before was one for remote work
  eachWord(sentence, [&](size_t from, size_t to) {
    const uint32_t word = words.endingAt(sentence, from, to);
    mentioned |= pending && !(word & otherThing);
    pending = word & remoteWord;
  });
  return mentioned || pending;
}

}  // namespace

std::string_view describedMode(const PostingText& posting) {
  uint32_t findings = 0, labelled = 0;
  bool looseRemote = false;  // remote work is mentioned; that decides nothing, but contradicts the other modes
  const auto judge = [&](std::string_view sentence) {
    const std::string normal = NormText(sentence);
    uint32_t marks = sentencePhrases().in(normal);
    if (marks & negation) return;
    if (marks & hybridPlace && !(marks & computers)) marks |= hybridMark;
    // An office at home doesn't contradict remote work.
    if (marks & remoteMark && marks & againstRemote && text::contains(normal, "home office"))
      marks &= ~uint32_t(againstRemote) | sentencePhrases().in(text::replaceAll(normal, "home office", "home"));
    uint32_t modes = marks & (remoteMark | hybridMark | onsiteMark);
    if (marks & officeDays) {
      if (const auto match = officeDaysPattern().find(normal)) {
        const auto days =
            std::find_if(match->groups.begin() + 1, match->groups.end(), [](auto group) { return !group.empty(); });
        const bool everyDay = days != match->groups.end() && (*days == "5" || *days == "five" || *days == "cinco");
        modes |= everyDay ? onsiteMark : hybridMark;
      }
    }
    if (modes == 0 && !(marks & perk) && mentionsRemote(normal, marks)) looseRemote = true;
    const uint32_t contradicted = modes & marks >> contradictionShift;
    findings |= (modes & ~contradicted) | (contradicted ? uint32_t(unknownMark) : 0);
  };
  for (const Sentence& sentence : posting.sentences()) {
    if (sentence.inTitle || !(sentence.topics & namesMode)) continue;
    // Here a sentence ends at every full stop, also within "Node.js".
    for (std::string_view rest = sentence.text; !rest.empty();) {
      const size_t end = std::min(rest.find_first_of(".;!?"), rest.size());
      if (end > 0) judge(rest.substr(0, end));
      if (end > 0) labelled |= labelledMode(rest.substr(0, end));
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
  }
  if (const std::string_view stated = modeOf(labelled); stated != UnknownMode) return stated;
  const std::string_view mode = modeOf(findings);
  return looseRemote && mode != Remote ? UnknownMode : mode;
}

bool mentionsRemoteWork(const PostingText& posting) {
  return std::ranges::any_of(posting.sentences(), [](const Sentence& sentence) {
    if (!(sentence.topics & namesMode)) return false;
    const std::string normal = NormText(sentence.text);
    const uint32_t marks = sentencePhrases().in(normal);
    return !(marks & negation) && (marks & remoteMark || (!(marks & perk) && mentionsRemote(normal, marks)));
  });
}

bool MentionsRemoteWork(std::string_view title, std::string_view description) {
  return mentionsRemoteWork(PostingText(title, description));
}

std::string_view DescriptionWorkMode(std::string_view description) {
  return describedMode(PostingText("", description));
}

jobs::Job WithDescribedWorkMode(jobs::Job job) {
  if (job.WorkMode.empty() || job.WorkMode == UnknownMode)
    if (const std::string_view mode = DescriptionWorkMode(job.DescriptionText); mode != UnknownMode)
      job.WorkMode = mode;
  return job;
}

}  // namespace quillon::judge
