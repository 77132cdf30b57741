#include <algorithm>
#include <vector>

#include "answers/sentences_internal.h"
#include "answers/wording.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

bool isCapital(std::string_view text) {
  const char32_t first = text.empty() ? U' ' : text::decode(text).rune;
  return first == U'¿' || first == U'"' || text::isDigit(first) || (text::isLetter(first) && !text::isLower(first));
}

// "Not in the U.S. yet? Tell us. (Optional)" is three sentences, each with the sign that ends it.
std::vector<std::string_view> sentencesOf(std::string_view text) {
  std::vector<std::string_view> sentences;
  const auto add = [&](size_t from, size_t to) {
    if (const std::string_view one = text::trim(text.substr(from, to - from)); !one.empty()) sentences.push_back(one);
  };
  size_t start = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    const std::string_view rest = text::trimLeft(text.substr(at + 1));
    bool ends = c == '\n' || c == '?';
    if ((c == '.' || c == '!') && at + 1 < text.size() && (text[at + 1] == ' ' || text[at + 1] == '\n')) {
      // A short word with a point is an abbreviation: "Inc.", "U.S."
      const std::string_view word = text::fields(text.substr(start, at - start)).empty()
                                        ? std::string_view()
                                        : text::fields(text.substr(start, at - start)).back();
      const bool shortened = c == '.' && (word.size() < 3 || text::contains(word, "."));
      ends = !shortened && (isCapital(rest) || rest.starts_with("("));
    }
    if (!ends) continue;
    while (at + 1 < text.size() && std::string_view("?!.").find(text[at + 1]) != std::string_view::npos) ++at;
    add(start, at + 1);
    start = at + 1;
  }
  add(start, text.size());
  return sentences;
}

bool asks(std::string_view sentence) { return text::trimRightOf(sentence, " .)*\"").ends_with('?'); }

std::string joined(const std::vector<std::string_view>& sentences) { return text::join(sentences, " "); }

}  // namespace

Said saidBy(std::string_view label, const Control& control) {
  Said said{.asks = std::string(label), .beside = "", .all = std::string(label)};
  if (control.LoneCheckbox() && Normalize(control.Options[0].Label) != Normalize(label))
    said.all = said.asks += ". " + control.Options[0].Label;
  const std::string beside = SaidBeside(control);
  if (!beside.empty()) said.all += ". " + beside;

  const std::vector<std::string_view> own = sentencesOf(said.asks), others = sentencesOf(beside);
  std::vector<std::string_view> asking, around;
  const auto first = std::ranges::find_if(own, asks);
  if (first != own.end()) {
    const auto last = std::ranges::find_if(own.rbegin(), own.rend(), asks).base();
    asking.assign(first, last);
    around.assign(own.begin(), first);
    around.insert(around.end(), last, own.end());
    around.insert(around.end(), others.begin(), others.end());
  } else {
    asking = own;
    for (const std::string_view sentence : others) (asks(sentence) ? asking : around).push_back(sentence);
  }
  std::string question = joined(asking);
  said.beside = joined(around);
  said.asks = std::move(question);
  return said;
}

Said saidBy(std::string_view label) { return saidBy(label, {}); }

}  // namespace quillon::answers
