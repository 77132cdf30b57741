/*
 * Works out what the resume, the user's own entries and the achievement bank know that the
 * LinkedIn profile doesn't show, position by position. LinkedInComplements feeds roles from those
 * sources to one Matcher, which credits a fact to the first source that offers it, so the order of
 * the loops decides who gets it. ReadBaseline and BaselineHash give the profile and a fingerprint
 * of that reading, and OnBaseline points saved suggestions at positions on a given reading.
 */
#include "assist/baseline.h"

#include <algorithm>
#include <set>

#include "base/digest.h"
#include "base/text.h"
#include "jobs/companies.h"
#include "profile/role_matching.h"

namespace quillon::assist {
namespace {

using profile::Experience;

// Two facts are the same when only letter case and spacing differ.
std::string factKey(std::string_view text) { return text::lower(text::squash(text)); }
bool sameRole(const Experience& role, const tasks::ExperienceEdit& edit) {
  return jobs::IsWrittenAlike(role.Company, edit.Company) && factKey(role.Title) == factKey(edit.Title);
}

// Entry i of known_ belongs to entry i of positions_, which is held by reference, so the vector
// passed in must outlive the matcher.
class Matcher {
 public:
  // Starting from what the profile already shows keeps those facts from coming back as additions.
  explicit Matcher(const std::vector<Experience>& positions) : positions_(positions), known_(positions.size()) {
    for (size_t i = 0; i < positions.size(); ++i) {
      for (const auto& text : positions[i].Highlights) known_[i].highlights.insert(factKey(text));
      for (const auto& text : positions[i].Skills) known_[i].skills.insert(factKey(text));
    }
  }

  void offer(std::string_view source, const Experience& role) {
    const profile::RoleMatch match = profile::MatchLinkedInRole(positions_, role);
    if (match.Ambiguous) {
      store::AmbiguousRole unclear{std::string(source), std::string(text::trim(role.Company)),
                                   std::string(text::trim(role.Title))};
      if (std::ranges::find(found.Ambiguous, unclear) == found.Ambiguous.end())
        found.Ambiguous.push_back(std::move(unclear));
      // Leaves before any fact is marked as known, so a later role with a clear match can still
      // bring the same facts.
      return;
    }
    // A negative index means no position matched, and it must be caught before the cast to size_t
    // below.
    if (match.Index < 0) return;
    Known& known = known_[size_t(match.Index)];
    // fresh also records what it returns, so a second call with the same lists would give nothing.
    const auto highlights = fresh(role.Highlights, known.highlights), skills = fresh(role.Skills, known.skills);
    if (highlights.empty() && skills.empty()) return;
    // There is one entry per pair of position and source: two resume roles matching position 2
    // share an entry, while the bank gets its own for that position.
    auto complement = std::ranges::find_if(found.Roles, [&](const tasks::RoleComplement& one) {
      return one.Index == match.Index && one.Source == source;
    });
    if (complement == found.Roles.end()) {
      found.Roles.push_back({.Index = match.Index, .Source = std::string(source)});
      // push_back may move the vector's storage, so the iterator is taken again.
      complement = found.Roles.end() - 1;
      complement->Highlights.makePresent();
    }
    complement->Highlights.insert(complement->Highlights.end(), highlights.begin(), highlights.end());
    complement->Skills.insert(complement->Skills.end(), skills.begin(), skills.end());
  }

  Complements found;

 private:
  struct Known {
    std::set<std::string> highlights, skills;
  };
  // The insert both tests and records a key, which drops blanks, known facts and repeats within
  // the list. With "go" known, the facts "GO", " Rust " and "rust" return only "Rust", trimmed but
  // in its own case.
  static std::vector<std::string> fresh(const std::vector<std::string>& facts, std::set<std::string>& known) {
    std::vector<std::string> added;
    for (const std::string& fact : facts)
      if (std::string key = factKey(fact); !key.empty() && known.insert(std::move(key)).second)
        added.emplace_back(text::trim(fact));
    return added;
  }

  const std::vector<Experience>& positions_;
  std::vector<Known> known_;
};

}  // namespace

Result<std::optional<LinkedInBaseline>> ReadBaseline(store::Store& store) {
  auto layer = TRY(store.SourceRead(profile::SourceLinkedIn));
  if (!layer) return std::nullopt;
  // The hash has to be taken before the profile is moved out of the layer on the next line.
  LinkedInBaseline baseline{.ReadAt = layer->UpdatedAt, .Hash = BaselineHash(layer->Profile)};
  baseline.Profile = std::move(layer->Profile);
  return baseline;
}

// The first 16 hex digits keep 64 bits of the digest. It covers the JSON text, so a change in how
// profiles are written changes the hash even when the profile is the same.
std::string BaselineHash(const profile::Profile& profile) { return sha256Hex(json::write(profile)).substr(0, 16); }

store::BaselineSummary Summarize(const profile::Profile& profile) {
  store::BaselineSummary summary{.Headline = profile.Basics.Headline, .About = profile.Basics.Summary};
  for (const Experience& role : profile.Experience)
    summary.Positions.push_back(fmt::format("{} · {}", text::trim(role.Company), text::trim(role.Title)));
  return summary;
}

Complements LinkedInComplements(const profile::Layers& sources, const profile::Seen& seen,
                                const std::vector<profile::Achievement>& achievements,
                                const profile::Profile& baseline) {
  Matcher matcher(baseline.Experience);
  if (const auto resume = sources.find(std::string(profile::SourceResume)); resume != sources.end())
    for (const Experience& role : resume->second.Experience) matcher.offer("resume", role);
  if (const auto user = sources.find(std::string(profile::SourceUser)); user != sources.end())
    for (Experience role : user->second.Experience) {
      // Works on a copy of the role, leaving the source as it is; what was imported isn't counted
      // as the user's own knowledge.
      std::erase_if(role.Highlights, [&](const std::string& text) { return seen.ImportedHighlight(text); });
      std::erase_if(role.Skills, [&](const std::string& text) { return seen.ImportedRoleSkill(text); });
      // A role with nothing left is not offered, so it can't show up as ambiguous either.
      if (!role.Highlights.empty() || !role.Skills.empty()) matcher.offer("user", role);
    }
  for (const profile::Achievement& achievement : achievements) {
    if (text::isBlank(achievement.Experience.Company)) continue;
    Experience role{.Company = achievement.Experience.Company, .Title = achievement.Experience.Title};
    role.Start = achievement.Start;
    role.End = achievement.End;
    // Keeps a text of several lines as one highlight: "Cut costs" and "by 20%" on two lines become
    // "Cut costs; by 20%".
    role.Highlights.push_back(text::replaceAll(achievement.Text(), "\n", "; "));
    role.Skills.insert(role.Skills.end(), achievement.Tech.begin(), achievement.Tech.end());
    role.Skills.insert(role.Skills.end(), achievement.Skills.begin(), achievement.Skills.end());
    matcher.offer("bank", role);
  }
  // The stable sort keeps the source order within a position: (2, resume), (0, user), (2, bank)
  // becomes (0, user), (2, resume), (2, bank).
  std::ranges::stable_sort(matcher.found.Roles, {}, &tasks::RoleComplement::Index);
  return std::move(matcher.found);
}

store::LinkedInSuggestions OnBaseline(store::LinkedInSuggestions suggestions, const profile::Profile& baseline) {
  const auto& positions = baseline.Experience;
  std::set<int64_t> taken;
  for (tasks::ExperienceEdit& edit : suggestions.ExperienceEdits) {
    // Only the presence of a hash counts here: without one, the saved index is ignored and the
    // role is matched by company and title.
    if (suggestions.BaselineHash.empty()) {
      edit.Index = profile::MatchLinkedInRole(positions, {.Company = edit.Company, .Title = edit.Title}).Index;
    } else if (edit.Index < 0 || edit.Index >= int64_t(positions.size()) ||
               !sameRole(positions[size_t(edit.Index)], edit)) {
      const auto same = std::ranges::find_if(positions, [&](const Experience& role) { return sameRole(role, edit); });
      edit.Index = same == positions.end() ? -1 : same - positions.begin();
    }
    // A position takes one edit, the first in the list; a later one that lands on it gets -1. The
    // test for a negative index keeps -1 itself out of the set.
    if (edit.Index >= 0 && !taken.insert(edit.Index).second) edit.Index = -1;
  }
  return suggestions;
}

}  // namespace quillon::assist
