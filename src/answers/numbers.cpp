/*
 * Reads numbers and ranges out of free text. Texts are first brought to one plain form, with
 * number words, grouped digits, currency signs and "k" or "mil" turned into simple decimals;
 * ranges and comparisons are then read from that form, so both sides of a comparison should pass
 * through it. Number words come from one table, built on first use. A last group of functions
 * finds in a question which signs a number should lose, and removes them.
 */
#include <algorithm>
#include <limits>

#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/terms_internal.h"
#include "base/written.h"

namespace quillon::answers {

// The results are views into the text, so it must outlive them. A dot is read as a decimal point,
// so "10.000" would be worth 10 unless withPlainNumbers has been applied first.
std::vector<std::string_view> numbersIn(std::string_view text) {
  static const Pattern number(R"(\d+(?:\.\d+)?)");
  std::vector<std::string_view> numbers;
  if (hasDigit(text))
    for (const Match& match : number.findAll(text)) numbers.push_back(match[0]);
  return numbers;
}

namespace {

// Text that can't be read as a number counts as 0.
double valueOf(std::string_view number) { return text::number(number).value_or(0); }

// The number that a pattern finds, in whichever of its groups.
std::optional<double> numberAfter(const Pattern& pattern, std::string_view text) {
  const auto match = pattern.find(text);
  if (!match) return std::nullopt;
  // Group 0 is the whole match, so the search starts at 1. A match with no group filled gives
  // nothing, as if it had failed.
  for (size_t group = 1; group < match->groups.size(); ++group)
    if (match->has(group)) return valueOf((*match)[group]);
  return std::nullopt;
}

const Meanings& numberWords() {
  static const Meanings words(words::numberWords);
  return words;
}

}  // namespace

// An unknown word gives 0, which can't be told from a word for zero.
int numberNamed(std::string_view word) { return int(text::integer(numberWords().of(word)).value_or(0)); }

// The alternatives come without a group around them, so a pattern that takes this in must put them
// in one of its own. Words worth 0 are left out, though the digit 0 still matches.
const std::string& anyNumber() {
  static const std::string pattern = [] {
    std::string all = R"(\d+)";
    for (const auto& [word, value] : numberWords().all())
      if (value != "0") all += fmt::format("|{}", word);
    return all;
  }();
  return pattern;
}

namespace {

// "five years" as "5 years".
std::string withDigits(std::string_view text) {
  static const Pattern word(
      R"(\b(\p{L}+)(\s+(?:years?|yrs?|anos?|años?|months?|m[eê]s|meses|weeks?|semanas?|days?|d[ií]as?)\b)?)");
  // Some words count only in front of a unit and stay as they are elsewhere. The units are spelled
  // in small letters, so the text must be lowered beforehand.
  return word.replaceAll(text, [](const Match& match) {
    const std::string_view number = numberWords().of(match[1]);
    if (number.empty() || (!match.has(2) && isOneOf<words::countsBeforeUnits>(match[1]))) return std::string(match[0]);
    return fmt::format("{}{}", number, match.has(2) ? match[2] : std::string_view());
  });
}

}  // namespace

// Each step relies on the ones before it. "US$ 50-60k" loses its sign, becomes "50k-60k", and ends
// as 50000 and 60000 with the dash between them.
std::string withPlainNumbers(std::string_view text) {
  // "25 000", "60'000"
  static const Pattern apart(R"((^|[^\d.,])(\d{1,3}(?:[ \x{a0}\x{2009}\x{202f}'’]\d{3})+)\b)");
  // Number words come first, so that the later steps also see them: "five mil" becomes "5 mil",
  // then 5000.
  std::string plain = withDigits(text::lower(text));
  if (hasDigit(plain))
    plain = apart.replaceAll(
        plain, [](const Match& match) { return fmt::format("{}{}", match[1], text::digitsOf(match[2])); });
  // The last two characters are the bytes that "£" and "€" start with in UTF-8, as the search goes
  // byte by byte.
  if (!hasDigit(plain) || (plain.find_first_of("$.,k\xc2\xe2") == plain.npos && !text::contains(plain, "mil")))
    return plain;  // most are so already
  // The longer signs come before "$"; otherwise "us$" would leave "us" behind.
  for (const std::string_view sign : {"us$", "r$", "$", "€", "£"}) plain = text::replaceAll(plain, sign, " ");
  static const Pattern grouped(R"(\b(\d{1,3}(?:[.,]\d{3})+)(?:[.,]\d{2})?\b)");
  // Three digits after a dot or comma are read as thousands, and cents behind them are dropped:
  // "1.234,56" becomes 1234, and "1.500" becomes 1500.
  plain = grouped.replaceAll(plain, [](const Match& match) { return text::digitsOf(match[1]); });
  static const Pattern cents(R"((\d),(\d\d)([^\d.,]|$))");  // "14,50 €"
  // This must follow the grouping step, so that the commas left are decimal ones: "14,50" becomes
  // "14.50".
  plain =
      cents.replaceAll(plain, [](const Match& match) { return fmt::format("{}.{}{}", match[1], match[2], match[3]); });
  static const Pattern decimalComma(R"((\d),(\d{1,2}\s*(?:k|mil)\b))");
  // "2,5k" needs its comma turned here, or the last step would multiply just the 5.
  plain = decimalComma.replaceAll(plain, [](const Match& match) { return fmt::format("{}.{}", match[1], match[2]); });
  static const Pattern bothThousands(R"((\d)(\s*(?:-|–|—|to|a|até)\s*\d+(?:\.\d+)?\s*(?:k|mil)\b))");
  // In "50-60k" the "k" is meant for both ends. Without this step the range would run from 50 to
  // 60000.
  plain = bothThousands.replaceAll(plain, [](const Match& match) { return fmt::format("{}k{}", match[1], match[2]); });
  static const Pattern thousands(R"((\d+(?:\.\d+)?)\s*(?:k|mil)\b)");
  // The word must end after "k" or "mil", so "5 milhões" isn't multiplied by a thousand.
  return thousands.replaceAll(plain, [](const Match& match) { return fmt::format("{}", valueOf(match[1]) * 1000); });
}

// Each unit has a bit of its own: 1 for days, 2 for weeks, 4 for months and 8 for years.
uint32_t unitOf(std::string_view normal) {
  static const Phrases units{{1, phrasesIn(words::namedDays)},
                             {2, phrasesIn(words::namedWeeks)},
                             {4, phrasesIn(words::namedMonths)},
                             {8, phrasesIn(words::namedYears)}};
  return units.in(normal);
}

std::optional<Range> rangeOf(std::string_view original) {
  // Both ends of a range belong to it, so "more than 5" starts this little above 5 to keep 5
  // itself out.
  constexpr double justBeside = 0.000000001;
  const std::string text = withPlainNumbers(original);
  if (!hasDigit(text)) return std::nullopt;
  // "1 year to 3 years", "between 5 and 10"
  static const Pattern span(
      R"((\d+(?:\.\d+)?)(?:\s+\p{L}+)?\s*(?:-|–|—|\bto\b|\ba\b|\baté\b|\bhasta\b|\buntil\b)\s*(\d+(?:\.\d+)?)|)"
      R"((?:between|entre)\s+(\d+(?:\.\d+)?)(?:\s+\p{L}+)?\s+(?:and|e|y)\s+(\d+(?:\.\d+)?))");
  // A span is tried before the single bounds. Its ends are kept in the order written, not sorted;
  // groups 3 and 4 serve "between 5 and 10".
  if (const auto match = span.find(text)) {
    const size_t first = match->has(1) ? 1 : 3;
    return Range{valueOf((*match)[first]), valueOf((*match)[first + 1])};
  }

  static const Pattern atLeast(words::atLeastSoMany);
  static const Pattern moreThan(words::moreThanSoMany);
  static const Pattern lessThan(words::lessThanSoMany);
  static const Pattern atMost(R"((\d+(?:\.\d+)?)(?:\s+\p{L}+)?\s+(?:or less|or fewer|ou menos|o menos)\b)");
  constexpr double endless = std::numeric_limits<double>::infinity();
  // An end that the text doesn't limit stays infinite: "3 or less" runs from minus infinity to 3.
  Range range{-endless, endless};
  if (const auto number = numberAfter(atLeast, text))
    range.low = *number;
  else if (const auto above = numberAfter(moreThan, text))
    range.low = *above + justBeside;
  if (const auto number = numberAfter(lessThan, text)) range.high = *number - justBeside;
  // This comes last and replaces a bound set by the line before it.
  if (const auto number = numberAfter(atMost, text)) range.high = *number;
  if (range != Range{-endless, endless}) return range;

  const auto numbers = numbersIn(text);
  // Without a span or a bound, one number stands for itself, so "five years" is 5 to 5. Several
  // numbers are ambiguous and give nothing.
  if (numbers.size() != 1) return std::nullopt;
  return Range{valueOf(numbers[0]), valueOf(numbers[0])};
}

bool addsNumber(std::string_view text, std::string_view other) {
  // Both plain texts need names of their own, because the numbers below are views into them.
  const std::string plain = withPlainNumbers(text), known = withPlainNumbers(other);
  const auto numbers = numbersIn(plain), others = numbersIn(known);
  // Values are compared, not spellings: "50k" adds nothing to "50,000". A text without numbers
  // adds none.
  const auto isNew = [&](double number) { return std::ranges::find(others, number, valueOf) == others.end(); };
  return std::ranges::any_of(numbers, isNew, valueOf);
}

namespace {

const std::string signs =
    R"((?:puntos?|pontos?|dots?|periods?|gui[oó]n(?:es)?|h[ií]f(?:en|ens)|hyphens?|dash(?:es)?|tra[cç]os?|espacios?|)"
    R"(espa[cç]os?|spaces?|comas?|decimales|decimais|decimals?|v[ií]rgulas?|commas?|barras?|slash(?:es)?|)"
    // What is dialled before some numbers, and not for others.
    R"((?:the |its |el |o )?(?:leading |first |initial )?(?:0|15|zeros?|cero)(?: inicial| [àa] esquerda)?))";

// "(sin puntos y con guión)", "sem pontos ou traços", "numbers only"
const Pattern& signsAsked() {
  // The one capturing group is filled by requests like "numbers only" or "whole numbers", and
  // stays empty for those that list signs.
  static const Pattern asked(
      R"((?i)\(?\b(?:(?:(?:sin|sem|without|no|con|com|with)\s+)" + signs +
      R"((?:\s*(?:,|/|\b(?:y|e|and|ni|nem|or|ou|o)\b)\s*(?:(?:sin|sem|without|con|com|with)\s+)?)" + signs +
      R"()*)|((?:s[oó]lo|somente|apenas|só|only)\s+(?:n[uú]meros|d[ií]gitos|numbers|digits)|(?:numbers|digits)\s+only|n[uú]meros? (?:inteiro|entero)s?|whole numbers?))\b\)?)");
  return asked;
}

// A number with signs in it that is neither a date nor an amount.
bool isMarkedNumber(std::string_view text) {
  static const Pattern number(R"(^\d[\d./ -]*[./ -][\d./ -]*[\dA-Za-z]$)"),
      date(R"(^\d{1,4}[./ -]\d{1,2}[./ -]\d{1,4}$)");
  // "12-05-2024" would pass the first pattern, so the second keeps the dashes of dates from being
  // stripped.
  return number.matches(text) && !date.matches(text);
}

}  // namespace

std::string withoutSignsAsked(std::string_view question) {
  static const Pattern counted(R"((?i)\(\s*\d{1,2}[- ]?(?:digits?|d[ií]gitos?|cifras)\b)");  // "(8 digits, no spaces)"
  return signsAsked().replaceAll(counted.replaceAll(question, "("), " ");
}

bool asksWithout(std::string_view number, std::string_view question) {
  const auto asked = signsAsked().find(question);
  static const Pattern with(R"((?i)^\(?(?:con|com|with)\b)");
  // It looks for the number inside the request, not in the whole question, so a 15 elsewhere has
  // no effect.
  return asked && !with.matches((*asked)[0]) && HasPhrase(Normalize((*asked)[0]), number);
}

std::string withSignsAsked(std::string text, std::string_view question) {
  // A text without signs, or a question without a request, leaves the number untouched.
  const auto asked = isMarkedNumber(text) ? signsAsked().find(question) : std::nullopt;
  if (!asked) return text;
  static const Pattern kept(R"((?i)\b(?:con|com|with)\b.*)"), dots(R"((?i)p[uo]nto|dot|period)"),
      dashes(R"((?i)gui[oó]n|h[ií]f|hyph|dash|tra[cç]o)");
  const std::string unwanted = kept.replaceAll((*asked)[0], "");
  // "Somente números" strips "12.345.678-9" to "123456789" without naming a sign; "sem pontos ou
  // traços" gets there by naming both.
  const bool digits = asked->has(1);
  std::erase_if(text, [&](char sign) {
    return sign == '.' ? digits || dots.matches(unwanted)
                       : (sign == '-' || sign == '/' || sign == ' ') && (digits || dashes.matches(unwanted));
  });
  return text;
}

}  // namespace quillon::answers
