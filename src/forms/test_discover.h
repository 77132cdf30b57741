#pragma once
#include "forms/test_forms.h"

namespace quillon::forms {

// The controls of a page, each in a line: kind, question, "*" when it must be answered, options, what it shows.
struct Discovers : FormTest {
  std::vector<std::string> read(std::string_view page, const FormSpec& spec = {}) {
    open(page);
    return look(spec);
  }
  std::vector<std::string> look(const FormSpec& spec) {
    Filler filler(run, spec);
    controls = filler.Discover().value();
    std::vector<std::string> lines;
    for (const Control& control : controls) {
      std::string line = control.Kind + ": " + control.Label + (control.Required ? " *" : "");
      for (size_t i = 0; i < control.Options.size(); ++i)
        line += (i ? ", " : " [") + control.Options[i].Label + (control.Options[i].Checked ? "!" : "");
      if (!control.Options.empty()) line += "]";
      lines.push_back(line);
    }
    return lines;
  }
  std::vector<Control> controls;
};

}  // namespace quillon::forms
