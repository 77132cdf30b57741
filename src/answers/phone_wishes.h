#pragma once
// What a form says of the phone numbers that it takes: "10 digits", "with the country code", "must begin with 0".
#include <string_view>

#include "profile/phones.h"

namespace quillon::answers {

// How forms call the code that is dialled before a number, as a pattern for any letter case: "the country code".
extern const std::string_view DialCodeText;

struct PhoneWishes {
  explicit PhoneWishes(std::string_view text);
  bool Any() const { return Digits || WithCode || WithoutCode || FromZero || Most > 5; }
  bool Takes(std::string_view writing, const profile::Phone& phone) const;

  bool Digits = false, WithCode = false, WithoutCode = false;
  bool FromZero = false;       // as it is dialled within its country
  size_t Least = 0, Most = 0;  // so many digits; 0: it doesn't say
};

// What is left to type of a number where the page shows how each begins: "+56 9". Empty where it shows nothing that his
// begins with.
std::string BehindPrefix(const profile::Phone& phone, std::string_view shown);

}  // namespace quillon::answers
