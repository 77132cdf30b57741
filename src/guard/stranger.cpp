#include <algorithm>
#include <utility>

#include "base/pattern.h"
#include "base/text.h"
#include "browser/browser.h"
#include "guard/stranger_internal.h"

namespace quillon::guard::detail {
namespace {

constexpr size_t MostBrought = 64 << 20;  // bytes; older answers stay, newer ones aren't kept

// Kinds of files that a form works without. A page could send what it reads by choosing which of them it loads.
bool isPicture(std::string_view type) {
  static constexpr std::string_view kinds[] = {"Image", "Media", "Font", "TextTrack", "Prefetch", "Manifest"};
  return std::ranges::find(kinds, type) != std::end(kinds);
}

// Headers that the browser writes, and that a page can't change.
bool isBrowsers(std::string_view header) {
  const std::string name = text::lower(header);
  return name.starts_with("sec-") || name == "origin" || name == "user-agent";
}

}  // namespace

bool Stranger::lend() { return !std::exchange(lent_, lent_ || unknown_) && lent_; }

void Stranger::hear(const Paused& paused, const std::string& body) {
  named_.Hear(body);
  const auto url = Url::parse(paused.request.url);
  if (!url || paused.request.method != "GET" || broughtSize_ + body.size() > MostBrought) return;
  Brought& answer = brought_[Named::Timeless(*url)];
  broughtSize_ += body.size() - answer.Body.size();
  answer = {.Status = paused.responseStatusCode, .Headers = paused.responseHeaders, .Body = body};
  // The text is no longer compressed, and an old answer must not set cookies again.
  std::erase_if(answer.Headers, [](const Paused::Header& header) {
    static const Pattern stale("(?i)^(content-(encoding|length)|transfer-encoding|set-cookie)$");
    return stale.matches(header.name);
  });
}

std::optional<Verdict> Stranger::spare(const Paused& paused, const Url& address, bool again) {
  if (isPicture(paused.resourceType)) return Verdict::Refuse;
  if (!again && named_.Repeats(address))
    return text::upper(paused.request.method) == "GET" && brought_.contains(Named::Timeless(address)) ? Verdict::Recall
                                                                                                      : Verdict::Refuse;
  choices_ += !named_.LooksUp(address);
  return std::nullopt;
}

json::Raw Stranger::recalled(const Paused& paused) const {
  const Brought& answer = brought_.find(Named::Timeless(*Url::parse(paused.request.url)))->second;
  return browser::Object("requestId", paused.requestId, "responseCode", answer.Status, "responseHeaders",
                         answer.Headers, "body", text::base64(answer.Body));
}

std::optional<std::vector<Paused::Header>> Stranger::quietHeaders(const Paused& paused, bool reads) {
  std::vector<Paused::Header> headers;
  for (const auto& [name, value] : paused.request.headers) {
    const std::string line = name + ": " + value;
    if (!lent_)
      named_.AskWith(line);
    else if (const auto page = Url::parse(value); page && text::equalFold(name, "Referer"))
      headers.push_back({name, fmt::format("{}://{}/", page->Scheme, page->Host)});
    else if (!reads || isBrowsers(name) || named_.SaysWith(line))
      headers.push_back({name, value});
  }
  return lent_ ? std::optional(std::move(headers)) : std::nullopt;
}

}  // namespace quillon::guard::detail
