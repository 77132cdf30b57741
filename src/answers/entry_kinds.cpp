#include "answers/entry_kinds.h"

#include <algorithm>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/language_entries.h"
#include "answers/referee_entries.h"
#include "answers/referees_internal.h"

namespace quillon::answers {
namespace {

using All = std::vector<EntryNames>;

struct Row {
  EntryKind Kind;
  std::string_view Heading;
  bool (*IsNamed)(std::string_view words);
  All (*Entries)(const profile::Profile& profile);
};

template <EntryKind kind>
bool isHistory(std::string_view words) {
  return HistoryNamed(words) == kind;
}

All jobs(const profile::Profile& profile) {
  All all;
  for (const profile::Experience* const job : JobsLatestFirst(profile)) all.push_back({job->Company, {job->Title}});
  return all;
}
All schools(const profile::Profile& profile) {
  All all;
  for (const profile::Education& school : profile.Education)
    all.push_back({school.School, {school.Field, school.Degree}});
  return all;
}
All referees(const profile::Profile& profile) {
  All all;
  for (const std::string& name : refereesTold(profile)) all.push_back({name, {}});
  return all;
}
All certificates(const profile::Profile& profile) {
  All all;
  for (const std::string& text : profile.Certs) all.push_back({readCertificate(text).Name, {}});
  return all;
}
All languages(const profile::Profile& profile) {
  All all;
  for (const profile::Language& language : profile.Languages) all.push_back({language.Name, {}});
  return all;
}

constexpr Row rows[]{{EntryKind::Job, "Employment", isHistory<EntryKind::Job>, jobs},
                     {EntryKind::School, "Education", isHistory<EntryKind::School>, schools},
                     {EntryKind::Certificate, "Certifications", NamesCertificates, certificates},
                     {EntryKind::Referee, "References", NamesReferees, referees},
                     {EntryKind::Language, "Languages", NamesLanguages, languages}};

const Row& rowOf(EntryKind kind) { return *std::ranges::find(rows, kind, &Row::Kind); }

}  // namespace

std::optional<EntryKind> EntriesNamed(std::string_view words) {
  for (const Row& row : rows)
    if (row.IsNamed(words)) return row.Kind;
  return std::nullopt;
}

std::string_view HeadingOf(EntryKind kind) { return rowOf(kind).Heading; }

All EntriesOf(EntryKind kind, const profile::Profile& profile) { return rowOf(kind).Entries(profile); }

}  // namespace quillon::answers
