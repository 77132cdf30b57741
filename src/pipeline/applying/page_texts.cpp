/*
 * Cleans texts from employers' pages and passes them to the service. A PageScrubber is built once
 * from a profile; confirmCheck and formMapper each wrap one in a function that scrubs, trims and
 * shortens every text, calls the service and records the usage. Scrubbing comes before shortening
 * throughout.
 */
#include <set>

#include "base/text.h"
#include "crash/report.h"
#include "pipeline/applying/page_texts_internal.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view redacted = "<redacted>";
constexpr size_t mostOfPage = 4000, mostOfBefore = 600, mostOfLabel = 160;  // characters

bool isWord(char32_t rune) { return text::isLetter(rune) || text::isDigit(rune) || text::isMark(rune) || rune == '_'; }

// "Maria" isn't replaced in "Mariana".
std::string replaceWholeWords(const std::string& text, const Pattern& pattern, std::string_view replacement) {
  // A skipped match doesn't move `copied`, so its text is added along with the next piece. In
  // "Mariana Maria" the match at 0 is skipped, and the one at 8 first copies "Mariana " and then
  // adds the replacement.
  std::string out;
  size_t copied = 0;
  for (const Match& match : pattern.findAll(text)) {
    const std::string_view before = std::string_view(text).substr(0, match.start),
                           after = std::string_view(text).substr(match.end);
    if (!before.empty() && isWord(text::decodeLast(before).rune)) continue;
    if (!after.empty() && isWord(text::decode(after).rune)) continue;
    out += std::string_view(text).substr(copied, match.start - copied);
    out += replacement;
    copied = match.end;
  }
  return out + text.substr(copied);
}

// If the text were cut first, a name at the edge could be left as "Mar", which no pattern finds.
std::string cleaned(const PageScrubber& scrubber, std::string_view text, size_t most) {
  return std::string(text::firstCharacters(text::trim(scrubber.scrub(text)), most));
}

}  // namespace

PageScrubber::PageScrubber(const profile::Profile& profile) {
  const std::string& name = profile.Basics.Name;
  // The whole name comes first, so that "Maria da Silva" becomes one <redacted>. Word by word, the
  // "da" would remain, since parts of up to two characters are dropped below.
  std::vector<std::string> parts{text::squash(name)};
  for (const std::string_view word : text::fields(name)) parts.emplace_back(word);
  for (const std::string_view piece :
       text::splitWhere(name, [](char32_t rune) { return text::isSpace(rune) || rune == '-'; }))
    parts.emplace_back(piece);

  std::set<std::string> seen;
  for (const std::string& part : parts) {
    // This also drops empty pieces, and parts that differ only in case.
    if (text::characters(part) <= 2 || !seen.insert(text::lower(part)).second) continue;
    std::vector<std::string> words;
    for (const std::string_view word : text::fields(part)) words.push_back(patternQuoted(word));
    // A page may break the name across lines or use several spaces.
    words_.emplace_back("(?i)" + text::join(words, R"(\s+)"));
  }
  literals_ = {profile.Basics.Email, profile.Basics.Phone};
  for (const profile::Link& link : profile.Basics.Links) literals_.push_back(link.URL);
}

std::string PageScrubber::scrub(std::string_view text) const {
  // A digit, at least six digits or separators, and another digit: eight characters or more. A
  // date such as 2020-01-02 matches too.
  static const Pattern numbers(R"(\+?\d[\d ().-]{6,}\d)");
  std::string clean = crashreport::Scrub(text::repaired(text), literals_);
  for (const Pattern& word : words_) clean = replaceWholeWords(clean, word, redacted);
  return numbers.replaceAll(clean, "<number>");
}

ConfirmCheck confirmCheck(const Common& common, TaskClient& tasks, const profile::Profile& profile) {
  // `common` and `tasks` are held by reference and must outlive the returned function. The
  // scrubber keeps the profile as it was now.
  return [&common, &tasks, scrubber = std::make_shared<const PageScrubber>(profile)](
             const Context& context, std::string_view page, std::string_view before,
             bool addressChanged) -> Result<Confirmation> {
    const tasks::ClassifyConfirmationRequest request{.PageText = cleaned(*scrubber, page, mostOfPage),
                                                     .Before = cleaned(*scrubber, before, mostOfBefore),
                                                     .URLChanged = addressChanged};
    // Nothing is left to judge, so the service isn't called and no usage is recorded.
    if (request.PageText.empty()) return Confirmation{.Verdict = "unclear"};
    auto answer = TRY(tasks.ClassifyConfirmation(context, request));
    common.recordUsage("classify_confirmation");
    return Confirmation{std::move(answer.Verdict), answer.Probability};
  };
}

std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> formMapper(
    const Common& common, TaskClient& tasks, const profile::Profile& profile) {
  // The request is taken by value, so the caller's form keeps its original texts.
  return [&common, &tasks, scrubber = std::make_shared<const PageScrubber>(profile)](
             const Context& context, tasks::MapFormRequest request) -> Result<tasks::MapFormResponse> {
    const auto clean = [&](std::string& text) { text = cleaned(*scrubber, text, mostOfLabel); };
    clean(request.Heading);
    for (tasks::MapFormField& field : request.Fields) {
      // IDs stay as they are. A new text field must be added here, or it is sent unscrubbed.
      for (std::string* text : {&field.Label, &field.Name, &field.Placeholder, &field.Near}) clean(*text);
      for (std::string& option : field.Options) clean(option);
    }
    for (tasks::MapFormControl& control : request.Controls) clean(control.Text);
    auto answer = TRY(tasks.MapForm(context, request));
    common.recordUsage("map_form");
    return answer;
  };
}

}  // namespace quillon::pipeline
