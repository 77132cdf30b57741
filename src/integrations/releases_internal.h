#pragma once
// The catalog as the manager reads it: which releases fit this program, and which one is chosen for each integration.
#include <map>
#include <memory>
#include <span>
#include <unordered_map>

#include "integrations/config.h"

namespace quillon::integrations {

struct KnownCatalog {
  uint64_t Sequence = 0;
  Time IssuedAt, Expires;
  std::vector<Release> Releases;
  std::map<std::string, std::string, std::less<>> Selected, BetaSelected;  // by id: the digest, on either channel

  std::span<const Release* const> of(std::string_view id) const;
  const Release* find(std::string_view id, std::string_view digest) const;  // the first, or null

  KnownCatalog() = default;
  KnownCatalog(const KnownCatalog&) = delete;
  KnownCatalog& operator=(const KnownCatalog&) = delete;

 private:
  friend Result<std::shared_ptr<const KnownCatalog>> ReadCatalog(const adapters::Catalog& catalog,
                                                                 const Config& config);
  std::unordered_map<std::string_view, std::vector<const Release*>> byID_;
};

Result<std::shared_ptr<const KnownCatalog>> ReadCatalog(const adapters::Catalog& catalog, const Config& config);

bool IsOlder(std::string_view version, std::string_view than);

// Whether these bytes are the recipe that the signed release describes, and ask for nothing else.
Result<void> ValidatePackage(const Release& release, std::string_view data);

// What judges signed documents at this moment.
adapters::Verifier VerifierOf(const Config& config);

}  // namespace quillon::integrations
