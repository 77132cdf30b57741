// Tailored résumés and letters, made only of what the profile and the achievements say.
#include "base/text.h"
#include "service/judgement.h"
#include "tasks/candidate.h"

namespace quillon::standins {
namespace {

// The entries that share most with the posting first; others keep their order.
template <class Items>
void closestFirst(Items& items, const Words& posting) {
  std::stable_sort(items.begin(), items.end(), [&](const std::string& a, const std::string& b) {
    return posting.shared(Words(a)) > posting.shared(Words(b));
  });
}

std::string sentence(std::string text) {
  text = text::trim(text);
  if (!text.empty() && !text::contains(".!?", text.substr(text.size() - 1))) text += '.';
  return text;
}

// One bullet: what was done and what came of it.
std::string bulletOf(const profile::Achievement& achievement) {
  std::string bullet = sentence(!achievement.Action.empty() ? achievement.Action : achievement.Title);
  if (!achievement.Result.empty() && !text::contains(bullet, achievement.Result))
    bullet += " " + sentence(achievement.Result);
  return bullet;
}

}  // namespace

tasks::TailorResumeResponse TailorResume(const tasks::TailorResumeRequest& request, const Time& now) {
  const profile::Profile& profile = request.Profile;
  const jobs::Job& job = request.Job;
  const Words posting(job.Title + "\n" + job.DescriptionText);
  const Speech say = Speech::ofText(job.Title + "\n" + job.DescriptionText);
  const profile::Basics& basics = profile.Basics;

  tasks::TailorResumeResponse response;
  resume::Resume& resume = response.Resume;
  resume.Name = basics.Name;
  resume.Headline = !basics.Headline.empty()     ? basics.Headline
                    : profile.Experience.empty() ? ""
                                                 : profile.Experience.front().Title;
  resume.Contact = {basics.Email, basics.Phone, basics.Location, basics.Links};
  resume.Language = say("en", "pt-BR");
  resume.Education = profile.Education;
  resume.Languages = profile.Languages;
  resume.Certs = profile.Certs;
  resume.Skills = profile.Skills;
  resume.Skills.makePresent();
  std::stable_partition(resume.Skills.begin(), resume.Skills.end(),
                        [&](const std::string& skill) { return posting.has(skill); });

  const Mastered mine(profile);
  resume.Keywords.makePresent();
  for (const std::string& skill : NamedSkills(posting, profile.Skills))
    if (mine.has(skill)) resume.Keywords.push_back(skill);

  for (const profile::Experience& role : profile.Experience) {
    resume::Role entry{role.Company, role.Title, role.Location, role.Start, role.End, role.Current, role.Highlights};
    entry.Bullets.makePresent();
    for (const profile::Achievement& achievement : request.Achievements)
      if (text::equalFold(achievement.Experience.Company, role.Company) &&
          (achievement.Experience.Title.empty() || text::equalFold(achievement.Experience.Title, role.Title))) {
        const std::string bullet = bulletOf(achievement);
        // The bank often tells the same story as a highlight, in more words.
        const Words told(bullet);
        std::erase_if(entry.Bullets, [&](const std::string& other) {
          return told.shared(Words(other)) * 10 >= Words(other).shared(Words(other)) * 7;
        });
        entry.Bullets.push_back(bullet);
      }
    closestFirst(entry.Bullets, posting);
    resume.Experience.push_back(std::move(entry));
  }
  resume.Experience.makePresent();

  const int years = int(tasks::YearsOfExperience(profile.Experience, now));
  const std::vector<std::string> strengths(
      resume.Keywords.begin(), resume.Keywords.begin() + ptrdiff_t(std::min<size_t>(4, resume.Keywords.size())));
  resume.Summary = sentence(basics.Summary);
  if (resume.Summary.empty() && !resume.Headline.empty()) {
    resume.Summary = resume.Headline;
    if (years > 0)
      resume.Summary += say.portuguese()
                            ? fmt::format(" com {} {} de experiência", years, years == 1 ? "ano" : "anos")
                            : fmt::format(" with {} {} of experience", years, years == 1 ? "year" : "years");
    resume.Summary += ".";
  }
  if (!strengths.empty() && !Words(resume.Summary).has(strengths.front()))
    resume.Summary +=
        (resume.Summary.empty() ? "" : " ") + say("Works with ", "Trabalha com ") + say.list(strengths) + ".";

  // The letter: why this job, one thing done, and an offer to talk.
  const std::string company = !job.Company.empty() ? job.Company : say("your company", "sua empresa");
  std::string letter =
      say.portuguese()
          ? fmt::format("Olá, equipe da {},\n\nTenho interesse na vaga de {}.", company, job.Title)
          : fmt::format("Dear {} team,\n\nI would like to apply for the position of {}.", company, job.Title);
  if (!profile.Experience.empty()) {
    profile::Experience role = profile.Experience.front();
    if (role.Company.ends_with('.')) role.Company.pop_back();  // the sentence ends with one
    letter += " " + (role.Current
                         ? (say.portuguese() ? fmt::format("Hoje trabalho como {} na {}.", role.Title, role.Company)
                                             : fmt::format("I currently work as {} at {}.", role.Title, role.Company))
                         : (say.portuguese() ? fmt::format("Trabalhei como {} na {}.", role.Title, role.Company)
                                             : fmt::format("I have worked as {} at {}.", role.Title, role.Company)));
  }
  if (!strengths.empty())
    letter += "\n\n" + say("Your posting mentions ", "O anúncio menciona ") + say.list(strengths) +
              say(", which I use in my work.", ", que uso no meu trabalho.");
  std::vector<std::string> stories;
  for (const resume::Role& role : resume.Experience)
    if (!role.Bullets.empty()) stories.push_back(role.Bullets.front());
  closestFirst(stories, posting);
  if (!stories.empty())
    letter += say(" One example of what I have done: ", " Um exemplo do que já fiz: ") + sentence(stories.front());
  letter += "\n\n" +
            say("I would be glad to tell you more in a conversation.", "Ficarei feliz em contar mais em uma conversa.");
  letter += "\n\n" + say("Kind regards,", "Atenciosamente,") + "\n" + basics.Name;
  response.CoverLetter = std::move(letter);
  return response;
}

}  // namespace quillon::standins
