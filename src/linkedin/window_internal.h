#pragma once
// The assistant: one browser on the profile folder, which one task at a time uses.
#include <atomic>
#include <memory>
#include <mutex>

#include "base/task.h"
#include "linkedin/assistant.h"
#include "linkedin/page_internal.h"

namespace quillon::linkedin {

class Window final : public Assistant {
 public:
  explicit Window(AssistantOptions options);
  ~Window() override;

  bool Open() const override;
  std::string WindowPage() const override;
  void CloseWindow() override;
  void Close() override;
  Result<Outcome> Do(const Context& context, const Task& task, const Progress& progress) override;
  Result<void> OpenPage(const Context& context, std::string_view page) override;
  Result<void> OpenCompanySearch(const Context& context, std::string_view name) override;
  Result<void> OpenCompany(const Context& context, std::string_view slug) override;
  Result<void> OpenPeopleSearch(const Context& context, std::string_view companyID, std::string_view keywords) override;
  Result<JobPosting> OpenJob(const Context& context, std::string_view jobID) override;
  Result<std::vector<CompanyHit>> ReadCompanyResults(const Context& context) override;
  Result<Company> ReadCompany(const Context& context) override;
  Result<std::vector<Person>> ReadPeople(const Context& context) override;
  Result<std::string> SearchedCompany(const Context& context) override;
  Result<JobSearch> ReadJobSearch(const Context& context) override;
  Result<JobPosting> ReadJob(const Context& context) override;
  Result<JobPoster> ReadJobPoster(const Context& context) override;
  StatsResult Stats(const Context& context) override;
  Result<NetworkPage> Connections(const Context& context) override;
  void SetShowWindow(bool show) override { showWindow_ = show; }
  Result<void> SignIn(const Context& context, Duration loginTimeout, const Status& status) override;
  Result<ProfileText> Scrape(const Context& context, Duration loginTimeout, const Status& status) override;

  std::shared_ptr<browser::Browser> LiveBrowser() const;  // the window's, for tests that act as the user

 private:
  enum class Use { nobody, user, background };
  // A task's turn. Its context ends with the caller's, with the assistant, and for a background read as soon as the
  // user wants the browser.
  struct Visit {
    Visit() = default;
    Visit(Visit&& other) noexcept
        : owner(std::exchange(other.owner, nullptr)), context(other.context), ending(std::move(other.ending)) {}
    Visit& operator=(Visit&&) = delete;
    ~Visit();
    Window* owner = nullptr;
    Context context;
    std::unique_ptr<Context::Handle> ending;
  };
  Result<Visit> enter(const Context& context, Use use);

  // Works with a page that the user doesn't see, or only when he wants to.
  Result<void> behind(const Context& context, const std::function<Result<void>(const Context&, const Page&)>& work);

  // These need a turn.
  Result<std::shared_ptr<browser::Browser>> launch(const Context& context, bool headless);
  Result<Page> show(const Context& context);   // the window's page; starts the window when there is none
  Result<Page> shown(const Context& context);  // the page that the user looks at
  void awaitClosed();                          // until a window that was closed has ended
  Result<void> open(const Context& context, std::string_view place);
  template <class T>
  Result<T> read(const Context& context, std::string_view what,
                 const std::function<Result<T>(const Context&, const Page&)>& look);
  void diagnose(const Context& context, const Page& page, std::string_view what);
  Result<Page> signIn(const Context& context, Duration limit, const Status& status);

  const AssistantOptions options_;
  const Context life_;
  std::atomic<bool> showWindow_ = false;

  mutable std::mutex mutex_;  // guards all below; never held while waiting for the browser
  Signal changed_;
  Use use_ = Use::nobody;
  bool wanted_ = false;  // by a task of the user's, which waits for a background read to end
  Context background_;   // of that read
  std::shared_ptr<browser::Browser> browser_, closing_;
  Page page_;
  int closed_ = 0;  // how often the window was closed, so that a start notices
  std::string diagnosed_;
  TaskGroup tasks_;
};

// Waits until the user has signed in on this page. A captcha or a code on the way is his to solve.
Result<void> AwaitSignIn(const Context& context, const Page& page, Duration limit, Duration poll);

// One assisted step, on a page that nobody else uses (steps.cpp).
Result<Outcome> CarryOut(const Context& context, const Page& page, const Task& task, const Progress& progress,
                         const AssistantOptions& options);

}  // namespace quillon::linkedin
