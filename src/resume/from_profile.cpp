/*
 * Makes an untailored résumé out of a profile, and tells a résumé's language from its wording.
 * FromProfile carries texts and lists over unchanged. LanguageOf counts small telltale words in
 * the headline, summary, titles and bullets, and the language with the most wins.
 */
#include "resume/from_profile.h"

#include <algorithm>
#include <array>

#include "base/phrases.h"
#include "base/text.h"

namespace quillon::resume {

Resume FromProfile(const profile::Profile& profile) {
  Resume resume;
  const profile::Basics& basics = profile.Basics;
  resume.Name = basics.Name;
  resume.Headline = basics.Headline;
  resume.Contact = {.Email = basics.Email, .Phone = basics.Phone, .Location = basics.Location, .Links = basics.Links};
  resume.Summary = basics.Summary;
  // A missing list and an empty one are different things, and the loop below adds nothing for
  // either, so presence has to be carried over separately.
  if (profile.Experience.present()) resume.Experience.makePresent();
  for (const profile::Experience& role : profile.Experience)
    resume.Experience.push_back({.Company = role.Company,
                                 .Title = role.Title,
                                 .Location = role.Location,
                                 .Start = role.Start,
                                 .End = role.End,
                                 .Current = role.Current,
                                 .Bullets = role.Highlights});
  resume.Education = profile.Education;
  resume.Skills = profile.Skills;
  resume.Languages = profile.Languages;
  resume.Certs = profile.Certs;
  return resume;
}

std::string LanguageOf(const Resume& resume) {
  // The index of a code is its bit in the table below: 1 << 0 for "en", 1 << 1 for "pt", 1 << 2
  // for "es". The two have to change together.
  constexpr std::array codes{"en", "pt", "es"};
  // Small words that the other two languages don't have.
  static const Phrases words{
      {1, {"the", "and", "of", "with", "for", "to", "from", "by", "in", "on", "at"}},
      {2, {"e", "com", "da", "das", "dos", "em", "um", "uma", "ao", "à", "na", "nas", "não", "pela", "pelo", "até"}},
      {4, {"y", "con", "del", "el", "la", "los", "las", "en", "una", "al", "más", "hasta"}}};
  std::array<int, codes.size()> counts{};
  const auto read = [&](std::string_view text) {
    const std::string lower = text::lower(text);
    for (const auto word : text::splitWhere(lower, [](char32_t rune) { return !text::isLetter(rune); }))
      for (size_t i = 0; i < codes.size(); ++i) counts[i] += bool(words.of(word) & (1u << i));
  };
  read(resume.Headline);
  read(resume.Summary);
  for (const Role& role : resume.Experience) {
    read(role.Title);
    for (const std::string& bullet : role.Bullets) read(bullet);
  }
  const auto most = std::ranges::max_element(counts);
  // A tie for the highest count gives no answer. That covers 0, 0, 0 as well, when no word of the
  // table occurs.
  return std::ranges::count(counts, *most) == 1 ? codes[size_t(most - counts.begin())] : "";
}

}  // namespace quillon::resume
