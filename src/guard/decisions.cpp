#include <algorithm>
#include <cctype>

#include "base/text.h"
#include "guard/decisions_internal.h"

namespace quillon::guard::detail {
namespace {

// No page may open files of this computer, neither itself nor in a frame. Frames may also have contents of their own:
// "about:srcdoc".
bool isOfWeb(const Url& address) {
  static constexpr std::string_view schemes[] = {"http", "https", "about", "blob", "data"};
  return std::ranges::find(schemes, address.Scheme) != std::end(schemes);
}

std::string_view bare(std::string_view address) { return address.substr(0, address.find_first_of("?#")); }

// How many bytes of a text may be encoded in a way that only the page can read. Normal texts have no words that long.
size_t unreadIn(std::string_view text) {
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
size_t saysIn(const Url& address) {
  constexpr size_t name = 24;
  size_t size = address.RawQuery.size();
  for (const auto step : text::split(address.Path, "/"))
    if (step.size() >= name && !text::contains(step, ".")) size += step.size();
  return size;
}

}  // namespace

// ---- all requests -------------------------------------------------------------------------------------------------

Verdict Decisions::decide(const Paused& paused) {
  const auto parsed = Url::parse(paused.request.url);
  const Url* url = parsed ? &*parsed : nullptr;
  if (!pages.mayLoad()) return Verdict::Refuse;
  if (paused.resourceType == "Document") {
    if (!mayShow(paused, url)) return refuse(paused);
    if (url) pages.load(paused, *url);
  }
  traffic.redirect(paused.redirectedRequestId);
  return paused.isReading() ? decideReading(paused, url) : decideSending(paused, url);
}

Verdict Decisions::refuse(const Paused& paused) {
  const std::string method = text::upper(paused.request.method);
  traffic.refuse(fmt::format("{} {}", method, bare(paused.request.url)),
                 !paused.isReading() && paused.content().HoldsFile);
  return paused.resourceType == "Document" && method != "GET" ? Verdict::Abort : Verdict::Refuse;
}

Verdict Decisions::pass(const Paused& paused, Reason reason, std::string_view text, std::set<std::string> told,
                        bool asks) {
  const size_t whole = expected_.Written();
  const bool untold = text.empty() && paused.request.hasPostData, asForm = goesAsForm(paused, reason) && !asks;
  const bool file = !paused.isReading() && paused.content().HoldsFile;
  traffic.send({.Method = text::upper(paused.request.method),
                .URL = paused.request.url,
                .By = reason,
                .File = file,
                .Marked = reason == Reason::Submit && (!told.empty() || may.isMarked(text)),
                .Told = std::move(told),
                .Unread = whole > 0 && (untold || unreadIn(text) >= whole),
                .Long = whole > 0 && text.size() >= whole,
                .Beacon = !paused.isAwaited(),
                .AsForm = asForm,
                .HoldsFile = asForm && file},
               paused.requestId);
  const bool watched = asForm || reason == Reason::Submit || reason == Reason::Save ||
                       (reason == Reason::Upload && (may.submits() || may.takesFiles()));
  return watched || isRead(paused) ? Verdict::PassAndAnswer : Verdict::Pass;
}

// Whether the tab or a frame in it may show this document. Employers often thank on a page elsewhere: the tab may go
// there once the form was accepted, or when the form's own answer leads there.
bool Decisions::mayShow(const Paused& paused, const Url* url) const {
  if (url && !isOfWeb(*url)) return false;
  return !pages.isWhole(paused.frameId) || may.mayGoTo(url) ||
         (may.isOpen() && text::upper(paused.request.method) == "GET" && traffic.isTaken(paused.redirectedRequestId));
}

// Whether the tab shows a page of an unknown site whose form isn't sent yet.
bool Decisions::isStrange() const { return !may.isOpen() && !pages.host().empty() && !may.isOwn(pages.host()); }

// ---- requests that only read an address ---------------------------------------------------------------------------

Verdict Decisions::decideReading(const Paused& paused, const Url* url) {
  const bool document = paused.resourceType == "Document";
  // an address that can't be parsed can't be checked
  if (!url && paused.request.url.starts_with("http") && !may.isOwn(pages.host())) return refuse(paused);
  if (!url || !url->Scheme.starts_with("http")) return Verdict::Pass;
  const bool quiet = couldTell(paused, *url);
  if (((quiet || !may.submits()) && may.withholds(*url)) || appliesElsewhere(*url) || appliesWithOther(*url) ||
      (quiet && !stranger.says(*url))) {
    (void)refuse(paused);
    return document ? Verdict::Abort : Verdict::Refuse;  // refusing a document would replace the page with an error
  }
  // In a submit the page may be loaded again; its next requests are checked as well.
  if (quiet)
    if (const auto verdict = stranger.spare(paused, *url, may.submits() && document)) return *verdict;
  if (!may.isOpen()) may.meet(url->hostName());
  if (!may.isOpen() && !may.isOwn(pages.host())) stranger.ask(*url);
  if (auto told = appliesByReading(paused, *url))
    return pass(paused, Reason::Submit, paused.request.url, *std::move(told), false);
  if (!isStrange()) return Verdict::Pass;
  stranger.await(paused.requestId);
  return Verdict::PassAndAnswer;
}

// Whether this request could send what stands in the form of an unknown site, before the candidate sends it himself.
// Redirects can't, because the site chooses their address, and neither can steps that a submit hands in.
bool Decisions::couldTell(const Paused& paused, const Url& address) const {
  return isLent() && paused.redirectedRequestId.empty() && !may.mayAsk(address, paused.request.url);
}

bool Decisions::holdsAnswers(const Url& address) const {
  return may.isMarked(address.RawQuery) || !expected_.Told(address.text()).empty();
}

// Whether an address would give the application to a site for which the guard wasn't opened. Not once the application
// was accepted: the page of thanks may stand anywhere.
bool Decisions::appliesElsewhere(const Url& address) const {
  return may.isOpen() && !may.isReceiver(address) && !traffic.isTaken() && holdsAnswers(address);
}

// Whether an address contains the application with answers that differ from the form: some forms are sent as the query
// of an address.
bool Decisions::appliesWithOther(const Url& address) {
  if (!may.isOpen() || !holdsAnswers(address)) return false;
  if (heldBack_.empty())
    heldBack_ = expected_.Look(ReadContent("application/x-www-form-urlencoded", address.RawQuery)).Others;
  return !heldBack_.empty();
}

// Some forms are sent as a query. If reading this address may be what sends the application, this returns the answers
// that the site has got by it. What an address contained before the click doesn't count, and neither does a repetition.
std::optional<std::set<std::string>> Decisions::appliesByReading(const Paused& paused, const Url& address) {
  if (!may.submits()) return std::nullopt;
  const std::string& text = paused.request.url;
  const bool isNewPlace = !asked_.contains(bare(text));
  Asked& before = asked_[std::string(bare(text))];
  std::set<std::string> told = expected_.Told(text), news = told;
  const size_t says = saysIn(address);
  if (!may.isOpen()) {
    before.Told.merge(told);
    before.Size = std::max(before.Size, says);
    return std::nullopt;
  }
  std::erase_if(news, [&](const std::string& id) { return before.Told.contains(id); });
  const bool isNews = may.isReceiver(address) && before.Addresses.insert(text).second;
  if (traffic.addAside(std::move(news), isNews && says > before.Size ? says - before.Size : 0, expected_))
    return traffic.toldAside();
  // If the site already has the file, or a draft with most of the answers, a short request may be enough to tell it
  // that the application is complete.
  const bool completes = expected_.IsGoodPart(before.Told) || (isNewPlace && traffic.hasSentFile());
  return isNews && paused.isAwaited() && completes ? std::optional(std::move(told)) : std::nullopt;
}

void Decisions::say(const std::string& address, std::string_view message) {
  // the status of a web socket: nobody can tell whether the site has accepted the message
  constexpr int switched = 101;
  const auto url = Url::parse(address);
  const bool opens = message.empty();
  const size_t news = !url || !may.isReceiver(*url) ? 0 : opens ? saysIn(*url) : message.size();
  if (may.isOpen() && traffic.addAside(expected_.Told(opens ? address : message), news, expected_))
    traffic.send({.Method = "GET",
                  .URL = address,
                  .Status = switched,
                  .By = Reason::Submit,
                  .Marked = !traffic.toldAside().empty(),
                  .Told = traffic.toldAside()});
}

// ---- requests that send something ---------------------------------------------------------------------------------

Verdict Decisions::decideSending(const Paused& paused, const Url* url) {
  const std::string &address = paused.request.url, &body = paused.request.postData;
  // After the click a request to the site itself is the application. Files may still go to services that store them.
  const bool file = keepsFile(paused, url), asks = asksWhatItBrings(paused, url);
  std::optional<Reason> reason;
  if (may.isOpen() || !file)
    reason = may.reasonFor(text::upper(paused.request.method), address, url, stranger.isLent());
  if (!reason && file) reason = Reason::Upload;
  if (!reason && asks) reason = Reason::Step;
  if (!reason || saysOther(paused, *reason)) return refuse(paused);
  if (*reason == Reason::Captcha) return pass(paused, *reason, body, {}, asks);
  // Some sites take the answers in the address, and only the file in the body.
  const bool inAddress = *reason == Reason::Submit && !expected_.Told(address).empty();
  const std::string text = inAddress ? fmt::format("{}\n{}", body, address) : body;
  return pass(paused, *reason, text, expected_.Told(text), asks);
}

// Whether the request only uploads a file, or asks where to upload it, and contains no other answers.
bool Decisions::keepsFile(const Paused& paused, const Url* url) const {
  if (!may.takesFiles() || !url || paused.resourceType == "Ping") return false;
  const std::string type = text::lower(paused.type()), host = url->hostName();
  if (!KeepsFilesOf(host, pages.host())) return false;
  if (SameSite(host, pages.host()) && !may.serves(host, pages.host())) return false;
  // His name may go with the file, and the words of the file's own name don't count.
  std::set<std::string> told = expected_.Told(paused.request.postData + "\n" + paused.request.url);
  for (const Answer& answer : expected_.Answers())
    if (answer.Kind == Answer::File)
      for (const std::string& id : expected_.Told(answer.Value)) told.erase(id);
  if (told.size() > 1) return false;
  // At the address of the form itself it must contain none of his answers at all.
  const bool toForm = may.goesToForm(*url) && paused.resourceType != "Document";
  if (toForm && (!told.empty() || expected_.Telling() < 2)) return false;
  if (type.starts_with("application/x-www-form-urlencoded") || type.starts_with("text/plain")) return false;
  static const Pattern files(
      R"((?i)upload|file|attach|document|resume|r[ée]sum|\bcv\b|curric|blob|media|storage|presign|signature|anex|arquivo|archivo|fichier|datei)");
  return !type.starts_with("application/json") || files.matches(url->Path);
}

// Whether a request only asks which questions or options an answer brings up.
bool Decisions::asksWhatItBrings(const Paused& paused, const Url* url) const {
  if (!may.submits() || may.isOpen() || !paused.isByScript() || !url || url->hostName() != pages.host()) return false;
  const Content content = paused.content();
  return isOneChoice(content, paused.request.postData) || loadsPart(content);
}

// Some pages send the chosen option alone, and get the towns of a region, for example.
bool Decisions::isOneChoice(const Content& content, std::string_view body) const {
  constexpr size_t few = 4;  // security tokens may be sent with the answer
  if (content.HoldsFile || content.Pieces.size() > few || !expected_.Told(body).empty()) return false;
  const std::vector<std::string> same = expected_.Look(content, true).Same;
  return same.size() == 1 && std::ranges::any_of(expected_.Answers(), [&](const Answer& answer) {
           return answer.Kind == Answer::Choice && answer.ID == same[0];
         });
}

// Others load a part of themselves again, and name the control that asks for it. That must be one of the answered ones,
// because a button may hand the form in.
bool Decisions::loadsPart(const Content& content) const {
  static const Pattern partly(R"(^(?:__ASYNCPOST|(?:javax|jakarta)\.faces\.partial\.ajax)$)"),
      asking(R"(^(?:__EVENTTARGET|(?:javax|jakarta)\.faces\.source)$)");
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
  return part && std::ranges::any_of(expected_.Answers(), [&](const Answer& answer) {
           return std::ranges::any_of(
               answer.Names, [&](const std::string& name) { return isPart(source, name) || isPart(name, source); });
         });
}

// Whether a request sends the form of an unknown site before the final click. On a known site that is only a draft.
bool Decisions::goesAsForm(const Paused& paused, Reason reason) const {
  return may.submits() && isLent() &&
         ((reason == Reason::Step && may.handsInSteps()) ||
          (reason == Reason::Upload && paused.resourceType == "Document"));
}

// Whether a request contradicts the answers in the form. Then nothing more is sent, because nobody knows what the page
// would send next. Only sites that save single answers may still correct them.
bool Decisions::saysOther(const Paused& paused, Reason reason) {
  const bool save = reason == Reason::Save;
  if (!may.submits() || reason == Reason::Captcha || reason == Reason::Upload) return false;
  // Pages also send their statistics this way.
  const bool beacon = paused.resourceType == "Ping";
  if (beacon && expected_.Told(paused.request.postData).empty()) return false;
  if (!heldBack_.empty() && !save) return true;
  const ExpectedAnswers::Found found = expected_.Look(paused.content(), save);
  if (save) {
    for (const std::string& id : found.Named)
      saved_[id] = found.Others.empty() ? std::optional(traffic.count()) : std::nullopt;
    return !found.Others.empty();
  }
  heldBack_ = found.Others;
  if (heldBack_.empty() && reason == Reason::Submit && !beacon && found.LacksFile && !traffic.hasSentFile())
    for (const Answer& answer : expected_.Answers())
      if (answer.Kind == Answer::File) heldBack_.push_back(answer.Label);
  return !heldBack_.empty();
}

bool Decisions::lookUp(std::string_view text) {
  stranger.type(text);
  return stranger.lend();
}

bool Decisions::expect(Answer answer) {
  expected_.Put(std::move(answer));
  return stranger.lend();
}

void Decisions::holdBack(std::string label) {
  if (heldBack_.empty()) heldBack_.push_back(std::move(label));
}

std::optional<SavedAnswers> Decisions::saved() const {
  if (!may.savesAnswers() || !may.submits()) return std::nullopt;
  SavedAnswers saved;
  for (const Answer& answer : expected_.Answers()) {
    const bool blank = answer.Options.empty() ? text::isBlank(answer.Value)
                                              : std::ranges::none_of(answer.Options, &Answer::Option::Chosen);
    if (answer.Kind == Answer::File || blank) continue;
    const auto found = saved_.find(answer.ID);
    if (found == saved_.end()) {
      saved.Unsaved.push_back(answer.Label);
      continue;
    }
    const SentRequest* send = found->second ? &traffic.at(*found->second) : nullptr;
    saved.Waiting |= send && send->Status == 0;
    if (!send) saved.Others.push_back(answer.Label);
    if (send && send->Status != 0 && !send->IsTaken()) saved.Refused.push_back(answer.Label);
  }
  return saved;
}

// ---- before a request is decided ----------------------------------------------------------------------------------

std::function<std::string()> Decisions::looksFirst(const Paused& paused) const {
  if (!may.isOpen() || pages.isClosed() || !heldBack_.empty() || paused.resourceType == "Document") return nullptr;
  const std::string& address = paused.request.url;
  return !paused.isReading() || may.isMarked(address) || !expected_.Told(address).empty() ? changed_ : nullptr;
}

bool Decisions::mayHandIn(const Paused& paused) const {
  return may.submits() && !pages.isClosed() && may.takesData() && !paused.isReading();
}

std::optional<std::vector<Paused::Header>> Decisions::quietHeaders(const Paused& paused) {
  if (may.isOpen() || (!stranger.isLent() && may.isOwn(pages.host()))) return std::nullopt;
  const auto address = Url::parse(paused.request.url);
  return stranger.quietHeaders(paused, paused.isReading() && !(address && isCaptcha(*address)));
}

bool Decisions::namesHost(const Paused& paused) const {
  if (!isLent() || !paused.redirectedRequestId.empty()) return true;
  const auto address = Url::parse(paused.request.url);
  return address && stranger.saysHost(*address);
}

// ---- how sites answer ---------------------------------------------------------------------------------------------

void Decisions::answered(const Paused& paused) {
  stranger.answered(paused.requestId);
  traffic.answer(paused.requestId, paused.responseStatusCode);
}

// Whether the answer to this request is read, to know what the page knows. Streams are left out, because they never
// end.
bool Decisions::isRead(const Paused& paused) const {
  static constexpr std::string_view kinds[] = {"Document", "Script", "Stylesheet", "XHR", "Fetch"};
  return isStrange() && std::ranges::find(kinds, paused.resourceType) != std::end(kinds);
}

bool Decisions::wantsBody(const Paused& paused) const {
  const bool refuses = paused.responseStatusCode >= 400;
  if (!refuses && (paused.responseStatusCode < 200 || paused.responseStatusCode > 299)) return false;
  const auto isStream = [](const Paused::Header& header) {
    return text::equalFold(header.name, "Content-Type") &&
           text::contains(text::lower(header.value), "text/event-stream");
  };
  return (traffic.isHeard(paused.requestId) || (isRead(paused) && !refuses)) &&
         std::ranges::none_of(paused.responseHeaders, isStream);
}

void Decisions::hear(const Paused& paused, const std::string& body) {
  const bool refuses = paused.responseStatusCode >= 400;
  traffic.hear(paused.requestId, body, refuses);
  if (!refuses && isRead(paused)) stranger.hear(paused, body);
}

}  // namespace quillon::guard::detail
