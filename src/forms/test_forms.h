#pragma once
// For tests that fill in small pages in the real browser: a browser, a server for the pages, a candidate and an
// answerer.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "forms/test_pages.h"

namespace quillon::forms {

// One for all tests of a program, from the first that asks to the last: a browser's start costs as much as a small
// form.
template <class World>
class Shared final : public testing::Environment {
 public:
  static World* get() {
    if (!world_ && ending_) world_ = std::make_unique<World>();
    return world_.get();
  }
  void TearDown() override { world_.reset(); }

 private:
  static inline std::unique_ptr<World> world_;
  static inline testing::Environment* const ending_ = testing::AddGlobalTestEnvironment(new Shared);
};

struct FormTest : testing::Test {
  static void SetUpTestSuite() { world = Shared<World>::get(); }
  void SetUp() override {
    ASSERT_TRUE(world->Browser) << "no browser started";
    run.Life = Context().withTimeout(120s);
    run.Tab = world->Browser->NewTab(run.Life).value();
    run.Pace = {0s, 0s, 0s, 0s};
    run.Clock = &hasty;
    run.Applicant.ResumePath = world->File("resume.pdf");
    profile::Profile& profile = run.Applicant.Profile;
    profile.Basics = {.Name = "Ana Maria Souza",
                      .Email = "ana@example.com",
                      .Phone = "+55 11 98765-4321",
                      .Location = "São Paulo, Brazil"};
    profile.Preferences.WorkAuthorization = "Brazilian citizen";
    run.Offers.Answerer = answerer;
  }
  void TearDown() override { (void)run.Tab.Close(run.Life); }

  // The page under this name in testdata, or this HTML.
  void open(std::string_view page) {
    const bool file = page.ends_with(".html");
    ASSERT_TRUE(run.Tab.Navigate(run.Life, "http://employer.test/" + std::string(file ? page : "blank.html")));
    ASSERT_TRUE(run.Tab.WaitLoad(run.Life));
    if (file) return;
    ASSERT_TRUE(run.Tab.Call(run.Life, R"js(html => {
      document.open();
      document.write('<!doctype html><meta charset=utf-8>' + html);
      document.close();
    })js",
                             page));
  }
  // Everything that the page would send, by name.
  std::map<std::string, std::string> held() {
    return run.Tab
        .Call<std::map<std::string, std::string>>(run.Life, R"js(() => {
          if (typeof window.held === 'function') return window.held();
          const all = [...document.forms].flatMap(form => [...new FormData(form)]);
          return Object.fromEntries(all.map(([name, value]) => [name, typeof value === 'string' ? value : value.name]));
        })js")
        .value();
  }
  static const FieldResult& fieldOf(const std::vector<FieldResult>& fields, std::string_view label) {
    for (const FieldResult& field : fields)
      if (field.Label == label) return field;
    ADD_FAILURE() << "no field " << label;
    static const FieldResult none;
    return none;
  }

  static inline World* world = nullptr;
  HastyClock hasty;
  std::shared_ptr<TestAnswerer> answerer = std::make_shared<TestAnswerer>();
  forms::Run run;
};

}  // namespace quillon::forms
