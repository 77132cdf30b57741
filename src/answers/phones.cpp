#include "profile/phones.h"

#include "answers/phones_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"

namespace quillon::answers {

bool asksDialCode(std::string_view question) {
  static const Phrases codes{"code", "codigo"};
  return codes.in(Normalize(question)) != 0;
}

bool dialsLikeHome(std::string_view phone, std::string_view home) {
  const std::string code = profile::ReadPhone(phone).Code;
  return !code.empty() && code == profile::DialCode(home);
}

std::string dialCodeOf(std::string_view phone) {
  const std::string code = profile::ReadPhone(phone).Code;
  return code.empty() ? "" : "+" + code;
}

std::string phoneFor(std::string_view question, std::string_view phone) {
  static const Pattern national(
      R"(\b(?:(?:without|excluding|no|omit|leave out|do not include|dont include)(?: the)? (?:country|international|dialling|dialing)\b|(?:sem|nao inclua|sin)(?: o| el)? (?:ddi|indicativo|prefijo|codigo (?:do pais|de pais|del pais|internacional))\b))");
  return national.matches(Normalize(question)) ? profile::WithoutCode(phone) : profile::WithoutTrunkZero(phone);
}

}  // namespace quillon::answers
