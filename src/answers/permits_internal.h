#pragma once
#include <string>

namespace quillon::answers {

struct Asked;

// By which permit he stays, or for which state he is licensed: the option that stands in his own words about it.
std::string toldByPermit(const Asked& asked);

}  // namespace quillon::answers
