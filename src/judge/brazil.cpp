/*
 * Converts between the codes and names of Brazil's states through one table, and tidies city names
 * for display. BrazilPlace joins both into a full place. The views returned for states point into
 * that constant table, so they outlive the arguments.
 */
#include "judge/brazil.h"

#include <algorithm>
#include <map>

#include "base/text.h"
#include "judge/normalise.h"

namespace quillon::judge {
namespace {

// clang-format off
constexpr std::pair<std::string_view, std::string_view> brazilStates[] = {
    {"AC", "Acre"}, {"AL", "Alagoas"}, {"AP", "Amapá"}, {"AM", "Amazonas"}, {"BA", "Bahia"}, {"CE", "Ceará"},
    {"DF", "Distrito Federal"}, {"ES", "Espírito Santo"}, {"GO", "Goiás"}, {"MA", "Maranhão"}, {"MT", "Mato Grosso"},
    {"MS", "Mato Grosso do Sul"}, {"MG", "Minas Gerais"}, {"PA", "Pará"}, {"PB", "Paraíba"}, {"PR", "Paraná"},
    {"PE", "Pernambuco"}, {"PI", "Piauí"}, {"RJ", "Rio de Janeiro"}, {"RN", "Rio Grande do Norte"},
    {"RS", "Rio Grande do Sul"}, {"RO", "Rondônia"}, {"RR", "Roraima"}, {"SC", "Santa Catarina"}, {"SP", "São Paulo"},
    {"SE", "Sergipe"}, {"TO", "Tocantins"}};
// clang-format on

}  // namespace

std::string SolidesCityName(std::string_view name) {
  std::string city = text::squash(name);
  const std::string small = text::lower(city);
  // Only a name wholly in capitals is changed. Mixed case, small letters or a text without letters
  // come back with just their spaces tidied.
  if (small == city || text::upper(city) != city) return city;
  std::string out;
  for (const std::string_view word : text::fields(small)) {
    static constexpr std::string_view connectors[] = {"e", "da", "de", "do", "das", "dos"};
    // A connector stays small except as the first word: "SÃO JOSÉ DOS CAMPOS" gives "São José dos
    // Campos", but "DAS NEVES" gives "Das Neves".
    const bool connects =
        !out.empty() && std::find(std::begin(connectors), std::end(connectors), word) != std::end(connectors);
    if (!out.empty()) out += ' ';
    out += connects ? std::string(word) : TitleWords(word);
  }
  return out;
}

std::string_view BrazilStateName(std::string_view code) {
  code = text::trim(code);
  if (code.size() != 2) return {};
  const std::string upper = text::upper(code);
  for (const auto& [state, name] : brazilStates)
    if (state == upper) return name;
  return {};
}

// Table and argument both go through NormText, so they meet in the same form. The map is built
// once, at the first call. A code is not a name here: "PR" gives an empty result.
std::string_view BrazilStateCode(std::string_view name) {
  static const std::map<std::string, std::string_view> codes = [] {
    std::map<std::string, std::string_view> all;
    for (const auto& [code, state] : brazilStates) all.emplace(NormText(state), code);
    return all;
  }();
  const auto found = codes.find(NormText(name));
  return found == codes.end() ? std::string_view() : found->second;
}

bool IsBrazilState(std::string_view name) { return !BrazilStateCode(name).empty(); }

// A state that is no known code is passed on as it came, which is how a full name such as "Paraná"
// gets through.
std::string BrazilPlace(std::string_view city, std::string_view state) {
  const std::string_view name = BrazilStateName(state);
  return JoinPlace({SolidesCityName(city), name.empty() ? state : name, "Brazil"});
}

}  // namespace quillon::judge
