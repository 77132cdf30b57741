#pragma once
// What a page would cost whoever goes on there, or bind him to: a fee, a plan that renews itself, a contract. That he
// applies, and that his data are handled for it, is no such thing. Nor is what he would earn, or what a shop sells.
#include <string>
#include <string_view>

namespace quillon::answers {

enum class Stands {
  Apart,   // elsewhere on a page, which may speak of much: it must be about applying
  Beside,  // with his answers, or a button that he presses
  Said,    // in a question or a choice, which may have amounts of its own: "€500 to €1,000"
};
bool CostsOrBinds(std::string_view sentence, Stands where);

// All of a text that does, line by line. A bare amount says no more than the words before it: "Express handling",
// "EUR 15".
std::string TermsIn(std::string_view text, Stands where);

}  // namespace quillon::answers
