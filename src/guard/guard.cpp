/*
 * Carries the calls on a guard to the state of its tab, which `tab_` shares with the handles given
 * out here. Permissions go to `its.may`, addresses to `its.pages`, and reports come from
 * `its.traffic`, so they need no live page. What concerns the browser goes through the loop, which
 * is held weakly and skipped once it is gone, or through a script call into the page. A final
 * submit needs both barriers opened: OpenForSubmit for the requests and LiftForClick for the
 * document.
 */
#include "guard/guard.h"

#include "browser/page_script.h"
#include "guard/guard_internal.h"
#include "guard/scripts_internal.h"

namespace quillon::guard {

using detail::Decisions;

// Handles from AddSteps and AllowUploads may outlive the guard; they hold the tab's state
// themselves, so their release still works.
Guard::~Guard() { Close(); }

const browser::Tab& Guard::Tab() const { return tab_->tab; }

void Guard::SetDestination(AddressTest test) {
  tab_->with([&](auto& its) { its.may.setDestination(std::move(test)); });
}

// The permission ends when the last copy of the returned handle goes. Patterns are compiled once
// and the same ones are handed to endSteps, together with the same `whole`, so that exactly what
// was added is taken back.
Guard::Steps Guard::AddSteps(const std::vector<std::string>& patterns, Tells what) {
  auto added = detail::compiled(patterns);
  const bool whole = what == Tells::Step;
  tab_->with([&](auto& its) { its.may.addSteps(added, whole); });
  // A shared_ptr with a deleter runs it even when it holds null. The handle therefore tests as
  // false while the permission is in force; keep it, but don't check it.
  return Steps(nullptr, [guarded = tab_, whole, added = std::move(added)](void*) {
    guarded->with([&](auto& its) { its.may.endSteps(added, whole); });
  });
}

Guard::Steps Guard::AllowUploads(std::string_view form) {
  // In a dry run the handle is empty and has no deleter, so dropping it ends nothing.
  if (!tab_->submits) return nullptr;
  tab_->with([&](auto& its) { its.may.allowUploads(form); });
  return Steps(nullptr, [guarded = tab_](void*) { guarded->with([](auto& its) { its.may.endUploads(); }); });
}

// The right is never read: having to pass one keeps code without it from calling this.
void Guard::OpenForSubmit(const SendRight&, const std::vector<std::string>& hosts,
                          const std::vector<std::string>& marks, AddressTest receiver) {
  if (tab_->submits) tab_->with([&](auto& its) { its.may.open(hosts, marks, std::move(receiver)); });
}

void Guard::Withdraw() {
  tab_->with([](auto& its) { its.may.withdraw(); });
}
bool Guard::IsOwn(std::string_view host) const {
  return tab_->with([&](auto& its) { return its.may.isOwn(host); });
}
std::string Guard::Entry() const {
  return tab_->with([](auto& its) { return its.pages.entry(); });
}
void Guard::Enter(std::string_view address) {
  tab_->with([&](auto& its) { its.pages.enter(address); });
}
void Guard::FillsIn(const Url& page) { tab_->with(&Decisions::fillsIn, page.hostName()); }

void Guard::LooksUp(std::string_view text) {
  if (tab_->with(&Decisions::lookUp, text)) begin();
}
// `expect` tells whether the browser must be prepared now; that happens after `with` has returned
// and before the caller goes on to fill the field.
void Guard::Expect(Answer answer) {
  if (tab_->with(&Decisions::expect, std::move(answer))) begin();
}

// Called just before the first answer is put into a page of an unknown site.
void Guard::begin() const {
  const auto loop = tab_->loop.lock();
  if (!loop) return;
  loop->hush(tab_);
  loop->endWaiting(tab_);
}

// Only stores the function; HasChanged below is one place that calls it.
void Guard::LookBeforeSending(std::function<std::string()> changed) {
  tab_->with(&Decisions::lookBeforeSending, std::move(changed));
}

void Guard::HoldBack(std::string label) { tab_->with(&Decisions::holdBack, std::move(label)); }

// The function is fetched first and called outside `with`, because it may have to read a page.
// Without a function, or with an empty label, nothing has changed. A label such as "Phone" is
// recorded as held back before this returns true, so from then on nothing more is sent.
bool Guard::HasChanged() const {
  const std::function<std::string()> changed = tab_->with(&Decisions::changed);
  std::string label = changed ? changed() : "";
  if (label.empty()) return false;
  tab_->with(&Decisions::holdBack, std::move(label));
  return true;
}

size_t Guard::Choices() const {
  return tab_->with([](auto& its) { return its.stranger.choices(); });
}
std::vector<std::string> Guard::HeldBack() const {
  return tab_->with([](auto& its) { return its.heldBack(); });
}
std::optional<SavedAnswers> Guard::Saved() const { return tab_->with(&Decisions::saved); }
bool Guard::KeepsAnswers() const {
  return tab_->with([](auto& its) { return its.may.savesAnswers(); });
}

// The two seconds limit only the loop's part; the page is asked under the caller's own context. A
// failed call counts as false, like a refusal by the page.
bool Guard::LiftForClick(const Context& context, const SendRight&) const {
  if (!tab_->submits) return false;
  constexpr Duration limit = 2s;  // a page that is too busy to answer can't send anything either
  if (const auto loop = tab_->loop.lock()) loop->lift(tab_, context.withTimeout(limit));
  return Tab().Call<bool>(context, scripts::tellGuard, "__qlAllowSubmit", tab_->token).value_or(false);
}

Result<std::optional<browser::Element>> Guard::AllowForm(const Context& context,
                                                         const browser::Element& control) const {
  return tellForm(context, control, "__qlAllowForm");
}
Result<std::optional<browser::Element>> Guard::LetStep(const Context& context, const browser::Element& control) const {
  return tellForm(context, control, "__qlStepForm");
}
// Finds the control's form and names it to the page's script as token and id, for example "T:3"
// for token T and id 3. A control without a form is no error: the empty result is returned and the
// page isn't told anything.
Result<std::optional<browser::Element>> Guard::tellForm(const Context& context, const browser::Element& control,
                                                        std::string_view what) const {
  // Assembled on the first call and then shared by all guards; the language makes that first call
  // thread-safe.
  static const std::string formOf = browser::PageScript(scripts::formOf);
  auto form = TRY(control.CallElement(context, formOf));
  if (!form) return form;
  const auto id = TRY(form->Attribute(context, "data-ql-id"));
  TRY(Tab().Call<bool>(context, scripts::tellGuard, what, tab_->formToken + ":" + id.value_or("")));
  return form;
}

// Has to build the same token and id as tellForm, or the page couldn't match the form. Errors are
// dropped, since the function reports nothing.
void Guard::RevokeForm(const Context& context, const browser::Element& form) const {
  const auto id = form.Attribute(context, "data-ql-id");
  if (!id || !*id) return;  // the document has gone, and its permission has gone with it
  (void)Tab().Call<bool>(context, scripts::tellGuard, "__qlRevokeForm", tab_->formToken + ":" + **id);
}

static bool isAny(const SentRequest&) { return true; }
SendOutcome Guard::SubmitOutcome(size_t since) const {
  return tab_->with([&](auto& its) { return its.traffic.outcome(SentRequest::Reason::Submit, since, isAny); });
}
SendOutcome Guard::UploadOutcome(size_t since) const {
  return tab_->with([&](auto& its) { return its.traffic.outcome(SentRequest::Reason::Upload, since, isAny); });
}
SendOutcome Guard::SubmitOutcomeOf(const Pattern& pattern) const {
  const auto fits = [&](const SentRequest& send) { return pattern.matches(send.Method + " " + send.URL); };
  return tab_->with([&](auto& its) { return its.traffic.outcome(SentRequest::Reason::Submit, 0, fits); });
}
std::vector<SentRequest> Guard::Submits(size_t since) const {
  return tab_->with([&](auto& its) { return its.traffic.submits(since); });
}
size_t Guard::Sends() const {
  return tab_->with([](auto& its) { return its.traffic.count(); });
}
bool Guard::HasFileGoneAlong(size_t since) const {
  return tab_->with([&](auto& its) { return its.traffic.hasFileGoneAlong(since); });
}
std::vector<std::string> Guard::Blocked() const {
  return tab_->with([](auto& its) { return its.traffic.blocked(); });
}
size_t Guard::BlockedFiles() const {
  return tab_->with([](auto& its) { return its.traffic.blockedFiles(); });
}
bool Guard::Passed(SentRequest::Reason by) const {
  return tab_->with([&](auto& its) { return its.traffic.hasPassed(by); });
}
std::optional<bool> Guard::HasApplication() const { return tab_->with(&Decisions::hasApplication); }
bool Guard::HandedIn() const { return tab_->with(&Decisions::hasHandedIn); }
void Guard::LeadsOn() {
  tab_->with([](auto& its) { its.traffic.leadOn(); });
}

// The state is marked before the loop is told, and is marked even when the loop is gone.
void Guard::Keep() {
  tab_->with([](auto& its) { its.pages.keep(); });
  if (const auto loop = tab_->loop.lock()) loop->keep(tab_);
}

bool Guard::Open() const { return Tab().Session().Open(); }

// Leaves the recorded traffic alone, so the reports above can still be read afterwards.
void Guard::Close() {
  if (const auto loop = tab_->loop.lock()) loop->close(tab_);
}

}  // namespace quillon::guard
