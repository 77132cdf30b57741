/*
 * Splits names and places as people write them into parts. A place goes through a chain of
 * rewrites that turn brackets, dashes and a slash into commas; it is then cut at the commas, and
 * postcodes are taken off the first part. City and country are the first and last of these parts,
 * so a change to the chain alters both. Two separate tests tell whether a text speaks of a place
 * at all.
 */
#include "answers/names_and_places.h"

#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "judge/countries.h"

namespace quillon::answers {

NameParts SplitName(std::string_view name) {
  // Runs of spaces vanish here: the rest is joined again with single ones. A name of one word has
  // an empty rest.
  const auto words = text::fields(name);
  if (words.empty()) return {};
  return {std::string(words[0]), text::join(std::vector(words.begin() + 1, words.end()), " ")};
}

std::vector<std::string> PlaceParts(std::string_view location) {
  static const Pattern region(R"(^([^()]+?)\s*\(([^()]+)\)\s*$)"),  // "Palma (Illes Balears)"
      province(R"(^([^(),]+?)\s*\(([A-Z]{2})\)\s*,)");  // "Thiene (VI), Italia", but not "Lindau (Bodensee)"
  // The brackets must end the text here, so "Thiene (VI), Italia" is left for the next step, which
  // makes it "Thiene, VI, Italia".
  std::string text =
      region.replaceAll(location, [](const Match& match) { return fmt::format("{}, {}", match[1], match[2]); });
  text = province.replaceAll(text, [](const Match& match) { return fmt::format("{}, {},", match[1], match[2]); });
  // Only dashes between spaces separate; "Stratford-upon-Avon" stays whole.
  for (const std::string_view dash : {" - ", " – ", " — "}) text = text::replaceAll(text, dash, ",");
  if (text.size() > 3 && text[text.size() - 3] == '/') text[text.size() - 3] = ',';  // "Campinas/SP"
  std::vector<std::string> parts;
  // The steps below read the first part, so split must give one even for an empty text.
  for (const std::string_view part : text::split(text, ",")) parts.emplace_back(text::trim(part));
  static const Pattern code(R"(^(?:[A-Z]{1,2}-)?\d{4,6} +(\p{L}.*)$)");  // "90443 Nürnberg"
  if (const auto found = code.find(parts.front())) parts.front() = std::string((*found)[1]);
  static const Pattern behind(R"(^(.*\p{L}) +[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2}$)");  // "Sheffield S6 3HT"
  if (const auto found = behind.find(parts.front())) parts.front() = std::string((*found)[1]);
  static const Pattern state(R"(^(.*\p{Ll}) +([A-Z]{2,3})(?: +\d{4,5})?$)");  // "Dubbo NSW 2830"
  if (const auto found = state.find(parts.front())) {
    // Both are copied before the first part is overwritten, since the match points into it. "Dubbo
    // NSW 2830" becomes "Dubbo" and "NSW"; the number is dropped.
    const std::string city((*found)[1]), code((*found)[2]);
    parts.front() = city;
    parts.insert(parts.begin() + 1, code);
  }
  return parts;
}

std::string CityOf(std::string_view location) { return PlaceParts(location).front(); }

std::string CountryPartOf(std::string_view location) {
  // The last part is taken as it stands; a single part is the city, so the result is empty.
  const auto parts = PlaceParts(location);
  return parts.size() > 1 ? parts.back() : std::string();
}

bool NamesSomewhere(std::string_view location) {
  const std::string normal = Normalize(location);
  return !normal.empty() && !mentions<words::nowhere>(normal);
}

bool SpeaksOfPlace(std::string_view text) { return judge::PlacesWithin(withoutCodes(text), {}).Found; }

}  // namespace quillon::answers
