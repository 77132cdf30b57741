/*
 * Holds a résumé as plain values: a Resume contains one Contact, a list of Roles and lists taken
 * from the profile. Each type names its stored keys in `fields`, which hands every key and member
 * to the visitor it is given, so nested types are reached through their own lists. A new member
 * needs a line there, though `==` compares it even without one.
 */
#pragma once
// A résumé as a document: what the service writes for a job, what the database keeps, what is printed and sent.
#include <string>

#include "profile/profile.h"

namespace quillon::resume {

struct Contact {
  std::string Email, Phone, Location;
  List<profile::Link> Links;
  static void fields(auto& self, auto&& field) {
    field("email", self.Email);
    field("phone", self.Phone);
    field("location", self.Location);
    field("links", self.Links);
  }
  bool operator==(const Contact&) const = default;
};

struct Role {
  std::string Company, Title, Location, Start, End;
  bool Current = false;
  List<std::string> Bullets;
  static void fields(auto& self, auto&& field) {
    field("company", self.Company);
    field("title", self.Title);
    field("location", self.Location);
    field("start", self.Start);
    field("end", self.End);
    field("current", self.Current);
    field("bullets", self.Bullets);
  }
  bool operator==(const Role&) const = default;
};

struct Resume {
  std::string Name, Headline;
  // The type is qualified because the member has the same name and hides it inside the class.
  resume::Contact Contact;
  std::string Summary;
  List<Role> Experience;
  List<profile::Education> Education;
  List<std::string> Skills;
  List<profile::Language> Languages;
  List<std::string> Certs;
  List<std::string> Keywords;  // no document shows them
  std::string Language;        // "en", "pt-BR", "es"; empty when not said
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("headline", self.Headline);
    field("contact", self.Contact);
    field("summary", self.Summary);
    field("experience", self.Experience);
    field("education", self.Education);
    field("skills", self.Skills);
    field("languages", self.Languages);
    field("certifications", self.Certs);
    field("keywords", self.Keywords);
    // The one key passed with omitEmpty, so a language that was not said leaves no key.
    field("language", self.Language, json::omitEmpty);
  }
  bool operator==(const Resume&) const = default;
};

}  // namespace quillon::resume
