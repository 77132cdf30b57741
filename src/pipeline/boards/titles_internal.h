#pragma once
// The classes of job titles, which are kept in memory and in the database, and asked of the service when they are
// missing.
#include <shared_mutex>
#include <unordered_map>

#include "base/text.h"
#include "judge/classifier.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class TitleBook final : public judge::Classifier {
 public:
  TitleBook(const Common& common, TaskClient& tasks) : common_(common), tasks_(tasks) {}

  std::optional<judge::TitleClass> Class(std::string_view title) const override;  // only looks in memory
  // Loads stored classes into memory. Returns the titles that have none.
  std::vector<std::string> loadClasses(const std::vector<std::string>& titles);
  // The same, and then asks the service for the others, for at most `limit`. Titles for which that fails stay unknown.
  void ensureClasses(const Context& context, const std::vector<std::string>& titles, Duration limit = 20s);
  void ensureProfileClasses(const Context& context, const profile::Profile& profile);
  void noteClassifierVersion(std::string_view version);  // a new version makes all stored classes invalid

 private:
  using Classes = std::map<std::string, judge::TitleClass>;
  std::vector<std::string> missing(const std::vector<std::string>& titles) const;
  void add(Classes classes);

  const Common& common_;
  TaskClient& tasks_;
  mutable std::shared_mutex mutex_;  // shared, because many threads look up titles while jobs are judged
  std::unordered_map<std::string, judge::TitleClass, text::Hash, std::equal_to<>> known_;
  Time retryAt_;  // the service has failed and isn't asked again before
};

}  // namespace quillon::pipeline
