#include "answers/wording.h"

#include <gtest/gtest.h>

#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/wording_internal.h"

namespace quillon::answers {
namespace {

TEST(Wording, IsComparedWithoutWhatDoesNotMatter) {
  const std::pair<const char*, const char*> cases[]{
      {"E-mail (opcional)", "e mail"},
      {"  Número do RG * ", "numero do rg"},
      {"What’s your `name`?", "whats your name"},
      {"Required", ""},
      {"✱ ?!", ""},
      {"PRETENSÃO SALARIAL", "pretensao salarial"},
      {"C++17, C# and C", "cplusplus 17 csharp and c"},
      {"Phone #", "phone"},
      {"Phone#", "phone"},
      {"Notice period < 1 month", "notice period less than 1 month"},
      {"≥5 anos", "at least 5 anos"},
      {"<b>Home</b> > Jobs", "b home b jobs"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Normalize(text), expected) << text;
}

TEST(Wording, PhrasesAreWholeWords) {
  EXPECT_FALSE(HasPhrase("i have 180 years of experience", "18 years"));
  EXPECT_FALSE(HasPhrase("i have 18 yearsand", "18 years"));
  EXPECT_TRUE(HasPhrase("118 years or 18 years", "18 years"));
  EXPECT_TRUE(HasPhrase("name", "=name"));
  EXPECT_FALSE(HasPhrase("company name", "=name"));
  EXPECT_TRUE(HasPhrase("will you require a visa", "visa+require"));
  EXPECT_FALSE(HasPhrase("will you require it", "visa+require"));
}

TEST(Wording, QuestionsThatSayTheSame) {
  const auto same = [](const char* a, const char* b) { return wordingKey(Normalize(a)) == wordingKey(Normalize(b)); };
  EXPECT_TRUE(same("Years of experience", "Experience (yrs)"));
  EXPECT_TRUE(same("Are you authorised to work?", "Are you legally authorized to work"));
  EXPECT_TRUE(same("Do you have it?", "do you have it"));
  EXPECT_FALSE(same("Do you have it?", "Do you have this?"));
  // Only a sign tells these apart.
  const char* const signs[]{"Do you know C?",
                            "Do you know C++?",
                            "Do you know C#?",
                            "Can you start in < 1 month?",
                            "Can you start in > 1 month?",
                            "Can you start in 1 month?"};
  for (const char* const a : signs)
    for (const char* const b : signs) EXPECT_EQ(same(a, b), a == b) << a << " / " << b;
}

TEST(Wording, ForPeopleAndFields) {
  EXPECT_EQ(CleanLabel("  First\n name *✱"), "First name");
  EXPECT_EQ(Humanize("job_application[firstName]"), "job application first Name ");
  EXPECT_EQ(Truncate("hello world foo", 13), "hello world");
  EXPECT_EQ(Truncate("hello world foo", 7), "hello w");
  EXPECT_EQ(Truncate("ação", 4), "ação");
  EXPECT_EQ(Truncate("ação", 0), "ação");
}

TEST(Wording, AmountsInPlainDigits) {
  const std::pair<const char*, const char*> cases[]{
      {"between 4.500 and 5.000", "4500"},
      {"12 5", "125"},
      {"none", ""},
      {"R$ 5.000,00", "5.000,00"},
      {"€80k", "80000"},
      {"80-100k USD", "80000"},
      {"7,5 mil", "7500"},
      {"5000 (60k a year)", "5000"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(AmountText(text), expected) << text;
}

TEST(Wording, PayIsTypedWithoutWhatTheQuestionHasSaid) {
  const std::tuple<const char*, const char*, const char*> cases[]{
      {"60000 EUR", "Salary expectation, a year, in EUR", "60000"},
      {"60000 EUR", "Salary expectation", "60000 EUR"},
      {"60000 EUR", "Salary expectation in USD", "60000 EUR"},
      {"1500 EUR", "Vencimento mensal bruto pretendido €", "1500"},
      {"R$ 2.300,00 por mês", "Qual é a sua pretensão salarial por mês?", "R$ 2.300,00"},
      {"R$ 2.300,00 por mês", "Qual é a sua pretensão salarial?", "R$ 2.300,00 por mês"},
      {"R$ 30.000,00 por ano", "Qual é a sua pretensão salarial por mês?", "R$ 30.000,00 por ano"},
  };
  for (const auto& [pay, question, typed] : cases) EXPECT_EQ(PayBeside(pay, question), typed) << question;
  EXPECT_EQ(PayBeside("65000 ZAR", "Expected salary per month", "R"), "65000");
  EXPECT_EQ(PayBeside("420000 SEK", "Löneanspråk", "kr."), "420000");
  EXPECT_EQ(PayBeside("420000 SEK", "Expected salary", "$"), "420000 SEK");
  EXPECT_EQ(PayBeside("46000 SEK", "Löneanspråk (kronor per månad)"), "46000");
  EXPECT_EQ(PayBeside("R$ 5.500 por mês", "Pretensão salarial (R$)", "", "Ex.: 2.500,00"), "5500");
  EXPECT_EQ(PayBeside("R$ 66.000 por ano", "Pretensão salarial (R$)", "", "Ex.: 2.500,00"), "R$ 66.000 por ano");

  constexpr std::string_view unit = "Expected salary 0,000 yen. Enter in units of 10,000 yen (e.g. 5,000,000 yen: 500)";
  EXPECT_EQ(PayInUnits("6500000 JPY", "", unit), "650");
  EXPECT_EQ(PayInUnits("650", "", unit), "650") << "he has told it so";
  EXPECT_EQ(PayInUnits("6500000 JPY", "0,000 yen", ""), "650");
  EXPECT_EQ(PayInUnits("30000 EUR", ".000 €", ""), "30");
  EXPECT_EQ(PayInUnits("30000 EUR", ".00 €", ""), "30000 EUR");
}

// Wherever a page says in what it counts.
TEST(Wording, PayIsTypedInTheUnitThatIsMeant) {
  const std::tuple<const char*, const char*, const char*, const char*> cases[]{
      {"2850000 INR", "₹ Lakhs per annum", "Expected CTC", "28.5"},
      {"2850000 INR", "₹", "Expected CTC (LPA)", "28.5"},
      {"2850000 INR", "₹ per annum", "Expected CTC", "2850000 INR"},
      {"28500000 INR", "", "Expected CTC in crores", "2.85"},
      {"2850000 INR", "", "Expected CTC in lakhs or crores", "2850000 INR"},
      {"46000 EUR", "TEUR", "Gehaltswunsch", "46"},
      {"46000 EUR", "", "Gehaltswunsch (Tsd. € p.a.)", "46"},
      {"46000 EUR", "€ / Jahr", "Gehaltswunsch", "46000 EUR"},
      {"R$ 7.500", "R$ mil", "Pretensão salarial", "7.5"},
      {"31000 SEK", "", "Löneanspråk (tkr/mån)", "31"},
      {"112000 USD", "$ ,000", "Desired salary", "112"},
      {"112000 USD", "", "Desired salary ($K)", "112"},
      {"112000 USD", "", "Desired salary, and your 401(k) wishes", "112000 USD"},
      {"112000 USD", "", "Desired salary in $000's", "112"},
      {"42000 EUR", "x 1.000 €", "Gewenst salaris", "42"},
      {"42000 EUR", "", "Gehaltswunsch (in 1.000 €)", "42"},
      {"42000 EUR", "", "Salary expectation (EUR k)", "42"},
      {"42000 EUR", "", "Rémunération souhaitée (KE)", "42"},
      {"42000 EUR", "", "Expectativa salarial (miles de euros)", "42"},
      {"480000 SEK", "", "Löneanspråk i tusen kronor", "480"},
      {"R$ 7.500", "", "Pretensão salarial em mil reais", "7.5"},
      {"42000 EUR", "", "Gehaltswunsch. Zum Start gibt es 1.000 € Prämie", "42000 EUR"},
  };
  for (const auto& [pay, affix, question, typed] : cases)
    EXPECT_EQ(PayInUnits(pay, affix, question), typed) << question;
}

TEST(Wording, TheSameNumberInOtherDress) {
  EXPECT_TRUE(SameNumber("phone", "+55 (11) 99999-0000", "(11) 99999-0000"));
  EXPECT_FALSE(SameNumber("phone", "", "(11) 99999-0000"));
  EXPECT_TRUE(SameNumber("salary", "5000", "R$ 5.000,00"));
  EXPECT_FALSE(SameNumber("salary", "5000", "50,00"));
  EXPECT_FALSE(SameNumber("salary", "5,000.00", "5000"));
  EXPECT_FALSE(SameNumber("salary", "", ""));
  EXPECT_TRUE(SameNumber("cpf", "111.222.333-44", "11122233344"));
  EXPECT_FALSE(SameNumber("cpf", "1122233344", "11122233344"));
}

TEST(Companies, AreKnownByWhatTheyAreCalled) {
  for (const auto& [a, b, same] : {std::tuple("Acme S.A.", "Acme", true),
                                   {"Acme", "Acme Health", true},
                                   {"Acme Health", "Globex Health", false},
                                   {"", "Acme", false}})
    EXPECT_EQ(jobs::IsPartOfOther(a, b), same) << a << " " << b;
  for (const auto& [company, text, found] : {std::tuple("Acme Health", "Have you worked at Acme before?", "acme"),
                                             {"Acme Health", "Do you build with Acmebuild?", ""},
                                             {"Go Health", "Where would you Go?", ""},
                                             {"Boston Acme", "Have you ever worked in Boston?", ""},
                                             {"Boston Acme", "Have you ever worked at Boston?", "boston"},
                                             {"Hotel Lisboa", "Já trabalhou em Lisboa?", ""},
                                             {"Grupo Aroeira", "Já trabalhou na Aroeira?", "aroeira"},
                                             {"Escola do Brasil", "Já trabalhou fora do Brasil?", ""},
                                             {"acme health", "Is this the acme of your career?", ""}})
    EXPECT_EQ(companyIn(text, company), found) << text;
  for (const auto& [question, named] : {std::pair("Have you ever worked at Globex?", "Globex"),
                                        {"Have you ever worked at Acme?", ""},
                                        {"Você já trabalhou no RH?", ""}})
    EXPECT_EQ(companyNamed(question, "Acme"), named) << question;
  EXPECT_FALSE(sharesName("Acme Health", "The health of my patients"));
  for (const auto& [question, staff, about] : {std::tuple("Have you applied to us before?", false, true),
                                               {"Do you live in the US?", false, false},
                                               {"Are you a former colaborador?", true, true},
                                               {"Are you a former colaborador?", false, false}})
    EXPECT_EQ(aboutCompany(question, "Acme", staff), about) << question;

  profile::Profile profile;
  profile.Experience = {{.Company = "Initech"}};
  profile.Skills = {"Kafka"};
  for (const auto& [text, another] : {std::pair("I have always wanted to work at Globex.", true),
                                      {"I learned it when I began to work at Initech.", false},
                                      {"I like to work with Kafka every day.", false},
                                      {"It's the team that I would choose.", false},
                                      {"Acme would let me work with Globex again.", false}})
    EXPECT_EQ(isForAnother(text, "Acme", profile), another) << text;
}

}  // namespace
}  // namespace quillon::answers
