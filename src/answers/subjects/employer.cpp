#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/employer_internal.h"

// His relation to the employer.
namespace quillon::answers {
namespace {

// Who has told one employer that no relative works there is asked by no other. A yes holds for that one company.
Value relatives(const Asked& asked) {
  if (!asked.held.company.empty())
    if (Value value = asked.known.told(IntentRelatedToEmployee, {.company = asked.held.company})) return value;
  Value value = asked.known.general(IntentRelatedToEmployee);
  return value.Source == fromDefaults && asked.candidate().saved.everDenied(IntentRelatedToEmployee)
             ? answer("No", fromBank)
             : value;
}

// What he may be to an employer, a bit for each.
constexpr uint32_t never = 1, before = 2, today = 4;

// Of which times a question speaks.
uint32_t timesAsked(std::string_view normal) {
  static const Phrases times{{today, phrasesIn(words::worksThereToday)}, {before, phrasesIn(words::workedThereBefore)}};
  static const Pattern already(R"(\bja (e|faz|trabalha)\b)");  // "Você já é nosso colaborador?"
  const uint32_t asked = times.in(already.replaceAll(normal, "hoje"));
  return asked || !normal.starts_with("are you a") ? asked : today;  // "Are you an Acme employee?"
}
// "Are you an internal applicant?", "Do you work here?" A yes to it is none to "Have you ever worked here?"
bool asksOfToday(std::string_view normal) { return timesAsked(normal) == today; }

// For whom an option is true: "I used to work here", "No, never", "Yes, I left more than two years ago".
uint32_t trueFor(const std::string& normal, const std::string& option, bool ofToday, int monthsSince) {
  static const Phrases times{
      {never, phrasesIn(words::neverThere)}, {before, phrasesIn(words::leftIt)}, {today, phrasesIn(words::stillThere)}};
  // "I am a former employee"
  const uint32_t said = times.in(replaced<words::wasThereOnce>(normal, "former"));
  const bool denies = PolarityOf(normal) == Polarity::No;
  if (said & never) return never;
  // "No, I'm not a current or former employee"
  if (denies && (said & today)) return (said & before) && mentions<words::orNor>(normal) ? never : never | before;
  if (denies && !(said & before)) return ofToday ? never | before : never;
  if (!said) return PolarityOf(normal) != Polarity::Yes ? 0 : ofToday ? today : before | today;
  if (!(said & before)) return today;
  if (const auto time = rangeOf(option); time && !denies) {
    const uint32_t unit = unitOf(normal);
    const double months = unit == 8 ? 12 : unit == 4 ? 1 : 0;
    const double from = mentions<words::withinTime>(normal) ? 0 : time->low * months, to = time->high * months;
    if (monthsSince < 0 || months == 0 || monthsSince < from || monthsSince > to) return 0;
  }
  return said & today ? before | today : before;
}

// What he is to a company, and for how many months he has been gone. Nothing where only a name is alike: that may be a
// coincidence or a part of the group.
struct Relation {
  uint32_t state = never;
  int monthsSince = -1;
};
std::optional<Relation> relationTo(const Asked& asked) {
  const std::string& company = asked.held.company;
  const std::string now = asked.candidate().now.utc().rfc3339();
  const auto month = [](std::string_view day) {
    return int(text::integer(day.substr(0, 4)).value_or(0) * 12 +
               text::integer(day.size() < 7 ? "6" : day.substr(5, 2)).value_or(0));
  };
  Relation relation;
  for (const profile::Experience& role : asked.profile().Experience) {
    // "At Acme Bank or another company of the group": the question may name his by all of its name.
    const std::string core = companyCore(role.Company);
    if (core != companyCore(company) && !(text::contains(core, " ") && HasPhrase(Normalize(asked.question), core)))
      continue;
    if (role.Current) return Relation{today};
    const int since = role.End.size() < 4 ? -1 : month(now) - month(role.End);
    relation = {before, relation.monthsSince < 0 ? since : std::min(since, relation.monthsSince)};
  }
  if (relation.state == never)
    for (const profile::Experience& role : asked.profile().Experience)
      if (jobs::IsPartOfOther(role.Company, company) || mayBeOne(role.Company, company)) return std::nullopt;
  return relation;
}

// Who worked for himself had customers that the profile doesn't name. A no to "Have you worked for us, as an employee
// or a contractor?" is only assumed then.
bool mayHaveServed(const Asked& asked) {
  const auto asks = [&](std::string_view text) { return mentions<words::servedCompanies>(Normalize(text)); };
  if (!asks(asked.all) && !std::ranges::any_of(asked.control.Options, asks, &Option::Label)) return false;
  return std::ranges::any_of(asked.profile().Experience, [&](const profile::Experience& role) {
    return mentions<words::forHimself>(Normalize(fmt::format("{} {}", role.Title, role.Company)));
  });
}

// "I work here now; I used to work here; I've never worked here"
std::string relationOption(const Asked& asked, const Relation& relation, bool ofToday) {
  // "Yes, as an employee; Yes, as an intern": his title would say that he was no ordinary one.
  const bool ordinary = std::ranges::none_of(asked.profile().Experience, [&](const profile::Experience& role) {
    return mentions<words::noOrdinaryJob>(Normalize(fmt::format("{} {}", role.Title, inEnglish(role.Title))));
  });
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& option) {
    return (trueFor(normal, option, ofToday, relation.monthsSince) & relation.state) != 0 &&
           !(ordinary && relation.state != never && mentions<words::noOrdinaryJob>(normal));
  });
}

bool offersStudies(const Asked& asked) {
  return std::ranges::any_of(asked.control.Options, [](const Option& option) {
    return mentions<words::studyingThere>(Normalize(option.Label));
  });
}

// Whether he finished his studies at a company that is a school. Nothing when he is still at it, or when two names may
// mean one school.
std::optional<bool> studiedAt(const Asked& asked, std::string_view company) {
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const auto shortens = [](std::string_view name, std::string_view school) {
    return text::fields(name).size() == 1 && mayShorten(Normalize(name), school);
  };
  bool sure = !asked.profile().Education.empty();
  for (const profile::Education& entry : asked.profile().Education) {
    if (jobs::IsPartOfOther(entry.School, company) || !companyIn(company, entry.School).empty() ||
        !companyIn(entry.School, company).empty())
      return entry.End.empty() || entry.End > today ? std::nullopt : std::optional(true);
    sure = sure && !sharesName(entry.School, company) && !shortens(company, entry.School) &&
           !shortens(entry.School, company);
  }
  return sure ? std::optional(false) : std::nullopt;
}

// "Are you an alumnus of Lakeshore State University?"
std::string studiedHere(const Asked& asked) {
  if (asked.held.company.empty()) return "";
  const std::optional<bool> studied = studiedAt(asked, asked.held.company);
  return studied ? yesOrNo(asked, FactStudiedHere, *studied) : "";
}

// "Current student; Former student; Staff; None" for who studied there and never worked there.
std::string studentOption(const Asked& asked) {
  const auto pick = [&](bool finished) {
    return onlyOption(asked.control, [&](const std::string& normal) {
      return mentions<words::studyingThere>(normal) && !mentions<words::workingThere>(normal) &&
             !mentions<words::studyingNow>(normal) && (!finished || mentions<words::studiedOnce>(normal));
    });
  };
  const std::string one = pick(true);
  return one.empty() && (timesAsked(Normalize(asked.question)) & before) ? pick(false) : one;
}

// "What is your relationship with Lakeshore State University?"
std::string relationHere(const Asked& asked) {
  const std::string& company = asked.held.company;
  if (asked.control.Options.size() < 3 || company.empty()) return "";
  const std::optional<Relation> relation = relationTo(asked);
  const std::optional<bool> studied = offersStudies(asked) ? studiedAt(asked, company) : false;
  if (!relation || !studied || (*studied && relation->state != never)) return "";
  return *studied ? studentOption(asked) : relationOption(asked, *relation, false);
}

Value workedHere(const Asked& asked) {
  const Known& known = asked.known;
  const std::string& company = asked.held.company;
  const std::string normal = Normalize(asked.question);
  // "Would this be your first job?" Here a yes means no.
  if (std::ranges::any_of(phrasesIn(words::firstJobEver), [&](const auto& end) { return normal.ends_with(end); }))
    return std::ranges::any_of(asked.profile().Experience, isPaid) ? answer("Yes", fromProfile) : Value();
  if (company.empty()) return {};
  // "Have you worked with SAP?" may mean what he works with.
  if (const std::string tool = fmt::format(" {} ", Normalize(company));
      !jobs::IsPartOfOther(company, known.job.Company) &&
      std::ranges::find(asked.candidate().skills, tool) != asked.candidate().skills.end())
    return {};
  const bool ofToday = asksOfToday(normal);
  if (Value value = known.told(IntentPreviouslyWorkedHere, {.company = company}))
    if (!ofToday || polarityOf(value) == Polarity::No) return value;
  const std::optional<Relation> relation = relationTo(asked);
  // "Did you ever work for us or apply to us?" Of applications the profile tells nothing.
  if (!relation || (relation->state == never && mentions<words::appliedBefore>(normal))) return {};
  // "Have you worked for our auditor?" Who that is isn't said.
  if (mentions<words::otherCompanies>(normal) && jobs::IsPartOfOther(company, known.job.Company)) return {};
  // To a university one may have another tie than work.
  if ((offersStudies(asked) || (mentions<words::ties>(normal) && !mentions<words::tiesOfWork>(normal))) &&
      studiedAt(asked, company) != false)
    return offersStudies(asked) ? answer(relationHere(asked), fromProfile) : Value();
  const std::string_view source =
      relation->state == never && !ofToday && mayHaveServed(asked) ? fromDefaults : fromProfile;
  // here a yes is a no
  if (!asked.control.Options.empty() && !isYesOrNo(Labels(asked.control.Options)) &&
      !mentions<words::firstTime>(normal))
    if (const std::string one = relationOption(asked, *relation, ofToday); !one.empty()) return answer(one, source);
  // While he works there, "Have you worked here?" may mean that or not.
  if (relation->state == today && !(timesAsked(normal) & today)) return {};
  return answer((relation->state & (ofToday ? today : before | today)) ? "Yes" : "No", source);
}

int chooseRelation(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentPreviouslyWorkedHere, value, options, question); i >= 0) return i;
  const Polarity polarity = AnswerPolarity(value);
  if (polarity != Polarity::Yes && polarity != Polarity::No) return -1;
  const bool ofToday = asksOfToday(Normalize(question)), yes = polarity == Polarity::Yes;
  const uint32_t states = ofToday ? (yes ? today : never | before) : yes ? before | today : never;
  return onlyIndex(options, [&](const std::string& normal, const std::string& option) {
    return (trueFor(normal, option, ofToday, -1) & states) != 0;
  });
}

// That he works there today doesn't say whether he did before.
std::optional<std::string_view> learnWorkedHere(Given& given) {
  std::string text = given.direct();
  if (text.empty() || asksOfToday(Normalize(given.label))) return std::nullopt;
  return given.save(given.intent, given.held, std::move(text));
}

// "Have you applied, interviewed or worked here before?" Who worked there did one of them; of the others nobody knows.
std::string appliedHere(const Asked& asked) {
  if (!asked.mentions<words::workedThere>()) return "";
  const std::optional<Relation> relation = relationTo(asked);
  if (!relation || relation->state == never) return "";
  if (isYesOrNo(Labels(asked.control.Options)) || asked.control.Options.empty())
    return yesOrNo(asked, FactAppliedHere, true);
  return relationOption(asked, *relation, false);
}

// "Northreach Website" is the company's.
Value referralSource(const Asked& asked) {
  Value value = asked.known.general(IntentReferralSource);
  if (value.Source == fromDefaults && !asked.control.Required && asked.control.Options.empty())
    return {};  // nobody needs a guess in words of his own
  const auto isOwnSite = [&](std::string_view text) {
    const std::string normal = Normalize(text), whole = Normalize(asked.known.job.Company),
                      first = whole.substr(0, whole.find(' ')), named = companyIn(text, asked.known.job.Company);
    const std::string& company = named.empty() ? first : named;
    return chooseSynonym("company website",
                         {company.size() < 3 ? normal : text::replaceAll(normal, company, "company")}) == 0;
  };
  if (value && isOwnSite(value.Text))
    if (const std::string own =
            onlyOption(asked.control, [&](const std::string&, const std::string& label) { return isOwnSite(label); });
        !own.empty())
      value.Text = own;
  return value;
}

// "Social media (LinkedIn, Facebook)" for "LinkedIn"
int chooseSource(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentReferralSource, value, options, question); i >= 0) return i;
  // "University website" is the company's own; "University" alone may be where he studied.
  OptionTexts plain = options;
  for (std::string& option : plain)
    if (std::string named = kindsAsCompany(option); chooseSynonym("company website", {named}) == 0)
      option = std::move(named);
  if (const int i = chooseExactly(IntentReferralSource, value, plain, question); i >= 0) return i;
  const std::string wanted = Normalize(value);
  if (wanted.empty()) return -1;
  return onlyIndex(options, [&](const std::string& normal) { return HasPhrase(normal, wanted); });
}

// Where he looks for jobs is the same for all of them. Who told him of one, told him of this one.
std::optional<std::string_view> learnSource(Given& given) {
  return mentions<words::toldBySomebody>(Normalize(given.value)) ? given.forThisForm() : given.forAll();
}

// "May we contact your current employer?"
Vocabulary contacting(const Vocabulary& words) {
  return {.own = together({words.own, words.alsoNeeds, words::contacting, words::ofEmployers}),
          .needs = words::contacting,
          .alsoNeeds = words.alsoNeeds};
}

}  // namespace

std::vector<Subject> employerSubjects() {
  return {
      {.intent = IntentReferralSource,
       .key = "referral_source",
       .traits = trait::byDefault,
       .words = words::referralSource,
       .value = referralSource,
       .choose = chooseSource,
       .learn = learnSource},
      {.intent = IntentRelatedToEmployee,
       .key = "related_to_employee",
       .holds = Holds::Company,
       .traits = trait::byDefault | trait::onlyHis,
       .words = words::relatedToEmployee,
       .value = relatives},
      {.intent = IntentPreviouslyWorkedHere,
       .key = "previously_worked_here",
       .holds = Holds::Company,
       .traits = trait::onlyHis,
       .words = words::previouslyWorkedHere.more({.other = pairsOf(words::workingIn, words::tradesWorkedIn)}),
       .value = workedHere,
       .choose = chooseRelation,
       .learn = learnWorkedHere},
      {.intent = FactStudiedHere, .holds = Holds::Company, .words = words::studiedHere, .tell = studiedHere},
      {.intent = "fact:relation here", .holds = Holds::Company, .words = words::relationHere, .tell = relationHere},
      {.intent = FactAppliedHere, .holds = Holds::Company, .words = words::appliedHere, .tell = appliedHere},
      {.intent = FactContactPresent, .also = shared::closed, .words = contacting(words::contactPresent)},
      {.intent = FactContactFormer, .also = shared::closed, .words = contacting(words::contactFormer)},
  };
}

}  // namespace quillon::answers
