#pragma once
// Which of the people and companies that a search found are meant. Pure functions.
#include <string>
#include <string_view>
#include <vector>

#include "linkedin/records.h"

namespace quillon::linkedin {

// A person with what speaks for writing to him about a job.
struct Ranked : Person {
  int64_t Score = 0;
  std::vector<std::string> Reasons;  // for the user, in the language of the moment
  bool Low = false;                  // nothing in the headline says that this person recruits
  std::string Title;                 // the word of the headline that says so
  bool Technical = false;            // recruits for technical roles
  bool Uncertain = false;
  static void fields(auto& self, auto&& field) {
    Person::fields(self, field);
    field("score", self.Score);
    field("reasons", self.Reasons);
    field("low", self.Low);
    field("title", self.Title);
    field("technical", self.Technical);
    field("uncertain", self.Uncertain);
  }
};

// The best first; equals keep their order. City and country are the user's own, region and keywords what he searched
// for.
std::vector<Ranked> Rank(const std::vector<Person>& people, std::string_view city, std::string_view country,
                         std::string_view region, std::string_view keywords);

struct Place {
  std::string City, Country;
};
// The first and the last part of "City, State, Country"; a single part is the city.
Place SplitLocation(std::string_view location);

// The companies of this name, whatever its letter case, accents and punctuation.
std::vector<CompanyHit> NamedLike(const std::vector<CompanyHit>& hits, std::string_view name);

// Whether two names can be one person's: "Rita Campos", "Rita C.", "Dr. Rita Campos Silva (she/her)". An empty one can
// be anybody's.
bool SamePerson(std::string_view one, std::string_view other);
// Whether two names are plainly two people's, when one is the user's own. Unlike SamePerson it allows for another
// order, for a name short for another and for a surname that marriage changed: "Kessler, Anna", "Anna Kessler-Braun",
// "Anna Braun". An empty one can be anybody's.
bool AnotherPerson(std::string_view one, std::string_view other);

// NAME of an address like https://www.linkedin.com/in/NAME/details; empty for any other.
std::string SlugFromURL(std::string_view address);

}  // namespace quillon::linkedin
