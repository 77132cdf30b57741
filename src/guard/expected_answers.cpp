#include "guard/expected_answers.h"

#include <algorithm>
#include <chrono>
#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "base/time.h"
#include "base/url.h"
#include "base/written.h"
#include "judge/countries.h"
#include "judge/form_texts.h"

namespace quillon::guard {
namespace {

// How a value in a request compares with an answer in the form.
enum class Says { Nothing, Same, Other };

// Only letters and digits, so that "first_name", "firstName" and "First name" are equal.
std::string lettersOf(std::string_view text) { return text::replaceAll(judge::Normalize(text), " ", ""); }

// The value as it shows on the page.
std::string readable(std::string_view text) {
  static const Pattern tags(R"(</?[a-zA-Z][^<>]*>)");
  std::string plain(text::trim(text));
  if (text::contains(plain, "<")) plain = std::string(text::trim(tags.replaceAll(plain, " ")));
  if (!text::contains(plain, "&")) return plain;
  static constexpr std::pair<std::string_view, std::string_view> signs[] = {
      {"&nbsp;", " "}, {"&lt;", "<"},   {"&gt;", ">"},   {"&quot;", "\""}, {"&#34;", "\""},
      {"&#39;", "'"},  {"&#x27;", "'"}, {"&#x2F;", "/"}, {"&apos;", "'"},  {"&amp;", "&"}};
  for (const auto& [from, to] : signs) plain = text::replaceAll(plain, from, to);
  return plain;
}

// Whether a value is an id, such as that of an option, an upload or a session.
bool isMark(std::string_view text) {
  if (text.empty() || text::contains(text, " ") || text::contains(text, "@")) return false;
  static const Pattern marks(
      R"(^(\d+|[0-9a-fA-F-]{16,}|\w*_\w*|[A-Z0-9]{1,3}|(data|blob):.*|[\w+/=-]{24,}|[\w.:-]*\d[\w.:-]*[a-zA-Z][\w.:-]{8,})$)");
  return marks.matches(text);
}

// ---- numbers ------------------------------------------------------------------------------------------------------

std::string_view withoutZeros(std::string_view digits) { return text::trimLeftOf(digits, "0"); }

// Compares phone numbers. The country's and the area's code may be missing. The end may only be missing while the
// number is still being typed.
Says phone(std::string_view own, std::string_view sent, bool typing) {
  const std::string wanted = text::digitsOf(own), held = text::digitsOf(sent);
  if (held.size() < 7 || held.size() > 17) return Says::Nothing;
  const std::string_view a = withoutZeros(wanted), b = withoutZeros(held);
  return a.ends_with(b) || b.ends_with(a) || (typing && text::contains(a, b)) ? Says::Same : Says::Other;
}

// "93.40" is "93.4", and "60000.00" is "60000".
std::string digitsThatCount(std::string_view number) {
  static const Pattern fraction(R"([.,](\d{1,2})\D*$)");
  std::string digits = text::digitsOf(number);
  const auto found = fraction.find(number);
  for (size_t i = found ? (*found)[1].size() : 0; i > 0 && digits.ends_with('0'); --i) digits.pop_back();
  return digits;
}

Says number(std::string_view own, std::string_view sent, bool typing) {
  const std::string wanted = digitsThatCount(own), held = digitsThatCount(sent);
  if (held.empty() || wanted.empty()) return Says::Nothing;
  static const Pattern month(R"(^\d{4}-\d\d$)");
  const bool turned = month.matches(own) && held == wanted.substr(4) + wanted.substr(0, 4);  // "04/2019"
  // some sites send amounts in cents
  const bool same = held == wanted || turned || held == wanted + "00" || wanted == held + "00";
  return same || (typing && wanted.starts_with(held)) ? Says::Same : Says::Other;
}

bool isNumber(std::string_view text) {
  static const Pattern numbers(R"(^[^\pL\d]*\d[\d\s.,/-]*[^\pL\d]*$)");
  return numbers.matches(text);
}

// ---- days ---------------------------------------------------------------------------------------------------------

using std::chrono::sys_days;

std::optional<sys_days> dayOf(int64_t year, int64_t month, int64_t day) {
  if (year < 100) year += 2000;
  const std::chrono::year_month_day date{std::chrono::year(int(year)), std::chrono::month(unsigned(month)),
                                         std::chrono::day(unsigned(day))};
  if (year < 1900 || year > 2200 || !date.ok()) return std::nullopt;
  return sys_days(date);
}

int64_t monthIn(std::string_view normal) {
  for (const auto word : text::fields(normal))
    if (const int month = text::monthNamed(word)) return month;
  return 0;
}

// All days that a text may mean, with day, month and year in any order.
std::vector<sys_days> daysIn(std::string_view text) {
  std::vector<int64_t> numbers;
  static const Pattern digits(R"(\d+)");
  for (const Match& match : digits.findAll(text)) {
    const std::string_view part = text.substr(match.start, match.end - match.start);
    numbers.push_back(text::integer(part).value_or(0));
    if (numbers.size() == 1 && (part.size() == 10 || part.size() == 13)) {
      const Time::Civil day = Time::fromUnix(part.size() == 13 ? numbers[0] / 1000 : numbers[0]).civil();
      if (auto found = dayOf(day.year, day.month, day.day)) return {*found};
    }
    if (numbers.size() == 1 && part.size() == 8) {
      std::vector<sys_days> days;
      const int64_t all = numbers[0];
      for (const auto found :
           {dayOf(all / 10000, all / 100 % 100, all % 100), dayOf(all % 10000, all / 10000 % 100, all / 1000000),
            dayOf(all % 10000, all / 1000000, all / 10000 % 100)})
        if (found) days.push_back(*found);
      return days;
    }
  }
  std::vector<sys_days> days;
  const auto add = [&](int64_t year, int64_t month, int64_t day) {
    if (const auto found = dayOf(year, month, day)) days.push_back(*found);
  };
  if (const int64_t month = monthIn(judge::Normalize(text)); month && numbers.size() >= 2) {
    add(numbers[1], month, numbers[0]);
    add(numbers[0], month, numbers[1]);
  } else if (numbers.size() >= 3) {
    add(numbers[0], numbers[1], numbers[2]);
    add(numbers[2], numbers[1], numbers[0]);
    add(numbers[2], numbers[0], numbers[1]);
  }
  return days;
}

Says day(std::string_view own, std::string_view sent, bool typing) {
  const std::vector<sys_days> wanted = daysIn(own), held = daysIn(sent);
  if (wanted.empty() || held.empty()) return Says::Nothing;
  // A half-typed date may look like a different one.
  const std::string digits = text::digitsOf(own), typed = text::digitsOf(sent);
  if (typing && digits.size() == 8 && typed.size() < 8) {
    const std::string year = digits.substr(0, 4), month = digits.substr(4, 2), date = digits.substr(6);
    for (const std::string& order : {year + month + date, date + month + year, month + date + year})
      if (order.starts_with(typed)) return Says::Same;
  }
  // Midnight here can be the day before or after in the site's time zone.
  const std::chrono::days near(text::contains(sent, ":") || typed.size() == 10 || typed.size() == 13 ? 1 : 0);
  const bool same = std::ranges::any_of(
      held, [&](sys_days one) { return one - wanted.front() <= near && wanted.front() - one <= near; });
  return same ? Says::Same : Says::Other;
}

// ---- words --------------------------------------------------------------------------------------------------------

Says place(std::string_view own, std::string_view sent) {
  const std::string wanted = judge::Normalize(own), held = judge::Normalize(sent);
  const auto words = [](std::string_view text) {
    std::set<std::string, std::less<>> words;
    for (const auto word : text::fields(text))
      // only the first four letters are compared, so that "Brazil" equals "Brasil"
      if (word.size() > 2) words.emplace(word.substr(0, 4));
    return words;
  };
  const auto own_ = words(judge::Normalize(text::cut(own, ",").before)), all = words(wanted), others = words(held);
  const auto shares = [&](const auto& some) {
    return std::ranges::any_of(some, [&](const auto& word) { return others.contains(word); });
  };
  if (others.empty() || isMark(sent) || isNumber(sent)) return Says::Nothing;
  if (shares(own_)) return Says::Same;
  if (!text::contains(sent, ",") && shares(all)) return Says::Same;  // the site only asks for the country
  const std::string country = judge::CountryNamed(sent);
  if (!country.empty()) return country == judge::CountryOf(own) ? Says::Same : Says::Other;
  return Says::Other;
}

Says words(std::string_view own, std::string_view sent) {
  const std::string wanted = lettersOf(own), held = lettersOf(sent);
  if (held.empty() || wanted.empty()) return Says::Nothing;
  // Some pages shorten an answer, add a word before it, or send what was typed so far.
  if (text::contains(wanted, held) || text::contains(held, wanted)) return Says::Same;
  if (text::contains(sent, "%"))
    if (const auto plain = queryUnescaped(sent); plain && *plain != sent) return words(own, *plain);
  if (isMark(sent) || isNumber(sent) != isNumber(own)) return Says::Nothing;
  const size_t start = size_t(std::ranges::mismatch(wanted, held).in1 - wanted.begin());
  return start >= 24 ? Says::Same : Says::Other;
}

Says choice(const Answer& own, std::string_view sent) {
  const std::string held = lettersOf(sent), normal = judge::Normalize(sent);
  if (held.empty() && sent != "+") return Says::Nothing;
  const auto is = [&](const Answer::Option& option) {
    return held == lettersOf(option.Label) || held == lettersOf(option.Value);
  };
  if (std::ranges::any_of(own.Options, [&](const auto& option) { return option.Chosen && is(option); }))
    return Says::Same;

  const std::optional<bool> said = normal == "on" ? true : normal == "off" ? false : judge::YesOrNo(normal);
  if (own.Options.size() == 1) {  // a single tick box
    if (own.Options[0].Chosen) return said == true ? Says::Same : Says::Nothing;
    return normal == "true" || normal == "on" || is(own.Options[0]) ? Says::Other : Says::Nothing;
  }
  // A number is the option's place in the list, unless the options are numbers themselves.
  const bool counts = isNumber(sent) && std::ranges::all_of(own.Options, [](const auto& option) {
                        return option.Value.empty() || option.Value == option.Label;
                      });
  if (!counts && std::ranges::any_of(own.Options, is)) return Says::Other;
  if (!said) return Says::Nothing;
  for (const auto& option : own.Options)
    if (option.Chosen && option.Yes) return option.Yes == said ? Says::Same : Says::Other;
  return Says::Nothing;
}

bool isAddress(std::string_view text) { return text::contains(text, "@") && !text::contains(text, " "); }

Says compare(const Answer& own, std::string_view value, bool typing) {
  const std::string sent = readable(value);
  if (sent.empty()) return Says::Nothing;
  switch (own.Kind) {
    case Answer::Phone: return phone(own.Value, sent, typing);
    case Answer::Day: return day(own.Value, sent, typing);
    case Answer::Place: return place(own.Value, sent);
    case Answer::Choice: return choice(own, sent);
    case Answer::File: return Says::Nothing;
    case Answer::Text: break;
  }
  if (isAddress(own.Value) && !isAddress(sent)) return Says::Nothing;
  return isNumber(own.Value) && isNumber(sent) ? number(own.Value, sent, typing) : words(own.Value, sent);
}

// Whether a value can be recognised without the name of its field.
bool speaksForItself(const Answer& answer) {
  return answer.Kind == Answer::Phone || (answer.Kind == Answer::Text && isAddress(answer.Value));
}

// ---- names --------------------------------------------------------------------------------------------------------

enum class Fits {
  No,
  Like,    // the name is similar, but may mean somebody else's
  Inside,  // it is a part of the answer, or tells something about it
  Surely
};

// Names that only group the answers of a form. Inside any other group, "name" may be the employer's.
bool isWrapper(std::string_view step) {
  static const Pattern wrappers(
      R"(^(\d+|variables|input|data|payload|body|attributes|(job)?(application|candidate|applicant|submission|candidatura)|person(al)?(info|information|details|data)?|user|profile|contact(info|details|data)?|basics?|details|form(data|values)?|fields?|values?|answers?|responses?|questions?|request|params)$)");
  return wrappers.matches(step);
}

Fits fits(const std::set<std::string>& names, const std::vector<std::string>& path) {
  std::string whole;
  std::vector<std::string> steps;
  for (const std::string& step : path) whole += steps.emplace_back(lettersOf(step));
  if (steps.empty()) return Fits::No;
  if (names.contains(whole)) return Fits::Surely;
  bool wrapped = true;
  for (size_t i = 0; i < steps.size(); ++i) {
    if (names.contains(steps[i]) && steps[i].size() > 1)
      return !wrapped ? Fits::Like : i + 1 == steps.size() ? Fits::Surely : Fits::Inside;
    wrapped = wrapped && isWrapper(steps[i]);
  }
  const std::string& last = steps.back();
  const bool like = last.size() >= 4 && std::ranges::any_of(names, [&](const std::string& name) {
                      return name.size() >= 4 && (text::contains(name, last) || text::contains(last, name));
                    });
  return like ? Fits::Like : Fits::No;
}

// Whether a different value in such a field contradicts the answer.
bool counts(Fits how, const Answer& answer, std::string_view value) {
  if (how != Fits::Inside) return how == Fits::Surely || speaksForItself(answer);
  static const Pattern states("(?i)^(true|false|on|off|\\d*)$");
  return speaksForItself(answer) || answer.Kind == Answer::Day ||
         (answer.Kind == Answer::Choice && !states.matches(value));
}

// ---- a whole request -----------------------------------------------------------------------------------------------

// What a request says about one answer.
struct Seen {
  bool named = false, same = false;  // named: it has a field for this answer
  bool other = false;                // it says something else …
  bool perhaps = false;              // … but perhaps in another answer's field
  bool another = false;              // it contains an option that wasn't chosen, where several can be
};

std::set<std::string> namesOf(const Answer& answer) {
  std::set<std::string> names{lettersOf(answer.Label)};
  for (const std::string& name : answer.Names) names.insert(lettersOf(name));
  names.erase("");
  return names;
}

// Compares one field of a request with all answers. Several rows of a form may use the same names (a list of referees,
// for example). If one of them has the right value, the others don't contradict.
void compareField(const Content::Piece& field, const std::vector<Answer>& answers,
                  const std::vector<std::set<std::string>>& names, bool typing, std::vector<Seen>& seen) {
  std::vector<size_t> others, perhaps;
  bool right = false;
  for (size_t i = 0; i < answers.size(); ++i) {
    const Fits how = fits(names[i], field.Path);
    if (how == Fits::No) continue;
    seen[i].named |= how == Fits::Surely;
    const Says says = compare(answers[i], field.Value, typing);
    if (says == Says::Same) {
      seen[i].same = true;
      right |= how == Fits::Surely;
    } else if (says == Says::Other && how == Fits::Surely) {
      others.push_back(i);
    } else if (says == Says::Other && counts(how, answers[i], field.Value)) {
      perhaps.push_back(i);
    }
  }
  if (right) return;
  for (const size_t i : perhaps) seen[i].perhaps = true;
  for (const size_t i : others) (answers[i].Several ? seen[i].another : seen[i].other) = true;
}

// Whether a request holds this file. Forms in the simple encoding can't carry files, but contain their names.
bool holdsFile(const Content& content, const Answer& file) {
  return std::ranges::any_of(content.Pieces, [&](const Content::Piece& piece) {
    const std::string value = pathUnescaped(piece.Value).value_or(piece.Value);
    return text::contains(lettersOf(value), lettersOf(file.Value)) && !(content.IsForm && value == file.Value);
  });
}

// ---- what a text tells, whatever its form -------------------------------------------------------------------------

// The text by which an answer is recognised anywhere in a request; empty when it is too short or too common for that.
std::string signOf(const Answer& answer) {
  constexpr size_t word = 5, number = 8, enough = 24;
  if (answer.Kind != Answer::Text && answer.Kind != Answer::Phone) return {};
  const std::string digits = text::digitsOf(answer.Value);
  if (answer.Kind == Answer::Phone || isNumber(answer.Value))
    return digits.size() < number ? "" : digits.substr(digits.size() - number);
  std::string sign = lettersOf(text::cut(text::trim(answer.Value), "\n").before);
  if (sign.size() < word) return {};
  return std::string(text::firstCharacters(sign, enough));
}

// Collects the text, and the decoded form of its long words.
void readAll(std::string_view text, int depth, std::string& all) {
  constexpr size_t shortest = 8, longest = 1 << 16;  // anything longer is a file
  static const Pattern words(R"([\w+/%-]{8,}={0,2})"), steps(R"([\w%-]{8,}={0,2})");
  std::set<std::string, std::less<>> seen;
  const auto read = [&](std::string_view word) {
    if (word.size() < shortest || word.size() > longest || !seen.emplace(word).second) return;
    const std::string plain = pathUnescaped(word).value_or(std::string(word));
    for (const auto& decoded : {text::fromHex(plain), text::fromBase64(plain)})
      if (decoded && !decoded->empty()) readAll(*decoded, depth - 1, all);
  };
  const std::string plain = text::contains(text, "%") ? queryUnescaped(text).value_or(std::string(text)) : "";
  all.append(text).append("\n").append(plain).append("\n");
  if (depth == 0) return;
  // a slash may be a part of the encoded word, or separate the parts of an address
  for (const Pattern* pattern : {&words, &steps})
    for (const Match& match : pattern->findAll(text)) read(text.substr(match.start, match.end - match.start));
}

}  // namespace

std::set<std::string> ExpectedAnswers::Told(std::string_view text) const {
  std::set<std::string> told;
  if (answers_.empty() || text.empty()) return told;
  std::string all;
  readAll(text, 2, all);
  const std::string held = lettersOf(text::replaceAll(all, "\\n", " "));
  for (const Answer& answer : answers_)
    if (const std::string sign = signOf(answer); !sign.empty() && text::contains(held, sign)) told.insert(answer.ID);
  return told;
}

size_t ExpectedAnswers::Telling() const {
  return size_t(std::ranges::count_if(answers_, [](const Answer& answer) { return !signOf(answer).empty(); }));
}

size_t ExpectedAnswers::Written() const {
  size_t size = 0;
  for (const Answer& answer : answers_)
    if (answer.Kind == Answer::Text || answer.Kind == Answer::Phone) size += answer.Value.size();
  return size;
}

void ExpectedAnswers::Put(Answer answer) {
  const auto same = std::ranges::find(answers_, answer.ID, &Answer::ID);
  if (same == answers_.end())
    answers_.push_back(std::move(answer));
  else
    *same = std::move(answer);
}

ExpectedAnswers::Share ExpectedAnswers::shareOf(size_t some, size_t all) {
  if (some == 0 || 2 * some < all) return Share::Little;
  return 2 * some == all ? Share::Half : Share::Most;
}

ExpectedAnswers::Found ExpectedAnswers::Look(const Content& content, bool single) const {
  std::vector<std::set<std::string>> names;
  for (const Answer& answer : answers_) names.push_back(namesOf(answer));
  std::vector<Seen> seen(answers_.size());
  for (const Content::Piece& field : content.Pieces) compareField(field, answers_, names, single, seen);

  Found found;
  size_t given = 0;  // all answers but for files and lists without a choice
  for (size_t i = 0; i < answers_.size(); ++i) {
    const Answer& answer = answers_[i];
    given += answer.Kind != Answer::File &&
             (answer.Options.empty() || std::ranges::any_of(answer.Options, &Answer::Option::Chosen));
    if (seen[i].same) found.Same.push_back(answer.ID);
    if (seen[i].named) found.Named.push_back(answer.ID);
  }
  const bool application = single || content.IsForm || !found.Same.empty();
  for (size_t i = 0; i < answers_.size(); ++i) {
    const Answer& answer = answers_[i];
    const bool other =
        seen[i].another || (!seen[i].same && (seen[i].other || (seen[i].perhaps && !found.Same.empty())));
    if (other && (application || speaksForItself(answer) || answer.Kind == Answer::Day) &&
        std::ranges::find(found.Others, answer.Label) == found.Others.end())
      found.Others.push_back(answer.Label);
  }
  const bool whole = found.Same.size() > 1 && shareOf(found.Same.size(), given) != Share::Little;
  found.LacksFile = whole && !content.HoldsFile && std::ranges::any_of(answers_, [&](const Answer& answer) {
                      return answer.Kind == Answer::File && !holdsFile(content, answer);
                    });
  return found;
}

}  // namespace quillon::guard
