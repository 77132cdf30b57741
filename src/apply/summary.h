#pragma once
// A page that only shows once more what he has answered, with the button that sends it.
#include "apply/page.h"

namespace quillon::apply {

// What such a text binds him to, in its own words; empty: nothing.
std::string BindingWords(std::string_view text);

// What the page that the tab shows would bind him to beside that, and hadn't said before. Empty also when it is no such
// page. `given`: his answers, which bind him to nothing ("Last position: Marketing Manager").
std::string SummaryBinds(const forms::Run& run, const std::vector<std::string>& linesBefore,
                         const std::vector<std::string>& given, std::string_view dialog = "");
// The same beside all that the records of a form hold.
std::string BindsBesideAnswers(const forms::Run& run, const std::vector<std::string>& linesBefore,
                               const std::vector<store::FieldResult>& told, std::string_view dialog = "");

}  // namespace quillon::apply
