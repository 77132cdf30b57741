// Reads a PDF from standard input and writes its text to standard output. A program of its own, so that a malformed
// file ends this and not the one that asked. Status 2: it can't be opened; 3: it needs a password.
#include <poppler-document.h>
#include <poppler-global.h>
#include <poppler-page.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace {

std::string plain(const poppler::ustring& text) {
  const poppler::byte_array bytes = text.to_utf8();
  return {bytes.begin(), bytes.end()};
}

// Pairs of words with a wide gap between them on one line of the page, as "Exchange Denver,": a tab, or a right margin.
std::set<std::string> wordsApart(const poppler::page& page) {
  struct Word {
    double left, right, middle, height;
    std::string text;
  };
  std::vector<Word> words;
  for (const poppler::text_box& box : page.text_list())
    if (const poppler::rectf at = box.bbox(); box.rotation() == 0)
      words.push_back({at.left(), at.right(), (at.top() + at.bottom()) / 2, at.height(), plain(box.text())});
  std::ranges::sort(words, {}, &Word::middle);
  std::set<std::string> apart;
  for (size_t from = 0, to = 0; from < words.size(); from = to) {  // line by line
    while (to < words.size() && words[to].middle - words[from].middle <= words[from].height * 0.4) ++to;
    std::sort(words.begin() + ptrdiff_t(from), words.begin() + ptrdiff_t(to),
              [](const Word& a, const Word& b) { return a.left < b.left; });
    for (size_t i = from + 1; i < to; ++i)
      if (words[i].left - words[i - 1].right > words[i].height * 1.2)
        apart.insert(words[i - 1].text + " " + words[i].text);
  }
  return apart;
}

// The text with tabs where its words stand apart.
std::string withTabs(std::string text, const std::set<std::string>& apart) {
  size_t before = 0;  // where the word before the blank begins
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '\n') before = at + 1;
    if (text[at] != ' ') continue;
    const size_t end = std::min(text.find_first_of(" \n", at + 1), text.size());
    if (apart.contains(text.substr(before, end - before))) text[at] = '\t';
    before = at + 1;
  }
  return text;
}

}  // namespace

int main() {
  const rlimit none{0, 0}, seconds{60, 60};
  ::setrlimit(RLIMIT_CORE, &none);
  ::setrlimit(RLIMIT_CPU, &seconds);
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)  // they reserve terabytes
  const rlimit memory{rlim_t(2) << 30, rlim_t(2) << 30};
  ::setrlimit(RLIMIT_AS, &memory);
#endif
  std::string bytes;
  char buffer[65536];
  while (const size_t count = std::fread(buffer, 1, sizeof buffer, stdin)) bytes.append(buffer, count);

  poppler::set_debug_error_function([](const std::string&, void*) {}, nullptr);
  const std::unique_ptr<poppler::document> document(
      poppler::document::load_from_raw_data(bytes.data(), int(bytes.size())));
  if (!document) return 2;
  if (document->is_locked()) return 3;
  for (int number = 0; number < document->pages(); ++number) {
    const std::unique_ptr<poppler::page> page(document->create_page(number));
    if (!page) continue;
    const std::string text =
        withTabs(plain(page->text(poppler::rectf(), poppler::page::raw_order_layout)), wordsApart(*page));
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fputs("\n\n", stdout);
  }
  return std::fflush(stdout) == 0 ? 0 : 1;
}
