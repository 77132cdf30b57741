#include "judge/eligibility.h"

#include "base/pattern.h"
#include "base/text.h"
#include "judge/described_mode.h"
#include "judge/eligibility_internal.h"
#include "judge/normalise.h"
#include "judge/residence_internal.h"
#include "judge/words/places_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Words that reserve a job. "so" isn't one of them, because in English it means something else.
const std::string exclusiveWords =
    R"((?:exclusiv[ao]s?|exclusivamente|somente|apenas|só|solamente|[uú]nicamente|s[oó]lo|destinad[ao]s?|reservad[ao]s?|)"
    R"(afirmativas?|only|exclusively|reserved))";
const std::string latinTerms = R"((?:pcds?|pessoas?\s+com\s+defici[eê]ncias?|personas?\s+con\s+discapacidad(?:es)?))";
const std::string pcdTerms =
    "(?:" + latinTerms +
    R"(|people\s+with\s+disabilit(?:y|ies)|persons?\s+with\s+disabilit(?:y|ies)|candidates?\s+with\s+disabilit(?:y|ies)|)"
    R"(disabled\s+(?:people|candidates|persons)))";
const std::string wordBegins = R"((?:^|[^\pL\pN_]))";  // "\b" doesn't work before accented letters
const std::string wordsBetween = R"(\s+(?:[\pL\pN]+\s+))";

// The job is reserved for people with disabilities. Group 1 or 2 is the word that says so, if there is one.
const Pattern& reserved() {
  static const Pattern pattern("(?i)(?:" + wordBegins + "(?:(" + exclusiveWords + ")" + wordsBetween + "{0,2}?" +
                               pcdTerms + "|(so)" + wordsBetween + "{0,2}?" + latinTerms + ")|" + pcdTerms +
                               R"(\s+only)" + R"(|)" + wordBegins + R"(vaga\s+(?:[eé]\s+)?(?:para\s+|p/\s*)?pcds?\b))");
  return pattern;
}
// People with disabilities are welcome. Group 1 is the word that says so.
const Pattern& welcome() {
  static const Pattern pattern(
      "(?i)" + wordBegins +
      "(tamb[eé]m|inclusive|aberta?s?|abiertas?|tambi[eé]n|incluindo|incluyendo|including|also|open|"
      "welcome[sd]?|bem[- ]vind[ao]s?)" +
      wordsBetween + "{0,4}?" + pcdTerms);
  return pattern;
}
const Pattern& anyoneMayApply() {
  static const Pattern pattern(
      R"((?i)todos\s+podem|todas\s+as\s+pessoas\s+podem|qualquer\s+pessoa\s+pode|anyone\s+(?:can|may)\s+apply|)"
      R"(everyone\s+(?:can|may)\s+apply|todos\s+pueden|cualquier\s+persona\s+puede)");
  return pattern;
}
const Pattern& otherGroups() {
  static const Pattern pattern(
      R"((?i)\b(?:negr[ao]s|pret[ao]s|pard[ao]s|ind[ií]genas|mulheres|women|lgbt|lgbtqia|trans|50\+|mujeres|afrodescendientes|black)\b)");
  return pattern;
}
const Pattern& thisRole() {
  static const Pattern pattern(
      R"((?i)^\s*vagas?\b|\b(?:esta|essa|this|la)\s+(?:vaga|role|position|job|opening|vacante|oportunidade|posi[cç][aã]o)\b)");
  return pattern;
}
const Pattern& pcdTitle() {
  static const Pattern pattern(R"((?i)(?:^|[\s\-–—|(\[/:])(?:vaga\s+(?:para\s+)?)?pcds?(?:$|[\s|)\]/:,]))");
  return pattern;
}

// The company describes its inclusion programme, which says nothing about this job.
const Pattern& programme() {
  static const Pattern pattern(R"((?i)(?:programas?|programs?|programmes?)\s+(?:[\pL\pN]+\s+){0,4}?)" + pcdTerms);
  return pattern;
}

// "5% das vagas são reservadas para PCD" is a quota, which says nothing about this job.
const Pattern& quota() {
  static const Pattern pattern(
      R"((?i)(?:^|[^0-9.,])[0-9]{1,2}(?:[.,][0-9]+)?\s*%\s+(?:[\pL\pN]+\s+){0,6}?(?:reservad|destinad|exclusiv|reserved))");
  return pattern;
}

// Removes the last word from a text, and returns it in its plain form.
std::string takeLastWord(std::string_view& text) {
  text = text::trimRight(text);
  const size_t blank = text.find_last_of(" \t\n(");
  const std::string_view word = blank == text.npos ? text : text.substr(blank + 1);
  text.remove_suffix(word.size());
  return NormText(word);
}

// Whether the sentence denies that: "not only people with disabilities", "não é exclusiva para PCD", "so that PCDs can
// apply".
bool isDenied(std::string_view sentence, const Match& match) {
  static const Phrases denials{"not", "nao", "no", "isn t", "aren t"}, links{"is", "are", "e", "sao", "es", "son"};
  const std::string_view word = match.has(1) ? match[1] : match.has(2) ? match[2] : std::string_view();
  if (word.empty()) return false;
  std::string_view before = sentence.substr(0, size_t(word.data() - sentence.data()));
  std::string last = takeLastWord(before);
  if (links.in(last)) last = takeLastWord(before);
  if (denials.in(last)) return true;
  const std::string_view behind = text::trimLeft(sentence.substr(size_t(word.data() - sentence.data()) + word.size()));
  return match.has(2) && text::equalFold(behind.substr(0, 5), "that ");
}

bool reserves(std::string_view sentence) {
  const std::vector<Match> matches = reserved().findAll(sentence);
  if (std::all_of(matches.begin(), matches.end(), [&](const Match& match) { return isDenied(sentence, match); }))
    return false;
  if (anyoneMayApply().matches(sentence) || otherGroups().matches(sentence) || quota().matches(sentence)) return false;
  // clang-format off
  static const Phrases reports{"laudo", "medical report"};  // documents that candidates with a disability must provide
  if (reports.in(NormText(sentence))) return false;
  // "Aberta exclusivamente para PCD" reserves the job, "também aberta a pessoas com deficiência" doesn't.
  static const Phrases opens{"open", "aberta", "aberto", "abertas", "abertos", "abierta", "abiertas"};
  // clang-format on
  // clang-format off
  static const Phrases excludes{
      "exclusivo", "exclusiva", "exclusivos", "exclusivas", "exclusivamente", "somente", "apenas", "so", "solamente",
      "unicamente", "solo", "destinado", "destinada", "destinados", "destinadas", "reservado", "reservada",
      "reservados", "reservadas", "afirmativa", "afirmativas", "only", "exclusively", "reserved"};
  // clang-format on
  for (const Match& match : welcome().findAll(sentence))
    if (!opens.of(text::lower(match[1])) || !excludes.in(NormText(match[0]))) return false;
  return true;
}

enum LocationWord : uint32_t { meansWorld = 1, tellsWhere = 2 };
const Phrases& locationPhrases() {
  static const Phrases phrases{{meansWorld, phrasesIn(words::openToTheWorld)},
                               {tellsWhere, phrasesIn(words::tellsWhere)}};
  return phrases;
}

// Whether the posting says where candidates may live or work.
bool statesWhere(const jobs::Job& job, const LocationFilter& preferred) {
  if (preferred.judge(job.Location).decided) return true;
  for (const std::string_view piece : text::splitWhere(job.Location, [](char32_t c) { return c == U';' || c == U'|'; }))
    if (Worldwide(piece)) return true;
  if (places().inTitle(job.Title).any()) return true;
  for (const std::string& place : residencePlaces(PostingText("", job.DescriptionText)))
    if (places().direct(place).any()) return true;
  const std::string description = withoutDottedAbbreviations(job.DescriptionText);
  for (const std::string_view sentence : sentencesOf(description)) {
    const uint32_t marks = locationPhrases().in(NormText(sentence));
    if (marks == 0) continue;
    const PlaceSet named = places().direct(sentence);
    if (named.none() ? marks & meansWorld : marks & tellsWhere && preferred.fits(named)) return true;
  }
  return false;
}

}  // namespace

std::string_view pcdPosting(std::string_view title, const PostingText& posting) {
  if (!(posting.topics() & disability)) return {};
  const bool titled = pcdTitle().matches(title);
  if (titled && welcome().matches(title)) return Inclusive;
  bool mentioned = false;
  for (const Sentence& sentence : posting.sentences()) {
    if (!(sentence.topics & disability)) continue;
    if (titled) {
      if (!sentence.inTitle && welcome().matches(sentence.text) && thisRole().matches(sentence.text) &&
          !reserves(sentence.text))
        return Inclusive;
    } else {
      if (reserves(sentence.text)) return Exclusive;
      mentioned = mentioned || welcome().matches(sentence.text) || reserved().matches(sentence.text) ||
                  programme().matches(sentence.text);
    }
  }
  return titled ? Exclusive : mentioned ? Inclusive : std::string_view();
}

std::string_view PCDPosting(const jobs::Job& job) {
  return pcdPosting(job.Title, PostingText(job.Title, job.DescriptionText));
}

std::string_view EligibilityDoubt(const jobs::Job& job, const profile::Preferences& preferences) {
  if (preferences.PCD.empty() && PCDPosting(job) == Exclusive) return DoubtPCD;
  const LocationFilter preferred(preferences.Locations);
  const bool mayBeOffice = InferWorkMode(WithDescribedWorkMode(job).WorkMode, {job.Location, job.Title}) != Remote;
  // If the program doesn't know all preferred places, it can't tell which offices are too far away. So he is asked
  // about every one that isn't in a place that it knows.
  if (preferred.off())
    return mayBeOffice && preferred.knowsSome() && !preferred.judgeOffice(job.Location).ok ? DoubtWhere
                                                                                           : std::string_view();
  if (mayBeOffice && preferred.judgeOffice(job.Location).unsure) return DoubtWhere;
  // It would suit him as remote work only, and doesn't say that it is.
  const bool isOffice = preferred.hasRemoteOnly() && mayBeOffice && preferred.reason(job, UnknownMode).empty() &&
                        !preferred.reason(job, Onsite).empty();
  return isOffice || !statesWhere(job, preferred) ? DoubtWhere : std::string_view();
}

bool Worldwide(std::string_view location) {
  static const Phrases words = phrasesOf(words::anywhere);
  return words.in(NormText(location)) && places().direct(location).none();
}

}  // namespace quillon::judge
