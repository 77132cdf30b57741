#include "i18n/i18n.h"

#include <atomic>

#include "base/environment.h"
#include "base/text.h"

namespace quillon::i18n {
namespace {

std::atomic<bool> portugueseNow = false;

struct Pair final : Error::Node {
  Pair(std::string en, std::string pt) : english(std::move(en)), portuguese(std::move(pt)) {}
  std::string text() const override { return IsPT() ? portuguese : english; }
  std::string english, portuguese;
};

}  // namespace

std::string_view Normalize(std::string_view tag) {
  const std::string lower = text::lower(text::trim(tag));
  if (lower == "pt" || lower.starts_with("pt-") || lower.starts_with("pt_") || lower.starts_with("pt."))
    return Portuguese;
  return English;
}

void Set(std::string_view tag) { portugueseNow = Normalize(tag) == Portuguese; }
bool IsPT() { return portugueseNow; }
std::string_view Current() { return IsPT() ? Portuguese : English; }

std::string_view FromEnv() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const std::string text = environmentValue(name).value_or("");
    if (text.empty() || text == "C" || text == "POSIX" || text.starts_with("C.")) continue;
    return Normalize(text);
  }
  return {};
}

Error E(std::string english, std::string portuguese) {
  return Error(std::shared_ptr<const Error::Node>(std::make_shared<Pair>(std::move(english), std::move(portuguese))));
}

}  // namespace quillon::i18n
