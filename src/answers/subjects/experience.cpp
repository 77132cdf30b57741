#include "answers/facts_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/experience_internal.h"

// Whether he has worked before, and led others.
namespace quillon::answers {
namespace {

// "How many people do you manage?" What he writes of his present job may tell: "I lead four teams (31 people)", "Lead a
// team of six".
std::string teamSize(const Asked& asked) {
  const profile::Experience* const role = LatestJob(asked.profile());
  if (!role || !role->Current) return "";
  static const Pattern leads(fmt::format(R"((?i)\b(?:{})\b)", words::leadingNow)),
      team(fmt::format(
          R"((?i)\b(?:{})\b(?: [\p{{L}}'-]+){{0,3}} (?:team|equipa|equipe|équipe|equipo) (?:of|de|von|van)\s+({})\b)",
          words::leadingNow, anyNumber())),
      people(fmt::format(R"((?i)\b({}) (?:{})\b)", anyNumber(), words::ledPeople));
  // Of several teams he hardly has everybody report to himself.
  std::string found;
  for (const std::string& sentence : role->Highlights) {
    std::vector<Match> number = team.findAll(sentence);
    if (number.empty() && ledOthers(*role) && leads.matches(sentence)) number = people.findAll(sentence);
    if (number.empty()) continue;
    if (!found.empty() || number.size() > 1 ||
        (asked.mentions<words::directReports>() && mentions<words::severalTeams>(Normalize(sentence))))
      return "";
    const int named = numberNamed(text::lower(number[0][1]));
    found = named ? std::to_string(named) : std::string(number[0][1]);
  }
  return found.empty() ? "" : typedOrChosen(asked.control, found);
}

// Where no job is listed he may still have had one.
std::string hasWorked(const Asked& asked) {
  return asked.profile().Experience.empty() ? "" : yesOrNo(asked, FactHasWorked, true);
}

std::string hasLed(const Asked& asked) { return hasLedOthers(asked.profile()) ? yesOrNo(asked, FactHasLed, true) : ""; }

}  // namespace

std::vector<Subject> experienceSubjects() {
  return {
      {.intent = FactHasWorked,
       .traits = trait::inProfile | trait::narrow,
       .words = words::hasWorked,
       .tell = hasWorked},
      {.intent = FactHasLed, .traits = trait::inProfile, .words = words::hasLed, .tell = hasLed},
      {.intent = "fact:team size", .traits = trait::inProfile, .words = words::teamSize, .tell = teamSize},
  };
}

}  // namespace quillon::answers
