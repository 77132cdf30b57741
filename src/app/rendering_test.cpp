/*
 * Checks PlanRendering against a table of made-up computers. For each case a Machine writes the
 * folders that the plan reads into a temporary folder, and a lookup answers from the case's own
 * variables, so neither the hardware nor the environment of the testing computer has a say.
 * Compared are the drawing mode, the text of the decision and the exact set of variables.
 */
#include "app/rendering.h"

#include <gtest/gtest.h>

#include <fstream>

namespace quillon::app {
namespace {

namespace fs = files::fs;
constexpr auto gpu = window::Acceleration::onDemand;
constexpr auto cpu = window::Acceleration::never;
// Written out, as the constants in rendering.cpp can't be reached from here.
constexpr auto sync = "__NV_DISABLE_EXPLICIT_SYNC", noDriver = "WEBKIT_DISABLE_DMABUF_RENDERER";
const std::map<std::string, std::string> x11{{"XDG_SESSION_TYPE", "x11"}, {"DISPLAY", ":0"}};
const std::map<std::string, std::string> wayland{{"XDG_SESSION_TYPE", "wayland"}, {"WAYLAND_DISPLAY", "wayland-0"}};

// Takes the map by value, so the shared x11 and wayland stay as they are. A variable that is there
// already is replaced.
std::map<std::string, std::string> with(std::map<std::string, std::string> variables, const std::string& name,
                                        const std::string& value) {
  variables[name] = value;
  return variables;
}

// One graphics card with a single connector. An empty Driver leaves out the link to the driver.
struct Card {
  std::string Driver;
  bool Connected = true, Boot = false;
};

// A computer as the system describes it in its folders.
struct Machine {
  std::vector<Card> Cards;
  bool Nvidia = false, Node = true;
  // Writes dev and sys below root. Without cards sys/class/drm is missing altogether, which the
  // plan must read as no cards.
  void build(const fs::path& root) const {
    fs::create_directories(root / "dev");
    // An empty file will do, since the check only opens the node and never draws with it.
    if (Node) std::ofstream(root / "dev/renderD128");
    if (Nvidia) fs::create_directories(root / "sys/module/nvidia");
    for (size_t i = 0; i < Cards.size(); ++i) {
      const std::string name = fmt::format("card{}", i);
      // The connector's name has to begin with the card's name and a dash: for the first card,
      // "card0" and "card0-DP-1".
      const fs::path card = root / "sys/class/drm" / name, connector = root / "sys/class/drm" / (name + "-DP-1");
      fs::create_directories(card / "device");
      fs::create_directories(connector);
      std::ofstream(connector / "status") << (Cards[i].Connected ? "connected\n" : "disconnected\n");
      // As int, the flag becomes the 0 or 1 that is compared with "1".
      std::ofstream(card / "device/boot_vga") << int(Cards[i].Boot) << "\n";
      if (Cards[i].Driver.empty()) continue;
      // The folder must exist before the link is followed, and its last part must be the driver's
      // name, because the driver is known by that alone.
      fs::create_directories(root / "sys/bus" / Cards[i].Driver);
      fs::create_directory_symlink(root / "sys/bus" / Cards[i].Driver, card / "device/driver");
    }
  }
};

TEST(Rendering, ChoosesForEachComputer) {
  // In laptop both cards have a display and Intel's is the boot card. unsure has the same two
  // drivers without a boot card, and dark has an NVIDIA card with nothing connected. none lacks
  // the render node too.
  const Machine plain{{{"i915"}}}, none{{}, false, false}, nvidia{{{"nvidia"}}, true},
      laptop{{{"i915", true, true}, {"nvidia"}}, true}, unsure{{{"i915"}, {"nvidia"}}, true},
      dark{{{"nvidia", false}}, true};
  const struct {
    const char* name;
    Machine computer;
    std::map<std::string, std::string> environment;
    window::Acceleration drawing;
    std::string text;       // its beginning
    std::string sets = "";  // the variable
  } cases[] = {
      {"opted out", plain, with(x11, "QUILLON_WEBKIT_DEFAULTS", " Off "), cpu,
       "QUILLON_WEBKIT_DEFAULTS= Off : window shell defaults (CPU rendering)"},
      {"opted in", plain, with(x11, "QUILLON_WEBKIT_DEFAULTS", "1"), gpu, "GPU rendering"},
      {"no graphics card", none, x11, cpu, "no usable GPU render node in ", noDriver},
      {"NVIDIA on X11", nvidia, x11, cpu, "NVIDIA on X11: CPU rendering (WebKit bug 262607)", noDriver},
      {"NVIDIA on Wayland", nvidia, wayland, gpu, "GPU rendering, NVIDIA on Wayland; __NV_DISABLE_EXPLICIT_SYNC=1",
       sync},
      {"the user's own setting", nvidia, with(wayland, "__NV_DISABLE_EXPLICIT_SYNC", ""), gpu,
       "GPU rendering, NVIDIA on Wayland; __NV_DISABLE_EXPLICIT_SYNC= kept"},
      {"X11 inside Wayland", nvidia, with(wayland, "GDK_BACKEND", "x11,wayland"), cpu, "NVIDIA on X11", noDriver},
      {"another vendor chosen", nvidia, with(x11, "__EGL_VENDOR_LIBRARY_FILENAMES", "/usr/share/glvnd/50_mesa.json"),
       gpu, "GPU rendering"},
      {"NVIDIA chosen", laptop, with(wayland, "__EGL_VENDOR_LIBRARY_FILENAMES", "/etc/10_nvidia.json"), gpu,
       "GPU rendering, NVIDIA", sync},
      {"laptop that started on Intel", laptop, wayland, gpu, "GPU rendering"},
      {"laptop told to use NVIDIA", laptop, with(wayland, "__NV_PRIME_RENDER_OFFLOAD", "1"), gpu,
       "GPU rendering, NVIDIA", sync},
      {"two cards, neither the boot one", unsure, wayland, gpu, "GPU rendering"},
      {"no display connected", dark, wayland, gpu, "GPU rendering, NVIDIA", sync},
  };
  // Each case gets a fresh folder, so no card or module is left over from the one before.
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    const auto folder = *files::TemporaryFolder::create();
    test.computer.build(folder.path());
    const auto plan = PlanRendering(
        [&](const char* name) -> std::optional<std::string> {
          // A variable that the case doesn't name is absent, which differs from empty: the user's
          // own setting above is an empty value and has to be kept.
          const auto found = test.environment.find(name);
          return found == test.environment.end() ? std::nullopt : std::optional(found->second);
        },
        folder.path() / "sys", folder.path() / "dev");
    EXPECT_EQ(plan.Drawing, test.drawing);
    EXPECT_TRUE(plan.Text.starts_with(test.text)) << plan.Text;
    // "GPU rendering" also begins the texts for NVIDIA, so for this one the beginning proves
    // nothing and the whole text is compared.
    if (test.text == "GPU rendering") { EXPECT_EQ(plan.Text, test.text); }
    // The plan sets at most one variable, to "1". For a case that expects none, this map would
    // hold an empty name, so the comparison takes an empty map instead.
    const std::map<std::string, std::string> sets{{test.sets, "1"}};
    EXPECT_EQ(plan.Environment, test.sets.empty() ? decltype(sets)() : sets);
  }
}

}  // namespace
}  // namespace quillon::app
