/*
 * Picks job titles out of a profile's headline and latest positions, in two ways that share the
 * vocabulary and the classifier. ProfileRoles cuts the text into pieces, drops the employer and
 * keeps a title as it was written. SuggestRoles also divides at brackets and conjunctions, tidies
 * each part for display and accepts words that merely end like an occupation. In both, the
 * headline comes before the positions, and a title needs one to six canonical words and a family
 * from the classifier.
 */
#include "judge/titles.h"

#include "base/text.h"
#include "judge/roles_internal.h"

namespace quillon::judge {
namespace {

// The text before these marks, which are searched for one after the other in the remaining text. A mark at the start
// doesn't count.
std::string_view cutBefore(std::string_view text, std::initializer_list<std::string_view> marks) {
  // The marks must be given in lower case, since only the text's letters are folded before the
  // comparison.
  for (const std::string_view mark : marks) {
    // Compared letter by letter, so that the position is right in the original text: some letters have a different size
    // in lower case.
    for (size_t at = 0; at + mark.size() <= text.size(); ++at) {
      const std::string_view here = text.substr(at, mark.size());
      if (!std::equal(here.begin(), here.end(), mark.begin(),
                      [](char a, char b) { return (a >= 'A' && a <= 'Z' ? a | 0x20 : a) == b; }))
        continue;
      // A mark at position 0 also ends the search for that mark, so a second one further on
      // doesn't cut either.
      if (at > 0) text = text.substr(0, at);
      break;
    }
  }
  return text;
}

std::vector<std::string_view> splitAt(std::string_view text, std::u32string_view marks) {
  return text::splitWhere(text, [&](char32_t c) { return marks.find(c) != marks.npos; });
}

bool isKnown(const Classifier* classifier, std::string_view title) {
  if (!classifier) return false;
  const auto known = classifier->Class(title);
  // An answer without families counts as unknown, just like no answer.
  return known && !known->Families.empty();
}

// The parts of a headline that look like job titles: "Product Manager & UX Designer" has two.
std::vector<std::string> titleParts(std::string_view text) {
  std::string marked(text);
  // The dashes are replaced together with their spaces, so the hyphen in "Full-stack" doesn't
  // split the title.
  for (const std::string_view mark : {" – ", " — ", " - ", "(", ")"}) marked = text::replaceAll(marked, mark, "|");
  std::vector<std::string> out;
  for (const std::string_view piece : splitAt(marked, U"|•·,;/")) {
    // The added spaces let a conjunction at the end of a piece match, as in "Design &". One at the
    // start lands at position 0, where cutBefore ignores it.
    const std::string padded = fmt::format(" {} ", piece);
    bool halved = false;
    for (const std::string_view conjunction : {" and ", " & ", " e ", " y "}) {
      const std::string_view before = cutBefore(padded, {conjunction});
      if (before.size() == padded.size()) continue;
      out.emplace_back(before);
      // Each piece is halved once, at the first conjunction of the list that it contains: "A & B &
      // C" gives "A" and "B & C". The halves are copied because `padded` ends with this round.
      out.emplace_back(std::string_view(padded).substr(before.size() + conjunction.size() - 1));
      halved = true;
      break;
    }
    if (!halved) out.emplace_back(piece);
  }
  return out;
}

std::string cleanRoleTitle(std::string_view part) {
  part = cutBefore(part, {" at ", " @ ", " na ", " no ", " em ", " en "});
  // "+" and "#" belong to a title, or "C++" and "C#" would lose their ends.
  const auto belongs = [](char32_t c) { return text::isLetter(c) || text::isDigit(c) || c == U'+' || c == U'#'; };
  while (!part.empty() && !belongs(text::decode(part).rune)) part.remove_prefix(size_t(text::decode(part).size));
  while (!part.empty() && !belongs(text::decodeLast(part).rune))
    part.remove_suffix(size_t(text::decodeLast(part).size));
  if (part.empty()) return {};
  const std::string squashed = text::squash(part);
  const text::Decoded first = text::decode(squashed);
  std::string out;
  text::append(out, text::upper(first.rune));
  return out.append(squashed, size_t(first.size));
}

bool readsAsRole(const RoleWords& words) {
  return std::any_of(words.begin(), words.end(), [](const std::string& word) {
    if (roleVocabulary().of(word) & (roleHeadWord | occupationWord)) return true;
    // The word must be three bytes longer than the ending: "artist" passes, "list" and a bare
    // "ist" don't.
    for (const std::string_view ending : {"ist", "ian", "ista", "eira", "eiro", "ora"})
      if (word.size() >= ending.size() + 3 && word.ends_with(ending)) return true;
    return false;
  });
}

}  // namespace

std::vector<std::string> ProfileRoles(const Classifier* classifier, const profile::Profile& profile) {
  // These are views into `profile`; only accepted titles are copied.
  std::vector<std::string_view> candidates;
  for (const std::string_view piece : splitAt(profile.Basics.Headline, U"|•·,;/–—")) {
    const auto [before, after, found] = text::cut(piece, " - ");
    candidates.insert(candidates.end(), {before, after});
  }
  for (size_t i = 0; i < std::min<size_t>(profile.Experience.size(), 2); ++i)
    candidates.push_back(profile.Experience[i].Title);

  std::vector<std::string> out;
  for (std::string_view candidate : candidates) {
    candidate = text::trim(cutBefore(candidate, {" at ", " @ ", " na ", " em "}));
    const RoleWords words = canonicalRole(candidate);
    if (words.empty() || words.size() > 6) continue;
    if (std::none_of(words.begin(), words.end(),
                     [](const auto& word) { return roleVocabulary().of(word) & roleHeadWord; }))
      continue;
    if (!isKnown(classifier, candidate)) continue;
    // Only case is ignored here, so the same words in another order are kept as a second title.
    // SuggestRoles compares sets of words instead.
    if (std::any_of(out.begin(), out.end(), [&](const auto& kept) { return text::equalFold(kept, candidate); }))
      continue;
    out.emplace_back(candidate);
  }
  return out;
}

std::vector<std::string> SuggestRoles(size_t most, const Classifier* classifier, const profile::Profile& profile) {
  std::vector<std::string> parts = titleParts(profile.Basics.Headline);
  for (size_t i = 0; i < std::min<size_t>(profile.Experience.size(), 4); ++i)
    for (std::string& part : titleParts(profile.Experience[i].Title)) parts.push_back(std::move(part));

  std::vector<std::string> out;
  std::set<RoleSet> seen;  // two parts with the same words are the same role
  for (const std::string& part : parts) {
    std::string title = cleanRoleTitle(part);
    const RoleWords words = canonicalRole(title);
    if (words.empty() || words.size() > 6 || !readsAsRole(words) || !isKnown(classifier, title)) continue;
    // The insertion comes last, so that a rejected title never enters `seen`. The first spelling
    // of a role wins.
    if (seen.insert(RoleSet(words.begin(), words.end())).second) out.push_back(std::move(title));
  }
  // The headline's parts were added first, so they keep their places when the list is shortened.
  if (out.size() > most) out.resize(most);
  return out;
}

}  // namespace quillon::judge
