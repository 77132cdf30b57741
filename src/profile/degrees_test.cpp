/*
 * Checks which education ranks a text yields and which finished degree is named as the highest.
 * The first test hands bare texts to EducationRanks and compares whole sets, so a rank too many
 * fails just like a missing one. The second builds education entries around a fixed month, so that
 * its results don't depend on the day it runs.
 */
#include "profile/degrees.h"

#include <gtest/gtest.h>

namespace quillon::profile {
namespace {

using Ranks = std::set<int>;

TEST(Degrees, ReadsDegrees) {
  // "FP Grado Superior" must give 15 for "FP" and 20 for "Grado Superior", without the 30 that
  // "grado" has when it stands alone.
  const struct {
    std::string_view text;
    Ranks ranks;
  } cases[]{
      {"", {}},
      {"Ensino médio completo", {10}},
      {"Pós-graduação lato sensu", {35}},  // not "graduação" too
      {"MBA and BSc", {40, 30}},
      {"Master of Science (in progress)", {}},
      {"BSc (incomplete)", {}},
      {"Doctor of Philosophy", {50}},
      {"Master's degree", {40}},
      {"Bootcamp", {}},
      {"Bachelorette", {}},
      {"MBA em Gestão de Projetos", {35}},  // no master's degree in Brazil
      {"Some university", {}},
      {"Certificate in Nutrition, University of Leeds", {}},
      {"Postgraduate Certificate in Education", {35}},
      {"Técnico Superior en Administración", {20}},
      {"Técnico nivel superior", {20}},
      {"Tecnicatura Universitaria en Enfermería", {20}},
      {"High school certificate", {10}},
      {"BSc, AWS certification", {30}},
      {"Certificate in Nutrition, University of X", {}},
      {"Pre-University Course", {10}},
      {"University entrance diploma", {10}},
      {"Técnico (Ciclo Formativo de Grado Medio)", {15}},
      {"FP Grado Superior", {15, 20}},
      {"Ingeniera Técnica Industrial", {30}},
      {"BTS Bâtiment", {20}},
      {"Bac +5", {40}},
      {"Laurea magistrale", {40}},
      {"Diplom-Ingenieur (FH)", {40}},
      {"Diplom in der allgemeinen Gesundheits- und Krankenpflege", {15}},
      {"Diplom Pflegefachfrau HF", {20}},
      {"Ammatillinen perustutkinto", {15}},
      {"Sairaanhoitaja (AMK)", {30}},
      {"Ylempi AMK-tutkinto", {40}},
      {"Master craftsman", {20}},  // no master's degree
  };
  for (const auto& [text, ranks] : cases) EXPECT_EQ(EducationRanks(text), ranks) << text;
}

TEST(Degrees, CountsFinishedEducationOnly) {
  const Time now = Time::fromLocal(2026, 3, 15);
  // The school's name holds a doctorate on purpose: only the degree may be read, or each answer
  // below would be a PhD.
  const Education bachelor{.School = "PhD School", .Degree = "BSc", .End = "2025-06"};
  EXPECT_EQ(HighestEducation({bachelor, {.Degree = "Master", .End = "2027-01"}}, now), "Bachelor's degree");
  EXPECT_EQ(HighestEducation({bachelor, {.Degree = "Master", .End = "2026"}}, now), "Master's degree");
  // An end that is no date can't lie after `now`, and as it isn't empty, the entry doesn't count
  // as running either.
  EXPECT_EQ(HighestEducation({bachelor, {.Degree = "Master", .End = "next year"}}, now), "Master's degree");
  EXPECT_EQ(HighestEducation({bachelor, {.Degree = "Master", .Start = "2025"}}, now), "Bachelor's degree");
  EXPECT_EQ(HighestEducation({bachelor, {.Degree = "Master"}}, now), "Master's degree");  // it tells no years at all
  EXPECT_EQ(HighestEducation({{.Degree = "Bootcamp"}}, now), "");
  // Eleven months are long enough for a trade, but that rule also asks for "certifica" in the
  // degree.
  EXPECT_EQ(HighestEducation({{.Degree = "Bootcamp", .Start = "2022-01", .End = "2022-12"}}, now), "");
  EXPECT_EQ(HighestEducation({{.Degree = "Certificate", .Start = "2012", .End = "2013"}}, now),
            "Vocational qualification");
  // Two months fall short of the nine that make a certificate a vocational one.
  EXPECT_EQ(HighestEducation({{.Degree = "Certificate", .Start = "2012-03", .End = "2012-05"}}, now), "");
}

}  // namespace
}  // namespace quillon::profile
