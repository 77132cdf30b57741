#pragma once
// The answers to one form while it is being filled in: what is known, and in a submit what the user reviewed.
#include <deque>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "answers/resolver.h"

namespace quillon::answers {

// For each control in turn:
//
//   store::FieldResult field = answers.Describe(control, mapped);   // with its intent
//   if (spec.KeepFilled && answers.Keeps(field.Intent, field.Label, control)) …the page's own value stays
//   answers.Begin(field);                                           // from here on a reviewed answer comes first
//   answers::Value value = answers.Want(field.Intent, field.Label, control);
//   …fill it, or ask the service…
//   answers.Finish(field);                                          // marks what somebody should look at
//
// Want may also be called outside of Begin and Finish, to see what will have to be asked. One thread at a time.
class FormAnswers {
 public:
  explicit FormAnswers(const Applicant& applicant) : known_(applicant) {}
  explicit FormAnswers(Resolver known) : known_(std::move(known)) {}
  // In a submit: the fields of the dry run that the user reviewed. What the service answered there is used again, the
  // n-th time for the n-th field of the same type and label.
  FormAnswers(const Applicant& applicant, const std::vector<store::FieldResult>& reviewed);

  const Resolver& Known() const { return known_; }

  store::FieldResult Describe(const Control& control, std::string_view mapped = {}) const {
    return known_.Describe(control, mapped);
  }
  Value Want(std::string_view intent, std::string_view label, const Control& control);
  // Whether the value that the page shows should stay: there is no better one.
  bool Keeps(std::string_view intent, std::string_view label, const Control& control) const;

  void Begin(const store::FieldResult& field);
  // Marks the filled field for review when its answer was saved for another question or only assumed, or when the field
  // needed review in the dry run and its answer comes from nowhere sure.
  void Finish(store::FieldResult& field);
  // In a submit: whether the user saw this very value in the dry run, marked for a look, and sends it all the same.
  bool SeenAsIs(const store::FieldResult& field) const;

 private:
  using Key = std::pair<std::string, std::string>;  // type and label
  Resolver known_;
  bool replays_ = false;
  std::map<Key, std::deque<Value>> reviewed_;
  std::map<Key, std::string> flagged_;             // with the values that the user saw
  std::set<std::pair<Key, std::string>> settled_;  // the others, which he let stand
  Key current_;
  Value replayed_;
  bool loose_ = false, assumed_ = false;
};

// Whether an answer is a default that the candidate has yet to confirm.
bool Assumed(const Value& value);

// Whether a choice that was left blank should be looked at: the answer fits none of its options, and leaving it blank
// doesn't say the same.
bool Unmatched(std::string_view value, const Control& control, const store::FieldResult& field);

}  // namespace quillon::answers
