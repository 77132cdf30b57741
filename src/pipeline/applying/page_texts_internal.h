#pragma once
// Removes the candidate's name, addresses and numbers from the texts of employers' pages before these are sent to the
// Quillon service.
#include <string>
#include <string_view>
#include <vector>

#include "base/pattern.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class PageScrubber {
 public:
  explicit PageScrubber(const profile::Profile& profile);
  std::string scrub(std::string_view text) const;

 private:
  std::vector<Pattern> words_;         // his name and its parts
  std::vector<std::string> literals_;  // his e-mail address, phone number and links
};

// Asks the service whether the page after the click confirms the application.
ConfirmCheck confirmCheck(const Common& common, TaskClient& tasks, const profile::Profile& profile);
// Asks the service what a form's unknown fields and buttons are for.
std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> formMapper(
    const Common& common, TaskClient& tasks, const profile::Profile& profile);

}  // namespace quillon::pipeline
