#pragma once
// Fills in applications for the pipeline: with the site descriptions that are installed at that moment, in the browser
// that it keeps for it.
#include <functional>
#include <memory>
#include <string_view>

#include "auth/keyring.h"
#include "pipeline/applier.h"
#include "runtime/apply_browser.h"
#include "runtime/site_adapters.h"

namespace quillon::runtime {

class BrowserApplier final : public pipeline::Applier {
 public:
  struct Options {
    integrations::Platforms& Platforms;
    files::fs::path Data;                                // the program's data folder
    std::shared_ptr<auth::Keychain> Keychain = nullptr;  // for passwords of site accounts; null: the desktop's
    std::function<void(const forms::Breakage&)> OnBreakage = nullptr;  // called while the form is being filled
    BrowserOptions Browser = {};
  };
  explicit BrowserApplier(Options options);

  bool CanAutoApply(const jobs::Job& job) const override;
  bool AutoReady(const jobs::Job& job) const override;
  std::vector<std::string> AutoSources() const override;
  bool CanTryApply(const jobs::Job& job) const override;
  bool NeedsAdapterPin(const jobs::Job& job) const override;

  pipeline::Attempted DryRun(const Context& context, const pipeline::DryRunOrder& order) override;
  pipeline::Attempted Submit(const Context& context, const pipeline::SubmitOrder& order) override;
  void Discard(std::string_view jobID) override { browser_.CloseWaiting(jobID); }
  Result<void> SetUpAccount(const Context& context, const pipeline::ApplyOrder& order) override;

  bool AdapterActive(const adapters::Identity& identity) const override;
  std::string AdapterName(std::string_view adapterID) const override;
  Result<adapters::Identity> StageAdapterUpdate(const Context& context, std::string_view adapterID) override;

  // Opens the page on which candidates sign in to "gupy" or "solides", for the user to do it.
  Result<void> OpenSignIn(const Context& context, std::string_view site);
  Result<void> ForgetSignIns() { return browser_.ForgetSignIns(); }
  // Closes the browser. Every later call that needs it fails.
  void Close() { browser_.Close(); }

 private:
  struct Attempt;
  Result<forms::Outcome> fill(const Context& context, Attempt& attempt,
                              const Result<integrations::InstalledSites>& sites);

  const Options options_;
  const PresentAdapters present_;
  ApplyBrowser browser_;
};

}  // namespace quillon::runtime
