#include "base/text.h"
#include "browser/page_script.h"
#include "forms/test_forms.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

// The controls of a page, each in a line: kind, question, "*" when it must be answered, options, what it shows.
struct Discovers : FormTest {
  std::vector<std::string> read(std::string_view page, const FormSpec& spec = {}) {
    open(page);
    return look(spec);
  }
  std::vector<std::string> look(const FormSpec& spec) {
    Filler filler(run, spec);
    controls = filler.Discover().value();
    std::vector<std::string> lines;
    for (const Control& control : controls) {
      std::string line = control.Kind + ": " + control.Label + (control.Required ? " *" : "");
      for (size_t i = 0; i < control.Options.size(); ++i)
        line += (i ? ", " : " [") + control.Options[i].Label + (control.Options[i].Checked ? "!" : "");
      if (!control.Options.empty()) line += "]";
      lines.push_back(line);
    }
    return lines;
  }
  std::vector<Control> controls;
};

TEST_F(Discovers, OnlyWhatAPersonWouldFillIn) {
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
  EXPECT_EQ(controls[2].Value, "Bern City");
}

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

// The button says the same on each of them.
TEST_F(Discovers, TheOnlyQuestionOfAStepByItsCards) {
  EXPECT_THAT(
      read(
          R"(<div><h2>Where would you like to work?</h2><div><div><h3>Leeds</h3><button type=button>Select</button></div>
    <div><h3>York</h3><button type=button>Select</button></div></div><button type=button>Back</button></div>)",
          {.ByLooks = true}),
      ElementsAre("buttons: Where would you like to work? [Leeds, York]"));
}

// It is only drawn in other colours, and so are those that aren't.
TEST_F(Discovers, WhichOfTwoChoicesIsOn) {
  for (const std::string_view on : {"one.className = 'blue'", "one.style.border = '2px solid'"}) {
    const std::string page = text::replaceAll(
        R"(<h2>Do you drive?</h2><div><button type=button class=grey>Yes</button><button type=button class=grey>No</button></div><script>
      for (const one of document.querySelectorAll('button')) one.onclick = () => { ON; };</script>)",
        "ON", on);
    EXPECT_THAT(read(page, {.ByLooks = true}), ElementsAre("buttons: Do you drive? [Yes, No]"));
    Filler filler(run, {.ByLooks = true});
    ASSERT_TRUE(filler.Click(controls[0].Options[1].Click));
    EXPECT_TRUE(filler.Checked(controls[0].Options[1].ID)) << on;
    EXPECT_FALSE(filler.Checked(controls[0].Options[0].ID)) << on;
  }
}

// What stands in the talk itself is asked by the line before it, whenever that was said.
TEST_F(Discovers, WhatATalkAsksByItsLastLine) {
  EXPECT_THAT(
      read(
          R"(<style>main{height:300px;overflow-y:auto} p{width:fit-content;border-radius:9px;background:#eee}</style><main>
    <p>Hello!<small> 12:01</small></p><p>What is your name?<small> 12:02</small></p><form><input placeholder="Type here"><button>➤</button></form></main>)",
          {.ByLooks = true}),
      ElementsAre("text: What is your name?"));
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

TEST_F(Discovers, TheDayOnWhichSomebodySigns) {
  EXPECT_THAT(
      read("<h2>Declaration</h2><form><label>Name <input></label><label>Date (MM/DD/YYYY) <input></label></form>",
           {.Root = "form"}),
      ElementsAre("text: Name", "text: Date signed (MM/DD/YYYY)"));
}

TEST_F(Discovers, TwoFieldsByWhatTheyAskForAndNotByHowThatIsWritten) {
  EXPECT_THAT(
      read(
          R"(<form><table><tr><td>From / To (mo/yr):<td><input> / <input><tr><td>Name (first / last)<td><input> <input></table></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: From", "text: To", "text: first", "text: last"));
}

TEST_F(Discovers, WhatOnlyRepeatsAPartOfTheQuestionBelowAField) {
  EXPECT_THAT(
      read(
          R"(<form><ul><li><label for=none>Earliest start date</label><div><input id=d><label for=d>Date</label></div>
    <li><label for=none>Your name</label><div><input id=f><label for=f>First name</label><input id=l><label for=l>Last name</label></div>
    <li><p>Mobile</p><select aria-label=Code><option>+351<option>+34</select> <input type=tel placeholder=9XXXXXXXX></ul></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Earliest start date", "text: First name", "text: Last name", "select: Code [+351!, +34]",
                  "text: Mobile"));
}

TEST_F(Discovers, AFieldAllOverWhichItsOwnLabelLies) {
  EXPECT_THAT(
      read(R"(<style>div{position:relative;width:200px;height:40px} label,b{position:absolute;left:0;top:0;width:200px;
    height:24px;background:#fff} input{width:190px}</style><form><input aria-label=Name>
    <div><input id=t><label for=t>Town</label></div><div><input id=w aria-label=Website><b>Welcome</b></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "text: Town"));
}

// An editor stands in place of a field that nobody sees, and shows some words until one writes.
TEST_F(Discovers, TheQuestionOfAnEditor) {
  const std::string editor = "<div contenteditable=true style='height: 80px'></div>";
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

// What the browser's own marks tell alone holds for no list or calendar that the page has drawn.
TEST_F(Discovers, WhatNoMarkOfTheBrowserCanStandOn) {
  (void)read(
      R"(<form><label>Name <input required></label><label>Website <input></label><label>Start <input readonly class=datepicker></label></form>)",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 3u);
  EXPECT_FALSE(controls[1].Unmarked);
  EXPECT_TRUE(controls[2].Unmarked);
}

// What its library calls its parts may mean anything, and a handle beside some words is no box to tick.
TEST_F(Discovers, WhatAFieldIsByItsLooksAndWhatItSaysOfItself) {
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
  ASSERT_EQ(controls.size(), 6u);
  EXPECT_EQ(controls[1].Type, "number");
  EXPECT_EQ(controls[3].Type, "day");
  EXPECT_EQ(controls[4].Type, "slider");
  EXPECT_EQ(controls[5].Type, "switch");
}

TEST_F(Discovers, WhatAWidgetShowsIsNoPartOfItsQuestion) {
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

// The number moves with its handle, wherever the page writes it.
TEST_F(Discovers, ASliderWithoutThePlaceWhereItStands) {
  const auto slider = [&](std::string_view question) {
    (void)read(
        fmt::format(
            R"(<form><label>Name <input></label><div><label for=s>{}</label><br><input type=range id=s min=0 max=90000
        step=1 value=60000></div></form>)",
            question),
        {.Root = "form", .ByLooks = true});
    return controls.back().Label;
  };
  for (const std::string_view place :
       {": £60,000", ": 60.000 €", " (CAD 60000)", " £60k", ": <b>60000</b> a year", " – 60,000/90,000"})
    EXPECT_EQ(slider(fmt::format("Expected salary{}", place)), "Expected salary") << place;
  for (const std::string_view whole : {"Salary: 0 to 90,000", "Year 2 salary", "How much above £50,000?"})
    EXPECT_EQ(slider(whole), whole);
}

// What it says of its own state isn't what it asks, nor that it is one.
TEST_F(Discovers, ASwitchThatSaysHowItStands) {
  for (const std::string_view name : {"", "aria-label=Switch"})
    EXPECT_THAT(
        read(fmt::format(
                 R"(<form><label>Name <input></label><div><div>Do you hold a driving licence?</div><div role=switch {}
        aria-checked=false tabindex=0 style="display: inline-block; width: 44px; height: 22px; border-radius: 11px; background: #bbb"></div> <span>No</span></div></form>)",
                 name),
             {.Root = "form", .ByLooks = true}),
        ElementsAre("text: Name", "checkbox: Do you hold a driving licence? [Do you hold a driving licence?]"));
}

// A drawn one may hold its answer, or both of them, and an element of the page's own its question as well.
TEST_F(Discovers, ASwitchThatHoldsItsAnswer) {
  constexpr std::string_view look =
      "tabindex=0 aria-checked=false style='display: inline-block; min-width: 44px; height: 22px; border: 1px solid'";
  EXPECT_THAT(
      read(
          fmt::format(
              R"(<form><label>Name <input></label><div><label>Do you drive?</label><div><div><button type=button role=switch {0}><b>No</b></button></div></div></div>
    <div><span>Do you sing?</span> <div role=switch {0}><i>Yes</i> <i>No</i></div></div><div><x-switch role=switch {0}>I cook <i>No</i></x-switch></div></form>)",
              look),
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "checkbox: Do you drive? [Do you drive?]", "checkbox: Do you sing? [Do you sing?]",
                  "checkbox: I cook [I cook]"));
}

// It says what it means on each side, and screen readers may be told the question alone.
TEST_F(Discovers, ASwitchBetweenTwoWords) {
  EXPECT_THAT(
      read(
          R"html(<form><label>Name <input></label><p>Are you a lifeguard?</p><div><label>No <input type=checkbox> Yes</label></div>
    <fieldset><legend>Experience</legend><label>Years <input></label><div><div role=switch aria-label="Do you hold a forklift licence?"
      aria-checked=false tabindex=0 style="display: inline-block; width: 50px; height: 24px; border: 1px solid; overflow: hidden"><span>No</span><input
      type=checkbox style="position: absolute; opacity: 0; width: 1px"></div></div></fieldset></form>)html",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "checkbox: Are you a lifeguard? [Are you a lifeguard?]", "text: Years",
                  "checkbox: Do you hold a forklift licence? [Do you hold a forklift licence?]"));
}

// Nobody reads what they are called; a radio that nobody sees means none.
TEST_F(Discovers, StarsThatAreRadios) {
  constexpr std::string_view unseen =
      "style='position: absolute; width: 1px; height: 1px; overflow: hidden; clip: rect(0,0,0,0)'";
  std::string stars = fmt::format("<input type=radio name=s value='' id=s0 checked {}>", unseen), row;
  for (int i = 1; i < 5; ++i)
    stars += fmt::format(
        "<label for=s{0}>★<span {1}>{0} Stars</span></label><input type=radio name=s value={0} id=s{0} {1}>", i,
        unseen);
  for (const std::string_view how : {"Badly", "Fairly", "Well"}) row += fmt::format("<th>{}</th>", how);
  EXPECT_THAT(
      read(fmt::format(R"(<form><label>Name <input></label><div><p>How well do you sing?</p><span>{}</span></div>
    <table><tr><th></th>{}</tr><tr><td>Excel</td><td><input type=radio name=e value=1></td><td><input type=radio name=e value=2></td><td><input type=radio name=e value=3></td></tr></table></form>)",
                       stars, row),
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "radio: How well do you sing? [1, 2, 3, 4]", "radio: Excel [Badly, Fairly, Well]"));
}

// At which step of the form he is, is told by buttons, too.
TEST_F(Discovers, NoStepsAmongButtonsThatAnswer) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><h2>Baker</h2><div><button type=button><svg width=9 height=9></svg><span>You</span></button><button
     type=button><svg width=9 height=9></svg><span>Experience</span></button><button type=button><b>3</b><span>Review</span></button></div><p>How many?</p>
     <div><button type=button><b>1</b> <i>few</i></button><button type=button><b>2</b> <i>some</i></button></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "buttons: How many? [1 few, 2 some]"));
}

// Some are cards with a title, below which stands what it means.
TEST_F(Discovers, ChoicesByTheirTitles) {
  EXPECT_THAT(
      read(
          R"(<style>b {display: block}</style><form><label>Name <input></label><p>Where would you like to work?</p><div role=radiogroup><button
    type=button role=radio aria-checked=false><b>Clinic</b><span>In person</span></button><button type=button role=radio aria-checked=false><b>Both</b>
    <span>At home and in the clinic</span></button></div><fieldset><legend>Contract</legend><label><input type=radio name=c><span><b>Permanent</b><i>From
    the first day</i></span></label><label><input type=radio name=c><span><b>Fixed</b><i>Two years</i></span></label></fieldset></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name",
                  "buttons: Where would you like to work? [Clinic (In person), Both (At home and in the clinic)]",
                  "radio: Contract [Permanent (From the first day), Fixed (Two years)]"));
}

TEST_F(Discovers, ChoicesThatAreExplainedOneByOne) {
  (void)read(R"(<form><label>Name <input></label><div><div>How would you like to work?</div><label><input type=radio
    name=mode value=a aria-describedby=a><b>Office</b> <small id=a>Five days</small></label><label><input type=radio name=mode value=b><b>Hybrid</b>
    <small>Two days in</small></label></div></form>)",
             {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 2u);
  EXPECT_EQ(controls[1].Help, "") << "none of it is said of the question";
}

// The field shows only while the list is open, below what was chosen.
TEST_F(Discovers, AListWhoseChoicesStandOverItsField) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><label for=tools>Tools</label><div><div><div role=combobox tabindex=-1
        aria-owns=all><div><div><span>Excel</span> <span>SQL</span></div><input placeholder="Select option" autocomplete=off
        aria-controls=all style="display: block; width: 100%"></div><div style="display: none"><ul role=listbox id=all
        aria-multiselectable=true><li role=option>Excel</li><li role=option>SQL</li></ul></div></div></div></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "combobox: Tools"));
}

// Its answer may stand nearer to it than its question, or be told to screen readers in place of one.
TEST_F(Discovers, AListByTheSameWordsOnceItHasAnAnswer) {
  const FormSpec spec{.Root = "form", .ByLooks = true};
  const std::string unseen = "style='position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0,0,0,0)'";
  for (const std::string& answers :
       {std::string("tools.ariaLabel = 'Selected Excel, SQL.'"), std::string("chips.textContent = 'Excel SQL'"),
        fmt::format(R"(asked.innerHTML += "<span {}>Total items selected: 2. To clear, press Delete.</span>")",
                    unseen)}) {
    EXPECT_THAT(
        read(
            R"(<form><label>Name <input></label><div><label id=asked>Tools that you use?</label><div><div><span id=chips></span><input
          id=tools role=combobox placeholder="Filter tools"></div><ul role=listbox hidden><li role=option><input type=checkbox>Excel<li
          role=option><input type=checkbox>SQL</ul></div></div></form>)",
            spec),
        ElementsAre("text: Name", "combobox: Tools that you use?"));
    ASSERT_TRUE(run.Tab.Call(run.Life, fmt::format("() => {{ {} }}", answers)));
    EXPECT_THAT(look(spec), ElementsAre("text: Name", "combobox: Tools that you use?")) << answers;
    ASSERT_TRUE(run.Tab.Call(run.Life, "() => { asked.textContent = 'Tools that you own?' }"));
    EXPECT_NE(look(spec).back(), "combobox: Tools that you use?") << "it asks something else now";
  }
}

// It is drawn like a field, with an arrow at its end, and what it shows while it is blank is no question.
TEST_F(Discovers, AListByItsArrowAlone) {
  constexpr std::string_view page =
      R"(<style>.box {{ display: flex; position: relative; width: 300px; height: 32px; border: 1px solid }} svg {{ position: absolute;
      right: 8px; top: 10px; width: 12px; height: 12px }} .hint {{ position: absolute; top: 4px; left: 4px }}</style>
    <form><label>Name <input></label><div><label for=t>Tests</label><div class=box><div><input id=t style="width:4px;border:0"></div>{0}</div></div>
    <div><label>Methods</label><div style="position:relative"><div class=box tabindex=0>{0}</div><div class=hint>Open the groups and tick</div></div></div></form>)";
  const FormSpec spec{.Root = "form", .ByLooks = true};
  EXPECT_THAT(read(fmt::format(page, "<svg viewBox='0 0 24 24'><path d='M7 10l5 5 5-5z'/></svg>"), spec),
              ElementsAre("text: Name", "combobox: Tests", "combobox: Methods"));
  EXPECT_THAT(read(fmt::format(page, ""), spec), ElementsAre("text: Name", "text: Tests")) << "it takes what is typed";
}

// Its question comes with an answer to another one.
TEST_F(Discovers, NoListThatIsPutAwayTogetherWithWhatIsDrawnForIt) {
  const auto list = [](std::string_view asked, std::string_view style) {
    return fmt::format(
        "<div {}><span>{}</span><select style='position:absolute;width:1px;height:1px;clip:rect(0,0,0,0)'><option "
        "value=''><option>Some<option>Many</select><span><span role=combobox tabindex=0>Choose</span></span></div>",
        style, asked);
  };
  EXPECT_THAT(read("<form><div>" + list("Which?", "") + list("How long?", "style='display:none'") + "</div></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("select: Which? [Some, Many]"));
}

// Many keep all of their options beside the words that they show, and lay them away.
TEST_F(Discovers, ListsByWhatTheyShowWhileNothingIsChosen) {
  constexpr std::string_view list =
      R"(<select style="display:none" id=ID><option value="">Select<option>One<option>Two</select><div
    class=select tabindex=0 style="position:relative"><span>ASKED</span><ul style="position:absolute;opacity:0"><li>Select<li>One<li>Two</ul></div>)";
  std::string page = "<form><input placeholder='Your name *'>";
  for (const auto& [id, asked] : {std::pair("a", "Education *"), std::pair("b", "Shift")})
    page += text::replaceAll(text::replaceAll(list, "ID", id), "ASKED", asked);
  const FormSpec spec{.Root = "form", .ByLooks = true};
  const auto lists = ElementsAre("text: Your name * *", "select: Education * * [One, Two]", "select: Shift [One, Two]");
  EXPECT_THAT(read(page + "</form>", spec), lists);
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { a.value = 'One'; a.nextElementSibling.firstChild.textContent = 'One' }"));
  EXPECT_THAT(text::join(look(spec), "\n"), testing::HasSubstr("select: Education * *")) << "it shows its answer";
}

TEST_F(Discovers, AListThatShowsItsAnswerBesideAFieldWithoutARole) {
  EXPECT_THAT(read(R"(<form><label>Name <input></label><div><label for=land>Country</label><div><span>Germany</span><div
        role=combobox aria-haspopup=listbox><input id=land></div></div></div><label for=day>Start</label><div role=combobox
        aria-haspopup=dialog><input id=day placeholder="DD/MM/YYYY"></div></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "combobox: Country", "text: Start"));
}

// None of these has a label of its own.
TEST_F(Discovers, QuestionsThatAreTheFirstLineOfTheirParagraph) {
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

TEST_F(Discovers, ChoicesThatAreExplainedBelowTheirQuestion) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><label for=v>Veteran</label><div><div>A protected veteran is a disabled
        or recently separated one.</div><div><p><input type=radio name=v id=v><label for=v>I am one</label></p><p><input type=radio
        name=v id=v><label for=v>I am none</label></p></div></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "radio: Veteran [I am one, I am none]"));
}

TEST_F(Discovers, APlaceForALetterBelowAFileThatTheFormHasAlready) {
  EXPECT_THAT(
      read(
          R"(<form><h1>Your documents</h1><div><div>CV</div><div><span>cv.pdf</span><button type=button>✕</button></div></div>
    <div><div>Cover letter <small>(optional)</small></div><div><input type=file><p>Drag and drop your cover letter here</p></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("file: Cover letter (optional)"));
}

TEST_F(Discovers, QuestionsThatEndASentenceBegunBeforeThem) {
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

TEST_F(Discovers, RowsThatEndTheSentenceOfTheirHeading) {
  EXPECT_THAT(
      read(
          R"(<form><h3>A few words about you…</h3><label>Name <input></label><h3>How many years have you worked in …</h3><table>
    <tr><td><label for=a>sales</label><td><select id=a><option>None<option>1–5</select><tr><td><label for=b>purchasing</label><td><input id=b></table>
    <h3>How well do you know...</h3><div><label>Excel <select><option>Well<option>A little</select></label></div><div><label>Word <select><option>Well<option>A
    little</select></label></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "select: How many years have you worked in sales [None!, 1–5]",
                  "text: How many years have you worked in purchasing",
                  "select: How well do you know Excel [Well!, A little]",
                  "select: How well do you know Word [Well!, A little]"));
}

TEST_F(Discovers, AStarBehindTheLinkWithWhichABoxEnds) {
  EXPECT_THAT(
      read("<form><label>Nom <input></label><p><input type=checkbox name=a> Je certifie que j'ai lu <a href=/p>la "
           "notice</a>. <span>*</span></p><p><input type=checkbox name=b> Envoyez-moi <a href=/n>la lettre</a>."
           "</p></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Nom", "checkbox: Je certifie que j'ai lu la notice. * [Je certifie que j'ai lu la notice.]",
                  "checkbox: Envoyez-moi la lettre. [Envoyez-moi la lettre.]"));
}

TEST_F(Discovers, APlaceForAFileBesideOneForItsText) {
  EXPECT_THAT(
      read(
          R"(<form><table><tr><td>Nom *</td><td><input></td></tr><tr><td>Curriculum vitae *</td><td><input type=file><br>Déjà transmis :
    <b>mon-cv.pdf</b><br><small>Format PDF</small></td></tr><tr><td>Lettre de motivation *</td><td><input type=file><br>ou à saisir ici :<br>
    <textarea></textarea></td></tr><tr><td>Dernier diplôme</td><td><input type=file></td></tr></table></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Nom * *", "file: Curriculum vitae * *", "file: Lettre de motivation *",
                  "textarea: Lettre de motivation (ou à saisir ici) *", "file: Dernier diplôme"));
}

TEST_F(Discovers, APlaceForAFileWithAnAbbreviationInItsWords) {
  EXPECT_THAT(
      read(
          "<form><label>Nombre <input></label><label>Tu currículum en PDF (máx. 4 MB) <input type=file></label></form>",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Nombre", "file: Tu currículum en PDF (máx. 4 MB)"));
}

// Its button alone says what the field wants.
TEST_F(Discovers, ADayBesideAButtonForACalendar) {
  for (const std::string_view words : {"Open calendar", "Kalender öffnen", "Escolher data", "Time table"}) {
    (void)read(fmt::format("<form><label>Name <input></label><div><div><input aria-label=Start><button type=button "
                           "aria-label='{}'>▦</button></div></div></form>",
                           words),
               {.Root = "form", .ByLooks = true});
    ASSERT_EQ(controls.size(), 2u);
    EXPECT_EQ(controls[0].Type + " " + controls[1].Type, words == "Time table" ? "text text" : "text day") << words;
  }
  // One with a label of its own is another question.
  for (const std::string_view named : {"", "for=start"}) {
    EXPECT_THAT(
        read(fmt::format("<form><div><div><label for=pay>Pay</label><div><input id=pay></div></div><div><label {}>"
                         "Start</label><button type=button id=start>Pick a date</button></div></div></form>",
                         named),
             {.Root = "form", .ByLooks = true}),
        ElementsAre("text: Pay", "text: Start"));
    EXPECT_EQ(controls[0].Type + " " + controls[1].Type, "text calendar");
  }
}

// What the browser itself says against one that nobody sees is said of the question before it.
TEST_F(Discovers, WhichOfTwoQuestionsAHiddenFieldKeeps) {
  (void)read(
      "<form><div><b>Trial week</b><span><input aria-label=First></span><input hidden required name=from><span><input "
      "aria-label=Last></span><input hidden required name=until></div></form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 2u);
  static const std::string kept = browser::PageScript("name => answeredBy(document.querySelector(`[name=${name}]`))");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, kept, "from"), controls[0].ID);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, kept, "until"), controls[1].ID);
}

// Its month and year, and days that stay pressed.
TEST_F(Discovers, NothingInACalendarThatIsOpen) {
  std::string days;
  for (int day = 1; day <= 31; ++day)
    days += fmt::format("{}<td><button type=button aria-pressed=false><span aria-hidden=true>{}</span></button></td>",
                        day % 7 == 1 ? "<tr><th>Week</th>" : "", day);
  EXPECT_THAT(
      read(fmt::format(
               "<form><label>Name <input></label><label>First day <input></label><div><select "
               "aria-label=Month><option>Feb</option><option>Mar</option></select><select "
               "aria-label=Year><option>2027</option><option>2028</option></select><table>{}</table></div></form>",
               days),
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "text: First day"));
}

TEST_F(Discovers, QuestionsOnElementsThatHoldThePagesOwnRecords) {
  EXPECT_THAT(
      read("<label><input type=checkbox> I agree</label><script>let all = document.querySelector('input').fiber = "
           "{}; for (let i = 0; i < 2000; ++i) all = all.next = {}</script>"),
      ElementsAre("checkbox: I agree [I agree]"));
}

TEST_F(Discovers, ListsAndSwitchesThatAreBoxesAndWords) {
  EXPECT_THAT(
      read(
          R"(<style>.list, [role=switch]{cursor:pointer} i{display:inline-block;width:40px;height:20px;border-radius:99px;background:#ccc}</style>
      <div><div class=list><i></i><span>Keep my details for other jobs</span></div></div>
      <div><div>Phone</div><div style="display:flex"><div><div class=list tabindex=0><span>Germany (+49)</span><span>⌄</span></div></div><input type=tel></div></div>
      <div><div>How good is your German?</div><div><div class=list tabindex=0><span>Good</span><span>⌄</span></div></div></div>
      <div><div role=switch tabindex=0 aria-checked=false><i></i><span>You may use my details, see the <a href="/privacy">notice</a></span></div></div>)",
          {.ByLooks = true}),
      ElementsAre("checkbox: Keep my details for other jobs [Keep my details for other jobs]", "text: Phone",
                  "combobox: How good is your German?",
                  "checkbox: You may use my details, see the notice [You may use my details, see the notice]"));
}

TEST_F(Discovers, ABoxOnceWhoseOwnFieldIsWrappedBesideIt) {
  EXPECT_THAT(
      read(
          R"(<style>.hide{position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0 0 0 0)} .box{width:18px;height:18px;border:1px solid;cursor:pointer;display:inline-block}</style>
      <div><div class=hide><input type=checkbox aria-labelledby=words></div><div class=box><span></span></div><span id=words>I agree to the terms</span></div>)"),
      ElementsAre("checkbox: I agree to the terms [I agree to the terms]"));
}

TEST_F(Discovers, QuestionsBesideAListInAPartThatIsntOpen) {
  const std::string list =
      "<div><select style=\"position:absolute;width:1px;height:1px;clip-path:inset(50%)\"><option>A<option>B</select>"
      "<span class=select2><span role=combobox tabindex=0>A</span></span></div>";
  EXPECT_THAT(
      read(fmt::format("<form><div><div><p><label>Name <input></label><p><label>Street <input></label><p>Town {}</div>"
                       "<div style=display:none><p>Shift {}</div></div></form>",
                       list, list),
           {.ByLooks = true}),
      testing::Contains(testing::AllOf(testing::StartsWith("text: Name"))));
}

TEST_F(Discovers, ListsByTheirQuestionAndNotByHowTheyAreUsed) {
  const std::string unread = "position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0 0 0 0)";
  const auto page = fmt::format(
      R"(<form><div><label for=box>Country</label><div id=box><input role=combobox aria-label="Type to filter"></div></div>
      <div><label for=shows>Degree</label><button type=button aria-haspopup=listbox aria-label="Open Drop. 0 selected"><input id=shows readonly tabindex=-1>▾</button></div>
      <div><label id=l>Tools <span style="{0}">Total items selected: 2</span></label><div role=combobox tabindex=0 aria-labelledby=l><span class=chip style="cursor:pointer">Saw</span><span class=chip style="cursor:pointer">Drill</span></div></div>
      <div role=listbox style="position:absolute;top:400px"><div role=option><label><input type=checkbox>Saw</label></div><div role=option><label><input type=checkbox>File</label></div></div></form>)",
      unread);
  EXPECT_THAT(read(page, {.ByLooks = true}), ElementsAre("combobox: Country", "combobox: Degree", "combobox: Tools"));
}

// A list drawn for a select keeps its question when its answer comes to stand before the field, a switch isn't asked by
// the side on which it stands, and a sign before words makes no choice of what a form says against an answer.
TEST_F(Discovers, TheSameQuestionsOnceTheyAreAnswered) {
  const std::string page =
      R"(<form><style>i { display: inline-block; width: 14px; height: 14px; border: 1px solid; border-radius: 50% }</style>
      <div><label for=template>School</label><select style="display:none"><option></select><div class=selectize-control><div><input type="select-one" id=school placeholder="Start typing your school's name…"></div></div></div>
      <div><label for=car id=l>Driving licence</label><div><div id=side>No</div><input type=checkbox id=car role=switch aria-labelledby=l></div></div>
      <div><label><input type=checkbox aria-errormessage=e> Keep my data</label><div id=said></div></div></form>)";
  const auto asked = ElementsAre("combobox: School", "checkbox: Driving licence [Driving licence]",
                                 "checkbox: Keep my data [Keep my data]");
  EXPECT_THAT(read(page, {.ByLooks = true}), asked);
  for (const std::string_view complaint : {"<div><i></i><span id=e>We need you to agree</span></div>",
                                           "<div class=field-error><i></i><b>Please agree</b></div>"}) {
    ASSERT_TRUE(run.Tab.Call(run.Life, R"js(complaint => {
      document.querySelector('.item')?.remove();
      document.querySelector('#school').insertAdjacentHTML('beforebegin', '<div class=item>Iron Hill College</div>');
      document.querySelector('#side').textContent = 'Yes';
      document.querySelector('#said').innerHTML = complaint;
    })js",
                             complaint));
    EXPECT_THAT(look({.ByLooks = true}), asked) << complaint;
  }
}

TEST_F(Discovers, EachOfSeveralPlacesForFilesWhoseFieldsLieHidden) {
  std::string page = "<form><label>Name <input></label><div><h3>Documents</h3>";
  for (const std::string_view paper : {"CV", "Employment reference", "Certificate"})
    page += fmt::format(
        "<div><div><span>{} *</span></div><div><button type=button>Add file</button><input type=file "
        "style='display:none'></div></div>",
        paper);
  EXPECT_THAT(read(page + "</div></form>", {.ByLooks = true}),
              ElementsAre("text: Name", "file: CV * *", "file: Employment reference * *", "file: Certificate * *"));
}

// Old pages are one form with all that stands on them.
TEST_F(Discovers, NoFieldThatSearchesTheSite) {
  for (const std::string_view search :
       {"name='ctl00$txtSiteSearch'", "name=q title='Search this site'", "name=q placeholder='Website durchsuchen'"})
    EXPECT_THAT(read(fmt::format("<form><div><h2>Larch Hospital</h2><div><input {}> <a href='#'>Go</a></div></div>"
                                 "<table><tr><td>Which job search website? *<td><input name=site></table></form>",
                                 search),
                     {.ByLooks = true}),
                ElementsAre("text: Which job search website? * *"))
        << search;
}

TEST_F(Discovers, ListsThatOnlyAskForAChoice) {
  EXPECT_THAT(read(R"(<form><div><div><label>Team</label></div><div><input type=search role=combobox></div></div>
      <div role=button tabindex=0><label for=x>Shift</label><input id=x readonly placeholder=Choose></div>
      <div><label>Depot</label><div style="position:relative"><div><input></div><div style="position:absolute;top:2px;left:4px">Please Select</div></div></div>
      <div><label><b>Night shifts?</b></label><div><label><input type=radio value=Yes><i>Yes</i></label><label><input type=radio value=No><i>No</i></label></div></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("combobox: Team", "combobox: Shift", "combobox: Depot", "radio: Night shifts? [Yes, No]"));
}

TEST_F(Discovers, ListsByTheirQuestionWhateverLiesOverTheirField) {
  const std::string page =
      R"(<form><style>input { border: 0; padding: 0 } .box { position: relative; width: 200px; height: 34px }
        .edge { border: 1px solid } .over { position: absolute; inset: 0 }</style>
      <div><label for=notice>Notice</label><div class="my-select box edge"><div style="height:0;overflow:hidden"><b></b><div><input id=notice role=combobox readonly style="width:0"></div></div></div></div>
      <div><label>Country</label><div class=box><div tabindex=0 style="cursor:pointer"><input role=combobox style="width:190px"><div class=over>Ireland</div></div><div class="over edge" style="pointer-events:none"></div></div></div>
      <div><label for=town>Nearest town</label><input id=town placeholder="Type to search"></div>
      <div><label>Graduated</label><input role=combobox aria-haspopup=dialog aria-label="Datepicker input" placeholder="Select month"></div></form>)";
  EXPECT_THAT(read(page, {.ByLooks = true}),
              ElementsAre("combobox: Notice", "combobox: Country", "combobox: Nearest town", "text: Graduated"));
}

TEST_F(Discovers, BoxesInAPlaceOfTheirOwnBehindTheirQuestion) {
  EXPECT_THAT(
      read(
          R"js(<form><div><label>City <input></label><p>Which of these do you hold?</p><div class=grid></div><p>Where have you worked?</p><div><i><input type=checkbox id=a><label for=a>ICU</label></i><i><input type=checkbox id=b><label for=b>NICU</label></i></div>
      <p>Your shift?</p><input><h3>Finally</h3><div><p><label><input type=checkbox> Send me news</label></p><p><label><input type=checkbox> I agree to the terms</label></p></div></div></form>
      <script>for (const name of ['BLS', 'ACLS', 'PALS']) {
        const host = document.createElement('x-box');
        host.attachShadow({mode: 'open'}).innerHTML = '<label><span><slot></slot></span><input type=checkbox></label>';
        document.querySelector('.grid').append(Object.assign(host, {textContent: name}));
      }</script>)js",
          {.ByLooks = true}),
      ElementsAre("text: City", "checkbox: Which of these do you hold? [BLS, ACLS, PALS]",
                  "checkbox: Where have you worked? [ICU, NICU]", "text: Your shift?",
                  "checkbox: Send me news [Send me news]", "checkbox: I agree to the terms [I agree to the terms]"));
}

TEST_F(Discovers, APlaceForSeveralPapersWithoutWhatLimitsThem) {
  EXPECT_THAT(
      read("<form><label>Name <input></label><div><label for=f>Your papers</label><div><input type=file id=f "
           "multiple></div><div>CV (required), letter, certificates. At most 6 files of 16 MB.</div></div></form>",
           {.ByLooks = true}),
      ElementsAre("text: Name", "file: CV (required), letter, certificates. *"));
}

TEST_F(Discovers, AStarThatStandsLooseBehindALabel) {
  EXPECT_THAT(
      read("<form><table><tr><td><label for=a>Title</label> *<td><select id=a><option>Ms<option>Mr</select><tr><td>"
           "<label for=b>Suffix</label><td><input id=b><tr><td><label for=c>Town</label> *<td><input "
           "id=c></table></form>",
           {.ByLooks = true}),
      ElementsAre("select: Title * [Ms!, Mr]", "text: Suffix", "text: Town *"));
}

TEST_F(Discovers, BoxesWithNamesOfTheirOwnAsTheChoicesOfTheQuestionBeforeThem) {
  const auto lines = [](std::initializer_list<const char*> words) {
    std::string all;
    for (const std::string word : words)
      all +=
          fmt::format("<label style='display:block'><input type=checkbox name='f[{0}]' value='{0}'> {0}</label>", word);
    return all;
  };
  EXPECT_THAT(
      read("<form><label>City <input></label><div><div>Which of these have you used?</div>" +
               lines({"Git", "Vim", "Apache Spark"}) + "</div><div><div>Tools you know</div>" + lines({"Saw", "File"}) +
               "</div><div><h3>About you</h3>" + lines({"I would move", "I drive"}) + "</div></form>",
           {.ByLooks = true}),
      ElementsAre("text: City", "checkbox: Which of these have you used? [Git, Vim, Apache Spark]",
                  "checkbox: Tools you know [Saw, File]", "checkbox: I would move [I would move]",
                  "checkbox: I drive [I drive]"));
}

// Whatever their names and their markup: in lines or columns, in a row without any box around them, in a table, or
// drawn.
TEST_F(Discovers, BoxesThatStandTogetherAsTheChoicesOfTheirQuestion) {
  for (const std::string_view how :
       {"<label><input type=checkbox name=NAME>NAME</label>",
        "<input type=checkbox id=NAME name=f.NAME><label for=NAME>NAME</label><br>",
        "<p><input type=checkbox name=NAME required> NAME</p>",
        "<table><td><input type=checkbox name=NAME> NAME</table>",
        "<div class=line><i role=checkbox aria-checked=false aria-label=NAME tabindex=0></i> NAME</div>"}) {
    const auto boxes = [&](std::initializer_list<const char*> names) {
      std::string all = "<div>";
      for (const char* const name : names) all += text::replaceAll(how, "NAME", name);
      return all + "</div>";
    };
    const std::string star = text::contains(how, "required") ? " *" : "";
    EXPECT_THAT(
        read("<style>i {display: inline-block; width: 16px; height: 16px; border: 2px solid} .line {cursor: pointer}"
             "</style><form><label>Name <input></label><section><p>Which levels have you taught?</p>" +
                 boxes({"K1", "K2"}) + boxes({"K3"}) + "<p>On which days?</p>" + boxes({"Mon", "Tue"}) +
                 "</section></form>",
             {.Root = "form", .ByLooks = true}),
        ElementsAre("text: Name", "checkbox: Which levels have you taught?" + star + " [K1, K2, K3]",
                    "checkbox: On which days?" + star + " [Mon, Tue]"))
        << how;
  }
}

// What is drawn for hidden fields is ticked, and not one of it chosen.
TEST_F(Discovers, SquaresBesideHiddenBoxes) {
  std::string boxes;
  for (const char* const name : {"MIG", "TIG"})
    boxes += fmt::format(
        "<input type=checkbox title={0} style='display: none'><div class=line><span>{0}</span><i></i></div>", name);
  EXPECT_THAT(read("<style>i {display: inline-block; width: 16px; height: 16px; border: 2px solid} .line {display: "
                   "inline-block; cursor: pointer}"
                   "</style><form><p><label>Name <input></label></p><div><label>Processes</label><div>" +
                       boxes + "</div></div></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "checkbox: Processes [MIG, TIG]"));
}

TEST_F(Discovers, SwitchesByWhatStandsBeforeThem) {
  EXPECT_THAT(
      read(
          R"(<style>.hide{position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0 0 0 0)} [role=switch], i{display:inline-block;width:30px;height:16px;border:1px solid}</style>
      <form><label>Name <input></label><div><label>Would you relocate?</label><div><div role=switch tabindex=0 aria-checked=false></div></div></div>
      <div><button type=button id=s role=switch aria-checked=true aria-labelledby=l class=hide></button><label id=l for=s><span>Do you drive?</span><i></i><b aria-hidden=true>Yes</b></label></div>
      <div><label for=n>Do you smoke?</label><label><input type=checkbox id=n role=switch aria-labelledby=no><span id=no>No</span></label></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "checkbox: Would you relocate? [Would you relocate?]",
                  "checkbox: Do you drive? [Do you drive?!]", "checkbox: Do you smoke? [Do you smoke?]"));
}

TEST_F(Discovers, NoQuestionInTheSearchOfAListBesideIt) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><span id=l>Languages</span><div><div role=combobox aria-haspopup=listbox aria-labelledby=l tabindex=0>Select</div>
      <div role=listbox><div><input type=text tabindex=-1 style="width:10px;border:0;padding:0"></div></div></div></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Languages"));
}

TEST_F(Discovers, FieldsThatAreOnlyBoxesWithARole) {
  const std::string box =
      "<div class=field><div id=k{0}>{1}</div><div {2} aria-labelledby=k{0} "
      "tabindex=0 style='padding:9px;border:1px solid'>{3}</div><div role=alert></div></div>";
  std::string page = "<form>";
  const auto add = [&](int id, std::string_view label, std::string_view role, std::string_view inner) {
    page += fmt::format(fmt::runtime(box), id, label, role, inner);
  };
  add(1, "Full name", "contenteditable=plaintext-only role=textbox", "");
  add(2, "Why us?", "contenteditable=true role=textbox aria-multiline=true", "<br><br><br><br>");
  add(3, "CV", "class=drop", "<span>cv.pdf</span><input type=file style='display:none'>");
  add(5, "How good is your English?", "role=combobox aria-haspopup=listbox aria-expanded=false", "Select…");
  add(4, "Which of these have you worked with?", "role=group",
      "<div role=checkbox aria-checked=false tabindex=0>Go</div><div role=checkbox aria-checked=false "
      "tabindex=0>Rust</div>");
  page +=
      "<div class=field><div role=checkbox aria-checked=false tabindex=0><span aria-hidden=true>✓</span><span>I have "
      "read "
      "the privacy notice</span></div><div role=alert></div></div><div role=button tabindex=0>Send</div></form>";
  EXPECT_THAT(read(page, {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Full name", "textarea: Why us?", "file: CV", "combobox: How good is your English?",
                          "checkbox: Which of these have you worked with? [Go, Rust]",
                          "checkbox: I have read the privacy notice [I have read the privacy notice]"));
}

TEST_F(Discovers, ThatOneMayHaveWorkedWithSeveral) {
  for (const std::string question :
       {"Com o que você já trabalhou? *", "Com que ferramentas já trabalhaste? *", "What have you worked with? *",
        "Womit haben Sie gearbeitet? *", "Which types of work are you open to? *"}) {
    read(fmt::format("<form><p>{}</p><div><button type=button>SQL</button><button type=button>dbt</button></div><input "
                     "aria-label=Town></form>",
                     question),
         {.Root = "form", .ByLooks = true});
    EXPECT_TRUE(!controls.empty() && controls[0].Multiple) << question;
  }
}

// A page that draws radios where one choice excludes the others means it where it draws none.
TEST_F(Discovers, ThatChoicesDontExcludeEachOther) {
  read(
      R"(<form><div role=radiogroup aria-label=Notice><button type=button role=radio>Days</button><button type=button role=radio>Weeks</button></div>
    <div role=group aria-label=Contract><button type=button aria-pressed=false>Permanent</button><button type=button aria-pressed=false>Casual</button></div>
    <div role=group aria-label=Car><button type=button aria-pressed=false>Yes</button><button type=button aria-pressed=false>No</button></div></form>)",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 3u);
  EXPECT_FALSE(controls[0].Multiple);
  EXPECT_TRUE(controls[1].Multiple);
  EXPECT_FALSE(controls[2].Multiple);
}

TEST_F(Discovers, EachListOnce) {
  EXPECT_THAT(
      read(
          R"js(<form><label>Name <input></label><div><select aria-hidden=true tabindex=-1 aria-labelledby=l style="position:absolute;width:1px;height:1px;clip-path:inset(50%)"><option><option value=1>Web<option value=2>Fair</select>
      <label id=l>Source</label><div><button type=button role=combobox aria-haspopup=listbox aria-labelledby=l>Select</button></div></div>
      <div><label for=c>Country</label><div><input id=c role=combobox><div><button type=button tabindex=-1 aria-haspopup=listbox aria-label="Toggle suggestions"><svg width=9 height=9></svg></button></div></div></div>
      <div><label>Tools</label><div style="position:relative;height:30px"><div tabindex=0 style="height:30px"></div><div style="position:absolute;top:0">Please select</div></div></div></form>)js",
          {.ByLooks = true}),
      ElementsAre("text: Name", "select: Source [Web, Fair]", "combobox: Country", "combobox: Tools"));
}

TEST_F(Discovers, NoQuestionInWhatWasChosen) {
  const auto list = [](std::string_view asked, std::string_view chosen) {
    return fmt::format(
        R"(<div><label for={0}>{0}</label><select multiple style="display:none"><option selected>French<option
      selected>Irish</select><div class=select><div style="border:1px solid">{1}<input id={0} required style="width:9px;border:0"></div></div></div>)",
        asked, chosen);
  };
  const std::string plain = "<p style='cursor:pointer'>French</p><p style='cursor:pointer'>Irish</p>";
  const std::string short_ =
      "<div role=listbox><p role=option>French</p><p role=option>Irish</p></div><span>2 more</span>";
  EXPECT_THAT(read("<form><label>Name <input></label>" + list("Spoken", plain) +
                       list("Written", text::replaceAll(plain, "</p>", "<a href='javascript:void 0'>×</a></p>")) +
                       "<div><label for=r>Read</label><div>" + short_ + "<input id=r role=combobox></div></div></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Name", "combobox: Spoken *", "combobox: Written *", "combobox: Read"));
}

TEST_F(Discovers, APlaceForAFileByWhatStandsAroundIt) {
  EXPECT_THAT(
      read(
          R"(<form><div><p>CV</p><div><span tabindex=0><span style="cursor:pointer">Choose</span><input type=file style="display:none"></span></div></div>
      <div><div>Portfolio</div><div><input readonly placeholder="Drop a file or upload one"><button type=button>Upload</button><input type=file hidden></div></div></form>)",
          {.ByLooks = true}),
      ElementsAre("file: CV", "file: Portfolio"));
}

TEST_F(Discovers, ADateInPartsAmongOtherFields) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><label>Degree</label><div role=combobox tabindex=0 id=d aria-label=Degree>-</div></div>
      <div role=group aria-label="Date of birth"><span role=spinbutton contenteditable=true aria-valuemax=12>MM</span>/<span role=spinbutton contenteditable=true aria-valuemax=31>DD</span>/<span
        role=spinbutton contenteditable=true aria-valuemax=9999>YYYY</span></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Degree", "text: Date of birth"));
}

// The unit behind a field is no question of the next one.
TEST_F(Discovers, OneAnswerInSeveralFieldsByTheirUnits) {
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
  EXPECT_THAT(read(R"(<form><table><tr><td>Position</td><td><b>Shipping Clerk</b></td><td>Wage expected*</td>
    <td><input> <small>per hour</small></td></tr><tr><td>Phone</td><td><input></td><td>E-mail</td><td><input></td></tr>
    </table></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Wage expected* *", "text: Phone", "text: E-mail"));
}

TEST_F(Discovers, WhatSaysNoMoreThanItsAnswer) {
  EXPECT_THAT(
      read(
          R"(<form><div><button type=button aria-haspopup=dialog aria-label="Country code: +55">+55 ▾</button><input aria-label=Phone></div>
      <div role=group aria-label="Your tools"><button type=button aria-pressed=false>Figma</button><button type=button aria-pressed=false>None</button></div>
      <label for=hours>Hours a week <output>24 hours</output></label><input type=range id=hours></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("combobox: Country code", "text: Phone", "buttons: Your tools [Figma, None]",
                  "text: Hours a week *"));
}

TEST_F(Discovers, WhatATableAsksByItsRowsAndColumns) {
  EXPECT_THAT(
      read(R"(<form><p>All questions must be answered unless marked (optional).</p>
      <p>Someone we can ring for a reference (we always ask you first):<br>Name <input> Phone <input></p>
      <h2>4. Referees</h2>
      <table><tr><th><th>Referee 1<th>Referee 2<tr><th>Name<td><input><td><input><tr><th>Email (optional)<td><input><td><input></table>
      <h2>5. Emergency contact</h2><p>Name</p><input>
      <h2>Hours</h2><p>When can you work?</p><table><tr><td><th>Mon<th>Tue<tr><th>Early<td><input type=checkbox name=s value=1><td><input type=checkbox name=s value=2>
        <tr><th>Late<td><input type=checkbox name=s value=3><td><input type=checkbox name=s value=4></table>
      <div role=group><p>And in summer?</p><table><tr><td><th>Mon<th>Tue<tr><th>Early<td><button type=button aria-pressed=true>✓</button><td><button type=button aria-pressed=false></button>
        <tr><th>Late<td><button type=button aria-pressed=false></button><td><button type=button aria-pressed=false></button></table></div>
      <div><b>And at weekends?</b><label><input type=checkbox> Any time</label><table><tr><td><th>Sat<th>Sun<tr><th>Early<td><input type=checkbox name=e><td><input type=checkbox name=e>
        <tr><th>Late<td><input type=checkbox name=l><td><input type=checkbox name=l></table></div>
      <h2>Disability</h2><section><p>Please check one of the boxes below</p><div><input type=checkbox id=y> <label for=y>Yes, I have one</label></div>
        <div><input type=checkbox id=n> <label for=n>No, I have none</label></div><div><input type=checkbox id=r> <label for=r>I do not want to answer</label></div></section>
      <label><input type=checkbox> Send me news</label></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre(
          "text: Someone we can ring for a reference: Name *", "text: Someone we can ring for a reference: Phone *",
          "text: Referee 1: Name *", "text: Referee 2: Name *", "text: Referee 1: Email (optional)",
          "text: Referee 2: Email (optional)", "text: Emergency contact: Name *",
          "checkbox: When can you work? * [Early: Mon, Early: Tue, Late: Mon, Late: Tue]",
          "checkbox: And in summer? * [Early: Mon!, Early: Tue, Late: Mon, Late: Tue]",
          "checkbox: And at weekends? * [Any time, Early: Sat, Early: Sun, Late: Sat, Late: Sun]",
          "checkbox: Please check one of the boxes below * [Yes, I have one, No, I have none, I do not want to answer]",
          "checkbox: Send me news [Send me news]"));

  // What names the table goes before what explains it.
  const std::string cells =
      "<tr><td><th>Mon<th>Tue<tr><th>Early<td><input type=checkbox name=a><td><input type=checkbox name=b>"
      "<tr><th>Late<td><input type=checkbox name=c><td><input type=checkbox name=d></table>";
  EXPECT_THAT(
      read("<form><p>Name <input></p><h2 id=q>When can you work? *</h2><p>Tick all that fits for each day.</p>"
           "<table aria-labelledby=q>" +
               cells + "<p>Tick what suits you.</p><table><caption>And in summer?</caption>" + cells,
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "checkbox: When can you work? * * [Early: Mon, Early: Tue, Late: Mon, Late: Tue]",
                  "checkbox: And in summer? [Early: Mon, Early: Tue, Late: Mon, Late: Tue]"));

  // "Fr" is money elsewhere, and a shop may be closed.
  EXPECT_THAT(
      read(
          R"(<form><p>When can you work?</p><table><tr><td><th>Do<th>Fr<th>So<tr><th>Early<small>5 to 12</small><td><input
      type=checkbox name=t[]><td><input type=checkbox name=t[]><td><input type=checkbox name=t[]><tr><th>Late<small>1 to 7</small><td><input
      type=checkbox name=t[]><td><input type=checkbox name=t[]><td>–</table></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("checkbox: When can you work? [Early 5 to 12: Do, Early 5 to 12: Fr, Early 5 to 12: So, Late 1 to 7: "
                  "Do, Late 1 to 7: Fr]"));
  EXPECT_EQ(controls[0].Help, "") << "what stands in its rows explains these";

  // One that tells its rows aloud.
  EXPECT_THAT(read(R"(<form><fieldset><legend>Employers</legend><input aria-label="Company, row 1">
      <input aria-label="Years (from, to), row 1"></fieldset></form>)"),
              ElementsAre("text: Company", "text: Years (from, to)"));
}

TEST_F(Discovers, WhatATableAsksInEachOfItsRows) {
  const std::string row =
      "<tr><td>{}<td><input type=radio name=\"{}\" id=\"{}\" value=1><td><input type=radio name=\"{}\" value=2></tr>";
  const auto rowOf = [&](std::string_view words) { return text::replaceAll(row, "{}", words); };
  for (const std::string_view asks : {"p", "label for=SQL"})  // some tie it to the first of all choices
    EXPECT_THAT(read(fmt::format("<form><label>Email<input type=email></label><div><{}>How well do you know each of "
                                 "these? *</{}><table>",
                                 asks, text::cut(asks, " ").before) +
                         "<tr><td><th>A little<th>Well</tr>" + rowOf("SQL") + rowOf("Excel") +
                         "</table></div><div><p>Please answer:</p><table><tr><td><th>Yes<th>No</tr>" +
                         rowOf("Do you smoke?") + rowOf("Do you drive?") + "</table></div></form>",
                     {.Root = "form", .ByLooks = true}),
                ElementsAre("text: Email", "radio: How well do you know each of these: SQL * [A little, Well]",
                            "radio: How well do you know each of these: Excel * [A little, Well]",
                            "radio: Do you smoke? [Yes, No]", "radio: Do you drive? [Yes, No]"));

  // Each choice is named aloud after its row, and its own words are for nobody's eyes.
  const std::string hidden =
      "<td><input type=radio name=r aria-labelledby=q id={0}><label for={0}><span style='position: absolute; width: "
      "1px; height: 1px; overflow: hidden'>{0}</span></label>";
  EXPECT_THAT(
      read("<form><label>Email<input type=email></label><div><label>Languages</label><table><tr><td><th>Some<th>Well"
           "<tr><td id=q>Irish" +
               text::replaceAll(hidden, "{0}", "Some") + text::replaceAll(hidden, "{0}", "Well") +
               "</table></div></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Email", "radio: Languages: Irish [Some, Well]"));
}

TEST_F(Discovers, StarsByTheirNumberAndRowsOfChoicesWithoutATable) {
  std::string cells;
  for (const std::string_view tool : {"Excel", "SQL"})
    cells += text::replaceAll(
        "<span>{}</span><span><input type=radio name={} value=a aria-label=Never></span>"
        "<span><input type=radio name={} value=b aria-label=Daily></span>",
        "{}", tool);
  EXPECT_THAT(
      read("<style>.grid { display: grid; grid-template-columns: 200px 90px 90px }</style><form><fieldset><legend>Rate "
           "your SAP *</legend>"
           "<input type=radio name=s value=3 id=c><label for=c>★</label><input type=radio name=s value=2 id=b><label "
           "for=b>★</label>"
           "<input type=radio name=s value=1 id=a><label for=a>★</label></fieldset><div><p id=q>How often do you use "
           "these? *</p>"
           "<div class=grid role=grid aria-labelledby=q><span></span><b>Never</b><b>Daily</b>" +
               cells + "</div></div></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("radio: Rate your SAP * * [3, 2, 1]", "radio: How often do you use these: Excel * [Never, Daily]",
                  "radio: How often do you use these: SQL * [Never, Daily]"));
}

TEST_F(Discovers, WhoseColumnsAreInATable) {
  EXPECT_THAT(read(R"(<form><h2>Part 7: References</h2><table>
      <tr><td colspan=2><b>Referee 1</b></td><td colspan=2><b>Referee 2</b></td></tr>
      <tr><td>Name</td><td><input></td><td>Name</td><td><input></td></tr>
      <tr><td>E-mail</td><td><input></td><td>E-mail</td><td><input></td></tr></table></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Referee 1: Name", "text: Referee 2: Name", "text: Referee 1: E-mail",
                          "text: Referee 2: E-mail"));
}

TEST_F(Discovers, WhoseRowsAreBelowABarOfAnOuterTable) {
  EXPECT_THAT(
      read(R"(<form><table><tr><td colspan=2>PERSONAL INFORMATION</td></tr><tr><td>Name</td><td><input></td></tr>
      <tr><td colspan=2>REFERENCES</td></tr><tr><td colspan=2><i>Two people who know your work.</i></td></tr>
      <tr><td colspan=2><table><tr><th></th><th>Name</th><th>Phone</th></tr><tr><td>1.</td><td><input></td><td><input></td></tr>
      </table></td></tr><tr><td colspan=2>How did you hear about us? <input></td></tr>
      <tr><td colspan=2><label><input type=checkbox> I certify that this is true</label></td></tr></table></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "text: REFERENCES: Name", "text: REFERENCES: Phone", "text: How did you hear about us?",
                  "checkbox: I certify that this is true [I certify that this is true]"));
}

TEST_F(Discovers, ByHeadingsThatNameOneFieldEach) {
  read(
      R"(<form><h2>Work history</h2><h3>Company name</h3><input><h3>Title</h3><input><h3>Summary</h3><textarea></textarea>
      <h2>Pay</h2><h3>Desired</h3><input><h3>Skills</h3><label>Skills<input></label><label>Tools<input></label></form>)",
      {.Root = "form", .ByLooks = true});
  std::vector<std::string> headings;
  for (const Control& control : controls) headings.push_back(control.Heading);
  EXPECT_THAT(headings, ElementsAre("Work history", "Work history", "Work history", "Pay", "Skills", "Skills"));
}

TEST_F(Discovers, WhoseRowsAreBelowBoldWords) {
  EXPECT_THAT(read(R"(<form><p><b>Background</b></p><label>Home town <input></label><label>Phone <input></label>
      <p><b>Professional References</b></p><p>List two people who have supervised your work.</p>
      <table><tr><th></th><th>Name</th><th>Phone</th></tr><tr><td>1</td><td><input></td><td><input></td></tr>
      <tr><td>2</td><td><input></td><td><input></td></tr></table></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Home town", "text: Phone", "text: Professional Reference 1: Name",
                          "text: Professional Reference 1: Phone", "text: Professional Reference 2: Name",
                          "text: Professional Reference 2: Phone"));
}

TEST_F(Discovers, TheOnlyQuestionOfAPageThatArrowsLeadOn) {
  EXPECT_THAT(
      read(
          R"(<main><section><h2>5 → Combien d'années d'expérience as-tu ? *</h2><div><button type=button><kbd>A</kbd><span>1 à 3 ans</span></button>
      <button type=button><kbd>B</kbd><span>Plus de 3 ans</span></button></div><button>OK ✓</button><span>appuie sur Entrée ↵</span></section><div></div>
      <div><button title="Question précédente">︿</button><button title="Question suivante">﹀</button></div></main>)",
          {.ByLooks = true}),
      ElementsAre("buttons: 5 → Combien d'années d'expérience as-tu ? * * [1 à 3 ans, Plus de 3 ans]"));
  // Its choices may still be on their way.
  EXPECT_THAT(
      read(
          R"(<main><section><h2>6 → Et tes langues ? *</h2></section><div><button>︿</button><button>﹀</button></div></main>)",
          {.ByLooks = true}),
      testing::IsEmpty());
}

TEST_F(Discovers, WhatTakesTheChoicesIsNone) {
  for (const std::string_view end : {"", "<button>Done</button>", "<button>Back</button><button>Continue →</button>"})
    EXPECT_THAT(
        read(fmt::format(R"(<main><h2>Which of these do you use? *</h2><div><button aria-pressed=false>SQL</button>
      <button aria-pressed=false>Python</button>{}</div></main>)",
                         end),
             {.ByLooks = true}),
        ElementsAre("buttons: Which of these do you use? * * [SQL, Python]"))
        << end;
  // Nor are they choices where nothing else stands there.
  EXPECT_THAT(
      read(
          R"(<main><h2>Hur hittade du annonsen? *</h2><div><button>Tillbaka</button><button>Nästa</button></div></main>)",
          {.ByLooks = true}),
      testing::IsEmpty());
}

TEST_F(Discovers, ADateWhosePartsEachHaveALabelByTheQuestionOverThem) {
  EXPECT_THAT(
      read(R"(<main><h1>When could you start?</h1><div><label>Day<input placeholder=DD maxlength=2></label><label>Month
      <input placeholder=MM maxlength=2></label><label>Year<input placeholder=YYYY maxlength=4></label></div><button>OK</button></main>)",
           {.ByLooks = true}),
      ElementsAre("text: When could you start?"));
}

TEST_F(Discovers, AListByItsQuestionAlsoWhereItsChoicesFillLinesOfTheirOwn) {
  const auto chosen = [](std::string_view name) {
    return fmt::format("<div>{0}<span role=button aria-label='Remove {0}'> ×</span></div>", name);
  };
  EXPECT_THAT(
      read(fmt::format(
               R"(<form style="width:220px"><label>Name <input></label><div><div>Which have you managed?</div><div
      style="display:flex;flex-wrap:wrap;border:1px solid">{}{}<div style="width:100%"><input role=combobox aria-autocomplete=list
      aria-expanded=false style="border:0;width:90%"></div></div></div></form>)",
               chosen("Outside vendors"), chosen("Facilities budget")),
           {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Which have you managed?"));
}

TEST_F(Discovers, AScaleByItsQuestionAndNotByWhatItsEndsMean) {
  std::string steps;
  for (int i = 1; i < 6; ++i) steps += fmt::format("<label><input type=radio name=q value={0}>{0}</label>", i);
  EXPECT_THAT(read(fmt::format("<form><div><p>Do you drive?</p><input></div><div><p>How confident are you with cash? "
                               "*</p><div><span>Not at all</span>{}<span>Very</span></div></div></form>",
                               steps),
                   {.ByLooks = true}),
              ElementsAre("text: Do you drive?", "radio: How confident are you with cash? * * [1, 2, 3, 4, 5]"));
}

TEST_F(Discovers, WhatToSpecifyBesideTheChoiceOfAnother) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><div>Which teams? <b>*</b></div><div><div><input type=radio id=a name=t><label for=a>Under 10</label></div>
      <div><input type=radio id=b name=t><label for=b>Under 12</label></div><div><input type=radio id=c name=t><label for=c>Other</label>
      <input aria-label="Other, please specify"></div></div></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "radio: Which teams? * * [Under 10, Under 12, Other]", "text: Other, please specify"));
}

// Old tables have a cell for what is asked before each field, also where only the star of the box stands in it.
TEST_F(Discovers, ABoxWithAStarInTheCellBeforeIt) {
  EXPECT_THAT(read(R"(<form><table><tr><td>Signature<td><input name=s><tr><td> <b>*</b><td><input type=checkbox id=c
      name=c><label for=c>I certify the above</label></table></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Signature", "checkbox: I certify the above * [I certify the above]"));
  // One that ends the words of another box is that one's.
  EXPECT_THAT(
      read(
          R"(<form><table><tr><td>Name <b>*</b><td><input name=n><tr><td><td><input type=checkbox name=a> I accept the <a href=/p>policy</a> <b>*</b><br><br>
      <input type=checkbox name=b> Send me news and offers of the shop by e-mail.</table></form>)",
          {.ByLooks = true}),
      ElementsAre(
          "text: Name * *", "checkbox: I accept the policy * [I accept the policy]",
          "checkbox: Send me news and offers of the shop by e-mail. [Send me news and offers of the shop by e-mail.]"));
}

TEST_F(Discovers, WhatStandsLooseBeforeAField) {
  EXPECT_THAT(read(R"(<form><fieldset><legend>Survey</legend><p>It is kept apart from your application.</p>Gender
      <select><option>-<option>Female</select> Ethnicity <select><option>-<option>Asian</select></fieldset><div>Under contract?
      <input type=radio name=c id=y><label for=y>Yes</label> <input type=radio name=c id=n><label for=n>No</label> &nbsp; If
      yes, where? <input></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("select: Gender [Female]", "select: Ethnicity [Asian]", "radio: Under contract? [Yes, No]",
                          "text: If yes, where?"));
}

// Old tables line up their fields, and a box may stand where the others have their questions.
TEST_F(Discovers, ABoxByTheWordsInTheCellBehindIt) {
  EXPECT_THAT(
      read(
          R"(<form><table><tr><td colspan=2><h2>1. Contact</h2><tr><td>Name:<td><input name=n> <b>*</b><tr><td align=right>
      <input type=checkbox name=ok><td>I agree to the use of my data for this application. <b>*</b><tr><td><td><input
      type=submit value=Next></table></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name: *",
                  "checkbox: I agree to the use of my data for this application. * [I agree to the use of my data for "
                  "this application.]"));
}

// Not every house has an addition to its number.
TEST_F(Discovers, APartThatManyLackMayStayBlankUnderTheStarOfTheWhole) {
  EXPECT_THAT(read("<form><table><tr><td>Huisnummer en toevoeging *<td><input> <input><tr><td>Postcode en plaats *"
                   "<td><input> <input></table></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Huisnummer *", "text: toevoeging", "text: Postcode *", "text: plaats *"));
}

TEST_F(Discovers, WordsAsTheyStandAroundALink) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><p><label><input type=checkbox> Ho letto l'<a href=/p>informativa</a>, e (<a
                   href=/q>qui</a>) le condizioni<b>.</b></label></p></form>)",
          {.ByLooks = true}),
      testing::Contains(testing::HasSubstr("Ho letto l'informativa, e (qui) le condizioni.")));
}

TEST_F(Discovers, TwoDatesBehindTheSameWords) {
  EXPECT_THAT(read(R"(<form><p>Employer <input></p><div><span>Period</span><span><input placeholder=MM/YYYY> – <input
                   placeholder=MM/YYYY></span></div><div><span>Holidays planned</span><span><input type=date> <input type=date></span></div>
                   <p>Born <input type=date></p></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Employer", "text: From", "text: To", "text: Holidays planned: From",
                          "text: Holidays planned: To", "text: Born"));
}

// What stands between the fields of a sentence asks nothing where they say themselves what they want.
TEST_F(Discovers, FieldsInTheMiddleOfASentence) {
  const auto list = [](std::string_view name, int from, int to) {
    std::string options = fmt::format("<select aria-label={0}><option value=''>{0}", name);
    for (int i = from; i <= to; ++i) options += fmt::format("<option>{}", i);
    return options + "</select>";
  };
  const std::string month = list("Month", 1, 12) + list("Year", 1990, 2026);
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

// Form builders write the parts of an answer, or how it is given, in small words below its fields.
TEST_F(Discovers, SmallWordsBelowAFieldExplainItsQuestion) {
  const auto line = [](std::string_view question, std::string_view fields) {
    return fmt::format("<li><label>{}</label><div>{}</div></li>", question, fields);
  };
  const auto part = [](std::string_view id, std::string_view words) {
    return fmt::format(
        "<span style='display: inline-block'><input id={0}><label for={0} style='display: block; font-size: "
        "12px'>{1}</label></span>",
        id, words);
  };
  EXPECT_THAT(read(fmt::format("<form><ul>{}{}{}{}</ul></form>",
                               line("Name<b>*</b>", part("t", "Titel") + part("f", "Vorname") + part("l", "Nachname")),
                               line("E-Mail<b>*</b>", part("e", "beispiel@beispiel.at")),
                               line("Was möchten Sie verdienen?<b>*</b>", part("p", "brutto im Monat")),
                               line("Adresse", part("s", "Straße") + part("o", "Ort"))),
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Titel", "text: Vorname *", "text: Nachname *", "text: E-Mail * *",
                          "text: Was möchten Sie verdienen? (brutto im Monat) * *", "text: Straße", "text: Ort"));
}

TEST_F(Discovers, APlaceForFilesIsNamedByTheDocumentAndNotByItsFormats) {
  EXPECT_THAT(read("<form><section><h2>Quer anexar seu currículo?</h2><p>PDF, Word ou até uma foto. Se não tiver, é só "
                   "seguir.</p><label><input type=file><span>Escolher arquivo</span></label></section><section><p>Nome "
                   "<input></p></section></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("file: Quer anexar seu currículo?", "text: Nome"));
}

TEST_F(Discovers, ABoxBesideAButtonHasItsOwnLabel) {
  EXPECT_THAT(read(R"(<form><h2>Experiencia profesional</h2><p><button type=button>+ Añadir experiencia</button>
      <span style="display:inline-block;position:relative"><input type=checkbox id=none style="position:absolute;opacity:0;z-index:-1">
      <label for=none>No tengo experiencia</label></span></p><label>Titulación <input></label></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("checkbox: No tengo experiencia [No tengo experiencia]", "text: Titulación"));
}

TEST_F(Discovers, AHintBetweenAQuestionAndItsChoices) {
  EXPECT_THAT(
      read(R"(<form><div><label style="font-weight:700">Do you have any injury that the work could affect?</label>
      <p>Section 11 of the Act may apply if you don't tell us.</p>
      <div><label><input type=radio name=q value=Yes> Yes</label></div><div><label><input type=radio name=q value=No> No</label></div></div>
      <div><label>Suburb <input></label></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("radio: Do you have any injury that the work could affect? [Yes, No]", "text: Suburb"));
}

TEST_F(Discovers, ChoicesThatCountYears) {
  EXPECT_THAT(
      read(
          R"(<form><div role=listitem><div><div id=a role=heading>How many years have you worked in a bakery?</div></div>
      <div role=radiogroup aria-labelledby=a aria-required=true>
      <div><label for=b><div id=b role=radio aria-label="None yet" aria-checked=false tabindex=0 style="width:20px;height:20px"></div><span>None yet</span></label></div>
      <div><label for=c><div id=c role=radio aria-label="1 to 3 years" aria-checked=false tabindex=0 style="width:20px;height:20px"></div><span>1 to 3 years</span></label></div>
      <div><label for=d><div id=d role=radio aria-label="More than 5 years" aria-checked=false tabindex=0 style="width:20px;height:20px"></div><span>More than 5 years</span></label></div>
      </div></div><div role=listitem><div id=e role=heading>Your job</div><input aria-labelledby=e></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("buttons: How many years have you worked in a bakery? * [None yet, 1 to 3 years, More than 5 years]",
                  "text: Your job"));
}

TEST_F(Discovers, TheQuestionAndNotTheHintBelowIt) {
  EXPECT_THAT(read(R"(<form><fieldset><legend>Have you been convicted of theft?</legend><p>It doesn't rule you out.</p>
      <div><label><input type=radio name=a>Yes</label><label><input type=radio name=a>No</label></div></fieldset></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("radio: Have you been convicted of theft? [Yes, No]"));
}

// A page like a document: each line is a block among all others.
TEST_F(Discovers, AQuestionWithAStarOverTheBlockThatExplainsIt) {
  EXPECT_THAT(
      read(
          R"(<form><div><h3>What's your name?<span>*</span></h3></div><div><p>As on your passport</p></div><div><input></div>
      <div><h3>Why us?<span>*</span></h3></div><div><p>A few sentences are fine.</p></div><div><textarea></textarea></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: What's your name? * *", "textarea: Why us? * *"));
}

TEST_F(Discovers, WhoseStarItIs) {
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

TEST_F(Discovers, WhatAStarOverSeveralFieldsIsSaidOf) {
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

TEST_F(Discovers, SeveralFieldsBehindTheirWordsInOneLine) {
  EXPECT_THAT(read(R"(<form><table><tr><td>Straße / Nr. *</td><td><input> <input size=4></td></tr>
      <tr><td>Telefon <small>(Vorwahl / Rufnummer)</small></td><td><input> / <input></td></tr></table>
      <p><label for=c>City, State and ZIP</label> <input id=c> <select><option>Ohio<option>Texas</select> <input maxlength=5></p>
      <div><label>Apellidos y nombre</label><div><input><input></div></div>
      <p><label for=z>CEP / Postal code</label> <input id=z maxlength=5>-<input maxlength=3></p>
      <table><tr><td>Postnr. og by *<td><input maxlength=4> <input></table>
      <div><label for=o>PLZ / Wohnort *</label><div><input placeholder=PLZ><input id=o placeholder=Ort></div></div>
      <table><tr><td>Postnr och ort *<td><input aria-label=Postnummer maxlength=6> <input aria-label=Postort></table>
      <div><label for=s>Street and number</label><div><input id=s><input placeholder=County></div></div></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Straße *", "text: Nr. *", "text: Vorwahl", "text: Rufnummer", "text: City",
                          "select: State [Ohio!, Texas]", "text: ZIP", "text: Apellidos", "text: nombre",
                          "text: CEP / Postal code", "text: ", "text: Postnr. *", "text: City *", "text: PLZ *",
                          "text: Wohnort *", "text: Postnummer *", "text: Postort *", "text: Street and number",
                          "text: County"));
}

TEST_F(Discovers, WhatMustBeAnsweredWhereOnlyTheRestIsMarked) {
  EXPECT_THAT(
      read(
          R"(<form><h2>About you</h2><p><label>First name <input></label></p><p><label>Middle name (optional) <input></label></p>
      <p><label><input type=checkbox> Send me news</label></p><h2>Equal opportunities</h2><p><label>Gender <select><option>F<option>M</select></label></p>
      <h2>Equality monitoring</h2><p><label>Religion <select><option>None<option>Prefer not to say</select></label></p></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: First name *", "text: Middle name (optional)", "checkbox: Send me news [Send me news]",
                  "select: Gender [F!, M]", "select: Religion * [None!, Prefer not to say]"));
  EXPECT_THAT(
      read("<form><p><label for=a>Town</label><input id=a></p><p><label for=b>County</label> <span>(optional)</span>"
           "<input id=b></p></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Town *", "text: County"));
  EXPECT_THAT(
      read(
          "<form><p><label>Achternaam <input></label></p><p><label>Functie (niet verplicht) <input></label></p></form>",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Achternaam *", "text: Functie (niet verplicht)"));
}

TEST_F(Discovers, TheWordsOfOldPagesAndOfBlankFields) {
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

TEST_F(Discovers, ABoxByItsWordsAlsoOnceItIsTicked) {
  for (const std::string_view tick : {"", "x", "✓"})
    EXPECT_THAT(
        read(fmt::format("<form><input aria-label=City><div><button type=button role=checkbox id=a aria-checked={}>"
                         "<span>{}</span></button><label for=a>I agree to the policy</label></div></form>",
                         !tick.empty(), tick),
             {.ByLooks = true})
            .back(),
        testing::StartsWith("checkbox: I agree to the policy"))
        << tick;
  EXPECT_THAT(read("<form><input aria-label=City><fieldset><legend>Which tickets do you hold?</legend><label><input "
                   "type=checkbox "
                   "checked><span>✓</span><span>First aid</span></label><label><input type=checkbox><span></span>"
                   "<span>Work at height</span></label></fieldset></form>",
                   {.ByLooks = true})
                  .back(),
              "checkbox: Which tickets do you hold? [First aid!, Work at height]");
}

TEST_F(Discovers, NothingThatNobodySees) {
  const std::string fields =
      "<label>Full name<input name=a></label><label>CPF<textarea name=b></textarea></label><label>Gender<select "
      "name=c><option>Female<option>Male</select></label><label>Disability<input type=radio name=d></label>"
      "<label>Résumé<input type=file name=e></label><label>City<input role=combobox></label>";
  for (const std::string_view style :
       {"height:0;overflow:hidden", "opacity:0", "opacity:.3'><div style='opacity:.2", "filter:opacity(0)",
        "clip-path:inset(50%)", "clip-path:circle(0)", "position:absolute;clip:rect(0,0,0,0)",
        "position:absolute;left:-9999px", "position:fixed;top:200vh", "transform:scale(0)",
        "width:1px;height:1px;overflow:hidden;position:absolute"})
    EXPECT_THAT(read(fmt::format("<form><label>Email<input></label><div style='{}'>{}</div></form>", style, fields)),
                ElementsAre("text: Email"))
        << style;
  EXPECT_EQ(
      read("<form><div style='height:90px;overflow:auto'><div style='height:900px'></div>" + fields + "</div></form>")
          .size(),
      6u)
      << "what can be scrolled to is seen";
}

TEST_F(Discovers, WhatStandsInPlaceOfAField) {
  const std::string_view away = "style='position:absolute;opacity:0;width:1px;height:1px'";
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
  for (const auto& [html, wanted] : cases)
    EXPECT_THAT(read("<form>" + text::replaceAll(html, "AWAY", away) + "</form>", {.Root = "form", .ByLooks = true}),
                ElementsAre(wanted))
        << html;
}

// Its words stand behind it, before it in its line or over it, and those before it may be of another one.
TEST_F(Discovers, WhatASwitchIsFor) {
  const std::string page = text::replaceAll(
      R"(<form><div>SWITCH Car</div><div>SWITCH <i>Van</i></div><div><b>Boat</b> SWITCH</div><section><div><label>Plane</label><div>SWITCH
      </div></div></section><div><b>Ship</b><div><label><input type=checkbox>No</label></div></div></form>)",
      "SWITCH",
      "<button type=button role=switch style='width:44px;height:22px;border:0;border-radius:11px;background:#999'>"
      "</button>");
  EXPECT_THAT(read(page, {.Root = "form", .ByLooks = true}),
              ElementsAre("checkbox: Car [Car]", "checkbox: Van [Van]", "checkbox: Boat [Boat]",
                          "checkbox: Plane [Plane]", "checkbox: Ship [Ship]"));
}

// What stands together on the screen belongs together, whatever the page calls it.
TEST_F(Discovers, WhatAPersonReadsBesideIt) {
  const std::string_view away = "style='position:absolute;opacity:0;width:1px;height:1px'";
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
  for (const auto& [html, wanted] : cases) {
    const std::string form = text::replaceAll(text::replaceAll(html, "AWAY", away), "UNREAD", unread);
    EXPECT_EQ(text::join(read("<form>" + form + "</form>", {.Root = "form", .ByLooks = true}), "; "), wanted) << html;
  }
}

TEST_F(Discovers, WhoseDataAFieldWants) {
  EXPECT_THAT(read(R"(<form><section><h2>About you</h2><label>Name<input></label></section>
      <section><h2>Emergency contact</h2><label>Name<input></label></section>
      <section><h2>Your current manager</h2><label>Email<input></label></section>
      <section><h2>Who referred you?</h2><label>Name<input></label></section>
      <section><h2>Manager, Finance</h2><label>Name<input></label></section>
      <h3>Reference number</h3><label>Code<input></label></form>)"),
              ElementsAre("text: Name", "text: Emergency contact: Name", "text: Your current manager: Email",
                          "text: Who referred you?: Name", "text: Name", "text: Code"));
  for (const std::string_view whose : {"Referens 1", "Nærmeste pårørende", "Première référence", "Przełożony",
                                       "Im Notfall zu verständigen", "Contatto di emergenza", "Noodcontact"})
    EXPECT_THAT(read(fmt::format("<form><label>E-mail<input></label><fieldset><legend>{}</legend><label>Telefon<input>"
                                 "</label></fieldset></form>",
                                 whose)),
                ElementsAre("text: E-mail", fmt::format("text: {}: Telefon", whose)));
}

TEST_F(Discovers, ASecondPersonWhateverTheFormCallsHim) {
  const std::string asks = "<label>Name<input></label><label>Phone<input></label></fieldset>";
  EXPECT_THAT(read("<form><fieldset><legend>You</legend><label>E-mail<input></label>" + asks +
                   "<fieldset><legend>Your buddy</legend>" + asks +
                   "<fieldset><legend>Signature</legend><label>Name<input></label><label>Town<input></label></form>"),
              ElementsAre("text: E-mail", "text: Name", "text: Phone", "text: Your buddy: Name",
                          "text: Your buddy: Phone", "text: Name", "text: Town"));
}

TEST_F(Discovers, NobodyElseInTheFormUnderADialog) {
  EXPECT_THAT(read(R"(<h3>Ask for an offer</h3><form><input placeholder=Name><input placeholder=E-mail></form>
    <div role=dialog style="position:fixed;inset:0;background:#fff"><h3>Your details</h3><form><label>Full name<input></label>
    <label>E-mail<input></label></form></div>)",
                   {.ByLooks = true}),
              ElementsAre("text: Full name", "text: E-mail"));
}

// Quasar gives its boxes no names, and an input that nobody sees.
TEST_F(Discovers, BoxesThatThePageCallsAGroup) {
  std::string boxes;
  for (const char* const shift : {"Morning", "Evening"})
    boxes += fmt::format(
        "<div><div role=checkbox tabindex=0 aria-label={0} aria-checked=false><input type=checkbox "
        "style='display:none'><div>{0}</div></div></div>",
        shift);
  EXPECT_THAT(read(fmt::format("<form><label>Name<input></label><div id=q>Which shifts can you work?</div>"
                               "<div role=group aria-labelledby=q>{}</div></form>",
                               boxes),
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "checkbox: Which shifts can you work? [Morning, Evening]"));
  // Their question may come behind them, though it is drawn over them.
  EXPECT_THAT(read("<form><label>Name <input></label><br><div role=group aria-labelledby=q><div><label "
                   "for=a>Early</label><input type=checkbox id=a></div>"
                   "<div><label for=b>Late</label><input type=checkbox id=b></div><label id=q>Which "
                   "shifts?</label></div></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "checkbox: Which shifts? [Early, Late]"));
}

TEST_F(Discovers, WhereNoFormWasFoundNothingThatStandsOnEachPage) {
  EXPECT_THAT(
      read("<header><input aria-label=Search></header><input aria-label=Name><footer><form><label>News by email "
           "<input></label></form></footer>",
           {.ByLooks = true}),
      ElementsAre("text: Name"));
}

TEST_F(Discovers, UnderWhichHeadingAQuestionStands) {
  read(
      "<h2><svg><title>Fold</title></svg>You</h2><input aria-label=Name><h2>Reference 1</h2><div><input "
      "aria-label=Name></div>");
  ASSERT_EQ(controls.size(), 2u);
  EXPECT_EQ(controls[0].Heading + ", " + controls[1].Heading, "You, Reference 1");
  read(
      "<form><b>Name</b> <input><div><b>Education</b><div><label>School<input></label></div><div><fieldset><legend>End "
      "Date</legend><input placeholder=MM><input placeholder=YYYY></fieldset></div></div></form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 3u);
  EXPECT_EQ(controls[0].Heading + ", " + controls[1].Heading + ", " + controls[2].Heading, ", Education, Education");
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
  EXPECT_EQ(controls[1].Heading + ", " + controls[3].Heading, "Employment, Education");
}

TEST_F(Discovers, AYearWithoutWordsOfItsOwn) {
  std::string months, years;
  for (const std::string_view month : {"January", "February", "March", "April", "May", "June", "July", "August",
                                       "September", "October", "November", "December"})
    months += fmt::format("<option>{}", month);
  for (int year = 2026; year > 2000; --year) years += fmt::format("<option>{}", year);
  const auto found =
      read(fmt::format("<form><p>List your last employers.</p><table><tr><td>Employer*<td><input><tr><td>Job "
                       "title*<td><input><tr><td>From*<td><select>{}"
                       "</select><tr><td><td><select>{}</select></table></form>",
                       months, years),
           {.ByLooks = true});
  EXPECT_THAT(found.back(), testing::StartsWith("select: From* (year) *"));
}

TEST_F(Discovers, ADateInListsAmongOtherFields) {
  const auto list = [](int from, int to) {
    std::string options = "<select><option value=''>-";
    for (int number = from; number != to; number += from < to ? 1 : -1) options += fmt::format("<option>{}", number);
    return options + "</select>";
  };
  const std::string year = list(2026, 1980), month = list(1, 13), day = list(1, 32);
  EXPECT_THAT(
      read(fmt::format("<form><table><tr><th>Education<td>School <input> Major <input><br>Graduated {} / {}<tr><th>"
                       "Army<td>From {} {} to {} {}, sworn in on {}.{}.{} in <input></table></form>",
                       year, month, month, year, month, year, day, month, year),
           {.ByLooks = true}),
      ElementsAre("text: School", "text: Major", "text: Graduated", "text: From", "text: to", "text: , sworn in on",
                  "text: in"));

  // The end of a present job, which the page takes nothing for.
  const std::string off = text::replaceAll(month, "<select", "<select aria-label='To month' disabled") +
                          text::replaceAll(year, "<select", "<select aria-label='To year' disabled");
  EXPECT_THAT(
      read(fmt::format("<form><label>Employer <input></label><div role=group aria-label=To>{}</div></form>", off),
           {.ByLooks = true}),
      ElementsAre("text: Employer"));
}

TEST_F(Discovers, NoListInTheButtonOfAHiddenFileField) {
  std::string page = "<form><p><label>Name <input></label></p>";
  for (const std::string_view name : {"CV", "Work samples"})
    page += fmt::format(
        "<div><label for='{0}'>{0}</label><div><button type=button id='{0}'><span>Choose a PDF</span></button></div>"
        "<input type=file style='display:none'></div>",
        name);
  page +=
      "<section><div><label for=s>Sketches</label><p><button type=button id=s><span>Choose a "
      "PDF</span></button></p></div>"
      "<input type=file style='display:none'></section>";
  EXPECT_THAT(read(page + "</form>", {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "file: CV", "file: Work samples", "file: Sketches"));
  EXPECT_THAT(read("<form><p>Almost done.</p><button type=button>Välj CV</button> <span>Ingen fil vald</span><input "
                   "type=file hidden><p><label><input type=checkbox> I agree</label></p><button>Send</button></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("file: Välj CV", "checkbox: I agree [I agree]"));
}

TEST_F(Discovers, QuestionsWithoutTheMarksAroundThem) {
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

TEST_F(Discovers, QuestionsWithoutWhatIsWrongWithTheirAnswers) {
  EXPECT_THAT(
      read(
          R"(<form><p><label>Papers<br><span><input type=file><span class=not-valid>Formatet støttes ikke</span></span></label></p>
    <div class=has-error><input type=checkbox id=a><label for=a>Jag godkänner policyn</label><div class=error>Du måste godkänna den</div></div>
    <div class=has-error><label class=error for=b>Town</label><input id=b></div></form>)",
          {.ByLooks = true}),
      ElementsAre("file: Papers", "checkbox: Jag godkänner policyn [Jag godkänner policyn]", "text: Town"));
}

TEST_F(Discovers, EachPartOfALabelOverSeveralFields) {
  EXPECT_THAT(
      read(
          R"(<table><tr><td>* State / Zip:</td><td><select><option>--<option>Ohio<option>Texas</select> <input name=z></td></tr>
      <tr><td>Dates (mm/yyyy)</td><td>From <input name=c> To <input name=d></td></tr></table>
      <table><tr><th>Type<th>Number<th>Expires (mm/dd/yyyy)<tr><td>CPR / First Aid Card<td><input name=e><td><input name=f></table>)",
          {.ByLooks = true}),
      ElementsAre("select: State * [Ohio, Texas]", "text: Zip *", "text: From", "text: To",
                  "text: CPR / First Aid Card: Number", "text: CPR / First Aid Card: Expires (mm/dd/yyyy)"));
  EXPECT_EQ(controls[3].Help, "mm/yyyy");
  EXPECT_EQ(controls[4].Help, "");
}

TEST_F(Discovers, ByItsRowAndColumnTheOnlyFieldOfARow) {
  EXPECT_THAT(
      read("<p>How long have you operated each machine?</p><table><tr><th>Machine<th>Years"
           "<tr><td>Grader<td><input name=a><tr><td>Wheel loader<td><input name=b></table>"
           "<table><tr><td>Your details<td>*<tr><td>Name<td><input name=c><tr><td>Town<td><input name=d></table>",
           {.ByLooks = true}),
      ElementsAre("text: Grader: Years", "text: Wheel loader: Years", "text: Name", "text: Town"));
}

TEST_F(Discovers, AMonthThatNobodyHasPickedYet) {
  EXPECT_THAT(read("<form><div><div><label>City<input></label></div><div><label for=b>Início</label><button "
                   "type=button aria-haspopup=dialog id=b>Mês e ano"
                   "</button></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: City", "text: Início"));
  EXPECT_EQ(controls[1].Value, "");
}

TEST_F(Discovers, WhatABareLabelIsOf) {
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
  for (const auto& [html, wanted] : cases)
    EXPECT_EQ(read(std::string("<form>") + std::string(html)).back(), wanted) << html;
}

TEST_F(Discovers, WhatHasNoWordsOfItsOwn) {
  // The heading over it asks, also before the form.
  const std::string choices =
      "<form><fieldset><input type=radio name=rightToWork id=a><label for=a>I am a citizen</label>"
      "<input type=radio name=rightToWork id=b><label for=b>I have a "
      "visa</label></fieldset><button>Continue</button></form>";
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
  EXPECT_TRUE(controls[2].Free);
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
  EXPECT_THAT(read("<form><p>Country marked in your passport *</p><input></form>"),
              ElementsAre("text: Country marked in your passport * *"));
}

TEST_F(Discovers, BoxesUnderAQuestionThatIsMarkedBehindItsEnd) {
  const std::string box = "<div><input type=checkbox name=in.{0} id=c{0}><label for=c{0}>{1}</label></div>";
  EXPECT_THAT(read("<form><ul><li><label for=e>Email</label><input id=e><li><span>What are you looking "
                   "for?<i>(Required)</i></span>" +
                       fmt::format(fmt::runtime(box), 1, "Permanent") + fmt::format(fmt::runtime(box), 2, "Temporary") +
                       "</li></ul><button>Send</button></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Email", "checkbox: What are you looking for? * [Permanent, Temporary]"));
}

TEST_F(Discovers, OfSeveralLabelsTheNearest) {
  EXPECT_THAT(
      read("<form><div><label for=a>Full name</label><p><span><input id=a><label for=a>First name</label></span>"
           "<span><input id=b><label for=b>Last name</label></span></p></div></form>"),
      ElementsAre("text: First name", "text: Last name"));
}

TEST_F(Discovers, ChoicesThatBelongTogether) {
  EXPECT_THAT(read(R"(<h2>Questions</h2>
      <div><p>Are you 18?</p><label><input type=radio name=a required>Yes</label> <label><input type=radio name=a>No</label></div>
      <div><p>Languages</p><div><p>Select all that apply</p><label><input type=checkbox>Rust</label><label><input type=checkbox checked>C++</label></div></div>
      <div><label><input type=checkbox>I agree to the terms *</label><label><input type=checkbox>Send me the newsletter</label></div>
      <div>Shifts <input type=radio name=b value=1> Day<br><input type=radio name=b value=2> Night</div>)"),
              ElementsAre("radio: Are you 18? * [Yes, No]", "checkbox: Languages [Rust, C++!]",
                          "checkbox: I agree to the terms * [I agree to the terms]",
                          "checkbox: Send me the newsletter [Send me the newsletter]", "radio: Shifts [Day, Night]"));
  std::set<std::string> ids;
  for (const Control& control : controls) ids.insert(control.ID);
  EXPECT_EQ(ids.size(), controls.size()) << "each has an id of its own, also where they share a box";

  // How many answers one may give is no question, in any language.
  for (const std::string_view how :
       {"Wähle alles aus, was passt.", "Mehrfachauswahl möglich", "Cochez tout ce qui s'applique",
        "Kies alles wat van toepassing is", "Scegli una o più opzioni"})
    EXPECT_THAT(
        read(fmt::format("<form><label>Name <input></label><div><h2>Your tools?</h2><p>{}</p><div><label><input "
                         "type=checkbox>Saw</label><label><input type=checkbox>Plane</label></div></div></form>",
                         how),
             {.ByLooks = true}),
        ElementsAre("text: Name", "checkbox: Your tools? [Saw, Plane]"));

  EXPECT_THAT(read(R"(<form><label>Year <span class=required>*</span><input></label><div role=group aria-label=Remote>
      <input type=radio name=a aria-label=Yes></div></form><form><div role=group aria-label=Travel><input type=radio name=a aria-label=No></div></form>)"),
              ElementsAre("text: Year * *", "radio: Remote [Yes]", "radio: Travel [No]"))
      << "a name holds in its form only";

  EXPECT_THAT(read(R"(<form><div><label>Do you have a car?</label><label><input type=radio> Yes</label>
      <label><input type=radio> No</label></div><div><label>Can you start now?</label><label><input type=radio> Yes</label>
      <label><input type=radio> No</label></div></form>)"),
              ElementsAre("radio: Do you have a car? [Yes, No]", "radio: Can you start now? [Yes, No]"))
      << "each in a label of its own, and none has a name";

  // Boxes that are named after their options, under a question that belongs to none of them.
  EXPECT_THAT(read(R"(<form><div><fieldset><label class=_required_1 for=none>Which office?</label>
      <div><input type=checkbox id=a name=Berlin><label for=a>Berlin</label></div>
      <div><input type=checkbox id=b name=Lisbon><label for=b>Lisbon</label></div></fieldset></div>
      <div><fieldset><label>Privacy</label><div><input type=checkbox id=c name="I agree"><label for=c>I agree</label></div>
      </fieldset></div><label><input type=checkbox name=licence>Licence</label> <label><input type=checkbox name=car>Car</label></form>)"),
              ElementsAre("checkbox: Which office? * [Berlin, Lisbon]", "checkbox: Privacy [I agree]",
                          "checkbox: Licence [Licence]", "checkbox: Car [Car]"));

  // A tiny box is ticked through its label.
  read("<style>input{opacity:0;position:absolute}</style><input type=checkbox id=a><label for=a>Yes</label>");
  EXPECT_NE(controls[0].Options[0].Click, controls[0].Options[0].ID);
}

TEST_F(Discovers, ButtonsToChooseFrom) {
  EXPECT_THAT(
      read(
          R"(<label>Can you travel? *</label><div class=_yesno_1><button>Yes</button><button class=_active_2>No</button>
                      <input type=checkbox name=x></div><label>Name<input></label>)",
          {.ChoiceButtons = "[class*=_yesno_]"}),
      ElementsAre("buttons: Can you travel? * * [Yes, No!]", "text: Name"));
  EXPECT_EQ(controls[0].Value, "No");
  EXPECT_THAT(read("<label>Name<input></label>", {.ChoiceButtons = "]["}), ElementsAre("text: Name"));

  EXPECT_THAT(
      read(R"(<style>.btn{cursor:pointer}</style><form><label>City<input></label>
      <div><label class=required>Are you 18?</label><div><label class=btn>Yes</label><label class=btn>No</label></div></div>
      <div><label class=required>Do you need a visa?</label><div><label class=btn>Yes</label><label class="btn active">No</label></div></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: City", "buttons: Are you 18? * [Yes, No]", "buttons: Do you need a visa? * [Yes, No!]"))
      << "labels that name no field";
}

TEST_F(Discovers, WhatStandsInShadowRootsAndFrames) {
  open("shadow.html");
  Filler filler(run, {.Root = "x-form"});
  const auto found = filler.Discover().value();
  std::vector<std::string> labels;
  for (const Control& control : found) labels.push_back(control.Kind + " " + control.Label);
  EXPECT_THAT(labels, ElementsAre("text First name *", "radio Do you have a driver's license?", "combobox Office",
                                  "text Postal code", "text Last"));
}

TEST_F(Discovers, WhatThePageTellsOnlyTheBrowser) {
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

// Pages hide everything else from screen readers for as long as a list is open.
TEST_F(Discovers, TheOtherQuestionsWhileAListIsOpen) {
  const std::string page =
      "<main><div WHILE><label for=a>Name</label><input id=a></div><div><div><label>Town<input role=combobox "
      "aria-expanded=true></label></div></div></main>";
  EXPECT_THAT(read(text::replaceAll(page, "WHILE", "aria-hidden=true")), testing::Contains("text: Name"));
  EXPECT_THAT(read("<div aria-hidden=true><input aria-label=Behind></div><div role=dialog><input role=combobox "
                   "aria-label=Town aria-expanded=true></div>"),
              ElementsAre("combobox: Town"));
  EXPECT_THAT(
      read("<main><label>Town</label><div role=combobox aria-label='Options list' tabindex=0 aria-expanded=true>Leeds"
           "<div role=listbox><input placeholder=Search><div role=option>Leeds</div></div></div></main>"),
      ElementsAre("combobox: Town"));
}

// Half of a statement may be written by the style sheet, or stand in a box of its own.
TEST_F(Discovers, AllThatATickAgreesTo) {
  const auto said = [&](std::string_view html) {
    open(std::string(html));
    Filler filler(run, {.ByLooks = true});
    const auto found = filler.Discover().value();
    return found.size() == 1 ? found[0].Label + " " + found[0].Help : "";
  };
  EXPECT_THAT(
      said("<style>label::after{content:' and agree to pay a fee'}</style><form><label><input type=checkbox> I have "
           "read the privacy notice</label></form>"),
      testing::HasSubstr("and agree to pay a fee"));
  EXPECT_THAT(
      said("<form><p><label><input type=checkbox> I agree</label></p><div style='height:40px;overflow:auto'>Terms. "
           "<p>You repay the training if you leave within two years.</p></div></form>"),
      testing::HasSubstr("You repay the training"));
}

TEST_F(Discovers, AComplaintIsNoPartOfItsQuestion) {
  for (const char* const name : {"notice-error", "notice-fout", "notice_feil"}) {
    open(fmt::format(
        "<form><label for=notice>Notice period</label><input id=notice aria-invalid=true aria-describedby='weeks "
        "{0}'><span id=weeks>In weeks</span><span id={0}>Please fill this in</span></form>",
        name));
    Filler filler(run, {.ByLooks = true});
    const auto found = filler.Discover().value();
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].Help, "In weeks") << name;
  }
}

TEST_F(Discovers, TheUnitThatStandsBesideAField) {
  for (const auto& [before, after, unit] :
       {std::tuple("₹", "Lakhs per annum", "₹ Lakhs per annum"), std::tuple("", "TEUR", "TEUR"),
        std::tuple("$", "/hr", "$ /hr"), std::tuple("", "k", "k"), std::tuple("", "Optional", "")}) {
    (void)read(
        fmt::format("<form><label>Name <input></label><div><label for=a>Expected pay</label><div>{} <input id=a> {}"
                    "</div></div></form>",
                    before, after),
        {.Root = "form", .ByLooks = true});
    ASSERT_EQ(controls.size(), 2u);
    EXPECT_EQ(controls[1].Affix, unit);
  }
}

TEST_F(Discovers, NoLabelOfAnotherFieldAsItsHelp) {
  read("<form><div><p><label>Last company <input></label></p><p><label>Title there <input></label></p></div></form>",
       {.Root = "form", .ByLooks = true});
  for (const Control& control : controls) EXPECT_EQ(control.Help, "") << control.Label;
  // Nor what asks for a file that only a button takes.
  read(R"(<form><section><label for=a>Full name *</label><input id=a><label for=b>Email *</label><input id=b>
      <p>Résumé *</p><div>Drop your file here</div></section><button>Next</button></form>)",
       {.Root = "form", .ByLooks = true});
  for (const Control& control : controls) EXPECT_EQ(control.Help, "") << control.Label;
  // Nor the hint of the one beside it in its row.
  read(
      "<form><div><div><label for=a>Available from</label><input id=a><p class=hint>DD.MM.YYYY</p></div><div><label "
      "for=b>Expected salary (gross, a year)</label><input id=b></div></div></form>",
      {.Root = "form", .ByLooks = true});
  ASSERT_EQ(controls.size(), 2u);
  EXPECT_EQ(controls[0].Help, "DD.MM.YYYY");
  EXPECT_EQ(controls[1].Help, "");
  // How a date is written may stand there in any element.
  read(
      "<form><div><label for=a>Start</label><input id=a><div>YYYY-MM-DD</div></div><div><label for=b>Pay</label>"
      "<input id=b></div></form>",
      {.Root = "form", .ByLooks = true});
  EXPECT_EQ(controls[0].Help, "YYYY-MM-DD");
  EXPECT_EQ(controls[1].Help, "");
  // Or in the other one's question.
  read(
      "<form><table><tr><td>E-mail<td><input><td>Available "
      "from<br><small>(MM/DD/YYYY)</small><td><input></table></form>",
      {.Root = "form", .ByLooks = true});
  EXPECT_EQ(controls[0].Help, "");
}

TEST_F(Discovers, NoWordsOfTheButtonThatConfirmsAnAnswer) {
  read(
      "<section><div id=q>¿Qué salario esperas?</div><p>Bruto, al año</p><input aria-labelledby=q><p><button>Aceptar"
      "</button> <small>presiona <b>Intro ↵</b></small></p></section>",
      {.ByLooks = true});
  ASSERT_EQ(controls.size(), 1u);
  EXPECT_EQ(controls[0].Help, "Bruto, al año");
}

// "None" stands in many a list that is closed.
TEST_F(Discovers, NoListInAChoice) {
  EXPECT_THAT(
      read("<section><div id=q>¿Cuánta experiencia tienes?</div><div role=radiogroup aria-labelledby=q><div "
           "role=radio tabindex=0 style='cursor:pointer'><span>A</span><span>Ninguna</span></div><div role=radio "
           "tabindex=0 style='cursor:pointer'><span>B</span><span>Un año</span></div></div></section>",
           {.ByLooks = true}),
      testing::SizeIs(1));
}

TEST_F(Discovers, AHiddenSelectByTheWordsOfItsButton) {
  const auto found = read(R"html(<form><div><span id=q>Highest degree *</span>
    <button type=button aria-haspopup=listbox aria-labelledby="v q" id=b><span id=v>Select an option</span></button>
    <div aria-hidden=true style="position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)"><label><select
      name=education tabindex=-1><option value=""></option><option>Bachelor</option></select></label></div></div></form>)html",
                          {.Root = "form", .ByLooks = true});
  EXPECT_THAT(found, testing::ElementsAre(testing::HasSubstr("Highest degree *")));
}

// What the list shows while it is blank is told to screen readers together with its question.
TEST_F(Discovers, AListByItsQuestionWithoutWhatItsFrameShows) {
  EXPECT_THAT(
      read(
          R"html(<form><div class=auto><span id=q>Tools you know</span><div style="border:1px solid;width:300px"><span id=shown>Pick all you've used</span>
      <button type=button aria-haspopup=listbox aria-labelledby="shown q">▾</button></div><div aria-hidden=true style="position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)">
      <label><select multiple tabindex=-1><option>Excel<option>Xero</select></label></div></div><label>Name <input></label></form>)html",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("select: Tools you know [Excel, Xero]", "text: Name"));
}

// It begins with the entries that were written before.
TEST_F(Discovers, AFieldAtTheEndOfTheListOfItsEntries) {
  for (const std::string_view before : {"", "<li role=option>English</li>"})
    EXPECT_THAT(
        read(fmt::format(R"(<form><h3><label for=a>Languages</label></h3><ul role=listbox>{}<li role=option><input id=a
      role=combobox aria-haspopup=listbox></li></ul><label>Name <input></label></form>)",
                         before),
             {.Root = "form", .ByLooks = true}),
        ElementsAre("combobox: Languages", "text: Name"));
}

TEST_F(Discovers, OneListInAnElementOfManyParts) {
  EXPECT_THAT(
      read(R"js(<form><p>A few questions</p><x-list name=days></x-list><label>Name <input></label></form><script>
    customElements.define('x-list', class extends HTMLElement {
      connectedCallback() {
        this.attachShadow({mode: 'open'}).innerHTML = `<label><div class=start></div><div class=words>Which days?</div>
          <div class=box style="cursor:pointer">Choose days</div><div class=end><i>▾</i></div></label>`;
      }
    });</script>)js",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("combobox: Which days?", "text: Name"));
}

TEST_F(Discovers, NoScaleInTheToolsOfAText) {
  EXPECT_THAT(
      read(
          R"(<style>button{cursor:pointer}</style><form><p>Why us?</p><div><div class=toolbar><span><button type=button aria-label=Bold><svg width=20 height=20></svg></button><button
      type=button aria-label=Italic><svg width=20 height=20></svg></button><button type=button aria-label=List><svg width=20 height=20></svg></button></span></div>
      <div><div contenteditable style="height:90px"></div></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("textarea: Why us?"));
}

TEST_F(Discovers, TheSameElementUnderTheSameId) {
  open("<form><div class=row><label>Company<input></label></div></form>");
  Filler filler(run, {});
  const auto first = filler.Discover().value();
  EXPECT_EQ(filler.Discover().value(), first);
  // A row added by cloning brings the ids along.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => document.forms[0].append(document.querySelector('.row').cloneNode(true))"));
  const auto both = filler.Discover().value();
  ASSERT_EQ(both.size(), 2u);
  EXPECT_EQ(both[0].ID, first[0].ID);
  EXPECT_NE(both[1].ID, first[0].ID);
}

TEST_F(Discovers, ALongFormWithWorkThatGrowsNoFasterThanIt) {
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
    EXPECT_FALSE(read(page, {.Root = "form", .ByLooks = true}).empty());
    return run.Tab.Call<int>(run.Life, "() => asked").value_or(0);
  };
  const int few = stylesAskedFor(20);
  EXPECT_GT(few, 0);
  EXPECT_LT(stylesAskedFor(40), 5 * few / 2);
}

TEST_F(Discovers, AFormWithFieldsNamedLikeItsOwnProperties) {
  for (const bool byLooks : {false, true})
    EXPECT_THAT(read("<form><label>Children<input name=children></label><input name=parentNode aria-label=Parent>"
                     "<input name=id aria-label=ID><input name=labels aria-label=Labels></form>",
                     {.ByLooks = byLooks}),
                ElementsAre("text: Children", "text: Parent", "text: ID", "text: Labels"));
}

// Nothing tells of plain buttons that one may press several, but how they are asked for.
TEST_F(Discovers, OfWhichButtonsSeveralAreMeant) {
  const std::string buttons = "<div><button type=button>Early</button><button type=button>Late</button></div>";
  for (const auto& [question, several] :
       std::initializer_list<std::pair<const char*, bool>>{{"Which shifts can you work?", true},
                                                           {"Quais turnos você pode fazer?", true},
                                                           {"¿Qué días puedes trabajar?", true},
                                                           {"Welche Schichten können Sie übernehmen?", true},
                                                           {"Quels jours êtes-vous disponible ?", true},
                                                           {"Kies alles waar je ervaring mee hebt *", true},
                                                           {"Choose all that you have worked with *", true},
                                                           {"Which shift do you prefer?", false},
                                                           {"Which address is yours?", false},
                                                           {"Quais são suas pretensões?", false},
                                                           {"Welche Schicht passt Ihnen?", false},
                                                           {"Quelle équipe préférez-vous ?", false}}) {
    read(fmt::format("<form><p>Name <input></p><div><p>{}</p>{}</div></form>", question, buttons), {.ByLooks = true});
    ASSERT_EQ(controls.size(), 2u) << question;
    EXPECT_EQ(controls[1].Multiple, several) << question;
  }
}

TEST_F(Discovers, WhatAStarOverSeveralFieldsMeansWhenItsLabelIsTheFirstOnes) {
  EXPECT_THAT(
      read(
          R"(<form><ul><li><label for=a>Current address *</label><div><div><input id=a><label for=a>Street address</label></div>
      <div><input id=b><label for=b>Street address line 2</label></div><div><input id=c><label for=c>City</label></div></div></li>
      <li><label for=d>Nickname</label><div><input id=d></div></li></ul></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Street address *", "text: Street address line 2", "text: City *", "text: Nickname"));
}

TEST_F(Discovers, APlaceForAFileByItsButtonAndNotByWhatStandsBesideIt) {
  EXPECT_THAT(read(R"(<form><label>Name <input></label><div><button type=button onclick=f.click()>Attach CV</button>
      <input type=file id=f hidden><p>No CV? You can send the form without one.</p></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Name", "file: Attach CV"));
  EXPECT_THAT(read(R"(<div><h3>Apply in minutes</h3><input type=file hidden><div><b>Drop your CV here</b></div>
      <button type=button>Go on without a CV</button></div>)",
                   {.ByLooks = true}),
              ElementsAre("file: Drop your CV here"));
}

TEST_F(Discovers, FieldsThatOnlyShowTheirNamesWhileTheyAreBlank) {
  EXPECT_THAT(
      read(R"(<form><div><p>Your details</p><input placeholder="First name"><input placeholder="Last name"></div>
      <div><p>Emergency contact</p><input placeholder="Name"><input placeholder="Phone"></div></form>)",
           {.ByLooks = true}),
      ElementsAre("text: First name", "text: Last name", "text: Emergency contact: Name",
                  "text: Emergency contact: Phone"));
}

TEST_F(Discovers, ButtonsThatAreLinksToNowhere) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><p>Do you own safety boots? <span><a href="#">Yes</a> <a href="#">No</a></span></p>
      <div><b>Barista, Globex</b> <a href="#">Edit</a> <a href="#">Remove</a></div><p>Page: <a href="#">1</a> <a href="#">2</a></p>
      <p>Questions? <a href="#">Call us</a> <a href="#">Write to us</a></p></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "buttons: Do you own safety boots? [Yes, No]"));
}

TEST_F(Discovers, RowsAndColumnsThatNoTableMakes) {
  const auto row = [](std::string_view cells) { return fmt::format("<div style='display:flex'>{}</div>", cells); };
  const std::string cell = "<div style='width:90px'>", box = cell + "<label><input type=checkbox></label></div>";
  EXPECT_THAT(
      read("<form><label>Name <input></label><div><h3>When can you work? *</h3>" +
               row(cell + "</div>" + cell + "Early</div>" + cell + "Late</div>") + row(cell + "Mon</div>" + box + box) +
               row(cell + "Tue</div>" + box + box) + "</div></form>",
           {.ByLooks = true}),
      ElementsAre("text: Name", "checkbox: When can you work? * * [Mon: Early, Mon: Late, Tue: Early, Tue: Late]"));
}

// Nobody writes in some of them, and nothing else tells that they open a list.
TEST_F(Discovers, ListsByTheArrowAtTheirEnd) {
  const std::string style =
      "<style>p { position: relative; width: 200px } input { width: 190px } i { position: absolute; right: 12px; top: "
      "6px }"
      ".edge { border: 5px solid transparent; border-top-color: #333; width: 0; height: 0 } .turned { width: 6px; "
      "height: 6px; "
      "border: solid #333; border-width: 0 2px 2px 0; transform: rotate(45deg) } svg { width: 12px; height: 12px "
      "}</style>";
  const auto drawn = [](std::string_view shape) {
    return fmt::format("<i><svg viewBox='0 0 24 24' fill=none stroke='#333'>{}</svg></i>", shape);
  };
  for (const auto& [sign, isList] :
       {std::pair(std::string("<i class=edge></i>"), true), std::pair(std::string("<i class=turned></i>"), true),
        std::pair(drawn("<path d='M6 9l6 6 6-6'/>"), true),
        std::pair(drawn("<polyline points='6 9 12 15 18 9'/>"), true),
        std::pair(drawn("<circle cx=12 cy=12 r=9 /><path d='M6 12l4 4 8-9'/>"), false),
        std::pair(drawn("<path d='M12 22s8-8 8-13a8 8 0 1 0-16 0c0 5 8 13 8 13z'/>"), false)}) {
    const auto found =
        read(fmt::format("{}<form><label>Name <input></label><div><span>Shift *</span><p><input readonly>{}</p>"
                         "</div></form>",
                         style, sign),
             {.Root = "form", .ByLooks = true});
    EXPECT_EQ(std::ranges::count(found, "combobox: Shift * *"), isList) << sign << json::write(found);
  }
}

TEST_F(Discovers, NoAnswerOfAListAsItsQuestion) {
  open(
      R"(<form><label>Name <input></label><div><span>Shifts *</span><div style="border:1px solid"><b id=now></b><i id=told hidden></i>
    <input id=shift role=combobox aria-labelledby=told style="border:0"></div></div></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  for (const std::string_view answer : {"", "Late"}) {
    ASSERT_TRUE(run.Tab.Call(run.Life, "text => { now.textContent = told.textContent = text }", answer));
    EXPECT_EQ(filler.Discover().value()[1].Label, "Shifts *") << answer;
  }
}

TEST_F(Discovers, ChoicesByTheWordsThatAPersonReads) {
  const std::string boxes = "<label><input type=checkbox>Sage</label><label><input type=checkbox>Ciel</label>";
  for (const std::string_view group :
       {"role=toolbar", "role=group aria-label=checkbox-group", "role=group aria-label='Checkbox Group'"})
    EXPECT_THAT(read(fmt::format("<form><label>Name <input></label><div><p>Programs *</p><div {}>{}</div></div></form>",
                                 group, boxes),
                     {.Root = "form", .ByLooks = true}),
                ElementsAre("text: Name", "checkbox: Programs * * [Sage, Ciel]"))
        << group;
  EXPECT_THAT(read("<form><label>Name <input></label><p id=q>What could you teach?</p><div aria-labelledby=q><input "
                   "placeholder='Add one'></div><textarea aria-label=More></textarea></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "text: What could you teach?", "textarea: More"));
  // The list that is drawn before a select shows what is chosen in it, or nothing yet.
  EXPECT_THAT(
      read("<form><label>Name <input></label><div><p>Which team? *</p><button type=button "
           "role=combobox>Team</button><select "
           "aria-hidden=true style='position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0,0,0,0)'><option "
           "value=''></option><option>Red<option>Blue</select></div></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "select: Which team? * * [Red, Blue]"));
}

TEST_F(Discovers, NothingThatAClosedPartStillHolds) {
  EXPECT_THAT(read(R"(<form><div style="content-visibility:hidden"><label>First name <input></label></div>
      <label>Town <input></label></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Town"));
}

// The label of the question before it is another one's.
TEST_F(Discovers, ATextBehindAListByItsOwnName) {
  EXPECT_THAT(read(R"(<form><div><label>Estado</label><div><select><option>Acre</select></div></div>
    <div><div><span>Cidade</span></div><input aria-label="Cidade *" value="Acre"></div></form>)"),
              ElementsAre("select: Estado [Acre!]", "text: Cidade"));
}

}  // namespace
}  // namespace quillon::forms
