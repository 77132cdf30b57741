#include <thread>

#include "adapters/outcomes.h"
#include "answers/learn.h"
#include "answers/options.h"
#include "answers/scopes.h"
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

struct Fills : FormTest {};

// It closes by a click on what lies over the page, and by nothing that would reach the dialog.
TEST_F(Fills, AListBehindOneThatTakesSeveralInADialog) {
  open(
      R"js(<div role=dialog style="position:fixed;inset:0"><form><p id=a>Tools</p><div role=combobox tabindex=0 aria-haspopup=listbox
      aria-labelledby=a style="width:200px;height:30px" onmousedown="show(this, ['Saw', 'Axe'], true)"></div><p id=b>Wood</p><div role=combobox tabindex=0
      aria-haspopup=listbox aria-labelledby=b style="width:200px;height:30px" onmousedown="show(this, ['Oak', 'Elm'])"></div></form></div><script>
      const show = (field, options, several) => {
        const layer = document.createElement('div');
        layer.style = 'position:fixed;inset:0;z-index:9';
        layer.innerHTML = `<div style="position:fixed;inset:0"></div><ul role=listbox aria-multiselectable=${Boolean(several)} style="position:absolute;top:200px">
          ${options.map(option => `<li role=option>${option}</li>`).join('')}</ul>`;
        layer.firstChild.onclick = () => layer.remove();
        for (const option of layer.querySelectorAll('li')) option.onclick = () => {
          field.textContent = option.textContent;
          option.setAttribute('aria-selected', 'true');
          if (!several) layer.remove();
        };
        document.body.append(layer);
      };</script>)js");
  for (const auto& [question, text] : {std::pair("Tools", "Axe"), std::pair("Wood", "Elm")})
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools").Value, "Axe") << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Wood").Value, "Elm") << json::write(outcome.Fields);
}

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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.textContent"), "Globex, Baker");
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty()) << json::write(filler.Fields);
  EXPECT_EQ(held()["area"] + " " + held()["number"], "11 987654321");
}

// Selects, or whatever else holds the entries, which one marks before an arrow or a button moves them.
TEST_F(Fills, TwoListsBetweenWhichOneMovesTheChoices) {
  answerer->Answers = {{"Which towns suit you?", "Bern, Rome"}, {"Which teams interest you?", "Growth, Cards"}};
  open(
      R"js(<form onsubmit="return false"><fieldset><legend>Which towns suit you? *</legend><select multiple style="display:none"></select><table><tr>
      <td>Available<br><select id=a size=5 multiple><option>Oslo<option>Bern<option>Rome</select></td>
      <td><input type=button value="Add all"><br><input type=button id=add value="&#9656;"><br><input type=button id=off value="&#9666;"></td>
      <td>Selected<br><select id=b size=5 multiple style="min-width:60px"></select></td></tr></table></fieldset>
    <div><div>Which teams interest you? <b>*</b></div><div style="display:flex"><div style="width:200px"><h4>Teams</h4><ul id=left></ul></div>
      <div><button type=button id=right_ disabled aria-label="Move selected right">&gt;</button><button type=button id=left_ disabled aria-label="Move selected left">&lt;</button></div>
      <div style="width:200px"><h4>My choice</h4><ul id=right></ul></div></div></div>
    <label>Remarks <input></label></form>
    <script>
      const move = (from, to) => () => [...from.selectedOptions].forEach(one => to.append(one));
      add.onclick = move(a, b);
      off.onclick = move(b, a);
      let chosen = ['Lending'];
      const marked = list => [...list.querySelectorAll(':checked')].map(box => box.value);
      const draw = () => {
        for (const [list, all] of [[left, ['Cards', 'Growth', 'Savings'].filter(one => !chosen.includes(one))], [right, chosen]])
          list.innerHTML = all.map(one => `<li><label><input type=checkbox value="${one}"> ${one}</label></li>`).join('');
        right_.disabled = left_.disabled = true;
      };
      document.onchange = () => { right_.disabled = !marked(left).length; left_.disabled = !marked(right).length; };
      right_.onclick = () => { chosen.push(...marked(left)); draw(); };
      left_.onclick = () => { const off = marked(right); chosen = chosen.filter(one => !off.includes(one)); draw(); };
      draw();
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(
                run.Life, "() => [b, right].map(list => list.innerText.trim().replace(/\\s+/g, ' ')).join('; ')"),
            "Bern Rome; Cards Growth")
      << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Which towns suit you?").Value, "Bern, Rome");
}

TEST_F(Fills, AFormThatMarksNothingWantsWhatItAsks) {
  const auto asked = [&](std::string_view rest) {
    open(fmt::format(R"(<form><label>Email <input name=mail></label><label>Shoe size <input></label>
      <fieldset><legend>Which shift suits you best?</legend><label><input type=radio name=a>Early</label>
        <label><input type=radio name=a>Late</label></fieldset>
      <label>Title <select><option></option><option>Mr</option><option>Ms</option></select></label>
      <label>Address line 2 <input></label><label>Anything else? <textarea></textarea></label>
      <label>Website <input></label><label><input type=checkbox>Send me news</label>{}</form>)",
                     rest));
    std::vector<std::string> unfilled;
    for (const FieldResult& field : FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled)
      unfilled.push_back(field.Label);
    return unfilled;
  };
  EXPECT_THAT(asked(""), ElementsAre("Shoe size", "Which shift suits you best?"));
  EXPECT_THAT(asked("<label>Luck <input type=range></label>"),
              ElementsAre("Shoe size", "Which shift suits you best?", "Luck"));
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

const List<profile::Experience> twoJobs = std::vector<profile::Experience>{
    {.Company = "Initech", .Title = "Cook", .Location = "Santos, SP", .Start = "2015-01", .End = "2019-04"},
    {.Company = "Globex", .Title = "Baker", .Location = "Campinas, SP", .Start = "2019-05", .Current = true}};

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
  EXPECT_EQ(row("1"), "Globex, Baker, Campinas, SP, 2019-05");
  EXPECT_EQ(row("2"), "Initech, Cook, Santos, SP, 2015-01");
  EXPECT_EQ(row("3"), ", , , ");
  EXPECT_EQ(form["phone1"] + form["phone2"] + form["phone3"] + form["other"], "") << "his own";
  EXPECT_EQ(form["home"], "São Paulo");
}

// The page has read his résumé: it took a title for the company, and left the older job out.
TEST_F(Fills, EachJobOnceWhereTheyAreSavedOneByOne) {
  run.Applicant.Profile.Experience = twoJobs;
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
  EXPECT_EQ(held(), (Jobs{{"0", "Globex, Baker"}, {"1", "Initech, Cook"}})) << json::write(filler.Fields);
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty());
}

TEST_F(Fills, EachSchoolInADialogBesideTheForm) {
  run.Applicant.Profile.Education = {{.School = "USP", .Degree = "Master", .End = "2016-12"},
                                     {.School = "UFPE", .Degree = "Bacharelado", .End = "2011-12"}};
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
  EXPECT_EQ(filler.Spec.Root, "form");
}

TEST_F(Fills, NoEntryAgainThatShowsNothingOfHim) {
  run.Applicant.Profile.Education = {{.School = "USP", .Degree = "Bacharelado", .End = "2011-12"}};
  open(R"js(<form><h2>Education</h2><div id=rows></div><button type=button id=add>Add education</button></form>
    <script>add.onclick = () => rows.insertAdjacentHTML('beforeend', '<p><label>Colour of its gate <input></label></p>')</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => rows.children.length"), 1);
}

TEST_F(Fills, HisCountryByItsNameOnTheForm) {
  run.Applicant.Profile.Basics.Location = "Terneuzen, Nederland";
  open(
      R"js(<form lang=fr><label for=home>Pays de résidence</label><input id=home name=home role=combobox aria-autocomplete=list aria-controls=list>
    <ul id=list role=listbox></ul></form><script>
      const all = ['Allemagne', 'Belgique', 'Pays-Bas', 'Pologne'];
      home.oninput = () => {
        list.innerHTML = all.filter(one => home.value && one.toLowerCase().startsWith(home.value.toLowerCase())).map(one => `<li role=option>${one}</li>`).join('');
      };
      list.onclick = event => { home.value = event.target.textContent; list.innerHTML = ''; };
    </script>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["home"], "Pays-Bas");
}

TEST_F(Fills, HisAddressAmongThoseOfItsStreet) {
  run.Applicant.Profile.Basics.Location = "Kew, Victoria, Australia";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Street address", .Text = "14 High Street"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "Street address", .Intent = "personal_data"}}});
  run.Permit = &permit;
  open(
      R"js(<form><label for=home>Street address</label><input id=home name=home role=combobox aria-autocomplete=list aria-controls=list>
    <ul id=list role=listbox></ul></form><script>
      const all = ['14 High Street, Geelong VIC 3220', '14 High Street, Kew VIC 3101', '140 High Street, Kew VIC 3101'];
      home.oninput = () => {
        list.innerHTML = all.filter(one => home.value && one.startsWith(home.value)).map(one => `<li role=option>${one}</li>`).join('');
      };
      list.onclick = event => { home.value = event.target.textContent; list.innerHTML = ''; };
    </script>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["home"], "14 High Street, Kew VIC 3101");
}

// Its arrow opens nothing yet, and takes the focus.
TEST_F(Fills, APostalCodeThatIsSearchedForAndBringsTheTown) {
  run.Applicant.Profile.Basics.Location = "Dayton, Ohio, United States";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "ZIP code", .Text = "45403"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "ZIP code", .Intent = "personal_data"}}});
  run.Permit = &permit;
  open(
      R"js(<form><div><label for=zip>ZIP code</label><input id=zip name=zip role=combobox aria-controls=list><button type=button>▾</button></div>
    <label>City <input name=city></label></form><ul id=list role=listbox></ul><script>
      const all = ['45402, Dayton, OH', '45403, Dayton, OH', '45404, Dayton, OH'], [form] = document.forms;
      let code = '';
      zip.oninput = () => {
        const found = all.filter(one => zip.value.length > 2 && one.startsWith(zip.value));
        list.innerHTML = found.map(one => `<li role=option>${one}</li>`).join('');
      };
      zip.onblur = () => { zip.value = code; };
      list.onmousedown = event => event.preventDefault();
      list.onclick = ({target}) => {
        [code, form.city.value] = target.textContent.split(', ');
        zip.value = code;
        list.innerHTML = '';
      };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(held(), ElementsAre(Pair("city", "Dayton"), Pair("zip", "45403"))) << json::write(outcome.Fields);
}

// He and the service answer such a question in their own words: what they mean may be none of the first ones.
TEST_F(Fills, AListThatShowsOnlyTheFirstOfItsChoices) {
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Preferred branch"), .Question = "Preferred branch", .Text = "Branch 31, Harbour Road"}};
  answerer->Answers = {{"Nearest depot", "Depot 25"}};
  const std::string page =
      R"js(<form><label>Email <input type=email></label></form><script>
    const [form] = document.forms;
    const add = (name, label, all, most) => {
      form.insertAdjacentHTML('beforeend', `<div><label for=${name}>${label} *</label><input id=${name} name=${name} role=combobox aria-controls=${name}-list required><ul id=${name}-list role=listbox></ul></div>`);
      const field = document.getElementById(name), list = field.nextSibling;
      const show = () => {
        const found = all.filter(one => one.toLowerCase().startsWith(field.value.toLowerCase())).slice(0, most);
        list.innerHTML = found.map(one => `<li role=option>${one}`).join('') || '<li role=option>Nothing there';
      };
      field.onclick = field.oninput = show;
      field.onblur = () => { list.innerHTML = ''; };
      list.onmousedown = event => { event.preventDefault(); field.value = event.target.textContent; list.innerHTML = ''; };
    };
    const count = (word, length = 40) => Array.from({length}, (_, i) => `${word} ${i + 10}`);
    add('yard', 'Nearest yard', count('Yard'), 8);
    add('gate', 'Nearest gate', count('Gate').slice(0, 8), 8);
    add('dock', 'Nearest dock', count('Dock', 350), 350);
    add('depot', 'Nearest depot', count('Depot'), 8);
    add('branch', 'Preferred branch', count('Branch'), 8);</script>)js";
  open(page);
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(fieldOf(outcome.Fields, "Nearest yard").Options, testing::IsEmpty());
  EXPECT_EQ(fieldOf(outcome.Fields, "Nearest gate").Options.size(), 8u);
  EXPECT_THAT(fieldOf(outcome.Fields, "Nearest dock").Options, testing::IsEmpty()) << "he would see only the beginning";
  EXPECT_EQ(held()["depot"], "Depot 25") << json::write(outcome.Fields);
  EXPECT_EQ(held()["branch"], "Branch 31") << json::write(outcome.Fields);

  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "Email", .Intent = "email"}}});
  run.Permit = &permit;
  open(page);
  const Outcome late = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(fieldOf(late.Fields, "Nearest yard").Options, testing::IsEmpty());
  EXPECT_EQ(fieldOf(late.Fields, "Nearest gate").Options.size(), 8u);
  EXPECT_EQ(fieldOf(late.Fields, "Preferred branch").Value, "Branch 31, Harbour Road") << json::write(late.Fields);
}

TEST_F(Fills, AListThatShowsAFlagAlone) {
  run.Applicant.Profile.Basics.Location = "Austin, Texas, United States";
  run.Applicant.Profile.Basics.Phone = "+1 512 555 0142";
  open(
      R"js(<form><label for=phone>Phone</label><button type=button id=flag aria-haspopup=listbox></button><input id=phone name=phone></form>
    <ul id=list role=listbox hidden><li role=option>🇺🇸 United States +1<li role=option>🇧🇷 Brazil +55</ul><script>
      const show = (sign, name) => { flag.textContent = sign + ' ▾'; flag.ariaLabel = 'Country: ' + name; list.hidden = true; };
      show('🇺🇸', 'United States');
      flag.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = ({target}) => target.textContent.includes('Brazil') ? show('🇧🇷', 'Brazil') : show('🇺🇸', 'United States');</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_TRUE(std::ranges::none_of(filler.Fields, [](const FieldResult& field) { return !field.Err.empty(); }))
      << json::write(filler.Fields);
}

TEST_F(Fills, AListWhoseChoicesOpenFurtherOnesAndAPhoneAsTheFormShowsIt) {
  run.Applicant.Profile.Answers = {{.Key = "referral_source", .Text = "LinkedIn"}};
  run.Applicant.Profile.Basics.Phone = "+1 614 555 0172";
  open(
      R"js(<form><div><label for=how>How did you hear about us?</label> <input id=how placeholder=Search> <span id=chosen></span>
      <small>Type and press Enter to search</small></div>
    <label>Phone <small>ex. (999) 999-9999</small> <input name=phone></label>
    <label>Mobile <input name=mobile placeholder="+43 660 123456"></label><label>City <input name=city></label>
    <label>Telephone <input name=tel placeholder="e.g. 053-000-0000"></label>
    <label>Daytime phone (xxx-xxx-xxxx) <input name=day></label></form>
    <script>
      const all = {'Job board ›': ['Indeed', 'Monster'], 'Social media ›': ['Facebook', 'LinkedIn']};
      const drop = options => {
        document.querySelector('[role=listbox]')?.remove();
        const list = document.body.appendChild(document.createElement('ul'));
        list.setAttribute('role', 'listbox');
        for (const option of options) {
          const line = list.appendChild(document.createElement('li'));
          line.setAttribute('role', 'option');
          line.textContent = option;
          line.onclick = () => { if (all[option]) return drop(all[option]); list.remove(); chosen.textContent = option; };
        }
      };
      how.onclick = () => drop(how.value ? Object.values(all).flat().filter(one => one.includes(how.value)) : Object.keys(all));
      how.onkeydown = event => { if (event.key === 'Enter') how.onclick(); };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["phone"], "(614) 555-0172");
  EXPECT_EQ(held()["day"], "614-555-0172");
  EXPECT_EQ(held()["mobile"], "+16145550172") << "as abroad, it would be \"+16 145 550172\"";
  EXPECT_EQ(held()["tel"], "+16145550172") << "its first digit would stand where a zero is dialled";
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chosen.textContent"), "LinkedIn")
      << json::write(outcome.Fields);
}

// Two of them may be his town.
TEST_F(Fills, ATownThatIsPickedFromWhatThePageFinds) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  open(
      R"js(<form><label>Email<input type=email></label><div>Current location * <input name=town id=town required autocomplete=off><input type=hidden id=picked><div style="position: absolute"><div id=box class=results hidden></div></div></div></form><script>
    let timer;
    town.oninput = () => {
      picked.value = '';
      clearTimeout(timer);
      timer = setTimeout(() => {
        box.innerHTML = '';
        box.hidden = !town.value;
        const sought = town.value.toLowerCase().split(',')[0].trim();
        for (const name of ['Leeds, UK', 'Leeds, West Yorkshire, UK', 'London, UK'].filter(one => one.toLowerCase().startsWith(sought))) {
          const line = box.appendChild(document.createElement('div'));
          line.textContent = name;
          line.onmousedown = event => { event.preventDefault(); town.value = picked.value = name; box.hidden = true; };
        }
      }, 150);
    };
    town.onblur = () => setTimeout(() => { box.hidden = true; if (!picked.value) town.value = ''; }, 200);</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  const FieldResult& field = fieldOf(outcome.Fields, "Current location");
  EXPECT_THAT(field.Value, testing::StartsWith("Leeds, ")) << field.Err;
  EXPECT_EQ(held()["town"], field.Value);
}

// It asks its site after each pause, which takes its time, and shows nothing until then. One who leaves the field
// without a choice has nothing in it. Both may happen just when his town was found.
TEST_F(Fills, ATownWhoseListClosesBeforeItIsChosen) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  for (const std::string_view closes : {"", "search()", "town.blur()"}) {
    SCOPED_TRACE(closes);
    open(
        R"js(<form><label>Email<input type=email></label><label for=town>Town *</label><div style="position: relative"><input id=town
      name=town role=combobox aria-autocomplete=list aria-expanded=false aria-controls=list autocomplete=off required><ul id=list role=listbox
      style="position: absolute; background: #fff" hidden></ul></div><label>Phone <input name=phone></label></form><script>
      const lateness = [300, 800, 500], towns = ['Leeds, West Yorkshire, UK', 'Leedstown, Cornwall, UK', 'Leek, Staffordshire, UK'];
      let pause, picked = '', searches = 0;
      const show = lines => {
        list.innerHTML = lines.map(line => `<li role=option>${line}</li>`).join('');
        list.hidden = !lines.length;
        town.ariaExpanded = String(lines.length > 0);
      };
      const search = async () => {
        const sought = town.value, nth = searches++;
        show([]);
        await fetch(`/after/${lateness[nth % lateness.length]}`);
        if (document.activeElement === town && nth === searches - 1) show(towns.filter(one => sought.length > 1 && one.startsWith(sought)));
      };
      town.oninput = () => { picked = ''; clearTimeout(pause); pause = setTimeout(search, 250); };
      list.onmousedown = event => event.preventDefault();
      list.onclick = event => { town.value = picked = event.target.textContent; show([]); };
      town.onblur = () => { clearTimeout(pause); show([]); if (!picked) town.value = ''; };</script>)js");
    Filler filler(run, {.Root = "form", .ByLooks = true});
    if (closes.empty()) {
      ASSERT_TRUE(filler.FillStep());
      EXPECT_EQ(fieldOf(filler.Fields, "Town").Value, "Leeds, West Yorkshire, UK");
    } else {
      const auto controls = filler.Discover().value();
      const auto town = std::ranges::find(controls, "combobox", &Control::Kind);
      ASSERT_NE(town, controls.end());
      Combobox box{filler, *town, filler.Element(town->ID).value(), "city"};
      box.open();
      const int found = box.search(run.Applicant.Profile.Basics.Location);
      ASSERT_GE(found, 0);
      ASSERT_TRUE(run.Tab.Call(run.Life, fmt::format("() => {{ {} }}", closes)));
      const auto chosen = box.choose(box.options[size_t(found)].Label);
      EXPECT_TRUE(chosen) << chosen.error().text();
    }
    EXPECT_EQ(held()["town"], "Leeds, West Yorkshire, UK");
  }
}

// It knows towns by their names alone, and keeps nothing else.
TEST_F(Fills, ATownThatIsLookedUpWithoutItsCountry) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  open(
      R"js(<form><label>Email<input type=email></label><label for=town>Current location *</label><div><input id=town name=town autocomplete=off><div id=box style="position: absolute; background: #fff" hidden></div></div></form><script>
    let picked;
    town.oninput = () => {
      picked = '';
      const found = ['Leeds, West Yorkshire, England', 'Leedstown, Cornwall, England'].filter(one => town.value.length > 2 && one.startsWith(town.value));
      box.innerHTML = found.map(one => `<a style="display: block; cursor: pointer"><b>${one.slice(0, town.value.length)}</b>${one.slice(town.value.length)}</a>`).join('');
      box.hidden = !found.length;
    };
    box.onmousedown = event => { town.value = picked = event.target.closest('a').textContent; box.hidden = true; };
    town.onblur = () => { box.hidden = true; if (!picked) town.value = ''; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Current location").Value, "Leeds, West Yorkshire, England");
  EXPECT_EQ(held()["town"], "Leeds, West Yorkshire, England");
}

// Nobody can say more to it than to leave it off.
TEST_F(Fills, ASwitchWhoseAnswerIsNo) {
  const std::string question = "Do you own a boat?";
  const auto unfilled = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey(question), .Question = question, .Text = std::string(answer)}};
    open(fmt::format(R"js(<form><label>Email<input type=email></label><div><div>{} *</div><div id=boat role=switch
      aria-checked=false tabindex=0 onclick="this.ariaChecked = String(this.ariaChecked !== 'true')" style="display:
      inline-block; width: 44px; height: 22px; border-radius: 11px; background: #bbb"></div> <span>No</span></div></form>)js",
                     question));
    return FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size();
  };
  const auto isOn = [&] { return run.Tab.Call<std::string>(run.Life, "() => boat.ariaChecked").value_or(""); };
  EXPECT_EQ(unfilled("No"), 0u);
  EXPECT_EQ(isOn(), "false");
  EXPECT_EQ(unfilled("Yes"), 0u);
  EXPECT_EQ(isOn(), "true");
  EXPECT_EQ(unfilled(""), 1u) << "he hasn't said so";
}

// What it says until then is no choice.
TEST_F(Fills, APostalCodeThatIsLookedUpAsOneTypes) {
  const auto fill = [&](std::string_view code) {
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey("ZIP Code"), .Question = "ZIP Code", .Text = std::string(code)}};
    open(
        R"js(<form><label>Email<input type=email></label><div><label for=zip>ZIP Code *</label><div><input id=zip name=zip role=combobox
      aria-expanded=false aria-haspopup=grid autocomplete=off></div></div></form><script>
    const all = ['43201, Columbus, OH', '43202, Columbus, OH'];
    const draw = () => {
      zip.nextElementSibling?.remove();
      const found = zip.value.length > 1 ? all.filter(one => one.startsWith(zip.value)) : [];
      zip.insertAdjacentHTML('afterend', `<ul role=grid style="position: absolute">${found.map(one => `<li role=row>${one}</li>`).join('') || '<li>Enter at least two characters</li>'}</ul>`);
      zip.nextElementSibling.onmousedown = event => { event.preventDefault(); zip.value = event.target.textContent.split(',')[0]; zip.nextElementSibling.remove(); };
    };
    zip.onclick = zip.oninput = draw;
    zip.onblur = () => zip.nextElementSibling?.remove();</script>)js");
    return FillForm(run, {.Root = "form", .ByLooks = true}).Fields;
  };
  EXPECT_THAT(fieldOf(fill(""), "ZIP Code").Options, IsEmpty());
  const Permit permit = PermitOffice::Issue({.Reviewed = fill("43202")});
  run.Permit = &permit;
  EXPECT_THAT(fieldOf(fill("43202"), "ZIP Code").Value, testing::StartsWith("43202"));
  EXPECT_EQ(held()["zip"], "43202");
}

TEST_F(Fills, AnAddressWhoseBeginningStandsBesideItsField) {
  run.Applicant.Profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/nora-vale/"}};
  open(
      R"(<form><label>Email<input type=email></label><div><div>LinkedIn</div><div style="display: flex"><span>linkedin.com/in/</span>
    <input name=profile></div></div></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "LinkedIn").Value, "nora-vale") << json::write(outcome.Fields);
  EXPECT_EQ(held()["profile"], "nora-vale");
}

TEST_F(Fills, APhoneBesideADrawnListOfCountryCodes) {
  run.Applicant.Profile.Basics.Phone = "+44 7700 900482";
  open(
      R"(<form><div><span id=code>Country Phone Code</span><button type=button aria-haspopup=listbox aria-labelledby=code>
    United Kingdom (+44)</button></div><label>Phone Number <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["phone"], "7700900482");
}

TEST_F(Fills, ACountryCodeWhoseListShowsItInShort) {
  run.Applicant.Profile.Basics.Phone = "+351 912 345 678";
  for (const std::string_view shown : {"PT +351 ▾", "PT ▾"}) {
    open(text::replaceAll(
        R"js(<form><div style="display: flex"><div><button type=button id=code aria-haspopup=listbox aria-expanded=false
    aria-label="Country code">DE +49 ▾</button><ul id=list role=listbox style="position: absolute" hidden><li role=option>Germany (+49)
    <li role=option>Portugal (+351)</ul></div><label>Phone number <input name=phone></label></div></form><script>
    code.onclick = () => { list.hidden = !list.hidden; };
    list.onclick = event => { code.textContent = event.target.textContent.includes('351') ? 'SHOWN' : 'DE +49 ▾'; list.hidden = true; };
    </script>)js",
        "SHOWN", shown));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(fieldOf(outcome.Fields, "Country code").Value, "Portugal (+351)") << json::write(outcome.Fields);
    EXPECT_EQ(held()["phone"], "912345678");
  }
}

TEST_F(Fills, APhoneWhoseFieldShowsTheCountryCodeThatItsListPutsThere) {
  run.Applicant.Profile.Basics.Phone = "+351 912 345 678";
  open(
      R"js(<form><div style="display: flex"><input type=tel name=phone aria-label="Phone number" value="+49"><div><button type=button id=code aria-haspopup=listbox
    aria-label="Country code">DE ▾</button><ul id=list role=listbox style="position: absolute" hidden><li role=option>Germany +49
    <li role=option>Portugal +351</ul></div></div></form><script>
    code.onclick = () => { list.hidden = !list.hidden; };
    list.onclick = event => {
      const there = event.target.textContent.includes('351');
      code.textContent = there ? 'PT ▾' : 'DE ▾';
      document.querySelector('input').value = there ? '+351' : '+49';
      list.hidden = true;
    };</script>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+351912345678");
}

TEST_F(Fills, APhoneWhoseFlagFollowsWhatIsTyped) {
  run.Applicant.Profile.Basics.Phone = "+33 6 12 47 83 05";
  for (const std::string_view flag : {"title='France: + 33'", "aria-label='France'"}) {
    open(fmt::format(
        R"js(<form><div><div>Téléphone *</div><div><input type=tel name=phone value="+33"><div style="position: absolute; left: 0">
      <div {} tabindex=0 role=button aria-haspopup=listbox style="width: 30px; height: 18px; background: blue"></div></div></div></div></form>)js",
        flag));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
    EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+33612478305");
  }
}

// A choice would take the number out of the field.
TEST_F(Fills, APhoneWhoseListShowsHisFlagAlready) {
  run.Applicant.Profile.Basics.Phone = "+351 916 402 735";
  open(R"js(<form><label for=phone>Phone *</label><div><input type=tel id=phone name=phone value="+351">
      <div style="position: absolute; left: 0"><div id=flag title="Portugal: + 351" tabindex=0 role=button aria-haspopup=listbox>🇵🇹</div>
      <ul id=list role=listbox hidden><li role=option>Spain +34<li role=option>Portugal +351<li role=option>France +33</ul></div></div></form><script>
      flag.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = event => { phone.value = event.target.textContent.replace(/^\D+/, '+'); list.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
  EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+351916402735");
}

// "+49 1512..." with the dashes of "1-415-555-1234" would be somebody else's.
TEST_F(Fills, APhoneNotAsAnotherCountryDialsIt) {
  for (const auto& [own, typed] :
       {std::pair("+49 151 23456789", "+4915123456789"), std::pair("+1 614 555 0172", "1-614-555-0172")}) {
    run.Applicant.Profile.Basics.Phone = own;
    open("<form><label>Phone Number <input name=phone type=tel placeholder='1-415-555-1234...'></label></form>");
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["phone"], typed);
  }
}

TEST_F(Fills, APhoneBehindAnAreaCodeThatIsNamedWhileItIsBlank) {
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  open(R"(<form><label>Email <input name=email></label><div><label>Celular *</label><div><span>+54 9</span>
    <input name=cod_area placeholder="Cód. área"><input name=phone placeholder="Número sin 15"></div></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["cod_area"] + " " + held()["phone"], "341 5552748");
  open(R"(<form><label>Email <input name=email></label><div><label for=cell>Celular *</label><div><span>+54</span>
    <input id=cell name=cell inputmode=numeric maxlength=11></div></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["cell"], "93415552748");
  run.Applicant.Profile.Basics.Phone = "+49 171 9200417";
  open(R"(<form><table><tr><td>E-Mail<td><input name=email><tr><td>Telefon <small>(Vorwahl / Rufnummer)</small>
    <td><input name=area> / <input name=phone></table></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "0171 9200417");
  open(R"(<form><label>E-Mail <input name=email></label><label>Vorwahl (ohne führende 0) <input name=area></label>
    <label>Rufnummer <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "171 9200417");
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  open(R"(<form><label>Email <input name=email></label><label>Código de área (sin 0) <input name=area></label>
    <label>Número de celular (sin 15) <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
  open(R"(<form><table><tr><td>Email<td><input name=email><tr><td>Celular *<td>0 <input name=area maxlength=4> - 15
    <input name=phone maxlength=8></table></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
}

TEST_F(Fills, AnswersInPartsAndWhatWaitsForThem) {
  const auto say = [&](std::string question, std::string text) {
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  };
  say("Postal code", "2050-318");
  say("Neighbourhood", "Centro");
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  say("When does your first aid certificate run out?", "14 May 2031");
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
  EXPECT_THAT(told, testing::AllOf(testing::HasSubstr("Postal code 2050; Postal code 318;"),
                                   testing::HasSubstr("Neighbourhood Centro;")));
  EXPECT_EQ(held()["city"], "São Paulo") << "pages that listen to the keys";
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
  EXPECT_EQ(held()["d"] + "." + held()["m"] + "." + held()["y"], "14.5.2031") << told;
}

TEST_F(Fills, AListWhoseSelectKeepsNothingAndButtonsThatTakeSeveral) {
  run.Applicant.Profile.Skills = {"Go", "Java"};
  open(R"js(<form><div>Country *</div><select id=real style="position:absolute;opacity:0;width:1px;height:1px">
      <option value=""><option>Brazil<option>Chile</select><div id=drawn role=combobox aria-haspopup=listbox tabindex=0>Pick one</div>
    <p>Which of these do you use? *</p><div id=tools></div></form>
    <script>
      let chosen = '';
      real.onchange = () => { real.value = chosen; };
      drawn.onclick = () => {
        const list = document.body.appendChild(document.createElement('ul'));
        list.setAttribute('role', 'listbox');
        list.innerHTML = '<li role=option>Brazil</li><li role=option>Chile</li>';
        for (const line of list.children) line.onclick = () => { drawn.textContent = real.value = chosen = line.textContent; list.remove(); };
      };
      tools.innerHTML = ['C', 'Go', 'Java'].map(one => `<button type=button aria-pressed=false>${one}</button>`).join('');
      for (const button of tools.children) button.onclick = () => button.ariaPressed = String(button.ariaPressed !== 'true');
      window.held = () => ({country: chosen, tools: [...tools.children].filter(one => one.ariaPressed === 'true').map(one => one.textContent).join()});
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"country", "Brazil"}, {"tools", "Go,Java"}}))
      << json::write(outcome.Fields);

  // A page may know of nothing but the clicks in its own list, which unfolds around the select.
  open(
      R"js(<form><label>Name <input></label><div><label>Which of these do you use? *</label><div id=drawn role=listbox tabindex=0
      style="position: relative; width: 300px; height: 40px; border: 1px solid"><select hidden multiple><option>C<option>Go<option>Java</select><span
      id=shown>Choose one or more</span></div></div></form><script>
      const taken = new Set();
      drawn.onclick = ({target}) => {
        const list = drawn.querySelector('div');
        if (target.localName === 'p') {
          if (!taken.delete(target.textContent)) taken.add(target.textContent);
          shown.textContent = [...taken].join(' ');
          for (const option of drawn.querySelectorAll('option')) option.selected = taken.has(option.textContent);
        } else if (list) list.remove();
        else drawn.insertAdjacentHTML('beforeend', '<div style="position: absolute; top: 42px; left: 0; width: 300px; background: #fff">' +
          ['C', 'Go', 'Java'].map(one => `<p style="cursor: pointer">${one}</p>`).join('') + '</div>');
      };
      window.held = () => ({tools: [...taken].join()});</script>)js");
  const Outcome drawn = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["tools"], "Go,Java") << json::write(drawn.Fields);

  // Only a hint says so, and a class or an attribute which are on.
  for (const std::string_view press : {"classList.toggle('taken')", "toggleAttribute('data-active')"}) {
    open(
        R"js(<form><section><h2>Which of these do you use? *</h2><p>Choose as many as you like</p><div id=tools></div></section></form>
    <script>
      tools.innerHTML = ['C', 'Go', 'Java', 'SQL'].map(one => `<button type=button>${one}</button>`).join('');
      for (const button of tools.children) button.onclick = () => button.)js" +
        std::string(press) + R"js(;
      window.held = () => ({tools: [...tools.children].filter(one => one.className || one.matches('[data-active]')).map(one => one.textContent).join()});
    </script>)js");
    const Outcome hinted = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["tools"], "Go,Java") << json::write(hinted.Fields);
  }
}

// The page goes by the list that it draws, and never looks at the select in it. That may hold markup.
TEST_F(Fills, AListThatDoesntFollowItsSelect) {
  const std::string page =
      R"js(<form><div><label>Which of these do you use?</label><div id=list role=listbox tabindex=0
        style="position:relative;border:1px solid;width:300px"><select hidden multiple><option>&lt;span&gt;C&lt;/span&gt;<option>&lt;span&gt;Go&lt;/span&gt;
          <option>&lt;span&gt;Java&lt;/span&gt;</select><span id=shown>Choose</span> <i>▾</i></div></div><label>Name<input></label></form><script>
      const all = ['C', 'Go', 'Java'], several = list.querySelector('select').multiple;
      let chosen = [], open = false;
      const draw = () => {
        list.querySelector('div')?.remove();
        shown.textContent = chosen.join(' ') || 'Choose';
        if (open) list.insertAdjacentHTML('beforeend', `<div style="position:absolute;top:30px;left:0;width:300px;background:#fff;cursor:pointer">${all.map(one => `<div>${one}</div>`).join('')}</div>`);
      };
      list.onclick = ({target}) => {
        const word = all.find(one => target !== shown && target.textContent === one);
        if (word) chosen = chosen.includes(word) ? chosen.filter(one => one !== word) : several ? [...chosen, word] : [word];
        open = word ? several : !open;
        draw();
      };
      document.addEventListener('click', ({target}) => { if (!list.contains(target) && target.isConnected) { open = false; draw(); } });
      window.held = () => ({tools: chosen.join()});</script>)js";
  for (const std::string_view tools : {"Go,Java", "Java"}) {
    run.Applicant.Profile.Skills = {std::string(text::cut(tools, ",").before), "Java"};
    open(tools == "Java" ? text::replaceAll(page, "hidden multiple", "hidden") : page);
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["tools"], tools) << json::write(outcome.Fields);
  }
}

TEST_F(Fills, AConsentAfterTheTermsThatItOpensAndLinksTo) {
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  world->Server->prescribe("/terms",
                           standins::Reply::html("<h1>Terms</h1><ol><li>You owe us a fee.</li><li>Always.</li></ol>"));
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
  EXPECT_THAT(filler.Unfilled()[0].Statement, testing::HasSubstr("You owe us a fee. Always."));
}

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
  const Outcome asked = FillForm(run, {.Root = "form", .ByLooks = true});
  ASSERT_EQ(asked.Unfilled.size(), 1u) << json::write(asked.Fields);
  EXPECT_THAT(asked.Unfilled[0].Statement, testing::HasSubstr("You owe us a fee."));
  EXPECT_FALSE(*run.Tab.Call<bool>(run.Life, "() => !!document.getElementById('terms')"));

  const auto& terms = asked.Unfilled[0];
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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => consent.textContent"), "✓") << json::write(agreed.Fields);
  EXPECT_THAT(agreed.Unfilled, IsEmpty());
}

TEST_F(Fills, APaperWhoseKindADialogAsksFor) {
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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => papers.textContent"), "resume.pdf Resume")
      << json::write(filler.Fields);
  EXPECT_EQ(held()["mail"], "ana@example.com");
}

TEST_F(Fills, APaperWhoseKindAListAsksForBefore) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"<option value=''>Select<option>Cover letter<option>Resume", "Resume"},
      {"<option>Certificate<option>Cover letter<option>Resume", "Resume"},  // some begin with a kind
      {"<option>Andet<option>CV", "CV"}};
  for (const auto& [kinds, chosen] : cases) {
    open(text::replaceAll(
        R"js(<form><label>Attachment type <select id=kind>{}</select></label>
      <label>Choose file <input type=file id=file></label><p id=papers></p></form><script>
      file.onchange = () => {
        if (kind.value) papers.textContent = file.files[0].name + ' ' + kind.value;
        file.value = kind.value = '';
      };</script>)js",
        "{}", kinds));
    Filler filler(run, {.Root = "form", .ByLooks = true});
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => papers.textContent"), fmt::format("resume.pdf {}", chosen))
        << json::write(filler.Fields);
  }
}

TEST_F(Fills, APaperWhoseKindAListAsksForAfterwards) {
  open(R"js(<form><div><label>Lebenslauf <input type=file id=cv></label></div>
      <div><label>Art <select id=other><option value="">Bitte wählen<option>Zeugnis<option>Lebenslauf</select></label>
      <label>Weitere Unterlagen <input type=file></label></div></form><script>
      cv.onchange = () => cv.closest('div').insertAdjacentHTML('beforeend', cv.files[0].name +
        '<select id=kind aria-label="Art des Dokuments"><option value="">Bitte wählen<option>Anschreiben<option>Lebenslauf</select>');
      </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => kind.value + ';' + other.value"), "Lebenslauf;")
      << json::write(outcome.Fields);
}

TEST_F(Fills, AWholeApplication) {
  run.Clock = &Clock::system();
  run.Pace = {1ms, 2ms, 1ms, 2ms};
  run.Applicant.CoverLetterPath = world->File("letter.pdf");
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Question = "CPF", .Text = "12345678909"},
                                   {.Key = "recruitment_data_consent", .Text = "Yes"},
                                   {.Key = "over_18", .Text = "Yes"},
                                   {.Key = "date_of_birth", .Text = "1990-02-01"}};
  run.Applicant.Profile.Answers.push_back({.Key = "q_1", .Question = "School", .Text = "Universidade de São Paulo"});
  answerer->Answers = {{"Which frameworks have you used?", "React, Vue"},
                       {"Which of these languages do you use at work?", "C++; Rust"},
                       {"Can you work from our Berlin office on Mondays?", "No"},
                       {"Earliest date you could start", "March 1, 2027"},
                       {"Why do you want to work here?", "Because of the compilers."}};
  open("application.html");
  Filler filler(run, {.Root = "#application-form",
                      .ChoiceButtons = "[class*='_yesno_']",
                      .Autocomplete = {{".location-input", ".dropdown-location"}}});
  const auto done = filler.FillStep();
  ASSERT_TRUE(done) << done.error().text();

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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.querySelector('.iti__flag').className"),
            "iti__flag iti__br");
  for (const FieldResult& field : filler.Fields) EXPECT_EQ(field.Err, "") << field.Label;
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
}

// ---- pages that don't hold still ----

TEST_F(Fills, AFieldThatIsDrawnAnewWhileOneTypes) {
  run.Pace = {1ms, 1ms, 0s, 0s};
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

TEST_F(Fills, TheNameThatAnotherFieldLeaves) {
  open("<form><label>Nome <input name=first></label><label>Sobrenome <input name=last></label></form>");
  Filler both(run, {});
  ASSERT_TRUE(both.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"last", "Souza"}}));
  open(
      "<form><label>Vorname <input name=first></label><label>Name * <input name=last></label><label>ggf. Geburtsname "
      "<input></label></form>");
  Filler german(run, {});
  ASSERT_TRUE(german.FillStep());
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"last", "Souza"}}));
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
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Question = "CPF", .Text = "Não tenho CPF"}};
  open(R"(<form><p>* required</p><label>Nome completo *<input name=name required></label>
    <label>CPF *<input name=cpf required></label>
    <label><input type=checkbox name=none> Não tenho CPF</label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  EXPECT_EQ(held()["cpf"], "");
  EXPECT_EQ(fieldOf(outcome.Fields, "Não tenho CPF").Value, "Não tenho CPF");
}

TEST_F(Fills, WhatThePageLostOnce) {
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
  EXPECT_EQ(held(),
            (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"District", "Faro"}, {"Council", "Lagos"}}));
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

TEST_F(Fills, QuestionsThatAppearWithAnAnswer) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "State", .Text = "Bahia"},
                                   {.Key = "q_2", .Question = "City of birth", .Text = "Salvador"}};
  open(
      R"(<form><label>State<select name=state></select></label><label>First name<input name=first></label><p id=more></p></form><script>
    const [state, first] = document.forms[0];
    first.onchange = () => state.innerHTML = '<option value="">Select<option value=1>Acre<option value=2>Bahia';
    state.onchange = () => more.innerHTML = '<label>City of birth<input name=city></label>';</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"state", "2"}, {"first", "Ana Maria"}, {"city", "Salvador"}}));
  EXPECT_EQ(outcome.Fields.size(), 3u);
}

TEST_F(Fills, EachJobInTheSameDialogAndNoEndOfOneThatGoesOn) {
  run.Applicant.Profile.Experience = twoJobs;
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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.textContent"), "Globex ; Initech 2019-04; ")
      << json::write(filler.Fields);
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
}

TEST_F(Fills, OnlyTheFieldItselfWhenTheUserLooksAround) {
  run.Pace = {5ms, 6ms, 0s, 0s};
  open(R"(<form><label>First name<input name=first></label><label>Nickname<input name=nick></label></form><script>
    const [first, nick] = document.forms[0];
    first.oninput = () => { if (first.value === 'An') nick.focus(); };</script>)");
  (void)FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"first", "Ana Maria"}, {"nick", ""}}));
}

TEST_F(Fills, FieldsThatWriteAmountsTheirOwnWay) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Expected salary", .Text = "R$ 8.000 por mês"},
                                   {.Key = "q_2", .Question = "Salary expectation", .Text = "R$ 12.000"},
                                   {.Key = "q_3", .Question = "Pretensão salarial mensal", .Text = "R$ 6.500,00"}};
  // The first and the last take the last two digits for cents.
  open(
      R"(<form><label>Expected salary<input name=masked maxlength=14 value="R$ 0,00"></label><label>Salary expectation<input name=bare type=number></label>
    <label for=shown>Salary expectation</label><span><input id=shown><input name=typed style="display:none"></span>
    <label>Pretensão salarial mensal<input name=cents></label></form><script>
    // The third is one field to read and another to write into.
    const {typed} = document.forms[0], turn = (from, to) => { from.style.display = 'none'; to.style.display = ''; };
    shown.onfocus = () => { turn(shown, typed); typed.focus(); };
    typed.onblur = () => { shown.value = typed.value; turn(typed, shown); };
    const masked = document.forms[0].masked;
    masked.oninput = () => {
      const digits = masked.value.replace(/\D/g, '').replace(/^0+/, '').padStart(3, '0');
      masked.value = 'R$ ' + digits.slice(0, -2).replace(/\B(?=(\d{3})+$)/g, '.') + ',' + digits.slice(-2);
    };
    const {cents} = document.forms[0];
    cents.oninput = () => { cents.value = cents.value.replace(/\D/g, '').replace(/(..)$/, ',$1'); };</script>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{
                        {"masked", "R$ 8.000,00"}, {"bare", "12000"}, {"typed", "R$ 12.000"}, {"cents", "6500,00"}}));
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

TEST_F(Fills, InADialogThatEscapeCloses) {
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
  open(R"(<form><label>Newsletter language<select name=lang><option>German<option selected>French</select></label>
    <label><input type=checkbox name=news checked>Send me the newsletter</label>
    <label>Shirt size<select name=size><option value=0 selected>Please choose<option>M</select></label></form>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(fieldOf(outcome.Fields, "Newsletter language").Value, "French");
  EXPECT_EQ(fieldOf(outcome.Fields, "Newsletter language").Source, "site");
  EXPECT_EQ(fieldOf(outcome.Fields, "Shirt size").Value, "") << "a prompt is no answer, even with a value";
  EXPECT_FALSE(held().contains("news")) << "nobody asked for offers";
}

// "Apply for this job" leads to the form for the branch that the posting is about.
TEST_F(Fills, WhatTheLinkToTheFormHasChosenStays) {
  open(
      R"(<script>history.replaceState(null, '', '?branch=Short+North&shift=Day&licence=Yes')</script>
    <form><label>Name * <input name=n></label><label>Branch * <select name=b><option value="">Pick one<option>Clintonville
    <option selected>Short North</select></label><label>Shift * <select name=s><option>Day<option selected>Night</select></label>
    <label>Do you hold a licence as a gardener? * <select name=l><option selected>Yes<option>No</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Branch").Value, "Short North") << json::write(outcome.Fields);
  EXPECT_FALSE(fieldOf(outcome.Fields, "Branch").NeedsReview);
  for (const char* const own : {"Shift", "Do you hold a licence as a gardener?"})
    EXPECT_TRUE(fieldOf(outcome.Fields, own).Value.empty()) << own;
}

TEST_F(Fills, NoChoiceThatThePageHasMadeForHim) {
  open(
      R"(<form><label>Name * <input name=n></label><fieldset><legend>Which shift would you prefer?</legend><label><input type=radio
    name=s checked>Day</label><label><input type=radio name=s>Night</label></fieldset><fieldset><legend>Which group are you in?</legend>
    <label><input type=radio name=g>A</label><label><input type=radio name=g checked>I prefer not to say</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Which shift would you prefer?").Value, "") << json::write(outcome.Fields);
  EXPECT_TRUE(fieldOf(outcome.Fields, "Which shift would you prefer?").Required);
  EXPECT_EQ(fieldOf(outcome.Fields, "Which group are you in?").Value, "I prefer not to say");
}

TEST_F(Fills, WhatElseIsSentToHimOnlyHeDecides) {
  open(R"(<form><label><input type=checkbox name=chat value=yes>WhatsApp Opt-in</label>
    <label><input type=checkbox name=nights value=yes>I can work at night</label></form>)");
  answerer->Answers = {{"WhatsApp Opt-in", "Yes"}, {"I can work at night", "Yes"}};
  const Outcome outcome = FillForm(run, {});
  EXPECT_THAT(held(), ElementsAre(Pair("nights", "yes")));
  EXPECT_FALSE(fieldOf(outcome.Fields, "WhatsApp Opt-in").NeedsReview);
}

TEST_F(Fills, NothingOfTheCandidateForSomebodyElse) {
  open(R"(<form><h2>Reference</h2><label>Name<input name=name></label><label>Phone<input name=phone></label>
    <label>E-mail<input name=email type=email></label></form>)");
  (void)FillForm(run, {});
  for (const auto& [name, value] : held()) EXPECT_EQ(value, "") << name;
  EXPECT_THAT(answerer->Asked, IsEmpty());
}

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
  for (int i = 0; i < 150; ++i) form += fmt::format("<label>Why is number {} your favourite?<input></label>", i);
  open(form);
  (void)FillForm(run, {});
  EXPECT_EQ(answerer->Asked.size(), 100u);
}

TEST_F(Fills, WhatPagesDrawInPlaceOfFields) {
  answerer->Answers = {{"Why do you want to work here?", "Because of the compilers."}, {"Start", "2027-02-01"}};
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
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => why.textContent + ' ' + start.textContent"),
            "Because of the compilers. 01/02/2027");
}

// However a form divides a birthday, it is one answer.
TEST_F(Fills, ADateInSeveralFields) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-08-04"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  const auto list = [](std::string_view name, int from, int to, std::string_view more = "") {
    std::string options = "<option value=''>-";
    for (int i = from; i != to + (to > from ? 1 : -1); i += to > from ? 1 : -1)
      options += fmt::format("<option value={}{}>{}", more, i, i);
    return fmt::format("<select name={}>{}</select>", name, options);
  };
  const std::string months =
      "<select name=m><option value=''>Mês<option value=a>Jan<option value=b>Fev<option value=c>Mar<option value=d>Abr"
      "<option value=e>Mai<option value=f>Jun<option value=g>Jul<option value=h>Ago<option value=i>Set<option "
      "value=j>Out<option value=k>Nov<option value=l>Dez</select>";
  const std::string drawn = R"(<fieldset id=set><legend>Date of birth *</legend></fieldset><script>
    const numbers = (from, to) => Array.from({length: to - from + 1}, (_, i) => from + i);
    for (const [name, title, all] of [['m', 'Month', ['June', 'July', 'August']], ['d', 'Day', numbers(1, 31)], ['y', 'Year', numbers(1980, 2000)]]) {
      const box = document.createElement('div');
      box.innerHTML = `<button type=button role=combobox>${title}</button><input type=hidden name=${name}><div role=listbox hidden>` +
        all.map(one => `<div role=option>${one}</div>`).join('') + '</div>';
      const [button, value, list] = box.children;
      button.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = event => { button.textContent = value.value = event.target.textContent; list.hidden = true; };
      set.append(box);
    }</script>)";
  const struct {
    std::string html;
    std::string_view wanted, record = "1990-08-04";
  } cases[] = {
      {"<fieldset><legend>Date of birth *</legend>" + list("d", 1, 31) + months + list("y", 2008, 1950) + "</fieldset>",
       "4 h 1990"},
      {"<fieldset><legend>Date of birth *</legend>" + months + list("y", 2008, 1950) + "</fieldset>", " h 1990",
       "1990-08"},
      {"<table><tr><td>Date of birth *<td>" + months + " / <input name=y size=4 maxlength=4></table>", " h 1990",
       "1990-08"},
      {"<div><label>Date of birth *</label><div>" + list("d", 1, 31, "x") + list("m", 1, 12, "x") +
           list("y", 1950, 2008) + "</div></div>",
       "x4 x8 1990"},
      {"<fieldset><legend>Date of birth *</legend><p>For example, 31 3 1980</p><div><label>Day<input name=d></label> "
       "<label>Month<input name=m></label> <label>Year<input name=y></label></div></fieldset>",
       "04 08 1990"},
      {drawn, "4 August 1990"},
  };
  for (const auto& [html, wanted, record] : cases) {
    open("<form><label>Email<input name=email></label>" + html + "</form>");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    auto all = held();
    EXPECT_EQ(all["d"] + " " + all["m"] + " " + all["y"], wanted);
    ASSERT_EQ(outcome.Fields.size(), 2u) << "one question";
    EXPECT_EQ(outcome.Fields[1].Label, "Date of birth");
    EXPECT_EQ(outcome.Fields[1].Value + outcome.Fields[1].Err, record);
  }
}

// Calendars that take no typing are led like a person leads them: by lists, by arrows, or by their heading.
TEST_F(Fills, ADayInACalendar) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  for (const std::string_view kind : {"lists", "arrows", "heading", "button"}) {
    open(fmt::format(
        R"js(<form><label>Email<input name=email></label><label>Date of birth *<input id=born name=born readonly></label>
      </form><div id=pop hidden style="position:absolute;background:#fff"></div><script>
      const kind = '{}', months = ['Jan','Feb','Mar','Apr','May','Jun','Jul','Aug','Sep','Oct','Nov','Dec'];
      let year = kind === 'arrows' ? 1997 : kind === 'button' ? 1995 : 2026, month = kind === 'button' ? 7 : 11, view = 'days', picked;
      const arrow = (step, sign) => `<button type=button data-step=${{step}}>${{sign}}</button>`;
      const list = (name, all, now) => `<select id=${{name}}>${{all.map((one, i) => `<option value=${{one}} ${{one === now ? 'selected' : ''}}>${{one}}`).join('')}}</select>`;
      function draw() {{
        const head = kind === 'lists' ? list('m', months, months[month]) + list('y', Array.from({{length: 21}}, (_, i) => year - 10 + i), year)
          : `<b style="cursor:pointer" data-zoom>${{view === 'days' ? months[month] + ' ' : ''}}${{view === 'years' ? '' : year}}</b>`;
        const before = new Date(year, month, 1).getDay(), all = new Date(year, month + 1, 0).getDate();
        const days = Array.from({{length: 42}}, (_, i) => new Date(year, month, i - before + 1));
        const cells = view === 'years' ? Array.from({{length: 12}}, (_, i) => [year - 6 + i, 'y']) : view === 'months' ? months.map(one => [one, 'm'])
          : days.map(one => [one.getDate(), one.getMonth() === month ? 'd' : 'other']);
        pop.innerHTML = `<div>${{arrow(-1, '‹')}}${{head}}${{arrow(1, '›')}}</div><div>${{cells.map(([text, what]) => `<button type=button data-pick=${{what}}>${{text}}</button>`).join('')}}</div>${{kind === 'button' ? '<button type=button>Select</button>' : ''}}`;
      }}
      born.onclick = () => {{ pop.hidden = false; draw(); }};
      pop.onchange = () => {{ month = months.indexOf(m.value); year = Number(y.value); draw(); }};
      pop.onclick = ({{target}}) => {{
        const {{step, zoom, pick}} = target.dataset, text = target.textContent;
        if (step && view === 'days') [year, month] = [year + Math.floor((month + Number(step)) / 12), (month + Number(step) + 12) % 12];
        else if (step) year += Number(step) * (view === 'years' ? 12 : 1);
        else if (zoom !== undefined && kind === 'heading') view = view === 'days' ? 'months' : 'years';
        else if (pick === 'y') [year, view] = [Number(text), 'months'];
        else if (pick === 'm') [month, view] = [months.indexOf(text), 'days'];
        else if (kind === 'button') {{ if (pick) picked = text; else [born.value, pop.hidden] = [[picked, month + 1, year].join('/'), true]; }}
        else if (pick === 'd') {{ born.value = [text, month + 1, year].join('/'); pop.hidden = true; }}
        if (pick !== 'd') draw();
      }};</script>)js",
        kind));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["born"], "14/8/1995") << kind;
    EXPECT_EQ(fieldOf(outcome.Fields, "Date of birth").Value, "1995-08-14") << kind;
  }
}

// A calendar asks for the time by a list, columns, fields or arrows, and may leave out the months that are past.
TEST_F(Fills, ADayWithATimeInACalendar) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "When may we call you?", .Text = "12 March 2027, 17:30"}};
  for (const std::string_view kind : {"times", "columns", "fields", "arrows"}) {
    open(fmt::format(
        R"js(<style>#pop {{ position: absolute; background: #fff }} #days span {{ display: inline-block; width: 13% }}
        i {{ display: block }} #clock > div {{ display: inline-block }}</style>
      <form><label>Email<input name=email></label><label>When may we call you? *<input id=call name=call readonly></label></form>
      <div id=pop hidden><select id=m><option>February</option><option>March</option><option>April</option></select> <b>2027</b>
      <div id=days style="width:200px"></div><div id=clock></div><button type=button id=ok>OK</button></div><script>
      const kind = '{}', two = number => String(number).padStart(2, '0'), all = (count, step) => Array.from({{length: count}}, (_, i) => two(i * step));
      let day = 0, time = [9, 0];
      const column = texts => `<div>${{texts.map(text => `<i style="cursor:pointer">${{text}}</i>`).join('')}}</div>`;
      const turned = i => `<div><button type=button data-turn=${{i}},1>+</button><i>${{two(time[i])}}</i><button type=button data-turn=${{i}},-1>-</button></div>`;
      function draw() {{
        days.innerHTML = Array.from({{length: 31}}, (_, i) => `<span style="cursor:pointer">${{i + 1}}</span>`).join('');
        clock.innerHTML = kind === 'times' ? column(['09:00', '12:30', '17:00', '17:30', '18:00']) : kind === 'columns' ? column(all(24, 1)) + column(all(4, 15))
          : kind === 'fields' ? '<input aria-label=Hour value=09><input aria-label=Minute value=00>' : turned(0) + turned(1);
      }}
      draw();
      call.onclick = () => {{ pop.hidden = false; }};
      days.onclick = ({{target}}) => {{ day = target.textContent; }};
      clock.oninput = () => {{ time = [...clock.querySelectorAll('input')].map(field => field.value); }};
      clock.onclick = ({{target}}) => {{
        const [i, step] = (target.dataset.turn || '').split(',').map(Number), text = target.textContent;
        if (target.dataset.turn) {{ time[i] += step; draw(); }}
        else if (kind === 'times') time = text.split(':');
        else if (kind === 'columns') time[target.parentElement === clock.firstElementChild ? 0 : 1] = text;
      }};
      ok.onclick = () => {{ call.value = `${{day}} ${{m.value}} 2027 ${{time.map(two).join(':')}}`; pop.hidden = true; }};</script>)js",
        kind));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["call"], "12 March 2027 17:30") << kind;
    EXPECT_EQ(fieldOf(outcome.Fields, "When may we call you?").Value, "2027-03-12 17:30") << kind;
  }
}

// Nobody can type where the calendar lies over the field, and only that knows how the page writes a day.
TEST_F(Fills, ADayWhoseCalendarLiesOverTheWholePage) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Day of your visit", .Text = "12 March 2027"}};
  open(
      R"js(<form><label>Email<input name=email></label><label>Day of your visit *<input id=visit name=visit class=datepicker></label></form>
      <div id=pop hidden style="position:fixed;inset:0;background:#fff"><p>March 2027</p><div id=days style="width:200px"></div></div><script>
      days.innerHTML = Array.from({length: 31}, (_, i) => `<button type=button style="width:13%;padding:0">${i + 1}</button>`).join('');
      visit.onclick = () => { pop.hidden = false; };
      days.onclick = ({target}) => { [visit.value, pop.hidden] = [`March ${target.textContent}, 2027`, true]; };</script>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Day of your visit").Value, "2027-03-12");
  EXPECT_EQ(held()["visit"], "March 12, 2027");
}

// One answer tells both ends, whatever stands between the fields for them.
TEST_F(Fills, ASpanInTwoFields) {
  run.Applicant.Profile.Answers = {
      {.Key = "q_1", .Question = "Trial week: From", .Text = "March 8, 2027 to March 12, 2027"},
      {.Key = "q_2", .Question = "Trial week: To", .Text = "March 8, 2027 to March 12, 2027"}};
  for (const std::string_view between : {" to ", " – ", " "}) {
    open(fmt::format(
        R"(<form><label>Email<input name=email></label><p><label>Trial week *</label><br><span><input name=from
        placeholder="mm/dd/yyyy">{}<input name=until placeholder="mm/dd/yyyy"></span></p></form>)",
        between));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["from"] + " " + held()["until"], "03/08/2027 03/12/2027") << between;
  }
}

// It lies over the next question, and what was typed counts only then.
TEST_F(Fills, ADayWhoseCalendarStaysOpenUntilOneClicksBesideIt) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  open(
      R"js(<form><label>Email<input name=email></label><label>Date of birth *<input id=born placeholder="dd/mm/yyyy"></label>
      <input type=hidden name=day id=day><label>Town<input name=town></label></form><div id=pop hidden style="position:absolute;width:200px;background:#fff"></div><script>
      pop.innerHTML = Array.from({length: 31}, (_, i) => `<span style="display:inline-block;width:12%">${i + 1}</span>`).join('');
      born.onfocus = () => { pop.hidden = false; };
      document.onclick = ({target}) => {
        if (pop.hidden || target === born || pop.contains(target)) return;
        [pop.hidden, day.value] = [true, born.value];
      };</script>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Date of birth").Value, "14/08/1995");
  EXPECT_EQ(held()["day"], "14/08/1995");
}

// Drawn by hand, without a role or a class that tells anything.
TEST_F(Fills, AListOfWhateverCanBeClicked) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Shift", .Text = "Late"}};
  for (const std::string_view rows : {"<div>Early</div><div>Late</div>", "<p><b>Early</b></p><p><b>Late</b></p>"}) {
    open(fmt::format(
        R"js(<style>#head, #rows > * {{ cursor: pointer }} #pop {{ position: absolute; background: #fff }}</style>
    <form><label>Email<input type=email></label><div><span>Shift *</span><div><div id=head>Choisissez</div><div id=pop hidden>
      <div id=rows>{}</div></div></div></div></form><script>
      head.onclick = () => {{ pop.hidden = !pop.hidden; }};
      rows.onclick = event => {{ head.textContent = event.target.textContent; pop.hidden = true; }};</script>)js",
        rows));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => head.textContent"), "Late") << json::write(outcome.Fields);
    EXPECT_EQ(fieldOf(outcome.Fields, "Shift").Value, "Late") << rows;
  }
}

// What lies over the page for another reason offers no place to live.
TEST_F(Fills, AListWhoseChoicesComeLateBesideANoticeAboutCookies) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Harbour", .Text = "Cork"}};
  open(
      R"js(<div style="position: fixed; top: 0; left: 0; right: 0">We use cookies. See our <a href="#" class=item>cookie policy</a>
      <button>Accept all</button></div><form><label for=harbour>Harbour *</label><b id=chosen></b>
      <input id=harbour role=combobox aria-autocomplete=list aria-expanded=false><div id=list role=listbox></div></form><script>
    harbour.oninput = async () => {
      list.innerHTML = '';
      harbour.setAttribute('aria-expanded', true);
      await fetch('/after/700');
      list.innerHTML = '<div role=option>Cork</div>';
      list.firstChild.onclick = () => { chosen.textContent = 'Cork'; harbour.value = list.innerHTML = ''; };
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Harbour").Value, "Cork") << json::write(outcome.Fields);
}

// The sign that opens a list lies in its field, and is no further choice.
TEST_F(Fills, AListWhoseSignHasWords) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Shift", .Text = "Late"}};
  open(
      R"js(<style>#head { position: relative; width: 300px; height: 40px } #head div { position: absolute; right: 0; top: 0; height: 40px; cursor: pointer }</style>
    <form><label>Email<input type=email></label><div><label id=l>Shift *</label><div id=box><div role=button tabindex=0 id=head aria-haspopup=listbox aria-expanded=false aria-labelledby=l><span id=now>Choose</span><div><b>Open menu</b></div></div></div></div></form><script>
      head.onclick = () => {
        const list = box.querySelector('[role=listbox]');
        if (list) return list.remove();
        box.insertAdjacentHTML('beforeend', '<div role=listbox><div role=option>Early</div><div role=option>Late</div></div>');
        box.lastElementChild.onclick = event => { now.textContent = event.target.textContent; box.lastElementChild.remove(); };
      };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Shift").Value, "Late") << json::write(outcome.Fields);
}

// What asks for a choice tells only once it is open that it wants a day.
TEST_F(Fills, ADayBehindAButton) {
  run.Applicant.Profile.Preferences.NoticePeriod = "2027-03-09";
  for (const auto& [tag, words] : {std::pair("button", "Bitte wählen"), std::pair("button", "Seleccionar"),
                                   std::pair("button", "Pick a day"), std::pair("div", "DD Mon YYYY")}) {
    const std::string page = fmt::format(
        R"js(<form><label>Email<input name=email></label><div><div>When could you start? *</div><div><{0} type=button id=start
      style="cursor:pointer" tabindex=0>{1} <i>📅</i></{0}><div id=pop hidden style="position:absolute"></div></div></div></form><script>
      let month = 0;
      const draw = () => pop.innerHTML = `<b>${{new Date(2027, month, 1).toLocaleDateString('en', {{month: 'long', year: 'numeric'}})}}</b>
        <button type=button aria-label="Next month"></button><table><tr>${{Array.from({{length: 31}}, (_, i) => `<td><button type=button>${{i + 1}}</button>`).join('')}}</table>`;
      start.onclick = () => {{ pop.hidden = !pop.hidden; draw(); }};
      pop.onclick = ({{target}}) => {{
        if (target.ariaLabel) {{ ++month; draw(); }}
        else if (target.textContent) {{ start.textContent = `${{target.textContent}}/${{month + 1}}/2027`; pop.hidden = true; }}
      }};</script>)js",
        tag, words);
    open(page);
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => start.textContent"), "9/3/2027") << words;
    EXPECT_EQ(fieldOf(outcome.Fields, "When could you start?").Value, "2027-03-09") << json::write(outcome.Fields);
    const Permit permit = PermitOffice::Issue({.Reviewed = outcome.Fields});
    run.Permit = &permit;
    open(page);
    EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "When could you start?").Value,
              "2027-03-09");
    run.Permit = nullptr;
  }
}

// A page that empties a field, or marks it, hasn't taken the answer: it may take it in another writing.
TEST_F(Fills, ADayWhereAKeyPicksAnotherOne) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-09"}};
  open(
      R"js(<form><label>Email<input type=email></label><label>Data de nascimento<input id=born class=date-picker></label></form><script>
    let marked = true;
    born.onkeydown = event => {
      if (event.key !== 'Enter') return;
      event.preventDefault();
      if (marked) born.value = '30/12/2026';
      marked = false;
    };</script>)js");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => born.value"), "09/05/1974") << json::write(filler.Fields);
}

TEST_F(Fills, SeveralOfAListThatThePageTakesBack) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Tools that you know", .Text = "Saw, Drill"}};
  open(R"(<form><label>Email<input type=email></label><label>Tools that you know *<select multiple
    onchange="for (const option of options) option.selected = false"><option>Saw<option>Drill<option>File</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(outcome.Unfilled.size(), 1u);
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools that you know").ErrKind, "not_chosen") << json::write(outcome.Fields);
}

// It reads "1990-05-14" as some other day.
TEST_F(Fills, ADayWhoseMonthThePageNames) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-05-14"}};
  open(
      R"js(<form><label>Email<input type=email></label><label>Date of birth<input id=born class=datepicker></label></form><script>
    const names = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
    const write = () => {
      const [day, month, year] = born.value.split(/[^\w]/);
      if (year) born.value = `${day.slice(-2)} ${names[month - 1] || (names.includes(month) ? month : 'Apr')} ${year}`;
    };
    born.onblur = write;
    born.onkeydown = event => { if (event.key === 'Enter') { event.preventDefault(); write(); } };</script>)js");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => born.value"), "14 May 1990") << json::write(filler.Fields);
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
  EXPECT_EQ(held()["phone"], "11987654321");
  EXPECT_EQ(held()["link"], "https://linkedin.com/in/ana");
  EXPECT_EQ(fieldOf(outcome.Fields, "Email").Err, "the form says: Use your work address");
  EXPECT_EQ(outcome.Unfilled.size(), 1u);

  // Old pages say it in red.
  for (const char* const number : {"918-555-0142", "+1 918 555 0142"}) {
    run.Applicant.Profile.Basics.Phone = number;
    open(
        R"(<form><label>Phone *<input name=phone></label><span id=no style="color:Red;display:none">Enter as 555-555-5555</span>
      </form><script>document.forms[0].phone.onchange = event => {
        no.style.display = /^\d{3}-\d{3}-\d{4}$/.test(event.target.value) ? 'none' : 'block'; };</script>)");
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["phone"], "918-555-0142") << number;
  }
}

TEST_F(Fills, APhoneAsTheFormSaysThatItWantsIt) {
  run.Applicant.Profile.Basics.Location = "Berlin, Germany";
  run.Applicant.Profile.Basics.Phone = "+49 151 23456789";
  run.Applicant.Job.Location = "Hamburg, Germany";
  for (const auto& [says, typed] :
       {std::pair("Digits only, please: numbers only", "015123456789"),
        std::pair("With the country code", "+4915123456789"), std::pair("Without the country code", "015123456789"),
        std::pair("Must have 13 digits", "+4915123456789"), std::pair("Somente números, com DDI", "004915123456789"),
        std::pair("11 digits", "15123456789"), std::pair("Mobile", "+4915123456789")}) {
    open(fmt::format("<form><label>Phone *<input name=phone placeholder='{}'></label></form>", says));
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["phone"], typed) << says;

    // It may say so only once it has got one.
    open(fmt::format(
        R"(<form><label>Phone *<input name=phone></label><span id=no style="color:red;display:none"><i></i> {}</span></form><script>
      document.forms[0].phone.onchange = event => {{ no.style.display = event.target.value === '{}' ? 'none' : 'block'; }};</script>)",
        says, typed));
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["phone"], typed) << says;
  }
}

TEST_F(Fills, AtOnceInAnotherWayWhatTheSubmitBeforeWasRefusedFor) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Length of your stride", .Text = "75 cm"}};
  store::FieldResult refused{.Label = "Length of your stride", .FieldType = "text", .Value = "75 cm"};
  const Permit before = PermitOffice::Issue({.Reviewed = {refused}});
  refused.Fail(Refused("Please enter a number"));
  const Permit after = PermitOffice::Issue({.Reviewed = {refused}});
  for (const auto& [permit, typed] : {std::pair(&before, "75 cm"), std::pair(&after, "75")}) {
    run.Permit = permit;
    open("<form><label>Length of your stride *<input name=pay></label></form>");
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["pay"], typed);
  }
}

// A link may bring up the field, or a menu with ways to give the file: it is one place for the résumé all the same.
TEST_F(Fills, AFileWhereverItsPlaceLeads) {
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
    EXPECT_EQ(std::ranges::count(outcome.Fields, "file", &FieldResult::FieldType), 1);
    EXPECT_TRUE(outcome.Unfilled.empty());
  }
}

// What a page draws once it has a file asks for no other one; but with the form that it fills in it may ask for it
// anew.
TEST_F(Fills, AFileOnceWhateverItsPlaceShowsThen) {
  const std::tuple<std::string_view, std::string_view, std::string_view> pages[] = {
      {"a line and a button", "area.innerHTML = name + ' <button type=button>Remove</button>'", "resume.pdf"},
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
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => got.join(' ')"), got);
    EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
    EXPECT_EQ(std::ranges::count(outcome.Fields, "select", &FieldResult::FieldType), 0);
  }
}

// Only the button in it may listen.
TEST_F(Fills, AFileOnAnAreaThatHoldsAButton) {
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
  EXPECT_THAT(lines, ElementsAre("First name: Ana Maria",
                                 "How good is your SQL?: ", "What matters most to you?: Pay, Team", "Town: "));
  ASSERT_EQ(filler.Unfilled().size(), 1u);
  EXPECT_EQ(filler.Unfilled()[0].Err, "only you can answer this on the page");
  // What the page doesn't ask any more is no open question.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => document.querySelector('div').remove()"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
  EXPECT_EQ(filler.Fields.size(), 4u);
}

TEST_F(Fills, WhatStandsBelowItsHeadingAnswersIt) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Engineer"}};
  const auto asked = [&](std::string_view list) {
    open(fmt::format(R"(<form><label>First name <input name=first></label><div><div>Work experience *</div><div>{}
      <button type=button style="cursor:pointer">Add experience</button></div></div></form>)",
                     list));
    return FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size();
  };
  EXPECT_EQ(asked("<p>No experience yet</p>"), 1u);
  EXPECT_EQ(asked("<p>Engineer, Globex <a href='#'>Edit</a></p>"), 0u);
  EXPECT_EQ(asked("<p>resume.pdf <a href='#'>Remove</a></p>"), 0u);
}

TEST_F(Fills, ADayBelowTheJobIsThatOnWhichHeCouldBegin) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Engineer", .Start = "2021-04", .Current = true}};
  open("<form><h2>The job</h2><label>When could you start? <input required></label></form>");
  EXPECT_EQ(FillForm(run, {.Root = "form", .ByLooks = true}).Fields[0].Value, "");
  open("<form><h2>The job</h2><label>Employer <input></label><label>Start <input></label></form>");
  EXPECT_EQ(FillForm(run, {.Root = "form", .ByLooks = true}).Fields[1].Value, "2021-04");
}

// Whatever keeps it from being found: what the page wants filled in is a question.
TEST_F(Fills, WhatMustNotStayBlankIsNamedWhenItIsLeftOut) {
  open(R"(<form novalidate><label>First name <input name=first required></label><div style="position:relative">
    <label>Badge <input name=badge required></label><div style="position:absolute;inset:0;background:#fff"></div></div>
    <fieldset><legend>Date of birth</legend><label>Day<input name=d required></label><label>Month<input name=m required></label>
    <label>Year<input name=y required></label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  ASSERT_EQ(outcome.Fields.size(), 3u);
  EXPECT_EQ(outcome.Fields.back().Label, "Badge");
  EXPECT_THAT(outcome.Unfilled, testing::Contains(testing::Field(&FieldResult::Label, "Badge")));
}

// The job may be that of somebody who is asked about elsewhere: "Supervisor" is no heading over his data here.
TEST_F(Fills, UnderTheTitleOfTheJobHisOwnNameIsAskedFor) {
  run.Applicant.Job = {.Company = "Acme", .Title = "Supervisor de Logística"};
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
  EXPECT_TRUE(fieldOf(outcome.Fields, "I accept the terms").NeedsReview);
}

TEST_F(Fills, ASliderWithKeys) {
  answerer->Answers = {{"Years of Rust", "7 years"}};
  open(R"(<form><div>Years of Rust</div><div id=s role=slider tabindex=0 aria-valuenow=3 aria-valuemax=10
    style="width:90px;height:9px"></div></form><script>
    s.onkeydown = ({key}) => s.setAttribute('aria-valuenow', Number(s.getAttribute('aria-valuenow')) + (key === 'ArrowRight' ? 1 : -1));
    window.held = () => ({years: s.getAttribute('aria-valuenow')});</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["years"], "7");
  EXPECT_EQ(fieldOf(outcome.Fields, "Years of Rust").Value, "7");
}

// Wheels for the year, the month and the day, of which only the numbers near the middle show.
TEST_F(Fills, ADayOnWheels) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  open(
      R"js(<style>.wheel { display: inline-block; width: 60px; height: 100px; overflow: hidden } li { height: 20px; cursor: pointer } ul { margin: 0; padding: 0 }</style>
    <form><label>Email<input name=email></label><label>Date of birth *<input id=born name=born readonly></label></form>
    <div id=pop hidden style="position:absolute;background:#fff"><button type=button>Cancel</button><button type=button id=ok>Confirm</button><div id=wheels></div></div><script>
      const count = (from, to) => Array.from({length: to - from + 1}, (_, i) => String(from + i).padStart(2, '0'));
      const all = [count(1980, 2010), count(1, 12), count(1, 31)], at = [20, 0, 0];
      wheels.innerHTML = all.map(items => `<div class=wheel><ul>${items.map(one => `<li>${one}</li>`).join('')}</ul></div>`).join('');
      const turn = () => wheels.querySelectorAll('ul').forEach((list, i) => { list.style.transform = `translateY(${40 - 20 * at[i]}px)`; });
      turn();
      born.onclick = () => { pop.hidden = false; };
      wheels.onclick = ({target}) => {
        const list = target.parentElement;
        at[[...wheels.querySelectorAll('ul')].indexOf(list)] = [...list.children].indexOf(target);
        turn();
      };
      ok.onclick = () => { [born.value, pop.hidden] = [at.map((place, i) => all[i][place]).reverse().join('/'), true]; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["born"], "14/08/1995") << json::write(outcome.Fields);
}

// What a place is called one hears only there, and nothing is where nobody has chosen.
TEST_F(Fills, ASliderWhosePlacesHaveNames) {
  for (const auto& [answer, place] : {std::pair("very good", "4"), std::pair("a black belt", "0")}) {
    answerer->Answers = {{"Your SAP", answer}};
    open(R"(<form><div>Your SAP</div><div id=s role=slider tabindex=0 aria-valuenow=0 aria-valuemax=5
      style="width:90px;height:9px"></div></form><script>
      s.onkeydown = ({key}) => {
        const now = Math.min(5, Math.max(0, Number(s.ariaValueNow) + (key === 'ArrowRight' ? 1 : -1)));
        [s.ariaValueNow, s.ariaValueText] = [now, ['', 'none', 'basics', 'good', 'very good', 'key user'][now]];
      };
      window.held = () => ({sap: s.ariaValueNow});</script>)");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["sap"], place);
    EXPECT_EQ(fieldOf(outcome.Fields, "Your SAP").Value, place == std::string("4") ? answer : "");
  }
}

TEST_F(Fills, ASliderThatHasNoSuchNumber) {
  answerer->Answers = {{"Years of Rust", "7 years"}};
  open(R"(<form><div>Years of Rust</div><div id=s role=slider tabindex=0 aria-valuenow=0 aria-valuemax=10
    style="width:90px;height:9px"></div></form><script>
    s.onkeydown = ({key}) => s.setAttribute('aria-valuenow', Number(s.getAttribute('aria-valuenow')) + (key === 'ArrowRight' ? 5 : -5));</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Years of Rust").ErrKind, adapters::FieldKind("no_option"));
  EXPECT_EQ(outcome.Unfilled.size(), 1u);
}

// Some listen to the mouse alone, tell their number in words beside them, or ask for both ends of a span.
TEST_F(Fills, SlidersThatOneDrags) {
  answerer->Answers = {{"Desired pay", "$54,000 to $60,000"}, {"Miles you would drive", "35 miles"}};
  open(R"js(<style>.bar {position: relative; width: 200px; height: 8px; margin: 30px; background: #ccc}
      .bar span {position: absolute; top: -6px; width: 20px; height: 20px; margin-left: -10px; cursor: grab}</style>
    <form><label>Email<input type=email></label><div><p>Desired pay</p><div class=bar id=pay><span role=slider aria-valuemin=40000 aria-valuemax=80000
        ></span><span role=slider aria-valuemin=40000 aria-valuemax=80000></span></div></div>
    <div><p>Miles you would drive</p><div class=bar id=way><span></span></div><p id=miles>0 miles</p></div></form><script>
    const slide = (handle, from, to, step, start, tell) => {
      const bar = handle.parentElement, put = value => { handle.style.left = (value - from) / (to - from) * 200 + 'px'; tell(value); };
      const move = ({clientX}) => {
        const at = (clientX - bar.getBoundingClientRect().left) / 200;
        put(from + Math.round(Math.min(1, Math.max(0, at)) * (to - from) / step) * step);
      };
      handle.onmousedown = () => { document.onmousemove = move; document.onmouseup = () => (document.onmousemove = null); };
      put(start);
    };
    [...pay.children].forEach((handle, i) => slide(handle, 40000, 80000, 500, i ? 80000 : 40000, value => handle.setAttribute('aria-valuenow', value)));
    slide(way.firstElementChild, 0, 100, 5, 0, value => (miles.textContent = value + ' miles'));
    window.held = () => ({pay: [...pay.children].map(handle => handle.getAttribute('aria-valuenow')).join(' '), miles: miles.textContent});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"pay", "54000 60000"}, {"miles", "35 miles"}}))
      << json::write(outcome.Fields);
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
}

// A bar that says nothing of itself, or only what it is; marks along it; amounts that it counts in thousands.
TEST_F(Fills, SlidersHoweverAPageDrawsThem) {
  answerer->Answers = {
      {"Guests at your biggest event", "300"}, {"How well do you know SAP?", "4"}, {"Hours a week", "20"}};
  run.Applicant.Profile.Preferences.SalaryMin = 88000;
  open(
      R"js(<style>.bar {position: relative; width: 300px; height: 9px; margin: 20px; background: #ccc} .bar > * {position: absolute; top: -5px; width: 18px; height: 18px; padding: 0}
      .bar > .line {top: 2px; width: 300px; height: 4px}</style>
    <form><label>Email<input type=email></label>
    <section><h3 id=pay>Your salary range</h3><p>$<span>60</span>,000 a year</p><div class=bar><i style="left: 0px">50</i><i style="left: 150px">70</i><i style="left: 300px">90</i>
      <b role=slider tabindex=0 aria-labelledby=pay aria-valuemin=50 aria-valuemax=90 aria-valuenow=60 style="left: 75px"><u style="position: absolute; left: 0px; width: 9px; height: 9px"></u></b></div></section>
    <div><p>Guests at your biggest event</p><div tabindex=0 id=guests><div class=bar><b style="left: 0px"></b></div></div><p>0 guests</p></div>
    <div><p>How well do you know SAP?</p><span role=slider aria-label=rating tabindex=0 aria-valuemin=0 aria-valuemax=5 aria-valuenow=0
      style="display: inline-block; width: 120px; height: 24px">☆☆☆☆☆</span></div>
    <div><p>Hours a week</p><div class=bar id=hours><span class=line></span><button type=button style="left: 0px"></button></div><p>0 hours</p></div></form><script>
    const slide = (keys, step, tell) => {
      let now = 0;
      keys.onkeydown = ({key}) => tell((now += key === 'ArrowRight' ? step : -step));
    };
    for (const one of document.querySelectorAll('[role=slider]')) {
      one.onkeydown = ({key}) => {
        one.ariaValueNow = Number(one.ariaValueNow) + (key === 'ArrowRight' ? 1 : -1);
        if (one.localName === 'b') document.querySelector('section span').textContent = one.ariaValueNow;
      };
    }
    slide(guests, 50, value => (guests.nextElementSibling.textContent = value + ' guests'));
    slide(hours.querySelector('button'), 5, value => (hours.nextElementSibling.textContent = value + ' hours'));
    window.held = () => Object.fromEntries([['pay', 'section span'], ['guests', '#guests + p'], ['hours', '#hours + p']].map(([name, at]) => [name, document.querySelector(at).textContent])
      .concat([['sap', document.querySelector('[aria-label=rating]').ariaValueNow]]));</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{
                        {"pay", "88"}, {"guests", "300 guests"}, {"hours", "20 hours"}, {"sap", "4"}}))
      << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields.size(), 5u);
}

// Nobody has said what a page shows by itself.
TEST_F(Fills, NoNumberThatNobodyHasSaid) {
  run.Applicant.Job.URL = "https://employer.test/jobs/4711";
  open(
      R"(<form><label>Email <input type=email></label><label>Years in a laboratory <input type=number name=lab value=0></label>
    <div><label for=herd>Cows that you have milked</label><div><button type=button><i class=icon-minus></i></button><input id=herd name=herd value=10><button type=button><i class=icon-plus></i></button></div></div>
    <label>Time in a dairy <input name=dairy value="0 years"></label><label>Vacancy <input type=number name=vacancy value=4711></label></form>)");
  std::vector<std::string> asked;
  for (const FieldResult& field : FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled)
    asked.push_back(field.Label);
  EXPECT_THAT(asked, ElementsAre("Years in a laboratory", "Cows that you have milked", "Time in a dairy"));
  EXPECT_EQ(held()["vacancy"], "4711");
  open(
      R"(<form><label>Email <input type=email></label><label>Children (optional) <input type=number name=children value=0></label></form>)");
  EXPECT_THAT(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled, IsEmpty());
  EXPECT_EQ(held()["children"], "");
}

TEST_F(Fills, NoChoiceThatOnlyThePageHasMade) {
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
  ASSERT_EQ(outcome.Unfilled.size(), 1u) << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Unfilled[0].Label, "Experience with horses");
}

TEST_F(Fills, ATimeOfTheDay) {
  answerer->Answers = {
      {"When can you be there?", "5:15 PM"}, {"Best time to call", "9 am"}, {"How late can you stay?", "10:30"}};
  open(
      R"js(<form><label>Email<input type=email></label><div><p>When can you be there?</p><div><input name=h placeholder=HH maxlength=2 value=08> : <input
      name=m placeholder=MM maxlength=2 value=00><button type=button id=half>AM</button></div></div>
    <label>Best time to call <input type=time name=call></label><label>How late can you stay? <input name=late placeholder="hh:mm aa"></label></form><script>
    half.onclick = () => (half.textContent = half.textContent === 'AM' ? 'PM' : 'AM');
    const {late} = document.forms[0];
    late.onchange = () => { if (!/^\d\d:\d\d [AP]M$/.test(late.value)) late.value = ''; };
    window.held = () => ({...Object.fromEntries(new FormData(document.forms[0])), half: half.textContent});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(held(), testing::IsSupersetOf(std::map<std::string, std::string>{
                          {"h", "05"}, {"m", "15"}, {"half", "PM"}, {"call", "09:00"}, {"late", "10:30 AM"}}))
      << json::write(outcome.Fields);
}

TEST_F(Fills, ANumberThatOnlyItsButtonsChange) {
  answerer->Answers = {{"Years in a warehouse", "3 years"}};
  open(
      R"js(<form><label>Email<input type=email></label><div><span id=q>Years in a warehouse *</span><div><button type=button aria-label=Decrease>−</button>
      <input name=years value=0 readonly aria-labelledby=q><button type=button aria-label=Increase>+</button></div></div></form><script>
      const [less, more] = document.querySelectorAll('button'), {years} = document.forms[0];
      less.onclick = () => --years.value;
      more.onclick = () => ++years.value;</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["years"], "3") << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields.size(), 2u);
}

// Letters of a font of signs, of which the page may give some itself.
TEST_F(Fills, StarsThatAStyleDraws) {
  answerer->Answers = {{"How good is your French?", "4"}};
  open(
      R"js(<style>#row i {display: inline-block; width: 24px; height: 24px; cursor: pointer} #row i::before {content: '\2606'} #row .on::before {content: '\2605'}</style>
    <form><label>Email<input type=email></label><div><label>How good is your French?</label><div id=row><i class=on></i><i></i><i></i><i></i><i></i></div></div></form><script>
    const stars = [...row.children];
    for (const star of stars) star.onclick = () => stars.forEach((one, i) => one.classList.toggle('on', i <= stars.indexOf(star)));
    window.held = () => ({stars: String(row.querySelectorAll('.on').length)});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["stars"], "4") << json::write(outcome.Fields);
}

TEST_F(Fills, AsManyStarsAsHeGives) {
  answerer->Answers = {{"How good is your SQL?", "4"}};
  open(
      R"js(<style>#row span {display: inline-block; width: 24px; height: 24px; cursor: pointer} .full {color: gold}</style>
    <form><label>Email<input type=email></label><div><p>How good is your SQL? *</p><div id=row></div></div></form><script>
    row.innerHTML = '<span><svg width=20 height=20><path d="M1 1h9v9z" fill=currentColor></path></svg></span>'.repeat(5);
    const stars = [...row.children];
    for (const star of stars) star.onclick = () => stars.forEach((one, i) => one.classList.toggle('full', i <= stars.indexOf(star)));
    window.held = () => ({stars: String(row.querySelectorAll('.full').length)});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["stars"], "4");
  EXPECT_EQ(fieldOf(outcome.Fields, "How good is your SQL?").Value, "4");
}

// The lists stand side by side and stay open, and the last choice shows alone in the field.
TEST_F(Fills, AWayThroughListsThatOpenOneAnother) {
  const std::string page = R"js(<form><label>Email<input type=email></label><div><label for=office>Office *</label>
    <input id=office name=office readonly placeholder="Please select"></div></form><div id=pop style="position:absolute;background:#fff"></div><script>
    const towns = {Germany: ['Berlin', 'Bonn'], Ireland: ['Cork', 'Dublin / Leinster'], Mayo: ['Westport', 'Mayo'], 'At home / abroad': null};
    const column = names => names.map(name => `<li class=item style="cursor:pointer">${name}</li>`).join('');
    office.onclick = () => { pop.innerHTML = `<ul>${column(Object.keys(towns))}</ul>`; };
    pop.onclick = ({target}) => {
      const below = pop.firstChild.contains(target) && towns[target.textContent];
      if (below) pop.innerHTML = `<ul>${column(Object.keys(towns))}</ul><ul>${column(below)}</ul>`;
      else { office.value = target.textContent; pop.innerHTML = ''; }
    };</script>)js";
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey("Office"), .Question = "Office", .Text = std::string(answer)}};
    open(page);
    return fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Office");
  };
  EXPECT_EQ(fill("Ireland / Cork").Value, "Ireland / Cork");
  EXPECT_EQ(held()["office"], "Cork");
  EXPECT_THAT(fill("Ireland").Options, ElementsAre("Ireland / Cork", "Ireland / Dublin / Leinster"))
      << "he is asked for the town";
  EXPECT_EQ(held()["office"], "");
  EXPECT_EQ(fill("Ireland / Dublin / Leinster").Value, "Ireland / Dublin / Leinster");
  EXPECT_EQ(fill("Mayo / Mayo").Value, "Mayo / Mayo");
  EXPECT_EQ(fill("At home / abroad").Value, "At home / abroad") << "one choice with a stroke in its name";
}

// The first list takes the state, and what it opens the town.
TEST_F(Fills, HisTownThroughTheListOfItsState) {
  run.Applicant.Profile.Basics.Location = "Guadalajara, Jalisco, México";
  run.Applicant.Profile.Answers = {{.Key = "home_country", .Text = "México"}};
  run.Applicant.Job.Location = "Guadalajara, Jalisco";
  open(
      R"js(<form><label>Correo<input type=email></label><div><label for=place>Estado y municipio *</label>
    <input id=place name=place readonly placeholder=Selecciona></div></form><div id=pop style="position:absolute;width:300px;background:#fff"></div><script>
    const towns = {Jalisco: ['Tonalá', 'Guadalajara', 'Zapopan'], Guanajuato: ['Celaya', 'León']};
    const show = names => { pop.innerHTML = `<ul>${names.map(name => `<li class=item style="cursor:pointer">${name}</li>`).join('')}</ul>`; };
    place.onclick = () => show(Object.keys(towns));
    pop.onclick = ({target}) => {
      if (towns[target.textContent]) return show(towns[target.textContent]);
      [place.value, pop.innerHTML] = [target.textContent, ''];
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["place"], "Guadalajara") << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Estado y municipio").Value, "Jalisco / Guadalajara");
}

// Its arrows unfold it, and a click on anything else chooses. Some say of each row that it isn't unfolded.
TEST_F(Fills, WhatATreeKeepsFolded) {
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Depots", .Text = std::string(answer)}};
    open(
        R"js(<style>#pop { position: absolute; background: #fff; width: 200px } svg { width: 12px; height: 12px } .leaf svg { visibility: hidden }</style>
      <form><label>Email<input type=email></label><div><span>Depots *</span><div id=head role=combobox tabindex=0 aria-haspopup=tree
      aria-multiselectable=true class=multiple>Choose</div></div></form><div id=pop role=tree hidden></div><script>
      const all = {North: ['Leeds', 'Hull'], South: ['Bath', 'Exeter']}, open = new Set(), taken = new Set();
      const row = (name, leaf) => `<div role=treeitem aria-expanded=${open.has(name)} aria-checked=${taken.has(name)} class="${leaf ? 'leaf' : ''}"
        style="cursor:pointer"><svg viewBox="0 0 24 24"><path d="${open.has(name) ? 'M7 10l5 5 5-5z' : 'M10 17l5-5-5-5z'}"/></svg><span>${name}</span></div>`;
      const draw = () => {
        pop.innerHTML = Object.keys(all).map(name => row(name) + (open.has(name) ? all[name].map(one => row(one, true)).join('') : '')).join('');
        head.textContent = [...taken].join(', ') || 'Choose';
      };
      head.onclick = () => { pop.hidden = !pop.hidden; draw(); };
      pop.onclick = ({target}) => {
        const name = target.closest('[role=treeitem]').textContent, set = target.closest('svg') ? open : taken;
        if (!set.delete(name)) set.add(name);
        draw();
      };</script>)js");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => [...taken].join(', ')").value_or("?"),
              fieldOf(outcome.Fields, "Depots").Value);
    return fieldOf(outcome.Fields, "Depots");
  };
  EXPECT_EQ(fill("Hull, Bath").Value, "Hull, Bath");
  EXPECT_THAT(fill("Cardiff").Options, ElementsAre("North", "Leeds", "Hull", "South", "Bath", "Exeter"));
}

// What stands there already belongs to others, a group's name takes no click, and the words of a row pass it on.
TEST_F(Fills, NothingButWhatTheListItselfOffers) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team", .Text = "Blue"}};
  open(
      R"js(<style>#pop { position: absolute; background: #fff } #pop p { cursor: pointer } #pop p span { pointer-events: none }</style>
    <form><label>Email<input type=email></label><div role=listbox><p role=option>Green</p><p role=option>Blue</p></div>
    <div><span>Team *</span><div id=head role=combobox tabindex=0 aria-haspopup=listbox aria-expanded=false>Choose</div></div></form>
    <div id=pop hidden><div role=option>Colours</div><p role=option><span>Red</span></p><p role=option><span>Blue</span></p></div><script>
    head.onclick = () => { pop.hidden = !pop.hidden; head.ariaExpanded = String(!pop.hidden); };
    for (const row of pop.querySelectorAll('p')) row.onmousedown = () => { head.textContent = row.textContent; pop.hidden = true; };</script>)js");
  Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => head.textContent"), "Blue") << json::write(outcome.Fields);
  EXPECT_THAT(fieldOf(outcome.Fields, "Team").Options, ElementsAre("Red", "Blue"));
}

// A click would close again what the mouse has opened, and the column of the choice before may stand there still.
TEST_F(Fills, AListThatOpensFurtherOnesUnderTheMouse) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Depot", .Text = "Exeter"}};
  open(
      R"js(<style>#pop { position: absolute; background: #fff; display: flex } li { cursor: pointer; width: 120px }</style>
    <form><label>Email<input type=email></label><div><span>Depot *</span><div id=head role=combobox tabindex=0>Choose</div></div></form>
    <div id=pop></div><script>
    const all = {North: ['Leeds', 'Hull'], South: ['Bath', 'Exeter']};
    let way = '';
    const draw = () => {
      pop.innerHTML = `<ul role=menu>${Object.keys(all).map(name => `<li role=menuitem aria-haspopup=true data-way=${name}>${name}</li>`).join('')}</ul>` +
        (way ? `<ul role=menu>${all[way].map(name => `<li role=menuitem>${name}</li>`).join('')}</ul>` : '');
    };
    const turn = next => { if (next !== way) { way = next; draw(); } };
    head.onclick = () => (pop.innerHTML ? (pop.innerHTML = '') : (way = '', draw()));
    pop.onmouseover = ({target}) => target.dataset.way && setTimeout(turn, 30, target.dataset.way);
    pop.onclick = ({target}) => {
      if (target.dataset.way) return turn('');
      if (target.localName === 'li') { head.textContent = target.textContent; pop.innerHTML = ''; }
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => head.textContent"), "Exeter") << json::write(outcome.Fields);
  EXPECT_THAT(fieldOf(outcome.Fields, "Depot").Options, ElementsAre("Leeds", "Hull", "Bath", "Exeter"));
}

// Nobody knows whether a list takes what it doesn't offer before it was typed there.
TEST_F(Fills, WhatAListTakesThoughItDoesntOfferIt) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Machines", .Text = "Lathe, Glue press"}};
  for (const auto& [offer, held] :
       {std::pair("Create “WORD”", "Lathe, Glue press"), std::pair("WORD", "Lathe, Glue press"),
        std::pair("", "Lathe, Glue press"), std::pair("No results", "Lathe")}) {
    open(text::replaceAll(
        R"js(<form onsubmit="document.title = 'sent'; return false"><label>Email<input type=email></label><div><label for=word>Machines *</label>
      <div class=multiple style="border:1px solid"><span id=chips></span><input id=word role=combobox aria-controls=list style="border:0"></div>
      <div id=list role=listbox aria-multiselectable=true></div></div></form><script>
      const taken = new Set(), offer = 'OFFER';
      const take = name => { taken.add(name); chips.textContent = [...taken].join(' × '); word.value = ''; draw(); };
      const draw = () => {
        const found = ['Drill', 'Lathe'].filter(name => name.toLowerCase().includes(word.value.toLowerCase()));
        list.innerHTML = found.map(name => `<div role=option data-name="${name}" aria-selected=${taken.has(name)}>${name}</div>`).join('');
        if (!found.length && offer) list.innerHTML = `<div role=option data-name="${offer === 'No results' ? '' : word.value}">${offer.replace('WORD', word.value)}</div>`;
      };
      word.onfocus = word.oninput = draw;
      word.onkeydown = event => { if (event.key === 'Enter') { event.preventDefault(); if (!offer && word.value) take(word.value); } };
      list.onmousedown = event => event.preventDefault();
      list.onclick = ({target}) => target.dataset.name && take(target.dataset.name);</script>)js",
        "OFFER", offer));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => [...taken].join(', ') + word.value + document.title"), held)
        << offer;
    EXPECT_EQ(fieldOf(outcome.Fields, "Machines").Value, held) << json::write(outcome.Fields);
  }
}

// Nobody knows where in a list his answer stands before he has seen what the choices open.
TEST_F(Fills, AListWhoseSignsSayThatMoreLiesBehind) {
  const std::string page =
      R"js(<form><label>Email<input type=email></label><div><label for=how>How did you hear about us? *</label>
    <b id=chosen></b><input id=how placeholder=Search autocomplete=off></div></form><script>
    const all = {'In person': ['Career fair', 'Other'], Internet: ['Search engine', 'Acme website', 'Other'], Radio: null};
    const drop = (options, back) => {
      document.querySelector('[role=listbox]')?.remove();
      how.insertAdjacentHTML('afterend', `<ul role=listbox style="position:absolute;background:#fff">${back ? '<li role=option>‹ Back</li>' : ''}${
        options.map(one => `<li role=option data-name="${one}">${one}${all[one] ? ' ›' : ''}</li>`).join('')}</ul>`);
      how.nextElementSibling.onclick = ({target: {dataset: {name}}}) => {
        if (!name || all[name]) return drop(all[name] || Object.keys(all), Boolean(name));
        chosen.textContent = name;
        how.nextElementSibling.remove();
      };
    };
    how.onclick = () => drop(Object.keys(all));</script>)js";
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Job.Company = "Acme";
    run.Applicant.Profile.Answers = {{.Key = "referral_source", .Text = std::string(answer)}};
    open(page);
    const FieldResult field =
        fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "How did you hear about us?");
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => chosen.textContent").value_or("?"),
              text::contains(field.Value, "Other") ? "Other" : field.Value);
    return field;
  };
  EXPECT_EQ(fill("Company website").Value, "Acme website");
  EXPECT_EQ(fill("Radio").Value, "Radio");
  EXPECT_EQ(fill("Internet / Other").Value, "Internet / Other");
  EXPECT_THAT(fill("A poster").Options, ElementsAre("Career fair", "In person / Other", "Search engine", "Acme website",
                                                    "Internet / Other", "Radio"));
}

// Where a field names no form of a date; his record reads one way only.
TEST_F(Fills, ADayAsPeopleWriteItThere) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-09"}};
  const std::string_view born = "Date of birth";
  for (const auto& [place, question, tongue, shown] :
       {std::tuple("Utrecht, Netherlands", std::string_view("Geboortedatum"), "en", "09-05-1974"),
        std::tuple("Utrecht, Netherlands", born, "en", "1974-05-09"),  // who reads it may not be from there
        std::tuple("Columbus, OH, United States", born, "de", "05/09/1974"),
        std::tuple("Stockholm, Sweden", born, "", "1974-05-09"), std::tuple("", born, "de", "09.05.1974"),
        std::tuple("", born, "en", "1974-05-09")}) {
    run.Applicant.Job.Location = place;
    const std::string page = fmt::format(
        "<form><label>{} *<input name=born></label></form><script>document.documentElement.lang = '{}'</script>",
        question, tongue);
    open(page);
    const Outcome reviewed = FillForm(run, {.Root = "form"});
    EXPECT_EQ(held()["born"], shown) << place << tongue;
    EXPECT_EQ(reviewed.Fields.at(0).Value, "1974-05-09");
    const Permit permit = PermitOffice::Issue({.Reviewed = reviewed.Fields});
    run.Permit = &permit;
    open(page);
    EXPECT_EQ(FillForm(run, {.Root = "form"}).Fields.at(0).Err, "");
    EXPECT_EQ(held()["born"], shown) << place << tongue;
    run.Permit = nullptr;
  }
}

TEST_F(Fills, ADayWhereOnlyDigitsCount) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-05-14"}};
  open(
      R"js(<form><label>Email<input type=email></label><label>Date of birth<input id=born placeholder="dd.MM.yyyy"></label></form><script>
    const blank = 'dd.MM.yyyy';
    let digits = '';
    const draw = () => { let at = 0; born.value = digits ? blank.replace(/[dMy]/g, sign => digits[at++] || sign) : blank; };
    born.onfocus = draw;
    born.onclick = () => { digits = ''; draw(); };
    born.oninput = draw;
    born.onkeydown = event => {
      event.preventDefault();
      if (/\d/.test(event.key)) digits += event.key;
      if (event.key === '.') digits += '0'; // it goes on to the next part by itself
      draw();
    };</script>)js");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => born.value"), "14.05.1990") << json::write(filler.Fields);
}

TEST_F(Fills, ATownWithItsPostalCode) {
  const std::string suburbs = "GEELONG, VIC 3220|GEELONG WEST, VIC 3218|GROVEDALE, VIC 3216";
  const struct {
    std::string_view home, options, wanted, postcode = "";
  } cases[] = {
      {"Geelong, Australia", suburbs, "GEELONG WEST, VIC 3218", "3218"},
      {"Geelong, Australia", suburbs, "GEELONG, VIC 3220", "3220"},
      {"Geelong, Australia", suburbs, "", "3219"},  // another part of it, which isn't there
      {"Denver, CO 80211", "Denver, NC 28037|Denver, Colorado, United States", "Denver, Colorado, United States"},
      {"Denver, Colorado, United States", "Denver, NC 28037|Denver, CO 80211", "Denver, CO 80211"},
      {"Denver, CO 80211", "Denver, CO 80202|Denver, CO 80211", "Denver, CO 80211"},
      {"Denver, CO", "Denver, CO 80202|Denver, CO 80211", ""},  // nobody has said in which part of it
  };
  for (const auto& [home, options, wanted, postcode] : cases) {
    run.Applicant.Profile.Basics.Location = home;
    run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Postcode", .Text = std::string(postcode)}};
    const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "City", .Intent = "city"}}});
    run.Permit = &permit;
    std::string list = "<option value=''>Select";
    for (const std::string_view option : text::split(options, "|")) list += fmt::format("<option>{}", option);
    open(fmt::format("<form><label>City *<select name=city>{}</select></label></form>", list));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["city"], wanted) << home << " in " << options;
  }
}

TEST_F(Fills, ATownByThePostalCodeThatHeHasToldOnlyInASubmit) {
  run.Applicant.Profile.Basics.Location = "Denver, Colorado, United States";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "ZIP code", .Text = "80211"}};
  const std::string his = "80211, Denver, Denver, CO";
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "City", .Value = his, .Intent = "city"}}});
  for (const Permit* const given : {(const Permit*)nullptr, &permit}) {
    run.Permit = given;
    open("<form><label>City *<select name=city><option value=''>Select<option>80202, Denver, Denver, CO<option>" + his +
         "</select></label></form>");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["city"], given ? his : "");
    EXPECT_EQ(fieldOf(outcome.Fields, "City").Value, his);
  }
}

TEST_F(Fills, ShadowRootsAndFrames) {
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "No"},
                                   {.Key = "q_1", .Question = "Office", .Text = "Lisbon"},
                                   {.Key = "q_2", .Question = "Postal code", .Text = "01310-100"}};
  open("shadow.html");
  const Outcome outcome = FillForm(run, {.Root = "x-form"});
  const auto shown = run.Tab.Call<std::vector<std::string>>(run.Life, R"js(() => {
    const inside = name => document.querySelector(name).shadowRoot;
    return [inside('x-text').querySelector('input').value, inside('x-radios').querySelector(':checked')?.value || '',
            inside('x-office').querySelector('[role=combobox]').textContent,
            document.querySelector('iframe').contentDocument.querySelector('input').value];
  })js");
  EXPECT_THAT(*shown, ElementsAre("Ana Maria", "2", "Lisbon", "01310-100"));
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

// The second one asks for its options only once the first is answered, and a busy site takes its time.
TEST_F(Fills, ListsThatGetTheirOptionsLate) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Harbour", .Text = "Cork"},
                                   {.Key = "q_2", .Question = "Pier", .Text = "North"}};
  open(R"html(<form><label>Pier <select name=pier required><option value="">Choose</select></label>
      <label>Harbour <select name=harbour required><option value="">Choose</select></label>
      <label>First name <input name=first></label></form><script>
    const form = document.forms[0];
    const bring = async (list, options) => {
      await fetch('/after/2500');
      list.append(...options.map(option => new Option(option, option)));
    };
    form.harbour.onchange = () => bring(form.pier, ['North', 'South']);
    bring(form.harbour, ['Bergen', 'Cork']);</script>)html");
  const Outcome outcome = FillForm(run, {.Root = "form"});
  const std::map<std::string, std::string> wanted = {{"pier", "North"}, {"harbour", "Cork"}, {"first", "Ana Maria"}};
  EXPECT_EQ(held(), wanted);
  EXPECT_TRUE(outcome.Unfilled.empty());
}

// What is handed to an element of the page's own is scrolled within that one.
TEST_F(Fills, AQuestionThatComesLateAndHasBeenScrolledPast) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "q_1", .Question = "Favourite lighthouse?", .Text = "Fastnet"}};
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
  EXPECT_EQ(held(), wanted);
  EXPECT_EQ(fieldOf(outcome.Fields, "Favourite lighthouse?").Value, "Fastnet");
}

// A countdown lays the form anew whenever nobody is in it.
TEST_F(Fills, AFormThatIsDrawnAnewWhileNobodyIsInIt) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Office", .Text = "Lisbon"},
                                   {.Key = "q_2", .Question = "Shift", .Text = "Nights"}};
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

// What he can say depends on what a list offers, and it shows that only when it is open.
TEST_F(Fills, AllThatHeKnowsOfAListThatTakesSeveral) {
  run.Applicant.Profile.Skills = {"Go", "Kafka", "Excel"};
  open(R"js(<form><p id=q>Which of these have you worked with? *</p>
    <button type=button id=all aria-haspopup=listbox aria-labelledby=q>Select…</button></form>
    <div id=list role=listbox aria-multiselectable=true hidden style="position:absolute"></div>
    <script>
      const chosen = new Set();
      const draw = () => {
        list.innerHTML = ['Rust', 'Go', 'Kafka'].map(one => `<div role=option><i>${chosen.has(one) ? '☑' : '☐'}</i> ${one}</div>`).join('');
        all.textContent = [...chosen].join(', ') || 'Select…';
      };
      all.onclick = () => { list.hidden = !list.hidden; draw(); };
      list.onclick = event => { chosen.add(event.target.textContent.slice(2)); draw(); };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => all.textContent"), "Go, Kafka");
  EXPECT_EQ(fieldOf(outcome.Fields, "Which of these have you worked with?").Value, "Go, Kafka");
}

// What a button unfolds may be nothing but boxes of the browser, in a panel without a role.
// With an answer nothing tells any more what they are.
TEST_F(Fills, ListsThatAreDrawnAnewWithTheirAnswer) {
  run.Applicant.Profile.Basics.Location = "Berlin, Germany";
  run.Applicant.Profile.Languages = {{.Name = "English", .Level = "B2"}};
  open(
      R"js(<style>.list{position:relative;cursor:pointer;width:300px} .list b{position:absolute;left:0;top:0} input{width:250px}</style><form></form><script>
      const [form] = document.forms, held = {}, all = {country: ['Austria', 'Germany'], level: ['A2', 'B2', 'C2']};
      window.held = () => held;
      const choices = name => `<ul role=listbox style="position:absolute;background:#fff">${all[name].map(one => `<li role=option>${one}`).join('')}</ul>`;
      const draw = open => {
        form.innerHTML = `<label>Email <input type=email value="${held.mail || ''}"></label><div><label for=country>Country of residence *</label>
          <div class=list id=first><b>${held.country || 'Please select'}</b><input id=country></div>${open === 'country' ? choices(open) : ''}</div>
          <div><div>What is your level of English? *</div><div class=list id=level tabindex=0>${held.level || 'Please select'}</div>${open === 'level' ? choices(open) : ''}</div>`;
        form.querySelector('[type=email]').oninput = ({target}) => { held.mail = target.value; };
        first.onclick = () => draw('country');
        level.onclick = () => draw('level');
        for (const one of form.querySelectorAll('li')) one.onclick = () => { held[open] = one.textContent; draw(''); };
      };
      draw('');
      </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(held(), ElementsAre(Pair("country", "Germany"), Pair("level", "B2"), Pair("mail", "ana@example.com")))
      << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields.size(), 3u) << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// What the page has chosen there isn't searched away.
TEST_F(Fills, NoListThatHoldsAChoiceWhereNobodyKnowsABetterOne) {
  open(
      R"js(<form><label>Email <input type=email></label><div><label for=berth>Berth number</label><input id=berth name=berth role=combobox
      aria-controls=all value="Berth 2"><ul id=all role=listbox hidden></ul></div></form><script>
      all.innerHTML = [1, 2, 3, 4, 5, 6, 7, 8].map(one => `<li role=option>Berth ${one}`).join('');
      berth.onclick = () => { all.hidden = false; };
      berth.onblur = () => { all.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["berth"], "Berth 2") << json::write(outcome.Fields);
}

TEST_F(Fills, BoxesInAPanelThatAButtonUnfolds) {
  run.Applicant.Profile.Languages = {{"English", "Native"}, {"Spanish", "Fluent"}};
  open(
      R"js(<form><label>Email<input type=email></label><div><div id=q>Languages you speak *</div><div style="position:relative">
      <button type=button id=all aria-haspopup=true aria-expanded=false aria-labelledby=q>Select…</button>
      <div id=panel hidden style="position:absolute;background:#fff">
        <label style="display:block"><input type=checkbox value=English> English</label>
        <label style="display:block"><input type=checkbox value=French> French</label>
        <label style="display:block"><input type=checkbox value=Spanish> Spanish</label></div></div></div></form><script>
      all.onclick = () => { panel.hidden = !panel.hidden; };
      panel.onchange = () => { all.textContent = [...panel.querySelectorAll(':checked')].map(one => one.value).join(', ') || 'Select…'; };
      </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => all.textContent"), "English, Spanish")
      << json::write(outcome.Fields);
}

TEST_F(Fills, AListWhoseFieldShowsOnlyWhileItIsOpen) {
  run.Applicant.Profile.Languages = {{.Name = "German", .Level = "B1"}};
  open(
      R"js(<form><label>German level *</label><div id=list class=multiselect role=combobox tabindex=-1 aria-owns=all><b id=says>Please
    select</b><input id=search style="width:0;position:absolute;padding:0;border:0"><ul id=all role=listbox aria-multiselectable=false hidden>
    <li role=option><p>A1 – Beginner</p></li><li role=option><p>B1 – Intermediate</p></li></ul></div></form><script>
    const show = on => { all.hidden = !on; search.style.width = on ? '100px' : 0; };
    list.onclick = () => show(true);
    for (const choice of all.querySelectorAll('p'))
      choice.onclick = event => { event.stopPropagation(); says.textContent = choice.textContent; show(false); };</script>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "German level").Value,
            "B1 – Intermediate");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => says.textContent"), "B1 – Intermediate");
}

// Whatever it is called, "Yes" and "No" are one choice, and a click on the chosen one takes it back.
TEST_F(Fills, AYesOrNoInAListThatIsCalledOneOfSeveral) {
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Do you smoke?"), .Question = "Do you smoke?", .Text = "No"},
      {.Key = answers::OwnKey("Do you snore?"), .Question = "Do you snore?", .Text = "No"}};
  open(
      R"js(<form><label>Email <input type=email></label></form><script>
      const [form] = document.forms, values = {smoke: '', snore: 'No'};
      window.held = () => values;
      for (const name in values) {
        form.insertAdjacentHTML('beforeend', `<div><label>Do you ${name}? *</label><div class=multiselect role=combobox tabindex=-1 aria-owns=${name}><b></b>
          <input placeholder="Select option" style="width:100px"><ul id=${name} role=listbox hidden><li role=option><p>Yes</p></li><li role=option><p>No</p></li></ul></div></div>`);
        const list = form.lastChild.lastChild, all = list.querySelector('ul');
        const show = () => {
          list.querySelector('b').textContent = values[name];
          for (const one of all.querySelectorAll('p')) one.className = one.textContent === values[name] ? 'option--selected' : 'option';
        };
        list.onclick = () => { all.hidden = false; };
        for (const one of all.querySelectorAll('p'))
          one.onclick = event => { event.stopPropagation(); values[name] = values[name] === one.textContent ? '' : one.textContent; all.hidden = true; show(); };
        show();
      }</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(held(), ElementsAre(Pair("smoke", "No"), Pair("snore", "No"))) << json::write(outcome.Fields);
}

// The library keeps its own fields beside those that it shows: a list is one where nobody is to write, and what lies
// under the field for a file only tells its name. An amount gets its sign once the field is left.
TEST_F(Fills, FieldsThatAreOnlyDrawnLikeTexts) {
  run.Applicant.Profile.Preferences.SalaryMin = 58000;
  run.Applicant.Profile.Preferences.SalaryCurrency = "CAD";
  run.Applicant.Profile.Basics.Location = "Halifax, NS, Canada";
  run.Applicant.Job.Location = "Digby, NS, Canada";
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
  EXPECT_EQ(held(),
            (std::map<std::string, std::string>{{"cv", "resume.pdf"}, {"place", "Nova Scotia"}, {"pay", "$58,000"}}))
      << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Résumé").Value, "resume.pdf");
}

// The label around the select is all that is drawn for it: what it says is the answer, also while its list stays open.
TEST_F(Fills, AListThatIsDrawnAsALabel) {
  run.Applicant.Profile.Answers = {{.Key = "education_level", .Text = "Master"}};
  open(
      R"js(<form><div><label>Education level</label><label class=select for=focus style="display:flex;position:relative;cursor:pointer;border:1px solid;width:300px;height:36px">
      <select id=real style="display:none"><option value=""><option>School<option>Bachelor<option>Master</select><input type=checkbox id=focus style="position:absolute;opacity:0;width:1px">
      <div class=select-input id=shown></div><div id=list style="display:none;position:absolute;top:36px;background:#fff"><ul><li>School<li>Bachelor<li>Master</ul></div></label></div>
      <label>Name <input></label></form><script>
      shown.parentNode.onclick = ({target}) => {
        if (target.localName === 'li') shown.textContent = real.value = target.textContent;
        if (target !== focus) list.style.display = '';
      };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => shown.textContent"), "Master");
  ASSERT_EQ(outcome.Fields.size(), 2u) << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields[0].Label, "Education level");
}

// The flag is a picture, and the code stands in the number's own field.
TEST_F(Fills, AListOfCountriesThatShowsAPictureAlone) {
  open(
      R"js(<form><label for=phone>Phone</label><div><div id=country role=button tabindex=0 aria-haspopup=listbox aria-expanded=false aria-label="Select a country">
      <i style="display:inline-block;width:20px;height:14px;background:linear-gradient(red, blue)"></i></div><input id=phone type=tel name=phone value="+1"></div></form>
    <ul id=list role=listbox hidden><li role=option>United States +1<li role=option>Brazil +55</ul><script>
    country.onclick = () => { list.hidden = !list.hidden; };
    list.onclick = ({target}) => { phone.value = /\+\d+/.exec(target.textContent)[0]; list.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << json::write(field);
  EXPECT_EQ(held()["phone"], "+5511987654321");
}

// The list of a page's own element is drawn around choices that stand elsewhere, and what was chosen has their role,
// too.
TEST_F(Fills, AListOfCountriesThatShowsAFlagAlone) {
  open(R"js(<form><label>Email<input type=email></label><h2>Phone number</h2><div id=box>
      <button type=button id=country aria-label="Country: Brazil" aria-haspopup=listbox aria-expanded=false>🇧🇷 ▾</button>
      <input aria-label="Phone number" type=tel></div></form><script>
    country.onclick = () => {
      const open = box.querySelector('ul');
      country.setAttribute('aria-expanded', !open);
      if (open) return open.remove();
      box.insertAdjacentHTML('beforeend', '<ul role=listbox><li role=option>🇺🇸 United States +1</li><li role=option>🇬🇧 Britain +44</li><li role=option>🇮🇳 India +91</li><li role=option>🇩🇪 Germany +49</li><li role=option>🇧🇷 Brazil +55</li></ul>');
      box.lastChild.onclick = ({target}) => {
        const [flag, name] = target.textContent.split(' ');
        country.textContent = flag + ' ▾';
        country.setAttribute('aria-label', 'Country: ' + name);
        country.onclick();
      };
    };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  for (const FieldResult& field : filler.Fields) EXPECT_EQ(field.Err, "") << json::write(field);
}

TEST_F(Fills, AListThatUnfoldsWhereItStands) {
  open(
      R"(<form><p id=q>Country *</p><div role=listbox id=list tabindex=0 aria-expanded=false aria-labelledby=q><div role=option>Choose</div>
    <div role=option hidden>Portugal</div><div role=option hidden>Brazil</div></div></form><script>
    list.onclick = event => {
      const opens = list.ariaExpanded === 'false';
      list.ariaExpanded = String(opens);
      for (const option of list.children) option.hidden = !opens && option !== event.target;
    };</script>)");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Country").Value, "Brazil");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.innerText.trim()"), "Brazil");
}

TEST_F(Fills, AListThatOnlyKeysOpen) {
  answerer->Answers = {{"Preferred shift", "Late shift"}};
  open(
      R"js(<form><label>Email<input type=email></label><div id=q>Preferred shift *</div><div id=list role=listbox tabindex=0 aria-labelledby=q><span>Select…</span>
      <ul hidden><li role=option>Early shift<li role=option>Late shift<li role=option>Night shift</ul></div></form><script>
    const [shown, choices] = list.children, options = [...choices.children];
    let at = 0;
    list.onkeydown = event => {
      if (choices.hidden) choices.hidden = !/Arrow|Enter/.test(event.key);
      else if (event.key === 'ArrowDown') at = Math.min(at + 1, 2);
      else if (event.key === 'ArrowUp') at = Math.max(at - 1, 0);
      else if (event.key === 'Enter') { shown.textContent = options[at].textContent; choices.hidden = true; }
      options.forEach((option, i) => { option.ariaSelected = String(i === at); });
      if (/Arrow|Enter/.test(event.key)) event.preventDefault();
    };
    window.held = () => ({shift: shown.textContent});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["shift"], "Late shift") << json::write(outcome.Fields);
}

TEST_F(Fills, AnAddressThatShowsItsFieldsOnceHeTypesIt) {
  for (const std::string_view way :
       {"<a href='#'>Enter address manually</a>", "<button type=button>I can't find my address</button>"}) {
    open(fmt::format(R"js(<form><label>Email <input type=email></label><fieldset><legend>Address</legend>
      <label>Find your address by postcode <input></label> <button type=button>Find</button> <p id=way>{}</p></fieldset>
      <p id=line hidden><label>Address line 1 * <input name=line></label></p></form><script>
        way.firstChild.onclick = () => {{ line.hidden = !line.hidden; return false; }};</script>)js",
                     way));
    EXPECT_TRUE(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Address line 1").Required) << way;
  }
}

TEST_F(Fills, AListWhoseFieldKeepsOnlyWhatWasTyped) {
  run.Applicant.Profile.Basics.Location = "Denver, CO";
  open(
      R"(<form><label>City *<input role=combobox aria-haspopup=grid aria-controls=found id=city></label><div id=found></div></form><script>
    const choice = 'Denver, Colorado, United States';
    city.oninput = () => { found.innerHTML = city.value === 'Denver' ? `<div role=option>${choice}</div>` : ''; };
    found.onclick = () => { found.innerHTML = ''; document.title += choice; };</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "City").Err, "");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "Denver, Colorado, United States");
}

// It stays there also where a search finds nothing.
TEST_F(Fills, NothingThatOnlyAsksForAChoice) {
  open(
      R"(<form><b id=q>Training</b><div role=combobox tabindex=0 aria-expanded=true aria-labelledby=q>Please choose</div>
    <ul role=listbox><li role=option>Please choose</ul></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  const auto controls = filler.Discover().value();
  ASSERT_EQ(controls.size(), 1U);
  EXPECT_THAT(answers::Labels(filler.WaitOptions(controls[0].ID, "", 0s)), testing::IsEmpty());
}

TEST_F(Fills, AListInASheetThatWantsASearchFirst) {
  open(
      R"js(<div><span>Country where you live</span><button type=button id=pick aria-haspopup=dialog aria-label="Country where you live">Choose</button></div>
    <script>
    pick.onclick = () => {
      const sheet = document.createElement('div');
      sheet.innerHTML = '<div role=dialog aria-modal=true style="position:fixed;bottom:0;background:#fff"><input placeholder="Type here"><div role=listbox></div></div>';
      const [field, list] = [sheet.querySelector('input'), sheet.querySelector('[role=listbox]')];
      field.oninput = () => {
        const found = ['Brazil', 'Britain', 'Bulgaria'].filter(one => field.value.length > 1 && one.startsWith(field.value));
        list.replaceChildren(...found.map(one => Object.assign(document.createElement('div'), {role: 'option', textContent: one, onclick() {
          pick.textContent = one;
          sheet.remove();
        }})));
      };
      document.body.append(sheet);
      field.focus();
    };</script>)js");
  run.Applicant.Profile.Basics.Location = "São Paulo, Brazil";
  Filler filler(run, {.Root = "body", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => pick.textContent"), "Brazil") << json::write(filler.Fields);
}

TEST_F(Fills, AListThatHeldTheAnswerBeforeItWasSearched) {
  run.Applicant.Profile.Basics.Location = "Denver, CO";
  open(
      R"(<form><label>City *<input role=combobox aria-controls=found id=city value="Denver - CO"></label><div id=found></div></form><script>
    let kept = city.value;
    city.oninput = () => { found.innerHTML = city.value === 'Denver' ? `<div role=option aria-selected=${kept === 'Denver - CO'}>Denver - CO</div>` : ''; };
    found.onclick = () => { found.innerHTML = ''; city.value = kept = 'Denver - CO'; };
    city.onchange = () => { if (city.value !== 'Denver - CO') city.value = kept = ''; };</script>)");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "City").Value, "Denver - CO");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => city.value"), "Denver - CO");
}

TEST_F(Fills, AChoiceForWhichThePageTicksAllOthers) {
  answerer->Answers = {{"When can you work?", "Any time"}};
  open(R"(<form><section><p>When can you work? *</p><div><label><input type=checkbox name=any>Any time</label>
    <label><input type=checkbox name=days value=1>By day</label><label><input type=checkbox name=nights value=1>At night</label></div></section></form>
    <script>document.querySelector('[name=any]').onchange = event => {
      for (const box of document.querySelectorAll('input')) box.checked = event.target.checked;
    }</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "When can you work?").Value, "Any time");
  EXPECT_EQ(held().size(), 3u);
}

TEST_F(Fills, AListThatKeepsWhatWasChosenInItsField) {
  run.Applicant.Profile.Skills = {"Go", "Kafka"};
  open(
      R"js(<form><span id=q>Which of these have you worked with? *</span><a-list><a-choice>Rust</a-choice><a-choice>Go</a-choice>
    <a-choice>Kafka</a-choice></a-list><p role=option>resume.pdf <input type=file></p></form><script>
    customElements.define('a-choice', class extends HTMLElement {
      constructor() { super().attachShadow({mode: 'open'}).innerHTML = '<div role=option aria-selected=false><slot></slot></div>'; }
    });
    customElements.define('a-list', class extends HTMLElement {
      connectedCallback() {
        const root = this.attachShadow({mode: 'open'});
        root.innerHTML = `<div><span id=chosen role=listbox></span><input role=combobox aria-label="${q.textContent}" aria-expanded=false
          aria-controls=pop><svg id=arrow width=16 height=16></svg></div>
          <div id=pop style="position:absolute;display:none"><div role=listbox aria-multiselectable=true><slot></slot></div></div>`;
        const pop = root.getElementById('pop');
        root.getElementById('arrow').onclick = () => { pop.style.display = 'block'; };
        root.querySelector('input').onkeydown = () => { root.querySelector('input').value = 'Rust'; };
        pop.onclick = event => {
          root.getElementById('chosen').innerHTML += `<b role=option>${event.target.textContent}</b> `;
          pop.style.display = 'none';
        };
      }
    });</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Which of these have you worked with?").Value, "Go, Kafka");
  EXPECT_EQ(*run.Tab.Call<std::string>(
                run.Life, "() => document.querySelector('a-list').shadowRoot.getElementById('chosen').textContent"),
            "Go Kafka ");
}

TEST_F(Fills, ChoicesDrawnWithinALabel) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Are you at least 16 years old?", .Text = "Yes"}};
  open(
      R"js(<form><div role=listitem><div id=q role=heading aria-level=3>Are you at least 16 years old?<span> *</span></div>
    <div role=radiogroup aria-labelledby=q aria-required=true><div><label for=a><div><div id=a role=radio aria-checked=false aria-label=Yes tabindex=0
      style="width:20px;height:20px;border:2px solid;border-radius:50%"><i></i></div><div><span>Yes</span></div></div></label></div><div><label for=b><div><div id=b role=radio
      aria-checked=false aria-label=No tabindex=0 style="width:20px;height:20px;border:2px solid;border-radius:50%"><i></i></div><div><span>No</span></div></div></label></div></div></div></form><script>
    document.onclick = event => {
      const box = event.target.closest('[role=radio]') ?? event.target.closest('label')?.querySelector('[role=radio]');
      if (!box) return;
      for (const one of document.querySelectorAll('[role=radio]')) one.setAttribute('aria-checked', one === box);
      event.preventDefault();
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => document.querySelector('[aria-checked=true]')?.id").value_or(""),
            "a");
}

// What is chosen there isn't offered any more, and nothing names it.
TEST_F(Fills, SeveralOfAListThatOnlyCountsThem) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Meals", .Text = "Stew, Soup"}};
  open(
      R"js(<form><label>Name <input></label><div><label>Meals *</label><div id=head role=combobox tabindex=0 aria-multiselectable=true
      aria-controls=list>Choose meals</div></div></form><div id=list role=listbox hidden></div><script>
      const taken = new Set();
      const draw = () => {
        list.innerHTML = ['Soup', 'Salad', 'Stew', 'Fish'].filter(one => !taken.has(one)).map(one => `<div role=option>${one}</div>`).join('');
        head.textContent = taken.size ? `${taken.size} chosen` : 'Choose meals';
      };
      draw();
      head.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = ({target}) => { taken.add(target.textContent); draw(); };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => [...taken].sort().join()"), "Soup,Stew");
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

TEST_F(Fills, SeveralOfAListThatNeverSaysThatItTakesThem) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Preferred offices", .Text = "Lisbon, Berlin, Oslo"}};
  run.Applicant.Profile.Languages = {{"Deutsch", "Muttersprache"}, {"Englisch", "B2"}};
  const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
      {"Preferred offices", "'Berlin', 'Lisbon', 'Madrid'", "Lisbon, Berlin"},
      {"Sprachkenntnisse", "'Deutsch', 'Englisch', 'Polnisch'", "Deutsch, Englisch"}};
  for (const auto& [question, offered, chosen] : cases) {
    open(fmt::format(
        R"js(<form><p id=q>{} *</p><button type=button id=all aria-haspopup=listbox aria-labelledby=q>Select…</button></form>
    <div id=list role=listbox hidden></div><script>
      const chosen = new Set();
      list.innerHTML = [{}].map(one => `<div role=option>${{one}}</div>`).join('');
      all.onclick = () => {{ list.hidden = !list.hidden; }};
      list.onclick = event => {{ chosen.add(event.target.textContent); all.textContent = [...chosen].join(', '); }};
    </script>)js",
        question, offered));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => all.textContent"), chosen);
    EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
  }
}

// "Centre" behind his highest education, "Since when?" behind his employer: no heading stands over them.
TEST_F(Fills, PartsOfASchoolAndAJobThatAreNamedBeforeThem) {
  run.Applicant.Job.Location = "Valencia, España";
  run.Applicant.Profile.Education = {
      {.School = "Universidad de Lleida", .Degree = "Máster", .Field = "Marketing", .End = "2019-06"},
      {.School = "Universidad de Zaragoza", .Degree = "Grado", .Field = "Economía", .End = "2017-06"}};
  run.Applicant.Profile.Experience = {
      {.Company = "Banco Aneto", .Title = "Analista", .Start = "2021-03", .Current = true}};
  open(
      R"(<form><label>Nivel de estudios más alto finalizado * <select name=level><option>--<option>Bachillerato<option>Grado<option>Máster</select></label>
    <label>Especialidad de esos estudios * <input name=field></label><label>Centro * <input name=school></label>
    <label>Año de finalización * <select name=end><option>--<option>2020<option>2019<option>2018</select></label>
    <label>Empresa actual o última * <input name=company></label><label>Puesto * <input name=job></label>
    <label>Fecha de inicio en la empresa (mm/aaaa) * <input name=since></label>
    <label>¿Trabaja actualmente en esta empresa? * <select name=still><option>--<option>Sí<option>No</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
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

// Each choice becomes a word beside the field, which is blank again: only the question tells that there may be several.
TEST_F(Fills, AllThatHeKnowsOfAListThatOnlyItsQuestionCallsOneOfSeveral) {
  run.Applicant.Profile.Skills = {"Excel", "SAP", "SQL"};
  open(
      R"js(<form><div id=box><label for=tools>Which of these tools do you use regularly? *</label><span id=chips></span>
    <input id=tools role=combobox aria-expanded=false aria-controls=menu placeholder="Search tools…"></div></form><script>
      const all = ['Airflow', 'Excel / Google Sheets', 'SAP', 'SQL', 'Tableau'], chosen = [];
      const close = () => { document.getElementById('menu')?.remove(); tools.ariaExpanded = 'false'; };
      const open = () => {
        close();
        const menu = Object.assign(document.createElement('div'), {id: 'menu', role: 'listbox'});
        for (const one of all.filter(name => !chosen.includes(name) && name.toLowerCase().includes(tools.value.toLowerCase()))) {
          const option = Object.assign(document.createElement('div'), {role: 'option', textContent: one});
          option.onmousedown = event => event.preventDefault();
          option.onclick = () => { chosen.push(one); chips.textContent = chosen.join(' × '); tools.value = ''; close(); };
          menu.append(option);
        }
        box.append(menu);
        tools.ariaExpanded = 'true';
      };
      tools.oninput = tools.onfocus = open;
      tools.onclick = () => document.getElementById('menu') || open();
      tools.onblur = () => { close(); tools.value = ''; };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chosen.join(', ')"), "Excel / Google Sheets, SAP, SQL")
      << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// One opens for nothing but its arrow, and takes what was chosen in its dialog only when that is confirmed.
TEST_F(Fills, AListThatOpensByItsArrowAndWantsAnOK) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Preferred offices", .Text = "Lisbon, Berlin"}};
  open(
      R"js(<form><label for=one>Preferred offices *</label><div style="display:flex"><input id=one role=combobox><input name=kept style="display:none">
    <i id=arrow style="width:20px;height:20px;background:#ccc"></i></div></form>
    <div id=box role=dialog hidden style="position:fixed;top:90px;background:#fff"></div><script>
      arrow.onclick = () => {
        box.hidden = false;
        box.innerHTML = ['Berlin', 'Lisbon', 'Madrid'].map(town => `<div role=checkbox aria-checked=false>${town}</div>`).join('') +
          '<button>Cancel</button><button>OK</button>';
      };
      box.onclick = ({target}) => {
        if (target.matches('[role=checkbox]')) return target.ariaChecked = target.ariaChecked !== 'true';
        if (target.textContent === 'OK')
          one.value = [...box.querySelectorAll('[aria-checked=true]')].map(town => town.textContent).join(', ');
        if (target.matches('button')) box.hidden = true;
      };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => one.value"), "Berlin, Lisbon") << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// Many a page closes all its lists some moments after a field was left.
TEST_F(Fills, AListThatThePageClosesAgainIsOpenedOnceMore) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Office", .Text = "Porto"}};
  open(
      R"js(<form><p id=l>Office *</p><div id=office role=combobox aria-labelledby=l aria-expanded=false tabindex=0>Choose</div></form>
    <div id=list role=listbox hidden><div role=option>Lisbon</div><div role=option>Porto</div></div><script>
      const close = () => { list.hidden = true; office.ariaExpanded = 'false'; };
      let late = 1;
      office.onclick = () => {
        list.hidden = false;
        office.ariaExpanded = 'true';
        if (late-- > 0) setTimeout(close, 50);
      };
      list.onclick = ({target}) => { office.textContent = target.textContent; close(); };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => office.textContent"), "Porto") << json::write(outcome.Fields);
}

TEST_F(Fills, AListThatOffersNothingIsOpenedOnce) {
  open(
      R"js(<form><p id=l>Office *</p><div id=office role=combobox aria-labelledby=l aria-expanded=false tabindex=0>Choose</div></form><script>
      let opened = 0;
      office.onclick = () => ++opened;</script>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => opened"), 1);
}

// What it would offer depends on an answer that only a submit tells.
TEST_F(Fills, AListThatHasNothingToOfferYetAndCoversTheRest) {
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Text = "123.456.789-09"},
                                   {.Key = "q_1", .Question = "Team", .Text = "Design"},
                                   {.Key = "q_2", .Question = "Office", .Text = "Porto"}};
  open(
      R"js(<body style="position:fixed;inset:0"><form><label>CPF<input></label><p id=team-l>Team *</p><div id=team role=combobox aria-labelledby=team-l tabindex=0>Choose</div>
    <label>Desk *<select required></select></label><p id=office-l>Office *</p><div id=office role=combobox aria-labelledby=office-l tabindex=0>Choose</div></form>
    <button onclick="document.title = 'saved'">Save</button>
    <div id=over hidden style="position:fixed;inset:0"><div role=listbox id=list style="position:absolute;top:200px;background:#fff"></div></div><script>
      const places = {team: [], office: ['Lisbon', 'Porto']};
      for (const field of [team, office]) field.onclick = () => {
        over.hidden = false;
        list.innerHTML = places[field.id].map(place => `<div role=option>${place}</div>`).join('');
        list.onclick = ({target}) => { field.textContent = target.textContent; setTimeout(() => { over.hidden = true; }, 150); };
      };
      onkeydown = ({key}) => { if (key === 'Escape') over.hidden = true; }</script></body>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Team").ErrKind, "typed_when_sent") << json::write(outcome.Fields);
  EXPECT_TRUE(becomes([&] { return *run.Tab.Call<bool>(run.Life, "() => over.hidden"); }))
      << "a moment after the choice";
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => `${office.textContent} ${document.title}`"), "Porto ");
}

TEST_F(Fills, OneEntryAfterAnotherWhereTheFieldWantsThatKey) {
  for (const std::string question : {"Tools that you know", "Tools that you know (press Enter after each)"})
    run.Applicant.Profile.Answers.push_back({.Key = question, .Question = question, .Text = "Linux, Docker; Excel"});
  for (const std::string_view field : {"Tools that you know* <input id=tool placeholder='Type and press Enter'>",
                                       "Tools that you know (press Enter after each)* <input id=tool>",
                                       "Tools that you know* <input id=tool style='width:4px;border:0;padding:0'>"}) {
    open(
        fmt::format(R"js(<form onsubmit="document.title = 'sent'; return false"><label>{}</label><p id=chips></p></form>
    <script>
      tool.onkeydown = event => {{
        if (event.key !== 'Enter') return;
        event.preventDefault();
        chips.textContent += `[${{tool.value}}]`;
        tool.value = '';
      }};
    </script>)js",
                    field));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chips.textContent + document.title"),
              "[Linux][Docker][Excel]")
        << json::write(outcome.Fields);
    EXPECT_FALSE(outcome.NeedsReview());
  }
}

// What is written goes into a field beside it that nobody sees, and takes its place.
TEST_F(Fills, EntriesInABoxWithSuggestions) {
  run.Applicant.Profile.Answers.push_back({.Key = "Tools", .Question = "Tools", .Text = "Linux, Excel"});
  open(R"js(<form onsubmit="document.title = 'sent'; return false"><label>Name <input></label>
    <label for=tools>Tools</label><p style="border:1px solid"><span id=box contenteditable role=textbox aria-autocomplete=both
      aria-label="Tags" style="display:inline-block;min-width:100px;min-height:20px"></span></p>
    <input id=tools name=tools required tabindex=-1 style="position:absolute;left:-9999px"></form><div id=list role=listbox></div><script>
    const take = text => {
      tools.value += `[${text}]`;
      box.insertAdjacentHTML('beforebegin', `<span style="cursor:pointer">${text}<b role=button aria-label=Remove></b></span> `);
      box.textContent = list.textContent = '';
    };
    box.oninput = () => { list.innerHTML = /^ex/i.test(box.textContent) ? '<div role=option>Excel</div><div role=option>Exim</div>' : ''; };
    box.onkeydown = event => { if (event.key === 'Enter') { event.preventDefault(); take(box.textContent); } };
    list.onclick = event => take(event.target.textContent);
  </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["tools"], "[Linux][Excel]") << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools").Value, "Linux, Excel");
  EXPECT_EQ(outcome.Fields.size(), 2) << json::write(outcome.Fields);
}

// Nothing but the key tells which of these takes one after the other.
TEST_F(Fills, EntriesWhereTheFirstIsTaken) {
  run.Applicant.Profile.Answers.push_back({.Key = "Tools", .Question = "Tools", .Text = "Linux, Excel"});
  for (const auto& [takes, held] : {std::pair(true, "Linux|Excel|"), std::pair(false, "Linux, Excel")}) {
    open(fmt::format(
        R"js(<form onsubmit="document.title = 'sent'; return false"><label>Name <input></label><label for=t>Tools</label>
      <div id=box style="border:1px solid"><input id=t style="border:0"></div></form><script>
      if ({}) t.onkeydown = event => {{
        if (event.key !== 'Enter') return;
        event.preventDefault();
        t.insertAdjacentHTML('beforebegin', `<span>${{t.value}}</span>|`);
        t.value = '';
      }};</script>)js",
        takes));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => box.textContent + t.value + document.title"), held)
        << json::write(outcome.Fields);
    EXPECT_FALSE(outcome.NeedsReview());
  }
}

TEST_F(Fills, ThatHeWantsNoAccount) {
  open(
      R"(<form><label>Full name <input></label><fieldset><legend>How would you like to apply?</legend><label><input type=radio name=way
    required>Create an account</label><label><input type=radio name=way>Apply without an account</label></fieldset>
    <fieldset><legend>Möchten Sie ein Bewerberkonto anlegen?</legend><label><input type=radio name=more required>Ja</label><label><input
    type=radio name=more>Nein</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(outcome.Fields[1].Value, "Apply without an account") << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Fields[2].Value, "Nein") << json::write(outcome.Fields);
}

TEST_F(Fills, WhatCanBeTickedOnlyBelowATextThatWasReadToItsEnd) {
  open(
      R"js(<form><label>Full name <input></label><div id=terms style="height:40px;overflow:auto"><p style="height:200px">Terms</p></div>
    <label><input type=checkbox id=box disabled required>I accept the terms</label></form>
    <script>terms.onscroll = () => { box.disabled = terms.scrollTop + terms.clientHeight < terms.scrollHeight - 4; }</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  ASSERT_EQ(outcome.Unfilled.size(), 1u);
  EXPECT_EQ(outcome.Unfilled[0].Label, "I accept the terms");
}

TEST_F(Fills, AListIsAnsweredByWhatItOffers) {
  run.Applicant.Profile.Basics.Location = "Lisbon, Portugal";
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Alemão"), .Question = "Alemão", .Text = "Nenhum"}};
  const std::string page = R"html(<form><label>First name <input name=first></label>
    <p><span id=state>QUESTION</span> <button type=button role=combobox aria-haspopup=listbox
      aria-labelledby=state aria-controls=list>Choose</button><span id=list role=listbox hidden></span></p></form><script>
    const button = document.querySelector('button'), list = document.getElementById('list');
    window.held = () => ({state: button.textContent});
    button.onclick = () => {
      list.hidden = !list.hidden;
      list.innerHTML = list.hidden ? '' : 'OPTIONS'.split(', ').map(one =>
        `<span role=option tabindex=-1>${one}</span>`).join(' ');
      for (const option of list.children)
        option.onclick = () => { button.textContent = option.textContent; list.hidden = true; };
    };</script>)html";
  for (const auto& [question, options, answer] :
       {std::tuple("Which state do you live in?", "Ohio, Texas, I live outside the United States",
                   "I live outside the United States"),
        std::tuple("Alemão", "Nenhum, Básico, Fluente", "Nenhum"),
        std::tuple("Language *", "Select One, English, Spanish", "English")}) {
    open(text::replaceAll(text::replaceAll(page, "QUESTION", question), "OPTIONS", options));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["state"], answer);
  }
}

TEST_F(Fills, AFormInAFrameOfAnotherSite) {
  const browser::Tab page = run.Tab;
  browser::Events events(page.Session(), {"Target.attachedToTarget"});
  page.Session().Post("Target.setAutoAttach",
                      browser::Object("autoAttach", true, "waitForDebuggerOnStart", false, "flatten", true));
  open(
      "<p style='height:300px'>Jobs</p><iframe src='http://other.test/application.html' width=700 "
      "height=500></iframe>");
  const auto attached = events.Next(run.Life);
  ASSERT_TRUE(attached) << attached.error().text();
  run.Tab = browser::Tab::Adopt(page.Session().At(browser::Member<std::string>(attached->Params, "sessionId")));
  ASSERT_TRUE(run.Tab.WaitLoad(run.Life));
  run.Applicant.Profile.Answers = {{.Key = "over_18", .Text = "Yes"}};
  (void)FillForm(run, {.Root = "form"});
  const auto all = held();
  run.Tab = page;
  EXPECT_EQ(all.at("first_name"), "Ana Maria");
  EXPECT_EQ(all.at("adult"), "y");
  EXPECT_EQ(all.at("visa"), "No");
}

TEST_F(Fills, APhoneWhoseCountryIsSearchedFor) {
  run.Clock = &Clock::system();
  run.Applicant.Profile.Basics.Phone = "5511987654321";
  open("phone.html");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"country", "BR"}, {"phone", "11987654321"}}));
  EXPECT_EQ(outcome.Fields.size(), 1u);
}

TEST_F(Fills, AnAddressAsTheBrowserWantsIt) {
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "linkedin.com/in/ana"}};
  open("<form><label>LinkedIn<input type=url name=link></label></form>");
  (void)FillForm(run, {});
  EXPECT_EQ(held()["link"], "https://linkedin.com/in/ana");
}

TEST_F(Fills, ADateWhoseCalendarWouldOpenUnderTheMouse) {
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  open(
      R"js(<form><label>When can you start? * <input id=day placeholder=YYYY-MM-DD></label><p>Choose a day</p></form><script>
    let under;
    document.onmousemove = event => { under = event.target; };
    day.oninput = () => { if (under !== day) day.value = '1999-01-01'; };</script>)js");
  ASSERT_TRUE(run.Tab.CallElement(run.Life, "() => document.querySelector('p')").value()->Hover(run.Life));
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => day.value").value_or(""), outcome.Fields[0].Value);
}

TEST_F(Fills, ADateAsTheWordsBetweenItsLabelAndTheFieldWantIt) {
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  const std::string day = answers::DayAfterNotice("30 days", run.Clock->now());
  open(R"(<form><div><label for=day>When can you start?</label><span class=more>dd-mm-yyyy</span><input id=day
    name=start></div><div><label>First name <input name=first></label></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["start"], fmt::format("{}-{}-{}", day.substr(8, 2), day.substr(5, 2), day.substr(0, 4)));

  // It may be called so and nothing else.
  open("<form><label>Possible start date <input name=start></label><label>First name <input name=f></label></form>");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["start"], day);
}

TEST_F(Fills, ADayWhereTheSiteRefusesATimeFromNow) {
  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  open(R"js(<form><label>When can you start? *<input name=start></label><p id=no style="color:red"></p></form><script>
    const start = document.forms[0].start;
    start.onchange = () => { no.textContent = /^\d\d?\D\d\d?\D\d{4}$|^\d{4}-/.test(start.value) ? '' : 'Please enter a valid date'; };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_TRUE(outcome.Unfilled.empty()) << json::write(outcome.Fields);
  EXPECT_TRUE(answers::ReadDate(held()["start"], run.Clock->now())) << held()["start"];
}

TEST_F(Fills, ALineWithADateAtItsEnd) {
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Shoe size"), .Question = "Shoe size", .Text = "EU 42"}};
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Clerk", .Start = "2021-03", .End = "2022-04"}};
  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  open(
      "<form><h2>Employment</h2><p>Employer* <input name=who> Job title* <input name=what> From* <input name=from> "
      "To* <input name=to> <small>(MM/YYYY)</small></p><h2>More</h2><p>Shoe size* <input name=size> Notice period* "
      "<input name=notice> Date of birth <input name=born> <small>(MM/DD/YYYY)</small></p></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"who", "Initech"},
                                                        {"what", "Clerk"},
                                                        {"from", "03/2021"},
                                                        {"to", "04/2022"},
                                                        {"size", "EU 42"},
                                                        {"notice", "2 weeks"},
                                                        {"born", ""}}))
      << json::write(outcome.Fields);
}

TEST_F(Fills, ThatAJobGoesOnWhereATextAsksForItsLastMonth) {
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Clerk", .Start = "2021-03", .Current = true}};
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
  open(R"js(<form><p id=box><label>Résumé *<input type=file onchange="box.textContent = this.files[0].name"></label></p>
    <p><label>Shoe size *<input oninput="hat.hidden = false"></label></p><p id=hat hidden><label>Hat size *<input></label></p></form>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  for (const std::string question : {"Shoe size", "Hat size"}) {
    ASSERT_EQ(filler.Unfilled().size(), 1u) << json::write(filler.Fields);
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = "M"});
    ASSERT_TRUE(filler.GoOn());
    ASSERT_TRUE(filler.FillStep());
    EXPECT_EQ(std::ranges::count(filler.Fields, "resume", &FieldResult::Intent), 1) << question;
  }
}

TEST_F(Fills, PayInALineWithADate) {
  run.Applicant.Profile.Preferences.SalaryMin = 58240;
  run.Applicant.Profile.Preferences.SalaryCurrency = "USD";
  run.Applicant.Profile.Preferences.NoticePeriod = "2027-03-09";
  run.Applicant.Job.Location = "Spokane, WA, United States";
  open(
      "<form><p>Pay desired (per hour)* $<input name=pay size=6> &nbsp; Date you can start* <input name=start size=10> "
      "<small>(MM/DD/YYYY)</small></p></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"pay", "28"}, {"start", "03/09/2027"}}))
      << json::write(outcome.Fields);
}

// A library marks the whole form by how its dates are filled in.
TEST_F(Fills, ATextInAFormWithDates) {
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Shoe size"), .Question = "Shoe size", .Text = "EU 42"}};
  open(R"(<form class="ng-valid-date"><p><label>Shoe size * <input name=size></label></p></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["size"], "EU 42") << json::write(outcome.Fields);
}

TEST_F(Fills, ADateWhereThePeriodIsKnown) {
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  answerer->Answers = {{"Earliest start", "2031-02-01"}};  // nobody asks it for what the profile tells
  const std::string form =
      "<form><label>Earliest start<input type=date name=start></label><label>Notice period<input name=notice></label>";
  open(form);
  const Outcome reviewed = FillForm(run, {});
  const std::map<std::string, std::string> wanted{{"start", answers::DayAfterNotice("30 days", hasty.now())},
                                                  {"notice", "30 days"}};
  EXPECT_EQ(held(), wanted);
  EXPECT_EQ(reviewed.Fields[0].Source, "profile");
  const Permit permit = PermitOffice::Issue({.Reviewed = reviewed.Fields});
  run.Permit = &permit;
  open(form);
  (void)FillForm(run, {});
  EXPECT_EQ(held(), wanted);  // a submit sends what the dry run showed
}

TEST_F(Fills, NoPayThatTheCandidateDidNotName) {
  run.Applicant.Job.Location = "Recife, Brazil";
  run.Applicant.Profile.Preferences.SalaryMin = 114000;
  run.Applicant.Profile.Preferences.SalaryCurrency = "BRL";
  answerer->Answers = {{"Expected day rate", "114000 BRL"}};
  open(
      R"(<form><label>Qual é a sua pretensão salarial mensal?<input type=number name=month></label>
    <label>Expected day rate<input type=number name=day required></label></form>)");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"month", "9500"}, {"day", ""}}));
  EXPECT_EQ(answerer->Asked.size(), 1u);
  EXPECT_TRUE(fieldOf(outcome.Fields, "Expected day rate").NeedsReview);
}

TEST_F(Fills, NumbersWholeOrNotAtAll) {
  run.Applicant.Job.Location = "Recife, Brazil";
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Text = "123.456.789-09"}};
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "https://linkedin.com/in/ana-maria-souza"}};
  open(
      R"(<form><label>Phone<input name=phone maxlength=15></label><label>Mobile<input name=national maxlength=11></label>
    <label>Celular<input name=masked></label><label>Cell phone<input name=short maxlength=8></label>
    <label>CPF<input name=cpf maxlength=11></label><label>LinkedIn<input name=link maxlength=20></label></form><script>
    const masked = document.forms[0].masked;
    masked.oninput = () => {
      const digits = masked.value.replace(/\D/g, '').slice(0, 11);
      masked.value = digits.replace(/^(..)(.)/, '($1) $2').replace(/(.{4})$/, '-$1');
    };</script>)");
  const Outcome outcome = FillForm(run, {});
  const std::map<std::string, std::string> wanted = {{"phone", "+5511987654321"},   {"national", "11987654321"},
                                                     {"masked", "(11) 98765-4321"}, {"short", ""},
                                                     {"cpf", "12345678909"},        {"link", ""}};
  EXPECT_EQ(held(), wanted);
  EXPECT_EQ(fieldOf(outcome.Fields, "Cell phone").Err, "\"+55 11 98765-4321\" is too long for this field");
  EXPECT_TRUE(fieldOf(outcome.Fields, "LinkedIn").NeedsReview);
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
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"phone", "3415550186"}, {"pay", "1500"}, {"month", "1500"}}));

  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Distance to work"), .Question = "Distance to work", .Text = "30 km"}};
  open(
      R"(<style>.row { display: flex }</style><form><label for=a>Notice period</label><div class=row><input id=a name=weeks><span>weeks</span></div>
    <label for=b>Notice period</label><div class=row><input id=b name=days>days</div>
    <label for=c>Distance to work</label><div class=row><input id=c name=km>km</div></form>)");
  (void)FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"weeks", "2"}, {"days", "14"}, {"km", "30"}}));
}

// ---- what is sent is what was reviewed ----

TEST_F(Fills, AMaskThatListensToKeysAlone) {
  open(R"js(<form><label>Email<input type=email></label><label>City<input id=city></label></form><script>
    let typed = '';
    city.onkeydown = event => { typed += event.key.length === 1 ? event.key : ''; };
    city.oninput = () => { city.value = typed; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => city.value"), "São Paulo");
}

TEST_F(Fills, AMaskThatDrawsOnlyWhatChanges) {
  run.Applicant.Job.Location = "Recife, Brazil";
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
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_EQ(held()["team"], "Design");
  const FieldResult& office = fieldOf(filler.Fields, "Office");
  EXPECT_EQ(office.Value, "");
  EXPECT_THAT(office.Err, testing::HasSubstr("did not stick"));
  EXPECT_TRUE(office.NeedsReview);
}

TEST_F(Fills, WhatHasChangedUntilTheClick) {
  open("<form><label>First name<input name=first></label><label>Email<input name=email></label></form>");
  Filler filler(run, {});
  ASSERT_TRUE(filler.FillStep());
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { document.forms[0].first.value = 'Somebody else' }"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_EQ(held()["first"], "Ana Maria");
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
  const auto reworded = filler.Reworded();
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { counts.textContent = 'Team (6 of 20)' }"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_THAT(filler.Unfilled(), IsEmpty());
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { asks.textContent = 'Do you owe us a cat?' }"));
  EXPECT_EQ(reworded(), "Do you owe us a cat?");
  ASSERT_TRUE(filler.LookAgain());
  ASSERT_EQ(filler.Unfilled().size(), 1u);
  EXPECT_EQ(filler.Unfilled()[0].Label, "Do you owe us a cat?");
}

TEST_F(Fills, AListThatOnlyAClickBesideItCloses) {
  run.Applicant.Profile.Basics.Location = "São Paulo, Brazil";
  open(R"js(<main><form><p><span id=asks>Country *</span><button type=button id=country aria-haspopup=listbox
    aria-labelledby=asks>Brazil</button></p><label>City * <input name=city></label></form></main><script>
    const close = () => document.querySelector('[role=listbox]')?.remove();
    document.onclick = event => { if (event.target !== country) close(); };
    country.onclick = () => {
      close();
      document.body.insertAdjacentHTML('beforeend', '<ul role=listbox><li role=option>Brazil<li role=option>Canada</ul>');
      for (const one of document.querySelectorAll('li')) one.onclick = () => { country.textContent = one.textContent; };
    };</script>)js");
  const auto outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "City").Value, "São Paulo") << json::write(outcome.Fields);
  EXPECT_FALSE(*run.Tab.Find(run.Life, "[role=listbox]"));
}

TEST_F(Fills, AFormThatIsDrawnAnewAsksTheSame) {
  open(R"(<label>Language <select><option>English</select></label>
    <main data-ql-id=form><label>Email <input type=email></label></main>)");
  Filler filler(run, {.Root = "[data-ql-id=form]", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  const auto reworded = filler.Reworded();
  ASSERT_TRUE(run.Tab.Call(run.Life, R"js(() => {
    const form = document.querySelector('main'), again = form.cloneNode(true);
    for (const part of [again, ...again.querySelectorAll('*')]) part.removeAttribute('data-ql-id');
    form.replaceWith(again);
    again.insertAdjacentHTML('beforebegin', '<p>Sending…</p>');
  })js"));
  EXPECT_EQ(reworded(), "");
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { document.querySelector('main label').firstChild.data = 'Owner' }"));
  EXPECT_EQ(reworded(), "Owner");
}

TEST_F(Fills, BoxesThatOnlyScreenReadersKnow) {
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  open(R"(<style>[role] { display: inline-block; width: 20px; height: 20px; border: 1px solid }</style><form>
    <div><span role=checkbox aria-checked=false aria-labelledby=l1 tabindex=0></span><label id=l1>I agree to the privacy policy *</label></div>
    <p><button type=button role=switch aria-checked=false id=s></button><input type=checkbox aria-hidden=true style="opacity:0">
      <label for=s>I agree to the processing of my data for this application *</label></p></form><script>
    for (const box of document.querySelectorAll('[role]'))
      box.onclick = () => box.setAttribute('aria-checked', box.getAttribute('aria-checked') !== 'true');
    window.held = () => Object.fromEntries([...document.querySelectorAll('[role]')].map(box =>
      [box.getAttribute('role'), box.getAttribute('aria-checked')]));</script>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"checkbox", "true"}, {"switch", "true"}}));
  EXPECT_EQ(outcome.Fields.size(), 2u);
}

TEST_F(Fills, OnlyWhatHeDeclaresHimself) {
  answerer->Answers = {{"I certify that the above is true and complete", "Yes"}};
  open(R"(<form><label><input type=checkbox name=true>I certify that the above is true and complete *</label>
    <label>How well do you know Fortran?<input type=range name=level min=1 max=5></label>
    <label><input type=checkbox name=privacy>I agree to the privacy policy</label>
    <label><input type=checkbox name=word>Declaro que as informações prestadas são verdadeiras</label>
    <label><input type=checkbox name=mot>Je certifie l'exactitude des renseignements fournis</label>
    <fieldset><legend>Data protection</legend><label><input type=radio name=data>I accept the terms for my data</label>
      <label><input type=radio name=data>I refuse</label></fieldset>
    <fieldset><legend>Newsletter</legend><label><input type=radio name=news>I agree to receive it</label>
      <label><input type=radio name=news>I refuse</label></fieldset></form>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"level", "3"}}));
  EXPECT_EQ(outcome.Unfilled.size(), 6u) << "a slider says something even when nobody moves it";
}

// ---- what can't be filled ----

TEST_F(Fills, NothingOnAPageThatTheRunMayNotTouch) {
  open("<form><label>First name<input name=first></label></form>");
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
  EXPECT_GE(hasty.now() - start, 8s) << "a slow page gets its time";

  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  Filler filler(run, {});
  filler.SettleFor = 1h;
  EXPECT_TRUE(filler.FillStep()) << "one that has nothing under way needs none";
}

TEST_F(Fills, AndSaysWhatWentWrong) {
  answerer->Answers = {{"Shoe size", "Green"}, {"Years of Rust", "5 years"}};
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team name", .Text = "Compilers"},
                                   {.Key = "q_2", .Question = "Cats", .Text = "Quite a few"}};
  run.Applicant.ResumePath = "/nowhere/resume.pdf";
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
  EXPECT_EQ(held()["years"], "5");
  EXPECT_EQ(fieldOf(outcome.Fields, "Cats").Err, "\"Quite a few\" is not a number");
  std::vector<std::string> unfilled;
  for (const FieldResult& field : outcome.Unfilled) unfilled.push_back(field.Label);
  EXPECT_THAT(unfilled, ElementsAre("Resume", "Shoe size"));
}

TEST_F(Fills, AFileThatWasChosenBeforeThePageListened) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  open(R"(<form><div><p>Résumé *</p><button type=button>Attach</button><input type=file name=cv hidden>
    <span id=shows></span></div></form><script>
    const input = document.querySelector('input');
    setTimeout(() => input.onchange = () => { shows.textContent = input.files[0].name; }, 2000);</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form"});
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => shows.textContent").value(), "resume.pdf");
}

TEST_F(Fills, APlaceThatIsSearchedForWithKeysAndLostWithoutAPick) {
  run.Clock = &Clock::system();
  for (const auto& [home, held_] : {std::pair("São Paulo, Brazil", "São Paulo, SP"), std::pair("Marfa, TX", "")}) {
    run.Applicant.Profile.Basics.Location = home;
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
    EXPECT_EQ(fieldOf(outcome.Fields, "Location").Value, held_);
  }
}

TEST_F(Fills, AResumeThatTheSiteRefuses) {
  open(R"(<form><label>Resume *<input type=file name=resume onchange="no.hidden = false"></label>
    <p id=no hidden>We were unable to attach your resume. <b>Please try again.</b></p></form>)");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(filler.Fields[0].Value, "resume.pdf");
  EXPECT_TRUE(filler.ResumeRejected());
  EXPECT_EQ(filler.Unfilled().size(), 1u);
  EXPECT_EQ(filler.Fields[0].Err, "site rejected resume attachment");
}

TEST_F(Fills, AFileThatThePageTakesOutAgainSaysWhy) {
  open(R"js(<form><div><div role=group><label>Resume *<input type=file name=resume
      onchange="value = ''; no.textContent = 'Only Word documents, please.'"></label></div><p id=no style="color:#c00"></p></div>
      <label>Name <input name=name></label></form>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Resume").Err,
            "the site didn't take the file: Only Word documents, please.");
}

TEST_F(Fills, AFileOnlyWhenTheSiteHasTakenIt) {
  run.Clock = &Clock::system();
  (void)run.Tab.Close(run.Life);
  if (!world->Watch) world->Watch = std::make_unique<guard::Watch>(*world->Browser);
  const Permit permit =
      PermitOffice::Issue({.Reviewed = {{.Label = "Resume"},
                                        {.Label = "Name", .Value = "Ana Maria Souza", .Intent = "full_name"},
                                        {.Label = "Email", .Value = "ana@example.com", .Intent = "email"}}});
  run.Permit = &permit;
  run.Guard = world->Watch->Open(run.Life, {.Right = &permit}).value();
  run.Tab = run.Guard->Tab();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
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
  EXPECT_EQ(fieldOf(listed.Fields, "Resume").Value, "resume.pdf");
  EXPECT_FALSE(fieldOf(listed.Fields, "Kind of paper").NeedsReview) << json::write(listed.Fields);
  // Nor does it count when it was held back and the form doesn't carry it. To the form's own address it may go once his
  // answers tell it from the application.
  for (const auto& [address, value] :
       {std::pair("https://collector.example/", ""), std::pair("/after/100", "resume.pdf")}) {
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
    EXPECT_EQ(outcome.Unfilled.size(), *value ? 0u : 1u) << address;
  }
  run.Guard = nullptr;
}

TEST_F(Fills, UntilTheRunEnds) {
  run.Clock = &Clock::system();
  run.Pace = {1h, 1h, 0s, 0s};  // who doesn't hear of the end waits for the next key
  run.Applicant.CoverLetterText = std::string(5000, 'x');
  open(
      "<form><label>Cover letter<textarea name=letter></textarea></label><label>Email<input "
      "name=email></label></form>");
  const Context all = std::exchange(run.Life, run.Life.child());
  Filler filler(run, {});
  Result<void> done;
  std::thread filling([&] { done = filler.FillStep(); });
  const auto typed = "() => document.querySelector('textarea').value.length";
  EXPECT_TRUE(becomes([&] { return run.Tab.Call<int>(all, typed).value_or(0) > 0; }));
  run.Life.cancel();
  filling.join();
  ASSERT_FALSE(done);
  EXPECT_TRUE(done.error().is(ErrCancelled));
  EXPECT_EQ(filler.Fields.size(), 1u);
  run.Life = all;
}

// ---- where answers come from ----

TEST_F(Fills, WhatThePageAlreadyShows) {
  open(
      R"(<form><label>Current title<input name=title value=Engineer></label><label>Email<input name=email value=old@example.com></label></form>)");
  const Outcome outcome = FillForm(run, {.KeepFilled = true});
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"title", "Engineer"}, {"email", "ana@example.com"}}));
  EXPECT_EQ(outcome.Fields[0].Source, "site");
}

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
  EXPECT_EQ(nickname.Value, "");
  EXPECT_EQ(nickname.Err, "value did not stick (page shows \"guest\")");
  EXPECT_EQ(outcome.Fields.size(), 7u);
}

TEST_F(Fills, APageThatWritesInCapitals) {
  open(
      R"js(<form><label>First name<input name=first onblur="this.value = this.value.toUpperCase()"></label></form>)js");
  const Outcome outcome = FillForm(run, {});
  EXPECT_EQ(held()["first"], "ANA MARIA");
  EXPECT_EQ(fieldOf(outcome.Fields, "First name").Err, "");
}

// A page that is busy does late what it had planned, and shows it only afterwards.
TEST_F(Fills, WhatABusyPagePutsBack) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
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
  EXPECT_TRUE(fieldOf(outcome.Fields, "Favourite shell?").NeedsReview);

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
    EXPECT_EQ(fieldOf(outcome.Fields, "CPF").ErrKind, step > 1 ? "asked_late" : "") << "a review would have shown it";
    EXPECT_EQ(fieldOf(outcome.Fields, "Phone").Value, "+351 912 345 678") << "which he looks at";
    run.Permit = nullptr;
    auto held = this->held();
    return held["email"] + "|" + held["cpf"] + "|" + held["phone"] + "|" + held["terms"];
  };
  const FieldResult email{.Label = "Email", .Intent = "email"},
      unseen{.Err = "unseen", .ErrKind = "unseen_steps", .ErrAbout = "1"};
  EXPECT_EQ(filled({email}, 1), "ana@example.com|||");
  EXPECT_EQ(filled({email, unseen}, 1), "ana@example.com|||");
  EXPECT_EQ(filled({email, unseen}, 2), "ana@example.com||+351912345678|") << "who he is may follow later";
  open("<form><label>Email<input name=email></label><label>CPF<input name=cpf></label></form>");
  EXPECT_EQ(fieldOf(FillForm(run, {.ByLooks = true}).Fields, "CPF").ErrKind, "typed_when_sent");
  EXPECT_EQ(held()["cpf"], "") << "nor does a dry run type it";
}

TEST_F(Fills, SeveralOfAListThatOnlyASubmitSees) {
  run.Applicant.Profile.Languages = {{.Name = "Português", .Level = "Nativo"}, {.Name = "Inglês", .Level = "B1"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.ErrKind = "unseen_steps", .ErrAbout = "1"}}});
  run.Permit = &permit;
  run.Step = 2;
  open(
      R"js(<form><p id=asks>Que línguas fala? *</p><div><button type=button id=box aria-haspopup=listbox aria-labelledby=asks>Selecionar</button>
      <ul id=list role=listbox hidden><li role=option>Alemão<li role=option>Inglês<li role=option>Português</ul></div></form><script>
      const chosen = new Set(), [form] = document.forms;
      form.onclick = ({target}) => { if (target === form) list.hidden = true; };
      box.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = ({target}) => {
        chosen.delete(target.textContent) || chosen.add(target.textContent);
        target.setAttribute('aria-selected', chosen.has(target.textContent));
        box.textContent = [...chosen].join(', ');
      };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => [...chosen].sort().join()").value(), "Inglês,Português");
}

TEST_F(Fills, AllQuestionsOfAStepWithOneRequest) {
  answerer->batches = true;
  answerer->Answers = {{"Favourite editor?", "vi"}, {"Favourite shell?", "fish"}};
  const auto refusal = [](int status) { return Error::of(tasks::Error{.Status = status}); };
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
    EXPECT_EQ(held()["c"], busy ? "1" : "2");
  }
}

TEST_F(Fills, FieldsThatOnlyTheServiceUnderstands) {
  std::vector<tasks::MapFormRequest> requests;
  std::vector<Breakage> broken;
  run.Maps = std::make_shared<FormMaps>();
  run.AdapterName = "acme";
  run.Offers.Broken = [&](const Breakage& breakage) { broken.push_back(breakage); };
  run.Offers.MapForm = [&](const Context&, const tasks::MapFormRequest& request) -> Result<tasks::MapFormResponse> {
    requests.push_back(request);
    return tasks::MapFormResponse{.Fields = {{"f0", "email"}, {"f1", "nonsense"}, {"f9", "phone"}}};
  };
  constexpr std::string_view page =
      "<form><p>Where this goes</p><input name=contactField placeholder=Box><label>Zorp<input name=z></label></form>";
  open(page);
  (void)FillForm(run, {});
  EXPECT_EQ(held()["contactField"], "ana@example.com");
  open(page);
  (void)FillForm(run, {});
  EXPECT_EQ(held()["contactField"], "ana@example.com");
  ASSERT_EQ(requests.size(), 1u) << "the same form is asked for once";
  EXPECT_EQ(requests[0].Fields[0].Name, "contact Field");
  EXPECT_EQ(requests[0].Fields[0].Label, "Where this goes");
  ASSERT_EQ(broken.size(), 1u);
  EXPECT_THAT(broken[0].Outline, testing::EndsWith("mapped: email \"Where this goes\""));
  EXPECT_THAT(broken[0].Outline, testing::Not(testing::HasSubstr("ana@")));
}

}  // namespace
}  // namespace quillon::forms
