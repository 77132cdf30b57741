/*
 * Checks a CPF by its arithmetic, and turns a failed check into an error for the user where the
 * field's intent is the CPF.
 */
#include "forms/documents.h"

#include <algorithm>

#include "adapters/field_errors.h"
#include "answers/intents.h"
#include "answers/wording.h"
#include "base/written.h"
#include "i18n/i18n.h"

namespace quillon::forms {

bool IsCPF(std::string_view text) {
  const std::string digits = text::digitsOf(text);
  // Eleven equal digits would pass both sums below, so they are refused here.
  if (digits.size() != 11 || std::ranges::all_of(digits, [&](char digit) { return digit == digits[0]; })) return false;
  const auto follows = [&](size_t place) {
    size_t sum = 0;
    for (size_t i = 0; i < place; ++i) sum += size_t(digits[i] - '0') * (place + 1 - i);
    // For 111444777 the sum is 162; 1620 % 11 is 3, the tenth digit. A remainder of 10 counts as
    // 0.
    return sum * 10 % 11 % 10 == size_t(digits[place] - '0');
  };
  return follows(9) && follows(10);
}

std::optional<Error> Mistyped(std::string_view intent, std::string_view text) {
  if (intent != answers::IntentCPF || IsCPF(text)) return {};
  return adapters::FieldError(
      adapters::FieldKind("mistyped"),
      i18n::T("the CPF in your answers is mistyped: its check digits are wrong",
              "o CPF nas suas respostas tem um erro de digitação: os dígitos verificadores não conferem"));
}

}  // namespace quillon::forms
