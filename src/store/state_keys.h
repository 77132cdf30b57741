#pragma once
// Every name under which the app state keeps something, and whose it is. What has no row here can't be written: so
// nobody stores a value without saying whether the next person on this computer may find it.
#include <span>
#include <string_view>

namespace quillon::store {

enum class StateOf {
  person,    // made for who is here, or said by him: it goes when another person's data take the place of his
  account,   // the same, and it follows his account (store/profile_records.h): the next one brings his own
  computer,  // stays, whoever comes
};

struct StateKey {
  std::string_view Name;  // with a dot at its end it stands for all names that begin with it
  StateOf Of;
};

std::span<const StateKey> StateKeys();
const StateKey* FindStateKey(std::string_view name);  // null for a name without a row

// Changes whenever another person's data take the place of those that are here.
inline constexpr std::string_view PersonKey = "data.person";
inline constexpr std::string_view SettingsKey = "pipeline.settings";

}  // namespace quillon::store
