/*
 * Builds a catalog with one release in which the tests change single fields, so that a refusal
 * comes from the change alone.
 */
#pragma once
// For tests: a small valid catalog, to be spoiled.
#include "adapters/catalog.h"

namespace quillon::adapters {

// The caller gives the time, so validity can be tested against a fixed clock.
inline Catalog TestCatalog(const Time& now) {
  Release release{.ID = "firstparty.acme",
                  .Source = "acme",
                  .Variants = {"default"},
                  .Version = ParseVersion("1.0.0").value(),
                  .URL = "https://cdn.acme.com/recipes/acme.json",
                  .SHA256 = std::string(64, 'a'),
                  .Size = 100,
                  .Channel = "stable",
                  .PackageSchema = 1,
                  .RuntimeAPI = {ParseVersion("1.0.0").value(), ParseVersion("2.0.0").value()},
                  .Permissions = {1, std::string(64, 'b')},
                  .Hosts = {"acme.com"}};
  // Seven days is the verifier's usual limit for a catalog's lifetime, so a longer window would
  // need a larger limit.
  return {.Schema = 1, .Sequence = 5, .IssuedAt = now, .ExpiresAt = now + 24h * 7, .Releases = {std::move(release)}};
}

}  // namespace quillon::adapters
