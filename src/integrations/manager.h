#pragma once
// Keeps the site descriptions that the program uses current and trustworthy.
//
// It begins with the descriptions of this build, which are downloaded once. Newer ones come from the signed catalog: a
// release is downloaded, checked against what was signed, and installed while no application runs. One that wants to
// touch something else than the user approved waits for the user. What it trusts and has decided stands in one file,
// state.json, which is replaced as a whole: a kill at any moment leaves the old state or the new one. Other copies of
// the program use the same file: each changes it by turns, and takes over what the others decided.
//
// Safe from any thread, but never from the window's: a call may wait while that file is written. It has no thread of
// its own; whoever owns it calls Check, ResumePending and FetchBaseline. `Checking` and the like are told by State().
#include <memory>
#include <mutex>
#include <optional>
#include <shared_mutex>
#include <string>
#include <vector>

#include "base/process.h"
#include "integrations/config.h"
#include "integrations/state.h"

namespace quillon::integrations {

inline const Error ErrUpdatesDisabled{"integration updates are disabled"};
inline const Error ErrCheckFirst{"check for fresh integration metadata first"};
inline const Error ErrNoNewerRelease{"no newer integration release is available"};
inline const Error ErrNoCompatibleUpdate{"no compatible integration update is available"};
inline const Error ErrNeedsReview{"integration update requires reviewing its site access"};
inline const Error ErrReleaseChanged{
    "integration release or site permissions changed; refresh and review the update again"};
inline const Error ErrBetaUpdate{"this is a beta integration update; enable beta updates to review and approve it"};

// Why nobody confirms the newest catalog: in the chain of TimestampError().
inline const Error ErrFreshnessTimestamp{"integration freshness timestamp"};
inline const Error ErrTimestampUnavailable{"it could not be downloaded"};
inline const Error ErrOtherCatalog{"it names another catalog"};
inline const Error ErrClockBehind{"the system clock is behind the last time integrations were checked"};

// What an application may use.
struct Resolution {
  std::vector<Package> Packages;        // by id
  std::map<std::string, Error> Errors;  // by id: why there is none
};

class Ledger;

class Manager {
 public:
  // Fails rather than forget whom it trusted: then the caller goes on without updates, or resets.
  static Result<std::unique_ptr<Manager>> New(Config config);
  // Sets the saved state aside and begins anew with what can be saved of its trust history.
  static Result<std::unique_ptr<Manager>> Reset(Config config);
  ~Manager();

  IntegrationState State() const;
  uint64_t Revision() const;  // changes whenever what Resolve answers may have changed
  std::optional<Error> TimestampError() const;

  // ---- for applications
  // All packages in use, each verified just now. A digest that the user reviewed takes its integration's place, and its
  // file stays until the program ends.
  Result<Resolution> Resolve(std::string_view reviewedID = {}, std::string_view reviewedDigest = {}) const;
  Result<Package> StagedPackage(std::string_view id, std::string_view digest) const;  // for a preview run
  bool Missing() const;  // descriptions of this build still have to be downloaded
  Result<void> FetchBaseline(const Context& context);
  // Asks whether the catalog is still the newest, when nobody has confirmed that for too long. Installs nothing.
  Result<void> Confirm(const Context& context);

  // ---- updates
  // Asks for a newer catalog, downloads what is missing, and installs what needs no approval. At most two minutes.
  Result<void> Check(const Context& context);
  // Downloads the newest release of one integration, so that it can be tried, and answers it.
  Result<Release> CheckOne(const Context& context, std::string_view id);
  Result<void> Update(const Context& context, std::string_view id = {});  // one integration, or all
  // Installs exactly the release that the user reviewed.
  Result<void> UpdateApproved(const Context& context, std::string_view id, std::string_view digest,
                              std::string_view policy);
  Result<void> ResumePending(const Context& context);  // what was approved and had to wait
  Result<void> SetAutoUpdate(bool on);
  Result<void> SetBetaEnabled(bool on);  // off: an installed beta gives way to a stable version, where there is one

 private:
  struct Approval {
    std::string ID, Digest, Policy;
  };
  enum class Mode { pendingOnly, all, one };
  struct Job;
  struct Pass;

  // Held by whoever changes the saved state, in this program and in others.
  struct Saving {
    std::unique_lock<std::mutex> here;
    Descriptor everywhere;
  };

  explicit Manager(Config config);
  Result<void> load();
  Saving beginSaving() const;  // what others saved is taken over already
  void catchUp() const;
  Result<void> refresh(const Context& context);
  Result<bool> tryRefresh(const Context& context);  // false when another copy of the program was quicker
  Result<void> fetchMissing(const Context& context);
  Result<void> fetchOne(const Context& context, const Package& package, const std::string& address);
  Result<void> adopt(Package package);
  Result<std::string> stage(const Context& context, const Release& release);
  void keepHere(const Release& release, const std::string& data) const;
  Result<void> update(const Context& context, Mode mode, std::string_view id = {},
                      const std::optional<Approval>& approval = {});
  void failed(std::string_view id, const Error& error);

  const Config config_;
  net::Client& http_;
  const std::unique_ptr<Credentials> credentials_;  // or null
  // Taken in this order; only the first is held while the network is waited for.
  Turn network_;                     // one operation that downloads at a time
  mutable std::mutex saving_;        // whoever changes the saved state
  mutable std::shared_mutex mutex_;  // over the ledger
  const std::unique_ptr<Ledger> ledger_;
};

}  // namespace quillon::integrations
