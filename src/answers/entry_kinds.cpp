#include "answers/entry_kinds.h"

#include <algorithm>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/language_entries.h"
#include "answers/referee_entries.h"
#include "answers/told_by_profile_internal.h"

namespace quillon::answers {
namespace {

using All = std::vector<EntryNames>;

template <class List, class Names>
All each(const List& list, Names&& names) {
  All all;
  for (const auto& one : list) all.push_back(names(one));
  return all;
}
template <EntryKind kind>
bool isHistory(std::string_view words) {
  return HistoryNamed(words) == kind;
}

struct Row {
  EntryKind Kind;
  std::string_view Heading;
  bool (*IsNamed)(std::string_view words);
  All (*Entries)(const profile::Profile& profile);
};
constexpr Row rows[]{
    {EntryKind::Job, "Employment", isHistory<EntryKind::Job>,
     [](const profile::Profile& profile) {
       return each(JobsLatestFirst(profile), [](const auto* job) { return EntryNames{job->Company, {job->Title}}; });
     }},
    {EntryKind::School, "Education", isHistory<EntryKind::School>,
     [](const profile::Profile& profile) {
       return each(profile.Education, [](const auto& one) { return EntryNames{one.School, {one.Field, one.Degree}}; });
     }},
    {EntryKind::Certificate, "Certifications", NamesCertificates,
     [](const profile::Profile& profile) {
       return each(profile.Certs, [](const auto& text) { return EntryNames{readCertificate(text).Name, {}}; });
     }},
    {EntryKind::Referee, "References", NamesReferees,
     [](const profile::Profile& profile) {
       return each(refereesTold(profile), [](const auto& name) { return EntryNames{name, {}}; });
     }},
    {EntryKind::Language, "Languages", NamesLanguages, [](const profile::Profile& profile) {
       return each(profile.Languages, [](const auto& language) { return EntryNames{language.Name, {}}; });
     }}};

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
