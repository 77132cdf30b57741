#pragma once
// The employers' application sites, imitated under their real host names: forms that can be filled and sent in a
// browser. They keep whatever arrives, so that a test can say what left a tab, and how often.
//
//   standins::Boards boards;
//   standins::Employers employers(boards);
//   auto proxy = standins::Server::start({.Certificates = authority},
//                                        [&](const auto& request) { return employers.Answer(request); });
//   browser::TestBrowser chromium(standins::BrowserSwitches(**proxy, *authority));  // before the browser is launched
//   …                                            // fill https://careers.acme.example/jobs/1 and send it
//   ASSERT_EQ(employers.Applications().size(), 1u);
//   EXPECT_EQ(employers.Applications()[0].value("email"), "nora@example.com");
//
// Every posting of the boards' market has its form. At the company "acme" every site has a job of any number: the
// addresses to try stand in README.md.
#include <climits>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "boards/boards.h"
#include "employers/records.h"

namespace quillon::standins {

struct Office;

class Employers {
 public:
  explicit Employers(Boards& boards, size_t remembered = SIZE_MAX);  // how many requests it keeps
  ~Employers();

  // Answers what the application sites have to say, and lets the boards answer the rest. From any thread.
  Reply Answer(const Request& request);

  // Puts something in the way of the next applications. `match` is a host, or a host and a path; a "*" at its end
  // stands for anything. It counts down whenever it was met.
  void Put(Obstacle obstacle, std::string match = "*", int times = INT_MAX);
  void Forget();                     // the obstacles and all that arrived; accounts too
  std::atomic<Duration> SlowBy{3s};  // what a slow server takes for each answer

  std::vector<Received> Requests() const;         // of browsers, in order of arrival
  std::vector<Received> Sends() const;            // those that didn't only read
  std::vector<Application> Applications() const;  // that were sent, each as often as it was taken
  std::vector<Application> Drafts() const;        // that sites keep and nobody sent yet
  std::vector<Mail> Mails() const;

 private:
  std::unique_ptr<Office> office_;  // what the sites share
};

// What leads a Chromium through the proxy and lets it trust the proxy's certificates, and no others besides its own: as
// a shell reads it.
std::string BrowserSwitches(const Server& proxy, const Authority& authority);

}  // namespace quillon::standins
