// Sólides asks for the state beside the town, and profiles often name the town alone.
#include "answers/wording.h"
#include "base/text.h"
#include "flows/old_address.h"
#include "flows/solides/solides_internal.h"

namespace quillon::flows {

namespace {

using answers::Normalize;

struct State {
  std::string_view Code, Name, Towns;  // the largest ones, but for names that several states have
};
constexpr State states[] = {
    {"AC", "Acre", "rio branco"},
    {"AL", "Alagoas", "maceio, arapiraca"},
    {"AP", "Amapá", "macapa"},
    {"AM", "Amazonas", "manaus"},
    {"BA", "Bahia", "salvador, feira de santana, vitoria da conquista, camacari, itabuna, juazeiro, ilheus"},
    {"CE", "Ceará", "fortaleza, caucaia, juazeiro do norte, maracanau, sobral"},
    {"DF", "Distrito Federal", "brasilia"},
    {"ES", "Espírito Santo", "vitoria, serra, vila velha, cariacica"},
    {"GO", "Goiás", "goiania, aparecida de goiania, anapolis"},
    {"MA", "Maranhão", "sao luis, imperatriz"},
    {"MT", "Mato Grosso", "cuiaba, varzea grande, rondonopolis"},
    {"MS", "Mato Grosso do Sul", "campo grande, dourados"},
    {"MG", "Minas Gerais",
     "belo horizonte, uberlandia, contagem, juiz de fora, betim, montes claros, ribeirao das neves, uberaba, "
     "governador valadares, ipatinga, sete lagoas, divinopolis, pocos de caldas, itajuba"},
    {"PA", "Pará", "belem, ananindeua, santarem, maraba"},
    {"PB", "Paraíba", "joao pessoa, campina grande"},
    {"PR", "Paraná", "curitiba, londrina, maringa, ponta grossa, cascavel, sao jose dos pinhais, foz do iguacu"},
    {"PE", "Pernambuco", "recife, jaboatao dos guararapes, olinda, caruaru, petrolina"},
    {"PI", "Piauí", "teresina"},
    {"RJ", "Rio de Janeiro",
     "rio de janeiro, sao goncalo, duque de caxias, nova iguacu, niteroi, campos dos goytacazes, petropolis, "
     "volta redonda, macae"},
    {"RN", "Rio Grande do Norte", "natal, mossoro, parnamirim"},
    {"RS", "Rio Grande do Sul",
     "porto alegre, caxias do sul, canoas, pelotas, gravatai, novo hamburgo, sao leopoldo, passo fundo"},
    {"RO", "Rondônia", "porto velho, ji parana"},
    {"RR", "Roraima", "boa vista"},
    {"SC", "Santa Catarina", "florianopolis, joinville, blumenau, chapeco, itajai, criciuma, jaragua do sul"},
    {"SP", "São Paulo",
     "sao paulo, guarulhos, campinas, sao bernardo do campo, santo andre, osasco, sao jose dos campos, "
     "ribeirao preto, sorocaba, santos, maua, sao jose do rio preto, mogi das cruzes, diadema, jundiai, piracicaba, "
     "carapicuiba, bauru, barueri, sao carlos, sao caetano do sul"},
    {"SE", "Sergipe", "aracaju"},
    {"TO", "Tocantins", "palmas"}};

// The state of "Belo Horizonte", of "Itabira, MG" and of "Itabira, Minas Gerais, Brasil"; null when it isn't sure.
const State* stateOf(std::string_view place) {
  std::vector<std::string> parts;
  for (const auto part : text::splitWhere(place, [](char32_t c) { return c == ',' || c == '-' || c == '/'; }))
    if (std::string normal = Normalize(part); !normal.empty()) parts.push_back(std::move(normal));
  if (parts.empty()) return nullptr;
  for (size_t i = 1; i < parts.size(); ++i)  // the first one is the town
    for (const State& state : states)
      if (parts[i] == Normalize(state.Code) || parts[i] == Normalize(state.Name)) return &state;
  for (const State& state : states)
    for (const auto town : text::split(state.Towns, ", "))
      if (parts[0] == town) return &state;
  return nullptr;
}

}  // namespace

std::optional<store::FieldResult> fillSolidesState(forms::Filler& filler, const answers::Control& control,
                                                   const store::FieldResult& field) {
  const State* state = stateOf(filler.Known().Profile().Basics.Location);
  if (!state) return std::nullopt;
  for (const answers::Option& option : control.Options) {
    const std::string label = Normalize(option.Label);
    if (label != Normalize(state->Name) && label != Normalize(state->Code)) continue;
    if (PickOption(filler, control, text::trim(option.Label)))
      return forms::Filler::Filled(field, option.Label, "profile");
  }
  return std::nullopt;
}

}  // namespace quillon::flows
