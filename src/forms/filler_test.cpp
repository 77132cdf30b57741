/*
 * Opens small web pages in a browser tab, lets the form filler work on them for an invented
 * candidate, and compares what the page then holds with the records that come back. A test first
 * sets up the profile, the permit or the answering service in the shared run and then opens its
 * page. It calls FillForm for a form that needs nothing in between, or drives a Filler through
 * FillStep, LookAgain and GoOn where the page or the profile must change halfway. held() gives the
 * page's side, and a page may define window.held to say itself what it has kept. The records give
 * the other side: value, source, error and whether the user must still look. With a permit in the
 * run the filler acts as in a submit, without one as in a dry run.
 */
#include <thread>

#include "adapters/outcomes.h"
#include "answers/learn.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/combobox_internal.h"
#include "forms/test_forms.h"
#include "tasks/refusal.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Adds nothing to FormTest, so the state that the tests share comes from there. GoogleTest makes a
// new object for each test, so what a test sets in its members ends with it. Rounds of a loop
// inside one test do share it: what one round puts into the run is still there in the next.
struct Fills : FormTest {};

// Two things must be opened here before they can be filled: the entry for a job, which comes with
// a button, and the telephone fields, which stay hidden until the word above them is clicked. The
// block for the present job stands open, but its required end date can only be settled by the tick
// box that disables it.
TEST_F(Fills, EntriesAndPartsThatHaveToBeOpened) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Baker", .Start = "2019-05", .Current = true}};
  open(R"js(<form onsubmit="return false"><label>E-mail* <input name=mail></label>
    <fieldset><legend>Present job</legend><p>Company *<br><input></p><p>End date *<br><input id=end></p>
      <p><input type=checkbox onchange="end.disabled = this.checked"> <span>I still work here</span></p></fieldset>
    <div id=work><h2>Work experience *</h2><p id=list></p><button id=add>Add work experience</button></div>
    <div style="cursor:pointer" onclick="this.nextElementSibling.hidden = false">Contact</div>
    <div hidden><b>Phone *</b> <input name=area maxlength=2> <input name=number></div>
    <button>Send</button></form>
    <script>
      add.onclick = () => {
        add.hidden = true;
        add.insertAdjacentHTML('beforebegin', `<div id=entry><p>Employer *<br><input id=who></p><p>Job title *<br><input id=what></p>
          <p>To *<br><input id=until placeholder="MM/YYYY"></p><p><input type=checkbox id=now> <span>I currently work here</span></p>
          <button id=save>Save</button> <button>Cancel</button></div>`);
        now.onchange = () => { until.disabled = now.checked };
        save.onclick = () => { if (who.value && what.value && now.checked) { list.textContent = who.value + ', ' + what.value; entry.remove(); } };
      };
    </script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // Save does nothing until the employer, the title and the tick for a job that goes on are all
  // there. This text therefore shows that the three were filled in before the button was pressed,
  // and that no end date was needed.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.textContent"), "Globex, Baker");
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty()) << json::write(filler.Fields);
  // The first field takes two characters, so the number is split after its area code: 11 and
  // 987654321. The country code and the hyphen have no place in either.
  EXPECT_EQ(held()["area"] + " " + held()["number"], "11 987654321");
}

// When nothing on a form is marked, the filler must judge by itself which blanks matter. A form
// that marks even one question as required is taken at its word for the others, apart from the
// exceptions tested further down.
TEST_F(Fills, AFormThatMarksNothingWantsWhatItAsks) {
  // Opens the same unmarked form with something more at its end, fills it in and returns the
  // labels of the questions that stay open, in the order of their records. What is added can
  // change how the whole form is read.
  const auto asked = [&](std::string_view rest) {
    open(fmt::format(R"(<form><label>Email <input name=mail></label><label>Shoe size <input></label>
      <fieldset><legend>Which shift suits you best?</legend><label><input type=radio name=a>Early</label>
        <label><input type=radio name=a>Late</label></fieldset>
      <label>Title <select><option></option><option>Mr</option><option>Ms</option></select></label>
      <label>Address line 2 <input></label><label>Anything else? <textarea></textarea></label>
      <label>Website <input></label><label><input type=checkbox>Send me news</label>{}</form>)",
                     rest));
    std::vector<std::string> unfilled;
    // Unfilled is a data member, so the loop's reference to it keeps the whole temporary outcome
    // alive until the loop has ended.
    for (const FieldResult& field : FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled)
      unfilled.push_back(field.Label);
    return unfilled;
  };
  // Two of the blanks count. The title, the second address line, the closing remark, the website
  // and the news box stay blank as well, but forms seldom insist on them, so they aren't reported.
  EXPECT_THAT(asked(""), ElementsAre("Shoe size", "Which shift suits you best?"));
  // A slider has a position even when nobody has moved it, so it is reported in spite of never
  // being blank.
  EXPECT_THAT(asked("<label>Luck <input type=range></label>"),
              ElementsAre("Shoe size", "Which shift suits you best?", "Luck"));
  // One star changes the reading: the shoe size and the shift were open questions before, and now
  // they may stay blank because the form would have marked them.
  EXPECT_THAT(asked("<label>Badge* <input></label>"), ElementsAre("Badge"));
  // A box left blank says no, and hardly any form marks one that may stay so.
  EXPECT_THAT(asked(R"(<label>Badge* <input></label><label><input type=checkbox>I can travel to clients</label>
                <label><input type=checkbox>I have a forklift licence (optional)</label>
                <fieldset><legend>Which days suit you?</legend><label><input type=checkbox>Monday</label>
                <label><input type=checkbox>Friday</label></fieldset>
                <fieldset><legend>Which of these tools have you used?</legend><label><input type=checkbox>Lathe</label>
                <label><input type=checkbox>Kiln</label></fieldset>)"),
              ElementsAre("Badge", "I can travel to clients", "Which days suit you?"));
  // Who has said yes is asked for the rest of that.
  for (const std::string_view has : {"Yes", "No"}) {
    run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = std::string(has)}};
    // The star on the badge would let the last question stay blank, for it has none itself. It is
    // reported after a yes because it asks for the rest of that answer; after a no its condition
    // isn't met.
    EXPECT_THAT(asked(R"(<label>Badge* <input></label><fieldset><legend>Do you have a driver's license?</legend>
                  <label><input type=radio name=d>Yes</label><label><input type=radio name=d>No</label></fieldset>
                  <label>If yes, since when? <input></label>)"),
                has == "Yes" ? std::vector<std::string>({"Badge", "If yes, since when?"})
                             : std::vector<std::string>({"Badge"}));
  }
  // Blank it would deny what he has, whether its words are understood or not.
  run.Applicant.Profile.Skills = std::vector<std::string>{"Excel"};
  open(
      R"(<form><label>Badge* <input></label><fieldset><legend>Märk det som passar in</legend><label><input type=checkbox>Microsoft Excel</label>
    <label><input type=checkbox>Kiln</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  const FieldResult& list = fieldOf(outcome.Fields, "Märk det som passar in");
  // Either result is right: the list is filled in, or it is reported as something he must answer.
  // A blank that passes as optional would say that he can't use a program which his profile names.
  EXPECT_TRUE(list.Required || !text::isBlank(list.Value)) << json::write(list);
  // What may stay blank is marked on a question that only an answer brings.
  EXPECT_THAT(asked(R"js(<script>document.querySelector('[name=mail]').onchange = event => {
                event.target.onchange = null;
                event.target.closest('form').insertAdjacentHTML('beforeend', '<label>Hat (optional) <input></label>');
              }</script>)js"),
              testing::Contains("Shoe size"));
}

// One can scroll no further, and yet the page asks for it.
TEST_F(Fills, TheLastFieldBehindWhatStaysAtTheEdgeOfTheWindow) {
  for (const std::string_view bar : {"We use cookies. <button type=button>Accept all cookies</button>", "Need help?"}) {
    // The form is higher than the window and the bar is fixed to its lower edge, so the last field
    // lies behind the bar even when the page is scrolled to its end. The first bar has a button
    // that could send it away, the second has none.
    open(
        fmt::format("<form><div style='height:150vh'><label>First name <input name=first></label></div>"
                    "<label>Email <input name=mail></label></form><div "
                    "style='position:fixed;inset:auto 0 0 0;padding:60px;background:#fff'><div>{}</div></div>",
                    bar));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(held()["mail"], run.Applicant.Profile.Basics.Email) << bar;
  }
}

// The older job stands first here. The tests that use this list expect the present one first on
// the page, so they also show that the order of the page isn't simply the order of the profile.
const List<profile::Experience> twoJobs = std::vector<profile::Experience>{
    {.Company = "Initech", .Title = "Cook", .Location = "Santos, SP", .Start = "2015-01", .End = "2019-04"},
    {.Company = "Globex", .Title = "Baker", .Location = "Campinas, SP", .Start = "2019-05", .Current = true}};

// The form has three numbered blocks for two jobs. The present job belongs in the first block, the
// one before it in the second, and the third must stay empty instead of repeating a job. The
// headings decide whose data a field gets, as the same words also occur outside of the blocks.
TEST_F(Fills, EachJobOnceInTheBlocksOfAPaperForm) {
  run.Applicant.Profile.Experience = twoJobs;
  open(
      R"js(<form><h2>Personal information</h2><label>City <input name=home></label><h2>Employment history</h2><div id=rows></div>
    <h2>References</h2><label>Employer <input name=other></label></form>
    <script>rows.innerHTML = [1, 2, 3].map(i => `<table><tr><td>Employer ${i}<td><input name=who${i}><td>Phone<td><input name=phone${i}>
      <tr><td>Title<td><input name=what${i}><td>City, State<td><input name=where${i}><tr><td>From<td><input name=from${i}></table>`).join('')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  auto form = held();
  const auto row = [&](const std::string& i) {
    return fmt::format("{}, {}, {}, {}", form["who" + i], form["what" + i], form["where" + i], form["from" + i]);
  };
  // The fields for the start give no format, so the month is written as it stands in the profile.
  EXPECT_EQ(row("1"), "Globex, Baker, Campinas, SP, 2019-05");
  EXPECT_EQ(row("2"), "Initech, Cook, Santos, SP, 2015-01");
  EXPECT_EQ(row("3"), ", , , ");
  // Joins four fields that must all be blank. The telephone beside an employer is the company's
  // and not the candidate's, and the employer below "References" is that of somebody else.
  EXPECT_EQ(form["phone1"] + form["phone2"] + form["phone3"] + form["other"], "") << "his own";
  // "City" under the personal information gets his home, while "City, State" in a block gets the
  // place of that job.
  EXPECT_EQ(form["home"], "São Paulo");
}

// The page has read his résumé: it took a title for the company, and left the older job out.
TEST_F(Fills, EachJobOnceWhereTheyAreSavedOneByOne) {
  run.Applicant.Profile.Experience = twoJobs;
  // The page starts with one entry whose company and title are swapped. Its button appends an
  // empty entry and opens it at once, and Save keeps an entry only when both fields have text.
  // window.held joins company and title, so that a swapped pair can be told from a right one.
  open(R"js(<form onsubmit="return false"><label>E-mail* <input name=mail></label>
    <section><h2>Work experience</h2><div id=list></div></section><button>Send</button></form>
    <script>
      const jobs = [{who: 'Baker', what: 'Globex'}];
      window.held = () => Object.fromEntries(jobs.map((job, i) => [String(i), job.who + ', ' + job.what]));
      const draw = (open = -1) => {
        list.innerHTML = jobs.map((job, i) => i === open
          ? `<div><p>Company *<br><input id=who value="${job.who}"></p><p>Position *<br><input id=what value="${job.what}"></p><p>From<br><input></p>
             <button onclick="save(${i})">Save</button> <button onclick="draw()">Cancel</button></div>`
          : `<p>${job.what} at ${job.who} <a href="#" onclick="draw(${i}); return false">Edit</a></p>`).join('') +
          '<button onclick="jobs.push({who: \'\', what: \'\'}); draw(jobs.length - 1)">+ Add another</button>';
      };
      const save = i => { if (who.value && what.value) { jobs[i] = {who: who.value, what: what.value}; draw(); } };
      draw();
    </script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  using Jobs = std::map<std::string, std::string>;
  // Entry 0 was corrected where it stood and the older job was added behind it. A filler that
  // didn't recognise the swapped entry as the present job would leave three entries here.
  EXPECT_EQ(held(), (Jobs{{"0", "Globex, Baker"}, {"1", "Initech, Cook"}})) << json::write(filler.Fields);
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty());
}

// The fields of a school come up outside of the form element and go away again when they are
// saved. The filler has to follow them there, save, press the button once more for the second
// school and then return to the form.
TEST_F(Fills, EachSchoolInADialogBesideTheForm) {
  run.Applicant.Profile.Education = {{.School = "USP", .Degree = "Master", .End = "2016-12"},
                                     {.School = "UFPE", .Degree = "Bacharelado", .End = "2011-12"}};
  // This answer names no school, so it belongs to the latest one. The expected text below has
  // "With merit" behind the first school and nothing behind the second.
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Honours"), .Question = "Honours", .Text = "With merit"}};
  open(R"js(<form><label>E-mail* <input name=mail></label></form><p id=list></p><button id=add>+ Add education</button>
    <script>
      const names = [];
      add.onclick = () => {
        add.insertAdjacentHTML('afterend', `<div id=box><label>School *<input id=who></label> <label>Honours<input id=honours></label> <label>Level<input id=what></label>
          <button id=save>Save</button></div>`);
        save.onclick = () => { if (who.value) { names.push([who, what, honours].map(field => field.value).filter(Boolean).join(', ')); list.textContent = names.join('; '); box.remove() } };
      };
    </script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.textContent"),
            "USP, Master, With merit; UFPE, Bacharelado");
  // While an entry is written, the filler may have to look for its fields in another element than
  // the form. Once the entry is saved that element has gone, so the root must name the form again
  // or later looks would find nothing.
  EXPECT_EQ(filler.Spec.Root, "form");
}

// The button adds a row that asks for nothing the filler can tell from the profile. The page
// therefore never shows the school, which looks just like a school that hasn't been entered yet.
// Without a stop the button would be pressed again and again; one row is the most that may appear.
TEST_F(Fills, NoEntryAgainThatShowsNothingOfHim) {
  run.Applicant.Profile.Education = {{.School = "USP", .Degree = "Bacharelado", .End = "2011-12"}};
  open(R"js(<form><h2>Education</h2><div id=rows></div><button type=button id=add>Add education</button></form>
    <script>add.onclick = () => rows.insertAdjacentHTML('beforeend', '<p><label>Colour of its gate <input></label></p>')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => rows.children.length"), 1);
}

// Nobody can say more to it than to leave it off.
TEST_F(Fills, ASwitchWhoseAnswerIsNo) {
  const std::string question = "Do you own a boat?";
  // Answers the question with the given text, opens the page anew so that the switch starts in its
  // off position, and returns how many questions are left open.
  const auto unfilled = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey(question), .Question = question, .Text = std::string(answer)}};
    // The switch is a plain element without any input. Its state stands in aria-checked alone, and
    // a click turns it over, so one click too many would reverse the answer.
    open(fmt::format(R"js(<form><label>Email<input type=email></label><div><div>{} *</div><div id=boat role=switch
      aria-checked=false tabindex=0 onclick="this.ariaChecked = String(this.ariaChecked !== 'true')" style="display:
      inline-block; width: 44px; height: 22px; border-radius: 11px; background: #bbb"></div> <span>No</span></div></form>)js",
                     question));
    return FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size();
  };
  const auto isOn = [&] { return run.Tab.Call<std::string>(run.Life, "() => boat.ariaChecked").value_or(""); };
  // A no is already what the switch shows. It must be left alone and still count as answered,
  // although nothing on the page has changed.
  EXPECT_EQ(unfilled("No"), 0u);
  EXPECT_EQ(isOn(), "false");
  EXPECT_EQ(unfilled("Yes"), 0u);
  EXPECT_EQ(isOn(), "true");
  // The switch looks the same as for a no, but an empty answer isn't one. The starred question is
  // therefore reported instead of being taken as settled by the position that the page gave it.
  EXPECT_EQ(unfilled(""), 1u) << "he hasn't said so";
}

// Who has said that he has one is asked which, also where the list may stay blank.
TEST_F(Fills, NoBlankInPlaceOfAYesWhereTheKindIsAskedFor) {
  const auto unfilled = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {
        {.Key = "drivers_license", .Question = "Do you have a driving licence?", .Text = std::string(answer)}};
    // The options are kinds of licence, and none of them says yes or no. The star stands on the
    // email alone, so by the marks of the form the list could stay as it is.
    open(
        R"(<form><label>Email *<input type=email></label><label>Driving licence <select><option value="">Not stated<option>B<option>BE
      <option>C1</select></label></form>)");
    return FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size();
  };
  // A yes fits none of B, BE and C1, and leaving "Not stated" would hide what he has said, so he
  // is asked for the kind. After a no, or when nothing is known, the blank says nothing wrong and
  // isn't reported.
  EXPECT_EQ(unfilled("Yes"), 1u);
  EXPECT_EQ(unfilled("No"), 0u);
  EXPECT_EQ(unfilled(""), 0u);
}

// Gathers answers that have to be cut up for the page: a postal code in two fields, a telephone
// number in two and a date in three lists. The page also has a list that stays disabled and a
// field that believes only its own key events.
TEST_F(Fills, AnswersInPartsAndWhatWaitsForThem) {
  // Adds an answer of his own under the key that is made from the wording of the question, which
  // is how a later question in the same words finds it.
  const auto say = [&](std::string question, std::string text) {
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  };
  say("Postal code", "2050-318");
  say("Neighbourhood", "Centro");
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  say("When does your first aid certificate run out?", "14 May 2031");
  // The lengths of four and three characters tell how to cut the postal code. The city field
  // restores on leaving what it heard from keyup, so text that is set without keys is lost. Each
  // date list is followed by an input far outside of the page, which must not be taken for a
  // question.
  open(R"js(<form><div>Postal code * <input maxlength=4> - <input maxlength=3 title="Postal code (last 3 digits)"></div>
    <div><label>Celular *</label> <input name=area placeholder="Área" aria-label="Código de área"> <input name=phone aria-label=Celular></div>
    <p><label for=near>Neighbourhood *</label> <select id=near disabled><option></option></select></p>
    <p><label>City <input name=city onkeyup="this.heard = this.value" onblur="this.value = this.heard || ''"></label></p>
    <div><p>When does your first aid certificate run out? *</p><p id=day></p></div></form><script>
      const list = (name, from, to) => `<select name=${name}><option></option>` +
        Array.from({length: to - from + 1}, (_, i) => `<option>${from + i}</option>`).join('') +
        '</select><span style="position:absolute;left:-9999px"><input></span>'; // the search of a list that is drawn for it
      day.innerHTML = list('d', 1, 31) + list('m', 1, 12) + list('y', 2026, 2040);
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  std::string told;
  for (const FieldResult& field : outcome.Fields) told += field.Label + " " + field.Value + "; ";
  // "2050-318" gives one record for 2050 and one for 318, without the hyphen. The list of
  // neighbourhoods is disabled and has no options, yet its record names the answer, so the user
  // sees what belongs there.
  EXPECT_THAT(told, testing::AllOf(testing::HasSubstr("Postal code 2050; Postal code 318;"),
                                   testing::HasSubstr("Neighbourhood Centro;")));
  EXPECT_EQ(held()["city"], "São Paulo") << "pages that listen to the keys";
  // "+54 9 341 555-2748" loses the country code and the 9 behind it. The area 341 goes into the
  // first field and the remaining digits into the second.
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
  // "14 May 2031" is spread over the three lists by the numbers that they offer: 1 to 31 for the
  // day, 1 to 12 for the month and years for the last one.
  EXPECT_EQ(held()["d"] + "." + held()["m"] + "." + held()["y"], "14.5.2031") << told;
}

TEST_F(Fills, AConsentAfterTheTermsThatItOpensAndLinksTo) {
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  // The link in the second box leads to this page. The reply is set before the form is opened, so
  // the terms can be read whenever the filler follows the link.
  world->Server->prescribe("/terms",
                           standins::Reply::html("<h1>Terms</h1><ol><li>You owe us a fee.</li><li>Always.</li></ol>"));
  // The first box can't be ticked directly: its handler returns false, which cancels the click,
  // and opens a panel instead. The button there is disabled until the text has been scrolled. The
  // second box is an ordinary one whose terms stand behind a link.
  open(
      R"js(<form><label><input type=checkbox id=box onclick="terms.style.display = 'block'; return false"> I have read the privacy
    policy and agree that my data is processed for this application</label>
    <label><input type=checkbox> I accept the <a href="http://employer.test/terms">Representation Terms</a> *</label></form>
    <div id=terms style="display:none;position:fixed;inset:0;background:#fff"><div id=text style="height:50px;overflow:auto"
      onscroll="yes.disabled = false"><p style="height:300px">Long</p></div>
      <button id=yes disabled onclick="box.checked = true; terms.style.display = 'none'">I agree</button></div>)js");
  Filler filler(run, {.ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "() => box.checked"));
  ASSERT_EQ(filler.Unfilled().size(), 1u);
  // That consent doesn't cover the second box. It stays open, and its statement carries the text
  // of the linked page, so that he decides with the terms before him and not just their title.
  EXPECT_THAT(filler.Unfilled()[0].Statement, testing::HasSubstr("You owe us a fee. Always."));
}

// There is no box to tick at all, only a link that opens a dialog. Accept is the one button that
// leaves the mark on the page; Cancel closes the dialog too, so the closing alone proves nothing.
TEST_F(Fills, AConsentThatIsOnlyALinkToItsTerms) {
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  open(R"js(<form><label>Last name * <input></label><p><b>Terms of Use *</b>
      <a href="javascript:void 0" onclick="terms.showModal()">Read and accept the data privacy statement.</a> <i id=state></i></p></form>
    <dialog id=terms><p>We keep your data for six months.</p><button onclick="state.textContent = '✓'; terms.close()">Accept</button>
      <button onclick="terms.close()">Cancel</button></dialog>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => state.textContent"), "✓") << json::write(outcome.Fields);
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
}

TEST_F(Fills, TermsThatOnlyADialogShowsHeReadsFirst) {
  run.Applicant.Job.Company = "Acme";
  // Opens the page in its first state. The test needs it twice, because agreeing changes the
  // button's text and the second run must meet the same question as the first.
  const auto show = [&] {
    open(
        R"js(<form><label>Efternavn * <input></label><div><button type=button id=consent>Læs og giv samtykke *</button></div></form>
      <script>consent.onclick = () => {
        document.body.insertAdjacentHTML('beforeend', '<div id=terms style="position:fixed;inset:0;background:#fff">' +
          '<p>You owe us a fee.</p><button id=yes>Jeg giver samtykke</button> <button id=no>Luk</button></div>');
        yes.onclick = () => { consent.textContent = '✓'; terms.remove(); };
        no.onclick = () => terms.remove();
      };</script>)js");
  };
  show();
  // The first run knows of no consent. It has to open the dialog to learn what is asked, take the
  // text into the record and leave by the button that doesn't agree.
  const Outcome asked = FillForm(run, {.Root = "form", .ByLooks = true});
  ASSERT_EQ(asked.Unfilled.size(), 1u) << json::write(asked.Fields);
  EXPECT_THAT(asked.Unfilled[0].Statement, testing::HasSubstr("You owe us a fee."));
  // A dialog left standing would cover the rest of the form, so it must have been closed again
  // after it was read.
  EXPECT_FALSE(*run.Tab.Call<bool>(run.Life, "() => !!document.getElementById('terms')"));

  const auto& terms = asked.Unfilled[0];
  // Plays the user who answers yes to this record. The company, statement and options go along
  // with the answer, so the consent is tied to the text that he has seen and not merely to the
  // words on the button.
  run.Applicant.Profile = answers::Learn(run.Applicant.Profile, {{.Label = terms.Label,
                                                                  .FieldType = terms.FieldType,
                                                                  .Intent = terms.Intent,
                                                                  .Value = "Yes",
                                                                  .Company = terms.Company,
                                                                  .Statement = terms.Statement,
                                                                  .Options = terms.Options}})
                              .Profile;
  show();
  const Outcome agreed = FillForm(run, {.Root = "form", .ByLooks = true});
  // The same page now gets the consent, because the dialog shows the terms that were learned with
  // the answer. The mark is written by the handler of the agreeing button.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => consent.textContent"), "✓") << json::write(agreed.Fields);
  EXPECT_THAT(agreed.Unfilled, IsEmpty());
}

TEST_F(Fills, APaperWhoseKindADialogAsksFor) {
  // The page empties its file field as soon as a file arrives, then asks in a modal dialog what
  // kind of document it is. OK stays disabled until a kind is chosen, and the rest of the form
  // can't be reached while the dialog is open.
  open(R"js(<form><p>Documents *</p><div><p id=papers></p><input type=file id=file hidden>
      <button type=button id=choose>Add document</button></div><label>E-mail <input name=mail></label></form>
    <dialog id=ask><select id=kind><option value="">Select<option>Cover letter<option>Resume</select>
      <button id=ok disabled>OK</button><button>Cancel</button></dialog>
    <script>
      choose.onclick = () => file.click();
      kind.onchange = () => { ok.disabled = false; };
      file.onchange = () => {
        const {name} = file.files[0];
        file.value = '';
        ask.showModal();
        ok.onclick = () => { papers.textContent = name + ' ' + kind.value; ask.close(); };
      };
    </script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The first real option is the cover letter, so this text shows that the kind was chosen for the
  // file and not by its place in the list.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => papers.textContent"), "resume.pdf Resume")
      << json::write(filler.Fields);
  EXPECT_EQ(held()["mail"], "ana@example.com");
}

// Runs one large stored page from beginning to end, with every source of answers at once: the
// profile, his own earlier answers, the answering service and two files. The other tests look at
// single peculiarities; this one shows that they work together on a single form.
TEST_F(Fills, AWholeApplication) {
  run.Clock = &Clock::system();
  run.Pace = {1ms, 2ms, 1ms, 2ms};
  run.Applicant.CoverLetterPath = world->File("letter.pdf");
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Question = "CPF", .Text = "12345678909"},
                                   {.Key = "recruitment_data_consent", .Text = "Yes"},
                                   {.Key = "over_18", .Text = "Yes"},
                                   {.Key = "date_of_birth", .Text = "1990-02-01"}};
  run.Applicant.Profile.Answers.push_back({.Key = "q_1", .Question = "School", .Text = "Universidade de São Paulo"});
  // These questions aren't answered by the profile, so they go to the service. The keys are the
  // questions as the page words them.
  answerer->Answers = {{"Which frameworks have you used?", "React, Vue"},
                       {"Which of these languages do you use at work?", "C++; Rust"},
                       {"Can you work from our Berlin office on Mondays?", "No"},
                       {"Earliest date you could start", "March 1, 2027"},
                       {"Why do you want to work here?", "Because of the compilers."}};
  open("application.html");
  // The selectors describe parts that can't be found as ordinary controls. ChoiceButtons names the
  // buttons that stand for yes and no. In the pair for Autocomplete the first selector is the
  // field to type in, and the second is what the page offers for it.
  Filler filler(run, {.Root = "#application-form",
                      .ChoiceButtons = "[class*='_yesno_']",
                      .Autocomplete = {{".location-input", ".dropdown-location"}}});
  const auto done = filler.FillStep();
  ASSERT_TRUE(done) << done.error().text();

  // Several answers must change their writing on the way to the page. The plain digits of the cpf
  // get their dots and hyphen, 1990-02-01 becomes 01/02/1990 with the day first, and "March 1,
  // 2027" becomes 2027-03-01. The comparison takes the whole map, so a field that was filled in by
  // mistake fails it too.
  const std::map<std::string, std::string> wanted = {
      {"first_name", "Ana Maria"},
      {"last_name", "Souza"},
      {"email", "ana@example.com"},
      {"phone", "11 98765-4321"},
      {"location", "São Paulo, State of São Paulo, Brazil"},
      {"selectedLocation", "São Paulo, State of São Paulo, Brazil"},
      {"cpf", "123.456.789-09"},
      {"born", "01/02/1990"},
      {"visa", "No"},
      {"school", "Universidade de São Paulo"},
      {"source", "Company website"},
      {"frameworks", "React + Vue"},
      {"languages", "1 + 2"},
      {"adult", "y"},
      {"berlin", "No"},
      {"start", "2027-03-01"},
      {"why", "Because of the compilers."},
      {"privacy", "on"},
  };
  EXPECT_EQ(held(), wanted);
  EXPECT_THAT(*run.Tab.Call<std::vector<std::string>>(run.Life, "() => uploads"),
              ElementsAre("resume.pdf", "letter.pdf"));
  // The flag beside the telephone field shows which country its number is read for. The number was
  // typed without a country code, so the wrong flag would make it another number.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.querySelector('.iti__flag').className"),
            "iti__flag iti__br");
  for (const FieldResult& field : filler.Fields) EXPECT_EQ(field.Err, "") << field.Label;
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
}

// ---- pages that don't hold still ----

TEST_F(Fills, AFieldThatIsDrawnAnewWhileOneTypes) {
  run.Pace = {1ms, 1ms, 0s, 0s};
  // After the second letter the page replaces the field by an empty one, once. The remaining keys
  // would go to an element that is no longer there, so the filler has to find the new field and
  // begin the name again.
  open(
      R"(<form><div id=box><label>First name<input name=first></label></div><label>Last name<input name=last></label></form><script>
    box.oninput = event => {
      if (event.target.value.length !== 2 || window.drawn) return;
      window.drawn = true;
      box.innerHTML = '<label>First name<input name=first></label>';
    };</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["first"], "Ana Maria");
  EXPECT_EQ(held()["last"], "Souza");
  ASSERT_EQ(outcome.Fields.size(), 2u) << "one record for each question";
  EXPECT_EQ(outcome.Fields[0].Value, "Ana Maria");
  EXPECT_EQ(outcome.Fields[0].Err, "");
}

// What a bare "Nome" or "Name" means depends on the fields beside it. With a field for the last
// name it is the first name, with one for the first name it is the last name, and alone it is the
// whole name. FillerState::describe makes that choice when exactly one of FirstNameApart and
// LastNameApart is set.
TEST_F(Fills, TheNameThatAnotherFieldLeaves) {
  open("<form><label>Nome <input name=first></label><label>Sobrenome <input name=last></label></form>");
  Filler both(run, {});
  ASSERT_TRUE(both.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"last", "Souza"}}));
  // "Vorname" is the field of its own here, so "Name" turns into the last name. The question about
  // a name at birth is a trap: it isn't another field for the last name, or both flags would be
  // set and "Name" would get the full name.
  open(
      "<form><label>Vorname <input name=first></label><label>Name * <input name=last></label><label>ggf. Geburtsname "
      "<input></label></form>");
  Filler german(run, {});
  ASSERT_TRUE(german.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"last", "Souza"}}));
  // Neither part has a field of its own now. The two flags are equal, the rule doesn't apply, and
  // the question keeps its meaning of the full name.
  open("<form><label>Nome <input name=all></label></form>");
  Filler alone(run, {});
  ASSERT_TRUE(alone.FillStep());
  EXPECT_EQ(held()["all"], "Ana Maria Souza");
}

TEST_F(Fills, TheFirstNameBesideTheMiddleOne) {
  run.Applicant.Profile.Basics = {
      .Name = "Anjali Mariam Kurian", .Email = "anjali.kurian@example.com", .Location = "Cork, Ireland"};
  const std::string first = "<form><label>First name<input name=first></label>",
                    last = "<label>Last name<input name=last></label></form>";
  // Three given words are shared out over three fields. The page without the middle one comes
  // next, where the second word has to join the first, or it would be missing from the
  // application.
  open(first + "<label>Middle name<input name=middle></label>" + last);
  Filler apart(run, {});
  ASSERT_TRUE(apart.FillStep());
  EXPECT_EQ(held(),
            (std::map<std::string, std::string>{{"first", "Anjali"}, {"middle", "Mariam"}, {"last", "Kurian"}}));
  open(first + last);
  Filler together(run, {});
  ASSERT_TRUE(together.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Anjali Mariam"}, {"last", "Kurian"}}));
}

TEST_F(Fills, ABoxThatSaysThatHeHasNone) {
  // The stored answer isn't a number but the sentence that he has none. Typed into the field it
  // would be nonsense; it belongs to the box that says the same.
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Question = "CPF", .Text = "Não tenho CPF"}};
  open(R"(<form><p>* required</p><label>Nome completo *<input name=name required></label>
    <label>CPF *<input name=cpf required></label>
    <label><input type=checkbox name=none> Não tenho CPF</label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The field is required and blank, and still nothing is open: the ticked box has answered for
  // it.
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  EXPECT_EQ(held()["cpf"], "");
  EXPECT_EQ(fieldOf(outcome.Fields, "Não tenho CPF").Value, "Não tenho CPF");
}

TEST_F(Fills, WhatThePageLostOnce) {
  // The first name is lost once, when the email changes, because that handler removes itself. The
  // last name is lost after each change, a moment later, so no number of attempts can make it
  // stay.
  open(R"(<form><label>First name<input name=first></label><label>Email<input name=email></label>
    <label>Last name<input name=last></label></form><script>
    const [first, email, last] = document.forms[0];
    email.onchange = () => { first.value = ''; email.onchange = null; };
    last.onchange = () => setTimeout(() => { last.value = ''; });</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["first"], "Ana Maria");
  const FieldResult& last = fieldOf(outcome.Fields, "Last name");
  EXPECT_EQ(last.Source, "skipped") << "a page that keeps nothing is no success";
  EXPECT_EQ(last.Err, "value did not stick (page shows \"\")");
  EXPECT_TRUE(last.NeedsReview);
}

// Each list sends for the form anew, which comes back without what was written or ticked.
TEST_F(Fills, WhatIsLostWithEachReload) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "District", .Text = "Faro"},
                                   {.Key = "q_2", .Question = "Council", .Text = "Lagos"}};
  // Each choice rebuilds the form from what is kept in chosen, which holds the lists and not the
  // first name. The second list exists only after the first has an answer. Elements found before a
  // choice are gone after it.
  open(R"js(<form></form><script>
    const form = document.forms[0], chosen = {};
    const list = (name, options) => `<label>${name} *<select name=${name}><option value="">Choose</option>` +
      options.map(one => `<option ${chosen[name] === one ? 'selected' : ''}>${one}</option>`).join('') + '</select></label>';
    const draw = () => {
      form.innerHTML = '<label>First name <input name=first></label>' + list('District', ['Beja', 'Faro']) +
        (chosen.District ? list('Council', ['Lagos', 'Silves']) : '');
      for (const one of form.querySelectorAll('select')) one.onchange = () => { chosen[one.name] = one.value; draw(); };
    };
    draw();</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The first name was typed before the lists and lost with each redraw, so it had to be typed
  // again after the last one. The result must also count as clean work: losses that were made good
  // need no review.
  EXPECT_EQ(held(),
            (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"District", "Faro"}, {"Council", "Lagos"}}));
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

TEST_F(Fills, QuestionsThatAppearWithAnAnswer) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "State", .Text = "Bahia"},
                                   {.Key = "q_2", .Question = "City of birth", .Text = "Salvador"}};
  // The list stands first on the page but has no options until the first name has changed. The
  // filler must come back to it, and its answer then brings up a question that didn't exist
  // before.
  open(
      R"(<form><label>State<select name=state></select></label><label>First name<input name=first></label><p id=more></p></form><script>
    const [state, first] = document.forms[0];
    first.onchange = () => state.innerHTML = '<option value="">Select<option value=1>Acre<option value=2>Bahia';
    state.onchange = () => more.innerHTML = '<label>City of birth<input name=city></label>';</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"state", "2"}, {"first", "Ana Maria"}, {"city", "Salvador"}}));
  // The list was looked at more than once, but it has one record. The others are the first name
  // and the question that came last.
  EXPECT_EQ(outcome.Fields.size(), 3u);
}

TEST_F(Fills, EachJobInTheSameDialogAndNoEndOfOneThatGoesOn) {
  run.Applicant.Profile.Experience = twoJobs;
  // One dialog serves for all jobs: saving hides it and resets its form. The tick from the first
  // job is therefore gone when the second is written, and the end date is enabled again. The line
  // in the list shows employer and end date for each.
  open(
      R"js(<main><h2>Work experience</h2><p id=list></p><button onclick="box.hidden = false">Add employer</button></main>
    <div role=dialog id=box hidden><form onsubmit="add(); return false">
      <label>Employer * <input id=who></label><label>Job title * <input></label><label>To * <input id=end></label>
      <label><input type=checkbox onchange="end.disabled = checked">I currently work here</label>
      <button type=button>Cancel</button> <button>Save employer</button></form></div><script>function add() {
        list.textContent += `${who.value} ${end.value}; `;
        document.forms[0].reset();
        end.disabled = !(box.hidden = true);
      }</script>)js");
  Filler filler(run, {.ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The present job comes first, with nothing after its name, because the tick disabled the end
  // date. The second job has its last month. A tick that was set there too would have left that
  // blank.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.textContent"), "Globex ; Initech 2019-04; ")
      << json::write(filler.Fields);
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
}

TEST_F(Fills, OnlyTheFieldItselfWhenTheUserLooksAround) {
  run.Pace = {5ms, 6ms, 0s, 0s};
  // As soon as two letters stand in the first field, the page moves the focus to the second. Keys
  // that simply go to whatever has the focus would spill the rest of the name into the nickname.
  open(R"(<form><label>First name<input name=first></label><label>Nickname<input name=nick></label></form><script>
    const [first, nick] = document.forms[0];
    first.oninput = () => { if (first.value === 'An') nick.focus(); };</script>)");
  (void)FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"nick", ""}}));
}

TEST_F(Fills, InADialogThatEscapeCloses) {
  // Nothing answers the question about the team, so its list is opened and has to be closed again.
  // Escape would remove the whole dialog, with the first name in it, while pressing the mouse
  // elsewhere closes the list alone.
  open(
      R"(<div role=dialog id=box><form><label>Team<input role=combobox name=team></label><label>First name<input name=first></label>
    </form></div><ul id=list hidden><li role=option>Sales<li role=option>Design</ul><script>
    const field = document.forms[0].team;
    field.onmousedown = () => { list.hidden = false };
    document.addEventListener('mousedown', event => { if (event.target !== field) list.hidden = true });
    document.addEventListener('keydown', event => { if (event.key === 'Escape') box.remove() });</script>)");
  (void)FillForm(run, {});
  EXPECT_EQ(held()["first"], "Ana Maria");
}

TEST_F(Fills, WhatThePageHadChosenStandsInTheRecord) {
  // Has three kinds of preset: a choice between real options, a ticked offer and a prompt that is
  // marked as selected. The prompt has the value 0, so an empty value can't be the sign by which
  // it is known.
  open(R"(<form><label>Newsletter language<select name=lang><option>German<option selected>French</select></label>
    <label><input type=checkbox name=news checked>Send me the newsletter</label>
    <label>Shirt size<select name=size><option value=0 selected>Please choose<option>M</select></label></form>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(fieldOf(outcome.Fields, "Newsletter language").Value, "French");
  // "site" says that the choice is the page's own and not his, which a later review needs to know.
  // It is recorded because it will be sent like any answer.
  EXPECT_EQ(fieldOf(outcome.Fields, "Newsletter language").Source, "site");
  EXPECT_EQ(fieldOf(outcome.Fields, "Shirt size").Value, "") << "a prompt is no answer, even with a value";
  EXPECT_FALSE(held().contains("news")) << "nobody asked for offers";
}

// "Apply for this job" leads to the form for the branch that the posting is about.
TEST_F(Fills, WhatTheLinkToTheFormHasChosenStays) {
  // The address names three choices, and each list shows one. The branch agrees with its
  // parameter. The shift doesn't: the address says Day and the list shows Night. The licence
  // agrees again, but it is a statement about the candidate.
  open(
      R"(<script>history.replaceState(null, '', '?branch=Short+North&shift=Day&licence=Yes')</script>
    <form><label>Name * <input name=n></label><label>Branch * <select name=b><option value="">Pick one<option>Clintonville
    <option selected>Short North</select></label><label>Shift * <select name=s><option>Day<option selected>Night</select></label>
    <label>Do you hold a licence as a gardener? * <select name=l><option selected>Yes<option>No</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Branch").Value, "Short North") << json::write(outcome.Fields);
  EXPECT_FALSE(fieldOf(outcome.Fields, "Branch").NeedsReview);
  // A link can say which branch the posting is for, but it can't answer for him. Both of these
  // stay without a value, the shift because the page shows something else than the link chose, the
  // licence because only he knows.
  for (const char* const own : {"Shift", "Do you hold a licence as a gardener?"})
    EXPECT_TRUE(fieldOf(outcome.Fields, own).Value.empty()) << own;
}

TEST_F(Fills, NoChoiceThatThePageHasMadeForHim) {
  // Both groups come with one option already set. Day would state a wish that he never expressed,
  // whereas the other one declines to tell anything.
  open(
      R"(<form><label>Name * <input name=n></label><fieldset><legend>Which shift would you prefer?</legend><label><input type=radio
    name=s checked>Day</label><label><input type=radio name=s>Night</label></fieldset><fieldset><legend>Which group are you in?</legend>
    <label><input type=radio name=g>A</label><label><input type=radio name=g checked>I prefer not to say</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Which shift would you prefer?").Value, "") << json::write(outcome.Fields);
  // The preset isn't taken over and the question counts as required, so it is put to him and
  // doesn't slip through with the answer of the page.
  EXPECT_TRUE(fieldOf(outcome.Fields, "Which shift would you prefer?").Required);
  EXPECT_EQ(fieldOf(outcome.Fields, "Which group are you in?").Value, "I prefer not to say");
}

TEST_F(Fills, WhatElseIsSentToHimOnlyHeDecides) {
  open(R"(<form><label><input type=checkbox name=chat value=yes>WhatsApp Opt-in</label>
    <label><input type=checkbox name=nights value=yes>I can work at night</label></form>)");
  // The service would say yes to both. The offer of messages must stay blank in spite of that, so
  // the test shows that the restraint lies in the filler and doesn't depend on a careful service.
  answerer->Answers = {{"WhatsApp Opt-in", "Yes"}, {"I can work at night", "Yes"}};
  const Outcome outcome = FillForm(run, {});
  EXPECT_THAT(held(), ElementsAre(Pair("nights", "yes")));
  // The blank box is a valid no to the offer and not an open question.
  EXPECT_FALSE(fieldOf(outcome.Fields, "WhatsApp Opt-in").NeedsReview);
}

// The labels are exactly those of his own data; only the heading says that somebody else is meant.
// The fields must stay blank, and the service must not be asked either, since it could only invent
// another person's details.
TEST_F(Fills, NothingOfTheCandidateForSomebodyElse) {
  open(R"(<form><h2>Reference</h2><label>Name<input name=name></label><label>Phone<input name=phone></label>
    <label>E-mail<input name=email type=email></label></form>)");
  (void)FillForm(run, {});
  for (const auto& [name, value] : held()) EXPECT_EQ(value, "") << name;
  EXPECT_THAT(answerer->Asked, IsEmpty());
}

// Here no heading separates the two people. The column "Relationship" tells that the row of the
// table is about another person, so its name and telephone stay blank, while the name above the
// table is his.
TEST_F(Fills, NothingOfTheCandidateBesideARelationship) {
  open(
      "<form><label>Name <input name=his></label><table><tr><th>Name<th>Relationship<th>Phone"
      "<tr><td><input name=name><td><input name=relation><td><input name=phone></table></form>");
  Filler filler(run, {});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{
                        {"his", "Ana Maria Souza"}, {"name", ""}, {"relation", ""}, {"phone", ""}}));
}

TEST_F(Fills, AskingTheServiceOnlySoMuch) {
  std::string form = "<form>";
  // The number in each question makes it a different one, so an earlier answer can't serve for the
  // next and the count shows how many requests were really allowed.
  for (int i = 0; i < 150; ++i) form += fmt::format("<label>Why is number {} your favourite?<input></label>", i);
  open(form);
  (void)FillForm(run, {});
  // The form has 150 questions and the service gets 100 of them. Without such a limit, one huge
  // form could use up the service for a single application.
  EXPECT_EQ(answerer->Asked.size(), 100u);
}

TEST_F(Fills, WhatPagesDrawInPlaceOfFields) {
  answerer->Answers = {{"Why do you want to work here?", "Because of the compilers."}, {"Start", "2027-02-01"}};
  // Neither question has an input. The long text goes into an editable block. The date consists of
  // three parts that refuse normal typing: each cancels the event and appends the last character
  // of what came, so a whole number that arrives at once would lose its other digits.
  open(R"(<form><p>Why do you want to work here? *</p><div id=why contenteditable=true style="height:80px"></div>
    <p>Start *</p><div role=group id=start><span role=spinbutton contenteditable=true aria-valuemax=31 tabindex=0>DD</span>/<span
      role=spinbutton contenteditable=true aria-valuemax=12 tabindex=0>MM</span>/<span role=spinbutton contenteditable=true
      aria-valuemax=9999 aria-valuenow=2027 aria-valuetext=Empty tabindex=0>YYYY</span></div></form><script>
    for (const part of start.children)
      part.onbeforeinput = event => {  // it takes one key at a time
        event.preventDefault();
        part.textContent = (/\D/.test(part.textContent) ? '' : part.textContent) + event.data.slice(-1);
      };</script>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  // The answer 2027-02-01 is taken apart and typed in the order of the parts, day, month and year.
  // Their placeholders and greatest values, 31, 12 and 9999, tell which is which.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => why.textContent + ' ' + start.textContent"),
            "Because of the compilers. 01/02/2027");
}

// One answer tells both ends, whatever stands between the fields for them.
TEST_F(Fills, ASpanInTwoFields) {
  run.Applicant.Profile.Answers = {
      {.Key = "q_1", .Question = "Trial week: From", .Text = "March 8, 2027 to March 12, 2027"},
      {.Key = "q_2", .Question = "Trial week: To", .Text = "March 8, 2027 to March 12, 2027"}};
  for (const std::string_view between : {" to ", " – ", " "}) {
    // The label stands over the first field, and nothing names the second. The last separator is a
    // mere space, so the pair must be recognised without any word between the fields.
    open(fmt::format(
        R"(<form><label>Email<input name=email></label><p><label>Trial week *</label><br><span><input name=from
        placeholder="mm/dd/yyyy">{}<input name=until placeholder="mm/dd/yyyy"></span></p></form>)",
        between));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    // Both stored answers contain the whole span. The first field must take its start and the
    // second its end, each in the writing of the placeholder: March 12, 2027 becomes 03/12/2027.
    EXPECT_EQ(held()["from"] + " " + held()["until"], "03/08/2027 03/12/2027") << between;
  }
}

TEST_F(Fills, WhatAPageDoesNotLikeInAnotherWriting) {
  run.Applicant.Job.Location = "São Paulo, Brazil";
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "linkedin.com/in/ana"}};
  open(R"(<form><label>Phone *<input name=phone></label><label>LinkedIn<input name=link></label><label>Email *<input
    name=email aria-describedby=no></label><p id=no hidden>Use your work address</p></form><script>
    const [phone, link, email] = document.forms[0];
    phone.onblur = () => { if (!/^\d{11}$/.test(phone.value)) phone.value = ''; };
    link.onblur = () => link.setAttribute('aria-invalid', !link.value.startsWith('https://'));
    email.onblur = () => { email.setAttribute('aria-invalid', 'true'); no.hidden = false; };</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The same number without its country code and signs has eleven digits, which the page keeps.
  // The address of the link gets its scheme in the same way, without any change of the stored
  // profile.
  EXPECT_EQ(held()["phone"], "11987654321");
  EXPECT_EQ(held()["link"], "https://linkedin.com/in/ana");
  // An email address has no second writing, so the page's own message goes into the record, where
  // the user can read what the form wants.
  EXPECT_EQ(fieldOf(outcome.Fields, "Email").Err, "the form says: Use your work address");
  EXPECT_EQ(outcome.Unfilled.size(), 1u);

  // Old pages say it in red.
  for (const char* const number : {"918-555-0142", "+1 918 555 0142"}) {
    run.Applicant.Profile.Basics.Phone = number;
    // The page accepts three, three and four digits with hyphens and says so in red text, without
    // marking the field itself as invalid. The first number fits as it stands. The second has to
    // lose its +1 and get hyphens for its spaces.
    open(
        R"(<form><label>Phone *<input name=phone></label><span id=no style="color:Red;display:none">Enter as 555-555-5555</span>
      </form><script>document.forms[0].phone.onchange = event => {
        no.style.display = /^\d{3}-\d{3}-\d{4}$/.test(event.target.value) ? 'none' : 'block'; };</script>)");
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["phone"], "918-555-0142") << number;
  }
}

TEST_F(Fills, AtOnceInAnotherWayWhatTheSubmitBeforeWasRefusedFor) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Length of your stride", .Text = "75 cm"}};
  store::FieldResult refused{.Label = "Length of your stride", .FieldType = "text", .Value = "75 cm"};
  // The record is copied into this permit before Fail is called on it. The first permit therefore
  // knows the answer without the refusal, and the second, issued afterwards, knows both.
  const Permit before = PermitOffice::Issue({.Reviewed = {refused}});
  refused.Fail(Refused("Please enter a number"));
  const Permit after = PermitOffice::Issue({.Reviewed = {refused}});
  // The page is the same in both rounds and doesn't complain in either. With the earlier refusal
  // in the permit the unit is left out from the start, "75" for "75 cm", and a second refusal is
  // avoided.
  for (const auto& [permit, typed] : {std::pair(&before, "75 cm"), std::pair(&after, "75")}) {
    run.Permit = permit;
    open("<form><label>Length of your stride *<input name=pay></label></form>");
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["pay"], typed);
  }
}

// A link may bring up the field, or a menu with ways to give the file: it is one place for the résumé all the same.
TEST_F(Fills, AFileWhereverItsPlaceLeads) {
  // Each pair has a name for the failure message and a page. The way to the file differs: a link,
  // a menu, a label, a folded part, an input made by the click or one that is transparent. In the
  // end something called cv holds the name of the file, either the file input itself or a hidden
  // field that the page writes.
  const std::pair<std::string_view, std::string_view> pages[] = {
      {"the field",
       R"(<form><a href="#" onclick="box.hidden = false; this.hidden = true; return false">Upload your résumé</a>
        <div id=box hidden><label>Résumé <input type=file name=cv></label></div><label>Name <input name=n></label></form>)"},
      {"a menu", R"(<form><h3 id=h>Add resume *</h3><button type=button aria-haspopup=true aria-labelledby=h
        onclick="menu.hidden = !menu.hidden">Select</button><input type=file name=cv id=cv
        onchange="says.textContent = files[0].name" style="display:none"><b id=says></b><label>Name
        <input name=n></label></form><div id=menu hidden style="position:absolute;background:#fff"><p>Dropbox</p>
        <label for=cv>My computer</label></div>)"},
      {"a button that is listened to",
       R"(<form><p>Résumé *</p><div><input type=file id=f hidden><input type=hidden name=cv>
        <label for=f onclick="f.onchange = () => { f.nextSibling.value = says.textContent = f.files[0].name }">Select
        file</label><b id=says></b></div><label>Name <input name=n></label></form>)"},
      {"a folded part",
       R"(<form><label>Name <input name=n></label><button type=button aria-expanded=false aria-controls=papers
        onclick="papers.hidden = false">Documents</button><div id=papers hidden><label>Résumé <input type=file name=cv></label></div></form>)"},
      {"a folded part whose field comes with the click",
       R"js(<form><label>Name <input name=n></label><button type=button aria-expanded=false aria-controls=papers
        onclick="papers.hidden = false">Your CV</button><div id=papers hidden><div>Drag your CV here or <a role=button tabindex=0
        id=browse>choose a file from your device</a></div><b id=says></b></div><input type=hidden name=cv id=cv></form><script>
        browse.onclick = () => { const file = document.createElement('input'); file.type = 'file';
          file.onchange = () => { cv.value = says.textContent = file.files[0].name; }; file.click(); };</script>)js"},
      {"a folded part that lists it",
       R"js(<form><label>Name <input name=n></label><h3><button type=button aria-expanded=false
        onclick="papers.hidden = false">Documents</button></h3><div id=papers hidden><p id=says></p><button type=button
        onclick="f.click()">Add a file</button><input type=file id=f hidden onchange="cv.value = says.textContent +=
        files[0].name; value = ''"><input type=hidden name=cv id=cv><label>Town <input name=t></label></div></form>)js"},
      {"a field beside one for whole folders",
       R"(<form><h2>Résumé *</h2><div><input type=file name=cv hidden><input type=file webkitdirectory hidden><p>Drop files
        here or <button type=button>browse files</button></p></div><label>Name <input name=n></label></form>)"},
      {"a field that nobody sees over what he clicks",
       R"(<form><p>Currículo *</p><div style="position:relative;width:300px;border:1px solid"><input type=file name=cv
        style="position:absolute;inset:0;width:300px;opacity:0"><i>PDF, 5 MB</i></div><label>Name <input name=n></label></form>)"},
  };
  for (const auto& [what, page] : pages) {
    SCOPED_TRACE(what);
    open(page);
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["cv"], "resume.pdf");
    // A page may show a button and a file field for the same résumé. Two records would make the
    // user decide twice about one file, so exactly one of that type may be left.
    EXPECT_EQ(std::ranges::count(outcome.Fields, "file", &FieldResult::FieldType), 1);
    EXPECT_TRUE(outcome.Unfilled.empty());
  }
}

// What a page draws once it has a file asks for no other one; but with the form that it fills in it may ask for it
// anew.
TEST_F(Fills, AFileOnceWhateverItsPlaceShowsThen) {
  // Each case has a name, the script that runs once the page has the file, and the names of all
  // files that the page should have received. The last case expects two, because the form that
  // appears there has an empty required field, while the one before it already shows the name of
  // the file.
  const std::tuple<std::string_view, std::string_view, std::string_view> pages[] = {
      {"a line and a button", "area.innerHTML = name + ' <button type=button>Remove</button>'", "resume.pdf"},
      {"its ending apart", "area.innerHTML = name.replace(/(.*)(\\..*)/, '<p>$1</p><p>$2</p>')", "resume.pdf"},
      {"no name", "area.innerHTML = '1 file attached <button type=button>Replace file</button>'", "resume.pdf"},
      {"a way to choose again", "area.innerHTML = name + ' <button type=button>Choose another file</button>'",
       "resume.pdf"},
      {"a list elsewhere", "begin(); area.closest('form').append(name)", "resume.pdf"},
      {"a form that has it",
       "area.textContent = 'Thank you!'; rest.innerHTML = `<label>Name <input></label><div><p>Resume *</p><div "
       "class=dropzone "
       "style='border:1px dashed'>${name} <button type=button>Change</button></div></div>`",
       "resume.pdf"},
      {"a form that wants it",
       "area.textContent = `We have read ${name}.`; rest.innerHTML = `<label>Name <input></label><p>Resume "
       "*</p><p><input "
       "type=file onchange='got.push(files[0].name)'></p>`",
       "resume.pdf resume.pdf"},
  };
  for (const auto& [what, then, got] : pages) {
    SCOPED_TRACE(what);
    // The script of each case replaces the word THEN. Plain replacement is used because the page
    // is full of braces, all of which a format string would need doubled.
    open(text::replaceAll(
        R"js(<form><div role=group><label for=f>Resume *</label><div id=area class=drop-area style="border:1px dashed"></div></div>
      <div id=rest></div><label>Town <input></label></form><script>
      const got = [];
      const begin = () => {
        area.innerHTML = '<p>Drop your resume here, we fill in the form for you</p><input type=file id=f>';
        f.onchange = () => {
          const [{name}] = f.files;
          got.push(name);
          THEN;
        };
      };
      begin();</script>)js",
        "THEN", then));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // The page notes each file that it receives. A needless second attempt would show here as a
    // second name, even when the page looks the same afterwards.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => got.join(' ')"), got);
    EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
    // Buttons such as "Remove" or "Change" beside the name of the file must not be taken for a
    // choice that he has to make.
    EXPECT_EQ(std::ranges::count(outcome.Fields, "select", &FieldResult::FieldType), 0);
  }
}

// Only the button in it may listen.
TEST_F(Fills, AFileOnAnAreaThatHoldsAButton) {
  // The area is drawn as a place to drop files but has no handler for them. The file input is
  // created by the button's click and never put into the document, so it can't be found by
  // searching the page beforehand.
  open(R"js(<form><p>Resume *</p><div class=dropzone style="border:1px dashed;padding:60px">Drop your file here or
      <button type=button id=browse>browse</button></div><label>Name <input name=n></label></form><script>
      browse.onclick = () => {
        const input = Object.assign(document.createElement('input'), {type: 'file'});
        input.onchange = () => { browse.parentNode.textContent = input.files[0].name; };
        input.click();
      };</script>)js");
  EXPECT_THAT(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled, IsEmpty());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.querySelector('.dropzone').textContent"),
            "resume.pdf");
}

TEST_F(Fills, NothingThatOnlyAPersonCanButNamesIt) {
  // Shows things that look like questions or like fields without being ordinary controls: stars to
  // click, items to drag into an order, a read-only box that reacts to the mouse, one that
  // doesn't, and a starred heading over plain text.
  open(R"(<form><p>* Required</p><label>First name *<input name=first></label>
    <div><p>How good is your SQL? <i>*</i></p><div><b style="cursor:pointer">★</b><b style="cursor:pointer">★</b></div></div>
    <div><p>What matters most to you?</p><ul><li draggable=true>☰ Pay<li draggable=true>☰ Team</ul></div>
    <div><label>Town</label><div><input readonly style="cursor:pointer"></div></div>
    <div><label>Street *</label><input readonly></div>
    <div><h4>About us *</h4><p>We make <a href=/>hats</a>.</p></div><button>Send</button></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  std::vector<std::string> lines;
  for (const FieldResult& field : filler.Fields) lines.push_back(field.Label + ": " + field.Value);
  // The ranking is recorded in the order that the page shows. The read-only street has no record,
  // as nothing suggests that anybody can fill it in, and neither has the heading with its link.
  EXPECT_THAT(lines, ElementsAre("First name: Ana Maria",
                                 "How good is your SQL?: ", "What matters most to you?: Pay, Team", "Town: "));
  // The stars are marked as required, so they are the one open question. The town has no mark and
  // may stay blank.
  ASSERT_EQ(filler.Unfilled().size(), 1u);
  EXPECT_EQ(filler.Unfilled()[0].Err, "only you can answer this on the page");
  // What the page doesn't ask any more is no open question.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => document.querySelector('div').remove()"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
  // The record of the removed question is kept as an account of what was asked. It just no longer
  // counts as open.
  EXPECT_EQ(filler.Fields.size(), 4u);
}

TEST_F(Fills, WhatStandsBelowItsHeadingAnswersIt) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Engineer"}};
  // Puts the given lines below a required heading and returns the number of open questions. The
  // button there has no handler, so entries can't be added and the existing lines must decide.
  const auto asked = [&](std::string_view list) {
    open(fmt::format(R"(<form><label>First name <input name=first></label><div><div>Work experience *</div><div>{}
      <button type=button style="cursor:pointer">Add experience</button></div></div></form>)",
                     list));
    return FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size();
  };
  // A sentence saying that there is nothing yet doesn't answer the heading. A line with his job
  // does, and so does one with his file, which the next two expectations show.
  EXPECT_EQ(asked("<p>No experience yet</p>"), 1u);
  EXPECT_EQ(asked("<p>Engineer, Globex <a href='#'>Edit</a></p>"), 0u);
  EXPECT_EQ(asked("<p>resume.pdf <a href='#'>Remove</a></p>"), 0u);
}

// Whatever keeps it from being found: what the page wants filled in is a question.
TEST_F(Fills, WhatMustNotStayBlankIsNamedWhenItIsLeftOut) {
  // A white layer covers the badge field, so it is left out of the fields that can be filled in.
  // Its required attribute still says that the form won't go without it.
  open(R"(<form novalidate><label>First name <input name=first required></label><div style="position:relative">
    <label>Badge <input name=badge required></label><div style="position:absolute;inset:0;background:#fff"></div></div>
    <fieldset><legend>Date of birth</legend><label>Day<input name=d required></label><label>Month<input name=m required></label>
    <label>Year<input name=y required></label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The three parts of the date of birth make one question. With the first name and the badge that
  // gives three records, the badge last because it is added after the others.
  ASSERT_EQ(outcome.Fields.size(), 3u);
  EXPECT_EQ(outcome.Fields.back().Label, "Badge");
  EXPECT_THAT(outcome.Unfilled, testing::Contains(testing::Field(&FieldResult::Label, "Badge")));
}

// The job may be that of somebody who is asked about elsewhere: "Supervisor" is no heading over his data here.
TEST_F(Fills, UnderTheTitleOfTheJobHisOwnNameIsAskedFor) {
  run.Applicant.Job = {.Company = "Acme", .Title = "Supervisor de Logística"};
  // The same words would keep his data out if they were a heading for another person, as
  // "Reference" does. Here they repeat the title of the posting, so the name below them is his.
  open("<h1>Supervisor de Logística</h1><form><label>Nome completo *<input name=n required></label></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  ASSERT_EQ(outcome.Fields.size(), 1u);
  EXPECT_EQ(outcome.Fields[0].Label, "Nome completo");
  EXPECT_EQ(outcome.Fields[0].Value, run.Applicant.Profile.Basics.Name);
}

// A box that opens its terms stays open for the candidate, and hides none of the other questions.
TEST_F(Fills, TheRestOfAFormWhoseTermsOpenInADialog) {
  run.Applicant.Job = {.Company = "Acme"};
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("I accept the terms") + ":acme", .Text = "Yes"},
                                   {.Key = "drivers_license", .Text = "Yes"}};
  // The first answer draws the field for the last name. A click on the terms is cancelled and
  // opens a dialog, which also hides the whole page from assistive technology until Escape is
  // pressed. A filler that skips hidden parts would then find no question at all.
  open(
      R"html(<main id=page><form><label>Do you have a driver's license?<select name=licence><option value=''>…<option>Yes<option>No
    </select></label><div id=more></div><label><input type=checkbox name=terms>I accept the terms</label></form></main>
    <div role=dialog id=box hidden>The terms</div><script>
    const [form] = document.forms;
    form.licence.onchange = () => (more.innerHTML = '<label>Last name <input name=last></label>');
    form.terms.onclick = event => { event.preventDefault(); box.hidden = false; page.setAttribute('aria-hidden', 'true'); };
    onkeydown = ({key}) => { if (key === 'Escape') { box.hidden = true; page.removeAttribute('aria-hidden'); } };
    </script>)html");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["last"], "Souza");
  // His consent is known, but the page cancels the tick itself and the dialog offers no way to
  // agree. The box must be reported, since what the page holds counts and not what was attempted.
  EXPECT_TRUE(fieldOf(outcome.Fields, "I accept the terms").NeedsReview);
}

TEST_F(Fills, NoChoiceThatOnlyThePageHasMade) {
  // The closed lists show a text each, and from outside nothing tells whether it is a choice or a
  // prompt. Opened, both offer None, Some and A lot: the first text is among them, the second
  // isn't.
  open(
      R"js(<style>[role=combobox] {border: 1px solid; width: 200px; height: 24px}</style><form><label>Email * <input type=email required></label>
    <div><p id=q>Experience with horses</p><div role=combobox tabindex=0 aria-labelledby=q aria-expanded=false aria-haspopup=listbox id=c>None</div></div>
    <div><p id=r>Experience with cows</p><div role=combobox tabindex=0 aria-labelledby=r aria-expanded=false aria-haspopup=listbox id=d>Please select</div></div></form><script>
    for (const list of [c, d]) list.onclick = () => {
      if (list.ariaExpanded === 'true') return;
      list.ariaExpanded = 'true';
      const box = document.body.appendChild(document.createElement('div'));
      box.setAttribute('role', 'listbox');
      for (const words of ['None', 'Some', 'A lot']) {
        const option = box.appendChild(document.createElement('div'));
        option.setAttribute('role', 'option');
        option.textContent = words;
        option.onclick = () => { list.textContent = words; close_(); };
      }
      const close_ = () => { box.remove(); list.ariaExpanded = 'false'; };
      list.onkeydown = ({key}) => key === 'Escape' && close_();
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // "None" would be sent as his statement though he never made it, so it is reported. "Please
  // select" says nothing, and without a star that question may stay blank.
  ASSERT_EQ(outcome.Unfilled.size(), 1u) << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Unfilled[0].Label, "Experience with horses");
}

TEST_F(Fills, ShadowRootsAndFrames) {
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "No"},
                                   {.Key = "q_1", .Question = "Office", .Text = "Lisbon"},
                                   {.Key = "q_2", .Question = "Postal code", .Text = "01310-100"}};
  open("shadow.html");
  const Outcome outcome = FillForm(run, {.Root = "x-form"});
  // Reads the values through the shadow roots and the document of the frame, where a search from
  // the top document doesn't reach. The frame's document is accessible from here because it has
  // the same origin as the page.
  const auto shown = run.Tab.Call<std::vector<std::string>>(run.Life, R"js(() => {
    const inside = name => document.querySelector(name).shadowRoot;
    return [inside('x-text').querySelector('input').value, inside('x-radios').querySelector(':checked')?.value || '',
            inside('x-office').querySelector('[role=combobox]').textContent,
            document.querySelector('iframe').contentDocument.querySelector('input').value];
  })js");
  EXPECT_THAT(*shown, ElementsAre("Ana Maria", "2", "Lisbon", "01310-100"));
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

// What is handed to an element of the page's own is scrolled within that one.
TEST_F(Fills, AQuestionThatComesLateAndHasBeenScrolledPast) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "q_1", .Question = "Favourite lighthouse?", .Text = "Fastnet"}};
  // The element that scrolls lies in the shadow root of the drawer, and the form is only slotted
  // into it. A paragraph of 3000 pixels separates the last field from the others. The licence
  // brings a further question after a slow reply, when the filler may already be far below it.
  open(R"html(<script>customElements.define('x-drawer', class extends HTMLElement {
      constructor() {
        super();
        this.attachShadow({mode: 'open'}).innerHTML =
          '<div style="position:fixed;inset:0;overflow:hidden"><div style="height:100%;overflow:auto"><slot></slot></div></div>';
      }
    })</script>
    <x-drawer><form><p><label>First name <input name=first></label></p>
      <fieldset><legend>Do you have a driver's license?</legend><label><input type=radio name=licence value=yes>Yes</label>
        <label><input type=radio name=licence value=no>No</label></fieldset>
      <div id=more></div><p style="height:3000px"></p><p><label>Last name <input name=last></label></p></form></x-drawer>
    <script>document.forms[0].licence[0].onchange = async () => {
      await fetch('/after/700');
      document.getElementById('more').innerHTML =
        '<label>Favourite lighthouse? <select name=light required><option value="">…<option>Fastnet<option>Hook</select></label>';
    }</script>)html");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  const std::map<std::string, std::string> wanted = {
      {"first", "Ana Maria"}, {"licence", "yes"}, {"light", "Fastnet"}, {"last", "Souza"}};
  // The late list got its answer although it appeared above the place where the filler was, so the
  // page must have been looked at again and scrolled back within the drawer.
  EXPECT_EQ(held(), wanted);
  EXPECT_EQ(fieldOf(outcome.Fields, "Favourite lighthouse?").Value, "Fastnet");
}

// A countdown lays the form anew whenever nobody is in it.
TEST_F(Fills, AFormThatIsDrawnAnewWhileNobodyIsInIt) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Office", .Text = "Lisbon"},
                                   {.Key = "q_2", .Question = "Shift", .Text = "Nights"}};
  // Every 20 ms the form is built anew if nothing in it has the focus. An element that was found a
  // moment ago may be gone before it is clicked. The chosen answers survive in values, which
  // window.held returns, so nothing is lost as long as each step finds its element again.
  open(R"html(<form></form><script>
    const form = document.forms[0], values = {}, lists = {Office: ['Berlin', 'Lisbon'], Shift: ['Days', 'Nights']};
    window.held = () => values;
    const draw = () => {
      form.innerHTML = '<p><label>First name <input name=first></label></p>' + Object.keys(lists).map(name =>
        `<p><span id="${name}">${name}</span> <button type=button role=combobox aria-haspopup=listbox aria-labelledby="${name}"
          aria-controls="${name}-list">${values[name] || 'Choose'}</button><span id="${name}-list" role=listbox hidden>` +
        lists[name].map(one => `<span role=option tabindex=-1>${one}</span>`).join(' ') + '</span></p>').join('');
      form.first.value = values.first || '';
      form.first.oninput = () => (values.first = form.first.value);
      for (const button of form.querySelectorAll('button')) {
        const list = button.nextElementSibling, name = button.previousElementSibling.id;
        button.onclick = () => (list.hidden = !list.hidden);
        for (const option of list.children)
          option.onclick = () => { button.textContent = values[name] = option.textContent; list.hidden = true; button.focus(); };
      }
    };
    draw();
    setInterval(() => { if (document.activeElement === document.body) draw(); }, 20);
    </script>)html");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  const std::map<std::string, std::string> wanted = {{"first", "Ana Maria"}, {"Office", "Lisbon"}, {"Shift", "Nights"}};
  EXPECT_EQ(held(), wanted);
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

// The library keeps its own fields beside those that it shows: a list is one where nobody is to write, and what lies
// under the field for a file only tells its name. An amount gets its sign once the field is left.
TEST_F(Fills, FieldsThatAreOnlyDrawnLikeTexts) {
  run.Applicant.Profile.Preferences.SalaryMin = 58000;
  run.Applicant.Profile.Preferences.SalaryCurrency = "CAD";
  run.Applicant.Profile.Basics.Location = "Halifax, NS, Canada";
  run.Applicant.Job.Location = "Digby, NS, Canada";
  // The file input is transparent and lies over a text. The box beneath it would show the file's
  // name and is no question. The province looks like a text field but drops whatever is typed and
  // takes a click in its list. The salary is rewritten when it is left.
  open(
      R"js(<form><div><label>Résumé</label><div><div style="position:relative;width:300px;height:28px">Attach a file or click to select
      <div><input type=file id=file name=cv style="position:absolute;inset:0;width:100%;opacity:0"></div><div style="display:none"><input></div></div>
      <input id=names style="position:relative;top:-28px;width:300px;z-index:-1"></div></div>
    <div><label>Province of residence</label><div><input id=place style="cursor:default;background:linear-gradient(#000, #000) right/9px 5px no-repeat"></div></div>
    <div><label>Expected yearly salary</label><div><input id=pay></div></div></form>
    <ul id=list hidden style="position:absolute;background:#fff"><li class=item>Nova Scotia<li class=item>Quebec</ul><script>
      place.onclick = () => { list.hidden = false; const {left, bottom} = place.getBoundingClientRect(); list.style.left = left + 'px'; list.style.top = bottom + 'px'; };
      place.oninput = place.onblur = () => { place.value = place.dataset.is || ''; };
      list.onclick = ({target}) => { place.value = place.dataset.is = target.textContent; list.hidden = true; };
      pay.onblur = () => { const amount = pay.value.replace(/\D/g, ''); pay.value = amount && '$' + Number(amount).toLocaleString('en'); };
      window.held = () => ({cv: file.files[0]?.name || '', place: place.value, pay: pay.value});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // "NS" in his address had to be matched with "Nova Scotia" in the list. 58000 is shown as
  // $58,000, which is the same amount, so the value must not be treated as changed by the page.
  EXPECT_EQ(held(),
            (std::map<std::string, std::string>{{"cv", "resume.pdf"}, {"place", "Nova Scotia"}, {"pay", "$58,000"}}))
      << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Résumé").Value, "resume.pdf");
}

// "Centre" behind his highest education, "Since when?" behind his employer: no heading stands over them.
TEST_F(Fills, PartsOfASchoolAndAJobThatAreNamedBeforeThem) {
  run.Applicant.Job.Location = "Valencia, España";
  run.Applicant.Profile.Education = {
      {.School = "Universidad de Lleida", .Degree = "Máster", .Field = "Marketing", .End = "2019-06"},
      {.School = "Universidad de Zaragoza", .Degree = "Grado", .Field = "Economía", .End = "2017-06"}};
  run.Applicant.Profile.Experience = {
      {.Company = "Banco Aneto", .Title = "Analista", .Start = "2021-03", .Current = true}};
  // The page has no headings that group its fields. What "Centro" or the start date refers to
  // follows from the questions before them: the highest education for the former, the present or
  // last employer for the latter.
  open(
      R"(<form><label>Nivel de estudios más alto finalizado * <select name=level><option>--<option>Bachillerato<option>Grado<option>Máster</select></label>
    <label>Especialidad de esos estudios * <input name=field></label><label>Centro * <input name=school></label>
    <label>Año de finalización * <select name=end><option>--<option>2020<option>2019<option>2018</select></label>
    <label>Empresa actual o última * <input name=company></label><label>Puesto * <input name=job></label>
    <label>Fecha de inicio en la empresa (mm/aaaa) * <input name=since></label>
    <label>¿Trabaja actualmente en esta empresa? * <select name=still><option>--<option>Sí<option>No</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // All parts of the education come from the same entry, the master's degree, and not from the
  // earlier one. 2019-06 becomes 2019, as the list offers years, and 2021-03 becomes 03/2021 by
  // the format in the label. The last list is answered by the fact that the job goes on.
  const std::map<std::string, std::string> wanted{{"level", "Máster"},
                                                  {"field", "Marketing"},
                                                  {"school", "Universidad de Lleida"},
                                                  {"end", "2019"},
                                                  {"company", "Banco Aneto"},
                                                  {"job", "Analista"},
                                                  {"since", "03/2021"},
                                                  {"still", "Sí"}};
  EXPECT_EQ(held(), wanted) << json::write(outcome.Fields);
}

TEST_F(Fills, ThatHeWantsNoAccount) {
  // Asks the same thing in two ways. In the first group the options themselves name the account;
  // in the second they are yes and no in German, so the question has to be understood.
  open(
      R"(<form><label>Full name <input></label><fieldset><legend>How would you like to apply?</legend><label><input type=radio name=way
    required>Create an account</label><label><input type=radio name=way>Apply without an account</label></fieldset>
    <fieldset><legend>Möchten Sie ein Bewerberkonto anlegen?</legend><label><input type=radio name=more required>Ja</label><label><input
    type=radio name=more>Nein</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // Nothing in the profile speaks of accounts. The default is to do without one, as creating it
  // would commit him to more than the application.
  EXPECT_EQ(outcome.Fields[1].Value, "Apply without an account") << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields[2].Value, "Nein") << json::write(outcome.Fields);
}

TEST_F(Fills, WhatCanBeTickedOnlyBelowATextThatWasReadToItsEnd) {
  // The box is disabled until the text above it has been scrolled to its end, and a disabled
  // control is easily passed over. The profile holds no consent to these terms.
  open(
      R"js(<form><label>Full name <input></label><div id=terms style="height:40px;overflow:auto"><p style="height:200px">Terms</p></div>
    <label><input type=checkbox id=box disabled required>I accept the terms</label></form>
    <script>terms.onscroll = () => { box.disabled = terms.scrollTop + terms.clientHeight < terms.scrollHeight - 4; }</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The question must be named although its box couldn't be ticked yet, otherwise he would learn
  // of it only when the form fails.
  ASSERT_EQ(outcome.Unfilled.size(), 1u);
  EXPECT_EQ(outcome.Unfilled[0].Label, "I accept the terms");
}

TEST_F(Fills, AFormInAFrameOfAnotherSite) {
  const browser::Tab page = run.Tab;
  // The listener has to exist before the page is told to attach to its frames. The event comes
  // once, and a listener made later could miss it and leave Next waiting.
  browser::Events events(page.Session(), {"Target.attachedToTarget"});
  // With flatten, the frame of the other site gets a session of its own on the same connection. It
  // doesn't wait for a debugger, so it loads without being told to go on.
  page.Session().Post("Target.setAutoAttach",
                      browser::Object("autoAttach", true, "waitForDebuggerOnStart", false, "flatten", true));
  open(
      "<p style='height:300px'>Jobs</p><iframe src='http://other.test/application.html' width=700 "
      "height=500></iframe>");
  const auto attached = events.Next(run.Life);
  ASSERT_TRUE(attached) << attached.error().text();
  // From here the run works in the frame, as if that were its page. The copy in page keeps the way
  // back to the outer one.
  run.Tab = browser::Tab::Adopt(page.Session().At(browser::Member<std::string>(attached->Params, "sessionId")));
  ASSERT_TRUE(run.Tab.WaitLoad(run.Life));
  run.Applicant.Profile.Answers = {{.Key = "over_18", .Text = "Yes"}};
  (void)FillForm(run, {.Root = "form"});
  // held() reads from the tab of the run, so the values must be fetched before the next line puts
  // the outer page back.
  const auto all = held();
  run.Tab = page;
  EXPECT_EQ(all.at("first_name"), "Ana Maria");
  EXPECT_EQ(all.at("adult"), "y");
  EXPECT_EQ(all.at("visa"), "No");
}

TEST_F(Fills, ThatAJobGoesOnWhereATextAsksForItsLastMonth) {
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Clerk", .Start = "2021-03", .Current = true}};
  // The two rounds differ by what the end of the first one adds. At first nothing is known but
  // that the job goes on, and the field gets "Present". Then his own wording for this question is
  // stored, and the second round must prefer it.
  for (const std::string_view word : {"Present", "Still there"}) {
    open(R"(<form><h2>Employment</h2><p><label>Employer* <input></label></p><p><label>Job title* <input></label></p>
      <p><label>From (mm/yyyy)* <input></label></p><p><label>To (mm/yyyy)* <input name=to></label></p></form>)");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["to"], word) << json::write(outcome.Fields);
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey("To (mm/yyyy)"), .Question = "To (mm/yyyy)", .Text = "Still there"}};
  }
}

// Each answer brings another question, long after the page has put a name in place of the field for the file.
TEST_F(Fills, AFormThatHasGotItsFileHoweverOftenItIsGoneOnWith) {
  // The file's name replaces the whole paragraph with its field, so that question is gone for the
  // rest of the test. The second question stays hidden until the first gets some text.
  open(R"js(<form><p id=box><label>Résumé *<input type=file onchange="box.textContent = this.files[0].name"></label></p>
    <p><label>Shoe size *<input oninput="hat.hidden = false"></label></p><p id=hat hidden><label>Hat size *<input></label></p></form>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // In each round exactly one question is open. Its answer is added to the profile, GoOn prepares
  // the filler for another pass over the same form, and FillStep makes it. The second question
  // comes up during the first of these passes.
  for (const std::string question : {"Shoe size", "Hat size"}) {
    ASSERT_EQ(filler.Unfilled().size(), 1u) << json::write(filler.Fields);
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = "M"});
    ASSERT_TRUE(filler.GoOn());
    ASSERT_TRUE(filler.FillStep());
    // The field for the file no longer exists, so its record can't be matched with anything on the
    // page. It must be kept as it is, neither dropped nor doubled, however often the form is gone
    // on with.
    EXPECT_EQ(std::ranges::count(filler.Fields, "resume", &FieldResult::Intent), 1) << question;
  }
}

// What stands in one line with a field is a part of the answer already.
TEST_F(Fills, WithoutWhatStandsBesideTheField) {
  run.Applicant.Job.Location = "Lisboa, Portugal";
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555 0186";
  run.Applicant.Profile.Answers = {
      {.Key = "q_pay", .Question = "Vencimento mensal bruto pretendido", .Text = "1500 EUR"}};
  open(
      R"(<style>.row { display: flex } .in { position: relative } .in span { position: absolute; left: 4px }</style><form>
    <label for=a>Teléfono celular</label><div class=row><span>+54 9</span><input id=a name=phone type=tel></div>
    <label for=b>Vencimento mensal bruto pretendido</label><div class=row><input id=b name=pay><span>€</span></div>
    <label for=c>Ordenado pretendido</label><div class=in><span>€/mês</span><div><input id=c name=month></div></div></form>)");
  (void)FillForm(run, {.ByLooks = true});
  // "+54 9" stands before the field, so the number starts with its area code. The euro sign stands
  // beside the other two, so "1500 EUR" shrinks to 1500. The third question is worded differently
  // but asks for the same pay, and gets it too.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"phone", "3415550186"}, {"pay", "1500"}, {"month", "1500"}}));

  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Distance to work"), .Question = "Distance to work", .Text = "30 km"}};
  open(
      R"(<style>.row { display: flex }</style><form><label for=a>Notice period</label><div class=row><input id=a name=weeks><span>weeks</span></div>
    <label for=b>Notice period</label><div class=row><input id=b name=days>days</div>
    <label for=c>Distance to work</label><div class=row><input id=c name=km>km</div></form>)");
  (void)FillForm(run, {.ByLooks = true});
  // The unit beside the field decides the number. Two weeks are 2 beside "weeks" and 14 beside
  // "days", and "30 km" leaves 30 beside "km".
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"weeks", "2"}, {"days", "14"}, {"km", "30"}}));

  // The same conversion must work where the unit stands in a small remark after the label, and in
  // Italian and Swedish.
  open(R"(<form><p><label>Preavviso <input name=giorni></label> <small>in giorni</small></p>
    <p><label>Uppsägningstid <input name=veckor></label> <small>veckor</small></p></form>)");
  (void)FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"giorni", "14"}, {"veckor", "2"}}));
}

// ---- what is sent is what was reviewed ----

TEST_F(Fills, AMaskThatDrawsOnlyWhatChanges) {
  run.Applicant.Job.Location = "Recife, Brazil";
  // The handler redraws the field only when its digits give another text than before. Typing the
  // same number again therefore doesn't bring the brackets back, and the redraw comes after the
  // input event. From 11987654321 the pattern takes two digits and five more, which gives (11)
  // 98765-4321.
  open(R"(<form><label>Phone<input name=phone></label></form><script>
    const field = document.forms[0].phone;
    let kept = '';
    field.oninput = () => {
      const digits = field.value.replace(/\D/g, '').slice(0, 11), text = digits.replace(/^(..)(.{5})/, '($1) $2-');
      if (text !== kept) queueMicrotask(() => { field.value = text });
      kept = text;
    };
    window.held = () => ({phone: kept});</script>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held()["phone"], "(11) 98765-4321");
  // The page shows the number in its own writing, and that counts as the number that was typed.
  EXPECT_EQ(outcome.Fields[0].Err, "");
}

// Lists that no mouse reaches. The arrow key opens one that has no answer, and changes the answer of one that has.
constexpr std::string_view Lists = R"(<style>input { pointer-events: none }</style><form>
  <p><label>Team<input role=combobox readonly name=team></label></p>
  <p><label>Office<input role=combobox readonly name=office></label></p></form>
  <ul id=list role=listbox hidden style="position:absolute;top:200px"></ul><script>
    const options = {team: ['Design', 'Sales'], office: ['Lisbon', 'Porto']};
    for (const field of document.querySelectorAll('input')) {
      field.onkeydown = event => {
        if (event.key !== 'ArrowDown') return;
        if (field.value) return void (field.value = options[field.name].find(text => text !== field.value));
        list.replaceChildren(...options[field.name].map(text => {
          const option = Object.assign(document.createElement('li'), {textContent: text, role: 'option'});
          option.setAttribute('role', 'option');
          option.onclick = () => { field.value = text; list.hidden = true };
          return option;
        }));
        list.hidden = false;
      };
    }</script>)";

TEST_F(Fills, AListWithoutTouchingTheOneBefore) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team", .Text = "Design"},
                                   {.Key = "q_2", .Question = "Office", .Text = "Porto"}};
  open(Lists);
  const Outcome outcome = FillForm(run, {});
  // Another arrow key sent to the first list after its choice would have turned Design into Sales.
  // The expected pair shows that the second list was opened without disturbing the first.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"team", "Design"}, {"office", "Porto"}}));
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

TEST_F(Fills, AndLooksAtListsAgain) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team", .Text = "Design"},
                                   {.Key = "q_2", .Question = "Office", .Text = "Porto"}};
  open(Lists);
  Filler filler(run, {});
  ASSERT_TRUE(filler.FillStep());
  // The first has lost its answer, and the second one keeps another.
  ASSERT_TRUE(run.Tab.Call(run.Life, R"js(() => {
    const [team, office] = document.forms[0];
    team.value = '';
    office.value = 'Lisbon';
    office.onkeydown = null;
  })js"));
  // The empty list can be opened with the arrow key again and gets its answer back. The other one
  // shows a wrong choice and has lost its key handler, so there is no way left to correct it.
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_EQ(held()["team"], "Design");
  const FieldResult& office = fieldOf(filler.Fields, "Office");
  // The record must not go on claiming the old answer. Its value is cleared and the error stays,
  // as the page would send something that he hasn't chosen.
  EXPECT_EQ(office.Value, "");
  EXPECT_THAT(office.Err, testing::HasSubstr("did not stick"));
  EXPECT_TRUE(office.NeedsReview);
}

TEST_F(Fills, WhatHasChangedUntilTheClick) {
  open("<form><label>First name<input name=first></label><label>Email<input name=email></label></form>");
  Filler filler(run, {});
  ASSERT_TRUE(filler.FillStep());
  // Sets the value by script, which fires no input or change event. The filler can learn of it
  // only by comparing the page with what it remembers.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { document.forms[0].first.value = 'Somebody else' }"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_EQ(held()["first"], "Ana Maria");
  // The repair belongs to the existing record; a second one would list the question twice.
  EXPECT_EQ(filler.Fields.size(), 2u);
  EXPECT_EQ(filler.Fields[0].Err, "");
}

TEST_F(Fills, AQuestionThatChangesUnderItsAnswerIsAnotherOne) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Do you like cats?", .Text = "Yes"},
                                   {.Key = "q_2", .Question = "Team", .Text = "Design"}};
  open(
      R"(<form><fieldset><legend id=asks>Do you like cats?</legend><label><input type=radio name=q value=yes>Yes</label>
    <label><input type=radio name=q value=no>No</label></fieldset>
    <label><span id=counts>Team</span><input name=team></label></form>)");
  Filler filler(run, {});
  ASSERT_TRUE(filler.FillStep());
  // Takes note of the wording of the answered questions now and returns a function that compares
  // the page with it later. It has to be called after FillStep, when there are answers to
  // remember.
  const auto reworded = filler.Reworded();
  // A counter in the label changes the text but not the question, so the answer stays good and
  // nothing is opened again.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { counts.textContent = 'Team (6 of 20)' }"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
  // The yes stays chosen while the question above it changes, which would turn it into an answer
  // to something he was never asked.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { asks.textContent = 'Do you owe us a cat?' }"));
  EXPECT_EQ(reworded(), "Do you owe us a cat?");
  ASSERT_TRUE(filler.LookAgain());
  // The new question has no stored answer. It must be reported under its new wording, and the old
  // yes doesn't carry over to it.
  ASSERT_EQ(filler.Unfilled().size(), 1u);
  EXPECT_EQ(filler.Unfilled()[0].Label, "Do you owe us a cat?");
}

TEST_F(Fills, AFormThatIsDrawnAnewAsksTheSame) {
  // The list for the language lies outside of the form and must not be counted among its questions
  // when the form can't be found by its selector any more.
  open(R"(<label>Language <select><option>English</select></label>
    <main data-ql-id=form><label>Email <input type=email></label></main>)");
  Filler filler(run, {.Root = "[data-ql-id=form]", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  const auto reworded = filler.Reworded();
  // Replaces the form by a copy without the attribute by which the root was chosen, as a page does
  // that draws its form anew while sending. Neither the selector nor the old elements lead to it
  // now, but the questions are the same.
  ASSERT_TRUE(run.Tab.Call(run.Life, R"js(() => {
    const form = document.querySelector('main'), again = form.cloneNode(true);
    for (const part of [again, ...again.querySelectorAll('*')]) part.removeAttribute('data-ql-id');
    form.replaceWith(again);
    again.insertAdjacentHTML('beforebegin', '<p>Sending…</p>');
  })js"));
  // An empty text means that no question has changed. The loss of the marking must not look like a
  // change, while the new label further down must still be noticed in the copy.
  EXPECT_EQ(reworded(), "");
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { document.querySelector('main label').firstChild.data = 'Owner' }"));
  EXPECT_EQ(reworded(), "Owner");
}

TEST_F(Fills, OnlyWhatHeDeclaresHimself) {
  // The service is ready to certify this for him. The box has to stay blank all the same, because
  // a declaration is worth something only when he makes it.
  answerer->Answers = {{"I certify that the above is true and complete", "Yes"}};
  // Mixes declarations and consents in several languages with harmless offers, as boxes and as
  // pairs of options. Which of them are his to decide must follow from what they say, as few are
  // starred.
  open(R"(<form><label><input type=checkbox name=true>I certify that the above is true and complete *</label>
    <label>How well do you know Fortran?<input type=range name=level min=1 max=5></label>
    <label><input type=checkbox name=privacy>I agree to the privacy policy</label>
    <label><input type=checkbox name=word>Declaro que as informações prestadas são verdadeiras</label>
    <label><input type=checkbox name=mot>Je certifie l'exactitude des renseignements fournis</label>
    <label><input type=checkbox name=gem>Jeg giver samtykke til, at mine oplysninger opbevares i 6 måneder</label>
    <label><input type=checkbox name=del>Jag har tagit del av integritetspolicyn</label>
    <label><input type=checkbox name=brev>Jag vill få ert nyhetsbrev</label>
    <label><input type=checkbox name=copy>I want a copy of my answers</label>
    <fieldset><legend>Data protection</legend><label><input type=radio name=data>I accept the terms for my data</label>
      <label><input type=radio name=data>I refuse</label></fieldset>
    <fieldset><legend>Newsletter</legend><label><input type=radio name=news>I agree to receive it</label>
      <label><input type=radio name=news>I refuse</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  // Nothing was ticked or chosen. The slider reports 3 because a browser puts one that runs from 1
  // to 5 in its middle.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"level", "3"}}));
  // The eight are the six boxes that declare or consent to something, the slider and the choice
  // about data protection. The two offers of news and the copy of the answers may stay blank.
  EXPECT_EQ(outcome.Unfilled.size(), 8u) << "a slider says something even when nobody moves it";
}

// ---- what can't be filled ----

TEST_F(Fills, NothingOnAPageThatTheRunMayNotTouch) {
  open("<form><label>First name<input name=first></label></form>");
  // The page opened above has this host in its address, so the run may not touch it. The address
  // is checked before anything is typed, which is why the outcome has an error as a whole and the
  // field stays empty.
  run.MayTouch = [](std::string_view address) { return !text::contains(address, "employer.test"); };
  const Outcome outcome = FillForm(run, {});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrRecipeNotAuthorized));
  EXPECT_EQ(held()["first"], "");
}

TEST_F(Fills, NothingWhereThereIsNothing) {
  open("<p>Thank you</p>");
  const Time start = hasty.now();
  const Outcome outcome = FillForm(run, {});
  EXPECT_FALSE(outcome.Err);
  EXPECT_THAT(outcome.Fields, IsEmpty());
  // hasty is the clock that the run uses by default, so these seconds pass for the filler without
  // the test lasting as long.
  EXPECT_GE(hasty.now() - start, 8s) << "a slow page gets its time";

  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  Filler filler(run, {});
  // An hour would be spent here if the filler just waited. With an Activity it can see that the
  // page has nothing under way and stop looking for a form.
  filler.SettleFor = 1h;
  EXPECT_TRUE(filler.FillStep()) << "one that has nothing under way needs none";
}

TEST_F(Fills, AndSaysWhatWentWrong) {
  answerer->Answers = {{"Shoe size", "Green"}, {"Years of Rust", "5 years"}};
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team name", .Text = "Compilers"},
                                   {.Key = "q_2", .Question = "Cats", .Text = "Quite a few"}};
  run.Applicant.ResumePath = "/nowhere/resume.pdf";
  // Each field fails in its own way or shows that it needn't: the page rewrites one, a file
  // doesn't exist, an option doesn't match, the service has no idea, and of the two number fields
  // one gets an answer with a number in it and the other doesn't.
  open(R"(<form><label>Team name<input name=team oninput="this.value = 'x'"></label>
    <label>Resume *<input type=file name=resume></label><label>Cover letter<input type=file></label>
    <label>Shoe size *<select name=size><option value=1>41<option value=2>42</select></label>
    <label>Hobby<input name=hobby></label><label>Years of Rust<input type=number name=years></label>
    <label>Cats<input type=number name=cats></label></form>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(fieldOf(outcome.Fields, "Team name").Err, "value did not stick (page shows \"x\")");
  EXPECT_THAT(fieldOf(outcome.Fields, "Resume").Err, testing::HasSubstr("/nowhere/resume.pdf"));
  EXPECT_FALSE(fieldOf(outcome.Fields, "Cover letter").NeedsReview) << "nobody asked for it";
  EXPECT_EQ(fieldOf(outcome.Fields, "Shoe size").Err, "answer \"Green\" matches no option");
  EXPECT_EQ(fieldOf(outcome.Fields, "Hobby").Err, "answerer: no idea");
  // A number field takes the 5 out of "5 years". "Quite a few" contains no number, so that answer
  // is refused with its reason before the browser could silently drop it.
  EXPECT_EQ(held()["years"], "5");
  EXPECT_EQ(fieldOf(outcome.Fields, "Cats").Err, "\"Quite a few\" is not a number");
  std::vector<std::string> unfilled;
  for (const FieldResult& field : outcome.Unfilled) unfilled.push_back(field.Label);
  // Most of the fields above have failed, but the two with a star are the ones that keep the form
  // from being sent.
  EXPECT_THAT(unfilled, ElementsAre("Resume", "Shoe size"));
}

TEST_F(Fills, APlaceThatIsSearchedForWithKeysAndLostWithoutAPick) {
  run.Clock = &Clock::system();
  // The first home is found by the page's search, which names it in its own way. The second brings
  // no suggestion, and without a pick the page empties the field when it is left.
  for (const auto& [home, held_] : {std::pair("São Paulo, Brazil", "São Paulo, SP"), std::pair("Marfa, TX", "")}) {
    run.Applicant.Profile.Basics.Location = home;
    // The search starts 300 ms after the last keydown, so the text must come from keys, and an
    // empty list doesn't yet mean that nothing was found. This needs the system clock, because the
    // page's timer runs in real time.
    open(R"(<form><label>Location<input name=place class=place></label><div id=list></div></form><script>
      const input = document.querySelector('input');
      let search;
      input.onkeydown = () => clearTimeout(search) || (search = setTimeout(() => {
        list.innerHTML = input.value.startsWith('São') ? '<div class=town>São Paulo, SP</div>' : '';
        if (list.firstChild) list.firstChild.onmousedown = () => { input.value = input.picked = 'São Paulo, SP'; };
      }, 300));
      input.onblur = () => { input.value = input.picked || ''; };</script>)");
    const Outcome outcome = FillForm(run, {.Root = "form", .Autocomplete = {{".place", ".town"}}});
    EXPECT_EQ(held()["place"], held_);
    // The record follows the page in both cases: the suggestion that was picked, or nothing. The
    // town that was typed and then discarded must not be reported as entered.
    EXPECT_EQ(fieldOf(outcome.Fields, "Location").Value, held_);
  }
}

TEST_F(Fills, AResumeThatTheSiteRefuses) {
  // The field keeps the file, so looking at the control alone would call it a success. The refusal
  // stands in a text below, with its second half in a separate element.
  open(R"(<form><label>Resume *<input type=file name=resume onchange="no.hidden = false"></label>
    <p id=no hidden>We were unable to attach your resume. <b>Please try again.</b></p></form>)");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(filler.Fields[0].Value, "resume.pdf");
  EXPECT_TRUE(filler.ResumeRejected());
  EXPECT_EQ(filler.Unfilled().size(), 1u);
  // The record fails although its value names the file, so a required résumé is open again.
  EXPECT_EQ(filler.Fields[0].Err, "site rejected resume attachment");
}

TEST_F(Fills, AFileThatThePageTakesOutAgainSaysWhy) {
  // The field is empty right after the file was set, as on pages that take a file out in order to
  // upload it. The red text beside it is what tells a refusal from an upload.
  open(R"js(<form><div><div role=group><label>Resume *<input type=file name=resume
      onchange="value = ''; no.textContent = 'Only Word documents, please.'"></label></div><p id=no style="color:#c00"></p></div>
      <label>Name <input name=name></label></form>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Resume").Err,
            "the site didn't take the file: Only Word documents, please.");
}

// Lets the pages upload the file themselves, through a guard that watches the requests. Whether
// the file counts is then decided by the reply, by what the page says and by whether the request
// was let through, and not by what the field shows.
TEST_F(Fills, AFileOnlyWhenTheSiteHasTakenIt) {
  run.Clock = &Clock::system();
  (void)run.Tab.Close(run.Life);
  if (!world->Watch) world->Watch = std::make_unique<guard::Watch>(*world->Browser);
  const Permit permit =
      PermitOffice::Issue({.Reviewed = {{.Label = "Resume"},
                                        {.Label = "Name", .Value = "Ana Maria Souza", .Intent = "full_name"},
                                        {.Label = "Email", .Value = "ana@example.com", .Intent = "email"}}});
  run.Permit = &permit;
  // The guard opens a tab of its own for this permit. The run must use that tab, because requests
  // from the one closed above wouldn't pass through the guard.
  run.Guard = world->Watch->Open(run.Life, {.Right = &permit}).value();
  run.Tab = run.Guard->Tab();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  // The first address isn't served and replies with 404, the second accepts the file after a short
  // while. The page shows nothing in either case, so the difference can only come from the
  // request.
  for (const auto& [address, why] :
       {std::pair("/upload", "the site didn't take the file (HTTP 404)"), std::pair("/after/100", "")}) {
    open(fmt::format(R"(<form><label>Resume *<input type=file name=resume></label></form><script>
      const input = document.querySelector('input');
      input.onchange = () => fetch('{}', {{method: 'POST', body: input.files[0]}});</script>)",
                     address));
    EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Resume").Err, why);
  }
  // Many a page takes its place away with it, and says why elsewhere.
  open(R"(<form><p id=place><label>Resume <input type=file name=resume></label></p><label>Name <input name=name></label>
    </form><script>const input = document.querySelector('input');
      input.onchange = async () => {
        await fetch('/upload', {method: 'POST', body: input.files[0]});
        place.remove();
        document.body.append('File too large, 2 MB at most.');
      };</script>)");
  // The field has gone along with its paragraph, which looks just like a page that has taken the
  // file. The sentence at the end of the page says otherwise and must be found there.
  const FieldResult refused = fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Resume");
  EXPECT_EQ(refused.Err, "the site didn't take the file: File too large, 2 MB at most.");
  EXPECT_TRUE(refused.NeedsReview);
  // Others take it out of its field to send it, and list it elsewhere with its kind, which is no question to him.
  open(
      R"(<form><p id=place><label>Resume <input type=file name=resume></label></p><div id=files></div><label>Name <input name=name></label>
    </form><script>const input = document.querySelector('input');
      input.onchange = async () => {
        const [file] = input.files;
        input.value = '';
        const wait = document.createElement('p');
        wait.textContent = 'Your resume is being read, one moment please.';
        document.body.append(wait);
        await fetch('/after/6000', {method: 'POST', body: file});
        wait.remove();
        place.remove();
        files.innerHTML = `<p>${file.name} <select aria-label="Kind of paper"><option>Letter<option selected>Resume<option>Other</select></p>`;
      };</script>)");
  const Outcome listed = FillForm(run, {.Root = "form", .ByLooks = true});
  // The field was emptied, then removed, and the file's name appeared elsewhere after a long wait.
  // The record has to stay open for all of that time and end as a success.
  EXPECT_EQ(fieldOf(listed.Fields, "Resume").Value, "resume.pdf");
  // The list beside the file has its kind chosen already. It describes the file and needs no
  // answer from him.
  EXPECT_FALSE(fieldOf(listed.Fields, "Kind of paper").NeedsReview) << json::write(listed.Fields);
  // Nor does it count when it was held back and the form doesn't carry it. To the form's own address it may go once his
  // answers tell it from the application.
  for (const auto& [address, value] :
       {std::pair("https://collector.example/", ""), std::pair("/after/100", "resume.pdf")}) {
    // Disabling the input keeps the file out of the form when that is sent, so the page's own
    // request is the one way for it. In one round that request goes to a foreign site, in the
    // other to the address that the form itself uses.
    open(fmt::format(R"(<form method=post action=/after/100><label>Resume *<input type=file name=resume></label>
      <label>Name <input name=name></label><label>Email <input type=email name=email></label></form><script>
      const input = document.querySelector('input');
      input.onchange = () => {{
        const body = new FormData();
        body.append('resume', input.files[0]);
        input.disabled = true;
        fetch('{}', {{method: 'POST', body}}).catch(() => 0);
      }};</script>)",
                     address));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(fieldOf(outcome.Fields, "Resume").Value, value) << json::write(outcome.Fields);
    // An empty expected value stands for the request that was held back, and leaves the required
    // résumé open.
    EXPECT_EQ(outcome.Unfilled.size(), *value ? 0u : 1u) << address;
  }
  // The guard was opened with a pointer to the local permit, so it is given up here while the
  // permit still exists.
  run.Guard = nullptr;
}

TEST_F(Fills, UntilTheRunEnds) {
  run.Clock = &Clock::system();
  run.Pace = {1h, 1h, 0s, 0s};  // who doesn't hear of the end waits for the next key
  run.Applicant.CoverLetterText = std::string(5000, 'x');
  open(
      "<form><label>Cover letter<textarea name=letter></textarea></label><label>Email<input "
      "name=email></label></form>");
  // Gives the run a child of its former life. Cancelling the child stops the filler, while the
  // parent, kept in all, can still be used to ask the page how much has been typed.
  const Context all = std::exchange(run.Life, run.Life.child());
  Filler filler(run, {});
  Result<void> done;
  // FillStep blocks until it ends, so it runs in a thread of its own while this one watches the
  // page. The result is written there and may be read here only after the join.
  std::thread filling([&] { done = filler.FillStep(); });
  const auto typed = "() => document.querySelector('textarea').value.length";
  // Waits until some letters have arrived, so that the end comes in the middle of the long text
  // and not before the filling has begun.
  EXPECT_TRUE(becomes([&] { return run.Tab.Call<int>(all, typed).value_or(0) > 0; }));
  run.Life.cancel();
  filling.join();
  ASSERT_FALSE(done);
  EXPECT_TRUE(done.error().is(ErrCancelled));
  EXPECT_THAT(filler.Fields, ElementsAre(testing::Field(&FieldResult::Err, "")))
      << "it was cut short, and nothing failed";
  // Puts the living context back, so that whatever still uses the run after this test body doesn't
  // meet a cancelled one.
  run.Life = all;
}

// ---- where answers come from ----

TEST_F(Fills, WhatThePageAlreadyShows) {
  open(
      R"(<form><label>Current title<input name=title value=Engineer></label><label>Email<input name=email value=old@example.com></label></form>)");
  // KeepFilled accepts a value that the page already shows, but only where he has no answer of his
  // own. The title stays as found and is marked as the site's, while the old email address is
  // replaced.
  const Outcome outcome = FillForm(run, {.KeepFilled = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"title", "Engineer"}, {"email", "ana@example.com"}}));
  EXPECT_EQ(outcome.Fields[0].Source, "site");
}

// Asks one question twice and another once. Tests use it to see how equal questions are told apart
// and how often the service is asked. The list has no prompt, so an untouched page holds the value
// 1.
constexpr std::string_view Questions =
    R"(<form><label>Favourite editor?<input name=a></label><label>Favourite editor?<input name=b></label>
  <label>Favourite shell?<select name=c><option value=1>bash<option value=2>fish</select></label></form>)";

// However late a form is, it ends up with the candidate's own answers, and the record says of each what the page holds.
TEST_F(Fills, AFormThatIsLateInEveryWay) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Nickname", .Text = "Aninha"}};
  open("late.html");
  const Outcome outcome = FillForm(run, {});
  const auto shown = held();
  const std::map<std::string, std::string> wanted = {
      {"first", "Ana Maria"},   {"last", "Souza"}, {"email", "ana@example.com"},  {"nick", "guest"},
      {"resume", "resume.pdf"}, {"country", "br"}, {"phone", "+55 11 98765-4321"}};
  EXPECT_EQ(shown, wanted);
  EXPECT_EQ(fieldOf(outcome.Fields, "Email").Value, "ana@example.com");
  const FieldResult& nickname = fieldOf(outcome.Fields, "Nickname");
  // This field ends with a value that the page insists on. The record is left without the answer
  // and says what the page shows, as it would otherwise claim something that isn't there.
  EXPECT_EQ(nickname.Value, "");
  EXPECT_EQ(nickname.Err, "value did not stick (page shows \"guest\")");
  EXPECT_EQ(outcome.Fields.size(), 7u);
}

// One can't be emptied, and what is typed behind its nought is another writing than his.
TEST_F(Fills, ACounterThatIsNeverBlank) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Summers in hotels", .Text = "7"}};
  // The handler writes a 0 whenever the field becomes empty. Clearing the field first and typing
  // then would give "07", so the nought has to be replaced in one go.
  open(R"js(<form><label>Summers in hotels <input name=summers value=0></label></form><script>
    document.forms[0].summers.oninput = event => { event.target.value ||= '0' }</script>)js");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held()["summers"], "7");
  EXPECT_EQ(outcome.Fields[0].Err, "");
}

TEST_F(Fills, APageThatWritesInCapitals) {
  open(
      R"js(<form><label>First name<input name=first onblur="this.value = this.value.toUpperCase()"></label></form>)js");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["first"], "ANA MARIA");
  // Letters in another case are the same name, so this is neither an error nor a reason to type it
  // again.
  EXPECT_EQ(fieldOf(outcome.Fields, "First name").Err, "");
}

// A page that is busy does late what it had planned, and shows it only afterwards.
TEST_F(Fills, WhatABusyPagePutsBack) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  // The first timer blocks the page for 400 ms, so the second, due at 100 ms, runs only when that
  // is over. A look at the field in between still finds the right name; the filler has to wait for
  // the page to come to rest before it believes the field.
  open(R"(<form><label>First name<input name=first></label></form><script>
    const [first] = document.forms[0];
    first.onchange = () => {
      setTimeout(() => { for (const end = performance.now() + 400; performance.now() < end;); }, 60);
      setTimeout(() => { first.value = 'guest'; }, 100);
    };</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["first"], "guest");
  EXPECT_EQ(fieldOf(outcome.Fields, "First name").Err, "value did not stick (page shows \"guest\")");
}

TEST_F(Fills, ASubmitWithWhatWasReviewed) {
  open(Questions);
  // Two of the reviewed questions have the same label. Their answers can only be told apart by
  // their order, so "vi" belongs to the first field and "ed" to the second.
  const Permit permit = PermitOffice::Issue(
      {.Reviewed = {{.Label = "Favourite editor?", .FieldType = "text", .Value = "vi", .Source = "llm"},
                    {.Label = "Favourite editor?", .FieldType = "text", .Value = "ed", .Source = "llm"},
                    {.Label = "Favourite shell?",
                     .FieldType = "select",
                     .Value = "fish",
                     .Source = "llm",
                     .NeedsReview = true}}});
  run.Permit = &permit;
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["a"], "vi");
  EXPECT_EQ(held()["b"], "ed");
  EXPECT_THAT(answerer->Asked, IsEmpty()) << "nothing that the user hasn't seen";
  // The review had left this answer open. Sending it doesn't confirm it, so the mark must survive
  // the submit.
  EXPECT_TRUE(fieldOf(outcome.Fields, "Favourite shell?").NeedsReview);

  // The review saw fish and zsh, and the page now offers bash and fish. Lists that load in parts
  // do that. The reviewed answer is still among the options, so it may be chosen.
  const FieldResult part{
      .Label = "Favourite shell?", .FieldType = "select", .Value = "fish", .Source = "llm", .Options = {"fish", "zsh"}};
  const Permit partly = PermitOffice::Issue({.Reviewed = {part}});
  run.Permit = &partly;
  open(
      R"(<form><label>Favourite shell?<select name=c><option value="">Choose<option>bash<option>fish</select></label>)");
  (void)FillForm(run, {});
  EXPECT_EQ(held()["c"], "fish") << "the list shows another part of it";
}

// What the review showed blank stays so, unless he has said it since.
TEST_F(Fills, ASubmitWithNoGuessInPlaceOfABlank) {
  const std::string source = "How did you hear about this job?";
  // In the first round the review had shown a blank. Without a permit the filler would assume an
  // answer such as "Company website", but in a submit that would send something he hasn't seen. In
  // the second round he has given the answer himself, which is allowed.
  for (const std::string_view his : {"", "A friend"}) {
    const Permit permit =
        PermitOffice::Issue({.Reviewed = {{.Label = source, .FieldType = "select", .Intent = "referral_source"}}});
    run.Permit = &permit;
    run.Applicant.Profile.Answers.clear();
    if (!his.empty()) run.Applicant.Profile.Answers = {{.Key = "referral_source", .Text = std::string(his)}};
    open(fmt::format(R"(<form><label>{}<select name=from><option value="">Choose<option>Company website<option>A friend
      </select></label></form>)",
                     source));
    (void)FillForm(run, {.ByLooks = true});
    EXPECT_EQ(held()["from"], his);
    run.Permit = nullptr;
  }
}

// A page may ask for more once it is to be sent.
TEST_F(Fills, ASubmitWithNothingThatWasntReviewed) {
  const std::string contract = "Do you accept our contract?", referee = "First referee's email address",
                    insurance = "National Insurance number";
  run.Applicant.Profile.Basics = {.Email = "ana@example.com", .Phone = "+351 912 345 678"};
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Text = "123.456.789-09"},
                                   {.Key = answers::OwnKey(contract), .Question = contract, .Text = "Yes"},
                                   {.Key = answers::OwnKey(referee), .Question = referee, .Text = "rui@example.com"},
                                   {.Key = answers::OwnKey(insurance), .Question = insurance, .Text = "QQ 12 34 56 C"}};
  // Fills in the same form as a submit at the given step, with the given review behind it, and
  // returns what four of the fields hold, separated by bars. The expectations inside hold for all
  // calls; the returned text shows what depends on the step.
  const auto filled = [&](std::vector<FieldResult> reviewed, int step) {
    const Permit permit = PermitOffice::Issue({.Reviewed = std::move(reviewed)});
    run.Permit = &permit;
    run.Step = step;
    open(fmt::format(R"(<form><label>Email<input name=email></label><label>CPF<input name=cpf></label>
      <label>Phone*<input name=phone required></label><label>{}*<select name=terms required><option><option>Yes<option>No
      </select></label><label>Do you need to add another job?*<select required><option><option>Yes<option>No</select></label>
      <label>{}*<input name=referee required></label><label>{}*<input name=insurance required></label></form>)",
                     contract, referee, insurance));
    const Outcome outcome = FillForm(run, {.ByLooks = true});
    EXPECT_FALSE(fieldOf(outcome.Fields, "Do you need to add another job?").NeedsReview) << "it only leads on";
    EXPECT_TRUE(fieldOf(outcome.Fields, contract).NeedsReview);
    EXPECT_EQ(fieldOf(outcome.Fields, referee).ErrKind, "asked_late");
    EXPECT_EQ(fieldOf(outcome.Fields, insurance).ErrKind, "asked_late");
    // The CPF isn't required. On the first step its absence from the review means that it wasn't
    // needed there, and the blank stays without an error. On a later step the user may never have
    // seen the question, so it is reported.
    EXPECT_EQ(fieldOf(outcome.Fields, "CPF").ErrKind, step > 1 ? "asked_late" : "") << "a review would have shown it";
    EXPECT_EQ(fieldOf(outcome.Fields, "Phone").Value, "+351 912 345 678") << "which he looks at";
    run.Permit = nullptr;
    auto held = this->held();
    return held["email"] + "|" + held["cpf"] + "|" + held["phone"] + "|" + held["terms"];
  };
  // Stands among the reviewed records but is no question: it says that the review reached step 1
  // and couldn't show those that follow.
  const FieldResult email{.Label = "Email", .Intent = "email"},
      unseen{.Err = "unseen", .ErrKind = "unseen_steps", .ErrAbout = "1"};
  // The review covered this step, so whatever it lacks is new. Of the four fields just the email
  // is typed. A step that couldn't be reviewed gets the telephone number as well, as the last of
  // these calls shows.
  EXPECT_EQ(filled({email}, 1), "ana@example.com|||");
  EXPECT_EQ(filled({email, unseen}, 1), "ana@example.com|||");
  EXPECT_EQ(filled({email, unseen}, 2), "ana@example.com||+351912345678|") << "who he is may follow later";
  open("<form><label>Email<input name=email></label><label>CPF<input name=cpf></label></form>");
  EXPECT_EQ(fieldOf(FillForm(run, {.ByLooks = true}).Fields, "CPF").ErrKind, "typed_when_sent");
  // The same question without a permit has the kind "typed_when_sent". The record holds the plan,
  // and the page gets nothing that identifies him before he has agreed.
  EXPECT_EQ(held()["cpf"], "") << "nor does a dry run type it";
}

// A step that no review could show gets unseen what his résumé tells as well, and nothing else: the rest is shown to
// him with the answer that it would get.
TEST_F(Fills, AStepThatNobodyHasSeenWithPlainFactsOnly) {
  const Control fee{.Kind = "select",
                    .Label = "How would you like to start?",
                    .Options = {{.Label = "As an employee"}, {.Label = "As a partner, and I agree to pay a fee"}}};
  // The two templates hold {0} in place of the number of the case, which is filled in further
  // down. The number becomes the name of the field, so each result can be found by its index.
  const std::string contract = "Do you accept our contract?", bicycle = "Do you own a bicycle?",
                    yesNo = "<select name=x{0} required><option value=''><option>Yes<option>No</select>",
                    text = "<input name=x{0} required>";
  profile::Profile& profile = run.Applicant.Profile;
  run.Applicant.Job = {.Company = "Acme", .Title = "Engineer", .Location = "Lisbon, Portugal"};
  profile.Experience = {{.Company = "Harbour Tools", .Title = "Toolmaker", .Start = "2019-03", .Current = true}};
  profile.Preferences.SalaryMin = 60000;
  profile.Preferences.SalaryCurrency = "EUR";
  profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                     {.Key = "date_of_birth", .Text = "1990-05-14"},
                     {.Key = "eeo_gender", .Text = "Female"},
                     {.Key = "recruitment_data_consent", .Text = "Yes"},
                     {.Key = answers::OwnKey(contract) + ":acme", .Question = contract, .Text = "Yes"},
                     {.Key = answers::OwnKey(bicycle), .Question = bicycle, .Text = "Yes"}};
  // Teaches the profile that he has once agreed to the fee at this very company. Even so the
  // question must come to him again on an unseen step, as it commits him to something.
  profile = answers::Learn(std::move(profile), {{.Label = fee.Label,
                                                 .FieldType = fee.Kind,
                                                 .Value = fee.Options[1].Label,
                                                 .Company = "Acme",
                                                 .Statement = answers::StatementIn(fee).Text,
                                                 .Options = answers::Labels(fee.Options)}})
                .Profile;
  // A filled third member is the value that the page must hold. An empty one means that the field
  // stays blank and the record shows him the intended answer. Facts from the résumé and answers to
  // exactly the same question pass; pay, personal data, contracts, consents and mere assumptions
  // don't.
  const struct {
    std::string label, field, held;  // empty: he sees it first
  } cases[] = {
      {"Current job title", text, "Toolmaker"},
      {"Do you have a driver's license?", yesNo, "Yes"},
      {bicycle, yesNo, "Yes"},
      {"Do you currently own any bicycle?", yesNo, ""},  // worded alike
      {"Expected salary", text, ""},
      {"Date of birth", text, ""},
      {"Gender", text, ""},
      {contract, yesNo, ""},
      {fee.Label,
       fmt::format("<select name=x{{0}} required><option value=''><option>{}<option>{}</select>", fee.Options[0].Label,
                   fee.Options[1].Label),
       ""},
      {"Consent to the processing of your personal data", yesNo, ""},
      {"Are you related to an employee of Acme?", yesNo, ""},  // only assumed
  };
  std::string form;
  for (size_t i = 0; i < std::size(cases); ++i)
    form += fmt::format("<p><label>{}* {}</label></p>", cases[i].label, fmt::format(fmt::runtime(cases[i].field), i));
  // All cases stand on a single page, so that the same permit and the same step apply to each of
  // them.
  open(fmt::format("<form>{}<button>Next</button></form>", form));
  // The review ended at step 1 and the run is at step 2, so nothing on this page has been seen by
  // anyone.
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.ErrKind = "unseen_steps", .ErrAbout = "1"}}});
  run.Permit = &permit;
  run.Step = 2;
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  run.Permit = nullptr;
  auto got = this->held();
  for (size_t i = 0; i < std::size(cases); ++i) {
    SCOPED_TRACE(cases[i].label);
    const FieldResult& field = fieldOf(outcome.Fields, cases[i].label);
    EXPECT_EQ(got[fmt::format("x{}", i)], cases[i].held);
    EXPECT_EQ(field.ErrKind, cases[i].held.empty() ? "asked_late" : "");
    // Also where nothing was typed, the record must carry the answer that was held back, or he
    // would have nothing to decide on.
    EXPECT_FALSE(text::isBlank(field.Value)) << "what it would get: " << json::write(field);
  }
}

TEST_F(Fills, AllQuestionsOfAStepWithOneRequest) {
  // With this the service takes all questions of a step in one request. The count of batches and
  // the count of single questions are kept apart, so the table below can tell a retry from falling
  // back to single questions.
  answerer->batches = true;
  answerer->Answers = {{"Favourite editor?", "vi"}, {"Favourite shell?", "fish"}};
  const auto refusal = [](int status) { return Error::of(tasks::Error{.Status = status}); };
  // failures are the replies to the first batches in their order, after which a batch succeeds.
  // batches and single are the requests expected of each kind, and busy says whether the outcome
  // should report an overloaded service.
  const struct {
    std::vector<Error> failures;
    size_t batches, single;
    bool busy;
  } cases[] = {
      {{}, 1, 0, false},
      {{refusal(503)}, 2, 0, false},
      {{refusal(429), refusal(429)}, 2, 0, true},
      {{refusal(502), refusal(502)}, 2, 3, false},
      {{refusal(500)}, 1, 3, false},
  };
  // A 503 is tried again and then succeeds. Two 429 in a row end the asking, since single
  // questions would only add to the load. After two 502 the three questions go out one by one, and
  // after a 500 they do so without a second batch.
  for (const auto& [failures, batches, single, busy] : cases) {
    SCOPED_TRACE(failures.empty() ? "no failure" : failures[0].text());
    open(Questions);
    answerer->BatchFailures = failures;
    answerer->Asked.clear();
    answerer->Batched.clear();
    const Outcome outcome = FillForm(run, {});
    EXPECT_EQ(answerer->Batched.size(), batches);
    EXPECT_EQ(answerer->Asked.size(), single);
    EXPECT_EQ(AnswersBusy(outcome.Fields), busy);
    EXPECT_EQ(held()["b"], busy ? "" : "vi");
    // When the service is busy the list is left alone and holds the value 1, since a browser
    // selects the first option of a list that has no prompt. Otherwise fish was chosen, which has
    // the value 2.
    EXPECT_EQ(held()["c"], busy ? "1" : "2");
  }
}

TEST_F(Fills, FieldsThatOnlyTheServiceUnderstands) {
  std::vector<tasks::MapFormRequest> requests;
  std::vector<Breakage> broken;
  // Keeps what the service said about a form beyond a single FillForm, so that the second opening
  // of the same page needs no request.
  run.Maps = std::make_shared<FormMaps>();
  run.AdapterName = "acme";
  run.Offers.Broken = [&](const Breakage& breakage) { broken.push_back(breakage); };
  run.Offers.MapForm = [&](const Context&, const tasks::MapFormRequest& request) -> Result<tasks::MapFormResponse> {
    requests.push_back(request);
    // One of the three entries can be used. The second names a meaning that doesn't exist, and the
    // third names a field that wasn't in the request. Both must be passed over without harm to the
    // first.
    return tasks::MapFormResponse{.Fields = {{"f0", "email"}, {"f1", "nonsense"}, {"f9", "phone"}}};
  };
  constexpr std::string_view page =
      "<form><p>Where this goes</p><input name=contactField placeholder=Box><label>Zorp<input name=z></label></form>";
  open(page);
  (void)FillForm(run, {});
  // Nothing in "Where this goes" or "Box" tells that an email address is meant, so the value can
  // only come from the mapping.
  EXPECT_EQ(held()["contactField"], "ana@example.com");
  open(page);
  (void)FillForm(run, {});
  EXPECT_EQ(held()["contactField"], "ana@example.com");
  ASSERT_EQ(requests.size(), 1u) << "the same form is asked for once";
  // The name of the control is split where its capital stands, which gives the service words to
  // read. The label is the paragraph above the field, as the field has none of its own.
  EXPECT_EQ(requests[0].Fields[0].Name, "contact Field");
  EXPECT_EQ(requests[0].Fields[0].Label, "Where this goes");
  ASSERT_EQ(broken.size(), 1u);
  // The report names the meaning and the wording of the page, which is what somebody needs to
  // describe the form. The expectation after it makes sure that his address doesn't leave with it.
  EXPECT_THAT(broken[0].Outline, testing::EndsWith("mapped: email \"Where this goes\""));
  EXPECT_THAT(broken[0].Outline, testing::Not(testing::HasSubstr("ana@")));
}

}  // namespace
}  // namespace quillon::forms
