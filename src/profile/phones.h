#pragma once
// Phone numbers and the codes of countries in front of them.
#include <string>
#include <string_view>

namespace quillon::profile {

struct Phone {
  std::string Digits;    // all of them, the country's code first
  std::string Code;      // of the country: "55"; empty when the number names none
  std::string National;  // the digits after it
};
// "+49 711 1234" for "+49 (0)711 1234": from abroad nobody dials that zero.
std::string WithoutTrunkZero(std::string_view number);

// "+55 (11) 98765-4321", "0055…" and "+5511987654321" name the same code.
Phone ReadPhone(std::string_view text);
// What some forms ask for apart: "11" of "+55 (11) 98765-4321", "341" of "+54 9 341 555-2748", "0171" of "+49 171
// 9200417". Empty where nobody can tell.
std::string AreaCode(std::string_view number);
// The number as it is written, without its country's code: "(11) 98765-4321". The second one leaves out so many digits.
std::string WithoutCode(std::string_view number);
std::string WithoutDigits(std::string_view number, size_t digits);
// The bare digits as people dial them in its country: "07700900142" for "+44 7700 900142".
std::string AtHome(std::string_view number);

// The code with which one calls this country ("br"), or empty.
std::string_view DialCode(std::string_view country);

}  // namespace quillon::profile
