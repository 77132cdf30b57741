#pragma once
// The classes of job titles: in memory, in the database, or asked of the service.
#include <shared_mutex>
#include <unordered_map>

#include "base/text.h"
#include "judge/classifier.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class TitleBook final : public judge::Classifier {
 public:
  TitleBook(const Common& common, TaskClient& tasks) : common_(common), tasks_(tasks) {}

  std::optional<judge::TitleClass> Class(std::string_view title) const override;  // from memory
  // Reads stored classes into memory; answers the titles that have none.
  std::vector<std::string> loadClasses(const std::vector<std::string>& titles);
  // The same, then asks the service for the rest, for as long as `limit`. What can't be had stays unknown.
  void ensureClasses(const Context& context, const std::vector<std::string>& titles, Duration limit = 20s);
  void ensureProfileClasses(const Context& context, const profile::Profile& profile);
  void noteClassifierVersion(std::string_view version);  // another one makes all classes worthless

 private:
  using Classes = std::map<std::string, judge::TitleClass>;
  std::vector<std::string> missing(const std::vector<std::string>& titles) const;
  void add(Classes classes);

  const Common& common_;
  TaskClient& tasks_;
  mutable std::shared_mutex mutex_;  // many threads look titles up while tens of thousands of jobs are judged
  std::unordered_map<std::string, judge::TitleClass, text::Hash, std::equal_to<>> known_;
  Time retryAt_;  // after a failure of the service
};

}  // namespace quillon::pipeline
