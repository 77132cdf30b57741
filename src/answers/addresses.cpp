/*
 * Takes addresses apart and puts them together as a form asks for them. postcodeIn, addressIn and
 * houseIn recognise the pieces by their patterns, and streetBefore finds where the street ends in
 * a line. streetAsked uses them to cut down or fill up what was told, adding number, floor and
 * town in that order. Where it can't tell the pieces apart or something needed is absent, it gives
 * an empty text.
 */
#include <algorithm>
#include <span>

#include "answers/addresses_internal.h"
#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"

namespace quillon::answers {

// Gives the first code, without a country prefix: "D-04229 Leipzig" gives "04229". Letters must be
// capitals, so normalised text won't do. A bare "1940" matches as well, so callers have to judge
// by position whether it is a code or a house number.
std::string postcodeIn(std::string_view place) {
  static const Pattern code(
      R"((?:^|\s|\b[A-Z]{1,2}-)(\d{5}-\d{3}|\d{4}-\d{3}|\d{2}-\d{3}|\d{3} \d{2}|\d{5}(?:-\d{4})?|\d{4}(?: ?[A-Z]{2}\b)?|)"
      R"(\d{6}|[A-Z]{1,2}\d[A-Z\d]? ?\d[A-Z]{2}|[A-Z]\d[A-Z] ?\d[A-Z]\d|[A-Z]\d[\dW] ?[A-Z\d]{4})(?:\s|,|$))");
  const auto found = code.find(place);
  return found ? std::string((*found)[1]) : "";
}

// Succeeds only with a town behind the first part and a code in the town's part or a later one, or
// alone in the part just before the town. That last case needs a digit further ahead, as the
// number would otherwise be the house's. An empty town finds nothing.
std::optional<Address> addressIn(std::string_view text, std::string_view town) {
  static const Pattern quarter(R"((?i)^(?:colonia|col\.|bairro|barrio|urb\.|urbanización)\s+(.+)$)");
  std::vector<std::string> parts;
  for (const std::string_view part : text::split(text, ",")) parts.emplace_back(text::trim(part));
  const std::string home = Normalize(town);
  const auto isTown = [&](const std::string& part) { return !home.empty() && HasPhrase(Normalize(part), home); };
  if (parts.size() < 2) return std::nullopt;
  auto end = std::find_if(parts.begin() + 1, parts.end(), isTown);
  if (end == parts.end()) return std::nullopt;
  // If this finds nothing, the part before the town may still be the code. It must not be empty
  // then, because postcodeIn gives an empty text for it, and the two would be equal.
  auto coded = std::find_if(end, parts.end(), [](const std::string& part) { return !postcodeIn(part).empty(); });
  // "12 Mill Street, 3220, Geelong", but not "Rua Direita, 1940, Curitiba" nor "apto 1204"
  if (const auto before = end - 1; coded == parts.end() && std::any_of(parts.begin(), before, hasDigit))
    if (!before->empty() && postcodeIn(*before) == *before) coded = end = before;
  if (coded == parts.end()) return std::nullopt;
  Address address{.postcode = postcodeIn(*coded)};
  static const Pattern brazilian(R"(^\d{5}-\d{3}$)");
  std::vector<std::string> street;
  // Goes by reference, since the last part is recognised by its place in memory. "Rua Direita, 64,
  // Centro" before a Brazilian town and code gives the quarter "Centro"; without the 64 "Centro"
  // would stay with the street.
  for (const std::string& part : std::span(parts.begin(), end)) {
    // There the last part before the town is the quarter, whether it says so or not.
    const bool last = &part == &*(end - 1) && brazilian.matches(address.postcode) && !hasDigit(part) &&
                      std::ranges::any_of(street, hasDigit) && !isOneOf<words::withinTheHouse>(Normalize(part));
    if (const auto named = quarter.find(part))
      address.quarter = (*named)[1];
    else if (last)
      address.quarter = part;
    else
      street.push_back(part);
  }
  address.street = text::join(street, ", ");
  return address;
}

// Gives the offset just behind the comma that ends the street, or 0 if there is no such place: 13
// for "Lindenweg 48, 04229 Leipzig".
size_t streetBefore(std::string_view place) {
  const std::vector<std::string_view> parts = text::split(place, ",");
  const auto hasCode = [](std::string_view part) { return !postcodeIn(text::trim(part)).empty(); };
  // Searched from the back, because a house number can look like a code: in "1204 Main Street,
  // Buffalo, NY 14201" the first part would match too.
  const auto coded = std::find_if(parts.rbegin(), parts.rend(), hasCode);
  size_t town = coded == parts.rend() ? 0 : size_t(parts.rend() - coded) - 1;
  // "Portland, OR 97205", "Leeds, LS1 4AB": the town stands before its code.
  if (town > 0) {
    static const Pattern state(R"(^(?:[A-Z]{2,3} )?$)");
    const std::string_view part = text::trim(parts[town]);
    const std::string code = postcodeIn(part);
    // In "NY 14201" only "NY " stands before the code, so the town is one part further ahead. In
    // "04229 Leipzig" the code isn't at the end and the part itself holds the town.
    if (part.ends_with(code) && state.matches(part.substr(0, part.size() - code.size()))) --town;
  } else if (parts.size() > 1 && coded == parts.rend() && houseIn(text::trim(parts[0]))) {
    town = 1;
  }
  if (town == 0) return 0;
  // The parts are views into place, so their pointers give the offset; one less leaves out the
  // comma.
  const std::string_view street = place.substr(0, size_t(parts[town].data() - place.data()) - 1);
  return hasDigit(street) ? street.size() + 1 : 0;
}

std::optional<House> houseIn(std::string_view line) {
  // "Flat 2, 61 Chelmer Road" is written as one, and of two numbers.
  static const Pattern flatFirst(R"((?i)^(?:flat|apartment|apt|unit|suite|studio|room)\b[^,]*,)");
  if (flatFirst.matches(line)) return std::nullopt;
  static const Pattern before(
      R"(^(\d+[A-Za-z]?(?:[-/]\d+)?(?: (?:bis|ter))?),?\s+((?:\p{Lu}|\d+(?:st|nd|rd|th)\b|(?:rue|avenue|boulevard|chemin|place|allée|impasse|route|quai)\b)[^,]*\p{L}[^,]*)(?:,\s*(.+))?$)"),
      behindComma(R"((?i)^(.*\p{L}[^,]*),\s*(?:n[º°o]?\.?\s*)?(\d{1,4}[A-Z]?(?:[-/]\d+)?)(?:(?:,\s*|\s+)(.+))?$)"),
      // "Calle 5 # 12-34"
      behindSign(
          R"((?i)^((?:calle|cl|carrera|cra|kr|avenida|av|diagonal|transversal|circular)\b[^#,]*?)\s*(?:#|\bn[º°o]\.?)\s*(\d+ ?[A-Z]?(?:\s?-\s?\d+)?)(?:,\s*(.+))?$)"),
      behind(R"((?i)^(\D*\p{L}{3}\D*?)\s+(?:n[º°.]\s*)?(\d+[A-Z]?(?:[-/]\d+)?)(?:,\s*(.+))?$)"),
      // "Ledig Erf 27 B", "Merelstraat 23 bis", "ul. Polna 12 m. 4"
      withDoor(
          R"((?i)^(\D*\p{L}{3}\D*?)\s+(\d+)\s+([A-Z]|bis|hs|huis|boven|beneden|rood|zwart|[IV]{2,3}|(?:m|lok|lgh|apt|apto|bte)\b.+)$)");
  // Has to come first: in "12 Mill Street, 3220" behindComma would take 3220 for the house number.
  // Its groups are number and street, the other way round than in the patterns below.
  if (const auto found = before.find(line))
    return House{std::string((*found)[2]), std::string((*found)[1]), std::string((*found)[3])};
  for (const Pattern* const pattern : {&behindComma, &behindSign, &behind, &withDoor})
    if (const auto found = pattern->find(line))
      return House{std::string((*found)[1]), std::string((*found)[2]), std::string((*found)[3])};
  return std::nullopt;
}

std::string withFloor(std::string text, const AddressField& field) {
  const bool told = field.floor.empty() || HasPhrase(Normalize(text), Normalize(field.floor));
  return told || field.floorApart ? text : fmt::format("{}, {}", text, field.floor);
}

// "Lindenweg 48, 04229 Leipzig", "14 Mill Street, Leeds, LS1 4AB", "88 Main Street, Buffalo, New York 14201": where he
// told street and code apart and it is known how his country joins them.
static std::string withTown(std::string street, const AddressField& field) {
  static const Pattern named(R"(\p{L}{3})");  // "88131 Lindau", told where both were asked
  if (field.postcode.empty() || field.town.empty() || HasPhrase(Normalize(street), Normalize(field.town)))
    return street;
  // A postcode with three letters in a row already names the town, which would otherwise stand
  // there twice.
  if (isOneOf<words::codeBeforeTown>(field.country))
    return named.matches(field.postcode) ? fmt::format("{}, {}", street, field.postcode)
                                         : fmt::format("{}, {} {}", street, field.postcode, field.town);
  if (isOneOf<words::codeBehindTown>(field.country))
    return fmt::format("{}, {}, {}", street, field.town, field.postcode);
  return isOneOf<words::codeBehindState>(field.country) && !field.state.empty()
             ? fmt::format("{}, {}, {} {}", street, field.town, field.state, field.postcode)
             : street;
}

// Reads from the question how much is wanted and shapes the text to it. A full address must be
// complete once the town is joined, or nothing is given; with no such wish a complete address is
// cut down to its street.
std::string streetAsked(std::string text, const AddressField& field) {
  constexpr uint32_t whole = 1, full = 2;
  static const Phrases extents{
      {whole, {"home", "whole", "residential", "mailing", "city", "cidade"}},
      {full, {"full", "complete", "completa", "completo", "postal", "postcode", "cep"}},
  };
  const uint32_t all = extents.in(Normalize(field.question));
  // A street alone is no full address.
  if ((all & full) && !addressIn(withTown(text, field), field.town)) return "";
  if (!all && !field.townWithStreet)
    if (auto address = addressIn(text, field.town)) text = std::move(address->street);
  const auto house = houseIn(text);
  const bool digits = hasDigit(text);
  static const Phrases number{"number", "numero", "nº", "n º"};
  const bool alone = mentions<words::withoutHouseNumber>(Normalize(field.question)),
             both = !alone && number.in(Normalize(field.question));  // "Calle y número"
  // "Flat 604, Baner Road": which part is the street's isn't sure, unless he told the number by itself.
  if (alone || (field.numberApart && !both)) return house ? house->street : digits && field.number.empty() ? "" : text;
  // What lies within the house runs to the end of the line, so its length can be cut from there:
  // "Rua Direita, 64, apto 3" becomes "Rua Direita, 64".
  if (field.floorApart && !all && !field.townWithStreet && house && !house->within.empty())
    text = text::trimRightOf(std::string_view(text).substr(0, text.size() - house->within.size()), " ,");
  if (!house && field.number.empty() && !digits && both) return "";
  // A number is appended only if one was told and the text has neither a recognised house nor that
  // number already.
  const bool numbered = house || field.number.empty() || HasPhrase(Normalize(text), Normalize(field.number));
  const bool comma = field.country == "br" || field.country == "pt";  // "Rua Direita, 64", "Kerkstraat 18"
  // The floor goes behind the number and before the town, so withTown must come after this.
  const std::string line =
      withFloor(numbered ? text : fmt::format("{}{} {}", text, comma ? "," : "", field.number), field);
  return (all & full) || field.townWithStreet ? withTown(line, field) : line;
}

}  // namespace quillon::answers
