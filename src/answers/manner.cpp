/*
 * Boils the wording of a question down to yes-or-no traits and packs them into one number.
 * mannerOf runs the other checks and gives each its bit; they look words up in phrase lists, with
 * rules of their own for English and Portuguese verbs. The checks that take `normal` expect text
 * that has been through Normalize, the others normalise it themselves.
 */
#include "answers/manner_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/sentences_internal.h"
#include "answers/words/shared_internal.h"

namespace quillon::answers {

bool negates(std::string_view question, Tongue tongue) {
  enum : uint32_t { denial = 1, no = 2, ni = 4 };  // "no" is a preposition in Portuguese, "NI" a number in English
  static const Phrases denials = [] {
    std::vector<std::string> always = phrasesIn(together({words::negations, words::turning, words::problems}));
    // These two get bits of their own, so they mustn't stay under `denial`, which counts in every
    // tongue.
    std::erase_if(always, [](const auto& word) { return word == "no" || word == "ni"; });
    return Phrases{{denial, always}, {no, {"no"}}, {ni, {"ni"}}};
  }();
  const uint32_t others = tongue == Tongue::Portuguese ? 0u : tongue == Tongue::English ? no : no | ni;
  return (denials.in(Normalize(question)) & (denial | others)) != 0;
}

// Outside English this is true whatever is asked. A single English word is compared whole, since
// find then gives npos.
bool addressed(std::string_view normal, Tongue tongue) {
  return tongue != Tongue::English || mentions<words::toHim>(normal) ||
         !isOneOf<words::beginsSentence>(normal.substr(0, normal.find(' ')));
}

bool asksOfThePast(std::string_view normal, Tongue tongue) {
  if (mentions<words::asksOfThePast>(normal) && !mentions<words::alreadyGot>(normal)) return true;
  bool past = false;
  std::string_view before, last;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    if (tongue == Tongue::English) {
      // For "have you managed" the pair looked up is "have you", the two words before the one in
      // hand.
      past |= word.ends_with("ed") && word != "need" && !isOneOf<words::achieved>(word) &&
              mentions<words::hasDone>(fmt::format("{} {}", before, last));
    } else if (tongue == Tongue::Portuguese) {  // "precisou", "recebeu", "pediu"
      static const WordIndex present({"estou", "europeu", "museu"});
      // The length keeps out "meu", "seu" and "vou".
      past |= word.size() > 4 && (word.ends_with("ou") || word.ends_with("eu") || word.ends_with("iu")) &&
              present.find(word) < 0;
    }
    before = std::exchange(last, word);
  });
  return past;
}

bool speaksOfOthers(std::string_view text) { return mentions<words::somebodyElse>(Normalize(text)); }

uint32_t mannerOf(std::string_view question, Tongue tongue) {
  // "Your team leader's card number"
  static const Pattern theirs(R"((?i)\byour (?:\p{L}+ )?(\p{L}+)['’]s\b)");
  // Searched in the question as written, because the pattern needs the apostrophe. Group 1 is
  // "leader" in the example.
  const auto owner = theirs.find(question);
  const std::string normal = Normalize(question);
  // "Have you used Excel?" asks for what he can, like "Do you know Excel?"
  const bool past =
      (asksOfThePast(normal, tongue) && !mentions<words::hasUsed>(normal)) || matches<words::inTheLastYears>(normal);

  // And who can do it needn't be certified. What one has by its initials is a paper: "Do you have an enhanced DBS?"
  static const Pattern paper(R"((?i:^\W*do you (?:have|hold) (?:an? |the |your )?)(?:\p{L}+ )?\p{Lu}{2,}\W*$)");
  // The bits are 1 for a denial, 2 for the past, 4 for not put to him, 8 for others and 16 for a
  // certificate. mannerPast and mannerOthers rest on them.
  return uint32_t(negates(question, tongue)) | (past ? mannerPast : 0) |
         uint32_t(mentions<words::wantsACertificate>(normal) || paper.matches(question)) << 4 |
         uint32_t(opensWithVerb(question) && !addressed(normal, tongue) && !mentions<words::speaksOfHis>(normal)) << 2 |
         uint32_t(speaksOfOthers(question) || (owner && !isOneOf<words::isNoPerson>(Normalize((*owner)[1])))) << 3;
}

}  // namespace quillon::answers
