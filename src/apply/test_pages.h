#pragma once
// Small pages that are looked at, walked through and sent in a guarded tab.
#include "apply/run_form.h"
#include "forms/test_forms.h"

namespace quillon::apply {

using standins::Reply;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

struct Pages : forms::FormTest {
  static void SetUpTestSuite() {
    FormTest::SetUpTestSuite();
    if (world->Browser && !world->Watch) world->Watch = std::make_unique<guard::Watch>(*world->Browser);
  }
  void SetUp() override {
    FormTest::SetUp();
    world->Server->forget();
    run.Offers.Broken = [this](const forms::Breakage& breakage) {
      broken.push_back(breakage.What + ": " + breakage.Fallback);
    };
  }
  void TearDown() override {
    run.Guard.reset();
    FormTest::TearDown();
  }
  // A guarded tab, which may send when there is a permit.
  void guard(const forms::Permit* permit = nullptr) {
    run.Guard = world->Watch->Open(run.Life, {.Right = permit}).value();
    run.Tab = run.Guard->Tab();
    run.Permit = permit;
  }
  std::vector<std::string> broken;
};

}  // namespace quillon::apply
