// Boards that the program learned from postings, the service's picks, and the classes of job titles.
#include <algorithm>

#include "judge/evidence.h"
#include "store/board_records.h"
#include "store/connection_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

constexpr std::string_view picksKey = "boards.picks";
constexpr std::string_view versionKey = "titles.classifierVersion";
// Holds for titles and for locations separately, on each board.
constexpr size_t mostEvidence = 20;
constexpr int mostBoards = 1000, mostTitles = 50000;

// What is known of one board while sightings are added to it.
struct Evidence {
  jobs::Board board;
  std::vector<std::string> titles, locations;
  // Counts this call's sightings only, since the upsert adds it to the stored total.
  int64_t sightings = 0;
  bool known = false;
};

// Latest first, each text once.
void see(std::vector<std::string>& list, std::string_view seen) {
  const std::string entry = text::squash(seen);
  if (entry.empty()) return;
  // Erasing before inserting moves a repeated text to the front: seeing B in [A, B] gives [B, A].
  // In a full list of 20, a new text pushes out the last one.
  std::erase(list, entry);
  list.insert(list.begin(), entry);
  if (list.size() > mostEvidence) list.resize(mostEvidence);
}

// The boards of the sightings, by their keys, with the sightings added to what the database knows of them.
Result<std::map<std::string, Evidence>> gather(Session& session, const std::vector<LearnedSighting>& sightings) {
  std::map<std::string, Evidence> boards;
  for (const auto& [board, title, location] : sightings) {
    // The database is asked only at a board's first sighting; later ones build on the entry in
    // memory. Sightings are taken in order, so the last one's title ends up first.
    auto [place, first] = boards.try_emplace(board.Source + ":" + board.Slug);
    Evidence& evidence = place->second;
    if (first) {
      evidence.board = board;
      Rows rows =
          TRY(session.query("SELECT company, titles, locations FROM learned_boards WHERE board = ?", place->first));
      if (TRY(rows.next())) {
        evidence.known = true;
        evidence.board.Company = rows.text(0);
        evidence.titles = rows.texts(1);
        evidence.locations = rows.texts(2);
      }
    }
    // A stored company name wins over the one in a sighting, which only fills a gap.
    if (evidence.board.Company.empty()) evidence.board.Company = board.Company;
    see(evidence.titles, title);
    see(evidence.locations, location);
    ++evidence.sightings;
  }
  return boards;
}

// The column numbers follow the order in BOARDS, so change both together. A NULL reported_at comes
// out as the zero time.
LearnedBoard readBoard(const Rows& row) {
  LearnedBoard board;
  board.Source = row.text(0);
  board.Slug = row.text(1);
  board.Company = row.text(2);
  board.Titles = row.texts(3);
  board.Locations = row.texts(4);
  board.Families = row.texts(5);
  board.Countries = row.texts(6);
  board.Jobs = row.integer(7);
  board.FirstSeen = row.time(8);
  board.LastSeen = row.time(9);
  board.ReportedAt = row.time(10);
  return board;
}
// Ends in a space, so that a WHERE or ORDER BY literal can be joined directly to it.
#define BOARDS                                                                                                      \
  "SELECT source, slug, company, titles, locations, families, countries, jobs, first_seen, last_seen, reported_at " \
  "FROM learned_boards "

}  // namespace

// ---- learned boards -----------------------------------------------------------------------------------------------

Result<int64_t> Store::RecordLearnedBoards(const std::vector<LearnedSighting>& sightings, const Time& now,
                                           const judge::Classifier* classifier) {
  if (sightings.empty()) return 0;
  // The titles are classified before the database is held: the classifier has locks of its own, and may ask the
  // database.
  judge::TitleClasses classes;
  if (classifier) {
    // The lambda's end gives the connection back before the classifier is called. If the
    // classifier asked for the database while this thread still held the session, it would wait
    // for itself.
    const auto boards = TRY(([&] {
      Session session(*connection_);
      return gather(session, sightings);
    }()));
    // Stored titles are classified along with the new ones, because the tags are worked out from
    // the whole list. A title the classifier has no class for stays out of the map.
    for (const auto& [key, evidence] : boards)
      for (const std::string& title : evidence.titles)
        if (!classes.contains(title))
          if (auto known = classifier->Class(title)) classes.emplace(title, *std::move(known));
  }
  return connection_->change([&](Session& session) -> Result<int64_t> {
    int64_t added = 0;
    // Gathered again inside the transaction, as another caller may have changed the boards since
    // the first look. Writing the earlier result would undo that change.
    for (const auto& [key, evidence] : TRY(gather(session, sightings))) {
      const judge::BoardTags tags = judge::EvidenceTags(evidence.titles, evidence.locations, &classes);
      // On a known board jobs grows by this call's sightings: 7 stored and 3 seen make 10.
      // first_seen and reported_at are left out of the update, so a board keeps its first date and
      // isn't reported again for being seen again.
      TRY(session.run(R"(
INSERT INTO learned_boards (board, source, slug, company, titles, locations, families, countries, jobs, first_seen, last_seen)
VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?10)
ON CONFLICT (board) DO UPDATE SET company = excluded.company, titles = excluded.titles, locations = excluded.locations,
  families = excluded.families, countries = excluded.countries, jobs = jobs + excluded.jobs, last_seen = excluded.last_seen)",
                      key, evidence.board.Source, evidence.board.Slug, evidence.board.Company,
                      json::write(evidence.titles), json::write(evidence.locations), json::write(tags.Families),
                      json::write(tags.Countries), evidence.sightings, now));
      added += !evidence.known;
    }
    // LIMIT -1 means no limit and OFFSET skips the boards to keep: of 1003 rows, the 3 seen
    // longest ago go. The key settles ties.
    TRY(session.run(R"(
DELETE FROM learned_boards
  WHERE board IN (SELECT board FROM learned_boards ORDER BY last_seen DESC, board LIMIT -1 OFFSET ?))",
                    mostBoards));
    return added;
  });
}

Result<std::vector<LearnedBoard>> Store::LearnedBoards() {
  Session session(*reading_);
  return session.list<LearnedBoard>(readBoard, BOARDS "ORDER BY last_seen DESC, board");
}

// Longest known first. The same boards come back on each call until MarkLearnedReported has set
// their time.
Result<std::vector<LearnedBoard>> Store::UnreportedLearnedBoards(int64_t limit) {
  Session session(*connection_);
  return session.list<LearnedBoard>(readBoard, BOARDS "WHERE reported_at IS NULL ORDER BY first_seen, board LIMIT ?",
                                    limit);
}

// All boards are marked or none. A key without a row changes nothing and isn't an error.
Result<void> Store::MarkLearnedReported(const std::vector<std::string>& boards, const Time& now) {
  return connection_->change([&](Session& session) -> Result<void> {
    for (const std::string& board : boards)
      TRY(session.run("UPDATE learned_boards SET reported_at = ? WHERE board = ?", now, board));
    return {};
  });
}

// Titles come in the order of the boards asked for, each board's latest first. Unknown boards are
// skipped, and a title found on two boards appears twice.
Result<std::vector<std::string>> Store::LearnedTitles(const std::vector<std::string>& boards) {
  std::vector<std::string> titles;
  Session session(*connection_);
  for (const std::string& board : boards) {
    Rows rows = TRY(session.query("SELECT titles FROM learned_boards WHERE board = ?", board));
    if (TRY(rows.next())) std::ranges::move(rows.texts(0), std::back_inserter(titles));
  }
  return titles;
}

// ---- picks and titles ---------------------------------------------------------------------------------------------

Result<std::optional<PicksCache>> Store::Picks() {
  PicksCache picks;
  // A zero FetchedAt counts as having no picks, even when an entry was read.
  if (!TRY(GetJSON(picksKey, picks)) || picks.FetchedAt.isZero()) return std::nullopt;
  return picks;
}

Result<void> Store::SavePicks(const PicksCache& picks) {
  PicksCache stored = picks;
  stored.FetchedAt = stored.FetchedAt.utc();
  return SetJSON(picksKey, stored);
}

Result<std::string> Store::ClassifierVersion() {
  std::string version;
  // Only a failure is passed on: whether GetJSON found an entry isn't looked at, and version
  // starts out empty.
  TRY(GetJSON(versionKey, version));
  return version;
}

Result<void> Store::SetClassifierVersion(std::string_view version) {
  // The same version keeps the stored classes; a different one drops them all, since they came
  // from another classifier.
  if (TRY(ClassifierVersion()) == version) return {};
  {
    Session session(*connection_);
    // Deleted before the new version is stored: the other way round, a failed delete would leave
    // old classes standing under the new version. The block ends the session first, so that
    // SetJSON can take its own.
    TRY(session.run("DELETE FROM title_classes"));
  }
  return SetJSON(versionKey, version);  // when this fails, titles are classified again: no harm
}

// Titles without a stored class are simply absent from the map, so the caller can tell which are
// still to be classified.
Result<std::map<std::string, judge::TitleClass>> Store::TitleClasses(const std::vector<std::string>& titles) {
  std::map<std::string, judge::TitleClass> classes;
  Session session(*connection_);
  for (const std::string& title : titles) {
    Rows rows = TRY(session.query("SELECT families, software FROM title_classes WHERE title = ?", title));
    // The Rows end with each turn of the loop, which frees the kept statement for the next title.
    if (TRY(rows.next())) classes.emplace(title, judge::TitleClass{rows.texts(0), rows.flag(1)});
  }
  return classes;
}

Result<void> Store::SaveTitleClasses(const std::map<std::string, judge::TitleClass>& classes, const Time& now) {
  if (classes.empty()) return {};
  return connection_->change([&](Session& session) -> Result<void> {
    for (const auto& [title, entry] : classes)
      TRY(session.run(R"(
INSERT INTO title_classes (title, families, software, seen_at) VALUES (?, ?, ?, ?)
ON CONFLICT (title) DO UPDATE SET families = excluded.families, software = excluded.software, seen_at = excluded.seen_at)",
                      title, json::write(entry.Families), entry.Software, now));
    // Counting first spares the sorting while the table is within bounds. With 50002 rows, the 2
    // with the oldest seen_at go; that time is set by saving, and looking a title up doesn't renew
    // it.
    if (TRY(session.number("SELECT COUNT(*) FROM title_classes")) > mostTitles)
      TRY(session.run(R"(
DELETE FROM title_classes
  WHERE title IN (SELECT title FROM title_classes ORDER BY seen_at DESC, title LIMIT -1 OFFSET ?))",
                      mostTitles));
    return {};
  });
}

}  // namespace quillon::store
