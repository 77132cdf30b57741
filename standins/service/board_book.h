#pragma once
// The job boards that the service knows, and which of them suit a candidate.
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "tasks/boards.h"

namespace quillon::standins {

// A board that the stand-in may pick, with what is known of its postings.
struct KnownBoard {
  std::string Source, Slug, Company, Industry;
  std::vector<std::string> Families, Countries;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
    field("industry", self.Industry, json::omitEmpty);
    field("families", self.Families, json::omitEmpty);
    field("countries", self.Countries, json::omitEmpty);
  }
};

// Real boards that everybody may read.
const std::vector<KnownBoard>& PublicBoards();

class BoardBook {
 public:
  // Of an imitated job market, whose companies take the place of the real ones.
  explicit BoardBook(std::vector<KnownBoard> market);
  BoardBook();  // of the public boards

  tasks::BoardReportsResponse Learn(tasks::BoardReportsRequest reported);
  tasks::BoardSearchResponse Search(std::string_view words) const;
  tasks::PicksResponse Pick(const tasks::PicksRequest& candidate) const;

 private:
  bool imitated_;
  std::vector<KnownBoard> companies_, shared_;  // of one employer each; with remote jobs of many

  mutable std::mutex mutex_;
  std::map<std::string, tasks::BoardReport> learned_;  // what programs reported
};

}  // namespace quillon::standins
