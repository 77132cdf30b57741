#include <algorithm>
#include <set>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/companies_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/degree_names_internal.h"
#include "answers/entries_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/licences_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_languages_internal.h"
#include "answers/named_things_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/papers_internal.h"
#include "answers/peoples_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/reading_internal.h"
#include "answers/studies_internal.h"
#include "answers/titles_internal.h"
#include "answers/tongues_internal.h"
#include "answers/trades_internal.h"
#include "answers/wording.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

// "Are you registered with the Nursing and Midwifery Board of Ireland (NMBI)?": whoever has the one has the other.
std::string withShortNames(std::string_view text) {
  static const Pattern called(
      R"(((?:\p{Lu}[\p{L}'-]*\s+(?:(?:and|of|the|for|e|y|de|do|da|del|la)\s+)*){2,})\((\p{Lu}{2,})\))"),
      same(R"(\b(\p{Lu}{2,})\s+\(\p{Lu}{2,}\))"),
      card(R"((\b(?:[Cc]ard|[Tt]icket|[Tt]raining|[Cc]ertificate))\s+\((\p{Lu}\p{L}*(?: \p{Lu}\p{L}*)+)\))");
  const std::string shorter = called.replaceAll(text, [](const Match& match) {
    return std::string(initialsOf(match[1]).ends_with(text::lower(match[2])) ? match[2] : match[0]);
  });
  // "Construction induction card (White Card)"
  const std::string named =
      card.replaceAll(shorter, [](const Match& match) { return fmt::format("{} or {}", match[1], match[2]); });
  return same.replaceAll(named, [](const Match& match) { return std::string(match[1]); });
}

// "Tourism, bookings or hotels": one of them is enough.
std::vector<Named> alternatives(std::string_view question, Tongue tongue) {
  static const Pattern either(R"((?i)\s*,\s*(?:or|ou|o|u)\s+|\s+(?:or|ou|u)\s+|\s*[,/]\s*)"),
      spanish(R"((?i)\s*,\s*o\s+|\s+[ou]\s+|\s*[,/]\s*)");
  std::vector<Named> all;
  static const Pattern both(R"(\b\p{Lu}{2,}/\p{Lu}{2,}\b)"), alone(R"(^\p{Lu}{2,}\s*/\s*\p{Lu}{2,}\b)");  // "CPR/BLS"
  if (saysOr(Normalize(question), tongue) || alone.matches(question) ||
      ((wantedBy(Normalize(question)) & proof) && both.matches(question))) {
    const auto parts = (tongue == Tongue::Spanish ? spanish : either).split(question);
    for (const std::string_view part : parts)
      if (Named named = namedIn(part); !named.empty()) all.push_back(std::move(named));
    // "Media o alta tensión", "medium or high voltage": what stands at one end belongs to both. Names stand alone.
    static const Pattern name(R"(\p{Lu})");
    if (all.size() == 2 && !name.matches(parts.back())) {
      if (all[0].size() == 1 && all[1].size() > 1) all[0].push_back(all[1].back());
      if (all[1].size() == 1 && all[0].size() > 1 && tongue != Tongue::English)
        all[1].insert(all[1].begin(), all[0].front());
    }
  } else if (Named named = namedIn(question); !named.empty()) {
    all.push_back(std::move(named));
  }
  return all;
}

// "Driving licence, no penalty points" tells of a licence and of no points.
std::string withoutDenied(std::string_view entry) {
  static const Pattern denied(R"((?i)(?:^|[,;(–-])\s*(?:no|not|never|nunca|kein[a-z]*)\s[^,;)]*)"),
      without(R"((?i)\b(?:without|sem|sin|ohne|sans)\s[^,;)]*?(\s(?:and|e|et|und|y)\s|[,;)]|$))");
  return without.replaceAll(denied.replaceAll(entry, " "),
                            [](const Match& match) { return fmt::format(" {}", match[1]); });
}

// "BSN" for a "B.S." in "Nursing"
std::string initialsWithField(const profile::Education& course) {
  return course.Field.empty() ? "" : initialsOfDegree(fmt::format("{} {}", course.Degree, course.Field));
}

class Entries {
 public:
  explicit Entries(const Asked& asked)
      : profile_(asked.profile()),
        now_(asked.candidate().now),
        tongue_(asked.said().other ? asked.said().other : tongueSpokenIn(asked.candidate().homeCountry)) {
    for (const profile::Experience& role : profile_.Experience)
      titles_ += fmt::format("{} {} ", inEnglish(role.Title), initialsOf(role.Title));
  }

  // What tells an option from the others (`apart`) the entry must say itself: whoever began as an apprentice may have
  // a master's licence.
  bool tell(const Named& named, uint32_t manner, const Named& apart = {}) const {
    const auto one = [&](std::string_view entry) { return holds(entry, named, !(manner & study), "", apart); };
    const auto works = [&](const profile::Experience& role) {
      // A sentence about his work says what it says: one word of it says little, and who answers calls in a medical
      // centre works in no call centre.
      return one(role.Title) || std::ranges::any_of(role.Skills, one) ||
             (named.size() > 1 && (one(role.Company) || std::ranges::any_of(role.Highlights, one)));
    };
    const auto studied = [&](const profile::Education& course) {
      return holds(fmt::format("{} {} {}", course.Degree, course.Field, initialsWithField(course)), named,
                   !(manner & study), course.School, apart);
    };
    return std::ranges::any_of(profile_.Certs, one) ||
           (!(manner & (proof | study)) &&
            (std::ranges::any_of(profile_.Skills, one) || std::ranges::any_of(profile_.Experience, works))) ||
           (!(manner & permit) && std::ranges::any_of(profile_.Education, studied));
  }
  // "Have you fitted underfloor heating?": who lists it has done it, but for what nobody lists.
  bool hasDone(Named what, std::string_view question) const {
    static const Phrases did = phrasesOf(words::doneIt);
    if (!did.in(question)) return false;
    std::erase_if(what, [&](std::string_view word) { return did.of(word) != 0; });
    if (what.empty()) return false;
    const auto one = [&](std::string_view skill) { return holds(skill, what); };
    return std::ranges::any_of(profile_.Skills, one) || std::ranges::any_of(profile_.Experience, [&](const auto& role) {
             return std::ranges::any_of(role.Skills, one) ||
                    (what.size() > 1 && std::ranges::any_of(role.Highlights, one));
           });
  }
  // "Have you worked in a hospital?" What his employers are is part of their names. "In a psychiatric one": what no
  // trade is called says more than a trade does.
  bool workedAt(Named named, std::string_view question) const {
    static const Phrases trades = phrasesOf(tradeWords()), sectors = phrasesOf(words::sectors);
    std::erase_if(named, [](std::string_view word) { return sectors.of(word) != 0; });
    if (named.empty()) return false;
    const std::string place = text::join(named, " "), country = judge::CountryNamed(place);
    const Trades sector = marksOfAll(trades, place) ? tradesIn(place) : 0;  // "Spital Säntisblick" is a hospital
    return std::ranges::any_of(profile_.Experience, [&](const profile::Experience& role) {
      if (!country.empty() && judge::CountryOf(role.Location) == country) return true;
      return isCalledSo(role.Company, named) || (sector && workedIn(role, sector, question));
    });
  }
  bool certify(const Named& named) const {
    return std::ranges::any_of(profile_.Certs, [&](std::string_view entry) {
      return holds(entry, named) || (named.size() == 1 && named[0].size() > 2 && !isOver(entry, now_) &&
                                     initialsOf(readCertificate(entry).Name) == named[0]);  // "CKA"
    });
  }
  bool hasFinished(const Named& named, const Candidate& candidate) const {
    return std::ranges::any_of(profile_.Education, [&](const profile::Education& course) {
      return isFinished(candidate, course) && holds(fmt::format("{} {}", course.Degree, course.Field), named, false);
    });
  }
  // "Avez-vous un BTS ?"
  bool hasDegree(const Named& named) const {
    return std::ranges::any_of(profile_.Education, [&](const profile::Education& course) {
      return !course.End.empty() && course.End <= now_.utc().rfc3339().substr(0, 7) &&
             holds(fmt::format("{} {} {}", course.Degree, initialsOfDegree(course.Degree), initialsWithField(course)),
                   named, false);
    });
  }
  // "Is your Safe Pass in date?": the question names all that a certificate is called.
  bool names(const Named& named) const {
    return std::ranges::any_of(profile_.Certs, [&](std::string_view entry) {
      static const Pattern head(R"(^[^,;(\d]+)");
      const auto called = head.find(entry);
      const auto isNamed = [&](std::string_view name) {
        const Named own = namedIn(name);
        return !own.empty() && std::ranges::all_of(own, [&](std::string_view word) {
          return std::ranges::any_of(named, [&](std::string_view one) { return isKin(word, one); });
        });
      };
      const std::string english = called ? inEnglish((*called)[0]) : "";  // with what follows it may seem to be none
      return called && !isOver(entry, now_) && (isNamed((*called)[0]) || isNamed(english)) &&
             holds(fmt::format("{} {}", english, entry), named);
    });
  }
  // "Are you a carpenter?", of who has learned it.
  bool hasLearned(const Named& named) const {
    return std::ranges::any_of(profile_.Education, [&](const profile::Education& course) {
      return !course.End.empty() && course.End <= now_.utc().rfc3339().substr(0, 7) &&
             profile::EducationRanks(course) == std::set{15} &&
             holds(fmt::format("{} {}", course.Degree, course.Field), named, false);
    });
  }
  // "Are you a nurse?"
  bool isNow(const Named& named) const {
    return std::ranges::any_of(profile_.Experience, [&](const profile::Experience& role) {
      return role.End.empty() &&
             std::ranges::all_of(named, [&](std::string_view word) { return tellsOf(role.Title, word); });
    });
  }

 private:
  // "Little Oaks Nurseries" is a nursery, and "Hotel Mar Azul" no "Hotelküche".
  static bool isCalledSo(std::string_view company, const Named& named) {
    const std::string own = Normalize(fmt::format("{} {}", inEnglish(company), company));
    const auto words = text::fields(own);
    return std::ranges::all_of(named, [&](std::string_view word) {
      return std::ranges::any_of(
          words, [&](std::string_view one) { return isKin(one, word) && word.size() < one.size() + 3; });
    });
  }
  // All that is named must stand in one entry. "TIG welding" is what a welder does with "GTAW (TIG)", but the title
  // alone isn't all, and nobody has a degree by his title. Who gave him a paper may be named with it: "(IHK)".
  bool holds(std::string_view entry, const Named& named, bool withTitles = true, std::string_view by = "",
             const Named& apart = {}) const {
    const auto within = [](const std::vector<std::string_view>& words) {
      return [&](std::string_view word) {
        return std::ranges::any_of(words, [&](std::string_view own) { return isKin(own, word); });
      };
    };
    // Who assists a nurse is none.
    static const Phrases below = phrasesOf(words::assistants);
    // "Excel avanzato" alone is in no language.
    const std::string plain = withoutDenied(entry), english = tongue_ ? inEnglish(plain, *tongue_) : inEnglish(plain),
                      bare =
                          text::replaceAll(Normalize(fmt::format("{} {}", english, plain)), "first aider", "first aid");
    if (below.in(bare) && std::ranges::any_of(named, [](std::string_view word) { return namesPerson(word); }) &&
        std::ranges::none_of(named, [](std::string_view word) { return below.of(word) != 0; }))
      return false;
    const std::string whole = fmt::format("{} {} {}", bare, withTitles ? Normalize(titles_) : "", Normalize(by));
    return std::ranges::any_of(named, within(text::fields(bare))) &&
           std::ranges::all_of(apart, within(text::fields(bare))) &&
           std::ranges::all_of(named, within(text::fields(whole))) && !isOver(entry, now_);
  }

  const profile::Profile& profile_;
  const Time now_;
  const std::optional<Tongue> tongue_;
  std::string titles_;
};

// The option that an entry bears out together with the question; of several the one that says all that the others do.
std::string optionTold(const Asked& asked, const Entries& entries, const Named& question, uint32_t manner) {
  // "Some high school", "Part-qualified" say that he hasn't finished it.
  static const Phrases partly{"some",    "part",       "partial",    "partly",     "nearly", "studying",
                              "towards", "incomplete", "incompleto", "incompleta", "algum",  "algun"};
  // How high a course after school counts its name doesn't tell, and school is no longer his highest level.
  const auto& courses = asked.profile().Education;
  const auto last = std::ranges::max_element(courses, {}, &profile::Education::End);
  if (courses.size() > 1 && profile::EducationRanks(*last).empty() && asksForHighest(Normalize(asked.question)) &&
      std::ranges::any_of(asked.control.Options,
                          [](const Option& option) { return !profile::EducationRanks(option.Label).empty(); }))
    return "";
  const Option* found = nullptr;
  Named most;
  for (const Option& option : asked.control.Options) {
    const std::string normal = Normalize(option.Label);
    if (partly.in(normal)) continue;
    const Polarity polarity = PolarityOf(normal);
    Named own = namedIn(option.Label), all = question;
    // "Class A", "Categoria E"
    static const Pattern letter(R"(\s(\p{Lu}\d?)$)");
    if (const auto kind = letter.find(option.Label)) own.push_back(text::lower((*kind)[1]));
    std::erase_if(own, [&](std::string_view word) {  // "Clearable", of a clearance
      return std::ranges::any_of(question, [&](std::string_view asks) { return isKin(asks, word); });
    });
    static const Pattern letters(R"(\p{L})");  // "2:2" is no "class 2"
    if (own.empty() || !letters.matches(option.Label) || polarity == Polarity::No || polarity == Polarity::Declines ||
        rangeOf(option.Label))
      continue;
    all.insert(all.end(), own.begin(), own.end());
    if (!entries.tell(all, manner | wantedBy(normal), own)) continue;
    std::ranges::sort(own);
    if (found && !std::ranges::includes(own, most)) {
      if (std::ranges::includes(most, own)) continue;
      return "";
    }
    found = &option;
    most = std::move(own);
  }
  return found ? found->Label : "";
}

// "Which licences do you hold? Tick all that apply": each that an entry bears out.
std::string allTold(const Asked& asked, uint32_t manner) {
  const Entries entries(asked);
  static const Pattern hours(R"(\b(\d+) ?(?:h|hrs?|hours|horas)\b)");
  const auto tells = [&](std::string_view normal) {
    const Named named = namedIn(inEnglish(normal));  // "Licentie" tells as little as "licence"
    return !named.empty() && entries.tell(named, manner);
  };
  // What he has ever earned he may have let run out since.
  const Time when = HasPhrase(Normalize(asked.question), "ever") ? Time() : asked.candidate().now;
  const auto listed = [&](const std::string& label) {
    const std::string normal =
        hours.replaceAll(Normalize(label), [](const Match& match) { return std::string(match[1]); });
    return !isOther(normal) && PolarityOf(normal) == Polarity::None &&
           (holds(asked.profile(), label, when) || tells(normal) || std::ranges::any_of(eitherOf(label), tells));
  };
  std::set<std::string> his;
  for (const Option& option : asked.control.Options) {
    const Licence licence = licenceCalled(asked, option.Label);
    if (licence == Licence::Unknown) return "";  // who only said that he may drive didn't say what
    if (licence == Licence::His || (licence == Licence::None && listed(option.Label))) his.insert(option.Label);
  }
  const auto has = [&](const std::string& label) { return his.contains(label); };
  return leavesOutSome(asked, has) ? "" : offered(asked.control, has);
}

}  // namespace

std::string papersAmong(const Asked& asked) { return allTold(asked, proof); }

// "¿Hablas euskera?": a language is one that he lists, whether anybody else knows its name or not.
static std::string languageTold(const Asked& asked, const Named& named) {
  for (const profile::Language& language : asked.profile().Languages) {
    const std::string name = Normalize(language.Name);
    if (named.empty() || named.back() != name || !languagesIn(language.Name).empty()) continue;
    static const Phrases speaking = phrasesOf(words::speaking);
    if (named.size() > 1 && !speaking.in(Normalize(asked.question))) continue;
    const OptionTexts options = Labels(asked.control.Options);
    return options.empty() ? language.Level
                           : labelAt(options, Choose(IntentLanguageLevel, language.Level, options, asked.question));
  }
  return "";
}

// "What qualification do you have? Nurse; Care assistant": the option that is called like what he is. "Registered
// Nurse, ICU" is a "Registered Nurse (RN)", and an "RN".
static std::string ownName(const Asked& asked) {
  const OptionTexts labels = inEnglish("", Labels(asked.control.Options), "").options;
  const profile::Profile& profile = asked.profile();
  if (profile.Experience.empty() || asked.control.Multiple || isYesOrNo(labels)) return "";
  static const Pattern rest(R"(\s*(?:[,;(|]|\s[-–—]\s).*$)");
  const std::string title = inEnglish(profile.Experience[0].Title), plain = rest.replaceAll(title, "");
  // Several trades of another country may have one English name: "Pflegefachfrau / Pflegefachmann; Krankenpfleger/in"
  const auto isCalledSo = [&](const std::string& label) {
    return std::ranges::any_of(text::split(label, "/"),
                               [&](std::string_view name) { return Normalize(name) == Normalize(plain); });
  };
  if (std::ranges::count_if(labels, isCalledSo) > 1) return "";
  int own = chooseLabel(title, labels);
  for (const std::string& name : {Normalize(plain), initialsOf(plain)})
    if (own < 0 && name.size() > 1)
      own = onlyIndex(labels, [&](const std::string&, const std::string& label) {
        return Normalize(rest.replaceAll(label, "")) == name;
      });
  return labelAt(Labels(asked.control.Options), own);
}

// "Seniority: Junior; Mid; Senior; Manager": as his present position says, and none that he had before. Nothing where
// the choices are something else.
static std::optional<std::string> rankTold(const Asked& asked) {
  static const Phrases ranks{"junior", "mid",       "middle",    "senior", "lead",  "manager", "director",
                             "head",   "principal", "executive", "intern", "entry", "staff",   "supervisor"};
  static const Phrases asking{
      "what",        "is",       "your",        "current", "career", "professional", "seniority",
      "level",       "position", "experience",  "job",     "qual",   "seu",          "o",
      "e",           "atual",    "senioridade", "nivel",   "de",     "cargo",        "profissional",
      "experiencia", "cual",     "es",          "tu",      "actual", "puesto",       "profesional"};
  if (!marksOfAll(asking, Normalize(asked.question))) return std::nullopt;
  const OptionTexts labels = inEnglish("", Labels(asked.control.Options), "").options;
  const auto titleOf = [](const std::string& label) {
    return titleWords(text::replaceAll(text::lower(label), " level", ""));
  };
  const auto isRank = [&](const std::string& label) {
    const std::set<std::string> words = titleOf(label);
    return words.size() == 1 && ranks.of(*words.begin());
  };
  if (labels.size() < 3 || 2 * std::ranges::count_if(labels, isRank) <= std::ssize(labels)) return std::nullopt;
  const profile::Experience* const role = LatestJob(asked.profile());
  const std::set<std::string> own = role ? titleWords(role->Title) : std::set<std::string>();
  return labelAt(Labels(asked.control.Options), onlyIndex(labels, [&](const std::string&, const std::string& label) {
                   return isRank(label) && std::ranges::includes(own, titleOf(label));
                 }));
}

// "XING profile": the page that he lists under its site's name.
static std::string pageOf(const Asked& asked) {
  static const Phrases around{"profile", "link", "url", "page", "your", "to", "perfil", "pagina", "tu", "seu"};
  const std::string normal = Normalize(asked.question);
  std::string name;
  for (const std::string_view word : text::fields(normal))
    if (!around.of(word)) name += (name.empty() ? "" : " ") + std::string(word);
  for (const profile::Link& link : asked.profile().Basics.Links)
    if (!name.empty() && Normalize(link.Label) == name) return link.URL;
  return "";
}

// "Sauveteur secouriste du travail (SST)", "Enhanced disclosure (DBS)": a certificate is listed under one of both
// names.
static std::string withoutShortName(std::string_view question) {
  static const Pattern shorter(R"(\s*\(\p{Lu}{2,}\)(\s*\??\s*)$)");
  return shorter.replaceAll(question, [](const Match& match) { return std::string(match[1]); });
}

// "A food safety (HACCP) certificate", where it is listed under the short one: "HACCP Level 2".
static std::string withoutLongName(std::string_view question) {
  static const Pattern both(R"(^(.*?)\s*\((\p{Lu}{3,})\)(.*)$)");
  static const WordIndex asking = wordList(words::onlyAsks);
  const auto found = both.find(question);
  if (!found) return std::string(question);
  std::vector<std::string_view> before = text::fields((*found)[1]);
  while (!before.empty() && asking.find(Normalize(before.back())) < 0) before.pop_back();
  return fmt::format("{} {}{}", text::join(before, " "), (*found)[2], (*found)[3]);
}

// "Canadian CPA designation": a paper of his own country needs no such word.
static std::string withoutOwnPeople(const Asked& asked) {
  std::vector<std::string_view> rest = text::fields(asked.question);
  std::erase_if(rest, [&](std::string_view word) {
    return peoplesIn(Normalize(word)) == std::vector{asked.candidate().homeCountry};
  });
  return text::join(rest, " ");
}

// "Registered with the General Dental Council", where his papers say "GDC".
static std::string withInitials(const Asked& asked) {
  static const Pattern name(
      R"(\b\p{Lu}[\p{L}'-]*(?:\s+(?:(?:and|of|the|for|e|y|de|do|da|del|la)\s+)*\p{Lu}[\p{L}'-]*){2,})");
  return name.replaceAll(asked.question, [&](const Match& match) {
    const std::string brief = initialsOf(match[0]);
    const bool his = std::ranges::any_of(asked.profile().Certs,
                                         [&](std::string_view entry) { return HasPhrase(Normalize(entry), brief); });
    return his ? text::upper(brief) : std::string(match[0]);
  });
}

std::string toldByEntries(const Asked& asked) {
  for (const std::string& other : {withoutShortName(asked.question), withoutLongName(asked.question),
                                   withoutOwnPeople(asked), withInitials(asked)}) {
    if (other.size() >= asked.question.size()) continue;
    Asked one = asked;
    one.question = other;
    if (std::string told = toldByEntries(one); !told.empty()) return told;
  }
  // Who is trained in first aid may need it again, and who drives a forklift owns none.
  static const Phrases other = phrasesOf(words::wantsOrOwns);
  const std::string said = Normalize(asked.question);
  if (negates(asked.question, asked.tongue) || other.in(said) || asksWhatWasDone(said) ||
      (mannerOf(asked.question, asked.tongue) & mannerOthers))
    return "";
  if (const auto rank = asked.control.Multiple ? std::nullopt : rankTold(asked)) return *rank;
  // "Have you worked in a nursery before?", "Have you previously been employed in one?"
  static const Pattern employed(R"((?i)\bbeen employed (?:at|by|in)\b)"),
      before(
          R"((?i)\s+(?:before|previously|antes|anteriormente)\s*(\??)\s*$|\s(?:previously|ever|already)(\sworked\s))");
  const std::string question =
                        before.replaceAll(employed.replaceAll(withShortNames(asked.question), "worked in"),
                                          [](const Match&match) { return fmt::format("{}{}", match[1], match[2]); }),
                    normal = Normalize(question);
  if (std::string told = toldOfPapers(asked, normal); !told.empty()) return told;
  if (std::string page = typesText(asked.control) ? pageOf(asked) : ""; !page.empty()) return page;
  const std::vector<Named> named = alternatives(question, asked.tongue);
  const uint32_t manner = wantedBy(normal);
  static const Phrases asking = phrasesOf(words::whichOrHow);
  static const Pattern which(R"(^(?:(?:com|con|de|em|en) )?que )");  // anywhere else it joins
  const bool wantsMore = asking.in(normal) || which.matches(normal);
  if (asked.control.Multiple) {
    static const Phrases courses = phrasesOf(words::courses);
    // "Which of these do you hold?" What one holds is given by an office.
    static const Pattern these(R"(^(?:which|what) (?:of )?(?:these|the following) do you (?:currently )?hold$)");
    const bool papers = these.matches(normal);
    if (papers || (manner & (proof | study)) || courses.in(normal))
      return allTold(asked, papers || (manner & study) ? proof : manner);
    return toldByChoices(asked);
  }
  static const Phrases callings = phrasesOf(words::callings);
  if (named.empty() || (callings.of(normal) && asked.control.Options.size() > 2))
    return manner || !named.empty() ? ownName(asked) : "";
  if (std::string level = languageTold(asked, named[0]); !level.empty()) return level;
  const Entries entries(asked);
  static const Pattern initials(R"(\b[A-Z][A-Z\d]{2,}\b)");
  static const Pattern having(R"(^(?:do you (?:have|hold|possess)|tem|possui|tienes|tiene|posees?|cuentas? con) )");
  static const Pattern being(R"(^(?:are you (?:an? )?|voce e (?:uma? )?|eres (?:una? )?)\w)");
  static const Pattern workplace(
      R"(^(?:have you (?:ever |already |previously )?worked (?:at|for|in|on)|(?:ja|voce ja) trabalhou (?:em|n[ao]|num|numa)|has trabajado (?:alguna vez )?en) )");
  static const Pattern here(R"(\bn[ao] company\b)");  // "na hotelaria", but not "no hotel"
  const bool elsewhere = workplace.matches(normal) && !here.matches(kindsAsCompany(normal));
  const bool whether = isYesOrNo(Labels(asked.control.Options)) && !wantsMore;
  // "Driver card: Yes; No; Applied for"
  const int yes =
      wantsMore || opensWithVerb(question) ? -1 : choosePolarity(Polarity::Yes, Labels(asked.control.Options));
  if (yes >= 0 && std::ranges::any_of(named, [&](const Named& words) {
        return holds(asked.profile(), text::join(words, " "), asked.candidate().now);
      }))
    return asked.control.Options[size_t(yes)].Label;
  if (opensWithVerb(question) || (whether && (manner || initials.matches(question)))) {
    const auto told = [&](const Named& words) {
      return entries.hasDone(words, normal) || (elsewhere && entries.workedAt(words, normal)) ? true
             : manner ? entries.tell(words, manner)
                      : entries.isNow(words) || entries.names(words) ||
                            (being.matches(normal) && entries.hasLearned(words)) ||
                            (initials.matches(question) &&
                             (entries.certify(words) ||
                              (having.matches(normal) &&
                               (entries.hasDegree(words) ||
                                (words.size() == 1 && isHis(asked.candidate(), text::upper(words[0])))))));
    };
    if (std::ranges::any_of(named, told))
      if (std::string yes = yesOrNo(asked, FactSkill, true); !yes.empty()) return yes;
  }
  const bool choice = asked.control.Options.size() > 2;
  // "Curso técnico em enfermagem: Concluído; Cursando; Não possuo"
  if (const std::string done = choice ? finishedStudies(asked.control) : ""; !done.empty())
    return std::ranges::any_of(named, [&](const Named& words) { return entries.hasFinished(words, asked.candidate()); })
               ? done
               : "";
  // "FIMO / FCO: Goods; Passengers", of who has one of them
  std::set<std::string> told;
  for (const Named& one : choice ? named : std::vector<Named>())
    if (std::string option = optionTold(asked, entries, one, manner); !option.empty()) told.insert(std::move(option));
  return told.size() == 1 ? *told.begin() : "";
}

}  // namespace quillon::answers
