#pragma once
// Forms of JSON that boards use and the codec doesn't know.
#include <functional>

#include "base/json.h"
#include "base/text.h"

namespace quillon::ats {

// The largest boards have some thousand postings. An answer of many more was made to fill the memory: "{}," is three
// bytes, and a job of several hundred.
inline constexpr size_t mostPostings = 100'000;

// A list whose entries are handed on one by one instead of being kept: a board of 30 MB then costs its text and its
// jobs, but never its records too.
template <class Entry>
struct Each {
  std::function<void(Entry&)> use;
  static void readJson(json::Reader& reader, Each& each) {
    if (reader.readNull()) return;
    if (reader.kind() != json::Kind::array) return reader.mismatch("a list");
    size_t count = 0;
    reader.readArray([&] {
      if (++count > mostPostings) return reader.syntaxError("the list is too long");
      Entry entry{};
      reader.read(entry);
      if (!reader.failed() && each.use) each.use(entry);
    });
  }
  static void writeJson(json::Writer& writer, const Each&) { writer.null(); }
};

// What stands within a posting, and the postings of one page: no more than so many are kept, the rest is passed over.
template <class Entry, size_t most = 1000>
struct Few : std::vector<Entry> {
  static void readJson(json::Reader& reader, Few& few) {
    few.clear();
    if (reader.readNull()) return;
    if (reader.kind() != json::Kind::array) return reader.mismatch("a list");
    reader.readArray([&] {
      if (few.size() < most)
        reader.read(few.emplace_back());
      else
        reader.skip();
    });
  }
  static void writeJson(json::Writer& writer, const Few&) { writer.null(); }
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
