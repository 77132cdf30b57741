#pragma once
// Where somebody lives, held against what a form says of places.
#include <optional>
#include <string>
#include <string_view>

#include "answers/options.h"
#include "judge/places.h"

namespace quillon::answers {

struct Home {
  explicit Home(std::string_view location, std::string_view country = {});
  std::string location, city, country;  // the city normalised, the country by its code
  judge::State state;                   // "Recife, PE, Brazil" is in Pernambuco
};

// The code of the state behind a town: "TX" in "Austin, TX", "PE" in "Recife/PE". Empty where there is none.
std::string_view stateCodeIn(std::string_view text);
// "CA, CO or NY" as names.
std::string withStateNames(std::string_view text);

// Whether he lives in one of the places that a text names. Nothing when one of them may be it or not. In an option a
// comma stands between a town and its state.
enum class Listed { Anyhow, ByOr };
std::optional<bool> livesInOneOf(std::string_view home, std::string_view text, Listed listed = Listed::Anyhow);

// Kilometres between the large cities that two texts name (geography.cpp). Nothing when one of them names none, or
// several.
std::optional<double> distanceBetween(std::string_view from, std::string_view to);

struct Asked;
// The time zone of where he lives, as the control wants it. Empty where his country has several and nothing tells which
// (geography.cpp).
std::string timeZone(const Asked& asked);

// What a list of places goes with.
struct Beside {
  std::string_view question = {}, country = {};  // the country is the job's
  std::optional<bool> yes = {};                  // the answer to a question that wants a yes or a no
  bool states = false;                           // it asks for a part of a country
  std::optional<bool> moves = {};                // whether he would move to the job
};
// The one option that is true of a home, or -1: "Another city in Texas", "No, I live outside the EU", "Other".
int chooseHome(const Home& home, const OptionTexts& options, const Beside& beside);
// Of "I live outside the EU; I live inside the EU" the one that answers the question with a yes or a no. Or -1.
int chooseInOrOut(bool yes, const OptionTexts& options, std::string_view question);

}  // namespace quillon::answers
