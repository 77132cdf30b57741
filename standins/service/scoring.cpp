/*
 * Scores one posting against a whole profile, and sorts many postings quickly into pass and fail
 * from their title, excerpt and pay. A Scoring object works out the facts that its parts share
 * while it is constructed, and result() then runs the parts in a fixed order. They change a
 * running score and a separate ceiling for it, and collect reasons and concerns. The order
 * matters, because some parts add points while later ones multiply or cap what has been gathered
 * so far. The triage uses the same judgements of level, conditions and kinship, but stops at a
 * verdict with one reason.
 */
#include "base/pattern.h"
#include "base/text.h"
#include "judge/agencies.h"
#include "judge/countries.h"
#include "judge/described_mode.h"
#include "judge/described_pay.h"
#include "judge/levels.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/reasons.h"
#include "judge/screening.h"
#include "judge/wishes.h"
#include "judge/work_mode.h"
#include "profile/languages.h"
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
  // The first group is the lower end of a range, so "3-5 years" asks for 3. Numbers written as
  // words are handled by the second pattern, which runs first and turns them into digits.
  static const Pattern asked(
      R"((?i)(\d{1,2})\s*(?:\+|or more|ou mais)?\s*(?:(?:-|–|to|a|e)\s*\d{1,2}\s*)?\+?\s*(?:years?|yrs?|anos?)\b)"),
      number(
          R"((?i)\b(two|three|four|five|six|seven|eight|ten|dois|três|quatro|cinco|seis|sete|oito|dez)( (?:(?:to|or|a|ou) \pL+ )?(?:years|anos)\b))");
  // The lookup below uses what it finds without testing for the end of the table, so a word added
  // to the pattern must be added here as well.
  static constexpr std::pair<std::string_view, int> numbers[] = {
      {"two", 2},  {"three", 3}, {"four", 4},   {"five", 5},  {"six", 6},  {"seven", 7}, {"eight", 8}, {"ten", 10},
      {"dois", 2}, {"três", 3},  {"quatro", 4}, {"cinco", 5}, {"seis", 6}, {"sete", 7},  {"oito", 8},  {"dez", 10}};
  // "two to three years" becomes "2 years": the first word gives the number and the upper end is
  // dropped. The years or anos is written back so that the digit pattern can match it.
  const std::string description = number.replaceAll(written, [&](const Match& match) {
    const auto known = std::ranges::find(numbers, std::string_view(text::lower(match[1])),
                                         [](const auto& entry) { return entry.first; });
    return fmt::format("{} {}", known->second, text::contains(match[2], "anos") ? "anos" : "years");
  });
  for (const Match& match : asked.findAll(description)) {
    // The first number that passes the tests below is returned, even when a later one is higher.
    const int64_t years = text::integer(match[1]).value_or(0);
    // "Founded 30 years ago" and "15 years in the market" are no requirements.
    const std::string_view after = text::cut(std::string_view(description).substr(match.end, 60), "\n").before;
    // rfind gives npos when there is no line break before the number, and npos + 1 wraps to 0, the
    // start of the text.
    const size_t line = description.rfind('\n', match.start) + 1;  // 0 when there is none
    const Words before(std::string_view(description).substr(line, match.start - line));
    // What follows on the same line, up to 60 bytes, must hold a word such as "experience" or "of"
    // and none about a market or a history. What stands before the number on its line must not
    // speak of ages or of the company. "5 anos de mercado" has "de" and still fails through
    // "mercado".
    if (years <= 15 && Words(after).names("experience,experiencia,working,as,in,com,como,em,of,de") &&
        !Words(after).names("mercado,market,business,history,historia,existence") &&
        !before.names("alunos,criancas,adolescentes,jovens,children,kids,pupils,people aged,aged,ages,ha,last,past,"
                      "somos,we are,we re,founded,fundada,our team has,company"))
      return years;
  }
  return 0;
}

// Target roles win outright. Without them the first two titles in the profile stand in, and the
// headline is used when there is no position at all. The list can be empty, and those who take its
// first entry must rule that out.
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
  // The preferences come in by value, so the profile itself keeps its empty list. A level that was
  // chosen explicitly is not mixed with those from the titles.
  if (!wanted.Seniority.empty()) return wanted;
  for (const std::string& role : wanted.TargetRoles) {
    const auto levels = judge::TitleLevels(role);
    // One role without a level opens the search to all levels: "Senior Developer" together with
    // "Developer" gives none, and what was gathered before is cleared.
    if (levels.empty()) {
      wanted.Seniority.clear();
      break;
    }
    wanted.Seniority.insert(wanted.Seniority.end(), levels.begin(), levels.end());
  }
  return wanted;
}

// The order is the rank: rankOf returns the index, from 0 for intern to 7 for executive, and
// stepsApart counts the distance between them. A new level must go in at its place in the ladder.
// The texts are written to follow "It is" and "É".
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
// Case and outer blanks don't matter. An unknown level gives -1, which must not be used as an
// index.
int rankOf(std::string_view level) {
  const auto known = std::ranges::find(levelTexts, text::lower(text::trim(level)),
                                       [](const auto& one) { return std::string(one.key); });
  return known == std::end(levelTexts) ? -1 : int(known - std::begin(levelTexts));
}

// How many steps the stated levels are above the highest chosen one; below the lowest one it is negative.
int stepsApart(const std::vector<std::string_view>& stated, const std::vector<std::string>& chosen) {
  // The size of the table, 8, is more than the 7 steps that can lie between two known levels. When
  // nothing is stated it comes back unchanged, and callers must sort it out before they read it as
  // a distance.
  int least = int(std::size(levelTexts)), most = -1, nearest = int(std::size(levelTexts));
  for (const std::string& one : chosen)
    if (const int rank = rankOf(one); rank >= 0) least = std::min(least, rank), most = std::max(most, rank);
  for (const std::string_view one : stated) {
    // With mid and senior chosen (2 and 3), staff gives 1, lead gives 2 and junior gives -1. A
    // level between the lowest and the highest choice gives 0 even if it wasn't chosen itself.
    const int rank = rankOf(one), steps = rank > most ? rank - most : rank < least ? rank - least : 0;
    // The stated level that is nearest to the choice decides, so a posting for "mid" or "lead" is
    // no step away from somebody who chose mid. Of two equally near ones the first stays.
    if (std::abs(steps) < std::abs(nearest)) nearest = steps;
  }
  return nearest;
}

// The upper end of the pay is shown, since the caller puts "at most" before it. An interval other
// than year, month or hour is left out of the text.
std::string payText(const jobs::Compensation& pay, const Speech& say) {
  const std::string_view interval = pay.Interval == "year"    ? say.portuguese() ? " por ano" : " a year"
                                    : pay.Interval == "month" ? say.portuguese() ? " por mês" : " a month"
                                    : pay.Interval == "hour"  ? say.portuguese() ? " por hora" : " an hour"
                                                              : "";
  std::string amount = std::to_string(pay.Max);
  // Separators go in from the right, so those already inserted don't shift the place of the next
  // one: 1250000 becomes 1250,000 and then 1,250,000. Portuguese gets dots.
  for (size_t at = amount.size(); at > 3;) amount.insert(at -= 3, say(",", "."));
  return fmt::format("{} {}{}", pay.Currency, amount, interval);
}

// The least and the most that a posting may pay, as far as amounts of the size of his wish stand in it.
std::pair<double, double> amountsIn(const jobs::Job& job, const profile::Preferences& wanted) {
  // Without a wish this is 0, so every positive amount lies above the upper bound and both results
  // stay 0. Callers read a 0 in the first value as no usable amount.
  const double wish = double(wanted.SalaryMin);
  std::pair<double, double> found;
  const auto add = [&](double amount) {
    // For a wish of 50000, amounts from 20000 to 150000 count. Intervals are not converted: an
    // hourly 30 against a yearly wish falls below the bound and is ignored.
    if (amount < wish * 0.4 || amount > wish * 3) return;  // a bonus, a budget, what the company earns
    found.first = found.first > 0 ? std::min(found.first, amount) : amount;
    found.second = std::max(found.second, amount);
  };
  // Structured pay in the wished currency settles it, and the description is not searched even if
  // both ends were dropped by the bounds. With pay in another currency the description is read
  // instead.
  if (job.Pay && job.Pay->Currency == wanted.SalaryCurrency) {
    add(double(job.Pay->Min));
    add(double(job.Pay->Max));
    return found;
  }
  for (const int64_t amount : judge::NamedAmounts(job.DescriptionText)) add(double(amount));
  return found;
}

// Where the candidate would work, as the program judges it: the kind of what speaks against the job, or empty.
std::string_view wrongPlace(const profile::Profile& profile, const jobs::Job& job) {
  // The screening gets a bare profile with places and work mode, so that wishes about pay, level
  // or roles can't supply the reason in place of the location.
  profile::Profile asked;
  asked.Preferences.Locations = profile.Preferences.Locations;
  asked.Preferences.WorkMode = profile.Preferences.WorkMode;
  // Someone who lists nothing but "Remote", or no place at all, has not said where an office could
  // be. The home is then added as the place to judge by.
  const bool namesPlace = std::ranges::any_of(profile.Preferences.Locations, [](const std::string& location) {
    return !text::isBlank(location) && judge::NormalizeWorkMode(location) != judge::Remote;
  });
  if (!namesPlace && !profile.Basics.Location.empty()) asked.Preferences.Locations.push_back(profile.Basics.Location);
  const std::string reason = judge::Screening(asked, asked.Preferences, nullptr).Reason(job, Time());
  const std::string_view kind = judge::ExplainReason(reason).Kind;
  // Other kinds of reason are turned into an empty result here, because other parts of the scoring
  // speak about them.
  const bool speaksOfPlace = kind == judge::KindLocation || kind == judge::KindWorkMode || kind == judge::KindResidence;
  return speaksOfPlace ? kind : std::string_view();
}

// What the candidate says of himself, by the beginnings of its words.
std::set<std::string> wordsOf(const profile::Profile& profile) {
  // The line breaks keep the last word of one entry from running into the first word of the next.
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
  // The first pattern takes out brackets, short endings after a slash as in "Professor/a", and
  // what follows a comma, a colon, a bar or a spaced dash. The second cuts an English title at "
  // of ", so that the head of "Director of Sales" is "Director".
  static const Pattern aside(R"(\([^()]*\)|/\pL{1,3}\b|[,|:].*$|\s[-–—]\s.*$)"), of(R"( of .*$)");
  const profile::Experience* latest = LatestRole(profile, now);  // who leads a shop sells in none again
  // Two sets with different weight: the first says what the candidate is or wants to be, the
  // second adds summary, skills and all positions. The head of a title is checked against the
  // first alone, so having mentioned a job somewhere doesn't make it his.
  const auto is = Beginnings(text::join(profile.Preferences.TargetRoles, "\n") + "\n" + profile.Basics.Headline + "\n" +
                             (latest ? latest->Title : "")),
             own = wordsOf(profile);
  const std::string plain = aside.replaceAll(job.Title, " "), english = of.replaceAll(plain, "");
  // Portuguese titles put the head first, as "Fiscal" in "Fiscal de Loja"; English ones put it
  // last, or last before " of ". The description is read along with the title, as a title alone
  // may be too short to tell.
  const bool first = Speech::ofText(job.Title + "\n" + job.DescriptionText).portuguese();
  const auto words = text::fields(plain), before = text::fields(english);
  const std::vector<std::string> roles = rolesOf(profile);
  const Words others(WithoutCraftsOf(plain, roles)), beside(WithoutCraftsOf(plain, roles, true));
  constexpr std::string_view leaders = "coordenador*,supervisor*,encarregad*,chefe";  // of others at his work
  Strange found;
  // Once a head is found nothing replaces it. Until then a later strange word takes the place of
  // an earlier one, so the result is the head if that is strange, and otherwise the last strange
  // word beside it.
  for (size_t i = 0; i < words.size(); ++i) {
    const bool head = first ? i == 0 : i + 1 == before.size();
    for (const std::string& beginning : Beginnings(words[i]))
      if (!is.contains(beginning) && (head ? others : beside).has(words[i]) && (head || !own.contains(beginning)) &&
          judge::TitleLevels(words[i]).empty() &&
          (!SaysNoCraft(words[i]) || (head && Words(words[i]).names(leaders))) && !found.head)
        found = {std::string(words[i]), head};
  }
  return found;
}

// A posting under an unknown title that speaks of much that the candidate has done.
bool speaksOfHisWork(const jobs::Job& job, const profile::Profile& profile) {
  // Both sides are sets of beginnings, so a word that the posting repeats ten times counts once.
  const auto his = wordsOf(profile), theirs = Beginnings(job.Title + "\n" + job.DescriptionText);
  const size_t both =
      size_t(std::ranges::count_if(his, [&](const std::string& word) { return theirs.contains(word); }));
  // With 20 beginnings in the profile six must be shared, as the fixed minimum is above a quarter;
  // with 40 it takes ten. An empty profile fails at the first test.
  return both >= 6 && both * 4 >= his.size();
}

// Whether a job's town is one of the candidate's. Where the program knows all of them, it has judged that already.
bool fitsTown(const profile::Profile& profile, const jobs::Job& job) {
  // Takes a leading direction or "Greater" off the town, and a trailing "City", "Town", "Area" or
  // postcode district.
  static const Pattern part(
      R"((?i)^(?:greater|central|north|south|east|west) | (?:city(?: centre| center)?|town|area|[a-z]{1,2}\d+\w*)$)");
  const std::string whole(text::trim(text::cut(text::cut(job.Location, ",").before, "(").before));
  const std::string town = part.replaceAll(whole, "");  // "Cork City", "Wakefield WF3"
  // This is also true when no place is listed, since all_of accepts an empty list.
  const bool judged = std::ranges::all_of(profile.Preferences.Locations, [](const std::string& place) {
    return text::isBlank(place) || judge::NamesPlace(place) || judge::NormalizeWorkMode(place) == judge::Remote;
  });
  // A job without a town can't be held against anybody. A known place is left to the earlier
  // judgement when that knew all wished places, or when it is no town but something wider.
  if (town.empty() || (judge::NamesPlace(town) && (judged || !judge::NamesTown(town)))) return true;
  // Names are compared both ways, because either side may be the longer one: the job's town may
  // stand within a wished place, or a wished place within the job's.
  const auto names = [&](const std::string& place) {  // "Framingham and Natick"
    const std::string_view own = text::trim(text::cut(place, ",").before);
    return Words(place).has(town) || (!own.empty() && Words(town).has(own));
  };
  // The home counts beside the wished places. If no place was given at all, nothing can be ruled
  // out and every town fits.
  return names(profile.Basics.Location) || std::ranges::any_of(profile.Preferences.Locations, names) ||
         std::ranges::none_of(profile.Preferences.Locations,
                              [](const std::string& place) { return !text::isBlank(place); });
}

// "Altamira, PA" is in another state than all of his places that name one.
bool isOtherState(const profile::Profile& profile, const jobs::Job& job) {
  // The two letters must be capitals behind a comma, a slash or a hyphen, so "Recife PE" without
  // one of these names no state here.
  static const Pattern state(R"([,/-]\s*([A-Z]{2})\b)");
  const auto there = state.find(job.Location);
  if (!there) return false;
  std::vector<std::string> places(profile.Preferences.Locations);
  // The home counts as one of his places, so a job in the home state is not turned away when the
  // wished places lie elsewhere.
  places.push_back(profile.Basics.Location);
  bool any = false;
  for (const std::string& place : places)
    if (const auto own = state.find(place)) {
      // One place in the same state is enough to settle it. If none of his places names a state,
      // the loop ends with any still false, and the job is not held to be elsewhere.
      if ((*own)[1] == (*there)[1]) return false;
      any = true;
    }
  return any;
}

// A language that a posting wants at a much higher level than his, by its canonical name.
std::string_view languageTooLow(const jobs::Job& job, const profile::Profile& profile) {
  static const Pattern end(R"((?i)[.;:,]\s+|\n|•|\s(?:and|e)\s)");
  // Splitting keeps a level with the language it belongs to: "fluent English and basic Spanish"
  // becomes two parts, and "fluent" is not applied to Spanish.
  for (const std::string_view part : end.split(job.DescriptionText)) {
    const std::string_view language = profile::LanguageOf(part);
    // A language that the profile doesn't list gives null and is skipped, as there is no level to
    // compare with.
    const profile::Language* own = language.empty() ? nullptr : profile.FindLanguage(language);
    if (!own ||
        Words(part).names("plus,desirable,preferred,nice,helpful,not needed,not required,diferencial,desejavel"))
      continue;
    // One rank above his own is tolerated: with a known rank of 2, an asked rank of 3 passes and 4
    // is reported. If either side states no level, there is no finding.
    const auto asked = profile::LanguageRanks(part), known = profile::LanguageRanks(own->Level);
    if (!asked.empty() && !known.empty() && *asked.rbegin() > *known.rbegin() + 1) return language;
  }
  return {};
}

// The last text serves for every kind that isn't tested before it. If RequirementsReason comes to
// return a further kind, it needs its own case here.
std::string requirementText(const std::string& reason, const Speech& say) {
  const std::string_view kind = judge::ExplainReason(reason).Kind;
  return kind == judge::KindLanguage
             ? say("It asks for a language that you don't speak.", "Pede um idioma que você não fala.")
         : kind == judge::KindResidence
             ? say("It is only open to people who live elsewhere.", "Só aceita quem mora em outro lugar.")
             : say("It is only open to people with disabilities.", "Só aceita pessoas com deficiência.");
}

// One posting held against one candidate. Each part adds its points and says what speaks for the job and against it.
class Scoring {
 public:
  // The request and the time are kept as references, so both must outlive the object.
  Scoring(const tasks::ScoreJobRequest& request, const Time& now)
      : profile_(request.Profile), job_(request.Job), now_(now), say_(Speech::of(request.Language)) {}

  // Role, skills, years and place can add 45, 25, 15 and 15 points. The place must come after the
  // first three, because it may multiply what they gave. This may be called once per object, since
  // the result is moved out at the end.
  tasks::ScoreJobResponse result() {
    role();
    skills();
    years();
    place();
    level();
    pay();
    // Level and pay add to outside_ as well, so it is put in front after they have run. The later
    // insert of first_ then pushes these concerns to second place.
    result_.Concerns.insert(result_.Concerns.begin(), outside_.begin(), outside_.end());
    // Another kind of work halves the score and holds it at 35, however well skills and place fit:
    // 80 becomes 35 and 50 becomes 25.
    if (kinship_ == Kinship::other) score_ = std::min(score_ * 0.5, 35.0);
    requirements();
    conditions();
    result_.Concerns.insert(result_.Concerns.begin(), first_.begin(), first_.end());
    // The ceiling is applied last, so parts that set it don't disturb the multiplying ones. Adding
    // 0.5 before the cast rounds to the nearest whole number, and the clamp catches a score that
    // deductions took below 3.
    result_.Score = std::clamp<int64_t>(int64_t(std::min(score_, most_) + 0.5), 3, 98);
    return std::move(result_);
  }

 private:
  // ---- the role: up to 45 points

  void role() {
    // Under a title that nobody knows, his own tools and words tell.
    const auto tools =
        std::ranges::count_if(have_, [](const auto& skill) { return profile::LanguageOf(skill).empty(); });
    // Languages are left out of the tools, since speaking one says little about the trade. At
    // least two real tools are needed, and the skills he has must outnumber the missing ones by
    // two or more.
    const bool hisTools = have_.size() > lack_.size() + 1 && tools > 1;
    const bool byItsWords = kinship_ == Kinship::unknown && !roles_.empty() && !NamesCraft(job_.Title) &&
                            (hisTools || speaksOfHisWork(job_, profile_));
    // The change is kept in the member, because nearestRole and result() read it later. The words
    // can lift an unknown title, but not one that was judged to be other work.
    if (byItsWords) kinship_ = Kinship::similar;
    score_ += kinship_ == Kinship::same      ? 45
              : kinship_ == Kinship::similar ? 40
              : kinship_ == Kinship::unknown ? 20
                                             : 0;
    // This case is tested first because the kinship has just been raised to similar, and the next
    // branch would then claim nearness to a role that the title doesn't show.
    if (byItsWords) {
      speaksFor("Its description speaks of work like yours.", "A descrição fala de um trabalho como o seu.");
    } else if (kinship_ == Kinship::same || kinship_ == Kinship::similar) {
      nearestRole();
    } else if (kinship_ == Kinship::other) {
      speaksAgainst("It is another kind of work than you look for.", "É outro tipo de trabalho do que você procura.");
    } else {
      leaveToHim("Its title doesn't tell whether it is the work you look for.",
                 "O título não diz se é o trabalho que você procura.");
    }
    const bool software = ClassifyTitle(job_.Title).Software;
    // The comparison relies on the order of Kinship, where similar and what stands above it count
    // as fitting. A strange head is overlooked when it is a software title and he has two of its
    // tools. Another strange word is overlooked with two tools or when the description speaks of
    // his work.
    if (const Strange strange = strangeIn(job_, profile_, now_);
        !strange.word.empty() && !byItsWords && kinship_ >= Kinship::similar &&
        (strange.head ? tools < 2 || !software : tools < 2 && !speaksOfHisWork(job_, profile_)))
      leaveToHim("Look whether it is your work; your profile doesn't speak of this: ",
                 "Confira se é a sua área, porque seu perfil não menciona: ", strange.word + ".");
    // Whoever builds with Java builds nothing with C++ tomorrow, however near the work is.
    if (lacksTool_)
      leaveToHim("Its main tool isn't in your profile: ", "A ferramenta principal não está no seu perfil: ",
                 say_.list(mainTools_, 3) + ".");
  }

  // Of several roles that he looks for, the nearest one of this level.
  void nearestRole() {
    if (lacksTool_) return;  // whoever builds pages looks for no job in C++
    const auto levels = judge::TitleLevels(job_.Title);
    // Starts at the first role so that the pointer is valid even if no role beats the empty tuple.
    // The list must therefore not be empty.
    const std::string* wanted = &roles_.front();
    std::tuple<int, bool, size_t> best;
    for (const std::string& role : roles_) {
      const auto own = judge::TitleLevels(role);
      // Tuples compare from left to right: kinship decides, then a matching level, then the number
      // of shared words. A role without a level counts as matching every level.
      const std::tuple fit{int(KinshipOf(job_.Title, job_.DescriptionText, {role})),
                           own.empty() || std::ranges::find_first_of(own, levels) != own.end(),
                           Words(job_.Title).shared(Words(role))};
      // The strict comparison keeps the earlier role when two fit equally well, so the order of
      // the candidate's list breaks ties.
      if (fit > best) best = fit, wanted = &role;
    }
    // The full "fits" is said when the kind of work is the same and no unwanted level is stated;
    // otherwise level() would contradict the sentence.
    const bool same = kinship_ == Kinship::same;
    result_.Reasons.push_back(fmt::format(
        "{} “{}”.",
        !same ? say_("It is work near to what you look for:", "É um trabalho próximo do que você procura:")
        : otherLevels_.empty() ? say_("The role fits what you look for:", "A vaga combina com o que você procura:")
                               : say_("It is the kind of work you look for:", "É o tipo de trabalho que você procura:"),
        *wanted));
  }

  // ---- skills: up to 25, by how many of those it names the candidate has. Few of them tell little

  void skills() {
    // The added constants pull short lists towards the middle. No named skill gives 25 * 1.4 / 2 =
    // 17.5, none of five gives 5, and five of five give about 22.9, so the full 25 is approached
    // but not reached.
    score_ += 25 * (double(have_.size()) + 1.4) / (double(named_.size()) + 2);
    if (!have_.empty())
      speaksFor(have_.size() == 1 ? "It names a skill of yours: " : "It names skills of yours: ",
                have_.size() == 1 ? "Ela cita uma competência sua: " : "Ela cita competências suas: ",
                say_.list(have_) + ".");
    if (named_.empty())
      speaksAgainst("The posting names no skills to compare with yours.",
                    "A vaga não cita competências para comparar com as suas.");
    // The list that is shown is shortened, while the test below counts all missing skills. Four or
    // more missing, with less than a quarter present, lowers the ceiling: one of five does so, two
    // of six doesn't.
    if (!lack_.empty())
      speaksAgainst("Your profile doesn't mention ", "Seu perfil não menciona ", say_.list(lack_, 3) + ".");
    // Somebody who has few of many tools must look himself.
    if (lack_.size() >= 4 && have_.size() * 4 < named_.size()) most_ = unsure_;
  }

  // ---- years: up to 15

  void years() {
    const int64_t asked = yearsAsked(job_.DescriptionText);
    // Years count where he has done such work. Where nobody can tell whether it is, they are no claim.
    std::vector<profile::Experience> alike, perhaps;
    // The first list holds positions that surely count, the second also those whose kind can't be
    // told. When the main tool is missing the first stays empty, so the years can at best be put
    // as a question.
    for (const profile::Experience& role : profile_.Experience) {
      const Kinship near = KinshipOf(job_.Title, job_.DescriptionText, {role.Title});
      if (near >= Kinship::similar && !lacksTool_) alike.push_back(role);
      if (near != Kinship::other) perhaps.push_back(role);
    }
    // The second figure covers at least the positions of the first. It sets the points, while the
    // first decides whether the text may state the years as a fact.
    const double years = tasks::YearsOfExperience(alike, now_), atMost = tasks::YearsOfExperience(perhaps, now_);
    const auto levels = judge::TitleLevels(job_.Title);
    // An internship counts against experience unless he chose that level himself, or his target
    // roles name it and so put it into preferences_.
    const bool internship = std::ranges::find(levels, std::string_view("intern")) != levels.end() &&
                            std::ranges::find(preferences_.Seniority, "intern") == preferences_.Seniority.end();
    // Three years of like work are needed before a posting for beginners is questioned; those with
    // less see no remark.
    if (years >= 3 &&
        (internship ||
         Words(job_.DescriptionText)
             .names("no experience needed,no experience required,no experience necessary,no prior experience,"
                    "sem experiencia,nao exige experiencia,nao e necessario experiencia")))
      leaveToHim("It is for beginners.", "É para quem está começando.");
    // A posting that names no years gives 12. If 5 are asked and 3 can be shown, the points are 15
    // * 3 / 5 * 0.7 = 6.3. The factor makes a clear step below the full 15 even when little is
    // missing.
    score_ += asked == 0 ? 12 : std::min(15.0, atMost >= double(asked) ? 15 : 15 * atMost / double(asked) * 0.7);
    if (asked == 0) return;
    const std::string wants =
        say_.portuguese() ? fmt::format("Pede {} {} de experiência", asked, asked == 1 ? "ano" : "anos")
                          : fmt::format("It asks for {} {} of experience", asked, asked == 1 ? "year" : "years");
    // The cast cuts the fraction off, so 4.8 years are told as 4. As the number asked is whole and
    // already reached, the text can't fall below it.
    if (years >= double(asked))
      result_.Reasons.push_back(fmt::format("{}{}{}.", wants, say_(", and you have ", ", e você tem "), int(years)));
    else if (atMost >= double(asked))
      result_.Concerns.push_back(wants + say_("; look whether yours count.", "; veja se os seus contam."));
    else
      result_.Concerns.push_back(fmt::format("{}{}{}.", wants, say_("; your profile shows ", "; seu perfil mostra "),
                                             text::numberText(atMost)));
  }

  // ---- the place: up to 15

  void place() {
    // Either side may be empty when a country can't be told. Then the job is not treated as
    // abroad, and the later branches judge the place.
    const auto home = judge::ProfileCountries(profile_), there = judge::CountryCodes(job_.Location);
    const bool abroad = !there.empty() && !home.empty() && std::ranges::none_of(there, [&](const std::string& code) {
      return std::ranges::find(home, code) != home.end();
    });
    // The branches exclude each other, so just one factor applies. The work mode comes first: its
    // objection stands wherever the job is. In none of the first three branches are the 15 points
    // for the place added.
    if (against_ == judge::KindWorkMode) {
      score_ *= 0.6;
      contradicts(mode_ == judge::Remote ? say_("It is remote.", "É remota.")
                  : mode_ == judge::Hybrid
                      ? say_("It is hybrid, not what you chose.", "É híbrida, não o que você escolheu.")
                      : say_("It isn't remote.", "Não é remota."));
    } else if (abroad) {
      // A remote job abroad loses less, as nobody has to move for it: 80 points become 56, against
      // 40 for one on site.
      score_ *= mode_ == judge::Remote ? 0.7 : 0.5;
      contradicts(say_("It is in another country: ", "Fica em outro país: ") + job_.Location + ".");
    } else if (!against_.empty()) {
      score_ *= 0.5;
      contradicts(against_ == judge::KindResidence
                      ? say_("It is only open to people who live elsewhere.", "Só aceita quem mora em outro lugar.")
                      : say_("It is outside the places you chose: ", "Fica fora dos lugares que você escolheu: ") +
                            job_.Location + ".");
    } else {
      // Reached when nothing speaks against the place so far. What is left are doubts, which lower
      // the ceiling instead of the points already earned.
      placeWithinReach();
    }
  }

  void placeWithinReach() {
    const std::string_view wanted = judge::NormalizeWorkMode(preferences_.WorkMode);
    const bool remote = mode_ == judge::Remote;
    // An unknown mode matters to those who want remote work alone. For the others it goes on to
    // the comparison of towns, like a job on site.
    if (mode_ == judge::UnknownMode && wanted == judge::Remote) {
      // Who works from home alone needs the posting's word for it.
      most_ = unsure_;
      contradicts(say_("It doesn't say that it is remote.", "Ela não diz que é remota."));
    } else if (remote && wanted == judge::Onsite) {
      most_ = unsure_;  // who wants colleagues around him must look himself
      contradicts(say_("It is remote.", "É remota."));
    } else if (remote || fitsTown(profile_, job_)) {
      // This is the sole branch with points for the place. The other three leave them out and
      // lower the ceiling as well.
      score_ += 15;
    } else {
      most_ = unsure_;
      contradicts(say_("Look whether this is near enough: ", "Veja se fica perto o bastante: ") + job_.Location + ".");
    }
    // The two sentences exclude each other: a stated wish for remote work is told as a preference,
    // and otherwise a profile that is open to it hears that it suits, too.
    if (remote && wanted == judge::Remote)
      speaksFor("It is remote, as you prefer.", "É remota, como você prefere.");
    else if (remote && judge::ProfileRemote(profile_))
      speaksFor("It is remote, which suits you, too.", "É remota, o que também serve para você.");
  }

  // ---- level and pay, where the posting states them

  void level() {
    const int steps = stepsApart(otherLevels_, preferences_.Seniority);
    // Without a stated level the distance would be the 8 that stepsApart starts with, so the empty
    // list must be ruled out here.
    if (otherLevels_.empty() || steps == 0) return;
    const bool near = std::abs(steps) == 1;
    // Who is senior often leads a subject, and few people: "Medicines Lead".
    const bool leads = otherLevels_ == std::vector<std::string_view>{"lead"} &&
                       std::ranges::find(preferences_.Seniority, "senior") != preferences_.Seniority.end();
    // A score of 90 becomes 81 for a senior before a lead position, 60 for a level one step away
    // and 40 for one further off. The lead case has no cap, so such a job can still score high.
    score_ = leads ? score_ * 0.9 : std::min(score_ * (near ? 0.7 : 0.5), near ? 60.0 : 40.0);
    // The level is used as an index without a test, so each level that OtherLevels can return
    // needs an entry in levelTexts.
    const auto& level = levelTexts[rankOf(otherLevels_.front())];
    contradicts(fmt::format("{} {}{}", say_("It is", "É"), say_(level.english, level.portuguese),
                            say_(", a level you didn't choose.", ", um nível que você não escolheu.")));
  }

  void pay() {
    const double wanted = double(preferences_.SalaryMin);
    const auto [least, highest] = amountsIn(job_, preferences_);
    // This judgement comes first and costs the most. The milder branch below must not run as well,
    // or the same pay would be counted twice.
    if (judge::PaysTooLittle(job_, preferences_)) {
      score_ = std::min(score_ * 0.6, 50.0);
      contradicts(say_("It pays less than you want", "Paga menos do que você quer") +
                  (job_.Pay ? say_(": at most ", ": no máximo ") + payText(*job_.Pay, say_) : std::string()) + ".");
    } else if (least > 0 && least < wanted) {
      // For a wish of 50000, a range from 40000 to 60000 costs 8 points and keeps the ceiling.
      // From 40000 to 45000 the ceiling is lowered, too, as even the upper end is short of the
      // wish.
      if (highest < wanted) most_ = unsure_;
      score_ -= 8;
      contradicts(say_("It may pay less than you want.", "Pode pagar menos do que você quer."));
    } else if (least == 0 && wanted > 0 && NamesNoPay(job_)) {
      // Silence about pay is mentioned and costs no points. If an amount is named but lies outside
      // the bounds of amountsIn, nothing is said.
      speaksAgainst("It doesn't say what it pays.", "Não diz quanto paga.");
    }
  }

  // ---- what the posting requires in its own words, and what the candidate refuses

  void requirements() {
    // When the place already has an objection this is skipped, as that may be the same residence
    // rule, which place() has told.
    if (const std::string requirement = judge::RequirementsReason(job_, profile_);
        !requirement.empty() && against_.empty()) {
      score_ = std::min(score_, 40.0);
      first_.push_back(requirementText(requirement, say_));
    }
    // These findings go to first_, so they stand above the concerns about place, level and pay.
    if (const std::string_view language = languageTooLow(job_, profile_); !language.empty()) {
      most_ = unsure_;
      const std::string name = LanguageName(language, say_);
      first_.push_back(say_.portuguese() ? fmt::format("Pede mais {} do que você tem.", text::lower(name))
                                         : fmt::format("It asks for more {} than you have.", name));
    }
    // The ceiling is lowered and the score kept, because the candidate may well have what the
    // profile leaves out.
    if (const std::string unshown = UnshownDemand(job_, profile_, say_, now_); !unshown.empty()) {
      most_ = unsure_;
      first_.push_back(say_("It requires what your profile doesn't show: ", "Exige o que seu perfil não mostra: ") +
                       unshown + ".");
    }
    const std::string_view asked = WrittenIn(job_.Title + "\n" + job_.DescriptionText),
                           written = SpeechFor(job_, profile_).portuguese() ? "portuguese" : "english";
    // A different language is no fault of the match: it costs nothing and is added at the end of
    // the ordinary concerns. Without a description there is too little text to name a language by.
    if (asked == written || job_.DescriptionText.empty()) return;
    const std::string theirs = LanguageName(asked, say_), his = LanguageName(written, say_);
    result_.Concerns.push_back(
        say_.portuguese()
            ? fmt::format("O anúncio está em {}; sua carta será em {}.", text::lower(theirs), text::lower(his))
            : fmt::format("The posting is in {}; your letter will be in {}.", theirs, his));
  }

  // What is left open, he must ask first.
  void conditions() {
    const Conditions conditions = Compare(job_, profile_, say_);
    for (const Objection& objection : conditions.Objections) {
      // A broken condition caps the score at 25; an open one caps it at unsure_, and several of
      // them do no further harm.
      score_ = std::min(score_, objection.Breaks ? 25.0 : unsure_);
      result_.Dealbreaker |= objection.Breaks;
      // Those that break a condition go to the front and the open ones to the end, so a broken one
      // is read first even if Compare lists it later.
      first_.insert(objection.Breaks ? first_.begin() : first_.end(), objection.Text);
    }
    result_.Reasons.insert(result_.Reasons.end(), conditions.Kept.begin(), conditions.Kept.end());
    if (judge::ExcludedEmployer(job_, jobs::ExcludedCompanies(profile_.Preferences.ExcludedCompanies)).empty()) return;
    // Like a broken condition this sets the flag and the cap. It is inserted after the objections
    // and at the front, so it becomes the first concern of all.
    result_.Dealbreaker = true;
    score_ = std::min(score_, 25.0);
    first_.insert(first_.begin(), say_("You excluded this company.", "Você excluiu esta empresa."));
  }

  // ---- what is said of it

  void speaksFor(std::string_view english, std::string_view portuguese, const std::string& what = {}) {
    // What is added follows directly, so a text with an addition must end in a blank, and the
    // addition brings its own full stop.
    result_.Reasons.push_back(say_(english, portuguese) + what);
  }
  void speaksAgainst(std::string_view english, std::string_view portuguese, const std::string& what = {}) {
    result_.Concerns.push_back(say_(english, portuguese) + what);
  }
  // The same where he must look himself: it stays below the score from which jobs are sent by themselves.
  void leaveToHim(std::string_view english, std::string_view portuguese, const std::string& what = {}) {
    // The ceiling alone changes here; the points stay as they are and are cut when result()
    // applies it.
    most_ = unsure_;
    speaksAgainst(english, portuguese, what);
  }
  // Kept apart from the ordinary concerns, because place, level and pay run after the role and the
  // skills but are to be read before them.
  void contradicts(std::string text) { outside_.push_back(std::move(text)); }  // what he has ruled out

  std::vector<std::string> skillsNamed() const {
    // Runs while the members are being initialised, so it may use nothing but members declared
    // above named_.
    auto named = NamedSkills(job_.Title + "\n" + job_.DescriptionText, profile_.Skills);
    // "C" is a language to those who write software, and a driving licence to others.
    const judge::TitleClass kind = ClassifyTitle(job_.Title);
    if (!kind.Software && std::ranges::find(kind.Families, "data") == kind.Families.end())
      std::erase_if(named, [](const std::string& skill) { return skill.size() == 1; });
    return named;
  }
  // Splits named_ by whether the candidate has the skill. Each named skill lands in exactly one of
  // the two lists, so their sizes add up to that of named_.
  std::vector<std::string> namedOnes(bool his) const {
    std::vector<std::string> found;
    for (const std::string& skill : named_)
      if (mine_.has(skill) == his) found.push_back(skill);
    return found;
  }
  std::string_view placeAgainst() const {
    const std::string_view against = wrongPlace(profile_, job_);
    // A remote job is not held to a state. The town must also fail to fit, so a town that he named
    // himself is accepted whatever letters follow it.
    const bool elsewhere = mode_ != judge::Remote && !fitsTown(profile_, job_) && isOtherState(profile_, job_);
    return against.empty() && elsewhere ? judge::KindLocation : against;
  }

  // Members are initialised in the order in which they are declared, and many initialisers below
  // read earlier ones. Moving a field up or down can make one of them read a value that doesn't
  // exist yet.
  const profile::Profile& profile_;
  const jobs::Job& job_;
  const Time& now_;
  const Speech say_;

  // May hold levels taken from the target roles, which profile_.Preferences doesn't have. Level
  // checks must use this copy.
  const profile::Preferences preferences_ = withLevels(profile_.Preferences);
  const std::vector<std::string_view> otherLevels_ = judge::OtherLevels(job_, preferences_);
  const std::vector<std::string> roles_ = rolesOf(profile_);
  const Mastered mine_{profile_};
  // The order within this declaration counts as well: named_ must be filled before namedOnes
  // divides it, and mine_ before both.
  const std::vector<std::string> named_ = skillsNamed(), have_ = namedOnes(true), lack_ = namedOnes(false),
                                 mainTools_ = MainTools(job_);
  const bool lacksTool_ =
      !mainTools_.empty() && std::ranges::none_of(mainTools_, [&](const std::string& tool) { return mine_.has(tool); });
  // The description is consulted for the work mode before the location and the title are used to
  // infer one. placeAgainst reads this, so it must come before against_.
  const std::string_view mode_ =
      judge::InferWorkMode(judge::WithDescribedWorkMode(job_).WorkMode, {job_.Location, job_.Title});
  const std::string_view against_ = placeAgainst();  // the kind of what speaks against the place, or empty
  // The ceiling for doubtful jobs. A threshold of 80 leaves it at 65, one of 60 brings it down to
  // 59, and without a threshold it is 65.
  const double unsure_ = profile_.Automation.AutoThreshold > 0
                             ? std::min(65.0, double(profile_.Automation.AutoThreshold - 1))
                             : 65;

  // Not const like the fields above, because role() may raise it from unknown to similar.
  Kinship kinship_ = KinshipOf(job_.Title, job_.DescriptionText, roles_);
  double score_ = 0, most_ = 98;
  std::vector<std::string> outside_, first_;  // what stands before the other concerns, and before all of them
  tasks::ScoreJobResponse result_{
      .Score = 0, .Reasons = List<std::string>::given(), .Concerns = List<std::string>::given()};
};

}  // namespace

tasks::ScoreJobResponse ScoreJob(const tasks::ScoreJobRequest& request, const Time& now) {
  tasks::ScoreJobResponse result = Scoring(request, now).result();
  // The texts are dropped after the scoring, so the score and the dealbreaker flag are the same
  // with and without reasons.
  if (request.SkipReasons) {
    result.Reasons.clear();
    result.Concerns.clear();
  }
  return result;
}

tasks::TriageJobsResponse TriageJobs(const tasks::TriageJobsRequest& request, const Speech& say) {
  tasks::TriageJobsResponse response{.Results = List<tasks::TriageResult>::given()};
  // The title of the candidate stands in when no role is given. If that is empty, too, the check
  // of the kind of role is left out below.
  std::vector<std::string> roles(request.Preferences.TargetRoles);
  if (roles.empty() && !request.Candidate.Title.empty()) roles.push_back(request.Candidate.Title);
  // Holds level and pay alone. Unlike in Scoring, levels are taken as the request gives them and
  // not derived from the target roles.
  profile::Preferences wanted;
  wanted.Seniority = request.Preferences.Seniority;
  wanted.SalaryMin = request.Preferences.SalaryMin;
  wanted.SalaryCurrency = request.Preferences.SalaryCurrency;
  // Compare wants a whole profile, so this one carries the few wishes that the request has and is
  // otherwise empty.
  profile::Profile candidate;
  candidate.Preferences = wanted;
  candidate.Preferences.Dealbreakers = request.Preferences.Dealbreakers;
  candidate.Preferences.NeedsSponsorship = request.Preferences.NeedsSponsorship;
  // Built once before the loop, as they are the same for all jobs.
  const jobs::ExcludedCompanies excluded(request.Preferences.ExcludedCompanies);
  const judge::PayWishes wishedPay(wanted);
  for (const tasks::TriageJob& job : request.Jobs) {
    const jobs::Job posting{
        .Company = job.Company, .Title = job.Title, .DescriptionText = job.Excerpt, .Pay = job.Compensation};
    tasks::TriageResult result{.ID = job.ID, .Verdict = "pass", .Reason = {}, .DecidedBy = "rules"};
    const auto fail = [&](std::string reason) {
      // The first failure keeps its reason, so the order of the checks below decides what is told.
      // Later checks still run but change nothing.
      if (result.Verdict == tasks::VerdictFail) return;
      result.Verdict = tasks::VerdictFail;
      result.Reason = std::move(reason);
    };
    if (!judge::ExcludedEmployer(posting, excluded).empty())
      fail(say("a company you excluded", "uma empresa que você excluiu"));
    if (request.ExcludeAgencies && judge::IsAgency(posting))
      fail(say("posted by a staffing agency", "publicada por uma agência"));
    // The title must name a level itself before the posting is tested, so an excerpt alone can't
    // fail a job here. The upper limit on the steps sorts out the 8 that means no unwanted level.
    if (!judge::TitleLevels(job.Title).empty())
      if (const int steps = stepsApart(judge::OtherLevels(posting, wanted), wanted.Seniority);
          steps != 0 && steps < int(std::size(levelTexts)))
        fail(steps > 0 ? say("title suggests higher seniority than you want",
                             "o título indica senioridade acima da que você quer")
                       : say("title suggests lower seniority than you want",
                             "o título indica senioridade abaixo da que você quer"));
    if (wishedPay.PaysTooLittle(posting)) fail(say("pays less than you want", "paga menos do que você quer"));
    // Open conditions don't fail a job at this stage; only broken ones do. The text is fitted to
    // the other reasons by a small first letter and no full stop. It must not be empty, because
    // substr(1) throws on an empty string.
    for (const Objection& objection : Compare(posting, candidate, say).Objections)
      if (objection.Breaks)
        fail(text::lower(objection.Text.substr(0, 1)) + std::string(text::trimRightOf(objection.Text.substr(1), ".")));
    // Just a clear mismatch fails. An unknown title passes, and the full scoring can then weigh
    // the description.
    if (!roles.empty() && KinshipOf(job.Title, job.Excerpt, roles) == Kinship::other)
      fail(say("another kind of role than you look for", "outro tipo de vaga do que você procura"));
    // Each job gets one result, in the order of the request, whether it passed or failed.
    response.Results.push_back(std::move(result));
  }
  return response;
}

}  // namespace quillon::standins
