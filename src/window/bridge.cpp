/*
 * Joins the page's JavaScript to the program's methods. The start script gives the page an object
 * whose calls post a JSON message; receive() checks it and runs the method on a thread of its own,
 * and settle() turns the result into a script that resolves or rejects the page's promise. Answers
 * and events share one queue under a mutex, and flush() hands them to the page on the main thread
 * in the order queued. The page's id and the call's number together pair an answer with its
 * promise.
 */
#include <langinfo.h>

#include "base/context.h"
#include "base/log.h"
#include "base/text.h"
#include "window/bridge_internal.h"

namespace quillon::window {
namespace {

// `page` is random for each load while ids start again at 1, so an answer to call 3 of a page
// since reloaded carries another `page` and is dropped. on() wraps the handler, so one handler
// added twice runs twice and each returned function removes its own wrapper. emit() walks a copy,
// since handlers may remove themselves, and throws their errors later so that the rest still run.
// leaving() is true when a handler answers true, and false when one fails.
constexpr std::string_view script = R"js(
  if (location.protocol !== 'quillon:' || window.top !== window) return;
  const post = window.webkit.messageHandlers.quillon, page = Math.random().toString(36).slice(2);
  const waiting = new Map(), listeners = new Map(); let last = 0;
  const send = (name, args) => new Promise((resolve, reject) => {
    const id = ++last; waiting.set(id, { resolve, reject });
    post.postMessage(JSON.stringify({ name, page, id, args })); });
  const App = {}; for (const m of METHODS) App[m] = (...args) => send(m, args);
  const runtime = Object.freeze({
    on(event, handler) { let s = listeners.get(event); if (!s) listeners.set(event, s = new Set());
      const h = p => handler(p); s.add(h); return () => s.delete(h); },
    off(event) { listeners.delete(event); },
    openURL: a => send('runtime.openURL', [a]), setClipboardText: t => send('runtime.setClipboardText', [t]),
    close: () => send('runtime.close', []) });
  Object.defineProperty(window, 'quillon', { value: Object.freeze({ App: Object.freeze(App), enums: ENUMS, runtime, dayFirst: DAY_FIRST }) });
  Object.defineProperty(window, '__quillon', { value: Object.freeze({
    settle(p, id, ok, v) { const w = p === page && waiting.get(id); if (!w) return; waiting.delete(id); ok ? w.resolve(v) : w.reject(v); },
    emit(event, payload) { for (const h of [...(listeners.get(event) || [])]) try { h(payload); } catch (e) { setTimeout(() => { throw e; }); } },
    leaving() { return Promise.all([...(listeners.get('window:leaving') || [])].map(async h => h())).then(all => all.includes(true), () => false); },
    closing() { return Promise.allSettled([...(listeners.get('window:closing') || [])].map(async h => h())).then(() => 0); } }) });
)js";

// The arguments stay raw JSON, because their types are known only once the method is found.
struct Message {
  std::string Name, Page;
  int64_t Id = 0;
  json::Raw Arguments;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("page", self.Page);
    field("id", self.Id);
    field("args", self.Arguments);
  }
};

}  // namespace

// Only a reference to the bindings is kept, so they must outlive the bridge and its running calls.
Bridge::Bridge(const Bindings& methods, std::function<Error()> faultAnswer,
               std::function<void(const std::string&)> evaluate, std::function<void()> wake)
    : methods_(methods), faultAnswer_(std::move(faultAnswer)), evaluate_(std::move(evaluate)), wake_(std::move(wake)) {}

std::string Bridge::startScript() const {
  std::vector<std::string> names;
  for (const auto& [name, method] : methods_.Methods()) names.push_back(name);
  std::string enumerations = "Object.freeze({";
  for (const auto& enumeration : methods_.Enumerations()) {
    enumerations += json::quoted(enumeration.Name) + ":Object.freeze({";
    for (const auto& [key, value] : enumeration.Values)
      enumerations += json::quoted(key) + ":" + json::quoted(value) + ",";
    enumerations += "}),";
  }
  // The toolkit has taken the user's settings over: "%d/%m/%Y" or "%m/%d/%Y".
  const std::string_view date = nl_langinfo(D_FMT);
  // "%d/%m/%Y" gives 0 < 3, so true; "%m/%d/%Y" gives 3 < 0, so false. A format without "%d" finds
  // npos and counts as false.
  const bool dayFirst = date.find("%d") < date.find("%m") && !date.starts_with("%Y");
  return "(() => {\n  const DAY_FIRST = " + std::string(dayFirst ? "true" : "false") +
         ", METHODS = " + json::write(names) + ", ENUMS = " + enumerations + "});" + std::string(script) + "})();";
}

void Bridge::receive(std::string message) {
  auto read = json::read<Message>(message);
  std::optional<Error> wrong;
  if (!read)
    wrong = read.error();
  else if (!read->Name.starts_with("runtime.") && !methods_.Find(read->Name))
    wrong = errorf("unknown method {}", text::quoted(read->Name));
  if (wrong) {
    logRefused(message, *wrong);
    // A message that can't be read has no page and id to answer to, so it is only logged.
    if (read) settle(read->Page, read->Id, fail(*wrong));
    return;
  }
  const auto call = std::make_shared<const Message>(std::move(*read));
  const auto answerFault = [this, call](const Error& fault) {
    settle(call->Page, call->Id, fail(faultAnswer_ ? faultAnswer_() : fault));
  };
  const auto begun = guarded("binding", [&] {  // there may be no thread to be had
    calls_.run("call", [this, call, answerFault, message = std::move(message)] {
      std::optional<Result<std::string>> answer;
      // `done` fails for a fault inside run(); an error that the method returned is in `answer`
      // and goes to the page as it is.
      const auto done = guarded("binding", [&] { answer = run(call->Name, call->Arguments.text); });
      if (!done) return answerFault(done.error());
      if (!*answer && answer->error().as<WrongArguments>()) logRefused(message, answer->error());
      settle(call->Page, call->Id, *answer);
    });
  });
  if (!begun) answerFault(begun.error());
}

// The message may hold passwords: the program's log keeps only the cleaned form of a line that begins like this.
void Bridge::logRefused(const std::string& message, const Error& error) {
  log::write(log::Level::error, "process message error: " + message + " -> " + error.text());
}

Result<std::string> Bridge::run(std::string_view name, std::string_view arguments) {
  // A call without arguments counts as one with an empty list.
  if (arguments.empty() || arguments == "null") arguments = "[]";
  if (const auto* method = methods_.Find(name)) return method->Call(arguments);
  const auto texts = TRY(json::read<std::vector<std::string>>(arguments));
  const std::string first = texts.empty() ? "" : texts[0];
  if (name == "runtime.openURL") {
    TRY(openURL(first));
    return "null";
  }
  if (name == "runtime.close") {
    close();
    return "null";
  }
  // A failure answers false here, where the other two reject or return null.
  if (name == "runtime.setClipboardText") return setClipboardText(first) ? "true" : "false";
  return fail("unknown method {}", text::quoted(name));
}

void Bridge::settle(const std::string& page, int64_t id, const Result<std::string>& answer) {
  // The answer is pasted in as a JavaScript value, so it must be valid JSON:
  // __quillon.settle("k3f9",7,true,null).
  const auto rejected = [&](const Error& error) { return rejection ? rejection(error) : json::quoted(error.text()); };
  queue(fmt::format("__quillon.settle({},{},{},{})", json::quoted(page), id, answer.has_value(),
                    answer ? *answer : rejected(answer.error())));
}

void Bridge::emit(const std::string& event, const std::string& payload) {
  {
    std::lock_guard lock(mutex_);
    // The lock ends with this block, because queue() takes the same mutex, which one thread can't
    // lock twice.
    if (!loaded_) return;
  }
  queue("__quillon.emit(" + json::quoted(event) + "," + payload + ")");
}

void Bridge::queue(std::string scriptText) {
  {
    std::lock_guard lock(mutex_);
    scripts_.push_back(std::move(scriptText));
    // Only the first script since the last flush() wakes the main thread; that flush takes the
    // later ones along.
    if (std::exchange(woken_, true)) return;
  }
  wake_();
}

void Bridge::pageLoads(bool loaded) {
  std::lock_guard lock(mutex_);
  loaded_ = loaded;
}

void Bridge::flush() {
  std::deque<std::string> scripts;
  {
    std::lock_guard lock(mutex_);
    scripts.swap(scripts_);
    // Reset under the same lock as the swap: a script queued after it finds false and wakes the
    // main thread again.
    woken_ = false;
  }
  // One script for each item: only then an event that was emitted after an answer also arrives after the code that
  // awaited the answer has run.
  for (const auto& item : scripts) evaluate_(item);
}

}  // namespace quillon::window
