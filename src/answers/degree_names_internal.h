#pragma once
// What degrees of one level are called: "B.A.", "B.Com", "B.E. / B.Tech".
#include <string>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// Whether an option is one of several degrees of the same level by its short name, and not the level itself.
bool isOneDegree(std::string_view option);
// "dees" for "Diplôme d'État d'éducateur spécialisé"; empty where they are too few for a name.
std::string initialsOfDegree(std::string_view degree);
// The one that names this very degree, or -1.
int chooseDegree(std::string_view degree, const OptionTexts& options);

}  // namespace quillon::answers
