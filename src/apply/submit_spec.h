#pragma once
#include <functional>
#include <string>
#include <vector>

#include "apply/page.h"

namespace quillon::apply {

// How a form is sent, and what proves that it arrived.
struct SubmitSpec {
  std::vector<std::string> Buttons;     // selectors, tried in order
  std::string ButtonText;               // then a pattern for a button's text, in the page's syntax; letter case counts
  std::vector<std::string> Success;     // selectors of what has text only afterwards
  std::vector<std::string> SuccessURL;  // parts of an address
  std::string SuccessText;              // a Pattern for the page's text
  std::string Errors;                   // selector of what the site says against it
  Duration Timeout{};                   // for the proof; 0 is 30 seconds
  bool Generic = false;                 // nobody has described this form
  // Set by whoever walks the form:
  std::string Root;
  std::string Fallback;  // the id of the control that sends
  // Its words, where it was clicked to see whether it leads on: the page may have changed them.
  std::string FallbackSaid;
  FoundBy FallbackBy = FoundBy::Nobody;
  std::function<bool()> AsksTheRest;  // whether the page asks further questions of the application by now
};

}  // namespace quillon::apply
