// The whole folder in the real browser, on imitated pages. The test is the user: what he clicks is clicked in the page,
// and everything that may reach other people must come from there.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "base/manual_clock.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "employers/employers.h"
#include "linkedin/page_internal.h"
#include "linkedin/people.h"
#include "linkedin/window_internal.h"
#include "linkedin_site.h"

namespace quillon::linkedin {
namespace {

using standins::Deed;
using standins::Notice;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// What click() chooses from. The words then pick the one, so a test needn't know whether the page
// draws a control as a button, a link or another element with that role.
const std::string pressable = "button, a, [role=button]";

// The outside: LinkedIn behind a proxy, and a browser that is led there. Made once; the user stays signed in.
struct Outside {
  // The order of these members matters, since each is initialised from those above it: the
  // authority and the profile lie in the folder, the proxy answers from the site, and the
  // browser's switches need proxy and authority. They are destroyed in reverse, so the window ends
  // first and the folder goes last.
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  standins::LinkedInSite site;
  std::atomic<bool> checksNext = false;  // a security check follows the next page
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path() / "ca");
  std::unique_ptr<standins::Server> proxy =
      *standins::Server::start({.Certificates = authority}, [this](const standins::Request& request) {
        // An address that the site has no answer for gets a 404 from here.
        auto reply = site.Answer(request).value_or(standins::Reply{.Status = 404});
        // The reply is already made, so the page that sets this off still arrives whole and the
        // captcha shows from the next request on. The flag is taken only once the site counts a
        // visit, and exchange() clears it, so a single request uses it up.
        if (!site.Visits().empty() && checksNext.exchange(false)) site.Put(Notice::Captcha);
        return reply;
      });
  // Nobody unlocks a keyring here, and the browser would wait for that.
  browser::TestBrowser chromium{standins::BrowserSwitches(*proxy, *authority)};
  std::vector<Diagnostic> diagnostics;
  // Sign-ins live in this profile folder. A second Window that start() makes on the same folder is
  // therefore signed in as well, but the first must be closed before the second one is used.
  std::unique_ptr<Window> window = start(folder.path() / "browser-profile");

  // Tests that expect something to be missing pass a short find time, such as 1s, so that the step
  // gives up soon; 15s leaves a slow page time to draw. The window keeps a pointer to this object
  // for its diagnostics and must not outlive it.
  std::unique_ptr<Window> start(const files::fs::path& profile, Duration find = 15s) {
    return std::make_unique<Window>(
        AssistantOptions{.Profile = profile,
                         .Diagnose = [this](const Diagnostic& one) { diagnostics.push_back(one); },
                         .StepTimeout = 60s,
                         .FindTimeout = find,
                         .Poll = 50ms,
                         .SaveDelay = 100ms});
  }
};

// The fixture of all tests here. The outside is made and signed in once per suite, and the tests
// share its window and site, so a test that changes the sign-in must restore it. OnlyRita derives
// from this and is a suite of its own, for which the setup runs again.
struct LinkedIn : testing::Test {
  static inline std::unique_ptr<Outside> outside;
  static void SetUpTestSuite() {
    outside = std::make_unique<Outside>();
    std::string seen;
    // The callback plays the user. signIn() waits for the fields itself, so the page needn't be
    // drawn yet when the status comes.
    const auto in = outside->window->SignIn(Context(), 60s, [&](std::string_view status) {
      seen += fmt::format("{} ", status);
      if (status == "waiting_for_login") signIn(*outside->window);
    });
    ASSERT_TRUE(in) << in.error().text();
    // Every status is appended with a space, so one that is missing, repeated or out of order
    // fails here.
    EXPECT_EQ(seen, "launching waiting_for_login ");
    // Signing in leaves no window behind. Later tests rely on the profile folder alone to be
    // signed in.
    EXPECT_FALSE(outside->window->Open());
  }
  static void TearDownTestSuite() { outside.reset(); }
  // The site outlives the single test, so what the one before did there is cleared first. The user
  // stays signed in.
  LinkedIn() { site.Forget(); }

  // The page's language goes along with its layout, so that both are seen in half of the time.
  void show(standins::Layout layout) {
    // Usual is shown in English and any other layout in Portuguese. The language is also kept in
    // the member, from which t() picks: after show(Renewed), t("Send", "Enviar") gives "Enviar".
    site.SetLayout(layout);
    site.SetPortuguese(portuguese = layout != standins::Layout::Usual);
  }
  // Foreign is left out because steps can't be finished there; tests that want it set it
  // themselves.
  static constexpr standins::Layout layouts[] = {standins::Layout::Usual, standins::Layout::Renewed};
  std::string t(const char* english, const char* other) const { return portuguese ? other : english; }
  bool portuguese = false;

  // ---- the user ----
  // The page before him. One session for each: many of them slow a page down.
  static browser::Tab look(const Window& window) {
    // Kept across calls, windows and even suites, so it may belong to a browser that has ended.
    // That is why the session is checked below as well as the ID.
    static browser::Tab before;
    const auto browser = window.LiveBrowser();
    const std::vector<browser::Target> targets = *browser->Targets(Context());
    const auto page = std::ranges::find(targets, "page", &browser::Target::Type);
    // Thrown, not asserted: the ASSERT macros return nothing and so can't be used in a function
    // with a result.
    if (page == targets.end()) throw std::runtime_error("no page");
    if (!before.Session().Open() || before.ID() != page->ID) before = *browser->Attach(Context(), page->ID);
    return before;
  }
  // Waits for the first drawn element whose whole text fits the words, with nothing but signs or
  // spaces around them. So "Send" doesn't match "Send without a note". The words are a regular
  // expression, which lets callers write alternatives or a trailing ".*". Without words the first
  // drawn element will do. Throws when none comes in time.
  static browser::Element await(const Window& window, const std::string& selector, const std::string& words = "") {
    // Also in frames: one build of the site has a dialog there.
    static const std::string find = PageScript(
        "(selector, pattern) => deepAll(document, selector).find("
        "each => liDrawn(each) && new RegExp(pattern).test(clean(each.innerText))) || null");
    // Stays empty while the call fails or finds null, and both count as not there yet.
    std::optional<browser::Element> found;
    const bool there = becomes([&] {
      auto element =
          look(window).CallElement(Context(), find, selector, words.empty() ? "" : fmt::format("^\\W*{}\\W*$", words));
      if (element) found = std::move(*element);
      return found.has_value();
    });
    if (!there) throw std::runtime_error("no " + selector + " " + words);
    return *found;
  }
  static void signIn(const Window& window) {
    // Inserted text goes to whatever has the focus, so each field is focused first. The focus is
    // then still in the password field, where Enter sends the form.
    for (const std::string field : {"#username", "#password"}) {
      ASSERT_TRUE(await(window, field).Focus(Context()));
      ASSERT_TRUE(look(window).InsertText(Context(), "nora@example.com"));
    }
    ASSERT_TRUE(look(window).Press(Context(), browser::Enter));
  }
  static void click(const Window& window, const std::string& words) {
    // Finds the element anew at each try, because the page may redraw between the finding and the
    // click. An element that never comes makes await() throw; the retry is for clicks that fail.
    ASSERT_TRUE(becomes([&] { return bool(await(window, pressable, words).Click(Context())); })) << words;
  }
  void click(const std::string& words) { click(window, words); }

  // Carries out a step; at each phase the user does something.
  Result<Outcome> carryOut(const Task& task, const std::map<std::string, std::function<void()>>& does = {}) {
    // Holds the phases of the latest step alone, whereas details keeps the last detail of each
    // phase, also from earlier steps.
    phases.clear();
    // What the user does runs inside the progress callback. A test in which he acts while the
    // program goes on starts a thread there instead.
    return window.Do(Context(), task, [&](std::string_view phase, std::string_view detail) {
      phases.emplace_back(phase);
      details[std::string(phase)] = detail;
      // A phase without an entry is recorded and nothing more, so a test names just those in which
      // he acts.
      if (const auto what = does.find(std::string(phase)); what != does.end()) what->second();
    });
  }

  // References into the shared outside, which SetUpTestSuite has made before any fixture is
  // constructed.
  Window& window = *outside->window;
  standins::LinkedInSite& site = outside->site;
  std::vector<std::string> phases;
  std::map<std::string, std::string> details;
  // Carries a query, which must not matter: deeds name her by the slug, "rita-campos".
  const std::string rita = "https://www.linkedin.com/in/rita-campos?trk=x";
};

// Reads the whole profile in both layouts and languages. The address must come back without a
// query or a closing slash, and the window must be gone at the end.
TEST_F(LinkedIn, ReadsTheUsersOwnProfile) {
  for (const auto layout : layouts) {
    show(layout);
    std::string seen;
    const auto profile =
        window.Scrape(Context(), 60s, [&](std::string_view status) { seen += fmt::format("{} ", status); });
    ASSERT_TRUE(profile) << profile.error().text();
    EXPECT_EQ(seen, "launching reading_profile ");
    EXPECT_EQ(profile->ProfileURL, "https://www.linkedin.com/in/nora-vale");
    for (const char* text :
         {"Nora Vale\n", "Backend Engineer", "I build services that stay up.\n\nTen years of payments", "Maré Labs",
          "Moved billing to events.", "PostgreSQL", "Universidade do Porto", "Tide tables"})
      EXPECT_THAT(profile->Text, HasSubstr(text));
    // Splitting at a text that occurs n times gives n + 1 pieces, so a text that stands there once
    // gives 2 - 1 = 1.
    const auto times = [&](std::string_view text) { return text::split(profile->Text, text).size() - 1; };
    // Contained isn't enough here: a text collected twice would pass the check above, so these two
    // are counted.
    EXPECT_EQ(times("Moved billing"), 1u) << profile->Text;
    EXPECT_EQ(times("Payments platform."), 1u) << profile->Text;
    EXPECT_EQ(times("Eva Stone"), 0u) << "other people";
    EXPECT_FALSE(window.Open());
  }
}

// Runs each kind of profile edit in both layouts. The program fills in the form and waits; the
// deed may appear on the site only after the user's own click.
TEST_F(LinkedIn, FillsInHisProfileAndHeSaves) {
  struct Case {
    Task task;
    // What the site must have received, in this order: the field, the position's number where
    // there are several positions, and the text.
    std::vector<Deed> saved;
  };
  // A blank line and characters that mean something in HTML. They must arrive unchanged, so the
  // text can't be put in as markup.
  const std::string about = "One.\n\nTwo & <three>.";
  // Both experience cases have the title "Engineer". The first is told apart by its company and
  // must reach position 1002, the second gives its number, 1003. For the location "Porto" is typed
  // but "Porto, Portugal" is saved, since the user takes the suggestion.
  const Case cases[] = {
      {{.Kind = "headline", .Text = "Platform Engineer"}, {{"headline", "", "Platform Engineer"}}},
      {{.Kind = "about", .Text = about}, {{"about", "", about}}},
      {{.Kind = "experience", .Text = "New.", .Company = "Northstar", .Title = "Engineer"},
       {{"experience", "1002", "New."}}},
      {{.Kind = "experience", .Text = "By number.", .PositionID = "1003", .Company = "Maré Labs", .Title = "Engineer"},
       {{"experience", "1003", "By number."}}},
      {{.Kind = "skill", .Text = "Rust"}, {{"skill", "", "Rust"}}},
      {{.Kind = "project", .Text = "Buoys", .Extra = {{"description", "Where the waves are."}}},
       {{"project", "", "Buoys"}, {"description", "", "Where the waves are."}}},
      {{.Kind = "language", .Text = "Spanish", .Hint = "Choose the level yourself."}, {{"language", "", "Spanish"}}},
      {{.Kind = "location", .Text = "Porto"}, {{"location", "", "Porto, Portugal"}}},
      {{.Kind = "open_to_work", .Text = "Engineer"}, {{"open_to_work", "", "Engineer"}}},
      {{.Kind = "internal_mobility"}, {{"internal_mobility", "", ""}}},
  };
  for (const auto layout : layouts)
    for (const Case& each : cases) {
      // Without this the deeds of the case before would still be there, and the check for an empty
      // list in "waiting" would fail.
      site.Forget();
      show(layout);
      const auto outcome =
          carryOut(each.task, {{"waiting", [&] {
                                  EXPECT_THAT(site.Deeds(), IsEmpty()) << "saved without him";
                                  // The hint is shown to him in the page itself, in a status
                                  // element and with the program's name before it.
                                  if (!each.task.Hint.empty()) {
                                    await(window, "[role=status]", "Quillon: " + each.task.Hint);
                                  }
                                  // Here typing isn't enough: he has to take one of the
                                  // suggestions before he saves.
                                  if (each.task.Kind == "location") {
                                    ASSERT_TRUE(await(window, "[role=option]", "Porto, Portugal").Click(Context()));
                                  }
                                  (void)look(window).Press(Context(), browser::Key{"Tab", "Tab", 9, ""});
                                  // One pattern for both languages and for both wordings of the
                                  // button.
                                  click("(Save|Add to profile|Salvar|Adicionar ao perfil)");
                                }}});
      ASSERT_TRUE(outcome) << each.task.Kind << ": " << outcome.error().text();
      EXPECT_EQ(outcome->Kind, "submitted") << each.task.Kind;
      // Empty means that he saved it himself. When the program does, it says "app", as the next
      // test shows.
      EXPECT_EQ(outcome->Via, "");
      EXPECT_THAT(site.Deeds(), testing::ElementsAreArray(each.saved)) << each.task.Kind;
    }
}

// With Save set, the program presses the button itself after a short delay, but leaves it to the
// user as soon as the text is no longer the one it wrote. The three parts are a plain save, a
// dialog with a switch in both layouts, and a text that he changes in time.
TEST_F(LinkedIn, SavesForHimOnlyWhatHeDidntChange) {
  const Task task{.Kind = "skill", .Text = "Rust", .Save = true};  // its suggestions lie over the button
  auto outcome = carryOut(task);
  ASSERT_TRUE(outcome) << outcome.error().text();
  // Kind and Via are joined so that one comparison covers both: "submitted" + "app".
  EXPECT_EQ(outcome->Kind + outcome->Via, "submittedapp");
  EXPECT_EQ(phases.back(), "saving");
  EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"skill", "", "Rust"}));

  // Nobody is told of a better text, whichever way the page draws its switch.
  for (const auto layout : layouts) {
    site.Forget();
    show(layout);
    outcome =
        carryOut({.Kind = "experience", .Text = "New.", .Company = "Northstar", .Title = "Engineer", .Save = true});
    ASSERT_TRUE(outcome) << outcome.error().text();
    EXPECT_EQ(outcome->Kind + outcome->Via, "submittedapp");
    EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"experience", "1002", "New."}));
  }

  site.Forget();
  show(standins::Layout::Usual);
  // He must act after the callback has returned, while the program is deciding whether to save,
  // hence the thread.
  std::thread user;
  outcome = carryOut({.Kind = "headline", .Text = "Engineer", .Save = true},
                     {{"waiting", [&] {
                         const auto tab = look(window);
                         // Selected first, so that the inserted words replace the program's text
                         // and aren't added to it.
                         ASSERT_TRUE(await(window, "[name=headline]").SelectText(Context()));
                         ASSERT_TRUE(tab.InsertText(Context(), "My own words"));
                         // He goes on to Save only after the program would have.
                         user = std::thread([&] {
                           (void)Context().sleep(600ms);
                           // 600 ms have passed by now against a SaveDelay of 100 ms, so a save by
                           // the program would already show.
                           EXPECT_THAT(site.Deeds(), IsEmpty());
                           click("Save");
                         });
                       }}});
  // Joined before the assertion: a failing ASSERT returns, and destroying a thread that is still
  // joinable ends the whole program. If "waiting" never came, there is no thread to join.
  if (user.joinable()) user.join();
  ASSERT_TRUE(outcome) << outcome.error().text();
  // The same task with Save set, yet Via is empty: the click that counted was his.
  EXPECT_EQ(outcome->Kind + outcome->Via, "submitted");
  EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"headline", "", "My own words"}));
}

// LinkedIn refuses an empty headline, and he gives up.
TEST_F(LinkedIn, KnowsASaveThatWasRefused) {
  // A click on Save is no proof of a save. The page refuses it and he closes the dialog, so the
  // step must end as dismissed although Save was pressed.
  const auto outcome = carryOut({.Kind = "headline", .Text = "Engineer"},
                                {{"waiting", [&] {
                                    const auto tab = look(window);
                                    ASSERT_TRUE(await(window, "input").SelectText(Context()));
                                    ASSERT_TRUE(tab.Press(Context(), browser::Backspace));
                                    click("Save");
                                    // Waits for the refusal to show before he closes the dialog;
                                    // otherwise the step might end without having met it.
                                    await(window, "[role=alert]", "Please fill this in");
                                    ASSERT_TRUE(await(window, "[aria-label=Dismiss]").Click(Context()));
                                  }}});
  ASSERT_TRUE(outcome) << outcome.error().text();
  EXPECT_EQ(outcome->Kind, "dismissed");
}

// Follows one contact from the invitation to the message, then the invitations without a note, the
// one he cancels, and the person who had invited him. In "needs_open" he opens the dialog himself,
// and in "waiting" he sends what the program typed there.
TEST_F(LinkedIn, WritesInvitationsAndMessagesThatHeSends) {
  const Task invite{
      .Kind = "invite", .Text = "Hi Rita,\nI applied at Acme.", .ProfileURL = rita, .Name = "Rita Campos"};
  for (const auto layout : layouts) {
    site.Forget();
    show(layout);
    site.Put(Notice::NearLimit);  // a warning beforehand stops nobody
    auto outcome = carryOut(
        invite, {{"needs_open", [&] { click(t("Connect", "Conectar")), click(t("Add a note", "Adicionar nota")); }},
                 {"waiting", [&] {
                    // The note is typed by now, but nothing may have gone out before his click.
                    EXPECT_THAT(site.Deeds(), IsEmpty());
                    click(t("Send", "Enviar"));
                  }}});
    ASSERT_TRUE(outcome) << outcome.error().text();
    EXPECT_EQ(outcome->Kind, "submitted");
    EXPECT_FALSE(outcome->WithoutNote);
    EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"invitation", "rita-campos", invite.Text}));
    // The same step again finds the invitation pending and ends at once, with nothing for him to
    // do.
    EXPECT_EQ(carryOut(invite)->Kind, "already");

    // Only now is she a connection, which the message below needs.
    site.Accept("rita-campos");
    const Task message{
        .Kind = "message", .Text = "Thank you!\n\nShall we talk?", .ProfileURL = rita, .Name = "Rita Campos"};
    outcome = carryOut(message, {{"needs_open", [&] { click(t("Message", "Enviar mensagem")); }},
                                 {"waiting", [&] { click(t("Send", "Enviar")); }}});
    ASSERT_TRUE(outcome) << outcome.error().text();
    EXPECT_EQ(outcome->Kind, "submitted");
    EXPECT_FALSE(outcome->Unconfirmed);
    // Fatal, because the next line reads the second deed.
    ASSERT_EQ(site.Deeds().size(), 2u);
    // Compared with the white space squashed, since the message box may render line breaks
    // differently: "Thank you!\n\nShall we talk?" becomes "Thank you! Shall we talk?".
    EXPECT_EQ(text::squash(site.Deeds()[1].Text), "Thank you! Shall we talk?");
    // An error this time, not "already": that outcome is for an invitation which is still pending.
    EXPECT_FALSE(carryOut(invite)) << "she is a connection now";
  }

  // Without a note, from the menu; and when he leaves the note out himself.
  site.Forget();
  // Back to English, because the words clicked below are given in that language alone.
  show(standins::Layout::Usual);
  const Task bare{.Kind = "invite_bare", .ProfileURL = "https://www.linkedin.com/in/eva-stone/"};
  // On this profile Connect is reached through the More menu, so two clicks are needed.
  auto outcome = carryOut(bare, {{"needs_open", [&] { click("More"), click("Connect"); }},
                                 {"waiting", [&] { click("Send without a note"); }}});
  EXPECT_TRUE(outcome && outcome->Kind == "submitted" && outcome->WithoutNote);
  // The task has a note but he sends none. The step still counts as submitted, and WithoutNote
  // tells the caller that the text never reached her.
  outcome = carryOut(invite, {{"needs_open", [&] { click("Connect"), click("Send without a note"); }}});
  EXPECT_TRUE(outcome && outcome->Kind == "submitted" && outcome->WithoutNote);
  site.Forget();
  // Cancel after the note was typed: the step ends as dismissed and the site has received nothing.
  outcome = carryOut(
      invite, {{"needs_open", [&] { click("Connect"), click("Add a note"); }}, {"waiting", [&] { click("Cancel"); }}});
  EXPECT_TRUE(outcome && outcome->Kind == "dismissed");
  EXPECT_THAT(site.Deeds(), IsEmpty());

  // Who has invited him needs no invitation.
  for (const auto layout : layouts) {
    show(layout);
    // Accepting her invitation makes the two connected, so the step ends with an error that says
    // so and not with an outcome.
    outcome = carryOut({.Kind = "invite_bare", .ProfileURL = "https://www.linkedin.com/in/olga-brandt/"},
                       {{"needs_open", [&] {
                           click(t("Accept", "Aceitar"));
                           click(t("Accept invite", "Aceitar convite"));
                         }}});
    ASSERT_FALSE(outcome) << outcome->Kind;
    EXPECT_THAT(outcome.error().text(), HasSubstr("already connected"));
  }
}

// A dialog for somebody else is open when the note is due, and a conversation with somebody else beside the right one.
TEST_F(LinkedIn, TypesIntoNobodyElsesBox) {
  const auto open = [&](const std::string& script) { (void)look(window).Call(Context(), script); };
  // Inputs and text areas have a value. An editable element has none, so its inner text is taken
  // instead.
  const auto value = [&](const std::string& selector) {
    return *await(window, selector).Call<std::string>(Context(), "function() { return this.value ?? this.innerText }");
  };
  // His own way to end the step. The note for Rita never becomes due here, so without cancelling
  // the step would go on waiting. carryOut() offers no such context, hence the direct call of
  // Do().
  Context context;
  // Not empty from the start, so that the empty text expected below can come only from the box
  // itself.
  std::string other = "unset";
  std::thread user;
  const Task invite{.Kind = "invite", .Text = "Hi Rita", .ProfileURL = rita, .Name = "Rita Campos"};
  const auto outcome = window.Do(context, invite, [&](std::string_view phase, std::string_view) {
    if (phase != "needs_open") return;
    // On a thread, because the callback has to return before the program could type into the wrong
    // box.
    user = std::thread([&] {
      open("() => document.querySelector('aside button').click()");  // Eva Stone
      click("Add a note");
      (void)Context().sleep(500ms);
      // Half a second is ten polls of 50 ms, time enough for a note typed by mistake to show.
      other = value("#custom-message");
      context.cancel();
    });
  });
  if (user.joinable()) user.join();
  EXPECT_TRUE(!outcome && outcome.error().is(ErrCancelled));
  EXPECT_EQ(other, "");

  site.Accept("rita-campos");
  // Both conversations are open, and Rita's was opened last. The program has to choose by the
  // person and not take the first box.
  const auto sent = carryOut(
      {.Kind = "message", .Text = "For Rita", .ProfileURL = rita},
      {{"needs_open", [&] { open("() => { openConversation(world.people[5]); openConversation(world.people[0]) }"); }},
       {"waiting", [&] {
          // await() takes the first one drawn, which is the other person's box. It must still be
          // empty.
          EXPECT_EQ(value("[role=dialog] [contenteditable]"), "");
          // Presses the button of the last dialog, which is Rita's.
          open("() => [...document.querySelectorAll('[role=dialog] > button')].at(-1).click()");
        }}});
  ASSERT_TRUE(sent) << sent.error().text();
  EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"message", "rita-campos", "For Rita"}));
}

// Whom a step is for is fixed when it begins. What he does in the window meanwhile is about others, and stays so.
struct OnlyRita : LinkedIn {
  const Task invite{.Kind = "invite", .Text = "Hi Rita", .ProfileURL = rita, .Name = "Rita Campos"};
  // A script expression for another member with the same name. Just the slug tells the two apart.
  const std::string namesake = "world.people.find(each => each.slug === 'rita-campos-77')";
  static Result<void> run(const std::string& script) {
    // The doubled braces are literal ones for fmt. The wrapper is async, so a script may also
    // await something.
    return look(*outside->window).Call(Context(), fmt::format("async () => {{ {} }}", script));
  }
  // Looks in the page and in its frames and answers at once, unlike await(). No box gives an empty
  // text, but a call that fails gives "?", so a check for an empty text can't pass just because
  // the page didn't answer.
  static std::string typed(const std::string& selector = "#custom-message") {
    return look(*outside->window)
        .Call<std::string>(Context(),
                           fmt::format("() => {{ const box = [document, "
                                       "...[...document.querySelectorAll('iframe')].map(each => each.contentDocument)]"
                                       ".map(each => each.querySelector({})).find(Boolean); "
                                       "return box ? box.value ?? box.innerText : '' }}",
                                       json::quoted(selector)))
        .value_or("?");
  }
  // Takes the slug as it stands in an address, so other letters come percent-encoded:
  // "jo%C3%A3o-prado-12b4".
  void visit(const std::string& person) {
    ASSERT_TRUE(look(window).Navigate(Context(), "https://www.linkedin.com/in/" + person + "/"));
  }
  // Begins the step; once her profile shows, he does something else. Answers how it ended.
  Result<Outcome> meanwhile(const Task& task, const std::function<void()>& does, bool stop = true) {
    // With stop the step is cancelled once he is done, for cases in which it must not finish.
    // Without it the step has to find its own end.
    const Context context;
    std::thread user;
    auto outcome = window.Do(context, task, [&](std::string_view phase, std::string_view) {
      if (phase != "needs_open") return;
      // The step goes on while he acts, so its chances to type into the wrong box or to count the
      // wrong click are real ones.
      user = std::thread([&] {
        does();
        if (stop) context.cancel();
      });
    });
    if (user.joinable()) user.join();
    return outcome;
  }
};

// The window leaves Rita's profile twice while her step runs. First somebody else is invited
// there, which must neither receive her note nor end her step; then he comes back to her, and the
// step must take up again and finish.
TEST_F(OnlyRita, GetsTheNoteThatWasWrittenForHer) {
  // He goes on to João, and invites him instead: with words of his own.
  auto outcome = meanwhile(invite, [&] {
    visit("jo%C3%A3o-prado-12b4");
    click("Connect"), click("Add a note");
    (void)Context().sleep(500ms);
    // A note box is open, but for João, so the program has to leave it empty.
    EXPECT_EQ(typed(), "");
    ASSERT_TRUE(await(window, "#custom-message").Focus(Context()));
    ASSERT_TRUE(look(window).InsertText(Context(), "Hi João"));
    click("Send");
    // Waits until João's invitation shows as pending. If the program took it for Rita's, it would
    // now end as submitted and not as cancelled.
    await(window, "button", "Pending");
    (void)Context().sleep(500ms);
  });
  EXPECT_TRUE(!outcome && outcome.error().is(ErrCancelled)) << "João's invitation counted as Rita's";
  EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"invitation", "joão-prado-12b4", "Hi João"}));

  // He looks at João, whose invitation is pending, comes back, and sends hers.
  outcome = meanwhile(
      invite,
      [&] {
        visit("jo%C3%A3o-prado-12b4");
        await(window, "button", "Pending");
        (void)Context().sleep(300ms);
        visit("rita-campos");
        click("Connect"), click("Add a note");
        // Back on her profile the note must be typed after all. He waits for it, since Send would
        // otherwise go out without the text.
        EXPECT_TRUE(becomes([&] { return typed() == "Hi Rita"; }));
        click("Send");
      },
      false);
  ASSERT_TRUE(outcome) << outcome.error().text();
  EXPECT_EQ(outcome->Kind, "submitted");
  EXPECT_FALSE(outcome->WithoutNote || outcome->Unconfirmed);
  // The last deed is compared because João's is still the first; nothing was forgotten in between.
  EXPECT_EQ(site.Deeds().back(), (Deed{"invitation", "rita-campos", "Hi Rita"}));
}

// A name isn't enough to know her by: the program must tell the two apart by their addresses, in
// invitations as well as in conversations.
TEST_F(OnlyRita, IsntTakenForAnotherOfHerName) {
  for (const auto layout : layouts) {
    site.Forget();
    show(layout);
    const auto outcome = meanwhile(invite, [&] {
      // Puts a link and an invitation button for the namesake beside Rita's profile and presses
      // it, so the dialog that opens bears the right name for the wrong person.
      ASSERT_TRUE(
          run(fmt::format("const other = {}; const button = inviteButton(other); "
                          "document.querySelector('aside').append(personLink(other, other.name), button); "
                          "button.click()",
                          namesake)));
      click(t("Add a note", "Adicionar nota"));
      (void)Context().sleep(500ms);
      EXPECT_EQ(typed(), "");
    });
    EXPECT_TRUE(!outcome && outcome.error().is(ErrCancelled)) << (outcome ? outcome->Kind : outcome.error().text());
  }

  // A conversation with the other one opens first.
  show(standins::Layout::Usual);
  site.Accept("rita-campos");
  const Task message{.Kind = "message", .Text = "For Rita", .ProfileURL = rita, .Name = "Rita Campos"};
  const auto sent = carryOut(message, {{"needs_open",
                                        [&] {
                                          // The namesake's conversation comes first and Rita's
                                          // second, so the first box must stay empty and the last
                                          // dialog is hers.
                                          ASSERT_TRUE(run(fmt::format("openConversation({})", namesake)));
                                          click("Message");
                                        }},
                                       {"waiting", [&] {
                                          EXPECT_EQ(typed("[role=dialog] [contenteditable]"), "");
                                          ASSERT_TRUE(
                                              run("[...document.querySelectorAll('[role=dialog] > button')]"
                                                  ".at(-1).click()"));
                                        }}});
  ASSERT_TRUE(sent) << sent.error().text();
  EXPECT_THAT(site.Deeds(), ElementsAre(Deed{"message", "rita-campos", "For Rita"}));

  // Only the other one's is open, and stays so: he pastes the text himself.
  const auto impatient = outside->start(outside->folder.path() / "browser-profile", 1s);
  window.CloseWindow();
  std::string phases;
  const auto left = impatient->Do(Context(), message, [&](std::string_view phase, std::string_view) {
    phases += fmt::format("{} ", phase);
    if (phase == "needs_open") {
      const auto tab = look(*impatient);
      // After the namesake's conversation has opened, the function is replaced by one that does
      // nothing. The click on Message then opens no box for Rita, and the namesake's is the only
      // one there.
      ASSERT_TRUE(tab.Call(Context(),
                           fmt::format("() => {{ openConversation({}); openConversation = () => {{}}; }}", namesake)));
      click(*impatient, "Message");
    }
    // Closing the window is how he ends a step that was left to him.
    if (phase == "fallback") impatient->CloseWindow();
  });
  EXPECT_THAT(phases, HasSubstr("fallback"));
  // Still the one message from before, so nothing went to the namesake.
  EXPECT_EQ(site.Deeds().size(), 1u);
}

// An address can come to lead to somebody else. The name in the task is compared with the
// profile's, and on a mismatch the step fails before he is asked to open anything.
TEST_F(OnlyRita, IsWhoHerAddressMustLeadTo) {
  Task moved = invite;
  moved.ProfileURL = "https://www.linkedin.com/in/jo%C3%A3o-prado-12b4/";
  for (const char* kind : {"invite", "message"}) {
    moved.Kind = kind;
    // Reaching this phase at all is the failure, as he would then write to the wrong person.
    const auto outcome = carryOut(moved, {{"needs_open", [] { ADD_FAILURE() << "he would invite João"; }}});
    ASSERT_FALSE(outcome);
    EXPECT_THAT(outcome.error().text(), HasSubstr("leads to João Prado now, not to Rita Campos"));
  }
}

// He clicks Send and is gone before LinkedIn shows anything.
TEST_F(OnlyRita, PerhapsHasWhatHeSentBeforeHeClosedTheWindow) {
  // The click was seen but no answer came, so the step can neither claim success nor deny it: it
  // reports submitted and marks it as unconfirmed.
  const auto outcome = meanwhile(
      invite,
      [&] {
        click("Connect"), click("Add a note");
        EXPECT_TRUE(becomes([&] { return typed() == "Hi Rita"; }));
        // Requests from the page now never settle, so the invitation stays without an answer. Done
        // after the note has been typed and before Send.
        ASSERT_TRUE(run("window.fetch = () => new Promise(() => {})"));
        click("Send");
        (void)Context().sleep(3s);  // the program has seen the click by then
        ASSERT_TRUE(look(window).Close(Context()));
      },
      false);
  ASSERT_TRUE(outcome) << outcome.error().text();
  EXPECT_EQ(outcome->Kind, "submitted");
  EXPECT_TRUE(outcome->Unconfirmed);
}

// A warning ends the step as "blocked", with the reason in Block, and nothing may have been sent.
// That is an outcome of the step and not an error, whereas opening a page reports the same as a
// BlockedError.
TEST_F(LinkedIn, StopsAtEveryWarning) {
  const Task headline{.Kind = "headline", .Text = "Engineer"};
  const Task invite{.Kind = "invite", .Text = "Hi Rita", .ProfileURL = rita, .Name = "Rita Campos"};
  // A notice to show, the step that meets it, and what the step must report.
  struct Case {
    Notice notice;
    Task task;
    std::string_view block;
    bool weekly = false;
  };
  // Several notices may share one reason: Restricted and Unusual both give "restricted".
  // WeeklyLimit and Limit both give "limit" and differ in Weekly alone.
  const Case cases[] = {{Notice::Captcha, headline, "captcha"},
                        {Notice::Checkpoint, headline, "checkpoint"},
                        {Notice::Restricted, invite, "restricted"},
                        {Notice::Unusual, headline, "restricted"},
                        {Notice::Unavailable, invite, "unavailable"},
                        {Notice::WeeklyLimit, invite, "limit", true},
                        {Notice::Limit, invite, "limit"},
                        {Notice::NoteQuota, invite, "note_quota"},
                        {Notice::Email, invite, "email"}};
  for (const auto layout : layouts)
    for (const Case& each : cases) {
      site.Forget();
      show(layout);
      site.Put(each.notice);
      // Both phases are listed for all cases. A step that is stopped earlier never reaches them,
      // and the clicks don't happen.
      const auto outcome = carryOut(each.task, {{"needs_open",
                                                 [&] {
                                                   click(t("Connect", "Conectar"));
                                                   // In the email case Connect is already the last
                                                   // click; waiting for a note button as well would
                                                   // make click() throw.
                                                   if (each.notice != Notice::Email)
                                                     click(t("Add a note", "Adicionar nota"));
                                                 }},
                                                {"waiting", [&] { click(t("Send", "Enviar")); }}});
      ASSERT_TRUE(outcome) << each.block << ": " << outcome.error().text();
      EXPECT_EQ(outcome->Kind + " " + outcome->Block, fmt::format("blocked {}", each.block));
      EXPECT_EQ(outcome->Weekly, each.weekly);
      EXPECT_THAT(site.Deeds(), IsEmpty());
    }
  // Other people write about warnings, too.
  site.Forget();
  EXPECT_TRUE(window.OpenPage(Context(), "home"));
  site.Put(Notice::Captcha);
  const auto opened = window.OpenCompany(Context(), "acme");
  ASSERT_FALSE(opened);
  EXPECT_EQ(opened.error().as<BlockedError>()->Kind, "captcha");
  site.Forget();

  site.Put(Notice::SignedOut, 1);
  // Being signed out doesn't end the step: it waits for him to sign in, then goes on to the form
  // by itself.
  const auto again =
      carryOut(headline, {{"waiting_for_login", [&] { signIn(window); }}, {"waiting", [&] { click("Save"); }}});
  ASSERT_TRUE(again) << again.error().text();
  EXPECT_EQ(again->Kind, "submitted");
}

// Where the program can't find its way, the step turns to "fallback": it gives him the address and
// puts the text on the clipboard, and he finishes by hand or closes the window. No part of the
// text may be left in a box.
TEST_F(LinkedIn, LeavesItToHimWhereThePageHasChanged) {
  const auto impatient = outside->start(outside->folder.path() / "browser-profile", 1s);
  window.CloseWindow();
  for (const Task& task :
       {Task{.Kind = "headline", .Text = "Engineer"}, Task{.Kind = "skill", .Text = "Rust", .Save = true},
        Task{.Kind = "invite", .Text = "Hi Rita", .ProfileURL = rita, .Name = "Rita Campos"},
        Task{.Kind = "invite", .Text = std::string(250, 'x'), .ProfileURL = rita}}) {
    site.Forget();
    // The last task alone has no name. It keeps a known layout but meets a shorter limit for
    // notes, which its 250 letters exceed; the others get the layout that the program doesn't
    // know.
    const bool shortNotes = task.Kind == "invite" && task.Name.empty();
    shortNotes ? site.Put(Notice::ShortNotes) : site.SetLayout(standins::Layout::Foreign);
    std::string address;
    const auto outcome = impatient->Do(Context(), task, [&](std::string_view phase, std::string_view detail) {
      if (phase == "needs_open") click(*impatient, "Connect"), click(*impatient, "Add a note");
      if (phase != "fallback") return;
      // In this phase the detail is the address at which he can do it himself.
      address = detail;
      const auto tab = look(*impatient);
      // The ".*" is needed because await() compares the whole text and the status says more after
      // this sentence.
      if (!shortNotes) await(*impatient, "[role=status]", "Quillon: LinkedIn looks different today.*");
      // The text waits on the clipboard, and half a note stands nowhere.
      ASSERT_TRUE(impatient->LiveBrowser()->Root().Send(
          Context(), "Browser.grantPermissions",
          browser::Object("permissions", std::vector<std::string>{"clipboardReadWrite"})));
      // Polled, since the permission to read the clipboard was granted just now and a read that
      // fails counts as not yet.
      EXPECT_TRUE(becomes(
          [&] { return tab.Call<std::string>(Context(), "() => navigator.clipboard.readText()") == task.Text; }, 20s));
      // A missing box passes as empty, but a failed call gives "?" and doesn't.
      EXPECT_EQ(tab.Call<std::string>(Context(), "() => document.querySelector('#custom-message')?.value || ''")
                    .value_or("?"),
                "");
      impatient->CloseWindow();
    });
    ASSERT_TRUE(outcome) << outcome.error().text();
    EXPECT_EQ(outcome->Kind, "window_closed");
    EXPECT_THAT(address, HasSubstr("https://www.linkedin.com/in/"));
    EXPECT_THAT(site.Deeds(), IsEmpty());
  }
  site.Forget();
  site.SetLayout(standins::Layout::Foreign);
  // Reading has no fallback. It ends in an error once the 1s for finding is over.
  const auto job = impatient->OpenJob(Context(), "3901000001");
  ASSERT_FALSE(job);
  EXPECT_THAT(job.error().text(), HasSubstr("LinkedIn looks different today"));
  impatient->CloseWindow();
}

// Goes the whole way from a company's name to its recruiters, in both layouts: the search gives
// the slug, the company's page gives the number, and the people search takes that number.
TEST_F(LinkedIn, FindsCompaniesAndTheirRecruiters) {
  // Which of the two errors comes depends on whether an earlier test left its window open.
  EXPECT_TRUE(window.ReadPeople(Context()).error().is(window.Open() ? ErrOtherPage : ErrNoWindow));
  for (const auto layout : layouts) {
    show(layout);
    // Reads until the result is good enough or 20s are over, and returns the last one either way,
    // so that the assertion after it can show the error.
    const auto until = [&](auto read, auto enough) {  // pages draw themselves after they have come
      auto found = read();
      (void)becomes([&] { return enough(found = read()); }, 20s);
      return found;
    };
    ASSERT_TRUE(window.OpenCompanySearch(Context(), "acme"));
    const auto hits =
        until([&] { return window.ReadCompanyResults(Context()); }, [](const auto& r) { return r && !r->empty(); });
    ASSERT_TRUE(hits);
    EXPECT_THAT(*hits, ElementsAre(CompanyHit{"Acme", "acme", "Software Development • Lisbon"},
                                   CompanyHit{"Acme Foods", "acme-foods", "Food Production • Porto"}));
    ASSERT_TRUE(window.OpenCompany(Context(), "acme"));
    const auto company = until([&] { return window.ReadCompany(Context()); }, [](const auto& r) { return bool(r); });
    ASSERT_TRUE(company) << company.error().text();
    // This number, 4711, is what OpenPeopleSearch() takes, not the slug.
    EXPECT_EQ(*company, (Company{"4711", "Acme", "https://www.linkedin.com/company/acme/"}));

    ASSERT_TRUE(window.OpenPeopleSearch(Context(), "4711", "recruiter OR talent OR HR"));
    const auto people =
        until([&] { return window.ReadPeople(Context()); }, [](const auto& r) { return r && !r->empty(); });
    ASSERT_TRUE(people) << people.error().text();
    ASSERT_EQ(people->size(), 4u) << "without the member whom LinkedIn doesn't name";
    EXPECT_EQ((*people)[0], (Person{"Rita Campos", "Technical Recruiter at Acme", "Lisbon, Portugal", "2nd", 5, "",
                                    "https://www.linkedin.com/in/rita-campos"}));
    // The snippet is kept in the page's language, while the degree below reads "1st" in both.
    EXPECT_EQ((*people)[1].Snippet, portuguese ? "Atual: Talent Partner at Acme" : "Current: Talent Partner at Acme");
    // The slug comes out decoded, although such an address is percent-encoded.
    EXPECT_EQ(SlugFromURL((*people)[1].ProfileURL), "joão-prado-12b4");
    EXPECT_EQ((*people)[3].Degree, "1st");

    site.Put(Notice::SearchLimit);
    ASSERT_TRUE(window.OpenPeopleSearch(Context(), "4711", "recruiter"));
    // Asked repeatedly, because until the notice is drawn the page may give another answer.
    EXPECT_TRUE(becomes([&] {
      const auto none = window.ReadPeople(Context());
      return !none && text::contains(none.error().text(), "until the 1st of next month");
    }));
    site.Forget();
  }
  outside->diagnostics.clear();
  EXPECT_THAT(window.OpenPage(Context(), "nowhere").error().text(), HasSubstr("unknown page"));
  // A blank name and a missing company number are refused.
  EXPECT_FALSE(window.OpenCompanySearch(Context(), " "));
  EXPECT_FALSE(window.OpenPeopleSearch(Context(), "", "x"));
}

// Reads a posting on its own page, beside a search and in a second tab. Where the page leaves a
// doubt about the company, it must give an error and no guess.
TEST_F(LinkedIn, ReadsJobs) {
  for (const auto layout : {standins::Layout::Usual, standins::Layout::Renewed}) {
    site.SetLayout(layout);
    const auto job = window.OpenJob(Context(), "3901000001");
    ASSERT_TRUE(job) << job.error().text();
    EXPECT_EQ(*job,
              (JobPosting{"https://www.linkedin.com/jobs/view/3901000001/", "3901000001", "Backend Engineer", "Acme",
                          "Lisbon, Portugal", "We move parcels.\n\nYou will:\n- write C++\n- keep it running",
                          "https://careers.acme.example/jobs/1", false}));
    EXPECT_EQ(window.WindowPage(), "job");
    EXPECT_EQ(*window.ReadJobPoster(Context()),
              (JobPoster{"Rita Campos", "Technical Recruiter at Acme", "https://www.linkedin.com/in/rita-campos"}));
    const auto easy = window.OpenJob(Context(), "3901000002");
    ASSERT_TRUE(easy) << easy.error().text();
    // Someone who applies on LinkedIn itself needs no outside address, so ApplyURL is empty when
    // EasyApply is set.
    EXPECT_TRUE(easy->EasyApply && easy->ApplyURL.empty() && easy->Location == "Portugal");
    EXPECT_FALSE(window.ReadJobPoster(Context()));

    // Another company comes first: better nothing than a wrong name.
    const bool renewed = layout == standins::Layout::Renewed;
    // Only the renewed layout is tried. The inserted link is a second candidate for the company,
    // at the top of the page, and the read must fail rather than take it.
    if (renewed) {
      ASSERT_TRUE(look(window).Call(Context(),
                                    "() => document.querySelector('main').insertAdjacentHTML('afterbegin', "
                                    "'<div aria-label=\"Company, Acme.\"><a href=/company/acme/>Acme</a></div>')"));
      EXPECT_THAT(window.ReadJob(Context()).error().text(), HasSubstr("LinkedIn looks different today"));
    }

    // He searches himself, and opens a posting beside the list.
    ASSERT_TRUE(look(window).Navigate(
        Context(), fmt::format("https://www.linkedin.com/jobs/{}/?currentJobId=3901000003&keywords=x",
                               renewed ? "search-results" : "search")));
    // The list decides what the page is, although a posting is open beside it. ReadJobSearch() and
    // ReadJob() both work here.
    EXPECT_EQ(window.WindowPage(), "search");
    // Begins as an error; the loop below replaces it with each read and leaves the last one for
    // the checks.
    Result<JobSearch> search = fail(ErrOtherPage);
    ASSERT_TRUE(becomes([&] { return (search = window.ReadJobSearch(Context())) && !search->Cards.empty(); }));
    ASSERT_EQ(search->Cards.size(), 3u);
    // The usual layout leaves one entry of the list undrawn. It is counted and not dropped
    // silently; the renewed one draws all of its three.
    EXPECT_EQ(search->NotLoaded, renewed ? 0 : 1);
    const JobCard& card = search->Cards[0];
    EXPECT_EQ(card.JobID + card.Title + card.Company + card.Location + card.WorkMode + card.Posted,
              "3901000001Backend EngineerAcmeLisbon, Portugalhybrid2 days ago");
    // The page says just "2 days ago", that is 48 hours. 49 leaves an hour for rounding and for
    // the test's own time.
    EXPECT_GT(card.PostedAt, Time::now() - 49h);
    EXPECT_TRUE(search->Cards[1].EasyApply && !card.EasyApply);
    const auto beside = window.ReadJob(Context());
    ASSERT_TRUE(beside) << beside.error().text();
    EXPECT_EQ(beside->Title + beside->Company + beside->ApplyURL,
              "Data EngineerAcme Foodshttps://jobs.acme.example/jobs/3");

    // He opens another one in a new tab: what he looks at counts.
    EXPECT_EQ(window.WindowPage(), "search");
    // Opens a tab through the browser itself, as he would. The Window isn't told and has to notice
    // by looking.
    const auto made = window.LiveBrowser()->Root().Send(
        Context(), "Target.createTarget", browser::Object("url", "https://www.linkedin.com/jobs/view/3901000004/"));
    ASSERT_TRUE(made);
    EXPECT_TRUE(becomes([&] { return window.WindowPage() == "job"; }, 20s));
    Result<JobPosting> front = fail(ErrOtherPage);
    EXPECT_TRUE(becomes([&] { return (front = window.ReadJob(Context())) && front->JobID == "3901000004"; }, 20s));
    // Closes the extra tab along with the window, so that the next layout starts afresh.
    window.CloseWindow();
  }
}

// Background reads work with and without a window of the user's and leave it as it was. They can't
// solve anything for him: at a captcha they return what they have and say that he is needed.
TEST_F(LinkedIn, ReadsNumbersAndConnectionsInTheBackground) {
  // Run twice, first with no window and then beside an open one in the other language. The numbers
  // must be the same.
  const auto check = [&] {
    const auto stats = window.Stats(Context());
    EXPECT_FALSE(stats.Err) << stats.Err->text();
    EXPECT_EQ(stats.Report.Stats, (Stats{1127, 38, 10240, 1204, 512}));
    EXPECT_FALSE(stats.Diagnostic);
    const auto network = window.Connections(Context());
    ASSERT_TRUE(network) << network.error().text();
    EXPECT_EQ(network->Kind, "connections");
    EXPECT_THAT(network->Profiles, ElementsAre("ana-reis", "ivo-melo"));
  };
  window.CloseWindow();
  check();
  EXPECT_FALSE(window.Open());
  site.SetPortuguese(true);
  site.SetLayout(standins::Layout::Renewed);
  ASSERT_TRUE(window.OpenPage(Context(), "home"));
  check();  // beside what he sees
  EXPECT_TRUE(window.Open());
  window.CloseWindow();

  // What was read before a captcha isn't lost, and the user has to come.
  site.Forget();
  // The first page of the read still comes whole and gives the followers; the captcha meets the
  // next one. So the report has 512 followers and lists the connections as missing.
  outside->checksNext = true;
  const auto stats = window.Stats(Context());
  ASSERT_TRUE(stats.Err);
  EXPECT_EQ(stats.Err->as<NeedsYouError>()->Kind, "captcha");
  EXPECT_EQ(stats.Report.Stats.Followers, 512);
  EXPECT_THAT(stats.Report.Missing, ElementsAre("connections"));

  site.Forget();
  site.SetLayout(standins::Layout::Foreign);
  const auto impatient = outside->start(outside->folder.path() / "browser-profile", 1s);
  const auto none = impatient->Stats(Context());
  ASSERT_TRUE(none.Diagnostic);
  const std::string diagnostic = json::write(*none.Diagnostic);
  // The diagnostic describes a page on which the user's name stands, and must not carry it. The
  // comparison minds the case, so both spellings are tried.
  EXPECT_THAT(diagnostic, Not(HasSubstr("Nora")));
  EXPECT_THAT(diagnostic, Not(HasSubstr("nora")));
}

// One task at a time; the user comes first; nothing kills his browser.
TEST_F(LinkedIn, SharesTheBrowser) {
  window.CloseWindow();
  standins::LinkedInSite& site = this->site;
  StatsResult stats;
  std::thread reading([&] {
    site.SetLayout(standins::Layout::Foreign);  // looks for numbers until somebody else comes
    stats = window.Stats(Context());
  });
  // His step must not begin before the read has the browser, or there would be nothing to give
  // way. A visit on the site proves that it has.
  ASSERT_TRUE(becomes([&] { return !site.Visits().empty(); }));
  // Set back only once the read is under way; his own step needs a layout that the program knows.
  site.SetLayout(standins::Layout::Usual);
  const auto outcome = carryOut({.Kind = "headline", .Text = "Engineer"},
                                {{"waiting", [&] {
                                    EXPECT_EQ(window.WindowPage(), "other");
                                    // Refused and not queued: he is in the middle of a step that
                                    // may take long, and a caller that waited would hang as long
                                    // as he does.
                                    EXPECT_TRUE(window.ReadJob(Context()).error().is(ErrWindowBusy));
                                    EXPECT_TRUE(window.Stats(Context()).Err->is(ErrWindowBusy));
                                    EXPECT_TRUE(window.SignIn(Context(), 1s, [](auto) {}).error().is(ErrWindowBusy));
                                    click("Save");
                                  }}});
  // stats is written by that thread and may be read only after the join.
  reading.join();
  EXPECT_TRUE(stats.Err && stats.Err->is(ErrGaveWay)) << stats.Err->text();
  ASSERT_TRUE(outcome) << outcome.error().text();
  EXPECT_EQ(outcome->Kind, "submitted");

  // The user closes the window in the middle; the next step opens another one, and he is still signed in.
  for (const char* phase : {"opening", "waiting"}) {
    const auto closed =
        carryOut({.Kind = "headline", .Text = "Engineer"}, {{phase, [&] { (void)look(window).Close(Context()); }}});
    ASSERT_TRUE(closed) << closed.error().text();
    // Closing the window is an outcome like others and not an error, whether the page was still
    // opening or already filled in.
    EXPECT_EQ(closed->Kind, "window_closed");
  }
  EXPECT_TRUE(window.OpenPage(Context(), "home"));

  const auto shut = window.SignIn(Context(), 60s, [&](std::string_view status) {
    // Signed out at this moment, so that the launched browser meets the login page and the second
    // status comes at all.
    if (status == "launching") site.Put(Notice::SignedOut, 1);
    if (status == "waiting_for_login") (void)look(window).Close(Context());
  });
  EXPECT_TRUE(!shut && shut.error().is(ErrWindowClosed)) << (shut ? "" : shut.error().text());
  // He is still signed out, and a limit of 1 ms leaves no time to change that.
  EXPECT_TRUE(window.SignIn(Context(), 1ms, [](auto) {}).error().is(ErrLoginTimeout));
  // A background read can't ask him to sign in, so it reports that he is needed.
  const auto signedOut = window.Stats(Context());
  EXPECT_EQ(signedOut.Err->as<NeedsYouError>()->Kind, "signed_out");
  // Signs him in again, because the tests of this suite share the profile and expect to find him
  // so.
  ASSERT_TRUE(window.SignIn(Context(), 60s, [&](std::string_view status) {
    if (status == "waiting_for_login") signIn(window);
  }));
}

}  // namespace
}  // namespace quillon::linkedin
