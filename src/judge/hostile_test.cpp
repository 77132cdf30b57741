// Random texts from pieces that the rules look for, cut anywhere: nothing may crash, hang or read beyond its text.
#include <gtest/gtest.h>

#include <random>

#include "base/manual_clock.h"
#include "base/text.h"
#include "judge/agencies.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/described_mode.h"
#include "judge/eligibility.h"
#include "judge/levels.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/places_internal.h"
#include "judge/relevance.h"
#include "judge/said_wishes.h"
#include "judge/screening.h"
#include "judge/search.h"
#include "judge/titles.h"
#include "judge/wishes.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// The same answer the slow way: each spelling in turn, the longest first, blanking what it found.
PlaceSet namedOneByOne(std::string_view text) {
  // Matches of replaceAll don't overlap. With single blanks, the second name in " new york new
  // york " would lose its leading blank to the first, stay in the text, and let a shorter spelling
  // within it be found.
  std::string normal = fmt::format(" {} ", text::replaceAll(NormText(text), " ", "  "));  // no two words share a blank
  // "Israel" doesn't mean the country here, so the pair must be gone before the first spelling is
  // looked for.
  normal = text::replaceAll(normal, " beth  israel ", " . ");
  PlaceSet set;
  // The order of spellings() matters: a long spelling has to be blanked before a shorter one that
  // is part of it gets its turn.
  for (size_t i = 0; i < places().spellings().size(); ++i) {
    const std::string spelling = fmt::format(" {} ", text::replaceAll(places().spellings()[i], " ", "  "));
    if (!text::contains(normal, spelling)) continue;
    set.set(size_t(places().spelled(i)));
    // The full stop keeps the words on both sides apart, which could otherwise join into a
    // spelling that the text doesn't contain.
    normal = text::replaceAll(normal, spelling, " . ");
  }
  return set;
}

TEST(Hostile, RandomTexts) {
  // Among the pieces are bytes that are not valid UTF-8, markup that is never closed, and a number
  // too large for 64 bits. The blank stands here three times so that it is drawn more often and
  // whole words arise.
  constexpr std::string_view pieces[] = {"must live in ",
                                         "the US",
                                         "U.S.",
                                         "only",
                                         "(",
                                         ")",
                                         ",",
                                         ".",
                                         "\n",
                                         " ",
                                         " ",
                                         " ",
                                         "•",
                                         "-",
                                         "German",
                                         "fluent ",
                                         "and ",
                                         "or ",
                                         "Nice to have",
                                         "PCD",
                                         "exclusiva para ",
                                         "também aberta ",
                                         "São Paulo",
                                         "New York",
                                         "City",
                                         "San Francisco",
                                         "Bay Area",
                                         "TX",
                                         "Beth Israel",
                                         "Kansas City",
                                         "Mexico",
                                         "remote",
                                         "hybrid role",
                                         "3 days a week in the office",
                                         "não ",
                                         "so that ",
                                         "&amp;",
                                         "&#x1F600;",
                                         "&notit",
                                         "<p>",
                                         "<script>",
                                         "</script",
                                         "<!--",
                                         "-->",
                                         "<",
                                         ">",
                                         "\xff",
                                         "\xc3",
                                         "\xe2\x80",
                                         "İ",
                                         "ß",
                                         "東京",
                                         "12.5k",
                                         "R$",
                                         "salary ",
                                         "senior",
                                         "9999999999999999999999",
                                         "c++",
                                         ".net",
                                         "RN",
                                         "engineer",
                                         " - ",
                                         "|",
                                         ";",
                                         "–",
                                         "only open to",
                                         "at ",
                                         " e ",
                                         "\r",
                                         "\u3000"};
  // The seed is fixed, and the standard lays down the numbers of mt19937, so a text that fails
  // comes again in the next run.
  std::mt19937 random(1);
  profile::Profile profile;
  profile.Basics.Location = "Lisbon";
  profile.Languages = {{"English", ""}};
  profile.Skills = {"Go", "React Native"};
  // The profile states a wish for each kind of rule, so that the rules have something to compare
  // the texts with.
  profile.Preferences.PCD = "no";
  profile.Preferences.Locations = {"Brazil"};
  profile.Preferences.TargetRoles = {"Engineer"};
  profile.Preferences.WorkMode = "remote";
  profile.Preferences.Seniority = {"senior"};
  profile.Preferences.SalaryMin = 50000;
  profile.Preferences.SalaryCurrency = "EUR";
  // Gives every title the same class, so the outcome depends on the texts alone. Its address goes
  // to the objects below, so it is declared before them.
  const ClassifierFunc classifier([](std::string_view) { return TitleClass{{"sales"}, false}; });
  const Screening screening(profile, profile.Preferences, &classifier);
  const Relevance relevance(&classifier, profile, profile.Preferences);
  // Joins 0 to most - 1 pieces: any(8) has seven at most, and each text can also be empty.
  const auto any = [&](size_t most) {
    std::string out;
    for (size_t i = random() % most; i > 0; --i) {
      const std::string_view piece = pieces[random() % std::size(pieces)];
      // About one piece in eight is cut after a random number of bytes, from none to all. The cut
      // may split a character: "São Paulo" cut after two bytes ends in "\xc3".
      out += random() % 8 ? piece : piece.substr(0, random() % (piece.size() + 1));
    }
    // Spare capacity could hide a read just behind the end from a memory checker.
    out.shrink_to_fit();
    return out;
  };
  for (int round = 0; round < 3000; ++round) {
    jobs::Job job;
    job.Title = any(8);
    job.Company = any(4);
    job.Location = any(6);
    job.DescriptionText = any(60);
    // The fast search must find the same places as the slow one, also in texts with broken
    // characters.
    EXPECT_EQ(places().named(job.Title), namedOneByOne(job.Title)) << text::quoted(job.Title);
    const std::string plain = HTMLToText(job.DescriptionText);
    // Normalising twice must change nothing, since callers may pass on text that is already in
    // this form.
    EXPECT_EQ(NormText(NormText(plain)), NormText(plain)) << text::quoted(plain);
    EXPECT_EQ(text::trim(plain).size(), plain.size()) << text::quoted(plain);
    // From here on most results are dropped: for random texts there is no expected answer, and the
    // calls only have to come back. The score at least has a range to keep.
    screening.Reason(job, Time::now());
    const int score = relevance.Score(job, Time::now());
    EXPECT_TRUE(score >= 0 && score <= 100);
    EligibilityDoubt(job, profile.Preferences);
    PCDPosting(job);
    IsAgency(job);
    IsOf(job, JobKind::Contractor);
    WishesIn(job.DescriptionText);
    DescriptionWorkMode(job.DescriptionText);
    CanonicalizeSearch(job.Title, job.Location, job.Company, job.Company);
    PlacesWithin(job.Title, {job.Location});
    ParseMoneyRange(job.DescriptionText);
    PaysTooLittle(job, profile.Preferences);
    OtherLevels(job, profile.Preferences);
    SolidesCityName(job.Location);
    // Only the headline changes from round to round, so that the two calls below read random text
    // from the profile as well. The preferences stay as they were set above.
    profile.Basics.Headline = job.Title;
    ProfileRoles(&classifier, profile);
    SuggestRoles(4, &classifier, profile);
  }
}

// A sentence may be as long as its posting: what is asked of each of its clauses must not read all of it.
TEST(Hostile, LongSentences) {
  profile::Profile profile;
  profile.Preferences.Locations = {"Lisbon, Portugal"};
  jobs::Job job;
  // This makes one sentence of 30,000 * 22 = 660,000 bytes without a full stop. Reading all of it
  // again for each of the 30,000 clauses would take about 20 billion steps.
  for (int i = 0; i < 30'000; ++i) job.DescriptionText += "must live in Portugal ";
  // The candidate's place lies in Portugal, so no clause gives a reason, and none can end the
  // search early.
  EXPECT_LT(processorTime([&] { EXPECT_EQ(RequirementsReason(job, profile), ""); }), 5s);
  // Wishes for level and pay, for OtherLevels and PaysTooLittle to compare with.
  profile.Preferences.Seniority = {"senior"};
  profile.Preferences.SalaryMin = 50000;
  profile.Preferences.SalaryCurrency = "EUR";
  for (int i = 0; i < 30'000; ++i) job.Title += "staff lead ";
  // Adds 300,000 bytes to the sentence above, which now has 960,000.
  for (int i = 0; i < 30'000; ++i) job.DescriptionText += "salary $5 ";
  // Holds the job by reference, so the second measurement below sees the title cleared.
  const auto judge = [&] {
    EligibilityDoubt(job, profile.Preferences);
    OtherLevels(job, profile.Preferences);
    PaysTooLittle(job, profile.Preferences);
  };
  EXPECT_LT(processorTime(judge), 5s);
  // Without a title nothing can be settled there, so the same rules are measured on the
  // description alone.
  job.Title.clear();
  EXPECT_LT(processorTime(judge), 5s);
  for (int i = 0; i < 30'000; ++i) job.DescriptionText += "recruiting for our client, a firm, Acme ";
  // "Globex" stands nowhere in the job, so no match can cut the search short.
  EXPECT_LT(processorTime([&] {
              IsAgency(job);
              ExcludedEmployer(job, jobs::ExcludedCompanies({"Globex"}));
            }),
            5s);
}

}  // namespace
}  // namespace quillon::judge
