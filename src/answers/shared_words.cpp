#include "answers/shared_words_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/shared_internal.h"

namespace quillon::answers {

std::string_view sharedWords(uint32_t list) {
  switch (list) {
    case 0: return words::harmless;
    case shared::now: return words::now;
    case shared::job: return words::job;
    case shared::willing: return words::willing;
    case shared::permission: return words::permission;
    case shared::office: return words::office;
    case shared::person: return words::person;
    case shared::survey: return words::survey;
    case shared::some: return words::some;
    case shared::papers: return words::asInPapers;
    case shared::trade: return tradeWords();
    case shared::plain: return words::plain;
    default: return {};
  }
}

}  // namespace quillon::answers
