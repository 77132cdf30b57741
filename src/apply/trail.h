#pragma once
// Notices when a walk through a form goes in circles.
#include <functional>
#include <set>
#include <span>
#include <string>

#include "store/application_records.h"

namespace quillon::apply {

// Remembers the steps that were left and those that were handed in. A page may show the same step again, with error
// messages or without.
class Trail {
 public:
  void Leave(std::span<const store::FieldResult> step);
  void HandIn();  // the one that was left last
  // Whether this is the step that was left or handed in last. It counts as the same when the page complains, or when
  // nothing else comes. A step with hardly any questions may be followed by another one that looks alike.
  bool IsBack(std::span<const store::FieldResult> step, const std::function<bool()>& complains) const;

  bool HasAsked(const store::FieldResult& field) const;  // whether the step that was left or handed in last asked this
  bool HasTold(const store::FieldResult& field) const;   // whether the step that was handed in last had this answer

 private:
  struct Step {
    std::set<std::string> Asks, Says;  // the labels of all questions, and the answered ones with their answers
    bool operator==(const Step&) const = default;
  };
  static Step stepOf(std::span<const store::FieldResult> fields);

  Step left_, handedIn_;
  int again_ = 0;  // how often in a row the same step was left
};

}  // namespace quillon::apply
