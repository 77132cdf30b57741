#pragma once
// Who can fill in which form at a time: the site descriptions that are installed then, and for any other page the
// adapter that knows none.
#include <map>
#include <memory>
#include <mutex>

#include "apply/adapter.h"
#include "integrations/platforms.h"

namespace quillon::runtime {

// What one application goes by.
struct SiteAdapters {
  apply::Adapters All;
  std::map<std::string, Error> Blocked;  // by the adapter's id: why a site can't be filled in now
};

// A site whose description can't be used keeps its adapter, which fills in nothing: nobody else may take its forms
// over.
SiteAdapters AdaptersFor(const integrations::InstalledSites& sites, const integrations::IntegrationState& known);

// Those of this moment, for judging lists of jobs. Made anew when something else was installed.
class PresentAdapters {
 public:
  explicit PresentAdapters(integrations::Platforms& platforms) : platforms_(platforms) {}
  std::shared_ptr<const apply::Adapters> Now() const;

 private:
  integrations::Platforms& platforms_;
  mutable std::mutex mutex_;  // guards the fields below
  mutable std::shared_ptr<const apply::Adapters> adapters_;
  mutable std::shared_ptr<const integrations::Manager> manager_;  // that they are from
  mutable uint64_t revision_ = 0;
  mutable std::chrono::steady_clock::time_point looked_;
};

}  // namespace quillon::runtime
