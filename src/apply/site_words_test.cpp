/*
 * Holds the verdicts on site texts against a list of whole pages with the expected word for each,
 * and checks apart from that which sentences ask for a correction.
 */
#include "apply/site_words.h"

#include <gtest/gtest.h>

#include "base/files.h"
#include "base/text.h"

namespace quillon::apply {
namespace {

// What a page says in all: what is wrong goes before what is left to do, and that before the thanks.
std::string saidBy(std::string_view page) {
  std::set<Says> all;
  // In the list " / " stands for a line break, so a heading without a full stop still ends there.
  const std::string lines = text::replaceAll(page, " / ", "\n");
  for (const std::string_view sentence : SentencesOf(lines)) all.insert(WhatItSays(sentence));
  if (all.contains(Says::Trouble) || all.contains(Says::Refused)) return "wrong";
  if (all.contains(Says::Left)) return "left";
  if (all.contains(Says::Arrived)) return "sent";
  if (all.contains(Says::Otherwise)) return "otherwise";
  // Reached only when no single sentence settles it; one that objects anywhere makes this "no".
  // The name is in small letters because it is compared with normalized text.
  return EndingIn(SentencesOf(lines), "maya").empty() ? "no" : "thanks";
}

TEST(SiteWords, TellWhetherTheApplicationHasArrived) {
  const std::string all = files::read(files::fs::path(QUILLON_TEST_DATA) / "answers.txt").value();
  int pages = 0;
  for (const std::string_view line : text::split(all, "\n")) {
    if (line.empty() || line.starts_with("#")) continue;
    const auto [said, page, found] = text::cut(line, "  ");
    EXPECT_EQ(saidBy(page), said) << page;
    ++pages;
  }
  // An empty or shortened list would otherwise pass without checking much.
  EXPECT_GT(pages, 200);
}

TEST(SiteWords, TellWhatMustBePutRight) {
  for (const char* sentence : {"You must accept the terms and conditions before sending your message.",
                               "Vous devez accepter les termes et conditions avant d’envoyer votre message.",
                               "Debe aceptar los términos.", "Sie müssen zustimmen, bevor Sie das Formular absenden."})
    EXPECT_TRUE(WantsCorrected(sentence)) << sentence;
  // In the first, the condition stands ahead of the request and cancels it; behind it, as above,
  // it doesn't.
  for (const char* sentence : {"Before you send it, you must accept the terms.", "Thank you for your message."})
    EXPECT_FALSE(WantsCorrected(sentence)) << sentence;
}

}  // namespace
}  // namespace quillon::apply
