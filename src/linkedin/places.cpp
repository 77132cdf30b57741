/*
 * Builds LinkedIn paths and holds the table of edit forms on the user's own profile. The path
 * functions return a path from the root, so callers put the site in front when they need a full
 * address. EditFormOf picks a form by the task's kind: its addresses are appended to the profile's
 * path, and its patterns, titles and labels let the page scripts recognise the form and its boxes.
 * PositionFields supplies what an experience form must show before anything is typed into it.
 */
#include "base/url.h"
#include "linkedin/places_internal.h"

namespace quillon::linkedin::places {

// The closing slash matters: callers append "details/skills/" or a form's address directly to the
// result.
std::string Person(std::string_view slug) { return fmt::format("/in/{}/", pathEscaped(slug)); }
std::string Company(std::string_view slug) { return fmt::format("/company/{}/", pathEscaped(slug)); }
std::string Job(std::string_view id) { return fmt::format("/jobs/view/{}/", pathEscaped(id)); }
std::string CompanySearch(std::string_view name) { return "/search/results/companies/?keywords=" + queryEscaped(name); }
std::string PeopleSearch(std::string_view companyID, std::string_view keywords) {
  // The company goes in as a list of quoted numbers, so 42 becomes ["42"] before escaping;
  // SearchedCompany gets the number back out.
  return fmt::format("/search/results/people/?currentCompany={}&keywords={}",
                     queryEscaped(fmt::format("[\"{}\"]", companyID)), queryEscaped(keywords));
}

// The first of two addresses was seen in 2026. The others, labels and titles are remembered, those of the last two
// kinds guessed.
const EditForm* EditFormOf(std::string_view kind) {
  // The name after /in/ is left open because /in/me/ leads to the user's real name. Nothing
  // anchors the end, so whatever follows the given part matches too.
  const auto at = [](std::string_view below) { return fmt::format("^/in/[^/]+/{}", below); };
  constexpr std::string_view introForm = "edit/(forms/)?intro/";
  // Shared by headline and location, which are boxes of one form and differ only in their labels.
  static const std::vector<std::string> intro{"Edit intro", "Editar apresentação", "Editar introdução"};
  // For a position these label the main box; for a project, whose main box is its name, they label
  // the extra one.
  static const std::vector<std::string> description{"Description", "Descrição"};
  // Static, so the pointers handed out below stay valid between calls.
  static const std::vector<EditForm> forms{
      {TaskHeadline,
       {"edit/intro/", "edit/forms/intro/new/"},
       {at(introForm), intro, {"Headline", "Título", "Título profissional"}}},
      {TaskLocation, {"edit/intro/", "edit/forms/intro/new/"}, {at(introForm), intro, {"City", "Cidade"}}},
      {TaskAbout,
       {"edit/forms/summary/new/"},
       {at("edit/forms/summary/"),
        {"Edit about", "Editar seção Sobre", "Editar sobre"},
        {"About", "Sobre", "Summary", "Resumo"},
        true}},
      {TaskExperience,  // its links on the page of all positions lead to it, lately to the second address
       {"details/experience/"},
       {at("(details/experience/edit/forms|edit/forms/position)/\\d+"),
        {"Edit experience", "Editar experiência", "Edit position", "Editar cargo"},
        description}},
      {TaskSkill,
       {"skills/edit/forms/new/", "details/skills/edit/forms/new/"},
       {at("(details/)?skills/edit/forms/"),
        {"Add skill", "Adicionar competência"},
        {"Skill", "Competência"},
        false,
        true}},
      {TaskProject,
       {"edit/forms/project/new/", "details/projects/edit/forms/new/"},
       {at("(edit/forms/project|details/projects/edit/forms)/"),
        {"Add project", "Adicionar projeto"},
        {"Project name", "Nome do projeto"}},
       description},
      {TaskLanguage,
       {"details/languages/edit/forms/new/"},
       {at("details/languages/edit/forms/"), {"Add language", "Adicionar idioma"}, {"Language", "Idioma"}}},
      {TaskOpenToWork,
       {"opportunities/job-opportunities/onboarding/"},
       {at("opportunities/job-opportunities/"),
        {"Add job preferences", "Edit job preferences", "Adicionar preferências de vaga",
         "Editar preferências de vaga"},
        {"Job titles", "Job title", "Add title", "Cargos", "Cargo", "Adicionar cargo"}}},
      {TaskInternalMobility,
       {"opportunities/internal-mobility/onboarding/"},
       {at("opportunities/internal-mobility/"),
        {"Open to internal opportunities", "Internal mobility", "Aberto a oportunidades internas",
         "Mobilidade interna"}}},
  };
  for (const EditForm& form : forms)
    if (form.Kind == kind) return &form;
  // Step::edit uses the answer without testing it, so each kind of task that gets there needs a
  // row above.
  return nullptr;
}

// Each entry pairs the possible labels of one field, English and Portuguese, with the task's value
// for it. When the form doesn't show them, Step::edit types nothing.
std::vector<Expected> PositionFields(const Task& task) {
  return {
      {{"Title", "Cargo", "Título"}, task.Title},
      {{"Company or organization", "Company name", "Company", "Empresa ou organização", "Nome da empresa", "Empresa"},
       task.Company}};
}

}  // namespace quillon::linkedin::places
