/*
 * Builds the plain and display forms of job keys, host names and places, leaving the handling of
 * characters to the text and jobs helpers.
 */
#include "judge/normalise.h"

#include "base/text.h"
#include "jobs/companies.h"

namespace quillon::judge {
std::string DedupeKey(const jobs::Job& job) {
  return jobs::NormalizeCompany(job.Company) + '|' + NormText(job.Title) + '|' + NormText(job.Location) + '|' +
         NormText(job.Department);
}

std::string NormHost(std::string_view host) { return text::lower(text::withoutSuffix(host, ".")); }

std::string JoinPlace(const std::vector<std::string_view>& parts) {
  std::string out;
  std::string_view before;
  for (std::string_view part : parts) {
    part = text::trim(part);
    // `before` is the last part kept, so a repeat is found even across an empty part, while "A",
    // "B", "A" stays whole.
    if (part.empty() || (!before.empty() && text::equalFold(part, before))) continue;
    if (!out.empty()) out += ", ";
    out += part;
    before = part;
  }
  return out;
}

std::string TitleWords(std::string_view text) {
  std::string out;
  for (const std::string_view word : text::fields(text)) {
    if (!out.empty()) out += ' ';
    const text::Decoded first = text::decode(word);
    // A first character that can't be decoded keeps its raw byte.
    if (first.valid)
      text::append(out, text::upper(first.rune));
    else
      out += word[0];
    out += word.substr(size_t(first.size));
  }
  return out;
}

}  // namespace quillon::judge
