#include <algorithm>

#include "answers/entry_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/entry_tongues_internal.h"
#include "base/accents.h"

namespace quillon::answers {

std::string plainWords(std::string_view label) {
  std::string plain;
  for (const char32_t sign : text::runes(text::withoutAccents(text::lower(label))))
    text::append(plain, text::isLetter(sign) || text::isDigit(sign) ? sign : U' ');
  return text::squash(plain);
}

std::string headingInEnglish(std::string_view heading) {
  static const Meanings meanings(words::overEntries);
  static const auto idle = text::fields(words::aroundEntries), adding = text::fields(words::addingEntries);
  const std::string whole = plainWords(heading);
  if (const std::string_view meaning = meanings.of(whole); !meaning.empty()) return std::string(meaning);
  // "Ihre letzten Stellen", "2. Doświadczenie zawodowe", "+ Ajouter une autre expérience". "Weitere Stelle hinzufügen"
  // begins a job, where "Stelle" alone may be the one that he applies for.
  std::vector<std::string_view> told = text::fields(whole);
  for (const auto* const around : {&idle, &adding}) {
    std::erase_if(told, [&](std::string_view word) {
      return text::integer(word) || std::ranges::find(*around, word) != around->end();
    });
    if (const std::string_view meaning = meanings.of(text::join(told, " ")); !meaning.empty())
      return std::string(meaning);
  }
  return {};
}

std::string partInEnglish(EntryKind kind, std::string_view label) {
  static const Meanings any(words::ofEntries), jobs(words::ofJobs), schools(words::ofSchools);
  static const Pattern aside(R"(\s*[(\[][^()]*[)\]]\s*(?:[*✱]?\s*$|[,;].*$))");  // "(MM.JJJJ)", and what explains it
  if (kind != EntryKind::Job && kind != EntryKind::School) return {};
  const auto meaningOf = [&](std::string_view plain) {
    const std::string_view own = (kind == EntryKind::Job ? jobs : schools).of(plain);
    return own.empty() ? any.of(plain) : own;
  };
  const std::string bare = plainWords(aside.replaceAll(label, ""));
  if (const std::string_view whole = meaningOf(bare); !whole.empty()) return std::string(whole);
  // "Beginn Monat", "Année de début"
  static const Meanings parts(words::dateParts);
  std::vector<std::string_view> rest = text::fields(bare);
  const auto part = std::ranges::find_if(rest, [](std::string_view word) { return !parts.of(word).empty(); });
  if (part == rest.end()) return {};
  const std::string_view asked = parts.of(*part);
  rest.erase(part);
  if (rest.size() > 1 && (rest.front() == "de" || rest.front() == "des" || rest.front() == "van"))
    rest.erase(rest.begin());
  const std::string_view date = meaningOf(text::join(rest, " "));
  return date.ends_with(" date") ? fmt::format("{} {}", text::withoutSuffix(date, " date"), asked) : "";
}

}  // namespace quillon::answers
