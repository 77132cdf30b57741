/*
 * Pins the exact output of the plain forms, the Brazilian place names and the two steps that tidy
 * markup and white space. The cases are tables of input and expected text, and many hold broken
 * input: stray bytes, unclosed tags, half references.
 */
#include "judge/normalise.h"

#include <gtest/gtest.h>

#include "judge/brazil.h"
#include "judge/markup.h"

namespace quillon::judge {
namespace {

TEST(Normalise, PlainForms) {
  // Anything but letters and digits becomes one blank between words and none at the ends, and
  // bytes that are no valid text separate like punctuation.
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
  // Empty fields keep their separators, so a field can't slip into the place of its neighbour.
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
  // City and state share their name here, so it is written once.
  EXPECT_EQ(BrazilPlace("SÃO PAULO", "SP"), "São Paulo, Brazil");
  EXPECT_EQ(BrazilPlace("", "Bahia"), "Bahia, Brazil");
}

// Tags go before references are decoded, so "&lt;b&gt;" survives as the text "<b>", and "&amp;lt;"
// is decoded just once, to "&lt;". "&notit;" is no full name, so its longest bare beginning "not"
// counts and "it;" stays.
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
  // A bullet alone on its line waits for the next text, and empty lines between two items go.
  EXPECT_EQ(Collapse("x\n•\n\n one\n\n•  two\n\n\nthree"), "x\n• one\n• two\n\nthree");
  EXPECT_EQ(Collapse("•"), "");
  // A lead byte cut off at the end is no blank, so it stays.
  EXPECT_EQ(Collapse("a\xffz\xc2"), "a\xffz\xc2");
}

}  // namespace
}  // namespace quillon::judge
