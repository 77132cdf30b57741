/*
 * Runs SaysItIsOver over English and Portuguese descriptions against one fixed day, so the results
 * don't depend on when the test runs. The second half of the table holds near misses: deadlines
 * still ahead, conditions such as "until", and dates or verbs that have nothing to do with
 * applying.
 */
#include "judge/closed.h"

#include <gtest/gtest.h>

namespace quillon::judge {
namespace {

TEST(Closed, SaysThePostingItself) {
  // The cases depend on this day: 28 February plus 48 hours is still ahead of it, while 20
  // February plus 48 hours is behind it.
  const Time now = Time::fromCivil(2026, 3, 1);
  const struct {
    const char* text;
    bool over;
  } cases[]{
      {"VAGA ENCERRADA – não estamos mais recebendo currículos.", true},
      {"UPDATE: This position has been filled. Thank you!", true},
      {"We are no longer accepting applications.", true},
      {"Please apply by March 15, 2024.", true},
      {"Inscrições até 10/05/2024, somente pelo site.", true},
      {"Candidaturas até 3 de fevereiro de 2026.", true},
      {"Closing date: 2026-02-20", true},
      {"Applications close at midnight on Friday 20 February 2026.", true},
      {"Receberemos currículos até o dia 20 de fevereiro de 2026.", true},
      {"Esta vaga foi preenchida.", true},
      {"We've found our engineer, thank you for your interest!", true},
      // Not yet, or something else.
      {"Apply by March 15, 2026.", false},
      {"Inscrições até 02/05/2026.", false},  // in May, or in February
      {"Inscrições até sexta-feira.", false},
      {"Applications close on 28 February 2026.", false},  // still, somewhere
      {"This posting stays open until the position has been filled.", false},
      {"A vaga fica aberta até ser preenchida.", false},
      {"We've found new ways to bake bread.", false},
      {"In March 2024 we opened our second office.", false},
      {"You close the month by the 5th.", false},
      {"", false},
  };
  // Title stays empty here, so just the description is judged. The text is printed on failure to
  // show which row it was.
  for (const auto& [text, over] : cases) EXPECT_EQ(SaysItIsOver({.DescriptionText = text}, now), over) << text;
}

}  // namespace
}  // namespace quillon::judge
