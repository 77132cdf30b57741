// The real window under a display of its own, with a small page in place of the interface.
#include "window/window.h"

#include <gio/gio.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <gtk/gtk.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "base/files.h"
#include "base/log.h"
#include "base/manual_clock.h"
#include "base/process.h"
#include "base/task.h"
#include "base/text.h"
#include "window/bridge_internal.h"

namespace quillon::window {
namespace {

// The one type that crosses the bridge both ways: Echo takes it from the page's JSON and gives it
// back as JSON. Members that the page leaves out keep their defaults, so an empty object yields an
// empty name and no tags.
struct Pair {
  std::string Name;
  List<std::string> Tags;
  // Pairs each JSON name with its member. As self is deduced, the same list fits a const Pair as
  // well as one that is being filled.
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("tags", self.Tags);
  }
};

// The object behind the page's calls. What the page tells ends up in told, which run() writes out
// at the end, so the order of those lines is what most window tests compare.
struct Program {
  Shell* shell = nullptr;
  // Tell fills it under the mutex, as bound calls and Shutdown may come from different threads.
  // run() reads it without the lock, after Run has returned.
  std::vector<std::string> told;
  std::mutex mutex;

  // A negative count gives a failed Result, whose quotes, angle brackets and ampersand must reach
  // the page unchanged. Otherwise the count is appended: "a" and 2 give "a x2".
  Result<Pair> Echo(Pair pair, int64_t times) {
    if (times < 0) return fail("\"{}\" is <not> a number & more", times);
    pair.Name += fmt::format(" x{}", times);
    return pair;
  }
  void Tell(std::string text) {
    std::lock_guard lock(mutex);
    told.push_back(text);
  }
  int64_t Count() {  // an answer first, the event after it
    // All fifty are emitted before the return, so the page must have seen 0 to 49 in order by the
    // time its await of Count is over.
    for (int i = 0; i < 50; ++i) shell->Emit("count", fmt::format("{}", i));
    return 50;
  }
  // Throws instead of returning an error, which leads to Options::FaultAnswer: the page gets that
  // text and not "broken".
  void Break() { throw std::runtime_error("broken"); }
  void End() { shell->Quit(); }
  void Leave() {  // as the window's own button does
    // GTK belongs to the main thread, so the work is handed to its loop and the bound call returns
    // without waiting for it.
    g_idle_add(
        [](gpointer) -> gboolean {
          // The caller owns the list but not the windows in it, hence g_list_free alone. The first
          // entry is taken as the program's window.
          GList* windows = gtk_window_list_toplevels();
          gtk_window_close(GTK_WINDOW(windows->data));
          g_list_free(windows);
          return G_SOURCE_REMOVE;
        },
        nullptr);
  }
  // Works in two steps: the key event is built at once by the lambda at the end, then delivered
  // from the main loop, where the focused widget can be looked up.
  void Press(int64_t key, int64_t held) {
    g_idle_add(
        [](gpointer data) -> gboolean {
          GdkEvent* event = static_cast<GdkEvent*>(data);
          GList* windows = gtk_window_list_toplevels();
          GtkWidget* focused = gtk_window_get_focus(GTK_WINDOW(windows->data));
          // gdk_event_free drops a reference to the event's window, so the event needs one of its
          // own.
          event->key.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(focused)));
          gtk_widget_event(focused, event);
          gdk_event_free(event);
          g_list_free(windows);
          return G_SOURCE_REMOVE;
        },
        [&] {
          GdkEvent* event = gdk_event_new(GDK_KEY_PRESS);
          event->key.keyval = guint(key);
          event->key.state = guint(held);
          // An event made by hand has no device; it is given the default keyboard, as a real key
          // press would have.
          gdk_event_set_device(event, gdk_seat_get_keyboard(gdk_display_get_default_seat(gdk_display_get_default())));
          return event;
        }());
  }
  // The stream is a temporary, so the file is written and closed when the statement ends. Its mere
  // existence is the signal that standInForPortal looks for.
  void Ask(std::string file) { std::ofstream(folder / file) << "x"; }
  files::fs::path folder;
};

TEST(Binding, ReadsArgumentsByTheirTypes) {
  Program program;
  Bindings bindings;
  bindings.Bind("Echo", program, &Program::Echo);
  // Folds both outcomes into one string, so that answers and error texts can be compared alike.
  const auto call = [&](std::string_view arguments) {
    const auto answer = bindings.Find("Echo")->Call(arguments);
    return answer ? *answer : answer.error().text();
  };
  // Unknown members and surplus arguments are ignored; missing or null ones, as in the next two
  // cases, take the default: no name and 0 times give " x0".
  EXPECT_EQ(call(R"([{"name":"a","extra":1},2,"more"])"), R"({"name":"a x2","tags":[]})");
  EXPECT_EQ(call("[]"), R"({"name":" x0","tags":[]})");
  EXPECT_EQ(call("[null]"), R"({"name":" x0","tags":[]})");
  // Half of a surrogate pair has no UTF-8 form, so the replacement character takes its place.
  EXPECT_EQ(call(R"([{"name":"\ud83d"}])"), "{\"name\":\"\ufffd x0\",\"tags\":[]}");
  // The message leads to the spot: the method, the argument counted from one, then the member.
  EXPECT_EQ(call(R"([{"name":5}])"), "Echo: argument 1: name: expected a text, found a number");
  EXPECT_EQ(bindings.Find("Nothing"), nullptr);
}

// By the beginning of such a line the log knows that what follows may hold passwords.
TEST(Bridge, LogsEveryCallThatItRefuses) {
  std::vector<std::string> lines;
  log::setSink([&](log::Level, std::string_view line) { lines.emplace_back(line); });
  Program program;
  Bindings bindings;
  bindings.Bind("Echo", program, &Program::Echo);
  std::vector<std::string> scripts;
  // Scripts meant for the page are collected here instead of being run, so the bridge is tested
  // without a window.
  Bridge bridge(
      bindings, {}, [&](const std::string& script) { scripts.push_back(script); }, [] {});
  const std::pair<std::string, std::string> refused[] = {
      {R"({"name":"Echo","page":"p","id":1,"args":[5]})", "Echo: argument 1: expected an object, found a number"},
      {R"({"name":"Ecco","page":"p","id":2,"args":[]})", "unknown method \"Ecco\""}};
  for (const auto& [message, failure] : refused) {
    bridge.receive(message);
    // The answer is looked at after the call has finished and flush has handed its script over;
    // without both steps back() could still be the previous one.
    ASSERT_TRUE(bridge.waitForCalls(10s));
    bridge.flush();
    EXPECT_EQ(lines.back(), "process message error: " + message + " -> " + failure);
    // The number of scripts serves as the expected id: the ids start at 1 and each refused call
    // adds one script, so the second call finds two scripts and has id 2.
    EXPECT_EQ(scripts.back(),
              fmt::format("__quillon.settle(\"p\",{},false,{})", scripts.size(), json::quoted(failure)));
  }
  // These arguments can be read, so Echo runs and fails by itself because of -1. The log must stay
  // at its two lines.
  bridge.receive(R"({"name":"Echo","page":"p","id":3,"args":[{},-1]})");
  ASSERT_TRUE(bridge.waitForCalls(10s));
  EXPECT_EQ(lines.size(), 2u) << "what the method itself refuses is no such failure";
  // The sink writes to the local vector, so it is removed before that goes out of scope.
  log::setSink({});
}

constexpr std::string_view page = R"html(<!doctype html><title>t</title><script src="/page.js"></script>
<iframe srcdoc="<script>parent.framed = typeof quillon</script>"></iframe>)html";
// Gathers its findings as "name=value" lines and sends them in one Tell, so their order is fixed.
// Both fetches may fail for want of a server; what counts is which address the content policy
// refuses. The closing listener makes calls of its own, which shows that the bridge still works
// then. Any failure is told too and ends the program, so that the test doesn't wait in vain.
constexpr std::string_view pageScript = R"js((async () => {
  const { App, enums, runtime } = window.quillon, told = [];
  const say = (name, value) => told.push(name + '=' + (typeof value === 'string' ? value : JSON.stringify(value)));
  say('echo', await App.Echo({ name: 'ação\u0000' }, 3));
  say('error', await App.Echo({}, -1).catch(e => e));
  say('fault', await App.Break().catch(e => e));
  say('enum', enums.ApplyMode.DRY_RUN);
  say('secure', window.isSecureContext);
  say('language', navigator.language);
  const seen = []; runtime.on('count', n => seen.push(n));
  const answer = await App.Count(); say('order', [answer, seen.length, seen.every((n, i) => n === i)]);
  say('inline', document.querySelector('script').textContent);
  const refused = []; addEventListener('securitypolicyviolation', e => refused.push(e.blockedURI));
  for (const port of [47001, 47002]) await fetch(`http://127.0.0.1:${port}/usage`).catch(() => {});
  location.href = 'https://example.com/';  // refused: the page stays
  await new Promise(r => setTimeout(r, 300)); say('place', location.href);
  say('refused', refused);
  say('clipboard', await runtime.setClipboardText('copied'));
  localStorage.setItem('kept', (localStorage.getItem('kept') || '') + 'x'); say('kept', localStorage.getItem('kept'));
  runtime.on('window:closing', async () => { await App.Echo({}, 1); await App.Tell('saved'); });
  await App.Tell(told.join('\n')); App.End();
})().catch(e => quillon.App.Tell('failed: ' + e).then(() => quillon.App.End()));)js";

// The toolkit can be started once in a process, so each window gets a process of its own; it answers through a file.
class Running {
 public:
  using Change = std::function<void(Options&, Program&)>;
  // The path is settled before the fork, so parent and child agree on it: the first window answers
  // in answer1, the second in answer2. The child stays in run() and never goes on with the test.
  Running(const files::fs::path& folder, const Change& change)
      : answer_(folder / fmt::format("answer{}", ++count_)), child_(fork()) {
    if (child_ == 0) run(folder, change);
  }
  ~Running() { kill(child_, SIGKILL); }
  // Polls until the child is gone, then reads what it left. A child that died before writing shows
  // up as "no answer".
  std::string end() {
    int status = 0;
    becomes([&] { return waitpid(child_, &status, WNOHANG) != 0; });
    return files::read(answer_).value_or("no answer");
  }
  // Run takes this signal as an ordinary close: Shutdown still runs and the result is
  // Ended::closed.
  void close() { kill(child_, SIGTERM); }

 private:
  [[noreturn]] void run(const files::fs::path& folder, const Change& change) {
    Program program;
    program.folder = folder;
    Bindings bindings;
    bindings.Bind("Ask", program, &Program::Ask);
    bindings.Bind("Echo", program, &Program::Echo);
    bindings.Bind("Tell", program, &Program::Tell);
    bindings.Bind("Count", program, &Program::Count);
    bindings.Bind("Break", program, &Program::Break);
    bindings.Bind("End", program, &Program::End);
    bindings.Bind("Leave", program, &Program::Leave);
    bindings.Bind("Press", program, &Program::Press);
    bindings.Enumerate({"ApplyMode", {{"DRY_RUN", "dry_run"}}});
    Options options;
    // The process id keeps windows of different tests apart; with a shared Id the later one would
    // only show the earlier one and end.
    options.Id = "com.quillon.test" + std::to_string(getpid());
    options.StorageFolder = folder / "storage";
    options.CacheFolder = folder / "cache";
    options.Methods = &bindings;
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return page;
      if (path == "page.js") return pageScript;
      return {};
    };
    // The page is loaded after Startup has returned, so its calls find the pointer set. A test
    // that replaces Startup must do without Count and End.
    options.Startup = [&](Shell& shell) { program.shell = &shell; };
    options.Shutdown = [&] { program.Tell("shut down"); };
    options.FaultAnswer = [] { return Error("internal error in binding"); };
    // Comes last, so that a test can replace any of the settings above.
    change(options, program);
    const auto ended = Run(options);
    // The told lines, a line break and the number of the Ended value. With nothing told the answer
    // therefore begins with the break, as in "\nended 2". The temporary stream is closed here,
    // before _exit, which would not flush it.
    std::ofstream(answer_) << text::join(program.told, "\n")
                           << (ended ? fmt::format("\nended {}", int(*ended)) : ended.error().text());
    // Leaves without destructors or exit handlers: those belong to the test process that was
    // forked, and after callsRunning a thread may still use the locals.
    _exit(0);
  }
  static inline int count_ = 0;
  // Must stay declared before child_: members are initialised in this order, and the child needs
  // the path.
  const files::fs::path answer_;
  const pid_t child_;
};

TEST(Window, CarriesCallsAnswersAndEvents) {
  const auto folder = *files::TemporaryFolder::create();
  const auto slow = [](Options& options, Program& program) {
    options.Language = "pt-BR";
    options.Reaches = "http://127.0.0.1:47002/usage?key=1";
    // The delay shows that Run waits for Shutdown; otherwise "shut down" would be missing from the
    // answer.
    options.Shutdown = [&] {
      std::this_thread::sleep_for(200ms);
      program.Tell("shut down");
    };
  };
  EXPECT_EQ(Running(folder.path(), slow).end(), R"(echo={"name":"ação\u0000 x3","tags":[]}
error="-1" is <not> a number & more
fault=internal error in binding
enum=dry_run
secure=true
language=pt-BR
order=[50,50,true]
inline=
place=quillon://app/
refused=["http://127.0.0.1:47001/usage"]
clipboard=true
kept=x
saved
shut down
ended 0)");
  // A second process on the same folder: the page appends an "x" to what the first run stored.
  EXPECT_TRUE(text::contains(Running(folder.path(), [](auto&, auto&) {}).end(), "kept=xx"))
      << "the page's storage lasts";
}

TEST(Window, OpensOnce) {
  const auto folder = *files::TemporaryFolder::create();
  const auto place = folder.path() / "started";
  // Taken before the forks, so both windows get the same Id.
  const std::string id = "com.quillon.test" + std::to_string(getpid());
  Running first(folder.path(), [&](Options& options, Program&) {
    options.Id = id;
    options.Files = nullptr;
    options.Startup = [=](Shell&) { std::ofstream(place) << "x"; };
  });
  // The file appears once the first window's Startup runs. Launching the second any earlier would
  // leave open which of them comes first.
  ASSERT_TRUE(becomes([&] { return files::exists(place); }));
  Running second(folder.path(), [&](Options& options, Program& program) {
    options.Id = id;
    options.Startup = [&](Shell&) { program.Tell("a second start"); };
  });
  // Nothing was told, so neither Startup nor Shutdown ran in the second process.
  EXPECT_EQ(second.end(), fmt::format("\nended {}", int(Ended::otherInstance)));
  first.close();
  EXPECT_EQ(first.end(), fmt::format("shut down\nended {}", int(Ended::closed)));
}

// A desktop that keeps the choice of light or dark apart from GTK's theme: dark, until `light` exists.
[[noreturn]] void standInForPortal(const files::fs::path& light) {
  static constexpr const char* interface =
      "<node><interface name='org.freedesktop.portal.Settings'><method name='Read'><arg type='s' direction='in'/>"
      "<arg type='s' direction='in'/><arg type='v' direction='out'/></method></interface></node>";
  // Static, because the callbacks below are plain function pointers for GLib and can't capture
  // anything.
  static const std::string file = light;
  GDBusConnection* bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
  static const GDBusInterfaceVTable calls{[](GDBusConnection*, const char*, const char*, const char*, const char*,
                                             GVariant*, GDBusMethodInvocation* invocation, gpointer) {
                                            // The number is wrapped in two variants, one made here
                                            // and one by the "(v)" format, as the portal's Read
                                            // answers.
                                            g_dbus_method_invocation_return_value(
                                                invocation,
                                                g_variant_new("(v)", g_variant_new_variant(g_variant_new_uint32(1))));
                                          },
                                          nullptr,
                                          nullptr,
                                          {}};
  GDBusNodeInfo* node = g_dbus_node_info_new_for_xml(interface, nullptr);
  g_dbus_connection_register_object(bus, "/org/freedesktop/portal/desktop", node->interfaces[0], &calls, nullptr,
                                    nullptr, nullptr);
  g_bus_own_name_on_connection(bus, "org.freedesktop.portal.Desktop", G_BUS_NAME_OWNER_FLAGS_REPLACE, nullptr, nullptr,
                               nullptr, nullptr);
  // Repeated every 20 ms, so a window that subscribes late still hears it, and the new file is
  // noticed without any further message.
  g_timeout_add(
      20,
      [](gpointer connection) -> gboolean {
        const guint32 scheme = files::exists(file) ? 2 : 1;
        g_dbus_connection_emit_signal(
            G_DBUS_CONNECTION(connection), nullptr, "/org/freedesktop/portal/desktop",
            "org.freedesktop.portal.Settings", "SettingChanged",
            g_variant_new("(ssv)", "org.freedesktop.appearance", "color-scheme", g_variant_new_uint32(scheme)),
            nullptr);
        return G_SOURCE_CONTINUE;
      },
      bus);
  // Nothing quits this loop; the test ends the process with SIGKILL.
  g_main_loop_run(g_main_loop_new(nullptr, FALSE));
  _exit(0);
}

TEST(Window, FollowsTheDesktopsLightAndDark) {
  const auto folder = *files::TemporaryFolder::create();
  const pid_t portal = fork();
  if (portal == 0) standInForPortal(folder.path() / "light");
  Running window(folder.path(), [](Options& options, Program&) {
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return "<script src='/page.js'></script>";
      return R"js((async () => {
        const { App } = quillon, isDark = matchMedia('(prefers-color-scheme: dark)');
        const becomes = dark => new Promise(done => {
          const look = () => isDark.matches === dark && done();
          isDark.addEventListener('change', look); look(); });
        await becomes(true); await App.Tell('dark'); await App.Ask('light');
        await becomes(false); await App.Tell('light'); App.End(); })())js";
    };
  });
  EXPECT_EQ(window.end(), fmt::format("dark\nlight\nshut down\nended {}", int(Ended::closed)));
  kill(portal, SIGKILL);
  waitpid(portal, nullptr, 0);
}

TEST(Window, SaysWhenThereIsNoBrowser) {
  const auto folder = *files::TemporaryFolder::create();
  Running window(folder.path(), [](Options& options, Program&) {
    // Set in the child alone. Without these folders the desktop's entries can't be found, and so
    // no program for https.
    for (const char* name : {"XDG_DATA_HOME", "XDG_DATA_DIRS", "XDG_CONFIG_HOME", "XDG_CONFIG_DIRS"})
      setenv(name, "/nowhere", 1);
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return "<script src='/page.js'></script>";
      // A rejection is turned into its text, so success and failure both go through Tell and then
      // End.
      return R"js(quillon.runtime.openURL('https://a.example/').then(() => 'opened', said => said)
        .then(quillon.App.Tell).then(quillon.App.End))js";
    };
  });
  EXPECT_THAT(window.end(), testing::StartsWith("no web browser could be opened: "));
}

TEST(Window, StaysWhileThePageAsksTheUser) {
  const auto folder = *files::TemporaryFolder::create();
  // Runs one window with the given script to its end and returns its answer. The scripts are
  // literals, so the views stay valid.
  const auto with = [&](std::string_view script, Duration patience = 500ms) {
    return Running(folder.path(),
                   [=](Options& options, Program&) {
                     options.PagePatience = patience;
                     options.Files = [=](std::string_view path) -> std::optional<std::string_view> {
                       return path == "index.html" ? "<script src='/page.js'></script>" : script;
                     };
                   })
        .end();
  };
  const std::string closed = fmt::format("shut down\nended {}", int(Ended::closed));
  // The first Leave tells "asks" and is held back by true. After 3.2 s, longer than the 3 s of
  // patience, asked becomes 1 and Leave runs again; the next time it is 2 and runtime.close() ends
  // it. So the patience limits the wait for the listener's answer, not the time the user takes.
  EXPECT_EQ(with(R"js(let asked = 0;
    quillon.runtime.on('window:leaving', async () => {
      await quillon.App.Tell('asks');
      setTimeout(() => ++asked < 2 ? quillon.App.Leave() : quillon.runtime.close(), 3200);
      return true;
    });
    quillon.App.Leave())js",
                 3s),
            "asks\nasks\n" + closed);
  EXPECT_EQ(with("quillon.App.Leave()"), closed);
  // This listener never answers, so the window closes when the 500 ms are over.
  EXPECT_EQ(with("quillon.runtime.on('window:leaving', () => new Promise(() => {})); quillon.App.Leave()"), closed);
}

TEST(Window, TellsThePageThatTabLeadsBack) {
  const auto folder = *files::TemporaryFolder::create();
  Running window(folder.path(), [](Options& options, Program&) {
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      // Static, since the returned view must outlive the call. The doubled braces are fmt's escape
      // for single ones.
      static const std::string script = fmt::format(
          "addEventListener('keydown', e => quillon.App.Tell(`${{e.key}} ${{e.shiftKey}}`).then(quillon.App.End));"
          "quillon.App.Press({}, {})",
          GDK_KEY_ISO_Left_Tab, int(GDK_SHIFT_MASK));
      // With Shift held, the key arrives as ISO_Left_Tab, but the page must see "Tab" with
      // shiftKey true.
      return path == "index.html" ? "<script src='/page.js'></script>" : std::string_view(script);
    };
  });
  EXPECT_EQ(window.end(), fmt::format("Tab true\nshut down\nended {}", int(Ended::closed)));
}

TEST(Window, EndsAlthoughThePageHangs) {
  const auto folder = *files::TemporaryFolder::create();
  Running hanging(folder.path(), [](Options& options, Program&) {
    options.PagePatience = 100ms;
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return "<script src='/page.js'></script>";
      // The promise never settles, so only the patience of 100 ms can end the wait; Shutdown must
      // run all the same.
      return "quillon.runtime.on('window:closing', () => new Promise(() => {})); quillon.App.End()";
    };
  });
  EXPECT_EQ(hanging.end(), fmt::format("shut down\nended {}", int(Ended::closed)));
}

// A hidden window that waits for ever would swallow every later launch.
TEST(Window, EndsAlthoughTheStartHangs) {
  const auto folder = *files::TemporaryFolder::create();
  Running hanging(folder.path(), [](Options& options, Program&) {
    options.StartPatience = 100ms;
    // Quit comes while Startup still sleeps, so after 100 ms Run gives up on it. Shutdown is left
    // out, hence no "shut down" in the answer, and _exit ends the sleeping thread.
    options.Startup = [](Shell& shell) {
      shell.Quit();
      std::this_thread::sleep_for(1h);
    };
  });
  EXPECT_EQ(hanging.end(), fmt::format("\nended {}", int(Ended::callsRunning)));
}

}  // namespace
}  // namespace quillon::window
