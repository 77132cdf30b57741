#pragma once
// What an answer holds for, and the key that says so.
#include <string>
#include <string_view>

#include "answers/scopes.h"
#include "answers/sentences_internal.h"

namespace quillon::answers {

// What an answer holds for. With nothing named it holds everywhere.
struct Held {
  std::string country, currency, company, job;
  std::string unit = {};   // the time that pay is for
  std::string about = {};  // a language, a tool, or the options that were offered
  std::string to = {};     // an employer to whom he said it: the others may want to hear it, too
  bool operator==(const Held&) const = default;
};

// The key of an answer to a subject, or without one to the question with these words. All keys are made here: they are
// stored and looked up for years.
std::string answerKey(std::string_view intent, std::string_view label, const Held& held);
std::string scopedKey(std::string_view base, const Held& held);

// Whether such a key's scope names an employer to whom he said it (Held::to).
bool isSaidToOne(std::string_view scope);

// Names the options of a question that offers others elsewhere.
std::string optionsScope(const std::vector<std::string>& options);

// What of a job and a profile decides about it. All may be empty.
struct Setting {
  std::string_view homeCountry, salaryCurrency;  // of the profile
  std::string_view jobID, company, jobCountry, jobCurrency;
};
// How far the answer to a question goes: by its subject, for what the question names, else for what the job says.
Held heldFor(std::string_view intent, const Said& said, const Setting& setting);
// Whom a question means: "Have you applied to us before?", "Does the posted pay suit you?" Its answer is none for
// others.
enum class Means { Anybody, Employer, Job };
Means whomMeans(std::string_view label, std::string_view company);
// What an answer holds for that is kept with the question's own words. What isn't `understood` was said to one
// employer.
Held heldForWords(std::string_view intent, std::string_view label, const Said& said, bool understood,
                  const Setting& setting);
// What he agrees to or declares (see statements.h) is for the one who asks.
Held toThisEmployer(std::string_view jobID, std::string_view company);
Scope scopeOf(std::string_view intent, std::string_view label, const Said& said, const Setting& setting);

// The country that a label speaks of; "where you live" is the home country.
std::string labelCountry(std::string_view label, std::string_view homeCountry);

// The stored intent when it is one, else what the label tells: nothing unless the whole label is understood.
std::string intentOf(std::string_view intent, std::string_view fieldType, std::string_view label);

}  // namespace quillon::answers
