/*
 * Turns a profile into keys, remembers those that each import source has brought, and counts what
 * an import added. RecordSeen compares the keys of each imported layer with the record and appends
 * the new ones, and Seen answers later whether a text is among them. Added works without the
 * record: it pairs the roles of two profiles through findRole and compares normalised texts.
 */
#include "profile/seen.h"

#include "profile/roles_internal.h"
#include "profile/seen_internal.h"

namespace quillon::profile {

std::vector<std::string> item::keysOf(const Profile& profile) {
  std::vector<std::string> keys;
  // A blank value leaves no key, or all empty fields would share one.
  const auto add = [&](std::string_view prefix, std::string_view value) {
    if (const std::string normalised = norm(value); !normalised.empty())
      keys.push_back(fmt::format("{}{}", prefix, normalised));
  };
  const Basics& basics = profile.Basics;
  add(name, basics.Name);
  add(email, basics.Email);
  add(phone, basics.Phone);
  add(location, basics.Location);
  add(headline, basics.Headline);
  add(summary, basics.Summary);
  for (const Link& entry : basics.Links) add(link, entry.URL);
  for (const Experience& entry : profile.Experience) {
    keys.push_back(fmt::format("{}{}", role, roleSeenKey(entry)));
    for (const std::string& text : entry.Highlights) add(highlight, text);
    for (const std::string& text : entry.Skills) add(roleSkill, text);
  }
  for (const Education& entry : profile.Education) keys.push_back(fmt::format("{}{}", education, educationKey(entry)));
  for (const std::string& text : profile.Skills) add(skill, text);
  for (const std::string& text : profile.Certs) add(cert, text);
  for (const Language& entry : profile.Languages) add(language, entry.Name);
  return keys;
}

// The key must be complete, with its prefix and the normalised value, as keysOf builds it.
bool Seen::has(std::string_view key) const {
  return std::any_of(begin(), end(), [&](const auto& list) {
    return std::find(list.second.begin(), list.second.end(), key) != list.second.end();
  });
}
bool Seen::ImportedHighlight(std::string_view text) const {
  return has(fmt::format("{}{}", item::highlight, norm(text)));
}
bool Seen::ImportedRoleSkill(std::string_view text) const {
  return has(fmt::format("{}{}", item::roleSkill, norm(text)));
}

void Seen::readJson(json::Reader& reader, Seen& seen) {
  reader.read(static_cast<std::map<Source, List<std::string>>&>(seen));
}
void Seen::writeJson(json::Writer& writer, const Seen& seen) {
  writer.write(static_cast<const std::map<Source, List<std::string>>&>(seen));
}

// The record only grows: a key stays although its layer no longer holds the item.
Seen RecordSeen(const Seen& seen, const Layers& layers) {
  Seen record = seen;
  for (const auto& [source, layer] : layers) {
    if (source == SourceUser) continue;
    const auto old = seen.find(source);
    // Also catches a key that occurs twice within one layer, since insert succeeds only the first
    // time.
    std::set<std::string> known;
    if (old != seen.end()) known.insert(old->second.begin(), old->second.end());
    List<std::string> fresh;
    for (std::string& key : item::keysOf(layer))
      if (known.insert(key).second) fresh.push_back(std::move(key));
    // A source that has brought nothing yet gets no empty list of its own.
    if (fresh.empty() && old == seen.end()) continue;
    List<std::string>& list = record[source];
    list.insert(list.end(), fresh.begin(), fresh.end());
    // The new keys were put at the end, so the list is sorted again.
    std::sort(list.begin(), list.end());
  }
  return record;
}

namespace {
using Texts = std::set<std::string>;

// The distinct values of a list, normalised; blank ones don't count.
template <class Entries, class Value = std::identity>
Texts distinct(const Entries& entries, Value value = {}) {
  Texts texts;
  for (const auto& entry : entries)
    if (std::string text = norm(std::invoke(value, entry)); !text.empty()) texts.insert(std::move(text));
  return texts;
}

// Counts in one direction only: what was in before and is gone from after doesn't lower the
// number.
int64_t newIn(const Texts& after, const Texts& before) {
  return std::count_if(after.begin(), after.end(), [&](const std::string& text) { return !before.contains(text); });
}
}  // namespace

ImportDiff Added(const Profile& before, const Profile& after) {
  ImportDiff diff;
  // Each earlier role is matched once at most. If after holds the same role twice and before once,
  // the second counts as new.
  std::vector<bool> claimed(before.Experience.size());
  for (const Experience& role : after.Experience) {
    const int at = findRole(before.Experience, claimed, role);
    const Texts highlights = distinct(role.Highlights);
    if (at < 0) {
      ++diff.Roles;
      // All highlights of a new role are new, even if another role had the same text.
      diff.Highlights += int64_t(highlights.size());
    } else {
      claimed[size_t(at)] = true;
      diff.Highlights += newIn(highlights, distinct(before.Experience[size_t(at)].Highlights));
    }
  }
  diff.Skills = newIn(distinct(after.Skills), distinct(before.Skills));
  diff.Education = newIn(distinct(after.Education, educationKey), distinct(before.Education, educationKey));
  diff.Links = newIn(distinct(after.Basics.Links, &Link::URL), distinct(before.Basics.Links, &Link::URL));
  return diff;
}

}  // namespace quillon::profile
