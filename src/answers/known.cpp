#include <algorithm>

#include "answers/known_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/text.h"

namespace quillon::answers {
Value answer(std::string_view text, std::string_view source) {
  text = text::trim(text);
  return text.empty() ? Value() : Value{std::string(text), std::string(source)};
}
Value answer(const std::string* saved) { return saved ? answer(*saved, fromBank) : Value(); }

Polarity polarityOf(const Value& value) { return AnswerPolarity(value.Text); }

Value Known::told(std::string_view intent, const Held& held) const {
  return answer(candidate.saved.told(intent, held));
}

Value Known::saved(std::string_view intent) const {
  if (Value value = told(intent)) return value;
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return {};
  if (Value value = answer(candidate.suggested(subject->key), fromProfile)) return value;
  return answer(candidate.assumed(subject->key), fromDefaults);
}

Value Known::general(std::string_view intent) const {
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return {};
  if (Value value = told(intent)) return value;
  return implied(*subject);
}

Value Known::implied(const Subject& subject) const {
  if (Value value = answer(subject.profile ? subject.profile(*this) : "", fromProfile)) return value;
  if (Value value = answer(candidate.suggested(subject.key), fromProfile)) return value;
  return answer(candidate.byDefault(subject.key), subject.is(trait::byDefault) ? fromDefaults : fromProfile);
}

}  // namespace quillon::answers
