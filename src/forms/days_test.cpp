// Days, times, numbers and scales.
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

// A case opens a page, fills it with FillForm or a Filler, and then compares what the page holds,
// what the outcome records, or both. Where a page keeps its state outside named inputs, it defines
// window.held, and held() reports that instead. The answers come from run.Applicant.Profile or
// from answerer, and have to be set before the form is filled.
struct FillsDays : FormTest {};

// Three answers serve four fields, because two of them are labelled "Salary expectation": one is a
// plain number field, which can't hold the currency sign, and the other is the pair of inputs that
// swap places on focus and blur.
TEST_F(FillsDays, FieldsThatWriteAmountsTheirOwnWay) {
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
  // The masked field drops everything but digits and puts a comma before the last two. Typing 8000
  // would therefore show R$ 80,00; it takes 800000, that is the amount with its cents, to show R$
  // 8.000,00. In the last field 650000 becomes 6500,00 in the same way. The number field gets the
  // bare 12000, while the swapped input keeps the answer as it was written.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{
                        {"masked", "R$ 8.000,00"}, {"bare", "12000"}, {"typed", "R$ 12.000"}, {"cents", "6500,00"}}));
  for (const FieldResult& field : outcome.Fields) EXPECT_EQ(field.Err, "") << field.Label;
}

// However a form divides a birthday, it is one answer.
TEST_F(FillsDays, ADateInSeveralFields) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-08-04"}};
  // run holds only the address of the permit, so the permit has to live until the last FillForm of
  // the test.
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  // Builds a select whose options count up or down: list("y", 2008, 1950) starts with 2008, as
  // many birthday lists do. `more` goes before the value but not before the text, so with "x" the
  // option that reads 4 sends x4, and a choice made by value instead of by text would miss it.
  const auto list = [](std::string_view name, int from, int to, std::string_view more = "") {
    std::string options = "<option value=''>-";
    for (int i = from; i != to + (to > from ? 1 : -1); i += to > from ? 1 : -1)
      options += fmt::format("<option value={}{}>{}", more, i, i);
    return fmt::format("<select name={}>{}</select>", name, options);
  };
  // The values are letters without any relation to a month's number, so that only the Portuguese
  // names can lead to the right one: August is "Ago" and sends h.
  const std::string months =
      "<select name=m><option value=''>Mês<option value=a>Jan<option value=b>Fev<option value=c>Mar<option value=d>Abr"
      "<option value=e>Mai<option value=f>Jun<option value=g>Jul<option value=h>Ago<option value=i>Set<option "
      "value=j>Out<option value=k>Nov<option value=l>Dez</select>";
  // Three lists made of buttons and divs, each with a hidden input that takes the text of the
  // clicked option. An option can be clicked only after its button has opened the list, and the
  // button shows the choice afterwards. The months are just June to August, so the place of an
  // option in the list doesn't tell the number of its month.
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
  // `wanted` is what the inputs d, m and y hold, joined by blanks. A form without a day leaves the
  // first part empty, hence " h 1990", and its record stops at the month, as 1990-08. The others
  // use the full record that the struct gives by default.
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
  // The cases differ in what ties the parts together: a legend, the cell of a table before them, a
  // label without a field of its own, or a label for each part below a common legend. The last but
  // one also shows an example, 31 3 1980, that must not be taken for part of the question, yet the
  // expected day and month have two digits, 04 and 08.
  for (const auto& [html, wanted, record] : cases) {
    open("<form><label>Email<input name=email></label>" + html + "</form>");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // A copy, because looking up a name that the form doesn't have adds an empty entry to the map.
    // That is how a missing day becomes the empty first part of the text compared below.
    auto all = held();
    EXPECT_EQ(all["d"] + " " + all["m"] + " " + all["y"], wanted);
    // The email is one field and the birthday the other. Were its lists counted one by one, there
    // would be up to four.
    ASSERT_EQ(outcome.Fields.size(), 2u) << "one question";
    EXPECT_EQ(outcome.Fields[1].Label, "Date of birth");
    // Joining the value and the error makes one comparison check both: an error would spoil the
    // match even if the value were right.
    EXPECT_EQ(outcome.Fields[1].Value + outcome.Fields[1].Err, record);
  }
}

// Its time may stand behind it, in fields like those of the day. What he writes is read in their order.
TEST_F(FillsDays, ADateWithItsTimeInSeveralFields) {
  // Five lists: month by name, day, year from 2026 to 2028, hour from 00 to 23 and minute in
  // quarters. None asks for AM or PM, so 2:30 PM has to be turned into 14 and 30 before anything
  // is chosen.
  const std::string_view lists = R"js(<div id=row></div><script>
    const two = number => String(number).padStart(2, '0'), months = ['Jan','Feb','Mar','Apr','May','Jun','Jul','Aug','Sep','Oct','Nov','Dec'];
    const list = (from, count, step = 1) => Array.from({length: count}, (_, i) => two(from + i * step));
    row.innerHTML = [months, list(1, 31), list(2026, 3), list(0, 24), list(0, 4, 15)].map(all =>
      `<select><option value="">-</option>${all.map(one => `<option>${one}</option>`).join('')}</select>`).join(' ');
    window.shown = () => [...row.children].map(one => one.value).join(' ');</script>)js";
  // Six editable parts that take keys one at a time and prevent the browser's own typing. Coming
  // to a part clears what was typed, so a part has to be written in one go while it has the focus.
  // The hour goes only to 12, which leaves 2:30 PM as 02 and 30, and the last part turns to AM for
  // a first letter a and to PM for any other key.
  const std::string_view drawn = R"js(<div id=row></div><script>
    row.innerHTML = [['Month', 12, 'MM'], ['Day', 31, 'DD'], ['Year', 9999, 'YYYY'], ['hour, Best time', 12, 'hh'], ['minute, Best time', 59, 'mm'], ['AM/PM', 1, 'aa']]
      .map(([name, most, blank]) => `<span role=spinbutton contenteditable=true tabindex=0 aria-label="${name}" aria-valuemax=${most} aria-valuetext=Empty>${blank}</span>`).join(' ');
    let typed = '';
    for (const part of row.children) {
      part.onfocus = () => { typed = ''; };
      part.onkeydown = event => {
        event.preventDefault();
        typed += event.key;
        part.textContent = part.ariaLabel === 'AM/PM' ? (/^a/i.test(typed) ? 'AM' : 'PM') : typed;
        part.ariaValueText = part.textContent;
      };
    }
    window.shown = () => row.textContent;</script>)js";
  // Both layouts put the month before the day, so 02/09/2027 means 9 February and not 2 September.
  // The texts on the page differ, with 14 30 in one and 02 30 PM in the other, but the record has
  // to be the same for both.
  for (const auto& [fields, wanted] :
       {std::pair(lists, "Feb 09 2027 14 30"), std::pair(drawn, "02 09 2027 02 30 PM")}) {
    // Set anew for each layout, because the second half of the loop takes the time out of the
    // answer.
    run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "When may we ring you?", .Text = "02/09/2027 2:30 PM"}};
    const std::string page = fmt::format(
        "<form><label>Email<input name=email></label><fieldset><legend>When may we ring you? "
        "*</legend>{}</fieldset></form>",
        fields);
    open(page);
    EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "When may we ring you?").Value,
              "2027-02-09 14:30");
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => shown()").value_or(""), wanted);
    // Of a day alone nobody knows the time.
    run.Applicant.Profile.Answers[0].Text = "2027-02-09";
    // Opened again, so that the day and time chosen before don't stand in the fields when the
    // answer has no time.
    open(page);
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    ASSERT_EQ(outcome.Unfilled.size(), 1u);
    // One entry for the whole question: a day without its time doesn't count as an answer here,
    // and the kind of the error says that it is the time that is wanting.
    EXPECT_EQ(outcome.Unfilled[0].ErrKind, adapters::FieldKind("no_time"));
  }
}

// Calendars that take no typing are led like a person leads them: by lists, by arrows, or by their heading.
TEST_F(FillsDays, ADayInACalendar) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  // The first three kinds differ in how one gets to another month. The other two start in the
  // right month, August 1995, but a click on a day only marks it there: the field is written when
  // the button below is clicked, which bears the kind as its text, once in English and once in
  // Dutch.
  for (const std::string_view kind : {"lists", "arrows", "heading", "Select", "Kiezen"}) {
    // The calendar is drawn anew after most clicks, so a button found before a step is gone after
    // it. The lists begin at December 2026 with the years 2016 to 2036, and 1995 comes into reach
    // only by way of earlier years, such as 2016, 2006 and 1996. The arrows begin at December
    // 1997, 28 months too late. Behind the heading lie pages of twelve years: from 2020 to 2031,
    // three steps back lead to 1984 to 1995.
    open(fmt::format(
        R"js(<form><label>Email<input name=email></label><label>Date of birth *<input id=born name=born readonly></label>
      </form><div id=pop hidden style="position:absolute;background:#fff"></div><script>
      const kind = '{}', takes = /^[A-Z]/.test(kind), months = ['Jan','Feb','Mar','Apr','May','Jun','Jul','Aug','Sep','Oct','Nov','Dec'];
      let year = kind === 'arrows' ? 1997 : takes ? 1995 : 2026, month = takes ? 7 : 11, view = 'days', picked;
      const arrow = (step, sign) => `<button type=button data-step=${{step}}>${{sign}}</button>`;
      const list = (name, all, now) => `<select id=${{name}}>${{all.map((one, i) => `<option value=${{one}} ${{one === now ? 'selected' : ''}}>${{one}}`).join('')}}</select>`;
      function draw() {{
        const head = kind === 'lists' ? list('m', months, months[month]) + list('y', Array.from({{length: 21}}, (_, i) => year - 10 + i), year)
          : `<b style="cursor:pointer" data-zoom>${{view === 'days' ? months[month] + ' ' : ''}}${{view === 'years' ? '' : year}}</b>`;
        const before = new Date(year, month, 1).getDay(), all = new Date(year, month + 1, 0).getDate();
        const days = Array.from({{length: 42}}, (_, i) => new Date(year, month, i - before + 1));
        const cells = view === 'years' ? Array.from({{length: 12}}, (_, i) => [year - 6 + i, 'y']) : view === 'months' ? months.map(one => [one, 'm'])
          : days.map(one => [one.getDate(), one.getMonth() === month ? 'd' : 'other']);
        pop.innerHTML = `<div>${{arrow(-1, '‹')}}${{head}}${{arrow(1, '›')}}</div><div>${{cells.map(([text, what]) => `<button type=button data-pick=${{what}}>${{text}}</button>`).join('')}}</div>${{takes ? `<button type=button>${{kind}}</button>` : ''}}`;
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
        else if (takes) {{ if (pick) picked = text; else [born.value, pop.hidden] = [[picked, month + 1, year].join('/'), true]; }}
        else if (pick === 'd') {{ born.value = [text, month + 1, year].join('/'); pop.hidden = true; }}
        if (pick !== 'd') draw();
      }};</script>)js",
        kind));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // The page writes day, month and year without zeros. A 14 can't be a month, so this text reads
    // only one way, and the record below must name the same day in its own notation. A day of a
    // neighbouring month, which the 42 cells show as well, would leave the field empty in the
    // first three kinds.
    EXPECT_EQ(held()["born"], "14/8/1995") << kind;
    EXPECT_EQ(fieldOf(outcome.Fields, "Date of birth").Value, "1995-08-14") << kind;
  }
}

// A calendar asks for the time by a list, columns, fields or arrows, and may leave out the months that are past.
TEST_F(FillsDays, ADayWithATimeInACalendar) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "When may we call you?", .Text = "12 March 2027, 17:30"}};
  // The four kinds ask for 17:30 in different ways: one list with whole times, a column of hours
  // beside one of quarters, two inputs that hold 09 and 00, or a pair of buttons for each part.
  // From 09:00 those buttons need eight steps for the hour and thirty for the minute, and each
  // step draws all of them anew.
  for (const std::string_view kind : {"times", "columns", "fields", "arrows"}) {
    // The list of months begins with February, so March is its second entry and has to be found by
    // name and not by its number. A click on a day or a time only notes it. The field stays empty
    // until OK puts day, month and time together, which makes the order matter: everything else
    // has to be chosen before OK.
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
    // The field is readonly and gets its text from the calendar alone. The default time of 9:00
    // would show here if the day were chosen and OK clicked without setting the clock.
    EXPECT_EQ(held()["call"], "12 March 2027 17:30") << kind;
    EXPECT_EQ(fieldOf(outcome.Fields, "When may we call you?").Value, "2027-03-12 17:30") << kind;
  }
}

// A calendar that always stands in the form is a question itself, unless it stands below a field that asks for the day.
TEST_F(FillsDays, ADayInACalendarThatAlwaysStands) {
  // The first calendar has no field, so its chosen day can be read only from the page. The second
  // one writes into the readonly input above it and has to count as part of that input's question.
  answerer->Answers = {{"Which day suits you?", "10 May 2027"}, {"Day of your visit", "12 May 2027"}};
  // Both begin at March 2027, two steps before May, and a click draws the whole calendar anew. The
  // classes mislead on purpose of the test: days that can be chosen are called "inactive" until
  // one is chosen, and "is-selected" marks the choice. Once a day is chosen, the buttons also
  // contain an empty element, which must not disturb reading their numbers.
  open(
      R"js(<style>.days button { width: 13%; padding: 0 } .cal { width: 220px }</style><form><label>Email<input name=email></label>
      <div><p>Which day suits you?</p><div class=cal></div></div>
      <div><label for=visit>Day of your visit</label><input id=visit readonly><div class=cal></div></div></form><script>
      const months = ['March 2027', 'April 2027', 'May 2027'];
      for (const [at, cal] of document.querySelectorAll('.cal').entries()) {
        let month = 0, chosen = '';
        const draw = () => {
          cal.innerHTML = `<div><button type=button aria-label="Previous month">‹</button> <b aria-hidden=true>${months[month]}</b> <button type=button aria-label="Next month">›</button></div><div class=days>${
            Array.from({length: 30}, (_, i) => `<button type=button class="${chosen === `${i + 1} ${months[month]}` ? 'day is-selected' : 'day inactive'}">${i + 1}${chosen ? '<i class=wave></i>' : ''}</button>`).join('')}</div>`;
        };
        cal.onclick = ({target}) => {
          if (target.ariaLabel) month += target.ariaLabel === 'Next month' ? 1 : -1;
          else if (target.matches('.day')) chosen = `${target.textContent} ${months[month]}`;
          if (at && chosen) visit.value = chosen;
          draw();
        };
        draw();
      }
      window.chosen = () => [...document.querySelectorAll('.is-selected')].map(day => day.textContent).join(' ');</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The email, the calendar that stands alone, and the field with its calendar. A fourth field
  // would mean that the second calendar was asked for twice.
  EXPECT_EQ(outcome.Fields.size(), 3u) << json::write(outcome.Fields);
  EXPECT_EQ(fieldOf(outcome.Fields, "Which day suits you?").Value, "2027-05-10");
  EXPECT_EQ(fieldOf(outcome.Fields, "Day of your visit").Value, "2027-05-12");
  // Read from the marked days of both calendars, in the order of the page, so it also proves that
  // filling the second one didn't change the first.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => chosen()").value_or(""), "10 12");
}

// Nobody can type where the calendar lies over the field, and only that knows how the page writes a day.
TEST_F(FillsDays, ADayWhoseCalendarLiesOverTheWholePage) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Day of your visit", .Text = "12 March 2027"}};
  // The calendar is fixed over the window and opens on a click, after which the input can't be
  // reached with the mouse. It shows a single month and offers no way to another, so the heading,
  // March 2027, has to be recognized as the right one at once.
  open(
      R"js(<form><label>Email<input name=email></label><label>Day of your visit *<input id=visit name=visit class=datepicker></label></form>
      <div id=pop hidden style="position:fixed;inset:0;background:#fff"><p>March 2027</p><div id=days style="width:200px"></div></div><script>
      days.innerHTML = Array.from({length: 31}, (_, i) => `<button type=button style="width:13%;padding:0">${i + 1}</button>`).join('');
      visit.onclick = () => { pop.hidden = false; };
      days.onclick = ({target}) => { [visit.value, pop.hidden] = [`March ${target.textContent}, 2027`, true]; };</script>)js");
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Day of your visit").Value, "2027-03-12");
  // The page puts the month's name first, while the answer and the record use other notations.
  // Filling has to read this text back as a date to know that the right day was taken.
  EXPECT_EQ(held()["visit"], "March 12, 2027");
}

// It lies over the next question, and what was typed counts only then.
TEST_F(FillsDays, ADayWhoseCalendarStaysOpenUntilOneClicksBesideIt) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  // The visible input has no name; what a submit would send is the hidden one. It stays empty
  // until a click lands neither on the input nor in the calendar, so typing the right text isn't
  // enough. The cells show the days 1 to 31 without naming a month, and therefore can't tell which
  // month they mean.
  open(
      R"js(<form><label>Email<input name=email></label><label>Date of birth *<input id=born placeholder="dd/mm/yyyy"></label>
      <input type=hidden name=day id=day><label>Town<input name=town></label></form><div id=pop hidden style="position:absolute;width:200px;background:#fff"></div><script>
      pop.innerHTML = Array.from({length: 31}, (_, i) => `<span style="display:inline-block;width:12%">${i + 1}</span>`).join('');
      born.onfocus = () => { pop.hidden = false; };
      document.onclick = ({target}) => {
        if (pop.hidden || target === born || pop.contains(target)) return;
        [pop.hidden, day.value] = [true, born.value];
      };</script>)js");
  // The record keeps the text in the shape that the placeholder asks for, dd/mm/yyyy, instead of
  // the year-first notation of the answer.
  EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Date of birth").Value, "14/08/1995");
  EXPECT_EQ(held()["day"], "14/08/1995");
}

// Nobody can write in it then, and its calendar names the months to which it leads, both behind its heading.
TEST_F(FillsDays, ADayWhoseFieldClosesItselfToWhoeverComes) {
  // The answer is stored under a key made from the question itself, because no common key of the
  // profile covers such a question.
  run.Applicant.Profile.Answers = {
      {.Key = answers::OwnKey("First day at sea"), .Question = "First day at sea", .Text = "2027-05-11"}};
  // Focus makes the input readonly and opens the calendar at March 2027, so two steps are needed
  // to reach May. The buttons for the months hold only an empty icon, and their titles name the
  // month to which they lead, not a direction: at March they say February and April, at April they
  // say March and May. Preventing mousedown in the calendar keeps the focus in the input, so the
  // calendar's clicks don't end the readonly state.
  open(
      R"js(<form><label>Email<input type=email></label><div style="position: relative"><label for=day>First day at sea *</label><input id=day
      placeholder="Datum wählen"><input type=hidden name=day id=kept><div id=pop style="position: absolute; top: 30px; background: #fff" hidden></div></div></form><script>
    let shown = new Date(2027, 2, 1);
    const name = by => new Date(2027, shown.getMonth() + by, 1).toLocaleDateString('en', {month: 'long'});
    const draw = () => {
      const days = Array.from({length: new Date(2027, shown.getMonth() + 1, 0).getDate()}, (_, i) => i + 1);
      pop.innerHTML = `<div><button type=button>${name(0)} 2027</button> <button type=button title=${name(-1)}><i></i></button> <button type=button
        title=${name(1)}><i></i></button></div><table><tr>${days.map(day => `<td><button type=button>${day}</button>${day % 7 ? '' : '<tr>'}`).join('')}</table>`;
    };
    day.onfocus = () => { day.readOnly = true; pop.hidden = false; draw(); };
    day.onblur = () => { day.readOnly = false; };
    pop.onmousedown = event => event.preventDefault();
    pop.onclick = event => {
      const button = event.target.closest('button'), number = Number(button?.textContent);
      if (number) {
        kept.value = `2027-${shown.getMonth() + 1}-${number}`;
        day.value = `${number} ${name(0)} 2027`;
        pop.hidden = true;
      } else if (button?.title) {
        shown = new Date(2027, shown.getMonth() + (button.title === name(1) ? 1 : -1), 1);
        draw();
      }
    };</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "First day at sea").Value, "2027-05-11") << json::write(outcome.Fields);
  // This is the hidden input, which the page writes without zeros. The visible one has an id but
  // no name and reads 11 May 2027, so the record above is compared with neither text literally.
  EXPECT_EQ(held()["day"], "2027-5-11");
}

// What asks for a choice tells only once it is open that it wants a day.
TEST_F(FillsDays, ADayBehindAButton) {
  // The notice period may hold a day instead of a length of time; then it answers the question
  // about the start directly.
  run.Applicant.Profile.Preferences.NoticePeriod = "2027-03-09";
  // The texts ask for a choice in several languages, or show a shape of a date. The last case is a
  // div, so neither a button's tag nor its role can be relied on to find what opens the calendar.
  for (const auto& [tag, words] : {std::pair("button", "Bitte wählen"), std::pair("button", "Seleccionar"),
                                   std::pair("button", "Pick a day"), std::pair("div", "DD Mon YYYY")}) {
    // The places are numbered because the tag is needed twice, to open and to close the element. A
    // click on it toggles the calendar, so a second click meant to open it would close it again.
    // January 2027 is shown first and March lies two steps on; the button for that has a label but
    // no text.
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
    // There is no input at all: the chosen day replaces the text of the button. Its 9/3/2027 is
    // day first, and the record has to say 9 March, not 3 September.
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => start.textContent"), "9/3/2027") << words;
    EXPECT_EQ(fieldOf(outcome.Fields, "When could you start?").Value, "2027-03-09") << json::write(outcome.Fields);
    // The fields of the first pass become the reviewed ones of the second, which fills a fresh
    // copy of the page. It has to find the same control again and enter the same day from what was
    // recorded.
    const Permit permit = PermitOffice::Issue({.Reviewed = outcome.Fields});
    run.Permit = &permit;
    open(page);
    EXPECT_EQ(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "When could you start?").Value,
              "2027-03-09");
    // The permit ends with this turn of the loop. Without the reset, run would point to a dead
    // object, and the next text would begin with a permit instead of a first pass.
    run.Permit = nullptr;
  }
}

// A page that empties a field, or marks it, hasn't taken the answer: it may take it in another writing.
TEST_F(FillsDays, ADayWhereAKeyPicksAnotherOne) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-09"}};
  // Only the first Enter replaces the text, with a day that was marked in the calendar. So whoever
  // types the date and presses Enter has to look at the field again, see 30/12/2026 and write once
  // more; the second time nothing is overwritten.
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
  // The label is Portuguese, so the day comes first: 9 May, written 09/05/1974. The input has no
  // name and is read by its id.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => born.value"), "09/05/1974") << json::write(filler.Fields);
}

// It reads only one way, which nobody there uses, and leaves out the zeros.
TEST_F(FillsDays, ADayThatThePageWritesWithoutItsZeros) {
  // The place would suggest the day first. But this page would read 03/05/1974 as the fifth of
  // March and show no error, since both numbers can be months.
  run.Applicant.Job.Location = "Leeds, UK";
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-03"}};
  // The page reads month, day and year, and only with slashes: a first number above 12 or another
  // notation sets aria-invalid and keeps nothing. 05/03/1974 becomes 5/3/1974. A day such as 25,
  // typed in either place, would tell the order, because only one of the two ways is accepted.
  // `kept` is reported instead of the input's text, so a date that is shown but refused doesn't
  // pass.
  open(R"(<form><label for=d>Date of birth</label><div class=date-picker><input id=d name=d></div></form><script>
    let kept = '';
    const take = () => {
      const [, month, day, year] = /^(\d+)\/(\d+)\/(\d+)$/.exec(d.value) || [], reads = month < 13;
      if (reads) d.value = [Number(month), Number(day), year].join('/');
      kept = reads ? d.value : '';
      d.ariaInvalid = String(d.value !== '' && !reads);
    };
    d.onblur = take;
    d.onkeydown = event => { if (event.key === 'Enter') event.preventDefault(), take(); };
    window.held = () => ({d: kept});</script>)");
  Filler filler(run, {.Root = "form"});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(held()["d"], "5/3/1974") << json::write(filler.Fields);
  // Puts the page's own writing into the field once more, without its zeros, and has the filler
  // check it. 5/3/1974 must count as the date entered, not as a change that somebody else made.
  ASSERT_TRUE(run.Tab.Call(run.Life, "() => { d.value = '5/3/1974' }"));
  ASSERT_TRUE(filler.LookAgain());
  EXPECT_EQ(filler.Fields.at(0).Err, "");
}

// It reads "1990-05-14" as some other day.
TEST_F(FillsDays, ADayWhoseMonthThePageNames) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-05-14"}};
  // The page splits the text at its signs and takes the parts as day, month and year. 1990-05-14
  // becomes 90 May 14, and 05/14/1990 becomes 05 Apr 1990, because there is no 14th month and
  // April is the fallback. Only with the day first does it give 14 May 1990. That text survives a
  // second pass on blur, since a month's name is accepted as it stands.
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

// Start can mean two things under the same heading. Alone below "The job", it asks when he could
// begin, and the start of his present job, 2021-04, must not be entered. Beside a field for the
// employer it belongs to the entry of his work history, and the very same value is right.
TEST_F(FillsDays, ADayBelowTheJobIsThatOnWhichHeCouldBegin) {
  run.Applicant.Profile.Experience = {{.Company = "Globex", .Title = "Engineer", .Start = "2021-04", .Current = true}};
  open("<form><h2>The job</h2><label>When could you start? <input required></label></form>");
  EXPECT_EQ(FillForm(run, {.Root = "form", .ByLooks = true}).Fields[0].Value, "");
  open("<form><h2>The job</h2><label>Employer <input></label><label>Start <input></label></form>");
  EXPECT_EQ(FillForm(run, {.Root = "form", .ByLooks = true}).Fields[1].Value, "2021-04");
}

// The slider stands at 3 and moves by one for a key: right adds, any other key takes away. Four
// steps lead to 7. The page doesn't stop at aria-valuemax, so the number has to be read as one
// goes, and pressing on regardless would run past it.
TEST_F(FillsDays, ASliderWithKeys) {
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
TEST_F(FillsDays, ADayOnWheels) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1995-08-14"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Intent = "date_of_birth"}}});
  run.Permit = &permit;
  // The middle of a wheel is the choice. An entry is 20 px high and 100 px show, so beside the
  // chosen one only two on either side can be clicked. From 2000 the way to 1995 leads over 1998
  // and 1996, from January to August over the third, fifth and seventh month, and from the first
  // to the 14th it takes seven clicks. Nothing is written until Confirm, which stands behind
  // Cancel.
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
  // The wheels stand in the order year, month, day, and the page turns that round when it writes
  // the field. The start of 2000, 01 and 01 would show here if Confirm were clicked too early.
  EXPECT_EQ(held()["born"], "14/08/1995") << json::write(outcome.Fields);
}

// What a place is called one hears only there, and nothing is where nobody has chosen.
TEST_F(FillsDays, ASliderWhosePlacesHaveNames) {
  // The first answer is the name of the fourth place, the second one of none. "good" at the third
  // place is part of "very good", so stopping at the first name that resembles the answer would be
  // one too early.
  for (const auto& [answer, place] : {std::pair("very good", "4"), std::pair("a black belt", "0")}) {
    answerer->Answers = {{"Your SAP", answer}};
    // At the start there is no aria-valuetext, and a name appears only after a key has moved the
    // slider there. So the places have to be tried in turn. The page holds the number between 0
    // and 5; when no name fits, the slider has to go back to 0, where it stood before.
    open(R"(<form><div>Your SAP</div><div id=s role=slider tabindex=0 aria-valuenow=0 aria-valuemax=5
      style="width:90px;height:9px"></div></form><script>
      s.onkeydown = ({key}) => {
        const now = Math.min(5, Math.max(0, Number(s.ariaValueNow) + (key === 'ArrowRight' ? 1 : -1)));
        [s.ariaValueNow, s.ariaValueText] = [now, ['', 'none', 'basics', 'good', 'very good', 'key user'][now]];
      };
      window.held = () => ({sap: s.ariaValueNow});</script>)");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["sap"], place);
    // place is a pointer to characters, and comparing it with a std::string compares the text
    // instead of the addresses. For the answer that fits no place, the record stays empty.
    EXPECT_EQ(fieldOf(outcome.Fields, "Your SAP").Value, place == std::string("4") ? answer : "");
  }
}

TEST_F(FillsDays, ASliderThatHasNoSuchNumber) {
  answerer->Answers = {{"Years of Rust", "7 years"}};
  // Steps of five reach 0, 5 and 10, so 7 can't be set although it lies within the range that the
  // slider names. The outcome has to report this as a choice that doesn't exist, and not record
  // the nearest number as his answer.
  open(R"(<form><div>Years of Rust</div><div id=s role=slider tabindex=0 aria-valuenow=0 aria-valuemax=10
    style="width:90px;height:9px"></div></form><script>
    s.onkeydown = ({key}) => s.setAttribute('aria-valuenow', Number(s.getAttribute('aria-valuenow')) + (key === 'ArrowRight' ? 5 : -5));</script>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "Years of Rust").ErrKind, adapters::FieldKind("no_option"));
  EXPECT_EQ(outcome.Unfilled.size(), 1u);
}

// Some listen to the mouse alone, tell their number in words beside them, or ask for both ends of a span.
TEST_F(FillsDays, SlidersThatOneDrags) {
  answerer->Answers = {{"Desired pay", "$54,000 to $60,000"}, {"Miles you would drive", "35 miles"}};
  // A handle follows the mouse only between mousedown and mouseup, and keys do nothing. Both bars
  // are 200 px wide. For pay, a pixel is worth 200 dollars and a step is 500, so 54,000 lies at 70
  // px and 60,000 at 100 px. 35 miles lie at 70 px too. That second handle has no role and no
  // number of its own; only the paragraph below the bar tells where it stands.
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
  // Both ends of the pay are checked, since one answer has to move two handles, the lower one from
  // 40000 and the upper one from 80000. The miles are compared as the words that the page shows.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"pay", "54000 60000"}, {"miles", "35 miles"}}))
      << json::write(outcome.Fields);
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
}

// A browser sends nothing while a number stands between the steps of its field.
TEST_F(FillsDays, PayInTheStepsThatAFieldTakes) {
  // 68000 a year over 2080 hours, 52 weeks of 40, is a little more than 32.69 an hour. What he
  // gets must not fall below what he named, so the amounts go up to the next step and not to the
  // nearest.
  run.Applicant.Profile.Preferences = {.SalaryMin = 68000, .SalaryCurrency = "USD"};
  run.Applicant.Job.Location = "Columbus, OH, United States";
  // The slider counts from 40000 in steps of 5000, so 68000 lies between two places. A number
  // field without a step takes only whole numbers, but the last one stands in a form with
  // novalidate, where the browser doesn't hold back cents.
  open(R"(<form><label>Desired hourly pay (USD)<input type=number name=half step=0.5></label>
    <label>Expected annual salary (USD)<input type=range name=slider min=40000 max=90000 step=5000></label></form>
    <form novalidate><label>Desired hourly rate (USD)<input type=number name=cents></label></form>)");
  // No root is named, because the fields stand in two forms and both have to be filled.
  const Outcome outcome = FillForm(run, {.ByLooks = true});
  // 32.69 and a fraction becomes 33 in halves and 32.70 in cents, although 32.50 and 32.69 would
  // be nearer. 68000 becomes 70000.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"half", "33"}, {"slider", "70000"}, {"cents", "32.70"}}))
      << json::write(outcome.Fields);
}

// His profile names the least that he wants, and nowhere its end.
TEST_F(FillsDays, ASpanOfPayThatHeHasNotNamed) {
  run.Applicant.Profile.Preferences = {.SalaryMin = 50000, .SalaryCurrency = "USD"};
  // Two handles, at 40000 and at 90000, make the question one for a span. With 50000 only its
  // lower end would be known.
  open(
      R"js(<form><label>Email *<input type=email></label><div><p>Expected salary</p><div style="position: relative; width: 200px; height: 8px">
    <span role=slider tabindex=0 aria-valuenow=40000 style="position: absolute; left: 0px; width: 20px; height: 20px"></span>
    <span role=slider tabindex=0 aria-valuenow=90000 style="position: absolute; left: 180px; width: 20px; height: 20px"></span></div></div></form>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // One unfilled question, not one for each handle, and named by the paragraph above them. Leaving
  // the upper handle at 90000 would state an end that he never gave.
  ASSERT_EQ(outcome.Unfilled.size(), 1u) << json::write(outcome.Fields);
  EXPECT_EQ(outcome.Unfilled[0].Label, "Expected salary");
}

// A bar that says nothing of itself, or only what it is; marks along it; amounts that it counts in thousands; a handle
// that only its style draws, with its number over it.
TEST_F(FillsDays, SlidersHoweverAPageDrawsThem) {
  answerer->Answers = {{"Guests at your biggest event", "300"},
                       {"How well do you know SAP?", "4"},
                       {"Hours a week", "20"},
                       {"Days of travel", "3"}};
  // The pay comes from the profile, the other four answers from the answerer.
  run.Applicant.Profile.Preferences.SalaryMin = 88000;
  // The first slider runs from 50 to 90, and the text beside it adds ",000": 88000 means 88 there,
  // 28 steps from 60. The small numbers along its bar and the element inside its handle are no
  // handles of their own. The guests take their keys on the element around the bar, and go by 50;
  // the hours go by 5 and have a wide line beside the handle. The days' handle measures 0 by 0,
  // and only its ::before has a size.
  open(
      R"js(<style>.bar {position: relative; width: 300px; height: 9px; margin: 20px; background: #ccc} .bar > * {position: absolute; top: -5px; width: 18px; height: 18px; padding: 0}
      .bar > .line {top: 2px; width: 300px; height: 4px} .bar > .dot {left: var(--at); width: 0; height: 0}
      .dot::before {content: ''; position: absolute; width: 14px; height: 14px; margin-left: -7px; border-radius: 50%; background: blue}</style>
    <form><label>Email<input type=email></label>
    <section><h3 id=pay>Your salary range</h3><p>$<span>60</span>,000 a year</p><div class=bar><i style="left: 0px">50</i><i style="left: 150px">70</i><i style="left: 300px">90</i>
      <b role=slider tabindex=0 aria-labelledby=pay aria-valuemin=50 aria-valuemax=90 aria-valuenow=60 style="left: 75px"><u style="position: absolute; left: 0px; width: 9px; height: 9px"></u></b></div></section>
    <div><p>Guests at your biggest event</p><div tabindex=0 id=guests><div class=bar><b style="left: 0px"></b></div></div><p>0 guests</p></div>
    <div><p>How well do you know SAP?</p><span role=slider aria-label=rating tabindex=0 aria-valuemin=0 aria-valuemax=5 aria-valuenow=0
      style="display: inline-block; width: 120px; height: 24px">☆☆☆☆☆</span></div>
    <div><p>Hours a week</p><div class=bar id=hours><span class=line></span><button type=button style="left: 0px"></button></div><p>0 hours</p></div>
    <div><p>Days of travel</p><div class=bar id=days><em style="left: -9px; top: -24px">0</em><span class=dot tabindex=0 style="--at: 0%"></span></div></div></form><script>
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
    slide(days.querySelector('.dot'), 1, value => (days.firstElementChild.textContent = value));
    window.held = () => Object.fromEntries([['pay', 'section span'], ['guests', '#guests + p'], ['hours', '#hours + p'], ['days', '#days em']].map(([name, at]) => [name, document.querySelector(at).textContent])
      .concat([['sap', document.querySelector('[aria-label=rating]').ariaValueNow]]));</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The numbers of guests, hours and days stand in the text of the page and can be followed only
  // by reading it after a key: six steps lead to 300 guests, four to 20 hours and three to 3 days.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{
                        {"pay", "88"}, {"guests", "300 guests"}, {"hours", "20 hours"}, {"days", "3"}, {"sap", "4"}}))
      << json::write(outcome.Fields);
  // The email and five sliders. Marks, lines and inner elements that were taken for handles would
  // raise this count.
  EXPECT_EQ(outcome.Fields.size(), 6u);
}

// Nobody has said what a page shows by itself.
TEST_F(FillsDays, NoNumberThatNobodyHasSaid) {
  // The address of the vacancy ends in the number that the page has put into one of its fields
  // below.
  run.Applicant.Job.URL = "https://employer.test/jobs/4711";
  open(
      R"(<form><label>Email <input type=email></label><label>Years in a laboratory <input type=number name=lab value=0></label>
    <div><label for=herd>Cows that you have milked</label><div><button type=button><i class=icon-minus></i></button><input id=herd name=herd value=10><button type=button><i class=icon-plus></i></button></div></div>
    <label>Time in a dairy <input name=dairy value="0 years"></label><label>Vacancy <input type=number name=vacancy value=4711></label></form>)");
  // Collects the labels of what is left open, in the order of the page. A 0, the 10 between two
  // buttons and "0 years" were there from the start, so they count as unanswered although the
  // fields aren't empty.
  std::vector<std::string> asked;
  for (const FieldResult& field : FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled)
    asked.push_back(field.Label);
  EXPECT_THAT(asked, ElementsAre("Years in a laboratory", "Cows that you have milked", "Time in a dairy"));
  // This number was there from the start as well, but it agrees with the job's address, so it
  // stays and isn't among the questions left open.
  EXPECT_EQ(held()["vacancy"], "4711");
  open(
      R"(<form><label>Email <input type=email></label><label>Children (optional) <input type=number name=children value=0></label></form>)");
  // An optional number doesn't have to be answered, so nothing is left open. But the page's 0
  // would still be sent as if he had said that he has no children, which is why the field is
  // emptied.
  EXPECT_THAT(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled, IsEmpty());
  EXPECT_EQ(held()["children"], "");
}

// Six questions whose fields want the time, or the day, in their own notation. The answers are
// written in several ways, with and without AM or PM.
TEST_F(FillsDays, ATimeOfTheDay) {
  answerer->Answers = {{"When can you be there?", "5:15 PM"},      {"Best time to call", "9 am"},
                       {"How late can you stay?", "10:30"},        {"When may we ring?", "5:30 PM"},
                       {"Which week suits you?", "10 March 2027"}, {"Interview", "9 March 2027"}};
  // The first question has a button that switches between AM and PM, so 5:15 PM needs 05, 15 and
  // one click. `late` empties itself unless the text has two digits for the hour and its AM or PM.
  // `ring` takes a time only on Enter and only in the form 17:30; on blur it falls back to what it
  // took, so 5:30 PM would vanish.
  open(
      R"js(<form><label>Email<input type=email></label><div><p>When can you be there?</p><div><input name=h placeholder=HH maxlength=2 value=08> : <input
      name=m placeholder=MM maxlength=2 value=00><button type=button id=half>AM</button></div></div>
    <label>Best time to call <input type=time name=call></label><label>How late can you stay? <input name=late placeholder="hh:mm aa"></label>
    <div class=ant-picker><label>When may we ring? <input name=ring placeholder="Select time"></label></div>
    <label>Which week suits you? <input type=week name=week></label><label>Interview * <input type=datetime-local name=talk></label></form><script>
    half.onclick = () => (half.textContent = half.textContent === 'AM' ? 'PM' : 'AM');
    const {late, ring} = document.forms[0];
    let taken = '';
    ring.onkeydown = ({key}) => { if (key === 'Enter') taken = /^\d\d:\d\d$/.test(ring.value) ? ring.value : ''; };
    ring.onblur = () => { ring.value = taken; };
    late.onchange = () => { if (!/^\d\d:\d\d [AP]M$/.test(late.value)) late.value = ''; };
    window.held = () => ({...Object.fromEntries(new FormData(document.forms[0])), half: half.textContent});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // 10 March 2027 lies in the week from the 8th to the 14th, the tenth of that year, since its
  // first week begins on 4 January. The interview's field wants a day with a time, the answer has
  // only the day, and so it stays empty even though the question is marked as required.
  EXPECT_THAT(held(), testing::IsSupersetOf(std::map<std::string, std::string>{{"h", "05"},
                                                                               {"m", "15"},
                                                                               {"half", "PM"},
                                                                               {"call", "09:00"},
                                                                               {"late", "10:30 AM"},
                                                                               {"ring", "17:30"},
                                                                               {"week", "2027-W10"},
                                                                               {"talk", ""}}))
      << json::write(outcome.Fields);
}

// It offers full hours, and reads whatever else one writes there.
TEST_F(FillsDays, ATimeBetweenThoseOfAList) {
  answerer->Answers = {{"Best time to call", "5:30 PM"}};
  // What is typed filters the list by its beginning: 17 leaves only 17:00, and 17:30 leaves
  // nothing. On blur the field keeps a text of the form 17:30 and drops any other, so 5:30 PM has
  // to be rewritten first. Taking the offered 17:00 would give a time that he didn't name.
  open(
      R"js(<form><label>Email <input></label><label for=call>Best time to call *</label><div><input id=call role=combobox aria-autocomplete=list aria-controls=hours
      aria-expanded=false></div><div id=hours role=listbox></div></form><script>
    const draw = () => { hours.innerHTML = [15, 16, 17, 18].map(hour => `${hour}:00`).filter(time => time.startsWith(call.value)).map(time => `<div role=option>${time}</div>`).join(''); };
    call.onfocus = call.onclick = call.oninput = draw;
    call.onblur = () => { hours.innerHTML = ''; if (!/^\d\d:\d\d$/.test(call.value)) call.value = ''; };
    hours.onmousedown = event => { event.preventDefault(); call.value = event.target.textContent; call.blur(); };
    window.held = () => ({call: call.value});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["call"], "17:30") << json::write(outcome.Fields);
}

TEST_F(FillsDays, ANumberThatOnlyItsButtonsChange) {
  answerer->Answers = {{"Years in a warehouse", "3 years"}};
  // The input is readonly, so 3 can only be reached by three clicks on the button with the plus.
  // The page sets no limits, and one click too many would stay.
  open(
      R"js(<form><label>Email<input type=email></label><div><span id=q>Years in a warehouse *</span><div><button type=button aria-label=Decrease>−</button>
      <input name=years value=0 readonly aria-labelledby=q><button type=button aria-label=Increase>+</button></div></div></form><script>
      const [less, more] = document.querySelectorAll('button'), {years} = document.forms[0];
      less.onclick = () => --years.value;
      more.onclick = () => ++years.value;</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["years"], "3") << json::write(outcome.Fields);
  // The email and the number. The two buttons belong to the number and are no questions.
  EXPECT_EQ(outcome.Fields.size(), 2u);
}

// Letters of a font of signs, of which the page may give some itself.
TEST_F(FillsDays, StarsThatAStyleDraws) {
  answerer->Answers = {{"How good is your French?", "4"}};
  // The elements are empty, and the signs come from ::before, so neither text nor picture shows
  // that these are stars. The first one is lit from the start. A click lights the star and those
  // before it, so the fourth has to be clicked once; no single star stands for the number by
  // itself.
  open(
      R"js(<style>#row i {display: inline-block; width: 24px; height: 24px; cursor: pointer} #row i::before {content: '\2606'} #row .on::before {content: '\2605'}</style>
    <form><label>Email<input type=email></label><div><label>How good is your French?</label><div id=row><i class=on></i><i></i><i></i><i></i><i></i></div></div></form><script>
    const stars = [...row.children];
    for (const star of stars) star.onclick = () => stars.forEach((one, i) => one.classList.toggle('on', i <= stars.indexOf(star)));
    window.held = () => ({stars: String(row.querySelectorAll('.on').length)});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["stars"], "4") << json::write(outcome.Fields);
}

// They light up under the mouse, and this page keeps none. Who gives no star gives the worst mark.
TEST_F(FillsDays, StarsThatOnlyShine) {
  // The stars answer to the mouse entering and to its leaving the row, and have no handler for a
  // click. They look chosen only as long as the mouse is on them.
  open(
      R"js(<style>#row span {display: inline-block; width: 24px; height: 24px; cursor: pointer} .full {color: gold}</style>
    <form><label>Email *<input type=email></label><div><p>How good is your SQL?</p><div id=row></div></div></form><script>
    row.innerHTML = '<span>★</span>'.repeat(5);
    const stars = [...row.children], shine = last => stars.forEach((one, i) => one.classList.toggle('full', i <= last));
    stars.forEach((star, i) => star.onmouseenter = () => shine(i));
    row.onmouseleave = () => shine(-1);</script>)js");
  // Without an answer the question has to be reported, although only the email is marked as
  // required: a row without stars would count as a judgement.
  EXPECT_EQ(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.size(), 1u);
  answerer->Answers = {{"How good is your SQL?", "4"}};
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The same page is filled again, now with an answer. Once the mouse has left the row no star is
  // lit, so the record must not claim the 4.
  EXPECT_EQ(fieldOf(outcome.Fields, "How good is your SQL?").Value, "") << json::write(outcome.Fields);
}

TEST_F(FillsDays, AsManyStarsAsHeGives) {
  answerer->Answers = {{"How good is your SQL?", "4"}};
  // A star is a drawing inside a span, and only the span has the handler; a click on the drawing
  // reaches it by bubbling up. The class `full` colours the span, and the drawing takes over that
  // colour, so the state can be seen on the outer element and not in the path.
  open(
      R"js(<style>#row span {display: inline-block; width: 24px; height: 24px; cursor: pointer} .full {color: gold}</style>
    <form><label>Email<input type=email></label><div><p>How good is your SQL? *</p><div id=row></div></div></form><script>
    row.innerHTML = '<span><svg width=20 height=20><path d="M1 1h9v9z" fill=currentColor></path></svg></span>'.repeat(5);
    const stars = [...row.children];
    for (const star of stars) star.onclick = () => stars.forEach((one, i) => one.classList.toggle('full', i <= stars.indexOf(star)));
    window.held = () => ({stars: String(row.querySelectorAll('.full').length)});</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["stars"], "4");
  // Unlike where the stars only shine, they stay lit after the click, so here the record may name
  // the number.
  EXPECT_EQ(fieldOf(outcome.Fields, "How good is your SQL?").Value, "4");
}

// Where a field names no form of a date; his record reads one way only.
TEST_F(FillsDays, ADayAsPeopleWriteItThere) {
  // Both 05 and 09 can be a month, so a wrong order would turn the ninth of May into the fifth of
  // September without anyone noticing.
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1974-05-09"}};
  const std::string_view born = "Date of birth";
  // Place, question, language of the page, and the text expected. A Dutch question in the
  // Netherlands gets the Dutch notation, an English one there gets the year first. In the United
  // States the country decides, even on a page marked as German. Without a place the page's
  // language does: German gives 09.05.1974, and English, which is written in both orders, gives
  // the year first.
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
    // Whatever stands in the field, the record has the year first, so the second pass doesn't have
    // to guess how the first one wrote the day.
    EXPECT_EQ(reviewed.Fields.at(0).Value, "1974-05-09");
    const Permit permit = PermitOffice::Issue({.Reviewed = reviewed.Fields});
    run.Permit = &permit;
    open(page);
    EXPECT_EQ(FillForm(run, {.Root = "form"}).Fields.at(0).Err, "");
    // The second pass has only the reviewed record and a fresh page, and must come to the same
    // notation again.
    EXPECT_EQ(held()["born"], shown) << place << tongue;
    // The permit is gone after this turn, and the next place has to begin with a first pass again.
    run.Permit = nullptr;
  }
}

TEST_F(FillsDays, ADayWhereOnlyDigitsCount) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-05-14"}};
  // The page handles the keys itself and puts digits into the blanks one after another. The eight
  // digits 14051990 give 14.05.1990. A typed dot counts as a zero: with both dots the digits begin
  // 14005019, which shows as 14.00.5019. The page restores its own text after other input, so
  // setting the value directly doesn't help. A click empties it, which allows a second attempt
  // with digits alone.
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

TEST_F(FillsDays, ADateWhoseCalendarWouldOpenUnderTheMouse) {
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  // The page remembers what lay under the mouse when it last moved. If that isn't the field, the
  // text is replaced by a day in 1999 as soon as something is entered.
  open(
      R"js(<form><label>When can you start? * <input id=day placeholder=YYYY-MM-DD></label><p>Choose a day</p></form><script>
    let under;
    document.onmousemove = event => { under = event.target; };
    day.oninput = () => { if (under !== day) day.value = '1999-01-01'; };</script>)js");
  // Puts the mouse on the paragraph first. Filling has to bring it to the field before typing;
  // focus alone wouldn't do.
  ASSERT_TRUE(run.Tab.CallElement(run.Life, "() => document.querySelector('p')").value()->Hover(run.Life));
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The start depends on the clock, so the page is compared with the record instead of a fixed
  // day. The replaced text would differ from it.
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => day.value").value_or(""), outcome.Fields[0].Value);
}

TEST_F(FillsDays, ADateAsTheWordsBetweenItsLabelAndTheFieldWantIt) {
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  // The same function and clock as for filling, so the expected day doesn't depend on when the
  // test runs. It comes as year, month and day with zeros, which is why the pieces can be cut out
  // by their places below.
  const std::string day = answers::DayAfterNotice("30 days", run.Clock->now());
  open(R"(<form><div><label for=day>When can you start?</label><span class=more>dd-mm-yyyy</span><input id=day
    name=start></div><div><label>First name <input name=first></label></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // The day's characters start at 8, the month's at 5 and the year's at 0: 2027-03-09 becomes
  // 09-03-2027, the shape that the span between label and field shows.
  EXPECT_EQ(held()["start"], fmt::format("{}-{}-{}", day.substr(8, 2), day.substr(5, 2), day.substr(0, 4)));

  // It may be called so and nothing else.
  open("<form><label>Possible start date <input name=start></label><label>First name <input name=f></label></form>");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // This page shows no shape, so the day keeps the notation with the year first.
  EXPECT_EQ(held()["start"], day);

  // "4 weeks to the end of a month" is none.
  run.Applicant.Profile.Preferences.NoticePeriod = "4 Wochen zum Monatsende";
  open("<form><label>Verfügbar ab <input name=start></label><label>Vorname <input name=f></label></form>");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["start"], answers::DayAfterNotice("4 Wochen zum Monatsende", run.Clock->now()));
}

TEST_F(FillsDays, ADayWhereTheSiteRefusesATimeFromNow) {
  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  // The page judges the text on change and shows its message for anything but a date, such as "2
  // weeks". It accepts one or two digits, twice, before a year of four, or a text that begins with
  // a year and a hyphen.
  open(R"js(<form><label>When can you start? *<input name=start></label><p id=no style="color:red"></p></form><script>
    const start = document.forms[0].start;
    start.onchange = () => { no.textContent = /^\d\d?\D\d\d?\D\d{4}$|^\d{4}-/.test(start.value) ? '' : 'Please enter a valid date'; };
    </script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_TRUE(outcome.Unfilled.empty()) << json::write(outcome.Fields);
  // Doesn't ask for a certain notation, only that the text in the field reads as a date. Together
  // with the check above it shows that no refusal was left standing.
  EXPECT_TRUE(answers::ReadDate(held()["start"], run.Clock->now())) << held()["start"];
}

TEST_F(FillsDays, ALineWithADateAtItsEnd) {
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Shoe size"), .Question = "Shoe size", .Text = "EU 42"}};
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Clerk", .Start = "2021-03", .End = "2022-04"}};
  run.Applicant.Profile.Preferences.NoticePeriod = "2 weeks";
  // Each paragraph holds several questions and ends with one shape in small print. In the first it
  // fits From and To, but not the employer and the title; in the second it belongs to the last
  // field alone.
  open(
      "<form><h2>Employment</h2><p>Employer* <input name=who> Job title* <input name=what> From* <input name=from> "
      "To* <input name=to> <small>(MM/YYYY)</small></p><h2>More</h2><p>Shoe size* <input name=size> Notice period* "
      "<input name=notice> Date of birth <input name=born> <small>(MM/DD/YYYY)</small></p></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // 2021-03 turns into 03/2021 as the small print asks, while the size and the notice period stay
  // texts. The profile has no birthday, so that field stays empty and mustn't get another date
  // from the line.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"who", "Initech"},
                                                        {"what", "Clerk"},
                                                        {"from", "03/2021"},
                                                        {"to", "04/2022"},
                                                        {"size", "EU 42"},
                                                        {"notice", "2 weeks"},
                                                        {"born", ""}}))
      << json::write(outcome.Fields);
}

// 58240 a year over 2080 hours is exactly 28 an hour, so no rounding blurs the result.
TEST_F(FillsDays, PayInALineWithADate) {
  run.Applicant.Profile.Preferences.SalaryMin = 58240;
  run.Applicant.Profile.Preferences.SalaryCurrency = "USD";
  run.Applicant.Profile.Preferences.NoticePeriod = "2027-03-09";
  run.Applicant.Job.Location = "Spokane, WA, United States";
  open(
      "<form><p>Pay desired (per hour)* $<input name=pay size=6> &nbsp; Date you can start* <input name=start size=10> "
      "<small>(MM/DD/YYYY)</small></p></form>");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  // The small print shapes only the start, which is 9 March with the month first. The pay beside
  // it is a bare number, as the dollar sign already stands before its field.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"pay", "28"}, {"start", "03/09/2027"}}))
      << json::write(outcome.Fields);
}

// A library marks the whole form by how its dates are filled in.
TEST_F(FillsDays, ATextInAFormWithDates) {
  run.Applicant.Profile.Answers = {{.Key = answers::OwnKey("Shoe size"), .Question = "Shoe size", .Text = "EU 42"}};
  // The class names a date but stands on the form, not on the input or its label. A class may tell
  // what a field wants only if it belongs to that field; here the size has to be entered as a
  // text.
  open(R"(<form class="ng-valid-date"><p><label>Shoe size * <input name=size></label></p></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["size"], "EU 42") << json::write(outcome.Fields);
}

TEST_F(FillsDays, ADateWhereThePeriodIsKnown) {
  // The period answers both questions: the date field needs the day to which it leads, and the
  // text field takes it as it is written.
  run.Applicant.Profile.Preferences.NoticePeriod = "30 days";
  answerer->Answers = {{"Earliest start", "2031-02-01"}};  // nobody asks it for what the profile tells
  const std::string form =
      "<form><label>Earliest start<input type=date name=start></label><label>Notice period<input name=notice></label>";
  open(form);
  const Outcome reviewed = FillForm(run, {});
  // Calculated with the clock of the test, so the expected day is the one that filling comes to.
  // 2031-02-01 in its place would show that the answerer was preferred.
  const std::map<std::string, std::string> wanted{{"start", answers::DayAfterNotice("30 days", hasty.now())},
                                                  {"notice", "30 days"}};
  EXPECT_EQ(held(), wanted);
  // Proves where the day comes from, and not only that it is right.
  EXPECT_EQ(reviewed.Fields[0].Source, "profile");
  const Permit permit = PermitOffice::Issue({.Reviewed = reviewed.Fields});
  run.Permit = &permit;
  open(form);
  (void)FillForm(run, {});
  EXPECT_EQ(held(), wanted);  // a submit sends what the dry run showed
}

TEST_F(FillsDays, NoPayThatTheCandidateDidNotName) {
  run.Applicant.Job.Location = "Recife, Brazil";
  run.Applicant.Profile.Preferences.SalaryMin = 114000;
  run.Applicant.Profile.Preferences.SalaryCurrency = "BRL";
  // His yearly amount again, offered as the pay for a day. It has the right currency and is a
  // number, so nothing but its size speaks against it.
  answerer->Answers = {{"Expected day rate", "114000 BRL"}};
  open(
      R"(<form><label>Qual é a sua pretensão salarial mensal?<input type=number name=month></label>
    <label>Expected day rate<input type=number name=day required></label></form>)");
  const Outcome outcome = FillForm(run, {});
  // 114000 over twelve months is 9500. No rate for a day is worked out from the yearly amount, and
  // the offered 114000 is turned down, so the field stays empty even though it is required.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"month", "9500"}, {"day", ""}}));
  // Only the day rate was asked for; the monthly pay follows from the profile.
  EXPECT_EQ(answerer->Asked.size(), 1u);
  EXPECT_TRUE(fieldOf(outcome.Fields, "Expected day rate").NeedsReview);
}

// A number may lose its signs or the code of its country to fit a field, but none of its other
// digits. One cut short would look like an answer and be wrong.
TEST_F(FillsDays, NumbersWholeOrNotAtAll) {
  run.Applicant.Job.Location = "Recife, Brazil";
  run.Applicant.Profile.Answers = {{.Key = "cpf", .Text = "123.456.789-09"}};
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "https://linkedin.com/in/ana-maria-souza"}};
  // The limits pick the form. With the country's code and no blanks the phone number has 14
  // characters and fits into 15; without the code it has 11 digits and fits the second field
  // exactly. The masked field keeps the first 11 digits: with the code in front, 55 would land in
  // the brackets as the area, and the last two digits would be lost. Eight characters hold none of
  // these forms.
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
  // The tax number shrinks from 14 characters to its 11 digits by dropping dots and hyphen. The
  // link is longer than 20 characters and has nothing that could be left out, so its field stays
  // empty like that of the short phone.
  const std::map<std::string, std::string> wanted = {{"phone", "+5511987654321"},   {"national", "11987654321"},
                                                     {"masked", "(11) 98765-4321"}, {"short", ""},
                                                     {"cpf", "12345678909"},        {"link", ""}};
  EXPECT_EQ(held(), wanted);
  // The message quotes the number as it would be written for a reader, with 17 characters, and
  // says why the field is empty.
  EXPECT_EQ(fieldOf(outcome.Fields, "Cell phone").Err, "\"+55 11 98765-4321\" is too long for this field");
  EXPECT_TRUE(fieldOf(outcome.Fields, "LinkedIn").NeedsReview);
}

}  // namespace
}  // namespace quillon::forms
