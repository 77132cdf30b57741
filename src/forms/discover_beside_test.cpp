// What a form says beside a question: whether it must be answered, and how.
#include "base/text.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

// A name close to a field beats a wider one, unless it just repeats words of the wider one. "Date"
// adds nothing to "Earliest start date", so the wider question is kept. "First name" and "Last
// name" say more than "Your name", so they replace it. The outer labels point to an id that no
// element has, so the browser ties them to nothing and their place on the page has to tell whom
// they name.
TEST_F(Discovers, WhatOnlyRepeatsAPartOfTheQuestionBelowAField) {
  // The expected lines read as kind, then label, then a star if an answer is required, then the
  // options in square brackets with an exclamation mark behind the chosen one. A select without a
  // selected option starts at its first, hence "+351!". The list of codes keeps its own name
  // "Code", and the number beside it takes "Mobile" from the paragraph, not its placeholder.
  EXPECT_THAT(
      read(
          R"(<form><ul><li><label for=none>Earliest start date</label><div><input id=d><label for=d>Date</label></div>
    <li><label for=none>Your name</label><div><input id=f><label for=f>First name</label><input id=l><label for=l>Last name</label></div>
    <li><p>Mobile</p><select aria-label=Code><option>+351<option>+34</select> <input type=tel placeholder=9XXXXXXXX></ul></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Earliest start date", "text: First name", "text: Last name", "select: Code [+351!, +34]",
                  "text: Mobile"));
}

// What the browser's own marks tell alone holds for no list or calendar that the page has drawn.
TEST_F(Discovers, WhatNoMarkOfTheBrowserCanStandOn) {
  (void)read(
      R"(<form><label>Name <input required></label><label>Website <input></label><label>Start <input readonly class=datepicker></label></form>)",
      {.Root = "form", .ByLooks = true});
  // The checks below index into the controls that the last read has left behind, so a wrong count
  // has to end the test here.
  ASSERT_EQ(controls.size(), 3u);
  // "Website" is a plain input that the browser could enforce. As "Name" carries the required
  // attribute, the missing one tells something here: the field may stay blank.
  EXPECT_FALSE(controls[1].Unmarked);
  // The start date is readonly, and browsers don't enforce the required attribute on readonly
  // inputs. Its absence therefore says nothing, and the field has to be reported as one whose need
  // is unknown rather than as optional.
  EXPECT_TRUE(controls[2].Unmarked);
}

// The star is a bare text node in the cell, outside the label element, so the text of the label
// alone would miss it. It must count for the label right before it and not leak to the next row:
// "Suffix" stands between two starred rows and stays free.
TEST_F(Discovers, AStarThatStandsLooseBehindALabel) {
  // A loose star shows up once in the expected text, as the sign that an answer is required. Where
  // the star is part of the question's own words, it shows up twice, as in "Last* *" further
  // below.
  EXPECT_THAT(
      read("<form><table><tr><td><label for=a>Title</label> *<td><select id=a><option>Ms<option>Mr</select><tr><td>"
           "<label for=b>Suffix</label><td><input id=b><tr><td><label for=c>Town</label> *<td><input "
           "id=c></table></form>",
           {.ByLooks = true}),
      ElementsAre("select: Title * [Ms!, Mr]", "text: Suffix", "text: Town *"));
}

// Not every house has an addition to its number.
TEST_F(Discovers, APartThatManyLackMayStayBlankUnderTheStarOfTheWhole) {
  // One cell asks for two things and the next cell has two unnamed inputs, so the question is
  // split at "en" and its halves are dealt out in order. The star over the whole then holds for
  // "Huisnummer", "Postcode" and "plaats", but not for "toevoeging". Applying it to both halves
  // alike would demand an answer that many people don't have.
  EXPECT_THAT(read("<form><table><tr><td>Huisnummer en toevoeging *<td><input> <input><tr><td>Postcode en plaats *"
                   "<td><input> <input></table></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Huisnummer *", "text: toevoeging", "text: Postcode *", "text: plaats *"));
}

// Form builders write the parts of an answer, or how it is given, in small words below its fields.
TEST_F(Discovers, SmallWordsBelowAFieldExplainItsQuestion) {
  // The label of a line has no "for" and encloses no field, so the browser ties it to nothing.
  // That it belongs to the fields in the div behind it can be told from the layout alone.
  const auto line = [](std::string_view question, std::string_view fields) {
    return fmt::format("<li><label>{}</label><div>{}</div></li>", question, fields);
  };
  // To the browser, these small words are the true label of the input, as they share its id. What
  // tells them apart from a question is their look: a block of 12px below the field. The ids must
  // differ within one page, or two labels would point to the same input.
  const auto part = [](std::string_view id, std::string_view words) {
    return fmt::format(
        "<span style='display: inline-block'><input id={0}><label for={0} style='display: block; font-size: "
        "12px'>{1}</label></span>",
        id, words);
  };
  // The same markup is understood in three ways. Below "Name" and "Adresse" the small words name
  // separate parts, so they become the questions. Below "E-Mail" they are a sample address and are
  // dropped. Below the question about pay they say how to answer, so they are added to it in
  // brackets. The star of "Name" reaches the first and last name but not "Titel", and "Adresse"
  // has no star to pass on.
  EXPECT_THAT(read(fmt::format("<form><ul>{}{}{}{}</ul></form>",
                               line("Name<b>*</b>", part("t", "Titel") + part("f", "Vorname") + part("l", "Nachname")),
                               line("E-Mail<b>*</b>", part("e", "beispiel@beispiel.at")),
                               line("Was möchten Sie verdienen?<b>*</b>", part("p", "brutto im Monat")),
                               line("Adresse", part("s", "Straße") + part("o", "Ort"))),
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Titel", "text: Vorname *", "text: Nachname *", "text: E-Mail * *",
                          "text: Was möchten Sie verdienen? (brutto im Monat) * *", "text: Straße", "text: Ort"));
}

// The hint stands nearer to the choices than the legend does, so taking the nearest text above
// them would ask the wrong question.
TEST_F(Discovers, TheQuestionAndNotTheHintBelowIt) {
  // Neither the hint nor a star may appear in the expected line: the hint is left out of the
  // label, and nothing on this page marks a question as required or optional.
  EXPECT_THAT(read(R"(<form><fieldset><legend>Have you been convicted of theft?</legend><p>It doesn't rule you out.</p>
      <div><label><input type=radio name=a>Yes</label><label><input type=radio name=a>No</label></div></fieldset></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("radio: Have you been convicted of theft? [Yes, No]"));
}

// A page like a document: each line is a block among all others.
TEST_F(Discovers, AQuestionWithAStarOverTheBlockThatExplainsIt) {
  // Question, explanation and field lie in three sibling blocks with nothing that ties them
  // together. The search upwards from the field has to pass the explanation and go on to the
  // heading. It must also stop there, or the second field could pick up words of the first
  // question. The star sits in the heading, so it stays in the label and also makes the answer
  // required.
  EXPECT_THAT(
      read(
          R"(<form><div><h3>What's your name?<span>*</span></h3></div><div><p>As on your passport</p></div><div><input></div>
      <div><h3>Why us?<span>*</span></h3></div><div><p>A few sentences are fine.</p></div><div><textarea></textarea></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: What's your name? * *", "textarea: Why us? * *"));
}

// A star counts for the question whose words it follows, and not for whatever field happens to
// come next. The page has three stars, and just the first of them belongs to a question.
TEST_F(Discovers, WhoseStarItIs) {
  // The radio group is named by an aria-label without a star, while the paragraph above has the
  // same words with one, so the visible text decides and the question is required. The star behind
  // "Terms of use" belongs to that paragraph, and the checkbox after it says aria-required=false,
  // so it stays free. "Fold" and "More *" are buttons that work the page: they must not turn up as
  // a question with two choices.
  EXPECT_THAT(
      read(
          R"(<form><p>Have you worked for us? *</p><div role=radiogroup aria-label="Have you worked for us?"><label><input type=radio
      name=before>Yes</label><label><input type=radio name=before>No</label></div><p>Terms of use * <a href=/terms>Read them</a></p>
      <div role=checkbox aria-required=false tabindex=0><input type=checkbox> <span>Also consider me for other positions in the group</span></div>
      <div role=button aria-expanded=true tabindex=0><button>Fold</button> <button>More *</button></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre(
          "radio: Have you worked for us? * * [Yes, No]",
          "checkbox: Also consider me for other positions in the group [Also consider me for other positions in the "
          "group]"));
}

// A star over a group is handed down to its fields only as far as the group leaves open which of
// them it means. Parts that many people lack are spared, and a star on a field of the group takes
// precedence over that of the group.
TEST_F(Discovers, WhatAStarOverSeveralFieldsIsSaidOf) {
  // Four groups, four outcomes. "Address" passes its star to the street and the ZIP code but not
  // to the second address line. "First* / M.I." is split at the slash, and the star stays with the
  // half it follows. Under "Emergencia *" the phone has a star of its own, so the mail address
  // stays free. Under "Mitteilungen *" there are two separate checkboxes, and neither becomes
  // required, as the star doesn't tell which one is meant.
  EXPECT_THAT(
      read(
          R"(<form><ul><li><label>Address<span>*</span></label><div><span><input id=a><label for=a>Street Address</label></span>
      <span><input id=b><label for=b>Address Line 2</label></span><span><input id=c><label for=c>ZIP Code</label></span></div></li>
      <li><table><tr><td>Last* <td><input><td>First* / M.I. <td><input> <input maxlength=1></table></li>
      <li><fieldset><legend>Emergencia *</legend><label>Teléfono * <input></label><label>Correo <input></label></fieldset></li>
      <li><fieldset><legend>Mitteilungen *</legend><label><input type=checkbox> Datenschutz gelesen</label><label><input type=checkbox> Newsletter</label></fieldset></li></ul></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Street Address *", "text: Address Line 2", "text: ZIP Code *", "text: Last* *",
                  "text: First *", "text: M.I.", "text: Teléfono * *", "text: Correo",
                  "checkbox: Datenschutz gelesen [Datenschutz gelesen]", "checkbox: Newsletter [Newsletter]"));
}

// This covers needUnmarked. One optional mark sets MarksFree, and as long as no answer is marked
// as required, the remaining questions become required. Left out are files, lone checkboxes and
// questions whose heading names a survey on equality or diversity, unless an option under that
// heading lets one decline.
TEST_F(Discovers, WhatMustBeAnsweredWhereOnlyTheRestIsMarked) {
  // "Middle name (optional)" switches the rule on, so "First name" becomes required. "Send me
  // news" is a lone checkbox and stays free. "Gender" stands under "Equal opportunities", which
  // matches the survey pattern, and offers no way to decline, so it stays free too. "Religion"
  // stands under "Equality monitoring", which matches as well, but its "Prefer not to say" shows
  // that the form wants an answer, so it is required.
  EXPECT_THAT(
      read(
          R"(<form><h2>About you</h2><p><label>First name <input></label></p><p><label>Middle name (optional) <input></label></p>
      <p><label><input type=checkbox> Send me news</label></p><h2>Equal opportunities</h2><p><label>Gender <select><option>F<option>M</select></label></p>
      <h2>Equality monitoring</h2><p><label>Religion <select><option>None<option>Prefer not to say</select></label></p></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: First name *", "text: Middle name (optional)", "checkbox: Send me news [Send me news]",
                  "select: Gender [F!, M]", "select: Religion * [None!, Prefer not to say]"));
  // The mark may stand outside the label. Here it is a span between the label and the input: it
  // frees "County", is kept out of its label, and still makes "Town" required.
  EXPECT_THAT(
      read("<form><p><label for=a>Town</label><input id=a></p><p><label for=b>County</label> <span>(optional)</span>"
           "<input id=b></p></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Town *", "text: County"));
  // The rule has to work for marks in other languages too. In this form the mark is inside the
  // label, so it stays part of the question's text.
  EXPECT_THAT(
      read(
          "<form><p><label>Achternaam <input></label></p><p><label>Functie (niet verplicht) <input></label></p></form>",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Achternaam *", "text: Functie (niet verplicht)"));
}

// What stands together on the screen belongs together, whatever the page calls it.
TEST_F(Discovers, WhatAPersonReadsBesideIt) {
  // For inputs that a page hides behind a drawn box or button. They are transparent and one pixel
  // large but still take part in the layout, unlike those with display:none, so they can neither
  // be ignored nor be taken for what a person sees.
  const std::string_view away = "style='position:absolute;opacity:0;width:1px;height:1px'";
  // For texts meant for screen readers. They are clipped to one pixel but not transparent, so a
  // check of opacity alone would take them for visible words and mix them into a question.
  const std::string_view unread = "style='position:absolute;overflow:hidden;width:1px;height:1px'";
  const std::pair<std::string, std::string_view> cases[] = {
      // Boxes and buttons that each have a name of their own.
      {"<div><label>Your English?</label><div><div><input name=1 id=1 type=checkbox><label for=1>Basic</label></div>"
       "<div><input name=2 id=2 type=checkbox><label for=2>Native</label></div></div></div>",
       "checkbox: Your English? [Basic, Native]"},
      {"<div><label>Which tools do you know?</label><span><label><input type=hidden name=a value=0><input "
       "type=checkbox "
       "name=a value=1> Git</label></span><span><label><input type=hidden name=b value=0><input type=checkbox name=b "
       "value=1> Vim</label></span></div>",
       "checkbox: Which tools do you know? [Git, Vim]"},
      {"<div><label>Worked here?</label><div><div><input name=y id=1 type=radio><label for=1>Yes</label></div><div>"
       "<input name=n id=2 type=radio><label for=2>No</label></div></div></div>",
       "radio: Worked here? [Yes, No]"},
      {"<fieldset><legend>Datenschutz</legend><div><input name=a id=1 type=checkbox><label for=1>Ich bin mit der "
       "Verarbeitung einverstanden</label></div><div><input name=b id=2 type=checkbox><label for=2>Auch für andere "
       "Stellen</label></div></fieldset>",
       "checkbox: Ich bin mit der Verarbeitung einverstanden [Ich bin mit der Verarbeitung einverstanden]; checkbox: "
       "Auch für andere Stellen [Auch für andere Stellen]"},
      {"<div><label>Do you agree with these terms?</label><div><div><input name=1 id=1 type=checkbox><label for=1>Yes, "
       "I "
       "agree</label></div><div><input name=2 id=2 type=checkbox><label for=2>No, I don't "
       "agree</label></div></div></div>",
       "checkbox: Do you agree with these terms? [Yes, I agree, No, I don't agree]"},
      {"<fieldset><legend>Zgody</legend><div><input name=a id=1 type=checkbox><label for=1>Wyrażam zgodę na "
       "rekrutację</label></div><div><input name=b id=2 type=checkbox><label for=2>Wyrażam zgodę na "
       "kontakt</label></div></fieldset>",
       "checkbox: Wyrażam zgodę na rekrutację [Wyrażam zgodę na rekrutację]; checkbox: Wyrażam zgodę na kontakt "
       "[Wyrażam zgodę na kontakt]"},
      {"<fieldset><legend>Erklärungen</legend><div><input name=a id=1 type=checkbox><label for=1>Ich erkläre, dass das "
       "wahr ist</label></div><div><input name=b id=2 type=checkbox><label for=2>Ich bestätige den "
       "Erhalt</label></div></fieldset>",
       "checkbox: Ich erkläre, dass das wahr ist [Ich erkläre, dass das wahr ist]; checkbox: Ich bestätige den Erhalt "
       "[Ich bestätige den Erhalt]"},
      {"<h3>Consents</h3><div><div><input name=a id=1 type=checkbox><label for=1>I accept the policy of "
       "privacy</label></div><div><input name=b id=2 type=checkbox><label for=2>I agree to get "
       "news</label></div></div>",
       "checkbox: I accept the policy of privacy [I accept the policy of privacy]; checkbox: I agree to get news [I "
       "agree "
       "to get news]"},
      {"<fieldset><legend>Declarations</legend><p><input type=checkbox name=a id=a><label for=a>I meet the "
       "requirements of "
       "the notice. *</label></p><p><input type=checkbox name=b id=b><label for=b>All that I have said here is true. "
       "*</label></p></fieldset>",
       "checkbox: I meet the requirements of the notice. * [I meet the requirements of the notice.]; checkbox: All "
       "that I "
       "have said here is true. * [All that I have said here is true.]"},
      {"<fieldset><legend>Declarations</legend><div><div><input type=checkbox AWAY></div><div></div><span>All that I "
       "have "
       "said here is true. *</span></div><div><div><input type=checkbox AWAY></div><div></div><span>You may write to "
       "me by "
       "e-mail.</span></div></fieldset>",
       "checkbox: All that I have said here is true. * [All that I have said here is true.]; checkbox: You may write "
       "to me "
       "by e-mail. [You may write to me by e-mail.]"},
      {"<label><input type=checkbox>I accept the <a href=/p>terms</a> (<a href=/q>here</a>).</label>",
       "checkbox: I accept the terms (here). [I accept the terms (here).]"},
      // What nobody sees carries the value of the two buttons.
      {"<div>May you work here? *</div><div><button type=button>Yes</button><button type=button>No</button><input "
       "type=checkbox AWAY></div>",
       "buttons: May you work here? * * [Yes, No]"},
      {"<div><label for=may>May you work here? *</label><div><button type=button>Yes</button><button "
       "type=button>No</button>"
       "<input type=checkbox id=may AWAY></div></div>",
       "buttons: May you work here? * * [Yes, No]"},
      {"<div><div>Tools</div><div><span role=button tabindex=0>Git</span><span role=button tabindex=0>Vim</span><input "
       "role=combobox></div></div>",
       "combobox: Tools"},
      {"<style>i{display:inline-block;width:16px;height:16px;border:1px solid}</style><div><span "
       "style='cursor:pointer'><i></i><input type=checkbox AWAY>I accept the <a href='/p'>policy</a></span></div>"
       "<div><div>Name</div><input></div>",
       "checkbox: I accept the policy [I accept the policy]; text: Name"},
      {"<label id=l>Start</label> <button type=button aria-labelledby=l>Pick a date</button>", "text: Start"},
      {"<label id=l>Start date</label> <button type=button aria-labelledby=l>Pick month</button>", "text: Start date"},
      {"<div><div><label>Level</label><div tabindex=0 aria-haspopup=listbox>Choose one</div></div></div><div><input "
       "aria-label=Pay></div>",
       "combobox: Level; text: Pay"},
      // Stars and words beside the question.
      {"<div><div class=required>Privacy</div><div><input type=checkbox><span>We may keep what you write here to "
       "consider "
       "you.</span></div></div><div><div>Name</div><input></div>",
       "checkbox: We may keep what you write here to consider you. * [We may keep what you write here to consider "
       "you.]; text: Name"},
      {"<div><span><b>*</b></span><span><span id=l>Travel?</span></span><fieldset role=radiogroup "
       "aria-labelledby=l><div "
       "role=radio aria-labelledby='l a'><span id=a>YES</span></div><div role=radio aria-labelledby='l b'><span "
       "id=b>NO</span></div></fieldset></div>",
       "buttons: Travel? * [YES, NO]"},
      {"<div><label for=a>Phone</label><em>(required)</em></div><div><input id=a></div>", "text: Phone *"},
      {"<div><label>Phone</label><div><input id=a><label for=a>Please enter a valid phone number.</label></div></div>",
       "text: Phone"},
      {"<h3><span>City</span><span class=required hidden>*</span></h3><input>", "text: City"},
      // Places for files.
      {"<div><div UNREAD>Total 0 file selected</div><div><b>Résumé</b></div><div><label><input type=file AWAY><button "
       "type=button>Drop or select (.pdf)</button></label></div></div>",
       "file: Résumé"},
      {"<div role=group aria-labelledby=g><div id=g>Certificate<span>*</span></div><div><button type=button>Add "
       "file</button><input type=file hidden aria-label='Upload Certificate'></div></div>",
       "file: Certificate * *"},
      {"<label for=f>(Required) Upload your CV</label><div><div><input type=file id=f AWAY><span>My "
       "Computer</span></div>"
       "<button type=button>Google Drive</button><button type=button>Dropbox</button></div>",
       "file: (Required) Upload your CV *"},
      {"<a href='#'>Upload Resume</a><div><h3>Name</h3><input></div><div><input type=file AWAY></div>",
       "file: Upload Resume; text: Name"},
      {"<h3 id=h>Add Resume*</h3><div><button type=button aria-haspopup=true aria-labelledby=h>Select</button></div>",
       "file: Add Resume* *"},
      // What belongs to the answer names no question.
      {"<div><label>Pretensão salarial *</label><div><span>R$</span><input placeholder='0,00'></div></div>",
       "text: Pretensão salarial * *"},
      {"<table><tr><td colspan=3>POSITION<tr><td>M.I.<br><input><td>Desired pay (per hour)<br>$ <input><td>Town<br>"
       "<input></table>",
       "text: M.I.; text: Desired pay (per hour); text: Town"},
      {"<h3>LinkedIn</h3><div><input type=url placeholder='https://'></div><h3>Town</h3><div><input placeholder='e.g. "
       "Porto'></div><h3>Blog</h3>",
       "text: LinkedIn; text: Town"},
      // Words that are drawn over a field, whatever their place in the page's source.
      {"<div style='position:relative'><input style='height:40px'><i style='position:absolute;left:4px;top:4px'>First "
       "name</i></div>",
       "text: First name"},
      {"<div style='display:flex;flex-direction:column-reverse'><input><div>City</div></div>", "text: City"},
      {"<table><tr><td>First name</td><td>Last name</td></tr><tr><td><input></td><td><input></td></tr></table>",
       "text: First name; text: Last name"},
      {"<div>Street</div><div><input><p>Without the number</p></div>", "text: Street"},
      // What the page draws from elements of its own.
      {"<label for=s>State</label><div><button type=button id=s aria-haspopup=true>–Select–</button></div>",
       "combobox: State"},
      {"<span id=c>Country</span><div role=button tabindex=0 aria-haspopup=true aria-labelledby='c v'><div id=v>United "
       "States</div></div>",
       "combobox: Country"},
      {"<div>Allowed?</div><x-select><div tabindex=0>Select...</div></x-select>", "combobox: Allowed?"},
      {"<style>i{display:inline-block;width:16px;height:16px;border:1px solid}</style><div><i></i> <span>I agree to "
       "the "
       "terms</span></div><div><div>Name</div><input></div>",
       "checkbox: I agree to the terms [I agree to the terms]; text: Name"},
      {"<div><p>We keep your data for a year.</p><p>You may withdraw.</p><label><input type=checkbox>I "
       "agree</label></div>"
       "<div><div>Name</div><input></div>",
       "checkbox: We keep your data for a year. You may withdraw. [I agree]; text: Name"},
      {"<div>Start</div><div><input type=number placeholder=MM><input type=number placeholder=YYYY></div>",
       "text: Start"},
      {"<div>Code</div><input role=combobox aria-label=Search>", "combobox: Code"},
      {"<div>Country</div><div class=choices><select style='position:absolute;opacity:0'><option value=''>Choose a "
       "country<option>Ireland</select><div role=combobox tabindex=0 aria-label='Choose a country'>Choose a "
       "country</div></div>",
       "select: Country [Ireland]"},
      {"<div><div style='font-size:30px'>Where do you live?</div><div>Choose your country</div><div><input><ul "
       "role=listbox><li role=option>Ireland</ul></div></div>",
       "combobox: Where do you live?"},
      // What lies closed in an element is named by what stands around that.
      {"<label><x-box><template shadowrootmode=open><input type=checkbox></template></x-box> I agree to the "
       "terms</label>"
       "<div><div>Name</div><input></div>",
       "checkbox: I agree to the terms [I agree to the terms]; text: Name"},
      {"<div style='position:relative'><label for=t style='position:absolute;left:4px;top:8px'>City</label><div "
       "style='opacity:0'><input id=t style='height:40px'></div></div>",
       "text: City"},
      // An element and the field in it are one question.
      {"<div>Country</div><x-drop><x-button role=combobox tabindex=0 style='cursor:pointer'><span>-None-</span>"
       "</x-button></x-drop>",
       "combobox: Country"},
      {"<div>Country</div><div style='cursor:pointer'><div role=combobox tabindex=0>-None-</div></div>",
       "combobox: Country"},
      {"<label for=c>Country</label><div><span id=c role=combobox tabindex=0>Choose</span><div role=button "
       "aria-label='dropdown trigger' aria-haspopup=listbox>&#9662;</div></div>",
       "combobox: Country"},
      // What stands in a field is no part of its question.
      {"<b id=q>Arbitration</b><button type=button role=combobox aria-labelledby='q v'><i id=v>Select an "
       "option</i></button>",
       "combobox: Arbitration"},
      {"<b id=q>Arbitration</b><button type=button role=combobox aria-labelledby='v q'><i id=v>I agree</i></button>",
       "combobox: Arbitration"},
      // What was chosen in a list isn't offered once more.
      {"<label for=s>Skills</label><div><div><span style='cursor:pointer'>Go</span><span "
       "style='cursor:pointer'>Java</span>"
       "</div><input id=s role=combobox></div>",
       "combobox: Skills"},
      {"<label for=y>Years</label><div><input id=y type=number><div><button type=button aria-label=More></button>"
       "<button type=button aria-label=Less></button></div></div>",
       "text: Years"},
      {"<label>Degree <button type=button aria-haspopup=dialog></button></label>", "combobox: Degree"},
      // What the page names like its fields is a question, and what is already a field's is no other one.
      {"<label for=n>Name</label><input id=n><div><b id=q>Shifts you're open to</b><div aria-labelledby=q><div><span "
       "tabindex=0 style='cursor:pointer'><svg role=img></svg>Early</span><span tabindex=0 style='cursor:pointer'><svg "
       "role=img></svg>Late</span></div></div></div>",
       "text: Name; buttons: Shifts you're open to [Early, Late]"},
      {"<b class=ask id=n>Name</b><input aria-labelledby=n><div><b class=ask>Contract</b><div><button "
       "type=button>Fixed</button><button type=button>Open</button></div></div>",
       "text: Name; buttons: Contract [Fixed, Open]"},
      {"<div><label for=t>Letter</label><div><button type=button>Write</button><button type=button>Preview</button>"
       "</div><textarea id=t></textarea></div>",
       "textarea: Letter"},
      // Nor do the tools of a text ask anything.
      {"<b>Town</b><input><div><b>Letter</b><div role=toolbar><button type=button aria-label=bold></button><button "
       "type=button "
       "aria-label=italic></button><select><option>Large</select></div><div contenteditable=true "
       "style='height:90px'></div></div>",
       "text: Town; textarea: Letter"},
      {"<div><label>Letter *</label><div role=toolbar><button type=button><b>B</b></button><button type=button><i>I</i>"
       "</button></div><div><div contenteditable=true style='height:90px'></div></div></div>",
       "textarea: Letter * *"},
      // Whatever their bar is called.
      {"<div><p id=w>Why you? *</p><div><div><button type=button aria-label=Bold></button><button type=button "
       "aria-label=Italic></button></div><div><div contenteditable=true aria-label='Rich text' "
       "style='height:90px'></div></div></div></div>",
       "textarea: Why you? * *"},
      // But choices before a text with a question of its own are some.
      {"<div><b>Pace? *</b><div><button type=button>Slow</button><button type=button>Fast</button></div><div "
       "contenteditable=true aria-label='Why so?' style='height:90px'></div></div>",
       "buttons: Pace? * * [Slow, Fast]; textarea: Why so?"},
      {"<div><b>Pace? *</b><div role=toolbar><button type=button>Slow</button><button type=button>Fast</button></div>"
       "<b>Why?</b><textarea></textarea></div>",
       "buttons: Pace? * * [Slow, Fast]; textarea: Why?"},
      {"<div><b>Can you drive?</b><div role=toolbar><button type=button>Yes</button><button "
       "type=button>No</button></div>"
       "<textarea placeholder='Which licence?'></textarea></div>",
       "buttons: Can you drive? [Yes, No]; textarea: Can you drive?"},
      // A question may be tied to the first of its choices.
      {"<div><label for=e>Experience?</label><div><label><input id=e name=e type=radio>Yes</label><label><input id=e "
       "name=e type=radio>No</label></div></div>",
       "radio: Experience? [Yes, No]"},
      {"<div><label for=e>Experience?</label><div><input id=e name=e type=radio><label for=e>Yes</label><input id=f "
       "name=e type=radio><label for=f>No</label></div></div>",
       "radio: Experience? [Yes, No]"},
      {"<div><label for=e>Experience?</label><div><input id=e name=e type=radio> Yes <input name=e type=radio> "
       "No</div></div>",
       "radio: Experience? [Yes, No]"},
      {"<div><label for=e>Tools?</label><div><label><input id=e name=e type=checkbox>Saw</label><label><input name=e "
       "type=checkbox>Axe</label></div></div>",
       "checkbox: Tools? [Saw, Axe]"},
      {"<div><label for=e>Tools</label><div role=group aria-label=Tools><input id=e type=checkbox><label for=e>I own a "
       "saw</label></div></div>",
       "checkbox: Tools [I own a saw]"},
      // What was chosen in a list stands in its frame.
      {"<b>Languages</b><div><i UNREAD>2 tokens</i><div><div role=listbox><i role=option>Malay</i> <i "
       "role=option>Thai</i></div></div><input role=combobox aria-label=Languages></div>",
       "combobox: Languages"},
      // Screen readers may be told the answer as a name.
      {"<label for=c>County</label><div><input id=c role=combobox aria-labelledby=s><i UNREAD id=s>Clare</i></div>",
       "combobox: County"},
      // Many a page gives an id twice.
      {"<div><b id=q>Town</b><input aria-labelledby=q></div><div><b id=q>Street</b><input aria-labelledby=q></div>",
       "text: Town; text: Street"},
      // Consent is given to each thing apart.
      {"<b>Privacy</b><div><div><button type=button role=checkbox id=r></button><label for=r>I have read the "
       "notice</label></div><div><button type=button role=checkbox id=n></button><label for=n>Send me "
       "news</label></div></div>",
       "checkbox: I have read the notice [I have read the notice]; checkbox: Send me news [Send me news]"},
      // What names a field to screen readers alone stands on the page as well, with its star and its number.
      {"<div>6 → Your tools?*</div><p>As many as you like</p><div role=group aria-label='Your tools?'><div "
       "role=checkbox>"
       "<b>A</b> Hammer</div><div role=checkbox><b>B</b> Saw</div></div>",
       "checkbox: Your tools? * [Hammer, Saw]"},
      {"<p>Worked here?</p><div><div role=radio>Yes<i UNREAD>Invalid entry</i></div><div role=radio>No<i "
       "UNREAD>Invalid "
       "entry</i></div></div>",
       "buttons: Worked here? [Yes, No]"},
      {"<div>Size?</div><label><input type=radio name=s>A Level</label><label><input type=radio name=s>O Level</label>",
       "radio: Size? [A Level, O Level]"},
  };
  // Each case loads a page of its own, so cases can use the same ids and names as others and their
  // order doesn't matter.
  for (const auto& [html, wanted] : cases) {
    // The two words in capitals stand for the styles above. They are replaced wherever they occur,
    // so the visible text of a case must not contain them in capitals.
    const std::string form = text::replaceAll(text::replaceAll(html, "AWAY", away), "UNREAD", unread);
    // A failed case doesn't end the loop, so one run shows everything that a change has broken.
    // The page is printed as it stands in the table, with the short words in place of the styles,
    // so it can be searched for there.
    EXPECT_EQ(text::join(read("<form>" + form + "</form>", {.Root = "form", .ByLooks = true}), "; "), wanted) << html;
  }
}

// Words such as "Required" or "Optional" are taken out of the question and kept as a fact about
// it. The hard part is to leave the same words alone where they are part of what is asked.
TEST_F(Discovers, QuestionsWithoutTheMarksAroundThem) {
  // "Hours (required)" has its mark in brackets and loses it, but in "Visa required" the word
  // belongs to the question, so it stays and demands nothing. "Class (B)" shows that brackets
  // alone make no mark. In the table the mark follows without a space, so joining the texts first
  // would give "birthRequired". "Photo link" is marked as optional, yet "Visa required" and "Class
  // (B)" stay free: with other answers marked as required, needUnmarked leaves the rest as it is.
  EXPECT_THAT(
      read(
          R"(<form><table><tr><th>Date of birth<span>Required</span><td><input><tr><th>Photo link<span>Optional</span><td><input></table>
      <label for=a>Title <span>(Required)</span></label><select id=a><option>Ms<option>Mr</select>
      <fieldset><legend><em>obligatorio</em> Turno</legend><label><input type=radio name=t>Día</label><label><input type=radio name=t>Noche</label></fieldset>
      <p><label>Visa required <input></label></p><p><label>Hours (required)<input></label></p><p><label>Class (B) <input></label></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Date of birth *", "text: Photo link", "select: Title * [Ms!, Mr]",
                  "radio: Turno * [Día, Noche]", "text: Visa required", "text: Hours *", "text: Class (B)"));
  // Nor how many answers it takes, how much is written, what is wrong with one, and where one reads more.
  EXPECT_THAT(
      read(
          R"(<form><fieldset><legend>Vagter <small>Sæt gerne flere krydser</small></legend><label><input type=checkbox>Dag</label><label><input type=checkbox>Nat</label></fieldset>
      <p><label for=a>Om deg</label><b>Påkrevd</b><textarea id=a></textarea></p><p><label for=b>Teksten <i>Skal udfyldes</i> <i>0/500</i></label><input id=b></p>
      <p><label>E-mail <input><span class=not-valid>Adresse invalide</span></label></p>
      <p><label><input type=checkbox> Jag samtycker till lagring * <a href=/a>Läs mer</a></label></p>
      <div><h4>Największy sukces <span>*</span></h4><textarea aria-label="Twoja odpowiedź"></textarea></div></form>)",
          {.ByLooks = true}),
      ElementsAre("checkbox: Vagter [Dag, Nat]", "textarea: Om deg *", "text: Teksten *", "text: E-mail",
                  "checkbox: Jag samtycker till lagring * * [Jag samtycker till lagring * Läs mer]",
                  "textarea: Największy sukces * *"));
}

// After a refused answer, pages write the complaint into or next to the label. If it became part
// of the label, the same question would read differently before and after the refusal and could
// not be recognized again.
TEST_F(Discovers, QuestionsWithoutWhatIsWrongWithTheirAnswers) {
  // The class of an element can't decide this alone. The complaint about the file lies within the
  // label, and the one about the policy beside it, and both are dropped. But "Town" is a label
  // that has the class "error" itself: it is the real name of its field, and dropping it would
  // leave the input without a question.
  EXPECT_THAT(
      read(
          R"(<form><p><label>Papers<br><span><input type=file><span class=not-valid>Formatet støttes ikke</span></span></label></p>
    <div class=has-error><input type=checkbox id=a><label for=a>Jag godkänner policyn</label><div class=error>Du måste godkänna den</div></div>
    <div class=has-error><label class=error for=b>Town</label><input id=b></div></form>)",
          {.ByLooks = true}),
      ElementsAre("file: Papers", "checkbox: Jag godkänner policyn [Jag godkänner policyn]", "text: Town"));
}

// A field may point to its hint and to its complaint with the same aria-describedby. The hint is
// worth keeping as help, while the complaint tells about the last answer and not about what is
// asked.
TEST_F(Discovers, AComplaintIsNoPartOfItsQuestion) {
  // Both texts are plain spans without a class, so the id is what tells them apart here. The
  // endings are in English, Dutch and Norwegian, joined with a hyphen or an underscore.
  for (const char* const name : {"notice-error", "notice-fout", "notice_feil"}) {
    // The name is filled in twice, as the id of the complaint and in the list that the input
    // refers to. If the two differed, the complaint would not be tied to the field and the test
    // would prove nothing.
    open(fmt::format(
        "<form><label for=notice>Notice period</label><input id=notice aria-invalid=true aria-describedby='weeks "
        "{0}'><span id=weeks>In weeks</span><span id={0}>Please fill this in</span></form>",
        name));
    // The filler is made anew for each page, so its state holds no refusals or answers from the
    // round before that could change what is read.
    Filler filler(run, {.ByLooks = true});
    // This calls Discover directly and looks at the controls themselves, since the lines that the
    // other tests compare don't show the help of a question.
    const auto found = filler.Discover().value();
    // A wrong count ends the whole test, not just this round, so the remaining names would not be
    // tried.
    ASSERT_EQ(found.size(), 1u);
    // The comparison is exact: it fails if the complaint is added to the hint, and also if the
    // hint is lost together with the complaint.
    EXPECT_EQ(found[0].Help, "In weeks") << name;
  }
}

// An amount can't be answered without knowing what it is counted in, and often that is said just
// by the text around the input. Currency, scale and period can stand on either side of it.
TEST_F(Discovers, TheUnitThatStandsBesideAField) {
  // What stands before and after the field is joined with one space, so "$" and "/hr" give "$
  // /hr", and an empty side adds no space. The last case guards the other direction: "Optional"
  // stands in the same place but is a mark and no unit, so nothing may be reported.
  for (const auto& [before, after, unit] :
       {std::tuple("₹", "Lakhs per annum", "₹ Lakhs per annum"), std::tuple("", "TEUR", "TEUR"),
        std::tuple("$", "/hr", "$ /hr"), std::tuple("", "k", "k"), std::tuple("", "Optional", "")}) {
    (void)read(
        fmt::format("<form><label>Name <input></label><div><label for=a>Expected pay</label><div>{} <input id=a> {}"
                    "</div></div></form>",
                    before, after),
        {.Root = "form", .ByLooks = true});
    // The field for the name comes first, so the pay is the second control, and the count has to
    // be right before it is looked at.
    ASSERT_EQ(controls.size(), 2u);
    // The unit is kept apart from the label and the help, so the question itself reads the same
    // with and without it.
    EXPECT_EQ(controls[1].Affix, unit);
  }
}

// Help is looked for in the text around a field, and there the neighbours' texts are just as near.
// These pages check where that search has to stop.
TEST_F(Discovers, NoLabelOfAnotherFieldAsItsHelp) {
  // Both paragraphs share one div, so from the first field "Title there" is simply a text that
  // follows below it. It must not be taken for an explanation of "Last company".
  read("<form><div><p><label>Last company <input></label></p><p><label>Title there <input></label></p></div></form>",
       {.Root = "form", .ByLooks = true});
  // The lines that read returns don't show the help, so it is checked on the controls. The label
  // is printed to tell which field has picked up a foreign text.
  for (const Control& control : controls) EXPECT_EQ(control.Help, "") << control.Label;
  // Nor what asks for a file that only a button takes.
  read(R"(<form><section><label for=a>Full name *</label><input id=a><label for=b>Email *</label><input id=b>
      <p>Résumé *</p><div>Drop your file here</div></section><button>Next</button></form>)",
       {.Root = "form", .ByLooks = true});
  // This page has no input for a file, so no control claims "Résumé *" and "Drop your file here".
  // They stand right below the email field and would become its help if texts without an owner
  // went to the nearest field.
  for (const Control& control : controls) EXPECT_EQ(control.Help, "") << control.Label;
  // Nor the hint of the one beside it in its row.
  read(
      "<form><div><div><label for=a>Available from</label><input id=a><p class=hint>DD.MM.YYYY</p></div><div><label "
      "for=b>Expected salary (gross, a year)</label><input id=b></div></div></form>",
      {.Root = "form", .ByLooks = true});
  // Both fields are needed for the checks below: the one that owns the hint and the one that might
  // wrongly take it.
  ASSERT_EQ(controls.size(), 2u);
  // The hint lies in the same inner div as the date, and that binds it more closely than the
  // common row does.
  EXPECT_EQ(controls[0].Help, "DD.MM.YYYY");
  // The salary must not inherit the format of a date from the cell beside it, as the help says how
  // an answer is to be written.
  EXPECT_EQ(controls[1].Help, "");
  // How a date is written may stand there in any element.
  read(
      "<form><div><label for=a>Start</label><input id=a><div>YYYY-MM-DD</div></div><div><label for=b>Pay</label>"
      "<input id=b></div></form>",
      {.Root = "form", .ByLooks = true});
  // There is no class "hint" on this page, so the text has to be recognized by its form: a pattern
  // of years, months and days explains the field above it even in a bare div.
  EXPECT_EQ(controls[0].Help, "YYYY-MM-DD");
  // The pattern also stands right before the label of the pay, so a search upwards from there
  // would come across it.
  EXPECT_EQ(controls[1].Help, "");
  // Or in the other one's question.
  read(
      "<form><table><tr><td>E-mail<td><input><td>Available "
      "from<br><small>(MM/DD/YYYY)</small><td><input></table></form>",
      {.Root = "form", .ByLooks = true});
  // In the source, the pattern follows closely on the input for the mail address, but it lies in
  // the cell that asks for the date. A text within another field's question is no help for this
  // one, even if it looks like the format of an answer.
  EXPECT_EQ(controls[0].Help, "");
}

// Forms that show one question at a time put a button below the input and a note on which key does
// the same. Both tell how to go on and not how to answer.
TEST_F(Discovers, NoWordsOfTheButtonThatConfirmsAnAnswer) {
  // The page has no form element and the call gives no root, so the section has to be read as it
  // is. The useful hint stands above the input and the note about the key below it, both as small
  // paragraphs.
  read(
      "<section><div id=q>¿Qué salario esperas?</div><p>Bruto, al año</p><input aria-labelledby=q><p><button>Aceptar"
      "</button> <small>presiona <b>Intro ↵</b></small></p></section>",
      {.ByLooks = true});
  // The button must not be counted as a control of its own, and the help below is read from the
  // first one.
  ASSERT_EQ(controls.size(), 1u);
  // "Bruto, al año" changes which amount is right, so it has to survive in full, with nothing of
  // "Aceptar" or "presiona Intro" added to it.
  EXPECT_EQ(controls[0].Help, "Bruto, al año");
}

// Here the label of the whole group points to the first field, which thereby has two labels: that
// of the group and its own. Taken literally, the star would hold for the street alone and the city
// would count as optional.
TEST_F(Discovers, WhatAStarOverSeveralFieldsMeansWhenItsLabelIsTheFirstOnes) {
  // The nearer label wins as the name, so the first field is "Street address" and not "Current
  // address". The star is still read as that of the group: it reaches the city, spares the second
  // address line, and ends with the list item, so "Nickname" stays free.
  EXPECT_THAT(
      read(
          R"(<form><ul><li><label for=a>Current address *</label><div><div><input id=a><label for=a>Street address</label></div>
      <div><input id=b><label for=b>Street address line 2</label></div><div><input id=c><label for=c>City</label></div></div></li>
      <li><label for=d>Nickname</label><div><input id=d></div></li></ul></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Street address *", "text: Street address line 2", "text: City *", "text: Nickname"));
}

}  // namespace
}  // namespace quillon::forms
