/*
 * Pins down which intent each wording leads to, and the keys under which answers are stored. The
 * first two tests feed tables of single labels through expectAll into Classify, so there the rows
 * of the subjects and the control's kind decide. The next two cover what such tables can't show:
 * several texts that compete, autocomplete tokens, and the split between facts and open questions.
 * The last two check the subjects themselves, namely the exact keys and that no name or key stands
 * twice.
 */
#include "answers/intents.h"

#include <gtest/gtest.h>

#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"

namespace quillon::answers {
namespace {

// One row of a table: the kind of control, the only text written about it, and the intent
// expected. An empty intent means that Classify must find nothing at all, not merely something
// else.
struct Heading {
  std::string_view kind, label, intent;
};

// EXPECT_EQ lets the loop go on after a failure, so one run shows every row that a changed phrase
// breaks. All rows share this line, hence kind and label in the message to tell them apart.
void expectAll(std::initializer_list<Heading> cases) {
  for (const auto& [kind, label, intent] : cases) EXPECT_EQ(Classify(kind, {label}), intent) << kind << ": " << label;
}

// Many rows stand in pairs that differ by little but must part: "Expected current salary" is the
// desired pay, "What is your current salary?" the present one. The kind alone can decide too:
// "Cover letter" is a file intent, a text intent or nothing, for file, textarea and text. The rows
// with an empty intent matter as much as the others, since they are what fails when a phrase is
// made too broad.
TEST(Intents, QuestionsThatAreEasilyConfused) {
  // "Resume and cover letter" and "Cover letter (if it isn't part of your CV)" both name two
  // papers for one file control. Guesses may put the résumé first in such a case, but not where a
  // text sets one paper apart, so the second must stay a cover letter.
  expectAll({
      // permission to work
      {"radio", "Are you legally authorized to work in Brazil without visa sponsorship?",
       IntentAuthorizedWithoutSponsorship},
      {"radio", "Will you now or in the future require visa sponsorship?", IntentSponsorship},
      {"radio", "Are you legally authorised to work in the United Kingdom?", IntentWorkAuthorization},
      {"select", "Você precisa de patrocínio de visto?", IntentSponsorship},
      {"select", "Possui autorização para trabalhar em Portugal?", IntentWorkAuthorization},
      // pay
      {"text", "Expected current salary", IntentSalary},
      {"text", "What is your current salary?", IntentCurrentSalary},
      {"text", "Qual a sua pretensão salarial? (CLT)", IntentSalary},
      {"text", "Salário atual", IntentCurrentSalary},
      // names
      {"text", "Name*", IntentFullName},
      {"text", "Company name", ""},
      {"text", "Name of your manager", ""},
      {"text", "First name", IntentFirstName},
      {"text", "Sobrenome", IntentLastName},
      {"text", "Nome completo", IntentFullName},
      {"text", "Nome da mãe", IntentPersonalData},
      {"text", "House number", IntentPersonalData},
      {"text", "Street and number", IntentPersonalData},
      {"text", "Endereço (rua e número)", IntentPersonalData},
      {"text", "Primary Residence Address", IntentPersonalData},
      // an intent of one kind of control only
      {"checkbox", "Date of birth", ""},
      {"text", "City of birth / date of birth", ""},
      {"file", "Autofill with your resume", IntentIgnore},
      {"file", "Resume/CV", IntentResume},
      {"file", "Cover letter", IntentCoverLetterFile},
      {"textarea", "Cover letter", IntentCoverLetterText},
      {"textarea", "Personligt brev", IntentCoverLetterText},
      {"textarea", "Motivatiebrief", IntentCoverLetterText},
      {"file", "Lettera di presentazione", IntentCoverLetterFile},
      {"file", "List motywacyjny", IntentCoverLetterFile},
      {"textarea", "Supporting statement", IntentCoverLetterText},
      {"textarea", "Carta de apresentação", IntentCoverLetterText},
      {"file", "Carta de presentación", IntentCoverLetterFile},
      {"file", "Resume and cover letter", IntentResume},
      {"file", "Attach your CV and, if you like, a cover letter and certificates.", IntentResume},
      {"file", "Bewerbungsunterlagen (Anschreiben, Lebenslauf, Zeugnisse)", IntentResume},
      {"file", "Bitte fügen Sie Ihren Lebenslauf und gerne weitere Unterlagen bei (PDF, Word oder Bild)", IntentResume},
      {"file", "Cover letter (if it isn't part of your CV)", IntentCoverLetterFile},
      {"text", "Cover letter", ""},
      // a word for a fact, in a question about something else
      {"textarea", "Describe your experience with email marketing", ""},
      {"text", "Years of mobile development", ""},
      {"textarea", "How would you debug a race condition? Describe it.", ""},
      {"radio", "Do you have experience working remotely?", ""},
      {"radio", "Are you open to working remotely?", IntentRemoteOK},
      {"textarea", "Which LinkedIn features would you improve?", ""},
      {"textarea", "How would you grow our blog?", ""},
      {"radio", "Do you need relocation assistance?", ""},
      {"radio", "Would you relocate?", IntentRelocation},
      {"radio", "Do you have at least 18 years of experience in sales?", IntentYearsExperience},
      {"radio", "Possui CNH categoria D?", ""},
      {"radio", "Possui habilitação profissional para a docência?", ""},
      {"textarea", "Why do you want to leave your current company?", ""},
      {"text", "How long have you been in your current role?", ""},
      {"textarea", "Descreva as responsabilidades do seu cargo atual", ""},
      {"radio", "May we contact your current employer?", ""},
      {"text", "Current company and title", IntentCurrentCompany},
      {"text", "Which mobile frameworks do you know?", ""},
      {"text", "Mobile number", IntentPhone},
      {"text", "Handphone number", IntentPhone},
      {"text", "HP No.", IntentPhone},
      // how it is to be written
      {"text", "Telephone number (For international numbers include the country code)", IntentPhone},
      {"text", "Celular Ingrese los 10 dígitos.", IntentPhone},
      {"text", "Phone Number Please enter a valid phone number.", IntentPhone},
      {"text", "Correo electrónico ejemplo@ejemplo.com", IntentEmail},
      {"text", "E-mail example@example.com", IntentEmail},
      {"text", "Why do you like working from our office?", ""},
      // somebody or something else's
      {"text", "Manager's phone", ""},
      {"text", "Emergency contact phone", ""},
      {"text", "First name of your reference", ""},
      {"text", "Desired work location", ""},
      {"text", "Date available for an interview", ""},
      {"text", "Foi indicado por alguém? Informe o nome e e-mail", ""},
      {"text", "Which location are you applying for?", ""},
      {"text", "Which country are you a citizen of?", ""},
      {"text", "Which country do you live in?", IntentCountry},
      {"select", "Como você ficou sabendo da vaga?", IntentReferralSource},
      {"text", "Telefone celular", IntentPhone},
      {"text", "How did you hear about us?", IntentReferralSource},
      {"select", "Nível de inglês", IntentLanguageLevel},
      {"select", "English language programming level", ""},
  });
}

// Consent counts only when it goes no further than the present application. Keeping details "for
// this vacancy" passes, while "for other vacancies", marketing, sharing within a group or a
// statement that the answers are true must leave no guess at all. A mere mention isn't enough to
// refuse: "It will not be shared with third parties" still gives the consent, and so does a note
// that it can be withdrawn in future. The same kind of sentence beside a text field gives nothing.
TEST(Intents, OnlyTheConsentToBeConsideredIsOne) {
  expectAll({
      {"checkbox", "I agree to the processing of my personal data for recruitment purposes",
       IntentRecruitmentDataConsent},
      {"checkbox", "Li e concordo com a política de privacidade", IntentRecruitmentDataConsent},
      {"checkbox", "Ler e aceitar a declaração de privacidade de dados.", IntentRecruitmentDataConsent},
      {"checkbox", "I consent to Bow Ridge collecting and using this information to assess my application.",
       IntentRecruitmentDataConsent},
      {"checkbox", "I agree that Severnside stores this application for six months", IntentRecruitmentDataConsent},
      {"checkbox", "I'm happy for you to keep my details for this vacancy", IntentRecruitmentDataConsent},
      {"checkbox", "I'm happy for you to keep my details for other vacancies", ""},
      {"checkbox", "I agree to keep my uniform clean", ""},
      {"checkbox", "Keep my details for other jobs at Marchmont", ""},
      {"text", "I agree to the processing of my personal data", ""},
      {"checkbox", "I agree to receive marketing news", ""},
      {"checkbox", "I agree to the privacy policy and to receive your newsletter", ""},
      {"checkbox", "I agree that you keep my personal data for future opportunities", ""},
      {"checkbox", "I agree to the privacy policy and certify that my answers are true and correct", ""},
      {"checkbox", "Concordo com o tratamento dos meus dados para o banco de talentos", ""},
      {"checkbox", "Autorizo a conservação dos meus dados por 24 meses para outras oportunidades do grupo.", ""},
      {"checkbox", "Wyrażam zgodę na przetwarzanie moich danych osobowych na potrzeby przyszłych rekrutacji", ""},
      {"checkbox", "Ich willige ein, dass meine Daten für zukünftige Stellenangebote gespeichert werden", ""},
      {"checkbox", "Acconsento al trattamento dei miei dati e del curriculum per eventuali selezioni future", ""},
      {"checkbox", "Jag samtycker till att mina personuppgifter sparas för senare rekryteringar", ""},
      {"checkbox", "Wyrażam zgodę na udostępnienie moich danych osobowych spółkom z Grupy NBK w celach rekrutacyjnych",
       ""},
      {"checkbox", "Ik geef toestemming om mijn gegevens te delen met andere bedrijven van de groep voor werving", ""},
      {"checkbox", "I consent to Acme sharing my personal data with its affiliates for recruitment", ""},
      {"checkbox", "I agree to the processing of my data. It will not be shared with third parties.",
       IntentRecruitmentDataConsent},
      {"checkbox", "Ich stimme der Verarbeitung meiner Daten zu. Das kann ich mit Wirkung für die Zukunft widerrufen.",
       IntentRecruitmentDataConsent},
      {"checkbox", "Jag har tagit del av integritetspolicyn", IntentRecruitmentDataConsent},
      {"checkbox", "Jeg giver samtykke til, at mine oplysninger opbevares", IntentRecruitmentDataConsent},
      {"checkbox", "Dichiaro di aver letto l'informativa sulla privacy", IntentRecruitmentDataConsent},
      {"checkbox", "J'accepte que mon CV soit conservé pendant 2 ans pour d'autres opportunités.", ""},
      {"checkbox", "I accept a background check and the processing of my data", ""},
      {"radio", "Do you consent to the use of AI in the recruiting process?", ""},
  });
}

TEST(Intents, TheMostTellingTextWins) {
  // The first two texts may not bring up any other intent before email. The repeated "email"
  // changes nothing, as Guesses keeps an intent once.
  EXPECT_EQ(Classify("text", {"Where can we reach you?", "name@company.com", "email", "email"}), IntentEmail);
  // The loop over the texts is the outer one, so a hit in the first text ranks before any in the
  // second, wherever their rows stand in the table.
  EXPECT_EQ(Classify("text", {"City", "Your email"}), IntentCity);
  // Texts that yield no phrase are passed over and don't end the search.
  EXPECT_EQ(Classify("text", {"***", "", "Phone"}), IntentPhone);
  // Without texts the list of guesses is empty, and Classify must return an empty view instead of
  // reading its first entry.
  EXPECT_EQ(Classify("text", {}), "");
  // Only the last token counts: "tel" gives "phone", whatever section or "home" says before it.
  EXPECT_EQ(AutocompleteLabel("section-a home tel"), "phone");
  EXPECT_EQ(AutocompleteLabel("tel-national"), "phone");
  // A token that the words don't list gives an empty label, just as an empty attribute does.
  EXPECT_EQ(AutocompleteLabel("off"), "");
}

TEST(Intents, OpenQuestionsWantSentences) {
  // A text field is open only if its label holds a phrase that wants sentences; here it is found
  // in Portuguese, without translation.
  EXPECT_TRUE(OpenQuestion("Por que você quer trabalhar conosco?", "text"));
  // A textarea needs no such phrase; its kind is enough.
  EXPECT_TRUE(OpenQuestion("Anything", "textarea"));
  // A phrase that wants a fact outweighs both the textarea and the "Why".
  EXPECT_FALSE(OpenQuestion("Why this salary?", "textarea"));
  EXPECT_FALSE(OpenQuestion("Team size", "text"));
  // Kinds other than text and textarea are turned down before the label is looked at.
  EXPECT_FALSE(OpenQuestion("Why?", "radio"));
}

// Users have stored them for years.
TEST(Subjects, KeysSayWhatAnAnswerHoldsFor) {
  // With an intent, the key is a fixed name, then a colon and what the answer holds for, if
  // anything; the label plays no part. The held value is made uniform: "EUR" becomes "eur", "Acme
  // Group Ltd" becomes "acme", and the colons in "greenhouse:acme:4012" become underscores.
  // Without an intent the key comes from the label, and "Nome da mãe" and "nome da mae!" must
  // share it, as case, accents and punctuation don't count. A changed key would no longer match
  // the answers stored under the old one.
  const struct {
    std::string_view intent, label;
    Held held;
    const char* key;
  } cases[]{
      {IntentNoticePeriod, "When?", {}, "notice_period"},
      {IntentWorkAuthorization, "", {.country = "br"}, "work_authorization:br"},
      {IntentSponsorship, "", {.job = "greenhouse:acme:4012"}, "needs_sponsorship_job:greenhouse_acme_4012"},
      {IntentAuthorizedWithoutSponsorship, "", {.job = "1"}, "authorized_without_sponsorship_job:1"},
      {IntentSalary, "", {.currency = "EUR"}, "desired_salary:eur"},
      {IntentSalary, "", {.currency = "BRL", .unit = "month"}, "desired_salary:brl_month"},
      {IntentLanguageLevel, "", {.about = "english"}, "language_level:english"},
      {IntentPreviouslyWorkedHere, "", {.company = "Acme Group Ltd"}, "previously_worked_here:acme"},
      {"", "Nome da mãe", {}, "q_a06e04493c82"},
      {"", "nome da mae!", {.job = "lever:a:1"}, "q_a06e04493c82:lever_a_1"},
  };
  for (const auto& [intent, label, held, key] : cases) EXPECT_EQ(answerKey(intent, label, held), key);
  // A blank label gets no key, otherwise all fields without a label would share one stored answer.
  EXPECT_EQ(OwnKey(" "), "");
}

// Subjects are looked up by name and answers by key, so a repeated name would hide a row and a
// repeated key would mix the answers of two intents.
TEST(Subjects, EachIsOneRow) {
  std::vector<std::string_view> names, keys;
  for (const Subject& subject : subjects()) {
    names.push_back(subject.intent);
    // Subjects without a key are left out, as several of them would otherwise count as duplicates.
    if (!subject.key.empty()) keys.push_back(subject.key);
    // A guess fits only when a phrase of this list is found, so with an empty one it could never
    // apply.
    for (const Guess& guess : subject.guesses) EXPECT_FALSE(guess.words.guess.empty()) << subject.intent;
  }
  // Pointers, so that the vectors themselves are sorted and not copies.
  for (std::vector<std::string_view>* const list : {&names, &keys}) {
    std::ranges::sort(*list);
    // Sorting brings equal entries side by side, where adjacent_find sees them. The message reads
    // the entry found, which is valid because the macro evaluates it only on failure, when there
    // is one.
    EXPECT_EQ(std::ranges::adjacent_find(*list), list->end()) << *std::ranges::adjacent_find(*list);
  }
  EXPECT_FALSE(KnownIntent("question"));
  // The empty result of Classify must not pass for an intent.
  EXPECT_FALSE(KnownIntent(""));
}

}  // namespace
}  // namespace quillon::answers
