#pragma once
// Calls whose body is a record.
#include "base/json.h"
#include "service/speech.h"

namespace quillon::standins {

// The reply that `answer` makes of the body; a refusal when it can't be read.
template <class Body, class Answer>
Reply withBody(const Request& request, const Answer& answer) {
  const auto body = json::read<Body>(request.Body);
  if (!body) return refusal(400, "the request can't be read: " + body.error().text(), "bad_request");
  return answer(*body);
}

}  // namespace quillon::standins
