#pragma once
// Compares the texts of forms: questions, options, answers, and what a page sends of them.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::judge {

// The form in which texts are compared: lower case without accents and punctuation, words apart by single blanks, the
// marks "required" and "optional" left out. "C++" and "C#" stay apart from "C" ("cplusplus", "csharp"). Answer keys are
// folded differently (profile/answer_keys.h): "What's" is "whats" here and "what s" there.
std::string Normalize(std::string_view text);

// Words that forms use for certain things, as patterns for the program and for page scripts, for upper and lower case.
// The words stand in words/forms.txt.
struct FormWords {
  std::string Required, Optional, Conditional;  // marks of required, optional and conditional questions
  std::string Lacking;                          // parts of an address or a name that many people don't have
  std::string Spare;                            // these, and anything else that hardly any form requires
  std::string Charges, Pays, Binds, Agrees;     // what costs the candidate something or commits him
  std::string Referees, Others;  // people whom an employer may ask about him; other people about whom a form asks
  std::string Elsewhere;         // an error message that only points to the others: "Check the fields marked in red"
  std::string Whole;             // an error message about the whole form: "Please answer every question"
  static void fields(auto& self, auto&& field) {
    field("required", self.Required);
    field("optional", self.Optional);
    field("conditional", self.Conditional);
    field("lacking", self.Lacking);
    field("spare", self.Spare);
    field("charges", self.Charges);
    field("pays", self.Pays);
    field("binds", self.Binds);
    field("agrees", self.Agrees);
    field("referees", self.Referees);
    field("others", self.Others);
    field("elsewhere", self.Elsewhere);
    field("whole", self.Whole);
  }
};
const FormWords& WordsOfForms();
// The referees as a list of words.
std::string_view RefereeWords();

// Whether a single normalised word says yes or no: "sim", "nope", "true".
std::optional<bool> YesOrNo(std::string_view word);

}  // namespace quillon::judge
