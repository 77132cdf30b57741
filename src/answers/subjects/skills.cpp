#include <algorithm>
#include <set>

#include "answers/certificates_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/joined_internal.h"
#include "answers/lexicon_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/peoples_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/skills_internal.h"
#include "judge/countries.h"

// What he can do, and what proves it.
namespace quillon::answers {
namespace {

// "AB" are two categories of a driving licence. The small ones below them ("C1") are small letters, and who may drive
// the large ones may drive them. Britain calls lorries "Class 1" and "Class 2".
std::set<char> categories(std::string_view text) {
  static const Pattern letters(R"(\b([A-E]{1,2})(?:(1)(E?))?\b)"), lorries(R"((?i)\bclass ([12])\b)"),
      large(R"((?i)\b(?:(hgv|lgv)|pcv|psv)\b)");
  std::set<char> found;
  for (const Match& match : letters.findAll(text))
    if (match.has(2)) {
      const std::string small = text::lower(match[1]);
      found.insert(small.begin(), small.end());
      if (!match[3].empty()) found.insert('E');
    } else {
      found.insert(match[1].begin(), match[1].end());
    }
  if (const auto kind = large.find(text)) found.insert(kind->has(1) ? 'C' : 'D');
  for (const Match& match : lorries.findAll(text)) found.insert({'C', match[1] == "1" ? 'E' : 'C'});
  return found;
}
// As licences name them: "B, C1".
std::string namesOf(const std::set<char>& categories) {
  std::vector<std::string> names;
  for (const char one : categories)
    names.push_back(one >= 'a' ? text::upper(std::string(1, one)) + "1" : std::string(1, one));
  return text::join(names, ", ");
}
bool mayDrive(const std::set<char>& own, const std::set<char>& wanted) {
  return std::ranges::all_of(
      wanted, [&](char one) { return own.contains(one) || (one >= 'a' && own.contains(char(one - 'a' + 'A'))); });
}

// In Brazil each of the letters for cars, lorries and buses holds those below it, and none above: who has "D" has no
// "E".
constexpr std::string_view brazilsLadder = "BCDE";
std::set<char> withThoseBelow(std::set<char> own, std::string_view country) {
  const size_t highest = own.empty() ? brazilsLadder.npos : brazilsLadder.find(*own.rbegin());
  if (country == "br" && highest != brazilsLadder.npos)
    own.insert(brazilsLadder.begin(), brazilsLadder.begin() + std::ptrdiff_t(highest));
  return own;
}

// The letters that a text names behind what they are of, "CNH D ou E", or before it: "a C+E licence".
std::string_view lettersNamed(std::string_view text) {
  static const Pattern after(words::lettersOfALicence), before(words::lettersBeforeALicence);
  auto named = after.find(text);
  if (!named) named = before.find(text);
  return named ? (*named)[1] : std::string_view();
}

// Whether he may drive what such letters stand for; nothing where "C/D" may want both or one.
std::optional<bool> mayDriveNamed(const std::set<char>& own, std::string_view letters) {
  static const Pattern apart(R"(\s*[/,&]\s*|["”']? (?:e|y|and|ou|or|o) ["“']?)"), either(R"( (?:ou|or|o) )"),
      both(R"( (?:e|y|and) |&)");
  const auto parts = apart.split(letters);
  const auto held = std::ranges::count_if(parts, [&](std::string_view one) { return mayDrive(own, categories(one)); });
  if (held == 0 || held == std::ssize(parts)) return held > 0;
  return either.matches(letters) ? std::optional(true) : both.matches(letters) ? std::optional(false) : std::nullopt;
}

// The same as he lists them, "B, BE": one that holds another is named beside it.
std::string categoriesTold(std::string_view text) {
  static const Pattern letters(R"(\b([A-E]{1,2}(?:1E?)?)\b)");
  std::vector<std::string> found;
  for (const Match& match : letters.findAll(text))
    if (std::ranges::find(found, match[1]) == found.end()) found.emplace_back(match[1]);
  return text::join(found, ", ");
}

// By whose letters a country tells licences apart: most call that for a car "B", which is a lorry's in the USA.
std::string_view lettersOf(std::string_view country) {
  static const WordIndex own({"au", "nz", "us"});
  return country == "ca" ? "us" : own.find(country) >= 0 ? country : "";
}
// "CDL Class A": American, wherever the job is, and never for a car.
bool isCommercial(std::string_view text) { return mentions<words::commercialDrivers>(Normalize(text)); }
bool isLetteredElsewhere(const Asked& asked) {
  const bool saysSo =
      isCommercial(asked.question) || std::ranges::any_of(asked.control.Options, isCommercial, &Option::Label);
  const std::string_view country = saysSo ? "us" : std::string_view(asked.known.country);
  return !country.empty() && lettersOf(country) != lettersOf(asked.candidate().homeCountry);
}

// What he said of it, or the one that he lists: "Irish driving licence, categories B and C".
Value licenceTold(const Asked& asked) {
  Value told = asked.known.general(IntentDriversLicense);
  if (polarityOf(told) == Polarity::No) return told;
  if (!categories(told.Text).empty()) {  // "B and C" says that he has one
    if (polarityOf(told) == Polarity::None) told.Text = fmt::format("Yes, {}", told.Text);
    return told;
  }
  std::vector<std::string> entries;
  if (told) entries.push_back(fmt::format("licence {}", asked.known.told(FactLicenceCategory).Text));
  for (const std::string& entry : asked.profile().Certs) entries.push_back(inEnglish(entry));
  for (const std::string& entry : entries)
    if (namedBy(entry).test(size_t(rowOf(IntentDriversLicense))))
      if (const std::set<char> own = categories(entry); !own.empty())
        return answer(fmt::format("{}, {}", told ? told.Text : "Yes", namesOf(own)),
                      told ? told.Source : std::string(fromProfile));
  return told;
}
// The same as the form's country would read it.
Value drivingLicence(const Asked& asked) {
  Value told = licenceTold(asked);
  if (isLetteredElsewhere(asked) && !categories(told.Text).empty()) told.Text = "Yes";
  return told;
}

// "Class C (regular car license); Class B CDL", of who may drive a car where letters mean something else.
std::string licenceForCar(const Asked& asked) {
  if (!isLetteredElsewhere(asked) || !categories(licenceTold(asked).Text).contains('B')) return "";
  return onlyOption(asked.control, [](const std::string& normal) {
    return mentions<words::licenceForCars>(normal) &&
           (!mentions<words::licenceForOthers>(normal) || HasPhrase(normal, "non commercial"));
  });
}

// "Sua habilitação é categoria D?" Who only said that he may drive didn't say what.
Value licence(const Asked& asked) {
  const Value has = drivingLicence(asked);
  // "With no more than 6 points"
  if (asked.mentions<words::points>() && !mentions<words::noPoints>(Normalize(has.Text))) return {};
  // A licence of another country is another one.
  std::vector<std::string> from = peoplesIn(Normalize(asked.question));
  if (std::string there = judge::TextCountry(asked.question); !there.empty()) from.push_back(std::move(there));
  if (polarityOf(has) != Polarity::No &&
      std::ranges::any_of(from, [&](const auto& country) { return country != asked.candidate().homeCountry; }))
    return {};
  // A "CNH" is Brazil's.
  if (asked.mentions<words::brazilianLicence>() && asked.candidate().homeCountry != "br") return {};
  // Of one that he only lists nobody knows whether it is what another country calls so.
  static const Pattern letter(R"(\b([A-E])\b)");
  std::string_view named = lettersNamed(asked.question);
  if (named.empty() && has.Source == fromProfile)
    if (const auto any = letter.find(asked.question)) named = (*any)[1];
  if (!has || named.empty() || polarityOf(has) == Polarity::No) return has;
  const std::string& country = asked.candidate().homeCountry;
  const std::set<char> own = withThoseBelow(categories(has.Text), country), wanted = categories(named);
  // Where that is the licence for a car, few have another one and not this.
  static const WordIndex cars({"br", "pt", "es", "de", "at", "ch", "fr", "it", "nl", "be", "ie", "gb",
                               "pl", "cz", "sk", "se", "dk", "no", "fi", "ro", "hu", "gr", "ua", "tr"});
  if (own.empty() && wanted == std::set{'B'} && polarityOf(has) == Polarity::Yes && !isLetteredElsewhere(asked) &&
      cars.find(country) >= 0)
    return answer("Yes", fromDefaults);
  const std::optional<bool> holds = own.empty() ? std::nullopt : mayDriveNamed(own, named);
  if (!holds) return {};
  // Who may drive a lorry may drive a car. What he only lists may be one of several, but for Brazil's ladder.
  const bool ladder = country == "br" && !wanted.contains('A');
  if (!*holds && ((has.Source == fromProfile && !ladder) || (wanted == std::set{'B'} && *own.rbegin() > 'B')))
    return {};
  return answer(*holds ? "Yes" : "No", has.Source);
}

// "Qual é a categoria da sua CNH?"
std::string licenceCategory(const Asked& asked) {
  const std::string has = drivingLicence(asked).Text;
  const std::set<char> own = categories(has);
  const auto none = [](const std::string& normal) { return PolarityOf(normal) == Polarity::No; };
  // "Licence type: Counterbalance; Reach; None" asks for no car's.
  const bool ofCars =
      asked.mentions<words::drivingVehicles>() || std::ranges::any_of(asked.control.Options, [](const Option& one) {
        return !categories(one.Label).empty() || mentions<words::drivingVehicles>(Normalize(one.Label));
      });
  if (polarityOf(drivingLicence(asked)) == Polarity::No) return ofCars ? onlyOption(asked.control, none) : "";
  if (own.empty()) return licenceForCar(asked);
  // "Permis (B, C, CE…)", "Patente di guida": where licences are told apart by letters, they are the answer.
  if (asked.control.Options.empty())
    return asked.mentions<words::whichCategory>() ||
                   (!opensWithVerb(asked.question) && lettersOf(asked.candidate().homeCountry).empty())
               ? categoriesTold(has)
               : "";
  // "Does it include category C1?"
  if (isYesOrNo(Labels(asked.control.Options)) && !categories(asked.question).empty()) {
    const Value holds = licence(asked);
    return holds.Source == fromDefaults || polarityOf(holds) == Polarity::None ? "" : holds.Text;
  }
  if (std::ranges::none_of(asked.control.Options, [](const Option& one) { return !categories(one.Label).empty(); }))
    return "";
  if (asked.control.Multiple) return papersAmong(asked);  // "Tick the categories that you hold: A; B; C; Forklift"
  // Who may drive lorries isn't asked whether he may drive a car, too: "Class 1 (Cat C+E)".
  std::set<char> large = own;
  if (own.contains('C') || own.contains('D')) large.erase('B');
  const auto held = [&](const std::string&, const std::string& option) {
    return categories(option) == own || categories(option) == large;
  };
  if (std::string label = onlyOption(asked.control, held); !label.empty()) return label;
  // "Class 1 (C+E); Class 2 (C); None"
  const bool any = std::ranges::any_of(asked.control.Options, [&](const Option& option) {
    const std::set<char> one = categories(option.Label);
    return !one.empty() && std::ranges::find_first_of(one, own) != one.end();
  });
  // Elsewhere "A" is a lorry's, and no form for cars lists it.
  return any || !own.contains('B') ? "" : onlyOption(asked.control, none);
}

// In the USA a commercial licence is given by the state in which one lives, and by no other.
std::string licenceState(const Asked& asked) {
  if (!asked.mentions<words::commercialLicence>() || asked.candidate().homeCountry != "us") return "";
  const std::string own = asked.known.told(FactState).Text;
  Asked home = asked;
  home.question = "State";
  return own.empty() ? subjectNamed(FactState)->tell(home) : own;
}

// "Driving licence (category)" wants the letters.
Value licenceAsked(const Asked& asked) {
  const bool letters = typesText(asked.control) && !opensWithVerb(asked.question);
  // "Class B; Class C; Forklift"
  Value told = letters || asked.control.Multiple ? answer(licenceCategory(asked), fromProfile) : Value();
  return told ? told : licence(asked);
}

// "Yes, category B" is "Only B", and a yes to any licence for a car.
int chooseLicence(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentDriversLicense, value, options, question); i >= 0) return i;
  const std::set<char> own = categories(value);
  const int found = own.empty() ? -1 : onlyIndex(options, [&](const std::string&, const std::string& option) {
    return categories(option) == own;
  });
  if (found >= 0) return found;
  // "Full; Provisional; None"
  if (AnswerPolarity(value) == Polarity::Yes)
    if (const int full = onlyIndex(options, [](const std::string& normal) { return normal.starts_with("full"); });
        full >= 0)
      return full;
  // "Licence held; No licence"
  if (options.size() != 2) return -1;
  const auto denies = [](std::string_view option) { return PolarityOf(Normalize(option)) == Polarity::No; };
  const Polarity polarity = AnswerPolarity(value);
  if (denies(options[0]) == denies(options[1]) || (polarity != Polarity::Yes && polarity != Polarity::No)) return -1;
  const int side = denies(options[0]) == (polarity == Polarity::No) ? 0 : 1;
  return addsNumber(options[size_t(side)], question) ? -1 : side;  // "Yes, for 3 years"
}

// "Do you have experience with Kafka?" The question without what the profile lists must ask for nothing else.
std::string listed(const Asked& asked, std::string_view subject, const std::vector<std::string>& names) {
  bool found = false;
  // "Python or R": one of them is enough.
  static const Pattern either(
      R"((?:[A-Z][\w+#.]*(?: [A-Z][\w+#.]*)?, ?)*[A-Z][\w+#.]*(?: [A-Z][\w+#.]*)?,? (?:or|ou) [A-Z][\w+#.]*(?: [A-Z][\w+#.]*)?)");
  const auto knownIn = [&](std::string_view text) {
    const std::string several = fmt::format(" {} ", Normalize(text));
    const auto known = std::ranges::find_if(names, [&](const auto& name) { return text::contains(several, name); });
    return known == names.end() ? std::string() : *known;
  };
  const auto oneOf = [&](const Match& match) {
    const std::string known = knownIn(match[0]);
    return known.empty() ? std::string(match[0]) : known;
  };
  // "CRM tools (HubSpot, Salesforce…)", "infrastructure as code such as Terraform": who knows an example knows some.
  const auto example = [&](const Match& match) {
    const std::string known = knownIn(match[match.has(2) ? 2 : 3]);
    return known.empty() ? std::string(match[0]) : fmt::format("{}{}{}", match[1], known, match[4]);
  };
  // "HubSpot or a similar platform"
  const auto without = [&](std::string_view text) {
    const std::string said = replaced<words::orSomethingSimilar>(text, "");
    std::string rest =
        fmt::format(" {} ", Normalize(either.replaceAll(replaced<words::givesExamples>(said, example), oneOf)));
    for (const std::string& known : names) {
      if (known.size() < 4 || !text::contains(rest, known)) continue;
      for (const std::string_view maker : toolMakers)
        rest = text::replaceAll(rest, fmt::format(" {}{}", maker, known), "  ");
      rest = text::replaceAll(rest, known, "  ");
      found = true;
    }
    return rest;
  };
  Said said = asked.said();
  said.asks = without(asked.question);
  if (found) {
    said.beside.clear();
    said.all = said.asks;
  } else {  // "We use Kafka. Do you know it?"
    said.beside = without(asked.beside);
    said.all = without(asked.all);
  }
  if (!found) return "";
  const Reading reading = read(subject, said, "", asked.tongue);
  return reading.whole && !reading.reversed && !reading.details ? yesOrNo(asked, subject, true) : "";
}

// "Which accounting software do you know?", as text: the programs among what he lists.
std::string programs(const Asked& asked) {
  constexpr uint32_t accounting = 1, care = 2, other = 4;
  static const Phrases kinds{{accounting, phrasesIn(words::accountingAsked)}, {care, phrasesIn(words::careAsked)}},
      names{{accounting, phrasesIn(words::accountingPrograms)},
            {care, phrasesIn(words::carePrograms)},
            {other, phrasesIn(words::otherPrograms)}};
  const std::string question = Normalize(asked.question);
  if (!mentions<words::software>(question)) return "";
  const uint32_t asks = kinds.in(question), wanted = asks ? asks : accounting | care | other;
  // Nobody knows which ones a trade has, and "software" alone names none.
  if (!asks && tradesIn(text::replaceAll(question, "software", ""))) return "";
  std::vector<std::string> own;
  std::vector<std::string> listed = asked.profile().Skills;
  for (const profile::Experience& role : asked.profile().Experience)
    listed.insert(listed.end(), role.Skills.begin(), role.Skills.end());
  for (const std::string& skill : listed)
    // "Excel intermedio" is told, and "Excel" not once more.
    if ((names.in(Normalize(skill)) & wanted) && std::ranges::none_of(own, [&](const std::string& told) {
          return HasPhrase(Normalize(told), Normalize(skill)) || HasPhrase(Normalize(skill), Normalize(told));
        }))
      own.push_back(skill);
  return text::join(own, ", ");
}

// The certificates that the profile lists, of those that are offered.
std::string certificates(const Asked& asked) {
  const auto& own = asked.profile().Certs;
  if (isYesOrNo(Labels(asked.control.Options)))
    return own.empty() || HasPhrase(Normalize(asked.question), "relevant") ? ""
                                                                           : yesOrNo(asked, FactCertificates, true);
  if (typesText(asked.control)) return text::join(own, ", ");
  return papersAmong(asked);
}

// "Suas principais habilidades": as he lists them.
std::string skills(const Asked& asked) {
  if (!asked.control.Options.empty()) return listedAmong(asked);
  return opensWithVerb(asked.question) ? "" : text::join(asked.profile().Skills, ", ");
}

}  // namespace

Licence licenceCalled(const Asked& asked, std::string_view option) {
  static const WordIndex words =
      wordList(together({words::driversLicense.own, words::licenceCategory.own, words::licensedVehicles}));
  static const Pattern letter(R"(\b[A-E]{1,2}(?:1E?)?\b)"), category(R"((?i)\bcategory [a-e]{1,2}(?:1E?)?\b)");
  const auto other = asked.said().other;
  const std::string choice = category.replaceAll(other ? inEnglish(option, *other) : inEnglish(option),
                                                 [](const Match& match) { return text::upper(match[0]); });
  const std::string rest = Normalize(letter.replaceAll(choice, ""));
  const std::set<char> named = categories(choice);
  const Value has = drivingLicence(asked);
  const std::set<char> own = categories(has.Text);
  // "What can you drive? Car; Van; 7.5t; Class 2"
  static const Pattern car(R"((?i)^\W*(?:cars?|(?:small |transit )?vans?)\W*$)"),
      truck(R"((?i)^\W*7[.,]5 ?(?:t|tonnes?|ton)(?: (?:lorry|truck|vehicle)s?)?\W*$)");
  if ((car.matches(option) || truck.matches(option)) && asked.mentions<words::licenceToDrive>() && !own.empty())
    return mayDrive(own, {car.matches(option) ? 'B' : 'c'}) ? Licence::His : Licence::NotHis;
  if (named.empty()) {
    const Sole sole = soleSubject(choice, "", asked.tongue);
    const bool called = sole.intent == IntentDriversLicense && sole.reading.general;
    return !called ? Licence::None : polarityOf(has) == Polarity::Yes ? Licence::His : Licence::NotHis;
  }
  if (!std::ranges::all_of(text::fields(rest), [&](std::string_view word) { return words.find(word) >= 0; })) {
    if (!asked.mentions<words::toDrive>()) return Licence::None;
    return own.empty() || mayDrive(own, named) ? Licence::Unknown : Licence::NotHis;  // "B (provisional)"
  }
  if (polarityOf(has) == Polarity::No || mayDrive(own, named))
    return polarityOf(has) == Polarity::No ? Licence::NotHis : Licence::His;
  // He lists it like any other paper.
  if (own.empty() && isCommercial(choice)) return Licence::None;
  // Who may drive a lorry may drive a car.
  return own.empty() || (named == std::set{'B'} && *own.rbegin() > 'B') ? Licence::Unknown : Licence::NotHis;
}

std::string skillListed(const Asked& asked) { return listed(asked, FactSkill, asked.candidate().skills); }
std::string certificateListed(const Asked& asked) {
  return listed(asked, FactCertificate, asked.candidate().certificates);
}

std::vector<Subject> skillSubjects() {
  return {
      {.intent = IntentDriversLicense,
       .key = "drivers_license",
       .traits = trait::onlyHis,
       .words = words::driversLicense.more({.own = allPeoples()}),
       .value = licenceAsked,
       .choose = chooseLicence},
      {.intent = FactLicenceCategory,
       .traits = trait::reworded,
       .words = words::licenceCategory,
       .tell = licenceCategory},
      {.intent = "fact:licence state", .traits = trait::narrow, .words = words::licenceState, .tell = licenceState},
      {.intent = FactSkill, .words = words::skill},
      {.intent = FactCertificate, .words = words::certificate},
      {.intent = FactCertificates, .words = words::certificates, .tell = certificates},
      {.intent = "fact:tools",
       .words = words::tools,
       .tell = [](const Asked& asked) { return typesText(asked.control) ? programs(asked) : listedAmong(asked); }},
      {.intent = "fact:skills", .traits = trait::inProfile, .words = words::skills, .tell = skills},
      {.intent = "fact:clearance", .words = words::clearance},
      {.intent = FactOwnCar, .words = words::ownCar},
      // Who has a car of his own has the use of one. Who has none may still have it.
      {.intent = "fact:car to use",
       .words = words::carToUse,
       .tell =
           [](const Asked& asked) {
             return std::string(polarityOf(asked.known.told(FactOwnCar)) == Polarity::Yes ? "Yes" : "");
           }},
  };
}

}  // namespace quillon::answers
