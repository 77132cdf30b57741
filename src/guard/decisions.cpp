// Decides about each request of a guarded tab, and remembers what was sent.
#include <algorithm>

#include "base/digest.h"
#include "base/phrases.h"
#include "base/written.h"
#include "browser/page_script.h"
#include "guard/guard_internal.h"
#include "guard/scripts_internal.h"
#include "guard/words/questions_internal.h"
#include "i18n/i18n.h"
#include "sites/hosts.h"

namespace quillon::guard {
namespace {

constexpr size_t MostBlocked = 1000;
constexpr size_t MostBrought = 64 << 20;  // bytes; older answers stay, newer ones aren't kept

// Services that check whether a person is there. A submit may send to them before its click.
constexpr std::string_view CaptchaDomains[] = {
    "gstatic.com", "recaptcha.net", "hcaptcha.com", "challenges.cloudflare.com", "captcha-delivery.com", "datadome.co"};
bool isCaptcha(const Url& address) {
  const std::string host = address.hostName();
  // Google also hosts forms that anybody can make.
  if (host == "www.google.com") return address.Path.starts_with("/recaptcha/");
  return std::ranges::any_of(CaptchaDomains, [&](auto domain) { return sites::IsHostOf(host, domain); });
}

// No page may open files of this computer, neither itself nor in a frame. Frames may also have contents of their own:
// "about:srcdoc".
bool isOfWeb(const Url& address) {
  static constexpr std::string_view schemes[] = {"http", "https", "about", "blob", "data"};
  return std::ranges::find(schemes, address.Scheme) != std::end(schemes);
}

std::string_view bare(std::string_view address) { return address.substr(0, address.find_first_of("?#")); }

bool fitsAny(const std::vector<std::shared_ptr<const Pattern>>& patterns, std::string_view text) {
  return std::ranges::any_of(patterns, [&](const auto& pattern) { return pattern->matches(text); });
}

// Leaves out short texts and numbers, because they occur in many addresses.
std::vector<std::string> plain(const std::vector<std::string>& texts) {
  std::vector<std::string> plain;
  for (const std::string& text : texts) {
    const std::string digits = text::digitsOf(text);
    std::string part = digits.size() >= 8 ? digits : text::lower(text::trim(text));
    if (part.size() >= 8) plain.push_back(std::move(part));
  }
  return plain;
}

std::string scriptOf(const Rules& rules, const std::string& token, const std::string& formToken) {
  const bool dryRun = !rules.Right;
  return fmt::format(
      "({})({}, {}, {}, {}, {}, {}, {}, {})", scripts::guard, json::write(token), json::write(formToken), dryRun,
      json::write(rules.Own), json::write(dryRun ? rules.Saves : std::vector<std::string>()),
      json::write(patternOf(words::whetherToSend)), json::write(rules.Names),
      json::write(i18n::T("Quillon dry run — sending is disabled in this tab. Use Submit in the app.",
                          "Simulação do Quillon — o envio está desativado nesta aba. Use Enviar no app.")));
}

std::string_view typeOf(const detail::Paused& paused) {
  for (const auto& [name, value] : paused.request.headers)
    if (text::equalFold(name, "Content-Type")) return value;
  return {};
}

}  // namespace

namespace detail {

std::vector<std::shared_ptr<const Pattern>> compiled(const std::vector<std::string>& texts) {
  std::vector<std::shared_ptr<const Pattern>> patterns;
  for (const auto& text : texts)
    if (auto pattern = Pattern::parse(text)) patterns.push_back(std::make_shared<const Pattern>(std::move(*pattern)));
  return patterns;
}

GuardedTab::GuardedTab(const Rules& rules, browser::Opened where)
    : submits(rules.Right != nullptr),
      where(where),
      token(submits ? randomHex(16) : ""),
      formToken(randomHex(16)),
      script(scriptOf(rules, token, formToken)),
      withheld(plain(rules.Withheld)),
      own(rules.Own),
      destination(rules.Destination),
      uploads(compiled(rules.Uploads)),
      steps(compiled(rules.Steps)),
      saves(compiled(rules.Saves)) {}

bool GuardedTab::isOwn(std::string_view host) const {
  return std::ranges::any_of(own, [&](const std::string& site) { return sites::IsHostOf(host, site); });
}

bool GuardedTab::lend() { return !std::exchange(lent, lent || (!form.empty() && !isOwn(form))) && lent; }

static bool isReading(std::string_view method) {
  return text::equalFold(method, "GET") || text::equalFold(method, "HEAD") || text::equalFold(method, "OPTIONS");
}

// Kinds of files that a form works without. A page could send what it reads by choosing which of them it loads.
static bool isPicture(std::string_view type) {
  static constexpr std::string_view kinds[] = {"Image", "Media", "Font", "TextTrack", "Prefetch", "Manifest"};
  return std::ranges::find(kinds, type) != std::end(kinds);
}

// Whether data for a site may go to this host. Hosts under one domain may belong to different companies. So the page
// must have asked this host before, or its name must say that it serves the whole site ("api.", "apply.").
bool GuardedTab::serves(std::string_view host, std::string_view site) const {
  static const Pattern service(
      R"((?i)^(www|api|apps?|apply|jobs?|careers?|forms?|submit|uploads?|files?|media|hire|hiring|recruit(ing|ment)?|talent|)"
      R"(backend|gateway|graphql|rest|services?|server|secure|public|data)\d*(-[\w-]+)?\.)");
  if (text::equalFold(host, site)) return true;
  return SameSite(host, site) &&
         (isOwn(site) || met.contains(host) || service.matches(host) || host == sites::RegistrableDomain(host));
}

// Whether the tab shows a page of an unknown site whose form isn't sent yet.
bool GuardedTab::isStrange() const { return !open && !page.empty() && !isOwn(page); }

// Whether the answer to this request is read, to know what the page knows. Streams are left out, because they never
// end.
bool GuardedTab::isRead(const Paused& paused) const {
  static constexpr std::string_view kinds[] = {"Document", "Script", "Stylesheet", "XHR", "Fetch"};
  return isStrange() && std::ranges::find(kinds, paused.resourceType) != std::end(kinds);
}

bool GuardedTab::waits() const {
  std::lock_guard lock(mutex);
  return !unanswered.empty();
}

// Whether this request could send what stands in the form of an unknown site, before the candidate sends it himself.
// Redirects can't, because the site chooses their address, and neither can steps that a submit hands in.
bool GuardedTab::couldTell(const Paused& paused, const Url& address) const {
  return lent && !open && paused.redirectedRequestId.empty() &&
         !(submits && (isCaptcha(address) || fitsAny(moreSteps, "GET " + paused.request.url)));
}

Verdict GuardedTab::refuse(const Paused& paused, std::string_view method) {
  if (blocked.size() < MostBlocked) blocked.push_back(fmt::format("{} {}", method, bare(paused.request.url)));
  blockedFiles += !isReading(method) && ReadContent(typeOf(paused), paused.request.postData).HoldsFile;
  return paused.resourceType == "Document" && method != "GET" ? Verdict::Abort : Verdict::Refuse;
}

bool GuardedTab::tellsWithheld(const Url& address) const {
  if (withheld.empty()) return false;
  const auto tells = [&](const std::string& value) {
    const std::string text = text::lower(value), digits = value.size() < 40 ? text::digitsOf(value) : "";
    return std::ranges::any_of(
        withheld, [&](const std::string& part) { return text::contains(text, part) || text::contains(digits, part); });
  };
  const Query query = address.query();
  return tells(address.Path) ||
         std::ranges::any_of(query.items(), [&](const auto& item) { return tells(item.second); });
}

// Whether an address is the one to which the form is sent. Many pages have only one address, and tell by its query
// which part of the page is meant: "?2-1.form" and "?2-1.upload", or nothing and "?handler=upload".
bool GuardedTab::goesToForm(const Url& url) const {
  if (bare(url.text()) != bare(formAddress)) return false;
  const Query sent = url.query(), form = Url::parse(formAddress).value_or(Url()).query();
  return std::ranges::all_of(
      sent.items(), [&](const auto& item) { return std::ranges::find(form.items(), item) != form.items().end(); });
}

// Whether the request only uploads a file, or asks where to upload it, and contains no other answers.
bool GuardedTab::keepsFile(const Paused& paused, const Url* url) const {
  if (uploading <= 0 || !url || paused.resourceType == "Ping") return false;
  const std::string type = text::lower(typeOf(paused));
  if (!KeepsFilesOf(url->hostName(), page)) return false;
  const bool toForm = goesToForm(*url) && paused.resourceType != "Document";
  if (SameSite(url->hostName(), page) && !serves(url->hostName(), page)) return false;
  // His name may go with the file, and the words of the file's own name don't count.
  std::set<std::string> told = expected.Told(paused.request.postData + "\n" + paused.request.url);
  for (const Answer& answer : expected.Answers())
    if (answer.Kind == Answer::File)
      for (const std::string& id : expected.Told(answer.Value)) told.erase(id);
  if (told.size() > 1) return false;
  // At the address of the form itself it must contain none of his answers at all.
  if (toForm && (!told.empty() || expected.Telling() < 2)) return false;
  if (type.starts_with("application/x-www-form-urlencoded") || type.starts_with("text/plain")) return false;
  static const Pattern files(
      R"((?i)upload|file|attach|document|resume|r[ée]sum|\bcv\b|curric|blob|media|storage|presign|signature|anex|arquivo|archivo|fichier|datei)");
  return !type.starts_with("application/json") || files.matches(url->Path);
}

std::optional<SentRequest::Reason> GuardedTab::reasonFor(const std::string& method, const std::string& address,
                                                         const Url* url) {
  if (!lent && fitsAny(uploads, address)) return SentRequest::Reason::Upload;
  if (!lent && submits && fitsAny(saves, address)) return SentRequest::Reason::Save;
  const std::string host = url ? url->hostName() : "";
  const auto allowed = [&]() -> std::optional<SentRequest::Reason> {
    if (!url) return std::nullopt;
    if (open && std::ranges::any_of(sites, [&](const auto& site) { return serves(host, site); })) {
      if (isOpened(*url) && (!destination || destination(url))) return SentRequest::Reason::Submit;
      return std::nullopt;
    }
    if (submits && isCaptcha(*url)) return SentRequest::Reason::Captcha;
    return std::nullopt;
  }();
  if (allowed) return allowed;
  const std::string request = method + " " + address;
  if ((!lent && fitsAny(steps, request)) || fitsAny(moreSteps, request)) return SentRequest::Reason::Step;
  return std::nullopt;
}

// Whether the tab may go to another site now. Employers often thank on a page elsewhere. It may go there once the form
// was accepted, or when the form's own answer leads there.
bool GuardedTab::mayLeave(const Paused& paused, std::string_view method) const {
  if (!open || method != "GET") return false;
  const auto before = byId.find(paused.redirectedRequestId);
  const SentRequest* redirected = before == byId.end() ? nullptr : &sent[before->second];
  return std::ranges::any_of(sent, [&](const SentRequest& send) {
    return send.By == SentRequest::Reason::Submit && !send.Beacon && (&send == redirected || send.IsTaken());
  });
}

bool GuardedTab::isMarked(std::string_view body) const {
  if (marks.empty() || body.empty()) return false;
  const std::string plain = text::replaceAll(text::lower(body), "%40", "@");
  return std::ranges::any_of(marks, [&](const std::string& mark) { return plain.contains(mark); });
}

bool GuardedTab::hasSentFile() const {
  return std::ranges::any_of(sent, [](const SentRequest& send) {
    return send.By == SentRequest::Reason::Upload ? send.IsTaken() : send.File && !send.IsRefused();
  });
}

// Whether a request contradicts the answers in the form. Then nothing more is sent, because nobody knows what the page
// would send next. Only sites that save single answers may still correct them.
bool GuardedTab::saysOther(const Paused& paused, SentRequest::Reason reason) {
  using Reason = SentRequest::Reason;
  const bool save = reason == Reason::Save;
  if (!submits || reason == Reason::Captcha || reason == Reason::Upload) return false;
  // Pages also send their statistics this way.
  const bool beacon = paused.resourceType == "Ping";
  if (beacon && expected.Told(paused.request.postData).empty()) return false;
  if (!heldBack.empty() && !save) return true;
  const Content content = ReadContent(typeOf(paused), paused.request.postData);
  const ExpectedAnswers::Found found = expected.Look(content, save);
  if (save) {
    for (const std::string& id : found.Named)
      saved[id] = found.Others.empty() ? std::optional(sent.size()) : std::nullopt;
    return !found.Others.empty();
  }
  heldBack = found.Others;
  if (heldBack.empty() && reason == Reason::Submit && !beacon && found.LacksFile && !hasSentFile())
    for (const Answer& answer : expected.Answers())
      if (answer.Kind == Answer::File) heldBack.push_back(answer.Label);
  return !heldBack.empty();
}

bool GuardedTab::isOpened(const Url& address) const {
  return std::ranges::any_of(sites, [&](const auto& site) { return serves(address.hostName(), site); }) &&
         (!receiver || receiver(&address));
}

// Whether an address would give the application to a site for which the guard wasn't opened. Not once the application
// was accepted: the page of thanks may stand anywhere.
bool GuardedTab::appliesElsewhere(const Url& address) const {
  const auto isTakenSubmit = [](const SentRequest& send) {
    return send.By == SentRequest::Reason::Submit && !send.Beacon && send.IsTaken();
  };
  return open && !isOpened(address) && std::ranges::none_of(sent, isTakenSubmit) &&
         (isMarked(address.RawQuery) || !expected.Told(address.text()).empty());
}

// Whether an address contains the application with answers that differ from the form: some forms are sent as the query
// of an address.
bool GuardedTab::appliesWithOther(const Url& address) {
  if (!open || (!isMarked(address.RawQuery) && expected.Told(address.text()).empty())) return false;
  if (heldBack.empty())
    heldBack = expected.Look(ReadContent("application/x-www-form-urlencoded", address.RawQuery)).Others;
  return !heldBack.empty();
}

// How many bytes of a text may be encoded in a way that only the page can read. Normal texts have no words that long.
static size_t unreadIn(std::string_view text) {
  const auto isControl = [](char sign) {
    return sign >= 0 && sign < ' ' && sign != '\t' && sign != '\r' && sign != '\n';
  };
  if (std::ranges::any_of(text, isControl)) return text.size();  // compressed or encrypted
  static const Pattern words(R"([^\s"'&=:;,.<>{}\[\]()]{24,})");
  size_t size = 0;
  for (const Match& match : words.findAll(text)) size += match.end - match.start;
  return size;
}

// How many bytes of an address the page may have written itself: its query, and long names that don't look like files.
static size_t saysIn(const Url& address) {
  constexpr size_t name = 24;
  size_t size = address.RawQuery.size();
  for (const auto step : text::split(address.Path, "/"))
    if (step.size() >= name && !text::contains(step, ".")) size += step.size();
  return size;
}

// Whether the page may be waiting for the answer to such a request.
static bool isAwaited(std::string_view type) { return type == "Document" || type == "XHR" || type == "Fetch"; }

// Whether reading this address may be what sends the application. Some forms are sent as a query. What an address
// contained before the click doesn't count, and neither does a repetition.
bool GuardedTab::appliesByReading(const Paused& paused, const Url& address) {
  if (!submits) return false;
  const std::string& text = paused.request.url;
  const bool isNewPlace = !asked.contains(bare(text));
  Aside& before = asked[std::string(bare(text))];
  std::set<std::string> told = expected.Told(text);
  const size_t says = saysIn(address);
  if (!open) {
    before.Told.merge(told);
    before.Size = std::max(before.Size, says);
    return false;
  }
  std::erase_if(told, [&](const std::string& id) { return before.Told.contains(id); });
  const bool isNews = isOpened(address) && before.Addresses.insert(text).second;
  const bool applies = appliesAside(std::move(told), isNews && says > before.Size ? says - before.Size : 0);
  // If the site already has the file, or a draft with most of the answers, a short request may be enough to tell it
  // that the application is complete.
  const bool hasDraft = !before.Told.empty() && 2 * before.Told.size() >= expected.Telling();
  return applies || (isNews && isAwaited(paused.resourceType) && (hasDraft || (isNewPlace && hasSentFile())));
}

// Adds up what was sent in addresses and on web sockets: a form can leave there in pieces, or encoded. Returns whether
// it now amounts to the application, so that the employer may have it.
bool GuardedTab::appliesAside(std::set<std::string> told, size_t news) {
  aside.Told.merge(told);
  aside.Size += news;
  if (aside.Send) {
    sent[*aside.Send].Told = aside.Told;
    return false;
  }
  const size_t whole = written();
  const bool untold = news && whole && aside.Size >= whole && std::ranges::none_of(sent, &SentRequest::Marked);
  const bool applies = untold || (!aside.Told.empty() && 2 * aside.Told.size() >= expected.Telling());
  if (applies) aside.Send = sent.size();
  return applies;
}

void GuardedTab::say(const std::string& address, std::string_view message) {
  // the status of a web socket: nobody can tell whether the site has accepted the message
  constexpr int switched = 101;
  std::lock_guard lock(mutex);
  const auto url = Url::parse(address);
  const bool opens = message.empty();
  const size_t news = !url || !isOpened(*url) ? 0 : opens ? saysIn(*url) : message.size();
  if (open && appliesAside(expected.Told(opens ? address : message), news))
    sent.push_back({.Method = "GET",
                    .URL = address,
                    .Status = switched,
                    .By = SentRequest::Reason::Submit,
                    .Marked = !aside.Told.empty(),
                    .Told = aside.Told});
}

size_t GuardedTab::written() const {
  size_t size = 0;
  for (const Answer& answer : expected.Answers())
    if (answer.Kind == Answer::Text || answer.Kind == Answer::Phone) size += answer.Value.size();
  return size;
}

Verdict GuardedTab::decide(const Paused& paused) {
  const std::string& address = paused.request.url;
  const std::string method = text::upper(paused.request.method);
  const auto parsed = Url::parse(address);
  const Url* url = parsed ? &*parsed : nullptr;

  std::lock_guard lock(mutex);
  if (closed || (kept && !opened)) return Verdict::Refuse;
  if (paused.resourceType == "Document") {
    const bool main = paused.frameId.empty() || frames.contains(paused.frameId);
    if (url && !isOfWeb(*url)) return refuse(paused, method);
    if (main && destination && !destination(url) && !mayLeave(paused, method)) return refuse(paused, method);
    if (main && url) {
      if (url->hostName() != page || paused.redirectedRequestId != document) entry = address;
      page = url->hostName();
      document = paused.requestId;
    }
    if (url) origins.insert(url->Scheme + "://" + url->Host);
  }
  if (const auto before = byId.find(paused.redirectedRequestId); before != byId.end()) {
    int& status = sent[before->second].Status;
    if (status == 0) status = 302;
  }
  if (isReading(method)) {
    // an address that can't be parsed can't be checked
    if (!url && address.starts_with("http") && !isOwn(page)) return refuse(paused, method);
    if (!url || !url->Scheme.starts_with("http")) return Verdict::Pass;
    const bool quiet = couldTell(paused, *url);
    if (((quiet || !submits) && tellsWithheld(*url)) || appliesElsewhere(*url) || appliesWithOther(*url) ||
        (quiet && !named.Says(*url))) {
      (void)refuse(paused, method);
      // refusing a document would replace the page with an error
      return paused.resourceType == "Document" ? Verdict::Abort : Verdict::Refuse;
    }
    if (quiet && isPicture(paused.resourceType)) return Verdict::Refuse;
    // In a submit the page may be loaded again; its next requests are checked as well.
    if (quiet && !(submits && paused.resourceType == "Document") && named.Repeats(*url))
      return method == "GET" && brought.contains(Named::Timeless(*url)) ? Verdict::Recall : Verdict::Refuse;
    choices += quiet && !named.LooksUp(*url);
    if (!open) met.insert(url->hostName());
    if (!open && !lent && !isOwn(page)) named.Ask(*url);
    if (appliesByReading(paused, *url)) return pass(paused, method, SentRequest::Reason::Submit, address);
    if (!isStrange()) return Verdict::Pass;
    if (!lent) unanswered.insert(paused.requestId);
    return Verdict::PassAndAnswer;
  }

  // After the click a request to the site itself is the application. Files may still go to services that store them.
  auto reason = open || !keepsFile(paused, url) ? reasonFor(method, address, url) : std::nullopt;
  if (!reason && keepsFile(paused, url)) reason = SentRequest::Reason::Upload;
  const bool asks = asksWhatItBrings(paused, url);
  if (!reason && asks) reason = SentRequest::Reason::Step;
  if (!reason || saysOther(paused, *reason)) return refuse(paused, method);
  // Some sites take the answers in the address, and only the file in the body.
  const bool inAddress = *reason == SentRequest::Reason::Submit && !expected.Told(address).empty();
  return pass(paused, method, *reason,
              inAddress ? fmt::format("{}\n{}", paused.request.postData, address) : paused.request.postData, asks);
}

// Whether a request only asks which questions or options an answer brings up. Some pages send the chosen option alone,
// and get the towns of a region, for example. Others load a part of themselves again, and name the control that asks
// for it; that must be one of the answered ones, because a button may hand the form in.
bool GuardedTab::asksWhatItBrings(const Paused& paused, const Url* url) const {
  const bool script = paused.resourceType == "XHR" || paused.resourceType == "Fetch";
  if (!submits || open || !script || !url || url->hostName() != page) return false;
  static const Pattern partly(R"(^(?:__ASYNCPOST|(?:javax|jakarta)\.faces\.partial\.ajax)$)"),
      asking(R"(^(?:__EVENTTARGET|(?:javax|jakarta)\.faces\.source)$)");
  const Content content = ReadContent(typeOf(paused), paused.request.postData);
  constexpr size_t few = 4;  // security tokens may be sent with the answer
  if (!content.HoldsFile && content.Pieces.size() <= few && expected.Told(paused.request.postData).empty()) {
    const std::vector<std::string> same = expected.Look(content, true).Same;
    const auto asks = [&](const Answer& answer) { return answer.Kind == Answer::Choice && answer.ID == same[0]; };
    if (same.size() == 1 && std::ranges::any_of(expected.Answers(), asks)) return true;
  }
  bool part = false;
  std::string source;
  for (const Content::Piece& piece : content.Pieces) {
    const std::string name = text::join(piece.Path, ".");
    part = part || partly.matches(name);
    if (asking.matches(name)) source = piece.Value;
  }
  // The names of a control and of its parts begin alike: "form:licence" and "form:licence_input", "licence$0" and
  // "licence".
  const auto isPart = [](std::string_view whole, std::string_view start) {
    return !start.empty() && whole.starts_with(start) &&
           (whole.size() == start.size() || !std::isalnum(static_cast<unsigned char>(whole[start.size()])));
  };
  return part && std::ranges::any_of(expected.Answers(), [&](const Answer& answer) {
           return std::ranges::any_of(
               answer.Names, [&](const std::string& name) { return isPart(source, name) || isPart(name, source); });
         });
}

// Whether a request sends the form of an unknown site before the final click. On a known site that is only a draft.
bool GuardedTab::goesAsForm(const Paused& paused, SentRequest::Reason reason) const {
  if (!submits || open || !lent) return false;
  return (reason == SentRequest::Reason::Step && handing > 0) ||
         (reason == SentRequest::Reason::Upload && paused.resourceType == "Document");
}

Verdict GuardedTab::pass(const Paused& paused, const std::string& method, SentRequest::Reason reason,
                         std::string_view text, bool asks) {
  using Reason = SentRequest::Reason;
  std::set<std::string> told = reason == Reason::Captcha ? std::set<std::string>() : expected.Told(text);
  if (aside.Send == sent.size()) told = aside.Told;
  const size_t whole = written();
  const bool untold = text.empty() && paused.request.hasPostData, asForm = goesAsForm(paused, reason) && !asks;
  byId[paused.requestId] = sent.size();
  sent.push_back({.Method = method,
                  .URL = paused.request.url,
                  .By = reason,
                  .File = !isReading(method) && ReadContent(typeOf(paused), paused.request.postData).HoldsFile,
                  .Marked = reason == Reason::Submit && (!told.empty() || isMarked(text)),
                  .Told = std::move(told),
                  .Unread = whole > 0 && (untold || unreadIn(text) >= whole),
                  .Long = whole > 0 && text.size() >= whole,
                  .Beacon = !isAwaited(paused.resourceType),
                  .AsForm = asForm,
                  .HoldsFile = asForm && ReadContent(typeOf(paused), text).HoldsFile});
  const bool watched = asForm || reason == Reason::Submit || reason == Reason::Save ||
                       (reason == Reason::Upload && (submits || uploading > 0));
  return watched || isRead(paused) ? Verdict::PassAndAnswer : Verdict::Pass;
}

std::function<std::string()> GuardedTab::looksFirst(const Paused& paused) const {
  std::lock_guard lock(mutex);
  if (!open || !changed || closed || !heldBack.empty() || paused.resourceType == "Document") return nullptr;
  return !isReading(paused.request.method) || isMarked(paused.request.url) || !expected.Told(paused.request.url).empty()
             ? changed
             : nullptr;
}

bool GuardedTab::mayHandIn(const Paused& paused) const {
  std::lock_guard lock(mutex);
  return submits && !closed && (open || uploading > 0 || !moreSteps.empty()) && !isReading(paused.request.method);
}

void GuardedTab::holdBack(std::string label) {
  std::lock_guard lock(mutex);
  if (heldBack.empty()) heldBack.push_back(std::move(label));
}

Verdict GuardedTab::refuseInside(const Paused& paused) {
  std::lock_guard lock(mutex);
  return refuse(paused, text::upper(paused.request.method));
}

void GuardedTab::answered(const Paused& paused) {
  std::lock_guard lock(mutex);
  unanswered.erase(paused.requestId);
  if (const auto place = byId.find(paused.requestId); place != byId.end())
    sent[place->second].Status = paused.responseStatusCode ? paused.responseStatusCode : -1;
}

// Whether it matters how the site answers this request.
static bool isAnswered(const SentRequest& send) {
  using Reason = SentRequest::Reason;
  return send.By == Reason::Save || send.By == Reason::Submit || send.By == Reason::Upload;
}

bool GuardedTab::wantsBody(const Paused& paused) const {
  std::lock_guard lock(mutex);
  const bool refuses = paused.responseStatusCode >= 400;
  if (!refuses && (paused.responseStatusCode < 200 || paused.responseStatusCode > 299)) return false;
  const auto typeIs = [&](std::string_view type) {
    return std::ranges::any_of(paused.responseHeaders, [&](const auto& header) {
      return text::equalFold(header.name, "Content-Type") && text::contains(text::lower(header.value), type);
    });
  };
  const auto place = byId.find(paused.requestId);
  const bool sends = place != byId.end() && isAnswered(sent[place->second]);
  return (sends || (isRead(paused) && !refuses)) && !typeIs("text/event-stream");
}

void GuardedTab::hear(const Paused& paused, const std::string& body) {
  std::lock_guard lock(mutex);
  const bool refuses = paused.responseStatusCode >= 400;
  if (const auto place = byId.find(paused.requestId); place != byId.end() && isAnswered(sent[place->second])) {
    SentRequest& send = sent[place->second];
    send.Objects = !refuses && SaysNo(body);
    if (refuses || send.Objects) send.Why = WhyNot(body);
  }
  if (refuses || !isRead(paused)) return;
  named.Hear(body);
  const auto url = Url::parse(paused.request.url);
  if (!url || paused.request.method != "GET" || broughtSize + body.size() > MostBrought) return;
  Brought& answer = brought[Named::Timeless(*url)];
  broughtSize += body.size() - answer.Body.size();
  answer = {.Status = paused.responseStatusCode, .Headers = paused.responseHeaders, .Body = body};
  // The text is no longer compressed, and an old answer must not set cookies again.
  std::erase_if(answer.Headers, [](const Paused::Header& header) {
    static const Pattern stale("(?i)^(content-(encoding|length)|transfer-encoding|set-cookie)$");
    return stale.matches(header.name);
  });
}

json::Raw GuardedTab::recalled(const Paused& paused) const {
  std::lock_guard lock(mutex);
  const Brought& answer = brought.find(Named::Timeless(*Url::parse(paused.request.url)))->second;
  return browser::Object("requestId", paused.requestId, "responseCode", answer.Status, "responseHeaders",
                         answer.Headers, "body", text::base64(answer.Body));
}

bool GuardedTab::isHis() const {
  std::lock_guard lock(mutex);
  return opened;
}

bool GuardedTab::isOpen() const {
  std::lock_guard lock(mutex);
  return open;
}

bool GuardedTab::isLent() const {
  std::lock_guard lock(mutex);
  return lent && !open;
}

// Headers that the browser writes, and that a page can't change.
static bool isBrowsers(std::string_view header) {
  const std::string name = text::lower(header);
  return name.starts_with("sec-") || name == "origin" || name == "user-agent";
}

std::optional<std::vector<Paused::Header>> GuardedTab::quietHeaders(const Paused& paused) {
  const auto address = Url::parse(paused.request.url);
  std::lock_guard lock(mutex);
  if (open || (!lent && isOwn(page))) return std::nullopt;
  const bool reads = isReading(paused.request.method) && !(address && isCaptcha(*address));
  std::vector<Paused::Header> headers;
  for (const auto& [name, value] : paused.request.headers) {
    const std::string line = name + ": " + value;
    if (!lent)
      named.AskWith(line);
    else if (const auto page = Url::parse(value); page && text::equalFold(name, "Referer"))
      headers.push_back({name, fmt::format("{}://{}/", page->Scheme, page->Host)});
    else if (!reads || isBrowsers(name) || named.SaysWith(line))
      headers.push_back({name, value});
  }
  return lent ? std::optional(std::move(headers)) : std::nullopt;
}

bool GuardedTab::namesHost(const Paused& paused) const {
  const auto address = Url::parse(paused.request.url);
  std::lock_guard lock(mutex);
  return !lent || open || !paused.redirectedRequestId.empty() || (address && named.SaysHost(*address));
}

bool GuardedTab::adopt(const std::string& popup) {
  std::lock_guard lock(mutex);
  if (!closed) frames.insert(popup);
  return !closed;
}

void GuardedTab::leftPaused(std::string_view type, std::string_view address, const Error& reason) {
  std::lock_guard lock(mutex);
  blocked.push_back(fmt::format("TARGET {} {} (left paused: {})", type, address, reason));
}

}  // namespace detail
}  // namespace quillon::guard
