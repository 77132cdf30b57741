// The résumé and the letter for each job.
#include "store/files_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// Absent facts give no value rather than empty JSON, so that readFacts finds them absent again.
std::optional<std::string> written(const std::optional<resume::Facts>& facts) {
  return facts ? std::optional(json::write(*facts)) : std::nullopt;
}
// A missing value and one that can't be parsed both count as absent, so bad facts don't keep the
// documents from being returned. A résumé that can't be read does.
std::optional<resume::Facts> readFacts(const Rows& rows, int column) {
  resume::Facts facts;
  if (rows.isNull(column) || !json::readOver(facts, rows.text(column))) return std::nullopt;
  return facts;
}

}  // namespace

// Replaces what the job had, in one change that ends at the first step that fails. The draft goes
// last, and only if its résumé and letter equal the saved ones: a draft with another text stays.
Result<void> Store::SaveTailored(std::string_view jobID, const store::Tailored& tailored) {
  // With the clock set back, documents of 10:00 can be replaced by ones of 9:00. A dry run that
  // finished at 10:30 would then pass DryRunValid, though it ran before the replacement, so it is
  // marked here. A mark that it already has keeps its time and reason.
  return connection_->change([&](Session& session) -> Result<void> {
    // Dry runs that only seem to be later than these documents, because the clock was set back in between.
    TRY(session.run(R"(
INSERT INTO apply_run_meta (run_id, review_invalidated_at, review_invalidated_reason)
  SELECT r.id, ?2, 'its documents changed' FROM apply_runs r
  WHERE r.job_id = ?1 AND r.mode = 'dry_run' AND r.finished_at > ?2
    AND EXISTS (SELECT 1 FROM tailored t WHERE t.job_id = ?1 AND t.created_at <> ?2)
ON CONFLICT (run_id) DO UPDATE SET review_invalidated_at = excluded.review_invalidated_at, review_invalidated_reason = excluded.review_invalidated_reason
  WHERE review_invalidated_at IS NULL)",
                    jobID, tailored.CreatedAt));
    // This has to follow the marking, which compares the created_at still stored with the new one.
    // Once the row is overwritten the two are equal, and no run would be found.
    TRY(session.run(R"(
INSERT INTO tailored (job_id, resume, cover_letter, pdf_path, docx_path, cl_pdf_path, created_at, made_from)
VALUES (?, ?, ?, ?, ?, ?, ?, ?)
ON CONFLICT (job_id) DO UPDATE SET resume = excluded.resume, cover_letter = excluded.cover_letter, pdf_path = excluded.pdf_path,
  docx_path = excluded.docx_path, cl_pdf_path = excluded.cl_pdf_path, created_at = excluded.created_at,
  made_from = excluded.made_from)",
                    jobID, json::write(tailored.Resume), tailored.CoverLetter, placeOf(folder_, tailored.PDFPath),
                    placeOf(folder_, tailored.DOCXPath), placeOf(folder_, tailored.CoverLetterPDFPath),
                    tailored.CreatedAt, written(tailored.MadeFrom)));
    // The row's presence is the flag, so saving tailored documents later must take it away again.
    TRY(session.run(tailored.Untailored ? "INSERT OR IGNORE INTO untailored (job_id) VALUES (?)"
                                        : "DELETE FROM untailored WHERE job_id = ?",
                    jobID));
    // DefaultChosen without Untailored is stored as false, which keeps the rule of the two fields.
    TRY(session.run(tailored.Untailored && tailored.DefaultChosen
                        ? "INSERT OR IGNORE INTO default_resume_choices (job_id) VALUES (?)"
                        : "DELETE FROM default_resume_choices WHERE job_id = ?",
                    jobID));
    // Its draft is done. Left behind by a kill, it would stand in the way of the next tailoring.
    TRY(session.run("DELETE FROM tailor_drafts WHERE job_id = ? AND resume = ? AND cover_letter = ?", jobID,
                    json::write(tailored.Resume), tailored.CoverLetter));
    return {};
  });
}

// A job without documents is a success without a value; a failed query or an unreadable résumé is
// an error.
Result<std::optional<store::Tailored>> Store::Tailored(std::string_view jobID) {
  Session session(*reading_);
  Rows rows = TRY(session.query(R"(
SELECT resume, cover_letter, pdf_path, docx_path, cl_pdf_path, created_at,
  EXISTS (SELECT 1 FROM untailored u WHERE u.job_id = t.job_id), EXISTS (SELECT 1 FROM default_resume_choices d WHERE d.job_id = t.job_id), made_from
FROM tailored t WHERE job_id = ?)",
                                jobID));
  if (!TRY(rows.next())) return std::nullopt;
  store::Tailored tailored;
  if (auto read = json::readOver(tailored.Resume, rows.text(0)); !read)
    return fail("tailored {}: {}", jobID, read.error());
  tailored.CoverLetter = rows.text(1);
  // A stored place that leads outside of "files" comes back as an empty path, and the rest is
  // still returned.
  tailored.PDFPath = pathOf(folder_, rows.text(2));
  tailored.DOCXPath = pathOf(folder_, rows.text(3));
  tailored.CoverLetterPDFPath = pathOf(folder_, rows.text(4));
  tailored.CreatedAt = rows.time(5);
  tailored.Untailored = rows.flag(6);
  tailored.DefaultChosen = rows.flag(7);
  tailored.MadeFrom = readFacts(rows, 8);
  return tailored;
}

// A job has one draft. Saving again overwrites all of it, even the facts, which become absent if
// the new draft has none.
Result<void> Store::SaveTailorDraft(std::string_view jobID, const store::TailorDraft& draft) {
  Session session(*connection_);
  TRY(session.run(R"(
INSERT INTO tailor_drafts (job_id, resume, cover_letter, created_at, made_from) VALUES (?, ?, ?, ?, ?)
ON CONFLICT (job_id) DO UPDATE SET resume = excluded.resume, cover_letter = excluded.cover_letter, created_at = excluded.created_at,
  made_from = excluded.made_from)",
                  jobID, json::write(draft.Resume), draft.CoverLetter, draft.CreatedAt, written(draft.MadeFrom)));
  return {};
}

Result<std::optional<store::TailorDraft>> Store::TailorDraft(std::string_view jobID) {
  Session session(*reading_);
  Rows rows = TRY(
      session.query("SELECT resume, cover_letter, created_at, made_from FROM tailor_drafts WHERE job_id = ?", jobID));
  if (!TRY(rows.next())) return std::nullopt;
  store::TailorDraft draft;
  if (auto read = json::readOver(draft.Resume, rows.text(0)); !read)
    return fail("tailor draft {}: {}", jobID, read.error());
  draft.CoverLetter = rows.text(1);
  draft.CreatedAt = rows.time(2);
  draft.MadeFrom = readFacts(rows, 3);
  return draft;
}

// Deletes the draft whatever its text, unlike SaveTailored. Having none is a success too.
Result<void> Store::DeleteTailorDraft(std::string_view jobID) {
  Session session(*connection_);
  TRY(session.run("DELETE FROM tailor_drafts WHERE job_id = ?", jobID));
  return {};
}

}  // namespace quillon::store
