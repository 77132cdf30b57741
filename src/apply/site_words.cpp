#include "apply/site_words.h"

#include <span>

#include "answers/dates.h"
#include "answers/wording.h"
#include "apply/words/answers_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"

namespace quillon::apply {
namespace {

// The words whose place in a sentence counts, in four sets. They stand in words/answers.txt, under the same names.
// What was done with the application:
constexpr uint32_t application = 1u << 0, part = 1u << 1, details = 1u << 2, applied = 1u << 3, arrived = 1u << 4,
                   arrivedAfter = 1u << 5, thanks = 1u << 6, processed = 1u << 7, toHim = 1u << 8;
// What is left for the candidate to do:
constexpr uint32_t finish = 1u << 9, step = 1u << 10, handOver = 1u << 11, file = 1u << 12, only = 1u << 13,
                   doneByHim = 1u << 14, doneByUs = 1u << 15;
// What went wrong, or was done in place of sending; `limit` is a deadline or a session:
constexpr uint32_t trouble = 1u << 16, refused = 1u << 17, draft = 1u << 18, otherwise = 1u << 19, sending = 1u << 20,
                   accepting = 1u << 21, limit = 1u << 22, expired = 1u << 23;
// What denies the rest, or puts it off:
constexpr uint32_t denial = 1u << 24, notYet = 1u << 25, please = 1u << 26;

// What a word says, or the phrase that ends with it.
uint32_t saidAt(std::string_view normal, size_t from, size_t to) {
  // clang-format off
  static const Phrases known{
      {application, phrasesIn(words::application)}, {part, phrasesIn(words::part)},
      {details, phrasesIn(words::details)}, {applied, phrasesIn(words::applied)}, {arrived, phrasesIn(words::arrived)},
      {arrivedAfter, phrasesIn(words::arrivedAfter)}, {thanks, phrasesIn(words::thanks)},
      {processed, phrasesIn(words::processed)}, {toHim, phrasesIn(words::toHim)},

      {finish, phrasesIn(words::finish)}, {step, phrasesIn(words::step)}, {handOver, phrasesIn(words::handOver)},
      {file, phrasesIn(words::file)}, {only, phrasesIn(words::only)}, {doneByHim, phrasesIn(words::doneByHim)},
      {doneByUs, phrasesIn(words::doneByUs)},

      {trouble, phrasesIn(words::trouble)}, {trouble, phrasesIn(words::couldNot)}, {refused, phrasesIn(words::refused)},
      {draft, phrasesIn(words::draft)}, {otherwise, phrasesIn(words::otherwise)}, {sending, phrasesIn(words::sending)},
      {accepting, phrasesIn(words::accepting)}, {limit, phrasesIn(words::deadline)}, {limit, phrasesIn(words::session)},
      {expired, phrasesIn(words::expired)},

      {denial, phrasesIn(words::denial)}, {notYet, phrasesIn(words::notYet)}, {please, phrasesIn(words::please)}};
  // clang-format on
  const uint32_t said = known.endingAt(normal, from, to);
  return said & doneByUs ? said & ~finish : said;  // "We will confirm your interview"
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

// Which words say together that the application has arrived: each of the first kind, behind one of the second.
struct Arrival {
  uint32_t Word, After;
};
constexpr Arrival arrivals[] = {
    {applied, applied},                       // "You applied"
    {application | part, thanks | arrived},   // "Thank you for your application", "We received your CV"
    {details, arrived},                       // "We received your data"
    {arrived, application | part | details},  // "Your application was received"
    {arrivedAfter, application},              // "Your application is complete"; "Complete your application" asks for it
};

// Reads one sentence, outside of which no word counts.
class Sentence {
 public:
  explicit Sentence(std::string_view text)
      : text_(text), normal_(answers::Normalize(text)), demands_(text::contains(text, "% ")) {  // "It is 80% complete"
    eachPiece(text, U",:;–—()", [&](std::string_view clause) { readClause(answers::Normalize(clause)); });
  }

  // What the sentence says is the first of these that fits.
  Says Means() const {
    static constexpr std::pair<Says, bool (Sentence::*)() const> meanings[] = {
        {Says::Left, &Sentence::leavesHimSomething}, {Says::Trouble, &Sentence::wentWrong},
        {Says::Refused, &Sentence::isRefused},       {Says::Trouble, &Sentence::hasFailed},
        {Says::Arrived, &Sentence::hasArrived},      {Says::Arrived, &Sentence::isWithSomebody},
        {Says::Sorry, &Sentence::regrets},           {Says::Otherwise, &Sentence::hasDoneOtherwise},
        {Says::Thanks, &Sentence::isShortThanks},    {Says::Thanks, &Sentence::onlySaysThatItCame},
        {Says::Thanks, &Sentence::offersToTakeBack}, {Says::Thanks, &Sentence::thanksAndPromises},
        {Says::Promises, &Sentence::promises},       {Says::Interest, &Sentence::thanked}};
    for (const auto& [says, fits] : meanings)
      if ((this->*fits)()) return says;
    return Says::Nothing;
  }

 private:
  static constexpr size_t near = 3;   // how many words may stand between a denial and what it denies
  static constexpr size_t brief = 3;  // how many words a short sentence has: "Thank you, Maya!"
  struct Word {
    uint32_t Says, SoFar;  // SoFar: together with the words before it
  };

  void readClause(const std::string& normal) {
    // A denial in an earlier part of the sentence doesn't count: "Don't worry, your application has arrived"
    if (!(all_ & (application | part))) all_ &= ~denial;
    if (mentions<words::draft>(normal) || mentions<words::otherwise>(normal) || demands_) all_ |= denial;
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t says = read(normal, from, to);
      demands_ |= from == 0 && says & (finish | handOver);  // "Confirm your address"
      all_ |= says;
      words_.push_back({says, all_});
    });
  }
  // What a word says may depend on those around it.
  static uint32_t read(std::string_view normal, size_t from, size_t to) {
    static const WordIndex last(phrasesIn(words::arrivedLast));
    uint32_t says = saidAt(normal, from, to);
    if (to == normal.size() && last.find(normal.substr(from)) >= 0) says |= arrivedAfter;
    if (normal.substr(0, to) == "have your") says &= ~arrived;  // "Have your CV ready" tells him to
    // "Your application was e-mailed to you", so that he signs it
    if (says & toHim || mentions<words::toHim>(firstWords(normal.substr(from), near + 1)))
      says &= ~(arrived | arrivedAfter);
    return says;
  }

  // The words that stand shortly before this one, and the word itself.
  std::span<const Word> upTo(const Word& word) const {
    const size_t at = size_t(&word - words_.data()), first = at - std::min(at, near);
    return std::span(words_).subspan(first, at + 1 - first);
  }
  bool isDenied(const Word& word) const {
    return std::ranges::any_of(upTo(word), [](const Word& other) { return other.Says & denial; });
  }
  // Whether this word is the application, and something can't be done with it: "We can't accept your application"
  bool couldnt(uint32_t verb, const Word& word) const {
    const auto fails = [&](const Word& other) { return other.Says & verb && isDenied(other); };
    return word.Says & application && std::ranges::any_of(upTo(word), fails);
  }
  // Whether a word tells this that has really happened: behind "once" or "please" none does.
  template <class Tells>
  bool happened(Tells&& tells) const {
    return std::ranges::any_of(words_,
                               [&](const Word& word) { return !(word.SoFar & (notYet | please)) && tells(word); });
  }

  // ---- what is left to do ----

  bool leavesHimSomething() const {
    const bool named = (all_ & finish && all_ & step) || (all_ & handOver && all_ & file);
    const bool wanted = demands_ || all_ & please || mentions<words::must>(normal_);
    return ((named && wanted) || awaitsHim()) && !mentions<words::optional>(normal_);
  }
  // Whether he must do something first: "It is only read once you have opened the link"
  bool awaitsHim() const {
    bool limited = false, depends = false;  // limited: "It is only read …"; depends: "It is only read once …"
    for (const Word& word : words_) {
      if (depends && word.Says & (step | file) && !(word.Says & application)) return true;
      if (word.SoFar & notYet && !(word.SoFar & denial) && word.Says & doneByHim) return true;
      limited |= word.Says & processed && (word.SoFar & only || isDenied(word));
      depends |= limited && word.Says & notYet;
    }
    return false;
  }

  // ---- what went wrong ----

  bool wentWrong() const {
    for (const Word& word : words_) {
      if (word.Says & trouble) return true;
      if (word.Says & expired && word.SoFar & limit) return true;
      if (word.Says & notYet) return false;  // what follows hasn't happened yet
    }
    return false;
  }
  // Without the application, the sentence is about something else.
  bool isRefused() const {
    return all_ & application &&
           happened([&](const Word& word) { return word.Says & refused || couldnt(accepting, word); });
  }
  bool hasFailed() const {
    return all_ & application && happened([&](const Word& word) {
             return word.Says & draft || couldnt(sending, word) ||
                    (word.Says & (arrived | arrivedAfter) && isDenied(word));
           });
  }
  bool hasDoneOtherwise() const { return all_ & application && all_ & otherwise; }
  bool regrets() const { return mentions<words::sorry>(normal_); }

  // ---- what was done ----

  bool hasArrived() const {
    return happened([](const Word& word) {
      // "It is only sent after you have confirmed" doesn't say that it has arrived
      if (word.SoFar & denial || (word.Says & processed && word.SoFar & only)) return false;
      return std::ranges::any_of(arrivals,
                                 [&](const Arrival& one) { return word.Says & one.Word && word.SoFar & one.After; });
    });
  }
  // "Sua candidatura está com a Helena": somebody named has the application. With a small letter it may be "com erros",
  // with errors.
  bool isWithSomebody() const {
    static const Pattern withHer(R"((?i:\best[áa](?: (?:já|ya|agora|ahora))? (?:com(?: [ao])?|con))\s\p{Lu}\p{Ll})");
    return all_ & application && isPlain() && withHer.matches(text_);
  }
  // Whether nothing in the sentence denies the rest or puts it off.
  bool isPlain() const { return !(all_ & (denial | notYet | please | otherwise)); }

  // ---- thanks and promises ----

  bool isShortThanks() const { return all_ & thanks && words_.size() <= brief; }
  // Whether the sentence only says that something has arrived: "Ist angekommen!", "Received on 2 January". As an answer
  // to the click that is enough. "Got it" doesn't count, because it may only mean "OK".
  bool onlySaysThatItCame() const {
    if (!(all_ & arrived) || !isPlain()) return false;
    static const WordIndex around(phrasesIn(words::aroundArrived)), when(phrasesIn(words::whenArrived));
    static const Pattern calling(R"(,\s*\p{Lu}[\p{L}'’-]*\W*$)");  // "Received, Maya!"
    const std::string normal = answers::Normalize(calling.replaceAll(withoutDay(text_), ""));
    bool all = true, came = false;
    size_t words = 0;
    eachWord(normal, [&](size_t from, size_t to) {
      const bool comes = saidAt(normal, from, to) & arrived;
      const std::string_view word = std::string_view(normal).substr(from, to - from);
      all &= ++words <= 2 * brief && (comes || (came ? when : around).find(word) >= 0);
      came |= comes;
    });
    return all && came;
  }
  // Whether it is a button for withdrawing the application. Only somebody who has applied sees one.
  bool offersToTakeBack() const { return isOneOf<words::takesBack>(normal_); }
  // Whether they will read what he sent, write or call: "We'll be in touch", "Jess will text you", "Julien vous
  // appelle"
  bool promises() const {
    enum Call : uint32_t { him = 1, reaches = 2, reachedBy = 4 };  // `reachedBy` stands behind "you"
    static const Phrases calls{
        {him, phrasesIn(words::him)}, {reaches, phrasesIn(words::reaches)}, {reachedBy, phrasesIn(words::reachedBy)}};
    bool promises = mentions<words::willHear>(normal_);
    uint32_t before = 0;
    eachWord(normal_, [&](size_t from, size_t to) {
      const uint32_t now = calls.endingAt(normal_, from, to);
      promises |= (before & reaches && now & him) || (before & him && now & reachedBy);
      before = now;
    });
    return promises;
  }
  bool thanksAndPromises() const { return thanked() && promises(); }
  bool thanked() const { return (all_ & thanks || isNumbered()) && isPlain(); }
  // "Your application ICM-20418 is with our crew"
  bool isNumbered() const {
    static const Pattern code(R"(\s(?:#\s?\d|(?:\p{Lu}{1,5}-?)+\d)\d{2,}\b)");
    return (mentions<words::number>(normal_) && text::digitsOf(text_).size() > 2) ||
           (all_ & application && !mentions<words::deadline>(normal_) && code.matches(text_));
  }

  const std::string_view text_;
  const std::string normal_;
  std::vector<Word> words_;
  uint32_t all_ = 0;  // what all words say that were read so far
  bool demands_;      // the sentence tells him to do something
};

}  // namespace

Says WhatItSays(std::string_view sentence) {
  const std::string normal = answers::Normalize(sentence);
  if (isOneOf<words::follows>(normal)) return Says::Interest;
  if (sentence.ends_with('?')) return Says::Nothing;
  // After the click, the posting's own button may say "ALREADY APPLIED", which is no error. An error message is a whole
  // sentence.
  if (!sentence.ends_with('.') && isOneOf<words::stateOfPosting>(normal)) return Says::Nothing;
  return Sentence(sentence).Means();
}

namespace {

uint32_t saidIn(std::string_view normal) {
  uint32_t all = 0;
  eachWord(normal, [&](size_t from, size_t to) { all |= saidAt(normal, from, to); });
  return all;
}

// A sentence that the page shows once the site has accepted the request and the form has gone.
struct Last {
  std::string_view Text;
  Says Means;
  std::string Normal = answers::Normalize(Text);
  uint32_t Words = saidIn(Normal);
  bool Asks = Text.ends_with('?');
  // no word beside which thanks may mean something else: "Thanks for completing your profile"
  bool IsSure = !mentions<words::unsure>(Normal);
};

// Whether it names something that failed or is left to do.
bool objects(const Last& said) {
  constexpr Says bad[]{Says::Left, Says::Trouble, Says::Refused, Says::Otherwise, Says::Sorry};
  static const Pattern counts(R"((^|\s)\d ?(/|of|de|di|von|van|sur|av|af|z|ze) ?\d($|[\s.:]))");
  const uint32_t all = said.Words;
  if (std::ranges::find(bad, said.Means) != std::end(bad)) return true;
  if (all & (draft | otherwise | trouble | refused) || mentions<words::session>(said.Normal)) return true;
  if (mentions<words::toCorrect>(said.Normal)) return true;
  if (counts.matches(said.Text)) return true;         // "Step 2 of 4"
  if (all & application && all & toHim) return true;  // it came back to him, to be signed or read again
  if (all & handOver && said.Asks) return true;       // "OK to send?"
  // "We'll be in touch once you've booked a day"
  return all & notYet && !(all & denial) && mentions<words::hisTurn>(said.Normal);
}
// Whether it may do so. What assures him of something may also hold a condition or a denial: "If you don't hear from
// us, the job has gone to somebody else".
bool mayObject(const Last& said) {
  static const Pattern statement(R"([.!…]\P{L}*$)");  // a full sentence, and not a heading such as "Position"
  const uint32_t all = said.Words;
  const bool demands = all & (finish | handOver);
  if (said.Asks || mentions<words::optional>(said.Normal)) return false;
  if (demands && all & (step | file)) return true;
  const bool assures = said.Means != Says::Nothing && (said.IsSure || all & denial);
  if (assures || said.Means == Says::Arrived || mentions<words::done>(said.Normal)) return false;
  if (all & denial || all & expired || mentions<words::deadline>(said.Normal)) return true;
  if (mentions<words::must>(said.Normal) || (all & application && (demands || all & notYet))) return true;
  return (demands || !said.IsSure) && statement.matches(said.Text);
}
// Whether they have the application, or everything that they need.
bool hasReached(const Last& said) {
  const uint32_t all = said.Words;
  const bool came = all & (arrived | applied) || (all & arrivedAfter && all & application);
  return (came && !(all & notYet)) || mentions<words::done>(said.Normal) ||
         (all & thanks && mentions<words::filledIn>(said.Normal));
}
// Whether it cheers ("Done!") or calls him by his name. "We look forward to your application!" and "Your test, Maya"
// don't mean success.
bool cheers(const Last& said, std::string_view name) {
  static const Pattern cheer("[🎉🎊🥳🙌👏👍✅]|!\\P{L}*$");
  return !(said.Words & application) && !(said.Words & (step | file)) &&
         (cheer.matches(said.Text) || (!name.empty() && answers::HasPhrase(said.Normal, name)));
}

}  // namespace

std::string_view EndingIn(const std::vector<std::string_view>& sentences, std::string_view name, bool mayWait) {
  constexpr size_t brief = 8;  // sentences; a longer text may be a list of jobs, which cheers everybody
  std::string_view end, cheer, interest;
  bool promises = false;
  for (const std::string_view sentence : sentences) {
    const Last said{sentence, WhatItSays(sentence)};
    if (objects(said) || mayObject(said)) return {};
    promises |= said.Means == Says::Promises;
    if (interest.empty() && said.Means == Says::Interest) interest = sentence;
    if (said.Asks || !said.IsSure) continue;
    if (end.empty() && (hasReached(said) || (said.Means == Says::Thanks && !mayWait))) end = sentence;
    if (cheer.empty() && cheers(said, name)) cheer = sentence;
  }
  if (!end.empty() || mayWait) return end;
  if (promises && !interest.empty()) return interest;
  return sentences.size() <= brief ? cheer : std::string_view();
}

bool EndsSession(std::string_view sentence) {
  return mentions<words::session>(answers::Normalize(sentence)) && WhatItSays(sentence) == Says::Trouble;
}

bool WantsCorrected(std::string_view sentence) {
  const std::string normal = answers::Normalize(sentence);
  static const Phrases toCorrect = phrasesOf(words::toCorrect);
  // A condition only counts if it stands before the request: "You must accept the terms before sending your message"
  bool conditional = false, wanted = false;
  eachWord(normal, [&](size_t from, size_t to) {
    conditional |= saidAt(normal, from, to) & notYet;
    wanted |= !conditional && toCorrect.endingAt(normal, from, to);
  });
  return wanted && !mentions<words::optional>(normal) && WhatItSays(sentence) != Says::Left;
}
bool GivesBack(std::string_view sentence) {
  if (WantsCorrected(sentence)) return true;
  const std::string normal = answers::Normalize(sentence);
  const Says says = WhatItSays(sentence);
  return mentions<words::application>(normal) && !mentions<words::trouble>(normal) &&
         (says == Says::Trouble || says == Says::Refused);
}
bool SaysUnsent(std::string_view sentence) {
  return mentions<words::unsent>(answers::Normalize(sentence)) && !sentence.ends_with('?');
}
bool LeadsBack(std::string_view sentence) { return mentions<words::goBack>(answers::Normalize(sentence)); }

bool PutsOff(std::string_view words) { return mentions<words::notYet>(answers::Normalize(words)); }

}  // namespace quillon::apply
