/*
 * Builds the table of questions about the right to work in a country, and turns his own answers to
 * them into facts for later forms. An answer for his home country may go into the profile itself;
 * others are saved by intent and by what the question was held to. The combined question about
 * working without sponsorship is split, where it can be, into the two intents that learnPermission
 * also serves.
 */
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/peoples_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/permission_internal.h"

// Where he may work, and whose help he needs for it.
namespace quillon::answers {
namespace {

std::optional<std::string_view> learnPermission(Given& given) {
  const std::string value = given.direct();
  const Polarity polarity = AnswerPolarity(value);
  if (polarity != Polarity::Yes && polarity != Polarity::No) return std::nullopt;
  // A yes or no of a single word is saved as "Yes" or "No", while "Yes, as a citizen" is kept
  // whole.
  const bool yes = polarity == Polarity::Yes, plain = text::fields(Normalize(value)).size() == 1;
  // What he says beside the yes may be the kind that another form wants.
  const std::string text = plain ? (yes ? "Yes" : "No") : value;
  const bool home = given.held.country == HomeCountry(given.profile);
  profile::Preferences& wishes = given.profile.Preferences;
  const bool stated = !text::isBlank(wishes.WorkAuthorization);
  // Two unknown countries would also compare equal, so an empty one must not count as home. Home
  // answers that fit neither case below are saved like those for other countries.
  if (!given.held.country.empty() && home) {
    // A no is no authorisation: stated in the profile it would also mean that no visa is needed.
    if (given.intent == IntentWorkAuthorization && !stated && yes) {
      wishes.WorkAuthorization = value;
      return LearnedProfile;
    }
    if (given.intent == IntentSponsorship && stated) {
      wishes.NeedsSponsorship = yes;
      // Drops the answer saved under the same key, so that it can't contradict the new flag in the
      // profile.
      given.forget(answerKey(given.intent, "", given.held));
      return LearnedProfile;
    }
  }
  // An answer tied to nothing, not even a country, can't be kept for later.
  if (given.held == Held()) return NotLearned;
  return given.save(given.intent, given.held, text);
}

std::optional<std::string_view> learnWithoutSponsorship(Given& given) {
  const Polarity polarity = AnswerPolarity(given.direct());
  if (given.held == Held()) return NotLearned;
  // One yes settles both intents: authorization "Yes" and sponsorship "No".
  if (polarity == Polarity::Yes) {
    given.save(IntentWorkAuthorization, given.held, "Yes");
    return given.save(IntentSponsorship, given.held, "No");
  }
  if (polarity != Polarity::No) return std::nullopt;
  // Who can't work there without a sponsor needs one.
  if (!given.held.country.empty()) return given.save(IntentSponsorship, given.held, "Yes");
  // Without a country the no stays under the combined intent and isn't split.
  return given.save(given.intent, given.held, "No");
}

// The intent is a template argument so that each instance has the three parameters that the choose
// field is called with.
template <const std::string_view& intent>
int chooseFor(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseRight(intent, value, options, question);
}

}  // namespace

std::vector<Subject> permissionSubjects() {
  // Designated initializers must keep the order in which Subject declares its fields.
  return {
      {.intent = IntentAuthorizedWithoutSponsorship,
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .words =
           words::authorizedWithoutSponsorship.more({.around = words::aroundRights, .other = words::asksOtherwise}),
       .value = withoutSponsorship,
       .choose = chooseFor<IntentAuthorizedWithoutSponsorship>,
       .learn = learnWithoutSponsorship},
      {.intent = IntentSponsorship,
       .key = "needs_sponsorship",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .words = words::sponsorship.more({.around = words::aroundRights, .other = words::asksOtherwise}),
       .value = [](const Asked& asked) { return permission(asked, IntentSponsorship); },
       .choose = chooseFor<IntentSponsorship>,
       .learn = learnPermission},
      {.intent = IntentWorkAuthorization,
       .key = "work_authorization",
       .holds = Holds::Country,
       .traits = trait::onlyHis,
       .words = words::workAuthorization.more({.around = words::aroundRights, .other = words::asksOtherwise}),
       .value = [](const Asked& asked) { return permission(asked, IntentWorkAuthorization); },
       .choose = chooseFor<IntentWorkAuthorization>,
       .learn = learnPermission},
      {.intent = "fact:may work in", .words = words::mayWorkIn, .tell = mayWorkIn},
      {.intent = FactWorkStatus,
       .holds = Holds::Country,
       .words =
           words::workStatus.more({.around = words::aroundRights, .own = allPeoples(), .other = words::asksOtherwise}),
       .value = workStatus},
  };
}

}  // namespace quillon::answers
