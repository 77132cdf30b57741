// Lists, trees and choices of several answers, however a page draws them.
#include <thread>

#include "adapters/outcomes.h"
#include "answers/learn.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "browser/page_script.h"
#include "forms/breakage.h"
#include "forms/combobox_internal.h"
#include "forms/test_forms.h"
#include "tasks/refusal.h"

namespace quillon::forms {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Plays the widgets of many sites in small pages with scripts and checks that the filler gets the
// right answer into them. A test puts what is known into the profile or the answerer, opens its
// page, and then runs FillForm or a Filler of its own. Most compare two sides: what the result's
// fields claim, and what the page holds by held() or a script run in the tab, since one may be
// right while the other is wrong. Answers have to be set before the filling starts. Pages that
// answer from /after/ take real time, so those tests first set run to the system clock and give it
// an Activity.
struct FillsLists : FormTest {};

// It closes by a click on what lies over the page, and by nothing that would reach the dialog.
TEST_F(FillsLists, AListBehindOneThatTakesSeveralInADialog) {
  // Pressing the mouse on a box lays a layer over the whole window, above the dialog. A choice
  // from Wood removes that layer, but one from Tools leaves it there, and then only a click on its
  // first child, the blank cover, takes it away.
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
  // One stored answer for each of the two questions, under the key that its own words give.
  for (const auto& [question, text] : {std::pair("Tools", "Axe"), std::pair("Wood", "Elm")})
    run.Applicant.Profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // Tools comes first and leaves its cover over everything. Wood can be opened only after that was
  // clicked away, so the second value depends on the first list having been closed.
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools").Value, "Axe") << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Wood").Value, "Elm") << json::write(outcome.Fields);
}

// Selects, or whatever else holds the entries, which one marks before an arrow or a button moves them.
TEST_F(FillsLists, TwoListsBetweenWhichOneMovesTheChoices) {
  // Both answers name two choices in one text. The second has them in another order than the page,
  // which lists Cards before Growth.
  answerer->Answers = {{"Which towns suit you?", "Bern, Rome"}, {"Which teams interest you?", "Growth, Cards"}};
  // The towns move between two selects by arrow buttons, and the button that would add all does
  // nothing here. The teams are rows with checkboxes: their move buttons are disabled until a row
  // is ticked, and again after each move, because draw() writes both lists anew. Lending stands on
  // the chosen side from the start.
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
  // Lending is in the page's choice but not in the answer, so it must have been moved back. Cards
  // stands before Growth since marked() reads the ticked rows in page order when both go over
  // together. The replacement of blanks evens out the line breaks of the rows.
  EXPECT_EQ(*run.Tab.Call<std::string>(
                run.Life, "() => [b, right].map(list => list.innerText.trim().replace(/\\s+/g, ' ')).join('; ')"),
            "Bern Rome; Cards Growth")
      << json::write(outcome.Fields);
  // The report has the answer as a list with commas, whatever the select shows.
  EXPECT_EQ(fieldOf(outcome.Fields, "Which towns suit you?").Value, "Bern, Rome");
}

// He and the service answer such a question in their own words: what they mean may be none of the first ones.
TEST_F(FillsLists, AListThatShowsOnlyTheFirstOfItsChoices) {
  // His words say more than the choice does: the list calls it "Branch 31". The page compares
  // beginnings, so the whole text typed there finds nothing, and only a shorter search brings the
  // row up.
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Preferred branch"), .Question = "Preferred branch", .Text = "Branch 31, Harbour Road"}};
  // Depot 25 is the sixteenth of the depots, which begin at 10, while the list shows eight at a
  // time. It can't be seen before something is typed.
  answerer->Answers = {{"Nearest depot", "Depot 25"}};
  // count() makes rows numbered from 10 on, 40 of them unless told otherwise, and show() cuts what
  // matches to the last argument of add(). Yard and gate both show eight rows, but yard has 40 and
  // gate has just those eight. When nothing matches, the page draws "Nothing there" with the role
  // of an option.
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
  // Nobody has an answer for yard, gate and dock, so what counts is which options are reported for
  // them. Eight of 40 yards would pass for the whole list, so none are given; the eight gates are
  // complete.
  EXPECT_THAT(fieldOf(outcome.Fields, "Nearest yard").Options, testing::IsEmpty());
  EXPECT_EQ(fieldOf(outcome.Fields, "Nearest gate").Options.size(), 8u);
  EXPECT_THAT(fieldOf(outcome.Fields, "Nearest dock").Options, testing::IsEmpty()) << "he would see only the beginning";
  // In these two the page itself is asked, because only a click on a row that a search has brought
  // up leaves exactly these words in the field.
  EXPECT_EQ(held()["depot"], "Depot 25") << json::write(outcome.Fields);
  EXPECT_EQ(held()["branch"], "Branch 31") << json::write(outcome.Fields);

  // The same page once more, now with a permit that was issued for a review in which only the
  // e-mail field is named. The run holds a pointer to it, so the permit has to live until the
  // second FillForm has returned.
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "Email", .Intent = "email"}}});
  run.Permit = &permit;
  // Opened anew, so that the second pass starts from blank fields and not from what the first one
  // chose.
  open(page);
  const Outcome late = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(fieldOf(late.Fields, "Nearest yard").Options, testing::IsEmpty());
  EXPECT_EQ(fieldOf(late.Fields, "Nearest gate").Options.size(), 8u);
  // The report keeps his own words here, although the row is called "Branch 31".
  EXPECT_EQ(fieldOf(late.Fields, "Preferred branch").Value, "Branch 31, Harbour Road") << json::write(late.Fields);
}

// Nothing tells so before one leaves it.
TEST_F(FillsLists, ATextThatKeepsOnlyWhatIsPickedBelowIt) {
  const std::string question = "Which depot is nearest to you?";
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey(question), .Question = question, .Text = "Selby"}};
  // The field has no role that would make it a list. What is typed stays only until the focus
  // goes: onblur puts back the last pick, which is blank at first. The press on a row stops the
  // default action, so the field keeps its focus while the pick is made.
  open(
      R"js(<form><label>Email<input type=email></label><div style="position: relative"><label for=depot style="display: block">Which depot is nearest to you? *</label><input
      id=depot name=depot autocomplete=off><ul id=box style="position: absolute; margin: 0" hidden></ul></div></form><script>
    let picked = '';
    depot.onfocus = depot.oninput = () => {
      const found = ['Leeds', 'Selby', 'York'].filter(one => one.startsWith(depot.value));
      box.innerHTML = found.map(one => `<li style="cursor: pointer">${one}</li>`).join('');
      box.hidden = !found.length;
    };
    box.onmousedown = event => { event.preventDefault(); depot.value = picked = event.target.textContent; box.hidden = true; };
    depot.onblur = () => { box.hidden = true; depot.value = picked; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // Both are needed: the field must not be reported as open, and the page must still hold the town
  // after it was left, when typed text alone would be gone.
  EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
  EXPECT_EQ(held()["depot"], "Selby");
}

// After a choice the button shows a flag and an arrow, and names the country in its aria-label
// alone. The rows have flag, name and code, so no row's text can be found on the button as it
// stands.
TEST_F(FillsLists, AListThatShowsAFlagAlone) {
  run.Applicant.Profile.Basics.Location = "Austin, Texas, United States";
  run.Applicant.Profile.Basics.Phone = "+1 512 555 0142";
  open(
      R"js(<form><label for=phone>Phone</label><button type=button id=flag aria-haspopup=listbox></button><input id=phone name=phone></form>
    <ul id=list role=listbox hidden><li role=option>🇺🇸 United States +1<li role=option>🇧🇷 Brazil +55</ul><script>
      const show = (sign, name) => { flag.textContent = sign + ' ▾'; flag.ariaLabel = 'Country: ' + name; list.hidden = true; };
      show('🇺🇸', 'United States');
      flag.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = ({target}) => target.textContent.includes('Brazil') ? show('🇧🇷', 'Brazil') : show('🇺🇸', 'United States');</script>)js");
  // A filler of its own leaves its Fields to look at after a single step.
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // What is asked for is that no field ends with an error. A choice that was made but not
  // recognised on the button would show up here.
  EXPECT_TRUE(std::ranges::none_of(filler.Fields, [](const FieldResult& field) { return !field.Err.empty(); }))
      << json::write(filler.Fields);
}

TEST_F(FillsLists, AListWhoseChoicesOpenFurtherOnesAndAPhoneAsTheFormShowsIt) {
  // The answer comes under a general key and has no question, so it must be matched to this page's
  // wording by its meaning.
  run.Applicant.Profile.Answers = {{.Key = "referral_source", .Text = "LinkedIn"}};
  run.Applicant.Profile.Basics.Phone = "+1 614 555 0172";
  // A click on the blank field lists the two groups, whose sign at the end tells that more lies
  // behind them, and a click on a group puts its members in their place. With a text in the field,
  // Enter or a click lists the members that contain it. The answer can be reached both ways. The
  // phone fields differ only in the example that they give.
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
  // The example has ten digits without a country code, so the +1 goes, and 6145550172 is poured
  // into the pattern: 614, 555, 0172. The next field has the same digits with hyphens.
  EXPECT_EQ(held()["phone"], "(614) 555-0172");
  EXPECT_EQ(held()["day"], "614-555-0172");
  // The examples of these two fields belong to other countries and don't fit his number, so it is
  // written in full and without blanks.
  EXPECT_EQ(held()["mobile"], "+16145550172") << "as abroad, it would be \"+16 145 550172\"";
  EXPECT_EQ(held()["tel"], "+16145550172") << "its first digit would stand where a zero is dialled";
  // A group only opens the next list. The span is filled by a member of it, so this text proves
  // that the way was gone to its end.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chosen.textContent"), "LinkedIn")
      << json::write(outcome.Fields);
}

// It asks its site after each pause, which takes its time, and shows nothing until then. One who leaves the field
// without a choice has nothing in it. Both may happen just when his town was found.
TEST_F(FillsLists, ATownWhoseListClosesBeforeItIsChosen) {
  // The page waits for fetches that last 300 to 800 milliseconds, and for its own pause of 250
  // before them. The run therefore goes by the system clock, and watches the tab through an
  // Activity.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  // The first case runs the whole filler. The others run a script between finding and choosing:
  // "search()" empties the list and asks again, "town.blur()" closes it and wipes the text, as
  // nothing was picked yet.
  for (const std::string_view closes : {"", "search()", "town.blur()"}) {
    SCOPED_TRACE(closes);
    // A reply counts only when the field still has the focus and no later search has begun. Rows
    // must begin with the typed text, so "Leeds, United Kingdom" as a whole finds nothing, while
    // "Leeds" finds two towns, of which Leedstown is the wrong one. Typing forgets the pick, and
    // leaving the field without one blanks it.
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
    // Both ways use this filler: the first case lets it fill the step, the others take it apart to
    // get in between.
    Filler filler(run, {.Root = "form", .ByLooks = true});
    if (closes.empty()) {
      ASSERT_TRUE(filler.FillStep());
      EXPECT_EQ(fieldOf(filler.Fields, "Town").Value, "Leeds, West Yorkshire, UK");
    } else {
      // The steps of a choice by hand: discover, take the combobox, open it, search, and only then
      // choose. There is one combobox on the page, so its kind is enough to find it.
      const auto controls = filler.Discover().value();
      const auto town = std::ranges::find(controls, "combobox", &Control::Kind);
      ASSERT_NE(town, controls.end());
      Combobox box{filler, *town, filler.Element(town->ID).value(), "city"};
      box.open();
      // The result is an index into box.options, and a negative one means that nothing fitted.
      // Checking it first keeps the cast to size_t below from turning it into a huge number.
      const int found = box.search(run.Applicant.Profile.Basics.Location);
      ASSERT_GE(found, 0);
      // Doubled braces stand for single ones in fmt, so this becomes "() => { search() }" or the
      // same with the blur.
      ASSERT_TRUE(run.Tab.Call(run.Life, fmt::format("() => {{ {} }}", closes)));
      // The label was read before the list closed. The choice succeeds only if the list is brought
      // back and the row is found there again by its name.
      const auto chosen = box.choose(box.options[size_t(found)].Label);
      EXPECT_TRUE(chosen) << chosen.error().text();
    }
    // All three cases have to end with the same town, and still hold it after the list has closed.
    EXPECT_EQ(held()["town"], "Leeds, West Yorkshire, UK");
  }
}

// The button shows its code already and has no script, so nothing would open. Its "+44" tells that
// the number beside it is wanted without the code: "+44 7700 900482" becomes 7700900482.
TEST_F(FillsLists, APhoneBesideADrawnListOfCountryCodes) {
  run.Applicant.Profile.Basics.Phone = "+44 7700 900482";
  open(
      R"(<form><div><span id=code>Country Phone Code</span><button type=button aria-haspopup=listbox aria-labelledby=code>
    United Kingdom (+44)</button></div><label>Phone Number <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["phone"], "7700900482");
}

// The rows say "Portugal (+351)", but the button afterwards says only "PT +351" in the first case
// and "PT" in the second, where not even the code is left to compare.
TEST_F(FillsLists, ACountryCodeWhoseListShowsItInShort) {
  run.Applicant.Profile.Basics.Phone = "+351 912 345 678";
  for (const std::string_view shown : {"PT +351 ▾", "PT ▾"}) {
    // The page is full of braces, so the text is put in by replacing a word and not by fmt.
    open(text::replaceAll(
        R"js(<form><div style="display: flex"><div><button type=button id=code aria-haspopup=listbox aria-expanded=false
    aria-label="Country code">DE +49 ▾</button><ul id=list role=listbox style="position: absolute" hidden><li role=option>Germany (+49)
    <li role=option>Portugal (+351)</ul></div><label>Phone number <input name=phone></label></div></form><script>
    code.onclick = () => { list.hidden = !list.hidden; };
    list.onclick = event => { code.textContent = event.target.textContent.includes('351') ? 'SHOWN' : 'DE +49 ▾'; list.hidden = true; };
    </script>)js",
        "SHOWN", shown));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // The report names the row that was clicked, not the short form on the button.
    EXPECT_EQ(fieldOf(outcome.Fields, "Country code").Value, "Portugal (+351)") << json::write(outcome.Fields);
    // The code is chosen in its own list, so the number has to go without it. With "+351" in front
    // it would stand there twice.
    EXPECT_EQ(held()["phone"], "912345678");
  }
}

// The list has no field of its own for the code: a choice overwrites the whole number field with
// "+49" or "+351". The number must therefore be written after the country was chosen, though its
// field stands first on the page.
TEST_F(FillsLists, APhoneWhoseFieldShowsTheCountryCodeThatItsListPutsThere) {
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
  // Blanks are taken out because the grouping of the digits doesn't matter here. What matters is
  // that "+351" stands there once and the number follows it.
  EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+351912345678");
}

// A choice would take the number out of the field.
TEST_F(FillsLists, APhoneWhoseListShowsHisFlagAlready) {
  // His number has the country that the field begins with already.
  run.Applicant.Profile.Basics.Phone = "+351 916 402 735";
  // The flag is a picture sign, and the country stands only in its title, where a blank parts the
  // plus from the code: "+ 351". Each click on a row sets the field to the bare code, so "Portugal
  // +351" leaves nothing but "+351" there.
  open(R"js(<form><label for=phone>Phone *</label><div><input type=tel id=phone name=phone value="+351">
      <div style="position: absolute; left: 0"><div id=flag title="Portugal: + 351" tabindex=0 role=button aria-haspopup=listbox>🇵🇹</div>
      <ul id=list role=listbox hidden><li role=option>Spain +34<li role=option>Portugal +351<li role=option>France +33</ul></div></div></form><script>
      flag.onclick = () => { list.hidden = !list.hidden; };
      list.onclick = event => { phone.value = event.target.textContent.replace(/^\D+/, '+'); list.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
  // The code must not be doubled by writing the full number behind the one that stood there.
  EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+351916402735");
}

TEST_F(FillsLists, AListWhoseSelectKeepsNothingAndButtonsThatTakeSeveral) {
  // The skills answer the question about tools on all the pages of this test. The country is no
  // part of them.
  run.Applicant.Profile.Skills = {"Go", "Java"};
  // The select looks usable, but its onchange sets it back to what the drawn list has chosen,
  // blank at first. Only a click on a drawn row changes that. The tools are plain buttons that
  // keep their state in aria-pressed, and a second press takes it back.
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
  // Two maps are compared, so a tool too many or a missing country fails as well. The tools come
  // in the order of the buttons.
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
  // Here the page keeps its own set of what was clicked and writes that into the select, not the
  // other way round. Setting the options directly leaves the set blank, and held() reads the set.
  // A click on the list beside the rows folds it up, and a second click on a row takes the choice
  // back.
  const Outcome drawn = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["tools"], "Go,Java") << json::write(drawn.Fields);

  // Only a hint says so, and a class or an attribute which are on.
  for (const std::string_view press : {"classList.toggle('taken')", "toggleAttribute('data-active')"}) {
    // The name of the action is set in the middle of the script, right behind "button.", so that
    // each button calls it on itself.
    open(
        R"js(<form><section><h2>Which of these do you use? *</h2><p>Choose as many as you like</p><div id=tools></div></section></form>
    <script>
      tools.innerHTML = ['C', 'Go', 'Java', 'SQL'].map(one => `<button type=button>${one}</button>`).join('');
      for (const button of tools.children) button.onclick = () => button.)js" +
        std::string(press) + R"js(;
      window.held = () => ({tools: [...tools.children].filter(one => one.className || one.matches('[data-active]')).map(one => one.textContent).join()});
    </script>)js");
    const Outcome hinted = FillForm(run, {.Root = "form", .ByLooks = true});
    // With only one choice made the page would hold "Go". Both are wanted because the hint above
    // the buttons allows as many as one likes.
    EXPECT_EQ(held()["tools"], "Go,Java") << json::write(hinted.Fields);
  }
}

// The page goes by the list that it draws, and never looks at the select in it. That may hold markup.
TEST_F(FillsLists, AListThatDoesntFollowItsSelect) {
  // The options of the select read "<span>Go</span>" once the browser has decoded them, while the
  // drawn rows say just "Go", so names have to be compared without the markup. The script looks at
  // the select once, to learn whether it takes several. After that, chosen alone counts, and a
  // click on a chosen word takes it out again.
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
  // The first case chooses two from a list that stays open, the second one from a list that closes
  // after the click. The expected text serves as the name of the case, too.
  for (const std::string_view tools : {"Go,Java", "Java"}) {
    // The first skill is what stands before the comma, so "Go,Java" gives Go and Java.
    run.Applicant.Profile.Skills = {std::string(text::cut(tools, ",").before), "Java"};
    // Without "multiple" the script takes one word only, and a new one replaces the one before.
    open(tools == "Java" ? text::replaceAll(page, "hidden multiple", "hidden") : page);
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // The list joins its words in the order in which they were clicked.
    EXPECT_EQ(held()["tools"], tools) << json::write(outcome.Fields);
  }
}

// Opened once more, each click there would take a choice back.
TEST_F(FillsLists, SeveralOfASelectWhoseListShowsThemInAField) {
  run.Applicant.Profile.Skills = {"Go", "Java"};
  // A change of the select writes its choices into the field that is shown. A click on a row turns
  // its option over, so a row whose option is selected already would lose it. The page also notes
  // whether anyone has clicked the field to open the list.
  open(
      R"js(<form><div class=select-wrapper><input readonly id=shown style="width:100%"><ul style="display:none;position:absolute"><li><label><input type=checkbox><span>C</span></label>
      <li><label><input type=checkbox><span>Go</span></label><li><label><input type=checkbox><span>Java</span></label></ul><select multiple id=tools
      style="position:absolute;opacity:0;width:0;height:0"><option>C<option>Go<option>Java</select></div><label for=tools>Which of these do you use?</label></form><script>
      const list = document.querySelector('ul'), rows = [...document.querySelectorAll('li')];
      const chosen = () => [...tools.selectedOptions].map(one => one.text).join(', ');
      tools.onchange = () => { shown.value = chosen(); };
      let opened = 'no';
      shown.onclick = () => { list.style = ''; opened = 'yes'; };
      rows.forEach((row, i) => { row.onclick = event => { event.preventDefault(); tools.options[i].selected = !tools.options[i].selected; shown.value = chosen(); }; });
      window.held = () => ({tools: chosen(), opened});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The map is sorted by name, so "opened" comes first. "no" means that the select was set
  // directly and the drawn list was left alone, which is what keeps the two choices from being
  // undone.
  EXPECT_THAT(held(), ElementsAre(Pair("opened", "no"), Pair("tools", "Go, Java"))) << json::write(outcome.Fields);
}

// "Required" that only the browser reads marks nothing for a person, who sees that one question is optional.
TEST_F(FillsLists, AListWithoutAMarkBesideOneThatMayStayBlank) {
  // The e-mail is required without any visible mark, the shift has no mark either, and the pets
  // are called optional. On such a page it is the optional question that is marked, so a blank
  // shift is one to be answered.
  open(
      R"(<form><label>Email <input type=email required></label><p>Which shift?</p><div class=select-wrapper><input readonly value="Choose"><select
      style="position:absolute;opacity:0;width:0;height:0">      <option value="">Choose<option>Early<option>Late</select></div><label>Pets (optional) <input></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // Only the number is checked. Nobody knows the shift, and counting the pets as well would make
  // it two.
  EXPECT_THAT(outcome.Unfilled, testing::SizeIs(1)) << json::write(outcome.Fields);
}

TEST_F(FillsLists, APaperWhoseKindAListAsksForBefore) {
  // Each pair has the options of the list and the kind that should be chosen. In the last two, one
  // kind is set from the start, so the list isn't blank, but what it says is wrong for a résumé.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"<option value=''>Select<option>Cover letter<option>Resume", "Resume"},
      {"<option>Certificate<option>Cover letter<option>Resume", "Resume"},  // some begin with a kind
      {"<option>Andet<option>CV", "CV"}};
  for (const auto& [kinds, chosen] : cases) {
    // When a file comes, the page notes its name together with the kind that is set at that
    // moment, and then blanks both fields. A kind chosen after the file is too late, and the blank
    // fields afterwards don't mean that something failed.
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
    // With the second list left as it was, this would read "resume.pdf Certificate". The text is
    // also blank when the file came while no kind was set.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => papers.textContent"), fmt::format("resume.pdf {}", chosen))
        << json::write(filler.Fields);
  }
}

TEST_F(FillsLists, APaperWhoseKindAListAsksForAfterwards) {
  // The list that asks for the kind of the résumé doesn't exist until the file was chosen; then it
  // is added behind the field. The other list has the same choices but belongs to further papers,
  // of which there are none.
  open(R"js(<form><div><label>Lebenslauf <input type=file id=cv></label></div>
      <div><label>Art <select id=other><option value="">Bitte wählen<option>Zeugnis<option>Lebenslauf</select></label>
      <label>Weitere Unterlagen <input type=file></label></div></form><script>
      cv.onchange = () => cv.closest('div').insertAdjacentHTML('beforeend', cv.files[0].name +
        '<select id=kind aria-label="Art des Dokuments"><option value="">Bitte wählen<option>Anschreiben<option>Lebenslauf</select>');
      </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The semicolon parts the two lists: the new one is set, and nothing behind it means that the
  // other stayed blank.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => kind.value + ';' + other.value"), "Lebenslauf;")
      << json::write(outcome.Fields);
}

// Drawn by hand, without a role or a class that tells anything.
TEST_F(FillsLists, AListOfWhateverCanBeClicked) {
  // The key says nothing about the question, so the match is made by the text of the question.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Shift", .Text = "Late"}};
  // In the second form the words stand in an element within the row, and that inner element is
  // what the mouse hits.
  for (const std::string_view rows : {"<div>Early</div><div>Late</div>", "<p><b>Early</b></p><p><b>Late</b></p>"}) {
    // The list is known by the pointer over its rows and by its place over the page. The prompt is
    // in another language than the question, so its words are no help to tell that nothing was
    // chosen yet.
    open(fmt::format(
        R"js(<style>#head, #rows > * {{ cursor: pointer }} #pop {{ position: absolute; background: #fff }}</style>
    <form><label>Email<input type=email></label><div><span>Shift *</span><div><div id=head>Choisissez</div><div id=pop hidden>
      <div id=rows>{}</div></div></div></div></form><script>
      head.onclick = () => {{ pop.hidden = !pop.hidden; }};
      rows.onclick = event => {{ head.textContent = event.target.textContent; pop.hidden = true; }};</script>)js",
        rows));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => head.textContent"), "Late") << json::write(outcome.Fields);
    // The rows are given as the message, to show which of the two forms has failed.
    EXPECT_EQ(fieldOf(outcome.Fields, "Shift").Value, "Late") << rows;
  }
}

// They stand further left and in other letters, and nothing else tells them from the choices.
TEST_F(FillsLists, NoNameOfAGroupThatOnlyLooksSo) {
  // Heads and choices share the class "item", and none of them has a role. Only the weight of the
  // letters and the 20 pixels on the left set them apart.
  open(
      R"js(<style>#pop { position: absolute; top: 40px; left: 0; background: #fff } .group { font-weight: 600 } .in { padding-left: 20px }</style>
    <form><label>Email<input type=email></label><label for=now>Employer now *</label><div style="position: relative"><input id=now
      aria-haspopup=listbox readonly><div id=pop hidden><div class="item group">Public</div><div class="item in">City or county</div><div
      class="item group">Private</div><div class="item in">Private company</div><div class="item in">Own business</div></div></div></form><script>
    now.onclick = () => { pop.hidden = !pop.hidden; };</script>)js");
  // Nobody has answered this, so the field is reported with its options for him to choose from.
  // Neither "Public" nor "Private" may be among them, since they would look like answers.
  EXPECT_THAT(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Employer now").Options,
              ElementsAre("City or county", "Private company", "Own business"));
}

// What lies over the page for another reason offers no place to live.
TEST_F(FillsLists, AListWhoseChoicesComeLateBesideANoticeAboutCookies) {
  // The row comes 700 milliseconds after the typing, by a real fetch, hence the system clock and
  // the Activity.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Harbour", .Text = "Cork"}};
  // While the list is open and still blank, the notice is the one thing on the page that has a
  // link of class "item" and a button. Taking those for the choices would end the wait too early.
  // After the choice both list and field are blank, and the answer stands beside them.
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
  // The value is known although the field holds nothing, because the page writes the chosen town
  // in front of it.
  EXPECT_EQ(fieldOf(outcome.Fields, "Harbour").Value, "Cork") << json::write(outcome.Fields);
}

// The sign that opens a list lies in its field, and is no further choice.
TEST_F(FillsLists, AListWhoseSignHasWords) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Shift", .Text = "Late"}};
  // The words "Open menu" lie within the box at its right edge and have a pointer, like a row
  // would. A click on them reaches the box, which removes a list that is open already. The real
  // rows are added behind the box when it opens.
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
  // The value has to be the choice alone, without the words of the sign that stand in the same
  // box.
  EXPECT_EQ(fieldOf(outcome.Fields, "Shift").Value, "Late") << json::write(outcome.Fields);
}

// The page clears all options as soon as the select changes, so setting them works for a moment
// and leaves nothing.
TEST_F(FillsLists, SeveralOfAListThatThePageTakesBack) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Tools that you know", .Text = "Saw, Drill"}};
  open(R"(<form><label>Email<input type=email></label><label>Tools that you know *<select multiple
    onchange="for (const option of options) option.selected = false"><option>Saw<option>Drill<option>File</select></label></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(outcome.Unfilled.size(), 1u);
  // The select is judged by what it holds after the page has reacted. Claiming "Saw, Drill" here
  // would hide that the question is still open.
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools that you know").ErrKind, "not_chosen") << json::write(outcome.Fields);
}

// The lists stand side by side and stay open, and the last choice shows alone in the field.
TEST_F(FillsLists, AWayThroughListsThatOpenOneAnother) {
  // A click on a name in the first column draws a second one beside it; any other click takes that
  // name and closes both. Mayo has a town of the same name, which counts as a town only in the
  // second column. "At home / abroad" opens nothing, and "Dublin / Leinster" is one name, though
  // both contain the stroke that also parts the steps of an answer.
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
  // Each call starts with a new page and one answer, so a choice from the call before can't pass
  // for its result.
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {
        {.Key = answers::OwnKey("Office"), .Question = "Office", .Text = std::string(answer)}};
    open(page);
    return fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Office");
  };
  // The report names the whole way, while the page keeps just the last step. Both are right, and a
  // check that wanted them to be equal would fail.
  EXPECT_EQ(fill("Ireland / Cork").Value, "Ireland / Cork");
  EXPECT_EQ(held()["office"], "Cork");
  // A name that only opens the next column is no answer. The options are those below it, each with
  // the way that leads there.
  EXPECT_THAT(fill("Ireland").Options, ElementsAre("Ireland / Cork", "Ireland / Dublin / Leinster"))
      << "he is asked for the town";
  // Nothing was chosen for him while his answer was incomplete.
  EXPECT_EQ(held()["office"], "");
  // Splitting at every stroke would give three steps, of which the last two don't exist as rows.
  EXPECT_EQ(fill("Ireland / Dublin / Leinster").Value, "Ireland / Dublin / Leinster");
  // The second "Mayo" has to be clicked in the second column. In the first it would merely draw
  // the same two columns again.
  EXPECT_EQ(fill("Mayo / Mayo").Value, "Mayo / Mayo");
  EXPECT_EQ(fill("At home / abroad").Value, "At home / abroad") << "one choice with a stroke in its name";
}

// The first list takes the state, and what it opens the town.
TEST_F(FillsLists, HisTownThroughTheListOfItsState) {
  // The town, the state and the country stand in one text, and this field wants two of them, one
  // after the other.
  run.Applicant.Profile.Basics.Location = "Guadalajara, Jalisco, México";
  run.Applicant.Profile.Answers = {{.Key = "home_country", .Text = "México"}};
  run.Applicant.Job.Location = "Guadalajara, Jalisco";
  // The states give way to their towns in the same place, so there is only one list at a time, and
  // no row of the first says that it opens another. The field is written when a town is clicked,
  // not with the state.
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
  // The page shows the town alone; the report has the state as well, so that one can see which way
  // was taken.
  EXPECT_EQ(fieldOf(outcome.Fields, "Estado y municipio").Value, "Jalisco / Guadalajara");
}

// Its arrows unfold it, and a click on anything else chooses. Some say of each row that it isn't unfolded.
TEST_F(FillsLists, WhatATreeKeepsFolded) {
  // Fills a new page with the given answer, compares page and report, and hands back the field for
  // further checks.
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Depots", .Text = std::string(answer)}};
    // A click on a row's arrow unfolds it, a click anywhere else on the row takes or returns it.
    // Leaves have an arrow as well, only invisible, and carry aria-expanded=false like a folded
    // branch. The tree is written anew after each click, so a row that was found before it is no
    // longer on the page.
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
    // Holds for both calls, also when nothing fits and both sides are blank. A script that fails
    // gives "?", which can't be taken for a blank choice.
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => [...taken].join(', ')").value_or("?"),
              fieldOf(outcome.Fields, "Depots").Value);
    return fieldOf(outcome.Fields, "Depots");
  };
  // The two towns lie in different branches, so both have to be unfolded, by their arrows: a click
  // on "North" itself would choose it.
  EXPECT_EQ(fill("Hull, Bath").Value, "Hull, Bath");
  // Nothing offered is called Cardiff. All rows are reported in their order, the branches too,
  // since here a branch can be chosen itself.
  EXPECT_THAT(fill("Cardiff").Options, ElementsAre("North", "Leeds", "Hull", "South", "Bath", "Exeter"));
}

// What stands there already belongs to others, a group's name takes no click, and the words of a row pass it on.
TEST_F(FillsLists, NothingButWhatTheListItselfOffers) {
  // "Blue" is offered twice on the page, once in a list that belongs to nobody and once in the one
  // that the box opens.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Team", .Text = "Blue"}};
  // The heading "Colours" has the role of an option, but no pointer and no handler. In the real
  // rows the words let the mouse through, so the event arrives at the row around them, and it is
  // the press that chooses, not the click.
  open(
      R"js(<style>#pop { position: absolute; background: #fff } #pop p { cursor: pointer } #pop p span { pointer-events: none }</style>
    <form><label>Email<input type=email></label><div role=listbox><p role=option>Green</p><p role=option>Blue</p></div>
    <div><span>Team *</span><div id=head role=combobox tabindex=0 aria-haspopup=listbox aria-expanded=false>Choose</div></div></form>
    <div id=pop hidden><div role=option>Colours</div><p role=option><span>Red</span></p><p role=option><span>Blue</span></p></div><script>
    head.onclick = () => { pop.hidden = !pop.hidden; head.ariaExpanded = String(!pop.hidden); };
    for (const row of pop.querySelectorAll('p')) row.onmousedown = () => { head.textContent = row.textContent; pop.hidden = true; };</script>)js");
  Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => head.textContent"), "Blue") << json::write(outcome.Fields);
  // Green is missing because it stood there before the box was opened, and Colours because it
  // can't be chosen.
  EXPECT_THAT(fieldOf(outcome.Fields, "Team").Options, ElementsAre("Red", "Blue"));
}

// A click would close again what the mouse has opened, and the column of the choice before may stand there still.
TEST_F(FillsLists, AListThatOpensFurtherOnesUnderTheMouse) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Depot", .Text = "Exeter"}};
  // Resting on a group opens its column after 30 milliseconds; a click on the group closes it.
  // During that short time the column of the group before is still shown: on the way from North to
  // South one could read Leeds and Hull as the towns of South.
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
  // The towns of both groups, each once and in order. The groups themselves are no answers, and
  // towns read from the wrong column would stand here twice.
  EXPECT_THAT(fieldOf(outcome.Fields, "Depot").Options, ElementsAre("Leeds", "Hull", "Bath", "Exeter"));
}

// Nobody knows whether a list takes what it doesn't offer before it was typed there.
TEST_F(FillsLists, WhatAListTakesThoughItDoesntOfferIt) {
  // The list knows the lathe, but nothing like a glue press.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Machines", .Text = "Lathe, Glue press"}};
  // Four lists that meet an unknown word differently: with a row that offers to create it, with a
  // row of just that word, with no row at all, where Enter takes it, and with a row that only says
  // that there are no results. The second text is what should be taken in the end.
  for (const auto& [offer, held] :
       {std::pair("Create “WORD”", "Lathe, Glue press"), std::pair("WORD", "Lathe, Glue press"),
        std::pair("", "Lathe, Glue press"), std::pair("No results", "Lathe")}) {
    // The row without results has a blank data-name, so a click on it does nothing. Enter takes
    // the word only where there is no offer. A submit would set the title to "sent", which the
    // check reads as well.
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
    // Three things in one string: what was taken, what is left in the field, and whether the form
    // was sent. In the last case the unknown word must be gone from the field again, or it would
    // follow right behind "Lathe".
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => [...taken].join(', ') + word.value + document.title"), held)
        << offer;
    // For the list without results the report owns up to the lathe alone and doesn't claim the
    // word that was refused.
    EXPECT_EQ(fieldOf(outcome.Fields, "Machines").Value, held) << json::write(outcome.Fields);
  }
}

// Nobody knows where in a list his answer stands before he has seen what the choices open.
TEST_F(FillsLists, AListWhoseSignsSayThatMoreLiesBehind) {
  // Rows that lead further end with a sign. Their members replace them, below a row that leads
  // back and has no data-name. Two groups have a member called "Other", and Radio has none, so it
  // is an answer itself.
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
  // The company of the job is set because the list names the website by it: "Company website" has
  // to be understood as "Acme website".
  const auto fill = [&](std::string_view answer) {
    run.Applicant.Job.Company = "Acme";
    run.Applicant.Profile.Answers = {{.Key = "referral_source", .Text = std::string(answer)}};
    open(page);
    const FieldResult field =
        fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "How did you hear about us?");
    // The page notes the member's name alone, while the report puts the group before a name that
    // isn't unique. That is why a value with "Other" in it is compared with the bare word.
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => chosen.textContent").value_or("?"),
              text::contains(field.Value, "Other") ? "Other" : field.Value);
    return field;
  };
  EXPECT_EQ(fill("Company website").Value, "Acme website");
  EXPECT_EQ(fill("Radio").Value, "Radio");
  // Without the group nobody could tell which of the two was meant, and the way has to go through
  // the right one.
  EXPECT_EQ(fill("Internet / Other").Value, "Internet / Other");
  // To list these, all groups were opened and left again. Only the name that occurs twice carries
  // its group; Internet and In person are missing since they merely lead to others.
  EXPECT_THAT(fill("A poster").Options, ElementsAre("Career fair", "In person / Other", "Search engine", "Acme website",
                                                    "Internet / Other", "Radio"));
}

// The second one asks for its options only once the first is answered, and a busy site takes its time.
TEST_F(FillsLists, ListsThatGetTheirOptionsLate) {
  // Each list waits 2.5 seconds for its options, and the second begins to wait when the first has
  // changed, so at least five seconds pass on the system clock.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Harbour", .Text = "Cork"},
                                   {.Key = "q_2", .Question = "Pier", .Text = "North"}};
  // Pier stands first but depends on Harbour, which stands below it. Filled strictly from top to
  // bottom, Pier would have nothing to choose from.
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
  // The first name comes from the profile that the fixture brings along. It shows that the waiting
  // lists don't keep the other fields from being filled.
  const std::map<std::string, std::string> wanted = {{"pier", "North"}, {"harbour", "Cork"}, {"first", "Ana Maria"}};
  EXPECT_EQ(held(), wanted);
  EXPECT_TRUE(outcome.Unfilled.empty());
}

// What he can say depends on what a list offers, and it shows that only when it is open.
TEST_F(FillsLists, AllThatHeKnowsOfAListThatTakesSeveral) {
  // Two of the three are offered. Excel isn't in the list, and Rust is in the list but not in the
  // profile.
  run.Applicant.Profile.Skills = {"Go", "Kafka", "Excel"};
  // Whether a row is chosen can be seen only by the sign in front of it, which is part of its
  // text: slice(2) cuts off the sign and the blank. The rows are drawn anew by each click.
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
  // What he has but the list doesn't offer is left out, and doesn't make the answer fail.
  EXPECT_EQ(fieldOf(outcome.Fields, "Which of these have you worked with?").Value, "Go, Kafka");
}

// What a button unfolds may be nothing but boxes of the browser, in a panel without a role.
// With an answer nothing tells any more what they are.
TEST_F(FillsLists, ListsThatAreDrawnAnewWithTheirAnswer) {
  // Neither question has a stored answer. The country has to be taken from the place where he
  // lives, and the level from his languages.
  run.Applicant.Profile.Basics.Location = "Berlin, Germany";
  run.Applicant.Profile.Languages = {{.Name = "English", .Level = "B2"}};
  // Every click on a box or a row writes the whole form anew, so no element lives on until the
  // next field. The e-mail survives because the page remembers it. Once it says "B2", the level is
  // a plain box with neither a role nor a prompt, and only its earlier state tells what it was.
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
  // The keys of the map are sorted, hence country, level, mail.
  EXPECT_THAT(held(), ElementsAre(Pair("country", "Germany"), Pair("level", "B2"), Pair("mail", "ana@example.com")))
      << json::write(outcome.Fields);
  // The redrawn boxes are new elements. If they were taken for new questions, there would be more
  // than three fields.
  EXPECT_EQ(outcome.Fields.size(), 3u) << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// What the page has chosen there isn't searched away.
TEST_F(FillsLists, NoListThatHoldsAChoiceWhereNobodyKnowsABetterOne) {
  // The field comes with a choice in it and no star. The script has nothing that would bring
  // "Berth 2" back, so anything typed there for a search would stay in its place.
  open(
      R"js(<form><label>Email <input type=email></label><div><label for=berth>Berth number</label><input id=berth name=berth role=combobox
      aria-controls=all value="Berth 2"><ul id=all role=listbox hidden></ul></div></form><script>
      all.innerHTML = [1, 2, 3, 4, 5, 6, 7, 8].map(one => `<li role=option>Berth ${one}`).join('');
      berth.onclick = () => { all.hidden = false; };
      berth.onblur = () => { all.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["berth"], "Berth 2") << json::write(outcome.Fields);
}

TEST_F(FillsLists, BoxesInAPanelThatAButtonUnfolds) {
  // Two languages of three are his; the level doesn't matter to this question.
  run.Applicant.Profile.Languages = {{"English", "Native"}, {"Spanish", "Fluent"}};
  // The panel has no role, and the button says only that something pops up. In it are ordinary
  // checkboxes, hidden until the button is clicked, and the button then shows the words of those
  // that are ticked.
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
  // The page writes this from the boxes that are ticked, in their order, so French would stand
  // between the two if it had been ticked by mistake.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => all.textContent"), "English, Spanish")
      << json::write(outcome.Fields);
}

TEST_F(FillsLists, AListWhoseFieldShowsOnlyWhileItIsOpen) {
  // The level is stored as "B1", while the row is called "B1 – Intermediate": the beginning has to
  // be enough.
  run.Applicant.Profile.Languages = {{.Name = "German", .Level = "B1"}};
  // The search field has no width until the list is open, so at first it looks like something that
  // nobody can use. The click on a choice is stopped on its way up, as the box around it would
  // otherwise open the list again.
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
TEST_F(FillsLists, AYesOrNoInAListThatIsCalledOneOfSeveral) {
  // The same answer for two lists, of which one is blank and the other says "No" from the start.
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("Do you smoke?"), .Question = "Do you smoke?", .Text = "No"},
      {.Key = answers::OwnKey("Do you snore?"), .Question = "Do you snore?", .Text = "No"}};
  // A click on a row sets its value, or blanks it if it was set already. Whether it is set can be
  // seen by the class of the row and by the words in the box, not by any aria state.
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
  // For the second question the right thing is to click nothing. One click too many on "No" would
  // leave it blank.
  EXPECT_THAT(held(), ElementsAre(Pair("smoke", "No"), Pair("snore", "No"))) << json::write(outcome.Fields);
}

// The label around the select is all that is drawn for it: what it says is the answer, also while its list stays open.
TEST_F(FillsLists, AListThatIsDrawnAsALabel) {
  run.Applicant.Profile.Answers = {{.Key = "education_level", .Text = "Master"}};
  // The page copies a clicked row into the select, but doesn't notice when the select is changed
  // directly; the words in the box would stay blank. As the label belongs to the little checkbox,
  // a click on it also clicks that box, which the script leaves out. Nothing here folds the list
  // up again.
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
  // The select, the checkbox and the drawn box together are one field, and the name is the other.
  ASSERT_EQ(outcome.Fields.size(), 2u) << json::write(outcome.Fields);
  // The name comes from the label above, not from the one that is drawn as the list and holds all
  // its choices as text.
  EXPECT_EQ(outcome.Fields[0].Label, "Education level");
}

// The flag is a picture, and the code stands in the number's own field.
TEST_F(FillsLists, AListOfCountriesThatShowsAPictureAlone) {
  // The button looks the same before and after a choice: its picture and its aria-label stay as
  // they are. The only trace is the code that the page writes into the number field, such as "+55"
  // in place of "+1".
  open(
      R"js(<form><label for=phone>Phone</label><div><div id=country role=button tabindex=0 aria-haspopup=listbox aria-expanded=false aria-label="Select a country">
      <i style="display:inline-block;width:20px;height:14px;background:linear-gradient(red, blue)"></i></div><input id=phone type=tel name=phone value="+1"></div></form>
    <ul id=list role=listbox hidden><li role=option>United States +1<li role=option>Brazil +55</ul><script>
    country.onclick = () => { list.hidden = !list.hidden; };
    list.onclick = ({target}) => { phone.value = /\+\d+/.exec(target.textContent)[0]; list.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // Since the button can't confirm the choice, it must not be counted as failed for that reason.
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << json::write(field);
  // The page's "+1" is gone, and the code stands there once, followed by the number from the
  // fixture's profile.
  EXPECT_EQ(held()["phone"], "+5511987654321");
}

// The list of a page's own element is drawn around choices that stand elsewhere, and what was chosen has their role,
// too.
TEST_F(FillsLists, AListOfCountriesThatShowsAFlagAlone) {
  // The list is added when the button is clicked and removed by the next click. After a choice the
  // script calls that handler itself, so it is closed by then, and one more click would open it
  // again. The name is cut from the row at its blanks, and goes into the aria-label.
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
  // The button shows Brazil from the start, and no field, the number included, may end with an
  // error.
  for (const FieldResult& field : filler.Fields) EXPECT_EQ(field.Err, "") << json::write(field);
}

// The list is its own box: folded, it shows one of its options and hides the others. The prompt
// "Choose" is an option like the rest. A click opens it, and the next one folds it around the row
// that was clicked.
TEST_F(FillsLists, AListThatUnfoldsWhereItStands) {
  open(
      R"(<form><p id=q>Country *</p><div role=listbox id=list tabindex=0 aria-expanded=false aria-labelledby=q><div role=option>Choose</div>
    <div role=option hidden>Portugal</div><div role=option hidden>Brazil</div></div></form><script>
    list.onclick = event => {
      const opens = list.ariaExpanded === 'false';
      list.ariaExpanded = String(opens);
      for (const option of list.children) option.hidden = !opens && option !== event.target;
    };</script>)");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Country").Value, "Brazil");
  // innerText leaves out what is hidden, so a list that was left open would give all three rows
  // here.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => list.innerText.trim()"), "Brazil");
}

// Nothing listens to the mouse. The answer is known to the answerer alone, so the list must also
// be opened to learn what it offers.
TEST_F(FillsLists, AListThatOnlyKeysOpen) {
  answerer->Answers = {{"Preferred shift", "Late shift"}};
  // The first arrow or Enter merely unfolds the list, with the first row marked. From there one
  // step down leads from 0 to 1, which is "Late shift", and Enter takes it. A first key that was
  // counted as a step would end on "Early shift". The mark stops at either end and doesn't go
  // round.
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

TEST_F(FillsLists, AListWhoseFieldKeepsOnlyWhatWasTyped) {
  // The place is stored with the short name of the state, which the list spells out.
  run.Applicant.Profile.Basics.Location = "Denver, CO";
  // The row appears only while the field holds exactly "Denver", so the state must be left out of
  // the search. After the choice the field still says "Denver", and the page keeps the full name
  // elsewhere.
  open(
      R"(<form><label>City *<input role=combobox aria-haspopup=grid aria-controls=found id=city></label><div id=found></div></form><script>
    const choice = 'Denver, Colorado, United States';
    city.oninput = () => { found.innerHTML = city.value === 'Denver' ? `<div role=option>${choice}</div>` : ''; };
    found.onclick = () => { found.innerHTML = ''; document.title += choice; };</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The field doesn't show the chosen row, and yet this is no failure, because the list has closed
  // after the click.
  EXPECT_EQ(fieldOf(outcome.Fields, "City").Err, "");
  // The title grows with each choice, so an exact match also means that the row was clicked once.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "Denver, Colorado, United States");
}

// It stays there also where a search finds nothing.
TEST_F(FillsLists, NothingThatOnlyAsksForAChoice) {
  // The box claims to be open, and the one row of its list repeats the prompt.
  open(
      R"(<form><b id=q>Training</b><div role=combobox tabindex=0 aria-expanded=true aria-labelledby=q>Please choose</div>
    <ul role=listbox><li role=option>Please choose</ul></form>)");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  const auto controls = filler.Discover().value();
  // The list below belongs to the box and is no control of its own. The next line reads the first
  // element, so the number has to be right before it.
  ASSERT_EQ(controls.size(), 1U);
  // No search text and no time to wait: what stands there now is read, and the prompt must not be
  // handed out as an answer.
  EXPECT_THAT(answers::Labels(filler.WaitOptions(controls[0].ID, "", 0s)), testing::IsEmpty());
}

TEST_F(FillsLists, AListInASheetThatWantsASearchFirst) {
  // The button opens a sheet with a field and a blank list. Rows come from the second letter on:
  // "B" gives nothing, "Br" gives Brazil and Britain. Until something was typed, the list looks as
  // if it had nothing to offer. A choice removes the whole sheet.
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
  // The page has no form, so the body is the root.
  Filler filler(run, {.Root = "body", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => pick.textContent"), "Brazil") << json::write(filler.Fields);
}

TEST_F(FillsLists, AListThatHeldTheAnswerBeforeItWasSearched) {
  // The page writes the same place with a hyphen instead of a comma.
  run.Applicant.Profile.Basics.Location = "Denver, CO";
  // The field holds the right answer, but typing replaces it. When the field is then left with
  // "Denver" in it, the page blanks both the field and what it had kept. The row is marked as
  // selected all the while, so passing over it as done would lose the answer; only a click writes
  // the full name back.
  open(
      R"(<form><label>City *<input role=combobox aria-controls=found id=city value="Denver - CO"></label><div id=found></div></form><script>
    let kept = city.value;
    city.oninput = () => { found.innerHTML = city.value === 'Denver' ? `<div role=option aria-selected=${kept === 'Denver - CO'}>Denver - CO</div>` : ''; };
    found.onclick = () => { found.innerHTML = ''; city.value = kept = 'Denver - CO'; };
    city.onchange = () => { if (city.value !== 'Denver - CO') city.value = kept = ''; };</script>)");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "City").Value, "Denver - CO");
  // The page is asked after everything is over, when leaving the field could have blanked it.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => city.value"), "Denver - CO");
}

TEST_F(FillsLists, AChoiceForWhichThePageTicksAllOthers) {
  answerer->Answers = {{"When can you work?", "Any time"}};
  // The three boxes have different names, though they are one question. Ticking the first one
  // ticks the other two as well.
  open(R"(<form><section><p>When can you work? *</p><div><label><input type=checkbox name=any>Any time</label>
    <label><input type=checkbox name=days value=1>By day</label><label><input type=checkbox name=nights value=1>At night</label></div></section></form>
    <script>document.querySelector('[name=any]').onchange = event => {
      for (const box of document.querySelectorAll('input')) box.checked = event.target.checked;
    }</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The report names what was meant and not the two that the page has added.
  EXPECT_EQ(fieldOf(outcome.Fields, "When can you work?").Value, "Any time");
  // All three names are still held. Taking back the extra ticks would go against the page, which
  // has set them itself.
  EXPECT_EQ(held().size(), 3u);
}

TEST_F(FillsLists, AListThatKeepsWhatWasChosenInItsField) {
  run.Applicant.Profile.Skills = {"Go", "Kafka"};
  // The list is an element of the page's own: box, field and panel lie in its shadow root, while
  // the choices are its children outside and are only shown in the panel. Any key writes "Rust"
  // into the field, so typing leads astray, and the panel opens by the arrow alone. It closes
  // after each choice. The line with the file has the role of an option, too, but belongs to no
  // list.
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
  // Two choices mean that the panel was opened twice, and that the first one, shown with the role
  // of an option beside the field, wasn't taken for something still to be chosen.
  EXPECT_EQ(fieldOf(outcome.Fields, "Which of these have you worked with?").Value, "Go, Kafka");
  // The page adds a word and a blank per click, hence the blank at the end. A second click on the
  // same choice would add it again.
  EXPECT_EQ(*run.Tab.Call<std::string>(
                run.Life, "() => document.querySelector('a-list').shadowRoot.getElementById('chosen').textContent"),
            "Go Kafka ");
}

TEST_F(FillsLists, ChoicesDrawnWithinALabel) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Are you at least 16 years old?", .Text = "Yes"}};
  // The circle that has the role lies within a label, next to the words. The page finds it from
  // either, and marks one circle while it clears the other. There is no input of the browser in
  // it, so aria-checked is the only state to be read.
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
  // The script gives the id of the circle that is marked, and "a" is the one for "Yes". If the
  // call has no value, the blank in its place fails the comparison.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => document.querySelector('[aria-checked=true]')?.id").value_or(""),
            "a");
}

// What is chosen there isn't offered any more, and nothing names it.
TEST_F(FillsLists, SeveralOfAListThatOnlyCountsThem) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Meals", .Text = "Stew, Soup"}};
  // A chosen row vanishes from the list, and the box then says "1 chosen" or "2 chosen". Neither
  // place tells which ones they were. The list stays open and is drawn anew after each click.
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
  // Sorted, because the order of the clicks doesn't matter here.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => [...taken].sort().join()"), "Soup,Stew");
  // The choices can't be read back by their names, and still the field must not be handed to him
  // for review.
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

TEST_F(FillsLists, SeveralOfAListThatNeverSaysThatItTakesThem) {
  // Oslo is wanted but not offered, so two of three is the best that can be done.
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Preferred offices", .Text = "Lisbon, Berlin, Oslo"}};
  run.Applicant.Profile.Languages = {{"Deutsch", "Muttersprache"}, {"Englisch", "B2"}};
  // Each case has the question, the rows and what should be chosen. The first is answered from a
  // stored text, the second from the languages of the profile. In both, nothing but the plural in
  // the question speaks for several.
  const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
      {"Preferred offices", "'Berlin', 'Lisbon', 'Madrid'", "Lisbon, Berlin"},
      {"Sprachkenntnisse", "'Deutsch', 'Englisch', 'Polnisch'", "Deutsch, Englisch"}};
  for (const auto& [question, offered, chosen] : cases) {
    // The list doesn't say that it takes several, and it stays open after a choice. A box for a
    // single choice would look just the same.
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
    // The page lists them in the order of the clicks, which follows his answer: Lisbon comes
    // first, though Berlin stands above it in the list.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => all.textContent"), chosen);
    EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
  }
}

// Each choice becomes a word beside the field, which is blank again: only the question tells that there may be several.
TEST_F(FillsLists, AllThatHeKnowsOfAListThatOnlyItsQuestionCallsOneOfSeveral) {
  // "Excel" has to be found in a row that names two products at once.
  run.Applicant.Profile.Skills = {"Excel", "SAP", "SQL"};
  // Each choice closes the menu, blanks the field and drops its row from the next menu, so for the
  // next one the list must be opened anew. Leaving the field wipes whatever was typed. The field
  // never shows a choice; the words gather in the span before it.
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
  // The stroke in the first name belongs to it, and doesn't part two steps through lists.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chosen.join(', ')"), "Excel / Google Sheets, SAP, SQL")
      << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// One opens for nothing but its arrow, and takes what was chosen in its dialog only when that is confirmed.
TEST_F(FillsLists, AListThatOpensByItsArrowAndWantsAnOK) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Preferred offices", .Text = "Lisbon, Berlin"}};
  // The arrow writes the boxes of the dialog anew, all without a tick, so both towns have to be
  // ticked within one opening. Cancel and OK both close it, but only OK carries the ticked towns
  // into the field. Clicks in the field itself do nothing.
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
  // The towns come in the order of the dialog and not in that of his answer.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => one.value"), "Berlin, Lisbon") << json::write(outcome.Fields);
  EXPECT_FALSE(outcome.NeedsReview()) << json::write(outcome.Fields);
}

// Many a page closes all its lists some moments after a field was left.
TEST_F(FillsLists, AListThatThePageClosesAgainIsOpenedOnceMore) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Office", .Text = "Porto"}};
  // The first click starts a timer that folds the list up after 50 milliseconds, perhaps between
  // reading the rows and clicking one. The counter is at 0 from then on, so the second opening
  // lasts.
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

// The box counts its clicks and shows nothing. Unlike a list that was seen and then closed, it
// gives no reason for another try, and a click more could do something on a real page.
TEST_F(FillsLists, AListThatOffersNothingIsOpenedOnce) {
  open(
      R"js(<form><p id=l>Office *</p><div id=office role=combobox aria-labelledby=l aria-expanded=false tabindex=0>Choose</div></form><script>
      let opened = 0;
      office.onclick = () => ++opened;</script>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => opened"), 1);
}

// What it would offer depends on an answer that only a submit tells.
TEST_F(FillsLists, AListThatHasNothingToOfferYetAndCoversTheRest) {
  // One answer for each question that has one. The desk has none, and its select offers nothing
  // either.
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Text = "123.456.789-09"},
                                   {.Key = "q_1", .Question = "Team", .Text = "Design"},
                                   {.Key = "q_2", .Question = "Office", .Text = "Porto"}};
  // Both boxes open the same layer, which covers the whole window. For the team it stays blank,
  // and without the Escape key it would lie over the office for good. After a choice it goes by
  // itself, 150 milliseconds later. The button at the end stands for saving and marks the title.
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
  // His answer for the team is known, but there is no row to click. The kind of the error says
  // that this waits for a submit, and isn't a question for him.
  EXPECT_EQ(fieldOf(outcome.Fields, "Team").ErrKind, "typed_when_sent") << json::write(outcome.Fields);
  // The layer goes by a timer of the page, so this is asked again until it is true.
  EXPECT_TRUE(becomes([&] { return *run.Tab.Call<bool>(run.Life, "() => over.hidden"); }))
      << "a moment after the choice";
  // The blank at the end is followed by the title, which has to be blank as well: nobody has
  // pressed the button that saves.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => `${office.textContent} ${document.title}`"), "Porto ");
}

TEST_F(FillsLists, OneEntryAfterAnotherWhereTheFieldWantsThatKey) {
  // The answer is stored for both wordings that are used below. It is parted by a comma and by a
  // semicolon, and both have to count.
  for (const std::string question : {"Tools that you know", "Tools that you know (press Enter after each)"})
    run.Applicant.Profile.Answers.push_back({.Key = question, .Question = question, .Text = "Linux, Docker; Excel"});
  // The hint stands in the placeholder, then in the label. In the last one nothing is said: the
  // field is just 4 pixels wide, as in boxes where each word turns into a chip.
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
    // Each pair of brackets is one press of Enter. A text entered in one go would stand in a
    // single pair, and "sent" behind them would mean that the key had reached the form.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => chips.textContent + document.title"),
              "[Linux][Docker][Excel]")
        << json::write(outcome.Fields);
    EXPECT_FALSE(outcome.NeedsReview());
  }
}

// What is written goes into a field beside it that nobody sees, and takes its place.
TEST_F(FillsLists, EntriesInABoxWithSuggestions) {
  run.Applicant.Profile.Answers.push_back({.Key = "Tools", .Question = "Tools", .Text = "Linux, Excel"});
  // One writes in the editable span, and each word goes into the required input that lies far
  // outside of the window. Enter takes the word as it stands. For words that begin with "ex" there
  // are two suggestions, which a click takes. What was taken stands before the span, with a sign
  // to remove it.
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
  // The hidden field has each word once: a word that was both entered and clicked in the list
  // would be there twice.
  EXPECT_EQ(held()["tools"], "[Linux][Excel]") << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Tools").Value, "Linux, Excel");
  // Name and tools: the span is called "Tags" and the input "Tools", but they are one question.
  EXPECT_EQ(outcome.Fields.size(), 2) << json::write(outcome.Fields);
}

// Nothing but the key tells which of these takes one after the other.
TEST_F(FillsLists, EntriesWhereTheFirstIsTaken) {
  run.Applicant.Profile.Answers.push_back({.Key = "Tools", .Question = "Tools", .Text = "Linux, Excel"});
  // On the first page Enter moves the word out of the field, on the second it does nothing. They
  // look alike until the key was pressed.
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
    // Each word that was taken is followed by a stroke. On the second page the whole text must
    // stand in the field again, commas and all, after the first word was tried alone. The title
    // would add "sent" if the form had gone off.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => box.textContent + t.value + document.title"), held)
        << json::write(outcome.Fields);
    EXPECT_FALSE(outcome.NeedsReview());
  }
}

TEST_F(FillsLists, AListIsAnsweredByWhatItOffers) {
  // The place answers the question about the state only by what it isn't: Lisbon lies in none of
  // the states offered.
  run.Applicant.Profile.Basics.Location = "Lisbon, Portugal";
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Alemão"), .Question = "Alemão", .Text = "Nenhum"}};
  // One page for all the cases: QUESTION and OPTIONS are replaced below, and the rows are made by
  // splitting the latter at its commas. The rows are written when the list opens and taken out
  // when it closes.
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
  // In the second case the word for "none" is a real choice that was stored as his answer, not a
  // sign that he has none. In the third the first row is only a prompt and must be passed over.
  for (const auto& [question, options, answer] :
       {std::tuple("Which state do you live in?", "Ohio, Texas, I live outside the United States",
                   "I live outside the United States"),
        std::tuple("Alemão", "Nenhum, Básico, Fluente", "Nenhum"),
        std::tuple("Language *", "Select One, English, Spanish", "English")}) {
    // A new page for each case, so the button says "Choose" again.
    open(text::replaceAll(text::replaceAll(page, "QUESTION", question), "OPTIONS", options));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["state"], answer);
  }
}

TEST_F(FillsLists, AMaskThatListensToKeysAlone) {
  // The field shows what its key events have gathered. Text that is put in at once brings an input
  // event without keys, and the page then sets the field to the blank text that it has.
  open(R"js(<form><label>Email<input type=email></label><label>City<input id=city></label></form><script>
    let typed = '';
    city.onkeydown = event => { typed += event.key.length === 1 ? event.key : ''; };
    city.oninput = () => { city.value = typed; }</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  // The ã and the blank have to come as keys of one character, too. Had the text been typed twice,
  // it would stand here twice.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => city.value"), "São Paulo");
}

TEST_F(FillsLists, AListThatOnlyAClickBesideItCloses) {
  run.Applicant.Profile.Basics.Location = "São Paulo, Brazil";
  // The button shows the right country already, and a click on it opens the list anew instead of
  // closing it. The page doesn't listen to Escape. What closes the list is a click on anything but
  // the button.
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
  // The list must be gone in the end, even though nothing had to be chosen from it.
  EXPECT_FALSE(*run.Tab.Find(run.Life, "[role=listbox]"));
}

// It lies over the field that opens it and over the next one, and only a click above it closes it.
TEST_F(FillsLists, ASheetThatOffersNothingAndCoversTheRest) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Shift", .Text = "Late"}};
  // Team has no answer and opens a panel without rows. It leaves only the top 30 pixels of the
  // curtain free, and a click there is the one way to close it. Until then both choices of the
  // shift are covered.
  open(
      R"js(<form><label>Email <input></label><p id=team-l>Team</p><div id=team role=combobox aria-labelledby=team-l tabindex=0>Choose</div>
    <p>Shift *</p><label><input type=radio name=shift> Early</label><label><input type=radio name=shift id=late> Late</label></form>
    <div id=over hidden><div id=curtain style="position:fixed;inset:0"></div><div style="position:fixed;inset:30px 0 0;background:#fff"></div></div><script>
      team.onclick = () => { over.hidden = false; };
      curtain.onclick = () => { over.hidden = true; };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Shift").Value, "Late") << json::write(outcome.Fields);
  // Both in one: the sheet is closed, and the radio button below it is really checked.
  EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "() => over.hidden && late.checked"));
}

// The form's last button only says "Finish".
TEST_F(FillsLists, AChoiceBetweenSendingAndKeepingItForLater) {
  // The first two texts are choices, the third is what should be taken. The one that sends may
  // stand first or second and be in another language. In the last case neither speaks of sending,
  // so nothing is chosen.
  for (const auto& [first, other, chosen] :
       {std::tuple("Send my application", "Keep it for later", "Send my application"),
        std::tuple("Save as draft", "Submit application", "Submit application"),
        std::tuple("Sp\u00e4ter", "Bewerbung jetzt absenden", "Bewerbung jetzt absenden"),
        std::tuple("Start now", "Start later", "")}) {
    // The third choice also sends, but agrees to something more. It is on every page and must not
    // be taken.
    open(
        fmt::format("<form><label>Email <input></label><fieldset><legend>What now? *</legend><label><input type=radio "
                    "name=a>{}</label>"
                    "<label><input type=radio name=a>{}</label><label><input type=radio name=a>Send my application and "
                    "join the talent "
                    "pool</label></fieldset><button>Finish</button></form>",
                    first, other));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // The blank in the last case means that the question was left for him to decide.
    EXPECT_EQ(fieldOf(outcome.Fields, "What now?").Value, chosen) << first;
  }
}

// The page ticks it itself once all others are, and takes that back with the first that isn't.
TEST_F(FillsLists, ABoxThatTicksAllOthers) {
  // With two times "Yes" the page ticks the first box itself. With one "No" that box has to stay
  // blank, as ticking it would also tick the certificate that he doesn't have.
  for (const std::string_view second : {"Yes", "No"}) {
    run.Applicant.Profile.Answers = {
        {.Key = "q_1", .Question = "I have a boat licence", .Text = "Yes"},
        {.Key = "q_2", .Question = "I have a diving certificate", .Text = std::string(second)}};
    // The first box sets the other two, and each of them sets the first one to whether both are
    // ticked. Its state can therefore change after it was dealt with.
    open(R"js(<form><label>Email <input></label><div><label><input type=checkbox id=all> Select all</label></div>
      <div><label><input type=checkbox id=a> I have a boat licence</label></div><div><label><input type=checkbox id=b> I have a diving certificate</label></div></form><script>
      all.onchange = () => { a.checked = b.checked = all.checked; };
      a.onchange = b.onchange = () => { all.checked = a.checked && b.checked; };</script>)js");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => `${a.checked} ${b.checked}`"),
              second == "Yes" ? "true true" : "true false");
    // The box that ticks the others is no question to him: it needs no review, and a tick that the
    // page has set or taken back there is no error.
    for (const FieldResult& field : outcome.Fields)
      EXPECT_TRUE(field.Err.empty() && !field.NeedsReview) << json::write(field);
  }
}

TEST_F(FillsLists, WhatAListShowsInAFieldThatTakesNoWriting) {
  // In the first box the hidden select says "Level 1" while a person reads "Level 2" in the field.
  // In the second the field can be written in, so its text is a search and not a choice.
  open(
      "<div id=list><select hidden><option>Level 1</select><input readonly value='Level 2'></div>"
      "<div id=search><input value=Lev></div>");
  // Calls the page's own helper directly by the id of a box, without a form or a filler around it.
  static const std::string script = browser::PageScript("id => shownIn(document.getElementById(id), 'combobox')");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, script, "list"), "Level 2");
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, script, "search"), "") << "that is only searched for";
}

TEST_F(FillsLists, BoxesThatOnlyScreenReadersKnow) {
  // Stored under a general key, for the question about the processing of the data.
  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  // Both boxes have only a role and a state in aria. The first gets its words through
  // aria-labelledby, the second through a label that points to the button. Beside the switch lies
  // a real checkbox that is transparent and kept from screen readers, and which the script doesn't
  // look at.
  open(R"(<style>[role] { display: inline-block; width: 20px; height: 20px; border: 1px solid }</style><form>
    <div><span role=checkbox aria-checked=false aria-labelledby=l1 tabindex=0></span><label id=l1>I agree to the privacy policy *</label></div>
    <p><button type=button role=switch aria-checked=false id=s></button><input type=checkbox aria-hidden=true style="opacity:0">
      <label for=s>I agree to the processing of my data for this application *</label></p></form><script>
    for (const box of document.querySelectorAll('[role]'))
      box.onclick = () => box.setAttribute('aria-checked', box.getAttribute('aria-checked') !== 'true');
    window.held = () => Object.fromEntries([...document.querySelectorAll('[role]')].map(box =>
      [box.getAttribute('role'), box.getAttribute('aria-checked')]));</script>)");
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  // The page lists them by their roles, and both have to be on after a single click each; a second
  // click would turn them off.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"checkbox", "true"}, {"switch", "true"}}));
  // The transparent checkbox isn't counted as a third field.
  EXPECT_EQ(outcome.Fields.size(), 2u);
}

TEST_F(FillsLists, AFileThatWasChosenBeforeThePageListened) {
  // The page begins to listen after two seconds, so time has to pass here on the system clock.
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  // A file that is set in the first two seconds stays in the input, but its change event meets no
  // handler and the page shows nothing. The input itself is hidden and looks right to whoever only
  // asks whether it has a file.
  open(R"(<form><div><p>Résumé *</p><button type=button>Attach</button><input type=file name=cv hidden>
    <span id=shows></span></div></form><script>
    const input = document.querySelector('input');
    setTimeout(() => input.onchange = () => { shows.textContent = input.files[0].name; }, 2000);</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form"});
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  // The name gets there only by a change event that comes after the handler was set, so the filler
  // has to notice that the page doesn't show the file.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => shows.textContent").value(), "resume.pdf");
}

TEST_F(FillsLists, SeveralOfAListThatOnlyASubmitSees) {
  // The question is answered from the languages of the profile: two of the three rows.
  run.Applicant.Profile.Languages = {{.Name = "Português", .Level = "Nativo"}, {.Name = "Inglês", .Level = "B1"}};
  // The permit is made for a review that named the unseen steps, and the run stands at its second
  // step. The run holds a pointer to the permit, so it has to outlive the filling.
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.ErrKind = "unseen_steps", .ErrAbout = "1"}}});
  run.Permit = &permit;
  run.Step = 2;
  // The list stays open after a choice, and a click on a chosen row takes it back. It folds by its
  // button or by a click on the blank part of the form, since the script compares the target with
  // the form itself. The button shows what is chosen.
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
  // Sorted before the comparison, so either order of the clicks will do. A row clicked twice would
  // be missing here.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => [...chosen].sort().join()").value(), "Inglês,Português");
}

}  // namespace
}  // namespace quillon::forms
