#include "guard/guard.h"

#include <algorithm>

#include "browser/page_script.h"
#include "guard/guard_internal.h"
#include "guard/scripts_internal.h"
#include "sites/hosts.h"

namespace quillon::guard {

// Services that store uploaded files for others, and services behind forms that stand in employers' own pages.
constexpr std::string_view FileStores[] = {
    "amazonaws.com",         "storage.googleapis.com",   "firebasestorage.googleapis.com",
    "blob.core.windows.net", "r2.cloudflarestorage.com", "digitaloceanspaces.com",
    "backblazeb2.com",       "cloudinary.com",           "filestackapi.com",
    "uploadcare.com",        "api.quickin.io",           "api.inhire.app"};

bool SameSite(std::string_view host, std::string_view other) {
  if (text::equalFold(host, other)) return true;
  const auto domain = sites::RegistrableDomain(host);
  return domain && domain == sites::RegistrableDomain(other);
}

bool KeepsFilesOf(std::string_view host, std::string_view page) {
  return SameSite(host, page) ||
         std::ranges::any_of(FileStores, [&](auto store) { return sites::IsHostOf(host, store); });
}

namespace detail {

template <class Fits>
SendOutcome GuardedTab::outcome(const Fits& fits, size_t since, SentRequest::Reason by) const {
  SendOutcome outcome;
  std::lock_guard lock(mutex);
  for (size_t i = since; i < sent.size(); ++i) {
    const auto& send = sent[i];
    if (send.By != by || !fits(send)) continue;
    outcome.Seen = true;
    outcome.Accepted |= send.IsTaken();
    outcome.Waiting |= send.Status == 0;
    if (!outcome.Refused && send.IsRefused()) outcome.Refused = send;
  }
  return outcome;
}

}  // namespace detail

Guard::~Guard() { Close(); }

const browser::Tab& Guard::Tab() const { return tab_->tab; }

void Guard::SetDestination(AddressTest test) {
  std::lock_guard lock(tab_->mutex);
  tab_->destination = std::move(test);
}

Guard::Steps Guard::AddSteps(const std::vector<std::string>& patterns, Tells what) {
  auto added = detail::compiled(patterns);
  const int handing = what == Tells::Step ? 1 : 0;
  {
    std::lock_guard lock(tab_->mutex);
    tab_->handing += handing;
    tab_->moreSteps.insert(tab_->moreSteps.end(), added.begin(), added.end());
  }
  return Steps(nullptr, [guarded = tab_, handing, added = std::move(added)](void*) {
    std::lock_guard lock(guarded->mutex);
    guarded->handing -= handing;
    std::erase_if(guarded->moreSteps, [&](const auto& step) { return std::ranges::find(added, step) != added.end(); });
  });
}

Guard::Steps Guard::AllowUploads(std::string_view form) {
  std::lock_guard lock(tab_->mutex);
  if (!tab_->submits) return nullptr;
  tab_->formAddress = form;
  ++tab_->uploading;
  return Steps(nullptr, [guarded = tab_](void*) {
    std::lock_guard lock(guarded->mutex);
    --guarded->uploading;
  });
}

void Guard::OpenForSubmit(const SendRight&, const std::vector<std::string>& hosts,
                          const std::vector<std::string>& marks, AddressTest receiver) {
  std::lock_guard lock(tab_->mutex);
  if (!tab_->submits) return;
  tab_->open = true;
  tab_->receiver = std::move(receiver);
  std::ranges::copy_if(hosts, std::back_inserter(tab_->sites), [](const auto& host) { return !host.empty(); });
  for (const std::string& mark : marks)
    if (!mark.empty()) tab_->marks.push_back(text::lower(mark));
}

void Guard::Withdraw() {
  std::lock_guard lock(tab_->mutex);
  tab_->open = false;
}

bool Guard::IsOwn(std::string_view host) const { return tab_->isOwn(host); }

std::string Guard::Entry() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->entry;
}

void Guard::Enter(std::string_view address) {
  std::lock_guard lock(tab_->mutex);
  tab_->entry = address;
}

void Guard::FillsIn(const Url& page) {
  std::lock_guard lock(tab_->mutex);
  tab_->form = page.hostName();
}

// Called just before the first answer is put into a page of an unknown site.
void Guard::begin() const {
  const auto loop = tab_->loop.lock();
  if (!loop) return;
  loop->hush(tab_);
  loop->endWaiting(tab_);
}

void Guard::LooksUp(std::string_view text) {
  bool first = false;
  {
    std::lock_guard lock(tab_->mutex);
    first = tab_->lend();
    tab_->named.Type(text);
  }
  if (first) begin();
}

void Guard::Expect(Answer answer) {
  bool first = false;
  {
    std::lock_guard lock(tab_->mutex);
    first = tab_->lend();
    tab_->expected.Put(std::move(answer));
  }
  if (first) begin();
}

void Guard::LookBeforeSending(std::function<std::string()> changed) {
  std::lock_guard lock(tab_->mutex);
  tab_->changed = std::move(changed);
}

void Guard::HoldBack(std::string label) { tab_->holdBack(std::move(label)); }

bool Guard::HasChanged() const {
  std::function<std::string()> changed;
  {
    std::lock_guard lock(tab_->mutex);
    changed = tab_->changed;
  }
  std::string label = changed ? changed() : "";
  if (label.empty()) return false;
  tab_->holdBack(std::move(label));
  return true;
}

size_t Guard::Choices() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->choices;
}

std::vector<std::string> Guard::HeldBack() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->heldBack;
}

std::optional<SavedAnswers> Guard::Saved() const {
  std::lock_guard lock(tab_->mutex);
  if (tab_->saves.empty() || !tab_->submits) return std::nullopt;
  SavedAnswers saved;
  for (const Answer& answer : tab_->expected.Answers()) {
    const bool blank = answer.Options.empty() ? text::isBlank(answer.Value)
                                              : std::ranges::none_of(answer.Options, &Answer::Option::Chosen);
    if (answer.Kind == Answer::File || blank) continue;
    const auto found = tab_->saved.find(answer.ID);
    if (found == tab_->saved.end()) {
      saved.Unsaved.push_back(answer.Label);
      continue;
    }
    const SentRequest* send = found->second ? &tab_->sent[*found->second] : nullptr;
    saved.Waiting |= send && send->Status == 0;
    if (!send) saved.Others.push_back(answer.Label);
    if (send && send->Status != 0 && !send->IsTaken()) saved.Refused.push_back(answer.Label);
  }
  return saved;
}

bool Guard::KeepsAnswers() const { return !tab_->saves.empty(); }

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
Result<std::optional<browser::Element>> Guard::tellForm(const Context& context, const browser::Element& control,
                                                        std::string_view what) const {
  static const std::string formOf = browser::PageScript(scripts::formOf);
  auto form = TRY(control.CallElement(context, formOf));
  if (!form) return form;
  const auto id = TRY(form->Attribute(context, "data-ql-id"));
  TRY(Tab().Call<bool>(context, scripts::tellGuard, what, tab_->formToken + ":" + id.value_or("")));
  return form;
}

void Guard::RevokeForm(const Context& context, const browser::Element& form) const {
  const auto id = form.Attribute(context, "data-ql-id");
  if (!id || !*id) return;  // the document has gone, and its permission has gone with it
  (void)Tab().Call<bool>(context, scripts::tellGuard, "__qlRevokeForm", tab_->formToken + ":" + **id);
}

SendOutcome Guard::SubmitOutcome(size_t since) const {
  return tab_->outcome([](const SentRequest&) { return true; }, since);
}
SendOutcome Guard::UploadOutcome(size_t since) const {
  return tab_->outcome([](const SentRequest&) { return true; }, since, SentRequest::Reason::Upload);
}
bool Guard::HasFileGoneAlong(size_t since) const {
  std::lock_guard lock(tab_->mutex);
  return since < tab_->sent.size() &&
         std::any_of(tab_->sent.begin() + ptrdiff_t(since), tab_->sent.end(),
                     [](const SentRequest& send) { return send.File && send.By != SentRequest::Reason::Upload; });
}
std::vector<SentRequest> Guard::Submits(size_t since) const {
  std::lock_guard lock(tab_->mutex);
  std::vector<SentRequest> submits;
  for (size_t i = since; i < tab_->sent.size(); ++i)
    if (tab_->sent[i].By == SentRequest::Reason::Submit) submits.push_back(tab_->sent[i]);
  return submits;
}
size_t Guard::Sends() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->sent.size();
}
SendOutcome Guard::SubmitOutcomeOf(const Pattern& pattern) const {
  return tab_->outcome([&](const SentRequest& send) { return pattern.matches(send.Method + " " + send.URL); });
}
std::vector<std::string> Guard::Blocked() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->blocked;
}
size_t Guard::BlockedFiles() const {
  std::lock_guard lock(tab_->mutex);
  return tab_->blockedFiles;
}
bool Guard::Passed(SentRequest::Reason by) const {
  std::lock_guard lock(tab_->mutex);
  return std::ranges::any_of(tab_->sent, [&](const auto& send) { return send.By == by; });
}

std::optional<bool> Guard::HasApplication() const {
  std::lock_guard lock(tab_->mutex);
  std::set<std::string> taken;
  bool unread = false;
  for (const SentRequest& send : tab_->sent) {
    if (!send.IsTaken() && (send.By != SentRequest::Reason::Step || send.Status != 0)) continue;
    taken.insert(send.Told.begin(), send.Told.end());
    unread |= send.By == SentRequest::Reason::Submit && (send.Unread || (send.Beacon && send.Long));
  }
  // Half of the answers may have been for a newsletter, unless the file was sent as well.
  const size_t all = tab_->expected.Telling(), told = 2 * taken.size();
  if (all == 0 || told > all || (told == all && tab_->hasSentFile())) return true;
  return unread || told == all || tab_->hasSentFile() ? std::nullopt : std::optional(false);
}

void Guard::LeadsOn() {
  std::lock_guard lock(tab_->mutex);
  tab_->ledOn = tab_->sent.size();
}

bool Guard::HandedIn() const {
  std::lock_guard lock(tab_->mutex);
  if (std::none_of(tab_->sent.begin() + ptrdiff_t(tab_->ledOn), tab_->sent.end(),
                   [](const SentRequest& send) { return send.AsForm && !send.IsDeclined(); }))
    return false;
  std::set<std::string> told;
  for (const SentRequest& send : tab_->sent) {
    if (!send.AsForm || send.IsDeclined()) continue;
    if (send.HoldsFile) return true;
    if (send.By == SentRequest::Reason::Step && send.IsRefused()) continue;  // a step that was refused
    told.insert(send.Told.begin(), send.Told.end());
  }
  // An e-mail address alone is no application.
  return told.size() > 1 && 2 * told.size() >= tab_->expected.Telling();
}

void Guard::Keep() {
  {
    std::lock_guard lock(tab_->mutex);
    tab_->kept = true;
  }
  if (const auto loop = tab_->loop.lock()) loop->keep(tab_);
}

bool Guard::Open() const { return Tab().Session().Open(); }

void Guard::Close() {
  if (const auto loop = tab_->loop.lock()) loop->close(tab_);
}

}  // namespace quillon::guard
