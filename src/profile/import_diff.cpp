/*
 * Lists the changes that a newly read résumé proposes to a profile, by comparing three states: the
 * profile as it stands, the last résumé and the new one. Differ goes through basics, experience,
 * education and skills; roles and courses are first paired across the three by Partners, then
 * compared text by text. The last résumé tells what is news in the new one from what the user
 * edited. All proposals end in add, which derives an id from their content and drops repeats. The
 * profile itself is only read.
 */
#include <array>

#include "base/digest.h"
#include "jobs/companies.h"
#include "profile/import_internal.h"
#include "profile/import_review.h"
#include "profile/languages.h"
#include "profile/matching_internal.h"
#include "profile/role_matching.h"
#include "profile/roles_internal.h"
#include "profile/seen_internal.h"

namespace quillon::profile {

std::string linkKey(std::string_view url) {
  const std::string normalised = norm(url);
  std::string_view key = normalised;
  for (const std::string_view prefix : {"https://", "http://", "www."}) key = text::withoutPrefix(key, prefix);
  return std::string(text::withoutSuffix(key, "/"));
}

// A language that LanguageOf doesn't know is keyed by its folded name, so that unknown ones are
// still told apart instead of sharing an empty key.
std::string languageKey(std::string_view name) {
  const std::string_view language = LanguageOf(name);
  return language.empty() ? foldQuestion(name) : std::string(language);
}

// Works on a copy, as the profiles must stay as they are. A current role loses its end, so that it
// can't be running and over at once.
Experience cleanRole(const Experience& role) {
  Experience clean = role;
  for (std::string* text : {&clean.Company, &clean.Title, &clean.Location}) *text = trimmed(*text);
  clean.Highlights = cleaned(role.Highlights);
  clean.Skills = cleaned(role.Skills);
  if (clean.Current) clean.End.clear();
  return clean;
}

namespace {

// How one text changed, or nothing. What the résumé says as before is no change: the profile's value is then the
// user's.
std::string_view scalar(std::string_view current, std::string_view old, std::string_view next) {
  // With "Dev" in both résumés and "Lead Dev" in the profile nothing is proposed, as the résumé
  // didn't move. If the new one says "Senior Dev", that is a change, even though it would replace
  // the user's text.
  const std::string now = norm(current), before = norm(old), wanted = norm(next);
  if (now == wanted) return {};
  // The test above has caught the case where the profile is empty too, so a removal always has a
  // text to remove. A text that the last résumé didn't have is the user's own and stays.
  if (wanted.empty()) return before.empty() ? std::string_view() : ChangeRemoved;
  if (before == wanted) return {};
  return now.empty() ? ChangeAdded : ChangeChanged;
}

// Whether a date says nothing else than the profile's: the same, or only its year.
bool agrees(std::string_view next, std::string_view current) {
  // "2021" agrees with "2021-03", but not the other way round: a month where the profile has only
  // the year is news.
  return next == current || (text::characters(next) == 4 && current.starts_with(fmt::format("{}-", next)));
}

// The id rests on content alone, so the same proposal gets the same id at the next import; other
// parts, another order or another separator would change all ids. The zero byte keeps "ab", "c"
// apart from "a", "bc", and its length is given because the literal would otherwise end before it.
std::string changeID(const std::array<std::string_view, 6>& parts) {
  std::vector<std::string> normalised;
  for (const std::string_view part : parts) normalised.push_back(norm(part));
  return sha256Hex(text::join(normalised, std::string_view("\0", 1))).substr(0, 16);
}

std::string datesText(const Dates& dates) {
  return fmt::format("{}|{}", dates.Start, dates.Current ? "current" : dates.End);
}

// Which entry of the profile, and which of the last résumé, each entry of the new one is; -1 for none.
struct Partners {
  std::vector<int> current, old;
  std::vector<int> oldOfCurrent;  // for each entry of the profile

  // An entry that the user rewrote is still found through the old résumé.
  void complete() {
    // An entry of the profile may be the partner of one new entry only, so those that were matched
    // directly are marked before the others are given out.
    std::vector<bool> taken(oldOfCurrent.size());
    for (const int at : current)
      if (at >= 0) taken[size_t(at)] = true;
    for (size_t next = 0; next < current.size(); ++next) {
      if (current[next] >= 0 || old[next] < 0) continue;
      for (size_t at = 0; at < taken.size(); ++at) {
        // If new entry 0 is old entry 2 and has no partner in the profile, but profile entry 1
        // came from old entry 2, then new entry 0 is paired with profile entry 1.
        if (taken[at] || oldOfCurrent[at] != old[next]) continue;
        current[next] = int(at);
        taken[at] = true;
        break;
      }
    }
  }
  // Call this only for an entry with a partner in the profile: without an old one it uses
  // current[next] as an index, which must not be -1. The result may still be -1, when the last
  // résumé didn't have the entry.
  int oldOf(size_t next) const { return old[next] >= 0 ? old[next] : oldOfCurrent[size_t(current[next])]; }
  // The profile's entries that came from the old résumé and are gone from the new one.
  std::vector<size_t> removed() const {
    // An entry with -1 in oldOfCurrent is the user's own and is never listed. The search in `old`
    // spares an entry whose source still stands in the new résumé, even if that one was paired
    // with another entry of the profile.
    std::vector<size_t> gone;
    for (size_t at = 0; at < oldOfCurrent.size(); ++at)
      if (oldOfCurrent[at] >= 0 && std::find(current.begin(), current.end(), int(at)) == current.end() &&
          std::find(old.begin(), old.end(), oldOfCurrent[at]) == old.end())
        gone.push_back(at);
    return gone;
  }
};

class Differ {
 public:
  Differ(const Seen& seen, const Profile& merged, const Profile& old, const Profile& next)
      : merged_(merged), old_(old), next_(next), seen_(seen) {}

  // Meant for one call per object: the list is moved out while ids_ keeps its ids, so a second run
  // would take every change for a repeat. The order of the calls is the order of the proposals.
  std::vector<Change> changes() {
    basics();
    experience();
    education();
    skills();
    return std::move(changes_);
  }

 private:
  // Dates have their own fields, so they are turned into text here, or two different date changes
  // of one role would share an id. Changes of whole entries have no texts before and after and are
  // told apart by their scope. Of equal changes the first one stays, as when a résumé lists a
  // skill twice.
  void add(Change change) {
    const std::string before = change.OldDates ? datesText(*change.OldDates) : change.Old;
    const std::string after = change.NewDates ? datesText(*change.NewDates) : change.New;
    change.ID = changeID({change.Section, change.Field, change.Kind, change.Scope, before, after});
    if (ids_.insert(change.ID).second) changes_.push_back(std::move(change));
  }

  // One text of an entry; the base says where it stands.
  void propose(Change base, std::string_view field, std::string_view kind, std::string_view before,
               std::string_view after) {
    // The base is taken by value, so that a caller can use one base for several fields. A removal
    // has no new text, hence nothing to edit.
    base.Field = field;
    base.Kind = kind;
    base.Old = trimmed(before);
    base.New = trimmed(after);
    base.Editable = kind != ChangeRemoved;
    add(std::move(base));
  }

  void proposeDates(Change base, const Dates& before, const Dates& after) {
    base.Field = "dates";
    // Dates count as added only if the profile had no start, no end and no mark as current; one of
    // them is enough to make it a change.
    base.Kind = before == Dates() ? ChangeAdded : ChangeChanged;
    base.OldDates = before;
    base.NewDates = after;
    base.Editable = true;
    add(std::move(base));
  }

  static Change in(std::string_view section) {
    Change change;
    change.Section = section;
    return change;
  }

  // What names an entry in the ids of its changes. The second of two that are named alike, such as two degrees of one
  // university, needs a word more; the first keeps the name under which the user may have refused a change.
  template <class Entry, class Scope>
  static std::string apart(const std::vector<Entry>& entries, int at, const Scope& scope, std::string_view more) {
    std::string name = scope(entries[size_t(at)]);
    // Only earlier entries count. Of three courses at one school the first is named by the school
    // alone, the second and third by the school and their degree.
    const bool taken = std::any_of(entries.begin(), entries.begin() + at,
                                   [&](const Entry& earlier) { return scope(earlier) == name; });
    return taken ? fmt::format("{}|{}", name, norm(more)) : name;
  }

  void basics() {
    struct Field {
      std::string_view name;
      std::string Basics::*member;
      bool removable;
    };
    // The last value says whether a text that the résumé dropped may be proposed for removal.
    // Name, headline and summary are kept in that case.
    static constexpr Field fields[]{{"name", &Basics::Name, false},         {"email", &Basics::Email, true},
                                    {"phone", &Basics::Phone, true},        {"location", &Basics::Location, true},
                                    {"headline", &Basics::Headline, false}, {"summary", &Basics::Summary, false}};
    for (const Field& field : fields) {
      const std::string &current = merged_.Basics.*field.member, &next = next_.Basics.*field.member;
      const std::string_view kind = scalar(current, old_.Basics.*field.member, next);
      if (!kind.empty() && (kind != ChangeRemoved || field.removable))
        propose(in("basics"), field.name, kind, current, next);
    }
    links();
  }

  void links() {
    const auto has = [](const std::vector<Link>& links, const std::string& key) {
      return std::any_of(links.begin(), links.end(), [&](const Link& link) { return linkKey(link.URL) == key; });
    };
    const auto change = [](const Link& link) {
      Change base = in("basics");
      // The label goes into the note because the old and new texts hold the URL.
      base.Note = trimmed(link.Label);
      return base;
    };
    const auto &current = merged_.Basics.Links, &old = old_.Basics.Links, &next = next_.Basics.Links;
    // A link that the last résumé had but the profile lacks was deleted by the user, so it isn't
    // offered again.
    for (const Link& link : next)
      if (const std::string key = linkKey(link.URL);
          !key.empty() && !has(current, key) && !has(old, key) && !seen_.has(item::link, norm(link.URL)))
        propose(change(link), "link", ChangeAdded, "", link.URL);
    // Without the look into the old résumé, links that the user added himself would be proposed
    // for removal.
    for (const Link& link : current)
      if (const std::string key = linkKey(link.URL); !key.empty() && !has(next, key) && has(old, key))
        propose(change(link), "link", ChangeRemoved, link.URL, "");
  }

  void experience() {
    const auto &current = merged_.Experience, &old = old_.Experience, &next = next_.Experience;
    // Each call gives, for every entry of its second list, the index of its partner in the first.
    // complete() has to run before the loops below, or a role that the user rewrote would not be
    // compared with its new version.
    Partners partners{MatchRoles(current, next), MatchRoles(old, next), MatchRoles(old, current)};
    partners.complete();
    const auto whole = [&](std::string_view kind, const Experience& role, std::string_view company,
                           std::string_view title) {
      Change change = in("experience");
      change.Field = "role";
      change.Kind = kind;
      change.Company = company;
      change.Title = title;
      change.Role = cleanRole(role);
      // The same key that seen_ is asked for, so that a role has one name in both places.
      change.Scope = roleSeenKey(role);
      return change;
    };
    for (size_t i = 0; i < next.size(); ++i) {
      if (partners.current[i] >= 0) {
        const int before = partners.oldOf(i);
        role(partners.current[i], before < 0 ? nullptr : &old[size_t(before)], next[i]);
      } else if (partners.old[i] < 0 && !seen_.has(item::role, roleSeenKey(next[i])) &&
                 !text::isBlank(next[i].Company + next[i].Title)) {
        // Only a role that neither the profile nor the last résumé has gets here. One that the
        // last résumé had and the profile lacks was deleted by the user.
        add(whole(ChangeAdded, next[i], trimmed(next[i].Company), trimmed(next[i].Title)));
      }
    }
    for (const size_t at : partners.removed()) {
      Change change = whole(ChangeRemoved, current[at], current[at].Company, current[at].Title);
      // The position tells which entry to remove but is no part of the id, which therefore
      // survives a reordering.
      change.At.Entry = int(at);
      add(std::move(change));
    }
  }

  // A role that both have. `known` is how the last résumé told it, or null.
  void role(int at, const Experience* known, const Experience& next) {
    // Stands in for a role that the last résumé didn't have. Its texts are empty, so scalar takes
    // the new résumé's texts as news and never reports a removal.
    static const Experience none;
    const Experience& current = merged_.Experience[size_t(at)];
    const Experience& old = known ? *known : none;
    Change base = in("experience");
    base.Company = trimmed(current.Company);
    base.Title = trimmed(current.Title);
    // The first four characters of the start are its year: "2021-03" gives "2021". A corrected
    // month or title thus leaves this part of the id alone.
    const auto scope = [](const Experience& role) {
      return fmt::format("{}|{}", norm(role.Company), text::firstCharacters(text::trim(role.Start), 4));
    };
    base.Scope = apart(merged_.Experience, at, scope, current.Title);
    base.At.Entry = at;

    // "ACME" for "Acme Ltd." is no news, nor is a title with other punctuation.
    if (const auto kind = scalar(current.Company, old.Company, next.Company);
        !kind.empty() && kind != ChangeRemoved && jobs::BareCompany(current.Company) != jobs::BareCompany(next.Company))
      propose(base, "company", kind, current.Company, next.Company);
    if (const auto kind = scalar(current.Title, old.Title, next.Title);
        !kind.empty() && kind != ChangeRemoved && foldQuestion(current.Title) != foldQuestion(next.Title))
      propose(base, "title", kind, current.Title, next.Title);
    // Unlike company and title, a location that the résumé dropped may be proposed for removal.
    if (const auto kind = scalar(current.Location, old.Location, next.Location); !kind.empty())
      propose(base, "location", kind, current.Location, next.Location);
    roleDates(base, known, current, next);
    highlights(base, current, old, next);
    entries(base, "roleSkill", item::roleSkill, current.Skills, old.Skills, next.Skills);
  }

  void roleDates(const Change& base, const Experience* old, const Experience& current, const Experience& next) {
    const Dates before{trimmed(current.Start), current.Current ? "" : trimmed(current.End), current.Current};
    const std::string start = trimmed(next.Start), end = trimmed(next.End);
    // Starting from the profile's dates keeps what the new résumé leaves out or tells less
    // exactly. With 2020-03 to 2022-05 in the profile, "2020" to "2023" gives 2020-03 to 2023.
    Dates after = before;
    if (!start.empty() && !agrees(start, before.Start)) after.Start = start;
    if (next.Current) {
      after.End.clear();
      after.Current = true;
    } else if (!end.empty() && (before.Current || !agrees(end, before.End))) {
      // An end also closes a role that the profile has as current.
      after.End = end;
      after.Current = false;
    }
    // If the résumé repeats its former dates, a difference from the profile is the user's
    // correction and must not be undone.
    const bool asBefore =
        old && norm(old->Start) == norm(next.Start) && norm(old->End) == norm(next.End) && old->Current == next.Current;
    if (after != before && !asBefore) proposeDates(base, before, after);
  }

  void highlights(const Change& base, const Experience& current, const Experience& old, const Experience& next) {
    const std::vector<int> partners = matchTexts(current.Highlights, next.Highlights);
    std::vector<bool> matched(current.Highlights.size());
    for (size_t i = 0; i < next.Highlights.size(); ++i) {
      const std::string wanted = trimmed(next.Highlights[i]);
      if (wanted.empty()) continue;
      if (const int at = partners[i]; at >= 0) {
        // Marked before the test below can skip it, as an unchanged highlight would otherwise be
        // open to removal in the last loop.
        matched[size_t(at)] = true;
        const std::string& own = current.Highlights[size_t(at)];
        if (norm(own) == norm(wanted) || containsNorm(old.Highlights, wanted)) continue;
        Change change = base;
        // The entry's index is already in the base; this adds which of its highlights is meant.
        change.At.Item = at;
        propose(std::move(change), "highlight", ChangeChanged, own, wanted);
      } else if (!containsNorm(old.Highlights, wanted) && !hasHighlight(old.Highlights, wanted, sameHighlight) &&
                 !seen_.has(item::highlight, norm(wanted))) {
        propose(base, "highlight", ChangeAdded, "", wanted);
      }
    }
    // Only what the résumé dropped: the user's own variant of a highlight that still stands there is no remnant of it.
    std::vector<std::string> dropped;
    for (const std::string& highlight : old.Highlights)
      if (!containsNorm(next.Highlights, highlight)) dropped.push_back(highlight);
    for (size_t at = 0; at < matched.size(); ++at) {
      const std::string& own = current.Highlights[at];
      if (matched[at] || text::isBlank(own)) continue;
      // A highlight that resembles nothing the résumé dropped is the user's own and stays.
      if (!containsNorm(dropped, own) && !hasHighlight(dropped, own, similarHighlight)) continue;
      Change change = base;
      change.At.Item = int(at);
      propose(std::move(change), "highlight", ChangeRemoved, own, "");
    }
  }

  void education() {
    const auto &current = merged_.Education, &old = old_.Education, &next = next_.Education;
    Partners partners{matchEducation(current, next), matchEducation(old, next), matchEducation(old, current)};
    partners.complete();
    const auto whole = [&](std::string_view kind, const Education& entry) {
      Change change = in("education");
      change.Field = "education";
      change.Kind = kind;
      change.School = trimmed(entry.School);
      change.Education = entry;
      change.Scope = educationKey(entry);
      return change;
    };
    for (size_t i = 0; i < next.size(); ++i) {
      if (partners.current[i] >= 0) {
        const int before = partners.oldOf(i);
        course(partners.current[i], before < 0 ? nullptr : &old[size_t(before)], next[i]);
      } else if (partners.old[i] < 0 && !seen_.has(item::education, educationKey(next[i])) &&
                 !text::isBlank(next[i].School + next[i].Degree)) {
        Change change = whole(ChangeAdded, next[i]);
        // Trimmed only after `whole` took the scope from the entry as it was read, which is the
        // form that seen_ was asked about.
        Education& entry = *change.Education;
        for (std::string* text : {&entry.School, &entry.Degree, &entry.Field, &entry.Start, &entry.End})
          *text = trimmed(*text);
        add(std::move(change));
      }
    }
    for (const size_t at : partners.removed()) {
      Change change = whole(ChangeRemoved, current[at]);
      change.At.Entry = int(at);
      add(std::move(change));
    }
  }

  void course(int at, const Education* known, const Education& next) {
    static const Education none;
    const Education& current = merged_.Education[size_t(at)];
    const Education& old = known ? *known : none;
    Change base = in("education");
    base.School = trimmed(current.School);
    base.Scope = apart(
        merged_.Education, at, [](const Education& course) { return norm(course.School); }, current.Degree);
    base.At.Entry = at;
    // Only a replaced school is proposed, neither a first one nor a removal. Degree and field
    // below allow all three.
    if (scalar(current.School, old.School, next.School) == ChangeChanged)
      propose(base, "school", ChangeChanged, current.School, next.School);
    if (const auto kind = scalar(current.Degree, old.Degree, next.Degree); !kind.empty())
      propose(base, "degree", kind, current.Degree, next.Degree);
    if (const auto kind = scalar(current.Field, old.Field, next.Field); !kind.empty())
      propose(base, "field", kind, current.Field, next.Field);

    // As with roles, but a course has no mark for "current": the third value keeps its default,
    // and a course without an end simply has an empty one.
    const Dates before{trimmed(current.Start), trimmed(current.End)};
    const std::string start = trimmed(next.Start), end = trimmed(next.End);
    Dates after = before;
    if (!start.empty() && !agrees(start, before.Start)) after.Start = start;
    if (!end.empty() && !agrees(end, before.End)) after.End = end;
    const bool asBefore = known && norm(old.Start) == norm(next.Start) && norm(old.End) == norm(next.End);
    if (after != before && !asBefore) proposeDates(base, before, after);
  }

  void skills() {
    entries(in("skills"), "skill", item::skill, merged_.Skills, old_.Skills, next_.Skills);
    languages();
    entries(in("skills"), "certification", item::cert, merged_.Certs, old_.Certs, next_.Certs);
  }

  void entries(const Change& base, std::string_view field, std::string_view prefix,
               const std::vector<std::string>& current, const std::vector<std::string>& old,
               const std::vector<std::string>& next) {
    // What the last résumé listed and the profile lacks was taken out by the user. If he added
    // "Go" and the résumé replaced "C++" by "Rust", then "Rust" is proposed as new, "C++" for
    // removal, and "Go" is left alone.
    for (const std::string& entry : next)
      if (!text::isBlank(entry) && !containsNorm(current, entry) && !containsNorm(old, entry) &&
          !seen_.has(prefix, norm(entry)))
        propose(base, field, ChangeAdded, "", entry);
    for (const std::string& entry : current)
      if (!text::isBlank(entry) && !containsNorm(next, entry) && containsNorm(old, entry))
        propose(base, field, ChangeRemoved, entry, "");
  }

  void languages() {
    // Gives a pointer into the list itself, null if the language isn't there. That holds as the
    // profiles don't change while they are compared.
    const auto find = [](const std::vector<Language>& languages, const std::string& key) {
      const auto at = std::find_if(languages.begin(), languages.end(),
                                   [&](const Language& language) { return languageKey(language.Name) == key; });
      return at == languages.end() ? nullptr : &*at;
    };
    const auto noted = [](const Language& language) {
      Change base = in("skills");
      base.Note = trimmed(language.Level);
      return base;
    };
    for (const Language& next : next_.Languages) {
      if (text::isBlank(next.Name)) continue;
      const std::string key = languageKey(next.Name);
      const Language *old = find(old_.Languages, key), *current = find(merged_.Languages, key);
      if (current) {
        const auto kind = scalar(current->Level, old ? old->Level : "", next.Level);
        // A résumé that no longer tells the level doesn't take it from the profile.
        if (kind.empty() || kind == ChangeRemoved) continue;
        Change base = in("skills");
        base.Language = trimmed(current->Name);
        // The texts of this change are only levels, so without the language in the scope, "B2" to
        // "C1" would have the same id for two languages and the second would be dropped.
        base.Scope = languageKey(current->Name);
        propose(std::move(base), "languageLevel", kind, current->Level, next.Level);
      } else if (!old && !seen_.has(item::language, norm(next.Name))) {
        propose(noted(next), "language", ChangeAdded, "", next.Name);
      }
    }
    // A language goes only if the last résumé had it and the new one doesn't, whatever name each
    // of them uses for it.
    for (const Language& current : merged_.Languages) {
      const std::string key = languageKey(current.Name);
      if (!text::isBlank(current.Name) && !find(next_.Languages, key) && find(old_.Languages, key))
        propose(noted(current), "language", ChangeRemoved, current.Name, "");
    }
  }

  // Only references are kept, so the three profiles must outlive the object.
  const Profile &merged_, &old_, &next_;
  const item::Keys seen_;
  std::set<std::string> ids_;
  std::vector<Change> changes_;
};

}  // namespace

std::vector<Change> DiffResume(const Seen& seen, const Profile& merged, const Profile& old, const Profile& next) {
  return Differ(seen, merged, old, next).changes();
}

}  // namespace quillon::profile
