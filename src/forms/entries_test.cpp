#include "forms/test_forms.h"

// However a page lets him tell his jobs and schools, each stands there once.
namespace quillon::forms {
namespace {

struct Entries : FormTest {
  void SetUp() override {
    FormTest::SetUp();
    run.Applicant.Profile.Experience =
        std::vector<profile::Experience>{{.Company = "Globex", .Title = "Baker", .Start = "2019-05", .Current = true},
                                         {.Company = "Initech", .Title = "Cook", .Start = "2015-01", .End = "2019-04"}};
  }
  std::string list() { return run.Tab.Call<std::string>(run.Life, "() => told()").value(); }
};

TEST_F(Entries, InTheRowsOfATable) {
  open(R"js(<form><label>Email *<input type=email></label><fieldset><legend>Last jobs (Required)</legend><div>
      <div><div>Employer</div><div>Job title</div><div>From</div><div>To</div><div>&nbsp;</div></div><div id=rows></div></div></fieldset></form>
    <style>fieldset div div > * { display: inline-block; width: 20% }</style><script>
      const told = () => [...rows.children].map(row => [...row.querySelectorAll('input')].map(field => field.value).join(', ')).join('; ');
      const add = () => { rows.insertAdjacentHTML('beforeend', `<div>${['Employer', 'Job title', 'From', 'To'].map(name =>
        `<div><input aria-label="${name}, Row ${rows.children.length + 1}"></div>`).join('')}
        <button type=button aria-label="Add another row" onclick="add()">+</button> <button type=button aria-label="Remove row">–</button></div>`); };
      add();</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex, Baker, 2019-05, ; Initech, Cook, 2015-01, 2019-04") << json::write(filler.Fields);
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
  EXPECT_THAT(filler.Unfilled(), testing::IsEmpty());
  EXPECT_EQ(list(), "Globex, Baker, 05/01/2019, , ; Initech, Cook, 01/01/2015, 04/01/2019, ")
      << json::write(filler.Fields);
}

TEST_F(Entries, OnPagesOfTheirOwn) {
  open("entries.html");
  Filler filler(run, {.Root = "#application", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Globex, Baker; Initech, Cook") << json::write(filler.Fields);
}

TEST_F(Entries, ButNotThoseThatThePageHas) {
  open(
      R"js(<form><h2>Employment</h2><table><tr><th>Employer<th>Job title<th><tr><td>Globex<td>Baker<td><a href="?remove=1">Remove</a></table>
      <h3>Add another job</h3><label>Employer<input id=who></label><label>Job title<input></label></form><script>const told = () => who.value</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "Initech") << json::write(filler.Fields);
}

TEST_F(Entries, WhoseMonthsACalendarTakes) {
  open(R"js(<form><h2>Work experience</h2><label>Employer<input></label><label>Job title<input></label>
      <label>Start date<span class=date-picker><input id=start placeholder="Select month"></span></label></form><script>
      const told = () => start.value;
      const keep = () => { if (!/^\d\d\/\d{4}$/.test(start.value)) start.value = ''; };
      start.onblur = keep;
      start.onkeydown = event => { if (event.key === 'Enter') { event.preventDefault(); keep(); } };</script>)js");
  Filler filler(run, {.Root = "form", .ByLooks = true});
  ASSERT_TRUE(filler.FillStep());
  EXPECT_EQ(list(), "05/2019") << json::write(filler.Fields);
  EXPECT_THAT(filler.Fields.back().Value, "2019-05");
}

}  // namespace
}  // namespace quillon::forms
