/*
 * Judges short résumé texts by word lists, word endings and capital letters: whether they name a
 * role, an employer, a person or a place. The tests lean on each other: a role word can be
 * overruled by IsHouse together with IsProperName, and PlaceBehind turns down a town that is
 * itself a role or a house. PlaceBehind cuts the place off the end of a line, while PiecesOf parts
 * a line at its signs but keeps a town and its state together. Nothing outlasts a call but the
 * compiled patterns.
 */
#include "service/names.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/languages.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// States as they are written behind a town: "Campinas - SP", "Austin, TX".
constexpr std::string_view states =
    "(?:AC|AL|AM|AP|BA|CE|DF|ES|GO|MA|MG|MS|MT|PA|PB|PE|PI|PR|RJ|RN|RO|RR|RS|SC|SE|SP|TO|AK|AR|AZ|CA|CO|CT|DC|DE|FL|GA|"
    "HI|IA|ID|IL|IN|KS|KY|LA|MD|ME|MI|MN|MO|NC|ND|NE|NH|NJ|NM|NV|NY|OH|OK|OR|RI|SD|TN|TX|UT|VA|VT|WA|WI|WV|WY|AB|BC|MB|"
    "NB|NL|NS|ON|QC|SK)";

// "co" is missing here because endsInForm takes it only as the last word.
constexpr std::string_view companyForms = "ltda,lda,inc,ltd,llc,gmbh,s a,s l,corp,eireli,plc,ag,kg";
bool endsInForm(const Words& words) {  // "Co. Waterford" is no company
  return words.names(companyForms) || words.text().ends_with(" co ");
}

bool isPlace(std::string_view text) { return text.size() < 60 && !judge::CountryCodes(text).empty(); }

// The name of one place and nothing more: neither "Texas Instruments" nor "Air France".
bool isPlaceName(const std::string& written) {
  // One call strips both ends: "Greater Chicago Area" is looked up as "Chicago".
  static const Pattern around(  // "Fortaleza e Região", "Greater Chicago Area"
      R"((?i)^(?:greater |grande |região metropolitana de )|(?: e região| metropolitan area| metro area| bay area| area)$)");
  const std::string text = around.replaceAll(written, "");
  const auto words = text::fields(text);
  if (words.empty() || words.size() > 4 || !isPlace(text)) return false;
  // A word is spare if the rest is a place without it: "Texas" stands without "Instruments", so
  // the whole is no place. The listed words are exempt, or "New York" could fail because of
  // "York".
  const auto spare = [&](std::string_view word, std::string_view others) {
    return isPlace(others) &&
           !Words(word).names("new,nova,city,cidade,greater,janeiro,area,region,north,south,east,west");
  };
  // The offset holds because the words are views into text, which must therefore stay unchanged up
  // to here.
  return words.size() == 1 || (!spare(words.back(), text.substr(0, size_t(words.back().data() - text.data()))) &&
                               !spare(words.front(), std::string_view(text).substr(words.front().size())));
}

}  // namespace

bool IsHouse(std::string_view text) {
  static const Pattern house(
      R"(^ (?:hospital|clinica|laboratorio|universidade|escola|colegio|banco|grupo|supermercado|instituto|faculdade|prefeitura|tribunal|construtora|escritorio|transportadora|distribuidora|incorporadora|seguradora|lar|restaurante|hotel|jornal|diario|radio|revista|gazeta|ministerio|associacao|fundacao|cooperativa|farmacia|loja|lojas|buffet|pousada|oficina|academia|creche|mercado|atacadao|lanchonete|fazenda|usina|clube|estudio|atelie|universitatsklinikum) | (?:hospital|hospitals|clinic|university|school|bank|group|laboratory|center|centre|trust|council|college|agency|partners|associates|associados|foundation|services|systems|solutions|consulting|consultoria|engenharia|tecnologia|advertising|bureau|holdings|industries|homes|stores|logistics|foods|freight|transport|distribution|motors|airlines|insurance) $)");
  // "Livraria", and "Secretaria de Educação", where a "Secretária" works
  static const Pattern shop(R"((?i)^\pL{2,}aria\b)");
  // "Portela Advogados", "Mirfield & Holt Solicitors": several of them are no role
  static const Pattern several(
      R"(^(?:\p{Lu}[\pL'’.]*,? (?:& |e |and )?)+\p{Lu}\pL*(?:ores|gados|tetos|istas|ers|tors|tants|tects|cians)$)");
  // The accent keeps "Secretária" from matching shop, and several looks for capitals, so these two
  // read the text as written and not the folded words.
  const Words words(text);
  return text::fields(text).size() > 1 &&
         (house.matches(words.text()) || endsInForm(words) || shop.matches(text) || several.matches(text));
}

bool IsCompanyForm(std::string_view text) { return text::fields(text).size() < 3 && endsInForm(Words(text)); }

int RoleIn(std::string_view text) {
  // Cut before the company form is tested: otherwise "Engineer, Serra Ltd" would count as an
  // employer and give 0.
  text = text::cut(text, ", ").before;  // behind it stands for whom, or of what
  const Words words(text);
  if (endsInForm(words)) return 0;  // an employer, whatever it makes
  // A role word loses only to a house written with capitals: "Head Start School" gives 0, "nurse
  // at Hill School" gives 2.
  if (words.names(
          "manager,gerente,director,diretor*,empregado,empregada,analyst,analista,intern,estagiari*,consultant,"
          "consultor*,"
          "coordenador*,coordinator,specialist,especialista,founder,fundador*,owner,head,lead,lider,nurse,"
          "enfermeir*,administrator,administrador*,teacher,professor*,technician,tecnic*,assistant,assistente,"
          "auxiliar,engineer,engenheir*,developer,desenvolvedor*,advogad*,member,trainee,aprendiz,apprentice,"
          "associate,officer,executive,supervisor*,encarregad*,operador*,operator,representative,representante,"
          "volunteer,voluntari*,architect,arquitet*,designer,scientist,cientista,accountant,contador*,clerk,"
          "president,presidente,partner,fellow,researcher,pesquisador*,soldado,soldier,sergeant,sargento,civilian "
          "service,military service,national service,zivildienst,wehrdienst"))
    return !IsHouse(text) || !IsProperName(text) ? 2 : 0;
  return !IsHouse(text) && !ClassifyTitle(text).Families.empty() ? 1 : 0;
}

bool SoundsLikeRole(std::string_view text) {
  // Portuguese puts the person first, so the first word is tested; English puts it last, where a
  // level such as "2" or "II" may follow.
  static const Pattern portuguese(
      R"(^ (?:sub|vice|ex)?\pL+(?:eir[oa]|dor|dora|tora?|sora?|ista|ari[oa]|nte|ogo|oga) |^ (?:sub)?chefe? )"),
      english(R"(\pL(?:er|or|ist|ian|man|woman|chef|cook|guard|aide|hand|nanny|clerk)(?: \d| i+)? $)");
  if (IsHouse(text) || text::fields(text).size() > 6) return false;
  // A comma is merely dropped, but from " of" or a bracket on everything goes: "Keeper of the
  // Tower" is tested as "Keeper".
  static const Pattern more(R"(,| (?:of|for|in|\(|-|–).*$)");
  const Words words(more.replaceAll(text, ""));
  return portuguese.matches(words.text()) || english.matches(words.text());
}

// Words of up to three letters may be small, so "Bank of America" passes and "Bank of america"
// doesn't. A text without words passes too.
bool IsProperName(std::string_view text) {
  return std::ranges::none_of(text::fields(text), [](std::string_view word) {
    return text::characters(text::trimRightOf(word, ",;:")) > 3 && text::isLower(text::decode(word).rune);
  });
}

// Works by exclusion: what is no role, place or language may be a person, and capitals are not
// asked for.
bool IsPersonsName(std::string_view text) {
  return text::fields(text).size() <= 6 && !NamesRole(text) && !isPlaceName(std::string(text)) &&
         profile::LanguageOf(text).empty();
}

Placed PlaceBehind(std::string_view line) {
  // Groups: 1 what stands before the town, 2 town and state, 3 the town, 4 the state with any
  // postcode and country. Braces are doubled for fmt.
  static const Pattern town(fmt::format(
      R"(^(?:(.*\S)\s*(?:,|\s[-–—]|\||·|\()\s*)?((\p{{Lu}}[\pL'.]*(?:[ -](?:d[aeo]s?|\p{{Lu}}[\pL'.]*)){{0,3}})\s*(?:,|/|\(|[-–])\s*({}(?: \d{{5}})?(?:,? (?:Brasil|Brazil|USA|US|EUA|Canada))?))\)?$)",
      states));
  if (const auto match = town.find(line)) {
    const std::string name((*match)[3]);
    // The state vouches for a town that no list knows. If the name is a role or a house, only the
    // state is the place and all before it stays in Rest.
    if (!NamesRole(name) && !IsHouse(name))
      return {match->has(1) ? std::string((*match)[1]) : "", std::string((*match)[2])};
    // "Hospital Santa Aurora - SP"
    return {std::string(text::trimOf(line.substr(0, size_t((*match)[4].data() - line.data())), " -–,/|·(")),
            std::string((*match)[4])};
  }
  // "Talleres Urkiola (Eibar, Spain)"
  static const Pattern bracketed(R"(^(.*\S) \((\p{Lu}[^(),]+, ([^(),]+))\)$)");
  // Only the last name is looked up, so "Spain" is enough to accept "Eibar".
  if (const auto match = bracketed.find(line); match && isPlaceName(std::string((*match)[3])))
    return {std::string((*match)[1]), std::string((*match)[2])};
  // As many names of places as stand at the end.
  static const Pattern last(R"(^(.*\S)\s*(,|\s[-–—]|\||·|\()\s*([^,|·()]+?)\)?$)");
  // Takes names from the right: with both known, "Acme, Lyon, France" gives up "France", then
  // "Lyon", and leaves "Acme" with "Lyon, France".
  Placed found{std::string(line), {}};
  while (const auto match = last.find(found.Rest)) {
    const std::string name((*match)[3]);
    if (!isPlaceName(name)) break;
    // Read before Rest is replaced below, since the groups are views into the old Rest. Only a
    // comma lets the search go on; a dash, bar or bracket closes the place.
    const bool more = (*match)[2] == ",";
    found.Place = found.Place.empty() ? name : fmt::format("{}, {}", name, found.Place);
    found.Rest = std::string((*match)[1]);
    if (!more) break;
  }
  // If even the remainder is a place, the line goes back whole, with its own signs.
  if (isPlaceName(found.Rest)) return {{}, std::string(line)};
  // "Recife/PE (Porto Digital)": a part of the town
  static const Pattern part(R"(^(.*\S) (\([^()]+\))$)");
  // The recursion ends because each call gets a line shorter by one bracket.
  if (const auto match = found.Place.empty() ? part.find(line) : std::nullopt)
    if (Placed whole = PlaceBehind((*match)[1]); !whole.Place.empty())
      return {std::move(whole.Rest), fmt::format("{} {}", whole.Place, (*match)[2])};
  return found;
}
// An empty line leaves no Rest either and gives true.
bool IsPlaceAlone(std::string_view line) { return PlaceBehind(line).Rest.empty(); }
bool NamesState(std::string_view line) {
  static const Pattern state(fmt::format(R"(^\p{{Lu}}[\pL']+(?: (?:d[aeo]s?|\p{{Lu}}[\pL']+)){{0,3}} {}$)", states));
  return state.matches(line);
}
bool EndsInPlace(std::string_view line) {
  const auto parts = text::split(line, ", ");
  // Three or four names, of which only the last must be known.
  return parts.size() > 2 && parts.size() < 5 && isPlaceName(std::string(parts.back())) &&
         line.find_first_of("0123456789.:") == line.npos && std::ranges::none_of(parts, [](std::string_view part) {
           return IsHouse(part) || NamesRole(part) || !IsProperName(part) || text::fields(part).size() > 4;
         });
}

std::vector<std::string> PiecesOf(std::string_view line) {
  std::vector<std::string> list;
  // The state must end the line or stand before another sign, so "Engineer - CA Technologies" is
  // still parted.
  static const Pattern beforeState(fmt::format(R"((\pL) [-–] ({})([ ,]*(?:$|[|·•\t]| [-–—] )))", states));
  // The added space lets a dash at the very end count as a sign; the blank piece behind it is
  // dropped below.
  std::string even = beforeState.replaceAll(fmt::format("{} ", text::trimRight(line)), [](const Match& match) {
    return fmt::format("{}{}{}{}", match[1], Joined, match[2], match[3]);
  });
  // Dashes part only with spaces on both sides, so "Full-Stack" stays whole.
  for (const std::string_view sign : {" — ", " – ", " - ", " | ", " · ", " • ", "\t"})
    even = text::replaceAll(even, sign, "\n");
  for (const std::string_view piece : text::split(even, "\n"))
    if (!text::isBlank(piece)) list.push_back(text::replaceAll(text::trim(piece), Joined, " - "));
  return list;
}

}  // namespace quillon::standins
