// Reads a PDF from standard input and writes its text to standard output. A program of its own, so that a malformed
// file ends this and not the one that asked. Status 2: it can't be opened; 3: it needs a password.
#include <poppler-document.h>
#include <poppler-global.h>
#include <poppler-page.h>
#include <sys/resource.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <functional>
#include <iterator>
#include <memory>
#include <string_view>
#include <utility>

#include "render/page_text_internal.h"

namespace {

// Bitmap fonts of TeX don't tell which letters they draw: then the text holds their places in TeX's own table.
constexpr std::pair<char, std::string_view> texPlaces[] = {{0x10, "“"},  {0x11, "”"},  {0x12, "„"},   {0x13, "«"},
                                                           {0x14, "»"},  {0x15, "–"},  {0x16, "—"},   {0x1B, "ff"},
                                                           {0x1C, "fi"}, {0x1D, "fl"}, {0x1E, "ffi"}, {0x1F, "ffl"}};

std::string plain(const poppler::ustring& text) {
  std::string out;
  for (const char byte : text.to_utf8()) {
    const auto place = std::ranges::find(texPlaces, byte, &std::pair<char, std::string_view>::first);
    if (place == std::end(texPlaces))
      out += byte;
    else
      out += place->second;
  }
  return out;
}

bool isBold(std::string font) {
  for (char& c : font) c = char(std::tolower(uint8_t(c)));
  for (const std::string_view sign : {"bold", "black", "heavy", "demi", "semi", "medium", "cmbx", "cmcsc"})
    if (font.find(sign) != font.npos) return true;
  return false;
}

// Where a word stands for somebody who turns the page until he can read it.
quillon::render::PageWord upright(const poppler::text_box& box, const poppler::rectf& page) {
  const poppler::rectf at = box.bbox();
  quillon::render::PageWord word{at.left(),        at.right(),          at.top(),
                                 at.bottom(),      box.get_font_size(), isBold(box.get_font_name()),
                                 plain(box.text())};
  const double side = std::max(page.width(), page.height());
  for (int turns = box.rotation(); turns > 0; --turns)
    word = {word.top, word.bottom, side - word.right, side - word.left, word.size, word.bold, std::move(word.text)};
  return word;
}

// The words of a page, by the quarter turns in which they are written. A word whose letters are of several sizes or
// fonts comes in parts: "T" and "OBI" in small capitals.
std::array<quillon::render::PageWords, 4> wordsOf(const poppler::page& page) {
  std::array<quillon::render::PageWords, 4> turned;
  const quillon::render::PageWords* open = nullptr;
  std::pair<std::string, double> before;
  for (const poppler::text_box& box : page.text_list(poppler::page::text_list_include_font)) {
    if (box.text().empty()) continue;
    quillon::render::PageWords& words = turned[size_t(box.rotation()) % 4];
    quillon::render::PageWord word = upright(box, page.page_rect());
    const std::pair font(box.get_font_name(), box.get_font_size());
    const bool differs = font != std::exchange(before, font);
    if (differs && open == &words && std::abs(word.left - words.back().right) < word.size * 0.05 &&
        word.top < words.back().bottom && word.bottom > words.back().top) {
      words.back().right = word.right;
      words.back().text += word.text;
    } else {
      words.push_back(std::move(word));
    }
    open = box.has_space_after() ? nullptr : &words;
  }
  return turned;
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
  // What is written another way than most of its page stands beside the text: it is read after all pages.
  std::vector<quillon::render::PageText> pages, beside;
  for (int number = 0; number < document->pages(); ++number)
    if (const std::unique_ptr<poppler::page> page(document->create_page(number)); page) {
      auto turned = wordsOf(*page);
      std::ranges::stable_sort(turned, std::greater(), &quillon::render::PageWords::size);
      const std::string drawn = plain(page->text(poppler::rectf(), poppler::page::raw_order_layout));
      for (quillon::render::PageWords& words : turned)
        if (&words == &turned[0] || !words.empty()) (&words == &turned[0] ? pages : beside).push_back({words, drawn});
    }
  std::ranges::move(beside, std::back_inserter(pages));
  const std::string text = quillon::render::TextOfPages(pages);
  std::fwrite(text.data(), 1, text.size(), stdout);
  return std::fflush(stdout) == 0 ? 0 : 1;
}
