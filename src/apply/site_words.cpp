#include "apply/site_words.h"

#include "answers/dates.h"
#include "answers/wording.h"
#include "apply/words/answers_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"

namespace quillon::apply {
namespace {

enum Mark : uint32_t {
  handedIn = 1,
  part = handedIn << 1,
  applied = part << 1,
  arrived = applied << 1,
  arrivedAfter = arrived << 1,
  thanks = arrivedAfter << 1,
  notSo = thanks << 1,
  draft = notSo << 1,
  less = draft << 1,
  notYet = less << 1,
  sending = notYet << 1,
  taking = sending << 1,
  refused = taking << 1,
  trouble = refused << 1,
  finish = trouble << 1,
  step = finish << 1,
  handOver = step << 1,
  file = handOver << 1,
  counts = file << 1,
  only = counts << 1,
  asked = only << 1,
  please = asked << 1,
  free = please << 1,
  sorry = free << 1,
  limit = sorry << 1,
  session = limit << 1,
  over = session << 1,
  hears = over << 1,
  number = hears << 1,
  amend = number << 1,
  back = amend << 1,
  details = back << 1,
};

const Phrases& known() {
  static const Phrases phrases{{handedIn, phrasesIn(words::handedIn)},
                               {part, phrasesIn(words::part)},
                               {applied, phrasesIn(words::applied)},
                               {arrived, phrasesIn(words::arrived)},
                               {arrivedAfter, phrasesIn(words::arrivedAfter)},
                               {thanks, phrasesIn(words::thanks)},
                               {notSo, phrasesIn(words::notSo)},
                               {draft, phrasesIn(words::draft)},
                               {less, phrasesIn(words::less)},
                               {notYet, phrasesIn(words::notYet)},
                               {sending, phrasesIn(words::sending)},
                               {taking, phrasesIn(words::taking)},
                               {refused, phrasesIn(words::refused)},
                               {trouble, phrasesIn(words::trouble)},
                               {trouble, phrasesIn(words::couldNot)},
                               {finish, phrasesIn(words::finish)},
                               {step, phrasesIn(words::step)},
                               {handOver, phrasesIn(words::handOver)},
                               {file, phrasesIn(words::file)},
                               {counts, phrasesIn(words::counts)},
                               {only, phrasesIn(words::only)},
                               {asked, phrasesIn(words::asked)},
                               {please, phrasesIn(words::please)},
                               {free, phrasesIn(words::free)},
                               {sorry, phrasesIn(words::sorry)},
                               {limit, phrasesIn(words::limit)},
                               {session, phrasesIn(words::session)},
                               {over, phrasesIn(words::over)},
                               {hears, phrasesIn(words::hears)},
                               {number, phrasesIn(words::number)},
                               {amend, phrasesIn(words::amend)},
                               {back, phrasesIn(words::back)},
                               {details, phrasesIn(words::details)}};
  return phrases;
}

// What he does himself, that something goes to him and not to them, and that they call or write to him: "Sanne belt
// je", "vous appelle".
enum His : uint32_t { doneByHim = 1, toHim = 2, him = 4, reaches = 8, reachedBy = 16, doneByUs = 32 };
const Phrases& his() {
  static const Phrases phrases{{doneByHim, phrasesIn(words::doneByHim)},
                               {toHim, phrasesIn(words::toHim)},
                               {him, phrasesIn(words::him)},
                               {reaches, phrasesIn(words::reaches)},
                               {reachedBy, phrasesIn(words::reachedBy)},
                               {doneByUs, phrasesIn(words::doneByUs)}};
  return phrases;
}

// Pieces of a text that end with one of these signs and a blank, or with the text.
template <class Piece>
void eachPiece(std::string_view text, std::u32string_view ends, Piece&& piece) {
  size_t from = 0;
  for (size_t at = 0; at < text.size();) {
    const text::Decoded sign = text::decode(text.substr(at));
    at += size_t(sign.size);
    if (ends.find(sign.rune) == ends.npos || (at < text.size() && text[at] != ' ' && text[at] != '\n')) continue;
    piece(text.substr(from, at - from));
    from = at;
  }
  piece(text.substr(from));
}

std::string_view firstWords(std::string_view text, int most) {
  size_t end = 0;
  for (; most > 0 && end != text.npos; --most) end = text.find(' ', end + 1);
  return text.substr(0, end);
}

// The words before the day that a text ends with.
std::string_view withoutDay(std::string_view text) {
  for (size_t at = text.find(' '); at != text.npos; at = text.find(' ', at + 1))
    if (answers::ReadDate(text.substr(at + 1), Time())) return text.substr(0, at);
  return text;
}

}  // namespace

std::vector<std::string_view> SentencesOf(std::string_view text) {
  std::vector<std::string_view> sentences;
  for (const std::string_view line : text::split(text, "\n"))
    eachPiece(line, U".!?…", [&](std::string_view sentence) {
      if (sentence = text::trim(sentence); !sentence.empty()) sentences.push_back(sentence);
    });
  return sentences;
}

namespace {

// One sentence, read word by word: each counts by what was said before it.
class Sentence {
 public:
  explicit Sentence(std::string_view text)
      : text_(text), demands_(text::contains(text, "% ")) {  // "It is 80% complete"
    eachPiece(text, U",:;–—()", [&](std::string_view clause) { readClause(answers::Normalize(clause)); });
  }

  Says Means() const {
    if (leavesHimSomething()) return Says::Left;
    if (wentWrong_) return Says::Trouble;
    if (failed_ != Says::Nothing && says(handedIn)) return failed_;  // else it speaks of something else
    if (arrived_ || isWithSomebody()) return Says::Arrived;
    if (says(sorry)) return Says::Sorry;
    if (says(handedIn) && says(less)) return Says::Otherwise;
    if ((says(thanks) && words_ <= brief) || onlySaysThatItCame() || offersToTakeBack()) return Says::Thanks;
    const bool thanked = (isNumbered() || says(thanks)) && !says(notSo | notYet | less | please);
    if (says(hears)) return thanked ? Says::Thanks : Says::Promises;
    return thanked ? Says::Interest : Says::Nothing;
  }

 private:
  static constexpr int near = 3;   // words between a denial and what it denies
  static constexpr int brief = 3;  // words: "Thank you, Maya!"
  bool says(uint32_t any) const { return said_ & any; }
  // Whether something was said just before this word.
  bool isNear(int place) const { return words_ - place <= near; }

  // ---- word by word ----

  void readClause(const std::string& normal) {
    if (!says(handedIn | part)) said_ &= ~notSo;  // "Don't worry, your application has arrived"
    if (known().in(normal) & (draft | less) || demands_) said_ |= notSo;
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t ofHis = his().endingAt(normal, from, to);
      const uint32_t marks = marksOf(normal, from, to, ofHis);
      ++words_;
      demands_ |= from == 0 && marks & (finish | handOver);
      if (marks & notSo) denied_ = words_;
      hearConditions(marks, ofHis);
      if (!says(notYet)) wentWrong_ |= marks & trouble || (marks & over && says(limit | session));
      said_ |= marks;
      if (says(notYet | please)) return;  // nothing from here on has happened
      hearArrival(marks);
      hearFailure(marks);
    });
  }
  uint32_t marksOf(std::string_view normal, size_t from, size_t to, uint32_t ofHis) {
    static const WordIndex last(phrasesIn(words::arrivedLast));
    uint32_t marks = known().endingAt(normal, from, to);
    if (to == normal.size() && last.find(normal.substr(from)) >= 0) marks |= arrivedAfter;
    const uint32_t previous = std::exchange(ofHisBefore_, ofHis);
    if ((previous & reaches && ofHis & him) || (previous & him && ofHis & reachedBy)) marks |= hears;
    if (ofHis & doneByUs) marks &= ~finish;
    if (normal.substr(0, to) == "have your") marks &= ~arrived;  // "Have your CV ready" tells him to
    // "Your application was e-mailed to you", for him to sign
    if (ofHis & toHim || his().in(firstWords(normal.substr(from), near + 1)) & toHim)
      marks &= ~(arrived | arrivedAfter);
    return marks;
  }
  // "It is only read once you have opened the link"
  void hearConditions(uint32_t marks, uint32_t ofHis) {
    awaitsHim_ |= depends_ && marks & (step | file) && !(marks & handedIn);
    awaitsHim_ |= says(notYet) && !says(notSo) && ofHis & doneByHim;
    limited_ |= marks & counts && ((said_ | marks) & only || isNear(denied_));
    depends_ |= limited_ && marks & notYet;
  }
  void hearArrival(uint32_t marks) {
    if (says(notSo) || (marks & counts && says(only))) return;  // "It is only sent after you have confirmed"
    const bool thanked = marks & (handedIn | part | arrived) && says(handedIn | part) && says(arrived | thanks);
    const bool told = marks & (details | arrived) && says(details) && says(arrived);
    arrived_ |= thanked || told || marks & applied || (marks & arrivedAfter && says(handedIn));
  }
  void hearFailure(uint32_t marks) {
    const bool denies = isNear(denied_);
    if (denies && marks & sending) couldnt_ = words_;
    if (denies && marks & taking) wont_ = words_;
    if (marks & draft || (denies && marks & (arrived | arrivedAfter)) || (marks & handedIn && isNear(couldnt_)))
      failed_ = Says::Trouble;
    if (marks & refused || (marks & handedIn && isNear(wont_))) failed_ = Says::Refused;
  }

  // ---- as a whole ----

  bool leavesHimSomething() const {
    const bool named = (says(finish) && says(step)) || (says(handOver) && says(file));
    return ((named && (says(asked | please) || demands_)) || awaitsHim_) && !says(free);
  }
  // "Sua candidatura está com a Helena": with somebody by name, and not with errors.
  bool isWithSomebody() const {
    static const Pattern withHer(R"((?i:\best[áa](?: (?:já|ya|agora|ahora))? (?:com(?: [ao])?|con))\s\p{Lu}\p{Ll})");
    return says(handedIn) && !says(notSo | notYet | draft | less | please) && withHer.matches(text_);
  }
  // "Ist angekommen!", "Received on 2 January": what was sent needs no name in the answer to it. "Got it" says no more
  // than "OK".
  bool onlySaysThatItCame() const {
    if (!says(arrived) || says(notSo | notYet | less | please)) return false;
    static const WordIndex around(phrasesIn(words::aroundArrived)), when(phrasesIn(words::whenArrived));
    static const Pattern calling(R"(,\s*\p{Lu}[\p{L}'’-]*\W*$)");  // "Received, Maya!"
    const std::string normal = answers::Normalize(calling.replaceAll(withoutDay(text_), ""));
    bool all = true, came = false;
    int words = 0;
    eachWord(normal, [&](size_t from, size_t to) {
      const bool comes = known().endingAt(normal, from, to) & arrived;
      const std::string_view word = std::string_view(normal).substr(from, to - from);
      all &= ++words <= 2 * brief && (comes || (came ? when : around).find(word) >= 0);
      came |= comes;
    });
    return all && came;
  }
  // Only who has an application does.
  bool offersToTakeBack() const {
    static const WordIndex takingBack(phrasesIn(words::takesBack));
    return words_ <= 2 * brief && says(handedIn) && takingBack.find(answers::Normalize(text_)) >= 0;
  }
  // "Your application ICM-20418 is with our crew"
  bool isNumbered() const {
    static const Pattern code(R"(\s(?:#\s?\d|(?:\p{Lu}{1,5}-?)+\d)\d{2,}\b)");
    return (says(number) && text::digitsOf(text_).size() > 2) ||
           (says(handedIn) && !says(limit) && code.matches(text_));
  }

  static constexpr int never = -near - 1;
  const std::string_view text_;
  uint32_t said_ = 0;                                    // marks of all words so far
  uint32_t ofHisBefore_ = 0;                             // what the last one says of him
  int words_ = 0;                                        // how many there were
  int denied_ = never, couldnt_ = never, wont_ = never;  // at which of them that was said
  bool demands_;                                         // "Confirm your address": it tells him to do something
  bool limited_ = false, depends_ = false;               // "It is only read", "It is only read once"
  bool awaitsHim_ = false;                               // and what he has to do first
  bool wentWrong_ = false, arrived_ = false;
  Says failed_ = Says::Nothing;  // Trouble or Refused
};

}  // namespace

Says WhatItSays(std::string_view sentence) {
  static const WordIndex follows(phrasesIn(words::follows)), state(phrasesIn(words::stateOfPosting));
  const std::string normal = answers::Normalize(sentence);
  if (follows.find(normal) >= 0) return Says::Interest;
  if (sentence.ends_with('?')) return Says::Nothing;
  // What the posting's own button says from then on is no reproach: "ALREADY APPLIED". A reproach is a whole sentence.
  if (!sentence.ends_with('.') && state.find(normal) >= 0) return Says::Nothing;
  return Sentence(sentence).Means();
}

namespace {

// What one sentence says of an application that its site has taken, where the form was.
struct Heard {
  Says Means = Says::Nothing;
  bool Against = false;  // something may be wrong, or left to do
  bool Ends = false;     // they have it, or all that they need
  bool Thanks = false;   // and says no more
  bool Cheers = false;   // "Done!", or calls him by his name
};
Heard hear(std::string_view sentence, std::string_view name) {
  enum Ending : uint32_t { done = 1, filledIn = 2, unsure = 4, hisTurn = 8 };
  static const Phrases endings{{done, phrasesIn(words::done)},
                               {filledIn, phrasesIn(words::filledIn)},
                               {unsure, phrasesIn(words::unsure)},
                               {hisTurn, phrasesIn(words::hisTurn)}};
  static const Pattern statement(R"([.!…]\P{L}*$)"), cheers("[🎉🎊🥳🙌👏👍✅]|!\\P{L}*$");
  static const Pattern counts(R"((^|\s)\d ?(/|of|de|di|von|van|sur|av|af|z|ze) ?\d($|[\s.:]))");  // "Step 2 of 4"
  constexpr Says bad[]{Says::Left, Says::Trouble, Says::Refused, Says::Otherwise, Says::Sorry};
  constexpr uint32_t wrong = draft | less | trouble | refused | session | amend,
                     mayBeWrong = notSo | sorry | limit | over | asked, does = finish | handOver, with = step | file;

  Heard heard{.Means = WhatItSays(sentence)};
  const Says says = heard.Means;
  const std::string normal = answers::Normalize(sentence);
  const uint32_t ends = endings.in(normal), ofHis = his().in(normal);
  uint32_t marks = known().in(normal);
  if (ofHis & doneByUs) marks &= ~finish;  // what else he has to finish, the sentence itself has told
  const bool asks = sentence.ends_with('?');
  const bool cameToHim = marks & handedIn && ofHis & toHim;  // to sign it, or to read it again
  const bool waitsForHim = ends & hisTurn && marks & notYet && !(marks & notSo);
  heard.Against = std::ranges::find(bad, says) != std::end(bad) || marks & wrong || cameToHim || waitsForHim ||
                  counts.matches(sentence) || (asks && marks & handOver);
  if (heard.Against || asks) return heard;

  const bool isSure = !(ends & unsure);
  const bool hasAll = isSure && (ends & done || (ends & filledIn && marks & thanks));
  // "If you don't hear from us, the job has gone to somebody else"
  const bool assures =
      says == Says::Arrived || ends & done || hasAll || (says != Says::Nothing && (isSure || marks & notSo));
  const bool states = statement.matches(sentence);  // and is no heading, such as "Position"
  const bool isLeft = marks & does && (assures ? marks & with : marks & (with | handedIn) || states);
  const bool doubts = (!isSure && states) || marks & mayBeWrong || (marks & notYet && marks & handedIn);
  heard.Against = !(marks & free) && (isLeft || (!assures && doubts));
  const bool came = !(marks & notYet) && (marks & (arrived | applied) || (marks & arrivedAfter && marks & handedIn));
  heard.Ends = hasAll || (isSure && came);
  heard.Thanks = isSure && says == Says::Thanks;
  // "We look forward to your application!" and "Your test, Maya" cheer nobody.
  const bool callsHim = !name.empty() && answers::HasPhrase(normal, name);
  heard.Cheers = isSure && !(marks & (handedIn | with)) && (callsHim || cheers.matches(sentence));
  return heard;
}

}  // namespace

std::string_view EndingIn(const std::vector<std::string_view>& sentences, std::string_view name, bool mayWait) {
  constexpr size_t brief = 8;  // sentences: a list of jobs has more, and may cheer everybody
  std::string_view ending, cheer, interest;
  bool promises = false;
  for (const std::string_view sentence : sentences) {
    const Heard heard = hear(sentence, name);
    if (heard.Against) return {};
    if (ending.empty() && (heard.Ends || (heard.Thanks && !mayWait))) ending = sentence;
    if (cheer.empty() && heard.Cheers) cheer = sentence;
    if (interest.empty() && heard.Means == Says::Interest) interest = sentence;
    promises |= heard.Means == Says::Promises;
  }
  if (!ending.empty() || mayWait) return ending;
  if (promises && !interest.empty()) return interest;
  return sentences.size() <= brief ? cheer : std::string_view();
}

bool EndsSession(std::string_view sentence) {
  return known().in(answers::Normalize(sentence)) & session && WhatItSays(sentence) == Says::Trouble;
}

bool WantsCorrected(std::string_view sentence) {
  const std::string normal = answers::Normalize(sentence);
  // "You must accept the terms before sending your message": only what stands before it puts it off.
  uint32_t before = 0;
  bool wanted = false;
  eachWord(normal, [&](size_t from, size_t to) {
    before |= known().endingAt(normal, from, to);
    wanted |= before & amend && !(before & notYet);
  });
  return wanted && !(before & free) && WhatItSays(sentence) != Says::Left;
}
bool GivesBack(std::string_view sentence) {
  if (WantsCorrected(sentence)) return true;
  static const Phrases wentWrong = phrasesOf(words::trouble);
  const std::string normal = answers::Normalize(sentence);
  const Says says = WhatItSays(sentence);
  return known().in(normal)&handedIn && !wentWrong.in(normal) && (says == Says::Trouble || says == Says::Refused);
}
bool SaysUnsent(std::string_view sentence) {
  static const Phrases unsent = phrasesOf(words::unsent);
  return unsent.in(answers::Normalize(sentence)) != 0 && !sentence.ends_with('?');
}
bool LeadsBack(std::string_view sentence) { return known().in(answers::Normalize(sentence)) & back; }

bool PutsOff(std::string_view words) { return known().in(answers::Normalize(words)) & notYet; }

}  // namespace quillon::apply
