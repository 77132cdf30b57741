/*
 * Decides which recipes the program accepts and keeps them for lookup. A new document is parsed
 * first, then BindRecipe must accept it, and only then is it stored; a bundled one must also be on
 * the baseline list. A Registry copies what is installed at the moment it is made, so later
 * installs in BundledRecipes do not reach it. Loading and binding run outside the locks.
 */
#include "adapters/registry.h"

#include "adapters/application_sites.h"
#include "adapters/baseline_internal.h"

namespace quillon::adapters {

std::span<const BaselineRecipe> BaselineRecipes() {
  static const std::vector<BaselineRecipe> all = [] {
    std::vector<BaselineRecipe> known;
    // A document whose id belongs to no known site is left out, so Install refuses it.
    for (const auto& [id, version, digest] : documents)
      if (const ApplicationSite* site = FindApplicationSite(id)) known.push_back({id, site->Name, version, digest});
    return known;
  }();
  return all;
}

Result<std::shared_ptr<const Recipe>> BundledRecipes::Install(std::string_view document) {
  auto recipe = TRY(LoadRecipe(document));
  const auto baseline = BaselineRecipes();
  const auto known = std::ranges::find(baseline, std::string_view(recipe->ID()), &BaselineRecipe::ID);
  if (known == baseline.end() || known->Version != recipe->Version() || known->Digest != recipe->Digest())
    return fail("{}: {}@{} is not this build's baseline recipe", ErrRecipeNotAuthorized, recipe->ID(),
                recipe->Version());
  TRY(BindRecipe(recipe, Origin::Bundled));

  const std::lock_guard lock(mutex_);
  const auto same = std::ranges::find(recipes_, recipe->Digest(), [](const auto& held) { return held->Digest(); });
  // The first copy is handed out again, so that equal documents share one object.
  if (same != recipes_.end()) return *same;
  recipes_.push_back(recipe);
  std::ranges::stable_sort(recipes_, [](const auto& a, const auto& b) {
    if (a->ID() != b->ID()) return a->ID() < b->ID();
    if (a->Variant() != b->Variant()) return a->Variant() < b->Variant();
    return CompareRecipeVersions(a->Version(), b->Version()) < 0;
  });
  return recipe;
}

std::vector<std::shared_ptr<const Recipe>> BundledRecipes::All() const {
  const std::lock_guard lock(mutex_);
  return recipes_;
}

std::shared_ptr<const Recipe> BundledRecipes::Find(std::string_view id, std::string_view variant) const {
  const std::lock_guard lock(mutex_);
  std::shared_ptr<const Recipe> newest;
  for (const auto& recipe : recipes_)
    if (recipe->ID() == id && recipe->Variant() == variant &&
        (!newest || CompareRecipeVersions(recipe->Version(), newest->Version()) > 0))
      newest = recipe;
  return newest;
}

// ---- verified recipes ---------------------------------------------------------------------------------------------

Registry::Registry(const BundledRecipes& bundled) {
  for (const auto& recipe : bundled.All()) (void)add(recipe, Origin::Bundled);
}

Result<void> Registry::add(std::shared_ptr<const Recipe> recipe, Origin origin) {
  // The zero bytes keep the parts apart, so that "ab" with "c" is not the same key as "a" with
  // "bc".
  const std::string key = recipe->ID() + '\0' + recipe->Variant() + '\0' + recipe->Version();
  const std::lock_guard lock(mutex_);
  if (const auto held = byKey_.find(key); held != byKey_.end()) {
    // The same bytes again are no error and change nothing, so the earlier origin stays.
    if (held->second.Recipe->Digest() == recipe->Digest()) return {};
    return fail("{}: {}@{}", ErrRecipeVersionExists, recipe->ID(), recipe->Version());
  }
  const Entry entry{std::move(recipe), origin};
  // Both maps are filled under one lock, so no reader finds a recipe in only one of them. The
  // recipe was moved into entry, so its digest is read from there.
  byKey_.emplace(key, entry);
  byDigest_.emplace(entry.Recipe->Digest(), entry);
  return {};
}

Result<std::shared_ptr<const Recipe>> Registry::InstallVerified(std::string_view document) {
  auto recipe = TRY(LoadRecipe(document));
  TRY(BindRecipe(recipe, Origin::Verified));
  TRY(add(recipe, Origin::Verified));
  return recipe;
}

Result<BoundRecipe> Registry::BindDigest(std::string_view digest) const {
  std::unique_lock lock(mutex_);
  const auto held = byDigest_.find(digest);
  if (held == byDigest_.end()) return fail("{}: digest {}", ErrRecipeNotFound, digest);
  const Entry entry = held->second;
  // Binding works on the copied entry, so other threads need not wait for it.
  lock.unlock();
  return BindRecipe(entry.Recipe, entry.Origin);
}

}  // namespace quillon::adapters
