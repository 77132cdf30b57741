#pragma once
// The words that stand behind a company's name and aren't part of it: its legal form, and that it is a group.
#include <string>
#include <string_view>

namespace quillon::jobs {

// Stored keys are made of names without the forms that were known when the first of them were stored. These stay the
// same for ever; whoever compares names that stand nowhere takes off all.
enum class LegalForms { all, ofJobKeys, ofAnswerKeys };

// A name in small letters, plain words apart by single blanks ("acme s a"), without such words at its end. One word
// always remains.
std::string WithoutLegalForms(std::string name, LegalForms forms = LegalForms::all);

}  // namespace quillon::jobs
