/*
 * Closes a gate while a pass is held, then lets the pass end on another thread, to see the wait
 * fail first and succeed later.
 */
#include "app/call_gate.h"

#include <gtest/gtest.h>

#include <thread>

namespace quillon::app {
namespace {

TEST(CallGate, WaitsForThoseInsideAndLetsNobodyElseIn) {
  CallGate gate;
  auto pass = gate.Enter();
  ASSERT_TRUE(pass);
  EXPECT_FALSE(gate.CloseAndWait(10ms));
  EXPECT_FALSE(gate.Enter()) << "closed for good";
  std::thread other([pass = std::move(*pass)] { std::this_thread::sleep_for(20ms); });  // leaves on another thread
  EXPECT_TRUE(gate.CloseAndWait(10s));
  other.join();
}

}  // namespace
}  // namespace quillon::app
