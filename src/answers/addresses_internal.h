#pragma once
// Postal addresses as people write them in one line.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::answers {

struct Address {
  std::string street, quarter, postcode;
};
// "Rua Direita 64, 2.º esq., 8500-624 Portimão", by somebody who lives in that town. Nothing where it is less than
// that.
std::optional<Address> addressIn(std::string_view text, std::string_view town);

// "Rua Direita 64, 2.º esq.", "14 Mill Street, Flat 2". Nothing where it is in doubt which number is the house's.
struct House {
  std::string street, number, within;  // the last: on which floor, in which flat
};
std::optional<House> houseIn(std::string_view line);

// A field for the street among the others of an address.
struct StreetField {
  std::string_view question, town;
  std::string_view number;   // of his house, where he told it by itself
  std::string_view country;  // where he lives
  bool numberApart = false;  // it has a field of its own
};
// What goes into it: the town and its code have their own. "Home address" wants all of it.
std::string streetAsked(std::string text, const StreetField& field);

}  // namespace quillon::answers
