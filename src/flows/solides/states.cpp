// Sólides asks for the state beside the town, and profiles often name the town alone.
#include "answers/wording.h"
#include "base/text.h"
#include "flows/old_address.h"
#include "flows/solides/solides_internal.h"
#include "judge/brazil.h"
#include "judge/places.h"

namespace quillon::flows {

namespace {

using answers::Normalize;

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
  return judge::BrazilStateOf(parts[0]);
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
