/*
 * Decides from one table, with a row for each kind of step, whether a step may start as it stands.
 * RuleOf finds the row, and CheckTask holds the step against it and returns the first objection as
 * a text in two languages. Nothing here needs a browser or keeps state, so Window::Do can check a
 * step before it takes its turn at the window.
 */
#include "linkedin/task.h"

#include "base/text.h"
#include "i18n/i18n.h"
#include "linkedin/people.h"
#include "linkedin/task_internal.h"

namespace quillon::linkedin {
namespace {

// No size is greater, so the length test in CheckTask can't refuse these kinds.
constexpr size_t any = SIZE_MAX;
// Characters that LinkedIn takes: the first four, the note and the message are documented by its forms.
constexpr TaskRule rules[] = {
    {.Kind = TaskHeadline, .Longest = 220, .MaySave = true},
    {.Kind = TaskAbout, .Longest = 2600, .MaySave = true},
    {.Kind = TaskExperience, .Longest = 2000, .MaySave = true},
    {.Kind = TaskSkill, .Longest = 80, .MaySave = true},
    {.Kind = TaskProject, .Longest = any},
    {.Kind = TaskLanguage, .Longest = any},
    {.Kind = TaskLocation, .Longest = any},
    {.Kind = TaskOpenToWork, .Longest = any},
    {.Kind = TaskInternalMobility, .Longest = any, .NeedsText = false},
    {.Kind = TaskInvite, .Longest = 300, .ToPerson = true},
    {.Kind = TaskInviteBare, .Longest = 0, .NeedsText = false, .ToPerson = true},
    {.Kind = TaskMessage, .Longest = 8000, .ToPerson = true},
};

}  // namespace

// The pointer leads into the constant table, so it stays valid and nobody frees it.
const TaskRule* RuleOf(std::string_view kind) {
  for (const TaskRule& rule : rules)
    if (rule.Kind == kind) return &rule;
  return nullptr;
}

Result<void> CheckTask(const Task& task) {
  const TaskRule* rule = RuleOf(task.Kind);
  if (!rule)
    return i18n::Errorf("unknown LinkedIn step {}", "passo do LinkedIn desconhecido: {}", text::quoted(task.Kind));
  if (task.Save && !rule->MaySave)
    return i18n::Errorf("this step needs your own choice on LinkedIn, so fill it in and click Save yourself",
                        "este passo precisa de uma escolha sua no LinkedIn: preencha e clique em Save você mesmo");
  // "me" stands for whoever is signed in, not for another person, so it counts as no address.
  if (const std::string slug = SlugFromURL(task.ProfileURL); rule->ToPerson && (slug.empty() || slug == "me"))
    return i18n::Errorf("the recruiter needs a profile address on LinkedIn (linkedin.com/in/…)",
                        "o recrutador precisa de um endereço de perfil no LinkedIn (linkedin.com/in/…)");
  if (rule->NeedsText && text::isBlank(task.Text))
    return i18n::Errorf("there is no text to fill in", "não há texto para preencher");
  // Exactly the limit still passes: a note of 300 characters does, one of 301 doesn't. With its
  // limit of 0, "invite_bare" refuses even one character.
  if (const size_t size = text::characters(task.Text); size > rule->Longest)
    return i18n::Errorf("the text is {} characters; LinkedIn allows at most {} here, so shorten it first",
                        "o texto tem {} caracteres; o LinkedIn permite no máximo {} aqui, então encurte-o primeiro",
                        size, rule->Longest);
  // Asked for even where PositionID is known.
  if (task.Kind == TaskExperience && text::isBlank(task.Company))
    return i18n::Errorf("the position has no company, so it can't be found on LinkedIn",
                        "o cargo não tem empresa, então não dá para encontrá-lo no LinkedIn");
  return {};
}

}  // namespace quillon::linkedin
