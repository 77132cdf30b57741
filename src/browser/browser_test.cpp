// The client against the real Chromium, which is started once for this file. Its pages come from a local server under
// the names one.test and two.test.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <csignal>
#include <set>
#include <thread>

#include "base/manual_clock.h"
#include "base/task.h"
#include "base/text.h"
#include "browser/activity.h"
#include "browser/test_browser.h"
#include "server/server.h"

namespace quillon::browser {
namespace {

using standins::Reply;
using standins::Request;

// `clicks` adds 1 for the button, 10 for the far link and 100 for the button in the shadow root,
// so the sum tells which were hit. The hidden field named action takes the place of the form's own
// `action` property in scripts. The block of 3000 pixels keeps the link out of the window until
// somebody scrolls.
constexpr std::string_view Form = R"html(<!doctype html><title>Form</title>
<body style="margin:0"><form action="/sent?x=1" id="form"><input type="hidden" name="action"><input id="name">
<label for="hidden"><span id="box" style="display:inline-block;width:20px;height:20px">x</span></label>
<input type="checkbox" id="hidden" style="position:absolute;left:8px;top:60px">
<input type="file" id="file" style="display:none"><button id="button" type="button">Press</button></form>
<ul><li class="option">Berlin</li><li class="option">Bern</li></ul>
<div style="height:3000px"></div><a id="far" href="#there">far below</a>
<div id="host"></div><div id="cover" style="display:none;position:fixed;inset:0;background:#fff"></div>
<script>
  clicks = 0; keys = [];
  button.onclick = () => { ++clicks };
  far.onclick = () => { clicks += 10 };
  document.getElementById('name').onkeydown = e => keys.push(e.key);
  host.attachShadow({mode: 'open'}).innerHTML = '<button id="inner">inner</button>';
  host.shadowRoot.getElementById('inner').onclick = () => { clicks += 100 };
</script>)html";

// What stands in the way of a click on real forms.
constexpr std::string_view Awkward = R"html(<!doctype html><title>Awkward</title><style>
  html{scroll-behavior:smooth} .bar{position:fixed;left:0;right:0;height:150px;background:#eee} x-button{display:block}
  #agree{position:absolute;opacity:0} label{display:inline-block;width:300px;text-align:center}</style>
<div class="bar" style="top:0">Menu</div><div class="bar" style="bottom:0">We value your privacy</div>
<div style="height:calc(100vh - 120px)"></div>
<button id="under">Under a bar</button><x-button id="text">Apply</x-button><x-button id="span"><span>Apply</span></x-button>
<input type="checkbox" id="agree"><label for="agree" id="label">I agree to <a href="/terms">the privacy policy</a></label>
<a id="away" target="_blank" href="/popup">away</a>
<div style="height:3000px"></div>
<script>
  clicked = [];
  const note = name => event => clicked.push(name + (event.isTrusted ? '' : ' by script'));
  under.onclick = note('under');
  customElements.define('x-button', class extends HTMLElement {
    constructor() {
      super();
      this.attachShadow({mode: 'open'}).innerHTML = '<button><slot></slot></button>';
      this.shadowRoot.firstChild.onclick = note(this.id);
    }
  });
</script>)html";

// A path that isn't listed gives a page with the path as its title, so a test can ask for the
// title to learn which page it has. /inside and /popup note `window.guard` while they load, which
// shows whether a script ran before their own.
Reply page(const Request& request) {
  if (request.Path == "/form") return Reply::html(std::string(Form));
  if (request.Path == "/awkward") return Reply::html(std::string(Awkward));
  if (request.Path == "/ahead")
    return Reply::html(R"html(<title>Ahead</title><script type="speculationrules">
      {"prefetch": [{"source": "list", "urls": ["/next"], "eagerness": "immediate"}]}</script>)html");
  if (request.Path == "/file")
    return {.Body = "x", .Headers = {{"Content-Type", "application/zip"}, {"Content-Disposition", "attachment"}}};
  // The delay leaves time for a mistake: whoever asks too early would still see the page before.
  if (request.Path == "/slow")
    return {.Body = "<title>Slow</title>", .Headers = {{"Content-Type", "text/html"}}, .Delay = 300ms};
  // This request stays open, so a page with this picture doesn't finish loading.
  if (request.Path == "/picture") return {.Hang = true};
  if (request.Path == "/waits") return Reply::html("<title>Waits</title><img src=/picture>");
  if (request.Path == "/frames")
    return Reply::html(
        "<title>Frames</title><iframe src=http://two.test/inside width=400 height=300 style='margin:50px'></iframe>");
  if (request.Path == "/inside")
    return Reply::html(
        "<title>Inside</title><button id=b onclick='this.textContent=\"pressed\"'>inside</button><script>seen = "
        "window.guard || 'no guard'</script>");
  // Its POST is the one request here that isn't a GET, which lets a test refuse it by its method.
  if (request.Path == "/opens")
    return Reply::html(
        "<title>Opens</title><a id=a target=_blank href=/popup>open</a><script>fetch('/data', {method:'POST', "
        "body:'x'}).catch(e => refused = true)</script>");
  if (request.Path == "/popup")
    return Reply::html("<title>Popup</title><script>seen = window.guard || 'no guard'</script>");
  if (request.Path == "/cookie")
    return {.Body = "ok", .Headers = {{"Content-Type", "text/html"}, {"Set-Cookie", "li=1; Path=/; HttpOnly"}}};
  return Reply::html("<title>" + request.Path + "</title>");
}

// What the tests of Client share. The order of the members matters: the browser's rule needs the
// server's port, and `browser` comes last, so that this owner lets go of it before the server and
// the folder go. If the launch fails, `browser` stays null and each test stops in SetUp.
struct World {
  std::unique_ptr<standins::Server> server = *standins::Server::start({}, page);
  files::TemporaryFolder home = *files::TemporaryFolder::create();
  standins::Environment environment;
  // Each name under .test leads to the server's port, so the addresses in the tests need no port,
  // and one.test and two.test are still different sites to the browser.
  TestBrowser chromium{"--host-resolver-rules='MAP *.test 127.0.0.1:" + std::to_string(server->port()) + "'"};
  std::shared_ptr<Browser> browser;
  World() {
    // Must come before Launch. A later test looks in this folder for downloads.
    environment.set("HOME", home.path().string());
    auto started = Launch(Context().withTimeout(10min), Setup({.Headless = true}));
    if (!started)
      ADD_FAILURE() << started.error().causes().front().text();
    else
      browser = *started;
  }
};

// Each test gets a new tab in the shared browser. Cookies and whatever else belongs to the browser
// stay from one test to the next.
struct Client : testing::Test {
  static void SetUpTestSuite() { world = std::make_unique<World>(); }
  // Ends the browser here and not among the static objects at the end of the program.
  static void TearDownTestSuite() { world.reset(); }
  void SetUp() override {
    ASSERT_TRUE(world->browser);
    auto made = world->browser->NewTab(context);
    ASSERT_TRUE(made) << made.error().text();
    tab = *made;
  }
  // The result is ignored because some tests have closed the tab themselves.
  void TearDown() override { (void)tab.Close(context); }
  // A failed ASSERT leaves only this function: the test is marked as failed but goes on with
  // whatever page the tab shows.
  void open(std::string_view address) {
    const auto done = tab.Navigate(context, address);
    ASSERT_TRUE(done) << done.error().text();
    const auto loaded = tab.WaitLoad(context);
    ASSERT_TRUE(loaded) << loaded.error().text();
  }
  // The element belongs to the document of this moment. After the next open() it gives
  // ErrNavigated and must be looked up again.
  Element at(std::string_view selector) { return tab.Await(context, selector).value(); }
  int clicks() { return *tab.Call<int>(context, "() => clicks"); }

  static std::unique_ptr<World> world;
  const Context context = Context().withTimeout(10min);  // only ends what hangs
  Tab tab;
};
std::unique_ptr<World> Client::world;

TEST_F(Client, CallsPageFunctions) {
  open("http://one.test/form");
  // `b.x[1]` is 2, so the text must come back unchanged with a 2 behind it. A quote, the end of a
  // script tag and U+2028 are what breaks when arguments are put into a script without escaping.
  EXPECT_EQ(
      *tab.Call<std::string>(context, "(a, b) => a + b.x[1]", "\"</script>\u2028é", Object("x", std::vector{1, 2})),
      "\"</script>\u2028é2");
  EXPECT_EQ(*tab.Call<std::string>(context, "() => new Promise(r => setTimeout(() => r('later'), 20))"), "later");
  // The emoji takes two UTF-16 units. The first alone has no form in UTF-8, so U+FFFD must stand
  // for it and the call must still succeed.
  EXPECT_EQ(*tab.Call<std::string>(context, "() => '\\u{1F600}'.slice(0, 1)"), "\uFFFD") << "half an emoji";
  EXPECT_EQ(*tab.Call<std::optional<int>>(context, "() => null"), std::nullopt);
  EXPECT_TRUE(tab.Call(context, "() => undefined"));
  const auto thrown = tab.Call(context, "() => missing.x");
  ASSERT_FALSE(thrown);
  EXPECT_EQ(thrown.error().text(), "page script: ReferenceError: missing is not defined");
  // A thrown value needn't be an Error; here the text itself is the message.
  EXPECT_EQ(tab.Call(context, "async () => { throw 'no' }").error().text(), "page script: no");
  EXPECT_TRUE(*tab.Call<bool>(context, "() => navigator.webdriver"))
      << "nothing hides that a program drives the browser";

  const auto inner =
      tab.CallElement(context, "() => document.getElementById('host').shadowRoot.querySelector('button')");
  // Two questions: whether the call succeeded, and whether it found an element.
  ASSERT_TRUE(inner && *inner);
  EXPECT_EQ(*(*inner)->Call<std::string>(context, "function(more) { return this.textContent + more }", "!"), "inner!");
  EXPECT_FALSE(*tab.CallElement(context, "() => ({})")) << "an object is no element";

  // Taken from the form page, to be used after that page has gone.
  const Element old = at("#name");
  open("http://one.test/other");
  EXPECT_TRUE(old.Call(context, "function() {}").error().is(ErrNavigated));
  EXPECT_EQ(*tab.Call<std::string>(context, "() => document.title"), "/other");
}

TEST_F(Client, APageCantFillTheProgramsMemory) {
  open("http://one.test/form");
  const auto huge = tab.Call<std::string>(context, "() => 'x'.repeat(34e6)");  // more than is kept
  ASSERT_FALSE(huge);
  EXPECT_THAT(huge.error().text(), testing::HasSubstr("the page's answer is too long"));
  // The tab still works after the refusal. The size of a string inside the page doesn't matter,
  // because only its length is sent.
  EXPECT_EQ(*tab.Call<int>(context, "() => 'x'.repeat(10e6).length"), 10'000'000);
  // So the limit lies somewhere from 10 to 34 million characters.
  EXPECT_EQ(tab.Call<std::string>(context, "() => 'x'.repeat(10e6)").value().size(), 10'000'000u);
}

// Goes through a form with real input: text, keys, clicks, a file and Enter at the end. The steps
// build on each other, as the field's value and the list of keys carry over.
TEST_F(Client, FillsAFormAsAPersonWould) {
  open("http://one.test/form");
  const Element name = at("#name");
  // Text and keys go to whatever has the focus, so the field needs it first.
  ASSERT_TRUE(name.Focus(context));
  ASSERT_TRUE(tab.InsertText(context, "João"));
  ASSERT_TRUE(tab.Press(context, Digit(7)));
  EXPECT_EQ(*name.Call<std::string>(context, "function() { return this.value }"), "João7");
  // With the text selected, one Backspace empties the field; without this it would take only the
  // 7.
  ASSERT_TRUE(name.SelectText(context));
  ASSERT_TRUE(tab.Press(context, Backspace));
  ASSERT_TRUE(tab.Press(context, ArrowDown));
  EXPECT_EQ(*name.Call<std::string>(context, "function() { return this.value }"), "");
  // "João" is missing here because InsertText makes no key events; only Press does.
  EXPECT_EQ(*tab.Call<std::vector<std::string>>(context, "() => keys"),
            (std::vector<std::string>{"7", "Backspace", "ArrowDown"}));

  ASSERT_TRUE(at("#button").Click(context));
  ASSERT_TRUE(at("#far").Click(context));
  const auto inner =
      *tab.CallElement(context, "() => document.getElementById('host').shadowRoot.querySelector('button')");
  ASSERT_TRUE(inner->Click(context));
  // 1 for the button, 10 for the link and 100 for the one in the shadow root: each was hit once.
  EXPECT_EQ(clicks(), 111);

  EXPECT_TRUE(*at("#name").Matches(context, "input:not([type])"));
  EXPECT_EQ(*at("#far").Attribute(context, "href"), "#there");
  // A missing attribute is told apart from an empty one.
  EXPECT_EQ(*at("#far").Attribute(context, "id2"), std::nullopt);
  EXPECT_FALSE(*at("#file").Visible(context));
  EXPECT_EQ(*at("#name").FormAction(context), "http://one.test/sent?x=1") << "also beside a field named action";
  const auto found = *tab.FindText(context, "li", "^Bern$");
  EXPECT_EQ(*found->Call<std::string>(context, "function() { return this.textContent }"), "Bern");
  // The search succeeds but finds nothing, because case matters.
  EXPECT_FALSE(*tab.FindText(context, "li", "bern"));

  const auto folder = *files::TemporaryFolder::create();
  ASSERT_TRUE(files::writeAtomic(folder.path() / "cv.pdf", "x"));
  // The path is checked: a file that doesn't exist is an error, not an empty choice.
  EXPECT_FALSE(at("#file").SetFiles(context, {folder.path() / "missing.pdf"}));
  ASSERT_TRUE(at("#file").SetFiles(context, {folder.path() / "cv.pdf"}));
  EXPECT_EQ(*at("#file").Call<std::string>(context, "function() { return this.files[0].name }"), "cv.pdf");

  ASSERT_TRUE(at("#name").Focus(context));
  // The form has no submit button, but a single text field is enough for the browser to send it on
  // Enter.
  ASSERT_TRUE(tab.Press(context, Enter));
  ASSERT_TRUE(becomes([&] { return text::contains(*tab.Address(context), "/sent"); }));
  // A form sent by GET replaces the query of its address, so `x=1` is gone. Of the fields only the
  // hidden one has a name, and its value is empty.
  EXPECT_EQ(*tab.Address(context), "http://one.test/sent?action=") << "Enter sends the form";
}

// A click must reach its element or fail with a reason. The counter runs through the whole test,
// so each step also shows that the one before added no more than it should.
TEST_F(Client, ClicksNothingElse) {
  open("http://one.test/form");
  ASSERT_TRUE(tab.Call(context, "() => { cover.style.display = 'block' }"));
  // The cover lies over the whole window, so scrolling can't bring the button out from under it.
  const auto covered = at("#button").Click(context);
  ASSERT_FALSE(covered);
  EXPECT_TRUE(covered.error().is(ErrCovered)) << covered.error().text();
  EXPECT_FALSE(at("#file").Click(context)) << "what isn't drawn can't be clicked";
  // A banner that goes away by itself is waited for.
  ASSERT_TRUE(tab.Call(context, "() => { setTimeout(() => cover.remove(), 300) }"));
  ASSERT_TRUE(at("#button").Click(context));
  // It is 1 and not 2: the click that failed above wasn't made up for later.
  EXPECT_EQ(clicks(), 1);
  // What takes the button's place at the last moment hears nothing of the press, however late that comes.
  ASSERT_TRUE(tab.Call(context, R"js(() => addEventListener('pointermove', () => {
    for (const until = performance.now() + 2500; performance.now() < until;);
    const news = Object.assign(document.createElement('button'), {style: 'display:block;width:100%;height:200px'});
    for (const kind of ['pointerdown', 'mousedown', 'mouseup', 'click']) news.addEventListener(kind, () => clicks += 1000);
    form.before(news);
  }, {once: true}))js"));
  // The handler blocks the page for 2.5 seconds once the mouse moves, then pushes the form down
  // and puts a button of its own there. Each event that this one hears adds 1000.
  ASSERT_TRUE(at("#button").Click(context));
  EXPECT_EQ(clicks(), 2);
  // A complaint that goes as its field is left moves the button from under the mouse.
  ASSERT_TRUE(tab.Call(context, R"js(() => {
    const asked = document.createElement('input'), complaint = Object.assign(document.createElement('p'), {style: 'height:200px'});
    asked.onblur = () => complaint.remove();
    form.before(asked, complaint);
    asked.focus();
  })js"));
  // The press takes the focus from the field, the paragraph of 200 pixels goes, and the form moves
  // up before the mouse is released. Press and release must still make one click on the button.
  ASSERT_TRUE(at("#button").Click(context));
  EXPECT_EQ(clicks(), 3);
  // Clicking what lies in a label reaches its box.
  ASSERT_TRUE(at("#box").Click(context));
  // The span is inside the label of the checkbox, so the browser passes the click on to it.
  EXPECT_TRUE(*at("#hidden").Call<bool>(context, "function() { return this.checked }"));
}

// `innerHeight` is that of the outer page. In a window 600 pixels high the paragraph takes 520,
// which puts the checkbox under the bar that begins at 400. The frame is 3000 high and has nothing
// to scroll, so the page around it must be scrolled.
TEST_F(Client, ClicksInAFramePastWhatLiesOverIt) {
  open("http://one.test/form");
  // Its end lies under a bar at the bottom of the window.
  ASSERT_TRUE(tab.Call(context, R"js(() => {
    document.body.innerHTML = '<iframe id=inner style="width:90%;height:3000px"></iframe>' +
      '<div style="position:fixed;inset:auto 0 0;height:200px;background:#eee">Cookies</div>';
    inner.contentDocument.body.innerHTML = `<p style="height:${innerHeight - 80}px"></p><input type=checkbox id=late>`;
  })js"));
  const auto box = *tab.CallElement(context, "() => inner.contentDocument.getElementById('late')");
  // The place of the click has to be worked out from the element's place in the frame and the
  // frame's place in the page.
  ASSERT_TRUE(box->Click(context));
  EXPECT_TRUE(*box->Call<bool>(context, "function() { return this.checked }"));
}

// The button moves by animation frames, by timers and by an animation of the browser. The first
// two take 15 steps of 40 pixels, up to 600; the timers need at least 225 milliseconds for that
// and the animation 250. A click at the place measured first would miss.
TEST_F(Client, ClicksWhatMovesWhereItStops) {
  Activity activity(context, tab);  // tells what else may move it
  for (const std::string_view moves :
       {"let x = 0; const step = () => { button.style.marginLeft = `${x += 40}px`; x < 600 && "
        "requestAnimationFrame(step) };"
        "requestAnimationFrame(step)",
        "let x = 0; const step = () => { button.style.marginLeft = `${x += 40}px`; x < 600 && setTimeout(step, 15) };"
        "setTimeout(step, 15)",
        "button.animate({marginLeft: ['0px', '600px']}, {duration: 250, fill: 'forwards'})"}) {
    // Loads the page again, so that the counter and the button's place start from zero each time.
    open("http://one.test/form");
    ASSERT_TRUE(tab.Call(context, fmt::format("() => {{ {} }}", moves)));
    ASSERT_TRUE(at("#button").Click(context)) << moves;
    EXPECT_EQ(clicks(), 1) << moves;
  }
}

TEST_F(Client, ClicksPastWhatIsInTheWay) {
  open("http://one.test/awkward");
  // The block above ends 120 pixels before the window's lower edge, so the button begins beneath
  // the lower bar, which is 150 high.
  ASSERT_TRUE(at("#under").Click(context)) << "it can be scrolled out from under the bar";
  for (const char* id : {"text", "span"}) {
    const auto button =
        *tab.CallElement(context, "id => document.getElementById(id).shadowRoot.querySelector('button')", id);
    ASSERT_TRUE(button->Click(context)) << id << ": what the button shows belongs to the page around it";
  }
  // The page adds " by script" to the name of a click that isn't trusted, so these bare names also
  // prove that real input was sent.
  EXPECT_EQ(*tab.Call<std::vector<std::string>>(context, "() => clicked"),
            (std::vector<std::string>{"under", "text", "span"}));
  // The checkbox is transparent and its label is centred, which puts the link about where a click
  // in the middle would land.
  ASSERT_TRUE(at("#label").Click(context));
  EXPECT_TRUE(*at("#agree").Call<bool>(context, "function() { return this.checked }")) << "not the link in its middle";
  // Had the link been hit, the tab would be at /terms.
  EXPECT_EQ(*tab.Address(context), "http://one.test/awkward");

  // Counted first, because tabs of earlier tests may still be there.
  const size_t before = world->browser->Targets(context)->size();
  ASSERT_TRUE(at("#away").ClickByScript(context));
  std::vector<Target> targets;
  ASSERT_TRUE(becomes([&] {
    targets = *world->browser->Targets(context);
    return targets.size() > before;
  }));
  // The new window is recognised by its opener, not by its place in the list.
  const auto opened = std::ranges::find(targets, tab.ID(), &Target::OpenerID);
  ASSERT_NE(opened, targets.end()) << "the browser lets it open a window, as for a person's click";
  // It belongs to no test's `tab`, so TearDown wouldn't close it.
  ASSERT_TRUE(world->browser->Attach(context, opened->ID)->Close(context));
}

// Whoever gives up must know whether it was clicked, and never leaves the button down: everything that follows would be
// a drag.
TEST_F(Client, ClicksWhollyOrNotAtAll) {
  open("http://one.test/form");
  ASSERT_TRUE(tab.Call(context, R"js(() => {
    downs = ups = 0;
    addEventListener('mousedown', () => ++downs);
    addEventListener('mouseup', () => ++ups);
  })js"));
  const Element button = at("#button");
  int clicked = 0;
  // The time until the cancellation grows from 0 to 47.6 milliseconds in steps of 0.4, so that it
  // falls into different stages of a click.
  for (int i = 0; i < 120; ++i) {
    const Context impatient = context.child();
    std::thread gives([&] {
      std::this_thread::sleep_for(std::chrono::microseconds(i * 400));
      impatient.cancel();
    });
    // Only a click that reports success is counted. One that was given up must have left no press
    // in the page.
    clicked += button.Click(impatient).has_value();
    gives.join();
  }
  const auto counted = [&] { return *tab.Call<std::vector<int>>(context, "() => [clicks, downs, ups]"); };
  const std::vector<int> expected(3, clicked);
  // Clicks, presses and releases must each equal the number of successes. A press without release
  // would make the second number greater than the third. The page may handle the last events a
  // little later, hence the wait.
  EXPECT_TRUE(becomes([&] { return counted() == expected; }, 20s)) << fmt::format("{}", fmt::join(counted(), " "));
  const Context late = context.child();
  late.cancel();
  // With a context that has already ended, the key must not be sent at all.
  EXPECT_TRUE(tab.Press(late, Enter).error().is(ErrCancelled));
}

// 480 prints with random limits once left 27 pages behind.
TEST_F(Client, ClosesTabsThatNobodyWaitsFor) {
  // Gives the pages by id with their addresses, the addresses only for the message on failure. If
  // the browser can't be asked, the result is nullopt, so that an error isn't taken for an empty
  // list.
  const auto tabs = [&]() -> std::optional<std::map<std::string, std::string>> {
    const auto targets = world->browser->Targets(Context().withTimeout(10min));
    if (!targets) return std::nullopt;
    std::map<std::string, std::string> found;
    for (const Target& target : *targets)
      if (target.Type == "page") found.emplace(target.ID, target.Address);
    return found;
  };
  const auto before = tabs();
  ASSERT_TRUE(before);
  inParallel(context, "impatient", 80, 4, [&](size_t i) {
    // The number of the task is its limit in milliseconds, so the time runs out at different
    // points while a tab is being made.
    const Context limit = context.withTimeout(std::chrono::milliseconds(i));
    const auto own = world->browser->NewTab(limit);
    // NewTab gave up, so closing whatever it had already made was its own duty.
    if (!own) return;
    limit.cancel();
    // The context has ended, so Close can't wait and reports an error. The tab must go
    // nevertheless.
    EXPECT_FALSE(own->Close(limit));
  });
  // Tabs of earlier tests may go meanwhile, and the browser's own parts ("browser_ui", workers) as they like.
  std::optional<std::map<std::string, std::string>> left;
  const auto isOld = [&](const auto& tab) { return before->contains(tab.first); };
  // The assignment keeps the last list for the message. Only new ids count as a failure; old tabs
  // may have gone.
  EXPECT_TRUE(becomes([&] { return (left = tabs()) && std::ranges::all_of(*left, isOld); }))
      << ::testing::PrintToString(left) << " after " << ::testing::PrintToString(before);
}

// With automatic attachment on, a page that another one opens waits before it runs. The test takes
// its session from the event, adopts it and lets it go on. This is done twenty times, to catch
// orders that happen rarely.
TEST_F(Client, TakesOverWhatAPageOpens) {
  // Listens before the attachment is switched on, or the first events could be missed.
  Events events(world->browser->Root(), {"Target.attachedToTarget"});
  const auto hold = [&](bool on) {
    return world->browser->Root().Send(context, "Target.setAutoAttach",
                                       Object("autoAttach", on, "waitForDebuggerOnStart", on, "flatten", true));
  };
  open("http://one.test/opens");
  ASSERT_TRUE(hold(true));
  // Also runs when an ASSERT leaves the test. If it stayed on, the tabs of later tests would be
  // held with nobody to release them.
  const Finally ended([&] { (void)hold(false); });
  for (int i = 0; i < 20; ++i) {
    ASSERT_TRUE(at("#a").ClickByScript(context));
    Tab opened;
    while (opened.ID().empty()) {
      const auto event = events.Next(context);
      ASSERT_TRUE(event);
      // Targets that already run are reported as well when the attachment is switched on. They
      // wait for nothing and are passed over.
      if (!Member<bool>(event->Params, "waitingForDebugger")) continue;
      opened = Tab::Adopt(world->browser->Root().At(Member<std::string>(event->Params, "sessionId")));
      // Comes after Adopt: until then the page stands still, so nothing in it can happen too
      // early.
      opened.Session().Post("Runtime.runIfWaitingForDebugger");
    }
    ASSERT_TRUE(opened.WaitLoad(context));
    // Waits for five drawn frames and asks a question, to show that an adopted tab draws and
    // answers dialogs like one made by NewTab.
    const auto drawn = opened.Call<bool>(context, R"js(async () => {
      for (let i = 0; i < 5; ++i) await new Promise(requestAnimationFrame);
      return confirm('nobody sees this');
    })js");
    ASSERT_TRUE(drawn) << i << ": " << drawn.error().text();
    EXPECT_FALSE(*drawn);
    ASSERT_TRUE(opened.Close(context));
  }
}

TEST_F(Client, AnswersDialogsWhereNobodySeesThem) {
  open("http://one.test/form");
  // All three dialogs return by themselves: confirm gives false and prompt null, which joined as
  // text make "falsenull".
  EXPECT_EQ(*tab.Call<std::string>(context, "() => { alert('x'); return String(confirm('send?')) + prompt('name') }"),
            "falsenull");
  ASSERT_TRUE(tab.Call(context, R"js(() => {
    button.onclick = () => { alert('once'); ++clicks };
    addEventListener('beforeunload', event => event.preventDefault());
  })js"));
  // The counter rises only after the alert has returned, so a 1 shows that the page wasn't left
  // standing in it.
  ASSERT_TRUE(at("#button").Click(context));
  EXPECT_EQ(clicks(), 1);
  // Chromium asks about leaving only when the page has been used, which the click above took care
  // of.
  open("http://one.test/other");
  EXPECT_EQ(*tab.Call<std::string>(context, "() => document.title"), "/other") << "asked to stay, it leaves";
}

// Goes through the ways a navigation can end: an unknown host, a slow page, a mere fragment, a
// page that never finishes, a download and a page with a cookie.
TEST_F(Client, NavigatesAndTellsWhatFailed) {
  const auto unknown = tab.Navigate(context, "http://nobody.invalid/");
  ASSERT_FALSE(unknown);
  EXPECT_EQ(unknown.error().text(), "net::ERR_NAME_NOT_RESOLVED");
  // The address is the one that failed, not the one from before.
  EXPECT_EQ(*tab.Address(context), "http://nobody.invalid/");
  // Navigate returns without WaitLoad here, and the next question must still be answered by the
  // new document.
  ASSERT_TRUE(tab.Navigate(context, "http://one.test/slow"));
  EXPECT_EQ(*tab.Call<std::string>(context, "() => document.title"), "Slow") << "the new document, not the one before";
  ASSERT_TRUE(tab.Navigate(context, "http://one.test/slow#part"));
  // A change of the fragment keeps the document, so no new load event comes. WaitLoad must not
  // wait for one.
  ASSERT_TRUE(tab.WaitLoad(context)) << "only the fragment changed";
  ASSERT_TRUE(tab.Navigate(context, "http://one.test/waits"));
  EXPECT_TRUE(tab.WaitLoad(context.withTimeout(400ms)).error().is(ErrDeadline)) << "one picture never arrives";
  // The document can be used although its load event is still missing.
  EXPECT_EQ(*tab.Call<std::string>(context, "() => document.title"), "Waits");

  // The server sends it as an attachment, so the browser shows no page and the navigation counts
  // as aborted.
  EXPECT_EQ(tab.Navigate(context, "http://one.test/file").error().text(), "net::ERR_ABORTED");
  // Gives a download the time to appear before its absence is checked.
  std::this_thread::sleep_for(300ms);
  EXPECT_FALSE(files::exists(world->home.path() / "Downloads")) << "nobody saw it being saved";

  open("http://one.test/cookie");
  const auto cookies = *tab.Cookies(context, {"http://one.test/"});
  ASSERT_EQ(cookies.size(), 1u);
  // Name "li" and value "1" joined.
  EXPECT_EQ(cookies[0].Name + cookies[0].Value, "li1");
  // Scripts in the page can't see such a cookie, so it must have come from the browser.
  EXPECT_TRUE(cookies[0].HttpOnly);
  // Holds as long as no other page of this server sets a cookie, because the tabs share them.
  EXPECT_EQ(world->browser->Cookies(context)->size(), 1u);

  open("http://one.test/form");
  const auto picture = tab.Screenshot(context);
  ASSERT_TRUE(picture) << picture.error().text();
  // A PNG begins with one byte that isn't a letter, followed by these three.
  EXPECT_EQ(picture->substr(1, 3), "PNG");
  const auto byte = [&](size_t i) { return int(uint8_t((*picture)[i])); };
  // The height stands in bytes 20 to 23, highest first, and the last two are enough up to 65535.
  // For example, 12 and 28 make 12 * 256 + 28 = 3100.
  EXPECT_GT(byte(22) * 256 + byte(23), 3000) << "the whole page, not only what the window shows";
}

// What is asked right after a navigation must be about the new page: the address decides where data may go.
TEST_F(Client, ShowsTheNewPageAfterNavigating) {
  for (int i = 0; i < 20; ++i) {
    // The site changes in the order two, one, one, two, and so on, so there are moves within a
    // site and moves to another one.
    const std::string path = "/" + std::to_string(i), address = (i % 3 ? "http://one.test" : "http://two.test") + path;
    ASSERT_TRUE(tab.Navigate(context, address));
    // Asked without WaitLoad on purpose: Navigate alone must be enough.
    EXPECT_EQ(*tab.Address(context), address);
    EXPECT_EQ(*tab.Call<std::string>(context, "() => location.pathname"), path);
  }
  open("http://one.test/opens");
  ASSERT_TRUE(tab.Call(context, "() => { location = 'http://two.test/next' }"));
  // Here the page itself leaves, so no call marks the moment. The address is asked again and again
  // until the new one comes, and each answer on the way is kept; an empty or a third address would
  // show up.
  std::set<std::string> told;
  while (!told.contains("http://two.test/next") && context.check()) told.insert(*tab.Address(context));
  EXPECT_THAT(told, testing::IsSubsetOf({"http://one.test/opens", "http://two.test/next"})) << "one or the other";
}

TEST_F(Client, RunsScriptsBeforeThePage) {
  ASSERT_TRUE(tab.AddScript(context, "window.guard = 'guarded'"));
  open("http://one.test/popup");
  // The page stored this while loading, so the added script must have run before the page's own.
  EXPECT_EQ(*tab.Call<std::string>(context, "() => seen"), "guarded");
  open("http://two.test/popup");
  EXPECT_EQ(*tab.Call<std::string>(context, "() => seen"), "guarded") << "also on another site";
}

// Begins something in the page, asks whether it is seen, ends it and asks again. A part with a
// number in the table's `end` isn't needed: an empty `end` means that the thing must never hold up
// the answer for long.
TEST_F(Client, KnowsWhatAPageHasUnderWay) {
  // Made before the page is opened, because its script has to be there before the page sets its
  // first timer.
  Activity activity(context, tab);
  open("http://one.test/frames");
  // Looks 60 seconds ahead: timers of 30 seconds lie within that, the one of 9000000 milliseconds,
  // two and a half hours, far beyond.
  const auto ahead = [&] { return activity.Ahead(context, 60s); };
  EXPECT_TRUE(becomes([&] { return !ahead(); })) << "the frame of another site has arrived long since";
  const struct {
    std::string_view name, begin, end;  // nothing begins where there is no end
  } cases[] = {
      {"a timer", "() => { id = setTimeout(() => 0, 30000) }", "() => clearTimeout(id)"},
      {"a repeated one", "() => { id = setInterval(() => 0, 30000) }", "() => clearInterval(id)"},
      {"a request", "() => { stop = new AbortController; fetch('/picture', stop).catch(() => 0) }",
       "() => stop.abort()"},
      {"a transition", "() => { moves = document.body.animate({opacity: [0, 1]}, 30000) }", "() => moves.finish()"},
      {"a timer of another day", "() => { setTimeout(() => 0, 9000000) }", ""},
      {"what turns for ever",
       "() => { document.body.animate({opacity: [0, 1]}, {duration: 100, iterations: Infinity}) }", ""},
      {"what ticks for ever", "() => new Promise(done => { let n = 0; setInterval(() => ++n > 5 && done(), 5) })", ""},
      {"a picture", "() => { new Image().src = '/picture' }", ""},
  };
  for (const auto& [name, begin, end] : cases) {
    SCOPED_TRACE(name);
    // Read before anything begins, so that Awaits looks only at requests made after it.
    const size_t before = activity.Begun();
    ASSERT_TRUE(tab.Call(context, begin));
    if (!end.empty()) { EXPECT_TRUE(ahead()); }
    // A picture is a request too, but its type isn't among those that Activity counts, so only the
    // fetch gives true.
    EXPECT_EQ(activity.Awaits(before), name == "a request");
    if (!end.empty()) { ASSERT_TRUE(tab.Call(context, end)); }
    // For the cases without an end, this must come true while the animation, the interval or the
    // picture is still under way.
    EXPECT_TRUE(becomes([&] { return !ahead(); }));
  }
  // The page's timers are watched, so their less common uses are tried: code given as text,
  // further arguments, the value of `this` and a timer set by another. The text runs first, as the
  // other waits 20 milliseconds; 1 + 2 gives the 3.
  EXPECT_EQ(*tab.Call<std::string>(context, R"js(() => new Promise(done => {
    setTimeout('window.text = "as text"');
    setTimeout(function (a, b) { setTimeout(() => done([this === window, a + b, window.text].join())) }, 20, 1, 2);
  }))js"),
            "true,3,as text")
      << "the page's timers work as ever";

  ASSERT_TRUE(
      tab.Call(context, "() => new Promise(done => { id = setTimeout(() => 0, 30000); setTimeout(done, 100) })"));
  // The timer of 30 seconds was set about 100 milliseconds ago and lies within the 60.
  EXPECT_TRUE(ahead());
  // At most 29900 milliseconds are left, which is within 29950, and still the answer must be no.
  // So the time left isn't what decides.
  EXPECT_FALSE(activity.Ahead(context, 29950ms)) << "a notice that goes away, though its time has nearly come";
  ASSERT_TRUE(tab.Call(context, "() => clearTimeout(id)"));

  // The page has a frame coming that will set a timer. The question follows with `drawn` set,
  // which allows an answer at once, and must still take in what the frame brings. The timer is
  // removed in a later frame, so that the next try starts afresh.
  const auto awaitsFrame = [&] {
    (void)tab.Call(context, "() => { requestAnimationFrame(() => { id = setTimeout(() => 0, 30000) }) }");
    const bool told = activity.AskAhead(context, 60s, true)();
    (void)tab.Call(context, "() => new Promise(done => requestAnimationFrame(() => done(clearTimeout(id))))");
    return told;
  };
  EXPECT_TRUE(becomes(awaitsFrame)) << "a frame that a busy browser draws in time may bring more";

  ASSERT_TRUE(tab.Call(
      context, "() => document.head.append(Object.assign(document.createElement('script'), {src: '/picture'}))"));
  // A request for a script counts, and /picture never answers it. While it is open, Activity says
  // yes without asking the page.
  EXPECT_TRUE(ahead()) << "a script that comes late";
  open("http://one.test/other");
  // A new document in the tab's main frame clears the list of open requests, so the script no
  // longer counts.
  EXPECT_TRUE(becomes([&] { return !ahead(); })) << "it went with its page";
}

// Activity asks the page for one change at a time and must ask again after each. The test checks
// that changes are heard once, also in the next document, and that a closed tab gives none.
TEST_F(Client, HearsWhatAPageChanges) {
  Activity activity(context, tab);
  open("http://one.test/frames");
  // Tells whether AwaitChange came back before its limit, which means that it noticed something.
  // At the limit it returns without an error too, so only the time tells the two apart.
  const auto hears = [&](Duration most = 300ms) {
    const Time end = Clock::system().now() + most;
    EXPECT_TRUE(activity.AwaitChange(context, Clock::system(), most));
    return Clock::system().now() < end;
  };
  // Ends after the first 300 milliseconds without news.
  while (hears()) {}  // what came with the page
  for (const auto change : {"() => { document.body.append('more') }", "() => { document.body.className = 'other' }"}) {
    ASSERT_TRUE(tab.Call(context, change));
    // The long limit costs nothing when the change is heard, and gives a slow machine time.
    EXPECT_TRUE(hears(60s)) << change;
    // The first call has used up the change, so this one must run to its limit.
    EXPECT_FALSE(hears()) << "once";
  }
  ASSERT_TRUE(tab.Call(context, "() => { document.body.setAttribute('data-ql-id', 'x') }"));
  // The program marks elements with this attribute. If that counted, its own work would look like
  // a change of the page.
  EXPECT_FALSE(hears()) << "that was us";
  open("http://one.test/other");
  while (hears()) {}
  ASSERT_TRUE(tab.Call(context, "() => { document.body.append('more') }"));
  // The question put to the old document went with it, so this works only if the new one has been
  // asked again.
  EXPECT_TRUE(hears(60s)) << "the next page too";
  ASSERT_TRUE(tab.Close(context));
  // Without a session the page isn't asked any more, and the wait must last until its limit
  // without failing.
  EXPECT_FALSE(hears()) << "nothing any more";
}

// As when the user looks at another tab while a form is being filled.
TEST_F(Client, WorksBehindAnotherTab) {
  // Opens in front by default, so the test's own tab now lies behind it.
  const Tab front = world->browser->NewTab(context).value();
  open("http://two.test/form");
  for (int i = 0; i < 3; ++i) {
    ASSERT_TRUE(at("#button").Click(context));
    std::this_thread::sleep_for(300ms);  // a page that draws no more has stopped by now
    // A tab that isn't drawn gets no animation frames, and this would wait until the context ends.
    const auto drawn = tab.Call(context, R"js(async () => {
      for (let i = 0; i < 10; ++i) await new Promise(requestAnimationFrame);
    })js");
    EXPECT_TRUE(drawn) << drawn.error().text();
    EXPECT_TRUE(tab.Screenshot(context));
  }
  EXPECT_TRUE(front.Close(context));
}

TEST_F(Client, IsAskedAboutPagesThatASiteWouldLoadAhead) {
  // Fetch.enable without patterns stops every request of the tab until somebody answers it.
  Events paused(tab.Session(), {"Fetch.requestPaused"});
  ASSERT_TRUE(tab.Session().Send(context, "Fetch.enable"));
  // Lets each stopped request go on and returns at the first with this ending. Requests after that
  // stay stopped until the next call.
  const auto isAsked = [&](std::string_view path) {
    while (const auto event = paused.Next(context)) {
      tab.Session().Post("Fetch.continueRequest", Object("requestId", Member<std::string>(event->Params, "requestId")));
      if (Member<std::string>(Member<json::Raw>(event->Params, "request"), "url").ends_with(path)) return true;
    }
    return false;
  };
  // Posted without waiting for an answer, because the page can't arrive before isAsked has let its
  // request through.
  tab.Session().Post("Page.navigate",
                     Object("url", "http://127.0.0.1:" + std::to_string(world->server->port()) + "/ahead"));
  ASSERT_TRUE(isAsked("/ahead"));
  ASSERT_TRUE(tab.WaitLoad(context));
  // Leaves the browser time to begin loading /next ahead, as the rules in the page tell it to.
  std::this_thread::sleep_for(300ms);
  tab.Session().Post("Runtime.evaluate", Object("expression", "location = '/next'"));
  // Even if the page was to be loaded ahead, its request must have come by here before it is
  // shown.
  EXPECT_TRUE(isAsked("/next"));
}

// How a guard over a tab works: every request is decided here, and frames and pop-ups are held until they are guarded
// too.
TEST_F(Client, HoldsNewTargetsAndDecidesRequests) {
  // Guards the three lists below: the loop's thread fills them while the test reads them.
  std::mutex mutex;
  std::vector<std::string> refused, held;
  std::vector<Session> pages;
  const Session root = world->browser->Root();
  Events events;
  events.Listen(root, {"Target.attachedToTarget"});
  const json::Raw automatic = Object("autoAttach", true, "waitForDebuggerOnStart", true, "flatten", true);
  // Puts a session under guard. Both kinds of events are subscribed to before the commands that
  // cause them. Attachment is needed for each session as well, because frames of another site are
  // reported to the page that holds them and not to the root.
  const auto guard = [&](const Session& session) {
    events.Listen(session, {"Target.attachedToTarget", "Fetch.requestPaused"});
    session.Post("Fetch.enable", Object("patterns", std::vector{Object("urlPattern", "*")}));
    session.Post("Target.setAutoAttach", automatic);
    session.Post("Page.enable");
    session.Post("Page.addScriptToEvaluateOnNewDocument", Object("source", "window.guard = 'guarded'"));
  };
  const Context life = context.child();
  // Answers all events in one thread. It uses Post, which doesn't wait, since no other stopped
  // request would be decided while it waited.
  std::thread loop([&] {
    while (const auto event = events.Next(life)) {
      // The event names its session, and the answer must go to the same one, where the id of the
      // request is known.
      const Session session = root.At(event->SessionID);
      if (event->Method == "Fetch.requestPaused") {
        const auto request = Member<json::Raw>(event->Params, "request");
        const auto id = Member<std::string>(event->Params, "requestId");
        const auto method = Member<std::string>(request, "method");
        if (method == "GET") {
          session.Post("Fetch.continueRequest", Object("requestId", id));
          continue;
        }
        session.Post("Fetch.failRequest", Object("requestId", id, "errorReason", "BlockedByClient"));
        std::lock_guard lock(mutex);
        refused.push_back(method + " " + Member<std::string>(request, "url"));
      } else if (Member<bool>(event->Params, "waitingForDebugger")) {
        const auto info = Member<json::Raw>(event->Params, "targetInfo");
        const Session fresh = root.At(Member<std::string>(event->Params, "sessionId"));
        const auto type = Member<std::string>(info, "type");
        // Frames and pages with an opener come from the site. A tab made by NewTab has no opener:
        // it is let go here and guarded by the test itself.
        const bool ours = type == "iframe" || !Member<std::string>(info, "openerId").empty();
        // The guard comes before the release. The other way round, the page could send requests or
        // run scripts first.
        if (ours) guard(fresh);
        // Needed for foreign targets too; otherwise they would stand still for ever.
        fresh.Post("Runtime.runIfWaitingForDebugger");
        if (!ours) continue;
        std::lock_guard lock(mutex);
        held.push_back(type);
        pages.push_back(fresh);
      }
    }
  });
  // Comes after the thread, so it runs before the thread and the lists are destroyed, also when an
  // ASSERT leaves the test. The loop must end first because it uses them.
  const Finally ended([&] {
    life.cancel();
    loop.join();
    (void)root.Send(context, "Target.setAutoAttach",
                    Object("autoAttach", false, "waitForDebuggerOnStart", false, "flatten", true));
  });
  ASSERT_TRUE(root.Send(context, "Target.setAutoAttach", automatic));
  (void)tab.Close(context);
  tab = world->browser->NewTab(context).value();  // starts held as well, and must not stay so
  guard(tab.Session());

  open("http://one.test/opens");
  ASSERT_TRUE(at("#a").Click(context));
  // Waits until the page with this number has been held and has stored its `seen`, or gives
  // "nothing".
  const auto seenIn = [&](size_t index) {
    std::string found = "nothing";
    becomes([&] {
      Session session;
      {
        // The session is copied and the lock released before the page is asked. With the lock
        // held, the loop could stand still just when the page needs it to decide a request.
        std::lock_guard lock(mutex);
        if (pages.size() > index) session = pages[index];
      }
      // Before the page's script has run, `seen` is missing, and the next round tries again.
      if (session.Open())
        if (const auto seen = Tab(session).Call<std::string>(context, "() => window.seen"); seen && !seen->empty())
          found = *seen;
      return found != "nothing";
    });
    return found;
  };
  EXPECT_EQ(seenIn(0), "guarded") << "the pop-up";
  open("http://one.test/frames");
  EXPECT_EQ(seenIn(1), "guarded") << "the frame of another site";
  {
    std::lock_guard lock(mutex);
    // In the order of opening: the pop-up from /opens, then the frame in /frames. The test's own
    // tab isn't in the list.
    EXPECT_EQ(held, (std::vector<std::string>{"page", "iframe"}));
    // The page's POST was refused once, and its GET requests all went through.
    EXPECT_EQ(refused, (std::vector<std::string>{"POST http://one.test/data"}));
  }
  // The frame is a page like any other: its elements are clicked where they stand in the tab.
  const Tab frame(pages[1]);
  const auto button = frame.Await(context, "#b");
  ASSERT_TRUE(button) << button.error().text();
  // The frame has a margin of 50 pixels, so a click that took its place within the frame for one
  // in the tab would miss.
  ASSERT_TRUE(button->Click(context));
  EXPECT_EQ(*button->Call<std::string>(context, "function() { return this.textContent }"), "pressed");
  // The alert must be answered for a frame's session too, or the call wouldn't return.
  EXPECT_EQ(*frame.Call<std::string>(context, "() => { alert('from a frame'); return 'on' }"), "on");
  ASSERT_TRUE(Tab(pages[0]).Close(context));
}

// Eight threads use one tab together and one each of their own. If an answer went to the wrong
// caller, the numbers would differ.
TEST_F(Client, ServesManyThreads) {
  open("http://one.test/form");
  std::atomic<int> wrong = 0;
  {
    TaskGroup group;
    for (int thread = 0; thread < 8; ++thread)
      group.run("caller", [&, thread] {
        const Tab own = world->browser->NewTab(context).value();
        for (int i = 0; i < 50; ++i) {
          // Different for each call: thread 3 in round 7 has 3007.
          const int number = thread * 1000 + i;
          // The answers come after 0, 1 or 2 milliseconds depending on the number, so they
          // overtake each other. 3007 waits 1.
          wrong += tab.Call<int>(context, "x => new Promise(r => setTimeout(() => r(x), x % 3))", number) != number;
          wrong += own.Call<int>(context, "x => x", number) != number;
        }
        (void)own.Close(context);
      });
  }
  EXPECT_EQ(wrong, 0);
}

// Holds a call in the page and ends it from outside in four ways: by a deadline, a cancellation, a
// closed tab and a crashed page. Each must give its own error.
TEST_F(Client, EndsEveryWait) {
  open("http://one.test/form");
  // The promise is never settled, so an error can only come from what the test does.
  const auto hang = [](const Tab& tab, const Context& context) {
    return tab.Call(context, "() => new Promise(() => {})").error();
  };
  EXPECT_TRUE(hang(tab, context.withTimeout(50ms)).is(ErrDeadline));
  const Context cancelled = context.child();
  std::thread later([&] {
    std::this_thread::sleep_for(50ms);
    cancelled.cancel();
  });
  EXPECT_TRUE(hang(tab, cancelled).is(ErrCancelled));
  later.join();

  const auto isOpen = [&](const Tab& one) {
    const std::vector<Target> targets = world->browser->Targets(context).value();
    return std::ranges::find(targets, one.ID(), &Target::ID) != targets.end();
  };
  // Set up while the tab is still open, to show that a listener is told of its end as well.
  Events events(tab.Session(), {"Page.loadEventFired"});
  std::thread closes([&] {
    std::this_thread::sleep_for(50ms);
    (void)tab.Close(context);
  });
  EXPECT_TRUE(hang(tab, context).is(ErrTabClosed));
  EXPECT_TRUE(events.Next(context).error().is(ErrTabClosed));
  // A call that begins only after the end gets the same error as one that was waiting.
  EXPECT_TRUE(tab.Call(context, "() => 1").error().is(ErrTabClosed));
  closes.join();
  EXPECT_FALSE(isOpen(tab));

  // A tab of its own, because the test's has just been closed.
  const Tab crashing = world->browser->NewTab(context).value();
  EXPECT_TRUE(isOpen(crashing));
  std::thread crashes([&] {
    std::this_thread::sleep_for(50ms);
    crashing.Session().Post("Page.crash");
  });
  EXPECT_TRUE(hang(crashing, context).is(ErrPageCrashed));
  crashes.join();
  // A crashed page no longer answers, but its tab can still be closed.
  EXPECT_TRUE(crashing.Close(context));
  // A Tab without a session behaves like a closed one.
  EXPECT_TRUE(Tab().Call(context, "() => 1").error().is(ErrTabClosed));
}

TEST_F(Client, EndsEveryWaitWithTheBrowser) {
  // A second browser is killed here, because the shared one is needed by the other tests.
  auto second = Launch(context, browser::Setup({.Headless = true}));
  ASSERT_TRUE(second);
  const auto browser = *second;
  const Tab other = browser->NewTab(context).value();
  std::atomic<int> gone = 0;
  TaskGroup group;
  for (int i = 0; i < 6; ++i)
    group.run("waiting",
              [&] { gone += other.Call(context, "() => new Promise(() => {})").error().is(ErrBrowserGone); });
  // Lets the calls reach the browser. One that starts later gets the same error, as NewTab does
  // below, so a slow start does no harm.
  std::this_thread::sleep_for(100ms);
  ::kill(browser->ProcessID(), SIGKILL);
  // Returns only when all six have their error.
  group.wait();
  EXPECT_EQ(gone, 6);
  EXPECT_FALSE(browser->Alive());
  EXPECT_TRUE(browser->NewTab(context).error().is(ErrBrowserGone));
  // Still allowed when the process has already gone; the request to end then fails with
  // ErrBrowserGone, and nothing is killed for it.
  browser->Close();
  EXPECT_EQ(*tab.Call<int>(context, "() => 1"), 1) << "the other browser goes on";
}

// Nobody would end a wait without a limit, and whoever needs the browser next gets a new one.
TEST_F(Client, GivesUpABrowserThatHangs) {
  auto launcher = browser::Setup({.Headless = true});
  // Set short to keep the test short: the browser below answers nothing at all.
  launcher.Patience = 2s;
  const auto hanging = Launch(context, launcher);
  ASSERT_TRUE(hanging);
  ::kill((*hanging)->ProcessID(), SIGSTOP);
  // SIGSTOP leaves the process in place, so no end of it can be noticed. The context has no limit
  // either, which leaves only the missing answers as a reason to give up.
  EXPECT_TRUE((*hanging)->NewTab(Context()).error().is(ErrBrowserGone));
  EXPECT_FALSE((*hanging)->Alive());
  (*hanging)->Close();
}

// A display of its own; DISPLAY names it until the end. Not tools/with-display: in a desktop session without a keyring
// the browser would wait for somebody to make one.
struct Display {
  // Declared before the server, so it is undone after the server has ended.
  standins::Environment environment;
  std::optional<Process> server;
  // Xvfb picks a free display itself and writes its number and a line break to descriptor 3.
  // Reading that also waits until the display is there.
  Display() {
    int ends[2];
    if (::pipe(ends) != 0) return;
    const Descriptor read(ends[0]);
    {
      // The block closes this process's own end for writing. If it stayed open, the loop below
      // would wait for ever when Xvfb ends without a word.
      const Descriptor write(ends[1]);
      auto started = Process::start(
          {.Program = "Xvfb", .Arguments = {"-displayfd", "3", "-nolisten", "tcp"}, .Descriptors = {{3, write.get()}}});
      if (started) server.emplace(std::move(*started));
    }
    std::string number;
    for (char digit; ::read(read.get(), &digit, 1) == 1 && digit != '\n';) number += digit;
    environment.set("DISPLAY", ":" + number);
  }
};

// Unlike Client, each test starts a browser of its own, with a window. The display comes before
// it, because the browser needs DISPLAY when it starts, and `browser` is declared last so that it
// goes first.
struct Window : testing::Test {
  const Display display;
  const TestBrowser chromium;
  const Context context = Context().withTimeout(10min);
  std::shared_ptr<Browser> browser;
  void SetUp() override {
    const auto started = Launch(context, browser::Setup({}));
    ASSERT_TRUE(started) << started.error().causes().front().text();
    browser = *started;
  }
};

// In a window a question is the user's, and the program goes on without clicking a second time.
TEST_F(Window, LeavesQuestionsToTheUser) {
  const Tab tab = browser->NewTab(context).value();
  ASSERT_TRUE(tab.Call(context, R"js(() => {
    document.body.innerHTML = '<button>Send</button>';
    sent = 0;
    document.querySelector('button').onclick = () => { alert('One moment'); if (confirm('Send now?')) ++sent };
  })js"));
  const Element button = tab.Await(context, "button").value();
  // Listens before the click, which already brings the first dialog.
  Events dialogs(tab.Session(), {"Page.javascriptDialogOpening", "Page.javascriptDialogClosed"});
  // Returns although the page's handler is still held up by the second dialog.
  ASSERT_TRUE(button.Click(context));
  for (const char* method :
       {"Page.javascriptDialogOpening", "Page.javascriptDialogClosed", "Page.javascriptDialogOpening"})
    EXPECT_EQ(dialogs.Next(context)->Method, method);
  // The alert was closed by itself, but the question stays open: no further event comes.
  EXPECT_TRUE(dialogs.Next(context.withTimeout(200ms)).error().is(ErrDeadline)) << "it waits for the user";
  // Plays the user, who agrees.
  ASSERT_TRUE(tab.Session().Send(context, "Page.handleJavaScriptDialog", Object("accept", true)));
  // A second click would have asked again and not left the count at 1.
  EXPECT_EQ(*tab.Call<int>(context, "() => sent"), 1);
  EXPECT_TRUE(*tab.Call<bool>(context, "() => navigator.webdriver")) << "nothing hides that a program drives it";
}

TEST_F(Window, CanLeaveTheKeyboardToTheUser) {
  const Tab front = browser->NewTab(context).value();
  // Each attached tab pretends to have the focus. Only without that does `document.hasFocus()`
  // tell here who really has the keyboard.
  ASSERT_TRUE(front.Session().Send(context, "Emulation.setFocusEmulationEnabled", Object("enabled", false)));
  const auto hasKeyboard = [&] { return *front.Call<bool>(context, "() => document.hasFocus()"); };
  ASSERT_TRUE(becomes(hasKeyboard));
  const Tab behind = browser->NewTab(context, Opened::Behind).value();
  // A field that wants the focus by itself is the most likely to take the keyboard.
  ASSERT_TRUE(behind.Navigate(context, "data:text/html,<input autofocus>"));
  const Element input = behind.Await(context, "input").value();
  ASSERT_TRUE(input.Click(context));
  ASSERT_TRUE(behind.InsertText(context, "written"));
  // Clicks and text arrive behind the other tab as well, because they go to the tab's session and
  // not to the window.
  EXPECT_EQ(*input.Call<std::string>(context, "function() { return this.value }"), "written");
  EXPECT_TRUE(behind.Screenshot(context));
  std::this_thread::sleep_for(300ms);  // if it were taken, it would be by now
  EXPECT_TRUE(hasKeyboard());
  ASSERT_TRUE(behind.BringToFront(context));
  // The counter-check: the keyboard does move when it is asked to, so the result above wasn't true
  // merely because nothing could change it.
  EXPECT_TRUE(becomes([&] { return !hasKeyboard(); }));
}

}  // namespace
}  // namespace quillon::browser
