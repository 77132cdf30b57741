#include "judge/described_mode.h"

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/described_mode_internal.h"
#include "judge/normalise.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// What a sentence of a description can say about the mode. The three modes come first, as above; what contradicts each
// of them in the same sentence stands `contradictionShift` higher.
constexpr uint32_t contradictionShift = 4;
enum SentenceMark : uint32_t {
  againstRemote = remoteMark << contradictionShift,
  againstHybrid = hybridMark << contradictionShift,
  againstOnsite = onsiteMark << contradictionShift,
  negation = 1 << 8,
  perk = 1 << 9,
  worksFromHome = 1 << 10,
  officeDays = 1 << 11,   // the sentence may count days in the office
  hybridPlace = 1 << 12,  // a way to work, unless the sentence is about computers
  computers = 1 << 13,
};

const Phrases& sentencePhrases() {
  // clang-format off
  static const Phrases phrases{
      {remoteMark, {"fully remote", "100 remote", "completely remote", "entirely remote", "remote only",
                    "is a remote role", "is a remote position", "is a remote job", "is a fully remote role",
                    "is a fully remote position", "role is remote", "position is remote", "job is remote",
                    "100 remoto", "100 remota", "totalmente remoto", "totalmente remota", "100 home office",
                    "home office 100", "100 teletrabajo", "teletrabajo 100", "100 teletrabalho", "vaga remota",
                    "vaga home office", "atuacao remota", "modelo remoto", "modalidade remota", "modalidad remota",
                    "regime remoto"}},
      {hybridPlace, {"hybrid environment"}},
      {computers, {"cloud", "on prem", "on premise", "on premises", "aws", "azure", "gcp", "servers", "infrastructure",
                   "active directory"}},
      {hybridMark, {"hybrid work model", "hybrid working model", "hybrid model", "hybrid role",
                    "hybrid position", "hybrid schedule", "hybrid arrangement", "hybrid work arrangement",
                    "hybrid working arrangement", "role is hybrid", "position is hybrid", "job is hybrid",
                    "modelo hibrido", "formato hibrido", "regime hibrido", "trabalho hibrido", "modalidade hibrida",
                    "modalidad hibrida", "esquema hibrido", "trabajo hibrido", "vaga hibrida", "atuacao hibrida"}},
      {onsiteMark, {"fully on site", "fully onsite", "100 on site", "100 onsite", "fully in office", "100 in office",
                    "is an on site role", "is an onsite role", "is an on site position", "is an onsite position",
                    "role is on site", "role is onsite", "position is on site", "position is onsite",
                    "role is in office", "100 presencial", "modelo presencial", "modalidade presencial",
                    "regime presencial", "formato presencial", "trabalho presencial", "trabajo presencial",
                    "modalidad presencial", "vaga presencial", "atuacao presencial"}},
      {againstRemote, {"hybrid", "hibrido", "hibrida", "on site", "onsite", "in office", "in person", "presencial",
                       "office", "escritorio", "oficina"}},
      {againstHybrid, {"or remote", "remote or", "or fully remote", "fully remote", "100 remote", "ou remoto",
                       "remoto ou", "o remoto", "remote for", "remotely for", "remote elsewhere", "remote outside",
                       "remote if", "remotely if", "remoto para", "remota para", "remoto fora", "remoto se",
                       "remoto en", "remoto desde", "work from home or", "or work from home", "or from home"}},
      {againstOnsite, {"remote", "remoto", "remota", "hybrid", "hibrido", "hibrida", "home office"}},
      {negation, {"not", "nao", "isn t", "aren t", "never", "cannot", "can t", "won t", "nunca"}},
      {perk, {"days", "a week", "per week", "each week", "a month", "per month", "weeks", "per year", "a year",
              "up to", "stipend", "allowance", "budget", "equipment", "setup", "set up", "reimbursement", "reimburse",
              "expenses", "flexible", "flexibility", "option", "options", "occasionally", "sometimes", "partially",
              "partly", "allowed", "allow", "allows", "policy", "policies", "friday", "fridays", "gastos", "auxilio",
              "ajuda", "apoyo", "apoio", "subsidio", "reembolso", "beneficio", "beneficios"}},
      {worksFromHome, {"remote first role", "remote first position", "remote first job", "work from home",
                       "works from home", "working from home", "home office"}},
      {officeDays, {"week", "semana"}}};
  // clang-format on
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

// "Workplace type: On-site" says it as plainly as can be.
uint32_t labelledMode(std::string_view sentence) {
  // clang-format off
  static const Phrases labels{
      "workplace type", "workplace", "work mode", "work model", "work type", "work arrangement", "working model",
      "location type", "remote type", "modalidade", "modalidade de trabalho", "modelo de trabalho", "modelo",
      "regime de trabalho", "formato de trabalho", "tipo de trabalho", "local de trabalho", "modalidad",
      "modalidad de trabajo", "modelo de trabajo"};
  // clang-format on
  const auto [label, value, found] = text::cut(sentence, ":");
  if (!found) return 0;
  const std::string normal = NormText(label);
  if (label.size() > 60 || !labels.endingAt(normal, normal.rfind(' ') + 1, normal.size())) return 0;
  const std::string_view mode =
      NormalizeWorkMode(value.substr(0, std::min(value.find_first_of("(,|/"), value.find(" - "))));
  return mode == Remote ? remoteMark : mode == Hybrid ? hybridMark : mode == Onsite ? onsiteMark : 0u;
}

// The job itself is remote somehow: "work remote from", but not "remote access".
bool mentionsRemote(std::string_view sentence, uint32_t marks) {
  enum : uint32_t { remoteWord = 1, otherThing = 2 };
  // clang-format off
  static const Phrases words{
      {remoteWord, {"remote", "remotely", "remoto", "remota", "remotos", "remotas", "remotamente", "teletrabajo",
                    "teletrabalho"}},
      {otherThing, {"team", "teams", "colleague", "colleagues", "collaboration", "sensing", "monitoring", "access",
                    "control", "support", "patient", "patients", "desktop", "server", "servers", "session",
                    "sessions", "device", "devices", "diagnostics", "management", "assistance", "employees",
                    "workers", "workforce", "tools", "meetings", "meeting", "first", "friendly", "companies",
                    "equipes", "times", "equipos", "interview", "interviews", "interviewing", "onboarding", "hiring",
                    "leadership"}}};
  // clang-format on
  if (marks & worksFromHome) return true;
  bool mentioned = false, pending = false;  // pending: the word before was a remote word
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
  bool looseRemote = false;  // a remote mention that decides nothing, but speaks against the other modes
  const auto judge = [&](std::string_view sentence) {
    const std::string normal = NormText(sentence);
    uint32_t marks = sentencePhrases().in(normal);
    if (marks & negation) return;
    if (marks & hybridPlace && !(marks & computers)) marks |= hybridMark;
    // An office at home contradicts no remote work.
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
