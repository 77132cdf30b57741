#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/normalise.h"
#include "judge/reasons.h"
#include "judge/screening.h"
#include "judge/wishes.h"
#include "judge/work_mode.h"
#include "service/judgement.h"
#include "tasks/candidate.h"

namespace quillon::standins {
namespace {

// The years of experience that a posting asks for, or 0.
int64_t yearsAsked(std::string_view description) {
  static const Pattern asked(
      R"((?i)(\d{1,2})\s*(?:\+|or more|ou mais)?\s*(?:(?:-|–|to|a|e)\s*\d{1,2}\s*)?\+?\s*(?:years?|yrs?|anos?)\b)");
  for (const Match& match : asked.findAll(description)) {
    const int64_t years = text::integer(match[1]).value_or(0);
    // "Founded 30 years ago" is no requirement.
    const std::string_view after = std::string_view(description).substr(match.end, 60);
    if (years <= 15 && Words(after).names("experience,experiencia,working,as,in,com,como,em,of,de")) return years;
  }
  return 0;
}

// How much of a wanted role a title holds, 0 to 1: the same family, and the words that tell one role from another.
double likeness(const std::string& title, std::string_view role) {
  static const Pattern general(
      R"((?i)\b(engineer|engineering|developer|software|manager|analyst|specialist|consultant|engenheir[oa]|desenvolvedora?|gerente|analista|especialista)\b)");
  const auto a = ClassifyTitle(title).Families, b = ClassifyTitle(role).Families;
  bool related = std::any_of(
      a.begin(), a.end(), [&](const std::string& family) { return std::find(b.begin(), b.end(), family) != b.end(); });
  const Words wanted(general.replaceAll(role, " "));
  const size_t words = wanted.shared(wanted);
  const double same = words > 0 ? double(wanted.shared(Words(title))) / double(words) : related;
  related |= same == 1 && b.empty();  // the very role, of which no family is known
  return same * 0.6 + (related ? 0.4 : 0);
}

std::vector<std::string> rolesOf(const profile::Profile& profile) {
  std::vector<std::string> roles(profile.Preferences.TargetRoles);
  if (!roles.empty()) return roles;
  for (size_t i = 0; i < std::min<size_t>(2, profile.Experience.size()); ++i)
    roles.push_back(profile.Experience[i].Title);
  if (roles.empty() && !profile.Basics.Headline.empty()) roles.push_back(profile.Basics.Headline);
  return roles;
}

// The preferences with the level that all target roles name, when no other was chosen.
profile::Preferences withLevels(profile::Preferences wanted) {
  if (!wanted.Seniority.empty()) return wanted;
  for (const std::string& role : wanted.TargetRoles) {
    const auto levels = judge::TitleLevels(role);
    if (levels.empty()) {
      wanted.Seniority.clear();
      break;
    }
    wanted.Seniority.insert(wanted.Seniority.end(), levels.begin(), levels.end());
  }
  return wanted;
}

constexpr struct {
  std::string_view key, english, portuguese;
} levelTexts[] = {{"intern", "an internship", "um estágio"},
                  {"junior", "a junior position", "uma vaga júnior"},
                  {"mid", "a mid-level position", "uma vaga de nível pleno"},
                  {"senior", "a senior position", "uma vaga sênior"},
                  {"staff", "a staff position", "uma vaga de especialista (staff)"},
                  {"lead", "a lead position", "uma vaga de liderança"},
                  {"director", "a director's position", "uma vaga de direção"},
                  {"executive", "an executive position", "uma vaga executiva"}};
int rankOf(std::string_view level) {
  const auto known = std::ranges::find(levelTexts, text::lower(text::trim(level)),
                                       [](const auto& one) { return std::string(one.key); });
  return known == std::end(levelTexts) ? -1 : int(known - std::begin(levelTexts));
}

// How many steps the nearest of these levels is above the chosen ones; below them it is negative.
int stepsApart(const std::vector<std::string_view>& stated, const std::vector<std::string>& chosen) {
  int nearest = int(std::size(levelTexts));
  for (const std::string_view one : stated)
    for (const std::string& other : chosen)
      if (const int steps = rankOf(one) - rankOf(other); rankOf(other) >= 0 && std::abs(steps) < std::abs(nearest))
        nearest = steps;
  return nearest;
}

std::string payText(const jobs::Compensation& pay, const Speech& say) {
  const std::string_view interval = pay.Interval == "year"    ? say.portuguese() ? " por ano" : " a year"
                                    : pay.Interval == "month" ? say.portuguese() ? " por mês" : " a month"
                                    : pay.Interval == "hour"  ? say.portuguese() ? " por hora" : " an hour"
                                                              : "";
  std::string amount = std::to_string(pay.Max);
  for (size_t at = amount.size(); at > 3;) amount.insert(at -= 3, say(",", "."));
  return fmt::format("{} {}{}", pay.Currency, amount, interval);
}

// Where the candidate would work, as the program judges it: the kind of what speaks against the job, or empty.
std::string_view wrongPlace(const profile::Profile& profile, const jobs::Job& job) {
  profile::Profile asked;
  asked.Preferences.Locations = profile.Preferences.Locations;
  asked.Preferences.WorkMode = profile.Preferences.WorkMode;
  const bool namesPlace = std::ranges::any_of(profile.Preferences.Locations, [](const std::string& location) {
    return !text::isBlank(location) && judge::NormalizeWorkMode(location) != judge::Remote;
  });
  if (!namesPlace && !profile.Basics.Location.empty()) asked.Preferences.Locations.push_back(profile.Basics.Location);
  const std::string reason = judge::Screening(asked, asked.Preferences, nullptr).Reason(job, Time());
  const std::string_view kind = judge::ExplainReason(reason).Kind;
  const bool speaksOfPlace = kind == judge::KindLocation || kind == judge::KindWorkMode || kind == judge::KindResidence;
  return speaksOfPlace ? kind : std::string_view();
}

std::vector<std::string> brokenDealbreakers(std::string_view dealbreakers, const Words& posting) {
  std::vector<std::string> broken;
  for (const std::string_view piece :
       text::splitWhere(dealbreakers, [](char32_t c) { return c == ',' || c == ';' || c == '\n' || c == '.'; })) {
    std::string_view wish = text::trim(piece);
    for (const std::string_view no : {"no ", "No ", "não ", "Não ", "sem ", "Sem "})
      wish = text::withoutPrefix(wish, no);
    if (wish.size() > 2 && posting.has(wish)) broken.emplace_back(wish);
  }
  return broken;
}

bool isExcluded(const std::string& company, const std::vector<std::string>& excluded) {
  const std::string name = judge::NormalizeCompany(company);
  return !name.empty() && std::any_of(excluded.begin(), excluded.end(),
                                      [&](const std::string& other) { return judge::NormalizeCompany(other) == name; });
}

}  // namespace

tasks::ScoreJobResponse ScoreJob(const tasks::ScoreJobRequest& request, const Time& now) {
  const profile::Profile& profile = request.Profile;
  const jobs::Job& job = request.Job;
  const Speech say = Speech::of(request.Language);
  const Words posting(job.Title + "\n" + job.DescriptionText);
  tasks::ScoreJobResponse result{
      .Score = 0, .Reasons = List<std::string>::given(), .Concerns = List<std::string>::given()};
  double score = 0;

  // The role: up to 35 points.
  const profile::Preferences preferences = withLevels(profile.Preferences);
  const auto otherLevels = judge::OtherLevels(job, preferences);
  double role = 0;
  std::string wanted;
  const auto levels = judge::TitleLevels(job.Title);
  for (const std::string& target : rolesOf(profile)) {
    // Of roles that are alike, the one of this level.
    const auto own = judge::TitleLevels(target);
    const bool otherLevel = !own.empty() && std::ranges::find_first_of(own, levels) == own.end();
    if (const double like = likeness(job.Title, target) - (otherLevel ? 0.01 : 0); like > role)
      role = like, wanted = target;
  }
  score += role * 35;
  if (role >= 0.59 && (otherLevels.empty() || judge::TitleLevels(wanted).empty()))
    result.Reasons.push_back(fmt::format(
        "{} “{}”.",
        otherLevels.empty() ? say("The role fits what you look for:", "A vaga combina com o que você procura:")
                            : say("It is the kind of work you look for:", "É o tipo de trabalho que você procura:"),
        wanted));
  else if (role < 0.3)
    result.Concerns.push_back(
        say("The title is far from the roles you look for.", "O título está longe das vagas que você procura."));

  // Skills: up to 35, by how many of those it names the candidate has.
  const auto named = NamedSkills(posting, profile.Skills);
  const Mastered mine(profile);
  std::vector<std::string> have, lack;
  for (const std::string& skill : named) (mine.has(skill) ? have : lack).push_back(skill);
  score += named.empty() ? 10 : 35 * std::min(1.0, double(have.size()) / std::max(3.0, double(named.size()) * 0.8));
  if (!have.empty())
    result.Reasons.push_back(say(have.size() == 1 ? "It names a skill of yours: " : "It names skills of yours: ",
                                 have.size() == 1 ? "Ela cita uma competência sua: " : "Ela cita competências suas: ") +
                             say.list(have) + ".");
  if (named.empty())
    result.Concerns.push_back(say("The posting names no skills to compare with yours.",
                                  "A vaga não cita competências para comparar com as suas."));
  if (!lack.empty())
    result.Concerns.push_back(say("Your profile doesn't mention ", "Seu perfil não menciona ") + say.list(lack, 3) +
                              ".");

  // Years: up to 15.
  const double years = tasks::YearsOfExperience(profile.Experience, now);
  const int64_t asked = yearsAsked(job.DescriptionText);
  if (asked == 0) {
    score += 10;
  } else if (years >= double(asked)) {
    score += 15;
    result.Reasons.push_back(say.portuguese() ? fmt::format("Pede {} {} de experiência, e você tem {}.", asked,
                                                            asked == 1 ? "ano" : "anos", int(years))
                                              : fmt::format("It asks for {} {} of experience, and you have {}.", asked,
                                                            asked == 1 ? "year" : "years", int(years)));
  } else {
    score += 15 * years / double(asked) * 0.7;
    result.Concerns.push_back(say.portuguese()
                                  ? fmt::format("Pede {} {} de experiência; seu perfil mostra {}.", asked,
                                                asked == 1 ? "ano" : "anos", text::numberText(years))
                                  : fmt::format("It asks for {} {} of experience; your profile shows {}.", asked,
                                                asked == 1 ? "year" : "years", text::numberText(years)));
  }

  // Place: up to 15.
  const std::string_view mode =
      judge::InferWorkMode(judge::WithDescribedWorkMode(job).WorkMode, {job.Location, job.Title});
  const auto home = judge::ProfileCountries(profile), there = judge::CountryCodes(job.Location);
  const bool abroad = !there.empty() && !home.empty() && std::ranges::none_of(there, [&](const std::string& code) {
    return std::ranges::find(home, code) != home.end();
  });
  const std::string_view against = wrongPlace(profile, job);
  std::vector<std::string> outside;  // what the candidate has ruled out
  if (against == judge::KindWorkMode) {
    score *= 0.6;
    outside.push_back(mode == judge::Remote ? say("It is remote.", "É remota.")
                      : mode == judge::Hybrid
                          ? say("It is hybrid, not what you chose.", "É híbrida, não o que você escolheu.")
                          : say("It isn't remote.", "Não é remota."));
  } else if (abroad) {
    score *= mode == judge::Remote ? 0.7 : 0.5;
    outside.push_back(say("It is in another country: ", "Fica em outro país: ") + job.Location + ".");
  } else if (!against.empty()) {
    score *= 0.5;
    outside.push_back(against == judge::KindResidence
                          ? say("It is only open to people who live elsewhere.", "Só aceita quem mora em outro lugar.")
                          : say("It is outside the places you chose: ", "Fica fora dos lugares que você escolheu: ") +
                                job.Location + ".");
  } else {
    score += 15;
    if (mode == judge::Remote && judge::NormalizeWorkMode(preferences.WorkMode) == judge::Remote)
      result.Reasons.push_back(say("It is remote, as you prefer.", "É remota, como você prefere."));
    else if (mode == judge::Remote && judge::ProfileRemote(profile))
      result.Reasons.push_back(say("It is remote, which suits you, too.", "É remota, o que também serve para você."));
  }

  // Level and pay, where the posting states them.
  if (!otherLevels.empty()) {
    const bool near = std::abs(stepsApart(otherLevels, preferences.Seniority)) == 1;
    score = std::min(score * (near ? 0.7 : 0.5), near ? 60.0 : 40.0);
    const auto& level = levelTexts[rankOf(otherLevels.front())];
    outside.push_back(fmt::format("{} {}{}", say("It is", "É"), say(level.english, level.portuguese),
                                  say(", a level you didn't choose.", ", um nível que você não escolheu.")));
  }
  if (judge::PaysTooLittle(job, preferences)) {
    score = std::min(score * 0.6, 50.0);
    outside.push_back(say("It pays less than you want", "Paga menos do que você quer") +
                      (job.Pay ? say(": at most ", ": no máximo ") + payText(*job.Pay, say) : std::string()) + ".");
  }
  result.Concerns.insert(result.Concerns.begin(), outside.begin(), outside.end());

  // What the candidate refuses.
  const auto broken = brokenDealbreakers(profile.Preferences.Dealbreakers, posting);
  if (!broken.empty() || isExcluded(job.Company, profile.Preferences.ExcludedCompanies)) {
    result.Dealbreaker = true;
    score = std::min(score, 25.0);
    result.Concerns.insert(result.Concerns.begin(),
                           broken.empty() ? say("You excluded this company.", "Você excluiu esta empresa.")
                                          : say("It breaks a condition of yours: ", "Contraria uma condição sua: ") +
                                                say.list(broken) + ".");
  }
  result.Score = std::clamp<int64_t>(int64_t(score + 0.5), 3, 98);

  static const Pattern steered(R"(\[score=(\d{1,3})\]\s*$)");
  if (const auto match = steered.find(job.Title))
    result.Score = std::min<int64_t>(100, text::integer((*match)[1]).value_or(0));
  if (request.SkipReasons) {
    result.Reasons.clear();
    result.Concerns.clear();
  }
  return result;
}

tasks::TriageJobsResponse TriageJobs(const tasks::TriageJobsRequest& request, const Speech& say) {
  tasks::TriageJobsResponse response{.Results = List<tasks::TriageResult>::given()};
  std::vector<std::string> roles(request.Preferences.TargetRoles);
  if (roles.empty() && !request.Candidate.Title.empty()) roles.push_back(request.Candidate.Title);
  profile::Preferences wanted;
  wanted.Seniority = request.Preferences.Seniority;
  wanted.SalaryMin = request.Preferences.SalaryMin;
  wanted.SalaryCurrency = request.Preferences.SalaryCurrency;
  for (const tasks::TriageJob& job : request.Jobs) {
    const Words words(job.Title + "\n" + job.Company + "\n" + job.Excerpt);
    tasks::TriageResult result{.ID = job.ID, .Verdict = "pass", .Reason = {}, .DecidedBy = "rules"};
    const auto fail = [&](std::string reason) {
      if (result.Verdict == tasks::VerdictFail) return;
      result.Verdict = tasks::VerdictFail;
      result.Reason = std::move(reason);
    };
    if (isExcluded(job.Company, request.Preferences.ExcludedCompanies))
      fail(say("a company you excluded", "uma empresa que você excluiu"));
    if (request.ExcludeAgencies &&
        words.names("staffing,recruitment agency,consultoria de rh,our client,nosso cliente,temp agency"))
      fail(say("posted by a staffing agency", "publicada por uma agência"));
    const jobs::Job posting{.Title = job.Title, .DescriptionText = job.Excerpt, .Pay = job.Compensation};
    if (!judge::TitleLevels(job.Title).empty())
      if (const auto others = judge::OtherLevels(posting, wanted); !others.empty())
        fail(stepsApart(others, wanted.Seniority) > 0 ? say("title suggests higher seniority than you want",
                                                            "o título indica senioridade acima da que você quer")
                                                      : say("title suggests lower seniority than you want",
                                                            "o título indica senioridade abaixo da que você quer"));
    if (judge::PaysTooLittle(posting, wanted)) fail(say("pays less than you want", "paga menos do que você quer"));
    if (const auto broken = brokenDealbreakers(request.Preferences.Dealbreakers, words); !broken.empty())
      fail(say("breaks a condition of yours: ", "contraria uma condição sua: ") + broken.front());
    const bool fits = roles.empty() || ClassifyTitle(job.Title).Families.empty() ||
                      std::any_of(roles.begin(), roles.end(),
                                  [&](const std::string& role) { return likeness(job.Title, role) >= 0.3; });
    if (!fits) fail(say("another kind of role than you look for", "outro tipo de vaga do que você procura"));
    response.Results.push_back(std::move(result));
  }
  return response;
}

}  // namespace quillon::standins
