#pragma once
// The pipeline's settings: defaults and limits, the board picks merged in, and the searches that follow from the
// profile.
//
// What is stored are the user's boards and all searches. The boards that the program adds by itself are merged in at
// every reading and never stored, so that they always follow the picks.
#include <mutex>

#include "pipeline/common_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class BoardPicks;
struct PickSet;

class SettingsBook {
 public:
  SettingsBook(const Common& common, BoardPicks& picks) : common_(common), picks_(picks) {}

  // Brings searches and picks up to date first, which may ask the service and take ten seconds.
  Result<store::Settings> GetSettings(const Context& context);
  Result<void> SaveSettings(const Context& context, store::Settings settings);
  Result<void> SyncProfilePicks(const Context& context);
  Result<bool> ReplaceSettings(const std::function<Result<bool>()>& work);

 private:
  Result<void> syncAutoSearches(const Context& context);  // searches.cpp
  Result<void> saveStored(store::Settings settings, const PickSet& picks) const;

  const Common& common_;
  BoardPicks& picks_;
  std::mutex changing_;  // from reading what is stored to storing something else
};

// Within their limits, with the picks among the boards.
store::Settings normalizeWith(store::Settings settings, const PickSet& picks);

// Stored with the settings: the automatic searches are made anew when what they follow from has changed. Letter case
// alone changes nothing.
std::string autoSearchKey(const profile::Profile& profile);
// Equal for two Google Jobs searches that look for the same, however they are written.
std::string searchKey(std::string_view slug);

}  // namespace quillon::pipeline
