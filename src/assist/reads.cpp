/*
 * Runs one read on the assistant, once no long task holds Busy and no warning waits to be cleared.
 * In the window, a block that it meets is recorded as a warning; behind it, a needed sign-in stops
 * the read beforehand, and signIns_ explains errors and notes success.
 */
#include "assist/reads.h"

#include "i18n/i18n.h"

namespace quillon::assist {
namespace {
constexpr Duration limit = 180s;
}

Error Reads::explained(const Error& error) {
  // Only the read's own time limit is reworded; when the program is ending, the error stays as it
  // is.
  if (error.is(ErrDeadline) && !outside_.Run.ended())
    return i18n::Errorf("LinkedIn took too long to answer; try again in a while",
                        "o LinkedIn demorou demais para responder; tente de novo daqui a pouco")
        .error();
  return error;
}

Result<void> Reads::inWindow(const Work& work) {
  if (outside_.Busy.taken())
    return i18n::Errorf("LinkedIn is being read right now: wait for the import to finish",
                        "o LinkedIn está sendo lido agora: aguarde a importação terminar");
  TRY(warnings_.CheckCleared());
  const auto done = work(outside_.Run.withTimeout(limit), assistant_);
  // Runs on the way out, after Record below, so the page is told of the new warning too.
  const Finally told([&] { (void)steps_.Emit(); });  // the window is open now, or a warning is on record
  if (done) return {};
  if (const auto* warning = done.error().as<linkedin::BlockedError>())
    return fail(Error(warnings_.Record(warning->Kind, warning->Weekly).Message));
  return fail(explained(done.error()));
}

Result<void> Reads::behind(const Work& work) {
  if (outside_.Busy.taken())
    return i18n::Errorf("LinkedIn is being read right now: wait for it to finish",
                        "o LinkedIn está sendo lido agora: aguarde terminar");
  TRY(warnings_.CheckCleared());
  if (TRY(signIns_.Needed())) return fail(ErrSignInFirst);
  signIns_.ApplyShowWindow();
  if (const auto done = work(outside_.Run.withTimeout(limit), assistant_); !done)
    return fail(explained(signIns_.Explained(done.error())));
  signIns_.NoteRead();
  (void)signIns_.Worked();  // the read itself succeeded
  return {};
}

}  // namespace quillon::assist
