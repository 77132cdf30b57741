#include "judge/normalise.h"

#include <gtest/gtest.h>

#include "judge/markup.h"
#include "judge/values.h"

namespace quillon::judge {
namespace {

TEST(Normalise, PlainForms) {
  for (const auto& [text, expected] : std::vector<std::pair<std::string, std::string>>{
           {"Ação – São Paulo!", "acao sao paulo"},
           {"  C++ / C#  ", "c c"},
           {"STRASSE Straße ŁÓDŹ", "strasse strasse lodz"},
           {"a\u0301b", "a b"},  // a combining accent separates: stored keys depend on it
           {"İstanbul №5 ٣", "istanbul 5 ٣"},
           {"Ελλάδα 東京", "ελλάδα 東京"},
           {"x\xff\xc3y", "x y"},
           {"", ""},
           {"…", ""}})
    EXPECT_EQ(NormText(text), expected) << text;

  jobs::Job job;
  EXPECT_EQ(DedupeKey(job), "|||");
  job.Company = "Acme Ltda.";
  job.Title = "Engenheiro(a) de Software";
  job.Location = "São Paulo, SP";
  EXPECT_EQ(DedupeKey(job), "acme|engenheiro a de software|sao paulo sp|");
}

TEST(Normalise, Places) {
  EXPECT_EQ(JoinPlace({"São Paulo", "são paulo", "", "Brazil"}), "São Paulo, Brazil");
  EXPECT_EQ(TitleWords("data  engineer"), "Data Engineer");
  EXPECT_EQ(NormHost("Jobs.Example.COM."), "jobs.example.com");
  EXPECT_EQ(SolidesCityName("SÃO JOSÉ DOS  CAMPOS"), "São José dos Campos");
  EXPECT_EQ(SolidesCityName("Belo Horizonte"), "Belo Horizonte");
  EXPECT_EQ(SolidesCityName("123"), "123");
  EXPECT_EQ(BrazilStateName(" rj "), "Rio de Janeiro");
  EXPECT_EQ(BrazilPlace("CURITIBA", "PR"), "Curitiba, Paraná, Brazil");
  EXPECT_EQ(BrazilPlace("SÃO PAULO", "SP"), "São Paulo, Brazil");
  EXPECT_EQ(BrazilPlace("", "Bahia"), "Bahia, Brazil");
}

TEST(Values, Times) {
  for (const auto& [text, expected] :
       std::vector<std::pair<std::string, std::string>>{{"2024-05-01T10:00:00-03:00", "2024-05-01T13:00:00Z"},
                                                        {" 2024-05-01T10:00:00.5+0200 ", "2024-05-01T08:00:00.5Z"},
                                                        {"2024-05-01 10:00:00 UTC", "2024-05-01T10:00:00Z"},
                                                        {"2024-05-01 10:00:00 QXZ", "2024-05-01T10:00:00Z"},
                                                        {"2024-05-01", "2024-05-01T00:00:00Z"}})
    EXPECT_EQ(ParseTime(text).rfc3339(), expected) << text;
  for (const std::string text :
       {"2024-05-01T10:00:00", "2024-02-30", "yesterday", "", "2024-05-01 10:00:00", "2024-05-01 10:00:00 "})
    EXPECT_TRUE(ParseTime(text).isZero()) << text;
}

TEST(Values, Money) {
  struct Case {
    std::string text;
    int64_t min, max;
    std::string currency;
  };
  const std::string noNumber(400, '9');  // beyond what a number can hold
  for (const Case& test : std::vector<Case>{{"R$ 5.000,00 - R$ 7.500,00", 5000, 7500, "BRL"},
                                            {"$120k–$150k USD", 120000, 150000, "USD"},
                                            {"£45.5 per hour", 45, 45, "GBP"},
                                            {"1,234.56 AUDIT", 1234, 1234, ""},
                                            {"from 10 K€", 10000, 10000, "EUR"},
                                            {"CA$ 80,000", 80000, 80000, "CAD"},
                                            {noNumber + " 5", 5, 5, ""},
                                            {"99999999999999999999999 EUR", INT64_MAX, INT64_MAX, "EUR"}}) {
    const auto pay = ParseMoneyRange(test.text);
    ASSERT_TRUE(pay) << test.text;
    EXPECT_EQ(*pay, (jobs::Compensation{test.min, test.max, test.currency, ""})) << test.text;
  }
  EXPECT_FALSE(ParseMoneyRange("0 - 5000"));
  EXPECT_FALSE(ParseMoneyRange("competitive"));
  EXPECT_EQ(IntervalFromText("", 45), "hour");
  EXPECT_EQ(IntervalFromText("", 0), "year");
  EXPECT_EQ(IntervalFromText("Salário mensal", 45), "month");
}

TEST(Values, PostingIDs) {
  for (const auto& [json, id] :
       std::vector<std::pair<std::string, std::string>>{{"1234", "1234"},
                                                        {" \"ab-C_9\" ", "ab-C_9"},
                                                        {"0", ""},
                                                        {"-5", ""},
                                                        {"1.5", ""},
                                                        {"\"a/b\"", ""},
                                                        {"null", ""},
                                                        {"\"" + std::string(65, 'a') + "\"", ""},
                                                        {"[1]", ""},
                                                        {"", ""}})
    EXPECT_EQ(SolidesJobID(json), id) << json;
}

TEST(Markup, HTMLToText) {
  for (const auto& [html, text] : std::vector<std::pair<std::string, std::string>>{
           {"<p>Hello&nbsp;<b>world</b></p><ul><li>One</li><li>Two</li></ul>", "Hello world\n\n• One\n• Two"},
           {"<ul><li><p>One</p></li>\n<li><p>Two</p></li></ul><p>End", "• One\n• Two\n\nEnd"},
           {"<script>var a = '<p>';</script>Text", "Text"},
           {"<STYLE>x</STYLE >a<script>b</scripts>c</script>d", "ad"},
           {"<script>never closed", "never closed"},
           {"a < b", "a < b"},
           {"x<5", "x<5"},
           {"a<br/>b", "a\nb"},
           {"<!DOCTYPE html>x", "x"},
           {"a<!-- x --><!-- note", "a note"},
           {"&lt;b&gt; &amp;lt; &copy2024 &notin; &notit; &amp", "<b> &lt; ©2024 ∉ ¬it; &"},
           {"&#65;&#x42&#128;&#0;&#xD800;&#99999999999;&#; &#x; &nosuch;", "AB€\ufffd\ufffd\ufffd&#; &#x; &nosuch;"},
           {"<table><tr><td>a</td><td>b</td></tr><tr><td>c</td></tr></table>", "a b\n\nc"},
           {"a <b", "a <b"},
           {"trailing <", "trailing <"},
           {"<>x", "<>x"},
           {"", ""}})
    EXPECT_EQ(HTMLToText(html), text) << html;
}

TEST(Markup, Collapse) {
  EXPECT_EQ(Collapse("\r\n a\u00a0\tb \r\n\n\n\nc\u3000d\n \n"), "a b\n\nc d");
  EXPECT_EQ(Collapse("x\n•\n\n one\n\n•  two\n\n\nthree"), "x\n• one\n• two\n\nthree");
  EXPECT_EQ(Collapse("•"), "");
  EXPECT_EQ(Collapse("a\xffz\xc2"), "a\xffz\xc2");
}

}  // namespace
}  // namespace quillon::judge
