#pragma once
// The reader of job boards that the program uses: ordinary boards through ats, searches through the Quillon service,
// which may need a while to collect their results.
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
    int64_t Concurrency = 0, PerHost = 0;  // boards at once; below 1 are 16 and 2
    Duration BoardTimeout{};               // 0 is 60 seconds
    // For searches that aren't ready: they are asked again when all other boards are done. 0 is 120 seconds, below 0 is
    // not at all. What is still collected afterwards fails with ErrSearchPending.
    Duration PendingWait{};
    const quillon::Clock* Clock = nullptr;
  };
  // Null makes a client of its own. Without a searcher, searches fail.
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
