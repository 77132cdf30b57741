/*
 * Compares, cleans and merges entries of the achievements bank, and turns them into text and tags.
 * MergeAchievements is where it comes together: it normalizes each incoming entry, looks for its
 * match by id and then by key, and then adds, replaces, combines or drops it. Normalizing has to
 * come first, because both the source and the id that the later steps rely on may only be filled
 * in there.
 */
#include "profile/achievement.h"

#include <array>

#include "base/digest.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

bool sameFigure(const Metric& a, const Metric& b) {
  return norm(a.Value) == norm(b.Value) && norm(a.Unit) == norm(b.Unit);
}

// Adds the metrics that have a value and aren't there yet; the label plays no part. A given list makes the result
// given.
void addMetrics(List<Metric>& list, const List<Metric>& more) {
  if (more.present()) list.makePresent();
  // Compares with the list as it grows, so repeats within the added metrics go too. Of two metrics
  // "22" and "%" with different labels, the first one stays, with its label.
  for (const Metric& metric : more)
    if (!text::isBlank(metric.Value) &&
        std::none_of(list.begin(), list.end(), [&](const Metric& known) { return sameFigure(known, metric); }))
      list.push_back(metric);
}

void addTexts(List<std::string>& list, const List<std::string>& more) {
  if (more.present()) list.makePresent();
  for (const std::string& text : more)
    if (!text::isBlank(text) && !containsNorm(list, text)) list.push_back(trimmed(text));
}

// Takes const and other entries alike and returns pointers into them. The fixed order lets
// combined() pair the texts of two entries by index.
constexpr auto texts = [](auto& entry) {  // every text but the id
  return std::array{&entry.Title,
                    &entry.Situation,
                    &entry.Task,
                    &entry.Action,
                    &entry.Result,
                    &entry.Domain,
                    &entry.Start,
                    &entry.End,
                    &entry.Experience.Company,
                    &entry.Experience.Title,
                    &entry.Experience.Project};
};

// Ranks the sources for combined(): the user, then an interview, then a résumé, then anything
// else.
int standing(const Achievement& entry) {
  if (entry.Source == SourceUser) return 3;
  if (entry.Source == SourceInterview) return 2;
  return entry.Source == SourceResume ? 1 : 0;
}

// Two versions of one entry, neither typed by the user: the better source tells it, the other fills the blanks.
Achievement combined(const Achievement& found, const Achievement& incoming) {
  // On a tie the incoming entry tells it, so a résumé read again updates what the earlier one
  // said. An interview (2) in the bank stands against a résumé (1), which then only fills blanks.
  const bool keep = standing(found) > standing(incoming);
  const Achievement& filler = keep ? incoming : found;
  Achievement out = keep ? found : incoming;
  // The bank's id stays even when the incoming version wins, so whatever refers to the entry by id
  // still finds it.
  out.ID = found.ID;
  out.CreatedAt = found.CreatedAt.isZero() ? incoming.CreatedAt : found.CreatedAt;
  const auto own = texts(out);
  const auto other = texts(filler);
  for (size_t i = 0; i < own.size(); ++i)
    if (text::isBlank(*own[i])) *own[i] = trimmed(*other[i]);
  addMetrics(out.Metrics, filler.Metrics);
  addTexts(out.Skills, filler.Skills);
  addTexts(out.Tech, filler.Tech);
  addTexts(out.RoleTypes, filler.RoleTypes);
  out.UpdatedAt = std::max(found.UpdatedAt, incoming.UpdatedAt);
  return out;
}

}  // namespace

std::string Metric::String() const {
  std::string value = trimmed(Value);
  const std::string unit = trimmed(Unit);
  if (unit.empty()) return value;
  if (unit == "%" || unit == "×" || unit == "x" || unit == "X") return value + unit;
  // Decoding reads one character, and the sizes match only if that is the whole unit. "$" goes in
  // front, while "US$" falls through and is written after the value with a space.
  if (const text::Decoded sign = text::decode(unit); size_t(sign.size) == unit.size() && text::isCurrency(sign.rune))
    return unit + value;
  return value + " " + unit;
}

std::string Achievement::Text() const {
  std::vector<std::string> lines;
  for (const std::string* part : {&Title, &Situation, &Task, &Action, &Result}) lines.push_back(trimmed(*part));
  for (const Metric& metric : Metrics) {
    const std::string label = trimmed(metric.Label);
    lines.push_back(label.empty() ? metric.String() : fmt::format("{}: {}", label, metric.String()));
  }
  std::erase_if(lines, [](const std::string& line) { return text::isBlank(line); });
  return text::join(lines, "\n");
}

std::vector<std::string> Achievement::Tags() const {
  std::vector<std::string> tags(Skills);
  tags.insert(tags.end(), Tech.begin(), Tech.end());
  tags.insert(tags.end(), RoleTypes.begin(), RoleTypes.end());
  if (std::string domain = trimmed(Domain); !domain.empty()) tags.push_back(std::move(domain));
  return tags;
}

std::string AchievementKey(const Achievement& achievement) {
  const AchievementLink& link = achievement.Experience;
  return fmt::format("{}|{}|{}|{}", norm(achievement.Title), norm(link.Company), norm(link.Title), norm(link.Project));
}

// "Cut p99 latency by 22%" gives "cut-p99-latency-by-22", a dash and six hex digits. The digits
// come from the key, so the same title at two companies gets different ids.
std::string AchievementID(const Achievement& achievement) {
  constexpr size_t enough = 40;
  std::string slug;
  bool gap = false;
  for (const char32_t rune : text::runes(text::lower(achievement.Title))) {
    if (slug.size() >= enough) break;
    // Characters outside ASCII count as gaps, which keeps the cast to char below lossless. A run
    // of them becomes one dash, written only before the next kept character, so the slug neither
    // starts nor ends with one.
    if (rune >= 0x80 || !(text::isLetter(rune) || text::isDigit(rune))) {
      gap = true;
      continue;
    }
    if (gap && !slug.empty()) slug += '-';
    gap = false;
    slug += char(rune);
  }
  if (slug.empty()) slug = "achievement";
  return fmt::format("{}-{}", slug, sha256Hex(AchievementKey(achievement)).substr(0, 6));
}

void NormalizeAchievement(Achievement& achievement) {
  for (std::string* text : texts(achievement)) *text = trimmed(*text);
  achievement.ID = trimmed(achievement.ID);
  for (List<std::string>* list : {&achievement.Skills, &achievement.Tech, &achievement.RoleTypes})
    *list = cleaned(*list);
  // Adding to an empty list is what removes blank and repeated metrics, while a given but empty
  // list stays given.
  List<Metric> metrics;
  for (Metric& metric : achievement.Metrics)
    metric = {.Value = trimmed(metric.Value), .Unit = trimmed(metric.Unit), .Label = trimmed(metric.Label)};
  addMetrics(metrics, achievement.Metrics);
  achievement.Metrics = std::move(metrics);
  // An entry without a source counts as typed by the user, so in a merge it replaces its match and
  // ignores the dismissed marks.
  if (achievement.Source.empty()) achievement.Source = SourceUser;
  // Comes last, because the id is derived from the cleaned title and link.
  if (achievement.ID.empty()) achievement.ID = AchievementID(achievement);
}

int FindAchievement(const std::vector<Achievement>& list, const Achievement& achievement) {
  // The whole list is searched by id before any key is compared, so an entry that was retitled is
  // still found. An unknown id falls back to the key.
  if (!achievement.ID.empty())
    for (size_t i = 0; i < list.size(); ++i)
      if (list[i].ID == achievement.ID) return int(i);
  const std::string key = AchievementKey(achievement);
  for (size_t i = 0; i < list.size(); ++i)
    if (AchievementKey(list[i]) == key) return int(i);
  return -1;
}

List<Achievement> MergeAchievements(const List<Achievement>& bank, const std::vector<Achievement>& incoming,
                                    const std::vector<std::string>& dismissed) {
  const std::set<std::string_view> marks(dismissed.begin(), dismissed.end());
  List<Achievement> merged = bank;
  for (Achievement entry : incoming) {
    NormalizeAchievement(entry);
    const bool typed = entry.Source == SourceUser;
    // Searches the merged list and not the bank, so two incoming entries for the same
    // accomplishment also end up as one.
    const int at = FindAchievement(merged, entry);
    if (at < 0) {
      if (typed || (!marks.contains("id:" + entry.ID) && !marks.contains("key:" + AchievementKey(entry))))
        merged.push_back(std::move(entry));
      continue;
    }
    Achievement& found = merged[size_t(at)];
    // A typed entry replaces the match whole, apart from its id and creation time. One that isn't
    // typed is combined with its match, or dropped when that match is the user's own.
    if (typed) {
      entry.ID = found.ID;
      if (!found.CreatedAt.isZero()) entry.CreatedAt = found.CreatedAt;
      found = std::move(entry);
    } else if (found.Source != SourceUser) {
      found = combined(found, entry);
    }
  }
  return merged;
}

}  // namespace quillon::profile
