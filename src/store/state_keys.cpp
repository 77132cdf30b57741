#include "store/state_keys.h"

#include <algorithm>

namespace quillon::store {
namespace {

constexpr StateKey keys[] = {
    // The first run, and what belongs to his profile besides its layers.
    {"profile.seen", StateOf::account},
    {"exclusions_prefilled", StateOf::account},
    {"review.dismissedGaps", StateOf::account},
    {"profile.resumeRejected", StateOf::account},
    {"onboarding.skipped.linkedin", StateOf::account},
    {"onboarding.skipped.resume", StateOf::account},
    {"onboarding.completed", StateOf::account},
    {"onboarding.step", StateOf::account},
    {"onboarding.furthestStep", StateOf::account},
    {"bank.deleted", StateOf::account},
    {"bank.lastInterviewAt", StateOf::account},
    {SettingsKey, StateOf::account},
    {"profile.resumeUndo", StateOf::person},
    {"exclusions.filledIn", StateOf::person},  // the names of his employers
    {"catchup.state", StateOf::person},

    // Applications in his name.
    {"auto.authorization", StateOf::person},
    {"auto.state", StateOf::person},
    {"auto.applyYourself", StateOf::person},
    {"inbox.skippedQuestions", StateOf::person},
    {"queue.wanted", StateOf::person},
    {"boards.picks", StateOf::person},

    // On LinkedIn he is somebody else altogether: with other contacts, numbers, limits and permissions.
    {"linkedin.importUndo", StateOf::person},
    {"linkedin.alsoNamed", StateOf::person},
    {"linkedin.signedInHere", StateOf::person},
    {"linkedin.suggestions", StateOf::person},
    {"linkedin.notes.monthly", StateOf::person},
    {"linkedin.assist.save_ok", StateOf::person},
    {"linkedin.assist.app_saves", StateOf::person},
    {"linkedin.assist.blocked", StateOf::person},
    {"linkedin.stats.autoAttempt", StateOf::person},
    {"linkedin.outreach.unconfirmed", StateOf::person},
    {"linkedin.jobs", StateOf::person},  // which of the stored jobs a posting there is
    {"linkedin.background.signIn", StateOf::person},
    {"linkedin.background.okAt", StateOf::person},
    {"linkedin.background.showWindow", StateOf::computer},

    // The stored jobs, the program and its database.
    {"pipeline.unjudged", StateOf::computer},
    {"pipeline.levels", StateOf::computer},  // by which the stored jobs were judged: he who has others looks anew
    {"titles.classifierVersion", StateOf::computer},
    {"apply.aheadSince", StateOf::computer},
    {"files.forgotten", StateOf::computer},
    {PersonKey, StateOf::computer},
    {"lease.", StateOf::computer},
    {"sync.", StateOf::computer},  // whose data these are; the sync itself changes it with them
};

}  // namespace

std::span<const StateKey> StateKeys() { return keys; }

const StateKey* FindStateKey(std::string_view name) {
  const auto* found = std::ranges::find_if(keys, [&](const StateKey& key) {
    return key.Name.ends_with('.') ? name.starts_with(key.Name) : name == key.Name;
  });
  return found == std::end(keys) ? nullptr : found;
}

}  // namespace quillon::store
