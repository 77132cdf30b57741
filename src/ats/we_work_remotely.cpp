/*
 * Reads one category feed of We Work Remotely, or the feed of everything, into jobs.
 * listWeWorkRemotely checks the category before any request and hands each XML item to wwrPosting,
 * which fills a RemotePosting and lets that build the job.
 */
#include "ats/remote_boards.h"
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"
#include "judge/eligibility.h"
#include "sites/postings.h"
#include "sites/services.h"

namespace quillon::ats {
namespace {

// "🇺🇸 United States (UTC-3), and 🇨🇦 Canada" names two countries.
std::vector<std::string> countriesOf(std::string_view text) {
  static const Pattern flags("[\\x{1F1E6}-\\x{1F1FF}]+"), remarks(R"(\s*\([^)]*\))");
  const std::string plain = flags.replaceAll(text, "");
  std::vector<std::string> countries;
  for (const auto part : text::split(plain, ",")) {
    const std::string bare = remarks.replaceAll(part, "");
    // The second trim is needed because removing a flag leaves its space behind: "and  Canada"
    // becomes " Canada" and then "Canada".
    if (const auto name = text::trim(text::withoutPrefix(text::trim(bare), "and ")); !name.empty())
      countries.emplace_back(name);
  }
  return countries;
}

std::optional<jobs::Job> wwrPosting(const Element& item) {
  RemotePosting remote{.Source = "weworkremotely"};
  remote.Page = remote.Apply = firstFilled({item.text("link"), item.text("guid")});
  const auto link = Url::parse(remote.Page);
  const auto path = link ? sites::PathSegments(*link) : std::vector<std::string>();
  // The posting's ID is the second part of the path, so only addresses of the form
  // /remote-jobs/<id> are accepted.
  if (path.size() != 2 || path[0] != "remote-jobs") return {};
  remote.ID = path[1];
  // "Acme: Engineer" gives the company "Acme" and the title "Engineer"; without ": " the whole
  // text is the title and the company stays empty.
  const auto title = text::cut(item.text("title"), ": ");
  remote.Company = title.found ? title.before : "";
  remote.Title = title.found ? title.after : title.before;
  remote.Places = countriesOf(item.text("country"));
  // The region is only a substitute for missing countries. "USA Only" becomes "USA", and a region
  // that means everywhere becomes "Worldwide".
  if (remote.Places.empty()) {
    const std::string region = trimmed(text::withoutSuffix(text::trim(item.text("region")), " Only"));
    if (!region.empty()) remote.Places.push_back(judge::Worldwide(region) ? "Worldwide" : region);
  }
  const auto posted = text::trim(item.text("pubDate"));
  // httpDate takes the forms in GMT, mailDate those with an offset or another zone's name. If both
  // fail, the time stays zero and the posting is kept.
  if (const auto date = httpDate(posted))
    remote.Posted = *date;
  else
    remote.Posted = mailDate(posted).value_or(Time());
  remote.Description = item.text("description");
  remote.Employment = item.text("type");
  return remote.job();
}

}  // namespace

Result<Jobs> listWeWorkRemotely(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  const std::string category = trimmed(board.Slug);
  if (WeWorkRemotelyCategory(category).empty())
    return fail("ats: weworkremotely feed {} is not one of its categories", text::quoted(board.Slug));
  Taken taken(core.mostJobs());
  const std::string path = category == "remote-jobs" ? std::string(sites::weworkremotely::Everything)
                                                     : filled(sites::weworkremotely::Category, {{"slug", category}});
  TRY(core.getXML(context, core.hostBase("weworkremotely") + path, [&](const Element& item) {
    // Items after the limit are passed over one by one, without ending the feed as an error.
    if (taken.full()) return;
    if (auto job = wwrPosting(item)) taken.add(std::move(*job));
  }));
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
