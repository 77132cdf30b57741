#include <algorithm>
#include <iterator>

#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/positions_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/tongues_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/experience_internal.h"
#include "answers/words/skills_internal.h"
#include "answers/words/work_internal.h"
#include "profile/answer_sheet.h"

namespace quillon::answers {

Trades tradesOf(const profile::Experience& role, bool byTitle) {
  const std::string skills = byTitle ? "" : text::join(role.Skills, "; ");
  return tradesIn(Normalize(role.Title)) | tradesIn(Normalize(inEnglish(role.Title))) | tradesIn(Normalize(skills)) |
         (byTitle ? 0 : tradesOfPlace(Normalize(role.Company)) | tradesOfPlace(Normalize(skills)));
}

bool workedIn(const profile::Experience& role, Trades trade, std::string_view question) {
  constexpr uint32_t registered = 1, practical = 2, technician = 4, licences = registered | practical;
  static const Phrases ranks{{registered, {"registered", "rn"}},
                             {practical, {"practical", "vocational", "enrolled", "lpn", "lvn"}},
                             {technician, {"technician", "tecnico", "tecnica"}}};
  const std::set<std::string> title = titleWords(role.Title);
  const std::string asks = Normalize(question);
  // "In sales or marketing"
  const Trades told = withBroader(tradesOf(role, mentions<words::workedAs>(asks))) & trade;
  const bool fits = saysOr(asks, tongueOf(question, "")) ? told != 0 : told == trade;
  // A nurse has worked in care, but not "as a nursing assistant".
  if (mentions<words::workedAs>(asks) && mentions<words::assistants>(asks) && !(tradesOf(role, true) & trade))
    return false;
  // An assistant in accounts works in accounts, but a nursing assistant doesn't work as a nurse.
  const bool assists = title.contains("assistant") && (mentions<words::workedAs>(asks) || !holdsAssistants(trade));
  // A trainee accountant works in accounts for years, and is no accountant.
  const bool learns =
      title.contains("intern") && (mentions<words::workedAs>(asks) || !HasPhrase(Normalize(role.Title), "trainee"));
  if (!fits || assists || learns) return false;
  const uint32_t own = ranks.in(Normalize(role.Title)), asked = ranks.in(asks);
  const bool other = (own & licences) && (asked & licences) && !(own & asked & licences);
  // A technician is no nurse, but may well be an electrician.
  static const Trades technical = tradesIn("electrician") | tradesIn("maintenance") | tradesIn("plumber");
  return !mentions<words::workedAs>(asks) ||
         (!other && ((own & technician) == (asked & technician) || !(trade & ~technical)));
}

bool alwaysWorkedIn(const profile::Profile& profile, Trades trade, std::string_view question) {
  return trade && !profile.Experience.empty() &&
         std::ranges::all_of(profile.Experience, [&](const auto& role) { return workedIn(role, trade, question); });
}

bool sameTrade(const profile::Profile& profile, std::string_view title) {
  const auto shares = [&](const profile::Experience& role) { return shareTrade(role.Title, title); };
  return titleWords(title).empty() || std::ranges::all_of(profile.Experience, shares) ||
         alwaysWorkedIn(profile, tradesIn(Normalize(title)));
}

std::vector<profile::Experience> rolesOf(const Asked& asked) {
  std::vector<profile::Experience> roles = asked.profile().Experience;
  std::vector<std::string> titles;
  for (const profile::Experience& role : roles) titles.push_back(role.Title);
  titles = inEnglish("", titles, "").options;
  for (size_t i = 0; i < roles.size(); ++i) roles[i].Title = std::move(titles[i]);
  return roles;
}

std::string yearsIn(const Asked& asked, const std::function<bool(const profile::Experience&)>& fits) {
  // "Driving Class 1": who was a "Class 2 Driver" did something else then.
  static const Pattern kind(words::kindsOfAPosition);
  const std::string question = Normalize(asked.question);
  const auto named = kind.find(question);
  const auto counts = [&](const profile::Experience& role) {
    const std::string title = Normalize(role.Title);
    const auto own = kind.find(title);
    return fits(role) && !(named && own && (*own)[1] == (*named)[1] && (*own)[2] != (*named)[2]);
  };
  profile::Profile some;
  std::ranges::copy_if(rolesOf(asked), std::back_inserter(some.Experience), counts);
  // Whole months of work make a year, and the present one has only begun.
  constexpr std::chrono::days half{15};
  for (const profile::Answer& row : profile::DefaultAnswers(some, asked.candidate().now - half))
    if (row.Key == subjectNamed(IntentYearsExperience)->key) return row.Text;
  return "";
}

// ---- who leads others ---------------------------------------------------------------------------------------------

// Of a title, a skill or a sentence of his.
static bool tellsOfLeading(std::string_view text) {
  const std::string normal = Normalize(text);
  return mentions<words::leads>(normal) || matches<words::hasLedPeople>(normal);
}

bool ledOthers(const profile::Experience& role) {
  // Who manages a product, a project or accounts may lead nobody.
  const std::string title = Normalize(fmt::format("{} {}", role.Title, inEnglish(role.Title)));
  return mentions<words::leaders>(title) ||
         (mentions<words::managers>(title) && !mentions<words::managedThings>(title)) || tellsOfLeading(role.Title) ||
         std::ranges::any_of(role.Skills, tellsOfLeading);
}

bool hasLedOthers(const profile::Profile& profile) {
  return std::ranges::any_of(profile.Skills, tellsOfLeading) ||
         std::ranges::any_of(profile.Experience, [](const profile::Experience& role) {
           return ledOthers(role) || std::ranges::any_of(role.Highlights, tellsOfLeading);
         });
}

std::string workOfTeam(std::string_view question, std::string_view about) {
  if (!mentions<words::teamsLed>(Normalize(question))) return "";
  std::string work;
  bool leads = false;
  for (const std::string_view word : text::fields(about))
    if (isOneOf<words::leadingATeam>(word))
      leads = true;
    else if (!isOneOf<words::teamsLed>(word))
      work += (work.empty() ? "" : " ") + std::string(word);
  return leads ? work : "";
}

bool meansLeading(std::string_view about) {
  static const Phrases both = phrasesOf(together({words::leadingOthers, words::whoIsLed}));
  const auto words = text::fields(about);
  return mentions<words::leadingOthers>(about) && marksOfAll(both, about) &&
         (mentions<words::whoIsLed>(about) ||
          std::ranges::all_of(words, [&](std::string_view word) { return isOneOf<words::leadingOthers>(word); }));
}

}  // namespace quillon::answers
