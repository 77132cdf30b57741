#pragma once
// Jobs that the user adds, applies to and answers by hand.
#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

inline constexpr size_t mostNameCharacters = 200;  // of a title, a company or a place

class JobViews;
class LearnedBoards;
class Rules;
class SettingsBook;
class TitleBook;

class ManualJobs {
 public:
  ManualJobs(const Common& common, LearnedBoards& learned, const Rules& rules, SettingsBook& settings,
             TitleBook& titles, const JobViews& views)
      : common_(common), learned_(learned), rules_(rules), settings_(settings), titles_(titles), views_(views) {}

  Result<ManualJobResult> AddManualJob(const Context& context, const ManualJobInput& input);
  Result<std::string> JobURL(std::string_view id);
  Result<store::Application> MarkApplied(std::string_view id, std::string_view date);
  Result<std::vector<AnswerItem>> AnswerSheet(const Context& context, std::string_view id);

 private:
  // The stored job that is the same as this one, even if it has another id.
  Result<std::optional<store::JobRecord>> find(const jobs::Job& job) const;

  const Common& common_;
  LearnedBoards& learned_;
  const Rules& rules_;
  SettingsBook& settings_;
  TitleBook& titles_;
  const JobViews& views_;
};

// The link in the form in which it is stored. Fails for anything but a full https address. An empty link is allowed.
Result<std::string> CheckPostingURL(std::string_view link);

// The address to open when the user wants to see a posting.
Result<std::string> PostingURL(const jobs::Job& job);

}  // namespace quillon::pipeline
