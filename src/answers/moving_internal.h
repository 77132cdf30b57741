#pragma once
// Where a job is to somebody who lives and works in some places, and whether he would move there.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/known_internal.h"
#include "base/phrases.h"

namespace quillon::answers {

// What the places of a question, or without any the job's, are to somebody who works in some places.
enum class Where { Unsaid, Inside, Outside, Unknown };
Where whereIs(std::string_view text, const std::vector<std::string>& places);
// A job in several places is inside when one of them is.
Where whereIsJob(std::string_view location, const std::vector<std::string>& places);

// The country in which he would be based: home for who may work from anywhere, or from several countries with his own
// among them. Empty where the job decides it.
std::string homeAsBase(const Asked& asked);

// Whether he would move to the place that a text names. "Yes, within the EU" is a no to Austin.
Value moves(const Known& known, std::string_view to);
// Whether he would move to where the job is, as far as he told.
std::optional<bool> wouldMoveToJob(const Asked& asked);
// The option of who lives elsewhere, by whether he would move to the job: "No, but I'd relocate". Or empty.
std::string movingOption(const Asked& asked);
// Of "I live in the area; I'd relocate; I can't relocate" the one that is true of him. Empty for other options.
std::string movingSituation(const Asked& asked);

// What options say of who lives there, and of who doesn't yet. One that also wants help, or names another place, says
// more.
inline constexpr uint32_t livesAlready = 1, wouldMove = 2, saysMore = 4;
const Phrases& livingWords();
bool speaksOfMoving(std::string_view normal);

}  // namespace quillon::answers
