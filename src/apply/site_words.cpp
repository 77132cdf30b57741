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

// What a word or phrase says of the application. The words stand in words/answers.txt, under the same names.
enum Mark : uint32_t {
  application = 1u << 0,  // "application", "applying"
  part = 1u << 1,  // "CV", "message": a part of it, which may be missing or unread although the application has arrived
  details = 1u << 2,  // "your data", "form"
  applied = 1u << 3,  // "you applied", "successfully applied": says by itself that the application has arrived
  arrived = 1u << 4,  // "received", "submitted"
  arrivedAfter =
      1u << 5,  // "is with us", "complete": the same, but only behind the application ("Complete your application")
  thanks = 1u << 6,      // "thank you", "congratulations"
  denial = 1u << 7,      // "not", "cannot", "failed"
  draft = 1u << 8,       // "draft", "incomplete"
  otherwise = 1u << 9,   // "saved", "on hold", "almost": something else was done with it
  notYet = 1u << 10,     // "once", "if", "before", "will be": what follows hasn't happened
  sending = 1u << 11,    // "submit", "save": which the site couldn't
  accepting = 1u << 12,  // "accept", "consider": which the employer won't
  refused = 1u << 13,    // "rejected", "declined"
  trouble = 1u << 14,    // "went wrong", "already applied"
  finish = 1u << 15,     // "confirm", "complete": what the candidate may still have to do …
  step = 1u << 16,       // … to this: "e-mail", "test", "registration"
  handOver = 1u << 17,   // "send", "upload", "missing": what he may still have to give them …
  file = 1u << 18,       // … and this is it: "CV", "photo", "fee"
  processed = 1u << 19,  // "reviewed", "considered": what happens to applications that count
  only = 1u << 20,       // "only": something else comes first
  must = 1u << 21,       // "must", "click", "is missing"
  please = 1u << 22,     // "please": nothing behind it has happened yet
  optional = 1u << 23,   // "if you want", "voluntary"
  sorry = 1u << 24,      // "sorry", "unfortunately"
  deadline = 1u << 25,   // "deadline"
  session = 1u << 26,    // "session": once it is over, a site forgets what was entered
  expired = 1u << 27,    // "expired", "timed out"
  willHear = 1u << 28,   // "be in touch", "business days"
  number = 1u << 29,     // "application number"
  toCorrect = 1u << 30,  // "please correct", "is required"
  goBack = 1u << 31,     // "go back", "previous page"
};

const Phrases& known() {
  static const Phrases phrases{{application, phrasesIn(words::application)},
                               {part, phrasesIn(words::part)},
                               {details, phrasesIn(words::details)},
                               {applied, phrasesIn(words::applied)},
                               {arrived, phrasesIn(words::arrived)},
                               {arrivedAfter, phrasesIn(words::arrivedAfter)},
                               {thanks, phrasesIn(words::thanks)},
                               {denial, phrasesIn(words::denial)},
                               {draft, phrasesIn(words::draft)},
                               {otherwise, phrasesIn(words::otherwise)},
                               {notYet, phrasesIn(words::notYet)},
                               {sending, phrasesIn(words::sending)},
                               {accepting, phrasesIn(words::accepting)},
                               {refused, phrasesIn(words::refused)},
                               {trouble, phrasesIn(words::trouble)},
                               {trouble, phrasesIn(words::couldNot)},
                               {finish, phrasesIn(words::finish)},
                               {step, phrasesIn(words::step)},
                               {handOver, phrasesIn(words::handOver)},
                               {file, phrasesIn(words::file)},
                               {processed, phrasesIn(words::processed)},
                               {only, phrasesIn(words::only)},
                               {must, phrasesIn(words::must)},
                               {please, phrasesIn(words::please)},
                               {optional, phrasesIn(words::optional)},
                               {sorry, phrasesIn(words::sorry)},
                               {deadline, phrasesIn(words::deadline)},
                               {session, phrasesIn(words::session)},
                               {expired, phrasesIn(words::expired)},
                               {willHear, phrasesIn(words::willHear)},
                               {number, phrasesIn(words::number)},
                               {toCorrect, phrasesIn(words::toCorrect)},
                               {goBack, phrasesIn(words::goBack)}};
  return phrases;
}

// Who does what: the candidate, the employer or the site.
enum Doer : uint32_t {
  doneByHim = 1u << 0,  // "you click", "you've paid"
  toHim = 1u << 1,      // "to your e-mail": sent to the candidate, and not to the employer
  him = 1u << 2,        // "you", beside one of the two following: then he is called or written to
  reaches = 1u << 3,    // "call": stands before "you"
  reachedBy = 1u << 4,  // "belt": stands behind "je", in Dutch for example
  doneByUs = 1u << 5,   // "we will confirm"
};
const Phrases& doers() {
  static const Phrases phrases{{doneByHim, phrasesIn(words::doneByHim)},
                               {toHim, phrasesIn(words::toHim)},
                               {him, phrasesIn(words::him)},
                               {reaches, phrasesIn(words::reaches)},
                               {reachedBy, phrasesIn(words::reachedBy)},
                               {doneByUs, phrasesIn(words::doneByUs)}};
  return phrases;
}

// Splits a text at these signs, where a blank or the end of the text follows.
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

// The text without a day at its end.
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

// Reads one sentence word by word. What a word means depends on the words before it.
class Sentence {
 public:
  explicit Sentence(std::string_view text)
      : text_(text), demands_(text::contains(text, "% ")) {  // "It is 80% complete"
    eachPiece(text, U",:;–—()", [&](std::string_view clause) { readClause(answers::Normalize(clause)); });
  }

  Says Means() const {
    if (leavesHimSomething()) return Says::Left;
    if (wentWrong_) return Says::Trouble;
    // without the application, the sentence is about something else
    if (failed_ != Says::Nothing && says(application)) return failed_;
    if (arrived_ || isWithSomebody()) return Says::Arrived;
    if (says(sorry)) return Says::Sorry;
    if (says(application) && says(otherwise)) return Says::Otherwise;
    if ((says(thanks) && words_ <= brief) || onlySaysThatItCame() || offersToTakeBack()) return Says::Thanks;
    const bool thanked = (isNumbered() || says(thanks)) && !says(denial | notYet | otherwise | please);
    if (says(willHear)) return thanked ? Says::Thanks : Says::Promises;
    return thanked ? Says::Interest : Says::Nothing;
  }

 private:
  static constexpr int near = 3;   // how many words may stand between a denial and what it denies
  static constexpr int brief = 3;  // how many words a short sentence has: "Thank you, Maya!"
  bool says(uint32_t any) const { return said_ & any; }
  // Whether that word stood shortly before the present one.
  bool isNear(int place) const { return words_ - place <= near; }

  // ---- word by word ----

  void readClause(const std::string& normal) {
    // A denial in an earlier part of the sentence doesn't count: "Don't worry, your application has arrived"
    if (!says(application | part)) said_ &= ~denial;
    if (known().in(normal) & (draft | otherwise) || demands_) said_ |= denial;
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t doer = doers().endingAt(normal, from, to);
      const uint32_t marks = marksOf(normal, from, to, doer);
      ++words_;
      demands_ |= from == 0 && marks & (finish | handOver);
      if (marks & denial) denied_ = words_;
      hearConditions(marks, doer);
      if (!says(notYet)) wentWrong_ |= marks & trouble || (marks & expired && says(deadline | session));
      said_ |= marks;
      if (says(notYet | please)) return;  // what follows hasn't happened yet
      hearArrival(marks);
      hearFailure(marks);
    });
  }
  uint32_t marksOf(std::string_view normal, size_t from, size_t to, uint32_t doer) {
    static const WordIndex last(phrasesIn(words::arrivedLast));
    uint32_t marks = known().endingAt(normal, from, to);
    if (to == normal.size() && last.find(normal.substr(from)) >= 0) marks |= arrivedAfter;
    const uint32_t previous = std::exchange(doerBefore_, doer);
    if ((previous & reaches && doer & him) || (previous & him && doer & reachedBy)) marks |= willHear;
    if (doer & doneByUs) marks &= ~finish;
    if (normal.substr(0, to) == "have your") marks &= ~arrived;  // "Have your CV ready" tells him to
    // "Your application was e-mailed to you", so that he signs it
    if (doer & toHim || doers().in(firstWords(normal.substr(from), near + 1)) & toHim)
      marks &= ~(arrived | arrivedAfter);
    return marks;
  }
  // Notices what he must do first: "It is only read once you have opened the link"
  void hearConditions(uint32_t marks, uint32_t doer) {
    awaitsHim_ |= depends_ && marks & (step | file) && !(marks & application);
    awaitsHim_ |= says(notYet) && !says(denial) && doer & doneByHim;
    limited_ |= marks & processed && ((said_ | marks) & only || isNear(denied_));
    depends_ |= limited_ && marks & notYet;
  }
  void hearArrival(uint32_t marks) {
    // "It is only sent after you have confirmed" doesn't say that it has arrived
    if (says(denial) || (marks & processed && says(only))) return;
    const bool thanked = marks & (application | part | arrived) && says(application | part) && says(arrived | thanks);
    const bool told = marks & (details | arrived) && says(details) && says(arrived);
    arrived_ |= thanked || told || marks & applied || (marks & arrivedAfter && says(application));
  }
  void hearFailure(uint32_t marks) {
    const bool denies = isNear(denied_);
    if (denies && marks & sending) couldnt_ = words_;
    if (denies && marks & accepting) wont_ = words_;
    if (marks & draft || (denies && marks & (arrived | arrivedAfter)) || (marks & application && isNear(couldnt_)))
      failed_ = Says::Trouble;
    if (marks & refused || (marks & application && isNear(wont_))) failed_ = Says::Refused;
  }

  // ---- as a whole ----

  bool leavesHimSomething() const {
    const bool named = (says(finish) && says(step)) || (says(handOver) && says(file));
    return ((named && (says(must | please) || demands_)) || awaitsHim_) && !says(optional);
  }
  // "Sua candidatura está com a Helena": somebody named has the application. With a small letter it may be "com erros",
  // with errors.
  bool isWithSomebody() const {
    static const Pattern withHer(R"((?i:\best[áa](?: (?:já|ya|agora|ahora))? (?:com(?: [ao])?|con))\s\p{Lu}\p{Ll})");
    return says(application) && !says(denial | notYet | draft | otherwise | please) && withHer.matches(text_);
  }
  // Whether the sentence only says that something has arrived: "Ist angekommen!", "Received on 2 January". As an answer
  // to the click that is enough. "Got it" doesn't count, because it may only mean "OK".
  bool onlySaysThatItCame() const {
    if (!says(arrived) || says(denial | notYet | otherwise | please)) return false;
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
  // Whether it is a button for withdrawing the application. Only somebody who has applied sees one.
  bool offersToTakeBack() const {
    static const WordIndex takingBack(phrasesIn(words::takesBack));
    return words_ <= 2 * brief && says(application) && takingBack.find(answers::Normalize(text_)) >= 0;
  }
  // "Your application ICM-20418 is with our crew"
  bool isNumbered() const {
    static const Pattern code(R"(\s(?:#\s?\d|(?:\p{Lu}{1,5}-?)+\d)\d{2,}\b)");
    return (says(number) && text::digitsOf(text_).size() > 2) ||
           (says(application) && !says(deadline) && code.matches(text_));
  }

  static constexpr int never = -near - 1;
  const std::string_view text_;
  uint32_t said_ = 0;        // the marks of all words so far
  uint32_t doerBefore_ = 0;  // who does what, according to the last word
  int words_ = 0;            // how many words there were so far
  // the position of the last denial, of the last "couldn't send", and of the last "won't accept"
  int denied_ = never, couldnt_ = never, wont_ = never;
  bool demands_;                            // "Confirm your address": the sentence tells him to do something
  bool limited_ = false, depends_ = false;  // limited_: "It is only read …"; depends_: "It is only read once …"
  bool awaitsHim_ = false;                  // … and it names what he has to do
  bool wentWrong_ = false, arrived_ = false;
  Says failed_ = Says::Nothing;  // Trouble or Refused
};

}  // namespace

Says WhatItSays(std::string_view sentence) {
  static const WordIndex follows(phrasesIn(words::follows)), state(phrasesIn(words::stateOfPosting));
  const std::string normal = answers::Normalize(sentence);
  if (follows.find(normal) >= 0) return Says::Interest;
  if (sentence.ends_with('?')) return Says::Nothing;
  // After the click, the posting's own button may say "ALREADY APPLIED", which is no error. An error message is a whole
  // sentence.
  if (!sentence.ends_with('.') && state.find(normal) >= 0) return Says::Nothing;
  return Sentence(sentence).Means();
}

namespace {

// What a sentence means after the site has accepted the request and the form has gone.
struct Heard {
  Says Means = Says::Nothing;
  bool Against = false;  // something may have failed, or is left to do
  bool Ends = false;     // they have the application, or everything they need
  bool Thanks = false;   // it thanks and says nothing else
  bool Cheers = false;   // it cheers ("Done!") or calls him by his name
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
  constexpr uint32_t wrong = draft | otherwise | trouble | refused | session | toCorrect,
                     mayBeWrong = denial | sorry | deadline | expired | must, does = finish | handOver,
                     with = step | file;

  Heard heard{.Means = WhatItSays(sentence)};
  const Says says = heard.Means;
  const std::string normal = answers::Normalize(sentence);
  const uint32_t ends = endings.in(normal), doer = doers().in(normal);
  uint32_t marks = known().in(normal);
  if (doer & doneByUs) marks &= ~finish;  // WhatItSays has already checked what else he must complete
  const bool asks = sentence.ends_with('?');
  // the application was sent to him, to sign it or to read it again
  const bool cameToHim = marks & application && doer & toHim;
  const bool waitsForHim = ends & hisTurn && marks & notYet && !(marks & denial);
  heard.Against = std::ranges::find(bad, says) != std::end(bad) || marks & wrong || cameToHim || waitsForHim ||
                  counts.matches(sentence) || (asks && marks & handOver);
  if (heard.Against || asks) return heard;

  const bool isSure = !(ends & unsure);
  const bool hasAll = isSure && (ends & done || (ends & filledIn && marks & thanks));
  // Such a sentence may contain a condition or a denial: "If you don't hear from us, the job has gone to somebody else"
  const bool assures =
      says == Says::Arrived || ends & done || hasAll || (says != Says::Nothing && (isSure || marks & denial));
  const bool states = statement.matches(sentence);  // a full sentence, and not a heading such as "Position"
  const bool isLeft = marks & does && (assures ? marks & with : marks & (with | application) || states);
  const bool doubts = (!isSure && states) || marks & mayBeWrong || (marks & notYet && marks & application);
  heard.Against = !(marks & optional) && (isLeft || (!assures && doubts));
  const bool came = !(marks & notYet) && (marks & (arrived | applied) || (marks & arrivedAfter && marks & application));
  heard.Ends = hasAll || (isSure && came);
  heard.Thanks = isSure && says == Says::Thanks;
  // "We look forward to your application!" and "Your test, Maya" don't mean success.
  const bool callsHim = !name.empty() && answers::HasPhrase(normal, name);
  heard.Cheers = isSure && !(marks & (application | with)) && (callsHim || cheers.matches(sentence));
  return heard;
}

}  // namespace

std::string_view EndingIn(const std::vector<std::string_view>& sentences, std::string_view name, bool mayWait) {
  constexpr size_t brief = 8;  // sentences; a longer text may be a list of jobs, which cheers everybody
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
  // A condition only counts if it stands before the request: "You must accept the terms before sending your message"
  uint32_t before = 0;
  bool wanted = false;
  eachWord(normal, [&](size_t from, size_t to) {
    before |= known().endingAt(normal, from, to);
    wanted |= before & toCorrect && !(before & notYet);
  });
  return wanted && !(before & optional) && WhatItSays(sentence) != Says::Left;
}
bool GivesBack(std::string_view sentence) {
  if (WantsCorrected(sentence)) return true;
  static const Phrases wentWrong = phrasesOf(words::trouble);
  const std::string normal = answers::Normalize(sentence);
  const Says says = WhatItSays(sentence);
  return known().in(normal)&application && !wentWrong.in(normal) && (says == Says::Trouble || says == Says::Refused);
}
bool SaysUnsent(std::string_view sentence) {
  static const Phrases unsent = phrasesOf(words::unsent);
  return unsent.in(answers::Normalize(sentence)) != 0 && !sentence.ends_with('?');
}
bool LeadsBack(std::string_view sentence) { return known().in(answers::Normalize(sentence)) & goBack; }

bool PutsOff(std::string_view words) { return known().in(answers::Normalize(words)) & notYet; }

}  // namespace quillon::apply
