/*
 * Checks what a candidate's wishes about pay and place do to a posting. Table rows are turned into
 * a fresh set of preferences and a fresh job, so no row depends on another. Pay goes straight to
 * PaysTooLittle, while place goes through Screening, where an empty reason means that the job
 * stays. A separate test holds the stricter question of EligibilityDoubt against a posting that
 * leaves the place open. The last test covers how a minimum without an interval is read, on which
 * the pay rows in reais depend: 9,500 is meant for a month there and 120,000 for a year.
 */
#include "judge/wishes.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "judge/eligibility.h"
#include "judge/screening.h"

namespace quillon::judge {
namespace {

// Only the title and the description are set; the job's other fields keep their defaults. A test
// adds the location, work mode or pay that it is about, so a result can be traced to those few
// fields.
jobs::Job titled(std::string title, std::string description = "") {
  return {.Title = std::move(title), .DescriptionText = std::move(description)};
}

// The upper end of the range decides, since a posting pays too little only when even its best
// offer is below the minimum. A range of 150,000 to 190,000 stays for a minimum of 165,000, and so
// does one that ends at exactly 165,000. Both sides are brought to the same interval first: 8,000
// a month is 96,000 a year and too little, 15,000 a month is 180,000 and may be enough. For pay by
// the hour, 60 would take 2,750 hours a year to reach 165,000, but 120 only 1,375.
TEST(Wishes, PayBelowTheMinimum) {
  struct Case {
    // Zero means that he names no minimum, so no pay is below it. There is no interval beside the
    // amount, which is why its size and currency have to tell a month from a year.
    int64_t minimum;
    std::string currency;
    // Rows fill either this or the description, not both, so it is clear which of the two led to
    // the result. An upper end of 0 leaves the range open at the top, and an open range can't be
    // below the minimum.
    std::optional<jobs::Compensation> pay;
    std::string description;
    // False doesn't mean that the pay is enough. It also stands for pay that is unclear, such as
    // an amount without a currency or an interval that could be more than one.
    bool below;
  };
  using Pay = jobs::Compensation;
  // The rows come in pairs that differ in one respect, so keep both when changing one. "Up to
  // $95K" has a top and is too little, while "from $95,000" and "$95,000+" have none. Amounts that
  // aren't pay must not count: a signing bonus, a meal voucher, money raised or what customers
  // save. Of a basic £36,000 and an OTE of £55,000 the basic decides, so a minimum of 45,000 isn't
  // met; with a basic of £46k it is. Two states with different salaries count by the higher one,
  // as the candidate may live in either.
  for (const Case& test : std::vector<Case>{
           {165000, "USD", Pay{75000, 95000, "USD", "year"}, "", true},
           {165000, "USD", Pay{150000, 190000, "USD", "year"}, "", false},  // it may be enough
           {165000, "USD", Pay{150000, 165000, "USD", "year"}, "", false},
           {165000, "usd", Pay{75000, 0, "USD", "year"}, "", false},  // "from 75,000"
           {0, "USD", Pay{75000, 95000, "USD", "year"}, "", false},
           {165000, "USD", Pay{45, 60, "USD", "hour"}, "", true},
           {165000, "USD", Pay{90, 120, "USD", "hour"}, "", false},
           {165000, "USD", Pay{6000, 8000, "USD", "month"}, "", true},
           {165000, "USD", Pay{14000, 15000, "USD", "month"}, "", false},
           {165000, "USD", Pay{14000, 15000, "USD", ""}, "", false},  // it may be a month's
           {165000, "USD", Pay{80, 110, "USD", ""}, "", false},       // or an hour's
           {165000, "USD", Pay{75000, 95000, "USD", ""}, "", true},
           {165000, "USD", Pay{75000, 95000, "", "year"}, "", false},  // of what?
           // Another currency counts only when no exchange rate could make up for it.
           {165000, "USD", Pay{40000, 55000, "EUR", "year"}, "", true},
           {165000, "USD", Pay{85000, 105000, "EUR", "year"}, "", true},
           {165000, "USD", Pay{120000, 140000, "EUR", "year"}, "", false},
           {165000, "USD", Pay{8000, 10000, "BRL", "month"}, "", true},
           {165000, "USD", Pay{1, 2, "XYZ", "year"}, "", false},
           // In Brazil people are paid by the month, and say so without saying it.
           {9500, "BRL", Pay{3500, 4500, "BRL", "month"}, "", true},
           {9500, "BRL", Pay{9000, 12000, "BRL", "month"}, "", false},
           {120000, "BRL", Pay{6000, 8000, "BRL", "month"}, "", true},
           {120000, "BRL", Pay{9000, 11000, "BRL", "month"}, "", false},
           {9500, "BRL", Pay{60000, 70000, "BRL", "year"}, "", true},
           // In the posting's own words.
           {165000, "USD", {}, "Salary range: $75K–$95K", true},
           {165000, "USD", {}, "The base salary is $75,000 - $95,000 per year, plus equity.", true},
           {165000, "USD", {}, "Compensation: 75,000 to 95,000 USD annually", true},
           {165000, "USD", {}, "Pay: $38 - $45 an hour", true},
           {165000, "USD", {}, "Salary: $150k to $190k", false},
           {165000, "USD", {}, "The salary is $95,000 in Ohio.\nThe salary is $180,000 in California.", false},
           {165000, "USD", {}, "Salary in Ohio: $95,000 - $110,000; California: $160,000 - $190,000", false},
           {165000, "USD", {}, "Salary: $95K\nWe raised $20,000,000 in 2025.", true},
           {165000, "USD", {}, "Salary from $95,000", false},
           {165000, "USD", {}, "Salary: $95,000+", false},
           {165000, "USD", {}, "Salary: up to $95K DOE", true},
           {165000, "USD", {}, "Base salary: $75,000.00/yr - $95,000.00/yr", true},
           {165000, "USD", {}, "Base salary: $150,000.00/yr - $190,000.00/yr", false},
           {165000, "USD", {}, "Salary: 75-95k USD, for 40 hours", true},
           {165000, "USD", {}, "The salary is $95,000, and you get $90,000 in stock. 401(k).", true},
           {165000, "USD", {}, "Salary: $900,000 MXN per year", true},
           {165000, "USD", {}, "The base salary is $110,000 to $125,000 with a bonus of up to 8%.", true},
           {165000, "USD", {}, "Salary: 95,000", false},  // of what?
           {165000, "USD", {}, "We pay a $5,000 signing bonus.", false},
           {165000, "USD", {}, "We process $20,000 in pay every minute.", false},
           {165000, "USD", {}, "Competitive salary, 401(k), $1,500 learning budget", false},
           {9500, "BRL", {}, "Salário: R$ 4.500,00", true},
           {9500, "BRL", {}, "Faixa salarial: R$ 3.500 a R$ 4.500 por mês", true},
           {9500, "BRL", {}, "Remuneração: de R$ 3,5 mil a R$ 4,5 mil", true},
           {9500, "BRL", {}, "Salário: 4.500 reais", true},
           {9500, "BRL", {}, "Salário: R$ 12.000,00", false},
           {9500, "BRL", {}, "Salário a partir de R$ 4.500,00", false},
           {9500, "BRL", {}, "Salário a combinar. Vale-refeição de R$ 900,00", false},
           {60000, "GBP", {}, "Salary £28,000–£32,000 per annum", true},
           // An amount for a time needs no word for pay before it, where one could live on it.
           {45000, "GBP", {}, "Full time in Leeds, £19.20 per hour.", true},
           {45000, "GBP", {}, "£19.20 - £20.50 per hour, overtime at £28.80 per hour", true},
           {45000, "GBP", {}, "£48,000 per annum plus van", false},
           {45000, "GBP", {}, "We pay £40 a month for your gym.", false},
           {45000, "GBP", {}, "£25 per day for meals.", false},
           {45000, "GBP", {}, "Our customers save £9,000 a year.", false},
           {9500, "BRL", {}, "R$ 45 por hora", true},
           {9500, "BRL", {}, "R$ 4.500,00 mensais", true},
           {9500, "BRL", {}, "R$ 4.500 por mês, mais vale-refeição de R$ 900 por mês", true},
           {9500, "BRL", {}, "Vale-refeição de R$ 1.200 por mês", false},
           {9500, "BRL", {}, "R$ 90 por hora", false},
           // Some name the time first.
           {45000, "GBP", {}, "Day rate of £150, umbrella or Ltd.", true},
           {45000, "GBP", {}, "Day rate: £250 - £280", false},
           {45000, "GBP", {}, "Hourly rate £19.20", true},
           {45000, "GBP", {}, "£650 per week, 40 hours.", true},
           {45000, "GBP", {}, "OTE £55,000, basic £36,000.", true},
           {45000, "GBP", {}, "Basic £46k, £60k OTE.", false},
           {9500, "BRL", {}, "Valor hora: R$ 45", true}}) {
    profile::Preferences wanted;
    wanted.SalaryMin = test.minimum;
    wanted.SalaryCurrency = test.currency;
    jobs::Job job = titled("Engineer", test.description);
    job.Pay = test.pay;
    // This is the free function, which builds a PayWishes for each call, so the reading of the
    // minimum and its currency is tested along with the comparison. The message writes the pay
    // only when there is one, because an empty optional must not be dereferenced.
    EXPECT_EQ(PaysTooLittle(job, wanted), test.below)
        << test.minimum << " " << test.currency << ": " << test.description
        << (test.pay ? json::write(*test.pay) : std::string());
  }
}

// With the same description, a job in a town he didn't name passes the screening in the test of
// places below. Here it still raises a doubt, because the office is in Denver and remote work is
// only offered as a choice. The doubt goes away once the location itself says remote.
TEST(Wishes, AreADoubtForWhoSendsAlone) {
  profile::Preferences wanted;
  wanted.Locations = {"Austin, TX", "Remote US"};
  jobs::Job job = titled("Developer", "Work from our office, or remotely if you prefer.");
  job.Location = "Denver, CO";
  EXPECT_EQ(EligibilityDoubt(job, wanted), DoubtWhere);
  // Only the location changes on the same job, so the different answer can come from nothing else.
  job.Location = "Remote - Denver, CO";
  EXPECT_EQ(EligibilityDoubt(job, wanted), "");
}

// "Remote US" is a wish for remote work, and none for every office of the country.
TEST(Places, ForRemoteWorkOnly) {
  struct Case {
    std::vector<std::string> preferred;
    std::string location, mode, description;
    // True when any one of the wishes is met, not all of them.
    bool fits;
  };
  const std::vector<std::string> anna{"Austin, TX", "Remote US"};
  // A word for remote work limits the place in its own entry, in whatever order or language it is
  // written. "Remote, US" in one entry therefore refuses an office in Denver, but "Remote" and
  // "United States" as two entries accept it, since the second wish stands by itself. A town
  // joined to such a word by "or" or a slash remains a wish for the town: "Remote/Austin" accepts
  // an office in Austin. Remote work must still be in the right country, so "Remote US" refuses a
  // remote job in Berlin.
  for (const Case& test : std::vector<Case>{
           {anna, "San Francisco", "onsite", "", false},
           {anna, "San Francisco, CA", "hybrid", "", false},
           {anna, "New York, NY, US", "onsite", "", false},
           {anna, "San Francisco", "remote", "", true},
           {anna, "Remote - New York, United States", "remote", "", true},
           {anna, "United States", "remote", "", true},
           {anna, "Remote", "remote", "", true},
           {anna, "Berlin, Germany", "remote", "", false},
           {anna, "Austin", "onsite", "", true},
           {anna, "Austin, Texas, United States", "hybrid", "", true},
           {anna, "San Francisco; Austin", "onsite", "", true},
           {{"London, Remote UK"}, "London", "hybrid", "", true},  // both in one entry
           {{"London, Remote UK"}, "Manchester", "hybrid", "", false},
           {{"London, Remote UK"}, "Manchester", "remote", "", true},
           // Where the listing doesn't say, the description does. Who names a town and no remote work means an office.
           {anna, "San Francisco", "unknown", "This is a fully remote role.", true},
           {anna, "San Francisco", "unknown", "This is an on-site position in San Francisco.", false},
           {anna, "San Francisco", "unknown", "Our team is small, friendly and curious.", false},
           {anna, "San Francisco", "", "This is not a remote position.", false},
           {anna, "San Francisco", "unknown", "Work from our office, or remotely if you prefer.", true},
           {anna, "San Francisco (hybrid or remote)", "unknown", "", true},
           {anna, "United States", "unknown", "Our team is small.", true},
           {anna, "Austin, TX", "unknown", "Our team is small.", true},
           {{"Remote US"}, "Austin, TX", "onsite", "", false},
           {{"Remote (US)"}, "Denver, CO", "hybrid", "", false},
           {{"US - Remote"}, "Denver, CO", "remote", "", true},
           {{"United States (remote only)"}, "Denver, CO", "onsite", "", false},
           {{"Remoto Brasil"}, "São Paulo, Brazil", "onsite", "", false},
           {{"Brasil (remoto)"}, "São Paulo, Brazil", "remote", "", true},
           {{"Home office - Brasil"}, "Recife", "hybrid", "", false},
           {{"Remote, US"}, "Denver, CO", "onsite", "", false},
           {{"Remote in the US or Canada"}, "Toronto", "onsite", "", false},
           {{"Remote in the US or Canada"}, "Toronto", "remote", "", true},
           {{"WFH, UK"}, "London", "hybrid", "", false},
           {{"Teletrabalho Portugal"}, "Lisbon", "onsite", "", false},
           {{"Remote/US"}, "Denver, CO", "onsite", "", false},
           {{"Austin, TX / Remote US"}, "Austin", "onsite", "", true},
           {{"Austin, TX / Remote US"}, "Denver, CO", "onsite", "", false},
           {{"Campinas", "Remoto"}, "São Paulo", "onsite", "", false},
           {{"Campinas", "Remoto"}, "Campinas, São Paulo, Brazil", "onsite", "", true},
           {{"Campinas", "Remoto"}, "São Paulo, Brazil", "remote", "", true},
           // Either of two wishes.
           {{"Austin, TX or remote"}, "Austin", "onsite", "", true},
           {{"Campinas ou remoto"}, "Campinas", "hybrid", "", true},
           {{"Austin (hybrid or remote)"}, "Austin", "hybrid", "", true},
           {{"Remote/Austin"}, "Austin", "onsite", "", true},
           {{"Remote", "United States"}, "Denver, CO", "onsite", "", true},
           {{"Anywhere in the US"}, "Denver, CO", "onsite", "", true}}) {
    profile::Profile profile;
    profile.Preferences.Locations = test.preferred;
    jobs::Job job = titled("Engineer", test.description);
    job.Location = test.location;
    job.WorkMode = test.mode;
    // The locations are the only preference set, and the profile is otherwise empty, so a reason
    // can be put down to the place. The reason is kept in a variable because the failure message
    // shows it, which tells whether a row failed on the place or on something else.
    const std::string reason = Screening(profile, profile.Preferences, nullptr).Reason(job, Time());
    EXPECT_EQ(reason.empty(), test.fits) << text::join(test.preferred, " | ") << ": " << test.location << ", "
                                         << test.mode << ", " << test.description << ": " << reason;
  }
}

// The border between a month and a year moves with the currency: 25,000 is a year's pay in EUR,
// yet 26,000 in ZAR and 46,000 in SEK are a month's. Between the two lies a range that stays
// undecided, such as 30,000 BRL. A small amount isn't always a month's either: 25 USD and 5,000 of
// an unknown currency stay with the year.
TEST(Wishes, ALittlePayIsThatOfAMonth) {
  const struct {
    int64_t amount;
    const char* currency;
    PayTime time;
  } cases[]{{20000, "BRL", PayTime::Month}, {30000, "BRL", PayTime::Unsure}, {120000, "brl", PayTime::Year},
            {3000, "USD", PayTime::Month},  {1500, "EUR", PayTime::Month},   {25, "USD", PayTime::Year},
            {5000, "XXX", PayTime::Year},   {26000, "ZAR", PayTime::Month},  {420000, "ZAR", PayTime::Year},
            {46000, "SEK", PayTime::Month}, {540000, "SEK", PayTime::Year},  {4500, "EUR", PayTime::Month},
            {48000, "NOK", PayTime::Month}, {25000, "EUR", PayTime::Year}};
  for (const auto& [amount, currency, time] : cases) EXPECT_EQ(TimeOfWish(amount, currency), time) << amount;
}

}  // namespace
}  // namespace quillon::judge
