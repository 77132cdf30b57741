// Small pages, each with one thing that decides whether an application is found.
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "apply/test_pages.h"
#include "base/manual_clock.h"

namespace quillon::apply {
namespace {

// Each page is opened in turn, and FindForm must say whether it holds an application, which
// element is its root and whether a wall stands before it. `id` has three meanings: null for no
// application, an empty string for an application whose root isn't checked further, and otherwise
// the id that the root must have.
TEST_F(Pages, TheApplicationFormIsFound) {
  struct Case {
    const char *page, *id;  // of the form; null: no application
    const char* wall = "";
  };
  // The inputs have no labels, so the words around them, the buttons and the form's address have
  // to decide. The same three fields with the button "Apply" are an application in pages[4] and
  // none in pages[6], whose form has the role of a search.
  const std::string fields = "<input name=a><input name=b type=email><input name=c>";
  std::string lists;  // each searches its own choices
  // These controls are inputs of type search, so by its types alone a form made of them looks like
  // a site's search. pages[15] wants it to be an application all the same.
  for (const std::string_view asks : {"Gender", "Veteran status", "Disability"})
    lists += fmt::format(
        "<div><label for='{0}'>{0}</label><div><input id='{0}' type=search role=combobox aria-haspopup=listbox "
        "readonly></div></div>",
        asks);
  // The order counts, because `cases` below names the pages by their index. A page put in between
  // shifts all that follow it, and their expectations would then belong to the wrong pages.
  const std::string pages[] = {
      "<header><input name=q><form><input type=password></form></header><div id=x>" + fields +
          "<button>Send</button></div>",
      "<form id=news><input type=email><button>Subscribe</button></form><form id=x>" + fields +
          "<input type=file><button>Apply</button></form>",
      "<form id=x class=job>" + fields + "<h2>Apply for this job</h2></form>",
      "<div><form id=x>" + fields + "<input type=file><button>Submit</button></form></div>",
      "<iframe id=x srcdoc='<form>" + fields + "<button>Apply</button></form>'></iframe>",
      "<form><input type=email><button>Subscribe</button></form>",
      "<form role=search>" + fields + "<button>Apply</button></form><div class=CookieBox><input type=checkbox></div>",
      "<form><input name=user><input type=password><button>Go</button></form>",
      "<form><input name=user><input type=password><input type=password></form>",
      "<form>Register here<input name=user><input type=password></form>",
      "<form id=x><div>" + fields + "</div><div><p hidden><input type=file></p></div><button>Apply</button></form>",
      "<form id=x method=post action=/jobsearch.apply_step><input type=file><button>Save and continue</button></form>",
      "<form id=x action=/apply><div>" + fields +
          "<button>Add reference</button></div><p><button>Continue</button></form>",
      "<form id=x method=post action=/jobs/researcher>" + fields +
          "<input type=file><button>Off it goes</button></form>",
      "<h1>Apply</h1><form id=x method=post action=/c/JOB_SEARCH.GBL><input name=LAST_NAME><input name=CITY><input "
      "name=EMAIL>" +
          std::string("<input type=button value='Save and continue'></form>"),
      "<h1>Apply</h1><form id=x>" + lists + "<button>Next</button></form>"};
  // The cases keep bare pointers into the strings of `pages`, so that array must neither change
  // nor end before the loop does. In pages[4] the id stands on the frame and the form inside has
  // none, hence the empty string. One password field alone means "login" in pages[7], two mean
  // "account" in pages[8], and in pages[9] the words "Register here" make "account" of a single
  // one.
  const Case cases[] = {{pages[0].c_str(), "x"},
                        {pages[1].c_str(), "x"},
                        {pages[2].c_str(), "x"},
                        {pages[3].c_str(), "x"},
                        {pages[4].c_str(), ""},
                        {pages[5].c_str(), nullptr},
                        {pages[6].c_str(), nullptr},
                        {pages[7].c_str(), nullptr, "login"},
                        {pages[8].c_str(), nullptr, "account"},
                        {pages[9].c_str(), nullptr, "account"},
                        {pages[10].c_str(), "x"},  // a part of it is still folded
                        {pages[11].c_str(), "x"},
                        {pages[12].c_str(), "x"},  // and not what its button adds
                        {pages[13].c_str(), "x"},
                        {pages[14].c_str(), "x"},
                        {pages[15].c_str(), "x"}};
  for (const auto& [page, id, wall] : cases) {
    SCOPED_TRACE(page);
    open(page);
    ASSERT_TRUE(becomes([&] { return *run.Tab.Call<bool>(run.Life, "() => document.readyState === 'complete'"); }));
    // The document of a frame comes a little later than its page.
    auto form = FindForm(run);
    (void)becomes([&] { return (form = FindForm(run)) && form->Application == (id != nullptr); });
    // What `becomes` returned was thrown away on purpose: a page that never turns out as expected
    // fails at these checks instead, with the last look still in `form`. This one comes first
    // since the next lines read through it.
    ASSERT_TRUE(form);
    EXPECT_EQ(form->Application, id != nullptr);
    EXPECT_EQ(form->Wall, wall);
    // Null must be asked first, because `*id` reads through the pointer. In both cases there is no
    // element whose id could be compared.
    if (!id || !*id) continue;
    const auto root = *run.Tab.Find(run.Life, form->Root);
    ASSERT_TRUE(root);
    EXPECT_EQ(*root->Attribute(run.Life, "id"), id);
  }
}

// Two forms have a "Save" of their own, while the button that submits stands outside both and is
// still disabled. The root must be `main`, the smallest element around both forms and that button.
// With the first form as root, the employer's field and the submit button would be left out.
TEST_F(Pages, FormsThatAreSavedOneByOneAreOne) {
  open(
      R"(<main><details open><summary>You</summary><form><input name=first><input type=email><input type=tel><button>Save</button></form>
    </details><details><summary>Work</summary><form><input name=employer><button>Save</button></form></details>
    <button disabled>Submit application</button></main>)");
  const auto form = FindForm(run);
  ASSERT_TRUE(form && form->Application);
  EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "root => document.querySelector(root).matches('main')", form->Root));
}

// The counterpart to the test before: there the forms name no address and belong together, here
// one goes to /post and the other to /apply. The first is a newsletter in Czech that stands above
// the heading, and the root must be the second form alone.
TEST_F(Pages, WhatGoesToAnotherAddressIsNoPartOfTheForm) {
  open(
      "<form action=/post><p>Jednou za měsíc</p><input name=mail><button>Odebírat</button></form><h1>Apply</h1><form "
      "id=x "
      "action=/apply><label>Name <input></label><input type=file><button>Continue</button></form>");
  const auto form = FindForm(run);
  ASSERT_TRUE(form && form->Application);
  EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "root => document.querySelector(root).id === 'x'", form->Root));
}

// Many offer an account in the form itself, to whoever wants one.
TEST_F(Pages, APasswordThatNobodyNeedsIsNoWall) {
  // The two differ in `required` alone. Together with the marks on the other labels and the
  // choices around the password, this decides whether one can apply without it.
  const std::string_view plain = "<label>Password <input type=password></label>",
                         needed = "<label>Password <input type=password required></label>";
  // Each row holds the expected wall, the mark behind the labels "Name" and "Email", and the block
  // with the password. Rows one and three have the same block: without marks the password counts
  // as needed, but where the other labels carry a star and it has none, it is optional. A choice
  // to go without an account removes the wall even from a required password. A tick box about a
  // car doesn't, nor does a choice between a new account and an existing one.
  const std::tuple<std::string_view, std::string_view, std::string> cases[] = {
      {"account", "", fmt::format("<h3>Your account</h3>{}", plain)},
      {"account", " *", fmt::format("<h3>Your account</h3>{}", needed)},
      {"", " *", fmt::format("<h3>Your account</h3>{}", plain)},
      {"", "", fmt::format("<fieldset><legend>Your account (optional)</legend>{0}{0}</fieldset>", plain)},
      {"", "", fmt::format("<label><input type=checkbox checked>Create an account for me</label>{}", needed)},
      {"account", "", fmt::format("<label><input type=checkbox>I have a car</label>{}", needed)},
      {"", " *",
       fmt::format(
           "<fieldset><legend>How would you like to apply?</legend><label><input type=radio name=way checked>"
           "Create an account</label><label><input type=radio name=way>Continue as a guest</label></fieldset>{}",
           needed)},
      {"", " *",
       fmt::format("<label>Create an account? <select><option selected>Yes<option>No</select></label>{}", needed)},
      {"account", " *",
       fmt::format("<fieldset><legend>Your account</legend><label><input type=radio name=way checked>Create an account"
                   "</label><label><input type=radio name=way>I have an account</label></fieldset>{}",
                   needed)},
  };
  // The form around the block stays the same, with a name, an e-mail address and a CV. It must
  // count as an application in each row, wall or not, so a failure at `Wall` speaks of the
  // password block alone.
  for (const auto& [wall, mark, account] : cases) {
    SCOPED_TRACE(account);
    open(
        fmt::format("<form><h2>Apply</h2><label>Name{0} <input></label><label>Email{0} <input type=email></label>"
                    "<label>CV <input type=file></label>{1}<button>Send application</button></form>",
                    mark, account));
    const auto form = FindForm(run);
    ASSERT_TRUE(form && form->Application);
    EXPECT_EQ(form->Wall, wall);
  }
}

// Who wants no account may have to say first where he is reached.
TEST_F(Pages, AGuestIsAskedForHisAddressFirst) {
  // Both forms ask for an e-mail address and have a button of their own. They differ in their
  // headings and in the passwords of the second, which creates an account. The field's name
  // "guest" later tells which of them was chosen.
  open(
      R"(<h1>Start your application</h1><form><h2>Continue as a guest</h2><label>Email address <input type=email name=guest required></label>
    <button>Apply as guest</button></form><form><h2>Create an account</h2><label>Email <input type=email></label>
    <label>Password <input type=password></label><label>Repeat it <input type=password></label><button>Create account</button></form>)");
  const Finding found = FindGeneric(run, 5s);
  // The message may read the error through the pointer: GoogleTest evaluates what is streamed to a
  // check only when the check fails, and this one fails just when there is an error. The same
  // holds for the other checks of this kind below.
  ASSERT_FALSE(found.Err) << found.Err->text();
  // The script appends " input" to the root, which works as long as the root is a single selector.
  // In a list with commas the addition would belong to the last part alone.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "root => document.querySelector(root + ' input').name", found.Root),
            "guest");
  EXPECT_FALSE(found.First.empty());
}

// Many draw their form only once the site has begun an application, which a dry run doesn't let it do.
TEST_F(Pages, AFormThatShowsOnceItsSiteWasTold) {
  // The form is drawn when a real request is answered, and the waits follow the run's clock. So
  // the run gets a clock that moves by itself.
  run.Clock = &Clock::system();
  const std::vector<store::FieldResult> seen{{.Label = "First name"}};
  const forms::Permit permitted = forms::PermitOffice::Issue({.Reviewed = seen});
  // The box that asks how he wants to apply has gone with the click.
  static constexpr std::string_view asks =
      "<button onclick=\"this.remove(); window.all.insertAdjacentHTML('beforeend', `<div role=dialog><button "
      "onclick=begin()>"
      "Apply as guest</button> <button>Sign in or create account</button></div>`)\">Apply now</button>"
      "<h3>Similar jobs</h3><ul><li><a href=#R-1>Office clerk</a><li><a href=#R-2>Receptionist</a></ul>";
  // The braces of the script are doubled because fmt::format takes single ones for places. There
  // are two places: the content of `all`, and a call at the end of the script. "begin()" starts
  // the application as soon as the page loads, an empty string leaves that to the button "Apply
  // now", and "guest" puts the box with its two ways in between.
  const auto page = [](std::string_view begins) {
    return Reply::html(fmt::format(
        "<!doctype html><title>Apply</title><p>Office manager</p><div id=all>{}</div><script>function begin() {{ "
        "all.innerHTML = ''; fetch('/drafts', {{method: 'POST'}}).then(() => {{"
        "all.innerHTML = '<h1>Your application</h1><form><label>First name <input name=first></label><label>Last name "
        "<input name=last></label>"
        "<label>Email <input type=email></label><label>Resume <input type=file></label><button>Submit "
        "application</button></form>'; }}) }} {}</script>",
        begins == "guest" ? asks : "<button onclick=begin()>Apply now</button>", begins == "guest" ? "" : begins));
  };
  // Three ways to begin, each without and with a permit. Without one nothing may reach /drafts, so
  // the form is never drawn: the search then ends without an error, but with `Unseen` set and an
  // empty root. With a permit exactly one request arrives and the form is found.
  for (const auto& [begins, submits] : std::vector<std::pair<std::string_view, bool>>{
           {"begin()", false}, {"begin()", true}, {"", false}, {"", true}, {"guest", false}, {"guest", true}}) {
    SCOPED_TRACE(fmt::format("{} {}", begins, submits));
    // The check at the end of the round wants exactly one request or none, so the requests of the
    // rounds before mustn't count.
    world->Server->forget();
    world->Server->prescribe("/apply/7", page(begins), 9);
    world->Server->prescribe("/drafts", {.Status = 201});
    guard(submits ? &permitted : nullptr);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply/7"));
    const Finding found = FindGeneric(run, 20s);
    EXPECT_FALSE(found.Err) << found.Err->text();
    EXPECT_EQ(found.Unseen, !submits);
    EXPECT_EQ(found.Root.empty(), !submits);
    EXPECT_EQ(world->Server->count("/drafts"), submits ? 1 : 0);
  }
}

// What else asks something on a posting has a button of its own.
TEST_F(Pages, ACalculatorAndAPollBelongToNoApplication) {
  // The calculator has three fields and a button but no form element, the poll has two choices,
  // and the French form sends a page to a friend. They have as much to fill in as a short
  // application, so the number of fields can't be what decides.
  const std::string calculator =
      "<div><h3>Pay calculator</h3><label>Hours <input type=number></label><label>Rate <input type=number></label>"
      "<label>Pension <select><option>None<option>5%</select></label><button type=button>Calculate</button></div>";
  const std::string poll =
      "<form method=post action=/poll><label><input type=radio name=p> Pay</label><label><input type=radio name=p> "
      "People</label><button>Vote</button></form>";
  const std::string share =
      "<form method=post action=/share><label>Votre e-mail <input type=email></label><label>Celui de votre ami <input "
      "type=email></label><label>Message <textarea></textarea></label><button>Partager</button></form>";
  open(
      "<main><h1>Apply for this job</h1>" + calculator +
      "<form id=x><label>Name <input></label><label>Email <input type=email></label><label>CV <input type=file></label>"
      "<button>Send application</button></form></main>");
  // The heading "Apply for this job" stands above the calculator and the form alike. The root must
  // be the form `x` and not `main`, or the calculator's three fields would be filled in as well.
  const auto form = FindForm(run);
  ASSERT_TRUE(form && form->Application);
  EXPECT_EQ(*(*run.Tab.Find(run.Life, form->Root))->Attribute(run.Life, "id"), "x");
  open("<main><h1>Cook</h1>" + calculator + share + poll + "<p>Postuler</p></main>");
  // Now the tools stand without an application, beside the word "Postuler" in plain text. Three of
  // them on one page must not add up to a form.
  EXPECT_FALSE(FindForm(run)->Application);
  // One that asks about him is a part of it, wherever the button stands.
  open(
      "<main id=x><h1>Apply</h1><div><label>Email <input type=email></label><label>Phone <input type=tel></label>"
      "<button type=button>Check</button></div><form><label>Why? <textarea></textarea></label><label>CV <input "
      "type=file></label><button>Send application</button></form></main>");
  // The four are Email, Phone, Why and CV. The first two lie outside the form element, in a box
  // whose button "Check" is as much its own as the calculator's "Calculate". Without that box
  // there would be two.
  EXPECT_EQ(FindForm(run)->Fields, 4);
}

TEST_F(Pages, TheWayMayLieInAClosedMenu) {
  // The three menus give different signs that something is folded: `aria-expanded`,
  // `aria-controls` with the list standing further away behind another paragraph, and a `details`
  // element that needs no script. "Apply" is in the list each time, next to "Print", which must
  // not be taken for the way.
  for (const std::string_view menu :
       {"<button aria-expanded=false onclick='m.hidden = !m.hidden'>Actions</button><ul id=m hidden>{}</ul>",
        "<p><button aria-controls=m onclick='m.hidden = !m.hidden'>\u22ee More</button></p><p>Cook</p><ul id=m "
        "hidden>{}</ul>",
        "<details><summary>Options</summary><ul>{}</ul></details>"}) {
    // The format string changes with the loop, so it needs fmt::runtime; fmt otherwise checks such
    // strings while compiling. The backquotes in the link avoid a clash, since single quotes
    // already enclose the attribute and double ones the C++ string.
    open(fmt::format(fmt::runtime(menu),
                     "<li><a href='javascript:print()'>Print</a><li><a href='javascript:void "
                     "(document.querySelector(`form`).hidden = false)'>Apply</a>") +
         "<form hidden><label>Name <input></label><label>Email <input type=email></label><label>CV <input type=file>"
         "</label><button>Send application</button></form>");
    const Finding found = FindGeneric(run, 5s);
    EXPECT_FALSE(found.Err) << menu << ": " << found.Err->text();
  }
}

// Each of these forms is looked at twice. Alone it must not be an application, although "Refer a
// friend" even takes a file. Beside a real application it must not be preferred, although the real
// one lies in a box with a class that speaks of cookie consent: here the class must not count for
// more than the content.
TEST_F(Pages, NoOtherFormIsTakenForTheApplication) {
  const std::string fields = "<input name=a><input name=b type=email><textarea></textarea>";
  for (const std::string& other :
       {"<h3>Never miss a job</h3><form>" + fields + "<button>Create job alert</button></form>",
        "<form><h2>Contact us</h2>" + fields + "<button>Send</button></form>",
        "<form><h2>Refer a friend</h2>" + fields + "<input type=file><button>Submit</button></form>",
        "<form>" + fields + "<button>Assinar newsletter</button></form>"}) {
    open(other);
    EXPECT_FALSE(FindForm(run)->Application) << other;
    open(other + "<div class=cookie-consent-wrapper><form id=x><h2>Apply</h2>" + fields +
         "<input type=file><button>Send</button></form></div>");
    const auto form = FindForm(run);
    ASSERT_TRUE(form && form->Application) << other;
    EXPECT_EQ(*(*run.Tab.Find(run.Life, form->Root))->Attribute(run.Life, "id"), "x");
  }
}

// The form is the same in both pages, and so is the heading "Apply for this job". The sentence
// beside the form decides: a talent community makes it no field to fill in, a question about where
// to write makes it one.
TEST_F(Pages, WhatIsSaidRightAroundASmallFormTellsWhatItIsFor) {
  const std::string_view form = "<form><input type=email aria-label=Email><button>Join</button></form>";
  open(fmt::format("<h1>Apply for this job</h1><div><b>Not the right one?</b> Join our talent community.{}</div>",
                   form));
  EXPECT_EQ(FindForm(run)->Fields, 0);
  open(fmt::format("<h1>Apply for this job</h1><div>Where may we write to you?{}</div>", form));
  EXPECT_EQ(FindForm(run)->Fields, 1);
}

TEST_F(Pages, WhatADialogAsksStandsBeforeWhatLiesBehindIt) {
  // Puts one thing into the page and another into a dialog that covers it, and tells whether the
  // root lies in the dialog. The question mark in the script turns a root that fits nothing into
  // false, and the two exclamation marks turn an element into the bool that Call asks for.
  const auto lies = [&](std::string_view beside, std::string_view dialog) {
    open(fmt::format(
        R"(<main>{}</main><div role=dialog aria-modal=true style="position:fixed;inset:0;background:#fff">{}</div>)",
        beside, dialog));
    const auto form = FindForm(run);
    return form && *run.Tab.Call<bool>(run.Life, "root => !!document.querySelector(root)?.closest('[role=dialog]')",
                                       form->Root);
  };
  const std::string_view step =
      "<form><label>Why us? <textarea></textarea></label><label>Resume <input "
      "type=file></label><button>Next</button></form>";
  // The two checks change places. The dialog wins when it holds a step of the application, even
  // over a required field behind it. It loses when it asks for a newsletter, although it covers
  // the whole page and the step lies behind it.
  EXPECT_TRUE(
      lies("<form><input type=email required placeholder='Your e-mail'><button>Activate</button></form>", step));
  EXPECT_FALSE(lies(step, "<h2>Our newsletter</h2><input type=email><button>Subscribe</button>"));
}

// The last page of an application may ask less than what stands beside it.
TEST_F(Pages, ASignatureEndsAnApplicationAndASignUpDoesNot) {
  // The application's last page has just a tick box and a signature, while the sign-up asks for an
  // e-mail address as applications do. With "Your e-mail:" even the words before that field say
  // nothing of notices, so the bold heading and the button have to.
  for (const std::string_view words : {"E-mail me when jobs are posted:", "Your e-mail:"}) {
    open(fmt::format(
        R"(<h2>Application for Employment</h2><table><tr><td><form><b>Notices</b><br>{}<br><input name=mail><br>
      <input type=submit value="Sign Up"></form><td><form method=post action=/Apply.aspx><table><tr><td colspan=2>
      <input type=checkbox id=a><label for=a>I certify that all of it is true</label><tr><td>Electronic Signature (type your
      full name):<td><input name=sign><tr><td colspan=2><input type=submit value="&lt; Previous"><input type=submit
      value="Submit Application"></table></form></table>)",
        words));
    const auto form = FindForm(run);
    ASSERT_TRUE(form) << words;
    // The root may be the application's form or something around it, but not a part of the
    // sign-up. `contains` is also true for the element itself, so the sign-up form is refused as
    // well as what lies in it.
    EXPECT_TRUE(*run.Tab.Call<bool>(
        run.Life, "root => !document.querySelector('[name=mail]').form.contains(document.querySelector(root))",
        form->Root))
        << words;
  }
}

// A first step may ask for nothing but his trade: the résumé is asked for by one that doesn't show yet.
TEST_F(Pages, AStepBeforeTheResumeBelongsToTheApplication) {
  // What shows are two lists of choices without labels and a button that leads on. The field for
  // the résumé is hidden, but it lies in the same form, so what is hidden has to be read as well
  // to know what the step belongs to.
  open(
      R"(<form><div><h3>Passt das zu dir?</h3><select><option>Ja<option>Nein</select><select><option>1 Jahr<option>2 Jahre
      </select><button type=button>Weiter</button></div><div hidden><label>Lebenslauf <input type=file></label></div></form>)");
  const auto form = FindForm(run);
  EXPECT_TRUE(form && form->Application);
}

// "Start now" speaks of nothing, but goes to an application's address.
TEST_F(Pages, WhatBeginsAnApplicationMaySayOnlyThatItStarts) {
  // No permit is given, so this is a dry run. The button would post to /apply/start, which tells
  // the site that somebody applies. The search must therefore end without an error and with
  // `First` filled, but without a request.
  guard();
  open(
      "<h1>Payroll Assistant</h1><p>You will need your CV.</p><form method=post action=/apply/start><button>Start "
      "now</button></form>");
  const Finding found = FindGeneric(run, 10s);
  EXPECT_FALSE(found.Err) << found.Err->text();
  EXPECT_FALSE(found.First.empty());
  EXPECT_EQ(world->Server->count("/apply/start"), 0) << "only a submit begins one";
}

// A posting whose "Apply" brings this into the page.
std::string posting(std::string_view behind, std::string_view beside = "") {
  // The content waits in a template, where it is no part of the shown page until the click copies
  // it into `main`. That copy replaces the heading, the text and the button, so of the posting
  // only `beside` stays. format gets the two in reverse order because `beside` comes first in the
  // page. The script reaches the elements by their ids, which browsers offer as global names.
  return fmt::format(R"(<main id=main><h1>Baker</h1><p>Early mornings.</p><button id=apply>Apply now</button></main>{}
    <template id=behind>{}</template>
    <script>apply.onclick = () => main.replaceChildren(behind.content.cloneNode(true))</script>)",
                     beside, behind);
}

TEST_F(Pages, AnApplicationMayBeginWithVeryLittle) {
  // "Newsletter" speaks against a form elsewhere in these tests. Here it is part of the job's
  // title, and the second beginning has it as its heading, where it must not count against the
  // form.
  run.Applicant.Job.Title = "Newsletter Editor";
  // The least of these is a single field with a button that leads on. Some have no form element
  // but a `div`, one goes on by a link instead of a button, and one asks by means of elements that
  // are radio buttons only by their role. The element that must become the root has the id x in
  // each of them.
  const std::string_view beginnings[] = {
      "<form id=x><label>E-mail <input name=a></label><button>Continue</button></form>",
      "<h1>Newsletter Editor</h1><form id=x><label>E-mail <input name=a></label><button>Next</button></form>",
      "<h2>Start your application</h2><form id=x><input placeholder='First name'><input placeholder='Last name'>"
      "<input type=email><button>Start</button></form>",
      "<h1>Your details</h1><form id=x><label>Name <input></label><label>E-mail <input></label><label>Phone "
      "<input></label><input type=submit value='Next &gt;&gt;'></form>",
      "<form id=x><label>State <select><option>Ohio</select></label><button>Next</button></form>",
      "<form id=x><fieldset><legend>Are you 18 or older?</legend><label><input type=radio name=a>Yes</label>"
      "<label><input type=radio name=a>No</label></fieldset><button>Save and continue</button></form>",
      "<form id=x><fieldset><legend>Do you have the professional registration?</legend><label><input type=radio name=a>"
      "Yes</label><label><input type=radio name=a>No</label></fieldset><button>Save and continue</button></form>",
      "<h2>Informe seu e-mail</h2><form id=x><input type=email><button>Avançar</button></form>",
      "<form id=x><label>Nome completo <input></label><button>Próximo</button></form>",
      "<h2>Tus datos</h2><form id=x><label>Correo electrónico <input></label><button>Continuar</button></form>",
      "<form id=x><label>Nombre <input></label><a href='javascript:void(0)'>Siguiente</a></form>",
      "<form id=x><input type=email><button>Continue</button></form><form><h3>Returning candidates</h3><input "
      "name=user><input type=password><button>Sign in</button></form>",
      "<div id=x><label>Name <input></label><label>E-mail <input></label><label>Phone <input></label><button>Next: "
      "your "
      "work →</button></div>",
      "<div id=x><p>1 → What's your first name?</p><input placeholder='Type your answer "
      "here'><button>OK</button></div>",
      "<div id=x><p>Do you have a licence?</p><div role=radiogroup><div role=radio>Yes</div><div "
      "role=radio>No</div></div>"
      "<button>OK</button></div>",
      "<div id=x><div><label>E-mail <input></label><p><label><input type=checkbox>I agree with the</label> "
      "<button>terms</button></p></div><div><button>Next</button></div></div>",
  };
  for (const std::string_view beginning : beginnings) {
    SCOPED_TRACE(beginning);
    // The sign-up for news stands outside `main`, so it is there before the click and after it.
    // The finder must neither stop at it nor take it for what the click has brought.
    open(posting(beginning, "<form><h3>News</h3><input type=email><button>Subscribe</button></form>"));
    const auto found = FindGeneric(run, 5s);
    ASSERT_FALSE(found.Err) << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
  }
  // The address may lead to it without a posting before.
  for (const std::string_view heading : {"Apply as a baker", "Solliciteren: bakker"}) {
    open(fmt::format("<h1>{}</h1><form><label>E-mail <input></label><button>Continue</button></form>", heading));
    EXPECT_FALSE(FindGeneric(run, 5s).Err) << heading;
  }
  // This page has neither a heading element nor a form element. The words count as its heading by
  // the size of their letters, and the field and its button are held together by a plain box.
  open(
      "<div style='font-size:30px'>Application as a baker</div><div><div><label>E-mail "
      "<input></label></div><button>Next</button></div>");
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
  // Terms may come first.
  open(
      posting("<p>My data may be used for this application.</p><input type=submit value='I accept'> <input type=button "
              "value='I do not accept'>"));
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
  open(posting(
      "<p>My data may be used for this application.</p><a href=/apply/1>I accept, go on</a> <button>Cancel</button>"));
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
  // So may a box to tick. Such a step is known by its address.
  world->Server->prescribe(
      "/apply/1",
      Reply::html("<form action=/search><input name=q><input type=submit value=Go></form><h1>Online "
                  "application: baker</h1><form id=x method=post><label><input type=checkbox>I have read how "
                  "my data are used</label><input type=submit value=Continue></form>"));
  // Navigate is used instead of `open` because the address /apply/1 is part of what is tested. The
  // site's search stands first and has a text field, while the step has just a box to tick; still
  // the step must be the root.
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply/1"));
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err);
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
  // Or the first step stands beneath the posting, without a word of what it is.
  for (const std::string_view end :
       {"<button>Continuar</button></form>", "</form><button>Continuar</button>",
        "<button type=button aria-haspopup=dialog>Abrir calendário</button></form><button>Continuar</button>"}) {
    // The variants differ in where the button "Continuar" stands: in the form, behind it, or
    // behind it while the form has a button that merely opens a calendar. That last one must not
    // pass for the button that leads on.
    open(
        fmt::format("<h1>Padeiro</h1><p>Começamos cedo.</p><div><form><label>Nome <input></label><label>E-mail "
                    "<input></label><label>Celular <input></label><label>CPF <input></label><label>Cidade "
                    "<input></label>{}</div>",
                    end));
    EXPECT_FALSE(FindGeneric(run, 5s).Err) << end;
  }
  // The title now equals the page's heading, so the fields stand right below the name of the
  // wanted job. There is no form element, and the disabled "Back" beside "Next" must not spoil it.
  run.Applicant.Job.Title = "Baker";
  open(
      "<h1>Baker</h1><div><label>Full name <input></label><label>E-mail <input></label><label>Town <input></label>"
      "<button disabled>Back</button><button>Next</button></div>");
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
}

TEST_F(Pages, AnApplicationMayBeginWithAnswersToClick) {
  // Gives what FindForm says of the beginning, and an empty string when there is none or no way on
  // that speaks of applying. Question and answers are put into a shadow root, which an ordinary
  // query of the document doesn't enter, so the script has to go into it by itself. The heading
  // that invites to apply stays outside and is the same for each question.
  const auto begins = [&](std::string_view question, std::string_view answers) {
    open(fmt::format(
        "<h1>Bewirb dich in 2 Minuten!</h1><main><x-funnel></x-funnel></main><script>"
        "document.querySelector('x-funnel').attachShadow({{mode: 'open'}}).innerHTML = `<h2>{}</h2><div>{}</div>`"
        "</script>",
        question, answers));
    const auto form = FindForm(run);
    return form && form->Applies ? form->Begins : "";
  };
  EXPECT_EQ(begins("Welchen Abschluss bringst du mit?", "<button>Ausbildung</button><button>Studium</button>"), "asks");
  // These answers are neither buttons nor links. The pointer shape of the cursor is the one sign
  // that they can be clicked.
  EXPECT_EQ(
      begins("Welche Ausbildung hast du?",
             "<div style='cursor: pointer'><b>Meister</b></div><div style='cursor: pointer'><b>Geselle</b></div>"),
      "asks");
  EXPECT_EQ(begins("Für welchen Standort möchtest du dich bewerben?", "<a href=#>Ulm</a><a href=#>Graz</a>"), "asks");
  EXPECT_EQ(begins("Ich bin …", "<a href=#>Koch</a><a href=#>Kellner</a>"), "asks");
  // From here on the markup is like that of the questions above, but nothing begins. WhatsApp and
  // post are ways that leave the page, the second asks about the page itself, the third wants an
  // account, and the last is no question.
  EXPECT_EQ(begins("Wie möchtest du dich bewerben?", "<button>Per WhatsApp</button><button>Per Post</button>"), "");
  EXPECT_EQ(begins("Was this page helpful?", "<button>Yes</button><button>No</button>"), "");
  EXPECT_EQ(begins("What next?", "<button>Sign in</button><button>Create an account</button>"), "");
  EXPECT_EQ(begins("More about us", "<button>Our team</button><button>Our values</button>"), "");
}

// What the posting's button opens speaks of its question alone. A sign is called what the page calls it.
TEST_F(Pages, AnswersToClickNeedNoOtherWordBehindTheButtonThatOffersToApply) {
  for (const std::string_view asks :
       {"<h2>Haben Sie einen Abschluss?</h2><div><button>Ja</button><button>Nein</button></div>",
        "<p>Ich habe einen Führerschein.</p><div><button aria-label='Trifft nicht zu'>✕</button>"
        "<button aria-label='Trifft zu'>✓</button></div>"}) {
    // The click replaces everything in `main`, the heading included, so afterwards the question
    // stands alone below the page's title. In the second page the buttons show mere signs, and
    // their `aria-label` holds the words that make answers of them.
    open(fmt::format(R"(<title>Koch</title><main id=all><h1>Koch</h1><button id=go>In 60 Sekunden dabei</button></main>
      <script>go.onclick = () => {{ all.innerHTML = `{}`; }};</script>)",
                     asks));
    const Finding found = FindGeneric(run, 5s);
    EXPECT_FALSE(found.Err) << asks;
  }
}

// Who would rather be rung leaves his number beside them.
TEST_F(Pages, AnswersToClickBeginAnApplicationBesideOtherForms) {
  // The second section has a real form with a required field, the first has nothing but two
  // buttons. The root must still be the first, or the candidate's number would be left for a call
  // instead of an application.
  open(
      R"(<h1>Koch gesucht</h1><p>Bewirb dich ohne Lebenslauf.</p><section id=x><h2>Hast du eine Ausbildung?</h2><button>Ja</button><button>Nein</button></section>
    <section><h3>Lieber telefonieren?</h3><form><input type=tel placeholder=Nummer required><button>Rückruf anfordern</button></form></section>)");
  const Finding found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

// In Norwegian one agrees to them as to anything, and applies as one searches.
TEST_F(Pages, ANoticeAboutCookiesBeginsNoApplication) {
  open(
      R"(<h1>Kokk</h1><p>Ring oss.</p><a href=/form>Søk på 3 minutter</a><dialog id=notice><h2>Informasjonskapsler</h2><p>Vi bruker
    noen.</p><button>Godta alle</button> <button>Bare nødvendige</button></dialog><script>notice.showModal()</script>)");
  // "Godta alle" accepts cookies, but it looks like the consent to terms that may begin an
  // application. `Begins` must stay empty, or the search would end at the notice.
  EXPECT_EQ(FindForm(run).value_or(FoundForm()).Begins, "");
  world->Server->prescribe("/form", Reply::html("<form id=x><label>Navn <input></label><label>E-post <input type=email>"
                                                "</label><input type=file><button>Send inn</button></form>"));
  // showModal makes the rest of the page inert, so the link has to be found and followed although
  // the notice lies over it. Its text begins with "Søk", which means both to search and to apply,
  // and must be understood as the latter.
  const Finding found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, ThePostingsOwnWayOnIsFoundWhateverItIsMadeOf) {
  const std::string form =
      "<form id=x><label>Name <input></label><input type=email><input type=file><button>Send</button></form>";
  // Each way ends at the same address, so one check serves them all: the form there has the id x.
  // The ways differ in language, in what they are made of (link, image, box, frame, new window)
  // and in where the words stand. Sometimes the link says no more than "here", and the sentence
  // around it tells what it is for. Where /about or another address stands beside it, choosing
  // that one is the mistake the entry guards against.
  for (const std::string_view way : {
           "<a href=/form>Realizar inscrição</a>",
           "<a href=/form>Solicitar ahora</a>",
           "<a href=/form><b>&raquo; Presentar solicitud</b></a>",
           "<a href=/form>Send ansøgning</a>",
           "<a href=/form>In 60 Sekunden zum neuen Job</a>",
           "<a href=/form>Fyll ut søknadsskjema</a>",
           "<a href='/form?from=/login'>Apply for this job online</a>",
           "<a href=/form>Fill out our Application for Employment</a>",
           "<p>Please fill out our <a href=/form>employment application</a>.",
           "<p>Descargue o rellene aquí la <a href=/form>solicitud de empleo</a>.",
           "<a href=/form><img alt='Apply Online' src=x.png width=99 height=30></a>",
           "<input type=image alt='Candidatar-me a esta vaga' onclick=\"location = '/form'\">",
           "<div class=cta-btn onclick=\"location = '/form'\">Complete the online application form</div>",
           "<button onclick=\"window.open('/form', '_blank')\">Apply for this position on our careers site</button>",
           "<p>Interessados: preencham o formulário em <a href=/form>Trabalhe conosco</a>.</p>",
           "<a href=/form><b>Send us your expression of interest</b></a>",
           "<iframe srcdoc=\"<button onclick='window.open(&quot;/form&quot;)'>Apply</button>\"></iframe>",
           "<span id=go style='cursor:pointer'>Apply for this job</span><script>go.addEventListener('click', () => { "
           "location = '/form'; })</script>",
           "<p>It takes six minutes.</p><button onclick=\"location = '/form'\">Let’s go</button>",
           "<a href=/rules.pdf>Rules</a><button onclick=\"location = '/form'\">Bring me "
           "there</button><button>Share</button>",
           "<a href=/about>About us</a><a href=/form style='background: #f2542d; padding: 9px'>Let’s talk</a>",
           "<a href=/about>About us</a><a href=/form style='border: 1px solid; padding: 9px'>That could be me</a>",
           "<p>Wir freuen uns auf Sie. Bewerben Sie sich bitte über unser <a href=/form>Online-Formular</a>. Mehr über "
           "uns "
           "steht <a href=/about>hier</a>.</p>",
           "<p>Read <a href=/about>here</a> who we are. To apply, please click <a href=/form><b>here</b></a>.</p>",
           "<h2>How to apply</h2><p>Please fill in our <a href=/form>form</a> by 5 May.</p>",
           "<p>Envie sua candidatura por <a href=/form>este link</a>. <a href=/rules.pdf>Formulário de "
           "inscrição</a></p>",
           "<p>Pour postuler, c'est <a href=/form>par ici</a> !</p>",
           "<p>Please fill out our <a href=/form>employment application</a>. We read applications as they come in.</p>",
           "<p>Stop by for an application, or <a href=/form>click here to fill it out online</a>.</p>",
           "<p>Interested? Please fill in this short <a href=/form>questionnaire</a>.</p>",
           "<p>Zájemci, vyplňte prosím <a href=/form><b>dotazník pro uchazeče</b></a>.</p>",
           "<button onclick=\"location = '/form'\">Mám zájem</button><form><h3>Nic pro tebe?</h3><input type=email "
           "aria-label='E-mail pro nové pozice'><button>Hlídat nové pozice</button></form>",
           "<p>👉 <a href=/form>Llena el formulario</a> o deja tu solicitud en tienda.</p>",
           "<p><a href=/form>Compila il modulo di candidatura</a></p>",
           "<p>No letter: <a href=/form>answer a few questions</a>, and we call you.</p>",
           "<p>Pas de lettre : <a href=/form>répondez à quelques questions</a>, on vous rappelle.</p>",
           "<p>👉 <a href=/form>Quero participar</a></p><p><a href=/about>Quero saber mais</a></p>",
           "<p>&raquo; <a href=/form>Responder a este anúncio</a></p><p><a href=/about>Candidatura espontânea</a></p>",
           "<p><a href=/form>Auf diese Anzeige antworten</a></p><p><a href=/about>Anzeige melden</a></p>",
           "<p><a href=/form>Svara på annonsen</a></p><p><a href=/about>Dela annonsen</a></p>",
       }) {
    world->Server->prescribe("/form", Reply::html(form));
    // The round before has left the tab at the form. Going back to a plain page of the same site
    // gives each round the same start, and addresses such as /form are resolved against it.
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    // The menu and the footer are there to mislead: "How to apply" and "My applications" speak of
    // applying, but lead to no form. They are the same for each way.
    open(
        fmt::format("<nav><a href=#how>How to apply</a> <a href=#mine>My applications</a></nav><h1>Baker</h1>{}"
                    "<footer><button>Contact</button></footer>",
                    way));
    const auto found = FindGeneric(run, 10s);
    ASSERT_FALSE(found.Err) << way << ": " << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x") << way;
  }
}

// The page may draw its form between two looks.
// Old sites have their menu in one frame, and the page in another.
TEST_F(Pages, APostingBesideAMenuInFramesIsEntered) {
  const std::string form =
      "<form id=x><label>Name <input></label><input type=email><input type=file><button>Send</button></form>";
  // The outer page is nothing but a frameset; the heading and "Apply now" lie in its second frame.
  // A look at the outer document alone would find neither of them, nor a form.
  world->Server->prescribe("/frames",
                           Reply::html("<html><frameset cols='190,*'><frame src=/menu><frame src=/job></html>"));
  world->Server->prescribe("/menu", Reply::html("<a href=/about>About us</a>"));
  world->Server->prescribe("/job", Reply::html("<h1>Baker</h1><a href=/form>Apply now</a>"), 2);
  world->Server->prescribe("/form", Reply::html(form));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/frames"));
  const auto found = FindGeneric(run, 10s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, WhatSendsTheQuestionsOfAPageDoesntLeadToThem) {
  static const std::string script = browser::PageScript(scripts::findOpeners);
  // Runs the script that looks for ways to a form by itself, without the clicks FindGeneric would
  // make, so that the ways can be counted. Raw JSON is enough for the result because nothing but
  // its size is used.
  const auto ways = [&](std::string_view page) {
    open(page);
    return run.Tab
        .Call<std::vector<json::Raw>>(run.Life, script, "solicitud|ansøgning", "next", SendWords, "login", "indeed",
                                      false, "")
        .value()
        .size();
  };
  const std::string asks = "<form><label>Nombre <input></label><label>Correo <input type=email></label>";
  // The same words are judged by what stands with them. Alone on a posting, "Enviar solicitud"
  // leads to the questions and counts as one way. Below, behind two fields in one form, it would
  // send the answers and must not count.
  EXPECT_EQ(ways("<h1>Cook</h1><button>Enviar solicitud</button>"), 1u);
  for (const std::string_view sends :
       {"Enviar solicitud", "Envíe su solicitud", "Presenta tu solicitud", "Indsend ansøgning"})
    EXPECT_EQ(ways(fmt::format("{}<button>{}</button></form>", asks, sends)), 0u) << sends;
  // A link with an address of its own stays a way even beside the questions, since it stands
  // outside their form and sends nothing.
  EXPECT_EQ(ways(asks + "</form><a href=/form>Send ansøgning</a>"), 1u);
}

TEST_F(Pages, WhatElseAPageAsksOfItsGuestsIsNoApplication) {
  const std::string book = "<label>Arriving <input type=date></label><label>Leaving <input type=date></label>";
  for (const std::string& tool : {
           "<div>" + book + "<label>Guests <select><option>1</select></label><button>Check availability</button></div>",
           "<form>" + book + "<select><option>Strandhaus</select><button>Verfügbarkeit</button></form>",
           std::string("<div><label>Loan <input></label><label>Years <input></label><label>Interest <input></label><a "
                       "role=button>Calculate</a></div>"),
       }) {
    std::string page = posting(
        "<form id=x><label>Name <input></label><input type=email><input type=file><button>Send</button></form>");
    // The first heading in the text is the posting's own, so the tool lands in `main` right above
    // it. The finder must pass over the tool and click "Apply now", which clears `main` and the
    // tool with it. The page is built anew for each tool because insert changes it.
    open(page.insert(page.find("<h1>"), tool));
    const auto found = FindGeneric(run, 5s);
    ASSERT_FALSE(found.Err) << tool << ": " << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x") << tool;
  }
}

TEST_F(Pages, WhatAPageCallsOpenIsItsOwn) {
  // A function named `open` that a page declares takes the place of window.open. The form must be
  // found all the same, and afterwards the page must still have its own function: called once
  // more, it answers "a list" as before.
  open(
      "<h1>Baker</h1><button onclick='document.forms[0].hidden = false'>Apply</button><form id=form hidden><label>Name "
      "<input></label>"
      "<input type=email><input type=file><button>Send</button></form><script>function open() { return 'a list' }"
      "</script>");
  EXPECT_FALSE(FindGeneric(run, 10s).Err);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => window.open()"), "a list");
}

TEST_F(Pages, BetweenApplyAndTheFormMayStandAPageOfWords) {
  // Two clicks are needed: "Apply now" brings the words, and their "Continue" shows the form. The
  // form is there from the first click on but hidden, so it must not be reported before the
  // second.
  open(
      posting("<h1>Before you begin</h1><p>It takes 15 minutes.</p><a href='#' onclick=\"form.hidden = false; "
              "this.remove()\">Continue</a><form id=form hidden><label>E-mail <input></label><button>Next</button>"
              "</form>"));
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "form");
}

// Whatever it says: "Chuck your hat in the ring".
TEST_F(Pages, TheOnlyLinkOnALineOfItsOwnLeadsOn) {
  const auto baker = [&](std::string_view way, std::string_view more) {
    static int forms = 0;  // none leads where another one has led
    const std::string form = fmt::format("/f{}", ++forms);
    world->Server->prescribe(
        form,
        Reply::html(
            "<form id=x><label>Name <input></label><input type=email><input type=file><button>Send</button></form>"));
    open(fmt::format("<h1>Baker</h1><p>We bake at night.</p><p><a href={}>{}</a></p>{}", form, way, more));
    // Gives the error and not the finding, so in the checks below true means that no way was
    // found.
    return FindGeneric(run, 5s).Err;
  };
  // The line below has a link too, but in the midst of a sentence. It doesn't compete with a link
  // that has a line to itself, so these two are followed although their words say nothing of
  // applying.
  for (const std::string_view way : {"Chuck your hat in the ring →", "Tell us about you →"})
    EXPECT_FALSE(baker(way, "<p>Questions? Read <a href=/about>what we do</a> first.</p>")) << way;
  // Now a second link has a line to itself, and neither can be told to be the way. In the next
  // check the link is the only one, but "Contact us" says clearly that it leads elsewhere.
  EXPECT_TRUE(baker("Chuck your hat in the ring", "<p><a href=/g>Or have a yarn</a></p>"));
  EXPECT_TRUE(baker("Contact us", ""));
}

TEST_F(Pages, ASignInIsNoneBesideAWayThatNeedsNoAccount) {
  for (const std::string_view way :
       {"Apply without an account", "Continue as a guest", "Ohne Registrierung bewerben", "Candidatar-se sem cadastro",
        "Fortsätt utan konto", "Continuer sans dossier", "Start application without TalentPass"}) {
    // The button removes the sign-in as its `previousSibling`. This works because nothing stands
    // between the form's end and the button: a blank there would be a text node, which would be
    // removed in its place, and the sign-in would remain.
    open(posting(fmt::format(
        "<form><h2>Sign in</h2><input type=email><input type=password><button>Sign in</button></form><button "
        "onclick=\"this.previousSibling.remove(); x.hidden = false; this.remove()\">{}</button><form id=x "
        "hidden><h2>Your "
        "application</h2><label>Name <input></label><input type=email><input type=file><button>Send</button></form>",
        way)));
    const auto found = FindGeneric(run, 10s);
    ASSERT_FALSE(found.Err) << way << ": " << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x") << way;
  }
}

// Old sites have their customers' sign-in beside every page.
TEST_F(Pages, ASignInBesideThePostingIsNotForThoseWhoApply) {
  // Unlike in the test before, the sign-in is on the posting's own page and not behind "Apply". A
  // name with one password field is a wall of the kind "login" when it stands alone; beside a way
  // to apply it must not end the search.
  open(
      "<table><tr><td><form><b>Customers</b><input name=user><input type=password><input type=submit "
      "value=Enter></form>"
      "<td><h1>Baker</h1><a href='#' onclick='this.remove(); x.hidden = false'>» Apply for this job «</a><form id=x "
      "hidden><label>Name <input></label><input type=email><input type=file><button>Send</button></form></table>");
  const auto found = FindGeneric(run, 10s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, WhoComesForTheFirstTimeGoesOnBesideTheSignIn) {
  // Each row holds the heading beside the sign-in, the button below it and whether that button
  // leads on. "New applicants" occurs with both outcomes, so the heading alone doesn't decide:
  // "Register to apply" wants an account first, and the search has to end at the login wall.
  const std::tuple<std::string_view, std::string_view, bool> ways[] = {
      {"I am applying for the first time", "Continue", true},
      {"New applicants", "Start New Application", true},
      {"New applicants", "Fill out a new job application", true},
      {"Ohne Konto bewerben", "Bewerbung starten", true},
      {"New applicants", "Register to apply", false}};
  for (const auto& [heading, button, leads] : ways) {
    SCOPED_TRACE(button);
    open(posting(fmt::format(
        "<div><h2>I already have a login</h2><form><input type=email><input type=password><button>Sign in</button>"
        "</form></div><div><h2>{}</h2><button onclick=\"document.querySelectorAll('div').forEach(box => box.remove()); "
        "x.hidden = false\">{}</button></div><form id=x hidden><h2>Your application</h2><label>Name <input></label>"
        "<input type=email><input type=file><button>Send</button></form>",
        heading, button)));
    const auto found = FindGeneric(run, 10s);
    // Comparing the texts covers both outcomes in one check, and a failure shows the words of an
    // error that nobody expected.
    EXPECT_EQ(found.Err ? found.Err->text() : "", leads ? "" : adapters::ErrLoginWall.text());
    if (!leads) continue;
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
  }
}

TEST_F(Pages, WhoTypesNeedsNoFileToFillInTheForm) {
  // The dialog holds a field for a file that is all but invisible, and a button that would fill in
  // the form from it. Neither makes the dialog the application. The way on is "Apply manually",
  // which removes the dialog and shows a form that asks for no file at all.
  open(
      posting("<div role=dialog><h2>Start your application</h2><button>Autofill with resume</button><input type=file "
              "aria-label=Resume style='position:absolute; width:1px; height:1px; opacity:0'><button onclick=\"this."
              "parentNode.remove(); x.hidden = false\">Apply manually</button><button>Close</button></div><form id=x "
              "hidden><label>Name <input></label><input type=email><label>City <input></label><button>Save and "
              "continue</button></form>"));
  const auto found = FindGeneric(run, 10s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, OfTheWaysInADialogTheOneThatNeedsNoOtherSite) {
  // Three clicks lead to the form: "Apply now", then "Postularme", then "Con mis datos". The
  // dialog is part of the page before it shows, so its ways count once it is open. Of these, the
  // cross closes it, and the one with LinkedIn leads to another site's sign-in.
  open(posting(
      "<button onclick=\"way.style.display = 'block'\">Postularme</button><p>Trabajá con nosotros</p><a href=/>Ver "
      "todas las búsquedas</a><div id=way role=dialog style='display:none'><button aria-label=Cerrar>×</button>"
      "<h2>¿Cómo querés postularte?</h2><a href='#' onclick='way.remove(); x.hidden = false'>Con mis datos</a>"
      "<a href=/auth/linkedin>Postularme con LinkedIn</a></div><form id=x hidden><label>Nombre <input></label>"
      "<input type=email><input type=file><button>Enviar</button></form>"));
  const auto found = FindGeneric(run, 10s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, ADryRunReadsWhatAnOldButtonWouldLeadTo) {
  guard();
  // The whole posting is one form that its link sends by script, as old sites do. Sending it would
  // post to the site, which a dry run must not do, but its address can be read without that.
  const std::string posting =
      "<form id=all method=post action=/form?job=1><input name=search><input type=hidden name=target><h1>Baker</h1>"
      "<a href='javascript:all.submit()'>Apply</a></form>";
  for (const bool shows : {true, false}) {
    world->Server->prescribe("/posting", Reply::html(posting));
    world->Server->prescribe("/posting", Reply::html(posting));
    // In the first round the address answers with the application. In the second it answers 405,
    // which in HTTP means that the method isn't allowed, so the form can't be seen without a
    // submit.
    world->Server->prescribe("/form", shows ? Reply::html("<form id=x method=post><label>Name <input></label><input "
                                                          "type=email><input type=file><button>Send</button></form>")
                                            : Reply{.Status = 405});
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/posting"));
    const auto found = FindGeneric(run, 10s);
    ASSERT_FALSE(found.Err) << found.Err->text();
    const auto root = *run.Tab.Find(run.Life, found.Root);
    // Without the form the search still ends without an error. It gives another element as root,
    // and `First` is filled, as in WhatBeginsAnApplicationMaySayOnlyThatItStarts.
    EXPECT_EQ(*root->Attribute(run.Life, "id") == "x", shows);
    EXPECT_EQ(found.First.empty(), shows) << "only a submit tells the site that somebody applies";
  }
}

TEST_F(Pages, NotEverythingBehindApplyIsABeginning) {
  // Most of these have one or two fields and a button that leads on, just like the beginnings
  // accepted in AnApplicationMayBeginWithVeryLittle. The heading tells them apart. The last has no
  // heading, but says that the position is filled.
  for (const std::string_view other :
       {"<form><h2>Get job alerts</h2><input type=email><button>Continue</button></form>",
        "<form><h2>Sign in</h2><input type=email><button>Next</button></form>",
        "<form><h2>Contact us</h2><label>Name <input></label><input type=email><button>Send</button></form>",
        "<form><h2>Refer a friend</h2><label>Name <input></label><button>Next</button></form>",
        "<form><h2>Find a job</h2><input type=search><select><option>Ohio</select><button>Search</button></form>",
        "<form><h2>Create an account</h2><input type=email><button>Continue</button></form>",
        "<p>This position has been filled.</p><form><input type=email><button>Continue</button></form>"}) {
    open(posting(other));
    EXPECT_TRUE(FindGeneric(run, 5s).Err) << other;
  }
  // What only leads on is no button of another form, which a dry run would try to send.
  guard();
  open(
      "<h1>Baker</h1><div><h2>Questions?</h2><form method=post action=/contact><label>Your name <input></label>"
      "<textarea></textarea><button onclick=\"document.title = 'clicked'\">Send message</button></form></div>");
  EXPECT_TRUE(FindGeneric(run, 5s).Err);
  // Two checks, because a click can happen without a request: the title would show that the button
  // was pressed, the count that its form was sent.
  EXPECT_NE(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "clicked");
  EXPECT_EQ(world->Server->count("/contact"), 0);
  // What stood beside the posting all the time isn't what "Apply" has brought.
  open(posting("<p>One moment</p>", "<form><input type=email><button>Send</button></form>"));
  EXPECT_TRUE(FindGeneric(run, 5s).Err);
}

TEST_F(Pages, AnOldButtonThatOnlyLeadsToAnAddressMayBeUsed) {
  guard();
  world->Server->prescribe("/start",
                           Reply::html("<form id=x method=post><table><tr><td>E-mail<td><input name=f1></table>"
                                       "<input type=submit value='To page 2'></form>"));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
  // A form without a method is sent by GET, so "Apply" merely leads to /start?job=1, as a link
  // would. A dry run may use it, unlike a form that posts.
  open(
      "<h1>Baker</h1><form action='http://employer.test/start'><input type=hidden name=job value=1>"
      "<input type=submit value=Apply></form>");
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, AClosedPostingIsKnownByWhatItSaysAboutItself) {
  // The lower entries have words of the upper ones without their meaning. "Until the position is
  // filled" is a condition, and the 404 beside it a house number. "Inscripciones cerradas" closes
  // the posting, while "Inscripción finalizada" says that one candidate's application is done.
  const std::pair<std::string_view, bool> cases[] = {
      {"This position has been filled.", true},
      {"We are no longer accepting applications", true},
      {"<h1>404</h1>", true},
      {"Esta vaga foi encerrada", true},
      {"The page you are looking for doesn’t exist.", true},
      {"A página que você procura não existe.", true},
      {"Esta oferta ya no está disponible", true},
      {"Diese Stelle ist bereits besetzt.", true},
      {"Applications closed on 12 December 2026.", true},
      {"The application deadline has passed", true},
      {"Inscripciones cerradas", true},
      {"Deze vacature is vervuld.", true},
      {"Stillingen er besat", true},
      {"Ogłoszenie wygasło", true},
      {"Open until the position is filled. Rua Augusta, 404", false},
      {"Uppgifterna sparas i 24 månader efter att tjänsten har tillsatts.", false},
      {"Inscripción finalizada", false},
      {"Candidatura finalizada!", false},
      {"Your candidatura will be read after the application deadline", false},
      {"Applications are reviewed once the role is closed", false},
      {"The wall between the teams has been removed", false},
  };
  for (const auto& [text, closed] : cases) {
    // StillThere fails for a posting that is closed as well as for a page that is gone. Both count
    // as closed here, which is why "404" stands in the table as true.
    open(text);
    EXPECT_EQ(!StillThere(run), closed) << text;
  }
}

TEST_F(Pages, AListOfPostingsSaysOfOthersThatTheyAreClosed) {
  // The title tells which entry of a list is the candidate's. Without it, no sentence about a
  // filled job could be assigned to one of them.
  run.Applicant.Job.Title = "Baker";
  const std::string filled = "<p>Sorry, this job has been filled.</p>", way = "<a href=/baker>Details</a>";
  // Makes a list of two entries from the same tag, the first ours and the second another's, so
  // that the sentence can be moved from one to the other.
  const auto entries = [&](std::string_view tag, std::string_view ours, std::string_view others) {
    return fmt::format("<h1>Jobs</h1><{0}>{1}</{0}><{0}>{2}</{0}>", tag, ours, others);
  };
  // Below headings a sentence belongs to the heading before it: the first two cases differ in
  // nothing but the side on which it stands. In boxes the box decides and not the order: in the
  // sixth case the sentence follows right after Baker's entry, but is the first thing in Cook's
  // box. Where the page's main heading is the job itself, what stands below is said of that job.
  const std::pair<std::string, bool> cases[] = {
      {"<h1>Jobs</h1><h2>Baker</h2><p>" + way + "</p><h2>Cook</h2>" + filled, false},
      {"<h1>Jobs</h1><h2>Baker</h2>" + filled + "<h2>Cook</h2>" + way, true},
      {"<h1>Jobs</h1><h2>Cook</h2>" + filled + "<h2>Baker</h2><p>" + way, false},
      {entries("li", "<b>Baker</b>, full time", "<b>Cook</b>: this position has been filled") + "<input type=file>",
       false},
      {entries("li", "<b>Baker</b>: this position has been filled", "<b>Cook</b>, full time") + "<input type=file>",
       true},
      {entries("div", "<h3>Baker</h3>" + way, filled + "<h3>Cook</h3>"), false},
      {entries("div", filled + "<h3>Baker</h3>" + way, "<h3>Cook</h3>" + way), true},
      {"<table><tr><td>Cook<td>Position filled<tr><td>Baker<td>" + way + "</table>", false},
      // What stands further down on the posting's own page is said of it.
      {"<h1>Baker</h1>" + way + "<h2>How to apply</h2>" + filled, true},
      {"<h1>Baker</h1><ul><li>Baker<li>Leeds<li>Position filled</ul>" + way, true},
      {"<div><h1>Baker</h1>" + way + "</div><div>" + filled + "</div><h2>Other jobs</h2><ul><li>Cook " + way + "</ul>",
       true},
  };
  for (const auto& [page, closed] : cases) {
    open(page);
    EXPECT_EQ(!StillThere(run), closed) << page;
  }
}

TEST_F(Pages, WithoutAFormTheAnswerOfTheSiteTellsWhy) {
  // The address matters as much as the title: WhyNoForm compares where the tab has ended with
  // where the posting was. A page at /jobs has been reached instead of /jobs/baker-17.
  run.Applicant.Job = {.Title = "Baker", .URL = "http://employer.test/jobs/baker-17"};
  struct Case {
    int status;
    const char *path, *says;
    Error why;
  };
  // 500 and 503 mean that the page didn't load, 403 and 429 that the site turns the app away. A
  // 404 closes the posting, but not when the page still shows the job. With 200 at /jobs, a list
  // without "Baker" means that the posting is gone, and one with it just that no form was found.
  // The start page alone proves nothing.
  const Case cases[] = {
      {500, "/jobs/baker-17", "<h1>Oh nein</h1>", adapters::ErrPageNotLoaded},
      {503, "/jobs/baker-17", "Voltamos logo", adapters::ErrPageNotLoaded},
      {403, "/jobs/baker-17", "Access Denied", ErrTurnedAway},
      {429, "/jobs/baker-17", "Un momento", ErrTurnedAway},
      {404, "/jobs/baker-17", "Introuvable", adapters::ErrPostingClosed},
      {404, "/jobs/baker-17", "<h1>Baker</h1><p>We bake.</p>", adapters::ErrFormNotFound},
      {200, "/jobs", "<h1>Our jobs</h1><a href=#>Cook</a>", adapters::ErrPostingClosed},
      {200, "/jobs", "<h1>Our jobs</h1><a href=#>Baker</a>", adapters::ErrFormNotFound},
      {200, "/", "<h1>Welcome</h1>", adapters::ErrFormNotFound},
      {200, "/", "<h1>Baker</h1><div class='app-spinner'><i>o</i></div>", adapters::ErrFormNotFound},
      {200, "/", "<h1>Baker</h1><div class='app-spinner'><svg width=9></svg></div>", adapters::ErrPageNotLoaded},
      {200, "/", "<h1>Baker</h1><p>Carregando…", adapters::ErrPageNotLoaded},
      {200, "/", "<h1>Baker</h1><p>We are loading bread from 4 to 5.", adapters::ErrFormNotFound}};
  // The last rows ask whether a page is still loading. An element whose class speaks of a spinner
  // counts when it holds a drawing, but not when it holds text. "Carregando…" counts, while the
  // word "loading" within a sentence about bread doesn't.
  for (const auto& [status, path, says, why] : cases) {
    Reply reply = Reply::html(says);
    reply.Status = status;
    world->Server->prescribe(path, reply);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, fmt::format("http://employer.test{}", path)));
    EXPECT_EQ(WhyNoForm(run).text(), why.text()) << status << " " << says;
  }
}

TEST_F(Pages, AMissingPageBehindThePostingClosesNothing) {
  run.Applicant.Job = {.Title = "Baker", .URL = "http://employer.test/jobs/baker-17"};
  const auto ends = [&](int status, std::string_view says) {
    // The rounds share one run. What an earlier search has noted about the posting must not carry
    // over, or the next round wouldn't start at a posting that is yet to be seen.
    run.PostingSeen = false;
    Reply missing = Reply::html(std::string(says));
    missing.Status = status;
    world->Server->prescribe("/jobs/baker-17", Reply::html("<h1>Baker</h1><a href=/apply/17>Apply now</a>"));
    world->Server->prescribe("/apply/17", missing);
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/jobs/baker-17"));
    const auto found = FindGeneric(run, 5s);
    // A bare "not found" is the case in which WhyNoForm is asked for the reason. A search that
    // already has a more precise error keeps it.
    return isBareNotFound(*found.Err) ? WhyNoForm(run).text() : found.Err->text();
  };
  // The same status closes the posting in the test before, where the posting's own address answers
  // with it. Here the posting was there and the page behind its button is gone, so the way is at
  // fault. The last check shows that a sentence about the job itself still closes it.
  EXPECT_EQ(ends(404, "<h1>Page not found</h1><a href=/jobs>Our jobs</a>"), ErrWayMissing.text());
  EXPECT_EQ(ends(404, "<h1>Introuvable</h1>"), ErrWayMissing.text());
  EXPECT_EQ(ends(200, "<p>This page doesn't exist.</p>"), ErrWayMissing.text());
  EXPECT_EQ(ends(200, "<p>This job is no longer available.</p>"), adapters::ErrPostingClosed.text());
}

TEST_F(Pages, OnlyThisJobIsAppliedFor) {
  run.Applicant.Job = {.Title = "Accountant", .Location = "Austin, TX"};
  // Gives the ids of what was clicked, in order. The page's handler notes each click and prevents
  // what it would do, so the tab stays where it is and the log can be read afterwards. As no form
  // ever shows, the search has to end with an error.
  const auto clicked = [&](std::string_view page) {
    open(std::string(page) +
         "<script>log = ''; onclick = event => { log += event.target.id; event.preventDefault() }</script>");
    EXPECT_TRUE(FindGeneric(run, 15s).Err);
    return run.Tab.Call<std::string>(run.Life, "() => log").value_or("");
  };
  // In a list each button belongs to its entry.
  EXPECT_EQ(clicked(R"(<ul><li><b>Accountant</b> Houston <a id=a href=/jobs/1001>Apply</a></li>
      <li><b>Assistant Accountant</b> Austin <a id=b href=/jobs/1002>Apply</a></li>
      <li><b>Accountant</b> Austin <a id=c href=/jobs/1003>Apply</a></li></ul>)"),
            "c");
  EXPECT_EQ(
      clicked("<table><tr><td>7<td>Cook<td>Austin<td><a id=a href=/a>Cadastrar currículo</a><tr><td>8<td>ACCOUNTANT"
              "<td>Austin<td><a id=b href=/b>Cadastrar currículo</a></table>"),
      "b");
  // Where the list has no such buttons, the title leads to the posting.
  EXPECT_EQ(clicked("<p><a id=b href=/b>Accountant</a></p>"), "b");
  // The town stands in another cell than the link, so the whole row has to be read to choose
  // between two links with the same title.
  EXPECT_EQ(clicked("<table><tr><td><a id=a href=/a>Accountant</a><td>Houston<tr><td><a id=b href=/b>Accountant</a>"
                    "<td>Austin<tr><td><a id=c href=/c>Assistant Accountant</a><td>Austin</table>"),
            "b");
  // Who takes a résumé beside the way to apply keeps it for jobs to come.
  EXPECT_EQ(
      clicked(
          "<nav><a id=a href=/a>Send us your CV</a></nav><a id=b href=/b>Apply</a><a id=c href=/c>Leave your CV</a>"),
      "b");
  EXPECT_EQ(
      clicked("<header><a id=a href=#form>Apply now</a></header><h2>Similar jobs</h2><a id=b href=/x>Apply now</a>"),
      "a");
  // Its words tell nothing, but those around it do; a button beside it is no part of them.
  EXPECT_EQ(
      clicked("<h2>Comment candidater ?</h2><p><a id=a href=/f/1182>Accéder au formulaire</a> <button>PDF</button></p>"
              "<footer><a id=b href=/c>Accessibilité : partiellement conforme</a></footer>"),
      "a");
  // "Start" is where many applications begin, but here it is the first link of a menu. The
  // sentence about applying asks for a letter, so nothing may be clicked.
  EXPECT_EQ(
      clicked(
          "<p><a href=/start id=a>Start</a> | <a href=/b>Gruppen</a> | <a href=/c>Spenden</a> | <a href=/d>Haus</a></p>"
          "<p>Ihre schriftliche Bewerbung richten Sie bitte an das Pfarramt.</p>"),
      "");
  EXPECT_EQ(clicked("<p>This job has been closed</p><a id=a href=#form>Apply</a>"), "");
  // Nor does every link beside such words lead to it.
  EXPECT_EQ(
      clicked("<p>Apply by post. Our address stands <a id=a href=/a>here</a>. We answer all applications within a "
              "week. <a id=b href=/b>Our team</a> can't wait. Or apply by <a id=c href='mailto:a@b.test'>this "
              "link</a>. Please fill in our <a id=d href=/d>feedback form</a>, too.</p>"),
      "");

  // Compares two addresses without a page: does the second name another posting than the first? It
  // keeps a button from leading to someone else's job.
  const auto other = [](std::string_view posting, std::string_view address) {
    return NamesAnotherPosting(*Url::parse(posting), *Url::parse(address));
  };
  EXPECT_TRUE(other("https://a.test/jobs/4471-chef", "https://a.test/jobs/4480/apply"));
  EXPECT_FALSE(other("https://a.test/jobs/4471-chef", "https://a.test/jobs/4471-chef/apply"));
  EXPECT_FALSE(other("https://a.test/jobs/4471", "https://a.test/apply/4471"));
  EXPECT_FALSE(other("https://a.test/jobs/sous-chef-4471", "https://a.test/jobs/4471/apply"));
  EXPECT_TRUE(other("https://a.test/jobs/sous-chef-14471", "https://a.test/jobs/4471/apply"));
  EXPECT_FALSE(other("https://a.test/jobs/4471", "https://b.test/jobs/1234"));
}

TEST_F(Pages, ACaptchaThatAsksNobodyIsNoWall) {
  // The frame of an invisible captcha asks nobody for a click, so the page counts as one without a
  // form. With the normal size it is a wall.
  open("<a href=#>Apply</a><iframe title=reCAPTCHA src='/recaptcha/api2/anchor?size=invisible'></iframe>");
  EXPECT_EQ(WallOf(run).text(), adapters::ErrFormNotFound.text());
  open("<iframe title=reCAPTCHA src='/recaptcha/api2/anchor?size=normal'></iframe>");
  EXPECT_EQ(WallOf(run).text(), adapters::ErrCaptchaWall.text());
  // A password field and a captcha stand together here, and the sign-in is the reason given.
  open("<input type=password><iframe src='/hcaptcha/'></iframe>");
  EXPECT_EQ(WallOf(run).text(), adapters::ErrLoginWall.text());
}

TEST_F(Pages, OnlyWhatOffersToApplyIsClicked) {
  open(R"(<main><a href=http://www.indeed.com/x onclick="log += 'indeed'; return false">Apply</a>
    <button onclick="log += 'linkedin'">Apply with LinkedIn</button>
    <a target=_blank href=# onclick="log += 'link '">Apply now</a>
    <button onclick="log += 'button '">I'm interested</button>
    <button onclick="log += 'third '">Apply here</button></main>
    <button onclick="log += 'fourth '">Apply online</button><script>log = ''</script>)");
  const auto found = FindGeneric(run, 15s);
  EXPECT_EQ(found.Err->text(), adapters::ErrFormNotFound.text());
  // The log shows order and number at once. In `main` the two buttons come before the link, each
  // clicked once. The button outside `main` isn't clicked, nor are the two ways through other
  // sites.
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => log"), "button third link ");
}

TEST_F(Pages, TheServiceIsAskedOnceWhatOpensTheForm) {
  int asked = 0;
  run.Maps = std::make_shared<forms::FormMaps>();
  run.Offers.MapForm = [&](const Context&, const tasks::MapFormRequest& request) -> Result<tasks::MapFormResponse> {
    ++asked;
    EXPECT_EQ(request.Heading, "Baker");
    return tasks::MapFormResponse{.Controls = {{"c0", "other"}, {"c1", "apply"}}};
  };
  open(R"(<h1>Baker</h1><button>Our ovens</button>
    <button onclick="document.body.innerHTML = '<form id=x><input type=file></form>'">Bake with us</button>)");
  const auto found = FindGeneric(run, 15s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(found.By, FoundBy::Service);
  // The search goes on after the click, until the form has shown, and must not ask a second time
  // for the same page.
  EXPECT_EQ(asked, 1);
}

TEST_F(Pages, ADescribedFormIsOpenedByClicksOfWhichEachIsMadeOnce) {
  open(
      R"(<button onclick="++clicks">Apply</button><button id=second onclick="document.forms[0].hidden = false">Apply</button>
    <form id=form hidden><input></form><script>clicks = 0</script>)");
  // The selectors of the form are tried in order, and the one that fits is returned. "button" with
  // its pattern fits both buttons, but the counter must end at 1: the first is clicked once, shows
  // nothing, and isn't clicked again while the search goes on to the second.
  EXPECT_EQ(ReachForm(run, {"#none", "#form"}, {{"button", "^Apply$"}, {"#second", ""}}, 15s).value_or(""), "#form");
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 1);
  // The run may no longer touch the page. ReachForm has to refuse before it clicks, so the counter
  // stays at 1.
  run.MayTouch = [](std::string_view) { return false; };
  EXPECT_TRUE(ReachForm(run, {"#none"}, {{"button", ""}}, 15s).error().is(adapters::ErrRecipeNotAuthorized));
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 1) << "the page isn't the site's own";
}

TEST_F(Pages, NobodyWaitsForAFormOnAPageThatHasComeToRest) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  const Time start = run.Clock->now();
  open("<p>Welcome</p>");
  // The limit is 60 seconds, but the page has nothing under way and counts as at rest after 300
  // milliseconds. The bound of 30 seconds below is wide on purpose: it proves that the limit
  // wasn't waited out, even on a slow machine.
  EXPECT_TRUE(ReachForm(run, {"#form"}, {}, 60s, 300ms).error().is(adapters::ErrFormNotFound));
  EXPECT_LT(run.Clock->now() - start, 30s);
  // The form comes after 1.5 seconds, five times the 300 milliseconds of rest. It is found because
  // a pending timer counts as something under way.
  open("<script>setTimeout(() => { document.body.innerHTML = '<form id=form><input></form>' }, 1500)</script>");
  EXPECT_EQ(ReachForm(run, {"#form"}, {}, 60s, 300ms).value_or(""), "#form") << "it has something under way";
}

TEST_F(Pages, NobodyWaitsForPicturesThatDontArrive) {
  world->Server->prescribe("/hang", {.Hang = true});
  // The picture is never answered, so the page's load event can't come. The script is loaded apart
  // from the page's text and sets the title once it has run, which shows whether WaitLoad has
  // returned too early.
  world->Server->prescribe("/pictures", Reply::html("<img src=/hang><script async src=/after/4000 "
                                                    "onload='document.title = `begun`'></script>"));
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/pictures"));
  const Time start = run.Clock->now();
  WaitLoad(run, 60s);
  // The wait has to end well before its limit of 60 seconds although the picture is still open,
  // and the title below shows that it didn't end before the script had run.
  EXPECT_LT(run.Clock->now() - start, 40s);
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => document.title").value_or(""), "begun")
      << "a script is waited for";
}

TEST_F(Pages, AFormThatBeginsWithButtonsToChooseFrom) {
  open(
      "<h1>Quick apply</h1><div id=card><h2>Are you 18 or over?</h2><div role=radiogroup><button "
      "role=radio>Yes</button>"
      "<button role=radio>No</button></div><button>Next</button></div>");
  // There is no input on this page, so the two fields are the buttons with the role of a radio
  // button. "Next" isn't counted.
  EXPECT_EQ(FindForm(run).value_or(FoundForm()).Fields, 2);
}

// Whatever stands around the word, in any order, as long as all of it speaks of the application.
TEST(Buttons, SendAnApplicationByTheirWords) {
  // The shared patterns carry no mark for upper and lower case, so the test sets it in front, as
  // whoever uses them must do in his own syntax.
  const Pattern sends("(?i)" + std::string(SubmitText));
  for (const char* const text : {"Submit",
                                 "Send my application now",
                                 "Send it off",
                                 "Enviar tudo",
                                 "Review and submit",
                                 "I confirm, submit application",
                                 "Apply for this job",
                                 "Bewerbung verbindlich absenden",
                                 "Jetzt online bewerbung einreichen",
                                 "Angaben prüfen und senden",
                                 "Jetzt bewerben",
                                 "Confirmar e enviar candidatura",
                                 "Enviar mi solicitud",
                                 "Envía tu postulación",
                                 "Inscribirme en esta oferta",
                                 "Envoyer définitivement ma candidature",
                                 "Definitief versturen",
                                 "Skicka in min ansökan",
                                 "Wyślij swoje zgłoszenie",
                                 "Hotovo, pošlete to týmu"})
    EXPECT_TRUE(sends.matches(text)) << text;
  // Each of these begins like a button that sends, but some word leads elsewhere: "Submit & join
  // our network" does more than send, "Send me jobs" asks for something, and "Confirmar e
  // continuar" leads on where "Confirmar e enviar candidatura" would send.
  for (const char* const text :
       {"Submit & join our network", "Send me jobs", "Send message", "Enviar a un amigo", "Finish later", "Review",
        "Confirmar e continuar", "Absenden und Konto anlegen", "Weiter zur Kontrolle"})
    EXPECT_FALSE(sends.matches(text)) << text;
}

TEST(Buttons, ShowAllAnswersOnceMoreByTheirWords) {
  const Pattern reviews("(?i)" + std::string(ReviewText));
  // The verb needs something of the candidate's beside it: his application, answers or data. "Save
  // and review" passes without, and "before submitting" does no harm, since it doesn't say that
  // this button sends.
  for (const char* const text :
       {"Check your application", "Review my answers", "Save and review", "Check your details before submitting",
        "Rever minha candidatura", "Conferir os dados", "Revisar mis datos", "Comprueba tu solicitud", "Angaben prüfen",
        "Bewerbung nochmals überprüfen", "Vérifier ma candidature", "Relire mes réponses", "Verifica i tuoi dati",
        "Controleer je gegevens", "Sollicitatie controleren", "Sprawdź swoje dane", "Granska din ansökan",
        "Kontroller opplysningene dine", "Gennemse ansøgningen"})
    EXPECT_TRUE(reviews.matches(text)) << text;
  // "Check" alone, or with a postcode, an e-mail address or a code, tests a single entry. "Angaben
  // prüfen und senden" must not fit here because it sends, and the test before expects SubmitText
  // to fit it; a button taken for a mere review could send the form unnoticed.
  for (const char* const text :
       {"Check", "Check postcode", "Check email", "Check application status", "Verificar", "Verificar código",
        "Angaben prüfen und senden", "Vérifier et envoyer", "Review our privacy policy", "Preview résumé"})
    EXPECT_FALSE(reviews.matches(text)) << text;
}

}  // namespace
}  // namespace quillon::apply
