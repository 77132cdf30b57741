/*
 * Keeps the names of languages in English, Portuguese and Spanish, with further words for some of
 * them, and turns an entry into the list of names it may be recognised by. AllLanguages hands out
 * the table, and NamesOf takes one entry of it and returns its names without repetition, the three
 * main ones folded for comparison. Neither keeps any state that changes.
 */
#include "profile/language_names.h"

#include <algorithm>

#include "base/text.h"
#include "profile/text_internal.h"

namespace quillon::profile {

// The span doesn't own what it points to. The array is static, so the span and references to its
// entries stay valid after the return.
std::span<const LanguageName> AllLanguages() {
  // An entry has the English, Portuguese and Spanish name, then two strings of further words
  // separated by spaces, then a flag. Trailing parts may be left out, but a later one needs the
  // earlier ones in place: Italian has an empty fifth string only to reach its flag. Write further
  // words in lower case and without accents, as in "francais", because NamesOf doesn't fold those
  // it takes from Others.
  static constexpr LanguageName all[]{
      {"Afrikaans", "Africâner", "Afrikáans"},
      {"Albanian", "Albanês", "Albanés"},
      {"Arabic", "Árabe", "Árabe"},
      {"Armenian", "Armênio", "Armenio"},
      {"Basque", "Basco", "Vasco", "basca vasca", "euskera euskara"},
      {"Bengali", "Bengali", "Bengalí"},
      {"Bosnian", "Bósnio", "Bosnio"},
      {"Bulgarian", "Búlgaro", "Búlgaro"},
      {"Cantonese", "Cantonês", "Cantonés"},
      {"Catalan", "Catalão", "Catalán", "catala"},
      {"Chinese", "Chinês", "Chino", "chinesa", "mandarin mandarim", true},
      {"Croatian", "Croata", "Croata"},
      {"Czech", "Tcheco", "Checo", "tcheca checa"},
      {"Danish", "Dinamarquês", "Danés", "dinamarquesa danesa"},
      {"Dutch", "Holandês", "Neerlandés", "holandesa neerlandesa", "nederlands", true},
      {"English", "Inglês", "Inglés", "inglesa", "anglais englisch", true},
      {"Estonian", "Estoniano", "Estonio"},
      {"Finnish", "Finlandês", "Finés", "finlandesa"},
      {"French", "Francês", "Francés", "francesa", "francais", true},
      {"Galician", "Galego", "Gallego", "galega gallega"},
      {"Georgian", "Georgiano", "Georgiano"},
      {"German", "Alemão", "Alemán", "alema alemana", "deutsch", true},
      {"Greek", "Grego", "Griego", "grega griega"},
      {"Hebrew", "Hebraico", "Hebreo", "hebraica"},
      {"Hindi", "Hindi", "Hindi"},
      {"Hungarian", "Húngaro", "Húngaro", "hungara"},
      {"Icelandic", "Islandês", "Islandés"},
      {"Indonesian", "Indonésio", "Indonesio"},
      {"Irish", "Irlandês", "Irlandés", "irlandesa", "gaelic gaeilge"},
      {"Italian", "Italiano", "Italiano", "italiana", "", true},
      {"Japanese", "Japonês", "Japonés", "japonesa", "", true},
      {"Korean", "Coreano", "Coreano", "coreana"},
      {"Kurdish", "Curdo", "Kurdo"},
      {"Latvian", "Letão", "Letón"},
      {"Lithuanian", "Lituano", "Lituano"},
      {"Luxembourgish", "Luxemburguês", "Luxemburgués", "", "letzebuergesch"},
      {"Macedonian", "Macedônio", "Macedonio"},
      {"Malay", "Malaio", "Malayo"},
      {"Maltese", "Maltês", "Maltés"},
      {"Nepali", "Nepalês", "Nepalí"},
      {"Norwegian", "Norueguês", "Noruego", "norueguesa"},
      {"Persian", "Persa", "Persa", "", "farsi"},
      {"Polish", "Polonês", "Polaco", "polonesa polaca"},
      {"Portuguese", "Português", "Portugués", "portuguesa", "", true},
      {"Punjabi", "Punjabi", "Panyabí", "", "panjabi"},
      {"Romanian", "Romeno", "Rumano", "romena rumana"},
      {"Russian", "Russo", "Ruso", "russa rusa"},
      {"Serbian", "Sérvio", "Serbio"},
      {"Slovak", "Eslovaco", "Eslovaco"},
      {"Slovenian", "Esloveno", "Esloveno"},
      {"Somali", "Somali", "Somalí"},
      {"Spanish", "Espanhol", "Español", "espanhola espanola castellana", "castellano castelhano", true},
      {"Swahili", "Suaíli", "Suajili"},
      {"Swedish", "Sueco", "Sueco", "sueca"},
      {"Tagalog", "Tagalo", "Tagalo"},
      {"Tamil", "Tâmil", "Tamil"},
      {"Thai", "Tailandês", "Tailandés"},
      {"Turkish", "Turco", "Turco", "turca"},
      {"Ukrainian", "Ucraniano", "Ucraniano", "ucraniana"},
      {"Urdu", "Urdu", "Urdu"},
      {"Vietnamese", "Vietnamita", "Vietnamita"},
      {"Welsh", "Galês", "Galés", "galesa", "cymraeg"}};
  return all;
}

// The folded English name comes first, so the list is never empty. Names that coincide are kept
// once: Hindi is written alike in all three languages and gives a single name from them.
std::vector<std::string> NamesOf(const LanguageName& language) {
  std::vector<std::string> names{foldQuestion(language.English)};
  const auto add = [&](std::string name) {
    // Names are compared as they are passed in, so a repetition is found only if both are in
    // folded form. The linear search is enough for a handful of names.
    if (std::ranges::find(names, name) == names.end()) names.push_back(std::move(name));
  };
  add(foldQuestion(language.Portuguese));
  add(foldQuestion(language.Spanish));
  // Others may hold several words, and each becomes a name of its own. The words are copied into
  // strings, so the result doesn't depend on the table.
  for (const std::string_view other : text::fields(language.Others)) add(std::string(other));
  return names;
}

}  // namespace quillon::profile
