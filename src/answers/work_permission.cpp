/*
 * Answers whether the candidate may work in the country a question means, and whether he needs
 * sponsorship there. workPermission goes from the most specific source to the most general: an
 * answer saved for the country, then the home country's default, then what citizenship implies.
 * Without a country it has only the answer given for this job. withoutSponsorship asks it for both
 * intents and joins the two into one answer. An empty Value means that the sources don't settle
 * the question.
 */
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

Value forJob(const Known& known, std::string_view intent) {
  const std::string_view id = text::trim(known.job.ID);
  return id.empty() ? Value() : answer(known.candidate.under(jobScopedKey(intent, id)));
}

}  // namespace

Value workPermission(const Known& known, std::string_view intent, std::string_view question) {
  const std::string country = known.countryFor(question);
  if (country.empty()) return forJob(known, intent);
  // The question names a place but labelCountry reads no country from it, so the country found
  // above isn't what was asked about.
  if (labelCountry(question, known.candidate.homeCountry).empty() && namesPlace(question)) return {};  // "the EU"
  const std::string_view key = ValueSpecOf(intent).Key;
  if (Value value = known.underScope(key, country)) return value;
  // What the profile says of this holds where the candidate lives, that he is a citizen in his country, and for a
  // citizen of the European Union in all of it.
  const bool citizen = citizenOf(known.profile()) == country;
  // The home country is settled in this branch, even with an empty value. The citizenship rules
  // below are for other countries.
  if (country == known.candidate.homeCountry) {
    Value value = answer(known.candidate.byDefault(key), fromProfile);
    if (value && intent == IntentWorkAuthorization && citizen && polarityOf(value) == Polarity::None)
      value.Text = "Yes";  // "Brasileira" says it, but fits no option
    return value;
  }
  // The same fact answers the two intents in opposite ways: a citizen may work there, so he needs
  // no sponsor.
  if (citizen) return answer(intent == IntentWorkAuthorization ? "Yes" : "No", fromProfile);
  static const Phrases european{"eu citizen",        "eu citizenship",    "eu passport",       "european union citizen",
                                "european citizen",  "cidadao europeu",   "cidada europeia",   "cidadao da ue",
                                "cidada da ue",      "ciudadano europeo", "ciudadana europea", "ciudadano de la ue",
                                "ciudadana de la ue"};
  if (!european.in(Normalize(known.profile().Preferences.WorkAuthorization)) ||
      !judge::RegionHas("eu", judge::CountryName(country)))
    return {};
  return answer(intent == IntentWorkAuthorization ? "Yes" : "No", fromProfile);
}

// An answer to the combined question itself, saved for the job, wins when no country is known.
Value withoutSponsorship(const Known& known, std::string_view question) {
  if (known.countryFor(question).empty())
    if (Value value = forJob(known, IntentAuthorizedWithoutSponsorship)) return value;
  const Value authorized = workPermission(known, IntentWorkAuthorization, question),
              sponsored = workPermission(known, IntentSponsorship, question);
  // A need for sponsorship decides alone, even beside a yes to authorization. The "Yes" below
  // needs both halves: authorized with sponsorship unknown stays empty.
  if (polarityOf(sponsored) == Polarity::Yes) return answer("No", sponsored.Source);
  if (polarityOf(authorized) == Polarity::Yes && polarityOf(sponsored) == Polarity::No)
    return answer("Yes", authorized.Source);
  return {};
}

}  // namespace quillon::answers
