/*
 * Passes the questions of a form to the functions that a dry-run order carries, and turns the
 * replies into form answers. A question goes alone through Answer, or all go together through
 * AnswerAll, where its index serves as its ID and leads the reply back to its place.
 */
#include "base/text.h"
#include "runtime/answerer_internal.h"

namespace quillon::runtime {
namespace {

class Service final : public forms::Answerer {
 public:
  explicit Service(const pipeline::DryRunOrder& order) : files_(order) {}

  Result<forms::Answer> Answer(const Context& context, const forms::Question& question) override {
    const auto answer = TRY(files_.Answer(context, {.Profile = files_.Profile,
                                                    .Question = question.Label,
                                                    .FieldType = question.FieldType,
                                                    .Options = question.Options,
                                                    .MaxLength = question.MaxLength,
                                                    .Optional = !question.Required}));
    // A reply to a lone question always counts as answered; in a batch the service says so for
    // each.
    return forms::Answer{answer.Answer, answer.NeedsReview, true};
  }

  // AnswerAll calls this function without a check, so ask here first.
  bool Batches() const override { return bool(files_.AnswerQuestions); }

  // All in one request, numbered from 0.
  Result<std::vector<forms::Answer>> AnswerAll(const Context& context,
                                               const std::vector<forms::Question>& questions) override {
    tasks::AnswerQuestionsRequest request{.Profile = files_.Profile};
    for (const forms::Question& question : questions)
      request.Fields.push_back({.ID = std::to_string(request.Fields.size()),
                                .Question = question.Label,
                                .FieldType = question.FieldType,
                                .Options = question.Options,
                                .MaxLength = question.MaxLength,
                                .Optional = !question.Required});
    const auto response = TRY(files_.AnswerQuestions(context, request));
    // Starts with a default answer for every question, which stays where no reply comes. Replies
    // may arrive in any order; an ID that is no number or out of range is dropped, and of two with
    // the same ID the later one stays.
    std::vector<forms::Answer> answers(questions.size());
    for (const tasks::FieldAnswer& answer : response.Answers)
      if (const auto number = text::integer(answer.ID); number && *number >= 0 && size_t(*number) < answers.size())
        answers[size_t(*number)] = {answer.Answer, answer.NeedsReview, answer.Answered};
    return answers;
  }

 private:
  const pipeline::DryRunOrder& files_;
};

}  // namespace

// Only `Answer` decides: an order with nothing but AnswerQuestions gets null.
std::shared_ptr<forms::Answerer> AnswererFor(const pipeline::DryRunOrder& order) {
  return order.Answer ? std::make_shared<Service>(order) : nullptr;
}

}  // namespace quillon::runtime
