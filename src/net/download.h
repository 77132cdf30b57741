#pragma once
// Downloads whose addresses may lead on to others.
#include "base/url.h"
#include "net/http.h"

namespace quillon::net {

// In the chain of a failure that no network is to blame for: an answer led where it may not, or on and on.
inline const Error ErrRedirect{"the redirect isn't followed"};

// Sends the request and follows at most four redirects. Each next address is shown to `allowed` before anything is
// asked there, and a request's Authorization goes to the first host alone. The Timeout is for all of them together.
Result<Response> Download(const Context& context, Client& client, Request request,
                          const std::function<Result<void>(const Url& next)>& allowed);

}  // namespace quillon::net
