/*
 * Sends the requests of the board readers and turns what comes back into a body to read or an
 * error. A request waits for its host's turn, collects the answer piece by piece under a size
 * limit, tells the shared host records how it went, and only then hands the body to the reader.
 * Copies of a Core share options, connections, clock and host records, and differ only in the
 * board they count trouble for. The rest works out addresses and the wait after a refusal.
 */
#include "ats/core_internal.h"
#include "ats/values_internal.h"
#include "base/text.h"
#include "base/url.h"
#include "jobs/sources.h"

namespace quillon::ats {
namespace {

constexpr size_t longestAnswer = 64 << 20;
constexpr size_t longestRefusal = 64 << 10;  // of a failure's page, which only keeps the connection usable
constexpr std::string_view defaultUserAgent = "quillon/0.1 (+local desktop job search)";

// Collects an answer's body: whole when the status means success, hardly any of it otherwise.
struct Collector {
  // Refers to the Accepts of the request's Ask, which must outlive the collector.
  const std::function<bool(int)>& accepts;
  int status = 0;
  std::string body;
  size_t refused = 0;
  bool tooLong = false;

  // 404 is ruled out first, so Accepts can't turn it into an answer. The status must have come
  // through head() before this means anything.
  bool isAnswer() const { return status != 404 && ((status >= 200 && status < 300) || (accepts && accepts(status))); }
  void head(int code, const std::vector<net::Header>& headers) {
    status = code;
    size_t length = 0;
    for (const auto& header : headers) {
      // With an encoding the stated length is not that of the body collected here, so nothing is
      // reserved, whichever of the two headers comes first.
      if (text::equalFold(header.Name, "Content-Encoding")) return;
      if (text::equalFold(header.Name, "Content-Length"))
        length = size_t(std::max<int64_t>(0, text::integer(header.Value).value_or(0)));
    }
    // The stated length is only a claim: a header that names 10 GiB reserves 64 MiB at most.
    if (isAnswer()) body.reserve(std::min(length, longestAnswer));
  }
  // Answers false to stop the transfer. A body of exactly 64 MiB still passes; the piece that
  // would go beyond is dropped whole and sets tooLong.
  bool add(std::string_view piece) {
    if (!isAnswer()) return (refused += piece.size()) < longestRefusal;
    tooLong = body.size() + piece.size() > longestAnswer;
    if (!tooLong) body.append(piece);
    return !tooLong;
  }
};

}  // namespace

// The members after options_ are set up from it, perHost() included, so it must stay the first one
// declared in the class.
Core::Core(ClientOptions options)
    : options_([&] {
        if (options.UserAgent.empty()) options.UserAgent = defaultUserAgent;
        if (options.MaxRetryWait <= Duration::zero()) options.MaxRetryWait = 30s;
        return std::make_shared<const ClientOptions>(std::move(options));
      }()),
      http_(options_->HTTP ? options_->HTTP : &net::Client::shared()),
      clock_(options_->Now ? options_->Now : &Clock::system()),
      hosts_(std::make_shared<Hosts>(*clock_, perHost(), options_->MaxRetryWait)) {}

// The slug is lowered, so "Acme" and "acme" both count as "lever:acme".
Core Core::of(std::string_view source, std::string_view slug) const {
  Core own = *this;
  own.board_ = fmt::format("{}:{}", source, text::lower(slug));
  return own;
}

Result<void> Core::doStatus(const Context& context, const Ask& ask, const BodyReader& read) const {
  const Url url = TRY(Url::parse(ask.Address));
  const std::string name = text::lower(url.Host);
  bool askedAgain = false;
  for (;;) {
    // Fresh for each round, so that nothing of a refusal's page gets into the second answer.
    Collector answer{.accepts = ask.Accepts};
    net::Request request{.Method = std::string(ask.Method),
                         .Url = ask.Address,
                         .Headers = ask.Headers,
                         .Body = ask.Body,
                         .Redirects = 10,
                         .HeadTimeout = 15s,
                         .Timeout = 60s};
    if (ask.Body) request.Headers.push_back({"Content-Type", "application/json"});
    request.Headers.push_back({"Accept", std::string(ask.Accept)});
    request.Headers.push_back({"User-Agent", options_->UserAgent});
    request.OnHead = [&](int status, const std::vector<net::Header>& headers) { answer.head(status, headers); };
    request.OnBody = [&](std::string_view piece) { return answer.add(piece); };

    auto slot = TRY(hosts_->take(context, name, board_));
    const auto response = options_->Send ? options_->Send(context, request) : http_->Send(context, request);
    if (!response) {
      const Error& error = response.error();
      // Only a timeout while the caller still waits counts as the host's silence. A cancelled
      // caller must not be held against the host.
      if (context.ended() || !error.is(net::ErrTimeout)) return fail(error);
      hosts_->silent(name, board_);
      // Carries both errors: callers can still find the timeout, and DiscoverStream sees
      // ErrNoAnswer and puts the board back in line.
      return fail(Error(error.text(), {error, ErrNoAnswer}));
    }
    if (response->Status == 429) {
      const Duration named = retryAfter(response->header("Retry-After"), now(), options_->MaxRetryWait);
      // Noted for the second refusal too, before giving up, so that the host records know of both.
      const Duration wait = hosts_->refused(name, board_, named);
      if (std::exchange(askedAgain, true)) return fail(Error::of(StatusError{ask.Address, 429}, {ErrNoAnswer}));
      slot.release();  // who only waits keeps nobody out
      TRY(clock_->sleep(context, wait));
      continue;
    }
    // Any status but 429 shows that the host is answering, even a 404 or a 500.
    hosts_->answered(name, board_);
    if (response->Status == 404) return fail(ErrBoardNotFound);
    if (!answer.isAnswer()) return fail(Error::of(StatusError{ask.Address, response->Status}));
    // Comes before BodyError, since add() itself broke off the transfer and the length is the real
    // reason.
    if (answer.tooLong) return fail("decode {}: the answer is longer than {} MiB", ask.Address, longestAnswer >> 20);
    if (response->BodyError) return fail("decode {}: {}", ask.Address, *response->BodyError);
    return read(response->Status, answer.body);
  }
}

Result<std::string> Core::getXML(const Context& context, std::string address,
                                 const std::function<void(const Element&)>& item) const {
  const Ask ask{.Address = std::move(address), .Accept = "application/rss+xml, application/xml;q=0.9, */*;q=0.1"};
  std::string title;
  TRY(doStatus(context, ask, [&](int, std::string_view body) -> Result<void> {
    auto read = readFeed(body, item);
    if (!read) return fail("decode {}: {}", ask.Address, read.error());
    title = std::move(*read);
    return {};
  }));
  return title;
}

Result<void> Core::decoded(std::string_view address, const json::Reader& reader) {
  if (const auto& failure = reader.syntaxFailure()) return fail("decode {}: {}", address, *failure);
  if (const auto& failure = reader.typeFailure()) return fail("decode {}: {}", address, *failure);
  return {};
}

std::string Core::hostBase(std::string_view source, std::string_view host, std::string_view slug) const {
  std::string base;
  // An own address that is empty or only slashes falls back to the table's. A source found in
  // neither gives an empty base. The values go in unescaped, unlike in filled().
  if (const auto own = options_->BaseURLs.find(std::string(source)); own != options_->BaseURLs.end())
    base = text::trimRightOf(own->second, "/");
  if (const auto* known = jobs::FindSource(source); known && base.empty()) base = known->Base;
  return text::replaceAll(text::replaceAll(base, "{host}", host), "{slug}", slug);
}

Duration retryAfter(std::string_view header, const Time& now, Duration most) {
  const std::string_view value = text::trim(header);
  // Drops one sign at most, so "-5" leaves "5" and "--5" is no number.
  const std::string_view digits = value.substr(value.starts_with('-') || value.starts_with('+'));
  Duration wait = 2s;
  if (!digits.empty() && digits.find_first_not_of("0123456789") == digits.npos) {
    // One second above the limit is enough for the clamp below to cut it: with 30 seconds,
    // 99999999999999999999 becomes 31 and then 30.
    const int64_t longest = std::chrono::duration_cast<std::chrono::seconds>(most).count() + 1;  // more would overflow
    const int64_t seconds = std::min(text::integer(digits).value_or(longest), longest);
    wait = std::chrono::seconds(value.starts_with('-') ? -seconds : seconds);
  } else if (const auto date = httpDate(value)) {
    wait = *date - now;
  }
  // The upper bound is kept at zero or more, because clamp is undefined when its bounds are the
  // wrong way round.
  return std::clamp(wait, Duration::zero(), std::max(most, Duration::zero()));
}

std::string filled(std::string_view pattern,
                   std::initializer_list<std::pair<std::string_view, std::string_view>> values) {
  std::string out(pattern);
  // The format's doubled braces stand for single ones, so the name "slug" looks for "{slug}".
  for (const auto& [name, value] : values) out = text::replaceAll(out, fmt::format("{{{}}}", name), pathEscaped(value));
  return out;
}

}  // namespace quillon::ats
