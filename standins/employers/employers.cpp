/*
 * Answers browser requests in the place of real application sites and keeps what arrived for a
 * test to inspect. Answer reads each request into a Visit, gives localhost to the control paths
 * and anything that isn't a browser to the boards, then tries the page files, the site handlers in
 * turn and at last the boards. The log, obstacles, applications and mails live in one Office,
 * whose mutex guards them, and the accessors hand out copies. BrowserSwitches stands apart and has
 * to be applied before a browser is launched.
 */
#include "employers/employers.h"

#include <openssl/pem.h>

#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"

namespace quillon::standins {
namespace {

using Site = std::optional<Reply> (*)(Office&, const Visit&);
// The order counts: Answer takes the first reply that isn't empty, so a handler that answers for
// many hosts hides those behind it. An empty result means that the request belongs to somebody
// else.
constexpr Site sites[] = {answerCaptcha,     answerStorage,     answerGreenhouseForm,      answerLeverForm,
                          answerAshbyForm,   answerWorkdayForm, answerSmartRecruitersForm, answerGupyForm,
                          answerSolidesForm, answerOwnSite};

bool isHTML(const Reply& reply) {
  return std::ranges::any_of(reply.Headers, [](const net::Header& header) {
    return header.Name == "Content-Type" && header.Value.starts_with("text/html");
  });
}

// The files of the pages, under every host.
std::optional<Reply> answerFile(const Visit& visit) {
  constexpr std::string_view below = "/stand-in/";
  if (!visit.path().starts_with(below) || text::contains(visit.path(), "..")) return {};
  const std::string name = visit.path().substr(below.size());
  const std::string_view type = name.ends_with(".js") ? "text/javascript" : name.ends_with(".css") ? "text/css" : "";
  if (type.empty()) return {};
  return Reply{.Body = pageFile(name),
               .Headers = {{"Content-Type", fmt::format("{}; charset=utf-8", type)}, {"Cache-Control", "no-store"}}};
}

// What stands in the form's place.
std::optional<Reply> wallFor(Office& office, const Visit& visit) {
  constexpr std::pair<Obstacle, std::string_view> walls[] = {{Obstacle::Closed, "common/closed.html"},
                                                             {Obstacle::SignInWall, "common/sign-in.html"},
                                                             {Obstacle::AccountWall, "common/account.html"},
                                                             {Obstacle::CaptchaWall, "common/captcha-wall.html"}};
  // The loop ends at the first wall that stands, so when several are put up the order above
  // decides, and the later ones aren't asked and keep their counts.
  for (const auto& [obstacle, file] : walls)
    if (office.meets(obstacle, visit.host() + visit.path())) return office.page(visit, std::string(file));
  return {};
}

// The programs beside this one ask at the proxy's own address.
Reply answerControl(Employers& employers, const Visit& visit) {
  if (visit.path() == "/stand-in/requests") return Reply::json(json::writeIndented(employers.Requests()));
  if (visit.path() == "/stand-in/applications") return Reply::json(json::writeIndented(employers.Applications()));
  if (visit.path() == "/stand-in/drafts") return Reply::json(json::writeIndented(employers.Drafts()));
  if (visit.path() == "/stand-in/mails") return Reply::json(json::writeIndented(employers.Mails()));
  // What changes something has to be posted. A plain GET of these two paths falls through to the
  // 404 at the end.
  if (visit.path() == "/stand-in/forget" && visit.posts()) {
    employers.Forget();
    return Reply::json("{}");
  }
  if (visit.path() == "/stand-in/put" && visit.posts()) {
    const auto obstacle = obstacleOf(visit.value("obstacle"));
    if (!obstacle) return Reply::json("{\"error\":\"no such obstacle\"}", 422);
    const std::string match = visit.value("match");
    // A missing match stands for everything, and missing or unreadable times become INT_MAX, which
    // Office::meets never counts down. Posting "obstacle=closed&times=2" therefore closes the next
    // two pages that meet it, on any host.
    employers.Put(*obstacle, match.empty() ? "*" : match, int(text::integer(visit.value("times")).value_or(INT_MAX)));
    return Reply::json("{}");
  }
  return Reply::json("{\"error\":\"see README.md\"}", 404);
}

}  // namespace

Employers::Employers(Boards& boards, size_t remembered) : office_(std::make_unique<Office>(boards, remembered)) {}
// Defined here because the header only declares Office, and unique_ptr needs the complete type to
// destroy it.
Employers::~Employers() = default;

Reply Employers::Answer(const Request& request) {
  // The Visit refers to the request and doesn't copy it, so it mustn't outlive this call. What is
  // logged is Content, which has its own strings.
  Visit visit{.Asked = request, .Content = {request.Method, request.Host, request.Path, request.Target}};
  const std::string_view purpose = request.header("Sec-Fetch-Dest");
  visit.Document = purpose == "document" || purpose == "iframe";
  readBody(request, visit.Content);
  // Comes before the log, so that a test's own questions don't turn up among the requests it asks
  // for.
  if (isLocalhost(request.Host)) return answerControl(*this, visit);

  // The program reads job boards under the same hosts; only browsers apply.
  if (!request.header("User-Agent").starts_with("Mozilla/")) return office_->boards.Answer(request);
  // What a browser asks on its own account (for updates, for example) belongs to no page.
  const std::string origin(request.header("Origin"));
  const std::string_view from = request.header("Sec-Fetch-Site");  // missing without TLS
  // An opened page is always logged. Otherwise Sec-Fetch-Site decides: "same-origin" or
  // "cross-site" is logged, "none" isn't. Where that header is missing, an Origin or a Referer
  // shows that a page was behind the request.
  if (visit.Document || (from.empty() ? !origin.empty() || !request.header("Referer").empty() : from != "none")) {
    std::lock_guard lock(office_->mutex);
    office_->requests.push_back(visit.Content);
    if (office_->requests.size() > office_->remembered) office_->requests.pop_front();
  }

  const auto shared = [&](Reply reply) {  // the sites let their pages ask across hosts
    if (origin.empty()) return reply;
    // The origin is repeated instead of "*", because browsers refuse the wildcard for requests
    // with credentials.
    for (const auto& [name, value] : {std::pair<std::string, std::string>{"Access-Control-Allow-Origin", origin},
                                      {"Access-Control-Allow-Credentials", "true"},
                                      {"Access-Control-Allow-Methods", "GET, POST, PUT, PATCH, DELETE"},
                                      {"Access-Control-Allow-Headers", "content-type, x-requested-with"}})
      reply.Headers.push_back({name, value});
    return reply;
  };
  // A preflight is answered before SlowServer is asked, so it doesn't use up one of the obstacle's
  // times.
  if (request.Method == "OPTIONS") return shared({.Status = 204});
  const Duration late = office_->meets(Obstacle::SlowServer, visit.host() + visit.path()) ? SlowBy.load() : 0s;
  if (auto file = answerFile(visit)) {
    file->Delay = late;
    return *file;
  }
  for (const Site site : sites)
    if (auto reply = site(*office_, visit)) {
      // Adds to the delay that a handler may have set itself: 400ms for a résumé and the usual 3s
      // make 3.4s.
      reply->Delay += late;
      // A wall replaces only a page that would have opened. Redirects, posts, errors and what
      // scripts fetch pass unchanged and don't count a wall down.
      if (visit.Document && visit.Content.reads() && reply->Status == 200 && isHTML(*reply))
        if (auto wall = wallFor(*office_, visit)) return *wall;
      return shared(std::move(*reply));
    }
  return shared(office_->boards.Answer(request));
}

// New obstacles go to the end and meets searches from the front, so of two that fit, the older one
// is used up first.
void Employers::Put(Obstacle obstacle, std::string match, int times) {
  std::lock_guard lock(office_->mutex);
  office_->obstacles.push_back({obstacle, std::move(match), times});
}

void Employers::Forget() { office_->forget(); }

std::vector<Received> Employers::Requests() const {
  std::lock_guard lock(office_->mutex);
  return {office_->requests.begin(), office_->requests.end()};
}

std::vector<Received> Employers::Sends() const {
  auto all = Requests();
  std::erase_if(all, [](const Received& request) { return request.reads(); });
  return all;
}

std::vector<Application> Employers::Applications() const {
  std::lock_guard lock(office_->mutex);
  return office_->applications;
}

// Takes no lock here, since Office::drafts takes it.
std::vector<Application> Employers::Drafts() const { return office_->drafts(); }

std::vector<Mail> Employers::Mails() const {
  std::lock_guard lock(office_->mutex);
  return office_->mails;
}

std::string BrowserSwitches(const Server& proxy, const Authority& authority) {
  // All certificates of the authority share its key, so that naming this one key is enough.
  std::string key;
  if (FILE* file = std::fopen(authority.certificateFile().c_str(), "r")) {
    if (X509* certificate = PEM_read_X509(file, nullptr, nullptr, nullptr)) {
      unsigned char* bytes = nullptr;
      // With a null pointer to start from, OpenSSL allocates the buffer itself, which is why it is
      // freed below. The public key still belongs to the certificate and goes with it.
      const int size = i2d_X509_PUBKEY(X509_get_X509_PUBKEY(certificate), &bytes);
      // Chromium's list expects the base64 of the SHA-256 over the encoded public key info, not
      // over the whole certificate.
      if (size > 0) key = text::base64(sha256({reinterpret_cast<const char*>(bytes), size_t(size)}));
      OPENSSL_free(bytes);
      X509_free(certificate);
    }
    std::fclose(file);
  }
  // The desktop's keyring would ask for a password, and hold up every page until somebody types it.
  return fmt::format(
      "--proxy-server={} --ignore-certificate-errors-spki-list={} --disable-background-networking "
      "--password-store=basic",
      proxy.address(), key);
}

}  // namespace quillon::standins
