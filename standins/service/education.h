#pragma once
// Schools and courses of a résumé.
#include "profile/profile.h"
#include "service/resume_parts.h"

namespace quillon::standins {

// "MBA em Finanças", "Universidade de Fortaleza"
bool NamesCourse(std::string_view text);
bool NamesDegree(std::string_view text);
bool NamesSchool(std::string_view text);

struct Studies {
  List<profile::Education> All;
  std::vector<std::string> Certs;    // courses without a degree, and of no school
  std::vector<Line> Works;           // a thesis: what he wrote there
  std::vector<std::string> Remarks;  // what else stands beside them, like grades
};
Studies ReadEducation(const std::vector<Line>& lines);

}  // namespace quillon::standins
