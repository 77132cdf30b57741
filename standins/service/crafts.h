#pragma once
// Kinds of work, finer than the families of titles: a data engineer is no data analyst, whatever tools both name.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::standins {

enum class Kinship {
  other,    // the title names another craft
  unknown,  // neither the title nor the description tells
  similar,  // a neighbouring craft, or the same work under another name
  same
};
// How near a posting's work is to one of these roles.
Kinship KinshipOf(std::string_view title, std::string_view description, const std::vector<std::string>& roles);

// A word of a title that tells neither a craft nor a kind of it: "assistant", "office".
bool SaysNoCraft(std::string_view word);
// Whether a title names a craft that is known, or only hints at one.
bool NamesCraft(std::string_view title);
// A title without the names of crafts that these roles name, too, in whatever language: nothing is left of "Data
// Analyst" for an "Analista de Dados". With `hinted` the words go, too, that only hint at them: "Safety".
std::string WithoutCraftsOf(std::string_view title, const std::vector<std::string>& roles, bool hinted = false);
// How much a text speaks of the work that a title names.
double SpeaksOf(std::string_view text, std::string_view title);

}  // namespace quillon::standins
