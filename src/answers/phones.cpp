#include "profile/phones.h"

#include "answers/numbers_internal.h"
#include "answers/phone_wishes.h"
#include "answers/phones_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"

namespace quillon::answers {

bool asksWithoutZero(std::string_view question) {
  return asksWithout("0", question) || asksWithout("zero", question) || asksWithout("cero", question);
}

bool asksDialCode(std::string_view question) { return mentions<words::calledACode>(Normalize(question)); }

bool dialsLikeHome(std::string_view phone, std::string_view home) {
  const std::string code = profile::ReadPhone(phone).Code;
  return !code.empty() && code == profile::DialCode(home);
}

std::string dialCodeOf(std::string_view phone, std::string_view home) {
  const profile::Phone read = profile::ReadPhone(phone);
  const bool atHome = read.Code.empty() && !read.Digits.empty() && !phone.starts_with("+") && !phone.starts_with("00");
  const std::string_view code = atHome ? profile::DialCode(home) : read.Code;
  return code.empty() ? "" : fmt::format("+{}", code);
}

std::string phoneFor(std::string_view question, std::string_view phone) {
  const PhoneWishes wanted(question);
  const profile::Phone read = profile::ReadPhone(phone);
  if (wanted.Most > 0) {  // "Celular a 10 dígitos"
    for (const std::string& digits : {read.Digits, read.National, profile::AtHome(phone)})
      if (digits.size() >= wanted.Least && digits.size() <= wanted.Most) return digits;
    return "";
  }
  const std::string normal = Normalize(question);
  const bool noZero = asksWithoutZero(question), noFifteen = asksWithout("15", question);
  // In Brazil the area's code has a name of its own.
  const bool ofBrazil = read.Code == "55" && read.National.size() > 9;
  if (mentions<words::withoutAreaCode>(normal)) return ofBrazil ? read.National.substr(2) : "";
  // Argentina's mobile numbers have a 15 where others dial a 9 from abroad.
  if (read.Code == "54" && read.National.starts_with("9") && (noZero || noFifteen))
    return wanted.Digits ? read.National.substr(1) : profile::WithoutDigits(profile::WithoutCode(phone), 1);
  const bool inCountry = wanted.WithoutCode || noZero || (ofBrazil && mentions<words::withAreaCode>(normal));
  if (wanted.Digits)  // else nobody could tell its country
    return inCountry ? read.National : wanted.WithCode ? read.Digits : profile::AtHome(phone);
  std::string number = inCountry ? profile::WithoutCode(phone) : profile::WithoutTrunkZero(phone);
  if (asksWithout("spaces", question) || asksWithout("espacios", question) || asksWithout("espacos", question))
    std::erase(number, ' ');
  return number;
}

}  // namespace quillon::answers
