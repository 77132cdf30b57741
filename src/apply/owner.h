#pragma once
// Makes sure that an application goes to the posting's employer and to nobody else. Only parts of the address are
// trusted that a page can't choose for itself: the host, and on known job sites the board and the posting's number.
#include "forms/run.h"

namespace quillon::apply {

// Whether an address belongs to the form of another posting than this one, which a board has listed.
bool IsOthers(const jobs::Job& job, const Url& address);

// The check behind forms::Run::WhoseForm, for an application that begins at `start`. The form of a listed posting must
// carry its board and its number. For any other posting the dry run notes in the review whose form it is, unless the
// address names the posting's company; on unknown sites it always does. The submit then accepts only that form, and
// never one of a company that the candidate has excluded. It reads `run` at each call.
std::function<Result<std::optional<store::FieldResult>>(std::string_view address)> OwnerCheck(const Url& start,
                                                                                              const forms::Run& run);

// A test for addresses: whether what is sent there reaches the company to which one of `addresses` belongs. Many
// companies share a host; where the address doesn't tell the company, the answer is yes.
guard::AddressTest SameOwner(const std::vector<std::string>& addresses);

}  // namespace quillon::apply
