/*
 * Turns HTML into PDF with a headless browser, and résumés and letters into documents on top of
 * that. Renderer drives one browser: a print takes a tab, loads the page, waits for its fonts,
 * prints into a stream and reads that piece by piece. PDFRenderer keeps at most one Renderer. The
 * call that finds none begins a start as a task, and others that come meanwhile wait for the same
 * one. Its mutex guards that state but is let go before a browser is used or closed. A dead
 * browser is forgotten, so that the next call starts another; after Close none is started.
 */
#include "render/printer.h"

#include "base/text.h"
#include "browser/launch.h"

namespace quillon::render {
namespace {

using browser::Member;
using browser::Object;

constexpr Duration PrintLimit = 30s, AnswerLimit = 2s, StartLimit = 120s;
constexpr size_t MostIdle = 1;

// What the printer has no use for, and what would only cost time at the start.
const std::vector<std::string> Switches{
    "--disable-extensions", "--disable-component-update", "--disable-background-networking", "--disable-sync",
    "--disable-default-apps", "--disable-gpu",
    // It stands in the documents as the program that made them. No site ever sees it: nothing is fetched here.
    "--user-agent=quillon"};
// Pages behind the address bar and one kept in reserve, each in a process of its own.
const std::vector<std::string> Without{"WebUIOmniboxPopup", "WebUIOmniboxAimPopup", "WebUIOmniboxFullPopup",
                                       "SpareRendererForSitePerProcess"};

struct StreamPiece {
  std::string data;
  bool base64Encoded = false, eof = false;
  static void fields(auto& self, auto&& field) {
    field("data", self.data);
    field("base64Encoded", self.base64Encoded);
    field("eof", self.eof);
  }
};

// Counts page objects by their bytes, which works as long as the browser writes them uncompressed
// and with this spacing. One "/Type /Pages" and two "/Type /Page" give 2.
size_t pagesOf(std::string_view pdf) {
  constexpr std::string_view page = "/Type /Page";
  size_t count = 0;
  for (size_t at = 0; (at = pdf.find(page, at)) != pdf.npos;) {
    at += page.size();
    count += !pdf.substr(at).starts_with('s');  // "Pages" are the list of them
  }
  return count;
}

template <class T>
Result<T> step(std::string_view name, Result<T> result) {
  if (!result) return fail("{}: {}", name, result.error());
  return result;
}

}  // namespace

Result<std::shared_ptr<Renderer>> Renderer::New(const Context& context) {
  auto browser =
      TRY(browser::Launch(context, browser::Setup({.Headless = true, .Switches = Switches, .Without = Without})));
  return std::shared_ptr<Renderer>(new Renderer(context, std::move(browser)));
}

Renderer::~Renderer() { Close(); }
void Renderer::Close() { browser_->Close(); }

Result<std::string> Renderer::PDF(const Context& context, std::string_view html, std::string_view paper) {
  const Context limit = context.withTimeout(PrintLimit);
  const auto follow = life_.onCancel([limit] { limit.cancel(); });
  auto bytes = print(limit, html, paper);
  // A deadline may mean a slow page or a dead browser. The question goes out under a new context,
  // since the old one has run out; a browser that answers within 2 seconds is kept.
  if (!bytes && bytes.error().is(ErrDeadline) &&
      !browser_->Root().Send(Context().withTimeout(AnswerLimit), "Browser.getVersion"))
    browser_->Kill();
  return bytes;
}

// A tab that printed well serves the next page too: opening one takes longer than printing.
Result<browser::Session> Renderer::tab(const Context& context) {
  {
    // The lock covers the list alone, so opening a tab holds up nobody. Tabs that were closed
    // while idle are dropped on the way.
    std::lock_guard lock(mutex_);
    while (!idle_.empty()) {
      const browser::Session tab = std::move(idle_.back());
      idle_.pop_back();
      if (tab.Open()) return tab;
    }
  }
  const browser::Session root = browser_->Root();
  const auto id =
      Member<std::string>(TRY(root.Send(context, "Target.createTarget", Object("url", "about:blank"))), "targetId");
  const auto attached = root.Send(context, "Target.attachToTarget", Object("targetId", id, "flatten", true));
  if (attached) return root.At(Member<std::string>(*attached, "sessionId"));
  root.Post("Target.closeTarget", Object("targetId", id));
  return fail(attached.error());
}

Result<std::string> Renderer::print(const Context& context, std::string_view html, std::string_view paper) {
  const browser::Session tab = TRY(step("open tab", this->tab(context)));
  // Closes the tab on every early return: one in which a step failed isn't used again. The end of
  // this method calls it off if the tab is kept.
  Finally closed([&] { tab.Root().Post("Target.closeTarget", Object("targetId", tab.TargetID())); });

  // The main frame has the tab's own id.
  TRY(step("load html", tab.Send(context, "Page.setDocumentContent", Object("frameId", tab.TargetID(), "html", html))));
  // Without this the page could be printed before its fonts are there. awaitPromise holds the
  // answer back until they are, and then() leaves a plain value to send back.
  TRY(step("wait for fonts",
           tab.Send(context, "Runtime.evaluate",
                    Object("expression", "document.fonts.ready.then(() => true)", "awaitPromise", true))));

  const bool letter = paper == Letter;
  const auto printed =
      TRY(step("print pdf", tab.Send(context, "Page.printToPDF",
                                     Object("paperWidth", letter ? 8.5 : 8.27, "paperHeight", letter ? 11.0 : 11.69,
                                            "marginTop", 0.55, "marginBottom", 0.55, "marginLeft", 0.7, "marginRight",
                                            0.7, "printBackground", true, "preferCSSPageSize", true,
                                            "generateTaggedPDF", true, "transferMode", "ReturnAsStream"))));
  const auto stream = Member<std::string>(printed, "stream");
  // Declared after the tab's guard and so run before it: the stream is closed while its tab still
  // exists.
  const Finally streamClosed([&] { tab.Post("IO.close", Object("handle", stream)); });
  std::string bytes;
  for (;;) {
    const auto piece = TRY(step("read pdf", tab.Ask<StreamPiece>(context, "IO.read", Object("handle", stream))));
    if (!piece.base64Encoded)
      bytes += piece.data;
    else if (const auto decoded = text::fromBase64(piece.data))
      bytes += *decoded;
    else
      return fail("read pdf: a piece can't be read");
    if (piece.eof) break;
  }
  if (!bytes.starts_with("%PDF")) return fail("read pdf: the browser gave no document");

  std::lock_guard lock(mutex_);
  if (idle_.size() < MostIdle) {
    idle_.push_back(tab);
    closed.dismiss();
  }
  return bytes;
}

// ---- PDFRenderer --------------------------------------------------------------------------------------------------

PDFRenderer::PDFRenderer(Context context, Start start) : context_(context.child()), start_(std::move(start)) {}

PDFRenderer::~PDFRenderer() {
  // The order counts: closed_ makes a start under way give up its browser, the cancelled context
  // tells that start to end, and the wait keeps the members alive until attempt is done with them.
  Close();
  context_.cancel();
  tasks_.wait();
}

void PDFRenderer::Close() {
  std::shared_ptr<Renderer> renderer;
  {
    std::lock_guard lock(mutex_);
    closed_ = true;
    renderer = std::move(renderer_);
  }
  if (renderer) renderer->Close();
}

// Compares first, as another thread may have put a new browser in place already. The caller must
// pass a pointer of its own and not renderer_, which is emptied here before the last line uses it.
void PDFRenderer::forget(const std::shared_ptr<Renderer>& dead) {
  {
    std::lock_guard lock(mutex_);
    if (renderer_ == dead) renderer_ = nullptr;
  }
  dead->Close();
}

void PDFRenderer::attempt() {
  auto started =
      guardedResult<std::shared_ptr<Renderer>>("start of the PDF browser", [this] { return start_(context_); });
  std::shared_ptr<Renderer> unwanted;
  {
    std::lock_guard lock(mutex_);
    // Closed while the browser was starting: nobody would close it later, so it isn't handed out
    // and is closed below, outside the lock.
    if (started && closed_) {
      unwanted = *started;
      started = fail("the PDF renderer was closed");
    }
    renderer_ = started ? *started : nullptr;
    startError_ = started ? std::nullopt : std::optional(started.error());
    starting_ = false;
    changed_.notify();
  }
  if (unwanted) unwanted->Close();
}

Result<std::shared_ptr<Renderer>> PDFRenderer::browser(const Context& context) {
  std::unique_lock lock(mutex_);
  if (renderer_ && !renderer_->Alive()) {
    const auto dead = renderer_;
    // forget takes the same mutex. Afterwards the state is looked at again, since another call may
    // have begun a start in between.
    lock.unlock();
    forget(dead);
    lock.lock();
  }
  if (renderer_) return renderer_;
  if (closed_) return fail("the PDF renderer was closed");
  if (!starting_) {
    starting_ = true;
    ++attempts_;
    tasks_.run("PDF browser", [this] { attempt(); });
  }
  // The number keeps a waiter from missing the end of its start: if attempt 1 fails and another
  // caller begins attempt 2 before this one wakes, starting_ is true again, but 2 isn't 1.
  const uint64_t mine = attempts_;
  const bool inTime = TRY(context.waitUntil(
      lock, changed_, [&] { return !starting_ || attempts_ != mine; }, std::chrono::steady_clock::now() + StartLimit));
  if (!inTime) return fail("the PDF browser did not start within {}", durationText(StartLimit));
  if (renderer_) return renderer_;
  return fail(startError_.value_or(Error("the PDF renderer was closed")));
}

Result<std::string> PDFRenderer::print(const Context& context, std::string_view html, std::string_view paper) {
  const auto renderer = TRY(browser(context));
  auto bytes = renderer->PDF(context, html, paper);
  if (!bytes && !renderer->Alive()) forget(renderer);
  return bytes;
}

Result<PDFRenderer::Documents> PDFRenderer::Resume(const Context& context, const resume::Resume& resume) {
  Options options{.PaperSize = PaperFor(resume.Contact, resume.Language)};
  const auto printed = [&]() -> Result<std::string> {
    return print(context, TRY(HTML(resume, options)), options.PaperSize);
  };
  Documents documents;
  documents.PDF = TRY(printed());
  // A last page of a few lines isn't worth its paper, if less space saves it.
  const size_t pages = pagesOf(documents.PDF);
  for (const double space : {0.6, 0.2}) {
    options.Space = space;
    if (pages == 1 || pagesOf(documents.PDF) < pages) break;
    // A print replaces the first one if it has fewer pages: 3 at the usual space, 3 at 0.6 and 2
    // at 0.2 give the last. If neither is shorter, the roomy first one stays.
    if (std::string closer = TRY(printed()); pagesOf(closer) < pages) documents.PDF = std::move(closer);
  }
  documents.DOCX = TRY(DOCXWith(resume, options));
  return documents;
}

Result<std::string> PDFRenderer::CoverLetter(const Context& context, std::string_view name,
                                             const resume::Contact& contact, std::string_view body,
                                             const Options& options) {
  return print(context, TRY(CoverLetterHTML(name, body, contact, options)), options.PaperSize);
}

}  // namespace quillon::render
