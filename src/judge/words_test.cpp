#include <gtest/gtest.h>

#include "base/phrases.h"
#include "judge/posting_text_internal.h"
#include "judge/words/work_modes_internal.h"

namespace quillon::judge {
namespace {

// A phrase without such a word would never be looked for.
TEST(Words, PhrasesAboutTheModeHaveAWordForWhichTheirSentenceIsRead) {
  for (const std::string_view list :
       {words::remoteJob, words::hybridJob, words::onsiteJob, words::worksFromHome, words::remoteWords})
    for (const std::string& phrase : phrasesIn(list))
      EXPECT_TRUE(PostingText("", phrase).topics() & namesMode) << phrase;
}

}  // namespace
}  // namespace quillon::judge
