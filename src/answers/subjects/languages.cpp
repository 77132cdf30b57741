#include "judge/languages.h"

#include <algorithm>
#include <set>

#include "answers/entry_kinds.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/language_levels_internal.h"
#include "answers/learn_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_languages_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/languages_internal.h"
#include "answers/words/shared_internal.h"
#include "judge/normalise.h"
#include "profile/language_names.h"
#include "profile/languages.h"

// The languages that he speaks.
namespace quillon::answers {
namespace {

const profile::Language* spokenBy(const profile::Profile& profile, const LanguageName* language) {
  const auto known = std::ranges::find_if(
      profile.Languages, [&](const profile::Language& one) { return languagesIn(one.Name) == std::vector{language}; });
  return known == profile.Languages.end() ? nullptr : &*known;
}

// The one of his languages that an option names. One that no table has is known as he calls it.
const profile::Language* languageNamed(std::string_view option, const profile::Profile& profile) {
  const auto named = languagesIn(option);
  if (!named.empty()) return named.size() == 1 ? spokenBy(profile, named[0]) : nullptr;
  const auto own = std::ranges::find_if(profile.Languages, [&](const profile::Language& one) {
    return languagesIn(one.Name).empty() && HasPhrase(Normalize(option), Normalize(one.Name));
  });
  return own == profile.Languages.end() ? nullptr : &*own;
}

// Who names his mother tongue has listed the others too, as far as one can assume. That of his country he may take for
// granted, and a rare one nobody asks for without a reason.
bool listsAllLanguages(const profile::Profile& profile, std::string_view home, const LanguageName* language) {
  if (home.empty() || !language->Common || judge::IsSpokenIn(language->English, home)) return false;
  return std::ranges::any_of(
      profile.Languages, [](const profile::Language& one) { return profile::LanguageRanks(one.Level).contains(5); });
}

int rankOf(const profile::Language& language) {
  const std::set<int> ranks = profile::LanguageRanks(language.Level);
  return ranks.empty() ? 0 : *ranks.rbegin();
}

// "Are you fluent in English and Spanish?" He is what he is in the weaker one; "in English or Spanish", in the better.
Value ofSeveral(const Asked& asked, const std::vector<const LanguageName*>& named) {
  const std::string normal = Normalize(asked.question);
  const profile::Profile& profile = asked.profile();
  const OptionTexts options = Labels(asked.control.Options);
  const bool either = saysOr(normal, asked.tongue);
  if (named.empty() || !isYesOrNo(options) || either == (mentions<words::both>(normal))) return {};
  const profile::Language* decides = nullptr;
  bool unsure = false;
  for (const LanguageName* const language : named) {
    const profile::Language* const spoken = spokenBy(profile, language);
    if (!spoken && listsAllLanguages(profile, asked.candidate().homeCountry, language)) {
      if (!either) return answer(noLanguageLevel, fromDefaults);
    } else if (!spoken || rankOf(*spoken) == 0) {
      unsure = true;
    } else if (!decides || (rankOf(*spoken) > rankOf(*decides)) == either) {
      decides = spoken;
    }
  }
  if (!unsure) return decides ? answer(decides->Level, fromProfile) : answer(noLanguageLevel, fromDefaults);
  // One that is enough needs no other.
  const int pick = either && decides ? chooseLanguageLevel(decides->Level, options, asked.question) : -1;
  return pick >= 0 && pick == choosePolarity(Polarity::Yes, options) ? answer(decides->Level, fromProfile) : Value();
}

// "Professional working" is a B2 as well as a C1: where a form offers such levels, his certificate tells which.
std::string levelAsOffered(const Asked& asked, const profile::Language& spoken) {
  const auto& options = asked.control.Options;
  if (!levelCodeIn(spoken.Level).empty() ||
      std::ranges::none_of(options, [](const Option& option) { return !levelCodeIn(option.Label).empty(); }))
    return spoken.Level;
  for (const std::string& certificate : asked.profile().Certs) {
    const std::string code = levelCodeIn(certificate);
    if (code.empty() || languagesIn(certificate) != languagesIn(spoken.Name)) continue;
    const int less = rankOf(spoken) - *profile::LanguageRanks(code).rbegin();
    if (less == 0 || less == 1) return code;  // else he has learned more since, or forgotten it
  }
  return spoken.Level;
}

// "Do you dream in English?" isn't about what he can. Whatever has an unknown word must ask for that.
bool asksForAbility(const Asked& asked) { return asked.mentions<words::canDo>() || asked.reading.sure; }

Value languageLevel(const Asked& asked) {
  const Known& known = asked.known;
  if (asked.mentions<words::howManyLanguages>()) return {};
  // "Do you have a German bank account?"
  const bool whether = isYesOrNo(Labels(asked.control.Options)) || opensWithVerb(asked.question);
  if (whether && !asksForAbility(asked)) return {};
  std::vector<const LanguageName*> named = languagesIn(asked.question);
  if (named.empty()) named = languagesIn(asked.all);
  if (named.size() != 1) return ofSeveral(asked, named);
  const std::string language = text::lower(named[0]->English);
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  const Value told = known.told(IntentLanguageLevel, {.about = language});  // "Yes" to one question is no level
  if (isLevel(told)) return told;
  if (saysNone(told.Text)) return answer(noLanguageLevel, told.Source);
  const profile::Language* const spoken = spokenBy(known.profile(), named[0]);
  if (!spoken && polarityOf(told) != Polarity::Yes &&
      listsAllLanguages(known.profile(), known.candidate.homeCountry, named[0]))
    return answer(noLanguageLevel, fromDefaults);
  Value value = spoken ? answer(levelAsOffered(asked, *spoken), fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

// "Do you speak a language other than English?", "any other languages?": other than the form's own, and a foreign one
// than his.
std::vector<const LanguageName*> leftOut(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  const bool besideOwn = mentions<words::otherThan>(normal) && mentions<words::motherTongue>(normal);
  if (mentions<words::otherThan>(normal) && !besideOwn) return languagesIn(asked.question);
  if (mentions<words::foreignLanguage>(normal) || besideOwn) {
    std::string own;
    for (const profile::Language& one : asked.profile().Languages)
      if (rankOf(one) == 5) own += one.Name + "; ";
    if (!own.empty()) return languagesIn(own);
  }
  if (!mentions<words::anotherLanguage>(normal)) return {};
  if (!asked.said().translated || asked.said().other)
    return languagesIn(englishName(asked.said().other.value_or(asked.tongue)));
  // No answer is typed in the form's language, and yet it is one: that of the job's country.
  std::vector<const LanguageName*> there;
  for (const profile::Language& one : asked.profile().Languages)
    for (const LanguageName* const language : languagesIn(one.Name))
      if (judge::IsSpokenIn(language->English, asked.known.country)) there.push_back(language);
  return there;
}

// Whether a question leaves a language out.
bool isLeftOut(std::string_view name, const std::vector<const LanguageName*>& without) {
  const auto named = languagesIn(name);
  return named.size() == 1 && std::ranges::find(without, named[0]) != without.end();
}

std::string speaksOthers(const Asked& asked, const std::vector<const LanguageName*>& without) {
  if (without.empty() || !asked.mentions<words::speaksIt>()) return "";
  int best = 0;
  bool mother = false;  // who names his mother tongue has listed the others too
  for (const profile::Language& one : asked.profile().Languages) {
    mother |= rankOf(one) == 5;
    if (!isLeftOut(one.Name, without)) best = std::max(best, rankOf(one));
  }
  if (best > 1) return yesOrNo(asked, FactLanguages, true);
  return best == 0 && mother ? yesOrNo(asked, FactLanguages, false) : "";
}

// "Besides English, which language do you speak best?"
std::string bestOther(const Asked& asked, const std::vector<const LanguageName*>& without) {
  std::vector<const LanguageName*> best;
  int rank = 1;
  for (const profile::Language& one : asked.profile().Languages) {
    const auto named = languagesIn(one.Name);
    if (named.size() != 1 || isLeftOut(one.Name, without) || rankOf(one) < rank) continue;
    if (rankOf(one) > rank) best.clear();
    rank = rankOf(one);
    best.push_back(named[0]);
  }
  if (best.size() != 1) return "";
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& option) { return languagesIn(option) == best; });
}

// Who names his mother tongue has listed the others too.
std::string numberOfLanguages(const Asked& asked, const std::vector<const LanguageName*>& without) {
  const auto& all = asked.profile().Languages;
  if (std::ranges::none_of(all, [](const profile::Language& one) { return rankOf(one) == 5; })) return "";
  const auto number =
      std::ranges::count_if(all, [&](const profile::Language& one) { return !isLeftOut(one.Name, without); });
  return typedOrChosen(asked.control, std::to_string(number));
}

// Which of his languages a question wants to hear of.
struct WantedLanguages {
  int least = 1;         // how well he speaks them, see rankOf
  bool leveled = false;  // "Languages and levels"
  bool anyLevel = false;
  bool fluent = false;
  std::vector<const LanguageName*> without;

  bool has(const profile::Language& one) const { return reaches(one) && !isLeftOut(one.Name, without); }
  // What he lists without a level he speaks, and nobody knows how well. Who has a B2 speaks it well, but not fluently.
  bool reaches(const profile::Language& one) const {
    return std::max(rankOf(one), 1) >= least ||
           (least == 3 && !fluent && text::equalFold(levelCodeIn(one.Level), "b2"));
  }
};
WantedLanguages languagesWanted(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  WantedLanguages wanted{.anyLevel = mentions<words::anyLevel>(Normalize(asked.all)),
                         .fluent = mentions<words::fluently>(normal),
                         .without = leftOut(asked)};
  const bool types = typesText(asked.control), well = mentions<words::wellEnough>(normal);
  // "Fluent or native" is for who is fluent, "besides your native language" for all others.
  const bool born = mentions<words::bornWith>(normal) && !well && wanted.without.empty();
  // Of a language that he only knows a little, he says so.
  const bool little =
      !well && std::ranges::any_of(asked.profile().Languages, [](const auto& one) { return rankOf(one) == 1; });
  wanted.leveled =
      types && !born && (little || mentions<words::wantsLevel>(normal)) && !mentions<words::anyLevel>(normal);
  // Who lists a language ticks it, however little he knows of it.
  wanted.least = born                                                                ? 5
                 : wanted.leveled                                                    ? 1
                 : well && !HasPhrase(normal, "enough")                              ? 3
                 : (types && !wanted.anyLevel) || mentions<words::mastering>(normal) ? 2
                                                                                     : 1;
  return wanted;
}

// Whether nobody can tell how well he speaks it.
bool isUnclear(const profile::Language& one) { return rankOf(one) == 0 && !text::isBlank(one.Level); }

std::string languagesTyped(const Asked& asked, const WantedLanguages& wanted) {
  const auto& all = asked.profile().Languages;
  if (std::ranges::any_of(all, isUnclear)) return "";
  // "Svenska, Somaliska": where one has a name that nobody can put into another language, all stay as he wrote them.
  const bool unnamed = std::ranges::any_of(all, [](const auto& one) { return languagesIn(one.Name).size() != 1; });
  const bool asWritten = asked.said().translated && (unnamed || !asked.said().other);
  std::vector<std::string> spoken;
  for (const profile::Language& one : all) {
    if (!wanted.has(one)) continue;
    spoken.push_back(asWritten ? one.Name : languageIn(one.Name, asked.tongue));
    if (wanted.leveled && rankOf(one) > 0)
      spoken.back() += fmt::format(" ({})", inTongue(text::replaceAll(one.Level, " language", ""), asked.tongue));
  }
  return text::join(spoken, ", ");
}

std::string languagesTicked(const Asked& asked, const WantedLanguages& wanted) {
  std::vector<std::string> spoken;
  std::set<const profile::Language*> offered;
  for (const Option& option : asked.control.Options) {
    const profile::Language* const known = languageNamed(option.Label, asked.profile());
    offered.insert(known);
    if (!known || isLeftOut(option.Label, wanted.without)) continue;
    // "Basic English; Advanced English": the one of his level.
    OptionTexts levels;
    for (const Option& other : asked.control.Options)
      if (languageNamed(other.Label, asked.profile()) == known) levels.push_back(other.Label);
    if (levels.size() == 1 && isUnclear(*known) && !wanted.anyLevel) return "";
    if (levels.size() == 1 ? wanted.reaches(*known)
                           : labelAt(levels, chooseLanguageLevel(known->Level, levels, "")) == option.Label)
      spoken.push_back(option.Label);
  }
  // "Spanish; French; Other" for who speaks Swedish
  if (std::ranges::any_of(asked.profile().Languages,
                          [&](const auto& one) { return wanted.has(one) && !offered.contains(&one); }))
    if (std::string rest = onlyOption(asked.control, isOther); !rest.empty()) spoken.push_back(std::move(rest));
  return spoken.empty() ? noneWanted(asked.control) : text::join(spoken, ", ");
}

// Every language that he speaks well enough, of those that are offered.
std::string languages(const Asked& asked) {
  const WantedLanguages wanted = languagesWanted(asked);
  if (asked.mentions<words::howManyLanguages>()) return numberOfLanguages(asked, wanted.without);
  if (isYesOrNo(Labels(asked.control.Options))) return speaksOthers(asked, wanted.without);
  if (typesText(asked.control)) return languagesTyped(asked, wanted);
  if (asked.control.Multiple) return languagesTicked(asked, wanted);
  return wanted.without.empty() ? "" : bestOther(asked, wanted.without);
}

// "Language" over a form that there is in several: the one in which he reads it. Beside a level it asks for one of his.
Value formLanguage(const Asked& asked) {
  const Control& control = asked.control;
  const bool apart = control.Multiple || control.About || EntriesNamed(control.Heading) == EntryKind::Language;
  const auto isLanguage = [](const Option& option) { return languagesIn(option.Label).size() == 1; };
  if (apart || !control.Required || control.Options.size() < 2 || !std::ranges::all_of(control.Options, isLanguage))
    return {};
  const auto read = languagesIn(englishName(asked.said().other.value_or(asked.tongue)));
  return answer(
      onlyOption(control, [&](const std::string&, const std::string& label) { return languagesIn(label) == read; }),
      fromDefaults);
}

// The one language that he grew up with. Who names two knows himself which is meant.
std::string nativeLanguage(const Asked& asked) {
  std::vector<const LanguageName*> own;
  std::string_view written;
  for (const profile::Language& language : asked.profile().Languages) {
    if (!profile::LanguageRanks(language.Level).contains(5)) continue;
    if (!written.empty()) return "";
    written = language.Name;
    own = languagesIn(language.Name);
  }
  // One that no table has is called as he calls it.
  const int called = chooseLabel(written, Labels(asked.control.Options));
  if (own.empty() && !written.empty() && (asked.control.Options.empty() || called >= 0)) return std::string(written);
  if (own.size() > 1 || written.empty()) return "";
  if (asked.control.Options.empty()) return languageIn(own[0]->English, asked.tongue);
  if (std::string label = onlyOption(
          asked.control,
          [&](const std::string&, const std::string& label) { return !own.empty() && languagesIn(label) == own; });
      !label.empty())
    return label;
  // "English; Another language"
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    return isOther(normal) && languagesIn(label).empty();
  });
}

// "Our office in Parma works in Italian. What is your level?" The one language that stands beside the question.
std::string thatLanguage(const Asked& asked) {
  const auto named = languagesIn(asked.beside);
  if (!languagesIn(asked.question).empty() || named.size() != 1 || negates(asked.beside, asked.tongue)) return "";
  const profile::Language* const spoken = spokenBy(asked.profile(), named[0]);
  if (!spoken || rankOf(*spoken) == 0) return "";
  if (asked.control.Options.empty()) return spoken->Level;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, chooseLanguageLevel(spoken->Level, options, asked.all));
}

std::optional<std::string_view> learnLanguage(Given& given) {
  const std::string& language = given.held.about;
  const std::set<int> ranks = profile::LanguageRanks(given.value);
  // "Yes" is no level, and one of two languages none of each.
  if (language.empty() || ranks.empty() || languagesIn(given.label).size() > 1) return std::nullopt;
  // "Fluent or native" claims no more than fluent.
  std::string level =
      levelCodeIn(given.value).empty() ? std::string(languageLevels.at(size_t(*ranks.begin() - 1))) : given.value;
  if (profile::Language* const known = given.profile.FindLanguage(language))
    known->Level = std::move(level);
  else
    given.profile.Languages.push_back({judge::TitleWords(language), std::move(level)});
  given.forget(answerKey(IntentLanguageLevel, "", {.about = language}));
  return LearnedProfile;
}

}  // namespace

Value toldOfLanguage(const Asked& asked) {
  const auto& all = asked.profile().Languages;
  const profile::Language* const own =
      asked.control.About->Place < all.size() ? &all[asked.control.About->Place] : nullptr;
  const OptionTexts options = Labels(asked.control.Options);
  const OfLanguage wants = AskedOfLanguage(asked.control);
  if (!own || wants == OfLanguage::Nothing) return {};
  if (options.empty()) return answer(wants == OfLanguage::Name ? own->Name : own->Level, fromProfile);
  if (wants == OfLanguage::Level) {
    const int level = chooseLanguageLevel(own->Level, options, "");  // it is known in English
    const Choice english = inEnglish(own->Level, options, asked.question);
    return answer(labelAt(options, level < 0 ? chooseLanguageLevel(own->Level, english.options, "") : level),
                  fromProfile);
  }
  const auto named = std::ranges::find_if(
      options, [&](const std::string& option) { return languageNamed(option, asked.profile()) == own; });
  return named == options.end() ? Value() : answer(*named, fromProfile);
}

std::vector<Subject> languageSubjects() {
  // "Are you English?" asks for his nationality, "Are you English speaking?" doesn't.
  const auto each = [](std::string_view opening, std::string_view end) {
    std::string phrases;
    for (const auto& [word, language] : languageWords()) phrases += fmt::format("{}{}{} ", opening, word, end);
    return keptForever(std::move(phrases));
  };
  const std::string_view names = each("", ""), abilities = together({names, words::ability}),
                         nationalities = together({each("are_you_", ""), each("voce_e_", ""), each("eres_", "")});
  return {
      {.intent = IntentLanguageLevel,
       .key = "language_level",
       .holds = Holds::Language,
       .words =
           words::languageLevel.more({.guess = names,
                                      .own = together({abilities, each("are_you_", "_speaking")}),
                                      .other = together({nationalities, each("", "_clients"), each("", "_customers"),
                                                         each("", "_colleagues"), each("", "_law")})}),
       .value = languageLevel,
       .choose = chooseLanguageLevel,
       .learn = learnLanguage},
      {.intent = FactLanguages,
       .traits = trait::inProfile,
       .words = words::languages.more({.own = words::howManyLanguages}),
       .tell = languages},
      {.intent = FactThatLanguage,
       .traits = trait::inProfile,
       .words = words::thatLanguage.more({.own = abilities}),
       .tell = thatLanguage},
      {.intent = "fact:native language",
       .traits = trait::inProfile,
       .words = words::nativeLanguage,
       .tell = nativeLanguage},
      {.intent = "fact:form language", .traits = trait::inProfile, .words = words::formLanguage, .value = formLanguage},
  };
}

}  // namespace quillon::answers
