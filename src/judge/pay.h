#pragma once
// Pay as texts write it: amounts of money, and for what time they are.
#include <optional>
#include <string>
#include <string_view>

#include "jobs/jobs.h"

namespace quillon::judge {

// The lowest and highest amount and the currency in a text about pay; the caller finds out the interval. Nothing when
// there is no amount or the first one is 0. The last amount counts as the highest, even if it is smaller than the
// first.
std::optional<jobs::Compensation> ParseMoneyRange(std::string_view text);

// For what time a text about pay says that it is: "hour", "day", "week", "month" or "year". Empty when it names none,
// or several.
std::string_view PayTimeIn(std::string_view text);
// The words by which it knows them, as a list of words/*.txt.
const std::string& PayTimeWords();
// How often a year has this time, for somebody who works all day; 0 for a text that is no such time.
int TimesInAYear(std::string_view payTime);

// The pay with the interval that the text names. Postings know an hour's, a month's and a year's pay, so a day's and a
// week's becomes a year's. If the text names none, it is the `usual` one, unless so little is only paid for an hour.
jobs::Compensation PaidFor(std::string_view text, jobs::Compensation pay, std::string_view usual = {});

}  // namespace quillon::judge
