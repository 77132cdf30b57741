#pragma once
// Phone numbers: the list of countries in front of them, and their notations.
#include <map>

#include "forms/run.h"

namespace quillon::forms {

// The position of the dialling code of this number in a list that stands beside it, or -1.
int dialOption(std::string_view number, const std::string& home, const std::vector<Option>& options,
               bool ofPhone = false);
// Whether the text of a list shows the country with this dialling code: "+351", "PT +351", or "PT" with the code "351".
bool showsDialCode(std::string_view shown, std::string_view code);
// The dialling code in a text: "+33". In phone numbers "France" and "FR" count as well.
std::string dialCodeIn(std::string_view text, bool ofPhone);
// Whether a list is for the dialling code, as far as that can be told before it is opened.
bool isDialList(const Control& control);
// Sets the country in front of a phone field, if there is such a list. Returns what is left to type: the number without
// its dialling code, or all of it.
std::string pickPhoneCountry(const Filler& filler, const browser::Element& element, const std::string& number);
// Notations of the number, the most likely one first. `refused` is the site's message about another notation, or empty.
std::vector<std::string> phoneWritings(const Filler& filler, const FillerState& state, const Control& control,
                                       const std::string& number, const std::optional<std::string>& refused);
// The same for a message that names the notation: "Enter as 555-555-5555", "10 digits", "without the country code".
// Empty when it doesn't.
std::vector<std::string> phoneAsAsked(const Filler& filler, const std::string& number, std::string_view text);
struct PhoneParts {
  std::string country, national;  // country is empty when none fits or the number names none
  bool operator==(const PhoneParts&) const = default;
};
using DialCodes = std::map<std::string, std::string>;  // by country, in lower case
PhoneParts splitPhone(std::string_view number, const DialCodes& dial, const std::vector<std::string>& preferred);

}  // namespace quillon::forms
