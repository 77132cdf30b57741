/*
 * Builds one profile by laying the user's, the résumé's and LinkedIn's layers under each other in
 * that order. Each LayerMerge fills the fields that are still blank and appends list entries whose
 * key is new, so whatever came earlier wins. Imported layers are checked against the record of
 * seen items when there is a user layer: a seen item that is absent by then was removed and stays
 * away. Months are written in one way and the roles sorted only at the end, once all layers are
 * in.
 */
#include "profile/merge.h"

#include "profile/import_internal.h"
#include "profile/roles_internal.h"
#include "profile/seen_internal.h"

namespace quillon::profile {
namespace {

// One layer being put under what is there already.
class LayerMerge {
 public:
  // `typed` changes only how courses are told apart. `seen` must be empty for the user's own
  // layer, or his items would be dropped as removed ones.
  explicit LayerMerge(const item::Keys& seen, bool typed = false) : seen_(seen), typed_(typed) {}

  void merge(Profile& into, const Profile& layer) const {
    basics(into.Basics, layer.Basics);
    experience(into.Experience, layer.Experience);
    education(into.Education, layer.Education);
    unite(into.Skills, layer.Skills, item::skill);
    unite(into.Certs, layer.Certs, item::cert);
    languages(into.Languages, layer.Languages);
  }

 private:
  static void fill(std::string& field, std::string_view value) {
    if (text::isBlank(field)) field = trimmed(value);
  }
  // Only a blank field is ever filled, so a seen value that would go into it is one the user has
  // cleared.
  void fill(std::string& field, std::string_view value, std::string_view prefix) const {
    if (!seen_.has(prefix, norm(value))) fill(field, value);
  }

  // Appends what isn't there yet, trimmed. What is there stays as it is.
  void unite(List<std::string>& list, const List<std::string>& added, std::string_view prefix) const {
    // A list that the layer has, though empty, is marked as present in the result too.
    if (added.present()) list.makePresent();
    std::set<std::string> known;
    for (const std::string& entry : list) known.insert(norm(entry));
    for (const std::string& entry : added) {
      std::string key = norm(entry);
      // The key is moved away by the last test, so the lookup in `seen_` has to come before it. A
      // failed insert means the entry is known, from the list or from earlier in the same layer.
      if (!saysSomething(key) || seen_.has(prefix, key) || !known.insert(std::move(key)).second) continue;
      list.push_back(trimmed(entry));
    }
  }

  // Appends the entries whose key is new, as they are.
  template <class Entry, class Key>
  void append(List<Entry>& list, const List<Entry>& added, std::string_view prefix, Key keyOf) const {
    if (added.present()) list.makePresent();
    std::set<std::string> known;
    for (const Entry& entry : list) known.insert(keyOf(entry));
    for (const Entry& entry : added) {
      std::string key = keyOf(entry);
      if (key.empty() || seen_.has(prefix, key) || !known.insert(std::move(key)).second) continue;
      list.push_back(entry);
    }
  }

  void basics(Basics& into, const Basics& layer) const {
    fill(into.Name, layer.Name, item::name);
    fill(into.Email, layer.Email, item::email);
    fill(into.Phone, layer.Phone, item::phone);
    fill(into.Location, layer.Location, item::location);
    fill(into.Headline, layer.Headline, item::headline);
    fill(into.Summary, layer.Summary, item::summary);
    append(into.Links, layer.Links, item::link, [](const Link& link) { return norm(link.URL); });
  }
  void education(List<Education>& into, const List<Education>& layer) const {
    // Imports tell one course in several ways. What the user typed is what he means: two degrees of one school can
    // differ in their field alone.
    append(into, layer, item::education, typed_ ? wholeCourse : educationKey);
  }
  void languages(List<Language>& into, const List<Language>& layer) const {
    // "Portuguese" is no news beside "Português".
    List<Language> fresh = layer;
    // Compares with what is there before this layer. Entries of one layer are told apart by their
    // written names alone, in append().
    std::erase_if(static_cast<std::vector<Language>&>(fresh), [&](const Language& language) {
      return std::ranges::any_of(
          into, [&](const Language& known) { return languageKey(known.Name) == languageKey(language.Name); });
    });
    append(into, fresh, item::language, [](const Language& language) { return norm(language.Name); });
  }

  // Drops reworded versions of highlights that were there before; unite() then handles equal and
  // removed ones.
  void highlights(List<std::string>& list, const List<std::string>& added) const {
    std::vector<HighlightWords> base;
    for (const std::string& highlight : list) base.push_back(wordsOf(highlight));
    List<std::string> fresh = added;
    std::erase_if(static_cast<std::vector<std::string>&>(fresh), [&](const std::string& highlight) {
      const HighlightWords words = wordsOf(highlight);
      return std::any_of(base.begin(), base.end(),
                         [&](const HighlightWords& other) { return sameHighlight(other, words); });
    });
    unite(list, fresh, item::highlight);
  }

  void experience(List<Experience>& roles, const List<Experience>& layer) const {
    if (layer.present()) roles.makePresent();
    // Roles of one layer are not matched with each other: two similar ones are two. Only exact repeats are one.
    const size_t earlier = roles.size();
    // Each earlier role takes one role of the layer at most, so two similar imported roles can't
    // both melt into it.
    std::vector<bool> claimed(earlier);
    std::map<std::string, size_t> appended;
    for (const Experience& role : layer) {
      const bool removed = seen_.has(item::role, roleSeenKey(role));
      const std::string key = exactRole(role);
      if (const auto repeated = appended.find(key); repeated != appended.end()) {
        // Has no record to check against: a role that is new to the profile brings all its
        // highlights and skills, and so do its repeats.
        const LayerMerge everything{item::Keys()};
        Experience& first = roles[repeated->second];
        everything.unite(first.Highlights, role.Highlights, item::highlight);
        everything.unite(first.Skills, role.Skills, item::roleSkill);
        continue;
      }
      // The span is made anew for each role, because emplace_back() below may move the list's
      // memory. It covers only the earlier roles, not those this layer added.
      const int at = findRole(std::span(roles).first(earlier), claimed, role);
      if (at >= 0) {
        claimed[size_t(at)] = true;
        combine(roles[size_t(at)], role, removed);
      } else if (!removed) {
        // Must be taken before the role is appended, as the size is then its index.
        appended[key] = roles.size();
        Experience& fresh = roles.emplace_back(role);
        fresh.Company = trimmed(role.Company);
        fresh.Title = trimmed(role.Title);
        fresh.Highlights = cleaned(role.Highlights);
        fresh.Skills = cleaned(role.Skills);
      }
    }
  }

  // The ids are filled even when the imported role is recorded as seen, since they help to
  // recognise it later. Place and dates are held back then, as the user may have cleared them.
  void combine(Experience& role, const Experience& layer, bool removed) const {
    fill(role.ID, layer.ID);
    fill(role.CompanyID, layer.CompanyID);
    if (!removed) {
      fill(role.Location, layer.Location);
      fill(role.Start, layer.Start);
      // End and Current go together: a typed end of "2021-06" isn't joined by an imported
      // "current", nor a current role by an end.
      if (role.End.empty() && !role.Current) {
        role.End = layer.End;
        role.Current = layer.Current;
      }
    }
    highlights(role.Highlights, layer.Highlights);
    unite(role.Skills, layer.Skills, item::roleSkill);
  }

  // Field and dates count too, so Physics and Mathematics at one school stay two courses, while an
  // exact repeat is still dropped.
  static std::string wholeCourse(const Education& course) {
    return fmt::format("{}|{}|{}|{}", educationKey(course), norm(course.Field), norm(course.Start), norm(course.End));
  }

  item::Keys seen_;
  bool typed_;  // the layer is the user's own
};

}  // namespace

Profile Merge(const Layers& layers, const Seen& seen) {
  Profile merged = New();
  const auto user = layers.find(std::string(SourceUser));
  if (user != layers.end()) {
    merged.Preferences = user->second.Preferences;
    merged.Answers = user->second.Answers;
    // Settings equal to a default-constructed Automation count as not given, and those of New()
    // stay.
    if (user->second.Automation != Automation()) merged.Automation = user->second.Automation;
  }
  // The order is the priority, as each layer only adds to the ones before. Layers of other sources
  // are ignored.
  for (const std::string_view source : {SourceUser, SourceResume, SourceLinkedIn}) {
    const auto layer = layers.find(std::string(source));
    if (layer == layers.end()) continue;
    // Without a user layer nobody can have removed anything.
    const bool filtered = user != layers.end() && source != SourceUser;
    LayerMerge(filtered ? item::Keys(seen) : item::Keys(), source == SourceUser).merge(merged, layer->second);
  }
  const auto settle = [](auto& entries) {
    for (auto& entry : entries) {
      entry.Start = writtenMonth(entry.Start);
      entry.End = writtenMonth(entry.End);
    }
  };
  settle(merged.Experience);
  settle(merged.Education);
  sortExperience(merged.Experience);
  return merged;
}

}  // namespace quillon::profile
