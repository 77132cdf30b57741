/*
 * Checks that OffLimits turns away search pages, documents and job boards with ErrJobBoard, but
 * lets a form under docs.google.com/forms/ pass, although documents stand on the same host.
 */
#include <gtest/gtest.h>

#include "adapters/outcomes.h"
#include "apply/page.h"

namespace quillon::apply {
namespace {

TEST(OffLimits, AreJobBoardsButNotTheFormsThatAnybodyKeepsAtGoogle) {
  const auto of = [](std::string_view address) { return OffLimits(Url::parse(address).value()); };
  EXPECT_TRUE(of("https://docs.google.com/forms/d/e/1FAIpQLSd/viewform"));
  for (const std::string_view board : {"https://www.google.com/search?q=jobs", "https://docs.google.com/document/d/1",
                                       "https://www.linkedin.com/jobs/view/1"}) {
    const auto may = of(board);
    // Ends the test on success, because only a failed result has an error to read.
    ASSERT_FALSE(may) << board;
    EXPECT_TRUE(may.error().is(adapters::ErrJobBoard)) << board;
  }
}

}  // namespace
}  // namespace quillon::apply
