#include "browser/kept_lines.h"

#include "browser/browser.h"

namespace quillon::browser {

KeptLines::~KeptLines() {
  if (!target_.empty()) root_.Post("Target.closeTarget", Object("targetId", target_));
}

Result<void> KeptLines::open(const Context& context) {
  const auto made =
      TRY(root_.Send(context, "Target.createTarget",
                     Object("url", "chrome://net-internals/#sockets", "background", true, "hidden", true)));
  target_ = Member<std::string>(made, "targetId");
  const auto attached = TRY(root_.Send(context, "Target.attachToTarget", Object("targetId", target_, "flatten", true)));
  page_ = root_.At(Member<std::string>(attached, "sessionId"));
  return {};
}

Result<void> KeptLines::tell(const Context& context, std::string_view what) {
  const auto turn = TRY(turn_.take(context));
  if (target_.empty()) TRY(open(context));
  const json::Raw closes =
      Object("expression", fmt::format("globalThis.chrome?.send ? (chrome.send('{}'), true) : false", what),
             "returnByValue", true);
  for (;;) {
    const auto done = page_.Send(context, "Runtime.evaluate", closes);
    if (done && Member<bool>(Member<json::Raw>(*done, "result"), "value")) return {};
    if (!done && !page_.Open()) return fail(done.error());
    TRY(context.sleep(20ms));  // the page is still loading
  }
}

}  // namespace quillon::browser
