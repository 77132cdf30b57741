#pragma once
// What a form says against its answers.
#include "forms/filler.h"

namespace quillon::apply {

// What a step says against the answers that were given.
struct StepErrors {
  struct Field {
    std::string ID, Label, Message;
    bool Missing = false;  // it is blank, and only the browser minds
    bool Behind = false;   // the message stands behind it, and perhaps behind the whole form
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
  std::vector<Field> Red;          // blank questions that it marks by their colour
  std::vector<Field> Beside;       // all that stands beside each question: only what is new there speaks against it
  std::vector<Field> Behind;       // what follows each of them, up to the next one
  std::vector<std::string> Lines;  // all that the page says
  std::vector<std::string> Gone;   // and has said before, as in a notice that goes by itself
  double Page = 0;                 // when it was loaded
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
  // Without what `before` said already, and with what the page has written beside its questions since. A page that
  // comes back the same, or has had its time (`late`), objects by whatever else is new.
  StepErrors Since(const StepErrors& before, bool late = false) const;
  // All that it has said since, however short a time, that may speak against an answer.
  std::vector<std::string> SaidSince(const StepErrors& before) const;
  // By which the page says since then that it gives the form back.
  std::vector<std::string> GivenBackSince(const StepErrors& before) const;
  // Whether it says since then that they have his application, or thanks for it.
  bool ThanksSince(const StepErrors& before) const;
};
// The root and the messages' own selector may be empty: then the page's whole text is looked through, by common marks.
// Of which questions `known` complaints speak, their place tells.
StepErrors ErrorsOf(const forms::Run& run, const std::string& root, const std::string& messages = "",
                    const std::vector<std::string>& known = {});
// What a site says that answers a form with a page of its own, on which he only reads what to put right; empty for any
// other page. It hasn't taken the form then.
std::vector<std::string> SentBack(const forms::Filler& filler, const StepErrors& before, const StepErrors& now);
// Whether any of these lines holds what a question of the form is called.
bool NamesAnswer(const forms::Filler& filler, const std::vector<std::string>& lines);
// Writes them into the filler's records, so that the user sees what the site objects to.
void MarkInvalid(forms::Filler& filler, const StepErrors& errors, int step);

// Asks for the blank answers of which one of these lines speaks, or to which it leads. Whether there are any.
bool AskForSaid(forms::Filler& filler, const std::vector<std::string>& lines);
// For a button that stays off, or sends nothing: asks for the blank answers of this step that it may wait for, or for
// those of which the page has `said` something. Where required ones are blank, they are the reason. Whether there are
// any. `boxes`: it may be one to tick.
bool AskForMissing(forms::Filler& filler, const std::vector<std::string>& said = {}, bool boxes = true);
// For a site that has refused what it got, in words of which its page may show nothing: asks for the blank answers that
// they are about, or for all where they don't say. False where the reason is another one.
bool AskForRefused(forms::Filler& filler, const std::string& words, const std::vector<std::string>& said);
// Whether a page misses answers in these words, or wants some put right.
bool MissesAnswers(const std::string& said);

}  // namespace quillon::apply
