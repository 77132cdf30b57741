/*
 * Carries out the decisions on a list of profile changes and counts the changes applied.
 * ApplyChanges() finds the decision for each change, settles the value and passes both to an
 * Applier, which works on its own copy of the profile. Single fields are written at once, while
 * additions and removals are only noted down. finish() performs those and moves the profile out,
 * so it has to be the last call and can be made only once.
 */
#include "profile/import_internal.h"
#include "profile/import_review.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

// What happens to one role's lists. Positions are those before any change, so all of it waits until the end.
struct RoleEdit {
  bool drop = false;
  // Ordered and without repeats: rebuild() walks it backwards, and an index given twice is erased
  // once.
  std::set<size_t> dropItems;
  std::set<std::string> dropSkills;
  std::vector<std::string> addItems, addSkills;
};

// Entries of one list to take out, by key, and to put in. Nothing is added before everything is taken out: "Excel"
// typed beside the removal of "excel" stays.
template <class Entry>
struct ListEdit {
  std::set<std::string> remove;
  std::vector<Entry> add;

  template <class Key>
  void apply(List<Entry>& list, Key keyOf) const {
    std::erase_if(static_cast<std::vector<Entry>&>(list),
                  [&](const Entry& entry) { return remove.contains(keyOf(entry)); });
    // Compares with the list as it grows, so of two added entries with the same key only the first
    // goes in.
    for (const Entry& entry : add) {
      const std::string key = keyOf(entry);
      const bool there = std::any_of(list.begin(), list.end(), [&](const Entry& known) { return keyOf(known) == key; });
      if (!there) list.push_back(entry);
    }
  }
};

// These keys must be made the same way as the old keys passed to listed(), or a removal would
// match nothing.
std::string linkID(const Link& link) { return linkKey(link.URL); }
std::string languageID(const Language& language) { return languageKey(language.Name); }
std::string textID(const std::string& text) { return norm(text); }

class Applier {
 public:
  // One edit for each role of the profile, so that a change's entry position fits both lists.
  explicit Applier(const Profile& profile) : profile_(profile), edits_(profile.Experience.size()) {}

  // False when the change has no effect.
  bool apply(const Change& change, const std::string& value, const std::optional<Dates>& dates) {
    if (change.Section == "basics") return basics(change, value);
    if (change.Section == "skills") return skills(change, value);
    if (change.Section == "education") return education(change, value, dates);
    if (change.Section == "experience") return experience(change, value, dates);
    return false;
  }

  Profile finish() {
    links_.apply(profile_.Basics.Links, linkID);
    skills_.apply(profile_.Skills, textID);
    certs_.apply(profile_.Certs, textID);
    languages_.apply(profile_.Languages, languageID);

    List<Experience> roles;
    // The new list starts out absent. Without this, a list that was present and lost its last role
    // would turn into an absent one.
    if (profile_.Experience.present()) roles.makePresent();
    for (size_t i = 0; i < profile_.Experience.size(); ++i) {
      // Dropping a role also discards the other changes made to it.
      if (edits_[i].drop) continue;
      rebuild(profile_.Experience[i], edits_[i]);
      roles.push_back(std::move(profile_.Experience[i]));
    }
    // Added roles join after the loop, since they have no entry in edits_; sorting then puts them
    // in place.
    roles.insert(roles.end(), addedRoles_.begin(), addedRoles_.end());
    sortExperience(roles);
    profile_.Experience = std::move(roles);

    List<Education> courses;
    if (profile_.Education.present()) courses.makePresent();
    for (size_t i = 0; i < profile_.Education.size(); ++i)
      if (!droppedEducation_.contains(i)) courses.push_back(std::move(profile_.Education[i]));
    // Unlike roles, courses are not sorted: the added ones follow those that were kept.
    courses.insert(courses.end(), addedEducation_.begin(), addedEducation_.end());
    profile_.Education = std::move(courses);
    return std::move(profile_);
  }

 private:
  template <class Entry>
  static bool listed(const Change& change, ListEdit<Entry>& edit, Entry entry, std::string oldKey) {
    // A removal goes by the key of the old value, since these changes carry no position; other
    // kinds add the entry.
    if (change.Kind == ChangeRemoved)
      edit.remove.insert(std::move(oldKey));
    else
      edit.add.push_back(std::move(entry));
    return true;
  }

  // Returns true so that a caller can write the field and report the effect in one statement.
  static bool set(std::string& field, const std::string& value) {
    field = value;
    return true;
  }

  bool basics(const Change& change, const std::string& value) {
    Basics& basics = profile_.Basics;
    if (change.Field == "name") return set(basics.Name, value);
    if (change.Field == "email") return set(basics.Email, value);
    if (change.Field == "phone") return set(basics.Phone, value);
    if (change.Field == "summary") return set(basics.Summary, value);
    if (change.Field == "headline") return set(basics.Headline, value);
    if (change.Field == "location") return set(basics.Location, value);
    // The note of a link change holds the label, the value holds the address.
    if (change.Field == "link") return listed(change, links_, Link{change.Note, value}, linkKey(change.Old));
    return false;
  }

  bool skills(const Change& change, const std::string& value) {
    // Skills and certificates are keyed by norm(), as textID() does for the list itself.
    if (change.Field == "skill") return listed(change, skills_, value, norm(change.Old));
    if (change.Field == "certification") return listed(change, certs_, value, norm(change.Old));
    if (change.Field == "language")
      return listed(change, languages_, Language{value, change.Note}, languageKey(change.Old));
    if (change.Field != "languageLevel") return false;
    // Searches the languages already in the profile; added ones wait in languages_ until finish().
    for (Language& language : profile_.Languages)
      if (languageKey(language.Name) == change.Scope) return set(language.Level, value);
    return false;
  }

  bool education(const Change& change, const std::string& value, const std::optional<Dates>& dates) {
    // An added course comes complete with the change and has no position yet, so it is handled
    // before the position is checked.
    if (change.Field == "education" && change.Kind == ChangeAdded && change.Education) {
      addedEducation_.push_back(*change.Education);
      return true;
    }
    if (change.At.Entry < 0 || size_t(change.At.Entry) >= profile_.Education.size()) return false;
    Education& entry = profile_.Education[size_t(change.At.Entry)];
    if (change.Field == "education") {
      // Only noted: erasing it now would shift the courses behind it, and later changes would
      // reach the wrong one.
      droppedEducation_.insert(size_t(change.At.Entry));
      return true;
    }
    if (change.Field == "school") return set(entry.School, value);
    if (change.Field == "degree") return set(entry.Degree, value);
    if (change.Field == "field") return set(entry.Field, value);
    // A change of dates without dates has no effect and is not counted.
    if (change.Field != "dates" || !dates) return false;
    entry.Start = dates->Start;
    entry.End = dates->End;
    return true;
  }

  bool experience(const Change& change, const std::string& value, const std::optional<Dates>& dates) {
    if (change.Field == "role" && change.Kind == ChangeAdded && change.Role) {
      // An added role goes through cleanRole() before it is kept; the roles already in the profile
      // do not.
      addedRoles_.push_back(cleanRole(*change.Role));
      return true;
    }
    if (change.At.Entry < 0 || size_t(change.At.Entry) >= profile_.Experience.size()) return false;
    Experience& role = profile_.Experience[size_t(change.At.Entry)];
    // Has the same index as the role: plain fields are written to the role, list changes are
    // collected here.
    RoleEdit& edit = edits_[size_t(change.At.Entry)];
    // The assignment itself yields true, so this marks the role and reports the effect.
    if (change.Field == "role") return edit.drop = true;
    if (change.Field == "company") return set(role.Company, value);
    if (change.Field == "title") return set(role.Title, value);
    if (change.Field == "location") return set(role.Location, value);
    if (change.Field == "dates") {
      if (!dates) return false;
      role.Start = dates->Start;
      role.End = dates->End;
      role.Current = dates->Current;
      return true;
    }
    if (change.Field == "roleSkill") {
      // Role skills are removed by their normalized text, highlights further down by position.
      if (change.Kind == ChangeAdded)
        edit.addSkills.push_back(value);
      else
        edit.dropSkills.insert(norm(change.Old));
      return true;
    }
    if (change.Field != "highlight") return false;
    if (change.Kind == ChangeAdded) {
      edit.addItems.push_back(value);
      return true;
    }
    // No highlight is added or erased before rebuild(), so the position still fits, even after
    // other changes to the same role.
    if (change.At.Item < 0 || size_t(change.At.Item) >= role.Highlights.size()) return false;
    if (change.Kind != ChangeRemoved) return set(role.Highlights[size_t(change.At.Item)], value);
    edit.dropItems.insert(size_t(change.At.Item));
    return true;
  }

  static void rebuild(Experience& role, const RoleEdit& edit) {
    // From the back, so that the remaining positions stay right. To drop 1 and 3 of four items, 3
    // goes first and 1 is still in place; the other way round, only three items would be left and
    // position 3 would be past the end.
    for (auto at = edit.dropItems.rbegin(); at != edit.dropItems.rend(); ++at)
      role.Highlights.erase(role.Highlights.begin() + std::ptrdiff_t(*at));
    std::erase_if(static_cast<std::vector<std::string>&>(role.Skills),
                  [&](const std::string& skill) { return edit.dropSkills.contains(norm(skill)); });
    // Comes after the removals, so that a text dropped above can be added again in a new spelling.
    for (const std::string& text : edit.addItems)
      if (!containsNorm(role.Highlights, text)) role.Highlights.push_back(text);
    for (const std::string& text : edit.addSkills)
      if (!containsNorm(role.Skills, text)) role.Skills.push_back(text);
  }

  // A copy, so the caller's profile stays as it was.
  Profile profile_;
  std::vector<RoleEdit> edits_;  // one for each role
  std::set<size_t> droppedEducation_;
  std::vector<Experience> addedRoles_;
  std::vector<Education> addedEducation_;
  ListEdit<Link> links_;
  ListEdit<std::string> skills_, certs_;
  ListEdit<Language> languages_;
};

}  // namespace

AppliedChanges ApplyChanges(const Profile& profile, const std::vector<Change>& changes,
                            const std::vector<Decision>& decisions) {
  std::map<std::string_view, const Decision*> byID;
  // With two decisions for the same change the last one counts. The map holds views and pointers
  // into `decisions`.
  for (const Decision& decision : decisions) byID[decision.ID] = &decision;

  Applier applier(profile);
  AppliedChanges result;
  for (const Change& change : changes) {
    const auto found = byID.find(change.ID);
    // A change without a decision is left out, as is one with an action other than accept or edit.
    if (found == byID.end()) continue;
    const Decision& decision = *found->second;
    // An edit of a change that is not editable counts as accepting it: the proposed value is used
    // and the typed one ignored.
    const bool edited = decision.Action == ActionEdit && change.Editable;
    if (decision.Action != ActionAccept && decision.Action != ActionEdit) continue;

    std::string value = change.New;
    std::optional<Dates> dates = change.NewDates;
    if (edited && change.Field == "dates") {
      if (!decision.Dates) continue;
      // A current role gets no end, even if one was typed.
      dates = Dates{trimmed(decision.Dates->Start), decision.Dates->Current ? "" : trimmed(decision.Dates->End),
                    decision.Dates->Current};
    } else if (edited) {
      value = trimmed(decision.Value);
      // Clearing the text in an edit skips the change; it does not empty the field.
      if (value.empty()) continue;
    }
    // Changes are applied in the given order, so of two that write the same field the later one
    // stays.
    if (applier.apply(change, value, dates)) ++result.Count;
  }
  result.Profile = applier.finish();
  return result;
}

}  // namespace quillon::profile
