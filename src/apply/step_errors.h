#pragma once
// Reads the error messages of a form: those that its page marks as such, and what else is new on it since a click.
#include "forms/filler.h"

namespace quillon::apply {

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
  std::vector<std::string> General;  // messages that stand beside no field
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("general", self.General);
  }
  bool Any() const { return !Fields.empty() || !General.empty(); }
};

// All that a page says at one moment. Many pages mark their error messages by nothing, so only the comparison with an
// earlier moment tells them from the rest.
struct StepText {
  StepErrors Errors;                      // what the page marks as error messages
  std::vector<StepErrors::Field> Red;     // blank questions that it marks in red
  std::vector<StepErrors::Field> Beside;  // the text beside each question
  std::vector<StepErrors::Field> Behind;  // the text between each question and the next one
  std::vector<std::string> Lines;         // all lines of the page
  std::vector<std::string> Gone;          // lines that have gone again, such as those of a notice that closes by itself
  double Page = 0;                        // the time at which the page was loaded
  static void fields(auto& self, auto&& field) {
    StepErrors::fields(self.Errors, field);
    field("red", self.Red);
    field("beside", self.Beside);
    field("behind", self.Behind);
    field("lines", self.Lines);
    field("gone", self.Gone);
    field("page", self.Page);
  }

  // The error messages that are new since `before`: marked ones, new text beside a question, and new red questions.
  StepErrors MarkedSince(const StepText& before) const;
  // The same. If there are none though the page was loaded again or its time is over (`late`), or if they only point to
  // others, any other new line may be one.
  StepErrors Since(const StepText& before, bool late = false) const;
  // All lines since then that may be errors, also those that showed only for a moment.
  std::vector<std::string> SaidSince(const StepText& before) const;
  // The new lines in which the page says that it hasn't taken the form.
  std::vector<std::string> GivenBackSince(const StepText& before) const;
  // Whether the page has said since then that the application has arrived, or thanked for it.
  bool ThanksSince(const StepText& before) const;
};

// `root` selects the form and `messages` its error messages. Both may be empty: then the whole page is searched for
// what usually marks errors. Complaints in `known` are assigned to the questions beside which they stand.
StepText TextOf(const forms::Run& run, const std::string& root, const std::string& messages = "",
                const std::vector<std::string>& known = {});
// Only what the page marks as error messages.
inline StepErrors ErrorsOf(const forms::Run& run, const std::string& root, const std::string& messages = "") {
  return TextOf(run, root, messages).Errors;
}

// Some sites answer a form with a page of its own that only lists what to correct: then the form wasn't taken, and this
// is that list. Empty for any other page.
std::vector<std::string> SentBack(const forms::Filler& filler, const StepText& before, const StepText& now);
// Whether any of these lines contains the label of a question.
bool NamesAnswer(const forms::Filler& filler, const std::vector<std::string>& lines);
// Whether a message is about the whole form: "Please answer every question".
bool IsOfWholeForm(const std::string& message);

}  // namespace quillon::apply
