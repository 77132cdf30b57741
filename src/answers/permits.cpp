/*
 * Picks the option that names his residence permit or the state of his professional licence.
 * toldByPermit sorts the question into one of these two, takes his own words from the work
 * authorization or the certificates in his profile, and looks for an option's label in them. The
 * result is that label as the form writes it, or empty where nothing fits or more than one thing
 * could be meant.
 */
#include <algorithm>

#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permits_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/words/skills_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"

namespace quillon::answers {

// The only option whose words stand in a text; of "Card; Card plus" the one that says more.
static std::string optionIn(std::string_view text, const Control& control) {
  const std::string said = Normalize(text);
  const Option* found = nullptr;
  for (const Option& option : control.Options) {
    const std::string one = Normalize(option.Label), best = found ? Normalize(found->Label) : "";
    // Skips labels under three bytes, those that he doesn't say, and those that the best one so
    // far already contains: after "Card plus", "Card" adds nothing.
    if (one.size() < 3 || !HasPhrase(said, one) || HasPhrase(best, one)) continue;
    // Two labels stand in his text and neither contains the other, so there is no telling which is
    // meant.
    if (found && !HasPhrase(one, best)) return "";
    found = &option;
  }
  return found ? found->Label : "";
}

// Switzerland's permits have letters: "Permis C" for "Niederlassungsbewilligung C".
static std::string optionByLetter(std::string_view permit, const Control& control) {
  // One of these capitals with no letter on either side, so that the "B" of "Bewilligung" doesn't
  // count. The first such letter in a text is the one used.
  static const Pattern letter(R"((?:^|[^\p{L}])([BCFGLNS])(?:[^\p{L}]|$))");
  const auto own = letter.find(permit);
  const auto lettered =
      std::ranges::count_if(control.Options, [&](const Option& option) { return letter.matches(option.Label); });
  // A single option with a letter doesn't show that the form tells permits apart by letters.
  if (!own || lettered < 2) return "";
  return onlyOption(control, [&](const std::string&, const std::string& label) {
    const auto offered = letter.find(label);
    return offered && (*offered)[1] == (*own)[1];
  });
}

// What he says of his permit in the country of the job. Where he names none, it is that in which he lives: "Deutsche
// Staatsangehörige, in der Schweiz Grenzgängerbewilligung G" tells of two.
static std::string permitFor(const Asked& asked) {
  const std::string& all = asked.profile().Preferences.WorkAuthorization;
  for (const std::string_view part : text::split(all, ","))
    if (!asked.known.country.empty() && judge::TextCountry(part) == asked.known.country) return std::string(part);
  // The whole text is used only for a job in his home country. For another country that no part
  // names the result is empty, as a permit from elsewhere says nothing there.
  return asked.known.country == asked.candidate().homeCountry ? all : "";
}

std::string toldByPermit(const Asked& asked) {
  // The first two patterns see only the normalised question and need no letter case; the last two
  // also read certificates as he wrote them.
  static const Pattern stay(
      R"(\b(?:residence (?:permit|status|title)|immigration status|visa (?:type|status|category)|(?:type|kind) of (?:visa|permit)|)"
      R"((?:which|what) (?:visa|permit|work permit)|titulo de residencia|tipo de (?:visto|visado|permiso)|permiso de residencia)\b|^(?:work )?permit$)"),
      state(R"(\b(?:state|province|territory)\b)"),
      licence(R"((?i)\b(?:licen[cs]e|licensed|registered|registration)\b)"), driving(R"((?i)\bdriv)");
  const std::string normal = Normalize(asked.question);
  static const Phrases other = phrasesOf(words::wantsOrOwns);
  // Fewer than three options are hardly a list of permits, but rather a yes or a no.
  if (asked.control.Options.size() < 3 || asked.control.Multiple || other.in(normal) ||
      mannerOf(asked.question, asked.tongue))
    return "";
  const std::string permit = permitFor(asked);
  // With no permit known, or words that deny one, the question can still be about a licence
  // further down.
  if (stay.matches(normal) && !permit.empty() && !negates(permit, asked.tongue)) {
    // His own words go before their English translation, and the letter comes last, for
    // Switzerland only.
    for (const std::string& named :
         {optionIn(permit, asked.control), optionIn(inEnglish(permit), asked.control),
          asked.known.country == "ch" ? optionByLetter(permit, asked.control) : std::string()})
      if (!named.empty()) return named;
    // The question was about his stay, so his licences must not answer it.
    return "";
  }
  if (!state.matches(normal) || !licence.matches(normal) || driving.matches(normal)) return "";
  std::string found;
  for (const std::string& entry : asked.profile().Certs) {
    if (!licence.matches(entry) || driving.matches(entry)) continue;
    // With a second licence nobody can tell which one the form means.
    if (!found.empty()) return "";
    found = entry;
  }
  // Of "Registered Nurse, West Virginia" this gives "West Virginia", even if "Virginia" is offered
  // too. Without a licence the text is empty and no option is found.
  return optionIn(found, asked.control);
}

}  // namespace quillon::answers
