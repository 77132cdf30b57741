// Coverage-guided nonsense for the documents that decide what is installed and run. tools/fuzz builds and runs it; the
// first byte chooses the reader.
#include <cstdlib>

#include "adapters/authority.h"
#include "adapters/field_checks_internal.h"
#include "adapters/pattern_shape_internal.h"
#include "adapters/strict_json.h"
#include "adapters/trust.h"
#include "base/text.h"

namespace {
using namespace quillon;

void must(bool holds) {
  if (!holds) std::abort();
}

int64_t lettersOf(std::string_view text) {
  return std::ranges::count_if(text::runes(text), [](char32_t c) { return text::isLetter(c) || text::isDigit(c); });
}
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const std::string text(reinterpret_cast<const char*>(data) + 1, size - 1);
  switch (data[0] % 6) {
    case 0:
      if (const auto recipe = adapters::LoadRecipe(text)) {
        // What was read is all there was: written again it is as good.
        must(adapters::LoadRecipe(json::write((*recipe)->Document())).has_value());
        (void)adapters::BindRecipe(*recipe, adapters::Origin::Downloaded);
      }
      break;
    case 1:
      if (const auto catalog = adapters::ParseCatalog(text)) {
        const std::string again = json::write(*catalog);
        must(adapters::ParseCatalog(again).has_value());
        for (const auto& release : catalog->Releases)
          (void)adapters::CatalogIndex(*catalog).Select({.ID = release.ID, .Runtime = {}, .Channel = "beta"});
      }
      break;
    case 2: (void)adapters::ParseTimestamp(text); break;
    case 3: {  // a pattern, a zero byte, and a text: no match says less than the pattern demands
      const auto parts = text::cut(text, std::string_view("\0", 1));
      if (parts.before.size() > 200 || !text::valid(parts.before) || !text::valid(parts.after)) break;
      const auto pattern = Pattern::parse(parts.before);
      if (!pattern) break;
      const int64_t least = adapters::MinLiteralRunes(adapters::ShapeOf(parts.before));
      must(!pattern->matches(parts.after) || lettersOf(parts.after) >= least);
      break;
    }
    case 4:
      if (adapters::CheckArtifactURL(text)) {
        const auto url = Url::parse(text);
        must(url && url->Scheme == "https" && !url->HasUser && !text::contains(url->Path, "/../"));
      }
      break;
    case 5: {
      const auto parts = text::cut(text, " ");
      const auto a = adapters::ParseVersion(parts.before), b = adapters::ParseVersion(parts.after);
      if (a && b) must(a->Compare(*b) == -b->Compare(*a));
      break;
    }
  }
  return 0;
}
