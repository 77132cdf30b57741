/*
 * Reads from a form's words how a phone number must be written, and tests a way of writing it
 * against that. The constructor sets the flags and the range of digits, which Takes then applies;
 * BehindPrefix works apart from them.
 */
#include "answers/phone_wishes.h"

#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"
#include "base/written.h"

namespace quillon::answers {

const std::string_view DialCodeText = words::dialCodeNamed;

PhoneWishes::PhoneWishes(std::string_view text) {
  const auto ofCode = [](std::string_view pattern) {
    return Pattern(text::replaceAll(pattern, "<code>", words::dialCodeNamed));
  };
  static const Pattern without = ofCode(words::withoutDialCode), with = ofCode(words::withDialCode),
                       count(words::digitsCounted);
  Digits = matches<words::digitsOnly>(text);
  FromZero = matches<words::beginsWithZero>(text);
  WithoutCode = without.matches(text);
  // Read last, because the other two exclude it: with both set, Takes would refuse every number.
  WithCode = !WithoutCode && !FromZero && with.matches(text);
  if (const auto found = count.find(text)) {
    Least = size_t(text::integer((*found)[1]).value_or(0));
    // "10 digits" gives 10 for both ends.
    Most = size_t(text::integer((*found)[2]).value_or(int64_t(Least)));
  }
}

bool PhoneWishes::Takes(std::string_view writing, const profile::Phone& phone) const {
  const std::string digits = text::digitsOf(writing);
  // The number's digits include the country code, if that is known.
  const bool whole = !phone.Code.empty() && digits.ends_with(phone.Digits);
  if (Digits && digits.size() != writing.size()) return false;
  if ((WithCode && !whole) || ((WithoutCode || FromZero) && whole)) return false;
  // Five digits or fewer aren't taken for the length of a phone number.
  return Most <= 5 || (digits.size() >= Least && digits.size() <= Most);
}

std::string BehindPrefix(const profile::Phone& phone, std::string_view shown) {
  const std::string before = text::digitsOf(shown);
  const bool begins = !phone.Code.empty() && shown.starts_with("+") && phone.Digits.starts_with(before);
  // Behind "+56 9", "56912345678" leaves "12345678".
  return begins ? phone.Digits.substr(before.size()) : "";
}

}  // namespace quillon::answers
