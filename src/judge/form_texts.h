#pragma once
// How what stands in forms is compared: questions, options, answers, and what a page sends of them.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::judge {

// The form in which texts are compared: lower case without accents and punctuation, words apart by single blanks, the
// marks "required" and "optional" left out. "C++" and "C#" stay apart from "C" ("cplusplus", "csharp"). Answer keys are
// folded differently (profile/answer_keys.h): "What's" is "whats" here and "what s" there.
std::string Normalize(std::string_view text);

// What forms say in many words, each a pattern for the program and for the pages' own scripts, whatever the case. The
// words stand in words/forms.txt.
struct FormWords {
  std::string Required, Optional, Conditional;  // marks of questions
  std::string Lacking;                          // of parts of an address or a name that many haven't
  std::string Spare;                            // of these and whatever else hardly any form insists on
  std::string Charges, Pays, Binds, Agrees;     // of what costs or binds whoever goes on
  std::string Referees, Others;                 // whom an employer may ask about him; who else a form asks about
  std::string Elsewhere;                        // of a complaint that only leads to the others
  std::string Whole;                            // of one that is about all that the form asks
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
// The same referees as a list of words.
std::string_view RefereeWords();

// Whether a single normalised word says yes or no: "sim", "nope", "true".
std::optional<bool> YesOrNo(std::string_view word);

}  // namespace quillon::judge
