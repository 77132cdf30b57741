/*
 * Connects the LinkedIn features with the rest of the program in both directions. LinkedInOutside
 * gives them what they need of Core, the profiles and the service, mostly as callbacks, and
 * BindLinkedIn offers their operations to the page. Most bindings go through Table, whose handlers
 * enter Core and look up the LinkedIn object when the page calls, not when they are bound. A few
 * handlers skip Core::Enter and test that object for null themselves.
 */
#include "app/linked_in.h"

#include "answers/for_service.h"

namespace quillon::app {
namespace {

using assist::LinkedIn;

// Binds operations of the LinkedIn features. Each call needs the database, and with it they are there.
class Table {
 public:
  Table(window::Bindings& page, Core& core) : page_(page), core_(core) {}

  // The compiler deduces the part, the answer and the arguments from the two member pointers, so a
  // binding has to spell out no types.
  template <class Part, class Answer, class... Arguments>
  void operator()(std::string name, Part LinkedIn::*part, Result<Answer> (Part::*operation)(Arguments...)) {
    bind<Answer, Arguments...>(std::move(name), part, operation);
  }
  // A pointer to a const method has a type of its own, which the overload above doesn't match.
  template <class Part, class Answer, class... Arguments>
  void operator()(std::string name, Part LinkedIn::*part, Result<Answer> (Part::*operation)(Arguments...) const) {
    bind<Answer, Arguments...>(std::move(name), part, operation);
  }

 private:
  // Answer and Arguments are given by the callers, the rest is deduced. Part is here the whole
  // type of the pointer to a member of LinkedIn, not the class of that member as above.
  template <class Answer, class... Arguments, class Part, class Operation>
  void bind(std::string name, Part part, Operation operation) {
    // The handler captures Core by reference and the two member pointers by value, but not the
    // Table, which is a local of BindLinkedIn and gone by the time the page calls.
    page_.Bind(std::move(name), std::function<Result<Answer>(window::Held<Arguments>...)>(
                                    [&core = core_, part, operation](window::Held<Arguments>... values) {
                                      return core.Enter([&](store::Store&) -> Result<Answer> {
                                        // Reads from left to right: first the part of the LinkedIn
                                        // object, then the operation on that part, as in
                                        // LinkedIn->Numbers.GetLinkedInStats(). The pointer isn't
                                        // tested, because inside Enter the database is there and
                                        // LinkedIn with it.
                                        return (core.Now().LinkedIn->*part.*operation)(std::move(values)...);
                                      });
                                    }));
  }

  window::Bindings& page_;
  Core& core_;
};

}  // namespace

// The callbacks hold references to features and its Core, so both must outlive whatever keeps the
// result. The shell, the client and the pipeline are looked up at each use; core.Run() is called
// at once.
assist::Outside LinkedInOutside(Features& features, store::Store& store) {
  Core& core = features.Core;
  // The names must stay in the order in which assist::Outside declares them, as C++ demands of
  // designated initializers.
  return {
      .Store = store,
      .Run = core.Run(),
      .Busy = core.Busy,
      .Background = [&core](std::string name, auto work) { return core.Background(std::move(name), std::move(work)); },
      .Emit = [&core](std::string event, std::string payload) { core.Send(std::move(event), std::move(payload)); },
      .Copy = [&core](std::string text) -> Result<void> {
        // Without a shell nothing can be copied, and the caller gets ErrStarting instead of a
        // silent loss.
        window::Shell* shell = core.Now().Shell;
        return shell ? shell->SetClipboardText(std::move(text)) : fail(ErrStarting);
      },
      .Profile = [&features]() -> Result<assist::Outside::Candidate> {
        Profiles::Merged merged = TRY(features.Profiles.Read());
        // The layers go over as they were read, but the profile passes through answers::ForService
        // first. The two moves take different members, so neither disturbs the other.
        return assist::Outside::Candidate{std::move(merged.Layers), answers::ForService(std::move(merged.Profile), {})};
      },
      .Seen = [&features] { return features.Profiles.LoadSeen(); },
      .ReadProfileText = [&features](const Context& context, std::string_view text) -> Result<profile::Profile> {
        // The inner TRY returns when there is no client, the outer one when the extraction fails.
        // Of the answer only the profile is passed on.
        return TRY(TRY(features.Service.Client())->ExtractProfile(context, profile::SourceLinkedIn, text)).Profile;
      },
      .Optimize = [&features](const Context& context,
                              tasks::OptimizeLinkedInRequest request) -> Result<tasks::OptimizeLinkedInResponse> {
        // Asks for the client at each call, so a failure to get one is returned as the result of
        // this request.
        return TRY(features.Service.Client())->OptimizeLinkedIn(context, std::move(request));
      },
      .Draft = [&features](const Context& context,
                           tasks::DraftOutreachRequest request) -> Result<tasks::DraftOutreachResponse> {
        return TRY(features.Service.Client())->DraftOutreach(context, std::move(request));
      },
      .Pipeline = [&core]() -> Result<pipeline::Service*> {
        // The lambda only hands out the address, so the pointer is used after Call has returned
        // and is good only as long as the pipeline itself lives.
        return core.Call(
            [](const Context&, pipeline::Service& pipeline) -> Result<pipeline::Service*> { return &pipeline; });
      }};
}

// Registers the operations under the names by which the page calls them. The handlers keep
// references into features and Core, so both must live as long as the page can call.
void BindLinkedIn(window::Bindings& page, Features& features) {
  using namespace assist;
  Core& core = features.Core;
  // An object, not a function: its call operator does the binding.
  Table bind(page, core);

  // ---- the profile is read; reading in the background
  page.Bind("ConnectLinkedIn", features.ProfileImports, &ProfileImports::ConnectLinkedIn);
  // Belongs to ProfileImports, as do its two neighbours, and is bound directly because Table
  // reaches only the parts of LinkedIn.
  page.Bind("ResolveLinkedInMember", features.ProfileImports, &ProfileImports::ResolveLinkedInMember);
  page.Bind("UndoLinkedInImport", features.ProfileImports, &ProfileImports::UndoLinkedInImport);
  // Doesn't enter Core, so a cancel doesn't depend on the database. Without a LinkedIn object
  // there is nothing to cancel and the call does nothing.
  page.Bind("CancelLinkedIn", std::function<void()>([&core] {
              if (LinkedIn* linkedIn = core.Now().LinkedIn) linkedIn->SignIns.CancelLinkedIn();
            }));
  bind("GetLinkedInBackground", &LinkedIn::SignIns, &SignIns::GetLinkedInBackground);
  bind("SetLinkedInShowWindow", &LinkedIn::SignIns, &SignIns::SetLinkedInShowWindow);
  bind("LinkedInSignInAgain", &LinkedIn::SignIns, &SignIns::LinkedInSignInAgain);
  bind("CopyLinkedInDiagnostics", &LinkedIn::SignIns, &SignIns::CopyLinkedInDiagnostics);

  // ---- one step at a time
  bind("GetLinkedInAssist", &LinkedIn::Steps, &Steps::GetLinkedInAssist);
  // The part and the operation must belong to the same class. Table deduces Part from both, so a
  // mismatch doesn't compile.
  bind("ClearLinkedInAssist", &LinkedIn::Steps, &Steps::ClearLinkedInAssist);
  bind("DismissLinkedInStep", &LinkedIn::Steps, &Steps::DismissLinkedInStep);
  bind("AllowLinkedInSaving", &LinkedIn::Steps, &Steps::AllowLinkedInSaving);
  bind("SetLinkedInNoteBudget", &LinkedIn::Steps, &Steps::SetLinkedInNoteBudget);
  // Skips Enter like CancelLinkedIn, and returns no error to the page, whether or not there was
  // something to stop.
  page.Bind("StopLinkedInAssist", std::function<void()>([&core] {
              if (LinkedIn* linkedIn = core.Now().LinkedIn) linkedIn->Steps.StopLinkedInAssist();
            }));

  // ---- the user's own profile
  bind("GetLinkedInBaseline", &LinkedIn::Suggestions, &Suggestions::GetLinkedInBaseline);
  bind("OptimizeLinkedIn", &LinkedIn::Suggestions, &Suggestions::OptimizeLinkedIn);
  bind("GetLinkedInSuggestions", &LinkedIn::Suggestions, &Suggestions::GetLinkedInSuggestions);
  bind("FillLinkedInSuggestion", &LinkedIn::Suggestions, &Suggestions::FillLinkedInSuggestion);
  bind("SaveLinkedInSuggestion", &LinkedIn::Suggestions, &Suggestions::SaveLinkedInSuggestion);
  bind("SetLinkedInSuggestionApplied", &LinkedIn::Suggestions, &Suggestions::SetLinkedInSuggestionApplied);
  bind("FillLinkedInProfileItem", &LinkedIn::Suggestions, &Suggestions::FillLinkedInProfileItem);
  bind("ProfileItemsDone", &LinkedIn::Suggestions, &Suggestions::ProfileItemsDone);

  // ---- writing to people
  bind("DraftOutreach", &LinkedIn::Outreach, &Outreach::DraftOutreach);
  // The compiler doesn't compare the name with the method, so a slip in the text shows only when
  // the page calls it.
  bind("ListOutreachDrafts", &LinkedIn::Outreach, &Outreach::ListOutreachDrafts);
  bind("SetOutreachStatus", &LinkedIn::Outreach, &Outreach::SetOutreachStatus);
  bind("UpdateOutreachNote", &LinkedIn::Outreach, &Outreach::UpdateOutreachNote);
  bind("DeleteOutreachDraft", &LinkedIn::Outreach, &Outreach::DeleteOutreachDraft);
  bind("GetOutreachStats", &LinkedIn::Outreach, &Outreach::GetOutreachStats);
  bind("OpenOutreachAssist", &LinkedIn::Outreach, &Outreach::OpenOutreachAssist);
  bind("OpenOutreachInviteBare", &LinkedIn::Outreach, &Outreach::OpenOutreachInviteBare);
  bind("GetJobFollowUp", &LinkedIn::Outreach, &Outreach::GetJobFollowUp);
  bind("DraftJobOutreach", &LinkedIn::Outreach, &Outreach::DraftJobOutreach);
  bind("UpdateOutreachMessage", &LinkedIn::Outreach, &Outreach::UpdateOutreachMessage);
  bind("SetOutreachMessaged", &LinkedIn::Outreach, &Outreach::SetOutreachMessaged);
  bind("OpenOutreachMessage", &LinkedIn::Outreach, &Outreach::OpenOutreachMessage);

  // ---- finding them
  bind("LinkedInFindRecruiters", &LinkedIn::Recruiters, &Recruiters::LinkedInFindRecruiters);
  bind("LinkedInOpenCompanySearch", &LinkedIn::Recruiters, &Recruiters::LinkedInOpenCompanySearch);
  bind("LinkedInReadCompany", &LinkedIn::Recruiters, &Recruiters::LinkedInReadCompany);
  bind("LinkedInSearchRecruiters", &LinkedIn::Recruiters, &Recruiters::LinkedInSearchRecruiters);
  bind("LinkedInReadRecruiters", &LinkedIn::Recruiters, &Recruiters::LinkedInReadRecruiters);
  bind("LinkedInOpenNetworkPage", &LinkedIn::Recruiters, &Recruiters::LinkedInOpenNetworkPage);

  // ---- numbers, and who accepted
  bind("GetLinkedInStats", &LinkedIn::Numbers, &Numbers::GetLinkedInStats);
  bind("RefreshLinkedInStats", &LinkedIn::Numbers, &Numbers::RefreshLinkedInStats);
  bind("MaybeRefreshLinkedInStats", &LinkedIn::Numbers, &Numbers::MaybeRefreshLinkedInStats);
  bind("CheckAcceptances", &LinkedIn::Numbers, &Numbers::CheckAcceptances);

  // ---- jobs
  page.Bind("LinkedInWindowPage", std::function<std::string()>([&core]() -> std::string {
              // Returns a plain string and no Result, so an empty one is the answer while there is
              // no LinkedIn object.
              const LinkedIn* linkedIn = core.Now().LinkedIn;
              return linkedIn ? linkedIn->FoundJobs.LinkedInWindowPage() : "";
            }));
  bind("ImportLinkedInJobs", &LinkedIn::FoundJobs, &FoundJobs::ImportLinkedInJobs);
  bind("LinkedInJobsWaiting", &LinkedIn::FoundJobs, &FoundJobs::LinkedInJobsWaiting);
  bind("LinkedInOpenNextJob", &LinkedIn::FoundJobs, &FoundJobs::LinkedInOpenNextJob);
  bind("AddLinkedInJob", &LinkedIn::FoundJobs, &FoundJobs::AddLinkedInJob);

  // Events, not methods: each line ties an event's name to the type of what it carries.
  page.Announce<std::string>("linkedin:status");
  page.Announce<LinkedInAssist>("linkedin:assist");
  page.Announce<LinkedInBackground>("linkedin:background");
}

}  // namespace quillon::app
