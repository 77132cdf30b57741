/*
 * Answers HTTP requests the way job sites would, out of an invented market held in memory. The
 * host of a request picks a function that builds the reply, and Boards::Answer then damages that
 * reply if a mishap was ordered for the address. Two states are shared between threads: the market
 * under marketMutex_, read by answers and changed by Close, and the ordered mishaps under mutex_.
 * The helpers in the middle serve the functions that build replies; addressedPosting finds the
 * posting behind an address for both Find and answerPage.
 */
#include "boards/boards.h"

#include "base/text.h"
#include "boards/answers_internal.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

using Answerer = Reply (*)(const Market&, const Request&);

// The host comes from the source's own Base address, so the table below follows when that changes.
// The name must be known to jobs::FindSource, whose result is dereferenced at once.
std::string hostOf(std::string_view source) { return Url::parse(jobs::FindSource(source)->Base).value().hostName(); }

// Who answers for a host; null when no job source lives there.
Answerer answerOf(std::string_view host) {
  using namespace sites;
  // Built at the first call and kept; std::less<> lets find take a string_view without making a
  // string. Keys are compared byte for byte, which is why Knows lowers its host first.
  static const std::map<std::string, Answerer, std::less<>> fixed = {{hostOf("greenhouse"), answerGreenhouse},
                                                                     {hostOf("lever"), answerLever},
                                                                     {hostOf("ashby"), answerAshby},
                                                                     {hostOf("workable"), answerWorkable},
                                                                     {hostOf("smartrecruiters"), answerSmartRecruiters},
                                                                     {hostOf("gupy"), answerGupy},
                                                                     {hostOf("solides"), answerSolides},
                                                                     {hostOf("quickin"), answerQuickin},
                                                                     {hostOf("inhire"), answerInhire},
                                                                     {hostOf("recrutei"), answerRecrutei},
                                                                     {hostOf("himalayas"), answerHimalayas},
                                                                     {hostOf("jobicy"), answerJobicy},
                                                                     {hostOf("remoteok"), answerRemoteOK},
                                                                     {hostOf("weworkremotely"), answerWeWorkRemotely}};
  if (const auto found = fixed.find(host); found != fixed.end()) return found->second;
  // Matched by domain, since the company is part of the host, as in acme.wd3.myworkdayjobs.com.
  // These checks come before the page for people, so such hosts go to their own functions for
  // whatever path.
  if (IsHostOf(host, workday::Domain)) return answerWorkday;
  if (IsHostOf(host, recruitee::Domain)) return answerRecruitee;
  if (IsHostOf(host, teamtailor::Domain)) return answerTeamtailor;
  return SourceDomain(host, jobs::Boards::ofCompanies).empty() ? nullptr : answerPage;
}

bool fits(std::string_view match, const Request& request) {
  const std::string whole = request.Host + request.Path;
  if (match.ends_with("*")) return whole.starts_with(match.substr(0, match.size() - 1));
  return whole == match || request.Host == match;
}

// Takes the finished reply by value: Cut and BrokenText alter it, the other mishaps drop it and
// build a new one.
Reply spoiled(Reply reply, Mishap mishap) {
  switch (mishap) {
    case Mishap::Busy:
      return {.Status = 429, .Body = "{\"error\":\"Too many requests\"}", .Headers = {{"Retry-After", "1"}}};
    case Mishap::Gone: return Reply::json("{\"error\":\"Not found\"}", 404);
    case Mishap::Failing: return {.Status = 500, .Body = "Internal Server Error"};
    case Mishap::Hanging: return {.Hang = true};
    // A body of 1001 bytes stops after 500; the rest of the reply stays as it was.
    case Mishap::Cut: reply.CutAfter = reply.Body.size() / 2; return reply;
    // 0xC3 opens a two-byte character in UTF-8 and needs a continuation byte next. What follows an
    // "a" in valid text is never one, so the body becomes invalid; a body without that letter
    // passes unchanged.
    case Mishap::BrokenText: reply.Body = text::replaceAll(reply.Body, "a", "a\xc3"); return reply;
    case Mishap::Maintenance:
      return Reply::html("<!doctype html><title>Maintenance</title><p>We will be back soon.</p>");
  }
  return reply;
}

}  // namespace

bool Boards::Knows(std::string_view host) { return answerOf(text::lower(host)) != nullptr; }

// The answer is built even if a mishap then throws it away. An unknown host gets its 404 before
// mishaps and latency come into play, so it uses up no ordered mishap.
Reply Boards::Answer(const Request& request) {
  const Answerer answer = answerOf(request.Host);
  if (!answer) return Reply::json("{\"error\":\"no job source lives here\"}", 404);
  Reply reply;
  {
    // Shared, so that many requests can read the market at once while Close waits. The block ends
    // this lock before mutex_ is taken; the two are not held together, so no order between them
    // has to be kept.
    std::shared_lock lock(marketMutex_);
    reply = answer(market_, request);
  }
  std::lock_guard lock(mutex_);
  // The oldest fitting order wins, and one request uses up one turn of one order. With times = 2
  // the count goes to 1, then to 0, and the entry is gone after the second answer.
  const auto place =
      std::find_if(spoiled_.begin(), spoiled_.end(), [&](const Spoiled& entry) { return fits(entry.match, request); });
  if (place != spoiled_.end()) {
    reply = spoiled(std::move(reply), place->mishap);
    if (--place->times <= 0) spoiled_.erase(place);
  }
  // Set last, because a mishap may replace the whole reply and would lose the delay.
  reply.Delay = latency_;
  return reply;
}

void Boards::Spoil(std::string match, Mishap mishap, int times) {
  std::lock_guard lock(mutex_);
  spoiled_.push_back({std::move(match), mishap, times});
}

// Needs the exclusive lock, as it changes a flag that answers read under the shared one. False
// means that no posting has this id.
bool Boards::Close(std::string_view jobID) {
  std::unique_lock lock(marketMutex_);
  return market_.close(jobID);
}

std::optional<Mishap> mishapOf(std::string_view name) {
  static const std::map<std::string_view, Mishap> names{{"busy", Mishap::Busy},
                                                        {"gone", Mishap::Gone},
                                                        {"failing", Mishap::Failing},
                                                        {"hanging", Mishap::Hanging},
                                                        {"cut", Mishap::Cut},
                                                        {"broken-text", Mishap::BrokenText},
                                                        {"maintenance", Mishap::Maintenance}};
  const auto found = names.find(name);
  return found == names.end() ? std::nullopt : std::optional(found->second);
}

// ---- what the answers share ---------------------------------------------------------------------------------------

std::optional<std::map<std::string, std::string>> matchPath(std::string_view pattern, std::string_view path) {
  // The query is cut from the pattern but not from the path, which has to come without one. Both
  // need the same number of segments, so a value never spans a slash.
  const auto wanted = text::split(text::cut(pattern, "?").before, "/"), given = text::split(path, "/");
  if (wanted.size() != given.size()) return {};
  std::map<std::string, std::string> values;
  for (size_t i = 0; i < wanted.size(); ++i) {
    // One placeholder per segment, with fixed text allowed on both sides of it; a brace that opens
    // must close in the same segment.
    const size_t open = wanted[i].find('{'), close = wanted[i].find('}');
    if (open == wanted[i].npos) {
      if (wanted[i] != given[i]) return {};
      continue;
    }
    const auto before = wanted[i].substr(0, open), after = wanted[i].substr(close + 1);
    // The value needs at least one character. For "{slug}.rss" the fixed part is 4 bytes long:
    // "x.y.rss" has 7 and gives "x.y", while ".rss" has just these 4 and is refused.
    if (given[i].size() <= before.size() + after.size() || !given[i].starts_with(before) || !given[i].ends_with(after))
      return {};
    values[std::string(wanted[i].substr(open + 1, close - open - 1))] =
        given[i].substr(before.size(), given[i].size() - before.size() - after.size());
  }
  return values;
}

// The pointers lead into company.Postings and hold as long as that vector isn't changed. Boards
// uses them under marketMutex_, since Close may set Closed from another thread.
std::vector<const Posting*> openPostings(const Company& company) {
  std::vector<const Posting*> open;
  for (const auto& posting : company.Postings)
    if (!posting.Closed) open.push_back(&posting);
  return open;
}

// Accepts a null company, so the result of a failed Market::find can be passed straight in. A
// closed posting is treated like one that never existed.
const Posting* openPosting(const Company* company, std::string_view id) {
  if (!company) return nullptr;
  for (const auto* posting : openPostings(*company))
    if (text::equalFold(postingID(company->Source, *posting), id)) return posting;
  return nullptr;
}

std::string placeName(const Place& place) { return place.City + ", " + place.Country; }

std::string shownPlaces(const Posting& posting) {
  std::vector<std::string> names;
  for (const auto& place : posting.Places) names.push_back(placeName(place));
  return names.empty() ? "Remote" : text::join(names, "; ");
}

// The ampersand goes first; done later, it would escape the ampersands that the other two steps
// have just written.
std::string xmlEscaped(std::string_view text) {
  return text::replaceAll(text::replaceAll(text::replaceAll(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
}

// The zone is only printed: the clock time is UTC whatever it says, so it should be a name for
// UTC. 2026-11-03T15:00:00Z with "GMT" gives "Tue, 03 Nov 2026 15:00:00 GMT".
std::string mailDateOf(const Time& time, std::string_view zone) {
  static constexpr std::string_view days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
  static constexpr std::string_view months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  const auto date = time.utc().civil();
  return fmt::format("{}, {:02} {} {} {:02}:{:02}:{:02} {}", days[date.weekday], date.day, months[date.month - 1],
                     date.year, date.hour, date.minute, date.second, zone);
}

std::string companyHost(const Request& request, std::string_view domain) {
  return std::string(text::withoutSuffix(request.Host, "." + std::string(domain)));
}

namespace {

// Goes from the exact to the loose: first the address as sites::ResolveURL reads it, then a search
// for known ids. Both pointers are set or both are null, so callers test just the posting. It
// takes no lock itself; Find and Answer hold marketMutex_ around it.
std::pair<const Company*, const Posting*> addressedPosting(const Market& market, const Request& request) {
  const auto address = sites::ResolveURL("https://" + request.Host + request.Target);
  const auto segments = text::split(request.Path, "/");
  if (const Company* company = address ? market.find(address->Source, address->Slug) : nullptr) {
    if (const Posting* posting = openPosting(company, address->ID)) return {company, posting};
    // The title counts only when the address has no id. Titles can repeat within a company; the
    // first open posting in its order is then taken.
    for (const auto* posting : openPostings(*company))  // by its title
      if (address->ID.empty() && std::ranges::count(segments, posting->slug())) return {company, posting};
  }
  // Other addresses hold an id of the posting somewhere; Gupy hides it in Base64.
  std::string plain(request.Target);
  // Segments that don't decode add nothing. The spaces keep the pieces apart, so that no id arises
  // across the border of two.
  for (const auto segment : segments) plain += " " + text::fromBase64(segment).value_or("");
  for (const auto& company : market.companies())
    for (const auto* posting : openPostings(company))
      for (const std::string& id :
           {std::to_string(posting->Number), posting->UUID, postingID(company.Source, *posting)})
        if (text::contains(plain, id)) return {&company, posting};
  return {};
}

}  // namespace

std::optional<ShownPosting> Boards::Find(const Request& request) {
  std::shared_lock lock(marketMutex_);
  const auto [company, posting] = addressedPosting(market_, request);
  if (!posting) return {};
  // Copies the texts while the lock is held, so the result stays good after a later Close.
  return ShownPosting{company->Source,    company->Name,  company->Slug,         postingID(company->Source, *posting),
                      posting->UUID,      posting->Title, shownPlaces(*posting), posting->html(),
                      posting->Portuguese};
}

// The page for people: enough to read the posting; application forms are the business of other stand-ins.
Reply answerPage(const Market& market, const Request& request) {
  const auto [company, posting] = addressedPosting(market, request);
  if (!posting) {
    Reply missing = Reply::html("<!doctype html><title>Not found</title><h1>This job is no longer open</h1>");
    missing.Status = 404;
    return missing;
  }
  // The posting's html() goes in as it is, for it has escaped its texts itself; the other values
  // are escaped here.
  return Reply::html(fmt::format(
      "<!doctype html><meta charset=\"utf-8\"><title>{0} - {1}</title><h1>{0}</h1><p>{1} · {2}</p>{3}",
      xmlEscaped(posting->Title), xmlEscaped(company->Name), xmlEscaped(shownPlaces(*posting)), posting->html()));
}

}  // namespace quillon::standins
