#include "api/address.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "server/server.h"

namespace quillon::api {
namespace {

std::string outcome(const Result<std::string>& result) { return result ? *result : "! " + result.error().text(); }

TEST(Address, IsNormalisedOrRefused) {
  const std::string shape = "! the backend URL must look like https://api.example.com",
                    login = "! the backend URL must not contain a login",
                    query = "! the backend URL must not have a query or fragment",
                    https = "! the backend URL must use https (plain http is only allowed for localhost)";
  const std::pair<std::string, std::string> cases[] = {
      {" https://api.example.com:8443/api// ", "https://api.example.com:8443/api"},
      {"HTTP://localhost:8080/", "http://localhost:8080"},
      {"http://127.3.2.1", "http://127.3.2.1"},
      {"http://[::1]:80", "http://[::1]:80"},
      {" \t", "! the backend URL is empty"},
      {"api.example.com", shape},
      {"ftp://a.b", shape},
      {"https://", shape},
      {"https://:80", shape},
      {"https://me@a.b", login},
      {"https://a.b?x=1", query},
      {"https://a.b#x", query},
      {"http://x.localhost", https},
      {"http://127.1", https},
      {"http://LOCALHOST", https},
      {"http://192.168.0.2", https}};
  for (const auto& [text, want] : cases) EXPECT_EQ(outcome(NormalizeURL(text)), want) << text;
}

TEST(Address, NeverShowsAPassword) {
  const std::pair<std::string, std::string> cases[] = {
      {"https://api.example.com/a@b", "https://api.example.com/a@b"},
      {"https://me:s3cret@api.example.com", "https://me:***@api.example.com"},
      {"https://me:s3/cr@et@api.example.com", "https://me:***@api.example.com"},
      {"https://me:1/s3cret@api.example.com", "https://me:***@api.example.com"},
      {"me:s3cret@api.example.com", "me:***@api.example.com"}};
  for (const auto& [text, want] : cases) EXPECT_EQ(ShownAddress(text), want);
  EXPECT_EQ(InsecureURLWarning("http://me:s3cret@192.168.0.2"),
            "WARNING: the backend URL http://me:***@192.168.0.2 is plain http and not localhost: the API token and "
            "your profile travel unencrypted");
  for (const char* address : {"http://me:s3 cret@x:y", "http://me:s3/cret@x:y", "http://me:s3/cret@x"}) {
    const std::string broken = InsecureURLWarning(address);
    EXPECT_TRUE(broken.starts_with("backend URL \"http://me:***@x")) << broken;
    EXPECT_TRUE(broken.find("s3") == broken.npos && broken.find("cret") == broken.npos) << broken;
  }
  for (const char* fine :
       {"http://localhost:8080", "http://127.9.9.9", "http://[::1]:1", "http://a.localhost", "https://example.com"})
    EXPECT_EQ(InsecureURLWarning(fine), "") << fine;
}

TEST(Key, LooksComplete) {
  const std::string letters(32, 'a');
  const std::pair<std::string, std::string> cases[] = {
      {"ql_live_" + letters, ""},
      {letters + "-_.", ""},
      {"", "the API key is empty"},
      {"ql_live_" + letters + "\n", "the API key must not contain spaces or line breaks"},
      {"ql_live_" + letters.substr(1),
       "that doesn't look like a complete API key: it should be ql_live_ followed by 32 letters and digits"},
      {"ql_live_" + letters.substr(1) + "-",
       "that doesn't look like a complete API key: it should be ql_live_ followed by 32 letters and digits"},
      {"short", "that doesn't look like an API key: keys start with ql_live_"}};
  for (const auto& [key, want] : cases) {
    const auto valid = ValidateKey(key);
    EXPECT_EQ(valid ? "" : valid.error().text(), want) << key;
  }
}

TEST(Resolve, AsksTheEnvironmentFirst) {
  standins::Environment environment;
  for (const char* name : {"QUILLON_API_URL", "QUILLON_API_TOKEN", "QUILLON_DEV_TOKEN"})
    environment.set(name, std::nullopt);
  const auto resolved = [](std::string_view url, std::string_view key) {
    const Resolved now = Resolve(url, key);
    return now.URL + "|" + now.Key + "|" + now.Source;
  };
  EXPECT_EQ(resolved("", ""), "http://localhost:8080||none");
  EXPECT_EQ(resolved(" https://a.b/ ", "k"), "https://a.b/|k|settings");
  environment.set("QUILLON_API_URL", "  ");
  environment.set("QUILLON_DEV_TOKEN", " dev ");
  EXPECT_EQ(resolved("https://a.b", "k"), "https://a.b|dev|env");
  environment.set("QUILLON_API_URL", " http://env/ ");
  environment.set("QUILLON_API_TOKEN", "api");
  EXPECT_EQ(resolved("https://a.b", "k"), "http://env/|api|env");
}

TEST(AccountFile, IsPrivateAndWhole) {
  const auto folder = files::TemporaryFolder::create();
  const auto path = folder->path() / "new" / "account.json";
  EXPECT_EQ(*LoadAccountFile(path), AccountFile());
  ASSERT_TRUE(SaveAccountFile(path, {"https://a.b", "key"}));
  EXPECT_EQ(*files::read(path), "{\n  \"apiUrl\": \"https://a.b\",\n  \"apiKey\": \"key\"\n}");
  struct stat state {};
  ASSERT_EQ(::stat(path.c_str(), &state), 0);
  EXPECT_EQ(state.st_mode & 0777, 0600u);
  ASSERT_EQ(::stat(path.parent_path().c_str(), &state), 0);
  EXPECT_EQ(state.st_mode & 0777, 0700u);
  ASSERT_TRUE(files::writeAtomic(path, "[]"));
  const auto damaged = LoadAccountFile(path);
  ASSERT_FALSE(damaged);
  EXPECT_TRUE(damaged.error().text().starts_with("read " + path.string() + ": ")) << damaged.error().text();
}

}  // namespace
}  // namespace quillon::api
