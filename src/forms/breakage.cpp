/*
 * Turns a mismatch between a site and its description into a report and hands it to the run's
 * receiver. The report carries two views of the page: a structure read by a script, and an outline
 * with one line per field and button, which can be built from lists already read or from the live
 * page. Both views have the candidate's details replaced before they are shortened and passed on.
 */
#include "forms/breakage.h"

#include <filesystem>

#include "answers/wording.h"
#include "base/text.h"
#include "forms/form_scripts_internal.h"

namespace quillon::forms {

// With an adapter "acme", the What "upload" and the other two texts blank, this gives "acme:
// upload: its rules failed; fallback: none".
std::string Breakage::Message() const {
  const auto or_ = [](const std::string& text, std::string_view otherwise) {
    return text::isBlank(text) ? std::string(otherwise) : text;
  };
  return fmt::format("{}: {}: {} failed; fallback: {}", Adapter, What, or_(Tried, "its rules"), or_(Fallback, "none"));
}
std::string Breakage::Context() const { return fmt::format("apply/{} {} step {}", Adapter, Host, Step); }

namespace {

// Pages greet people by their names and show their files, so these are removed from reports.
void removeCandidate(const answers::Applicant& applicant, std::string& text) {
  const auto& basics = applicant.Profile.Basics;
  const auto nameOf = [](const std::string& file) { return std::filesystem::path(file).filename().string(); };
  // The full name comes before its first word: the other way round, "Ana Silva" would become "…
  // Silva" and the surname would stay. Texts of one or two bytes are skipped, since replacing them
  // would tear up ordinary words.
  for (const std::string& own : {basics.Name, std::string(text::cut(basics.Name, " ").before), basics.Email,
                                 basics.Phone, nameOf(applicant.ResumePath), nameOf(applicant.CoverLetterPath)})
    if (own.size() > 2) text = text::replaceAll(text, own, "…");
}

}  // namespace

void Report(Run& run, Breakage breakage) {
  // The zero byte keeps the two parts apart, so "ab" with "c" and "a" with "bc" count as different
  // reports.
  if (!run.Reported.insert(breakage.What + '\0' + breakage.Fallback).second) return;
  if (breakage.Adapter.empty()) breakage.Adapter = run.AdapterName.empty() ? "unknown" : run.AdapterName;
  // With this the site's description can be corrected.
  static const std::string structure = browser::PageScript(scripts::pageStructure);
  // The page is only queried when somebody takes the report. If the call fails, the report goes
  // out without a structure.
  if (run.Offers.Broken) breakage.Structure = run.Tab.Call<std::string>(run.Life, structure, 400).value_or("");
  removeCandidate(run.Applicant, breakage.Structure);
  // Shortened only after the removal, because a name cut in half at the limit would no longer be
  // found.
  breakage.Structure = text::firstBytes(breakage.Structure, 16384);
  removeCandidate(run.Applicant, breakage.Outline);
  removeCandidate(run.Applicant, breakage.Tried);
  breakage.Outline = text::firstBytes(breakage.Outline, 8192);
  if (run.Offers.Broken) run.Offers.Broken(breakage);
}

std::string FormOutline(const std::vector<answers::Control>& fields, const std::vector<PageControl>& controls) {
  std::string outline;
  for (const answers::Control& field : fields) {
    std::string label = answers::CleanLabel(text::trim(field.Label));
    // A field without a usable label is still recognisable by its placeholder.
    if (label.empty()) label = answers::CleanLabel(text::trim(field.Placeholder));
    outline += fmt::format("field {} {}{}", field.Kind, text::quoted(text::firstCharacters(text::trim(label), 80)),
                           field.Required ? " *" : "");
    if (!field.Options.empty()) outline += fmt::format(" [{} options]", field.Options.size());
    outline += '\n';
  }
  for (const PageControl& control : controls)
    outline +=
        fmt::format("button {} {}{}\n", control.Type, text::quoted(text::firstCharacters(text::trim(control.Text), 60)),
                    control.InForm ? " in-form" : "");
  return outline;
}

std::string OutlineOf(const Run& run, std::string_view root) {
  const auto fields = run.Tab.Call<std::vector<answers::Control>>(run.Life, DiscoverScript(), root, "", false);
  // If the fields can't be read, the outline still lists the buttons.
  return FormOutline(fields.value_or(std::vector<answers::Control>()), PageControls(run, root));
}

}  // namespace quillon::forms
