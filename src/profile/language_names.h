#pragma once
// The languages of forms, postings and résumés, by all their names.
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::profile {

struct LanguageName {
  std::string_view English, Portuguese, Spanish;
  std::string_view Beside = {};  // beside "língua" and "lengua", without accents: "inglesa"
  std::string_view Others = {};  // whatever else it is called, without accents
  // Many forms ask for it, so whoever speaks it lists it. And its names hardly mean anything else, while "Norwegian"
  // may be part of a company's name.
  bool Common = false;
};

// In alphabetical order.
std::span<const LanguageName> AllLanguages();

// Each of its names once, in small letters without accents, the English one first. Without those beside "língua": such
// a word tells of a people as well.
std::vector<std::string> NamesOf(const LanguageName& language);

}  // namespace quillon::profile
