#include "judge/said_wishes.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "judge/wishes.h"

namespace quillon::judge {
namespace {

std::string told(const std::vector<Wish>& wishes) {
  std::vector<std::string> all;
  for (const Wish& wish : wishes) {
    std::string text = wish.Pay.empty() ? "?" : "";
    for (const PayLimit& limit : wish.Pay)
      text += fmt::format("{}{}{} {}{}", text.empty() ? "" : " + ", limit.Currency, limit.Least, limit.Interval,
                          limit.For == JobKind::Contractor ? " contractor"
                          : limit.For == JobKind::Employed ? " employed"
                          : limit.For == JobKind::Nights   ? " nights"
                          : limit.For == JobKind::Housed   ? " housed"
                                                           : "");
    all.push_back(std::move(text));
  }
  return text::join(all, " | ");
}

TEST(SaidWishes, NameTheLeastPayInWordsThatAreAllUnderstood) {
  const struct {
    const char *said, *understood;
  } cases[]{
      {"Como PJ, só a partir de R$ 11.500 por mês.", "BRL11500 month contractor"},
      {"PJ só acima de 9 mil por mês", "9000 month contractor"},
      {"salario de 2.600 pra cima fora os beneficios", "2600 "},
      {"Fixo de pelo menos 4.500.", "4500 "},
      {"Contract: minimum $95/hr incorporated. Permanent: minimum $140k base.",
       "95 hour contractor | 140000  employed"},
      {"PJ acima de 9 mil, CLT acima de R$ 7.000", "9000  contractor + BRL7000  employed"},
      {"Nada abaixo de R$ 8.000", "BRL8000 "},
      {"No contract under £400 a day", "GBP400 day contractor"},
      {"No less than €50,000 a year", "EUR50000 year"},
      {"$38 an hour minimum, $45 if it's nights.", "38 hour + 45 hour nights"},
      {"Menos de 7 mil CLT ou 10 PJ", "7000  employed + 10000  contractor"},
      {"At least €45k, unless accommodation comes with it, then 38", "EUR45000  + EUR38000  housed"},
      // Each of these says something else, too.
      {"Não aceito PJ", "?"},
      {"Only permanent jobs from 2027", "?"},
      {"PJ só acima de 9 mil, e nunca em banco", "9000  contractor | ?"},
      {"Less than $6,000 a month.", "6000 month"},
      {"Under £15 an hour, or more than 25 hours a week.", "GBP15 hour | ?"},
      {"Menos de R$ 7.000 CLT ou R$ 10.000 PJ.", "BRL7000  employed + BRL10000  contractor"},
      {"No more than £400 a day", "?"},
      {"Minimum 6 month contract", "?"},
      {"Contrato por projeto só se for de 6 meses pra cima.", "?"},
      {"Viagem no máximo 30% do tempo e só no Nordeste.", "?"},
      {"No more than 40 % travel. At least £45,000", "? | GBP45000 "},
      {"Nothing in the U.S. please", "?"},
      {"", ""},
  };
  for (const auto& [said, understood] : cases) EXPECT_EQ(told(WishesIn(said)), understood) << said;
}

TEST(SaidWishes, WhatAPostingPlainlyOffers) {
  const struct {
    const char *type, *text;
    std::optional<bool> contractor;
  } cases[]{
      {"", "Contratação PJ, com emissão de nota fiscal.", true},
      {"", "PJ, R$ 9.000 por mês", true},
      {"", "Contratação CLT, com vale-refeição.", false},
      {"", "Contratação CLT ou PJ.", {}},
      {"", "Você atende clientes PJ do banco.", {}},
      {"", "Você vai atuar com clientes PF e PJ, que faturam mais de R$ 1 milhão.", {}},
      {"", "É necessário ter MEI.", true},
      {"", "This is a permanent position.", false},
      {"", "Day rate, outside IR35.", true},
      {"PJ", "", true},
      {"Permanent", "", false},
      {"Full-time", "You sign contracts with suppliers.", {}},
  };
  for (const auto& [type, text, contractor] : cases)
    EXPECT_EQ(IsOf({.EmploymentType = type, .DescriptionText = text}, JobKind::Contractor), contractor) << type << text;
}

TEST(SaidWishes, OneKindOfJobIsAWishBesideThePay) {
  const auto wishes = WishesIn("só CLT, a partir de R$ 2.800");
  ASSERT_EQ(wishes.size(), 2U);
  EXPECT_EQ(wishes[0].Text, "só CLT");
  EXPECT_TRUE(wishes[0].Pay.empty());
  ASSERT_EQ(wishes[1].Pay.size(), 1U);
  EXPECT_EQ(wishes[1].Pay[0].Least, 2800);
}

TEST(SaidWishes, LimitOnlyTheJobsTheyMean) {
  profile::Preferences wanted;
  wanted.SalaryMin = 7500;
  wanted.SalaryCurrency = "BRL";
  wanted.Dealbreakers = "Como PJ, só a partir de R$ 11.500 por mês. Sem viagens.";
  const auto tooLittle = [&](const char* text) { return PaysTooLittle({.DescriptionText = text}, wanted); };
  EXPECT_TRUE(tooLittle("Contratação PJ. R$ 9.000 por mês."));
  EXPECT_FALSE(tooLittle("Contratação PJ. R$ 12.000 por mês."));
  EXPECT_FALSE(tooLittle("Contratação CLT. R$ 9.000 por mês."));
  EXPECT_TRUE(tooLittle("Contratação CLT. R$ 6.000 por mês."));
  EXPECT_FALSE(tooLittle("R$ 9.000 por mês, CLT ou PJ."));
  EXPECT_FALSE(tooLittle("Contratação PJ."));

  wanted = {.SalaryCurrency = "USD",
            .Dealbreakers = "Contract: minimum $95/hr incorporated. Permanent: minimum $140k base."};
  EXPECT_TRUE(tooLittle("Join our permanent data team. The base salary is $110,000 to $125,000 with a bonus."));
  EXPECT_FALSE(tooLittle("This is an incorporated contract at $100–$110 per hour."));
  EXPECT_TRUE(tooLittle("The rate is $75/hr for incorporated contractors."));
  EXPECT_FALSE(tooLittle("You look after the event data of our apps."));
}

TEST(SaidWishes, AreFoundAgainInAConcernAndThePosting) {
  const std::string wishes = "No night shifts, ask me about night work. Nada de viagens. Companies with a pension.";
  const jobs::Job job{.DescriptionText = "Some nights. Há viagens. You work with Excel, and have experience with it."};
  const auto concern = [&](const std::vector<std::string>& concerns) {
    return ConcernAboutWish(job, concerns, wishes);
  };
  EXPECT_EQ(concern({"It asks for 5 years of experience.", "It may include night work."}),
            "It may include night work.");
  EXPECT_EQ(concern({"Pode haver viagens."}), "Pode haver viagens.");
  EXPECT_EQ(concern({"It asks for work experience in other companies.", "Its main tool is Excel."}), "");
  EXPECT_EQ(concern({"Not judged, look yourself: “Companies with a pension”."}), "") << "it doesn't speak of one";
  EXPECT_EQ(concern({"Not judged, look yourself: “ask me about night pension”."}), "") << "nor of all of it";
  EXPECT_EQ(ConcernAboutWish(job, {"It may include night work."}, ""), "");
  // A word that he used in passing is no wish.
  const jobs::Job sales{.DescriptionText = "You sell insurance to families."};
  const std::string refused = "I won't sell things to poor families.";
  EXPECT_EQ(ConcernAboutWish(sales, {"It doesn't say which families."}, refused), "");
  EXPECT_EQ(ConcernAboutWish(sales, {"You may have to sell."}, refused), "You may have to sell.");
}

}  // namespace
}  // namespace quillon::judge
