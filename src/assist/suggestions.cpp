/*
 * Generates suggestions for the user's LinkedIn profile, fills them in one at a time through an
 * assisted step, and records which are applied. A new set is built from the candidate's data and
 * the last profile read from LinkedIn, the baseline, and its creation time names the set that the
 * marks belong to. To apply one, fill has plan turn its key into a task and gives that to
 * Steps::Start, together with a callback that marks the suggestion once LinkedIn has taken it.
 * Marks can also be set and cleared by hand, for more kinds of key than plan can fill in.
 */
#include "assist/suggestions.h"

#include <algorithm>

#include "base/text.h"
#include "i18n/i18n.h"
#include "tasks/candidate.h"

namespace quillon::assist {
namespace {

constexpr std::string_view skillPrefix = "skill:", rolePrefix = "exp:";
constexpr size_t identityLength = 64;

std::string skillKey(std::string_view skill) { return fmt::format("{}{}", skillPrefix, skill); }
bool contains(const std::vector<std::string>& keys, std::string_view key) {
  return std::ranges::find(keys, key) != keys.end();
}

Error notRead() {
  return i18n::Errorf("your LinkedIn profile hasn't been read yet: read it in Profile → Sources, then try again",
                      "seu perfil do LinkedIn ainda não foi lido: leia em Perfil → Fontes e tente de novo")
      .error();
}

// The change on LinkedIn has already happened, so the text has to say both: it was saved there,
// and the record here is missing.
std::string notRecorded(const Error& error) {
  return i18n::Sprintf("Saved on LinkedIn, but couldn't record it here: {}",
                       "Salvo no LinkedIn, mas não foi possível registrar aqui: {}", error);
}

// A step for one suggestion, and the key under which it counts as applied.
struct Planned {
  std::string key;
  linkedin::Task task;
};
Result<Planned> plan(const std::vector<profile::Experience>& positions, std::string_view key,
                     const std::vector<std::string>& applied, const store::LinkedInSuggestions& suggestions) {
  Planned planned{.key = std::string(key)};
  if (key == "headline") {
    planned.task = {.Kind = std::string(linkedin::TaskHeadline), .Text = suggestions.Headline};
  } else if (key == "about") {
    planned.task = {.Kind = std::string(linkedin::TaskAbout), .Text = suggestions.About};
  } else if (key == "skills") {
    // "skills" stands for the next skill still to be added, and the step gets that skill's own
    // key. With "Go", a blank and "SQL" suggested and "skill:Go" applied, the task is to add "SQL"
    // under "skill:SQL".
    const auto next = std::ranges::find_if(suggestions.SkillsToAdd, [&](const std::string& skill) {
      return !text::isBlank(skill) && !contains(applied, skillKey(skill));
    });
    if (next == suggestions.SkillsToAdd.end())
      return i18n::Errorf("every suggested skill is added already",
                          "todas as competências sugeridas já foram adicionadas");
    planned = {skillKey(*next), {.Kind = std::string(linkedin::TaskSkill), .Text = *next}};
  } else if (key.starts_with(rolePrefix) || key.starts_with("exp-")) {
    const auto& edits = suggestions.ExperienceEdits;
    const auto isMeant = [&](const tasks::ExperienceEdit& edit) {
      // Without the check for an empty ID, the bare key "exp:" would match an edit that isn't tied
      // to a position. A key with "exp-" can't match here at all, and ends in the error that asks
      // for new suggestions.
      return !edit.ExperienceID.empty() && key == fmt::format("{}{}", rolePrefix, edit.ExperienceID);
    };
    const auto edit = std::ranges::find_if(edits, isMeant);
    // Exactly one edit may carry the ID. With two there is no telling which text is meant, so
    // nothing is filled in, just as when the position can't be found in the profile.
    const profile::Experience* position = edit != edits.end() && std::ranges::count_if(edits, isMeant) == 1
                                              ? tasks::ResolveExperience(positions, *edit)
                                              : nullptr;
    if (!position)
      return i18n::Errorf("experience changed or is ambiguous; regenerate suggestions",
                          "a experiência mudou ou é ambígua; gere as sugestões novamente");
    planned.task = {.Kind = std::string(linkedin::TaskExperience),
                    .Text = edit->Description,
                    .PositionID = position->ID,
                    .Company = position->Company,
                    .Title = position->Title};
  } else {
    // Keys with "skill:" or "note-" end up here too: they can be marked by hand but not filled in.
    return i18n::Errorf("{} can't be filled in on LinkedIn by the app", "o app não consegue preencher {} no LinkedIn",
                        text::quoted(key));
  }
  return planned;
}

}  // namespace

bool ValidSuggestionKey(std::string_view key) {
  if (key == "headline" || key == "about" || key == "skills") return true;
  if (key.starts_with(skillPrefix)) return !text::isBlank(key.substr(skillPrefix.size()));
  // The prefix has 4 characters, so the whole key must have 68. Only the length is checked, not
  // what the characters are.
  if (key.starts_with(rolePrefix)) return key.size() == rolePrefix.size() + identityLength;
  for (const std::string_view prefix : {"exp-", "note-"}) {
    if (!key.starts_with(prefix)) continue;
    const std::string_view place = key.substr(prefix.size());
    const auto number = text::integer(place);
    // Writing the number out again must give the same text, so each place has one spelling:
    // "exp-7" passes and "exp-07" doesn't. Otherwise one suggestion could be marked under two
    // keys.
    return number && *number >= 0 && std::to_string(*number) == place;
  }
  return false;
}

// ---- asking for them ----------------------------------------------------------------------------------------------

Result<store::LinkedInSuggestions> Suggestions::OptimizeLinkedIn() {
  // A second request fails at once instead of waiting. The turn is held to the end of the
  // function, so two sets can't be generated and stored across each other.
  const Turn::Hold alone = optimizing_.tryTake();
  if (!alone)
    return i18n::Errorf("LinkedIn suggestions are already being generated",
                        "as sugestões para o LinkedIn já estão sendo geradas");
  // Generating takes time, and the user may change meanwhile; CheckPerson compares against this
  // before anything is stored.
  const int64_t person = *outside_.Person;
  Outside::Candidate candidate = TRY(outside_.candidate());
  const auto baseline = TRY(ReadBaseline(outside_.Store));
  if (!baseline) return fail(notRead());
  // Needs the candidate's layers and the same baseline that the request below gets. Its roles go
  // into the request; the ambiguous ones are kept for the stored set.
  Complements complements = LinkedInComplements(candidate.Layers, TRY(outside_.Seen()),
                                                TRY(outside_.Store.Achievements()), baseline->Profile);

  tasks::OptimizeLinkedInRequest request;
  request.Profile = std::move(candidate.Profile);
  request.LinkedIn = baseline->Profile;
  request.Complements = std::move(complements.Roles);
  auto answer = outside_.Optimize(outside_.Run, std::move(request));
  if (!answer)
    return i18n::Errorf("optimize LinkedIn profile: {}", "gerar sugestões para o LinkedIn: {}", answer.error());
  // Counted before the person is checked, so an answer that is then discarded still shows up in
  // the usage.
  outside_.recordUsage("optimize_linkedin");
  TRY(outside_.CheckPerson(person));

  // Ties the edits to the positions of this very baseline before they are stored; plan later finds
  // an edit by its ExperienceID.
  tasks::BindExperienceEdits(answer->ExperienceEdits, baseline->Profile.Experience);
  store::LinkedInSuggestions suggestions{*std::move(answer)};
  suggestions.Headline = std::string(text::trim(suggestions.Headline));
  suggestions.About = std::string(text::trim(suggestions.About));
  suggestions.CreatedAt = outside_.now().utc();
  // The set keeps the hash and a summary of the profile it was made from, as the baseline may be
  // read anew later.
  suggestions.BaselineHash = baseline->Hash;
  suggestions.Ambiguous = std::move(complements.Ambiguous);
  suggestions.Baseline = Summarize(baseline->Profile);
  if (const auto saved = outside_.Store.SaveLinkedInSuggestions(suggestions); !saved)
    return fail("save LinkedIn suggestions: {}", saved.error());
  // Read back so that the caller gets what later calls will get. SuggestionSet derives the set's
  // name from the stored time.
  auto stored = outside_.Store.LinkedInSuggestions();
  if (!stored) return fail("read LinkedIn suggestions: {}", stored.error());
  if (!*stored) return fail("read LinkedIn suggestions: there are none");
  (void)steps_.Emit();  // nothing of the new set is applied yet
  return **std::move(stored);
}

Result<std::optional<store::LinkedInSuggestions>> Suggestions::GetLinkedInSuggestions() {
  auto suggestions = TRY(outside_.Store.LinkedInSuggestions());
  // The set is fitted to the profile as last read, in the answer only: nothing is written back.
  // Without a baseline it is returned as stored.
  if (suggestions)
    if (const auto baseline = TRY(ReadBaseline(outside_.Store)))
      suggestions = OnBaseline(*std::move(suggestions), baseline->Profile);
  return suggestions;
}

// ---- applying them ------------------------------------------------------------------------------------------------

Result<void> Suggestions::markSaved(const std::string& set, const std::string& key, const List<std::string>& skills) {
  TRY(outside_.Store.SetSuggestionApplied(set, key, "assist", outside_.now()));
  if (!key.starts_with(skillPrefix)) return {};
  const auto applied = AppliedKeys(outside_.Store, set);
  // With "Go" and "SQL" suggested and "skill:Go" marked before, marking "skill:SQL" completes the
  // list, and "skills" is marked too. Blank entries don't hold this up. Failures here are ignored,
  // because the skill itself is already recorded.
  if (applied && std::ranges::all_of(skills, [&](const std::string& skill) {
        return text::isBlank(skill) || contains(*applied, skillKey(skill));
      }))
    (void)outside_.Store.SetSuggestionApplied(set, "skills", "assist", outside_.now());  // follows from the others
  return {};
}

Result<LinkedInAssist> Suggestions::fill(const std::string& key, bool save) {
  if (save && !pacing_.SaveAllowed())
    return i18n::Errorf("saving on LinkedIn for you isn't turned on: agree to it first",
                        "salvar no LinkedIn por você não está ativado: aceite primeiro");
  TRY(warnings_.CheckCleared());
  // Asked here to refuse early, and again when the step is about to start, since things may have
  // changed by then.
  if (save) TRY(pacing_.AdmitSave());
  auto suggestions = TRY(outside_.Store.LinkedInSuggestions());
  if (!suggestions)
    return i18n::Errorf("no LinkedIn suggestions yet: generate them first",
                        "ainda não há sugestões para o LinkedIn: gere as sugestões primeiro");
  const std::string set = SuggestionSet(*suggestions);
  const auto applied = TRY(AppliedKeys(outside_.Store, set));
  const auto baseline = TRY(ReadBaseline(outside_.Store));
  // Only an edit of a position has to be matched to the profile. The other keys work without a
  // baseline and go on with an empty profile.
  if (!baseline && (key.starts_with(rolePrefix) || key.starts_with("exp-"))) return fail(notRead());
  const profile::Profile read = baseline ? baseline->Profile : profile::Profile();
  suggestions = OnBaseline(*std::move(suggestions), read);

  Planned planned = TRY(plan(read.Experience, key, applied, *suggestions));
  planned.task.Save = save;
  // Start returns while the step is still running, so the callback holds its own copies of the
  // set, the key and the skills. If new suggestions are generated meanwhile, the mark still goes
  // to the set that the text came from.
  return steps_.Start(
      {.Kind = "suggestion", .Key = planned.key, .Save = save}, std::move(planned.task),
      [this, save]() -> Result<void> { return save ? pacing_.AdmitSave() : Result<void>(); },
      [this, set, key = planned.key,
       skills = suggestions->SkillsToAdd](const linkedin::Outcome& outcome) -> std::optional<Steps::End> {
        // Any other outcome is left to the usual ending in Steps::endOf.
        if (outcome.Kind != linkedin::OutcomeSubmitted) return std::nullopt;
        // Counts only a save that the program clicked itself, and does so before the marking,
        // which may fail.
        if (outcome.Via == "app") pacing_.NoteSave();
        if (const auto marked = markSaved(set, key, skills); !marked)
          return Steps::End{"error", notRecorded(marked.error())};
        return Steps::End{"applied", ""};
      });
}

Result<LinkedInAssist> Suggestions::SetLinkedInSuggestionApplied(std::string key, bool applied) {
  // Only the form of the key is checked, not whether the current set contains such a suggestion.
  if (!ValidSuggestionKey(key)) return fail("unknown suggestion {}", text::quoted(key));
  const auto suggestions = TRY(outside_.Store.LinkedInSuggestions());
  if (!suggestions) return i18n::Errorf("no LinkedIn suggestions yet", "ainda não há sugestões para o LinkedIn");
  const std::string set = SuggestionSet(*suggestions);
  if (applied) {
    TRY(outside_.Store.SetSuggestionApplied(set, key, "manual", outside_.now()));
  } else {
    TRY(outside_.Store.ClearSuggestionApplied(set, key));
    // The marks of the single skills have to go as well: plan skips every skill that has one, and
    // would go on saying that all are added.
    if (key == "skills")
      for (const std::string& skill : suggestions->SkillsToAdd)
        TRY(outside_.Store.ClearSuggestionApplied(set, skillKey(skill)));
  }
  return steps_.GetLinkedInAssist();
}

}  // namespace quillon::assist
