#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/normalise.h"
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
  const bool related = std::any_of(
      a.begin(), a.end(), [&](const std::string& family) { return std::find(b.begin(), b.end(), family) != b.end(); });
  const Words wanted(general.replaceAll(role, " "));
  const size_t words = wanted.shared(wanted);
  const double same = words > 0 ? double(wanted.shared(Words(title))) / double(words) : related;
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
  double role = 0;
  std::string wanted;
  for (const std::string& target : rolesOf(profile))
    if (const double like = likeness(job.Title, target); like > role) role = like, wanted = target;
  score += role * 35;
  if (role >= 0.6)
    result.Reasons.push_back(fmt::format(
        "{} “{}”.", say("The role fits what you look for:", "A vaga combina com o que você procura:"), wanted));
  else if (role < 0.3)
    result.Concerns.push_back(
        say("The title is far from the roles you look for.", "O título está longe das vagas que você procura."));

  // Skills: up to 35, by how many of those it names the candidate has.
  const auto named = NamedSkills(posting, profile.Skills);
  const Mastered mine(profile);
  std::vector<std::string> have, lack;
  for (const std::string& skill : named) (mine.has(skill) ? have : lack).push_back(skill);
  score += named.empty() ? 18 : 35 * std::min(1.0, double(have.size()) / std::max(3.0, double(named.size()) * 0.8));
  if (!have.empty())
    result.Reasons.push_back(say(have.size() == 1 ? "It names a skill of yours: " : "It names skills of yours: ",
                                 have.size() == 1 ? "Ela cita uma competência sua: " : "Ela cita competências suas: ") +
                             say.list(have) + ".");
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
  const std::string_view mode = judge::InferWorkMode(job.WorkMode, {job.Location, job.Title});
  const auto home = judge::ProfileCountries(profile), there = judge::CountryCodes(job.Location);
  const bool sameCountry = there.empty() || std::any_of(there.begin(), there.end(), [&](const std::string& code) {
                             return std::find(home.begin(), home.end(), code) != home.end();
                           });
  const bool wantsRemote = judge::ProfileRemote(profile);
  if (mode == judge::Remote && (sameCountry || home.empty())) {
    score += 15;
    if (wantsRemote) result.Reasons.push_back(say("It is remote, as you prefer.", "É remota, como você prefere."));
  } else if (sameCountry) {
    score += wantsRemote ? 5 : 12;
    if (wantsRemote && mode != judge::UnknownMode) result.Concerns.push_back(say("It isn't remote.", "Não é remota."));
  } else {
    score *= mode == judge::Remote ? 0.8 : 0.6;
    result.Concerns.push_back(say("It is in another country: ", "Fica em outro país: ") + job.Location + ".");
  }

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
