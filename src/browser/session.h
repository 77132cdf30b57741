#pragma once
// Talking to a browser: commands, their replies and events. Each tab, frame, worker and pop-up has a session of its
// own; all sessions of a browser share one connection, and any number of threads may use them at once.
//
// Every wait ends with its Context, with the session's target, or with the browser. A command that nobody waits for any
// more still runs. Nothing here logs parameters or replies: what people type passes through.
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

// A JSON object of keys and values in turn: Object("targetId", id, "flatten", true). Objects may stand in objects.
template <class... KeysAndValues>
json::Raw Object(const KeysAndValues&... keysAndValues) {
  json::Writer writer;
  writer.open('{');
  detail::members(writer, keysAndValues...);
  writer.close('}');
  return {std::move(writer.out)};
}

// One member of an object, such as a command's reply; its empty value when it isn't there.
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

// Copies are the same session. One that was never attached fails every command.
class Session {
 public:
  Session() = default;
  Session(std::shared_ptr<Connection> connection, std::shared_ptr<SessionState> state);

  const std::string& ID() const;        // empty for the browser's own session
  const std::string& TargetID() const;  // of the main frame too, when the target is a tab
  const std::string& Type() const;      // "page", "iframe", "worker", "shared_worker", ...; "browser" for its own
  bool Open() const;                    // false once the target or the browser is gone

  // Sends a command and waits for the reply. Commands of one session take effect in the order sent.
  Result<json::Raw> Send(const Context& context, std::string_view method, const json::Raw& parameters = {}) const;
  template <class Reply>
  Result<Reply> Ask(const Context& context, std::string_view method, const json::Raw& parameters = {}) const {
    const json::Raw reply = TRY(Send(context, method, parameters));
    return json::read<Reply>(reply.text);
  }
  // Sends all of these or, with an error, none of them: a button that went down must come up again. Then waits for the
  // last reply, as long as the context allows; how the commands went isn't told.
  Result<void> SendTogether(const Context& context, const std::vector<Command>& commands) const;
  // Sends a command and never learns how it went. Never blocks.
  void Post(std::string_view method, const json::Raw& parameters = {}) const;

  // Another session of the same browser, named by the event "Target.attachedToTarget".
  Session At(std::string_view id) const;
  Session Root() const;  // the browser's own session

 private:
  friend class Events;
  std::shared_ptr<Connection> connection_;
  std::shared_ptr<SessionState> state_;
};

struct Event {
  std::string SessionID;  // empty: from the browser itself
  std::string Method;
  json::Raw Params;
  std::optional<Error> Err;  // only of replies, see Events::Post
  template <class Record>
  Result<Record> Read() const {
    return json::read<Record>(Params.text);
  }
};

// Events wait here until somebody takes them; one queue may listen to many sessions. Nothing is missed from the moment
// Listen returns, so listen before sending the command that causes them. Dropping the queue ends its subscriptions.
class Events {
 public:
  Events();
  Events(const Session& session, std::vector<std::string> methods) : Events() { Listen(session, std::move(methods)); }

  void Listen(const Session& session, std::vector<std::string> methods);
  // Like Session::Post, but the reply comes here too, as an event with this name. For whoever must not wait.
  void Post(const Session& session, std::string_view method, const json::Raw& parameters, std::string name);
  // The next event, in order of arrival. When the last session it listened to is gone and no event is left: the reason.
  Result<Event> Next(const Context& context);
  // A context for whoever waits for something else meanwhile: it is cancelled as soon as an event is here to be taken.
  Context UntilNext(const Context& context) const;

  struct Queue;

 private:
  std::shared_ptr<Queue> queue_;
};

}  // namespace quillon::browser
