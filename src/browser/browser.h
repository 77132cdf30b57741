#pragma once
// A running browser. It is started by Launch (browser/launch.h) and ended by Close, at the latest with its last owner.
#include <mutex>

#include "base/files.h"
#include "base/process.h"
#include "browser/tab.h"

namespace quillon::browser {

struct Target {
  std::string ID, Type, Address, OpenerID;
  static void fields(auto& self, auto&& field) {
    field("targetId", self.ID);
    field("type", self.Type);
    field("url", self.Address);
    field("openerId", self.OpenerID);
  }
};

// In a window, a new tab and every click in the tab in front take the keyboard from whatever the user is typing into,
// and his next keys land in the page. A tab behind another one never does, and can be filled all the same.
enum class Opened { InFront, Behind };

class Browser {
 public:
  Browser(Process process, std::shared_ptr<Connection> connection,
          std::optional<files::TemporaryFolder> folder);  // see Launch
  ~Browser();                                             // closes it
  Browser(const Browser&) = delete;
  Browser& operator=(const Browser&) = delete;

  Session Root() const;  // for commands to the browser itself and its events
  // Cancelled as soon as the browser is gone, also when the user closed it. What it wakes runs on the connection's
  // thread.
  const Context& Life() const;
  bool Alive() const { return !Life().ended(); }
  pid_t ProcessID() const { return process_.id(); }

  // A new blank tab. While somebody holds new targets with "Target.setAutoAttach", that one must let it run.
  Result<Tab> NewTab(const Context& context, Opened where = Opened::InFront);
  Result<Tab> Attach(const Context& context, std::string_view targetId);
  Result<std::vector<Target>> Targets(const Context& context) const;
  Result<std::string> TargetID(const Context& context) const;         // the browser's own
  Result<std::vector<Cookie>> Cookies(const Context& context) const;  // all

  // Asks the browser to end, kills it when it doesn't within 5 seconds, and waits for its end. A temporary profile goes
  // with it. Safe to call more than once; a second caller waits for the first.
  void Close();
  // Ends it at once, for a browser that no longer answers: afterwards Alive() is false. Close is still needed.
  void Kill();

 private:
  void close();
  bool waitEnd(Duration limit);
  std::once_flag closed_;
  std::optional<files::TemporaryFolder> folder_;
  std::mutex processMutex_;
  Process process_;
  std::shared_ptr<Connection> connection_;
};

}  // namespace quillon::browser
