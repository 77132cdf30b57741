/*
 * Checks the three steps of reading pay one by one: the amounts and currency in a text, the time
 * it names, and the interval and amount that are kept in the end. Each test walks a table whose
 * rows stand for one rule or one limit, and prints the text of a row that fails.
 */
#include "judge/pay.h"

#include <gtest/gtest.h>

namespace quillon::judge {
namespace {

TEST(Pay, Amounts) {
  struct Case {
    std::string text;
    int64_t min, max;
    std::string currency;
  };
  const std::string noNumber(400, '9');  // beyond what a number can hold
  // The rows cover both ways of writing decimals, "k" with and without a blank before it, and
  // currencies given by code or by sign. The 400 nines are skipped, so 5 is both lowest and
  // highest, whereas the 23 nines can be read and are cut to the largest int64_t.
  for (const Case& test : std::vector<Case>{{"R$ 5.000,00 - R$ 7.500,00", 5000, 7500, "BRL"},
                                            {"$120k–$150k USD", 120000, 150000, "USD"},
                                            {"£45.5 per hour", 45, 45, "GBP"},
                                            {"1,234.56 AUDIT", 1234, 1234, ""},
                                            {"from 10 K€", 10000, 10000, "EUR"},
                                            {"CA$ 80,000", 80000, 80000, "CAD"},
                                            {noNumber + " 5", 5, 5, ""},
                                            {"99999999999999999999999 EUR", INT64_MAX, INT64_MAX, "EUR"}}) {
    const auto pay = ParseMoneyRange(test.text);
    // Stops the test here, since the next line reads the value and there would be none.
    ASSERT_TRUE(pay) << test.text;
    EXPECT_EQ(*pay, (jobs::Compensation{test.min, test.max, test.currency, ""})) << test.text;
  }
  // A first amount of 0 gives no pay at all, even though 5000 follows.
  EXPECT_FALSE(ParseMoneyRange("0 - 5000"));
  EXPECT_FALSE(ParseMoneyRange("competitive"));
}

TEST(Pay, ForWhatTime) {
  // "$95 hour" keeps its hour because the currency sign stands before the number, and "1 HOUR"
  // because a lone 1 isn't taken for working time. In "£30K PA" the K before "PA" marks it as one
  // behind an amount, while "MO" after a comma is removed.
  for (const auto& [text, time] :
       std::vector<std::pair<std::string, std::string>>{{"per-hour-wage", "hour"},
                                                        {"1 HOUR", "hour"},
                                                        {"Hourly Pay Range", "hour"},
                                                        {"R$ 45/h", "hour"},
                                                        {"£450 a day", "day"},
                                                        {"Weekly, $1,200", "week"},
                                                        {"$900 weekly", "week"},
                                                        {"Salário mensal", "month"},
                                                        {"R$ 4.500 por mês", "month"},
                                                        {"$95 hour", "hour"},
                                                        {"1 YEAR", "year"},
                                                        {"£30K PA", "year"},
                                                        {"£48,000 p.a.", "year"},
                                                        {"", ""},
                                                        {"competitive", ""},
                                                        {"paid hourly or monthly", ""},
                                                        // How long one works, and other words in capitals.
                                                        {"Annual salary for 37.5 hours a week", "year"},
                                                        {"R$ 2.500 por mês, 44 h semanais", "month"},
                                                        {"£450 a day on a 6-month contract", "day"},
                                                        {"Based on a 40-hour week", ""},
                                                        {"HR Manager in St. Louis, MO", ""}})
    EXPECT_EQ(PayTimeIn(text), time) << text;
}

TEST(Pay, IsKeptForAnHourAMonthOrAYear) {
  // `amount` goes in as Max with Min at 0, so these rows also check that Max decides whether pay
  // is small. 299 and 300 lie on both sides of the limit for a usual month. "one-time" has no
  // usual interval, so its interval stays empty.
  const struct {
    const char* text;
    int64_t amount;
    const char* usual;
    int64_t kept;
    const char* interval;
  } cases[]{{"Weekly", 1200, "year", 62400, "year"},
            {"per-day-wage", 300, "", 78000, "year"},
            {"Daily", INT64_MAX, "", INT64_MAX / 260 * 260, "year"},
            {"Monthly", 5000, "year", 5000, "month"},
            {"one-time", 5000, "", 5000, ""},
            {"Salary", 45, "year", 45, "hour"},
            {"Salary", 0, "year", 0, "year"},
            {"Salary", 45000, "year", 45000, "year"},
            {"", 299, "month", 299, "hour"},
            {"", 300, "month", 300, "month"}};
  for (const auto& [text, amount, usual, kept, interval] : cases)
    EXPECT_EQ(PaidFor(text, {0, amount, "USD"}, usual), (jobs::Compensation{0, kept, "USD", interval}))
        << text << " " << amount;
}

}  // namespace
}  // namespace quillon::judge
