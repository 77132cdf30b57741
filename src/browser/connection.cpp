/*
 * Exchanges JSON messages, each ended by a zero byte, with a browser over pipes, and matches
 * replies to commands by number. Callers on any thread register a command in waiting_ and write
 * it, while one thread of the connection polls the pipes, splits the input and passes replies to
 * their waiters and events to the listening queues. That thread also sends what a full pipe left
 * behind, and when its loop stops it fails everything still waiting. mutex_ guards sessions,
 * waiters and the printed text, writeMutex_ guards the outgoing text, and the two are not held
 * together. A queue's own mutex is taken after mutex_, not before it. Session and Events are the
 * handles through which callers reach this.
 */
#include <fcntl.h>
#include <poll.h>
#include <pthread.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "base/log.h"
#include "base/task.h"
#include "browser/connection_internal.h"

namespace quillon::browser {
namespace {

// Bytes of the browser's error output that survive a trim; between trims up to twice as much is
// held.
constexpr size_t PrintedKept = 4096;

struct TargetInfo {
  std::string targetId, type;
  static void fields(auto& self, auto&& field) {
    field("targetId", self.targetId);
    field("type", self.type);
  }
};
// Parameters of the events that begin and end a session. When a session ends, only sessionId is
// used.
struct Attached {
  std::string sessionId;
  TargetInfo targetInfo;
  static void fields(auto& self, auto&& field) {
    field("sessionId", self.sessionId);
    field("targetInfo", self.targetInfo);
  }
};
struct Dialog {
  std::string type;
  static void fields(auto& self, auto&& field) { field("type", self.type); }
};
// The error object of a reply. handle() turns one code and one message into errors of their own
// and passes the others on as they are.
struct Failure {
  int code = 0;
  std::string message;
  static void fields(auto& self, auto&& field) {
    field("code", self.code);
    field("message", self.message);
  }
};

// Commands that a crashed page doesn't answer until it is loaded again.
bool needsPage(std::string_view method) {
  return method.starts_with("Runtime.") || method.starts_with("DOM.") || method.starts_with("Input.");
}

// The old flags are read first so that only O_NONBLOCK is added. flush() relies on this: it writes
// until the pipe reports EAGAIN, and would otherwise block while holding writeMutex_.
void unblock(int descriptor) { ::fcntl(descriptor, F_SETFL, ::fcntl(descriptor, F_GETFL) | O_NONBLOCK); }

}  // namespace

Connection::Connection(Ends ends, bool headless, Duration patience)
    : headless_(headless),
      patience_(patience),
      ends_(std::move(ends)),
      wake_(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      root_(std::make_shared<SessionState>(SessionState{"", "", "browser", ""})) {
  // The browser itself is the session with the empty id. It is found like the others, but
  // endSession() refuses to end it; only finish() does.
  sessions_[""] = root_;
  unblock(ends_.commands.get());
  unblock(ends_.messages.get());
  if (ends_.errors) unblock(ends_.errors.get());
  // Started last, because the thread uses the descriptors and the root session at once.
  thread_ = std::thread([this] {
    pthread_setname_np(pthread_self(), "browser");
    (void)guarded("browser connection", [this] { run(); });
    // Runs on this thread after the loop, so whatever stopped the loop, those who still wait get
    // an error.
    finish();
  });
}

// The join also waits for finish(), so the waiters have been failed before the members are
// destroyed.
Connection::~Connection() {
  close();
  thread_.join();
}

// Only asks the thread to stop; the pipes and sessions are cleared in finish(). The flag is set
// before the wake-up, so the loop sees it when poll returns. A second call does no harm.
void Connection::close() {
  closing_ = true;
  const uint64_t one = 1;
  (void)!::write(wake_.get(), &one, sizeof one);
}

// ---- commands -----------------------------------------------------------------------------------------------------

std::string Connection::command(int64_t id, const SessionState& session, std::string_view method,
                                const json::Raw& parameters) {
  json::Writer writer;
  writer.out.reserve(parameters.text.size() + 160);
  writer.open('{');
  writer.member("id", id);
  writer.member("method", method);
  // Without a sessionId the command goes to the browser itself, which is what the root session's
  // empty id means.
  if (!session.id.empty()) writer.member("sessionId", session.id);
  if (!parameters.empty()) writer.member("params", parameters);
  writer.close('}');
  // The zero byte ends the message. JSON escapes control characters in strings, so it can't occur
  // inside.
  writer.out += '\0';
  return std::move(writer.out);
}

// Writes all commands at once, so that no other thread's command comes between them. Only the last reply is waited for.
Result<Connection::Sent> Connection::begin(const Context& context, const SessionState& session,
                                           const std::vector<Command>& commands) {
  TRY(context.check());
  Sent sent{0, std::make_shared<Waiting>()};
  sent.waiting->session = session.id;
  // The list must not be empty, because back() needs an element.
  sent.waiting->method = commands.back().Method;
  int64_t id;
  {
    // The check for an ended session and the entry in waiting_ share one lock. Otherwise the
    // session could end in between, and the new entry would come too late for failWaiting() and
    // wait in vain.
    std::lock_guard lock(mutex_);
    if (session.ended) return fail(*session.ended);
    // One command that needs the page is enough to refuse the whole list, before a number is used
    // or anything is sent.
    for (const auto& command : commands)
      if (session.crashed && needsPage(command.Method)) return fail(ErrPageCrashed);
    // With lastId_ at 7 and three commands, the numbers are 8, 9 and 10, and lastId_ becomes 10.
    // Only 10 is entered in waiting_, so handle() drops the replies to 8 and 9.
    id = lastId_ + 1;
    sent.id = lastId_ += int64_t(commands.size());
    // Entered before the write, because the reply may arrive before write() returns.
    waiting_.emplace(sent.id, sent.waiting);
  }
  // mutex_ is free again here, so another thread's higher numbers may reach the pipe first. That
  // doesn't matter, because replies are found by number and not by order.
  std::string piece;
  for (const auto& each : commands) piece += command(id++, session, each.Method, each.Parameters);
  write(std::move(piece));
  return sent;
}

// Sent shares ownership of the Waiting, so the answer can still be read here after the
// connection's thread has removed the entry from waiting_.
Result<json::Raw> Connection::replyTo(const Context& context, const Sent& sent) {
  std::unique_lock lock(mutex_);
  const auto done = context.wait(lock, sent.waiting->changed, [&] { return sent.waiting->answer.has_value(); });
  if (done) return std::move(*sent.waiting->answer);
  // The browser opens the tab even if nobody waits for it any more, so it must be closed when it is there.
  if (sent.waiting->method == "Target.createTarget")
    sent.waiting->abandoned = true;
  else
    waiting_.erase(sent.id);
  // For an erased entry a late reply finds nothing in handle() and is dropped there.
  return fail(done.error());
}

Result<json::Raw> Connection::send(const Context& context, const SessionState& session, std::string_view method,
                                   const json::Raw& parameters) {
  const Sent sent = TRY(begin(context, session, {{method, parameters}}));
  // Only the browser's own commands have a time limit: a page may work for a long time, and before its first answer the
  // browser is still starting.
  const bool soon = session.id.empty() && answers_;
  auto reply = replyTo(soon ? context.withTimeout(patience_) : context, sent);
  if (reply) answers_ = true;
  // A deadline counts as a hang only if it was the limit added here. If the caller allows 2
  // seconds and patience_ is 10, the caller's context has ended too, and the error is simply
  // returned.
  if (reply || !soon || !reply.error().is(ErrDeadline) || context.ended()) return reply;
  log::error("the browser hangs: no answer to {}", method);
  // A hanging browser ends the connection for everybody, not only for this command.
  close();
  (void)life_.sleep(patience_);  // until all who wait for an answer have got the error
  return fail(ErrBrowserGone);
}

// An error is returned only if the commands could not be started. The wait for the last reply just
// delays the return: its error, or the end of the context during the wait, is not reported.
Result<void> Connection::sendTogether(const Context& context, const SessionState& session,
                                      const std::vector<Command>& commands) {
  const Sent sent = TRY(begin(context, session, commands));
  (void)replyTo(context, sent);
  return {};
}

// Makes no entry in waiting_, so the reply is dropped, whether good or bad. For an ended session
// nothing is sent, and the caller isn't told.
void Connection::post(const SessionState& session, std::string_view method, const json::Raw& parameters) {
  int64_t id;
  {
    std::lock_guard lock(mutex_);
    if (session.ended) return;
    id = ++lastId_;
  }
  write(command(id, session, method, parameters));
}

// The reply comes back as an event called name in the queue, so the caller doesn't wait here. The
// name must not be empty, because give() takes an empty one as the sign of a caller in replyTo().
void Connection::post(const SessionState& session, std::string_view method, const json::Raw& parameters,
                      const std::shared_ptr<Events::Queue>& queue, std::string name) {
  const auto waiting = std::make_shared<Waiting>();
  waiting->session = session.id;
  waiting->method = method;
  waiting->queue = queue;
  waiting->name = std::move(name);
  int64_t id;
  {
    std::lock_guard lock(mutex_);
    // The failure goes through the queue as well, so the receiver handles it like a failed reply.
    if (session.ended) return waiting->give(fail(*session.ended));
    id = ++lastId_;
    waiting_.emplace(id, waiting);
  }
  write(command(id, session, method, parameters));
}

// Called with mutex_ held, which protects answer against the reader in replyTo(). A waiter without
// a name gets the answer directly, one with a name gets an event.
void Connection::Waiting::give(Result<json::Raw> reply) {
  if (name.empty()) {
    answer = std::move(reply);
    return changed.notify();
  }
  // The queue is held weakly: if its Events object is gone, the reply is dropped.
  const auto events = queue.lock();
  if (!events) return;
  std::lock_guard lock(events->mutex);
  events->events.push_back(
      {session, name, reply ? std::move(*reply) : json::Raw(), reply ? std::nullopt : std::optional(reply.error())});
  events->tell();
}

// Writes as much as the pipe takes, and leaves the rest to the connection's thread. So no caller blocks, not even when
// the browser hangs.
void Connection::write(std::string message) {
  bool more;
  {
    std::lock_guard lock(writeMutex_);
    if (broken_) return;
    // Text still in outgoing_ must go first. If half a command is left there, a direct write would
    // put the new one into its middle, so it is appended instead.
    const bool first = outgoing_.empty();
    if (first)
      outgoing_ = std::move(message);
    else
      outgoing_ += message;
    if (!first) return;  // another thread is already writing
    flush();
    more = !outgoing_.empty();
  }
  const uint64_t one = 1;
  // The thread may be asleep in a poll that doesn't watch the command pipe. Waking it makes it
  // look at outgoing_ again and ask for POLLOUT.
  if (more) (void)!::write(wake_.get(), &one, sizeof one);
}

// The caller holds writeMutex_. If 100000 bytes are waiting and the pipe takes 65536 before
// EAGAIN, the other 34464 stay in outgoing_ for the next call. After any other error except EINTR
// the whole text is dropped and broken_ stops later writes.
void Connection::flush() {
  size_t written = 0;
  while (written < outgoing_.size()) {
    const ssize_t count = ::write(ends_.commands.get(), outgoing_.data() + written, outgoing_.size() - written);
    if (count >= 0) {
      written += size_t(count);
    } else if (errno != EINTR) {
      if (errno != EAGAIN) {  // the thread that reads notices that the pipe has broken
        broken_ = true;
        written = outgoing_.size();
      }
      break;
    }
  }
  outgoing_.erase(0, written);
}

// ---- the thread ---------------------------------------------------------------------------------------------------

void Connection::run() {
  // Lives as long as the loop, because a message may be spread over many reads.
  Incoming incoming;
  while (!closing_) {
    short writing;
    {
      // Locked only for this look and not during poll, so that callers can write while the thread
      // sleeps.
      std::lock_guard lock(writeMutex_);
      writing = outgoing_.empty() ? 0 : POLLOUT;
    }
    // poll skips an entry whose descriptor is -1. The command pipe is watched only while text is
    // waiting, since an idle pipe is nearly always writable and poll would return at once, again
    // and again.
    pollfd waiting[] = {{ends_.messages.get(), POLLIN, 0},
                        {wake_.get(), POLLIN, 0},
                        {writing ? ends_.commands.get() : -1, writing, 0},
                        {ends_.errors.get(), POLLIN, 0}};
    // After EINTR the revents are zero, so the steps below do nothing and the loop begins anew.
    if (::poll(waiting, std::size(waiting), -1) < 0 && errno != EINTR) return;
    if (waiting[1].revents) {
      // Reading sets the counter back to zero; otherwise the next poll would return immediately.
      uint64_t count;
      (void)!::read(wake_.get(), &count, sizeof count);
    }
    if (waiting[2].revents) {
      std::lock_guard lock(writeMutex_);
      flush();
    }
    // Comes before the messages, because the end of the message pipe leaves the loop, and error
    // output that is ready now would stay unread.
    if (waiting[3].revents) readErrors();
    if (waiting[0].revents && !readMessages(incoming)) return;
  }
}

// Returns false when the pipe has ended or failed, which stops run(). Each call reads once, at
// most 256 KiB, so that the other descriptors get their turn during a long message.
bool Connection::readMessages(Incoming& incoming) {
  constexpr size_t piece = 256 << 10, mostMessage = 32 << 20;
  auto& [buffer, searched, tooLong] = incoming;
  const size_t before = buffer.size();
  ssize_t count = 0;
  // Makes room without filling it with zeros first. The returned length is what stays: 1000 old
  // bytes and a read of 300 give 1300, and a failed read leaves 1000.
  buffer.resize_and_overwrite(before + piece, [&](char* data, size_t) {
    count = ::read(ends_.messages.get(), data + before, piece);
    return before + size_t(std::max<ssize_t>(count, 0));
  });
  if (count < 0) return errno == EINTR || errno == EAGAIN;
  if (count == 0) return false;
  size_t start = 0;
  for (;;) {
    // Bytes before searched are known to hold no zero byte, so a message that arrives in many
    // pieces isn't scanned from its beginning each time.
    const size_t end = buffer.find('\0', std::max(start, searched));
    if (end == std::string::npos) break;
    // If tooLong is set, this zero byte ends the message whose beginning it holds. The exchange
    // empties it, so the next message is handled normally.
    if (tooLong.empty())
      handle(std::string_view(buffer).substr(start, end - start));
    else
      refuse(std::exchange(tooLong, ""));
    start = end + 1;
  }
  // Done once after the loop, so that many short messages in one read don't each move the rest of
  // the buffer.
  buffer.erase(0, start);
  // A page can make messages as long as it likes. Of one that is too long, only the beginning is kept.
  if (buffer.size() > mostMessage || !tooLong.empty()) {
    // Set with the first excess and kept while later pieces of the same message are thrown away.
    // It needs to hold only the number at the beginning, which refuse() looks for.
    if (tooLong.empty()) tooLong = buffer.substr(0, 100);
    buffer.clear();
  }
  // What is left has no zero byte, so the next search starts behind it.
  searched = buffer.size();
  // gives back the memory that a large picture has needed
  if (buffer.empty() && buffer.capacity() > 8 * piece) buffer.shrink_to_fit();
  return true;
}

// Fails the command whose reply was too long. If the message was a request that waits for a decision, it gets none and
// is never sent.
void Connection::refuse(std::string_view beginning) {
  log::warning("the browser sent a message that is too long");
  constexpr std::string_view reply = R"({"id":)";
  // Only a message that starts with its id can be matched to a command: {"id":12,"result": gives
  // 12, the text between the prefix and the first comma. Others, such as events, are dropped after
  // the warning.
  if (!beginning.starts_with(reply)) return;
  const auto id = text::integer(text::cut(beginning.substr(reply.size()), ",").before);
  std::lock_guard lock(mutex_);
  const auto place = id ? waiting_.find(*id) : waiting_.end();
  if (place == waiting_.end()) return;
  place->second->give(fail("the page's answer is too long"));
  waiting_.erase(place);
}

void Connection::readErrors() {
  char data[4096];
  const ssize_t count = ::read(ends_.errors.get(), data, sizeof data);
  if (count <= 0) {
    // An ended pipe would be reported by every poll, so it is closed. EINTR and EAGAIN only mean
    // that there is nothing to read now.
    if (count == 0 || (errno != EINTR && errno != EAGAIN)) ends_.errors.close();
    return;
  }
  std::lock_guard lock(mutex_);
  printed_.append(data, size_t(count));
  // Trimmed only beyond twice the kept size, so that not every read moves the text. With 8000
  // bytes held and 500 new ones, 8500 exceeds 8192, and the first 4404 go.
  if (printed_.size() > 2 * PrintedKept) printed_.erase(0, printed_.size() - PrintedKept);
}

void Connection::handle(std::string_view message) {
  std::optional<int64_t> id;
  std::string method, sessionId;
  // Both point into the read buffer, which readMessages() erases later, so what is kept is copied
  // into a string.
  std::string_view parameters, result;
  std::optional<Failure> failure;
  json::Reader reader(message);
  reader.readObject([&](std::string_view key) {
    if (key == "id")
      id = text::integer(reader.readNumber());
    else if (key == "method")
      reader.readString(method);
    else if (key == "sessionId")
      reader.readString(sessionId);
    else if (key == "params")
      parameters = reader.skip();
    else if (key == "result")
      result = reader.skip();
    else if (key == "error")
      reader.read(failure.emplace());
    else
      reader.skip();
  });
  if (reader.failed()) log::warning("the browser sent a message that can't be read");
  // A message with an id is a reply, one without is an event.
  if (!id) {
    if (!method.empty()) deliver(sessionId, std::move(method), parameters);
    return;
  }
  std::unique_lock lock(mutex_);
  const auto place = waiting_.find(*id);
  if (place == waiting_.end()) return;  // nobody waits for this reply
  Waiting& waiting = *place->second;
  if (waiting.abandoned) {
    waiting_.erase(place);
    // post() takes mutex_ itself, so it must be free before the call.
    lock.unlock();
    // the reply contains only the new tab's id
    return post(*root_, "Target.closeTarget", json::Raw{std::string(result)});
  }
  // A closed tab and a crashed page get their own errors, which callers can test for. Any other
  // failure keeps the method, code and message.
  if (!failure)
    waiting.give(json::Raw{std::string(result)});
  else if (failure->code == -32001)
    waiting.give(fail(ErrTabClosed));
  else if (failure->message == "Target crashed")
    waiting.give(fail(ErrPageCrashed));
  else
    waiting.give(fail(Error::of(ProtocolError{waiting.method, failure->code, std::move(failure->message)})));
  waiting_.erase(place);
}

void Connection::deliver(const std::string& sessionId, std::string method, std::string_view parameters) {
  // Before the lock, because answerDialog() takes mutex_ in session() and again in post().
  if (method == "Page.javascriptDialogOpening") answerDialog(sessionId, parameters);
  std::lock_guard lock(mutex_);
  const bool detached = method == "Target.detachedFromTarget";
  std::string about;  // the id of the session that begins or ends
  if (method == "Target.attachedToTarget" || detached) {
    // The new session is stored before the listeners get the event, so one who reads the event can
    // use the id at once. The session on which the event arrived becomes the parent; a repeated id
    // keeps its existing state.
    if (const auto target = json::read<Attached>(parameters)) {
      about = target->sessionId;
      if (!detached)
        sessions_.try_emplace(about, std::make_shared<SessionState>(SessionState{about, target->targetInfo.targetId,
                                                                                 target->targetInfo.type, sessionId}));
    }
  }
  if (const auto place = sessions_.find(sessionId); place != sessions_.end()) {
    if (method == "Inspector.targetCrashed") {
      // From now on begin() refuses commands that need the page, and those already sent are
      // failed, until an event below shows that the page is loaded again.
      place->second->crashed = true;
      failWaiting(sessionId, ErrPageCrashed);
    }
    if (method == "Inspector.targetReloadedAfterCrash" || method == "Page.frameNavigated")
      place->second->crashed = false;
    // Queues whose Events object is gone are removed in passing. The others get the event only if
    // they asked for its method.
    std::erase_if(place->second->listeners, [&](const SessionState::Listener& listener) {
      const auto queue = listener.queue.lock();
      if (!queue) return true;
      if (std::find(listener.methods.begin(), listener.methods.end(), method) == listener.methods.end()) return false;
      std::lock_guard inside(queue->mutex);
      queue->events.push_back({sessionId, method, json::Raw{std::string(parameters)}, std::nullopt});
      queue->tell();
      return false;
    });
  }
  // Last, so that listeners still receive the event before their session may end. If the
  // parameters couldn't be read, about is empty and endSession() does nothing.
  if (detached) endSession(about, ErrTabClosed);
}

// An open dialog stops its page, and also the reply to the click that opened it. Plain messages are closed. Questions
// are left to the user, or answered with "no" when there is no window.
void Connection::answerDialog(const std::string& sessionId, std::string_view parameters) {
  const auto dialog = json::read<Dialog>(parameters);
  const bool message = dialog && (dialog->type == "alert" || dialog->type == "beforeunload");
  // With a window, a "confirm" returns here and stays open. Without one it goes on and is answered
  // with accept false, while an "alert" gets true in both cases.
  if (!message && !headless_) return;
  post(*session(sessionId), "Page.handleJavaScriptDialog", Object("accept", message));
}

// The caller holds mutex_. Ends the session together with those below it, and wakes everyone who
// waits for their events or replies.
void Connection::endSession(const std::string& id, const Error& reason) {
  const auto place = sessions_.find(id);
  if (place == sessions_.end() || id.empty()) return;
  // Keeps the state alive after the erase. Session handles share it and find the reason in ended.
  const auto session = place->second;
  sessions_.erase(place);
  session->ended = reason;
  for (const auto& listener : session->listeners) {
    const auto queue = listener.queue.lock();
    if (!queue) continue;
    std::lock_guard inside(queue->mutex);
    // Counts the sessions that can still fill the queue. At zero, Events::Next() stops waiting and
    // reports the reason once the queue is empty.
    --queue->sessions;
    queue->reason = reason;
    queue->tell();
  }
  session->listeners.clear();
  failWaiting(id, reason);
  // Collected first, because each recursive call erases from sessions_ and would disturb a loop
  // over it. The parent is already erased, so the recursion can't come back to it.
  std::vector<std::string> children;
  for (const auto& [child, state] : sessions_)
    if (state->parent == id && !child.empty()) children.push_back(child);
  for (const auto& child : children) endSession(child, reason);
}

// Fails the commands of a session that has ended, because the browser will never answer them.
void Connection::failWaiting(const std::string& id, const Error& reason) {
  // The caller holds mutex_. Also used for a crash, where the session itself goes on.
  std::erase_if(waiting_, [&](const auto& entry) {
    Waiting& waiting = *entry.second;
    if (waiting.session != id) return false;
    waiting.give(fail(reason));
    return true;
  });
}

void Connection::finish() {
  life_.cancel();  // first, so that everybody who is woken below finds the browser gone
  {
    std::lock_guard lock(writeMutex_);
    // Later calls of write() return at once, so nobody uses the closed pipe.
    broken_ = true;
    outgoing_.clear();
    ends_.commands.close();  // makes a browser that still runs end by itself
  }
  {
    std::lock_guard lock(mutex_);
    // From now on session() gives ErrBrowserGone instead of ErrTabClosed for ids it doesn't know.
    ended_ = true;
    // Includes the root session, and needs no recursion into children, since every session in the
    // map ends here.
    for (const auto& [id, session] : sessions_) {
      session->ended = ErrBrowserGone;
      for (const auto& listener : session->listeners) {
        const auto queue = listener.queue.lock();
        if (!queue) continue;
        std::lock_guard inside(queue->mutex);
        --queue->sessions;
        queue->reason = ErrBrowserGone;
        queue->tell();
      }
      session->listeners.clear();
    }
    sessions_.clear();
    for (const auto& [id, waiting] : waiting_) waiting->give(fail(ErrBrowserGone));
    waiting_.clear();
  }
}

// ---- sessions and events ------------------------------------------------------------------------------------------

std::shared_ptr<SessionState> Connection::session(std::string_view id) {
  std::lock_guard lock(mutex_);
  if (const auto place = sessions_.find(id); place != sessions_.end()) return place->second;
  // An unknown id gets a state that has already ended and isn't stored. So callers need no check
  // for null, and their commands fail with the reason.
  return std::make_shared<SessionState>(
      SessionState{std::string(id), "", "", "", ended_ ? ErrBrowserGone : ErrTabClosed});
}

bool Connection::open(const SessionState& session) const {
  std::lock_guard lock(mutex_);
  return !session.ended;
}

void Connection::listen(SessionState& session, const std::shared_ptr<Events::Queue>& queue,
                        std::vector<std::string> methods) {
  std::lock_guard lock(mutex_);
  // mutex_ first and then the queue, the same order as in deliver() and endSession(); the reverse
  // could deadlock with the connection's thread.
  std::lock_guard inside(queue->mutex);
  // The count isn't raised for an ended session, so Next() won't wait for events that can't come.
  if (session.ended) {
    queue->reason = session.ended;
    return;
  }
  ++queue->sessions;
  session.listeners.push_back({queue, std::move(methods)});
}

// Returns a copy, because the connection's thread may append or trim at any time.
std::string Connection::printed() const {
  std::lock_guard lock(mutex_);
  return printed_;
}

// ---- the handles --------------------------------------------------------------------------------------------------

Session::Session(std::shared_ptr<Connection> connection, std::shared_ptr<SessionState> state)
    : connection_(std::move(connection)), state_(std::move(state)) {}

namespace {
// The accessors return references, so an empty handle needs a string that outlives the call.
const std::string none;
}
// The id, target and type don't change after a state is made, so they are read without a lock,
// unlike ended in Open().
const std::string& Session::ID() const { return state_ ? state_->id : none; }
const std::string& Session::TargetID() const { return state_ ? state_->target : none; }
const std::string& Session::Type() const { return state_ ? state_->type : none; }
bool Session::Open() const { return connection_ && connection_->open(*state_); }

Result<json::Raw> Session::Send(const Context& context, std::string_view method, const json::Raw& parameters) const {
  if (!connection_) return fail(ErrTabClosed);
  return connection_->send(context, *state_, method, parameters);
}
Result<void> Session::SendTogether(const Context& context, const std::vector<Command>& commands) const {
  if (!connection_) return fail(ErrTabClosed);
  return connection_->sendTogether(context, *state_, commands);
}
void Session::Post(std::string_view method, const json::Raw& parameters) const {
  if (connection_) connection_->post(*state_, method, parameters);
}
Session Session::At(std::string_view id) const {
  return connection_ ? Session(connection_, connection_->session(id)) : Session();
}
Session Session::Root() const { return connection_ ? Session(connection_, connection_->root()) : Session(); }

Events::Events() : queue_(std::make_shared<Queue>()) {}

void Events::Listen(const Session& session, std::vector<std::string> methods) {
  if (session.connection_) return session.connection_->listen(*session.state_, queue_, std::move(methods));
  // A handle without a connection adds no session and only leaves the reason, which Next() reports
  // if nothing else is listened to.
  std::lock_guard lock(queue_->mutex);
  queue_->reason = ErrTabClosed;
}

void Events::Post(const Session& session, std::string_view method, const json::Raw& parameters, std::string name) {
  if (session.connection_) session.connection_->post(*session.state_, method, parameters, queue_, std::move(name));
}

Result<Event> Events::Next(const Context& context) {
  std::unique_lock lock(queue_->mutex);
  // Also ends when no session is left, as when Listen() was not called at all. Events that are
  // already queued come out first; the error follows only when the queue is empty.
  TRY(context.wait(lock, queue_->changed, [&] { return !queue_->events.empty() || queue_->sessions <= 0; }));
  if (queue_->events.empty()) return fail(queue_->reason.value_or(ErrTabClosed));
  Event event = std::move(queue_->events.front());
  queue_->events.pop_front();
  return event;
}

Context Events::UntilNext(const Context& context) const {
  const Context waiting = context.child();
  // The look and the store share one lock, so no event can slip in between unnoticed. If one is
  // already there, the returned context is cancelled from the start. The queue holds one such
  // context, so a later call replaces it.
  std::lock_guard lock(queue_->mutex);
  if (queue_->events.empty())
    queue_->waiting = waiting;
  else
    waiting.cancel();
  return waiting;
}

}  // namespace quillon::browser
