// Tailored résumés and letters, made only of what the profile and the achievements say.
#include "base/pattern.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "judge/reasons.h"
#include "profile/languages.h"
#include "service/crafts.h"
#include "service/judgement.h"
#include "service/telling.h"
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

// The one thing done that is nearest to what is asked for, told in the posting's language, or empty.
std::string nearestStory(const std::vector<resume::Role>& roles, const jobs::Job& job, const Speech& say,
                         const Time& now) {
  // Two sets to compare with: asked comes from the whole posting and rates the bullets, title
  // comes from the job title alone and rates the titles of the roles.
  const auto asked = Beginnings(job.Title + "\n" + job.DescriptionText), title = Beginnings(job.Title);
  std::string story, all;
  for (const resume::Role& role : roles) all += text::join(role.Bullets, "\n") + "\n";
  double most = 0;
  for (size_t i = 0; i < roles.size(); ++i) {
    const auto named = Beginnings(roles[i].Title);
    const auto alike =
        std::min<ptrdiff_t>(2, std::ranges::count_if(named, [&](const auto& word) { return title.contains(word); }));
    for (const std::string& bullet : roles[i].Bullets) {
      // A short note doesn't always tell its language: then it is that of the others.
      std::string written = all;
      // Repeats the bullet until it is about as long as all the notes together, so that its own
      // words weigh as much as theirs. With 300 bytes in all and a bullet of 99, length runs over
      // 0, 100 and 200: three copies.
      for (size_t length = 0; length < all.size(); length += bullet.size() + 1) written += bullet + "\n";
      if (WrittenIn(written) != say("english", "portuguese")) continue;
      const bool told = !InFirstPerson(bullet, say).empty();
      const auto own = Beginnings(bullet);
      const auto shared = std::ranges::count_if(own, [&](const std::string& word) { return asked.contains(word); });
      const double trade = SpeaksOf(bullet, job.Title);
      if (!told && shared + alike < 2 && trade == 0) continue;  // a note that isn't about what is asked for
      // Words of the trade say more than those that every posting holds: 120 test cases, not daily meetings.
      const double points =
          0.6 * double(shared) + 3 * std::min(trade, 1.0) + (told ? 1.7 : 1) + double(alike) - 1.5 * double(i);
      // A bullet told in the first person, with 3 shared words, a trade of 0.5 and 1 word alike,
      // gets 1.8 + 1.5 + 1.7 + 1 - 1.5 = 4.5 in the second role. Each role further down costs
      // another 1.5. On a tie the earlier bullet stays, and one with zero points or less is never
      // told.
      if (points > most) most = points, story = StoryOf(roles[i].Company, bullet, say, !IsNow(roles[i], now));
    }
  }
  return story;
}

// A language as the document's own language says it: "Inglês (básico)". What is written in it already stays.
profile::Language languageIn(const profile::Language& language, const Speech& say) {
  static constexpr std::string_view englishLevels =
                                        "basic,elementary,limited*,intermediate,conversational,advanced,professional*,"
                                        "full professional,fluent,native*,bilingual,mother tongue,working",
                                    portugueseLevels =
                                        "basico,elementar,limitad*,intermediario,avancado,profissional,fluente,nativ*,"
                                        "bilingue,lingua materna,tecnico,leitura";
  static constexpr std::string_view levels[][2] = {{"basic", "básico"},
                                                   {"intermediate", "intermediário"},
                                                   {"advanced", "avançado"},
                                                   {"fluent", "fluente"},
                                                   {"native", "nativo"}};
  const std::string name = LanguageName(profile::LanguageOf(language.Name), say);
  if (name.empty()) return language;
  const Words level(language.Level);
  // The first list asked for is that of the other language, the second that of the document's own.
  // So an entry with the right name stays when its level has no foreign word, like "C1", or has
  // one of its own language too.
  if (judge::NormText(name) == judge::NormText(language.Name) &&
      (!level.names(say(portugueseLevels, englishLevels)) || level.names(say(englishLevels, portugueseLevels))))
    return language;
  // The last rank picks the row: 4 gives index 3, "fluent" or "fluente". The clamp keeps the index
  // within the five rows, and a level without a rank is kept as written beside the translated
  // name.
  const auto ranks = profile::LanguageRanks(language.Level);
  return {name, ranks.empty() ? language.Level
                              : std::string(levels[std::clamp(*ranks.rbegin(), 1, 5) - 1][say.portuguese() ? 1 : 0])};
}

// One bullet: what was done and what came of it.
std::string bulletOf(const profile::Achievement& achievement) {
  std::string bullet = AsSentence(!achievement.Action.empty() ? achievement.Action : achievement.Title);
  // A result that the action already tells isn't said twice: "20%" adds nothing to "Cut waiting
  // times by 20%".
  if (!achievement.Result.empty() && !text::contains(bullet, achievement.Result))
    bullet += " " + AsSentence(achievement.Result);
  return bullet;
}

// Résumé and letter of one candidate for one posting.
class Documents {
 public:
  Documents(const tasks::TailorResumeRequest& request, const Time& now)
      : profile_(request.Profile), job_(request.Job), achievements_(request.Achievements), now_(now) {}

  // The order matters: strengthsOf reads the keywords that fillSkills sets, summary needs the
  // headline from fillHead, and letter takes its story from the bullets that fillExperience has
  // merged. The letter comes last because it may strike out strengths, while the summary needs
  // them all.
  tasks::TailorResumeResponse written() {
    tasks::TailorResumeResponse response;
    resume::Resume& resume = response.Resume;
    fillHead(resume);
    fillSkills(resume);
    fillExperience(resume);
    std::vector<std::string> strengths = strengthsOf(resume.Keywords);
    resume.Summary = summary(resume.Headline, strengths);
    response.CoverLetter = letter(resume.Experience, std::move(strengths));
    return response;
  }

 private:
  void fillHead(resume::Resume& resume) const {
    const profile::Basics& basics = profile_.Basics;
    resume.Name = basics.Name;
    resume.Headline = !basics.Headline.empty()      ? basics.Headline
                      : profile_.Experience.empty() ? ""
                                                    : profile_.Experience.front().Title;
    resume.Contact = {basics.Email, basics.Phone, basics.Location, basics.Links};
    resume.Language = say_("en", "pt-BR");
    resume.Education = profile_.Education;
    resume.Languages = profile_.Languages;
    for (profile::Language& language : resume.Languages) language = languageIn(language, say_);
    resume.Certs = profile_.Certs;
  }

  void fillSkills(resume::Resume& resume) const {
    resume.Skills = profile_.Skills;
    resume.Skills.makePresent();
    std::stable_partition(resume.Skills.begin(), resume.Skills.end(),
                          [&](const std::string& skill) { return NamesSkill(whole_, skill); });
    const Mastered mine(profile_);
    resume.Keywords.makePresent();
    // Keywords hold only what the posting names and Mastered finds in the profile; the strengths
    // of summary and letter are chosen from them.
    for (const std::string& skill : NamedSkills(whole_, profile_.Skills))
      if (mine.has(skill)) resume.Keywords.push_back(skill);
  }

  void fillExperience(resume::Resume& resume) const {
    std::vector<const profile::Achievement*> others;  // what he did for no employer of his
    for (const profile::Achievement& achievement : achievements_) others.push_back(&achievement);
    for (const profile::Experience& role : profile_.Experience) {
      resume::Role entry{role.Company, role.Title, role.Location, role.Start, role.End, role.Current, role.Highlights};
      entry.Bullets.makePresent();
      // An achievement without a title goes to every role at its company, so with two positions
      // there it stands under both. One with a title goes only where the title fits too.
      for (const profile::Achievement& achievement : achievements_)
        if (text::equalFold(achievement.Experience.Company, role.Company) &&
            (achievement.Experience.Title.empty() || text::equalFold(achievement.Experience.Title, role.Title))) {
          std::erase(others, &achievement);
          const std::string bullet = bulletOf(achievement);
          // The bank often tells the same story as a highlight, in more words.
          const Words told(bullet);
          // An earlier bullet goes when at least 70% of its words are in the new one: of 10 words,
          // 7 shared give 70 >= 70 and it is dropped, 6 give 60 and it stays. Achievements added
          // before are compared as well, so the new bullet may be pushed only afterwards, or it
          // would erase itself.
          std::erase_if(entry.Bullets, [&](const std::string& other) {
            return told.shared(Words(other)) * 10 >= Words(other).shared(Words(other)) * 7;
          });
          entry.Bullets.push_back(bullet);
        }
      closestFirst(entry.Bullets, posting_);
      resume.Experience.push_back(std::move(entry));
    }
    resume.Experience.makePresent();
    if (others.empty()) return;
    // This entry has no company and no dates, and stands last, where nearestStory takes off the
    // most points for position.
    resume::Role beside{.Title = say_("Further experience", "Outras experiências")};
    for (const profile::Achievement* achievement : others) beside.Bullets.push_back(bulletOf(*achievement));
    closestFirst(beside.Bullets, posting_);
    resume.Experience.push_back(std::move(beside));
  }

  // "Vue (basic)", "noções de Excel": such a thing stands in the résumé as he wrote it, and the letter doesn't boast of
  // it.
  bool knowsLittleOf(std::string_view skill) const {
    std::string all = profile_.Basics.Summary + "\n" + text::join(profile_.Skills, "\n");
    for (const profile::Experience& role : profile_.Experience)
      all += "\n" + text::join(role.Skills, "\n") + "\n" + text::join(role.Highlights, "\n");
    static const Pattern end(R"([,;.\n•])");
    // Skill and weak word must stand in the same part: "Vue (basic), SQL" marks Vue, but not SQL.
    return std::ranges::any_of(end.split(all), [&](std::string_view part) {
      return NamesSkill(part, skill) &&
             Words(part).names(
                 "basic,basics,beginner*,elementary,learning,little,basico,basica,basicos,nocoes,"
                 "iniciante,aprendendo,elementar");
    });
  }

  // Languages have a place of their own.
  std::vector<std::string> strengthsOf(const List<std::string>& keywords) const {
    std::vector<std::string> strengths;
    // Keeps the order of the keywords and takes at most four. A skill that an earlier one contains
    // is left out: after "SQL Server" comes no "SQL", though the other way round both stay.
    for (const std::string& skill : keywords)
      if (strengths.size() < 4 && profile::LanguageOf(skill).empty() && !knowsLittleOf(skill) &&
          std::ranges::none_of(strengths, [&](const std::string& other) { return Words(other).has(skill); }))
        strengths.push_back(AsSpelledIn(whole_, skill));
    // "Groups" alone is no strength; a name like "SQL" is one.
    if (strengths.size() == 1 && strengths[0] == text::lower(strengths[0])) strengths.clear();
    return strengths;
  }

  std::string summary(const std::string& headline, const std::vector<std::string>& strengths) const {
    std::string summary(text::trim(profile_.Basics.Summary));
    // The test for empty must come first: on an empty text size() - 1 would wrap around and substr
    // would throw.
    if (!summary.empty() && !text::contains(".!?", summary.substr(summary.size() - 1))) summary += '.';
    summary = judge::Capitalize(summary);
    if (summary.empty() && !headline.empty()) {
      summary = headline;
      // Counts only the roles that RolesIn finds for the headline, in whole years; at zero the
      // headline stands alone.
      if (const int years = int(tasks::YearsOfExperience(RolesIn(headline, profile_), now_)); years > 0)
        summary += say_.portuguese() ? fmt::format(" com {} {} de experiência", years, years == 1 ? "ano" : "anos")
                                     : fmt::format(" with {} {} of experience", years, years == 1 ? "year" : "years");
      summary += ".";
    }
    // Only the first strength is looked for: if the summary has it, the whole list is left out. If
    // the summary is empty, the list becomes all of it.
    if (!strengths.empty() && !Words(summary).has(strengths.front()))
      summary += (summary.empty() ? "" : " ") + say_("Skills: ", "Competências: ") + say_.list(strengths) + ".";
    return summary;
  }

  // Why this job, one thing done, and an offer to talk.
  std::string letter(const std::vector<resume::Role>& experience, std::vector<std::string> strengths) const {
    const std::string company = !job_.Company.empty() ? job_.Company : say_("your company", "sua empresa");
    // The sentence below brings its own full stop, so "Nurse." must lose the one it has.
    const std::string_view title = text::trimRightOf(job_.Title, " .!");
    std::string letter =
        say_.portuguese()
            ? fmt::format("Olá, equipe {},\n\nTenho interesse na vaga de {}.", WithArticle("de", company), title)
            : fmt::format("Dear {} team,\n\nI would like to apply for the position of {}.", company, title);
    if (const std::string work = HisWork(profile_, now_, say_); !work.empty()) letter += " " + work;
    std::string story = nearestStory(experience, job_, say_, now_);
    // Must run before the strengths are listed: it takes out those that it tells. When none is
    // left, the paragraph about the posting falls away and the story opens one of its own.
    if (story.empty()) story = storyOfSkills(strengths);
    if (!strengths.empty())
      letter +=
          "\n\n" + say_("Your posting mentions ", "O anúncio menciona ") + say_.list(strengths) + howHeKnows(strengths);
    if (!story.empty()) letter += (strengths.empty() ? "\n\n" : " ") + story;
    return fmt::format(
        "{}\n\n{}\n\n{}\n{}", letter,
        say_("I would be glad to tell you more in a conversation.", "Fico à disposição para uma conversa."),
        say_("Kind regards,", "Atenciosamente,"), profile_.Basics.Name);
  }

  // What is written in another language can't be translated here: it is told by the skills that it took, which the
  // letter then doesn't name again.
  std::string storyOfSkills(std::vector<std::string>& strengths) const {
    // Takes the first role in the profile's order that has a company and used at least one of the
    // strengths, even if a later one used more.
    for (const profile::Experience& role : profile_.Experience) {
      std::vector<std::string> used;
      const auto names = [](const std::string& skill) {
        return [&skill](const std::string& own) { return NamesSkill(own, skill); };
      };
      for (const std::string& skill : strengths)
        if (std::ranges::any_of(role.Skills, names(skill)) || std::ranges::any_of(role.Highlights, names(skill)))
          used.push_back(skill);
      if (used.empty() || role.Company.empty()) continue;
      // The present tense needs a current role and every used skill in its list of skills. One
      // that only a highlight names turns the whole sentence to "worked".
      const bool today = IsNow(role, now_) && std::ranges::all_of(used, [&](const std::string& skill) {
                           return std::ranges::any_of(role.Skills, names(skill));
                         });
      std::erase_if(strengths, [&](const std::string& skill) { return std::ranges::find(used, skill) != used.end(); });
      return say_.portuguese()
                 ? fmt::format("{}, {} com {}.", judge::Capitalize(WithArticle("em", role.Company)),
                               today ? "trabalho" : "trabalhei", say_.list(used))
                 : fmt::format("At {} I {} with {}.", role.Company, today ? "work" : "worked", say_.list(used));
    }
    return "";
  }

  // What he uses today, has used, or knows.
  std::string howHeKnows(const std::vector<std::string>& strengths) const {
    // True when each strength is named by some role, though not all need the same one. Without
    // roles it is false, because letter calls this only with at least one strength; an empty list
    // would make it true.
    const auto shown = [&](const auto& roles) {
      return std::ranges::all_of(strengths, [&](const std::string& skill) {
        return std::ranges::any_of(
            roles, [&](const profile::Experience& role) { return NamesSkill(json::write(role), skill); });
      });
    };
    std::vector<profile::Experience> today(profile_.Experience);
    std::erase_if(today, [&](const profile::Experience& role) { return !IsNow(role, now_); });
    // The claim weakens step by step: one strength missing from the current roles is enough for
    // "have used", and one missing from all roles for "know".
    return shown(today)                 ? say_(", which I use in my work.", ", que uso no meu trabalho.")
           : shown(profile_.Experience) ? say_(", which I have used in my work.", ", que já usei no trabalho.")
                                        : say_(", which I know.", ", que conheço.");
  }

  // The first four members are references, so the request and the time must outlive the object.
  const profile::Profile& profile_;
  const jobs::Job& job_;
  const std::vector<profile::Achievement>& achievements_;
  const Time& now_;
  // Members are initialised in the order of their declaration: say_ and whole_ need job_ and
  // profile_ above them, and posting_ needs whole_.
  const Speech say_ = SpeechFor(job_, profile_);
  const std::string whole_ = job_.Title + "\n" + job_.DescriptionText;
  const Words posting_{whole_};
};

}  // namespace

tasks::TailorResumeResponse TailorResume(const tasks::TailorResumeRequest& request, const Time& now) {
  return Documents(request, now).written();
}

}  // namespace quillon::standins
