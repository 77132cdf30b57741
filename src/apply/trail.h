#pragma once
// Tells whether a walk through a form gets anywhere.
#include <functional>
#include <set>
#include <span>
#include <string>

#include "store/application_records.h"

namespace quillon::apply {

// The steps that were left and handed in. A page may show one again and again, with new complaints or with none.
class Trail {
 public:
  void Leave(std::span<const store::FieldResult> step);
  void HandIn();  // the one that was left last
  // Whether this is the step that was left last, or handed in: its site may have kept it, whatever the page objects to.
  // One that told next to nothing may have twins behind it. It is the same when the page complains, or when nothing
  // else comes.
  bool IsBack(std::span<const store::FieldResult> step, const std::function<bool()>& complains) const;

  bool HasAsked(const store::FieldResult& field) const;  // in the step that was left or handed in last
  bool HasTold(const store::FieldResult& field) const;   // with the step that was handed in last

 private:
  struct Step {
    std::set<std::string> Asks, Says;  // its questions, and those that were answered with their answers
    bool operator==(const Step&) const = default;
  };
  static Step stepOf(std::span<const store::FieldResult> fields);

  Step left_, handedIn_;
  int again_ = 0;  // how often the one that was left last has come in a row
};

}  // namespace quillon::apply
