#pragma once
// Pages that show all answers once more, with the button that sends them. Their text may commit the candidate to
// something.
#include "apply/page.h"

namespace quillon::apply {

// The sentences of a text that commit the candidate to something; or empty.
std::string BindingWords(std::string_view text);

// The binding sentences that this page shows and `linesBefore` don't hold. Empty also when the tab shows no such page.
// `given` are his answers, which commit him to nothing ("Last position: Marketing Manager").
std::string SummaryBinds(const forms::Run& run, const std::vector<std::string>& linesBefore,
                         const std::vector<std::string>& given, std::string_view dialog = "");
// The same, with the answers from the records of a form.
std::string BindsBesideAnswers(const forms::Run& run, const std::vector<std::string>& linesBefore,
                               const std::vector<store::FieldResult>& told, std::string_view dialog = "");

}  // namespace quillon::apply
