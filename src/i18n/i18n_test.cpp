#include "i18n/i18n.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace quillon::i18n {
namespace {

TEST(I18n, NormalizesTags) {
  for (const char* tag : {"pt", " PT ", "pt_BR.UTF-8", "pt-PT", "pt.x"}) EXPECT_EQ(Normalize(tag), "pt-BR") << tag;
  for (const char* tag : {"", "ptx", "portuguese", "es", "en-US"}) EXPECT_EQ(Normalize(tag), "en") << tag;
}

TEST(I18n, AsksTheEnvironmentInOrder) {
  struct {
    const char *all, *messages, *lang;
    std::string_view want;
  } cases[] = {{"C.UTF-8", nullptr, "pt_BR.UTF-8", "pt-BR"},
               {"POSIX", nullptr, nullptr, ""},
               {"c", nullptr, "pt_BR", "en"},
               {"", "pt", "en_US", "pt-BR"}};
  const char* names[] = {"LC_ALL", "LC_MESSAGES", "LANG"};
  std::string before[3];
  for (int i = 0; i < 3; ++i) before[i] = std::getenv(names[i]) ? std::getenv(names[i]) : "";
  for (const auto& c : cases) {
    const char* values[] = {c.all, c.messages, c.lang};
    for (int i = 0; i < 3; ++i) values[i] ? setenv(names[i], values[i], 1) : unsetenv(names[i]);
    EXPECT_EQ(FromEnv(), c.want) << (c.all ? c.all : "");
  }
  for (int i = 0; i < 3; ++i) before[i].empty() ? unsetenv(names[i]) : setenv(names[i], before[i].c_str(), 1);
}

TEST(I18n, SentinelsSpeakWhenShownAndMessagesWhenMade) {
  const Error sentinel = E("gone", "sumiu");
  Set("en");
  const Error made = Errorf("job {}: {}", "vaga {}: {}", "a:1", sentinel).error();
  Set("pt");
  EXPECT_EQ(sentinel.text(), "sumiu");
  EXPECT_EQ(made.text(), "job a:1: gone");
  EXPECT_TRUE(made.is(sentinel));
  EXPECT_EQ(T("a", ""), "");
  Set("en");
  EXPECT_EQ(sentinel.text(), "gone");
}

}  // namespace
}  // namespace quillon::i18n
