#include "judge/screening.h"

#include "base/text.h"
#include "jobs/companies.h"
#include "jobs/sources.h"
#include "judge/agencies.h"
#include "judge/described_mode_internal.h"
#include "judge/eligibility.h"
#include "judge/eligibility_internal.h"
#include "judge/languages_internal.h"
#include "judge/locations_internal.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/reasons.h"
#include "judge/residence_internal.h"
#include "judge/roles_internal.h"
#include "judge/work_mode.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// Whether a source only lists open postings. Then no posting is too old.
bool listsOpenOnly(std::string_view source) {
  const auto* known = jobs::FindSource(source);
  return known ? known->OpenOnly : source == "manual";
}

bool isStale(const jobs::Job& job, const Time& now) {
  constexpr auto age = std::chrono::hours(180 * 24);
  return !now.isZero() && !job.PostedAt.isZero() && now - job.PostedAt > age && !listsOpenOnly(job.Source);
}

// Whether a part of the title ends with words for a talent pool: "Talent Pool - Engineering", but not "Talent Pool
// Manager".
bool isTalentPool(std::string_view title) {
  // clang-format off
  static const Phrases phrases{
      "banco de talentos", "banco de talento", "talent community", "talent pool", "talent network", "always hiring",
      "general application", "open application", "spontaneous application", "candidatura espontanea",
      "expression of interest", "future opportunities"};
  // clang-format on
  const std::string normal = NormText(title);
  if (!phrases.in(normal)) return false;
  const auto separates = [](char32_t c) {
    return std::u32string_view(U"-–—|:,()[]/").find(c) != std::u32string_view::npos;
  };
  for (const std::string_view piece : text::splitWhere(title, separates)) {
    const std::string normalPiece = NormText(piece);
    // also with a year behind it: "Banco de Talentos 2026"
    const std::string_view plain = text::trimRightOf(normalPiece, " 0123456789");
    if (!plain.empty() && phrases.endingAt(plain, plain.rfind(' ') + 1, plain.size())) return true;
  }
  return false;
}

// The preferences with which listings are compared, prepared once.
struct Listing {
  Listing(const profile::Preferences& preferences, const Classifier* titles)
      : classifier(titles),
        workModeText(preferences.WorkMode),
        workMode(NormalizeWorkMode(preferences.WorkMode)),
        roles(preferences.TargetRoles, titles),
        locations(preferences.Locations),
        excluded(preferences.ExcludedCompanies) {}

  std::string reason(const jobs::Job& job, std::string_view mode, const Time& now) const {
    if (!excluded.Find(job.Company).empty()) return CompanyReason(job.Company);
    if (isTalentPool(job.Title)) return TalentPoolReason(job.Title);
    if (isStale(job, now)) {
      const auto day = job.PostedAt.civil();
      return StaleReason(fmt::format("{:04}-{:02}-{:02}", day.year, day.month, day.day));
    }
    if (!workModeFits(workMode, mode)) return WorkModeReason(mode, workModeText);
    if (std::string reason = locations.reason(job, NormalizeWorkMode(mode)); !reason.empty()) return reason;
    if (roles.empty()) return {};
    const RoleWords title = canonicalRole(job.Title);
    if (!roles.matches(title) || roles.otherFamily(job.Title, title, classifier)) return RoleReason(job.Title);
    return {};
  }

  const Classifier* classifier;
  std::string workModeText;   // as the candidate wrote it
  std::string_view workMode;  // one of the four modes
  TargetRoles roles;
  LocationFilter locations;
  jobs::ExcludedCompanies excluded;
};

// What the candidate can't change about himself, prepared once.
struct Candidate {
  explicit Candidate(const profile::Profile& profile)
      : languages(spokenLanguages(profile)),
        refusesPCD(profile.Preferences.PCD == "no"),
        locations(profile.Preferences.Locations) {}

  std::string reason(const jobs::Job& job, const PostingText& posting) const {
    if (languages)
      if (const std::string missing = missingLanguages(posting, *languages); !missing.empty())
        return LanguageReason(missing);
    if (refusesPCD && pcdPosting(job.Title, posting) == Exclusive) return std::string(PCDReason);
    if (locations.off() || namesPreferredPlace(job.Location, locations)) return {};
    const std::string place = foreignResidence(posting, locations);
    return place.empty() ? std::string() : ResidenceReason(place);
  }
  PostingText read(const jobs::Job& job) const {
    return PostingText(job.Title, job.DescriptionText, languages.value_or(~uint64_t(0)));
  }

  std::optional<uint64_t> languages;
  bool refusesPCD;
  LocationFilter locations;
};

}  // namespace

struct Screening::Rules {
  Listing listing;
  Candidate candidate;
};

Screening::Screening(const profile::Profile& profile, const profile::Preferences& rules, const Classifier* classifier)
    : rules_(new Rules{Listing(rules, classifier), Candidate(profile)}) {}
Screening::~Screening() = default;
Screening::Screening(Screening&&) noexcept = default;

std::string Screening::ListReason(const jobs::Job& job, const Time& now) const {
  return rules_->listing.reason(job, job.WorkMode, now);
}

std::string Screening::Reason(const jobs::Job& job, const Time& now) const {
  const auto& [listing, candidate] = *rules_;
  // Descriptions are long, so they are only read if the listing passes, or if a rule needs a work mode that the listing
  // doesn't tell.
  const bool asksMode = (listing.workMode != UnknownMode || listing.locations.hasRemoteOnly()) &&
                        (job.WorkMode.empty() || job.WorkMode == UnknownMode);
  if (job.DetailsPending || !asksMode)
    if (std::string reason = ListReason(job, now); job.DetailsPending || !reason.empty()) return reason;
  const PostingText posting = candidate.read(job);
  if (asksMode) {
    const std::string_view described = describedMode(posting);
    if (std::string reason = listing.reason(job, described == UnknownMode ? job.WorkMode : described, now);
        !reason.empty())
      return reason;
    // A posting that names a town and says nothing of remote work means an office there.
    if (described == UnknownMode && NamesTown(job.Location) && !mentionsRemoteWork(posting) &&
        !mentionsRemoteWork(PostingText(job.Location, "")))
      if (std::string reason = listing.locations.reason(job, Onsite); !reason.empty()) return reason;
  }
  if (const std::string_view name = ExcludedEmployer(job, listing.excluded); !name.empty()) return CompanyReason(name);
  return candidate.reason(job, posting);
}

std::map<std::string, std::string, std::less<>> PrefilterAt(const std::vector<jobs::Job>& jobs, const Time& now,
                                                            const Classifier* classifier,
                                                            const profile::Preferences& preferences) {
  const Listing listing(preferences, classifier);
  std::map<std::string, std::string, std::less<>> reasons;
  for (const jobs::Job& job : jobs)
    if (std::string reason = listing.reason(job, job.WorkMode, now); !reason.empty())
      reasons[job.ID] = std::move(reason);
  return reasons;
}

std::string RequirementsReason(const jobs::Job& job, const profile::Profile& profile) {
  const Candidate candidate(profile);
  return candidate.reason(job, candidate.read(job));
}

}  // namespace quillon::judge
