#pragma once
// Reads job boards: ordinary ones directly (ats), and searches through the Quillon service, which may need a while to
// collect their results.
#include "pipeline/options.h"
#include "sites/searches.h"

namespace quillon::pipeline {

class JobSearcher {
 public:
  virtual ~JobSearcher() = default;
  virtual Result<tasks::SearchJobsResponse> SearchJobs(const Context&, const sites::GoogleJobsSearch&) = 0;
};

class ATSDiscoverer final : public Discoverer {
 public:
  struct Limits {
    // how many boards are read at the same time, in total and on one host; below 1 means 16 and 2
    int64_t Concurrency = 0, PerHost = 0;
    Duration BoardTimeout{};  // 0 means 60 seconds
    // How long to ask again for searches whose results aren't ready, after all other boards are done. 0 means 120
    // seconds, a negative value not at all. Searches that still aren't ready then fail with ErrSearchPending.
    Duration PendingWait{};
    const quillon::Clock* Clock = nullptr;
  };
  // If `boards` is null, a client is created. Without `search`, all searches fail.
  ATSDiscoverer(std::shared_ptr<ats::Client> boards, std::shared_ptr<JobSearcher> search, Limits limits);
  ATSDiscoverer(std::shared_ptr<ats::Client> boards, std::shared_ptr<JobSearcher> search)
      : ATSDiscoverer(std::move(boards), std::move(search), Limits()) {}

  void Discover(const Context& context, const std::vector<jobs::Board>& boards, const DiscoverOptions& options,
                const std::function<void(ats::BoardResult)>& report) override;
  Result<jobs::Job> Details(const Context& context, const jobs::Job& job) override;
  void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const ats::CheckOptions& options,
                     const std::function<void(const ats::PostingCheck&)>& report) override;

 private:
  ats::BoardRead read(const Context& context, const jobs::Board& board, const DiscoverOptions& options);
  Result<std::vector<jobs::Job>> search(const Context& context, const jobs::Board& board);

  const std::shared_ptr<ats::Client> boards_;
  const std::shared_ptr<JobSearcher> search_;
  const Limits limits_;
  const Clock& clock_;
};

}  // namespace quillon::pipeline
