#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/survey_internal.h"

// What surveys ask. Nobody but he says it.
namespace quillon::answers {

static bool isFormOfAddress(std::string_view text) {
  return isOneOf<words::formsOfAddress>(Normalize(inEnglish(text)));
}
bool isNoJobTitle(std::string_view intent, std::string_view text) {
  return intent == IntentCurrentTitle && isFormOfAddress(text);
}

namespace {

// "Male (he/him)", "I identify as a woman", "F"
int chooseGender(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentGender, value, options, question); i >= 0) return i;
  constexpr uint32_t man = 1, woman = 2, other = 4;
  // "H; M" are "Hombre; Mujer".
  if (options.size() == 2)
    for (const size_t h : {size_t(0), size_t(1)})
      if (text::equalFold(options[h], "H") && text::equalFold(options[1 - h], "M")) {
        const int said = chooseGender(value, {"Hombre", "Mujer"}, question);
        return said < 0 ? -1 : said == 0 ? int(h) : int(1 - h);
      }
  static const Phrases words{
      {man, phrasesIn(words::men)}, {woman, phrasesIn(words::women)}, {other, phrasesIn(words::aroundGenders)}};
  const uint32_t wanted = words.in(Normalize(value)) & ~other;
  if (wanted != man && wanted != woman) return -1;
  // Every word counts: "Trans man" says more than he did.
  return onlyIndex(options, [&](const std::string& normal) { return (marksOfAll(words, normal) & ~other) == wanted; });
}

// How he wants to be addressed, whatever the question was called under which he said it: "Title", "Anrede".
std::string saidAddress(const profile::Profile& profile) {
  const auto said =
      std::ranges::find_if(profile.Answers, [](const profile::Answer& answer) { return isFormOfAddress(answer.Text); });
  return said == profile.Answers.end() ? "" : inEnglish(said->Text);
}

// "Mr", "Herr": as he has said, or that he is. Whether she is "Mrs" or "Miss" nobody knows by that.
std::string salutation(const Asked& asked) {
  std::string how = saidAddress(asked.profile());
  if (how.empty()) how = inEnglish(asked.known.told(IntentGender).Text);
  const OptionTexts labels = Labels(asked.control.Options);
  if (how.empty()) return "";
  if (labels.empty()) {
    const int chosen = HasPhrase(Normalize(asked.question), "title") ? -1 : chooseGender(how, {"Mr", "Ms"}, "");
    return chosen < 0 ? "" : chosen == 0 ? "Mr" : "Ms";
  }
  if (const int same = chooseExactly(IntentGender, how, labels, ""); same >= 0) return labels[size_t(same)];
  const int plain = onlyIndex(labels, [](const std::string& normal) { return normal == "ms"; });
  if (plain >= 0 && chooseGender(how, {labels[size_t(plain)]}, "") == 0) return labels[size_t(plain)];
  return labelAt(labels, chooseGender(how, labels, ""));
}

// Where "Anrede" and "Geschlecht" are both plain questions, who is addressed as "Frau" has answered either of them.
Value gender(const Asked& asked) {
  if (Value told = asked.known.told(IntentGender)) return told;
  Value addressed = asked.said().translated ? answer(saidAddress(asked.profile()), fromBank) : Value();
  return addressed ? addressed : asked.known.general(IntentGender);
}

// "she/her" is "She / her / hers".
int choosePronouns(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentPronouns, value, options, question); i >= 0) return i;
  const std::string normal = Normalize(value);
  return normal.empty() ? -1
                        : onlyIndex(options, [&](const std::string& option) { return option.starts_with(normal); });
}

// Official forms say much around their yes and no: "No, I do not have a disability and have not had one in the past".
int chooseStatus(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  Polarity said = AnswerPolarity(value);
  const std::string own = Normalize(value);
  static const Pattern self(R"(^(?:i am|im) )");
  if (const int i = chooseLabel(self.replaceAll(own, ""), options); i >= 0) return i;
  // "I am a veteran, but not a protected veteran"
  if (mentions<words::notProtected>(own))
    if (const int one = onlyIndex(options, mentions<words::notProtected>); one >= 0) return one;
  // Who isn't protected may still have served.
  if (mentions<words::notProtected>(own) && mentions<words::servedOnce>(Normalize(question))) return -1;
  const bool other = mentions<words::notProtected>(own) && HasPhrase(Normalize(question), "protected");
  if (said == Polarity::None && (mentions<words::isNone>(own) || mentions<words::isOne>(own)))
    said = mentions<words::isNone>(own) || other ? Polarity::No : Polarity::Yes;
  if (said == Polarity::Declines || said == Polarity::None) return chooseExactly("", value, options, question);
  return onlyIndex(options, [&](const std::string& normal) {
    Polarity polarity = PolarityOf(normal);
    if (polarity == Polarity::None && (normal.starts_with("not ") || normal.starts_with("non ")))
      polarity = Polarity::No;
    if (polarity == Polarity::None && mentions<words::hasStatus>(normal)) polarity = Polarity::Yes;
    return polarity == said && !mentions<words::doesNotKnow>(normal);
  });
}

// "Do you have a certificate for it?", "Is it 60 % or more?" Who has none has neither; of the others nobody knows.
Value disability(const Asked& asked) {
  Value value = asked.known.general(IntentDisability);
  // "Se PCD, possui laudo?": who has none isn't asked.
  if (polarityOf(value) == Polarity::No && matches<words::ifDisabled>(asked.question))
    return answer(notApplicable(asked.control), value.Source);
  // Who says that no opening reserved for disabled people is for him has none, as far as one can assume.
  if (!asked.known.told(IntentDisability) && asked.profile().Preferences.PCD == "no" &&
      isYesOrNo(Labels(asked.control.Options)))
    return answer("No", fromDefaults);
  // "A degree of 33 % or more?", "At least 50?" for who said that his is of 35 %. A severe one is of 50.
  static const Pattern degree(R"((\d+)\s*%)"), named(R"(\b([2-9]\d|100)\b)"), severe(R"((?i)schwerbehinder)");
  const auto least = named.find(asked.question), own = degree.find(value.Text);
  const int64_t needed = least ? *text::integer((*least)[1]) : severe.matches(asked.control.Label) ? 50 : 0;
  const OptionTexts options = Labels(asked.control.Options);
  if (needed && own && choosePolarity(Polarity::Yes, options) >= 0 && choosePolarity(Polarity::No, options) >= 0)
    return answer(text::integer((*own)[1]) >= needed ? "Yes" : "No", value.Source);
  return !asked.mentions<words::proofOfDisability>() || polarityOf(value) == Polarity::No ? value : Value();
}

// "Do you identify as an Indigenous person?" As he has said to such a question; else he needn't.
Value identifiesAs(const Asked& asked) {
  const Value told = answer(asked.candidate().saved.inOtherWords(asked.question, false));
  return told ? told : answer("Prefer not to say", fromDefaults);
}

// "Please check one of the boxes below": only the options tell what is asked.
Value byOptions(const Asked& asked) {
  const OptionTexts labels = Labels(asked.control.Options);
  const auto most = [&](auto&& about) {
    return labels.size() > 1 && size_t(std::ranges::count_if(labels, about)) * 2 > labels.size();
  };
  if (most([](const std::string& label) { return mentions<words::speaksOfDisability>(Normalize(label)); })) {
    const Value told = asked.known.general(IntentDisability);
    const int chosen = told ? chooseStatus(told.Text, labels, asked.question) : -1;
    return chosen < 0 ? Value() : answer(labels[size_t(chosen)], told.Source);
  }
  if (!most([](const std::string& label) { return mentions<words::speaksOfPermits>(Normalize(label)); })) return {};
  Asked there = asked;
  there.held.country = asked.known.country;
  return workStatus(there);
}

}  // namespace

// "Are you Hispanic or Latino?", of who has said what he is.
static Value race(const Asked& asked) {
  Value value = asked.known.general(IntentRace);
  if (!isYesOrNo(Labels(asked.control.Options)) || !asked.mentions<words::hispanic>() ||
      polarityOf(value) != Polarity::None || !value)
    return value;
  value.Text = mentions<words::hispanic>(Normalize(value.Text)) ? "Yes" : "No";
  return value;
}

// "White: English, Welsh, Scottish, Northern Irish or British" for "White British"
static int chooseRace(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentRace, value, options, question); i >= 0) return i;
  const std::string own = Normalize(value);
  // "Mixed or multiple ethnic groups", "Two or more races"
  if (mentions<words::severalOrigins>(own)) return onlyIndex(options, mentions<words::severalOrigins>);
  const auto words = text::fields(own);
  return words.size() < 2 ? -1 : onlyIndex(options, [&](const std::string& normal) {
    return !mentions<words::otherOrigins>(normal) &&
           std::ranges::all_of(words, [&](std::string_view word) { return HasPhrase(normal, word); });
  });
}

// "Would you like to be considered under the Disability Confident scheme?" It is for the disabled.
static std::string interviewScheme(const Asked& asked) {
  return polarityOf(asked.known.told(IntentDisability)) == Polarity::No ? yesOrNo(asked, FactInterviewScheme, false)
                                                                        : "";
}

std::vector<Subject> surveySubjects() {
  return {
      {.intent = FactOfOptions,
       .traits = trait::reworded,  // what he said to one such question says nothing of the next
       .words = words::ofOptions,
       .value = byOptions},
      {.intent = "fact:identifies as", .traits = trait::reworded, .words = words::identifiesAs, .value = identifiesAs},
      {.intent = "fact:salutation", .traits = trait::inProfile, .words = words::salutation, .tell = salutation},
      {.intent = IntentVeteran,
       .key = "eeo_veteran_status",
       .traits = trait::byDefault | trait::onlyHis,
       .words = words::veteran,
       .choose = chooseStatus},
      {.intent = IntentDisability,
       .key = "eeo_disability",
       .traits = trait::byDefault | trait::onlyHis,
       .words = words::disability,
       .value = disability,
       .choose = chooseStatus},
      {.intent = FactInterviewScheme,
       .traits = trait::narrow,
       .words = words::interviewScheme,
       .tell = interviewScheme},
      {.intent = IntentPronouns,
       .key = "pronouns",
       .traits = trait::onlyHis,
       .words = words::pronouns,
       .choose = choosePronouns},
      {.intent = IntentGender,
       .key = "eeo_gender",
       .traits = trait::byDefault | trait::onlyHis,
       .words = words::gender,
       .value = gender,
       .choose = chooseGender},
      {.intent = IntentRace,
       .key = "eeo_race_ethnicity",
       .traits = trait::byDefault | trait::onlyHis,
       .words = words::race.more({.guessUnless = words::aboutSkills}),
       .value = race,
       .choose = chooseRace},
  };
}

}  // namespace quillon::answers
