#include <algorithm>

#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/words/sentences_internal.h"

namespace quillon::answers {
namespace {

// "Is that you?": the question itself stands before it.
bool pointsBack(std::string_view question) { return matches<words::pointsBack>(text::trim(question)); }

// What a sentence demands of those who apply, as a question: "We only hire people who live in Ireland."
std::string demandAsked(std::string_view whole) {
  // "At least 18 to operate our machines": what for changes nothing.
  static const Pattern purpose(R"((?i)\b(\d+(?: years old| or older| or over)?) (?:to|for) [^.,;]*)");
  const std::string sentence = purpose.replaceAll(whole, [](const Match& match) { return std::string(match[1]); });
  static const Pattern english(words::tellsADemand);
  if (const auto found = english.find(sentence)) {
    const std::string_view demand = (*found)[2], before = (*found)[1], first = demand.substr(0, demand.find(' '));
    const std::string lead(text::lower(before));
    static const Pattern partly(R"((?i)^(?:some|many|most|certain|few|a few)\b)");
    if (demand.empty() || partly.matches(sentence) || text::contains(text::lower(sentence), "not ") ||
        text::contains(sentence, "n't"))
      return "";
    if (lead.empty()) return fmt::format("Would you {}?", demand);  // "must be 18"
    if (lead == "a" || lead == "an") return fmt::format("Do you have {} {}?", lead, demand);
    if (lead == "with") return fmt::format("Do you have {}?", demand);
    return fmt::format("{} {}?",
                       first == "are"           ? "Are you"
                       : first.ends_with("ing") ? "Are you"
                                                : "Do you",
                       first == "are" ? demand.substr(std::min(demand.size(), first.size() + 1)) : demand);
  }
  return "";
}

}  // namespace

std::string askedBefore(std::string_view question, std::string_view statement) {
  static const Pattern yours(R"((?i)^(?:and )?(?:what|which)(?: one)?(?:'s|’s| is| was| are)? yours\s*\?$)"),
      theirs(R"((?i)\btheir ([^.,;:!?]+))");
  if (yours.matches(question))
    if (const auto found = theirs.find(statement)) return fmt::format("What is your {}?", (*found)[1]);
  return pointsBack(question) ? demandAsked(statement) : "";
}

bool asksForReadiness(std::string_view question) { return matches<words::asksForReadiness>(text::trim(question)); }

}  // namespace quillon::answers
