#pragma once
// Error messages of a form: which ones it shows, and which questions they are about.
#include "forms/filler.h"

namespace quillon::apply {

// What a page says that may be an error message.
struct StepErrors {
  struct Field {
    std::string ID, Label, Message;
    bool Missing = false;  // the field is blank, and only the browser's own validation complains
    bool Behind = false;   // the message stands behind the field; behind the last one it may be about the whole form
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("label", self.Label);
      field("message", self.Message);
      field("missing", self.Missing);
      field("behind", self.Behind);
    }
  };
  std::vector<Field> Fields;
  std::vector<std::string> General;
  std::vector<Field> Red;     // blank questions that the page marks in red
  std::vector<Field> Beside;  // the text beside each question; only what is new there since the click can be an error
  std::vector<Field> Behind;  // the text between each question and the next one
  std::vector<std::string> Lines;  // all lines of the page
  std::vector<std::string> Gone;   // lines that have gone again, such as those of a notice that closes by itself
  double Page = 0;                 // the time at which the page was loaded
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("general", self.General);
    field("red", self.Red);
    field("beside", self.Beside);
    field("behind", self.Behind);
    field("lines", self.Lines);
    field("gone", self.Gone);
    field("page", self.Page);
  }
  bool Any() const { return !Fields.empty() || !General.empty(); }
  // The errors that are new since `before`, including new text beside the questions. When the page was loaded again, or
  // its time is over (`late`), any other new line may be an error too.
  StepErrors Since(const StepErrors& before, bool late = false) const;
  // All lines since then that may be errors, also those that showed only for a moment.
  std::vector<std::string> SaidSince(const StepErrors& before) const;
  // The new lines in which the page says that it hasn't taken the form.
  std::vector<std::string> GivenBackSince(const StepErrors& before) const;
  // Whether the page has said since then that the application has arrived, or thanked for it.
  bool ThanksSince(const StepErrors& before) const;
};
// `root` selects the form and `messages` its error messages. Both may be empty: then the whole page is searched for
// what usually marks errors. Complaints in `known` are assigned to the questions beside which they stand.
StepErrors ErrorsOf(const forms::Run& run, const std::string& root, const std::string& messages = "",
                    const std::vector<std::string>& known = {});
// Some sites answer a form with a page of its own that only lists what to correct: then the form wasn't taken, and this
// is that list. Empty for any other page.
std::vector<std::string> SentBack(const forms::Filler& filler, const StepErrors& before, const StepErrors& now);
// Whether any of these lines contains the label of a question.
bool NamesAnswer(const forms::Filler& filler, const std::vector<std::string>& lines);
// Writes the errors into the records of the questions that they are about, so that the user sees them.
void MarkInvalid(forms::Filler& filler, const StepErrors& errors, int step);

// Marks the blank questions that these lines name, or beside which they stand, as missing. Returns whether there are
// any.
bool AskForSaid(forms::Filler& filler, const std::vector<std::string>& lines);
// For a button that stays disabled or sends nothing: marks the blank questions of this step for which it may wait, or
// those that the lines in `said` are about. When a required question is blank, that is the reason and no other one is
// marked. Returns whether anything is missing. `boxes`: a tick may be what is missing.
bool AskForMissing(forms::Filler& filler, const std::vector<std::string>& said = {}, bool boxes = true);
// For a site that has refused the form with `words` that its page may not show: marks the blank questions that they are
// about, or all blank ones when the words name none. False when the words give another reason.
bool AskForRefused(forms::Filler& filler, const std::string& words, const std::vector<std::string>& said);
// Whether these words say that answers are missing or must be corrected.
bool MissesAnswers(const std::string& said);

}  // namespace quillon::apply
