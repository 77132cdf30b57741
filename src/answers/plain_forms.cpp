#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/other_tongues_internal.h"

namespace quillon::answers {
namespace {

// "As-tu …?" and "Tu habites …?" ask as "Avez-vous …?" and "Habitez-vous …?" do.
std::string inPoliteFrench(std::string_view text) {
  static const Meanings irregular(words::politeFrench);
  static const Pattern asked = [] {
    std::vector<std::string_view> verbs{words::friendlyFrench};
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
      {R"((?i)\b(?:pana\s?/\s?pani|pani\s?/\s?pana|państwa)\b)", "Twoje"}};
  if (!polish.matches(text)) return std::string(text);
  std::string plain = reworded(text, toAnybody);
  if (const std::string alone = person.replaceAll(plain, ""); alone != plain)
    plain = reworded<words::friendlyPolish>(alone);
  return reworded<words::polishToWomen>(plain);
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
  static const Rewording names[]{{R"((\bse? \p{Lu}[\p{L}.]*\p{L})ou([^\p{L}]|$))", R"(\1a\2)"},
                                 {R"((\bse? \p{Lu}[\p{L}.]*\p{L})em([^\p{L}]|$))", R"(\1\2)"}};
  return matches<words::soundsCzech>(text) ? reworded(text, names) : std::string(text);
}

// "Onko sinulla kokemusta Javasta?", "Kuinka kauan olet käyttänyt Exceliä?"
std::string inPlainFinnish(std::string_view text) {
  static const Rewording names[]{
      {R"((\s\p{Lu}[\p{L}.]+?)(?:i?(?:ss[aä]|st[aä]|ll[aä]|lt[aä])|iä|(a)a)([^\p{L}]|$))", R"(\1\2\3)"}};
  return matches<words::soundsFinnish>(text) ? reworded(text, names) : std::string(text);
}

}  // namespace

std::string inWholeWords(std::string_view text) {
  const std::string plain = reworded<words::nordicWords>(inCommonNorwegian(reworded<words::wholeWords>(text)));
  return reworded<words::withoutApostrophes>(inPoliteFrench(inFriendlyPolish(inPlainCzech(inPlainFinnish(plain)))));
}

}  // namespace quillon::answers
