// What he says in his own words of the work that he looks for, and of his permission to do it.
#include <algorithm>

#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_things_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/skills_internal.h"
#include "judge/countries.h"

namespace quillon::answers {

// What he won't do at all. "Como PJ, só a partir de R$ 11.500": on his terms he does.
static std::vector<std::string_view> refusalsIn(std::string_view limits) {
  std::vector<std::string_view> refused;
  // The terms are looked for before the split at commas. Otherwise "Como PJ" would lose the sum
  // that follows it and count as a refusal.
  for (const std::string_view sentence : sentencesOf(limits))
    if (!matches<words::onHisTerms>(sentence))
      for (const std::string_view one : text::splitWhere(sentence, [](char32_t c) { return c == U',' || c == U';'; }))
        refused.push_back(one);
  return refused;
}

// Takes the refusals one by one and says no at the first whose remaining words are all told by the
// question and its surrounding text. Finding none proves no consent, so the answer is then empty
// and not a yes.
std::string refusedByWishes(const Asked& asked) {
  const std::string said = Normalize(asked.all);
  const auto& limits = asked.profile().Preferences.Dealbreakers;
  if (text::isBlank(limits) || !isYesOrNo(Labels(asked.control.Options)) ||
      !mentions<words::wouldHe>(Normalize(asked.question)) || negates(asked.all, asked.tongue))
    return "";
  for (const std::string_view limit : refusalsIn(limits)) {
    Named named = namedIn(limit);
    std::erase_if(named, [&](std::string_view word) { return isOneOf<words::ofAnyWork>(word); });
    // A refusal of which no word is left would fit every question, so it must not count. One with
    // a negation of its own is passed over, as its sense may be turned round.
    if (!named.empty() && tellsAll(said, named) && !negates(limit, asked.tongue))
      return yesOrNo(asked, FactHours, false);
  }
  return "";
}

std::string toldByWishes(const Asked& asked) {
  const std::string question = Normalize(asked.question);
  // "Full-time or part-time?"
  const auto offered = std::ranges::count_if(
      asked.control.Options, [&](const Option& option) { return HasPhrase(question, Normalize(option.Label)); });
  // Needs a single choice among at least two options that aren't yes and no. The question must
  // speak of what he looks for, or name two of its options without asking for the present state.
  if (asked.control.Options.size() < 2 || asked.control.Multiple || isYesOrNo(Labels(asked.control.Options)) ||
      !(mentions<words::looksFor>(question) || (offered > 1 && !mentions<words::hasNow>(question))))
    return "";
  // Wishes and options both pass through here, for they can only meet when reworded alike.
  const auto spelled = [](std::string_view text) {
    static const Pattern aside(R"(\([^()]*\))");
    return reworded<words::wishesAlike>(Normalize(aside.replaceAll(text, " ")));
  };
  std::string wishes;
  for (const std::string_view sentence : sentencesOf(asked.profile().Preferences.AboutMe))
    if (!mentions<words::refuses>(Normalize(sentence))) wishes += spelled(sentence) + " ";
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const std::string one = spelled(option);
    // An option with nothing or a single character left says too little to be found in a text.
    return one.size() > 1 && HasPhrase(text::trim(wishes), one);
  });
}

// The only option whose words stand in a text; of "Card; Card plus" the one that says more.
static std::string optionIn(std::string_view text, const Control& control) {
  const std::string said = Normalize(text);
  const Option* found = nullptr;
  for (const Option& option : control.Options) {
    // With "Card" found, "Card plus" holds it and takes its place. In the other order "Card"
    // stands within the best one and is skipped, so the order of the options doesn't matter for
    // such a pair.
    const std::string one = Normalize(option.Label), best = found ? Normalize(found->Label) : "";
    if (one.size() < 3 || !HasPhrase(said, one) || HasPhrase(best, one)) continue;
    // Two labels in the text, neither within the other, leave the choice open.
    if (found && !HasPhrase(one, best)) return "";
    found = &option;
  }
  return found ? found->Label : "";
}

// Switzerland's permits have letters: "Permis C" for "Niederlassungsbewilligung C".
static std::string optionByLetter(std::string_view permit, const Control& control) {
  // The letter must have no other letter beside it: "Permis C" gives C, while the P is passed
  // over.
  static const Pattern letter(R"((?:^|[^\p{L}])([BCFGLNS])(?:[^\p{L}]|$))");
  const auto own = letter.find(permit);
  const auto lettered =
      std::ranges::count_if(control.Options, [&](const Option& option) { return letter.matches(option.Label); });
  // A single lettered option may have its letter by chance. Two or more show that the list goes by
  // letters.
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
  // For a job in Switzerland the example gives its second part alone. With no country known for
  // the job, no part can match.
  for (const std::string_view part : text::split(all, ","))
    if (!asked.known.country.empty() && judge::TextCountry(part) == asked.known.country) return std::string(part);
  return asked.known.country == asked.candidate().homeCountry ? all : "";
}

// Tries the work permit first, and then a licence or registration of a state, province or
// territory from his papers. A permit question for which a permit was found ends in the first
// half, even when no option fits.
std::string toldByPermit(const Asked& asked) {
  static const Pattern state(R"(\b(?:state|province|territory)\b)"),
      licence(R"((?i)\b(?:licen[cs]e|licensed|registered|registration)\b)"), driving(R"((?i)\bdriv)");
  const std::string normal = Normalize(asked.question);
  if (asked.control.Options.size() < 3 || asked.control.Multiple || mentions<words::wantsOrOwns>(normal) ||
      mannerOf(asked.question, asked.tongue))
    return "";
  const std::string permit = permitFor(asked);
  if ((mentions<words::permitAsked>(normal) || text::withoutPrefix(normal, "work ") == "permit") && !permit.empty() &&
      !negates(permit, asked.tongue)) {
    // The order is one of preference: his own words, then their English, then for Swiss jobs the
    // letter alone. The first that gives an option wins.
    for (const std::string& named :
         {optionIn(permit, asked.control), optionIn(inEnglish(permit), asked.control),
          asked.known.country == "ch" ? optionByLetter(permit, asked.control) : std::string()})
      if (!named.empty()) return named;
    return "";
  }
  // A driving licence is issued by a state too, but tells nothing of where he may practise, so it
  // is kept out here and among the papers below.
  if (!state.matches(normal) || !licence.matches(normal) || driving.matches(normal)) return "";
  std::string found;
  for (const std::string& entry : asked.profile().Certs) {
    if (!licence.matches(entry) || driving.matches(entry)) continue;
    // Two such licences may name two states, and nothing here tells which one is meant.
    if (!found.empty()) return "";
    found = entry;
  }
  return optionIn(found, asked.control);
}

}  // namespace quillon::answers
