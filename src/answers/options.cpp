#include "answers/options.h"

#include <algorithm>
#include <limits>

#include "adapters/field_errors.h"
#include "answers/companies_internal.h"
#include "answers/intent_names.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/shared_words_internal.h"
#include "answers/weekdays_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/options_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "judge/form_texts.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

// How alike two normalised texts are, from 0 to 1.
double similarity(std::string_view a, std::string_view b) {
  if (a.empty() || b.empty()) return 0;
  if (a == b) return 1;
  const Words x = wordsOf(a), y = wordsOf(b);
  const double shared = 2.0 * double(sharedWords(x, y)) / double(x.size() + y.size());
  return HasPhrase(a, b) || HasPhrase(b, a) ? std::max(shared, 0.8) : shared;
}

// An answer as options are compared with it.
class Wanted {
 public:
  Wanted(std::string_view value, std::string_view normal)
      : normal_(normal),
        plain_(withPlainNumbers(value)),
        numbers_(numbersIn(plain_)),
        range_(rangeOf(value)),
        unit_(unitOf(normal)) {}

  Wanted(const Wanted&) = delete;  // its numbers are views into itself

  bool isNumber() const {
    static const Pattern code(R"(\b[a-z]\d\d?\b)");  // "B1" is no 1
    return numbers_.size() == 1 && range_ && range_->low == range_->high && !code.matches(normal_);
  }
  // Whether the option's numbers rule it out, however alike the words are: "2" is not "<2", "30 days" not "30 months".
  bool excludes(std::string_view option, std::string_view normalOption) const {
    if (numbers_.empty() || !rangeOf(option)) return false;
    if (const uint32_t unit = unitOf(normalOption); unit_ && unit && !(unit_ & unit)) return true;
    if (numbers_.size() != 1 || !range_) return false;
    const auto other = rangeAt(option);
    return other && (other->low > range_->high || other->high < range_->low);
  }
  // The option's range, when the number lies in it.
  std::optional<Range> within(std::string_view option, std::string_view normalOption) const {
    return excludes(option, normalOption) ? std::nullopt : rangeAt(option);
  }
  // Both name numbers, and none is the same.
  bool numbersDiffer(std::string_view normalOption) const {
    const auto own = numbersIn(normal_), others = numbersIn(normalOption);
    return !own.empty() && !others.empty() && std::ranges::find_first_of(own, others) == own.end();
  }

 private:
  // "Up to 5,000" begins anywhere, but who would travel "up to 25%" doesn't mean "up to 50%".
  std::optional<Range> rangeAt(std::string_view option) const {
    auto range = rangeOf(option);
    if (range && range->low == range->high && matches<words::upToSoMany>(option) && !matches<words::upToSoMany>(plain_))
      range->low = -std::numeric_limits<double>::infinity();
    return range;
  }

  std::string_view normal_;
  std::string plain_;
  std::vector<std::string_view> numbers_;  // in it
  std::optional<Range> range_;
  uint32_t unit_;
};

// Each text says something that the other doesn't: "United States" and "United Kingdom".
bool wordsDiffer(std::string_view a, std::string_view b) {
  const Words x = questionWords(a), y = questionWords(b);
  const size_t shared = sharedWords(x, y);
  return shared < x.size() && shared < y.size();
}

struct Scored {
  int index = -1;
  double score = 0;
  bool tied = false;
};
// Keeps the better one. Two different texts that are as good as each other leave the choice open.
void consider(Scored& best, int index, double score, const std::vector<std::string>& labels) {
  if (best.index < 0 || score > best.score)
    best = {index, score, false};
  else if (score == best.score && labels[size_t(best.index)] != labels[size_t(index)])
    best.tied = true;
}

// Where a normalised text begins to deny something, behind its first letters; its end where it doesn't.
size_t denialIn(std::string_view normal, size_t after = 0) {
  size_t denial = normal.size();
  eachWord(normal, [&](size_t from, size_t to) {
    if (denial == normal.size() && from >= after && isOneOf<words::denying>(normal.substr(from, to - from)))
      denial = from;
  });
  return denial;
}

// What it says before that: "asian" of "asian not hispanic or latino".
std::string_view saidFirst(std::string_view normal) { return text::trimRight(normal.substr(0, denialIn(normal, 1))); }

// The option says that it isn't so: "Not remote" to "Remote". What it denies further on is another matter: "White (not
// Hispanic)" to "White".
bool deniedBy(std::string_view option, std::string_view value) {
  value = saidFirst(value);  // "A veteran, but not a protected one"
  const size_t denial = denialIn(option);
  if (denialIn(value) < value.size() || denial == option.size()) return false;
  const Words before = questionWords(option.substr(0, denial)), after = questionWords(option.substr(denial)),
              said = questionWords(value);
  const auto has = [](const Words& words, const auto& word) { return std::ranges::find(words, word) != words.end(); };
  return sharedWords(before, said) == 0 || std::ranges::any_of(after, [&](const auto& word) {
           return has(said, word) && !has(before, word);  // "I am not a veteran"
         });
}

// The option with the narrowest range around the number: twelve years are "10+", not "1+".
int chooseRange(const Wanted& wanted, const OptionTexts& options, const std::vector<std::string>& labels) {
  int found = -1;
  Range narrowest{};
  for (size_t i = 0; i < options.size(); ++i) {
    const auto range = wanted.within(options[i], labels[i]);
    if (!range) continue;
    const bool inside = range->low >= narrowest.low && range->high <= narrowest.high && *range != narrowest;
    if (found >= 0 && !inside) continue;
    found = int(i);
    narrowest = *range;
  }
  return found;
}

// "Company website", "Our careers page", "Site Acme": one thing in the words of every form.
bool isCompanyWebsite(std::string_view normal) {
  constexpr uint32_t site = 1, own = 2, beside = 4;
  static const Phrases parts{
      {site, phrasesIn(words::webSite)}, {own, phrasesIn(words::ownSite)}, {beside, phrasesIn(words::aroundSite)}};
  static const Pattern named(R"(^(?:(?:web)?site|site da|(?:pagina |sitio )?web de) \S)");
  const uint32_t found = marksOfAll(parts, normal);
  return (named.matches(normal) && !mentions<words::notHisSite>(normal)) || isOneOf<words::siteAlone>(normal) ||
         ((found & site) && (found & own)) ||
         (mentions<words::careersSite>(normal) && text::fields(normal).size() < 5);  // "Acme Careers Page"
}
}  // namespace

bool isOther(std::string_view normal) { return mentions<words::otherOnes>(normal); }

bool isNoneOfThem(std::string_view normal) { return matches<words::noneOfThese>(normal); }

std::string noneWanted(const Control& control) {
  if (!control.Multiple || !control.Required) return "";
  return onlyOption(control, [](const std::string& normal, const std::string&) { return isNoneOfThem(normal); });
}

bool isAcronym(std::string_view label) {
  static const Pattern acronym(R"(^\p{Lu}[\p{Lu}\d]+$)");
  return acronym.matches(label);
}

uint32_t marksOfAll(const Phrases& words, std::string_view normal) {
  uint32_t found = 0;
  while (!normal.empty()) {
    size_t end = normal.size();
    uint32_t marks = 0;
    while ((marks = words.of(normal.substr(0, end))) == 0) {
      end = normal.rfind(' ', end - 1);
      if (end == normal.npos) return 0;
    }
    found |= marks;
    normal.remove_prefix(std::min(end + 1, normal.size()));
  }
  return found;
}

int chooseLabel(std::string_view value, const OptionTexts& options) {
  value = text::trim(value);
  if (value.empty()) return -1;
  for (size_t i = 0; i < options.size(); ++i)
    if (text::equalFold(text::trim(options[i]), value)) return int(i);
  // "Casado(a)" and "Brasileiro/a" are said of her, too, and who is "Pardo" has a colour that is "Parda".
  const auto ofBoth = [](std::string_view text) {
    static const Pattern hers(R"((?i)\s?(?:\(a\)|/a)(\b|$|\s))");
    std::string plain = text::lower(text::trim(text));
    if (plain.find_first_of("(/") != plain.npos)
      plain = hers.replaceAll(plain, [](const Match& match) { return std::string(match[1]); });
    for (size_t i = 4; i < plain.size(); ++i)
      if ((plain[i] == 'o' || plain[i] == 'a') && (i + 1 == plain.size() || plain[i + 1] == ' ')) plain[i] = 'x';
    return plain;
  };
  return onlyIndex(options, [&](const auto&, const std::string& option) { return ofBoth(option) == ofBoth(value); });
}

// In a list of a country's states, the one that this text is the code or the name of; or -1.
int chooseState(std::string_view value, const OptionTexts& options) {
  for (const std::string_view country : {"us", "br", "ca", "au", "it"}) {
    const auto wanted = judge::StateOf(country, value);
    if (!wanted) continue;
    int found = -1;
    size_t states = 0;
    for (size_t i = 0; i < options.size(); ++i) {
      const auto state = judge::StateOf(country, options[i]);
      if (!state) continue;
      ++states;
      if (state->Code == wanted->Code) found = int(i);
    }
    if (found >= 0 && 2 * states > options.size()) return found;  // "GA" may also be Gabon
  }
  return -1;
}

int chooseSynonym(std::string_view normal, const std::vector<std::string>& labels) {
  static const Phrases same{{1, phrasesIn(words::man)}, {2, phrasesIn(words::woman)}, {4, phrasesIn(words::otherOnes)}};
  const uint32_t meant = same.of(normal);
  const bool website = isCompanyWebsite(normal);
  int found = -1;
  for (size_t i = 0; i < labels.size(); ++i) {
    if (website ? !isCompanyWebsite(labels[i]) : !(meant & same.of(labels[i]))) continue;
    if (found >= 0 && labels[size_t(found)] != labels[i]) return -1;
    if (found < 0) found = int(i);
  }
  return found;
}

const Phrases& assents() {
  static const Phrases words = phrasesOf(words::assenting);
  return words;
}

// "I accept; I refuse", "Fine by me; Please don't", "agrees; does not agree": of two the one that assents while the
// other refuses; or -1.
static int assenting(const std::vector<std::string>& labels) {
  for (const size_t i : {0, 1})
    if (labels.size() == 2 && PolarityOf(labels[i]) == Polarity::None && assents().in(labels[i]) &&
        PolarityOf(labels[1 - i]) == Polarity::No)
      return int(i);
  return -1;
}

// He names several of the options one after the other, and so no single one.
static bool namesSeveral(std::string_view said, const OptionTexts& offered) {
  static const Pattern between(R"(\s*[,;\n]\s*)");
  const auto isOffered = [&](std::string_view part) {
    return std::ranges::any_of(offered, [&](const std::string& one) { return text::equalFold(text::trim(one), part); });
  };
  const auto parts = between.split(text::trim(said));
  return parts.size() > 1 && std::ranges::all_of(parts, isOffered);
}

// The option for a yes, a no or a refusal, or -1; nothing where none of them is one.
static std::optional<int> choosePolar(Polarity polarity, std::string_view normal,
                                      const std::vector<std::string>& labels) {
  if (polarity == Polarity::None) return std::nullopt;
  Scored best;
  size_t ways = 0;
  for (size_t i = 0; i < labels.size(); ++i) {
    if (PolarityOf(labels[i]) != polarity) continue;
    ++ways;
    double score = similarity(normal, labels[i]);
    // Ways to decline all say the same: the shortest will do. Two ways to say yes don't, but "I am taking lessons"
    // beside a plain yes is none.
    if (polarity == Polarity::Declines) score -= double(labels[i].size()) / 10000;
    if (judge::YesOrNo(labels[i])) score += 0.0001;
    consider(best, int(i), score, labels);
  }
  if (best.index < 0) {
    const int yes = polarity == Polarity::Yes ? assenting(labels) : -1;
    return yes < 0 ? std::nullopt : std::optional(yes);
  }
  if (polarity == Polarity::Declines) return best.index;
  // "Yes, B" is no "Yes, and a car" for its few letters: of several yeses one must say the same, or no more than yes.
  const std::string& label = labels[size_t(best.index)];
  const bool guessed = polarity == Polarity::Yes && ways > 1 && text::contains(label, " ") &&
                       sharedWords(questionWords(normal), questionWords(label)) < 2;
  return best.tied || guessed ? -1 : best.index;
}

int ChooseOption(std::string_view said, const OptionTexts& offered) {
  if (const int i = chooseLabel(said, offered); i >= 0) return i;
  if (namesSeveral(said, offered)) return -1;
  const auto [value, options] = inEnglish(said, offered, "");
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::string normal = Normalize(value);
  if (normal.empty()) return -1;
  std::vector<std::string> labels;
  for (const std::string& option : options) labels.push_back(Normalize(option));

  const Wanted wanted(value, normal);
  for (size_t i = 0; i < labels.size(); ++i)
    if (labels[i] == normal && !wanted.excludes(options[i], labels[i])) return int(i);
  if (const int i = chooseSynonym(normal, labels); i >= 0) return i;
  if (const int i = chooseWeekday(said, offered); i >= 0) return i;
  if (const int i = chooseState(value, options); i >= 0) return i;
  if (wanted.isNumber())
    if (const int i = chooseRange(wanted, options, labels); i >= 0) return i;

  if (const auto chosen = choosePolar(AnswerPolarity(value), normal, labels)) return *chosen;

  // "Nursing" is no "Certified Nursing Assistant".
  const bool assists = mentions<words::assistants>(normal);
  Scored best;
  for (size_t i = 0; i < labels.size(); ++i) {
    if (wanted.numbersDiffer(labels[i]) || wanted.excludes(options[i], labels[i]) || deniedBy(labels[i], normal) ||
        judge::YesOrNo(labels[i]) || (!assists && mentions<words::assistants>(labels[i])))
      continue;
    const std::string_view said = saidFirst(normal), offered = saidFirst(labels[i]);
    // What stands in brackets only explains the others, too.
    const bool isTitle = Normalize(text::cut(options[i], " (").before) == normal;
    if (const double score = isTitle ? 0.95 : similarity(said, offered);
        score >= 0.5 && !wordsDiffer(said, offered) && !areDifferentSchools(value, options[i]))
      consider(best, int(i), score, labels);
  }
  return best.tied ? -1 : best.index;
}

int choosePolarity(Polarity polarity, const OptionTexts& options) {
  return onlyIndex(options, [&](const std::string& normal, const auto&) { return PolarityOf(normal) == polarity; });
}

// ---- a control ----------------------------------------------------------------------------------------------------

namespace {

// "No necesito visado" states something, "No, I don't" answers.
bool saysWhatIsNot(std::string_view statement) {
  return std::ranges::any_of(text::fields(words::turning), [&](std::string_view phrase) {
    return statement.starts_with(text::replaceAll(phrase, "_", " ") + " ");
  });
}

// Whether a lone box gets its tick; nothing when the answer doesn't tell.
std::optional<bool> ticks(std::string_view value, const std::string& label) {
  const std::string normal = Normalize(value), statement = Normalize(label);
  const Polarity polarity = AnswerPolarity(value);
  if (polarity == Polarity::Yes || (!normal.empty() && normal == statement)) return true;
  // A no leaves "I am a citizen" blank, and ticks a box that is the answer itself: "No, I don't".
  if (polarity == Polarity::No)
    return judge::YesOrNo(std::string_view(statement).substr(0, statement.find(' '))) == false &&
           !saysWhatIsNot(statement);
  if (ChooseOption(value, {label}) == 0) return true;
  if (polarity == Polarity::Declines) return false;
  return std::nullopt;
}

}  // namespace

std::optional<std::vector<int>> PickOptions(std::string_view intent, std::string_view said, const Control& written) {
  const Control control = inEnglish(written);
  const std::string value = inEnglish(said, Labels(written.Options), written.Label).value;
  // A list with one entry is a box to tick, too: "I acknowledge".
  const bool list = (control.Kind == "select" || control.Kind == "combobox") && control.Options.size() == 1;
  if (control.LoneCheckbox() || list) {
    const auto ticked = ticks(value, control.Options[0].Label);
    if (!ticked) return std::nullopt;
    return *ticked ? std::vector<int>{0} : std::vector<int>{};
  }
  const OptionTexts options = Labels(control.Options);
  if (control.Multiple) {
    // What he has picked among them is in their own words.
    std::vector<int> chosen = wholeLabelsIn(said, Labels(written.Options));
    if (chosen.empty()) chosen = ChooseMany(value, options);
    if (chosen.empty()) return std::nullopt;
    return chosen;
  }
  const std::string asks = saidBy(control.Label, control).all;
  int chosen = Choose(intent, value, options, asks);
  // A school's degree is one of levels, whatever the form calls it: "Credential".
  if (chosen < 0 && intent.empty() && control.About && control.About->Kind == EntryKind::School)
    chosen = Choose(IntentEducationLevel, value, options, asks);
  if (chosen < 0) return std::nullopt;
  return std::vector<int>{chosen};
}

bool TakesSeveral(const Control& control) {
  bool yes = false, no = false;
  for (const Option& option : control.Options) {
    const std::string normal = Normalize(option.Label);
    const std::string_view first = std::string_view(normal).substr(0, normal.find(' '));
    yes = yes || judge::YesOrNo(first) == true;
    no = no || judge::YesOrNo(first) == false;
  }
  return control.Options.size() > 1 && !(yes && no);
}

Error NoOption(std::string_view answer) {
  return adapters::FieldError(adapters::FieldKind("no_option"),
                              fmt::format("answer {} matches no option", text::quoted(answer)), answer);
}

}  // namespace quillon::answers
