/*
 * Turns the board names that come from users, links and services into the spelling each source
 * expects, or fails with a message that quotes the input as it was given. Most of the parsers trim
 * and lower-case first and check afterwards, so callers have to go on with the returned value, not
 * with their input. SmartRecruiters ids, Recrutei names and the Workday site keep their letter
 * case. The last functions go the other way: they look a slug up among the user's boards and,
 * where the spelling differs, rebuild the job's id from the one found there.
 */
#include "sites/slugs.h"

#include "base/pattern.h"
#include "base/text.h"

namespace quillon::sites {
namespace {

// Plain ASCII ranges, so the locale has no say and the bytes of an accented UTF-8 letter are
// refused.
bool isSmallOrDigit(char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); }

// Letters and digits, then also what `more` holds.
bool isName(std::string_view name, std::string_view more) {
  // The first character must be a letter or digit even where `more` allows others later: with
  // "_-", "a_b" passes and "_ab" doesn't.
  const auto plain = [](char c) { return isSmallOrDigit(c) || (c >= 'A' && c <= 'Z'); };
  return !name.empty() && plain(name[0]) && std::all_of(name.begin(), name.end(), [&](char c) {
    return plain(c) || (c != 0 && more.find(c) != more.npos);
  });
}

// Must run before IsLabel, which knows only small letters: " Acme " becomes "acme" and passes.
std::string tidy(std::string_view slug) { return text::lower(text::trim(slug)); }

// Host labels under which Teamtailor and InHire keep sites of their own.
bool isReserved(std::string_view label, std::initializer_list<std::string_view> names) {
  // Compares exactly, so the label has to be in small letters already.
  return std::find(names.begin(), names.end(), label) != names.end();
}

}  // namespace

bool IsLabel(std::string_view text) {
  return !text.empty() && text[0] != '-' &&
         std::all_of(text.begin(), text.end(), [](char c) { return isSmallOrDigit(c) || c == '-'; });
}

bool IsUUID(std::string_view text) {
  if (text.size() != 36) return false;
  for (size_t i = 0; i < text.size(); ++i) {
    // Setting bit 0x20 turns 'A' into 'a'. Digits are tested on the untouched character, because
    // the same bit would make '0' (0x30) out of the control character 0x10.
    const char c = char(text[i] | 0x20);
    if (i == 8 || i == 13 || i == 18 || i == 23 ? text[i] != '-'
                                                : !((text[i] >= '0' && text[i] <= '9') || (c >= 'a' && c <= 'f')))
      return false;
  }
  return true;
}

bool IsQuickinID(std::string_view text) {
  return text.size() == 24 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

bool IsRecruteiID(std::string_view text) {
  // A leading zero is refused too, so a number has one spelling: "42" passes, "042" and "0" don't.
  return !text.empty() && text.size() <= 12 && text[0] != '0' && text.find_first_not_of("0123456789") == text.npos;
}

Result<WorkdaySlug> ParseWorkdaySlug(std::string_view slug) {
  static const Pattern label("^wd[0-9]{1,3}$");
  // " Acme.WD5/External " gives "acme", "wd5" and "External". A further slash is refused, since
  // none of the three checks lets one through.
  const auto site = text::cut(text::trim(slug), "/");
  const auto tenant = text::cut(site.before, ".");
  WorkdaySlug parsed{text::lower(tenant.before), text::lower(tenant.after), std::string(site.after)};
  if (!site.found || !tenant.found || !IsLabel(parsed.Tenant) || !label.matches(parsed.Label) ||
      !isName(parsed.Site, "_.-"))
    return fail("ats: workday slug {} is not {{tenant}}.{{wdN}}/{{site}}", text::quoted(slug));
  return parsed;
}

Result<std::string> SmartRecruitersCompany(std::string_view slug) {
  // Nothing is trimmed here, so a space around the id makes it invalid.
  if (!isName(slug, "_-")) return fail("ats: smartrecruiters company id {} is not valid", text::quoted(slug));
  return std::string(slug);
}

Result<std::string> RecruiteeCompany(std::string_view slug) {
  std::string company = tidy(slug);
  if (!IsLabel(company)) return fail("ats: recruitee company {} is not valid", text::quoted(slug));
  return company;
}

Result<std::string> TeamtailorBoardSlug(std::string_view slug) {
  std::string site = tidy(slug);
  const auto parts = text::cut(site, ".");
  // "acme.na" has the region "na". "acme" has none and needs none, while "acme." and "acme.eu1"
  // contain the dot without two letters after it and fail. The reserved names are compared with
  // the part before the dot only, so "na" is refused as a site but accepted as a region.
  const bool region = parts.after.size() == 2 &&
                      std::all_of(parts.after.begin(), parts.after.end(), [](char c) { return c >= 'a' && c <= 'z'; });
  if (!IsLabel(parts.before) || (parts.found && !region) ||
      isReserved(parts.before, {"www", "app", "api", "support", "docs", "status", "partner", "marketplace", "career",
                                "scdn", "assets", "na", "eu"}))
    return fail("ats: teamtailor career site {} is not valid", text::quoted(slug));
  return site;
}

Result<std::string> GupyPage(std::string_view slug) {
  std::string page = tidy(slug);
  if (!IsLabel(page)) return fail("ats: gupy career page {} is not valid", text::quoted(slug));
  return page;
}

Result<std::string> SolidesPage(std::string_view slug) {
  std::string page = tidy(slug);
  if (!IsLabel(page)) return fail("ats: solides career page {} is not valid", text::quoted(slug));
  return page;
}

Result<std::string> QuickinBoardSlug(std::string_view slug) {
  std::string site = tidy(slug);
  // Wider than a host label, as this slug goes into the path of the listing address.
  if (!isName(site, "_.-")) return fail("ats: quickin career site {} is not valid", text::quoted(slug));
  return site;
}

Result<std::string> InhireSlug(std::string_view slug) {
  std::string tenant = tidy(slug);
  if (!IsLabel(tenant) || isReserved(tenant, {"www", "api", "app", "auth", "files", "help", "demo", "saml-setup",
                                              "sso-setup", "blog", "status"}))
    return fail("ats: inhire tenant {} is not valid", text::quoted(slug));
  return tenant;
}

Result<RecruteiSite> RecruteiBoard(std::string_view slug) {
  const auto parts = text::cut(text::trim(slug), "/");
  // The second name is optional: "acme" and "acme/" both give an empty Second.
  if (!isName(parts.before, "_-") || (!parts.after.empty() && !isName(parts.after, "_-")))
    return fail("ats: recrutei career site {} is not valid", text::quoted(slug));
  return RecruteiSite{std::string(parts.before), std::string(parts.after)};
}

std::string CanonicalSlug(std::string_view source, std::string_view slug, const std::vector<jobs::Board>& boards) {
  const jobs::Board* folded = nullptr;
  for (const auto& board : boards) {
    if (board.Source != source) continue;
    if (board.Slug == slug) return board.Slug;
    // Only remembered, because an exact match may still follow. With the boards "Acme" and "acme",
    // the slug "acme" finds the second and "ACME" the first.
    if (!folded && text::equalFold(board.Slug, slug)) folded = &board;
  }
  return folded ? folded->Slug : std::string(slug);
}

jobs::Job CanonicalJob(const std::vector<jobs::Board>& boards, jobs::Job job) {
  if (job.BoardSlug.empty() || job.ExternalID.empty()) return job;
  std::string slug = CanonicalSlug(job.Source, job.BoardSlug, boards);
  if (slug == job.BoardSlug) return job;
  job.BoardSlug = std::move(slug);
  // Built after the new slug is in place, since `slug` has been moved from by then. An id left
  // with the old spelling would no longer fit the board.
  job.ID = JobID(job.Source, job.BoardSlug, job.ExternalID);
  return job;
}

std::string JobID(std::string_view source, std::string_view slug, std::string_view externalID) {
  return fmt::format("{}:{}:{}", source, slug, externalID);
}

}  // namespace quillon::sites
