#include "base/text.h"

#include <gtest/gtest.h>

#include "base/accents.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/time.h"
#include "base/url.h"
#include "base/xml.h"

namespace quillon {
namespace {

using Texts = std::vector<std::string_view>;

TEST(Text, StoredKeysKeepTheirFoldingOfAccents) {
  const std::string letters = "são ångström ýÿ łódź straße ćēž x–\xff";
  EXPECT_EQ(text::withoutAccents(letters), "sao angstrom yy lodz strasse cez x–\xff");
  EXPECT_EQ(text::withoutAccents(letters, text::Accents::ofQuestionKeys), "sao angstrom yy łodź straße ćēž x–\xff");
  EXPECT_EQ(text::withoutAccents(letters, text::Accents::ofJobKeys), "sao angstrom ýÿ lodz strasse ćēž x–\xff");
}

TEST(Text, BrokenBytesNeverHurt) {
  const std::string broken = "a\xff\xc3(\xe2\x82\xf0\x9f\x98\x80\xed\xa0\xbd";
  EXPECT_FALSE(text::valid(broken));
  EXPECT_TRUE(text::valid(text::repaired(broken)));
  EXPECT_EQ(text::characters(broken), 10u);
  EXPECT_EQ(text::fromRunes(text::runes(broken)), text::repaired(broken));
  EXPECT_EQ(text::firstBytes("aé", 2), "a");
  EXPECT_EQ(text::firstCharacters("aéb", 2), "aé");
  for (size_t cut = 0; cut <= broken.size(); ++cut) {
    (void)text::trim(broken.substr(cut));
    (void)text::lower(broken.substr(cut));
    EXPECT_TRUE(text::valid(text::decomposed(broken.substr(0, cut))));
  }
}

TEST(Phrases, AreFoundInATextOrAreIt) {
  const Phrases places{{1, {"city centre", "downtown"}}, {2, {"centre"}}, {4, {"south city centre"}}};
  const struct {
    std::string_view text;
    uint32_t in, of;
  } cases[]{{"city centre", 3, 1},       {"centre", 2, 2}, {"downtown", 1, 1},     {"in the city centre", 3, 0},
            {"south city centre", 7, 4}, {"city", 0, 0},   {"scity centre", 2, 0}, {"", 0, 0}};
  for (const auto& [text, in, of] : cases) {
    EXPECT_EQ(places.in(text), in) << text;
    EXPECT_EQ(places.of(text), of) << text;
  }
}

TEST(Text, WhiteSpaceAndCaseAreUnicode) {
  EXPECT_EQ(text::trim("\u00a0\u2003 x y\u3000\n"), "x y");
  EXPECT_EQ(text::fields(" a\u00a0b\t\tc "), (Texts{"a", "b", "c"}));
  EXPECT_EQ(text::squash("  a \n b "), "a b");
  EXPECT_EQ(text::lower("AÇÃO Σ"), "ação σ");
  EXPECT_EQ(text::lower("İ"), "i") << "one code point at a time";
  EXPECT_TRUE(text::equalFold("SÃO paulo", "são PAULO"));
  EXPECT_EQ(text::split("a,,b", ","), (Texts{"a", "", "b"}));
  EXPECT_EQ(text::replaceAll("aXbX", "X", "--"), "a--b--");
}

TEST(Text, QuotesForeignText) {
  EXPECT_EQ(text::quoted("é\"\\\n\x1b\u200b\u00a0\xff"), R"("é\"\\\n\x1b\u200b\u00a0\xff")");
}

TEST(Text, NumbersIgnoreTheLocale) {
  EXPECT_EQ(text::number("1.5"), 1.5);
  EXPECT_FALSE(text::number("1,5"));
  EXPECT_FALSE(text::integer("12x"));
  EXPECT_FALSE(text::integer("99999999999999999999"));
  EXPECT_EQ(text::numberText(1234.5), "1234.5");
  EXPECT_EQ(text::numberText(1e21), "1e+21");
  EXPECT_EQ(text::numberText(1e-7), "1e-7");
  EXPECT_EQ(text::numberText(0.1), "0.1");
}

TEST(Text, BytesAsText) {
  EXPECT_EQ(text::base64("ab"), "YWI=");
  EXPECT_EQ(text::base64Url("\xfb\xff"), "-_8");
  for (const char* good : {"YWI=", "YWI"}) EXPECT_EQ(text::fromBase64(good), "ab");
  for (const char* bad : {"Y", "YW=I", "Y W I"}) EXPECT_FALSE(text::fromBase64(bad)) << bad;
  EXPECT_EQ(text::fromHex("00fF"), std::string("\0\xff", 2));
  EXPECT_FALSE(text::fromHex("0g"));
}

TEST(Time, ReadsAndWritesFromYearOne) {
  EXPECT_EQ(Time().rfc3339(), "0001-01-01T00:00:00Z");
  EXPECT_TRUE(Time::parse("0001-01-01T00:00:00Z")->isZero());
  for (const char* text : {"2026-03-01T09:30:00.25Z", "1969-12-31T23:59:59.999999999-05:30",
                           "2024-02-29T00:00:00+14:00", "9999-12-31T23:59:59Z"})
    EXPECT_EQ(Time::parse(text)->rfc3339(), text);
  EXPECT_EQ(Time::parse("2026-03-01T09:30:00.25+01:00")->fixed(), "2026-03-01T08:30:00.250000000Z");
  for (const char* text :
       {"", "2026-03-01", "2026-02-29T00:00:00Z", "2026-13-01T00:00:00Z", "2026-03-01T24:00:00Z", "2026-03-01T00:00:00",
        "2026-03-01T00:00:00.Z", "2026-03-01T00:00:00Zx", "0000-01-01T00:00:00+03:00", "9999-12-31T23:59:59-03:00"})
    EXPECT_FALSE(Time::parse(text)) << text;
  EXPECT_EQ(Time::parse("2026-12-25T10:00:00Z")->civil().weekday, 5);
  EXPECT_EQ(*Time::parse("2026-12-25T10:00:00Z"), *Time::parse("2026-12-25T07:00:00-03:00"));
  EXPECT_EQ(*Time::parse("9999-12-31T23:59:59Z") - Time(), Duration::max());
  EXPECT_EQ((*Time::parse("2026-01-01T00:00:00Z") - 1ns).rfc3339(), "2025-12-31T23:59:59.999999999Z");
  EXPECT_EQ(Time::fromCivil(2026, 14, 31).rfc3339(), "2027-03-03T00:00:00Z");
}

TEST(Time, ADayBeginsOnceWhereMidnightComesTwice) {
  const char* before = std::getenv("TZ");
  const std::string zone = before ? before : "";
  // Cuba: on 1 November 2026 the clock goes back from 1:00 to 0:00; on 8 March it goes from 0:00 to 1:00.
  ::setenv("TZ", "CST5CDT,M3.2.0/0,M11.1.0/1", 1);
  ::tzset();
  for (const int month : {1, 7}) {
    (void)Time::fromLocal(2026, month, 15);
    EXPECT_EQ(Time::fromLocal(2026, 11, 1, 12).startOfDay().rfc3339(), "2026-11-01T00:00:00-04:00");
    EXPECT_EQ(Time::fromLocal(2026, 11, 1, 1, 30).rfc3339(), "2026-11-01T01:30:00-05:00");
    EXPECT_EQ(Time::fromLocal(2026, 3, 8, 12).startOfDay().rfc3339(), "2026-03-08T01:00:00-04:00");
  }
  before ? ::setenv("TZ", zone.c_str(), 1) : ::unsetenv("TZ");
  ::tzset();
}

TEST(Time, DurationsReadAsInMessages) {
  const std::pair<Duration, const char*> cases[] = {{10min, "10m0s"}, {20s, "20s"},      {1h, "1h0m0s"},
                                                    {1500ms, "1.5s"}, {150ms, "150ms"},  {0s, "0s"},
                                                    {-90s, "-1m30s"}, {1050us, "1.05ms"}};
  for (const auto& [duration, text] : cases) EXPECT_EQ(durationText(duration), text);
}

TEST(Pattern, FindsGroupsAndEmptyMatches) {
  const Pattern word(R"((\w)(\d)?)");
  const auto match = word.find("- a1", 1);
  ASSERT_TRUE(match);
  EXPECT_EQ(match->start, 2u);
  EXPECT_EQ((*match)[2], "1");
  EXPECT_FALSE(word.find("b")->has(2));
  EXPECT_EQ(Pattern("x*").replaceAll("axbé", "-"), "-a-b-é-");
  EXPECT_EQ(Pattern(R"(\s*,\s*)").split("a , b,c"), (Texts{"a", "b", "c"}));
  EXPECT_TRUE(Pattern("^" + patternQuoted("a.b(")).matches("a.b(c"));
  EXPECT_THROW(Pattern("("), std::logic_error);
}

TEST(Url, KeepsWhatWasWritten) {
  for (const char* text :
       {"https://user:pa%20ss@example.com:8080/a%2Fb/c?x=1&y#part", "http://[::1]:80/", "mailto:a@b.c",
        "http://example.com:", "/a/b?", "https://example.com", "//host/x", "a/b?c=d", "file:///etc/x"}) {
    const auto url = Url::parse(text);
    ASSERT_TRUE(url) << text;
    EXPECT_EQ(url->text(), text);
  }
  const auto url = *Url::parse("HTTPS://Ana:secret@Example.com:443/a%20b");
  EXPECT_EQ(url.Scheme, "https");
  EXPECT_EQ(url.hostName(), "Example.com");
  EXPECT_EQ(url.port(), "443");
  EXPECT_EQ(url.Path, "/a b");
  EXPECT_EQ(url.shown(), "https://Ana:***@Example.com:443/a%20b");
  for (const char* bad :
       {"http://a b/", "http://[::1", "http://x:8x/", "%zz", ":x", "http://x/\n", "http://x/%g1", "1a:b", "//%2Fhost"})
    EXPECT_FALSE(Url::parse(bad)) << bad;
}

TEST(Url, Resolves) {
  const auto base = *Url::parse("https://example.com/a/b/c?q=1");
  const std::pair<const char*, const char*> cases[] = {
      {"d", "https://example.com/a/b/d"},      {"../d?x", "https://example.com/a/d?x"},
      {"/d", "https://example.com/d"},         {"//other.org/x", "https://other.org/x"},
      {"../../../..", "https://example.com/"}, {"", "https://example.com/a/b/c?q=1"},
      {"http://x.y/z", "http://x.y/z"},        {"#top", "https://example.com/a/b/c?q=1#top"}};
  for (const auto& [reference, want] : cases) EXPECT_EQ(base.resolve(reference)->text(), want) << reference;
}

TEST(Url, Queries) {
  const auto query = Query::parse("b=2&a=x+y%26&a=&bad=%zz&c;d&e");
  EXPECT_EQ(query.get("a"), "x y&");
  EXPECT_TRUE(query.has("e"));
  EXPECT_EQ(query.text(), "a=x+y%26&a=&b=2&e=");
  EXPECT_FALSE(Query::parseStrict("a;b"));
  EXPECT_EQ(pathEscaped("a/b;c d&é"), "a%2Fb%3Bc%20d&%C3%A9");
  EXPECT_TRUE(isLoopbackLiteral("127.9.9.9"));
  EXPECT_TRUE(isLoopbackLiteral("::1"));
  EXPECT_FALSE(isLoopbackLiteral("127.1"));
}

TEST(Xml, SeesWhatDefinesEntities) {
  const std::string wide("<\0!\0D\0O\0C\0T\0Y\0P\0E\0", 18);
  EXPECT_TRUE(xml::definesEntities("<?xml version='1.0'?><!DOCTYPE d [<!ENTITY % a '%b;'>]>"));
  EXPECT_TRUE(xml::definesEntities(wide));
  EXPECT_TRUE(xml::definesEntities("<?xml version='1.0' encoding='UTF-7'?>+ADwAIQ-DOCTYPE"));
  EXPECT_FALSE(xml::definesEntities("<?xml version='1.0' encoding='UTF-8'?><a>DOCTYPE</a>"));
  xml::EntityWatch pieces;
  EXPECT_FALSE(pieces.sees("<a/><!DOC"));
  EXPECT_TRUE(pieces.sees("TYPE"));
}

}  // namespace
}  // namespace quillon
