#include "browser/health.h"

#include <unistd.h>

#include "base/files.h"
#include "base/text.h"

namespace quillon::browser {
namespace {

constexpr Duration Patience = 30s, Pause = 2s;
constexpr int64_t MostMemory = int64_t(3) << 30;  // bytes, for a page with the frames that share its process

struct Running {
  std::string type;
  int64_t id = 0;
  static void fields(auto& self, auto&& field) {
    field("type", self.type);
    field("id", self.id);
  }
};

int64_t memoryOf(int64_t process) {
  const auto told = files::read(files::fs::path("/proc") / std::to_string(process) / "statm");
  const auto numbers = text::fields(told ? std::string_view(*told) : std::string_view());
  return numbers.size() < 3 ? 0 : text::integer(numbers[1]).value_or(0) * ::sysconf(_SC_PAGESIZE);
}

// Whether any page uses too much memory. The browser doesn't tell which process belongs to which page.
bool isGreedy(const Context& context, const Session& root) {
  const auto processes = root.Send(context, "SystemInfo.getProcessInfo");
  if (!processes) return false;
  return std::ranges::any_of(Member<std::vector<Running>>(*processes, "processInfo"), [](const Running& process) {
    return process.type == "renderer" && memoryOf(process.id) > MostMemory;
  });
}

}  // namespace

Error AwaitTrouble(const Context& context, const Tab& tab, const std::function<bool()>& sends) {
  for (auto heard = std::chrono::steady_clock::now();;) {
    if (const auto done = context.sleep(Pause); !done) return done.error();
    const auto answer = tab.Session().Send(context.withTimeout(Pause), "Runtime.evaluate", Object("expression", "0"));
    if (!answer && !tab.Session().Open()) return answer.error();
    const auto now = std::chrono::steady_clock::now();
    if (answer || !answer.error().is(ErrDeadline) || sends()) heard = now;
    if (now - heard > Patience) return ErrStuck;
    if (isGreedy(context.withTimeout(Pause), tab.Session().Root())) return ErrGreedy;
  }
}

}  // namespace quillon::browser
