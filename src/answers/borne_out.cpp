#include "answers/borne_out.h"

#include "answers/accounts_internal.h"
#include "answers/hours_internal.h"
#include "answers/intents.h"
#include "answers/numbers_internal.h"
#include "answers/trades_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/wording.h"
#include "answers/words/skills_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_sheet.h"

namespace quillon::answers {
namespace {

std::string told(const profile::Experience& position) {
  return fmt::format("{} {} {} {} {}", position.Company, position.Title, position.Location,
                     text::join(position.Highlights, " "), text::join(position.Skills, " "));
}

std::string told(const profile::Profile& profile) {
  std::string all = fmt::format("{} {} {} {}", profile.Basics.Headline, profile.Basics.Location,
                                text::join(profile.Skills, " "), text::join(profile.Certs, " "));
  for (const profile::Experience& position : profile.Experience) all += " " + told(position);
  for (const profile::Education& school : profile.Education)
    all += fmt::format(" {} {} {}", school.School, school.Degree, school.Field);
  for (const profile::Language& language : profile.Languages)
    all += fmt::format(" {} {}", language.Name, language.Level);
  return all;
}

}  // namespace

bool BorneOut(const store::FieldResult& field, const profile::Profile& profile, const Time& now) {
  const std::string question = Normalize(CleanLabel(field.Label));
  // What he wants, would do, owns or needs no career tells, nor when he can work.
  static const Phrases wishes = phrasesOf(together({words::wantsOrOwns, words::wouldHe}));
  if (wishes.in(question) || hoursNamed(question)) return false;
  const auto covers = [&](const std::string& text) {
    const std::string normal = Normalize(text);
    return saysNoMore(IntentYearsExperience, question, normal) &&
           !(tradesIn(question) & ~withBroader(tradesIn(normal)));
  };
  if (!covers(told(profile))) return false;
  static const Phrases years{"year", "years", "yrs", "ano", "anos"};
  const auto amount = rangeOf(field.Value);
  if (!amount || !years.in(question + " " + Normalize(field.Value))) return true;
  profile::Profile those;
  for (const profile::Experience& position : profile.Experience)
    if (covers(told(position))) those.Experience.push_back(position);
  for (const profile::Answer& answer : profile::DefaultAnswers(those, now))
    if (answer.Key == "years_of_experience") return amount->low <= double(text::integer(answer.Text).value_or(0));
  return amount->low <= 0;
}

}  // namespace quillon::answers
