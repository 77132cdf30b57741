/*
 * Checks that a profile exists and that the person is still the same, and keeps count of the tasks
 * used.
 */
#include "assist/outside.h"

#include "base/log.h"
#include "i18n/i18n.h"

namespace quillon::assist {

Result<Outside::Candidate> Outside::candidate() const {
  Candidate candidate = TRY(Profile());
  if (candidate.Layers.empty())
    return i18n::Errorf("no profile yet: complete onboarding first",
                        "ainda não há perfil: conclua a configuração inicial primeiro");
  return candidate;
}

// Callers remember the count before slow work: 3 then and 4 now means that somebody else has taken
// over.
Result<void> Outside::CheckPerson(int64_t before) const {
  if (*Person == before) return {};
  return i18n::Errorf("this was begun for the person whose profile was here before",
                      "isto foi iniciado para a pessoa cujo perfil estava aqui antes");
}

void Outside::recordUsage(std::string_view task) const {
  // A failure is just logged, so it doesn't cost the user his result.
  if (const auto noted = Store.AddUsage({std::string(task), now()}); !noted)
    log::error("record {} usage: {}", task, noted.error());
}

}  // namespace quillon::assist
