/*
 * Reduces each step to two sets of strings, the labels asked and the answers given, and compares
 * the step at hand with the one left last and the one handed in last; HandIn copies what Leave has
 * stored, so Leave comes first.
 */
#include "apply/trail.h"

#include <algorithm>

#include "base/text.h"

namespace quillon::apply {

static std::string toldBy(const store::FieldResult& field) { return field.Label + "\n" + field.Value; }

Trail::Step Trail::stepOf(std::span<const store::FieldResult> fields) {
  Step step;
  for (const store::FieldResult& field : fields) {
    if (field.FieldType == "note") continue;
    step.Asks.insert(field.Label);
    if (!text::isBlank(field.Value)) step.Says.insert(toldBy(field));
  }
  return step;
}

void Trail::Leave(std::span<const store::FieldResult> step) {
  Step now = stepOf(step);
  // Compared before left_ is overwritten. A step with questions counts 0 the first time, so again_
  // reaches 3 when it was left four times in a row.
  again_ = now == left_ ? again_ + 1 : 0;
  left_ = std::move(now);
}

void Trail::HandIn() { handedIn_ = left_; }

bool Trail::HasAsked(const store::FieldResult& field) const {
  return left_.Asks.contains(field.Label) || handedIn_.Asks.contains(field.Label);
}
bool Trail::HasTold(const store::FieldResult& field) const { return handedIn_.Says.contains(toldBy(field)); }

bool Trail::IsBack(std::span<const store::FieldResult> step, const std::function<bool()>& complains) const {
  constexpr int twins = 3;
  const Step now = stepOf(step);
  // Two equal answers or more settle it without asking the page; a single one could be chance.
  if (now.Says.size() > 1 && now.Says == left_.Says) return true;
  if (now == left_ && (again_ >= twins || (!now.Asks.empty() && complains()))) return true;
  const auto same =
      size_t(std::ranges::count_if(now.Says, [&](const auto& one) { return handedIn_.Says.contains(one); }));
  // More than half of the larger set must match: of 3 answers now and 4 handed in, 2 shared ones
  // give 4 > 4, which fails, and 3 give 6 > 4.
  return same > 1 && 2 * same > std::max(now.Says.size(), handedIn_.Says.size());
}

}  // namespace quillon::apply
