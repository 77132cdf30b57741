#include "answers/trades_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/trades_internal.h"
#include "base/phrases.h"

namespace quillon::answers {

uint32_t tradesIn(std::string_view normal) {
  static const Phrases trades{{1u << 0, phrasesIn(words::accounting)},  {1u << 1, phrasesIn(words::nursing)},
                              {1u << 2, phrasesIn(words::programming)}, {1u << 3, phrasesIn(words::marketing)},
                              {1u << 4, phrasesIn(words::selling)},     {1u << 5, phrasesIn(words::teaching)},
                              {1u << 6, phrasesIn(words::cooking)},     {1u << 7, phrasesIn(words::design)},
                              {1u << 8, phrasesIn(words::law)},         {1u << 9, phrasesIn(words::driving)},
                              {1u << 10, phrasesIn(words::telephoning)}};
  return trades.in(normal);
}

std::string_view tradeWords() {
  static const std::string_view all =
      together({words::accounting, words::nursing, words::programming, words::marketing, words::selling,
                words::teaching, words::cooking, words::design, words::law, words::driving, words::telephoning});
  return all;
}

}  // namespace quillon::answers
