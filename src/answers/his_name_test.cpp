#include <gtest/gtest.h>

#include "answers/his_name_internal.h"

namespace quillon::answers {
namespace {

std::string divided(const char* name, const char* home, const char* address = "",
                    std::vector<profile::Answer> told = {}) {
  profile::Profile profile;
  profile.Basics = {.Name = name, .Email = std::string(address) + "@example.com", .Location = home};
  profile.Answers = std::move(told);
  const NameParts names = dividedName(profile);
  return names.First + "|" + names.Rest;
}

TEST(HisName, GivenNamesAreToldFromSurnames) {
  const struct {
    const char *name, *home, *address, *expected;
  } cases[]{
      {"Nora Vale", "Leeds, UK", "", "Nora|Vale"},
      {"Nora", "Leeds, UK", "", "Nora|"},
      {"J. K. Rowan", "Leeds, UK", "", "J. K.|Rowan"},
      {"Nuno Filipe Tavares Brandão", "Aveiro, Portugal", "nuno.brandao", "Nuno Filipe|Tavares Brandão"},
      {"Nora Duarte Lima", "Aveiro, Portugal", "nora.lima", "|"},  // a given name or a surname
      {"Maria de Fátima Reis Pinto", "Braga, Portugal", "", "Maria de Fátima|Reis Pinto"},
      {"Tatiane Ribeiro dos Santos", "Recife, Brasil", "", "Tatiane|Ribeiro dos Santos"},
      {"Lucía Belén Ferrero", "Rosario, Argentina", "", "Lucía Belén|Ferrero"},
      {"Daniela Itzel Robles Cárdenas", "Puebla, México", "", "Daniela Itzel|Robles Cárdenas"},
      {"María del Carmen Ruiz", "Sevilla, España", "", "María del Carmen|Ruiz"},
      {"Juan Martín López", "Sevilla, España", "", "|"},
      {"Juan Martín López", "Sevilla, España", "juan.lopez", "Juan Martín|López"},
      {"Juan Martín López", "Sevilla, España", "juanmartin", "|"},
      {"Juan Martín López", "Sevilla, España", "juan.martin", "Juan|Martín López"},
      {"Catalina Fuentes Sepúlveda", "Talca, Chile", "", "Catalina|Fuentes Sepúlveda"},
      {"Ruben van den Heuvel", "Breda, Nederland", "", "Ruben|van den Heuvel"},
      {"Anna Maria van Dijk", "Breda, Nederland", "", "Anna Maria|van Dijk"},
      {"Solenn Le Goff", "Brest, France", "", "Solenn|Le Goff"},
      {"Luz M. Arrieta", "Buffalo, New York, United States", "", "Luz M.|Arrieta"},
      {"Grace Ellis Harding", "Leeds, UK", "grace.harding", "Grace Ellis|Harding"},
      {"Grace Ellis Harding", "Leeds, UK", "grace.ellisharding", "Grace|Ellis Harding"},
      {"Grace Ellis Harding", "Leeds, UK", "geh82", "Grace|"},
      {"Wei Ling Tan", "Singapore", "wlt", "|"},
  };
  for (const auto& one : cases) EXPECT_EQ(divided(one.name, one.home, one.address), one.expected) << one.name;
}

TEST(HisName, TheFirstOneIsGivenWhereFormsMeanIt) {
  const struct {
    const char *name, *home, *address, *country, *expected;
  } cases[]{
      {"Emily Rose Hartley", "Milwaukee, WI, United States", "ehartley", "us", "Emily"},
      {"Emily Rose Hartley", "Milwaukee, WI, United States", "ehartley", "it", "Emily Rose"},
      {"Emily Rose Hartley", "Milwaukee, WI, United States", "emilyrose.hartley", "us", "Emily Rose"},
      {"Nuno Filipe Tavares Brandão", "Aveiro, Portugal", "nuno.brandao", "de", "Nuno Filipe"},
      {"Sindre Aasen Lunde", "Bergen, Norge", "", "no", "Sindre"},
      {"Wei Ling Tan", "Leeds, UK", "weiling.tan", "gb", "Wei Ling"},
      {"J. K. Rowan", "Leeds, UK", "", "gb", "J. K."},
  };
  for (const auto& one : cases) {
    profile::Profile profile;
    profile.Basics = {.Name = one.name, .Email = std::string(one.address) + "@example.com", .Location = one.home};
    EXPECT_EQ(firstNameFor(one.country, profile), one.expected) << one.name;
  }
}

TEST(HisName, WhatHeSaidDivides) {
  const profile::Answer surname{"q_surname", "Last name", "Lima"};
  EXPECT_EQ(divided("Nora Duarte Lima", "Aveiro, Portugal", "", {surname}), "Nora Duarte|Lima");
  EXPECT_EQ(divided("Nora Filipa Reis Lima", "Aveiro, Portugal", "", {surname}), "Nora Filipa|Lima");
  EXPECT_EQ(divided("Lima Wei Ling", "Singapore", "", {surname}), "Wei Ling|Lima");
}

}  // namespace
}  // namespace quillon::answers
