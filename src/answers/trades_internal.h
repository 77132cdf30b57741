#pragma once
#include <cstdint>
#include <string_view>

namespace quillon::answers {

using Trades = uint64_t;  // a bit for each

// What a normalised text says that one worked as: "accountant" and "contabilidade" are one.
Trades tradesIn(std::string_view normal);

// These with the broader ones that they belong to: who programs works with computers, who keeps books in finance.
Trades withBroader(Trades trades);
// Whether those who assist in these trades have them, too: in accounts, but not in nursing.
bool holdsAssistants(Trades trades);
// The trades that everybody has who works for a company of this name, or with such things: "Hotel Mar Azul", "Conveyor
// systems".
Trades tradesOfPlace(std::string_view normal);

// Whether two sets of trades have nothing in common: who sells doesn't nurse, but who tests software may program as
// well.
bool areApart(Trades own, Trades other);

// Whether these are a single trade whose name tells what is done: who teaches, designs, drives or repairs something may
// know nothing of another thing.
bool namesOneTrade(Trades trades);

// The words of all trades.
std::string_view tradeWords();

}  // namespace quillon::answers
