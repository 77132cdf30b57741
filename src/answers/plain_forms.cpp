#include <unordered_map>

#include "answers/plain_forms_internal.h"
#include "answers/wording.h"
#include "answers/words/other_tongues_internal.h"
#include "base/pattern.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// "As-tu …?" and "Tu habites …?" ask as "Avez-vous …?" and "Habitez-vous …?" do.
std::string inPoliteFrench(std::string text) {
  static const std::unordered_map<std::string_view, std::string_view> irregular{
      {"as", "avez"},           {"es", "êtes"},           {"peux", "pouvez"},
      {"veux", "voulez"},       {"dois", "devez"},        {"sais", "savez"},
      {"viens", "venez"},       {"détiens", "détenez"},   {"connais", "connaissez"},
      {"pourrais", "pourriez"}, {"voudrais", "voudriez"}, {"aimerais", "aimeriez"},
      {"serais", "seriez"}};
  static const Pattern asked = [] {
    std::vector<std::string_view> verbs{
        "(?:habit|souhait|parl|accept|dispos|poss[èe]d|travaill|recherch|cherch|commenc|"
        "pr[ée]f[èe]r|ma[îi]tris|utilis|r[ée]sid|envisag)es"};
    for (const auto& [said, polite] : irregular) verbs.push_back(said);
    const std::string any = text::join(verbs, "|");
    return Pattern(fmt::format(R"((?i)\b(?:tu ({0})|({0})-tu)\b)", any));
  }();
  return asked.replaceAll(text, [](const Match& match) {
    const std::string verb = text::lower(match[1].empty() ? match[2] : match[1]);
    const auto found = irregular.find(verb);
    return fmt::format("{}-vous",
                       found != irregular.end() ? std::string(found->second) : verb.substr(0, verb.size() - 1) + "z");
  });
}

// "Czy posiada Pan/Pani …?", "Czy pracowała Pani …?" and "Czy jesteś gotowy/a …?" ask as "Czy posiadasz …?", "Czy
// pracowałeś …?" and "Czy jesteś gotowy …?" do.
std::string inFriendlyPolish(std::string_view text) {
  static const Pattern polish(R"((?i)\b(?:pan|pani|pana|jeste|czy)\b|[łśż])"),
      eitherEnding(R"((\p{L}(?:ł|łeś|[nwtr]y))(?:\s?/\s?-?|\(-?)(?:łaś|aś|ła|na|ny|a)\)?([^\p{L}]|$))"),
      his(R"((?i)\b(?:pana\s?/\s?pani|pani\s?/\s?pana|państwa)\b)"),
      person(R"((?i)\s+(?:pan\s?\(i\)|(?:pan(?:\s?/\s?pani|i\s?/\s?pana?|i)?|państwo)\b))"),
      present(
          R"((?i)\b(ma|posiada|może|pracuje|mieszka|zna|mówi|chce|wymaga|potrzebuje|wyraża|akceptuje|dysponuje|oczekuje|)"
          R"(preferuje|szuka|planuje|włada|obsługuje|rozważa|studiuje|zgadza)\b)"),
      is(R"((?i)\bjest\b)"), past(R"((\p{L}ł)a?(\s|[?.,]|$))"), woman(R"((\p{L}ł)aś)");
  if (!polish.matches(text)) return std::string(text);
  // "Z Reactem", "z Javą": names are bent, too.
  static const Pattern with(R"((\b[Zz]e? \p{Lu}[\p{L}.]*?\p{L}{2})(?:-?em|(ą))([^\p{L}]|$))");
  const std::string named = with.replaceAll(text, [](const Match& match) {
    if (text::contains(match[1], " Pan")) return std::string(match[0]);
    return fmt::format("{}{}{}", match[1], match.has(2) ? "a" : "", match[3]);
  });
  // "Chciał(a)by Pan/Pani …?"
  std::string plain = eitherEnding.replaceAll(text::replaceAll(named, "ł(a)by", "łby"), [](const Match& match) {
    return fmt::format("{}{}", match[1], match[2]);
  });
  plain = his.replaceAll(plain, "Twoje");
  if (const std::string alone = person.replaceAll(plain, ""); alone != plain) {
    const auto friendly = [](std::string_view ending) {
      return [ending](const Match& match) {
        return fmt::format("{}{}{}", match[1], ending, match.groups.size() > 2 ? match[2] : "");
      };
    };
    plain = past.replaceAll(is.replaceAll(present.replaceAll(alone, friendly("sz")), "jesteś"), friendly("eś"));
  }
  return woman.replaceAll(plain, [](const Match& match) { return fmt::format("{}eś", match[1]); });
}

// Who writes Nynorsk asks for an "Etternamn", and "Er du tilsett …?", where others in Norway ask for an "Etternavn",
// and "Er du ansatt …?". Here are only words that no other language has.
std::string inCommonNorwegian(std::string_view text) {
  static const std::unordered_map<std::string, std::string> common = [] {
    std::unordered_map<std::string, std::string> all;
    for (const std::string_view entry : text::fields(words::commonNorwegian)) {
      const auto [usual, others, separated] = text::cut(entry, "=");
      for (const std::string_view other : text::split(others, ",")) all.emplace(other, usual);
    }
    return all;
  }();
  static const Pattern how(R"((?i)\bkor (mange|lenge|lang|langt|ofte|snart|bur|har)\b)"), word(R"(\p{L}+)");
  const std::string asked = how.replaceAll(
      text, [](const Match& match) { return fmt::format("hvor {}", match[1] == "bur" ? "bor" : match[1]); });
  return word.replaceAll(asked, [](const Match& match) {
    const auto known = common.find(Normalize(match[0]));
    return known == common.end() ? std::string(match[0]) : known->second;
  });
}

// "Kr/mån" is for a month, and "man" a man. "År" are years, and "är" is what others write "er". "Har du jobbet her
// før?" is about the past, and "for" isn't.
std::string inPlainNordic(std::string_view text) {
  static const Pattern is(R"((^|[^\p{L}])([Ää])r([^\p{L}]|$))"), before(R"((?i)\sfør(\s*\?)\s*$)");
  static const Pattern month(R"((?i)(^|[^\p{L}])mån([^\p{L}]|$))");
  const std::string whole =
      month.replaceAll(text, [](const Match& match) { return fmt::format("{}månad{}", match[1], match[2]); });
  return is.replaceAll(
      before.replaceAll(whole, [](const Match& match) { return fmt::format(" tidligere{}", match[1]); }),
      [](const Match& match) { return fmt::format("{}{}r{}", match[1], match[2] == "ä" ? "e" : "E", match[3]); });
}

// "Zkušenosti s Javou", "se SAPem": names are bent as in Polish.
std::string inPlainCzech(std::string_view text) {
  static const Pattern czech(R"((?i)[ěřů]|\b(?:praxe|praxi|máte|umíte|pracujete|jste)\b)"),
      with(R"((\bse? \p{Lu}[\p{L}.]*\p{L})(?:em|(ou))([^\p{L}]|$))");
  if (!czech.matches(text)) return std::string(text);
  return with.replaceAll(
      text, [](const Match& match) { return fmt::format("{}{}{}", match[1], match.has(2) ? "a" : "", match[3]); });
}

// "Onko sinulla kokemusta Javasta?", "Kuinka kauan olet käyttänyt Exceliä?"
std::string inPlainFinnish(std::string_view text) {
  static const Pattern finnish(R"((?i)\b(?:oletko|olet|onko|sinulla|kokemus|kokemusta)\b)"),
      initials(R"((\p{Lu}{2,}):(\p{Ll}{1,4})\b)"),  // "EU:n"
      bent(R"((\s\p{Lu}[\p{L}.]+?)(?:i?(?:ss[aä]|st[aä]|ll[aä]|lt[aä])|iä|(a)a)([^\p{L}]|$))");
  const std::string plain =
      initials.replaceAll(text, [](const Match& match) { return fmt::format("{} {}", match[1], match[2]); });
  if (!finnish.matches(text)) return plain;
  return bent.replaceAll(plain, [](const Match& match) { return fmt::format("{}{}{}", match[1], match[2], match[3]); });
}

// Verbs whose second half ends the sentence: "Heb je een werkvergunning nodig?", "Können Sie sich Schichtarbeit
// vorstellen?", "Sind Sie mit Nachtarbeit einverstanden?"
std::string withVerbsTogether(std::string_view text) {
  static const std::pair<Pattern, std::string_view> verbs[]{
      {Pattern(R"((?i)\b(?:heb (?:je|jij)|hebt u|heeft u)\b([^.?!]*?)\s+nodig\b)"), "Behoeft u"},
      {Pattern(R"((?i)\b(?:k[öo]nn(?:t)?en Sie sich|k[öo]nn?(?:te)?st du dir)\b([^.?!]*?)\s+vorstellen\b)"),
       "Sind Sie bereit zu"},
      {Pattern(R"((?i)\b(?:(?:sind|w[äa]ren) Sie|(?:bist|w[äa]rst) du) mit\b([^.?!]*?)\s+einverstanden\b)"),
       "Sind Sie einverstanden mit"},
      {Pattern(R"((?i)\bwie w[üu]rde(?:n Sie|st du)\b([^.?!]*?)\s+(?:einsch[äa]tzen|bewerten|beurteilen)\b)"),
       "Wie würden Sie"},
      {Pattern(R"((?i)\bstimme\b([^.?!]*?)\s+zu\b)"), "stimme zu"},
      {Pattern(R"((?i)\bwillige\b([^.?!]*?)\s+ein\b)"), "willige ein"},
      {Pattern(R"((?i)^liegt\b([^.?!]*?)\s+vor\b)"), "Haben Sie"},
      // "Wie heißt du denn?", "Unter welcher Nummer erreicht dich der Chef?"
      {Pattern(R"((?i)\b(du|Sie|dir|dich|Ihnen|es|ist|sind) (?:denn|eigentlich)\b)"), ""},
      {Pattern(R"((?i)\berreicht (dich|Sie) (?:der|die|das|unser\p{L}*|Frau|Herr) \p{L}+)"), "erreichen wir "}};
  std::string together(text);
  for (const auto& [apart, whole] : verbs)
    together = apart.replaceAll(together, [&](const Match& match) { return fmt::format("{}{}", whole, match[1]); });
  return together;
}

}  // namespace

std::string inWholeWords(std::string_view text) {
  // "Infirmier(ère)", "développeur·se", "directeur/trice"
  static const Pattern ending(
      R"((\p{Ll})(?:(?:[:*_/]|/-|\()in(?:nen)?\b\)?|/r\b|(?:\(|[·/.]-?)(?:[nlstv]?e|i?[èe]re|euse|t?rice)s?(?:\)|·s\b|\b))|(\p{Ll}[ao])/[ao]\b|(\p{Ll}[lnt])(?:\(a\)|/-?a\b))"),
      elided(R"((?i)\b([dljnmst]|(?:jus|quel)?qu|[dn]ell|all|dall|sull|quest|un)['’](\p{L}))");
  static const Pattern shortened(R"((?i)\b(kat|kl)\.(\s*\p{L}))");  // "Prawo jazdy kat. C": no sentence ends there
  static const Pattern today(R"((?i)\b(aujourd)['’](hui)\b)");
  const std::string whole =
      today.replaceAll(text, [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
  const std::string joined = shortened.replaceAll(withVerbsTogether(whole), [](const Match& match) {
    return fmt::format("{} {}", match[1], text::trimLeft(match[2]));
  });
  static const Pattern paper(R"((\p{L}{3})(certificaat|certificaten)\b)");  // "F-gassencertificaat"
  const std::string apart =
      paper.replaceAll(joined, [](const Match& match) { return fmt::format("{} {}", match[1], match[2]); });
  const std::string plain = ending.replaceAll(text::replaceAll(apart, "–", "-"), [](const Match& match) {
    return fmt::format("{}{}{}", match[1], match[2], match[3]);
  });
  // "Je n'accepte pas", "je ne suis pas d'accord"
  static const Pattern denied(R"((?i)\bn(?:e |['’])(\p{L}+ pas\b))");
  const std::string said = denied.replaceAll(
      inPoliteFrench(inFriendlyPolish(inPlainCzech(inPlainFinnish(inPlainNordic(inCommonNorwegian(plain)))))),
      [](const Match& match) { return std::string(match[1]); });
  return elided.replaceAll(said, [](const Match& match) { return fmt::format("{} {}", match[1], match[2]); });
}

}  // namespace quillon::answers
