// Questions that the user pasted for a job, and the AI's answers to a job's form.
#include "store/answer_records.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// The columns stand in the order in which readAnswer counts them, from 0 to 10. It is a macro so
// that the literal joins with the WHERE that follows, for which it needs the space at its end.
#define ANSWERS                                                                                                      \
  "SELECT id, job_id, question, kind, max_length, answer, source, needs_review, confidence, created_at, updated_at " \
  "FROM manual_answers "

ManualAnswer readAnswer(const Rows& row) {
  // Filled by position, so the order must also be that of the fields of ManualAnswer. A new column
  // or field has to be added at the same place in both.
  return {row.integer(0), row.string(1), row.string(2), row.string(3), row.integer(4), row.string(5),
          row.string(6),  row.flag(7),   row.real(8),   row.time(9),   row.time(10)};
}

}  // namespace

std::string QuestionKey(std::string_view question) {
  // "Why  us? *:" becomes "why us?". The space belongs to the trimmed characters because one may
  // stand before the asterisk. The result is stored as qkey: after a change of this rule, old rows
  // would no longer match the same question.
  return std::string(text::trimRightOf(text::lower(text::squash(question)), " *:"));
}

Result<int64_t> Store::AddManualQuestions(std::string_view jobID, const std::vector<ManualQuestion>& questions,
                                          const Time& now) {
  return connection_->change([&](Session& session) -> Result<int64_t> {
    // New questions are placed behind those that the job already has.
    const int64_t last = TRY(session.number("SELECT MAX(position) FROM manual_answers WHERE job_id = ?", jobID));
    int64_t added = 0;
    // A question whose key the job already has is skipped, its row and answer untouched, and adds
    // 0 to the count. As the count also gives the next position, no gap appears: with last = 4 and
    // three questions, the second a duplicate, the others get 5 and 6 and the result is 2.
    for (const ManualQuestion& question : questions)
      added += TRY(session.run(R"(
INSERT INTO manual_answers (job_id, question, qkey, kind, max_length, position, created_at, updated_at) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?7)
ON CONFLICT (job_id, qkey) DO NOTHING)",
                               jobID, question.Question, QuestionKey(question.Question), question.Kind,
                               question.MaxLength, last + added + 1, now));
    return added;
  });
}

Result<std::vector<store::ManualAnswer>> Store::ManualAnswers(std::string_view jobID) {
  Session session(*reading_);
  return session.list<store::ManualAnswer>(readAnswer, ANSWERS "WHERE job_id = ? ORDER BY position, id", jobID);
}

Result<store::ManualAnswer> Store::ManualAnswer(std::string_view jobID, int64_t id) {
  Session session(*reading_);
  // Asks for the job as well as the id, so the id of another job's question isn't found.
  Rows rows = TRY(session.query(ANSWERS "WHERE job_id = ? AND id = ?", jobID, id));
  if (!TRY(rows.next())) return fail(ErrNotFound);
  return readAnswer(rows);
}

Result<void> Store::UpdateManualQuestion(std::string_view jobID, int64_t id, std::string_view kind, int64_t maxLength,
                                         const Time& now) {
  Session session(*connection_);
  // Changes only the kind and the limit; the question, its key and an answer already given stay.
  return oneRow(
      session.run("UPDATE manual_answers SET kind = ?, max_length = ?, updated_at = ? WHERE job_id = ? AND id = ?",
                  kind, maxLength, now, jobID, id));
}

Result<bool> Store::SaveManualAnswer(std::string_view jobID, int64_t id, bool onlyIfEmpty, const Time& now,
                                     const store::ManualAnswer& answer) {
  Session session(*connection_);
  // With onlyIfEmpty false, the last condition holds for every row; with true, only while the
  // answer is empty. Test and write are one statement, so an answer saved in the meantime isn't
  // overwritten. False means that no row was written: there is no such question, or it already had
  // an answer.
  return TRY(session.run(
             "UPDATE manual_answers SET answer = ?, source = ?, needs_review = ?, confidence = ?, updated_at = ? "
             "WHERE job_id = ? AND id = ? AND (NOT ? OR answer = '')",
             answer.Answer, answer.Source, answer.NeedsReview, answer.Confidence, now, jobID, id, onlyIfEmpty)) > 0;
}

Result<void> Store::DeleteManualQuestion(std::string_view jobID, int64_t id) {
  Session session(*connection_);
  // This also frees the question's key, so the same question can be added again later.
  return oneRow(session.run("DELETE FROM manual_answers WHERE job_id = ? AND id = ?", jobID, id));
}

Result<std::optional<store::FormAnswers>> Store::FormAnswers(std::string_view jobID) {
  Session session(*reading_);
  Rows rows = TRY(
      session.query("SELECT inputs, answer_keys, answers, updated_at FROM form_answer_cache WHERE job_id = ?", jobID));
  if (!TRY(rows.next())) return std::nullopt;
  auto keys = json::read<std::vector<std::string>>(rows.text(1));
  auto answers = json::read<std::vector<CachedAnswer>>(rows.text(2));
  // Only unreadable JSON counts as no cache; a failed query is still returned as an error.
  if (!keys || !answers) return std::nullopt;  // a damaged cache is none
  // The inputs are handed back without being compared. Whether the answers still fit is for the
  // caller to decide.
  return store::FormAnswers{rows.string(0), *std::move(keys), *std::move(answers), rows.time(3)};
}

Result<void> Store::SaveFormAnswers(std::string_view jobID, std::string_view inputs,
                                    const std::vector<std::string>& answerKeys,
                                    const std::vector<CachedAnswer>& answers, const Time& now) {
  Session session(*connection_);
  // The row is selected from jobs, so for an unknown job nothing is stored and the call still
  // succeeds. A job has one row at most, and saving again replaces all of its values together, so
  // that the answers never stand beside the inputs of an earlier attempt.
  TRY(session.run(R"(
INSERT INTO form_answer_cache (job_id, inputs, answer_keys, answers, updated_at) SELECT id, ?1, ?2, ?3, ?4 FROM jobs WHERE id = ?5
ON CONFLICT (job_id) DO UPDATE SET inputs = excluded.inputs, answer_keys = excluded.answer_keys, answers = excluded.answers,
  updated_at = excluded.updated_at)",
                  inputs, json::write(answerKeys), json::write(answers), now, jobID));
  return {};
}

}  // namespace quillon::store
