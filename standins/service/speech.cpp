/*
 * Brings texts into one normal form, lower case with signs spelled out, and answers from it which
 * phrases they hold, where these stand and how many words of weight two texts share. Words keeps
 * that form with a blank at both ends, and its searches use the blanks as word borders. WrittenIn
 * tells the language by counting common words; Speech::ofText builds on it, and AsSentence asks
 * that before it touches a lone "i".
 */
#include "service/speech.h"

#include <algorithm>
#include <set>

#include "base/json.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/reasons.h"
#include "profile/signs.h"
#include "tasks/candidate.h"
#include "tasks/refusal.h"

namespace quillon::standins {
namespace {

std::string plain(std::string_view text) { return judge::NormText(profile::SpellOutSigns(text::lower(text))); }

// Words that two texts share without being about the same thing.
const std::set<std::string_view>& empty() {
  // Entries have to be in the form that plain() gives, such as "voce" without its accent, or they
  // match nothing. Words of one or two letters needn't stand here: shared() drops them by length.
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
  const std::string_view language = WrittenIn(text);
  return Speech(language == "portuguese" ||
                language == "spanish");  // Spanish readers understand it better than English
}

std::string_view WrittenIn(std::string_view text) {
  static constexpr std::pair<std::string_view, std::string_view> languages[] = {
      {"english", "the,and,you,with,to,of,for,is,your,our,we,in,are"},
      {"portuguese", "de,para,com,voce,uma,em,nao,e,da,do,que,sua,os,na,no"},
      {"spanish", "de,para,con,una,en,y,el,los,las,que,del,tu,por,la"},
      {"german", "der,die,und,mit,fur,sie,wir,ist,ein,eine,von,zu,den,im,bei"},
      {"french", "de,et,le,les,des,vous,une,pour,avec,nous,du,est,votre,la"},
      {"italian", "di,e,il,per,con,una,che,del,della,sei,nel,la,gli"},
      {"dutch", "de,en,het,een,van,je,met,voor,wij,is,bij,op,zijn"}};
  const std::string plain = judge::NormText(text::firstBytes(text, 6000));
  std::map<std::string_view, int> count;
  for (const std::string_view word : text::fields(plain)) ++count[word];
  std::string_view best = languages[0].first;
  int most = 0;
  for (const auto& [language, words] : languages) {
    int found = 0;
    for (const std::string_view word : text::split(words, ",")) found += count.contains(word) ? count[word] : 0;
    // A tie keeps the earlier row: "de para" scores 2 for Portuguese and 2 for Spanish, and
    // Portuguese stays. Without a single hit English remains.
    if (found > most) most = found, best = language;
  }
  return best;
}

std::set<std::string> Beginnings(std::string_view text) {
  std::set<std::string> found;
  const Words words(text);
  // Comparing a word with itself borrows the filter of shared(): 1 for a word of weight, 0 for one
  // like "sobre".
  for (const std::string_view word : text::fields(words.text()))
    if (word.size() > 3 && Words(word).shared(Words(word)) > 0) found.emplace(word.substr(0, 5));
  return found;
}

std::string Speech::list(const std::vector<std::string>& items, size_t most) const {
  std::string out;
  const size_t count = std::min(most, items.size());
  for (size_t i = 0; i < count; ++i) {
    // The last joiner goes by count, so three items with most = 2 give "Go and SQL".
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

size_t Words::find(std::string_view phrase, size_t* last) const {
  // An empty phrase would otherwise search for two blanks in a row.
  if (phrase.empty()) return plain_.npos;
  const auto first = text::cut(phrase, "*");
  // Without "*" the closing blank is searched for too, so "go" misses "google". The phrase is
  // taken as it is; only has() normalises it.
  const std::string begin = fmt::format(" {}{}", first.before, first.found ? "" : " ");
  for (size_t at = plain_.find(begin); at != plain_.npos; at = plain_.find(begin, at + 1)) {
    size_t end = at + begin.size();
    std::string_view rest = first.after;
    while (!rest.empty() && end != plain_.npos) {  // each "*" ends a word
      // For "form* de contratacao" this skips from " form" to the blank after "formas", where " de
      // contratacao " must follow at once; if not, the search moves on to the next " form".
      end = std::min(plain_.find(' ', end), plain_.size());
      const auto next = text::cut(rest, "*");
      const std::string part = fmt::format("{}{}", next.before, next.found ? "" : " ");
      end = plain_.compare(end, part.size(), part) == 0 ? end + part.size() : plain_.npos;
      rest = next.after;
    }
    if (end == plain_.npos) continue;
    // The end is the blank after the match, so it survives the erasing in without() and keeps the
    // neighbouring words apart.
    if (last) *last = phrase.ends_with("*") ? plain_.find(' ', end) : end - 1;
    return at;
  }
  return plain_.npos;
}

std::string Words::without(std::string_view phrase) const {
  Words left(*this);
  size_t end = 0;
  // Each round searches the shortened text from its start: " a a b " without "a" becomes " a b ",
  // then " b ".
  for (size_t at = left.find(phrase, &end); at != plain_.npos; at = left.find(phrase, &end))
    left.plain_.erase(at, end - at);
  return left.plain_;
}

bool Words::names(std::string_view phrases) const {
  const auto list = text::split(phrases, ",");
  return std::ranges::any_of(list, [&](std::string_view phrase) { return find(phrase) != plain_.npos; });
}

size_t Words::shared(const Words& other) const {
  std::set<std::string_view> mine;
  for (const auto word : text::fields(plain_))
    if (word.size() > 2 && !empty().contains(word)) mine.insert(word);
  size_t count = 0;
  // erase gives 1 for the first meeting and 0 after it, so a repeated word counts once.
  for (const auto word : text::fields(other.plain_)) count += mine.erase(word);
  return count;
}

std::string AsSentence(std::string_view note) {
  static const Pattern self(R"(^(?:[Ii]|[Ee]u|[Ww]e|[Nn]ós)\s+)"), alone(R"(\bi\b('|’|\s))");
  std::string text = text::squash(self.replaceAll(text::trim(note), ""));
  // The check for a closing mark below needs a last character, and size() - 1 would wrap round on
  // an empty text.
  if (text.empty()) return {};
  if (!Speech::ofText(text).portuguese())
    text = alone.replaceAll(text, [](const Match& match) { return fmt::format("I{}", match[1]); });
  if (!text::contains(".!?", text.substr(text.size() - 1))) text += '.';
  return judge::Capitalize(text);
}

Reply refusal(int status, std::string message, std::string code) {
  return Reply::json(json::write(tasks::ErrorResponse{std::move(message), std::move(code)}), status);
}

}  // namespace quillon::standins
