#pragma once
// The settings of the pipeline: their defaults and limits, the boards that were picked, and the searches that are made
// from the profile.
//
// Only the user's boards and all searches are stored. Boards that the program adds by itself are added whenever the
// settings are read, so that they always follow the picks.
#include <mutex>

#include "pipeline/common_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class BoardPicks;
struct PickSet;

class SettingsBook {
 public:
  SettingsBook(const Common& common, BoardPicks& picks) : common_(common), picks_(picks) {}

  // Updates searches and picks first. That may involve the service and take ten seconds.
  Result<store::Settings> GetSettings(const Context& context);
  Result<void> SaveSettings(const Context& context, store::Settings settings);
  Result<void> SyncProfilePicks(const Context& context);
  Result<bool> ReplaceSettings(const std::function<Result<bool>()>& work);

 private:
  Result<void> syncAutoSearches(const Context& context);  // searches.cpp
  Result<void> saveStored(store::Settings settings, const PickSet& picks) const;

  const Common& common_;
  BoardPicks& picks_;
  std::mutex changing_;  // held from reading the stored settings until they are written
};

// Applies the limits, and adds the picked boards.
store::Settings normalizeWith(store::Settings settings, const PickSet& picks);

// Stored with the settings. When it changes, the automatic searches are made again. It ignores upper and lower case.
std::string autoSearchKey(const profile::Profile& profile);
// A key that is equal for two Google Jobs searches that look for the same, even if they are written differently.
std::string searchKey(std::string_view slug);

}  // namespace quillon::pipeline
