#include "base/pattern.h"
#include "base/text.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/residence_internal.h"
#include "judge/roles_internal.h"
#include "judge/words/places_internal.h"

namespace quillon::judge {
namespace {

// The words before the place where candidates must live. Words begin where no letter stands before them; "\b" doesn't
// work with accented letters.
const Pattern& residenceClause() {
  static const Pattern pattern(
      R"((?i)(?:^|[^\pL\pN_])(?:)"
      R"((?:must|required to|need to|needs to|have to)\s+(?:currently\s+)?(?:be\s+)?(?:physically\s+|permanently\s+|legally\s+)?)"
      R"((?:reside|residing|live|living|located|based|(?:a\s+)?residents?)\s+(?:in|within|of))"
      R"(|(?:must|required to|need to|needs to)\s+(?:be\s+)?(?:legally\s+)?(?:authorized|authorised|eligible|permitted)\s+)"
      R"(to\s+work\s+(?:in|within|from))"
      R"(|must\s+have\s+(?:the\s+)?(?:legal\s+|full\s+)?(?:right|authorization|authorisation|permission)\s+to\s+work\s+(?:in|within))"
      R"(|only\s+(?:be\s+)?(?:hiring|hire|recruiting|recruit|accepting\s+applications?|considering|consider|accept|employ|open\s+to)\s+)"
      R"((?:(?:candidates|applicants|people|residents|individuals|those|talent)\s+)?(?:who\s+(?:are|live|reside)\s+)?)"
      R"((?:(?:currently\s+)?(?:based|located|residing|living)\s+)?(?:in|from|within))"
      R"(|(?:role|position|job|opportunity|it)\s+is\s+(?:only\s+)?open\s+(?:only\s+)?to\s+)"
      R"((?:candidates|applicants|residents|people|individuals|those|talent)\s+(?:who\s+(?:are|live|reside)\s+)?)"
      R"((?:(?:currently\s+)?(?:based|located|residing|living)\s+)?(?:in|from|within))"
      R"(|(?:somente|apenas|exclusivamente|s[oó])\s+(?:para\s+)?(?:candidat[oa]s|pessoas|profissionais|residentes)\s+)"
      R"((?:que\s+(?:residam|morem|vivam|estejam)\s+|residentes\s+|localizad[oa]s\s+|baseadas?\s+)?(?:no|na|nos|nas|em))"
      R"(|(?:necess[aá]rio|obrigat[oó]rio|imprescind[ií]vel|precisa|precisam|deve|devem|requisito:?)\s+(?:\w+\s+){0,2}?)"
      R"((?:residir|morar|viver|ser\s+residente|estar\s+(?:localizad[oa]|baseado|baseada|sediad[oa]))\s+(?:no|na|nos|nas|em))"
      R"(|(?:solo|s[oó]lo|[uú]nicamente|exclusivamente)\s+(?:para\s+)?(?:candidat[oa]s|personas|profesionales|residentes)\s+)"
      R"((?:que\s+(?:residan|vivan|est[eé]n)\s+|residentes\s+|ubicad[oa]s\s+)?(?:en))"
      R"(|(?:necesario|imprescindible|indispensable|debes|deber[aá]s|debe|deben|requisito:?)\s+(?:\w+\s+){0,2}?)"
      R"((?:residir|vivir|ser\s+residente|estar\s+(?:ubicad[oa]|radicad[oa]))\s+en)\s+)");
  return pattern;
}

// One or several names with one to four capitalised words each.
const std::string namedPlaces =
    R"([A-Z][\w.]*(?:\s+[A-Z][\w.]*){0,3}(?:(?:\s*[/&,]\s*(?:(?:or|and)\s+)?|\s+(?:or|and)\s+)[A-Z][\w.]*(?:\s+[A-Z][\w.]*){0,3})*)";

// Places before "only": "US only", "EU/UK candidates only". They are in group 1.
const Pattern& onlyPlaces() {
  static const Pattern pattern(R"((?:^|[\s(\[:,])()" + namedPlaces + R"()(?:\s*-\s*|\s+))" +
                               R"((?i:(?:based\s+)?(?:candidates|applicants|residents|citizens)\s+only|only)\b)");
  return pattern;
}
// The same as a remark in parentheses.
const Pattern& bracketOnly() {
  static const Pattern pattern(R"([(\[]\s*)" + namedPlaces + R"((?:\s*-\s*|\s+)(?i:only)\s*[)\]])");
  return pattern;
}

enum SentenceWord : uint32_t {
  exclusion = 1,  // the sentence says that something isn't required
  cue = 2,        // the sentence is about who may apply
  perk = 4,       // the sentence is about pay and benefits
};
const Phrases& sentenceWords() {
  static const Phrases words{{exclusion, phrasesIn(words::requiresNothing)},
                             {cue, phrasesIn(words::applicants)},
                             {perk, phrasesIn(words::benefits)}};
  return words;
}

enum PlaceWord : uint32_t { endsPlace = 1, timeZone = 2, connects = 4 };
const Phrases& placeWords() {
  static const Phrases words{{endsPlace, phrasesIn(words::endsPlace)},
                             {timeZone, phrasesIn(words::timeZones)},
                             {connects, {"and", "or", "e", "y", "ou"}}};
  return words;
}

// The place with which a text begins: "the United States or Canada to apply" gives "United States or Canada". A list is
// taken as a whole, and a single name has at most eight words.
std::string placeAfter(std::string_view rest) {
  static const Pattern leadingThe(
      R"((?i)^(?:(?:the|anywhere in|anywhere within|one of the following countries:?)\s+)+)");
  if (const auto match = leadingThe.find(rest)) rest.remove_prefix(match->end);
  std::vector<std::string_view> place;
  size_t nameBegins = 0;
  while (!rest.empty()) {  // word by word, for the rest may be long
    const size_t end = std::min(rest.find_first_of(" ()[]"), rest.size());
    const std::string_view word = rest.substr(0, end);
    const std::string plain = text::lower(text::trimOf(word, ",:"));
    const uint32_t marks = placeWords().of(plain);
    if (marks & timeZone) return {};
    if (marks & endsPlace || text::trimOf(word, ",:") == "us" || place.size() == nameBegins + 8) break;
    if (!word.empty()) place.push_back(word);
    if (marks & connects || word.ends_with(',') || word.ends_with('/')) nameBegins = place.size();
    if (end == rest.size() || rest[end] != ' ') break;
    rest.remove_prefix(end + 1);
  }
  while (!place.empty() && placeWords().of(text::lower(text::trimOf(place.back(), ",:"))) & connects) place.pop_back();
  const std::string joined = text::join(place, " ");
  return std::string(text::trimRightOf(joined, ",:"));
}

// Whether "US only" in this sentence is about candidates, and not about a benefit or a product.
bool onlyAboutResidence(std::string_view sentence, uint32_t marks) {
  static const Phrases around = phrasesOf(words::aroundOnly);
  if (marks & perk) return false;
  // A remark in brackets is about the words before it: "Remote (US only)" limits the candidates, "Dental coverage (US
  // only)" doesn't.
  if (const auto remark = bracketOnly().find(sentence)) {
    const std::string before = NormText(sentence.substr(0, remark->start));
    const std::string_view last = std::string_view(before).substr(before.rfind(' ') + 1);
    return before.empty() || around.of(last) || sentenceWords().of(last) & cue ||
           roleVocabulary().of(last) & (roleHeadWord | genericRole | occupationWord);
  }
  if (marks & cue) return true;
  const std::string others = NormText(onlyPlaces().replaceAll(sentence, " "));
  bool all = true;
  eachWord(others, [&](size_t from, size_t to) { all &= around.endingAt(others, from, to) != 0; });
  return all;
}

// Whether the sentence only addresses some readers: "California residents only: see our notice".
bool addressesSome(std::string_view sentence, const Match& match) {
  static const Pattern people(R"((?i)(?:candidates|applicants|residents|citizens)\s+only$)");
  return sentence.substr(match.end).starts_with(':') && people.matches(match[0]);
}

// Whether the requirement only holds for some candidates: "US applicants must be authorized to work in the US".
bool bindsSome(std::string_view before) {
  static const Pattern people(
      R"((?i)([\pL.]+(?:\s+[\pL.]+)?)[\s-]+(?:based\s+)?(?:applicants?|candidates?|employees?|residents?|hires?|workers?)\s*$)"
      R"(|(?:applicants?|candidates?|employees?|hires?|workers?|those)\s+(?:who\s+(?:are|live|reside)\s+)?)"
      R"((?:(?:based|located|living|residing)\s+)?(?:in|from|within)\s+([\pL. ]+?),?\s*$)");
  // Only the last words matter, and a sentence may be very long.
  const auto match = people.find(before.substr(before.size() - std::min<size_t>(before.size(), 200)));
  if (!match) return false;
  const std::string_view place = match->has(1) ? (*match)[1] : (*match)[2];
  return places().direct(place).any();
}

// The patterns above can only match if both words of a pair are there.
bool mayNameResidence(uint32_t topics) {
  const auto both = [&](uint32_t pair) { return (topics & pair) == pair; };
  return topics & only || both(obliges | lives) || both(open | people) || both(onlyLatin | peopleLatin) ||
         both(obligesLatin | livesLatin);
}

// Calls place(text) for each place where candidates must live, until it returns true.
template <class Place>
void eachResidence(const PostingText& posting, Place&& place) {
  for (const Sentence& sentence : posting.sentences()) {
    if (sentence.inTitle || !mayNameResidence(sentence.topics)) continue;
    std::string text = withoutDottedAbbreviations(sentence.text);
    const std::string normal = NormText(text);
    const uint32_t marks = sentenceWords().in(normal);
    if (marks & exclusion) continue;
    if (normal.starts_with("for ") || normal.starts_with("para ") || normal.starts_with("caso ") ||
        normal.starts_with("si "))
      continue;
    text = Collapse(text);
    for (const Match& match : residenceClause().findAll(text))
      if (const std::string found = placeAfter(std::string_view(text).substr(match.end));
          !found.empty() && !bindsSome(std::string_view(text).substr(0, match.start)) && place(found))
        return;
    if (!(sentence.topics & only)) continue;
    const std::vector<Match> matches = onlyPlaces().findAll(text);
    if (matches.empty() || !onlyAboutResidence(text, marks)) continue;
    for (const Match& match : matches)
      if (!addressesSome(text, match) && place(std::string(match[1]))) return;
  }
}

}  // namespace

std::vector<std::string> residencePlaces(const PostingText& posting) {
  std::vector<std::string> out;
  eachResidence(posting, [&](const std::string& place) {
    out.push_back(place);
    return false;
  });
  return out;
}

std::string foreignResidence(const PostingText& posting, const LocationFilter& preferred) {
  std::string found;
  if (preferred.off()) return found;
  eachResidence(posting, [&](const std::string& place) {
    const auto verdict = preferred.judge(place);
    if (verdict.decided && !verdict.ok) found = place;
    return !found.empty();
  });
  return found;
}

bool namesPreferredPlace(std::string_view location, const LocationFilter& preferred) {
  bool preferredOne = false;
  eachPlace(places().direct(location), [&](int place) {
    preferredOne |=
        places().level(place) < regionLevel && (preferred.off() || preferred.fits(PlaceSet().set(size_t(place))));
  });
  return preferredOne;
}

}  // namespace quillon::judge
