/*
 * Pins down how far two spellings of a company may differ for each comparison, mostly with tables
 * of names and expected results. The first test guards keys that are stored, so a failure there
 * means that old and new keys no longer agree. The others cover names that are only compared, and
 * their near misses show where each comparison has to stop.
 */
#include "jobs/companies.h"

#include <gtest/gtest.h>

namespace quillon::jobs {
namespace {

// Stored keys are made of these.
TEST(Companies, HaveNamesThatNeverChange) {
  // "Co. Ltd" loses "ltd" and keeps "co", its only remaining word. "ACME GmbH & Co. KG" stays
  // whole because job keys don't know "kg", and only the last word is looked at.
  for (const auto& [name, expected] :
       std::vector<std::pair<std::string, std::string>>{{"Acme, Inc.", "acme"},
                                                        {"Co. Ltd", "co"},
                                                        {"ACME GmbH & Co. KG", "acme gmbh co kg"},
                                                        {"Foo S.A.", "foo"},
                                                        {"", ""}})
    EXPECT_EQ(NormalizeCompany(name), expected) << name;

  // The umlaut folds to "a" in NormText, while the spelled-out "ae" is folded afterwards; both
  // ways must end in the same letters.
  for (const std::string_view called : {"Bäckerei Kluge GmbH", "baeckerei-kluge", "BackereiKluge"})
    EXPECT_EQ(CompanyInAddress(called), "backereikluge") << called;
}

TEST(Companies, AreOneWithoutTheirLegalForms) {
  // "S. de R.L. de C.V." reaches the walk as "s de rl de cv" and is put together from the end to
  // "sderldecv". "Eireli ME" goes in two rounds. "Mesa" shows that a form must be a whole word,
  // "Limited" and "Sa" that a sole word stays.
  for (const auto& [name, key] :
       std::vector<std::pair<std::string, std::string>>{{"ACME, Inc.", "acme"},
                                                        {"Acme S. A.", "acme"},
                                                        {"Acme Holding Pty Ltd", "acme holding"},
                                                        {"Ação Digital Eireli ME", "acao digital"},
                                                        {"Acme Sàrl", "acme"},
                                                        {"Acme, S.L.", "acme"},
                                                        {"Acme S. de R.L. de C.V.", "acme"},
                                                        {"Acme Lda", "acme"},
                                                        {"Acme AB", "acme"},
                                                        {"Acme Oy", "acme"},
                                                        {"Acme Sp. z o.o.", "acme"},
                                                        {"Acme GmbH & Co. KG", "acme"},
                                                        {"Limited", "limited"},
                                                        {"Sa", "sa"},
                                                        {"Mesa", "mesa"},
                                                        {" - ", ""}})
    EXPECT_EQ(EmployerKey(name), key) << name;
}

TEST(Companies, OfACareerAreTheSameUnderOtherNames) {
  const struct {
    std::string_view a, b;
    bool same;
  } cases[]{
      {"Acme", "Acme Corporation", true},   {"Northstar", "North Star Labs", true},
      {"Acme", "ACMÉ / Widgets Inc", true}, {"Acme Labs", "Acme Corp", false},
      {"Freelance", "Freelance", false},    {"Self-employed", "Self Employed", false},
      {"Acme", "Acmeister", false},         {"", "", false},
  };
  // Asked both ways, since the order of the two names must not matter.
  for (const auto& [a, b, same] : cases) {
    EXPECT_EQ(BeginsWithOther(a, b), same) << a << " " << b;
    EXPECT_EQ(BeginsWithOther(b, a), same) << a << " " << b;
  }
  const struct {
    std::string_view name, words;
  } names[]{{"Acme Inc.", "acme"},
            {"The Coca-Cola Company", "coca cola"},
            {"Empresa S.A.", "empresa"},
            {"Company", "company"},
            {"S.A.", "sa"}};
  // "S.A." becomes the single word "sa" when its dots go, and a single word is never taken off.
  for (const auto& [name, words] : names) EXPECT_EQ(BareCompany(name), words);
}

TEST(Companies, ThatHeExcludes) {
  // The blank entry has no words and must match nothing, not even the empty company below.
  const ExcludedCompanies excluded({"The Boeing Company", " ", "Grupo Aroeira", "Nubank"});
  // "Aroeira S/A" becomes "aroeira s a" and loses both letters as one form; "Grupo Aroeira" loses
  // its first word, so the two meet. "Nubankers" fails because no blank follows "nubank".
  for (const auto& [company, name] :
       std::vector<std::pair<std::string, std::string>>{{"Boeing", "The Boeing Company"},
                                                        {"Boeing Aerospace", "The Boeing Company"},
                                                        {"Aroeira S/A", "Grupo Aroeira"},
                                                        {"Nubankers", ""},
                                                        {"", ""}})
    EXPECT_EQ(excluded.Find(company), name) << company;
  EXPECT_EQ(excluded.FindAtStart("the Boeing Company, which builds planes"), "The Boeing Company");
  // The name must stand at the start, not just anywhere in the text.
  EXPECT_EQ(excluded.FindAtStart("a rival of Boeing"), "");
  EXPECT_EQ(excluded.FindInAddress("boeing-careers"), "The Boeing Company");
  EXPECT_EQ(excluded.FindInAddress("grupoaroeira"), "Grupo Aroeira");
  // Two letters are fewer than the three needed, although "boeing" begins with them.
  EXPECT_EQ(excluded.FindInAddress("bo"), "");
  EXPECT_EQ(ExcludedCompanies({}).Find("Boeing"), "");
}

TEST(Companies, OwnDomainsAndBoardsOfTheirName) {
  for (const char* own : {"baeckerei-kluge.de", "BackereiKluge", "baeckereikluge"})
    EXPECT_TRUE(OwnsDomain("Bäckerei Kluge GmbH", own)) << own;
  // Equality is required here, unlike in FindInAddress: more words, fewer words or another first
  // label all fail.
  for (const char* other : {"kluge.de", "baeckerei-kluge-jobs.de", "de.baeckerei-kluge"})
    EXPECT_FALSE(OwnsDomain("Bäckerei Kluge GmbH", other)) << other;
  // The texts are given in plain form already, as IsNamedIn expects.
  EXPECT_TRUE(IsNamedIn("Acme, Inc.", "careers at acme"));
  EXPECT_FALSE(IsNamedIn("Acme, Inc.", "acmeville"));
  EXPECT_FALSE(IsNamedIn("", "acme"));
}

TEST(Companies, OfPostingsAndOfCopies) {
  EXPECT_TRUE(IsSameEmployer("ACME S.A.", "Acme, Inc"));
  EXPECT_FALSE(IsSameEmployer("Acme", "Acme Health"));
  // The key is "three bridges metal", so the text matches without "Ltd."
  EXPECT_TRUE(NamesEmployer("You join Three Bridges Metal, a part of our group.", "Three Bridges Metal Ltd."));
  EXPECT_FALSE(NamesEmployer("You bridge the gap.", "Bridge Ltd.")) << "one word may mean anything";
  EXPECT_TRUE(IsWrittenAlike("Acme  Health ", "ACME health"));
  // Legal forms count here, because a copied name should differ in no word.
  EXPECT_FALSE(IsWrittenAlike("Acme Inc.", "Acme"));
}

}  // namespace
}  // namespace quillon::jobs
