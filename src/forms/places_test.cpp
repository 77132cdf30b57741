// Phones, towns, postal codes and addresses.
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

// Adds nothing to FormTest and only gives these tests a suite of their own.
struct FillsPlaces : FormTest {};

// The profile has the country in Dutch, the form in French. The page lists only names that begin
// with what was typed, so "Nederland" would find nothing, and the name has to be put into the
// form's language first.
TEST_F(FillsPlaces, HisCountryByItsNameOnTheForm) {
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

// "14 High Street" leaves two options, in Geelong and in Kew, and the town in the profile decides
// for the second. The third has the right town but the wrong house.
TEST_F(FillsPlaces, HisAddressAmongThoseOfItsStreet) {
  run.Applicant.Profile.Basics.Location = "Kew, Victoria, Australia";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Street address", .Text = "14 High Street"}};
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "Street address", .Intent = "personal_data"}}});
  // `run` keeps just a pointer, so the permit has to live until FillForm returns.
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
TEST_F(FillsPlaces, APostalCodeThatIsSearchedForAndBringsTheTown) {
  // Leaving the field restores `code`, which only a click on an option sets, so a code that was
  // merely typed is lost. Options appear from three characters on.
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
  // The click splits "45403, Dayton, OH" at the commas and writes both fields. held() is ordered
  // by name, so the city comes first.
  EXPECT_THAT(held(), ElementsAre(Pair("city", "Dayton"), Pair("zip", "45403"))) << json::write(outcome.Fields);
}

// Two of them may be his town.
TEST_F(FillsPlaces, ATownThatIsPickedFromWhatThePageFinds) {
  // The page uses real timers, 150 ms before its results and 200 ms after the focus is lost, so
  // the run needs a clock that moves with them.
  run.Clock = &Clock::system();
  // The page searches for what stands before the first comma, so "Leeds, United Kingdom" finds two
  // entries. Either is right, and the test checks just the beginning.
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
  // The page empties the field later if nothing was picked, so the report has to match what it
  // really kept.
  EXPECT_EQ(held()["town"], field.Value);
}

// It is blank once one was picked, which stands before it then.
TEST_F(FillsPlaces, ATownThatStandsBesideItsFieldOnceItIsPicked) {
  run.Clock = &Clock::system();
  // The named input is hidden and gets its value from a click alone. The visible one has no name
  // and is blanked by the pick, so the result has to be read from the text in `picked`.
  run.Applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  open(
      R"js(<form><label>Email<input type=email></label><label for=town>Which town do you live in? *</label><div style="border: 1px solid; position: relative; width: 400px"><div
      id=picked></div><input id=town aria-autocomplete=list autocomplete=off style="border: 0; width: 390px"><input type=hidden name=town id=kept><div id=box
      style="position: absolute; top: 30px; left: 0"></div></div></form><script>
    town.oninput = () => {
      const found = ['Leeds', 'Leeming'].filter(one => town.value && one.startsWith(town.value));
      box.innerHTML = found.map(one => `<div class=list-item tabindex=-1>${one}</div>`).join('');
    };
    box.onclick = event => { kept.value = picked.textContent = event.target.textContent; town.value = box.innerHTML = ''; };
    town.onblur = () => setTimeout(() => { town.value = ''; }, 200);</script>)js");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  const FieldResult& field = fieldOf(outcome.Fields, "Which town do you live in?");
  EXPECT_EQ(field.Value, "Leeds") << field.Err;
  // The blank input mustn't count as unfilled once the choice stands beside it.
  EXPECT_THAT(outcome.Unfilled, IsEmpty());
  EXPECT_EQ(held()["town"], "Leeds");
}

// It knows towns by their names alone, and keeps nothing else.
TEST_F(FillsPlaces, ATownThatIsLookedUpWithoutItsCountry) {
  run.Clock = &Clock::system();
  // "Leeds, United Kingdom" begins neither entry, so the country has to be left off. "Leeds" then
  // begins both, and "Leedstown" is another town.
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
  // The result is the entry's own text rather than the place in the profile, because the page
  // erases whatever wasn't picked.
  EXPECT_EQ(fieldOf(outcome.Fields, "Current location").Value, "Leeds, West Yorkshire, England");
  EXPECT_EQ(held()["town"], "Leeds, West Yorkshire, England");
}

// What it says until then is no choice.
TEST_F(FillsPlaces, APostalCodeThatIsLookedUpAsOneTypes) {
  // Fills a fresh copy of the form with this answer and returns the fields. An empty code shows
  // what is reported when there is nothing to type.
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
  // With nothing typed, the list holds just the line "Enter at least two characters", which
  // mustn't be reported as an option.
  EXPECT_THAT(fieldOf(fill(""), "ZIP Code").Options, IsEmpty());
  // The fields of one run become the reviewed ones of the permit, under which the same form is
  // then filled again.
  const Permit permit = PermitOffice::Issue({.Reviewed = fill("43202")});
  run.Permit = &permit;
  // The report may hold the code or the whole row "43202, Columbus, OH", while the input keeps the
  // part before the comma.
  EXPECT_THAT(fieldOf(fill("43202"), "ZIP Code").Value, testing::StartsWith("43202"));
  EXPECT_EQ(held()["zip"], "43202");
}

// The site and its folder already stand before the input. Of the link in the profile only the last
// part of the path is left to type, without the closing slash.
TEST_F(FillsPlaces, AnAddressWhoseBeginningStandsBesideItsField) {
  run.Applicant.Profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/nora-vale/"}};
  open(
      R"(<form><label>Email<input type=email></label><div><div>LinkedIn</div><div style="display: flex"><span>linkedin.com/in/</span>
    <input name=profile></div></div></form>)");
  const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(fieldOf(outcome.Fields, "LinkedIn").Value, "nora-vale") << json::write(outcome.Fields);
  EXPECT_EQ(held()["profile"], "nora-vale");
}

// The flag looks like a list beside the field, which would normally mean typing the number without
// its code. But the input already holds "+33", so in phoneWritings the code has to stay.
TEST_F(FillsPlaces, APhoneWhoseFlagFollowsWhatIsTyped) {
  run.Applicant.Profile.Basics.Phone = "+33 6 12 47 83 05";
  // The flag may name its country with the code or without it.
  for (const std::string_view flag : {"title='France: + 33'", "aria-label='France'"}) {
    open(fmt::format(
        R"js(<form><div><div>Téléphone *</div><div><input type=tel name=phone value="+33"><div style="position: absolute; left: 0">
      <div {} tabindex=0 role=button aria-haspopup=listbox style="width: 30px; height: 18px; background: blue"></div></div></div></div></form>)js",
        flag));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_THAT(outcome.Unfilled, IsEmpty()) << json::write(outcome.Fields);
    // Spaces don't matter here, but the code must be there exactly once.
    EXPECT_EQ(text::replaceAll(held()["phone"], " ", ""), "+33612478305");
  }
}

// "+49 1512..." with the dashes of "1-415-555-1234" would be somebody else's.
TEST_F(FillsPlaces, APhoneNotAsAnotherCountryDialsIt) {
  // Without its code the German number has 11 digits, just like the example, so a count alone
  // would give "1-512-345-6789". isFromAbroad prevents that. The American number fits with its
  // code included: 1 and ten digits.
  for (const auto& [own, typed] :
       {std::pair("+49 151 23456789", "+4915123456789"), std::pair("+1 614 555 0172", "1-614-555-0172")}) {
    run.Applicant.Profile.Basics.Phone = own;
    open("<form><label>Phone Number <input name=phone type=tel placeholder='1-415-555-1234...'></label></form>");
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["phone"], typed);
  }
}

// Each form shows or asks for other parts of the number. What is typed must complete it, with
// nothing missing and nothing twice.
TEST_F(FillsPlaces, APhoneBehindAnAreaCodeThatIsNamedWhileItIsBlank) {
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  open(R"(<form><label>Email <input name=email></label><div><label>Celular *</label><div><span>+54 9</span>
    <input name=cod_area placeholder="Cód. área"><input name=phone placeholder="Número sin 15"></div></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // "+54 9" is already there, which leaves 341 for the area code and 5552748 for the rest.
  EXPECT_EQ(held()["cod_area"] + " " + held()["phone"], "341 5552748");
  open(R"(<form><label>Email <input name=email></label><div><label for=cell>Celular *</label><div><span>+54</span>
    <input id=cell name=cell inputmode=numeric maxlength=11></div></div></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // Here just "+54" stands in front, so the 9 has to be typed as well. That makes 11 digits, as
  // many as the field takes.
  EXPECT_EQ(held()["cell"], "93415552748");
  run.Applicant.Profile.Basics.Phone = "+49 171 9200417";
  open(R"(<form><table><tr><td>E-Mail<td><input name=email><tr><td>Telefon <small>(Vorwahl / Rufnummer)</small>
    <td><input name=area> / <input name=phone></table></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // No country's code is shown, so the area code gets the zero that is dialled within Germany.
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "0171 9200417");
  open(R"(<form><label>E-Mail <input name=email></label><label>Vorwahl (ohne führende 0) <input name=area></label>
    <label>Rufnummer <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // The label forbids that zero.
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "171 9200417");
  run.Applicant.Profile.Basics.Phone = "+54 9 341 555-2748";
  open(R"(<form><label>Email <input name=email></label><label>Código de área (sin 0) <input name=area></label>
    <label>Número de celular (sin 15) <input name=phone></label></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // "sin 0" and "sin 15" rule out the prefixes for calls within the country, and the 9 from the
  // profile has no place here either.
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
  open(R"(<form><table><tr><td>Email<td><input name=email><tr><td>Celular *<td>0 <input name=area maxlength=4> - 15
    <input name=phone maxlength=8></table></form>)");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  // The row prints the 0 and the 15 itself, so neither may be typed again. The length doesn't
  // reveal that for the area code: "0341" would fit into its four places.
  EXPECT_EQ(held()["area"] + " " + held()["phone"], "341 5552748");
}

TEST_F(FillsPlaces, APhoneAsTheFormSaysThatItWantsIt) {
  run.Applicant.Profile.Basics.Location = "Berlin, Germany";
  run.Applicant.Profile.Basics.Phone = "+49 151 23456789";
  // The job is in his own country, so isLocal holds and phoneAsAsked puts the notations for use at
  // home before those with "00".
  run.Applicant.Job.Location = "Hamburg, Germany";
  // phoneAsAsked tries +49..., 0151..., 151..., 0049... and 49... in this order, and the first
  // that the text allows is expected. "11 digits" passes over the first two, which have 13 and 12.
  // Digits alone together with "com DDI" leave 0049... as the first.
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
    // The message appears after any value but the expected one. Without a hint +49... comes first,
    // so "With the country code" is met at once, while "11 digits" is shown only after that try
    // and has to lead to a second one.
    EXPECT_TRUE(FillForm(run, {.Root = "form", .ByLooks = true}).Unfilled.empty());
    EXPECT_EQ(held()["phone"], typed) << says;
  }
}

// The code decides between parts of a town: 3218 leads to GEELONG WEST, and 3219, which no option
// has, to no choice. For Denver the state must fit as well, and an option without a code is
// accepted by its name.
TEST_F(FillsPlaces, ATownWithItsPostalCode) {
  const std::string suburbs = "GEELONG, VIC 3220|GEELONG WEST, VIC 3218|GROVEDALE, VIC 3216";
  // `options` is split at "|". An empty `wanted` means that the list must stay at "Select", and an
  // empty `postcode` that he has told none.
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
    // This option has an empty value, which the page holds until a town is chosen.
    std::string list = "<option value=''>Select";
    for (const std::string_view option : text::split(options, "|")) list += fmt::format("<option>{}", option);
    open(fmt::format("<form><label>City *<select name=city>{}</select></label></form>", list));
    (void)FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(held()["city"], wanted) << home << " in " << options;
  }
}

TEST_F(FillsPlaces, ATownByThePostalCodeThatHeHasToldOnlyInASubmit) {
  run.Applicant.Profile.Basics.Location = "Denver, Colorado, United States";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "ZIP code", .Text = "80211"}};
  const std::string his = "80211, Denver, Denver, CO";
  const Permit permit = PermitOffice::Issue({.Reviewed = {{.Label = "City", .Value = his, .Intent = "city"}}});
  // Both elements need the same type for the list to be deduced, hence the cast of nullptr.
  for (const Permit* const given : {(const Permit*)nullptr, &permit}) {
    run.Permit = given;
    open("<form><label>City *<select name=city><option value=''>Select<option>80202, Denver, Denver, CO<option>" + his +
         "</select></label></form>");
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    // Without a permit the page keeps its empty option, though the result already names the town
    // that would be chosen. The permit, which lists this very value, lets it be set.
    EXPECT_EQ(held()["city"], given ? his : "");
    EXPECT_EQ(fieldOf(outcome.Fields, "City").Value, his);
  }
}

// The line for the address is hidden until the link or button is clicked. The handler toggles it,
// so a second click would hide it again.
TEST_F(FillsPlaces, AnAddressThatShowsItsFieldsOnceHeTypesIt) {
  for (const std::string_view way :
       {"<a href='#'>Enter address manually</a>", "<button type=button>I can't find my address</button>"}) {
    open(fmt::format(R"js(<form><label>Email <input type=email></label><fieldset><legend>Address</legend>
      <label>Find your address by postcode <input></label> <button type=button>Find</button> <p id=way>{}</p></fieldset>
      <p id=line hidden><label>Address line 1 * <input name=line></label></p></form><script>
        way.firstChild.onclick = () => {{ line.hidden = !line.hidden; return false; }};</script>)js",
                     way));
    // The asterisk makes the line required. What gets typed into it doesn't matter here, only that
    // it is found and reported so.
    EXPECT_TRUE(fieldOf(FillForm(run, {.Root = "form", .ByLooks = true}).Fields, "Address line 1").Required) << way;
  }
}

TEST_F(FillsPlaces, APhoneWhoseCountryIsSearchedFor) {
  run.Clock = &Clock::system();
  // The number is stored without "+", so its code has to be recognised from the digits alone.
  run.Applicant.Profile.Basics.Phone = "5511987654321";
  open("phone.html");
  const Outcome outcome = FillForm(run, {});
  // 55 goes into the choice of the country, and the 11 digits behind it into the field.
  EXPECT_EQ(held(), (std::map<std::string, std::string>{{"country", "BR"}, {"phone", "11987654321"}}));
  // The country and the number count as one field in the result, not as two.
  EXPECT_EQ(outcome.Fields.size(), 1u);
}

TEST_F(FillsPlaces, AnAddressAsTheBrowserWantsIt) {
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "linkedin.com/in/ana"}};
  open("<form><label>LinkedIn<input type=url name=link></label></form>");
  (void)FillForm(run, {});
  EXPECT_EQ(held()["link"], "https://linkedin.com/in/ana");
}

}  // namespace
}  // namespace quillon::forms
