/*
 * Holds the five texts that name an adapter and lists them by key through fields(). The defaulted
 * comparison covers all five, and IsZero() rests on it.
 */
#pragma once
// Which adapter filled a form, exactly: stored with every application.
#include <string>

#include "base/json.h"

namespace quillon::adapters {

struct Identity {
  std::string AdapterID, AdapterVersion, AdapterDigest, AdapterVariant, AdapterPolicy;
  static void fields(auto& self, auto&& field) {
    field("adapterId", self.AdapterID);
    field("adapterVersion", self.AdapterVersion);
    field("adapterDigest", self.AdapterDigest);
    field("adapterVariant", self.AdapterVariant);
    field("adapterPolicy", self.AdapterPolicy);
  }
  bool operator==(const Identity&) const = default;

  // An identity with only some of its texts set is neither Complete() nor IsZero().
  bool Complete() const {
    return !AdapterID.empty() && !AdapterVersion.empty() && !AdapterDigest.empty() && !AdapterVariant.empty() &&
           !AdapterPolicy.empty();
  }
  bool IsZero() const { return *this == Identity(); }
  // A digest shorter than twelve characters is shown whole.
  std::string String() const {
    if (IsZero()) return "no adapter identity";
    return fmt::format("{}@{} ({})", AdapterID, AdapterVersion, AdapterDigest.substr(0, 12));
  }
};

}  // namespace quillon::adapters
