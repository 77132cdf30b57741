/*
 * Merges three versions of the synced data, the common one, this computer's and the account's,
 * into one. Combine turns each layer, the achievements and each synced state value into JSON
 * values and sends them through one Weaver, which goes down through records and lists and writes
 * the result as JSON text, parsed again at the end. Entries of a list are paired across versions
 * before they are merged. Removals are known by digests of path and text, so weaving and EntriesOf
 * must build paths alike. The Weaver gathers the differences over all its calls, and they are
 * taken from it last.
 */
#include "sync/combine.h"

#include <algorithm>
#include <set>
#include <span>
#include <unordered_map>

#include "base/digest.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "store/state_keys.h"
#include "sync/lineage_internal.h"

namespace quillon::sync {
namespace {

using json::Kind;
using json::Value;
using Names = std::vector<std::string_view>;

// How the entries of a list are known again when something in them has changed.
struct ListKind {
  std::string_view name;
  Names id;      // given once, and never changed
  Names names;   // what a person would call it by
  // When set, entries left over by the other ways of pairing may still be paired if alike gives
  // more than 0.5.
  bool similar;  // otherwise by how much of it is the same
  Names shown;   // how a difference names it
};
// pair tries identical text first, then id, then names, then equal wording, and similarity last. A
// list with no id has to be known again by its names: a link with a new label but the old url is
// still the same link.
const ListKind listKinds[] = {
    {"experience", {"id"}, {"company", "title", "start"}, true, {"title", "company"}},
    {"education", {}, {"school", "degree", "field"}, true, {"degree", "school"}},
    {"languages", {}, {"name"}, false, {"name"}},
    {"links", {}, {"url"}, true, {"label"}},
    {"answers", {"key"}, {"question"}, false, {"question"}},
    {"achievements", {"id"}, {}, false, {"title"}},
    {"boards", {}, {"source", "slug"}, false, {"company"}},
    {"highlights", {}, {}, true, {}},
};
// Stands for lists not named above. Their entries pair by identical text, or as strings that are
// equal once folded.
const ListKind plainList{};

// Members that mean something only together.
const Names groups[] = {{"start", "end", "current"}, {"salaryMin", "salaryCurrency"}};

// The program writes these itself: nobody could say which value is right.
const std::set<std::string_view> ownMembers{"id",      "companyId", "version",       "source",        "key",
                                            "derived", "optional",  "autoSearchKey", "boardsVersion", "auto",
                                            "note",    "mode",      "enabled"};

// Takes the place of an entry or ancestor that doesn't exist. It is static, so references to it
// stay valid.
const Value nothing;

// Equality of values is judged by this text nearly everywhere here, and the digests are made from
// it too.
std::string textOf(const Value& value) { return json::write(value); }

// A number or a boolean is always something, even 0 and false; a null, an empty text and an empty
// list or record are nothing.
bool isNothing(const Value& value) {
  switch (value.kind()) {
    case Kind::null: return true;
    case Kind::string: return value.string().empty();
    case Kind::array:
    case Kind::object: return value.items().empty();
    default: return false;
  }
}
// Null passes as well, so that a list which one side lacks is still merged entry by entry and
// removals are respected.
bool isList(const Value& value) { return value.kind() == Kind::array || value.isNull(); }

std::string shownValue(const Value& value) {
  if (value.kind() == Kind::string) return std::string(value.string());
  if (value.kind() == Kind::boolean) return value.boolean() ? i18n::T("yes", "sim") : i18n::T("no", "não");
  return std::string(value.number());
}

// A sort of wording in which two texts still are the same.
std::string folded(std::string_view text) { return text::lower(text::join(text::fields(text), " ")); }

// An unknown field gets plainList, so callers needn't check the result.
const ListKind& kindOf(std::string_view field) {
  const auto known = std::ranges::find(listKinds, field, &ListKind::name);
  return known == std::end(listKinds) ? plainList : *known;
}

// Where the lists inside an entry stand. Two computers must call it the same.
std::string inside(const std::string& path, const ListKind& kind, const Value& entry) {
  // The first of the names is used, or the id where there are no names. An experience with company
  // "Acme" under "x/experience" gives "x/experience/acme"; a highlight, having neither, adds only
  // the slash.
  const Names& names = kind.names.empty() ? kind.id : kind.names;
  return path + "/" + (names.empty() || entry.kind() != Kind::object ? "" : folded(entry[names.front()].string()));
}
std::string digestOf(const std::string& path, const Value& entry) {
  // The path is hashed along with the text, so the same word in two different lists gives two
  // digests. Changing the path format or the length makes digests that are already stored match
  // nothing.
  return sha256Hex(path + "\n" + textOf(entry)).substr(0, 10);
}
// Only entries of lists are recorded, at any depth; plain members of a record are walked through
// for the lists in them.
void collectEntries(const std::string& path, std::string_view field, const Value& value, std::set<std::string>& found) {
  if (value.kind() == Kind::object) {
    for (const std::string& key : value.keys()) collectEntries(path + "/" + key, key, value[key], found);
  } else if (value.kind() == Kind::array) {
    for (const Value& entry : value.items()) {
      // The whole entry is hashed, so any edit inside it gives a new digest, and the old wording
      // then counts as gone.
      found.insert(digestOf(path, entry));
      collectEntries(inside(path, kindOf(field), entry), "", entry, found);
    }
  }
}

// The share that is equal, from 0 to 1; values of different kinds give 0. "led a team of five" and
// "led a team of six" share 4 of 5 words, which is 0.8 and enough to pair them.
double alike(const Value& a, const Value& b) {
  size_t same = 0, all = 0;
  if (a.kind() == Kind::string && b.kind() == Kind::string) {
    const std::string first = folded(a.string()), second = folded(b.string());
    const auto words = text::fields(first), others = text::fields(second);
    if (words.size() < 4 || others.size() < 4) return 0;  // "Go" and "Java" are two skills, not one edited
    const std::set<std::string_view> known(words.begin(), words.end());
    for (const std::string_view word : others) same += known.contains(word);
    // Dividing by the longer text keeps a short one from matching a long one that merely contains
    // it.
    all = std::max(words.size(), others.size());
  } else if (a.kind() == Kind::object && b.kind() == Kind::object) {
    for (const std::string& key : a.keys()) {
      // A member empty in both tells nothing about likeness and is left out of the count.
      if (isNothing(a[key]) && isNothing(b[key])) continue;
      ++all;
      same += textOf(a[key]) == textOf(b[key]);
    }
  }
  return all ? double(same) / double(all) : 0;
}

// One Weaver serves a whole merge: the preferred side and the removals are fixed when it is made,
// and only the differences grow. weave is the entry point and calls itself through record and
// list.
class Weaver {
 public:
  // With no snapshots both sets of removals stay empty, and the common version alone tells what
  // was removed.
  explicit Weaver(Side preferred) : preferred_(preferred) {}
  // Where all that this side had in common with others is known (`exact`), what isn't among it is new here.
  Weaver(Side preferred, const Snapshot& here, const Snapshot& account, bool exact)
      : preferred_(preferred),
        removedHere_(unknownTo(account, here, exact)),
        removedThere_(unknownTo(here, account, exact)) {}

  // The path goes into the digests and has to match what collectEntries builds. The field picks
  // the ListKind as well as naming a difference. What is quiet passes that on to everything below
  // it.
  struct Place {
    std::string path;  // of keys and names
    std::string of;
    std::string field;
    bool quiet = false;  // a difference here is nothing to ask the user about
    std::string within;  // before the field's name, where that alone would be taken for the profile's
  };

  // The JSON text of what comes of the three.
  std::string weave(const Value& common, const Value& here, const Value& account, const Place& place) {
    std::string mine = textOf(here), other = textOf(account);
    if (mine == other) return mine;
    const std::string before = textOf(common);
    const bool none = isNothing(common);
    // If this side left the value as it was, the account's is taken, but not when that still holds
    // list entries removed here: then the merge goes on below to drop them. An empty text where
    // the ancestor has null also counts as unchanged.
    if ((before == mine || (none && isNothing(here))) && !holds(account, removedHere_, place)) return other;
    if ((before == other || (none && isNothing(account))) && !holds(here, removedThere_, place)) return mine;
    if (here.kind() == Kind::object && account.kind() == Kind::object) return record(common, here, account, place);
    if (isList(here) && isList(account)) return list(common, here, account, place);
    // From here both sides have changed the value, or a removal is in play. With "a" before, ""
    // here and "b" in the account, "b" stands without a question.
    if (isNothing(here)) return other;
    if (isNothing(account)) return mine;
    return decide(place, shownValue(here), shownValue(account)) ? mine : other;
  }

  // Whether one side is known to have removed something of this value.
  bool hasRemoved(Side side, const std::string& path, const Value& value) const {
    // Path and field are both the state key, just as EntriesOf digests the state.
    return holds(value, side == Side::here ? removedHere_ : removedThere_, {.path = path, .field = path});
  }

  std::vector<Difference> differences;

 private:
  // Whether this computer's value stands.
  bool decide(const Place& place, std::string here, std::string account) {
    // The wording is compared without case and spacing, so "Acme Inc" against "acme  inc" isn't
    // reported, though the preferred side's spelling is still the one written.
    if (!place.quiet && folded(here) != folded(account))
      differences.push_back({place.of, place.within + place.field, std::move(here), std::move(account)});
    return preferred_ == Side::here;
  }

  std::string record(const Value& common, const Value& here, const Value& account, const Place& place) {
    // This side's member order comes first, then what only the account has. A member left in the
    // common version alone was dropped by both and isn't written.
    std::vector<std::string_view> keys(here.keys().begin(), here.keys().end());
    for (const std::string& key : account.keys())
      if (std::ranges::find(keys, key) == keys.end()) keys.push_back(key);

    json::Writer out;
    out.open('{');
    // A null result is skipped where either side has null for the member, so what fell away isn't
    // written as an explicit null.
    const auto add = [&](std::string_view key, std::string_view value) {
      if (value == "null" && (here[key].isNull() || account[key].isNull())) return;
      out.key(key);
      out.raw(value);
    };
    for (const std::string_view key : keys) {
      // A group is written as a whole when its first member comes up.
      const auto group = std::ranges::find_if(groups, [&](const Names& names) { return names.front() == key; });
      // The other members are skipped only if the first one is there to write them. If neither
      // side has "start", then "end" is merged like an ordinary member.
      const bool within = std::ranges::any_of(groups, [&](const Names& names) {
        return std::ranges::find(names, key) != names.end() && std::ranges::find(keys, names.front()) != keys.end();
      });
      if (group != std::end(groups)) {
        // All members come from one side, so that the start of one job period never meets the end
        // of another, nor an amount the wrong currency.
        const Value& chosen = side(*group, common, here, account, place);
        for (const std::string_view name : *group) add(name, textOf(chosen[name]));
      } else if (within) {
        continue;  // written with its group
      } else if (key == "createdAt" || key == "updatedAt") {
        // The earlier createdAt and the later updatedAt are kept, whichever side is preferred.
        add(key, textOf(laterOrEarlier(key == "updatedAt", here[key], account[key])));
      } else {
        // The path grows by the key in the same way as in collectEntries.
        add(key, weave(common[key], here[key], account[key],
                       {.path = place.path + "/" + std::string(key),
                        .of = place.of,
                        .field = std::string(key),
                        .quiet = place.quiet || ownMembers.contains(key),
                        .within = place.within}));
      }
    }
    out.close('}');
    return std::move(out.out);
  }

  // Whose members of a group stand.
  const Value& side(const Names& group, const Value& common, const Value& here, const Value& account,
                    const Place& place) {
    // Makes two texts of a group. For comparing, a missing value and false both become "", so
    // leaving out "current" is no change. For showing, a true "current" replaces the last text,
    // the end, by "today"; this needs "current" to come after "end" in the group.
    const auto together = [&](const Value& record, bool shown) {
      std::vector<std::string> texts;
      for (const std::string_view name : group) {
        const Value& value = record[name];
        if (!shown)
          texts.push_back(isNothing(value) || (value.kind() == Kind::boolean && !value.boolean()) ? "" : textOf(value));
        else if (name != "current")
          texts.push_back(shownValue(value));
        else if (value.boolean())
          texts.back() = i18n::T("today", "hoje");
      }
      // Missing parts are dropped for showing, so a lone start has no dash after it: "2019", but
      // "2019 – 2021" with an end.
      if (shown) std::erase(texts, "");
      return text::join(texts, shown && group.front() == "start" ? " – " : " ");
    };
    const std::string mine = together(here, false), other = together(account, false), before = together(common, false);
    // The usual three-way choice, for the group as one value: the side that changed it wins, and
    // equal groups need no decision.
    if (before == mine) return account;
    if (mine == other || before == other) return here;
    // The dates are reported as one field, a salary under its first member.
    const std::string field = group.front() == "start" ? "dates" : std::string(group.front());
    return decide({.of = place.of, .field = field, .quiet = place.quiet, .within = place.within}, together(here, true),
                  together(account, true))
               ? here
               : account;
  }

  static const Value& laterOrEarlier(bool later, const Value& here, const Value& account) {
    const auto mine = Time::parse(here.string()), other = Time::parse(account.string());
    // A time that can't be read loses to one that can; if neither can be read, the account's is
    // returned.
    if (!mine || !other) return mine ? here : account;
    // With 10:00 here and 11:00 in the account, `later` gives the account's value and otherwise
    // this side's.
    return (*mine < *other) == later ? account : here;
  }

  // ---- lists --------------------------------------------------------------------------------------------------------

  using Items = std::vector<Value>;
  using Partners = std::vector<int>;  // for each entry of the second list its place in the first, or -1

  // Finds partners in passes, from the surest sign to the weakest, so that an edited entry can't
  // take the partner of an unchanged one. Each entry of either list is used at most once.
  static Partners pair(const Items& first, const Items& second, const ListKind& kind, bool similar) {
    Partners partners(second.size(), -1);
    std::vector<bool> taken(first.size());
    const auto by = [&](const auto& nameOf) {
      std::unordered_multimap<std::string, size_t> places;
      // Entries paired by an earlier pass are left out, and so are those without a name, since two
      // unnamed entries aren't the same for that.
      for (size_t i = first.size(); i-- > 0;)
        if (!taken[i])
          if (std::string name = nameOf(first[i]); !name.empty()) places.emplace(std::move(name), i);
      for (size_t j = 0; j < second.size(); ++j) {
        if (partners[j] >= 0) continue;
        auto [from, to] = places.equal_range(nameOf(second[j]));
        // Among equal names the first free place is taken, so duplicates pair in their order: two
        // "x" against two "x" give 0 and 1.
        auto best = to;
        for (auto place = from; place != to; ++place)
          if (!taken[place->second] && (best == to || place->second < best->second)) best = place;
        if (best == to) continue;
        partners[j] = int(best->second);
        taken[best->second] = true;
      }
    };
    // Joins the folded parts, and one filled part is enough: company "Acme" with only the start
    // "2020" gives "acme", an empty line and "2020". The line breaks keep an empty part in its
    // place.
    const auto named = [](const Names& names) {
      return [&names](const Value& entry) {
        if (names.empty() || entry.kind() != Kind::object) return std::string();
        std::string all;
        bool any = false;
        for (const std::string_view name : names) {
          const std::string part = folded(entry[name].string());
          any = any || !part.empty();
          all += part + "\n";
        }
        return any ? all : std::string();
      };
    };
    by(textOf);
    by(named(kind.id));
    by(named(kind.names));
    by([](const Value& entry) { return entry.kind() == Kind::string ? folded(entry.string()) : std::string(); });
    // Likeness is used only against the common version, where it means an edit. match passes
    // false, since two entries added separately may be similar and still be different.
    if (!kind.similar || !similar) return partners;

    struct Proposal {
      double score;
      size_t first, second;
    };
    std::vector<Proposal> proposals;
    for (size_t j = 0; j < second.size(); ++j)
      for (size_t i = 0; i < first.size() && partners[j] < 0; ++i)
        if (!taken[i])
          if (const double score = alike(first[i], second[j]); score > 0.5) proposals.push_back({score, i, j});
    // The best scores choose first. The sort is stable, so equal scores are settled by the order
    // in the lists and the result is repeatable.
    std::ranges::stable_sort(proposals, std::greater(), &Proposal::score);
    for (const Proposal& proposal : proposals) {
      // An earlier and better proposal may have used up either entry.
      if (taken[proposal.first] || partners[proposal.second] >= 0) continue;
      partners[proposal.second] = int(proposal.first);
      taken[proposal.first] = true;
    }
    return partners;
  }

  // One of the two lists, with where its entries stand in the others.
  struct Version {
    // Only a reference: the values given to list must outlive the Version.
    const Items& items;
    Partners common;  // of each entry
    Partners other;   // of each entry
    // Looks just at entries the common version has. Places 0, 2, 1 are rearranged; 0, -1, 2 are
    // not, as the -1 was merely added.
    bool rearranged() const {
      int last = -1;
      for (const int place : common) {
        if (place < 0) continue;
        if (place < last) return true;
        last = place;
      }
      return false;
    }
  };

  // Pairs both lists with the common one, then with each other, decides which entries stay and in
  // what order, and weaves those that both sides have.
  std::string list(const Value& common, const Value& here, const Value& account, const Place& place) {
    const ListKind& kind = kindOf(place.field);
    const Items& before = common.items();
    Version mine{here.items(), pair(before, here.items(), kind, true), Partners(here.items().size(), -1)};
    Version other{account.items(), pair(before, account.items(), kind, true), Partners(account.items().size(), -1)};
    match(mine, other, kind);

    // Who rearranged the list decides on its order.
    const bool theirs = other.rearranged() && !mine.rearranged();
    // The first list gives the order. If both sides or neither rearranged it, that is this side's.
    const Version& first = theirs ? other : mine;
    const Version& second = theirs ? mine : other;

    // What one removed stays away, unless the other changed it meanwhile; also where no ancestor is known that had it.
    const auto stays = [&](const Version& version, size_t i) {
      if (version.other[i] >= 0) return true;
      const Value& entry = version.items[i];
      // The other side removed an entry the ancestor had. With A and B before, only A here and B
      // edited in the account, B stays; if B is unchanged it goes.
      if (version.common[i] >= 0) return textOf(entry) != textOf(before[size_t(version.common[i])]);
      // No ancestor entry is known, so the other side's recorded removals are asked.
      const auto& removed = &version == &mine ? removedThere_ : removedHere_;
      return removed.empty() || !removed.contains(digestOf(place.path, entry));
    };
    struct Entry {
      // Places in the first and the second list; -1 where the entry isn't in that list.
      int first, second;
    };
    std::vector<Entry> entries;
    for (size_t i = 0; i < first.items.size(); ++i)
      if (stays(first, i)) entries.push_back({int(i), first.other[i]});
    // What only the second list has follows what it follows there.
    int after = -1;
    // With A, B, C first and A, X, B second, X goes right behind A: A, X, B, C. Setting `after` to
    // X as well keeps a run of new entries in order. Dropped entries don't move it.
    for (size_t j = 0; j < second.items.size(); ++j) {
      if (second.other[j] < 0 && stays(second, j)) {
        const auto place = std::ranges::find(entries, after, &Entry::second);
        // The check for `after < 0` is needed because entries found only in the first list also
        // have -1 as their second, and the search would stop at one of those.
        entries.insert(after < 0 || place == entries.end() ? entries.begin() : place + 1, {-1, int(j)});
        after = int(j);
      } else if (second.other[j] >= 0) {
        after = int(j);
      }
    }

    json::Writer out;
    out.open('[');
    for (const Entry& entry : entries) {
      out.item();
      const Value& one = entry.first < 0 ? nothing : first.items[size_t(entry.first)];
      const Value& two = entry.second < 0 ? nothing : second.items[size_t(entry.second)];
      if (entry.first < 0 || entry.second < 0) {
        out.raw(textOf(entry.first < 0 ? two : one));
        continue;
      }
      // An entry that both sides added has no ancestor. Weaving it against nothing fills the gaps
      // of each side from the other and leaves only real conflicts to decide.
      const int old = first.common[size_t(entry.first)];
      const Value& base = old < 0 ? nothing : before[size_t(old)];
      // The lists may have been swapped for the order, but weave needs this computer's value
      // before the account's.
      out.raw(weave(base, theirs ? two : one, theirs ? one : two,
                    {.path = inside(place.path, kind, one),
                     .of = nameOf(kind, theirs ? two : one, place),
                     .field = place.field,
                     .quiet = place.quiet,
                     .within = place.within}));
    }
    out.close(']');
    return std::move(out.out);
  }

  // Which entries of the two lists are the same: by what they came from, or because both added them.
  static void match(Version& mine, Version& other, const ListKind& kind) {
    // Both directions are set together; list relies on them agreeing.
    const auto join = [&](size_t i, size_t j) {
      mine.other[i] = int(j);
      other.other[j] = int(i);
    };
    // First by origin: two entries with the same ancestor are the same, however differently they
    // were edited. pair gives out each ancestor once, so the places are unique.
    std::unordered_map<int, size_t> places;
    for (size_t i = 0; i < mine.items.size(); ++i)
      if (mine.common[i] >= 0) places.emplace(mine.common[i], i);
    for (size_t j = 0; j < other.items.size(); ++j)
      if (const auto place = places.find(other.common[j]); other.common[j] >= 0 && place != places.end())
        join(place->second, j);

    // Then what is left on both sides. pair answers with places among the leftovers, and addedAt
    // and theirsAt lead back to places in the full lists.
    Items added, theirs;
    std::vector<size_t> addedAt, theirsAt;
    const auto collect = [](const Version& version, Items& items, std::vector<size_t>& at) {
      for (size_t i = 0; i < version.items.size(); ++i)
        if (version.other[i] < 0) {
          items.push_back(version.items[i]);
          at.push_back(i);
        }
    };
    collect(mine, added, addedAt);
    collect(other, theirs, theirsAt);
    const Partners partners = pair(added, theirs, kind, false);
    for (size_t j = 0; j < partners.size(); ++j)
      if (partners[j] >= 0) join(addedAt[size_t(partners[j])], theirsAt[j]);
  }

  // An experience gives "Engineer · Acme". Entries with nothing to show, such as highlights, go by
  // the name of the entry around them.
  static std::string nameOf(const ListKind& kind, const Value& entry, const Place& place) {
    std::vector<std::string_view> parts;
    for (const std::string_view name : kind.shown)
      if (!entry[name].string().empty()) parts.push_back(entry[name].string());
    return parts.empty() ? place.of : text::join(parts, " · ");
  }

  static bool holds(const Value& value, const std::set<std::string>& entries, const Place& place) {
    // Saves hashing the whole value when there are no removals to look for.
    if (entries.empty()) return false;
    std::set<std::string> found;
    collectEntries(place.path, place.field, value, found);
    return std::ranges::any_of(found, [&](const std::string& entry) { return entries.contains(entry); });
  }

  // What `by` has removed, and the other one can't have put back since: it doesn't know of the removal.
  static std::set<std::string> unknownTo(const Snapshot& other, const Snapshot& by, bool exact) {
    // A removal counts if the other side had the entry and hasn't seen it removed. A removal
    // without Born doesn't say which uploads had the entry, so it counts only when `exact` is
    // false. One without Upload can't be known to the other side yet.
    std::set<std::string> entries;
    for (const Removal& removal : by.Removed) {
      const auto from = [&](const std::string& upload) { return Covers(other.Uploads, {upload}); };
      const bool had = removal.Born.empty() ? !exact : std::ranges::any_of(removal.Born, from);
      const bool knows = !removal.Upload.empty() && from(removal.Upload);
      if (had && !knows) entries.insert(removal.Entry);
    }
    return entries;
  }

  const Side preferred_;
  // Digests of what this side removed and the account may still hold, and the reverse.
  const std::set<std::string> removedHere_, removedThere_;
};

// Goes through JSON text so that records of any type can be woven alike; if that can't be read
// back, the value is null.
template <class T>
Value valueOf(const T& record) {
  return json::read<Value>(json::write(record)).value_or(Value());
}
Value parsed(const std::string& text) { return json::read<Value>(text).value_or(Value()); }

// A missing key and an empty value are the same to the callers.
std::string stateOf(const Snapshot& snapshot, const std::string& key) {
  const auto value = snapshot.State.find(key);
  return value == snapshot.State.end() ? "" : value->second;
}

// A value of the app state. Only the settings of the search are anything that the user could decide on.
std::string weaveState(Weaver& weaver, const std::string& key, const std::string& common, const std::string& here,
                       const std::string& account, Side preferred) {
  // An empty value means not stored, so the other side's is taken without asking.
  if (here == account || account.empty()) return here;
  if (here.empty()) return account;
  const Value mine = parsed(here), other = parsed(account);
  // Only one side changed it, so its value is taken whole, unless it still holds entries which the
  // other side removed.
  if (common == account && !weaver.hasRemoved(Side::account, key, mine)) return here;
  if (common == here && !weaver.hasRemoved(Side::here, key, other)) return account;
  const std::string& chosen = preferred == Side::here ? here : account;
  // The greater text wins, whichever side is preferred.
  if (key == "bank.lastInterviewAt") return std::max(here, account);
  if (key == store::SettingsKey) {
    // Without a common version nobody can tell a choice from a default.
    if (common.empty() || mine.kind() != Kind::object || other.kind() != Kind::object) return chosen;
    const std::string woven =
        weaver.weave(parsed(common), mine, other, {.path = key, .field = "settings", .within = "settings."});
    // The program's own searches follow the profile, which may be another one now: they are made anew.
    const Value settings = parsed(woven);
    // The woven settings are kept as they are only while both sides agree on this key; otherwise
    // they are written again without it.
    if (textOf(mine["autoSearchKey"]) == textOf(other["autoSearchKey"])) return woven;
    json::Writer out;
    out.open('{');
    for (const std::string& name : settings.keys())
      if (name != "autoSearchKey") out.member(name, settings[name]);
    out.close('}');
    return std::move(out.out);
  }
  if ((mine.kind() == Kind::array && other.kind() == Kind::array) ||
      (mine.kind() == Kind::object && other.kind() == Kind::object))
    return weaver.weave(parsed(common), mine, other, {.path = key, .field = key, .quiet = true});
  // Reached only when no common value settles it. With none known, "true" here and "false" in the
  // account give "true"; a flag that one side has switched off since the common version was
  // already returned above.
  return here == "true" || account == "true" ? "true" : chosen;
}

}  // namespace

Combined Combine(const std::optional<Snapshot>& common, const Snapshot& here, const Snapshot& account, Side preferred) {
  // `exact` holds when the common version includes every upload this side builds on; comparing
  // with it then shows the removals that have no Born.
  Weaver weaver(preferred, here, account, Covers(common ? common->Uploads : Lineage(), here.Uploads));
  // Uploads and Removed of the result aren't filled in here; Ledger::SeenEntry sets them itself.
  Combined combined{.Snapshot = {.Format = here.Format, .UpdatedAt = std::max(here.UpdatedAt, account.UpdatedAt)}};
  Snapshot& snapshot = combined.Snapshot;

  // What a profile begins with is nobody's choice.
  const profile::Layers fresh{{std::string(profile::SourceUser), profile::New()}};
  // Without a common version a new profile serves as ancestor, so a field still at its starting
  // value gives way to one that was filled in.
  const profile::Layers& before = common ? common->Sources : fresh;
  std::set<profile::Source> sources;
  for (const auto* layers : {&here.Sources, &account.Sources})
    for (const auto& [source, layer] : *layers) sources.insert(source);
  for (const profile::Source& source : sources) {
    const auto of = [&](const profile::Layers& layers) {
      const auto layer = layers.find(source);
      return layer == layers.end() ? Value() : valueOf(layer->second);
    };
    // Differences in layers other than the user's own are settled by preference and not reported.
    const bool imported = source != profile::SourceUser;
    const std::string woven =
        weaver.weave(of(before), of(here.Sources), of(account.Sources), {.path = source, .quiet = imported});
    // A null means that the layer is gone, for instance removed here and unchanged in the account.
    if (woven != "null") snapshot.Sources[source] = json::read<profile::Profile>(woven).value_or(profile::Profile());
  }

  const std::vector<profile::Achievement> none;
  const std::string bank = weaver.weave(valueOf(common ? common->Achievements : none), valueOf(here.Achievements),
                                        valueOf(account.Achievements),
                                        {.path = "achievements", .field = "achievements", .within = "achievement."});
  snapshot.Achievements = json::read<std::vector<profile::Achievement>>(bank).value_or(none);
  // As the database orders them.
  std::ranges::sort(snapshot.Achievements, [](const auto& a, const auto& b) {
    // Newest first, and the ID settles equal times, so the order doesn't depend on which side came
    // first.
    return a.UpdatedAt != b.UpdatedAt ? a.UpdatedAt > b.UpdatedAt : a.ID < b.ID;
  });

  // Only synced keys get into the result, and empty values are left out.
  for (const std::string& key : SyncedKeys())
    if (std::string value = weaveState(weaver, key, common ? stateOf(*common, key) : "", stateOf(here, key),
                                       stateOf(account, key), preferred);
        !value.empty())
      snapshot.State.emplace(key, std::move(value));
  // Must follow the last weave, as every call may add to them.
  combined.Differences = std::move(weaver.differences);
  return combined;
}

// The starting paths are the ones Combine gives to the Weaver: the source, "achievements" or the
// state key. If they differ, recorded removals are no longer recognized.
std::set<std::string> EntriesOf(const Snapshot& snapshot) {
  std::set<std::string> entries;
  for (const auto& [source, layer] : snapshot.Sources) collectEntries(source, "", valueOf(layer), entries);
  collectEntries("achievements", "achievements", valueOf(snapshot.Achievements), entries);
  for (const auto& [key, value] : snapshot.State) collectEntries(key, key, parsed(value), entries);
  return entries;
}

// Has no removals to go by, drops the differences, and returns `here` if the woven text can't be
// read.
profile::Profile Combine(const profile::Profile& common, const profile::Profile& here, const profile::Profile& other) {
  Weaver weaver(Side::here);
  return json::read<profile::Profile>(weaver.weave(valueOf(common), valueOf(here), valueOf(other), {})).value_or(here);
}

}  // namespace quillon::sync
