/*
 * Finds the reader for a job's source and wraps it with what all sources share. Both list and
 * details run the reader on a Core made for the board, then stamp the time, decode names, shorten
 * the job and work out its work mode, in that order. The Client's methods pass on to these
 * functions, which other code of the library can also call with a Core of its own.
 */
#include "ats/client.h"

#include "ats/readers_internal.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"
#include "jobs/sources.h"
#include "judge/described_mode.h"
#include "judge/markup.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

// Compares the names in any order while compiling, so a source without a reader, or a reader
// without a source, stops the build.
static_assert(std::ranges::is_permutation(readers, jobs::Sources, {}, &SourceReader::source, &jobs::Source::Name),
              "each source has a reader");

const SourceReader* readerOf(std::string_view source) {
  const auto found = std::ranges::find(readers, source, &SourceReader::source);
  return found == std::end(readers) ? nullptr : found;
}

// Some sites write a name as it stands in their pages: "Johnson &amp; Johnson" would be another company than the one
// that the user excludes, and stand so in his letter. The id was made of the name as it came, and stays.
void decodeNames(jobs::Job& job) {
  // Needs the closing semicolon: "R&amp;D" is decoded, while "R&D" stays as it is. The plain
  // search for "&" below spares most names the pattern.
  static const Pattern reference("&#?[0-9A-Za-z]+;");
  for (std::string* name : {&job.Title, &job.Company, &job.Location, &job.Department})
    if (text::contains(*name, "&") && reference.matches(*name)) *name = text::squash(judge::DecodeReferences(*name));
}

}  // namespace

// The ID is derived from the other three here, so changing one of them later would leave it out of
// step.
jobs::Job newJob(std::string_view source, std::string_view board, std::string externalID) {
  jobs::Job job;
  job.Source = source;
  job.BoardSlug = board;
  job.ExternalID = std::move(externalID);
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  return job;
}

Result<Jobs> list(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  // Cleared before anything can fail, so that a failed call doesn't leave the coverage of an
  // earlier one.
  if (listing.Coverage) *listing.Coverage = {};
  if (text::isBlank(board.Slug)) return fail("ats: board {} has no slug", text::quoted(board.Company));
  const SourceReader* reader = readerOf(board.Source);
  if (!reader) return fail("ats: unknown source {}", text::quoted(board.Source));
  Core own = core.of(board.Source, board.Slug);
  auto jobs = reader->list(own, context, board, listing);
  // Callers still test this error for ErrBoardNotFound, so the added text must not hide its cause.
  if (!jobs) return fail("{}/{}: {}", board.Source, board.Slug, jobs.error());
  const Time now = core.now();
  for (auto& job : *jobs) {
    job.FetchedAt = now;
    // Decoding goes before Shorten, so that it works on the names as they will be kept.
    decodeNames(job);
    jobs::Shorten(job);
    job = judge::WithDescribedWorkMode(std::move(job));
  }
  return jobs;
}

Result<jobs::Job> details(Core& core, const Context& context, const jobs::Job& job) {
  // Nothing is pending, so the job goes back unchanged and without a request.
  if (!job.DetailsPending) return job;
  const SourceReader* reader = readerOf(job.Source);
  if (!reader || !reader->details) return fail("ats: {} has no per-posting details", job.Source);
  Core own = core.of(job.Source, job.BoardSlug);
  auto detailed = reader->details(own, context, job);
  // When one posting is asked for, not found speaks of that posting and not of the board.
  if (!detailed)
    return fail("{}: {}", job.ID, detailed.error().is(ErrBoardNotFound) ? ErrPostingClosed : detailed.error());
  // Makes a later call with this job return at once.
  detailed->DetailsPending = false;
  detailed->FetchedAt = core.now();
  decodeNames(*detailed);
  jobs::Shorten(*detailed);
  return judge::WithDescribedWorkMode(std::move(*detailed));
}

Client::Client(Options options) : core_(std::make_unique<Core>(std::move(options))) {}
Client::~Client() = default;

Result<Jobs> Client::List(const Context& context, const jobs::Board& board, const ListOptions& options) {
  return list(*core_, context, board, Listing{options});
}

Result<jobs::Job> Client::Details(const Context& context, const jobs::Job& job) {
  return details(*core_, context, job);
}

void Client::WakeHosts() { core_->wakeHosts(); }

std::string Client::BoardHost(const jobs::Board& board) const {
  if (board.Source == "google_jobs") return board.Source;
  const std::string slug = text::lower(text::trim(board.Slug));
  std::string host;
  // Workday's host depends on the slug: "acme.wd5/External" gives "acme.wd5". The other sources
  // leave host empty.
  if (board.Source == "workday")
    if (const auto parsed = sites::ParseWorkdaySlug(slug)) host = parsed->Tenant + "." + parsed->Label;
  const auto url = Url::parse(core_->hostBase(board.Source, host, slug));
  // Without a usable address, the source's name stands in for the host, so the result isn't empty
  // for a named source.
  return url && !url->Host.empty() ? text::lower(url->Host) : board.Source;
}

}  // namespace quillon::ats
