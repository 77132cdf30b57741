// Boards of remote jobs of many employers: each shows a part of the market's remote postings.
#include "base/text.h"
#include "boards/answers_internal.h"
#include "judge/countries.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Serves four boards from one market: each takes the open remote postings whose `Number` leaves
// its own remainder by 4, so no two boards share a remote posting. A handler first compares the
// path with its board's and passes what doesn't fit to `answerPage`. Then it collects its share
// with `remotePostings`, drops what the query or category excludes, cuts the list to a page or a
// maximum, and writes it as JSON or, for We Work Remotely, as RSS. `Remote` pairs two pointers to
// data it doesn't own, so the lists have to be used up while the market still stands.
struct Remote {
  const Company* company;
  const Posting* posting;
};

// Every board has its own share of four, newest first.
std::vector<Remote> remotePostings(const Market& market, int64_t share) {
  std::vector<Remote> found;
  // Number 42 leaves 2 and goes to Remote OK, and 43 leaves 3 and goes to We Work Remotely.
  for (const auto& company : market.companies())
    for (const auto* posting : openPostings(company))
      if (posting->Mode == "remote" && posting->Number % 4 == share) found.push_back({&company, posting});
  // The list is built anew for each request, so postings with equal times must keep the market's
  // order; otherwise one could move to another page between two requests.
  std::stable_sort(found.begin(), found.end(),
                   [](const Remote& a, const Remote& b) { return a.posting->PostedAt > b.posting->PostedAt; });
  return found;
}

// The minimum keeps `resize` from growing the list, so the empty `Remote`, with its null pointers,
// is not put in.
void keep(std::vector<Remote>& found, size_t most) { found.resize(std::min(found.size(), most), Remote{}); }

// Places in Berlin, Munich and Paris give Germany, France: each country once, in the order of the
// places. A posting without places gives an empty list, which the callers take as open to
// everyone.
std::vector<std::string> countriesOf(const Posting& posting) {
  std::vector<std::string> countries;
  for (const auto& place : posting.Places)
    if (std::find(countries.begin(), countries.end(), place.Country) == countries.end())
      countries.push_back(place.Country);
  return countries;
}

// Cuts the company's slug at its first dot, so "acme.x" gives "acme-" and then the posting's slug.
// Without a dot `find` gives npos and the whole slug stays.
std::string addressSlug(const Remote& remote) {
  return remote.company->Slug.substr(0, remote.company->Slug.find('.')) + "-" + remote.posting->slug();
}

// UTF-8 that was read as Latin-1, as Remote OK sends it.
std::string broken(std::string_view text) {
  std::string out;
  // Every byte becomes a character of its own: "é", the bytes C3 A9, comes out as "Ã©", while
  // ASCII stays as it is. The cast matters where char is signed, since such bytes would be
  // negative and turn into huge code points.
  for (const char byte : text) text::append(out, static_cast<unsigned char>(byte));
  return out;
}

// `why` goes into the JSON as it stands, so it must hold no quotes or backslashes. The doubled
// braces are fmt's way to write single ones.
Reply badRequest(std::string_view why) {
  return Reply::json(fmt::format("{{\"success\":false,\"error\":\"{}\"}}", why), 400);
}

}  // namespace

// Takes share 0, narrows it by country code and search text, and shows pages of 20 counted from 1.
Reply answerHimalayas(const Market& market, const Request& request) {
  if (!request.Path.ends_with(sites::himalayas::Search)) return answerPage(market, request);
  const auto country = request.Query.get("country");
  auto found = remotePostings(market, 0);
  // A posting passes the country test when no country is asked for, when it has no places, or when
  // one of its places has that code in upper or lower case. It must match the search text as well.
  std::erase_if(found, [&](const Remote& each) {
    const auto countries = countriesOf(*each.posting);
    const bool here = country.empty() || countries.empty() ||
                      std::any_of(each.posting->Places.begin(), each.posting->Places.end(),
                                  [&](const Place& place) { return text::equalFold(place.CountryCode, country); });
    return !here || !each.posting->matches(request.Query.get("q"));
  });
  // A page that is missing, unreadable, zero or negative counts as page 1.
  const size_t page = size_t(std::max<int64_t>(1, text::integer(request.Query.get("page")).value_or(1)));
  // With 45 found, page 3 runs from 40 to 45. Page 4 would start at 60, is held at 45 and comes
  // out empty, while `totalCount` still says 45.
  const size_t from = std::min(found.size(), (page - 1) * 20), to = std::min(found.size(), from + 20);
  return Reply::json(document([&](Out& out) {
    out.member("offset", from);
    out.member("limit", 20);
    out.member("totalCount", found.size());
    out.key("jobs");
    objects(out, std::vector<Remote>(found.begin() + ptrdiff_t(from), found.begin() + ptrdiff_t(to)),
            [&](const Remote& each) {
              const auto& [company, posting] = each;
              const std::string slug = company->Slug.substr(0, company->Slug.find('.'));
              // The number at the end tells apart postings that have the same title at the same
              // company.
              const std::string link = fmt::format("https://himalayas.app/companies/{}/jobs/{}-{}", text::lower(slug),
                                                   posting->slug(), posting->Number);
              out.member("title", posting->Title);
              out.member("companyName", company->Name);
              out.member("companySlug", text::lower(slug));
              out.member("employmentType", posting->Employment == "full-time" ? "Full Time" : posting->Employment);
              // Both salary keys are written even without pay, then as null, so a reader finds the
              // same keys in each job.
              for (const bool least : {true, false}) {
                out.key(least ? "minSalary" : "maxSalary");
                if (posting->Pay)
                  out.number(least ? posting->Pay->Min : posting->Pay->Max);
                else
                  out.null();
              }
              out.member("salaryPeriod", posting->Pay && posting->Pay->Interval == "month" ? "monthly" : "annual");
              out.key("currency");
              if (posting->Pay)
                out.string(posting->Pay->Currency);
              else
                out.null();
              out.member("locationRestrictions", countriesOf(*posting));
              out.member("description", posting->html());
              out.member("pubDate", posting->PostedAt.unixSeconds());
              // The remainder by 50, less 2, is the number of days from today. Number 148 expires
              // in 46 days, but Number 100 expired two days ago and is listed all the same, so
              // readers have to look at this date themselves.
              out.member("expiryDate", (market.today() + 24h * (posting->Number % 50 - 2)).unixSeconds());
              out.member("applicationLink", link);
              out.member("guid", link);
            });
  }));
}

// Takes share 1. Its cursor is simply the position of the next posting in the filtered list,
// written as text.
Reply answerJobicy(const Market& market, const Request& request) {
  if (!request.Path.ends_with(sites::jobicy::Listing)) return answerPage(market, request);
  // One parameter outside this list refuses the whole request with 400, before anything is
  // searched.
  for (const auto& [key, value] : request.Query.items())
    if (key != "count" && key != "geo" && key != "industry" && key != "tag" && key != "cursor")
      return badRequest("unknown parameter");
  const auto tag = request.Query.get("tag"), geo = request.Query.get("geo");
  if (!tag.empty() && (tag.size() < 3 || tag.size() > 50)) return badRequest("tag must have 3 to 50 characters");
  auto found = remotePostings(market, 1);
  std::erase_if(found, [&](const Remote& each) {
    const auto countries = countriesOf(*each.posting);
    // "United Kingdom" becomes "united-kingdom" and must equal `geo` exactly; `geo` itself isn't
    // lowercased.
    const auto named = [&](const std::string& country) {
      return text::replaceAll(text::lower(country), " ", "-") == geo;
    };
    // Removes a posting when a place is asked for and none of its countries is that one. Postings
    // without places stay for any `geo`, and "anywhere" switches this test off.
    return (!geo.empty() && !countries.empty() && std::none_of(countries.begin(), countries.end(), named) &&
            geo != "anywhere") ||
           !each.posting->matches(tag);
  });
  // No count means 200; 0 is raised to 1 and 500 lowered to 200.
  const size_t count = size_t(std::clamp<int64_t>(text::integer(request.Query.get("count")).value_or(200), 1, 200));
  // With 250 found and a count of 100, cursor 200 gives 200 to 250 and no next cursor. A negative
  // cursor turns huge in the cast to size_t, so it ends up at the end of the list with an empty
  // page.
  const size_t from = std::min(found.size(), size_t(text::integer(request.Query.get("cursor")).value_or(0))),
               to = std::min(found.size(), from + count);
  return Reply::json(document([&](Out& out) {
    out.member("apiVersion", "2.2.18");
    // Counts this page, not all that were found.
    out.member("jobCount", to - from);
    out.key("nextCursor");
    if (to < found.size())
      out.string(std::to_string(to));
    else
      out.null();
    out.member("hasMore", to < found.size());
    out.key("jobs");
    objects(out, std::vector<Remote>(found.begin() + ptrdiff_t(from), found.begin() + ptrdiff_t(to)),
            [&](const Remote& each) {
              const auto& [company, posting] = each;
              const std::string slug = fmt::format("{}-{}", posting->Number, posting->slug());
              out.member("id", posting->Number);
              out.member("url", "https://jobicy.com/jobs/" + slug);
              out.member("jobSlug", slug);
              out.member("jobTitle", posting->Title);
              out.member("companyName", company->Name);
              out.member("companyLogo", false);
              out.member("jobIndustry", std::vector<std::string>{posting->Department});
              out.member("jobType", std::vector<std::string>{posting->Employment == "full-time" ? "Full-Time"
                                                                                                : posting->Employment});
              out.member("jobGeo", posting->Places.empty() ? "Anywhere" : text::join(countriesOf(*posting), ", "));
              out.member("jobDescription", posting->html());
              out.member("pubDate", posting->PostedAt.rfc3339());
              // Leaves just this posting's lambda; `objects` still closes the brace. Members that
              // every job needs must therefore stand above this line.
              if (!posting->Pay) return;
              out.member("salaryMin", posting->Pay->Min);
              out.member("salaryMax", posting->Pay->Max);
              out.member("salaryCurrency", posting->Pay->Currency);
              // "month" becomes "monthly" and "year" becomes "yearly".
              out.member("salaryPeriod", posting->Pay->Interval + "ly");
            });
    out.member("statusCode", 200);
    out.member("success", true);
  }));
}

// Takes share 2 and adds some on-site postings. The source's `Base` must be a valid address, since
// its parsed path is used without a test.
Reply answerRemoteOK(const Market& market, const Request& request) {
  if (request.Path != Url::parse(jobs::SourceNamed("remoteok").Base)->Path) return answerPage(market, request);
  auto found = remotePostings(market, 2);
  // Leaves room for at least ten on-site postings below the limit of 100. They are added after the
  // sorted ones, so the list as a whole isn't in order of time.
  keep(found, 90);
  // Some are done on site, and nothing but their text says so.
  for (const auto& company : market.companies())
    for (const auto* posting : openPostings(company))
      if (posting->Mode == "onsite" && posting->Number % 40 == 2 && found.size() < 100)
        found.push_back({&company, posting});
  Out out;
  out.open('[');
  out.item();
  // The array's first element is this notice and not a posting, so a reader has to skip it.
  out.raw(
      fmt::format(R"({{"last_updated":{},"legal":"Please link back to the posting."}})", market.today().unixSeconds()));
  for (const auto& [company, posting] : found) {
    const std::string page =
        fmt::format("https://remoteOK.com/remote-jobs/remote-{}-{}", addressSlug({company, posting}), posting->Number);
    out.item();
    out.open('{');
    out.member("id", std::to_string(posting->Number));
    out.member("epoch", posting->PostedAt.unixSeconds());
    out.member("date", text::replaceAll(posting->PostedAt.rfc3339(), "Z", "+00:00"));
    out.member("company", broken(company->Name));
    out.member("position", broken(posting->Title));
    out.member("tags", posting->Skills);
    out.member("description", broken(posting->html()));
    // Takes the first place alone; further ones don't show in this feed.
    const std::string town = posting->Places.empty() ? "" : posting->Places[0].City;
    out.member("location",
               posting->Mode == "onsite" ? broken(fmt::format("{}, {}", town, town)) : broken(text::lower(town)));
    // Pay in another currency is sent as 0, just like no pay, so 0 here means that nothing is
    // known.
    const bool dollars = posting->Pay && posting->Pay->Currency == "USD";
    out.member("salary_min", dollars ? posting->Pay->Min : 0);
    out.member("salary_max", dollars ? posting->Pay->Max : 0);
    out.member("apply_url", page);
    out.member("url", page);
    out.close('}');
  }
  out.close(']');
  return Reply::json(std::move(out.out));
}

// Takes share 3 as an RSS feed, either whole or for one category named in the path.
Reply answerWeWorkRemotely(const Market& market, const Request& request) {
  const auto category = matchPath(sites::weworkremotely::Category, request.Path);
  if (!category && request.Path != sites::weworkremotely::Everything) return answerPage(market, request);
  // Category slugs of the addresses and the `Family` their postings must have. Two of them lead to
  // engineering and so give the same feed.
  static const std::map<std::string, std::string> families{
      {"remote-programming-jobs", "engineering"},
      {"remote-devops-sysadmin-jobs", "engineering"},
      {"remote-design-jobs", "design"},
      {"remote-product-jobs", "product"},
      {"remote-customer-support-jobs", "customer_support"},
      {"remote-sales-and-marketing-jobs", "sales"},
      {"remote-management-and-finance-jobs", "finance_accounting"}};
  auto found = remotePostings(market, 3);
  if (category) {
    const auto family = families.find(category->at("slug"));
    // A category that isn't in the table removes nothing, so its feed holds the same postings as
    // the one for everything.
    std::erase_if(
        found, [&](const Remote& each) { return family != families.end() && each.posting->Family != family->second; });
  }
  // Cut after the category filter, so that a category can fill all 90 places with its own
  // postings.
  keep(found, 90);
  std::string items;
  for (const auto& [company, posting] : found) {
    std::vector<std::string> countries;
    for (const auto& place : posting->Places) {
      std::string flag;
      // Moves each letter to its regional indicator, two of which show as a flag: D is 3 after A
      // and gives U+1F1E9. This needs capital letters from A to Z.
      for (const char letter : place.CountryCode) text::append(flag, 0x1f1e6 + char32_t(letter - 'A'));
      countries.push_back(flag + " " + place.Country);
    }
    const std::string link =
        fmt::format("https://weworkremotely.com/remote-jobs/{}-{}", addressSlug({company, posting}), posting->Number);
    // The region is the first country without its flag: two indicators of 4 bytes each and a space
    // make the 9 bytes that `substr` skips, leaving "Germany Only". This holds for country codes
    // of two letters.
    items += fmt::format(
        "<item><media:content url=\"https://weworkremotely.com/logo.gif\" type=\"image/png\"/><title>{}: "
        "{}</title><region>{}</region>"
        "<country>{}</country><state></state><skills>{}</skills><category>{}</category><type>{}</type><description>{}</"
        "description>"
        "<pubDate>{}</pubDate><guid>{}</guid><link>{}</link></item>\n",
        xmlEscaped(company->Name), xmlEscaped(posting->Title),
        countries.empty() ? "Anywhere in the World" : countries[0].substr(9) + " Only", text::join(countries, ", "),
        xmlEscaped(text::join(posting->Skills, ", ")), xmlEscaped(posting->Department),
        posting->Employment == "full-time" ? "Full-Time" : "Contract", xmlEscaped(posting->html()),
        mailDateOf(posting->PostedAt), link, link);
  }
  // The items are joined as they are, because their texts were escaped when each was built. The
  // content type is set here, as this reply isn't JSON.
  return {.Body =
              "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<rss version=\"2.0\" "
              "xmlns:media=\"http://search.yahoo.com/mrss/\"><channel>"
              "<title>We Work Remotely</title>" +
              items + "</channel></rss>",
          .Headers = {{"Content-Type", "application/rss+xml; charset=utf-8"}}};
}

}  // namespace quillon::standins
