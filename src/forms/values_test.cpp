// What needs no page.
#include <gtest/gtest.h>

#include "base/text.h"
#include "forms/amounts_internal.h"
#include "forms/breakage.h"
#include "forms/documents.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {
namespace {

// typingChunks goes by characters up to a limit and by words beyond it. These cases fix both sides
// of that limit, and that accented letters stay whole.
TEST(Typing, GoesByCharactersAndThenByWords) {
  EXPECT_EQ(typingChunks("Olá!"), (std::vector<std::string>{"O", "l", "á", "!"}));
  EXPECT_TRUE(typingChunks("").empty());
  std::string words;
  // Each "abç " has four characters but five bytes in UTF-8, so this text has 160 characters and
  // 200 bytes. A limit that counted bytes would split it differently.
  for (int i = 0; i < 40; ++i) words += "abç ";
  EXPECT_EQ(typingChunks(words).size(), 160u);
  // The 161st character turns the splitting from characters to words.
  words += "!";
  const auto chunks = typingChunks(words);
  // Chunks are typed one after the other, so joined they must give the text back exactly, with
  // each space.
  EXPECT_EQ(text::join(chunks, ""), words);
  // The space between two chunks belongs to the later one. So the first holds four words in 15
  // characters, and the next a space and three words in 12.
  EXPECT_EQ(chunks[0], "abç abç abç abç");
  EXPECT_EQ(chunks[1], " abç abç abç");
}

// Order, case, punctuation and notation may differ, but a part isn't enough: "Ana Souza" doesn't
// show "Ana".
TEST(Texts, AreTheSameHoweverThePageWritesThem) {
  const struct {
    std::string_view shown, wanted;
    bool same;
  } cases[] = {{"01/02/2027", "2027-02-01", true},
               {"111.222.333-44", "11122233344", true},
               {"SOUZA, ANA", "Ana Souza", true},
               {"https://www.linkedin.com/in/ana/", "linkedin.com/in/ana", true},
               {"R$ 8.000,00", "8000", true},
               {"Ana Souza", "Ana", false},
               {"ana@old.example", "ana@example.com", false},
               {"2027", "2026", false}};
  for (const auto& [shown, wanted, same] : cases) EXPECT_EQ(sameContent(shown, wanted), same) << shown;
}

// Two countries share the code 1, and "1246" begins with it too. The longest code that fits wins,
// even against a preferred country: "+1246 555" is "bb" although "us" is preferred.
TEST(Phones, AreSplitByTheCodesOfThePage) {
  const DialCodes dial = {{"br", "55"}, {"ca", "1"}, {"us", "1"}, {"kz", "7"}, {"ru", "7"}, {"bb", "1246"}, {"xx", ""}};
  const struct {
    std::string_view number;
    std::vector<std::string> preferred;
    PhoneParts parts;
  } cases[] = {
      {"+55 (11) 98765-4321", {}, {"br", "(11) 98765-4321"}},
      {"+55-11 98765", {}, {"br", "11 98765"}},
      {"0055 11 98765", {}, {"br", "11 98765"}},
      {"+1 212 555", {"", "us"}, {"us", "212 555"}},
      {"+1 212 555", {"br", ""}, {"ca", "212 555"}},
      {"+1246 555", {"us"}, {"bb", "555"}},
      {"+49 30 123", {}, {"", "+49 30 123"}},
      {"11 98765-4321", {"br"}, {"", "11 98765-4321"}},
  };
  // Preferences decide only between countries whose code fits: "br" can't claim "+1 212 555",
  // which then falls to "ca". A number without "+" or "00", or with an unknown code, stays whole
  // and gets no country, and the empty code of "xx" mustn't match it.
  for (const auto& [number, preferred, parts] : cases) {
    const auto split = splitPhone(number, dial, preferred);
    EXPECT_EQ(split.country + "|" + split.national, parts.country + "|" + parts.national) << number;
  }
}

TEST(Amounts, KeepTheirSize) {
  const struct {
    std::string_view text, number;
  } numbers[] = {
      {"R$ 12.000", "12000"}, {"$45,000", "45000"}, {"45,000.50", "45000.50"}, {"8,5", "8.50"}, {"5 years", "5"},
      {"USD 90000", "90000"}, {"A 1", ""},          {"10 to 12", ""},          {"none", ""}};
  // Three digits after a separator are thousands, so "12.000" is 12000, while "8,5" has a decimal
  // and becomes "8.50". A range such as "10 to 12" gives no number, because neither end is the
  // amount.
  for (const auto& [text, number] : numbers) EXPECT_EQ(plainNumber(text), number) << text;
  const struct {
    std::string_view shown, wanted;
    bool same;
  } shown[] = {{"R$ 8.000,00", "8000", true}, {"80,00", "8000", false}, {"$ 8,000", "8000", true},
               {"800.000,00", "8000", false}, {"", "8000", false},      {"Curitiba8000", "8000", false}};
  // Comparing bare digits would be wrong: "80,00" has the digits of 8000 but is eighty.
  for (const auto& [text, wanted, same] : shown) EXPECT_EQ(showsAmount(text, wanted), same) << text;
  EXPECT_EQ(amountWritings("R$ 72.000 por ano").size(), 1u) << "a bare number would be another amount";
  // Without its "k" the text would say 12 instead of 12000, so only the original writing is left.
  EXPECT_EQ(amountWritings("R$ 12k").size(), 1u);
  // Here the bare number may follow, unlike with the yearly amount above.
  EXPECT_EQ(amountWritings("R$ 6.000 por mês").at(1), "6000");
  // The order matters, because typeOneOf keeps the first writing that the page accepts. The
  // original therefore comes first.
  EXPECT_EQ(amountWritings("R$ 6.500,50"),
            (std::vector<std::string>{"R$ 6.500,50", "6500.50", "650050", "6500,50", "6500.50"}));
}

// dialOption and currencyOption return the index of the option, or -1 if the list doesn't look
// like one of codes or currencies.
TEST(Lists, ThatTellByTheirOptionsWhatTheyWant) {
  const auto options = [](std::vector<std::string> labels) {
    std::vector<Option> options;
    for (std::string& label : labels) options.push_back({.Label = std::move(label)});
    return options;
  };
  const auto codes = options({"Portugal +351", "Brasil +55", "Canada +1", "United States +1"});
  EXPECT_EQ(dialOption("+55 11 98765-4321", "br", codes), 1);
  // Canada has the same code and stands first, so the country must decide.
  EXPECT_EQ(dialOption("+1 512 555 0143", "us", codes), 3);
  EXPECT_EQ(dialOption("11 98765-4321", "br", codes), -1);
  // A single option that looks like a code doesn't make a list of codes.
  EXPECT_EQ(dialOption("+55 11 98765-4321", "br", options({"Yes", "No", "+55"})), -1);
  // School levels also end in "+" and a number, but mustn't be taken for dial codes, neither by
  // their options nor by a chosen value.
  const auto levels = options({"Bac +2", "Bac +3", "Bac +5", "Bac +8"});
  EXPECT_EQ(dialOption("+33 6 12 47 83 05", "fr", levels), -1);
  EXPECT_FALSE(isDialList({.Kind = "select", .Options = levels}));
  EXPECT_FALSE(isDialList({.Kind = "combobox", .Value = "Bac +2"}));
  const auto countries = options({"Deutschland", "Irland", "Frankreich"});
  EXPECT_EQ(dialOption("+33 6 12 47 83 05", "fr", countries), -1) << "it may ask where he lives";
  // The last argument says that the list belongs to a phone number. Then a country's name is
  // enough, even in another language.
  EXPECT_EQ(dialOption("+33 6 12 47 83 05", "fr", countries, true), 2);
  EXPECT_EQ(currencyOption("USD", options({"EUR", "USD", "R$"})), 1);
  // These options are ranges of pay that mention a currency, so choosing one would answer another
  // question.
  EXPECT_EQ(currencyOption("USD", options({"Up to 50,000 USD", "More"})), -1);
  EXPECT_EQ(currencyOption("BRL", options({"Até R$ 5.000", "Acima de R$ 5.000"})), -1);
}

TEST(Numbers, OfDocumentsAreCheckedBeforeTheyAreTyped) {
  // Dots and the dash are optional.
  for (const auto cpf : {"111.444.777-35", "12345678909"}) EXPECT_TRUE(IsCPF(cpf)) << cpf;
  // The first two differ from the valid number in one check digit each: 36 and 25 instead of 35.
  // Equal digits throughout would satisfy the checksum, so they need a rule of their own.
  for (const auto other : {"111.444.777-36", "111.444.777-25", "11111111111", "1234567890", ""})
    EXPECT_FALSE(IsCPF(other)) << other;
}

TEST(Breakages, AreToldOnceAndWithoutValues) {
  forms::Run run;
  std::vector<Breakage> told;
  run.Offers.Broken = [&](const Breakage& breakage) { told.push_back(breakage); };
  run.AdapterName = "lever";
  Report(run,
         {.Host = "jobs.lever.co", .What = "form root", .Fallback = "none", .Outline = std::string(8191, 'x') + "é"});
  // This is dropped: adapter and broken part are those of the first report, and another host or
  // step doesn't make it new. So told[1] is the report of "own".
  Report(run, {.Host = "elsewhere", .Step = 2, .What = "form root", .Fallback = "none"});
  Report(run, {.Adapter = "own", .What = "form root", .Fallback = "AI mapping"});
  // The profile is filled only now, so that the last report has values to hide: the first name
  // alone, the address, and the file's name without its folder.
  run.Applicant.Profile.Basics = {.Name = "Ana Souza", .Email = "ana@example.com"};
  run.Applicant.ResumePath = "/home/ana/cv.pdf";
  Report(run,
         {.What = "next", .Tried = "clicking Hi, Ana", .Outline = "button \"ana@example.com\"\nbutton \"cv.pdf ×\""});
  ASSERT_EQ(told.size(), 3u);
  EXPECT_EQ(told[2].Tried + told[2].Outline, "clicking Hi, …button \"…\"\nbutton \"… ×\"");
  // A report without an adapter takes the one of the run, while "own" above keeps its name.
  EXPECT_EQ(told[0].Adapter, "lever");
  // The "é" takes two bytes and the limit falls between them, so the whole letter goes.
  EXPECT_EQ(told[0].Outline.size(), 8191u) << "no character is cut in half";
  EXPECT_EQ(told[1].Adapter, "own");
  EXPECT_EQ(told[0].Message(), "lever: form root: its rules failed; fallback: none");
  EXPECT_EQ(told[0].Context(), "apply/lever jobs.lever.co step 0");

  const std::vector<Control> fields = {
      {.Kind = "text", .Label = " Name* ", .Required = true, .Value = "Ana"},
      {.Kind = "select", .Placeholder = "Your \"level\"", .Options = {{.Label = "Senior"}, {.Label = "Junior"}}}};
  // What was typed, "Ana", and the texts of the options must not appear. The star of the label
  // becomes a mark of its own, a placeholder stands in for a missing label, and quotes are
  // escaped.
  EXPECT_EQ(FormOutline(fields, {{.Text = "Next", .Type = "button", .InForm = true}, {.Text = "Home"}}),
            "field text \"Name\" *\nfield select \"Your \\\"level\\\"\" [2 options]\nbutton button \"Next\" in-form\n"
            "button  \"Home\"\n");
}

TEST(Maps, AreKeptInAFile) {
  const auto folder = *files::TemporaryFolder::create();
  // The folder "inner" doesn't exist yet, so saving has to create it.
  const auto file = folder.path() / "inner" / "form-maps.json";
  const Time start = Time::fromUnix(1'700'000'000);
  {
    // The block ends this object before the next one opens the file, so what is found below comes
    // from the disk.
    FormMaps maps(file);
    EXPECT_FALSE(maps.Find("a"));
    maps.Put("a", {.Fields = {"salary", ""}, .Controls = {"next"}, .At = start});
  }
  FormMaps again(file);
  ASSERT_TRUE(again.Find("a"));
  EXPECT_EQ(again.Find("a")->Fields, (List<std::string>{"salary", ""}));
  EXPECT_EQ(json::write(*again.Find("a")), json::write(FormMaps::Entry{{"salary", ""}, {"next"}, start}));

  FormMaps full;
  // The times are one second apart, which makes "0" the oldest entry and "1" the next.
  for (size_t i = 0; i < FormMaps::Most; ++i) full.Put(std::to_string(i), {.At = start + i * 1s});
  full.Put("5", {.At = start + 1h});
  EXPECT_TRUE(full.Find("0")) << "the same key again pushes nobody out";
  // Only a new key in a full store removes an entry, and it is the oldest.
  full.Put("new", {.At = start + 1h});
  EXPECT_FALSE(full.Find("0"));
  EXPECT_TRUE(full.Find("1"));

  // A damaged file counts as an empty store instead of an error.
  ASSERT_TRUE(files::writeAtomic(file, "{broken"));
  EXPECT_FALSE(FormMaps(file).Find("a"));
}

TEST(Maps, AreWantedForFieldsThatNobodyKnows) {
  const struct {
    std::string_view intent;
    Control control;
    bool unclear;
  } cases[] = {
      {"email", {.Kind = "text", .Label = "Mail"}, false},
      {"", {.Kind = "file", .Label = "Is this one?"}, true},
      {"", {.Kind = "text", .Label = "Three small words"}, true},
      {"", {.Kind = "text", .Label = "Why?"}, false},
      {"", {.Kind = "text", .Label = "¿Por qué"}, false},
      {"", {.Kind = "text", .Label = " ", .Placeholder = "Code"}, true},
      {"", {.Kind = "text", .Label = "Tell us about your biggest project"}, false},
  };
  // A known intent settles it. Otherwise short labels are unclear unless they are questions, and a
  // blank label is replaced by the placeholder. A file field stays unclear even if its label is a
  // question.
  for (const auto& [intent, control, unclear] : cases) EXPECT_EQ(Unclear(intent, control), unclear) << control.Label;
}

}  // namespace
}  // namespace quillon::forms
