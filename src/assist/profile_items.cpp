// Entries of the LinkedIn profile that come straight from the candidate's own.
#include <algorithm>

#include "assist/suggestions.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "linkedin/people.h"

namespace quillon::assist {
namespace {

// The callback below writes under this name and ProfileItemsDone reads it; both must use the same
// one, or finished items would be offered again.
constexpr std::string_view itemsSet = "profile-items";

struct Item {
  std::string key;  // under which it counts as done
  linkedin::Task task;
};

// Answers the first language that isn't done, so repeated calls walk down the list: with
// Portuguese and English in the profile and "language:Portuguese" done, the next is English.
// Entries without a name are passed over.
Result<Item> language(const profile::Profile& profile, const std::vector<std::string>& done) {
  for (const profile::Language& language : profile.Languages) {
    const std::string name(text::trim(language.Name));
    std::string key = "language:" + name;
    if (name.empty() || std::ranges::find(done, key) != done.end()) continue;
    const std::string_view level = text::trim(language.Level);
    std::string hint = level.empty()
                           ? i18n::T("Choose the proficiency yourself.", "Escolha você mesmo o nível de proficiência.")
                           : i18n::Sprintf("Choose the proficiency that matches \"{}\" yourself.",
                                           "Escolha você mesmo o nível que corresponde a \"{}\".", level);
    return Item{std::move(key), {.Kind = std::string(linkedin::TaskLanguage), .Text = name, .Hint = std::move(hint)}};
  }
  return i18n::Errorf("every language in your profile is added already (or there are none)",
                      "todos os idiomas do seu perfil já foram adicionados (ou não há nenhum)");
}

Result<Item> itemOf(std::string_view kind, const ProfileItemInput& input, const profile::Profile& profile,
                    const std::vector<std::string>& done) {
  // The kind alone is the key unless a branch changes it, so location, open to work and internal
  // mobility each count as done once. Projects and languages add their name, since there can be
  // several.
  Item item{std::string(kind), {.Kind = std::string(kind)}};
  if (kind == linkedin::TaskProject) {
    item.task.Text = text::squash(input.Name);
    item.task.Extra = {{"description", std::string(text::trim(input.Description))}};
    item.key = "project:" + item.task.Text;
  } else if (kind == linkedin::TaskLanguage) {
    return language(profile, done);
  } else if (kind == linkedin::TaskLocation) {
    // Only the city is typed; the country is left for him to check, as the hint says.
    item.task.Text = linkedin::SplitLocation(profile.Basics.Location).City;
    if (item.task.Text.empty())
      return i18n::Errorf("add your location to your profile first", "adicione primeiro sua localização ao perfil");
    item.task.Hint = i18n::T("Pick it from LinkedIn's suggestions, and check the country.",
                             "Escolha entre as sugestões do LinkedIn e confira o país.");
  } else if (kind == linkedin::TaskOpenToWork) {
    std::vector<std::string> roles;
    // Blank roles are dropped first, so that front() is a real title. It goes into the field, and
    // the others go into the hint.
    std::ranges::remove_copy_if(profile.Preferences.TargetRoles, std::back_inserter(roles), text::isBlank);
    if (roles.empty())
      return i18n::Errorf("add the roles you're after to your profile (Preferences) first",
                          "adicione primeiro os cargos que você procura ao seu perfil (Preferências)");
    item.task.Text = roles.front();
    item.task.Hint = OpenToWorkHint(roles, profile.Preferences.Locations, profile.Preferences.WorkMode);
  } else if (kind != linkedin::TaskInternalMobility) {
    // Internal mobility needs no text and goes straight to the return below; a kind that no branch
    // knows ends here.
    return fail("unknown profile item {}", text::quoted(kind));
  }
  return item;
}

}  // namespace

// With the roles A and B, the location Lisbon and the mode "remote" it reads: Then pick the other
// titles (B), your locations (Lisbon), remote, and "Recruiters only". With nothing to list, only
// the last part remains.
std::string OpenToWorkHint(const std::vector<std::string>& roles, const std::vector<std::string>& locations,
                           std::string_view workMode) {
  std::vector<std::string> parts;
  // The first role is left out because itemOf has already made it the text of the task.
  if (roles.size() > 1)
    parts.push_back(i18n::Sprintf("the other titles ({})", "os outros cargos ({})",
                                  text::join(std::vector(roles.begin() + 1, roles.end()), ", ")));
  if (!locations.empty())
    parts.push_back(i18n::Sprintf("your locations ({})", "suas localizações ({})", text::join(locations, ", ")));
  // "any" narrows nothing down, so there is nothing to pick for it.
  if (!workMode.empty() && workMode != "any") parts.emplace_back(workMode);
  constexpr std::string_view last = "\"Recruiters only\"";
  if (parts.empty()) return i18n::Sprintf("Then pick {}.", "Depois escolha {}.", last);
  const std::string list = text::join(parts, ", ");
  return i18n::Sprintf("Then pick {}, and {}.", "Depois escolha {} e {}.", list, last);
}

// Builds the item before any step starts, so a gap in his profile is reported without touching
// LinkedIn. The callback holds its own copy of the key because it may run after this method has
// returned.
Result<LinkedInAssist> Suggestions::FillLinkedInProfileItem(std::string kind, ProfileItemInput input) {
  TRY(warnings_.CheckCleared());
  const profile::Profile profile = TRY(outside_.Profile()).Profile;
  Item item = TRY(itemOf(kind, input, profile, TRY(ProfileItemsDone())));
  return steps_.Start(
      {.Kind = "suggestion", .Key = "item:" + item.key}, std::move(item.task), nullptr,
      [this, key = item.key](const linkedin::Outcome& outcome) -> std::optional<Steps::End> {
        // Other outcomes are left to Steps and record nothing, so the item stays open.
        if (outcome.Kind != linkedin::OutcomeSubmitted) return std::nullopt;
        // From here on ProfileItemsDone lists the key, and the next call for a language moves on
        // to the one after it.
        const auto marked = outside_.Store.SetSuggestionApplied(itemsSet, key, "assist", outside_.now());
        if (marked) return Steps::End{"applied", ""};
        // The edit is on LinkedIn even so; the message says both, so that he doesn't take it for
        // lost.
        return Steps::End{"error",
                          i18n::Sprintf("Saved on LinkedIn, but couldn't record it here: {}",
                                        "Salvo no LinkedIn, mas não foi possível registrar aqui: {}", marked.error())};
      });
}

Result<std::vector<std::string>> Suggestions::ProfileItemsDone() { return AppliedKeys(outside_.Store, itemsSet); }

}  // namespace quillon::assist
