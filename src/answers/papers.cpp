#include <algorithm>

#include "answers/certificates_internal.h"
#include "answers/companies_internal.h"
#include "answers/dates.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/named_things_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/studies_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/documents_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "profile/languages.h"

namespace quillon::answers {

namespace {

// The one of his papers that has all that a question names; none where it names several, or nothing.
const std::string* paperNamed(const Asked& asked, const std::string& normal, const Named& named) {
  static const Pattern driving(R"(\b(?:drivers?|driving) licen[cs]e\b)");
  const std::string* found = nullptr;
  for (const std::string& entry : asked.profile().Certs) {
    const std::string own = Normalize(fmt::format("{} {}", entry, inEnglish(entry)));
    if (driving.matches(normal) && !driving.matches(own)) continue;  // a "Driver CPC card" is another paper
    if (named.empty() ? !(wantedBy(own) & wantedBy(normal) & permit)
                      : !tellsAll(own, named) && !(named.size() == 1 && isCalled(entry, text::upper(named[0]))))
      continue;
    if (found) return nullptr;
    found = &entry;
  }
  return found;
}

// Those of his papers that a question names by the initials of their bodies: "AIS, ONAV, WSET".
std::vector<std::string_view> papersNamed(const Asked& asked) {
  static const Pattern initials(R"(\b\p{Lu}{3,}\b)");
  const auto names = initials.findAll(asked.question);
  std::vector<std::string_view> papers;
  for (const std::string& entry : asked.profile().Certs)
    if (!isOver(entry, asked.candidate().now) &&
        std::ranges::any_of(names, [&](const Match& name) { return HasPhrase(Normalize(entry), Normalize(name[0])); }))
      papers.push_back(entry);
  return papers;
}

// "1506214W", "06/12345", "K7R4-88213"
const std::string numberShape = R"(((?-i:[\p{Lu}\d./-]*\d(?:[-/]?\p{Lu}{1,3}\b)?)))";

// The words that name the paper: without those that ask for a time and those that any paper may be asked with.
Named wordsNaming(std::string_view normal) {
  static const WordIndex asking = wordList(together({words::onlyAsks, words::runsOut, words::gettingPapers}));
  Named named;
  for (const std::string_view word : text::fields(normal))
    if (asking.find(word) < 0) named.emplace_back(word);
  return named;
}

// Whether a paper is called so, in the language in which he lists it or in English.
bool isNamed(std::string_view paper, const Named& named) {
  return tellsAll(Normalize(fmt::format("{} {}", paper, inEnglish(paper))), named);
}

// "Counterbalance expiry (MM/YYYY)", "In what year did you obtain your CCRN?", "Last refresher": a day of the one paper
// that a question names.
std::string dayOfPaper(const Asked& asked, const std::string& all) {
  constexpr uint32_t end = 1, start = 2, again = 4;
  static const Phrases days{Phrases::Group{end, phrasesIn(words::endsOfPapers)},
                            Phrases::Group{start, phrasesIn(words::issuedOn)},
                            Phrases::Group{again, phrasesIn(words::refreshed)}};
  // "CPC expiry date", and below it "MM/YYYY, see the back of your card"
  const std::string label = Normalize(asked.control.Label);
  const std::string normal = days.in(label) ? label : all;
  const uint32_t asks = days.in(normal);
  // "Valid from" speaks of the beginning, "date of last refresher passed" of the last time.
  // "Date of food safety certificate" is that of its beginning, where it has no end.
  const bool bare = !asks && HasPhrase(normal, "date") && (wantedBy(normal) & proof);
  const uint32_t day = asks & again ? again : bare || HasPhrase(normal, "from") ? start : asks;
  if ((day != end && day != start && day != again) ||
      (day != end && (!mentions<words::timeOfAPaper>(normal) || mentions<words::joinsThings>(normal))))
    return "";
  Named named;
  for (const std::string* const text : {&normal, &all})  // "Expiration date", and below it "Driver CPC card"
    if (named.empty()) {
      named = namedIn(*text);
      std::erase_if(named,
                    [&](std::string_view word) { return days.of(word) != 0 || isOneOf<words::datesOfPapers>(word); });
    }
  // "License expiration date" names the only one, unless he has said it to such a question.
  if (named.empty() && (day != end || asked.candidate().saved.inOtherWords(asked.question, false))) return "";
  const std::string* const entry = paperNamed(asked, all, named);
  const Certificate paper = entry ? readCertificate(*entry) : Certificate();
  if (bare && !paper.LastDay.empty()) return "";
  const std::string& told = day == end ? paper.LastDay : day == start ? paper.FirstDay : paper.Refreshed;
  const auto date = ReadDate(told, Time());
  // "03/02/2028" is written as people do where he lives. Elsewhere nobody knows which is the month.
  const bool local = asked.candidate().homeCountry == asked.known.country;
  if (!date || (!local && date != ReadDate(told, Time(), true))) return "";
  const std::string year = std::to_string(date->Year);
  if (!asked.control.Options.empty())
    return onlyOption(asked.control, [&](const std::string& option, const std::string&) { return option == year; });
  if (HasPhrase(normal, "year")) return year;
  if ((!date->Day && typesDay(asked.control)) || (!date->Month && HasPhrase(all, "mm"))) return "";
  if (asked.control.Type == "date") return date->ForInput("date");
  return date->Day || !date->Month ? told : date->Written("MM/YYYY");
}

}  // namespace

// "Nº do CRO", "GDC registration number": what a registration that he lists is numbered.
static std::string numberOfPaper(const Asked& asked) {
  static const Pattern number(R"((?i)(?:n\.?\s?[º°]|\b(?:no|nr)\.|number|nummer|numer|#)\s*)" + numberShape),
      sixDigits(R"((?:\d\W?){6})"),
      whose(R"((?i)\byour [\p{L}-]+['’]s\b)");  // "Your supervisor's GDC registration number"
  if (!typesText(asked.control) || whose.matches(asked.all) || (mannerOf(asked.question, asked.tongue) & mannerOthers))
    return "";
  const auto sentences = sentencesOf(asked.all);  // "GDC registration number. Six digits, as on your certificate."
  if (sentences.empty()) return "";
  const bool wanted = matches<words::asksForItsNumber>(sentences[0]) || isAcronym(sentences[0]) ||
                      (matches<words::registersNamed>(sentences[0]) && !opensWithVerb(sentences[0]));
  auto papers = wanted ? papersNamed(asked) : std::vector<std::string_view>();
  // "Reach truck certificate number"
  static const Pattern counts(R"((?i)\b(?:number of|how many)\b)");
  const std::string normal = Normalize(asked.question);
  Named named = namedIn(normal);
  std::erase(named, "number");
  if (papers.empty() && matches<words::asksForItsNumber>(sentences[0]) && !counts.matches(sentences[0]) &&
      !named.empty() && (wantedBy(normal) & (proof | permit)))
    if (const std::string* const one = paperNamed(asked, normal, named)) papers.push_back(*one);
  std::string found;
  for (const std::string_view entry : papers) {
    const auto marked = number.find(entry);
    // "COREN-MG 541.872-ENF", but no "ISO 9001"
    const bool registered = matches<words::registersNamed>(asked.question) || sixDigits.matches(entry);
    const std::string name = registered ? readCertificate(entry).Name : "";
    std::string own = marked ? std::string((*marked)[1]) : numberAsked("number", name);
    if (own.empty() || own == name) continue;
    if (!found.empty()) return "";
    found = std::move(own);
  }
  if (!found.empty()) return found;
  // "Cédula profesional", of who lists "Cédula profesional 11873452"
  static const Pattern numbered(R"(^(\P{N}{5,}?)(?:,?\s*n\.?\s?[º°o]\.?)?\s+([\p{N}./-]*\p{N}[\p{L}\p{N}/-]*)$)"),
      prefix(R"(^(?:n|no|nº|num|numero|number)(?: d[aeo]l?| of)? )");
  const std::string called = prefix.replaceAll(Normalize(sentences[0]), "");
  for (const std::string& entry : asked.profile().Certs) {
    const auto parts = numbered.find(entry);
    if (parts && sixDigits.matches((*parts)[2]) && Normalize((*parts)[1]) == called) return std::string((*parts)[2]);
  }
  return "";
}

// "Courses or diplomas in wine (AIS, ONAV, WSET...)": those that he has.
static std::string papersLike(const Asked& asked) {
  static const Pattern examples(R"(\(\W*(?:\p{Lu}{2,}\s*[,/]\s*)+\p{Lu}{2,}\W*(?:etc\W*)?\)\W*$)");
  const std::string normal = Normalize(asked.question);
  if (!examples.matches(asked.question) || opensWithVerb(asked.question) ||
      !((wantedBy(normal) & (proof | study)) || mentions<words::courses>(normal)))
    return "";
  return text::join(papersNamed(asked), ", ");
}

std::string partOfPaper(const Asked& asked, const std::string& normal) {
  const std::string day = dayOfPaper(asked, normal);
  if (!day.empty() || !typesText(asked.control)) return day;
  const std::string number = numberOfPaper(asked);
  return number.empty() ? papersLike(asked) : number;
}

// "Are you a member of a professional accountancy body? ACCA; CIMA; Not a member", "Professional qualification": the
// one that his papers name.
static std::string memberOf(const Asked& asked) {
  static const Pattern whole(R"(\(([^()]+)\))"), initials(R"(\b\p{Lu}{3,}\b)");
  const std::string question = Normalize(asked.question);
  if (!matches<words::asksForQualification>(question) &&
      !(mentions<words::professionalBodies>(question) && mentions<words::beingAMember>(question)))
    return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return std::ranges::any_of(initials.findAll(label), [&](const Match& name) {
      return std::ranges::any_of(asked.profile().Certs, [&](std::string_view entry) {
        // "ACMA (Chartered Institute of Management Accountants)" is one of CIMA.
        const auto body = whole.find(entry);
        const bool named = HasPhrase(Normalize(entry), text::lower(name[0])) ||
                           (body && initialsOf((*body)[1]) == text::lower(name[0]));
        return named && !isOver(entry, asked.candidate().now);
      });
    });
  });
}

std::string calledAlike(const Asked& asked) {
  if (std::string body = memberOf(asked); !body.empty()) return body;
  const std::string question = Normalize(asked.question);
  constexpr size_t mostWords = 8;
  if (asked.control.Multiple || text::fields(question).size() > mostWords || negates(asked.question, asked.tongue) ||
      mentions<words::wantsOrOwns>(question) || asksWhatWasDone(question))
    return "";
  const auto& courses = asked.profile().Education;
  const std::string now = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const auto last = std::ranges::max_element(courses, {}, &profile::Education::End);
  const bool finished = last != courses.end() && !last->End.empty() && last->End <= now;
  const bool course = finished && (wantedBy(question) & (knowing | study)) != 0;
  // "Höchster Schulabschluss", of somebody who went on afterwards: the latest one that is a choice.
  if (HasPhrase(question, "school leaving certificate")) {
    std::pair<std::string_view, std::string> left;
    for (const profile::Education& one : courses) {
      const auto isIt = [&, degree = inEnglish(one.Degree)](std::string_view name) {
        return text::equalFold(text::trim(name), one.Degree) || text::equalFold(text::trim(name), degree);
      };
      for (const Option& option : asked.control.Options)  // "Realschulabschluss / Mittlere Reife"
        if (one.End > left.first && one.End <= now &&
            (isIt(option.Label) || std::ranges::any_of(text::split(option.Label, "/"), isIt)))
          left = {one.End, option.Label};
    }
    if (!left.second.empty()) return left.second;
  }
  // A language's own examinations have names that don't say it: "JLPT N2". A body's have its initials: "Cert CII".
  const bool certificate =
      (wantedBy(question) & proof) || !papersNamed(asked).empty() || !profile::LanguageOf(asked.question).empty();
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    // "CKA – Administrator"
    static const Pattern brief(R"(^(\p{Lu}{3,})(?:\s+[–—-]\s.*|\s*\(.*)?$)");
    const auto letters = brief.find(label);
    if (!letters && !text::contains(normal, " ")) return false;
    // "Certificate (Cert CII)"
    static const Pattern shorter(R"(\((\p{L}+ \p{Lu}{2,})\)$)");
    const auto aside = wantedBy(question) ? shorter.find(label) : std::nullopt;
    if (aside && std::ranges::any_of(asked.profile().Certs, [&](std::string_view entry) {
          return HasPhrase(Normalize(entry), Normalize((*aside)[1])) && !isOver(entry, asked.candidate().now);
        }))
      return true;
    return (course && Normalize(last->Degree) == normal) ||
           (certificate && std::ranges::any_of(asked.profile().Certs, [&](std::string_view entry) {
              const bool same = letters ? isCalled(entry, std::string((*letters)[1]))
                                        : Normalize(readCertificate(entry).Name) == normal;
              return same && !isOver(entry, asked.candidate().now);
            }));
  });
}

bool mayHaveRunOut(const Asked& asked) {
  const bool offered = std::ranges::any_of(asked.control.Options, [](const Option& one) {
    return mentions<words::paperRanOut>(Normalize(inEnglish(one.Label)));
  });
  const std::string normal = Normalize(asked.question);
  const Named named = offered ? wordsNaming(normal) : Named();
  return !named.empty() && std::ranges::any_of(asked.profile().Certs, [&](std::string_view entry) {
    const Certificate own = readCertificate(entry);
    const int64_t year = text::integer(own.From.substr(0, 4)).value_or(0);
    return own.Until.empty() && year > 0 && year + 1 < asked.candidate().now.utc().civil().year &&
           isNamed(own.Name, named);
  });
}

std::string dateOfPaper(const Asked& asked) {
  constexpr uint32_t got = 1, over = 2;
  static const Phrases times{{got, phrasesIn(words::whenGot)}, {over, phrasesIn(words::whenOver)}};
  const std::string normal = Normalize(asked.question);
  const uint32_t time = times.in(normal);
  const Named named = wordsNaming(normal);
  if (!typesText(asked.control) || !time || named.empty() || speaksOfJob(asked.question) ||
      (mannerOf(asked.question, asked.tongue) & mannerOthers))
    return "";
  std::string found;
  bool several = false;
  const auto take = [&](std::string date) {
    // "Svendebrev (2013)" and the school that ended in June 2013 tell of one.
    const bool same = found.substr(0, 4) == date.substr(0, 4) || found.ends_with(date) || date.ends_with(found);
    several |= !same;
    if (date.size() > found.size()) found = std::move(date);
  };
  for (const std::string& entry : asked.profile().Certs) {
    const Certificate own = readCertificate(entry);
    if (isNamed(own.Name, named)) take(time & over ? own.LastDay : own.From);
  }
  if (!(time & over))
    for (const profile::Education& one : asked.profile().Education)
      if (isFinished(asked.candidate(), one) && isNamed(fmt::format("{} {}", one.Degree, one.Field), named))
        take(one.End.size() < 7 ? one.End : monthTyped(asked.control, asked.all, one.End));
  if (several) return "";
  return !(time & over) && !mentions<words::paperByMonth>(Normalize(asked.all)) ? found.substr(0, 4) : found;
}

}  // namespace quillon::answers
