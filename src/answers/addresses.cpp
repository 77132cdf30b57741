#include <algorithm>
#include <span>

#include "answers/addresses_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

std::optional<Address> addressIn(std::string_view text, std::string_view town) {
  static const Pattern code(
      R"((?:^|\s)(\d{5}-\d{3}|\d{4}-\d{3}|\d{5}(?:-\d{4})?|\d{4}(?: ?[A-Z]{2}\b)?|\d{6}|)"
      R"([A-Z]{1,2}\d[A-Z\d]? ?\d[A-Z]{2}|[A-Z]\d[A-Z] ?\d[A-Z]\d|[A-Z]\d[\dW] ?[A-Z\d]{4})(?:\s|$))"),
      quarter(R"((?i)^(?:colonia|col\.|bairro|barrio|urb\.|urbanización)\s+(.+)$)");
  std::vector<std::string> parts;
  for (const std::string_view part : text::split(text, ",")) parts.emplace_back(text::trim(part));
  const std::string home = Normalize(town);
  const auto isTown = [&](const std::string& part) { return !home.empty() && HasPhrase(Normalize(part), home); };
  if (parts.size() < 2 || std::none_of(parts.begin() + 1, parts.end(), isTown)) return std::nullopt;
  const auto end = std::find_if(parts.begin() + 1, parts.end(),
                                [&](const std::string& part) { return isTown(part) || code.matches(part); });
  const auto coded = std::find_if(end, parts.end(), [](const std::string& part) { return code.matches(part); });
  if (coded == parts.end()) return std::nullopt;
  Address address{.postcode = std::string((*code.find(*coded))[1])};
  std::vector<std::string> street;
  for (const std::string& part : std::span(parts.begin(), end))
    if (const auto named = quarter.find(part))
      address.quarter = (*named)[1];
    else
      street.push_back(part);
  address.street = text::join(street, ", ");
  return address;
}

std::string streetAsked(std::string text, std::string_view question, std::string_view town) {
  static const Phrases street{"address", "street", "line 1",   "direccion",  "domicilio",
                              "calle",   "morada", "endereco", "logradouro", "rua"},
      whole{"home",     "full",     "complete", "whole",    "residential", "mailing",
            "completa", "completo", "postal",   "postcode", "city",        "cidade"};
  const std::string normal = Normalize(question);
  if (!street.in(normal) || whole.in(normal)) return text;
  const auto address = addressIn(text, town);
  return address ? address->street : text;
}

}  // namespace quillon::answers
