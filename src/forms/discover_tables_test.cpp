// Questions in tables, rows and columns.
#include "base/text.h"
#include "forms/test_discover.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;

// The dots at the end of a heading make the row go on with its sentence: "worked in …" and "sales"
// are joined by a space and not by a colon. "A few words about you…" ends in dots too, yet "Name"
// stays as it is.
TEST_F(Discovers, RowsThatEndTheSentenceOfTheirHeading) {
  // "!" marks a chosen option. Where a select marks none itself the browser shows the first, hence
  // "None!" and "Well!". "None" is a real answer here and no blank entry.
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

// The text fields of a table give one control each, named by column and row, as in "Referee 1:
// Name". Its tick boxes make one question together, with a choice for each box, as in "Early:
// Mon".
TEST_F(Discovers, WhatATableAsksByItsRowsAndColumns) {
  // The first sentence requires answers, so a star follows the questions, save for "Email
  // (optional)" and the single box "Send me news". Names don't bind the boxes of a table: one
  // table shares name=s, one has a name for each row, and one has buttons without names. "Any
  // time" stands outside its table and still joins the choices.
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
  // The stars of the first question are the heading's own and the mark for a required answer. The
  // second table has neither, so they must not carry over. cells closes the table itself, so each
  // use adds just what opens it.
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
  // controls holds what the last read found, so this has to come before the next read. "5 to 12"
  // is already in the choices and would be said twice. The dash under "So" has no box, hence five
  // choices and not six.
  EXPECT_EQ(controls[0].Help, "") << "what stands in its rows explains these";

  // One that tells its rows aloud.
  EXPECT_THAT(read(R"(<form><fieldset><legend>Employers</legend><input aria-label="Company, row 1">
      <input aria-label="Years (from, to), row 1"></fieldset></form>)"),
              ElementsAre("text: Company", "text: Years (from, to)"));
}

// Radio buttons take one answer in each row, so here a row is a question and the columns are its
// choices.
TEST_F(Discovers, WhatATableAsksInEachOfItsRows) {
  // The same words fill all four places: the cell, both names and the id of the first button.
  // Equal names make the two buttons one group.
  const std::string row =
      "<tr><td>{}<td><input type=radio name=\"{}\" id=\"{}\" value=1><td><input type=radio name=\"{}\" value=2></tr>";
  const auto rowOf = [&](std::string_view words) { return text::replaceAll(row, "{}", words); };
  // In the second round the browser ties the label to one button of the row SQL, yet the question
  // must stand before both rows. cut leaves "label" of "label for=SQL" for the closing tag.
  // "Please answer:" is not put before rows that are whole questions.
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
  // Read aloud, both buttons are called "Irish", which would give two equal choices. What a person
  // sees are the heads of the columns, and the row's words go into the question behind
  // "Languages".
  EXPECT_THAT(
      read("<form><label>Email<input type=email></label><div><label>Languages</label><table><tr><td><th>Some<th>Well"
           "<tr><td id=q>Irish" +
               text::replaceAll(hidden, "{0}", "Some") + text::replaceAll(hidden, "{0}", "Well") +
               "</table></div></form>",
           {.Root = "form", .ByLooks = true}),
      ElementsAre("text: Email", "radio: Languages: Irish [Some, Well]"));
}

// Three equal signs can't be told apart, so the stars are listed by their values, in the order of
// the page: 3, 2, 1.
TEST_F(Discovers, StarsByTheirNumberAndRowsOfChoicesWithoutATable) {
  // No element holds the cells of a tool together. The style sets three columns, so three cells
  // after each other make a row: a blank one with both heads, then each tool with its two buttons.
  std::string cells;
  for (const std::string_view tool : {"Excel", "SQL"})
    cells += text::replaceAll(
        "<span>{}</span><span><input type=radio name={} value=a aria-label=Never></span>"
        "<span><input type=radio name={} value=b aria-label=Daily></span>",
        "{}", tool);
  // The star and the question mark behind "these" are taken out of the middle, and the mark for a
  // required answer goes to the end of each row's question.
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

// Each head spans two columns, one for words and one for a field. The second "Name" has its field
// in the fourth column, which is below "Referee 2" only if colspan is counted.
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
  // "REFERENCES" reaches into the inner table past the sentence in italics. What follows that
  // table is still below the same bar but must not begin with its words. The "1." of the single
  // row is left out.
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

// A heading over one field is that field's question, so Heading goes back to the larger one above
// it.
TEST_F(Discovers, ByHeadingsThatNameOneFieldEach) {
  read(
      R"(<form><h2>Work history</h2><h3>Company name</h3><input><h3>Title</h3><input><h3>Summary</h3><textarea></textarea>
      <h2>Pay</h2><h3>Desired</h3><input><h3>Skills</h3><label>Skills<input></label><label>Tools<input></label></form>)",
      {.Root = "form", .ByLooks = true});
  std::vector<std::string> headings;
  for (const Control& control : controls) headings.push_back(control.Heading);
  // "Title" has one field and falls back to "Work history". "Skills" stands over two and stays
  // their heading, though one of them has the same name.
  EXPECT_THAT(headings, ElementsAre("Work history", "Work history", "Work history", "Pay", "Skills", "Skills"));
}

// With two numbered rows the number joins the heading, which turns to the singular: "Professional
// References" and "1" make "Professional Reference 1". Without it both rows would ask the same.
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

TEST_F(Discovers, WhatStandsLooseBeforeAField) {
  // The option "-" is a blank entry and no choice, and as it is the selected one, no "!" appears.
  // "If yes, where?" is bare text behind the label "No" and must not be read as part of that
  // choice.
  EXPECT_THAT(read(R"(<form><fieldset><legend>Survey</legend><p>It is kept apart from your application.</p>Gender
      <select><option>-<option>Female</select> Ethnicity <select><option>-<option>Asian</select></fieldset><div>Under contract?
      <input type=radio name=c id=y><label for=y>Yes</label> <input type=radio name=c id=n><label for=n>No</label> &nbsp; If
      yes, where? <input></div></form>)",
                   {.ByLooks = true}),
              ElementsAre("select: Gender [Female]", "select: Ethnicity [Asian]", "radio: Under contract? [Yes, No]",
                          "text: If yes, where?"));
}

// One label may name several fields in a line. It is cut at a slash, a comma or an "and", also in
// other languages, and a star at its end counts for each part.
TEST_F(Discovers, SeveralFieldsBehindTheirWordsInOneLine) {
  // "City, State and ZIP" gives three parts for three fields. "CEP / Postal code" stays whole, so
  // the second field has no words. "Street and number" is not cut either, as the second field says
  // "County" of itself. An aria-label such as "Postnummer" goes before its part of the label, but
  // the placeholder "Ort" does not: "Wohnort" is kept.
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

TEST_F(Discovers, ByItsRowAndColumnTheOnlyFieldOfARow) {
  // The star beside "Your details" stands over the fields like the head of a column, as "Years"
  // does in the first table. It must neither get into "Name" and "Town" nor make them required.
  EXPECT_THAT(
      read("<p>How long have you operated each machine?</p><table><tr><th>Machine<th>Years"
           "<tr><td>Grader<td><input name=a><tr><td>Wheel loader<td><input name=b></table>"
           "<table><tr><td>Your details<td>*<tr><td>Name<td><input name=c><tr><td>Town<td><input name=d></table>",
           {.ByLooks = true}),
      ElementsAre("text: Grader: Years", "text: Wheel loader: Years", "text: Name", "text: Town"));
}

TEST_F(Discovers, RowsAndColumnsThatNoTableMakes) {
  const auto row = [](std::string_view cells) { return fmt::format("<div style='display:flex'>{}</div>", cells); };
  // cell is left open, so each use adds its words and the closing tag, while box is whole. The
  // label in it is empty, so a box has no words of its own.
  const std::string cell = "<div style='width:90px'>", box = cell + "<label><input type=checkbox></label></div>";
  // Equal widths alone put "Early" over the first box of both days. The four boxes make one
  // question, each choice being its row and then its column.
  EXPECT_THAT(
      read("<form><label>Name <input></label><div><h3>When can you work? *</h3>" +
               row(cell + "</div>" + cell + "Early</div>" + cell + "Late</div>") + row(cell + "Mon</div>" + box + box) +
               row(cell + "Tue</div>" + box + box) + "</div></form>",
           {.ByLooks = true}),
      ElementsAre("text: Name", "checkbox: When can you work? * * [Mon: Early, Mon: Late, Tue: Early, Tue: Late]"));
}

// Old pages write the question into the cell of its choices, behind a star of its own.
TEST_F(Discovers, ACellThatBeginsWithTheQuestionOfItsChoices) {
  std::string rows = "<tr><th colspan=2>Questions</th></tr>";
  // The question serves as the name and, with 1 or 2 behind it, as the id. So each row is a group
  // of its own and each label finds its button.
  for (const char* question : {"Are you of legal age?", "Can you work on Saturdays?"})
    rows += fmt::format(
        "<tr><td colspan=2><span>*</span> {0}<br><input type=radio name='{0}' id='{0}1'><label for='{0}1'>Yes</label> "
        "<input type=radio name='{0}' id='{0}2'><label for='{0}2'>No</label></td></tr>",
        question);
  // The star in front stays in the question, and the last one marks a required answer. "Questions"
  // over the rows is not put before them.
  EXPECT_THAT(read("<form><label>Name <input></label><table>" + rows + "</table></form>", {.ByLooks = true}),
              ElementsAre("text: Name", "radio: * Are you of legal age? * [Yes, No]",
                          "radio: * Can you work on Saturdays? * [Yes, No]"));
}

}  // namespace
}  // namespace quillon::forms
