#include <algorithm>
#include <vector>

#include "answers/accounts_internal.h"
#include "answers/manner_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/stances_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/stances_internal.h"

namespace quillon::answers {

Polarity stanceOf(std::string_view normal) {
  static const PhraseLists words({phraseList(words::refusing), phraseList(words::conditional)});
  const PhraseLists::Found found = words.in(normal);
  const bool refuses = found.test(0), conditional = found.test(1);
  if (conditional) return Polarity::Declines;
  const Polarity said = PolarityOf(normal);
  if (said != Polarity::None) return said;
  const bool without = HasPhrase(normal, "no") && tongueOf(normal, "") == Tongue::English;
  return refuses || without ? Polarity::No : Polarity::Yes;
}

namespace {

std::vector<std::string> normalised(const OptionTexts& options) {
  std::vector<std::string> labels;
  for (const std::string& option : options) labels.push_back(Normalize(option));
  return labels;
}

// The only label that stands to the question like this, where another one says the opposite. Or -1.
int onlyOne(Polarity wanted, const std::vector<std::string>& labels) {
  int found = -1, others = 0;
  for (size_t i = 0; i < labels.size(); ++i) {
    const Polarity stance = stanceOf(labels[i]);
    others += stance == (wanted == Polarity::Yes ? Polarity::No : Polarity::Yes);
    if (stance != wanted) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return others == 0 ? -1 : found;
}

}  // namespace

int chooseSide(bool yes, const OptionTexts& options) {
  const std::vector<std::string> labels = normalised(options);
  const int no = labels.size() == 2 ? onlyOne(Polarity::No, labels) : -1;
  if (no < 0) return -1;
  // "No notice; 2 weeks" are two answers to another question.
  const std::string &denial = labels[size_t(no)], &other = labels[size_t(1 - no)];
  const bool same = sharedWords(wordsOf(denial), wordsOf(other)) > 0 && unitOf(denial) == unitOf(other);
  if (PolarityOf(other) != Polarity::Yes && !same) return -1;
  return yes ? 1 - no : no;
}

int chooseByProblem(bool yes, const OptionTexts& options, std::string_view question) {
  const std::vector<std::string> labels = normalised(options);
  const auto speaks = [&](const std::string& label) { return mentions<words::problemsNamed>(label); };
  if (labels.size() != 2 || speaks(Normalize(question)) || !std::ranges::all_of(labels, speaks)) return -1;
  const bool first = mentions<words::noProblem>(labels[0]), second = mentions<words::noProblem>(labels[1]);
  return first == second ? -1 : first == yes ? 0 : 1;
}

int chooseStance(std::string_view intent, std::string_view value, const OptionTexts& options,
                 std::string_view question) {
  if (const int i = chooseExactly(intent, value, options, question); i >= 0) return i;
  const Polarity wanted = AnswerPolarity(value);
  if (wanted != Polarity::Yes && wanted != Polarity::No) return -1;
  const std::vector<std::string> labels = normalised(options);
  const int found = onlyOne(wanted, labels);
  if (found < 0) return -1;
  static const std::string anyway = text::join(text::fields(words::agreeing), " ");
  // "Can you work without needing a visa?" and "I need a visa" go different ways. "I accept" goes with every question.
  static const Phrases agrees = phrasesOf(words::agreeing);
  const bool plain = marksOfAll(agrees, labels[size_t(found)]) != 0;
  if (!plain && negates(question, tongueOf(question, ""))) return -1;
  std::string said = fmt::format("{} {} {}", Normalize(question), anyway, Normalize(value));
  // "Licence held; No licence": of two options each says what the other denies.
  if (labels.size() == 2) said += " " + labels[size_t(1 - found)];
  return saysNoMore(intent, labels[size_t(found)], said) ? found : -1;
}

}  // namespace quillon::answers
