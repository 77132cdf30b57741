/*
 * Finds which known course a text means and which areas of study it touches. The word table is
 * read once into a static list of courses; their names, normalised and set between blanks, form a
 * second static list that points into the first. Exact and loose lookup both draw on that second
 * list, so they agree on spelling and on which course wins a shared name.
 */
#include <algorithm>
#include <map>

#include "answers/courses_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/courses_internal.h"

namespace quillon::answers {
namespace {

const std::vector<Course>& courses() {
  static const std::vector<Course> all = [] {
    std::vector<Course> courses;
    for (const Row& row : rowsOf(words::courseNames)) courses.push_back({row[0], row[1], row[2], row[3]});
    return courses;
  }();
  return all;
}

std::vector<std::string> namesOf(const Course& course) {
  std::vector<std::string> names{Normalize(course.english), Normalize(course.portuguese), Normalize(course.spanish)};
  for (const std::string_view other : text::split(course.others, ","))
    if (!text::isBlank(other)) names.push_back(Normalize(other));
  return names;
}

}  // namespace

const std::vector<std::pair<std::string, const Course*>>& courseNames() {
  static const auto names = [] {
    std::vector<std::pair<std::string, const Course*>> names;
    // By reference, as the pointers kept below aim into the static list, which must not change
    // afterwards.
    for (const Course& course : courses())
      for (const std::string& name : namesOf(course)) names.emplace_back(fmt::format(" {} ", name), &course);
    // Longest first, so that courseIn meets a longer name before a shorter one inside it. Equal
    // lengths keep the order of the table.
    std::ranges::stable_sort(names, std::greater(), [](const auto& one) { return one.first.size(); });
    return names;
  }();
  return names;
}

const Course* courseNamed(std::string_view field) {
  // Where two courses share a name, the map keeps the first, just as courseIn does.
  static const std::map<std::string_view, const Course*> named(courseNames().begin(), courseNames().end());
  const auto course = named.find(fmt::format(" {} ", Normalize(field)));
  return course == named.end() ? nullptr : course->second;
}

const Course* courseIn(std::string_view text) {
  const std::string padded = fmt::format(" {} ", Normalize(text));
  const auto& all = courseNames();
  const auto found = std::ranges::find_if(all, [&](const auto& name) { return text::contains(padded, name.first); });
  return found == all.end() ? nullptr : found->second;
}

uint32_t areasIn(std::string_view normal) {
  static const Phrases areas{{area::computers, phrasesIn(words::areaOfComputers)},
                             {1 << 1, phrasesIn(words::areaOfLaws)},
                             {1 << 2, phrasesIn(words::areaOfHealth)},
                             {area::engineering, phrasesIn(words::areaOfEngineering)},
                             {1 << 4, phrasesIn(words::areaOfBusiness)},
                             {1 << 5, phrasesIn(words::areaOfMoney)},
                             {1 << 6, phrasesIn(words::areaOfTeachingOthers)},
                             {1 << 7, phrasesIn(words::areaOfArts)},
                             {area::sciences, phrasesIn(words::areaOfSciences)}};
  // Bits add up: computers and engineering give 1 | 8 = 9, of which firstOf takes 1.
  return areas.in(normal);
}

}  // namespace quillon::answers
