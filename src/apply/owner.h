#pragma once
// Whose form it is: an application goes to the posting's employer and to nobody else. Only addresses tell, and of those
// only what a page can't write into its own: the host, and the board and number on the sites that keep them.
#include "forms/run.h"

namespace quillon::apply {

// Whether an address is that of another posting's form than this listed one's.
bool IsOthers(const jobs::Job& job, const Url& address);

// What forms::Run::WhoseForm does for an application that begins at `start`. A listed posting's form carries its board
// and its number. Any other one's company is named in the review when the posting doesn't name it already, and so is
// each form on a site that nobody knows: neither can change until the click. It is never one that the candidate has
// excluded. The run is asked anew each time.
std::function<Result<std::optional<store::FieldResult>>(std::string_view address)> OwnerCheck(const Url& start,
                                                                                              const forms::Run& run);

// Whether what is sent to an address goes to the company of one of these, as far as addresses tell: many companies have
// their forms on one site.
guard::AddressTest SameOwner(const std::vector<std::string>& addresses);

}  // namespace quillon::apply
