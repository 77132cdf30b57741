// Which questions a form asks, and by which words.
#include "base/text.h"
#include "browser/page_script.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

TEST_F(Discovers, OnlyWhatAPersonWouldFillIn) {
  // Fields are left out by their type, as disabled or readonly, as hidden from sight or from
  // screen readers, below data-ql-skip or outside the root. A readonly one is kept where it is a
  // combobox, since one chooses there and doesn't write. In the select, the entry without a value,
  // "Select…" and the disabled "Rome" are no choices.
  EXPECT_THAT(
      read(
          R"(<form><input type=hidden name=a><input type=password><input type=submit><input type=image><input type=reset>
      <input disabled><input readonly><fieldset disabled><input></fieldset><input style="display:none">
      <div aria-hidden=true><input></div><div data-ql-skip><input><input type=radio></div>
      <div class=PhoneInput><input class=search><input type=tel aria-label=Phone></div>
      <div style="position:absolute;left:-9999px"><label>Leave this blank<input name=website></label></div>
      <input readonly role=combobox aria-label=Team>
      <label>Place<select><option value="">Select one</option><option>Select…</option><option>Berlin</option>
        <option disabled>Rome</option><option selected>Bern  City</option></select></label></form><input aria-label=Outside>)",
          {.Root = "form"}),
      ElementsAre("text: Phone", "combobox: Team", "select: Place [Berlin, Bern City!]"));
  // The two spaces in "Bern  City" become one in Value as in the list, so the value can be found
  // among the choices.
  EXPECT_EQ(controls[2].Value, "Bern City");
}

// The legend asks neither question. If it were taken for one, both groups would have the same
// words and the same choices.
TEST_F(Discovers, EachQuestionByTheWordsBeforeItBelowALegendOfSeveral) {
  EXPECT_THAT(
      read(
          R"(<form><fieldset><legend>Two short questions</legend><p>Do you smoke?</p><label><input type=radio name=a>Yes</label>
    <label><input type=radio name=a>No</label><p>Do you sing?</p><label><input type=radio name=b>Yes</label><label><input type=radio name=b>No</label>
    </fieldset></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("radio: Do you smoke? [Yes, No]", "radio: Do you sing? [Yes, No]"));
}

// What screen readers are told of a field may be how it is used, or what it holds.
TEST_F(Discovers, AQuestionByWhatAPersonReadsOfIt) {
  // None of these labels is tied to its field, so the place alone connects them. "Selected
  // English, Polish." tells a value and "Select a date." a use, so the label asks instead.
  // "Begins" and "Ends" do name what is wanted and go before "Shift". The country and the number
  // are two controls, both asked by "Phone".
  EXPECT_THAT(
      read(R"(<div><span><label>Phone</label></span><div><div><b>🇬🇧</b><input role=combobox aria-haspopup=listbox
      aria-label="Selected United Kingdom. Select country"></div><input inputmode=tel aria-label="Please enter a phone number without the code."></div>
    <span><label>First day</label></span><div><input aria-label="Select a date." placeholder="dd/mm/yyyy"></div>
    <span><label>Languages</label></span><div><input role=combobox aria-label="Selected English, Polish."></div>
    <label>Shift</label><input aria-label="Begins"> – <input aria-label="Ends"></div>)",
           {.ByLooks = true}),
      ElementsAre("combobox: Phone", "text: Phone", "text: First day", "combobox: Languages", "text: Begins",
                  "text: Ends"));
}

// What stands in the talk itself is asked by the line before it, whenever that was said.
TEST_F(Discovers, WhatATalkAsksByItsLastLine) {
  // The styles make the talk: a part that scrolls, with lines that have a background and are as
  // wide as their words. The question is the last line without its time, and neither "Hello!" nor
  // "Type here" belongs to it.
  EXPECT_THAT(
      read(
          R"(<style>main{height:300px;overflow-y:auto} p{width:fit-content;border-radius:9px;background:#eee}</style><main>
    <p>Hello!<small> 12:01</small></p><p>What is your name?<small> 12:02</small></p><form><input placeholder="Type here"><button>➤</button></form></main>)",
          {.ByLooks = true}),
      ElementsAre("text: What is your name?"));
  // The line before the question is not handed on as help either. In the next read two lines are
  // joined, and they begin behind his own "Fine".
  EXPECT_EQ(controls[0].Help, "");
  // Where he is to agree he reads all that was said to it.
  EXPECT_THAT(
      read(
          R"(<style>main{height:300px;overflow-y:auto} p{width:fit-content;border-radius:9px;background:#eee} .his{background:#9cf}</style><main>
    <p>How are you?</p><p class=his>Fine</p><p>We keep your answers for two years.</p><p>Do you agree?</p></main><div><button type=button>Yes</button>
    <button type=button>No</button></div>)",
          {.ByLooks = true}),
      ElementsAre("buttons: We keep your answers for two years. Do you agree? [Yes, No]"));
}

TEST_F(Discovers, TwoFieldsByWhatTheyAskForAndNotByHowThatIsWritten) {
  // Slashes mean three things here. Between "From" and "To" one parts two questions, in "(mo/yr)"
  // it is how a date is written, and in "(first / last)" the brackets hold the questions
  // themselves, so "Name" gives way to them.
  EXPECT_THAT(
      read(
          R"(<form><table><tr><td>From / To (mo/yr):<td><input> / <input><tr><td>Name (first / last)<td><input> <input></table></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: From", "text: To", "text: first", "text: last"));
}

TEST_F(Discovers, AFieldAllOverWhichItsOwnLabelLies) {
  // Both fields are covered by something with a white ground. "Town" is the label of its field and
  // a click on it leads there, so the field counts. "Welcome" is not tied to the field below it,
  // which is left out although it has a name.
  EXPECT_THAT(
      read(R"(<style>div{position:relative;width:200px;height:40px} label,b{position:absolute;left:0;top:0;width:200px;
    height:24px;background:#fff} input{width:190px}</style><form><input aria-label=Name>
    <div><input id=t><label for=t>Town</label></div><div><input id=w aria-label=Website><b>Welcome</b></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "text: Town"));
}

// An editor stands in place of a field that nobody sees, and shows some words until one writes.
TEST_F(Discovers, TheQuestionOfAnEditor) {
  // The editor has neither a role nor a name. With a height of 80 pixels it is expected as a
  // textarea.
  const std::string editor = "<div contenteditable=true style='height: 80px'></div>";
  // The first editor gets "Why us?" from the label of the hidden textarea, and the two must give
  // one control. What lies over an editor in .blank must not win over its question. The braces of
  // the style are doubled because the page goes through fmt::format.
  EXPECT_THAT(
      read(
          fmt::format(
              R"(<style>.box {{position: relative; width: 300px}} .blank {{position: absolute; top: 10px}}</style><form><label>Name <input></label>
      <label for=w>Why us?</label><textarea id=w hidden></textarea><div class=box><div><div class=blank>A few sentences will do</div>{0}</div></div>
      <p>What are you proud of?</p><div class=box><div class=blank>Take your time</div>{0}</div></form>)",
              editor),
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "textarea: Why us?", "textarea: What are you proud of?"));
}

// What its library calls its parts may mean anything, and a handle beside some words is no box to tick.
TEST_F(Discovers, WhatAFieldIsByItsLooksAndWhatItSaysOfItself) {
  // Three fields stand in a box of the same class, any-widget-picker, yet they are a number, a
  // combobox and a day. The combobox holds two inputs and still counts once. The bar with the
  // handle gets a star though nothing beside it asks for one, while aria-required on the news box
  // adds none.
  EXPECT_THAT(read(R"(<style>.handle {position: absolute; width: 16px; height: 16px; border: 1px solid}</style><form>
    <label>Name *<input></label>
    <label for=a>Weeks of notice</label><div class=any-widget-picker><input id=a role=spinbutton></div>
    <label for=b>Degree</label><div id=b role=combobox aria-haspopup=listbox tabindex=-1><div class=any-widget-picker><input
      aria-hidden=true style="position: absolute; opacity: 0"><input size=2><span>Choose…</span></div></div>
    <label for=c>Start</label><div class=any-widget-picker><input id=c></div>
    <div><span>Pay</span><div style="position: relative; width: 300px; height: 10px; border: 1px solid"><span tabindex=0 class=handle
      style="left: 0%"></span></div><b>not stated</b></div>
    <label><input type=checkbox role=switch aria-required=true>Send me news</label></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name * *", "text: Weeks of notice", "combobox: Degree", "text: Start", "text: Pay *",
                          "checkbox: Send me news [Send me news]"));
  // The checks below go by index, so a wrong number has to stop the test here. They look at Type,
  // which the list above doesn't show: there the number, the day and the slider are all "text".
  ASSERT_EQ(controls.size(), 6u);
  EXPECT_EQ(controls[1].Type, "number");
  EXPECT_EQ(controls[3].Type, "day");
  // A square of 16 pixels with a border could pass for a tick box, but this one can be focused and
  // sits on a bar of 300 by 10 pixels.
  EXPECT_EQ(controls[4].Type, "slider");
  EXPECT_EQ(controls[5].Type, "switch");
}

TEST_F(Discovers, WhatAWidgetShowsIsNoPartOfItsQuestion) {
  // What a widget shows changes with its answer, so "Ireland", "0" and "Inactive" may not get into
  // the questions. The search input inside the combobox must not count as a second control. The
  // range in the shadow root calls itself "0", so its question comes from aria-labelledby on the
  // element around it.
  EXPECT_THAT(read(R"html(<form><label>Name <input></label>
    <div><label>Country</label><div id=c role=combobox aria-label="Search for option" style="border:1px solid"><span>Ireland</span><input type=search aria-autocomplete=list aria-labelledby=c></div></div>
    <label id=y>Years of experience <span role=slider tabindex=0 aria-labelledby=y aria-valuenow=0 style="display:inline-block;width:90px"><i>0</i></span></label>
    <div><p id=d>Days in the office</p><x-slider aria-labelledby=d></x-slider></div>
    <div><label><span class=label>Driving licence</span><input type=checkbox><span>Inactive</span></label></div>
    <script>document.querySelector('x-slider').attachShadow({mode: 'open'}).innerHTML = '<input type=range id=end aria-label=0>';</script></form>)html",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "combobox: Country", "text: Years of experience *",
                          "text: Days in the office *", "checkbox: Driving licence [Driving licence]"));
}

// None of these has a label of its own.
TEST_F(Discovers, QuestionsThatAreTheFirstLineOfTheirParagraph) {
  // Lines are parted by br, and the words of a tick box are bare text behind it. The boxes x and y
  // have different names, but the line above makes them one question. The last box has no such
  // line and asks by its own words, and the star before them goes to the end.
  EXPECT_THAT(
      read(
          R"(<form><p>Your name *<br><input name=a></p><p>When could you start? * <small>(dd/mm/yyyy)</small><br><input name=b></p>
        <p>Which of these programs have you worked with?<br><input type=checkbox name=x value=1> Sage<br><input type=checkbox name=y value=1> Excel<br></p>
        <p><input type=checkbox name=Declare value=1> <span>*</span> I certify that all of this is true.</p></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Your name * *", "text: When could you start? * (dd/mm/yyyy) *",
                  "checkbox: Which of these programs have you worked with? [Sage, Excel]",
                  "checkbox: I certify that all of this is true. * [I certify that all of this is true.]"));
}

TEST_F(Discovers, QuestionsThatEndASentenceBegunBeforeThem) {
  // "the applicant" ends without a full stop and the legends go on with it, so it is put before
  // both of them, also past the first fieldset. "We are glad that you are here" has no full stop
  // either, but "Name" doesn't end its sentence. "That was all." is complete, so "e-mail" stays
  // alone.
  EXPECT_THAT(
      read(
          R"(<form><p>We are glad that you are here</p><label>Name <input></label><p>Having read the <a href=/p>notice</a>, the applicant</p>
    <fieldset><legend>to the processing of his data</legend><label><input type=radio name=a>consents</label><label><input type=radio name=a>does not
    consent</label></fieldset><fieldset><legend>to be called about other jobs</legend><label><input type=radio name=b>consents</label><label><input
    type=radio name=b>does not consent</label></fieldset><p>That was all.</p><label>e-mail <input></label></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre(
          "text: Name",
          "radio: Having read the notice, the applicant to the processing of his data [consents, does not consent]",
          "radio: Having read the notice, the applicant to be called about other jobs [consents, does not consent]",
          "text: e-mail"));
}

// What the browser itself says against one that nobody sees is said of the question before it.
TEST_F(Discovers, WhichOfTwoQuestionsAHiddenFieldKeeps) {
  (void)read(
      "<form><div><b>Trial week</b><span><input aria-label=First></span><input hidden required name=from><span><input "
      "aria-label=Last></span><input hidden required name=until></div></form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 2u);
  // The script finds a field by its name and asks answeredBy which control it belongs to. Being
  // static, it is built once.
  static const std::string kept = browser::PageScript("name => answeredBy(document.querySelector(`[name=${name}]`))");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, kept, "from"), controls[0].ID);
  // Both questions stand before "until" and in the same div as it, so the nearer one must get it.
  // "from" has just "First" before it.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, kept, "until"), controls[1].ID);
}

TEST_F(Discovers, QuestionsOnElementsThatHoldThePagesOwnRecords) {
  // The script hangs a chain of 2000 objects on the input, as some libraries keep their records on
  // elements. Whatever copied the element with its own properties would have to go down the whole
  // chain.
  EXPECT_THAT(
      read("<label><input type=checkbox> I agree</label><script>let all = document.querySelector('input').fiber = "
           "{}; for (let i = 0; i < 2000; ++i) all = all.next = {}</script>"),
      ElementsAre("checkbox: I agree [I agree]"));
}

// A list drawn for a select keeps its question when its answer comes to stand before the field, a switch isn't asked by
// the side on which it stands, and a sign before words makes no choice of what a form says against an answer.
TEST_F(Discovers, TheSameQuestionsOnceTheyAreAnswered) {
  // The label of the school points to a select that isn't shown, and the field drawn for it has a
  // type that browsers don't know and treat as text. The style makes any i a round box with a
  // border, much like a radio button; the complaints below use it as their sign.
  const std::string page =
      R"(<form><style>i { display: inline-block; width: 14px; height: 14px; border: 1px solid; border-radius: 50% }</style>
      <div><label for=template>School</label><select style="display:none"><option></select><div class=selectize-control><div><input type="select-one" id=school placeholder="Start typing your school's name…"></div></div></div>
      <div><label for=car id=l>Driving licence</label><div><div id=side>No</div><input type=checkbox id=car role=switch aria-labelledby=l></div></div>
      <div><label><input type=checkbox aria-errormessage=e> Keep my data</label><div id=said></div></div></form>)";
  const auto asked = ElementsAre("combobox: School", "checkbox: Driving licence [Driving licence]",
                                 "checkbox: Keep my data [Keep my data]");
  EXPECT_THAT(read(page, {.ByLooks = true}), asked);
  // The first complaint is tied to the box, since aria-errormessage names its id. The second has
  // no more than a class that speaks of an error.
  for (const std::string_view complaint : {"<div><i></i><span id=e>We need you to agree</span></div>",
                                           "<div class=field-error><i></i><b>Please agree</b></div>"}) {
    // The page is changed in place as if it had been answered. The item of the round before is
    // removed first, or there would be two, and "?." covers the first round, when there is none.
    ASSERT_TRUE(run.Tab.Call(run.Life, R"js(complaint => {
      document.querySelector('.item')?.remove();
      document.querySelector('#school').insertAdjacentHTML('beforebegin', '<div class=item>Iron Hill College</div>');
      document.querySelector('#side').textContent = 'Yes';
      document.querySelector('#said').innerHTML = complaint;
    })js",
                             complaint));
    // look takes the page as it stands now. read would load the first one again and lose what the
    // script has changed.
    EXPECT_THAT(look({.ByLooks = true}), asked) << complaint;
  }
}

// Old pages are one form with all that stands on them.
TEST_F(Discovers, NoFieldThatSearchesTheSite) {
  // The search shows itself in turn by its name, its title and its placeholder. The question in
  // the table has "search" and "site" in its words too, and its field is called "site", but it
  // must stay.
  for (const std::string_view search :
       {"name='ctl00$txtSiteSearch'", "name=q title='Search this site'", "name=q placeholder='Website durchsuchen'"})
    EXPECT_THAT(read(fmt::format("<form><div><h2>Larch Hospital</h2><div><input {}> <a href='#'>Go</a></div></div>"
                                 "<table><tr><td>Which job search website? *<td><input name=site></table></form>",
                                 search),
                     {.ByLooks = true}),
                ElementsAre("text: Which job search website? * *"))
        << search;
}

TEST_F(Discovers, FieldsThatAreOnlyBoxesWithARole) {
  // {0} ties the box to the words before it by an id, {1} holds those words, {2} the role and
  // other attributes, and {3} what is inside.
  const std::string box =
      "<div class=field><div id=k{0}>{1}</div><div {2} aria-labelledby=k{0} "
      "tabindex=0 style='padding:9px;border:1px solid'>{3}</div><div role=alert></div></div>";
  std::string page = "<form>";
  // The pattern is in a variable, so fmt can't check it while compiling and has to be told so by
  // fmt::runtime.
  const auto add = [&](int id, std::string_view label, std::string_view role, std::string_view inner) {
    page += fmt::format(fmt::runtime(box), id, label, role, inner);
  };
  add(1, "Full name", "contenteditable=plaintext-only role=textbox", "");
  add(2, "Why us?", "contenteditable=true role=textbox aria-multiline=true", "<br><br><br><br>");
  // The input isn't displayed, so the box around it stands for it, and the name of the file shown
  // there must not become the question.
  add(3, "CV", "class=drop", "<span>cv.pdf</span><input type=file style='display:none'>");
  // 5 comes before 4, and the controls are expected in the order of the page and not of the ids.
  add(5, "How good is your English?", "role=combobox aria-haspopup=listbox aria-expanded=false", "Select…");
  add(4, "Which of these have you worked with?", "role=group",
      "<div role=checkbox aria-checked=false tabindex=0>Go</div><div role=checkbox aria-checked=false "
      "tabindex=0>Rust</div>");
  // No words stand before this box, so its own are both question and choice. The tick is hidden
  // from screen readers and stays out, and the button "Send" is no control.
  page +=
      "<div class=field><div role=checkbox aria-checked=false tabindex=0><span aria-hidden=true>✓</span><span>I have "
      "read "
      "the privacy notice</span></div><div role=alert></div></div><div role=button tabindex=0>Send</div></form>";
  EXPECT_THAT(read(page, {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Full name", "textarea: Why us?", "file: CV", "combobox: How good is your English?",
                          "checkbox: Which of these have you worked with? [Go, Rust]",
                          "checkbox: I have read the privacy notice [I have read the privacy notice]"));
}

// The unit behind a field is no question of the next one.
TEST_F(Discovers, OneAnswerInSeveralFieldsByTheirUnits) {
  // A unit belongs to the field before it, and the question is said again for each: "Total
  // experience (yrs)" and "Total experience (months)". Under "Height" the units are even labels
  // tied to the fields and still don't replace the legend. "Days a week" begins with a unit too,
  // but it stands before its field and is a question.
  EXPECT_THAT(read(R"(<form><table><tr><td>Total experience</td><td><input> yrs <input> months</td></tr></table>
    <fieldset><legend>Height</legend><input id=f><label for=f>ft</label> <input id=i><label for=i>in</label></fieldset>
    <div><label for=h>Way to work</label><div><input id=h><span>hours</span><input><span>minutes</span></div></div>
    <div><label>Days a week <input></label> <label>Hours a day <input></label></div></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Total experience (yrs)", "text: Total experience (months)", "text: Height (ft)",
                          "text: Height (in)", "text: Way to work (hours)", "text: Way to work (minutes)",
                          "text: Days a week", "text: Hours a day"));
}

TEST_F(Discovers, AFieldOfATableByTheCellBeforeItWhateverStandsOutInItsRow) {
  // "Shipping Clerk" is bold like a heading but must not be put before what follows it. The cell
  // next to the field asks, and "per hour" behind the field is left out. The first star is the
  // cell's own, the second marks a required answer.
  EXPECT_THAT(read(R"(<form><table><tr><td>Position</td><td><b>Shipping Clerk</b></td><td>Wage expected*</td>
    <td><input> <small>per hour</small></td></tr><tr><td>Phone</td><td><input></td><td>E-mail</td><td><input></td></tr>
    </table></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Wage expected* *", "text: Phone", "text: E-mail"));
}

TEST_F(Discovers, WhatSaysNoMoreThanItsAnswer) {
  // The name of the first button ends in "+55", which the button shows as its value, so "Country
  // code" is what it asks. In the same way "24 hours" tells where the slider stands. The button
  // "None" is a choice like any other.
  EXPECT_THAT(
      read(
          R"(<form><div><button type=button aria-haspopup=dialog aria-label="Country code: +55">+55 ▾</button><input aria-label=Phone></div>
      <div role=group aria-label="Your tools"><button type=button aria-pressed=false>Figma</button><button type=button aria-pressed=false>None</button></div>
      <label for=hours>Hours a week <output>24 hours</output></label><input type=range id=hours></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("combobox: Country code", "text: Phone", "buttons: Your tools [Figma, None]",
                  "text: Hours a week *"));
}

TEST_F(Discovers, WordsAsTheyStandAroundALink) {
  // A space belongs where the page has one and not at the edge of an element: "l'" and the link
  // make "l'informativa", and brackets and full stop close up to the words beside them. The check
  // looks for these words inside the control's text, whatever else it holds.
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><p><label><input type=checkbox> Ho letto l'<a href=/p>informativa</a>, e (<a
                   href=/q>qui</a>) le condizioni<b>.</b></label></p></form>)",
          {.ByLooks = true}),
      testing::Contains(testing::HasSubstr("Ho letto l'informativa, e (qui) le condizioni.")));
}

// What stands between the fields of a sentence asks nothing where they say themselves what they want.
TEST_F(Discovers, FieldsInTheMiddleOfASentence) {
  // The name goes in twice, as the aria-label and as the first option, whose value is empty. The
  // numbers take in both ends, so Month has 12.
  const auto list = [](std::string_view name, int from, int to) {
    std::string options = fmt::format("<select aria-label={0}><option value=''>{0}", name);
    for (int i = from; i <= to; ++i) options += fmt::format("<option>{}", i);
    return options + "</select>";
  };
  // month brings two selects and the page uses it twice, so four selects must give two questions.
  const std::string month = list("Month", 1, 12) + list("Year", 1990, 2026);
  // "in" and "at" are dropped, as the fields behind them have placeholders. The fields behind
  // "Phone" and "ext." have none, so there the words before them ask. A month and a year side by
  // side become one control of the kind text. The first sentence requires all fields, yet "ext."
  // is expected without a star.
  EXPECT_THAT(
      read(fmt::format(
               "<form><p>All fields are required.</p><p>Where do you live? <input placeholder=City> <select><option "
               "value=''>State<option>OH<option>PA</select></p><p>Phone <input type=tel> ext. <input></p><p>Degree "
               "<input> in <input placeholder='Field of study'> at <input placeholder=School></p><p>Employer "
               "<input></p><p>From {0} to {0}</p></form>",
               month),
           {.ByLooks = true}),
      ElementsAre("text: City *", "select: State * [OH, PA]", "text: Phone *", "text: ext.", "text: Degree *",
                  "text: Field of study *", "text: School *", "text: Employer *", "text: From *", "text: to *"));
}

TEST_F(Discovers, TheWordsOfOldPagesAndOfBlankFields) {
  // "Please re-enter" says too little alone, so it takes over the question of the row above. A
  // star counts in a cell of its own, behind the field and within the blank option. The
  // placeholder of the phone has no words in it, so that question stays empty. "Yes" and "No" are
  // bare text, each read with the button before it.
  EXPECT_THAT(
      read(
          R"(<form><input type=submit name=go value=Go><h2>Personal information</h2><table><tr><td>Surname<td>*<td><input>
      <tr><td>E-mail<td>*<td><input><tr><td>Please re-enter<td>*<td><input></table>
      <div><div><input placeholder="City"><b>*</b></div><div><select><option value="">State *<option>Ohio</select></div>
        <div><input id=phone placeholder="(___) ___-____"></div></div>
      <div>Are you 18? <b>*</b><br><input type=radio name=a> Yes <input type=radio name=a> No</div>
      <x-box role=checkbox style="display:block"><i></i>I agree to the terms</x-box>
      <x-box role=checkbox style="display:block"><i></i>Send me news</x-box></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Surname *", "text: E-mail *", "text: Please re-enter E-mail *", "text: City *",
                  "select: State * * [Ohio]", "text: ", "radio: Are you 18? * * [Yes, No]",
                  "checkbox: I agree to the terms [I agree to the terms]", "checkbox: Send me news [Send me news]"));
}

// Both its own words and those of its blank field stand there.
TEST_F(Discovers, AFieldByTheQuestionBeforeItsBoxAndNotByWhatItShowsWhileItIsBlank) {
  // "Early, late" gives way to the question before the box. "Street" and "Town" have one question
  // between them, so each goes by its placeholder, and the star of "Where do you live?" is not
  // passed on. The blank entries in Finnish and Swedish are no choices.
  EXPECT_THAT(
      read(
          R"(<form><div>Can you work shifts? *</div><div><input placeholder="Early, late"></div><div>How long have you done
      this work? *</div><div><select><option value="">-- Valitse --<option>1 year</select></div><div>Födelseår</div><div><select>
      <option value="">-- Välj --<option>1999</select></div><div>Where do you live? *</div><div><input placeholder="Street"></div>
      <div><input placeholder="Town"></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Can you work shifts? * *", "select: How long have you done this work? * * [1 year]",
                  "select: Födelseår [1999]", "text: Street", "text: Town"));
}

TEST_F(Discovers, NothingThatNobodySees) {
  // There is one field of each kind, as each could slip through by itself: text, textarea, select,
  // radio, file and combobox.
  const std::string fields =
      "<label>Full name<input name=a></label><label>CPF<textarea name=b></textarea></label><label>Gender<select "
      "name=c><option>Female<option>Male</select></label><label>Disability<input type=radio name=d></label>"
      "<label>Résumé<input type=file name=e></label><label>City<input role=combobox></label>";
  // The styles hide by size, transparency, cutting, place or scale. The third one closes its div
  // and opens another inside it: .3 times .2 leaves .06, so the transparency of both has to be
  // multiplied to see that it hides.
  for (const std::string_view style :
       {"height:0;overflow:hidden", "opacity:0", "opacity:.3'><div style='opacity:.2", "filter:opacity(0)",
        "clip-path:inset(50%)", "clip-path:circle(0)", "position:absolute;clip:rect(0,0,0,0)",
        "position:absolute;left:-9999px", "position:fixed;top:200vh", "transform:scale(0)",
        "width:1px;height:1px;overflow:hidden;position:absolute"})
    EXPECT_THAT(read(fmt::format("<form><label>Email<input></label><div style='{}'>{}</div></form>", style, fields)),
                ElementsAre("text: Email"))
        << style;
  // The fields lie 900 pixels down in a box of 90, so none is in view at first, and all six must
  // still be found.
  EXPECT_EQ(
      read("<form><div style='height:90px;overflow:auto'><div style='height:900px'></div>" + fields + "</div></form>")
          .size(),
      6u)
      << "what can be scrolled to is seen";
}

TEST_F(Discovers, WhatStandsInPlaceOfAField) {
  // This is put in for AWAY: the browser's own field is there, but transparent and one pixel
  // large, while something else is drawn for it.
  const std::string_view away = "style='position:absolute;opacity:0;width:1px;height:1px'";
  // Each case is a page and the one control it must give. A file is asked for by the words over
  // its button or drop zone. Buttons below a question are its choices, and "!" follows from
  // aria-pressed, aria-selected, aria-checked or a class such as "on" or "sel". Buttons that do
  // something, such as "Save draft", are no choices; there just the field "Name" may be found.
  // Tabs are choices unless they open a panel.
  const std::pair<std::string, std::string_view> cases[] = {
      {"<div>Résumé*</div><div><button type=button>Attach</button><input type=file AWAY></div>", "file: Résumé* *"},
      {"<div>Currículo</div><div><div class=zone>Arraste o arquivo ou clique aqui</div><input type=file hidden></div>",
       "file: Currículo"},
      {"<p>CV *</p><div class=dropzone>Drop your file here or click to browse</div>", "file: CV * *"},
      {"<label for=cv>Résumé</label><div style='position:relative;width:300px'><div><input></div><button "
       "type=button>Browse</button>"
       "<input id=cv type=file style='position:absolute;inset:0;opacity:0'></div>",
       "file: Résumé"},
      {"<label><input type=checkbox AWAY><i></i> I agree</label>", "checkbox: I agree [I agree]"},
      {"<fieldset><legend>Would you move?</legend><label><input type=radio name=a AWAY><b "
       "aria-hidden=true>Yes</b></label> "
       "<label><input type=radio name=a AWAY><b aria-hidden=true>No</b></label></fieldset>",
       "radio: Would you move? [Yes, No]"},
      {"<label for=s>Country</label><select id=s AWAY><option>Select…<option>Brazil</select><span "
       "class=select2>Select…</span>",
       "select: Country [Brazil]"},
      {"<p>Can you travel? *</p><div><button type=button>Yes</button><button type=button class=on>No</button></div>",
       "buttons: Can you travel? * * [Yes, No!]"},
      {"<section role=tablist><b role=tab>You</b><div role=tabpanel><p>Can you travel? *</p><div><button "
       "type=button>Yes</button><button type=button>No</button></div></div></section>",
       "buttons: Can you travel? * * [Yes, No]"},
      {"<div><input placeholder='When could you start?'><i style='font-family: Material Icons'>event</i></div>",
       "text: When could you start?"},
      {"<div><input placeholder='When could you start?'><i style='font-family: signs; font-feature-settings: "
       "\"liga\"'>event</i></div>",
       "text: When could you start?"},
      {"<div><p>Current job</p><ul><li><button type=button aria-pressed=false>Yes</button><li><button type=button "
       "aria-pressed=true>No</button></ul></div>",
       "buttons: Current job [Yes, No!]"},
      {"<div><b id=l>Licence?</b><ul role=listbox aria-labelledby=l><li><button type=button role=option "
       "aria-selected=true>Yes</button><li><button type=button role=option aria-selected=false>No</button></ul></div>",
       "buttons: Licence? [Yes!, No]"},
      {"<div><p>Level *</p><div class=o style='cursor:pointer'>A</div><div class='o sel' "
       "style='cursor:pointer'>B</div></div>",
       "buttons: Level * * [A, B!]"},
      {"<div><button id=b type=button role=checkbox aria-checked=true>x</button><label for=b>I agree</label></div>",
       "checkbox: I agree [I agree!]"},
      {"<p>Tools</p><div><div role=checkbox aria-checked=true>Git</div><div role=checkbox "
       "aria-checked=false>Vim</div></div>",
       "checkbox: Tools [Git!, Vim]"},
      {"<div><b>Shifts?</b><ul><li role=presentation><button type=button role=checkbox>Day</button><li "
       "role=presentation><button type=button role=checkbox>Night</button></ul></div>",
       "checkbox: Shifts? [Day, Night]"},
      // How it would look if it were pressed says nothing.
      {"<p>Days? *</p><div><button type=button aria-pressed=false class='aria-pressed:bg-black'>Mon</button><button "
       "type=button aria-pressed=true class='aria-pressed:bg-black'>Tue</button></div>",
       "buttons: Days? * * [Mon, Tue!]"},
      // Nor does how one is drawn at which somebody has pointed, where another one says that it is on.
      {"<p>Hours? *</p><div><button type=button aria-pressed=true>Full</button><button type=button aria-pressed=false "
       "class=active>Part</button></div>",
       "buttons: Hours? * * [Full!, Part]"},
      // Some keep a box of the browser's beside each.
      {"<div><b>Tools?</b><div><button type=button role=checkbox id=g></button><input type=checkbox aria-hidden=true "
       "AWAY><label for=g>Git</label></div><div><button type=button role=checkbox id=v></button><input type=checkbox "
       "aria-hidden=true AWAY><label for=v>Vim</label></div></div>",
       "checkbox: Tools? [Git, Vim]"},
      {"<div><div role=checkbox tabindex=0 aria-checked=true><input type=checkbox aria-hidden=true AWAY><span>I agree "
       "to "
       "<a href=#p>the notice</a></span></div></div>",
       "checkbox: I agree to the notice [I agree to the notice!]"},
      {"<p>Your hours</p><div role=tablist aria-label='Your hours'><button type=button role=tab>Full "
       "time</button><button "
       "type=button role=tab aria-selected=true>Part time</button></div>",
       "buttons: Your hours [Full time, Part time!]"},
      {"<label>Name<input></label><p>Your CV:</p><div role=tablist aria-label='Your CV:'><button type=button role=tab "
       "aria-selected=true aria-controls=f>File</button><button type=button role=tab>Text</button></div><div "
       "id=f>PDF</div>",
       "text: Name"},
      {"<div role=radiogroup aria-label='Licence?'><section><b role=radio "
       "aria-checked=true>Yes</b></section><section><b "
       "role=radio aria-checked=false>No</b></section></div>",
       "buttons: Licence? [Yes!, No]"},
      {"<div role=radiogroup aria-label='Employed?'><div role=radio aria-checked=true><i aria-hidden=true><input "
       "type=radio "
       "AWAY><svg width=9 height=9></svg></i>Yes</div><div role=radio aria-checked=false><i aria-hidden=true><input "
       "type=radio AWAY><svg width=9 height=9></svg></i>No</div></div>",
       "buttons: Employed? [Yes!, No]"},
      {"<style>.must::after{content:' *'}</style><label class=must>Name<input></label>", "text: Name *"},
      {"<style>.must::after{content:' (required)'}</style><label class=must>Name<input></label>", "text: Name *"},
      {"<style>b::after{content:' *'}</style><label>Name<b style='display:none'></b><input></label>", "text: Name"},
      {"<label>Start<input role=combobox aria-haspopup=dialog class=date-picker></label>", "text: Start"},
      {"<label>Start<input role=combobox aria-owns=days class=date-picker></label>", "text: Start"},
      {"<label>Životopis / CV *</label><div class='dropzone' style='cursor: pointer'><button type=button>Přetáhněte "
       "sem soubor</button></div>",
       "file: Životopis / CV * *"},
      {"<label>CV *</label><div style='cursor: pointer'><div><div><div>0.1 MB</div><div>cv.pdf</div></div>"
       "<a>Remove</a></div></div><label>Name<input></label>",
       "text: Name"},
      {"<label for=c>Country</label><div class=dropdown><div AWAY><input id=c readonly aria-haspopup=listbox></div>"
       "<div AWAY><select><option value=''>Select</select></div><span>Select</span></div>",
       "combobox: Country"},
      {"<p id=c>County</p><div role=listbox aria-expanded=false tabindex=0 aria-labelledby=c><div "
       "role=option>Choose</div><div role=option hidden>Cork</div></div>",
       "combobox: County"},
      {"<p>Your answers are ready.</p><div><button type=button>Send it to Petra 🚀</button><button "
       "type=button>Save for later</button></div><label>Name<input></label>",
       "text: Name"},
      {"<p>Your answers are ready.</p><div><button type=button>Apply and save my details</button><button "
       "type=button>Apply without saving</button></div><label>Name<input></label>",
       "text: Name"},
      {"<div><button type=button>Save draft</button><button "
       "type=button>Preview</button></div><label>Name<input></label>",
       "text: Name"},
  };
  // ElementsAre with one string also fails if a second control turns up, such as a drawn button
  // beside the field it stands for.
  for (const auto& [html, wanted] : cases)
    EXPECT_THAT(read("<form>" + text::replaceAll(html, "AWAY", away) + "</form>", {.Root = "form", .ByLooks = true}),
                ElementsAre(wanted))
        << html;
}

TEST_F(Discovers, WhoseDataAFieldWants) {
  // A heading that names somebody else is put before the question. "Manager, Finance" and
  // "Reference number" do not, so the words "manager" and "reference" alone may not decide.
  EXPECT_THAT(read(R"(<form><section><h2>About you</h2><label>Name<input></label></section>
      <section><h2>Emergency contact</h2><label>Name<input></label></section>
      <section><h2>Your current manager</h2><label>Email<input></label></section>
      <section><h2>Who referred you?</h2><label>Name<input></label></section>
      <section><h2>Manager, Finance</h2><label>Name<input></label></section>
      <h3>Reference number</h3><label>Code<input></label></form>)"),
              ElementsAre("text: Name", "text: Emergency contact: Name", "text: Your current manager: Email",
                          "text: Who referred you?: Name", "text: Name", "text: Code"));
  // The same must hold for headings in other languages. "E-mail" stands before the fieldset and
  // stays without the legend.
  for (const std::string_view whose : {"Referens 1", "Nærmeste pårørende", "Première référence", "Przełożony",
                                       "Im Notfall zu verständigen", "Contatto di emergenza", "Noodcontact"})
    EXPECT_THAT(read(fmt::format("<form><label>E-mail<input></label><fieldset><legend>{}</legend><label>Telefon<input>"
                                 "</label></fieldset></form>",
                                 whose)),
                ElementsAre("text: E-mail", fmt::format("text: {}: Telefon", whose)));
}

TEST_F(Discovers, ASecondPersonWhateverTheFormCallsHim) {
  const std::string asks = "<label>Name<input></label><label>Phone<input></label></fieldset>";
  // Name and Phone asked a second time together tell of another person, so "Your buddy" is put
  // before them. "Signature" asks for a name again too, but with "Town" and not the phone, and
  // adds nothing. asks closes a fieldset that it doesn't open, so a legend has to come before it.
  EXPECT_THAT(read("<form><fieldset><legend>You</legend><label>E-mail<input></label>" + asks +
                   "<fieldset><legend>Your buddy</legend>" + asks +
                   "<fieldset><legend>Signature</legend><label>Name<input></label><label>Town<input></label></form>"),
              ElementsAre("text: E-mail", "text: Name", "text: Phone", "text: Your buddy: Name",
                          "text: Your buddy: Phone", "text: Name", "text: Town"));
}

TEST_F(Discovers, NobodyElseInTheFormUnderADialog) {
  // The dialog covers the whole window with a white ground, so the first form can't be reached. No
  // root is given, and of two forms the one on top has to be picked.
  EXPECT_THAT(read(R"(<h3>Ask for an offer</h3><form><input placeholder=Name><input placeholder=E-mail></form>
    <div role=dialog style="position:fixed;inset:0;background:#fff"><h3>Your details</h3><form><label>Full name<input></label>
    <label>E-mail<input></label></form></div>)",
                   {.ByLooks = true}),
              ElementsAre("text: Full name", "text: E-mail"));
}

TEST_F(Discovers, WhereNoFormWasFoundNothingThatStandsOnEachPage) {
  // The only form on the page is in the footer and must not be chosen for that. "Name" stands in
  // no form and is found, while header and footer are passed over.
  EXPECT_THAT(
      read("<header><input aria-label=Search></header><input aria-label=Name><footer><form><label>News by email "
           "<input></label></form></footer>",
           {.ByLooks = true}),
      ElementsAre("text: Name"));
}

TEST_F(Discovers, UnderWhichHeadingAQuestionStands) {
  // The title inside the drawing is no part of the heading "You". The second field is in a div of
  // its own, so its heading has to be looked for outside that div.
  read(
      "<h2><svg><title>Fold</title></svg>You</h2><input aria-label=Name><h2>Reference 1</h2><div><input "
      "aria-label=Name></div>");
  ASSERT_EQ(controls.size(), 2u);
  EXPECT_EQ(controls[0].Heading + ", " + controls[1].Heading, "You, Reference 1");
  // "Name" in bold is the question of the field beside it and so no heading. "Education" in bold
  // stands over several fields and is one.
  read(
      "<form><b>Name</b> <input><div><b>Education</b><div><label>School<input></label></div><div><fieldset><legend>End "
      "Date</legend><input placeholder=MM><input placeholder=YYYY></fieldset></div></div></form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 3u);
  // The text begins with a comma because the first heading is empty. "End Date" is a question,
  // with two inputs in one control, and doesn't take the place of "Education".
  EXPECT_EQ(controls[0].Heading + ", " + controls[1].Heading + ", " + controls[2].Heading, ", Education, Education");
  // The heading stands before the form, outside the root, and must still be found. The legends ask
  // something, so they are not the heading of their fields.
  read(
      "<h1>Employment</h1><form><fieldset><legend>Since when? *</legend><label>Month <input></label><label>Year "
      "<input></label></fieldset><fieldset><legend>Are you still there?</legend><label><input type=radio name=a> Yes"
      "</label><label><input type=radio name=a> No</label></fieldset><label>Your duties <input></label></form>",
      {.Root = "form", .ByLooks = true});
  for (const Control& control : controls) EXPECT_EQ(control.Heading, "Employment") << control.Label;
  read(
      "<h2>Work and "
      "studies</h2><form><table><caption>Employment</caption><tr><td>Employer<td><input><tr><td>Post<td><input>"
      "</table><table><caption>Education</caption><tr><td>School<td><input><tr><td>Credential<td><input></table></"
      "form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 4u);
  // The second field of each table is looked at, since a caption has to reach past the first row.
  // It also has to win over the h2 above both tables.
  EXPECT_EQ(controls[1].Heading + ", " + controls[3].Heading, "Employment, Education");
}

TEST_F(Discovers, EachPartOfALabelOverSeveralFields) {
  // "State / Zip" is cut for its two fields, and the star before it counts for both. "From" and
  // "To" stand right before their fields and win over "Dates". "CPR / First Aid Card" is not cut
  // although two fields follow in its row, as each of them has a column head.
  EXPECT_THAT(
      read(
          R"(<table><tr><td>* State / Zip:</td><td><select><option>--<option>Ohio<option>Texas</select> <input name=z></td></tr>
      <tr><td>Dates (mm/yyyy)</td><td>From <input name=c> To <input name=d></td></tr></table>
      <table><tr><th>Type<th>Number<th>Expires (mm/dd/yyyy)<tr><td>CPR / First Aid Card<td><input name=e><td><input name=f></table>)",
          {.ByLooks = true}),
      ElementsAre("select: State * [Ohio, Texas]", "text: Zip *", "text: From", "text: To",
                  "text: CPR / First Aid Card: Number", "text: CPR / First Aid Card: Expires (mm/dd/yyyy)"));
  // The format stands in the cell before both fields and has to reach the second one, without its
  // brackets.
  EXPECT_EQ(controls[3].Help, "mm/yyyy");
  // The format in the head of the third column belongs to "Expires" and may not slip into the help
  // of "Number".
  EXPECT_EQ(controls[4].Help, "");
}

TEST_F(Discovers, WhatABareLabelIsOf) {
  // "Number" is asked three times and doesn't say of what. A legend, a label over a group or the
  // name of a group is put before the fields in it. The heading "Address" is not, so "Street" and
  // "Number" below it stay bare.
  EXPECT_THAT(
      read(R"(<h1>Electrician</h1><form><h2>Address</h2><label>Street <input></label><label>Number <input></label>
      <fieldset><legend>Passport</legend><label>Number <input></label><label>Country <input></label></fieldset>
      <div><label>Driving licence</label><div><label>Number <input></label><label>Valid until <input></label></div></div>
      <div role=group aria-label="Emergency contact"><label>Name <input></label><label>Town <input></label></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Street", "text: Number", "text: Passport: Number", "text: Passport: Country",
                  "text: Driving licence: Number", "text: Driving licence: Valid until",
                  "text: Emergency contact: Name", "text: Emergency contact: Town"));
}

TEST_F(Discovers, TheQuestionThatAPersonReads) {
  // Required answers show by a star, by the class "_required_x" or by "validate[required", but not
  // by "label-required-group", data-parsley-required=false or "required_if:b". "Attach" on a file
  // field gives way to the words over it, unless another field stands between them, as "Name" does
  // behind "Résumé". Where a case has several fields, the others only set the scene for the last.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"<span id=a>Your</span> <span id=b>name</span><input aria-labelledby='a b'>", "text: Your name"},
      {"<b id=q>Home address</b><input aria-labelledby='q a'><i id=a>Quarter</i><input aria-labelledby='q b'><i "
       "id=b>Town</i>",
       "text: Town"},
      {"<label for=a>Name <b>*</b></label><input id=a>", "text: Name * *"},
      {"<table><tr><td><label for=a>Name</label> *</td><td><input id=a></td></tr></table>", "text: Name *"},
      {"<label class=_required_x for=a>Name</label><input id=a>", "text: Name *"},
      {"<label for=a><span class=label-required-group>Facebook</span></label><input id=a>", "text: Facebook"},
      {"<label for=a>Name</label><input id=a class='textbox validate[required, custom]'>", "text: Name *"},
      {"<label for=a>Name</label><input id=a data-val=true data-val-required='Please answer this'>", "text: Name *"},
      {"<label for=a>Name</label><input id=a data-validation='length required' data-rule-required=false>",
       "text: Name *"},
      {"<label for=a>Name</label><input id=a data-parsley-required=false data-rules='required_if:b'>", "text: Name"},
      {"<label><input type=checkbox data-val=true data-val-required='The News field is required.'>News</label>",
       "checkbox: News [News]"},
      {"<label><div class=field-label>Name</div><small>As in your passport</small><input></label>", "text: Name"},
      {"<div>City</div><div><div><input></div></div>", "text: City"},
      {"<fieldset><legend>Salary</legend><input></fieldset>", "text: Salary"},
      {"<div role=group aria-label=Salary><input></div>", "text: Salary"},
      {"<p>First</p><input aria-label=x><input>", "text: "},  // what stands before another field is not its question
      {"<div><h3>Portfolio</h3><div><label for=a>Attach</label><input type=file id=a></div></div>", "file: Portfolio"},
      {"<div>Résumé</div><div><button>Attach</button><label for=a>Upload file</label><input type=file id=a></div>",
       "file: Résumé"},
      {"<h3>Résumé</h3><input aria-label=Name><div><label for=a>Attach</label><input type=file id=a></div>",
       "file: Attach"},
      {"<div>Currículo</div><div><button>Anexar arquivo</button><label for=a>Anexar arquivo</label><input type=file "
       "id=a></div>",
       "file: Currículo"},
      {"<p>Idiomas</p><p>Selecione todas as opções que se aplicam</p><input>", "text: Idiomas"},
      {"<label>País<select><option value=0>Selecione uma opção<option>Brasil</select></label>",
       "select: País [Brasil]"},
      {"<label><span class=label>Cover letter</span><button>Browse</button><input type=file></label>",
       "file: Cover letter"},
      {"<div id=q>Level</div><div role=combobox aria-labelledby=q>Senior</div>", "combobox: Level"},
      {"<div><label>Gender</label><div><div style='border:1px solid;display:flex'><span>Male</span><input "
       "role=combobox></div></div></div>",
       "combobox: Gender"},
      {"<p>About you</p><x-group><span slot=label-content>Visa?</span><input></x-group>", "text: Visa?"},
      {"<fieldset aria-describedby=h><legend>Lived abroad?</legend><p id=h>This is for our checks</p><div><div><input "
       "type=radio name=a id=y>"
       "<label for=y>Yes</label></div><div><input type=radio name=a id=n><label "
       "for=n>No</label></div></div></fieldset>",
       "radio: Lived abroad? [Yes, No]"},
      {"<div role=checkbox tabindex=0 aria-label='I work here'><div><input type=checkbox "
       "style='display:none'><i>&#9744;</i></div>"
       "<div>I work here</div></div>",
       "checkbox: I work here [I work here]"},
      {"<label for=c>Team</label><div><div role=combobox id=c aria-label=Team>x</div><input aria-hidden=true "
       "required></div>",
       "combobox: Team *"},
      {"<div><label>State *</label><div role=combobox aria-label='State activate'>Choose</div></div>",
       "combobox: State * *"},
      {"<label>Email <input></label><span><label>First day</label></span><div><input aria-label='Select a "
       "date.'></div>",
       "text: First day"},
  };
  // back() takes the last control, so those before it are not compared. The form is left open, and
  // the browser closes it at the end of the page.
  for (const auto& [html, wanted] : cases)
    EXPECT_EQ(read(std::string("<form>") + std::string(html)).back(), wanted) << html;
}

TEST_F(Discovers, WhatHasNoWordsOfItsOwn) {
  // The heading over it asks, also before the form.
  const std::string choices =
      "<form><fieldset><input type=radio name=rightToWork id=a><label for=a>I am a citizen</label>"
      "<input type=radio name=rightToWork id=b><label for=b>I have a "
      "visa</label></fieldset><button>Continue</button></form>";
  // The heading is outside the root, and the fieldset has no legend. It has to serve as the
  // question with a question mark and without one.
  for (const std::string_view heading : {"Which of these is your right to work?", "Your right to work"})
    EXPECT_THAT(read(fmt::format("<h1>{}</h1>{}", heading, choices), {.Root = "form", .ByLooks = true}),
                ElementsAre(fmt::format("radio: {} [I am a citizen, I have a visa]", heading)));

  // A line goes on with the one before it. What tells the meaning of a star is no question, nor is what stands over
  // many.
  for (const std::string_view intro :
       {"Fields marked with * must be completed.", "* Required fields", "* indicates a required field",
        "Mit * gekennzeichnete Felder sind Pflichtfelder", "Tell us how we reach you",
        "Campos marcados com * são obrigatórios"})
    EXPECT_THAT(read(fmt::format("<form><p>{}</p><table><tr><td><label for=n>Surname *</label><td><input "
                                 "id=n><tr><td><label for=a>Address *"
                                 "</label><td><input id=a><tr><td><td><input name=txt$Address2><tr><td><label "
                                 "for=t>Town *</label><td><input id=t>"
                                 "</table></form>",
                                 intro),
                     {.Root = "form", .ByLooks = true}),
                ElementsAre("text: Surname * *", "text: Address * *", "text: Address 2", "text: Town * *"))
        << intro;
  // This looks at the last round of the loop. The third field has an empty cell before it, so
  // "Address 2" goes on with the row above, but without that row's star.
  EXPECT_TRUE(controls[2].Free);
  // Three fields in one cell share its words, so the second and third get a number, and the star
  // stays with the first. "Home" and "Mobile" stand before their own fields, so they are joined to
  // "Telephone" instead.
  EXPECT_THAT(
      read("<form><table><tr><td>Home address *<td><input><br><input><br><input><tr><td>Telephone<td>Home <input><br>"
           "Mobile <input></table></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Home address * *", "text: Home address 2", "text: Home address 3", "text: Telephone: Home",
                  "text: Telephone: Mobile"));
  // Words below each field, and behind the end of a line.
  EXPECT_THAT(read("<form><h3>Name</h3><div><div><input><div>First</div></div><div><input><div>Last</div></div></"
                   "div><p><b>Your last "
                   "post</b><br>Employer <input><br>Town <input></p></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: First", "text: Last", "text: Employer", "text: Town"));
  // "marked" and a star also occur in the sentences above that explain the star, but this line is
  // a question and must be taken as one.
  EXPECT_THAT(read("<form><p>Country marked in your passport *</p><input></form>"),
              ElementsAre("text: Country marked in your passport * *"));
}

TEST_F(Discovers, OfSeveralLabelsTheNearest) {
  // Two labels point to the first field. "Full name" stands over both fields, while the one right
  // behind the field says which part of the name is meant.
  EXPECT_THAT(
      read("<form><div><label for=a>Full name</label><p><span><input id=a><label for=a>First name</label></span>"
           "<span><input id=b><label for=b>Last name</label></span></p></div></form>"),
      ElementsAre("text: First name", "text: Last name"));
}

TEST_F(Discovers, WhatStandsInShadowRootsAndFrames) {
  open("shadow.html");
  Filler filler(run, {.Root = "x-form"});
  const auto found = filler.Discover().value();
  std::vector<std::string> labels;
  // Just Kind and Label are compared here, so the choices of the radio group are not checked, and
  // the star of "First name *" is part of Label itself.
  for (const Control& control : found) labels.push_back(control.Kind + " " + control.Label);
  EXPECT_THAT(labels, ElementsAre("text First name *", "radio Do you have a driver's license?", "combobox Office",
                                  "text Postal code", "text Last"));
}

TEST_F(Discovers, WhatThePageTellsOnlyTheBrowser) {
  // A closed shadow root gives scripts of the page no way in, and what is set through
  // attachInternals doesn't show as attributes. "Driving licence!" is marked because ariaChecked
  // is 'true'. x-radio is formAssociated, which lets "label for=a" be its label and name the
  // choice.
  EXPECT_THAT(read(R"(<script>
      customElements.define('x-text', class extends HTMLElement {
        connectedCallback() { this.attachShadow({mode: 'closed'}).innerHTML = '<label>First name <input></label>'; }
      });
      customElements.define('x-tick', class extends HTMLElement {
        #inside = this.attachInternals();
        connectedCallback() {
          Object.assign(this.#inside, {role: 'checkbox', ariaLabel: 'Driving licence', ariaChecked: 'true'});
        }
      });
      customElements.define('x-radio', class extends HTMLElement {
        static formAssociated = true;
        #inside = this.attachInternals();
        connectedCallback() {
          this.attachShadow({mode: 'open'}).innerHTML = '<svg width=20 height=20></svg>';
          Object.assign(this.#inside, {role: 'radio', ariaChecked: 'false'});
        }
      });
    </script><style>x-tick{display:inline-block;width:20px;height:20px;border:1px solid}</style>
    <form><x-text></x-text><p><x-tick tabindex=0></x-tick></p><div role=radiogroup aria-labelledby=q><p id=q>Which shop?</p>
    <div><x-radio id=a></x-radio><label for=a>Leeds</label></div><div><x-radio id=b></x-radio><label for=b>York</label></div></div>
    </form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: First name", "checkbox: Driving licence [Driving licence!]",
                          "buttons: Which shop? [Leeds, York]"));
}

TEST_F(Discovers, TheSameElementUnderTheSameId) {
  open("<form><div class=row><label>Company<input></label></div></form>");
  // One filler makes all the discoveries of this test, since the ids have to last from one to the
  // next.
  Filler filler(run, {});
  const auto first = filler.Discover().value();
  EXPECT_EQ(filler.Discover().value(), first);
  // A row added by cloning brings the ids along.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => document.forms[0].append(document.querySelector('.row').cloneNode(true))"));
  // The clone has the same words as the first row, so the id is what tells the two apart. The
  // first row must keep its own.
  const auto both = filler.Discover().value();
  ASSERT_EQ(both.size(), 2u);
  EXPECT_EQ(both[0].ID, first[0].ID);
  // With equal ids, an answer meant for the new row could not be told from one for the first.
  EXPECT_NE(both[1].ID, first[0].ID);
}

TEST_F(Discovers, ALongFormWithWorkThatGrowsNoFasterThanIt) {
  // The script puts its own function in place of getComputedStyle before the form is read. Each
  // call adds one to asked and goes on to the real function. A count doesn't depend on how fast
  // the machine is.
  const auto stylesAskedFor = [&](int questions) {
    std::string page = R"(<script>
      let asked = 0;
      const own = getComputedStyle;
      window.getComputedStyle = (...given) => (++asked, own(...given));
    </script><form>)";
    for (int i = 0; i < questions; ++i)
      page += fmt::format(R"(<div><p>Question {0}</p><label><input type=checkbox name=a{0}> One</label>
                          <label><input type=checkbox name=b{0}> Two</label></div>)",
                          i);
    // A low count means nothing if no question was found, so that is ruled out first.
    EXPECT_FALSE(read(page, {.Root = "form", .ByLooks = true}).empty());
    return run.Tab.Call<int>(run.Life, "() => asked").value_or(0);
  };
  const int few = stylesAskedFor(20);
  // A failed call gives 0 through value_or, and with 0 here the comparison below would say
  // nothing.
  EXPECT_GT(few, 0);
  // Twice the questions may cost up to 2.5 times the calls. Work in step with the form gives about
  // 2, and comparing each question with every other about 4. With few at 100 the limit is 250;
  // dividing first would make 5 / 2 into 2 and the limit 200.
  EXPECT_LT(stylesAskedFor(40), 5 * few / 2);
}

TEST_F(Discovers, AFormWithFieldsNamedLikeItsOwnProperties) {
  // A form gives its fields as properties under their names, and these go before its own:
  // form.children and form.parentNode are inputs here. Code that walks the page through them would
  // get a field in place of a list or a parent. Both ways of reading have to cope with that.
  for (const bool byLooks : {false, true})
    EXPECT_THAT(read("<form><label>Children<input name=children></label><input name=parentNode aria-label=Parent>"
                     "<input name=id aria-label=ID><input name=labels aria-label=Labels></form>",
                     {.ByLooks = byLooks}),
                ElementsAre("text: Children", "text: Parent", "text: ID", "text: Labels"));
}

TEST_F(Discovers, FieldsThatOnlyShowTheirNamesWhileTheyAreBlank) {
  // No field has other words, so the placeholder asks. "Your details" adds nothing to it, but
  // "Emergency contact" says that another person is meant and is put before both of its fields.
  EXPECT_THAT(
      read(R"(<form><div><p>Your details</p><input placeholder="First name"><input placeholder="Last name"></div>
      <div><p>Emergency contact</p><input placeholder="Name"><input placeholder="Phone"></div></form>)",
           {.ByLooks = true}),
      ElementsAre("text: First name", "text: Last name", "text: Emergency contact: Name",
                  "text: Emergency contact: Phone"));
}

TEST_F(Discovers, NothingThatAClosedPartStillHolds) {
  // The label and its field stay in the page, and their own computed style doesn't tell that they
  // aren't drawn, so the div above them has to be taken into account.
  EXPECT_THAT(read(R"(<form><div style="content-visibility:hidden"><label>First name <input></label></div>
      <label>Town <input></label></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Town"));
}

}  // namespace
}  // namespace quillon::forms
