/*
 * Turns a candidate's roles, country codes and job families into the board searches to read.
 * RemoteBoards first cleans roles and countries with queriesOf and countriesOf, then crosses them:
 * Himalayas gets a search for each country and query, Jobicy one for each country and industry.
 * Remote OK is a single fixed board, and We Work Remotely gets a few categories chosen by family.
 * The cleaning helpers answer one empty value when nothing usable is left, so the loops still run
 * and make a wider search. The tables at the top hold the boards' own slugs and are also read for
 * the labels shown as company names.
 */
#include "ats/remote_boards.h"

#include "ats/remote_posting_internal.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/work_mode.h"
#include "sites/searches.h"

namespace quillon::ats {
namespace {

using Text = std::string_view;
using Pair = std::pair<Text, Text>;

// Keys are small-letter codes, the form that countriesOf gives. The table is read both ways:
// jobicyGeo goes from code to slug and jobicyCountry from slug to code, so a slug must not stand
// here twice, or the second code could not be found from it.
constexpr Pair jobicyGeos[] = {{"ar", "argentina"},   {"au", "australia"},
                               {"at", "austria"},     {"be", "belgium"},
                               {"br", "brazil"},      {"bg", "bulgaria"},
                               {"ca", "canada"},      {"cn", "china"},
                               {"cr", "costa-rica"},  {"hr", "croatia"},
                               {"cy", "cyprus"},      {"cz", "czechia"},
                               {"dk", "denmark"},     {"ee", "estonia"},
                               {"fi", "finland"},     {"fr", "france"},
                               {"de", "germany"},     {"gr", "greece"},
                               {"hk", "hong-kong"},   {"hu", "hungary"},
                               {"ie", "ireland"},     {"il", "israel"},
                               {"it", "italy"},       {"jp", "japan"},
                               {"lv", "latvia"},      {"lt", "lithuania"},
                               {"my", "malaysia"},    {"mx", "mexico"},
                               {"nl", "netherlands"}, {"nz", "new-zealand"},
                               {"no", "norway"},      {"ph", "philippines"},
                               {"pl", "poland"},      {"pt", "portugal"},
                               {"ro", "romania"},     {"rs", "serbia"},
                               {"sg", "singapore"},   {"sk", "slovakia"},
                               {"si", "slovenia"},    {"kr", "south-korea"},
                               {"es", "spain"},       {"se", "sweden"},
                               {"ch", "switzerland"}, {"th", "thailand"},
                               {"tr", "turkiye"},     {"ae", "united-arab-emirates"},
                               {"gb", "uk"},          {"ua", "ukraine"},
                               {"us", "usa"},         {"vn", "vietnam"}};

// One industry for a family. A family without a row here adds nothing to the search.
constexpr Pair jobicyIndustries[] = {{"engineering", "engineering"},
                                     {"data", "data-science"},
                                     {"design", "design-multimedia"},
                                     {"product", "management"},
                                     {"marketing", "marketing"},
                                     {"sales", "seller"},
                                     {"customer_support", "supporting"},
                                     {"finance_accounting", "accounting-finance"},
                                     {"legal", "legal"},
                                     {"hr_people", "hr"},
                                     {"operations", "project-management"},
                                     {"healthcare_clinical", "healthcare"},
                                     {"education", "education"},
                                     {"admin", "admin-support"}};

// Slugs with their labels. Each slug in wwrFamilyCategories, and the fallback "remote-jobs", needs
// a row here, or its board's name would end after "We Work Remotely: ".
constexpr Pair wwrCategories[] = {{"remote-jobs", "all"},
                                  {"remote-programming-jobs", "programming"},
                                  {"remote-full-stack-programming-jobs", "full-stack programming"},
                                  {"remote-back-end-programming-jobs", "back-end programming"},
                                  {"remote-front-end-programming-jobs", "front-end programming"},
                                  {"remote-devops-sysadmin-jobs", "DevOps and sysadmin"},
                                  {"remote-design-jobs", "design"},
                                  {"remote-product-jobs", "product"},
                                  {"remote-customer-support-jobs", "customer support"},
                                  {"remote-sales-and-marketing-jobs", "sales and marketing"},
                                  {"remote-management-and-finance-jobs", "management and finance"},
                                  {"all-other-remote-jobs", "all other"}};

// A family may have several rows and families may share a category, so this is read with valuesOf,
// not valueOf. The order of rows matters when the limit cuts the list: engineering, design and
// product with a limit of three give programming, DevOps and design, and the product category is
// left out.
constexpr Pair wwrFamilyCategories[] = {{"engineering", "remote-programming-jobs"},
                                        {"engineering", "remote-devops-sysadmin-jobs"},
                                        {"data", "remote-programming-jobs"},
                                        {"design", "remote-design-jobs"},
                                        {"product", "remote-product-jobs"},
                                        {"marketing", "remote-sales-and-marketing-jobs"},
                                        {"sales", "remote-sales-and-marketing-jobs"},
                                        {"customer_support", "remote-customer-support-jobs"},
                                        {"finance_accounting", "remote-management-and-finance-jobs"},
                                        {"operations", "remote-management-and-finance-jobs"}};

// The first row with exactly this key wins; letter case counts. The view points at a string
// literal in the table, so it stays good after the call.
template <size_t N>
Text valueOf(const Pair (&table)[N], Text key) {
  for (const auto& [name, value] : table)
    if (name == key) return value;
  return {};
}

// Adds the values of every family, each once, up to `most`; one empty value when there are none.
template <size_t N>
std::vector<std::string> valuesOf(const Pair (&table)[N], const std::vector<std::string>& families, size_t most,
                                  Text none) {
  // Families are served in the order given and share one limit, so earlier ones win. For
  // engineering and data, wwrFamilyCategories gives programming and DevOps; data's programming row
  // is already there and isn't added again.
  std::vector<std::string> values;
  for (const auto& family : families)
    for (const auto& [name, value] : table)
      if (name == family && values.size() < most && std::find(values.begin(), values.end(), value) == values.end())
        values.emplace_back(value);
  // The caller loops over the result, so this one value makes it build a single unfiltered search
  // instead of none.
  if (values.empty()) values.emplace_back(none);
  return values;
}

// The country's own slug if Jobicy has one in the table, else a region that holds the country. An
// empty country or an unknown code gives an empty slug, which means a search without a place.
std::string jobicyGeo(const std::string& country) {
  if (const auto geo = valueOf(jobicyGeos, country); !geo.empty()) return std::string(geo);
  const auto name = judge::CountryName(country);
  if (name.empty()) return {};
  // The first region that has the country is taken, so the order is a choice: "europe" stands
  // before the wider "emea".
  for (const char* region : {"latam", "europe", "apac", "emea"})
    if (judge::RegionHas(region, name)) return region;
  return {};
}

// Either part may be empty. Without a query the label starts as ", Germany", and the trim takes
// the loose comma and space away.
std::string labelOf(const sites::HimalayasSearch& search) {
  const std::string label = text::squash(search.Query) + ", " + judge::TitleWords(judge::CountryName(search.Country));
  return std::string(text::trimOf(label, ", "));
}

// Joins the slugs that are set, as in "germany, data-science"; a search without filters is called
// "all".
std::string labelOf(const sites::JobicySearch& search) {
  std::vector<std::string> parts;
  for (const auto* part : {&search.Geo, &search.Industry, &search.Tag})
    if (!part->empty()) parts.push_back(*part);
  return parts.empty() ? "all" : text::join(parts, ", ");
}

// Makes at most three search texts. Words that NormalizeWorkMode takes for remote are dropped,
// since these boards list remote jobs anyway: "Remote Python Developer" becomes "Python
// Developer", and a role of nothing but such words vanishes.
std::vector<std::string> queriesOf(const std::vector<std::string>& roles) {
  std::vector<std::string> queries;
  for (const auto& role : roles) {
    std::vector<Text> words;
    for (const auto word : text::fields(role))
      if (judge::NormalizeWorkMode(word) != judge::Remote) words.push_back(word);
    std::string query = text::join(words, " ");
    // Compared after the words were dropped and without regard to case, so "Remote Go Developer"
    // and "go developer" make one query.
    const bool known =
        std::any_of(queries.begin(), queries.end(), [&](const auto& other) { return text::equalFold(other, query); });
    // The limit of three counts accepted queries, so a role that is empty, repeated, too long or
    // holds control characters doesn't use up a place.
    if (!query.empty() && !known && queries.size() < 3 && text::characters(query) <= 200 && !sites::HasControl(query))
      queries.push_back(std::move(query));
  }
  // One empty query keeps the loop in RemoteBoards going, which then searches by country alone.
  if (queries.empty()) queries.emplace_back();
  return queries;
}

// Codes are trimmed, put in small letters and kept once. The length test is the sole check here;
// whether the code means a country is left to the later lookups.
std::vector<std::string> countriesOf(const std::vector<std::string>& codes) {
  std::vector<std::string> countries;
  for (const auto& code : codes)
    if (std::string tidy = text::lower(text::trim(code));
        tidy.size() == 2 && std::find(countries.begin(), countries.end(), tidy) == countries.end())
      countries.push_back(std::move(tidy));
  // No country, or more than two, becomes a single empty one: a search not bound to a country.
  // "DE", "de " and "at" give de and at; with "fr" added there are three, so the result is one
  // empty string.
  if (countries.empty() || countries.size() > 2) countries.assign(1, "");
  return countries;
}

}  // namespace

Text WeWorkRemotelyCategory(Text slug) { return valueOf(wwrCategories, slug); }

// The slug "uk" is found in the row of "gb", whose code gives the name. A region such as "europe"
// has no row and gives an empty name.
Text jobicyCountry(Text geo) {
  for (const auto& [code, slug] : jobicyGeos)
    if (slug == geo) return judge::CountryName(code);
  return {};
}

// The limits of the helpers bound the result: six searches for Himalayas, four for Jobicy, one for
// Remote OK and three for We Work Remotely, so fourteen boards at most, in that order.
std::vector<jobs::Board> RemoteBoards(const std::vector<std::string>& roles, const std::vector<std::string>& countries,
                                      const std::vector<std::string>& families) {
  std::vector<jobs::Board> boards;
  // A board is known by source and slug. The company is just its label, so for a repeated search
  // the first label stays.
  const auto add = [&](Text source, const std::string& slug, std::string company) {
    const bool known = std::any_of(boards.begin(), boards.end(),
                                   [&](const auto& board) { return board.Source == source && board.Slug == slug; });
    if (!known) boards.push_back({std::string(source), slug, std::move(company)});
  };
  const auto queries = queriesOf(roles), homes = countriesOf(countries);
  for (const auto& country : homes) {
    for (const auto& query : queries) {
      // countriesOf gives small letters, while this search is built with the code in capitals.
      const sites::HimalayasSearch search{query, text::upper(country)};
      if (const std::string slug = search.Slug(); !slug.empty())
        add("himalayas", slug, "Himalayas: " + labelOf(search));
    }
  }
  for (const auto& country : homes) {
    for (const auto& industry : valuesOf(jobicyIndustries, families, 2, "")) {
      // Two countries without a slug of their own can fall into the same region and so make the
      // same search; add then drops the second.
      const sites::JobicySearch search{jobicyGeo(country), industry, ""};
      add("jobicy", search.Slug(), "Jobicy: " + labelOf(search));
    }
  }
  add("remoteok", "all", "Remote OK");
  // When no family has a category, the fallback is the board's whole list, labelled "all".
  for (const auto& category : valuesOf(wwrFamilyCategories, families, 3, "remote-jobs"))
    add("weworkremotely", category, "We Work Remotely: " + std::string(WeWorkRemotelyCategory(category)));
  return boards;
}

}  // namespace quillon::ats
