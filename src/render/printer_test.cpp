// Printing with the real browser.
#include "render/printer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <thread>

#include "base/manual_clock.h"
#include "base/process.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "render/extract.h"
#include "render/test_resumes.h"

namespace quillon::render {
namespace {

using testing::HasSubstr;

// One test browser serves the whole suite: it is set up before the first test and removed after
// the last. Each test has a context of its own, which gives everything it prints 120 seconds
// together.
struct Printing : testing::Test {
  static void SetUpTestSuite() { chromium = std::make_unique<browser::TestBrowser>(); }
  static void TearDownTestSuite() { chromium.reset(); }
  static std::unique_ptr<browser::TestBrowser> chromium;
  const Context context = Context().withTimeout(120s);
};
std::unique_ptr<browser::TestBrowser> Printing::chromium;

// What a tool of the PDF library says about a document.
std::string told(const std::string& pdf, std::vector<std::string> arguments) {
  // The folder must live until the program has read the file. An error becomes the answer, so that
  // a failed expectation shows why.
  const auto folder = *files::TemporaryFolder::create();
  const auto path = folder.path() / "a.pdf";
  EXPECT_TRUE(files::writeAtomic(path, pdf));
  arguments.push_back(path.string());
  const auto output = run(Context(), {.Program = "pdfinfo", .Arguments = std::move(arguments)});
  return output ? output->Out : output.error().text();
}

TEST_F(Printing, MakesDocumentsThatPeopleAndProgramsCanRead) {
  std::atomic<int> starts = 0;
  PDFRenderer renderer(context, [&](const Context& life) {
    ++starts;
    return Renderer::New(life);
  });
  Result<PDFRenderer::Documents> portuguese;
  std::thread other([&] { portuguese = renderer.Resume(context, fullPortugueseResume()); });
  resume::Resume twoPages = fullResume();
  twoPages.Experience.insert(twoPages.Experience.end(), 5, twoPages.Experience[1]);
  const auto english = renderer.Resume(context, twoPages);
  other.join();
  ASSERT_TRUE(english) << english.error().text();
  ASSERT_TRUE(portuguese) << portuguese.error().text();
  EXPECT_EQ(starts, 1) << "both share a browser";

  // The creator is the name that --user-agent sets at the start. Letter is 612 x 792 points: 8.5 x
  // 11 inches at 72 points to the inch.
  const std::string about = told(english->PDF, {});
  EXPECT_THAT(about, HasSubstr("Nora Vale – Resume"));
  EXPECT_THAT(about, testing::ContainsRegex("Creator: +quillon\n"));
  EXPECT_THAT(about, testing::ContainsRegex("Tagged: +yes"));
  EXPECT_THAT(about, testing::ContainsRegex("Pages: +2"));
  EXPECT_THAT(about, HasSubstr("612 x 792 pts (letter)"));
  EXPECT_THAT(told(portuguese->PDF, {}), HasSubstr("(A4)"));
  EXPECT_THAT(told(english->PDF, {"-url"}), HasSubstr("https://github.com/noravale"));
  EXPECT_THAT(told(english->PDF, {"-struct"}), HasSubstr("H1"));

  const auto text = Extract(context, "cv.pdf", portuguese->PDF);
  ASSERT_TRUE(text) << text.error().text();
  EXPECT_THAT(
      *text,
      HasSubstr("# João Antônio de Assunção\n## Gerente de Produto | Crédito e Inclusão Financeira\nCuritiba, PR | "));
  EXPECT_THAT(*text, HasSubstr("Gerente de Produto · Banco da Serra · São Paulo, SP\tMai 2017 – Jan 2020\n"));
  const auto pages = Extract(context, "cv.pdf", english->PDF);
  EXPECT_THAT(*pages, HasSubstr("\n\n")) << "a blank line between pages";

  // Its items come back whole, however close they stand.
  const resume::Resume whole = fullResume();
  const auto onePage = Extract(context, "cv.pdf", renderer.Resume(context, whole)->PDF);
  for (const std::string& item : whole.Experience[0].Bullets) EXPECT_THAT(*onePage, HasSubstr("• " + item + "\n"));

  // Place and address are long enough to break the line of contacts, which may happen between its
  // parts but not within one.
  resume::Contact wide = fullResume().Contact;
  wide.Location = "San Francisco Bay Area, California, United States";
  wide.Email = "nora.vale.applications@payments-and-distributed-systems.example.com";
  const auto letter = renderer.CoverLetter(context, "Nora Vale", wide, "Dear team,\n\nhere I am.", {});
  ASSERT_TRUE(letter) << letter.error().text();
  const std::string said = *Extract(context, "letter.pdf", *letter);
  EXPECT_THAT(said, HasSubstr("Dear team,\nhere I am."));
  for (const auto& one : {wide.Email, wide.Phone})
    EXPECT_THAT(said, HasSubstr(one)) << "two lines never share an address or a number";

  renderer.Close();
  renderer.Close();
  EXPECT_EQ(renderer.Resume(context, fullResume()).error().text(), "the PDF renderer was closed");
}

// Programs that read résumés go line by line.
TEST_F(Printing, KeepsDatesOutOfALongName) {
  resume::Resume resume = fullResume();
  resume.Experience.resize(1);
  resume.Experience[0].Company = "Harbor Pay Financial Technologies International Holdings Incorporated of Texas";
  const auto renderer = *Renderer::New(context);
  const auto pdf = renderer->PDF(context, *HTML(resume, {}), Letter);
  ASSERT_TRUE(pdf) << pdf.error().text();
  // -layout follows the places on the page, -raw the order in which it was drawn. In both the
  // dates must come after the whole name and the town, wherever the name breaks.
  for (const char* order : {"-layout", "-raw"}) {
    const auto text = run(context, {.Program = "pdftotext", .Arguments = {order, "-", "-"}}, *pdf);
    ASSERT_TRUE(text);
    std::string words = text::join(text::fields(text->Out), " ");
    EXPECT_THAT(words, HasSubstr("International Holdings Incorporated of Texas · Austin, TX Jul 2021 – Present"));
  }
}

// A last page of a few lines is drawn in by less space between entries; one that is worth its paper stays.
TEST_F(Printing, SavesALastPageOfAFewLines) {
  const auto renderer = *Renderer::New(context);
  // Its start hands out the browser that is already there, so the test can print the same résumé
  // with and without the saving.
  PDFRenderer documents(context, [&](const Context&) { return renderer; });
  const auto pages = [](const std::string& pdf) {
    const std::string about = told(pdf, {});
    return std::string(text::trim(text::cut(text::cut(about, "Pages:").after, "\n").before));
  };
  resume::Resume resume = sparseResume("en");
  const auto usual = [&] { return pages(*renderer->PDF(context, *HTML(resume, {}), A4)); };
  while (usual() == "1") resume.Experience.insert(resume.Experience.end(), 2, resume.Experience[0]);
  // Two entries at a time were added until the text went over, so the second page holds little and
  // less space can bring it back to one.
  EXPECT_EQ(usual(), "2");
  EXPECT_EQ(pages(documents.Resume(context, resume)->PDF), "1");
  // Twenty more fill the second page so far that no spacing saves it: the document must then hold
  // the same tags and text as the roomy print.
  resume.Experience.insert(resume.Experience.end(), 20, resume.Experience[0]);
  const std::string spacious = *renderer->PDF(context, *HTML(resume, {}), A4);
  EXPECT_EQ(pages(spacious), "2");
  EXPECT_EQ(told(documents.Resume(context, resume)->PDF, {"-struct-text"}), told(spacious, {"-struct-text"}));
}

TEST_F(Printing, KeepsTheLinesOfASummary) {
  resume::Resume resume = sparseResume("en");
  // Line ends of Windows and a blank line: both come out as single breaks, and the signs of the
  // list stay in front of their items.
  resume.Summary = "Baker by trade.\r\n\r\nWhat I do:\n• Bread\n• Cakes";
  const auto renderer = *Renderer::New(context);
  const auto pdf = renderer->PDF(context, *HTML(resume, {}), A4);
  ASSERT_TRUE(pdf) << pdf.error().text();
  EXPECT_THAT(*Extract(context, "cv.pdf", *pdf), HasSubstr("Baker by trade.\nWhat I do:\n• Bread\n• Cakes\n"));
}

TEST_F(Printing, ReadsColumnsOneAfterTheOther) {
  const auto renderer = *Renderer::New(context);
  // Both columns begin at the same height. Read line by line, "Skills of the left" would be
  // followed by "Experience on the right".
  const auto pdf = renderer->PDF(
      context,
      "<div style='display:grid;grid-template-columns:2in 1fr'><aside><p>Skills of the left<p>Go<p>Rust</aside>"
      "<main><p>Experience on the right<p>Acme<p>Beta</main></div>",
      "A5");
  ASSERT_TRUE(pdf) << pdf.error().text();
  EXPECT_EQ(*Extract(context, "cv.pdf", *pdf), "Skills of the left\nGo\nRust\nExperience on the right\nAcme\nBeta");
  EXPECT_THAT(told(*pdf, {}), HasSubstr("(A4)")) << "the paper of a page that names none";
}

// How to reach him may stand in the margin, written upwards or downwards; and somebody turns whole pages.
TEST_F(Printing, ReadsWhatIsWrittenSideways) {
  const auto renderer = *Renderer::New(context);
  // The two modes turn lines by opposite quarters: Latin letters run downwards in the first and
  // upwards in the second.
  for (const char* mode : {"vertical-rl", "sideways-lr"}) {
    const std::string sideways = fmt::format("<div style='float:right;height:5in;writing-mode:{}'>", mode);
    const auto beside = renderer->PDF(
        context,
        sideways + "ana.lima@example.com<br>07700 900256, Leeds</div><p>Ana Lima<p>Head Gardener at Kew Estate", A4);
    ASSERT_TRUE(beside) << beside.error().text();
    // What runs sideways beside upright text is read last, after a blank line as between pages.
    EXPECT_EQ(*Extract(context, "cv.pdf", *beside),
              "Ana Lima\nHead Gardener at Kew Estate\n\nana.lima@example.com\n07700 900256, Leeds")
        << mode;
    // Here all words are turned the same way, so they are the page's main text and nothing is left
    // to come after it.
    const auto whole = renderer->PDF(context, sideways + "<p>Ana Lima<p>Head Gardener at Kew Estate</div>", A4);
    ASSERT_TRUE(whole) << whole.error().text();
    EXPECT_EQ(*Extract(context, "cv.pdf", *whole), "Ana Lima\nHead Gardener at Kew Estate") << mode;
  }
}

TEST_F(Printing, TellsHeadingsByTheirLooks) {
  const auto renderer = *Renderer::New(context);
  // Three looks give three ranks: the sizes of h1 and h2, and a paragraph all in bold. The letters
  // of the h2 stand 4 pixels apart and must still come out as two words.
  const auto pdf =
      renderer->PDF(context,
                    "<h1>Iara Bessa</h1><p>Fisioterapeuta<h2 style='letter-spacing:4px'>ONDE TRABALHEI</h2>"
                    "<p><b>Hospital Igarapé</b><p>Atende vinte pacientes por dia depois de AVC.",
                    A4);
  ASSERT_TRUE(pdf) << pdf.error().text();
  EXPECT_EQ(*Extract(context, "cv.pdf", *pdf),
            "# Iara Bessa\nFisioterapeuta\n## ONDE TRABALHEI\n### Hospital Igarapé\n"
            "Atende vinte pacientes por dia depois de AVC.");
}

// What a person reads on one line belongs together, in whatever order the page draws it; a name in bold ends where
// another one begins.
TEST_F(Printing, KeepsYearsAndEmployersBesideTheirPositions) {
  const auto renderer = *Renderer::New(context);
  // The years float to the right end of the line in a smaller size, and a tab must part them from
  // the position. In the last entry it is the change from bold to plain that calls for the tab.
  const auto pdf = renderer->PDF(
      context,
      "<style>i{float:right;font-size:9pt}</style><div style='display:flex'><aside "
      "style='width:30%'><p>Languages<p>Welsh"
      "</aside><main style='width:70%'><p>Priya Nair<p>Social Worker<p><b>Senior Social Worker<i>2020 – 2024</i></b>"
      "<p>Sheffield Council<p><b>Social Worker<i>2016 – 2020</i></b><p><b>Care Assistant</b> Rotherham "
      "Homes</main></div>",
      A4);
  ASSERT_TRUE(pdf) << pdf.error().text();
  const std::string read = *Extract(context, "cv.pdf", *pdf);
  for (const char* line :
       {"Senior Social Worker\t2020 – 2024\n", "\nSocial Worker\t2016 – 2020\n", "\nCare Assistant\tRotherham Homes"})
    EXPECT_THAT(read, HasSubstr(line));
}

// A browser that is killed, or stops answering, in the middle of a document.
TEST_F(Printing, GoesOnWithANewBrowser) {
  std::shared_ptr<Renderer> current;
  std::atomic<int> starts = 0;
  PDFRenderer renderer(context, [&](const Context& life) {
    ++starts;
    auto started = Renderer::New(life);
    if (started) current = *started;
    return started;
  });
  // So long that printing takes a while, which gives the signal time to arrive in the middle.
  resume::Resume heavy = fullResume();
  heavy.Summary.assign(400'000, 'x');
  ASSERT_TRUE(renderer.Resume(context, fullResume()));
  // SIGKILL ends the browser at once. SIGSTOP leaves it alive but silent: the print runs into its
  // deadline, the question for the version stays unanswered, and PDF ends the process itself.
  for (const int signal : {SIGKILL, SIGSTOP}) {
    Result<PDFRenderer::Documents> broken;
    // One that was killed before it was asked is replaced at once, and then the document is there.
    for (int tries = 0; tries < 10 && broken; ++tries) {
      // Takes a copy of the pointer, as a new start on another thread may replace current
      // meanwhile. The signal comes after 5 ms, then 25, up to 185 at the tenth try.
      std::thread later([&, printing = current] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20 * tries + 5));  // whatever the machine takes to print
        if (printing->Alive()) ::kill(printing->ProcessID(), signal);
      });
      // A stopped browser would otherwise hold the call for the whole print limit of 30 seconds.
      broken = renderer.Resume(signal == SIGSTOP ? context.withTimeout(1s) : context, heavy);
      later.join();
    }
    ASSERT_FALSE(broken);
    // The error names a step of printing, which shows that the browser was struck at work and not
    // at its start.
    EXPECT_THAT(broken.error().text(),
                testing::ContainsRegex("^(open tab|load html|wait for fonts|print pdf|read pdf): "));
    const int before = starts;
    const auto next = renderer.Resume(context, fullResume());
    ASSERT_TRUE(next) << next.error().text();
    EXPECT_EQ(starts, before + 1);
  }
  // One that died while nobody printed costs no document at all.
  ::kill(current->ProcessID(), SIGKILL);
  // Waits until the death is noticed; a call before that could still be given the dead browser.
  ASSERT_TRUE(becomes([&] { return !current->Alive(); }));
  EXPECT_TRUE(renderer.Resume(context, fullResume()));
}

// Needs no browser: the start blocks until go is set and then fails, so the test decides how long
// callers share it.
TEST(PDFRenderer, SharesAStartAndForgetsAFailedOne) {
  std::mutex mutex;
  std::condition_variable changed;
  bool go = false;
  std::atomic<int> starts = 0;
  PDFRenderer renderer(Context(), [&](const Context&) -> Result<std::shared_ptr<Renderer>> {
    ++starts;
    std::unique_lock lock(mutex);
    changed.wait(lock, [&] { return go; });
    return fail("no browser here");
  });
  const auto call = [&](const Context& context) { return renderer.Resume(context, fullResume()).error(); };
  // The start is a task under the renderer's own context and goes on, so the two callers below
  // join it instead of beginning another.
  EXPECT_TRUE(call(Context().withTimeout(30ms)).is(ErrDeadline)) << "whoever gives up leaves the start to the others";
  std::vector<std::string> answers(2);
  std::vector<std::thread> callers;
  for (auto& answer : answers) {
    // The thread tells its id, with which the test waits until it sleeps. It may live for one
    // round only, because the thread writes it once, before this round goes on.
    std::atomic<pid_t> caller = 0;
    callers.emplace_back([&] {
      caller = ::gettid();
      answer = call(Context()).text();
    });
    while (!caller) std::this_thread::yield();
    ASSERT_TRUE(comesToRest(caller)) << "it waits for the start";
  }
  {
    // Set under the lock, or the start could look at go, miss the notice and sleep on.
    std::lock_guard lock(mutex);
    go = true;
  }
  changed.notify_all();
  for (auto& caller : callers) caller.join();
  EXPECT_EQ(answers, (std::vector<std::string>{"no browser here", "no browser here"}));
  EXPECT_EQ(starts, 1);
  // A failure isn't kept for later calls: this one starts anew, and as go is still set, it fails
  // without waiting.
  EXPECT_EQ(call(Context()).text(), "no browser here");
  EXPECT_EQ(starts, 2);
}

}  // namespace
}  // namespace quillon::render
