#pragma once
// Which of his names are given names, and which are surnames.
#include <string>
#include <string_view>
#include <vector>

#include "answers/names_and_places.h"
#include "profile/profile.h"

namespace quillon::answers {

// "Carla Jimenez" of "Dr. Carla Jimenez, CPA": what somebody has passed is no part of the name, nor how one is
// addressed.
std::string_view withoutTitles(std::string_view name);

// "de la Vega" is one name.
std::vector<std::string> singleNames(std::string_view names);

// His given names and his surnames. What nobody but he can know is blank: whether "Wei Ling Tan" is a Tan.
NameParts dividedName(const profile::Profile& profile);

// What forms mean by a first name: "Emily" of "Emily Rose Hartley", but "Nuno Filipe" where the form
// or he comes from Portugal.
std::string firstNameFor(std::string_view country, const profile::Profile& profile);

// "Email?" for "Hi Emily, your email?" and "Email, Emily?": a page that calls him by his name asks for nothing by it.
std::string withoutHisName(std::string_view question, const profile::Profile& profile);

// Whether he comes from where everybody has two surnames.
bool hasTwoSurnames(const profile::Profile& profile);

}  // namespace quillon::answers
