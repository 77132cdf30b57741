/*
 * Carries out the pipeline's orders for applications. DryRun, Submit and SetUpAccount each build
 * an Attempt, get the site descriptions that suit the order and hand both to `fill`, which picks
 * an adapter, wires up the callbacks and runs the engine in the browser. Submit differs by its
 * permit, which carries the reviewed answers and the click gate, and by holding to the adapter of
 * the review. Failures before and during the run come back in the same Attempted, so the pipeline
 * has one place to look.
 */
#include "runtime/applier.h"

#include "adapters/application_sites.h"
#include "adapters/outcomes.h"
#include "apply/choose.h"
#include "base/log.h"
#include "base/text.h"
#include "crash/reporter.h"
#include "i18n/i18n.h"
#include "runtime/answerer_internal.h"
#include "runtime/outcome_internal.h"
#include "runtime/site_passwords.h"

// Nobody else gives the right to send an application.
namespace quillon::forms {
struct PermitOffice {
  static Permit Issue(Permit::Contents contents) { return Permit(std::move(contents)); }
};
}  // namespace quillon::forms

namespace quillon::runtime {

using pipeline::Attempted;

namespace {

// What an application did, for whoever looks for a fault: phases, hosts, adapters and amounts. Never a label or a
// value, which the details of the progress and the texts of errors can hold.
class Log {
 public:
  Log(std::string_view what, const apply::Choice& choice)
      : what_(fmt::format("apply: {} on {} by {}", what, choice.Address.hostName(), nameOf(choice.Adapter->Info()))) {
    log::info("{}: begins", what_);
  }
  void Phase(std::string_view phase) {
    // Progress comes many times within a phase; only a change of phase makes a line.
    if (phase_ == phase) return;
    phase_ = phase;
    log::info("{}: {}", what_, phase);
  }
  void Broken(const forms::Breakage& breakage) const {
    log::warning("{}: something is missing at step {} on {}; used instead: {}", what_, breakage.Step, breakage.Host,
                 breakage.Fallback);
    // The structure is long, so it is logged only when nothing could be used instead.
    if (breakage.Fallback == "none" && !breakage.Structure.empty())
      log::warning("{}: how the page is built:\n{}", what_, breakage.Structure);
  }
  // A run can fail in two ways: without any outcome, or with an outcome that carries an Err. Both
  // are logged by the words for their kind, never by the error's own text.
  void End(const Result<forms::Outcome>& ended) const {
    const Error* error = ended ? (ended->Err ? &*ended->Err : nullptr) : &ended.error();
    const std::string_view how = !error ? "" : adapters::FindKind(adapters::KindOf(*error)).Words;
    if (!ended) return log::warning("{}: ended: {}", what_, how);
    // A click without a confirmed submit is told apart, because the application may have arrived
    // all the same.
    const auto sent = ended->Submitted ? "sent" : ended->Clicked ? "clicked, and perhaps sent" : "not sent";
    log::info("{}: ended after {} s: {}{}{}; {} fields, {} required ones left open; {} requests held back", what_,
              std::chrono::duration_cast<std::chrono::seconds>(ended->Duration).count(), sent, error ? ", " : "", how,
              ended->Fields.size(), ended->Unfilled.size(), ended->Blocked.size());
  }

 private:
  static std::string nameOf(const apply::AdapterInfo& info) {
    return info.AdapterID.empty() ? "the form's looks" : fmt::format("{} {}", info.AdapterID, info.AdapterVersion);
  }
  const std::string what_;
  std::string phase_;
};

}  // namespace

// One application, from what the pipeline hands over to what came of it.
struct BrowserApplier::Attempt {
  // Takes what all orders have in common. The answerer of a dry run and the permit of a submit are
  // added by their callers.
  explicit Attempt(const pipeline::ApplyOrder& order) {
    Application.Applicant = order;
    Application.Watched = order.Watched;
    Application.Offers.Progress = order.Progress;
    Application.Offers.MapForm = order.MapForm;
  }
  apply::Application Application;
  runtime::Traces Traces;
};

// Later members are built from options_, so it must stay the first one declared.
BrowserApplier::BrowserApplier(Options options)
    : options_(std::move(options)), present_(options_.Platforms), browser_(options_.Data, options_.Browser) {}

// ---- which postings -----------------------------------------------------------------------------------------------

bool BrowserApplier::CanAutoApply(const jobs::Job& job) const { return apply::CanAutoFill(*present_.Now(), job); }
// Like its neighbours, asks for the adapters present at this moment, so the answer for the same
// job can change once descriptions arrive.
bool BrowserApplier::AutoReady(const jobs::Job& job) const { return apply::AutoReady(*present_.Now(), job); }
std::vector<std::string> BrowserApplier::AutoSources() const { return apply::AutoSources(*present_.Now()); }
bool BrowserApplier::CanTryApply(const jobs::Job& job) const { return apply::CanTryFill(*present_.Now(), job); }
// Site descriptions have an identity, and whoever reviewed a form has reviewed it as one of them filled it in.
bool BrowserApplier::NeedsAdapterPin(const jobs::Job& job) const {
  // A job without an adapter needs no pin, nor does one whose adapter has no ID.
  const auto choice = apply::PickAdapter(*present_.Now(), job);
  return choice && !choice->Adapter->Info().AdapterID.empty();
}

// ---- one application ----------------------------------------------------------------------------------------------

Attempted BrowserApplier::DryRun(const Context& context, const pipeline::DryRunOrder& order) {
  Attempt attempt(order);
  // The answerer keeps a reference to the order, which outlives this call.
  attempt.Application.Offers.Answerer = AnswererFor(order);
  // A staged update is tried by its exact ID and digest, without being installed; otherwise the
  // installed descriptions are used.
  const adapters::Identity& staged = order.AdapterOverride;
  const auto sites = staged.IsZero() ? options_.Platforms.ForApplication(context)
                                     : options_.Platforms.ForPreview(staged.AdapterID, staged.AdapterDigest);
  Attempted attempted = AttemptedOf(context, fill(context, attempt, sites), attempt.Traces);
  // Only a run that got through is compared with the order; after an error or a cancellation,
  // missing fields would say little.
  if (!attempted.Err && !context.ended()) NoteLeftOut(attempted.Run, order);
  return attempted;
}

Attempted BrowserApplier::Submit(const Context& context, const pipeline::SubmitOrder& order) {
  Attempt attempt(order);
  // Gives an early refusal the same form as the result of a run.
  const auto refused = [&](const Error& error) { return AttemptedOf(context, fail(error), {}); };
  // Checked before anything is fetched or opened, so without a gate no form is even touched.
  if (!order.BeforeSubmit) return refused(Error("apply: a submit needs the click gate"));
  const adapters::Identity& reviewed = order.ReviewedAdapter;
  const auto sites = options_.Platforms.ForApplication(context, reviewed.AdapterID, reviewed.AdapterDigest);
  // The descriptions can fail as a whole, or only the reviewed one among them; either makes the
  // pin unusable.
  const auto usable = [&]() -> Result<void> {
    if (!sites) return fail(sites.error());
    const auto blocked = sites->Errors.find(reviewed.AdapterID);
    return blocked == sites->Errors.end() ? Result<void>() : fail(blocked->second);
  }();
  // Without a reviewed ID, a failure of the descriptions is left for `fill` to report. After a
  // cancellation nothing is blamed on the adapter, which may be in order.
  if (!reviewed.AdapterID.empty() && !usable && !context.ended())
    return refused(errorf("{}: {}", pipeline::ErrReviewedAdapter, usable.error()));
  forms::Permit::Contents contents{.Reviewed = order.DryRunAnswers,
                                   .ReviewedAdapter = reviewed,
                                   .Gate = order.BeforeSubmit,
                                   .SentNothing = order.SentNothing};
  // Confirm stays unset when the order has no check. The lambda refers to the order, so the permit
  // must not outlive this call.
  if (order.ConfirmCheck)
    contents.Confirm = [&](const Context& own, std::string_view page, std::string_view before,
                           bool addressChanged) -> Result<forms::Verdict> {
      const auto answer = TRY(order.ConfirmCheck(own, page, before, addressChanged));
      return forms::Verdict{answer.Verdict, answer.Probability};
    };
  const forms::Permit permit = forms::PermitOffice::Issue(std::move(contents));
  // The application holds only a pointer, so the permit has to live until `fill` returns.
  attempt.Application.Permit = &permit;
  Attempted attempted = AttemptedOf(context, fill(context, attempt, sites), attempt.Traces);
  // A mismatch may show only during the run. It gets the same pipeline error as the early check,
  // so callers recognise both alike.
  if (attempted.Err && attempted.Err->is(adapters::ErrReviewedAdapterMismatch))
    attempted.Err = errorf("{}: {}", pipeline::ErrReviewedAdapter, *attempted.Err);
  return attempted;
}

Result<void> BrowserApplier::SetUpAccount(const Context& context, const pipeline::ApplyOrder& order) {
  Attempt attempt(order);
  attempt.Application.AccountSetup = true;
  // TRY passes on a failure without an outcome; the next line turns an outcome with an error into
  // a failure too.
  const auto filled = TRY(fill(context, attempt, options_.Platforms.ForApplication(context)));
  if (filled.Err) return fail(*filled.Err);
  return {};
}

// Everything that can refuse comes first: missing descriptions, no adapter, a blocked adapter.
// Then the callbacks are wrapped and the engine runs; the attempt's traces are filled on the way
// for the caller to read.
Result<forms::Outcome> BrowserApplier::fill(const Context& context, Attempt& attempt,
                                            const Result<integrations::InstalledSites>& sites) {
  if (!sites) return fail(sites.error());
  const SiteAdapters adapters = AdaptersFor(*sites, options_.Platforms.Current()->State());
  apply::Application& application = attempt.Application;
  // Before the browser is started for nothing.
  const auto choice = TRY(apply::PickAdapter(adapters.All, application.Applicant.Job));
  const std::string id = choice.Adapter->Info().AdapterID;
  // PickAdapter can choose an adapter that is blocked at present, so the choice is checked again
  // here.
  if (const auto blocked = adapters.Blocked.find(id); blocked != adapters.Blocked.end())
    return i18n::Errorf("the {} filler can't be used now: {}", "o preenchedor da {} não pode ser usado agora: {}",
                        AdapterName(id), blocked->second);

  Log log(application.AccountSetup ? "account" : application.Permit ? "submit" : "dry run", choice);
  // The order's own callback is moved into the lambda before the assignment replaces it, so it is
  // still told. The lambda refers to `log`, which ends with this call.
  application.Offers.Progress = [&log, tell = std::move(application.Offers.Progress)](std::string_view phase,
                                                                                      std::string_view detail) {
    log.Phase(phase);
    if (tell) tell(phase, detail);
  };
  application.Offers.Broken = [&](const forms::Breakage& breakage) {
    log.Broken(breakage);
    // Keeps the first gap for which there was no substitute; later ones often follow from it.
    if (breakage.Fallback == "none" && attempt.Traces.Missing.empty()) attempt.Traces.Missing = breakage.Message();
    if (const auto reporter = crash::Default())
      reporter->RecordBreakage(breakage.Context(), breakage.Message(),
                               fmt::format("{}\n{}", breakage.Outline, breakage.Structure));
    if (options_.OnBreakage) options_.OnBreakage(breakage);
  };
  auto ended = browser_.Use<forms::Outcome>(
      context, browser::Opened::Behind,
      [&](const Context& own, ApplyBrowser::Running& running) -> Result<forms::Outcome> {
        // Held here as well as in the application, because the application is moved away before
        // Added() is read.
        const auto passwords = std::make_shared<SitePasswords>(options_.Keychain, own);
        application.Offers.Secrets = passwords;
        forms::Outcome outcome;
        if (application.AccountSetup) {
          // Either branch moves the application into the engine; nothing may read it afterwards.
          if (const auto ready = running.Engine.SetUpAccount(own, std::move(application), adapters.All); !ready)
            outcome.Err = ready.error();
        } else {
          outcome = running.Engine.Apply(own, std::move(application), adapters.All);
        }
        // Read after a failed run too, since an account may have been made before the failure.
        attempt.Traces.MadeAccount = passwords->Added();
        return outcome;
      });
  log.End(ended);
  return ended;
}

// ---- its adapters -------------------------------------------------------------------------------------------------

bool BrowserApplier::AdapterActive(const adapters::Identity& identity) const {
  return options_.Platforms.IsActive(identity);
}

// Prefers the name in the installed state; without one, "firstparty.nobody" becomes "nobody".
std::string BrowserApplier::AdapterName(std::string_view adapterID) const {
  const auto state = options_.Platforms.Current()->State();
  const auto info = std::ranges::find(state.Integrations, adapterID, &integrations::IntegrationInfo::ID);
  if (info != state.Integrations.end() && !info->Name.empty()) return info->Name;
  return std::string(text::withoutPrefix(adapterID, "firstparty."));
}

Result<adapters::Identity> BrowserApplier::StageAdapterUpdate(const Context& context, std::string_view adapterID) {
  const auto staged = options_.Platforms.Current()->CheckOne(context, adapterID);
  if (!staged) {
    // Errors the pipeline knows are translated into its own; updates that are switched off count
    // as no newer release. Others keep their text and gain the adapter's ID.
    const Error& error = staged.error();
    if (error.is(integrations::ErrNeedsReview)) return fail(pipeline::ErrUpdateNeedsApproval);
    if (error.is(integrations::ErrNoNewerRelease) || error.is(integrations::ErrUpdatesDisabled))
      return fail(pipeline::ErrNoNewerRelease);
    return fail("check for an update of {}: {}", adapterID, error);
  }
  // The digest is needed later, when DryRun asks for exactly this staged description.
  if (staged->ID != adapterID || staged->Digest.empty()) return fail("the adapter update was not staged");
  // Filled by position, so the order must match the fields of Identity; the fourth stays empty.
  return adapters::Identity{staged->ID, staged->Version, staged->Digest, "", staged->Policy};
}

// ---- sign-ins -----------------------------------------------------------------------------------------------------

Result<void> BrowserApplier::OpenSignIn(const Context& context, std::string_view site) {
  // Takes the short name, so "gupy" is looked up as "firstparty.gupy". An unknown site and a known
  // one without a sign-in page fail alike.
  const auto* known = adapters::FindApplicationSite(fmt::format("firstparty.{}", site));
  if (!known || known->SignIn.empty()) return fail("no sign-in page of {}", text::quoted(site));
  return browser_.Show(context, std::string(known->SignIn));
}

}  // namespace quillon::runtime
