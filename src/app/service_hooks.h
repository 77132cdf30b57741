#pragma once
// What the features ask of the Quillon service. Nothing is sent while nobody is signed in.
#include "app/core.h"

namespace quillon::app {

class ServiceHooks {
 public:
  explicit ServiceHooks(Core& core) : core_(core) {}
  Result<tasks::ClassifyTitlesResponse> ClassifyTitles(const Context& context, const std::vector<std::string>& titles);
  Result<tasks::BoardSearchResponse> SearchBoards(const Context& context, std::string_view search);
  // The client of a signed-in user; ErrNotSignedIn when nobody is.
  Result<std::shared_ptr<api::Client>> Client() const;

  // Turns the profile into boards to read, in the background. After the first run is completed.
  void SyncProfilePicks();

 private:
  Core& core_;
};

}  // namespace quillon::app
