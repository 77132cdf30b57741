#pragma once
// What lists of jobs ask row by row: the words of a search, and the kinds of reasons. All rows are read once, and after
// a change only those that changed: the database notes which (job_list_changes).
#include <string>
#include <string_view>
#include <vector>

#include "store/connection_internal.h"
#include "store/job_records.h"

namespace quillon::store {

class LookedAt {
 public:
  struct Question {
    std::optional<std::vector<std::string>> Statuses;  // one of these
    int64_t MinScore = 0;
    std::string Search, Kind;
    bool CountsKinds = false;
    bool operator==(const Question&) const = default;
  };
  struct Answer {
    int64_t Total = 0;
    std::vector<KindCount> Kinds;  // of all that fit but for their kind
    std::string Places;            // a bit for each row of job_list, by its place
    std::string FewPlaces;         // the same as a JSON list; empty when they are many
  };

  // Good until the next question. Whoever holds the session uses it.
  Result<const Answer*> ask(Session& session, Question question);

 private:
  struct Row {
    std::string status;     // empty: there is no such row
    std::string_view kind;  // why it was set aside
    int64_t score = -1;
    std::string texts;  // title, company and place, as searches compare them: once somebody searches
  };
  Result<void> refresh(Session& session);
  void look();

  std::vector<Row> rows_;  // by their places
  bool withTexts_ = false;
  int64_t version_ = -1, schema_ = -1, lastChange_ = 0;
  Question question_;
  Answer answer_;
  bool answered_ = false;
};

}  // namespace quillon::store
