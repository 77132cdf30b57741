#include <algorithm>

#include "answers/addresses_internal.h"
#include "answers/certificates_internal.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/labels_internal.h"
#include "judge/countries.h"
#include "profile/answer_sheet.h"
#include "profile/degrees.h"

namespace quillon::answers {

namespace {

// What he wrote of himself in German, say, is read in English like the questions about it.
profile::Profile readable(profile::Profile profile) {
  profile::Preferences& wishes = profile.Preferences;
  for (std::string* const text : {&wishes.WorkAuthorization, &wishes.NoticePeriod})
    if (std::string english = inEnglish(*text); english != *text) {
      *text = std::move(english);
    } else {
      // "Deutsche Staatsbürgerin, für die Schweiz Grenzgängerbewilligung": what is known of it.
      std::vector<std::string> parts;
      for (const std::string_view part : text::split(*text, ",")) parts.push_back(inEnglish(text::trim(part)));
      *text = text::join(parts, ", ");
    }
  for (profile::Language& language : profile.Languages) language.Level = inEnglish(language.Level);
  // In Brazil and Portugal an MBA is a specialisation, whatever the school.
  if (const std::string home = HomeCountry(profile); home == "br" || home == "pt")
    for (profile::Education& entry : profile.Education)
      if (HasPhrase(Normalize(entry.Degree), "mba") && profile::EducationRanks(entry) == std::set{40})
        entry.Degree += " (pós-graduação)";
  // "Lindenallee 12, 34117 Kassel": his street is told where one asks for it, and not for his town.
  std::string& home = profile.Basics.Location;
  if (const size_t street = streetBefore(home)) {
    const std::string told = postcodeIn(home).empty() ? home.substr(0, street - 1) : home;
    profile.Answers.insert(profile.Answers.begin(), {.Key = "home_address", .Question = "Address", .Text = told});
    home = text::trim(std::string_view(home).substr(street));
  }
  return profile;
}

// "Kafka (Streams)" is " kafka ".
std::string nameOf(std::string_view listed) {
  return fmt::format(" {} ", Normalize(inEnglish(text::cut(listed, "(").before)));
}

// His skills and what his jobs list beside them, the longest first. "SAP EWM" is SAP too, and "SPS-Fehlersuche" SPS: an
// acronym in front names the family. "Sage 50" and "Opera PMS" are also called Sage and Opera, and "Autómatos (PLC)"
// has three names.
std::vector<std::string> skillNames(const profile::Profile& profile) {
  std::vector<std::string> names;
  const auto add = [&](const std::string& skill) {
    names.push_back(nameOf(skill));
    static const Pattern version(
        R"(^(\p{Lu}\p{L}{2,}) (?:\d+|CMS|CRM|EHR|EMR|EPOS|ERP|HRIS|LMS|PIM|PMS|POS|TMS|WMS)$)");
    if (const auto found = version.find(skill)) names.push_back(nameOf((*found)[1]));
    if (const std::string_view aside = shortNameIn(skill); !aside.empty()) {
      names.push_back(nameOf(aside));
      names.push_back(fmt::format(" {} ", Normalize(skill)));
    }
    const std::string_view first = std::string_view(skill).substr(0, skill.find_first_of(" -"));
    if (first.size() > 2 && first.size() < skill.size() && text::upper(first) == first) names.push_back(nameOf(first));
  };
  std::ranges::for_each(profile.Skills, add);
  for (const profile::Experience& role : profile.Experience) std::ranges::for_each(role.Skills, add);
  std::ranges::sort(names, [](const std::string& a, const std::string& b) {
    return std::pair(b.size(), std::string_view(a)) < std::pair(a.size(), std::string_view(b));
  });
  names.erase(std::ranges::unique(names).begin(), names.end());
  return names;
}

std::vector<profile::Education> educationsOf(const profile::Profile& profile) {
  std::vector<profile::Education> all = profile.Education;
  for (const std::string& text : profile.Certs) {
    const Certificate paper = readCertificate(text);
    const bool listed = std::ranges::any_of(profile.Education, [&](const profile::Education& entry) {
      return HasPhrase(Normalize(entry.Degree), Normalize(paper.Name));
    });
    if (isQualification(paper.Name) && !listed) all.push_back({.Degree = paper.Name, .End = paper.From});
  }
  return all;
}

// The names of his certificates that haven't run out.
std::vector<std::string> certificateNames(const profile::Profile& profile, const Time& now) {
  std::vector<std::string> names;
  for (const std::string& name : profile.Certs) {
    if (isOver(name, now)) continue;
    names.push_back(nameOf(name));
    // "Manual Handling, 2024"
    if (const std::string plain = readCertificate(name).Name; plain != name) names.push_back(nameOf(plain));
    // "Chartered Professional Accountant (CPA), Alberta"
    if (const std::string_view brief = shortNameIn(text::cut(name, ",").before); !brief.empty())
      names.push_back(nameOf(brief));
    // "Certified in Google Cloud?" for "Google Cloud Professional Data Engineer"
    static const Pattern rank(R"((?i)^(.{3,}?) (?:professional|associate|certified|practitioner|expert|specialty) )");
    if (const auto maker = rank.find(name)) names.push_back(nameOf((*maker)[1]));
    // "APICS CPIM" is called by either.
    if (text::upper(name) == name && text::contains(name, " "))
      for (const std::string_view part : text::fields(name)) names.push_back(nameOf(part));
  }
  return names;
}

}  // namespace

Candidate::Candidate(const profile::Profile& given, const Time& now)
    : profile(readable(given)), now(now), homeCountry(HomeCountry(given)), saved(profile, homeCountry) {
  // "Remote (US)" is no place where he would come to an office.
  places.push_back(profile.Basics.Location);
  for (const std::string& place : profile.Preferences.Locations)
    if (!mentions<words::noOffice>(Normalize(place))) places.push_back(place);
  skills = skillNames(profile);
  certificates = certificateNames(profile, now);
  educations = educationsOf(profile);
  for (const profile::Language& language : given.Languages) written_[inEnglish(language.Name)] = language.Name;
  for (size_t i = 0; i < given.Education.size(); ++i) written_[profile.Education[i].Degree] = given.Education[i].Degree;
  written_[profile.Preferences.NoticePeriod] = given.Preferences.NoticePeriod;
  written_[profile.Preferences.WorkAuthorization] = given.Preferences.WorkAuthorization;
  if (const std::string* const home = saved.under("home_country"))
    written_[countryIn(judge::CountryNamed(*home), Tongue::English)] = *home;
  for (const profile::Answer& row : profile::DefaultAnswers(profile, now)) defaults_[row.Key] = text::trim(row.Text);
  readWishes();
}

void Candidate::readWishes() {
  constexpr std::string_view modes[]{"remote", "hybrid", "onsite"};
  const auto keyOf = [](std::string_view mode) { return fmt::format("ok_{}", mode); };
  const auto refuses = [&](std::string_view mode) {
    return AnswerPolarity(textOf(defaults_, keyOf(mode))) == Polarity::No;
  };
  // Who looks for any kind of job is taken to accept each of these, unless he has refused one of them.
  const bool any = profile.Preferences.WorkMode == "any" && std::ranges::none_of(modes, refuses);
  for (const std::string_view mode : modes) {
    if (any) assumed_[keyOf(mode)] = "Yes";
    if (profile.Preferences.WorkMode == mode) suggested_[keyOf(mode)] = "Yes";
  }
  suggested_["home_country"] = judge::CountryDisplayName(judge::CountryOf(profile.Basics.Location));
  suggested_["education_level"] = profile::HighestEducation(educations, now);
}

std::string Candidate::inOwnWords(std::string text, std::string_view question) const {
  const auto own = written_.find(text);
  const bool isHis = own != written_.end() && (text.starts_with(own->second) || inSameTongue(own->second, question));
  return isHis ? own->second : text;
}

bool Candidate::hasName(std::string_view text) const {
  const auto is = [&](std::string_view name) { return text::equalFold(text::trim(name), text::trim(text)); };
  return HasPhrase(Normalize(profile.Basics.Name), Normalize(text)) ||
         std::ranges::any_of(profile.Experience, is, &profile::Experience::Company) ||
         std::ranges::any_of(profile.Education, is, &profile::Education::School);
}

Value answer(std::string_view text, std::string_view source) {
  text = text::trim(text);
  return text.empty() ? Value() : Value{std::string(text), std::string(source)};
}
Value answer(const std::string* saved) { return saved ? answer(*saved, fromBank) : Value(); }

Polarity polarityOf(const Value& value) { return AnswerPolarity(value.Text); }

Value Known::told(std::string_view intent, const Held& held) const {
  return answer(candidate.saved.told(intent, held));
}

Value Known::saved(std::string_view intent) const {
  if (Value value = told(intent)) return value;
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return {};
  if (Value value = answer(candidate.suggested(subject->key), fromProfile)) return value;
  return answer(candidate.assumed(subject->key), fromDefaults);
}

Value Known::general(std::string_view intent) const {
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return {};
  if (Value value = told(intent)) return value;
  return implied(*subject);
}

Value Known::implied(const Subject& subject) const {
  if (Value value = answer(subject.profile ? subject.profile(*this) : "", fromProfile)) return value;
  if (Value value = answer(candidate.suggested(subject.key), fromProfile)) return value;
  return answer(candidate.byDefault(subject.key), subject.is(trait::byDefault) ? fromDefaults : fromProfile);
}

}  // namespace quillon::answers
