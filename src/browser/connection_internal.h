#pragma once
// The pipe to one browser. Its thread reads the messages, and hands replies to those who wait for them and events to
// their queues. It runs no code of others and waits for nothing but the pipe.
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "base/process.h"
#include "base/text.h"
#include "browser/session.h"

namespace quillon::browser {

struct Events::Queue {
  std::mutex mutex;
  Signal changed;
  std::optional<Context> waiting;  // ends with the next change
  std::deque<Event> events;
  int sessions = 0;             // sessions that may still send an event
  std::optional<Error> reason;  // why the last one ended
  void tell() {                 // call with the mutex held
    changed.notify();
    if (waiting) waiting->cancel();
    waiting.reset();
  }
};

// Everything that can change is guarded by the connection's mutex.
struct SessionState {
  const std::string id, target, type;
  const std::string parent;
  std::optional<Error> ended;
  bool crashed = false;
  struct Listener {
    std::weak_ptr<Events::Queue> queue;
    std::vector<std::string> methods;
  };
  std::vector<Listener> listeners;
};

class Connection {
 public:
  struct Ends {
    Descriptor commands;  // the browser reads them
    Descriptor messages;  // the browser writes them
    Descriptor errors;    // the browser's standard error; it must be read, because a full pipe would stop the browser
  };
  // Without a window (`headless`) the page's dialogs are answered with "no" instead of being left to the user. A
  // browser that gives no answer to a command of its own for as long as `patience` counts as hanging, and the
  // connection ends.
  Connection(Ends ends, bool headless, Duration patience);
  ~Connection();

  Result<json::Raw> send(const Context& context, const SessionState& session, std::string_view method,
                         const json::Raw& parameters);
  Result<void> sendTogether(const Context& context, const SessionState& session, const std::vector<Command>& commands);
  void post(const SessionState& session, std::string_view method, const json::Raw& parameters);
  void post(const SessionState& session, std::string_view method, const json::Raw& parameters,
            const std::shared_ptr<Events::Queue>& queue, std::string name);
  void listen(SessionState& session, const std::shared_ptr<Events::Queue>& queue, std::vector<std::string> methods);
  std::shared_ptr<SessionState> session(std::string_view id);
  std::shared_ptr<SessionState> root() const { return root_; }
  bool open(const SessionState& session) const;

  void close();                                  // ends the connection; safe from any thread, more than once
  const Context& life() const { return life_; }  // cancelled when the connection has ended
  std::string printed() const;                   // the last lines of the browser's standard error

 private:
  struct Waiting {
    std::string session;
    std::string method;
    bool abandoned = false;  // nobody waits any more: its tab is closed as soon as it is there
    Signal changed;
    std::optional<Result<json::Raw>> answer;
    std::weak_ptr<Events::Queue> queue;  // gets the reply as an event …
    std::string name;                    // … with this name; empty when a thread waits for the reply
    void give(Result<json::Raw> reply);
  };
  struct Sent {
    int64_t id;
    std::shared_ptr<Waiting> waiting;
  };
  Result<Sent> begin(const Context& context, const SessionState& session, const std::vector<Command>& commands);
  Result<json::Raw> replyTo(const Context& context, const Sent& sent);
  void run();
  struct Incoming {
    std::string buffer;
    size_t searched = 0;
    std::string tooLong;  // the beginning of a message that is too long to be kept
  };
  bool readMessages(Incoming& incoming);
  void refuse(std::string_view beginning);
  void readErrors();
  void handle(std::string_view message);
  void deliver(const std::string& sessionId, std::string method, std::string_view parameters);
  void answerDialog(const std::string& sessionId, std::string_view parameters);
  void endSession(const std::string& id, const Error& reason);   // call with mutex_ held
  void failWaiting(const std::string& id, const Error& reason);  // call with mutex_ held
  void finish();
  void write(std::string message);
  void flush();  // call with writeMutex_ held
  static std::string command(int64_t id, const SessionState& session, std::string_view method,
                             const json::Raw& parameters);

  const bool headless_;
  const Duration patience_;
  Ends ends_;
  Descriptor wake_;
  Context life_;
  std::shared_ptr<SessionState> root_;

  mutable std::mutex mutex_;
  int64_t lastId_ = 0;
  bool ended_ = false;
  std::unordered_map<int64_t, std::shared_ptr<Waiting>> waiting_;
  std::unordered_map<std::string, std::shared_ptr<SessionState>, text::Hash, std::equal_to<>> sessions_;
  std::string printed_;

  std::mutex writeMutex_;
  std::string outgoing_;  // what didn't fit into the pipe yet
  bool broken_ = false;

  std::atomic<bool> answers_ = false;
  std::atomic<bool> closing_ = false;
  std::thread thread_;
};

}  // namespace quillon::browser
