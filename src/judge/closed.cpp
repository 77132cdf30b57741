/*
 * Decides from a posting's own words whether it is too late to apply. Each sentence is first
 * searched for a statement that the job is filled or closed, and one match that isn't about the
 * future settles it. Otherwise deadline phrases with a date behind them are compared with `now`,
 * which needs a time that isn't zero.
 */
#include "judge/closed.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"
#include "judge/normalise.h"
#include "judge/posting_text_internal.h"

namespace quillon::judge {
namespace {

// The latest day that a date may mean: "10/05/2024" is in May or in October.
Time lastDay(const Match& match) {
  // A group that can't be read as a number becomes 0, which mayBe refuses as a month or a day.
  const auto number = [&](size_t group) { return int(text::integer(match[group]).value_or(0)); };
  Time last;
  const auto mayBe = [&](int year, int month, int day) {
    if (month >= 1 && month <= 12 && day >= 1 && day <= 31) last = std::max(last, Time::fromCivil(year, month, day));
  };
  // Each block reads one way of writing a date, so its group numbers must follow the order of the
  // brackets in `deadline`. "10/05/2024" gives 10 May and 5 October, of which the later stays;
  // "20/02/2026" leaves one reading, as there is no month 20.
  if (match.has(1)) mayBe(number(1), number(2), number(3));
  if (match.has(4)) {
    mayBe(number(6), number(5), number(4));
    mayBe(number(6), number(4), number(5));
  }
  if (match.has(7)) mayBe(number(9), text::monthNamed(match[7]), number(8));
  if (match.has(10)) mayBe(number(12), text::monthNamed(match[11]), number(10));
  return last;
}

}  // namespace

bool SaysItIsOver(const jobs::Job& job, const Time& now) {
  static const Pattern over(
      R"((?i)\b(?:position|job|role|vacancy|post|posting) (?:has (?:now )?been|was|is now) (?:filled|closed)\b|)"
      R"(\bno longer (?:accepting|taking) applications\b|\bapplications (?:are|have) (?:now )?closed\b|)"
      R"(\bvagas? (?:j[aá] )?(?:foi |foram |est[aá] )?(?:encerrada|preenchida)s?\b|\b(?:inscri[cç][oõ]es|candidaturas) encerradas\b|)"
      R"(\bwe(?:['’]ve| have) (?:now )?(?:found|filled|chosen) [^.;\n]{3,40}\bthank|)"
      R"(\bprocesso seletivo encerrado\b|\bn[aã]o estamos mais recebendo (?:curr[ií]culos|candidaturas)\b)"),
      deadline(
          R"((?i)\b(?:apply by|apply before|applications? (?:close|closes|are due|accepted until)|application deadline|deadline (?:to apply|for applications)|)"
          R"(closing date|(?:inscri[cç][oõ]es|candidaturas?|curr[ií]culos?)(?: abertas)? at[eé]|candidate-se at[eé]|prazo (?:de|para) inscri[cç][aã]o)[^\n.;\d]{0,40}?)"
          R"((?:(\d{4})-(\d\d)-(\d\d)|(\d{1,2})[/.](\d{1,2})[/.](\d{4})|(\pL{3,9})\.? (\d{1,2})(?:st|nd|rd|th)?,? (\d{4})|)"
          R"((\d{1,2})(?:º|st|nd|rd|th)?(?: de| of)? (\pL{3,9})\.?(?: de|,)? (\d{4})))");
  // "Open until the position is filled", "once the vacancy has been filled"
  static const Phrases later{"until", "once", "when", "if", "after", "as soon as", "ate", "quando", "apos", "caso"};
  // The line break keeps a deadline phrase in the title from taking a date in the description: the
  // gap between phrase and date can't cross it.
  const std::string text = job.Title + "\n" + job.DescriptionText;
  // Only the words before the match can put it in the future: "open until the position has been
  // filled" doesn't count.
  for (const std::string_view sentence : sentencesOf(text))
    if (const auto found = over.find(sentence); found && !later.in(NormText(sentence.substr(0, found->start))))
      return true;
  if (now.isZero()) return false;
  // One past deadline is enough, even if the text also names a later one.
  return std::ranges::any_of(deadline.findAll(text), [&](const Match& match) {
    const Time last = lastDay(match);
    return !last.isZero() && last + 48h < now;  // by then the day has ended everywhere in the world
  });
}

}  // namespace quillon::judge
