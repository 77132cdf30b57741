/*
 * These tests pin down how free text about places becomes places, states, countries, filter
 * reasons and search terms. Most are tables: a row holds the input and the exact result, a loop
 * runs the function under test, and the input is streamed into the message so that a failed row
 * can be found. Place sets are flattened to one string by a helper, so a row compares plain text.
 * The cases change no shared state, yet they lean on the same place data behind places(), so a new
 * town or alias there can shift rows in several tests at once.
 */
#include "judge/places.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "judge/countries.h"
#include "judge/locations_internal.h"
#include "judge/places_internal.h"
#include "judge/search.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Joins the names in the order in which eachPlace visits them. The expected lists are therefore
// alphabetical, not in the order of the text: "Toronto, ON" gives "canada, ontario, toronto". An
// empty set gives an empty string.
std::string names(const PlaceSet& set) {
  std::vector<std::string> out;
  eachPlace(set, [&](int place) { out.push_back(places().name(place)); });
  return text::join(out, ", ");
}

// direct() yields what the text itself names, and a recognised American or Canadian state brings
// its country along: "Austin, TX" gives three places, while "Berlin, DE" gives one. How much two
// letters prove depends on what stands before them. "Portland OR" works without a comma,
// "Springfield IL" doesn't, and "Springfield, IL" yields the state and country without the town.
TEST(Places, Locations) {
  // Rows come in pairs that differ in one detail, so change them together: "Toronto, ON" against
  // "Toronto, on site", or "Seattle, WA" against "Perth, WA", where the Australian reading must
  // not add Washington. The last two rows are the empty text and bytes that can't occur in UTF-8;
  // both must give an empty set.
  for (const auto& [text, expected] : std::vector<std::pair<std::string, std::string>>{
           {"São Paulo, SP", "sao paulo"},
           {"Remote - EMEA", "emea"},
           {"Austin, TX", "austin, texas, united states"},
           {"Austin, tx 78701", "austin, texas, united states"},
           {"Toronto, ON", "canada, ontario, toronto"},
           {"Toronto, on site", "toronto"},
           {"Seattle, WA", "seattle, united states, washington"},
           {"Perth, WA", "perth"},
           {"Portland OR", "oregon, portland, united states"},
           {"Springfield IL", ""},
           {"Springfield, IL", "illinois, united states"},
           {"Boston MA", "boston, massachusetts, united states"},
           {"New York City", "new york"},
           {"Mexico City, Mexico", "mexico, mexico city"},
           {"Brooklyn, NY", "brooklyn, new york, united states"},
           {"South San Francisco", "south san francisco"},
           {"San Francisco Bay Area", "bay area"},
           {"Beth Israel Hospital", ""},
           {"GBR / usa", "united kingdom, united states"},
           // A code that repeats the country, or a small word, is no American state.
           {"Bogotá, CO", "bogota"},
           {"Bengaluru, KA, IN", "bengaluru"},
           {"Berlin, DE", "berlin"},
           {"Remote, in Brazil", "brazil"},
           {"São Paulo, or remote", "sao paulo"},
           {"Milan, MI, IT", "michigan, milan, united states"},
           // Brazilian cities with the names of foreign ones in theirs, or of none.
           {"Porto Velho, RO", "brazil"},
           {"Nova Lima - MG", "nova lima"},
           {"Colombo/PR", "colombo pr"},
           {"Colombo", "colombo"},
           {"Salvador, BA", "salvador"},
           {"Frisco, Texas", "frisco tx"},
           {"Maricá - RJ", "marica rj"},
           {"Remote, BR", "brazil"},
           {"San Salvador", "el salvador"},
           // Behind a town the letters mean the state, not the city that is called like it.
           {"Campinas - SP", "campinas"},
           {"Campinas/SP", "campinas"},
           {"Niterói, RJ", "niteroi"},
           {"Campinas, São Paulo, Brazil", "brazil, campinas"},
           {"São Paulo, Campinas, Brazil", "brazil, campinas, sao paulo"},
           {"São Paulo/SP", "sao paulo"},
           {"SP", "sao paulo"},
           {"Remoto - SP", "sao paulo"},
           {"Zona Sul - SP", "sao paulo"},
           {"Olímpia - SP", "brazil"},
           {"Muriaé/MG", "brazil"},
           {"Olímpia – SP", "brazil"},
           {"CURAÇÓ, SP", "brazil"},
           {"Uppsala - SE", ""},
           {"Springfield - MA", ""},
           {"", ""},
           {"\xff, \xff", ""}})
    EXPECT_EQ(names(places().direct(text)), expected) << text;
  // closure() adds the areas around a place, here the country and four larger regions. direct()
  // alone would give just "berlin".
  EXPECT_EQ(names(places().closure(places().direct("Berlin"))), "berlin, dach, emea, eu, europe, germany");
  // The metropolitan area is a place of its own in the closure, beside the country and the larger
  // regions.
  EXPECT_EQ(names(places().closure(places().direct("São Paulo"))),
            "americas, brazil, latam, sao paulo, sao paulo metro");
  EXPECT_TRUE(NamesPlace("Berlin, Germany", "germany"));
  // The text has to name the place itself. That Berlin lies in Germany, as the closure above
  // shows, doesn't count here.
  EXPECT_FALSE(NamesPlace("Berlin", "germany"));
  EXPECT_TRUE(RegionHas("latam", "chile"));
  // Being reachable through a closure isn't enough: Berlin's closure has emea, but the country
  // codes of EMEA further down include neither "de" nor "fr".
  EXPECT_FALSE(RegionHas("emea", "france"));
}

// The result is the two-letter state code. A foreign town such as Lisboa and the name of the
// country itself both give an empty text, so callers can tell "no Brazilian town" from a state.
TEST(Places, StateOfABrazilianTown) {
  for (const auto& [town, state] : std::vector<std::pair<std::string, std::string>>{{"Belo Horizonte", "MG"},
                                                                                    {"Vitória", "ES"},
                                                                                    {"Boa Vista", "RR"},
                                                                                    {"Juazeiro do Norte", "CE"},
                                                                                    {"Osasco", "SP"},
                                                                                    {"Lisboa", ""},
                                                                                    {"Brasil", ""}})
    EXPECT_EQ(BrazilStateOf(town), state) << town;
}

TEST(Places, StateAroundATown) {
  // Turns a missing state into an empty name, so that rows with and without a result can be
  // compared in the same way.
  const auto around = [](const char* country, const char* town) {
    const auto state = StateAround(country, town);
    return state ? state->Name : "";
  };
  EXPECT_EQ(around("au", "Melbourne"), "Victoria");
  EXPECT_EQ(around("de", "München"), "Bayern");
  // An addition in brackets behind the town doesn't hinder the lookup.
  EXPECT_EQ(around("de", "Lindau (Bodensee)"), "Bayern");
  EXPECT_EQ(around("br", "Campinas"), "São Paulo");
  // The country limits the search. Melbourne was found under "au" above, and under "ca" the same
  // name must find nothing.
  EXPECT_EQ(around("ca", "Melbourne"), "");
  EXPECT_EQ(around("it", "Monza"), "Monza e Brianza");
  // Part of a double name is enough when it points to one province.
  EXPECT_EQ(around("it", "Forlì"), "Forlì-Cesena");
  // Italy has both Reggio Calabria and Reggio Emilia, and the bare word must select neither of
  // them.
  EXPECT_EQ(around("it", "Reggio"), "");
  EXPECT_EQ(around("it", "Thiene"), "");
  // StateOf goes from a code to the state, where StateAround goes from a town. The two meet in the
  // same kind of record, with a Name and a Code.
  EXPECT_EQ(StateOf("it", "VI")->Name, "Vicenza");
  EXPECT_EQ(StateAround("au", "Melbourne")->Code, "VIC");
}

// Titles are read more strictly than locations, since "us" is also an ordinary word. It counts in
// brackets, but not in a title written wholly in capitals, where "US" says nothing, nor in "us
// team". A city such as Berlin needs no brackets.
TEST(Places, Titles) {
  for (const auto& [text, expected] :
       std::vector<std::pair<std::string, std::string>>{{"Senior Engineer (US)", "united states"},
                                                        {"SENIOR ENGINEER US", ""},
                                                        {"Engineer, us team", ""},
                                                        {"Engineer Berlin", "berlin"}})
    EXPECT_EQ(names(places().inTitle(text)), expected) << text;
}

TEST(Countries, OfTexts) {
  // Case and surrounding white space don't matter for a code.
  EXPECT_EQ(CountryName(" Gb "), "united kingdom");
  // The country code of the United Kingdom is "gb"; "uk" isn't accepted as one here.
  EXPECT_EQ(CountryName("uk"), "");
  EXPECT_EQ(CountryDisplayName("us"), "United States");
  EXPECT_EQ(CountryOf("London"), "gb");
  // The next rows each rest on a different clue: a state code with a ZIP code, a British postcode,
  // then the name of a county or state behind a town.
  EXPECT_EQ(CountryOf("Toledo, OH 43604"), "us");
  EXPECT_EQ(CountryOf("Sheffield S6 3HT"), "gb");
  EXPECT_EQ(CountryOf("Otley, West Yorkshire"), "gb");
  EXPECT_EQ(CountryOf("Naas, Co. Kildare"), "ie");
  EXPECT_EQ(CountryOf("Reutlingen, Baden-Württemberg"), "de");
  EXPECT_EQ(CountryOf("Nashua, New Hampshire"), "us");
  EXPECT_EQ(CountryOf("Norfolk, VA"), "us");
  EXPECT_EQ(CountryOf("Remote"), "");
  // Two countries give no single answer, so the result is as empty as for "Remote", which names
  // none.
  EXPECT_EQ(CountryOf("USA or Canada"), "");
  // Running text follows the same caution as titles: "US" in brackets counts, "us team" doesn't.
  EXPECT_EQ(TextCountry("Backend Engineer (US)"), "us");
  EXPECT_EQ(TextCountry("Backend Engineer - us team"), "");
  // The codes come in alphabetical order, and an unknown region gives an empty list rather than an
  // error.
  EXPECT_EQ(text::join(CountryCodes("LATAM"), " "), "ar bo br cl co cr do ec gt mx pa pe pr py uy ve");
  EXPECT_EQ(text::join(CountryCodes("EMEA"), " "), "ae ao eg il ke ma mz ng qa sa tr za");
  EXPECT_EQ(text::join(CountryCodes("nowhere"), " "), "");

  // Reduces the result to a pair: whether the text names a place at all, and whether that place
  // fits one of the given ones. Keeping the two apart matters, because a text without places is no
  // evidence against anybody.
  const auto within = [](std::string_view text, std::vector<std::string> places) {
    const Within found = PlacesWithin(text, places);
    return std::pair(found.Found, found.Inside);
  };
  EXPECT_EQ(within("Candidates in Germany", {"Berlin"}), std::pair(true, true));
  // Containment works in both directions: Berlin fits Germany, as Germany fits Berlin in the row
  // before.
  EXPECT_EQ(within("Candidates in Berlin", {"Germany"}), std::pair(true, true));
  EXPECT_EQ(within("Candidates in Spain", {"Germany"}), std::pair(true, false));
  // A shared country isn't enough. Chicago and Austin are both American, but neither contains the
  // other.
  EXPECT_EQ(within("Candidates in Chicago", {"Austin, TX, USA"}), std::pair(true, false));
  EXPECT_EQ(within("Any questions?", {"Germany"}), std::pair(false, false));

  // Of the 35 entries, 30 are Brazilian, three name Lisbon, one Madrid and one no place. Portugal
  // stays in the result while Spain with its single entry is left out, so one stray location
  // doesn't make a country of the board.
  std::vector<std::string> locations(30, "São Paulo");
  locations.insert(locations.end(), {"Lisbon", "Porto; Lisbon", "Lisbon", "Madrid", "Remote"});
  EXPECT_EQ(text::join(BoardCountries(locations), " "), "br pt");

  profile::Profile profile;
  profile.Basics.Location = "Curitiba, PR";
  EXPECT_EQ(text::join(ProfileCountries(profile), " "), "br");
  EXPECT_FALSE(ProfileRemote(profile));
  // Preferred locations replace the profile's own: the result changes from "br" to "pt" instead of
  // holding both. "Remote" in the list adds no country, but turns ProfileRemote on.
  profile.Preferences.Locations = {"Remote", "Lisbon"};
  EXPECT_EQ(text::join(ProfileCountries(profile), " "), "pt");
  EXPECT_TRUE(ProfileRemote(profile));
}

// The country comes from the location if that names a place. Otherwise weaker clues may decide:
// the source, the currency or the wording of the description. "Remote - LATAM" shows that even a
// region stops them, as the Brazilian text then no longer counts.
TEST(Places, CountryOfAPosting) {
  // Holds several Brazilian turns of phrase at once. The rows below with a single such word, or
  // with "equipa" as it is written in Portugal, must stay without a country.
  const std::string brazilian = "O que você traz: escrita clara. Planejamos parques eólicos.";
  struct Case {
    std::string location, source, currency, description, country;
  };
  for (const Case& test : std::vector<Case>{
           {"Campinas - SP", "lever", "", "", "br"},
           {"Remoto", "lever", "", "", ""},
           {"Remoto", "lever", "", brazilian, "br"},
           {"Remote", "gupy", "", "", "br"},
           {"Remote", "lever", "BRL", "", "br"},
           {"Remote", "lever", "USD", "", ""},
           // What the location says counts before.
           {"Lisboa", "gupy", "BRL", brazilian, "pt"},
           {"Remote - LATAM", "lever", "", brazilian, ""},
           // Portuguese isn't only written in Brazil, and one word proves nothing.
           {"Remoto", "lever", "", "Procuramos alguém para a nossa equipa. Planejamento, você, CLT.", ""},
           {"Remoto", "lever", "", "Se você gosta de dados, esta vaga é sua.", ""},
           {"Remote", "lever", "", "You will work with our Brazil team.", ""},
       }) {
    jobs::Job job{.Source = test.source, .Location = test.location, .DescriptionText = test.description};
    // Pay stays unset in rows without a currency, so they test a posting that says nothing about
    // pay rather than one with an empty currency.
    if (!test.currency.empty()) job.Pay = jobs::Compensation{.Currency = test.currency};
    EXPECT_EQ(PostingCountry(job), test.country) << test.location << " " << test.description;
  }
  // Here the address for applications lies under .br, and the description has a short Brazilian
  // phrase, while the location says nothing.
  const jobs::Job addressed{
      .Location = "Remoto", .DescriptionText = "O que você traz", .ApplyURL = "https://vagas.acme.com.br/1"};
  EXPECT_EQ(PostingCountry(addressed), "br");
}

// An empty reason means that the job passes. Otherwise the full text is compared, and it must keep
// the wording that ExplainReason in reasons.cpp can read back.
TEST(Locations, Filter) {
  struct Case {
    std::vector<std::string> preferred;
    std::string location, title, reason;
  };
  // Containment counts in both directions: "Brazil" accepts São Paulo, and "São Paulo" accepts a
  // job that just says Brazil. Preferences that name no place, such as "Remote" and a blank,
  // filter nothing. A location with several places passes if one of them fits, so "London |
  // Recife" is fine for Brazil. The title is consulted when the location is as vague as
  // "Anywhere", and then the reason quotes the title.
  for (const Case& test : std::vector<Case>{
           {{}, "Lisbon", "", ""},
           {{"Remote", " "}, "Lisbon", "", ""},
           {{"Brazil", "Xyzzyville"}, "Lisbon", "", ""},  // one place that nobody knows turns the filter off
           {{"Brazil"}, "São Paulo, SP", "", ""},
           {{"Brazil"}, "Lisbon", "", "location Lisbon is outside preferred locations"},
           {{"São Paulo"}, "Brazil", "", ""},
           {{"São Paulo"}, "Rio de Janeiro", "", "location Rio de Janeiro is outside preferred locations"},
           {{"Lisbon"}, "Europe", "", ""},
           {{"Oakland"}, "San Francisco", "", ""},  // the same metropolitan area
           {{"Brazil"}, "London; Remote", "", "location London; Remote is outside preferred locations"},
           {{"Brazil"}, "London; Multiple Locations", "", ""},
           {{"Brazil"}, "London | Recife", "", ""},
           // A region in a list counts for itself; behind a country it only says where that lies.
           {{"Brazil"}, "Remote (US, Canada, LATAM)", "", ""},
           {{"Lisbon"}, "UK, EU", "", ""},
           {{"Lisbon"}, "Remote (UK/Europe)", "", ""},
           {{"São Paulo"}, "Curitiba/PR/Brasil", "", "location Curitiba/PR/Brasil is outside preferred locations"},
           {{"Brazil"}, "Mexico, LATAM", "", "location Mexico, LATAM is outside preferred locations"},
           {{"Brazil"},
            "Anywhere",
            "Engineer (Berlin)",
            "title Engineer (Berlin) names a place outside preferred locations"},
           {{"Brazil"}, "", "Engineer", ""},
           // A state contains its cities; a town that nobody knows is none of the wanted ones.
           {{"California"}, "San Francisco", "", ""},
           {{"Ontario"}, "Toronto", "", ""},
           {{"Austin"}, "Texas", "", ""},
           {{"Austin"}, "Dallas, TX", "", "location Dallas, TX is outside preferred locations"},
           {{"Austin, TX"}, "Dallas, TX", "", "location Dallas, TX is outside preferred locations"},
           {{"Austin, TX, USA"}, "Boston, MA", "", "location Boston, MA is outside preferred locations"},
           {{"Austin, TX"}, "Austin", "", ""},
           {{"Austin, TX"}, "United States", "", ""},
           {{"Lisbon, Portugal"}, "Porto, Portugal", "", "location Porto, Portugal is outside preferred locations"},
           // The towns around a large city belong to it; how far away others of its state are, nobody knows.
           {{"Austin, TX"}, "Round Rock, TX", "", ""},
           {{"Austin, TX"}, "Waco, TX", "", ""},
           {{"Austin, TX"}, "Springfield, IL", "", "location Springfield, IL is outside preferred locations"},
           {{"Dallas"}, "Fort Worth, Texas", "", ""},
           {{"Fort Worth"}, "Dallas, TX", "", ""},
           {{"São Paulo"}, "Guarulhos - SP", "", ""},
           {{"Osasco"}, "Guarulhos, São Paulo, Brazil", "", ""},
           {{"Rio de Janeiro"}, "Niterói, RJ", "", ""},
           {{"Recife, PE"}, "Jaboatão dos Guararapes", "", ""},
           {{"Recife"}, "Olinda/PE", "", ""},
           {{"Recife"}, "Caruaru - PE", "", ""},
           {{"Recife"}, "Feira de Santana - BA", "", "location Feira de Santana - BA is outside preferred locations"},
           {{"Salvador - BA"}, "Feira de Santana, Bahia", "", ""},
           {{"Espanha", "Estados Unidos"}, "Madrid", "", ""},
           {{"Campinas - SP"}, "Campinas", "", ""},
           {{"Campinas/SP"}, "Campinas, São Paulo, Brazil", "", ""},
           {{"Campinas - SP"}, "São Paulo, Brazil", "", "location São Paulo, Brazil is outside preferred locations"},
           {{"Campinas - SP"}, "São Paulo - SP", "", "location São Paulo - SP is outside preferred locations"},
           {{"Campinas - SP"}, "Rio de Janeiro", "", "location Rio de Janeiro is outside preferred locations"},
           {{"Campinas - SP"}, "Olímpia - SP", "", ""},
           {{"Campinas - SP"}, "Salvador, BA", "", "location Salvador, BA is outside preferred locations"},
           {{"Campinas - SP"}, "Brasil", "", ""},
           {{"São Paulo"}, "Campinas/SP", "", "location Campinas/SP is outside preferred locations"},
           {{"Campinas - SP"},
            "Barra do Garças, MT",
            "",
            "location Barra do Garças, MT is outside preferred locations"},
           {{"Campinas - SP"}, "Pedra Alta do Norte, SP", "", ""},
           // Towns without a place of their own.
           {{"Salvador - BA"}, "Salvador, Bahia, Brazil", "", ""},
           {{"Salvador - BA"}, "Recife, PE", "", "location Recife, PE is outside preferred locations"},
           {{"Olímpia/SP"}, "Olímpia - SP", "", ""},
           {{"Olímpia/SP"}, "São Paulo", "", "location São Paulo is outside preferred locations"},
           {{"Bahia"}, "Salvador", "", ""},
           {{"Europa"}, "São Paulo", "", "location São Paulo is outside preferred locations"},
           {{"Brasil"}, "Franca, SP", "", ""},
           {{"Brasil"}, "França", "", "location França is outside preferred locations"},
           {{"Brazil"}, "", "Elixir/Phoenix Developer", ""},
           {{"Brazil"}, "", "Java / Jakarta EE Developer", ""}}) {
    jobs::Job job;
    job.Location = test.location;
    job.Title = test.title;
    // The unknown work mode keeps the exception for remote jobs out of this table; the next test
    // covers it.
    EXPECT_EQ(LocationFilter(test.preferred).reason(job, UnknownMode), test.reason) << test.location;
  }
}

// A remote job is bound to the country of its location, not to the city.
TEST(Locations, RemoteJobs) {
  // Takes one preference and leaves the title empty, so that a reason can come from the location
  // alone.
  const auto reason = [](std::string preferred, std::string location, std::string_view mode) {
    jobs::Job job;
    job.Location = std::move(location);
    return LocationFilter({std::move(preferred)}).reason(job, mode);
  };
  // Recife and São Paulo are different cities in one country. The same pair passes as remote work
  // and fails as hybrid work, which shows that the mode alone makes the difference.
  EXPECT_EQ(reason("Recife", "São Paulo, SP", Remote), "");
  EXPECT_EQ(reason("Recife", "São Paulo, SP", Hybrid), "location São Paulo, SP is outside preferred locations");
  // Another country stays out of reach even for a remote job.
  EXPECT_EQ(reason("Recife", "Remote - Lisbon", Remote), "location Remote - Lisbon is outside preferred locations");
  EXPECT_EQ(reason("Austin", "Denver, CO", Remote), "");
}

// Searches that mean the same are brought to one form. "Developer" becomes "engineer", words like
// "Senior" and "Remote" drop out, and the tokens are sorted, so "golang engineer" has the tokens
// "engineer" and "go". A language is cut or mapped, "pt-BR" to "pt" and "zh-HK" to "zh-tw", and an
// empty one becomes "en".
TEST(Search, Canonical) {
  struct Case {
    std::string query, location, country, language;
    // Filled by position: role words, tokens, city, state, region, country, whether the search is
    // for remote work, language. A new field in the middle would shift the rows below.
    CanonicalSearch expected;
  };
  // A region outranks the country argument: "LATAM" with "br" keeps the region and leaves the
  // country empty. For "Springfield", which doesn't settle the country itself, the argument " US "
  // does, trimmed and in lower case. Remote work is recognised in the query as well as in the
  // location.
  for (const Case& test : std::vector<Case>{
           {"Senior C# / .NET Developer",
            "Austin, TX",
            "",
            "pt-BR",
            {"c# .net engineer", {"csharp", "dotnet", "engineer"}, "austin", "", "", "us", false, "pt"}},
           {"Remote Go Developer",
            "LATAM",
            "br",
            "",
            {"golang engineer", {"engineer", "go"}, "", "", "latam", "", true, "en"}},
           {"c#x", "Portland, OR", "", "zh-HK", {"c x", {"c", "x"}, "portland", "oregon", "", "us", false, "zh-tw"}},
           {"nurse", "London, Ontario", "", "zh", {"nurse", {"nurse"}, "london", "ontario", "", "ca", false, "zh-cn"}},
           {"nurse", "London", "", "", {"nurse", {"nurse"}, "london", "", "", "gb", false, "en"}},
           {"nurse", "Springfield", " US ", "", {"nurse", {"nurse"}, "springfield", "", "", "us", false, "en"}},
           {"remoto", "Brazil", "", "", {"", {}, "", "", "", "br", true, "en"}},
           {"", "Remote", "", "", {"", {}, "", "", "", "", true, "en"}}}) {
    const CanonicalSearch got = CanonicalizeSearch(test.query, test.location, test.country, test.language);
    // The fields are written out one by one, so that a failed row shows which of them differs.
    EXPECT_EQ(got, test.expected) << test.query << " in " << test.location << ": " << got.RoleWords << "; "
                                  << text::join(got.Tokens, ",") << "; " << got.City << "; " << got.State << "; "
                                  << got.Region << "; " << got.Country << "; " << got.Lang;
  }
}

}  // namespace
}  // namespace quillon::judge
