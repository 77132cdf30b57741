/*
 * Reads from a question which signs a number should be written with or without, and applies that
 * to the number. One pattern finds the request, and the other functions work on the piece it
 * matched: one cuts it from the question, one looks in it for a given number, one strips the signs
 * it rules out. Numbers that look like dates pass through unchanged.
 */
#include "answers/number_signs_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"

namespace quillon::answers {
namespace {

// This must hold no capturing group: group 1 of the pattern below has to remain the request for
// digits alone, which withSignsAsked reads by its number.
const std::string signs =
    R"((?:puntos?|pontos?|dots?|periods?|gui[oó]n(?:es)?|h[ií]f(?:en|ens)|hyphens?|dash(?:es)?|tra[cç]os?|espacios?|)"
    R"(espa[cç]os?|spaces?|comas?|decimales|decimais|decimals?|v[ií]rgulas?|commas?|barras?|slash(?:es)?|)"
    // What is dialled before some numbers, and not for others.
    R"((?:the |its |el |o )?(?:leading |first |initial )?(?:0|15|zeros?|cero)(?: inicial| [àa] esquerda)?))";

// "(sin puntos y con guión)", "sem pontos ou traços", "numbers only"
const Pattern& signsAsked() {
  static const Pattern asked(
      R"((?i)\(?\b(?:(?:(?:sin|sem|without|no|con|com|with)\s+)" + signs +
      R"((?:\s*(?:,|/|\b(?:y|e|and|ni|nem|or|ou|o)\b)\s*(?:(?:sin|sem|without|con|com|with)\s+)?)" + signs +
      R"()*)|((?:s[oó]lo|somente|apenas|só|only)\s+(?:n[uú]meros|d[ií]gitos|numbers|digits)|(?:numbers|digits)\s+only|n[uú]meros? (?:inteiro|entero)s?|whole numbers?))\b\)?)");
  return asked;
}

// A number with signs in it that is neither a date nor an amount.
bool isMarkedNumber(std::string_view text) {
  // "12.345.678-9" and "12345678-Z" pass, while "12/05/2024" has signs but fits the date.
  static const Pattern number(R"(^\d[\d./ -]*[./ -][\d./ -]*[\dA-Za-z]$)"),
      date(R"(^\d{1,4}[./ -]\d{1,2}[./ -]\d{1,4}$)");
  return number.matches(text) && !date.matches(text);
}

}  // namespace

std::string withoutSignsAsked(std::string_view question) {
  static const Pattern counted(R"((?i)\(\s*\d{1,2}[- ]?(?:digits?|d[ií]gitos?|cifras)\b)");  // "(8 digits, no spaces)"
  // The count goes first, so "(8 digits, no spaces)" is searched as "(, no spaces)".
  return signsAsked().replaceAll(counted.replaceAll(question, "("), " ");
}

bool asksWithout(std::string_view number, std::string_view question) {
  const auto asked = signsAsked().find(question);
  static const Pattern with(R"((?i)^\(?(?:con|com|with)\b)");
  // For "Celular (sin 0 ni 15)" both "0" and "15" give true. A request that opens with "con" or
  // "with" wants the number kept, so it gives false.
  return asked && !with.matches((*asked)[0]) && HasPhrase(Normalize((*asked)[0]), number);
}

std::string withSignsAsked(std::string text, std::string_view question) {
  const auto asked = isMarkedNumber(text) ? signsAsked().find(question) : std::nullopt;
  if (!asked) return text;
  static const Pattern kept(R"((?i)\b(?:con|com|with)\b.*)"), dots(R"((?i)p[uo]nto|dot|period)"),
      dashes(R"((?i)gui[oó]n|h[ií]f|hyph|dash|tra[cç]o)");
  // What follows "con" or "with" is to stay, so it is cut before looking for unwanted signs: "(sin
  // puntos y con guión)" leaves just the dots, and "12.345.678-9" becomes "12345678-9".
  const std::string unwanted = kept.replaceAll((*asked)[0], "");
  const bool digits = asked->has(1);
  std::erase_if(text, [&](char sign) {
    // Slashes and spaces go together with dashes. A letter at the end stays even where digits
    // alone are asked for.
    return sign == '.' ? digits || dots.matches(unwanted)
                       : (sign == '-' || sign == '/' || sign == ' ') && (digits || dashes.matches(unwanted));
  });
  return text;
}

}  // namespace quillon::answers
