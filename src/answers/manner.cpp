#include "answers/manner_internal.h"
#include "answers/sentences_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/wording.h"
#include "answers/words/sentences_internal.h"
#include "answers/words/shared_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"

namespace quillon::answers {

bool negates(std::string_view question, Tongue tongue) {
  enum : uint32_t { denial = 1, no = 2, ni = 4 };  // "no" is a preposition in Portuguese, "NI" a number in English
  static const Phrases denials = [] {
    std::vector<std::string> always = phrasesIn(together({words::negations, words::turning, words::problems}));
    std::erase_if(always, [](const auto& word) { return word == "no" || word == "ni"; });
    return Phrases{{denial, always}, {no, {"no"}}, {ni, {"ni"}}};
  }();
  const uint32_t others = tongue == Tongue::Portuguese ? 0u : tongue == Tongue::English ? no : no | ni;
  return (denials.in(Normalize(question)) & (denial | others)) != 0;
}

bool addressed(std::string_view normal, Tongue tongue) {
  static const Phrases you = phrasesOf(words::toHim);
  static const Phrases sentence = phrasesOf(words::beginsSentence);
  return tongue != Tongue::English || you.in(normal) || !sentence.of(normal.substr(0, normal.find(' ')));
}

bool asksOfThePast(std::string_view normal, Tongue tongue) {
  static const Phrases openings = phrasesOf(words::asksOfThePast), achieved = phrasesOf(words::achieved),
                       got{"have you already got", "have you ever got"};
  if (openings.in(normal) && !got.in(normal)) return true;
  bool past = false;
  std::string_view before, last;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    if (tongue == Tongue::English) {
      static const Phrases perfect{"have you", "i have", "you have", "have never", "have ever", "have already"};
      past |= word.ends_with("ed") && word != "need" && !achieved.of(word) &&
              perfect.in(fmt::format("{} {}", before, last));
    } else if (tongue == Tongue::Portuguese) {  // "precisou", "recebeu", "pediu"
      static const WordIndex present({"estou", "europeu", "museu"});
      past |= word.size() > 4 && (word.ends_with("ou") || word.ends_with("eu") || word.ends_with("iu")) &&
              present.find(word) < 0;
    }
    before = std::exchange(last, word);
  });
  return past;
}

bool speaksOfOthers(std::string_view text) {
  static const Phrases others = phrasesOf(words::somebodyElse);
  return others.in(Normalize(text)) != 0;
}

uint32_t mannerOf(std::string_view question, Tongue tongue) {
  // "Your team leader's card number"
  static const Pattern theirs(R"((?i)\byour (?:\p{L}+ )?(\p{L}+)['’]s\b)");
  static const Phrases his{"driver", "bachelor", "master", "associate"};
  const auto owner = theirs.find(question);
  const std::string normal = Normalize(question);
  static const Pattern lately(R"(\b(?:past|last|ultim[oa]s) (?:\d+|few|\p{L}+) (?:years|months|anos|meses)\b)");
  // "Have you used Excel?" asks for what he can, like "Do you know Excel?"
  static const Phrases knows = phrasesOf(words::hasUsed);
  const bool past = (asksOfThePast(normal, tongue) && !knows.in(normal)) || lately.matches(normal);
  static const Phrases ofHis{"is your", "are your", "does your", "has your",  // "Is your certificate valid?"
                             "may we",  "can we",   "could we"};

  // And who can do it needn't be certified. What one has by its initials is a paper: "Do you have an enhanced DBS?"
  static const Pattern paper(R"((?i:^\W*do you (?:have|hold) (?:an? |the |your )?)(?:\p{L}+ )?\p{Lu}{2,}\W*$)");
  static const Phrases proof{"certified", "certificate", "certification", "certificada", "certificado", "certificacao"};
  return uint32_t(negates(question, tongue)) | (past ? mannerPast : 0) |
         uint32_t(proof.in(normal) || paper.matches(question)) << 4 |
         uint32_t(opensWithVerb(question) && !addressed(normal, tongue) && !ofHis.in(normal)) << 2 |
         uint32_t(speaksOfOthers(question) || (owner && !his.of(Normalize((*owner)[1])))) << 3;
}

}  // namespace quillon::answers
