#pragma once
// How high degrees count, in what a question says and among the options of a list: by their levels (degree_levels.cpp),
// by what those of one level are called (degree_names.cpp), and by the numbers that some countries give them
// (numbered_levels.cpp): a bachelor's degree is level 6 in Britain and level 7 in New Zealand.
#include <set>
#include <string>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// The degrees that a text names, as `profile::EducationRanks` counts them.
std::set<int> ranksNamed(std::string_view text);
// The degrees that an option stands for: "Less than a bachelor's degree" for those below it.
std::set<int> degreesIn(std::string_view text);
// "Your highest degree"
bool asksForHighest(std::string_view normal);

// "Curso Profissional (12.º ano, nível 4)" is a "Curso profissional", and what stands in parentheses explains it. Or
// -1.
int calledByHead(std::string_view own, const OptionTexts& options);
// The option for the levels that he has, or -1.
int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said);

// Whether an option is one of several degrees of the same level by its short name, and not the level itself.
bool isOneDegree(std::string_view option);
// "dees" for "Diplôme d'État d'éducateur spécialisé"; empty where they are too few for a name.
std::string initialsOfDegree(std::string_view degree);
// The one that names this very degree, or -1.
int chooseDegree(std::string_view degree, const OptionTexts& options);

// A degree as he calls it, with how high it counts and where he lives.
struct Earned {
  std::string_view degree;
  std::set<int> ranks;
  std::string_view home = {};
};
// The option for it among numbered levels, or -1. What they count is told by the question or by an option, else by the
// country of the job.
int chooseNumbered(const Earned& earned, const OptionTexts& options, std::string_view question,
                   std::string_view country = {});

}  // namespace quillon::answers
