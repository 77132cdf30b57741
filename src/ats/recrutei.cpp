/*
 * Reads Recrutei boards in two steps. The listing is one POST whose answer groups postings by
 * department; each usable item becomes a job marked DetailsPending, with its place, pay and
 * address but without description or date. The details step later asks for one posting by the id
 * that the listing stored, refuses it when it is closed, and lays what it learns over a copy of
 * the listed job. Both steps share the helpers for work mode, place and public link, so that they
 * word the same posting alike.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/pattern.h"
#include "base/url.h"
#include "judge/brazil.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

constexpr int brasilia = -3 * 3600;  // times without a zone are meant there

struct Item {
  int64_t ID = 0, Remote = 0;
  std::string Title, Regime, Salary, Department, Company, PublicLink, Slug;
  // Kept as raw JSON so that another shape costs only this item's place and doesn't fail the whole
  // listing.
  json::Raw Location;  // mostly a list: city, state, country
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("remote", self.Remote);
    field("regime", self.Regime);
    field("salary", self.Salary);
    field("department", self.Department);
    field("company_name", self.Company);
    field("location", self.Location);
    field("slug", self.Slug);
    field("public_link", self.PublicLink);
  }
};
struct Group {
  std::string Department;
  // The usual limit of 1000 would cut a large department short. The items are kept, not handed on
  // one by one, because they may need the group's department, which can stand after them in the
  // JSON.
  Few<Item, mostPostings> Items;
  static void fields(auto& self, auto&& field) {
    field("department", self.Department);
    field("items", self.Items);
  }
};
struct Groups {
  Few<Group> Vacancies;
  static void fields(auto& self, auto&& field) { field("vacancies", self.Vacancies); }
};
struct Response {
  Groups Data;
  static void fields(auto& self, auto&& field) { field("data", self.Data); }
};
// The details give the regime as an object, while the listing gives it as plain text.
struct Regime {
  std::string Description;
  static void fields(auto& self, auto&& field) { field("description", self.Description); }
};
struct Detail {
  // 0 stands for a field that didn't come; the checks on ID and StatusID let it pass.
  int64_t ID = 0, Remote = 0, StatusID = 0;
  std::string Title, Description, Benefits, Skills, PublishedAt, City, State, Country, ExpiredAt, PublicLink,
      RecruitmentType;
  bool Expired = false;
  std::optional<ats::Regime> Contract;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("description", self.Description);
    field("skills", self.Skills);
    field("benefits", self.Benefits);
    field("published_at", self.PublishedAt);
    field("city", self.City);
    field("state", self.State);
    field("country", self.Country);
    field("remote", self.Remote);
    field("regime", self.Contract);
    field("vacancy_status_id", self.StatusID);
    field("recruitment_type", self.RecruitmentType);
    field("expired", self.Expired);
    field("expired_at", self.ExpiredAt);
    field("public_link", self.PublicLink);
  }
};

// 1 and 2 both mean remote. A number not known here gives UnknownMode, so that it doesn't pass for
// on-site.
std::string_view recruteiWorkMode(int64_t remote) {
  return remote == 0                  ? judge::Onsite
         : remote == 1 || remote == 2 ? judge::Remote
         : remote == 3                ? judge::Hybrid
                                      : judge::UnknownMode;
}

// A blank country is taken as Brazil: Campinas, SP and no country go to BrazilPlace. Only places
// abroad keep the country in the text.
std::string recruteiPlace(std::string_view city, std::string_view state, std::string_view country) {
  if (text::isBlank(country) || isBrazil(country)) return judge::BrazilPlace(city, state);
  return judge::JoinPlace({judge::SolidesCityName(city), state, country});
}

struct PublicPage {
  std::string link, company;  // empty when the link isn't this posting's page
};
// Accepts a link only as a whole and only for this posting. With id 52, a path of
// /acme/vacancy/52-analyst gives the company acme; with id 53 the same link gives an empty page. A
// query, a fragment or a further path segment is refused too.
PublicPage recruteiPublicLink(std::string_view link, std::string_view id) {
  static const Pattern page(fmt::format("^https://{}/([A-Za-z0-9][A-Za-z0-9_-]*)/vacancy/([1-9][0-9]*)(?:-[^/?#]*)?$",
                                        patternQuoted(sites::recrutei::Host)));
  const auto match = page.find(text::trim(link));
  return match && (*match)[2] == id ? PublicPage{std::string((*match)[0]), std::string((*match)[1])} : PublicPage();
}

// The day comes first, so the example is 3 November, 18:02:10 in UTC. Text of another form goes to
// parseTime; a date out of range gives an empty time.
Time recruteiTime(std::string_view text) {  // 03/11/2026 15:02:10
  static const Pattern form(R"(^(\d\d)/(\d\d)/(\d{4})(?: (\d\d):(\d\d):(\d\d))?$)");
  const auto match = form.find(text::trim(text));
  if (!match) return parseTime(text);
  // The time of day is optional in the pattern; its missing groups count as 0, which makes a bare
  // date midnight in Brasília.
  const auto part = [&](size_t group) {
    return int(match->has(group) ? text::integer((*match)[group]).value_or(0) : 0);
  };
  const int day = part(1), month = part(2), year = part(3), hour = part(4), minute = part(5), second = part(6);
  if (year < 1 || month < 1 || month > 12 || day < 1 || day > 31 || hour > 23 || minute > 59 || second > 59) return {};
  const Time time = Time::fromCivil(year, month, day, hour, minute, second, 0, brasilia);
  // The day is compared before the change to UTC, since 22:00 in Brasília is already the next day
  // there. 31/06 passes the ranges above but comes back as another day and is dropped.
  return time.civil().day == day ? time.utc() : Time();  // no 31st of June
}

// Gives nothing for an item without a positive id or a title. The board's slug must be settled
// before the job's ID, which is made from it.
std::optional<jobs::Job> recruteiPosting(const std::string& company, std::string_view boardCompany, const Item& item) {
  jobs::Job job;
  job.Title = text::squash(item.Title);
  if (item.ID <= 0 || job.Title.empty()) return {};
  job.Source = "recrutei";
  job.ExternalID = std::to_string(item.ID);
  // The company in the link may differ from the board that was read; the job then belongs to the
  // company in the link.
  if (const auto page = recruteiPublicLink(item.PublicLink, job.ExternalID); !page.link.empty()) {
    job.BoardSlug = page.company;
    job.URL = page.link;
  } else {
    job.BoardSlug = company;
    job.URL = fmt::format("https://{}/{}/vacancy/{}", sites::recrutei::Host, company, item.ID);
    // The slug is added only if escaping leaves it unchanged; otherwise the address ends with the
    // number, a form that recruteiPublicLink accepts as well.
    if (const std::string slug = trimmed(item.Slug); !slug.empty() && pathEscaped(slug) == slug) job.URL += "-" + slug;
  }
  job.ApplyURL = job.URL;
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.Company = firstFilled({boardCompany, item.Company, job.BoardSlug});
  const auto mode = recruteiWorkMode(item.Remote);
  auto place = json::read<std::vector<std::string>>(item.Location.text).value_or(std::vector<std::string>());
  // Makes the three accesses below valid: a list of city and state gets an empty country, an
  // unreadable one gives three empty texts, and further entries are dropped.
  place.resize(3);
  job.Location = recruteiPlace(place[0], place[1], place[2]);
  if (mode == judge::Remote) job.Location = judge::JoinPlace({"Remote", job.Location});
  job.Department = trimmed(item.Department);
  job.EmploymentType = solidesEmployment(item.Regime);
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.Pay = judge::ParseMoneyRange(item.Salary);
  if (job.Pay) {
    if (job.Pay->Currency.empty()) job.Pay->Currency = "BRL";
    // A single amount leaves no range below its minimum: 3000 with a maximum of 0 becomes 3000 to
    // 3000.
    job.Pay->Max = std::max(job.Pay->Max, job.Pay->Min);
    job.Pay = judge::PaidFor(item.Salary, *job.Pay, "month");
  }
  job.DetailsPending = true;
  return job;
}

}  // namespace

Result<Jobs> listRecrutei(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  // The slug may name a second part after the company; it is escaped and becomes one more segment
  // of the address.
  const auto [company, second] = TRY(sites::RecruteiBoard(board.Slug));
  std::string address = core.hostBase("recrutei") + filled(sites::recrutei::Listing, {{"slug", company}});
  if (!second.empty()) address += "/" + pathEscaped(second);
  Response response;
  TRY(core.doJSON(context, {.Method = "POST", .Address = std::move(address), .Body = "{}"}, response));
  Taken taken(INT64_MAX);
  for (auto& group : response.Data.Vacancies) {
    for (auto& item : group.Items) {
      // The item's own department wins over that of its group.
      if (item.Department.empty()) item.Department = group.Department;
      if (auto job = recruteiPosting(company, board.Company, item)) taken.add(std::move(*job));
    }
  }
  // A member of a local isn't moved by a plain return; without the move the jobs would be copied.
  return std::move(taken.jobs);
}

Result<jobs::Job> recruteiDetails(Core& core, const Context& context, const jobs::Job& listed) {
  // Checked first because the id becomes part of the address.
  if (!sites::IsRecruteiID(listed.ExternalID))
    return fail("ats: recrutei posting id {} is not valid", text::quoted(listed.ExternalID));
  Detail detail;
  TRY(core.getJSON(context, core.hostBase("recrutei") + filled(sites::recrutei::Posting, {{"id", listed.ExternalID}}),
                   detail));
  // A missing date is zero and closes nothing. Otherwise the posting stays open for 24 hours more:
  // one that expires on 10 March at 00:00 is closed after 11 March, 00:00.
  const Time expired = parseTime(detail.ExpiredAt);
  if ((detail.ID != 0 && std::to_string(detail.ID) != listed.ExternalID) || detail.Expired ||
      (detail.StatusID != 0 && detail.StatusID != 1) || text::equalFold(detail.RecruitmentType, "internal") ||
      (!expired.isZero() && expired + 24h < core.now()))
    return fail(ErrPostingClosed);

  // What the details have no field for, such as pay and department, stays as listed.
  jobs::Job job = listed;
  job.Title = firstFilled({text::squash(detail.Title), job.Title});
  job.DescriptionText = judge::HTMLToText(detail.Description);
  if (const auto skills = text::trim(detail.Skills); !skills.empty())
    job.DescriptionText = trimmed(fmt::format("{}\n\nCompetências: {}", job.DescriptionText, skills));
  if (const auto benefits = judge::HTMLToText(detail.Benefits); !benefits.empty())
    job.DescriptionText = trimmed(fmt::format("{}\n\nBenefícios: {}", job.DescriptionText, benefits));
  if (detail.Contract)
    job.EmploymentType = firstFilled({solidesEmployment(detail.Contract->Description), job.EmploymentType});
  const auto mode = recruteiWorkMode(detail.Remote);
  // A country alone doesn't replace the listed place.
  if (!detail.City.empty() || !detail.State.empty()) {
    job.Location = recruteiPlace(detail.City, detail.State, detail.Country);
    if (mode == judge::Remote) job.Location = judge::JoinPlace({"Remote", job.Location});
  } else if (mode == judge::Remote && job.Location != "Remote" && !job.Location.starts_with("Remote, ")) {
    // The listing may have put "Remote" in front already; the condition keeps it from standing
    // there twice.
    job.Location = judge::JoinPlace({"Remote", job.Location});
  }
  // Worked out again only now, as it depends on the final location and title.
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  // Only the addresses change. The slug and ID stay as listed, so the job remains the same one.
  if (const auto page = recruteiPublicLink(detail.PublicLink, listed.ExternalID); !page.link.empty())
    job.URL = job.ApplyURL = page.link;
  job.PostedAt = recruteiTime(detail.PublishedAt);
  return job;
}

}  // namespace quillon::ats
