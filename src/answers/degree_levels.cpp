#include <algorithm>
#include <set>

#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/education_internal.h"
#include "answers/words/levels_internal.h"
#include "profile/degrees.h"

namespace quillon::answers {

// Portugal's words for what other countries call otherwise.
std::set<int> ranksNamed(std::string_view text) {
  return profile::EducationRanks(reworded<words::degreesElsewhere>(text::lower(text)));
}

// The degrees that an option stands for: "Less than a bachelor's degree" for those below it, "Master's or
// higher" for all from there. The British name of a bachelor's degree says how it was passed.
std::set<int> degreesIn(std::string_view text) {
  if (courseNamed(text) && !isOneDegree(text)) return {};  // "Engenharia de Produção" says in what, and not how far
  std::set<int> ranks = ranksNamed(claimed(text));
  const std::string normal = Normalize(text);
  if (matches<words::furtherCertificates>(text)) {  // "Master's degree or postgraduate diploma" is both
    ranks = ranksNamed(replaced<words::furtherCertificates>(claimed(text), " "));
    ranks.insert(35);
  }
  // "Graduate; Post Graduate; Doctorate"
  static const WordIndex beyond(
      {"post graduate", "postgraduate", "post graduation", "pg", "pos graduacao", "posgrado"});
  if (beyond.find(normal) >= 0) return {35, 40};
  // In Britain it is a master's degree or a doctorate.
  static const Pattern above(R"((?i)\b(?:post-?)?graduate (?:degree|qualification|level)\b)");
  if (ranks == std::set{35} && above.matches(text)) ranks = {35, 40, 50};
  if (ranks.empty() && (mentions<words::namesAFirstDegree>(normal) || normal == "degree")) ranks = {30};
  if (ranks.empty() && mentions<words::namesATradeDiploma>(normal) && !HasPhrase(normal, "junior") &&
      PolarityOf(normal) != Polarity::No)
    ranks = {15};
  if (ranks.empty() && isOneDegree(text)) ranks = {normal.starts_with("m") ? 40 : 30};  // "B.E.", "MCA"
  // A "tecnólogo" is one of Brazil's degrees of higher education.
  if (ranks == std::set{30} && mentions<words::anyHigherEducation>(normal)) ranks.insert(20);
  if (HasPhrase(normal, "pos") && !HasPhrase(normal, "pos graduacao"))  // "Pós ou acima", "Pós ou MBA"
    ranks = profile::EducationRanks(text::replaceAll(fmt::format(" {} ", normal), " pos ", " pos graduacao "));
  return withBounds(text, ranks, {10, 15, 20, 30, 35, 40, 50});
}

bool asksForHighest(std::string_view normal) { return mentions<words::highest>(normal); }

namespace {

// "Do you have a bachelor's degree?" Nothing when the question may mean what he does or plans.
std::optional<bool> holdsDegree(const std::set<int>& own, std::string_view question) {
  const std::string normal = Normalize(question);
  // "A PhD from a university", "um mestrado em engenharia": where and in what, and not how far.
  std::set<int> asked = ranksNamed(replaced<words::schoolOfADegree>(question, " "));
  if (asked.empty()) asked = ranksNamed(question);
  const bool anyDegree = asked.empty() && mentions<words::hasStudied>(normal);
  if (anyDegree) asked = {30};
  if (own.empty() || asked.empty() || mentions<words::notFinished>(normal) ||
      (mentions<words::speaksOfNow>(normal) && !mentions<words::hasDegree>(normal)))
    return std::nullopt;
  const int reached = *own.rbegin();
  // An associate's degree is one of a college, too, and who only left school has graduated from that.
  if (anyDegree && reached < 30 && isOneOf<words::asksIfGraduated>(normal))
    return reached == 20 ? std::optional(true) : std::nullopt;
  if (anyDegree && reached == 20) return std::nullopt;
  if (boundOf(question) == Bound::Less) return reached < *asked.begin();
  // A qualification in a trade may be had without a higher degree, and a higher degree without one.
  if (asked.contains(15) || (reached == 15 && asked.contains(10)))
    return std::ranges::find_first_of(own, asked) != own.end() ? std::optional(true) : std::nullopt;
  // Who has a master's degree has a bachelor's too, but it isn't his highest. A specialisation is something between.
  if (asksForHighest(normal) && boundOf(question) != Bound::More) {
    if (reached == 35 && asked.contains(30)) return std::nullopt;
    return asked.contains(reached);
  }
  return reached >= *asked.begin();
}

// The highest of his levels that a form offers. It may know no specialisation and no trade: then what came before
// counts. A year at a trade school may be "some college".
int levelOffered(std::set<int> own, const OptionTexts& options) {
  const int highest = *own.rbegin();
  if (own.contains(35)) own.insert(30);
  const bool unsure =
      std::ranges::any_of(options, [](const auto& one) { return mentions<words::someCollege>(Normalize(one)); });
  for (auto level = own.rbegin(); level != own.rend(); ++level) {
    if (std::ranges::any_of(options, [&](const auto& one) { return degreesIn(one).contains(*level); })) return *level;
    const bool beside = *level == 35 || (*level == 15 && !unsure) || (*level == 20 && own.contains(15));
    if (!beside) break;
  }
  return highest;
}

// "Technical Diploma; Associate's Degree", "B.A.; B.Com; B.Sc" are of one level: the one that is called like his own,
// and none where nothing tells it.
int calledLike(std::string_view own, int chosen, int level, OptionTexts options) {
  if (chosen < 0) return -1;
  const std::set<int> levels = degreesIn(options[size_t(chosen)]);
  const auto alike = std::ranges::count_if(options, [&](const auto& option) { return degreesIn(option) == levels; });
  for (std::string& option : options)
    if (!degreesIn(option).contains(level)) option = "";
  // "Ordinary Bachelor Degree; Honours Bachelor Degree"
  constexpr uint32_t honours = 1, ordinary = 2;
  static const Phrases kinds{{honours, {"honours", "honors", "hons"}}, {ordinary, {"ordinary"}}};
  const auto isOf = [&](uint32_t kind) {
    return onlyIndex(options, [&](const std::string& normal, const auto&) { return (kinds.in(normal)&kind) != 0; });
  };
  if (isOf(honours) >= 0 && isOf(ordinary) >= 0) return isOf(kinds.in(Normalize(own)));
  // "Bachelor's degree in Business; Bachelor's degree in Engineering" for a "Bachelor's degree"
  const std::string normal = Normalize(own);
  const auto saysMore = [&](const std::string& option) {
    return Normalize(option) != normal && HasPhrase(Normalize(option), normal);
  };
  const bool isOneOfSeveral = std::ranges::count_if(options, saysMore) > 1;
  if (const int named = ChooseOption(own, options); named >= 0)
    return isOneOfSeveral && saysMore(options[size_t(named)]) ? -1 : named;
  if (alike < 2) return chosen;
  // "Grado universitario" for a "Grado en Enfermería"
  return onlyIndex(options, [&](const std::string& option, const auto&) {
    return !option.empty() && text::fields(option).front() == text::fields(normal).front();
  });
}

// "Eidgenössisches Fähigkeitszeugnis (EFZ)" is "Eidg. Fähigkeitszeugnis (EFZ)".
int calledShortly(std::string_view own, const OptionTexts& options) {
  static const Pattern letters(R"(\((\p{Lu}{2,})\))");
  const auto known = letters.find(own);
  if (!known) return -1;
  return onlyIndex(options, [&](const std::string&, const std::string& option) {
    const auto offered = letters.find(option);
    return offered && (*offered)[1] == (*known)[1];
  });
}

// The options without those that say something else than the answer, however high they count.
OptionTexts withoutOtherDegrees(std::string_view value, OptionTexts options) {
  // A master's degree of its own kind, unless the others stand beside it.
  static const Pattern business(R"((?i)\b(?:master(?:'?s)? (?:of|in|em) business administration|mba)\b)");
  // An examination in place of school's, where the diploma has a choice of its own.
  const bool examined = mentions<words::examinedInstead>(Normalize(value)), manages = business.matches(value);
  for (std::string& option : options) {
    const std::string normal = Normalize(option);
    // Who went on has finished what another may have begun: "Superior incompleto; Superior completo".
    if (mentions<words::leftUnfinished>(normal) ||
        (!manages && business.matches(option) && degreesIn(business.replaceAll(option, " ")).empty()))
      option = "No";
    else if (!examined && isOneOf<words::examinedInstead>(normal))
      option = "";
  }
  return options;
}

}  // namespace

int calledByHead(std::string_view own, const OptionTexts& options) {
  const std::string head = Normalize(text::cut(own, "(").before);
  const auto words = text::fields(head);
  if (words.size() < 2 || !text::contains(own, "(")) return -1;
  return onlyIndex(options, [&](const std::string& normal, const std::string&) {
    return std::ranges::all_of(words, [&](std::string_view word) { return HasPhrase(normal, word); });
  });
}

int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said) {
  std::string question = saidBy(said).asks;
  if (ranksNamed(question).empty() && !ranksNamed(said).empty()) question = said;
  for (const int i : {chooseLabel(value, options), calledByHead(value, options), chooseDegree(value, options),
                      calledShortly(value, options)})
    if (i >= 0) return i;
  const std::set<int> ranks = profile::EducationRanks(value);
  if (const int i = chooseNumbered({value, ranks}, options, said); i >= 0) return i;
  // One yes, and ways to say no: "Yes, completed; In progress; No"
  const int yes = choosePolarity(Polarity::Yes, options);
  const auto denied = std::ranges::count_if(
      options, [](const std::string& option) { return PolarityOf(Normalize(option)) == Polarity::No; });
  if (yes >= 0 && denied > 0) {
    const std::optional<bool> has = holdsDegree(ranks, question);
    if (!has) return -1;
    if (*has) return yes;
    return options.size() == 2 ? choosePolarity(Polarity::No, options) : -1;  // he may be at it
  }
  if (ranks.empty()) {
    // Nobody may know how high "Diploma" counts, but it is no "Graduate Diploma", nor that of a school. A college's is
    // one.
    const std::set<int> own = degreesIn(value);
    const auto isOther = [&](int level) { return !own.contains(level) && !(level == 20 && own.contains(15)); };
    OptionTexts alike = options;
    for (std::string& option : alike)
      if (!own.empty() && std::ranges::any_of(degreesIn(option), isOther)) option = "";
    static const Pattern going(R"((?i)\b(?:en|em) curso\b)");  // says how far he is, and is no "Curso"
    return ChooseOption(going.replaceAll(value, " "), alike);
  }
  const OptionTexts offered = withoutOtherDegrees(value, options);
  const int level = levelOffered(ranks, offered),
            chosen = calledLike(value, chooseRank(level, degreesIn, offered), level, offered);
  // "Secundaria; Preparatoria; Universidad": the last one holds all degrees of one where nothing stands above it.
  const bool above = std::ranges::any_of(offered, [](const std::string& one) {
    const std::set<int> levels = degreesIn(one);
    return !levels.empty() && *levels.rbegin() > 30;
  });
  if (chosen < 0 && level >= 30 && !above) {
    const int one = onlyIndex(
        options, [](const std::string& normal, const std::string&) { return mentions<words::anyDegree>(normal); });
    return one >= 0 && isOneOf<words::anyDegree>(Normalize(options[size_t(one)])) ? one : -1;
  }
  return chosen;
}

}  // namespace quillon::answers
