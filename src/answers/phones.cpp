#include <algorithm>

#include "answers/parts.h"
#include "answers/phones_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// "+5511987654321" doesn't show where the country's code ends.
bool hidesCode(const PhoneNumber& phone) { return phone.International && phone.National == phone.Digits; }

}  // namespace

bool asksDialCode(std::string_view question) {
  static const Phrases codes{"code", "codigo"};
  return codes.in(Normalize(question)) != 0;
}

bool dialsLikeHome(std::string_view phone, std::string_view home) {
  static constexpr std::pair<std::string_view, std::string_view> codes[]{
      {"us", "1"},  {"ca", "1"},  {"br", "55"}, {"es", "34"}, {"pt", "351"}, {"gb", "44"},  {"ie", "353"},
      {"fr", "33"}, {"de", "49"}, {"it", "39"}, {"nl", "31"}, {"be", "32"},  {"ch", "41"},  {"at", "43"},
      {"mx", "52"}, {"ar", "54"}, {"cl", "56"}, {"co", "57"}, {"pe", "51"},  {"uy", "598"}, {"in", "91"},
      {"au", "61"}, {"pl", "48"}, {"se", "46"}, {"no", "47"}, {"dk", "45"},  {"fi", "358"}, {"ro", "40"}};
  const PhoneNumber number = ReadPhone(phone);
  const auto code = std::ranges::find(codes, home, &std::pair<std::string_view, std::string_view>::first);
  return number.International && code != std::end(codes) && number.Digits.starts_with(code->second);
}

std::string dialCodeOf(std::string_view phone) {
  const PhoneNumber number = ReadPhone(phone);
  if (!number.International || hidesCode(number)) return "";
  return "+" + number.Digits.substr(0, number.Digits.size() - number.National.size());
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
  if (!national.in(Normalize(question))) return std::string(phone);
  const PhoneNumber number = ReadPhone(phone);
  if (hidesCode(number)) return "";
  return std::string(number.International ? text::trim(text::cut(text::trim(phone), " ").after) : phone);
}

}  // namespace quillon::answers
