// LinkedIn suggestions, notes to recruiters, and the interview about achievements.
#include "base/pattern.h"
#include "base/text.h"
#include "service/judgement.h"
#include "service/telling.h"

namespace quillon::standins {
namespace {

// Cuts first and trims after, so a cut just behind a space leaves no blank at the end. The result
// may be shorter than the limit, and blanks at the start count towards it.
std::string upTo(std::string text, size_t characters) {
  return std::string(text::trim(text::firstCharacters(text, characters)));
}

// Keeps a number only when one of the listed units follows it, and stops collecting at four. "Cut
// costs by 30% with 5 tools" gives {"30", "%"} alone, since "tools" is no unit here. The third
// field stays empty, as nothing here tells what was measured.
std::vector<profile::Metric> metricsOf(std::string_view text) {
  static const Pattern number(
      R"((\d+(?:[.,]\d+)?)\s*(%|x\b|ms\b|h\b|hours?\b|horas?\b|days?\b|dias?\b|users?\b|usuários?\b|people\b|pessoas\b)?)");
  std::vector<profile::Metric> metrics;
  for (const Match& match : number.findAll(text))
    if (match.has(2) && metrics.size() < 4) metrics.push_back({std::string(match[1]), std::string(match[2]), ""});
  return metrics;
}

}  // namespace

// `own` is the source of what is suggested, `shown` is what it is compared with. Without a
// LinkedIn profile both are the same object, so no skill is left to add and a summary he wrote
// himself gets no explanation.
tasks::OptimizeLinkedInResponse OptimizeLinkedIn(const tasks::OptimizeLinkedInRequest& request, const Time& now) {
  const Speech say = Speech::of(request.Language);
  const profile::Profile& own = request.Profile;
  const profile::Profile& shown = request.LinkedIn ? *request.LinkedIn : own;
  tasks::OptimizeLinkedInResponse response{.SkillsToAdd = List<std::string>::given(),
                                           .ExperienceEdits = List<tasks::ExperienceEdit>::given(),
                                           .Notes = List<std::string>::given()};

  const profile::Experience* latest = LatestRole(own, now);  // what he is, not what he would like to be
  const std::string role = !own.Basics.Headline.empty() ? own.Basics.Headline : latest ? latest->Title : "";
  const std::vector<std::string> best(own.Skills.begin(),
                                      own.Skills.begin() + ptrdiff_t(std::min<size_t>(4, own.Skills.size())));
  // The role "Nurse" with the skills "Triage" and "Wound care" becomes "Nurse | Triage · Wound
  // care". The cut comes last, so a long line loses its skills before its role.
  response.Headline = upTo(role + (best.empty() ? "" : " | " + text::join(best, " · ")), 220);
  if (response.Headline != shown.Basics.Headline)
    response.HeadlineExplanation = tasks::SuggestionExplanation{
        .Original = shown.Basics.Headline,
        .Suggested = response.Headline,
        .Changes = say("Names your role and your main skills.", "Cita sua função e suas principais competências."),
        .Why = say("Recruiters search by role and skill.", "Recrutadores buscam por cargo e competência."),
        .Sources = {{"skills", text::join(best, ", ")}},
        .NeedsConfirmation = List<std::string>::given()};
  response.About = own.Basics.Summary;
  if (response.About.empty()) response.About = HisWork(own, now, say, false);
  // By now About may be filled either way, so his own summary is tested again: the skills are
  // appended only to a text made here, never to one he wrote.
  if (!response.About.empty() && own.Basics.Summary.empty() && !best.empty())
    response.About += " " + say("My skills: ", "Minhas competências: ") + say.list(best) + ".";
  if (!response.About.empty() && response.About != shown.Basics.Summary)
    response.AboutExplanation = tasks::SuggestionExplanation{
        .Original = shown.Basics.Summary,
        .Suggested = response.About,
        .Changes = say("Taken from your profile here.", "Tirado do seu perfil aqui."),
        .Why = say("It tells what you do in your own words.", "Conta o que você faz com as suas palavras."),
        .Sources = {{"summary", upTo(own.Basics.Summary, 200)}},
        .NeedsConfirmation = List<std::string>::given()};
  for (const std::string& skill : own.Skills)
    if (response.SkillsToAdd.size() < 10 &&
        std::none_of(shown.Skills.begin(), shown.Skills.end(),
                     [&](const std::string& other) { return text::equalFold(other, skill); }))
      response.SkillsToAdd.push_back(skill);

  // The index counts the roles of `shown`, so complements must number them as the LinkedIn profile
  // does when there is one. The edits carry the same number back.
  for (size_t i = 0; i < shown.Experience.size(); ++i) {
    const profile::Experience& role = shown.Experience[i];
    // `lines` becomes the whole new description, `sources` only what was added to it. Each new
    // line joins `lines` at once, so one that two complements share is taken once. The comparison
    // is exact: other case or spacing makes another line.
    std::vector<std::string> lines(role.Highlights), sources;
    for (const tasks::RoleComplement& more : request.Complements)
      if (more.Index == int64_t(i))
        for (const std::string& line : more.Highlights)
          if (std::find(lines.begin(), lines.end(), line) == lines.end())
            lines.push_back(line), sources.push_back(line);
    // Old highlights alone are no reason for an edit.
    if (sources.empty()) continue;
    std::string description;
    for (const std::string& line : lines) description += (description.empty() ? "• " : "\n• ") + line;
    response.ExperienceEdits.push_back({.Index = int64_t(i),
                                        .Company = role.Company,
                                        .Title = role.Title,
                                        .Description = upTo(description, 2000),
                                        .Sources = sources});
  }
  response.Notes.push_back(
      say("These suggestions come from a local stand-in that only rearranges what your profile says.",
          "Estas sugestões vêm de um substituto local que só reorganiza o que seu perfil diz."));
  return response;
}

tasks::DraftOutreachResponse DraftOutreach(const tasks::DraftOutreachRequest& request, const Time& now) {
  const Speech say = Speech::of(request.Language);
  // The separator belongs to the name: "Hi Ana!" and "Olá, Ana!" with one, "Hi!" and "Olá!"
  // without. Only the first word of the name is used.
  const auto names = text::fields(request.Recruiter.Name);
  const std::string first = names.empty() ? "" : say(" ", ", ") + std::string(names.front());
  const std::string company =
      request.Job && !request.Job->Company.empty() ? request.Job->Company : request.Recruiter.Company;
  std::string work = HisWork(request.Profile, now, say, false);
  if (!work.empty()) work += " ";
  // The sentence about an application needs both a job and the kind "applied"; a job with another
  // kind gets the one about openings. The test of request.Job guards the title, which is read in
  // that branch only.
  const std::string note =
      say("Hi", "Olá") + first + "! " +
      (request.Job && request.Kind == "applied"
           ? say(fmt::format("I applied for the {} role at {}. ", request.Job->Title, company),
                 fmt::format("Eu me candidatei à vaga de {} {}. ", request.Job->Title, WithArticle("em", company)))
           : say(fmt::format("I am interested in openings at {}. ", company),
                 fmt::format("Tenho interesse em vagas {}. ", WithArticle("em", company)))) +
      work + say("I would like to connect.", "Gostaria de me conectar com você.");
  // Only the note is cut. Its closing request stands last and is the first to go when the work
  // takes much room, while the message below starts from the uncut text.
  tasks::DraftOutreachResponse response{.Note = upTo(note, 300), .Message = {}};
  if (request.Job) {
    response.Message = note;
    // The reasons of the score speak to the candidate, not to a recruiter.
    if (!request.Profile.Skills.empty())
      response.Message +=
          "\n\n" + say("My skills: ", "Minhas competências: ") + say.list(request.Profile.Skills, 4) + ".";
    response.Message += "\n\n" + request.Profile.Basics.Name;
  }
  return response;
}

// Three questions about one position, then a draft from the answers. After each draft the program begins with no turns,
// so the next position is the first one that the bank tells nothing of.
tasks::InterviewExperienceResponse InterviewExperience(const tasks::InterviewExperienceRequest& request,
                                                       const Time& now) {
  const Speech say = Speech::of(request.Language);
  // The position of a turn tells its role and its question: turn 4, counted from zero, is role 4 /
  // 3 = 1 and question 4 % 3 = 1. The join of three answers and the switch below are written for
  // this number and must change with it.
  constexpr size_t perRole = 3;
  // The roles still to be asked about, in the order of the profile. One bank entry settles every
  // role with the same company and title, whatever their case.
  std::vector<profile::Experience> roles;
  for (const profile::Experience& role : request.Profile.Experience)
    if (std::none_of(request.Bank.begin(), request.Bank.end(), [&](const profile::Achievement& entry) {
          return text::equalFold(entry.Experience.Company, role.Company) &&
                 text::equalFold(entry.Experience.Title, role.Title);
        }))
      roles.push_back(role);
  const size_t asked = request.Turns.size(), index = asked / perRole;
  tasks::InterviewExperienceResponse response;
  const auto focusOn = [&](size_t i) {
    if (i < roles.size())
      response.Focus = {roles[i].Company, roles[i].Title, "",
                        say("nothing in your bank yet", "nada no seu banco ainda")};
  };
  // A draft is due after each third turn, or earlier when he finishes. With no turns 0 % 3 is 0
  // too, and asked - 1 below would wrap around, hence the first test.
  if (asked > 0 && (request.Finish || asked % perRole == 0)) {
    // After three turns `index` is already 1, but the answers are those of role (3 - 1) / 3 = 0.
    // Finishing after five gives role 1 with turns 3 and 4, and its third answer stays empty.
    const size_t about = (asked - 1) / perRole;
    std::string said[perRole];
    for (size_t i = about * perRole; i < asked; ++i)
      if (!request.Turns[i].Skipped) said[i % perRole] = text::trim(request.Turns[i].Answer);
    const std::string all = text::join(std::vector<std::string>{said[0], said[1], said[2]}, "\n");
    // If all the answers are skipped or blank there is no draft, and control falls through to the
    // next question or to "done".
    if (!text::isBlank(all)) {
      profile::Achievement draft{.Title = upTo(!said[1].empty() ? said[1] : std::string(text::trim(all)), 80),
                                 .Situation = said[0],
                                 .Action = said[1],
                                 .Result = said[2]};
      // Turns beyond the last role still give a draft, only without employer and dates.
      if (about < roles.size()) {
        draft.Experience = {roles[about].Company, roles[about].Title, ""};
        draft.Start = roles[about].Start;
        draft.End = roles[about].End;
      }
      draft.Metrics = metricsOf(all);
      draft.Skills = NamedSkills(all, request.Profile.Skills);
      draft.Source = profile::SourceInterview;
      draft.CreatedAt = draft.UpdatedAt = now.utc();
      response.Kind = "draft";
      focusOn(about);
      response.Draft = std::move(draft);
      return response;
    }
  }
  // Also keeps `index` within `roles` for everything below.
  if (request.Finish || index >= roles.size()) {
    response.Kind = "done";
    return response;
  }
  response.Kind = "question";
  focusOn(index);
  const std::string place =
      roles[index].Title + (roles[index].Company.empty() ? "" : say(" at ", " na ") + roles[index].Company);
  switch (asked % perRole) {
    case 0:
      response.Question = say.portuguese() ? fmt::format(
                                                 "Pense em algo de que você se orgulha no seu trabalho como {}. Que "
                                                 "problema ou necessidade havia quando você começou?",
                                                 place)
                                           : fmt::format(
                                                 "Think of your time as {}. What problem or need was there when you "
                                                 "began something you are proud of?",
                                                 place);
      break;
    case 1: response.Question = say("What did you do yourself?", "O que foi que você fez?"); break;
    default:
      response.Question = say("What came of it? Numbers help: how much, how many, how fast.",
                              "O que resultou disso? Números ajudam: quanto, quantos, quão rápido.");
      break;
  }
  return response;
}

}  // namespace quillon::standins
