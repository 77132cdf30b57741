/*
 * Checks that an imported résumé leads to proposals only where it differs from the last one, and
 * that the answers to them change the profile as decided. Small helpers build a profile around one
 * phone, role or list, turn proposals into short lines and answer them, so a test reads as input
 * against expected lines. The first tests exercise DiffResume alone or feed its result to
 * ApplyChanges; those named after ApplyChanges build their changes by hand to reach cases a diff
 * need not produce. The last test runs random careers through recording, merging, diffing and
 * applying, and checks rules that must hold for whatever comes out.
 */
#include "profile/import_review.h"

#include <gtest/gtest.h>

#include <random>

#include "profile/merge.h"
#include "profile/test_sources.h"

namespace quillon::profile {
namespace {

// What the review would show, one short line for each change.
std::vector<std::string> shown(const std::vector<Change>& changes) {
  std::vector<std::string> lines;
  // A current role prints "now" whatever its end says, so an end date left beside Current doesn't
  // show in the expected lines.
  const auto dates = [](const Dates& dates) { return dates.Start + ".." + (dates.Current ? "now" : dates.End); };
  for (const Change& change : changes) {
    std::string line = fmt::format("{} {}", change.Field, change.Kind);
    // A change with OldDates must have NewDates too, as both are dereferenced here. Roles and
    // education entries that come or go as a whole have neither dates nor texts, and their line
    // ends after the kind: "role removed".
    if (change.OldDates)
      line += fmt::format(" {} -> {}", dates(*change.OldDates), dates(*change.NewDates));
    else if (!change.Old.empty() || !change.New.empty())
      line += fmt::format(" [{}] -> [{}]", change.Old, change.New);
    lines.push_back(line);
  }
  return lines;
}
using Lines = std::vector<std::string>;

// The decisions stand in the order of the changes, so a test can replace the answer to one change
// by its index.
std::vector<Decision> acceptAll(const std::vector<Change>& changes) {
  std::vector<Decision> decisions;
  for (const Change& change : changes) decisions.push_back({.ID = change.ID, .Action = "accept"});
  return decisions;
}

// The role gets index 0, which is the Entry that changes to it must carry in At.
Profile withRole(Experience role) {
  Profile profile;
  profile.Experience = {std::move(role)};
  return profile;
}
Profile withSkills(List<std::string> skills) {
  Profile profile;
  profile.Skills = std::move(skills);
  return profile;
}

// The three arguments of `lines` are what the user has now, what the last résumé said and what the
// new one says. A proposal needs a difference between the last two; the first then decides its
// kind and its old value.
TEST(DiffResume, ProposesOnlyWhatTheResumeChanged) {
  const auto phone = [](std::string number) {
    Profile profile;
    profile.Basics.Phone = number;
    return profile;
  };
  const auto lines = [&](std::string now, std::string old, std::string next) {
    return shown(DiffResume({}, phone(now), phone(old), phone(next)));
  };
  EXPECT_EQ(lines("user's", "1", "1"), Lines{});
  // The old value shown is the user's own text, not the "1" of the last résumé, since that is what
  // accepting would replace.
  EXPECT_EQ(lines("user's", "1", "2"), Lines{"phone changed [user's] -> [2]"});
  // With nothing in the profile the same difference counts as an addition, even though the last
  // résumé had a phone.
  EXPECT_EQ(lines("", "1", "2"), Lines{"phone added [] -> [2]"});
  // The user deleted the phone and the résumé merely repeats it, so it must not come back.
  EXPECT_EQ(lines("", "1", "1"), Lines{});
  // A removal is proposed because the profile still has the value that the résumé dropped.
  EXPECT_EQ(lines("1", "1", ""), Lines{"phone removed [1] -> []"});
  EXPECT_EQ(lines("user's", "", ""), Lines{});
  // The résumé has a new value here, but the profile already holds it apart from the spaces around
  // it.
  EXPECT_EQ(lines(" 1 ", "", "1"), Lines{});

  Profile old;
  old.Basics.Summary = old.Basics.Name = "text";
  EXPECT_TRUE(DiffResume({}, old, old, {}).empty());  // a shorter résumé doesn't take the summary away
  // A phone, unlike name and summary, may be proposed for removal when the new résumé lacks it.
  // There is no new value in a removal, hence nothing to edit.
  EXPECT_EQ(DiffResume({}, phone("1"), phone("1"), {}).at(0).Editable, false);
}

// Each list mixes entries that match in another spelling with ones that really differ. Of the new
// skills only "SQL" remains: "go" is there as "Go", "Deleted" was in the last résumé and the user
// took it out, "sql" repeats "SQL", and "Figma" is known from `seen`. "Mine" stays without a
// proposal because no résumé ever named it.
TEST(DiffResume, ComparesLists) {
  Profile current = withSkills({"Go", "Mine"}), old = withSkills({"Go", "Deleted"});
  Profile next = withSkills({"go", "Deleted", "SQL", "sql", "Figma"});
  next.Basics.Links = {{"site", "http://www.A.example/"}, {"new", " https://b.example "}};
  current.Basics.Links = {{"", "https://a.example"}, {"", "https://gone.example"}};
  old.Basics.Links = {{"", "gone.example/"}};
  current.Languages = {{"Inglês", "Basic"}, {"Latin", "Basic"}};
  old.Languages = {{"Latin", "Basic"}};
  // "English" meets the user's "Inglês" as one language, which leaves a change of level instead of
  // an addition. The blank entry yields nothing.
  next.Languages = {{"English", "Fluent"}, {"Spanish", "Fluent"}, {" ", ""}};
  // The skill was seen in another source than the résumé, and that is enough to keep it from being
  // proposed.
  const Seen seen{{"linkedin", {"skill:figma"}}};
  const auto changes = DiffResume(seen, current, old, next);
  EXPECT_EQ(shown(changes), (Lines{"link added [] -> [https://b.example]", "link removed [https://gone.example] -> []",
                                   "skill added [] -> [SQL]", "languageLevel changed [Basic] -> [Fluent]",
                                   "language added [] -> [Spanish]", "language removed [Latin] -> []"}));
  EXPECT_EQ(changes[0].Note, "new");
  // The language is named as the profile writes it, so the user recognises his own entry.
  EXPECT_EQ(changes[3].Language, "Inglês");
  // Ids are remembered with the changes that the user rejected.
  EXPECT_EQ(changes[2].ID, "63ae17dae193da07");
  EXPECT_EQ(
      json::write(changes[2]),
      R"({"id":"63ae17dae193da07","section":"skills","field":"skill","kind":"added","new":"SQL","editable":true})");
}

// One role passes through every comparison at once. "Acme Ltda." and "ACME" count as the same
// company and give no change. "My own words here" and "Mine" were in neither résumé and must
// survive.
TEST(DiffResume, ComparesARole) {
  Experience own{.Company = "Acme Ltda.",
                 .Title = "Engineer",
                 .Location = "Porto",
                 .Start = "2019-03",
                 .Current = true,
                 .Highlights = {"Led the migration of billing services", "Wrote the deployment pipeline alone",
                                "My own words here"},
                 .Skills = {"Go", "Perl", "Mine"}};
  Experience old = own;
  old.Highlights = {"Led the migration of billing services", "Wrote the deployment pipeline alone",
                    "Deleted by the user long ago"};
  old.Skills = {"Go", "Perl"};
  // The start "2019" is less precise than the user's "2019-03" and doesn't contradict it, so the
  // proposed dates keep the month. "Long ago deleted by the user" has the words of an old
  // highlight in another order and is recognised as the one the user removed, so it isn't added.
  Experience next{.Company = "ACME",
                  .Title = "Senior Engineer",
                  .Start = "2019",
                  .End = "2024-05",
                  .Highlights = {"Led the migration of all billing services", "Long ago deleted by the user",
                                 "Hired five people for the team"},
                  .Skills = {"Go", "Rust"}};
  const auto changes = DiffResume({}, withRole(own), withRole(old), withRole(next));
  EXPECT_EQ(
      shown(changes),
      (Lines{"title changed [Engineer] -> [Senior Engineer]", "location removed [Porto] -> []",
             "dates changed 2019-03..now -> 2019-03..2024-05",
             "highlight changed [Led the migration of billing services] -> [Led the migration of all billing services]",
             "highlight added [] -> [Hired five people for the team]",
             "highlight removed [Wrote the deployment pipeline alone] -> []", "roleSkill added [] -> [Rust]",
             "roleSkill removed [Perl] -> []"}));
  // Entry and Item count in the merged profile, not in either résumé: the pipeline highlight is
  // the second one of the user's only role.
  EXPECT_EQ(changes[5].At, (ChangeTarget{0, 1}));

  // The places in the changes refer to the profile before any of them is applied. The removal of
  // highlight 1 must therefore hit the pipeline line although another highlight is reworded and
  // one added, and the additions end up behind what the user wrote.
  const auto applied = ApplyChanges(withRole(own), changes, acceptAll(changes));
  EXPECT_EQ(applied.Count, 8);
  EXPECT_EQ(applied.Profile.Experience.at(0),
            (Experience{.Company = "Acme Ltda.",
                        .Title = "Senior Engineer",
                        .Start = "2019-03",
                        .End = "2024-05",
                        .Highlights = {"Led the migration of all billing services", "My own words here",
                                       "Hired five people for the team"},
                        .Skills = {"Go", "Mine", "Rust"}}));
}

// School and old field are equal in both entries, so degree and start must tell them apart. Each
// field is then compared with its own counterpart, Physics with Mathematics and Physics with
// Chemistry, and neither change may swallow the other.
TEST(DiffResume, TellsTwoDegreesOfOneSchoolApart) {
  const auto degrees = [](const char* first, const char* second) {
    Profile profile;
    profile.Education.resize(2);
    profile.Education[0] = {.School = "USP", .Degree = "Bachelor", .Field = first, .Start = "2010"};
    profile.Education[1] = {.School = "USP", .Degree = "Master", .Field = second, .Start = "2015"};
    return profile;
  };
  const Profile before = degrees("Physics", "Physics");
  EXPECT_EQ(DiffResume({}, before, before, degrees("Mathematics", "Chemistry")).size(), 2u);
}

TEST(DiffResume, AddsAndRemovesWholeEntries) {
  const Experience first{.Company = "Acme", .Title = "Engineer", .Start = "2019", .End = "2020"};
  const Experience second{
      .Company = "Bolt", .Title = "Cook", .Start = "2021", .End = "2022", .Highlights = {" a ", "A"}};
  const Education course{.School = "ISEP", .Degree = "BSc", .Start = "2010", .End = "2013"};
  Profile both;
  // The role that the next résumé drops stands second on purpose, so that its index 1 can't be
  // confused with a default or a first entry.
  both.Experience = {second, first};
  both.Education = {course};
  const Profile one = withRole(second);

  auto changes = DiffResume({}, both, both, one);  // the new résumé has them no more
  EXPECT_EQ(shown(changes), (Lines{"role removed", "education removed"}));
  EXPECT_EQ(changes[0].At.Entry, 1);
  // Accepting both removals must leave exactly the profile of the one remaining role, with no
  // trace of the education entry.
  EXPECT_EQ(ApplyChanges(both, changes, acceptAll(changes)).Profile, one);

  EXPECT_EQ(shown(DiffResume({}, one, both, both)), Lines{});  // the user removed them
  // With no profile and no earlier résumé everything is new, and the roles come in the order of
  // the résumé.
  changes = DiffResume({}, {}, {}, both);
  EXPECT_EQ(shown(changes), (Lines{"role added", "role added", "education added"}));
  // A role is tidied before it is proposed: " a " loses its spaces and "A" drops out as a
  // repetition of it.
  EXPECT_EQ(changes[0].Role->Highlights, List<std::string>{"a"});
  // Once recorded as seen, the entries are not proposed again, even though profile and last résumé
  // are both empty.
  EXPECT_EQ(shown(DiffResume(RecordSeen({}, {{resume, both}}), {}, {}, both)), Lines{});

  // Rewritten by the user, but known through the old résumé.
  Profile rewritten = both;
  // Neither company nor title resembles the résumé any more, so comparing with the profile alone
  // would propose the old role as an addition.
  rewritten.Experience[1].Company = "Acme Labs (sold)";
  rewritten.Experience[1].Title = "Builder";
  EXPECT_EQ(shown(DiffResume({}, rewritten, both, both)), Lines{});
}

// The id must not depend on case or spacing, or a rejected skill would return as soon as the
// résumé is laid out differently. Other words have to give another id.
TEST(DiffResume, NamesTheSameDifferenceTheSame) {
  const auto id = [](std::string skill) { return DiffResume({}, {}, {}, withSkills({skill})).at(0).ID; };
  EXPECT_EQ(id("Lead  Engineer"), id(" lead engineer"));
  EXPECT_NE(id("Lead Engineer"), id("Engineer"));
}

// The id is made of field, kind and both values, but not of the section or the place. Changes used
// together in a test must differ in one of these four, since decisions find them by id.
Change change(std::string section, std::string field, std::string kind, std::string old, std::string next) {
  Change made;
  made.ID = fmt::format("{} {} {} {}", field, kind, old, next);
  made.Section = section;
  made.Field = field;
  made.Kind = kind;
  made.Old = old;
  made.New = next;
  made.Editable = kind != ChangeRemoved;
  return made;
}

TEST(ApplyChanges, FollowsTheDecisions) {
  const Change name = change("basics", "name", "changed", "A", "B");
  // Each case gives the decisions, the resulting name and the count. An edit is trimmed, and a
  // blank one has no effect; the value sent along with "accept" is ignored; actions are matched in
  // exact case; and of two decisions on one change the last counts, so accept followed by reject
  // leaves "A".
  const struct {
    std::vector<Decision> decisions;
    std::string_view name;
    int64_t count;
  } cases[]{
      {{}, "A", 0},
      {{{name.ID, "accept"}}, "B", 1},
      {{{name.ID, "reject"}}, "A", 0},
      {{{name.ID, "ACCEPT"}}, "A", 0},
      {{{name.ID, "edit", " C "}}, "C", 1},
      {{{name.ID, "edit", "  "}}, "A", 0},
      {{{name.ID, "accept", "C"}}, "B", 1},
      {{{name.ID, "accept"}, {name.ID, "reject"}}, "A", 0},
      {{{"unknown", "accept"}}, "A", 0},
  };
  Profile profile;
  profile.Basics.Name = "A";
  for (const auto& [decisions, expected, count] : cases) {
    const auto applied = ApplyChanges(profile, {name}, decisions);
    EXPECT_EQ(applied.Profile.Basics.Name, expected);
    EXPECT_EQ(applied.Count, count);
  }
  // For a change that can't be edited, "edit" works like "accept": the blank value is disregarded
  // and the proposed "B" goes in, where an editable change would have been left alone.
  Change fixed = name;
  fixed.Editable = false;
  EXPECT_EQ(ApplyChanges(profile, {fixed}, {{name.ID, "edit", " "}}).Profile.Basics.Name, "B");
}

// The additions stand before the removals in the list, yet removals must work first. Otherwise
// "Excel" would meet "excel" as a duplicate or be taken out together with it, and the link would
// suffer the same, because both spellings of it have one key.
TEST(ApplyChanges, TakesOutBeforeItPutsIn) {
  Profile profile = withSkills({"excel", "Go"});
  profile.Basics.Links = {{"", "https://a.example"}};
  const std::vector<Change> changes{
      change("skills", "skill", "added", "", "SQL"), change("skills", "skill", "removed", "excel", ""),
      change("skills", "skill", "added", "", "go"), change("basics", "link", "added", "", "http://a.example/"),
      change("basics", "link", "removed", "a.example", "")};
  auto decisions = acceptAll(changes);
  // The user turns the proposed "SQL" into "Excel", so the edited value, not the proposed one, has
  // to be checked against the list.
  decisions[0] = {changes[0].ID, "edit", "Excel"};
  const auto applied = ApplyChanges(profile, changes, decisions);
  EXPECT_EQ(applied.Profile.Skills, (List<std::string>{"Go", "Excel"}));
  EXPECT_EQ(applied.Profile.Basics.Links, (List<Link>{{"", "http://a.example/"}}));
  // Accepting "go" beside the existing "Go" leaves the list as it is but still counts, which makes
  // five.
  EXPECT_EQ(applied.Count, 5);
}

// None of these changes has a valid target or a usable value, and each must be passed over without
// touching the profile or the count.
TEST(ApplyChanges, IgnoresWhatDoesNotFitTheProfile) {
  const Profile profile = withRole({.Company = "Acme", .Start = "2020", .Highlights = {"one", "two"}});
  std::vector<Change> changes;
  // The profile has one role, so -1, 1 and 99 lie before, just behind and far behind the valid
  // index 0. The entry number goes in as the old value to keep the ids distinct.
  for (const int entry : {-1, 1, 99})
    for (const char* field : {"role", "company", "dates", "highlight", "roleSkill", "nothing"}) {
      changes.push_back(change("experience", field, "changed", fmt::format("{}", entry), "x"));
      changes.back().At = {entry, 0};
    }
  // With two highlights the valid items are 0 and 1; these are the nearest ones outside.
  for (const int item : {-1, 2}) {
    changes.push_back(change("experience", "highlight", "removed", fmt::format("item {}", item), ""));
    changes.back().At = {0, item};
  }
  // The role exists, but the change carries no NewDates to put into it.
  changes.push_back(change("experience", "dates", "changed", "none", "given"));
  changes.back().At = {0, -1};
  // The level names no language, the school has no entry index, and the last section is not one
  // that changes can belong to.
  changes.push_back(change("skills", "languageLevel", "changed", "", "Fluent"));
  changes.push_back(change("education", "school", "changed", "", "x"));
  changes.push_back(change("preferences", "workMode", "changed", "", "x"));
  const auto applied = ApplyChanges(profile, changes, acceptAll(changes));
  EXPECT_EQ(applied.Profile, profile);
  EXPECT_EQ(applied.Count, 0);
}

TEST(ApplyChanges, EditsDatesAndHighlights) {
  const Profile profile =
      withRole({.Company = "Acme", .Start = "2020", .End = "2021", .Highlights = {"one", "two", "three"}});
  Change dates = change("experience", "dates", "changed", "", "");
  dates.NewDates = Dates{.Start = "2019", .End = "2021"};
  Change reworded = change("experience", "highlight", "changed", "one", "uno");
  Change removed = change("experience", "highlight", "removed", "one", "");
  dates.At = {0, -1};
  // Both changes aim at the first highlight. When both are accepted the removal prevails, and
  // "two" must not be taken out in its place.
  reworded.At = removed.At = {0, 0};
  // The edited dates replace the proposed 2019 to 2021 altogether. The start is trimmed to "2018",
  // and the end "2022" is dropped because the role is marked as current.
  auto applied = ApplyChanges(
      profile, {dates, reworded, removed},
      {{dates.ID, "edit", "", Dates{" 2018 ", "2022", true}}, {reworded.ID, "accept"}, {removed.ID, "accept"}});
  EXPECT_EQ(applied.Profile.Experience.at(0),
            (Experience{.Company = "Acme", .Start = "2018", .Current = true, .Highlights = {"two", "three"}}));
  // Dates are edited through Dates; a text in Value is no substitute, so the decision has no
  // effect.
  applied = ApplyChanges(profile, {dates}, {{dates.ID, "edit", "2018"}});
  EXPECT_EQ(applied.Count, 0);
}

// Careers of a few words, so that everything resembles everything.
Profile career(std::mt19937& random) {
  const auto pick = [&](std::initializer_list<const char*> texts) {
    return std::string(texts.begin()[random() % texts.size()]);
  };
  const auto skills = [&] {
    List<std::string> list;
    // Draws up to three skills, so a list may be empty, repeat itself as "Go" and "go ", or
    // contain a blank.
    for (auto n = random() % 4; n > 0; --n) list.push_back(pick({"Go", "go ", "SQL", "C++", "C#", " "}));
    return list;
  };
  Profile profile;
  profile.Basics.Email = pick({"", "a@example.com", "b@example.com"});
  for (auto n = random() % 5; n > 0; --n) {
    // Ends such as "x" and current roles with an end date are intended: the rules have to hold for
    // untidy input too.
    Experience role{.Company = pick({"Acme", "ACME Inc.", "Bolt", "Freelance", ""}),
                    .Title = pick({"Engineer", "Sr. Eng", "Cook", ""}),
                    .Start = pick({"2018", "2018-05", "2020-01", "2021", ""}),
                    .End = pick({"2021", "2022-03", "", "x"}),
                    .Current = random() % 4 == 0,
                    .Skills = skills()};
    for (auto m = random() % 4; m > 0; --m)
      role.Highlights.push_back(pick({"Led the billing migration", "Led billing migration in 2020", "Wrote tests",
                                      "Hired a team of five people", " "}));
    profile.Experience.push_back(role);
  }
  for (auto n = random() % 3; n > 0; --n)
    profile.Education.push_back({.School = pick({"ISEP", "University of Porto", ""}),
                                 .Degree = pick({"BSc", "Master", ""}),
                                 .Field = pick({"Physics", "Law", ""}),
                                 .Start = pick({"2010", "2012-09", ""})});
  profile.Skills = skills();
  profile.Languages = {{pick({"English", "Inglês", "Latin"}), pick({"Fluent", "Basic", ""})}};
  return profile;
}

// Name, contact details, headings, the role with its dates, its retold highlight and the line on
// references must not be reported. The two project lines remain, without their bullet or dash.
TEST(ImportReview, NamesWhatHasNoPlaceInAProfile) {
  constexpr std::string_view resume = R"(Dana Reyes
12 Main Street, Scranton, PA 18503 | dana@example.com | +1 570 555 0143

## Experience
Critical Care Nurse, St. Luke's Hospital, Scranton, PA
03/2018 - Present
• Trained 14 new nurses on the night shift

# Projects
• Built a falls checklist that three wards use
- Organizei a campanha de vacinação do bairro
References available on request
)";
  constexpr std::string_view told = R"({"name":"Dana Reyes","location":"Scranton, PA","title":"Critical Care Nurse",
"company":"St. Luke's Hospital","highlights":["Trained 14 new nurses on the night shift"]})";
  EXPECT_EQ(LeftOut(resume, told),
            (Lines{"Built a falls checklist that three wards use", "Organizei a campanha de vacinação do bairro"}));
  // A line counts as told when its substance appears in other words: falls, checklist, three and
  // wards are all in the added action. The Portuguese line shares none of them and stays.
  EXPECT_EQ(LeftOut(resume, std::string(told) + R"({"action":"A checklist against falls, used by three wards"})"),
            Lines{"Organizei a campanha de vacinação do bairro"});
}

TEST(ImportReview, HoldsForAnyCareer) {
  // The fixed seed makes every run draw the same careers, so a failure can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 1000; ++round) {
    const Profile old = career(random), next = career(random);
    Layers layers{{resume, old}};
    // About half the rounds have a layer of the user's own; in the others the merged profile comes
    // from the résumé alone.
    if (random() % 2) layers[user] = career(random);
    const Seen seen = RecordSeen({}, layers);
    const Profile merged = Merge(layers, seen);
    EXPECT_EQ(Merge({{user, merged}}, {}), merged);  // saved as the user's own layer it stays as it is

    const auto changes = DiffResume(seen, merged, old, next);
    std::set<std::string> ids;
    // Decisions refer to changes by id, so one id on two changes would let a single answer decide
    // both.
    for (const Change& change : changes) EXPECT_TRUE(ids.insert(change.ID).second);
    const auto applied = ApplyChanges(merged, changes, acceptAll(changes));
    // Whatever is proposed must also be applicable: accepting everything has to count each change.
    EXPECT_EQ(applied.Count, int64_t(changes.size())) << json::write(changes);

    // The new résumé brings nothing into the profile but what he accepted.
    std::vector<Decision> decisions;
    for (const Change& change : changes)
      decisions.push_back({.ID = change.ID, .Action = random() % 2 ? "accept" : "reject"});
    // This is the state after a review: the user's layer holds the result and the new résumé
    // replaces the old one. Recording it as seen keeps rejected additions out, so merging both
    // layers must give the same as the user's layer alone.
    layers = {{user, ApplyChanges(merged, changes, decisions).Profile}, {resume, next}};
    EXPECT_TRUE(Merge(layers, RecordSeen(seen, layers)) == Merge({{user, layers[user]}}, {})) << json::write(layers);

    // The same résumé once more has nothing to say, whatever the user made of the profile.
    const Profile edited = career(random);
    // Last and new résumé are the same, while the profile is an unrelated career, the hardest case
    // for a diff that leans on the profile.
    const auto unchanged = DiffResume(RecordSeen({}, {{resume, old}}), edited, old, old);
    EXPECT_TRUE(unchanged.empty()) << json::write(old) << "\n" << json::write(edited) << "\n" << json::write(unchanged);
    layers = {{user, applied.Profile}, {resume, next}};
    const Seen after = RecordSeen(seen, layers);
    // After everything was accepted, the new résumé serves as the last one too, and importing it
    // again must stay silent.
    const auto again = DiffResume(after, Merge(layers, after), next, next);
    EXPECT_TRUE(again.empty()) << json::write(next) << "\n" << json::write(layers[user]) << "\n" << json::write(again);
  }
}

}  // namespace
}  // namespace quillon::profile
