// What a test or a person at the terminal tells the stand-in itself: README.md lists the addresses.
#include "base/text.h"
#include "service/accounts.h"
#include "service/body_internal.h"
#include "service/service.h"

namespace quillon::standins {
namespace {

// The next answer of a path.
struct Next {
  std::string Path;
  int64_t Status = 200;
  json::Raw Body;
  std::map<std::string, std::string> Headers;
  int64_t DelayMs = 0, Times = 1;
  bool Hang = false, Drop = false;
  std::optional<int64_t> CutAfter;
  static void fields(auto& self, auto&& field) {
    field("path", self.Path);
    field("status", self.Status);
    field("body", self.Body);
    field("headers", self.Headers);
    field("delayMs", self.DelayMs);
    field("times", self.Times);
    field("hang", self.Hang);
    field("drop", self.Drop);
    field("cutAfter", self.CutAfter);
  }
};

Reply replyOf(const Next& next) {
  Reply reply{.Status = int(next.Status),
              .Body = next.Body.text,
              .Delay = std::chrono::milliseconds(next.DelayMs),
              .Hang = next.Hang,
              .Drop = next.Drop};
  if (const auto text = json::read<std::string>(next.Body.text); text && next.Body.text.starts_with('"'))
    reply.Body = *text;  // a text is sent as it is
  if (next.CutAfter) reply.CutAfter = size_t(std::max<int64_t>(0, *next.CutAfter));
  for (const auto& [name, value] : next.Headers) reply.Headers.push_back({name, value});
  return reply;
}

// What another computer of an account changes in its profile.
struct SecondDevice {
  std::string Email{Service::Email}, DeviceName = "another computer";
  json::Value Change;
  static void fields(auto& self, auto&& field) {
    field("email", self.Email);
    field("deviceName", self.DeviceName);
    field("change", self.Change);
  }
};

// What the sign-in calls carry are passwords and tokens, even here.
bool isSecret(std::string_view path) {
  return path.starts_with("/v1/auth/") || path.starts_with("/v1/account") || path.starts_with("/auth/");
}

void list(json::Writer& out, const Request& request) {
  out.item();
  out.open('{');
  out.member("method", request.Method);
  out.member("target", request.Target);
  out.key("headers");
  out.open('{');
  for (const net::Header& header : request.Headers)
    out.member(header.Name, text::equalFold(header.Name, "Authorization")
                                ? std::string(text::firstBytes(header.Value, 14)) + "…"
                                : header.Value);
  out.close('}');
  out.member("body", isSecret(request.Path) ? std::string() : text::repaired(request.Body));
  out.close('}');
}

Reply shown(const std::optional<ProfileCopy>& copy) {
  return copy ? Reply::json(json::write(*copy)) : refusal(404, "no such account");
}

}  // namespace

std::vector<Server*> Service::servers() const {
  std::vector<Server*> both{http_.get()};
  if (tls_) both.push_back(tls_.get());
  return both;
}

std::string Service::listRequests() const {
  json::Writer out;
  out.open('[');
  for (const Server* server : servers())
    for (const Request& request : server->requests())
      if (!request.Path.starts_with("/stand-in/")) list(out, request);
  out.close(']');
  return std::move(out.out);
}

Reply Service::control(const Request& request) {
  const std::string_view what = text::withoutPrefix(request.Path, "/stand-in/");
  if (request.Method == "GET") {
    if (what == "requests") return Reply::json(listRequests());
    const std::string_view email = request.Query.get("email");
    if (what == "profile") return shown(accounts_->copyOf(email.empty() ? Email : email));
  }
  if (request.Method != "POST" || !request.header("Content-Type").starts_with("application/json"))
    return refusal(405, "POST with a JSON body");
  const Reply done{.Status = 204};
  if (what == "forget") {
    for (Server* server : servers()) server->forget();
    return done;
  }
  if (what == "expire") {
    accounts_->expireAccessTokens();
    return done;
  }
  if (what == "profile")
    return withBody<SecondDevice>(request, [&](const SecondDevice& news) {
      if (news.Change.kind() != json::Kind::object) return refusal(400, "a change is a JSON object");
      return shown(accounts_->changeCopy(news.Email, news.DeviceName, news.Change));
    });
  if (what == "recipes")
    return withBody<Publisher::News>(request, [&](const auto& news) {
      const auto release = publisher_.Publish(news);
      return release ? Reply::json(json::write(*release)) : refusal(422, release.error().text());
    });
  if (what == "releases")
    return withBody<Releases::News>(request, [&](const auto& news) {
      const auto published = releases_.Publish(news);
      return published ? done : refusal(422, published.error().text());
    });
  if (what == "next")
    return withBody<Next>(request, [&](const Next& next) {
      if (!next.Path.starts_with("/")) return refusal(400, "the next answer needs a path");
      const int times = int(std::clamp<int64_t>(next.Times, 1, 1'000'000));
      for (Server* server : servers()) server->prescribe(next.Path, replyOf(next), times);
      return done;
    });
  return refusal(404, "not found");
}

}  // namespace quillon::standins
