// Small forms of several steps, each with one thing that decides how it is walked through.
#include "apply/steps.h"

#include "apply/find_form.h"
#include "apply/objections.h"
#include "apply/test_pages.h"
#include "base/text.h"

namespace quillon::apply {
namespace {

// A form whose steps replace one another; `next` is what its button does.
std::string steps(std::string_view next, std::string_view beside = "") {
  // The outer braces belong to fmt: a doubled brace comes out as a single one in the script, and
  // the two empty pairs are filled with `beside`, behind the form, and then `next`, as the body of
  // the button's click. `to` redraws the inside of #step alone, so the form and its button stay
  // the same elements through the steps. Without a third argument the button keeps its old words.
  return fmt::format(R"(<h1>Apply</h1><form id=form onsubmit="return false"><div id=step><h2>One</h2>
      <label>Full name* <input name=name required></label><input name=b hidden></div>
      <button type=button id=next>Next</button></form>{}
    <script>
      const to = (title, field, button) => {{
        step.innerHTML = `<h2>${{title}}</h2><label>${{field}}* <input name="${{field}}" required></label>`;
        if (button) next.textContent = button;
      }};
      next.onclick = () => {{ {} }};
    </script>)",
                     beside, next);
}

// Drives the real walk against pages in a browser. Calling `walk()` stands for a site that has a
// description, `walk({})` for one that is judged by its looks. Since each call makes a new filler,
// its records have to be read before the next call, and a page that was left at a later step can
// be walked on with fresh records.
struct Steps : Pages {
  // Without `roots` the site has no description.
  Result<Walk> walk(std::vector<std::string> roots = {"#form"}) {
    // An empty `roots` switches on ByLooks, which opens those branches of the walk that search the
    // page by themselves: finding the form's place again, waiting for a page that goes on by
    // itself, looking for thanks and asking for missing answers.
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = "#form", .ByLooks = roots.empty()});
    // The root alone is set again. Whatever else an earlier walk of the same test wrote into
    // `submit`, such as the button that it ended at, stays until a later walk writes there.
    submit.Root = "#form";
    // The walk keeps references to what it gets, and the wizard is a temporary here. It lives
    // until the end of the whole expression, so the returned function has to be called right in
    // it. Stored in a variable and called afterwards, it would read an object that is gone. The
    // `false` says that no submit has gone before.
    return WalkSteps(*filler, WizardSpec(), roots, submit)(false);
  }
  // Outlives the walk, so that a test can look at the records or go on with MarkInvalid on them
  // while another page is open.
  std::unique_ptr<forms::Filler> filler;
  SubmitSpec submit;
  // Must stand before `permitted`: members are initialised in the order of their declaration, and
  // the permit is made from these records.
  const std::vector<store::FieldResult> seen{{.Label = "Mobile"}};
  const forms::Permit permitted = forms::PermitOffice::Issue({.Reviewed = seen});
};

// The first click finds the word "Next", draws the second step and renames the button. A second
// click would find the new word and set the title to "sent". The other Next stands outside the
// form and would set it to "turned". So an empty title together with step 2 proves one click on
// the right button and none on the last one.
TEST_F(Steps, AreWalkedToTheOneThatSends) {
  open(steps("if (next.textContent === 'Next') to('Two', 'Email', 'Submit application'); else document.title = 'sent'",
             "<button onclick=\"document.title = 'turned'\">Next</button>"));
  const auto done = walk();
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_EQ(run.Step, 2);
  // The step itself has a button that sends, so `finish` notes it as found by its looks and
  // doesn't ask the service for one.
  EXPECT_EQ(submit.FallbackBy, FoundBy::Looks);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "")
      << "neither sent nor turned: the last Next belongs to something else";
  EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "Ana Maria Souza"),
                                          Field(&store::FieldResult::Value, "ana@example.com")));
}

TEST_F(Steps, LeadThroughAPreview) {
  // One and the same submit button is first the way to a preview and then the one that sends. The
  // first word names a preview, the second could as well stand on a final button. The form still
  // has questions and a file field at that time, and after the click just a summary of the
  // answers.
  for (const std::string_view words : {"Vista previa", "Confirm"}) {
    open(fmt::format(R"(<form id=form onsubmit="return false"><div id=asks><label>Full name <input></label><input
      type=file></div><input type=submit value="&lt; Anterior"><input type=submit id=on value="{}" onclick="
      asks.textContent = 'Nombre: Ana'; on.value = 'Enviar solicitud'"></form>)",
                     words));
    const auto done = walk();
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    // The value changes in the click handler, so this shows that the walk has clicked its way
    // through the preview instead of ending at it.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => on.value"), "Enviar solicitud");
  }
}

TEST_F(Steps, AreNotLeftByTheirNamesInAList) {
  // In both lists the entries look like ways on, and in the second one the first entry even says
  // "Next". The real way on stands in a list as well, beside a way back and a way to save. So
  // being in a list can't be what rules a button out; what counts is that the entries are the
  // names of steps.
  for (const std::string_view list :
       {"<nav><a href='#'>Personal</a><a href='#'>Experience</a><a href='#'>Review</a></nav>",
        "<ol><li><button type=button>Next</button><li><button type=button>Experience</button><li><button "
        "type=button>Review</button></ol>"}) {
    // The selector reaches the links of the nav and the buttons of the ordered list, but not those
    // of the unordered list in which "Proceed" stands. One click on a step's name therefore leaves
    // its trace in the title. "Proceed" removes itself once it has drawn the second step, which
    // leaves the new submit button.
    open(fmt::format(R"(<form id=form onsubmit="return false">{}<div id=asks><label>Full name <input></label></div>
      <ul><li><a href="#">Back</a><li><a href="#">Save draft</a><li><a href="#" id=on>Proceed</a></ul></form><script>
      for (const name of document.querySelectorAll('nav a, ol button')) name.onclick = () => {{ document.title = 'astray'; }};
      on.onclick = () => {{ asks.innerHTML = '<label>Email <input></label><button>Submit application</button>'; on.remove(); }};
      </script>)",
                     list));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "");
    EXPECT_EQ(filler->Fields.size(), 2u);
  }
}

// Neither the form nor its buttons are called so anywhere.
TEST_F(Steps, EndAtWhateverTheirButtonsAreDrawnOf) {
  // None of these is a button by its tag: they get their meaning from the pointer, a filled
  // background, the text of a picture or a link. The link also has a target of its own, so the
  // page has to prevent the default for the walk to stay on it.
  for (const std::string_view way :
       {"<div class=x>{}</div>", "<span style='background:#06c;color:#fff'>{}</span>", "<p class=x><b>{}</b></p>",
        "<img class=x alt='{}' width=99 height=30>", "<a href='/astray'>{}</a>"}) {
    SCOPED_TRACE(way);
    // The same drawing serves for the way on and for the button that sends, so nothing but the
    // words tells the two apart.
    const auto button = [&](std::string_view words) { return text::replaceAll(way, "{}", words); };
    // The footer has an element of the same class as the first kind of button, so a pointer alone
    // must not make something a button of the form. The inner div follows directly on the opening
    // tag of #page: a space between them would make `firstChild` a text node, and the questions
    // would never be replaced. Because of `once`, a second click would change nothing.
    open(fmt::format(
        R"(<style>.x {{ cursor: pointer }}</style><header><button>Menu</button></header><h1>Apply</h1><div id=page><div><label>Full name
        <input></label><label>Email <input></label><label>Phone <input></label></div><div id=on>{}</div></div><footer><div class=x>Contact</div>
        </footer><script>on.addEventListener('click', event => {{
          event.preventDefault();
          page.firstChild.innerHTML = '<label>Comments <input></label>';
          on.innerHTML = `{}`;
        }}, {{once: true}});</script>)",
        button("Continue"), button("Submit application")));
    // There is no id that a test could give as the root, so the form is searched for first, and
    // what FindForm returns becomes the root of the filler and of `submit` alike. Both must name
    // the same place when the walk starts.
    const auto form = FindForm(run);
    ASSERT_TRUE(form && form->Application);
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = form->Root, .ByLooks = true});
    submit = {.ButtonText = std::string(SubmitText), .Generic = true, .Root = form->Root};
    const std::vector<std::string> none;
    const auto done = WalkSteps(*filler, WizardSpec(), none, submit)(false);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    EXPECT_EQ(run.Step, 2);
    // Three questions of the first step and the comments of the second. A lower count would mean
    // that the walk ended at "Continue", a higher one that a step was recorded twice.
    EXPECT_EQ(filler->Fields.size(), 4u);
    EXPECT_FALSE(submit.Fallback.empty());
  }
}

TEST_F(Steps, AreLeftByTheButtonThatStandsOut) {
  // The words on the right button are no usual way of saying "next", and the two others are also
  // plain buttons of type button. What sets it apart is its coloured background against the grey
  // of its neighbours. Both neighbours set the title, so a wrong choice can't pass unseen.
  open(
      R"(<style>button { background: #eee } .main { background: #0a7d3c; color: #fff }</style><form id=form onsubmit="return false">
    <label>Full name <input></label><button type=button onclick="document.title = 'astray'">Ask a colleague</button>
    <button type=button class=main id=on>On to your career</button><button type=button onclick="document.title = 'astray'">Invite
    friends</button></form><script>
    on.onclick = () => { form.innerHTML = '<label>Email <input></label><button>Submit application</button>'; };</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(run.Step, 2);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "");
}

// The first part is still there once it has made room for the second.
TEST_F(Steps, GoOnWhereAFoldedPartLeadsTo) {
  // The second part lies outside the element that is the root at first. Once its button has hidden
  // the first part, #form shows no question any more. After a click `goOnBy` keeps looking for the
  // form's place for a moment, and that has to lead to the other section.
  open(R"(<section id=form><h3>Person</h3><div id=a><label>Full name <input></label><button type=button
    onclick="a.hidden = true; b.hidden = false">Next</button></div></section><section><h3>More</h3><div id=b hidden>
    <label>Email <input></label><label>Phone <input></label><button type=button>Submit application</button></div></section>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  // One question from the first section and two from the second, which was hidden when the walk
  // began.
  EXPECT_EQ(filler->Fields.size(), 3u);
}

// Each part opens once the one before is complete, and can be opened again.
TEST_F(Steps, AskWhatAFoldedPartHoldsOnce) {
  // `show` hides every part but one and keeps the headings' expanded state in step with that. A
  // Next button first enables the following heading and then opens its part. From then on the
  // earlier headings are enabled too, so a walk that opened whatever can be opened would come back
  // to the name. The exact list of three labels in order proves that it doesn't.
  open(R"(<section id=form><article><h3><button type=button aria-expanded=true>1 You</button></h3><div><label>Full name
    <input></label><button type=button class=on>Next</button></div></article><article><h3><button type=button
    aria-expanded=false disabled>2 More</button></h3><div hidden><label>Email <input></label><button type=button
    class=on>Next</button></div></article><article><h3><button type=button aria-expanded=false disabled>3 Send it</button></h3>
    <div hidden><label><input type=checkbox> You may keep my data for a year</label><button type=button>Submit
    application</button></div></article></section><script>
    const heads = [...form.querySelectorAll('h3 button')], parts = [...form.querySelectorAll('div')];
    const show = at => parts.forEach((part, i) => { part.hidden = i !== at; heads[i].ariaExpanded = i === at; });
    heads.forEach((head, i) => { head.onclick = () => show(i); });
    form.querySelectorAll('.on').forEach((on, i) => { on.onclick = () => { heads[i + 1].disabled = false; show(i + 1); }; });
    </script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_THAT(filler->Fields,
              ElementsAre(Field(&store::FieldResult::Label, "Full name"), Field(&store::FieldResult::Label, "Email"),
                          Field(&store::FieldResult::Label, "You may keep my data for a year")));
}

// What a heading opens at any time is no later step, though the part that shows has a button that leads there, too.
TEST_F(Steps, OfWhichEachCanBeOpenedAreOne) {
  // The pet's name is required and has no answer in the profile. It stands in the part that gets
  // hidden when the other one opens, so it shows whether a question survives that its part is no
  // longer visible.
  const std::string_view you =
      R"(<label>Full name <input></label><label>Email <input></label><label>Phone <input></label>
    <label>Pet name * <input required></label><button type=button class=on>Next</button>)";
  const std::string_view send =
      "<label>Resume <input type=file></label><label>Cover letter <textarea></textarea></label><button>Submit "
      "application</button>";
  // Two ways to build the same thing. The first folds its parts by script, and its Next button
  // merely clicks the second heading. The second uses details elements that share a name, of which
  // the browser keeps one open at a time; its Next button does nothing. In both, the second
  // heading is enabled from the start, unlike where a part has to be completed first.
  const std::string pages[] = {
      fmt::format(
          R"(<form><section><h3><button type=button aria-expanded=true>1 You</button></h3><div>{}</div></section><section>
        <h3><button type=button aria-expanded=false>2 Send it</button></h3><div hidden>{}</div></section></form><script>
        const heads = [...document.querySelectorAll('h3 button')], parts = [...document.querySelectorAll('h3 + div')];
        heads.forEach((head, at) => {{ head.onclick = () => parts.forEach((part, i) => {{
          part.hidden = i !== at;
          heads[i].ariaExpanded = i === at;
        }}); }});
        document.querySelector('.on').onclick = () => heads[1].click();</script>)",
          you, send),
      fmt::format(
          "<form><details open name=a><summary>You</summary><div>{}</div></details><details name=a><summary>Send "
          "it</summary>{}</details></form>",
          you, send)};
  for (const std::string& page : pages) {
    open("<h1>Apply</h1>" + page);
    const auto form = FindForm(run);
    ASSERT_TRUE(form && form->Application);
    // The root has to be the whole form. If it were the section that is open, the questions of the
    // other one would lie outside it and look like a later step.
    EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "root => document.querySelector(root).matches('form')", form->Root));
    forms::Filler all(run, {.Root = form->Root, .ByLooks = true});
    // A single FillStep without a walk has to collect both parts: four questions of the first and
    // two of the second make the six records.
    ASSERT_TRUE(all.FillStep());
    EXPECT_EQ(all.Fields.size(), 6u);
    EXPECT_THAT(all.Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Pet name")))
        << "it is still asked where another part has taken its place";
  }
}

TEST_F(Steps, AskOneQuestionAtATimeThatIsDrawnAsAWhole) {
  // Answers for both questions are given here, so that nothing but the way the page is drawn can
  // stop the walk.
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "willing_to_relocate", .Text = "No"}};
  // The page draws everything anew after an answer, so the question, its choices and the button
  // are new elements each time. `push` returns the new length, which is never 0, so `draw`
  // follows. With no answer given yet the button says "OK", with one it says "Submit". The choices
  // carry a letter in front, "A" or "B", which must not end up in the recorded value.
  open(R"(<div id=form></div><script>
    const asked = ["Do you have a driver's license?", 'Are you willing to relocate?'], said = [];
    const draw = () => {
      form.innerHTML = `<div style="font-size:24px">${said.length + 1} → ${asked[said.length]}*</div><div role=radiogroup>
        <div role=radio tabindex=0><b>A</b> Yes</div><div role=radio tabindex=0><b>B</b> No</div></div>
        <button type=button>${said.length ? 'Submit' : 'OK ✓'}</button>`;
      form.querySelectorAll('[role=radio]').forEach(one => {
        one.onclick = () => { form.querySelectorAll('[role=radio]').forEach(other => other.ariaChecked = other === one); };
      });
      form.querySelector('button').onclick = () => {
        const chosen = form.querySelector('[aria-checked=true]');
        if (chosen) said.push(chosen.textContent) && draw();
      };
    };
    draw();</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_THAT(filler->Fields,
              ElementsAre(Field(&store::FieldResult::Value, "Yes"), Field(&store::FieldResult::Value, "No")));
}

TEST_F(Steps, ThatGoOnByThemselvesAreNotClickedAway) {
  // The page works with timers, so the walk has to wait in real time for them.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "willing_to_relocate", .Text = "No"}};
  // A choice leads on 700 ms after the click. `goesOnByItself` waits up to 1500 ms when the one
  // question on the page was answered by a choice, so it sees the change before a button is looked
  // for. A click on OK in the meantime would set the title. The third question is a text field,
  // for which there is no such wait, and its button says "Submit".
  open(R"(<div id=form></div><script>
    const asked = ["Do you have a driver's license?", 'Are you willing to relocate?', 'Email'], said = [];
    const draw = () => {
      form.innerHTML = `<h2>${asked[said.length]}*</h2>` + (said.length === 2 ? '<input aria-label=Email>' :
        '<ul role=radiogroup><li role=radio tabindex=0><b>Y</b> Yes</li><li role=radio tabindex=0><b>N</b> No</li></ul>') +
        `<button type=button>${said.length === 2 ? 'Submit' : 'OK'}</button>`;
      form.querySelectorAll('[role=radio]').forEach(one => {
        one.onclick = () => { one.ariaChecked = true; setTimeout(() => said.push(one.textContent) && draw(), 700); };
      });
      form.querySelector('button').onclick = () => { document.title = 'clicked'; };
    };
    draw();</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  // Adding an array to a string joins its entries with commas. The exact text therefore shows two
  // things at once: the title is still empty, and each choice was clicked a single time and in
  // order.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title + said"), "Y Yes,N No");
  EXPECT_THAT(filler->Fields,
              ElementsAre(Field(&store::FieldResult::Value, "Yes"), Field(&store::FieldResult::Value, "No"),
                          Field(&store::FieldResult::Value, "ana@example.com")));
}

// "Aceptar" is also the Spanish "OK".
TEST_F(Steps, AskForNoConsentWhereAButtonOnlyConfirms) {
  // The same button is tried without and with a sentence that asks to accept conditions. Alone it
  // only confirms and the walk goes on to the phone number. Beside the sentence a click would be
  // consent, so `goOnBy` stops before it and leaves the decision to him.
  for (const std::string_view says : {"", "<p>Para seguir, acepta las condiciones.</p>"}) {
    open(fmt::format(
        R"(<div id=form><label>Email* <input></label>{}<p>cv.pdf <button aria-label="Eliminar archivo">×</button></p>
      <p><button id=on>Aceptar</button> <small>presiona <b>Intro ↵</b></small></p></div><script>
      on.onclick = () => {{ form.innerHTML = '<label>Phone* <input></label><button>Enviar solicitud</button>'; }};</script>)",
        says));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_EQ(done->IsReady(), says.empty());
    // Two records in both cases, but of different kinds. Without conditions the second is the
    // phone number of the next step. With them it is a checkbox for the consent, and the next step
    // was never seen.
    ASSERT_EQ(filler->Fields.size(), 2u);
    EXPECT_EQ(filler->Fields[1].FieldType, says.empty() ? "text" : "checkbox") << filler->Fields[1].Label;
  }
}

TEST_F(Steps, SayWhatTheyObjectTo) {
  // The click changes nothing about the question itself. It adds a marked message right behind the
  // field and marks the field as invalid, so the page both says what is wrong and where.
  open(steps(R"(step.querySelector('input').insertAdjacentHTML('afterend', '<p class=error>Surname missing</p>');
    step.querySelector('input').setAttribute('aria-invalid', 'true'))"));
  const auto done = walk();
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_FALSE(done->IsReady());
  ASSERT_EQ(filler->Fields.size(), 1u);
  EXPECT_EQ(filler->Fields[0].Err, "the form says: Surname missing");
  EXPECT_TRUE(filler->Fields[0].NeedsReview && filler->Fields[0].Required);

  // Nothing but its place tells what this is.
  open(steps("step.querySelector('label').insertAdjacentHTML('afterend', '<div>We need your surname, too</div>')"));
  // The new text has no class, no role and no mark on the field. It can be told from the page's
  // other text just by comparing what stood beside the question before the click with what stands
  // there now.
  ASSERT_TRUE(walk());
  EXPECT_EQ(filler->Fields[0].Err, "the form says: We need your surname, too");

  // It goes by itself, before anybody could say that the step stays.
  open(R"(<form><label>Email* <input></label><label>Shift <input></label><label>Cap size <input></label>
    <button type=button id=on>Next</button></form><script>on.onclick = () => {
      document.body.insertAdjacentHTML('beforeend', '<i id=note>Which shift suits you?</i>');
      setTimeout(() => note.remove(), 2000);
    };</script>)");
  // The note is put at the end of the body, far from the question, and is removed after 2 seconds.
  // So neither its place nor a look at the page afterwards can help: the line has to be remembered
  // among those that have gone, and the word "shift" in it leads to the question.
  ASSERT_TRUE(walk({}));
  EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Shift")));
  EXPECT_EQ(filler->Fields.at(1).Err, "the form says: Which shift suits you?");

  // Of a question that wasn't found, or in a list that leads to it.
  const std::string beside =
      R"(<div><div role=heading>Shift*</div><div tabindex=0>◔</div><div role=alert>Select a shift</div></div>)";
  // The radio button is disabled, so the step has no record for it, while the summary's link still
  // leads to its id. In the other page the question is drawn without a real field. Either way the
  // complaint is about something that the filler doesn't know yet.
  const std::string listed =
      R"(<div class=error-summary><h2>There is a problem</h2><a href="#shift">Select a shift</a></div>
         <fieldset><legend>Shift</legend><label><input type=radio id=shift disabled> Day</label></fieldset>)";
  // The complaint has to make a record of its own, with the question's label and not the message
  // as its label. As it is added last, `back()` is the place to look for it.
  for (const std::string& said : {beside, listed}) {
    open(steps(fmt::format("step.insertAdjacentHTML('beforeend', `{}`)", said)));
    ASSERT_TRUE(walk({}));
    EXPECT_EQ(filler->Fields.back().Label, "Shift") << json::write(filler->Fields);
    EXPECT_EQ(filler->Fields.back().Err, "the form says: Select a shift");
  }

  // A page that was made anew by the server.
  open(steps(R"(step.innerHTML = `<div><p><label>Title <input value=Ms></label></p>
    <p><label>Shift <input></label> <span class=error>Select a shift</span></p></div>`)"));
  // The click replaces the one question by two others that have no records. Title already has a
  // value, and the message stands beside Shift, so the question complained about must be the last
  // record.
  ASSERT_TRUE(walk({}));
  EXPECT_EQ(filler->Fields.back().Label, "Shift") << json::write(filler->Fields);

  // On top of a page that came back it speaks of what it names, also where the record says more of that.
  filler->Fields.back().Label = "Shift (day, night)";
  open(R"(<h1>Driver</h1><ul class=error><li>Shift must be chosen</li></ul><form><label>Title <input name=t></label>
    <label>Shift <input name=s></label></form>)");
  // No walk comes before this, so the records are still those of the page before, while the
  // elements are new. The two can be matched by their words alone: the page says "Shift", the
  // record "Shift (day, night)". The record keeps its longer label and gets the message.
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_EQ(filler->Fields.back().Label, "Shift (day, night)");
  EXPECT_EQ(filler->Fields.back().Err, "the form says: Shift must be chosen");

  // What any complaint may say is about none: "Check your details".
  filler->Fields.back() = {.Label = "Shop X may keep my gegevens", .FieldType = "checkbox"};
  // Remembers the number of records, since a complaint that fits no question may get one of its
  // own.
  const size_t known = filler->Fields.size();
  MarkInvalid(*filler, {.General = {"Er ging iets mis. Controleer je gegevens."}}, 3);
  // The message and the label share the word for "details", which stands in many a general
  // complaint. Sharing such a word must not make the consent the culprit.
  EXPECT_EQ(filler->Fields[known - 1].Err, "") << json::write(filler->Fields);
  // Drops whatever the general complaint may have added, so that `back()` is the same record as
  // before and can be made the question about the shift again.
  filler->Fields.resize(known);
  filler->Fields.back() = {.Label = "Shift (day, night)", .FieldType = "text"};

  // Around several fields it speaks of the blank one.
  open(
      R"(<h1>Driver</h1><form><ul><li class="field error"><label>Work</label><div><label>Title <input name=t value=Ms></label>
    <label>Shift <input name=s></label></div><div>This field is required.</div></li><li><label>Town <input name=u></label></li></ul></form>)");
  // The whole box is marked, and it holds two fields, of which Title has a value. The message asks
  // for something that is missing, so it goes to the blank Shift. Town is blank as well but lies
  // outside the box.
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_EQ(filler->Fields.back().Label, "Shift (day, night)") << json::write(filler->Fields);
  EXPECT_EQ(filler->Fields.back().Err, "the form says: This field is required.");

  // Also where the answered one is the first in its box, and the page marks none.
  filler->Fields.back().Err = "";
  // The same question again, but now the box has no mark and the message stands outside the inner
  // div that holds the fields. The first field of the box is the answered one, so taking the
  // nearest or the first would be wrong.
  open(R"(<h1>Driver</h1><form><div><label>Work</label><div><label>Title <input name=t value=Ms></label>
    <label>Shift <input name=s></label></div><span class=error>This field is required.</span></div><label>Town <input name=u></label></form>)");
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_EQ(filler->Fields.back().Err, "the form says: This field is required.") << json::write(filler->Fields);

  // Below them, too, and an offer of news is none of those that a form insists on.
  open(
      R"(<form id=form><label>Email* <input></label><fieldset id=home><legend>Home</legend><label>Street <input></label>
    <label>Town <input></label></fieldset><label>Hobby <input></label><label><input type=checkbox> Text me about offers and news</label><button>Send</button></form>)");
  // Gives the records for this form first; the message is put into the page afterwards, at the end
  // of the fieldset and thus below its two fields.
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call<bool>(
      run.Life,
      "() => { home.insertAdjacentHTML('beforeend', '<div role=alert>This field is required.</div>'); return true }"));
  const auto missing = [&] {
    std::vector<std::string> labels;
    for (const auto& field : filler->OfStep())
      if (field.Required) labels.push_back(field.Label);
    return labels;
  };
  // Email is in the list because of its asterisk, Street because of the message below the group it
  // belongs to. Hobby is blank too, but it stands outside that group.
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_THAT(missing(), testing::ElementsAre("Email", "Street"));
  // Clears the marks that are left from before, so that the list below shows what the next
  // complaint adds by itself. That one speaks of the whole form: the blank Hobby now counts as
  // well, the answered Email doesn't, and the offer of news stays out though nobody has ticked it.
  for (store::FieldResult& field : filler->OfStep()) field.Required = false;
  MarkInvalid(*filler, {.General = {"Please complete all required fields"}}, 3);
  EXPECT_THAT(missing(), testing::ElementsAre("Street", "Hobby"));

  // On a page that came back it speaks of what is blank there, whatever he had written.
  for (store::FieldResult& field : filler->OfStep()) field.Required = false, field.Value = "Something";
  // The records all claim a value, but the page that came back has kept just the one for Email.
  // The page's own state has to decide. The message, Danish for "fill in all fields with *", names
  // the asterisk, so Street and Town are meant, while the blank Hobby has none and is left out.
  open(R"(<p>Udfyld alle felter med *</p><form id=form><label>Email* <input value=a@b.example></label>
    <label>Street* <input></label><label>Hobby <input></label><label>Town* <input></label><button>Send</button></form>)");
  MarkInvalid(*filler, {.General = {"Udfyld alle felter med *"}}, 3);
  EXPECT_THAT(missing(), testing::ElementsAre("Street", "Town"));

  // Where all fields of a form stand side by side it speaks of the one before it.
  open(
      R"(<form id=form><label for=a>Email</label><input id=a><label for=b>Town</label><input id=b><label for=c>Hobby</label><input
    id=c><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call<bool>(
      run.Life,
      "() => { b.insertAdjacentHTML('afterend', '<input hidden><p role=alert>Enter one.</p>'); return true }"));
  // The form has no boxes around its fields, so the order of the elements is all there is. The
  // message stands between the field for Town and the label of Hobby, with a hidden input in front
  // of it. It belongs to the field before it, and the hidden input must not be taken for that
  // field.
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  for (const store::FieldResult& field : filler->OfStep())
    EXPECT_EQ(field.ErrKind == adapters::FieldKind("refused"), field.Label == "Town") << json::write(field);

  // What stands over several questions names those that it misses.
  open(R"(<form id=form><fieldset><legend>When can you work?</legend><label>Monday <input></label>
    <label>Friday <input></label></fieldset><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  // The complaint carries the legend's label and no id, so it points to no single field. Its text
  // names both days, and so both records of the step have to get it.
  MarkInvalid(*filler, {.Fields = {{"", "When can you work?", "Say when you can work on Monday, Friday"}}}, 3);
  EXPECT_THAT(filler->OfStep(),
              testing::Each(Field(&store::FieldResult::Err, testing::StartsWith("the form says: Say when"))));

  // On top of a page that has drawn everything anew it speaks of what it names first.
  const std::string page = R"(<div><div id=form>{}<label>Country <input></label><label>Town <input></label>
    <label>Phone Number <input></label><button>Send</button></div></div>)";
  for (const std::string_view says :
       {"Phone Number: enter it without the country code", "Enter the phone number without the country code."}) {
    // Walks the plain page first and then loads it again with a message on top, so that the
    // records and the elements have to be matched anew.
    open(text::replaceAll(page, "{}", ""));
    ASSERT_TRUE(walk({}));
    open(text::replaceAll(page, "{}", fmt::format("<div role=alert><b>Errors found</b><p>{}</div>", says)));
    MarkInvalid(*filler, ErrorsOf(run, ""), 3);
    // Both messages also contain the word "country", and there is a question of that name. The
    // phone number is what they name first, so it alone is refused. In the second message it
    // stands in the middle of the sentence and in small letters.
    for (const store::FieldResult& field : filler->OfStep())
      EXPECT_EQ(field.ErrKind == adapters::FieldKind("refused"), field.Label == "Phone Number") << json::write(field);
  }

  // In one box with all of them it speaks of none that is blank, and the button that closes it says nothing.
  open(R"(<form><table><tr><td id=whole><table><tr><td>Nome<td><input><tr><td>Data di nascita<td><input value=5>
    <tr><td>Note<td><input></table><button>Invia</button></table></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call<bool>(run.Life, R"js(() => {
    whole.insertAdjacentHTML('afterbegin', '<div class=errori>Data di nascita non valida <button type=button>OK</button></div>');
    return true;
  })js"));
  // The cell that holds the message also holds the whole inner table, so its place says nothing
  // about which row is meant. The words name the date of birth, which has a value, and neither of
  // the two other questions. The button that closes the message lies inside it, but its "OK" must
  // not become a part of the text.
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  for (const store::FieldResult& field : filler->OfStep())
    EXPECT_EQ(field.Err == "the form says: Data di nascita non valida", field.Label == "Data di nascita")
        << json::write(field);

  // Two general messages that fit no question share one record, whose label joins them with a
  // semicolon.
  MarkInvalid(*filler, {.General = {"Try again", "later"}}, 3);
  EXPECT_EQ(filler->Fields.back().Label, "Try again; later") << "it names no question";
}

// A site that gives a page back may mark what it objects to by nothing but its place.
TEST_F(Steps, ThatComeBackObjectBesideOrBehindTheQuestion) {
  // The words in capitals are slots for what the site adds when it gives the page back. The
  // question in the middle is a grid with two days and two times, so four checkboxes make up a
  // single question whose title stands above the table.
  const std::string page =
      R"(<form id=form>TOP<div><label>Full name <input></label></div><h2>When can you work?</h2><table><tr><td><th>Mon<th>Tue
      <tr><th>Early<td><input type=checkbox name=a><td><input type=checkbox name=b><tr><th>Late<td><input type=checkbox name=c>
      <td><input type=checkbox name=d></table>BEHIND<div><label>Town <input></label></div>
      <label><input type=checkbox> Send me your newsletter</label><button>Send</button></form>)";
  const auto with = [&](std::string_view top, std::string_view behind) {
    return text::replaceAll(text::replaceAll(page, "TOP", top), "BEHIND", behind);
  };
  open(with("", ""));
  ASSERT_TRUE(walk({}));
  // The snapshot has to be taken after the walk has filled in the form and before the page is
  // opened again. What the second snapshot has beyond this one is taken to be the site's answer.
  const StepText before = TextOf(run, "");
  open(with("<p role=alert>Please correct what is marked below.</p>", "<div>Choose a time for each day.</div>"));
  // The page was loaded again but asks the same questions, which has to be told apart both from an
  // unchanged page and from a next step.
  EXPECT_EQ(filler->AsksNow(), forms::Filler::Asks::Again);
  // The alert on top only points to other places, so `Since` doesn't stop at it but goes on to the
  // other new lines. The line behind the grid then belongs to the question it follows, and not to
  // Town, which comes after it.
  MarkInvalid(*filler, TextOf(run, "").Since(before), 1);
  for (const store::FieldResult& field : filler->Fields)
    EXPECT_EQ(field.Err, field.Label == "When can you work?" ? "the form says: Choose a time for each day." : "")
        << field.Label;
}

TEST_F(Steps, AComplaintAtTheEndIsAboutTheBlankQuestionThatItNames) {
  // The place for the message stands right behind the night checkbox, which is blank too. But the
  // message speaks of a shift, and that word stands in the question further up. So what it names
  // has to count for more than what is nearest. The answers are buttons with a pressed state, none
  // of which is pressed.
  open(
      R"(<form id=form><label>Name <input></label><div><p id=q>Which shifts suit you?</p><div role=group aria-labelledby=q>
    <button type=button aria-pressed=false>Early</button><button type=button aria-pressed=false>Late</button></div></div>
    <div><label><input type=checkbox> I could work at night</label></div><p id=said role=alert></p><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { said.textContent = 'Pick at least one shift.' }"));
  MarkInvalid(*filler, ErrorsOf(run, ""), 1);
  for (const store::FieldResult& field : filler->Fields)
    EXPECT_EQ(field.Err == "the form says: Pick at least one shift.", field.Label == "Which shifts suit you?")
        << json::write(field);
}

TEST_F(Steps, OneBoxAtTheEndMayNameSeveralBlankQuestions) {
  open(R"(<form id=form><label>Name <input></label><fieldset><legend>1. How much experience have you got?</legend>
    <label><input type=radio name=a>None</label><label><input type=radio name=a>Some</label></fieldset><fieldset>
    <legend>2. Which shifts suit you?</legend><label><input type=checkbox name=b>Early</label><label><input type=checkbox
    name=b>Late</label></fieldset><div><label>Where did you see this? <input></label></div><p id=said role=alert></p>
    <button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  // Setting `innerText` turns the line breaks into separate lines on the page. The backslash is
  // doubled since the string is read by C++ first and by the script afterwards.
  ASSERT_TRUE(
      run.Tab.Call(run.Life, "() => { said.innerText = 'Not complete:\\nExperience missing.\\nShifts missing.' }"));
  MarkInvalid(*filler, ErrorsOf(run, ""), 1);
  for (const store::FieldResult& field : filler->Fields)
    EXPECT_EQ(text::contains(field.Err, "Shifts missing"),
              field.Label.starts_with("1.") || field.Label.starts_with("2."))
        << json::write(field);
}

TEST_F(Steps, AComplaintBelowTheLastBoxIsAboutItOnlyWhereItWantsATick) {
  // The message stands below a blank checkbox each time. The first two, one request in two
  // languages, ask for an answer in words, so they go past the box to the blank list about the
  // town. The third one asks to accept something, and that is what a tick does.
  for (const auto& [said, about] : {std::pair{"Please tell us where you live.", "Which part of town suits you?"},
                                    {"Bitte sag uns noch, wo du wohnst.", "Which part of town suits you?"},
                                    {"Please accept this.", "I agree to hear more"}}) {
    open(R"(<form id=form><label>Name <input required></label><div><label>Which part of town suits you? <select><option>
      <option>North<option>South</select></label></div><div><label><input type=checkbox> I agree to hear more</label></div>
      <p id=said role=alert></p><button>Send</button></form>)");
    ASSERT_TRUE(walk({}));
    ASSERT_TRUE(run.Tab.Call(run.Life, "text => { said.textContent = text }", said));
    MarkInvalid(*filler, ErrorsOf(run, ""), 1);
    // The name has the required attribute on the page itself and so counts in each round. Beside
    // it, the complaint must make one question required and no other.
    for (const store::FieldResult& field : filler->Fields)
      EXPECT_EQ(field.Required, field.Label == about || field.Label == "Name") << said << json::write(field);
  }
}

TEST_F(Steps, AComplaintNamesTheBoxBesideWhichItStandsAndNotWhatIsSummedUpThere) {
  open(
      R"(<form id=form><div><div>Name Ana Town Porto</div><div><div><label><input type=checkbox> You may store this</label></div>
    <p id=said role=alert></p></div></div><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { said.textContent = 'Tick the box to go on.' }"));
  // The answers given earlier are repeated in the same outer box as the checkbox. The label has to
  // come from the checkbox itself and not from that summary. Just the reading of the page is
  // looked at here, before MarkInvalid could match it with a record.
  EXPECT_THAT(ErrorsOf(run, "").Fields, ElementsAre(Field(&StepErrors::Field::Label, "You may store this")));
}

TEST_F(Steps, EndWhereADialogAsksWhetherToSend) {
  // The summary in the dialog repeats a letter of 1207 characters: 400, then a word with a space
  // on either side, then 800. Neither that length nor the word in its midst may keep the dialog
  // from being recognised as the last stop.
  const std::string review = fmt::format(
      "<h2>Granska din ansökan</h2><dl><dt>Name<dd>Ana Souza<dt>Brev<dd>{}</dl><p>Du kan inte ändra den sedan.</p>"
      "<button>Gå tillbaka och ändra</button><button id=yes onclick=\"document.title = 'sent'\">Skicka in "
      "ansökan</button>",
      std::string(400, 'x') + " leave " + std::string(800, 'x'));
  // Put in front of the same review, this turns sending into consent to pass on data. That makes
  // the difference between the second and the third case, which are alike otherwise.
  const std::string terms = "<p>By sending this you accept that we may pass your data on to our partners.</p>";
  for (const auto& [next, dialog, asks] : {
           std::tuple{"Continue",
                      std::string("<h2>Send your application?</h2><p>Check that it is all there.</p><button>Go back"
                                  "</button><button id=yes onclick=\"document.title = 'sent'\">Send application"
                                  "</button>"),
                      true},
           {"Granska ansökan", review, true},
           {"Granska ansökan", terms + review, false},
       }) {
    SCOPED_TRACE(dialog.substr(0, 60));
    // Submitting the form opens the dialog and sends nothing. The button that really sends exists
    // from the start, but can't be seen until then.
    open(
        fmt::format("<form id=form onsubmit=\"event.preventDefault(); ask.showModal();\"><label>Name <input></label>"
                    "<input type=file><button>{}</button></form><dialog id=ask>{}</dialog>",
                    next, dialog));
    const auto done = walk({});
    // In none of the cases may the walk itself press the dialog's button, whether it accepts the
    // dialog as its end or not.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "");
    // The walk gives elements that it deals with an id in this attribute, and `submit.Fallback`
    // holds such an id. Comparing the two tells whether it ended at the dialog's button and not at
    // the one of the form. "none" stands for a button that was never given one, so that the
    // comparison can't come out true by two blanks.
    const auto yes = *run.Tab.Call<std::string>(run.Life, "() => yes.getAttribute('data-ql-id') || 'none'");
    // `done` is checked as a part of the condition, because the case with the terms may end in an
    // error as well as in a walk that isn't ready.
    EXPECT_EQ(done && done->IsReady() && submit.Fallback == yes, asks);
    if (asks)
      for (const store::FieldResult& field : filler->Fields) EXPECT_EQ(field.Err, "") << field.Label;
  }
}

// Where a form comes anew in a frame, all that stands around it may be counted to another question.
TEST(StepErrors, AreNothingThatThePageShowedBefore) {
  // Works without a browser: the two moments are written by hand and compared. Page is 0 in both,
  // so it counts as the same page, and just the text beside the question can bring a message.
  const std::vector<std::string> lines{"Payroll Specialist", "Spokane, full-time", "Email"};
  const StepText before{.Beside = {{.ID = "1", .Label = "Email", .Message = "Email"}}, .Lines = lines};
  const auto said = [&](std::string_view text) {
    const StepText now{.Beside = {{.ID = "1", .Label = "Email", .Message = fmt::format("Email {}", text)}}};
    return now.Since(before).Fields.size();
  };
  // Beyond the old "Email" the text has gained two parts. `stoodThere` takes out the two lines
  // that the page showed before, has then found more than one, and nothing is left over, so this
  // is no message.
  EXPECT_EQ(said("Payroll Specialist Spokane, full-time"), 0u);
  // None of the earlier lines is in this text, so it stays whole and becomes a message about
  // question 1.
  EXPECT_EQ(said("This is no address"), 1u);
}

// A page that comes back puts its sliders back, too.
TEST(StepErrors, AreNoNumbersThatHaveChanged) {
  // The different times of loading make `Since` treat the page as one that came back. It then
  // considers new lines that nothing marks.
  const StepText before{.Lines = {"Expected salary", "9,000 € a year"}, .Page = 1};
  const auto said = [&](std::string_view line) {
    const StepText now{.Lines = {"Expected salary", std::string(line)}, .Page = 2};
    return now.Since(before).General.size();
  };
  // With its number replaced, "9,000 € a year" becomes "0 € a year", and so does "20 000 € a
  // year", since a space or a comma between digits counts as part of the number. Nothing but the
  // number is new, so the line is left out.
  EXPECT_EQ(said("20 000 € a year"), 0u);
  // This becomes "At least 0 €", which matches no earlier line. New words have come with the
  // number, so it may be an objection.
  EXPECT_EQ(said("At least 20 000 €"), 1u);
}

// Some thank him though their site has refused what it got.
TEST(StepErrors, AreNoThanks) {
  // The page was loaded again, so a new line would count even without a mark. That is what makes
  // the first line below a real trial: it is new, and is left out just because it thanks and
  // doesn't say that anything was given back.
  const StepText before{.Lines = {"Email"}, .Page = 1};
  const auto said = [&](std::string_view line) {
    const StepText now{.Lines = {"Email", std::string(line)}, .Page = 2};
    return now.Since(before).General.size();
  };
  EXPECT_EQ(said("Thank you for applying to Acme. We will be in touch."), 0u);
  EXPECT_EQ(said("This position needs a licence"), 1u);
}

// It may mark the whole question, with its field. What is blank beside it isn't meant.
// What is drawn around a list may be marked as well as that, each complaint stands once more in a list over the form,
// and what stands at the final button is about no question.
TEST_F(Steps, ThatListTheirComplaintsNameOnlyQuestions) {
  // The list for Education exists twice, as a hidden select and as the box that is drawn for it.
  // Hobby has a pattern that its value 28 doesn't fit, so the browser finds it invalid, though the
  // page says nothing about it.
  open(
      R"(<div id=form><div id=over></div><div><label for=a>Town</label><input id=a><div></div></div><div><label for=b>Education</label>
    <div id=list class=dropdown tabindex=0 style="width:200px;height:30px"><select id=b hidden><option>School<option>College</select><span>School ▾</span></div>
    <div id=why></div></div><div><label for=c>Hobby</label><input id=c pattern="CA$[0-9]*" value=28></div><div><button>Submit application</button><div id=below></div></div></div>)");
  ASSERT_TRUE(walk({}));
  const size_t asked = filler->Fields.size();
  // The complaint comes up in three ways: in the summary on top, below the question, and as a mark
  // on both the drawn box and the hidden select. In addition a general request stands at the final
  // button. All this has to come down to one question.
  ASSERT_TRUE(run.Tab.Call<bool>(run.Life, R"js(() => {
    over.innerHTML = '<div class="alert error"><p>Please correct this:</p><ul><li><span role=link tabindex=0>Education is required</span></ul></div>';
    why.innerHTML = '<div class=error>Education is required</div>';
    below.innerHTML = '<span class=has-error>Please check the form.</span>';
    for (const part of [list, b]) part.ariaInvalid = 'true';
    return true;
  })js"));
  MarkInvalid(*filler, ErrorsOf(run, ""), 1);
  // The number of records has to stay the same: neither the summary, nor the second mark, nor the
  // request at the button may add one.
  EXPECT_EQ(filler->Fields.size(), asked) << json::write(filler->Fields);
  for (const store::FieldResult& field : filler->Fields)
    EXPECT_EQ(field.ErrKind == adapters::FieldKind("refused"), field.Label == "Education") << json::write(field);
}

TEST_F(Steps, ThatComeBackObjectToTheQuestionThatTheyMark) {
  // The capitals mark the places where the second version of the page differs. The labels of the
  // address stand behind their fields, and the box that gets marked holds both of them.
  const std::string page = R"(<form id=form><ul><li CLASS><label for=a>Earliest day</label><input id=a name=a>SAID</li>
    <li PART><fieldset><legend>Address</legend><input id=b name=b value=x><label for=b>Street</label><input id=c name=c value=x>
    <label for=c>Postcode</label>CODE</fieldset></li><li><label>Nickname <input name=d></label></li></ul><button>Send</button></form>)";
  const auto with = [&](const std::vector<std::pair<std::string_view, std::string_view>>& parts) {
    std::string html = page;
    for (const auto& [name, words] : parts) html = text::replaceAll(html, name, words);
    return html;
  };
  open(with({{"CLASS", ""}, {"SAID", ""}, {"PART", ""}, {"CODE", ""}}));
  ASSERT_TRUE(walk({}));
  const StepText before = TextOf(run, "");
  // The second box is marked as a whole, and both of its fields have a value, so being blank can't
  // decide. The message stands behind the postcode and also names it.
  open(with({{"CLASS", "class=field_error"},
             {"SAID", "<div>This is no day</div>"},
             {"PART", "class=field_error"},
             {"CODE", "<div>Invalid postcode</div>"}}));
  MarkInvalid(*filler, TextOf(run, "").Since(before), 1);
  // Collects just the refused records. Comparing the whole map thus also proves that Street, in
  // the same marked box, and Nickname got nothing.
  std::map<std::string, std::string> said;
  for (const store::FieldResult& field : filler->Fields)
    if (field.ErrKind == adapters::FieldKind("refused")) said[field.Label] = field.Err;
  EXPECT_EQ(said, (std::map<std::string, std::string>{{"Earliest day", "the form says: This is no day"},
                                                      {"Postcode", "the form says: Invalid postcode"}}));
}

// What stands in the marked box are the answers that it offers.
TEST_F(Steps, MayMarkAQuestionAndSayNothingAgainstIt) {
  open(
      R"(<form id=form><label>Name <input></label><div><b id=q>Saturdays? *</b><div id=group role=radiogroup aria-labelledby=q>
    <label><input type=radio name=s> Yes</label> <label><input type=radio name=s> No</label></div></div><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { group.className = 'invalid' }"));
  // The mark is reported as a field even without a message. The text inside the marked group is
  // made of the choices "Yes" and "No", and passing that on as the complaint would be wrong, so
  // the message stays blank.
  const StepErrors said = ErrorsOf(run, "");
  ASSERT_EQ(said.Fields.size(), 1U);
  EXPECT_EQ(said.Fields[0].Message, "");
}

// Of several fields in a line it means the one that it names, with another ending, or by whose name it is called.
TEST_F(Steps, ThatComeBackObjectToOneOfTheFieldsInALine) {
  // The complaint is put right behind the second field, so its place alone would point to the
  // town. Both fields have a value, and the text in front of them names the two together.
  const std::string page =
      R"(<form id=form><div><span>Postnr och ort *</span> <input name=zip aria-label=Postnummer value=65>
    <input name=town aria-label=Postort value=Karlstad>SAID</div><div><label>Email <input name=e></label></div><button>Send</button></form>)";
  // In the first case the id tells nothing, and the message has the field's label with another
  // ending. In the second the message names no field, but its id starts with the name of the
  // input.
  for (const auto& [id, words] :
       {std::pair{"a", "Postnumret ska ha fem siffror."}, {"zip_error", "Five digits, please"}}) {
    open(text::replaceAll(page, "SAID", ""));
    ASSERT_TRUE(walk({}));
    const StepText before = TextOf(run, "");
    open(text::replaceAll(page, "SAID", fmt::format("<div class=error id={}>{}</div>", id, words)));
    MarkInvalid(*filler, TextOf(run, "").Since(before), 1);
    for (const store::FieldResult& field : filler->Fields)
      EXPECT_EQ(field.Err, field.Label == "Postnummer" ? fmt::format("the form says: {}", words) : "") << field.Label;
  }
}

TEST_F(Steps, AreTheSameWhereOnlyAComplaintIsNew) {
  // The click changes the text beside the second question, from "Nickname" to one with the
  // complaint in front. The questions are still the same two, and the walk must not take the
  // changed text for a new step. If it did, it would record them again.
  open(R"(<form id=form onsubmit="return false"><label>Full name* <input required></label><div><i id=said></i>
    <span>Nickname</span> <input></div><button type=button onclick="said.textContent = 'Fill this in'">Next</button></form>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_FALSE(done->IsReady());
  ASSERT_EQ(filler->Fields.size(), 2u) << "it isn't filled in again";
  EXPECT_EQ(filler->Fields[1].Err, "the form says: Fill this in");
}

TEST_F(Steps, ThatOnlyListWhatTheyHaveAreToldApart) {
  // In the second round the script sets the property on the window object, where it has no visible
  // effect. The heading then stays "Person" through all the steps, so it can't be what tells them
  // apart.
  for (const std::string_view heading : {"title", "window"}) {  // some have the same one over all steps
    SCOPED_TRACE(heading);
    // Three clicks take the three entries from the list. The first two steps show just a line of
    // text and no question, so the walk has to see that the page has changed although there is
    // nothing to fill in. With the last entry the button gets the words that end the walk.
    open(text::replaceAll(
        R"(<form id=form onsubmit="return false"><h2 id=title>Person</h2><div id=step><label>Full name* <input></label></div>
      <button type=button id=on>Next</button></form><script>
    const left = [['Work', 'Baker, Globex'], ['Education', 'Nothing here yet'], ['Contact', '<label>Email* <input></label>']];
    on.onclick = () => {
      [HEADING.textContent, step.innerHTML] = left.shift();
      if (!left.length) on.textContent = 'Submit application';
    };</script>)",
        "HEADING", heading));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "Ana Maria Souza"),
                                            Field(&store::FieldResult::Value, "ana@example.com")));
  }
}

// Nothing told that the page would go on: what it says then is said of the next question.
TEST_F(Steps, ThatWentOnByThemselvesAreFilledIn) {
  // The first click does two things. Two questions are still left, so `ask` draws the one for the
  // email; its field is blank, so the complaint appears right after. The step has thus gone on,
  // although an error shows. At the second click one question is left and the email is there, so
  // the phone number follows and the button is renamed.
  open(
      R"(<div id=form><p><label>Full name* <input></label></p><p role=alert id=said></p><button id=on>OK</button></div><script>
    const [asks] = form.children, left = ['Email', 'Phone'];
    const ask = () => { asks.innerHTML = `<label>${left.shift()}* <input></label>`; said.textContent = ''; };
    on.onclick = () => {
      if (left.length === 2) ask();
      if (!asks.querySelector('input').value) return (said.textContent = 'Please fill this in');
      ask();
      on.textContent = 'Submit application';
    };</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_EQ(filler->Fields.size(), 3u);
}

// Nothing says that an answer is needed, but the talk stands still without it.
TEST_F(Steps, OfATalkWaitForHisAnswer) {
  // The same question once as a line to write in and once as a set of replies. In neither form
  // does it have an asterisk or a required attribute, so the page gives no hint that it can't be
  // passed over.
  for (const std::string_view asks : {"<p>What is your bicycle called?</p><input><button>➤</button>",
                                      "<div role=group aria-label='What is your bicycle called?'><button "
                                      "type=button>Rocket</button><button type=button>Comet</button></div>"}) {
    open(fmt::format(R"(<div id=form><input aria-label="Full name"><button>➤</button></div><script>
      const [name, on] = form.children;
      on.onclick = () => {{ if (name.value) form.innerHTML = `{}`; }};</script>)",
                     asks));
    SCOPED_TRACE(asks);
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_FALSE(done->IsReady()) << json::write(filler->Fields);
    // The name was answered and must not be listed. The second question is, since the walk can't
    // go on without it and the profile has nothing for it.
    EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "What is your bicycle called?")));
  }
}

TEST_F(Steps, OfATalkAreSentLineByLine) {
  // The button of each line is called "Send", but it sends a line and not the application.
  // `children` is taken apart by position: the question is skipped, then come the line and its
  // button. After the third answer a single button is left, so `on` is undefined there, and this
  // is where the walk has to end.
  open(R"(<div id=form></div><script>
    const asks = ['What is your full name?', 'And your e-mail?', 'Your phone number?'];
    const ask = () => {
      form.innerHTML = asks.length ? `<p>${asks.shift()}</p><input><button aria-label=Send><svg></svg></button>` : '<button>Send my application</button>';
      const [, line, on] = form.children;
      if (on) on.onclick = () => line.value && ask();
    };
    ask();</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_EQ(filler->Fields.size(), 3u);
}

// Whatever its cards are made of. One of them says what a list shows that is still blank, and one begins like a button.
TEST_F(Steps, AreLedOnByCards) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  // The profile answers the first question alone, so the walk has to stop at the second one, where
  // it would have to choose for him.
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // The braces inside a card aren't filled in by C++: the page's script replaces them with a
  // choice whenever it draws. In the last kind just the inner span has the pointer, and in the
  // first the words lie in a paragraph within the button.
  for (const std::string_view card : {"<button type=button class=x><img alt='' src=data:,><p>{}</p></button>",
                                      "<div class=x><b>🔧</b><span>{}</span></div>", "<a href=# class=x>{}</a>",
                                      "<section><span class=x>{}</span></section>"}) {
    SCOPED_TRACE(card);
    // A click on a card notes its words and draws the next question after 250 ms. The way back is
    // the sole real button on the questions, so nothing but the cards leads on.
    open(text::replaceAll(
        R"html(<style>.x { cursor: pointer; display: inline-block; width: 150px }</style><main id=form></main><script>
      const asked = [["Haben Sie einen Führerschein?", ['Ja', 'Nein']], ['Was ist Ihnen wichtig?', ['Keine', 'Weiterbildung', 'Geld']]],
        said = [];
      const draw = () => {
        const [title, choices] = asked[said.length] || [];
        form.innerHTML = title ? `<h2>${title}</h2><div>${choices.map(one => `CARD`.replace('{}', one)).join('')}</div><button type=button>‹ Zurück</button>`
          : '<h2>Kontakt</h2><label>E-Mail <input></label><button type=button>Bewerbung absenden</button>';
        for (const one of form.querySelectorAll('.x')) one.onclick = event => { event.preventDefault(); said.push(one.textContent); setTimeout(draw, 250); };
      };
      draw();</script>)html",
        "CARD", card));
    auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_FALSE(done->IsReady());
    // The list has one entry, from the first question. "Weiterbildung" begins with the German word
    // on many Next buttons, and "Keine" reads like a list that is still blank. Had either been
    // clicked for that, there would be two.
    EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => said.length"), 1) << "nobody has chosen any of the others";
    ASSERT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Was ist Ihnen wichtig?")));
    EXPECT_EQ(filler->Unfilled()[0].Options.size(), 3u);
    // Stands for him choosing a card. The page isn't opened again, so the next walk begins where
    // this click leads.
    ASSERT_TRUE(run.Tab.Call<bool>(run.Life, "() => { form.querySelectorAll('.x')[1].click(); return true }"));
    done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    // The new walk has a new filler, so its records begin with the last step, and the answers
    // before it aren't among them.
    EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "ana@example.com")));
  }
}

// What was said last is the question, one line takes all answers that are written, and at the end it takes none.
TEST_F(Steps, OfATalkAreKnownByWhatWasSaidLast) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // What each question offers depends on how many are left after it was taken out. With 3 left it
  // is a line to write in, with 2 the replies Yes and No, with 1 a line again and with 0 the two
  // replies about sending. While there are replies the line is disabled. Old questions and his own
  // words stay in the log, so the text on the page keeps growing.
  open(
      R"html(<style>.log { height: 200px; overflow-y: auto } .log div { width: fit-content; border-radius: 12px; background: #eee }
      .log .his { background: #07c; color: #fff }</style><header>Mia <small>At the office</small></header><div id=form><div class=log></div>
      <p id=chips></p><form><input placeholder="Message"><button aria-label=Send><svg></svg></button></form></div><script>
    const asks = [['Hi! 👋', 'What is your full name?'], ['Do you have a driving licence?'], ['Where can we email you?'], ['Shall I send it?']];
    const [log, , line] = form.children, [field] = line.elements;
    const say = (text, kind) => log.insertAdjacentHTML('beforeend', `<div class="${kind}">${text}</div>`);
    const next = said => {
      if (said) say(said, 'his');
      const texts = asks.shift() || ['Received! We will call you.'];
      for (const text of texts) say(text, '');
      const choices = {2: ['Yes', 'No'], 0: ['Yes, send it', 'Start again']}[asks.length] || [];
      chips.innerHTML = choices.map(one => `<span style="cursor: pointer">${one}</span> `).join('');
      for (const one of chips.children) one.onclick = () => next(one.textContent);
      field.disabled = choices.length > 0;
      field.value = '';
    };
    line.onsubmit = event => { event.preventDefault(); if (field.value) next(field.value); };
    next();</script>)html");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady()) << json::write(filler->Fields);
  std::vector<std::string> told;
  // Puts label and value together, so that a right answer to a wrongly named question shows. The
  // greeting in front of the first question must not become its label.
  for (const auto& field : filler->Fields) told.push_back(field.Label + " " + field.Value);
  EXPECT_THAT(told, ElementsAre("What is your full name? Ana Maria Souza", "Do you have a driving licence? Yes",
                                "Where can we email you? ana@example.com"));
  // The last question is answered by a reply that sends everything. So the walk has to end at that
  // reply and not click it, although it begins with "Yes" like an ordinary answer.
  EXPECT_EQ(*ElementOf(run, submit.Fallback)->Call<std::string>(run.Life, "function () { return this.textContent }"),
            "Yes, send it");
}

// Each line and each reply goes to the site, which says what comes next.
TEST_F(Steps, OfATalkWithTheSiteAreHandedInOneByOne) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // These are the records that he is taken to have reviewed. They have the labels and values that
  // the walk will come upon, and the permit for the second round is made from them.
  const std::vector<store::FieldResult> shown{
      {.Label = "What is your full name?", .FieldType = "text", .Value = "Ana Maria Souza", .Intent = "full_name"},
      {.Label = "Do you have a driving licence?", .FieldType = "radio", .Value = "Yes", .Intent = "drivers_license"}};
  const forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = shown});
  // Prescribed twice, as each round loads the page once. `reply` goes on to the next question just
  // when the site's response was fine, so a request that is held back leaves the talk where it is.
  world->Server->prescribe(
      "/talk", Reply::html(R"html(<!doctype html><style>ul { height: 200px; overflow: auto } li { width: fit-content;
      border-radius: 12px; background: #eee } .his { margin-left: auto; background: #9cf }</style><h1>Cook</h1><div id=form><ul></ul>
      <p id=chips></p><form><input placeholder="Message"><button>➤</button></form></div><script>
    const asks = ['What is your full name?', 'Do you have a driving licence?', 'Shall I send it?'];
    const [log, , line] = form.children, [field] = line.elements, choices = [[], ['Yes', 'No'], ['Yes, send it', 'No']];
    const say = (text, kind) => log.insertAdjacentHTML('beforeend', `<li class="${kind}">${text}`);
    const next = () => {
      const replies = choices.shift();
      say(asks.shift(), '');
      chips.innerHTML = replies.map(one => `<button>${one}</button>`).join('');
      for (const one of chips.children) one.onclick = () => reply(one.textContent);
      field.disabled = replies.length > 0;
    };
    const reply = async text => {
      say(text, 'his');
      chips.innerHTML = field.value = '';
      if ((await fetch('/say', {method: 'POST', body: new URLSearchParams({text})})).ok) next();
    };
    line.onsubmit = event => { event.preventDefault(); reply(field.value); };
    next();</script>)html"),
      2);
  world->Server->prescribe("/say", Reply::json("{}"), 2);
  // The first round is a dry run without a permit, the second may hand in steps. The null pointer
  // is cast so that both entries of the list have the same type.
  for (const forms::Permit* const right : {static_cast<const forms::Permit*>(nullptr), &permit}) {
    guard(right);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/talk"));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    // In the dry run the first line is held back and the walk can't see further, which it notes in
    // a record of its own. With the permit it gets as far as the second question. The third one
    // asks whether to send, and makes no record.
    EXPECT_EQ(filler->Fields.back().Label, right ? "Do you have a driving licence?" : "The form's next steps");
    // The count goes on over both rounds: 0 after the dry run, then one for each of the two
    // answers. A third one would mean that the talk was sent.
    EXPECT_EQ(world->Server->count("/say"), right ? 2 : 0);
  }
  EXPECT_EQ(*ElementOf(run, submit.Fallback)->Call<std::string>(run.Life, "function () { return this.textContent }"),
            "Yes, send it");
}

TEST_F(Steps, MayBeSkipped) {
  // The profile has no answer to either question, so they stay blank. In the second page the
  // button to skip stands in the same group as the answers, where it could be taken for one of
  // them.
  for (const std::string_view asks :
       {"<p>What is your bicycle called?</p><input><button>➤</button>{}",
        "<p>Which pronouns should we use?</p><div role=group aria-label='Which pronouns should we use?'>"
        "<button type=button>She/her</button><button type=button>He/him</button>{}</div>"}) {
    open(fmt::format(R"(<div id=form>{}</div><script>skip.onclick = () => {{
      form.innerHTML = '<label>Email* <input></label><button>Submit application</button>'; }};</script>)",
                     text::replaceAll(asks, "{}", "<button type=button id=skip>Skip</button>")));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady()) << asks;
    // The skipped question keeps its record beside the one for the email, so it can still be seen
    // that it was asked.
    EXPECT_EQ(filler->Fields.size(), 2u) << json::write(filler->Fields);
  }
}

TEST_F(Steps, WhoseAnsweredQuestionLeavesItsButtonAlone) {
  // Nothing here has the id that the root selects, so the form's place has to be found by its
  // looks. As soon as the field loses the focus, it is replaced by its value and two buttons, one
  // of which would remove the answer. The walk then has a step without a question and has to leave
  // it by "OK".
  open(R"(<div id=stage><section><label>Full name* <input id=who></label></section></div><script>
    who.onblur = () => {
      stage.innerHTML = `<section><b>${who.value}</b> <button type=button title="Remove">×</button> <button id=on>OK</button></section>`;
      on.onclick = () => { stage.innerHTML = '<form><label>Email* <input></label><button>Submit application</button></form>'; };
    };</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  EXPECT_EQ(filler->Fields.size(), 2u);
}

// An old form comes back with its complaints on top, marked by nothing.
TEST_F(Steps, ThatComeBackTheSameSayWhy) {
  run.Clock = &Clock::system();  // the answers take their own time
  // With the permit the steps are really handed in, so the server gets them and can give the page
  // back.
  guard(&permitted);
  const std::string_view page =
      "<!doctype html>{}<form id=form method=post action=/step><label>Mobile* <input name=phone></label>"
      "<input type=submit value=Next></form>";
  world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", "")));
  // Two replies with the complaint, one for each time that the step is handed in. Like the page
  // itself, the complaint has no class or role, so it is found because it is new on a page that
  // was loaded again.
  for (int i = 0; i < 2; ++i)
    world->Server->prescribe("/step",
                             Reply::html(text::replaceAll(page, "{}", "<p>Mobile must contain digits only</p>")));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  // One request loads the page, one hands in the number as it stands in the profile, and one hands
  // it in written differently. When that is refused too, the walk must not try further.
  EXPECT_EQ(world->Server->count("/step"), 3) << "it was written in another way, once";
}

// Old sites put each question on a page of its own, and each answer on a button that sends it.
TEST_F(Steps, AreHandedInByAnAnswerThatIsAButton) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  const std::vector<store::FieldResult> shown{
      {.Label = "Do you have a driver's license?", .FieldType = "radio", .Value = "Yes", .Intent = "drivers_license"}};
  const forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = shown});
  // The two answers are submit buttons, so choosing one already hands in the step. The page is
  // prescribed twice, for the dry run and for the round with the permit, while the one after it is
  // needed just in the second.
  world->Server->prescribe(
      "/step",
      Reply::html(
          "<!doctype html><h1>Application</h1><form id=form method=post action=/next><h2>Do you have a driver's "
          "license?</h2><button name=a value=1>Yes</button><button name=a value=2>No</button></form>"),
      2);
  world->Server->prescribe("/next", Reply::html("<!doctype html><h1>Application</h1><form id=form method=post "
                                                "action=/send><label>Email <input></label><button>Submit "
                                                "application</button></form>"));
  for (const forms::Permit* const right : {static_cast<const forms::Permit*>(nullptr), &permit}) {
    guard(right);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_EQ(done->IsReady(), right != nullptr);
    EXPECT_EQ(filler->Fields[0].Value, "Yes");
    // Without the permit the click can't go through, so the walk ends with the record about steps
    // that it can't see. With it, the next page and its question are reached.
    EXPECT_EQ(filler->Fields.back().Label, right ? "Email" : "The form's next steps");
    EXPECT_EQ(world->Server->count("/next"), right ? 1 : 0);
  }
  // The body holds the name and value of the clicked button, which proves that the step was handed
  // in by "Yes" and not by the second button.
  EXPECT_EQ(world->Server->requests().back().Body, "a=1");
}

TEST_F(Steps, ThatTakeADayOnlyAsPeopleWriteItThere) {
  run.Clock = &Clock::system();
  const std::vector<store::FieldResult> shown{
      {.Label = "Date of birth", .FieldType = "text", .Value = "1974-05-09", .Intent = "date_of_birth"}};
  const forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = shown});
  guard(&permit);
  // The location decides how a day is written there: the day first, then the month, then the year.
  // The page itself gives no hint at the order, it only calls the day invalid.
  run.Applicant.Profile.Basics.Location = "Recife, Brazil";
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-09"}};
  const std::string_view page =
      "<!doctype html>{}<form id=form method=post action=/step><label>Date of birth* <input name=born></label>"
      "<input type=submit value=Next></form>";
  const std::string again = text::replaceAll(page, "{}", "<p>Date of birth is invalid</p>");
  // Three replies: the blank page, then the same one with the complaint for each of the two times
  // that it is handed in.
  for (const std::string& reply : {text::replaceAll(page, "{}", ""), again, again})
    world->Server->prescribe("/step", Reply::html(reply));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
  ASSERT_TRUE(walk({}));
  std::vector<std::string> sent;
  // Loading the page is a request too, so just those that hand something in are kept.
  for (const auto& request : world->Server->requests())
    if (request.Method == "POST") sent.push_back(request.Body);
  // The first try has the day as it stands in the profile. The second has it as it is written in
  // the country of his location, with each slash encoded as %2F in the body. Two entries also mean
  // that there was no third try.
  EXPECT_THAT(sent, testing::ElementsAre("born=1974-05-09", "born=09%2F05%2F1974")) << json::write(filler->Fields);
}

// A step that tells nothing comes back, too, and may have twins behind it.
TEST_F(Steps, ThatLeadNowhereEnd) {
  run.Clock = &Clock::system();
  guard(&permitted);
  // The number is how often the server is asked for the step, including the first load. With a
  // complaint that makes one try, since the question has no answer that could be corrected.
  // Without one it makes four, because a page that looks the same and says nothing might be a
  // further step, until the walk gives up.
  for (const auto& [says, most] :
       {std::pair("<span class=field-validation-error>Please answer this</span>", 2), std::pair("", 5)}) {
    SCOPED_TRACE(says);
    const std::string_view page =
        "<!doctype html><h1>More about you</h1><form id=form method=post action=/step><div><label "
        "for=a>Nickname</label>"
        "<input id=a name=a>{}</div><input type=submit value='Save and continue'></form>";
    // Without this the requests of the first round would still be counted in the second.
    world->Server->forget();
    world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", "")));
    // More replies than either round may use, so that it is the walk that ends the round and not a
    // server without an answer.
    world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", says)), 9);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
    const auto done = walk({});
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_EQ(world->Server->count("/step"), most);
    // Although the pages looked the same several times over, the question is listed a single time.
    EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Nickname")));
  }
}

TEST_F(Steps, EndAtTheButtonThatGivesTheEmployerTheApplicationAndNothingMore) {
  const std::string form = "<h1>Apply</h1><form id=form><label>Full name* <input name=name required></label>{}</form>";
  // In the first two pages both buttons send, but one of them also has his data saved or has him
  // join something. In the other two, one button merely saves a draft, and in the last the words
  // stand in two languages, with "save" and "send" in either half. The order on the page changes
  // too, so the first button isn't always right.
  for (const auto& [buttons, wanted] :
       {std::pair("<button>Apply and save my data</button><button>Apply without saving</button>",
                  "Apply without saving"),
        std::pair("<button>Submit application</button><button>Submit & join our network</button>",
                  "Submit application"),
        std::pair("<button>Save draft</button><button>Accept & Submit</button>", "Accept & Submit"),
        std::pair(
            "<button>Guardar borrador / Save draft</button><button>Enviar candidatura / Send application</button>",
            "Enviar candidatura / Send application")}) {
    open(text::replaceAll(form, "{}", buttons));
    const auto done = walk({});
    ASSERT_TRUE(done && done->IsReady()) << buttons;
    EXPECT_EQ(*ElementOf(run, submit.Fallback)->Call<std::string>(run.Life, "function () { return this.textContent }"),
              wanted);
  }
}

TEST_F(Steps, NeverLeadOnByTheButtonThatRefuses) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // The button that refuses stands first each time, and in the third pair it contains the very
  // word of the other one. So neither the order nor a search for "accept" can decide.
  for (const auto& [refuses, accepts] : {std::pair("Je refuse", "J'accepte"), std::pair("Ich lehne ab", "Akzeptieren"),
                                         std::pair("I do not accept", "I accept"), std::pair("Rifiuto", "Accetto")}) {
    // The second value stands in double quotes because one of the words has an apostrophe, which
    // would end a value in single quotes.
    open(
        fmt::format("<h1>Your data</h1><form id=form><p>We keep it for two years.</p><input type=button value='{}'>"
                    "<input type=button value=\"{}\"></form>",
                    refuses, accepts));
    forms::Filler form(run, {.Root = "#form"});
    // Asks for the way on directly, without a walk, so nothing but the choice among the buttons is
    // looked at.
    EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, accepts);
  }
}

TEST_F(Steps, LeadOnByTheButtonThatSaysSoInAnyLanguage) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // The button that is wanted comes last on each page, behind those that show, delete, save or
  // lead back. Some of the others share a word with it, such as the two that both begin with
  // "Apply".
  for (const auto& [others, on] :
       {std::pair("Förhandsgranska|Ta bort", "Vidare"), std::pair("Stamdata|Send|Gem og luk", "Videre til bilag"),
        std::pair("Solliciteer met LinkedIn|Terug naar vacature", "Solliciteer zonder account"),
        std::pair("Preferisco non rispondere", "Rispondi"), std::pair("Zapisz i wyślij później", "Gotowe, wysyłam!"),
        std::pair("Save for later", "Send it to Petra 🚀"),
        std::pair("Apply and save my details", "Apply without saving"),
        std::pair("Cambiar CV|Cancelar", "Usar este CV y seguir")}) {
    const std::string all = fmt::format("{}|{}", others, on);
    std::string buttons;
    for (const std::string_view words : text::split(all, "|"))
      buttons += fmt::format("<button type=button>{}</button>", words);
    open(fmt::format("<form id=form><label>Full name <input></label>{}</form>", buttons));
    forms::Filler form(run, {.Root = "#form"});
    (void)form.Discover();
    const StepControls found = WayOn(form, wizard, submit).Find();
    // Whether such words lead on or send can't be told from them alone, so the button may be found
    // as either. What matters is that it is the right one.
    EXPECT_EQ(found.Next.empty() ? found.SubmitText : found.NextText, on);
  }
}

TEST_F(Steps, LeaveOutAnAccountThatTheyOffer) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // Creating an account is the one real button here. What leads past it is a plain link, and in
  // the last case its words merely decline politely.
  for (const std::string_view way : {"Skip this step", "Continuar sem criar conta", "Nein, danke"}) {
    open(
        fmt::format("<h1>Create a password</h1><form id=form><label>Password <input type=password></label>"
                    "<button>Create account</button><a href=/3>{}</a></form>",
                    way));
    forms::Filler form(run, {.Root = "#form"});
    EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, way);
  }
  open("<form id=form><label>Password <input type=password></label><button>Create account</button></form>");
  forms::Filler form(run, {.Root = "#form"});
  // Without a link past it the account must not be taken as the way on. A walk by looks that finds
  // nothing that sends either then ends with the account wall, as a password field shows.
  EXPECT_EQ(WayOn(form, wizard, submit).Find().Next, "");
}

TEST_F(Steps, AreNotSentByWhatLiesBehindTheirDialog) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // Three ways to lay something over the page: a dialog element, a box that covers the window with
  // the form inside, and a cover with the form in a separate box after it. In the last one the
  // form isn't inside what hides the button.
  for (const std::string_view dialog : {"<dialog open>", "<div style='position:fixed;inset:0;background:#0008'><div>",
                                        "<div style='position:fixed;inset:0;background:#0008'></div><div "
                                        "style='position:fixed;top:9px;background:#fff'>"}) {
    SCOPED_TRACE(dialog);
    open(
        fmt::format("<button>Apply for this job</button>{}<form id=form><label>Email <input type=email></label>"
                    "<button type=button>→</button></form>",
                    dialog));
    forms::Filler form(run, {.Root = "#form"});
    const StepControls found = WayOn(form, wizard, submit).Find();
    // Joining both texts checks two things in one: the arrow was found, as whichever sort of
    // button, and nothing was found for the other sort. "Apply for this job" behind the dialog
    // would add its words.
    EXPECT_EQ(found.NextText + found.SubmitText, "→");
  }
}

// The rest may be drawn beside what was asked first, or take its place within the same form.
TEST_F(Steps, GoOnElsewhereOnTheirPage) {
  // The first page shows a second form as soon as the name is entered, while the first form stays
  // visible. The second has no button that leads on, just links that swap its parts. The third
  // replaces the questions by a preview with a hidden file field. In all three the final button
  // lies outside the element that the walk starts with.
  const std::string_view pages[] = {
      R"(<form id=asks><label>Full name <input onchange="rest.hidden = false"></label></form><form id=rest hidden
      onsubmit="return false"><h2>Application</h2><label>Email* <input type=email required></label><label>Phone* <input type=tel
      required></label><label>LinkedIn <input></label><button id=sends>Apply</button></form>)",
      R"(<a href="#asks">You</a><a href="#more" onclick="asks.hidden = true; more.hidden = false">Work</a><form onsubmit="return
      false"><div id=asks><label>Full name <input></label></div><div id=more hidden><label>Employer <input></label><button
      id=sends>Apply</button></div></form>)",
      R"(<form onsubmit="return false"><div id=asks><label>Full name <input></label><button type=button onclick="asks.hidden =
      true; answers.hidden = false">Preview</button></div><div id=answers hidden>Ana<input type=file hidden><button
      type=button>Change something</button><button id=sends>Send it off</button></div></form>)"};
  for (const std::string_view page : pages) {
    SCOPED_TRACE(page);
    open(page);
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = "#asks", .ByLooks = true});
    submit = {.Root = "#asks"};
    const auto done = WalkSteps(*filler, WizardSpec(), {}, submit)(false);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->IsReady());
    const auto sends = ElementOf(run, submit.Fallback);
    ASSERT_TRUE(sends);
    // The id is compared because the words differ between the pages, and the element may be found
    // just when its part shows.
    EXPECT_EQ(*sends->Attribute(run.Life, "id"), "sends");
  }
}

TEST_F(Steps, AreLeftByOKBesideArrows) {
  // All four buttons have the same background, so none stands out. The arrows point up and down,
  // which leads to no other step, and they come after "OK", so the last place in the form doesn't
  // make a button the way on either.
  open(
      R"(<style>button{background:#27425a}</style><main id=form><h1>Your portfolio</h1><input type=url><button type=button>OK</button>
    <div><button type=button>▲</button><button type=button>▼</button></div></main>)");
  const std::optional<WizardSpec> wizard = WizardSpec();
  forms::Filler form(run, {.Root = "#form"});
  EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, "OK");
}

// What a step shows may stand in the list of the steps' names.
TEST_F(Steps, AreSentByAButtonBelowTheirNames) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // This is what the last step shows. It is put inside the element that also holds the names of
  // the steps: once as a panel within the tab list, once in the last entry of the list. Leaving
  // out everything in such a list would leave out the button that sends.
  constexpr std::string_view ends =
      "<p>Ana Lima</p><div><button type=button>Back</button> <button type=button "
      "id=sends>Submit application</button></div>";
  for (const std::string_view page :
       {"<div id=form role=tablist><b role=tab tabindex=0>You</b><b role=tab tabindex=0>The job</b><b role=tab "
        "tabindex=0>Check</b><section role=tabpanel>{}</section></div>",
        "<ol id=form><li><button type=button>You</button><li><button type=button>The job</button><li><button "
        "type=button>Check</button>{}</ol>"}) {
    SCOPED_TRACE(page);
    open(text::replaceAll(page, "{}", ends));
    forms::Filler form(run, {.Root = "#form"});
    const auto found = ElementOf(run, WayOn(form, wizard, submit).Find().Submit);
    // The element is compared by its id, and it has to be found as the one that sends, not as one
    // that leads on.
    EXPECT_TRUE(found && *found->Attribute(run.Life, "id") == "sends");
  }
}

// By its sign, by what its picture is called, or else by its place.
TEST_F(Steps, AreLeftByTheArrowThatPointsOn) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  // The drawing is the same whatever name it gets, so its shape can't tell back from on. What is
  // filled in is an attribute with a name, or nothing at all.
  constexpr std::string_view picture = "<svg width=20 height=20 {}><path d='M9 6l6 6-6 6' stroke=#000 /></svg>";
  const auto drawn = [&](std::string_view name) { return text::replaceAll(picture, "{}", name); };
  // The pairs go from clear to unclear: a sign, the class of a picture, its data attribute, the
  // text that an icon font turns into an arrow, and finally two pictures without a name. For that
  // last pair the place is all that is left, and the second button leads on.
  const std::pair<std::string, std::string> arrows[] = {
      {"←", "→"},
      {drawn("class=icon-chevron-left"), drawn("class=icon-chevron-right")},
      {drawn("data-icon=arrowBack"), drawn("data-icon=arrowForward")},
      {"<i class=material-icons>arrow_back</i>", "<i class=material-icons>arrow_forward</i>"},
      {drawn(""), drawn("")}};
  for (const auto& [back, on] : arrows) {
    SCOPED_TRACE(on);
    open(
        fmt::format("<div id=form><h2>Your town?</h2><input><p><button type=button>{}</button> <button type=button "
                    "id=on>{}</button></p></div>",
                    back, on));
    forms::Filler form(run, {.Root = "#form"});
    const auto found = ElementOf(run, WayOn(form, wizard, submit).Find().Next);
    EXPECT_TRUE(found && *found->Attribute(run.Life, "id") == "on");
  }
  open("<div id=form><h2>Your town?</h2><input><button type=button>‹</button></div>");
  forms::Filler form(run, {.Root = "#form"});
  // A single button could be taken for the way on because there is no other, so it has to be ruled
  // out by its sign.
  EXPECT_EQ(WayOn(form, wizard, submit).Find().Next, "") << "it only leads back";
}

// The others stand beside it, and the page slides to them.
TEST_F(Steps, ThatStandBesideTheWindowAreNotThereYet) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // The strip is three windows wide and each section takes one. `go` moves it by one more window
  // with every call, within 0.2 s. All three questions are in the page from the beginning and none
  // is hidden by a style, so whether one shows depends on where it stands. The submit button of
  // the last section exists from the start as well.
  open(
      R"html(<style>#form { overflow: hidden } #all { display: flex; width: 300vw; transition: transform .2s } section { width: 100vw }
      span { cursor: pointer }</style><div id=form><div id=all><section><h2>Do you have a driver's license?</h2><p><span>Yes</span> <span>No</span></p>
      </section><section><h2>Your e-mail?</h2><input><button id=on type=button>Next</button></section><section><h2>Your phone number?</h2><input>
      <button type=button>Submit application</button></section></div></div><script>
    let at = 0;
    const go = () => { all.style.transform = `translateX(-${++at * 100}vw)`; };
    for (const one of document.querySelectorAll('span')) one.onclick = go;
    on.onclick = go;</script>)html");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  // One record for each section, in the order in which they slid into view. If the others had
  // counted at once, the walk would have ended at the first step.
  EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "Yes"),
                                          Field(&store::FieldResult::Value, "ana@example.com"),
                                          Field(&store::FieldResult::Value, "+55 11 98765-4321")))
      << json::write(filler->Fields);
}

// Whatever else such a page asks, and however it says how far each part is.
TEST_F(Steps, LeadFromAListToThePartThatIsntComplete) {
  // Added below the table so that a password and a button to create an account are on the page.
  // They belong to a form of their own and must not be offered as the way on.
  const std::string account =
      "<aside><form><label>Password <input type=password></label><button>Create account</button></form></aside>";
  const std::string table =
      "<table><tr><td>CV<td>✓ Complete<td>cv.pdf<tr><td>Education<td>{}<td><a "
      "href=/2>{}</a></table><form><button{}>Send "
      "application</button></form>" +
      account;
  const auto tableWith = [&](std::string_view state, std::string_view way, std::string_view off) {
    // The text is put together from two strings and so isn't known when the code is compiled, for
    // which fmt wants `runtime`. The three values are the state of the second part, the words of
    // its link, and an attribute that switches the final button off.
    return fmt::format(fmt::runtime(table), state, way, off);
  };
  // A state in words leads to the link or button of the same part. "4 of 4" counts as complete and
  // "0 of 3" doesn't, and there the part's own name is the first link. "Remove" must not be taken
  // for a way to complete a part. Percentages beside names lead nowhere. Where all is done, a
  // button that goes on is taken, and a filled one comes before a plain link to something else.
  const std::pair<std::string, std::string_view> pages[] = {
      {tableWith("Missing", "Complete now", " disabled"), "Complete now"},
      {tableWith("Missing", "Edit", " disabled"), "Edit"},
      {tableWith("✓ Complete", "Edit", ""), ""},
      {"<ul><li><a href=/1>Person</a> <a href=/1>Change</a> 4 of 4 answered<li><a href=/2>Work</a> <a "
       "href=/2>Start</a> "
       "0 of 3 answered</ul>",
       "Work"},
      {"<div><div><h3>Person</h3><p>Done</p><button>Open</button></div><div><h3>Work</h3><p>Needs attention</p><button>"
       "Remove</button><button>Fill in</button></div></div><button disabled>Submit</button>",
       "Fill in"},
      {"<p>Person: <b>done</b></p><p>Work: <b>missing</b></p><a href=/help>Help</a>",
       ""},  // no part has a way of its own
      {"<ul><li><a href=/1>Baker</a> <b>80%</b><li><a href=/2>Cook</a> <b>100%</b></ul>", ""},
      {"<p>Cook, Initech <a href=/1>Edit</a></p><form><button>Done with this part</button></form>",
       "Done with this part"},
      {"<p>Work: done</p><a class=btn href=/3>Proceed to sign & submit</a>", "Proceed to sign & submit"},
      {"<p>Work: done</p><a href=/4>Continue to our news</a> <a style='background:#070;padding:9px' href=/3>Continue "
       "to "
       "declaration</a>",
       "Continue to declaration"},
  };
  const std::optional<WizardSpec> wizard = WizardSpec();
  for (const auto& [page, way] : pages) {
    SCOPED_TRACE(page);
    open("<h1>Your application</h1>" + page);
    forms::Filler form(run, {.ByLooks = true});
    (void)form.Discover();
    // Blank for those pages where no part has a way that should be followed.
    EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, way);
  }
}

TEST_F(Steps, AreLeftByWhatOnlyLeadsToTheEnd) {
  // The button's words contain "Submit", but with "Proceed to" in front they name the last step,
  // which also stands in the list on top. The click keeps the same button and changes its words.
  // With "Accept" in place of "Proceed to" it is the one that sends.
  open(
      R"(<ol><li class="done">Person</li><li class="active">Attachments</li><li>Certify & Submit</li></ol><h1>Attachments</h1>
    <form id=form onsubmit="return false"><p id=asks><label>Resume <input type=file></label></p>
    <button id=on>Proceed to Certify & Submit</button></form><script>
    on.onclick = () => { asks.innerHTML = '<label>Email* <input></label>'; on.textContent = 'Accept & Submit'; };</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  // Step 2 proves that the first button was clicked. If the walk had taken it for the final one,
  // it would be ready as well, but at step 1.
  EXPECT_EQ(run.Step, 2);
}

TEST_F(Steps, ThatOnlyCertifyAreNoThanks) {
  // The walk looks for thanks just when it has a permit, so without this the words of the last
  // page would never be examined for them.
  guard(&permitted);
  // Each click replaces the whole content, the button included, so `go` has to bind the new button
  // again. It finds it by its id. Three entries are left after the first page, which makes four
  // steps, and the last three have no question.
  open(
      R"(<main id=page><h1>Preferences</h1><form onsubmit="return false"><label>Comments <input></label>
    <button id=on>Next</button></form></main><script>
    const left = ['<h1>Attachments</h1><p>None</p><button id=on>Next</button>',
      '<h1>Review</h1><p>Comments</p><button>Back</button> <button id=on>Proceed to Certify & Submit</button>',
      `<h1>Certify & Submit</h1><p>By clicking Accept & Submit, I certify that all statements made in this application are true
       and complete.</p><button>Back</button> <button id=on>Accept & Submit</button>`];
    const go = () => { if (left.length) page.innerHTML = left.shift(); on.onclick = go; };
    on.onclick = go;</script>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  // The last page speaks of the application in a solemn tone. Taken for thanks, that would end the
  // walk as already sent, and it wouldn't be ready.
  EXPECT_TRUE(done->IsReady());
  EXPECT_EQ(run.Step, 4) << json::write(filler->Fields);
}

TEST_F(Steps, AskForWhatAButtonThatStaysOffMayWaitFor) {
  open(
      "<form id=form><label>Full name <input></label><label>Shoe size <input></label><label>Hat size (optional) "
      "<input></label><button disabled>Send</button></form>");
  ASSERT_TRUE(walk());
  // Called here by hand, because the walk of a described site doesn't do it: it reports the
  // missing button instead. The page doesn't say why its button is off. The hat size is marked as
  // optional, so the blank shoe size is what may be missing.
  AskForMissing(*filler);
  EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
  // Some pages tell which one they miss.
  open(
      "<form id=form><label>Full name <input></label><label>Glove size <input class=ng-valid></label><label>Shoe size "
      "<input class=ng-invalid></label><button disabled>Send</button></form>");
  ASSERT_TRUE(walk());
  AskForMissing(*filler);
  // Two questions are blank, and neither is called optional. The classes on the inputs tell which
  // of them the page misses.
  EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
  // Others do so once somebody has left it blank.
  open(R"html(<form id=form><div><label>Full name <input></label></div><div><label>Glove size <input></label></div>
    <div id=shoes><label>Shoe size <input id=shoe></label></div><div><label>Belt size <input></label></div>
    <button disabled>Send</button></form><script>shoe.onblur = () => { if (!shoe.value) setTimeout(() =>
    shoes.insertAdjacentHTML('beforeend', '<p>Please tell us</p>')); };</script>)html");
  // The page complains about the shoe size just after that field was left blank. The fields before
  // and behind it are blank too but stay silent, so the answer can't be had by looking at the page
  // as it is.
  ASSERT_TRUE(walk());
  AskForMissing(*filler);
  EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
}

TEST_F(Steps, AreFilledInUnderANoticeAboutCookies) {
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // Some keep everybody from the page: they are answered, with the refusal.
  for (const std::string_view wall : {"", "inert", "aria-modal=true"}) {
    SCOPED_TRACE(wall);
    // The placeholders are numbered because the first value is used for the page and the other two
    // for the notice. The notice lies over the lower part of the window, and the question stands
    // below a box of one and a half windows, so it has to be scrolled to. A layer in the shadow
    // root covers the notice's own area and takes the pointer there.
    open(fmt::format(
        "<div id=page {0}><form id=form><div style='height:150vh'>Apply</div><fieldset><legend>Do you hold a valid "
        "driver's license? *</legend><label><input type=radio name=a value=1>Yes</label><label><input type=radio "
        "name=a "
        "value=2>No</label></fieldset><button>Submit application</button></form></div><div role=dialog {1} "
        "style='position:fixed;bottom:0;left:0;right:0;height:60vh;background:#fff'>We use {2}. <button "
        "onclick=\"window.chosen = 'all'\">Accept all</button><button onclick=\"window.chosen = 'none'; page.inert = "
        "false; "
        "this.parentElement.remove()\">Continue without accepting</button></div><script>"
        "document.querySelector('[role=dialog]').attachShadow({{mode: 'open'}}).innerHTML = "
        "'<p style=\"pointer-events:all;position:absolute;inset:0\"></p><slot></slot>'</script>",
        wall, wall == "inert" ? "" : wall, wall == "inert" ? "third-party tracking technologies" : "cookies"));
    ASSERT_TRUE(walk({}));
    EXPECT_THAT(filler->Unfilled(), testing::IsEmpty());
    // The choice is noted by the notice's own buttons. It stays blank where the notice was just in
    // the way, and is the refusal where it had to be answered. Accepting would show as "all".
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => window.chosen || ''"), wall.empty() ? "" : "none");
  }
  // What is to be agreed there is his to say.
  open(
      R"js(<form id=form><label>Full name <input></label><button>Submit application</button></form>
      <div role=dialog aria-modal=true>Our applicant tracking system keeps what you tell us. <button>Accept</button>
      <button onclick="window.chosen = 'none'">Decline</button></div>)js");
  (void)walk({});
  // The text has the word "tracking" and the dialog is modal, much like the notices above. But it
  // speaks of how his application is kept, so it must not be declined on his behalf either.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => window.chosen || ''"), "");
}

TEST_F(Steps, ThatDontGoOnEndADescribedFormOnly) {
  // The body of the click handler is blank, so the button can be clicked and nothing at all
  // happens: no change, no message, no request.
  open(steps(""));
  EXPECT_THAT(walk().error().text(),
              testing::EndsWith("the form doesn't go on after \"Full name\", though \"Next\" was clicked"));
  // For a site with a description this means that the description no longer fits, so beside the
  // error it is also reported as broken.
  EXPECT_THAT(broken, ElementsAre("step change: none"));
  open(steps(""));
  // Without a description there is nothing that the page could contradict. A Next that doesn't
  // lead on is then taken as the button that sends, and the walk is ready with it.
  const auto done = walk({});
  EXPECT_TRUE(done && done->IsReady()) << "the word may stand on the button that sends";
  EXPECT_FALSE(submit.Fallback.empty());
}

TEST_F(Steps, MaySaveOnlyWhatTheGuardLetsPass) {
  guard();
  // The second step is drawn just when the request succeeds. As the guard holds it back, the other
  // handler runs, does nothing, and the step stays.
  open(steps("fetch('/save', {method: 'POST'}).then(() => to('Two', 'Email'), () => 0)"));
  const auto done = walk();
  ASSERT_FALSE(done);
  // The error has its own kind, apart from that of a form that doesn't go on, and names the step
  // and the request. So it can be seen what would have to be let through.
  EXPECT_TRUE(done.error().is(adapters::ErrStepBlocked));
  EXPECT_THAT(done.error().text(), HasSubstr("(step 1: POST http://employer.test/save)"));

  // A site that counts clicks goes on all the same.
  open(steps("fetch('/count', {method: 'POST'}).catch(() => 0); setTimeout(() => to('Two', 'Email', 'Submit'), 300)"));
  // Here the page draws the next step after 300 ms whether or not its request succeeds. It is held
  // back all the same, as the count shows, but a held back request must not end a walk that goes
  // on.
  const auto counted = walk();
  ASSERT_TRUE(counted) << counted.error().text();
  EXPECT_TRUE(counted->IsReady());
  EXPECT_EQ(world->Server->count("/count"), 0);
}

// A form in which every button submits; the page shows the next step by itself.
constexpr std::string_view submitting = R"(<h1>Apply</h1><form id=form><div id=step><h2>One</h2>
    <label>Full name* <input name=name required></label></div>
    <span>Referral code <input name=code><button type=button onclick="document.title = 'code'">Apply</button></span>
    <button id=next>Next</button></form><p class=error>Cookies are off</p>
  <script>
    form.onsubmit = event => {
      if (event.defaultPrevented) return;
      event.preventDefault();
      if (next.textContent !== 'Next') return fetch('/send', {method: 'POST'});
      step.innerHTML = '<h2>Two</h2><label>Email* <input name=email required></label>';
      next.textContent = 'Submit application';
    };
  </script>)";

// The form's handler draws the second step at the first submit and would send at the next one, so
// the same event has two meanings. It does nothing if the event was already prevented, so
// preventing it too early would keep the step from going on. The line about cookies was there from
// the start and is thus no answer to the click.
TEST_F(Steps, ThatSubmitTheFormAreWalkedWithoutSendingIt) {
  guard();
  open(submitting);
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(run.Step, 2);
  EXPECT_TRUE(done->IsReady());
  // The field for the code gets a record as well, so the list isn't compared as a whole.
  EXPECT_THAT(filler->Fields, Contains(Field(&store::FieldResult::Value, "ana@example.com")));
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "") << "a code's button sends nothing else";
  // It is the same button that led on from the first step, with other words by now. The one beside
  // the code also says "Apply", but it belongs to that field.
  const auto final = *ElementOf(run, submit.Fallback);
  EXPECT_EQ(*final.Attribute(run.Life, "id"), "next");
  EXPECT_EQ(world->Server->count("/send"), 0);
}

// Where each answer leads on by itself, the last one sends them all.
TEST_F(Steps, EndWithTheAnswerThatSends) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}, {.Key = "over_18", .Text = "Yes"}};
  // A click on an answer waits 200 ms and then goes on, or sends if it was the last question. The
  // Submit button has no handler and is never needed. The radio buttons get their name from the
  // number of questions left, a2 and then a1, so the two questions don't share a group.
  const std::string page = R"html(<h1>Application</h1><form id=form onsubmit="return false"><h2 id=q></h2><p id=all></p>
    <button type=button id=send>Submit</button></form><script>
    const asked = ['Do you have a driver\'s license?', 'Are you over 18?'];
    const draw = () => {
      q.textContent = asked[0];
      all.innerHTML = ['Yes', 'No'].map(a => `<label><input type=radio name="a${asked.length}" value=${a}>${a}</label>`).join('');
      for (const one of all.querySelectorAll('input')) one.onclick = () => setTimeout(() => {
        if (asked.length > 1) { asked.shift(); draw(); } else fetch('/send', {method: 'POST', body: one.value}).catch(() => 0);
      }, 200);
    };
    draw();</script>)html";
  guard();
  open(page);
  const auto dry = walk({});
  ASSERT_TRUE(dry) << dry.error().text();
  // The first answer leads on by itself, so the walk knows that answers do so here. At the second
  // one the page tries to send, which the guard holds back. With both known, `step` ends at that
  // answer instead of the Submit button that is also there.
  EXPECT_TRUE(dry->IsReady());
  EXPECT_EQ(submit.FallbackSaid, "Yes") << "the review names it";

  std::vector<store::FieldResult> reviewed = filler->Fields;
  // Adds what a review would show beside the answers: the words of the button that sends, which
  // here are those of the last answer.
  reviewed.push_back({.Label = "The button that sends it", .FieldType = "note", .Value = "Yes"});
  const forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = reviewed});
  guard(&permit);
  open(page);
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->IsReady());
  // Both questions have their records, although the second answer wasn't clicked this time.
  EXPECT_EQ(filler->Fields.size(), 2u);
  EXPECT_THAT(run.Guard->Blocked(), IsEmpty()) << "nobody has clicked it yet";
  // The button noted as the last one must be the answer and not the button that says "Submit".
  // That one does nothing on this page.
  EXPECT_EQ(
      *run.Tab.Call<bool>(run.Life, "id => document.querySelector(`[data-ql-id=\"${id}\"]`)?.textContent !== 'Submit'",
                          submit.Fallback),
      true);
}

TEST_F(Steps, ThatOnlyTheSiteCanShowAreNamed) {
  // Without a permit nothing may be handed in, so whatever the site would show after that can't be
  // known.
  guard();
  open(
      R"(<form id=form method=post action=/two><label>Full name* <input name=name></label><button>Save and continue</button></form>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  // The walk ends with a record that says so, and it needs a review, so the gap can't be
  // overlooked.
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps");
  EXPECT_TRUE(filler->Fields.back().NeedsReview);
  EXPECT_EQ(world->Server->count("/two"), 0);

  // So is the rest of a form that opens once the site has checked the address.
  open(R"html(<form id=form><label>E-mail <input name=mail></label><button type=button
    onclick="fetch('/check', {method: 'POST', body: form.mail.value}).catch(() => 0)">Continue</button></form>)html");
  const auto checked = walk({});
  ASSERT_TRUE(checked) << checked.error().text();
  // The address is recorded as usual and followed by the note. The button called "Continue" was
  // tried, but its check never reached the site.
  EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "ana@example.com"),
                                          Field(&store::FieldResult::Label, "The form's next steps")));
  EXPECT_EQ(world->Server->count("/check"), 0);

  // And one that goes on by an answer which is only told when it is sent.
  run.Applicant.Profile.Answers = {{.Key = "pronouns", .Text = "She/her"}};
  open(
      R"(<div id=form><p>Which pronouns should we use?</p><div role=group aria-label="Which pronouns should we use?"><button
    type=button>She/her</button><button type=button>He/him</button></div></div>)");
  // The buttons have no handler, so choosing one changes nothing that could be seen and causes no
  // request either. There is no other button on the page. All the walk can tell is that more may
  // follow.
  const auto chosen = walk({});
  ASSERT_TRUE(chosen) << chosen.error().text();
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps") << json::write(filler->Fields);

  // And one that is over with an answer, which its page sends by itself.
  open(R"html(<div id=form><p>Your e-mail?</p><input><button type=button id=on>➤</button></div><script>
    on.onclick = () => { form.textContent = '…'; fetch('/answers', {method: 'POST'}).catch(() => 0); };</script>)html");
  // The click wipes the whole form and then tries to send. Afterwards there is neither a question
  // nor a button, and the request that was held back is the sign that more was to come.
  const auto last = walk({});
  ASSERT_TRUE(last) << last.error().text();
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps") << json::write(filler->Fields);
  EXPECT_EQ(world->Server->count("/answers"), 0);

  // And one that shows only to whom has given his résumé.
  open(R"html(<button>Apply now</button><div id=form><h2>Upload your resume</h2><input type=file
    onchange="fetch('/upload', {method: 'POST', body: new FormData()}).catch(() => 0)"></div>)html");
  // Choosing the file causes the request. The button "Apply now" stands outside the form and would
  // begin the application again, so it must not count as the one that sends, and the walk isn't
  // ready.
  const auto begun = walk({});
  ASSERT_TRUE(begun) << begun.error().text();
  EXPECT_FALSE(begun->IsReady());
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps");
  EXPECT_EQ(filler->Fields.back().ErrAbout, "0") << "they may show in the same step";
  EXPECT_EQ(world->Server->count("/upload"), 0);
}

TEST_F(Steps, NeverTakeTheFinalButtonForTheNextOne) {
  // Each button has another reason to be refused or not. The first has harmless words but lies
  // within the element named as final. The second lies outside it, and its words in capitals match
  // the pattern in small letters. The third is neither, and must pass.
  open("<div id=send><button id=a>Go</button></div><button id=b>SEND</button><button id=c>On</button>");
  const auto refused = [&](std::string_view selector) {
    const auto button = *run.Tab.Find(run.Life, selector);
    // The selectors and the patterns are separate lists, and either is enough for a refusal. Both
    // give an error of their own, so it can be told which one has matched.
    const auto done = RefuseFinalAsNext(run, *button, {"#send"}, {"", "^send$"});
    return done ? "" : done.error().text();
  };
  EXPECT_EQ(refused("#a"), "apply: final submission control cannot be used as a step action");
  EXPECT_EQ(refused("#b"), "apply: final submission text cannot be used as a step action");
  EXPECT_EQ(refused("#c"), "");
}

}  // namespace
}  // namespace quillon::apply
