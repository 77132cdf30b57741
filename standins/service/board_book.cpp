/*
 * Finds job boards by name and picks those that suit a candidate, out of two lists set at
 * construction and a map that grows with reports. Learn alone writes the map; Search and Pick read
 * it under the same mutex, but go through the two lists without it, since nothing changes them
 * later. Pick turns the candidate's roles into families, holds the boards against these and his
 * countries, sorts and cuts the companies, then adds shared and learned boards. What Learn accepts
 * is there for the next Search or Pick.
 */
#include "service/board_book.h"

#include <algorithm>

#include "base/text.h"
#include "jobs/sources.h"
#include "service/judgement.h"

namespace quillon::standins {
namespace {

// `mostPicked` bounds the boards of `companies_` only; shared ones come on top of it.
constexpr size_t mostFound = 20, mostPicked = 150, mostLearned = 50, mostQueries = 5;

bool ofManyEmployers(const KnownBoard& board) {
  const jobs::Source* source = jobs::FindSource(board.Source);
  return source && source->Boards == jobs::Boards::ofRemoteJobs;
}

std::vector<KnownBoard> publicBoards(bool ofMany) {
  std::vector<KnownBoard> boards;
  std::ranges::copy_if(PublicBoards(), std::back_inserter(boards),
                       [&](const KnownBoard& board) { return ofManyEmployers(board) == ofMany; });
  return boards;
}

// False when either list is empty, so callers that let the unknown pass test for that first.
bool share(const std::vector<std::string>& a, const std::vector<std::string>& b) {
  return std::ranges::find_first_of(a, b) != a.end();
}

std::vector<std::string> rolesOf(const tasks::PicksRequest& candidate) {
  if (!candidate.TargetRoles.empty()) return candidate.TargetRoles;
  if (!candidate.Titles.empty()) return candidate.Titles;
  return candidate.Headline.empty() ? std::vector<std::string>() : std::vector{candidate.Headline};
}

List<std::string> familiesOf(const std::vector<std::string>& roles) {
  auto families = List<std::string>::given();
  for (const std::string& role : roles)
    for (const std::string& family : ClassifyTitle(role).Families)
      if (std::ranges::find(families, family) == families.end()) families.push_back(family);
  return families;
}

template <class Board>
tasks::PickedBoard picked(const Board& board) {
  tasks::PickedBoard pick{.Source = board.Source, .Slug = board.Slug, .Company = board.Company};
  if constexpr (std::is_same_v<Board, KnownBoard>) pick.Industry = board.Industry;
  return pick;
}

}  // namespace

BoardBook::BoardBook(std::vector<KnownBoard> market)
    : imitated_(true), companies_(std::move(market)), shared_(publicBoards(true)) {}
BoardBook::BoardBook() : imitated_(false), companies_(publicBoards(false)), shared_(publicBoards(true)) {}

tasks::BoardReportsResponse BoardBook::Learn(tasks::BoardReportsRequest reported) {
  tasks::BoardReportsResponse response;
  std::lock_guard lock(mutex_);
  for (tasks::BoardReport& board : reported.Boards) {
    if (!board.Normalize()) {
      ++response.Rejected;
      continue;
    }
    ++response.Accepted;
    // The key is built after Normalize(), from the fields as it leaves them. A later report of the
    // same source and slug replaces the earlier one, and both count as accepted.
    learned_[board.Source + ":" + board.Slug] = std::move(board);
  }
  return response;
}

tasks::BoardSearchResponse BoardBook::Search(std::string_view words) const {
  tasks::BoardSearchResponse found{List<tasks::PickedBoard>::given()};
  const std::string wanted = text::lower(text::trim(words));
  // Every text contains the empty one, so blank words would match all boards.
  if (wanted.empty()) return found;
  const auto offer = [&](const auto& board) {
    if (found.Boards.size() < mostFound && text::contains(text::lower(board.Company + " " + board.Slug), wanted))
      found.Boards.push_back(picked(board));
  };
  std::ranges::for_each(companies_, offer);
  std::ranges::for_each(shared_, offer);
  std::lock_guard lock(mutex_);
  for (const auto& [key, board] : learned_) offer(board);
  return found;
}

tasks::PicksResponse BoardBook::Pick(const tasks::PicksRequest& candidate) const {
  const std::vector<std::string> roles = rolesOf(candidate);
  const List<std::string> families = familiesOf(roles);
  // What isn't known rules nothing out: a board without families fits, and so does any board when
  // his roles give none.
  const auto suits = [&](const auto& board) {
    return families.empty() || board.Families.empty() || share(board.Families, families);
  };
  const auto isNear = [&](const auto& board) {
    return board.Countries.empty() || candidate.Countries.empty() || candidate.Remote ||
           share(board.Countries, candidate.Countries);
  };

  std::vector<const KnownBoard*> fitting;
  // Without roles there are no families and every company would suit, so none of the real ones is
  // picked. An imitated market is still offered.
  if (imitated_ || !roles.empty())
    for (const KnownBoard& board : companies_)
      if (suits(board) && isNear(board)) fitting.push_back(&board);
  // Those near him first, then those that mostly look for people like him.
  std::ranges::stable_sort(fitting, {}, [&](const KnownBoard* board) {
    // The place of the first of its families that he shares: {"design", "data"} against "data"
    // gives 1. False sorts before true, so a near board with 2 still precedes a far one with 0,
    // and ties keep their order.
    const auto field = std::ranges::find_first_of(board->Families, families);
    return std::pair(!share(board->Countries, candidate.Countries), field - board->Families.begin());
  });
  if (fitting.size() > mostPicked) fitting.resize(mostPicked);

  tasks::PicksResponse response{.Families = families,
                                .Boards = List<tasks::PickedBoard>::given(),
                                .Learned = List<tasks::PickedBoard>::given(),
                                .Queries = List<std::string>::given(),
                                .ClassifierVersion = std::string(ClassifierVersion)};
  for (const std::string& role : roles)
    if (response.Queries.size() < mostQueries) response.Queries.push_back(role);
  for (const KnownBoard* board : fitting) response.Boards.push_back(picked(*board));
  std::vector<jobs::Board> companions;
  for (const KnownBoard& board : shared_) {
    // Countries aren't asked of shared boards. Each one that suits accompanies every search, but
    // joins the picks only for a remote candidate.
    if (!suits(board)) continue;
    companions.push_back({board.Source, board.Slug, board.Company});
    if (candidate.Remote) response.Boards.push_back(picked(board));
  }
  if (!companions.empty())
    for (const std::string& search : candidate.Searches) response.Companions[search] = companions;
  // Needed only from here on, so the sorting above holds up no report. Learned boards come in the
  // order of their keys, not by nearness.
  std::lock_guard lock(mutex_);
  for (const auto& [key, board] : learned_)
    if (response.Learned.size() < mostLearned && suits(board) && isNear(board))
      response.Learned.push_back(picked(board));
  return response;
}

}  // namespace quillon::standins
