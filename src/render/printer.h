#pragma once
// Prints pages as PDF in a headless browser of its own.
#include "base/task.h"
#include "browser/browser.h"
#include "render/render.h"

namespace quillon::render {

// One for all documents. Any number of threads may print at once, each in a tab of its own.
class Renderer {
 public:
  // Starts the browser. It belongs to this context: when that ends, so does every print.
  static Result<std::shared_ptr<Renderer>> New(const Context& context);
  ~Renderer();  // closes it

  // Within 30 seconds. The page's own paper decides; the one given here is for a page that names none. A failure says
  // at which step. A browser that doesn't answer any more is ended, so that Alive() tells the truth afterwards.
  Result<std::string> PDF(const Context& context, std::string_view html, std::string_view paper);
  bool Alive() const { return browser_->Alive(); }
  pid_t ProcessID() const { return browser_->ProcessID(); }
  void Close();  // and removes what the browser kept; more than once is fine

 private:
  Renderer(Context life, std::shared_ptr<browser::Browser> browser)
      : life_(std::move(life)), browser_(std::move(browser)) {}
  Result<std::string> print(const Context& context, std::string_view html, std::string_view paper);
  Result<browser::Session> tab(const Context& context);
  const Context life_;
  const std::shared_ptr<browser::Browser> browser_;
  std::mutex mutex_;
  std::vector<browser::Session> idle_;
};

// Résumés and letters as files, for the whole run of the program. The browser starts with the first PDF; one that died
// is replaced by the next call.
class PDFRenderer {
 public:
  using Start = std::function<Result<std::shared_ptr<Renderer>>(const Context&)>;
  // The browser lives under this context, so that a cancelled call never takes it from the others.
  explicit PDFRenderer(Context context, Start start = Renderer::New);
  ~PDFRenderer();

  struct Documents {
    std::string PDF, DOCX;
  };
  Result<Documents> Resume(const Context& context, const resume::Resume& resume);
  Result<std::string> CoverLetter(const Context& context, std::string_view name, const resume::Contact& contact,
                                  std::string_view body, const Options& options);
  void Close();  // for good

 private:
  Result<std::shared_ptr<Renderer>> browser(const Context& context);
  Result<std::string> print(const Context& context, std::string_view html, std::string_view paper);
  void attempt();
  void forget(const std::shared_ptr<Renderer>& dead);

  const Context context_;
  const Start start_;
  std::mutex mutex_;
  Signal changed_;
  std::shared_ptr<Renderer> renderer_;
  uint64_t attempts_ = 0;  // how many were begun
  bool starting_ = false, closed_ = false;
  std::optional<Error> startError_;
  TaskGroup tasks_;
};

}  // namespace quillon::render
