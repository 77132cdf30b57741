/*
 * Fills small pages with a Filler and then compares what the page itself holds, or what the Filler
 * reports in Fields and Unfilled. The usual path is to open a page, make a Filler with a root and
 * ByLooks, run FillStep, and read the result through the page's own function told(). The applicant
 * has two jobs unless a test replaces them, and the profile must be set before the step that uses
 * it. Where the user has to be asked, a test adds his answers to the profile and either lets the
 * same Filler go on or opens the page again for a new one.
 */
#include "answers/learn.h"
#include "answers/scopes.h"
#include "forms/test_forms.h"

// However a page lets him tell his jobs and schools, each stands there once.
namespace quillon::forms {
namespace {

// The newest job stands first, and the code for entries counts by place in this list, so the order
// here is also the order expected on the pages. Globex is the present job and has no end, which is
// why its end stays blank in many of the expected texts. A test that changes the list does so for
// itself alone.
struct Entries : FormTest {
  void SetUp() override {
    FormTest::SetUp();
    run.Applicant.Profile.Experience =
        std::vector<profile::Experience>{{.Company = "Globex", .Title = "Baker", .Start = "2019-05", .Current = true},
                                         {.Company = "Initech", .Title = "Cook", .Start = "2015-01", .End = "2019-04"}};
  }
  // Asks the page and not the Filler, so a value that the page's scripts have masked, refused or
  // wiped out shows up as such. Every page that is read this way has to define told().
  std::string list() { return run.Tab.Call<std::string>(run.Life, "() => told()").value(); }
};

// The page begins with one row, and the names of the columns stand above the rows and in the label
// of each field. The "+" in a row adds the next one, and beside it stands a button that removes
// the row, which must not be pressed.
TEST_F(Entries, InTheRowsOfATable) {
  std::vector<profile::Experience> jobs(run.Applicant.Profile.Experience.begin(),
                                        run.Applicant.Profile.Experience.end());
  // With a third job the "+" has to be pressed twice, the second time with two rows there to
  // choose from.
  jobs.push_back({.Company = "Hooli", .Title = "Porter", .Start = "2013-02", .End = "2014-12"});
  run.Applicant.Profile.Experience = jobs;
  // The French round shows that the heading, the columns, the word for a row and the name of the
  // button are all understood in another language.
  for (const auto& [legend, columns, row, add] :
       {std::tuple("Last jobs (Required)", "['Employer', 'Job title', 'From', 'To']", "Row", "Add another row"),
        std::tuple("Vos derniers emplois (Nécessaire)", "['Employeur', 'Poste', 'De', 'À']", "Rangée",
                   "Ajouter une ligne")}) {
    open(fmt::format(R"js(<form><label>Email *<input type=email></label><fieldset><legend>{}</legend><div>
        <div></div><div id=rows></div></div></fieldset></form>
      <style>fieldset div div > * {{ display: inline-block; width: 20% }}</style><script>
        const columns = {}, told = () => [...rows.children].map(row => [...row.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
        rows.previousElementSibling.innerHTML = columns.map(name => `<div>${{name}}</div>`).join('') + '<div>&nbsp;</div>';
        const add = before => {{
          const row = document.createElement('div');
          row.innerHTML = columns.map(name => `<div><input aria-label="${{name}}, {} ${{rows.children.length + 1}}"></div>`).join('') +
            '<button type=button aria-label="{}">+</button> <button type=button aria-label="Remove row">–</button>';
          row.querySelector('button').onclick = () => add(row);
          before ? before.after(row) : rows.append(row);
        }};
        add();</script>)js",
                     legend, columns, row, add));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // The present job leaves "To" empty, hence the blank before the first semicolon. A fourth row
    // would show up as a further semicolon with commas behind it.
    EXPECT_EQ(list(), "Globex, Baker, 2019-05, ; Initech, Cook, 2015-01, 2019-04; Hooli, Porter, 2013-02, 2014-12")
        << json::write(filler.Fields);
  }
}

// A mask leaves nothing but what it wants, and many a form says only in words how a month is written.
// Behind the last of its own questions a job has the address of its employer, and he has his own.
TEST_F(Entries, EndWithWhatTheFormAsksOfTheEmployer) {
  // With a single job there is no second entry that the fields further down could belong to.
  run.Applicant.Profile.Experience = std::vector<profile::Experience>{
      {.Company = "Globex", .Title = "Baker", .Location = "Lyon", .Start = "2019-05", .Current = true}};
  // "Email address" stands behind the job title and before the heading "More", so it is still a
  // part of the job. The label "E-mail" near the top asks nearly the same, but of the applicant.
  open(R"(<form><h2>About you</h2><label>Name <input name=name></label><label>E-mail <input name=own></label>
    <h2>Employment history</h2><label>Employer <input name=who></label><label>Job title <input name=what></label>
    <label>Email address <input name=theirs></label><h2>More</h2><label>City <input name=city></label></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  auto form = held();
  EXPECT_EQ(form["who"] + ", " + form["what"], "Globex, Baker");
  // What his own address is doesn't matter here, just that something was written; the employer's
  // must stay blank, since the profile doesn't know it.
  EXPECT_NE(form["own"], "");
  EXPECT_EQ(form["theirs"], "");
}

// The mask drops all but digits, keeps six of them and puts a slash behind the second. The
// profile's "2015-01" would come out as "20/1501", whereas "01/2015" passes unchanged. So the
// right form has to be chosen before typing, or the wrong result noticed.
TEST_F(Entries, WithMonthsAsTheFormWordsThem) {
  // The first two rounds name the form of the date in the label. "Desde" and "Hasta" say nothing
  // of it, and the same result is expected there.
  for (const auto& [from, to, shown] : {std::tuple("Início (mês/ano) *", "Saída (mês/ano) *", "01/2015, 04/2019"),
                                        std::tuple("Start (month/year)", "End (month/year)", "01/2015, 04/2019"),
                                        std::tuple("Desde *", "Hasta *", "01/2015, 04/2019")}) {
    open(fmt::format(R"js(<form><h3>Experience</h3><label>Empresa *<input></label><label>Cargo *<input></label>
        <label>{}<input name=from></label><label>{}<input name=to></label></form><script>
          for (const field of document.querySelectorAll('[name]'))
            field.oninput = () => {{
              const digits = field.value.replace(/\D/g, '').slice(0, 6);
              field.value = digits.length > 2 ? digits.slice(0, 2) + '/' + digits.slice(2) : digits;
            }};
        </script>)js",
                     from, to));
    // The present job is replaced by one that has ended, so that both masked fields get a date.
    run.Applicant.Profile.Experience =
        std::vector<profile::Experience>{{.Company = "Initech", .Title = "Cook", .Start = "2015-01", .End = "2019-04"}};
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(held()["from"] + ", " + held()["to"], shown) << json::write(filler.Fields);
  }
}

// The format stands outside of the label, in the text behind the field, and in the first round a
// button comes between the two. The profile knows the month alone, so the first day of it is
// written: "2019-05" becomes "01-May-2019" or "05/01/2019", as the order of the letters wants it.
TEST_F(Entries, WithDatesAsTheFormWantsThemBesideTheirFields) {
  // The letters for day and year differ by language: gg, aaaa, ÅÅÅÅ and RRRR must be read like dd
  // and yyyy. With "05" as the month and "01" as the day, an exchange of the two would be seen at
  // once.
  for (const auto& [beside, shown] :
       {std::pair("<button type=button>...</button> DD-MON-YYYY", "01-May-2019"),
        std::pair("<small>dd/mm/yyyy</small>", "01/05/2019"), std::pair(" MM/DD/YYYY", "05/01/2019"),
        std::pair(" (YYYY-MM-DD)", "2019-05-01"), std::pair(" gg/mm/aaaa", "01/05/2019"),
        std::pair(" (ÅÅÅÅ-MM-DD)", "2019-05-01"), std::pair(" DD.MM.RRRR", "01.05.2019")}) {
    open(fmt::format(R"(<form><h3>Employment</h3><table><tr><td><label for=a>Employer</label><td><input id=a>
        <tr><td><label for=b>Job title</label><td><input id=b><tr><td><label for=c>Start date</label><td><input id=c name=from>{}</table></form>)",
                     beside));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(held()["from"], shown) << json::write(filler.Fields);
  }
  // "Year of passing" means the end of the course. Of "2018-05" the year alone is wanted, by the
  // placeholder and by the length of four.
  run.Applicant.Profile.Education = {{.School = "Delft", .Degree = "Bachelor", .End = "2018-05"}};
  open(
      "<form><h3>Education</h3><label>School <input></label><label>Year of passing <input name=year placeholder=YYYY "
      "maxlength=4></label></form>");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(held()["year"], "2018") << json::write(filler.Fields);
}

// The referee's field already holds "Jo Ray, Initech", and so names the second employer outside of
// the jobs. If that counted as an entry that the page lists, Initech would be left out and the
// button not pressed.
TEST_F(Entries, WhereARefereeIsOfOneOfThem) {
  open(
      R"js(<form><h3>Employment</h3><div id=jobs></div><p><button type=button onclick="add()">+ Add another employer</button></p>
      <h3>References</h3><label>Referee's name and organisation <input name=referee value="Jo Ray, Initech"></label></form><script>
      const told = () => [...jobs.children].map(row => [...row.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
      const add = () => jobs.insertAdjacentHTML('beforeend', `<div>${['Employer', 'Position held'].map(name => `<label>${name} <input></label>`).join('')}</div>`);
      add();</script>)js");
  // One row is there from the start, so a single press has to be enough. A second one would leave
  // a blank row behind Initech.
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex, Baker; Initech, Cook") << json::write(filler.Fields);
}

// No row is there at first, so no field tells what the button adds. The kind has to come from the
// button, from the heading, or from the message that an entry is missing, which begins() in the
// code for entries also reads with "Add " before it.
TEST_F(Entries, WhereThePageOnlySaysThatItWantsOne) {
  // The word for a job moves from place to place: heading and message, message alone, message and
  // button, message beside a plain "+", German, and at last the button alone with a message that
  // says nothing.
  for (const auto& [heading, says, button] :
       {std::tuple("Positions", "Please add at least one position", "Add"),
        std::tuple("", "Please add at least one position", "Add"),
        std::tuple("", "Please add at least one position", "Add position"),
        std::tuple("Your path", "Please add at least one position", "+"),
        std::tuple("Your path", "Please add at least one position", "+ New"),
        std::tuple("Ihr Weg", "Bitte mindestens eine Berufserfahrung hinzufügen", "Hinzufügen"),
        std::tuple("Career", "Nothing here yet", "Add your first position")}) {
    // Names the round in a failure, since seven pages share the same expectations.
    SCOPED_TRACE(fmt::format("{}: {}, {}", heading, says, button));
    open(fmt::format(
        R"js(<form><label>Email *<input type=email></label><h3>{}</h3><div id=rows></div><p class=error>{}</p>
        <button type=button onclick="add()">{}</button></form><script>
        const told = () => [...rows.children].map(row => [...row.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
        const add = () => rows.insertAdjacentHTML('beforeend', `<div><label>Company *<input></label><label>Job title *<input></label></div>`);
        </script>)js",
        heading, says, button));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // The message stays on the page however many rows there are, so the filling has to stop by
    // itself after two jobs. A third row would add "; , " at the end.
    EXPECT_EQ(list(), "Globex, Baker; Initech, Cook") << json::write(filler.Fields);
  }
}

// What adds a row is a link around an image, and its name is the image's alternative text. The
// link works in the last row alone: in a row that has another behind it, a click does nothing.
// That is why the buttons are tried from the last to the first.
TEST_F(Entries, InRowsThatAPlainSignAdds) {
  // This text doesn't go through fmt::format, so its braces stand single. HEADING and MORE are
  // replaced for each round.
  const std::string page =
      R"js(<form><label>Email *<input type=email></label><fieldset><legend>HEADING</legend><div>
      <div><div>Employer</div><div>Job title</div><div>From</div><div>To</div><div>&nbsp;</div></div><div id=rows></div></div></fieldset></form>
    <style>fieldset div div > * { display: inline-block; width: 20% }</style><script>
      const told = () => [...rows.children].map(row => [...row.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
      const add = () => { rows.insertAdjacentHTML('beforeend', `<div>${['Employer', 'Job title', 'From', 'To'].map(name =>
        `<div><input aria-label="${name}, Row ${rows.children.length + 1}"></div>`).join('')}
        <a href="javascript:void(0)" onclick="if (!this.parentNode.nextSibling) add()"><img src="data:," alt="MORE"></a>
        <button type=button aria-label="Remove row">–</button></div>`); };
      add();</script>)js";
  for (const auto& [heading, more] :
       {std::pair("Last jobs (Required)", "Add another row"), std::pair("Votre métier", "Ajouter une rangée")}) {
    open(text::replaceAll(text::replaceAll(page, "HEADING", heading), "MORE", more));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // Both rows are filled and no third one was begun, although the link in the second row would
    // still add one.
    EXPECT_EQ(list(), "Globex, Baker, 2019-05, ; Initech, Cook, 2015-01, 2019-04") << json::write(filler.Fields);
  }
}

// The present job has a section of its own, and the table further down is for the ones before it.
// The jobs in the fields above therefore count as told when the next row is considered.
TEST_F(Entries, InTheRowsBehindTheLatestOne) {
  // Here told() takes the first field of the form and the employer of each row, in the order of
  // the page. If Globex were written into the table again, or a row added without need, the text
  // would get longer.
  open(
      R"js(<form><h3>Current or most recent employment</h3><label>Name of employer *<input></label><label>Job title *<input></label><label>Date started *<input placeholder="dd/mm/yyyy"></label>
      <label>Notice required *<input></label><label>Brief description of your duties *<textarea></textarea></label>
      <h3>Employment history</h3><fieldset><legend>Previous employment</legend><div><div>Employer</div><div>Position held</div><div>From</div><div>To</div><div>Reason left</div><div>&nbsp;</div></div><div id=rows></div>
      <p>Please list all previous jobs, most recent first. Use the + button to add a row.</p></fieldset></form>
    <style>fieldset div > * { display: inline-block; width: 15% }</style><script>
      const told = () => [...document.querySelectorAll('[aria-label^=Employer], form > label:first-of-type input')].map(field => field.value).join(', ');
      const add = () => { rows.insertAdjacentHTML('beforeend', `<div>${['Employer', 'Position held', 'From', 'To', 'Reason left'].map(name =>
        `<div><input aria-label="${name}, Row ${rows.children.length + 1}"></div>`).join('')}
        <div><button type=button aria-label="Add another row" onclick="add()">+</button></div></div>`); };
      add();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex, Initech") << json::write(filler.Fields);
}

// The page comes with Initech as the company under a heading that asks for the current or latest
// job. That value is wrong for this place and has to be replaced, though it is one of his
// employers and the field isn't empty.
TEST_F(Entries, TheLatestOneWhereThePageHasPutAnother) {
  open(
      R"js(<form><label>Email<input type=email></label><section><h2>Current or latest job</h2><label>Title *<input id=what></label><label>Company *<input id=who value=Initech></label>
      <label><input id=now type=checkbox> I currently work here</label></section></form>
      <script>const told = () => [what.value, who.value, now.checked].join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The title, the company and the tick must all be of the same job; "Cook, Globex" or a box
  // without its tick would mean that two jobs were mixed.
  EXPECT_EQ(list(), "Baker, Globex, true") << json::write(filler.Fields);
}

// One card is there from the start, and the button copies its form. The heading of a card holds
// its number and a button that removes it, so neither the number nor the word "Remove" may be
// taken for a part of the entry.
TEST_F(Entries, InCopiesOfTheFirstAndNoneThatStaysBlank) {
  open(R"js(<form><label>Email *<input type=email></label><h2>Work history</h2><div id=cards></div>
      <button type=button onclick="add()">Add employer</button></form><script>
      const told = () => [...cards.children].map(card => [...card.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
      const add = () => cards.insertAdjacentHTML('beforeend', `<div><h3>Employer ${cards.children.length + 1}
        <button type=button onclick="this.closest('div').remove()">Remove</button></h3><label>Employer Name *<input></label><label>Position Held *<input></label></div>`);
      add();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Two cards for two jobs. A third would be blank with two required fields, and would stop him
  // from sending the form.
  EXPECT_EQ(list(), "Globex, Baker; Initech, Cook") << json::write(filler.Fields);
}

TEST_F(Entries, BelowHeadingsThatSayNothingOfThem) {
  open(R"js(<form><h2>Your story so far</h2><p>List your last employers.</p><div id=cards></div>
      <button type=button onclick="add()">Add another employer</button></form><script>
      const told = () => [...cards.children].map(card => [...card.querySelectorAll('input:not([type=checkbox])')].map(field => field.value).join(', ')).join('; ');
      const add = () => cards.insertAdjacentHTML('beforeend', `<section><label>Employer *<input></label><label>Job Title *<input></label>
        <label>Start Date *<input placeholder="MM/DD/YYYY"></label><label>End Date *<input placeholder="MM/DD/YYYY"></label>
        <label><input type=checkbox onchange="this.closest('section').querySelectorAll('input')[3].disabled = checked"> I currently work here</label><label>Reason for Leaving<input></label></section>`);
      add();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The end date is marked as required, but for the present job it is disabled and must not be
  // reported. The reason for leaving is optional and may stay blank.
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty());
  // The box to tick is left out of told(), so five values follow for each job. For Globex the end
  // and the reason are blank, and for Initech "2019-04" becomes "04/01/2019".
  EXPECT_EQ(list(), "Globex, Baker, 05/01/2019, , ; Initech, Cook, 01/01/2015, 04/01/2019, ")
      << json::write(filler.Fields);
}

// None of the headings is known, and the cells of the first column hold two fields.
TEST_F(Entries, InTheCellsOfAPaperForm) {
  // The table offers three rows for two jobs. The column for the dates holds two fields, so cells
  // and fields can't be counted alike, and "Name and Address of Employer" is one text area that
  // gets the name.
  open(
      R"js(<form><label>Email<input type=email></label><h3>MY WORKING LIFE</h3><table><tr><th>Month and Year<th>Name and Address of Employer<th>Position<th>Salary</tr>
      <tr><td>From <input><br>To <input><td><textarea></textarea><td><input><td><input></tr>
      <tr><td>From <input><br>To <input><td><textarea></textarea><td><input><td><input></tr>
      <tr><td>From <input><br>To <input><td><textarea></textarea><td><input><td><input></tr></table>
      <h3>REFERENCES</h3><label>Name<input></label><p>Resume: <input type=file></p></form><script>
      const told = () => [...document.querySelectorAll('tr')].slice(1).map(row =>
        [...row.querySelectorAll('input, textarea')].map(field => field.value).join(', ')).join('; ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The salary stays blank in each row, and the third row is left as it was: four commas and
  // nothing else.
  EXPECT_EQ(list(), "2019-05, , Globex, Baker, ; 2015-01, 2019-04, Initech, Cook, ; , , , , ")
      << json::write(filler.Fields);
  // The field for the résumé is the last one on the page but the first one in Fields, so the
  // result doesn't simply follow the page's order.
  EXPECT_EQ(filler.Fields.front().Intent, "resume");
}

// The first cell of each row says which kind of school it is for. The profile has the college
// first and the high school second, while the table wants them the other way round, so a filling
// by place alone would put both into the wrong rows.
TEST_F(Entries, OfTheKindOfSchoolThatIsAskedFor) {
  run.Applicant.Profile.Education = std::vector<profile::Education>{
      {.School = "Hill College",
       .Degree = "Bachelor of Arts",
       .Field = "History",
       .Start = "2013-09",
       .End = "2016-06"},
      {.School = "Lake High School", .Degree = "High School Diploma", .Start = "2009-09", .End = "2013-06"}};
  const std::string_view row =
      "<tr><td>{}<td><input><td><input><td><input type=radio name={}> Yes <input type=radio name={}> No</tr>";
  std::string rows;
  for (const std::string_view kind : {"High School", "College / University", "Trade or Other School"})
    rows += text::replaceAll(row, "{}", kind);
  // An unquoted attribute ends at the first space, so the radio buttons of the first two rows get
  // the short names a and b, which keeps each pair together.
  open(
      "<form><label>Email<input type=email></label><h3>EDUCATION</h3><table><tr><th>School<th>Name and Location<th>"
      "Years Attended<th>Did You Graduate?</tr>" +
      text::replaceAll(text::replaceAll(rows, "name=High School", "name=a"), "name=College / University", "name=b") +
      "</table></form><script>const told = () => [...document.querySelectorAll('tr')].slice(1).map(row => "
      "[...row.querySelectorAll('input')].map(field => field.type === 'radio' ? field.checked ? '!' : '' : "
      "field.value).join(' ').trim()).join(', ')</script>");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The "!" stands for a ticked "Yes". The last row is for a trade school, which he hasn't been
  // to, so it is blank and not even answered with "No".
  EXPECT_EQ(list(), "Lake High School 2009 – 2013 !, Hill College 2013 – 2016 !, ") << json::write(filler.Fields);

  // The second page has one heading for all kinds of college and two rows below it.
  const std::string_view any = "<tr><td><input><td><input></tr>";
  open(
      fmt::format("<form><h3>Education</h3><table><tr><th>College, University or Trade School<th>Degree or "
                  "Certificate</tr>{0}{0}</table></form>",
                  any));
  Filler others(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(others.FillStep());
  // The high school doesn't fit that heading. It must not fill the second row just because the row
  // is free, so the last two values are empty.
  EXPECT_THAT(others.Fields,
              testing::ElementsAre(testing::Field(&FieldResult::Value, "Hill College"),
                                   testing::Field(&FieldResult::Value, "Bachelor of Arts"),
                                   testing::Field(&FieldResult::Value, ""), testing::Field(&FieldResult::Value, "")));
}

// One university is told once, in the row that has its name, and what he has only been to stays blank.
TEST_F(Entries, EachSchoolInOneRowAlone) {
  // The order is neither that of the dates nor that of the rows below, so a school can get to its
  // place through its name and degree alone.
  const std::vector<profile::Education> schools{
      {.School = "University of Leeds", .Degree = "BSc Physics", .Start = "2013-09", .End = "2016-06"},
      {.School = "Thorne Secondary School", .Degree = "GCSEs", .Start = "2006-09", .End = "2011-06"},
      {.School = "Hull College", .Degree = "Welding certificate", .Start = "2011-09", .End = "2013-06"}};
  // With two schools the row for a college has nothing to take, and the university must not stand
  // in for one, since it has its own row. With the third school that row is filled too, and the
  // other two stay the same.
  for (const auto& [count, told] : {std::pair(2, "Thorne Secondary School, , University of Leeds"),
                                    std::pair(3, "Thorne Secondary School, Hull College, University of Leeds")}) {
    run.Applicant.Profile.Education = std::vector(schools.begin(), schools.begin() + count);
    // The kind of school stands in a heading cell at the beginning of each row, and the columns
    // say what is asked of it.
    open(
        R"js(<form><label>Email<input type=email></label><h3>Education</h3><table><tr><th><th>Name of school<th>Qualification</tr>
      <tr><th>Secondary<td><input class=who><td><input></tr><tr><th>College<td><input class=who><td><input></tr>
      <tr><th>University<td><input class=who><td><input></tr></table></form>
      <script>const told = () => [...document.querySelectorAll('.who')].map(field => field.value).join(', ')</script>)js");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(list(), told) << json::write(filler.Fields);
  }
}

// There is one row for colleges, and two schools of his would fit it. A row takes one, so the
// latest is chosen, which stands first in the profile. The university may go there because no row
// is meant for universities, unlike in the test before.
TEST_F(Entries, TheLatestSchoolWhereOneRowIsForAllOfItsKind) {
  run.Applicant.Profile.Education = std::vector<profile::Education>{
      {.School = "Franklin University", .Degree = "Bachelor of Arts", .End = "2016-06"},
      {.School = "Lake Community College", .Degree = "Associate of Arts", .End = "2013-06"}};
  open(
      R"js(<form><label>Email<input type=email></label><h3>Education</h3><table><tr><th><th>Name of school<th>Degree</tr>
      <tr><th>High School<td><input class=who><td><input></tr><tr><th>College<td><input class=who><td><input></tr></table></form>
      <script>const told = () => [...document.querySelectorAll('.who')].map(field => field.value).join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The row for a high school stays blank, which gives the comma at the beginning, and the
  // community college isn't moved into it.
  EXPECT_EQ(list(), ", Franklin University") << json::write(filler.Fields);
}

// The question is about his highest degree, but it stands between the school and the subject. The
// profile's "Bachelor of Science" has no option with the same words, so it has to be matched to
// "Bachelor's Degree" by its level.
TEST_F(Entries, TheHighestDegreeBesideASchool) {
  run.Applicant.Profile.Education = std::vector<profile::Education>{
      {.School = "Texas State University", .Degree = "Bachelor of Science", .Field = "Baking", .End = "2018-05"}};
  open(R"(<form><label>Email<input type=email></label><h3>Education</h3><label>School *<input></label>
      <label>Highest degree (completed or not completed) *<select><option value="">Select<option>High School Diploma
      <option>Bachelor's Degree<option>Master's Degree</select></label><label>Major *<input></label></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The label is looked up without the star that marks the field as required.
  EXPECT_EQ(fieldOf(filler.Fields, "Highest degree (completed or not completed)").Value, "Bachelor's Degree");
}

// The question stands right behind the fields of the second job but speaks of the present
// employer. If it counted as a part of Initech, its label would begin with "Initech: ", and the
// answer that he has saved without that name wouldn't fit.
TEST_F(Entries, AndWhatIsAskedOfThePresentOneBehindThem) {
  const std::string question = "May we contact your present employer?";
  // The answer is stored under the key that his own questions get, with the question in the words
  // of the page.
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey(question), .Question = question, .Text = "Yes"}};
  open(R"(<form><h3>Employment history</h3><p><label>Employer<input></label><label>Job title<input></label></p>
      <p><label>Employer<input></label><label>Job title<input></label></p><fieldset><legend>May we contact your present employer? *</legend>
      <label><input type=radio name=a> Yes</label><label><input type=radio name=a> No</label></fieldset></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(fieldOf(filler.Fields, question).Value, "Yes") << json::write(filler.Fields);
}

// Three groups have the same legend, which doesn't say what they are about. The labels inside have
// to tell that they are jobs, and the repeated group that the next job begins.
TEST_F(Entries, UnderHeadingsOfTheirOwn) {
  const std::string post =
      "<fieldset><legend>{}</legend><label>Organisation you were with<input></label>"
      "<label>Post held<input class=post></label><label>Salary<input></label></fieldset>";
  open(text::replaceAll("<form>" + post + post + post +
                            "</form><script>const told = () => [...document.querySelectorAll('.post')].map(field => "
                            "field.value).join(', ')</script>",
                        "{}", "Before that"));
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The third group stays blank, since there are two jobs. The salary isn't known from the profile
  // and isn't looked at here.
  EXPECT_EQ(list(), "Baker, Cook, ") << json::write(filler.Fields);
}

// The root is an id here and not the form itself. One call of FillStep has to bring both jobs into
// the page's list, in the order of the profile.
TEST_F(Entries, OnPagesOfTheirOwn) {
  open("entries.html");
  Filler filler(run, {.Root = "#application", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex, Baker; Initech, Cook") << json::write(filler.Fields);
}

// When an entry is added, the page is loaded again, and all that the Filler knew of its elements
// is gone. What remains is the list on the page and what the Filler remembers of the entries,
// which together must tell what comes next.
TEST_F(Entries, InAListWithWhichThePageComesAnew) {
  std::vector<profile::Experience> jobs(run.Applicant.Profile.Experience.begin(),
                                        run.Applicant.Profile.Experience.end());
  jobs.push_back({.Company = "Hooli", .Title = "Porter", .Start = "2013-02", .End = "2014-12"});
  run.Applicant.Profile.Experience = jobs;
  // An answer may have brought the page anew before, and the form has lost its mark.
  for (const auto& [kept, mark] :
       {std::pair("", "x"), std::pair(R"([["Globex", "Baker"]])", "x"), std::pair("", "none")}) {
    open("added_entries.html");
    // The kept entries go into the page's storage, and draw() shows them before the mark is set.
    // The script returns true so that the call has a value to check.
    const auto begin = run.Tab.Call<bool>(run.Life, R"js((kept, mark) => {
      localStorage.added = kept; draw(); document.forms[1].setAttribute('data-ql-root', mark); return true; })js",
                                          kept, mark);
    ASSERT_TRUE(begin);
    Filler filler(run, {.Root = R"([data-ql-root="x"])", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // All three rounds end alike. In the second one Globex was there before and must not be added
    // twice.
    EXPECT_EQ(list(), "Globex, Baker; Initech, Cook; Hooli, Porter") << json::write(filler.Fields);
  }
}

// The button does two things at once: it saves the entry in the fields and empties them for the
// next one. Since the handler returns false, the page itself stays, and one press has to be taken
// as both the end of Globex and the beginning of Initech.
TEST_F(Entries, SavedByTheButtonThatBeginsTheNext) {
  open(R"js(<form onsubmit="return save()"><h2>Your work</h2><ul id=list></ul><label>Employer *<input id=who></label>
      <label>Position *<input id=what></label><button>Save and add another job</button></form><script>
      const told = () => list.innerText.replace(/\\s+/g, ' ');
      const save = () => { list.insertAdjacentHTML('beforeend', `<li>${what.value}, ${who.value};</li>`); document.forms[0].reset(); return false; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Baker, Globex;") << json::write(filler.Fields);
  // The last job is left in the fields. Pressing the button for it too would save it, but would
  // also leave a blank entry with two required fields.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => who.value"), "Initech") << "which goes on with the step";
}

// The page's save() does nothing while the area isn't chosen, and the profile can't say which one
// is right. So no job gets into the list, and he is asked.
TEST_F(Entries, AndAsksHimWhatADialogWantsBeyondThem) {
  // "Inicio" is the start of the job here, but could be taken for the day on which he can begin.
  // The notice period is set so that such a mistake would show in the result.
  run.Applicant.Profile.Answers = {{.Key = "notice_period", .Text = "30 días"}};
  open(
      R"js(<form><label>Email<input type=email></label><div class=panel><div>Experiencia laboral<span>*</span></div><div>
      <button type=button style="cursor:pointer" onclick="box.style.display = 'block'">+ Agregar experiencia</button></div></div><h2>Formación académica</h2></form>
    <div id=box role=dialog style="display:none"><form onsubmit="return save()"><label>Empresa *<input id=who></label><label>Puesto *<input></label><label>Inicio *<input></label>
      <label>Área *<select id=area><option value="">Seleccioná<option>Cocina<option>Salón</select></label>
      <button type=button>Cancelar</button><button>Guardar</button></form></div><script>
      const jobs = [], told = () => jobs.join(', ');
      const save = () => { if (area.value) { jobs.push(who.value); box.style.display = 'none'; } return false; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "");
  // He is asked about both jobs at once, although the dialog was refused for the first one
  // already. The first question has the page's own words; the second has the employer before it,
  // so that the two answers can be kept apart.
  EXPECT_THAT(filler.Unfilled(), testing::ElementsAre(testing::Field(&FieldResult::Label, "Área"),
                                                      testing::Field(&FieldResult::Label, "Initech: Área")))
      << json::write(filler.Fields);
  EXPECT_THAT(filler.Fields, testing::Contains(testing::Field(&FieldResult::Value, "2019-05"))) << "no notice period";
}

// A dialog that can't be saved has to be closed before the rest of the form can be read. The page
// is tried with four ways out of it, and the questions for him must be the same in all of them.
TEST_F(Entries, AndAsksHimAtOnceWhatHeAloneKnowsOfEach) {
  const std::string page =
      R"js(<form><label>Email<input type=email></label><h3>Employment history</h3><button type=button onclick="show(true)">Add employment</button></form>
    <div id=box role=dialog hidden><label>Employer *<input id=who></label><label>Job title *<input></label><label>Department *<input id=area></label>
      OUT<button type=button onclick="save()">Save</button></div><script>
      const jobs = [], told = () => jobs.join(', ');
      const show = on => { box.hidden = !on; for (const field of box.querySelectorAll('input')) field.value = ''; };
      const save = () => { if (area.value) { jobs.push(`${who.value} ${area.value}`); show(false); } };</script>)js";
  // A button with a word, a sign that has its name in aria-label, the Escape key, and no way out
  // at all.
  const std::string ways[] = {"<button type=button onclick='show(false)'>Cancel</button>",
                              "<span role=button aria-label=Close onclick='show(false)'>×</span>",
                              "<script>onkeydown = event => event.key === 'Escape' && show(false)</script>", ""};
  // Each round adds answers to the profile, so the first state is kept and put back before the
  // next one.
  const std::vector<profile::Answer> known(run.Applicant.Profile.Answers.begin(), run.Applicant.Profile.Answers.end());
  for (const std::string& out : ways) {
    SCOPED_TRACE(out);
    const std::string shown = text::replaceAll(page, "OUT", out);
    run.Applicant.Profile.Answers = known;
    open(shown);
    Filler asks(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(asks.FillStep());
    std::vector<std::string> open_;
    for (const FieldResult& field : asks.Unfilled()) open_.push_back(field.Label);
    EXPECT_THAT(open_, testing::ElementsAre("Department", "Initech: Department")) << json::write(asks.Fields);
    // The box is hidden again wherever there is a way out. Without one it stays open, and the
    // questions about both jobs have to come all the same.
    EXPECT_EQ(*run.Tab.Call<bool>(run.Life, "() => box.hidden"), !out.empty());
    // The comparison of addresses finds the first way. So the first and the last one go on to the
    // second half, with and without a way out.
    if (&out != &ways[0] && !out.empty()) continue;  // what follows is the same
    for (const auto& [question, text] :
         {std::pair("Department", "Bakery"), std::pair("Initech: Department", "Kitchen")})
      run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
    // The same Filler can go on after his answers if the dialog could be closed. With a dialog
    // that stays open, GoOn returns false.
    ASSERT_EQ(asks.GoOn(), !out.empty());
    if (!out.empty()) {
      ASSERT_TRUE(asks.FillStep());
      EXPECT_EQ(list(), "Globex Bakery, Initech Kitchen") << "where it waited for him: " << json::write(asks.Fields);
    }
    // With all answers known from the start, a new Filler needs no way out: Save closes the box
    // after each job, also in the round that offers no other way.
    open(shown);
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(list(), "Globex Bakery, Initech Kitchen") << json::write(filler.Fields);
  }
}

// Both dialogs cover the whole page, have nothing to cancel them, and their Save does nothing. The
// first one that opens therefore stays in front of the form and of the button for the schools.
TEST_F(Entries, AndAsksHimWhatTheOthersWantBehindADialogThatStays) {
  run.Applicant.Profile.Education =
      std::vector<profile::Education>{{.School = "Acme College", .Degree = "Diploma", .End = "2014"}};
  open(
      R"js(<form><label>Email<input type=email></label><h3>Employment</h3><button type=button onclick="job.hidden = false">Add employment</button>
      <h3>Education</h3><button type=button onclick="school.hidden = false">Add education</button></form>
    <div id=job role=dialog hidden style="position:fixed;inset:0;background:#fff"><label>Employer *<input></label><label>Job title *<input></label>
      <label>Department *<input></label><button>Save</button></div>
    <div id=school role=dialog hidden style="position:fixed;inset:0;background:#fff"><label>School *<input></label><label>Dean *<input></label>
      <button>Save</button></div>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  std::vector<std::string> asked;
  for (const FieldResult& field : filler.Unfilled()) asked.push_back(field.Label);
  // "Dean" is asked in the second dialog alone, so it proves that the entries behind the first one
  // were looked at too. Other questions may come along, hence the superset.
  EXPECT_THAT(asked, testing::IsSupersetOf({"Department", "Dean"})) << json::write(filler.Fields);
}

TEST_F(Entries, InADialogThatEmptiesItselfOnceItHasClosed) {
  // The page closes its dialog with a transition and timers, which run in real time. The run
  // therefore gets the system's clock, and an Activity to notice that something is still under
  // way.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  // After a save the box fades, and 300ms plus 150ms later it is hidden and its form is emptied.
  // Whatever is written into it before that moment is lost, because the reset comes last.
  open(
      R"js(<form><label>Email<input type=email></label><h3>Employment history</h3><button type=button onclick="show(true)">Add employment</button></form>
    <style>#box { position: fixed; inset: 0; background: #fff; transition: opacity .3s; opacity: 0; visibility: hidden }</style>
    <div id=box role=dialog><form onsubmit="return false"><label>Employer *<input id=who></label><label>Position held *<input></label>
      <button type=button onclick="show(false)">Cancel</button><button type=button onclick="save()">Save</button></form></div><script>
      const jobs = [], told = () => jobs.join(', ');
      const show = on => {
        if (on) box.style.visibility = 'visible';
        box.style.opacity = on ? 1 : 0;
        if (!on) setTimeout(() => setTimeout(() => { box.style.visibility = 'hidden'; box.querySelector('form').reset(); }, 150), 300);
      };
      const save = () => { if (who.value) jobs.push(who.value); show(false); }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // If the second job were begun too early, the reset would empty the employer's field. save()
  // adds nothing without an employer, so Initech would be missing here.
  EXPECT_EQ(list(), "Globex, Initech") << json::write(filler.Fields);
}

TEST_F(Entries, InADialogWhoseEndIsPutAwayForThePresentOne) {
  // save() refuses an entry that has neither the tick nor an end, so each of the two jobs needs
  // the one that fits it.
  open(
      R"js(<form><label>Email<input type=email></label><h3>Employment</h3><button type=button onclick="begin()">Add employment</button></form>
    <div id=box role=dialog hidden><label>Employer *<input id=who></label><label>Job title *<input></label><label>Start date *<input></label>
      <label><input type=checkbox id=now onchange="to.hidden = now.checked"> I still work here</label><label id=to>End date *<input></label>
      <button type=button onclick="box.hidden = true">Cancel</button><button type=button onclick="save()">Save</button></div><script>
      const jobs = [], told = () => jobs.join(', '), end = to.querySelector('input');
      const begin = () => {
        for (const field of box.querySelectorAll('input')) field.value = '';
        now.checked = to.hidden = box.hidden = false;
      };
      const save = () => { if (now.checked || end.value) { jobs.push(`${who.value} ${end.value || 'now'}`); box.hidden = true; } };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The word "now" comes from the page when the end is empty. "Globex 2019-04" or a missing
  // Initech would mean that something was carried over between the jobs.
  EXPECT_EQ(list(), "Globex now, Initech 2019-04") << json::write(filler.Fields);
}

// The fields for the present employer appear after the first question was answered with "Yes". The
// table for previous jobs is there from the start, so Globex must not be put into it merely
// because no better place is in sight yet.
TEST_F(Entries, ThePresentOneWhereTheFormAsksForItLater) {
  open(
      R"js(<form><fieldset><legend>Are you currently employed?</legend><label><input type=radio name=e onchange="now.hidden = false"> Yes</label><label><input type=radio name=e> No</label></fieldset>
      <div id=now hidden><label>Name of current employer<input id=who required></label><label>Job title<input id=what required></label></div>
      <fieldset><legend>Previous employment</legend><table><tr><th>Employer<th>Position held</tr><tr><td><input id=before><td><input id=post></table></fieldset></form>
      <script>const told = () => [who, what, before, post].map(field => field.value).join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The four values are read in the order of the page: the present job in the fields that came
  // later, and the one before it in the table.
  EXPECT_EQ(list(), "Globex, Baker, Initech, Cook") << json::write(filler.Fields);
}

// The current title and employer are asked among other details, and the list of jobs begins after
// them. The list is meant to hold all jobs, so the present one has to be told a second time. This
// differs from a table for previous jobs, where it would be left out.
TEST_F(Entries, AllOfThemInAListBehindAQuestionForThePresentOne) {
  open(
      R"js(<form><h3>Professional details</h3><label>Current job title<input id=now></label><label>Current employer<input></label>
      <label>Expected salary<input></label><b>Experience details</b><label>Occupation / Title<input id=what></label><label>Company<input id=who></label>
      <label><input type=checkbox> I currently work here</label></form><script>const told = () => [now, what, who].map(field => field.value).join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // "Baker" comes twice, once for the question and once for the list, and the company in the list
  // is Globex and not the next employer.
  EXPECT_EQ(list(), "Baker, Baker, Globex") << json::write(filler.Fields);
}

// The present job has its own fields on the page, and the button, the dialog and its first label
// speak of a previous one. One press is needed for one job. The button for a calendar inside the
// dialog doesn't save or begin anything.
TEST_F(Entries, InADialogThatAsksForThePreviousOneByThatName) {
  open(
      R"js(<form><label>Email<input type=email></label><fieldset><legend>Present employer</legend><label>Employer's name<input></label>
      <label>Job title<input></label><label>Date started<input></label></fieldset><fieldset><legend>Previous employment</legend>
      <p id=none>No previous employment added.</p><button type=button onclick="box.style.display = 'block'">+ Add previous employment</button></fieldset></form>
    <div id=box role=dialog style="display:none"><form onsubmit="return save()"><h3>Previous employment</h3><div><label>* Previous employer<input id=who required></label>
      <label>* Position held<input id=what required></label><label>* From<input required></label><label>* To<input required></label><button type=button aria-label="Open calendar">📅</button>
      <label>Reason for leaving<input></label></div><button type=button>Cancel</button><button>Save</button></form></div><script>
      const jobs = [], told = () => jobs.join(', ');
      const save = () => { jobs.push(`${what.value} at ${who.value}`); who.value = what.value = box.style.display = ''; box.style.display = 'none'; return false; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Globex stays out of the list. As save() takes whatever the fields hold, a second press with
  // nothing left to tell would show up as a further " at ".
  EXPECT_EQ(list(), "Cook at Initech") << json::write(filler.Fields);
}

// The button takes what is written beside it and empties the fields, where a button of the same
// name on other pages adds a blank form. It has to be pressed after the last job too, or Initech
// would stay in the fields.
TEST_F(Entries, WhichAButtonTakesThatThePageExplains) {
  open(
      R"js(<form><label>Email<input type=email></label><fieldset><legend>Employment</legend>
      <p>Fill in your last jobs one by one and click "Add job".</p><table id=jobs></table>
      <label>Employer *<input id=who></label><label>Job title *<input id=what></label><label>Duties<textarea></textarea></label>
      <button type=button onclick="add()">Add job</button></fieldset></form><script>
      const add = () => { jobs.insertRow().insertCell().textContent = who.value; who.value = what.value = ''; };
      const told = () => [...jobs.rows].map(row => row.textContent).join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // add() doesn't check anything, so one press too many would put a blank row behind Initech.
  EXPECT_EQ(list(), "Globex, Initech") << json::write(filler.Fields);
}

// Also where a whole step asks for nothing else, and he has only one to tell.
TEST_F(Entries, WhichAButtonTakesOnAPageOfTheirOwn) {
  // With one job there is nothing that comes next, and the button must be pressed nevertheless,
  // because the entry is written but not taken.
  run.Applicant.Profile.Experience.resize(1);
  // add() overwrites the same cell each time. A second press with empty fields would therefore
  // wipe out the entry. The buttons below the table lead to other steps and don't take the entry.
  open(
      R"js(<form><h3>Part 5: Employment Record</h3><p>Complete the boxes and press Add for each entry.</p><table id=jobs><tr><td>No entries have been added.</table>
      <table><tr><td>Employer *<td><input id=who><tr><td>Position Held *<td><input id=what></table><p><input type=button value=Add onclick="add()"></p>
      <p><input type=submit value="< Previous"> <input type=submit value="Save and Continue >"></p></form><script>
      const add = () => { jobs.rows[0].cells[0].textContent = who.value; who.value = what.value = ''; };
      const told = () => `${jobs.textContent.trim()}, ${who.value}`</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Nothing behind the comma means that the field was emptied, so the entry was taken and not
  // merely written.
  EXPECT_EQ(list(), "Globex, ") << json::write(filler.Fields);
}

// How it is done may be said before the table in which they stand or behind it, and the button call them by any word.
TEST_F(Entries, WhichAButtonTakesThatIsExplainedBesideTheirTable) {
  // "Save Post" doesn't begin with "Add" and calls a job a post, so its meaning comes from the
  // sentence that explains it. The other button, "Save and Continue", ends the step and must not
  // be taken for it.
  const std::string
      said = "<p>Complete the boxes for one post, press <b>Save Post</b>, and repeat.</p>",
      table =
          R"js(<table><tr><td>Employer<td><input id=who><tr><td>Position Held<td><input id=what><tr><td>To<td><input id=end><tr><td><td><input type=button value="Save Post" onclick="add()"></table>)js";
  // The explanation stands once before the table and once behind it, with everything else the
  // same.
  for (const std::string& part : {said + table, table + said}) {
    // The end date is emptied together with the other fields, so what was written for one job
    // doesn't reach the next.
    open("<h1>Application: Cook</h1><form>" + part +
         R"js(<ul id=jobs></ul><label>Email *<input type=email></label><button>Save and Continue</button></form><script>
      const add = () => { jobs.appendChild(document.createElement('li')).textContent = who.value; who.value = what.value = end.value = ''; };
      const told = () => [...jobs.children].map(row => row.textContent).join(', ')</script>)js");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(list(), "Globex, Initech") << json::write(filler.Fields);
  }
}

// What the page refuses waits for his answer, and is taken with it.
TEST_F(Entries, WhichAButtonTakesOnceHeHasSaidWhatOnlyHeKnows) {
  // add() returns without a word while the reason for leaving is blank. The list is kept in jobs_,
  // since jobs already means the paragraph with that id.
  open(
      R"js(<h2>Employment history</h2><p id=jobs></p><form onsubmit="return false"><label>Name of employer *<input id=who></label>
      <label>Post held *<input id=what></label><label>Reason for leaving *<input id=why></label>
      <button onclick="add()">Add this post</button> <button>Save and continue</button></form><script>
      const jobs_ = [], told = () => jobs_.join(', ');
      const add = () => {
        if (!why.value) return;
        jobs_.push(`${who.value}: ${why.value}`);
        jobs.textContent = told();
        who.value = what.value = why.value = '';
      };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Nothing was taken at first, because the profile holds no reason for leaving.
  EXPECT_EQ(list(), "");
  // The answer without an employer is for the first job, and the one that begins with "Initech: "
  // is for the second.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Reason for leaving", .Text = "Moved"},
                                   {.Key = "q_2", .Question = "Initech: Reason for leaving", .Text = "Studies"}};
  // The same Filler goes on with the page as it stands, without opening it again. The entry that
  // was refused has to be completed and taken before the next one is written.
  ASSERT_TRUE(filler.GoOn());
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex: Moved, Initech: Studies") << json::write(filler.Fields);
}

// No text explains what the button does, the list is still empty, and the fields of the job aren't
// marked as required. The required "State" above belongs to another section, and must not keep the
// entries from being added.
TEST_F(Entries, WhichAButtonTakesWithoutAWord) {
  open(
      R"js(<form><fieldset><legend>Address</legend><label>State *<input></label></fieldset><fieldset><legend>Employment</legend><table id=jobs></table>
      <label>Employer<input id=who></label><label>Job title<input id=what></label><button type=button onclick="add()">Add job</button></fieldset></form><script>
      const add = () => { if (who.value) jobs.insertRow().insertCell().textContent = `${what.value} at ${who.value}`; who.value = what.value = ''; };
      const told = () => [...jobs.rows].map(row => row.textContent).join(', ')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Here add() ignores a press without an employer, so the text shows that both jobs were taken,
  // but not whether a press too many was made.
  EXPECT_EQ(list(), "Baker at Globex, Cook at Initech") << json::write(filler.Fields);
}

// The site has read them in his résumé, and lacks the duties. The next section begins entries, too.
TEST_F(Entries, InBoxesThatCanBeTakenAwayByTheirHeadings) {
  // The first box is there from the start and can't be removed; the later ones have the button
  // "Remove" in their headings. That button belongs to a box which is still being written, so it
  // is no sign that the page has already stored the entry.
  open(
      R"js(<form><h2>Work history</h2><div id=rows></div><div><button type=button id=add>+ Add another employer</button></div></form>
    <script>
      const told = () => [...rows.querySelectorAll('[name=who]')].map(field => field.value || '-').join(', ');
      add.onclick = () => rows.insertAdjacentHTML('beforeend', `<div><h3>Employer ${rows.children.length + 1}
        ${rows.children.length ? '<button type=button>Remove</button>' : ''}</h3><p>Employer name *<br><input name=who>
        <p>Position held *<br><input></div>`);
      add.onclick();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // A blank employer would be shown as "-", so a third box that nobody needs would be seen here.
  EXPECT_EQ(list(), "Globex, Initech") << json::write(filler.Fields);
}

// The page already lists both jobs, each with a button to edit it. An entry counts as done after
// it was opened and saved, so it isn't enough to recognise the two names in the list and go on.
TEST_F(Entries, OpenedAndSavedInTheirSection) {
  // While an entry is open the button for a new one is hidden, and the list is drawn again after
  // each save, so the buttons for editing are new elements every time.
  open(
      R"js(<form><section><h2>Work Experience</h2><div id=list></div><div id=box></div><button type=button id=more onclick="edit({})">Add Experience</button></section>
    <section><h2>Licenses</h2><button type=button onclick="licenses++">Add License</button></section></form><button type=button>Next</button><script>
      let licenses = 0, jobs = [{who: 'Globex', what: 'Baker'}, {who: 'Initech', what: 'Cook'}], open;
      const told = () => jobs.map(job => `${job.who} ${job.done}`).join(', ') + `; ${licenses}`;
      const draw = () => { list.innerHTML = jobs.map((job, i) => `<div><b>${job.what}</b> ${job.who} <button type=button onclick="edit(jobs[${i}])">Edit</button></div>`).join(''); };
      const edit = job => { open = job; more.hidden = true; box.innerHTML = `<label>Employer *<input id=who value="${job.who || ''}"></label>
        <label>Job title *<input id=what value="${job.what || ''}"></label><button type=button onclick="close_()">Cancel</button> <button type=button onclick="save()">Save</button>`; };
      const close_ = () => { box.innerHTML = ''; more.hidden = false; draw(); };
      const save = () => { if (!jobs.includes(open)) jobs.push(open); Object.assign(open, {who: who.value, what: what.value, done: true}); close_(); };
      draw();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Without a save an entry would read "Globex undefined". A third job would mean that one was
  // added that the page had already, and a number other than 0 that a licence was begun without
  // any in the profile.
  EXPECT_EQ(list(), "Globex true, Initech true; 0") << json::write(filler.Fields);
}

// Some pages draw all of a step anew when one entry is begun, and when it is saved.
TEST_F(Entries, InASectionWithWhichTheStepIsDrawnAnew) {
  // Each press replaces the whole form, and with it all marks and ids that were set on its
  // elements. The page keeps the two values of the course itself and writes them back, but the
  // fields that hold them are new ones.
  open(R"js(<div id=page></div><script>
      const jobs = [], told = () => jobs.join('; '), values = {course: '', started: ''};
      let editing = false;
      const draw = () => {
        page.innerHTML = `<form><section><h2>Education</h2><label>Course<input name=course></label><label>Start<input name=started></label></section>
          <section><h2>Experience</h2>${jobs.map(job => `<p>${job} <button type=button>Delete</button></p>`).join('')}${editing
            ? `<label>Company<input name=company></label><label>Job title<input name=title></label><label>Start<input name=since></label>
              <button type=button id=cancel>Cancel</button><button type=button id=save>Save experience</button>`
            : '<button type=button id=more>+ Add experience</button>'}</section><button>Next</button></form>`;
        const form = document.forms[0], on = (id, then) => { if (form[id]) form[id].onclick = () => { then(form); draw(); }; };
        for (const name in values) { form[name].value = values[name]; form[name].oninput = () => { values[name] = form[name].value; }; }
        on('more', () => { editing = true; });
        on('cancel', () => { editing = false; });
        on('save', ({company, title, since}) => { jobs.push([company.value, title.value, since.value].join(', ')); editing = false; });
      };
      draw();</script>)js");
  run.Applicant.Profile.Education = std::vector<profile::Education>{
      {.School = "Oxbridge", .Degree = "Bachelor", .Field = "Baking", .Start = "2011-09", .End = "2014-06"}};
  // The mark is set once, on the first form. After the first press no element carries it, and the
  // form has to be found again without it.
  const auto mark =
      run.Tab.Call<bool>(run.Life, "() => { document.forms[0].setAttribute('data-ql-root', 'x'); return true; }");
  ASSERT_TRUE(mark);
  Filler filler(run, {.Root = R"([data-ql-root="x"])", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Deleting isn't editing: the button beside a saved job must be left alone, and the two jobs
  // stand there once each.
  EXPECT_EQ(list(), "Globex, Baker, 2019-05; Initech, Cook, 2015-01") << json::write(filler.Fields);
  // The course and the job both have a field named "Start". The one of the course must keep its
  // own date after the form was drawn for the jobs.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => values.started"), "2011-09");
}

// Many have copied their paper form. "Former employers" are all of them where no other place is for the present one.
TEST_F(Entries, InRowsBelowWordsOverTheirColumns) {
  // The first cell holds two fields with their names beside them, and the employer goes into a
  // text area.
  const std::string row =
      "<tr><td>From <input size=8><br>To <input size=8><td><textarea></textarea><td><input><td><input></tr>";
  // The headings are ordinary cells and not marked as such. The first table asks whether he is
  // employed but not by whom, so the rows of the second one are for the present job too, though
  // they speak of former employers.
  open(
      "<form><table><tr><td>Position<br><input><td>Date You Can Start<br><input><td>Are you employed now? <input "
      "type=radio name=n>Yes <input type=radio name=n>No<br>If so, may we inquire of your present employer? <input "
      "type=radio name=m>Yes <input type=radio name=m>No</table><table id=jobs border=1><tr><td colspan=4>FORMER "
      "EMPLOYERS (List your last two employers, starting with the last one first)<tr><td>Date<br>Month and "
      "Year<td>Name and Address of Employer<td>Position<td>Reason for Leaving" +
      row + row +
      "</table></form><script>const told = () => [...jobs.rows].slice(2).map(row => "
      "[...row.querySelectorAll('input, textarea')].map(field => field.value).join('|')).join(', ')</script>");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The first two rows hold the heading and the names of the columns and are skipped. The blank
  // between the bars is the end of the present job, and the one at the end of each row is the
  // reason for leaving.
  EXPECT_EQ(list(), "2019-05||Globex|Baker|, 2015-01|2019-04|Initech|Cook|") << json::write(filler.Fields);
}

// Where nothing else asks in what, his qualification says it.
TEST_F(Entries, WithAllThatOneFieldWantsOfEach) {
  // The degree and its subject are apart in the profile, so it can be seen whether they are
  // written into one field or two.
  run.Applicant.Profile.Education = {{.School = "Delft", .Degree = "Diploma", .Field = "Baking", .End = "2014-07"}};
  // Builds a table with a row of headings and a number of rows with one field below each heading.
  // The row is put together once and then repeated.
  const auto table = [](std::vector<std::string_view> columns, int rows) {
    std::string heads, row;
    for (const std::string_view column : columns) heads += fmt::format("<th>{}", column), row += "<td><input>";
    for (; rows > 0; --rows) heads += "<tr>" + row;
    return fmt::format("<table><tr>{}</table>", heads);
  };
  const std::string jobs = table({"Employer name and job title", "From (MM/YYYY)", "Reason for leaving"}, 2);
  // Without a column for the subject, the qualification takes it along: "Diploma, Baking". With
  // one, each field gets its own part, and the subject isn't told twice.
  for (const auto& [schools, told] :
       {std::pair(table({"School", "Qualifications gained"}, 1), "Delft|Diploma, Baking"),
        std::pair(table({"School", "Qualifications gained", "Subject"}, 1), "Delft|Diploma|Baking")}) {
    open(
        fmt::format("<form><h3>Employment</h3>{}<h3>Education</h3>{}</form><script>const told = () => "
                    "[...document.querySelectorAll('tr')].map(row => [...row.querySelectorAll('input')].map(field => "
                    "field.value).join('|')).filter(Boolean).join('; ')</script>",
                    jobs, schools));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // The first column wants employer and title in one field, and gets them with a comma between.
    // Rows without fields give an empty text, which the page filters out, so the headings don't
    // appear.
    EXPECT_EQ(list(), fmt::format("Globex, Baker|05/2019|; Initech, Cook|01/2015|; {}", told));
  }
}

// One answer has no employer in its question and one names Initech. The general one goes to the
// first job, and the named one wins where its employer stands.
TEST_F(Entries, EachWithItsOwnReasonForLeaving) {
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Reason for leaving"), .Question = "Reason for leaving", .Text = "More bread"},
      {.Key = answers::OwnKey("Initech: Reason for leaving"),
       .Question = "Initech: Reason for leaving",
       .Text = "It closed"}};
  // Both groups are copies of each other, so the question has the same words twice. What tells
  // them apart is the employer that was written into the group before.
  const std::string job =
      "<p><label>Employer<input></label><label>Job title<input></label><label>Reason for leaving *<input "
      "class=why></label></p>";
  open("<form><h2>Employment</h2>" + job + job +
       "</form><script>const told = () => "
       "[...document.querySelectorAll('.why')].map(field => field.value).join(', ')</script>");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // If the name were ignored, "More bread" would stand twice.
  EXPECT_EQ(list(), "More bread, It closed") << json::write(filler.Fields);
}

// Of a year alone nobody knows the month, and that of another entry is none of this one.
TEST_F(Entries, EachWithTheMonthThatOnlyHeKnows) {
  // The job knows its month, while the school has the year alone, and both have a field with the
  // same label that wants MM/YYYY.
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Baker", .Start = "2018-05", .Current = true}};
  run.Applicant.Profile.Education = {{.School = "Iron Hill College", .Start = "2010", .End = "2014"}};
  // Opens the page anew and fills it with a new Filler, so that the second round can use nothing
  // but what the profile holds by then.
  const auto fill = [&] {
    open(
        "<form><h2>Education</h2><label>School *<input></label><label>From *<input name=school placeholder=MM/YYYY>"
        "</label><h2>Experience</h2><label>Company *<input></label><label>Title *<input></label><label>From *<input "
        "name=job placeholder=MM/YYYY></label></form>");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    EXPECT_TRUE(filler.FillStep());
    return filler.Unfilled();
  };
  // No month is made up, such as January. The question names the school, because "From" alone
  // could mean either of the two entries, and the message says what was found instead.
  EXPECT_THAT(fill(),
              testing::ElementsAre(testing::AllOf(testing::Field(&FieldResult::Label, "Iron Hill College: From"),
                                                  testing::Field(&FieldResult::Err, "\"2010\" names no month"))));
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Iron Hill College: From"), .Question = "Iron Hill College: From", .Text = "09/2010"}};
  // His answer is taken as he wrote it, and he isn't asked a second time.
  EXPECT_THAT(fill(), testing::IsEmpty());
  // The answer must reach the field of the school and leave the one of the job alone, which has
  // its month from the profile.
  EXPECT_EQ(held()["school"] + " " + held()["job"], "09/2010 05/2018");
}

// Whether an employer may be asked is known to him alone, so the question comes once for each job
// that was written. His answers then go through Learn, the way they would be kept for later forms,
// and are used on the same page again.
TEST_F(Entries, EachWithWhetherItsEmployerMayBeAsked) {
  const auto fill = [&] {
    std::string page = "<form><h2>Employment</h2>";
    for (const char* const name : {"a", "b", "c"})  // one more than he has had
      page += fmt::format(
          "<div><label>Employer<input></label><label>Job title<input></label><fieldset><legend>May we contact this "
          "employer? *</legend><label><input type=radio name={0} value=Yes> Yes</label><label><input type=radio "
          "name={0} "
          "value=No> No</label></fieldset></div>",
          name);
    open(page + "</form>");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    EXPECT_TRUE(filler.FillStep());
    return filler.Unfilled();
  };
  const std::vector<FieldResult> asked = fill();
  // The page has three groups and he has two jobs. The third group stays blank, so its question
  // isn't put to him although it is marked as required.
  ASSERT_EQ(asked.size(), 2u);
  std::vector<answers::LearnedAnswer> said;
  // The list is still empty when the first answer is made, so the first employer gets "No" and the
  // second "Yes". Two equal answers couldn't show a mix-up.
  for (const FieldResult& field : asked)
    said.push_back({.Label = field.Label,
                    .FieldType = field.FieldType,
                    .Intent = field.Intent,
                    .Value = said.empty() ? "No" : "Yes",
                    .Company = "Acme",
                    .JobID = "a",
                    .Statement = field.Statement,
                    .Options = field.Options});
  run.Applicant.Job = {.ID = "a", .Company = "Acme"};
  // The profile is replaced by the one that Learn returns.
  run.Applicant.Profile = answers::Learn(run.Applicant.Profile, said).Profile;
  EXPECT_THAT(fill(), testing::IsEmpty());
  // The answers come back in the same order, so each was kept with its own employer and not under
  // the bare words of the question.
  EXPECT_EQ(held()["a"] + held()["b"], "NoYes");
}

// Whatever is asked of one job is no answer for another.
TEST_F(Entries, EachWithWhatOnlyHeUnderstands) {
  // The page calls the employer by a word that isn't understood, so the field is filled from an
  // answer that he gave once.
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Outfit"), .Question = "Outfit", .Text = "Globex plc"}};
  const std::string job =
      "<p><label>Outfit *<input class=who></label><label>Job title *<input class=what></label><label>Start "
      "date<input></label></p>";
  open("<form><h2>Employment</h2>" + job + job + R"js(</form><script>
    const told = () => [...document.querySelectorAll('.who')].map(field => field.value).join(', ');</script>)js");
  Filler beside(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(beside.FillStep());
  // The answer goes into the first job. The second field has the same label but stays blank,
  // because it is about another job.
  EXPECT_EQ(list(), "Globex plc, ") << json::write(beside.Fields);

  // The same in a dialog, where the first entry is gone from the fields by the time that the
  // second one is written. What was used for the first has to be remembered.
  open(
      R"js(<form><label>Email<input type=email></label><h2>Employment</h2><button type=button onclick="box.style.display = 'block'">Add job</button></form>
    <div id=box role=dialog style="display:none"><form onsubmit="return save()"><label>Outfit *<input id=who></label><label>Job title *<input></label>
      <button type=button onclick="box.style.display = 'none'">Cancel</button><button>Save</button></form></div><script>
      const jobs = [], told = () => jobs.join(', ');
      const save = () => { jobs.push(who.value); box.querySelector('form').reset(); box.style.display = 'none'; return false; }</script>)js");
  Filler inDialog(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(inDialog.FillStep());
  // save() doesn't check its fields. Had the second dialog been saved with a blank field, a comma
  // would stand behind the name.
  EXPECT_EQ(list(), "Globex plc") << json::write(inDialog.Fields);
}

// Both courses are at the same school, and "Enfermagem" is also the beginning of the other
// course's name. Once the longer one is listed, a plain search for the shorter one would find it
// there and leave it out.
TEST_F(Entries, EachCourseAlsoWhereOneIsNamedLikeAPartOfAnother) {
  run.Applicant.Profile.Education = std::vector<profile::Education>{
      {.School = "USP", .Degree = "Pós-graduação", .Field = "Enfermagem em Terapia Intensiva"},
      {.School = "USP", .Degree = "Graduação", .Field = "Enfermagem"}};
  // The dialog is made for each entry and taken away again, inside the section it belongs to. The
  // same function serves jobs and schools, so the button and the heading tell which of them is
  // meant.
  open(
      R"js(<main><label>E-mail <input type=email></label><section><h3>Experiência profissional*</h3><ul id=jobs></ul><button type=button onclick="ask(jobs, 'Empresa', 'Cargo')">+ Adicionar experiência</button></section>
      <section><h3>Formação acadêmica*</h3><ul id=schools></ul><button type=button onclick="ask(schools, 'Instituição', 'Curso')">+ Adicionar formação</button></section>
      <button type=button>Salvar e continuar</button></main><script>
      const told = () => [...document.querySelectorAll('li')].map(one => one.firstChild.textContent).join('; ');
      const ask = (list, ...names) => {
        const box = document.createElement('div');
        box.innerHTML = `<div role=dialog aria-modal=true><h3>${list.nextElementSibling.textContent.slice(2)}</h3>${names.map(name =>
          `<label for="${name}">${name} *</label><input id="${name}">`).join('')}<button type=button>Cancelar</button><button type=button>Salvar</button></div>`;
        list.parentNode.append(box);
        const [cancel, save] = box.querySelectorAll('button');
        cancel.onclick = () => box.remove();
        save.onclick = () => {
          list.insertAdjacentHTML('beforeend', `<li>${[...box.querySelectorAll('input')].map(field => field.value).join(', ')} <button type=button>Editar</button></li>`);
          box.remove();
        };
      };</script>)js");
  Filler filler(run, {.Root = "main", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The blank behind each entry comes from the page, which reads the text before the button for
  // editing. Four entries mean that neither course was missed and none was added twice.
  EXPECT_EQ(list(), "Globex, Baker ; Initech, Cook ; USP, Enfermagem em Terapia Intensiva ; USP, Enfermagem ")
      << json::write(filler.Fields);
}

// The table already has Globex, with a link to remove it, so the fields below are for the next
// job. The link is a sign that the entry is stored, and must not be followed.
TEST_F(Entries, ButNotThoseThatThePageHas) {
  open(
      R"js(<form><h2>Employment</h2><table><tr><th>Employer<th>Job title<th><tr><td>Globex<td>Baker<td><a href="?remove=1">Remove</a></table>
      <h3>Add another job</h3><label>Employer<input id=who></label><label>Job title<input></label></form><script>const told = () => who.value</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Initech") << json::write(filler.Fields);
}

// One Filler goes over two pages here. The second page no longer shows what is listed, so the
// Filler has to remember from the first one that Globex was told.
TEST_F(Entries, ButNotThoseThatThePageBeforeHasListed) {
  // This answer was given without an employer's name, and the second page asks the same of another
  // job.
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Outfit"), .Question = "Outfit", .Text = "An apron"}};
  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  open(
      R"js(<form><h2>You have added 1 job</h2><dl><div><dt>Baker, Globex<dd>05/2019 to now <a href="?remove=0">Remove</a></div></dl>
      <fieldset><legend>Do you want to add another job?</legend><label><input type=radio name=more>Yes</label><label><input type=radio name=more>No</label></fieldset></form>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // There is a second job to tell, so the question whether to add another one is answered with
  // "Yes".
  EXPECT_EQ(filler.Fields.back().Value, "Yes");
  open(
      R"js(<form><h2>Add another job</h2><label>Employer name<input id=who></label><label>Job title<input></label><label>Outfit *<input id=wore></label><label>Your notice period<input id=notice></label></form>
      <script>const told = () => `${who.value} ${wore.value} ${notice.value}`</script>)js");
  ASSERT_TRUE(filler.FillStep());
  // The two blanks in a row are the empty "Outfit" between the employer and the notice period. The
  // notice period is about himself and is filled in, although it stands among the fields of the
  // job.
  EXPECT_EQ(list(), "Initech  2 weeks") << json::write(filler.Fields);
  EXPECT_EQ(filler.Unfilled().at(0).Label, "Initech: Outfit") << "what he said of the other one";
}

// The end that it hasn't got is no question.
TEST_F(Entries, ThePresentOneWithoutAnEnd) {
  // The second round puts another question between the start and the end, and a hint below says
  // that the end may be left blank.
  for (const std::string_view end : {"<label>End date<input type=month></label>",
                                     "<label>Phone (optional)<input></label><label>End date<input type=month "
                                     "aria-describedby=h></label><p id=h>Leave "
                                     "this blank if you still work there</p>"}) {
    // The heading asks for one job, so the present one is written, and it has no end.
    open(
        fmt::format("<form><h2>Your current or most recent job</h2><label>Employer<input></label><label>Job "
                    "title<input></label><label>Start date<input type=month></label>{}</form>",
                    end));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // The end date is left empty without being reported as a question for him.
    EXPECT_THAT(filler.Unfilled(), testing::IsEmpty()) << json::write(filler.Fields);
  }
}

// Also when he has told an employer once whom he works for.
TEST_F(Entries, AndNoneBeyondThose) {
  // The saved answer fits the label of the field below word for word. It would be written there if
  // the field were treated as a plain question.
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Name of employer"), .Question = "Name of employer", .Text = "Globex"}};
  // The table lists both jobs, so nothing is left for the fields under "Add another job".
  open(
      R"js(<form><h2>Employment</h2><table><tr><th>Employer<th>Job title<th><tr><td>Globex<td>Baker<td><a href="?remove=1">Remove</a>
      <tr><td>Initech<td>Cook<td><a href="?remove=2">Remove</a></table>
      <h3>Add another job</h3><label>Name of employer<input id=who></label><label>Job title<input></label></form><script>const told = () => who.value</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Neither the saved answer nor the first job is used to fill the gap, since that would tell
  // Globex twice.
  EXPECT_EQ(list(), "") << json::write(filler.Fields);
}

// As many referees as the page wants, each asked for by name.
TEST_F(Entries, OfThoseWhoSpeakForHim) {
  // The number comes from the sentence "Please enter two referees". The profile has no list of
  // referees as it has of jobs, so it can't say when to stop.
  const std::string page =
      R"js(<form><label>Email<input type=email></label><h2>References</h2><p>Please enter two referees who have managed you.</p>
      <ul id=list></ul><button type=button onclick="box.style.display = 'block'">Add referee</button></form>
    <div id=box role=dialog style="display:none"><form onsubmit="return save()"><label>Name *<input id=who></label><label>Job title *<input></label>
      <button type=button onclick="box.style.display = 'none'">Cancel</button><button>Save</button></form></div><script>
      const told = () => list.innerText.replace(/\s+/g, ' ');
      const save = () => { list.insertAdjacentHTML('beforeend', `<li>${who.value} <a href="#">Remove</a></li>`); box.style.display = 'none';
        box.querySelector('form').reset(); return false; }</script>)js";
  open(page);
  Filler asks(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(asks.FillStep());
  std::vector<std::string> open_;
  for (const FieldResult& field : asks.Unfilled()) open_.push_back(field.Label);
  // All four questions come in one go, before anything is saved, and each has the number of its
  // referee, because there is no name yet to call them by.
  EXPECT_THAT(open_, testing::ElementsAre("Referee 1: Name", "Referee 1: Job title", "Referee 2: Name",
                                          "Referee 2: Job title"));
  for (const auto& [question, text] :
       {std::pair("Referee 1: Name", "Karen Hollis"), std::pair("Referee 1: Job title", "Foreman"),
        std::pair("Referee 2: Name", "Dave Rountree"), std::pair("Referee 2: Job title", "Owner")})
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  // With the answers known, a new Filler goes through the dialog twice and saves both.
  open(page);
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The word "Remove" is the text of the link beside each name. A third press would have opened
  // the dialog for somebody nobody asked for.
  EXPECT_EQ(list(), "Karen Hollis Remove Dave Rountree Remove") << json::write(filler.Fields);
}

TEST_F(Entries, OfThoseWhoSpeakForHimAsManyAsTheirHeadingWants) {
  // "List two people" is a demand, and "up to two" is an offer that he may leave alone. So the
  // first heading leads to questions and the second to none.
  for (const auto& [heading, wanted] : {std::pair("List two people who know your work.", 2),
                                        std::pair("List up to two people who know your work.", 0)}) {
    const std::string_view row = "<tr><td><input><td><input></tr>";
    // The heading and the number stand in cells of an outer table, and the rows for the people in
    // a table inside it. It has three rows, one more than the first heading wants.
    open(
        fmt::format("<form><label>Email *<input type=email></label><table><tr><td colspan=2>REFERENCES</tr><tr><td "
                    "colspan=2><i>{0}</i></tr><tr><td colspan=2><table><tr><th>Name<th>Phone</tr>{1}{1}{1}</table></tr>"
                    "</table></form>",
                    heading, row));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // Two people with a name and a phone number each make four questions. The third row isn't
    // asked for, and neither is the e-mail, which is filled in.
    EXPECT_EQ(filler.Unfilled().size(), size_t(2 * wanted)) << heading << json::write(filler.Fields);
  }
}

// The button below the fields takes them, with a list beside the form and a heading over both.
TEST_F(Entries, OfThoseWhoSpeakForHimWhereAButtonTakesThem) {
  // The heading, the number wanted and the list stand outside of the form that is the root. The
  // second form leads on to the next step and has nothing to do with the referees.
  open(
      R"js(<h2>Referees</h2><p>Please name two referees.</p><ul id=list></ul><form onsubmit="return save()"><label>Name *<input id=who></label>
      <label>Relationship to you *<input id=how></label><button>Add referee</button></form><form onsubmit="return false"><button>Continue</button></form><script>
      const told = () => [...list.children].map(one => one.firstChild.textContent).join(', ');
      const save = () => { list.insertAdjacentHTML('beforeend', `<li>${who.value} <a href="#">Remove</a></li>`); who.value = how.value = ''; return false; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  // Runs a step of the same Filler and returns the labels of what is still open, so the questions
  // can be followed from step to step.
  const auto asked = [&] {
    EXPECT_TRUE(filler.FillStep());
    std::vector<std::string> labels;
    for (const FieldResult& field : filler.Unfilled()) labels.push_back(field.Label);
    return labels;
  };
  // Adds an answer to the profile that the Filler is already using.
  const auto says = [&](const std::string& question, std::string_view text) {
    run.Applicant.Profile.Answers.push_back(
        {.Key = answers::OwnKey(question), .Question = question, .Text = std::string(text)});
  };
  // He is asked for one referee at a time, because the page has one set of fields and takes it
  // with a press. The button would send the form, so it is held back while a required answer is
  // missing; save() itself would list a blank name.
  EXPECT_THAT(asked(), testing::ElementsAre("Referee 1: Name", "Referee 1: Relationship to you"));
  says("Referee 1: Name", "Karen Hollis"), says("Referee 1: Relationship to you", "Manager");
  ASSERT_TRUE(filler.GoOn());
  // The first referee was taken after his answers came, and the same fields now belong to the
  // second. The number in the labels has to move on, or the old answers would be written again.
  EXPECT_THAT(asked(), testing::ElementsAre("Referee 2: Name", "Referee 2: Relationship to you"));
  says("Referee 2: Name", "Dave Rountree"), says("Referee 2: Relationship to you", "Owner");
  ASSERT_TRUE(filler.GoOn());
  EXPECT_THAT(asked(), testing::IsEmpty());
  // The blank behind each name stands before the link in the page's list.
  EXPECT_EQ(list(), "Karen Hollis , Dave Rountree ") << json::write(filler.Fields);
}

// Of a table with a plain "+" the first row is called by its number from the beginning.
TEST_F(Entries, OfThoseWhoSpeakForHimInRowsThatAPlusAdds) {
  // The "+" copies its row and changes the number in the labels from 1 to 2. The copy also loses
  // data-ql-id, since two fields with the same id couldn't be told apart.
  open(
      R"js(<form><h2>References</h2><p>Please list <b>two</b> references who are not relatives.</p><table><tr><th>Name<th>Phone<th>
      <tr><td><input aria-label="Name, Row 1"><td><input aria-label="Phone, Row 1"><td><button type=button aria-label="Add another row" onclick="more(this)">+</button>
      </table></form><script>const more = one => {
        const row = one.closest('tr').cloneNode(true);
        for (const field of row.querySelectorAll('input')) field.setAttribute('aria-label', field.getAttribute('aria-label').replace('1', '2')), field.removeAttribute('data-ql-id');
        one.closest('table').tBodies[0].append(row);
      }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  std::vector<std::string> asked;
  for (const FieldResult& field : filler.Fields) asked.push_back(field.Label);
  // The row that is added gets the number 2 and the first keeps its own, although its questions
  // were read before there was a second. "two" is the number wanted, so no third row follows.
  EXPECT_THAT(asked, testing::ElementsAre("Reference 1: Name", "Reference 1: Phone", "Reference 2: Name",
                                          "Reference 2: Phone"));
}

// Each referee has a group with another group inside for the question with Yes and No. The inner
// legend must not be taken for the beginning of a new referee.
TEST_F(Entries, OfThoseWhoSpeakForHimEachWithWhetherHeMayBeAsked) {
  const std::string referee =
      "<fieldset><legend>Referee</legend><label>Name <input></label><fieldset><legend>May we contact this referee "
      "now?</legend><label><input type=radio name={0} value=1> Yes</label><label><input type=radio name={0} value=2> "
      "No</label></fieldset></fieldset>";
  // The two copies need different names for their radio buttons, or a choice in one would undo the
  // choice in the other.
  open(fmt::format("<form><label>Email <input type=email></label><h2>References</h2>{}{}</form>",
                   text::replaceAll(referee, "{0}", "a"), text::replaceAll(referee, "{0}", "b")));
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  std::vector<std::string> asked;
  for (const FieldResult& field : filler.Fields) asked.push_back(field.Label);
  // The e-mail stands before the heading and gets no number, while the inner question is counted
  // with the referee around it.
  EXPECT_THAT(asked, testing::ElementsAre("Email", "Referee 1: Name", "Referee 1: May we contact this referee now?",
                                          "Referee 2: Name", "Referee 2: May we contact this referee now?"));
}

// A site that refuses a step draws it anew, blank or with what was entered there.
TEST_F(Entries, OfThoseWhoSpeakForHimStayTheSameOnAStepThatComesBack) {
  // Makes the same step with or without names in it, as a site might show it again.
  const auto page = [](std::string_view one, std::string_view two) {
    return fmt::format(R"(<form><h2>References</h2><label>Name *<input value="{}"></label><label>Phone *<input></label>
        <label>Name *<input value="{}"></label><label>Phone *<input></label></form>)",
                       one, two);
  };
  // One Filler sees all four pages, so it remembers the referees from the earlier rounds while the
  // elements are new each time.
  Filler filler(run, {.Root = "form", .ByLooks = true});
  const auto asked = [&](std::string_view one, std::string_view two) {
    open(page(one, two));
    // Fields grows with every step, so the labels are read from the place where this step began.
    const size_t start = filler.Fields.size();
    EXPECT_TRUE(filler.FillStep());
    std::vector<std::string> labels;
    for (size_t i = start; i < filler.Fields.size(); ++i) labels.push_back(filler.Fields[i].Label);
    return labels;
  };
  const auto both =
      testing::ElementsAre("Reference 1: Name", "Reference 1: Phone", "Reference 2: Name", "Reference 2: Phone");
  // In every round the numbers are 1 and 2. If a page that comes back were taken for a further
  // one, the third and fourth referee would be asked for, and his earlier answers wouldn't fit any
  // more.
  EXPECT_THAT(asked("", ""), both);
  EXPECT_THAT(asked("", ""), both);
  EXPECT_THAT(asked("Karen Hollis", "Dave Rountree"), both);
  EXPECT_THAT(asked("Karen Hollis", "Dave Rountree"), both);
}

// What a page asks of an employer is no word of his own address.
TEST_F(Entries, WhoseAddressIsNotHis) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Baker", .Start = "2019-05", .Current = true}};
  // The same label stands once under his own heading and once under that of the employer.
  open(R"(<form><h2>You</h2><label>Phone number *<input></label><h2>Present employer</h2><label>Company *<input></label>
      <label>Phone number *<input></label><label>Job title *<input></label></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  std::vector<std::string> open_;
  for (const FieldResult& field : filler.Unfilled()) open_.push_back(field.Label);
  // His own number is filled in and isn't among the open questions. The employer's is asked for by
  // name, because writing his own there would be wrong without anyone noticing.
  EXPECT_THAT(open_, testing::ElementsAre("Globex: Phone number")) << json::write(filler.Fields);
}

TEST_F(Entries, ButNoneOfThoseWhereThePageCanWait) {
  // The page marks required fields with a star but says of the references that they are optional
  // for now. Pressing the button would replace told(), which is why it is declared with let.
  open(R"js(<main><h1>References</h1><p>* Required</p><p>References are optional at this stage.</p>
      <form><button type=button onclick="told = () => 'begun'">+ Add Reference</button></form></main><script>let told = () => ''</script>)js");
  Filler filler(run, {.Root = "main", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // An empty text means that the button wasn't touched. There is no number of referees that the
  // page demands, so none is begun.
  EXPECT_EQ(list(), "");
}

TEST_F(Entries, WhoseMonthsACalendarTakes) {
  // When the field is left, or Enter is pressed, anything but two digits, a slash and four digits
  // is wiped out. The placeholder doesn't say so: "2019-05" would vanish without a message. So the
  // value has to be read back after typing and another form tried.
  open(R"js(<form><h2>Work experience</h2><label>Employer<input></label><label>Job title<input></label>
      <label>Start date<span class=date-picker><input id=start placeholder="Select month"></span></label></form><script>
      const told = () => start.value;
      const keep = () => { if (!/^\d\d\/\d{4}$/.test(start.value)) start.value = ''; };
      start.onblur = keep;
      start.onkeydown = event => { if (event.key === 'Enter') { event.preventDefault(); keep(); } };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "05/2019") << json::write(filler.Fields);
  // The result keeps the date as the profile has it, not as the page shows it.
  EXPECT_THAT(filler.Fields.back().Value, "2019-05");
}

TEST_F(Entries, WhoseMonthsStandInAPanel) {
  // The field can't be typed into, and a click on it opens a panel with the months of one year. It
  // begins with 2026, so the way to 2019 is seven presses on "‹". Each press draws the panel anew,
  // and buttons found before it are gone.
  open(R"js(<form><h2>Work experience</h2><label>Employer<input></label><label>Job title<input></label>
      <label>Start date *<input id=start readonly class=date-picker></label></form>
      <div id=pop hidden style="position:absolute;background:#fff"></div><script>
      let year = 2026;
      const told = () => start.value, months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
      const draw = () => { pop.innerHTML = `<div><button data-step=-1>‹</button><b>${year}</b><button data-step=1>›</button></div>
        <div>${months.map(month => `<button>${month}</button>`).join('')}</div>`; };
      start.onclick = () => { pop.hidden = false; draw(); };
      pop.onclick = ({target}) => {
        if (target.dataset.step) { year += Number(target.dataset.step); return draw(); }
        if (target.matches('button')) { start.value = `${target.textContent} ${year}`; pop.hidden = true; } };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The page writes the date in its own words, while the result again keeps that of the profile.
  EXPECT_EQ(list(), "May 2019") << json::write(filler.Fields);
  EXPECT_EQ(filler.Fields.back().Value, "2019-05");
}

// He reads why, and the form doesn't stay hidden behind it.
TEST_F(Entries, WhichThePageRefuses) {
  // A language gives the form something to add after the job was refused.
  run.Applicant.Profile.Languages = {{"English", "Fluent"}};
  // REFUSE stands for what the page does when the job is saved. In none of the rounds does it
  // close the dialog by itself; Cancel has to do that.
  const std::string page =
      R"js(<form><label>Email<input type=email></label><h3>Employment</h3><button type=button onclick="job.hidden = false">Add job</button>
      <h3>Languages</h3><button type=button onclick="tongue.hidden = false">Add language</button></form>
    <div id=job role=dialog hidden><p id=over></p><label>Employer *<input></label><label>Job title *<input></label>
      <label>Employer address<input id=where aria-describedby=why></label><div id=why></div><button>Cancel</button><button>Save</button></div>
    <div id=tongue role=dialog hidden><label>Language *<input></label><label>Level *<input></label><button>Cancel</button><button>Save</button></div><script>
      const all = [], told = () => all.join(', '), [cancel, save] = job.querySelectorAll('button');
      cancel.onclick = () => { job.hidden = true; };
      save.onclick = () => { REFUSE };
      tongue.lastChild.onclick = () => { all.push(tongue.querySelector('input').value); tongue.hidden = true; };</script>)js";
  // The page says why above the fields, says nothing at all, or says it beside one field and marks
  // that as invalid. In the last case the message belongs to that field, and otherwise to the
  // first one of the entry.
  for (const auto& [refuse, about, said] :
       {std::tuple("over.textContent = 'Your dates overlap.'", "Employer", "Your dates overlap."),
        std::tuple("", "Employer", ""),
        std::tuple("where.setAttribute('aria-invalid', true); why.textContent = 'Please give its town.'",
                   "Employer address", "Please give its town.")}) {
    SCOPED_TRACE(refuse);
    open(text::replaceAll(page, "REFUSE", refuse));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    const FieldResult& field = fieldOf(filler.Fields, about);
    // In the second round the expected text is empty and is found in any message, so there the
    // check is that the field was given to him for review.
    EXPECT_TRUE(field.NeedsReview && text::contains(field.Err, said)) << json::write(filler.Fields);
    EXPECT_EQ(list(), "English") << "the next part follows all the same";
    // The refused dialog was closed, so the rest of the form can be reached.
    EXPECT_TRUE(run.Tab.Call<bool>(run.Life, "() => job.hidden").value());
  }
}

TEST_F(Entries, HisLanguagesOneByOne) {
  // "Klingon" isn't among the options of the pages, and "Basic" has no option with the same word.
  run.Applicant.Profile.Languages = {
      {"English", "Fluent"}, {"Welsh", "Basic"}, {"Klingon", "Basic"}, {"Polish", "Native"}};
  const std::string_view fields =
      R"(<label>Language *<select class=name><option value="">Select<option>English<option>French
      <option>Polish<option>Welsh</select></label><label>Speaking level *<select class=level><option value="">Select
      <option>Beginner<option>Intermediate<option>Fluent<option>Native</select></label>)";
  // Written beside the form and saved, in a dialog with a calendar of its own, and as many blocks as there are
  // languages.
  const std::string_view pages[]{
      R"js(<form><label>Email<input type=email></label><section><h3>Languages</h3><ul id=all></ul><div id=box hidden>FIELDS
        <button type=button onclick="save()">Save</button><button type=button onclick="box.hidden = true">Cancel</button></div>
        <button type=button onclick="box.hidden = false">Add language</button></section></form>)js",
      R"js(<form><label>Email<input type=email></label><h3>Languages</h3><ul id=all></ul><button type=button onclick="box.hidden = false">Add language</button></form>
        <div id=box role=dialog hidden><div>FIELDS<button type=button aria-label="Choose date">▾</button></div>
        <footer><button type=button onclick="box.hidden = true">Cancel</button><button type=button onclick="save()">Save</button></footer></div>)js"};
  // Both pages share the script that saves: it takes a language with its level, empties the two
  // lists and hides the box. An entry without one of them isn't taken.
  for (const std::string_view page : pages) {
    open(text::replaceAll(page, "FIELDS", fields) + R"js(<script>
      const jobs = [], told = () => jobs.join(', ');
      const save = () => {
        const [name, level] = box.querySelectorAll('select');
        if (!name.value || !level.value) return;
        jobs.push(name.value + ' ' + level.value);
        all.insertAdjacentHTML('beforeend', `<li>${name.value} <button type=button>Remove</button></li>`);
        name.value = level.value = '';
        box.hidden = true;
      };</script>)js");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    // "Basic" was matched to "Beginner". Klingon can't be chosen, so it is left out, and Polish
    // follows all the same instead of being held up behind it.
    EXPECT_EQ(list(), "English Fluent, Welsh Beginner, Polish Native") << json::write(filler.Fields);
  }
  // On the third page nothing is saved. A press copies the first block, so the number of blocks
  // has to come out right by itself.
  open(text::replaceAll(
      R"js(<form><label>Email<input type=email></label><section><h3>Languages</h3><div id=rows><div class=one>FIELDS</div></div>
      <button type=button onclick="rows.append(rows.firstElementChild.cloneNode(true))">Add another language</button></section></form>
      <script>const told = () => [...document.querySelectorAll('.one')].map(one => [...one.querySelectorAll('select')].map(list => list.value).join(' ')).join(', ');</script>)js",
      "FIELDS", fields));
  // Removes Klingon, the third language, as every block here is expected to hold one that can be
  // chosen.
  run.Applicant.Profile.Languages.erase(run.Applicant.Profile.Languages.begin() + 2);
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "English Fluent, Welsh Beginner, Polish Native") << json::write(filler.Fields);
}

// The button beside the fields takes them, with which the page comes anew.
TEST_F(Entries, HisLanguagesWhereTheirButtonTakesThem) {
  // Three languages need the button three times, the last time without another one to follow.
  run.Applicant.Profile.Languages = {{"English", "Native"}, {"Welsh", "Basic"}, {"Polish", "Fluent"}};
  open("taken_languages.html");
  // The root is a mark on the first form, which a page that comes anew doesn't carry.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => document.forms[0].setAttribute('data-ql-root', 'x')"));
  Filler filler(run, {.Root = R"([data-ql-root="x"])", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The levels are those of the profile this time, and each must have stayed with its own
  // language.
  EXPECT_EQ(list(), "English Native, Welsh Basic, Polish Fluent") << json::write(filler.Fields);
}

TEST_F(Entries, HisCertificatesAsFarAsHeTellsThem) {
  // The three are written differently: with issuer and year in brackets, with neither, and with a
  // year behind a comma. The name, the issuer and the year have to be taken apart from one line of
  // text.
  run.Applicant.Profile.Certs = {"First Aid at Work (Red Cross, 2025)", "Forklift licence", "Food Hygiene, 2024"};
  // The year is required, and save() does nothing without it. The issuer and the date on which it
  // expires are optional.
  open(
      R"js(<form><label>Email<input type=email></label><h3>Licenses &amp; certifications</h3><ul id=all></ul><button type=button onclick="show(true)">Add certification</button></form>
    <div id=box role=dialog hidden><label>Name *<input></label><label>Issuing organization<input></label><label>Year issued *<input></label>
      <label>Expiration date<input></label><label>State<input></label>
      <button type=button onclick="show(false)">Cancel</button><button type=button onclick="save()">Save</button></div><script>
      const fields = box.querySelectorAll('input'), told = () => all.innerText.replace(/\s+/g, ' ');
      const show = on => { box.hidden = !on; for (const field of fields) field.value = ''; };
      const save = () => {
        if (!fields[2].value) return;
        all.insertAdjacentHTML('beforeend', `<li>${[...fields].map(field => field.value).join()};</li>`);
        show(false);
      };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The forklift licence has no year, so it can't be saved and is left out. "State" stays blank:
  // it is asked of the certificate here, and isn't the state he lives in.
  EXPECT_EQ(list(), "First Aid at Work,Red Cross,2025,,; Food Hygiene,,2024,,;") << json::write(filler.Fields);
  // He isn't asked for the missing year either; a certificate is told as far as the profile knows
  // it.
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty());
}

// Neither dialog has a heading, and their buttons say "Save" and nothing else. What is being saved
// follows from the button that opened the dialog, so this has to be remembered until then.
TEST_F(Entries, InDialogsThatSayNotWhatTheySave) {
  // One job and one language, so each dialog is needed once.
  run.Applicant.Profile.Experience.resize(1);
  run.Applicant.Profile.Languages = {{"English", "Fluent"}};
  // The Cancel buttons do nothing on this page, so a dialog that isn't saved would stay open. The
  // last child of each box is its Save button, since no blank stands behind it.
  open(
      R"js(<form><label>Email<input type=email></label><h3>Employment</h3><button type=button onclick="job.hidden = false">Add job</button>
      <h3>Languages</h3><button type=button onclick="tongue.hidden = false">Add language</button></form>
    <div id=job role=dialog hidden><label>Employer *<input></label><label>Job title *<input></label><button>Cancel</button><button>Save</button></div>
    <div id=tongue role=dialog hidden><label>Language *<input></label><label>Level *<input></label><button>Cancel</button><button>Save</button></div><script>
      const all = [], told = () => all.sort().join(', ');
      for (const box of [job, tongue])
        box.lastChild.onclick = () => { all.push(box.querySelector('input').value); box.hidden = true; };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The page sorts the names, so the order in which the two dialogs were used doesn't matter. A
  // dialog saved twice would show its name twice.
  EXPECT_EQ(list(), "English, Globex") << json::write(filler.Fields);
}

}  // namespace
}  // namespace quillon::forms
