/*
 * Runs HTTP requests over libcurl for many callers at once. Each send builds a Transfer with its
 * curl handle on the caller's own thread, queues it and sleeps. One background thread takes the
 * queue, drives curl and runs the callbacks that fill the answer. It then takes the handle out of
 * curl, marks the transfer done and wakes the sender, who turns curl's result into a response or
 * an error. Cancelling goes through a second queue, and the sender still waits for done, because
 * the transfer borrows its request.
 */
#include "net/http.h"

#include <curl/curl.h>

#include <list>
#include <mutex>
#include <thread>

#include "base/environment.h"
#include "base/files.h"
#include "base/text.h"
#include "base/url.h"
#include "net/neighbours.h"

namespace quillon::net {
namespace {

constexpr size_t mostOfHead = 1 << 20;

// One request on its way, shared by its sender and the loop's thread. The fields above the mutex
// have no lock: the sender sets them up before handing over, curl's callbacks change them
// afterwards, and the sender reads the answer once done is set.
struct Transfer {
  CURL* easy = nullptr;
  curl_slist* headers = nullptr;
  const Request* request = nullptr;
  std::string host = "?";  // for messages: the whole address may hold secrets
  Response response;
  std::vector<Header> head;  // of the answer that is just arriving
  int status = 0;
  size_t headSize = 0;   // of all lines that are no body, also of those behind it
  bool stopped = false;  // the receiver wants no more of the body
  bool foreign = false;  // another user of this computer listens there
  char message[CURL_ERROR_SIZE] = "";

  // Guarded by mutex:
  std::mutex mutex;
  Signal changed;
  bool headArrived = false, done = false;
  CURLcode result = CURLE_OK;

  // The handle goes first because curl doesn't copy the header list it was given. By then run has
  // taken the handle out of the multi handle, or it never went in.
  ~Transfer() {
    if (easy) curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }
};

// Curl calls this once per header line. A status line starts a new head, which drops the lines of
// a followed redirect or an interim answer; an empty line ends the head. Returning anything but
// the given size makes curl break off the transfer.
size_t onHeader(char* data, size_t size, size_t count, void* context) {
  auto& transfer = *static_cast<Transfer*>(context);
  transfer.headSize += size * count;
  if (transfer.headSize > mostOfHead) return 0;
  const std::string_view line = text::trim(std::string_view(data, size * count));
  if (line.starts_with("HTTP/")) {
    // "HTTP/1.1 404 Not Found" loses its first word, then everything from the next space on, which
    // leaves 404. An unreadable number becomes 0 and is passed over below like an interim answer.
    const auto status = text::integer(text::cut(text::cut(line, " ").after, " ").before);
    transfer.status = int(status.value_or(0));
    transfer.head.clear();
    return size * count;
  }
  if (!line.empty()) {
    const auto cut = text::cut(line, ":");
    transfer.head.push_back({std::string(text::trim(cut.before)), std::string(text::trim(cut.after))});
    return size * count;
  }
  if (transfer.status < 200) return size * count;  // "100 Continue" and the like
  Response candidate{.Status = transfer.status, .Headers = std::move(transfer.head)};
  transfer.head.clear();
  // Such a head is kept from the caller. When the redirects run out, headArrived is therefore
  // still false, and send fails instead of returning the last redirect.
  if (transfer.request->Redirects > 0 && candidate.Status >= 300 && candidate.Status < 400 &&
      !candidate.header("Location").empty())
    return size * count;  // curl follows it
  transfer.response.Status = candidate.Status;
  transfer.response.Headers = std::move(candidate.Headers);
  // Runs on the loop's thread, without the lock and before headArrived is set. While it lasts, no
  // other transfer of this client moves.
  if (transfer.request->OnHead) transfer.request->OnHead(transfer.response.Status, transfer.response.Headers);
  {
    std::lock_guard lock(transfer.mutex);
    transfer.headArrived = true;
  }
  if (transfer.request->HeadTimeout > Duration::zero()) transfer.changed.notify();  // nobody else waits for the head
  return size * count;
}

size_t onBody(char* data, size_t size, size_t count, void* context) {
  auto& transfer = *static_cast<Transfer*>(context);
  const std::string_view piece(data, size * count);
  if (transfer.request->OnBody) {
    if (transfer.request->OnBody(piece)) return piece.size();
    transfer.stopped = true;
    // Taking less than the piece makes curl stop with an error; send sees from stopped that it was
    // wanted.
    return 0;
  }
  std::string& body = transfer.response.Body;
  // With a limit of 10, 8 bytes stored and 5 arriving, room is 2: two bytes are kept, the answer
  // is marked truncated and the transfer ends. A body of exactly 10 counts as whole.
  const size_t room = transfer.request->BodyLimit - body.size();
  body.append(piece.substr(0, room));
  if (piece.size() <= room) return piece.size();
  transfer.response.Truncated = true;
  return 0;
}

// Before the first byte of a request for this computer leaves: it may hold secrets, and another user may listen there.
int onConnected(void* context, char* address, char*, int port, int) {
  auto& transfer = *static_cast<Transfer*>(context);
  // What counts is the numeric address curl really connected to, not the name in the request. For
  // a loopback address any finding other than `own` aborts, so an unclear one does too.
  transfer.foreign = isLoopbackLiteral(address) && WhoAnswers(address, port) != Answering::own;
  return transfer.foreign ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
}

// What went wrong, in words that don't depend on the library.
Error failureOf(const Transfer& transfer) {
  const std::string& host = transfer.host;
  long number = 0;
  curl_easy_getinfo(transfer.easy, CURLINFO_OS_ERRNO, &number);
  // Comes before the switch because curl's own result would merely say that a callback aborted.
  if (transfer.foreign) return errorf("connect {}: {}", host, ErrAnotherUser);
  switch (transfer.result) {
    case CURLE_OPERATION_TIMEDOUT: return errorf("{}: {}", host, ErrTimeout);
    case CURLE_COULDNT_RESOLVE_HOST: return errorf("lookup {}: {}", host, ErrNoSuchHost);
    case CURLE_COULDNT_RESOLVE_PROXY: return errorf("lookup of the proxy: {}", ErrNoSuchHost);
    case CURLE_COULDNT_CONNECT:
      if (number == ENETUNREACH) return errorf("connect {}: {}", host, ErrNetworkUnreachable);
      return errorf("connect {}: {}", host, number ? files::systemMessage(int(number)) : "no connection");
    case CURLE_TOO_MANY_REDIRECTS: return errorf("{}: stopped after {} redirects", host, transfer.request->Redirects);
    case CURLE_GOT_NOTHING: return errorf("{}: the connection was closed without an answer", host);
    case CURLE_PARTIAL_FILE: return errorf("{}: unexpected end of the answer", host);
    case CURLE_URL_MALFORMAT:
    case CURLE_UNSUPPORTED_PROTOCOL: return errorf("{}: not an http address", host);
    default: {
      // Curl may leave its buffer empty; the general text for the code stands in then.
      const std::string detail = *transfer.message ? transfer.message : curl_easy_strerror(transfer.result);
      return errorf("{}: {}", host, detail);
    }
  }
}

}  // namespace

// The first header of that name wins, whatever its case. A missing header and an empty one look
// the same, and the view points into this response's own strings.
std::string_view Response::header(std::string_view name) const {
  for (const Header& header : Headers)
    if (text::equalFold(header.Name, name)) return header.Value;
  return {};
}

// One thread drives curl's multi interface; everybody else hands transfers in and waits.
class Client::Loop {
 public:
  explicit Loop(Options options) : options_(std::move(options)) {
    // The static makes the global set-up run once per process, even when two clients are built at
    // the same moment.
    static const bool once = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    (void)once;
    multi_ = curl_multi_init();
    curl_multi_setopt(multi_, CURLMOPT_MAXCONNECTS, 64L);
    // Started last, because run uses the multi handle at once.
    thread_ = std::thread([this] { run(); });
  }
  // The order matters: once the flag is set, hand takes nothing more; the thread then finishes
  // what it holds, so that waiting senders return, and the multi handle is freed after the join,
  // when nobody uses it.
  ~Loop() {
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    curl_multi_wakeup(multi_);
    thread_.join();
    curl_multi_cleanup(multi_);
  }

  Result<Response> send(const Context& context, const Request& request) {
    TRY(context.check());
    const auto transfer = std::make_shared<Transfer>();
    transfer->request = &request;
    TRY(prepare(*transfer));
    if (!hand(added_, transfer)) return fail("the HTTP client was closed");

    auto ended = waitFor(context, *transfer);
    if (!ended) {  // cancelled or too slow: nobody may use the request after this call
      // The result can be ignored: a closing loop finishes whatever it holds, so done comes either
      // way. The wait below uses a fresh Context because the caller's may have ended already.
      hand(removed_, transfer);
      std::unique_lock lock(transfer->mutex);
      (void)Context().wait(lock, transfer->changed, [&] { return transfer->done; });
      // It may have ended by itself meanwhile; the caller's wish counts all the same.
      if (!transfer->headArrived || context.ended() == false) return fail(ended.error());
      // Cancelled after the head had come: the caller still gets the status, the headers and the
      // body so far. A missed HeadTimeout fails above even if the head came meanwhile, because
      // there the context hasn't ended.
      transfer->response.BodyError = ended.error();
      return std::move(transfer->response);
    }

    // From here on done is set and the handle is out of the loop, so this thread may read both
    // without the lock.
    Response& response = transfer->response;
    if (char* url = nullptr; curl_easy_getinfo(transfer->easy, CURLINFO_EFFECTIVE_URL, &url) == CURLE_OK && url)
      response.Url = url;
    // In the last two cases curl reports a write error, but it was onBody that ended the transfer
    // on purpose.
    if (transfer->result == CURLE_OK || response.Truncated || transfer->stopped) return std::move(response);
    Error error = failureOf(*transfer);
    if (!transfer->headArrived) return fail(std::move(error));
    response.BodyError = std::move(error);
    return std::move(response);
  }

 private:
  // False when the thread takes nothing more. Who finds something waiting there already need not wake it again.
  bool hand(std::vector<std::shared_ptr<Transfer>>& list, std::shared_ptr<Transfer> transfer) {
    bool wake;
    {
      std::lock_guard lock(mutex_);
      if (ending_) return false;
      // Looked at before the push, under the lock that run swaps the lists under. The first caller
      // finds both empty and wakes the thread, a second one relies on that, and after the swap the
      // next caller wakes it again.
      wake = added_.empty() && removed_.empty();
      list.push_back(std::move(transfer));
    }
    if (wake) curl_multi_wakeup(multi_);
    return true;
  }

  // Waits in two steps: for the head, if HeadTimeout sets a limit, then for the end. The request's
  // whole Timeout isn't watched here; curl does that, and it shows up as done with a result.
  Result<void> waitFor(const Context& context, Transfer& transfer) {
    std::unique_lock lock(transfer.mutex);
    if (transfer.request->HeadTimeout > Duration::zero()) {
      const bool inTime = TRY(context.waitUntil(
          lock, transfer.changed, [&] { return transfer.done || transfer.headArrived; },
          std::chrono::steady_clock::now() + transfer.request->HeadTimeout));
      if (!inTime) return fail("{}: no answer: {}", transfer.host, ErrTimeout);
    }
    return context.wait(lock, transfer.changed, [&] { return transfer.done; });
  }

  Result<void> prepare(Transfer& transfer) {
    const Request& request = *transfer.request;
    CURL* easy = transfer.easy = curl_easy_init();
    if (!easy) return fail("out of memory");
    // curl_easy_setopt is variadic, so each value must have the exact type curl expects, hence 1L
    // and curl_off_t. Curl copies most strings, but not the body, the header list or the error
    // buffer; these must stay in place until the transfer is done.
    const auto set = [easy](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, request.Url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, text::lower(request.Url.substr(0, 6)) == "https:" ? "https" : "http,https");
    set(CURLOPT_PATH_AS_IS, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // otherwise a slow name look-up holds up every cancellation
    set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "gzip");
    set(CURLOPT_ERRORBUFFER, transfer.message);
    set(CURLOPT_HEADERFUNCTION, onHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_WRITEFUNCTION, onBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_PRIVATE, &transfer);
    if (!options_.UserAgent.empty()) set(CURLOPT_USERAGENT, options_.UserAgent.c_str());
    // An address that doesn't parse isn't refused here: curl judges it later, and messages then
    // show "?" as the host.
    if (const auto url = Url::parse(request.Url)) {
      transfer.host = url->Host;
      // A proxy is for the way out: asked for "localhost", it would look at its own computer.
      if (isLocalhost(url->hostName())) {
        set(CURLOPT_PROXY, "");
        set(CURLOPT_PREREQFUNCTION, onConnected);
        set(CURLOPT_PREREQDATA, &transfer);
      }
    }
    // Only without a folder of certificates does curl keep the parsed ones for the next connection. Reading them anew
    // takes this one thread some 20 ms each time, and every other transfer waits.
    set(CURLOPT_CAPATH, static_cast<char*>(nullptr));
    const std::string certificates =
        options_.CertificateFile.empty() ? environmentValue("SSL_CERT_FILE").value_or("") : options_.CertificateFile;
    if (!certificates.empty()) set(CURLOPT_CAINFO, certificates.c_str());
    // Curl takes 0 as no limit. A remainder of 0.4 ms would be cut to 0, so it is raised to 1.
    if (request.Timeout > Duration::zero())
      set(CURLOPT_TIMEOUT_MS,
          long(std::max<int64_t>(1, std::chrono::duration_cast<std::chrono::milliseconds>(request.Timeout).count())));
    // Curl may send a request again by itself when a reused connection turns out to be dead; a new
    // connection gives no cause for that.
    if (request.Once) set(CURLOPT_FRESH_CONNECT, 1L);
    if (request.Redirects > 0) {
      set(CURLOPT_FOLLOWLOCATION, 1L);
      set(CURLOPT_MAXREDIRS, long(request.Redirects));
    }
    // A POST without a body still needs a pointer and the size 0, or curl would ask its read
    // callback for data. The explicit size also lets a body contain zero bytes.
    if (request.Body || request.Method == "POST") {
      const std::string_view body = request.Body ? std::string_view(*request.Body) : "";
      set(CURLOPT_POST, 1L);
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
      set(CURLOPT_POSTFIELDS, body.data());
    }
    // A body has switched curl to POST above, so a PUT with a body is that same upload under
    // another name, and a GET with a body has to get its name back.
    if (request.Method == "HEAD")
      set(CURLOPT_NOBODY, 1L);
    else if (request.Method != "GET" && request.Method != "POST")
      set(CURLOPT_CUSTOMREQUEST, request.Method.c_str());
    else if (request.Method == "GET" && request.Body)
      set(CURLOPT_CUSTOMREQUEST, "GET");

    bool typed = false;
    for (const Header& header : request.Headers) {
      // A line break would let one value pass for several headers. The message names the header
      // but leaves out the value.
      if ((header.Name + header.Value).find_first_of("\r\n") != std::string::npos)
        return fail("invalid header {}", text::quoted(header.Name));
      typed |= text::equalFold(header.Name, "Content-Type");
      // Curl's notation for a header with an empty value is "Name;", whereas "Name:" would remove
      // the header.
      const std::string line = header.Name + (header.Value.empty() ? ";" : ": " + header.Value);
      transfer.headers = curl_slist_append(transfer.headers, line.c_str());
    }
    // Without a value this removes the form type that curl adds to a POST by itself.
    if (!typed) transfer.headers = curl_slist_append(transfer.headers, "Content-Type:");
    // Keeps curl from announcing a large body and waiting for "100 Continue" before sending it.
    transfer.headers = curl_slist_append(transfer.headers, "Expect:");
    set(CURLOPT_HTTPHEADER, transfer.headers);
    return {};
  }

  // Apart from the wake-up calls, the multi handle belongs to this thread while it runs. A
  // transfer is in active from its arrival until finish.
  void run() {
    std::list<std::shared_ptr<Transfer>> active;
    const auto finish = [&](Transfer* transfer, CURLcode result) {
      const auto place =
          std::find_if(active.begin(), active.end(), [&](const auto& entry) { return entry.get() == transfer; });
      // A transfer may end by itself just before its cancellation arrives; the second finish then
      // finds nothing and does no harm.
      if (place == active.end()) return;
      const auto kept = std::move(*place);
      active.erase(place);
      // Has to come before done is set, because the sender may use or free the handle right after
      // that. The pointer in kept holds the transfer alive through the notify.
      curl_multi_remove_handle(multi_, kept->easy);
      {
        std::lock_guard lock(kept->mutex);
        kept->result = result;
        kept->done = true;
      }
      kept->changed.notify();
    };
    for (;;) {
      std::vector<std::shared_ptr<Transfer>> added, removed;
      bool ending;
      {
        std::lock_guard lock(mutex_);
        added.swap(added_);
        removed.swap(removed_);
        ending = ending_;
      }
      // Added ones go before removed ones: a transfer queued and cancelled within one round is in
      // both lists. The other way round its removal would find nothing, and it would start all the
      // same.
      for (auto& transfer : added) {
        active.push_back(transfer);
        if (curl_multi_add_handle(multi_, transfer->easy) != CURLM_OK) finish(transfer.get(), CURLE_FAILED_INIT);
      }
      for (const auto& transfer : removed) finish(transfer.get(), CURLE_ABORTED_BY_CALLBACK);
      if (ending) {
        while (!active.empty()) finish(active.front().get(), CURLE_ABORTED_BY_CALLBACK);
        return;
      }
      int running = 0, left = 0;
      curl_multi_perform(multi_, &running);
      while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        char* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // Both arguments are read before finish removes the handle, which makes the message
        // invalid.
        finish(reinterpret_cast<Transfer*>(transfer), message->data.result);
      }
      // Sleeps until a socket is ready, a curl timer is due or someone calls the wake-up, and at
      // most a second.
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
  }

  const Options options_;
  CURLM* multi_ = nullptr;
  // Guards the two lists and ending_. The options are const, so senders read them in prepare
  // without it.
  std::mutex mutex_;
  std::vector<std::shared_ptr<Transfer>> added_, removed_;
  bool ending_ = false;
  std::thread thread_;
};

Client::Client(Options options) : loop_(std::make_unique<Loop>(std::move(options))) {}
// Defined here because unique_ptr needs the complete Loop to delete it.
Client::~Client() = default;
Result<Response> Client::Send(const Context& context, const Request& request) { return loop_->send(context, request); }
Client& Client::shared() {
  // Built with its thread at the first call and closed when the program's statics are destroyed.
  static Client client;
  return client;
}

}  // namespace quillon::net
