#pragma once
#include <functional>
#include <optional>

namespace quillon::net {

// Asks again, on another thread, while nobody answers, and takes the first answer: when a question to a name server or
// its reply is lost, the system itself repeats it only after seconds. Nothing when all have ended without an answer.
std::optional<bool> firstAnswer(const std::function<std::optional<bool>()>& ask);

}  // namespace quillon::net
