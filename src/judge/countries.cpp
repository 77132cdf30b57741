/*
 * Turns locations, postings and free text into country codes, and compares places with one
 * another. Most functions look a text up as a PlaceSet, then use closure to add the wider areas in
 * which those places lie, or members to go down into a region. CountryOf is the base for single
 * locations: PostingCountry tries it before weaker hints, and countCountries tallies its answers
 * for BoardCountries. An empty result means that the country is unknown or ambiguous.
 */
#include "judge/countries.h"

#include <bit>
#include <map>
#include <set>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "jobs/sources.h"
#include "judge/countries_internal.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/place_tables_internal.h"
#include "judge/places.h"
#include "judge/places_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// The code of the country in which all these places lie; empty if there are several.
std::string_view onlyCountry(const PlaceSet& set) {
  std::string_view code;
  bool several = false;
  eachPlace(places().closure(set), [&](int place) {
    const std::string_view found = places().code(place);
    if (found.empty()) return;
    // A second place with a code makes the answer ambiguous; the two codes aren't compared. Places
    // without a code, such as towns, have been skipped by then.
    several |= !code.empty();
    code = found;
  });
  return several ? std::string_view() : code;
}

// The country of a location whose town is unknown, but not the region behind it.
std::string_view countryOfPart(std::string_view location) {
  const auto pieces = text::splitWhere(location, [](char32_t c) { return c == U',' || c == U'(' || c == U')'; });
  // The first piece is taken to be the town, so it is left out: "Naas, Co. Kildare" is decided by
  // its second piece, and "Kildare" alone gives nothing here.
  for (size_t i = 1; i < pieces.size(); ++i)
    if (const std::string_view country = PartCountry(pieces[i]); !country.empty()) return country;
  return {};
}

}  // namespace

std::string_view PartCountry(std::string_view name) {
  static const std::map<std::string, std::string, std::less<>> countries = [] {
    std::map<std::string, std::string, std::less<>> all;
    eachEntry(countryParts, [&](std::string_view code, const auto& parts) {
      // emplace keeps the first code if a name is listed under two countries.
      for (const std::string_view part : parts) all.emplace(part, code);
    });
    return all;
  }();
  const std::string normal = NormText(name);
  // "Co. Kildare" and "County Kildare" are both looked up as "kildare". The view returned points
  // into the static map, so it stays valid after the call.
  const auto found = countries.find(text::withoutPrefix(text::withoutPrefix(normal, "co "), "county "));
  return found == countries.end() ? std::string_view() : std::string_view(found->second);
}

std::string_view CountryName(std::string_view code) {
  code = text::trim(code);
  if (code.size() != 2) return {};
  const int place = places().byCode(text::lower(code));
  return place < 0 ? std::string_view() : places().name(place);
}

std::string CountryDisplayName(std::string_view code) {
  // The spaces around both words matter: they leave a name such as "Andorra" alone, and a first
  // word keeps its capital.
  return text::replaceAll(text::replaceAll(TitleWords(CountryName(code)), " And ", " and "), " Of ", " of ");
}

std::vector<std::pair<std::string, std::string>> CountryNames() {
  std::vector<std::pair<std::string, std::string>> names;
  // This goes through spellings, not places, so a country's code comes back once for each of its
  // names.
  for (size_t i = 0; i < places().spellings().size(); ++i)
    if (const int place = places().spelled(i); places().level(place) == countryLevel && !places().code(place).empty())
      names.emplace_back(places().spellings()[i], places().code(place));
  return names;
}

std::string CountryOf(std::string_view location) {
  location = text::trim(location);
  // Some people write a postal code behind their town: "Chicago, IL 60616", "Sheffield S6 3HT".
  static const Pattern american(R"(^(.*, ?[A-Z]{2}) \d{5}(?:-\d{4})?$)"),
      british(R"(\b[A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2}$)");
  // The last character chooses which pattern is tried. "Chicago, IL 60616" ends in a digit, so it
  // is cut to "Chicago, IL" and looked up again; that text ends in a letter, so the call can't
  // repeat itself further. A British postcode settles the country without looking at the town.
  if (const char last = location.empty() ? ' ' : location.back(); last >= '0' && last <= '9') {
    if (const auto town = american.find(location)) return CountryOf((*town)[1]);
  } else if (last >= 'A' && last <= 'Z' && british.matches(location)) {
    return "gb";
  }
  // Counties are tried only when no place is recognised. A recognised place that could be in
  // several countries stays undecided.
  const PlaceSet direct = places().direct(location);
  return std::string(direct.none() ? countryOfPart(location) : onlyCountry(direct));
}

namespace {

// Whether a posting is written in Brazilian Portuguese. It must contain at least two words that are only used there.
bool isBrazilian(std::string_view text) {
  // This bit is a veto: one word used in other Portuguese-speaking countries outweighs any number
  // of Brazilian ones. It lies apart from the bits of the word groups and from the 1024 for "R$".
  constexpr uint32_t elsewhere = 1u << 31;
  static const Phrases words{
      {1, {"voce", "voces"}},
      {2, {"planejar", "planejamento", "planejamos", "planeja"}},
      {4, {"gerenciar", "gerenciamento", "gerenciando", "monitoramento"}},
      {8, {"treinamento", "treinamentos"}},
      {16, {"vale refeicao", "vale transporte", "vale alimentacao", "vale cultura", "plano odontologico"}},
      {32, {"clt", "carteira assinada", "cnpj", "pj"}},
      {64, {"plano de saude", "ensino medio", "banco de dados"}},
      {128, {"desenvolvedor", "desenvolvedora", "desenvolvedores"}},
      {256, {"contato", "caminhao", "caminhoes", "onibus"}},
      {512, {"brasil", "brasileiro", "brasileira", "brasileiros", "brasileiras", "com br"}},
      {elsewhere,
       {"equipa", "equipas", "utilizador", "utilizadores", "planeamento", "telemovel", "portugal", "lisboa", "angola",
        "mocambique", "recibos verdes", "subsidio de alimentacao", "subsidio de refeicao"}},
  };
  // Each group sets one bit, however many of its words occur. "CLT" and "desenvolvedor" give 32 |
  // 128, two bits, which is enough; "voce" and "voces" together give one, which isn't. "R$" is
  // looked for in the text as written, not in its normalised form.
  const uint32_t found = words.in(NormText(text)) | (text::contains(text, "R$") ? 1024 : 0);
  return !(found & elsewhere) && std::popcount(found) >= 2;
}

}  // namespace

std::string PostingCountry(const jobs::Job& job) {
  // A location that names a place ends the search even when its country is unclear. Otherwise a
  // currency or the language could give one country to a posting that names several.
  if (std::string named = CountryOf(job.Location); !named.empty() || NamesPlace(job.Location)) return named;
  if (const jobs::Source* const source = jobs::FindSource(job.Source); source && !source->Country.empty())
    return std::string(source->Country);
  // Countries is returned whole as the code, so a currency marked OnlyAtHome must list exactly one
  // country. FindCurrency expects capitals, hence the upper.
  if (job.Pay)
    if (const Currency* const paid = FindCurrency(text::upper(text::trim(job.Pay->Currency)));
        paid && paid->Is(Currency::OnlyAtHome))
      return std::string(paid->Countries);
  // The apply address is searched as well, since "com br" is among the Brazilian phrases. It
  // shares a group with "brasil", so both together count as one hint.
  return isBrazilian(fmt::format("{}\n{}", job.DescriptionText, job.ApplyURL)) ? "br" : "";
}

std::string CountryNamed(std::string_view name) {
  const std::string normal = NormText(name);
  std::string_view code;
  // Looks for spellings that end with the last word: in "united kingdom" that word runs from 7 to
  // 14. Shorter spellings may end there too, so the callback accepts one only if it equals the
  // whole text.
  places().spellingsEndingAt(normal, normal.rfind(' ') == normal.npos ? 0 : normal.rfind(' ') + 1, normal.size(),
                             [&](size_t spelling) {
                               const int place = places().spelled(spelling);
                               if (places().spellings()[spelling] == normal && places().level(place) == countryLevel)
                                 code = places().code(place);
                             });
  return std::string(code);
}
std::string TextCountry(std::string_view text) { return std::string(onlyCountry(places().inTitle(text))); }

std::vector<std::string> CountryCodes(std::string_view text) {
  const PlaceSet direct = places().direct(text);
  PlaceSet covered = places().closure(direct);
  // Members are added for the places that the text itself names, not for the wider areas in the
  // closure, whose members would then be pulled in too.
  eachPlace(direct, [&](int place) { covered |= places().members(place); });
  // The set sorts the codes and drops duplicates.
  std::set<std::string_view> codes;
  eachPlace(covered, [&](int place) {
    if (!places().code(place).empty()) codes.insert(places().code(place));
  });
  return {codes.begin(), codes.end()};
}

bool NamesPartOfCountry(std::string_view text) {
  static const int brazil = places().find("brazil"), kingdom = places().find("united kingdom");
  static const Phrases parts{"england", "scotland", "wales", "northern ireland", "inglaterra", "escocia"};
  static const Phrases whole{"brazil", "brasil", "bresil", "brasilien", "brasile", "brazilie", "brazylia"};
  const PlaceSet named = places().named(text, 4);
  const std::string normal = NormText(text);
  // The two countries are tested in opposite ways. Brazil counts as a part unless one of the
  // country's own names is in the text, so "Olinda" does and "Olinda, Brazil" doesn't. The United
  // Kingdom counts only when one of the listed parts is named.
  return (named.test(size_t(brazil)) && !whole.in(normal)) || (named.test(size_t(kingdom)) && parts.in(normal));
}

std::optional<bool> LivesIn(std::string_view home, std::string_view text) {
  PlaceSet named = places().inTitle(text);
  // The loop runs over a copy because `named` shrinks inside it. Each place removes the wider
  // areas around it, but not itself.
  eachPlace(PlaceSet(named), [&](int place) {  // "Recife, Brazil" is one place
    named &= ~places().closure(PlaceSet().set(size_t(place))).reset(size_t(place));
  });
  if (named.count() != 1) return std::nullopt;
  const PlaceSet direct = places().direct(home), around = places().closure(direct);
  // Home lies in the named place, or is that place. If the text names just a part, such as
  // "Scotland", only the country is known to agree, so the answer stays open.
  if ((around & named).any()) return NamesPartOfCountry(text) ? std::nullopt : std::optional(true);
  bool town = false, near = false;  // "Grande São Paulo" includes towns such as Guarulhos
  eachPlace(direct, [&](int place) {
    town |= places().level(place) == 0;
    const int area = places().metro(place);
    eachPlace(named, [&](int other) { near |= area >= 0 && places().metro(other) == area; });
  });
  if (near) return std::nullopt;
  // A home that is wider than the named place can't decide: somebody in "Brazil" may live in
  // Recife. A home that isn't recognised decides nothing either. A known town elsewhere, outside
  // the same metropolitan area, gives a firm no.
  if (direct.none() || (!town && (places().closure(named) & direct).any())) return std::nullopt;
  return false;
}

Within PlacesWithin(std::string_view text, const std::vector<std::string>& given) {
  const PlaceSet named = places().inTitle(text);
  if (named.none()) return {};
  PlaceSet allowed;
  for (const std::string& place : given) {
    // "Austin, TX, USA" means Austin and Texas, but not the whole country.
    const PlaceSet direct = places().direct(place);
    PlaceSet wider;
    // The wider areas of all places in one entry are gathered before any is removed, so the order
    // within the entry doesn't matter. Entries don't narrow each other: "USA" as an entry of its
    // own still allows the whole country.
    eachPlace(direct, [&](int one) { wider |= places().closure(PlaceSet().set(size_t(one))).reset(size_t(one)); });
    allowed |= direct & ~wider;
  }
  const PlaceSet around = places().closure(allowed);
  bool inside = true, near = true;
  eachPlace(named, [&](int place) {
    // Either direction will do: the named place is, or contains, an allowed one, or it lies within
    // one. With "Austin" allowed, "USA" passes by the first test; with "USA" allowed, "Austin"
    // passes by the second.
    if (around.test(size_t(place)) || (places().closure(PlaceSet().set(size_t(place))) & allowed).any()) return;
    inside = false;
    const int area = places().metro(place);
    // Every place outside must have a metropolitan area that is among the allowed places or around
    // them; a single one without it makes this false.
    near &= area >= 0 && around.test(size_t(area));
  });
  // `near` starts as true and stays so when nothing lies outside, so it is reported only when
  // `inside` failed.
  return {true, inside, !inside && near};
}

CountryCounts countCountries(const std::vector<std::string>& locations) {
  CountryCounts counts;
  std::map<std::string, int> byCode;
  for (const std::string& location : locations) {
    // A set for each location keeps "Berlin; Munich" from counting Germany twice. A location in
    // two countries adds to both, but only once to Located, so the counts may sum to more than
    // Located.
    std::set<std::string> codes;
    for (const std::string_view piece : text::splitWhere(location, [](char32_t c) { return c == U';' || c == U'|'; }))
      if (std::string code = CountryOf(piece); !code.empty()) codes.insert(std::move(code));
    for (const std::string& code : codes) ++byCode[code];
    counts.Located += !codes.empty();
  }
  for (const auto& [code, count] : byCode) counts.Codes.emplace_back(count, code);
  // The map yields codes in alphabetical order, and the stable sort keeps that order among equal
  // counts.
  std::stable_sort(counts.Codes.begin(), counts.Codes.end(),
                   [](const auto& a, const auto& b) { return a.first > b.first; });
  return counts;
}

std::vector<std::string> BoardCountries(const std::vector<std::string>& locations) {
  const auto [located, codes] = countCountries(locations);
  std::vector<std::string> out;
  // A country needs two locations and either 5% of the located ones or ten. Of 100 located, 5 are
  // enough; of 300, 10 are, although 5% would be 15. The sort by count makes the limit of 8 keep
  // the most frequent.
  for (const auto& [count, code] : codes)
    if (out.size() < 8 && count >= 2 && (count * 100 >= located * 5 || count >= 10)) out.push_back(code);
  return out;
}

std::vector<std::string> ProfileCountries(const profile::Profile& profile) {
  std::vector<std::string> out;
  // Codes keep the order of the candidate's locations, and a repeated code stays at its first
  // position. Home is used only if none of these locations gives a code, as when they are empty or
  // unknown.
  for (const std::string& location : profile.Preferences.Locations)
    for (std::string& code : CountryCodes(location))
      if (std::find(out.begin(), out.end(), code) == out.end()) out.push_back(std::move(code));
  return out.empty() ? CountryCodes(profile.Basics.Location) : out;
}

bool ProfileRemote(const profile::Profile& profile) {
  const auto& locations = profile.Preferences.Locations;
  return NormalizeWorkMode(profile.Preferences.WorkMode) == Remote ||
         std::any_of(locations.begin(), locations.end(),
                     [](const auto& location) { return NormalizeWorkMode(location) == Remote; });
}

}  // namespace quillon::judge
