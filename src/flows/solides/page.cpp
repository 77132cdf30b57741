/*
 * Works out the address of the curriculum form for a job, and reads what that page shows. A look
 * runs a script in the tab and gives a view; the wait repeats it after each change until there is
 * something to act on or the time is up. A look that fails gives an empty view or no errors, which
 * callers can't tell from a page that shows nothing.
 */
#include "base/text.h"
#include "browser/page_script.h"
#include "flows/scripts_internal.h"
#include "flows/solides/solides_internal.h"
#include "sites/postings.h"

namespace quillon::flows {

Result<std::string> curriculumOf(const jobs::Job& job) {
  static const Pattern source("^[a-z0-9_-]{1,40}$"), number(R"(^\d{1,19}$)");
  Query query;
  // The first link with a posting number wins, ApplyURL before URL. A source that doesn't fit the
  // pattern becomes "default".
  for (const std::string& link : {job.ApplyURL, job.URL}) {
    const auto address = Url::parse(text::trim(link));
    const std::string id = address ? sites::SolidesNumber(address->Path) : "";
    if (id.empty()) continue;
    const auto asked = address->query();
    const std::string_view from = asked.get("applicationSource");
    query.set("applicationSource", source.matches(from) ? from : "default");
    query.set("vacancyId", id);
    break;
  }
  if (query.empty() && number.matches(job.ExternalID)) {
    query.set("applicationSource", "default");
    query.set("vacancyId", job.ExternalID);
  }
  if (query.empty()) {
    const std::string& shown = text::isBlank(job.ApplyURL) ? job.URL : job.ApplyURL;
    return fail("{}: no Sólides posting id in {}", adapters::ErrFormNotFound, WithoutQuery(shown));
  }
  return fmt::format("https://perfil.vagas.solides.com.br/curriculo?{}", query.text());
}

SolidesView lookAtSolides(const forms::Run& run, const SolidesWords& words) {
  static const std::string script = browser::PageScript(scripts::solidesLook);
  return LookAt<SolidesView>(run, script, words.Next, words.Finish, solidesDone).value_or(SolidesView());
}

SolidesView awaitSolides(const forms::Run& run, const SolidesWords& words, Duration limit) {
  Time until = run.Clock->now() + limit;
  SignedOut out;
  for (;;) {
    SolidesView view = lookAtSolides(run, words);
    const Time now = run.Clock->now();
    const bool ready =
        !view.SignIn && (view.HasButton() || !view.Notice.empty() || !view.Done.empty() || view.Profiler || view.Home);
    // A sign-in page is never ready, whatever buttons it has. The view is returned when time runs
    // out as well, so callers must check what it holds.
    if (out.Stays(view.SignIn ? view.URL : "", now, until) || ready || now >= until || !run.AwaitChange()) return view;
  }
}

apply::StepErrors errorsOfSolides(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::solidesErrors);
  return LookAt<apply::StepErrors>(run, script).value_or(apply::StepErrors());
}

}  // namespace quillon::flows
