#pragma once
// What stands in a question and changes nothing of it: why it is asked, an example, a condition that holds anyway.
#include <string>
#include <string_view>

namespace quillon::answers {

// "We'll only use it to contact you": a sentence that says what an answer is for changes nothing of the question.
std::string withoutReasons(std::string_view text);

// "If we offered you the job, …", "if you don't live there already": what every applicant hopes for changes nothing of
// a question, nor does where he lives when he is asked to move.
std::string withoutConditions(std::string_view intent, std::string_view text);

// "…, so that we can plan", "(e.g. Austin, TX)"
std::string withoutAsides(std::string_view text);

}  // namespace quillon::answers
