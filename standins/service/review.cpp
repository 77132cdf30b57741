// What a look at the profile finds: "Find gaps".
#include <algorithm>

#include "base/text.h"
#include "service/judgement.h"
#include "service/names.h"

namespace quillon::standins {
namespace {

// The limit is tested before each position, while the checks ahead of that loop run in full. One
// position can add up to four gaps, so a list that stood at 13 may end with 17.
constexpr size_t mostGaps = 14;

// Months since the year 0, or 0 when the date has no month.
int64_t monthsOf(std::string_view date) {
  // "2021-03" becomes 2021 * 12 + 3 = 24255, so dates can be compared and subtracted as whole
  // months. A year alone or an empty date has no "-" and gives 0, which the caller takes as
  // unknown.
  const auto parts = text::cut(date, "-");
  return parts.found ? text::integer(parts.before).value_or(0) * 12 + text::integer(parts.after).value_or(0) : 0;
}

}  // namespace

// The checks of the whole profile come first, then the remarks, the courses and the positions.
// When the limit ends the last loop, it is therefore the later positions that go unmentioned.
std::vector<profile::Gap> ReviewProfile(const profile::Profile& profile, const Speech& say,
                                        const std::vector<std::string>& remarks) {
  std::vector<profile::Gap> gaps;
  const auto add = [&](std::string_view field, std::string issue, std::string suggestion) {
    // The ID is made from the issue before the issue is moved into the gap. In the other order
    // GapID would get a moved-from text.
    std::string id = profile::GapID(field, issue);
    gaps.push_back({std::move(id), std::string(field), std::move(issue), std::move(suggestion)});
  };
  if (text::isBlank(profile.Basics.Headline))
    add("basics.headline", say("There is no headline.", "Não há um título profissional."),
        say("Say in a few words what you are: employers read it first.",
            "Diga em poucas palavras o que você é: é o que as empresas leem primeiro."));
  if (text::isBlank(profile.Basics.Summary))
    add("basics.summary", say("There is no summary.", "Não há um resumo."),
        say("Say in two or three sentences what you do and what you are good at.",
            "Diga em duas ou três frases o que você faz e no que é bom."));
  // An empty phone is passed over, so a missing number is no gap here. The test looks at the first
  // character alone: a number that starts with 00 is reported, too.
  if (!profile.Basics.Phone.empty() && !profile.Basics.Phone.starts_with("+"))
    add("basics.phone", say("The phone number has no country code.", "O telefone está sem o código do país."),
        say("Write it as +44 or +55 before the number: many forms ask for it.",
            "Escreva, por exemplo, +55 antes do número: muitos formulários pedem."));
  if (profile.Skills.size() < 5)
    add("skills", say("The profile names few skills.", "O perfil cita poucas competências."),
        say("Add the tools and methods that you use every week.",
            "Acrescente as ferramentas e os métodos que você usa toda semana."));
  if (profile.Preferences.TargetRoles.empty())
    add("preferences.targetRoles", say("No target role is set.", "Nenhuma vaga desejada foi definida."),
        say("Name the job titles that you look for.", "Informe os cargos que você procura."));
  // The remark is quoted inside the issue, so that several remarks under the same field
  // "preferences" hand different texts to GapID.
  for (const std::string& remark : remarks)
    add("preferences",
        fmt::format("“{}”: {}", remark,
                    say("your résumé says this, and it was not put into your profile.",
                        "isto está no seu currículo e não foi para o seu perfil.")),
        say("What you did, such as a project, belongs in your experience bank; what you want, in your preferences.",
            "O que você fez, como um projeto, vai para o banco de experiências; o que você quer, para as "
            "preferências."));
  // A start without an end is what counts; a course with neither date is left alone. The field
  // carries the index of the course in the profile's own list.
  for (size_t i = 0; i < profile.Education.size(); ++i)
    if (const profile::Education& course = profile.Education[i]; !course.Start.empty() && course.End.empty())
      add(fmt::format("education[{}].end", i),
          fmt::format("{}: {}", course.Degree, say("no end is known.", "não há data de conclusão.")),
          say("Say when it ended or will end; remove it if you dropped it.",
              "Informe quando terminou ou vai terminar; remova se você desistiu."));
  for (size_t i = 0; i < profile.Experience.size() && gaps.size() < mostGaps; ++i) {
    const profile::Experience& role = profile.Experience[i];
    const auto look = [&](std::string_view field, std::string issue) {
      add(fmt::format("experience[{}].{}", i, field), std::move(issue),
          say("Look at this position and correct it.", "Olhe esta experiência e corrija."));
    };
    if (text::isBlank(role.Title))
      look("title", say("The job title is missing.", "Falta o cargo."));
    else if (!NamesRole(role.Title) && IsPlaceAlone(role.Title))
      look("title", fmt::format("{}: {}", role.Title,
                                say("this is a place, not a job title.", "isto é um lugar, não um cargo.")));
    // Both parts must be filled: an employer whose name is nothing but a place has no name left to
    // keep once the place is taken out.
    if (text::isBlank(role.Company))
      look("company", say("The employer is missing.", "Falta a empresa."));
    else if (const Placed company = PlaceBehind(role.Company); !company.Place.empty() && !company.Rest.empty())
      look("company", fmt::format("{}: {}", role.Company,
                                  say("the place belongs in its own field.", "o lugar fica em um campo próprio.")));
    // The position before began after this one ended; others may lie between.
    const int64_t ended = monthsOf(role.End);
    // The earliest start among the positions that are current or ended later than this one, or 0
    // when there is none. A position that overlaps this one pulls it below the end, and then no
    // break is reported.
    int64_t next = 0;
    for (const profile::Experience& other : profile.Experience)
      if (const int64_t began = monthsOf(other.Start); ended && began && (other.Current || monthsOf(other.End) > ended))
        next = next ? std::min(next, began) : began;
    // With an end in 2021-03 (24255), a next start in 2021-09 (24261) passes and one in 2021-10
    // (24262) is reported. When the end is unknown, next stays 0 and the test fails.
    if (next > ended + 6)
      add(fmt::format("experience[{}].end", i),
          fmt::format("{} {}: {}", role.End, role.Company,
                      say("the next position began more than half a year later.",
                          "a experiência seguinte começou mais de meio ano depois.")),
          say("Look whether a position is missing. A break needs no explanation here.",
              "Veja se falta uma experiência. Uma pausa não precisa de explicação aqui."));
    const std::string where = role.Title + (role.Company.empty() ? "" : " · " + role.Company);
    // One digit in one highlight is enough for the whole position; a number written as a word
    // doesn't count.
    const bool measured = std::any_of(role.Highlights.begin(), role.Highlights.end(), [](const std::string& line) {
      return line.find_first_of("0123456789") != line.npos;
    });
    // The field has no index here, so the title and the employer in front of the issue tell which
    // position is meant.
    if (role.Highlights.empty())
      add("experience", where + say(": says nothing about the work.", ": não conta nada sobre o trabalho."),
          say("Add what you did there and what came of it.", "Conte o que você fez lá e o que resultou disso."));
    else if (!measured)
      add("experience", where + say(": no result has a number.", ": nenhum resultado tem um número."),
          say("Say how much, how many or how fast, where you know it.",
              "Diga quanto, quantos ou quão rápido, onde você souber."));
  }
  return gaps;
}

}  // namespace quillon::standins
