#pragma once
// The one click that sends an application, up to the proof that the site received it (proof.h). A click without proof
// is a failure, and nobody clicks a second time, but where the page has sent nothing and only wants an answer in
// another way.
#include <span>

#include "apply/submit_spec.h"
#include "i18n/i18n.h"

namespace quillon::apply {

struct PageBefore;

inline const Error ErrNoButton = adapters::EndsAs(
    adapters::Kind("needs_you"), i18n::E("apply: no button was found that sends this form",
                                         "apply: nenhum botão que envie este formulário foi encontrado"));

// The site has taken what the click sent, and asks the rest now: it was a step, and no application.
inline const Error ErrAsksTheRest = i18n::E("the site asks further questions now", "o site agora faz outras perguntas");

// Sends the filled form and waits until the site has confirmed it. Writes Clicked, Submitted and Confirmation of the
// outcome; an e-mailed code gives the user ten minutes.
Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec);

// ---- its pieces, for sites that send in a way of their own --------------------------------------------------------

// The labels of answers that the user should see first.
std::vector<std::string> ReviewLabels(const forms::Outcome& outcome);
// Nothing goes to the employer while a required field is blank or an answer waits for the user's look.
Result<void> CheckAnswers(const forms::Outcome& outcome);
// The same before a step is left that asks for something which the user hasn't reviewed.
Result<void> CheckStep(const forms::Outcome& outcome);
// The control that sends: on a form that nobody has described, the one at which the walk ended.
std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec);
std::string SubmitTried(const SubmitSpec& spec);  // for reports
// Whether a button is off, and stays so: many are released only when the page has looked through the answers.
bool StaysOff(const forms::Run& run, const browser::Element& control);

// What the button that sends says, where that is more than that it does: it belongs to the review like any answer.
// `said`: what it said before it was clicked to see where it leads.
std::optional<store::FieldResult> ButtonNote(const forms::Run& run, const browser::Element& control,
                                             std::string_view said = "");
// Whether the review names a button with these words as the one that sends, and the form has all that was reviewed.
bool SendsAsReviewed(const forms::Run& run, std::string_view words, std::span<const store::FieldResult> fields);

// "Send it now?" belongs to the click that brings it up, and is answered once: whoever asks it has no application yet.
// Whatever else the page asks there only he answers. What says yes to it, or empty; the page is looked at before the
// click, too. `sent`: whether something has left the tab since.
void SeeBeforeQuestion(const forms::Run& run);
std::string SendQuestionOn(const forms::Run& run, const std::vector<store::FieldResult>& told, bool sent);

// Where the form of this control is sent; empty: to its own page. A page may hand in its form to another company, whose
// form it is then (forms::Run::WhoseForm): a dry run notes it in these fields.
Result<std::string> ReceiverOf(const forms::Run& run, const browser::Element& control,
                               std::vector<store::FieldResult>& fields);

// Whatever must hold before anything goes to the employer; then the guard opens for the tab's own site and those of
// these addresses. From here on the application counts as perhaps sent: Clicked is written. Once in a run.
Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> addresses);

// After the click: waits until the site has confirmed that it received the application, and writes Submitted and
// Confirmation. `each` is called after every look that showed neither a proof nor a refusal: some sites ask once more.
Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each = {});

// At the end of a run, whatever its flow made of it: when the page sent nothing (ErrNothingSent), the site didn't take
// it (ErrRefused), or the guard kept here what said something else than the form was filled in with, then nothing will
// leave the tab any more. The click counts as none, unless something else had left already. Without a click the run
// counts as one all the same once it has handed in his file or a good part of his answers, unless the site has led on
// to questions that are new to him, or still shows a step that others follow. A page that has sent its whole form by
// itself has clicked for him, whatever follows.
void SettleClick(const forms::Run& run, forms::Outcome& outcome);

}  // namespace quillon::apply
