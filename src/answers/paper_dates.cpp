#include <algorithm>

#include "answers/certificates_internal.h"
#include "answers/dates.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/named_things_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/papers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/studies_internal.h"
#include "answers/titles_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// "Jahr des Examens", "Hvilket år fik du svendebrev?", "VCA geldig tot": when he got the one paper that a question
// names, and until when it is valid.
namespace quillon::answers {
namespace {

// The words that name the paper: without those that ask for a time and those that any paper may be asked with.
std::vector<std::string_view> wordsNaming(std::string_view normal) {
  static const WordIndex asking = wordList(words::onlyAsks), ends = wordList(words::runsOut),
                         getting = wordList(words::gettingPapers);
  std::vector<std::string_view> named = text::fields(normal);
  std::erase_if(named, [](std::string_view word) {
    return asking.find(word) >= 0 || ends.find(word) >= 0 || getting.find(word) >= 0;
  });
  return named;
}

bool tellsAll(std::string_view paper, const std::vector<std::string_view>& named) {
  const std::string all = Normalize(fmt::format("{} {}", paper, inEnglish(paper)));
  const auto own = text::fields(all);
  return std::ranges::all_of(named, [&](std::string_view word) {
    return std::ranges::any_of(own, [&](std::string_view one) { return isKin(one, word) || isKin(word, one); });
  });
}

}  // namespace

bool mayHaveRunOut(const Asked& asked) {
  static const Phrases over{"expired", "lapsed", "run out", "vencido", "vencida", "caducado", "caducada", "expirado"};
  const bool offered = std::ranges::any_of(
      asked.control.Options, [](const Option& one) { return over.in(Normalize(inEnglish(one.Label))) != 0; });
  const std::string normal = Normalize(asked.question);
  const auto named = offered ? wordsNaming(normal) : std::vector<std::string_view>();
  return !named.empty() && std::ranges::any_of(asked.profile().Certs, [&](std::string_view entry) {
    const Certificate own = readCertificate(entry);
    const int64_t year = text::integer(own.From.substr(0, 4)).value_or(0);
    return own.Until.empty() && year > 0 && year + 1 < asked.candidate().now.utc().civil().year &&
           tellsAll(own.Name, named);
  });
}

std::string dayOfPaper(const Asked& asked, const std::string& all) {
  constexpr uint32_t end = 1, start = 2, again = 4;
  static const Phrases days{Phrases::Group{end, phrasesIn(words::endsOfPapers)},
                            Phrases::Group{start, phrasesIn(words::issuedOn)},
                            Phrases::Group{again, phrasesIn(words::refreshed)}},
      around = phrasesOf(words::datesOfPapers), time{"when", "date", "day", "year", "month", "since", "issued on"},
      more{"and", "e", "y", "und", "et"};
  // "CPC expiry date", and below it "MM/YYYY, see the back of your card"
  const std::string label = Normalize(asked.control.Label);
  const std::string normal = days.in(label) ? label : all;
  const uint32_t asks = days.in(normal);
  // "Valid from" speaks of the beginning, "date of last refresher passed" of the last time.
  // "Date of food safety certificate" is that of its beginning, where it has no end.
  const bool bare = !asks && HasPhrase(normal, "date") && (wantedBy(normal) & proof);
  const uint32_t day = asks & again ? again : bare || HasPhrase(normal, "from") ? start : asks;
  if ((day != end && day != start && day != again) || (day != end && (!time.in(normal) || more.in(normal)))) return "";
  Named named;
  for (const std::string* const text : {&normal, &all})  // "Expiration date", and below it "Driver CPC card"
    if (named.empty()) {
      named = namedIn(*text);
      std::erase_if(named, [&](std::string_view word) { return days.of(word) != 0 || around.of(word) != 0; });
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

std::string dateOfPaper(const Asked& asked) {
  constexpr uint32_t got = 1, over = 2;
  static const Phrases times{{got, phrasesIn(words::whenGot)}, {over, phrasesIn(words::whenOver)}};
  const std::string normal = Normalize(asked.question);
  const uint32_t time = times.in(normal);
  const auto named = wordsNaming(normal);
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
    if (tellsAll(own.Name, named)) take(time & over ? own.LastDay : own.From);
  }
  if (!(time & over))
    for (const profile::Education& one : asked.profile().Education)
      if (isFinished(asked.candidate(), one) && tellsAll(fmt::format("{} {}", one.Degree, one.Field), named))
        take(one.End.size() < 7 ? one.End : monthTyped(asked.control, asked.all, one.End));
  if (several) return "";
  static const Phrases month{"month", "mm"};
  return !(time & over) && !month.in(Normalize(asked.all)) ? found.substr(0, 4) : found;
}

}  // namespace quillon::answers
