#pragma once
// Texts of employers' pages on their way to the Quillon service: without the candidate's name, addresses and numbers.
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
  std::vector<Pattern> words_;         // the candidate's name and its parts
  std::vector<std::string> literals_;  // his address, number and links
};

// Does the page after the click confirm the application? The service reads it.
ConfirmCheck confirmCheck(const Common& common, TaskClient& tasks, const profile::Profile& profile);
// What a form's unknown fields and buttons are for. The service reads their texts.
std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> formMapper(
    const Common& common, TaskClient& tasks, const profile::Profile& profile);

}  // namespace quillon::pipeline
