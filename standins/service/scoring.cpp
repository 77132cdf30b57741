#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/described_mode.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/reasons.h"
#include "judge/screening.h"
#include "judge/values.h"
#include "judge/wishes.h"
#include "judge/work_mode.h"
#include "profile/qualifications.h"
#include "service/conditions.h"
#include "service/crafts.h"
#include "service/judgement.h"
#include "service/licences.h"
#include "service/telling.h"
#include "tasks/candidate.h"

namespace quillon::standins {
namespace {

// The years of experience that a posting asks for, or 0.
int64_t yearsAsked(std::string_view written) {
  static const Pattern asked(
      R"((?i)(\d{1,2})\s*(?:\+|or more|ou mais)?\s*(?:(?:-|–|to|a|e)\s*\d{1,2}\s*)?\+?\s*(?:years?|yrs?|anos?)\b)"),
      number(
          R"((?i)\b(two|three|four|five|six|seven|eight|ten|dois|três|quatro|cinco|seis|sete|oito|dez)( (?:(?:to|or|a|ou) \pL+ )?(?:years|anos)\b))");
  static constexpr std::pair<std::string_view, int> numbers[] = {
      {"two", 2},  {"three", 3}, {"four", 4},   {"five", 5},  {"six", 6},  {"seven", 7}, {"eight", 8}, {"ten", 10},
      {"dois", 2}, {"três", 3},  {"quatro", 4}, {"cinco", 5}, {"seis", 6}, {"sete", 7},  {"oito", 8},  {"dez", 10}};
  const std::string description = number.replaceAll(written, [&](const Match& match) {
    const auto known = std::ranges::find(numbers, std::string_view(text::lower(match[1])),
                                         [](const auto& entry) { return entry.first; });
    return fmt::format("{} {}", known->second, text::contains(match[2], "anos") ? "anos" : "years");
  });
  for (const Match& match : asked.findAll(description)) {
    const int64_t years = text::integer(match[1]).value_or(0);
    // "Founded 30 years ago" and "15 years in the market" are no requirements.
    const std::string_view after = text::cut(std::string_view(description).substr(match.end, 60), "\n").before;
    const size_t line = description.rfind('\n', match.start) + 1;  // 0 when there is none
    const Words before(std::string_view(description).substr(line, match.start - line));
    if (years <= 15 && Words(after).names("experience,experiencia,working,as,in,com,como,em,of,de") &&
        !Words(after).names("mercado,market,business,history,historia,existence") &&
        !before.names("alunos,criancas,adolescentes,jovens,children,kids,pupils,people aged,aged,ages,ha,last,past,"
                      "somos,we are,we re,founded,fundada,our team has,company"))
      return years;
  }
  return 0;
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

// How many steps the stated levels are above the highest chosen one; below the lowest one it is negative.
int stepsApart(const std::vector<std::string_view>& stated, const std::vector<std::string>& chosen) {
  int least = int(std::size(levelTexts)), most = -1, nearest = int(std::size(levelTexts));
  for (const std::string& one : chosen)
    if (const int rank = rankOf(one); rank >= 0) least = std::min(least, rank), most = std::max(most, rank);
  for (const std::string_view one : stated) {
    const int rank = rankOf(one), steps = rank > most ? rank - most : rank < least ? rank - least : 0;
    if (std::abs(steps) < std::abs(nearest)) nearest = steps;
  }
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

// The least and the most that a posting may pay, as far as amounts of the size of his wish stand in it.
std::pair<double, double> amountsIn(const jobs::Job& job, const profile::Preferences& wanted) {
  const double wish = double(wanted.SalaryMin);
  std::pair<double, double> found;
  const auto add = [&](double amount) {
    if (amount < wish * 0.4 || amount > wish * 3) return;  // a bonus, a budget, what the company earns
    found.first = found.first > 0 ? std::min(found.first, amount) : amount;
    found.second = std::max(found.second, amount);
  };
  if (job.Pay && job.Pay->Currency == wanted.SalaryCurrency) {
    add(double(job.Pay->Min));
    add(double(job.Pay->Max));
    return found;
  }
  static const Pattern amount(R"((?i)(?:R\$|\$|£|€)\s?\d[\d.,]*\d(?:\s?k\b)?)");
  for (const Match& match : amount.findAll(job.DescriptionText))
    if (const auto value = judge::ParseMoneyRange(match[0])) add(double(value->Max));
  return found;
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

// What the candidate says of himself, by the beginnings of its words.
std::set<std::string> wordsOf(const profile::Profile& profile) {
  std::string own = profile.Basics.Headline + "\n" + profile.Basics.Summary + "\n" + text::join(profile.Skills, "\n");
  for (const profile::Experience& role : profile.Experience)
    own += "\n" + role.Title + "\n" + text::join(role.Highlights, "\n") + "\n" + text::join(role.Skills, "\n");
  return Beginnings(own);
}

// What a title names that nobody knows of him: "Fiscal de Loja" is no tax analyst's work, and a "Headteacher" is more
// than a teacher. What stands behind a dash or a comma tells for whom he works.
struct Strange {
  std::string word;
  bool head = false;  // it says what he would be, and not at what
};
Strange strangeIn(const jobs::Job& job, const profile::Profile& profile, const Time& now) {
  static const Pattern aside(R"(\([^()]*\)|/\pL{1,3}\b|[,|:].*$|\s[-–—]\s.*$)"), of(R"( of .*$)");
  const profile::Experience* latest = LatestRole(profile, now);  // who leads a shop sells in none again
  const auto is = Beginnings(text::join(profile.Preferences.TargetRoles, "\n") + "\n" + profile.Basics.Headline + "\n" +
                             (latest ? latest->Title : "")),
             own = wordsOf(profile);
  const std::string plain = aside.replaceAll(job.Title, " "), english = of.replaceAll(plain, "");
  const bool first = Speech::ofText(job.Title + "\n" + job.DescriptionText).portuguese();
  const auto words = text::fields(plain), before = text::fields(english);
  Strange found;
  for (size_t i = 0; i < words.size(); ++i) {
    const bool head = first ? i == 0 : i + 1 == before.size();
    for (const std::string& beginning : Beginnings(words[i]))
      if (!is.contains(beginning) && (head || !own.contains(beginning)) && judge::TitleLevels(words[i]).empty() &&
          !Words(words[i]).names("pessoa,executive,executivo,executiva,qualified,registered,certified,specialist,"
                                 "especialista,general,geral,vaga") &&
          !found.head)
        found = {std::string(words[i]), head};
  }
  return found;
}

// A posting under an unknown title that speaks of much that the candidate has done.
bool speaksOfHisWork(const jobs::Job& job, const profile::Profile& profile) {
  const auto his = wordsOf(profile), theirs = Beginnings(job.Title + "\n" + job.DescriptionText);
  const size_t both =
      size_t(std::ranges::count_if(his, [&](const std::string& word) { return theirs.contains(word); }));
  return both >= 6 && both * 4 >= his.size();
}

// Whether a job's town is one of the candidate's. Towns that the program knows were judged already.
bool fitsTown(const profile::Profile& profile, const jobs::Job& job) {
  static const Pattern part(
      R"((?i)^(?:greater|central|north|south|east|west) | (?:city(?: centre| center)?|town|area|[a-z]{1,2}\d+\w*)$)");
  const std::string whole(text::trim(text::cut(text::cut(job.Location, ",").before, "(").before));
  const std::string town = part.replaceAll(whole, "");  // "Cork City", "Wakefield WF3"
  if (town.empty() || judge::NamesPlace(town)) return true;
  const auto names = [&](const std::string& place) { return Words(place).has(town); };
  return names(profile.Basics.Location) || std::ranges::any_of(profile.Preferences.Locations, names) ||
         std::ranges::none_of(profile.Preferences.Locations,
                              [](const std::string& place) { return !text::isBlank(place); });
}

// "Altamira, PA" is in another state than all of his places that name one.
bool isOtherState(const profile::Profile& profile, const jobs::Job& job) {
  static const Pattern state(R"([,/-]\s*([A-Z]{2})\b)");
  const auto there = state.find(job.Location);
  if (!there) return false;
  std::vector<std::string> places(profile.Preferences.Locations);
  places.push_back(profile.Basics.Location);
  bool any = false;
  for (const std::string& place : places)
    if (const auto own = state.find(place)) {
      if ((*own)[1] == (*there)[1]) return false;
      any = true;
    }
  return any;
}

// A language that a posting wants at a much higher level than his, by its canonical name.
std::string_view languageTooLow(const jobs::Job& job, const profile::Profile& profile) {
  static const Pattern end(R"((?i)[.;:,]\s+|\n|•|\s(?:and|e)\s)");
  for (const std::string_view part : end.split(job.DescriptionText)) {
    const std::string_view language = profile::LanguageOf(part);
    const profile::Language* own = language.empty() ? nullptr : profile.FindLanguage(language);
    if (!own ||
        Words(part).names("plus,desirable,preferred,nice,helpful,not needed,not required,diferencial,desejavel"))
      continue;
    const auto asked = profile::LanguageRanks(part), known = profile::LanguageRanks(own->Level);
    if (!asked.empty() && !known.empty() && *asked.rbegin() > *known.rbegin() + 1) return language;
  }
  return {};
}

std::string requirementText(const std::string& reason, const Speech& say) {
  const std::string_view kind = judge::ExplainReason(reason).Kind;
  return kind == judge::KindLanguage
             ? say("It asks for a language that you don't speak.", "Pede um idioma que você não fala.")
         : kind == judge::KindResidence
             ? say("It is only open to people who live elsewhere.", "Só aceita quem mora em outro lugar.")
             : say("It is only open to people with disabilities.", "Só aceita pessoas com deficiência.");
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
  tasks::ScoreJobResponse result{
      .Score = 0, .Reasons = List<std::string>::given(), .Concerns = List<std::string>::given()};
  double score = 0;

  // The role: up to 45 points.
  const profile::Preferences preferences = withLevels(profile.Preferences);
  const auto otherLevels = judge::OtherLevels(job, preferences);
  const std::vector<std::string> roles = rolesOf(profile);
  Kinship kinship = KinshipOf(job.Title, job.DescriptionText, roles);
  auto named = NamedSkills(job.Title + "\n" + job.DescriptionText, profile.Skills);
  // "C" is a language to those who write software, and a driving licence to others.
  const judge::TitleClass kind = ClassifyTitle(job.Title);
  if (!kind.Software && std::ranges::find(kind.Families, "data") == kind.Families.end())
    std::erase_if(named, [](const std::string& skill) { return skill.size() == 1; });
  const Mastered mine(profile);
  std::vector<std::string> have, lack;
  for (const std::string& skill : named) (mine.has(skill) ? have : lack).push_back(skill);
  const LicenceCheck licence = CheckLicence(job, profile, say);
  // Under a title that nobody knows, his own tools and words tell.
  const auto tools = std::ranges::count_if(have, [](const auto& skill) { return profile::LanguageOf(skill).empty(); });
  const bool hisTools = have.size() > lack.size() + 1 && tools > 1;
  const bool byItsWords = kinship == Kinship::unknown && !roles.empty() && !NamesCraft(job.Title) &&
                          (hisTools || speaksOfHisWork(job, profile));
  if (byItsWords) kinship = Kinship::similar;
  score += kinship == Kinship::same ? 45 : kinship == Kinship::similar ? 40 : kinship == Kinship::unknown ? 20 : 0;
  // What he must look at himself stays below the score from which jobs are sent by themselves.
  const int64_t sentFrom = profile.Automation.AutoThreshold;
  const double unsure = sentFrom > 0 ? std::min(65.0, double(sentFrom - 1)) : 65;
  double most = 98;
  if (byItsWords) {
    result.Reasons.push_back(
        say("Its description speaks of work like yours.", "A descrição fala de um trabalho como o seu."));
  } else if (kinship == Kinship::same || kinship == Kinship::similar) {
    // Of several roles, the nearest one of this level.
    const auto levels = judge::TitleLevels(job.Title);
    const std::string* wanted = &roles.front();
    std::pair<int, bool> best;
    for (const std::string& role : roles) {
      const auto own = judge::TitleLevels(role);
      const std::pair<int, bool> fit{int(KinshipOf(job.Title, job.DescriptionText, {role})),
                                     own.empty() || std::ranges::find_first_of(own, levels) != own.end()};
      if (fit > best) best = fit, wanted = &role;
    }
    const bool itself = kinship == Kinship::same && (otherLevels.empty() || judge::TitleLevels(*wanted).empty());
    result.Reasons.push_back(
        fmt::format("{} “{}”.",
                    itself && otherLevels.empty()
                        ? say("The role fits what you look for:", "A vaga combina com o que você procura:")
                        : say("It is the kind of work you look for:", "É o tipo de trabalho que você procura:"),
                    *wanted));
  } else if (kinship == Kinship::other) {
    result.Concerns.push_back(
        say("It is another kind of work than you look for.", "É outro tipo de trabalho do que você procura."));
  } else {
    most = unsure;
    result.Concerns.push_back(say("Its title doesn't tell whether it is the work you look for.",
                                  "O título não diz se é o trabalho que você procura."));
  }
  if (const Strange strange = strangeIn(job, profile, now);
      !strange.word.empty() && !byItsWords && kinship >= Kinship::similar &&
      (strange.head ? tools < 2 || !kind.Software : tools < 2 && !speaksOfHisWork(job, profile))) {
    most = unsure;
    result.Concerns.push_back(say("Look whether it is your work; your profile doesn't speak of this: ",
                                  "Veja se é o seu trabalho; seu perfil não fala disto: ") +
                              strange.word + ".");
  }
  // Whoever builds with Java builds nothing with C++ tomorrow, however near the work is.
  const std::vector<std::string> mainTools = MainTools(job);
  const bool lacksTool =
      !mainTools.empty() && std::ranges::none_of(mainTools, [&](const std::string& tool) { return mine.has(tool); });
  if (lacksTool) {
    most = unsure;
    result.Concerns.push_back(
        say("Its main tool isn't in your profile: ", "A ferramenta principal não está no seu perfil: ") +
        say.list(mainTools, 3) + ".");
  }

  // Skills: up to 25, by how many of those it names the candidate has. Few of them tell little.
  score += 25 * (double(have.size()) + 1.4) / (double(named.size()) + 2);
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
  const int64_t asked = yearsAsked(job.DescriptionText);
  // Years count where he has done such work. Where nobody can tell whether it is, they are no claim.
  std::vector<profile::Experience> alike, perhaps;
  for (const profile::Experience& role : profile.Experience) {
    const Kinship near = KinshipOf(job.Title, job.DescriptionText, {role.Title});
    if (near >= Kinship::similar && !lacksTool) alike.push_back(role);
    if (near != Kinship::other) perhaps.push_back(role);
  }
  const double years = tasks::YearsOfExperience(alike, now), atMost = tasks::YearsOfExperience(perhaps, now);
  const auto yearsText = [&](std::string_view english, std::string_view portuguese, const std::string& own) {
    return say.portuguese()
               ? fmt::format("Pede {} {} de experiência{}", asked, asked == 1 ? "ano" : "anos", portuguese) + own
               : fmt::format("It asks for {} {} of experience{}", asked, asked == 1 ? "year" : "years", english) + own;
  };
  const auto titleLevels = judge::TitleLevels(job.Title);
  const bool internship = std::ranges::find(titleLevels, std::string_view("intern")) != titleLevels.end() &&
                          std::ranges::find(preferences.Seniority, "intern") == preferences.Seniority.end();
  if (years >= 3 &&
      (internship ||
       Words(job.DescriptionText)
           .names("no experience needed,no experience required,no experience necessary,no prior experience,"
                  "sem experiencia,nao exige experiencia,nao e necessario experiencia"))) {
    most = unsure;
    result.Concerns.push_back(say("It is for beginners.", "É para quem está começando."));
  }
  score += asked == 0 ? 12 : std::min(15.0, atMost >= double(asked) ? 15 : 15 * atMost / double(asked) * 0.7);
  if (asked > 0 && years >= double(asked))
    result.Reasons.push_back(yearsText(", and you have ", ", e você tem ", fmt::format("{}.", int(years))));
  else if (asked > 0 && atMost >= double(asked))
    result.Concerns.push_back(yearsText("; look whether yours count.", "; veja se os seus contam.", ""));
  else if (asked > 0)
    result.Concerns.push_back(
        yearsText("; your profile shows ", "; seu perfil mostra ", text::numberText(atMost) + "."));

  // Place: up to 15.
  const std::string_view mode =
      judge::InferWorkMode(judge::WithDescribedWorkMode(job).WorkMode, {job.Location, job.Title});
  const auto home = judge::ProfileCountries(profile), there = judge::CountryCodes(job.Location);
  const bool abroad = !there.empty() && !home.empty() && std::ranges::none_of(there, [&](const std::string& code) {
    return std::ranges::find(home, code) != home.end();
  });
  std::string_view against = wrongPlace(profile, job);
  if (against.empty() && mode != judge::Remote && !fitsTown(profile, job) && isOtherState(profile, job))
    against = judge::KindLocation;
  // Somebody who has few of many tools must look himself.
  if (lack.size() >= 4 && have.size() * 4 < named.size()) most = unsure;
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
    // Who works from home alone needs the posting's word for it.
    const bool unsaid = mode == judge::UnknownMode && judge::NormalizeWorkMode(preferences.WorkMode) == judge::Remote;
    if (unsaid) {
      most = unsure;
      outside.push_back(say("It doesn't say that it is remote.", "Ela não diz que é remota."));
    } else if (mode == judge::Remote && judge::NormalizeWorkMode(preferences.WorkMode) == judge::Onsite) {
      most = unsure;  // who wants colleagues around him must look himself
      outside.push_back(say("It is remote.", "É remota."));
    } else if (mode == judge::Remote || fitsTown(profile, job)) {
      score += 15;
    } else {
      most = unsure;
      outside.push_back(say("Look whether this is near enough: ", "Veja se fica perto o bastante: ") + job.Location +
                        ".");
    }
    if (mode == judge::Remote && judge::NormalizeWorkMode(preferences.WorkMode) == judge::Remote)
      result.Reasons.push_back(say("It is remote, as you prefer.", "É remota, como você prefere."));
    else if (mode == judge::Remote && judge::ProfileRemote(profile))
      result.Reasons.push_back(say("It is remote, which suits you, too.", "É remota, o que também serve para você."));
  }

  // Level and pay, where the posting states them.
  if (const int steps = stepsApart(otherLevels, preferences.Seniority); !otherLevels.empty() && steps != 0) {
    const bool near = std::abs(steps) == 1;
    // Who is senior often leads a subject, and few people: "Medicines Lead".
    const bool leads = otherLevels == std::vector<std::string_view>{"lead"} &&
                       std::ranges::find(preferences.Seniority, "senior") != preferences.Seniority.end();
    score = leads ? score * 0.9 : std::min(score * (near ? 0.7 : 0.5), near ? 60.0 : 40.0);
    const auto& level = levelTexts[rankOf(otherLevels.front())];
    outside.push_back(fmt::format("{} {}{}", say("It is", "É"), say(level.english, level.portuguese),
                                  say(", a level you didn't choose.", ", um nível que você não escolheu.")));
  }
  if (judge::PaysTooLittle(job, preferences)) {
    score = std::min(score * 0.6, 50.0);
    outside.push_back(say("It pays less than you want", "Paga menos do que você quer") +
                      (job.Pay ? say(": at most ", ": no máximo ") + payText(*job.Pay, say) : std::string()) + ".");
  } else if (const auto [least, highest] = amountsIn(job, preferences);
             least > 0 && least < double(preferences.SalaryMin)) {
    if (highest < double(preferences.SalaryMin)) most = unsure;
    score -= 8;
    outside.push_back(say("It may pay less than you want.", "Pode pagar menos do que você quer."));
  } else if (least == 0 && preferences.SalaryMin > 0 &&
             Words(job.DescriptionText)
                 .names("salario a combinar,a combinar na entrevista,compativel com o mercado,competitive "
                        "salary,salary to be "
                        "agreed,salary negotiable")) {
    result.Concerns.push_back(say("It doesn't say what it pays.", "Não diz quanto paga."));
  }
  result.Concerns.insert(result.Concerns.begin(), outside.begin(), outside.end());

  if (kinship == Kinship::other) score = std::min(score * 0.5, 35.0);

  // What the posting requires in its own words, and what the candidate refuses. What is left open, he must ask first.
  std::vector<std::string> first;
  if (const std::string requirement = judge::RequirementsReason(job, profile);
      !requirement.empty() && against.empty()) {
    score = std::min(score, 40.0);
    first.push_back(requirementText(requirement, say));
  }
  if (const std::string_view language = languageTooLow(job, profile); !language.empty()) {
    most = unsure;
    first.push_back(say.portuguese()
                        ? fmt::format("Pede mais {} do que você tem.", text::lower(LanguageName(language, say)))
                        : fmt::format("It asks for more {} than you have.", LanguageName(language, say)));
  }
  if (!licence.Missing.empty()) {
    score = std::min(score, 40.0);
    first.push_back(say("It requires what your profile doesn't show: ", "Exige o que seu perfil não mostra: ") +
                    licence.Missing + ".");
  }
  if (const std::string_view asked = WrittenIn(job.Title + "\n" + job.DescriptionText),
      written = SpeechFor(job, profile).portuguese() ? "portuguese" : "english";
      asked != written && !job.DescriptionText.empty())
    result.Concerns.push_back(say.portuguese() ? fmt::format("O anúncio está em {}; sua carta será em {}.",
                                                             text::lower(LanguageName(asked, say)),
                                                             text::lower(LanguageName(written, say)))
                                               : fmt::format("The posting is in {}; your letter will be in {}.",
                                                             LanguageName(asked, say), LanguageName(written, say)));
  const Conditions conditions = Compare(job, profile, say);
  for (const Objection& objection : conditions.Objections) {
    score = std::min(score, objection.Breaks ? 25.0 : unsure);
    result.Dealbreaker |= objection.Breaks;
    first.insert(objection.Breaks ? first.begin() : first.end(), objection.Text);
  }
  result.Reasons.insert(result.Reasons.end(), conditions.Kept.begin(), conditions.Kept.end());
  for (const std::string& wish : conditions.Unjudged)
    result.Concerns.push_back(say("Not judged, look yourself: ", "Não avaliado, veja você mesmo: ") + "“" + wish +
                              "”.");
  if (!conditions.Unjudged.empty()) score = std::min(score, unsure);
  if (isExcluded(job.Company, profile.Preferences.ExcludedCompanies)) {
    result.Dealbreaker = true;
    score = std::min(score, 25.0);
    first.insert(first.begin(), say("You excluded this company.", "Você excluiu esta empresa."));
  }
  result.Concerns.insert(result.Concerns.begin(), first.begin(), first.end());
  result.Score = std::clamp<int64_t>(int64_t(std::min(score, most) + 0.5), 3, 98);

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
  profile::Profile candidate;
  candidate.Preferences = wanted;
  candidate.Preferences.Dealbreakers = request.Preferences.Dealbreakers;
  candidate.Preferences.NeedsSponsorship = request.Preferences.NeedsSponsorship;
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
      if (const int steps = stepsApart(judge::OtherLevels(posting, wanted), wanted.Seniority);
          steps != 0 && steps < int(std::size(levelTexts)))
        fail(steps > 0 ? say("title suggests higher seniority than you want",
                             "o título indica senioridade acima da que você quer")
                       : say("title suggests lower seniority than you want",
                             "o título indica senioridade abaixo da que você quer"));
    if (judge::PaysTooLittle(posting, wanted)) fail(say("pays less than you want", "paga menos do que você quer"));
    for (const Objection& objection : Compare(posting, candidate, say).Objections)
      if (objection.Breaks)
        fail(text::lower(objection.Text.substr(0, 1)) + std::string(text::trimRightOf(objection.Text.substr(1), ".")));
    if (!roles.empty() && KinshipOf(job.Title, job.Excerpt, roles) == Kinship::other)
      fail(say("another kind of role than you look for", "outro tipo de vaga do que você procura"));
    response.Results.push_back(std::move(result));
  }
  return response;
}

}  // namespace quillon::standins
