#pragma once
// Forms of JSON that boards use and the codec doesn't know.
#include <functional>

#include "base/json.h"
#include "base/text.h"

namespace quillon::ats {

// A list whose entries are handed on one by one instead of being kept: a board of 30 MB then costs its text and its
// jobs, but never its records too.
template <class Entry>
struct Each {
  std::function<void(Entry&)> use;
  static void readJson(json::Reader& reader, Each& each) {
    if (reader.readNull()) return;
    if (reader.kind() != json::Kind::array) return reader.mismatch("a list");
    reader.readArray([&] {
      Entry entry{};
      reader.read(entry);
      if (!reader.failed() && each.use) each.use(entry);
    });
  }
  static void writeJson(json::Writer& writer, const Each&) { writer.null(); }
};

// A number that may also come as a text; anything else counts as 0.
struct FlexNumber {
  double Value = 0;
  static void readJson(json::Reader& reader, FlexNumber& number) {
    const std::string_view raw = text::trimOf(text::trim(reader.skip()), "\"");
    number.Value = text::number(raw).value_or(0);
  }
  static void writeJson(json::Writer& writer, const FlexNumber& number) { writer.number(number.Value); }
};

// {"name": …}, which boards put around every word.
struct Named {
  std::string Name;
  static void fields(auto& self, auto&& field) { field("name", self.Name); }
};

}  // namespace quillon::ats
