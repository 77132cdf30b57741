#include "apply/summary.h"

#include <set>

#include "answers/options.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "apply/page_internal.h"
#include "base/text.h"

namespace quillon::apply {

std::string BindingWords(std::string_view text) {
  // Each line counts by itself, unless it continues the one before. Several answers in a row don't make a sentence.
  std::vector<std::string> said;
  for (const std::string_view line : text::split(text, "\n")) {
    const std::string_view words = text::trim(line);
    if (!said.empty() && !words.empty() && text::isLower(text::decode(words).rune))
      said.back() += fmt::format(" {}", words);
    else
      said.emplace_back(words);
  }
  std::erase_if(said, [](const std::string& words) {
    const answers::Control control{.Kind = "radio", .Label = words, .Options = {{.Label = "Yes"}, {.Label = "No"}}};
    return !answers::StatementIn(control).SaidBy(0);
  });
  return text::join(said, "\n");
}

std::string BindsBesideAnswers(const forms::Run& run, const std::vector<std::string>& linesBefore,
                               const std::vector<store::FieldResult>& told, std::string_view dialog) {
  static const std::string script = browser::PageScript(scripts::summaryText);
  const std::string summary = LookAt<std::string>(run, script, dialog).value_or("");
  // The page may show a question without the mark for required ones.
  const auto wordsOf = [](std::string_view line) { return answers::Normalize(answers::CleanLabel(line)); };
  std::set<std::string, std::less<>> known;
  for (const std::string& line : linesBefore) known.insert(wordsOf(line));
  for (const store::FieldResult& field : told) {  // the page shows the questions of all steps
    known.insert(wordsOf(field.Label));
    if (const auto [whose, question, named] = text::cut(field.Label, ": "); named) known.insert(wordsOf(question));
  }
  const auto isKnown = [&](std::string_view line) {
    const std::string words = wordsOf(line);
    const size_t last = words.rfind(' ');  // "I have read the terms. Yes": the answer may stand in the same line
    return known.contains(words) ||
           (last != words.npos &&
            answers::PolarityOf(std::string_view(words).substr(last + 1)) != answers::Polarity::None &&
            known.contains(std::string_view(words).substr(0, last)));
  };
  // His answers bind him to nothing: "Last position: Marketing Manager"
  const auto bindsByItself = [&](std::string_view line) {
    std::string left(line);
    for (const store::FieldResult& field : told)
      if (text::characters(field.Value) > 3) left = text::replaceAll(left, field.Value, "");
    return left == line || !BindingWords(left).empty();
  };
  std::vector<std::string_view> news;  // "Terms" alone is a label, and not a sentence
  for (const std::string_view line : text::split(summary, "\n"))
    if (text::fields(line).size() > 3 && !isKnown(line) && bindsByItself(line)) news.push_back(line);
  return BindingWords(text::join(news, "\n"));
}

}  // namespace quillon::apply
