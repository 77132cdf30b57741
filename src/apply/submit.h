#pragma once
// Clicks the button that sends an application, and waits for the proof that the site has received it (proof.h). Without
// a proof the application counts as failed. Nobody clicks a second time, unless the page has sent nothing and only
// wants an answer written in another way.
#include <span>

#include "apply/submit_spec.h"
#include "i18n/i18n.h"

namespace quillon::apply {

struct PageBefore;

inline const Error ErrNoButton = adapters::EndsAs(
    adapters::Kind("needs_you"), i18n::E("apply: no button was found that sends this form",
                                         "apply: nenhum botão que envie este formulário foi encontrado"));

// The site has accepted what was sent and now asks further questions: it was a step, and not the application.
inline const Error ErrAsksTheRest = i18n::E("the site asks further questions now", "o site agora faz outras perguntas");

// Sends the filled form and waits for the confirmation. It writes Clicked, Submitted and Confirmation into the outcome.
// When the site asks for a code from an e-mail, the user has ten minutes to enter it.
Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec);

// ---- its pieces, for sites that send in a way of their own --------------------------------------------------------

// The questions whose answers the user should check before sending.
std::vector<std::string> ReviewLabels(const forms::Outcome& outcome);
// Fails while a required question is blank or an answer waits for the user's check. Called before anything is sent.
Result<void> CheckAnswers(const forms::Outcome& outcome);
// The same check before a step is handed in, for questions that the user hasn't reviewed.
Result<void> CheckStep(const forms::Outcome& outcome);
// The button that sends the form. On a site without a description it is the one at which the walk has ended.
std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec);
std::string SubmitTried(const SubmitSpec& spec);  // for reports
// Whether a button is disabled and stays so. Many pages enable theirs only after they have checked the answers.
bool StaysOff(const forms::Run& run, const browser::Element& control);

// The text of the button that sends, as a note for the review, when it says more than "send": then the user must have
// seen it. `said`: its text before it was clicked to see where it leads.
std::optional<store::FieldResult> ButtonNote(const forms::Run& run, const browser::Element& control,
                                             std::string_view said = "");
// Whether the review names a button with this text as the one that sends, and everything that was reviewed is filled
// in.
bool SendsAsReviewed(const forms::Run& run, std::string_view words, std::span<const store::FieldResult> fields);

// Some pages ask "Send it now?" after the click. That question is part of sending, and is answered once; any other
// question is left to the candidate. SeeBeforeQuestion looks at the page before the click, so that only a new question
// counts. SendQuestionOn gives the button that says yes, or nothing. `sent`: whether something has been sent since the
// click.
void SeeBeforeQuestion(const forms::Run& run);
std::string SendQuestionOn(const forms::Run& run, const std::vector<store::FieldResult>& told, bool sent);

// The address to which the form of this control is sent; empty for its own page. When that belongs to another company,
// a dry run adds a note about it to `fields` (forms::Run::WhoseForm).
Result<std::string> ReceiverOf(const forms::Run& run, const browser::Element& control,
                               std::vector<store::FieldResult>& fields);

// Checks everything that must hold before an application is sent, and then lets the guard send to the tab's own site
// and to the hosts of these addresses. From here on the application counts as perhaps sent: Clicked is written. To be
// called once in a run.
Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> addresses);

// Waits after the click until the site has confirmed the application, and writes Submitted and Confirmation. `each` is
// called after every look that has shown neither a proof nor a refusal, because some sites ask once more.
Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each = {});

// Decides at the end of a run whether the application counts as clicked. After a click it doesn't if nothing can have
// reached the employer: the page sent nothing (ErrNothingSent), the site refused it (ErrRefused), or the guard held it
// back because it differed from the answers. Without a click it does if the run has handed in the résumé or a good part
// of the answers in a step, unless the site then went on to new questions or still shows a step that others follow. It
// also does if the page has sent the whole form by itself.
void SettleClick(const forms::Run& run, forms::Outcome& outcome);

}  // namespace quillon::apply
