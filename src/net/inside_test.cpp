/*
 * Checks the decision by name and address, and the repeated asking beneath it with made-up
 * questions instead of a name server.
 */
#include "net/inside.h"

#include <gtest/gtest.h>

#include <atomic>
#include <future>

#include "net/inside_internal.h"

namespace quillon::net {
namespace {

TEST(Inside, NamesAndAddressesTellWhereTheyLead) {
  for (const auto* host : {"localhost", "LOCALHOST.", "127.0.0.1", "127.8.8.8", "0.0.0.0", "10.0.0.1", "172.31.255.1",
                           "192.168.0.1", "169.254.169.254", "100.64.0.1", "[::1]", "::1", "[fe80::1]", "[fd00::2]",
                           "[::ffff:192.168.0.1]", "[::127.0.0.1]", "router", "printer.local", "nas.home.arpa"})
    EXPECT_TRUE(LeadsInside(host)) << host;
  for (const auto* host : {"8.8.8.8", "172.32.0.1", "100.128.0.1", "192.169.0.1", "[2a00:1450:4001::200e]",
                           "[::ffff:8.8.8.8]", "nobody-knows-this-name.test"})
    EXPECT_FALSE(LeadsInside(host)) << host;
  EXPECT_EQ(NameLeadsInside("careers.acme.com"), std::nullopt);
}

// A name server's answer may be lost on its way.
TEST(Inside, WhatNobodyAnswersIsAskedAgain) {
  std::promise<void> never;
  const auto times = std::make_shared<std::atomic<int>>();
  const auto answer = firstAnswer([times, lost = never.get_future().share()]() -> std::optional<bool> {
    const int time = ++*times;
    // The first call hangs, so the answer must come from the second, which starts after 100 ms.
    if (time == 1) lost.wait();
    return time > 1;
  });
  EXPECT_EQ(answer, true);
  never.set_value();
  // The only thread ends with nothing, which leaves none open: the result comes at once, without
  // further rounds.
  EXPECT_EQ(firstAnswer([] { return std::optional<bool>(); }), std::nullopt);
}

}  // namespace
}  // namespace quillon::net
