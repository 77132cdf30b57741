/*
 * Answers a question from facts that were already recognised, each with its own reading, where
 * factFor has to find and read them itself. For each fact it tries profile, known answers and
 * computed value, and stops at the first text that the field's options accept. A text that fits no
 * option is kept only as a fallback.
 */
#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/options_internal.h"
#include "answers/resolver_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"

namespace quillon::answers {

std::optional<Value> fact(const Question& question) {
  const Asked& asked = question.asked;
  Value first;
  for (const Sole& fact : question.facts()) {
    const Subject& subject = *subjectNamed(fact.intent);
    Asked one = asked;
    // subject.tell and subject.value get only this copy, so the reading must be in it before
    // either runs.
    one.reading = fact.reading;
    one.held = heldFor(fact.intent, question.said, question.setting);
    const bool reversed = fact.reading.reversed;
    const auto tell = [&] { return subject.tell && !reversed ? answer(subject.tell(one), fromProfile) : Value(); };
    // An empty value here lets the later sources have their turn, so the order of these steps is
    // their rank.
    Value value = subject.is(trait::inProfile) ? tell() : Value();
    if (!value && !subject.is(trait::reworded)) {
      value = asked.known.told(fact.intent, one.held);
      if (reversed) value.Text = opposite(value.Text);
      // "I have a preferred name" isn't what he is called.
      if (takesWords(asked.control) && asked.control.Kind != "textarea" && polarityOf(value) != Polarity::None &&
          !typesYesOrNo(asked.question))
        value = {};
    }
    if (!value) value = tell();
    if (!value && subject.value && !reversed) value = subject.value(one);
    // Passing over an answer meant for another company comes before the option check, so it can't
    // become the fallback either.
    if (value.Text.empty() || isForAnother(value.Text, asked.known.job.Company, asked.profile())) continue;
    if (asked.control.Options.empty() || PickOptions("", value.Text, asked.control)) return value;
    if (!first) first = std::move(value);  // "Day, weekends" is no yes to "Which shifts?", but another fact may fit
  }
  // Reached when no text fitted the options; first is still empty if no fact gave a usable one.
  return ifKnown(std::move(first));
}

}  // namespace quillon::answers
