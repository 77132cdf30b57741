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

// What goes into the field for the street: the town and its code have their own. "Home address" wants all of it.
std::string streetAsked(std::string text, std::string_view question, std::string_view town);

}  // namespace quillon::answers
