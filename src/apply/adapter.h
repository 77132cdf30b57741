#pragma once
// What knows how to fill in the forms of a site. The engine chooses one for each application.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/url.h"
#include "forms/run.h"

namespace quillon::apply {

struct AdapterInfo : adapters::Identity {
  // where its site description comes from: "bundled", "verified", "downloaded"; empty for built-in adapters
  std::string Origin;
  bool AutoSubmit = false;       // automatic mode may send applications with it
  bool VariantDeferred = false;  // which variant of the form it is, only the page tells
};

// Where an adapter may work. An address that couldn't be parsed arrives as null.
struct Reach {
  std::function<bool(const Url*)> Navigate;  // where the tab may go, and where a form may be sent
  std::function<bool(const Url*)> Fill;      // which pages may be filled in
};

class Adapter {
 public:
  virtual ~Adapter() = default;

  virtual std::string Source() const = 0;  // "greenhouse", …; empty for the generic one
  virtual bool Match(const Url& address) const = 0;
  // The address at which the tab opens the application of a posting: its form's own, where the site has one.
  virtual Url Entry(const Url& posting) const { return posting; }
  // Fills in the application that the run's tab shows, and sends it when the run has a permit.
  virtual forms::Outcome Fill(forms::Run& run) const = 0;

  virtual AdapterInfo Info() const { return {}; }
  virtual Duration MinTimeout() const { return 0s; }
  virtual bool Beta() const { return false; }           // not ready to work without the user
  virtual bool MakesAccounts() const { return false; }  // its site wants one before it shows its form

  // The hosts of the site for which the adapter was written, and everything under them. Empty for one that fills in any
  // site's forms.
  virtual std::vector<std::string> Hosts() const { return {}; }
  // Patterns of the requests that a page may send while its form is being filled in, matched against the address. Those
  // of steps are matched against method, blank and address. A pattern that doesn't compile is left out.
  virtual std::vector<std::string> FillEndpoints() const { return {}; }
  virtual std::vector<std::string> UploadEndpoints() const { return {}; }  // for reading the résumé
  virtual std::vector<std::string> StepEndpoints() const { return {}; }    // for handing in a step of the form
  virtual std::vector<std::string> SaveEndpoints() const { return {}; }  // for saving a single answer; only in a submit

  // Whether the adapter may be chosen for this address, and how far the tab may go from there (anywhere, when there is
  // no reach). `alone` means that no user is watching: then only the site's own pages are filled in, because any page
  // can put the mark of a known site into its address.
  virtual bool AuthorizesDestination(const Url& address) const { return true; }
  virtual std::optional<apply::Reach> Reach(const Url& address, bool alone) const { return std::nullopt; }
  // A copy that stays the same for a whole run, even if another site description is installed meanwhile. Null when the
  // adapter never changes.
  virtual std::shared_ptr<const Adapter> Snapshot() const { return nullptr; }
};
using Adapters = std::vector<std::shared_ptr<const Adapter>>;

}  // namespace quillon::apply
