#pragma once
// A résumé is imported again: what it says differently from the last one is proposed to the user, change by change, and
// only what he accepts is applied.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile.h"
#include "profile/seen.h"

namespace quillon::profile {

// Kinds of a change.
inline constexpr std::string_view ChangeAdded = "added";
inline constexpr std::string_view ChangeChanged = "changed";
inline constexpr std::string_view ChangeRemoved = "removed";

// Where in the merged profile a change applies; -1 where there is no such place.
struct ChangeTarget {
  int Entry = -1;  // index of the role or of the education entry
  int Item = -1;   // index of the highlight within the role
  bool operator==(const ChangeTarget&) const = default;
};

struct Change {
  std::string ID;       // 16 hexadecimal digits of its content: the same difference has the same id on a later import
  std::string Section;  // "basics", "experience", "education" or "skills"
  std::string Field;
  std::string Kind;
  std::string Company, Title;  // of the role concerned
  std::string School;          // of the education entry concerned
  std::string Language;        // whose level changes
  std::string Old, New;
  std::string Note;  // the label of a link, the level of a language
  std::optional<Dates> OldDates, NewDates;
  std::optional<Experience> Role;  // added or removed as a whole
  std::optional<profile::Education> Education;
  bool Editable = false;  // the user may change the proposed value before he accepts it

  // Not shown to the page, but needed to apply the change: keep the records that DiffResume answered.
  std::string Scope;
  ChangeTarget At;

  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("section", self.Section);
    field("field", self.Field);
    field("kind", self.Kind);
    field("company", self.Company, json::omitEmpty);
    field("title", self.Title, json::omitEmpty);
    field("school", self.School, json::omitEmpty);
    field("language", self.Language, json::omitEmpty);
    field("old", self.Old, json::omitEmpty);
    field("new", self.New, json::omitEmpty);
    field("note", self.Note, json::omitEmpty);
    field("oldDates", self.OldDates, json::omitEmpty);
    field("newDates", self.NewDates, json::omitEmpty);
    field("role", self.Role, json::omitEmpty);
    field("education", self.Education, json::omitEmpty);
    field("editable", self.Editable);
  }
  bool operator==(const Change&) const = default;
};

// What the user may answer to a change.
inline constexpr std::string_view ActionAccept = "accept";
inline constexpr std::string_view ActionReject = "reject";
inline constexpr std::string_view ActionEdit = "edit";

struct Decision {
  std::string ID;  // of the change
  std::string Action;
  std::string Value;                    // the edited value
  std::optional<profile::Dates> Dates;  // the edited dates of a date change
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("action", self.Action);
    field("value", self.Value, json::omitEmpty);
    field("dates", self.Dates, json::omitEmpty);
  }
  bool operator==(const Decision&) const = default;
};

// The changes to propose, in a fixed order, no id twice. `merged` is what the user has now (Merge with the same
// record), `old` the résumé layer of the last import (an empty profile when there was none), `next` the new résumé.
// What the résumé says as it did the last time is no change, whatever the user made of it; what `seen` names is not
// added again.
std::vector<Change> DiffResume(const Seen& seen, const Profile& merged, const Profile& old, const Profile& next);

struct AppliedChanges {
  profile::Profile Profile;
  int64_t Count = 0;  // changes that took effect
};
// The profile with every change applied that the user accepted or edited. It must be the one that the changes were
// computed from. A later decision about a change replaces an earlier one; changes without a decision are not applied.
AppliedChanges ApplyChanges(const Profile& profile, const std::vector<Change>& changes,
                            const std::vector<Decision>& decisions);

// The lines of a résumé that say something of which `told` says nothing: what he did beside his positions, for example.
std::vector<std::string> LeftOut(std::string_view resume, std::string_view told);

}  // namespace quillon::profile
