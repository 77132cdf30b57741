#pragma once
// Commands to a browser, their replies, and events. Each tab, frame, worker and pop-up has a session of its own. All
// sessions of a browser share one connection, and any number of threads may use them at the same time.
//
// Every wait ends with its Context, with the session's target, or with the browser. A command is carried out even if
// nobody waits for it any more. Parameters and replies are never logged, because they contain what people type.
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "base/json.h"
#include "i18n/i18n.h"

namespace quillon::browser {

inline const Error ErrBrowserGone = i18n::E("the browser was closed", "o navegador foi fechado");
inline const Error ErrTabClosed = i18n::E("the tab was closed", "a aba foi fechada");
inline const Error ErrPageCrashed = i18n::E("the page crashed", "a página travou");

// What the browser answered instead of a result; found with as<ProtocolError>().
struct ProtocolError {
  std::string Method;
  int Code = 0;
  std::string Message;
  std::string text() const { return Method + ": " + Message; }
};

namespace detail {
inline void members(json::Writer&) {}
template <class Value, class... Rest>
void members(json::Writer& writer, std::string_view key, const Value& value, const Rest&... rest) {
  writer.member(key, value);
  members(writer, rest...);
}
}  // namespace detail

// Makes a JSON object of keys and values in turn: Object("targetId", id, "flatten", true). Values may be objects.
template <class... KeysAndValues>
json::Raw Object(const KeysAndValues&... keysAndValues) {
  json::Writer writer;
  writer.open('{');
  detail::members(writer, keysAndValues...);
  writer.close('}');
  return {std::move(writer.out)};
}

// A member of an object, such as a command's reply; an empty value if it isn't there.
template <class Value>
Value Member(const json::Raw& object, std::string_view key) {
  Value value{};
  json::Reader reader(object.text);
  if (reader.kind() == json::Kind::object)
    reader.readObject([&](std::string_view name) {
      if (name == key)
        reader.read(value);
      else
        reader.skip();
    });
  return value;
}

struct Command {
  std::string_view Method;
  json::Raw Parameters;
};

class Connection;
struct SessionState;

// Copies refer to the same session. In a default-constructed one every command fails.
class Session {
 public:
  Session() = default;
  Session(std::shared_ptr<Connection> connection, std::shared_ptr<SessionState> state);

  const std::string& ID() const;        // empty for the browser's own session
  const std::string& TargetID() const;  // for a tab, this is also the id of its main frame
  const std::string& Type() const;      // "page", "iframe", "worker", "shared_worker", ...; "browser" for its own
  bool Open() const;                    // false once the page or the browser has gone

  // Sends a command and waits for the reply. The commands of one session are carried out in the order in which they are
  // sent.
  Result<json::Raw> Send(const Context& context, std::string_view method, const json::Raw& parameters = {}) const;
  template <class Reply>
  Result<Reply> Ask(const Context& context, std::string_view method, const json::Raw& parameters = {}) const {
    const json::Raw reply = TRY(Send(context, method, parameters));
    return json::read<Reply>(reply.text);
  }
  // Sends either all of these commands or none (with an error), so that a mouse button that went down always comes up
  // again. Then it waits for the last reply, as long as the context allows. It doesn't tell whether the commands
  // succeeded.
  Result<void> SendTogether(const Context& context, const std::vector<Command>& commands) const;
  // Sends a command without waiting for its reply. Never blocks.
  void Post(std::string_view method, const json::Raw& parameters = {}) const;

  // Another session of the same browser, by the id from the event "Target.attachedToTarget".
  Session At(std::string_view id) const;
  Session Root() const;  // the browser's own session

 private:
  friend class Events;
  std::shared_ptr<Connection> connection_;
  std::shared_ptr<SessionState> state_;
};

struct Event {
  std::string SessionID;  // empty for events of the browser itself
  std::string Method;
  json::Raw Params;
  std::optional<Error> Err;  // only for replies, see Events::Post
  template <class Record>
  Result<Record> Read() const {
    return json::read<Record>(Params.text);
  }
};

// A queue of events, from one session or several. It gets all events from the moment at which Listen returns, so call
// that before the command that causes them. Destroying the queue ends its subscriptions.
class Events {
 public:
  Events();
  Events(const Session& session, std::vector<std::string> methods) : Events() { Listen(session, std::move(methods)); }

  void Listen(const Session& session, std::vector<std::string> methods);
  // Sends a command whose reply arrives here as an event with this name, for threads that must not wait.
  void Post(const Session& session, std::string_view method, const json::Raw& parameters, std::string name);
  // The next event, in the order of arrival. When all sessions have gone and no event is left, it fails with the
  // reason.
  Result<Event> Next(const Context& context);
  // A context that is cancelled as soon as an event is in the queue, for waiting for something else meanwhile.
  Context UntilNext(const Context& context) const;

  struct Queue;

 private:
  std::shared_ptr<Queue> queue_;
};

}  // namespace quillon::browser
