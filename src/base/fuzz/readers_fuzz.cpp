// Coverage-guided nonsense for everything that reads text from outside. tools/fuzz builds and runs it; the first byte
// chooses the reader.
#include <cstdlib>

#include "base/json.h"
#include "base/text.h"
#include "base/url.h"

namespace {
using namespace quillon;

// Takes in many of the forms the codec reads, and holds itself through Children, so that nested
// input drives readRecord recursively.
struct Record {
  std::string Text;
  int32_t Number = 0;
  double Real = 0;
  bool Flag = false;
  Time At;
  List<std::string> Texts;
  std::vector<Record> Children;
  std::optional<std::string> Maybe;
  std::map<std::string, int64_t> Counts;
  json::Raw Raw;
  json::Value Any;
  static void fields(auto& self, auto&& field) {
    field("t", self.Text);
    field("n", self.Number);
    field("r", self.Real);
    field("f", self.Flag);
    field("a", self.At);
    field("l", self.Texts);
    field("c", self.Children);
    field("m", self.Maybe);
    field("k", self.Counts);
    field("w", self.Raw);
    field("v", self.Any);
  }
};

// Aborting makes the fuzzer keep the input as a crash; unlike assert, it also works when NDEBUG is
// defined.
void must(bool holds) {
  if (!holds) std::abort();
}
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  // A single byte of input leaves an empty text, which the readers must cope with too.
  const std::string text(reinterpret_cast<const char*>(data) + 1, size - 1);
  switch (data[0] % 5) {
    case 0: {
      const auto value = json::read<json::Value>(text);
      // Raw goes through Reader::skip and Value through readArray and readObject, so this holds
      // the two walks over the grammar to the same verdict.
      must(value.has_value() == json::read<json::Raw>(text).has_value());
      if (value) {  // writing settles after the first time
        const std::string once = json::write(*value);
        must(text::valid(once) && json::write(*json::read<json::Value>(once)) == once);
      }
      break;
    }
    case 1:
      // The input itself can't be compared, because lenient reading drops unknown keys and repairs
      // text; only the first and second writing must agree.
      if (const auto record = json::read<Record>(text)) {
        const std::string once = json::write(*record);
        const auto again = json::read<Record>(once);
        must(again && json::write(*again) == once);
      }
      break;
    // Nothing is compared here; the run only has to end without a crash.
    case 2: (void)json::read<Record>(text, json::Mode::strict); break;
    case 3:
      if (const auto url = Url::parse(text)) {
        const auto again = Url::parse(url->text());
        must(again && again->text() == url->text() && again->Host == url->Host && again->Path == url->Path);
        (void)url->shown();
        (void)url->query().text();
        (void)Url::parse("https://example.com/a/b")->resolve(*url);
      }
      break;
    case 4:
      if (const auto time = Time::parse(text)) {
        // Both written forms must read back as the same time, not merely as some time.
        must(Time::parse(time->rfc3339()) == time && Time::parse(time->fixed()) == time);
      }
      break;
  }
  return 0;
}
