#include "browser/page_script.h"

#include "browser/scripts_internal.h"

namespace quillon::browser {

std::string PageScript(std::string_view function) {
  return fmt::format("function (...given) {{\n{}\nreturn ({}\n).apply(this, given);\n}}", scripts::pageLibrary,
                     function);
}

}  // namespace quillon::browser
