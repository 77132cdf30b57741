#include "service/speech.h"

#include <set>

#include "base/json.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "profile/answer_keys.h"
#include "tasks/candidate.h"
#include "tasks/refusal.h"

namespace quillon::standins {
namespace {

std::string plain(std::string_view text) { return judge::NormText(profile::SpellOutSigns(text::lower(text))); }

// Words that two texts share without being about the same thing.
const std::set<std::string_view>& empty() {
  static const std::set<std::string_view> words = {
      "the",      "and",     "for",         "with",    "you",   "your",   "our",    "are",    "will",    "this",
      "that",     "from",    "have",        "has",     "not",   "but",    "who",    "what",   "when",    "how",
      "all",      "can",     "any",         "was",     "were",  "their",  "they",   "them",   "its",     "into",
      "per",      "use",     "work",        "working", "team",  "teams",  "job",    "role",   "company", "experience",
      "years",    "year",    "new",         "more",    "other", "senior", "junior", "pleno",  "staff",   "lead",
      "para",     "com",     "uma",         "por",     "que",   "dos",    "das",    "nos",    "nas",     "mais",
      "como",     "seu",     "sua",         "voce",    "nossa", "nosso",  "ser",    "ter",    "sao",     "vaga",
      "trabalho", "empresa", "experiencia", "anos",    "area",  "sobre",  "entre",  "remote", "remoto"};
  return words;
}

}  // namespace

Speech Speech::of(std::string_view language) { return Speech(!tasks::NormalizeLanguage(language).empty()); }

Speech Speech::ofText(std::string_view text) {
  const std::string words = " " + judge::NormText(text::firstBytes(text, 6000)) + " ";
  const auto count = [&](std::initializer_list<std::string_view> signs) {
    size_t found = 0;
    for (const std::string_view sign : signs)
      for (size_t at = words.find(sign); at != words.npos; at = words.find(sign, at + 1)) ++found;
    return found;
  };
  return Speech(count({" de ", " para ", " com ", " voce ", " uma ", " e ", " em ", " nao ", " vaga ", " sua "}) >
                count({" the ", " and ", " you ", " with ", " to ", " of ", " a ", " for ", " is ", " your "}));
}

std::string Speech::list(const std::vector<std::string>& items, size_t most) const {
  std::string out;
  const size_t count = std::min(most, items.size());
  for (size_t i = 0; i < count; ++i) {
    if (i > 0) out += i + 1 == count ? (portuguese_ ? " e " : " and ") : ", ";
    out += items[i];
  }
  return out;
}

Words::Words(std::string_view text) : plain_(" " + plain(text) + " ") {}

bool Words::has(std::string_view phrase) const {
  const std::string wanted = plain(phrase);
  return !wanted.empty() && text::contains(plain_, " " + wanted + " ");
}

bool Words::names(std::string_view phrases) const {
  for (const std::string_view phrase : text::split(phrases, ",")) {
    const bool open = phrase.ends_with("*");
    if (text::contains(plain_, fmt::format(" {}{}", text::withoutSuffix(phrase, "*"), open ? "" : " "))) return true;
  }
  return false;
}

size_t Words::shared(const Words& other) const {
  std::set<std::string_view> mine;
  for (const auto word : text::fields(plain_))
    if (word.size() > 2 && !empty().contains(word)) mine.insert(word);
  size_t count = 0;
  for (const auto word : text::fields(other.plain_)) count += mine.erase(word);
  return count;
}

Reply refusal(int status, std::string message, std::string code) {
  return Reply::json(json::write(tasks::ErrorResponse{std::move(message), std::move(code)}), status);
}

}  // namespace quillon::standins
