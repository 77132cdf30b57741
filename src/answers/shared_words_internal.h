#pragma once
// Words and phrases that the questions of many subjects share.
#include <cstdint>
#include <string_view>

namespace quillon::answers {

// ---- in guesses, as PhraseLists takes them ------------------------------------------------------------------------

extern const char* const consentWords;        // the candidate agrees to something
extern const char* const attestationPhrases;  // he declares that what he says is true
extern const char* const aboutSkills;         // asks what he can do, or for a story
extern const char* const aboutWork;           // asks about his work, and not where or as what he does it
extern const char* const otherPeople;         // whose name and page a form also asks for

// ---- in whole questions: lists of words apart by white space, see Vocabulary
// -------------------------------------------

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
inline constexpr uint32_t self = 32768;     // his own data: what stands around the question may say that it's another's
inline constexpr uint32_t plain = 65536;    // everyday words that bring no other subject in: "something", "manage"
inline constexpr uint32_t stated = 131072;  // asks for what is so, never for a wish, a plan or a story
inline constexpr uint32_t open = 262144;    // takes no object: a word that no subject knows changes nothing
}  // namespace shared

// The words of a shared list; those for 0 are harmless in every question.
std::string_view sharedWords(uint32_t list);

// Negations, in the form's language: "no" denies in English and Spanish, and means "in the" in Portuguese. One that is
// part of none of the ways to turn a question round leaves it open.
extern const char* const negations;
extern const char* const turningPhrases;  // "I do not", "are you unable to"
extern const char* const problemWords;

// "All our drivers need a licence. Do you have one?" What a job demands says no more than the question behind it.
extern const char* const demandWords;

// "Would you have to move?" asks what must be, not what he would do.
extern const char* const necessityPhrases;

// Words that no list of harmless ones holds, and that lead elsewhere: to others, another time, a condition.
extern const char* const pointingWords;

// "Do you want to finish your degree?" is about a wish, "How do you see your career?" wants a story.
extern const char* const wishPhrases;

// "Do you like to travel?" asks for what he likes or does already, not for what he would do.
extern const char* const habitPhrases;

// "How was your English in your first job?" is about another time.
extern const char* const otherTimes;

// "Does your team speak English?" is about others, unless they are the subject.
extern const char* const hisPeople;

// "Is your permit tied to your last employer?" speaks of another place or company than the job's.
extern const char* const elsewherePhrases;

}  // namespace quillon::answers
