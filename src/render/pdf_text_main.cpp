// Reads a PDF from standard input and writes its text to standard output. A program of its own, so that a malformed
// file ends this and not the one that asked. Status 2: it can't be opened; 3: it needs a password.
#include <poppler-document.h>
#include <poppler-global.h>
#include <poppler-page.h>
#include <sys/resource.h>

#include <cstdio>
#include <memory>
#include <string>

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
    const poppler::byte_array text = page->text(poppler::rectf(), poppler::page::raw_order_layout).to_utf8();
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fputs("\n\n", stdout);
  }
  return std::fflush(stdout) == 0 ? 0 : 1;
}
