#pragma once
// Pages that show all answers once more, with the button that sends them. Their text may commit the candidate to
// something.
#include "apply/page.h"

namespace quillon::apply {

// The sentences of a text that commit the candidate to something; or empty.
std::string BindingWords(std::string_view text);

// The binding sentences that this page shows and `linesBefore` don't hold, beside the questions and answers of the
// form. Empty also when the tab shows no such page.
std::string BindsBesideAnswers(const forms::Run& run, const std::vector<std::string>& linesBefore,
                               const std::vector<store::FieldResult>& told, std::string_view dialog = "");

}  // namespace quillon::apply
