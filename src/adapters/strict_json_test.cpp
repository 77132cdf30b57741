/*
 * Decodes small documents into a record that has a member of each shape the schema knows, and
 * compares the exact refusal texts. Since the texts are compared whole, the cases also fix which
 * check speaks first when a document breaks several rules.
 */
#include "adapters/strict_json.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace quillon::adapters {
namespace {

struct Inner {
  int64_t Count = 0;
  static void fields(auto& self, auto&& field) { field("count", self.Count); }
};
struct Outer {
  std::string ID;
  std::optional<Inner> One;
  std::vector<Inner> Many;
  std::map<std::string, Inner> Named;
  // A free-form value has no schema, so the cases below use it to show that duplicates are found
  // there as well.
  json::Value Any;
  Time At;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("one", self.One);
    field("many", self.Many);
    field("named", self.Named);
    field("any", self.Any);
    field("at", self.At);
  }
};

// Gives one string for both outcomes, so that a table can hold them. The usual limit of 1 MiB
// keeps size out of the cases that aren't about it.
std::string whyRefused(std::string_view document, size_t most = 1 << 20) {
  const auto read = DecodeStrictJSON<Outer>(document, most);
  return read ? "accepted" : read.error().text();
}
// The object is depth 0 and its value depth 1, so nested(64) puts its innermost array at depth 64,
// the last one allowed.
std::string nested(int levels) {
  return R"({"any":)" + std::string(size_t(levels), '[') + std::string(size_t(levels), ']') + "}";
}

TEST(StrictJson, HasExactlyOneReading) {
  // Oddities that are accepted: space around the value, half a surrogate pair, a number too large
  // for a double in a free-form value, and null for a time.
  const auto read = DecodeStrictJSON<Outer>(
      R"( {"id":"a\ud800","one":{"count":-3},"many":[{"count":1}],"named":{"X Y":{}},"any":{"Free":1e999},"at":null} )",
      200);
  ASSERT_TRUE(read) << read.error().text();
  // The lone surrogate became U+FFFD, which is EF BF BD in UTF-8.
  EXPECT_EQ(read->ID, "a\xef\xbf\xbd");
  EXPECT_EQ(read->One->Count, -3);
  EXPECT_TRUE(read->Named.contains("X Y") && read->At.isZero());

  const std::pair<std::string, std::string_view> cases[] = {
      {"", "document is empty"},
      {"  ", "unexpected end of JSON input"},
      {"{\"id\":\"\xff\"}", "document is not valid UTF-8"},
      {R"({"Id":""})", R"(JSON object key "Id" is not an exact field name)"},
      {R"({"id":"","ID":""})", R"(duplicate JSON object key "ID" (keys are compared case-insensitively))"},
      {R"({"one":{"Count":1}})", R"(JSON object key "Count" is not an exact field name)"},
      {R"({"many":[{},{"more":1}]})", R"(JSON object key "more" is not an exact field name)"},
      {R"({"named":{"a":{},"A":{}}})", R"(duplicate JSON object key "A" (keys are compared case-insensitively))"},
      {R"({"any":[{"b":1,"\u0062":2}]})", R"(duplicate JSON object key "b" (keys are compared case-insensitively))"},
      {R"({"id":{"b":1,"b":2}})", R"(duplicate JSON object key "b" (keys are compared case-insensitively))"},
      {R"({"any":{"é":1}})", R"(JSON object key "é" must be printable ASCII)"},
      {R"({"any":{"\u001f":1}})", R"(JSON object key "\x1f" must be printable ASCII)"},
      {"{}{}", "document contains a trailing JSON value"},
      {"{} 1", "document contains a trailing JSON value"},
      {R"({"one":{"count":1.0}})", "count: 1.0 is not a whole number in range"},
      {R"({"one":{"count":true}})", "count: expected a number, found a flag"},
      {R"({"at":""})", R"(at: "" is not a time)"},
      {nested(64), "accepted"},
      {nested(65), "document nesting exceeds 64 levels"},
      {text::replaceAll(nested(64), "[]", "[1]"), "document nesting exceeds 64 levels"},
  };
  for (const auto& [document, why] : cases) EXPECT_EQ(whyRefused(document), why) << document;
  EXPECT_TRUE(whyRefused("{}x").starts_with("document contains trailing data: ")) << whyRefused("{}x");
  // Trailing space is no second value, but it counts towards the size: "{}" and two spaces are 4
  // bytes, a third space makes 5.
  EXPECT_EQ(whyRefused("{}  ", 4), "accepted");
  EXPECT_EQ(whyRefused("{}   ", 4), "document is 5 bytes; the maximum is 4");
}

}  // namespace
}  // namespace quillon::adapters
