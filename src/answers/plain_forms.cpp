#include "answers/other_tongues_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "answers/words/other_tongues_internal.h"
#include "base/pattern.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// "As-tu …?" and "Tu habites …?" ask as "Avez-vous …?" and "Habitez-vous …?" do.
std::string inPoliteFrench(std::string_view text) {
  static const Meanings irregular(words::politeFrench);
  static const Pattern asked = [] {
    std::vector<std::string_view> verbs{
        "(?:habit|souhait|parl|accept|dispos|poss[èe]d|travaill|recherch|cherch|commenc|"
        "pr[ée]f[èe]r|ma[îi]tris|utilis|r[ée]sid|envisag)es"};
    for (const auto& [said, polite] : irregular.all()) verbs.push_back(said);
    return Pattern(fmt::format(R"((?i)\b(?:tu ({0})|({0})-tu)\b)", text::join(verbs, "|")));
  }();
  return asked.replaceAll(text, [](const Match& match) {
    const std::string verb = text::lower(match[1].empty() ? match[2] : match[1]);
    const std::string_view polite = irregular.of(verb);
    return polite.empty() ? fmt::format("{}z-vous", verb.substr(0, verb.size() - 1)) : fmt::format("{}-vous", polite);
  });
}

// "Z Reactem", "z Javą": names are bent, too.
std::string withBareName(const Match& match) {
  if (text::contains(match[1], " Pan")) return std::string(match[0]);
  return fmt::format("{}{}{}", match[1], match.has(2) ? "a" : "", match[3]);
}

// "Czy posiada Pan/Pani …?", "Czy pracowała Pani …?" and "Czy jesteś gotowy/a …?" ask as "Czy posiadasz …?", "Czy
// pracowałeś …?" and "Czy jesteś gotowy …?" do.
std::string inFriendlyPolish(std::string_view text) {
  static const Pattern polish(R"((?i)\b(?:pan|pani|pana|jeste|czy)\b|[łśż])"),
      person(R"((?i)\s+(?:pan\s?\(i\)|(?:pan(?:\s?/\s?pani|i\s?/\s?pana?|i)?|państwo)\b))");
  static const Rewording toAnybody[]{
      {R"((\b[Zz]e? \p{Lu}[\p{L}.]*?\p{L}{2})(?:-?em|(ą))([^\p{L}]|$))", withBareName},
      {R"(ł\(a\)by)", "łby"},  // "Chciał(a)by Pan/Pani …?"
      {R"((\p{L}(?:ł|łeś|[nwtr]y))(?:\s?/\s?-?|\(-?)(?:łaś|aś|ła|na|ny|a)\)?([^\p{L}]|$))", R"(\1\2)"},
      {R"((?i)\b(?:pana\s?/\s?pani|pani\s?/\s?pana|państwa)\b)", "Twoje"}},
      toFriend[]{{R"((?i)\b(ma|posiada|może|pracuje|mieszka|zna|mówi|chce|wymaga|potrzebuje|wyraża|)"
                  R"(akceptuje|dysponuje|oczekuje|preferuje|szuka|planuje|włada|obsługuje|rozważa|)"
                  R"(studiuje|zgadza)\b)",
                  R"(\1sz)"},
                 {R"((?i)\bjest\b)", "jesteś"},
                 {R"((\p{L}ł)a?(\s|[?.,]|$))", R"(\1eś\2)"}},
      toWoman[]{{R"((\p{L}ł)aś)", R"(\1eś)"}};
  if (!polish.matches(text)) return std::string(text);
  std::string plain = reworded(text, toAnybody);
  if (const std::string alone = person.replaceAll(plain, ""); alone != plain) plain = reworded(alone, toFriend);
  return reworded(plain, toWoman);
}

// Who writes Nynorsk asks for an "Etternamn", and "Er du tilsett …?", where others in Norway ask for an "Etternavn",
// and "Er du ansatt …?". The list has only words that no other language has.
std::string inCommonNorwegian(std::string_view text) {
  static const Meanings common(words::commonNorwegian);
  static const Pattern word(R"(\p{L}+)");
  return word.replaceAll(text, [](const Match& match) {
    const std::string_view usual = common.of(Normalize(match[0]));
    return std::string(usual.empty() ? match[0] : usual);
  });
}

// "Zkušenosti s Javou", "se SAPem": names are bent as in Polish.
std::string inPlainCzech(std::string_view text) {
  static const Pattern czech(R"((?i)[ěřů]|\b(?:praxe|praxi|máte|umíte|pracujete|jste)\b)");
  static const Rewording names[]{{R"((\bse? \p{Lu}[\p{L}.]*\p{L})ou([^\p{L}]|$))", R"(\1a\2)"},
                                 {R"((\bse? \p{Lu}[\p{L}.]*\p{L})em([^\p{L}]|$))", R"(\1\2)"}};
  return czech.matches(text) ? reworded(text, names) : std::string(text);
}

// "Onko sinulla kokemusta Javasta?", "Kuinka kauan olet käyttänyt Exceliä?"
std::string inPlainFinnish(std::string_view text) {
  static const Pattern finnish(R"((?i)\b(?:oletko|olet|onko|sinulla|kokemus|kokemusta)\b)");
  static const Rewording names[]{
      {R"((\s\p{Lu}[\p{L}.]+?)(?:i?(?:ss[aä]|st[aä]|ll[aä]|lt[aä])|iä|(a)a)([^\p{L}]|$))", R"(\1\2\3)"}};
  return finnish.matches(text) ? reworded(text, names) : std::string(text);
}

}  // namespace

std::string inWholeWords(std::string_view text) {
  static const Rewording first[]{
      {R"((?i)\b(aujourd)['’](hui)\b)", R"(\1\2)"},
      // Verbs whose second half ends the sentence: "Heb je een werkvergunning nodig?", "Können Sie sich Schichtarbeit
      // vorstellen?", "Sind Sie mit Nachtarbeit einverstanden?"
      {R"((?i)\b(?:heb (?:je|jij)|hebt u|heeft u)\b([^.?!]*?)\s+nodig\b)", R"(Behoeft u\1)"},
      {R"((?i)\b(?:k[öo]nn(?:t)?en Sie sich|k[öo]nn?(?:te)?st du dir)\b([^.?!]*?)\s+vorstellen\b)",
       R"(Sind Sie bereit zu\1)"},
      {R"((?i)\b(?:(?:sind|w[äa]ren) Sie|(?:bist|w[äa]rst) du) mit\b([^.?!]*?)\s+einverstanden\b)",
       R"(Sind Sie einverstanden mit\1)"},
      {R"((?i)\bwie w[üu]rde(?:n Sie|st du)\b([^.?!]*?)\s+(?:einsch[äa]tzen|bewerten|beurteilen)\b)",
       R"(Wie würden Sie\1)"},
      {R"((?i)\bstimme\b([^.?!]*?)\s+zu\b)", R"(stimme zu\1)"},
      {R"((?i)\bwillige\b([^.?!]*?)\s+ein\b)", R"(willige ein\1)"},
      {R"((?i)^liegt\b([^.?!]*?)\s+vor\b)", R"(Haben Sie\1)"},
      // "Wie heißt du denn?", "Unter welcher Nummer erreicht dich der Chef?"
      {R"((?i)\b(du|Sie|dir|dich|Ihnen|es|ist|sind) (?:denn|eigentlich)\b)", R"(\1)"},
      {R"((?i)\berreicht (dich|Sie) (?:der|die|das|unser\p{L}*|Frau|Herr) \p{L}+)", R"(erreichen wir \1)"},
      {R"((?i)\b(kat|kl)\.\s*(\p{L}))", R"(\1 \2)"},              // "Prawo jazdy kat. C": no sentence ends there
      {R"((\p{L}{3})(certificaat|certificaten)\b)", R"(\1 \2)"},  // "F-gassencertificaat"
      {"–", "-"},
      // "Infirmier(ère)", "développeur·se", "directeur/trice"
      {R"((\p{Ll})(?:(?:[:*_/]|/-|\()in(?:nen)?\b\)?|/r\b|(?:\(|[·/.]-?)(?:[nlstv]?e|i?[èe]re|euse|t?rice)s?(?:\)|·s\b|\b))|(\p{Ll}[ao])/[ao]\b|(\p{Ll}[lnt])(?:\(a\)|/-?a\b))",
       R"(\1\2\3)"},
      {R"((?i)\bkor bur\b)", "hvor bor"},
      {R"((?i)\bkor (mange|lenge|lang|langt|ofte|snart|har)\b)", R"(hvor \1)"}};
  static const Rewording nordic[]{
      {R"((?i)(^|[^\p{L}])mån([^\p{L}]|$))", R"(\1månad\2)"},  // "Kr/mån" is for a month, and "man" a man
      {R"((?i)\sfør(\s*\?)\s*$)", R"( tidligere\1)"},          // "Har du jobbet her før?" is about the past
      {R"((^|[^\p{L}])är([^\p{L}]|$))", R"(\1er\2)"},          // "År" are years
      {R"((^|[^\p{L}])Är([^\p{L}]|$))", R"(\1Er\2)"},
      {R"((\p{Lu}{2,}):(\p{Ll}{1,4})\b)", R"(\1 \2)"}};  // "EU:n"
  static const Rewording last[]{
      {R"((?i)\bn(?:e |['’])(\p{L}+ pas\b))", R"(\1)"},  // "Je n'accepte pas", "je ne suis pas d'accord"
      {R"((?i)\b([dljnmst]|(?:jus|quel)?qu|[dn]ell|all|dall|sull|quest|un)['’](\p{L}))", R"(\1 \2)"}};
  const std::string plain = reworded(inCommonNorwegian(reworded(text, first)), nordic);
  return reworded(inPoliteFrench(inFriendlyPolish(inPlainCzech(inPlainFinnish(plain)))), last);
}

}  // namespace quillon::answers
