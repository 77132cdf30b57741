#include <algorithm>

#include "answers/his_name_internal.h"
#include "answers/intents.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/pay_internal.h"
#include "answers/phrases_internal.h"
#include "answers/resolver_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/sentences_internal.h"

namespace quillon::answers {
Written::Written(const Control& control, std::string_view label)
    : name(Humanize(control.Name)),
      readable(withoutEndings(text::contains(label, " ") ? std::string(label) : Humanize(label))),
      together(control.LoneCheckbox() ? fmt::format("{} {}", label, control.Options[0].Label) : ""),
      texts{readable, control.Placeholder, name, AutocompleteLabel(control.Autocomplete)} {
  if (control.LoneCheckbox()) texts.insert(texts.end(), {control.Options[0].Label, together});
}

namespace {

// How it asks for its subject. What the rules don't find in these words was told by the site's own description, or by
// the service.
Reading readingOf(const Question& question) {
  const Reading reading = read(question.intent, question.said, question.asked.known.job.Company, question.asked.tongue);
  if (reading.whole || question.intent.empty()) return reading;
  const Written written(question.control, withoutHelp(question.label, question.control));
  const auto guesses = Guesses(question.control.Kind, written.texts);
  if (std::ranges::find(guesses, question.intent) != guesses.end()) return reading;
  return {.whole = !negates(question.said.asks, question.asked.tongue)};
}

}  // namespace

Question::Question(const Resolver& resolver, const Known& known, std::string_view intent, std::string_view label,
                   const Control& control)
    : resolver(resolver),
      intent(intent),
      label(label),
      written(control),
      control(inEnglish(control)),
      said(saidOf(withoutHisName(label, known.profile()), control, known.job)),
      tongue(said.other.value_or(tongueOf(said.asks, known.country))),
      setting(settingOf(known, control)),
      asked{.question = said.asks,
            .beside = said.beside,
            .all = said.all,
            .control = this->control,
            .known = known,
            .tongue = tongueOf(said.asks, known.country),
            .held = heldFor(intent, said, setting),
            .written = &said},
      statement(StatementIn(control)),
      reading(readingOf(*this)),
      typed(typesText(control)) {}

std::vector<std::string> howRead(const Question& question) {
  const Reading& reading = question.reading;
  std::vector<std::string> lines{fmt::format("asks: {}", text::quoted(question.said.asks))};
  if (!question.said.beside.empty()) lines.push_back(fmt::format("beside it: {}", text::quoted(question.said.beside)));
  lines.push_back(fmt::format("  subject: {}{}{}{}", question.intent.empty() ? "none" : question.intent,
                              reading.whole ? ", and nothing else" : ", and more than that",
                              reading.reversed ? ", a yes means no" : "", reading.details ? ", wants details" : ""));
  lines.push_back(
      fmt::format("  answered in: {}, {}", englishName(question.tongue), question.typed ? "as a text" : "by a choice"));
  if (const std::string scope = scopedKey("", question.asked.held); !scope.empty())
    lines.push_back(fmt::format("  holds for: {}", scope.substr(1)));
  if (question.statement.Whole || !question.statement.Options.empty())
    lines.emplace_back("  makes him agree to something: only his own word counts");
  return lines;
}

Value valueOf(std::string_view intent, const Asked& asked) {
  const Subject* const subject = subjectNamed(intent);
  return subject && subject->value ? subject->value(asked) : asked.known.general(intent);
}

bool wantsMore(const Question& question, std::string_view text) {
  const std::string said = Normalize(text);
  static const Pattern number(R"(^\d+(?: \p{L}+)?$)");
  if (question.typed && number.matches(said) && matches<words::wantsAStory>(Normalize(question.said.asks))) return true;
  const Polarity polarity = text::contains(said, " ") ? Polarity::None : PolarityOf(said);
  if (!takesWords(question.written) || (polarity != Polarity::Yes && polarity != Polarity::No) ||
      question.statement.Whole)
    return false;
  // "Moyen de locomotion" is put into English as "own transport", and asks which.
  return !typesYesOrNo(question.said.asks) ||
         (question.said.translated && Normalize(question.said.asks).starts_with("own "));
}

bool contradicts(const Question& question, std::string_view text) {
  if (wantsMore(question, text)) return true;
  return question.intent == IntentSalary &&
         contradictsWish(question.asked, text, question.typed && typesNumber(question.written, question.said.all));
}

}  // namespace quillon::answers
