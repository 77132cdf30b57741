/*
 * Finds the packed interface files by name, through a map that is built at the first call and only
 * read afterwards.
 */
#include "app/page.h"

#include <map>

// Written by cmake/embed.cmake.
extern "C" const struct {
  const char* name;
  const char* begin;
  const char* end;
} quillon_page_files[];

namespace quillon::app {

std::optional<std::string_view> PageFile(std::string_view path) {
  static const auto files = [] {
    std::map<std::string_view, std::string_view> found;
    // An entry without a name ends the table. The views point into the program's own data.
    for (const auto* file = quillon_page_files; file->name; ++file)
      found.emplace(file->name, std::string_view(file->begin, file->end));
    return found;
  }();
  const auto file = files.find(path);
  return file == files.end() ? std::nullopt : std::optional(file->second);
}

}  // namespace quillon::app
