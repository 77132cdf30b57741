// Small pages, each with one thing that decides whether an application is found, walked through, sent or believed.
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "apply/run_form.h"
#include "apply/summary.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "forms/test_forms.h"

namespace quillon::apply {
namespace {

using standins::Reply;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

struct Pages : forms::FormTest {
  static void SetUpTestSuite() {
    FormTest::SetUpTestSuite();
    if (world->Browser && !world->Watch) world->Watch = std::make_unique<guard::Watch>(*world->Browser);
  }
  void SetUp() override {
    FormTest::SetUp();
    world->Server->forget();
    run.Offers.Broken = [this](const forms::Breakage& breakage) {
      broken.push_back(breakage.What + ": " + breakage.Fallback);
    };
  }
  void TearDown() override {
    run.Guard.reset();
    FormTest::TearDown();
  }
  // A guarded tab, which may send when there is a permit.
  void guard(const forms::Permit* permit = nullptr) {
    run.Guard = world->Watch->Open(run.Life, {.Right = permit}).value();
    run.Tab = run.Guard->Tab();
    run.Permit = permit;
  }
  std::vector<std::string> broken;
};

// ---- what a page shows --------------------------------------------------------------------------------------------

TEST_F(Pages, TheApplicationFormIsFound) {
  struct Case {
    const char *page, *id;  // of the form; null: no application
    const char* wall = "";
  };
  const std::string fields = "<input name=a><input name=b type=email><input name=c>";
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
          std::string("<input type=button value='Save and continue'></form>")};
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
                        {pages[14].c_str(), "x"}};
  for (const auto& [page, id, wall] : cases) {
    SCOPED_TRACE(page);
    open(page);
    ASSERT_TRUE(becomes([&] { return *run.Tab.Call<bool>(run.Life, "() => document.readyState === 'complete'"); }));
    // The document of a frame comes a little later than its page.
    auto form = FindForm(run);
    (void)becomes([&] { return (form = FindForm(run)) && form->Application == (id != nullptr); });
    ASSERT_TRUE(form);
    EXPECT_EQ(form->Application, id != nullptr);
    EXPECT_EQ(form->Wall, wall);
    if (!id || !*id) continue;
    const auto root = *run.Tab.Find(run.Life, form->Root);
    ASSERT_TRUE(root);
    EXPECT_EQ(*root->Attribute(run.Life, "id"), id);
  }
}

TEST_F(Pages, FormsThatAreSavedOneByOneAreOne) {
  open(
      R"(<main><details open><summary>You</summary><form><input name=first><input type=email><input type=tel><button>Save</button></form>
    </details><details><summary>Work</summary><form><input name=employer><button>Save</button></form></details>
    <button disabled>Submit application</button></main>)");
  const auto form = FindForm(run);
  ASSERT_TRUE(form && form->Application);
  EXPECT_TRUE(*run.Tab.Call<bool>(run.Life, "root => document.querySelector(root).matches('main')", form->Root));
}

// Many offer an account in the form itself, to whoever wants one.
TEST_F(Pages, APasswordThatNobodyNeedsIsNoWall) {
  const std::string_view plain = "<label>Password <input type=password></label>",
                         needed = "<label>Password <input type=password required></label>";
  const std::tuple<std::string_view, std::string_view, std::string> cases[] = {
      {"account", "", fmt::format("<h3>Your account</h3>{}", plain)},
      {"account", " *", fmt::format("<h3>Your account</h3>{}", needed)},
      {"", " *", fmt::format("<h3>Your account</h3>{}", plain)},
      {"", "", fmt::format("<fieldset><legend>Your account (optional)</legend>{0}{0}</fieldset>", plain)},
      {"", "", fmt::format("<label><input type=checkbox checked>Create an account for me</label>{}", needed)},
      {"account", "", fmt::format("<label><input type=checkbox>I have a car</label>{}", needed)},
  };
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
  open(
      R"(<h1>Start your application</h1><form><h2>Continue as a guest</h2><label>Email address <input type=email name=guest required></label>
    <button>Apply as guest</button></form><form><h2>Create an account</h2><label>Email <input type=email></label>
    <label>Password <input type=password></label><label>Repeat it <input type=password></label><button>Create account</button></form>)");
  const Finding found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "root => document.querySelector(root + ' input').name", found.Root),
            "guest");
  EXPECT_FALSE(found.First.empty());
}

// Many draw their form only once the site has begun an application, which a dry run doesn't let it do.
TEST_F(Pages, AFormThatShowsOnceItsSiteWasTold) {
  run.Clock = &Clock::system();
  const std::vector<store::FieldResult> seen{{.Label = "First name"}};
  const forms::Permit permitted = forms::PermitOffice::Issue({.Reviewed = seen});
  const Reply page = Reply::html(
      "<!doctype html><title>Apply</title><p>Office manager</p><div id=all></div><script>fetch('/drafts', {method: "
      "'POST'}).then(() => {"
      "all.innerHTML = '<h1>Your application</h1><form><label>First name <input name=first></label><label>Last name "
      "<input name=last></label>"
      "<label>Email <input type=email></label><label>Resume <input type=file></label><button>Submit "
      "application</button></form>'; })</script>");
  for (const bool submits : {false, true}) {
    SCOPED_TRACE(submits);
    world->Server->forget();
    world->Server->prescribe("/apply/7", page, 9);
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

// The last page of an application may ask less than what stands beside it.
TEST_F(Pages, ASignatureEndsAnApplicationAndASignUpDoesNot) {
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
    EXPECT_TRUE(*run.Tab.Call<bool>(
        run.Life, "root => !document.querySelector('[name=mail]').form.contains(document.querySelector(root))",
        form->Root))
        << words;
  }
}

// A first step may ask for nothing but his trade: the résumé is asked for by one that doesn't show yet.
TEST_F(Pages, AStepBeforeTheResumeBelongsToTheApplication) {
  open(
      R"(<form><div><h3>Passt das zu dir?</h3><select><option>Ja<option>Nein</select><select><option>1 Jahr<option>2 Jahre
      </select><button type=button>Weiter</button></div><div hidden><label>Lebenslauf <input type=file></label></div></form>)");
  const auto form = FindForm(run);
  EXPECT_TRUE(form && form->Application);
}

// "Start now" speaks of nothing, but goes to an application's address.
TEST_F(Pages, WhatBeginsAnApplicationMaySayOnlyThatItStarts) {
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
  return fmt::format(R"(<main id=main><h1>Baker</h1><p>Early mornings.</p><button id=apply>Apply now</button></main>{}
    <template id=behind>{}</template>
    <script>apply.onclick = () => main.replaceChildren(behind.content.cloneNode(true))</script>)",
                     beside, behind);
}

TEST_F(Pages, AnApplicationMayBeginWithVeryLittle) {
  run.Applicant.Job.Title = "Newsletter Editor";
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
  open(
      "<div style='font-size:30px'>Application as a baker</div><div><div><label>E-mail "
      "<input></label></div><button>Next</button></div>");
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
  // Terms may come first.
  open(
      posting("<p>My data may be used for this application.</p><input type=submit value='I accept'> <input type=button "
              "value='I do not accept'>"));
  EXPECT_FALSE(FindGeneric(run, 5s).Err);
  // So may a box to tick. Such a step is known by its address.
  world->Server->prescribe(
      "/apply/1",
      Reply::html("<form action=/search><input name=q><input type=submit value=Go></form><h1>Online "
                  "application: baker</h1><form id=x method=post><label><input type=checkbox>I have read how "
                  "my data are used</label><input type=submit value=Continue></form>"));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply/1"));
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err);
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
  // Or the first step stands beneath the posting, without a word of what it is.
  for (const std::string_view end :
       {"<button>Continuar</button></form>", "</form><button>Continuar</button>",
        "<button type=button aria-haspopup=dialog>Abrir calendário</button></form><button>Continuar</button>"}) {
    open(
        fmt::format("<h1>Padeiro</h1><p>Começamos cedo.</p><div><form><label>Nome <input></label><label>E-mail "
                    "<input></label><label>Celular <input></label><label>CPF <input></label><label>Cidade "
                    "<input></label>{}</div>",
                    end));
    EXPECT_FALSE(FindGeneric(run, 5s).Err) << end;
  }
}

TEST_F(Pages, ThePostingsOwnWayOnIsFoundWhateverItIsMadeOf) {
  const std::string form =
      "<form id=x><label>Name <input></label><input type=email><input type=file><button>Send</button></form>";
  for (const std::string_view way : {
           "<a href=/form>Realizar inscrição</a>",
           "<a href=/form>Solicitar ahora</a>",
           "<a href='/form?from=/login'>Apply for this job online</a>",
           "<a href=/form><img alt='Apply Online' src=x.png width=99 height=30></a>",
           "<input type=image alt='Candidatar-me a esta vaga' onclick=\"location = '/form'\">",
           "<div class=cta-btn onclick=\"location = '/form'\">Complete the online application form</div>",
           "<button onclick=\"window.open('/form', '_blank')\">Apply for this position on our careers site</button>",
           "<span id=go style='cursor:pointer'>Apply for this job</span><script>go.addEventListener('click', () => { "
           "location = '/form'; })</script>",
           "<p>It takes six minutes.</p><button onclick=\"location = '/form'\">Let’s go</button>",
           "<a href=/rules.pdf>Rules</a><button onclick=\"location = '/form'\">Bring me "
           "there</button><button>Share</button>",
           "<a href=/about>About us</a><a href=/form style='background: #f2542d; padding: 9px'>Let’s talk</a>",
       }) {
    world->Server->prescribe("/form", Reply::html(form));
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    open(
        fmt::format("<nav><a href=#how>How to apply</a> <a href=#mine>My applications</a></nav><h1>Baker</h1>{}"
                    "<footer><button>Contact</button></footer>",
                    way));
    const auto found = FindGeneric(run, 10s);
    ASSERT_FALSE(found.Err) << way << ": " << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x") << way;
  }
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
    open(page.insert(page.find("<h1>"), tool));
    const auto found = FindGeneric(run, 5s);
    ASSERT_FALSE(found.Err) << tool << ": " << found.Err->text();
    EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x") << tool;
  }
}

TEST_F(Pages, WhatAPageCallsOpenIsItsOwn) {
  open(
      "<h1>Baker</h1><button onclick='document.forms[0].hidden = false'>Apply</button><form id=form hidden><label>Name "
      "<input></label>"
      "<input type=email><input type=file><button>Send</button></form><script>function open() { return 'a list' }"
      "</script>");
  EXPECT_FALSE(FindGeneric(run, 10s).Err);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => window.open()"), "a list");
}

TEST_F(Pages, BetweenApplyAndTheFormMayStandAPageOfWords) {
  open(
      posting("<h1>Before you begin</h1><p>It takes 15 minutes.</p><a href='#' onclick=\"form.hidden = false; "
              "this.remove()\">Continue</a><form id=form hidden><label>E-mail <input></label><button>Next</button>"
              "</form>"));
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "form");
}

TEST_F(Pages, ASignInIsNoneBesideAWayThatNeedsNoAccount) {
  for (const std::string_view way : {"Apply without an account", "Continue as a guest", "Ohne Registrierung bewerben",
                                     "Candidatar-se sem cadastro"}) {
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

TEST_F(Pages, WhoTypesNeedsNoFileToFillInTheForm) {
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
  const std::string posting =
      "<form id=all method=post action=/form?job=1><input name=search><input type=hidden name=target><h1>Baker</h1>"
      "<a href='javascript:all.submit()'>Apply</a></form>";
  for (const bool shows : {true, false}) {
    world->Server->prescribe("/posting", Reply::html(posting));
    world->Server->prescribe("/posting", Reply::html(posting));
    world->Server->prescribe("/form", shows ? Reply::html("<form id=x method=post><label>Name <input></label><input "
                                                          "type=email><input type=file><button>Send</button></form>")
                                            : Reply{.Status = 405});
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/posting"));
    const auto found = FindGeneric(run, 10s);
    ASSERT_FALSE(found.Err) << found.Err->text();
    const auto root = *run.Tab.Find(run.Life, found.Root);
    EXPECT_EQ(*root->Attribute(run.Life, "id") == "x", shows);
    EXPECT_EQ(found.First.empty(), shows) << "only a submit tells the site that somebody applies";
  }
}

TEST_F(Pages, NotEverythingBehindApplyIsABeginning) {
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
  open(
      "<h1>Baker</h1><form action='http://employer.test/start'><input type=hidden name=job value=1>"
      "<input type=submit value=Apply></form>");
  const auto found = FindGeneric(run, 5s);
  ASSERT_FALSE(found.Err) << found.Err->text();
  EXPECT_EQ(*(*run.Tab.Find(run.Life, found.Root))->Attribute(run.Life, "id"), "x");
}

TEST_F(Pages, AClosedPostingIsKnownByWhatItSaysAboutItself) {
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
      {"Open until the position is filled. Rua Augusta, 404", false},
      {"Inscripción finalizada", false},
      {"Your candidatura will be read after the application deadline", false},
      {"Applications are reviewed once the role is closed", false},
      {"The wall between the teams has been removed", false},
  };
  for (const auto& [text, closed] : cases) {
    open(text);
    EXPECT_EQ(ClosedPosting(run), closed) << text;
  }
}

TEST_F(Pages, WithoutAFormTheAnswerOfTheSiteTellsWhy) {
  run.Applicant.Job = {.Title = "Baker", .URL = "http://employer.test/jobs/baker-17"};
  struct Case {
    int status;
    const char *path, *says;
    Error why;
  };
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
  for (const auto& [status, path, says, why] : cases) {
    Reply reply = Reply::html(says);
    reply.Status = status;
    world->Server->prescribe(path, reply);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, fmt::format("http://employer.test{}", path)));
    EXPECT_EQ(WhyNoForm(run).text(), why.text()) << status << " " << says;
  }
}

TEST_F(Pages, OnlyThisJobIsAppliedFor) {
  run.Applicant.Job = {.Title = "Accountant", .Location = "Austin, TX"};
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
  // Who takes a résumé beside the way to apply keeps it for jobs to come.
  EXPECT_EQ(
      clicked(
          "<nav><a id=a href=/a>Send us your CV</a></nav><a id=b href=/b>Apply</a><a id=c href=/c>Leave your CV</a>"),
      "b");
  EXPECT_EQ(
      clicked("<header><a id=a href=#form>Apply now</a></header><h2>Similar jobs</h2><a id=b href=/x>Apply now</a>"),
      "a");
  EXPECT_EQ(clicked("<p>This job has been closed</p><a id=a href=#form>Apply</a>"), "");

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
  open("<a href=#>Apply</a><iframe title=reCAPTCHA src='/recaptcha/api2/anchor?size=invisible'></iframe>");
  EXPECT_EQ(WallOf(run).text(), adapters::ErrFormNotFound.text());
  open("<iframe title=reCAPTCHA src='/recaptcha/api2/anchor?size=normal'></iframe>");
  EXPECT_EQ(WallOf(run).text(), adapters::ErrCaptchaWall.text());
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
  EXPECT_EQ(asked, 1);
}

TEST_F(Pages, ADescribedFormIsOpenedByClicksOfWhichEachIsMadeOnce) {
  open(
      R"(<button onclick="++clicks">Apply</button><button id=second onclick="document.forms[0].hidden = false">Apply</button>
    <form id=form hidden><input></form><script>clicks = 0</script>)");
  EXPECT_EQ(ReachForm(run, {"#none", "#form"}, {{"button", "^Apply$"}, {"#second", ""}}, 15s).value_or(""), "#form");
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 1);
  run.MayTouch = [](std::string_view) { return false; };
  EXPECT_TRUE(ReachForm(run, {"#none"}, {{"button", ""}}, 15s).error().is(adapters::ErrRecipeNotAuthorized));
  EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 1) << "the page isn't the site's own";
}

TEST_F(Pages, NobodyWaitsForAFormOnAPageThatHasComeToRest) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  const Time start = run.Clock->now();
  open("<p>Welcome</p>");
  EXPECT_TRUE(ReachForm(run, {"#form"}, {}, 60s, 300ms).error().is(adapters::ErrFormNotFound));
  EXPECT_LT(run.Clock->now() - start, 30s);
  open("<script>setTimeout(() => { document.body.innerHTML = '<form id=form><input></form>' }, 1500)</script>");
  EXPECT_EQ(ReachForm(run, {"#form"}, {}, 60s, 300ms).value_or(""), "#form") << "it has something under way";
}

TEST_F(Pages, NobodyWaitsForPicturesThatDontArrive) {
  world->Server->prescribe("/hang", {.Hang = true});
  world->Server->prescribe("/pictures", Reply::html("<img src=/hang><script async src=/after/4000 "
                                                    "onload='document.title = `begun`'></script>"));
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/pictures"));
  const Time start = run.Clock->now();
  WaitLoad(run, 60s);
  EXPECT_LT(run.Clock->now() - start, 40s);
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => document.title").value_or(""), "begun")
      << "a script is waited for";
}

// ---- steps --------------------------------------------------------------------------------------------------------

// A form whose steps replace one another; `next` is what its button does.
std::string steps(std::string_view next, std::string_view beside = "") {
  return fmt::format(R"(<h1>Apply</h1><form id=form onsubmit="return false"><div id=step><h2>One</h2>
      <label>Full name* <input name=name required></label><input name=b hidden></div>
      <button type=button id=next>Next</button></form>{}
    <script>
      const to = (title, field, button) => {{
        step.innerHTML = `<h2>${{title}}</h2><label>${{field}}* <input name="${{field}}" required></label>`;
        if (button) next.textContent = button;
      }};
      next.onclick = () => {{ {} }};
    </script>)",
                     beside, next);
}

struct Steps : Pages {
  Result<Walk> walk(std::vector<std::string> roots = {"#form"}, bool byLooks = false) {
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = "#form", .ByLooks = byLooks});
    submit.Root = "#form";
    return WalkSteps(*filler, WizardSpec(), roots, submit)();
  }
  std::unique_ptr<forms::Filler> filler;
  SubmitSpec submit;
  const std::vector<store::FieldResult> seen{{.Label = "Mobile"}};
  const forms::Permit permitted = forms::PermitOffice::Issue({.Reviewed = seen});
};

TEST_F(Steps, AreWalkedToTheOneThatSends) {
  open(steps("if (next.textContent === 'Next') to('Two', 'Email', 'Submit application'); else document.title = 'sent'",
             "<button onclick=\"document.title = 'turned'\">Next</button>"));
  const auto done = walk();
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(done->Step, 2);
  EXPECT_EQ(submit.FallbackBy, FoundBy::Looks);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "")
      << "neither sent nor turned: the last Next belongs to something else";
  EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "Ana Maria Souza"),
                                          Field(&store::FieldResult::Value, "ana@example.com")));
}

TEST_F(Steps, LeadThroughAPreview) {
  for (const std::string_view words : {"Vista previa", "Confirm"}) {
    open(fmt::format(R"(<form id=form onsubmit="return false"><div id=asks><label>Full name <input></label><input
      type=file></div><input type=submit value="&lt; Anterior"><input type=submit id=on value="{}" onclick="
      asks.textContent = 'Nombre: Ana'; on.value = 'Enviar solicitud'"></form>)",
                     words));
    const auto done = walk();
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final);
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => on.value"), "Enviar solicitud");
  }
}

TEST_F(Steps, AreNotLeftByTheirNamesInAList) {
  for (const std::string_view list :
       {"<nav><a href='#'>Personal</a><a href='#'>Experience</a><a href='#'>Review</a></nav>",
        "<ol><li><button type=button>Next</button><li><button type=button>Experience</button><li><button "
        "type=button>Review</button></ol>"}) {
    open(fmt::format(R"(<form id=form onsubmit="return false">{}<div id=asks><label>Full name <input></label></div>
      <ul><li><a href="#">Back</a><li><a href="#">Save draft</a><li><a href="#" id=on>Proceed</a></ul></form><script>
      for (const name of document.querySelectorAll('nav a, ol button')) name.onclick = () => {{ document.title = 'astray'; }};
      on.onclick = () => {{ asks.innerHTML = '<label>Email <input></label><button>Submit application</button>'; on.remove(); }};
      </script>)",
                     list));
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final);
    EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "");
    EXPECT_EQ(filler->Fields.size(), 2u);
  }
}

// Neither the form nor its buttons are called so anywhere.
TEST_F(Steps, EndAtWhateverTheirButtonsAreDrawnOf) {
  for (const std::string_view way :
       {"<div class=x>{}</div>", "<span style='background:#06c;color:#fff'>{}</span>", "<p class=x><b>{}</b></p>",
        "<img class=x alt='{}' width=99 height=30>", "<a href='/astray'>{}</a>"}) {
    SCOPED_TRACE(way);
    const auto button = [&](std::string_view words) { return text::replaceAll(way, "{}", words); };
    open(fmt::format(
        R"(<style>.x {{ cursor: pointer }}</style><header><button>Menu</button></header><h1>Apply</h1><div id=page><div><label>Full name
        <input></label><label>Email <input></label><label>Phone <input></label></div><div id=on>{}</div></div><footer><div class=x>Contact</div>
        </footer><script>on.addEventListener('click', event => {{
          event.preventDefault();
          page.firstChild.innerHTML = '<label>Comments <input></label>';
          on.innerHTML = `{}`;
        }}, {{once: true}});</script>)",
        button("Continue"), button("Submit application")));
    const auto form = FindForm(run);
    ASSERT_TRUE(form && form->Application);
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = form->Root, .ByLooks = true});
    submit = {.ButtonText = std::string(SubmitText), .Generic = true, .Root = form->Root};
    const std::vector<std::string> none;
    const auto done = WalkSteps(*filler, WizardSpec(), none, submit)();
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final);
    EXPECT_EQ(done->Step, 2);
    EXPECT_EQ(filler->Fields.size(), 4u);
    EXPECT_FALSE(submit.Fallback.empty());
  }
}

TEST_F(Steps, AreLeftByTheButtonThatStandsOut) {
  open(
      R"(<style>button { background: #eee } .main { background: #0a7d3c; color: #fff }</style><form id=form onsubmit="return false">
    <label>Full name <input></label><button type=button onclick="document.title = 'astray'">Ask a colleague</button>
    <button type=button class=main id=on>On to your career</button><button type=button onclick="document.title = 'astray'">Invite
    friends</button></form><script>
    on.onclick = () => { form.innerHTML = '<label>Email <input></label><button>Submit application</button>'; };</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(done->Step, 2);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "");
}

// The first part is still there once it has made room for the second.
TEST_F(Steps, GoOnWhereAFoldedPartLeadsTo) {
  open(R"(<section id=form><h3>Person</h3><div id=a><label>Full name <input></label><button type=button
    onclick="a.hidden = true; b.hidden = false">Next</button></div></section><section><h3>More</h3><div id=b hidden>
    <label>Email <input></label><label>Phone <input></label><button type=button>Submit application</button></div></section>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(filler->Fields.size(), 3u);
}

TEST_F(Steps, AskOneQuestionAtATimeThatIsDrawnAsAWhole) {
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "willing_to_relocate", .Text = "No"}};
  open(R"(<div id=form></div><script>
    const asked = ["Do you have a driver's license?", 'Are you willing to relocate?'], said = [];
    const draw = () => {
      form.innerHTML = `<div style="font-size:24px">${said.length + 1} → ${asked[said.length]}*</div><div role=radiogroup>
        <div role=radio tabindex=0><b>A</b> Yes</div><div role=radio tabindex=0><b>B</b> No</div></div>
        <button type=button>${said.length ? 'Submit' : 'OK ✓'}</button>`;
      form.querySelectorAll('[role=radio]').forEach(one => {
        one.onclick = () => { form.querySelectorAll('[role=radio]').forEach(other => other.ariaChecked = other === one); };
      });
      form.querySelector('button').onclick = () => {
        const chosen = form.querySelector('[aria-checked=true]');
        if (chosen) said.push(chosen.textContent) && draw();
      };
    };
    draw();</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_THAT(filler->Fields,
              ElementsAre(Field(&store::FieldResult::Value, "Yes"), Field(&store::FieldResult::Value, "No")));
}

TEST_F(Steps, ThatGoOnByThemselvesAreNotClickedAway) {
  run.Clock = &Clock::system();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"},
                                   {.Key = "willing_to_relocate", .Text = "No"}};
  open(R"(<div id=form></div><script>
    const asked = ["Do you have a driver's license?", 'Are you willing to relocate?', 'Email'], said = [];
    const draw = () => {
      form.innerHTML = `<h2>${asked[said.length]}*</h2>` + (said.length === 2 ? '<input aria-label=Email>' :
        '<ul role=radiogroup><li role=radio tabindex=0><b>Y</b> Yes</li><li role=radio tabindex=0><b>N</b> No</li></ul>') +
        `<button type=button>${said.length === 2 ? 'Submit' : 'OK'}</button>`;
      form.querySelectorAll('[role=radio]').forEach(one => {
        one.onclick = () => { one.ariaChecked = true; setTimeout(() => said.push(one.textContent) && draw(), 700); };
      });
      form.querySelector('button').onclick = () => { document.title = 'clicked'; };
    };
    draw();</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title + said"), "Y Yes,N No");
  EXPECT_THAT(filler->Fields,
              ElementsAre(Field(&store::FieldResult::Value, "Yes"), Field(&store::FieldResult::Value, "No"),
                          Field(&store::FieldResult::Value, "ana@example.com")));
}

// "Aceptar" is also the Spanish "OK".
TEST_F(Steps, AskForNoConsentWhereAButtonOnlyConfirms) {
  for (const std::string_view says : {"", "<p>Para seguir, acepta las condiciones.</p>"}) {
    open(fmt::format(
        R"(<div id=form><label>Email* <input></label>{}<p>cv.pdf <button aria-label="Eliminar archivo">×</button></p>
      <p><button id=on>Aceptar</button> <small>presiona <b>Intro ↵</b></small></p></div><script>
      on.onclick = () => {{ form.innerHTML = '<label>Phone* <input></label><button>Enviar solicitud</button>'; }};</script>)",
        says));
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_EQ(done->Final, says.empty());
    ASSERT_EQ(filler->Fields.size(), 2u);
    EXPECT_EQ(filler->Fields[1].FieldType, says.empty() ? "text" : "checkbox") << filler->Fields[1].Label;
  }
}

TEST_F(Steps, SayWhatTheyObjectTo) {
  open(steps(R"(step.querySelector('input').insertAdjacentHTML('afterend', '<p class=error>Surname missing</p>');
    step.querySelector('input').setAttribute('aria-invalid', 'true'))"));
  const auto done = walk();
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_FALSE(done->Final);
  ASSERT_EQ(filler->Fields.size(), 1u);
  EXPECT_EQ(filler->Fields[0].Err, "the form says: Surname missing");
  EXPECT_TRUE(filler->Fields[0].NeedsReview && filler->Fields[0].Required);

  // Nothing but its place tells what this is.
  open(steps("step.querySelector('label').insertAdjacentHTML('afterend', '<div>We need your surname, too</div>')"));
  ASSERT_TRUE(walk());
  EXPECT_EQ(filler->Fields[0].Err, "the form says: We need your surname, too");

  // Of a question that wasn't found, or in a list that leads to it.
  const std::string beside =
      R"(<div><div role=heading>Shift*</div><div tabindex=0>◔</div><div role=alert>Select a shift</div></div>)";
  const std::string listed =
      R"(<div class=error-summary><h2>There is a problem</h2><a href="#shift">Select a shift</a></div>
         <fieldset><legend>Shift</legend><label><input type=radio id=shift disabled> Day</label></fieldset>)";
  for (const std::string& said : {beside, listed}) {
    open(steps(fmt::format("step.insertAdjacentHTML('beforeend', `{}`)", said)));
    ASSERT_TRUE(walk({}, true));
    EXPECT_EQ(filler->Fields.back().Label, "Shift") << json::write(filler->Fields);
    EXPECT_EQ(filler->Fields.back().Err, "the form says: Select a shift");
  }

  // A page that was made anew by the server.
  open(steps(R"(step.innerHTML = `<div><p><label>Title <input value=Ms></label></p>
    <p><label>Shift <input></label> <span class=error>Select a shift</span></p></div>`)"));
  ASSERT_TRUE(walk({}, true));
  EXPECT_EQ(filler->Fields.back().Label, "Shift") << json::write(filler->Fields);

  // On top of a page that came back it speaks of what it names, also where the record says more of that.
  filler->Fields.back().Label = "Shift (day, night)";
  open(R"(<h1>Driver</h1><ul class=error><li>Shift must be chosen</li></ul><form><label>Title <input name=t></label>
    <label>Shift <input name=s></label></form>)");
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_EQ(filler->Fields.back().Label, "Shift (day, night)");
  EXPECT_EQ(filler->Fields.back().Err, "the form says: Shift must be chosen");

  // Around several fields it speaks of the blank one.
  open(
      R"(<h1>Driver</h1><form><ul><li class="field error"><label>Work</label><div><label>Title <input name=t value=Ms></label>
    <label>Shift <input name=s></label></div><div>This field is required.</div></li><li><label>Town <input name=u></label></li></ul></form>)");
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_EQ(filler->Fields.back().Label, "Shift (day, night)") << json::write(filler->Fields);
  EXPECT_EQ(filler->Fields.back().Err, "the form says: This field is required.");

  // Below them, too, and an offer of news is none of those that a form insists on.
  open(
      R"(<form id=form><label>Email* <input></label><fieldset id=home><legend>Home</legend><label>Street <input></label>
    <label>Town <input></label></fieldset><label>Hobby <input></label><label><input type=checkbox> Text me about offers and news</label><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  ASSERT_TRUE(run.Tab.Call<bool>(
      run.Life,
      "() => { home.insertAdjacentHTML('beforeend', '<div role=alert>This field is required.</div>'); return true }"));
  const auto missing = [&] {
    std::vector<std::string> labels;
    for (const auto& field : filler->OfStep())
      if (field.Required) labels.push_back(field.Label);
    return labels;
  };
  MarkInvalid(*filler, ErrorsOf(run, ""), 3);
  EXPECT_THAT(missing(), testing::ElementsAre("Email", "Street"));
  for (store::FieldResult& field : filler->OfStep()) field.Required = false;
  MarkInvalid(*filler, {.General = {"Please complete all required fields"}}, 3);
  EXPECT_THAT(missing(), testing::ElementsAre("Street", "Hobby"));

  // What stands over several questions names those that it misses.
  open(R"(<form id=form><fieldset><legend>When can you work?</legend><label>Monday <input></label>
    <label>Friday <input></label></fieldset><button>Send</button></form>)");
  ASSERT_TRUE(walk({}));
  MarkInvalid(*filler, {.Fields = {{"", "When can you work?", "Say when you can work on Monday, Friday"}}}, 3);
  EXPECT_THAT(filler->OfStep(),
              testing::Each(Field(&store::FieldResult::Err, testing::StartsWith("the form says: Say when"))));

  // On top of a page that has drawn everything anew it speaks of what it names first.
  const std::string page = R"(<div><div id=form>{}<label>Country <input></label><label>Town <input></label>
    <label>Phone Number <input></label><button>Send</button></div></div>)";
  for (const std::string_view says :
       {"Phone Number: enter it without the country code", "Enter the phone number without the country code."}) {
    open(text::replaceAll(page, "{}", ""));
    ASSERT_TRUE(walk({}));
    open(text::replaceAll(page, "{}", fmt::format("<div role=alert><b>Errors found</b><p>{}</div>", says)));
    MarkInvalid(*filler, ErrorsOf(run, ""), 3);
    for (const store::FieldResult& field : filler->OfStep())
      EXPECT_EQ(field.ErrKind == adapters::FieldKind("refused"), field.Label == "Phone Number") << json::write(field);
  }

  MarkInvalid(*filler, {.General = {"Try again", "later"}}, 3);
  EXPECT_EQ(filler->Fields.back().Label, "Try again; later") << "it names no question";
}

// A site that gives a page back may mark what it objects to by nothing but its place.
TEST_F(Steps, ThatComeBackObjectBesideOrBehindTheQuestion) {
  const std::string page =
      R"(<form id=form>TOP<div><label>Full name <input></label></div><h2>When can you work?</h2><table><tr><td><th>Mon<th>Tue
      <tr><th>Early<td><input type=checkbox name=a><td><input type=checkbox name=b><tr><th>Late<td><input type=checkbox name=c>
      <td><input type=checkbox name=d></table>BEHIND<div><label>Town <input></label></div>
      <label><input type=checkbox> Send me your newsletter</label><button>Send</button></form>)";
  const auto with = [&](std::string_view top, std::string_view behind) {
    return text::replaceAll(text::replaceAll(page, "TOP", top), "BEHIND", behind);
  };
  open(with("", ""));
  ASSERT_TRUE(walk({}, true));
  const StepErrors before = ErrorsOf(run, "");
  open(with("<p role=alert>Please correct what is marked below.</p>", "<div>Choose a time for each day.</div>"));
  EXPECT_EQ(filler->AsksNow(), forms::Filler::Asks::Again);
  MarkInvalid(*filler, ErrorsOf(run, "").Since(before), 1);
  for (const store::FieldResult& field : filler->Fields)
    EXPECT_EQ(field.Err, field.Label == "When can you work?" ? "the form says: Choose a time for each day." : "")
        << field.Label;
}

TEST_F(Steps, AreTheSameWhereOnlyAComplaintIsNew) {
  open(R"(<form id=form onsubmit="return false"><label>Full name* <input required></label><div><i id=said></i>
    <span>Nickname</span> <input></div><button type=button onclick="said.textContent = 'Fill this in'">Next</button></form>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_FALSE(done->Final);
  ASSERT_EQ(filler->Fields.size(), 2u) << "it isn't filled in again";
  EXPECT_EQ(filler->Fields[1].Err, "the form says: Fill this in");
}

TEST_F(Steps, ThatOnlyListWhatTheyHaveAreToldApart) {
  for (const std::string_view heading : {"title", "window"}) {  // some have the same one over all steps
    SCOPED_TRACE(heading);
    open(text::replaceAll(
        R"(<form id=form onsubmit="return false"><h2 id=title>Person</h2><div id=step><label>Full name* <input></label></div>
      <button type=button id=on>Next</button></form><script>
    const left = [['Work', 'Baker, Globex'], ['Education', 'Nothing here yet'], ['Contact', '<label>Email* <input></label>']];
    on.onclick = () => {
      [HEADING.textContent, step.innerHTML] = left.shift();
      if (!left.length) on.textContent = 'Submit application';
    };</script>)",
        "HEADING", heading));
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final);
    EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "Ana Maria Souza"),
                                            Field(&store::FieldResult::Value, "ana@example.com")));
  }
}

// Nothing told that the page would go on: what it says then is said of the next question.
TEST_F(Steps, ThatWentOnByThemselvesAreFilledIn) {
  open(
      R"(<div id=form><p><label>Full name* <input></label></p><p role=alert id=said></p><button id=on>OK</button></div><script>
    const [asks] = form.children, left = ['Email', 'Phone'];
    const ask = () => { asks.innerHTML = `<label>${left.shift()}* <input></label>`; said.textContent = ''; };
    on.onclick = () => {
      if (left.length === 2) ask();
      if (!asks.querySelector('input').value) return (said.textContent = 'Please fill this in');
      ask();
      on.textContent = 'Submit application';
    };</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(filler->Fields.size(), 3u);
}

// Nothing says that an answer is needed, but the talk stands still without it.
TEST_F(Steps, OfATalkWaitForHisAnswer) {
  for (const std::string_view asks : {"<p>What is your bicycle called?</p><input><button>➤</button>",
                                      "<div role=group aria-label='What is your bicycle called?'><button "
                                      "type=button>Rocket</button><button type=button>Comet</button></div>"}) {
    open(fmt::format(R"(<div id=form><input aria-label="Full name"><button>➤</button></div><script>
      const [name, on] = form.children;
      on.onclick = () => {{ if (name.value) form.innerHTML = `{}`; }};</script>)",
                     asks));
    SCOPED_TRACE(asks);
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_FALSE(done->Final) << json::write(filler->Fields);
    EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "What is your bicycle called?")));
  }
}

TEST_F(Steps, OfATalkAreSentLineByLine) {
  open(R"(<div id=form></div><script>
    const asks = ['What is your full name?', 'And your e-mail?', 'Your phone number?'];
    const ask = () => {
      form.innerHTML = asks.length ? `<p>${asks.shift()}</p><input><button aria-label=Send><svg></svg></button>` : '<button>Send my application</button>';
      const [, line, on] = form.children;
      if (on) on.onclick = () => line.value && ask();
    };
    ask();</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(filler->Fields.size(), 3u);
}

TEST_F(Steps, MayBeSkipped) {
  for (const std::string_view asks :
       {"<p>What is your bicycle called?</p><input><button>➤</button>{}",
        "<p>Which pronouns should we use?</p><div role=group aria-label='Which pronouns should we use?'>"
        "<button type=button>She/her</button><button type=button>He/him</button>{}</div>"}) {
    open(fmt::format(R"(<div id=form>{}</div><script>skip.onclick = () => {{
      form.innerHTML = '<label>Email* <input></label><button>Submit application</button>'; }};</script>)",
                     text::replaceAll(asks, "{}", "<button type=button id=skip>Skip</button>")));
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final) << asks;
    EXPECT_EQ(filler->Fields.size(), 2u) << json::write(filler->Fields);
  }
}

TEST_F(Steps, WhoseAnsweredQuestionLeavesItsButtonAlone) {
  open(R"(<div id=stage><section><label>Full name* <input id=who></label></section></div><script>
    who.onblur = () => {
      stage.innerHTML = `<section><b>${who.value}</b> <button type=button title="Remove">×</button> <button id=on>OK</button></section>`;
      on.onclick = () => { stage.innerHTML = '<form><label>Email* <input></label><button>Submit application</button></form>'; };
    };</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(filler->Fields.size(), 2u);
}

// An old form comes back with its complaints on top, marked by nothing.
TEST_F(Steps, ThatComeBackTheSameSayWhy) {
  run.Clock = &Clock::system();  // the answers take their own time
  guard(&permitted);
  const std::string_view page =
      "<!doctype html>{}<form id=form method=post action=/step><label>Mobile* <input name=phone></label>"
      "<input type=submit value=Next></form>";
  world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", "")));
  for (int i = 0; i < 2; ++i)
    world->Server->prescribe("/step",
                             Reply::html(text::replaceAll(page, "{}", "<p>Mobile must contain digits only</p>")));
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(world->Server->count("/step"), 3) << "it was written in another way, once";
}

// A step that tells nothing comes back, too, and may have twins behind it.
TEST_F(Steps, ThatLeadNowhereEnd) {
  run.Clock = &Clock::system();
  guard(&permitted);
  for (const auto& [says, most] :
       {std::pair("<span class=field-validation-error>Please answer this</span>", 2), std::pair("", 5)}) {
    SCOPED_TRACE(says);
    const std::string_view page =
        "<!doctype html><h1>More about you</h1><form id=form method=post action=/step><div><label "
        "for=a>Nickname</label>"
        "<input id=a name=a>{}</div><input type=submit value='Save and continue'></form>";
    world->Server->forget();
    world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", "")));
    world->Server->prescribe("/step", Reply::html(text::replaceAll(page, "{}", says)), 9);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/step"));
    const auto done = walk({}, true);
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_EQ(world->Server->count("/step"), most);
    EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Nickname")));
  }
}

TEST_F(Steps, EndAtTheButtonThatGivesTheEmployerTheApplicationAndNothingMore) {
  const std::string form = "<h1>Apply</h1><form id=form><label>Full name* <input name=name required></label>{}</form>";
  for (const auto& [buttons, wanted] :
       {std::pair("<button>Apply and save my data</button><button>Apply without saving</button>",
                  "Apply without saving"),
        std::pair("<button>Submit application</button><button>Submit & join our network</button>",
                  "Submit application"),
        std::pair("<button>Save draft</button><button>Accept & Submit</button>", "Accept & Submit"),
        std::pair(
            "<button>Guardar borrador / Save draft</button><button>Enviar candidatura / Send application</button>",
            "Enviar candidatura / Send application")}) {
    open(text::replaceAll(form, "{}", buttons));
    const auto done = walk({});
    ASSERT_TRUE(done && done->Final) << buttons;
    EXPECT_EQ(*ElementOf(run, submit.Fallback)->Call<std::string>(run.Life, "function () { return this.textContent }"),
              wanted);
  }
}

// Whatever stands around the word, in any order, as long as all of it speaks of the application.
TEST(Buttons, SendAnApplicationByTheirWords) {
  const Pattern sends("(?i)" + std::string(SubmitText));
  for (const char* const text :
       {"Submit", "Send my application now", "Review and submit", "I confirm, submit application", "Apply for this job",
        "Bewerbung verbindlich absenden", "Jetzt online bewerbung einreichen", "Angaben prüfen und senden",
        "Jetzt bewerben", "Confirmar e enviar candidatura", "Enviar mi solicitud", "Inscribirme en esta oferta",
        "Envoyer définitivement ma candidature", "Definitief versturen", "Skicka in min ansökan",
        "Wyślij swoje zgłoszenie"})
    EXPECT_TRUE(sends.matches(text)) << text;
  for (const char* const text :
       {"Submit & join our network", "Send me jobs", "Send message", "Enviar a un amigo", "Finish later", "Review",
        "Confirmar e continuar", "Absenden und Konto anlegen", "Weiter zur Kontrolle"})
    EXPECT_FALSE(sends.matches(text)) << text;
}

TEST_F(Steps, LeaveOutAnAccountThatTheyOffer) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  for (const std::string_view way : {"Skip this step", "Continuar sem criar conta", "Nein, danke"}) {
    open(
        fmt::format("<h1>Create a password</h1><form id=form><label>Password <input type=password></label>"
                    "<button>Create account</button><a href=/3>{}</a></form>",
                    way));
    forms::Filler form(run, {.Root = "#form"});
    EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, way);
  }
  open("<form id=form><label>Password <input type=password></label><button>Create account</button></form>");
  forms::Filler form(run, {.Root = "#form"});
  EXPECT_EQ(WayOn(form, wizard, submit).Find().Next, "");
}

TEST_F(Steps, AreNotSentByWhatLiesBehindTheirDialog) {
  const std::optional<WizardSpec> wizard = WizardSpec();
  open(
      "<button>Apply for this job</button><dialog open><form id=form><label>Email <input type=email></label>"
      "<button>Check email</button></form></dialog>");
  forms::Filler form(run, {.Root = "#form"});
  EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, "Check email");
}

// The rest may be drawn beside what was asked first, or take its place within the same form.
TEST_F(Steps, GoOnElsewhereOnTheirPage) {
  const std::string_view pages[] = {
      R"(<form id=asks><label>Full name <input onchange="rest.hidden = false"></label></form><form id=rest hidden
      onsubmit="return false"><h2>Application</h2><label>Email* <input type=email required></label><label>Phone* <input type=tel
      required></label><label>LinkedIn <input></label><button id=sends>Apply</button></form>)",
      R"(<a href="#asks">You</a><a href="#more" onclick="asks.hidden = true; more.hidden = false">Work</a><form onsubmit="return
      false"><div id=asks><label>Full name <input></label></div><div id=more hidden><label>Employer <input></label><button
      id=sends>Apply</button></div></form>)",
      R"(<form onsubmit="return false"><div id=asks><label>Full name <input></label><button type=button onclick="asks.hidden =
      true; answers.hidden = false">Preview</button></div><div id=answers hidden>Ana<input type=file hidden><button
      type=button>Change something</button><button id=sends>Send it off</button></div></form>)"};
  for (const std::string_view page : pages) {
    SCOPED_TRACE(page);
    open(page);
    filler = std::make_unique<forms::Filler>(run, forms::FormSpec{.Root = "#asks", .ByLooks = true});
    submit = {.Root = "#asks"};
    const auto done = WalkSteps(*filler, WizardSpec(), {}, submit)();
    ASSERT_TRUE(done) << done.error().text();
    EXPECT_TRUE(done->Final);
    const auto sends = ElementOf(run, submit.Fallback);
    ASSERT_TRUE(sends);
    EXPECT_EQ(*sends->Attribute(run.Life, "id"), "sends");
  }
}

TEST_F(Steps, AreLeftByOKBesideArrows) {
  open(
      R"(<style>button{background:#27425a}</style><main id=form><h1>Your portfolio</h1><input type=url><button type=button>OK</button>
    <div><button type=button>▲</button><button type=button>▼</button></div></main>)");
  const std::optional<WizardSpec> wizard = WizardSpec();
  forms::Filler form(run, {.Root = "#form"});
  EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, "OK");
}

// Whatever else such a page asks, and however it says how far each part is.
TEST_F(Steps, LeadFromAListToThePartThatIsntComplete) {
  const std::string account =
      "<aside><form><label>Password <input type=password></label><button>Create account</button></form></aside>";
  const std::string table =
      "<table><tr><td>CV<td>✓ Complete<td>cv.pdf<tr><td>Education<td>{}<td><a "
      "href=/2>{}</a></table><form><button{}>Send "
      "application</button></form>" +
      account;
  const auto tableWith = [&](std::string_view state, std::string_view way, std::string_view off) {
    return fmt::format(fmt::runtime(table), state, way, off);
  };
  const std::pair<std::string, std::string_view> pages[] = {
      {tableWith("Missing", "Complete now", " disabled"), "Complete now"},
      {tableWith("Missing", "Edit", " disabled"), "Edit"},
      {tableWith("✓ Complete", "Edit", ""), ""},
      {"<ul><li><a href=/1>Person</a> <a href=/1>Change</a> 4 of 4 answered<li><a href=/2>Work</a> <a "
       "href=/2>Start</a> "
       "0 of 3 answered</ul>",
       "Work"},
      {"<div><div><h3>Person</h3><p>Done</p><button>Open</button></div><div><h3>Work</h3><p>Needs attention</p><button>"
       "Remove</button><button>Fill in</button></div></div><button disabled>Submit</button>",
       "Fill in"},
      {"<p>Person: <b>done</b></p><p>Work: <b>missing</b></p><a href=/help>Help</a>",
       ""},  // no part has a way of its own
      {"<ul><li><a href=/1>Baker</a> <b>80%</b><li><a href=/2>Cook</a> <b>100%</b></ul>", ""},
      {"<p>Cook, Initech <a href=/1>Edit</a></p><form><button>Done with this part</button></form>",
       "Done with this part"},
      {"<p>Work: done</p><a class=btn href=/3>Proceed to sign & submit</a>", "Proceed to sign & submit"},
  };
  const std::optional<WizardSpec> wizard = WizardSpec();
  for (const auto& [page, way] : pages) {
    SCOPED_TRACE(page);
    open("<h1>Your application</h1>" + page);
    forms::Filler form(run, {.ByLooks = true});
    (void)form.Discover();
    EXPECT_EQ(WayOn(form, wizard, submit).Find().NextText, way);
  }
}

TEST_F(Steps, AreLeftByWhatOnlyLeadsToTheEnd) {
  open(
      R"(<ol><li class="done">Person</li><li class="active">Attachments</li><li>Certify & Submit</li></ol><h1>Attachments</h1>
    <form id=form onsubmit="return false"><p id=asks><label>Resume <input type=file></label></p>
    <button id=on>Proceed to Certify & Submit</button></form><script>
    on.onclick = () => { asks.innerHTML = '<label>Email* <input></label>'; on.textContent = 'Accept & Submit'; };</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(done->Step, 2);
}

TEST_F(Steps, ThatOnlyCertifyAreNoThanks) {
  guard(&permitted);
  open(
      R"(<main id=page><h1>Preferences</h1><form onsubmit="return false"><label>Comments <input></label>
    <button id=on>Next</button></form></main><script>
    const left = ['<h1>Attachments</h1><p>None</p><button id=on>Next</button>',
      '<h1>Review</h1><p>Comments</p><button>Back</button> <button id=on>Proceed to Certify & Submit</button>',
      `<h1>Certify & Submit</h1><p>By clicking Accept & Submit, I certify that all statements made in this application are true
       and complete.</p><button>Back</button> <button id=on>Accept & Submit</button>`];
    const go = () => { if (left.length) page.innerHTML = left.shift(); on.onclick = go; };
    on.onclick = go;</script>)");
  const auto done = walk({}, true);
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_FALSE(done->Thanks);
  EXPECT_TRUE(done->Final);
  EXPECT_EQ(done->Step, 4) << json::write(filler->Fields);
}

TEST_F(Steps, AskForWhatAButtonThatStaysOffMayWaitFor) {
  open(
      "<form id=form><label>Full name <input></label><label>Shoe size <input></label><label>Hat size (optional) "
      "<input></label><button disabled>Send</button></form>");
  ASSERT_TRUE(walk());
  AskForMissing(*filler);
  EXPECT_THAT(filler->Unfilled(), ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
}

TEST_F(Steps, AreFilledInUnderANoticeAboutCookies) {
  run.Applicant.Profile.Answers = {{.Key = "drivers_license", .Text = "Yes"}};
  // Some keep everybody from the page: they are answered, with the refusal.
  for (const std::string_view wall : {"", "inert", "aria-modal=true"}) {
    SCOPED_TRACE(wall);
    open(fmt::format(
        "<div id=page {0}><form id=form><div style='height:150vh'>Apply</div><fieldset><legend>Do you hold a valid "
        "driver's license? *</legend><label><input type=radio name=a value=1>Yes</label><label><input type=radio "
        "name=a "
        "value=2>No</label></fieldset><button>Submit application</button></form></div><div role=dialog {1} "
        "style='position:fixed;bottom:0;left:0;right:0;height:60vh;background:#fff'>We use {2}. <button "
        "onclick=\"window.chosen = 'all'\">Accept all</button><button onclick=\"window.chosen = 'none'; page.inert = "
        "false; "
        "this.parentElement.remove()\">Continue without accepting</button></div><script>"
        "document.querySelector('[role=dialog]').attachShadow({{mode: 'open'}}).innerHTML = "
        "'<p style=\"pointer-events:all;position:absolute;inset:0\"></p><slot></slot>'</script>",
        wall, wall == "inert" ? "" : wall, wall == "inert" ? "third-party tracking technologies" : "cookies"));
    ASSERT_TRUE(walk({}));
    EXPECT_THAT(filler->Unfilled(), testing::IsEmpty());
    EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => window.chosen || ''"), wall.empty() ? "" : "none");
  }
  // What is to be agreed there is his to say.
  open(
      R"js(<form id=form><label>Full name <input></label><button>Submit application</button></form>
      <div role=dialog aria-modal=true>Our applicant tracking system keeps what you tell us. <button>Accept</button>
      <button onclick="window.chosen = 'none'">Decline</button></div>)js");
  (void)walk({});
  EXPECT_EQ(run.Tab.Call<std::string>(run.Life, "() => window.chosen || ''"), "");
}

TEST_F(Steps, ThatDontGoOnEndADescribedFormOnly) {
  open(steps(""));
  EXPECT_THAT(walk().error().text(),
              testing::EndsWith("the form doesn't go on after \"Full name\", though \"Next\" was clicked"));
  EXPECT_THAT(broken, ElementsAre("step change: none"));
  open(steps(""));
  const auto done = walk({});
  EXPECT_TRUE(done && done->Final) << "the word may stand on the button that sends";
  EXPECT_FALSE(submit.Fallback.empty());
}

TEST_F(Steps, MaySaveOnlyWhatTheGuardLetsPass) {
  guard();
  open(steps("fetch('/save', {method: 'POST'}).then(() => to('Two', 'Email'), () => 0)"));
  const auto done = walk();
  ASSERT_FALSE(done);
  EXPECT_TRUE(done.error().is(adapters::ErrStepBlocked));
  EXPECT_THAT(done.error().text(), HasSubstr("(step 1: POST http://employer.test/save)"));

  // A site that counts clicks goes on all the same.
  open(steps("fetch('/count', {method: 'POST'}).catch(() => 0); setTimeout(() => to('Two', 'Email', 'Submit'), 30)"));
  const auto counted = walk();
  ASSERT_TRUE(counted) << counted.error().text();
  EXPECT_TRUE(counted->Final);
  EXPECT_EQ(world->Server->count("/count"), 0);
}

// A form in which every button submits; the page shows the next step by itself.
constexpr std::string_view submitting = R"(<h1>Apply</h1><form id=form><div id=step><h2>One</h2>
    <label>Full name* <input name=name required></label></div>
    <span>Referral code <input name=code><button type=button onclick="document.title = 'code'">Apply</button></span>
    <button id=next>Next</button></form><p class=error>Cookies are off</p>
  <script>
    form.onsubmit = event => {
      if (event.defaultPrevented) return;
      event.preventDefault();
      if (next.textContent !== 'Next') return fetch('/send', {method: 'POST'});
      step.innerHTML = '<h2>Two</h2><label>Email* <input name=email required></label>';
      next.textContent = 'Submit application';
    };
  </script>)";

TEST_F(Steps, ThatSubmitTheFormAreWalkedWithoutSendingIt) {
  guard();
  open(submitting);
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(done->Step, 2);
  EXPECT_TRUE(done->Final);
  EXPECT_THAT(filler->Fields, Contains(Field(&store::FieldResult::Value, "ana@example.com")));
  EXPECT_EQ(*run.Tab.Call<std::string>(run.Life, "() => document.title"), "") << "a code's button sends nothing else";
  const auto final = *ElementOf(run, submit.Fallback);
  EXPECT_EQ(*final.Attribute(run.Life, "id"), "next");
  EXPECT_EQ(world->Server->count("/send"), 0);
}

TEST_F(Steps, ThatOnlyTheSiteCanShowAreNamed) {
  guard();
  open(
      R"(<form id=form method=post action=/two><label>Full name* <input name=name></label><button>Save and continue</button></form>)");
  const auto done = walk({});
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps");
  EXPECT_TRUE(filler->Fields.back().NeedsReview);
  EXPECT_EQ(world->Server->count("/two"), 0);

  // So is the rest of a form that opens once the site has checked the address.
  open(R"html(<form id=form><label>E-mail <input name=mail></label><button type=button
    onclick="fetch('/check', {method: 'POST', body: form.mail.value}).catch(() => 0)">Continue</button></form>)html");
  const auto checked = walk({});
  ASSERT_TRUE(checked) << checked.error().text();
  EXPECT_THAT(filler->Fields, ElementsAre(Field(&store::FieldResult::Value, "ana@example.com"),
                                          Field(&store::FieldResult::Label, "The form's next steps")));
  EXPECT_EQ(world->Server->count("/check"), 0);

  // And one that goes on by an answer which is only told when it is sent.
  run.Applicant.Profile.Answers = {{.Key = "pronouns", .Text = "She/her"}};
  open(
      R"(<div id=form><p>Which pronouns should we use?</p><div role=group aria-label="Which pronouns should we use?"><button
    type=button>She/her</button><button type=button>He/him</button></div></div>)");
  const auto chosen = walk({}, true);
  ASSERT_TRUE(chosen) << chosen.error().text();
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps") << json::write(filler->Fields);

  // And one that shows only to whom has given his résumé.
  open(R"html(<button>Apply now</button><div id=form><h2>Upload your resume</h2><input type=file
    onchange="fetch('/upload', {method: 'POST', body: new FormData()}).catch(() => 0)"></div>)html");
  const auto begun = walk({}, true);
  ASSERT_TRUE(begun) << begun.error().text();
  EXPECT_FALSE(begun->Final);
  EXPECT_EQ(filler->Fields.back().Label, "The form's next steps");
  EXPECT_EQ(filler->Fields.back().ErrAbout, "0") << "they may show in the same step";
  EXPECT_EQ(world->Server->count("/upload"), 0);
}

TEST_F(Steps, NeverTakeTheFinalButtonForTheNextOne) {
  open("<div id=send><button id=a>Go</button></div><button id=b>SEND</button><button id=c>On</button>");
  const auto refused = [&](std::string_view selector) {
    const auto button = *run.Tab.Find(run.Life, selector);
    const auto done = RefuseFinalAsNext(run, *button, {"#send"}, {"", "^send$"});
    return done ? "" : done.error().text();
  };
  EXPECT_EQ(refused("#a"), "apply: final submission control cannot be used as a step action");
  EXPECT_EQ(refused("#b"), "apply: final submission text cannot be used as a step action");
  EXPECT_EQ(refused("#c"), "");
}

// ---- the final click ----------------------------------------------------------------------------------------------

TEST_F(Pages, AFormWithStepsThatWasEmptiedDoesNotStandInTheWayOfItsThanks) {
  const SubmitSpec spec{.Generic = true, .Root = "#two"};
  for (const bool emptied : {true, false}) {
    open(
        "<form><div id=one><input name=email><input name=name><button type=button>Next</button></div>"
        "<div id=two hidden><textarea name=notes></textarea><button>Send application</button></div></form>");
    const auto show = [&](std::string_view script) {
      ASSERT_TRUE(run.Tab.Call<bool>(run.Life, fmt::format("email => {{ {}; return true }}", script),
                                     run.Applicant.Profile.Basics.Email));
    };
    show("document.forms[0].email.value = email; one.hidden = true; two.hidden = false");
    const auto before = SeeBefore(run, spec);
    ASSERT_TRUE(before);
    const char* const empty =
        "document.forms[0].reset(); document.forms[0].insertAdjacentHTML('beforeend', '<input "
        "placeholder=Choose>'); ";  // of a list that shows this only while it is blank
    show(std::string(emptied ? empty : "") +
         "one.hidden = false; two.hidden = true; document.forms[0].append('Your application has been sent.')");
    const auto after = ViewPage(run, spec);
    ASSERT_TRUE(after);
    EXPECT_EQ(ConfirmedBy(*after, spec, *before).has_value(), emptied) << after->WayOn;
  }
}

struct Sending : Pages {
  void SetUp() override {
    Pages::SetUp();
    run.Applicant.ResumePath.clear();  // these forms take none
  }
  // Fills and sends the form of a page whose button does this.
  forms::Outcome send(std::string_view click, SubmitSpec submit, std::string_view beside = "") {
    if (!run.Permit) guard(&permit);
    open(fmt::format(
        R"(<h1>Apply</h1>{}<form id=form onsubmit="return false"><label>Full name* <input name=name required></label>
      <button id=send type=button onclick="{}">Submit</button></form>
      <script>
        clicks = 0;
        const post = path => fetch(path, {{method: 'POST', body: new FormData(form)}});
        const say = text => document.body.innerHTML = text;
      </script>)",
        beside, click));
    submit.Buttons = {"#send"};
    return RunForm(run, {.Roots = {"#form"}, .Submit = std::move(submit)});
  }
  const std::vector<store::FieldResult> reviewed{{.Label = "Full name"}, {.Label = "Badge"}, {.Label = "Shoe size"}};
  forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = reviewed});
};

TEST_F(Pages, TheFinalButtonIsKnownByWhatItSays) {
  open("<form><button value=send>Submit application</button></form>");
  EXPECT_TRUE(SubmitButton(run, {.ButtonText = "^Submit application$"}));
  EXPECT_FALSE(SubmitButton(run, {.ButtonText = "^send$"}));
}

// Lists drawn by the page keep a nameless field for the browser's own check.
TEST_F(Sending, AListThatIsStillOpenIsOneQuestion) {
  open(R"(<form id=form><label id=q for=Q>Favourite colour*</label><div><div><div>Select...</div>
    <input id=Q role=combobox aria-labelledby=q aria-required=true></div>
    <input required tabindex=-1 aria-hidden=true style="opacity: 0; position: absolute"></div><button id=send>Submit</button></form>)");
  const auto outcome = RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}});
  EXPECT_FALSE(outcome.Err);
  ASSERT_EQ(outcome.Fields.size(), 1u);
  EXPECT_EQ(outcome.Fields[0].Label, "Favourite colour");
}

// Whoever has described the site knows forms of one page only.
TEST_F(Sending, AStepMoreThanDescribedIsFilledInToo) {
  open(R"(<form id=form><label>Full name* <input name=name></label><button type=button id=on>Next</button></form>
    <script>document.querySelector('#on').onclick = () => { form.innerHTML =
      '<label>Favourite colour* <input name=colour required></label><button id=send>Submit</button>' }</script>)");
  const FormPlan plan{.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}};
  const auto outcome = RunForm(run, plan);
  EXPECT_FALSE(outcome.Err) << outcome.Err->text();
  EXPECT_EQ(outcome.Unfilled.size(), 1u);

  open("<form id=form><label>Full name* <input name=name></label></form>");
  const auto none = RunForm(run, plan);
  ASSERT_TRUE(none.Err) << "a submit would find no button either";
  EXPECT_TRUE(none.Err->is(ErrNoButton));
}

TEST_F(Sending, AQuestionWhetherToSendBelongsToTheClick) {
  const auto send = [&](std::string_view question) {
    guard(&permit);
    world->Server->prescribe("/send", Reply::html("<h1>Inscrição realizada com sucesso.</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    open(fmt::format(
        "<h1>Apply</h1><form method=post action=/send><label>Full name* <input name=name required></label><label>Shoe "
        "size <input name=shoe></label><label>Badge <input name=badge></label><button type=button onclick=\"ask.hidden "
        "= false\">Finalizar inscrição</button><div id=ask hidden style='position:fixed; top:30%'><p>{}</p>"
        "<div><button>Sim</button><button type=button>Não</button></div></div></form>",
        question));
    return RunForm(run, {.Submit = {.Generic = true}});
  };
  const auto sent = send("Os dados não poderão ser alterados. Confirma a inscrição?");
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "");
  for (const std::string_view other :
       {"Quer desistir da inscrição?", "Declaro que a inscrição é verdadeira e autorizo a consulta ao SPC."})
    EXPECT_TRUE(send(other).Err) << other;
  EXPECT_EQ(world->Server->count("/send"), 1);
}

TEST_F(Sending, ASummaryBehindWhatMayHaveBeenTheLastButtonIsSentToo) {
  const auto send = [&](std::string_view more) {
    guard(&permit);
    world->Server->prescribe(
        "/apply", Reply::html("<h1>Baker</h1><form method=post action=/check><label>Full name* <input name=name "
                              "required></label><label>Badge <input name=badge></label><label>Shoe size <input "
                              "name=shoe></label><input type=file name=cv><p>I agree to be tested. *</p>"
                              "<button>Continue</button></form>"));
    world->Server->prescribe(
        "/check", Reply::html(fmt::format("<h1>Check your details</h1><p>Ana Maria Souza</p><p>{}</p><form method=post "
                                          "action=/send><button>Submit application</button></form>",
                                          more)));
    world->Server->prescribe("/send", Reply::html("<h1>Your application has been received.</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/apply"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "I do not wish to answer"}};
  const auto sent = send(
      "Please check your answers first.</p><p>I agree to be tested.</p><p>I agree to be tested. Yes</p><p>New "
      "Zealand</p><p>Full</p><p>I do not wish to answer</p><p>terms");
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "");
  for (const char* const binds :
       {"I authorize a credit check and agree to pay its fee.", "I, Ana Maria Souza, agree to pay the fee."})
    EXPECT_FALSE(send(binds).Submitted) << binds;
  EXPECT_EQ(world->Server->count("/send"), 1);
}

TEST_F(Pages, AFormThatBeginsWithButtonsToChooseFrom) {
  open(
      "<h1>Quick apply</h1><div id=card><h2>Are you 18 or over?</h2><div role=radiogroup><button "
      "role=radio>Yes</button>"
      "<button role=radio>No</button></div><button>Next</button></div>");
  EXPECT_EQ(FindForm(run).value_or(FoundForm()).Fields, 2);
}

TEST_F(Pages, HisOwnAnswersBindHimToNothing) {
  const auto binds = [&](std::string_view says) {
    open(fmt::format("<h1>Check your details</h1><p>{}</p><button>Submit</button>", says));
    return SummaryBinds(run, {}, {"Marketing Manager", "Ana Souza"});
  };
  EXPECT_EQ(binds("Last position: Marketing Manager"), "");
  EXPECT_NE(binds("I, Ana Souza, agree to pay the fee."), "");
}

TEST_F(Sending, NothingThatAsksNothingOfHim) {
  guard(&permit);
  open(
      "<h1>Apply</h1><form><label>Motto <input></label><label>Theme <select><option>Dark</select></label>"
      "<label>Nickname <input></label><button>Submit</button></form>");
  const auto outcome = RunForm(run, {.Submit = {.Generic = true}});
  EXPECT_TRUE(outcome.Err && outcome.Err->is(adapters::ErrFormNotFound));
  EXPECT_FALSE(outcome.Clicked);
}

// A dry run leaves it to the submit, and the browser misses each of its lists.
TEST_F(Sending, ADateThatWaitsIsNoOpenQuestion) {
  run.Applicant.Profile.Answers = {{.Key = "date_of_birth", .Text = "1990-02-01"}};
  const auto list = [](std::string_view name, int from, int to) {
    std::string options = "<option value=''></option>";
    for (int i = from; i <= to; ++i) options += fmt::format("<option>{}</option>", i);
    return fmt::format("<select required name=born[{}]>{}</select>", name, options);
  };
  open("<h1>Apply</h1><form><label>Full name <input></label><fieldset><legend>Date of birth *</legend>" +
       list("d", 1, 31) + list("m", 1, 12) + list("y", 1950, 2010) +
       "</fieldset><label>CV <input type=file></label><button>Submit application</button></form>");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(outcome.Unfilled, testing::IsEmpty()) << json::write(outcome.Fields);
}

TEST_F(Sending, NothingThatTheBrowserWouldHoldBack) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "A 1"}};
  constexpr std::string_view page =
      R"(<form id=form{}><label>Badge <input name=badge pattern="[0-9]+"></label><button id=send>Submit</button></form>
      <script>document.forms[0].onsubmit = () => {
        fetch('/ok', {method: 'POST', body: new FormData(form)}).then(() => document.body.innerHTML = 'Thank you for applying');
        return false;
      };</script>)";
  world->Server->prescribe("/ok", {.Status = 200}, 2);
  for (const bool checks : {true, false}) {
    guard(&permit);
    open(text::replaceAll(page, "{}", checks ? "" : " novalidate"));
    const auto outcome =
        RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}, .SuccessText = "Thank you"}});
    EXPECT_EQ(outcome.Clicked, !checks);
    EXPECT_EQ(outcome.Submitted, !checks) << (outcome.Err ? outcome.Err->text() : "");
    if (!checks) continue;
    ASSERT_TRUE(outcome.Err);
    EXPECT_EQ(outcome.Err->text(), "apply: fields need review, not submitting: Badge");
    EXPECT_THAT(outcome.Fields.at(0).Err, testing::StartsWith("the form says: "));
  }
}

TEST_F(Sending, WhatThePageObjectsToHeIsAskedFor) {
  guard(&permit);
  open(
      R"(<form id=form><label>Full name* <input name=name></label><p><label>Shoe size <input id=shoe></label></p><p>
      <label>Hat size <input></label></p><button>Submit application</button></form><script>form.onsubmit = () => {
        shoe.parentElement.insertAdjacentHTML('afterend', '<span>This is needed</span>');
        return false;
      };</script>)");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNothingSent)) << outcome.Err->text();
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));

  guard(&permit);
  open(
      R"(<form id=form><label>Full name* <input name=name></label><label>Shoe size <input></label><label>Hat size <input></label><table><tr><td>Nothing added yet</table><p id=lacks></p>
    <div id=said></div><button>Submit application</button></form><script>form.onsubmit = () => {
      lacks.textContent = 'At least one language, please';
      said.outerHTML = '<div role=alert>Check the fields marked in red</div>';
      return false;
    };</script>)");
  const auto pointed = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(pointed.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "At least one language, please")))
      << (pointed.Err ? pointed.Err->text() : "");

  guard(&permit);
  open(
      R"(<form id=form onsubmit="return false"><p><label>Full name* <input name=name oninput="said.textContent = 'Please use capital letters'"></label>
      <span id=said class=error></span></p><label>Shoe size <input></label><label>Hat size <input></label><button>Submit application</button></form>)");
  const auto before = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  EXPECT_THAT(before.Fields, Contains(Field(&store::FieldResult::Err, "the form says: Please use capital letters")))
      << "it stood there before the click";
}

TEST_F(Sending, NothingByAFormThatItsPageDrawsAnew) {
  guard(&permit);
  open(R"(<h1>Apply</h1><main id=page></main><script>
    const draw = said => {
      page.innerHTML = `<div><p><label>Full name* <input></label></p><p><label>Badge <input></label></p><p><label>Shoe size <input></label>
        ${said}</p><button>Submit application</button></div>`;
      page.querySelector('button').onclick = () => draw('<span class=error>This one is needed</span>');
    };
    draw('');</script>)");
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNothingSent)) << outcome.Err->text();
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Shoe size")));
}

TEST_F(Sending, WhatAPageMissesWithoutNamingItHeIsAskedFor) {
  const std::pair<std::string_view, std::vector<std::string>> refusals[] = {
      {"post.style.border = '2px solid #d4351c'", {"Home postcode"}},
      {"alert('Enter your postcode')", {"Home postcode"}},
      {"alert('Please fill in all required fields')", {"Home postcode", "Cap size"}},
      {"", {"Home postcode", "Cap size"}}};
  for (const auto& [says, asked] : refusals) {
    guard(&permit);
    open(fmt::format(
        R"(<form id=form><p><label>Full name* <input name=name></label></p><p><label>Home postcode <input id=post></label></p>
        <p><label>Cap size <input></label></p><p><label>Nickname <input></label></p><button>Submit application</button></form>
        <script>form.onsubmit = () => {{ {}; return false; }};</script>)",
        says));
    const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
    std::vector<std::string> open;
    for (const store::FieldResult& field : outcome.Unfilled) open.push_back(field.Label);
    EXPECT_EQ(open, asked) << says << (outcome.Err ? outcome.Err->text() : "");
  }
}

TEST_F(Sending, AStepThatWasTheLastOneCountsAsTheClick) {
  // The site shows nothing more before it has this step, and calls its button like any other.
  for (const bool thanks : {true, false}) {
    guard(&permit);
    world->Server->forget();
    world->Server->prescribe("/two", Reply::html(thanks ? "<h1>Thank you for applying!</h1>" : "<h1>Goodbye</h1>"));
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
    open(
        R"(<form id=form method=post action="http://employer.test/two"><input type=file><label>Full name* <input name=name></label><button>Save and continue</button></form>)");
    const auto outcome = RunForm(run, {.Wizard = WizardSpec(), .Submit = {.Generic = true}});
    EXPECT_TRUE(outcome.Clicked);
    EXPECT_EQ(outcome.Submitted, thanks);
    EXPECT_EQ(world->Server->count("/two"), 1);
  }
}

TEST_F(Sending, AButtonThatDoesNothingIsNotTheLastOne) {
  const auto send = [&](int deaf) {
    guard(&permit);
    open(fmt::format(R"(<h1>Apply</h1><form id=form onsubmit="return false"><label>Full name* <input name=name></label>
      <label>Badge <input name=badge></label><label>Shoe size <input name=shoe></label><button type=button
      id=on>Continue</button></form><script>let clicks = 0; on.onclick = () => {{ if (++clicks > {}) form.innerHTML =
      '<label>Favourite colour* <input name=colour required></label><button>Submit</button>' }}</script>)",
                     deaf));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  EXPECT_EQ(send(1).Unfilled.size(), 1u) << "it may have moved away from under the first click";
  const auto stuck = send(99);
  EXPECT_FALSE(stuck.Clicked);
  ASSERT_TRUE(stuck.Err);
  EXPECT_TRUE(stuck.Err->is(adapters::ErrUserStep)) << stuck.Err->text();
}

// Each click fetches the next page, and nobody goes on without having agreed.
TEST_F(Sending, AnOldSiteGetsItsStepsFromASubmitOnly) {
  const auto serve = [&](std::string_view path, std::string_view page) {
    world->Server->prescribe(std::string(path), Reply::html("<!doctype html><meta charset=utf-8>" + std::string(page)));
  };
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    serve("/jobs/1",
          "<h1>Baker</h1><form method=post><input name=user><input type=password><input type=submit value=Login></form>"
          "<form method=post action=/guest><input type=submit value='Apply without account'></form>");
    serve("/guest",
          "<form method=post action=/agreed><h2>Privacy</h2><p>My data may be processed for this application.</p>"
          "<input type=submit value='I accept'><input type=submit value='I decline'></form>");
    const std::string paper =
        "<form method=post action=/papers enctype=multipart/form-data><div><label>Type <select name=kind><option "
        "value=''>"
        "Select<option>Letter<option>Resume</select></label><label>Resume <input type=file name=cv></label>"
        "<input type=submit name=attach value=Attach></div><p>{}</p><input type=submit value='Continue to next "
        "page'></form>";
    serve("/agreed", text::replaceAll(paper, "{}", "No files"));
    serve("/papers", text::replaceAll(paper, "{}", "resume.pdf"));
    serve("/papers",
          "<form method=post action=/place><label>Country* <select name=country onchange='this.form.submit()'>"
          "<option value=''>Select<option>Brazil<option>Canada</select></label><input type=submit value=Next></form>");
    serve(
        "/place",
        "<form method=post action=/place><label>Country* <select name=country><option value=''>Select<option selected>"
        "Brazil<option>Canada</select></label><label>City* <input name=city></label><input type=submit "
        "value=Next></form>");
    serve("/place",
          "<h2>Review</h2><form method=post action=/send><p>Brazil</p><input type=submit value=Submit></form>");
    serve("/send", "<h1>Thank you for applying</h1>");
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/jobs/1"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  run.Applicant.ResumePath = world->File("resume.pdf");
  const auto dry = run_(nullptr);
  EXPECT_FALSE(dry.Err) << dry.Err->text();
  EXPECT_THAT(dry.Fields, Contains(Field(&store::FieldResult::ErrKind, "unseen_steps")));
  EXPECT_EQ(world->Server->count("/guest"), 0);

  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  const auto asked = run_(&reviewed);
  ASSERT_THAT(asked.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Privacy")));
  EXPECT_EQ(asked.Unfilled.at(0).Statement, "Privacy My data may be processed for this application.");
  EXPECT_EQ(world->Server->count("/agreed"), 0);

  run.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << sent.Err->text() << "; " << json::write(sent.Unfilled);
  EXPECT_EQ(world->Server->count("/place"), 2);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// A dry run keeps the file, and gives the dialog up that asks for it.
TEST_F(Sending, APaperThatADialogAsksForTogetherWithItsKind) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  run.Clock = &Clock::system();
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    world->Server->prescribe("/paper", {.Status = 200});
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying</h1>"));
    world->Server->prescribe(
        "/form", Reply::html(R"js(<!doctype html><h1>Apply</h1><form method=post action=/send><fieldset><legend>
      Papers</legend><p id=papers></p><button type=button id=more>Add file</button></fieldset><label>Full name* <input name=name></label>
      <label>E-mail* <input name=mail></label><label>Phone* <input name=phone></label><button>Submit application</button></form>
      <dialog id=ask><form><p><label>Kind<br><select name=kind><option value=''>Select<option>Cover letter<option>Resume</select></label></p>
      <p><label>File<br><input type=file name=file></label></p><button>Upload</button> <button type=button id=no>Cancel</button></form></dialog>
      <script>
        more.onclick = () => ask.showModal();
        no.onclick = () => ask.close();
        ask.firstChild.onsubmit = async event => {
          event.preventDefault();
          await fetch('/paper', {method: 'POST', body: new FormData(event.target)});
          papers.textContent = event.target.file.files[0].name;
          ask.close();
        };
      </script>)js"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  const auto dry = run_(nullptr);
  EXPECT_THAT(dry.Fields, Contains(Field(&store::FieldResult::Value, "ana@example.com"))) << json::write(dry.Fields);
  EXPECT_EQ(world->Server->count("/paper"), 0);
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  EXPECT_EQ(world->Server->count("/paper"), 1);
  for (const auto& request : world->Server->requests())
    if (request.Path == "/paper") {
      EXPECT_THAT(request.Body, testing::AllOf(HasSubstr("resume.pdf"), HasSubstr("Resume")));
    }
}

// They name the list that was changed. The list that waits for it is a question like any other then, and the résumé is
// only sent with the application.
TEST_F(Sending, ListsThatPostTheirWholePageBack) {
  const auto page = [](std::string_view district, std::string_view towns) {
    return Reply::html(fmt::format(
        R"html(<!doctype html><form method=post action=/form enctype=multipart/form-data><input type=hidden name=changed>
        <label>Resume* <input type=file name=cv></label><label>E-mail* <input name=mail value="{}"></label>
        <label>District* <select name=district onchange="form.changed.value = name; form.submit()"><option value="">Select<option>Beja<option{}>Faro</select></label>
        <label>Municipality* <select name=town onchange="form.changed.value = name; form.submit()"{}><option value="">Select{}</select></label><button>Submit application</button></form>)html",
        district.empty() ? "" : "ana@example.com", district, towns.empty() ? " disabled" : "", towns));
  };
  run.Applicant.ResumePath = world->File("resume.pdf");
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "District", .Text = "Faro"},
                                   {.Key = "q_2", .Question = "Municipality", .Text = "Tavira"}};
  run.Clock = &Clock::system();  // a frame loads beside its page
  std::string address;
  const auto run_ = [&](const forms::Permit* permit) {
    guard(permit);
    world->Server->forget();
    world->Server->prescribe("/framed", Reply::html("<h1>Apply</h1><iframe src=/form width=800 height=600></iframe>"));
    world->Server->prescribe("/form", page("", ""));
    world->Server->prescribe("/form", page(" selected", "<option>Lagos<option>Tavira"));
    world->Server->prescribe("/form", page(" selected", "<option>Lagos<option selected>Tavira"));
    world->Server->prescribe("/form", Reply::html("<h1>Thank you for applying</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test" + address));
    return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
  };
  for (const char* const where : {"/form", "/framed"}) {
    SCOPED_TRACE(address = where);
    const auto dry = run_(nullptr);
    EXPECT_EQ(world->Server->count("/form"), 1);
    const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = dry.Fields});
    const auto sent = run_(&reviewed);
    EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
    std::vector<std::string> bodies;
    for (const auto& request : world->Server->requests())
      if (request.Path == "/form" && request.Method == "POST") bodies.push_back(request.Body);
    const auto withResume = HasSubstr("resume.pdf");
    EXPECT_THAT(bodies, ElementsAre(testing::Not(withResume), testing::Not(withResume),
                                    testing::AllOf(withResume, HasSubstr("Tavira"))));
  }
}

// Many forms show one part after the other, and all of them on a list.
TEST_F(Sending, WhatThePartsOnTheWayHaveHeardHeSeesOnceBeforeTheEnd) {
  const auto serve = [&](std::string path, std::string page) {
    world->Server->prescribe(path, Reply::html(std::move(page)));
  };
  const auto parts = [](std::string_view you, std::string_view work, std::string_view end) {
    return fmt::format(
        "<h1>Your application</h1><ul><li><a href=/jobs/1001/you>About you</a> <b>{}</b><li><a "
        "href=/jobs/1001/work>Your work</a> <b>{}</b><li><a href=/jobs/1001/check>Check your answers and send</a> "
        "<b>{}</b></ul>",
        you, work, end);
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    serve("/jobs/1001", "<h1>Cook</h1><a role=button href=/jobs/1001/parts>Start now</a>");
    serve("/jobs/1001/parts", parts("Not started", "Not started", "Cannot start yet"));
    serve("/jobs/1001/you",
          "<form method=post action=/told/you><label>Full name <input name=name></label><label>Email "
          "<input name=email></label><button>Continue</button></form>");
    serve("/told/you", parts("Completed", "Not started", "Cannot start yet"));
    serve("/jobs/1001/work",
          "<form method=post action=/told/work><label>Current employer <input name=employer></label>"
          "<button>Continue</button></form>");
    serve("/told/work", parts("Completed", "Completed", "Not started"));
    serve("/jobs/1001/check",
          "<h1>Check your answers</h1><form method=post action=/send><button>Submit application"
          "</button></form>");
    serve("/send", "<h1>Thank you for applying</h1>");
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/jobs/1001"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  run.Applicant.Profile.Experience = {{.Company = "Initech", .Title = "Cook", .Current = true}};
  auto seen = run_(nullptr).Fields;
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto shown = run_(&reviewed);
  ASSERT_TRUE(shown.Err);
  EXPECT_EQ(shown.Err->text(), "apply: fields need review, not submitting: Current employer");
  EXPECT_FALSE(shown.Clicked);
  EXPECT_EQ(world->Server->count("/told/work"), 1);
  EXPECT_EQ(world->Server->count("/send"), 0);

  seen.insert(seen.end(), shown.Fields.begin(), shown.Fields.end());
  const forms::Permit all = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto sent = run_(&all);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// Its page would have asked for the rest as soon as it was told of an answer. How it marks what it misses is its own.
TEST_F(Sending, AStepThatComesBackWithOneQuestionMoreGoesOnOnceThatIsAnswered) {
  const std::string known =
      "<h1>Apply</h1><form method=post action=/one><label>Full name* <input name=name></label><label>Email* <input "
      "name=email>"
      "</label>{}<input type=submit value='Next &gt;'></form>";
  const std::string more =
      "<label>Visa status* <select name=visa><option value=''>Select<option>Citizen<option>Resident</select></label>"
      "<span class=validator>Required</span>";
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Visa status", .Text = "Citizen"}};
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html(text::replaceAll(known, "{}", "")));
    world->Server->prescribe("/one", Reply::html(text::replaceAll(known, "{}", more)));
    world->Server->prescribe("/one", Reply::html("<h2>Review</h2><form method=post action=/send><input type=submit "
                                                 "value='Submit application'></form>"));
    world->Server->prescribe("/send", Reply::html("<h1>Thank you for applying</h1>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  auto seen = run_(nullptr).Fields;
  const forms::Permit first = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto shown = run_(&first);  // it is told on the way, and he looks at it before the end
  seen.insert(seen.end(), shown.Fields.begin(), shown.Fields.end());
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
  const auto sent = run_(&reviewed);
  EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
  EXPECT_EQ(world->Server->count("/one"), 3);
}

TEST_F(Sending, AStepThatComesBackNamesTheQuestionThatItObjectsTo) {
  run.Applicant.Profile.Answers = {};
  const auto page = [](std::string_view above, std::string_view beside) {
    return Reply::html(fmt::format(
        R"(<main>{}<form action=/two method=post novalidate><fieldset><legend><h1>Are you related to any councillor?</h1></legend>
        {}<div><div><input type=radio id=related name=related value=Yes><label for=related>Yes</label></div>
        <div><input type=radio id=no name=related value=No><label for=no>No</label></div></div></fieldset>
        <button>Continue</button></form></main>)",
        above, beside));
  };
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one",
                             Reply::html("<h1>Apply</h1><form action=/first method=post><label>Full name <input "
                                         "name=name></label><label>Email <input name=email></label><button>"
                                         "Continue</button></form>"));
    world->Server->prescribe("/first", page("", ""));
    world->Server->prescribe(
        "/two",
        page(
            R"(<div class=error-summary><div role=alert><h2>There is a problem</h2><div><ul><li><a href="#related">Select an option</a>
        </li></ul></div></div></div>)",
            "<p class=error-message><span>Error:</span> Select an option</p>"));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = run_(nullptr).Fields});
  const auto stopped = run_(&reviewed);
  EXPECT_THAT(stopped.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "Are you related to any councillor?")))
      << (stopped.Err ? stopped.Err->text() : "") << json::write(stopped.Fields);
}

TEST_F(Sending, PartsThatThePageKeepsOneByOneAreKeptFirst) {
  guard(&permit);
  run.Clock = &Clock::system();  // the page hears of each part when its site has it
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  world->Server->forget();
  world->Server->prescribe("/part", {.Status = 200}, 2);
  world->Server->prescribe("/send", {.Status = 200});
  ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
  open(
      R"(<h1>Apply</h1><form class=part><label>Full name <input name=name></label><label>Shoe size <input name=shoe></label><button>Save section</button></form><form class=part>
    <label>Badge <input name=badge></label><button>Save section</button></form><form id=last><button id=all disabled>Submit application</button></form>
    <script>
      let left = 2;
      for (const part of document.querySelectorAll('.part')) part.onsubmit = event => {
        event.preventDefault();
        fetch('/part', {method: 'POST', body: new FormData(part)}).then(() => { all.disabled = --left > 0; });
      };
      last.onsubmit = event => {
        event.preventDefault();
        fetch('/send', {method: 'POST', body: '{}'}).then(() => { document.body.innerHTML = '<h1>Thank you for applying!</h1>'; });
      };</script>)");
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge", .Text = "A 1"},
                                   {.Key = "q_2", .Question = "Shoe size", .Text = "39"}};
  const auto outcome = RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  EXPECT_TRUE(outcome.Clicked) << (outcome.Err ? outcome.Err->text() : "");
  EXPECT_EQ(world->Server->count("/part"), 2);
  EXPECT_EQ(world->Server->count("/send"), 1);
}

// Old sites answer with a page of their own, on which he only reads what is wrong. It may be about any step.
TEST_F(Sending, WhatIsSentBackWithAPageOfItsOwnNamesItsQuestion) {
  const std::string one =
      "<h1>Apply</h1><form method=post action=/two><label>Full name <input name=name></label><label>Telephone <input "
      "name=phone></label><button>Continue</button></form>";
  const std::string two =
      "<h1>Apply</h1><form method=post action=/send><label>Email <input name=email></label><button>Submit "
      "application</button></form>";
  for (const std::string_view says : {"<p>Please go back and correct: Telephone</p>",
                                      "<h2>The following fields are not valid:</h2><ul><li>Telephone</li></ul><a "
                                      "href='javascript:history.back()'>Back</a>"})
    for (const bool atEnd : {false, true}) {
      SCOPED_TRACE(says);
      const auto run_ = [&](const forms::Permit* reviewed) {
        world->Server->forget();
        guard(reviewed);
        world->Server->prescribe("/one", Reply::html(one));
        world->Server->prescribe("/two", Reply::html(atEnd ? two : std::string(says)));
        world->Server->prescribe("/send", Reply::html(std::string(says)));
        EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
        return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
      };
      auto seen = run_(nullptr).Fields;
      seen.push_back({.Label = "Email", .Value = run.Applicant.Profile.Basics.Email});
      const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = seen});
      auto outcome = run_(&reviewed);
      SettleClick(run, outcome);
      ASSERT_TRUE(outcome.Err);
      EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused)) << outcome.Err->text();
      EXPECT_FALSE(outcome.Clicked) << "the employer has nothing";
      for (const store::FieldResult& field : outcome.Fields)
        EXPECT_EQ(field.NeedsReview && field.ErrKind == adapters::FieldKind("refused"), field.Label == "Telephone")
            << field.Label << ": " << field.Err;
    }
}

// It also shows the name of his file now, which complains of nothing.
TEST_F(Sending, AStepThatComesBackWithAListOfComplaintsIsAskedAboutWhatTheyName) {
  run.Applicant.ResumePath = world->File("resume.pdf");
  const std::string page =
      "<h1>Apply</h1>{}<form method=post action=/one enctype=multipart/form-data><table><tr><td><label for=cv>Resume "
      "*</label><td><input id=cv name=cv type=file> {}<tr><td><label for=n>Full name *</label><td><input id=n "
      "name=n><tr><td>"
      "<label for=end>End date</label><td><input id=end name=end></table><button>Next</button></form>";
  const std::string list =
      "<div class=m><b>Por favor corrija os seguintes erros:</b><ul><li>Indique a End date.</ul></div>";
  const auto run_ = [&](const forms::Permit* reviewed) {
    world->Server->forget();
    guard(reviewed);
    world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), "", "")));
    world->Server->prescribe("/one", Reply::html(fmt::format(fmt::runtime(page), list, "<b>resume.pdf</b>")));
    EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
    return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
  };
  const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = run_(nullptr).Fields});
  const auto outcome = run_(&reviewed);
  EXPECT_THAT(outcome.Unfilled, ElementsAre(Field(&store::FieldResult::Label, "End date")))
      << json::write(outcome.Fields);
}

// It may be blank for the next application, too.
TEST_F(Sending, AFormThatComesBackBlankIsRefusedWhereItWantsSomethingCorrected) {
  for (const auto& [says, refuses] :
       {std::pair("Please enter your badge.", true), std::pair("Your details are with the crew.", false)}) {
    SCOPED_TRACE(says);
    const std::string page =
        "<h1>Apply</h1>{}<form method=post action=/send><p><label>Full name* <input "
        "name=name></label></p><p><label>Email* "
        "<input name=email></label></p><p><label>Badge <input name=badge></label></p><button>Submit "
        "application</button>"
        "</form>";
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      guard(reviewed);
      world->Server->prescribe("/one", Reply::html(text::replaceAll(page, "{}", "")));
      world->Server->prescribe("/send", Reply::html(text::replaceAll(page, "{}", fmt::format("<p>{}</p>", says))));
      EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/one"));
      return RunForm(run, {.Form = {.ByLooks = true}, .Wizard = WizardSpec(), .Submit = {.Generic = true}});
    };
    const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = run_(nullptr).Fields});
    auto outcome = run_(&reviewed);
    SettleClick(run, outcome);
    ASSERT_TRUE(outcome.Err);
    EXPECT_EQ(outcome.Clicked, !refuses) << outcome.Err->text();
    EXPECT_EQ(outcome.Unfilled.size(), refuses ? 1u : 0u) << json::write(outcome.Unfilled);
  }
}

// Nothing was sent then, and he would only write the same again.
TEST_F(Sending, WhatThePageWantsWrittenInAnotherWayIsWrittenSoAndSentOnce) {
  run.Applicant.Profile.Answers = {{.Key = "q_1", .Question = "Badge issued on", .Text = "2026-03-14"},
                                   {.Key = "q_2", .Question = "Day rate", .Text = "$450"}};
  run.Applicant.Profile.Basics.Phone = "+1 614 555 0148";
  run.Applicant.Profile.Basics.Links = {{"LinkedIn", "linkedin.com/in/ana"}};
  const std::string page = R"js(<h1>Apply</h1><form id=form onsubmit="return false">
    <p><label>Phone* <input name=phone></label></p><p><label>Badge issued on* <input name=badge></label></p>
    <p><label>LinkedIn* <input name=link></label></p><p><label>Day rate* <input name=pay></label></p>
    <button>Submit application</button></form><script>
    const wants = {phone: [/^\d{10}$/, 'Enter 10 digits, without the country code'], badge: [/^14\.03\.2026$/, 'Please use DD.MM.YYYY'],
      link: [/^https:/, 'Please enter a full link'], pay: [/^\d+$/, 'Please enter a number']};
    form.onsubmit = () => {
      document.querySelectorAll('.error').forEach(one => one.remove());
      for (const [name, [fits, says]] of Object.entries(wants))
        if (!fits.test(form[name].value)) form[name].WHERE('afterend', `<span class=error>${says}</span>`);
      if (!document.querySelector('.error')) fetch('/send', {method: 'POST', body: new URLSearchParams(new FormData(form))})
        .then(() => { document.body.innerHTML = '<h1>Thank you for applying!</h1>' });
      return false;
    };</script>)js";
  for (const std::string_view where : {"insertAdjacentHTML", "parentNode.insertAdjacentHTML"}) {
    SCOPED_TRACE(where);
    const auto run_ = [&](const forms::Permit* reviewed) {
      world->Server->forget();
      world->Server->prescribe("/send", {.Status = 200});
      guard(reviewed);
      EXPECT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/blank.html"));
      open(text::replaceAll(page, "WHERE", where));
      return RunForm(run, {.Form = {.ByLooks = true}, .Submit = {.Generic = true}});
    };
    const forms::Permit reviewed = forms::PermitOffice::Issue({.Reviewed = run_(nullptr).Fields});
    const auto sent = run_(&reviewed);
    EXPECT_TRUE(sent.Submitted) << (sent.Err ? sent.Err->text() : "") << "; " << json::write(sent.Fields);
    EXPECT_EQ(world->Server->count("/send"), 1);
  }
}

TEST_F(Sending, NothingWhileAFieldThatNobodySeesIsMissing) {
  guard(&permit);
  open(
      R"(<form id=form><input name=office required style="display:none"><label>Full name <input></label><button id=send>Submit</button></form>)");
  const auto outcome = RunForm(run, {.Roots = {"#form"}, .Submit = {.Buttons = {"#send"}}});
  EXPECT_FALSE(outcome.Clicked);
  EXPECT_THAT(outcome.Fields, Contains(Field(&store::FieldResult::Label, "office")));
}

TEST_F(Sending, NeedsNewProof) {
  const std::string thanks = "Thank you for applying";
  struct Case {
    const char* what;
    std::string click, beside;
    SubmitSpec submit;
    std::string says;  // the confirmation, or the end of the error
    bool submitted = false;
  };
  const SubmitSpec words{.SuccessText = "(?i)thank you for applying"};
  const Case cases[] = {
      {"words", "post('/ok').then(() => say('Done.<br>We say: Thank you for applying!'))", "", words,
       "We say: Thank you for applying!", true},
      {"words that stood there before", "this.disabled = true", thanks, words, "the form is still there as it was"},
      {"the same words once more",
       "post('/ok').then(() => { form.hidden = true; form.after('Thank you for applying, Ana') })", thanks, words,
       "Thank you for applying, Ana", true},
      {"an element that showed before",
       "ok.textContent = 'Received'",
       "<p id=ok>Wait",
       {.Success = {"#ok"}},
       "the form is still there as it was"},
      {"a new element",
       "post('/ok').then(() => { ok.textContent = 'Received'; form.remove() })",
       "<p id=ok></p>",
       {.Success = {"#ok"}},
       "Received",
       true},
      {"words in a shadow root",
       "post('/ok').then(() => { say(''); document.body.append(document.createElement('x-end')); "
       "document.body.lastChild.attachShadow({mode: 'open'}).innerHTML = '<h1>Thank you for applying, Ana</h1>' })",
       "", words, "Thank you for applying, Ana", true},
      {"words in a shadow root, in an element that is no box",
       "post('/ok').then(() => { say(''); document.body.append(document.createElement('x-end')); "
       "document.body.lastChild.attachShadow({mode: 'open'}).innerHTML = "
       "'<x-alert style=display:contents><b>Thank you for applying, Ana</b></x-alert>' })",
       "", words, "Thank you for applying, Ana", true},
      {"words in a window over the posting, which still offers to apply further down",
       "post('/ok').then(() => { form.remove(); document.body.insertAdjacentHTML('beforeend', `<div "
       "style='height: 3000px'></div><button>Apply for this job</button><aside role=dialog aria-modal=true "
       "style='position: fixed; inset: 0 0 0 50%; background: white'><h2>Thank you for applying, Ana!</h2></aside>`) "
       "})",
       "",
       {},
       "Thank you for applying, Ana!",
       true},
      {"words in the form's place, under the button that has opened it",
       "post('/ok').then(() => { form.outerHTML = '<p>Thank you for applying, Ana!' })",
       "<button>Apply for this job</button>",
       {},
       "Thank you for applying, Ana!",
       true},
      {"words without a send", "say('Thank you for applying')", "", words, "no confirmation detected"},
      {"words while the form still shows", "post('/ok').then(() => this.after('Thank you for applying'))", "", words,
       "no confirmation detected"},
      {"a new address without a send",
       "history.pushState(0, '', '/thanks'); say('Got it')",
       "",
       {.SuccessURL = {"/thanks"}},
       "no confirmation detected"},
      {"a new address",
       "post('/ok').then(() => { history.pushState(0, '', '/thanks'); say('Got it') })",
       "",
       {.SuccessURL = {"/thanks"}},
       "Got it",
       true},
      {"a new address over the old page",
       "post('/ok').then(() => history.pushState(0, '', '/thanks'))",
       "",
       {.SuccessURL = {"/thanks"}},
       "no confirmation detected"},
      {"the form's end after a send", "post('/ok').then(() => say('Got it'))", "", {}, "the page says: Got it"},
      {"bare thanks in its place", "post('/ok').then(() => say('Thank you!'))", "", {}, "Thank you!", true},
      {"congratulations in its place",
       "post('/ok').then(() => say('¡Felicitaciones!<br>Ya estás postulado/a a esta vacante.'))",
       "",
       {},
       "¡Felicitaciones!",
       true},
      {"the form's end without a send", "say('Got it')", "", {}, "no confirmation detected"},
      {"the form's end while the send hangs",
       "post('/hang'); post('/ok').then(() => say('Sending'))",
       "",
       {},
       "the page says: Sending"},
      {"general words while a count hangs",
       "post('/hang'); post('/ok').then(() => say('Thank you for applying'))",
       "",
       {},
       "Thank you for applying",
       true},
      {"another form in its place",
       "post('/ok').then(() => say('<h1>Step 2</h1><input name=more>'))",
       "",
       {},
       "the page says: Step 2"},
      {"a refused send",
       "post('/no').then(() => say('Got it'))",
       "",
       {},
       "the site refused the application: Got it (HTTP 422)"},
      {"a lost send", "post('/lost')", "", {}, "the submission request failed (POST http://employer.test/lost)"},
      {"the site's own words against it",
       "this.after(Object.assign(document.createElement('p'), {className: 'err', textContent: 'Name is taken'}))",
       "",
       {.Errors = ".err"},
       "apply: nothing was sent: the form says: Name is taken"},
  };
  for (const auto& [what, click, beside, submit, says, submitted] : cases) {
    SCOPED_TRACE(what);
    world->Server->forget();
    world->Server->prescribe("/ok", {.Status = 200});
    world->Server->prescribe("/no", {.Status = 422});
    world->Server->prescribe("/hang", {.Hang = true});
    world->Server->prescribe("/lost", {.Drop = true}, 5);
    run.Permit = nullptr;
    SubmitSpec patient = submit;
    if (!submitted) patient.Timeout = 8s;  // long enough to see that nothing comes
    const auto outcome = send(click, patient, beside);
    EXPECT_TRUE(outcome.Clicked);
    EXPECT_EQ(outcome.Submitted, submitted) << (outcome.Err ? outcome.Err->text() : outcome.Confirmation);
    EXPECT_THAT(outcome.Err ? outcome.Err->text() : outcome.Confirmation, testing::EndsWith(says));
  }
}

TEST_F(Sending, StopsBeforeTheClick) {
  const auto paused = forms::PermitOffice::Issue(
      {.Reviewed = reviewed, .Gate = [](const adapters::Identity&) -> Result<void> { return fail("paused"); }});
  const std::string blank =
                        "<script>addEventListener('DOMContentLoaded', () => form.insertAdjacentHTML('afterbegin', "
                        "'<label>Shoe size* <input required></label>'))</script>",
                    dead = "<script>addEventListener('DOMContentLoaded', () => send.disabled = true)</script>";
  const std::tuple<const forms::Permit*, std::string, std::string> cases[] = {
      {&paused, "", "apply: not submitting: paused"},
      {&permit, blank, "apply: required fields are unfilled, not submitting"},
      {&permit, dead, "apply: not submitting: the site keeps its submit button disabled"}};
  for (const auto& [allowed, beside, error] : cases) {
    guard(allowed);
    const auto outcome = send("++clicks", {}, beside);
    ASSERT_TRUE(outcome.Err) << error;
    EXPECT_EQ(outcome.Err->text(), error);
    EXPECT_FALSE(outcome.Clicked);
    EXPECT_EQ(*run.Tab.Call<int>(run.Life, "() => clicks"), 0);
  }

  forms::Outcome unsure;
  unsure.Fields = {{.Label = "Salary", .Value = "1", .NeedsReview = true},
                   {.FieldType = "text", .Required = true, .NeedsReview = true},
                   {.Label = "Blank", .NeedsReview = true}};
  EXPECT_THAT(ReviewLabels(unsure), ElementsAre("Salary", "(unlabelled text)"));
}

// A minute for each second that somebody waits.
struct LeapingClock final : Clock {
  mutable Duration skipped{};
  Time now() const override { return Clock::now() + skipped; }
  Result<void> sleep(const Context& context, Duration duration) const override {
    skipped += duration * 60;
    return context.sleep(5ms);
  }
};

TEST_F(Sending, AClickThatCameLateHasItsTimeForTheProof) {
  guard(&permit);
  run.Life = Context().withTimeout(60s);
  world->Server->prescribe("/ok", {.Status = 200});
  EXPECT_TRUE(send("post('/ok').then(() => say('Thank you for applying'))", {.Timeout = 1min}).Submitted);
  EXPECT_GT(*run.Life.deadline() - std::chrono::steady_clock::now(), 1min);
}

TEST_F(Sending, ACodeThatNobodyEntersEndsTheWait) {
  const LeapingClock leaping;
  std::vector<std::string> phases;
  run.Offers.Progress = [&](std::string_view phase, std::string_view) { phases.emplace_back(phase); };
  guard(&permit);
  run.Life = Context().withTimeout(60s);
  run.Clock = &leaping;
  const auto outcome = send("say('Enter the code that we sent you <input name=otp>')", {.Timeout = 1h});
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrNoConfirmation));
  EXPECT_THAT(outcome.Err->text(), testing::EndsWith("it wasn't entered in time"));
  EXPECT_EQ(std::ranges::count(phases, "code"), 1);
  EXPECT_GT(*run.Life.deadline() - std::chrono::steady_clock::now(), 10min);
}

TEST_F(Sending, ASecondOpinionReadsThePageToo) {
  std::string before;
  const auto doubted = forms::PermitOffice::Issue(
      {.Reviewed = reviewed,
       .Confirm = [&](const Context&, std::string_view, std::string_view summary, bool) -> Result<forms::Verdict> {
         before = summary;
         return forms::Verdict{"needs_more_input", 0.8};
       }});
  guard(&doubted);
  world->Server->prescribe("/ok", {.Status = 200});
  const auto outcome = send("post('/ok').then(() => say('Thank you for applying'))", {.SuccessText = "Thank you"});
  EXPECT_FALSE(outcome.Submitted);
  EXPECT_THAT(outcome.Err->text(), testing::EndsWith("an AI check reads it as asking for more input (80%)"));
  EXPECT_EQ(before, "heading: Apply; an application form, filled in, before its submit button was clicked");
}

TEST_F(Sending, ASecondOpinionCanOnlyTakeBack) {
  struct Case {
    bool found;
    const char* verdict;
    double confidence;
    bool confirmed;
    const char* note;
  };
  const Case cases[] = {
      {true, "error", 0.91, false, "the page looks like a confirmation, but an AI check reads it as an error (91%)"},
      {true, "unclear", 0.5, true, ""},
      {true, "", 0, true, ""},
      {false, "confirmed", 0.875, false,
       "an AI check reads the page as a confirmation (88%), but the app could not confirm it"},
      {false, "error", 0.125, false, "an AI check reads the page as an error (12%)"},
      {false, "unclear", 0.5, false, ""},
  };
  for (const auto& [found, verdict, confidence, confirmed, note] : cases) {
    const auto judgement = Combine(found, {verdict, confidence});
    EXPECT_EQ(judgement.Confirmed, confirmed) << verdict;
    EXPECT_EQ(judgement.Note, note);
  }
}

}  // namespace
}  // namespace quillon::apply
