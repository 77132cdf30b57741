#pragma once
// Forms in languages of which the lists of words tell nothing else: what they say is put into English, word by word,
// and read there. So a subject is known in all of them at once. See words/other_tongues.txt.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/form.h"
#include "answers/tongues_internal.h"

namespace quillon::answers {

// A text as it stands where it is in none of these languages.
std::string inEnglish(std::string_view text);
std::string inEnglish(std::string_view text, Tongue tongue);  // one of these
// What stands beside a label: in the label's language, where its own words don't tell in which it is.
std::string inEnglishBeside(std::string_view text, std::string_view label);
// The same with one word for each meaning: "When does your licence run out?" asks for its expiry.
std::string inSameWords(std::string_view text);
// "Where did you work?" in the words of "Where do you work?"
std::string inPresentTense(std::string_view text);
// An answer and the options among which it is looked for. Options are in one language, mostly that of the question.
struct Choice {
  std::string value;
  std::vector<std::string> options;
};
Choice inEnglish(std::string_view value, const std::vector<std::string>& options, std::string_view question);
// With its label, texts and options.
Control inEnglish(Control control);

// A word that means another thing in the language of the form's other labels is put into English; any other label
// stays. "Titel" is a doctor's in Germany, and that of a job in Sweden.
std::string inWordsOfForm(std::string_view label, const std::vector<std::string>& labels);

// Whether two texts are in the same one of those languages.
bool inSameTongue(std::string_view one, std::string_view other);
bool isInOtherTongue(std::string_view text);
// In which one of them a text is. "Land" is a word of many: then it is the one of the job's country.
std::optional<Tongue> tongueSpokenIn(std::string_view country);  // one of these
std::optional<Tongue> otherTongueOf(std::string_view text, std::string_view country = "");

// Whether a question needs no translation: in English, Portuguese or Spanish a subject knows each of its words. The
// readers of questions tell (recognising.cpp).
bool isUnderstoodAsItStands(std::string_view text);

// Questions are put in many forms: to a friend or politely, to men and women at once, with endings and small words that
// a dictionary lacks. Here they get the one that it has (plain_forms.cpp): "Mitarbeiter/-in", "autorisé·e", "d'études".
std::string inWholeWords(std::string_view text);

}  // namespace quillon::answers
