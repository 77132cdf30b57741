/*
 * Checks how a recipe document is loaded and judged, mostly by changing one text of a small valid
 * document and comparing the message of the refusal. with() makes the changed document and
 * refusal() loads it, so a case is just a replacement and the sentence it must lead to. Further
 * tests build documents of several variants, count the letters that a pattern demands and order
 * versions. No recipe is bound to a site's authority here: LoadRecipe alone decides.
 */
#include "adapters/recipe.h"

#include <gmock/gmock.h>

#include "adapters/pattern_shape_internal.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

using ::testing::ElementsAre;
using ::testing::EndsWith;
using ::testing::HasSubstr;

// The tests look for exact pieces of this text, so its spacing and the order of its keys matter.
// The success text "thank you" has 8 letters, just the least that a confirmation must demand.
constexpr std::string_view small = R"({"schema":1,"id":"firstparty.acme","version":"1.0.0","variant":"default",)"
                                   R"("source":"acme","match":{"hosts":["jobs.acme.com"]},"form":{"roots":["#form"]},)"
                                   R"("submit":{"buttons":["#send"],"successText":"thank you"}})";

// The small recipe with one of its texts replaced.
std::string with(std::string_view from, std::string_view to) {
  // Without this check a piece that is no longer in the small recipe would leave it unchanged, and
  // the case would judge the wrong document.
  EXPECT_TRUE(text::contains(small, from)) << from;
  return text::replaceAll(small, from, to);
}
// Gives "accepted" or the bare reason. The kind of the error is checked here, so the cases compare
// only the text.
std::string refusal(std::string_view document) {
  const auto recipe = LoadRecipe(document);
  if (recipe) return "accepted";
  EXPECT_TRUE(recipe.error().is(ErrInvalidRecipe));
  return std::string(text::withoutPrefix(recipe.error().text(), "apply: invalid recipe: "));
}

TEST(Recipe, KnowsItsBytesAndItsSites) {
  const auto recipe = LoadRecipe(small);
  ASSERT_TRUE(recipe) << recipe.error().text();
  EXPECT_EQ((*recipe)->Raw(), small);
  // The digest is over the bytes and not over their meaning: with one more line end the document
  // still loads, but it is another recipe.
  EXPECT_NE((*recipe)->Digest(), (*LoadRecipe(std::string(small) + "\n"))->Digest());
  EXPECT_THAT((*recipe)->Variants(), ElementsAre("default"));
  EXPECT_TRUE((*recipe)->SuccessText()->matches("thank you"));

  const auto match = [&](std::string_view address) { return (*recipe)->Match(*Url::parse(address)); };
  const auto may = [&](std::string_view address) { return (*recipe)->Authorizes(*Url::parse(address)); };
  EXPECT_TRUE(match("http://eu.JOBS.acme.com./1"));
  // A host has to fit at a dot: "notjobs.acme.com" ends in the same letters but is another host,
  // and in the first address the known name stands only in the middle of a foreign one.
  EXPECT_FALSE(match("https://evil-jobs.acme.com.example/1") || match("https://notjobs.acme.com/"));
  EXPECT_TRUE(may("https://jobs.acme.com:8443/1"));
  // Authorizing is stricter than matching: it refuses plain http and a user name in the address.
  // "acme.com" is above the listed host and so stays outside.
  EXPECT_FALSE(may("http://jobs.acme.com/1") || may("https://me@jobs.acme.com/1") || may("https://acme.com/"));

  // A query marker lets a recipe be recognized on a foreign host, if the marker has a value. It
  // gives no right to act there: the same address matches and is still not authorized.
  const auto marked = LoadRecipe(with(R"(["jobs.acme.com"])", R"(["jobs.acme.com"],"queryParams":["acme_id"])"));
  EXPECT_TRUE((*marked)->Match(*Url::parse("https://company.com/jobs?acme_id=7")));
  EXPECT_FALSE((*marked)->Match(*Url::parse("https://company.com/jobs?acme_id=")));
  EXPECT_FALSE((*marked)->Authorizes(*Url::parse("https://company.com/jobs?acme_id=7")));
}

TEST(Recipe, SaysWhichRuleIsBroken) {
  const std::string manyHosts = R"(["a.com")" + [] {
    std::string out;
    for (int i = 0; i < 16; ++i) out += fmt::format(R"(,"h{}.com")", i);
    return out + "]";
  }();
  // Some documents miss a limit by the smallest step, such as 262145 bytes against 262144.
  // "sent!!" demands only 4 letters, since the marks do not count, and 8 are needed.
  struct {
    std::string document;
    std::string_view why;
  } const cases[] = {
      {"", "empty document"},
      {std::string(262145, ' '), "262145 bytes exceeds 262144"},
      {with(R"("schema")", R"("Schema")"), R"(JSON object key "Schema" is not an exact field name)"},
      {with(R"("schema":1)", R"("schema":2)"), "unsupported schema 2 (want 1)"},
      {with(R"("schema":1)", R"("schema":1.0)"), "schema: 1.0 is not a whole number in range"},
      {with("firstparty.acme", "firstparty.Acme"), R"(id "firstparty.Acme" is not a safe adapter ID)"},
      {with(R"("default")", R"("")"), R"(variant "" is not a safe variant)"},
      {with("1.0.0", "1.0.0+b5"), R"(version "1.0.0+b5" must be strict SemVer without build metadata)"},
      {with(R"("source":"acme")", R"("source":"a b")"), R"(source "a b" is not a safe source)"},
      {with(R"(["jobs.acme.com"])", "[]"), "match.hosts is empty"},
      {with(R"(["jobs.acme.com"])", manyHosts), "match.hosts has 17 entries (max 16)"},
      {with("jobs.acme.com", "acme"), R"(match.hosts entry "acme" is not a safe bare host)"},
      {with("jobs.acme.com", "acme.com:80"), R"(match.hosts entry "acme.com:80" is not a safe bare host)"},
      {with(R"(["jobs.acme.com"])", R"(["a.com"],"queryParams":["a-b"])"),
       R"(match.queryParams entry "a-b" is not a safe query parameter)"},
      {with(R"("form":)", R"("navigation":{"applicationPath":{"hosts":["a.com"],"suffix":"/a?b"}},"form":)"),
       R"(navigation.applicationPath.suffix "/a?b" is invalid)"},
      {with(R"(["#form"])", "[]"), "form.roots has 0 entries (want 1..16)"},
      {with("#form", "a[href^='JavaScript:']"), R"(form.roots contains "javascript:")"},
      {with("#form", R"(a\nb)"), "form.roots contains a control character"},
      {with(R"(["#form"])", R"(["#form"],"wizard":{"maxSteps":-1})"), "form.wizard.maxSteps -1 is out of bounds"},
      {with(R"(["#form"])", R"(["#form"],"wizard":{"stepTimeoutMs":300001})"),
       "form.wizard.stepTimeoutMs 300001 is out of bounds (0..300000)"},
      {with(R"("buttons":["#send"],)", ""), "submit needs buttons or buttonText"},
      {with(R"(,"successText":"thank you")", ""),
       "submit needs confirmation evidence (success, successUrl or successText)"},
      {with("thank you", "sent!!"),
       "submit.successText must require at least 8 literal characters in every alternative"},
      {with("thank you", "(thank you)?"),
       "submit.successText can match an empty page; confirmation evidence must be specific"},
      {with(R"("successText":"thank you")", R"("successUrl":["/a.b"])"),
       R"(submit.successUrl entry "/a.b" is too unspecific (at least 4 letters or digits))"},
      {with(R"("successText":"thank you")", R"x("success":["#done, div:not(.old)"])x"),
       R"x(submit.success entry "div:not(.old)" is a bare tag or universal selector; confirmation evidence must )x"
       "name an id, class or attribute"},
  };  // namespace
  // Only the front of a document is printed on failure, because one of them is over 262144 bytes
  // long.
  for (const auto& [document, why] : cases) EXPECT_EQ(refusal(document), why) << document.substr(0, 600);
}  // namespace quillon::adapters

// A recipe of variants, each given as its name and its "when".
std::string variants(const std::vector<std::pair<std::string, std::string>>& list) {
  std::string all;
  for (const auto& [name, when] : list)
    all += fmt::format(
        R"({}{{"name":"{}",{},"form":{{"roots":["#f"]}},"submit":{{"buttons":["#s"],"successText":"(?i){} received"}}}})",
        all.empty() ? "" : ",", name, when, name);
  // The head of the small recipe ends with the comma before "form", so the list takes the place of
  // "form" and "submit" at the top level.
  return std::string(small.substr(0, small.find(R"("form")"))) + R"("variants":[)" + all + "]}";
}

TEST(Recipe, MayDescribeVariants) {
  const std::string early = R"("when":{"selectors":["#a","#b"]})", last = R"("default":true)";
  const auto recipe = LoadRecipe(variants({{"short", early}, {"long", last}}));
  ASSERT_TRUE(recipe) << recipe.error().text();
  EXPECT_TRUE((*recipe)->RequiresVariantRouting());
  EXPECT_THAT((*recipe)->Variants(), ElementsAre("short", "long"));
  // Variants are numbered in the order of the document, so 1 is "long". Without a number the
  // answer is null, as each variant has its own text.
  EXPECT_TRUE((*recipe)->SuccessText(1)->matches("Long received"));
  EXPECT_EQ((*recipe)->SuccessText(), nullptr);

  // The same selectors in another order are the same condition, so nothing would tell these two
  // variants apart.
  EXPECT_EQ(refusal(variants({{"short", early}, {"long", R"("when":{"selectors":["#b","#a"]})"}})),
            R"(variants[1] "long" duplicates the routing conditions of "short")");
  EXPECT_EQ(refusal(variants({{"short", last}, {"long", last}})), "variants has 2 default entries (max 1)");
  EXPECT_EQ(refusal(variants({{"1st", last}})), R"(variants[0].name "1st" is not a safe catalog variant name)");
  EXPECT_EQ(refusal(variants({{"short", R"("when":{})"}})),
            R"(variants[0] "short" needs when conditions (or default: true))");
}

TEST(Recipe, PatternsForThePageDemandWords) {
  const auto judged = [](std::string_view pattern) {
    // The pattern goes in as quoted JSON, so that its backslashes reach the rule unharmed. It
    // replaces the button selectors, which leaves it as the only way to find the button.
    std::string text = refusal(with(R"("buttons":["#send"])", R"("buttonText":)" + json::quoted(pattern)));
    return std::string(text::withoutPrefix(text, "submit.buttonText "));
  };
  for (const auto good : {R"(^\s*Submit\s*$)", "^(Yes|No)$", R"(^\s*(Next|Save and Continue)\s*$)", "Sen(d|t) it"})
    EXPECT_EQ(judged(good), "accepted") << good;
  EXPECT_EQ(judged("(Send)?"), "can match empty text");
  EXPECT_EQ(judged(R"(Send\s+it)"), "contains unsupported repetition; only optional outer whitespace may repeat");
  EXPECT_EQ(judged("a|b"), "must require literal non-whitespace text");  // one character of a set
  EXPECT_EQ(judged(R"([A-Z]\w)"), "must require literal non-whitespace text");
  EXPECT_EQ(judged("Go(a1)?(b2)?(c3)?(d4)?(e5)?"), "has too many optional branches");
  EXPECT_THAT(judged("(Send"), HasSubstr("missing"));
}

TEST(Recipe, CountsTheLettersThatEveryMatchSpellsOut) {
  // Letters are counted on the shortest way through the pattern. "(ab){3}c+d*" gives 3*2 + 1 + 0 =
  // 7, and "application finished" has 11 + 8 = 19, less than the 21 of "candidatura finalizada".
  // Sets, classes and the dot give nothing, even where the match must have a character.
  // "concluída" counts 9 characters, not its 10 UTF-8 bytes.
  const std::pair<std::string_view, int> cases[] = {
      {"thank you", 8},
      {"(?i)candidatura finalizada|application (completed|finished|submitted)", 19},
      {"thanks|thank you", 6},  // "thank" and "s"
      {"sent|send", 3},         // "sen" and one of two letters
      {"done|finish|ok", 2},
      {"thank|thank you", 5},
      {"(ab){3}c+d*", 7},
      {R"(\Qa.b\E\x41\101[abc]\d.)", 4},
      {"(?P<name>abc)(?:de|fg)", 5},
      {"ab?", 1},
      {"a{,3}", 2},  // text, not a repetition
      {R"([]a]\]\pL[[:alpha:]]x)", 1},
      {"concluída", 9},
  };
  for (const auto& [pattern, letters] : cases) {
    ASSERT_TRUE(Pattern::parse(pattern)) << pattern;
    EXPECT_EQ(MinLiteralRunes(ShapeOf(pattern)), letters) << pattern;
  }
}

TEST(Recipe, SitesWithTheirOwnFlowKeepItsRules) {
  const auto native = [](std::string_view site, std::string_view form) {
    // Puts the form in first and then renames "acme" everywhere, so that id, source and host
    // change together and the document is judged as that site's.
    return refusal(text::replaceAll(with(R"({"roots":["#form"]})", form), "acme", site));
  };
  EXPECT_EQ(native("gupy", R"({"roots":["#a"],"keepFilled":true,"wizard":{"nextText":"Next","maxSteps":13}})"),
            "Gupy requires one form root and a bounded native step loop");
  EXPECT_EQ(native("solides", R"({"roots":["#a"],"keepFilled":true,"wizard":{"next":["#n"],"maxSteps":8}})"),
            "Sólides requires one form root and its bounded native tab loop");
  EXPECT_EQ(native("workday", R"({"roots":["#a"]})"),
            "Workday requires one step-root selector and a bounded native wizard");
  EXPECT_EQ(native("smartrecruiters", R"({"roots":["#a"],"wizard":{"next":["#n"],"maxSteps":2}})"),
            "SmartRecruiters requires personal/screening roots and its two-step wizard");
  // The same form without openers is refused above for its missing wizard, so the rule about
  // openers is applied first.
  EXPECT_EQ(native("workday", R"({"roots":["#a"],"openers":[{"css":"#o"}]})"),
            "native-flow recipes use mandatory host-owned openers");
}

TEST(Recipe, OrdersVersions) {
  EXPECT_GT(CompareRecipeVersions("1.10.0", "1.9.0"), 0);
  EXPECT_LT(CompareRecipeVersions("1.2.3-beta.1", "1.2.3"), 0);
  // Texts that are no versions still get an order, here that of plain text, in which "1" sorts
  // before "9".
  EXPECT_LT(CompareRecipeVersions("10", "9"), 0);  // none is a version
}

}  // namespace
}  // namespace quillon::adapters
