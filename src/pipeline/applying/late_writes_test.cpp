#include "pipeline/applying/late_writes_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

// Every batch retries what is left, too. While it has the writes in its hands, the thread that waits finds none.
TEST(LateWritesTest, WhatABatchCouldNotWriteEitherIsTriedAgain) {
  TestPipeline pipeline;
  pipeline.open();
  LateWrites late(pipeline.parts().common, *pipeline.parts().background);
  std::atomic<bool> full = true, written = false;
  EXPECT_FALSE(late.write([&]() -> Result<void> {
    if (full) return fail("the disk is full");
    written = true;
    return {};
  }));
  {
    std::vector<std::jthread> batches(2);
    for (std::jthread& batch : batches)
      batch = std::jthread([&](const std::stop_token& enough) {
        while (!enough.stop_requested()) late.retry();
      });
    // Somebody always waits for the next half minute.
    for (int round = 0; round < 3000; ++round) {
      ASSERT_TRUE(pipeline.clock.awaitSleeper()) << "nobody tries any more, after " << round;
      pipeline.clock.advance(30s);
    }
  }
  full = false;
  EXPECT_TRUE(becomes([&] {
    pipeline.clock.advance(30s);
    return written.load();
  }));
  pipeline->StopBackground();
}

}  // namespace
}  // namespace quillon::pipeline
