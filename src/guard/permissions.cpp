/*
 * Decides whether a guarded tab may send a request, and names the reason. The rules' patterns are
 * compiled once and stay fixed, while steps, uploads and the final click are granted and taken
 * back on top of them. reasonFor brings these together and gives nothing when no permission fits.
 * A Submit needs open() first, then a served host, the receiver test and the destination test.
 * Hosts recorded by meet() widen what serves() accepts, so they must be recorded before the
 * request is judged.
 */
#include <algorithm>

#include "base/text.h"
#include "base/written.h"
#include "guard/permissions_internal.h"
#include "sites/hosts.h"

namespace quillon::guard::detail {
namespace {

bool fitsAny(const Patterns& patterns, std::string_view text) {
  return std::ranges::any_of(patterns, [&](const auto& pattern) { return pattern->matches(text); });
}

// Leaves out short texts and numbers, because they occur in many addresses.
std::vector<std::string> plain(const std::vector<std::string>& texts) {
  std::vector<std::string> plain;
  for (const std::string& text : texts) {
    const std::string digits = text::digitsOf(text);
    // From eight digits on, only the digits are kept, whatever stands between them: "+34 600 123
    // 456" becomes "34600123456". The length is in bytes and is taken after trimming.
    std::string part = digits.size() >= 8 ? digits : text::lower(text::trim(text));
    if (part.size() >= 8) plain.push_back(std::move(part));
  }
  return plain;
}

// The result points into the argument, which must outlive it.
std::string_view withoutQuery(std::string_view address) { return address.substr(0, address.find_first_of("?#")); }

}  // namespace

Patterns compiled(const std::vector<std::string>& texts) {
  Patterns patterns;
  // Each call makes new pointers, even for equal texts, and endSteps() depends on that identity.
  for (const auto& text : texts)
    if (auto pattern = Pattern::parse(text)) patterns.push_back(std::make_shared<const Pattern>(std::move(*pattern)));
  return patterns;
}

bool isCaptcha(const Url& address) {
  static constexpr std::string_view domains[] = {"gstatic.com",          "recaptcha.net",
                                                 "hcaptcha.com",         "challenges.cloudflare.com",
                                                 "captcha-delivery.com", "datadome.co"};
  const std::string host = address.hostName();
  // Google also hosts forms that anybody can make.
  if (host == "www.google.com") return address.Path.starts_with("/recaptcha/");
  return std::ranges::any_of(domains, [&](auto domain) { return sites::IsHostOf(host, domain); });
}

Permissions::Permissions(const Rules& rules)
    : submits_(rules.Right != nullptr),
      own_(rules.Own),
      withheld_(plain(rules.Withheld)),
      uploads_(compiled(rules.Uploads)),
      steps_(compiled(rules.Steps)),
      saves_(compiled(rules.Saves)),
      destination_(rules.Destination) {}

bool Permissions::isOwn(std::string_view host) const {
  return std::ranges::any_of(own_, [&](const std::string& site) { return sites::IsHostOf(host, site); });
}

bool Permissions::serves(std::string_view host, std::string_view site) const {
  static const Pattern service(
      R"((?i)^(www|api|apps?|apply|jobs?|careers?|forms?|submit|uploads?|files?|media|hire|hiring|recruit(ing|ment)?|talent|)"
      R"(backend|gateway|graphql|rest|services?|server|secure|public|data)\d*(-[\w-]+)?\.)");
  // The site itself needs no further proof. A telling name counts only within the same site, and
  // must end after its digits or a dash part: "api2-eu." fits, "apidocs." doesn't.
  if (text::equalFold(host, site)) return true;
  return SameSite(host, site) &&
         (isOwn(site) || met_.contains(host) || service.matches(host) || host == sites::RegistrableDomain(host));
}

bool Permissions::withholds(const Url& address) const {
  if (withheld_.empty()) return false;
  const auto tells = [&](const std::string& value) {
    // Digits are joined so that "600-123-456" still shows a withheld "600123456". In long values
    // they would run together from unrelated places, so those are only searched as text.
    const std::string text = text::lower(value), digits = value.size() < 40 ? text::digitsOf(value) : "";
    return std::ranges::any_of(
        withheld_, [&](const std::string& part) { return text::contains(text, part) || text::contains(digits, part); });
  };
  const Query query = address.query();
  return tells(address.Path) ||
         std::ranges::any_of(query.items(), [&](const auto& item) { return tells(item.second); });
}

void Permissions::addSteps(const Patterns& steps, bool whole) {
  wholeSteps_ += whole;
  moreSteps_.insert(moreSteps_.end(), steps.begin(), steps.end());
}

void Permissions::endSteps(const Patterns& steps, bool whole) {
  wholeSteps_ -= whole;
  // Compares pointers, not pattern texts, so the caller must pass the same compiled patterns as to
  // addSteps(), and the same `whole`, or the count doesn't return to zero.
  std::erase_if(moreSteps_, [&](const auto& step) { return std::ranges::find(steps, step) != steps.end(); });
}

void Permissions::allowUploads(std::string_view form) {
  form_ = form;
  ++uploading_;
}

bool Permissions::goesToForm(const Url& address) const {
  if (withoutQuery(address.text()) != withoutQuery(form_)) return false;
  const Query sent = address.query(), form = Url::parse(form_).value_or(Url()).query();
  // The address may leave out items of the form's query but not add or change one: for a form at
  // "?a=1&b=2", "?a=1" passes and "?a=1&handler=upload" doesn't.
  return std::ranges::all_of(
      sent.items(), [&](const auto& item) { return std::ranges::find(form.items(), item) != form.items().end(); });
}

bool Permissions::mayAsk(const Url& address, std::string_view text) const {
  return submits_ && (isCaptcha(address) || fitsAny(moreSteps_, fmt::format("GET {}", text)));
}

void Permissions::open(const std::vector<std::string>& hosts, const std::vector<std::string>& marks,
                       AddressTest receiver) {
  open_ = true;
  receiver_ = std::move(receiver);
  // Hosts and marks are added to those of earlier calls, whereas the receiver test is replaced.
  std::ranges::copy_if(hosts, std::back_inserter(sites_), [](const auto& host) { return !host.empty(); });
  // An empty mark would be found in every content, so isMarked() would accept anything.
  for (const std::string& mark : marks)
    if (!mark.empty()) marks_.push_back(text::lower(mark));
}

bool Permissions::isServed(std::string_view host) const {
  return std::ranges::any_of(sites_, [&](const auto& site) { return serves(host, site); });
}

bool Permissions::isReceiver(const Url& address) const {
  return isServed(address.hostName()) && (!receiver_ || receiver_(&address));
}

bool Permissions::isMarked(std::string_view content) const {
  if (marks_.empty() || content.empty()) return false;
  // Lowering comes first because the marks are in lower case: "Me%40Post" becomes "me@post".
  const std::string plain = text::replaceAll(text::lower(content), "%40", "@");
  return std::ranges::any_of(marks_, [&](const std::string& mark) { return plain.contains(mark); });
}

std::optional<SentRequest::Reason> Permissions::reasonFor(const std::string& method, const std::string& address,
                                                          const Url* url, bool stranger) const {
  using enum SentRequest::Reason;
  // Uploads and saves are matched by the address alone, and come before the click, so such a
  // request keeps its own reason while the tab is open.
  if (!stranger && fitsAny(uploads_, address)) return Upload;
  if (!stranger && submits_ && fitsAny(saves_, address)) return Save;
  // A served host that fails the inner tests skips the captcha branch, but can still pass as a
  // step below.
  if (url && open_ && isServed(url->hostName())) {
    if (isReceiver(*url) && mayGoTo(url)) return Submit;
  } else if (url && submits_ && isCaptcha(*url)) {
    return Captcha;
  }
  const std::string request = method + " " + address;
  if ((!stranger && fitsAny(steps_, request)) || fitsAny(moreSteps_, request)) return Step;
  return std::nullopt;
}

}  // namespace quillon::guard::detail
