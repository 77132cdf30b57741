// Small forms, each with one thing that decides whether it is sent, or believed to be.
#include "apply/submit.h"

#include "apply/binding_buttons.h"
#include "apply/proof.h"
#include "apply/summary.h"
#include "apply/test_pages.h"
#include "base/text.h"
#include "browser/page_script.h"

namespace quillon::apply {
namespace {

// The form shows one step at a time, and it is still in the page when the thanks appear. Both
// rounds put the first step back and add the same sentence; they differ only in whether the form
// was emptied. A form that still holds his email might be waiting for him, so ConfirmedBy must
// refuse it, whereas the emptied one no longer counts against the words of thanks.
TEST_F(Pages, AFormWithStepsThatWasEmptiedDoesNotStandInTheWayOfItsThanks) {
  const SubmitSpec spec{.Generic = true, .Root = "#two"};
  for (const bool emptied : {true, false}) {
    open(
        "<form><div id=one><input name=email><input name=name><button type=button>Next</button></div>"
        "<div id=two hidden><textarea name=notes></textarea><button>Send application</button></div></form>");
    // Runs a piece of script with his address in reach as `email`. The wrapper returns true
    // because Call needs a value to report success by. The assertion can stop the test inside the
    // lambda because the lambda returns void, but it leaves only the lambda, and the test goes on.
    const auto show = [&](std::string_view script) {
      ASSERT_TRUE(run.Tab.Call<bool>(run.Life, fmt::format("email => {{ {}; return true }}", script),
                                     run.Applicant.Profile.Basics.Email));
    };
    // SeeBefore has to see the last step, so the address is typed and the steps are swapped before
    // it is called. The address is what remains in the form in the second round.
    show("document.forms[0].email.value = email; one.hidden = true; two.hidden = false");
    const auto before = SeeBefore(run, spec);
    ASSERT_TRUE(before);
    // reset() takes the address out again. The added input has no value, only a placeholder, so it
    // must not pass for an answer that is still in the form.
    const char* const empty =
        "document.forms[0].reset(); document.forms[0].insertAdjacentHTML('beforeend', '<input "
        "placeholder=Choose>'); ";  // of a list that shows this only while it is blank
    // The steps go back to how they stood at the start, so in both rounds the Root "#two" is
    // hidden and the first step shows. Without the emptying, the page is a form with his address
    // in it and a sentence of thanks below.
    show(std::string(emptied ? empty : "") +
         "one.hidden = false; two.hidden = true; document.forms[0].append('Your application has been sent.')");
    const auto after = ViewPage(run, spec);
    ASSERT_TRUE(after);
    // The two flags must agree: a proof for the emptied form and none for the other. WayOn is
    // printed on failure because it tells what ConfirmedBy took for a way to go on.
    EXPECT_EQ(ConfirmedBy(*after, spec, *before).has_value(), emptied) << after->WayOn;
  }
}

// Behind a summary nothing is left to fill in, and the names of the steps may say what buttons say.
TEST_F(Pages, TheNamesOfStepsLeadNowhere) {
  struct Row {
    std::string_view Row, Done;  // while the last step shows, and behind it
  };
  // The Root is the button itself, which is what SubmitSpec::EndsAt arranges when a last step has
  // no form around it. Once the button is gone, the rest of the page has to tell whether anything
  // is still asked.
  const SubmitSpec spec{.Buttons = {"#end"}, .Generic = true, .Root = "#end"};
  // Three ways to draw a row of steps: real buttons with a number or a tick, elements with a
  // button's role, and text that only has a pointer for a cursor. The last two name a step
  // "Submit" or "Continue", words that would mean a way on if they stood on a button below the
  // answers. With the two values of `more` this makes six pages.
  for (const Row& one :
       {Row{"<button><i>✓</i><b>You</b></button><hr><button><i>2</i><b>Review</b></button>",
            "<button><i>✓</i><b>You</b></button><hr><button><i>✓</i><b>Review</b></button>"},
        Row{"<div><div role=button>You</div></div><div><div role=button>Submit</div></div>", ""},
        Row{"<p><span style='cursor: pointer'>You</span></p><p><span style='cursor: pointer'>Continue</span></p>", ""}})
    for (const std::string_view more : {"", "<p>Your references</p><button>Continue</button>"}) {
      // The row stands outside <main>, since the script below replaces only what is inside <main>.
      // The names of the steps therefore remain on the page beside the thanks, which is the case
      // under test.
      open(fmt::format(
          "<h1>Cook</h1><div id=row>{}</div><main><p>Ana Souza</p><button>Back</button> <button id=end>Send "
          "application</button></main>",
          one.Row));
      const auto before = SeeBefore(run, spec);
      ASSERT_TRUE(before);
      // An empty `done` leaves the row as it was, so the second and third rows look the same
      // before and after. HTML is passed as an argument and not formatted into the script, so its
      // quotes need no escaping.
      ASSERT_TRUE(run.Tab.Call<bool>(
          run.Life,
          "(done, more) => { if (done) row.innerHTML = done; document.querySelector('main').innerHTML = '<h2>We have "
          "your application.</h2>' + more; return true }",
          one.Done, more));
      const auto after = ViewPage(run, spec);
      ASSERT_TRUE(after);
      // "Continue" below "Your references" is a new question and must prevent the proof, although
      // the heading says that the application is there. The same word in the row of steps must
      // not. Telling the two apart by the button's text alone would fail one half of these cases.
      EXPECT_EQ(ConfirmedBy(*after, spec, *before).has_value(), more.empty()) << one.Row << after->WayOn;
    }
}

// Drives whole forms through RunForm. A permit decides whether a run may send: guard(nullptr)
// makes it a dry run, which only collects the questions and answers, and guard(&permit) allows a
// click for what the permit lists as reviewed. Most tests prescribe the server's replies, run, and
// then compare the outcome with the count of requests, because the outcome alone can't prove what
// was sent.
struct Sending : Pages {
  // Held by the fixture and not by sendReviewed, so that the pointer given to guard() is still
  // good after sendReviewed returns. Several tests go on to call SettleClick with the same `run`.
  std::unique_ptr<const forms::Permit> shown;  // to him by the dry run
  // Sends what a dry run of the same has shown him.
  template <class Apply>
  auto sendReviewed(Apply apply) {
    // The dry run has to finish first, since its Fields become what the permit counts as reviewed.
    // `apply` is therefore called twice and must set up its page and the server's replies by
    // itself each time, or the second call would find what the first has left behind.
    shown.reset(new forms::Permit(forms::PermitOffice::Issue({.Reviewed = apply(nullptr).Fields})));
    return apply(shown.get());
  }
  // Without a résumé, a form that has no place for one gives nothing to complain of. The tests
  // that are about a file set ResumePath again after this.
  void SetUp() override {
    Pages::SetUp();
    run.Applicant.ResumePath.clear();  // these forms take none
  }
  // Fills in and sends whatever form this page has, or the one that is open.
  forms::Outcome applyByLooks(std::string_view address = "") {
    // An empty address means that the test has opened its page already, as
    // AButtonThatDoesNothingIsNotTheLastOne does. Navigating then would throw that page away.
    if (!address.empty()) EXPECT_TRUE(run.Tab.Navigate(run.Life, address));
    // The site counts as one without a description, so fields, steps and the final button all have
    // to be recognised on the page. The WizardSpec lets the run walk through steps; the tests that
    // call RunForm directly leave it out.
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  }
  // Fills and sends the form of a page whose button does this.
  forms::Outcome send(std::string_view click, SubmitSpec submit, std::string_view beside = "") {
    // A permit that the test has chosen stays in force, as StopsBeforeTheClick and the test of the
    // second opinion need it. Otherwise the fixture's own permit is used, which is why
    // NeedsNewProof sets run.Permit to null before each of its cases.
    if (!run.Permit) guard(&permit);
    // The form's own submit is cancelled, so nothing leaves the page except what `click` does.
    // `click` goes into an attribute in double quotes and may only use other quotes itself. `post`
    // and `say` are the vocabulary of the cases, and `clicks` counts for those that must not be
    // clicked at all. `beside` stands before the form, so a script in it runs before the form
    // exists.
    open(fmt::format(
        R"(<h1>Apply</h1>{}<form id=form onsubmit="return false"><label>Full name* <input name=name required></label>
      <button id=send type=button onclick="{}">Submit</button></form>
      <script>
        clicks = 0;
        const post = path => fetch(path, {{method: 'POST', body: new FormData(form)}});
        const say = text => document.body.innerHTML = text;
      </script>)",
        beside, click));
    // The button is set here for each caller, so a case needs to state only how its success shows.
    submit.Buttons = {"#send"};
    return RunForm(run, {.Roots = {"#form"}, .Submit = std::move(submit)});
  }
  // These three labels are what the fixture's permit covers. A form that gets an answer to another
  // question is held back for review, so pages that use this permit keep to these names unless a
  // refusal is wanted. It must be declared before `permit`, which is initialised from it.
  const std::vector<store::FieldResult> reviewed{{.Label = "Full name"}, {.Label = "Badge"}, {.Label = "Shoe size"}};
  forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = reviewed});
};

// Many ask something else beside their thanks, and many thank for a part of it.
TEST_F(Pages, WhatTakesTheFormsPlaceTellsWhetherItHasArrived) {
  // Each line of the list is a case of its own: the verdict, two blanks, then the HTML that
  // replaces the form. Blank lines and those that begin with # are skipped. value() throws if the
  // list can't be read, so that a missing list doesn't pass as one without cases.
  const std::string all = files::read(files::fs::path(QUILLON_TEST_DATA) / "endings.txt").value();
  const SubmitSpec spec{.Generic = true, .Root = "#form"};
  for (const std::string_view line : text::split(all, "\n")) {
    if (line.empty() || line.starts_with("#")) continue;
    const auto [said, page, found] = text::cut(line, "  ");
    // The form is opened anew for each line, because the line before has replaced it.
    open(R"(<main><h1>Cook</h1><form id=form><label>Email <input></label><button>Submit application</button></form>)");
    const auto before = SeeBefore(run, spec);
    ASSERT_TRUE(before);
    // Only the inside of <main> is exchanged, heading and form together, so "#form" no longer
    // leads anywhere. No request is made here; the verdict rests on the page's words and on what
    // it still offers.
    ASSERT_TRUE(run.Tab.Call<bool>(run.Life, "html => { document.querySelector('main').innerHTML = html; return true }",
                                   std::string(page)));
    const auto after = ViewPage(run, spec);
    ASSERT_TRUE(after);
    const auto proof = ConfirmedBy(*after, spec, *before);
    // A proof alone is not enough. If it has something in Left, the thanks were for a part of the
    // application only, and the line must say "not".
    EXPECT_EQ(proof && proof->Left.empty() ? "sent" : "not", said) << page << "\n" << after->WayOn;
  }
}

// Many thank on the very button, and leave the form as it was.
TEST_F(Pages, TheButtonItselfMayTellThatItHasArrived) {
  // Buttons and Root are both given, because the form doesn't change here. The only difference
  // between before and after is the text on the button, and ConfirmedBy has to find it there.
  const SubmitSpec spec{.Buttons = {"#go"}, .Generic = true, .Root = "#form"};
  // A finished sending counts, with or without the word for it. "✓ Saved" has the same tick but
  // may mean a draft, "Sending…" is not over yet, and "apply →" is the text that stood there
  // before. The first entry names its type so that the others can be written in braces.
  for (const auto& [says, arrived] :
       {std::pair("✓ got it", true), {"Sent!", true}, {"✓ Saved", false}, {"Sending…", false}, {"apply →", false}}) {
    // The button is a <div> with a role, so it has to be found by its selector and role, not by
    // being a <button> element.
    open("<main><div id=form><label>Email <input></label><div id=go role=button tabindex=0>apply →</div></div></main>");
    const auto before = SeeBefore(run, spec);
    ASSERT_TRUE(before);
    ASSERT_TRUE(run.Tab.Call<bool>(run.Life, "says => { go.textContent = says; return true }", says));
    const auto after = ViewPage(run, spec);
    ASSERT_TRUE(after);
    EXPECT_EQ(ConfirmedBy(*after, spec, *before).has_value(), arrived) << says;
  }
}

// There are no selectors here, so ButtonText is what finds the button. It is matched against the
// text that the reader sees: the pattern for the value attribute, "send", must find nothing
// although the attribute has exactly that value.
TEST_F(Pages, TheFinalButtonIsKnownByWhatItSays) {
  open("<form><button value=send>Submit application</button></form>");
  EXPECT_TRUE(SubmitButton(run, {.ButtonText = "^Submit application$"}));
  EXPECT_FALSE(SubmitButton(run, {.ButtonText = "^send$"}));
}

// Lists drawn by the page keep a nameless field for the browser's own check.
TEST_F(Sending, AListThatIsStillOpenIsOneQuestion) {
  // The page has two required inputs for one question: the combobox, which bears the label, and an
  // invisible one without a name that exists so that the browser can object. Counting inputs would
  // give two questions, the second one without a label. The label must also come out without its
  // asterisk.
  open(R"(<form id=form><label id=q for=Q>Favourite colour*</label><div><div><div>Select...</div>
    <input id=Q role=combobox aria-labelledby=q aria-required=true></div>
    <input required tabindex=-1 aria-hidden=true style="opacity: 0; position: absolute"></div><button id=send>Submit</button></form>)");
  const auto outcome = RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}});
  EXPECT_FALSE(outcome.Err);
  ASSERT_EQ(outcome.Fields.size(), 1u);
  EXPECT_EQ(outcome.Fields[0].Label, "Favourite colour");
}

// Whoever has described the site knows forms of one page only.
TEST_F(Sending, AStepMoreThanDescribedIsFilledInToo) {
  // "Next" replaces the inside of the form and leaves the form element, so the described root
  // "#form" still fits. The described button "#send" doesn't exist until then. The run has to
  // press on although the plan mentions no steps.
  open(R"(<form id=form><label>Full name* <input name=name></label><button type=button id=on>Next</button></form>
    <script>document.querySelector('#on').onclick = () => { form.innerHTML =
      '<label>Favourite colour* <input name=colour required></label><button id=send>Submit</button>' }</script>)");
  const FormPlan plan{.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}};
  const auto outcome = RunForm(run, plan);
  EXPECT_FALSE(outcome.Err) << outcome.Err->text();
  // The one open question is the favourite colour of the second step, which can only be known if
  // that step was reached.
  EXPECT_EQ(outcome.Unfilled.size(), 1u);

  // The same plan on a form with no button at all. There is no step to walk to and nothing to send
  // with, and the run must say so with ErrNoButton instead of reporting a filled-in form.
  open("<form id=form><label>Full name* <input name=name></label></form>");
  const auto none = RunForm(run, plan);
  ASSERT_TRUE(none.Err) << "a submit would find no button either";
  EXPECT_TRUE(none.Err->is(ErrNoButton));
}

// The button that seems to send only opens a question, and the "yes" in it sends. That "yes" may
// be clicked as a part of the click he has permitted, but only if the question asks nothing beyond
// it.
TEST_F(Sending, AQuestionWhetherToSendBelongsToTheClick) {
  const auto send = [&](std::string_view question) {
    guard(&permit);
    world->Server->prescribe("/send", Reply::html("<h1>Inscrição realizada com sucesso.</h1>"));
    // Going to a page of employer.test first gives the relative action=/send a host for which the
    // test's server answers.
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    // "Sim" has no type and is therefore a submit button, while "Finalizar inscrição" and "Não"
    // are plain buttons. A request to /send thus proves that "Sim" was clicked.
    open(fmt::format(
        "<h1>Apply</h1><form method=post action=/send><label>Full name* <input name=name required></label><label>Shoe "
        "size <input name=shoe></label><label>Badge <input name=badge></label><button type=button onclick=\"ask.hidden "
        "= false\">Finalizar inscrição</button><div id=ask hidden style='position:fixed; top:30%'><p>{}</p>"
        "<div><button>Sim</button><button type=button>Não</button></div></div></form>",
        question));
    return RunForm(run, {.Submit = {.Generic = true}});
  };
  // This says that the data can't be changed later and asks whether to go ahead. It repeats what
  // he has decided already, so it is answered with yes.
  const auto sent = send("Os dados não poderão ser alterados. Confirma a inscrição?");
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "");
  // The first asks whether he wants to give up, where "yes" would mean the opposite. The second is
  // a declaration with a consent to a credit enquiry, which nobody has shown him. Both must end in
  // an error and leave /send alone.
  for (const std::string_view other :
       {"Quer desistir da inscrição?", "Declaro que a inscrição é verdadeira e autorizo a consulta ao SPC."})
    EXPECT_TRUE(send(other).Err) << other;
  // The count runs over all three calls, so one request means that the first question was
  // confirmed once and the other two sent nothing.
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// "Next" sends it, where the page has shown all once more and asks whether it is right.
TEST_F(Sending, ASummaryThatAsksWhetherAllIsRightIsSentWhateverItsButtonSays) {
  // `more` is a sentence that the summary has beside his answers; the two calls differ only in it.
  // The permit is given anew for each call, and so are the three replies.
  const auto send = [&](std::string_view more) {
    guard(&permit);
    world->Server->prescribe("/apply", Reply::html("<h1>Bäcker</h1><form method=post action=/check><label>Full name* "
                                                   "<input name=name required></label><label>Badge <input name=badge>"
                                                   "</label><label>Shoe size <input name=shoe></label><input type=file "
                                                   "name=cv><button>Absenden</button></form>"));
    // The summary has two forms with one button each: "Zurück" leads back to the first page and
    // "Weiter" sends. "Weiter" usually leads to a further step, so only the heading, which asks
    // whether the details are right, shows that this click is the last one.
    world->Server->prescribe(
        "/check", Reply::html(fmt::format("<div><h2>Sind diese Angaben korrekt?</h2><dl><dt>Full name<dd>Ana Maria "
                                          "Souza</dl><p>{}</p><form action=/apply><button>Zurück</button></form><form "
                                          "method=post action=/send><button>Weiter</button></form></div>",
                                          more)));
    world->Server->prescribe("/send", Reply::html("<h1>Ihre Bewerbung ist eingegangen.</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  const auto sent = send("");
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "");
  // With a consent to a credit check on it, the summary asks for more than whether his answers are
  // right. The run must stop there, and the count below shows that it has sent nothing.
  EXPECT_FALSE(send("I authorize a credit check and agree to pay its fee.").Submitted);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// On the first page "Continue" might be the button that sends, and clicking it shows a summary
// instead. The run has to go on and press the summary's own button, provided that the summary says
// nothing new that would bind him.
TEST_F(Sending, ASummaryBehindWhatMayHaveBeenTheLastButtonIsSentToo) {
  const auto send = [&](std::string_view more) {
    guard(&permit);
    world->Server->prescribe(
        "/apply", Reply::html("<h1>Baker</h1><form method=post action=/check><label>Full name* <input name=name "
                              "required></label><label>Badge <input name=badge></label><label>Shoe size <input "
                              "name=shoe></label><input type=file name=cv><p>I agree to be tested. *</p>"
                              "<button>Continue</button></form>"));
    world->Server->prescribe(
        "/check", Reply::html(fmt::format("<h1>Check your details</h1><p>Ana Maria Souza</p><p>{}</p><form method=post "
                                          "action=/send><button>Submit application</button></form>",
                                          more)));
    world->Server->prescribe("/send", Reply::html("<h1>Your application has been received.</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  // His answer is itself a sentence in the first person. On the summary it must be recognised as
  // his own words and not be taken for a statement that he is asked to make.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "I do not wish to answer"}};
  // Lines that a summary may well repeat: a request to check, the statement from the step before,
  // once alone and once with its answer, parts of answers, his own sentence, and a bare "terms".
  // None of them asks for something new. The closing and opening tags turn the one placeholder
  // into several paragraphs.
  const auto sent = send(
      "Please check your answers first.</p><p>I agree to be tested.</p><p>I agree to be tested. Yes</p><p>New "
      "Zealand</p><p>Full</p><p>I do not wish to answer</p><p>terms");
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "");
  // Both are new promises of money. The second begins with his name, which is one of his answers,
  // so leaving out whatever contains an answer would wrongly let it pass.
  for (const char* const binds :
       {"I authorize a credit check and agree to pay its fee.", "I, Ana Maria Souza, agree to pay the fee."})
    EXPECT_FALSE(send(binds).Submitted) << binds;
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// BindsBesideAnswers gets his answers in order to tell them from the page's own words. It returns
// the words that would bind him, or an empty string if there are none.
TEST_F(Pages, HisOwnAnswersBindHimToNothing) {
  const auto binds = [&](std::string_view says) {
    open(fmt::format("<h1>Check your details</h1><p>{}</p><button>Submit</button>", says));
    return BindsBesideAnswers(run, {}, {{.Value = "Marketing Manager"}, {.Value = "Ana Souza"}});
  };
  // The line consists of a label and one of his answers, so nothing is left that binds. In the
  // next one his name is an answer too, but the promise to pay remains when it is taken away.
  EXPECT_EQ(binds("Last position: Marketing Manager"), "");
  EXPECT_NE(binds("I, Ana Souza, agree to pay the fee."), "");
}

// The statement shares its <div> with the heading and the list of answers, and the button stands
// outside. The question that he gets must contain the two sentences about the fee and none of the
// review above them.
TEST_F(Pages, WhatAButtonBindsHimToIsAskedWithoutTheReviewOverIt) {
  open(
      "<div><h2>Review</h2><dl><dt>Full name<dd>Ana Souza</dl><p>By submitting, you agree to pay the fee.</p><p>It is "
      "20 "
      "dollars.</p></div><button>Submit</button>");
  // The functions of the filler work with the ids that the page script gives to elements, so the
  // button has to be given one before HasAgreed can be asked about it.
  const std::string button =
      run.Tab.Call<std::string>(run.Life, browser::PageScript("() => idOf(document.querySelector('button'))")).value();
  // HasAgreed reports through the filler: it returns false as long as no agreement is known, and
  // it leaves the statement in Fields as an open question. Exactly one entry is expected, with
  // both sentences joined, because the second one tells how much the first one costs.
  forms::Filler filler(run, {.Root = "body", .ByLooks = true});
  EXPECT_FALSE(HasAgreed(filler, button, {}));
  EXPECT_THAT(filler.Fields, ElementsAre(Field(&store::FieldResult::Label,
                                               "By submitting, you agree to pay the fee. It is 20 dollars.")));
}

// A page can have fields and a button to submit and still not be an application. Motto, theme and
// nickname ask nothing that an employer would need, so the run must report that it found no form.
// The permit is given on purpose: it shows that nothing but this judgement prevents the click.
TEST_F(Sending, NothingThatAsksNothingOfHim) {
  guard(&permit);
  open(
      "<h1>Apply</h1><form><label>Motto <input></label><label>Theme <select><option>Dark</select></label>"
      "<label>Nickname <input></label><button>Submit</button></form>");
  const auto outcome = RunForm(run, {.Submit = {.Generic = true}});
  EXPECT_TRUE(outcome.Err && outcome.Err->is(adapters::ErrFormNotFound));
  EXPECT_FALSE(outcome.Clicked);
}

// A dry run leaves it to the submit, and the browser misses each of its lists.
TEST_F(Sending, ADateThatWaitsIsNoOpenQuestion) {
  // The date is known, so there is nothing to ask him. The three lists are nevertheless blank
  // after a dry run, and the browser counts each as a missing required field. These complaints
  // must be traced back to the one answered question and not appear in Unfilled.
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-02-01"}};
  // The first option is empty, which makes `required` fail until another one is chosen. The names
  // born[d], born[m] and born[y] are the site's own and carry no label, so the lists can be named
  // by their legend only.
  const auto list = [](std::string_view name, int from, int to) {
    std::string options = "<option value=''></option>";
    for (int i = from; i <= to; ++i) options += fmt::format("<option>{}</option>", i);
    return fmt::format("<select required name=born[{}]>{}</select>", name, options);
  };
  open("<h1>Apply</h1><form><label>Full name <input></label><fieldset><legend>Date of birth *</legend>" +
       list("d", 1, 31) + list("m", 1, 12) + list("y", 1950, 2010) +
       "</fieldset><label>CV <input type=file></label><button>Submit application</button></form>");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(outcome.Unfilled, testing::IsEmpty()) << json::write(outcome.Fields);
}

// The answer "A 1" doesn't fit the pattern [0-9]+. Whether that matters depends on the form: a
// browser holds back a form that it checks, and lets one with novalidate go.
TEST_F(Sending, NothingThatTheBrowserWouldHoldBack) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "A 1"}};
  // The placeholder after id=form takes the attribute. It is filled by replaceAll and not by fmt,
  // so the braces of the script can stay single.
  constexpr std::string_view page =
      R"(<form id=form{}><label>Badge <input name=badge pattern="[0-9]+"></label><button id=send>Submit</button></form>
      <script>document.forms[0].onsubmit = () => {
        fetch('/ok', {method: 'POST', body: new FormData(form)}).then(() => document.body.innerHTML = 'Thank you for applying');
        return false;
      };</script>)";
  world->Server->prescribe("/ok", {.Status = 200}, 2);
  // With checks on, the click would do nothing but show the browser's message, so it must not be
  // made, and the error names the field. With novalidate the same answer is clicked through and
  // confirmed. Both halves are needed: a run that minded the pattern in each form would stop where
  // the site itself would accept the answer.
  for (const bool checks : {true, false}) {
    guard(&permit);
    open(text::replaceAll(page, "{}", checks ? "" : " novalidate"));
    const auto outcome =
        RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}, .SuccessText = "Thank you"}});
    EXPECT_EQ(outcome.Clicked, !checks);
    EXPECT_EQ(outcome.Submitted, !checks) << (outcome.Err ? outcome.Err->text() : "");
    if (!checks) continue;
    ASSERT_TRUE(outcome.Err);
    EXPECT_EQ(outcome.Err->text(), "apply: fields need review, not submitting: Badge");
    // The browser's own words are kept with the field, marked as coming from the form, so that he
    // can see what is wrong with his answer.
    EXPECT_THAT(outcome.Fields.at(0).Err, testing::StartsWith("the form says: "));
  }
}

// The page is the judge here. It cancels each submit and tells what it misses only after the
// click. Three forms follow in which the complaint stands beside a field, apart from the fields,
// or was there before the click.
TEST_F(Sending, WhatThePageObjectsToHeIsAskedFor) {
  guard(&permit);
  // The message has neither a class nor a role that would mark it as an error. It can only be
  // known as a complaint because it is new after the click, and as one about the shoe size because
  // it stands right behind that field. The hat size is blank too and must not be asked about.
  open(
      R"(<form id=form><label>Full name* <input name=name></label><p><label>Shoe size <input id=shoe></label></p><p>
      <label>Hat size <input></label></p><button>Submit application</button></form><script>form.onsubmit = () => {
        shoe.parentElement.insertAdjacentHTML('afterend', '<span>This is needed</span>');
        return false;
      };</script>)");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  ASSERT_TRUE(outcome.Err);
  // The click was made but no request followed, so the outcome is ErrNothingSent. That is a firm
  // statement, unlike a missing confirmation, after which the application might have arrived.
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNothingSent)) << outcome.Err->text();
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));

  guard(&permit);
  // The alert speaks of fields marked in red, but no field is marked. What is missing is told in a
  // paragraph that belongs to no field, so that sentence itself becomes the label of the open
  // question. Asking for the blank sizes would not help him.
  open(
      R"(<form id=form><label>Full name* <input name=name></label><label>Shoe size <input></label><label>Hat size <input></label><table><tr><td>Nothing added yet</table><p id=lacks></p>
    <div id=said></div><button>Submit application</button></form><script>form.onsubmit = () => {
      lacks.textContent = 'At least one language, please';
      said.outerHTML = '<div role=alert>Check the fields marked in red</div>';
      return false;
    };</script>)");
  const auto pointed = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(pointed.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "At least one language, please")))
      << (pointed.Err ? pointed.Err->text() : "");

  guard(&permit);
  // The complaint comes with the input event, while the form is being filled in. Looking only for
  // what is new after the click would miss it, so it has to be found on the field even though
  // nothing changes when the button is pressed.
  open(
      R"(<form id=form onsubmit="return false"><p><label>Full name* <input name=name oninput="said.textContent = 'Please use capital letters'"></label>
      <span id=said class=error></span></p><label>Shoe size <input></label><label>Hat size <input></label><button>Submit application</button></form>)");
  const auto before = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(before.Fields, Contains(Field(&store::FieldResult::Err, "the form says: Please use capital letters")))
      << "it stood there before the click";
}

// The click draws everything again, so the elements that were filled in are gone when the
// complaint appears, and the new fields are blank. There is no <form> element either. The
// complaint has to be matched to its question through the new fields, and their blankness must not
// turn the others into open questions.
TEST_F(Sending, NothingByAFormThatItsPageDrawsAnew) {
  guard(&permit);
  open(R"(<h1>Apply</h1><main id=page></main><script>
    const draw = said => {
      page.innerHTML = `<div><p><label>Full name* <input></label></p><p><label>Badge <input></label></p><p><label>Shoe size <input></label>
        ${said}</p><button>Submit application</button></div>`;
      page.querySelector('button').onclick = () => draw('<span class=error>This one is needed</span>');
    };
    draw('');</script>)");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNothingSent)) << outcome.Err->text();
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
}

TEST_F(Sending, WhatAPageMissesWithoutNamingItHeIsAskedFor) {
  // Each entry has what the page does on submit and the questions that he must be asked then. If
  // the page marks the postcode, names it or links to it, only that one is asked. If it says
  // nothing useful, or only "Sending…", each blank question that might matter is. Two of the notes
  // vanish after 2.5 seconds, so they have to be read while they show.
  const std::pair<std::string_view, std::vector<std::string>> refusals[] = {
      {"post.style.border = '2px solid #d4351c'", {"Home postcode"}},
      {"alert('Enter your postcode')", {"Home postcode"}},
      {"alert('Please fill in all required fields')", {"Home postcode", "Cap size"}},
      {"says('<div><h2>Nearly there</h2>We still need your postcode.<button type=button>OK</button></div>')",
       {"Home postcode"}},
      {"says('Which postcode is yours?'); setTimeout(() => note.remove(), 2500)", {"Home postcode"}},
      {"says('<h2>There is a problem</h2><a href=#post>Say where you live</a>')", {"Home postcode"}},
      {"says('Sending…'); setTimeout(() => note.remove(), 2500)", {"Home postcode", "Cap size"}},
      {"form.insertAdjacentHTML('beforeend', '<p class=error>Please answer every question.</p>')",
       {"Home postcode", "Cap size"}},
      {"", {"Home postcode", "Cap size"}}};
  for (const auto& [says, asked] : refusals) {
    guard(&permit);
    // Full name is filled in. Home postcode and Cap size are blank, and any of them may be what
    // the page misses. Nickname and the box that calls itself optional are blank too but appear in
    // none of the expected lists. The doubled braces are for fmt; the page gets single ones.
    open(fmt::format(
        R"(<form id=form><p><label>Full name* <input name=name></label></p><p><label>Home postcode <input id=post></label></p>
        <p><label>Cap size <input></label></p><p><label>Nickname <input></label></p>
        <p><label><input type=checkbox> Keep my details (optional)</label></p><button>Submit application</button></form>
        <script>const says = words => document.body.insertAdjacentHTML('beforeend', `<div id=note>${{words}}</div>`);
        form.onsubmit = () => {{ {}; return false; }};</script>)",
        says));
    const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
    // The labels are compared as a list, so their order counts as well: the questions come as they
    // stand in the form.
    std::vector<std::string> open;
    for (const store::FieldResult& field : outcome.Unfilled) open.push_back(field.Label);
    EXPECT_EQ(open, asked) << says << (outcome.Err ? outcome.Err->text() : "");
  }
}

// The button's name promises a further step, but the reply to it is the end. The click has to be
// counted as the final one after the fact, whether or not the reply is a confirmation.
TEST_F(Sending, AStepThatWasTheLastOneCountsAsTheClick) {
  // The site shows nothing more before it has this step, and calls its button like any other.
  for (const bool thanks : {true, false}) {
    guard(&permit);
    // The replies and counts of the round before must go, or the count of /two below would add up
    // over both rounds.
    world->Server->forget();
    world->Server->prescribe("/two", Reply::html(thanks ? "<h1>Thank you for applying!</h1>" : "<h1>Goodbye</h1>"));
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    open(
        R"(<form id=form method=post action="http://employer.test/two"><input type=file><label>Full name* <input name=name></label><button>Save and continue</button></form>)");
    const auto outcome = applyByLooks();
    EXPECT_TRUE(outcome.Clicked);
    // Clicked and Submitted part ways here. "Goodbye" is no proof, so the application isn't
    // reported as received, yet it may have been, and Clicked keeps it from being treated as
    // unsent.
    EXPECT_EQ(outcome.Submitted, thanks);
    EXPECT_EQ(world->Server->count("/two"), 1);
  }
}

// Its first button says that it sends the application, and has only told who he is.
TEST_F(Sending, AFormThatAsksTheRestOnceItKnowsWhoAppliesIsFilledInToItsEnd) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // `rest` is what the page shows after /begin has been answered; it lands in a template string
  // and so may not contain a backtick. If it has no form, `last` is null and nothing more can be
  // sent. Otherwise its form posts to /send and ends with thanks.
  const auto page = [](std::string_view rest) {
    return Reply::html(fmt::format(
        R"js(<!doctype html><main id=page><h1>Apply</h1><form id=form><label>Full name* <input name=name></label>
      <label>Email* <input name=mail></label><label>Phone* <input name=phone></label><button>Apply</button></form></main><script>
      const post = (path, form) => fetch(path, {{method: 'POST', body: new FormData(form)}});
      form.onsubmit = async event => {{
        event.preventDefault();
        await post('/begin', form);
        page.innerHTML = `{}`;
        const last = page.querySelector('form');
        if (last) last.onsubmit = async event => {{
          event.preventDefault();
          await post('/send', last);
          page.innerHTML = '<h1>Thank you for applying!</h1>';
        }};
      }};</script>)js",
        rest));
  };
  // These words say that the application isn't complete, and the form asks for a badge and a
  // résumé. Together they show that the click on "Apply" has sent nothing yet, in spite of its
  // name.
  const std::string_view rest =
      "<h1>Your application</h1><p>One more step to complete your application.</p><form><label>Badge* <input "
      "name=badge></label><label>Resume* <input type=file "
      "name=cv></label><button>Submit</button></form>";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "A 1"}};
  int gates = 0, takenBack = 0;
  for (const bool more : {true, false}) {
    // The questions of both parts are listed as reviewed, so that only the clicks are under test.
    // Gate is asked before a click and SentNothing is told when a click turns out not to have sent
    // the application. Both only count and agree.
    const forms::Permit permit = forms::PermitOffice::Issue(
        {.Reviewed = {{.Label = "Full name"},
                      {.Label = "Email"},
                      {.Label = "Phone"},
                      {.Label = "Badge"},
                      {.Label = "Resume"},
                      {.Label = "Your resume", .ErrKind = std::string(adapters::FieldKind("no_resume"))}},
         .Gate = [&](const auto&) -> Result<void> { return ++gates, Result<void>(); },
         .SentNothing = [&]() -> Result<void> { return ++takenBack, Result<void>(); }});
    guard(&permit);
    world->Server->forget();
    world->Server->prescribe("/form", page(more ? rest : "<h1>Goodbye</h1>"));
    world->Server->prescribe("/begin", {.Status = 200});
    world->Server->prescribe("/send", {.Status = 200});
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    const auto outcome = applyByLooks();
    EXPECT_EQ(outcome.Submitted, more) << (outcome.Err ? outcome.Err->text() : "") << json::write(outcome.Fields);
    EXPECT_TRUE(outcome.Clicked);
    EXPECT_EQ(world->Server->count("/begin"), 1);
    EXPECT_EQ(world->Server->count("/send"), more ? 1 : 0);
    // The counters run on over both rounds. The first round makes two clicks, "Apply" and
    // "Submit", which gives 2; the second makes one and brings it to 3.
    EXPECT_EQ(gates, more ? 2 : 3) << "each click is asked for";
    // In the first round the further questions prove that "Apply" was not the end, so that click
    // is taken back. In the second, "Goodbye" proves nothing, so the count stays at 1 and the
    // click still stands.
    EXPECT_EQ(takenBack, 1) << "without further questions it may have been the application";
  }
}

TEST_F(Sending, AButtonThatDoesNothingIsNotTheLastOne) {
  // `deaf` is the number of clicks that the button ignores before it shows the next step. With 1
  // the second click works, since 2 > 1. With 99 it stays deaf for as long as anybody would try.
  const auto send = [&](int deaf) {
    guard(&permit);
    open(fmt::format(R"(<h1>Apply</h1><form id=form onsubmit="return false"><label>Full name* <input name=name></label>
      <label>Badge <input name=badge></label><label>Shoe size <input name=shoe></label><button type=button
      id=on>Continue</button></form><script>let clicks = 0; on.onclick = () => {{ if (++clicks > {}) form.innerHTML =
      '<label>Favourite colour* <input name=colour required></label><button>Submit</button>' }}</script>)",
                     deaf));
    return applyByLooks();
  };
  // The one open question is the colour of the second step, so the button was tried again after
  // the first click had no effect.
  EXPECT_EQ(send(1).Unfilled.size(), 1u) << "it may have moved away from under the first click";
  // A button that leads nowhere must not end up as the one that sends. The outcome has no click to
  // account for, and ErrUserStep hands the page over to him.
  const auto stuck = send(99);
  EXPECT_FALSE(stuck.Clicked);
  ASSERT_TRUE(stuck.Err);
  EXPECT_TRUE(stuck.Err->is(adapters::ErrUserStep)) << stuck.Err->text();
}

// Whoever doesn't know its words has to click it to see where it leads, and many turn themselves off until their site
// has answered.
TEST_F(Sending, ByTheButtonOfTheReviewWhateverItIsCalled) {
  // One page, first for the dry run and then for the permit made from it. The words on the button
  // belong to no known group, and the page changes them with the first click, so the button can't
  // be recognised by its text afterwards. SubmitSpec::FallbackSaid exists for such a case.
  const auto run_ = [&](const forms::Permit* reviewed) {
    guard(reviewed);
    open(
        R"js(<h1>Apply</h1><form id=form><label>Full name* <input name=name></label><label>Email* <input name=mail></label>
      <label>Nickname <input name=nick></label><button id=go>Off to the moon</button></form><script>form.onsubmit = async event => {
        event.preventDefault();
        go.disabled = true;
        go.textContent = 'Sending…';
        await fetch('/send', {method: 'POST', body: new FormData(form)});
        document.body.innerHTML = '<h1>Thank you for applying!</h1>';
      }</script>)js");
    return applyByLooks();
  };
  world->Server->prescribe("/send", Reply{.Body = "{}"});
  const auto seen = run_(nullptr);
  EXPECT_THAT(seen.Unfilled, IsEmpty()) << json::write(seen.Unfilled);
  // The text of the unknown button is among the fields of the dry run. He sees what would be
  // clicked, and the permit made from these fields covers it.
  EXPECT_THAT(seen.Fields, Contains(Field(&store::FieldResult::Value, "Off to the moon"))) << json::write(seen.Fields);
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen.Fields});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << json::write(sent.Fields);
  // One request over both runs. The dry run has sent nothing, and the click that was to show where
  // the button leads has been taken for the sending itself, without a second one after it.
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// Each click fetches the next page, and nobody goes on without having agreed.
TEST_F(Sending, AnOldSiteGetsItsStepsFromASubmitOnly) {
  const auto serve = [&](std::string_view path, std::string_view page) {
    world->Server->prescribe(std::string(path), Reply::html("<!doctype html><meta charset=utf-8>" + std::string(page)));
  };
  // Sets up the whole site for one run, because each run uses up the replies of the paths that
  // have several. Replies to one path are given in the order in which they are prescribed here.
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    // Two forms compete on the first page. The login must be left alone, and the way on is the
    // button of the other form.
    serve("/jobs/1",
          "<h1>Baker</h1><form method=post><input name=user><input type=password><input type=submit value=Login></form>"
          "<form method=post action=/guest><input type=submit value='Apply without account'></form>");
    // The page holds nothing but a statement and two submit buttons, one for yes and one for no.
    // Both post to the same address, so the server can't tell a refusal from an agreement here;
    // the test below checks that neither is pressed without an answer.
    serve("/guest",
          "<nav>Jobs</nav><h2>Privacy</h2><p>My data may be processed for this application.</p><form method=post "
          "action=/agreed><input type=submit value=Aceito><input type=submit value='Não aceito'></form>");
    // Two submit buttons share a form: "Attach" uploads the file and "Continue to next page"
    // leaves. Both post to /papers. The list of kinds has to be set together with the file, and
    // the upload shows only in the paragraph, which says "No files" before and "resume.pdf"
    // afterwards.
    const std::string paper =
        "<form method=post action=/papers enctype=multipart/form-data><div><label>Type <select name=kind><option "
        "value=''>"
        "Select<option>Letter<option>Resume</select></label><label>Resume <input type=file name=cv></label>"
        "<input type=submit name=attach value=Attach></div><p>{}</p><input type=submit value='Continue to next "
        "page'></form>";
    serve("/agreed", text::replaceAll(paper, "{}", "No files"));
    serve("/papers", text::replaceAll(paper, "{}", "resume.pdf"));
    // The second reply of /papers, after "Continue". The country list submits its form when it
    // changes, so the page goes away in the middle of being filled in and comes back with a city
    // to fill in as well. That is why /place is posted to twice: once for the country and once
    // with the city.
    serve("/papers",
          "<form method=post action=/place><label>Country* <select name=country onchange='this.form.submit()'>"
          "<option value=''>Select<option>Brazil<option>Canada</select></label><input type=submit value=Next></form>");
    serve(
        "/place",
        "<form method=post action=/place><label>Country* <select name=country><option value=''>Select<option selected>"
        "Brazil<option>Canada</select></label><label>City* <input name=city></label><input type=submit "
        "value=Next></form>");
    serve("/place",
          "<h2>Review</h2><form method=post action=/send><p>Brazil</p><input type=submit value=Submit></form>");
    serve("/send", "<h1>Thank you for applying</h1>");
    return applyByLooks("http://employer.test/jobs/1");
  };
  run.Applicant.ResumePath = world->File("resume.pdf");
  // The way in is a form that posts, and a dry run doesn't post. It ends without an error at the
  // first page and notes, as "unseen_steps", that there are questions it couldn't look at. /guest
  // has not been asked for.
  const auto dry = run_(nullptr);
  EXPECT_FALSE(dry.Err) << dry.Err->text();
  EXPECT_THAT(dry.Fields, Contains(Field(&store::FieldResult::ErrKind, "unseen_steps")));
  EXPECT_EQ(world->Server->count("/guest"), 0);

  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  // With a permit the run gets as far as the privacy page and stops, because no answer covers the
  // consent. Statement has the whole text to which he would agree, not only its heading, and
  // /agreed has not been reached by either button.
  const auto asked = run_(&reviewed);
  ASSERT_THAT(asked.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Privacy")));
  EXPECT_EQ(asked.Unfilled.at(0).Statement, "Privacy My data may be processed for this application.");
  EXPECT_EQ(world->Server->count("/agreed"), 0);

  // The same permit is enough now. The consent is an answer in his profile, and that lets the run
  // press "Aceito" and go through the remaining pages to the end.
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << sent.Err->text() << "; " << json::write(sent.Unfilled);
  EXPECT_EQ(world->Server->count("/place"), 2);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// A dry run keeps the file, and gives the dialog up that asks for it.
TEST_F(Sending, APaperThatADialogAsksForTogetherWithItsKind) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  run.Clock = &Clock::system();
  // Upload and application are two separate requests, to /paper and to /send, so the counts can
  // tell which of them a run has made.
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    world->Server->prescribe("/paper", {.Status = 200});
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying</h1>"));
    // The file field is in a dialog that opens on "Add file". Submitting the dialog's form posts
    // the file with its kind, writes the name into the page once the reply is there, and closes
    // the dialog. Both forms have a submit button, and only the one outside the dialog sends the
    // application.
    world->Server->prescribe(
        "/form", Reply::html(R"js(<!doctype html><h1>Apply</h1><form method=post action=/send><fieldset><legend>
      Papers</legend><p id=papers></p><button type=button id=more>Add file</button></fieldset><label>Full name* <input name=name></label>
      <label>E-mail* <input name=mail></label><label>Phone* <input name=phone></label><button>Submit application</button></form>
      <dialog id=ask><form><p><label>Kind<br><select name=kind><option value=''>Select<option>Cover letter<option>Resume</select></label></p>
      <p><label>File<br><input type=file name=file></label></p><button>Upload</button> <button type=button id=no>Cancel</button></form></dialog>
      <script>
        more.onclick = () => ask.showModal();
        no.onclick = () => ask.close();
        ask.firstChild.onsubmit = async event => {
          event.preventDefault();
          await fetch('/paper', {method: 'POST', body: new FormData(event.target)});
          papers.textContent = event.target.file.files[0].name;
          ask.close();
        };
      </script>)js"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  // The dry run must not upload, so it has to close the dialog again. The email among its fields
  // proves that it went on behind the dialog and didn't end with it.
  const auto dry = run_(nullptr);
  EXPECT_THAT(dry.Fields, Contains(Field(&store::FieldResult::Value, "ana@example.com"))) << json::write(dry.Fields);
  EXPECT_EQ(world->Server->count("/paper"), 0);
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  EXPECT_EQ(world->Server->count("/paper"), 1);
  for (const auto& request : world->Server->requests())
    if (request.Path == "/paper") {
      // The kind must have been chosen before "Upload" was pressed. The two checks don't overlap:
      // "Resume" with a capital is the chosen option, while the file's name is in small letters.
      EXPECT_THAT(request.Body, testing::AllOf(HasSubstr("resume.pdf"), HasSubstr("Resume")));
    }
}

// The page comes back with its name, and only a submit lets it go.
TEST_F(Sending, AFileThatHasAFormOfItsOwnGoesAsSoonAsItIsChosen) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // The same page in two states. Before the upload, `papers` is the form with the file field;
  // afterwards it is a line with the file's name and a link to delete it.
  const auto page = [](std::string_view papers) {
    return Reply::html(fmt::format(
        R"html(<!doctype html><h1>Apply</h1>{}<form method=post action=/send><label>Full name* <input name=name></label>
      <label>E-mail* <input name=mail></label><label>Phone* <input name=phone></label><button>Submit application</button></form>)html",
        papers));
  };
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    // Choosing a file submits its form at once and loads a new page. The other answers have to be
    // given on the page that comes back, since whatever was typed before is gone with the old one.
    world->Server->prescribe("/form",
                             page(R"html(<form method=post action=/papers enctype=multipart/form-data><label>Resume*
      <input type=file name=cv onchange="this.form.submit()"></label></form>)html"));
    world->Server->prescribe("/papers", page("<p>Resume: resume.pdf <a href='#'>Delete</a></p>"));
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  // Setting the file in a dry run would already send it, so the run has to recognise this field
  // and leave it alone.
  const auto dry = run_(nullptr);
  EXPECT_EQ(world->Server->count("/papers"), 0);
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  // The page that comes back has no file field any more but names the file. One upload shows that
  // this was understood as done.
  EXPECT_EQ(world->Server->count("/papers"), 1);
}

// They name the list that was changed, or say that they only want to be shown anew. The list that waits for it is a
// question like any other then, and the résumé is only sent with the application.
TEST_F(Sending, ListsThatPostTheirWholePageBack) {
  // `district` is either empty or " selected", and besides marking Faro it tells whether the page
  // has been posted back before: then the email is kept and the résumé's label gets " (PDF)"
  // added. The towns exist only after a district was chosen, and the list is disabled until then.
  // A file field comes back empty each time, as a page can't fill one.
  const auto page = [](std::string_view district, std::string_view towns) {
    return Reply::html(fmt::format(
        R"html(<!doctype html><form method=post action=/form enctype=multipart/form-data><input type=hidden name=changed>
        <label>Resume* <input type=file name=cv>{}</label><label>E-mail* <input name=mail value="{}"></label>
        <label>District* <select name=district onchange="form.changed.value = name; form.submit()"><option value="">Select<option>Beja<option{}>Faro</select></label>
        <label>Municipality* <select name=town onchange="form.changed.value = 'reload'; form.submit()"{}><option value="">Select{}</select></label><button>Submit application</button></form>)html",
        district.empty() ? "" : " (PDF)", district.empty() ? "" : "ana@example.com", district,
        towns.empty() ? " disabled" : "", towns));
  };
  run.Applicant.ResumePath = world->File("resume.pdf");
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "District", .Text = "Faro"},
                                   {.Key = "q_2", .Question = "Municipality", .Text = "Tavira"}};
  run.Clock = &Clock::system();  // a frame loads beside its page
  // Captured by reference: run_ reads the address when it is called, after the loop below has set
  // it within SCOPED_TRACE.
  std::string address;
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    // The same form once more, but inside a frame. There a posted form reloads the frame and not
    // the page around it.
    world->Server->prescribe("/framed", Reply::html("<h1>Apply</h1><iframe src=/form width=800 height=600></iframe>"));
    // The four stages of /form in their order: the blank form, the form after the district, the
    // form after the municipality, and the thanks.
    world->Server->prescribe("/form", page("", ""));
    world->Server->prescribe("/form", page(" selected", "<option>Lagos<option>Tavira"));
    world->Server->prescribe("/form", page(" selected", "<option>Lagos<option selected>Tavira"));
    world->Server->prescribe("/form", Reply::html("<h1>Thank you for applying</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test" + address));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  for (const char* const where : {"/form", "/framed"}) {
    SCOPED_TRACE(address = where);
    const auto dry = run_(nullptr);
    // Only the first load was allowed. Choosing the district in a dry run would have posted the
    // page.
    EXPECT_EQ(world->Server->count("/form"), 1);
    const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
    const auto sent = run_(&reviewed);
    EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
    std::vector<std::string> bodies;
    for (const auto& request : world->Server->requests())
      if (request.Path == "/form" && request.Method == "POST") bodies.push_back(request.Body);
    // Three posts: the district, the municipality, the application. The file must be missing from
    // the first two, because these only ask the site to draw the page again, and it must be in the
    // last one together with the chosen town. So it can be attached only after the lists have
    // settled.
    const auto withResume = HasSubstr("resume.pdf");
    EXPECT_THAT(bodies, ElementsAre(testing::Not(withResume), testing::Not(withResume),
                                    testing::AllOf(withResume, HasSubstr("Tavira"))));
  }
}

// The page comes back with each, and the next one is answered where it stands now.
TEST_F(Sending, EachOfSeveralListsPostsItsPageBack) {
  const auto page = [](std::string_view district, std::string_view town) {
    // The list posts from a timer and not within its change event. The old page therefore lives on
    // for a moment after the choice, and the next answer could land in it and be lost.
    const auto list = [](std::string_view name, std::string_view answer, std::string_view selected) {
      return fmt::format(
          "<label>{0}* <select name={0} onchange=\"form.changed.value = name; setTimeout(() => "
          "form.submit())\"><option "
          "value=''>Select<option>Other<option{2}>{1}</select></label>",
          name, answer, selected);
    };
    return Reply::html("<!doctype html><h1>Apply</h1><form method=post action=/form><input type=hidden name=changed>" +
                       list("District", "Faro", district) + list("Municipality", "Tavira", town) +
                       "<label>E-mail* <input name=mail></label><button>Submit application</button></form>");
  };
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "District", .Text = "Faro"},
                                   {.Key = "q_2", .Question = "Municipality", .Text = "Tavira"}};
  run.Clock = &Clock::system();
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    // Blank, with the district, with both, and the thanks. Each post brings the stage that follows
    // from the choice before it.
    world->Server->prescribe("/form", page("", ""));
    world->Server->prescribe("/form", page(" selected", ""));
    world->Server->prescribe("/form", page(" selected", " selected"));
    world->Server->prescribe("/form", Reply::html("<h1>Thank you for applying</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  const auto dry = run_(nullptr);
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  // One load and three posts: one for each list and one for the application. A list answered again
  // on a new page would add to this count.
  EXPECT_EQ(world->Server->count("/form"), 4);
  // The hidden field is empty in the last post. It was sent by the form's button, then, and not by
  // another change of a list, which would have put the list's name there.
  EXPECT_THAT(world->Server->requests().back().Body, HasSubstr("changed=&"));
}

// They tell the choice by its number. What they ask then he sees before anything is sent.
TEST_F(Sending, AnswersThatPostTheirWholePageBackForAFurtherQuestion) {
  // Read by `page` through its reference, so it has to be set before run_ builds the pages; the
  // loop does that within SCOPED_TRACE.
  bool busy = false;  // the page gets to it when the next question is answered already
  // `yes` is empty or " checked" and also decides whether the email and the phone number come back
  // filled in. If the page isn't busy, the click on "Yes" posts it. If it is, the click only marks
  // the post as due, and the first letter typed into the phone field triggers it, so the page goes
  // away while another question is being answered.
  const auto page = [&](std::string_view yes, std::string_view further) {
    return Reply::html(fmt::format(
        R"html(<!doctype html><form method=post action=""><input type=hidden name=changed>
        <label>E-mail* <input name=mail value="{}"></label><div>Do you hold a forklift licence? *</div><div>
        <input type=radio name=lift id=y value=Yes{} onclick="form.due = true; {}"><label for=y>Yes</label>
        <input type=radio name=lift id=n value=No><label for=n>No</label></div>{}
        <label>Phone* <input name=phone value="{}" oninput="ask(form)"></label>
        <script>const ask = form => {{ if (form.due) setTimeout(() => {{ form.changed.value = 'lift$0'; form.submit() }}) }}</script>
        <h2>Skills</h2><p>Mark those that you have.</p><table><tr><td><input type=checkbox name=a id=a><label for=a>Milling</label>
        <td><input type=checkbox name=b id=b><label for=b>Welding</label></table><button>Submit application</button></form>)html",
        yes.empty() ? "" : "ana@example.com", yes, busy ? "" : "ask(form)", further,
        yes.empty() ? "" : "+1 512 555 0142"));
  };
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Do you hold a forklift licence?", .Text = "Yes"}};
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    world->Server->prescribe("/form", page("", ""));
    // The further question has no <label>, only a <div> before its field, and an asterisk marks it
    // as needed. The two boxes under "Skills" are on both pages.
    world->Server->prescribe(
        "/form", page(" checked", "<div>Which classes does it cover? *</div><div><input name=classes></div>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  for (const bool late : {false, true}) {
    SCOPED_TRACE(busy = late);
    const auto dry = run_(nullptr);
    EXPECT_EQ(world->Server->count("/form"), 1);
    const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
    // The post that reveals the question is made, but the application isn't sent: he has no answer
    // for the new question and must see it first.
    const auto asked = run_(&reviewed);
    EXPECT_FALSE(asked.Clicked);
    EXPECT_THAT(asked.Unfilled, Contains(Field(&store::FieldResult::Label, "Which classes does it cover?")));
    // The boxes were on the page from the start and nothing required them. Taking the page that
    // came back for a new step would report them as new questions.
    EXPECT_THAT(asked.Fields, testing::Not(Contains(Field(&store::FieldResult::Label, "Milling"))))
        << "it is the same form still";
    // The load and one post. Even where the page is late, the choice is posted once only.
    EXPECT_EQ(world->Server->count("/form"), 2);
  }
}

// Many forms show one part after the other, and all of them on a list.
TEST_F(Sending, WhatThePartsOnTheWayHaveHeardHeSeesOnceBeforeTheEnd) {
  // The site is a list of parts, each with its own page and its own post, and it shows the list
  // again after each. The run has to pick the next part that is open from the state beside its
  // link and go to the sending last.
  const auto serve = [&](std::string path, std::string page) {
    world->Server->prescribe(path, Reply::html(std::move(page)));
  };
  // "Cannot start yet" stands beside the last part until the others are completed. It turns into
  // "Not started" only in the reply to /told/work, and that is when the last link may be followed.
  const auto parts = [](std::string_view you, std::string_view work, std::string_view end) {
    return fmt::format(
        "<h1>Your application</h1><ul><li><a href=/jobs/1001/you>About you</a> <b>{}</b><li><a "
        "href=/jobs/1001/work>Your work</a> <b>{}</b><li><a href=/jobs/1001/check>Check your answers and send</a> "
        "<b>{}</b></ul>",
        you, work, end);
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    serve("/jobs/1001", "<h1>Cook</h1><a role=button href=/jobs/1001/parts>Start now</a>");
    serve("/jobs/1001/parts", parts("Not started", "Not started", "Cannot start yet"));
    serve("/jobs/1001/you",
          "<form method=post action=/told/you><label>Full name <input name=name></label><label>Email "
          "<input name=email></label><button>Continue</button></form>");
    serve("/told/you", parts("Completed", "Not started", "Cannot start yet"));
    serve("/jobs/1001/work",
          "<form method=post action=/told/work><label>Current employer <input name=employer></label>"
          "<button>Continue</button></form>");
    serve("/told/work", parts("Completed", "Completed", "Not started"));
    serve("/jobs/1001/check",
          "<h1>Check your answers</h1><form method=post action=/send><button>Submit application"
          "</button></form>");
    serve("/send", "<h1>Thank you for applying</h1>");
    return applyByLooks("http://employer.test/jobs/1001");
  };
  // Gives the question about the current employer an answer from his profile. It can then be
  // filled in on the way, and what remains is whether he has seen it.
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Cook", .Current = true}};
  auto seen = run_(nullptr).Fields;
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
  // The first permit doesn't cover the answer about the employer. The part is told to the site all
  // the same, as the single post to /told/work shows, but the final button isn't pressed, and the
  // error names the answer he has yet to look at.
  const auto shown = run_(&reviewed);
  ASSERT_TRUE(shown.Err);
  EXPECT_EQ(shown.Err->text(), "apply: fields need review, not submitting: Current employer");
  EXPECT_FALSE(shown.Clicked);
  EXPECT_EQ(world->Server->count("/told/work"), 1);
  EXPECT_EQ(world->Server->count("/send"), 0);

  // What the stopped run has shown him is added to what he saw in the dry run. A permit for both
  // together lets the next run go through to /send.
  seen.insert(seen.end(), shown.Fields.begin(), shown.Fields.end());
  const forms::Permit all = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto sent = run_(&all);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// Its page would have asked for the rest as soon as it was told of an answer. How it marks what it misses is its own.
TEST_F(Sending, AStepThatComesBackWithOneQuestionMoreGoesOnOnceThatIsAnswered) {
  // The step comes back with the same fields and one more. The text "Required" beside the new list
  // is no complaint about an answer, since he has not been asked yet.
  const std::string known =
      "<h1>Apply</h1><form method=post action=/one><label>Full name* <input name=name></label><label>Email* <input "
      "name=email>"
      "</label>{}<input type=submit value='Next &gt;'></form>";
  const std::string more =
      "<label>Visa status* <select name=visa><option value=''>Select<option>Citizen<option>Resident</select></label>"
      "<span class=validator>Required</span>";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Visa status", .Text = "Citizen"}};
  // /one is answered three times: the form, the form with the visa question, and the review. The
  // known fields come back blank, so they have to be filled in again together with the new one.
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html(text::replaceAll(known, "{}", "")));
    world->Server->prescribe("/one", Reply::html(text::replaceAll(known, "{}", more)));
    world->Server->prescribe("/one", Reply::html("<h2>Review</h2><form method=post action=/send><input type=submit "
                                                 "value='Submit application'></form>"));
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying</h1>"));
    return applyByLooks("http://employer.test/one");
  };
  // Three runs are needed. The dry run sees the first questions only. The second run meets the
  // visa question, whose answer is known, and stops before the end because he hasn't seen it. The
  // third has a permit for both and sends.
  auto seen = run_(nullptr).Fields;
  const forms::Permit first = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto shown = run_(&first);  // it is told on the way, and he looks at it before the end
  seen.insert(seen.end(), shown.Fields.begin(), shown.Fields.end());
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  // One load and two posts in the last run: the step without the visa status, and the step with
  // it.
  EXPECT_EQ(world->Server->count("/one"), 3);
}

// A window that lies over the page from the beginning asks nothing about the application.
TEST_F(Sending, ThanksInAFrameCountUnderAQuestionThatStoodThereBefore) {
  // The page and its frame have to be judged apart. The window with "YES" and "NO" belongs to the
  // outer page and is there before and after the click, so it must not count as a further
  // question. The thanks appear only inside the frame.
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one",
                             Reply::html("<h1>Apply</h1><iframe src=/form width=800 height=500></iframe><div "
                                         "role=dialog aria-modal=true style='position:fixed;right:0;bottom:0'>"
                                         "<h2>Are you 21 or older?</h2><button>YES</button><button>NO</button></div>"));
    world->Server->prescribe(
        "/form", Reply::html("<h2>Job application</h2><form method=post action=/send><label>Full name* <input "
                             "name=name></label><label>Email* <input name=email></label><label>Phone* <input "
                             "name=phone></label><button>Submit application</button></form>"));
    world->Server->prescribe("/send", Reply::html("<b>Cheers! We got your application.</b>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  run.Clock = &Clock::system();  // a frame loads beside its page
  const auto sent = sendReviewed(run_);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
}

TEST_F(Sending, AFormThatComesBackWithComplaintsInItsFrameIsRefused) {
  // Four places are left open: a list of errors above, the values of the two text fields, and a
  // message beside the box. fmt::runtime is needed because the format string is not a constant.
  const std::string form =
      "{0}<form method=post action=/send><p><label>Full name* <input name=name {1}></label></p><p><label>Email* <input "
      "name=mail {2}></label></p><p>{3}<input type=checkbox id=ok name=ok> <label for=ok>You may ask my "
      "school</label></p><button>Submit application</button></form>";
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html("<h1>Apply</h1><iframe src=/form width=700 height=500></iframe>"));
    world->Server->prescribe("/form", Reply::html(fmt::format(fmt::runtime(form), "", "", "", "")));
    // The form comes back with his answers kept and with complaints about the box, which had no
    // asterisk and was left blank as something optional. The link's "#ok" is the id of the box,
    // and the same complaint stands beside it too; both must lead to one question.
    world->Server->prescribe(
        "/send", Reply::html(fmt::format(fmt::runtime(form),
                                         "<div class=errors><b>Check your answers</b><ul><li><a href='#ok'>You may ask "
                                         "my school</a>: This field is required.</ul></div>",
                                         "value='Ana Maria Souza'", "value=ana@example.com",
                                         "<span class=error>This field is required.</span>")));
    return applyByLooks("http://employer.test/one");
  };
  auto outcome = sendReviewed(run_);
  // RunForm may end without a verdict on the reply. SettleClick looks at the page once more and
  // changes the outcome, which is why `outcome` is not const. Here it has to end as a refusal.
  SettleClick(run, outcome);
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
  ASSERT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "You may ask my school")))
      << json::write(outcome.Fields);
  EXPECT_THAT(outcome.Unfilled[0].Err, HasSubstr("This field is required"));
}

TEST_F(Sending, AStepThatComesBackNamesTheQuestionThatItObjectsTo) {
  // Without any answers the question can't be answered from the profile, so it goes to the site
  // unanswered and comes back with a complaint.
  run.Applicant.Profile.Answers = {};
  // The question is the heading inside the legend, and each choice has a label of its own. `above`
  // takes the summary of the errors and `beside` the message within the fieldset. Nothing on the
  // first showing says that an answer is required.
  const auto page = [](std::string_view above, std::string_view beside) {
    return Reply::html(fmt::format(
        R"(<main>{}<form action=/two method=post novalidate><fieldset><legend><h1>Are you related to any councillor?</h1></legend>
        {}<div><div><input type=radio id=related name=related value=Yes><label for=related>Yes</label></div>
        <div><input type=radio id=no name=related value=No><label for=no>No</label></div></div></fieldset>
        <button>Continue</button></form></main>)",
        above, beside));
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one",
                             Reply::html("<h1>Apply</h1><form action=/first method=post><label>Full name <input "
                                         "name=name></label><label>Email <input name=email></label><button>"
                                         "Continue</button></form>"));
    world->Server->prescribe("/first", page("", ""));
    // The summary says only "Select an option" and links to the first radio button. Neither these
    // words nor that button's label, "Yes", names the question. The label must be found by going
    // from the link's target to the legend of its group.
    world->Server->prescribe(
        "/two",
        page(
            R"(<div class=error-summary><div role=alert><h2>There is a problem</h2><div><ul><li><a href="#related">Select an option</a>
        </li></ul></div></div></div>)",
            "<p class=error-message><span>Error:</span> Select an option</p>"));
    return applyByLooks("http://employer.test/one");
  };
  const auto stopped = sendReviewed(run_);
  EXPECT_THAT(stopped.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Are you related to any councillor?")))
      << (stopped.Err ? stopped.Err->text() : "") << json::write(stopped.Fields);
}

// The final button is disabled until the site has received each part. Pressing the two "Save
// section" buttons is therefore a condition for sending, but doesn't itself send the application.
TEST_F(Sending, PartsThatThePageKeepsOneByOneAreKeptFirst) {
  guard(&permit);
  run.Clock = &Clock::system();  // the page hears of each part when its site has it
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  world->Server->forget();
  world->Server->prescribe("/part", {.Status = 200}, 2);
  world->Server->prescribe("/send", {.Status = 200});
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
  // `left` counts the parts that are still missing. The first reply makes it 1, and the button
  // stays disabled because 1 > 0; the second makes it 0 and enables it. The click has to wait for
  // the replies and not only for the saving to be started.
  open(
      R"(<h1>Apply</h1><form class=part><label>Full name <input name=name></label><label>Shoe size <input name=shoe></label><button>Save section</button></form><form class=part>
    <label>Badge <input name=badge></label><button>Save section</button></form><form id=last><button id=all disabled>Submit application</button></form>
    <script>
      let left = 2;
      for (const part of document.querySelectorAll('.part')) part.onsubmit = event => {
        event.preventDefault();
        fetch('/part', {method: 'POST', body: new FormData(part)}).then(() => { all.disabled = --left > 0; });
      };
      last.onsubmit = event => {
        event.preventDefault();
        fetch('/send', {method: 'POST', body: '{}'}).then(() => { document.body.innerHTML = '<h1>Thank you for applying!</h1>'; });
      };</script>)");
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "A 1"},
                                   {.Key = "q_2", .Question = "Shoe size", .Text = "39"}};
  // The outcome must show the final click, with one request for each part and one for the
  // application. Fewer than two to /part would have left the button disabled.
  const auto outcome = applyByLooks();
  EXPECT_TRUE(outcome.Clicked) << (outcome.Err ? outcome.Err->text() : "");
  EXPECT_EQ(world->Server->count("/part"), 2);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// Old sites answer with a page of their own, on which he only reads what is wrong. It may be about any step.
TEST_F(Sending, WhatIsSentBackWithAPageOfItsOwnNamesItsQuestion) {
  const std::string one =
      "<h1>Apply</h1><form method=post action=/two><label>Full name <input name=name></label><label>Telephone <input "
      "name=phone></label><button>Continue</button></form>";
  const std::string two =
      "<h1>Apply</h1><form method=post action=/send><label>Email <input name=email></label><button>Submit "
      "application</button></form>";
  // A request to go back in English, a short one in Portuguese, and a heading with a list and a
  // link back. None of these pages has a form, so the question has to be found among those
  // answered on earlier pages.
  for (const std::string_view says : {"<p>Please go back and correct: Telephone</p>", "<p>Falta indicar: Telephone</p>",
                                      "<h2>The following fields are not valid:</h2><ul><li>Telephone</li></ul><a "
                                      "href='javascript:history.back()'>Back</a>"})
    for (const bool atEnd : {false, true}) {
      SCOPED_TRACE(says);
      const auto run_ = [&](const forms::Permit* reviewed) {
        world->Server->forget();
        guard(reviewed);
        world->Server->prescribe("/one", Reply::html(one));
        world->Server->prescribe("/two", Reply::html(atEnd ? two : std::string(says)));
        world->Server->prescribe("/send", Reply::html(std::string(says)));
        return applyByLooks("http://employer.test/one");
      };
      auto seen = run_(nullptr).Fields;
      // A dry run doesn't get to the second step, so its question is added by hand. Without it the
      // run would stop for a review before the final button, and the page with the complaint would
      // not be reached.
      seen.push_back({.Label = "Email", .Value = run.Applicant.Profile.Basics.Email});
      const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
      auto outcome = run_(&reviewed);
      SettleClick(run, outcome);
      ASSERT_TRUE(outcome.Err);
      EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
      // Even where the final button was pressed, the page's words say that the application was not
      // accepted. The click no longer stands, so that he can correct the answer and send it.
      EXPECT_FALSE(outcome.Clicked) << "the employer has nothing";
      // Comparing the two conditions tests both directions: the telephone number is marked as
      // refused, and no other field is.
      for (const store::FieldResult& field : outcome.Fields)
        EXPECT_EQ(field.NeedsReview && field.ErrKind == adapters::FieldKind("refused"), field.Label == "Telephone")
            << field.Label << ": " << field.Err;
    }
}

// Some call it as their requests do.
TEST_F(Sending, WhatASiteMissesByItsOwnNameHeIsAskedFor) {
  // The site's complaint uses "headgear", the name attribute of the field, which he has never
  // seen. He has to be asked for it by its label, "Cap size". The shoe size is blank as well, but
  // the site doesn't mention it.
  const auto run_ = [&](const forms::Permit* reviewed) {
    guard(reviewed);
    world->Server->prescribe(
        "/one", Reply::html("<h1>Apply</h1><form method=post action=/send><label>Full name* <input name=name></label>"
                            "<label>Email* <input name=mail></label><label>Cap size <input name=headgear></label>"
                            "<label>Shoe size <input name=feet></label><button>Submit application</button></form>"));
    world->Server->prescribe("/send", Reply::html("<h1>Oops!</h1><p>We're missing: headgear. Please go back.</p>"));
    return applyByLooks("http://employer.test/one");
  };
  auto outcome = sendReviewed(run_);
  SettleClick(run, outcome);
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Cap size")));
}

// It explains its marks, as on the steps before, and names each question beside his answer.
TEST_F(Sending, ASummaryOfHisAnswersSendsNothingBack) {
  // The summary contains much that a complaint would: a sentence about required fields, an
  // asterisk, and the names of both questions. Beside each name stands his answer, however, and
  // the sentence only explains the marks. The run must press on to the final button.
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html("<h1>Apply</h1><form method=post action=/two><label>First name <input "
                                                 "name=first></label><label>Email <input name=email></label><button>"
                                                 "Continue</button></form>"));
    world->Server->prescribe(
        "/two",
        Reply::html(
            "<h1>Apply</h1><p>Schritt 2 von 2 · Mit * gekennzeichnete Felder sind Pflichtfelder.</p><dl><dt>First "
            "name<dd>Ana Maria<dt>Email<dd>ana@example.com</dl><form method=post "
            "action=/send><button>Submit application</button></form>"));
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying!</h1>"));
    return applyByLooks("http://employer.test/one");
  };
  const auto outcome = sendReviewed(run_);
  EXPECT_TRUE(outcome.Clicked) << (outcome.Err ? outcome.Err->text() : "");
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// It also shows the name of his file now, which complains of nothing.
TEST_F(Sending, AStepThatComesBackWithAListOfComplaintsIsAskedAboutWhatTheyName) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // The first placeholder takes the list of complaints, the second what stands beside the file
  // field. The labels are in one column of a table and the fields in the next, joined by `for` and
  // `id`.
  const std::string page =
      "<h1>Apply</h1>{}<form method=post action=/one enctype=multipart/form-data><table><tr><td><label for=cv>Resume "
      "*</label><td><input id=cv name=cv type=file> {}<tr><td><label for=n>Full name *</label><td><input id=n "
      "name=n><tr><td>"
      "<label for=end>End date</label><td><input id=end name=end></table><button>Next</button></form>";
  const std::string list =
      "<div class=m><b>Por favor corrija os seguintes erros:</b><ul><li>Indique a End date.</ul></div>";
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), "", "")));
    // The complaint names the end date within a sentence in another language. The file's name
    // appears beside a file field that is blank again, and this must not be read as an objection
    // to the file.
    world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), list, "<b>resume.pdf</b>")));
    return applyByLooks("http://employer.test/one");
  };
  const auto outcome = sendReviewed(run_);
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "End date")))
      << json::write(outcome.Fields);
}

// Nothing marks the complaint, and it names no question.
TEST_F(Sending, AStepThatComesBackIsAskedAboutWhatStandsWithItsComplaint) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // Three places change when the step comes back: above the form, inside the group, and beside the
  // file. The two fields of the group have no labels; their names come from the row and the column
  // of the table, such as "Reference 1: Name".
  const std::string page =
      "<h1>Apply</h1>{}<form method=post action=/one enctype=multipart/form-data><p><label for=n>Full name *</label>"
      "<input id=n name=n></p><fieldset><legend>People who know your "
      "work</legend>{}<table><tr><td><th>Name<th>Relationship<tr><th>Reference 1<td>"
      "<input name=a><td><input name=b></table></fieldset><p><label>Nickname <input "
      "name=c></label></p><p><label for=cv>Resume *</label>{}<input id=cv name=cv type=file></p><button>Next</button>"
      "</form>";
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), "", "", "")));
    // The line above counts an error without saying which. The hint inside the group is new, and
    // so is the line beside the file, but that one only confirms the upload. What is left to ask
    // about is the group in which the hint stands, with both of its fields. The reply is given up
    // to nine times, so that further attempts get the same.
    world->Server->prescribe(
        "/one",
        Reply::html(fmt::format(fmt::runtime(page), "<div class=error>1 error, see below</div>",
                                "<p class=help>We would like to have two of them.</p>", "<p>Attached: resume.pdf</p>")),
        9);
    return applyByLooks("http://employer.test/one");
  };
  const auto outcome = sendReviewed(run_);
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Reference 1: Name"),
                                            Field(&store::FieldResult::Label, "Reference 1: Relationship")))
      << json::write(outcome.Fields);
}

// It names the file that went with the form, and has none any more. What it kept by itself it still has.
TEST_F(Sending, AFileGoesOnceMoreWithAFormThatComesBack) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // The sign before the amount is what the site objects to. The answer can be put right without
  // asking him, so the same step is sent twice.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Day rate", .Text = "$450"}};
  const std::string page =
      "<!doctype html><main><h1>Apply</h1><form method=post action=/one enctype=multipart/form-data><p><label>Full "
      "name* <input name=n value='{0}'></label></p><p><label>Email* <input name=mail value='{1}'></label></p><p><label "
      "for=cv>Resume*</label> <input id=cv name=cv type=file> {2}</p><p><label>Day rate* <input name=pay value='{3}'>"
      "</label> {4}</p><button>Continue</button></form></main>{5}";
  // Sends the form in the background and puts the answer's <main> in place of the old one, without
  // loading a page. The test runs once without this script and once with it, because the loss of
  // the file has to be noticed either way.
  const std::string inPlace = R"js(<script>document.addEventListener('submit', async event => {
      event.preventDefault();
      const answer = await fetch('/one', {method: 'POST', body: new FormData(event.target)});
      const main = new DOMParser().parseFromString(await answer.text(), 'text/html').querySelector('main');
      document.querySelector('main').replaceWith(main);
    });</script>)js";
  for (const std::string& script : {std::string(), inPlace}) {
    SCOPED_TRACE(script);
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), "", "", "", "", "", script)));
      // The typed answers come back filled in and the file comes back as a name only. If that name
      // were taken for an upload that the site has kept, the corrected step would go without the
      // file.
      world->Server->prescribe(
          "/one", Reply::html(fmt::format(fmt::runtime(page), "Ana Maria Souza", "ana@example.com", "<b>resume.pdf</b>",
                                          "$450", "<span class=error>Please enter a number</span>", script)));
      world->Server->prescribe("/one", Reply::html("<main><h1>Thank you for applying!</h1></main>"));
      return applyByLooks("http://employer.test/one");
    };
    const auto sent = sendReviewed(run_);
    EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
    // Counts the posts that contain the beginning of a PDF, not its name, since the name alone
    // would not prove that the file went along. Both the first attempt and the corrected one must
    // have it.
    int files = 0;
    for (const auto& request : world->Server->requests())
      files += request.Method == "POST" && text::contains(request.Body, "%PDF");
    EXPECT_EQ(files, 2);
  }
}

// The browser minds that the file is missing now, but that is not why it came back.
TEST_F(Sending, WhatAPageHasLostWhenItComesBackIsNoComplaint) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  // Each field is blank again after the return, and two of them are `required`. The browser's
  // complaints about those follow from the loss and would name the wrong questions.
  const auto page = [](std::string_view above) {
    return Reply::html(fmt::format(
        R"html(<h1>Apply</h1>{}<form method=post action=/one enctype=multipart/form-data><p><label>Your CV <input name=cv type=file required></label></p>
        <p><label>Full name <input name=n required></label></p><fieldset><legend>Do you have your own transport?</legend><input type=radio name=t id=y value=1>
        <label for=y>Yes</label><input type=radio name=t id=no value=0><label for=no>No</label></fieldset><button>Continue</button></form>)html",
        above));
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", page(""));
    // "Own transport" is only a part of the question "Do you have your own transport?", and in
    // another case. It still has to lead to that question, and only to that one.
    world->Server->prescribe("/one", page("<div role=alert><b>Please correct the following:</b><ul><li>Own transport "
                                          "can't be blank</li></ul></div>"));
    return applyByLooks("http://employer.test/one");
  };
  const auto outcome = sendReviewed(run_);
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Do you have your own transport?")))
      << json::write(outcome.Fields);
}

// The complaint may stand between the question and its field, and seem to belong to it.
TEST_F(Sending, WhatAPageSaysBesideAnAnswerWhenItComesBackIsAboutThatOne) {
  run.Applicant.Profile.Preferences.SalaryMin = 4500;
  run.Applicant.Profile.Preferences.SalaryCurrency = "EUR";
  // `beside` goes between the label and the field, so the message can be mistaken for a part of
  // the question's name. aria-describedby ties it to the field, and aria-invalid marks the field
  // as wrong.
  const auto page = [](std::string_view beside, std::string_view error) {
    return Reply::html(fmt::format(
        R"html(<h1>Apply</h1><form method=post action=/one novalidate><p><label for=n>Full name</label><input id=n name=n></p>
        <div><label for=p>What pay do you have in mind (gross a month)?</label>{}<input id=p name=p {}></div>
        <p><label for=m>E-mail</label><input id=m name=m></p><button>Check your application</button></form>)html",
        beside, error));
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", page("", ""));
    Reply refused =
        page("<p id=no style='color:red'>Enter an amount, such as 3500</p>", "aria-invalid=true aria-describedby=no");
    refused.Status = 422;
    // The reply is a refusal by its status, 422, as well as by its words. It is prescribed twice
    // because the amount may be tried again in another notation before he is asked.
    world->Server->prescribe("/one", refused, 2);  // however it is written
    return applyByLooks("http://employer.test/one");
  };
  const auto outcome = sendReviewed(run_);
  const auto isPay = [](const store::FieldResult& field) { return field.Label.starts_with("What pay"); };
  // The question must appear once. If the message had become a part of its label, the page that
  // came back would seem to have a second question, with nothing linking it to his answer. The
  // message itself belongs in ErrAbout.
  EXPECT_EQ(std::ranges::count_if(outcome.Fields, isPay), 1) << json::write(outcome.Fields);
  EXPECT_THAT(outcome.Fields, Contains(Field(&store::FieldResult::ErrAbout, "Enter an amount, such as 3500")));
}

// It may be blank for the next application, too.
TEST_F(Sending, AFormThatComesBackBlankIsRefusedWhereItWantsSomethingCorrected) {
  // Both replies show the form blank again with one sentence above it. The first sentence asks for
  // something that a field is named after, so it is a refusal. The second asks for nothing, and a
  // blank form may simply be meant for the next applicant.
  for (const auto& [says, refuses] :
       {std::pair("Please enter your badge.", true), std::pair("Your details are with the crew.", false)}) {
    SCOPED_TRACE(says);
    const std::string page =
        "<h1>Apply</h1>{}<form method=post action=/send><p><label>Full name* <input "
        "name=name></label></p><p><label>Email* "
        "<input name=email></label></p><p><label>Badge <input name=badge></label></p><button>Submit "
        "application</button>"
        "</form>";
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(text::replaceAll(page, "{}", "")));
      world->Server->prescribe("/send", Reply::html(text::replaceAll(page, "{}", fmt::format("<p>{}</p>", says))));
      return applyByLooks("http://employer.test/one");
    };
    auto outcome = sendReviewed(run_);
    SettleClick(run, outcome);
    ASSERT_TRUE(outcome.Err);
    // In the doubtful case the click stands and no question is opened: the application may have
    // arrived, and sending it again could make two of it. The error remains, as there is no
    // confirmation either.
    EXPECT_EQ(outcome.Clicked, !refuses) << outcome.Err->text();
    EXPECT_EQ(outcome.Unfilled.size(), refuses ? 1u : 0u) << json::write(outcome.Unfilled);
  }
}

// Only who names an answer that he won't take has none of it. The last page asks nothing, or shows the form as it was.
TEST_F(Sending, WhatASiteSaysInWordsOfItsOwnIsNoRefusal) {
  // The first place is for a message and the other three for the values, so the same text serves
  // for the blank form and for one that comes back filled in.
  const std::string form =
      "<h1>Apply</h1>{}<form method=post action=/check><p><label>Full name* <input name=name value='{}'></label></p><p>"
      "<label>Email* <input name=mail value='{}'></label></p><p><label>Phone* <input "
      "name=phone value='{}'></label></p><button>Preview</button></form>";
  // "Not complete" stands on the preview before anything was sent. It explains what the button is
  // for and must not be read as a refusal of the step before.
  const std::string preview =
      "<h1>Preview</h1><p>Your submission is not complete until you press the button.</p><p><b>Name</b><br>Ana Maria "
      "Souza</p><form method=post action=/send><button>Submit application</button></form>";
  const std::string told = "New entry 4711 added to Workshop.";
  // The first reply names the application and a copy by email, which is proof. The second reports
  // a new entry in words that might mean anything. The third puts the same words above the form
  // with his answers still in it. The last two prove nothing, but they refuse nothing either.
  for (const auto& [answer, isSure] : std::vector<std::pair<std::string, bool>>{
           {"<h1>Thank you</h1><div>New submission added to Job application (EST-0417). A copy has been sent to "
            "your email address.</div>",
            true},
           {fmt::format("<h1>Workshop</h1><div>{}</div>", told), false},
           {fmt::format(fmt::runtime(form), told, "Ana Maria Souza", "ana@example.com",
                        run.Applicant.Profile.Basics.Phone),
            false}}) {
    SCOPED_TRACE(answer);
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(form), "", "", "", "")));
      world->Server->prescribe("/check", Reply::html(preview));
      world->Server->prescribe("/send", Reply::html(answer));
      return applyByLooks("http://employer.test/one");
    };
    auto outcome = sendReviewed(run_);
    SettleClick(run, outcome);
    // Clicked must survive SettleClick in each case, because no answer was named as wrong.
    // Together with the single request to /send it shows that an unclear reply is not met with
    // another click.
    EXPECT_TRUE(outcome.Clicked) << (outcome.Err ? outcome.Err->text() : "");
    EXPECT_EQ(outcome.Submitted, isSure) << (outcome.Err ? outcome.Err->text() : "");
    EXPECT_EQ(world->Server->count("/send"), 1);
  }
}

// Its own word that nothing was sent makes it a refusal; whether to send it again is for him to say.
TEST_F(Sending, ASiteThatHasNothingAndWantsAnotherClickGetsNone) {
  // The request does reach the site, which answers with 503, and the page then says that nothing
  // was sent. The form stays filled in and its button works, so another click would be easy to
  // make.
  const auto apply = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one",
                             Reply::html(R"(<h1>Apply</h1><form id=form><label>Full name* <input name=name></label>
      <label>Email* <input name=mail></label><label>Phone* <input name=phone></label><button>Send application</button>
      <p id=said></p></form><script>
      form.onsubmit = async event => {
        event.preventDefault();
        const answer = await fetch('/send', {method: 'POST', body: new FormData(form)});
        said.textContent = 'Sorry, that went wrong and nothing was sent. Please press the button once more.';
      }</script>)"));
    world->Server->prescribe("/send", {.Status = 503});
    return applyByLooks("http://employer.test/one");
  };
  auto outcome = sendReviewed(apply);
  SettleClick(run, outcome);
  // One request: the page's invitation to press again isn't followed. Clicked is taken back
  // because of the site's own statement, which leaves the decision to him.
  EXPECT_EQ(world->Server->count("/send"), 1);
  EXPECT_FALSE(outcome.Submitted);
  EXPECT_FALSE(outcome.Clicked);
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
}

// A list under a refusal calls the questions as the site does: in capitals, by a part of them, or by their fields'
// names.
TEST_F(Sending, WhatAFormThatComesBackListsIsAskedFor) {
  const std::string page =
      "<h1>Apply</h1>{}<form method=post action=/send><p><label>Full name* <input "
      "name=name></label></p><p><label>Email* "
      "<input name=email></label></p><p><label>Badge <input name=badge id=badge></label></p><p><label>Shift(s) you can "
      "work <input name=shift id=shift></label></p><p><label>May we contact your employer? <input "
      "name=e1_ok></label></p>"
      "<p><label>Cap size <input name=cap></label></p><button>Submit application</button></form>";
  // The same three questions, told in four ways. The first uses capitals and the beginnings of
  // labels, the second a single sentence with commas. In the third the links use other words, so
  // their targets decide, and the last item has only words in common with its question. The fourth
  // uses the field's name, e1_ok.
  for (const std::string_view says :
       {"<p>Your application was not sent. Please go back over the following:<br>- BADGE<br>- Shift<br>- May we "
        "contact</p>",
        "<p>Your application was not sent: Badge, Shift, May we contact</p>",
        "<p>Your application was not sent.</p><ul><li><a href='#badge'>Staff number</a></li><li><a href='#shift'>When "
        "you "
        "work</a></li><li>Contact employer</li></ul>",
        "<b>Please correct:</b> <ul><li>Badge<li>Shift<li>e1_ok</ul>"}) {
    SCOPED_TRACE(says);
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(text::replaceAll(page, "{}", "")));
      world->Server->prescribe("/send", Reply::html(text::replaceAll(page, "{}", says)));
      return applyByLooks("http://employer.test/one");
    };
    auto outcome = sendReviewed(run_);
    SettleClick(run, outcome);
    ASSERT_TRUE(outcome.Err);
    EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
    EXPECT_FALSE(outcome.Clicked);
    std::vector<std::string> asked;
    for (const store::FieldResult& field : outcome.Unfilled) asked.push_back(field.Label);
    // The questions are named by their labels, in the order of the form and each once. The cap
    // size is blank as well, but no list mentions it and it must stay out.
    EXPECT_THAT(asked, ElementsAre("Badge", "Shift(s) you can work", "May we contact your employer?"));
  }
}

// How a question is named that comes with it is the page's own.
TEST_F(Sending, AFormThatComesBackWithAQuestionMoreSaysNothingAgainstTheOneBeforeThat) {
  // {0} and {1} keep his answers on the return, and {2} is the place of the new question. It
  // follows directly after the field for the name, so text that appears there could be taken for a
  // complaint about the name.
  const std::string page =
      "<h1>Apply</h1><form method=post action=/send><p><label>Badge <input name=badge></label></p><p><label>Email* "
      "<input "
      "name=mail {0}></label></p><div><label>Full "
      "name* "
      "<input name=name {1}></label></div>{2}<button>Submit application</button></form>";
  // Once a text field without a label and once two radio buttons with labels for their choices
  // only. In both, the paragraph before them is the question.
  for (const std::string_view more :
       {"<p>Do you drive to work?</p><div><input name=drive></div>",
        "<p>Do you drive to work?</p><div><label><input type=radio name=drive>Yes</label><label><input type=radio "
        "name=drive>No</label></div>"}) {
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), "", "", "")));
      world->Server->prescribe("/send", Reply::html(fmt::format(fmt::runtime(page), "value=ana@example.com",
                                                                "value='Ana Maria Souza'", more)));
      return applyByLooks("http://employer.test/one");
    };
    const auto outcome = sendReviewed(run_);
    ASSERT_TRUE(outcome.Err);
    EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Do you drive to work?")))
        << outcome.Err->text() << json::write(outcome.Fields);
    // The form came back to ask more, not to object. No field may carry the kind "refused", or he
    // would be told to correct an answer that was right.
    EXPECT_THAT(outcome.Fields,
                testing::Each(Field(&store::FieldResult::ErrKind, testing::Ne(adapters::FieldKind("refused")))))
        << json::write(outcome.Fields);
  }
}

// Nothing was sent then, and he would only write the same again.
TEST_F(Sending, WhatThePageWantsWrittenInAnotherWayIsWrittenSoAndSentOnce) {
  // Each answer is right but written in a way that this page rejects: a date with the year first,
  // an amount with its sign, a phone number with the country code and a link without its scheme.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge issued on", .Text = "2026-03-14"},
                                   {.Key = "q_2", .Question = "Day rate", .Text = "$450"}};
  run.Applicant.Profile.Basics.Phone = "+1 614 555 0148";
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "linkedin.com/in/ana"}};
  // The page posts only when each value fits: 6145550148, 14.03.2026, a link that begins with
  // https: and 450. Until then it puts a message at each field that doesn't fit and sends nothing,
  // so repairing the values and clicking again can't send the application twice. WHERE is replaced
  // by the loop below.
  const std::string page = R"js(<h1>Apply</h1><form id=form onsubmit="return false">
    <p><label>Phone* <input name=phone></label></p><p><label>Badge issued on* <input name=badge></label></p>
    <p><label>LinkedIn* <input name=link></label></p><p><label>Day rate* <input name=pay></label></p>
    <button>Submit application</button></form><script>
    const wants = {phone: [/^\d{10}$/, 'Enter 10 digits, without the country code'], badge: [/^14\.03\.2026$/, 'Please use DD.MM.YYYY'],
      link: [/^https:/, 'Please enter a full link'], pay: [/^\d+$/, 'Please enter a number']};
    form.onsubmit = () => {
      document.querySelectorAll('.error').forEach(one => one.remove());
      for (const [name, [fits, says]] of Object.entries(wants))
        if (!fits.test(form[name].value)) form[name].WHERE('afterend', `<span class=error>${says}</span>`);
      if (!document.querySelector('.error')) fetch('/send', {method: 'POST', body: new URLSearchParams(new FormData(form))})
        .then(() => { document.body.innerHTML = '<h1>Thank you for applying!</h1>' });
      return false;
    };</script>)js";
  // The message is inserted either behind the input, still inside the label, or behind the label.
  // Inside the label it becomes a part of the label's text, and the question must be recognised
  // nevertheless.
  for (const std::string_view where : {"insertAdjacentHTML", "parentNode.insertAdjacentHTML"}) {
    SCOPED_TRACE(where);
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      world->Server->prescribe("/send", {.Status = 200});
      guard(reviewed);
      EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
      open(text::replaceAll(page, "WHERE", where));
      return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
    };
    const auto sent = sendReviewed(run_);
    EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
    // Four rejected answers and still a single request, because the first click was stopped by the
    // page itself.
    EXPECT_EQ(world->Server->count("/send"), 1);
  }
}

TEST_F(Sending, NothingWhileAFieldThatNobodySeesIsMissing) {
  guard(&permit);
  // The field is required but not displayed, so the browser would hold the form back without being
  // able to show why. The click is left out, and the field is reported under its name, "office",
  // since it has no label.
  open(
      R"(<form id=form><input name=office required style="display:none"><label>Full name <input></label><button id=send>Submit</button></form>)");
  const auto outcome = RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}});
  EXPECT_FALSE(outcome.Clicked);
  EXPECT_THAT(outcome.Fields, Contains(Field(&store::FieldResult::Label, "office")));
}

// A click is believed only with a proof that wasn't there before it and with a request that the
// site has accepted. Each case changes one thing in this: old words, no request, a request that
// fails, a form that still shows, or a page that asks more.
TEST_F(Sending, NeedsNewProof) {
  const std::string thanks = "Thank you for applying";
  // `click` is the script behind the button and `beside` the HTML before the form, both as send()
  // takes them. `says` is compared with the end of the text only, so an error's opening words can
  // be left out.
  struct Case {
    const char* what;
    std::string click, beside;
    SubmitSpec submit;
    std::string says;  // the confirmation, or the end of the error
    bool submitted = false;
  };
  const SubmitSpec words{.SuccessText = "(?i)thank you for applying"};
  // The cases come in pairs where possible, such as a new address with and without a request, or
  // an element that had text before and one that hadn't. The same words count again if the form
  // has gone and they stand in a new place. A request that hangs doesn't cancel clear thanks, but
  // it doesn't turn "Sending" into a proof either.
  const Case cases[] = {
      {"words", "post('/ok').then(() => say('Done.<br>We say: Thank you for applying!'))", "", words,
       "We say: Thank you for applying!", true},
      {"words that stood there before", "this.disabled = true", thanks, words, "the form is still there as it was"},
      {"the same words once more",
       "post('/ok').then(() => { form.hidden = true; form.after('Thank you for applying, Ana') })", thanks, words,
       "Thank you for applying, Ana", true},
      {"an element that showed before",
       "ok.textContent = 'Received'",
       "<p id=ok>Wait",
       {.Success = {"#ok"}},
       "the form is still there as it was"},
      {"a new element",
       "post('/ok').then(() => { ok.textContent = 'Received'; form.remove() })",
       "<p id=ok></p>",
       {.Success = {"#ok"}},
       "Received",
       true},
      {"words in a shadow root",
       "post('/ok').then(() => { say(''); document.body.append(document.createElement('x-end')); "
       "document.body.lastChild.attachShadow({mode: 'open'}).innerHTML = '<h1>Thank you for applying, Ana</h1>' })",
       "", words, "Thank you for applying, Ana", true},
      {"words in a shadow root, in an element that is no box",
       "post('/ok').then(() => { say(''); document.body.append(document.createElement('x-end')); "
       "document.body.lastChild.attachShadow({mode: 'open'}).innerHTML = "
       "'<x-alert style=display:contents><b>Thank you for applying, Ana</b></x-alert>' })",
       "", words, "Thank you for applying, Ana", true},
      {"words in a window over the posting, which still offers to apply further down",
       "post('/ok').then(() => { form.remove(); document.body.insertAdjacentHTML('beforeend', `<div "
       "style='height: 3000px'></div><button>Apply for this job</button><aside role=dialog aria-modal=true "
       "style='position: fixed; inset: 0 0 0 50%; background: white'><h2>Thank you for applying, Ana!</h2></aside>`) "
       "})",
       "",
       {},
       "Thank you for applying, Ana!",
       true},
      {"words in the form's place, under the button that has opened it",
       "post('/ok').then(() => { form.outerHTML = '<p>Thank you for applying, Ana!' })",
       "<button>Apply for this job</button>",
       {},
       "Thank you for applying, Ana!",
       true},
      {"words without a send", "say('Thank you for applying')", "", words, "nothing was sent"},
      {"words while the form still shows", "post('/ok').then(() => this.after('Thank you for applying'))", "", words,
       "no confirmation detected"},
      {"a new address without a send",
       "history.pushState(0, '', '/thanks'); say('Got it')",
       "",
       {.SuccessURL = {"/thanks"}},
       "nothing was sent"},
      {"a new address",
       "post('/ok').then(() => { history.pushState(0, '', '/thanks'); say('Got it') })",
       "",
       {.SuccessURL = {"/thanks"}},
       "Got it",
       true},
      {"a new address over the old page",
       "post('/ok').then(() => history.pushState(0, '', '/thanks'))",
       "",
       {.SuccessURL = {"/thanks"}},
       "no confirmation detected"},
      {"the form's end after a send", "post('/ok').then(() => say('Got it'))", "", {}, "the page says: Got it"},
      {"bare thanks in its place", "post('/ok').then(() => say('Thank you!'))", "", {}, "Thank you!", true},
      {"congratulations in its place",
       "post('/ok').then(() => say('¡Felicitaciones!<br>Ya estás postulado/a a esta vacante.'))",
       "",
       {},
       "¡Felicitaciones!",
       true},
      {"the form's end without a send", "say('Got it')", "", {}, "nothing was sent"},
      {"the form's end while the send hangs",
       "post('/hang'); post('/ok').then(() => say('Sending'))",
       "",
       {},
       "the page says: Sending"},
      {"general words while a count hangs",
       "post('/hang'); post('/ok').then(() => say('Thank you for applying'))",
       "",
       {},
       "Thank you for applying",
       true},
      {"another form in its place",
       "post('/ok').then(() => say('<h1>Step 2</h1><input name=more>'))",
       "",
       {},
       "the page says: Step 2"},
      {"a refused send",
       "post('/no').then(() => say('Got it'))",
       "",
       {},
       "the site refused the application: Got it (HTTP 422)"},
      {"a lost send", "post('/lost')", "", {}, "the submission request failed (POST http://employer.test/lost)"},
      {"the site's own words against it",
       "this.after(Object.assign(document.createElement('p'), {className: 'err', textContent: 'Name is taken'}))",
       "",
       {.Errors = ".err"},
       "apply: nothing was sent: the form says: Name is taken"},
  };
  for (const auto& [what, click, beside, submit, says, submitted] : cases) {
    SCOPED_TRACE(what);
    world->Server->forget();
    world->Server->prescribe("/ok", {.Status = 200});
    world->Server->prescribe("/no", {.Status = 422});
    world->Server->prescribe("/hang", {.Hang = true});
    // Prescribed several times, so that a browser that repeats a lost request loses it again.
    world->Server->prescribe("/lost", {.Drop = true}, 5);
    // Makes send() give the fixture's permit anew, so no case depends on what the one before did
    // with it.
    run.Permit = nullptr;
    SubmitSpec patient = submit;
    // A case without a proof waits until its time is up. Eight seconds instead of the 30 that a
    // Timeout of 0 stands for keep the table quick. The cases that succeed end as soon as the
    // proof is there and keep their own setting.
    if (!submitted) patient.Timeout = 8s;  // long enough to see that nothing comes
    const auto outcome = send(click, patient, beside);
    // Each case gets as far as the click, including those that fail. They differ in what is
    // believed afterwards and not in whether the button was pressed.
    EXPECT_TRUE(outcome.Clicked);
    EXPECT_EQ(outcome.Submitted, submitted) << (outcome.Err ? outcome.Err->text() : outcome.Confirmation);
    EXPECT_THAT(outcome.Err ? outcome.Err->text() : outcome.Confirmation, testing::EndsWith(says));
  }
}

TEST_F(Sending, StopsBeforeTheClick) {
  // The answers are reviewed, so the Gate alone stands in the way. Its reason has to appear in the
  // error.
  const auto paused = forms::PermitOffice::Issue(
      {.Reviewed = reviewed, .Gate = [](const adapters::Identity&) -> Result<void> { return fail("paused"); }});
  // Both scripts stand before the form in the page and so have to wait until it has been read. The
  // first adds a required field that is outside his answers, the second disables the button.
  const std::string blank =
                        "<script>addEventListener('DOMContentLoaded', () => form.insertAdjacentHTML('afterbegin', "
                        "'<label>Shoe size* <input required></label>'))</script>",
                    dead = "<script>addEventListener('DOMContentLoaded', () => send.disabled = true)</script>";
  const std::tuple<const forms::Permit*, std::string, std::string> cases[] = {
      {&paused, "", "apply: not submitting: paused"},
      {&permit, blank, "apply: required fields are unfilled, not submitting"},
      {&permit, dead, "apply: not submitting: the site keeps its submit button disabled"}};
  // guard() comes before send(), which keeps a permit that is already set. Otherwise the paused
  // one would be replaced by the fixture's.
  for (const auto& [allowed, beside, error] : cases) {
    guard(allowed);
    const auto outcome = send("++clicks", {}, beside);
    ASSERT_TRUE(outcome.Err) << error;
    EXPECT_EQ(outcome.Err->text(), error);
    EXPECT_FALSE(outcome.Clicked);
    // Asks the page itself, because Clicked is only what the run believes. The button's script
    // raises this counter at each real click.
    EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 0);
  }

  // ReviewLabels names what he has to look at. The salary has a value in doubt and is named by its
  // label. The second field has no label but is required, so its type stands in. The third has
  // neither a value nor a need for one and is left out.
  forms::Outcome unsure;
  unsure.Fields = {{.Label = "Salary", .Value = "1", .NeedsReview = true},
                   {.FieldType = "text", .Required = true, .NeedsReview = true},
                   {.Label = "Blank", .NeedsReview = true}};
  EXPECT_THAT(ReviewLabels(unsure), ElementsAre("Salary", "(unlabelled text)"));
}

// A minute for each second that somebody waits.
struct LeapingClock final : Clock {
  // Mutable because now() and sleep() are const in Clock, while each sleep has to move the time
  // on.
  mutable Duration skipped{};
  Time now() const override { return Clock::now() + skipped; }
  Result<void> sleep(const Context& context, Duration duration) const override {
    // A sleep of one second moves the clock by a minute and takes 5 milliseconds in reality. The
    // real time still runs underneath, since now() adds the leap to it. The short sleep goes
    // through the context, and its result is passed on to whoever waits.
    skipped += duration * 60;
    return context.sleep(5ms);
  }
};

// The run begins with 60 seconds to live, and its form may take a minute to be confirmed.
// Afterwards more than a minute must be left, which is impossible unless the deadline was moved
// out for the sake of the proof.
TEST_F(Sending, AClickThatCameLateHasItsTimeForTheProof) {
  guard(&permit);
  run.Life = Context().withTimeout(60s);
  world->Server->prescribe("/ok", {.Status = 200});
  EXPECT_TRUE(send("post('/ok').then(() => say('Thank you for applying'))", {.Timeout = 1min}).Submitted);
  EXPECT_GT(*run.Life.deadline() - std::chrono::steady_clock::now(), 1min);
}

// The page asks for a code that only he can enter, so the run tells him and waits. The leaping
// clock lets that wait, and the Timeout of an hour, pass within moments.
TEST_F(Sending, ACodeThatNobodyEntersEndsTheWait) {
  const LeapingClock leaping;
  std::vector<std::string> phases;
  // Keeps the names of the phases in order to count them: the request for the code must be
  // announced once, not each time the page is looked at.
  run.Offers.Progress = [&](std::string_view phase, std::string_view) { phases.emplace_back(phase); };
  guard(&permit);
  run.Life = Context().withTimeout(60s);
  run.Clock = &leaping;
  const auto outcome = send("say('Enter the code that we sent you <input name=otp>')", {.Timeout = 1h});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNoConfirmation));
  EXPECT_THAT(outcome.Err->text(), testing::EndsWith("it wasn't entered in time"));
  EXPECT_EQ(std::ranges::count(phases, "code"), 1);
  // The deadline started out at 60 seconds. More than ten minutes left at the end show that the
  // wait for a person got time of its own.
  EXPECT_GT(*run.Life.deadline() - std::chrono::steady_clock::now(), 10min);
}

TEST_F(Sending, ASecondOpinionReadsThePageToo) {
  std::string before;
  // Confirm is asked although the page's words fit SuccessText. It answers that more input is
  // needed, with a confidence of 0.8, and that is enough to withhold the confirmation.
  const auto doubted = forms::PermitOffice::Issue(
      {.Reviewed = reviewed,
       .Confirm = [&](const Context&, std::string_view, std::string_view summary, bool) -> Result<forms::Verdict> {
         before = summary;
         return forms::Verdict{"needs_more_input", 0.8};
       }});
  guard(&doubted);
  world->Server->prescribe("/ok", {.Status = 200});
  const auto outcome = send("post('/ok').then(() => say('Thank you for applying'))", {.SuccessText = "Thank you"});
  EXPECT_FALSE(outcome.Submitted);
  EXPECT_THAT(outcome.Err->text(), testing::EndsWith("an AI check reads it as asking for more input (80%)"));
  // The summary describes the page as it was before the click: its heading and the fact that a
  // form was filled in. What he has answered is not in it.
  EXPECT_EQ(before, "heading: Apply; an application form, filled in, before its submit button was clicked");
}

// Combine joins the app's own finding with the verdict. The verdict can turn a yes into a no, but
// a no stays a no even when the verdict says "confirmed". An unclear or empty verdict changes
// nothing and leaves no note.
TEST_F(Sending, ASecondOpinionCanOnlyTakeBack) {
  struct Case {
    bool found;
    const char* verdict;
    double confidence;
    bool confirmed;
    const char* note;
  };
  // The percentages are rounded to whole numbers, and the two halves show how: 0.875 is 87.5 and
  // becomes 88, while 0.125 is 12.5 and becomes 12, so a half goes to the even neighbour.
  const Case cases[] = {
      {true, "error", 0.91, false, "the page looks like a confirmation, but an AI check reads it as an error (91%)"},
      {true, "unclear", 0.5, true, ""},
      {true, "", 0, true, ""},
      {false, "confirmed", 0.875, false,
       "an AI check reads the page as a confirmation (88%), but the app could not confirm it"},
      {false, "error", 0.125, false, "an AI check reads the page as an error (12%)"},
      {false, "unclear", 0.5, false, ""},
  };
  for (const auto& [found, verdict, confidence, confirmed, note] : cases) {
    const auto judgement = Combine(found, {verdict, confidence});
    EXPECT_EQ(judgement.Confirmed, confirmed) << verdict;
    EXPECT_EQ(judgement.Note, note);
  }
}

}  // namespace
}  // namespace quillon::apply
