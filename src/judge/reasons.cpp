/*
 * Writes the reasons for setting a job aside as short English texts, and turns such a text back
 * into a kind and a label for the interface. Both directions use the same constants, so writing
 * and reading can't drift apart. The public functions fill in a form, and explain() tries the
 * forms in turn, with or without building a label.
 */
#include "judge/reasons.h"

#include <optional>

#include "base/text.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// A reason consists of a fixed beginning, a variable text and a fixed end. The same record is used to write and to read
// it.
struct Form {
  std::string_view before, after;

  std::string write(std::string_view about) const { return fmt::format("{}{}{}", before, about, after); }
  std::optional<std::string_view> read(std::string_view reason) const {
    // The length is checked because beginning and end could share characters. "title names a place
    // outside preferred locations" fits both parts of titlePlace, but they overlap in one blank,
    // and the subtraction below would wrap around.
    if (reason.size() < before.size() + after.size() || !reason.starts_with(before) || !reason.ends_with(after))
      return {};
    return text::trim(reason.substr(before.size(), reason.size() - before.size() - after.size()));
  }
};
// Reasons are stored with the jobs, so after a change of wording the old ones would no longer be
// recognised and would fall under KindOther. The three forms that begin with "title " are told
// apart by their ends.
constexpr Form talentPool{"title ", " is a talent pool, not an opening"};
constexpr Form titlePlace{"title ", " names a place outside preferred locations"};
constexpr Form role{"title ", " doesn't match target roles"};
constexpr Form location{"location ", " is outside preferred locations"};
constexpr Form stale{"posted ", ", over six months ago"};
constexpr Form workMode{"work mode ", ""};
constexpr Form company{"excluded company: ", ""};
constexpr Form language{"requires ", ""};
constexpr Form residence{"only open to candidates in ", ""};
// WorkModeReason puts this between the two modes, and explain() cuts there again.
constexpr std::string_view conflicts = "conflicts with preference";

// A mode that isn't one of the three known ones is shown as it was written, with a capital.
std::string modeLabel(std::string_view text) {
  const std::string_view mode = NormalizeWorkMode(text);
  if (mode == Hybrid) return "Hybrid";
  if (mode == Onsite) return "On-site";
  if (mode == Remote) return "Remote";
  return Capitalize(text);
}

std::string withDetail(std::string_view label, std::string_view detail) {
  return detail.empty() ? std::string(label) : fmt::format("{} · {}", label, detail);
}

}  // namespace

std::string TalentPoolReason(std::string_view title) { return talentPool.write(title); }
std::string TitlePlaceReason(std::string_view title) { return titlePlace.write(title); }
std::string RoleReason(std::string_view title) { return role.write(title); }
std::string LocationReason(std::string_view place) { return location.write(place); }
std::string StaleReason(std::string_view day) { return stale.write(day); }
// "hybrid" and "remote" give "work mode hybrid conflicts with preference remote", which explain()
// turns into "Hybrid (you want remote)".
std::string WorkModeReason(std::string_view mode, std::string_view wanted) {
  return workMode.write(fmt::format("{} {} {}", mode, conflicts, wanted));
}
std::string CompanyReason(std::string_view name) { return company.write(name); }
std::string LanguageReason(std::string_view languages) { return language.write(languages); }
std::string ResidenceReason(std::string_view place) { return residence.write(place); }

namespace {

// The kind of a reason. If `text` isn't null, it gets the text for the interface.
std::string_view explain(std::string_view reason, std::string* label) {
  // The text comes as a function and is called just when a label is wanted, so KindOfReason builds
  // no strings for it.
  const auto is = [&](std::string_view kind, const auto& text) {
    if (label) *label = text();
    return kind;
  };
  const auto says = [](std::string_view text) { return [text] { return std::string(text); }; };
  // Has to come first, as the forms compare from the very first character.
  reason = text::trim(reason);
  // At most one form fits a reason, since they differ in their beginning or, for titles, in their
  // end. The order of these checks is therefore free, apart from the fallback at the end.
  if (talentPool.read(reason)) return is(KindTalentPool, says("A talent pool, not an opening"));
  if (titlePlace.read(reason)) return is(KindLocation, says("Outside your locations · named in the title"));
  if (role.read(reason)) return is(KindRole, says("Not one of your roles"));
  // A match with an empty place still counts as a match; withDetail then shows the label alone.
  if (const auto place = location.read(reason))
    return is(KindLocation, [&] { return withDetail("Outside your locations", *place); });
  if (stale.read(reason)) return is(KindStale, says("Posted over six months ago"));
  if (const auto modes = workMode.read(reason))
    return is(KindWorkMode, [&] {
      const auto [mode, wanted, found] = text::cut(*modes, conflicts);
      // The beginning matched but the middle phrase is missing, so there are no two modes to show.
      if (!found) return std::string("Not your work mode");
      return fmt::format("{} (you want {})", modeLabel(text::trim(mode)), text::lower(modeLabel(text::trim(wanted))));
    });
  if (const auto name = company.read(reason))
    return is(KindCompany, [&] { return withDetail("On your excluded companies", *name); });
  if (const auto names = language.read(reason))
    return is(KindLanguage, [&] { return fmt::format("Needs {}", *names); });
  if (const auto place = residence.read(reason))
    return is(KindResidence, [&] { return fmt::format("Only for candidates in {}", *place); });
  if (reason == PCDReason) return is(KindPCD, says("Only for people with disabilities (PCD)"));
  return is(KindOther, [&] { return Capitalize(reason); });
}

}  // namespace

Explanation ExplainReason(std::string_view reason) {
  Explanation explained;
  // The kind is a view of a constant, not of `reason`, so it outlives the text passed in.
  explained.Kind = explain(reason, &explained.Label);
  return explained;
}
std::string_view KindOfReason(std::string_view reason) { return explain(reason, nullptr); }

std::string Capitalize(std::string_view text) {
  if (text.empty()) return {};
  const text::Decoded first = text::decode(text);
  // Text that doesn't begin with valid UTF-8 comes back unchanged.
  if (!first.valid) return std::string(text);
  std::string out;
  text::append(out, text::upper(first.rune));
  // Skips the bytes of the decoded character, not one byte: "é" takes two, and its capital is
  // written separately because it may differ in length.
  return out.append(text.substr(size_t(first.size)));
}

}  // namespace quillon::judge
