#pragma once
// The site descriptions that the program can use, each bound to what it may touch.
//
// The program carries none of their text, only digests: each build accepts exactly one document for each site that it
// knows. They are downloaded once and installed in BundledRecipes. Newer ones from the signed catalog go into a
// Registry.
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/authority.h"

namespace quillon::adapters {

inline const Error ErrRecipeNotFound{"apply: recipe not found"};
inline const Error ErrRecipeVersionExists{"apply: recipe version already exists with different bytes"};

struct BaselineRecipe {
  std::string_view ID, Name, Version, Digest;
};
std::span<const BaselineRecipe> BaselineRecipes();  // of this build, in the order of their ids

// The installed documents among them. Lives as long as the program; only grows. Safe from any thread.
class BundledRecipes {
 public:
  // Accepts nothing but this build's own documents. The same one twice is the same recipe.
  Result<std::shared_ptr<const Recipe>> Install(std::string_view document);
  std::vector<std::shared_ptr<const Recipe>> All() const;  // by id, variant and version
  // The newest of this id and variant, or null.
  std::shared_ptr<const Recipe> Find(std::string_view id, std::string_view variant = "default") const;

 private:
  mutable std::mutex mutex_;
  std::vector<std::shared_ptr<const Recipe>> recipes_;
};

// Everything that one set of adapters is made from: the bundled recipes and verified ones. Safe from any thread.
class Registry {
 public:
  explicit Registry(const BundledRecipes& bundled);
  // From a package that was verified against the signed catalog. An id, variant and version stands for the same bytes
  // for ever.
  Result<std::shared_ptr<const Recipe>> InstallVerified(std::string_view document);
  Result<BoundRecipe> BindDigest(std::string_view digest) const;

 private:
  struct Entry {
    std::shared_ptr<const adapters::Recipe> Recipe;
    adapters::Origin Origin;
  };
  Result<void> add(std::shared_ptr<const Recipe> recipe, Origin origin);
  mutable std::mutex mutex_;
  std::map<std::string, Entry, std::less<>> byDigest_, byKey_;
};

}  // namespace quillon::adapters
