#pragma once
// What the client's files share.
#include "api/client.h"
#include "tasks/refusal.h"

namespace quillon::api {

// The refusal that a status outside 200 to 299 and its body tell.
Error refusalOf(int status, std::string body);

template <class Answer>
Result<Answer> Client::ask(const Context& context, const Call& call) {
  const std::string body = TRY(send(context, call));
  auto answer = json::read<Answer>(body);
  if (!answer) return fail("decode {} response: {}", call.Path, answer.error());
  return std::move(*answer);
}

}  // namespace quillon::api
