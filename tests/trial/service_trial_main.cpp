// Counts how well the stand-in reads résumés and judges postings, by cases that others have written from life:
//   build/dev/src/render/service-trial [--show] FOLDER
//   build/dev/src/render/service-trial [--show] --conditions FILE
// FOLDER/pairs.json is a JSON array of candidates and postings, each with what the candidate would say of it: "would
// apply", "perhaps" or "never". FOLDER/resumes holds documents, and beside each FILE the facts of FILE.expected.json.
// --show tells every fact that was missed and every one that was invented, and the reasons and the letter for each
// pair.
// FILE is a JSON array of conditions in people's own words, each with postings and what it means for them: "fits",
// "against" or "ask". --show tells those that were judged otherwise.
#include <algorithm>
#include <cstdio>

#include "base/text.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/wishes.h"
#include "render/extract.h"
#include "service/conditions.h"
#include "service/judgement.h"

using namespace quillon;

namespace {

bool show = false;

// ---- postings

struct Posting {
  std::string Title, Company, Location, Description;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("company", self.Company);
    field("location", self.Location);
    field("description", self.Description);
  }
};
struct Pair {
  profile::Profile Candidate;
  ::Posting Posting;
  std::string Verdict;
  static void fields(auto& self, auto&& field) {
    field("candidate", self.Candidate);
    field("posting", self.Posting);
    field("verdict", self.Verdict);
  }
};

void judgePairs(const std::vector<Pair>& pairs) {
  std::map<std::string, std::pair<int, int>> reached;  // by verdict: how many reach the threshold, of how many
  for (const Pair& pair : pairs) {
    const jobs::Job job{.ID = "trial:job:1",
                        .Company = pair.Posting.Company,
                        .Title = pair.Posting.Title,
                        .Location = pair.Posting.Location,
                        .DescriptionText = pair.Posting.Description};
    const auto result = standins::ScoreJob({.Profile = pair.Candidate, .Job = job}, Time::now());
    // What automatic mode would do: a dealbreaker stops the job whatever its score, and a score
    // that equals the candidate's own threshold is enough. With a threshold of 80, 80 is sent and
    // 79 isn't.
    const bool sent = !result.Dealbreaker && result.Score >= pair.Candidate.Automation.AutoThreshold;
    // A bool adds 0 or 1. The first use of a verdict creates its pair as 0 of 0, so unknown
    // verdicts get a line of their own instead of being dropped.
    reached[pair.Verdict].first += sent;
    ++reached[pair.Verdict].second;
    fmt::print("{:>3} {} {:<12} {} | {}\n", result.Score, sent ? "sent" : "    ", pair.Verdict,
               pair.Candidate.Basics.Headline, pair.Posting.Title);
    if (!show) continue;
    for (const std::string& reason : result.Reasons) fmt::print("      + {}\n", reason);
    for (const std::string& concern : result.Concerns) fmt::print("      - {}\n", concern);
    // The letter is written only with --show, since nothing of it enters the tally.
    const std::string letter = standins::TailorResume({.Profile = pair.Candidate, .Job = job}, Time::now()).CoverLetter;
    fmt::print("      | {}\n", text::replaceAll(letter, "\n", "\n      | "));
  }
  for (const auto& [verdict, count] : reached)
    fmt::print("\"{}\": {} of {} reach the threshold of automatic mode\n", verdict, count.first, count.second);
}

// ---- conditions

struct Wish {
  struct Judged : Posting {
    std::string Verdict, Why;
    static void fields(auto& self, auto&& field) {
      // Self is a Judged here, so the posting's four fields and the two below are read from one
      // flat JSON object.
      Posting::fields(self, field);
      field("verdict", self.Verdict);
      field("why", self.Why);
    }
  };
  // Field tells where the condition stands: "aboutMe" puts it into the text about the candidate,
  // and any other value puts it among his dealbreakers.
  std::string Person, Field, Condition;
  std::vector<Judged> Postings;
  static void fields(auto& self, auto&& field) {
    field("person", self.Person);
    field("field", self.Field);
    field("condition", self.Condition);
    field("postings", self.Postings);
  }
};

void judgeConditions(const std::vector<Wish>& wishes) {
  std::map<std::pair<std::string, std::string>, int> count;  // by what it means and what became of it
  for (const Wish& wish : wishes) {
    profile::Profile candidate;  // "Priya Raman, data engineer, Toronto"
    // The place is what follows the second comma: the inner cut leaves "data engineer, Toronto",
    // the outer one "Toronto".
    candidate.Basics.Location = text::trim(text::cut(text::cut(wish.Person, ",").after, ",").after);
    // Pay that is named in a condition needs a currency, and it is taken from the country of the
    // place. It must be set before PaysTooLittle gets these preferences.
    candidate.Preferences.SalaryCurrency = judge::CountryCurrency(judge::CountryOf(candidate.Basics.Location));
    (wish.Field == "aboutMe" ? candidate.Preferences.AboutMe : candidate.Preferences.Dealbreakers) = wish.Condition;
    if (show) fmt::print("{}\n", wish.Condition);
    for (const Wish::Judged& posting : wish.Postings) {
      const jobs::Job job{.ID = "trial:job:1",
                          .Company = posting.Company,
                          .Title = posting.Title,
                          .Location = posting.Location,
                          .DescriptionText = posting.Description};
      const auto found = standins::Compare(job, candidate, standins::Speech(false));
      // One breaking objection is enough for "against", however many milder ones stand beside it.
      // Pay is checked apart from the objections, so a posting may be "against" with an empty
      // list, and --show then has no reasons to print below it.
      const bool breaks = std::ranges::any_of(found.Objections, &standins::Objection::Breaks) ||
                          judge::PaysTooLittle(job, candidate.Preferences);
      const std::string verdict = breaks ? "against" : found.Objections.empty() ? "fits" : "ask";
      // The key is the wanted verdict, then the one reached. Lines with the same word twice are
      // agreement; "fits" judged as "against" is a good posting lost.
      ++count[{posting.Verdict, verdict}];
      if (!show || verdict == posting.Verdict) continue;
      fmt::print("    {} instead of {}: {} | {} ({})\n", verdict, posting.Verdict, posting.Title, posting.Company,
                 posting.Why);
      for (const standins::Objection& objection : found.Objections) fmt::print("      - {}\n", objection.Text);
    }
  }
  for (const auto& [verdicts, times] : count)
    fmt::print("\"{}\" judged as \"{}\": {}\n", verdicts.first, verdicts.second, times);
}

// ---- résumés

struct Expected {
  struct Position {
    std::string Company, Title, Start, End;
    std::vector<std::string> Achievements;
    static void fields(auto& self, auto&& field) {
      field("company", self.Company);
      field("title", self.Title);
      field("start", self.Start);
      field("end", self.End);
      field("achievements", self.Achievements);
    }
  };
  // The facts that a person found in the document. Positions, education and languages are compared
  // as whole entries, and MustNotAppear lists what a reader may easily take for a fact though it
  // is none.
  std::string Name, Email, Phone, Location, Headline;
  std::vector<std::string> Links, Skills, Certifications, MustNotAppear;
  std::vector<Position> Positions;
  std::vector<profile::Education> Education;
  std::vector<profile::Language> Languages;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("email", self.Email);
    field("phone", self.Phone);
    field("location", self.Location);
    field("headline", self.Headline);
    field("links", self.Links);
    field("positions", self.Positions);
    field("education", self.Education);
    field("skills", self.Skills);
    field("languages", self.Languages);
    field("certifications", self.Certifications);
    field("mustNotAppear", self.MustNotAppear);
  }
};

// right never exceeds all, because both grow in the same call. invented stands apart: it counts
// what was found without being in the document's facts, and doesn't lower right or all.
struct Count {
  int right = 0, all = 0, invented = 0;
};

std::string plain(std::string_view text) { return judge::NormText(text); }
// Both sides go through NormText first, so differences that it levels don't count as errors. Two
// empty texts are the same: a fact that is absent on both sides is right.
bool same(std::string_view a, std::string_view b) { return plain(a) == plain(b); }
// An empty part would be held by any text, so callers check for emptiness where a missing value
// must not pass as a match.
bool holds(std::string_view text, std::string_view part) { return text::contains(plain(text), plain(part)); }

// Walks through the expected facts and looks for each in the profile, then through the profile's
// entries for what nobody expected. Each call of expect is one fact, so a position counts three
// facts (company, title, dates) and one more for each achievement.
void compare(const Expected& expected, const profile::Profile& found, Count& count) {
  const auto expect = [&](bool right, std::string_view kind, std::string_view what, std::string_view instead = "") {
    ++count.all;
    count.right += right;
    if (!right && show) fmt::print("    missed {}: {}{}{}\n", kind, what, instead.empty() ? "" : "  <- ", instead);
  };
  const auto invented = [&](std::string_view kind, std::string_view what) {
    ++count.invented;
    if (show) fmt::print("    invented {}: {}\n", kind, what);
  };
  const auto any = [](const auto& list, const auto& fits) { return std::ranges::any_of(list, fits); };

  const profile::Basics& basics = found.Basics;
  expect(same(basics.Name, expected.Name), "name", expected.Name, basics.Name);
  // Unlike the name and the phone, the address must match to the letter.
  expect(basics.Email == expected.Email, "email", expected.Email, basics.Email);
  expect(same(basics.Phone, expected.Phone), "phone", expected.Phone, basics.Phone);
  // Either place may be the more exact one: "Toronto" and "Toronto, Canada" agree in both
  // directions. The check for empty keeps a missing place from being held by the expected one.
  expect(holds(basics.Location, expected.Location) ||
             (!basics.Location.empty() && holds(expected.Location, basics.Location)),
         "location", expected.Location, basics.Location);
  expect(same(basics.Headline, expected.Headline), "headline", expected.Headline, basics.Headline);
  for (const std::string& link : expected.Links)
    expect(any(basics.Links, [&](const auto& own) { return text::contains(own.URL, link); }), "link", link);

  // Marks the found positions that are taken, so that two expected jobs at one company can't both
  // claim the same entry.
  std::vector<bool> used(found.Experience.size());
  for (const Expected::Position& position : expected.Positions) {
    size_t best = found.Experience.size();
    int most = 0;
    for (size_t i = 0; i < found.Experience.size(); ++i) {
      const auto& own = found.Experience[i];
      // Likeness runs from 0 to 5: the title counts 2, and company, start and end 1 each. With the
      // title and company right an entry gets 3 and beats one with the company and the end right,
      // which gets 2. At equal likeness the earlier entry stays, and an entry with 0 is never
      // taken.
      const int alike = same(own.Company, position.Company) + 2 * same(own.Title, position.Title) +
                        (own.Start == position.Start) + (own.End == position.End);
      if (!used[i] && alike > most) most = alike, best = i;
    }
    // Without a partner the position is compared with an empty one, so its facts count as missed
    // and there are no highlights that could count as invented.
    const profile::Experience own = best < used.size() ? found.Experience[best] : profile::Experience();
    if (best < used.size()) used[best] = true;
    expect(same(own.Company, position.Company), "company", position.Company, own.Company);
    expect(same(own.Title, position.Title), "title", position.Title, own.Title);
    expect(own.Start == position.Start && own.End == position.End, "dates",
           fmt::format("{}..{}", position.Start, position.End), fmt::format("{}..{}", own.Start, own.End));
    for (const std::string& line : position.Achievements)
      expect(any(own.Highlights, [&](const auto& other) { return same(other, line); }), "achievement", line);
    for (const std::string& line : own.Highlights)
      if (!any(position.Achievements, [&](const auto& other) { return same(other, line); }))
        invented("achievement", line);
  }
  // A found position that no expected one claimed counts once, whatever achievements it has.
  for (size_t i = 0; i < used.size(); ++i)
    if (!used[i]) invented("position", found.Experience[i].Title + " | " + found.Experience[i].Company);

  for (const profile::Education& entry : expected.Education) {
    const auto isThere = [&](const auto& other) {
      return holds(other.School, entry.School) || (!other.School.empty() && holds(entry.School, other.School));
    };
    // The end tells two courses at one school apart, so a match of both is sought first. Only then
    // is the school alone enough, and a wrong year costs the fact "years" but not the school and
    // the degree.
    auto own = std::ranges::find_if(found.Education,
                                    [&](const auto& other) { return isThere(other) && other.End == entry.End; });
    if (own == found.Education.end()) own = std::ranges::find_if(found.Education, isThere);
    const profile::Education course = own == found.Education.end() ? profile::Education() : *own;
    expect(!course.School.empty(), "school", entry.School);
    // A degree and its field may be told in one text or in two.
    const std::string whole = course.Degree + " " + course.Field;
    // The field must stand somewhere in the joined text, while the degree may be the shorter or
    // the longer one. A found degree "BSc Physics" with an empty field satisfies "BSc" in
    // "Physics".
    expect(holds(whole, entry.Field) && (holds(whole, entry.Degree) || holds(entry.Degree, course.Degree)), "degree",
           entry.Degree + ", " + entry.Field, course.Degree + ", " + course.Field);
    expect(course.Start == entry.Start && course.End == entry.End, "years",
           fmt::format("{}..{}", entry.Start, entry.End), fmt::format("{}..{}", course.Start, course.End));
  }
  // Only the numbers are compared: one entry too many and three too many both count as one
  // invention, and all entries are printed.
  if (found.Education.size() > expected.Education.size()) invented("education", json::write(found.Education));
  // A wanted entry must be held whole by a found one, but a found one is excused from being
  // invented if either holds the other. Found "SQL" for wanted "SQL Server" is therefore missed,
  // yet not invented.
  const auto compareList = [&](std::string_view kind, const auto& wanted, const auto& own) {
    for (const std::string& entry : wanted)
      expect(any(own, [&](const auto& other) { return holds(other, entry); }), kind, entry);
    for (const std::string& entry : own)
      if (!any(wanted, [&](const auto& other) { return holds(entry, other) || holds(other, entry); }))
        invented(kind, entry);
  };
  compareList("skill", expected.Skills, found.Skills);
  compareList("certificate", expected.Certifications, found.Certs);
  for (const profile::Language& language : expected.Languages)
    expect(any(found.Languages,
               [&](const auto& own) { return same(own.Name, language.Name) && same(own.Level, language.Level); }),
           "language", language.Name + ", " + language.Level);
  if (found.Languages.size() > expected.Languages.size()) invented("language", json::write(found.Languages));

  for (const std::string& entry : expected.MustNotAppear) {  // "position: Maternity leave", or words that stand nowhere
    auto parts = text::cut(entry, ": ");
    // Without ": " the whole entry is what to look for and the kind is empty, which below means a
    // search through the entire profile.
    if (!parts.found) parts = {"", entry, false};
    // A sign that NormText reduces to nothing would be held by every text, so it is looked for as
    // it stands.
    const auto names = [&](const std::string& text) {  // some are signs without a letter
      return plain(parts.after).empty() ? text::contains(text, parts.after) : holds(text, parts.after);
    };
    const std::string_view kind = parts.before;
    // Position and achievement look through every job, while any kind that isn't listed, such as
    // "headline", is looked for in the basics. What is found counts as invented, even if the
    // comparisons above have already counted it.
    const bool there =
        kind == "position"
            ? any(found.Experience, [&](const auto& own) { return names(own.Title + " | " + own.Company); })
        : kind == "achievement"   ? any(found.Experience, [&](const auto& own) { return any(own.Highlights, names); })
        : kind == "education"     ? names(json::write(found.Education))
        : kind == "skill"         ? any(found.Skills, names)
        : kind == "language"      ? names(json::write(found.Languages))
        : kind == "certification" ? any(found.Certs, names)
        : kind.empty()            ? names(json::write(found))
                                  : names(json::write(found.Basics));
    if (there) invented("(must not appear)", entry);
  }
}

// Returns the exit code, so that main can complain and end in one statement.
int complain(std::string_view message) {
  fmt::print(stderr, "service-trial: {}\n", message);
  return 1;
}

}  // namespace

int main(int argc, char** argv) {
  // Needs a further argument behind it: "--show" alone is taken as the name of a folder.
  show = argc > 2 && std::string_view(argv[1]) == "--show";
  // The bools count as 0 or 1 and shift the places. "--show --conditions FILE" has argc 4 = 3 + 1
  // and the option in argv[2]; without --show it is 3 and argv[1]. The count is checked first, so
  // argv is not read beyond its end.
  const bool conditions = argc == 3 + show && std::string_view(argv[1 + show]) == "--conditions";
  if (argc != 2 + show + conditions) return complain("[--show] FOLDER, or [--show] --conditions FILE");
  if (conditions) {
    const auto content = files::read(argv[argc - 1]);
    if (!content) return complain(content.error().text());
    const auto wishes = json::read<std::vector<Wish>>(*content);
    if (!wishes) return complain(wishes.error().text());
    judgeConditions(*wishes);
    return 0;
  }
  const files::fs::path folder = argv[argc - 1];
  Count all;
  std::vector<files::fs::path> documents;
  // With an error code a missing folder "resumes" gives an empty iteration instead of an
  // exception, so a FOLDER may hold nothing but pairs.json.
  std::error_code error;
  for (const auto& entry : files::fs::directory_iterator(folder / "resumes", error))
    if (entry.path().extension() != ".json") documents.push_back(entry.path());
  // The order of a directory is unspecified. Sorted, the output of two runs can be compared line
  // by line.
  std::ranges::sort(documents);
  for (const auto& document : documents) {
    // The ending is added to the full name: "a.pdf" has its facts in "a.pdf.expected.json", so
    // "a.docx" can stand beside it with its own.
    const files::fs::path beside = document.string() + ".expected.json";
    const auto facts = files::read(beside);
    // A document without its facts ends the whole trial, since totals over a part of the documents
    // would mislead.
    if (!facts) return complain(facts.error().text());
    const auto expected = json::read<Expected>(*facts);
    if (!expected) return complain(beside.string() + ": " + expected.error().text());
    const auto text = render::ExtractFile(Context(), document);
    if (!text) return complain(document.string() + ": " + text.error().text());
    if (show) fmt::print("==== {}\n{}\n----\n", document.filename().string(), *text);
    const auto [profile, remarks] = standins::ReadResume(*text);
    if (show) fmt::print("{}\nbeside it: {}\n----\n", json::write(profile), text::join(remarks, " / "));
    Count count;
    compare(*expected, profile, count);
    fmt::print("{}: {} of {} facts, {} invented\n", document.filename().string(), count.right, count.all,
               count.invented);
    all.right += count.right;
    all.all += count.all;
    all.invented += count.invented;
  }
  if (!documents.empty()) fmt::print("all résumés: {} of {} facts, {} invented\n", all.right, all.all, all.invented);
  // This file may be missing; then the trial ends with the résumés.
  if (const auto content = files::read(folder / "pairs.json")) {
    const auto pairs = json::read<std::vector<Pair>>(*content);
    if (!pairs) return complain(pairs.error().text());
    judgePairs(*pairs);
  }
  // However many facts were missed or invented, the result is 0. The 1 of complain is for wrong
  // arguments and for input that couldn't be read.
  return 0;
}
