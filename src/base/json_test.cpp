/*
 * Pins down how JSON is written and how it is read, leniently, strictly or not at all. The two
 * sample structs hand their members to a callback, and that one list serves both directions: it
 * gives the key order on output and the member for a key on input. Output is compared byte for
 * byte, so reordering Job's list breaks a test.
 */
#include "base/json.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace quillon {
namespace {

struct Pay {
  int64_t Min = 0;
  static void fields(auto& self, auto&& field) { field("min", self.Min); }
  bool operator==(const Pay&) const = default;
};
struct Job {
  std::string Title;
  int32_t Count = 0;
  double Score = 0;
  bool Flag = false;
  Time At;
  List<std::string> Tags;
  std::vector<Pay> Pays;
  std::optional<Pay> One;
  std::map<std::string, int64_t> Years;
  json::Raw Rest;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("count", self.Count);
    field("score", self.Score);
    field("flag", self.Flag, json::omitEmpty);
    field("at", self.At);
    field("tags", self.Tags);
    field("pays", self.Pays, json::omitEmpty);
    field("one", self.One, json::omitEmpty);
    field("years", self.Years, json::omitEmpty);
    field("rest", self.Rest, json::omitEmpty);
  }
  bool operator==(const Job&) const = default;
};

TEST(Json, WritesStableBytes) {
  Job job;
  // A default list is absent, so it becomes null here and [] in writeForPage. Empty fields marked
  // omitEmpty vanish, while the unmarked title and count stay.
  EXPECT_EQ(json::write(job), R"({"title":"","count":0,"score":0,"at":"0001-01-01T00:00:00Z","tags":null})");
  EXPECT_EQ(json::writeForPage(job), R"({"title":"","count":0,"score":0,"at":"0001-01-01T00:00:00Z","tags":[]})");
  job.Title = "<a> & \"é\"\n\x01\u2028\xff";
  job.Score = 0.5;
  job.Tags = List<std::string>::given();
  job.One = Pay{3};
  // std::map sorts by bytes: Z (0x5a) comes before b (0x62), and é, which starts with 0xc3, comes
  // last.
  job.Years = {{"b", 1}, {"Z", 2}, {"é", 3}};
  job.Rest.text = R"({"k": 1.50})";
  const std::string text = json::write(job);
  EXPECT_EQ(text,
            R"({"title":"\u003ca\u003e \u0026 \"é\"\n\u0001\u2028)"
            "\ufffd"
            R"(","count":0,"score":0.5,)"
            R"("at":"0001-01-01T00:00:00Z","tags":[],"one":{"min":3},"years":{"Z":2,"b":1,"é":3},"rest":{"k": 1.50}})");
  EXPECT_EQ(json::write(*json::read<Job>(text)), text);
  EXPECT_EQ(json::writeIndented(Pay{1}), "{\n  \"min\": 1\n}");
}

TEST(Json, ReadsLeniently) {
  // The key title matches in any case and the later duplicate wins, giving y. The unknown key is
  // skipped whole, even with a ] inside a string, and the null in pays still makes an entry, hence
  // two.
  const auto job =
      json::read<Job>(R"( {"TITLE":"x","title":"y","other":[{"a":[1,"]"]}],"count":null,"pays":[{"min":1},null],
      "tags":["\ud83d\ude00","\ud83d!","a\/b"],"at":"2026-03-01T09:30:00+02:00"} )");
  ASSERT_TRUE(job) << job.error().text();
  EXPECT_EQ(job->Title, "y");
  EXPECT_EQ(job->Tags, (List<std::string>{"\U0001F600", "\ufffd!", "a/b"}));
  EXPECT_EQ(job->Pays.size(), 2u);
  EXPECT_EQ(job->At.offset(), 7200);
  EXPECT_EQ(json::read<std::string>("\"a\xff\"").value(), "a\ufffd");
}

TEST(Json, AWrongTypeCostsOnlyItself) {
  Job job;
  job.Count = 4;
  const auto done = json::readOver(job, R"({"count":1.5,"title":"kept","score":"x"})");
  ASSERT_FALSE(done);
  // Both count and score have a wrong type, but the error names the first. The title between them
  // is stored all the same.
  EXPECT_EQ(done.error().text(), "count: 1.5 is not a whole number in range");
  EXPECT_EQ(job.Title, "kept");
  EXPECT_EQ(job.Count, 4);
  EXPECT_FALSE(json::readOver(job, R"({"title":"lost",)"));
  EXPECT_EQ(job.Title, "kept") << "a syntax error changes nothing";
  // One past the largest int64_t; the next line is one past the largest int32_t.
  EXPECT_FALSE(json::read<Pay>(R"({"min":9223372036854775808})"));
  EXPECT_FALSE(json::read<Job>(R"({"count":2147483648})"));
}

TEST(Json, RefusesWhatIsNoJson) {
  for (const char* bad : {"",       " ",   "{",          "[1,]",  "[1 2]", "{\"a\":}", "{\"a\" 1}", "{a:1}",
                          "01",     "1.",  "-",          "tru",   "\"a",   "\"\\x\"",  "\"\\ud8\"", "{} x",
                          "\"\n\"", "[1}", "{\"a\":1,}", "nullx", "\"\\",  "\"\\u12"})
    EXPECT_FALSE(json::read<json::Raw>(bad) || json::read<json::Value>(bad)) << bad;
}

TEST(Json, DeepNestingIsAnErrorNotACrash) {
  // So many open brackets would exhaust the stack of a reader that recursed without a depth limit.
  // The calls reach them as a free value, under a skipped key and as raw text.
  const std::string open(64 << 20, '[');
  EXPECT_FALSE(json::read<json::Value>(open));
  EXPECT_FALSE(json::read<Job>("{\"other\":" + open));
  EXPECT_FALSE(json::read<json::Raw>(open));
}

TEST(Json, StrictReading) {
  EXPECT_TRUE(json::read<Pay>(R"({"min":1})", json::Mode::strict));
  for (const char* bad : {R"({"Min":1})", R"({"min":1,"min":1})", R"({"min":1,"max":1})"})
    EXPECT_FALSE(json::read<Pay>(bad, json::Mode::strict)) << bad;
}

TEST(Json, FreeValuesKeepTheirDigits) {
  const auto value = json::read<json::Value>(R"({"a":[12345678901234567890,true],"b":{"c":"d"}})");
  // Too large for int64_t and too long for a double to hold exactly, so the digits are kept as
  // text.
  EXPECT_EQ((*value)["a"][0].number(), "12345678901234567890");
  EXPECT_EQ((*value)["b"]["c"].string(), "d");
  EXPECT_TRUE((*value)["x"]["y"][3].isNull());
  EXPECT_EQ(json::write(*value), R"({"a":[12345678901234567890,true],"b":{"c":"d"}})");
}

}  // namespace
}  // namespace quillon
