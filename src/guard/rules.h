#pragma once
// The rules by which a guarded tab may send, as the adapter of a form gives them.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/url.h"

namespace quillon::guard {

// The right to send an application. Only a permit to submit contains one, so a dry run can't open a guard even by
// mistake.
class SendRight {
 public:
  SendRight(const SendRight&) = delete;
  SendRight& operator=(const SendRight&) = delete;

 protected:
  SendRight() = default;
  ~SendRight() = default;
};

// A test for addresses; an address that can't be parsed arrives as null. It is called on the guard's thread, so it must
// be quick and must not call the guard.
using AddressTest = std::function<bool(const Url*)>;

// Whether both hosts belong to one registered domain. An IP address only belongs to itself.
bool SameSite(std::string_view host, std::string_view other);

// Whether a page of one host may store files at the other one: at its own site, or at a service that stores files for
// others.
bool KeepsFilesOf(std::string_view host, std::string_view page);

struct Rules {
  const SendRight* Right = nullptr;  // null in a dry run, in which nothing can be sent
  // The hosts of the site for which the patterns below were written, and everything under them. The patterns hold on
  // its pages only. Any other page may ask for nothing new between the candidate's first answer and the final click
  // (named_internal.h).
  std::vector<std::string> Own;
  // Patterns of requests that may be sent at any time. Uploads are matched against the address, Steps against method,
  // blank and address. A pattern that doesn't compile is left out.
  std::vector<std::string> Uploads, Steps;
  // Patterns, matched against the address, of requests that save a single answer as soon as it is set. A submit lets
  // them pass. A dry run lets the page wait for the answer instead of refusing, because some pages take a refused
  // answer back.
  std::vector<std::string> Saves;
  AddressTest Destination;  // see Guard::SetDestination
  // Texts that no address may contain before the click (e-mail address, name, phone number), because a page can also
  // send data by reading an address. A submit may tell the site's own ones.
  std::vector<std::string> Withheld;
  // The names of the job and its company, which may stand in the question "Send it now?".
  std::vector<std::string> Names;
};

}  // namespace quillon::guard
