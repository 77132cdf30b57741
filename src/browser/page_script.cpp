/*
 * Builds the source text of JavaScript functions that share one library. libraryFunction returns
 * an object of the library's functions plus an empty "kept"; a PageScript takes that object as its
 * first argument and unpacks it into local names. keepAndCall stores such a script in "kept" and
 * runs it, after which callKept can run it by name alone.
 */
#include "browser/page_script.h"

#include "base/json.h"
#include "base/pattern.h"
#include "base/text.h"
#include "browser/page_script_internal.h"
#include "browser/scripts_internal.h"
#include "browser/sending.h"

namespace quillon::browser {
namespace {

constexpr std::string_view begin = "function (library, ...given) {";

const std::string& library() {
  // Written as JSON, the pattern becomes a valid JavaScript string with its backslashes escaped.
  static const std::string sending = fmt::format("const SENDING = {};", json::write(SendingTexts()));
  static const std::string all = text::join(
      std::vector{std::string_view(sending), scripts::libraryElements, scripts::librarySight, scripts::libraryText,
                  scripts::libraryWords, scripts::libraryArrows, scripts::libraryButtons, scripts::libraryDates,
                  scripts::libraryParts, scripts::libraryFields, scripts::librarySliders, scripts::libraryAnswers,
                  scripts::libraryChoices},
      "\n");
  return all;
}

// The names of the library's functions: "idOf, deepAll, …".
const std::string& names() {
  static const std::string names = [] {
    // Only declarations at the very start of a line count, so indented ones stay private to the
    // library. "const SENDING = …" gives "SENDING".
    static const Pattern declared(R"((?m)^(?:function|const) (\w+))");
    std::vector<std::string> all;
    for (const auto& found : declared.findAll(library())) all.emplace_back(found[1]);
    return text::join(all, ", ");
  }();
  return names;
}

}  // namespace

std::string PageScript(std::string_view function) {
  // The line break before the bracket keeps a closing "//" comment in the function from swallowing
  // it.
  return fmt::format("{}\nconst {{{}}} = library;\nreturn ({}\n).apply(this, given);\n}}", begin, names(), function);
}

std::string Looking(std::string_view function) {
  return fmt::format("(...given) => inOneLook(() => ({}\n)(...given))", function);
}

bool isPageScript(std::string_view function) { return function.starts_with(begin); }

const std::string& libraryFunction() {
  static const std::string function =
      fmt::format("function () {{\n{}\nreturn {{{}, kept: {{}}}};\n}}", library(), names());
  return function;
}

std::string callKept(std::string_view name) {
  return fmt::format("function (...all) {{ return all[0].kept[{}].apply(this, all) }}", text::quoted(name));
}
std::string keepAndCall(std::string_view name, std::string_view script) {
  return fmt::format("function (...all) {{ return (all[0].kept[{}] = {}).apply(this, all) }}", text::quoted(name),
                     script);
}

}  // namespace quillon::browser
