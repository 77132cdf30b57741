#pragma once
// Postal addresses as people write them in one line.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::answers {

// "8800" in "8800 Viborg, Denmark", "M5V 3L9" in "Toronto, ON M5V 3L9".
std::string postcodeIn(std::string_view place);

struct Address {
  std::string street, quarter, postcode;
};
// "Rua Direita 64, 2.º esq., 8500-624 Portimão", by somebody who lives in that town. Nothing where it is less than
// that.
std::optional<Address> addressIn(std::string_view text, std::string_view town);

// "Lindenallee 12, 34117 Kassel": how much of where somebody lives is only told where the street is asked for. 0 where
// it begins with the town, or isn't sure.
size_t streetBefore(std::string_view place);

// "Rua Direita 64, 2.º esq.", "14 Mill Street, Flat 2". Nothing where it is in doubt which number is the house's.
struct House {
  std::string street, number, within;  // the last: on which floor, in which flat
};
std::optional<House> houseIn(std::string_view line);

// A field for his street, or for the number of his house, among the others of an address.
struct AddressField {
  std::string question, town;
  std::string number, floor, postcode;           // where he told them by themselves
  std::string country, state;                    // where he lives
  bool numberApart = false, floorApart = false;  // they have fields of their own
  bool townWithStreet = false;                   // the town has none
};
// With his floor or flat behind it, where that has no field of its own.
std::string withFloor(std::string text, const AddressField& field);
// What goes into it: the town and its code have their own. "Home address" wants all of it.
std::string streetAsked(std::string text, const AddressField& field);

}  // namespace quillon::answers
