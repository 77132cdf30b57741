#pragma once
// What the parts of the Workday flow share. Each has a file of its own: the account, the steps, Workday's own controls,
// the repeated parts of the experience step, the résumé.
#include <map>
#include <set>

#include "browser/page_script.h"
#include "flows/site_flow.h"
#include "flows/workday/words.h"
#include "flows/workday/workday.h"
#include "forms/filler.h"

namespace quillon::flows::workday {

using store::FieldResult;

// ---- the employer's site ------------------------------------------------------------------------------------------

// What an employer has at Workday. Two families of hosts serve it: acme.wd5.myworkdayjobs.com/Careers/… and
// wd5.myworkdaysite.com/recruiting/acme/Careers/….
struct WdSite {
  Url Start;
  std::string Tenant;  // by the address
  std::string Site;    // as the page names it, else by its address
};
// The names that stand in an address; empty when it has none.
WdSite siteAt(Url address);
// What "Apply" and then "Apply Manually" on a posting's page lead to; nothing for any other address.
std::optional<Url> formOf(const Url& posting);
// Whether a password of this site's account may be typed into a page.
bool isOwnPage(const WdSite& site, std::string_view page);
// What the site saves while somebody applies: answers, files, the account. As patterns over method, blank and address.
Result<std::vector<std::string>> wdSteps(std::string_view origin, std::string_view tenant, std::string_view site);

// ---- a run --------------------------------------------------------------------------------------------------------

struct WdRun {
  forms::Run& Run;
  const RecipePlan Plan;
  forms::Filler Filler;  // of all steps, and of whatever else is typed and clicked
  const WdSite Site;
  std::string Company;                // for messages
  bool Uploaded = false;              // the résumé in the form is the one of this run
  std::set<std::string_view> Placed;  // the parts of the profile that were filled in, or recorded as left out

  WdRun(forms::Run& run, RecipePlan plan, WdSite site);
  std::string StepSelector() const;
};

// Workday draws what it shows bit by bit. The first names the fields and buttons there are now; the other one waits
// until they stay the same.
std::string fieldsOf(const forms::Run& run);
void awaitStill(const forms::Run& run);

// Why nothing shows that the flow could go on with: a wall, a closed posting, an application that was sent before, or
// else adapters::ErrSiteChanged, which is reported.
Error nothingKnown(const WdRun& work);
// How long such a page must have had nothing under way.
inline constexpr Duration atRest = 1s;

// A page function with workday_library.js before it.
std::string wdScript(std::string_view function);
// The flow's own selector, and those that the site's description has beside it.
std::string selectors(std::string_view own, const std::vector<std::string>& more);
// Notices that are read out, such as the one of a finished upload, are alerts too.
inline constexpr std::string_view errorSelector =
    R"([data-automation-id="errorMessage"], [data-automation-id="inputAlert"], [data-automation-id="errorHeading"], )"
    R"([role="alert"]:not([data-automation-id="ariaLiveMessage"]))";

// ---- the account --------------------------------------------------------------------------------------------------

// Shows where somebody has to sign in first.
inline constexpr std::string_view accountForm =
    R"([data-automation-id="signInContent"], [data-automation-id="signInFormo"], )"
    R"([data-automation-id="SignInWithEmailButton"], [data-automation-id="createAccountSubmitButton"], )"
    R"([data-automation-id="signInSubmitButton"])";

// Signs in, or makes the account; only a submit and a set-up make one.
Result<void> account(WdRun& run);
std::string accountKey(std::string_view tenant, std::string_view email);
std::string newPassword();

// ---- the steps ----------------------------------------------------------------------------------------------------

inline const Error errInterrupted{"apply: Workday signed the candidate out, or loaded a step anew"};

// From the step that shows to the review, and with a permit to the confirmation. Fails with errInterrupted when nobody
// knows any more what Workday has kept of the steps so far: nothing was sent then, and another visit begins anew.
Result<void> wizard(WdRun& run, forms::Outcome& outcome);
// The step's heading, else its name: "applyFlowMyExpPage" is "My Exp".
std::string stepName(std::string_view title, std::string_view id);

// ---- Workday's own controls ---------------------------------------------------------------------------------------

std::shared_ptr<forms::Widgets> wdWidgets();
// Fields of repeated parts have such names: "workExperience-1--jobTitle".
inline constexpr std::string_view repeatedNames =
    R"(^(workExperience|education|websites?|webAddress|languages?|certifications?)-\d+(--|$))";

// A list behind a button. Its options show while it is open.
struct WdList {
  std::vector<forms::Option> Options;
  static Result<WdList> Open(forms::Filler& filler, std::string_view id);
  Result<std::string> Pick(forms::Filler& filler, int option) const;  // answers its label
  static void Close(const forms::Filler& filler);
  static bool Unchoose(forms::Filler& filler, std::string_view id);  // false when the list always has a choice
  std::string ID;
};

// Searches and picks one entry; lists behind entries are followed. Answers the entry's text.
struct WdWanted {
  std::string Text, Search;  // what is typed when the entries at hand don't have it
  std::function<int(const std::vector<std::string>& entries)> Choose;
  static WdWanted Of(std::string_view intent, std::string_view text);
};
Result<std::string> promptPick(forms::Filler& filler, std::string_view id, const WdWanted& wanted);

// Takes out what was picked earlier, unless it shall be kept.
bool dropPicks(forms::Filler& filler, std::string_view id, const std::function<bool(const std::string&)>& keep);

bool clearDate(forms::Filler& filler, std::string_view id);
// Into the separate inputs for month, day and year. Answers what was typed.
Result<std::string> typeDate(forms::Filler& filler, std::string_view id, const forms::Date& date);

std::vector<std::string> splitList(std::string_view text);  // at ";", "," and line ends, each piece once

// ---- the experience step ------------------------------------------------------------------------------------------

// Adds its records to the filler's.
class Experience {
 public:
  explicit Experience(WdRun& work) : work_(work) {}
  void Fill();    // the parts that show and weren't filled yet
  void Finish();  // those that were drawn late; afterwards a part that the user has reviewed may not be missing

 private:
  WdRun& work_;
  std::map<std::string_view, std::vector<std::string>> done_;  // the parts, with their items
  std::set<std::string> tried_;                                // buttons that added to parts nobody knew
};
// Employers leave parts and whole steps out. What of the profile found no place is named in the result.
void nameUnplaced(WdRun& work);

inline constexpr std::string_view resumeLabel = "Resume/CV";
bool showsResume(const WdRun& work);
bool needsResume(const WdRun& work);
bool uploadResume(WdRun& work);  // false when the step has no place for it
void checkResume(WdRun& work);   // nothing but this run's file may lie there in the end
// Clicks what deletes a part of the form, and waits until it has gone.
bool deletePart(WdRun& run, std::string_view id);
// The reviewed answer of the service for a field with this label; empty when there is none.
std::string reviewedAnswer(const forms::Run& run, std::string_view label, std::string_view type);

}  // namespace quillon::flows::workday
