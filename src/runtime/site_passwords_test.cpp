#include "runtime/site_passwords.h"

#include <gtest/gtest.h>

#include "adapters/outcomes.h"
#include "auth/store_for_tests.h"

namespace quillon::runtime {
namespace {

TEST(SitePasswordsTest, KeepsThemInTheKeyringAndKnowsWhatARunAdded) {
  const auto keychain = std::make_shared<auth::MemoryKeychain>();
  const std::string key = "workday:acme:ana@example.com";
  {
    SitePasswords run(keychain, Context());
    EXPECT_FALSE(*run.Get(key));
    EXPECT_TRUE(run.Delete(key));
    ASSERT_TRUE(run.Set(key, "s3cret"));
    EXPECT_TRUE(run.Added());
    ASSERT_TRUE(run.Set("another", "x"));
    EXPECT_TRUE(run.Delete("another"));
    EXPECT_TRUE(run.Added());
    EXPECT_TRUE(run.Delete(key));
    EXPECT_FALSE(run.Added()) << "the site refused the account";
    ASSERT_TRUE(run.Set(key, "s3cret"));
  }
  SitePasswords next(keychain, Context());
  EXPECT_EQ(*next.Get(key), "s3cret");
  EXPECT_FALSE(next.Added());
}

TEST(SitePasswordsTest, KeepsNothingWhereNoKeyringWorks) {
  SitePasswords run(auth::NoKeychain(), Context());
  for (const char* language : {"en", "pt-BR"}) {
    i18n::Set(language);
    const auto kept = run.Set("workday:acme:ana@example.com", "s3cret");
    ASSERT_FALSE(kept);
    EXPECT_EQ(adapters::KindOf(kept.error()), adapters::Kind("keyring"));
    EXPECT_EQ(kept.error().text().find("s3cret"), std::string::npos);
    EXPECT_NE(kept.error().text().find(i18n::T("install or unlock one", "instale ou desbloqueie um")),
              std::string::npos)
        << kept.error().text();
    EXPECT_FALSE(run.Get("workday:acme:ana@example.com"));
  }
  i18n::Set("en");
  EXPECT_FALSE(run.Added());
}

// A keyring that waits for the user to open it.
class LockedKeychain final : public auth::Keychain {
 public:
  explicit LockedKeychain(Context run) : run_(std::move(run)) {}
  Result<void> Delete(std::string_view, std::string_view) override { return run_.sleep(60s); }
  Result<std::string> Get(std::string_view, std::string_view) override { return fail(run_.sleep(60s).error()); }
  Result<void> Set(std::string_view, std::string_view, std::string_view) override { return run_.sleep(60s); }

 private:
  const Context run_;
};

TEST(SitePasswordsTest, DoesNotHoldUpACancelledRun) {
  const Context run;
  SitePasswords passwords(std::make_shared<LockedKeychain>(run), run);
  std::thread user([&] { run.cancel(); });
  EXPECT_TRUE(passwords.Set("key", "value").error().is(ErrCancelled));
  user.join();
}

}  // namespace
}  // namespace quillon::runtime
