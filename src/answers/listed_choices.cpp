/*
 * Picks from the choices of a question those that the candidate's profile bears out.
 * toldByChoices() first makes sure that the question asks what he knows, then leaves languages to
 * their own subject and the rest to listedAmong(), while theListedOne() serves questions that take
 * a single answer. Both rest on sameTool(), which compares normalised names, and on isSkill(),
 * which tries a choice against his skills. An empty string means that no answer is given, which is
 * preferred wherever the choices picked might tell less than the truth or something else.
 */
#include <algorithm>
#include <set>

#include "answers/certificates_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/joined_internal.h"
#include "answers/lexicon_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "profile/languages.h"

namespace quillon::answers {

// "ms" of "ms excel", or empty.
static std::string_view makerOf(std::string_view tool) {
  // The result is a view into the argument and lives no longer than that.
  const std::string_view first = text::cut(tool, " ").before;
  return std::ranges::find(toolMakers, first) == std::end(toolMakers) ? std::string_view() : first;
}
static std::string_view withoutMaker(std::string_view tool) {
  // A name that is nothing but the maker stays as it is, or it would become empty.
  return makerOf(tool).empty() || makerOf(tool) == tool ? tool : text::cut(tool, " ").after;
}

// Sold as one, but for all kinds of work.
static bool isSuite(std::string_view tool) {
  static const WordIndex suites({"sap", "salesforce", "oracle", "totvs", "aws", "azure", "google cloud", "servicenow"});
  return suites.find(tool) >= 0;
}

// "stick" for "smaw": what a trade calls by several names.
static std::string_view byItsName(std::string_view tool) {
  static const std::vector<std::string> names = phrasesIn(words::toolsAlike);
  // The name returned is a view into this static list, so the loop has to go by reference; a copy
  // of the pair would be gone on return.
  for (const std::string& pair : names)
    if (const auto [name, other, both] = text::cut(pair, "="); both && other == tool) return name;
  return tool;
}

// The two sides aren't equal: his skill may say more than what is asked, but not less. "sap fico"
// answers for "sap", while "sap" doesn't answer for "sap fico".
bool sameTool(std::string_view skill, std::string_view asked) {
  const auto spelled = [](std::string_view name) {
    name = text::withoutSuffix(name, " js");                     // "Vue.js"
    // Names of up to six letters keep their "s", which may well belong to them.
    if (name.size() > 6) name = text::withoutSuffix(name, "s");  // "Excavators"
    return name.starts_with("ms ") ? fmt::format("microsoft {}", name.substr(3)) : std::string(name);
  };
  const std::string one = spelled(byItsName(skill)), other = spelled(byItsName(asked));
  // The maker is dropped on one side at a time. With both dropped, "google analytics" and "adobe
  // analytics" would be the same.
  if (one == other || withoutMaker(one) == other || one == withoutMaker(other)) return true;
  const bool isPart = one.starts_with(other + " ");
  // Beyond a suite, what follows the name may be just digits and blanks: "autocad 2024" answers
  // for "autocad", but a further word makes it another thing.
  return isPart && (isSuite(other) || one.find_first_not_of("0123456789 ", other.size()) == one.npos);
}

namespace {

// Whether one of his skills is called so.
bool isSkill(const Candidate& candidate, std::string_view normal) {
  // Expects a normalised name, as it is compared with his skills as they stand.
  const auto words = text::fields(normal);
  std::string initials;  // "Amazon Web Services"
  for (const std::string_view word : words) initials += word.front();
  return std::ranges::any_of(candidate.skills, [&](std::string_view skill) {
    // Initials count from three letters on: "amazon web services" is found by "aws", but two
    // letters would fit too many things.
    if (sameTool(text::trim(skill), normal) || (initials.size() > 2 && text::trim(skill) == initials)) return true;
    // "RF scanner" of "Handheld RF scanners", "Mechanical ventilator" of "Mechanical ventilation"
    const auto own = text::fields(skill);
    // Every word asked needs a relative within the same skill, so words scattered over several
    // skills don't add up to one. A single word isn't tried, since it would match any skill that
    // has a relative of it.
    return words.size() > 1 && std::ranges::all_of(words, [&](std::string_view word) {
             return std::ranges::any_of(own,
                                        [&](std::string_view one) { return isKin(one, word) || isKin(word, one); });
           });
  });
}

// "Account management" of an account manager, "ICU" of a nurse there.
bool isWorkOf(const profile::Experience& role, std::string_view label) {
  // A single word needs to be an acronym found in the title; otherwise a general word would pass
  // as his work.
  return (text::fields(Normalize(label)).size() > 1 && tellsOf(role.Title, label)) ||
         (isAcronym(label) && HasPhrase(Normalize(role.Title), Normalize(label)));
}

// "Sales" for who lists "Vendas B2B", or was a sales manager.
bool isField(const Candidate& candidate, std::string_view label) {
  static const Pattern whom(R"(\s*\bb2[bc]\b\s*)");
  const auto tradeOf = [](std::string_view field) {
    return text::fields(field).size() == 1 ? tradesIn(field) : Trades();
  };
  // Without "b2b", "vendas b2b" is one word and has a trade. Longer names give no trade, so for a
  // label of several words the tests on trade fail and just isWorkOf() can still say yes.
  const Trades trade = tradeOf(Normalize(label));
  return std::ranges::any_of(
             candidate.skills,
             [&](std::string_view skill) { return (tradeOf(text::trim(whom.replaceAll(skill, ""))) & trade) != 0; }) ||
         std::ranges::any_of(candidate.profile.Experience, [&](const profile::Experience& role) {
           return (tradesIn(Normalize(role.Title)) & trade) || isWorkOf(role, label);
         });
}

bool isListed(const Candidate& candidate, std::string_view label) {
  const auto isKnown = [&](std::string_view normal) { return isSkill(candidate, normal); };
  if (isKnown(Normalize(label)) || std::ranges::any_of(eitherOf(label), isKnown))
    return true;  // "Excel / Google Sheets"
  if (const std::string_view shorter = shortNameIn(label); !shorter.empty() && isKnown(Normalize(shorter))) return true;
  // "Front-end (React, Vue, Angular)" is what one does with any of them.
  static const Pattern explained(R"(^([^()]+)\(([^()]+[,/][^()]+)\)\s*$)"), between(R"(\s*[,/]\s*)");
  // The brackets must hold a comma or a slash to count as a list of examples. The name in front is
  // enough, and so is one of the examples.
  const auto examples = explained.find(label);
  return examples && (isKnown(Normalize((*examples)[1])) ||
                      std::ranges::any_of(between.split((*examples)[2]),
                                          [&](std::string_view example) { return isKnown(Normalize(example)); }));
}

}  // namespace

// Goes by skills and certificates. Unlike lists(), it takes neither the trade of a former job nor
// the telling of his work as proof.
bool isHis(const Candidate& candidate, const std::string& label) {
  return isListed(candidate, label) || holds(candidate.profile, label, candidate.now);
}

// Whether something in his profile points to a choice that `has` turns down and to none that it
// accepts. Ticking the others would then silently leave out what he may well have, so
// listedAmong() gives no answer at all.
bool leavesOutSome(const Asked& asked, const std::function<bool(const std::string&)>& has) {
  if (!asked.control.Multiple) return false;
  // What many things are called by, and who makes them, tells nothing.
  const auto tells = [](std::string_view word) {
    // Words of up to four letters are too common to link an entry with a choice.
    return word.size() > 4 && !isOneOf<words::onlyAsks>(word) && !isInManyTitles(word) &&
           std::ranges::find(toolMakers, word) == std::end(toolMakers);
  };
  // "ServiceNow" is the name of one thing, and has nothing of "Customer service".
  static const Pattern coined(R"(\p{L}*\p{Ll}\p{Lu}\p{L}*)");
  // Coined names are gathered from the labels before normalising, which loses the capital inside
  // that gives them away.
  std::set<std::string, std::less<>> names;
  for (const Option& option : asked.control.Options)
    for (const Match& name : coined.findAll(option.Label)) names.insert(Normalize(name[0]));
  const auto isNamed = [&](std::string_view entry, bool held) {
    const std::string own = Normalize(inEnglish(entry));
    const auto words = text::fields(own);
    return std::ranges::any_of(asked.control.Options, [&](const Option& option) {
      // The entry was put into English above, while the label is compared as it stands.
      const std::string label = Normalize(option.Label);
      // What another company calls so is another thing: "Google Analytics", "Adobe Analytics".
      const bool others = !makerOf(own).empty() && !makerOf(label).empty() && makerOf(own) != makerOf(label);
      return !others && has(option.Label) == held &&
             std::ranges::any_of(text::fields(label), [&](std::string_view word) {
               // A coined name has to be met exactly: "service" of "Customer service" isn't
               // "servicenow". Other words may be relatives.
               const bool isName = names.contains(word);
               return tells(word) && std::ranges::any_of(words, [&](std::string_view one) {
                        return isName ? one == word : isKin(one, word);
                      });
             });
    });
  };
  const profile::Profile& profile = asked.profile();
  // A copy, since the certificates and the skills of single jobs are added to it.
  std::vector<std::string> entries = profile.Skills;
  entries.insert(entries.end(), profile.Certs.begin(), profile.Certs.end());
  for (const profile::Experience& role : profile.Experience)
    entries.insert(entries.end(), role.Skills.begin(), role.Skills.end());
  // An entry that also points to an accepted choice is covered by that one.
  return std::ranges::any_of(entries,
                             [&](std::string_view entry) { return isNamed(entry, false) && !isNamed(entry, true); });
}

// "Curtainsider", of who tells of his work "with curtainsiders and tail-lift trailers".
static bool toldOfWork(const profile::Profile& profile, std::string_view label) {
  const std::string normal = Normalize(label);
  const auto named = text::fields(normal);
  constexpr size_t longWord = 6;
  // A short single word, such as "Excel" with its five letters, could turn up in a story by chance
  // and isn't looked for. "Other" and "none of these" are no things to be told of.
  return (named.size() > 1 || normal.size() >= longWord) && !isOther(normal) && !isNoneOfThem(normal) &&
         std::ranges::any_of(profile.Experience, [&](const profile::Experience& role) {
           return std::ranges::any_of(role.Highlights, [&](std::string_view told) {
             const std::string said = Normalize(told);
             return HasPhrase(said, normal) || HasPhrase(said, normal + "s");
           });
         });
}

static bool lists(const Asked& asked, const std::string& label) {
  // Where several may be ticked, weaker signs count too: the telling of his work, and the trade of
  // his skills or jobs. Where one is to be chosen, it has to be listed.
  return (asked.control.Multiple && toldOfWork(asked.profile(), label)) || isListed(asked.candidate(), label) ||
         (asked.control.Multiple && isField(asked.candidate(), label));
}

// "Warehouse systems: SAP; Manhattan", of who keeps books in SAP.
static bool isForOtherWork(const Asked& asked, std::string_view label) {
  const std::string tool = Normalize(label);
  const Trades trade = tradesIn(Normalize(asked.question));
  // When the question names no trade, nothing is ruled out. Otherwise a suite counts if one and
  // the same job is of that trade and lists it; the trade from one job and the suite from another
  // aren't enough.
  return trade && isSuite(tool) &&
         std::ranges::none_of(asked.profile().Experience, [&](const profile::Experience& role) {
           return (tradesOf(role) & trade) && std::ranges::any_of(role.Skills, [&](std::string_view skill) {
                    return sameTool(Normalize(skill), tool);
                  });
         });
}

std::string listedAmong(const Asked& asked) {
  const Candidate& candidate = asked.candidate();
  const std::string normal = Normalize(asked.question);
  const auto has = [&](const std::string& label) { return lists(asked, label) && !isForOtherWork(asked, label); };
  // Comes first, as no later step could tell that something is missing from the choice.
  if (leavesOutSome(asked, has)) return "";
  const auto hasNow = [&](std::string_view label) {
    return std::ranges::any_of(candidate.profile.Experience, [&](const profile::Experience& role) {
      const auto isThat = [&](std::string_view skill) { return sameTool(Normalize(skill), Normalize(label)); };
      // The title of the present job counts as well as its skills.
      return role.Current && (std::ranges::any_of(role.Skills, isThat) || isWorkOf(role, label));
    });
  };
  // "In the last 12 months": of what he doesn't list for his present job nobody knows when he used it.
  if (mentions<words::lately>(normal) && std::ranges::any_of(asked.control.Options, [&](const Option& option) {
        return has(option.Label) && !hasNow(option.Label);
      }))
    return "";
  // Asked what he uses now, it is enough to drop the choices that his present job doesn't show.
  const bool present = matches<words::usesNow>(normal);
  return offered(asked.control, [&](const std::string& label) { return has(label) && (!present || hasNow(label)); });
}

// "Langues parlées couramment": a word that isn't put into English may say how well.
static bool isAllKnown(std::string_view normal) {
  bool known = true;
  eachWord(normal, [&](size_t from, size_t to) {
    bool one = false;
    // The phrase has to begin where the word does, so a word known just as the end of a longer
    // phrase doesn't pass. What the phrase does, and for which subject, doesn't matter.
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses&, size_t start) { one |= start == from; });
    known = known && one;
  });
  return known;
}

// Whether a question asks what he knows or works with, and not what he would like to.
static bool asksWhatHeKnows(std::string_view normal) {
  static const Phrases having = phrasesOf(together({words::knowledge, words::speaking, words::hasIt})),
                       another = phrasesOf(together({words::askedWishes, words::otherTimes, words::choicesAskElse}));
  static const Pattern times(R"(\bcan you (?:work|cover)$)");  // "Which services can you work?"
  // One sign of another question, such as a wish or another time, outweighs the words for knowing.
  return having.in(normal) && !another.in(normal) && !times.matches(normal);
}

std::string theListedOne(const Asked& asked) {
  const Control& control = asked.control;
  // Where he lists no other one, he knows it best.
  static const Pattern best(patternOf(words::bestKnown));
  // With two options, finding one of them says too little about the other. The words for "best"
  // are taken out before the test, so that the rest of the question has to ask for knowledge by
  // itself.
  if (control.Multiple || control.Options.size() < 3 || negates(asked.question, asked.tongue) ||
      speaksOfEmployer(asked.question) || !asksWhatHeKnows(best.replaceAll(Normalize(asked.question), "")))
    return "";
  // Goes by isSkill() and not by lists(), so neither examples in brackets nor trades can make a
  // choice the one he knows.
  return onlyOption(control, [&](const std::string&, const std::string& label) {
    return isSkill(asked.candidate(), Normalize(label)) && !isForOtherWork(asked, label);
  });
}

std::string toldByChoices(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  if (!asksWhatHeKnows(normal)) return "";
  const auto isLanguage = [](const Option& option) { return !profile::LanguageOf(option.Label).empty(); };
  // One option that is a language is enough to treat the question as one about languages. With an
  // unknown word in a tongue that isn't put into English, it stays unanswered, as a level he lacks
  // might be asked for.
  if (mentions<words::calledLanguages>(normal) && std::ranges::any_of(asked.control.Options, isLanguage))
    return asked.said().other && !isAllKnown(normal) ? "" : subjectNamed(FactLanguages)->tell(asked);
  return listedAmong(asked);
}

}  // namespace quillon::answers
