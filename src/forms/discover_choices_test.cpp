// Boxes, circles, buttons, switches and sliders among the questions of a form.
#include "base/text.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre, testing::StartsWith;

// The button says the same on each of them.
TEST_F(Discovers, TheOnlyQuestionOfAStepByItsCards) {
  // Both buttons read "Select", so the choices can only be told apart by the h3 of the card around
  // each one: Leeds and York. The h2 over both cards is the question. "Back" is a plain button as
  // well but stands outside the cards, and it must not become a third choice.
  EXPECT_THAT(
      read(
          R"(<div><h2>Where would you like to work?</h2><div><div><h3>Leeds</h3><button type=button>Select</button></div>
    <div><h3>York</h3><button type=button>Select</button></div></div><button type=button>Back</button></div>)",
          {.ByLooks = true}),
      ElementsAre("buttons: Where would you like to work? [Leeds, York]"));
}

// It is only drawn in other colours, and so are those that aren't.
TEST_F(Discovers, WhichOfTwoChoicesIsOn) {
  // The first round changes the class from grey to blue, the second leaves the class alone and
  // draws a border. No style rule goes with either class here, and no aria attribute tells the
  // state, so a button that is on differs from its neighbour in just one of these two ways.
  for (const std::string_view on : {"one.className = 'blue'", "one.style.border = '2px solid'"}) {
    // ON is swapped for the statement by replaceAll and not by fmt::format, because the braces of
    // the script would have to be doubled there. In the first round the handler becomes "() => {
    // one.className = 'blue'; }".
    const std::string page = text::replaceAll(
        R"(<h2>Do you drive?</h2><div><button type=button class=grey>Yes</button><button type=button class=grey>No</button></div><script>
      for (const one of document.querySelectorAll('button')) one.onclick = () => { ON; };</script>)",
        "ON", on);
    // Neither choice carries the "!" that marks a chosen one, as nothing has been clicked yet. The
    // call also fills controls, from which the lines below take the IDs, so it has to come before
    // them.
    EXPECT_THAT(read(page, {.ByLooks = true}), ElementsAre("buttons: Do you drive? [Yes, No]"));
    Filler filler(run, {.ByLooks = true});
    // Options[1] is "No", the second button. If the click fails there is no state to compare,
    // hence ASSERT. A choice is clicked by its Click and asked for its state by its ID, and the
    // two may differ.
    ASSERT_TRUE(filler.Click(controls[0].Options[1].Click));
    EXPECT_TRUE(filler.Checked(controls[0].Options[1].ID)) << on;
    // The other button has to be seen as off at the same time. A check that took every button with
    // some class or border for chosen would pass the line before and fail here.
    EXPECT_FALSE(filler.Checked(controls[0].Options[0].ID)) << on;
  }
}

// The number moves with its handle, wherever the page writes it.
TEST_F(Discovers, ASliderWithoutThePlaceWhereItStands) {
  // Builds the form around one wording of the question and gives back the label that was found for
  // the slider. The handle stands at 60000 on a scale from 0 to 90000, which are the numbers that
  // the two loops below play with.
  const auto slider = [&](std::string_view question) {
    (void)read(
        fmt::format(
            R"(<form><label>Name <input></label><div><label for=s>{}</label><br><input type=range id=s min=0 max=90000
        step=1 value=60000></div></form>)",
            question),
        {.Root = "form", .ByLooks = true});
    // Name is the first field of the form and the slider the last, so back() is the slider.
    return controls.back().Label;
  };
  // Each of these writes the value 60000 in another way: with a comma or a point between the
  // thousands, with a currency before or behind it, shortened to 60k, in an element of its own
  // with words after it, or followed by the maximum. What belongs to the number goes with it, so
  // "Expected salary: £60,000" becomes "Expected salary".
  for (const std::string_view place :
       {": £60,000", ": 60.000 €", " (CAD 60000)", " £60k", ": <b>60000</b> a year", " – 60,000/90,000"})
    EXPECT_EQ(slider(fmt::format("Expected salary{}", place)), "Expected salary") << place;
  // None of these numbers is where the handle stands. 0 and 90,000 are the ends of the scale, 2
  // belongs to the name of the year and £50,000 is part of the question, so the label has to stay
  // as it is, word for word.
  for (const std::string_view whole : {"Salary: 0 to 90,000", "Year 2 salary", "How much above £50,000?"})
    EXPECT_EQ(slider(whole), whole);
}

// What it says of its own state isn't what it asks, nor that it is one.
TEST_F(Discovers, ASwitchThatSaysHowItStands) {
  // The switch has no name in the first round and one that merely says what it is in the second.
  // Both must end in the same label, taken from the words above it. The "No" beside it is its
  // state and may appear neither in the label nor in the choice.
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
  // Put in three times below as {0}, so that the three switches look alike and differ in where
  // their words stand.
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
  // "No" and "Yes" on the two sides of the first box are its answers, so the paragraph before it
  // is the question. The second is asked for in its aria-label and shows "No". The real checkbox
  // inside it must not be listed a second time, and "Experience" names the whole group, in which
  // "Years" stands too, and not the switch.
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
  // Hidden from the eye but still laid out, in contrast to display: none. It is given to the
  // radios as well as to the words in their labels.
  constexpr std::string_view unseen =
      "style='position: absolute; width: 1px; height: 1px; overflow: hidden; clip: rect(0,0,0,0)'";
  // This radio is the one checked at first, with an empty value and no label, and stands for no
  // answer given. It must not show up among the choices, nor make the question look answered. The
  // second variable, row, starts out empty and is filled further down.
  std::string stars = fmt::format("<input type=radio name=s value='' id=s0 checked {}>", unseen), row;
  // Four stars with the numbers 1 to 4. What can be seen of each label is the same "★", so a
  // choice has to be named by its number. For i = 2 the label points to s2, hides "2 Stars", and
  // the radio has the value 2.
  for (int i = 1; i < 5; ++i)
    stars += fmt::format(
        "<label for=s{0}>★<span {1}>{0} Stars</span></label><input type=radio name=s value={0} id=s{0} {1}>", i,
        unseen);
  // The headings of the table's columns, which have to become the names of the choices, since the
  // radios in the row have no words of their own but the values 1 to 3.
  for (const std::string_view how : {"Badly", "Fairly", "Well"}) row += fmt::format("<th>{}</th>", how);
  // The empty first th stands over the cell with "Excel" and keeps the columns in line: the second
  // th, "Badly", is over the first radio. Without it each choice would get the name of its
  // neighbour. The first cell of the row gives the question.
  EXPECT_THAT(
      read(fmt::format(R"(<form><label>Name <input></label><div><p>How well do you sing?</p><span>{}</span></div>
    <table><tr><th></th>{}</tr><tr><td>Excel</td><td><input type=radio name=e value=1></td><td><input type=radio name=e value=2></td><td><input type=radio name=e value=3></td></tr></table></form>)",
                       stars, row),
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "radio: How well do you sing? [1, 2, 3, 4]", "radio: Excel [Badly, Fairly, Well]"));
}

// At which step of the form he is, is told by buttons, too.
TEST_F(Discovers, NoStepsAmongButtonsThatAnswer) {
  // The first three buttons name steps, two with a drawing and one with the number 3, and stand
  // under a heading that asks nothing. The last two also begin with a number, but belong to "How
  // many?", so a number before the words is not enough to dismiss a button. It stays in the name
  // of the choice: "1 few".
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
  // Title and explanation stand in elements of their own, and the choice is written as the title
  // with the explanation in brackets. Both kinds of markup are tried: buttons with the role of a
  // radio, which are reported as buttons, and real radios within their labels. Run together, the
  // words would read "ClinicIn person".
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

// One explanation is tied to its radio by aria-describedby, the other just stands in the label.
// Each speaks of a single choice, so neither may end up in the Help of the whole question, where
// "Five days" would seem to hold for Hybrid too.
TEST_F(Discovers, ChoicesThatAreExplainedOneByOne) {
  (void)read(R"(<form><label>Name <input></label><div><div>How would you like to work?</div><label><input type=radio
    name=mode value=a aria-describedby=a><b>Office</b> <small id=a>Five days</small></label><label><input type=radio name=mode value=b><b>Hybrid</b>
    <small>Two days in</small></label></div></form>)",
             {.Root = "form", .ByLooks = true});
  // Name and the radios. The next line reads controls[1], which must exist, so the test stops here
  // if the count is wrong.
  ASSERT_EQ(controls.size(), 2u);
  EXPECT_EQ(controls[1].Help, "") << "none of it is said of the question";
}

// Both radios have the id v, and three labels point to v, that of the question among them. An id
// can't tell here which label is whose, so each choice has to get the words beside it. The
// sentence in between explains the question and is neither the question nor a choice.
TEST_F(Discovers, ChoicesThatAreExplainedBelowTheirQuestion) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><div><label for=v>Veteran</label><div><div>A protected veteran is a disabled
        or recently separated one.</div><div><p><input type=radio name=v id=v><label for=v>I am one</label></p><p><input type=radio
        name=v id=v><label for=v>I am none</label></p></div></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Name", "radio: Veteran [I am one, I am none]"));
}

// The star stands in a span of its own, after the link and the full stop. It makes the first box
// required and is kept out of the name of its choice. The second box ends in a link as well but
// has no star, and must not inherit the one of its neighbour.
TEST_F(Discovers, AStarBehindTheLinkWithWhichABoxEnds) {
  EXPECT_THAT(
      read("<form><label>Nom <input></label><p><input type=checkbox name=a> Je certifie que j'ai lu <a href=/p>la "
           "notice</a>. <span>*</span></p><p><input type=checkbox name=b> Envoyez-moi <a href=/n>la lettre</a>."
           "</p></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Nom", "checkbox: Je certifie que j'ai lu la notice. * [Je certifie que j'ai lu la notice.]",
                  "checkbox: Envoyez-moi la lettre. [Envoyez-moi la lettre.]"));
}

// The class "list" says nothing here: the first element that has it is a switch drawn as a pill of
// 40 by 20, the others are lists with an arrow. The one with the dialling code stands beside the
// phone number and is not reported, so that "Phone" is asked once. The last switch keeps the words
// of the link in its statement.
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

// The real checkbox is hidden in a wrapper, and a square is drawn next to it. Both stand for one
// box, so one control is expected. Its words are found by aria-labelledby, without ByLooks.
TEST_F(Discovers, ABoxOnceWhoseOwnFieldIsWrappedBesideIt) {
  EXPECT_THAT(
      read(
          R"(<style>.hide{position:absolute;width:1px;height:1px;overflow:hidden;clip:rect(0 0 0 0)} .box{width:18px;height:18px;border:1px solid;cursor:pointer;display:inline-block}</style>
      <div><div class=hide><input type=checkbox aria-labelledby=words></div><div class=box><span></span></div><span id=words>I agree to the terms</span></div>)"),
      ElementsAre("checkbox: I agree to the terms [I agree to the terms]"));
}

// Each x-box keeps its checkbox in a shadow root of its own, and its name comes in through the
// slot from outside. The three must still be found, and be joined under the question before them.
// The two boxes at the end stand under a heading that asks nothing, and each is a statement by
// itself, so they stay apart.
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

// Names such as f[Git] and f[Vim] differ from box to box, so the name can't tell what belongs
// together. "Tools you know" gathers its boxes though it has no question mark, whereas "About you"
// is a heading over two statements, each of which is answered for itself.
TEST_F(Discovers, BoxesWithNamesOfTheirOwnAsTheChoicesOfTheQuestionBeforeThem) {
  // Makes one line for each word. "Git" gives a checkbox with the name f[Git], the value Git and
  // the words Git.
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
  // NAME is put in wherever it stands, so each box has a name or label of its own and none shares
  // it with the next. In the last markup there is no input at all, just a drawn square with a
  // role.
  for (const std::string_view how :
       {"<label><input type=checkbox name=NAME>NAME</label>",
        "<input type=checkbox id=NAME name=f.NAME><label for=NAME>NAME</label><br>",
        "<p><input type=checkbox name=NAME required> NAME</p>",
        "<table><td><input type=checkbox name=NAME> NAME</table>",
        "<div class=line><i role=checkbox aria-checked=false aria-label=NAME tabindex=0></i> NAME</div>"}) {
    // Wraps its boxes in one div. The first question below calls it twice, for K1 and K2 and then
    // for K3, so its choices stand in two containers and have to be joined across them.
    const auto boxes = [&](std::initializer_list<const char*> names) {
      std::string all = "<div>";
      for (const char* const name : names) all += text::replaceAll(how, "NAME", name);
      return all + "</div>";
    };
    // One of the five markups marks its boxes as required, which has to show as a star on the
    // question that they share. The others expect none.
    const std::string star = text::contains(how, "required") ? " *" : "";
    // "On which days?" comes right after K3 in the same section. It has to end the first group, or
    // Mon and Tue would be counted among the levels.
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
  // The inputs are not displayed, and the square beside the words is what a person ticks. The name
  // is in the title of the input and again in the span, but each choice may come up just once.
  std::string boxes;
  for (const char* const name : {"MIG", "TIG"})
    boxes += fmt::format(
        "<input type=checkbox title={0} style='display: none'><div class=line><span>{0}</span><i></i></div>", name);
  // No "!" is expected on MIG or TIG: the squares are empty, and having a border doesn't make them
  // ticked.
  EXPECT_THAT(read("<style>i {display: inline-block; width: 16px; height: 16px; border: 2px solid} .line {display: "
                   "inline-block; cursor: pointer}"
                   "</style><form><p><label>Name <input></label></p><div><label>Processes</label><div>" +
                       boxes + "</div></div></form>",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("text: Name", "checkbox: Processes [MIG, TIG]"));
}

// The first switch follows a label that points to no field. The second is a hidden button that is
// on, hence the "!", and the "Yes" in its label is what it shows and not what it asks. The third
// is named "No" by aria-labelledby, which is its state, so the label that points to its id has to
// win.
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

// The buttons are plain and the same for each question, and nothing in the markup says that
// several may be pressed. That has to be read from the words, in Portuguese, German and English,
// and a star at the end must not get in the way.
TEST_F(Discovers, ThatOneMayHaveWorkedWithSeveral) {
  for (const std::string question :
       {"Com o que você já trabalhou? *", "Com que ferramentas já trabalhaste? *", "What have you worked with? *",
        "Womit haben Sie gearbeitet? *", "Which types of work are you open to? *"}) {
    read(fmt::format("<form><p>{}</p><div><button type=button>SQL</button><button type=button>dbt</button></div><input "
                     "aria-label=Town></form>",
                     question),
         {.Root = "form", .ByLooks = true});
    // The check for an empty list comes first, since controls[0] doesn't exist if nothing was
    // found. The round then fails with its question, and the next one still runs.
    EXPECT_TRUE(!controls.empty() && controls[0].Multiple) << question;
  }
}

// A page that draws radios where one choice excludes the others means it where it draws none.
TEST_F(Discovers, ThatChoicesDontExcludeEachOther) {
  // Three groups in one form. The first has the role of radios, the other two have buttons that
  // can be pressed, and their markup is the same apart from the words.
  read(
      R"(<form><div role=radiogroup aria-label=Notice><button type=button role=radio>Days</button><button type=button role=radio>Weeks</button></div>
    <div role=group aria-label=Contract><button type=button aria-pressed=false>Permanent</button><button type=button aria-pressed=false>Casual</button></div>
    <div role=group aria-label=Car><button type=button aria-pressed=false>Yes</button><button type=button aria-pressed=false>No</button></div></form>)",
      {.Root = "form", .ByLooks = true});
  // The three lines below reach up to controls[2], so the test must not go on with fewer.
  ASSERT_EQ(controls.size(), 3u);
  EXPECT_FALSE(controls[0].Multiple);
  // Permanent and Casual can be pressed one by one, and as the page uses radios for Notice, it
  // would have done so here if one ruled out the other.
  EXPECT_TRUE(controls[1].Multiple);
  // Yes and No rule each other out by what they mean, although they are marked up just like
  // Permanent and Casual.
  EXPECT_FALSE(controls[2].Multiple);
}

// The choices are named without the keys A and B, which stand in kbd elements. "OK" and the two
// arrows lead on or back and are not answers, though they are buttons of the same page. In the
// second page the arrows are the only buttons left, and an answer made up of them would be worse
// than none.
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

// The buttons that end the step stand in the same div as the choices, so their place doesn't set
// them apart, only their words and the missing aria-pressed. In the last page "Tillbaka" and
// "Nästa" stand alone under a question and still must not be taken for its answers.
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

// "Not at all" and "Very" stand right beside the radios, nearer than the question does. They are
// neither the question nor choices, so that the scale has five steps and not seven. The question
// of the text field before it must not be taken either.
TEST_F(Discovers, AScaleByItsQuestionAndNotByWhatItsEndsMean) {
  std::string steps;
  // Runs from 1 to 5, and each number is both the value and the words of its radio.
  for (int i = 1; i < 6; ++i) steps += fmt::format("<label><input type=radio name=q value={0}>{0}</label>", i);
  EXPECT_THAT(read(fmt::format("<form><div><p>Do you drive?</p><input></div><div><p>How confident are you with cash? "
                               "*</p><div><span>Not at all</span>{}<span>Very</span></div></div></form>",
                               steps),
                   {.ByLooks = true}),
              ElementsAre("text: Do you drive?", "radio: How confident are you with cash? * * [1, 2, 3, 4, 5]"));
}

// The text field shares a div with the third radio. That choice has to be called "Other", after
// its label, and the field has to be listed as a question of its own, not swallowed by the group.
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
  // Cells and rows are not closed here, as HTML allows: the next td or tr ends the one before. So
  // the star is alone in its cell, where the row above has its question. It makes the box
  // required, and the words still come from the label.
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

// Old tables line up their fields, and a box may stand where the others have their questions.
TEST_F(Discovers, ABoxByTheWordsInTheCellBehindIt) {
  // The box stands in the first cell, where "Name:" stands in the row above, and its words are in
  // the cell after it. Their star makes it required and is left out of the choice. The star behind
  // the input marks Name in the same way, and the submit button is no field.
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

// The checkbox is invisible and laid over its place, so its label is all there is to see of it. It
// stands in one paragraph with a button and under a heading, and neither of these is what it asks.
TEST_F(Discovers, ABoxBesideAButtonHasItsOwnLabel) {
  EXPECT_THAT(read(R"(<form><h2>Experiencia profesional</h2><p><button type=button>+ Añadir experiencia</button>
      <span style="display:inline-block;position:relative"><input type=checkbox id=none style="position:absolute;opacity:0;z-index:-1">
      <label for=none>No tengo experiencia</label></span></p><label>Titulación <input></label></form>)",
                   {.Root = "form", .ByLooks = true}),
              ElementsAre("checkbox: No tengo experiencia [No tengo experiencia]", "text: Titulación"));
}

// The hint is nearer to the radios than the question is, but it only explains it. The label in
// bold points to no field, so it is its place over the choices that makes it the question.
TEST_F(Discovers, AHintBetweenAQuestionAndItsChoices) {
  EXPECT_THAT(
      read(R"(<form><div><label style="font-weight:700">Do you have any injury that the work could affect?</label>
      <p>Section 11 of the Act may apply if you don't tell us.</p>
      <div><label><input type=radio name=q value=Yes> Yes</label></div><div><label><input type=radio name=q value=No> No</label></div></div>
      <div><label>Suburb <input></label></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("radio: Do you have any injury that the work could affect? [Yes, No]", "text: Suburb"));
}

// The choices are divs with the role of a radio, each in a label with the same words as its
// aria-label, which may be read only once. Numbers in them, as in "1 to 3 years", are part of the
// answer. The star comes from aria-required on the group, and the next item of the list has its
// own question.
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

TEST_F(Discovers, ABoxByItsWordsAlsoOnceItIsTicked) {
  // An empty tick gives aria-checked=false, the other two give true. StartsWith is enough, as the
  // choice behind the label gets a "!" in two of the three rounds. City is listed first, so back()
  // is the box.
  for (const std::string_view tick : {"", "x", "✓"})
    EXPECT_THAT(
        read(fmt::format("<form><input aria-label=City><div><button type=button role=checkbox id=a aria-checked={}>"
                         "<span>{}</span></button><label for=a>I agree to the policy</label></div></form>",
                         !tick.empty(), tick),
             {.ByLooks = true})
            .back(),
        testing::StartsWith("checkbox: I agree to the policy"))
        << tick;
  // The same within a group, where the mark stands in a span before the words. The first box is
  // checked and has to read "First aid!", the second has an empty span in that place.
  EXPECT_THAT(read("<form><input aria-label=City><fieldset><legend>Which tickets do you hold?</legend><label><input "
                   "type=checkbox "
                   "checked><span>✓</span><span>First aid</span></label><label><input type=checkbox><span></span>"
                   "<span>Work at height</span></label></fieldset></form>",
                   {.ByLooks = true})
                  .back(),
              "checkbox: Which tickets do you hold? [First aid!, Work at height]");
}

// Its words stand behind it, before it in its line or over it, and those before it may be of another one.
TEST_F(Discovers, WhatASwitchIsFor) {
  // Puts the button in at four places: before plain text, before an element, behind its words and
  // below a label. The fifth, Ship, is a checkbox with its state "No" beside it.
  const std::string page = text::replaceAll(
      R"(<form><div>SWITCH Car</div><div>SWITCH <i>Van</i></div><div><b>Boat</b> SWITCH</div><section><div><label>Plane</label><div>SWITCH
      </div></div></section><div><b>Ship</b><div><label><input type=checkbox>No</label></div></div></form>)",
      "SWITCH",
      "<button type=button role=switch style='width:44px;height:22px;border:0;border-radius:11px;background:#999'>"
      "</button>");
  // "Van" stands behind its switch and directly before the line of the next one. Taking the
  // nearest words before a switch would call Boat "Van", so its own line counts first.
  EXPECT_THAT(read(page, {.Root = "form", .ByLooks = true}),
              ElementsAre("checkbox: Car [Car]", "checkbox: Van [Van]", "checkbox: Boat [Boat]",
                          "checkbox: Plane [Plane]", "checkbox: Ship [Ship]"));
}

// Quasar gives its boxes no names, and an input that nobody sees.
TEST_F(Discovers, BoxesThatThePageCallsAGroup) {
  // Every box is a div with a role around an input that is not displayed. Counting both would list
  // each shift twice. The name stands in the aria-label and again in the words, and is meant once.
  std::string boxes;
  for (const char* const shift : {"Morning", "Evening"})
    boxes += fmt::format(
        "<div><div role=checkbox tabindex=0 aria-label={0} aria-checked=false><input type=checkbox "
        "style='display:none'><div>{0}</div></div></div>",
        shift);
  // What joins the boxes is aria-labelledby on the group, since they have neither a name nor a
  // type in common that would tell. In the second page the label with the question is the last
  // child of the group and must not be taken for a third choice or for the words of "Late".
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

TEST_F(Discovers, BoxesUnderAQuestionThatIsMarkedBehindItsEnd) {
  // {0} is the number that makes name, id and label fit together, {1} the words. With 1 and
  // "Permanent" it gives the name in.1 and the id c1. It is a string made at run time, which
  // fmt::format accepts only through fmt::runtime.
  const std::string box = "<div><input type=checkbox name=in.{0} id=c{0}><label for=c{0}>{1}</label></div>";
  // "(Required)" sticks to the end of the question without a space. It is cut from the label and
  // turned into the star, which then holds for the whole group, though the names in.1 and in.2
  // differ.
  EXPECT_THAT(read("<form><ul><li><label for=e>Email</label><input id=e><li><span>What are you looking "
                   "for?<i>(Required)</i></span>" +
                       fmt::format(fmt::runtime(box), 1, "Permanent") + fmt::format(fmt::runtime(box), 2, "Temporary") +
                       "</li></ul><button>Send</button></form>",
                   {.ByLooks = true}),
              ElementsAre("text: Email", "checkbox: What are you looking for? * [Permanent, Temporary]"));
}

// Read without ByLooks, so the grouping here has to come from the markup: radios by their name,
// boxes by the question over them. "Select all that apply" is nearer to the boxes than "Languages"
// but only says how to answer. The two statements stay apart although they share a div, and the
// words of Shifts are bare text behind each radio.
TEST_F(Discovers, ChoicesThatBelongTogether) {
  EXPECT_THAT(read(R"(<h2>Questions</h2>
      <div><p>Are you 18?</p><label><input type=radio name=a required>Yes</label> <label><input type=radio name=a>No</label></div>
      <div><p>Languages</p><div><p>Select all that apply</p><label><input type=checkbox>Rust</label><label><input type=checkbox checked>C++</label></div></div>
      <div><label><input type=checkbox>I agree to the terms *</label><label><input type=checkbox>Send me the newsletter</label></div>
      <div>Shifts <input type=radio name=b value=1> Day<br><input type=radio name=b value=2> Night</div>)"),
              ElementsAre("radio: Are you 18? * [Yes, No]", "checkbox: Languages [Rust, C++!]",
                          "checkbox: I agree to the terms * [I agree to the terms]",
                          "checkbox: Send me the newsletter [Send me the newsletter]", "radio: Shifts [Day, Night]"));
  // A set keeps equal IDs once, so it ends up smaller than controls as soon as two of them share
  // one. The two statements in one div are the case where that could happen.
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

  // Both radios are called a, but they are in different forms, where a browser doesn't join them
  // either. So there are two questions with one choice each, not one with Yes and No.
  EXPECT_THAT(read(R"(<form><label>Year <span class=required>*</span><input></label><div role=group aria-label=Remote>
      <input type=radio name=a aria-label=Yes></div></form><form><div role=group aria-label=Travel><input type=radio name=a aria-label=No></div></form>)"),
              ElementsAre("text: Year * *", "radio: Remote [Yes]", "radio: Travel [No]"))
      << "a name holds in its form only";

  // To a browser a radio without a name is in no group. Here the div around the question has to
  // hold them together, and keep the Yes of the first question from the No of the second.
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
  // The input can't be seen, so a click is not aimed at it but at something else, and Click has to
  // differ from ID. The state is still asked of the input.
  EXPECT_NE(controls[0].Options[0].Click, controls[0].Options[0].ID);
}

// ChoiceButtons is a selector for the element around the buttons. The checkbox in it belongs to
// the same answer and must not be listed on its own. That "No" is chosen shows in nothing but its
// class.
TEST_F(Discovers, ButtonsToChooseFrom) {
  EXPECT_THAT(
      read(
          R"(<label>Can you travel? *</label><div class=_yesno_1><button>Yes</button><button class=_active_2>No</button>
                      <input type=checkbox name=x></div><label>Name<input></label>)",
          {.ChoiceButtons = "[class*=_yesno_]"}),
      ElementsAre("buttons: Can you travel? * * [Yes, No!]", "text: Name"));
  // Value holds the plain words of the choice, without the "!" that read adds for the test.
  EXPECT_EQ(controls[0].Value, "No");
  // "][" is not a valid selector. It may cost the choice buttons but not the rest of the page, so
  // Name is still found.
  EXPECT_THAT(read("<label>Name<input></label>", {.ChoiceButtons = "]["}), ElementsAre("text: Name"));

  // These labels point to no field and hold none; what makes them buttons is the pointer over
  // them. The star comes from the class "required" of the question, and the "!" from the class
  // "active" of the second "No".
  EXPECT_THAT(
      read(R"(<style>.btn{cursor:pointer}</style><form><label>City<input></label>
      <div><label class=required>Are you 18?</label><div><label class=btn>Yes</label><label class=btn>No</label></div></div>
      <div><label class=required>Do you need a visa?</label><div><label class=btn>Yes</label><label class="btn active">No</label></div></div></form>)",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: City", "buttons: Are you 18? * [Yes, No]", "buttons: Do you need a visa? * [Yes, No!]"))
      << "labels that name no field";
}

// Half of a statement may be written by the style sheet, or stand in a box of its own.
TEST_F(Discovers, AllThatATickAgreesTo) {
  // Joins Label and Help, because it doesn't matter here in which of the two the words end up. If
  // there is not exactly one control it gives an empty string, and the expectations below fail on
  // it.
  const auto said = [&](std::string_view html) {
    open(std::string(html));
    Filler filler(run, {.ByLooks = true});
    const auto found = filler.Discover().value();
    return found.size() == 1 ? found[0].Label + " " + found[0].Help : "";
  };
  // Text from the style sheet is drawn but is no part of the document's text, so whoever reads
  // just the elements would miss the fee.
  EXPECT_THAT(
      said("<style>label::after{content:' and agree to pay a fee'}</style><form><label><input type=checkbox> I have "
           "read the privacy notice</label></form>"),
      testing::HasSubstr("and agree to pay a fee"));
  EXPECT_THAT(
      said("<form><p><label><input type=checkbox> I agree</label></p><div style='height:40px;overflow:auto'>Terms. "
           "<p>You repay the training if you leave within two years.</p></div></form>"),
      testing::HasSubstr("You repay the training"));
}

// Three buttons in a row between a question and its field look much like a scale. They hold
// drawings and names such as "Bold", and belong to the editable text below, which is reported as a
// textarea and gets the question.
TEST_F(Discovers, NoScaleInTheToolsOfAText) {
  EXPECT_THAT(
      read(
          R"(<style>button{cursor:pointer}</style><form><p>Why us?</p><div><div class=toolbar><span><button type=button aria-label=Bold><svg width=20 height=20></svg></button><button
      type=button aria-label=Italic><svg width=20 height=20></svg></button><button type=button aria-label=List><svg width=20 height=20></svg></button></span></div>
      <div><div contenteditable style="height:90px"></div></div></div></form>)",
          {.Root = "form", .ByLooks = true}),
      ElementsAre("textarea: Why us?"));
}

// Nothing tells of plain buttons that one may press several, but how they are asked for.
TEST_F(Discovers, OfWhichButtonsSeveralAreMeant) {
  // The same for each question, so whatever differs in the result comes from the words alone.
  const std::string buttons = "<div><button type=button>Early</button><button type=button>Late</button></div>";
  // The plural of what is asked for decides in most pairs: "Which shifts" against "Which shift".
  // Two are there to mislead. "Address" ends in s but is one, and "Quais são suas pretensões?" is
  // plural throughout and still asks for a single answer. "Kies alles" and "Choose all" ask for
  // several outright.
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
    // Name comes first, so the buttons are controls[1], and the next line needs it to exist.
    ASSERT_EQ(controls.size(), 2u) << question;
    EXPECT_EQ(controls[1].Multiple, several) << question;
  }
}

// The links lead to "#" and so act as buttons, but only those that answer the question before them
// count. "Edit" and "Remove" act on an entry, 1 and 2 are pages, and the last pair follows a
// question mark too, yet offers help and answers nothing.
TEST_F(Discovers, ButtonsThatAreLinksToNowhere) {
  EXPECT_THAT(
      read(
          R"(<form><label>Name <input></label><p>Do you own safety boots? <span><a href="#">Yes</a> <a href="#">No</a></span></p>
      <div><b>Barista, Globex</b> <a href="#">Edit</a> <a href="#">Remove</a></div><p>Page: <a href="#">1</a> <a href="#">2</a></p>
      <p>Questions? <a href="#">Call us</a> <a href="#">Write to us</a></p></form>)",
          {.ByLooks = true}),
      ElementsAre("text: Name", "buttons: Do you own safety boots? [Yes, No]"));
}

TEST_F(Discovers, ChoicesByTheWordsThatAPersonReads) {
  // Used three times, so that just the element around the boxes changes.
  const std::string boxes = "<label><input type=checkbox>Sage</label><label><input type=checkbox>Ciel</label>";
  // The group has no name in the first round and a technical one in the others, written with a
  // hyphen or as two words. No person would take that for a question, so the paragraph before it
  // is used: "Programs *".
  for (const std::string_view group :
       {"role=toolbar", "role=group aria-label=checkbox-group", "role=group aria-label='Checkbox Group'"})
    EXPECT_THAT(read(fmt::format("<form><label>Name <input></label><div><p>Programs *</p><div {}>{}</div></div></form>",
                                 group, boxes),
                     {.Root = "form", .ByLooks = true}),
                ElementsAre("text: Name", "checkbox: Programs * * [Sage, Ciel]"))
        << group;
  // aria-labelledby is on the div and not on the input, yet the input has to get that question.
  // Its placeholder is an example of what to write and would be a wrong label.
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

// "4. Other" stands over what he must tick and what he may.
TEST_F(Discovers, ABoxThatSaysThatItMustBeTickedApart) {
  // "(obligatorisk)" makes the first box required, and the star in the label stands for it. Had
  // the two been joined under the heading, the duty would spread to the second one, which is
  // voluntary. StartsWith leaves open how the choices behind the labels are written.
  EXPECT_THAT(read(R"(<form><label>Name <input></label><h2>4. Övrigt</h2><div>
                <label><input type=checkbox name=a> Jag har läst hur ni behandlar mina uppgifter (obligatorisk)</label>
                <label><input type=checkbox name=b> Skapa en jobbevakning för liknande tjänster</label></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("text: Name", StartsWith("checkbox: Jag har läst hur ni behandlar mina uppgifter *"),
                          StartsWith("checkbox: Skapa en jobbevakning för liknande tjänster")));
}

// What asks for a day in three lists, or for one of some choices, is no heading of what follows.
TEST_F(Discovers, NoQuestionOverTheNextOne) {
  // Makes a select with an empty first option that shows what is meant, then the numbers from the
  // first to the last, both included. list("Month", 1, 12) has 13 options. The options are left
  // open, as the parser closes each at the next.
  const auto list = [](std::string_view first, int from, int to) {
    std::string options = fmt::format("<select><option value=''>{}", first);
    for (int i = from; i <= to; ++i) options += fmt::format("<option>{}", i);
    return options + "</select> ";
  };
  (void)read(
      fmt::format(R"(<h1>Apply</h1><form><div><h4>Date of birth</h4>{}{}{}</div><div><label>Town <input></label></div>
                     <div><h4>Shifts</h4><label><input type=radio name=s>Yes</label>
                     <label><input type=radio name=s>No</label></div><div><label>Phone <input></label></div></form>)",
                  list("Day", 1, 31), list("Month", 1, 12), list("Year", 1960, 2010)),
      {.ByLooks = true});
  // Date of birth, Town, Shifts and Phone. The three lists for day, month and year count as one
  // control; taken one by one they would make it six.
  EXPECT_EQ(controls.size(), 4u);
  // "Date of birth" and "Shifts" are h4 and come before Town and Phone in the page, but each is
  // the question of its own field. The heading has to remain the h1 for all four, also for the two
  // that follow such a question.
  for (const answers::Control& control : controls) EXPECT_EQ(control.Heading, "Apply") << control.Label;
}

}  // namespace
}  // namespace quillon::forms
