/*
 * Checks the splitting of phone numbers on written samples: first code and national digits from a
 * table of cases, then the functions that build on them. The samples vary the prefix, the brackets
 * and the grouping, since those choose the path through the code.
 */
#include "profile/phones.h"

#include <gtest/gtest.h>

namespace quillon::profile {
namespace {

TEST(Phones, NameTheirCountryHoweverTheyAreWritten) {
  const struct {
    std::string_view text, code, national;
  } cases[]{{"+55 (11) 98765-4321", "55", "11987654321"},
            {"+5511987654321", "55", "11987654321"},
            {"00353 85 123 4567", "353", "851234567"},
            {"+1 512 555 0148", "1", "5125550148"},
            {"(512) 555-0148", "", "5125550148"},
            {"+49 (0)711 123456", "49", "711123456"},
            {"", "", ""}};
  for (const auto& [text, code, national] : cases) {
    EXPECT_EQ(ReadPhone(text).Code, code) << text;
    EXPECT_EQ(ReadPhone(text).National, national) << text;
  }
  EXPECT_EQ(WithoutCode(" +55 (11) 98765-4321"), "(11) 98765-4321");
  EXPECT_EQ(WithoutCode("005511987654321"), "11987654321");
  EXPECT_EQ(WithoutCode("+49 (0)711 123456"), "711 123456");
  EXPECT_EQ(AtHome("+44 7700 900142"), "07700900142");
  EXPECT_EQ(AtHome("+1 (937) 555-0126"), "9375550126");
  // No code is known here, so the zero already written must not be doubled.
  EXPECT_EQ(AtHome("07700 900142"), "07700900142");
  EXPECT_EQ(WithoutCode("(512) 555-0148"), "(512) 555-0148");
  EXPECT_EQ(AreaCode("+5511987654321"), "11");
  EXPECT_EQ(AreaCode("+54 9 341 555-2748"), "341");
  // The eleven digits after 54 form one group, over the limit of four.
  EXPECT_EQ(AreaCode("+5493415552748"), "") << "where does it end?";
  EXPECT_EQ(AreaCode("+49 (0)171 9200417"), "0171");
  EXPECT_EQ(WithoutDigits("(55) 11", 2), "11");
  EXPECT_EQ(WithoutDigits("55", 3), "55");
  EXPECT_EQ(DialCode("ie"), "353");
  EXPECT_EQ(DialCode("ca"), "1");
  // Guards the length check, without which the first list would match.
  EXPECT_EQ(DialCode(""), "");
}

}  // namespace
}  // namespace quillon::profile
