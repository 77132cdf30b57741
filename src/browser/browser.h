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

// Whether a new tab opens in front. In a window such a tab, and every click in it, takes the keyboard from whatever the
// user is typing into. A tab behind another one never does that, and can be filled in as well.
enum class Opened { InFront, Behind };

class Browser {
 public:
  Browser(Process process, std::shared_ptr<Connection> connection,
          std::optional<files::TemporaryFolder> folder);  // see Launch
  ~Browser();                                             // closes it
  Browser(const Browser&) = delete;
  Browser& operator=(const Browser&) = delete;

  Session Root() const;  // for commands to the browser itself and its events
  // Cancelled as soon as the browser has ended, also when the user has closed it. Functions that wait for it run on the
  // connection's thread.
  const Context& Life() const;
  bool Alive() const { return !Life().ended(); }
  pid_t ProcessID() const { return process_.id(); }

  // Opens a blank tab. While other code holds new targets with "Target.setAutoAttach", that code must let this one run.
  Result<Tab> NewTab(const Context& context, Opened where = Opened::InFront);
  Result<Tab> Attach(const Context& context, std::string_view targetId);
  Result<std::vector<Target>> Targets(const Context& context) const;
  Result<std::string> TargetID(const Context& context) const;         // the browser's own id of the page
  Result<std::vector<Cookie>> Cookies(const Context& context) const;  // all

  // Asks the browser to end, kills it when it doesn't within 5 seconds, and waits for its end. Removes a temporary
  // profile. May be called more than once; a second caller waits for the first one.
  void Close();
  // Kills a browser that no longer answers. Close must still be called afterwards.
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
