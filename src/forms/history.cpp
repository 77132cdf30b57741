// What a form asks about one job or one school, under a heading that says so. The latest one in the profile tells.
#include <algorithm>

#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

using Row = std::pair<const Pattern*, std::string>;

answers::Value firstOf(std::string_view label, const std::vector<Row>& rows) {
  const std::string normal = answers::Normalize(label);
  const auto row = std::ranges::find_if(rows, [&](const Row& one) { return one.first->matches(normal); });
  return row == rows.end() || row->second.empty() ? answers::Value()
                                                  : answers::Value{.Text = row->second, .Source = "profile"};
}

const Pattern& startWords() {
  static const Pattern words(
      R"(^(?:from|since|start|date (?:commenced|started|from)|inicio|desde|data de (?:inicio|admissao)|von|beginn|de)\b)");
  return words;
}
const Pattern& endWords() {
  static const Pattern words(
      R"(^(?:to|until|end|date (?:left|ended|to)|completion|graduation|fim|ate|termino|saida|conclusao|data de (?:fim|saida|conclusao|termino)|bis|ende|hasta|fin)\b)");
  return words;
}

}  // namespace

answers::Value toldByHistory(const profile::Profile& profile, const Control& control, Time now) {
  static const Pattern work(
      R"(\b(?:work|employment|employer|jobs?|professional|experiencia|emprego|berufserfahrung)\b)"),
      study(R"(\b(?:education|school|academic|formacao|escolaridade|estudios|educacion|ausbildung)\b)"),
      company(R"(\b(?:employer|company|organi[sz]ation|empresa|arbeitgeber)\b)"),
      title(R"(\b(?:title|position|post held|role|cargo|puesto)\b)"),
      present(R"(\b(?:currently|still|current|present|atual|atualmente|actual|actualmente|aktuell)\b)"),
      duties(R"(\b(?:duties|responsibilities|description|atividades|funciones|aufgaben)\b)"),
      school(R"(\b(?:school|university|college|institution|instituicao|universidade|universidad|schule)\b)"),
      degree(R"(\b(?:degree|qualification|level|grau|titulo|abschluss)\b)"),
      major(R"(\b(?:major|field|subject|course|curso|area|fach)\b)"),
      done(R"(\b(?:graduated?|completed?|concluiu|concluido)\b)");
  // An end may still lie ahead.
  const auto isPast = [&](std::string_view end) {
    const auto day = ReadDate(end, now), today = ReadDate("today", now);
    return day && today && std::pair(day->Year, day->Month) < std::pair(today->Year, day->Month ? today->Month : 0);
  };
  const std::string heading = answers::Normalize(control.Heading);
  if (work.matches(heading) && !profile.Experience.empty()) {
    const profile::Experience& job = profile.Experience.front();
    const bool choice = control.Kind != "text" && control.Kind != "textarea";
    return firstOf(control.Label, {{&startWords(), job.Start},
                                   {&endWords(), job.Current ? "" : job.End},
                                   {&(choice ? present : company), !choice       ? job.Company
                                                                   : job.Current ? "Yes"
                                                                                 : "No"},
                                   {&company, job.Company},
                                   {&title, job.Title},
                                   {&duties, text::join(job.Highlights, "\n")}});
  }
  if (study.matches(heading) && !profile.Education.empty()) {
    const profile::Education& course = profile.Education.front();
    return firstOf(control.Label, {{&done, isPast(course.End) ? "Yes" : ""},
                                   {&startWords(), course.Start},
                                   {&endWords(), course.End},
                                   {&school, course.School},
                                   {&degree, course.Degree},
                                   {&major, course.Field}});
  }
  return {};
}

}  // namespace quillon::forms
