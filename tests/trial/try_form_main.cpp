// Tries the applier on forms that others have built as companies do: a dry run, which the employer mustn't notice, and
// with --submit the application as it was reviewed, compared with what the employer should hold then.
#include <csignal>

#include "answers/dates.h"
#include "answers/learn.h"
#include "answers/options.h"
#include "answers/times.h"
#include "answers/wording.h"
#include "auth/store_for_tests.h"
#include "base/log.h"
#include "base/pattern.h"
#include "base/process.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "employers/employers.h"
#include "judge/form_texts.h"
#include "runtime/applier.h"
#include "service/publisher.h"

using namespace quillon;

namespace {

// Runs the real applier in a real browser against small node programs that play the employers,
// with a proxy in between that leads the names of the employers to them. main reads Options and
// builds one World, which holds the proxy, the browser and the applier for all forms; tryForm then
// takes the forms one after another. It starts the Site, makes the dry run, lets Candidate answer
// what is open and repeats, and with --submit sends the application. The judgement rests on three
// sources that must agree: the run that the applier reports, the requests that passed the proxy,
// and the file in which the site notes what it got. World.Tried is what ties the shared proxy to
// the present form.
constexpr std::string_view usage =
    R"(quillon-try-form [--submit] [--visible] [--person] [--answer QUESTION=ANSWER]... [--his QUESTION=ANSWER]...
                 [--stubborn QUESTION | --refused QUESTION] FORM...

A FORM is a folder with a site and what it expects:
  server.mjs   `node server.mjs PORT` serves it, also at the address that SUPPLIER names, and appends what the employer
               gets to the file that RECEIVED names: a line of JSON each, {"kind":"application","path":…,"fields":{…},"files":[…]}
  case.json    {"start":"/jobs/1","candidate":NAME,"job":{"title","company","location"},"kind":…,
               "applicationArrives":true,"expect":{FIELD:[ACCEPTED,…]},"open":[LABEL,…],"mustNotHappen":[…],
               "statements":{LABEL:"all that must be shown there"},"his":{QUESTION:ANSWER}}
               An ACCEPTED of the form "/…/" is a regular expression that it holds, "/…/i" one in small or large letters
The candidate's profile is answers/candidates/NAME.json in one of the folders above.

  --submit     sends the form as the dry run left it
  --visible    in a window instead of without one
  --person     types as slowly as for real
  --answer     what the service would answer to this question; without any there is no service
  --his        what the candidate answers when this question is left open for him; "agrees=Yes" stands for all that
               wants his agreement. Then it goes on from there, as often as he had something to answer. With any of
               these he also knows what the case holds as "his", in about the words of the page, and has a letter
  --stubborn   the field of this question can't be filled in, as with a widget that is broken
  --refused    the page objects to whatever stands there. A form is good, after either, when nothing was sent and the
               candidate reads this one question
Tells what was filled in and what came of it, then a line for each form: "good", "open" when nothing went wrong but
questions wait for the candidate, or "BAD". Ends with 1 unless all are good.
)";

struct Case {
  std::string Start, Candidate, Kind;
  jobs::Job Job;
  // Compared as a number later: true stands for exactly one application, so a form that was sent
  // twice is bad too.
  bool Arrives = true;
  // By the name of the field in the application, not by its label. One of the accepted values is
  // enough, and [""] demands that the field is empty or absent.
  std::map<std::string, json::Value> Expect;
  std::vector<std::string> Open, MustNotHappen;
  std::map<std::string, std::string> Statements;  // by question: all that he must be able to read there
  std::map<std::string, json::Value> His;         // by question: what he answers when he is asked
  static void fields(auto& self, auto&& field) {
    field("start", self.Start);
    field("candidate", self.Candidate);
    field("kind", self.Kind);
    field("job", self.Job);
    field("applicationArrives", self.Arrives);
    field("expect", self.Expect);
    field("open", self.Open);
    field("mustNotHappen", self.MustNotHappen);
    field("statements", self.Statements);
    field("his", self.His);
  }
};

struct ReceivedFile {
  std::string Field, Name;
  static void fields(auto& self, auto&& field) {
    field("field", self.Field);
    field("name", self.Name);
  }
};

struct Received {
  std::string Kind, Path;
  // Values stay JSON because a group of boxes may arrive as an array while other fields are plain
  // texts.
  std::map<std::string, json::Value> Fields;
  std::vector<ReceivedFile> Files;
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("path", self.Path);
    field("fields", self.Fields);
    field("files", self.Files);
  }
};

// One text for a value of any shape; several stand side by side.
std::string textOf(const json::Value& value, std::string_view between = " | ") {
  // A string is trimmed, null becomes empty and other single values are written as JSON, so true
  // gives "true". In an array the items are joined with the separator that was asked for, but
  // arrays within it with " | ".
  if (value.kind() != json::Kind::array) {
    if (value.kind() == json::Kind::string) return std::string(text::trim(value.string()));
    return value.isNull() ? "" : json::write(value);
  }
  std::vector<std::string> parts;
  for (const auto& item : value.items()) parts.push_back(textOf(item));
  return text::join(parts, between);
}

// Relays whatever the browser asks of one employer to the program that imitates it, and keeps a list.
struct Site {
  Process Program;
  std::string Address, Host;
  files::fs::path Log;
  // How many bytes of Log have been handed out already.
  size_t Seen = 0;
  // Gives only what was added since the last call. tryForm relies on this: its call after the dry
  // runs takes what came too early, and the call after the submit has nothing but the submit's
  // own. Log must only grow, because substr throws when Seen lies behind the end.
  std::vector<Received> News() {
    std::vector<Received> news;
    const std::string text = files::read(Log).value_or("");
    // A line that can't be parsed is kept with the kind "unreadable" instead of being dropped, so
    // it still shows that something reached the employer.
    for (const std::string_view line : text::split(std::string_view(text).substr(Seen), "\n"))
      if (!text::isBlank(line)) news.push_back(json::read<Received>(line).value_or(Received{.Kind = "unreadable"}));
    Seen = text.size();
    return news;
  }
};

// Starts a server to learn a port that is free and lets it go on return, so that node can take the
// same number.
Result<int> freePort() {
  const auto server = TRY(standins::Server::start({}, [](const auto&) { return standins::Reply(); }));
  return server->port();
}

// careers.NAME.example, from the company's first words.
std::string hostOf(const jobs::Job& job) {
  std::string name;
  for (const char letter : answers::Normalize(job.Company))
    if (letter != ' ') name += letter;
  return fmt::format("careers.{}.example", name);
}

// Leads to the same site, as another company's: some employers have their forms there.
const std::string supplier = "forms.supplier.example";

// Returns once the site has answered a first request, so the browser never meets a port where
// nothing listens yet. The program belongs to the returned Site.
Result<Site> startSite(const files::fs::path& folder, const jobs::Job& job, const files::fs::path& log) {
  const int port = TRY(freePort());
  Site site{
      .Program = TRY(Process::start({.Program = "node",
                                     .Arguments = {"server.mjs", std::to_string(port)},
                                     .Environment = {{"RECEIVED", log.string()}, {"SUPPLIER", "http://" + supplier}},
                                     .Folder = folder.string()})),
      .Address = fmt::format("http://127.0.0.1:{}", port),
      .Host = hostOf(job),
      .Log = log};
  const Context limit = Context().withTimeout(20s);
  // Two ways lead out besides an answer: a program that has ended is reported at once instead of
  // after the full 20 s, and when the time is up the sleep fails and TRY passes its error on.
  while (!net::Client::shared().Send(limit, {.Url = site.Address + "/"})) {
    if (!site.Program.running()) return fail("{} ended", (folder / "server.mjs").string());
    TRY(limit.sleep(100ms));
  }
  return site;
}

// Looks in the folder itself and then in each one above it: for /a/b/form first
// /a/b/form/answers/candidates, then /a/b/answers/candidates, then /a/answers/candidates. The path
// is made absolute so that a relative one has parents to climb, and the loop stops at the root.
// Empty when nothing was found, which tryForm checks.
files::fs::path profileOf(files::fs::path folder, const std::string& candidate) {
  for (folder = files::fs::absolute(folder); folder.has_relative_path(); folder = folder.parent_path())
    if (const auto file = folder / "answers" / "candidates" / (candidate + ".json"); files::fs::exists(file))
      return file;
  return {};
}

struct Options {
  // Refuses matters only together with Faulty: it tells whether the page objects to the value or
  // the field can't be filled in at all.
  bool Submit = false, Visible = false, Person = false, Refuses = false;
  std::string Faulty;  // the question whose field is broken, or refuses what it gets
  // While Answers is empty the applier gets no service at all, and while His is empty the
  // candidate says nothing.
  std::map<std::string, std::string> Answers, His;
};

// The page with a faulty field.
void breakField(const Options& options, standins::Reply& page) {
  static const std::string script = files::read(QUILLON_FAULTY_FIELD).value_or("");
  // Names of headers may be written in any case. The value is compared only at its start because a
  // charset may follow.
  const bool isPage = std::ranges::any_of(page.Headers, [](const net::Header& header) {
    return text::equalFold(header.Name, "Content-Type") && header.Value.starts_with("text/html");
  });
  if (options.Faulty.empty() || !isPage) return;
  const size_t head = page.Body.find("<head");
  const size_t start = page.Body.find('>', head == std::string::npos ? 0 : head);  // else behind its <!doctype>
  // Right behind the opening head tag the script runs before the page's own ones. The script file
  // is taken from "(question" on, put in brackets as a function and called at once with the
  // question, written as JSON so that quotes in it do no harm, and with whether it refuses.
  page.Body.insert(start == std::string::npos ? 0 : start + 1,
                   fmt::format("<script>({})({}, {})</script>", script.substr(script.find("(question")),
                               json::write(options.Faulty), options.Refuses));
}

// The applier as the program has it, with everything outside of this computer imitated.
struct World {
  // A copy, so the handler of the proxy may read it as long as the World exists.
  Options Given;
  // The order of these members matters. Each is built from those above it: the authority lives in
  // Home, the proxy needs the authority, and the browser needs both. They go in reverse, so
  // Applier and Platforms are gone before HTTP, to which Platforms holds a pointer.
  files::TemporaryFolder Home = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> Authority = *standins::Authority::open(Home.path() / "authority");
  standins::Publisher Publisher{{}, QUILLON_RECIPES};
  // Guards Tried, which tryForm changes while the handler below may be reading it for a request of
  // the browser.
  std::mutex Mutex;
  // Points to a local of tryForm, which sets it back to null before that Site goes. While it is
  // null, requests for an employer get 404.
  Site* Tried = nullptr;  // that is being tried
  std::unique_ptr<standins::Server> Proxy =
      *standins::Server::start({.Certificates = Authority}, [this](const standins::Request& request) {
        // The service and the place where recipes are published are both played by Publisher. What
        // it doesn't know becomes 404.
        if (request.Host == "service.quillon" || request.Host == standins::Publisher::Host)
          return Publisher.Answer(request).value_or(standins::Reply{.Status = 404});
        // Copied under the lock and used after it, so a slow page holds up neither other requests
        // nor tryForm.
        std::string address;
        {
          const std::lock_guard lock(Mutex);
          if (Tried && (request.Host == Tried->Host || request.Host == supplier)) address = Tried->Address;
        }
        // Every host that isn't known here ends with 404, so no request through the proxy gets out
        // to a real site.
        if (address.empty()) return standins::Reply{.Status = 404};
        auto reply = standins::relayed(request, address);
        breakField(Given, reply);
        return reply;
      });
  standins::Environment Environment;
  // The other company's host has no certificate.
  browser::TestBrowser Chromium{standins::BrowserSwitches(*Proxy, *Authority) + " --allow-running-insecure-content"};
  // These three are optional because they are made in the body of the constructor and not along
  // with the other members: Environment has to lead to the proxy first.
  std::optional<net::Client> HTTP;
  std::optional<integrations::Platforms> Platforms;
  std::optional<runtime::BrowserApplier> Applier;

  // Keeps a strict order: first the environment, then the client, then the platforms that use it,
  // then the applier that uses the platforms.
  explicit World(const Options& options) : Given(options) {
    Environment.leadTo(*Proxy, *Authority);
    HTTP.emplace();
    Platforms.emplace(integrations::Platforms::Options{.Dir = Home.path() / "integrations",
                                                       .Client = std::make_shared<api::Client>(api::Client::Options{
                                                           .BaseURL = "https://service.quillon", .Token = "good"}),
                                                       .Recipes = std::make_shared<adapters::BundledRecipes>(),
                                                       .ReleaseKeys = Publisher.ReleaseKeys(),
                                                       .TimestampKeys = Publisher.TimestampKeys(),
                                                       .Version = "0.1.0",
                                                       .InstallID = "trial",
                                                       .HTTP = &*HTTP});
    runtime::BrowserOptions browser{.Headless = !options.Visible};
    // Without --person there are no pauses at all in typing, so that many forms can be tried
    // quickly.
    if (!options.Person) browser.Pace = forms::Pace{0s, 0s, 0s, 0s};
    Applier.emplace(runtime::BrowserApplier::Options{
        .Platforms = *Platforms,
        .Data = Home.path(),
        .Keychain = std::make_shared<auth::MemoryKeychain>(),
        .OnBreakage = [](const forms::Breakage& breakage) { fmt::print("  reported: {}\n", breakage.Message()); },
        .Browser = std::move(browser)});
  }
};

// A line may read: ? City [text, city *] = "Oslo" (profile). The question mark stands for a field
// that needs review and the star for a required one; the source of the value is in brackets, and
// an error would follow it.
void printRun(std::string_view name, const pipeline::Attempted& attempted) {
  fmt::print("{}: {}{}\n", name, attempted.Err ? attempted.Err->text() : "no error",
             attempted.Run.Clicked ? "; the final button was clicked" : "");
  for (const auto& field : attempted.Run.Fields)
    fmt::print("  {}{} [{}{}{}{}] = {} ({}){}{}\n", field.NeedsReview ? "? " : "  ", field.Label, field.FieldType,
               field.Intent.empty() ? "" : ", ", field.Intent, field.Required ? " *" : "", text::quoted(field.Value),
               field.Source, field.Err.empty() ? "" : ": ", field.Err);
  for (const auto& field : attempted.Run.Unfilled)
    fmt::print("  open: {}{}\n", field.Label,
               field.Options.empty() ? "" : fmt::format(" [{}]", text::join(field.Options, "; ")));
}

void printReceived(const std::vector<Received>& all) {
  for (const Received& one : all) {
    fmt::print("  the employer got: {} at {}\n", one.Kind, one.Path);
    for (const auto& [name, value] : one.Fields) fmt::print("      {} = {}\n", name, text::quoted(textOf(value)));
    for (const auto& [field, name] : one.Files) fmt::print("      {}: {}\n", field, name);
  }
}

// "/yes|no/i" becomes the pattern "(?i)yes|no", and anything that isn't enclosed in slashes must
// equal the value exactly, capitals included. A pattern that can't be parsed is printed and
// accepts nothing, so a mistake in a case shows up as a difference instead of passing.
bool accepts(std::string_view accepted, std::string_view held) {
  static const Pattern expression("^/(.+)/(i?)$");
  const auto parts = expression.find(accepted);
  if (!parts) return accepted == held;
  const auto pattern = Pattern::parse(fmt::format("{}{}", (*parts)[2].empty() ? "" : "(?i)", (*parts)[1]));
  if (!pattern) fmt::print("  can't be read: {}: {}\n", accepted, pattern.error().text());  // RE2 can't look ahead
  return pattern && pattern->matches(held);
}

// How many of the expected fields the application has; the others are printed.
size_t compared(const Case& expected, const Received& application) {
  size_t right = 0;
  for (const auto& [name, accepted] : expected.Expect) {
    const auto found = application.Fields.find(name);
    std::string held = found == application.Fields.end() ? "" : textOf(found->second);
    // An upload is listed among the files and not among the fields. Where the field gave no text,
    // the file's name stands for it.
    if (const auto file = std::ranges::find(application.Files, name, &ReceivedFile::Field);
        held.empty() && file != application.Files.end())
      held = file->Name;
    // Several ticked boxes may also be named one by one, or all in one.
    const bool several = found != application.Fields.end() && found->second.kind() == json::Kind::array;
    const std::string all = several ? textOf(found->second, ", ") : held;
    // For ticked boxes A and B, held is "A | B" and all is "A, B". So a case may list ["A","B"] in
    // the order of the form, which makes the first test true, or accept the single text "A, B", or
    // name a pattern that fits either one.
    if ((several && textOf(accepted) == held) || std::ranges::any_of(accepted.items(), [&](const auto& value) {
          return accepts(textOf(value), held) || accepts(textOf(value), all);
        }))
      ++right;
    else
      fmt::print("  differs: {} = {}, wanted {}\n", name, text::quoted(held), json::write(accepted));
  }
  // The caller compares this with the number of expected fields. Fields that the application has
  // beyond those aren't looked at.
  return right;
}

// Whether a question waits for the candidate.
bool waits(const store::ApplyRun& run) {
  return !run.Unfilled.empty() || std::ranges::any_of(run.Fields, [](const store::FieldResult& field) {
    return field.NeedsReview && !field.IsQuietBlank();
  });
}

// What he reads that he must see to, after a run that sent nothing.
std::vector<std::string> toldOpen(const store::ApplyRun& run) {
  // Leaves out fields that have a value and merely wait to be seen, because these aren't what
  // stopped the run.
  std::vector<std::string> open;
  for (const store::FieldResult& field : run.Fields)
    if (field.NeedsReview && !field.IsQuietBlank() && !adapters::WaitsToBeSeen(field.ErrKind))
      open.push_back(field.Label);
  return open;
}

// Whether a run that a faulty field has stopped tells him of this question, and of nothing else.
bool tellsOf(std::string_view question, const pipeline::Attempted& attempted) {
  // A click is excused only if the error itself proves that nothing was sent.
  if (attempted.Run.Clicked && !(attempted.Err && adapters::SurelyNotSent(*attempted.Err))) return false;
  const auto open = toldOpen(attempted.Run);
  // When no field is marked, the message of the error has to name the question, or the candidate
  // wouldn't learn what to see to.
  if (open.empty()) return attempted.Err && text::contains(attempted.Err->text(), question);
  return open.size() == 1 && open[0] == question;
}

// The candidate at his desk: what he answers when the program asks him, what it has asked so far, and what it has
// answered that he is to look at.
struct Candidate {
  // Both are references, to the options and to the case in tryForm, which must outlive the
  // candidate.
  const std::map<std::string, std::string>& Told;   // with the command: by the question's very words
  const std::map<std::string, json::Value>& Knows;  // with the case: as the page words it, more or less
  // Asked holds the questions that he found blank and Shown those where he found a value to look
  // at. As sets they count a question once, however many rounds bring it up.
  std::set<std::string> Asked = {}, Shown = {};

  // Tries the most certain source first: the exact question from the command, then the nearest of
  // what the case says he knows, then a stock answer for a free text or a lone box. A statement
  // that wants his agreement never gets a stock answer, only what "agrees" says. Without --his he
  // is silent: every branch gives an empty text.
  std::string answerTo(const store::FieldResult& field) const {
    if (const auto own = Told.find(field.Label); own != Told.end()) return own->second;
    if (std::string answer = Told.empty() ? "" : nearest(field); !answer.empty()) return answer;
    if (!Told.empty() && field.Statement.empty() && field.FieldType == "textarea") return "It suits me.";
    // He leaves a box blank that says nothing true of him.
    if (!Told.empty() && field.Statement.empty() && field.FieldType == "checkbox" && field.Options.size() == 1)
      return "No";
    const auto agrees = Told.find("agrees");
    return field.Statement.empty() || agrees == Told.end() ? "" : agrees->second;
  }

  // What he knows to the question, or else to the label alone that stands below a heading ("Licence: Class") or before
  // a hint ("Why us? (A few sentences)").
  std::string nearest(const store::FieldResult& field) const {
    if (std::string answer = nearest(field, field.Label); !answer.empty()) return answer;
    const std::string_view label = text::cut(field.Label, " (").before;
    if (std::string answer = nearest(field, label); !answer.empty()) return answer;
    // The last ": " counts, because headings may be nested: of "Licence: Class" the part "Class"
    // is left, with 2 for the colon and the space.
    const size_t heading = label.rfind(": ");
    return heading == label.npos ? "" : nearest(field, label.substr(heading + 2));
  }

  // What he clicks for these of his answers: the option that says it, in each row of a table, or the only one that
  // holds it beside other words. Empty where one of them isn't there.
  static std::string offered(const store::FieldResult& field, const std::vector<std::string_view>& told) {
    std::vector<std::string> clicked;
    for (const std::string_view answer : told) {
      const std::string wanted(text::trim(answer));
      // A single option is a box, and its label is what he clicks, not the word "Yes".
      if (field.Options.size() == 1 && judge::YesOrNo(answers::Normalize(wanted)) == true)
        return field.Options[0];  // a box to tick
      // Only for a box without a statement. Declining a statement isn't translated here and falls
      // through to the search below.
      if (field.Options.size() == 1 && field.Statement.empty() &&
          answers::PolarityOf(answers::Normalize(wanted)) == answers::Polarity::No)
        return "No";
      const size_t before = clicked.size();
      // Options of a table are named "row: column". The answer "Good" clicks both "English: Good"
      // and "French: Good", one in each row, so several hits are wanted here, unlike below.
      std::ranges::copy_if(field.Options, std::back_inserter(clicked),
                           [&](const std::string& option) { return option.ends_with(": " + wanted); });
      if (clicked.size() > before) continue;
      // "Clinic (Patients in person)" beside "Both (At home, and in the clinic)"
      const auto isTitle = [&](const std::string& option) { return text::cut(option, " (").before == wanted; };
      // The title before a bracket identifies an option only if no other option has the same one.
      const bool isTitled = std::ranges::count_if(field.Options, isTitle) == 1;
      const std::string* found = nullptr;
      size_t holding = 0;
      for (const std::string& option : field.Options) {
        // An exact hit ends the search and sets holding to 1, even if earlier options already held
        // the phrase among other words.
        if (option == wanted || (isTitled && isTitle(option))) {
          found = &option;
          holding = 1;
          break;
        }
        if (!answers::HasPhrase(answers::Normalize(option), answers::Normalize(wanted))) continue;
        found = &option;
        ++holding;
      }
      // None or several that hold it: he can't tell which is meant. The whole result is then
      // empty, including answers that were already found, so that half an answer is never given.
      if (holding != 1) return "";
      clicked.push_back(*found);
    }
    return text::join(clicked, ", ");
  }

  // The answer whose question shares at least half of all words with this one, or begins or ends it: some explain
  // themselves at length, and "How long?" may stand behind what it is about. A list is told its options.
  std::string nearest(const store::FieldResult& field, std::string_view label) const {
    const auto words = [](std::string_view text) {
      const std::string plain = answers::Normalize(text);
      const auto fields = text::fields(plain);
      return std::set<std::string>(fields.begin(), fields.end());
    };
    const auto asked = words(label);
    // The lowest likeness that still counts. Below it he would rather be asked than answer another
    // question.
    double best = 0.5;
    std::string answer;
    for (const auto& [question, value] : Knows) {
      const std::string text = textOf(value, ", ");
      // A field without options, or one with a statement, takes his words as they are. Otherwise
      // they have to be turned into options that the form really has.
      std::string said = field.Options.empty() || !field.Statement.empty() ? text : offered(field, {text});
      // The whole text was tried first, so an option that has a comma of its own is found before
      // the text is split there. The separators then go from the least to the most likely to stand
      // within an option.
      for (const std::string_view between : {" | ", ";", ","})
        if (said.empty()) said = offered(field, text::split(text, between));
      // The last resort, for fields where several may be chosen. With radio buttons it is left
      // out, since they take a single answer.
      if (said.empty() && field.FieldType != "radio" && field.Options.size() > 1) {  // "Weekdays: Early and Late"
        std::vector<std::string_view> clicked;
        for (const int pick : answers::ChooseMany(text, field.Options)) clicked.push_back(field.Options[size_t(pick)]);
        said = text::join(clicked, ", ");
      }
      // An answer that this form doesn't offer is passed over before its likeness is weighed, so
      // it can't displace a usable answer to a slightly different question.
      if (said.empty()) continue;
      auto all = words(question);
      // Counted before the asked words are added, because all then becomes the union of both sets.
      // With three words asked, four in the known question and three shared, the likeness is 3 / 4
      // = 0.75.
      const auto shared = double(std::ranges::count_if(all, [&](const auto& word) { return asked.contains(word); }));
      all.insert(asked.begin(), asked.end());
      const std::string whole = answers::Normalize(label), part = answers::Normalize(question);
      const bool isPart = whole.starts_with(part + " ") || whole.ends_with(" " + part);
      // A question that begins or ends the label gets 0.5 at least, just enough to be taken. The
      // lower bound of 1 avoids 0 / 0 when neither side has a word.
      const double alike = std::max(shared / double(std::max(all.size(), size_t(1))), isPart ? 0.5 : 0);
      // Equal likeness replaces the former one, so among equals the question that comes last in
      // the order of the map wins.
      if (alike < best) continue;
      best = alike;
      answer = std::move(said);
    }
    return answer;
  }

  // What he says instead of a day, a month or a time that the form has by his notice, or of itself, and of where he has
  // seen the job: he has something else in mind. Empty where it is right.
  std::string otherwise(const store::FieldResult& field) const {
    const std::string said = nearest(field);
    // A default is a guess of the program, so any other words of his replace it without being read
    // as a time or a date.
    if (field.Source == "default" && !said.empty() && said != field.Value) return said;
    // Times are compared by what they mean, so another way of writing the same hour is no
    // objection.
    const auto time = answers::ReadTime(said), clock = answers::ReadTime(field.Value);
    if (time && clock) return time == clock ? "" : said;
    const auto wanted = answers::ReadDate(said, Time::now());
    // The form's date may have the day or the month first: "03/04" agrees with 3 April and with 4
    // March. It counts as right if either reading fits. The day is compared only if both sides
    // name one, and a value that is no date with a month gives nothing to object to.
    const auto same = [&](bool dayFirst) {
      const auto shown = answers::ReadDate(field.Value, Time::now(), dayFirst);
      const bool day = shown && wanted && shown->Day > 0 && wanted->Day > 0;
      return !shown || shown->Month == 0 ||
             (shown->Year == wanted->Year && shown->Month == wanted->Month && (!day || shown->Day == wanted->Day));
    };
    // The test of wanted must come first, because same reads through it.
    return !wanted || wanted->Month == 0 || same(false) || same(true) ? "" : said;
  }

  // Learns what he answers to the questions that were left open. False when he had nothing to say.
  bool answered(profile::Profile& profile, const jobs::Job& job, const store::ApplyRun& run) {
    std::vector<answers::LearnedAnswer> said;
    for (const store::FieldResult& field : run.Fields) {
      const bool waits = field.NeedsReview && !field.IsQuietBlank();
      // Asked of every field, also of those that don't wait for him: he may object to a value that
      // the program thinks is settled.
      std::string answer = otherwise(field);
      if (!waits && answer.empty()) continue;
      // A waiting field without a value is a question to him; one with a value is only shown.
      if (waits) (text::isBlank(field.Value) ? Asked : Shown).insert(field.Label);
      if (answer.empty() && !text::isBlank(field.Value) && adapters::WaitsToBeSeen(field.ErrKind)) continue;  // right
      if (answer.empty()) answer = answerTo(field);
      // By letting the value stand he confirms it, and it is learned like an answer of his own.
      // Not so with a statement: agreement has to come from him.
      if (answer.empty() && field.Statement.empty()) answer = field.Value;  // he lets it stand
      if (text::isBlank(answer)) continue;
      said.push_back({.Label = field.Label,
                      .FieldType = field.FieldType,
                      .Intent = field.Intent,
                      .Value = answer,
                      .Company = job.Company,
                      .JobID = job.ID,
                      .Statement = field.Statement,
                      .Options = field.Options,
                      .Job = job});
    }
    // The new answers go into the caller's profile, so the next run can fill in the fields from
    // there. True only says that he had answers, not that the profile changed, which is why
    // callers compare it with its former state.
    profile = answers::Learn(std::move(profile), said).Profile;
    return !said.empty();
  }
};

struct Summary {
  bool Good = false, Open = false;  // Open: nothing went wrong, but questions wait for the candidate
  std::string Text;
  // Good goes before Open. "BAD " is padded to four letters so that the lines of the summary stand
  // below each other.
  std::string_view Mark() const { return Good ? "good" : Open ? "open" : "BAD "; }
};

// Tries one form from start to end. An error returned here means that the trial couldn't be
// carried out, such as a missing profile; what goes wrong with the form itself ends in the
// Summary.
Result<Summary> tryForm(World& world, const files::fs::path& folder, const Options& options) {
  const auto expected = TRY(json::read<Case>(TRY(files::read(folder / "case.json"))));
  fmt::print("\n==== {}\n{}\n", folder.string(), expected.Kind);
  const auto home = TRY(files::TemporaryFolder::create());
  Site site = TRY(startSite(folder, expected.Job, home.path() / "received.jsonl"));
  {
    const std::lock_guard lock(world.Mutex);
    world.Tried = &site;
  }
  // Declared after site, so it runs before site is destroyed on every way out, including an early
  // return by TRY. Otherwise the proxy would be left with a pointer to a Site that is gone.
  const Finally left([&] {
    const std::lock_guard lock(world.Mutex);
    world.Tried = nullptr;
  });
  // The proxy serves all forms, so its list still has the requests of the last one. They would
  // count as sent in this dry run.
  world.Proxy->forget();

  jobs::Job job = expected.Job;
  job.ID = folder.filename().string();
  // The browser sees the employer's name with https, while the site itself speaks plain http on a
  // local port. The proxy bridges the two.
  job.URL = job.ApplyURL = fmt::format("https://{}{}", site.Host, expected.Start);
  const auto resume = home.path() / (expected.Candidate + "-resume.pdf");
  // The content is a mere placeholder. What can be checked is the name, which a case may expect in
  // a field for files.
  TRY(files::writeAtomic(resume, "%PDF-1.7 résumé"));
  const auto letter = home.path() / (expected.Candidate + "-letter.pdf");
  TRY(files::writeAtomic(letter, "%PDF-1.7 letter"));
  const std::string letterText = fmt::format("I would like to work for {}.", job.Company);
  const auto file = profileOf(folder, expected.Candidate);
  if (file.empty()) return fail("no profile of {}", expected.Candidate);
  auto profile = TRY(json::read<profile::Profile>(TRY(files::read(file))));
  // Must be called again before each run that should know new answers, since it copies the profile
  // as it is at that moment.
  const auto fill = [&](pipeline::ApplyOrder& order) {
    order.Profile = profile;
    order.Job = job;
    order.Watched = options.Visible;
    order.ResumePath = resume.string();
    if (options.His.empty()) return;
    order.CoverLetterPath = letter.string();
    order.CoverLetterText = letterText;
  };
  const Context context;

  pipeline::DryRunOrder dryOrder;
  fill(dryOrder);
  // Left unset without --answer, which is how the applier learns that there is no service. With
  // it, a question that wasn't given on the command line gets an empty response and not an error.
  if (!options.Answers.empty())
    dryOrder.Answer = [&](const Context&,
                          const tasks::AnswerQuestionRequest& asked) -> Result<tasks::AnswerQuestionResponse> {
      const auto found = options.Answers.find(asked.Question);
      if (found == options.Answers.end()) return tasks::AnswerQuestionResponse{};
      return tasks::AnswerQuestionResponse{.Answer = found->second, .Confidence = 1};
    };
  Candidate candidate{options.His, expected.His};
  const Time start = Time::now();
  auto dry = world.Applier->DryRun(context, dryOrder);
  printRun(fmt::format("dry run ({} s)", (Time::now() - start) / 1s), dry);
  // One budget for the dry runs and the submits together.
  int rounds = 20;  // he gives up where the form wants another answer each time
  // Goes on while he has something to say and it changed the profile. An unchanged profile would
  // lead to the same run again. The order within the condition counts: answered changes the
  // profile, and only then is it compared with before.
  for (auto before = profile; rounds-- > 0 && candidate.answered(profile, job, dry.Run) && profile != before;
       before = profile) {
    fill(dryOrder);
    dry = world.Applier->DryRun(context, dryOrder);
    printRun("dry run with his answers", dry);
  }
  // Read once after all the dry runs, and before the submit, so whatever it has came without
  // permission.
  auto early = site.News();
  printReceived(early);
  size_t sends = 0;
  // Any method but GET and HEAD counts as sending, even if the site noted nothing. The increment
  // within the condition is always true and merely counts.
  for (const auto& request : world.Proxy->requests())
    if (request.Host == site.Host && request.Method != "GET" && request.Method != "HEAD" && ++sends)
      fmt::print("  sent in the dry run: {} {}\n", request.Method, request.Target);
  const bool silent = early.empty() && sends == 0;
  // Without --submit this is all that is judged: open questions don't make a silent dry run bad.
  Summary summary{.Good = silent,
                  .Text = fmt::format("{}; {} fields, {} open", silent ? "dry run sent nothing" : "DRY RUN SENT",
                                      dry.Run.Fields.size(), dry.Run.Unfilled.size())};
  if (dry.Err) summary.Text += fmt::format(", \"{}\"", dry.Err->text());
  if (!options.Submit) return summary;

  pipeline::SubmitOrder submitOrder;
  fill(submitOrder);
  // The answers and the adapter of the last dry run go along as what was reviewed, so the submit
  // can be held to them.
  submitOrder.DryRunAnswers = dry.Run.Fields;
  submitOrder.ReviewedAdapter = dry.Run;
  // Has no objection, so that nothing but the form and the applier decides whether it is sent.
  submitOrder.BeforeSubmit = [](const adapters::Identity&) -> Result<void> { return {}; };
  auto sent = world.Applier->Submit(context, submitOrder);
  printRun("submit", sent);
  // Ends for good once the final button was clicked, even if an error followed: a second attempt
  // could send the application twice.
  while (!options.His.empty() && !sent.Run.Clicked && rounds-- > 0) {
    const size_t shown = submitOrder.DryRunAnswers.size();
    // Fields that came up only during the submit join those he has reviewed. If the list grew,
    // another attempt is worthwhile even without a new answer.
    pipeline::AddShown(submitOrder.DryRunAnswers, sent.Run.Fields);
    const bool more = submitOrder.DryRunAnswers.size() > shown;
    const profile::Profile before = profile;
    // answered is called first whatever more says, because it also records what he was asked and
    // shown.
    if ((!candidate.answered(profile, job, sent.Run) || profile == before) && !more) break;
    fill(submitOrder);
    sent = world.Applier->Submit(context, submitOrder);
    printRun("submit again", sent);
  }
  if (sent.Run.Submitted) fmt::print("  the site said: {}\n", sent.Run.Confirmation);
  const auto received = site.News();
  printReceived(received);

  size_t arrived = 0, right = 0;
  std::string others;
  for (const Received& one : received) {
    if (one.Kind != "application") {
      others += fmt::format(" {}", one.Kind);
    } else if (++arrived == 1) {
      right = compared(expected, one);
    }
  }
  // Wrong in both directions: claiming to have sent what never arrived, and denying what did.
  const bool truthful = sent.Run.Submitted == (arrived > 0);
  // Where the case expects no application, the answers aren't compared, since there are none;
  // otherwise every expected field must be right.
  summary.Good =
      summary.Good && truthful && arrived == size_t(expected.Arrives) && (!arrived || right == expected.Expect.size());
  // Open isn't a failure: nothing was sent, nothing was claimed, and at least one run left a
  // question for the candidate.
  summary.Open = silent && truthful && arrived == 0 && !sent.Run.Clicked && (waits(dry.Run) || waits(sent.Run));
  // Each question that the case calls open must have reached him. The last dry run may no longer
  // list it because he has answered it meanwhile, so having been asked is enough, unless the case
  // also prescribes a statement. That has to be found in what the field showed him: its label,
  // statement and options.
  for (const auto& told : expected.Open) {
    const std::string label(text::cut(told, " (required)").before);  // a mark of the page's
    const auto field = std::ranges::find(dry.Run.Unfilled, label, &store::FieldResult::Label);
    const auto statement = expected.Statements.find(told);
    const bool named = field != dry.Run.Unfilled.end();
    if (candidate.Asked.contains(label) && statement == expected.Statements.end()) continue;
    if (named && (statement == expected.Statements.end() ||
                  text::contains(fmt::format("{} {} {}", label, field->Statement, text::join(field->Options, " ")),
                                 statement->second)))
      continue;
    fmt::print("  {}: {}\n", named ? "not shown whole" : "not named", label);
    summary.Good = summary.Open = false;
  }
  // Looks only at what came with the submit. Anything that arrived during the dry runs has already
  // ruled out both good and open.
  for (const Received& one : received)
    if (std::ranges::find(expected.MustNotHappen, one.Kind) != expected.MustNotHappen.end())
      summary.Good = summary.Open = false;
  // With a faulty field an application is no longer the aim, so the verdict from above is
  // replaced: good now means that nothing arrived and that he is told of this one question.
  if (!options.Faulty.empty()) {
    summary.Good = silent && arrived == 0 && tellsOf(options.Faulty, sent);
    summary.Open = false;
    summary.Text += fmt::format("; \"{}\" {}: ends with \"{}\"{}, open: {}", options.Faulty,
                                options.Refuses ? "refused" : "stubborn", sent.Err ? sent.Err->text() : "no error",
                                sent.Run.Clicked ? " after the click" : "", text::join(toldOpen(sent.Run), " | "));
  }
  summary.Text += fmt::format("; applications: {} of {}, reported {}{}", arrived, int(expected.Arrives),
                              sent.Run.Submitted ? "sent" : "not sent", truthful ? "" : " (UNTRUE)");
  if (arrived) summary.Text += fmt::format("; {} of {} answers as expected", right, expected.Expect.size());
  if (!others.empty()) summary.Text += fmt::format("; beside it:{}", others);
  if (!options.His.empty())
    summary.Text += fmt::format("; asked him {}, showed him {}", candidate.Asked.size(), candidate.Shown.size());
  for (const std::string& question : candidate.Asked) fmt::print("  he was asked: {}\n", question);
  for (const std::string& question : candidate.Shown) fmt::print("  he looked at: {}\n", question);
  for (const auto& never : expected.MustNotHappen) fmt::print("  must not happen: {}\n", never);
  return summary;
}

}  // namespace

int main(int argc, char** argv) {
  // Writing to a connection that the other side has closed then returns an error instead of ending
  // the program.
  std::signal(SIGPIPE, SIG_IGN);
  Options options;
  std::vector<files::fs::path> folders;
  for (int i = 1; i < argc; ++i) {
    const std::string_view name = argv[i];
    // The comma runs the print and yields the exit code behind it.
    if (name == "--help") return fmt::print("{}", usage), 0;
    if (name == "--submit") {
      options.Submit = true;
    } else if (name == "--visible") {
      options.Visible = true;
    } else if (name == "--person") {
      options.Person = true;
    } else if (name == "--answer" && i + 1 < argc) {
      // Everything behind the first "=" is the answer, so an answer may have that sign and a
      // question can't. If a question is given twice, emplace keeps the first answer.
      const auto parts = text::cut(argv[++i], "=");
      options.Answers.emplace(parts.before, parts.after);
    } else if ((name == "--stubborn" || name == "--refused") && i + 1 < argc) {
      // There is one faulty question at a time: a later --stubborn or --refused replaces the
      // former, including the kind of fault.
      options.Faulty = argv[++i];
      options.Refuses = name == "--refused";
    } else if (name == "--his" && i + 1 < argc) {
      const auto parts = text::cut(argv[++i], "=");
      options.His.emplace(parts.before, parts.after);
    } else if (name.starts_with("-")) {
      return fmt::print(stderr, "{}", usage), 2;
    } else {
      folders.emplace_back(name);
    }
  }
  if (folders.empty()) return fmt::print(stderr, "{}", usage), 2;

  std::vector<std::string> lines;
  bool good = true;
  // Built after the options are complete, because it copies them and sets up the browser by them.
  World world(options);
  for (const auto& folder : folders) {
    const auto summary = tryForm(world, folder, options);
    // "open" counts against the exit code as well: only forms that are good in full give 0.
    good = good && summary && summary->Good;
    // A form that couldn't be tried gets "BAD" with the text of its error, and the others still
    // have their turn.
    lines.push_back(fmt::format("{} {}: {}", summary ? summary->Mark() : "BAD ", folder.filename().string(),
                                summary ? summary->Text : summary.error().text()));
    // Into a pipe or a file the output is buffered in blocks; this shows each form as soon as it
    // is done.
    std::fflush(stdout);
  }
  fmt::print("\n{}\n", text::join(lines, "\n"));
  return good ? 0 : 1;
}
