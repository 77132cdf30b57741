#pragma once
// What the choice of an option rests on.
#include <optional>
#include <string>
#include <string_view>

#include "answers/options.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

// The option that is written like the answer, letter case aside, or -1.
int chooseLabel(std::string_view value, const OptionTexts& options);
// Those that an answer is made of, word for word; none where it says anything else.
std::vector<int> wholeLabelsIn(std::string_view value, const OptionTexts& options);
// The one that says the same on every form, of normalised texts: "careers page" for "company website". Or -1.
int chooseSynonym(std::string_view normal, const std::vector<std::string>& labels);

// An answer that stands word for word among the options is the right one; any other says what it must and no more.
int chooseExactly(std::string_view intent, std::string_view value, const OptionTexts& options,
                  std::string_view question);
// Two options, one for yes and one for no.
bool isYesOrNo(const OptionTexts& options);

// The words by which one agrees, in choices that say nothing else.
const Phrases& assents();

// Some only look at what an option says, normalised, and some at its very label, too.
template <class Fits>
bool fitsOption(Fits& fits, const std::string& label) {
  if constexpr (std::is_invocable_v<Fits&, const std::string&, const std::string&>)
    return fits(Normalize(label), label);
  else
    return fits(Normalize(label));
}

// The label of the only option that fits, or empty.
template <class Fits>
std::string onlyOption(const Control& control, Fits&& fits) {
  std::string found;
  for (const Option& option : control.Options) {
    if (!fitsOption(fits, option.Label) || option.Label == found) continue;
    if (!found.empty()) return "";
    found = option.Label;
  }
  return found;
}

// The options that fit: all of them, or the only one where no more than one may be chosen.
template <class Fits>
std::string offered(const Control& control, Fits&& fits) {
  if (!control.Multiple)
    return onlyOption(control, [&](const std::string&, const std::string& label) { return fits(label); });
  std::vector<std::string> chosen;
  for (const Option& option : control.Options)
    if (fits(option.Label)) chosen.push_back(option.Label);
  return text::join(chosen, ", ");
}

// The same for a choice: the only one that fits, or -1.
template <class Fits>
int onlyIndex(const OptionTexts& options, Fits&& fits) {
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (!fitsOption(fits, options[i])) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}
inline std::string labelAt(const OptionTexts& options, int chosen) {
  return chosen < 0 ? std::string() : options[size_t(chosen)];
}

// A text as it is typed, or the option that says the same.
inline std::string typedOrChosen(const Control& control, std::string value) {
  if (control.Options.empty()) return value;
  const OptionTexts options = Labels(control.Options);
  return labelAt(options, ChooseOption(value, options));
}

// "None of these"
bool isNoneOfThem(std::string_view normal);
// The same, of several boxes of which a form wants one, where he has nothing that the others name; or empty.
std::string noneWanted(const Control& control);

// "Other", "Not listed": whatever the options don't name.
bool isOther(std::string_view normal);

struct Asked;
// A yes or a no that says nothing else.
std::string yesOrNo(const Asked& asked, std::string_view subject, bool yes);

bool typesText(const Control& control);
// Whether any words may go into it: many lists whose options nobody has seen take what they don't offer.
bool takesWords(const Control& control);

// "ICU", "B2B"
bool isAcronym(std::string_view label);

// The marks of a text that is made of the list's phrases alone; else 0.
uint32_t marksOfAll(const Phrases& words, std::string_view normal);

// The only option that reads like this, or -1.
int choosePolarity(Polarity polarity, const OptionTexts& options);

// How many days an answer such as "2 weeks" or "immediately" means.
std::optional<int> noticeDays(std::string_view answer);
// The first free day after such a time: a month from the 31st of December ends on the 31st of January. Empty when the
// answer tells none.
std::string afterNotice(std::string_view answer, const Time& now);
// Whether a question wants to know that, and not when he could begin.
bool asksForNotice(std::string_view question);
// Whether a start could be among a question's options, if it has any: "Weekdays; On-call rotation" tell none.
bool offersStart(const Control& control);

// "Title" asks for his job, or how to address him: whether a text answers the other one, "Mr", "Frau", "Dr."
bool isNoJobTitle(std::string_view intent, std::string_view text);

// Whether a text speaks of more than an application needs: news, other jobs and later ones, other companies.
bool namesMore(std::string_view text);

}  // namespace quillon::answers
