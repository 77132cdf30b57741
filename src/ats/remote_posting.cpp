/*
 * Holds the rules shared by the remote boards' readers for making a job out of a RemotePosting. A
 * reader fills the struct, using remotePay and fixMojibake for raw values, and job() checks it,
 * builds the ids and settles location, work mode and links. The helpers answer an empty value for
 * input they can't use, and job() decides whether that drops the posting or calls for a fallback.
 */
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "base/accents.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"
#include "judge/described_mode.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/places.h"
#include "judge/work_mode.h"
#include "sites/hosts.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

// The address when it is a page of one of the four boards.
std::string boardPage(std::string_view address) {
  auto url = Url::parse(text::trim(address));
  // An empty answer has two effects in job(): as the page it drops the posting, as the apply
  // address it falls back to the page.
  if (!url || url->Scheme != "https" || url->HasUser || !sites::IsRemoteBoardHost(url->hostName())) return {};
  url->Host = text::lower(url->Host);
  return url->text();
}

// Spaces are taken out first, so "full time" and "fulltime" are the same word. A type not listed
// here gives an empty text.
std::string remoteEmployment(std::string_view type) {
  const std::string word = text::replaceAll(judge::NormText(type), " ", "");
  if (word == "temp" || word == "temporary") return "Temporary";
  if (word == "intern" || word == "internship") return "Internship";
  if (word == "contract" || word == "contractor" || word == "freelance" || word == "freelancer") return "Contract";
  return word == "fulltime" ? "Full-time" : word == "parttime" ? "Part-time" : "";
}

}  // namespace

std::optional<jobs::Job> RemotePosting::job() const {
  // One to 160 characters, beginning with a letter or digit. The id becomes part of the job's own
  // ID, so it is checked before that is built.
  static const Pattern soundID("^[A-Za-z0-9][A-Za-z0-9_-]{0,159}$");
  jobs::Job job;
  job.Title = text::squash(Title);
  job.URL = boardPage(Page);
  job.ExternalID = trimmed(ID);
  if (job.Title.empty() || job.URL.empty() || !soundID.matches(job.ExternalID)) return {};
  job.Source = Source;
  job.Company = text::squash(Company);
  job.BoardSlug = companySlug(job.Company);
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.DescriptionText = judge::HTMLToText(Description);
  job.Location = remoteLocation(Places, Country);
  const auto described = judge::DescriptionWorkMode(job.DescriptionText);
  // The boards are for remote work, so remote is the default; a description that says hybrid or
  // on-site overrules it.
  job.WorkMode = described == judge::Hybrid || described == judge::Onsite ? described : judge::Remote;
  // When the board may hold on-site jobs and neither title nor description speaks of remote work,
  // the mode stays unknown rather than being claimed as remote.
  if (MayBeOnSite && described == judge::UnknownMode && !judge::MentionsRemoteWork(job.Title, job.DescriptionText))
    job.WorkMode = judge::UnknownMode;
  job.EmploymentType = remoteEmployment(Employment);
  job.ApplyURL = firstFilled({boardPage(Apply), job.URL});
  job.Pay = Pay;
  job.PostedAt = Posted;
  return job;
}

// Each run of other characters becomes one dash, written just before the next letter or digit, so
// none stands at either end: "Acme & Co." gives "acme-co". A name with no usable character gives
// "company", so the slug is never empty.
std::string companySlug(std::string_view name) {
  std::string slug;
  bool separated = false;
  for (const char c : text::withoutAccents(text::lower(name), text::Accents::ofJobKeys)) {
    if (!((c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'))) {
      separated = true;
      continue;
    }
    if (slug.size() >= 60) break;
    if (std::exchange(separated, false) && !slug.empty()) slug += '-';
    slug += c;
  }
  return slug.empty() ? "company" : slug;
}

std::string remoteLocation(const std::vector<std::string>& places, std::string_view country) {
  std::vector<std::string> kept;
  std::unordered_set<std::string> known;  // in small letters
  for (const auto& place : places) {
    std::string tidy = text::squash(text::trimOf(place, " ,;|"));
    if (!tidy.empty() && known.insert(text::lower(tidy)).second) kept.push_back(std::move(tidy));
  }
  if (kept.empty()) return "Remote";
  if (!country.empty()) {
    const auto own =
        std::find_if(kept.begin(), kept.end(), [&](const auto& place) { return judge::NamesPlace(place, country); });
    // Moves the searched country's place to the front and keeps the others in order.
    if (own != kept.end()) std::rotate(kept.begin(), own, own + 1);
  }
  return text::join(kept, "; ");
}

std::optional<jobs::Compensation> remotePay(std::string_view currency, std::string_view period, double minimum,
                                            double maximum) {
  const std::string_view time = text::isBlank(period) ? "year" : judge::PayTimeIn(period);
  if (time != "hour" && time != "month" && time != "year") return {};
  const int64_t min = rounded(minimum), max = rounded(maximum);
  // A missing amount is taken from the other: 0 and 50000 give 50000 to 50000. With 60000 and
  // 50000 the high end is below the low one, and there is no pay.
  const int64_t low = min > 0 ? min : max, high = max > 0 ? max : low;
  const std::string code = text::upper(text::trim(currency));
  if (low <= 0 || high < low || (!code.empty() && code.size() != 3)) return {};
  return jobs::Compensation{low, high, code.empty() ? std::string("USD") : code, std::string(time)};
}

std::string fixMojibake(std::string_view text) {
  const std::u32string runes = text::runes(text);
  if (runes.find_first_of(U"ÃÂâÅÄÆÐÑÙØ") == runes.npos) return std::string(text);
  std::string bytes;
  for (const char32_t rune : runes) {
    // Such a character can't have come from a single Latin-1 byte, so the whole text is left as it
    // was.
    if (rune > 0xff) return std::string(text);
    bytes += char(rune);
  }
  // A text that was right all along seldom forms valid UTF-8 this way: "Ångström" gives the byte
  // C5 followed by a plain "n", which is invalid, so it stays.
  return text::valid(bytes) ? bytes : std::string(text);
}

}  // namespace quillon::ats
