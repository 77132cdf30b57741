#pragma once
// Which words a question may hold and still ask for nothing but its subject.
#include <cstdint>
#include <string_view>
#include <vector>

namespace quillon::answers {

// Lists of words apart by white space, written as Normalize leaves them; "in_the_future" is a phrase whose words are
// taken only together.
struct SubjectWords {
  std::string_view intent;
  uint32_t also;                // the shared lists that go with it, see `shared`
  std::string_view own;         // its own words
  std::string_view turns = {};  // words that turn its question round, beside the negations: "under 18"
  std::string_view needs = {};  // one of them must be there: "What did you hear about us?" doesn't ask where
  std::string_view other = {};  // none of them may, although each of their words may stand there
};
const std::vector<SubjectWords>& subjectWords();

namespace shared {
inline constexpr uint32_t now = 1;      // "current"
inline constexpr uint32_t job = 2;      // "this position"
inline constexpr uint32_t willing = 4;  // "would you be open to"
inline constexpr uint32_t places = 8;   // names of places
inline constexpr uint32_t numbers = 16;
inline constexpr uint32_t problems = 32;  // "would it be a problem" turns it round
inline constexpr uint32_t permission = 64;
inline constexpr uint32_t office = 128;
inline constexpr uint32_t person = 256;     // "where do you live"
inline constexpr uint32_t survey = 512;     // "voluntary self-identification"
inline constexpr uint32_t employer = 1024;  // the company's name
inline constexpr uint32_t closed = 2048;    // wants a yes or a no: "which" and "how" ask for something else
inline constexpr uint32_t some = 4096;      // "any"
inline constexpr uint32_t papers = 8192;    // "as on your passport"
inline constexpr uint32_t trade = 16384;    // what the candidate always worked as: "nursing experience"
}  // namespace shared

// The words of a shared list; those for 0 are harmless in every question.
std::string_view sharedWords(uint32_t list);

// Negations, in the form's language: "no" denies in English and Spanish, and means "in the" in Portuguese.
extern const char* const negations;
extern const char* const problemWords;

}  // namespace quillon::answers
