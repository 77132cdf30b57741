#pragma once
// Job boards that the program was told of or found by itself.
#include <string>
#include <vector>

#include "tasks/boards.h"

namespace quillon::store {

// The service's last answer about which boards suit the candidate.
struct PicksCache {
  std::string Fingerprint;  // of the request it answered
  tasks::PicksResponse Response;
  Time FetchedAt;
  static void fields(auto& self, auto&& field) {
    field("fingerprint", self.Fingerprint);
    field("response", self.Response);
    field("fetchedAt", self.FetchedAt);
  }
  bool operator==(const PicksCache&) const = default;
};

// One posting seen on a board.
struct LearnedSighting {
  jobs::Board Board;
  std::string Title, Location;
};

// A board that the program found through postings. The base is the board itself.
struct LearnedBoard : jobs::Board {
  std::vector<std::string> Titles, Locations;    // seen on it, latest first, at most 20
  std::vector<std::string> Families, Countries;  // what these say about the board
  int64_t Jobs = 0;                              // postings seen on it
  Time FirstSeen, LastSeen;
  Time ReportedAt;  // to the service; zero when never
  std::string Key() const { return Source + ":" + Slug; }
};

}  // namespace quillon::store
