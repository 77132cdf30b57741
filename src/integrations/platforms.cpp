/*
 * Connects the integration manager to the rest of the program: it builds the manager's
 * configuration, hands out site recipes for applications, runs the periodic checks and serves the
 * settings screen. Current() creates the manager on first use, and build() falls back to one
 * without a directory or release keys when the normal one can't be made. mutex_ guards manager_
 * and broken_. The using_ gate is entered by the background loop and by user actions, and a cache
 * reset must close it first, so the manager isn't replaced under them. User actions go through
 * act(), which words failures for the user and returns a fresh view.
 */
#include "integrations/platforms.h"

#include "adapters/application_sites.h"
#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "integrations/baseline.h"
#include "integrations/keys.h"
#include "tasks/refusal.h"

namespace quillon::integrations {
namespace {

using adapters::ErrCatalogNotYetValid;

bool isAny(const Error& error, std::initializer_list<Error> kinds) {
  return std::ranges::any_of(kinds, [&](const Error& kind) { return error.is(kind); });
}
// A deadline and a cancellation count as unreachable too, so a server that hangs gives the same
// answer as one that can't be contacted.
bool isUnreachable(const Error& error) { return isAny(error, {tasks::ErrUnreachable, ErrDeadline, ErrCancelled}); }

// Gives the short word that view() puts in Freshness, empty when there is no error. The first
// matching group wins, so the order decides for an error that is of several kinds, and a kind that
// isn't listed ends as "other".
std::string freshnessOf(const std::optional<Error>& error) {
  if (!error) return "";
  if (isUnreachable(*error)) return "unreachable";
  if (isAny(*error, {ErrCatalogNotYetValid, ErrClockBehind})) return "clock";
  if (isAny(*error, {ErrTimestampUnavailable, ErrOtherCatalog, adapters::ErrTimestampMismatch})) return "pending";
  if (isAny(*error, {adapters::ErrTimestampStale, adapters::ErrTimestampExpired})) return "stale";
  if (isAny(*error, {adapters::ErrBadSignature, adapters::ErrUntrustedSigningKey, adapters::ErrSigningKeyNotValid,
                     adapters::ErrInvalidTimestamp, adapters::ErrTimestampLifetime, adapters::ErrTimestampReused,
                     adapters::ErrSequenceJump, adapters::ErrInvalidTrustState, adapters::ErrKeyRoleConflict}))
    return "rejected";
  return "other";
}

const Error noPlatform = i18n::E("no platform was given", "nenhuma plataforma foi informada");

// What an action's failure means to the user.
Error explained(const Error& error) {
  struct Meaning {
    std::initializer_list<Error> kinds;
    Error text;
  };
  static const Error signIn = i18n::E("sign in to download the form fillers",
                                      "entre na sua conta para baixar os preenchedores de formulários"),
                     review = i18n::E("this version asks for new site access: review it before installing",
                                      "esta versão pede acesso a novos sites: revise antes de instalar"),
                     newest = i18n::E("there's no newer version to install", "não há versão mais nova para instalar"),
                     off = i18n::E("platform updates are off in this build",
                                   "as atualizações de plataformas estão desligadas nesta compilação"),
                     checkFirst = i18n::E("check for updates first", "verifique as atualizações primeiro"),
                     changed = i18n::E("this update changed since it was shown: review it again",
                                       "esta atualização mudou desde que foi mostrada: revise de novo"),
                     beta = i18n::E("this is a beta version: turn on beta versions to install it",
                                    "esta é uma versão beta: ative as versões beta para instalar"),
                     clock = i18n::E("your computer's clock seems to be behind: correct it and try again",
                                     "o relógio do seu computador parece atrasado: acerte e tente de novo"),
                     offline = i18n::E("couldn't reach the update server: check your connection and try again",
                                       "não foi possível acessar o servidor de atualizações: verifique sua conexão e "
                                       "tente de novo"),
                     pending = i18n::E(
                         "the update server hasn't confirmed the latest platform list yet: Quillon tries "
                         "again on its own",
                         "o servidor de atualizações ainda não confirmou a lista mais recente de "
                         "plataformas: o Quillon tenta de novo sozinho");
  // The first match wins here as well. noPlatform is already worded for the user and passes
  // unchanged, while an error that matches nothing is quoted inside the general message at the
  // end, so its details aren't lost.
  if (error.is(noPlatform)) return error;
  if (error.is(ErrSignInToDownload)) return signIn;
  if (error.is(ErrNeedsReview)) return review;
  if (isAny(error, {ErrNoNewerRelease, ErrNoCompatibleUpdate})) return newest;
  if (error.is(ErrUpdatesDisabled)) return off;
  if (error.is(ErrCheckFirst)) return checkFirst;
  if (error.is(ErrReleaseChanged)) return changed;
  if (error.is(ErrBetaUpdate)) return beta;
  if (isAny(error, {ErrClockBehind, ErrCatalogNotYetValid})) return clock;
  if (isUnreachable(error)) return offline;
  if (error.is(ErrFreshnessTimestamp)) return pending;
  return i18n::Errorf("something went wrong with platform updates ({})",
                      "algo deu errado com as atualizações de plataformas ({})", error)
      .error();
}

// What comes again after so long, by the clock on the wall: the computer may have slept for days.
class Rhythm {
 public:
  // Keeps a reference, so the clock must not be null and must outlive this object.
  explicit Rhythm(const Clock* clock) : clock_(*clock) {}
  // A true answer also restarts the period, so ask only when ready to act on it. With 5 minutes, a
  // first call at 10:00 is due, 10:04 isn't and 10:05 is. If the clock is then set back to 09:00,
  // the next call is due at once; otherwise nothing would happen for over an hour.
  bool Due(Duration every) {
    const Time now = clock_.now();
    const bool due = last_.isZero() || now >= last_ + every || now < last_;
    if (due) last_ = now;
    return due;
  }

 private:
  const Clock& clock_;
  Time last_;
};

}  // namespace

// No manager is made here: reading keys and building wait for the first call of Current().
Platforms::Platforms(Options options) : options_(std::move(options)) {}
Platforms::~Platforms() = default;

// Collects all that a Manager needs. It fails if the keys can't be read or a baseline recipe has
// no host authority, and build() then continues with an empty Config.
Result<Config> Platforms::config() const {
  const Keys keys = TRY(ReadKeys(options_.ReleaseKeys, options_.TimestampKeys, options_.UpdateKeys));
  const adapters::Version one = *adapters::ParseVersion("1.0.0");
  Config config{.Dir = options_.Dir,
                .CatalogURL = options_.Client->Credentials().BaseURL + "/adapters/catalog.json",
                .HTTP = options_.HTTP,
                .Credentials = AccountCredentials(options_.Client),
                .ReleaseKeys = keys.Release,
                .TimestampKeys = keys.Timestamp,
                .Runtime = {.API = one},
                .Cohort = options_.InstallID,
                .Applying = options_.Applying,
                .Clock = options_.Clock};
  for (const auto& site : adapters::ApplicationSites())
    if (!site.Capability.empty()) config.Runtime.Capabilities.emplace(site.Capability, one);
  // A version that can't be parsed is no failure: Runtime.Desktop just keeps its default.
  if (auto version = adapters::ParseVersion(options_.Version)) config.Runtime.Desktop = *std::move(version);
  // Captures the recipes and not this, so copies of the Config don't depend on the Platforms
  // object. The installed recipe must report the ID and digest that the package claims, or the
  // package is refused.
  config.Install = [recipes = options_.Recipes](const Package& package) -> Result<void> {
    const auto recipe = TRY(recipes->Install(package.Data));
    if (recipe->ID() != package.ID || recipe->Digest() != package.Digest)
      return fail("baseline recipe identity mismatch");
    return {};
  };
  for (const auto& known : adapters::BaselineRecipes()) {
    Package package{.ID = std::string(known.ID),
                    .Name = std::string(known.Name),
                    .Version = std::string(known.Version),
                    .Digest = std::string(known.Digest)};
    const auto* authority = adapters::FirstPartyAuthority(known.ID);
    if (!authority) return fail("baseline recipe {} has no host authority", known.ID);
    package.Policy = adapters::RecipePolicy(*authority);
    // A recipe that is installed with exactly the expected digest goes to Bundled along with its
    // data. One that is absent or has another digest goes to Baseline without data, and its data
    // has to come from disk or a download.
    const auto installed = options_.Recipes->Find(known.ID);
    if (installed && installed->Digest() == known.Digest) {
      package.Data = installed->Raw();
      config.Bundled.push_back(std::move(package));
    } else {
      config.Baseline.push_back(std::move(package));
    }
  }
  return config;
}

// The caller holds mutex_. Whether make succeeds or not, manager_ is set afterwards; broken_ tells
// view() that the fallback is in use because of an error.
void Platforms::build(const std::function<Result<std::unique_ptr<Manager>>(Config)>& make) {
  auto wanted = config();
  // make receives a copy of the configuration, so the original is still whole for the fallback
  // below.
  auto made = wanted ? make(*wanted) : fail(wanted.error());
  broken_.reset();
  if (made) {
    manager_ = *std::move(made);
    return;
  }
  // The descriptions of this build work all the same; they just aren't replaced by newer ones. A build that trusts no
  // keys never replaces them: that it can't check what another one downloaded here is no fault.
  if (!wanted || !wanted->ReleaseKeys.empty()) {
    broken_ = made.error();
    log::warning("platform updates are paused: {}", made.error());
  }
  Config alone = wanted ? *std::move(wanted) : Config();
  // Must come before Dir is cleared, since the directory is where the baseline is loaded from.
  // Clearing Dir and the keys afterwards keeps the fallback manager away from the stored data that
  // may have caused the failure.
  for (Package& package : LoadBaseline(alone.Dir, alone.Baseline, alone.Install)) alone.Bundled.push_back(package);
  alone.Dir.clear();
  alone.ReleaseKeys.clear();
  manager_ = std::shared_ptr(Manager::New(std::move(alone)).value());
}

// Callers get shared ownership, so a manager they hold stays alive even if a reset puts another in
// its place. Concurrent first calls wait on mutex_ and get the same manager.
std::shared_ptr<Manager> Platforms::Current() {
  const std::lock_guard lock(mutex_);
  if (!manager_) build(Manager::New);
  return manager_;
}

// ---- for applications ---------------------------------------------------------------------------------------------

InstalledSites Platforms::bind(Resolution resolution) const {
  InstalledSites sites{.Errors = std::move(resolution.Errors)};
  // The packages are installed into a registry local to this call, which starts from the shared
  // recipes.
  adapters::Registry verified(*options_.Recipes);
  for (const Package& package : resolution.Packages) {
    // The lambda gives TRY something to return from: a package that fails becomes an entry in
    // Errors, and the others are still bound.
    const auto bound = [&]() -> Result<adapters::BoundRecipe> {
      return verified.BindDigest(TRY(verified.InstallVerified(package.Data))->Digest());
    }();
    if (bound)
      sites.Recipes.push_back(*bound);
    else
      sites.Errors.emplace(package.ID, bound.error());
  }
  return sites;
}

Result<InstalledSites> Platforms::Installed(std::string_view reviewedID, std::string_view reviewedDigest) {
  return bind(TRY(Current()->Resolve(reviewedID, reviewedDigest)));
}

Result<InstalledSites> Platforms::ForApplication(const Context& context, std::string_view reviewedID,
                                                 std::string_view reviewedDigest) {
  const std::shared_ptr<Manager> manager = Current();
  const Context limited = context.withTimeout(30s);
  // Both network steps are attempts within a common limit of 30 seconds. If they fail, the
  // application goes on with what is here.
  if (manager->Missing()) (void)manager->FetchBaseline(limited);  // the sites' errors tell
  const auto isExpired = [](const IntegrationInfo& info) { return info.ErrorCode == "expired"; };
  if (std::ranges::any_of(manager->State().Integrations, isExpired)) (void)manager->Confirm(limited);
  // Checks the caller's context and not the limited one: using up the 30 seconds is no failure,
  // but a caller that has given up gets its error.
  TRY(context.check());
  return Installed(reviewedID, reviewedDigest);
}

Result<InstalledSites> Platforms::ForPreview(std::string_view id, std::string_view digest) {
  const std::shared_ptr<Manager> manager = Current();
  // Only a test: the call fails here unless the manager has this package staged. The package
  // itself then comes from Resolve.
  TRY(manager->StagedPackage(id, digest));
  return bind(TRY(manager->Resolve(id, digest)));
}

// All four fields must match, so the same version with another digest or policy is not active. If
// resolving fails, the answer is false.
bool Platforms::IsActive(const adapters::Identity& identity) {
  const auto resolution = Current()->Resolve();
  return resolution && std::ranges::any_of(resolution->Packages, [&](const Package& package) {
           return package.ID == identity.AdapterID && package.Version == identity.AdapterVersion &&
                  package.Digest == identity.AdapterDigest && package.Policy == identity.AdapterPolicy;
         });
}

// ---- in the background --------------------------------------------------------------------------------------------

void Platforms::SignedIn() {
  {
    // The flag is set under the lock that Run waits with, and it stays set until Run clears it. A
    // sign-in during a running pass is therefore not lost: the next wait ends at once.
    const std::lock_guard lock(waking_);
    signedIn_ = true;
  }
  woken_.notify();
}

void Platforms::Run(const Context& context) {
  constexpr Duration checkEvery = 6h, fetchEvery = 5min;
  std::string told;
  // Logs only the first line of an error, and only if it differs from the last one told. A success
  // or an expected refusal clears the memory, so the same failure is logged again if it returns
  // later.
  const auto tell = [&](const Result<void>& done) {  // once, not every minute
    const bool worth =
        !done && !done.error().is(ErrSignInToDownload) && !done.error().is(ErrUpdatesDisabled) && !context.ended();
    const std::string text(worth ? text::cut(done.error().text(), "\n").before : "");
    if (worth && text != told) log::warning("platform integrations: {}", text);
    told = text;
  };
  std::pair<std::shared_ptr<Manager>, uint64_t> known;
  const auto tellOfChanges = [&](const std::shared_ptr<Manager>& manager) {
    // The manager is part of the comparison because a reset can bring a new one whose revision
    // happens to be equal. known starts with a null manager, so the first call always reports a
    // change.
    if (std::pair now(manager, manager->Revision()); known != now) {
      known = std::move(now);
      if (options_.Changed) options_.Changed();
    }
  };
  Rhythm checks(options_.Clock), downloads(options_.Clock);
  Duration wait{}, retry = 1min;
  bool woken = false;
  while (!context.ended()) {
    // If the gate can't be entered, this pass is skipped and the loop goes on to the wait below.
    if (const auto inside = using_.enter(context)) {
      const std::shared_ptr<Manager> manager = Current();
      // First of all, because nothing can be filled in without them, and because whoever is asked below may hang.
      if (const bool due = downloads.Due(fetchEvery); manager->Missing() && (woken || due))
        tell(manager->FetchBaseline(context));
      tellOfChanges(manager);
      if (checks.Due(wait)) {
        const auto checked = manager->Check(context);
        tell(checked);
        const bool done = checked || checked.error().is(ErrUpdatesDisabled) || checked.error().is(ErrSignInToDownload);
        // Being refused for want of a sign-in or because updates are off counts as done, since
        // quick retries wouldn't help. Other failures wait 1, 2, 4 minutes and so on up to 256,
        // then 6 hours, because doubling 256 would exceed the limit. Any done check sets the retry
        // back to 1 minute.
        wait = done ? checkEvery : retry;
        retry = done ? Duration(1min) : std::min<Duration>(retry * 2, checkEvery);
      } else {
        (void)manager->ResumePending(context);  // its failures stand in the state
      }
      tellOfChanges(manager);
      // Shortens the period already running: a check made 10 minutes ago with a wait of 6 hours
      // becomes due on the next pass.
      if (manager->State().Expired) wait = std::min<Duration>(wait, fetchEvery);  // sites are refused for it
    }
    std::unique_lock lock(waking_);
    // Sleeps at most 60 seconds on the steady clock, so the periods above are tested about once a
    // minute. woken is true only if the flag ended the wait, not the time limit.
    const auto waited = context.waitUntil(
        lock, woken_, [&] { return signedIn_; }, std::chrono::steady_clock::now() + 60s);
    woken = waited && *waited;
    signedIn_ = false;
  }
}

// ---- the screen ---------------------------------------------------------------------------------------------------

PlatformIntegrations Platforms::view() {
  // Current() locks mutex_ itself, so it has to be called before the lock below.
  const std::shared_ptr<Manager> manager = Current();
  PlatformIntegrations view{manager->State()};
  const std::lock_guard lock(mutex_);
  // The most serious state wins, and only one notice is shown. Freshness is filled in only when
  // there is no notice at all. A reset is offered only if there is a directory to reset.
  if (broken_) {
    view.Notice = "reset_needed";
    view.CanReset = !options_.Dir.empty();
    view.Error = broken_->text();
  } else if (view.ErrorCode == "trust") {
    view.Notice = "trust";
  } else if (view.ClockBehind) {
    view.Notice = "clock";
  } else if (view.Expired) {
    view.Notice = "offline";
  } else if (view.ErrorCode == "check_failed") {
    view.Notice = "check_failed";
  } else {
    view.Freshness = freshnessOf(manager->TimestampError());
  }
  return view;
}

Result<PlatformIntegrations> Platforms::act(const Context& context,
                                            const std::function<Result<void>(Manager&)>& action) {
  // Held until the view has been made, so a reset can't replace the manager during the action.
  const Gate::Hold inside = TRY(using_.enter(context));
  if (const auto done = action(*Current()); !done) return fail(explained(done.error()));
  return view();
}

Result<PlatformIntegrations> Platforms::GetPlatformIntegrations(const Context&) { return view(); }

Result<PlatformIntegrations> Platforms::CheckPlatformIntegrationUpdates(const Context& context) {
  return act(context, [&](Manager& manager) { return manager.Check(context); });
}

Result<PlatformIntegrations> Platforms::UpdatePlatformIntegration(const Context& context, const std::string& id,
                                                                  const std::string& digest,
                                                                  const std::string& policy) {
  if (id.empty()) return fail(noPlatform);
  // The digest and policy are those the user was shown, so the approval is tied to that release
  // and not to whatever is newest now.
  return act(context, [&](Manager& manager) { return manager.UpdateApproved(context, id, digest, policy); });
}

Result<PlatformIntegrations> Platforms::RetryPlatformIntegration(const Context& context, const std::string& id) {
  if (id.empty()) return fail(noPlatform);
  return act(context, [&](Manager& manager) {
    const IntegrationState state = manager.State();
    const auto info = std::ranges::find(state.Integrations, id, &IntegrationInfo::ID);
    // For an expired list or a changed policy, a new check is run instead of an update. An id that
    // isn't in the state goes to Update unless the whole state has expired.
    const bool check = state.Expired || (info != state.Integrations.end() &&
                                         (info->ErrorCode == "expired" || info->ErrorCode == "policy_changed"));
    return check ? manager.Check(context) : manager.Update(context, id);
  });
}

Result<PlatformIntegrations> Platforms::UpdateAllPlatformIntegrations(const Context& context) {
  return act(context, [&](Manager& manager) { return manager.Update(context); });
}

Result<PlatformIntegrations> Platforms::SetPlatformIntegrationAutoUpdate(const Context& context, bool on) {
  return act(context, [&](Manager& manager) { return manager.SetAutoUpdate(on); });
}

Result<PlatformIntegrations> Platforms::SetPlatformIntegrationBeta(const Context& context, bool on) {
  return act(context, [&](Manager& manager) { return manager.SetBetaEnabled(on); });
}

Result<PlatformIntegrations> Platforms::ResetPlatformIntegrationCache(const Context&) {
  if (options_.Dir.empty()) return fail("no integration cache directory");
  // Doesn't wait for a running check, which could take long; the user is asked to try again. The
  // hold lasts until this method returns.
  const Gate::Hold alone = using_.tryClose();
  if (!alone)
    return i18n::Errorf("wait until the running check has ended", "espere a verificação em andamento terminar");
  {
    // The inner block ends the lock before view(), which takes mutex_ again. If the reset fails,
    // build() has still left a working fallback manager.
    const std::lock_guard lock(mutex_);
    build(Manager::Reset);
    if (broken_)
      return i18n::Errorf("couldn't reset the platform update data: {}",
                          "não foi possível redefinir os dados de atualização das plataformas: {}", *broken_);
  }
  SignedIn();  // look for what is missing at once
  return view();
}

}  // namespace quillon::integrations
