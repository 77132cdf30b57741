#include "answers/form.h"

#include <algorithm>

#include "answers/phrases_internal.h"
#include "answers/words/sentences_internal.h"

namespace quillon::answers {

std::string_view BriefHelp(const Control& control) {
  constexpr size_t most = 300;
  return text::trim(text::firstCharacters(text::trim(control.Help), most));
}

std::string SaidBeside(const Control& control) {
  const bool bare = !control.About && isOneOf<words::bareParts>(Normalize(control.Label));
  std::string beside(BriefHelp(control));
  if (bare ? !text::isBlank(control.Heading) : mentions<words::overOthers>(Normalize(control.Heading)))
    beside += (beside.empty() ? "" : ". ") + control.Heading;
  return beside;
}

std::string_view FieldTypeOf(std::string_view kind) {
  if (kind == "buttons") return "radio";
  if (kind == "combobox") return "select";
  for (const std::string_view same : {"file", "radio", "select", "checkbox", "textarea"})
    if (kind == same) return same;
  return "text";
}

std::vector<std::string> Labels(const std::vector<Option>& options) {
  std::vector<std::string> labels;
  for (const Option& option : options) labels.push_back(option.Label);
  return labels;
}

std::vector<std::string> OptionLabels(const std::vector<Option>& options) {
  std::vector<std::string> labels;
  for (size_t i = 0; i < std::min(options.size(), MostOptionsShown); ++i)
    if (const std::string_view label = text::trim(options[i].Label);
        !label.empty() && std::ranges::find(labels, label) == labels.end())
      labels.emplace_back(label);
  return labels;
}

}  // namespace quillon::answers
