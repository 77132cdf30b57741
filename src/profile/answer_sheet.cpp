/*
 * Fills a table of common questions from a profile, then appends the stored answers that the table
 * does not cover. derivedAnswers() computes what the contact data, links, preferences and
 * positions can tell. DefaultAnswers() walks the table in order and takes for each row the
 * computed value, a stored answer or the row's own default. The keys it has handled go into a set,
 * which the second pass over the stored answers uses to leave out repeats.
 */
#include "profile/answer_sheet.h"

#include "base/url.h"
#include "profile/answer_keys.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

struct Row {
  std::string_view key, question, answer;
  // Reaches the sheet only along with the row's default answer; a stored answer brings its own
  // flag.
  bool optional = false;
};
// The order here is the order of the sheet. A row whose answer is to be computed also needs its
// key in IsDerivedKey() and a value in derivedAnswers(); with the value alone it would be treated
// as a stored answer.
constexpr Row rows[]{
    {"work_authorization", "Are you legally authorized to work in this country?"},
    {"needs_sponsorship", "Will you now or in the future require visa sponsorship?"},
    {"desired_salary", "What are your salary expectations?"},
    {"notice_period", "What is your notice period / earliest start date?"},
    {"willing_to_relocate", "Are you willing to relocate?"},
    {"linkedin_url", "LinkedIn profile URL"},
    {"github_url", "GitHub URL"},
    {"portfolio_url", "Portfolio / personal website URL"},
    {"phone", "Phone number"},
    {"email", "Email address"},
    {"current_location", "Current location (city, country)"},
    {"years_of_experience", "How many years of professional experience do you have?"},
    {"referral_source", "How did you hear about us?", "Company website"},
    {"home_country", "Which country do you live in?"},
    {"current_salary", "Current salary", "Prefer not to disclose"},
    {"willing_to_travel", "Are you willing to travel for work?"},
    {"ok_remote", "Are you open to remote work?"},
    {"ok_hybrid", "Are you open to hybrid work?"},
    {"ok_onsite", "Are you open to working on-site?"},
    {"education_level", "Highest level of education"},
    {"drivers_license", "Do you have a driver's license?"},
    {"over_18", "Are you 18 or older?"},
    {"related_to_employee", "Are you related to anyone who works at the company?", "No"},
    {"eeo_gender", "Gender", "Prefer not to say", true},
    {"eeo_race_ethnicity", "Race / ethnicity", "Prefer not to say", true},
    {"eeo_veteran_status", "Veteran status", "Prefer not to say", true},
    {"eeo_disability", "Disability status", "Prefer not to say", true},
};

// The host that an address leads to, also when it was written without a scheme.
std::string linkHost(std::string_view address) {
  const std::string_view trimmed = text::trim(address);
  auto url = Url::parse(trimmed);
  // "linkedin.com/in/ana" parses without a host, so it is parsed again with a scheme in front. An
  // address that has "://" already gets no second try.
  if (url && url->Host.empty() && !text::contains(address, "://")) url = Url::parse(fmt::format("https://{}", trimmed));
  if (!url) return "";
  return std::string(text::withoutPrefix(text::lower(url->hostName()), "www."));
}

bool isOf(const Link& link, std::string_view domain, std::string_view name) {
  const std::string host = linkHost(link.URL);
  // The dot before the domain admits "br.linkedin.com" but not "notgithub.com". A label with the
  // name is enough by itself, whatever the host.
  return host == domain || host.ends_with(fmt::format(".{}", domain)) || text::contains(text::lower(link.Label), name);
}
bool isLinkedIn(const Link& link) { return isOf(link, "linkedin.com", "linkedin"); }
bool isGitHub(const Link& link) { return isOf(link, "github.com", "github"); }
bool isPortfolio(const Link& link) {
  // Ruled out first, since a label such as "GitHub site" would also match "site" below.
  if (isLinkedIn(link) || isGitHub(link)) return false;
  const std::string label = foldQuestion(link.Label);
  // Parts of words, looked for in the folded label: "Portfólio" becomes "portfolio" and matches
  // "portf".
  const auto names = {"portf",  "portaf",  "portef", "site", "sitio",   "web",
                      "person", "pessoal", "pagina", "blog", "homepage"};
  return std::any_of(names.begin(), names.end(), [&](const char* name) { return text::contains(label, name); });
}

std::string findLink(const std::vector<Link>& links, bool (*accepts)(const Link&)) {
  // The first suitable link wins; one with a blank address is passed over even if its label fits.
  for (const Link& link : links)
    if (std::string address = trimmed(link.URL); !address.empty() && accepts(link)) return address;
  return "";
}

// Months covered by the positions; a month counts once, however many cover it.
int64_t experienceMonths(const std::vector<Experience>& roles, int64_t now) {
  std::vector<Span> spans;
  for (const Experience& role : roles) {
    const auto start = parseMonth(role.Start);
    if (!start) continue;
    // A current role runs until now, whatever its end says. An unreadable end leaves just the
    // first month, and an end in the future is cut to now.
    const int64_t end = std::min(now, role.Current ? now : parseMonth(role.End).value_or(*start));
    // Leaves out roles that begin after now or end before they start.
    if (end >= *start) spans.push_back({*start, end});
  }
  // The loop below cuts a span only at its front, which is right only when the spans come in order
  // of their start.
  std::sort(spans.begin(), spans.end(), [](const Span& a, const Span& b) { return a.from < b.from; });
  int64_t months = 0, covered = -1;  // the last month counted
  for (const Span& span : spans) {
    if (span.to <= covered) continue;
    // Both ends count. 2019-01 to 2019-12 gives 12 months; 2019-06 to 2020-05 then starts at
    // 2020-01 and adds 5, which makes 17.
    months += span.to - std::max(span.from, covered + 1) + 1;
    covered = span.to;
  }
  return months;
}

// No month at all gives an empty answer, not "Less than 1". From 12 months on, 22 give "1" and 23
// give "2".
std::string yearsOfExperience(const std::vector<Experience>& roles, const Time& now) {
  const int64_t months = experienceMonths(roles, monthOf(now));
  if (months == 0) return "";
  // One missing month still counts as a full year: somebody who leaves in May and begins elsewhere in July has no gap
  // that he would mention.
  return months < 12 ? "Less than 1" : fmt::format("{}", (months + 1) / 12);
}

std::map<std::string_view, std::string> derivedAnswers(const Profile& profile, const Time& now) {
  const Basics& basics = profile.Basics;
  const Preferences& wanted = profile.Preferences;
  std::map<std::string_view, std::string> answers;
  answers["work_authorization"] = trimmed(wanted.WorkAuthorization);
  // Without a statement about where the candidate may work, the unset flag says nothing.
  if (!answers["work_authorization"].empty()) answers["needs_sponsorship"] = wanted.NeedsSponsorship ? "Yes" : "No";
  // A minimum of zero counts as not stated. Trimming removes the space that an empty currency
  // leaves behind.
  if (wanted.SalaryMin > 0)
    answers["desired_salary"] = trimmed(fmt::format("{} {}", wanted.SalaryMin, wanted.SalaryCurrency));
  answers["notice_period"] = trimmed(wanted.NoticePeriod);
  answers["linkedin_url"] = findLink(basics.Links, isLinkedIn);
  answers["github_url"] = findLink(basics.Links, isGitHub);
  answers["portfolio_url"] = findLink(basics.Links, isPortfolio);
  answers["phone"] = trimmed(basics.Phone);
  answers["email"] = trimmed(basics.Email);
  answers["current_location"] = trimmed(basics.Location);
  answers["years_of_experience"] = yearsOfExperience(profile.Experience, now);
  return answers;
}

}  // namespace

std::vector<Answer> DefaultAnswers(const Profile& profile, const Time& now) {
  const auto derived = derivedAnswers(profile, now);
  // Holds views and pointers into profile.Answers, so it must not outlive the profile.
  std::map<std::string_view, const Answer*> stored;
  for (const Answer& answer : profile.Answers)
    if (!answer.Key.empty()) stored[answer.Key] = &answer;  // the last one counts

  std::vector<Answer> sheet;
  std::set<std::string_view> seen;
  for (const Row& row : rows) {
    // Marked for derived rows too, or a stored answer under such a key would come back in the
    // second loop.
    seen.insert(row.key);
    Answer& answer = sheet.emplace_back();
    const auto own = stored.find(row.key);
    if (IsDerivedKey(row.key)) {
      const auto value = derived.find(row.key);
      // A key without a value, such as the salary when none is set, still gives a row, with empty
      // text.
      answer.Text = value == derived.end() ? "" : value->second;
      answer.Derived = true;
    } else if (own != stored.end()) {
      answer = *own->second;
      // The flag may have been stored as true; here it tells only where this row's text came from.
      answer.Derived = false;
    } else {
      answer.Text = row.answer;
      answer.Optional = row.optional;
    }
    // Set after the branches, because copying a stored answer replaces the whole row, its question
    // included.
    answer.Key = row.key;
    if (answer.Question.empty()) answer.Question = row.question;
  }
  for (const Answer& answer : profile.Answers) {
    // Among repeated keys outside the table the first answer stays, unlike in the table rows,
    // where the last one counts. The empty key is treated like any other, so one answer without a
    // key can remain.
    if (!seen.insert(answer.Key).second) continue;
    sheet.push_back(answer);
    sheet.back().Derived = false;
  }
  return sheet;
}

}  // namespace quillon::profile
