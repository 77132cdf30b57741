// Reads a PDF from standard input and writes its text to standard output. A program of its own, so that a malformed
// file ends this and not the one that asked. Status 2: it can't be opened; 3: it needs a password.
#include <poppler-document.h>
#include <poppler-global.h>
#include <poppler-page.h>
#include <sys/resource.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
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

// A word whose letters are of several sizes or fonts comes in parts: "T" and "OBI" in small capitals.
std::vector<quillon::render::PageWord> wordsOf(const poppler::page& page) {
  std::vector<quillon::render::PageWord> words;
  bool open = false;
  for (const poppler::text_box& box : page.text_list(poppler::page::text_list_include_font)) {
    const poppler::rectf at = box.bbox();
    if (box.rotation() != 0 || box.text().empty()) continue;
    const double size = box.get_font_size();
    if (open && std::abs(at.left() - words.back().right) < size * 0.05 && at.top() < words.back().bottom &&
        at.bottom() > words.back().top) {
      words.back().right = at.right();
      words.back().text += plain(box.text());
    } else {
      words.push_back(
          {at.left(), at.right(), at.top(), at.bottom(), size, isBold(box.get_font_name()), plain(box.text())});
    }
    open = !box.has_space_after();
  }
  return words;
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
  std::vector<quillon::render::PageText> pages;
  for (int number = 0; number < document->pages(); ++number)
    if (const std::unique_ptr<poppler::page> page(document->create_page(number)); page)
      pages.push_back({wordsOf(*page), plain(page->text(poppler::rectf(), poppler::page::raw_order_layout))});
  const std::string text = quillon::render::TextOfPages(pages);
  std::fwrite(text.data(), 1, text.size(), stdout);
  return std::fflush(stdout) == 0 ? 0 : 1;
}
