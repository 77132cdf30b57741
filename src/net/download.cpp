/*
 * Walks a chain of redirects one client call at a time. Each answer that leads on is resolved
 * against the current address, put to the callback and written into the same request, which is
 * then sent again with whatever time is left.
 */
#include "net/download.h"

#include "base/text.h"

namespace quillon::net {
namespace {

constexpr int mostRequests = 5;

bool leadsOn(const Response& answer) {
  const int status = answer.Status;
  return (status == 301 || status == 302 || status == 303 || status == 307 || status == 308) &&
         !answer.header("Location").empty();
}

std::unexpected<Error> refused(const Error& cause) {
  return std::unexpected(Error(cause.text(), {cause, ErrRedirect}));
}

}  // namespace

Result<Response> Download(const Context& context, Client& client, Request request,
                          const std::function<Result<void>(const Url& next)>& allowed) {
  const auto begun = std::chrono::steady_clock::now();
  const Duration limit = request.Timeout;
  Url at = TRY(Url::parse(request.Url));
  const std::string firstHost = at.Host;
  for (int made = 1;; ++made) {
    auto answer = TRY(client.Send(context, request));
    if (!leadsOn(answer)) return answer;
    // The fifth answer may still be a final one; if it leads on too, no sixth request is made.
    if (made == mostRequests) return refused(Error("too many redirects"));
    auto next = at.resolve(answer.header("Location"));
    if (!next) return refused(next.error());
    if (const auto may = allowed(*next); !may) return refused(may.error());
    at = *std::move(next);
    request.Url = at.text();
    // Erased for good: a chain from a to b and back to a arrives there without it.
    if (at.Host != firstHost)
      std::erase_if(request.Headers,
                    [](const Header& header) { return text::equalFold(header.Name, "Authorization"); });
    if (limit > Duration::zero()) {
      request.Timeout = limit - (std::chrono::steady_clock::now() - begun);
      // Zero must not be sent on, since the client takes it as no limit.
      if (request.Timeout <= Duration::zero()) return fail("{}: {}", firstHost, ErrTimeout);
    }
  }
}

}  // namespace quillon::net
