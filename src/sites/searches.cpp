/*
 * Turns the query-string slugs of saved searches into structs, checks them, and writes structs
 * back as slugs. A parser goes through lastValues(), sorts the values into fields, refuses unknown
 * keys and then applies the source's limits; the Google Jobs parser leaves most of those to
 * Normalize(). The Slug() methods check no limits, so a slug is sure to be valid and canonical
 * only when its search came through the parser first. Failures are returned as text naming the
 * search, and no state is kept between calls.
 */
#include "sites/searches.h"

#include "base/accents.h"
#include "base/digest.h"
#include "base/text.h"
#include "sites/slugs.h"

namespace quillon::sites {
namespace {

// Setting bit 0x20 folds 'A' (0x41) onto 'a' (0x61), so both cases pass. Empty text passes too,
// which is why callers also check the length.
bool areLetters(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; });
}

// Each key once, with its last value. `name` stands in the failure: "google_jobs".
Result<std::map<std::string, std::string>> lastValues(std::string_view name, std::string_view slug) {
  // Trimmed before parsing, or a slug " q=a" would have a key that starts with a space.
  const auto query = Query::parseStrict(text::trim(slug));
  if (!query) return fail("ats: {} search {} is not a query string: {}", name, text::quoted(slug), query.error());
  std::map<std::string, std::string> values;
  // Assignment lets a later value win: "q=x&q=y" leaves "y", where emplace would keep "x". The map
  // also sorts the keys, so with two unknown ones the failure names the one first in byte order,
  // not the one written first.
  for (const auto& [key, value] : query->items()) values[key] = value;
  return values;
}

// Returns the bare unexpected value, which converts to the Result of whichever parser returns it.
std::unexpected<Error> unknownParameter(std::string_view name, std::string_view key) {
  return fail("ats: {} search: unknown parameter {}", name, text::quoted(key));
}

// Skipping empty values makes "q=a&gl=" and "q=a" end up as the same slug.
void addFilled(Query& query, std::string_view key, const std::string& value) {
  if (!value.empty()) query.set(key, value);
}

// hl: "en", "por", "pt-br"
bool isLanguageCode(std::string_view code) {
  const auto parts = text::cut(code, "-");
  // After the hyphen come two to four small letters or digits: "es-419" passes, "pt-" fails on
  // length. Capitals fail there, so the code has to be lowered first, as Normalize() does.
  return (parts.before.size() == 2 || parts.before.size() == 3) && areLetters(parts.before) &&
         (!parts.found || (parts.after.size() >= 2 && parts.after.size() <= 4 &&
                           std::all_of(parts.after.begin(), parts.after.end(),
                                       [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); })));
}

// Holds what both portals have in common. The state's form and control characters are left to the
// callers, whose rules for them differ.
Result<PortalSearch> parsePortalSearch(std::string_view name, std::string_view slug) {
  PortalSearch search;
  for (const auto& [key, value] : TRY(lastValues(name, slug))) {
    // Squashing turns tabs, line breaks and runs of spaces into single spaces, so later checks see
    // tidy text. For remote, "1" and "true" in any case mean yes; any other value, such as "yes",
    // means no and is not an error.
    std::string tidy = text::squash(value);
    if (key == "q")
      search.Q = std::move(tidy);
    else if (key == "city")
      search.City = std::move(tidy);
    else if (key == "state")
      search.State = std::move(tidy);
    else if (key == "remote")
      search.Remote = tidy == "1" || text::equalFold(tidy, "true");
    else
      return unknownParameter(name, key);
  }
  // Tested after squashing, so "q=+", a lone space, counts as missing.
  if (search.Q.empty()) return fail("ats: {} search: q (the search words) is required", name);
  // Counts characters, not bytes, so accented words get the same room as plain ones.
  if (text::characters(search.Q) > 200 || text::characters(search.City) > 100)
    return fail("ats: {} search is too long", name);
  return search;
}

}  // namespace

bool HasControl(std::string_view text) {
  while (!text.empty()) {
    const auto next = text::decode(text);
    // Covers the range below 0x20, DEL, and 0x80 to 0x9f. Tab and newline are in it, so text must
    // be squashed before it comes here, or a pasted line break would be refused.
    if (next.rune < 0x20 || (next.rune >= 0x7f && next.rune < 0xa0) || next.rune == 0xfffd) return true;
    text.remove_prefix(size_t(next.size));
  }
  return false;
}

// ---- Google Jobs --------------------------------------------------------------------------------------------------

Result<void> GoogleJobsSearch::Normalize() {
  // Tidying comes before the checks: squashing rescues "a<tab>b" from the control-character test,
  // and lowering lets "pt-BR" pass isLanguageCode().
  Q = text::squash(Q);
  Location = text::squash(Location);
  GL = text::lower(text::trim(GL));
  HL = text::lower(text::trim(HL));
  // Zero means unset. From here on Pages is never 0, so the range test at the end catches negative
  // numbers and those above 10.
  if (Pages == 0) Pages = 2;
  if (Q.empty()) return fail("google_jobs search: q (the search query) is required");
  if (text::characters(Q) > 200) return fail("google_jobs search: q must be at most {} characters", 200);
  if (HasControl(Q)) return fail("google_jobs search: q has control characters");
  if (text::characters(Location) > 100) return fail("google_jobs search: location must be at most {} characters", 100);
  if (HasControl(Location)) return fail("google_jobs search: location has control characters");
  if (!GL.empty() && (GL.size() != 2 || !areLetters(GL)))
    return fail("google_jobs search: gl must be a two-letter country code, like de or us");
  if (!HL.empty() && !isLanguageCode(HL))
    return fail("google_jobs search: hl must be a language code, like en or pt-br");
  if (LRad < 0 || LRad > 500) return fail("google_jobs search: lrad must be 0 (unset) to {} km", 500);
  if (Pages < 1 || Pages > 10) return fail("google_jobs search: pages must be 1-{}", 10);
  return {};
}

Query GoogleJobsSearch::Params() const {
  Query query;
  query.set("q", Q);
  addFilled(query, "location", Location);
  addFilled(query, "gl", GL);
  addFilled(query, "hl", HL);
  // A radius of 0 is left out, so "lrad=0" and no lrad at all give the same text.
  if (LRad > 0) query.set("lrad", std::to_string(LRad));
  return query;
}

// Writes the fields as they stand. Without Normalize() first, GL "DE" and "de" would give two
// slugs for one search, and a Pages of 0 would be left out instead of written as 2.
std::string GoogleJobsSearch::Slug() const {
  Query query = Params();
  if (Pages != 0) query.set("pages", std::to_string(Pages));
  return query.text();
}

std::string GoogleJobsSearch::PageKey(int64_t page) const {
  // Words and place are lowered here though the slug keeps their case, so "Dev" and "dev" share
  // kept pages. GL and HL go in as they are and rely on Normalize(). Adding, removing or
  // reordering parts changes all keys.
  const std::vector<std::string> parts{"google_jobs/v1",     text::lower(Q),      text::lower(Location), GL, HL,
                                       std::to_string(LRad), std::to_string(page)};
  // The length must be given, since "\0" alone would read as an empty separator. Then lrad 1 with
  // page 12 and lrad 11 with page 2 would both end in "112" and could share a key. Normalize()
  // refuses control characters, so the separator can't occur inside the words or the place.
  return sha256Hex(text::join(parts, std::string_view("\0", 1)));
}

Result<GoogleJobsSearch> ParseGoogleJobsSearch(std::string_view slug) {
  GoogleJobsSearch search;
  for (const auto& [key, value] : TRY(lastValues("google_jobs", slug))) {
    const std::string_view tidy = text::trim(value);
    if (key == "q")
      search.Q = tidy;
    else if (key == "location")
      search.Location = tidy;
    else if (key == "gl")
      search.GL = tidy;
    else if (key == "hl")
      search.HL = tidy;
    else if (key != "lrad" && key != "pages")
      return unknownParameter("google_jobs", key);
    else if (!tidy.empty()) {
      // A leading plus is allowed, but in a slug it must be written "%2B", since a bare "+" reads
      // as a space. It is not cut from "+-5", which would leave -5.
      const bool plus = tidy.size() > 1 && tidy[0] == '+' && tidy[1] != '-';
      const auto number = text::integer(plus ? tidy.substr(1) : tidy);
      if (!number) return fail("ats: google_jobs search: {} must be a whole number", key);
      // Refused here because Normalize() takes 0 for unset and would quietly make it 2. An empty
      // "pages=" never gets this far and does become 2.
      if (key == "pages" && *number == 0) return fail("ats: google_jobs search: pages must be 1-{}", 10);
      (key == "pages" ? search.Pages : search.LRad) = *number;
    }
  }
  if (auto done = search.Normalize(); !done) return fail("ats: {}", done.error());
  return search;
}

// ---- remote boards ------------------------------------------------------------------------------------------------

std::string HimalayasSearch::Slug() const {
  // The member named Query hides the type of that name inside this struct, hence the qualified
  // name.
  quillon::Query query;
  addFilled(query, "q", text::squash(Query));
  addFilled(query, "country", text::upper(text::trim(Country)));
  return query.text();
}

Result<HimalayasSearch> ParseHimalayasSearch(std::string_view slug) {
  HimalayasSearch search;
  for (const auto& [key, value] : TRY(lastValues("himalayas", slug))) {
    if (key == "q")
      search.Query = text::squash(value);
    else if (key == "country")
      search.Country = text::upper(text::squash(value));
    else
      return unknownParameter("himalayas", key);
  }
  if (text::characters(search.Query) > 200 || HasControl(search.Query))
    return fail("ats: himalayas search words are too long or have control characters");
  if (!search.Country.empty() && (search.Country.size() != 2 || !areLetters(search.Country)))
    return fail("ats: himalayas search: country {} is not a two-letter code", text::quoted(search.Country));
  // Either field is enough, but a search with neither is refused, unlike in ParseJobicySearch().
  if (search.Query.empty() && search.Country.empty()) return fail("ats: himalayas search needs words or a country");
  return search;
}

// Squashes but doesn't lower: Geo and Industry get their small letters in the parser, so a struct
// filled by hand with "Brazil" gives a different slug from a parsed one.
std::string JobicySearch::Slug() const {
  Query query;
  addFilled(query, "geo", text::squash(Geo));
  addFilled(query, "industry", text::squash(Industry));
  addFilled(query, "tag", text::squash(Tag));
  return query.empty() ? "all" : query.text();
}

Result<JobicySearch> ParseJobicySearch(std::string_view slug) {
  JobicySearch search;
  for (const auto& [key, value] : TRY(lastValues("jobicy", slug))) {
    if (key == "geo")
      search.Geo = text::lower(text::squash(value));
    else if (key == "industry")
      search.Industry = text::lower(text::squash(value));
    else if (key == "tag")
      search.Tag = text::squash(value);
    else
      return unknownParameter("jobicy", key);
  }
  // These two must be labels, so "data science" fails on its space. The tag is free text and keeps
  // its capitals.
  for (const auto* name : {&search.Geo, &search.Industry})
    if (!name->empty() && (!IsLabel(*name) || name->size() > 60))
      return fail("ats: jobicy search: geo and industry are Jobicy's slugs");
  if (text::characters(search.Tag) > 100 || HasControl(search.Tag))
    return fail("ats: jobicy search tag is too long or has control characters");
  return search;
}

// ---- Brazilian portals --------------------------------------------------------------------------------------------

bool IsGupySearch(std::string_view slug) { return text::contains(slug, "="); }
// Looks for the sign without parsing, so "foo=1" counts as a search and is refused later, by the
// parser.
bool IsSolidesSearch(std::string_view slug) { return text::contains(slug, "="); }

Result<PortalSearch> ParseGupySearch(std::string_view slug) {
  PortalSearch search = TRY(parsePortalSearch("gupy", slug));
  // The state is free text here, so it only gets a length limit.
  if (text::characters(search.State) > 100) return fail("ats: gupy search is too long");
  if (HasControl(search.Q + search.City + search.State)) return fail("ats: gupy search has control characters");
  return search;
}

Result<PortalSearch> ParseSolidesSearch(std::string_view slug) {
  PortalSearch search = TRY(parsePortalSearch("solides", slug));
  // Raised before the checks, so "sp" is accepted and a failure quotes the capitals.
  search.State = text::upper(search.State);
  // The state is left out because the two-letter test below already rules out control characters
  // in it.
  if (HasControl(search.Q + search.City)) return fail("ats: solides search has control characters");
  // SolidesLocations() separates places with commas, so "Rio,Niteroi" would turn into two places.
  if (text::contains(search.City, ",")) return fail("ats: solides search: one city only");
  if (!search.State.empty() && (search.State.size() != 2 || !areLetters(search.State)))
    return fail("ats: solides search: state {} is not a two-letter code", text::quoted(search.State));
  // Without a state SolidesLocations() returns empty text, and the city would be dropped without
  // notice.
  if (!search.City.empty() && search.State.empty()) return fail("ats: solides search: a city needs its state");
  return search;
}

std::string SolidesLocations(const PortalSearch& search) {
  if (search.City.empty() || search.State.empty()) return text::upper(search.State);
  const std::string city = text::lower(text::squash(search.City)), plain = text::withoutAccents(city),
                    state = text::lower(search.State);
  std::string places = city + "-" + state;
  // The plain spelling is added only when it differs: "são paulo" gives two places, "recife" gives
  // one.
  if (plain != city) places += "," + plain + "-" + state;
  return places;
}

}  // namespace quillon::sites
