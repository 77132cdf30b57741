#pragma once
// Whom a form's questions are about: the candidate, or somebody else, such as a referee.
#include <string>
#include <vector>

#include "answers/form.h"
#include "jobs/jobs.h"

namespace quillon::forms {

// A control as the page function tells it.
struct Found : answers::Control {
  bool Others = false;  // it asks about somebody else: a reference, an emergency contact
  std::vector<std::string> Names;
  static void fields(auto& self, auto&& field) {
    answers::Control::fields(self, field);
    field("others", self.Others);
    field("names", self.Names);
  }
};

// Finds the questions about somebody else that the page's own words don't tell, and takes back what they tell wrongly.
void tellOthers(const jobs::Job& job, std::vector<Found>& controls);

}  // namespace quillon::forms
