/*
 * Decides whether the web view draws with the graphics card and which environment variables that
 * needs. PlanRendering reaches the decision from an environment lookup and two folders that are
 * handed in, and changes nothing, so it can be run on a made-up computer. It asks in order: has
 * the user opted out, can a render node be opened, does NVIDIA draw, and is this Wayland.
 * ChooseRendering gives it the real system, sets the variables and returns the mode for the window
 * options, so it has to run before the window opens.
 */
#include "app/rendering.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <set>

#include "base/environment.h"
#include "base/log.h"
#include "base/text.h"

namespace quillon::app {
namespace {

namespace fs = files::fs;
constexpr const char* defaultsVariable = "QUILLON_WEBKIT_DEFAULTS";
constexpr const char* syncVariable = "__NV_DISABLE_EXPLICIT_SYNC";
// WebKit loads the graphics driver at its start also when nothing will be drawn with it: a fifth of the time until the
// window is there, and 40 MB. Without this renderer it doesn't.
constexpr const char* driverVariable = "WEBKIT_DISABLE_DMABUF_RENDERER";

// A folder that is missing or can't be read gives an empty list, not an exception; an error on the
// way ends the list early. Sorted, because the system promises no order.
std::vector<fs::path> entries(const fs::path& folder) {
  std::vector<fs::path> found;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    found.push_back(entry->path());
  std::ranges::sort(found);
  return found;
}
// The system ends these values with a line break, which would spoil a comparison. A file that
// can't be read counts as empty.
std::string trimmedFile(const fs::path& path) { return std::string(text::trim(files::read(path, 4096).value_or(""))); }

bool canRender(const fs::path& devices) {
  return std::ranges::any_of(entries(devices), [](const fs::path& path) {
    if (!path.filename().string().starts_with("renderD")) return false;
    // Opened and not just looked for: the node may exist while this user has no right to it.
    const int file = ::open(path.c_str(), O_RDWR | O_CLOEXEC);
    if (file >= 0) ::close(file);
    return file >= 0;
  });
}

bool onWayland(const EnvironmentLookup& environment) {
  // The backend asked for goes before the session, and the first in the list counts: "x11,wayland"
  // means X11 even in a Wayland session.
  if (const std::string backend = environment("GDK_BACKEND").value_or(""); !backend.empty())
    return text::trim(text::cut(backend, ",").before) == "wayland";
  // A session type alone is not enough; without WAYLAND_DISPLAY there is no display to connect to.
  const std::string session = environment("XDG_SESSION_TYPE").value_or("");
  return !session.empty() && session != "x11" && session != "unspecified" &&
         !environment("WAYLAND_DISPLAY").value_or("").empty();
}

// Whether NVIDIA's driver draws the window, on a computer that may have another graphics card too.
bool nvidiaDraws(const EnvironmentLookup& environment, const fs::path& system, bool wayland) {
  std::error_code error;
  // Without the loaded kernel module, NVIDIA's driver can't be the one.
  if (!fs::is_directory(system / "module/nvidia", error)) return false;
  if (const std::string vendors = environment("__EGL_VENDOR_LIBRARY_FILENAMES").value_or(""); !vendors.empty()) {
    const auto files = text::split(vendors, ":");
    const auto named = std::ranges::count_if(files, [](std::string_view file) {
      // Only the file's name counts, not its folders. The slash put in front lets a bare name be
      // cut the same way: "10_nvidia.json" becomes "/10_nvidia.json".
      return text::contains(text::cutLast("/" + std::string(file), "/").after, "nvidia");
    });
    // None or all of the named files settle it. With a mixture, such as one of two, the checks
    // below decide.
    if (named == 0) return false;
    if (named == int64_t(files.size())) return true;
  }
  // On X11 the loaded module is enough; the cards are compared on Wayland alone.
  if (environment("__NV_PRIME_RENDER_OFFLOAD") == "1" || !wayland) return true;

  std::set<std::string> cards;  // with a connected display
  const fs::path all = system / "class/drm";
  for (const fs::path& connector : entries(all)) {
    const std::string name = connector.filename();
    // Connectors are named after their card: "card1-DP-1" belongs to card1. The entry "card1"
    // itself has no dash and is passed over.
    if (name.starts_with("card") && text::contains(name, "-") && trimmedFile(connector / "status") == "connected")
      cards.insert(std::string(text::cut(name, "-").before));
  }
  // The name of the card's driver, which is the last part of the folder that the link leads to, or
  // empty if the link can't be followed.
  const auto driver = [&](const std::string& card) {
    std::error_code unresolved;
    const fs::path path = fs::canonical(all / card / "device/driver", unresolved);
    return unresolved ? std::string() : path.filename().string();
  };
  // Among the cards with a display, the one the computer started with decides.
  for (const auto& card : cards)
    if (trimmedFile(all / card / "device/boot_vga") == "1") return driver(card) == "nvidia";
  // With no such card, NVIDIA is assumed unless another driver is found. i915 beside nvidia gives
  // false; no connected card at all gives true, since all_of holds for an empty set.
  return std::ranges::all_of(cards,
                             [&](const std::string& card) { return driver(card).empty() || driver(card) == "nvidia"; });
}

}  // namespace

// A plan left at its defaults means CPU rendering with no variables set, so each branch names only
// what differs.
RenderingPlan PlanRendering(const EnvironmentLookup& environment, const fs::path& system, const fs::path& devices) {
  // Just these four words opt out, in any case and with spaces around them. Another value, such as
  // "1", forces nothing: the checks below go on.
  if (const auto given = environment(defaultsVariable)) {
    const std::string choice = text::lower(text::trim(*given));
    if (choice == "0" || choice == "no" || choice == "off" || choice == "false")
      return {.Text = fmt::format("{}={}: window shell defaults (CPU rendering)", defaultsVariable, *given)};
  }
  if (!canRender(devices))
    return {.Environment = {{driverVariable, "1"}},
            .Text = fmt::format("no usable GPU render node in {}: CPU rendering", devices.string())};
  const bool wayland = onWayland(environment);
  if (!nvidiaDraws(environment, system, wayland))
    return {.Drawing = window::Acceleration::onDemand, .Text = "GPU rendering"};
  if (!wayland)
    return {.Environment = {{driverVariable, "1"}}, .Text = "NVIDIA on X11: CPU rendering (WebKit bug 262607)"};
  RenderingPlan plan{.Drawing = window::Acceleration::onDemand};
  // A variable that is set but empty is the user's choice as well and is left alone.
  const auto kept = environment(syncVariable);
  if (!kept) plan.Environment[syncVariable] = "1";
  plan.Text =
      fmt::format("GPU rendering, NVIDIA on Wayland; {}={}{}", syncVariable, kept.value_or("1"), kept ? " kept" : "");
  return plan;
}

window::Acceleration ChooseRendering() {
  const auto plan = PlanRendering(environmentValue, "/sys", "/dev/dri");
  // The plan names a variable only where it is to have this value, so an existing one is
  // overwritten. A failure is logged, and the chosen mode is returned all the same.
  for (const auto& [name, value] : plan.Environment)
    if (::setenv(name.c_str(), value.c_str(), 1) != 0)
      log::warning("webkit: set {}: {}", name, files::systemMessage(errno));
  log::info("webkit: {}", plan.Text);
  return plan.Drawing;
}

}  // namespace quillon::app
