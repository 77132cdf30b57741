/*
 * Builds errors as trees of shared nodes and searches them depth first, each node before its
 * causes. Identity is the node's address, so copies match a sentinel while an equal text doesn't.
 */
#include "base/error.h"

namespace quillon {
namespace {
struct PlainNode final : Error::Node {
  explicit PlainNode(std::string t) : value(std::move(t)) {}
  std::string text() const override { return value; }
  std::string value;
};
}  // namespace

Error::Error(std::string text) : node_(std::make_shared<PlainNode>(std::move(text))) {}

Error::Error(std::string text, std::vector<Error> causes) {
  auto node = std::make_shared<PlainNode>(std::move(text));
  node->causes = std::move(causes);
  node_ = std::move(node);
}

bool Error::is(const Error& sentinel) const {
  if (node_ == sentinel.node_) return true;
  for (const Error& cause : node_->causes)
    if (cause.is(sentinel)) return true;
  return false;
}

// The type is the address of a per-type key; a node answers with its record only for its own key.
const void* Error::find(const void* type) const {
  if (const void* found = node_->detail(type)) return found;
  for (const Error& cause : node_->causes)
    if (const void* found = cause.find(type)) return found;
  return nullptr;
}

Result<void> joined(std::vector<Error> errors) {
  if (errors.empty()) return {};
  // A single error is handed on unwrapped and keeps its identity.
  if (errors.size() == 1) return fail(errors.front());
  std::string text;
  for (const Error& error : errors) {
    if (!text.empty()) text += '\n';
    text += error.text();
  }
  return std::unexpected(Error(std::move(text), std::move(errors)));
}

}  // namespace quillon
