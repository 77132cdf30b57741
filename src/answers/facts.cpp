/*
 * Answers a question from the facts that its own text names, tried in the order in which they are
 * found. Each fact may be answered from the profile, from what is already known or from a computed
 * value, and the first text that fits the field's options wins. If none fits, the first text found
 * is returned, and an empty value if there was none.
 */
#include <algorithm>

#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"

namespace quillon::answers {

Value factFor(const Asked& asked, const Setting& setting) {
  const Said said = asked.said();
  std::vector<std::string_view> facts = factsNamed(Normalize(asked.all));
  // "€75,000 a year" speaks of pay without the word.
  if (!CurrencyIn(asked.all).empty() && std::ranges::find(facts, FactPayFits) == facts.end())
    facts.push_back(FactPayFits);
  Value first;
  for (const std::string_view fact : facts) {
    const Subject& subject = *subjectNamed(fact);
    const Reading reading = read(fact, said, asked.known.job.Company, asked.tongue);
    // A fact counts only if it was read as the whole question with no details left over.
    if (!reading.whole || reading.details) continue;
    // A copy for each fact, so that what is held for one doesn't reach the next.
    Asked one = asked;
    one.held = heldFor(fact, said, setting);
    const auto tell = [&] {
      return subject.tell && !reading.reversed ? answer(subject.tell(one), fromProfile) : Value();
    };
    // Facts marked inProfile ask the profile before the known answers, the others after them.
    Value value = subject.is(trait::inProfile) ? tell() : Value();
    if (!value && !subject.is(trait::reworded)) {
      value = asked.known.told(fact, one.held);
      // The known answer belongs to the question put the plain way round, so a reversed one turns
      // its yes into a no. The profile and the computed value can't be turned, and are left out
      // then.
      if (reading.reversed) value.Text = opposite(value.Text);
      // "I have a preferred name" isn't what he is called.
      if (takesWords(asked.control) && asked.control.Kind != "textarea" && polarityOf(value) != Polarity::None &&
          !typesYesOrNo(asked.question))
        value = {};
    }
    // Also the way on when a bare yes or no was dropped above.
    if (!value) value = tell();
    if (!value && subject.value && !reading.reversed) value = subject.value(one);
    if (value.Text.empty() || isForAnother(value.Text, asked.known.job.Company, asked.profile())) continue;
    if (asked.control.Options.empty() || PickOptions("", value.Text, asked.control)) return value;
    if (!first) first = std::move(value);  // "Day, weekends" is no yes to "Which shifts?", but another fact may fit
  }
  return first;
}

}  // namespace quillon::answers
