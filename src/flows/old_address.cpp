/*
 * Empties what a form still shows of an old address, but only once a filled-in city control names
 * a town other than the candidate's. Controls() decides that over the whole list, then clears the
 * address controls both on the page and in the list it returns. Fill() gives no result of its own;
 * it notes the ID of each control it is handed in filled_, and Controls() passes over those, so
 * that an answer given in this run isn't taken out again on a later call.
 */
#include "flows/old_address.h"

#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/text.h"
#include "browser/page_script.h"
#include "flows/scripts_internal.h"

namespace quillon::flows {

using answers::Control;
using answers::Normalize;
using forms::Filler;

namespace {

using Words = std::set<std::string_view>;

// By its label, or by the last part of its name: "about.zipCode", "address--addressLine1".
bool isCalled(const Control& control, const Words& words) {
  // The last dot or dash counts: "address--addressLine1" is cut after its second dash and leaves
  // "addressLine1". A name with neither is taken whole.
  const auto start = control.Name.find_last_of(".-");
  const std::string name = control.Name.substr(start == control.Name.npos ? 0 : start + 1);
  return words.contains(Normalize(answers::CleanLabel(control.Label))) ||
         words.contains(Normalize(answers::Humanize(name)));
}

// What belongs to one town.
bool isOfAddress(const Control& control) {
  // Compared with the whole normalized label or name, not with a part of it, so each wording needs
  // an entry of its own. No word for the town itself is among them.
  static const Words words{"cep",
                           "codigo postal",
                           "endereco",
                           "rua",
                           "logradouro",
                           "bairro",
                           "complemento",
                           "postal code",
                           "zip code",
                           "zip",
                           "address",
                           "street",
                           "county",
                           "street address",
                           "address line",
                           "address line 1",
                           "address line 2",
                           "address line 3",
                           "address line1",
                           "address line2",
                           "address line3",
                           "direccion",
                           "district",
                           "neighborhood",
                           "calle",
                           "postcode"};
  return AsksForState(control) || isCalled(control, words);
}

bool shows(const Control& control) { return !text::isBlank(control.Value); }

bool namesAnotherTown(const Filler& filler, const Control& control) {
  // An empty city control says nothing about an older draft, so it never sets off the clearing.
  if (!shows(control) || filler.Known().Describe(control).Intent != answers::IntentCity) return false;
  const std::string town = Normalize(filler.Known().ValueOf(answers::IntentCity, "").Text);
  // With no town known nothing can be called another one. The town is looked for within the
  // control's text, which may go on with a state and a country.
  return !town.empty() && !answers::HasPhrase(Normalize(control.Value), town);
}

}  // namespace

std::vector<Control> AddressWidgets::Controls(Filler& filler, std::vector<Control> found) {
  if (std::ranges::none_of(found, [&](const Control& control) { return namesAnotherTown(filler, control); }))
    return found;
  for (Control& control : found) {
    if (!shows(control) || filled_.contains(control.ID) || !isOfAddress(control)) continue;
    // The list holds what was read from the page before, so the value is emptied in both places;
    // otherwise the caller would still see the old one.
    Clear(filler, control);
    control.Value.clear();
  }
  return found;
}

std::optional<store::FieldResult> AddressWidgets::Fill(Filler&, const Control& control, const store::FieldResult&) {
  filled_.insert(control.ID);
  return std::nullopt;
}

void AddressWidgets::Clear(Filler& filler, const Control& control) {
  if (control.Kind == "select") (void)PickOption(filler, control, "");
  // Only text is typed over. A select is done with by now, and other kinds stay as they are.
  if (control.Kind != "text" && control.Kind != "textarea") return;
  if (const auto element = filler.Element(control.ID)) (void)filler.TypeInto(*element, "", control);
}

bool AsksForState(const Control& control) {
  static const Words words{"estado",   "uf",     "estado uf",      "state",
                           "province", "region", "state province", "country region"};
  return isCalled(control, words);
}

bool PickOption(Filler& filler, const Control& control, std::string_view label) {
  static const std::string script = browser::PageScript(scripts::pickOption);
  const auto element = filler.Element(control.ID);
  // A control that is gone and a script call that fails both count as no option picked.
  return element && element->Call<bool>(filler.Run.Life, script, label).value_or(false);
}

}  // namespace quillon::flows
