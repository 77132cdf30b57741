#pragma once
// Tells whether a question is about the candidate or about somebody else, such as a referee.
#include <string>
#include <vector>

#include "answers/form.h"
#include "jobs/jobs.h"

namespace quillon::forms {

// A control as it was read from the page.
struct Found : answers::Control {
  // the page's text says that it is about somebody else, such as a referee or an emergency contact
  bool Others = false;
  std::vector<std::string> Names;
  static void fields(auto& self, auto&& field) {
    answers::Control::fields(self, field);
    field("others", self.Others);
    field("names", self.Names);
  }
};

// Finds further questions about somebody else, and corrects those that the page's text has marked wrongly.
void tellOthers(const jobs::Job& job, std::vector<Found>& controls);

}  // namespace quillon::forms
