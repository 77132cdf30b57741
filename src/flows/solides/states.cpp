// Sólides asks for the state beside the town, and profiles often name the town alone.
#include "answers/wording.h"
#include "base/text.h"
#include "flows/old_address.h"
#include "flows/solides/solides_internal.h"
#include "judge/values.h"

namespace quillon::flows {

namespace {

using answers::Normalize;

// The largest towns of each state, but for names that several states have.
constexpr std::pair<std::string_view, std::string_view> towns[] = {
    {"AC", "rio branco"},
    {"AL", "maceio, arapiraca"},
    {"AP", "macapa"},
    {"AM", "manaus"},
    {"BA", "salvador, feira de santana, vitoria da conquista, camacari, itabuna, juazeiro, ilheus"},
    {"CE", "fortaleza, caucaia, juazeiro do norte, maracanau, sobral"},
    {"DF", "brasilia"},
    {"ES", "vitoria, serra, vila velha, cariacica"},
    {"GO", "goiania, aparecida de goiania, anapolis"},
    {"MA", "sao luis, imperatriz"},
    {"MT", "cuiaba, varzea grande, rondonopolis"},
    {"MS", "campo grande, dourados"},
    {"MG",
     "belo horizonte, uberlandia, contagem, juiz de fora, betim, montes claros, ribeirao das neves, uberaba, "
     "governador valadares, ipatinga, sete lagoas, divinopolis, pocos de caldas, itajuba"},
    {"PA", "belem, ananindeua, santarem, maraba"},
    {"PB", "joao pessoa, campina grande"},
    {"PR", "curitiba, londrina, maringa, ponta grossa, cascavel, sao jose dos pinhais, foz do iguacu"},
    {"PE", "recife, jaboatao dos guararapes, olinda, caruaru, petrolina"},
    {"PI", "teresina"},
    {"RJ",
     "rio de janeiro, sao goncalo, duque de caxias, nova iguacu, niteroi, campos dos goytacazes, petropolis, "
     "volta redonda, macae"},
    {"RN", "natal, mossoro, parnamirim"},
    {"RS", "porto alegre, caxias do sul, canoas, pelotas, gravatai, novo hamburgo, sao leopoldo, passo fundo"},
    {"RO", "porto velho, ji parana"},
    {"RR", "boa vista"},
    {"SC", "florianopolis, joinville, blumenau, chapeco, itajai, criciuma, jaragua do sul"},
    {"SP",
     "sao paulo, guarulhos, campinas, sao bernardo do campo, santo andre, osasco, sao jose dos campos, "
     "ribeirao preto, sorocaba, santos, maua, sao jose do rio preto, mogi das cruzes, diadema, jundiai, piracicaba, "
     "carapicuiba, bauru, barueri, sao carlos, sao caetano do sul"},
    {"SE", "aracaju"},
    {"TO", "palmas"}};

// "PR" for "pr" and for "Paraná"; empty for anything else.
std::string_view stateNamed(std::string_view text) {
  const std::string_view name = judge::BrazilStateName(text);
  return judge::BrazilStateCode(name.empty() ? text : name);
}

// The state of "Belo Horizonte", of "Itabira, MG" and of "Itabira, Minas Gerais, Brasil"; empty when it isn't sure.
std::string_view stateOf(std::string_view place) {
  auto parts = text::splitWhere(place, [](char32_t c) { return c == ',' || c == '-' || c == '/'; });
  std::erase_if(parts, [](std::string_view part) { return Normalize(part).empty(); });
  if (parts.empty()) return {};
  for (size_t i = 1; i < parts.size(); ++i)  // the first one is the town
    if (const std::string_view state = stateNamed(parts[i]); !state.empty()) return state;
  const std::string own = Normalize(parts[0]);
  for (const auto& [state, known] : towns)
    for (const std::string_view town : text::split(known, ", "))
      if (town == own) return state;
  return {};
}

}  // namespace

std::optional<store::FieldResult> fillSolidesState(forms::Filler& filler, const answers::Control& control,
                                                   const store::FieldResult& field) {
  const std::string_view state = stateOf(filler.Known().Profile().Basics.Location);
  if (state.empty()) return std::nullopt;
  for (const answers::Option& option : control.Options) {
    if (stateNamed(option.Label) != state) continue;
    if (PickOption(filler, control, text::trim(option.Label)))
      return forms::Filler::Filled(field, option.Label, "profile");
  }
  return std::nullopt;
}

}  // namespace quillon::flows
