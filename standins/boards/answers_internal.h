#pragma once
// One function for each source: it answers a request to the source's hosts.
#include "base/json.h"
#include "boards/market.h"
#include "server/server.h"

namespace quillon::standins {

Reply answerGreenhouse(const Market& market, const Request& request);
Reply answerLever(const Market& market, const Request& request);
Reply answerAshby(const Market& market, const Request& request);
Reply answerWorkable(const Market& market, const Request& request);
Reply answerWorkday(const Market& market, const Request& request);
Reply answerSmartRecruiters(const Market& market, const Request& request);
Reply answerRecruitee(const Market& market, const Request& request);
Reply answerTeamtailor(const Market& market, const Request& request);
Reply answerGupy(const Market& market, const Request& request);
Reply answerSolides(const Market& market, const Request& request);
Reply answerQuickin(const Market& market, const Request& request);
Reply answerInhire(const Market& market, const Request& request);
Reply answerRecrutei(const Market& market, const Request& request);
Reply answerHimalayas(const Market& market, const Request& request);
Reply answerJobicy(const Market& market, const Request& request);
Reply answerRemoteOK(const Market& market, const Request& request);
Reply answerWeWorkRemotely(const Market& market, const Request& request);
Reply answerPage(const Market& market, const Request& request);  // what people see at a posting's address

// The values of a pattern's placeholders in this path, or nothing when it doesn't fit. What follows "?" in the pattern
// counts only as far as it stands in the request.
std::optional<std::map<std::string, std::string>> matchPath(std::string_view pattern, std::string_view path);

// JSON piece by piece: `list(writer, items, [&](auto& item) { writer.member("id", item.ID); })` writes objects.
using Out = json::Writer;
template <class Items, class Each>
void objects(Out& out, const Items& items, const Each& each) {
  out.open('[');
  for (const auto& item : items) {
    out.item();
    out.open('{');
    each(item);
    out.close('}');
  }
  out.close(']');
}
// An object as a member: `object(out, "location", [&] { out.member("name", name); })`
template <class Fill>
void object(Out& out, std::string_view key, const Fill& fill) {
  out.key(key);
  out.open('{');
  fill();
  out.close('}');
}
template <class Fill>
std::string document(const Fill& fill) {
  Out out;
  out.open('{');
  fill(out);
  out.close('}');
  return std::move(out.out);
}

std::vector<const Posting*> openPostings(const Company& company);
const Posting* openPosting(const Company* company, std::string_view id);  // by its id there; null when it is closed
std::string placeName(const Place& place);                                // "Berlin, Germany"
std::string shownPlaces(const Posting& posting);                          // joined by "; "
std::string xmlEscaped(std::string_view text);
std::string mailDateOf(const Time& time, std::string_view zone = "+0000");
std::string companyHost(const Request& request, std::string_view domain);  // "acme" of acme.example.com

}  // namespace quillon::standins
