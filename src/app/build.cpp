#include "app/build.h"

namespace quillon::app {

std::string_view Version() { return QUILLON_VERSION; }
bool DevelopmentBuild() { return QUILLON_DEVELOPMENT_BUILD; }

}  // namespace quillon::app
