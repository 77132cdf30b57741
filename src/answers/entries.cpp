#include <algorithm>
#include <set>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/companies_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/listed_choices_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_languages_internal.h"
#include "answers/named_things_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/peoples_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/titles_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/tongues_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "judge/countries.h"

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

// "BSN" for a "B.S." in "Nursing". Who has a school's certificate in dental assisting is no "CDA".
std::string initialsWithField(const profile::Education& course) {
  return course.Field.empty() || (wantedBy(Normalize(course.Degree)) & proof)
             ? ""
             : initialsOfDegree(fmt::format("{} {}", course.Degree, course.Field));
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

  bool tell(const Named& named, uint32_t manner) const {
    const auto one = [&](std::string_view entry) { return holds(entry, named, !(manner & study)); };
    const auto works = [&](const profile::Experience& role) {
      // A sentence about his work says what it says: one word of it says little, and who answers calls in a medical
      // centre works in no call centre.
      return one(role.Title) || std::ranges::any_of(role.Skills, one) ||
             (named.size() > 1 && (one(role.Company) || std::ranges::any_of(role.Highlights, one)));
    };
    const auto studied = [&](const profile::Education& course) {
      return holds(fmt::format("{} {} {}", course.Degree, course.Field, initialsWithField(course)), named,
                   !(manner & study), course.School);
    };
    return std::ranges::any_of(profile_.Certs, one) ||
           (!(manner & (proof | study)) &&
            (std::ranges::any_of(profile_.Skills, one) || std::ranges::any_of(profile_.Experience, works))) ||
           (!(manner & permit) && std::ranges::any_of(profile_.Education, studied));
  }
  // "Have you fitted underfloor heating?": who lists it has done it, but for what nobody lists.
  bool hasDone(Named what, std::string_view question) const {
    if (!mentions<words::doneIt>(question)) return false;
    std::erase_if(what, [&](std::string_view word) { return isOneOf<words::doneIt>(word); });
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
    static const Pattern here(R"(\bn[ao] company\b)");  // "na hotelaria", but not "no hotel"
    if (!matches<words::workedAtSuch>(question) || here.matches(kindsAsCompany(question))) return false;
    static const Phrases trades = phrasesOf(tradeWords());
    std::erase_if(named, [](std::string_view word) { return isOneOf<words::sectors>(word); });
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

  // "Are you a nurse?"
  bool isNow(const Named& named) const {
    return std::ranges::any_of(profile_.Experience, [&](const profile::Experience& role) {
      return role.End.empty() &&
             std::ranges::all_of(named, [&](std::string_view word) { return tellsOf(role.Title, word); });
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
  // The same of papers and skills alone. What tells an option from the others (`apart`) the entry says itself.
  bool list(const Named& named, const Named& apart) const {
    const auto one = [&](std::string_view entry) { return holds(entry, named, true, "", apart); };
    return std::ranges::any_of(profile_.Certs, one) || std::ranges::any_of(profile_.Skills, one);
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
    // An entry of a nursing assistant doesn't tell of a nurse.
    // "Excel avanzato" alone is in no language.
    const std::string plain = withoutDenied(entry), english = tongue_ ? inEnglish(plain, *tongue_) : inEnglish(plain),
                      bare =
                          text::replaceAll(Normalize(fmt::format("{} {}", english, plain)), "first aider", "first aid");
    if (mentions<words::assistants>(bare) &&
        std::ranges::any_of(named, [](std::string_view word) { return namesPerson(word); }) &&
        std::ranges::none_of(named, [](std::string_view word) { return isOneOf<words::assistants>(word); }))
      return false;
    // A letter tells one licence from another: the "E" of "CNH E" is neither an "e" nor what a title begins with.
    const auto letters = text::splitWhere(plain, [](char32_t c) { return !text::isLetter(c); });
    const auto stands = [&](std::string_view word) {
      return word.size() > 1 || text::isDigit(text::decode(word).rune) ||
             std::ranges::find(letters, text::upper(word)) != letters.end();
    };
    if (!std::ranges::all_of(named, stands)) return false;
    const std::string whole = fmt::format("{} {} {}", bare, withTitles ? Normalize(titles_) : "", Normalize(by));
    return std::ranges::any_of(named, [&](const std::string& word) { return tellsAll(bare, {word}); }) &&
           tellsAll(bare, apart) && tellsAll(whole, named) && !isOver(entry, now_);
  }

  const profile::Profile& profile_;
  const Time now_;
  const std::optional<Tongue> tongue_;
  std::string titles_;
};

// "Which licences do you hold? Tick all that apply": each that an entry bears out.
std::string allTold(const Asked& asked, uint32_t manner) {
  const Entries entries(asked);
  static const Pattern hours(R"(\b(\d+) ?(?:h|hrs?|hours|horas)\b)");
  const auto tells = [&](std::string_view normal) {
    const Named named = namedIn(inEnglish(normal));  // "Licentie" tells as little as "licence"
    return !named.empty() && entries.tell(named, manner);
  };
  // "Which have you ever held?" asks for papers that have run out, too.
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

// "Electrical licence: Apprentice; Journeyman; None": the only option that his papers or skills bear out together with
// the question.
static std::string optionListed(const Asked& asked, const Entries& entries, const Named& question) {
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& option) {
    static const Pattern letter(R"(\s(\p{Lu}\d?)$)"), letters(R"(\p{L})");  // "Class A", but "2:2" is no "class 2"
    const Polarity polarity = PolarityOf(normal);
    Named own = namedIn(option), all = question;
    if (const auto kind = letter.find(option)) own.push_back(text::lower((*kind)[1]));
    std::erase_if(own, [&](std::string_view word) {
      return std::ranges::any_of(question, [&](std::string_view asks) { return isKin(asks, word); });
    });
    if (own.empty() || !letters.matches(option) || polarity == Polarity::No || polarity == Polarity::Declines ||
        rangeOf(option))
      return false;
    all.insert(all.end(), own.begin(), own.end());
    return entries.list(all, own);
  });
}

// "¿Hablas euskera?": a language is one that he lists, whether anybody else knows its name or not.
static std::string languageTold(const Asked& asked, const Named& named) {
  for (const profile::Language& language : asked.profile().Languages) {
    const std::string name = Normalize(language.Name);
    if (named.empty() || named.back() != name || !languagesIn(language.Name).empty()) continue;
    if (named.size() > 1 && !mentions<words::speaking>(Normalize(asked.question))) continue;
    const OptionTexts options = Labels(asked.control.Options);
    return options.empty() ? language.Level
                           : labelAt(options, Choose(IntentLanguageLevel, language.Level, options, asked.question));
  }
  return "";
}

// "Profession: Registered Nurse (RN); Care assistant": the option that is called like what he is.
static std::string calledLikeHim(const Asked& asked) {
  const profile::Experience* const role = LatestJob(asked.profile());
  const OptionTexts labels = inEnglish("", Labels(asked.control.Options), "").options;
  const std::string title(text::cut(role ? inEnglish(role->Title) : "", ",").before);
  // Several trades of another country may have one English name: "Pflegefachfrau / Pflegefachmann; Krankenpfleger/in"
  const auto isCalledSo = [&](const std::string&, const std::string& label) {
    return !title.empty() && std::ranges::any_of(text::split(text::cut(label, "(").before, "/"), [&](auto name) {
      return Normalize(name) == Normalize(title) || Normalize(name) == initialsOf(title);
    });
  };
  return labelAt(Labels(asked.control.Options), onlyIndex(labels, isCalledSo));
}

// "XING profile": the page that he lists under its site's name.
static std::string pageOf(const Asked& asked) {
  const std::string normal = Normalize(asked.question);
  std::string name;
  for (const std::string_view word : text::fields(normal))
    if (!isOneOf<words::aroundPages>(word)) name += (name.empty() ? "" : " ") + std::string(word);
  for (const profile::Link& link : asked.profile().Basics.Links)
    if (!name.empty() && Normalize(link.Label) == name) return link.URL;
  return "";
}

// The question in the other ways in which he may list what it names, and as it stands. "A food safety (HACCP)
// certificate" has two names, the "General Dental Council" goes by its initials, and a paper of his own country needs
// no word for that: "Canadian CPA designation".
static std::vector<std::string> waysToName(const Asked& asked) {
  static const Pattern both(R"(^(.*?)\s*\((\p{Lu}{2,})\)(.*)$)"),
      name(R"(\b\p{Lu}[\p{L}'-]*(?:\s+(?:(?:and|of|the|for|e|y|de|do|da|del|la)\s+)*\p{Lu}[\p{L}'-]*){2,})");
  std::vector<std::string> ways;
  if (const auto found = both.find(asked.question)) {
    std::vector<std::string_view> before = text::fields((*found)[1]);
    while (!before.empty() && !isOneOf<words::onlyAsks>(Normalize(before.back()))) before.pop_back();
    ways = {fmt::format("{}{}", (*found)[1], (*found)[3]),
            fmt::format("{} {}{}", text::join(before, " "), (*found)[2], (*found)[3])};
  }
  std::vector<std::string_view> abroad = text::fields(asked.question);
  std::erase_if(abroad, [&](std::string_view word) {
    return peoplesIn(Normalize(word)) == std::vector{asked.candidate().homeCountry};
  });
  ways.push_back(text::join(abroad, " "));
  ways.push_back(name.replaceAll(asked.question, [&](const Match& match) {
    const std::string brief = initialsOf(match[0]);
    const auto isHis = [&](std::string_view entry) { return HasPhrase(Normalize(entry), brief); };
    return std::ranges::any_of(asked.profile().Certs, isHis) ? text::upper(brief) : std::string(match[0]);
  }));
  std::erase_if(ways, [&](const std::string& way) { return way.size() >= asked.question.size(); });
  ways.emplace_back(asked.question);
  return ways;
}

// "Have you previously been employed in a nursery?" and "Have you worked in one before?" ask what "Have you worked in
// one?" does.
static std::string withoutBefore(std::string_view question) {
  static const Pattern employed(R"((?i)\bbeen employed (?:at|by|in)\b)"),
      before(
          R"((?i)\s+(?:before|previously|antes|anteriormente)\s*(\??)\s*$|\s(?:previously|ever|already)(\sworked\s))");
  return before.replaceAll(employed.replaceAll(question, "worked in"),
                           [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
}

// The yes, or else the only option, that one of his entries bears out.
static std::string oneBorneOut(const Asked& asked, const std::string& question, uint32_t manner) {
  const std::string normal = Normalize(question);
  const OptionTexts labels = Labels(asked.control.Options);
  std::vector<Named> named = alternatives(question, asked.tongue);
  // Who may work as a dental assistant isn't a "Certified Dental Assistant" yet: that is a name, and he lists it.
  static const Pattern title(R"((?i)\b(?:certified|chartered) (?:\p{L}+ ){0,3}(\p{L}+))");
  if (const auto called = title.find(question); called && namesPerson(Normalize((*called)[1])))
    for (Named& one : named) one.emplace_back(text::lower(text::cut((*called)[0], " ").before));
  if (labels.size() > 2 && (named.empty() || isOneOf<words::callings>(normal))) return calledLikeHim(asked);
  if (std::string level = named.empty() ? "" : languageTold(asked, named[0]); !level.empty()) return level;
  const Entries entries(asked);
  const auto told = [&](const Named& words) {
    return entries.hasDone(words, normal) || entries.workedAt(words, normal) ||
           (manner
                ? entries.tell(words, manner)
                : entries.isNow(words) || entries.names(words) || entries.certify(words) || entries.hasDegree(words));
  };
  const int yes = choosePolarity(Polarity::Yes, labels);  // "Driver card: Yes; No; Applied for"
  if (yes >= 0 && (opensWithVerb(question) || !mentions<words::whichOrHow>(normal)) && std::ranges::any_of(named, told))
    return labels[size_t(yes)];
  std::set<std::string> options;
  for (const Named& one : labels.size() > 2 ? named : std::vector<Named>())
    options.insert(optionListed(asked, entries, one));
  options.erase("");
  return options.size() == 1 ? *options.begin() : "";
}

// What his entries tell of a question in one of the ways to name what it asks for.
template <class Tells>
static std::string inAnyWay(const Asked& asked, Tells&& told) {
  // What he wants, would do, owns or needs only he says: what he did tells nothing of it.
  static const Phrases other = phrasesOf(together({words::wantsOrOwns, words::wouldHe}));
  Asked one = asked;
  for (const std::string& way : waysToName(asked)) {
    one.question = way;
    const std::string question = withoutBefore(withShortNames(way)), normal = Normalize(question);
    if (negates(way, asked.tongue) || other.in(normal) || asksWhatWasDone(normal) ||
        (mannerOf(way, asked.tongue) & mannerOthers))
      continue;
    if (std::string found = told(one, question, normal); !found.empty()) return found;
  }
  return "";
}

std::string toldOfPapers(const Asked& asked) {
  return inAnyWay(
      asked, [](const Asked& one, const std::string&, const std::string& normal) { return partOfPaper(one, normal); });
}

std::string pageListed(const Asked& asked) {
  return typesText(asked.control) ? inAnyWay(asked, [](const Asked& one, auto&&...) { return pageOf(one); }) : "";
}

std::string toldByEntry(const Asked& asked) {
  if (asked.control.Multiple || typesText(asked.control)) return "";
  return inAnyWay(asked, [](const Asked& one, const std::string& question, const std::string& normal) {
    return oneBorneOut(one, question, wantedBy(normal));
  });
}

std::string toldByEntries(const Asked& asked) {
  return inAnyWay(asked, [](const Asked& one, const std::string&, const std::string& normal) {
    const uint32_t manner = wantedBy(normal);
    // "Which of these do you hold?" What one holds is given by an office.
    static const Pattern these(R"(^(?:which|what) (?:of )?(?:these|the following) do you (?:currently )?hold$)");
    const bool held = these.matches(normal) || (manner & study);
    const bool papers = held || (manner & proof) || mentions<words::courses>(normal);
    return papers ? allTold(one, held ? proof : manner) : toldByChoices(one);
  });
}

}  // namespace quillon::answers
