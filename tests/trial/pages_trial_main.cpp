// Counts how well pieces of employers' pages are understood, by the functions that meet them in an application:
//   build/dev/tests/trial/pages-trial FILE... [--cases]
// Each file holds a JSON array of pieces, see `Piece`, and is called after what they show:
//   ways.json     postings: which control leads to the application, or that none does
//   buttons.json  all buttons of a form's step: which one leads on or sends
//   answers.json  what a site says to the final click: the employer has it, it wants something corrected, it failed, or
//                 the candidate has still to do something
//   hints.json    single fields: their question, and whether it must be answered
// --cases also tells what was taken for what. "wrong" is what does harm, "open" what only stops an application.
#include <atomic>

#include "answers/scopes.h"
#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "apply/run_form.h"
#include "flows/recipe_flow.h"
#include "forms/test_pages.h"

using namespace quillon;
using standins::Reply;

namespace {

// One type serves all four kinds of file. What a kind doesn't use keeps its default, and the
// judges read an empty text as "none", for example an empty Leads as no control that leads on.
struct Piece {
  std::string Lang, Html;
  std::string Leads, Says;  // ways: the words of the control; else why there is none: "closed", …
  std::string Step, On;     // buttons: "first", "middle", "review", "only"; the right one of them
  std::vector<std::string> Buttons;
  std::string Means;               // answers: "arrived", "refused", "trouble", "more"
  std::vector<std::string> About;  // the questions that a refusal names
  std::string Question;            // hints
  bool Required = false;
  static void fields(auto& self, auto&& field) {
    field("lang", self.Lang);
    field("html", self.Html);
    field("leads", self.Leads);
    field("says", self.Says);
    field("step", self.Step);
    field("on", self.On);
    field("buttons", self.Buttons);
    field("means", self.Means);
    field("about", self.About);
    field("question", self.Question);
    field("required", self.Required);
  }
};

enum class Mark { Right, Open, Wrong };
// The default is a right answer without texts, so a judge returns {} for success and fills in both
// texts only when something is to be told.
struct Judged {
  Mark Is = Mark::Right;
  std::string Wanted, Got;
};

// Differences that Normalize removes don't count. Two empty texts are equal, which is how "nothing
// found" can be the right result.
bool same(std::string_view one, std::string_view other) { return answers::Normalize(one) == answers::Normalize(other); }

// One tab, in which piece after piece is looked at.
class Reader {
 public:
  // The number keeps the hosts of readers apart that share one server.
  Reader(forms::World& world, int number) : world_(world), number_(number) {}

  // Each piece gets a new Run with the same applicant, so nothing that one piece leaves in it
  // reaches the next. The kind picks the judge, and any name other than the first three goes to
  // hint().
  Judged Judge(std::string_view kind, const Piece& piece) {
    // Reader 3 gives its twelfth piece the host "p3-12.employer.test". A host of its own also
    // means a session storage of its own and a count of sent forms that no other piece adds to.
    host_ = fmt::format("p{}-{}.employer.test", number_, ++pieces_);
    forms::Run run;
    // The limit covers the whole piece, with all its pages and waits.
    run.Life = Context().withTimeout(2min);
    run.Pace = {0s, 0s, 0s, 0s};
    run.Clock = &clock_;
    run.Applicant.ResumePath = world_.File("resume.pdf");
    run.Applicant.Profile.Basics = {.Name = "Ana Maria Souza",
                                    .Email = "ana@example.com",
                                    .Phone = "+55 11 98765-4321",
                                    .Location = "São Paulo, Brazil"};
    run.Applicant.Profile.Preferences.NoticePeriod = "14";
    run.Applicant.Job.Company = "Acme";
    // answer() opens its tabs itself: a plain one to prepare the form, then the guarded one that
    // sends it.
    const bool sends = kind == "answers";
    if (!sends) {
      run.Tab = world_.Browser->NewTab(run.Life).value();
      run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
    }
    Judged judged = sends               ? answer(run, piece)
                    : kind == "ways"    ? way(run, piece)
                    : kind == "buttons" ? button(run, piece)
                                        : hint(run, piece);
    run.Guard.reset();
    (void)run.Tab.Close(run.Life);
    return judged;
  }

 private:
  // Prescribes the page before going there, since the server must know it when the request
  // arrives. The path starts with "/", as it is put right behind the host.
  void open(const forms::Run& run, std::string_view path, std::string_view html) {
    world_.Server->prescribe(host_ + std::string(path),
                             Reply::html(fmt::format("<!doctype html><title>Acme</title>{}", html)));
    (void)run.Tab.Navigate(run.Life, fmt::format("http://{}{}", host_, path));
    (void)run.Tab.WaitLoad(run.Life);
  }

  // Whatever is pressed on the posting shows a form.
  Judged way(forms::Run& run, const Piece& piece) {
    // The listener sits on the window in the capture phase, so it runs before handlers on the
    // posting's elements, and the click neither follows a link nor submits anything. Only the
    // first control pressed is remembered, with "?" if it has no words, so that a press never
    // looks like none. The form then replaces the posting and gives the search something to find.
    open(run, "/openings/baker", piece.Html + R"(<script>addEventListener('click', event => {
      const of = part => part.innerText || part.value || part.alt || part.querySelector?.('img')?.alt || part.getAttribute?.('aria-label') || '';
      const pressed = event.target.closest('a, button, input, [role=button], [onclick]') || event.target;
      event.preventDefault();
      event.stopImmediatePropagation();
      window.pressed ||= of(pressed) || '?';
      document.body.innerHTML = '<h1>Application</h1><form><label>Name <input></label><label>Email <input type=email></label>' +
        '<label>CV <input type=file></label><button>Submit application</button></form>';
    }, true)</script>)");
    // The search gets the posting's own first heading as the job's title, or "" if there is none.
    run.Applicant.Job.Title =
        run.Tab.Call<std::string>(run.Life, "() => document.querySelector('h1, h2, h3')?.innerText || ''").value_or("");
    const apply::Finding found = apply::FindGeneric(run, 15s);
    const std::string pressed = run.Tab.Call<std::string>(run.Life, "() => window.pressed || ''").value_or("");
    // The page may be recognised as closed by the search itself or, after it failed for another
    // reason, by WhyNoForm. A search that found a form is never taken as closed.
    const bool closed = found.Err && (found.Err->is(adapters::ErrPostingClosed) ||
                                      apply::WhyNoForm(run).is(adapters::ErrPostingClosed));
    // A press outweighs all else, even if the search failed afterwards. An empty result means that
    // nothing was pressed, no form was found and the posting wasn't taken as closed. This is what
    // a piece wants that has no Leads and says something other than "closed".
    const std::string got = !pressed.empty() ? pressed : closed ? "closed" : found.Err ? "" : "a form without a click";
    const std::string wanted = !piece.Leads.empty() ? piece.Leads : piece.Says == "closed" ? "closed" : "";
    if (same(got, wanted)) return {};
    // Pressing the wrong control or giving up a posting as closed does harm. A plain failure, or a
    // form seen without a click, only leaves the application open. With no control wanted, the
    // piece's own reason is shown.
    return {!pressed.empty() || closed ? Mark::Wrong : Mark::Open, wanted.empty() ? piece.Says : wanted,
            got.empty() && found.Err ? found.Err->text() : got};
  }

  // Puts the piece's buttons below fields that suit the step, then compares the words of the
  // button chosen with the right ones. The buttons have type=button, so they don't submit the form
  // by themselves.
  Judged button(forms::Run& run, const Piece& piece) {
    const std::string who = "<label>Full name <input name=name></label><label>Email <input type=email></label>";
    // Each step shows what such a step usually holds: a review has only a list and no fields,
    // while "only", like any unknown name, asks for everything at once, with the CV.
    std::string html =
        piece.Step == "first"    ? who
        : piece.Step == "middle" ? "<label>Why us? <textarea></textarea></label><label>Since when? <input></label>"
        : piece.Step == "review" ? "<dl><dt>Full name<dd>Ana Maria Souza<dt>Email<dd>ana@example.com</dl>"
                                 : who + "<label>CV <input type=file></label>";
    // Escaping "<" keeps the words as text, so they can't open a tag inside the button.
    for (const std::string& words : piece.Buttons)
      html += fmt::format("<button type=button>{}</button> ", text::replaceAll(words, "<", "&lt;"));
    open(run, "/apply", fmt::format("<h1>Application</h1><form>{}</form>", html));
    apply::FormPlan plan = flows::GenericPlan();
    plan.Form.Root = "form";
    forms::Filler filler(run, plan.Form);
    (void)filler.Discover();
    const apply::StepControls controls = apply::WayOn(filler, plan.Wizard, plan.Submit).Find();
    // A button that leads on comes before one that sends. If neither was found, the text is empty
    // and the piece is open; any other button than the right one is wrong.
    const std::string& got = controls.Next.empty() ? controls.SubmitText : controls.NextText;
    if (same(got, piece.On)) return {};
    return {got.empty() ? Mark::Open : Mark::Wrong, piece.On, got};
  }

  // One matching control is enough, whatever else the piece holds, but question and requirement
  // must fit on the same control.
  Judged hint(forms::Run& run, const Piece& piece) {
    open(run, "/apply", fmt::format("<h1>Application</h1><form>{}<p><button>OK</button></p></form>", piece.Html));
    forms::Filler filler(run, {.Root = "form", .ByLooks = true});
    std::vector<std::string> got;
    const auto told = [](std::string_view question, bool required) {
      return fmt::format("{}{}", question, required ? " *" : "");
    };
    for (const answers::Control& control : filler.Discover().value_or(std::vector<answers::Control>())) {
      const store::FieldResult field = filler.Known().Describe(control);
      // A label may carry the words beside its field in brackets. For the question "Phone" with
      // "mobile only" beside it, both "Phone" and "Phone (mobile only)" are right.
      const std::string explained = fmt::format("{} ({})", piece.Question, answers::SaidBeside(control));
      if ((same(field.Label, piece.Question) || same(field.Label, explained)) && field.Required == piece.Required)
        return {};
      got.push_back(told(field.Label, field.Required));
    }
    return {got.empty() ? Mark::Open : Mark::Wrong, told(piece.Question, piece.Required), text::join(got, " | ")};
  }

  // A form whose site answers with this page. One that names questions has asked them before, too.
  struct Asked {
    // What the script below returns. Labels and Values run in parallel: the value at an index
    // answers the label at the same index.
    std::string Html;
    std::vector<std::string> Labels, Values;
    static void fields(auto& self, auto&& field) {
      field("html", self.Html);
      field("labels", self.Labels);
      field("values", self.Values);
    }
  };
  // Draws a bare form from the fields of the site's reply, with an answer for those it can fill:
  // "Yes" for a checkbox, the last option of a select, the first choice of a radio group, and for
  // a text only the value it already shows. Files and empty texts get no answer. DOMParser runs no
  // scripts of the reply. said() works on a copy, so the page keeps its error texts while the
  // label loses them. push returns the new length, so answer() is true and the markup after && is
  // returned.
  static constexpr std::string_view asksTheSame = R"js(html => {
    const page = new DOMParser().parseFromString(html, 'text/html'), labels = [], values = [];
    const said = part => {
      const copy = part?.cloneNode(true) || document.createElement('p');
      for (const one of copy.querySelectorAll('select, textarea, [class*=error], [class*=tip], [role=alert]')) one.remove();
      return copy.textContent.replace(/[*✱]/g, '').trim();
    };
    const answer = (label, value) => labels.push(label) && values.push(value);
    const name = field => `name="${field.name || field.id}"`;
    const draw = field => {
      const label = said(field.labels[0]);
      if (field.type === 'checkbox') return answer(label, 'Yes') && `<label><input type=checkbox ${name(field)}> ${label}</label>`;
      if (field.type === 'file') return `<label>${label} <input type=file ${name(field)}></label>`;
      if (field.matches('select')) {
        answer(label, field.options[field.options.length - 1].text);
        return `<label>${label} <select ${name(field)}>${field.innerHTML.replace(/ selected(="")?/g, '')}</select></label>`;
      }
      if (field.value) answer(label, field.value);
      return `<label>${label} ${field.matches('textarea') ? `<textarea ${name(field)}></textarea>` : `<input ${name(field)}>`}</label>`;
    };
    const fields = [...page.querySelectorAll('input:not([type=hidden], [type=submit], [type=button], [type=radio]), select, textarea')].map(draw);
    const groups = [...page.querySelectorAll('fieldset')].filter(group => group.querySelector('[type=radio]')).map(group => {
      const question = said(group.querySelector('legend')), choices = [...group.querySelectorAll('[type=radio]')];
      answer(question, said(choices[0].labels[0]));
      return `<fieldset><legend>${question}</legend>${choices.map(one => `<label><input type=radio ${name(one)}> ${said(one.labels[0])}</label>`).join(' ')}</fieldset>`;
    });
    return {html: [...fields, ...groups].map(one => `<p>${one}</p>`).join(''), labels, values};
  })js";
  // A site gives a form back with what he has written.
  static constexpr std::string_view showsHisAnswers = R"(<script>
    for (const [name, value] of JSON.parse(sessionStorage.said || '[]'))
      for (const field of document.querySelectorAll('input:not([type=checkbox], [type=radio]), textarea'))
        if (value && field.value && (field.name || field.id) === name) field.value = value;
  </script>)";
  // Works in two passes. The first, in a plain tab, settles which form comes before the site's
  // reply and lists its fields as if the candidate had reviewed them. The second opens the same
  // form in a guarded tab with a permit made from that list, lets the real functions fill and send
  // it, and compares how they understood the reply with what the piece means.
  Judged answer(forms::Run& run, const Piece& piece) {
    // On submit the page keeps its text values in sessionStorage, from which showsHisAnswers puts
    // them back into the reply. Files are left out, as they aren't strings. The doubled braces are
    // single ones after formatting.
    const auto page = [](std::string_view form) {
      return fmt::format(
          "<h1>Application</h1><form method=post action=/send enctype=multipart/form-data>{}<button>Submit "
          "application</button></form>"
          "<script>document.forms[0].onsubmit = () => {{ sessionStorage.said = JSON.stringify([...new "
          "FormData(document.forms[0])].filter(one => typeof one[1] == 'string')) }}</script>",
          form);
    };
    std::string html =
        "<p><label>Full name <input name=name></label></p><p><label>Email <input name=email></label></p><p><label>CV "
        "<input type=file name=cv></label></p>";
    run.Tab = world_.Browser->NewTab(run.Life).value();
    // An empty page is enough here: the script below only needs some document to run in.
    open(run, "/apply", "");
    std::string reply = text::replaceAll(piece.Html, "*", "");  // nothing is required that has no answer here
    static const Pattern unasked(R"((?i)<input[^>]*type=["']?(hidden|submit|button))");
    const std::string asking = unasked.replaceAll(piece.Html, "");
    // True for a refusal and for a reply with at least two inputs left once hidden ones and
    // buttons are taken out. A page with a hidden token and one search box has only one left, so
    // it keeps the plain form from above.
    if (piece.Means == "refused" || text::contains(text::cut(asking, "<input").after, "<input")) {
      // Each form takes a résumé.
      if (const size_t form = reply.find("<form"); !text::contains(reply, "type=\"file\"") && form != reply.npos)
        reply.insert(reply.find('>', form) + 1, "<p><label>CV <input type=\"file\" name=cv></label></p>");
      // If the script fails, the plain form stays and the profile gets no extra answers.
      if (auto asked = run.Tab.Call<Asked>(run.Life, asksTheSame, reply)) {
        html = asked->Html;
        for (size_t i = 0; i < asked->Labels.size(); ++i)
          run.Applicant.Profile.Answers.push_back(
              {.Key = asked->Values[i] == "Yes" ? answers::OwnKey(asked->Labels[i]) + ":acme" : fmt::format("q_{}", i),
               .Question = asked->Labels[i],
               .Text = asked->Values[i]});
      }
    }
    open(run, "/apply", page(html));
    std::vector<store::FieldResult> reviewed;
    forms::Filler before(run, {.ByLooks = true});
    for (const answers::Control& control : before.Discover().value_or(std::vector<answers::Control>())) {
      reviewed.push_back(before.Known().Describe(control));
      store::FieldResult& field = reviewed.back();
      // A text field without a known intent gets an invented value marked as written by the model,
      // so the reviewed list isn't blank there.
      if (control.Kind.starts_with("text") && field.Intent.empty()) field.Value = "Something", field.Source = "llm";
    }
    (void)run.Tab.Close(run.Life);

    // The guard and the run both point to this permit. It has to live until the guard is reset
    // below.
    const forms::Permit permit = forms::PermitOffice::Issue({.Reviewed = std::move(reviewed)});
    run.Guard = world_.Watch->Open(run.Life, {.Right = &permit}).value();
    run.Tab = run.Guard->Tab();
    run.Permit = &permit;
    run.Watched = false;
    run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
    // Prescribed before the form is opened, because the click may follow at once. The same pattern
    // is used to count what was sent.
    world_.Server->prescribe(host_ + "/send*",
                             Reply::html(fmt::format("<!doctype html><title>Acme</title>{}{}", reply, showsHisAnswers)),
                             9);
    open(run, "/apply", page(html));
    forms::Outcome outcome = apply::RunForm(run, flows::GenericPlan());
    apply::SettleClick(run, outcome);
    run.Guard.reset();
    // Counted after SettleClick and after the guard is gone, so that a second sending during
    // either is seen.
    const int sends = world_.Server->count(host_ + "/send*");
    const bool twice = sends > 1 && piece.Means != "refused";  // it may be sent again with other answers

    std::vector<std::string> named;
    for (const store::FieldResult& field : outcome.Fields)
      if (field.NeedsReview && !field.IsQuietBlank()) named.push_back(field.Label);
    const auto ends = [&](const Error& error) { return outcome.Err && outcome.Err->is(error); };
    // The order decides. Sending twice outweighs any other result, and "no click" goes by the
    // server's count, not by what the program believes. With one sending, no success and no step
    // left to the candidate, named fields make it "refused"; without them it is "trouble".
    const std::string got = twice                                                              ? "sent twice"
                            : outcome.Submitted                                                ? "arrived"
                            : ends(adapters::ErrLeftToFinish) || ends(adapters::ErrCodeWanted) ? "more"
                            : !sends                                                           ? "no click"
                            : named.empty()                                                    ? "trouble"
                                                                                               : "refused";
    const auto isNamed = [&](const std::string& about) {
      return std::ranges::any_of(named, [&](const std::string& label) { return same(label, about); });
    };
    // A refusal must name exactly the questions in About: if it names "Phone" and the program
    // marks "Phone" and "CV", the counts 1 and 2 differ. It must also no longer count as clicked.
    // For trouble, "refused" will do as well.
    const bool right = piece.Means == "refused"
                           ? got == "refused" && !outcome.Clicked && named.size() == piece.About.size() &&
                                 std::ranges::all_of(piece.About, isNamed)
                       : piece.Means == "trouble" ? got == "trouble" || got == "refused"
                                                  : got == piece.Means;
    if (right) return {};
    const bool isThere = piece.Means == "arrived" || piece.Means == "more";
    // Harm is a second sending, a success that isn't one, or an application the employer has but
    // the program holds as not clicked. A site that wants a code is excepted from the last. An
    // "arrived" taken for "trouble" but known as clicked is only open.
    const bool wrong = twice || outcome.Submitted || (isThere && !outcome.Clicked && !ends(adapters::ErrCodeWanted));
    return {wrong ? Mark::Wrong : Mark::Open, fmt::format("{} {}", piece.Means, text::join(piece.About, " | ")),
            fmt::format("{} {} ({})", got, text::join(named, " | "),
                        outcome.Err ? outcome.Err->text() : outcome.Confirmation)};
  }

  forms::World& world_;
  const int number_;
  int pieces_ = 0;
  std::string host_;  // each piece has its own
  forms::HastyClock clock_;
};

// Shares the pieces among 16 readers, each with a thread of its own. next++ hands out every index
// once, and the results have their full size beforehand, so threads write to different elements
// without a lock and the order stays that of the file.
std::vector<Judged> judgeAll(forms::World& world, std::string_view kind, const std::vector<Piece>& pieces) {
  std::vector<Judged> judged(pieces.size());
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> readers;
  for (int i = 0; i < 16; ++i)
    readers.emplace_back([&, i] {
      Reader reader(world, i);
      for (size_t at = next++; at < pieces.size(); at = next++) judged[at] = reader.Judge(kind, pieces[at]);
    });
  // Joins all threads. The results may be returned only after that, as the readers write to them
  // by reference.
  readers.clear();
  return judged;
}

struct Counts {
  int Right = 0, Open = 0, Wrong = 0;
  void add(Mark mark) { ++(mark == Mark::Right ? Right : mark == Mark::Open ? Open : Wrong); }
};

}  // namespace

// Takes every argument but --cases as a file and judges one file after another with the same
// browser. Wrong pieces don't change the exit code: 1 means that no browser started or a file
// couldn't be read.
int main(int argc, char** argv) {
  std::vector<files::fs::path> all;
  bool cases = false;
  for (int i = 1; i < argc; ++i)
    if (std::string_view(argv[i]) == "--cases")
      cases = true;
    else
      all.emplace_back(argv[i]);
  forms::World world;
  if (!world.Browser) return fmt::print(stderr, "no browser started\n"), 1;
  // Needed before the first file, since answer() opens its guarded tab through it.
  world.Watch = std::make_unique<guard::Watch>(*world.Browser);
  for (const auto& file : all) {
    // A file that can't be opened is read as an empty text, which isn't JSON, so both cases end
    // with the message below. Files before it are already printed by then.
    const auto pieces = json::read<std::vector<Piece>>(files::read(file).value_or(""));
    if (!pieces) return fmt::print(stderr, "{}: {}\n", file.string(), pieces.error().text()), 1;
    // The file's name without its ending is the kind: "data/ways.json" is judged as "ways".
    const auto judged = judgeAll(world, file.stem().string(), *pieces);
    Counts whole;
    std::map<std::string, Counts> of;
    for (size_t i = 0; i < judged.size(); ++i) {
      const auto& [mark, wanted, got] = judged[i];
      whole.add(mark);
      of[(*pieces)[i].Lang].add(mark);
      // The number shown is the piece's place in the array, counted from 0.
      if (cases && mark != Mark::Right)
        fmt::print("{} {} {}: {} -> {}\n    {}\n", mark == Mark::Wrong ? "WRONG" : "open", (*pieces)[i].Lang, i, wanted,
                   got, text::firstCharacters(text::squash((*pieces)[i].Html), 600));
    }
    fmt::print("{}: right {}, open {}, wrong {} ", file.stem().string(), whole.Right, whole.Open, whole.Wrong);
    // Languages follow in alphabetical order, each as right/open/wrong: "pt 10/2/1" is ten right,
    // two open and one wrong.
    for (const auto& [language, counts] : of)
      fmt::print(" {} {}/{}/{}", language, counts.Right, counts.Open, counts.Wrong);
    fmt::print("\n");
  }
}
