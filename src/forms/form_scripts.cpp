/*
 * Joins JavaScript fragments into single page functions: helpers become local declarations around
 * the function that needs them. The shared texts are built on first use and then kept, so
 * references to them stay valid.
 */
#include "base/json.h"
#include "base/text.h"
#include "forms/form_scripts_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {

std::string formScript(std::string_view function, std::initializer_list<std::string_view> helpers) {
  std::string all;
  for (const std::string_view helper : helpers) all += fmt::format("{}\n", helper);
  // The helpers stay local to this outer function, and `apply` hands on its `this` and arguments.
  // The line break before the closing bracket keeps a trailing // comment from swallowing it.
  return browser::PageScript(
      fmt::format("function (...given) {{\n{}return ({}\n).apply(this, given);\n}}", all, function));
}

std::string lookScript(std::string_view function, std::initializer_list<std::string_view> helpers) {
  return formScript(browser::Looking(function), helpers);
}

const std::string& marksOfForms() {
  static const std::string marks = fmt::format("const MARKS = {};", json::write(judge::WordsOfForms()));
  return marks;
}

const std::string& questionsBelow() {
  // MARKS is already in here: passing marksOfForms() as a further helper would declare the
  // constant twice, a syntax error.
  static const std::string parts =
      text::join(std::vector{std::string_view(marksOfForms()), scripts::questions, scripts::askingWords,
                             scripts::formFields, scripts::ownLabels, scripts::tables, scripts::wordsNear,
                             scripts::fieldLabels, scripts::neededFields, scripts::saidBeside, scripts::whoseFields},
                 "\n");
  return parts;
}

const std::string& DiscoverScript() {
  static const std::string script =
      lookScript(scripts::discover,
                 {questionsBelow(), scripts::markLists, scripts::affix, scripts::pickers, scripts::openCalendars,
                  scripts::drawnGrids, scripts::ratings, scripts::sliders, scripts::drawnFields, scripts::dateFields,
                  scripts::clockFields, scripts::choiceQuestions, scripts::namedTogether});
  return script;
}

}  // namespace quillon::forms
