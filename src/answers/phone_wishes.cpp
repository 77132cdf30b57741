#include "answers/phone_wishes.h"

#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"
#include "base/written.h"

namespace quillon::answers {

PhoneWishes::PhoneWishes(std::string_view text) {
  static const Pattern without(fmt::format(
      R"((?i)\b(without|omit|excluding|exclude|(?:not|don.?t) include|leave out|no|sem|n[ãa]o inclu\w+|sin|ohne|sans|senza|zonder) {}|\bnational format)",
      DialCodeText));
  static const Pattern with(fmt::format(
      R"((?i)\b(with|including|include|includes|incl\.?|add|needs?|missing|start with|com|inclua|incluindo|con|incluya|incluyendo|mit|inklusive|inkl\.?|avec|met) {}|)"
      R"(international(en|es|er|e)? format|formato internacional|format international|\b(start|begin)s? with (a )?["'“]?\+)",
      DialCodeText));
  static const Pattern count(
      R"((?i)\b(\d{1,2})(?: ?(?:-|–|to|or|bis|oder|a|ou|o) ?(\d{1,2}))?(?: |-)?(?:digits?\b|d[íi]gitos|ziffern|stellen|stellig|chiffres|cifre|cijfers))");
  Digits = matches<words::digitsOnly>(text);
  FromZero = matches<words::beginsWithZero>(text);
  WithoutCode = without.matches(text);
  WithCode = !WithoutCode && !FromZero && with.matches(text);
  if (const auto found = count.find(text)) {
    Least = size_t(text::integer((*found)[1]).value_or(0));
    Most = size_t(text::integer((*found)[2]).value_or(int64_t(Least)));
  }
}

bool PhoneWishes::Takes(std::string_view writing, const profile::Phone& phone) const {
  const std::string digits = text::digitsOf(writing);
  const bool whole = !phone.Code.empty() && digits.ends_with(phone.Digits);
  if (Digits && digits.size() != writing.size()) return false;
  if ((WithCode && !whole) || ((WithoutCode || FromZero) && whole)) return false;
  return Most <= 5 || (digits.size() >= Least && digits.size() <= Most);
}

std::string BehindPrefix(const profile::Phone& phone, std::string_view shown) {
  const std::string before = text::digitsOf(shown);
  const bool begins = !phone.Code.empty() && shown.starts_with("+") && phone.Digits.starts_with(before);
  return begins ? phone.Digits.substr(before.size()) : "";
}

}  // namespace quillon::answers
