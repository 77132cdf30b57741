/*
 * Works out which boards a run reads, starting from the boards in the settings. Companion boards
 * are looked up by the canonical slug of each enabled search and go after the configured ones, and
 * boards for remote jobs can be added behind those. Each step appends through Distinct, which
 * compares boards by key, so the earlier entry wins and keeps its place. Nothing here touches the
 * network or the store; the results depend on the arguments alone.
 */
#include <array>
#include <set>

#include "ats/remote_boards.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/search.h"
#include "judge/titles.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/common_internal.h"
#include "sites/searches.h"

namespace quillon::pipeline {
namespace {

// The enabled Google Jobs searches. Those that can't be read are left out.
std::vector<sites::GoogleJobsSearch> enabledSearches(const store::Settings& settings) {
  std::vector<sites::GoogleJobsSearch> searches;
  for (const store::BoardSetting& board : settings.Boards)
    if (board.Enabled && board.Source == googleJobs)
      if (auto search = sites::ParseGoogleJobsSearch(board.Slug)) searches.push_back(*std::move(search));
  return searches;
}

// A list of boards without repeats.
class Distinct {
 public:
  explicit Distinct(std::vector<jobs::Board>& list) : list_(list) {
    // Takes in the keys that are already in the list, so the list must be filled before this
    // object is made. The list must also outlive it.
    for (const jobs::Board& board : list) taken_.insert(boardKey(board));
  }
  void add(jobs::Board board) {
    // The insertion fails for a known key, and then the board is dropped, even if its company
    // differs.
    if (taken_.insert(boardKey(board)).second) list_.push_back(std::move(board));
  }

 private:
  std::vector<jobs::Board>& list_;
  std::set<std::string> taken_;
};

// The query without words for remote work: "remote backend engineer" searches for a backend engineer.
std::string roleWords(std::string_view query) {
  static constexpr std::array<std::string_view, 4> remoteWords{"remote", "remoto", "remota", "remotely"};
  std::vector<std::string_view> words = text::fields(query);
  // Compares whole words in lower case, so "Remote Data Engineer" becomes "Data Engineer" and
  // "remoto" becomes an empty string.
  std::erase_if(words, [](std::string_view word) {
    return std::ranges::find(remoteWords, text::lower(word)) != remoteWords.end();
  });
  return text::join(words, " ");
}

// Searches on boards for remote jobs, if the candidate wants remote work or already searches for it.
std::vector<jobs::Board> remoteCompanions(const std::vector<std::string>& families, const judge::Classifier* classifier,
                                          const store::Settings& settings, const profile::Profile& profile) {
  std::vector<std::string> searchedRoles, searchedCountries;
  for (const sites::GoogleJobsSearch& search : enabledSearches(settings)) {
    const judge::CanonicalSearch meaning = judge::CanonicalizeSearch(search.Q, search.Location, search.GL, search.HL);
    if (!meaning.Remote) continue;
    // A search for nothing but "remote" names no role, but its country still counts.
    if (std::string role = roleWords(search.Q); !role.empty()) searchedRoles.push_back(std::move(role));
    if (!meaning.Country.empty() && std::ranges::find(searchedCountries, meaning.Country) == searchedCountries.end())
      searchedCountries.push_back(meaning.Country);
  }
  // Without a searched role, only the profile's own wish for remote work leads to more boards.
  if (searchedRoles.empty() && !judge::ProfileRemote(profile)) return {};

  std::vector<std::string> roles;
  for (const std::string& target : profile.Preferences.TargetRoles)
    if (std::string role = text::squash(target); !role.empty()) roles.push_back(std::move(role));
  // The roles that the candidate names come first, then the searched ones, and only then those
  // derived from the profile. The sources are never mixed.
  if (roles.empty()) roles = searchedRoles;
  if (roles.empty()) roles = judge::ProfileRoles(classifier, profile);
  const std::vector<std::string> countries = judge::ProfileCountries(profile);
  return ats::RemoteBoards(roles, countries.empty() ? searchedCountries : countries, families);
}

}  // namespace

bool onOtherBoard(std::string_view storedID, const jobs::Job& posting) {
  // Cuts off the posting's own part: "lever:acme:42" belongs to the board "lever:acme".
  const auto boardOf = [](std::string_view id) { return text::cutLast(id, ":").before; };
  if (storedID.starts_with("linkedin:")) return false;
  if (posting.BoardSlug.empty()) return boardOf(storedID) != boardOf(posting.ID);
  return boardOf(storedID) != posting.Source + ":" + posting.BoardSlug;
}

std::vector<std::string> companionSearches(const store::Settings& settings) {
  std::vector<std::string> slugs;
  // Slug() gives the canonical form, which is the key of Companions: "q=a" in the settings becomes
  // "pages=2&q=a".
  for (const sites::GoogleJobsSearch& search : enabledSearches(settings)) slugs.push_back(search.Slug());
  return slugs;
}

std::vector<jobs::Board> companionBoards(const Companions& companions, const store::Settings& settings) {
  std::vector<jobs::Board> boards;
  Distinct distinct(boards);
  for (const std::string& search : companionSearches(settings))
    if (const auto found = companions.find(search); found != companions.end())
      for (const jobs::Board& board : found->second) distinct.add(board);
  // Moves the gupy boards to the front and otherwise keeps the order: lever:l, gupy:g1, gupy:g2
  // becomes gupy:g1, gupy:g2, lever:l.
  std::ranges::stable_partition(boards, [](const jobs::Board& board) { return board.Source == "gupy"; });
  return boards;
}

std::vector<jobs::Board> enabledBoards(const Companions& companions, const store::Settings& settings) {
  std::vector<jobs::Board> boards;
  for (const store::BoardSetting& board : settings.Boards)
    if (board.Enabled) boards.push_back({board.Source, board.Slug, board.Company});
  // Made only after the loop, so that companions which are configured themselves aren't added
  // again.
  Distinct distinct(boards);
  for (jobs::Board& board : companionBoards(companions, settings)) distinct.add(std::move(board));
  return boards;
}

std::vector<jobs::Board> withRemoteCompanions(std::vector<jobs::Board> boards, const std::vector<std::string>& families,
                                              const judge::Classifier* classifier, const store::Settings& settings,
                                              const profile::Profile& profile) {
  Distinct distinct(boards);
  for (jobs::Board& board : remoteCompanions(families, classifier, settings, profile)) distinct.add(std::move(board));
  return boards;
}

}  // namespace quillon::pipeline
