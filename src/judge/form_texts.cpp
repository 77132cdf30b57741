/*
 * Brings the texts of forms into one plain shape and supplies the words to look for in them.
 * Normalize leaves lower-case words with single blanks between them, and drops those that only say
 * whether a field must be filled in. WordsOfForms builds its patterns once, at the first call, and
 * YesOrNo reads a one-word answer.
 */
#include "judge/form_texts.h"

#include <array>

#include "base/accents.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/words/forms_internal.h"
#include "profile/signs.h"

namespace quillon::judge {
namespace {

bool isRequirement(std::string_view word) {
  // Only these lengths occur in the list below, so other words skip the comparisons. A new word of
  // another length needs its length here too.
  if (word.size() != 8 && word.size() != 11 && word.size() != 12) return false;
  return word == "optional" || word == "required" || word == "opcional" || word == "obrigatorio" ||
         word == "obligatorio" || word == "erforderlich";
}

}  // namespace

std::string Normalize(std::string_view text) {
  // What to do with each ASCII character.
  constexpr char endsWord = 0, leftOut = 1;
  static constexpr auto ascii = [] {
    std::array<char, 128> table{};
    for (char c = '0'; c <= '9'; ++c) table[size_t(c)] = c;
    for (char c = 'a'; c <= 'z'; ++c) table[size_t(c)] = table[size_t(c ^ 0x20)] = c;
    table['\''] = table['`'] = leftOut;
    return table;
  }();
  std::string spelled;
  // `text` is a view and from here on may point into `spelled`, which therefore has to outlive the
  // loop.
  if (profile::MayHoldSigns(text)) text = spelled = profile::SpellOutSigns(text::lower(text));
  std::string out;
  // In lower case a letter of two bytes may have three.
  out.resize_and_overwrite(text.size() + text.size() / 2 + 1, [&](char* const to, size_t) {
    size_t size = 0, word = 0;  // where the last word begins
    // Ends a word with a blank, or takes it back if it is a requirement. "Phone (required)" writes
    // "phone " and then "required", and the bracket sets `size` back to 6. Several separators in a
    // row add nothing, because the word is still empty.
    const auto endWord = [&] {
      if (size == word) return;
      if (isRequirement({to + word, size - word}))
        size = word;
      else
        to[size++] = ' ';
      word = size;
    };
    for (size_t at = 0; at < text.size();) {
      if (const auto byte = static_cast<unsigned char>(text[at]); byte < 0x80) {
        ++at;
        // Apostrophes fall through both branches and join what is around them: "don't" becomes
        // "dont".
        if (const char c = ascii[byte]; c > leftOut)
          to[size++] = c;
        else if (c == endsWord)
          endWord();
        continue;
      }
      const text::Decoded next = text::decode(text.substr(at));
      at += size_t(next.size);
      if (next.rune == U'’') continue;
      if (text::isLetter(next.rune) || text::isDigit(next.rune)) {
        const char32_t lower = text::lower(next.rune);
        std::string letter(text::withoutAccent(lower));
        // A letter without a plain form is kept in lower case, so other alphabets survive.
        if (letter.empty()) text::append(letter, lower);
        size += letter.copy(to + size, letter.size());
      } else {
        endWord();
      }
    }
    endWord();
    // Cuts the blank after the last word. A text of nothing but separators and requirement words
    // comes out empty.
    return size ? size - 1 : 0;
  });
  return out;
}

const FormWords& WordsOfForms() {
  static const FormWords words{.Required = patternOf(words::required),
                               .Optional = patternOf(words::optional),
                               .Conditional = patternOf(words::conditional),
                               .Lacking = patternOf(words::lacking),
                               .Spare = patternOf(fmt::format("{} {}", words::lacking, words::spare)),
                               .Charges = patternOf(words::charges),
                               .Pays = patternOf(words::pays),
                               .Binds = patternOf(words::binds),
                               .Agrees = patternOf(words::agrees),
                               .Referees = patternOf(words::referees),
                               .Others = patternOf(words::others),
                               .Elsewhere = patternOf(words::elsewhere),
                               .Whole = patternOf(words::whole)};
  return words;
}

std::string_view RefereeWords() { return words::referees; }

// Words in neither list give no answer rather than "no". The lists are in lower case and without
// accents, the form that Normalize produces.
std::optional<bool> YesOrNo(std::string_view word) {
  static const WordIndex yes(
      {"yes", "y", "true", "yeah", "yep", "sure", "sim", "si", "ja", "oui", "verdadeiro", "verdadero"}),
      no({"no", "nein", "nee", "non", "n", "false", "none", "nope", "falso", "nao", "nenhum", "nenhuma", "ninguno",
          "ninguna"});
  if (yes.find(word) >= 0) return true;
  return no.find(word) >= 0 ? std::optional(false) : std::nullopt;
}

}  // namespace quillon::judge
