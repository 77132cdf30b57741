#include "answers/polarity.h"

#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/words/sentences_internal.h"
#include "judge/form_texts.h"

namespace quillon::answers {

Polarity PolarityOf(std::string_view normal) {
  if (normal.empty()) return Polarity::None;
  constexpr uint32_t declines = 1, no = 2, inside = 4;
  static const Phrases phrases{
      {declines, phrasesIn(words::declinesToSay)},
      {no, {"not", "dont", "never", "cannot", "cant", "wont", "doesnt", "havent", "arent", "am not", "do not", "nao"}},
      {inside, {"no"}},
  };
  const uint32_t found = phrases.in(normal);
  if (found & declines) return Polarity::Declines;
  // Alone they answer a statement.
  if (isOneOf<words::agreesAlone>(normal)) return Polarity::Yes;
  if (isOneOf<words::disagreesAlone>(normal)) return Polarity::No;
  const std::string_view first = normal.substr(0, normal.find(' '));
  if (judge::YesOrNo(first) == true) return Polarity::Yes;
  // "Autorizada a trabalhar no Brasil"
  const bool denies = (found & no) || ((found & inside) && tongueOf(normal, "") != Tongue::Portuguese);
  const bool prefix = first == "non" && normal != first;  // "Non-binary"
  if ((judge::YesOrNo(first) == false && !prefix) || denies) return Polarity::No;
  for (const std::string_view start :
       {"i am", "i have", "i do", "i will", "i can", "i identify", "i consent", "i agree", "i would"})
    if (normal.starts_with(start) && (normal.size() == start.size() || normal[start.size()] == ' '))
      return Polarity::Yes;
  return Polarity::None;
}

Polarity AnswerPolarity(std::string_view answer) {
  // "ingrid@example.no" denies nothing.
  if (text::fields(answer).size() == 1 && (text::contains(answer, "@") || text::contains(answer, "://")))
    return Polarity::None;
  const Polarity all = PolarityOf(Normalize(answer));
  if (all != Polarity::No) return all;
  const std::string first = Normalize(answer.substr(0, answer.find_first_of(",;(")));
  return first.empty() || PolarityOf(first) == Polarity::No ? all : Polarity::None;
}

}  // namespace quillon::answers
