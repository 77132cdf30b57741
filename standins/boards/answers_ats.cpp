// Boards of single companies that nobody can search.
#include "base/text.h"
#include "boards/answers_internal.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Builds replies in the formats of six hiring services, Greenhouse, Lever, Ashby, Workable,
// Recruitee and Teamtailor, from the companies and open postings of a Market. Each answer first
// finds the company, by the slug in the path or by the host name, and turns down a request whose
// company is unknown, mostly with a 404. It then writes the open postings through an Out in the
// service's own field names, except for Teamtailor, whose RSS is put together as text. Several
// fields change shape with the posting's number, so a reader of these boards meets nulls, texts
// and arrays in the same place, and gets the same ones on each request.
Reply notFound(std::string body = "{\"error\":\"Not found\"}") { return Reply::json(std::move(body), 404); }

// The company that a listing's address names, and its posting when the address names one.
struct Asked {
  // Null when the path fits no pattern or when the market has no such company, so callers test it
  // before the other two fields.
  const Company* company = nullptr;
  const Posting* posting = nullptr;
  // True as soon as the path fits the listing pattern, even if the company was not found.
  bool listing = false;
};
// Tries the listing pattern first and the posting pattern only after it. An empty posting pattern
// means that the service has no address for one posting, as Ashby and Workable use it here.
Asked asked(const Market& market, const Request& request, std::string_view source, std::string_view listing,
            std::string_view posting) {
  if (const auto values = matchPath(listing, request.Path))
    return {market.find(source, values->at("slug")), nullptr, true};
  if (const auto values = posting.empty() ? std::nullopt : matchPath(posting, request.Path)) {
    const Company* company = market.find(source, values->at("slug"));
    // The company goes on without a null test, so openPosting has to cope with a null company.
    return {company, openPosting(company, values->at("id")), false};
  }
  return {};
}

// Amounts are whole units of the currency, so 5000 becomes 500000.
int64_t cents(int64_t amount) { return amount * 100; }

// Writes the members only. The caller must have opened the object, which lets one function serve
// both the single posting and each entry of the listing.
void greenhousePosting(Out& out, const Company& company, const Posting& posting, const Request& request) {
  out.member("absolute_url", fmt::format("https://job-boards.greenhouse.io/{}/jobs/{}", company.Slug, posting.Number));
  // Integer division, so 12345 gives 1234 and up to ten neighbouring numbers share one internal
  // id. Only the id member below tells postings apart.
  out.member("internal_job_id", posting.Number / 10);
  object(out, "location", [&] {
    out.member("name", posting.Mode == "remote" ? "Remote - " + shownPlaces(posting) : shownPlaces(posting));
  });
  out.key("metadata");
  // The remainder by three picks the shape of metadata: number 9 gives null, 10 gives an entry
  // whose value is a plain text, and 11 gives one whose value is an array holding that text.
  if (posting.Number % 3 == 0) {
    out.null();
  } else {
    out.open('[');
    out.item();
    out.open('{');
    out.member("id", 1);
    out.member("name", "Workplace Type");
    out.key("value");
    if (posting.Number % 3 == 1)
      out.string(posting.Mode);
    else
      out.raw(json::write(std::vector<std::string>{posting.Mode}));
    out.member("value_type", "single_select");
    out.close('}');
    out.close(']');
  }
  out.member("id", posting.Number);
  out.member("updated_at", (posting.PostedAt + 24h).rfc3339());
  // The last three digits without leading zeros: 12045 gives "45". Different postings can
  // therefore share a requisition id.
  out.member("requisition_id", std::to_string(posting.Number % 1000));
  out.member("title", posting.Title);
  out.member("company_name", company.Name);
  out.member("first_published", posting.PostedAt.rfc3339());
  out.member("language", posting.Portuguese ? "pt" : "en");
  // Without content=true the posting stays short: content, departments and offices are all
  // missing, not empty.
  if (request.Query.get("content") == "true") {
    std::string content = posting.html();
    // The pay block has to be appended before the escaping below, so that it reaches the reader in
    // the same form as the rest of the content.
    if (posting.Pay)
      content += fmt::format(
          "<div class=\"pay-input\"><div class=\"title\">Salary</div><div class=\"pay-range\"><span>{} {}</span>"
          "<span class=\"divider\">&mdash;</span><span>{} {}</span></div></div>",
          posting.Pay->Min, posting.Pay->Currency, posting.Pay->Max, posting.Pay->Currency);
    out.member("content", xmlEscaped(content));  // escaped once more than markup needs
    out.key("departments");
    // The vector of one element only makes the callback run once, which gives an array with a
    // single object.
    objects(out, std::vector<int>{1}, [&](int) {
      out.member("id", 3);
      out.member("name", posting.Department);
    });
    out.key("offices");
    objects(out, posting.Places, [&](const Place& place) {
      out.member("name", place.City);
      out.member("location", placeName(place));
    });
  }
  if (request.Query.get("pay_transparency") == "true") {
    out.key("pay_input_ranges");
    // Turns the optional pay into a list of none or one, so a posting without pay still has the
    // key, with an empty array. This depends on its own query key and works without content=true.
    const auto ranges = posting.Pay ? std::vector<jobs::Compensation>{*posting.Pay} : std::vector<jobs::Compensation>();
    objects(out, ranges, [&](const jobs::Compensation& pay) {
      out.member("min_cents", cents(pay.Min));
      out.member("max_cents", cents(pay.Max));
      out.member("currency_type", pay.Currency);
      out.member("title", pay.Interval == "month" ? "Monthly Salary" : "Annual Salary");
      out.member("blurb", "");
    });
  }
}

}  // namespace

Reply answerGreenhouse(const Market& market, const Request& request) {
  const auto [company, posting, listing] =
      asked(market, request, "greenhouse", sites::greenhouse::Listing, sites::greenhouse::Posting);
  // A listing passes with a null posting. A known company with an unknown posting id does not, and
  // gets the same 404 as an unknown company.
  if (!company || (!listing && !posting)) return notFound("{\"status\":404,\"error\":\"Job not found\"}");
  return Reply::json(document([&](Out& out) {
    // One posting is written straight into the root object, without a jobs array around it, and
    // the return skips the listing members.
    if (posting) return greenhousePosting(out, *company, *posting, request);
    const auto open = openPostings(*company);
    out.key("jobs");
    objects(out, open, [&](const Posting* each) { greenhousePosting(out, *company, *each, request); });
    // The listing is not paged, so the total equals the length of jobs.
    object(out, "meta", [&] { out.member("total", open.size()); });
  }));
}

Reply answerLever(const Market& market, const Request& request) {
  const auto [company, posting, listing] =
      asked(market, request, "lever", sites::lever::Listing, sites::lever::Posting);
  if (!company || (!listing && !posting)) return notFound("{\"ok\":false,\"error\":\"Document not found\"}");
  // A listing is a bare array here, so the reply is written into an Out of its own and not through
  // document, which the other JSON answers use for their root object.
  Out out;
  // The capture turns company from a pointer into a reference, which is sound only after the null
  // test above.
  const auto write = [&, &company = *company](const Posting* each) {
    const std::string page = fmt::format("https://jobs.lever.co/{}/{}", company.Slug, each->UUID);
    // Needs at least one section: this line and the call of back() further down both have no
    // meaning for an empty list.
    const auto opening = each->Sections[0].Paragraphs;
    out.member("id", each->UUID);
    out.member("text", each->Title);
    out.member("createdAt", each->PostedAt.unixMillis());
    out.key("country");
    if (each->Places.empty())
      out.null();
    else
      out.string(each->Places[0].CountryCode);
    out.member("workplaceType", each->Mode == "onsite" ? "on-site" : each->Mode);
    object(out, "categories", [&] {
      std::vector<std::string> places;
      for (const auto& place : each->Places) places.push_back(place.City);
      // The first place is the main one and is repeated in allLocations. With no places the text
      // is "Anywhere" and allLocations is empty.
      out.member("location", places.empty() ? "Anywhere" : places[0]);
      out.member("allLocations", places);
      out.member("commitment", each->Employment == "full-time" ? "Full-time" : each->Employment);
      out.member("team", each->Department);
    });
    out.member("descriptionPlain", text::join(opening, "\n\n"));
    out.member("description", "<div>" + xmlEscaped(text::join(opening, "\n\n")) + "</div>");
    // Holds pointers into the posting's own sections, which stay put while the reply is written.
    // Only sections with items become lists.
    std::vector<const PostingSection*> lists;
    for (const auto& section : each->Sections)
      if (!section.Items.empty()) lists.push_back(&section);
    out.key("lists");
    objects(out, lists, [&](const PostingSection* section) {
      std::string items;
      for (const auto& item : section->Items) items += "<li>" + xmlEscaped(item) + "</li>";
      out.member("text", section->Title);
      out.member("content", items);
    });
    const PostingSection& last = each->Sections.back();
    // A last section with items has already gone out under lists, so it is left blank here and
    // does not appear twice.
    out.member("additionalPlain", last.Items.empty() ? text::join(last.Paragraphs, "\n") : std::string());
    out.member("hostedUrl", page);
    out.member("applyUrl", page + "/apply");
    if (each->Pay)
      object(out, "salaryRange", [&] {
        out.member("min", each->Pay->Min);
        out.member("max", each->Pay->Max);
        out.member("currency", each->Pay->Currency);
        // The interval is put in the middle, so "month" becomes "per-month-salary".
        out.member("interval", "per-" + each->Pay->Interval + "-salary");
      });
  };
  // objects sets the array and the braces of each entry. A single posting gets neither from write,
  // so its braces are set by hand.
  if (listing) {
    objects(out, openPostings(*company), write);
  } else {
    out.open('{');
    write(posting);
    out.close('}');
  }
  return Reply::json(std::move(out.out));
}

Reply answerAshby(const Market& market, const Request& request) {
  const Company* company = asked(market, request, "ashby", sites::ashby::Listing, "").company;
  if (!company) return notFound("Not Found");
  return Reply::json(document([&](Out& out) {
    out.member("apiVersion", "1");
    out.key("jobs");
    objects(out, openPostings(*company), [&](const Posting* posting) {
      const std::string page = fmt::format("https://jobs.ashbyhq.com/{}/{}", company->Slug, posting->UUID);
      out.member("id", posting->UUID);
      out.member("title", posting->Title);
      out.member("department", posting->Department);
      out.member("team", posting->Department);
      // An employment type other than the three named ones falls through to "Contract".
      out.member("employmentType", posting->Employment == "full-time"    ? "FullTime"
                                   : posting->Employment == "part-time"  ? "PartTime"
                                   : posting->Employment == "internship" ? "Intern"
                                                                         : "Contract");
      out.member("location", posting->Places.empty() ? "Remote" : posting->Places[0].City);
      out.key("secondaryLocations");
      // Leaves out the first place, which location already shows: three places give two secondary
      // ones. The start moves by 0 for an empty list because stepping past its end is undefined.
      objects(out,
              std::vector<Place>(posting->Places.begin() + (posting->Places.empty() ? 0 : 1), posting->Places.end()),
              [&](const Place& place) { out.member("location", place.City); });
      out.member("publishedAt", posting->PostedAt.rfc3339());
      // Number 50 gives false and 51 gives true. An unlisted posting is still sent, so the reader
      // has to look at this flag.
      out.member("isListed", posting->Number % 25 != 0);  // some can only be reached by their link
      out.member("isRemote", posting->Mode == "remote");
      out.key("workplaceType");
      // For every fourth number the mode is withheld here, and only isRemote still tells something
      // about it.
      if (posting->Number % 4 == 0)
        out.null();
      else
        out.string(posting->Mode == "onsite" ? "OnSite" : posting->Mode == "remote" ? "Remote" : "Hybrid");
      out.member("jobUrl", page);
      out.member("applyUrl", page + "/application");
      out.member("descriptionHtml", posting->html());
      out.member("descriptionPlain", posting->plain());
      // Ends this posting's callback, not the whole reply. Members that must not depend on the pay
      // have to stand above this line.
      if (request.Query.get("includeCompensation") != "true" || !posting->Pay) return;
      object(out, "compensation", [&] {
        out.key("summaryComponents");
        objects(out, std::vector<int>{1}, [&](int) {
          out.member("compensationType", "Salary");
          out.member("interval", posting->Pay->Interval == "month" ? "1 MONTH" : "1 YEAR");
          out.member("currencyCode", posting->Pay->Currency);
          out.member("minValue", double(posting->Pay->Min));
          // The half makes the upper bound a fraction, 9000 leaving as 9000.5, so a reader that
          // accepts only whole numbers fails on it.
          out.member("maxValue", double(posting->Pay->Max) + 0.5);
        });
        out.member("compensationTiers", std::vector<std::string>());
      });
    });
  }));
}

Reply answerWorkable(const Market& market, const Request& request) {
  const Company* company = asked(market, request, "workable", sites::workable::Listing, "").company;
  // A listing path with an unknown slug is a 404, while a path that is no listing at all is handed
  // to answerPage.
  if (!company) return matchPath(sites::workable::Listing, request.Path) ? notFound() : answerPage(market, request);
  struct Copy {
    const Posting* posting;
    // Held by value, since a posting without places gets an empty Place that exists nowhere in the
    // market.
    Place place;
  };
  std::vector<Copy> copies;  // a posting stands there once for each of its places
  for (const auto* posting : openPostings(*company)) {
    // Two postings with three places and none give four copies, three and one. A posting without
    // places would vanish from the board without the line below.
    for (const auto& place : posting->Places) copies.push_back({posting, place});
    if (posting->Places.empty()) copies.push_back({posting, {}});
  }
  return Reply::json(document([&](Out& out) {
    out.member("name", company->Name);
    out.key("description");
    out.null();
    out.key("jobs");
    objects(out, copies, [&](const Copy& copy) {
      const Posting& posting = *copy.posting;
      // Copies of one posting share this code and the addresses made from it, so a reader can join
      // them again by it.
      const std::string code = postingID("workable", posting), page = "https://apply.workable.com/j/" + code;
      out.member("title", posting.Title);
      out.member("shortcode", code);
      out.member("code", "");
      out.member("employment_type", posting.Employment == "full-time" ? "Full-time" : posting.Employment);
      out.member("telecommuting", posting.Mode == "remote");
      out.member("department", posting.Department);
      out.member("url", page);
      out.member("shortlink", page);
      out.member("application_url", page + "/apply");
      out.member("published_on", posting.PostedAt.rfc3339().substr(0, 10));
      out.member("created_at", posting.PostedAt.rfc3339().substr(0, 10));
      out.member("country", copy.place.Country);
      out.member("city", copy.place.City);
      out.member("state", copy.place.Region);
      if (request.Query.get("details") == "true") out.member("description", posting.html());
      out.key("locations");
      // Lists just the place of this copy. The other places of the posting are found in its other
      // copies.
      objects(out, std::vector<Place>{copy.place}, [&](const Place& place) {
        out.member("country", place.Country);
        out.member("countryCode", place.CountryCode);
        out.member("city", place.City);
        out.member("region", place.Region);
        out.member("hidden", false);
      });
    });
  }));
}

Reply answerRecruitee(const Market& market, const Request& request) {
  // The company comes from the host name and not from the path, so the path can be compared as a
  // whole.
  const Company* company = market.find("recruitee", companyHost(request, sites::recruitee::Domain));
  if (!company || request.Path != sites::recruitee::Listing) return notFound();
  return Reply::json(document([&](Out& out) {
    out.key("offers");
    objects(out, openPostings(*company), [&](const Posting* posting) {
      const std::string page = fmt::format("https://{}/o/{}", request.Host, posting->slug());
      const Place place = posting->Places.empty() ? Place() : posting->Places[0];
      // Only the letters T and Z are replaced, so a time ending in T09:30:00Z ends in 09:30:00
      // UTC.
      const std::string date = text::replaceAll(text::replaceAll(posting->PostedAt.rfc3339(), "T", " "), "Z", " UTC");
      out.member("id", posting->Number);
      out.member("slug", posting->slug());
      out.member("title", posting->Title);
      out.member("status", "published");
      out.member("company_name", company->Name);
      out.member("description", posting->html());
      out.member("requirements", "");
      out.member("location", place.City.empty() ? "" : placeName(place));
      out.member("city", place.City);
      out.member("state_name", place.Region);
      out.member("country", place.Country);
      out.member("country_code", place.CountryCode);
      out.member("remote", posting->Mode == "remote");
      out.member("hybrid", posting->Mode == "hybrid");
      out.member("on_site", posting->Mode == "onsite");
      out.member("department", posting->Department);
      out.member("employment_type_code",
                 posting->Employment == "full-time" ? "fulltime_permanent" : posting->Employment);
      out.member("published_at", date);
      out.member("created_at", date);
      out.member("careers_url", page);
      out.member("careers_apply_url", page + "/c/new");
      out.key("locations");
      objects(out, posting->Places, [&](const Place& each) {
        out.member("city", each.City);
        out.member("state", each.Region);
        out.member("country", each.Country);
      });
      // The object is there even without pay, with null for both amounts and with month and EUR
      // filled in. An amount of 5000 is written as "5000.00".
      object(out, "salary", [&] {  // amounts are texts
        out.key("min");
        if (posting->Pay)
          out.string(fmt::format("{}.00", posting->Pay->Min));
        else
          out.null();
        out.key("max");
        if (posting->Pay)
          out.string(fmt::format("{}.00", posting->Pay->Max));
        else
          out.null();
        out.member("period", posting->Pay ? posting->Pay->Interval : "month");
        out.member("currency", posting->Pay ? posting->Pay->Currency : "EUR");
      });
    });
  }));
}

Reply answerTeamtailor(const Market& market, const Request& request) {
  const Company* company = market.find("teamtailor", companyHost(request, sites::teamtailor::Domain));
  if (!company) return notFound();
  if (request.Path != sites::teamtailor::Listing) return answerPage(market, request);
  const auto open = openPostings(*company);
  // A missing or unreadable offset counts as 0. Negative ones are raised to 0 before the cast,
  // which would otherwise make them huge.
  const size_t offset =
      size_t(std::max<int64_t>(0, text::integer(request.Query.get(sites::teamtailor::OffsetKey)).value_or(0)));
  std::string items;
  // Sends at most 100 items: offset 250 of 270 gives 20, and an offset past the end gives none.
  // The feed states no total, so an empty page is the sign of the end.
  for (size_t i = offset; i < std::min(open.size(), offset + 100); ++i) {
    const Posting& posting = *open[i];
    std::string places;
    for (const auto& place : posting.Places)
      places += fmt::format(
          "<tt:location><tt:name>HQ</tt:name><tt:city>{}</tt:city><tt:country>{}</tt:country></tt:location>",
          place.City, place.Country);
    // Title and department are escaped as text, while the description stands in CDATA and keeps
    // its HTML as it is.
    items += fmt::format(
        "<item><title>{}</title><description><![CDATA[{}]]></description><pubDate>{}</pubDate><link>https://{}/jobs/"
        "{}-{}</link>"
        "<remoteStatus>{}</remoteStatus><guid>{}</guid><tt:locations>{}</tt:locations><tt:department>{}</"
        "tt:department></item>\n",
        xmlEscaped(posting.Title), posting.html(), mailDateOf(posting.PostedAt), request.Host, posting.Number,
        posting.slug(),
        posting.Mode == "remote"   ? "fully"
        : posting.Mode == "hybrid" ? "hybrid"
                                   : "none",
        posting.UUID, places, xmlEscaped(posting.Department));
  }
  // The tt prefix must be declared on the root, or the tt elements in the items would not be valid
  // for a parser that knows namespaces.
  return {.Body =
              "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<rss version=\"2.0\" "
              "xmlns:tt=\"https://teamtailor.com/locations\"><channel><title>" +
              xmlEscaped(company->Name) + "</title>" + items + "</channel></rss>",
          .Headers = {{"Content-Type", "application/rss+xml; charset=utf-8"}}};
}

}  // namespace quillon::standins
