#include <gtest/gtest.h>

#include <clocale>
#include <csignal>
#include <cstdlib>

// Some tests start their own program for a test of its own, which must run there whatever share this one has.
struct NoShare final : testing::Environment {
  void SetUp() override {
    ::unsetenv("GTEST_TOTAL_SHARDS");
    ::unsetenv("GTEST_SHARD_INDEX");
  }
};

int main(int argc, char** argv) {
  std::signal(SIGPIPE, SIG_IGN);  // as the program does
  // The window's toolkit takes the user's locale too: nothing may depend on it.
  std::setlocale(LC_ALL, "");
  testing::InitGoogleTest(&argc, argv);
  testing::AddGlobalTestEnvironment(new NoShare);
  return RUN_ALL_TESTS();
}
