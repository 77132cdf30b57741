/*
 * Brings jobs from the LinkedIn window into the pipeline: a page of search cards at once, the next
 * waiting posting opened in the window, or the posting now on show. Reads go through
 * reads_.InWindow, and their results are copied into the pipeline's own types. The calls share
 * last_, which spaces out openings, and tried_, the jobs to skip for now. Both are guarded by
 * mutex_, which is never held during a window or pipeline call.
 */
#include "assist/found_jobs.h"

#include "assist/outreach.h"
#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "sites/postings.h"

namespace quillon::assist {
namespace {

using linkedin::Assistant;
using linkedin::JobPosting;

// Counted from the start of the last accepted opening, not from its end.
constexpr Duration openGap = 2s;

pipeline::LinkedInPosting handedOver(const JobPosting& posting) {
  return {.JobID = posting.JobID,
          .Title = posting.Title,
          .Company = posting.Company,
          .Location = posting.Location,
          .Description = posting.Description,
          .ApplyURL = posting.ApplyURL,
          .EasyApply = posting.EasyApply};
}

// Without an upgrade the result is wholly empty, even the apply fields, so AddLinkedInJob fills
// those in itself.
LinkedInJobResult resultOf(const JobPosting& posting, const std::optional<pipeline::LinkedInUpgrade>& upgrade) {
  if (!upgrade) return {};
  return {.Result = upgrade->Result, .EasyApply = posting.EasyApply, .ApplyURL = posting.ApplyURL, .ATS = upgrade->ATS};
}

}  // namespace

Result<LinkedInJobsImport> FoundJobs::ImportLinkedInJobs() {
  pipeline::Service* pipeline = TRY(outside_.Pipeline());
  const linkedin::JobSearch search = TRY(
      reads_.InWindow([](const Context& context, Assistant& assistant) { return assistant.ReadJobSearch(context); }));
  // An empty page has two meanings, and this one must be tested first: 0 cards with 25 not loaded
  // asks for a scroll, while 0 and 0 means nothing was recognised.
  if (search.Cards.empty() && search.NotLoaded > 0)
    return i18n::Errorf("LinkedIn hasn't shown these results yet: scroll the list a little, then import again",
                        "o LinkedIn ainda não mostrou estes resultados: role um pouco a lista e importe de novo");
  if (search.Cards.empty())
    return i18n::Errorf("couldn't find any job on this page; LinkedIn may have changed it",
                        "não encontramos nenhuma vaga nesta página; o LinkedIn pode ter mudado a página");
  std::vector<pipeline::LinkedInCard> cards;
  for (const linkedin::JobCard& card : search.Cards)
    cards.push_back({.JobID = card.JobID,
                     .Title = card.Title,
                     .Company = card.Company,
                     .Location = card.Location,
                     .WorkMode = card.WorkMode,
                     .EasyApply = card.EasyApply,
                     .PostedAt = card.PostedAt});
  LinkedInJobsImport result{TRY(pipeline->ImportLinkedInJobs(outside_.Run, cards))};
  // A page that loaded in part is still imported, and the caller learns how many cards were left
  // out.
  result.NotLoaded = search.NotLoaded;
  std::lock_guard lock(mutex_);
  // After a successful import, jobs passed over earlier may be offered again; a failed one returns
  // before this and leaves the list alone.
  tried_.clear();
  return result;
}

Result<int64_t> FoundJobs::LinkedInJobsWaiting() { return TRY(outside_.Pipeline())->LinkedInWaiting(outside_.Run); }

// Takes mutex_ itself, so callers must not hold it. The id is the pipeline's own, not LinkedIn's
// JobID.
void FoundJobs::passOver(const std::string& id) {
  std::lock_guard lock(mutex_);
  tried_.push_back(id);
}

Result<LinkedInOpenNext> FoundJobs::LinkedInOpenNextJob() {
  pipeline::Service* pipeline = TRY(outside_.Pipeline());
  std::vector<std::string> tried;
  {
    std::lock_guard lock(mutex_);
    const Time now = outside_.now();
    // A second call 1 second after the last is refused, and the refusal doesn't extend the wait.
    // If the clock was set back, now is before last_ and the call goes through, instead of being
    // blocked until the clock catches up.
    if (last_ && now >= *last_ && now - *last_ < openGap)
      return i18n::Errorf("one posting at a time: wait a moment", "uma vaga de cada vez: aguarde um instante");
    // Set before the work begins, so an attempt that fails later counts towards the gap too.
    last_ = now;
    // A copy lets the lock go before the slow calls below.
    tried = tried_;
  }
  auto next = TRY(pipeline->NextLinkedInJob(outside_.Run, tried));
  if (!next && !tried.empty()) {  // every one was tried: from the beginning
    {
      std::lock_guard lock(mutex_);
      tried_.clear();
    }
    next = TRY(pipeline->NextLinkedInJob(outside_.Run, {}));
  }
  // Nothing is waiting even with no job skipped, which is an empty result and not an error.
  if (!next) return LinkedInOpenNext();

  bool gone = false;
  const auto posting = reads_.InWindow([&](const Context& context, Assistant& assistant) {
    auto read = assistant.OpenJob(context, next->JobID);
    const auto* warning = read ? nullptr : read.error().as<linkedin::BlockedError>();
    // Other kinds of warning leave this false and are handled as ordinary failures below.
    gone = warning && warning->Kind == linkedin::WarningUnavailable;
    return read;
  });
  if (gone) {
    // When the delete reports that it removed nothing, the job is passed over, so the next call
    // doesn't pick it straight away again.
    if (!TRY(outside_.Store.DeleteAwaitingLinkedIn(next->ID))) passOver(next->ID);
    outside_.Emit("jobs:changed", "{}");
    return i18n::Errorf("LinkedIn has removed this posting, so it's off your list; Open next goes on to the next job",
                        "o LinkedIn removeu esta vaga, então ela saiu da sua lista; Abrir a próxima segue para a vaga "
                        "seguinte");
  }
  if (!posting) {
    // A pause and the program's end are no fault of this posting, and neither is a window that is busy.
    if (warnings_.CheckCleared() && !outside_.Run.ended() && !posting.error().is(linkedin::ErrWindowBusy))
      passOver(next->ID);
    return fail(posting.error());
  }
  // Checked before the upgrade, since the text read belongs to a different job than the one
  // chosen.
  if (posting->JobID != next->JobID) {
    passOver(next->ID);
    return i18n::Errorf("LinkedIn showed another posting instead of this one; Open next goes on to the next job",
                        "o LinkedIn mostrou outra vaga no lugar desta; Abrir a próxima segue para a vaga seguinte");
  }
  const auto upgrade = pipeline->UpgradeLinkedInJob(outside_.Run, handedOver(*posting), false);
  // There are three outcomes: an error, no upgrade, and an upgrade. The first two both pass the
  // job over, but only the error is returned as a failure; no upgrade gives a successful result
  // with an empty Job.
  if (!upgrade || !*upgrade) passOver(next->ID);
  if (!upgrade) return fail(upgrade.error());
  LinkedInOpenNext result{.Job = resultOf(*posting, *upgrade), .Filtered = *upgrade && (*upgrade)->Filtered};
  result.Waiting = TRY(pipeline->LinkedInWaiting(outside_.Run));
  return result;
}

Result<LinkedInJobResult> FoundJobs::AddLinkedInJob() {
  pipeline::Service* pipeline = TRY(outside_.Pipeline());
  // Filled inside the window callback, which returns only the posting, so both are read in the
  // same turn. A poster that can't be read becomes an empty one and doesn't stop the job from
  // being added.
  linkedin::JobPoster poster;
  const JobPosting posting =
      TRY(reads_.InWindow([&](const Context& context, Assistant& assistant) -> Result<JobPosting> {
        auto posting = TRY(assistant.ReadJob(context));
        poster = assistant.ReadJobPoster(context).value_or(linkedin::JobPoster());  // most postings name nobody
        return posting;
      }));
  const auto upgrade = TRY(pipeline->UpgradeLinkedInJob(outside_.Run, handedOver(posting), true));
  LinkedInJobResult result = resultOf(posting, upgrade);
  // The pipeline had nothing to upgrade, so the posting is added like a job entered by hand. Names
  // and location are clipped to mostName, but the description stays whole.
  if (!upgrade) {
    result.EasyApply = posting.EasyApply;
    result.ApplyURL = posting.ApplyURL;
    pipeline::ManualJobInput input{.Title = Clipped(posting.Title, mostName),
                                   .Company = Clipped(posting.Company, mostName),
                                   .URL = posting.URL,
                                   .Location = Clipped(posting.Location, mostName),
                                   .Description = posting.Description};
    if (posting.EasyApply) {
      input.Description.insert(0, pipeline::EasyApplyNote);
    } else if (!posting.ApplyURL.empty()) {
      // An outside application link replaces the LinkedIn address, and the ATS is named only if
      // that link resolves to a known board.
      input.URL = posting.ApplyURL;
      if (const auto board = sites::ResolveURL(posting.ApplyURL)) result.ATS = board->Source;
    }
    // Must come before the note below, which needs the new job's ID.
    result.Result = TRY(pipeline->AddManualJob(outside_.Run, input));
    (void)pipeline->NoteLinkedInJob(outside_.Run, posting.JobID, result.Result.Job.ID);  // only spares a second look
  }
  // Comes last because the poster is saved under the job's ID, whichever branch supplied it.
  result.Poster = savePoster(result.Result.Job.ID, poster);
  return result;
}

std::optional<store::JobPoster> FoundJobs::savePoster(const std::string& jobID,
                                                      const linkedin::JobPoster& found) const {
  // Spaces are squashed before clipping so they don't use up the limit. The address isn't clipped,
  // as a cut link would lead elsewhere.
  store::JobPoster poster{.Name = Clipped(text::squash(found.Name), mostName),
                          .Headline = Clipped(text::squash(found.Headline), mostHeadline),
                          .ProfileURL = found.ProfileURL,
                          .CapturedAt = outside_.now()};
  // A poster needs a job, a name and an address that passes the LinkedIn check; otherwise nothing
  // is stored.
  if (jobID.empty() || poster.Name.empty() || poster.ProfileURL.empty() || !CheckLinkedInURL(poster.ProfileURL))
    return std::nullopt;
  // A failed save is only logged: the job is already in the pipeline, so the caller gets it
  // without a poster.
  if (const auto saved = outside_.Store.SaveJobPoster(jobID, poster); !saved) {
    log::error("save the job's poster: {}", saved.error());
    return std::nullopt;
  }
  return poster;
}

}  // namespace quillon::assist
