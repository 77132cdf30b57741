#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/age_internal.h"
#include "answers/words/shared_internal.h"

// When he was born, and how old he is.
namespace quillon::answers {
namespace {

// How old he is, in full years, as far as one knows it.
struct Ages {
  int least = 0, most = 150;
  // Whether he is so old; nothing when that isn't sure.
  std::optional<bool> within(int from, int to = 150) const {
    if (from <= least && most <= to) return true;
    return most < from || to < least ? std::optional(false) : std::nullopt;
  }
};

// By a date as forms write it: "14/08/1995", "1995-08-14", "1995-08". Of 03/04 nobody knows which one is the month.
std::optional<Ages> agesOf(std::string_view birth, const Time& now) {
  static const Pattern date(R"(^\D*(?:(\d{1,2})[/.-](\d{1,2})[/.-](\d{4})|(\d{4})-(\d\d)(?:-(\d\d))?)\D*$)");
  const auto parts = date.find(birth);
  if (!parts) return std::nullopt;
  const auto part = [&](size_t group) { return int(text::integer((*parts)[group]).value_or(0)); };
  std::optional<Ages> ages;
  const Time::Civil today = now.civil();
  const auto read = [&](int year, int month, int day) {
    if (month < 1 || month > 12 || day < 1 || day > 31) return;
    const bool passed = std::pair(month, day) <= std::pair(today.month, today.day);
    const int age = today.year - year - (passed ? 0 : 1);
    ages = ages ? Ages{std::min(ages->least, age), std::max(ages->most, age)} : Ages{age, age};
  };
  if (parts->has(1)) {
    read(part(3), part(1), part(2));
    read(part(3), part(2), part(1));
  } else {
    read(part(4), part(5), parts->has(6) ? part(6) : 1);
    read(part(4), part(5), parts->has(6) ? part(6) : 31);
  }
  return ages;
}

// As he has said it. A Swedish "Personnummer" begins with it: "19900314-2388".
Value dateOfBirth(const Asked& asked) {
  if (Value told = asked.known.told(IntentDateOfBirth)) return told;
  static const Pattern number(R"(^((?:19|20)\d\d)(0[1-9]|1[0-2])(\d\d)-?\d{4}$)");
  if (asked.candidate().homeCountry == "se")
    for (const profile::Answer& said : asked.profile().Answers)
      if (const auto date = number.find(text::trim(said.Text)))
        return answer(fmt::format("{}-{}-{}", (*date)[1], (*date)[2], (*date)[3]), fromBank);
  return {};
}

std::optional<Ages> bornAges(const Asked& asked) { return agesOf(dateOfBirth(asked).Text, asked.candidate().now); }

// By his date of birth; else he is at least so old as he says, and as his jobs do: nobody begins to work before he is
// fourteen.
Ages agesOf(const Asked& asked) {
  if (const auto born = bornAges(asked)) return *born;
  Ages ages{.least = polarityOf(asked.known.told(IntentOver18)) == Polarity::Yes ? 18 : 0};
  for (const profile::Experience& job : asked.profile().Experience)
    if (const auto since = agesOf(job.Start, asked.candidate().now))
      ages.least = std::max(ages.least, 14 + since->least);
  return ages;
}

std::string yesOrTick(const Asked& asked, std::optional<bool> yes) {
  if (!yes) return "";
  if (asked.control.LoneCheckbox()) return *yes ? "Yes" : "";
  return yesOrNo(asked, FactOldEnough, *yes);
}

// "Are you over 21?"
std::string oldEnough(const Asked& asked) {
  static const Pattern number(R"(\b(\d\d)\b)");
  // "You must be at least 21. Are you?"
  const std::string_view question = number.matches(asked.question) ? asked.question : asked.all;
  const std::string normal = Normalize(question);
  const auto numbers = number.findAll(normal);
  const Ages his = agesOf(asked);
  // "Are you aged 18 to 29?"
  static const Pattern between(R"(\b(\d\d) (?:to|and|e|a|ate|y) (\d\d)\b)");
  if (const auto ages = between.find(normal); ages && numbers.size() == 2)
    return yesOrTick(asked, his.within(int(*text::integer((*ages)[1])), int(*text::integer((*ages)[2]))));
  if (numbers.size() != 1 || !rangeOf(question)) return "";
  const int least = int(*text::integer(numbers[0][1])) +
                    (mentions<words::olderThan>(normal) && !mentions<words::orOlder>(normal) ? 1 : 0);
  return yesOrTick(asked, his.within(least));
}

// What he said, or what his date of birth says.
Value ofAge(const Asked& asked) {
  // and not how old he is
  if (asked.mentions<words::leastAge>() && asked.question.ends_with('?')) return {};
  if (Value said = asked.known.general(IntentOver18)) return said;
  const auto adult = agesOf(asked).within(18);
  return answer(!adult ? "" : *adult ? "Yes" : "No", fromProfile);
}

// A number as it is, or the only option whose range holds it.
std::string inControl(int number, const Control& control) {
  if (control.Options.empty()) return std::to_string(number);
  return onlyOption(control, [&](const std::string&, const std::string& label) {
    const auto range = rangeOf(label);
    return range && range->low <= number && number <= range->high;
  });
}
std::string age(const Asked& asked) {
  const auto ages = bornAges(asked);
  if (!ages) return "";
  std::string answer = inControl(ages->least, asked.control);
  return answer == inControl(ages->most, asked.control) ? answer : "";
}
std::string birthYear(const Asked& asked) {
  static const Pattern year(R"(\b((?:19|20)\d\d)\b)");
  const std::string born = dateOfBirth(asked).Text;
  const auto found = year.find(born);
  return found ? inControl(int(*text::integer((*found)[1])), asked.control) : "";
}

// "18 or over; Under 18" for who is of age.
int chooseOfAge(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentOver18, value, options, question); i >= 0) return i;
  const Polarity polarity = AnswerPolarity(value);
  if (mentions<words::younger>(Normalize(saidBy(question).asks)) ||
      (polarity != Polarity::Yes && polarity != Polarity::No))
    return -1;
  return onlyIndex(options, [&](const std::string&, const std::string& option) {
    const auto age = rangeOf(option);
    return age && (polarity == Polarity::Yes ? age->low >= 18 : age->high < 18);
  });
}

}  // namespace

std::vector<Subject> ageSubjects() {
  return {
      {.intent = IntentDateOfBirth,
       .key = "date_of_birth",
       .traits = trait::onlyHis | trait::identifies,
       .guesses = {{kind::typed, words::dateOfBirth}},
       .words = words::dateOfBirth,
       .value = dateOfBirth},
      {.intent = IntentOver18,
       .key = "over_18",
       .traits = trait::onlyHis,
       .words = words::over18.more({.guessUnless = words::aboutSkills}),
       .value = ofAge,
       .choose = chooseOfAge},
      {.intent = FactOldEnough, .words = words::oldEnough, .tell = oldEnough},
      {.intent = "fact:age", .traits = trait::identifies, .words = words::age, .tell = age},
      {.intent = "fact:birth year", .traits = trait::identifies, .words = words::birthYear, .tell = birthYear},
  };
}

}  // namespace quillon::answers
