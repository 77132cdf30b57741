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
  std::vector<std::string> Success;     // selectors of elements that have text only after the application was received
  std::vector<std::string> SuccessURL;  // parts of the address after it was received
  std::string SuccessText;              // a Pattern that the page's text fits then
  std::string Errors;                   // a selector of the page's error messages
  Duration Timeout{};                   // how long to wait for the confirmation; 0 means 30 seconds
  bool Generic = false;                 // the site has no description
  // The following are set while the form is being walked through.
  std::string Root;
  std::string Fallback;  // the element id of the button that sends
  // The button's text, if it was clicked to see whether it leads on: the page may have changed the text since.
  std::string FallbackSaid;
  FoundBy FallbackBy = FoundBy::Nobody;
  std::function<bool()> AsksTheRest;  // tells whether the page asks further questions of the application now

  void EndsAt(const std::string& button, FoundBy by, const std::string& said = "") {
    // The last step may only show the answers once more. Then the form ends at its button.
    if (Root.empty()) Root = "[data-ql-id=\"" + button + "\"]";
    Fallback = button;
    FallbackSaid = said;
    FallbackBy = by;
  }
};

}  // namespace quillon::apply
