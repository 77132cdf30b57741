// Places for files that are known by their looks, and pages that send a file by themselves.
#include "forms/test_forms.h"

namespace quillon::forms {
namespace {

struct TakesFiles : FormTest {};

// The input itself is hidden, so only the dashed border and the pointer cursor of the box around
// it show that a file can go there.
TEST_F(TakesFiles, WhereNeitherAButtonNorAWordAsksForOne) {
  open(R"js(<form><div id=place style="border:1px dashed;cursor:pointer"><label><h3>Application documents *</h3></label>
      <input type=file name=cv style="display:none"><span>CV / full dossier</span></div></form>)js");
  (void)FillForm(run, {.Root = "form", .ByLooks = true});
  EXPECT_EQ(held()["cv"], "resume.pdf");
}

// The page comes back with what it has read in the file. Only a submit lets it go, once, and not before he has answered
// what the review left open.
TEST_F(TakesFiles, WithTheWholeFormThatThePageSendsAtOnce) {
  // From here on waits take real time.
  run.Clock = &Clock::system();
  (void)run.Tab.Close(run.Life);
  if (!world->Watch) world->Watch = std::make_unique<guard::Watch>(*world->Browser);
  // Builds the form as first shown when `read` is empty, and otherwise as it comes back, with a
  // current file and a name filled in. Doubled braces are single ones in the page, because fmt
  // reads the text. The script sends the form to /read instead of /send, so the count for /read
  // tells whether the page has sent itself.
  const auto page = [](std::string_view read) {
    return standins::Reply::html(fmt::format(
        R"html(<!doctype html><form method=post action=/send enctype=multipart/form-data><label>Resume * <input type=file name=cv></label>{}
        <label>Full name * <input name=name value="{}"></label><label>Email * <input name=mail></label><button>Next</button></form><script>
        document.querySelector('[type=file]').onchange = ({{target}}) => {{ target.form.action = '/read'; target.form.submit(); }};</script>)html",
        read.empty() ? "" : "<p>Current file: resume.pdf</p>", read));
  };
  int gates = 0;
  Permit::Contents reviewed{.Reviewed = {{.Label = "Resume"},
                                         {.Label = "Full name", .Value = "Ana Maria Souza"},
                                         {.Label = "Email", .Value = "ana@example.com"}},
                            .Gate = [&](const auto&) -> Result<void> { return ++gates, Result<void>(); }};
  // Issued before the shoe size is added, so only `open` contains a required question without an
  // answer.
  const Permit permit = PermitOffice::Issue(reviewed);
  reviewed.Reviewed.push_back({.Label = "Shoe size", .FieldType = "text", .Required = true});
  const Permit open = PermitOffice::Issue(reviewed);
  world->Server->prescribe("/read", page("Anna Sousa"));
  // The permit that lets the form go comes last. `gates` runs on through all three passes, so it
  // must still be 0 after the second and 1 after the third.
  for (const Permit* right : {static_cast<const Permit*>(nullptr), &open, &permit}) {
    SCOPED_TRACE(!right ? "dry run" : right == &open ? "submit with an open question" : "submit");
    const bool sends = right == &permit;
    world->Server->prescribe("/form", page(""));
    run.Permit = right;
    // The guard is opened with the permit of this pass and supplies the tab, so the activity has
    // to be made after both.
    run.Guard = world->Watch->Open(run.Life, {.Right = right}).value();
    run.Tab = run.Guard->Tab();
    run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/form"));
    ASSERT_TRUE(run.Tab.WaitLoad(run.Life));
    const Outcome outcome = FillForm(run, {.Root = "form", .ByLooks = true});
    EXPECT_EQ(fieldOf(outcome.Fields, "Resume").Value, right == &open ? "" : "resume.pdf")
        << json::write(outcome.Fields);
    EXPECT_EQ(world->Server->count("/read"), sends ? 1 : 0);
    EXPECT_EQ(run.SentItself, sends) << "the site may have kept it";
    EXPECT_EQ(gates, sends ? 1 : 0);
    // The page came back with "Anna Sousa", and the reviewed name must have replaced it.
    if (sends) { EXPECT_EQ(held()["name"], "Ana Maria Souza"); }
  }
  // The guard got a pointer to a permit that lives only in this test, while the run belongs to the
  // fixture.
  run.Guard = nullptr;
}

}  // namespace
}  // namespace quillon::forms
