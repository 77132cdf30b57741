/*
 * Answers the page's questions about the profile, mostly by asking the service through the hooks.
 * A review reads the merged profile, sends it off and drops the gaps whose ids are on the
 * dismissed list in the store, which DismissGap extends. The default answers are worked out from
 * the profile alone. Suggesting roles and searching boards run under a short deadline and don't
 * enter the core.
 */
#include "app/profile_advice.h"

#include <algorithm>

#include "answers/for_service.h"
#include "base/text.h"
#include "pipeline/boards/titles.h"
#include "profile/answer_sheet.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {
constexpr Duration patience = 15s;  // the user waits with a half-typed word
}

Result<std::vector<profile::Gap>> ProfileAdvice::ReviewProfile() {
  return core_.Enter([&](store::Store& store) -> Result<std::vector<profile::Gap>> {
    const profile::Profile profile = answers::ForService(TRY(profiles_.Read()).Profile, {});
    const auto dismissed = TRY(store.List(sync::DismissedGapsKey));
    // The inner function gathers a missing client and a failed request into one result, so that
    // both get the same prefix below.
    auto found = [&]() -> Result<List<profile::Gap>> {
      return TRY(service_.Client())->ReviewProfile(core_.Run(), profile);
    }();
    if (!found) return i18n::Errorf("review profile: {}", "revisar o perfil: {}", found.error());
    std::vector<profile::Gap> gaps;
    for (profile::Gap& gap : *found) {
      // A dismissal is stored by id alone, so a gap that comes without one gets an id made from
      // its field and issue before the list is searched.
      if (gap.ID.empty()) gap.ID = profile::GapID(gap.Field, gap.Issue);
      if (std::ranges::find(dismissed, gap.ID) == dismissed.end()) gaps.push_back(std::move(gap));
    }
    return gaps;
  });
}

Result<void> ProfileAdvice::DismissGap(std::string id) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    const std::string_view gap = text::trim(id);
    if (gap.empty()) return fail("gap id is empty");
    return store.AddToList(sync::DismissedGapsKey, gap);
  });
}

Result<std::vector<profile::Answer>> ProfileAdvice::DefaultAnswers() {
  return core_.Enter([&](store::Store&) -> Result<std::vector<profile::Answer>> {
    return profile::DefaultAnswers(TRY(profiles_.Read()).Profile);
  });
}

std::vector<std::string> ProfileAdvice::SuggestRoles(profile::Profile profile) {
  const auto classify = [&](const Context& context, const std::vector<std::string>& titles) {
    return service_.ClassifyTitles(context, titles);
  };
  return pipeline::SuggestRoles(core_.Run().withTimeout(patience), classify, profile);
}

Result<List<tasks::PickedBoard>> ProfileAdvice::SearchBoards(std::string company) {
  // Asked separately from the search: no client gives an empty list, while a search that fails
  // gives an error.
  if (!service_.Client()) return List<tasks::PickedBoard>();
  auto found = service_.SearchBoards(core_.Run().withTimeout(patience), company);
  if (!found)
    return i18n::Errorf("couldn't search the companies right now; try again in a moment",
                        "não foi possível buscar as empresas agora; tente de novo daqui a pouco");
  return std::move(found->Boards);
}

}  // namespace quillon::app
