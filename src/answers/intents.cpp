/*
 * Matches the texts written about a form field against phrase lists and returns the intents they
 * point to. Each text is put into English and normalized, then searched for the phrases of all
 * guesses together, in the table that Guessing builds from the subjects; the control's kind
 * filters the hits. Guesses gathers them without repeats, then corrects the list for consent and
 * for papers, and Classify takes its first entry. Order carries meaning: earlier texts come first,
 * and within one text the earlier rows of the table.
 */
#include "answers/intents.h"

#include <algorithm>

#include "answers/fact_names_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/sentences_internal.h"
#include "answers/words/shared_internal.h"

namespace quillon::answers {
namespace {

// Names match exactly, in lower case. An empty name stands for every kind but a file control, so a
// guess for files alone fits only when "file" is said; an unlisted name becomes other.
Kinds kindOf(std::string_view kind) {
  if (kind.empty()) return kind::anyButFile;
  if (kind == "text") return kind::text;
  if (kind == "textarea") return kind::textarea;
  if (kind == "select") return kind::select;
  if (kind == "combobox") return kind::combobox;
  if (kind == "radio") return kind::radio;
  if (kind == "buttons") return kind::buttons;
  if (kind == "checkbox") return kind::checkbox;
  if (kind == "file") return kind::file;
  return kind::other;
}

// All guesses with the intents that they are for, and their phrases looked up together: three lists for each.
struct Guessing {
  std::vector<std::pair<std::string_view, const Guess*>> all;
  PhraseLists phrases;
  static const Guessing& get() {
    static const Guessing guessing = [] {
      std::vector<std::pair<std::string_view, const Guess*>> all;
      std::vector<PhraseList> lists;
      for (const Subject& subject : subjects())
        for (const Guess& guess : subject.guesses) {
          all.emplace_back(subject.intent, &guess);
          // This order fixes the indexes in eachGuess: guess i has its lists at 3 * i, 3 * i + 1
          // and 3 * i + 2, so the second guess (i = 1) uses 3, 4 and 5.
          for (const std::string_view words : {guess.words.guess, guess.words.guessWith, guess.words.guessUnless})
            lists.push_back(phraseList(words));
        }
      return Guessing{std::move(all), PhraseLists(lists)};
    }();
    return guessing;
  }
};

// Calls guess(intent) for every one that fits one of the texts.
template <class Each>
void eachGuess(std::string_view kind, const std::vector<std::string_view>& texts, Each&& guess) {
  const Kinds own = kindOf(kind);
  const auto& [all, phrases] = Guessing::get();
  for (const std::string_view text : texts) {
    static const Rewording numbered[]{
        {R"(\b(contact|phone|telephone|mobile|cell|tel) no$)", R"(\1 number)"}};  // "Contact No."
    const std::string normal = reworded(Normalize(inEnglish(text)), numbered);
    if (normal.empty()) continue;
    // "You currently live" holds "you live".
    static const Rewording adverb[]{
        {R"(\b(you|voce|usted) (?:currently|now|presently|already|still|actually|normally|usually|atualmente|ja|hoje|actualmente|ya) )",
         R"(\1 )"}};
    // The hits of both wordings are joined, so a phrase of guessUnless in either one rules the
    // guess out.
    const PhraseLists::Found found = phrases.in(normal) | phrases.in(reworded(normal, adverb));
    if (found.none()) continue;
    for (size_t i = 0; i < all.size(); ++i)
      if (const auto& [intent, one] = all[i];
          found[3 * i] && (one->kinds & own) && (found[3 * i + 1] || one->words.guessWith.empty()) && !found[3 * i + 2])
        guess(intent);
  }
}

}  // namespace

std::string_view Classify(std::string_view kind, const std::vector<std::string_view>& texts) {
  const std::vector<std::string_view> guesses = Guesses(kind, texts);
  return guesses.empty() ? std::string_view() : guesses[0];
}

std::vector<std::string_view> Guesses(std::string_view kind, const std::vector<std::string_view>& texts) {
  std::vector<std::string_view> guesses;
  eachGuess(kind, texts, [&](std::string_view intent) {
    if (std::ranges::find(guesses, intent) == guesses.end()) guesses.push_back(intent);
  });
  if (std::ranges::any_of(texts, namesMore)) std::erase(guesses, IntentRecruitmentDataConsent);
  // A place for several papers gets the résumé first: "Cover letter and CV", but not "Cover letter (if it isn't in your
  // CV)".
  const auto setsApart = [](std::string_view text) {
    std::string normal = Normalize(inEnglish(text));
    for (const std::string_view free : {"if you like", "if you wish", "if you want", "if available"})
      normal = text::replaceAll(normal, free, "");  // "your CV and, if you like, a letter"
    return mentions<words::setsAPaperApart>(normal);
  };
  // Searched only now, as the erase above moves entries. From cover letter, x, résumé the swap
  // makes résumé, x, cover letter; a list that starts with anything else stays as it is.
  const auto resume = std::ranges::find(guesses, IntentResume);
  if (resume != guesses.end() && guesses[0] == IntentCoverLetterFile && std::ranges::none_of(texts, setsApart))
    std::iter_swap(guesses.begin(), resume);
  return guesses;
}

// A subject whose name starts with factPrefix doesn't count as an intent.
bool KnownIntent(std::string_view text) { return subjectNamed(text) && !text.starts_with(factPrefix); }

bool OnlyHis(std::string_view intent) {
  const Subject* const subject = subjectNamed(intent);
  return subject && subject->is(trait::onlyHis);
}

std::string_view AutocompleteLabel(std::string_view autocomplete) {
  const auto tokens = text::fields(autocomplete);  // "section-a home tel": the last one names the value
  if (tokens.empty()) return {};
  static const Meanings labels(words::autocomplete);
  return labels.of(tokens.back());
}

// A textarea is open unless its label wants a fact; a text field must also hold a phrase that
// wants sentences; other kinds are never open. The label isn't put into English here, so the
// phrases have to match its own language.
bool OpenQuestion(std::string_view label, std::string_view fieldType) {
  const bool area = fieldType == "textarea";
  if (!area && fieldType != "text") return false;
  static const PhraseLists phrases({phraseList(words::wantsAFact), phraseList(words::wantsSentences)});
  const PhraseLists::Found found = phrases.in(Normalize(label));
  return !found[0] && (area || found[1]);
}

}  // namespace quillon::answers
