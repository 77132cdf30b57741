#include "profile/phones.h"

#include "answers/phones_internal.h"
#include "answers/wording.h"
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
  static const Phrases national{"without country code",
                                "without the country code",
                                "excluding country code",
                                "excluding the country code",
                                "sem codigo do pais",
                                "sem o codigo do pais",
                                "sem ddi",
                                "sem o ddi",
                                "sin prefijo",
                                "sin el prefijo",
                                "sin codigo de pais"};
  return national.in(Normalize(question)) ? profile::WithoutCode(phone) : std::string(phone);
}

}  // namespace quillon::answers
