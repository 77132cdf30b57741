#pragma once
// Whether the web view draws with the graphics card. It is faster, but fails or draws wrongly on some computers.
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "base/files.h"
#include "window/window.h"

namespace quillon::app {

struct RenderingPlan {
  std::map<std::string, std::string> Environment;  // variables to set before the window opens
  window::Acceleration Drawing = window::Acceleration::never;
  std::string Text;  // the decision and its reason, for the log
};
using EnvironmentLookup = std::function<std::optional<std::string>(const char* name)>;
// `system` is /sys, `devices` /dev/dri.
RenderingPlan PlanRendering(const EnvironmentLookup& environment, const files::fs::path& system,
                            const files::fs::path& devices);

// Makes the plan for this computer and carries it out. Before any other thread runs.
window::Acceleration ChooseRendering();

}  // namespace quillon::app
