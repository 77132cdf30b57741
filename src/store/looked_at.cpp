/*
 * Answers searches and filters over job_list from a copy of its rows in memory. A call to ask()
 * first lets refresh() bring the copy up to date, then lets look() scan it, but only when the rows
 * or the question changed; otherwise the last answer is handed out again. A row's index in the
 * copy is its rowid, which is also its place in the answer's bitmap and list, so the two sides
 * must keep the same numbering.
 */
#include <algorithm>

#include "base/accents.h"
#include "base/text.h"
#include "store/looked_at_internal.h"
#include "store/set_aside_internal.h"

namespace quillon::store {
namespace {

// Decides between kinds with equal counts. A kind that isn't listed here sorts after those that
// are.
constexpr std::string_view kindOrder[] = {"location",  "role",    "work_mode", "seniority",   "language",
                                          "residence", "company", "stale",     "talent_pool", "closed",
                                          "ai",        "skipped", "other"};

constexpr int64_t few = 1000;  // rows are found again by their places

// Letter case and accents don't matter: "ipe" finds "Ipê".
std::string folded(std::string_view text) { return text::withoutAccents(text::lower(text)); }

}  // namespace

Result<void> LookedAt::refresh(Session& session) {
  // SQLite moves data_version only for commits by other connections, so the session's own
  // connection must not be the one that writes job_list.
  const int64_t version = TRY(session.number("PRAGMA data_version"));
  if (version == version_) return {};
  // When the table was made anew, or more has changed than is noted, all of it is read.
  const int64_t schema = TRY(session.number("PRAGMA schema_version"));
  const int64_t last = TRY(session.number("SELECT MAX(number) FROM job_list_changes"));
  // The notes suffice only if they reach back without a gap. With lastChange_ at 40, a lowest
  // number of 41 is enough; 42 means that 41 is gone, and everything is read.
  const bool noted = schema == schema_ && lastChange_ <= last &&
                     TRY(session.number("SELECT MIN(number) FROM job_list_changes")) <= lastChange_ + 1;
  if (!noted) {
    rows_.clear();
    // Should the reading below fail halfway, this forces a full read next time.
    schema_ = -1;
  }
  if (!noted || last != lastChange_) {
    answered_ = false;
    const std::string columns = fmt::format("l.status, l.filtered_reason, l.skip_reason, COALESCE(l.score, -1){}",
                                            withTexts_ ? ", l.title, l.company, l.location" : "");
    // The LEFT JOIN also returns places whose job was deleted; their null columns clear the old
    // row in memory.
    Rows rows = TRY(noted ? session.query(fmt::format("SELECT place, {} FROM (SELECT DISTINCT place FROM "
                                                      "job_list_changes WHERE number > ?) LEFT JOIN job_list l ON "
                                                      "l.rowid = place",
                                                      columns),
                                          lastChange_)
                          : session.query(fmt::format("SELECT l.rowid, {} FROM job_list l NOT INDEXED", columns)));
    std::string texts;
    while (TRY(rows.next())) {
      const auto place = size_t(rows.integer(0));
      if (place >= rows_.size()) rows_.resize(place + 1);
      Row& row = rows_[place];
      row.status = rows.text(1);
      row.kind = asideKind(row.status, rows.text(2), rows.text(3));
      row.score = rows.integer(4);
      if (!withTexts_) continue;
      texts.assign(rows.text(5)).append("\n").append(rows.text(6)).append("\n").append(rows.text(7));
      row.texts = folded(texts);
    }
  }
  // Set only after all rows were read, so a failed refresh is tried again from the same change.
  version_ = version;
  schema_ = schema;
  lastChange_ = last;
  return {};
}

void LookedAt::look() {
  answer_ = {};
  // One bit per place, rounded up: 16 rows give 3 bytes, and place 13 is bit 5 of byte 1.
  answer_.Places.resize(rows_.size() / 8 + 1);
  const std::string search = folded(question_.Search);
  const std::vector<std::string_view> words = text::fields(search);
  std::vector<size_t> places;
  for (size_t place = 0; place < rows_.size(); ++place) {
    const Row& row = rows_[place];
    if (row.status.empty() || (question_.MinScore > 0 && row.score < question_.MinScore)) continue;
    if (question_.Statuses && std::ranges::find(*question_.Statuses, row.status) == question_.Statuses->end()) continue;
    if (!std::ranges::all_of(words, [&](std::string_view word) { return text::contains(row.texts, word); })) continue;
    // Counted before the filter on kind, so choosing one kind doesn't make the others' counts
    // vanish.
    if (question_.CountsKinds) {
      auto counted = std::ranges::find(answer_.Kinds, row.kind, &KindCount::Kind);
      if (counted == answer_.Kinds.end()) counted = answer_.Kinds.insert(counted, {std::string(row.kind), 0});
      ++counted->Count;
    }
    if (!question_.Kind.empty() && question_.Kind != row.kind) continue;
    answer_.Places[place / 8] |= char(1 << place % 8);
    if (++answer_.Total <= few) places.push_back(place);
  }
  std::ranges::sort(answer_.Kinds, [](const KindCount& a, const KindCount& b) {
    return a.Count != b.Count ? a.Count > b.Count
                              : std::ranges::find(kindOrder, a.Kind) < std::ranges::find(kindOrder, b.Kind);
  });
  // Exactly 1000 matches are still listed, and none gives "[]"; from 1001 on the text stays empty
  // and only the bitmap tells the places.
  if (answer_.Total <= few) answer_.FewPlaces = fmt::format("[{}]", fmt::join(places, ","));
}

Result<const LookedAt::Answer*> LookedAt::ask(Session& session, Question question) {
  // The first search needs texts that weren't loaded. Resetting both versions gets past the early
  // return in refresh() and makes it read all rows; later questions keep the texts.
  if (!question.Search.empty() && !withTexts_) {
    withTexts_ = true;
    version_ = schema_ = -1;
  }
  TRY(refresh(session));
  if (!answered_ || question != question_) {
    question_ = std::move(question);
    look();
    answered_ = true;
  }
  return &answer_;
}

}  // namespace quillon::store
