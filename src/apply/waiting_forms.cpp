#include "apply/waiting_forms.h"

#include "adapters/outcomes.h"
#include "apply/page.h"
#include "base/digest.h"
#include "base/files.h"

namespace quillon::apply {
namespace {

constexpr size_t mostForms = 3;
constexpr Duration visitLasts = 15min;  // sites forget a visitor who does nothing for 20 to 30 minutes

}  // namespace

bool Begun::IsSame(const Begun& other) const {
  const adapters::Identity &adapter = Info, &others = other.Info;
  // A form that was begun without the user may be allowed less.
  return adapter == others && Reviewed == other.Reviewed && Address == other.Address && Documents == other.Documents &&
         (other.Run.Watched || !Run.Watched);
}

std::string DocumentsOf(const answers::Applicant& applicant) {
  Sha256 all;
  for (const std::string& path : {applicant.ResumePath, applicant.CoverLetterPath})
    all.add(sha256(path.empty() ? "" : files::read(path).value_or("")));
  all.add(applicant.CoverLetterText);
  return all.finish();
}

void WaitingForms::Keep(const std::shared_ptr<Begun>& form, const forms::Outcome& outcome) {
  forms::Run& run = form->Run;
  const bool waits = outcome.Err && (outcome.Err->is(adapters::ErrRequiredFieldsUnfilled) ||
                                     outcome.Err->is(adapters::ErrFieldsNeedReview));
  if (!run.GoOn || !waits || outcome.Clicked || !run.Guard->Open() || !run.Guard->HeldBack().empty()) return;
  if (run.Step < 2 && run.Guard->Sends() == 0) return;  // nothing is lost if it begins again
  // If the site has refused to go on, it may only work from the beginning.
  const bool refused = std::ranges::any_of(
      outcome.Fields, [](const auto& field) { return field.ErrKind == adapters::FieldKind("refused"); });
  if (refused && form->Step == run.Step) return;
  form->Step = run.Step;
  form->Page = outcome.URL;
  form->Until = std::chrono::steady_clock::now() + visitLasts;
  // These belong to the submit and end with it.
  run.Permit = nullptr;
  run.Offers = {};
  run.Activity = nullptr;
  run.Life = Context();

  std::lock_guard lock(mutex_);
  if (forms_.size() >= mostForms) {
    if (!run.Watched) return;  // a form of automatic mode replaces no other one, because nobody is about to answer
    forms_.erase(forms_.begin());
  }
  forms_.push_back(form);
  tasks_.run(
      "waiting form", [this, kept = std::weak_ptr(form), closing = browser::Events(run.Tab.Session(), {})]() mutable {
        (void)closing.Next(life_.withTimeout(visitLasts));  // waits for this time, or until the user has closed the tab
        std::lock_guard lock(mutex_);
        std::erase_if(forms_, [&](const auto& one) {
          return one == kept.lock() && (!one->Run.Guard->Open() || std::chrono::steady_clock::now() >= one->Until);
        });
      });
}

std::shared_ptr<Begun> WaitingForms::Take(std::string_view job) {
  std::lock_guard lock(mutex_);
  const auto found = std::ranges::find_if(forms_, [&](const auto& one) { return one->Run.Applicant.Job.ID == job; });
  if (found == forms_.end()) return nullptr;
  auto form = *found;
  forms_.erase(found);
  return form;
}

void WaitingForms::CloseAt(const std::string& address) {
  const std::string host = HostOf(address);
  std::lock_guard lock(mutex_);
  std::erase_if(forms_, [&](const auto& one) { return guard::SameSite(HostOf(one->Page), host); });
}

}  // namespace quillon::apply
