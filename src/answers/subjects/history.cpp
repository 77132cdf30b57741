#include <algorithm>
#include <array>

#include "answers/career.h"
#include "answers/certificates_internal.h"
#include "answers/dates.h"
#include "answers/entry_kinds.h"
#include "answers/entry_tongues_internal.h"
#include "answers/facts_internal.h"
#include "answers/intent_names.h"
#include "answers/named_jobs_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/school_kinds.h"
#include "answers/studies_internal.h"
#include "answers/subjects_internal.h"
#include "answers/tongues_internal.h"
#include "answers/words/history_internal.h"
#include "answers/words/places_internal.h"
#include "judge/countries.h"
#include "profile/degrees.h"

// What a form asks about one job or one school, below a heading that says so. That one tells.
namespace quillon::answers {
namespace {

// These words stand in no question: they are put before one to say where it stands.
constexpr std::string_view heading = "quillonheading", underWork = "quillonwork", underStudies = "quillonstudies",
                           underCertificates = "quilloncertificates";

// The subject's words for a question that stands there.
Vocabulary standing(std::string_view where, const Vocabulary& words) {
  return {.around = together({words.around, words.needs, where}),
          .needs = where,
          .alsoNeeds = words.needs,
          .other = words.other};
}

// Those for a heading over entries.
Vocabulary over(const Vocabulary& words) {
  Vocabulary all = standing(heading, words);
  all.around = together({all.around, words::entryHeading});
  return all;
}

// The one that the question is about; null when he has none there.
const profile::Experience* job(const Asked& asked) {
  const auto all = JobsLatestFirst(asked.profile());
  const size_t place = asked.control.About ? asked.control.About->Place : 0;
  return place < all.size() ? all[place] : nullptr;
}
const profile::Education* studies(const Asked& asked) {
  const auto& all = asked.profile().Education;
  const size_t place = asked.control.About ? asked.control.About->Place : 0;
  return place < all.size() ? &all[place] : nullptr;
}

Certificate certificate(const Asked& asked) {
  return readCertificate(asked.profile().Certs[asked.control.About->Place]);
}

std::string asAsked(const Asked& asked, const std::string& date) {
  return wantsYear(fmt::format("{} {}", asked.question, asked.control.Placeholder)) ? date.substr(0, 4) : date;
}

// What a field takes in place of a date: "To (MM/YYYY or Present)", "bis (oder „heute“)". None stands in "Last job or
// current: To".
std::string_view wordInstead(std::string_view text) {
  static const Pattern other(R"((?i)(?:\b(?:or|ou|(?:aaaa|fecha|data)\W+o|oder|of|lub|albo|eller)\b|[/"“„”«»‘‚])\W*)"),
      word(R"(^(\pL+(?:[ '’]\pL+){0,3})\s*(?:["“”«»’'*,;.)\]]|$))");
  for (const Match& match : other.findAll(text))
    if (const auto found = word.find(text.substr(match.end)); found && isOneOf<words::untilNow>(Normalize((*found)[1])))
      return (*found)[1];
  return {};
}

// Until when he has the job that he still has: lists may offer to say so, and a text that must not stay blank takes a
// word.
std::string untilNow(const Asked& asked) {
  const Control& control = asked.control;
  for (const Option& option : control.Options)
    if (isOneOf<words::untilNow>(Normalize(option.Label))) return option.Label;
  for (const std::string_view text :
       {std::string_view(control.Label), std::string_view(control.Placeholder), std::string_view(control.Help)})
    if (const std::string_view offered = wordInstead(text); !offered.empty() && typesText(control))
      return std::string(offered);
  const bool word = control.Required && typesText(control) && control.Type == "text" && control.Placeholder.empty() &&
                    !mentions<words::saidToStayBlank>(Normalize(asked.all));
  return word ? inTongue("Present", asked.tongue) : "";
}

// "Dates employed": from when until when, in one text.
std::string period(const Asked& asked, const std::string& start, const std::string& end, bool current) {
  const auto written = [&](const std::string& date) {
    const std::string part = asAsked(asked, date);
    const auto month = ReadPlain(part);
    return month ? month->Written("MM/YYYY") : part;
  };
  if (!typesText(asked.control) || start.empty() || (end.empty() && !current)) return "";
  return fmt::format("{} – {}", written(start), current ? inTongue("Present", asked.tongue) : written(end));
}

// "City" and "State" want their part of where it was.
std::string placeAsked(const Asked& asked, const std::string& written) {
  static const Pattern aside(R"(\s*\(([^()]*)\)\s*$)");  // "Lyon (hybrid)"
  const auto manner = aside.find(written);
  const std::string location = manner && !NamesSomewhere((*manner)[1]) ? written.substr(0, manner->start) : written;
  const std::string english = partInEnglish(EntryKind::Job, asked.control.Label),
                    normal = Normalize(english.empty() ? asked.question : english);
  const auto parts = PlaceParts(location);
  const bool abroad = parts.size() > 1 && !judge::CountryNamed(parts.back()).empty();
  if (mentions<words::townNamed>(normal) + mentions<words::stateNamed>(normal) + mentions<words::nationNamed>(normal) !=
      1)
    return location;
  if (mentions<words::townNamed>(normal)) return parts.front();
  if (mentions<words::nationNamed>(normal)) return judge::CountryDisplayName(judge::CountryOf(location));
  return parts.size() > (abroad ? 2 : 1) ? parts[1] : "";
}

// "Name and address of employer": as much of both as he has written down.
std::string company(const Asked& asked) {
  const profile::Experience& role = *job(asked);
  const bool both = typesText(asked.control) && asked.mentions<words::placeOfCompany>() && !role.Location.empty();
  return both ? fmt::format("{}, {}", role.Company, role.Location) : role.Company;
}

std::string goesOn(const Asked& asked) { return typesText(asked.control) ? "" : job(asked)->Current ? "Yes" : "No"; }

// An end may still lie ahead.
bool isOver(const Asked& asked) {
  const std::string& end = studies(asked)->End;
  return !end.empty() && end < asked.candidate().now.utc().rfc3339().substr(0, end.size());
}
// Lists offer levels: "Graduação" for a "Bacharelado em Direito", and for one that he is still at.
std::string degree(const Asked& asked) {
  const std::string &own = studies(asked)->Degree, plain = replaced<words::stillGoingOn>(own, "");
  const OptionTexts options = Labels(asked.control.Options);
  int level = Choose(IntentEducationLevel, plain, options);
  if (level < 0 && profile::EducationRanks(plain).empty() &&
      mentions<words::universitiesNamed>(Normalize(studies(asked)->School)))
    level = onlyIndex(options, mentions<words::universitiesNamed>);
  if (level >= 0) return options[size_t(level)];
  const std::string& course = studies(asked)->Field;
  const bool both = asked.control.CourseWithDegree && asked.mentions<words::qualifications>() && !own.empty() &&
                    !course.empty() && !HasPhrase(Normalize(own), Normalize(course));
  return both ? fmt::format("{}, {}", own, course) : own;
}
// Only a box may stay as it is for who is through with it: a text says nothing then.
std::string studyGoesOn(const Asked& asked) {
  if (typesText(asked.control) || studies(asked)->Start.empty()) return "";
  return isOver(asked) ? "No" : studies(asked)->End.empty() ? "Yes" : "";
}
std::string isDone(const Asked& asked) { return isOver(asked) ? "Yes" : ""; }
std::string status(const Asked& asked) { return isOver(asked) ? finishedStudies(asked.control) : ""; }

// "Present or last employer: Position", "Penúltimo: Cargo": a row of a table says no more than which one it is for.
std::string_view withoutRow(std::string_view text) {
  constexpr uint32_t which = 1, what = 2;
  static const Phrases known{
      Phrases::Group{which, phrasesIn(words::rowsNamed)},     Phrases::Group{which, phrasesIn(words::heldNow)},
      Phrases::Group{which, phrasesIn(words::heldBefore)},    Phrases::Group{what, phrasesIn(words::aroundRows)},
      Phrases::Group{what, phrasesIn(words::employersNamed)}, Phrases::Group{what, phrasesIn(words::positionsNamed)}};
  const auto [row, rest, apart] = text::cut(text, ": ");
  return apart && (marksOfAll(known, Normalize(row)) & which) != 0 ? rest : text;
}

// "Employer 2 Job Title:" asks for the title alone.
std::string_view withoutEntry(std::string_view text) {
  static const Pattern numbered(words::numberedEntry), own(R"((?i)^(?:name|nome|nombre|nom|of|de|von|sur)\b)");
  if (const std::string_view rest = withoutRow(text); rest != text) return rest;
  const auto found = numbered.find(text);
  return found && !own.matches((*found)[1]) ? (*found)[1] : text;
}

// "Employer 2" and "Employer, row 2 of 3" ask for the same as "Employer".
std::string withoutNumbers(std::string_view text) { return replaced<words::numberOfEntry>(text, " "); }

// "Employer Job before that", in a table with a row for each: the row says no more than which.
std::string withoutPlace(std::string_view text) { return replaced<words::placeOfEntry>(text, " "); }

// "Previous employer", where only one is asked about: the heading says as much.
std::string withoutWhich(std::string_view text) { return replaced<words::whichEntry>(withoutPlace(text), " "); }

// "To (leave blank if this is your current job)", "Level (Add your main course at least.)": when it may stay blank, and
// how it is filled in, says nothing of what it asks for.
std::string withoutAdvice(std::string_view text) {
  static const Pattern sentence(R"(\s*\(\p{Lu}[^()]*\s[^()]*[.!]\)\s*$)");
  return replaced<words::mayStayBlank>(sentence.replaceAll(text, ""), "");
}

std::string_view below(EntryKind kind) {
  return kind == EntryKind::Job ? underWork : kind == EntryKind::School ? underStudies : underCertificates;
}

// Whether he has the one that a question is about. A certificate is only told where they are taken one by one.
bool hasIt(const Asked& asked, EntryKind kind) {
  if (kind == EntryKind::Job) return job(asked) != nullptr;
  if (kind == EntryKind::School) return studies(asked) != nullptr;
  return asked.control.About && asked.control.About->Place < asked.profile().Certs.size();
}

// Finds what a question below such a heading asks for.
void findPart(const Asked& asked, const Said& said, OfHistory& found) {
  for (const std::string_view fact : factsNamed(below(found.Kind))) {
    const Reading reading = read(fact, said, asked.known.job.Company, asked.tongue);
    if (!reading.whole || reading.reversed || reading.details) continue;
    if (hasIt(asked, found.Kind)) found.Told = answer(subjectNamed(fact)->tell(asked), fromProfile);
    if (found.Part.empty() || found.Told) found.Part = fact;
    if (found.Told) return;
  }
}

}  // namespace

// In an entry of one of his languages.
static OfHistory ofLanguage(const Asked& asked) {
  const auto& all = asked.profile().Languages;
  const size_t place = asked.control.About->Place;
  const bool name = AskedOfLanguage(asked.control) == OfLanguage::Name;
  return {.Kind = EntryKind::Language,
          .Part = name ? FactLanguages : FactThatLanguage,
          .Told = toldOfLanguage(asked),
          .OfEach = !name && place < all.size() && text::isBlank(all[place].Level),
          .Identifies = name};
}

// Whether words are such a heading, and nothing else.
static bool isHeading(std::string_view words, std::string_view fact) {
  const std::string text = fmt::format("{} {}", heading, inEnglish(words));
  return read(fact, {.asks = text, .all = text}, "", tongueOf(text, "")).whole;
}

bool NamesCertificates(std::string_view words) { return isHeading(words, FactCertificateHeading); }

std::optional<EntryKind> HistoryNamed(std::string_view words) {
  // "(Required)" says nothing in any tongue, nor does the trade: "Experience in the field of nursing".
  if (const std::string english = headingInEnglish(words); !english.empty()) return HistoryNamed(english);
  for (const auto& [kind, fact] :
       {std::pair(EntryKind::School, FactStudyHeading), std::pair(EntryKind::Job, FactWorkHeading)})
    if (isHeading(words, fact)) return kind;
  return matches<words::inTheFieldOf>(words) ? HistoryNamed(replaced<words::inTheFieldOf>(words, "")) : std::nullopt;
}

// The part of an entry that a question asks for, by fewer and fewer of its words.
static OfHistory partAsked(const Asked& asked, EntryKind kind) {
  OfHistory found{.Kind = kind};
  const std::string_view where = below(kind);
  const auto tryOut = [&](std::string_view words) {
    const std::string asks = fmt::format("{} {}", where, words);
    if (found.Part.empty()) findPart(asked, {.asks = asks, .all = asks}, found);
  };
  // "Poste actuel" is a box to tick, or asks which one it is.
  const std::string part = partInEnglish(kind, withoutNumbers(withoutAdvice(withoutRow(asked.control.Label))));
  if (!part.empty() && !(typesText(asked.control) && part == "i currently work here")) tryOut(part);
  Said said = asked.said();
  for (std::string* const text : {&said.asks, &said.all}) {
    const std::string_view plain = kind == EntryKind::School ? WithoutSchoolKind(*text) : std::string_view(*text);
    *text = fmt::format("{} {}", where, withoutNumbers(withoutEntry(plain)));
  }
  if (found.Part.empty()) findPart(asked, said, found);
  // Only the bare words are known in every tongue: "Employeur, Rangée 1".
  if (const std::string bare = inEnglish(withoutNumbers(asked.question)); bare != asked.question) tryOut(bare);
  // "Add your main course at least.", beside it
  const bool advised = matches<words::howToFillIt>(asked.control.Help);
  if (const std::string asks = withoutAdvice(advised ? fmt::format("{} {}", where, asked.control.Label) : said.asks);
      found.Part.empty() && asks != said.asks) {
    said = {.asks = asks, .all = asks};
    findPart(asked, said, found);
  }
  const auto shorten = asked.control.About ? withoutWhich : withoutPlace;
  if (Said shorter = said; found.Part.empty() && (shorter.asks = shorten(said.asks)) != said.asks) {
    shorter.all = shorten(said.all);
    findPart(asked, shorter, found);
  }
  // "Salary (before tax, per year)": whatever stands beside it, below a job it isn't what he would like to earn.
  if (found.Part.empty() && !text::isBlank(asked.control.Help)) {
    tryOut(withoutRow(asked.control.Label));
    if (found.Part != FactJobDetail) return {.Kind = kind};
  }
  return found;
}

std::optional<OfHistory> askedOfHistory(const Asked& asked, std::optional<EntryKind> kind) {
  if (const auto about = asked.control.About; about && about->Kind == EntryKind::Language) return ofLanguage(asked);
  if (!kind) kind = HistoryNamed(asked.control.Heading);
  if (!kind && NamesCertificates(asked.control.Heading)) kind = EntryKind::Certificate;
  if (!kind) return std::nullopt;
  OfHistory found = partAsked(asked, *kind);
  const auto is = [&](std::initializer_list<std::string_view> parts) {
    return std::ranges::find(parts, found.Part) != parts.end();
  };
  found.IsPlace = found.Part == FactJobPlace;
  found.OfEach = is({FactJobContact, FactJobDetail});
  found.Identifies = is({FactJobCompany, FactJobTitle, FactStudySchool, FactCertificateName});
  found.Ends = is({FactJobTo, FactJobGoesOn, FactJobPeriod, FactStudyTo, FactStudyPeriod, FactCertificateTo});
  found.StaysBlank = found.Part == FactJobTo && !found.Told && job(asked) && job(asked)->Current;
  found.IsDate = (found.Ends && found.Part != FactJobGoesOn) || is({FactJobFrom, FactStudyFrom, FactCertificateFrom});
  return found;
}

std::vector<Subject> historySubjects() {
  const auto row = [](std::string_view fact, std::string_view where, const Vocabulary& words,
                      std::string (*tell)(const Asked&)) {
    const bool names = fact == FactJobCompany || fact == FactJobTitle;  // "position" asks for something there
    const uint32_t also = shared::now | (where == underWork && !names ? shared::job : 0);
    return Subject{.intent = fact, .also = also, .words = standing(where, words), .tell = tell};
  };
  Vocabulary endOfJob = words::entryEnd, endOfStudies = words::entryEnd;
  endOfJob.around = together({endOfJob.around, words::untilNow});
  endOfStudies.needs = together({endOfStudies.needs, words::yearAlone});
  return {
      {.intent = FactWorkHeading, .also = shared::numbers, .words = over(words::workHeading)},
      {.intent = FactStudyHeading, .also = shared::numbers, .words = over(words::studyHeading)},

      row(FactJobGoesOn, underWork, words::jobGoesOn, goesOn),
      row(FactJobFrom, underWork, words::entryStart,
          [](const Asked& asked) { return asAsked(asked, job(asked)->Start); }),
      row(FactJobTo, underWork, endOfJob,
          [](const Asked& asked) { return job(asked)->Current ? untilNow(asked) : asAsked(asked, job(asked)->End); }),
      row(FactJobPeriod, underWork, words::entryPeriod,
          [](const Asked& asked) { return period(asked, job(asked)->Start, job(asked)->End, job(asked)->Current); }),
      row(FactJobCompany, underWork, words::jobCompany, company),
      row(FactJobTitle, underWork, words::jobTitle, [](const Asked& asked) { return job(asked)->Title; }),
      row(FactJobPlace, underWork, words::jobPlace,
          [](const Asked& asked) { return placeAsked(asked, job(asked)->Location); }),
      row("fact:job duties", underWork, words::jobDuties,
          [](const Asked& asked) { return text::join(job(asked)->Highlights, "\n"); }),

      // He may have said it of his present employer and of the former ones.
      row(FactJobContact, underWork, words::jobContact,
          [](const Asked& asked) {
            return asked.known.told(job(asked)->Current ? FactContactPresent : FactContactFormer).Text;
          }),
      row(FactJobDetail, underWork, words::jobDetail, [](const Asked&) { return std::string(); }),

      row("fact:study status", underStudies, words::studyStatus, status),
      row("fact:study goes on", underStudies, words::studyGoesOn, studyGoesOn),
      row(FactStudyDone, underStudies, words::studyDone, isDone),
      row(FactStudyFrom, underStudies, words::entryStart,
          [](const Asked& asked) { return asAsked(asked, studies(asked)->Start); }),
      row(FactStudyTo, underStudies, endOfStudies,
          [](const Asked& asked) { return asAsked(asked, studies(asked)->End); }),
      row(FactStudyPeriod, underStudies, words::entryPeriod,
          [](const Asked& asked) { return period(asked, studies(asked)->Start, studies(asked)->End, false); }),
      row(FactStudySchool, underStudies, words::studySchool, [](const Asked& asked) { return studies(asked)->School; }),
      row("fact:study degree", underStudies, words::studyDegree, degree),
      row(FactStudyField, underStudies, words::studyField, [](const Asked& asked) { return studies(asked)->Field; }),

      {.intent = FactCertificateHeading, .also = shared::numbers, .words = over(words::certificateHeading)},
      row(FactCertificateName, underCertificates, words::certificateName,
          [](const Asked& asked) { return certificate(asked).Name; }),
      row("fact:certificate issuer", underCertificates, words::certificateIssuer,
          [](const Asked& asked) { return certificate(asked).Issuer; }),
      row(FactCertificateFrom, underCertificates, words::certificateFrom,
          [](const Asked& asked) { return asAsked(asked, certificate(asked).From); }),
      row(FactCertificateTo, underCertificates, words::certificateTo,
          [](const Asked& asked) { return asAsked(asked, certificate(asked).Until); }),
  };
}

}  // namespace quillon::answers
