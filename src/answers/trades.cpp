#include <algorithm>
#include <array>
#include <bit>
#include <utility>

#include "answers/trades_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/trades_internal.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// Those that are done with the same tools stand first: who tests software may program as well.
constexpr std::array trades{words::programming,      words::analysing,
                            words::dataEngineering,  words::testing,
                            words::operating,        words::administeringSystems,
                            words::accounting,       words::nursing,
                            words::marketing,        words::selling,
                            words::teaching,         words::cooking,
                            words::design,           words::law,
                            words::driving,          words::telephoning,
                            words::purchasing,       words::maintaining,
                            words::serving,          words::logistics,
                            words::storing,          words::managingProjects,
                            words::managingProducts, words::recruiting};
constexpr uint32_t ofComputers = (1U << 6) - 1;
static_assert(trades.size() <= 32);

}  // namespace

uint32_t tradesIn(std::string_view normal) {
  static const Phrases names = []<size_t... i>(std::index_sequence<i...>) {
    return Phrases{Phrases::Group{1U << i, phrasesIn(trades[i])}...};
  }
  (std::make_index_sequence<trades.size()>());
  return names.in(normal);
}

bool areApart(uint32_t own, uint32_t other) {
  return own && other && !(own & other) && !((own & ofComputers) && (other & ofComputers));
}

bool namesOneTrade(uint32_t named) {
  constexpr std::array ofManyThings{words::teaching, words::design, words::driving, words::maintaining,
                                    words::managingProjects};
  const auto tells = [&](std::string_view trade) {
    return std::ranges::find(ofManyThings, trade) == ofManyThings.end();
  };
  return std::has_single_bit(named) && tells(trades[size_t(std::countr_zero(named))]);
}

std::string_view tradeWords() {
  static const std::string all = text::join(trades, " ");
  return all;
}

}  // namespace quillon::answers
