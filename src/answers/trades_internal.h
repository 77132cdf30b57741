#pragma once
#include <cstdint>
#include <string_view>

namespace quillon::answers {

// What a normalised text says that one worked as, a bit for each trade: "accountant" and "contabilidade" are one.
uint32_t tradesIn(std::string_view normal);

// Whether two sets of trades have nothing in common: who sells doesn't nurse, but who tests software may program as
// well.
bool areApart(uint32_t own, uint32_t other);

// The words of all trades.
std::string_view tradeWords();

}  // namespace quillon::answers
