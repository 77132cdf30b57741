#pragma once
// Writes and reads amounts of money. Fields show them with signs of their own, and some put a comma before the last two
// digits of whatever is typed.
#include "forms/run.h"

namespace quillon::forms {

// The number in a text, for fields that take only digits: "R$ 12.000" and "$12,000" are 12000, "5 years" is 5. Empty
// when there is none or more than one.
std::string plainNumber(std::string_view text);
// Notations of a whole amount, in the order in which they are tried: some fields take its last digits for cents.
std::vector<std::string> amountWritings(const std::string& text);
// Whether a field shows this amount, in any notation.
bool showsAmount(std::string_view shown, std::string_view wanted);
// The position of this currency in a list, or -1.
int currencyOption(std::string_view currency, const std::vector<Option>& options);

}  // namespace quillon::forms
