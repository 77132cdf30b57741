/*
 * Ties the sections of a form that repeat, such as jobs or referees, to the matching entries of a
 * profile. One table holds for each kind its heading, the test that recognises its name and the
 * function that lists its entries; the lookups and the "add another" answer all go through it. The
 * remaining functions read labels of referee and language fields: how many are wanted, which one
 * is meant and what is asked of it.
 */
#include "answers/entry_kinds.h"

#include <algorithm>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/known_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/words/history_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/languages_internal.h"
#include "judge/form_texts.h"

namespace quillon::answers {
namespace {

using All = std::vector<EntryNames>;

template <class List, class Names>
All each(const List& list, Names&& names) {
  All all;
  for (const auto& one : list) all.push_back(names(one));
  return all;
}
// Fixes the kind at compile time, which gives the table a plain function pointer with the same
// signature as the other tests.
template <EntryKind kind>
bool isHistory(std::string_view words) {
  return HistoryNamed(words) == kind;
}

struct KindRow {
  EntryKind Kind;
  std::string_view Heading;
  bool (*IsNamed)(std::string_view words);
  All (*Entries)(const profile::Profile& profile);
};
// EntriesNamed takes the first row whose test matches, so the order decides when words fit two
// kinds. The lambdas capture nothing and so convert to function pointers, which lets the table be
// constexpr.
constexpr KindRow rows[]{
    {EntryKind::Job, "Employment", isHistory<EntryKind::Job>,
     [](const profile::Profile& profile) {
       return each(JobsLatestFirst(profile), [](const auto* job) { return EntryNames{job->Company, {job->Title}}; });
     }},
    {EntryKind::School, "Education", isHistory<EntryKind::School>,
     [](const profile::Profile& profile) {
       return each(profile.Education, [](const auto& one) { return EntryNames{one.School, {one.Field, one.Degree}}; });
     }},
    {EntryKind::Certificate, "Certifications", NamesCertificates,
     [](const profile::Profile& profile) {
       return each(profile.Certs, [](const auto& text) { return EntryNames{readCertificate(text).Name, {}}; });
     }},
    {EntryKind::Referee, "References", NamesReferees,
     [](const profile::Profile& profile) {
       return each(refereesTold(profile), [](const auto& name) { return EntryNames{name, {}}; });
     }},
    {EntryKind::Language, "Languages", NamesLanguages, [](const profile::Profile& profile) {
       return each(profile.Languages, [](const auto& language) { return EntryNames{language.Name, {}}; });
     }}};

// The result of the search is dereferenced unchecked, so each EntryKind that is passed in needs a
// row above.
const KindRow& rowOf(EntryKind kind) { return *std::ranges::find(rows, kind, &KindRow::Kind); }

// "Another job", in a question that asks for one more.
std::string thingAsked(std::string_view question) {
  static const Pattern more(words::addAnother);
  const auto found = more.find(question);
  return found ? std::string((*found)[1]) : "";
}

// "You have added 2 jobs"
std::optional<size_t> countAdded(std::string_view heading) {
  static const Pattern number("(?i)\\b(" + anyNumber() + ")\\b");
  const std::vector<Match> found = number.findAll(heading);
  // With two numbers in the text nobody can tell which one counts the entries, so only a single
  // one is taken, in digits or as a word.
  if (found.size() != 1) return std::nullopt;
  const std::string named = text::lower(found[0][1]);
  return size_t(text::integer(named).value_or(numberNamed(named)));
}

}  // namespace

std::optional<EntryKind> EntriesNamed(std::string_view words) {
  for (const KindRow& row : rows)
    if (row.IsNamed(words)) return row.Kind;
  return std::nullopt;
}

std::string_view HeadingOf(EntryKind kind) { return rowOf(kind).Heading; }

All EntriesOf(EntryKind kind, const profile::Profile& profile) { return rowOf(kind).Entries(profile); }

std::string hasAnother(const Asked& asked) {
  const std::string thing = isYesOrNo(Labels(asked.control.Options)) ? thingAsked(asked.question) : "";
  const auto own = EntriesNamed(thing);
  const auto added = countAdded(fmt::format("{} {}", asked.control.Heading, asked.control.Help));
  // With 2 added and 3 in the profile the answer is yes, with 3 of 3 no. Without a known kind or a
  // clear count it stays empty.
  return own && added ? (*added < EntriesOf(*own, asked.profile()).size() ? "Yes" : "No") : "";
}

bool NamesReferees(std::string_view words) {
  const std::string& nouns = judge::WordsOfForms().Referees;
  // A "reference number" is a code and no person, so a noun followed by such a word rules the
  // whole text out, even if referees are named elsewhere in it.
  static const Pattern named("(?i)" + nouns), code("(?i)" + nouns + R"(\W*(?:number|no\b|n[º°.]|code|id\b|#))");
  return named.matches(words) && !code.matches(words);
}

bool AsksForRelation(std::string_view label) {
  return isOneOf<words::relationAsked>(Normalize(CleanLabel(inEnglish(label))));
}

size_t RefereesWanted(std::string_view text) {
  // Up to three words may stand between the number and the noun, and a digit in brackets may
  // repeat it: "two (2) professional references" gives 2.
  static const Pattern wanted(
      "(?i)\\b(" + anyNumber() + R"(|deux|trois|zwei|drei|twee|drie)\b(?:\s*\(\d\))?(?:\s+[\p{L}'-]+){0,3}?\s+(?:)" +
      judge::WordsOfForms().Referees + R"(|people|persons|personas|pessoas|personnes|personen)\b)");
  // These words are added to the pattern beside those of anyNumber(), so their values are set
  // here. A word added there needs its value here, too.
  static const Pattern pair("^(?i:deux|zwei|twee)$"), three("^(?i:trois|drei|drie)$");
  size_t most = 0;
  for (const Match& match : wanted.findAll(text)) {
    const std::string number = text::lower(match[1]);
    const size_t named = pair.matches(number)    ? 2
                         : three.matches(number) ? 3
                                                 : size_t(text::integer(number).value_or(numberNamed(number)));
    // The largest number wins, so "one personal reference and two professional references" gives
    // 2. Six and more are passed over, and 0 means that no usable number was found.
    if (named < 6) most = std::max(most, named);
  }
  return most;
}

std::string AskedOfReferee(std::string_view label, size_t number) {
  const auto [whose, asked, apart] = text::cut(label, ": ");
  const bool named = apart && NamesReferees(whose);
  static const Pattern many(R"((?i)(referenz)en$|s$)");
  // A label that already tells which of several it means stays as it is, since a second number
  // would contradict it.
  if (matches<words::whichOfSeveral>(named ? whose : label)) return std::string(label);
  const std::string single =
      named ? many.replaceAll(whose, [](const Match& match) { return std::string(match.has(1) ? match[1] : ""); })
            : "Referee";
  // For number 2, "References: Email" becomes "Reference 2: Email", "Referenzen: Name" becomes
  // "Referenz 2: Name", and a bare "Email" becomes "Referee 2: Email".
  return fmt::format("{} {}: {}", single, number, named ? asked : label);
}

bool NamesLanguages(std::string_view words) { return mentions<words::entryLanguage>(Normalize(words)); }

OfLanguage AskedOfLanguage(const Control& control) {
  bool level = false, others = false;
  const std::string label = Normalize(CleanLabel(control.Label));
  eachWord(label, [&](size_t from, size_t to) {
    const std::string_view word = std::string_view(label).substr(from, to - from);
    if (isOneOf<words::entryLevel>(word))
      level = true;
    else if (!NamesLanguages(word) && !isOneOf<words::aroundEntryLanguage>(word))
      others = true;
  });
  // A single word that is neither about languages nor about levels makes the field something else.
  // Level goes before name, because a label that asks for the level may well name the language,
  // too.
  if (others || control.Multiple || control.LoneCheckbox()) return OfLanguage::Nothing;
  return level ? OfLanguage::Level : NamesLanguages(label) ? OfLanguage::Name : OfLanguage::Nothing;
}

}  // namespace quillon::answers
