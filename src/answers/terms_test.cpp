/*
 * Pins down by example which sentences count as a cost or a tie, in several languages, and how the
 * verdict changes with the place where they stand. The first two tests put single sentences to
 * `CostsOrBinds`, for Beside and for Apart, each with a list that must count and one that must
 * not. The last runs `TermsIn` over several lines. A failed example is printed with its text, so
 * new ones can simply join a list.
 */
#include "answers/terms.h"

#include <gtest/gtest.h>

namespace quillon::answers {
namespace {

// What a careful person would want to know before he goes on, and what wouldn't keep him.
TEST(Terms, AreWhatCostsOrBindsHim) {
  for (const char* const text : {"EUR 50",
                                 "Express handling 9,90 €",
                                 "Application fee: EUR 50",
                                 "A processing fee applies.",
                                 "I agree to pay its fee.",
                                 "By submitting, you agree to pay the fee.",
                                 "Premium: free for 7 days, then EUR 29.90",
                                 "Your membership renews automatically.",
                                 "This application uses 1 of your 3 credits",
                                 "Start your Premium trial",
                                 "Yes – I also sign the exclusivity agreement",
                                 "\"Yes\" means that you accept the agency contract",
                                 "By applying you appoint us as your sole agent.",
                                 "With Continue you appoint us as your sole representative for twelve months.",
                                 "Candidates pay $35 for the background check.",
                                 "Training costs of €900 are deducted from your first salary",
                                 "Taxa de inscrição: R$ 30",
                                 "Bearbeitungsgebühr 25 €",
                                 "Frais de dossier : 40 €",
                                 "Mit dem Absenden schließen Sie einen Vermittlungsvertrag.",
                                 "Ao enviar, você concorda com a cláusula de exclusividade"})
    EXPECT_TRUE(CostsOrBinds(text, Stands::Beside)) << text;
  // "€3,200" must fail where "EUR 50" above passes: neither has a word beside it, but the first
  // reaches the limit of 1000 and reads as Large. "EUR 0.00" has no digit but zeros and so is no
  // sum at all.
  for (const char* const text :
       {"Salary: €50,000 – €60,000 a year", "€18.50 per hour", "€3,200", "Pay: $18.50", "Starting salary 900 € gross",
        "No fees for candidates.", "We never charge applicants.", "Applying is free of charge.", "EUR 0.00",
        "Free shipping over EUR 50", "By submitting you agree to our terms of use and privacy policy.",
        "Permanent contract, 40 hours", "Referral bonus: EUR 500", "Wir zahlen 300 € Urlaubsgeld",
        "Não cobramos nenhuma taxa dos candidatos", "Vale-refeição de R$ 35 por dia",
        "Gym membership ($25 a month) and transit pass are on us.", "Apply now"})
    EXPECT_FALSE(CostsOrBinds(text, Stands::Beside)) << text;
}

// A page speaks of much else: of the work, of what its shop sells.
TEST(Terms, ApartFromTheFormAreAboutApplying) {
  for (const char* const text : {"An application fee of EUR 25 is due within a week.", "Each application costs EUR 5.",
                                 "Applicants pay EUR 35 for the check.", "Envio do currículo à empresa R$ 34,90",
                                 "Nach dem Absenden berechnen wir 25 €."})
    EXPECT_TRUE(CostsOrBinds(text, Stands::Apart)) << text;
  // Apart from the form a small price such as "EUR 89.90" isn't enough without words about a fee
  // and applying, and a contract that is merely signed doesn't count either.
  for (const char* const text :
       {"Headphones, now EUR 89.90", "You negotiate exclusive contracts with suppliers.",
        "You cut the costs of our payment system by $300 a day.", "Our premium plan has two million users.",
        "Lunch in our canteen costs EUR 4.", "You'll sign your contract after a trial day."})
    EXPECT_FALSE(CostsOrBinds(text, Stands::Apart)) << text;
}

// Both amounts are under 1000 and would count if read alone. Joined to the line above, "€900"
// becomes "Salary €900" and drops out, while "€15" is returned with the words that explain it.
// "Thanks!" has too many letters to be a bare amount, so it's read by itself.
TEST(Terms, AreReadLineByLine) {
  EXPECT_EQ(TermsIn("Salary\n€900\nExpress handling\n€15\nThanks!", Stands::Beside), "Express handling €15");
}

}  // namespace
}  // namespace quillon::answers
