/*
 * Picks digits out of text and matches month names against two tables of twelve rows, where the
 * place of the row gives the month. monthNamed() builds one list from both tables at its first
 * call and searches it. monthName() goes the other way and takes the first word of a row in
 * `months`, so the English name must stay in front.
 */
#include "base/written.h"

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

#include "base/accents.h"
#include "base/text.h"

namespace quillon::text {

// Drops everything else without leaving a gap, so "12.5" gives "125".
std::string digitsOf(std::string_view text) {
  std::string digits;
  std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
  return digits;
}

// In English first, then the languages whose short forms are known by their first three letters.
constexpr std::string_view months[] = {"january janeiro enero januar",
                                       "february fevereiro febrero februar",
                                       "march marco marzo marz",
                                       "april abril",
                                       "may maio mayo mai",
                                       "june junho junio juni",
                                       "july julho julio juli",
                                       "august agosto",
                                       "september setembro septiembre sept",
                                       "october outubro octubre oktober",
                                       "november novembro noviembre",
                                       "december dezembro diciembre dezember"};
// Known by their whole names only: French, Italian, Dutch, Scandinavian and Polish.
constexpr std::string_view otherMonths[] = {"janvier gennaio januari styczen stycznia",
                                            "fevrier febbraio februari luty lutego",
                                            "mars maart marts marzec marca",
                                            "avril aprile kwiecien kwietnia",
                                            "maggio mei maj maja",
                                            "juin giugno czerwiec czerwca",
                                            "juillet luglio lipiec lipca",
                                            "aout augustus augusti sierpien sierpnia",
                                            "septembre settembre wrzesien wrzesnia",
                                            "octobre ottobre pazdziernik pazdziernika",
                                            "novembre listopad listopada",
                                            "decembre dicembre grudzien grudnia"};

int monthNamed(std::string_view word) {
  struct Name {
    std::string_view whole;
    int month;
    bool shortened;
  };
  // Built once and kept, `months` before `otherMonths`; the first match counts.
  static const auto names = [] {
    std::vector<Name> all;
    for (const bool shortened : {true, false})
      for (int month = 0; month < 12; ++month)
        for (const std::string_view whole : fields((shortened ? months : otherMonths)[month]))
          all.push_back({whole, month + 1, shortened});
    return all;
  }();
  // Brings the word to the form of the tables, small letters without accents: "Março" becomes
  // "marco" and "Sept." becomes "sept".
  const std::string name = withoutAccents(lower(trimRightOf(word, ".")));
  // Three letters are enough only for names from the first table: "dez" gives 12, but "jui" gives
  // 0, as it begins both juin and juillet. "sept" has four letters and is found because it stands
  // as a word of its own.
  for (const Name& known : names)
    if (name == known.whole || (known.shortened && name.size() == 3 && known.whole.starts_with(name)))
      return known.month;
  return 0;
}

// The month picks the row directly, so it must be from 1 to 12.
std::string monthName(int month) {
  std::string name(fields(months[month - 1])[0]);
  name[0] = char(name[0] - 'a' + 'A');
  return name;
}

}  // namespace quillon::text
