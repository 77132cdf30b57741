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
  std::string Origin;       // of its site description: "bundled", "verified", "downloaded"; empty for built-in ones
  bool AutoSubmit = false;  // automatic mode may let it send
  bool VariantDeferred = false;  // its variant is known only once the page is seen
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

  // The hosts of the site that it was written for, with those under them; none: it fills in anybody's.
  virtual std::vector<std::string> Hosts() const { return {}; }
  // Patterns of what may be sent while filling: over the address; those of steps over method, blank and address. One
  // that doesn't compile is left out.
  virtual std::vector<std::string> FillEndpoints() const { return {}; }
  virtual std::vector<std::string> UploadEndpoints() const { return {}; }  // résumé readers
  virtual std::vector<std::string> StepEndpoints() const { return {}; }    // saves between the steps of a form
  virtual std::vector<std::string> SaveEndpoints() const { return {}; }    // saves of single answers, in a submit

  // Whether it may be chosen for this address, and how far it may go from there; without a reach, anywhere. `alone`:
  // nobody watches. An address can carry a site's mark without having anything to do with it, so what is filled in then
  // are the site's own pages only.
  virtual bool AuthorizesDestination(const Url& address) const { return true; }
  virtual std::optional<apply::Reach> Reach(const Url& address, bool alone) const { return std::nullopt; }
  // The same adapter as it is now, for a whole run, whatever is installed meanwhile. Null: it never changes.
  virtual std::shared_ptr<const Adapter> Snapshot() const { return nullptr; }
};
using Adapters = std::vector<std::shared_ptr<const Adapter>>;

}  // namespace quillon::apply
