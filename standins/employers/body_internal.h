#pragma once
// A request as the imitated sites read it.
#include <string>
#include <string_view>
#include <vector>

#include "boards/boards.h"
#include "employers/records.h"

namespace quillon::standins {

// One request, read.
struct Visit {
  const Request& Asked;
  Received Content;
  bool Document = false;  // a page or a frame is being opened
  const std::string& host() const { return Asked.Host; }
  const std::string& path() const { return Asked.Path; }
  bool posts() const { return Asked.Method == "POST" || Asked.Method == "PUT" || Asked.Method == "PATCH"; }
  std::string address() const { return "https://" + Asked.Host + Asked.Path; }
  std::string value(std::string_view name) const;  // of the body's fields; several are joined by ", "
  std::string cookie(std::string_view name) const;
};

void readBody(const Request& request, Received& into);
void flatten(const std::string& name, const json::Value& value, std::vector<Field>& into);
std::string valueOf(const std::vector<Field>& fields, std::string_view name);

}  // namespace quillon::standins
