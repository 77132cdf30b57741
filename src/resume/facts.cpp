/*
 * Tells whether a document is still backed by the profile it was made from. Collector turns the
 * entries of a profile into hashed marks; FactsOf gathers them all, FactsIn those that the
 * document shows or must be assumed to rest on. Both go through the same code, so an unchanged
 * fact has the same mark on either side and StillTold is a plain subset test. That test needs both
 * lists to have passed through sorted.
 */
#include "resume/facts.h"

#include <algorithm>

#include "base/digest.h"
#include "base/text.h"

namespace quillon::resume {
namespace {

constexpr std::string_view ofAchievement = "achievement:";

// The line break after each text keeps neighbours apart: "ab", "c" and "a", "bc" would otherwise
// hash alike. The mark is the kind and the first 16 hex digits, so altering a kind, its fields or
// their order makes remembered marks unfindable and outdates the documents that hold them.
std::string mark(std::string_view kind, std::initializer_list<std::string_view> told) {
  std::string all;
  for (const std::string_view text : told) all += text::squash(text) + "\n";
  return std::string(kind) + sha256Hex(all).substr(0, 16);
}

// The words between blanks, so that a whole phrase is found as a part of the text. "C++" and "C#" are words.
std::string words(std::string_view text) {
  const std::string lower = text::lower(text);
  const auto found = text::splitWhere(lower, [](char32_t rune) {
    return !(text::isLetter(rune) || text::isDigit(rune) || rune == '+' || rune == '#');
  });
  // The blanks at both ends limit matches to whole words: " c++ " is found in " modern c++ ", but
  // " c " is not.
  return " " + text::join(found, " ") + " ";
}

// One fact, and the words by which a document shows it.
struct Fact {
  std::string Mark;
  // A view into the profile, which must outlive the fact. It is empty where nothing looks for the
  // name, as with highlights.
  std::string_view Name;
};

class Collector {
 public:
  explicit Collector(const profile::Profile& profile) : profile_(profile) {}

  using Group = std::vector<std::vector<Fact>>;  // the first fact of each entry names it

  Group positions() const {
    Group group;
    for (const profile::Experience& role : profile_.Experience) {
      auto& facts = group.emplace_back();
      // A real change to one of these six fields gives a new mark. Highlights get marks of their
      // own, tied to the company, so rewording one leaves the position's mark as it was.
      facts.push_back({mark("position:",
                            {role.Company, role.Title, role.Location, role.Start, role.End, role.Current ? "now" : ""}),
                       text::isBlank(role.Company) ? role.Title : role.Company});
      for (const std::string& highlight : role.Highlights)
        if (!text::isBlank(highlight)) facts.push_back({mark("highlight:", {role.Company, highlight}), {}});
    }
    return group;
  }
  Group degrees() const {
    Group group;
    for (const profile::Education& degree : profile_.Education)
      group.push_back({{mark("degree:", {degree.School, degree.Degree, degree.Field, degree.Start, degree.End}),
                        text::isBlank(degree.School) ? degree.Degree : degree.School}});
    return group;
  }
  Group languages() const {
    Group group;
    for (const profile::Language& language : profile_.Languages)
      group.push_back({{mark("language:", {language.Name, language.Level}), language.Name}});
    return group;
  }
  Group certificates() const {
    Group group;
    for (const std::string& one : profile_.Certs) group.push_back({{mark("certificate:", {one}), one}});
    return group;
  }
  // A skill is told as long as it stands anywhere, also beside a position.
  Group skills() const {
    Group group;
    const auto add = [&](const List<std::string>& list) {
      for (const std::string& skill : list) group.push_back({{mark("skill:", {skill}), skill}});
    };
    // A skill that stands both in the general list and beside a position yields the same mark
    // twice. sorted merges the two, so the mark is lost only with the last mention.
    add(profile_.Skills);
    for (const profile::Experience& role : profile_.Experience) add(role.Skills);
    return group;
  }
  // What heads every document, and what texts are written from.
  std::vector<Fact> always() const {
    std::vector<Fact> facts;
    const profile::Basics& basics = profile_.Basics;
    if (!text::isBlank(basics.Headline)) facts.push_back({mark("headline:", {basics.Headline}), {}});
    if (!text::isBlank(basics.Summary)) facts.push_back({mark("summary:", {basics.Summary}), {}});
    return facts;
  }
  // The name is the value itself here, because FactsIn searches the texts for it. Blank values
  // stay out: trimmed to nothing, they would be found in any text.
  std::vector<Fact> contacts() const {
    std::vector<Fact> facts;
    const profile::Basics& basics = profile_.Basics;
    for (const std::string* one : {&basics.Name, &basics.Email, &basics.Phone, &basics.Location})
      if (!text::isBlank(*one)) facts.push_back({mark("contact:", {*one}), *one});
    for (const profile::Link& link : basics.Links)
      if (!text::isBlank(link.URL)) facts.push_back({mark("contact:", {link.URL}), link.URL});
    return facts;
  }

 private:
  const profile::Profile& profile_;
};

std::string markOf(const profile::Achievement& achievement) {
  return mark(ofAchievement, {achievement.Text(), achievement.Experience.Company, achievement.Experience.Title,
                              achievement.Start, achievement.End});
}

Facts sorted(Facts facts) {
  // unique removes only equal neighbours, so sorting comes first. Repetitions must go because
  // std::ranges::includes counts them: a mark held twice by the document and once today would
  // fail.
  std::ranges::sort(facts);
  facts.erase(std::ranges::unique(facts).begin(), facts.end());
  return facts;
}

}  // namespace

Facts FactsOf(const profile::Profile& profile, const std::vector<profile::Achievement>& achievements) {
  Facts facts;
  const Collector all(profile);
  for (const auto& group : {all.positions(), all.degrees(), all.languages(), all.certificates(), all.skills()})
    for (const auto& entry : group)
      for (const Fact& fact : entry) facts.push_back(fact.Mark);
  for (const auto& list : {all.always(), all.contacts()})
    for (const Fact& fact : list) facts.push_back(fact.Mark);
  for (const profile::Achievement& achievement : achievements) facts.push_back(markOf(achievement));
  return sorted(std::move(facts));
}

Facts FactsIn(const Resume& resume, std::string_view coverLetter, const profile::Profile& profile,
              const std::vector<profile::Achievement>& achievements) {
  // `texts` is only the running prose, where contact details are looked for; `all` adds the
  // headline, names and lists by which entries are recognised.
  std::string texts = fmt::format("{}\n{}", resume.Summary, coverLetter);
  for (const Role& role : resume.Experience) texts += "\n" + text::join(role.Bullets, "\n");
  std::string all = fmt::format("{}\n{}\n{}\n{}", texts, resume.Headline, text::join(resume.Skills, "\n"),
                                text::join(resume.Certs, "\n"));
  for (const Role& role : resume.Experience) all += fmt::format("\n{}\n{}", role.Company, role.Title);
  for (const profile::Education& degree : resume.Education)
    all += fmt::format("\n{}\n{}", degree.School, degree.Degree);
  for (const profile::Language& language : resume.Languages) all += "\n" + language.Name;
  const std::string said = words(all);

  // The entries of a list that the document names count; all do where it lists more than could be recognised, in
  // another language for example.
  Facts facts;
  // An entry counts with all its facts once its first name is found. If "Inglês" and "Português"
  // are listed and the profile has "English" and "Portuguese", none match, and 2 > 0 makes every
  // entry count. One listed position with one match gives 1 > 1, which is false, so only that one
  // counts. A `listed` of 0, as for skills, can never make all of them count.
  const auto add = [&](const Collector::Group& group, size_t listed) {
    const auto named = [&](const std::vector<Fact>& entry) { return text::contains(said, words(entry[0].Name)); };
    const bool every = listed > size_t(std::ranges::count_if(group, named));
    for (const auto& entry : group)
      if (every || named(entry))
        for (const Fact& fact : entry) facts.push_back(fact.Mark);
  };
  const Collector told(profile);
  add(told.positions(), resume.Experience.size());
  add(told.degrees(), resume.Education.size());
  add(told.languages(), resume.Languages.size());
  add(told.certificates(), resume.Certs.size());
  add(told.skills(), 0);  // the service finds further ones in what he has done
  for (const Fact& fact : told.always()) facts.push_back(fact.Mark);
  // Searched for as written, not through words, and only in the prose: a changed phone number in
  // the résumé's head alone outdates nothing.
  for (const Fact& fact : told.contacts())
    if (text::contains(texts, text::trim(fact.Name))) facts.push_back(fact.Mark);
  for (const profile::Achievement& achievement : achievements) facts.push_back(markOf(achievement));
  return sorted(std::move(facts));
}

bool StillTold(const Facts& document, const Facts& now) { return std::ranges::includes(now, document); }

bool StillToldWithoutAchievements(const Facts& document, const Facts& now) {
  // Achievement marks are passed over. The others are looked up by bisection, which needs `now` to
  // be sorted but not `document`.
  return std::ranges::all_of(document, [&](const std::string& fact) {
    return fact.starts_with(ofAchievement) || std::ranges::binary_search(now, fact);
  });
}

}  // namespace quillon::resume
