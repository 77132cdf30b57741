#pragma once
// A release's file, fetched in the background, over several runs of the program when need be. Two copies of the program
// share these files: whoever writes one, or is about to install it, holds it.
#include "base/shared_file.h"
#include "update/manifest.h"

namespace quillon::update {

using Progress = std::function<void(int64_t done, int64_t total)>;

// In the chain of a failure: the server has another file under that name, and asking again soon only costs the user.
inline const Error ErrOtherFile{"it isn't the file that the manifest names"};
inline const Error ErrNotNeeded{"another copy was quicker"};

// Afterwards the target exists with just the asset's size and digest, and nobody else changes it as long as the
// descriptor is open. What arrived before a failure stays beside it and is gone on with the next time. Reports at most
// every 200 ms, and at the end; on a thread of the HTTP client. files::ErrHeld while another copy is at it,
// ErrNotNeeded when `isNeeded` says so once no other copy can begin.
Result<Descriptor> Download(const Context& context, net::Client& client, const files::fs::path& target,
                            const Asset& asset, const Progress& progress, const std::function<bool()>& isNeeded);
// Whether the file is still the asset, byte for byte.
Result<void> CheckFile(const files::fs::path& path, const Asset& asset);
Result<void> CheckFile(const Descriptor& file, const Asset& asset);
// Removes the target and what belongs to it, but nothing that another copy is using, nor `kept`.
void RemoveDownloads(const files::fs::path& target, const files::fs::path& kept = {});

}  // namespace quillon::update
