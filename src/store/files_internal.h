#pragma once
// The user's documents and the screenshots of filled forms lie in the folder "files" beside the database, which names
// them by their place in the data folder: that may be moved, or restored somewhere else.
#include "store/connection_internal.h"

namespace quillon::store {

// What is stored for a path, and back. The folder may come from somebody else, who could name any file of this
// computer, or have put a link to it there: what lies outside of "files" is no path.
std::string placeOf(const std::filesystem::path& folder, const std::filesystem::path& path);
std::string pathOf(const std::filesystem::path& folder, std::string_view place);

// A copy of the database as it was before the last update of the program changed its form.
inline constexpr std::string_view copyName = "quillon-before-update.db";
// Makes it, when the database is about to change. One process at a time.
Result<void> keepCopy(Connection& connection, const std::filesystem::path& folder);

// Another person's data take the place of the present ones. Called in the same transaction: his files go after it, and
// what remained then, or came from work that was still going on, goes when the database is opened the next time.
Result<void> forgetFiles(Session& session);
void removeForgotten(Connection& connection, const std::filesystem::path& folder);
Result<void> removeRemaining(Connection& connection, const std::filesystem::path& folder);

}  // namespace quillon::store
