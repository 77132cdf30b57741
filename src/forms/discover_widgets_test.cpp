// Lists, dates and places for files among the questions of a form.
#include "base/text.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

TEST_F(Discovers, TheDayOnWhichSomebodySigns) {
  // The form itself says only "Date". The heading that hints at a signature stands outside the
  // element chosen by Root, yet the label has to come out as "Date signed", with the format kept
  // in its brackets.
  EXPECT_THAT(
      read("<h2>Declaration</h2><form><label>Name <input></label><label>Date (MM/DD/YYYY) <input></label></form>",
           {.Root = "form"}),
      ElementsAre("text: Name", "text: Date signed (MM/DD/YYYY)"));
}

// The field shows only while the list is open, below what was chosen.
TEST_F(Discovers, AListWhoseChoicesStandOverItsField) {
  // The chosen words "Excel" and "SQL" stand between the label and the field, and the same words
  // are options in a list with display:none. Neither may end up in the label, and the input has no
  // role of its own: the role sits on the div around it.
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
  // Shared by the first reading and the later ones, so that a different label can only come from
  // the change made to the page.
  const FormSpec spec{.Root = "form", .ByLooks = true};
  // Text styled this way takes no visible room but still belongs to the label's text content,
  // which is how the third answer gets into the question's own element.
  const std::string unseen = "style='position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0,0,0,0)'";
  // Three ways in which a page may tell an answer: in the field's aria-label, in visible text
  // beside it, and in unseen text added to the label. Each round loads the page anew, so one
  // change does not pile up on another.
  for (const std::string& answers :
       {std::string("tools.ariaLabel = 'Selected Excel, SQL.'"), std::string("chips.textContent = 'Excel SQL'"),
        fmt::format(R"(asked.innerHTML += "<span {}>Total items selected: 2. To clear, press Delete.</span>")",
                    unseen)}) {
    // The reading before there is an answer gives the words that the later ones are held against.
    // The options hold checkboxes in a hidden listbox, and these may not come out as questions.
    EXPECT_THAT(
        read(
            R"(<form><label>Name <input></label><div><label id=asked>Tools that you use?</label><div><div><span id=chips></span><input
          id=tools role=combobox placeholder="Filter tools"></div><ul role=listbox hidden><li role=option><input type=checkbox>Excel<li
          role=option><input type=checkbox>SQL</ul></div></div></form>)",
            spec),
        ElementsAre("text: Name", "combobox: Tools that you use?"));
    // The scripts use the bare names tools, chips and asked, since a browser offers elements with
    // an id as global variables. The doubled braces become single ones once fmt has put the
    // statement between them.
    ASSERT_TRUE(run.Tab.Call(run.Life, fmt::format("() => {{ {} }}", answers)));
    // Looks at the changed page without loading it again. A label such as "Selected Excel, SQL."
    // would mean that the answer had been taken for the question.
    EXPECT_THAT(look(spec), ElementsAre("text: Name", "combobox: Tools that you use?")) << answers;
    ASSERT_TRUE(run.Tab.Call(run.Life, "() => { asked.textContent = 'Tools that you own?' }"));
    // Keeping the old words must not go so far that a new question is missed. Only the old label
    // is ruled out here; the test leaves open what the new one looks like. back() is the list, as
    // it stands last on the page.
    EXPECT_NE(look(spec).back(), "combobox: Tools that you use?") << "it asks something else now";
  }
}

// It is drawn like a field, with an arrow at its end, and what it shows while it is blank is no question.
TEST_F(Discovers, AListByItsArrowAlone) {
  // Used as a format string, so the braces of the style sheet are doubled, and {0} puts the same
  // sign into both boxes. The first box holds a field only 4px wide and without a border, the
  // second holds no field at all, so in both the frame and the sign have to tell what they are.
  constexpr std::string_view page =
      R"(<style>.box {{ display: flex; position: relative; width: 300px; height: 32px; border: 1px solid }} svg {{ position: absolute;
      right: 8px; top: 10px; width: 12px; height: 12px }} .hint {{ position: absolute; top: 4px; left: 4px }}</style>
    <form><label>Name <input></label><div><label for=t>Tests</label><div class=box><div><input id=t style="width:4px;border:0"></div>{0}</div></div>
    <div><label>Methods</label><div style="position:relative"><div class=box tabindex=0>{0}</div><div class=hint>Open the groups and tick</div></div></div></form>)";
  // The same spec serves both readings, which leaves the sign as the only difference between them.
  const FormSpec spec{.Root = "form", .ByLooks = true};
  // With the arrow, both boxes are lists. "Open the groups and tick" lies over the second one as
  // its hint and may not replace "Methods" as the label.
  EXPECT_THAT(read(fmt::format(page, "<svg viewBox='0 0 24 24'><path d='M7 10l5 5 5-5z'/></svg>"), spec),
              ElementsAre("text: Name", "combobox: Tests", "combobox: Methods"));
  // Without the arrow, "Tests" is a plain text field because it has an input. "Methods" drops out
  // altogether: a focusable div with neither a field nor an arrow is not reported.
  EXPECT_THAT(read(fmt::format(page, ""), spec), ElementsAre("text: Name", "text: Tests")) << "it takes what is typed";
}

// Its question comes with an answer to another one.
TEST_F(Discovers, NoListThatIsPutAwayTogetherWithWhatIsDrawnForIt) {
  // Builds a select clipped to one pixel with the drawn combobox that stands for it. The format
  // string takes the style before the question, so the arguments are passed in the opposite order
  // to the lambda's own.
  const auto list = [](std::string_view asked, std::string_view style) {
    return fmt::format(
        "<div {}><span>{}</span><select style='position:absolute;width:1px;height:1px;clip:rect(0,0,0,0)'><option "
        "value=''><option>Some<option>Many</select><span><span role=combobox tabindex=0>Choose</span></span></div>",
        style, asked);
  };
  // The second pair lies in a div with display:none. A clipped select is still reported when its
  // drawn partner can be seen, but not when both are put away. The option with the empty value is
  // left out of the brackets, so three options give [Some, Many].
  EXPECT_THAT(read("<form><div>" + list("Which?", "") + list("How long?", "style='display:none'") + "</div></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("select: Which? [Some, Many]"));
}

// Many keep all of their options beside the words that they show, and lay them away.
TEST_F(Discovers, ListsByWhatTheyShowWhileNothingIsChosen) {
  // ID and ASKED are marks that replaceAll fills in. The options exist twice, in the hidden select
  // and in a transparent ul, and the visible span holds the question itself until something is
  // chosen.
  constexpr std::string_view list =
      R"(<select style="display:none" id=ID><option value="">Select<option>One<option>Two</select><div
    class=select tabindex=0 style="position:relative"><span>ASKED</span><ul style="position:absolute;opacity:0"><li>Select<li>One<li>Two</ul></div>)";
  // This field has only a placeholder to be named by. Its star stays in the label and also makes
  // the field required, hence "Your name * *" below.
  std::string page = "<form><input placeholder='Your name *'>";
  // One question with a star and one without, so that the star of the first may not spill over to
  // the second.
  for (const auto& [id, asked] : {std::pair("a", "Education *"), std::pair("b", "Shift")})
    page += text::replaceAll(text::replaceAll(list, "ID", id), "ASKED", asked);
  const FormSpec spec{.Root = "form", .ByLooks = true};
  // The blank choice "Select" is missing from the brackets, although it stands in the select and
  // in the ul.
  const auto lists = ElementsAre("text: Your name * *", "select: Education * * [One, Two]", "select: Shift [One, Two]");
  EXPECT_THAT(read(page + "</form>", spec), lists);
  // Does what the page's own script would do on a choice: it sets the select and overwrites the
  // span. The span is reached as firstChild, which works only because the markup has no space
  // between the div and the span. From here on, "Education *" is no longer written anywhere on the
  // page.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { a.value = 'One'; a.nextElementSibling.firstChild.textContent = 'One' }"));
  // Joined into one string so that a single search covers all entries. Only the label and its star
  // are asked for, which leaves open how the chosen option is marked.
  EXPECT_THAT(text::join(look(spec), "\n"), testing::HasSubstr("select: Education * *")) << "it shows its answer";
}

// Two inputs without a role, each inside a div with role=combobox. The first div opens a listbox,
// so the field is a list, and "Germany" beside it is its answer and not its name. The second opens
// a dialog, so "Start" is written as text in spite of the role.
TEST_F(Discovers, AListThatShowsItsAnswerBesideAFieldWithoutARole) {
  EXPECT_THAT(read(R"(<form><label>Name <input></label><div><label for=land>Country</label><div><span>Germany</span><div
        role=combobox aria-haspopup=listbox><input id=land></div></div></div><label for=day>Start</label><div role=combobox
        aria-haspopup=dialog><input id=day placeholder="DD/MM/YYYY"></div></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "combobox: Country", "text: Start"));
}

// The CV has a file name and a button to remove it but no file input, so it gives no entry. The
// letter is named by the words over its field, including the small "(optional)", and not by the
// invitation to drag and drop or by the heading of the whole part.
TEST_F(Discovers, APlaceForALetterBelowAFileThatTheFormHasAlready) {
  EXPECT_THAT(
      read(
          R"(<form><h1>Your documents</h1><div><div>CV</div><div><span>cv.pdf</span><button type=button>✕</button></div></div>
    <div><div>Cover letter <small>(optional)</small></div><div><input type=file><p>Drag and drop your cover letter here</p></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("file: Cover letter (optional)"));
}

// Notes below a field, such as the file sent before or the format, stay out of its label. Where
// one cell holds a file input and a textarea, both take the question of the row, and the textarea
// adds the words between them in brackets, without their colon, to tell the two apart.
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

// The full stop in "máx." ends no sentence, so the label must not be cut there: the size limit
// stays, with its closing bracket.
TEST_F(Discovers, APlaceForAFileWithAnAbbreviationInItsWords) {
  EXPECT_THAT(
      read(
          "<form><label>Nombre <input></label><label>Tu currículum en PDF (máx. 4 MB) <input type=file></label></form>",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Nombre", "file: Tu currículum en PDF (máx. 4 MB)"));
}

// Its button alone says what the field wants.
TEST_F(Discovers, ADayBesideAButtonForACalendar) {
  // Three buttons, in English, German and Portuguese, offer a calendar or a date. "Time table" is
  // the counterexample, whose words come close but ask for no day.
  for (const std::string_view words : {"Open calendar", "Kalender öffnen", "Escolher data", "Time table"}) {
    (void)read(fmt::format("<form><label>Name <input></label><div><div><input aria-label=Start><button type=button "
                           "aria-label='{}'>▦</button></div></div></form>",
                           words),
               {.Root = "form", .ByLooks = true});
    // An assertion that ends the test, because the next line indexes into controls. It also shows
    // that the button is no question of its own.
    ASSERT_EQ(controls.size(), 2u);
    // Both types are joined into one string, so a "Name" that wrongly became a day would fail too.
    // The expected value depends on the words: "text text" for "Time table" and "text day" for the
    // other three.
    EXPECT_EQ(controls[0].Type + " " + controls[1].Type, words == "Time table" ? "text text" : "text day") << words;
  }
  // One with a label of its own is another question.
  for (const std::string_view named : {"", "for=start"}) {
    // The label "Start" is tried both loose and tied to the button by its id. Either way the
    // button must be a question of its own, and must not turn the "Pay" field before it into a
    // date.
    EXPECT_THAT(
        read(fmt::format("<form><div><div><label for=pay>Pay</label><div><input id=pay></div></div><div><label {}>"
                         "Start</label><button type=button id=start>Pick a date</button></div></div></form>",
                         named),
             {.Root = "form", .ByLooks = true}),
        ElementsAre("text: Pay", "text: Start"));
    // The entries above write both controls as text, so only the stored types show that the second
    // one is a calendar button.
    EXPECT_EQ(controls[0].Type + " " + controls[1].Type, "text calendar");
  }
}

// Its month and year, and days that stay pressed.
TEST_F(Discovers, NothingInACalendarThatIsOpen) {
  // Filled with the rows of one month. The buttons carry aria-pressed, which would otherwise make
  // them look like 31 switches to answer.
  std::string days;
  // A new row with its "Week" heading begins where day % 7 is 1, that is at 1, 8, 15, 22 and 29,
  // so the last row holds only 29, 30 and 31.
  for (int day = 1; day <= 31; ++day)
    days += fmt::format("{}<td><button type=button aria-pressed=false><span aria-hidden=true>{}</span></button></td>",
                        day % 7 == 1 ? "<tr><th>Week</th>" : "", day);
  // The lists for month and year have names and options like real questions, and yet must be left
  // out with the days. The field "First day" right before them has to remain.
  EXPECT_THAT(
      read(fmt::format(
               "<form><label>Name <input></label><label>First day <input></label><div><select "
               "aria-label=Month><option>Feb</option><option>Mar</option></select><select "
               "aria-label=Year><option>2027</option><option>2028</option></select><table>{}</table></div></form>",
               days),
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "text: First day"));
}

// The same list stands once in the open part and once in a part with display:none. The closed part
// must not keep the fields of the open one from being found.
TEST_F(Discovers, QuestionsBesideAListInAPartThatIsntOpen) {
  // A div cannot stand inside a p, so the HTML parser closes the paragraph before it: "Town" and
  // "Shift" end up beside their lists and not around them.
  const std::string list =
      "<div><select style=\"position:absolute;width:1px;height:1px;clip-path:inset(50%)\"><option>A<option>B</select>"
      "<span class=select2><span role=combobox tabindex=0>A</span></span></div>";
  // Asks only that some entry begins with "text: Name". What becomes of the street, the town and
  // the shift is left open.
  EXPECT_THAT(
      read(fmt::format("<form><div><div><p><label>Name <input></label><p><label>Street <input></label><p>Town {}</div>"
                       "<div style=display:none><p>Shift {}</div></div></form>",
                       list, list),
           {.ByLooks = true}),
      testing::Contains(testing::AllOf(testing::StartsWith("text: Name"))));
}

// Names that tell how to use a list, or how much is chosen in it, give way to the question. The
// label of "Country" points at a div, which a browser does not tie to a field, and the label of
// "Degree" points at a read-only input inside the button that opens the list.
TEST_F(Discovers, ListsByTheirQuestionAndNotByHowTheyAreUsed) {
  // Hides the count inside the label of "Tools". The label is also what aria-labelledby points to,
  // so the count has to be taken out of it.
  const std::string unread = "position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0 0 0 0)";
  const auto page = fmt::format(
      R"(<form><div><label for=box>Country</label><div id=box><input role=combobox aria-label="Type to filter"></div></div>
      <div><label for=shows>Degree</label><button type=button aria-haspopup=listbox aria-label="Open Drop. 0 selected"><input id=shows readonly tabindex=-1>▾</button></div>
      <div><label id=l>Tools <span style="{0}">Total items selected: 2</span></label><div role=combobox tabindex=0 aria-labelledby=l><span class=chip style="cursor:pointer">Saw</span><span class=chip style="cursor:pointer">Drill</span></div></div>
      <div role=listbox style="position:absolute;top:400px"><div role=option><label><input type=checkbox>Saw</label></div><div role=option><label><input type=checkbox>File</label></div></div></form>)",
      unread);
  // Three entries and no more: the chips "Saw" and "Drill" can be clicked but are answers, and the
  // checkboxes in the open listbox are choices of a list rather than questions.
  EXPECT_THAT(read(page, {.ByLooks = true}), ElementsAre("combobox: Country", "combobox: Degree", "combobox: Tools"));
}

// The three buttons all say "Add file" and the inputs have display:none, so only the words over
// each one tell them apart. The heading "Documents" covers all three and names none.
TEST_F(Discovers, EachOfSeveralPlacesForFilesWhoseFieldsLieHidden) {
  std::string page = "<form><label>Name <input></label><div><h3>Documents</h3>";
  // Each paper gets a block of its own, so a label taken from too far up would give one name to
  // several fields.
  for (const std::string_view paper : {"CV", "Employment reference", "Certificate"})
    page += fmt::format(
        "<div><div><span>{} *</span></div><div><button type=button>Add file</button><input type=file "
        "style='display:none'></div></div>",
        paper);
  EXPECT_THAT(read(page + "</div></form>", {.ByLooks = true}),
              ElementsAre("text: Name", "file: CV * *", "file: Employment reference * *", "file: Certificate * *"));
}

// What shows a list differs in each of the first three: the role of a search field, a read-only
// input inside a button, and the words "Please Select" laid over a plain input. The last question
// is no list, and its label has to be told apart from the labels of its two radio buttons.
TEST_F(Discovers, ListsThatOnlyAskForAChoice) {
  EXPECT_THAT(read(R"(<form><div><div><label>Team</label></div><div><input type=search role=combobox></div></div>
      <div role=button tabindex=0><label for=x>Shift</label><input id=x readonly placeholder=Choose></div>
      <div><label>Depot</label><div style="position:relative"><div><input></div><div style="position:absolute;top:2px;left:4px">Please Select</div></div></div>
      <div><label><b>Night shifts?</b></label><div><label><input type=radio value=Yes><i>Yes</i></label><label><input type=radio value=No><i>No</i></label></div></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("combobox: Team", "combobox: Shift", "combobox: Depot", "radio: Night shifts? [Yes, No]"));
}

// Fields that are hard to see or reach: one without width in a box without height, and one under
// both its answer and a frame that lets clicks through. "Ireland" is an answer and may not name
// the field. "Type to search" makes a list of a plain input, while a combobox that opens a dialog
// is written as text.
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

// The sentence below the field tells more than "Your papers" and takes its place as the label, but
// the sentence about number and size is dropped. The star must come from "(required)", as the page
// has neither a star nor a required attribute.
TEST_F(Discovers, APlaceForSeveralPapersWithoutWhatLimitsThem) {
  EXPECT_THAT(
      read("<form><label>Name <input></label><div><label for=f>Your papers</label><div><input type=file id=f "
           "multiple></div><div>CV (required), letter, certificates. At most 6 files of 16 MB.</div></div></form>",
           {.ByLooks = true}),
      ElementsAre("text: Name", "file: CV (required), letter, certificates. *"));
}

// The open listbox holds a tiny input for searching, which the Tab key skips. It belongs to the
// list before it, so it may neither appear as a text question nor take the name of the list.
TEST_F(Discovers, NoQuestionInTheSearchOfAListBesideIt) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><span id=l>Languages</span><div><div role=combobox aria-haspopup=listbox aria-labelledby=l tabindex=0>Select</div>
      <div role=listbox><div><input type=text tabindex=-1 style="width:10px;border:0;padding:0"></div></div></div></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Languages"));
}

// Each of the three lists has two parts that could be counted separately: a clipped select and its
// button, a field and the arrow button beside it, and an empty focusable box with words laid over
// it. The first is reported as a select, since that is where its options are. The raw string needs
// the delimiter js because inset(50%) is followed by a quote, which would end a plain one.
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

// The words chosen in a list stand right before its field, closer than its label, and may not be
// taken for the question or for further controls.
TEST_F(Discovers, NoQuestionInWhatWasChosen) {
  // The question also serves as the id of the input and the target of the label, so it has to be a
  // single word. The select with display:none has its options selected, to match the words shown
  // in the box.
  const auto list = [](std::string_view asked, std::string_view chosen) {
    return fmt::format(
        R"(<div><label for={0}>{0}</label><select multiple style="display:none"><option selected>French<option
      selected>Irish</select><div class=select><div style="border:1px solid">{1}<input id={0} required style="width:9px;border:0"></div></div></div>)",
        asked, chosen);
  };
  // The pointer cursor makes these paragraphs look clickable, as a control would.
  const std::string plain = "<p style='cursor:pointer'>French</p><p style='cursor:pointer'>Irish</p>";
  // Here the chosen words form a listbox of their own, which must not count as a second list. The
  // count "2 more" is no question either.
  const std::string short_ =
      "<div role=listbox><p role=option>French</p><p role=option>Irish</p></div><span>2 more</span>";
  // The second list gets a link for removal inside each chosen word, by replacing the closing tag.
  // "Read" has no required attribute, hence no star behind it.
  EXPECT_THAT(read("<form><label>Name <input></label>" + list("Spoken", plain) +
                       list("Written", text::replaceAll(plain, "</p>", "<a href='javascript:void 0'>×</a></p>")) +
                       "<div><label for=r>Read</label><div>" + short_ + "<input id=r role=combobox></div></div></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Name", "combobox: Spoken *", "combobox: Written *", "combobox: Read"));
}

// Both file inputs are hidden and have no label of their own. "Choose" and "Upload" only name the
// action, and the read-only field beside the second input shows a hint, so it must not be reported
// as a text question.
TEST_F(Discovers, APlaceForAFileByWhatStandsAroundIt) {
  EXPECT_THAT(
      read(
          R"(<form><div><p>CV</p><div><span tabindex=0><span style="cursor:pointer">Choose</span><input type=file style="display:none"></span></div></div>
      <div><div>Portfolio</div><div><input readonly placeholder="Drop a file or upload one"><button type=button>Upload</button><input type=file hidden></div></div></form>)",
          {.ByLooks = true}),
      ElementsAre("file: CV", "file: Portfolio"));
}

// Three editable spans with the role spinbutton make up one date, which is reported once and under
// the name of the group. "Degree" before it keeps its own entry, and its "-" is no part of the
// label.
TEST_F(Discovers, ADateInPartsAmongOtherFields) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><label>Degree</label><div role=combobox tabindex=0 id=d aria-label=Degree>-</div></div>
      <div role=group aria-label="Date of birth"><span role=spinbutton contenteditable=true aria-valuemax=12>MM</span>/<span role=spinbutton contenteditable=true aria-valuemax=31>DD</span>/<span
        role=spinbutton contenteditable=true aria-valuemax=9999>YYYY</span></div></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Degree", "text: Date of birth"));
}

// Day, month and year each have a proper label, and would pass for three questions. They are
// joined into one text entry that takes its words from the heading.
TEST_F(Discovers, ADateWhosePartsEachHaveALabelByTheQuestionOverThem) {
  EXPECT_THAT(
      read(R"(<main><h1>When could you start?</h1><div><label>Day<input placeholder=DD maxlength=2></label><label>Month
      <input placeholder=MM maxlength=2></label><label>Year<input placeholder=YYYY maxlength=4></label></div><button>OK</button></main>)",
           {.ByLooks = true}),
      ElementsAre("text: When could you start?"));
}

// The form is narrow and the div of the field takes the full width, so it wraps to a line below
// the chosen words. The text directly over the field is then an answer, and the question has to be
// found further up.
TEST_F(Discovers, AListByItsQuestionAlsoWhereItsChoicesFillLinesOfTheirOwn) {
  // The name appears twice, as the visible word and in the label of its button for removal, so
  // neither of them may be mistaken for the question.
  const auto chosen = [](std::string_view name) {
    return fmt::format("<div>{0}<span role=button aria-label='Remove {0}'> ×</span></div>", name);
  };
  // The braces of the raw string take the two chosen entries in turn. The styles are written
  // inline, so there are no braces of a style sheet to double.
  EXPECT_THAT(
      read(fmt::format(
               R"(<form style="width:220px"><label>Name <input></label><div><div>Which have you managed?</div><div
      style="display:flex;flex-wrap:wrap;border:1px solid">{}{}<div style="width:100%"><input role=combobox aria-autocomplete=list
      aria-expanded=false style="border:0;width:90%"></div></div></div></form>)",
               chosen("Outside vendors"), chosen("Facilities budget")),
           {.ByLooks = true}),
      ElementsAre("text: Name", "combobox: Which have you managed?"));
}

// Two dates in one row become "From" and "To". The bare word "Period" adds nothing and is dropped,
// but "Holidays planned" is kept in front of both. A date that stands alone, like "Born", gets no
// such addition.
TEST_F(Discovers, TwoDatesBehindTheSameWords) {
  EXPECT_THAT(read(R"(<form><p>Employer <input></p><div><span>Period</span><span><input placeholder=MM/YYYY> – <input
                   placeholder=MM/YYYY></span></div><div><span>Holidays planned</span><span><input type=date> <input type=date></span></div>
                   <p>Born <input type=date></p></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Employer", "text: From", "text: To", "text: Holidays planned: From",
                          "text: Holidays planned: To", "text: Born"));
}

// Three texts could name the field: the heading, the paragraph about formats and the button text
// "Escolher arquivo". The heading wins, since it alone names the document. "Nome" in the next
// section must not be affected.
TEST_F(Discovers, APlaceForFilesIsNamedByTheDocumentAndNotByItsFormats) {
  EXPECT_THAT(read("<form><section><h2>Quer anexar seu currículo?</h2><p>PDF, Word ou até uma foto. Se não tiver, é só "
                   "seguir.</p><label><input type=file><span>Escolher arquivo</span></label></section><section><p>Nome "
                   "<input></p></section></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("file: Quer anexar seu currículo?", "text: Nome"));
}

// The cell before the list of years is empty, so its question comes from the row above, with
// "(year)" added to set it apart from the months. That word is nowhere on the page; only the
// options show that these are years.
TEST_F(Discovers, AYearWithoutWordsOfItsOwn) {
  std::string months, years;
  for (const std::string_view month : {"January", "February", "March", "April", "May", "June", "July", "August",
                                       "September", "October", "November", "December"})
    months += fmt::format("<option>{}", month);
  // Counts down from 2026 to 2001, which makes 26 options.
  for (int year = 2026; year > 2000; --year) years += fmt::format("<option>{}", year);
  const auto found =
      read(fmt::format("<form><p>List your last employers.</p><table><tr><td>Employer*<td><input><tr><td>Job "
                       "title*<td><input><tr><td>From*<td><select>{}"
                       "</select><tr><td><td><select>{}</select></table></form>",
                       months, years),
           {.ByLooks = true});
  // Looks only at the last entry, and only at how it begins, because its options would follow the
  // label.
  EXPECT_THAT(found.back(), testing::StartsWith("select: From* (year) *"));
}

// Lists of bare numbers are joined into dates by their ranges and by how close they stand, even
// where several dates share one cell with other fields.
TEST_F(Discovers, ADateInListsAmongOtherFields) {
  // Builds a list with a blank first option, counting up or down. The end is left out: list(1, 13)
  // gives 1 to 12, and list(2026, 1980) gives 2026 to 1981.
  const auto list = [](int from, int to) {
    std::string options = "<select><option value=''>-";
    for (int number = from; number != to; number += from < to ? 1 : -1) options += fmt::format("<option>{}", number);
    return options + "</select>";
  };
  const std::string year = list(2026, 1980), month = list(1, 13), day = list(1, 32);
  // Nine lists become four dates: two lists each for "Graduated", "From" and "to", and three for
  // the day of swearing in. The order differs, since "Graduated" has its year first. Each date
  // takes the words right before its first list, which is why one label begins with a comma, and
  // the input behind the last date stays a question of its own.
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
  // Both lists are disabled, so the group yields no entry even though it is named "To" and holds a
  // month and a year.
  EXPECT_THAT(
      read(fmt::format("<form><label>Employer <input></label><div role=group aria-label=To>{}</div></form>", off),
           {.ByLooks = true}),
      ElementsAre("text: Employer"));
}

// The label points at the button and not at the hidden file input, so the button could be taken
// for a list or a date. It must yield a single file entry that carries the words of the label.
TEST_F(Discovers, NoListInTheButtonOfAHiddenFileField) {
  std::string page = "<form><p><label>Name <input></label></p>";
  for (const std::string_view name : {"CV", "Work samples"})
    page += fmt::format(
        "<div><label for='{0}'>{0}</label><div><button type=button id='{0}'><span>Choose a PDF</span></button></div>"
        "<input type=file style='display:none'></div>",
        name);
  // Here the button lies two levels deeper, inside a div and a paragraph, and the file input
  // stands outside that div. The two have to be matched across a greater distance than in the
  // blocks before.
  page +=
      "<section><div><label for=s>Sketches</label><p><button type=button id=s><span>Choose a "
      "PDF</span></button></p></div>"
      "<input type=file style='display:none'></section>";
  EXPECT_THAT(read(page + "</form>", {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "file: CV", "file: Work samples", "file: Sketches"));
  // Without any label, the words of the button name the file. Neither the text before it nor the
  // note that no file is chosen may take their place, and "Send" is not a question.
  EXPECT_THAT(read("<form><p>Almost done.</p><button type=button>Välj CV</button> <span>Ingen fil vald</span><input "
                   "type=file hidden><p><label><input type=checkbox> I agree</label></p><button>Send</button></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("file: Välj CV", "checkbox: I agree [I agree]"));
}

// The button opens a dialog and shows "Mês e ano" as a hint for a month and a year. It is written
// as text, under the name its label gives it.
TEST_F(Discovers, AMonthThatNobodyHasPickedYet) {
  EXPECT_THAT(read("<form><div><div><label>City<input></label></div><div><label for=b>Início</label><button "
                   "type=button aria-haspopup=dialog id=b>Mês e ano"
                   "</button></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: City", "text: Início"));
  // The hint on the button must not be stored as a value, or the question would look answered.
  EXPECT_EQ(controls[1].Value, "");
}

// Pages hide everything else from screen readers for as long as a list is open.
TEST_F(Discovers, TheOtherQuestionsWhileAListIsOpen) {
  // WHILE marks the place for the attribute that hides the rest of the page. The list is open, as
  // aria-expanded says, and no listbox is in the markup.
  const std::string page =
      "<main><div WHILE><label for=a>Name</label><input id=a></div><div><div><label>Town<input role=combobox "
      "aria-expanded=true></label></div></div></main>";
  // Contains is enough here, because the point is that "Name" is still found although it is hidden
  // from screen readers.
  EXPECT_THAT(read(text::replaceAll(page, "WHILE", "aria-hidden=true")), testing::Contains("text: Name"));
  // The counterpart: when the open list sits in a dialog, what is hidden behind the dialog is left
  // out, so the full list of entries is compared.
  EXPECT_THAT(read("<div aria-hidden=true><input aria-label=Behind></div><div role=dialog><input role=combobox "
                   "aria-label=Town aria-expanded=true></div>"),
              ElementsAre("combobox: Town"));
  // The aria-label "Options list" names the kind of control and loses to "Town". The search field
  // and the option inside the open list add no entries, and the chosen "Leeds" is not the label.
  EXPECT_THAT(
      read("<main><label>Town</label><div role=combobox aria-label='Options list' tabindex=0 aria-expanded=true>Leeds"
           "<div role=listbox><input placeholder=Search><div role=option>Leeds</div></div></div></main>"),
      ElementsAre("combobox: Town"));
}

// "None" stands in many a list that is closed.
TEST_F(Discovers, NoListInAChoice) {
  // "Ninguna" is Spanish for "none" and stands in a choice that can be focused and clicked, much
  // like a closed list. Exactly one entry is asked for, the group as a whole; its wording is left
  // open.
  EXPECT_THAT(
      read("<section><div id=q>¿Cuánta experiencia tienes?</div><div role=radiogroup aria-labelledby=q><div "
           "role=radio tabindex=0 style='cursor:pointer'><span>A</span><span>Ninguna</span></div><div role=radio "
           "tabindex=0 style='cursor:pointer'><span>B</span><span>Un año</span></div></div></section>",
           {.ByLooks = true}),
      testing::SizeIs(1));
}

// The button is named by its shown text and by the question together, through aria-labelledby. The
// select is clipped, hidden from screen readers and wrapped in a label without words of its own,
// so its question has to come from the button.
TEST_F(Discovers, AHiddenSelectByTheWordsOfItsButton) {
  const auto found = read(R"html(<form><div><span id=q>Highest degree *</span>
    <button type=button aria-haspopup=listbox aria-labelledby="v q" id=b><span id=v>Select an option</span></button>
    <div aria-hidden=true style="position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)"><label><select
      name=education tabindex=-1><option value=""></option><option>Bachelor</option></select></label></div></div></form>)html",
                          {.Root = "form", .ByLooks = true});
  // One entry for the button and the select together. Only the words of the question are checked,
  // not the type or the options.
  EXPECT_THAT(found, testing::ElementsAre(testing::HasSubstr("Highest degree *")));
}

// What the list shows while it is blank is told to screen readers together with its question.
TEST_F(Discovers, AListByItsQuestionWithoutWhatItsFrameShows) {
  // The hint comes first in aria-labelledby, so taking that name whole would put "Pick all you've
  // used" before the question. The entry is a select, with the options of the clipped element, and
  // the arrow button adds none.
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
  // Run once with an empty list and once with an entry before the field. The field itself lies in
  // an option of a listbox, where an input is not a question in other tests; here it has the role
  // combobox and a label, and has to be kept.
  for (const std::string_view before : {"", "<li role=option>English</li>"})
    EXPECT_THAT(
        read(fmt::format(R"(<form><h3><label for=a>Languages</label></h3><ul role=listbox>{}<li role=option><input id=a
      role=combobox aria-haspopup=listbox></li></ul><label>Name <input></label></form>)",
                         before),
             {.Root = "form", .ByLooks = true}),
        ElementsAre("combobox: Languages", "text: Name"));
}

TEST_F(Discovers, OneListInAnElementOfManyParts) {
  // The element builds its parts in an open shadow root, so they are not among the form's own
  // descendants and have to be looked for there. One label surrounds all four parts, but the
  // clickable "Choose days" and the arrow must not become questions of their own or part of the
  // name. The entry keeps its place before "Name".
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

TEST_F(Discovers, APlaceForAFileByItsButtonAndNotByWhatStandsBesideIt) {
  // The button opens the hidden input by its id and says what is wanted. The sentence below
  // mentions a CV as well, but only to say that one can do without.
  EXPECT_THAT(read(R"(<form><label>Name <input></label><div><button type=button onclick=f.click()>Attach CV</button>
      <input type=file id=f hidden><p>No CV? You can send the form without one.</p></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Name", "file: Attach CV"));
  // Here the button leads past the upload, so it may not name the field although it contains "CV".
  // The words of the drop area do, and not the general heading over them.
  EXPECT_THAT(read(R"(<div><h3>Apply in minutes</h3><input type=file hidden><div><b>Drop your CV here</b></div>
      <button type=button>Go on without a CV</button></div>)",
                   {.ByLooks = true}),
              ElementsAre("file: Drop your CV here"));
}

// Nobody writes in some of them, and nothing else tells that they open a list.
TEST_F(Discovers, ListsByTheArrowAtTheirEnd) {
  // Passed to fmt::format as an argument and not as the format string, so its braces stay single.
  // It draws two arrows without any image: a triangle made from the top border of an empty box,
  // and a corner with two borders that is turned by 45 degrees.
  const std::string style =
      "<style>p { position: relative; width: 200px } input { width: 190px } i { position: absolute; right: 12px; top: "
      "6px }"
      ".edge { border: 5px solid transparent; border-top-color: #333; width: 0; height: 0 } .turned { width: 6px; "
      "height: 6px; "
      "border: solid #333; border-width: 0 2px 2px 0; transform: rotate(45deg) } svg { width: 12px; height: 12px "
      "}</style>";
  // Puts a shape into an icon at the right end of the field, so the signs drawn as SVG differ only
  // in their lines.
  const auto drawn = [](std::string_view shape) {
    return fmt::format("<i><svg viewBox='0 0 24 24' fill=none stroke='#333'>{}</svg></i>", shape);
  };
  // Both chevrons run through the same points, (6,9), (12,15) and (18,9): down to the middle and
  // back up. The two signs marked false are a tick in a circle, with arms of unequal length, and a
  // pin for a place. They stand in the same spot, so the place alone does not make a list.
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
    // count gives a number and isList turns into 1 or 0, so an arrow must give exactly one such
    // list and another sign none. What is reported in place of a list is not checked; the message
    // shows the sign and everything that was found.
    EXPECT_EQ(std::ranges::count(found, "combobox: Shift * *"), isList) << sign << json::write(found);
  }
}

TEST_F(Discovers, NoAnswerOfAListAsItsQuestion) {
  // The field takes its name from a hidden element that the page uses to tell the answer, and the
  // same answer is shown in the box. aria-labelledby therefore leads to the answer and not to the
  // question.
  open(
      R"(<form><label>Name <input></label><div><span>Shifts *</span><div style="border:1px solid"><b id=now></b><i id=told hidden></i>
    <input id=shift role=combobox aria-labelledby=told style="border:0"></div></div></form>)");
  // One Filler serves both rounds, so the second search also shows that nothing kept from the
  // first one changes the label.
  Filler filler(run, {.Root = "form", .ByLooks = true});
  // First nothing is chosen, and the name given by aria-labelledby is empty; then it is "Late".
  // The label has to be the same in both cases.
  for (const std::string_view answer : {"", "Late"}) {
    // The answer is passed as an argument of the function rather than pasted into its text, and is
    // written to the visible and the hidden element at once.
    ASSERT_TRUE(run.Tab.Call(run.Life, "text => { now.textContent = told.textContent = text }", answer));
    // Index 1 is the list, since "Name" comes before it. The label is compared alone, so the star
    // here is part of the question's own text.
    EXPECT_EQ(filler.Discover().value()[1].Label, "Shifts *") << answer;
  }
}

// The label of the question before it is another one's.
TEST_F(Discovers, ATextBehindAListByItsOwnName) {
  // The field's value "Acre" is the same as the answer of the list before it, which must not tie
  // it to the label "Estado". Its own name is "Cidade", without the star of the aria-label. The
  // mark in "Acre!" belongs to the option that is selected, as a browser picks the first one by
  // itself.
  EXPECT_THAT(read(R"(<form><div><label>Estado</label><div><select><option>Acre</select></div></div>
    <div><div><span>Cidade</span></div><input aria-label="Cidade *" value="Acre"></div></form>)"),
              ElementsAre("select: Estado [Acre!]", "text: Cidade"));
}

// What describes a switch may be the side on which it stands.
TEST_F(Discovers, NoStateOfASwitchBesideItsQuestion) {
  (void)read(R"(<form><label>Name <input></label>
    <div><label><span>I can work nights</span><input type=checkbox aria-describedby=a><span id=a><i></i><b>No</b></span></label></div>
    <div><label for=b>I can drive</label><input type=checkbox id=b role=switch aria-describedby=c><small id=c>Off</small></div></form>)",
             {.ByLooks = true});
  // Ends the test if a switch is missing or counted twice, because the lines below index up to 2.
  ASSERT_EQ(controls.size(), 3u);
  // The words "No" stand inside the same label element as the question, so they have to be cut
  // from its text.
  EXPECT_EQ(controls[1].Label, "I can work nights");
  // The same "No" is also what aria-describedby points to. It tells the state of the switch, which
  // would be misleading as help for answering.
  EXPECT_EQ(controls[1].Help, "");
  // Here "Off" stands outside the label, in an element after the switch, and must not be added to
  // the name from there.
  EXPECT_EQ(controls[2].Label, "I can drive");
  EXPECT_EQ(controls[2].Help, "");
}

}  // namespace
}  // namespace quillon::forms
