#pragma once
// The program's one window: a web view that shows the embedded page, and the bridge between the page and the program.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"
#include "base/time.h"
#include "window/binding.h"

namespace quillon::window {

struct FileFilter {
  std::string Name;
  std::vector<std::string> Patterns;  // "*.pdf"; letter case doesn't matter
};

// What the program asks of its window, from any thread. Tests give the program one of their own.
class Shell {
 public:
  virtual ~Shell() = default;
  // Sends an event to the page. Never blocks; events and answers reach the page in the order in which they were made.
  // The payload is JSON.
  virtual void Emit(std::string event, std::string payload) = 0;
  // In the user's browser; http and https only. An error when there is none.
  virtual Result<void> OpenURL(std::string address) = 0;
  virtual Result<void> SetClipboardText(std::string text) = 0;
  virtual Result<std::string> OpenFile(std::string title, FileFilter filter) = 0;  // empty when the user cancelled
  // A desktop notification; the same id replaces the earlier one. An error when no service shows them.
  virtual Result<void> Notify(std::string id, std::string title, std::string body) = 0;
  virtual void Show() = 0;  // un-minimises the window and brings it to the front
  virtual void Quit() = 0;  // the same road as the user closing the window
};

enum class Acceleration { never, onDemand, always };

struct Options {
  std::string Id = "com.quillon.desktop";  // by it the desktop finds the program's entry and icon
  std::string Instance;                    // a second launch with the same one shows the running window; empty: the Id
  std::string Title = "Quillon";
  int Width = 1100, Height = 780;  // or as much as the screen has
  // Stands above the page, whatever that shows. Asked for again after each call of the page, which may choose the
  // language.
  std::function<std::string()> Notice;
  Acceleration Drawing = Acceleration::never;
  std::string Language = "en";             // what the page's navigator.language says
  std::string StorageFolder, CacheFolder;  // of the web view; none are kept when empty

  // The page's files by their path without a leading "/", "index.html" for the page itself. Any thread.
  std::function<std::optional<std::string_view>(std::string_view path)> Files;
  std::string Reaches;  // a web address to which the page may send; empty for none
  const Bindings* Methods = nullptr;

  // Both run on threads of their own. The page is loaded when Startup has returned; Shutdown waits for it.
  std::function<void(Shell&)> Startup;
  std::function<void()> Shutdown;
  // Called when the window has closed, also while Startup still runs: whatever waits there shall give up. On the main
  // thread, so it must be quick.
  std::function<void()> Closing;
  Duration StartPatience = 50s;  // for a Startup that doesn't give up; then the process ends without Shutdown
  // For what the page's listeners of "window:closing" do, such as saving what was typed. Closing comes after it. Before
  // it, when the user closes the window, those of "window:leaving" have as long: true keeps it open, because the page
  // asks him something, and quillon.runtime.close() closes it then.
  Duration PagePatience = 2s;
  // After an exception of a bound call: what the page is told. The report was made by the fault hook ("binding").
  std::function<Error()> FaultAnswer;
  // With what a failed call rejects, as JSON. None: the error's text.
  std::function<std::string(const Error&)> Rejection;
};

enum class Ended {
  closed,         // everything has ended
  callsRunning,   // some calls or Startup still run and may use anything: end the process without returning from main
  otherInstance,  // another window runs already and was shown
};

// Opens the window and blocks until it has closed. Must be called on the main thread, once. An error when it cannot
// open.
Result<Ended> Run(const Options& options);

}  // namespace quillon::window
