// How sites answer the final click, and what is made of it: "sent" means that the employer has the application.
#include "flows/recipe_flow.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using standins::Reply;

// The scenes' relative addresses lead here. The description below spells the same host out in its
// JSON, so the two have to change together.
constexpr std::string_view host = "careers.acme.example";

// A form whose answer to the click is written into it.
std::string page(std::string_view onSubmit, std::string_view beside) {
  // The braces of the script are doubled for the formatter, which fills two places: what stands
  // above the form and the body of the submit listener. A scene's text goes in as an argument and
  // needs no doubling. Of the helpers that a scene may call, `say` replaces everything in main, so
  // the form goes with it, while `ask` lays a window over a form that stays. `send` carries all
  // fields and the file; `post` carries only the body it is given, "{}" if none.
  return fmt::format(R"(<!doctype html><title>Acme</title><header><a href="/login">Sign in</a></header>
<main><h1>Backend Engineer</h1>{}<form id=form method=post action="/post" enctype="multipart/form-data">
<label>Full name* <input name=name required></label><label>Email* <input name=email type=email required></label>
<label>Résumé* <input name=cv type=file required></label><button>Submit application</button></form></main>
<script>
  const main = document.querySelector('main'), form = document.forms[0];
  const say = html => main.innerHTML = html;
  const send = (path = '/post') => fetch(path, {{method: 'POST', body: new FormData(form)}});
  const post = (path, body = '{{}}') => fetch(path, {{method: 'POST', body}});
  const ask = html => main.insertAdjacentHTML('beforeend', '<div role=dialog ' +
    'style="position:fixed;inset:0;background:#fff">' + html + '</div>');
  const wait = time => new Promise(done => setTimeout(done, time));
  form.addEventListener('submit', async event => {{ {} }});
</script>)",
                     beside, onSubmit);
}

// Whoever knows the site by a description that was installed stays on its hosts.
std::shared_ptr<const apply::Adapter> described() {
  const auto recipe = adapters::LoadRecipe(
      R"({"schema":1,"id":"firstparty.acme","version":"1.0.0","variant":"default","source":"acme",)"
      R"("match":{"hosts":["careers.acme.example"]},"form":{"roots":["#form"]},)"
      R"("submit":{"buttons":["#form button"],"successText":"(?i)thank you for applying","successUrl":["/thanks"]}})");
  // The fatal ASSERT macros need a function that returns nothing, so the failure is only noted
  // here, and the null pointer keeps the code from reading a recipe that didn't load.
  if (!recipe) ADD_FAILURE() << recipe.error().text();
  return recipe ? RecipeAdapter(adapters::BindRecipe(*recipe, adapters::Origin::Verified).value()) : nullptr;
}

// One way in which a site may behave after the click, and the verdict that is due. Scenes are
// written by position, so a new field belongs at the end and needs a default. Those defaults
// describe the doubtful case: something was sent, but nobody can say that the employer has it.
struct Scene {
  std::string name;
  // Runs as the body of an async listener. Left empty, it lets the browser submit the form itself,
  // which posts to "/post" and shows the answer as a new page.
  std::string onSubmit;
  // Paths on the scene's host, in the order in which the answers are handed to the proxy. A path
  // may stand here twice: with 503 and then 200 for "/post", the first try fails and the second
  // succeeds. That is why it is a list and not a map.
  std::vector<std::pair<std::string, Reply>> replies;
  bool holds = false;   // the employer has the application in the end
  // Empty means that the wording isn't checked, only the verdict.
  std::string says;     // a part of the error
  // Also false where a request did go out but the site clearly refused it, as with HTTP 401 or
  // 422: the employer has nothing, so trying again can't make a second application.
  bool clicked = true;  // false: the program knows that nothing has left
  std::string beside;   // stands over the form all the while
};

// Friendly, but no proof of anything. Each scene that uses it expects the application not to
// count, so a verdict that trusted any "thank you" would fail here.
const std::string polite = "Thank you for your interest in Acme. Please sign in.";
// This fits the description's pattern for success. It also stands in scenes that must not count,
// such as a filled position, a newsletter or a page that sent nothing, so the words alone can't be
// enough either.
const std::string taken = "Thank you for applying!";

// Grouped by verdict: taken, taken on a condition, refused, doubtful, not yet sent, held back.
// Many scenes come in pairs that differ in one detail, for example the same thanks after an
// application and after a mere newsletter address. Whoever changes one should look at its
// neighbour, since the pair shows which detail decides.
std::vector<Scene> scenes() {
  // Keeps the browser from submitting the form itself, so the script has to send. It must come
  // before the first `await`: once the listener has paused, the browser goes on with the
  // submission and the page is lost.
  const auto stay = [](std::string rest) { return "event.preventDefault(); " + rest; };
  // The title is neutral, so that a verdict comes from the body. The scene about thanks in the
  // title writes its whole page itself.
  const auto html = [](std::string text) { return Reply::html("<!doctype html><title>Acme</title>" + text); };
  const Reply ok{.Status = 200}, no{.Status = 422}, signedOut{.Status = 401}, missing{.Status = 404};
  // Goes behind `send()` without an `await`. The words appear once the answer has come, whatever
  // its status, because fetch fails only when there is no answer at all. For the same reason
  // scenes with a 503 go on after `await send()`, while the one with a lost connection needs a
  // `catch`.
  const std::string saysTaken = ".then(() => say('<h1>" + taken + "</h1>'))";
  // The file goes to a store of the site's choice first, and the application tells where it lies.
  const auto storing = [&](std::string_view store) {
    // Two sends make up one application: the file alone to the store, then name, email and the
    // file's address as JSON to "/apply". With "no-cors" the page can't read the store's answer,
    // but the file still goes out and the script goes on. At the S3 address this must count as
    // complete, résumé included. At a host that has nothing to do with the employer the first send
    // is held back, so "/apply" isn't reached and the scene lists no reply for it.
    return stay(fmt::format(
        "const files = new FormData(), kept = '{}'; files.append('file', form.cv.files[0]); "
        "await fetch(kept, {{method: 'POST', mode: 'no-cors', body: files}}); "
        "await post('/apply', JSON.stringify({{name: form.name.value, email: form.email.value, cv: kept}})); "
        "say('<h1>{}</h1>')",
        store, taken));
  };
  // Status, answer and visible words are played against each other. "Something went wrong" over
  // the form after a plain 200 stays doubtful, so `clicked` is true; with "errors" in the JSON
  // answer as well, it is a refusal and `clicked` is false. After a 503 it is doubtful again,
  // unless the page itself says that nothing was sent. Requests beside the application mustn't
  // decide: a counter answered with 404 or a draft with 409 leaves a sent application sent, and a
  // draft that was taken doesn't make up for a refused one.
  return {
      // ---- taken
      {"the résumé in a file store", storing("https://acme-cv.s3.amazonaws.com/7"), {{"/apply", ok}}, true},
      {"the résumé with somebody else", storing("https://files.globex.example/7"), {}, false, "held back", false},
      {"words in the form's place", stay("send()" + saysTaken), {{"/post", ok}}, true},
      {"a page of its own",
       "",
       {{"/post", Reply::redirect("/thanks")}, {"/thanks", html("<h1>" + taken + "</h1>")}},
       true},
      {"a page of the employer's own, elsewhere",
       "",
       {{"/post", Reply::redirect("https://www.acme.example/thank-you")}},
       true},
      {"the same, by the page's own script",
       stay("await send(); location = 'https://www.acme.example/thank-you'"),
       {{"/post", ok}},
       true},
      {"words over the form",
       stay("await send(); ask('<h2>" + taken + "</h2><button>Close</button>')"),
       {{"/post", ok}},
       true},
      {"a counter that fails",
       stay("post('/track'); await wait(300); await send(); say('<h1>" + taken + "</h1>')"),
       {{"/track", missing}, {"/post", {.Status = 200, .Delay = 600ms}}},
       true},
      {"a failing draft beside it",
       stay("post('/drafts/1'); await send(); say('<h1>" + taken + "</h1>')"),
       {{"/drafts/1", {.Status = 409}}, {"/post", ok}},
       true},
      {"the site's own second try",
       stay("await send(); await wait(100); await send(); say('<h1>" + taken + "</h1>')"),
       {{"/post", {.Status = 503}}, {"/post", ok}},
       true},
      {"an answer at the last moment", stay("send()" + saysTaken), {{"/post", {.Status = 200, .Delay = 1700ms}}}, true},
      {"interest, and a promise by name",
       stay("await send(); form.outerHTML = '<div><p>Thanks for your interest in joining our team! 🦷 Kelly, our "
            "office " +
            std::string("manager, will be in touch soon.</p></div>'")),
       {{"/post", Reply::json(R"({"success":true,"message":"<p>Thanks</p>"})")}},
       true},
      {"thanks in the form's place, below a posting that offers to apply as before",
       stay("await send(); form.outerHTML = '<h2>Yes, hij is binnen!</h2>Dank je wel, Ana. Noor en Daan kijken samen "
            "naar je werk en laten binnen vijf werkdagen iets horen.'"),
       {{"/post", ok}},
       true,
       "",
       true,
       "<p>Wij zoeken een ontwerper.</p><button type=button>Solliciteer</button>"},
      {"a number of the application, in words of their own",
       stay("await send(); say('<h1>You beauty, that\\'s in!</h1>Your application ICM-20418 is with our recruitment "
            "crew " +
            std::string("in Mackay. If you\\'re shortlisted we\\'ll give you a call from a private number.')")),
       {{"/post", ok}},
       true},
      {"a greeting in words of its own",
       stay("await send(); say('<h1>That is it away, Ana!</h1><p>You will hear from us within the week.</p>')"),
       {{"/post", ok}},
       true},
      {"a greeting, and a message to come",
       stay(
           "await send(); say('<h2>You are all set, Ana! 🌮</h2>The manager will text you, usually within 2 days.')"),
       {{"/post", ok}},
       true},
      {"a number and nothing else",
       "",
       {{"/post", html("<p>Your reference number is FA-88213.</p>")}},
       false,
       "no confirmation"},
      {"thanks only in the title",
       "",
       {{"/post", Reply::html("<!doctype html><title>Application sent - Acme</title><h1>That's it, Maya!</h1>")}},
       true},
      {"an offer of an account",
       stay("await send(); say('<h1>" + taken + "</h1><form>Create an account to follow it <input type=password>" +
            "<input type=password><button>Create account</button></form>')"),
       {{"/post", ok}},
       true},
      {"news of other jobs",
       stay("await send(); say('<h1>" + taken + "</h1><form>Other jobs by e-mail <input type=email><button>Submit" +
            "</button></form><button>Apply now</button>')"),
       {{"/post", ok}},
       true},
      {"a word in passing over an emptied form",
       stay("await send(); form.reset(); form.insertAdjacentHTML('afterend', '<div id=toast role=status>" +
            std::string("Application sent.</div>'); await wait(3000); toast.remove()")),
       {{"/post", ok}},
       true},
      {"words in a window of the browser's",
       stay("await send(); form.reset(); alert('Your application has been sent.')"),
       {{"/post", ok}},
       true},
      {"words in such a window before the page that follows",
       "",
       {{"/post", html("<script>alert('Your application has been sent.'); location = '/jobs'</script>")},
        {"/jobs", html("<h1>Open positions</h1><a href=/jobs/1>Baker</a>")}},
       true},
      {"thanks over a question that nobody has to answer",
       stay("await send(); say('<h1>" + taken + "</h1><form><label>How did you hear of us? <select><option>Friends" +
            "</select></label><button>Submit</button></form>')"),
       {{"/post", ok}},
       true},
      {"a voluntary question in another language",
       "",
       {{"/post", html("<title>Tack</title><h1>Tack för din ansökan!</h1><p>Vi har tagit emot din ansökan.</p><form "
                       "method=post>Var hittade du annonsen? (frivilligt) <select><option>Välj<option>Annat</select>" +
                       std::string("<button>Skicka svar</button></form>"))}},
       true},
      {"how far the application is",
       "",
       {{"/post", html("<h1>Ciao Ana</h1><p>Ecco a che punto è la tua candidatura.</p><ol><li>✓ Ricevuta oggi<li>In "
                       "lettura<li>Colloquio</ol>")}},
       true},
      {"the end of a talk, whose line stays",
       stay("await send(); form.outerHTML = '<div style=\"height: 99px; overflow: auto\"><p style=\"width: 50%; " +
            std::string("border-radius: 9px\">Sent! ✅</p></div><form><input disabled><button>➤</button></form>'")),
       {{"/post", ok}},
       true},
      {"an invitation beside the thanks",
       stay("await send(); say('<h1>" + taken + "</h1><p>If you are selected, you will be asked to complete a test." +
            "</p>')"),
       {{"/post", ok}},
       true},
      {"thanks in place of the button",
       stay("const end = form.querySelector('button'); end.disabled = true; await send(); end.outerHTML = '<p>✓ "
            "Application sent!</p>'"),
       {{"/post", ok}},
       true},
      {"thanks on the button",
       stay("const end = form.querySelector('button'); end.disabled = true; await send(); end.textContent = 'Sent ✓'"),
       {{"/post", ok}},
       true},
      {"the list of jobs, of which others are filled",
       "",
       {{"/post", Reply::redirect("/jobs?applied")},
        {"/jobs",
         html("<p>Your application has been received. ×</p><h1>Jobs</h1><ul><li><h3>Baker</h3>This position has "
              "been filled.<li><h3>Cook</h3><a href=/jobs/2>Apply now</a></ul>")}},
       true},
      {"what comes next, and no word of thanks",
       "",
       {{"/post", Reply::redirect("/next")},
        {"/next",
         html("<h1>What happens next?</h1><ol><li>Dev reads every form himself.<li>If it looks like a fit he'll "
              "ring you for a chat.</ol>")}},
       true},
      {"a receipt to keep",
       "setTimeout(() => say('<h1>Your application has been received</h1>Your receipt is being downloaded.'), 900)",
       {{"/post",
         {.Body = "%PDF-1.7",
          .Headers = {{"Content-Type", "application/pdf"}, {"Content-Disposition", "attachment; filename=r.pdf"}}}}},
       true},
      // ---- taken, but it counts only once he has done something
      {"a link to follow, before anybody reads it",
       stay("await send(); say('<h1>Check your inbox, Ana</h1>We have emailed you a link. Your form reaches Moira as "
            "soon "
            "as you have clicked it.')"),
       {{"/post", ok}},
       false,
       "only once you have done what the site asks for"},
      {"a link to follow first",
       stay("await send(); say('<h1>" + taken + "</h1><p>We have sent you an e-mail. Please follow the link in it to " +
            "confirm your application, otherwise it will be deleted.</p>')"),
       {{"/post", ok}},
       false,
       "only once you have done what the site asks for: We have sent you an e-mail. Please follow the link"},
      {"the same without thanks",
       stay("await send(); say('Falta pouco! Confirme seu e-mail para concluir sua candidatura.')"),
       {{"/post", ok}},
       false,
       "only once you have done what the site asks for: Falta pouco! Confirme seu e-mail"},
      {"a code for what was received",
       stay("await send(); say('<h1>" + taken + "</h1><label>To confirm it, enter the verification code that we have " +
            "emailed to you <input name=code></label>')"),
       {{"/post", ok}},
       false,
       "only once you have done what the site asks for: Thank you for applying! To confirm it, enter the"},
      {"a plan to choose first",
       stay("await send(); say('<h1>Received!</h1><p>It is passed on to Acme as soon as you choose a plan.</p>')"),
       {{"/post", ok}},
       false,
       "only once you have done what the site asks for"},
      // ---- refused by the employer's own answer, so that he doesn't have it
      {"the form once more, which it couldn't process",
       "",
       {{"/post",
         html("<p>Não foi possível processar sua candidatura.</p><form id=form method=post action=/post><label>Full "
              "name* <input name=name required></label><label>Email* <input name=email type=email required></label>" +
              std::string("<label>Résumé* <input name=cv type=file required></label><button>Submit application"))}},
       false,
       "refused the application",
       false},
      {"errors in a friendly answer",
       stay("await send(); form.before('Something went wrong')"),
       {{"/post", Reply::json(R"({"errors":["Something went wrong"]})")}},
       false,
       "the site refused the application: Something went wrong",
       false},
      {"a position that is gone",
       stay("await send(); say('<h1>" + taken + "</h1><p>Unfortunately this position has already been filled.</p>')"),
       {{"/post", ok}},
       false,
       "has already been filled"},
      {"signed out meanwhile",
       stay("await send(); say('" + polite + "')"),
       {{"/post", signedOut}},
       false,
       "HTTP 401",
       false},
      {"answers that it doesn't like",
       stay("await send(); form.before('" + polite + " Your phone number is missing.')"),
       {{"/post", no}},
       false,
       "Your phone number is missing. (HTTP 422)",
       false},
      {"a draft that was taken beside it",
       stay("await post('/drafts/1'); await send(); await post('/drafts/1'); say('" + taken + "')"),
       {{"/drafts/1", ok}, {"/post", no}, {"/drafts/1", ok}},
       false,
       "HTTP 422",
       false},
      {"refused with a friendly status",
       stay("await send(); say('<p>" + polite + "</p><p>Something went wrong</p>')"),
       {{"/post", Reply::json(R"({"error":"Something went wrong"})")}},
       false,
       "the site refused the application",
       false},
      {"the same in warmer words",
       stay("await send(); say('<p>" + taken + "</p><p>Something went wrong, please try again.</p>')"),
       {{"/post", ok}},
       false},
      {"sent to the sign-in page",
       "",
       {{"/post", Reply::redirect("/login")},
        {"/login", html("<p>" + polite + "</p><form><input type=email><input type=password><button>Sign in</button>")}},
       false},
      {"the form once more, with complaints",
       "",
       {{"/post", html("<h1>Thank you for your interest in Acme</h1><p role=alert>Email is wrong</p><form id=form>" +
                       std::string("<input name=name><input name=email><input type=file><button>Submit application"))}},
       false},
      {"a page that only has him correct it",
       "",
       {{"/post", html("<h1>Acme</h1><p>Please go back and correct: Email</p>")}},
       false,
       "refused the application: Please go back and correct: Email",
       false},
      {"a closed posting",
       stay("await send(); say('This job is no longer accepting applications. " + polite + "')"),
       {{"/post", {.Status = 410}}},
       false,
       "HTTP 410",
       false},
      // ---- perhaps taken all the same
      {"something wrong over the form, after its site has taken everything",
       stay("await send(); form.before('Something went wrong. Please try again.')"),
       {{"/post", ok}},
       false,
       "no confirmation detected: the page says: Something went wrong"},
      {"thanks for what its site has answered with errors",
       stay("await send(); say('<h1>" + taken + "</h1>')"),
       {{"/post", Reply::json(R"({"errors":["The file can't be read"]})")}},
       false,
       "answered with errors"},
      {"the same words after pictures have carried everything",
       stay("for (const pair of new FormData(form)) new Image().src = '/picture?' + btoa(pair);" +
            std::string("form.before('Something went wrong. Please try again.')")),
       {{"/picture", ok}},
       false,
       "no confirmation"},
      {"the same after a socket's address has",
       stay("new WebSocket('wss://careers.acme.example/live?' + btoa([...new FormData(form)].join()));" +
            std::string("form.before('Something went wrong. Please try again.')")),
       {},
       false,
       "no confirmation"},
      {"a form that has gone, and an application that was there before",
       stay("await send(); say('You have already applied for this job.')"),
       {{"/post", ok}},
       false,
       "You have already applied"},
      {"the list of jobs in place of a word",
       "",
       {{"/post", Reply::redirect("/jobs")}, {"/jobs", html("<h1>Jobs at Acme</h1>")}},
       false,
       "the page says: Jobs at Acme"},
      {"thanks that are taken back",
       stay("await send(); say('<h1>" + taken + "</h1>'); await wait(30); say('Sorry, your application could not be " +
            "submitted.')"),
       {{"/post", ok}},
       false,
       "could not be submitted"},
      {"a white page", "", {{"/post", html("")}}, false, "no confirmation"},
      {"a page that regrets",
       "",
       {{"/post", html("Sorry, we are not taking on anybody new for this role any more.")}},
       false,
       "no confirmation detected: the page says: Sorry, we are not taking"},
      {"a page about something else",
       "",
       {{"/post", html("We are sorry, this site is temporarily unavailable.")}},
       false,
       "no confirmation detected: the page says: We are sorry"},
      {"a breakdown over the application",
       stay("await send(); form.before('Something went wrong')"),
       {{"/post", {.Status = 503}}},
       false,
       "HTTP 503"},
      {"a breakdown, of which the site says that nothing was sent",
       stay("await send(); form.before('Sorry, that went wrong on our side and nothing was sent.')"),
       {{"/post", {.Status = 503}}},
       false,
       "refused the application: Sorry, that went wrong on our side and nothing was sent",
       false},
      {"refused after a breakdown",
       stay("await send('/once'); await send(); form.before('You have applied already')"),
       {{"/once", {.Status = 504}}, {"/post", {.Status = 409}}},
       false,
       "HTTP 409"},
      {"a page of thanks that is missing", "", {{"/post", {.Status = 404, .Body = "Not Found"}}}, false, "HTTP 404"},
      {"packed, beside a newsletter that doesn't like the address",
       stay("const packed = new Blob([[...new FormData(form)].join()]).stream().pipeThrough(new CompressionStream(" +
            std::string("'gzip')); await post('/post', await new Response(packed).arrayBuffer()); ") +
            "await post('/news', JSON.stringify({email: form.email.value})); form.before('This address is invalid')"),
       {{"/post", ok}, {"/news", no}},
       false,
       "HTTP 422"},
      {"a lost connection", stay("send().catch(() => 0)"), {{"/post", {.Drop = true}}}, false, "request failed"},
      {"the posting once more, with what would come next",
       "",
       {{"/post", Reply::redirect("/jobs/1")},
        {"/jobs/1",
         html("<h1>Backend Engineer</h1><a href=/jobs/1/apply>Apply now</a><h2>What happens next?</h2>If it looks "
              "like a fit we will ring you.")}},
       false,
       "no confirmation"},
      {"a part that was taken, over what it asks now",
       stay("await send('/draft'); form.innerHTML = '<p>Your application has been received.</p><label>Which shift? "
            "<select "
            "name=shift><option>Early</select></label><button disabled>Submit application</button>'"),
       {{"/draft", ok}},
       false},
      // ---- not sent yet
      {"nothing at all", stay(""), {}, false, "nothing was sent", false},
      {"an objection of the page itself",
       stay("form.insertAdjacentHTML('beforeend', '<p role=alert>Please agree to the terms</p>')"),
       {},
       false,
       "nothing was sent: the form says: Please agree to the terms",
       false},
      {"a send to somebody else, which was held back",
       stay("await fetch('https://api.other.example/apply', {method: 'POST', body: new FormData(form)})" +
            std::string(".catch(() => say('Something went wrong, please try again.'))")),
       {},
       false,
       "held back: POST https://api.other.example/apply",
       false},
      {"the same, and thanks for it",
       stay("fetch('https://api.other.example/apply', {method: 'POST', body: new FormData(form)}).catch(() => 0); " +
            std::string("say('<h1>Thank you for applying!</h1>')")),
       {},
       false,
       "held back: POST https://api.other.example/apply",
       false},
      {"a price that only a window of the browser's names",
       stay("if (confirm('Send it and start your Premium trial?')) send()" + saysTaken),
       {{"/post", ok}},
       false,
       "start your Premium trial",
       false},
      {"a question first",
       stay("ask('Are you sure? Once your application has been submitted, you can\\'t change it. " +
            std::string("<button>Yes, submit</button><button>Cancel</button>')")),
       {},
       false,
       "nothing was sent",
       false},
      {"a draft, and then the question",
       stay("await send('/draft'); ask('Thank you for applying to Acme? Once your application has been submitted, " +
            std::string("it is final. <button>Yes, submit</button><button>Cancel</button>')")),
       {{"/draft", ok}},
       false},
      {"one more step",
       stay("await send('/draft'); history.pushState(0, '', '/steps/2'); say('<h1>Thank you for your interest!</h1>" +
            std::string("When you finish, Acme will analyze your profile.<label>Why? <input></label>") +
            "<button>Next</button>')"),
       {{"/draft", ok}},
       false},
      {"one more question",
       stay("await send('/draft'); say('<h1>" + taken + "</h1><form>One last step: <select><option>Friends</select>" +
            "<button>Submit</button></form>')"),
       {{"/draft", ok}},
       false},
      {"one more question in another language",
       stay("await send('/draft'); say('<h1>" + taken + "</h1><form>Ett sista steg: <select><option>Vänner</select>" +
            "<button>Skicka</button></form>')"),
       {{"/draft", ok}},
       false},
      {"bare thanks over a question",
       stay("await send('/draft'); say('<h1>Tack, Ana!</h1><form>Vilket skift passar dig? <select><option>Natt" +
            std::string("</select><button>Skicka</button></form>')")),
       {{"/draft", ok}},
       false},
      {"an unfinished draft",
       stay("await send('/draft'); say('Your application is incomplete.')"),
       {{"/draft", ok}},
       false},
      // ---- held back
      {"another answer than was reviewed",
       stay("const data = new FormData(form); data.set('email', 'other@example.com'); await fetch('/post', " +
            std::string("{method: 'POST', body: data}).catch(() => 0); say('") + taken + "')"),
       {{"/post", ok}},
       false,
       "nothing was sent: the page had another answer than you reviewed: Email",
       false},
      {"an application without its file",
       stay("const {name, email} = Object.fromEntries(new FormData(form)); await post('/post', " +
            std::string("JSON.stringify({name, email})).catch(() => 0); say('") + taken + "')"),
       {{"/post", ok}},
       false,
       "than you reviewed: Résumé",
       false},
      {"the same after a beacon in a writing of the page's own",
       stay("navigator.sendBeacon('/post', [form.name.value, form.email.value].join().replace(/[a-m]/g, letter => " +
            std::string("String.fromCharCode(letter.charCodeAt() + 13))); form.before('Please try again.')")),
       {{"/post", ok}},
       false,
       "no confirmation"},
      {"a beacon with another answer than was reviewed",
       stay("const data = new FormData(form); data.set('email', 'other@example.com'); navigator.sendBeacon('/post', " +
            std::string("data); say('") + taken + "')"),
       {{"/post", ok}},
       false,
       "than you reviewed: Email",
       false},
      {"thanks for something else",
       stay("await post('/post', JSON.stringify({event: 'application_submitted', page: location.href, time: " +
            std::string("Date.now()})); say('") + taken + "')"),
       {{"/post", ok}},
       false,
       "nothing that was sent could be read as your application"},
      {"thanks for a newsletter",
       stay("await post('/post', JSON.stringify({email: form.email.value})); say('" + taken + "')"),
       {{"/post", ok}},
       false,
       "nothing that was sent could be read as your application"},
      {"words without any send", stay("say('" + taken + "')"), {}, false, "nothing was sent", false},
      {"the same at a new address",
       stay("history.pushState(0, '', '/thanks'); say('" + taken + "')"),
       {},
       false,
       "nothing was sent",
       false},
      {"a few bytes",
       stay("await post('/post'); history.pushState(0, '', '/thanks'); say('" + taken + "')"),
       {{"/post", ok}},
       false},
      {"an application in the address",
       stay("location = '/post?' + new URLSearchParams([...new FormData(form)].slice(0, 2))"),
       {{"/post", html("<h1>" + taken + "</h1>")}},
       true},
      {"the same in a writing of its own",
       stay("fetch('/collect?' + btoa([...new FormData(form)].join()))"),
       {{"/collect", ok}},
       false,
       "no confirmation"},
  };
}

// Hurries only while there is nothing that the page has yet to do.
class PatientClock final : public Clock {
 public:
  // Asked at each sleep. While it is unset the clock hurries, as it does during the dry run.
  std::function<bool()> Waits;
  Time now() const override { return hasty_.now(); }
  Result<void> sleep(const Context& context, Duration duration) const override {
    // Real time has to pass here, or the browser couldn't catch up. It is cut into pieces of at
    // most 10 ms, so a sleep of 2 s comes back after 10 ms and the caller soon asks again whether
    // there is still something to wait for.
    return Waits && Waits() ? Clock::sleep(context, std::min<Duration>(duration, 10ms))
                            : hasty_.sleep(context, duration);
  }

 private:
  forms::HastyClock hasty_;
};

// Whether the site is described, and a part of the scenes: all together they would take longer than any other test.
constexpr int parts = 4;

// The parameter's first half says whether the site is described, the second which part of the
// scenes runs. Every scene thus runs both ways and has to end alike: a description may not change
// what counts as sent.
struct AnswersToTheClick : RoadTest, testing::WithParamInterface<std::tuple<bool, int>> {
  PatientClock patient;
  void SetUp() override {
    // The base prepares first, so that the clock and the adapters set afterwards stand.
    RoadTest::SetUp();
    clock = &patient;
    // Replaces the whole list, so there is no generic adapter to fall back on. Without a
    // description the list stays as the base class left it.
    if (std::get<bool>(GetParam())) adapters = {described()};
  }
  static std::string posting() { return fmt::format("https://{}/jobs/scene", host); }
};

// One dry run fills in the plain form and yields the permit; then each scene is applied to with
// that permit. This works because all scenes share one address and the same form and differ only
// in what the submit listener does, what the server answers and what stands above the form.
TEST_P(AnswersToTheClick, SentMeansThatTheEmployerHasIt) {
  const auto show = [&](const Scene& scene) {
    // Has to come first: the wait further down counts the proxy's requests, and those of the last
    // scene would pass for this one's.
    world->Proxy->forget();
    world->Proxy->prescribe(fmt::format("{}/jobs/scene", host), Reply::html(page(scene.onSubmit, scene.beside)));
  };
  show({});
  const auto dry = apply(posting());
  ASSERT_FALSE(dry.Err) << told(dry);
  // Holds the answers as reviewed in the dry run. The scenes that change the email or leave out
  // the file before sending are caught by comparison with it, which is why their errors end in
  // "than you reviewed" and the field's name.
  const auto permit = reviewed(dry);
  const std::vector<Scene> all = scenes();
  // Each part takes every fourth scene from its own start: the first takes 0, 4, 8, the second 1,
  // 5, 9. No scene is left out or run twice, and a new one needs no change here.
  for (size_t i = size_t(std::get<int>(GetParam())); i < all.size(); i += parts) {
    const Scene& scene = all[i];
    SCOPED_TRACE(scene.name);
    // Before the replies are set, since it makes the proxy forget.
    show(scene);
    // Each reply serves one request, in the order of the list. A dropped connection is prescribed
    // five times, so that the browser's own repeats meet the same fate and don't find a server
    // that suddenly answers.
    for (const auto& [path, reply] : scene.replies)  // browsers try a lost connection again
      world->Proxy->prescribe(fmt::format("{}{}", host, path), reply, reply.Drop ? 5 : 1);
    // Stays empty until the phase "submitting" begins, and as long as it is empty the clock
    // hurries through the filling.
    std::optional<size_t> blocked;  // before the click
    onProgress = [&](std::string_view phase) {
      if (phase == "submitting") blocked = run->Guard->Blocked().size();
    };
    patient.Waits = [&] {  // however long the machine keeps the page from sending all that belongs to the scene
      // Something held back since the click means that the rest of the scene's requests may not
      // come any more, as when the page had another answer than was reviewed. Waiting for them
      // would only cost time.
      if (!blocked || !run || !run->Guard || run->Guard->Blocked().size() != *blocked) return false;
      // Waits until as many requests have arrived on the scene's paths as it lists replies. For
      // the site's second try that is two on "/post": after the first, 1 is less than 2 and real
      // time goes on passing; after the second the clock hurries again. A scene without replies
      // has nothing to wait for, as 0 isn't less than 0.
      return std::ranges::count_if(world->Proxy->requests(), [&](const standins::Request& request) {
               return std::ranges::any_of(scene.replies,
                                          [&](const auto& reply) { return reply.first == request.Path; });
             }) < std::ssize(scene.replies);
    };
    const auto outcome = apply(posting(), &permit);
    // The function refers to variables of this round of the loop, so it must not outlive it.
    patient.Waits = nullptr;
    EXPECT_EQ(outcome.Clicked, scene.clicked) << told(outcome);
    EXPECT_EQ(outcome.Submitted, scene.holds) << told(outcome) << outcome.Confirmation;
    // An error has to come with everything that isn't surely sent, and with nothing else. Three
    // outcomes are possible: sent without an error, an error with `Clicked` where the employer may
    // have the application, and an error without it where he surely hasn't.
    EXPECT_EQ(!outcome.Err, scene.holds);
    if (!scene.says.empty()) { EXPECT_THAT(told(outcome), testing::HasSubstr(scene.says)); }
  }
}

// Two kinds of site times four parts make eight tests, which can run side by side or be picked
// singly.
INSTANTIATE_TEST_SUITE_P(Sites, AnswersToTheClick, testing::Combine(testing::Bool(), testing::Range(0, parts)),
                         [](const auto& info) {
                           // Gives names such as "Described1" or "Unknown4". GoogleTest wants them
                           // unique and free of spaces and punctuation.
                           return fmt::format("{}{}", std::get<bool>(info.param) ? "Described" : "Unknown",
                                              std::get<int>(info.param) + 1);
                         });

}  // namespace
}  // namespace quillon::flows
