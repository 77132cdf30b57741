#pragma once
// What a résumé lists: skills and languages, however they share a section or a table.
#include "profile/profile.h"
#include "service/resume_parts.h"

namespace quillon::standins {

struct Known {
  List<std::string> Skills, Certs;  // languages may name the exam that was passed
  List<profile::Language> Languages;
  std::vector<std::string> Remarks;  // what stands among the languages and is none that anybody knows
};
Known ReadLists(const std::vector<Line>& skills, const std::vector<Line>& languages);

}  // namespace quillon::standins
