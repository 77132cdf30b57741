// The HTTP client against the server of the stand-ins.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "base/manual_clock.h"
#include "base/task.h"
#include "base/text.h"
#include "net/other_user_for_tests.h"
#include "server/server.h"

namespace quillon::standins {
namespace {

// Runs the HTTP client against a server in the same process and checks both ends: what the client
// returns, and what the server recorded. Each test gets its own folder, authority, server and
// client, and the handler echoes method, host, target and body unless the path is one of three
// redirects. A test that needs a mishap prescribes it before it sends; one that needs other
// options or raw bytes starts a second server or a bare socket. The members go in reverse order,
// so the server has stopped before the folder goes.
struct Http : testing::Test {
  Http() {
    server = *Server::start({.Certificates = authority}, [](const Request& request) {
      if (request.Path == "/loop") return Reply::redirect("/loop");
      if (request.Path == "/to") return Reply::redirect("/echo?from=to");
      if (request.Path == "/away") return Reply::redirect("file:///etc/passwd");
      return Reply::json(request.Method + " " + request.Host + " " + request.Target + " " + request.Body);
    });
  }
  Result<net::Response> get(std::string url, int redirects = 0) {
    return client.Send(Context(), {.Url = std::move(url), .Redirects = redirects});
  }
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::shared_ptr<Authority> authority = *Authority::open(folder.path());
  std::unique_ptr<Server> server;
  net::Client client;
};

TEST_F(Http, SendsWhatWasAskedAndNothingElse) {
  const std::string base = server->address();
  // The dots and the %2F have to arrive as written. Target comes from the raw path and query, so a
  // client that tidied the URL into /b%2Fc would fail here.
  const auto answer = client.Send(
      Context(), {.Method = "POST", .Url = base + "/a/../b%2Fc?x=1", .Headers = {{"X-One", "1"}}, .Body = "héllo"});
  ASSERT_TRUE(answer) << answer.error().text();
  EXPECT_EQ(answer->Body, "POST 127.0.0.1 /a/../b%2Fc?x=1 héllo");
  const Request request = server->requests().at(0);
  for (const char* name : {"Content-Type", "Expect", "User-Agent"}) EXPECT_EQ(request.header(name), "") << name;
  EXPECT_EQ(request.header("X-One"), "1");
  EXPECT_FALSE(client.Send(Context(), {.Url = base, .Headers = {{"X", "a\r\nY: b"}}}));
}

TEST_F(Http, FollowsRedirectsOnlyWhenToldTo) {
  EXPECT_EQ(get(server->address() + "/to")->Status, 302);
  const auto followed = get(server->address() + "/to", 10);
  EXPECT_EQ(followed->Body, "GET 127.0.0.1 /echo?from=to ");
  EXPECT_EQ(followed->Url, server->address() + "/echo?from=to");
  EXPECT_FALSE(get(server->address() + "/loop", 5));
  EXPECT_FALSE(get(server->address() + "/away", 5)) << "never to anything but http";
}

TEST_F(Http, StaysWithHttpsWhereItBegan) {
  const std::string plain = server->address() + "/echo";
  const auto secure =
      *Server::start({.Certificates = authority, .Tls = true}, [&](const Request&) { return Reply::redirect(plain); });
  // This client trusts the authority, so the handshake can succeed and the request fails at the
  // step down to http. The empty record of the plain server shows that the step was never taken.
  net::Client trusting({.CertificateFile = authority->certificateFile().string()});
  EXPECT_FALSE(trusting.Send(Context(), {.Url = secure->address(), .Redirects = 3}));
  EXPECT_EQ(server->requests().size(), 0u);
}

// Lines that never end, before the body or behind it.
TEST_F(Http, TakesNoEndlessLines) {
  for (const bool behind : {false, true}) {
    std::atomic<size_t> sent = 0;
    const int listener = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(::listen(listener, 1), 0);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::thread serving([&] {
      const int connection = ::accept(listener, nullptr, nullptr);
      std::string text = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n";
      // The 2-byte chunk "hi" and the chunk of size 0 end the body, but the empty line after them
      // is missing, so the lines that follow count as trailers. Without this part they are still
      // headers of the answer.
      if (behind) text += "\r\n2\r\nhi\r\n0\r\n";
      const std::string lines =
          text::join(std::vector<std::string>(1000, "X-More: " + std::string(90, 'x')), "\r\n") + "\r\n";
      // One round is 1000 lines of 100 bytes, so 100000 bytes. The loop ends when the client hangs
      // up and send() fails, or after 64 MB; staying under 32 MB shows that the client gave up,
      // with room for what the sockets buffer.
      while (::send(connection, text.data(), text.size(), MSG_NOSIGNAL) > 0 && sent < (64u << 20)) {
        sent += text.size();
        text = lines;
      }
      ::close(connection);
    });
    (void)get(fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port)));
    serving.join();
    ::close(listener);
    EXPECT_LT(sent, 32u << 20) << (behind ? "behind the body" : "before it");
  }
}

TEST_F(Http, ReachesRealHostNamesThroughProxyAndAuthority) {
  Environment environment;
  environment.leadTo(*server, *authority);
  const auto answer = get("https://boards.example.com/x");
  ASSERT_TRUE(answer) << answer.error().text();
  EXPECT_EQ(answer->Body, "GET boards.example.com /x ");
  environment.set("SSL_CERT_FILE", "/etc/ssl/certs/ca-certificates.crt");
  EXPECT_FALSE(get("https://boards.example.com/x")) << "an unknown authority is refused";
}

// A page of the web can lead a name of its own to this computer.
TEST_F(Http, PrivateServersAnswerUnderTheirOwnNameAlone) {
  const auto own = *Server::start({.Private = true}, [](const Request&) { return Reply::json("secret"); });
  // Each round connects to the same address and changes just the Host header. serve() cuts off the
  // port before answer() compares the name, so evil.example gets 421 without reaching the handler.
  for (const auto& [host, answer] : {std::pair("localhost", 200), {"127.0.0.1", 200}, {"evil.example", 421}}) {
    const auto page = client.Send(
        Context(), {.Url = own->address() + "/x", .Headers = {{"Host", fmt::format("{}:{}", host, own->port())}}});
    ASSERT_TRUE(page);
    EXPECT_EQ(page->Status, answer) << host;
    EXPECT_EQ(page->Body == "secret", answer == 200) << host;
  }
}

// Every user of the computer reaches its ports, and may take those that are free.
TEST_F(Http, OtherUsersOfThisComputerStayOutside) {
  if (::geteuid() != 0) GTEST_SKIP() << "only root can play another user";
  const auto own = *Server::start({.Private = true}, [](const Request&) { return Reply::json("secret"); });
  const std::string request = "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n";
  for (const Server* each : {own.get(), server.get()}) {
    const sockaddr_in samePort = net::ipv4("127.0.0.3", each->port());
    EXPECT_TRUE(net::IsAnswered(::geteuid(), each->port(), request, &samePort));
    EXPECT_FALSE(net::IsAnswered(net::anotherUser, each->port(), request));
    EXPECT_FALSE(net::IsAnswered(net::anotherUser, each->port(), request, &samePort));
  }
  EXPECT_EQ(net::Stranger(own->port(), true).port(), -1) << "localhost is [::1], too";
  EXPECT_EQ(get(fmt::format("http://[::1]:{}/", own->port()))->Status, 421) << "but nobody is sent there by that name";

  for (const bool newer : {false, true}) {
    net::Stranger stranger(0, newer);
    ASSERT_GT(stranger.port(), 0);
    for (const char* host : {"localhost", newer ? "[::1]" : "127.0.0.1"}) {
      const auto answer = get(fmt::format("http://{}:{}/token", host, stranger.port()));
      ASSERT_FALSE(answer);
      EXPECT_TRUE(answer.error().is(net::ErrAnotherUser)) << answer.error().text();
    }
    // A fixed port is not tried again elsewhere, and Private needs it on both addresses, so losing
    // either one makes start() fail.
    EXPECT_FALSE(Server::start({.Port = stranger.port(), .Private = true}, nullptr)) << "half of localhost is his";
    EXPECT_FALSE(stranger.heard());
  }
}

// Its certificate ends one day, long after it was read by programs that still run.
TEST_F(Http, AuthoritiesAreRenewedInTime) {
  const std::string young = *files::read(authority->certificateFile());
  EXPECT_EQ(*files::read((*Authority::open(folder.path()))->certificateFile()), young) << "not before its time";
  // The PEM readers share one signature, so one lambda serves for certificate and key. The BIO
  // points into the text without a copy, so the text has to live until from() returns.
  const auto read = [](const std::string& text, auto from) {
    const std::unique_ptr<BIO, int (*)(BIO*)> bytes(BIO_new_mem_buf(text.data(), int(text.size())), BIO_free);
    return from(bytes.get(), nullptr, nullptr, nullptr);
  };
  const std::unique_ptr<X509, void (*)(X509*)> certificate(read(young, PEM_read_bio_X509), X509_free);
  const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(
      read(*files::read(folder.path() / "ca.key"), PEM_read_bio_PrivateKey), EVP_PKEY_free);
  // Moving the end to 30 days from now makes the certificate old enough for open() to renew. It
  // must be signed again, since the signature covers the dates.
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 86400L * 30);
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  const std::unique_ptr<BIO, int (*)(BIO*)> out(BIO_new(BIO_s_mem()), BIO_free);
  PEM_write_bio_X509(out.get(), certificate.get());
  char* data = nullptr;
  const long size = BIO_get_mem_data(out.get(), &data);
  const std::string old(data, size_t(size));
  ASSERT_TRUE(files::writeAtomic(authority->certificateFile(), old, 0644));

  const auto renewed = *Authority::open(folder.path());
  EXPECT_NE(*files::read(renewed->certificateFile()), old);
  const auto secure = *Server::start({.Certificates = renewed, .Tls = true}, [](const Request&) { return Reply(); });
  // ca.pem holds the renewed certificate by now, so the old one gets a file of its own. Renewal
  // keeps the key, so the server's certificate has to verify against either.
  const auto kept = folder.path() / "old.pem";
  ASSERT_TRUE(files::writeAtomic(kept, old));
  for (const auto& known : {renewed->certificateFile(), kept})
    EXPECT_TRUE(net::Client({.CertificateFile = known.string()}).Send(Context(), {.Url = secure->address()})) << known;
}

TEST_F(Http, ReachesThisComputerPastAnyProxy) {
  Environment environment;
  // Nothing is expected to listen on port 1, so a request that gets through went directly.
  // no_proxy is removed so that the exception for this computer comes from the client itself.
  for (const char* name : {"http_proxy", "https_proxy"}) environment.set(name, "http://127.0.0.1:1");
  for (const char* name : {"no_proxy", "NO_PROXY"}) environment.set(name, std::nullopt);
  for (const std::string host : {"127.0.0.1", "localhost"})
    EXPECT_TRUE(get(fmt::format("http://{}:{}/x", host, server->port()))) << host;
  EXPECT_FALSE(get("http://boards.example.com/x"));
}

TEST_F(Http, TellsCancelledDeadlineAndNetworkTimeOutApart) {
  // The four requests below each use up one of these; a single one would leave the rest to the
  // handler.
  server->prescribe("/slow", {.Hang = true}, 100);
  const std::string url = server->address() + "/slow";
  const auto timed = [&](const std::function<Context()>& context, net::Request request, const Error& want) {
    request.Url = url;
    EXPECT_TRUE(isQuick(150ms, [&] {
      const auto answer = client.Send(context(), request);
      ASSERT_FALSE(answer);
      EXPECT_TRUE(answer.error().is(want)) << answer.error().text();
    }));
  };
  TaskGroup later;
  // The task cancels its copy of the context, and the request with the returned copy has to stop,
  // as copies share one state.
  const auto cancelledSoon = [&] {
    const Context context;
    later.run("cancel", [context] {
      std::this_thread::sleep_for(50ms);
      context.cancel();
    });
    return context;
  };
  timed(cancelledSoon, {}, ErrCancelled);
  timed([] { return Context().withTimeout(50ms); }, {}, ErrDeadline);
  timed(Context::background, {.Timeout = 50ms}, net::ErrTimeout);
  timed(Context::background, {.HeadTimeout = 50ms}, net::ErrTimeout);
}

TEST_F(Http, KeepsWhatArrivedBeforeACutAndCapsBodies) {
  // Content-Length still says 1000, so after 10 bytes the client knows that 990 are missing: it
  // keeps the ten and reports the loss in BodyError.
  server->prescribe("/cut", {.Body = std::string(1000, 'x'), .CutAfter = 10});
  const auto cut = get(server->address() + "/cut");
  ASSERT_TRUE(cut);
  EXPECT_TRUE(cut->BodyError);
  EXPECT_EQ(cut->Body.size(), 10u);
  // Nine times, so that a client that tries again meets another drop and not the handler.
  server->prescribe("/drop", {.Drop = true}, 9);
  EXPECT_FALSE(get(server->address() + "/drop"));
  // 10 MB of zeros in some 10 KB: the limit counts what comes out.
  const std::string gzip = *files::read(std::string(QUILLON_TEST_DATA) + "/zeros.gz");
  server->prescribe("/bomb", {.Body = gzip, .Headers = {{"Content-Encoding", "gzip"}}});
  const auto capped = client.Send(Context(), {.Url = server->address() + "/bomb", .BodyLimit = 100000});
  ASSERT_TRUE(capped) << capped.error().text();
  EXPECT_TRUE(capped->Truncated);
  EXPECT_EQ(capped->Body.size(), 100000u);
}

TEST_F(Http, WordsOfflineFailuresForEverybody) {
  const auto unknown = get("http://no-such-host.invalid/");
  ASSERT_FALSE(unknown);
  EXPECT_TRUE(unknown.error().is(net::ErrNoSuchHost) && unknown.error().is(net::ErrOffline)) << unknown.error().text();
  const auto refused = get("http://127.0.0.1:1/secret?token=abc");
  ASSERT_FALSE(refused);
  // The whole text is compared, so neither the path nor the token of the URL may show up in it.
  EXPECT_EQ(refused.error().text(), "connect 127.0.0.1:1: connection refused");
  EXPECT_FALSE(get("ftp://127.0.0.1/x"));
}

TEST_F(Http, ManyAtOnce) {
  std::atomic<int> good = 0;
  {
    TaskGroup tasks;
    for (int i = 0; i < 64; ++i)
      tasks.run("get", [&, i] {
        // Each path has its own number, so answers mixed up between threads on the shared client
        // would lower the count.
        good += get(server->address() + fmt::format("/{}", i)).value().Body == fmt::format("GET 127.0.0.1 /{} ", i);
      });
  }
  EXPECT_EQ(good, 64);
}

}  // namespace
}  // namespace quillon::standins
