#pragma once
// A release's file, fetched in the background, over several runs of the program when need be.
#include "base/files.h"
#include "update/manifest.h"

namespace quillon::update {

using Progress = std::function<void(int64_t done, int64_t total)>;

// Afterwards the target exists with just the asset's size and digest. What arrived before a failure stays beside it and
// is gone on with the next time. Reports at most every 200 ms, and at the end; on a thread of the HTTP client.
Result<void> Download(const Context& context, net::Client& client, const files::fs::path& target, const Asset& asset,
                      const Progress& progress);
// Whether the file is still the asset, byte for byte.
Result<void> CheckFile(const files::fs::path& path, const Asset& asset);

}  // namespace quillon::update
